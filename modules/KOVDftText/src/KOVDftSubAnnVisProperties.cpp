/*
 * Keeps the graphic properties of datum features, datum targets and coordinate dimensions in two
 * places, one for the leaders and one for the body. A write for the whole annotation goes to both,
 * and a colour goes to the characters as well. A read takes one place only. The adapter gets at
 * the characters through DoGetTexts, which hands it the annotation's one text.
 */
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDftAnnVisPropertiesAdapter.h"
#include "KOVIDftText.h"
#include "KOVIDftTextRange.h"

namespace {

/// Graphic properties of an annotation that the application keeps with one text.
class KOVDftSubAnnVisProperties : public KOVDftAnnVisPropertiesAdapter {
    using Platform = KOVExtIVisProperties;

public:
    using KOVDftAnnVisPropertiesAdapter::KOVDftAnnVisPropertiesAdapter;

    HRESULT SetPropertiesAtt(const KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType,
                             unsigned part, int option) override
    {
        // This is also the answer for a part that is neither the whole, the leaders nor the body:
        // nothing is stored then.
        HRESULT result = S_OK;
        if (part == KOVPartWhole && KOVHoldsColour(type)) ApplyColorOnFont(values);
        if (part == KOVPartWhole || part == KOVPartLeaders)
            result = Platform::SetPropertiesAtt(values, type, geometryType, KOVPartLeaders, option);
        // The body is stored under KOVPartWhole, so the leaders need the write of their own above.
        if (part == KOVPartWhole || part == KOVPartBody)
            result = Platform::SetPropertiesAtt(values, type, geometryType, KOVPartWhole, option);
        return result;
    }
    HRESULT GetPropertiesAtt(KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType, unsigned part,
                             int option) override
    {
        // A read for the whole gives the body's value; it isn't compared with that of the leaders.
        return Platform::GetPropertiesAtt(values, type, geometryType,
                                          part == KOVPartLeaders ? KOVPartLeaders : KOVPartWhole, option);
    }

protected:
    HRESULT DoGetTexts(KOVListValKOVBaseUnknown_var& texts, int) override
    {
        const KOVIDftText_var element(this);
        KOVIDftTextRange_var text;
        if (!KOVCheckHandle(element) || !KOVCheckSuccess(element->GetTextRange(text, 0, 0)) || !KOVCheckHandle(text))
            return E_UNEXPECTED;
        // Added to what the list already holds.
        texts.Append(text);
        return S_OK;
    }
    // The version stays as the caller set it.
    HRESULT DoGetAnnVersion(int&) override { return S_OK; }
};

} // namespace

KOV_BOA(KOVIVisProperties, KOVDftSubAnnVisProperties, "DftDatumFeature", "DftDatumTarget", "DftCoordDimension")
