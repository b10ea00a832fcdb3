#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnIndicatorSet);

/// The rows of indicators beside an annotation: in each, adjacent indicators in their order and at most one inline
/// indication. A tolerance has as many rows as its frame, a dimension one.
///
///     const auto plane = KOVInstantiate<KOVIAnnAdjacentIndicator>("KOVAnnIntersectionPlaneIndicatorProxy");
///     plane->SetSymbol("<PARALLEL>");
///     plane->SetCaption("A");
///     KOVIAnnIndicatorSet_var(tolerance)->AddIndicator(1, 0, plane.GetObject());
///
/// Rows and positions count from 1; E_INVALIDARG for those that there aren't.
class KOVIAnnIndicatorSet : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnIndicatorSet, KOVBaseUnknown)
public:
    /// Puts a new indicator before the one at the position; at 0 it comes last. Each can be added once.
    virtual HRESULT AddIndicator(int row, int position, KOVBaseUnknown* indicator) = 0;
    virtual HRESULT RemoveIndicator(int row, int position) = 0;
    virtual HRESULT GetIndicator(int row, int position, KOVBaseUnknown_var& indicator) = 0;
    virtual HRESULT GetNbIndicators(int row, int& count) = 0;
    /// Fails where the row has one.
    virtual HRESULT SetInlineIndication(int row, KOVBaseUnknown* indication) = 0;
    virtual HRESULT RemoveInlineIndication(int row) = 0;
    /// Null when there is none.
    virtual HRESULT GetInlineIndication(int row, KOVBaseUnknown_var& indication) = 0;
    virtual HRESULT GetNbRows(int& count) = 0;
};
