#pragma once
#include "KOVMath2D.h"
#include <optional>

// Positions on the line of a leader or an arrow, each one number: 2.25 lies on the second segment, at a quarter of its
// length. Gaps are lists of such numbers, start and end of each gap in turn, ascending; one may end where the next
// starts.

/// The position nearest to a point that was picked beside the line; none when it lies beside no segment. Of segments
/// equally near, the first counts.
std::optional<double> KOVPickOnPolyline(const KOVListValKOVMathPoint2D& line, const KOVMathPoint2D& point);

/// Adds a gap. It swallows those that it overlaps and one that ends where it starts; one that starts where it ends
/// stays apart.
void KOVMergeGap(KOVRawColldouble& gaps, double start, double end);

/// Adds a gap between two picked points, in either order. False, and nothing is changed, when one lies beside no
/// segment or both are at the same position.
bool KOVAddPickedGap(KOVRawColldouble& gaps, const KOVListValKOVMathPoint2D& line, const KOVMathPoint2D& first,
                     const KOVMathPoint2D& second);
