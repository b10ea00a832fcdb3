#pragma once
#include "KOVInterface.h"
#include "KOVMath2D.h"

KOV_DECLARE_HANDLE(KOVIAnnOrientedElement);
enum KOVAssProjectingMode : int;

/// Geometry that has a direction where annotations follow it.
class KOVIAnnOrientedElement : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnOrientedElement, KOVBaseUnknown)
public:
    /// The directions for an annotation at a point, turned by an angle in radians, with the element's points that they
    /// belong to. May change the orientation mode. False when there is none.
    virtual bool ComputeDirections(const KOVMathPoint2D& point, double angle, KOVListValKOVMathPoint2D& points,
                                   KOVListValKOVMathDirection2D& directions, KOVAssProjectingMode projectingMode,
                                   int& orientationMode) = 0;
};
