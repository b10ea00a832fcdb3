#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"
#include "KOVMath2D.h"

KOV_DECLARE_HANDLE(KOVIDftArrow);
enum KOVSymbolType : int;

enum KOVArrowEnd : int { KOVArrowTail = 0, KOVArrowHead = 1 };

/// An arrow: a line from point 1, its head, to point n, its tail, with a symbol at either end.
/// An end is a `KOVArrowEnd`.
class KOVIDftArrow : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftArrow, KOVBaseUnknown)
public:
    /// Negative: the standard's own symbol.
    virtual HRESULT GetSymbolType(KOVSymbolType& type, int end) = 0;
    virtual HRESULT SetSymbolType(KOVSymbolType type, int end) = 0;

    virtual HRESULT GetNbPoints(int& count) = 0;
    /// Inserts a point behind that number, 0 to n. Removes every gap.
    virtual HRESULT AddPoint(int after, const KOVMathPoint2D& point) = 0;
    /// 0 removes all. Removes every gap too.
    virtual HRESULT RemovePoint(int number) = 0;
    virtual HRESULT SetPoint(int number, const KOVMathPoint2D& point) = 0;
    virtual HRESULT GetPoints(KOVListValKOVMathPoint2D& points) = 0;
    virtual HRESULT GetPoint(int number, KOVMathPoint2D& point) = 0;

    /// Ties an end to an element, near a point.
    virtual HRESULT AttachExtremity(KOVBaseUnknown* element, const KOVMathPoint2D& point, int end) = 0;
    /// E_FAIL when the end is free.
    virtual HRESULT GetExtremityElement(KOVBaseUnknown_var& element, int end) = 0;

    /// Interrupts the line between two points picked on it, in either order.
    virtual HRESULT AddGap(const KOVMathPoint2D& first, const KOVMathPoint2D& second) = 0;
    /// 0 removes all.
    virtual HRESULT RemoveGap(int number) = 0;
    virtual HRESULT GetNbGaps(int& count) = 0;
    /// Start and end of each gap in turn, as parameters along the line like those of `KOVIDrwLeader`.
    virtual HRESULT GetGaps(KOVRawColldouble& parameters) = 0;

    /// Whether the symbols at the ends follow the scale; S_FALSE when that was never set.
    virtual HRESULT GetScaleOnExtremities(bool& scale) = 0;
    virtual HRESULT SetScaleOnExtremities(bool scale) = 0;
};
