#pragma once
#include "KOVInterface.h"
#include "KOVMath2D.h"
#include "KOVMath3D.h"

KOV_DECLARE_HANDLE(KOVIDrwAssociativeOrientation);
KOV_DECLARE_HANDLE(KOVIAnnOrientedElement);
enum KOVAssProjectingMode : int;

/// A direction that follows an element, kept as a feature of its own. Points are those of the view, or those in space
/// for an annotation that lies there.
class KOVIDrwAssociativeOrientation : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwAssociativeOrientation, KOVBaseUnknown)
public:
    /// What the direction follows; null when it is tied to nothing any more.
    virtual HRESULT GetElement(KOVBaseUnknown_var& element) = 0;
    /// Null isolates the direction: it stays as it is.
    virtual HRESULT SetElement(const KOVBaseUnknown_var& element) = 0;
    /// What gives the directions; a failure when the association is broken.
    virtual HRESULT GetOrientedElement(KOVIAnnOrientedElement_var& element) = 0;

    /// True when the element can't be found any more; such a feature is to be deleted.
    virtual bool IsBroken() = 0;
    /// Computes the directions at the reference, and finds out whether the association is broken.
    virtual HRESULT Update() = 0;
    /// Where the direction is wanted, and its angle against the element in degrees: 0 along it, 90 across.
    virtual void SetReference(const KOVMathPoint2D& point, double angle) = 0;
    virtual void SetReference(const KOVMathPoint& point, double angle) = 0;
    /// The directions that were computed, each with the element's point that it belongs to; the first pair counts.
    virtual HRESULT GetDirections(KOVListValKOVMathPoint2D& points, KOVListValKOVMathDirection2D& directions) = 0;
    /// The element's points alone, in space.
    virtual HRESULT GetPoints(KOVListValKOVMathPoint& points) = 0;
    /// Makes the point the reference, along the element, and answers the annotation's angle to the element in radians.
    virtual HRESULT GetAngleAtPoint(const KOVMathPoint2D& point, double& angle) = 0;
    /// Where a leader meets its direction: distance along it from the element's point.
    virtual double GetOffset() = 0;
    virtual void SetOffset(double offset) = 0;

    virtual KOVAssProjectingMode GetProjectingMode() = 0;
    /// How an annotation turns with the element: up to 3 it stays readable, from 4 on with a margin at the vertical.
    virtual HRESULT GetOrientationMode(int& mode) = 0;
    /// Whether a vertical annotation stays as it is when the element is reversed.
    virtual bool IsVerticalFlipGuarded() = 0;
    /// The annotation's angle was set: from now on it keeps that to the element.
    virtual HRESULT Refresh() = 0;
    /// The ends of the geometry that gives the direction. S_FALSE when a line to it may also start beside it; a failure
    /// when it has none.
    virtual HRESULT GetReferencePoints(KOVMathPoint2D& start, KOVMathPoint2D& end) = 0;
    virtual HRESULT GetReferencePoints(KOVMathPoint& start, KOVMathPoint& end) = 0;
    /// Brings an association of an older document up to date.
    virtual void Upgrade() = 0;
};
