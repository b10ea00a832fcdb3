#pragma once
#include "KOVInterface.h"
#include "KOVMath2D.h"

class KOVMathPoint; // left out, so that {x, y} is a point in the plane
KOV_DECLARE_HANDLE(KOVIDrwAssociativePosition);
enum KOVAssPositioningBehavior : int;
enum KOVAssProjectingMode : int;

/// A point that follows an element, kept as a feature of its own. Points are those of the view, or those in space for
/// an annotation that lies there.
class KOVIDrwAssociativePosition : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwAssociativePosition, KOVBaseUnknown)
public:
    /// What the point follows; null when it is tied to nothing any more.
    virtual HRESULT GetElement(KOVBaseUnknown_var& element) = 0;
    /// The element, and the connector or second element that comes with it, which may be null.
    virtual HRESULT GetConnectionData(KOVBaseUnknown_var& first, KOVBaseUnknown_var& second) = 0;
    /// Ties the point to other elements, at the same place of them as before. Two null elements isolate it: from then
    /// on it is where its owner puts it.
    virtual HRESULT SetConnectionData(const KOVBaseUnknown_var& first, const KOVBaseUnknown_var& second) = 0;

    /// True when the element can't be found any more; such a feature is to be deleted.
    virtual bool IsBroken() = 0;
    /// Computes the point anew, and finds out whether the association is broken.
    virtual void Update() = 0;
    virtual HRESULT GetPoint(KOVMathPoint2D& point) = 0;
    virtual HRESULT GetPoint(KOVMathPoint& point) = 0;
    /// Ties another point to the element: where it is, or, unless it is kept, at its projection on the element. Read it
    /// back afterwards.
    virtual HRESULT SetPoint(const KOVMathPoint2D& point, bool keepPoint) = 0;
    virtual HRESULT SetPoint(const KOVMathPoint& point, bool keepPoint) = 0;
    /// Whether the point was kept when it was tied first; left as the caller set it when that isn't known.
    virtual HRESULT GetPositioningFlag(bool& keepPoint) = 0;
    virtual KOVAssPositioningBehavior GetPositioningBehavior() = 0;
    virtual HRESULT SetPositioningBehavior(KOVAssPositioningBehavior behavior) = 0;
    virtual KOVAssProjectingMode GetProjectingMode() = 0;

    /// Signed distance of the point from the element's outline.
    virtual double GetOffset() = 0;
    /// The ends of the geometry that the point follows; a failure when it has none.
    virtual HRESULT GetReferencePoints(KOVMathPoint2D& start, KOVMathPoint2D& end) = 0;
    /// Brings an association of an older document up to date.
    virtual void Upgrade() = 0;
};
