#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDftTextRange);

/// All indicators of an annotation, from the last row to the first: in each row the inline indication, then the
/// adjacent indicators from right to left. The lists are empty, and that is reported, for an annotation that can't have
/// any, and as soon as one can't be read.
class KOVAnnIndicatorServices {
public:
    KOVAnnIndicatorServices() = delete;
    /// As `KOVIAnnInlineIndication` and `KOVIAnnAdjacentIndicator`.
    static KOVListValKOVBaseUnknown_var RetrieveIndicators(KOVBaseUnknown* annotation);
    /// Their captions, one for each indicator, in the same order.
    static KOVListVal<KOVIDftTextRange_var> RetrieveTextRanges(KOVBaseUnknown* annotation);
};
