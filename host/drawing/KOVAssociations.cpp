// The associations of a drawing: features that tie a point or a direction of an annotation to an element. They name it
// in an attribute, so that they are out of date as soon as it changes, and their owner with them.
#include "KOVAssPositioningBehavior.h"
#include "KOVAssProjectingMode.h"
#include "KOVBinding.h"
#include "KOVCompDrwUpdateAdapter.h"
#include "KOVDibTolerances.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnApplicativeConnectorBase.h"
#include "KOVIDftViewPositioning.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIEventPublisher.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVKeysAnn3DLeader.h"
#include "KOVKeysDftArrow.h"
#include "KOVKeysDrwAnnotation.h"
#include "KOVKeysDrwArrow.h"
#include "KOVKeysDrwAssociation.h"
#include "KOVKeysDrwAssociativeOrientation.h"
#include "KOVKeysDrwAssociativePosition.h"
#include "KOVKeysDrwLeader.h"
#include "KOVMathConstant.h"
#include "KOVTiedElement.h"
#include "TIEKOVIAnnIsolate.h"
#include "TIEKOVIAnnOrientedElement.h"
#include "TIEKOVIBuild.h"
#include "TIEKOVIDrwAssociativeOrientation.h"
#include "TIEKOVIDrwAssociativePosition.h"
#include "TIEKOVIDrwUpdateListener.h"

namespace {

namespace Keys = KOVKeySetDraftCatalog;
namespace SpaceKeys = KOVKeySetAnnCatalog;

/// What both associations have.
///
/// Their coordinates are those of the view that the owner lies in. A leader in space has its points in none: there they
/// are those of the element's view.
class Association : public KOVBaseUnknown {
public:
    using KOVBaseUnknown::KOVBaseUnknown;

    // Succeeds also when nothing is tied, so callers have to test the element and not the result.
    HRESULT GetElement(KOVBaseUnknown_var& element)
    {
        element = Attributes()->GetSpecObject(Keys::DrwAssociationElement);
        return S_OK;
    }
    KOVAssProjectingMode GetProjectingMode()
    {
        return KOVAssProjectingMode(Attributes()->GetInteger(Keys::DrwAssociationMode));
    }
    // Tells an association that was released on purpose from one whose element was lost: the flag
    // stays false for the latter.
    bool IsIsolated() { return Attributes()->GetBoolean(Keys::DrwAssociationIsolated); }

protected:
    KOVISpecAttrAccess_var Attributes() { return this; }
    /// Ties a side of the association. An application's connector that belongs to nobody belongs to it from then on.
    void SetSide(const KOVISpecAttrKey* side, const KOVISpecObject_var& element)
    {
        Attributes()->SetSpecObject(side, element);
        if (KOVIAnnApplicativeConnectorBase_var(element) && !element->GetFather())
            Attributes()->SetSpecObject(Keys::DrwAssociationConnectors, element);
    }
    KOVISpecObject_var GetOwner() { return KOVISpecObject_var(this)->GetFather(); }
    // Decides which coordinates apply everywhere below: those of the owner's view, or those of the
    // element's view for a leader in space.
    bool IsInSpace()
    {
        const KOVISpecObject_var owner = GetOwner();
        return owner && owner->IsAKindOf("Ann3DLeader");
    }

    /// Lets go of an element that follows the owner, as it may since one was carried into the other: from then on the
    /// association is broken.
    void EndCircle()
    {
        // Both sides are tried, whichever kind of association this is. Only the attribute is
        // cleared and not the isolated flag, so that the loss shows up as broken. Update calls
        // this before it asks for an outline.
        for (const KOVISpecAttrKey* side : {Keys::DrwAssociationElement, Keys::DrwAssociativePositionSecondElement}) {
            const KOVISpecObject_var element = Attributes()->GetSpecObject(side), owner = GetOwner();
            if (element && owner && KOVFollowsItselfInBuild(owner, element)) Attributes()->SetSpecObject(side, nullptr);
        }
    }

    std::optional<KOVElementOutline> GetOutline()
    {
        // In space the owner isn't passed on, as the outline has to stay in the coordinates of the
        // element's own view. Otherwise it is wanted in those of the owner's view, and an
        // orientation also asks for an outline that is fit for directions.
        if (IsInSpace()) return KOVFindOutline(GetGeometry());
        return KOVFindOutline(GetGeometry(), GetOwner(), IsAKindOf("DrwAssociativeOrientation"));
    }
    KOVMathPlane GetPlane()
    {
        // Once isolated, a leader in space has no element whose view could be asked, so the plane
        // comes from the attribute that KeepLine wrote.
        if (!IsInSpace()) return KOVGetViewPlane(GetOwner());
        return IsIsolated() ? KOVReadPlane(this, Keys::DrwAssociationPlane) : KOVGetViewPlane(GetGeometry());
    }
    KOVMathPoint ToSpace(const KOVMathPoint2D& point) { return GetPlane().EvalPoint(point.GetX(), point.GetY()); }
    KOVMathPoint2D FromSpace(const KOVMathPoint& point)
    {
        // The distance from the plane is lost here; a position that needs it keeps it as the
        // fourth number of its tie.
        double u = 0, v = 0;
        GetPlane().Project(point, u, v);
        return {u, v};
    }

    /// Where the owner has the point that belongs to the association.
    KOVMathPoint2D GetOwnersPoint();
    KOVMathPoint GetOwnersPointInSpace()
    {
        // Lists count from 1, so this is the leader's first point.
        const KOVISpecAttrAccess_var owner = GetOwner();
        return {owner->GetDouble(SpaceKeys::Ann3DLeaderXList, 1), owner->GetDouble(SpaceKeys::Ann3DLeaderYList, 1),
                owner->GetDouble(SpaceKeys::Ann3DLeaderZList, 1)};
    }

private:
    KOVISpecObject_var GetGeometry() { return KOVGetConnectedElement(KOVGetTiedSide(this)); }
};

KOVMathPoint2D Association::GetOwnersPoint()
{
    // Single reads a plain attribute with index 0, First the first entry of a list, and Last is
    // replaced by the size of the list. For a leader with three points the head's association
    // reads entry 1 and the tail's reads entry 3.
    enum { Single = 0, First = 1, Last = -1 };
    // Each row pairs an attribute in which an owner may name its association with the attributes
    // that hold the matching point. A new kind of association attribute needs a row here, or its
    // point isn't found.
    static const struct {
        const KOVISpecAttrKey *association, *x, *y;
        int place;
    } points[] = {
        {Keys::DrwAnnotationAssocPos, Keys::DrwAnnotationAnnPositionX, Keys::DrwAnnotationAnnPositionY, Single},
        {Keys::DrwAnnotationAssocOri, Keys::DrwAnnotationAnnPositionX, Keys::DrwAnnotationAnnPositionY, Single},
        {Keys::DrwLeaderPointAssoc, Keys::DrwLeaderXList, Keys::DrwLeaderYList, First},
        {Keys::DrwLeaderOrientAssoc, Keys::DrwLeaderXList, Keys::DrwLeaderYList, First},
        {Keys::DftArrowPointAssocTail, Keys::DrwLeaderXList, Keys::DrwLeaderYList, Last},
        {Keys::DrwArrowHeadAssocPos, Keys::DrwArrowXHead, Keys::DrwArrowYHead, Single},
        {Keys::DrwArrowBottomAssocPos, Keys::DrwArrowXBottom, Keys::DrwArrowYBottom, Single},
    };
    if (IsInSpace()) return FromSpace(GetOwnersPointInSpace());
    // The row is found by looking for this very association in the owner. One that isn't stored in
    // its owner yet matches none and gets the default point, so callers that need the real point
    // must store it first.
    if (const KOVISpecAttrAccess_var owner = GetOwner())
        for (const auto& each : points)
            if (owner->GetSpecObject(each.association) == this) {
                const int index = each.place == Last ? owner->GetListSize(each.x) : each.place;
                return {owner->GetDouble(each.x, index), owner->GetDouble(each.y, index)};
            }
    return {};
}

class KOVEAssociativePosition : public Association {
public:
    using Association::Association;

    HRESULT GetConnectionData(KOVBaseUnknown_var& first, KOVBaseUnknown_var& second)
    {
        second = Attributes()->GetSpecObject(Keys::DrwAssociativePositionSecondElement);
        return GetElement(first);
    }
    HRESULT SetConnectionData(const KOVBaseUnknown_var& first, const KOVBaseUnknown_var& second)
    {
        // Both elements are checked before either is written, so a refusal leaves the association
        // as it was. Null passes the check, as it means that a side is released.
        for (const KOVBaseUnknown_var& element : {first, second})
            if (const HRESULT result = element ? KOVCheckTie(GetOwner(), element) : S_OK; Failed(result)) return result;
        SetSide(Keys::DrwAssociationElement, first);
        SetSide(Keys::DrwAssociativePositionSecondElement, second);
        // One element on either side is enough to stay tied; only two nulls isolate.
        Attributes()->SetBoolean(Keys::DrwAssociationIsolated, !first && !second);
        Update();
        return S_OK;
    }

    // An isolated position is never broken, as it simply takes the point of its owner.
    bool IsBroken() { return !IsIsolated() && !GetOutline(); }
    // Brings the stored coordinates in line with the element. An isolated position copies its
    // owner's point. A tied one without a measured tie measures the present coordinates, keeping
    // the point where it is. Otherwise the stored tie is evaluated on the outline as it is now,
    // which is how the point moves along with the element. A broken position keeps its last
    // coordinates.
    void Update()
    {
        EndCircle();
        if (IsIsolated())
            SetXY(GetOwnersPoint());
        else if (const auto outline = GetOutline(); outline && GetTie().IsEmpty())
            SetPoint(GetXY(), true);
        else if (outline)
            SetXY(outline->Eval(ToOutlineTie(GetTie())));
    }
    HRESULT GetPoint(KOVMathPoint2D& point) { return point = GetXY(), S_OK; }
    // Measures the point against the outline and stores the resulting tie. With keepPoint the tie
    // includes the distance from the outline; without it the point is moved onto the outline. If
    // there is no outline, only the coordinates are stored and the tie stays as it is.
    HRESULT SetPoint(const KOVMathPoint2D& point, bool keepPoint)
    {
        if (!point.IsFinite()) return E_INVALIDARG;
        const auto outline = GetOutline();
        if (!outline) return SetXY(point), S_OK;
        const KOVOutlineTie tie = keepPoint ? outline->Tie(point) : outline->Project(point);
        // Writing three numbers also drops a height that an earlier point in space had left as the
        // fourth.
        SetTie({tie.place, tie.along, tie.across});
        // Evaluated from the tie rather than copied from the argument, so that the coordinates
        // agree with what the next Update computes.
        SetXY(outline->Eval(tie));
        return S_OK;
    }

    HRESULT GetPoint(KOVMathPoint& point)
    {
        // Without an element there is no view to lift the point from, so the leader's own point in
        // space is the answer.
        if (IsInSpace() && IsIsolated())
            point = GetOwnersPointInSpace();
        else
            point = ToSpace(GetXY()) + GetPlane().GetNormal() * GetTie().GetAt(4);
        return S_OK;
    }
    // Splits the point into its projection, which the plane overload ties to the outline, and its
    // height over the plane, which is appended to the tie. The order matters, as the plane
    // overload rewrites the whole tie.
    HRESULT SetPoint(const KOVMathPoint& point, bool keepPoint)
    {
        const KOVMathPoint2D below = FromSpace(point);
        if (const HRESULT result = SetPoint(below, keepPoint); Failed(result)) return result;
        KOVRawColldouble tie = GetTie();
        // A point that is to lie on the outline gets no height, and an empty tie has nothing to
        // add one to.
        if (!keepPoint || tie.IsEmpty()) return S_OK;
        // In a view plane at z = 0 with its normal along z, the point (3, 4, 5) has (3, 4) below
        // it, and the difference (0, 0, 5) times the normal gives a height of 5. GetPoint adds it
        // back along the same normal.
        tie.Append((point - ToSpace(below)) * GetPlane().GetNormal());
        return SetTie(tie), S_OK;
    }

    HRESULT GetPositioningFlag(bool& keepPoint)
    {
        // If the flag was never stored, the caller's value is left alone, so it has to be set to
        // the wanted default beforehand.
        const KOVISpecAttrKey* key = Keys::DrwAssociativePositionKeepPoint;
        if (Attributes()->HasValue(key)) keepPoint = Attributes()->GetBoolean(key);
        return S_OK;
    }
    KOVAssPositioningBehavior GetPositioningBehavior()
    {
        return KOVAssPositioningBehavior(Attributes()->GetInteger(Keys::DrwAssociativePositionBehavior));
    }
    HRESULT SetPositioningBehavior(KOVAssPositioningBehavior behavior)
    {
        return Attributes()->SetInteger(Keys::DrwAssociativePositionBehavior, behavior);
    }

    double GetOffset()
    {
        const KOVOutlineTie tie = ToOutlineTie(GetTie());
        const auto outline = GetOutline();
        // Without an outline the distance comes from the tie alone: 3 along and 4 across give 5.
        return outline ? outline->GetOffset(tie) : std::hypot(tie.along, tie.across);
    }
    HRESULT GetReferencePoints(KOVMathPoint2D& start, KOVMathPoint2D& end)
    {
        const auto outline = GetOutline();
        // A curve has no pair of end points to offer, so it fails just as a missing outline does.
        if (!outline || outline->IsCurved()) return E_FAIL;
        const double place = GetTie().GetAt(1);
        const auto edge = outline->GetEdge(place);
        // Where the tie's place isn't on a straight edge, start and end are the same point.
        start = edge ? edge->GetOrigin() : outline->Eval(place).point;
        end = edge ? edge->EvalPoint(1) : start;
        return S_OK;
    }
    void Upgrade() { Update(); }

    int Build() { return Update(), 0; }
    // Releasing both sides sets the isolated flag, and the Update that follows takes over the
    // owner's point. The kind of isolation makes no difference.
    HRESULT Isolate(int) { return SetConnectionData(nullptr, nullptr); }

private:
    KOVMathPoint2D GetXY()
    {
        return {Attributes()->GetDouble(Keys::DrwAssociativePositionX),
                Attributes()->GetDouble(Keys::DrwAssociativePositionY)};
    }
    void SetXY(const KOVMathPoint2D& point)
    {
        Attributes()->SetDouble(Keys::DrwAssociativePositionX, point.GetX());
        Attributes()->SetDouble(Keys::DrwAssociativePositionY, point.GetY());
    }
    // Holds the place on the outline, the offsets along and across and, for points in space, the
    // height over the plane, counted from 1. It is empty until a point has been measured against
    // an outline.
    const KOVRawColldouble& GetTie() { return Attributes()->GetDoubleList(Keys::DrwAssociativePositionTie); }
    void SetTie(const KOVRawColldouble& tie) { Attributes()->SetDoubleList(Keys::DrwAssociativePositionTie, tie); }
    static KOVOutlineTie ToOutlineTie(const KOVRawColldouble& tie)
    {
        return {tie.GetAt(1), tie.GetAt(2), tie.GetAt(3)};
    }
};

// Gives the direction of an element at a reference point, which is the one last passed to
// SetReference or else the owner's point. Directions are worked out on demand from the outline and
// a stored edge number, so nothing needs recomputing when the element changes.
class KOVEAssociativeOrientation : public Association {
public:
    using Association::Association;

    HRESULT SetElement(const KOVBaseUnknown_var& element)
    {
        if (const HRESULT result = element ? KOVCheckTie(GetOwner(), element) : S_OK; Failed(result)) return result;
        // Has to come before the side is cleared, as the line is taken from the element's outline.
        // One that is already isolated has its line and is left alone.
        if (!element && !IsIsolated()) KeepLine(this);
        SetSide(Keys::DrwAssociationElement, element);
        Attributes()->SetBoolean(Keys::DrwAssociationIsolated, !element);
        // Chooses an edge only if none is stored, so an edge that was set before this call is
        // kept.
        Upgrade();
        return S_OK;
    }
    HRESULT GetOrientedElement(KOVIAnnOrientedElement_var& element)
    {
        // Being broken alone doesn't refuse: an association that still has a tied side is handed
        // out even if it has no direction at present.
        if (IsBroken() && !KOVGetTiedSide(this)) return E_FAIL; // one that is elsewhere holds nobody
        element = this;
        return S_OK;
    }

    // Unlike a position, an isolated orientation can be broken as well, namely when no line was
    // kept for it.
    bool IsBroken() { return !Find(GetReference()); }
    HRESULT Update()
    {
        EndCircle();
        return IsBroken() ? E_FAIL : S_OK;
    }
    // Takes degrees and keeps radians, so 90 becomes half of pi. The reference replaces the
    // owner's point in later calls on this object.
    void SetReference(const KOVMathPoint2D& point, double angle)
    {
        reference_ = point;
        angle_ = angle * KOVDegreeToRadian;
    }
    void SetReference(const KOVMathPoint& point, double angle) { SetReference(FromSpace(point), angle); }
    HRESULT GetDirections(KOVListValKOVMathPoint2D& points, KOVListValKOVMathDirection2D& directions)
    {
        // The results are appended to the lists, which are not emptied first.
        return AppendDirection(GetReference(), angle_, points, directions) ? S_OK : E_FAIL;
    }
    HRESULT GetPoints(KOVListValKOVMathPoint& points)
    {
        const auto spot = Find(GetReference());
        if (!spot) return E_FAIL;
        points.Append(ToSpace(spot->point));
        return S_OK;
    }

    // Changes state as well as reading it: the edge nearest to the point is stored and the point
    // becomes the reference, with no turn. The angle returned is the stored one in radians, as
    // Refresh last wrote it.
    HRESULT GetAngleAtPoint(const KOVMathPoint2D& point, double& angle)
    {
        if (!ChooseEdge(point)) return E_FAIL; // the annotation may have gone round a corner
        SetReference(point, 0);
        angle = Attributes()->GetDouble(Keys::DrwAssociativeOrientationAngle);
        return S_OK;
    }
    double GetOffset() { return Attributes()->GetDouble(Keys::DrwAssociativeOrientationOffset); }
    void SetOffset(double offset) { Attributes()->SetDouble(Keys::DrwAssociativeOrientationOffset, offset); }

    HRESULT GetOrientationMode(int& mode)
    {
        mode = Attributes()->GetInteger(Keys::DrwAssociativeOrientationOrientationMode);
        return S_OK;
    }
    bool IsVerticalFlipGuarded() { return true; }
    // Measures the annotation's angle against the element's direction anew and stores it if it has
    // really changed. It fails without an annotation as owner or without a direction, and then
    // leaves the stored angle alone.
    HRESULT Refresh()
    {
        const KOVIDrwAnnotation_var annotation = GetOwner();
        const auto spot = Find(GetOwnersPoint());
        if (!annotation || !spot) return E_FAIL;
        // An annotation that stays readable may have been turned over since; a symbol never is.
        const double turn = KOVIAnn2DSymbol_var(annotation) ? KOV2PI : KOVPI;
        // The annotation's orientation is in degrees, all else here in radians. An annotation at
        // 50 degrees on an edge at 20 has an angle of 30.
        const double angle = annotation->GetOrientation() * KOVDegreeToRadian - KOVMathI2D.GetAngleTo(spot->direction);
        const double known = Attributes()->GetDouble(Keys::DrwAssociativeOrientationAngle);
        // With 30 degrees stored and 210 measured, the difference of 180 leaves no remainder for a
        // half turn, so readable text that was turned over keeps its 30. For a symbol the
        // remainder by a full turn is 180, and the angle is stored as -150. Differences within the
        // tolerance don't touch the attribute.
        if (std::abs(std::remainder(angle - known, turn)) > GetDibTolerance(DibAngle) * KOVDegreeToRadian)
            Attributes()->SetDouble(Keys::DrwAssociativeOrientationAngle, std::remainder(angle, turn));
        return S_OK;
    }

    HRESULT GetReferencePoints(KOVMathPoint2D& start, KOVMathPoint2D& end)
    {
        const auto edge = GetEdge();
        // A kept line without ends stands for a direction only: its second point lies one
        // direction vector from the first and is no end of anything.
        if (!edge || (IsIsolated() && !Attributes()->GetBoolean(Keys::DrwAssociativeOrientationLineHasEnds)))
            return E_FAIL;
        start = edge->GetOrigin();
        end = edge->EvalPoint(1);
        return S_OK;
    }
    HRESULT GetReferencePoints(KOVMathPoint& start, KOVMathPoint& end)
    {
        KOVMathPoint2D from, to;
        const HRESULT result = GetReferencePoints(from, to);
        if (Failed(result)) return result;
        start = ToSpace(from);
        end = ToSpace(to);
        return result;
    }
    void Upgrade()
    {
        // An edge that is already stored stays, even if another one is nearer to the owner by now.
        if (!Attributes()->HasValue(Keys::DrwAssociativeOrientationEdge)) ChooseEdge(GetOwnersPoint());
    }

    // KOVIAnnOrientedElement
    bool ComputeDirections(const KOVMathPoint2D& point, double angle, KOVListValKOVMathPoint2D& points,
                           KOVListValKOVMathDirection2D& directions, KOVAssProjectingMode, int&)
    {
        // Uses the caller's point and leaves the reference alone. The angle goes on unconverted,
        // in radians, whereas SetReference takes degrees.
        return AppendDirection(point, angle, points, directions);
    }

    // Nothing to compute, as directions are read from the outline when they are asked for.
    int Build() { return 0; }
    HRESULT Isolate(int) { return SetElement(nullptr); }

    /// Remembers the direction for the time without element, here or in a copy.
    void KeepLine(const KOVISpecAttrAccess_var& association)
    {
        const auto outline = GetLineOrOutline();
        const auto spot = Find(GetOwnersPoint());
        // Without a direction nothing is written, so a line that the target already has survives.
        if (!spot) return;
        const auto edge = GetEdge();
        // A straight edge is kept with its real ends. Otherwise the line runs from the spot along
        // its direction: the point (2, 3) with direction (0, 1) is kept as 2, 3, 2, 4.
        const KOVMathPoint2D start = edge ? edge->GetOrigin() : spot->point,
                             end = edge ? edge->EvalPoint(1) : spot->point + spot->direction;
        association->SetDoubleList(Keys::DrwAssociativeOrientationLine,
                                   {start.GetX(), start.GetY(), end.GetX(), end.GetY()});
        association->SetBoolean(Keys::DrwAssociativeOrientationLineHasEnds, edge.has_value());
        // The outline can be used unchecked, as Find has just succeeded on the same one. The flag
        // tells GetLineOrOutline to rebuild a point with a direction instead of a straight line.
        association->SetBoolean(Keys::DrwAssociativeOrientationLineIsPoint, !edge && !outline->IsCurved());
        // Must happen while the element is still tied, since GetPlane reads this attribute itself
        // once the association is isolated.
        if (IsInSpace()) KOVWritePlane(association, Keys::DrwAssociationPlane, GetPlane());
    }

private:
    /// The element's outline, or the line that was kept of it.
    std::optional<KOVElementOutline> GetLineOrOutline()
    {
        if (!IsIsolated()) return GetOutline();
        const KOVRawColldouble& line = Attributes()->GetDoubleList(Keys::DrwAssociativeOrientationLine);
        // Isolated without a kept line, the orientation has no outline and counts as broken.
        if (line.IsEmpty()) return {};
        const KOVMathPoint2D start(line[1], line[2]), end(line[3], line[4]);
        if (Attributes()->GetBoolean(Keys::DrwAssociativeOrientationLineIsPoint))
            return KOVElementOutline(start, end - start, {});
        return KOVElementOutline({start, end}, false);
    }
    bool ChooseEdge(const KOVMathPoint2D& point)
    {
        const auto outline = GetLineOrOutline();
        // The whole part of a place on the outline is the number of its edge, so a nearest place
        // of 2.6 stores edge 2.
        if (outline) Attributes()->SetInteger(Keys::DrwAssociativeOrientationEdge, int(outline->FindNearest(point)));
        return outline.has_value();
    }
    // Empty both without an outline and where the outline has no straight edge under the stored
    // number; callers then go on with the nearest spot.
    std::optional<KOVMathLine2D> GetEdge()
    {
        const auto outline = GetLineOrOutline();
        if (!outline) return {};
        return outline->GetEdge(Attributes()->GetInteger(Keys::DrwAssociativeOrientationEdge));
    }
    KOVMathPoint2D GetReference() { return reference_ ? *reference_ : GetOwnersPoint(); }

    /// The element's point and direction that belong to a point: on a straight edge the foot of its perpendicular.
    std::optional<KOVElementOutline::Spot> Find(const KOVMathPoint2D& point)
    {
        const auto outline = GetLineOrOutline();
        if (!outline) return {};
        // The stored edge counts even if another is nearer, so the direction doesn't jump as the
        // owner moves. For an edge from (0, 0) to (4, 0), the point (1, 3) gives (1, 0) with
        // direction (1, 0).
        if (const auto edge = GetEdge())
            return KOVElementOutline::Spot{edge->EvalPoint(edge->Project(point)), edge->GetVector().Normalize()};
        const auto spot = outline->Eval(outline->FindNearest(point));
        // A spot without a direction can't orient anything, so it is treated like a missing
        // outline.
        if (spot.direction == KOVMathVector2D()) return {};
        return spot;
    }
    bool AppendDirection(const KOVMathPoint2D& point, double angle, KOVListValKOVMathPoint2D& points,
                         KOVListValKOVMathDirection2D& directions)
    {
        const auto spot = Find(point);
        // Both lists get one entry or neither does, so their entries stay paired.
        if (!spot) return false;
        points.Append(spot->point);
        directions.Append(KOVMathDirection2D(KOVMath2x2Matrix::Rotation(angle) * spot->direction));
        return true;
    }

    // Empty until SetReference is called; it lives in this object only and is not stored in the
    // feature.
    std::optional<KOVMathPoint2D> reference_;
    double angle_ = 0; ///< at the reference, radians
};

/// What is tied to an element is updated with its association, after all that the element is placed by.
class KOVEAssociationDrwUpdate : public KOVCompDrwUpdateAdapter {
public:
    using KOVCompDrwUpdateAdapter::KOVCompDrwUpdateAdapter;
    KOVListValKOVISpecObject_var GetListDependencies() override
    {
        // An association without element or owner has nothing to wait for.
        const KOVISpecObject_var element = KOVGetTiedSide(this), owner = KOVISpecObject_var(this)->GetFather();
        if (!element || !owner) return {};
        // Asking for the dependencies also sets up the listening, so places that lie between the
        // two are heard from the first request on.
        for (const KOVISpecObject_var& place : KOVListPlacesBetween(element, owner)) ListenTo(place);
        return KOVListFollowed(element, owner);
    }

private:
    /// Views and the symbols around the owner can't come first in an update, as it is a part of them: they tell.
    void ListenTo(const KOVISpecObject_var& place)
    {
        if (const KOVIDftViewPositioning_var view = place) {
            // A change of the view then reaches OnPositioningChanged of the observer that is bound
            // to the same feature.
            view->Register(this);
            return;
        }
        // The dependencies can be asked for repeatedly; a callback is added only when the set
        // takes the place as new, so that one symbol doesn't tell several times.
        if (symbols_.Add(place) != S_OK) return;
        KOVIEventPublisher_var(place)->AddCallback(
            KOVISpecObject_var(this), KOVUpdateEvent,
            [this](const char*, KOVBaseUnknown*, const KOVNotification*, int) { OnCacheInvalid(); });
    }

    KOVDibObservable symbols_; ///< that tell
};

class KOVEAssociationInView : public KOVIDftViewPositioningObserver {
public:
    using KOVIDftViewPositioningObserver::KOVIDftViewPositioningObserver;
    void OnPositioningChanged() override { KOVISpecObject_var(this)->SetUpToDate(false); }
};

} // namespace

void KOVEndCopiedTie(const KOVISpecObject_var& copy, const KOVISpecObject_var& original)
{
    // The line is read from the original, which still has its element, and written into the copy
    // before that is isolated. A position needs nothing of the kind, as it takes its owner's point
    // when isolated.
    if (original->IsAKindOf("DrwAssociativeOrientation"))
        KOVEAssociativeOrientation(original.GetObject()).KeepLine(copy);
    KOVIAnnIsolate_var(copy)->Isolate(KOVIsolateFromOtherDocument);
}

KOV_TIE(KOVIDrwAssociativePosition, KOVEAssociativePosition, "DrwAssociativePosition")
KOV_TIE(KOVIBuild, KOVEAssociativePosition, "DrwAssociativePosition")
KOV_TIE(KOVIAnnIsolate, KOVEAssociativePosition, "DrwAssociativePosition")
KOV_TIE(KOVIDrwAssociativeOrientation, KOVEAssociativeOrientation, "DrwAssociativeOrientation")
KOV_TIE(KOVIAnnOrientedElement, KOVEAssociativeOrientation, "DrwAssociativeOrientation")
KOV_TIE(KOVIBuild, KOVEAssociativeOrientation, "DrwAssociativeOrientation")
KOV_TIE(KOVIAnnIsolate, KOVEAssociativeOrientation, "DrwAssociativeOrientation")
KOV_BOA(KOVIDrwUpdateObservable, KOVEAssociationDrwUpdate, "DrwAssociation")
KOV_TIE(KOVIDrwUpdateListener, KOVEAssociationDrwUpdate, "DrwAssociation")
KOV_BOA(KOVIDftViewPositioningObserver, KOVEAssociationInView, "DrwAssociation")
