#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"
#include "KOVMath2D.h"

KOV_DECLARE_HANDLE(KOVIDftLeader);
KOV_DECLARE_HANDLE(KOVIDftElementWithLeader);
enum KOVSymbolType : int;

/// What of a leader's head follows an element.
enum KOVLeaderAssociativity : int { KOVLeaderPosition = 0, KOVLeaderOrientation = 1 };

/// A leader as applications see it; points and gaps are those of `KOVIDrwLeader`.
class KOVIDftLeader : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftLeader, KOVBaseUnknown)
public:
    virtual HRESULT GetSymbolType(KOVSymbolType& type) = 0;
    virtual HRESULT SetSymbolType(KOVSymbolType type) = 0;
    /// The element that the leader belongs to, with the anchor point in use.
    virtual HRESULT GetAnchorElement(KOVIDftElementWithLeader_var& element, int& anchor) = 0;
    virtual HRESULT GetAnchorPoint(int& anchor) = 0;
    virtual HRESULT SetAnchorPoint(int anchor) = 0;
    virtual HRESULT GetNbPoints(int& count) = 0;
    virtual HRESULT AddPoint(int after, const KOVMathPoint2D& point) = 0;
    virtual HRESULT RemovePoint(int number) = 0;
    virtual HRESULT SetPoint(int number, const KOVMathPoint2D& point) = 0;
    /// E_FAIL for a leader without points.
    virtual HRESULT GetPoints(KOVListValKOVMathPoint2D& points) = 0;
    virtual HRESULT GetPoint(int number, KOVMathPoint2D& point) = 0;

    /// Ties the head to an element; the kind is a `KOVLeaderAssociativity`. The orientation can't be tied once the
    /// position is.
    virtual HRESULT SetAssociativity(KOVBaseUnknown* element, int kind) = 0;
    virtual HRESULT GetAssociativity(KOVBaseUnknown_var& element, int& kind) = 0;
    virtual HRESULT RemoveAssociativity() = 0;

    virtual HRESULT AddGap(const KOVMathPoint2D& first, const KOVMathPoint2D& second) = 0;
    virtual HRESULT RemoveGap(int number) = 0;
    virtual HRESULT GetNbGaps(int& count) = 0;
    virtual HRESULT GetGaps(KOVRawColldouble& parameters) = 0;

    /// On means tail symbol 1.
    virtual HRESULT GetTailSymbolOn(bool& on) = 0;
    virtual HRESULT SetTailSymbolOn(bool on) = 0;
    /// 0 (none) to 10.
    virtual HRESULT GetTailSymbol(int& symbol) = 0;
    virtual HRESULT SetTailSymbol(int symbol) = 0;
    /// E_FAIL when it was never set.
    virtual HRESULT GetMoveMode(bool& mode) = 0;
    virtual HRESULT SetMoveMode(bool mode) = 0;
};
