#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIDftTableEditor.h"
#include "TIEKOVILineicGraphicProperties.h"

namespace {

/// The lines of a table. While cells are selected, what is set is for them, and they have no lines of their own.
class KOVDrwTableGraphicProp : public KOVExtILineicGraphicProperties {
public:
    using KOVExtILineicGraphicProperties::KOVExtILineicGraphicProperties;
    using Base = KOVExtILineicGraphicProperties;

    void SetColor(int red, int green, int blue) override
    {
        if (IsWholeTable()) Base::SetColor(red, green, blue);
    }
    void SetThickness(int thickness) override
    {
        if (IsWholeTable()) Base::SetThickness(thickness);
    }
    void SetLineType(int lineType) override
    {
        if (IsWholeTable()) Base::SetLineType(lineType);
    }

private:
    bool IsWholeTable()
    {
        const KOVIDftTableEditor_var editor(this);
        return KOVCheckHandle(editor) && !editor->HasSelection();
    }
};

} // namespace

KOV_TIE(KOVILineicGraphicProperties, KOVDrwTableGraphicProp, "DrwTable")
