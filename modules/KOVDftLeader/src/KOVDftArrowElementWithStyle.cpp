#include "KOVBinding.h"
#include "KOVDftDressUpObjectElementWithStyle.h"
#include "KOVIDftArrow.h"
#include "KOVIDftArrowModel.h"
#include "KOVIDftStyle.h"
#include "KOVIVisProperties.h"
#include "KOVSymbolType.h"
#include "KOVUnicodeString.h"

namespace {

class KOVDftArrowElementWithStyle : public KOVDftDressUpObjectElementWithStyle {
public:
    using KOVDftDressUpObjectElementWithStyle::KOVDftDressUpObjectElementWithStyle;

    HRESULT SetStyle(const KOVIDftStyle_var& style, DftStyleApplyMode, DftStyleApplyContext) override
    {
        if (!style) return E_FAIL;
        SetArrowProperties(style);
        if (const KOVIVisProperties_var properties = this) SetGraphicProperties(style, "Graphic", properties, 0);
        return S_OK;
    }

protected:
    HRESULT GetObjectType(KOVUnicodeString& type) override { return type = "Arrow", S_OK; }

private:
    /// What the style doesn't say becomes an automatic head, no tail and symbols of fixed size.
    void SetArrowProperties(const KOVIDftStyle_var& style)
    {
        const KOVIDftArrow_var arrow(this);
        if (!arrow) return;
        arrow->SetSymbolType(ReadSymbol(style, "HeadSymbol", "Automatic", KOVSymbolType(-1)), 1);
        arrow->SetSymbolType(ReadSymbol(style, "TailSymbol", "None", KOVSymbolNone), 0);
        KOVUnicodeString scale;
        style->GetStringValue("ApplyScaleOnExtremities", scale);
        arrow->SetScaleOnExtremities(scale == "Yes");
    }
    KOVSymbolType ReadSymbol(const KOVIDftStyle_var& style, const char* key, const char* defaultName,
                             KOVSymbolType defaultSymbol)
    {
        KOVUnicodeString name;
        const bool isGiven = Succeeded(style->GetStringValue(key, name)) && name != defaultName;
        return isGiven ? GetSymbolTypeFromEnum(name) : defaultSymbol;
    }
};

} // namespace

KOV_BOA(KOVIDftElementWithStyle, KOVDftArrowElementWithStyle, "DftArrow")
