// The build of leaders in space, their end, and what cuts them off from the elements that they follow.
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrwLeaderSubscriber.h"
#include "KOVIAnn3DLeader.h"
#include "KOVIAnn3DPosition.h"
#include "KOVIAnnIsolate.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVLeaderAssociations.h"
#include "KOVLeaderSide.h"
#include "KOVOsmSUHandler.h"
#include "KOVSpecObjectExt.h"
#include "TIEKOVIDrwSubscriber.h"
#include "TIEKOVISpecObject.h"
#include "TIELifeCycleObject.h"

namespace {

// Builds a leader in space and ends its life. Build() reads the associations of the head and
// writes point 1; the other points aren't touched.
class KOVEAnn3DLeaderSO : public KOVSpecObjectExt {
public:
    using KOVSpecObjectExt::KOVSpecObjectExt;
    int Build() override;
    void remove(int mode) override
    {
        const KOVIDrwSubscriber_var subscriber(this);
        // The connection goes first, while the object is still whole, so that no callback is left
        // to reach a removed leader. Start-ups are passed over.
        if (Failed(KOVSpecIsAStartUp(this)) && subscriber && subscriber->IsConnected()) subscriber->RemoveConnection();
        KOVSpecObjectExt::remove(mode);
    }
};

/// The far end of the side at the head, which stands across an element.
KOVMathPoint GetSideEnd(const KOVIAnn3DLeader_var& leader, const KOVIDrwAssociativeOrientation_var& orientation)
{
    const KOVISpecObject_var annotation = KOVISpecObject_var(leader)->GetFather();
    const KOVIDrwEltWithLeader_var element = annotation;
    const KOVIAnn3DPosition_var position = annotation;
    // With two or more points the side runs from the head to point 2. With a single point it runs
    // straight to the annotation, so its end has to be searched for below; if the annotation lacks
    // an interface, the computed start serves.
    if (leader->GetNbPoints() != 1 || !element || !position)
        return leader->GetPoint(leader->GetNbPoints() == 1 ? 0 : 2);
    KOVMathPlane plane;
    position->GetPlane(plane);
    auto project = [&](const KOVMathPoint& point) {
        double u = 0, v = 0;
        plane.Project(point, u, v);
        return KOVMathPoint2D(u, v);
    };
    auto toSpace = [&](const KOVMathPoint2D& point) { return plane.EvalPoint(point.GetX(), point.GetY()); };
    // Tells where the head would land for a given bend: the orientation takes the bend as its
    // reference, and its first point is brought back into the plane. Each trial changes the
    // reference that the orientation holds.
    auto getFoot = [&](const KOVMathPoint2D& bend) -> std::optional<KOVMathPoint2D> {
        KOVListValKOVMathPoint points;
        orientation->SetReference(toSpace(bend), 90);
        orientation->GetPoints(points);
        if (points.IsEmpty()) return {};
        return project(points[1]);
    };
    // The search works in the plane of the annotation, so the head is projected into it and the
    // bend that is found is lifted back into space.
    return toSpace(KOVFindStartAcross(KOVLeaderStarts(element), leader->GetStoredAnchorPoint(),
                                      project(leader->GetPoint(1)), getFoot)
                       .GetBend());
}

/// The head goes where the element went that it is tied to.
int KOVEAnn3DLeaderSO::Build()
{
    const KOVIAnn3DLeader_var leader(this);
    // A leader without a head ends here, before the build of the base class.
    if (!KOVCheckHandle(leader) || !KOVCheckTrue(leader->GetNbPoints() >= 1)) return 0;
    auto moveHead = [&](const KOVMathPoint& head) { leader->SetPoint(1, head.GetX(), head.GetY(), head.GetZ()); };

    KOVIDrwAssociativeOrientation_var orientation;
    KOVIDrwAssociativePosition_var position;
    leader->GetAssociativeOrientation(orientation);
    leader->GetAssociativePosition(position);
    // The order of the conditions matters: the orientation is followed even when a position
    // exists, but it moves the head only if there is no position or that one is broken.
    if (orientation && KOVFollow(orientation, GetSideEnd(leader, orientation)) && (!position || position->IsBroken())) {
        KOVListValKOVMathPoint points;
        if (Succeeded(orientation->GetPoints(points)) && !points.IsEmpty()) moveHead(points[1]);
    }
    // The position comes last and so has the final word on the head. If it can't be followed any
    // more it is deleted, and the head stays where it is, or where the orientation has just put
    // it.
    if (position && KOVFollow(position)) {
        KOVMathPoint head;
        position->GetPoint(head);
        moveHead(head);
    } else if (position) {
        KOVAnnModelToolbox::DeleteSpec(position.GetObject());
    }
    return KOVSpecObjectExt::Build();
}

// Cuts a leader off from the elements that its position and its orientation refer to; either of
// them may be missing.
class KOVEAnn3DLeaderAnnIsolate : public KOVIAnnIsolate {
public:
    using KOVIAnnIsolate::KOVIAnnIsolate;

    HRESULT Isolate(int mode) override
    {
        KOVIDrwAssociativePosition_var position;
        KOVIDrwAssociativeOrientation_var orientation;
        if (!GetAssociations(position, orientation)) return S_FALSE;
        // Mode 0 empties the associations but leaves them in the model. Other modes are handed on
        // to the associations themselves.
        if (mode == 0) {
            if (position) position->SetConnectionData(nullptr, nullptr);
            if (orientation) orientation->SetElement(nullptr);
            return S_OK;
        }
        if (const KOVIAnnIsolate_var isolate = position) isolate->Isolate(mode);
        if (const KOVIAnnIsolate_var isolate = orientation) isolate->Isolate(mode);
        return S_OK;
    }
    bool IsIsolated() override
    {
        KOVIDrwAssociativePosition_var position;
        KOVIDrwAssociativeOrientation_var orientation;
        // One isolated association is enough. A leader that has neither does not count as
        // isolated, but an object that is no leader in space does.
        return !GetAssociations(position, orientation) || IsIsolated(position) || IsIsolated(orientation);
    }

private:
    bool GetAssociations(KOVIDrwAssociativePosition_var& position, KOVIDrwAssociativeOrientation_var& orientation)
    {
        const KOVIAnn3DLeader_var leader(this);
        if (!KOVCheckHandle(leader)) return false;
        leader->GetAssociativePosition(position);
        leader->GetAssociativeOrientation(orientation);
        return true;
    }
    static bool IsIsolated(const KOVBaseUnknown_var& association)
    {
        // A missing association must not count, or a leader with only a position would seem
        // isolated. One that exists without the isolate interface does count.
        if (!association) return false;
        const KOVIAnnIsolate_var isolate = association;
        return !KOVCheckHandle(isolate) || isolate->IsIsolated();
    }
};

class KOVEAnn3DLeaderSubscriber : public KOVDrwLeaderSubscriber {
public:
    using KOVDrwLeaderSubscriber::KOVDrwLeaderSubscriber;

protected:
    // A leader in space follows the annotation that it belongs to, its father. When that is
    // deleted, the base class therefore removes the leader from the very element that it follows.
    KOVISpecObject_var GetFollowedElement() override { return KOVISpecObject_var(this)->GetFather(); }
};

} // namespace

KOV_TIE(KOVISpecObject, KOVEAnn3DLeaderSO, "Ann3DLeader")
KOV_TIE(LifeCycleObject, KOVEAnn3DLeaderSO, "Ann3DLeader")
KOV_BOA(KOVIAnnIsolate, KOVEAnn3DLeaderAnnIsolate, "Ann3DLeader")
KOV_TIE(KOVIDrwSubscriber, KOVEAnn3DLeaderSubscriber, "Ann3DLeader")
