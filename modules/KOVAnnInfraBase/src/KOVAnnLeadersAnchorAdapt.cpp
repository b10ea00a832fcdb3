#include "KOVAnnLeadersAnchorAdapt.h"
#include "KOVCheck.h"

HRESULT KOVAnnLeadersAnchorAdapt::GetLeaderAnchor(int, KOVAnnLeaderAnchor_var& anchor)
{
    anchor = new KOVAnnLeaderAnchor(0, KOVAnnLeaderAnchor::DeltaWithoutViewScale, {1, 0});
    return KOV_S_NOTHANDLED;
}

HRESULT KOVAnnLeadersAnchorAdapt::GetLeaderAnchorList(KOVListValKOVBaseUnknown_var& anchors)
{
    anchors.RemoveAll();
    int count = 0;
    if (!KOVCheckSuccess(GetNbAnchorPoint(count))) return E_UNEXPECTED;
    for (int i = 1; i <= count; ++i) {
        KOVAnnLeaderAnchor_var anchor;
        GetLeaderAnchor(i, anchor);
        anchors.Append(anchor);
    }
    return KOV_S_NOTHANDLED;
}

HRESULT KOVAnnLeadersAnchorAdapt::GetNbAnchorPoint(int& count)
{
    count = -1;
    return E_NOTIMPL;
}
