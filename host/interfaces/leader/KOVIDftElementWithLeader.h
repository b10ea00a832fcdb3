#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"
#include "KOVMath2D.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIDftElementWithLeader);
KOV_DECLARE_HANDLE(KOVIDftLeader);
enum DftAnchorSymbol : int;
enum KOVSymbolType : int;

/// An element with leaders as applications see it: their extensions are asked before each change and told after it.
/// Leaders and anchor points count from 1; points are in view coordinates. Arrows have no leaders: they answer
/// E_NOTIMPL.
class KOVIDftElementWithLeader : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftElementWithLeader, KOVBaseUnknown)
public:
    virtual HRESULT GetNbLeader(int& count) = 0;
    virtual HRESULT GetLeader(int number, KOVIDftLeader_var& leader) = 0;
    /// Creates a leader from an anchor point (0: the nearest) to its head at `head`.
    virtual HRESULT AddLeader(int anchor, const KOVMathPoint2D& head, KOVIDftLeader_var& leader,
                              KOVSymbolType symbol) = 0;
    virtual HRESULT RemoveLeader(int number) = 0;

    /// The anchor points, each with its kind and its delta.
    virtual HRESULT GetAnchorPoints(KOVListValKOVMathPoint2D& points, KOVRawCollint& kinds,
                                    KOVRawColldouble& deltas) = 0;
    virtual HRESULT GetAnchorPoint(int number, KOVMathPoint2D& point) = 0;
    /// Standard behaviour means the anchor points of the drafting standard, the opposite of extended ones.
    virtual HRESULT SetStandardBehavior(bool standard) = 0;
    virtual HRESULT GetStandardBehavior(bool& standard) = 0;
    virtual HRESULT SetExtendedLeaderAnchorPointsAvailability(bool extended) = 0;
    virtual HRESULT GetExtendedLeaderAnchorPointsAvailability(bool& extended) = 0;
    /// How far a leader runs straight before it bends, in the units of what the element lies in; the usual 3 counts in
    /// millimetres on the sheet. Number 0 sets all anchor points.
    virtual HRESULT SetAnchorDelta(int number, double delta) = 0;
    virtual HRESULT GetAnchorDelta(int number, double& delta) = 0;
    /// Moves the element along its first leader's start, while the leaders' other points stay.
    virtual HRESULT SlideAlongLeader(double dx, double dy) = 0;
    virtual HRESULT SetAnchorSymbol(DftAnchorSymbol symbol) = 0;
    virtual HRESULT GetAnchorSymbol(DftAnchorSymbol& symbol) = 0;

    // No annotation has these: E_NOTIMPL.
    virtual HRESULT GetLineProperties(KOVBaseUnknown_var& properties) = 0;
    virtual HRESULT GetSubSet(const KOVUnicodeString& name, const IID& interfaceId, KOVBaseUnknown_var& subSet) = 0;
    /// Whether leaders are interrupted where they cross the element's box.
    virtual HRESULT IsBlankingLeaderOnBBoxActive(bool& active) = 0;
    virtual HRESULT SetBlankingLeaderOnBBoxMode(bool active) = 0;
};
