// Where the leaders of a balloon end: at its centre, or, with extended anchor points, on its left and right.
#include "KOVAnnSpecificLeadersAnchorAdapt.h"
#include "KOVBalloonAnchors.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVEDftAnnEltWithLeaderExt.h"
#include "KOVIDrwEltWithLeader.h"

namespace {

// Forwards to the KOVIDrwEltWithLeader of the same object, but asks the environment first. Where
// extended points aren't available, setting gives E_NOTIMPL, while reading gives false with
// KOV_S_NOTHANDLED.
class KOVEDftBalloonExtIElementWithLeader : public KOVEDftAnnEltWithLeaderExt {
public:
    using KOVEDftAnnEltWithLeaderExt::KOVEDftAnnEltWithLeaderExt;

    HRESULT SetExtendedLeaderAnchorPointsAvailability(bool extended) override
    {
        if (!KOVCanExtendBalloonAnchors()) return E_NOTIMPL;
        const KOVIDrwEltWithLeader_var element(this);
        return KOVCheckHandle(element) ? element->SetExtendedLeaderAnchorPointsAvailability(extended) : E_UNEXPECTED;
    }
    HRESULT GetExtendedLeaderAnchorPointsAvailability(bool& extended) override
    {
        // Set before the first return, so the caller reads false even when the call fails.
        extended = false;
        if (!KOVCanExtendBalloonAnchors()) return KOV_S_NOTHANDLED;
        const KOVIDrwEltWithLeader_var element(this);
        return KOVCheckHandle(element) ? element->GetExtendedLeaderAnchorPointsAvailability(extended) : E_UNEXPECTED;
    }
};

class KOVEDftBalloonAnnLeadersAnchor : public KOVAnnSpecificLeadersAnchorAdapt {
public:
    using KOVAnnSpecificLeadersAnchorAdapt::KOVAnnSpecificLeadersAnchorAdapt;

    HRESULT SetLeaderAnchor(int number, const KOVAnnLeaderAnchor_var& anchor) override;
    HRESULT GetLeaderAnchor(int number, KOVAnnLeaderAnchor_var& anchor) override;
    HRESULT GetLeaderAnchorList(KOVListValKOVBaseUnknown_var& anchors) override;
    HRESULT GetNbAnchorPoint(int& count) override;

private:
    // Fails just for an object without leaders. The result of the inner call isn't passed on:
    // where the environment has no extended points, the balloon counts as not extended, which is
    // no error.
    HRESULT IsExtended(bool& extended)
    {
        extended = false;
        const KOVIDrwEltWithLeader_var element(this);
        if (!KOVCheckHandle(element)) return E_UNEXPECTED;
        element->GetExtendedLeaderAnchorPointsAvailability(extended);
        return S_OK;
    }
};

HRESULT KOVEDftBalloonAnnLeadersAnchor::GetNbAnchorPoint(int& count)
{
    bool extended;
    const HRESULT result = IsExtended(extended);
    // On failure `count` keeps the caller's value.
    if (Succeeded(result)) count = extended ? 2 : 1;
    return result;
}

HRESULT KOVEDftBalloonAnnLeadersAnchor::GetLeaderAnchorList(KOVListValKOVBaseUnknown_var& anchors)
{
    bool extended;
    if (Failed(IsExtended(extended))) return E_UNEXPECTED;
    // Emptied once the state is known, so a failure leaves the caller's list as it was.
    anchors.RemoveAll();
    if (extended) return DoGetLeaderAnchorList(anchors);
    // The single anchor has no distance. The list is filled although the answer is
    // KOV_S_NOTHANDLED, so a caller who tests for S_OK alone misses it.
    anchors.Append(new KOVAnnLeaderAnchor(0, KOVAnnLeaderAnchor::DeltaWithoutViewScale, {1, 0}));
    return KOV_S_NOTHANDLED;
}

HRESULT KOVEDftBalloonAnnLeadersAnchor::GetLeaderAnchor(int number, KOVAnnLeaderAnchor_var& anchor)
{
    constexpr double DefaultDelta = 3;
    const KOVMathDirection2D none(0, 0);
    // Cleared first, so the returns before the end leave a null anchor.
    anchor = nullptr;
    bool extended;
    if (Failed(IsExtended(extended))) return E_UNEXPECTED;
    if (!extended) return KOV_S_NOTHANDLED;

    double delta = DefaultDelta;
    int mode = KOVAnnLeaderAnchor::DeltaWithoutViewScale;
    KOVMathDirection2D direction = none;
    // With a stored delta of 5, number 1 gives 5 towards (-1, 0) and number 2 gives 5 towards (1,
    // 0). Number 3 has no side: it goes back to 3 with direction (0, 0), but keeps the mode just
    // read. If no delta can be read, the anchor has 3, no view scale and no direction.
    if (Succeeded(GetLeaderAnchorDelta(number, delta))) {
        GetAnchorDeltaValueMode(number, mode);
        if (number == 1 || number == 2)
            direction = {number == 1 ? -1. : 1., 0};
        else
            delta = DefaultDelta;
    }
    anchor = new KOVAnnLeaderAnchor(delta, KOVAnnLeaderAnchor::DeltaValueModeName(mode), direction);
    return S_OK;
}

HRESULT KOVEDftBalloonAnnLeadersAnchor::SetLeaderAnchor(int number, const KOVAnnLeaderAnchor_var& anchor)
{
    bool extended;
    // The order matters: `extended` gets its value in the second test, and the next line reads it.
    if (!KOVCheckPointer(anchor.Get()) || Failed(IsExtended(extended))) return E_UNEXPECTED;
    // Without extended points there is no anchor to move, so setting is refused where reading
    // merely reports KOV_S_NOTHANDLED.
    return extended ? DoSetLeaderAnchor(number, anchor) : E_NOTIMPL;
}

} // namespace

KOV_BOA(KOVIDftElementWithLeader, KOVEDftBalloonExtIElementWithLeader, "DftBalloon")
KOV_BOA(KOVIAnnLeadersAnchor, KOVEDftBalloonAnnLeadersAnchor, "DftBalloon")
