#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"
#include "KOVMath2D.h"

KOV_DECLARE_HANDLE(KOVIDrwEltWithLeader);
KOV_DECLARE_HANDLE(KOVIDrwLeader);
enum KOVSymbolType : int;

/// An element that leaders hang on: an annotation, or a leader itself. Leaders and anchor points count from 1. A leader
/// answers E_NOTIMPL to all that concerns an outline: extended anchor points, deltas and blanking.
class KOVIDrwEltWithLeader : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwEltWithLeader, KOVBaseUnknown)
public:
    /// Null for a number out of range.
    virtual KOVIDrwLeader_var GetLeader(int number) = 0;
    virtual int GetNbLeader() = 0;
    virtual void AddLeader(const KOVIDrwLeader_var& leader) = 0;
    /// Creates a leader from an anchor point to its head at `head`. Anchor 0 takes the nearest one.
    virtual HRESULT AddLeader(int anchor, const KOVMathPoint2D& head, KOVSymbolType symbol,
                              KOVIDrwLeader_var& leader) = 0;
    /// 0 removes all.
    virtual void RemoveLeader(int number) = 0;
    virtual void RemoveLeader(const KOVIDrwLeader_var& leader) = 0;

    /// Extended anchor points go all around the element, standard ones are those of the drafting standard.
    virtual HRESULT SetExtendedLeaderAnchorPointsAvailability(bool extended) = 0;
    virtual HRESULT GetExtendedLeaderAnchorPointsAvailability(bool& extended) = 0;
    /// The anchor points, each with 1 when it is available.
    virtual void GetLeaderAnchorPoints(KOVListValKOVMathPoint2D& points, KOVRawCollint& available) = 0;
    /// (0, 0) for a number out of range.
    virtual KOVMathPoint2D GetLeaderAnchorPoint(int number) = 0;
    /// For each anchor point, how far a leader runs straight before it bends.
    virtual HRESULT GetAnchorDeltas(KOVRawColldouble& deltas) = 0;
    /// The same with the direction in which a leader leaves, in the element's own frame; (0, 0): none.
    virtual HRESULT GetAnchorDeltasAndVectors(KOVRawColldouble& deltas, KOVListValKOVMathDirection2D& vectors) = 0;
    /// Whether leaders are interrupted where they cross the element's box.
    virtual HRESULT IsBlankingLeaderOnBBoxActive(bool& active) = 0;
    virtual HRESULT SetBlankingLeaderOnBBoxMode(bool active) = 0;
};
