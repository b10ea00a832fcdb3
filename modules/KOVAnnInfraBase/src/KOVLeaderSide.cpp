/*
 * Measures how far the end of a leader lies from the point that its associative orientation gives,
 * and stores that as the orientation's offset. KOVMeasureSides does so for the leaders of an
 * annotation. KOVSidesKeepTheirLengths does the opposite: it notes the offsets when it is made and
 * puts them back when it goes out of scope.
 */
#include "KOVLeaderSide.h"
#include "KOVAnnLeaders.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVISpecObject.h"
#include "KOVSteps.h"
#include "KOVVisManager.h"

std::optional<KOVUsedAnchorPoint> KOVFindStartAcross(const KOVIDrwLeader_var& leader,
                                                     const KOVIDrwAssociativeOrientation_var& orientation)
{
    const KOVISpecObject_var father = KOVISpecObject_var(leader)->GetFather();
    const KOVIDrwEltWithLeader_var element = father;
    // Leaders with two points or more, and those that hang on another leader, have no start to
    // look for.
    if (leader->GetNbPoints() >= 2 || KOVIDrwLeader_var(father) || !element) return {};
    auto getFoot = [&](const KOVMathPoint2D& bend) -> std::optional<KOVMathPoint2D> {
        KOVListValKOVMathPoint2D points;
        KOVListValKOVMathDirection2D directions;
        // Moves the reference of the orientation itself, so KOVMeasureSide must set it again
        // afterwards.
        orientation->SetReference(bend, 90);
        orientation->GetDirections(points, directions);
        if (points.IsEmpty()) return {};
        return points[1];
    };
    return KOVFindStartAcross(KOVLeaderStarts(element), leader->GetStoredAnchorPoint(), leader->GetPoint(1), getFoot);
}

void KOVMeasureSide(const KOVIDrwLeader_var& leader)
{
    const KOVIDrwAssociativeOrientation_var orientation = leader->GetAssociativeOrientation();
    if (!orientation || leader->GetNbPoints() == 0) return;
    const auto start = KOVFindStartAcross(leader, orientation);
    const KOVMathPoint2D end = start ? start->GetBend() : leader->GetPoint(leader->GetNbPoints() < 2 ? 0 : 2);
    KOVListValKOVMathPoint2D points;
    KOVListValKOVMathDirection2D directions;
    orientation->SetReference(end, 90);
    orientation->Update();
    orientation->GetDirections(points, directions);
    // The offset is signed, along the first direction: with direction (1, 0), foot (10, 5) and end
    // (25, 5) it is 15, and with end (4, 5) it is -6.
    if (!points.IsEmpty() && !directions.IsEmpty()) orientation->SetOffset(directions[1] * (end - points[1]));
}

void KOVMeasureSides(const KOVBaseUnknown_var& annotation)
{
    bool isMarked = false;
    for (const KOVIDrwLeader_var& leader : KOVGetLeaders(annotation)) {
        if (!leader || !leader->GetAssociativeOrientation()) continue;
        // The annotation would be measured as it was.
        if (!std::exchange(isMarked, true)) KOVVisManager::MarkOnlyPictures(annotation);
        KOVMeasureSide(leader);
    }
}

KOVSidesKeepTheirLengths::KOVSidesKeepTheirLengths(const KOVBaseUnknown_var& annotation)
{
    for (const KOVIDrwLeader_var& leader : KOVGetLeaders(annotation))
        if (const auto orientation = leader ? leader->GetAssociativeOrientation() : nullptr)
            lengths_.emplace_back(orientation, orientation->GetOffset());
}

KOVSidesKeepTheirLengths::~KOVSidesKeepTheirLengths()
{
    // An error that left this destructor would end the program, so each offset is put back under
    // its own KOVStopErrors. The captures are spelled out because older C++ can't capture
    // structured bindings directly.
    for (const auto& [orientation, length] : lengths_)
        if (!orientation.IsNull())
            KOVStopErrors([&orientation = orientation, length = length] { orientation->SetOffset(length); });
}
