// Makes and removes the associations of annotations, leaders and arrows.
#include "KOVAssPositioningBehavior.h"
#include "KOVAssProjectingMode.h"
#include "KOVBinding.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAnnArrowExtremity.h"
#include "KOVIAnnAssociativityManager.h"
#include "KOVIContainer.h"
#include "KOVIDftArrow.h"
#include "KOVIDftArrowModel.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwLeader.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVKeysDftArrow.h"
#include "KOVKeysDrwAnnotation.h"
#include "KOVKeysDrwAssociation.h"
#include "KOVKeysDrwAssociativeOrientation.h"
#include "KOVKeysDrwAssociativePosition.h"
#include "KOVKeysDrwLeader.h"
#include "KOVTiedElement.h"
#include "KOVVisManager.h"
#include <cmath>

namespace {

namespace Keys = KOVKeySetDraftCatalog;

/// The manager of a feature that keeps its associations in attributes.
class KOVEAssociativityManager : public KOVIAnnAssociativityManager {
public:
    using KOVIAnnAssociativityManager::KOVIAnnAssociativityManager;

    // The overloads differ only in the kind of point. The shared template passes it on as it is,
    // so that the position's matching SetPoint measures it in the view or in space.
    HRESULT CreateAssociativePosition(const KOVMathPoint2D& point, KOVBaseUnknown* element, bool keepPoint,
                                      KOVAssPositioningBehavior behavior, KOVAssProjectingMode mode,
                                      KOVIDrwAssociativePosition_var& position) override
    {
        return CreatePosition(point, element, keepPoint, behavior, mode, position);
    }
    HRESULT CreateAssociativePosition(const KOVMathPoint& point, KOVBaseUnknown* element, bool keepPoint,
                                      KOVAssPositioningBehavior behavior, KOVAssProjectingMode mode,
                                      KOVIDrwAssociativePosition_var& position) override
    {
        return CreatePosition(point, element, keepPoint, behavior, mode, position);
    }
    HRESULT CreateAssociativeOrientation(const KOVMathPoint2D& point, KOVBaseUnknown* element,
                                         KOVAssProjectingMode mode,
                                         KOVIDrwAssociativeOrientation_var& orientation) override
    {
        return CreateOrientation(point, element, mode, orientation);
    }
    // Here the kind of point decides which FindEdge looks for the nearest edge.
    HRESULT CreateAssociativeOrientation(const KOVMathPoint& point, KOVBaseUnknown* element, KOVAssProjectingMode mode,
                                         KOVIDrwAssociativeOrientation_var& orientation) override
    {
        return CreateOrientation(point, element, mode, orientation);
    }
    HRESULT ProjectOnElement(KOVBaseUnknown* element, const KOVMathPoint2D& point, KOVMathPoint2D& projected) override
    {
        // Applies the same conditions as making an association does, but creates and stores
        // nothing.
        const auto outline = FindOutline(element);
        if (!outline) return E_FAIL;
        projected = outline->Eval(outline->Project(point));
        return S_OK;
    }
    HRESULT RemoveAssociativePosition() override { return Remove(GetPositionKey()); }
    HRESULT RemoveAssociativeOrientation() override { return Remove(GetOrientationKey()); }

protected:
    // The feature that holds the association attributes. All reading and writing goes through this
    // instead of the object itself, so that a manager can act for another feature, as the ends of
    // an arrow do.
    virtual KOVISpecObject_var GetOwner() { return this; }
    /// Puts a new position in the place of the present one.
    virtual HRESULT StorePosition(const KOVISpecObject_var& position) { return Store(GetPositionKey(), position); }
    virtual const KOVISpecAttrKey* GetPositionKey()
    {
        // Annotations have a fixed key; for others the key is looked up by name in the owner, so
        // that each type can bring its own.
        return IsAKindOf("DrwAnnotation") ? Keys::DrwAnnotationAssocPos : FindKey("PointAssoc");
    }
    virtual const KOVISpecAttrKey* GetOrientationKey()
    {
        return IsAKindOf("DrwAnnotation") ? Keys::DrwAnnotationAssocOri : FindKey("OrientAssoc");
    }

private:
    const KOVISpecAttrKey* FindKey(const char* name) { return KOVISpecAttrAccess_var(GetOwner())->GetAttrKey(name); }

    /// What was changed in a symbol since the last update is measured as it is now.
    static void MarkChanges(const KOVISpecObject_var& symbol)
    {
        // Only symbols that are out of date need this; their pictures would otherwise be measured
        // in the state of the last update.
        if (symbol->IsAKindOf("DrwAnnSymbol") && !symbol->IsUpToDate()) KOVVisManager::MarkPicturesOfChanges(symbol);
    }
    /// The outline of an element that the owner can follow; none for one that follows the owner itself, or is gone.
    std::optional<KOVElementOutline> FindOutline(KOVBaseUnknown* element, bool forDirection = false)
    {
        const KOVISpecObject_var owner = GetOwner();
        // Ruled out before anything is measured, since an owner that follows itself could never be
        // brought up to date in a build.
        if (owner.IsNull() || !element || element->IsNull() || KOVWouldFollowItself(owner, element)) return {};
        const KOVListValKOVISpecObject_var followed = KOVListFollowed(element, owner);
        // The list counts from 1, so its size is the index of the last entry.
        if (!followed.IsEmpty()) MarkChanges(followed[followed.Size()]); // with all that lies in it
        return KOVFindOutline(KOVGetConnectedElement(element), owner, forDirection);
    }
    /// A new association of a type; null for an element that the owner can't be tied to.
    KOVISpecAttrAccess_var Make(const char* type, KOVBaseUnknown* element, KOVAssProjectingMode mode,
                                bool forDirection = false)
    {
        const KOVISpecObject_var owner = GetOwner();
        // Tested before the feature is created, so that a refusal leaves nothing to clean up.
        if (!KOVISpecObject_var(element) || !FindOutline(element, forDirection)) return nullptr;
        // The feature lies in the owner's container but is named by no attribute until it is
        // stored, so callers have to remove it if a later step fails.
        const KOVISpecAttrAccess_var association = owner->GetFeatContainer()->CreateFeature(type);
        association->SetInteger(Keys::DrwAssociationMode, mode);
        return association;
    }
    HRESULT Store(const KOVISpecAttrKey* key, const KOVISpecObject_var& association)
    {
        // The present association is taken out as a component and not merely replaced in the
        // attribute, so that it doesn't stay behind in the owner.
        Remove(key);
        return KOVISpecAttrAccess_var(GetOwner())->SetSpecObject(key, association);
    }
    HRESULT Remove(const KOVISpecAttrKey* key)
    {
        const KOVISpecObject_var owner = GetOwner();
        // Happens for the end of an arrow whose arrow can't be found.
        if (!owner) return E_FAIL;
        owner->RemoveComponent(KOVISpecAttrAccess_var(owner)->GetSpecObject(key));
        return S_OK;
    }

    static bool IsFinite(const KOVMathPoint2D& point) { return point.IsFinite(); }
    static bool IsFinite(const KOVMathPoint& point)
    {
        // One test covers all three coordinates: infinity or NaN in any of them carries into the
        // sum, and opposite infinities add up to NaN.
        return std::isfinite(point.GetX() + point.GetY() + point.GetZ());
    }

    template <class Point>
    HRESULT CreatePosition(const Point& point, KOVBaseUnknown* element, bool keepPoint,
                           KOVAssPositioningBehavior behavior, KOVAssProjectingMode mode,
                           KOVIDrwAssociativePosition_var& position)
    {
        // Cleared first, so that a caller never sees an earlier position after a failure.
        position = nullptr;
        if (!IsFinite(point)) return E_INVALIDARG;
        const KOVISpecAttrAccess_var made = Make("DrwAssociativePosition", element, mode);
        if (!made) return E_FAIL;
        made->SetBoolean(Keys::DrwAssociativePositionKeepPoint, keepPoint);
        // Stored before it is connected, because SetConnectionData checks the element against the
        // position's owner.
        if (Failed(StorePosition(made))) {
            GetOwner()->RemoveComponent(made);
            return E_FAIL;
        }
        position = made;
        position->SetPositioningBehavior(behavior);
        // Must come before SetPoint, which measures the point against the element's outline and
        // without one would store bare coordinates. The tie that connecting may measure from the
        // initial coordinates is replaced by SetPoint.
        position->SetConnectionData(element, nullptr);
        return position->SetPoint(point, keepPoint);
    }

    template <class Point>
    HRESULT CreateOrientation(const Point& point, KOVBaseUnknown* element, KOVAssProjectingMode mode,
                              KOVIDrwAssociativeOrientation_var& orientation)
    {
        orientation = nullptr;
        if (!IsFinite(point)) return E_INVALIDARG;
        const KOVISpecAttrAccess_var made = Make("DrwAssociativeOrientation", element, mode, true);
        if (!made) return E_FAIL;
        // Set before SetElement, which would otherwise choose an edge by the owner's point, and
        // that can't be found while the association isn't stored.
        made->SetInteger(Keys::DrwAssociativeOrientationEdge, FindEdge(element, point));
        KOVIDrwAssociativeOrientation_var(made)->SetElement(element);
        // Tested before storing, so that the owner's present orientation is given up only for one
        // that has a direction.
        if (KOVIDrwAssociativeOrientation_var(made)->IsBroken() || Failed(Store(GetOrientationKey(), made))) {
            GetOwner()->RemoveComponent(made);
            return E_FAIL;
        }
        orientation = made;
        if (const KOVIDrwLeader_var leader = GetOwner()) KeepDistance(leader, orientation);
        return S_OK;
    }
    int FindEdge(KOVBaseUnknown* element, const KOVMathPoint2D& point)
    {
        // Make has already found this outline with the same arguments, so it is used unchecked.
        return int(KOVFindOutline(KOVGetConnectedElement(element), GetOwner(), true)->FindNearest(point));
    }
    int FindEdge(KOVBaseUnknown* element, const KOVMathPoint& point)
    {
        const KOVISpecObject_var geometry = KOVGetConnectedElement(element);
        double u = 0, v = 0;
        // A leader in space has its points in no view, so the point is brought into the element's
        // view, where the outline is measured.
        KOVGetViewPlane(geometry).Project(point, u, v);
        return int(KOVFindOutline(geometry)->FindNearest({u, v}));
    }
    /// A leader's side at the head stays as long as it is.
    static void KeepDistance(const KOVIDrwLeader_var& leader, const KOVIDrwAssociativeOrientation_var& orientation)
    {
        // Point 2 is asked for only if the leader has that many.
        const KOVMathPoint2D end = leader->GetPoint(leader->GetNbPoints() < 2 ? 0 : 2);
        KOVListValKOVMathPoint2D points;
        KOVListValKOVMathDirection2D directions;
        // A turn of 90 degrees makes GetDirections return the perpendicular of the edge instead of
        // the edge's own direction.
        orientation->SetReference(end, 90);
        // The offset is a signed distance along that perpendicular. With the foot at (1, 0), the
        // end at (1, 3) and the perpendicular (0, 1) it is 3; an end at (1, -3) gives -3.
        if (Succeeded(orientation->GetDirections(points, directions)))
            orientation->SetOffset(directions[1] * (end - points[1]));
    }
};

/// An end of an arrow is tied for the arrow, which keeps a position for each.
class KOVEArrowExtremityManager : public KOVEAssociativityManager {
public:
    using KOVEAssociativityManager::KOVEAssociativityManager;

protected:
    KOVISpecObject_var GetOwner() override
    {
        KOVIDftArrow_var arrow;
        // If there is no arrow the result is null, which the callers treat as a missing owner.
        KOVIAnnArrowExtremity_var(this)->GetArrow(arrow);
        return arrow;
    }
    HRESULT StorePosition(const KOVISpecObject_var& position) override
    {
        const KOVIDftArrowModel_var arrow = GetOwner();
        // The arrow puts the position in place itself, with 1 for the head and 0 for the tail, so
        // the base class's Store isn't used.
        return arrow ? arrow->SetAssociativePosition(IsHead() ? 1 : 0, position.GetObject()) : E_FAIL;
    }
    const KOVISpecAttrKey* GetPositionKey() override
    {
        // These keys have to agree with the rows in Association::GetOwnersPoint, which reads the
        // first point of the leader for the head and the last one for the tail.
        return IsHead() ? Keys::DrwLeaderPointAssoc : Keys::DftArrowPointAssocTail;
    }
    const KOVISpecAttrKey* GetOrientationKey() override { return nullptr; }

private:
    bool IsHead() { return KOVIAnnArrowExtremity_var(this)->IsHead(); }
};

} // namespace

KOV_BOA(KOVIAnnAssociativityManager, KOVEAssociativityManager, "DrwAnnotation", "DrwLeader", "Ann3DLeader")
KOV_BOA(KOVIAnnAssociativityManager, KOVEArrowExtremityManager, "KOVDftArrowHeadImpl", "KOVDftArrowTailImpl")
