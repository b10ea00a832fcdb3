/*
 * Applies a drafting style to an arrow feature. SetStyle first lets the base class decide whether
 * it takes the style, then sets the symbols and the scaling of the ends, and last the graphic
 * properties. The arrow is reached through interfaces of the same object, so the class keeps no
 * data of its own, and the binding at the end ties it to "DftArrow".
 */
#include "KOVBinding.h"
#include "KOVDftDressUpObjectElementWithStyle.h"
#include "KOVIDftArrow.h"
#include "KOVIDftArrowModel.h"
#include "KOVIVisProperties.h"
#include "KOVStyleGroup.h"
#include "KOVSymbolType.h"

namespace {

class KOVDftArrowElementWithStyle : public KOVDftDressUpObjectElementWithStyle {
public:
    using KOVDftDressUpObjectElementWithStyle::KOVDftDressUpObjectElementWithStyle;

    HRESULT SetStyle(const KOVIDftStyle_var& style, DftStyleApplyMode, DftStyleApplyContext) override
    {
        if (!Takes(style)) return E_FAIL;
        SetArrowProperties(style, "");
        // An object without visual properties skips this step, and the style still counts as set.
        if (const KOVIVisProperties_var properties = this) SetGraphicProperties(style, "Graphic", properties, 0);
        return S_OK;
    }

protected:
    HRESULT GetObjectType(KOVUnicodeString& type) override { return type = "Arrow", S_OK; }

private:
    /// What the style doesn't say becomes an automatic head, no tail and symbols of fixed size.
    HRESULT SetArrowProperties(const KOVIDftStyle_var& style, const char* prefix)
    {
        const KOVIDftArrow_var arrow(this);
        if (!style || !arrow) return E_FAIL;
        const KOVStyleGroup values(style, prefix);
        // The default name is answered with its symbol directly, whether it comes from the style
        // or stands in for a missing value; other names are looked up. Without a "TailSymbol"
        // value, Get returns "None" and the result is KOVSymbolNone.
        auto getSymbol = [&](const char* key, const char* defaultName, KOVSymbolType defaultSymbol) {
            const KOVUnicodeString name = values.Get(key, KOVUnicodeString(defaultName));
            return name == defaultName ? defaultSymbol : GetSymbolTypeFromEnum(name);
        };
        arrow->SetSymbolType(getSymbol("HeadSymbol", "Automatic", KOVSymbolAutomatic), KOVArrowHead);
        arrow->SetSymbolType(getSymbol("TailSymbol", "None", KOVSymbolNone), KOVArrowTail);
        const KOVIDftArrowModel_var model(this);
        if (!model) return E_FAIL;
        model->SetScaleOnExtremities(values.Is("ApplyScaleOnExtremities", "Yes"));
        return S_OK;
    }
};

} // namespace

KOV_BOA(KOVIDftElementWithStyle, KOVDftArrowElementWithStyle, "DftArrow")
