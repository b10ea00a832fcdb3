#pragma once
#include "KOVAnnLeaderOwner.h"
#include <algorithm>
#include <optional>
#include <utility>
#include <vector>

KOV_DECLARE_HANDLE(KOVIDrwAssociativeOrientation);

// The side at a leader's head may stand across an element. When it is also aligned there, it keeps its length, and so
// holds the annotation in its place.

/// Where a leader starts that consists of one side, with its head at the foot on an element. Another anchor point may
/// be the nearest to the head when that has moved there, and then another foot belongs to it. The foot is asked for
/// with the far end of the side.
template <class GetFoot>
KOVUsedAnchorPoint KOVFindStartAcross(const KOVLeaderStarts& starts, int storedAnchor, KOVMathPoint2D head,
                                      GetFoot getFoot)
{
    struct Side {
        KOVUsedAnchorPoint start;
        double length;
    };
    std::vector<Side> sides;
    for (;;) {
        const KOVUsedAnchorPoint start = starts.Find(storedAnchor, head);
        const auto again = std::find_if(sides.begin(), sides.end(),
                                        [&](const Side& side) { return side.start.number == start.number; });
        if (again != sides.end()) // of several that take turns the shortest counts
            return std::min_element(again, sides.end(),
                                    [](const Side& a, const Side& b) { return a.length < b.length; })
                ->start;
        const std::optional<KOVMathPoint2D> foot = getFoot(start.GetBend());
        if (!foot) return start;
        sides.push_back({start, foot->DistanceTo(start.GetBend())});
        head = *foot;
    }
}

/// The same for a leader in the plane; none for one whose first side doesn't reach to its annotation.
std::optional<KOVUsedAnchorPoint> KOVFindStartAcross(const KOVIDrwLeader_var& leader,
                                                     const KOVIDrwAssociativeOrientation_var& orientation);

/// Lets sides be as long as they are now, after something else than the element changed them. The build would move the
/// annotation back otherwise.
void KOVMeasureSide(const KOVIDrwLeader_var& leader);
void KOVMeasureSides(const KOVBaseUnknown_var& annotation);

/// Sides get back the lengths that they had: for an annotation that goes where they want it.
class KOVSidesKeepTheirLengths {
public:
    explicit KOVSidesKeepTheirLengths(const KOVBaseUnknown_var& annotation);
    ~KOVSidesKeepTheirLengths();
    KOVSidesKeepTheirLengths(const KOVSidesKeepTheirLengths&) = delete;
    KOVSidesKeepTheirLengths& operator=(const KOVSidesKeepTheirLengths&) = delete;

private:
    std::vector<std::pair<KOVIDrwAssociativeOrientation_var, double>> lengths_;
};
