#pragma once
#include "KOVIDrwText.h"

KOV_DECLARE_HANDLE(KOVIAnnDimText);

/// Where a text stands around the value of a dimension.
enum KOVDimTextRole : int {
    KOVDimTextBeforeValue = 1,
    KOVDimTextAfterValue = 2,
    KOVDimTextAboveValue = 3,
    KOVDimTextBelowValue = 4,
    KOVDimTextBeforeSymbol = 5,
    KOVDimTextAfterSymbol = 6,
    KOVDimTextValuePresentation = 7,
    KOVDimTextPlaceholder = 8,
    KOVDimTextComponentList = 9,
};

/// A text around the value of a dimension. It has no leaders, no associations and no links to parameters.
class KOVIAnnDimText : public KOVIDrwText {
    KOV_INTERFACE(KOVIAnnDimText, KOVIDrwText)
public:
    virtual HRESULT SetTextPosition(KOVDimTextRole role) = 0;
    virtual HRESULT GetTextPosition(KOVDimTextRole& role) = 0;
};
