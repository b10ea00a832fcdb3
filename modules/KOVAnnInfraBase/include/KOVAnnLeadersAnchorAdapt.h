#pragma once
#include "KOVAnnLeaderAnchor.h"
#include "KOVIAnnLeadersAnchor.h"

/// Neutral anchor points: any number that a kind answers, without deltas of their own.
class KOVAnnLeadersAnchorAdapt : public KOVIAnnLeadersAnchor {
public:
    using KOVIAnnLeadersAnchor::KOVIAnnLeadersAnchor;

    HRESULT SetLeaderAnchor(int, const KOVAnnLeaderAnchor_var&) override { return E_NOTIMPL; }
    HRESULT GetLeaderAnchor(int number, KOVAnnLeaderAnchor_var& anchor) override;
    HRESULT GetLeaderAnchorList(KOVListValKOVBaseUnknown_var& anchors) override;
    HRESULT GetNbAnchorPoint(int& count) override;
    HRESULT GetAnnVersion(int&) override { return E_NOTIMPL; }
};
