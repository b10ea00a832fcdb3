#pragma once
#include "KOVInterface.h"
#include "KOVMath2D.h"

KOV_DECLARE_HANDLE(KOVISpecAttrAccess);

// The gaps in the line of a leader or an arrow, in its attribute "GapList". All answer E_FAIL, and change nothing, for
// a feature without it.

HRESULT KOVGetNbGaps(const KOVISpecAttrAccess_var& attributes, int& count);
HRESULT KOVGetGaps(const KOVISpecAttrAccess_var& attributes, KOVRawColldouble& parameters);
/// 0 removes all; E_FAIL for a number out of range.
HRESULT KOVRemoveGap(const KOVISpecAttrAccess_var& attributes, int number);
/// Between two points picked beside the line; E_FAIL when that gives no gap.
HRESULT KOVAddGap(const KOVISpecAttrAccess_var& attributes, const KOVListValKOVMathPoint2D& line,
                  const KOVMathPoint2D& first, const KOVMathPoint2D& second);
