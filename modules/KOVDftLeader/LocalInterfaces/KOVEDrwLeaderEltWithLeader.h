/*
 * These classes let a leader carry leaders of its own, by answering the same interfaces that
 * annotations answer for theirs. The first declares the whole handling of the list and of the
 * anchor points, and refuses what has no meaning here with E_NOTIMPL. The second keeps what its
 * base does, but replaces the object that the base asks for and refuses one setting.
 */
#pragma once
#include "KOVEDftAnnEltWithLeaderExt.h"
#include "KOVIDrwEltWithLeader.h"

// Leaders that hang on a leader: each starts at one of its points. Arrows derive from both to refuse them.

class KOVEDrwLeaderDrwEltWithLeader : public KOVIDrwEltWithLeader {
public:
    using KOVIDrwEltWithLeader::KOVIDrwEltWithLeader;

    KOVIDrwLeader_var GetLeader(int number) override;
    int GetNbLeader() override;
    void AddLeader(const KOVIDrwLeader_var& leader) override;
    HRESULT AddLeader(int anchor, const KOVMathPoint2D& head, KOVSymbolType symbol, KOVIDrwLeader_var& leader) override;
    void RemoveLeader(int number) override;
    void RemoveLeader(const KOVIDrwLeader_var& leader) override;

    // Callers can ask for this mode through the getter below, but can't change it.
    HRESULT SetExtendedLeaderAnchorPointsAvailability(bool) override { return E_NOTIMPL; }
    HRESULT GetExtendedLeaderAnchorPointsAvailability(bool& extended) override;
    void GetLeaderAnchorPoints(KOVListValKOVMathPoint2D& points, KOVRawCollint& available) override;
    KOVMathPoint2D GetLeaderAnchorPoint(int number) override;
    // This and the three below leave their output argument untouched, so a caller must look at the
    // result before using it.
    HRESULT GetAnchorDeltas(KOVRawColldouble&) override { return E_NOTIMPL; }
    HRESULT GetAnchorDeltasAndVectors(KOVRawColldouble&, KOVListValKOVMathDirection2D&) override { return E_NOTIMPL; }
    HRESULT IsBlankingLeaderOnBBoxActive(bool&) override { return E_NOTIMPL; }
    HRESULT SetBlankingLeaderOnBBoxMode(bool) override { return E_NOTIMPL; }
};

class KOVEDrwLeaderDftElementWithLeader : public KOVEDftAnnEltWithLeaderExt {
public:
    using KOVEDftAnnEltWithLeaderExt::KOVEDftAnnEltWithLeaderExt;
    HRESULT SetExtendedLeaderAnchorPointsAvailability(bool) override { return E_NOTIMPL; }

protected:
    /// The annotation that the leader is attached to.
    KOVBaseUnknown_var DoGetOsmExtendable() override;
};
