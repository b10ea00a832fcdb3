/*
 * Tells whether a text still agrees with the values that its external links bring in, and updates
 * it when asked. The status query goes through the links one by one: a link that is out of date
 * ends the walk, while an undecided one is only noted, since a later link may still be out of
 * date. GetLinkStatus judges one link, first by its resolution and then by asking for its
 * synchronization.
 */
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDbiSynchronizeToolbox.h"
#include "KOVDrwAnnotationUpdateAdapter.h"
#include "KOVIDrwParmLink.h"
#include "KOVIDrwParmLinks.h"
#include "KOVKeysDrwParmExtLink.h"
#include "KOVOsmExternalServices.h"

namespace {

/// A text is out of date as soon as a value that it shows from another document has changed there.
class KOVEDrwTextAnnotationUpdate : public KOVDrwAnnotationUpdateAdapter {
public:
    using KOVDrwAnnotationUpdateAdapter::KOVDrwAnnotationUpdateAdapter;

protected:
    HRESULT DoGetUpToDateStatus(int& status) override;
    HRESULT DoAnnotationUpdate() override
    {
        // The feature is updated only after the synchronization has succeeded.
        if (!KOVCheckSuccess(KOVDbiSynchronizeToolbox::Synchronize(this))) return E_UNEXPECTED;
        return DoUpdateFeature(this);
    }

private:
    HRESULT GetLinkStatus(const KOVIDrwParmLink_var& link, int& status);
};

HRESULT KOVEDrwTextAnnotationUpdate::DoGetUpToDateStatus(int& status)
{
    const KOVIDrwParmLinks_var links(this);
    if (!KOVCheckPointer(links.Get())) return E_UNEXPECTED;
    status = KOVAnnUpToDate;
    for (const KOVIDrwParmLink_var& link : links->GetParmLinks()) {
        int linkStatus = KOVAnnUpToDate;
        // A link whose status can't be found out is passed over, and the others still count.
        if (!KOVCheckSuccess(GetLinkStatus(link, linkStatus)) || linkStatus == KOVAnnUpToDate) continue;
        status = linkStatus;
        if (status == KOVAnnOutOfDate) break;
    }
    return S_OK;
}

HRESULT KOVEDrwTextAnnotationUpdate::GetLinkStatus(const KOVIDrwParmLink_var& link, int& status)
{
    status = KOVAnnUpToDate;
    KOVBaseUnknown_var target;
    int resolution = KOVLinkStatusUnknown;
    // Internal links, and external ones that fail to give a target, count as up to date.
    if (!link->IsExternal() || Failed(link->GetTarget(target, resolution))) return S_OK;
    if (resolution != KOVLinkStatusResolved && resolution != KOVLinkStatusNoLink) {
        status = KOVAnnUpdateUndecided;
        return S_OK;
    }
    if (resolution == KOVLinkStatusResolved) {
        // Neither 0 nor 1, so a call that leaves it untouched ends as undecided below.
        int isInStep = 4;
        const HRESULT asked = KOVOsmExternalServices::SynchronizeStatus(
            link.GetObject(), KOVKeySetDraftCatalog::DrwParmExtLinkLinkToParm, isInStep);
        // Tested before the return code: 0 means out of date whatever asked holds.
        if (isInStep == 0) return status = KOVAnnOutOfDate, S_OK;
        if (asked != S_OK || isInStep != 1) {
            KOVCheckMessage("KOVOsmExternalServices::SynchronizeStatus() returned an unexpected value!");
            status = KOVAnnUpdateUndecided;
            return S_OK;
        }
    }
    // Reached by links without target and by resolved links that reported 1.
    return KOVCheckSuccess(DoGetFeatureUpToDateStatus(link.GetObject(), status)) ? S_OK : E_UNEXPECTED;
}

} // namespace

KOV_BOA(KOVIDrwAnnotationUpdate, KOVEDrwTextAnnotationUpdate, "DrwText")
KOV_MASK(KOVIDrwAnnotationUpdate, "AnnDimText") // which has no links
