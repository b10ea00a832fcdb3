#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVAnnLeaderAnchor);
KOV_DECLARE_HANDLE(KOVIAnnLeadersAnchor);

/// The anchor points on an element's outline, from which its leaders start. They count from 1.
class KOVIAnnLeadersAnchor : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnLeadersAnchor, KOVBaseUnknown)
public:
    /// 0 sets all anchor points. -1 gives the default delta to those that have none, and answers E_FAIL.
    virtual HRESULT SetLeaderAnchor(int number, const KOVAnnLeaderAnchor_var& anchor) = 0;
    virtual HRESULT GetLeaderAnchor(int number, KOVAnnLeaderAnchor_var& anchor) = 0;
    /// A `KOVAnnLeaderAnchor` for each anchor point.
    virtual HRESULT GetLeaderAnchorList(KOVListValKOVBaseUnknown_var& anchors) = 0;
    virtual HRESULT GetNbAnchorPoint(int& count) = 0;
    /// The version that decides on the modes of the deltas. A kind that keeps none leaves it as the caller set it.
    virtual HRESULT GetAnnVersion(int& version) = 0;
};
