#include "KOVAnnPolyline.h"
#include <algorithm>

std::optional<double> KOVPickOnPolyline(const KOVListValKOVMathPoint2D& line, const KOVMathPoint2D& point)
{
    std::optional<double> position;
    double nearest = HUGE_VAL;
    for (int i = 1; i < line.Size(); ++i) {
        if (line[i] == line[i + 1]) continue;
        const KOVMathLine2D segment(line[i], line[i + 1]);
        const double along = segment.Project(point), distance = segment.DistanceTo(point);
        if (!(along >= 0 && along <= 1 && distance < nearest)) continue; // also for a point that lies nowhere
        nearest = distance;
        position = i + along;
    }
    return position;
}

void KOVMergeGap(KOVRawColldouble& gaps, double start, double end)
{
    KOVRawColldouble before, behind;
    for (int i = 1; i < gaps.Size(); i += 2) {
        const double from = gaps[i], to = gaps[i + 1];
        if (to < start)
            before.Append({from, to});
        else if (from >= end)
            behind.Append({from, to});
        else
            start = std::min(start, from), end = std::max(end, to);
    }
    before.Append({start, end});
    before.Append(behind);
    gaps = before;
}

bool KOVAddPickedGap(KOVRawColldouble& gaps, const KOVListValKOVMathPoint2D& line, const KOVMathPoint2D& first,
                     const KOVMathPoint2D& second)
{
    const std::optional<double> a = KOVPickOnPolyline(line, first), b = KOVPickOnPolyline(line, second);
    if (!a || !b || *a == *b) return false;
    KOVMergeGap(gaps, std::min(*a, *b), std::max(*a, *b));
    return true;
}
