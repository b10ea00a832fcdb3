#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDbiSynchronizeToolbox.h"
#include "KOVDrwAnnotationUpdateAdapter.h"
#include "KOVIDrwParmLink.h"
#include "KOVIDrwParmLinks.h"
#include "KOVKeysDrwParmExtLink.h"
#include "KOVOsmExternalServices.h"

namespace {

enum Status : int { Undecided = -1, UpToDate = 1, OutOfDate = 2 };

/// A text is out of date as soon as a value that it shows from another document has changed there.
class KOVEDrwTextAnnotationUpdate : public KOVDrwAnnotationUpdateAdapter {
public:
    using KOVDrwAnnotationUpdateAdapter::KOVDrwAnnotationUpdateAdapter;

protected:
    HRESULT DoGetUpToDateStatus(int& status) override;
    HRESULT DoAnnotationUpdate() override
    {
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
    status = UpToDate;
    for (const KOVIDrwParmLink_var& link : links->GetParmLinks()) {
        int linkStatus = UpToDate;
        if (!KOVCheckSuccess(GetLinkStatus(link, linkStatus)) || linkStatus == UpToDate) continue;
        status = linkStatus;
        if (status == OutOfDate) break;
    }
    return S_OK;
}

HRESULT KOVEDrwTextAnnotationUpdate::GetLinkStatus(const KOVIDrwParmLink_var& link, int& status)
{
    enum { Resolved = 0, NoLink = 1, Unknown = 6 };
    status = UpToDate;
    KOVBaseUnknown_var target;
    int resolution = Unknown;
    if (!link->IsExternal() || Failed(link->GetTarget(target, resolution))) return S_OK;
    if (resolution != Resolved && resolution != NoLink) {
        status = Undecided;
        return S_OK;
    }
    if (resolution == Resolved) {
        int isInStep = 4;
        const HRESULT asked = KOVOsmExternalServices::SynchronizeStatus(
            link.GetObject(), KOVKeySetDraftCatalog::DrwParmExtLinkLinkToParm, isInStep);
        if (isInStep == 0) return status = OutOfDate, S_OK;
        if (asked != S_OK || isInStep != 1) {
            KOVCheckMessage("KOVOsmExternalServices::SynchronizeStatus() returned an unexpected value!");
            status = Undecided;
            return S_OK;
        }
    }
    return KOVCheckSuccess(DoGetFeatureUpToDateStatus(link.GetObject(), status)) ? S_OK : E_UNEXPECTED;
}

} // namespace

KOV_BOA(KOVIDrwAnnotationUpdate, KOVEDrwTextAnnotationUpdate, "DrwText")
KOV_MASK(KOVIDrwAnnotationUpdate, "AnnDimText") // which has no links
