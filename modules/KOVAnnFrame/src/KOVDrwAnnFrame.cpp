// The frame of an annotation, a feature of its own. Its shapes, names and fixed sizes are those of the standard.
#include "KOVAnnModelToolbox.h"
#include "KOVAnnVariableFrames.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrwFrameData.h"
#include "KOVIDftAnnDataFromStd.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwStandard.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVKeysDrwAnnFrame.h"
#include <cmath>

namespace {

namespace Keys = KOVKeySetDraftCatalog;

// The feature stores its shape twice, as a number and as a name. The number decides the type; the
// name is checked against the current standard whenever it is read, since the standard can change
// under a stored frame.
class KOVDrwAnnFrame : public KOVIDrwAnnFrame {
public:
    using KOVIDrwAnnFrame::KOVIDrwAnnFrame;

    KOVDrwFrameType GetType() override { return KOVDrwFrameType(attributes_.GetInteger(Keys::DrwAnnFrameDescriptNo)); }
    // Called for what fetching the standard does; the result is dropped.
    void CheckStandard() override { GetStandardData(); }

    HRESULT SetFrameType(KOVDrwFrameType type) override
    {
        const KOVIDftAnnDataFromStd_var standard = GetStandardData();
        if (!standard) return E_UNEXPECTED;
        KOVUnicodeString name;
        standard->GetFrameNameFromType(type, name);
        // SetFrameName looks the type up again from the name and writes both attributes, so the
        // number is stored only together with a name the standard knows.
        return KOVIDrwAnnFrame_var(this)->SetFrameName(name);
    }
    // The type is filled in although the answer is KOV_S_NOTHANDLED, so a caller that tests for
    // S_OK alone would miss it.
    HRESULT GetFrameType(KOVDrwFrameType& type) override { return type = GetType(), KOV_S_NOTHANDLED; }

    HRESULT GetFrameName(KOVUnicodeString& name) override
    {
        const KOVIDftAnnDataFromStd_var standard = GetStandardData();
        if (!standard) return E_UNEXPECTED;
        name = FindName(*standard);
        // When no name is found through the standard, the stored one is answered, even if it is
        // out of date.
        if (name.IsEmpty()) name = attributes_.GetString(Keys::DrwAnnFrameDescriptString);
        return S_OK;
    }
    HRESULT SetFrameName(const KOVUnicodeString& name) override
    {
        const KOVIDftAnnDataFromStd_var standard = GetStandardData();
        if (!standard) return E_UNEXPECTED;
        int type = KOVFrameNone;
        // The lookup comes before both writes, so an unknown name leaves the old pair in place.
        if (!KOVCheckSuccess(standard->GetFrameTypeFromName(name, type))) return E_UNEXPECTED;
        attributes_.SetString(Keys::DrwAnnFrameDescriptString, name);
        return attributes_.SetInteger(Keys::DrwAnnFrameDescriptNo, type);
    }

    HRESULT SetFill(int fill) override
    {
        if (!KOVCheckTrue(fill == 0 || fill == 1)) return E_UNEXPECTED;
        return attributes_.SetInteger(Keys::DrwAnnFrameFill, fill);
    }
    HRESULT GetFill(int& fill) override { return fill = attributes_.GetInteger(Keys::DrwAnnFrameFill), S_OK; }

    HRESULT SetMargins(double vertical, double horizontal) override
    {
        // Both values are tested before the first is written; a NaN or an infinity in one leaves
        // both margins as they were.
        if (!std::isfinite(vertical) || !std::isfinite(horizontal)) return E_INVALIDARG;
        attributes_.SetDouble(Keys::DrwAnnFrameMargin1, vertical);
        return attributes_.SetDouble(Keys::DrwAnnFrameMargin2, horizontal);
    }
    HRESULT GetMargins(double& vertical, double& horizontal) override
    {
        // The usual margins of the type are the defaults, and each stored value replaces its own.
        // With only the vertical one stored, the horizontal one still follows the type.
        const KOVFrameMargins usual = KOVGetUsualFrameMargins(GetType());
        vertical = usual.vertical;
        horizontal = usual.horizontal;
        if (attributes_.HasValue(Keys::DrwAnnFrameMargin1)) vertical = attributes_.GetDouble(Keys::DrwAnnFrameMargin1);
        if (attributes_.HasValue(Keys::DrwAnnFrameMargin2))
            horizontal = attributes_.GetDouble(Keys::DrwAnnFrameMargin2);
        return S_OK;
    }

    HRESULT GetFrameData(KOVDrwFrameData& data) override
    {
        const KOVIDftAnnDataFromStd_var standard = GetStandardData();
        if (!standard) return E_UNEXPECTED;
        const KOVDrwFrameType type = GetType();
        // Types up to KOVFrameFixed get no data from the standard here, nor does a frame that has
        // no father yet.
        if (type <= KOVFrameFixed || !KOVISpecObject_var(this)->GetFather()) return E_FAIL;

        const KOVUnicodeString name = FindName(*standard);
        // The standard fills a copy, so the caller's record stays untouched on failure. Starting
        // from data keeps the fields that the standard doesn't set.
        KOVDrwFrameData fixed = data;
        int fixedType = KOVFrameNone;
        // The name must lead back to the stored type. If the definition found is of another type,
        // its sizes would belong to another shape, and the frame is refused.
        if (name.IsEmpty() ||
            Failed(standard->GetFrameDefinition(name, fixedType, fixed.behavior, fixed.fixedLength, fixed.fixedHeight,
                                                fixed.fixedRadius, fixed.fixedOffset, fixed.verticalMargin,
                                                fixed.horizontalMargin)) ||
            fixedType != type)
            return E_FAIL;
        data = fixed;
        data.frameType = type;
        return S_OK;
    }

private:
    /// The standard may name its frames anew, or give a name to another type; then the first of the type serves.
    KOVUnicodeString FindName(KOVIDftAnnDataFromStd& standard)
    {
        KOVUnicodeString name = attributes_.GetString(Keys::DrwAnnFrameDescriptString);
        int named = KOVFrameNone;
        // The stored name serves only while the standard still gives it the stored type. If the
        // number is 5 and the standard now lists that name as 7, the name is looked up from 5
        // instead. The attributes aren't changed by this.
        if (name.IsEmpty() || Failed(standard.GetFrameTypeFromName(name, named)) || named != GetType())
            standard.GetFrameNameFromType(GetType(), name);
        return name;
    }
    KOVIDftAnnDataFromStd_var GetStandardData() { return KOVAnnModelToolbox::GetStandardData(this); }

    KOVISpecAttrAccess& attributes_ = *KOVISpecAttrAccess_var(this);
};

} // namespace

KOV_BOA(KOVIDrwAnnFrame, KOVDrwAnnFrame, "DrwAnnFrame")
