#pragma once
#include "KOVInterface.h"
#include "KOVMath2D.h"

KOV_DECLARE_HANDLE(KOVIDif2DShape);
KOV_DECLARE_HANDLE(KOVIDifArcCircle);
KOV_DECLARE_HANDLE(KOVIDifArcEllipse);
KOV_DECLARE_HANDLE(KOVIDifLine);
KOV_DECLARE_HANDLE(KOVIDifPoint);
KOV_DECLARE_HANDLE(KOVIDifPolyline);

// The drawing's own geometry, in the coordinates of its view.

/// Any shape with an inside.
class KOVIDif2DShape : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDif2DShape, KOVBaseUnknown)
public:
    virtual KOVMathPoint2D GetCentre() = 0;
    virtual void GetBoundingBox(double& xmin, double& xmax, double& ymin, double& ymax) = 0;
};

/// A circle or a part of one; its centre is that of the shape.
class KOVIDifArcCircle : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDifArcCircle, KOVBaseUnknown)
public:
    virtual double GetRadius() = 0;
    /// Radians, counter-clockwise.
    virtual void GetAngles(double& start, double& end) = 0;
};

/// Marks an ellipse or a part of one.
class KOVIDifArcEllipse : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDifArcEllipse, KOVBaseUnknown)
};

class KOVIDifLine : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDifLine, KOVBaseUnknown)
public:
    virtual void GetEndPoints(KOVMathPoint2D& start, KOVMathPoint2D& end) = 0;
};

class KOVIDifPoint : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDifPoint, KOVBaseUnknown)
public:
    virtual KOVMathPoint2D GetPoint() = 0;
};

class KOVIDifPolyline : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDifPolyline, KOVBaseUnknown)
public:
    virtual KOVListValKOVMathPoint2D GetPoints() = 0;
    /// Whether an edge joins the last point to the first.
    virtual bool IsClosed() = 0;
};
