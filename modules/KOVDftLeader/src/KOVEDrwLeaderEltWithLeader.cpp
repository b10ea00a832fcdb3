/*
 * Lets a leader carry other leaders, as an annotation does. The hanging leaders are kept in a list
 * attribute of the carrying leader, counted from 1, and the points of its own line serve as their
 * anchor points. Adding a leader by anchor and head creates it in the carrier's container and then
 * hands it to the same list as an existing one. Small adapters answer the related interfaces, and
 * the bindings at the end attach them all to DrwLeader.
 */
#include "KOVEDrwLeaderEltWithLeader.h"
#include "KOVAnnLeaderFactory.h"
#include "KOVAnnLeaderOwner.h"
#include "KOVAnnLeadersAnchorAdapt.h"
#include "KOVAnnStoredValues.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIDrwLeader.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVKeysDrwLeader.h"
#include "KOVNewFeature.h"
#include "TIEKOVIDftElementWithLeader.h"

namespace Keys = KOVKeySetDraftCatalog;

KOVIDrwLeader_var KOVEDrwLeaderDrwEltWithLeader::GetLeader(int number)
{
    const KOVISpecAttrAccess_var attributes(this);
    // Numbers below 1 are caught here; the upper end is left to the list.
    return attributes && number >= 1 ? attributes->GetSpecObject(Keys::DrwLeaderLeaderList, number) : nullptr;
}

int KOVEDrwLeaderDrwEltWithLeader::GetNbLeader()
{
    const KOVISpecAttrAccess_var attributes(this);
    return attributes ? attributes->GetListSize(Keys::DrwLeaderLeaderList) : 0;
}

void KOVEDrwLeaderDrwEltWithLeader::AddLeader(const KOVIDrwLeader_var& leader)
{
    KOVTakeLeader(this, Keys::DrwLeaderLeaderList, leader);
}

HRESULT KOVEDrwLeaderDrwEltWithLeader::AddLeader(int anchor, const KOVMathPoint2D& head, KOVSymbolType symbol,
                                                 KOVIDrwLeader_var& leader)
{
    const KOVISpecObject_var feature(this);
    if (!KOVCheckHandle(feature)) return E_UNEXPECTED;
    const KOVIContainer_var container = feature->GetFeatContainer();
    if (!KOVCheckHandle(container)) return E_UNEXPECTED;
    // Held by made until it is in the list. Keep comes last, and the caller's handle is only set
    // then, so it stays untouched on each early return.
    KOVNewFeature made(KOVAnnLeaderFactory::CreateLeader(container, anchor, head.GetX(), head.GetY(), symbol));
    if (!KOVCheckHandle(made.Get())) return E_UNEXPECTED;
    AddLeader(made.Get());
    leader = made.Keep();
    return S_OK;
}

void KOVEDrwLeaderDrwEltWithLeader::RemoveLeader(int number)
{
    KOVDeleteEntry(this, Keys::DrwLeaderLeaderList, number);
}

void KOVEDrwLeaderDrwEltWithLeader::RemoveLeader(const KOVIDrwLeader_var& leader)
{
    const KOVISpecAttrAccess_var attributes(this);
    if (attributes && leader) attributes->RemoveSpecObject(Keys::DrwLeaderLeaderList, leader);
}

HRESULT KOVEDrwLeaderDrwEltWithLeader::GetExtendedLeaderAnchorPointsAvailability(bool& extended)
{
    extended = false;
    return KOV_S_NOTHANDLED;
}

void KOVEDrwLeaderDrwEltWithLeader::GetLeaderAnchorPoints(KOVListValKOVMathPoint2D& points, KOVRawCollint& available)
{
    const KOVIDrwLeader_var leader(this);
    // Without a leader both lists stay as the caller passed them.
    if (!leader) return;
    points = leader->GetPoints();
    // Appended, whereas points is overwritten: what the caller left in available stays in front.
    available.Append(KOVRawCollint(points.Size(), 1));
}

KOVMathPoint2D KOVEDrwLeaderDrwEltWithLeader::GetLeaderAnchorPoint(int number)
{
    const KOVIDrwLeader_var leader(this);
    // The same numbers as in GetLeaderAnchorPoints, so 1 is the head. A number below 1 gives a
    // default point.
    return leader && number >= 1 ? leader->GetPoint(number) : KOVMathPoint2D();
}

KOVBaseUnknown_var KOVEDrwLeaderDftElementWithLeader::DoGetOsmExtendable()
{
    // Answers what the carrying leader is attached to, not the leader itself.
    return KOVIDrwLeader_var(this)->GetAttachElement();
}

namespace {

class KOVEDrwLeaderAnnLeadersAnchor : public KOVAnnLeadersAnchorAdapt {
public:
    using KOVAnnLeadersAnchorAdapt::KOVAnnLeadersAnchorAdapt;
    // A line with four points offers four anchor points, its head and its end included.
    HRESULT GetNbAnchorPoint(int& count) override
    {
        const KOVIDrwLeader_var leader(this);
        if (!KOVCheckHandle(leader)) return E_UNEXPECTED;
        count = leader->GetNbPoints();
        return S_OK;
    }
};

} // namespace

KOV_BOA(KOVIDrwEltWithLeader, KOVEDrwLeaderDrwEltWithLeader, "DrwLeader")
KOV_BOA(KOVIAnnLeadersAnchor, KOVEDrwLeaderAnnLeadersAnchor, "DrwLeader")
KOV_TIE(KOVIDftElementWithLeader, KOVEDrwLeaderDftElementWithLeader, "DrwLeader")
