#include "KOVAnnLeadersAnchorAdapt.h"
#include "KOVCheck.h"

namespace {

KOVAnnLeaderAnchor_var MakeNeutralAnchor()
{
    return new KOVAnnLeaderAnchor(0, KOVAnnLeaderAnchor::DeltaWithoutViewScale, {1, 0});
}

} // namespace

HRESULT KOVAnnLeadersAnchorAdapt::GetLeaderAnchor(int, KOVAnnLeaderAnchor_var& anchor)
{
    anchor = MakeNeutralAnchor();
    return KOV_S_NOTHANDLED;
}

HRESULT KOVAnnLeadersAnchorAdapt::GetLeaderAnchorList(KOVListValKOVBaseUnknown_var& anchors)
{
    anchors.RemoveAll();
    int count = 0;
    if (!KOVCheckSuccess(GetNbAnchorPoint(count))) return E_UNEXPECTED;
    for (int i = 1; i <= count; ++i) anchors.Append(MakeNeutralAnchor());
    return KOV_S_NOTHANDLED;
}

HRESULT KOVAnnLeadersAnchorAdapt::GetNbAnchorPoint(int& count)
{
    count = -1;
    return E_NOTIMPL;
}
