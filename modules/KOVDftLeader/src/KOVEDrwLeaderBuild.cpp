// The build of leaders and arrows: they go where the elements went that they are tied to.
#include "KOVAnnLeaders.h"
#include "KOVAnnotVersions.h"
#include "KOVAssProjectingMode.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDibTolerances.h"
#include "KOVGetEnv.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnn3DPosition.h"
#include "KOVIAnnDitto.h"
#include "KOVIAnnEltInContext.h"
#include "KOVIAnnGeometryOperatorsForDrwLeader.h"
#include "KOVIAnnWitnessLine.h"
#include "KOVIBuild.h"
#include "KOVIDftArrow.h"
#include "KOVIDftArrowModel.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDftGDT.h"
#include "KOVIDftGDTModel.h"
#include "KOVIDibSupportPlane.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwLock.h"
#include "KOVLeaderAssociations.h"
#include "KOVLeaderSide.h"
#include "KOVPointLists.h"
#include "KOVSheetView.h"
#include "KOVUnicodeString.h"
#include <utility>

namespace {

/// Whether an annotation is a geometric tolerance that stays where it is, as newer ones do that are tied to an element.
bool IsFixedTolerance(const KOVISpecObject_var& annotation)
{
    const KOVIDftGDTModel_var model = KOVIDftGDT_var(annotation) ? annotation : nullptr;
    const int version = model ? model->GetValue(3) : -1;
    if (version >= 8 && KOVGetEnv("KOV_654135_LA")) return true;
    KOVIDrwAssociativePosition_var position;
    if (const KOVIDrwAnnotation_var tied = annotation) tied->GetAssociativePosition(position);
    return version >= KOVSince::FixedTolerances && position && position->GetProjectingMode() == KOVAssProjectingFixed;
}

class KOVEDrwLeaderBuild : public KOVIBuild {
public:
    using KOVIBuild::KOVIBuild;
    int Build() override;

private:
    /// The far end of the side at the head.
    static KOVMathPoint2D GetSideEnd(const KOVIDrwLeader_var& leader)
    {
        return leader->GetPoint(leader->GetNbPoints() < 2 ? 0 : 2);
    }
    /// Writes a point past the application and the listeners, who hear of the whole build.
    void WritePoint(int number, const KOVMathPoint2D& point) { KOVGetLeaderPoints(this).Set(number, point); }
    bool IsBuiltByOwner();
    bool IsLockedInContext();
    KOVBaseUnknown_var GetRootElement();

    void FollowOrientation(const KOVIDrwLeader_var& leader);
    bool PutHeadAcross(const KOVIDrwLeader_var& leader, const KOVIDrwAssociativeOrientation_var& orientation,
                       const std::optional<KOVUsedAnchorPoint>& start);
    void AlignAnnotation(const KOVIDrwLeader_var& leader, const KOVUsedAnchorPoint& start,
                         const KOVIDrwAssociativeOrientation_var& orientation);
    void AlignSide(const KOVIDrwLeader_var& leader, const KOVIDrwAssociativeOrientation_var& orientation);
    void ManageWitnessLine(const KOVIDrwLeader_var& leader);
    void FollowTail(const KOVIDftArrow_var& arrow, const KOVIDftArrowModel_var& model);

    /// The leader that is about to be built by the one that it hangs on, which announces both.
    static inline KOVBaseUnknown* builtWithParent_ = nullptr;
};

int KOVEDrwLeaderBuild::Build()
{
    const bool isAnnouncedByParent = std::exchange(builtWithParent_, nullptr) == GetImpl();
    const KOVIDrwLeader_var leader(this);
    if (!KOVCheckHandle(leader)) return S_OK;
    if (KOVIDftArrow_var(this) && leader->GetNbPoints() == 0) {
        KOVAnnModelToolbox::DispatchModify(this); // there is nothing to see any more
        return S_OK;
    }
    if (!KOVCheckTrue(leader->GetNbPoints() >= 1)) return S_OK;
    if (IsBuiltByOwner()) return S_OK;
    const KOVIDftArrow_var arrow(this);
    const KOVIDftArrowModel_var model(this);
    const bool isArrow = arrow && model;
    if (isArrow) FollowTail(arrow, model); // from which its head may be found
    const bool locked = IsLockedInContext();
    if (!locked) FollowOrientation(leader);
    if (leader.IsNull()) return S_OK; // somebody deleted the annotation when it moved

    const KOVIDrwAssociativePosition_var position = locked ? nullptr : leader->GetAssociativePosition();
    const bool follows = position && KOVFollow(position);
    if (follows) {
        KOVMathPoint2D head;
        position->GetPoint(head);
        if (head != leader->GetPoint(1)) leader->SetPoint(1, head.GetX(), head.GetY());
    }
    ManageWitnessLine(leader);
    if (position && !follows) KOVAnnModelToolbox::DeleteSpec(position.GetObject());

    for (const KOVISpecObject_var hanging : KOVGetLeaders(this)) {
        if (!hanging) continue;
        builtWithParent_ = hanging->GetImpl();
        hanging->Build();
    }
    if (!isAnnouncedByParent && (isArrow || !KOVIAnnDitto_var(GetRootElement())))
        KOVAnnModelToolbox::DispatchModify(this);
    return S_OK;
}

/// Annotations and leaders build the leaders that hang on them, when they are in place themselves.
bool KOVEDrwLeaderBuild::IsBuiltByOwner()
{
    const KOVISpecObject_var owner = KOVISpecObject_var(this)->GetFather();
    return owner && owner->WaitsForBuild() && (KOVIDrwAnnotation_var(owner) || KOVIDrwLeader_var(owner));
}

bool KOVEDrwLeaderBuild::IsLockedInContext()
{
    const KOVIAnnEltInContext_var element(this);
    KOVIAnn2DPresentationContext_var context;
    if (element) element->Get2DPresentationContext(context);
    const KOVIDrwLock_var lock = context;
    return lock && lock->IsLocked("");
}

/// What a leader belongs to in the end, past the leaders that it hangs on; null where that leads nowhere.
KOVBaseUnknown_var KOVEDrwLeaderBuild::GetRootElement()
{
    KOVListValKOVBaseUnknown_var passed;
    KOVISpecObject_var element(this);
    while (element && !passed.Locate(element)) {
        passed.Append(element);
        const KOVIDrwLeader_var leader = element;
        if (!leader || KOVIDftArrowModel_var(element)) return element;
        const KOVISpecObject_var attached = leader->GetAttachElement();
        element = attached ? attached : element->GetFather();
    }
    return nullptr;
}

// --- orientation

void KOVEDrwLeaderBuild::FollowOrientation(const KOVIDrwLeader_var& leader)
{
    const KOVIDrwAssociativeOrientation_var orientation = leader->GetAssociativeOrientation();
    if (!orientation) return;
    const auto start = KOVFindStartAcross(leader, orientation);
    if (!PutHeadAcross(leader, orientation, start)) return;
    if (orientation->GetProjectingMode() != KOVAssProjectingAligned) return;
    if (start)
        AlignAnnotation(leader, *start, orientation);
    else
        AlignSide(leader, orientation);
}

/// Puts the head where the side stands across the element. False when that isn't known.
bool KOVEDrwLeaderBuild::PutHeadAcross(const KOVIDrwLeader_var& leader,
                                       const KOVIDrwAssociativeOrientation_var& orientation,
                                       const std::optional<KOVUsedAnchorPoint>& start)
{
    if (!KOVFollow(orientation, start ? start->GetBend() : GetSideEnd(leader))) return false;
    KOVListValKOVMathPoint2D points;
    KOVListValKOVMathDirection2D directions;
    const KOVIDrwAssociativePosition_var position = leader->GetAssociativePosition();
    const bool isPlaced = position && !position->IsBroken(); // the orientation has no say then
    if (Succeeded(orientation->GetDirections(points, directions)) && !points.IsEmpty() && !isPlaced)
        WritePoint(1, points[1]);
    return true;
}

void KOVEDrwLeaderBuild::AlignSide(const KOVIDrwLeader_var& leader,
                                   const KOVIDrwAssociativeOrientation_var& orientation)
{
    KOVListValKOVMathPoint2D points;
    KOVListValKOVMathDirection2D directions;
    const HRESULT result = orientation->GetDirections(points, directions);
    const KOVMathPoint2D end = GetSideEnd(leader), origin = points.GetAt(1);
    orientation->SetReference(end, 90);
    orientation->Update();
    if (Failed(result) || directions.IsEmpty()) return;
    const double offset = directions[1] * (end - origin);
    orientation->SetOffset(offset);
    WritePoint(2, origin + directions[1] * offset);
}

/// For a leader without break: its shoulder gets longer or shorter, or the annotation moves.
void KOVEDrwLeaderBuild::AlignAnnotation(const KOVIDrwLeader_var& leader, const KOVUsedAnchorPoint& start,
                                         const KOVIDrwAssociativeOrientation_var& orientation)
{
    KOVListValKOVMathPoint2D points;
    KOVListValKOVMathDirection2D directions;
    if (start.number < 1 || Failed(orientation->GetDirections(points, directions)) || points.IsEmpty() ||
        directions.IsEmpty())
        return;
    const KOVISpecObject_var father = KOVISpecObject_var(this)->GetFather();
    const KOVMathLine2D side(points[1], directions[1]);
    if (IsFixedTolerance(father)) {
        double length = 0, other = 0;
        const bool meets = std::abs(side.GetVector().Cross(start.direction)) > GetDibTolerance(DibAngle) &&
                           KOVMathLine2D(start.place, start.direction).Intersect(side, length, other);
        if (const KOVIDftElementWithLeader_var owner = father)
            owner->SetAnchorDelta(start.number, meets ? KOVStorePulledLength(length) : 0);
        return;
    }
    const KOVIDrwAnnotation_var annotation = father;
    if (!KOVCheckHandle(annotation)) return;
    const double scale = KOVGetSheetView(father).GetScale();
    auto isFar = [scale](const KOVMathVector2D& way) { return way.Norm() * scale > GetDibTolerance(DibLength); };
    const KOVMathVector2D way = side.EvalPoint(orientation->GetOffset()) - start.GetBend();
    if (!isFar(way)) return;
    double x = 0, y = 0;
    annotation->GetPosition(x, y);
    const KOVMathPoint2D former(x, y), goal = former + way;
    bool isHeld = false; // by something that the annotation is tied to
    {
        const KOVSidesKeepTheirLengths wanted(annotation);
        annotation->SetPosition(goal.GetX(), goal.GetY());
        if (leader.IsNull()) return;
        annotation->GetPosition(x, y);
        isHeld = isFar(goal - KOVMathPoint2D(x, y));
        if (isHeld) annotation->SetPosition(former.GetX(), former.GetY());
    }
    if (leader.IsNull()) return;
    const auto now = KOVFindStartAcross(leader, orientation); // another anchor point may be nearer there
    if (!isHeld && now && now->number == start.number) return;
    KOVMeasureSide(leader); // so that the annotation stays there
    PutHeadAcross(leader, orientation, now);
}

// --- witness line and tail

/// Keeps the line from the head of a leader in space to the geometry in another plane that it points at.
void KOVEDrwLeaderBuild::ManageWitnessLine(const KOVIDrwLeader_var& leader)
{
    const KOVIAnn3DPosition_var annotation = KOVISpecObject_var(leader)->GetFather();
    KOVBaseUnknown_var support, geometry;
    if (annotation) annotation->GetSupport(support);
    if (!KOVIDibSupportPlane_var(support)) return;

    KOVListValKOVMathPoint starts, ends;
    KOVRawCollint needed;
    const KOVIDrwAssociativePosition_var position = leader->GetAssociativePosition();
    const KOVIDrwAssociativeOrientation_var orientation = leader->GetAssociativeOrientation();
    if (position) position->GetElement(geometry);
    if (orientation && !geometry) orientation->GetElement(geometry);
    const KOVIAnnGeometryOperatorsForDrwLeader_var operators = leader;
    if ((position || orientation) && operators) {
        KOVMathPlane plane;
        annotation->GetPlane(plane);
        operators->ComputeWitnessLines({leader->GetPoint(1)}, plane, {geometry}, starts, ends, needed);
        if (!KOVCheckTrue(starts.Size() == 1 && ends.Size() == 1 && needed.Size() == 1)) return;
    }
    if (needed.GetAt(1) == 0) {
        if (const KOVIAnnWitnessLine_var line = leader->GetWitnessLine())
            KOVAnnModelToolbox::DeleteSpec(line.GetObject());
        return;
    }
    const KOVIAnnWitnessLine_var line = leader->GetOrCreateWitnessLine();
    if (!KOVCheckPointer(line.Get())) return;
    line->SetPoints(starts[1], ends[1]);
    line->SetState(true);
}

void KOVEDrwLeaderBuild::FollowTail(const KOVIDftArrow_var& arrow, const KOVIDftArrowModel_var& model)
{
    KOVIDrwAssociativePosition_var position;
    model->GetAssociativePosition(KOVArrowTail, position);
    if (!position) return;
    if (!KOVFollow(position)) {
        KOVAnnModelToolbox::DeleteSpec(position.GetObject());
        return;
    }
    int last = 0;
    KOVMathPoint2D tail;
    arrow->GetNbPoints(last);
    position->GetPoint(tail);
    arrow->SetPoint(last, tail);
}

} // namespace

KOV_BOA(KOVIBuild, KOVEDrwLeaderBuild, "DrwLeader")
