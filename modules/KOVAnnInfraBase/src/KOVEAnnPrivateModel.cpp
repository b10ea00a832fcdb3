#include "KOVAnnotVersions.h"
#include "KOVAnnStoredValues.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVGetEnv.h"
#include "KOVIAnnPrivateModel.h"
#include "KOVIDftBalloon.h"
#include "KOVIDrwPrivateText.h"
#include "KOVISpecAttrAccess.h"

namespace {

class KOVEAnnPrivateModel : public KOVIAnnPrivateModel {
public:
    using KOVIAnnPrivateModel::KOVIAnnPrivateModel;

    void InitSheetOrientation() override
    {
        static const bool labelsFollowSheet = KOVGetEnv("KOV_Label_MSO");
        if (labelsFollowSheet) KOVWriteFlag(this, ActivateSheetOri, true);
    }

    bool IsSheetOrientationActive() override
    {
        if (KOVIDrwPrivateText_var text = this; text && !KOVIDftBalloon_var(this)) {
            int version = 0, owner = KOVTextOwnerNone;
            text->GetVersion(version);
            text->GetOwnerType(owner);
            if (version >= KOVSince::TextsKnowSheet && owner != KOVTextOwnerTable) return true;
        }
        bool active = false;
        return Succeeded(KOVReadFlag(this, ActivateSheetOri, active)) && active;
    }

    int TagAsReference() override
    {
        KOVISpecAttrAccess_var attributes(this);
        if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
        const int count = attributes->GetInteger(attributes->GetAttrKey(KOVReferenceCounter)) + 1;
        return Succeeded(KOVWriteInteger(this, KOVReferenceCounter, count)) ? count : E_UNEXPECTED;
    }

    HRESULT UntagAsReference() override
    {
        KOVISpecAttrAccess_var attributes(this);
        if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
        const KOVISpecAttrKey* key = attributes->GetAttrKey(KOVReferenceCounter);
        if (const int count = attributes->GetInteger(key); count > 0) attributes->SetInteger(key, count - 1);
        return S_OK;
    }

    bool IsTaggedAsReference() override
    {
        KOVISpecAttrAccess_var attributes(this);
        return KOVCheckHandle(attributes) && attributes->GetInteger(attributes->GetAttrKey(KOVReferenceCounter)) > 0;
    }

private:
    static constexpr const char* ActivateSheetOri = "ActivateSheetOri";
};

} // namespace

KOV_DEFINE_INTERFACE(KOVIAnnPrivateModel)
KOV_BOA(KOVIAnnPrivateModel, KOVEAnnPrivateModel, "DrwAnnotation")
