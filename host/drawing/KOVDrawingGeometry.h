#pragma once
#include "KOVISpecObject.h"
#include "KOVLineLook.h"
#include "KOVMath2D.h"
#include "KOVMathConstant.h"

/// Adds geometry to views, in their coordinates: what annotations are attached to.
///
/// Points, lines, polylines and arcs answer `KOVIDifPoint`, `KOVIDifLine`, `KOVIDifPolyline` and `KOVIDifArcCircle`;
/// what has an inside also answers `KOVIDif2DShape`. Null for numbers that aren't finite, and in a view that is gone.
class KOVDrawingGeometry {
public:
    explicit KOVDrawingGeometry(const KOVISpecObject_var& view) : view_(view) {}

    /// Shown as a small cross.
    KOVISpecObject_var AddPoint(KOVMathPoint2D point, const KOVLineLook& look = {}) const;
    KOVISpecObject_var AddLine(KOVMathPoint2D from, KOVMathPoint2D to, const KOVLineLook& look = {}) const;
    KOVISpecObject_var AddPolyline(const KOVListValKOVMathPoint2D& points, bool closed,
                                   const KOVLineLook& look = {}) const;
    KOVISpecObject_var AddCircle(KOVMathPoint2D centre, double radius, const KOVLineLook& look = {}) const
    {
        return AddArc(centre, radius, 0, KOV2PI, look);
    }
    /// Radians, counter-clockwise.
    KOVISpecObject_var AddArc(KOVMathPoint2D centre, double radius, double start, double end,
                              const KOVLineLook& look = {}) const;

    /// Moves an element. What is tied to it follows with the next update.
    static void Move(const KOVISpecObject_var& element, KOVMathVector2D way);

private:
    /// The numbers say where it will be.
    KOVISpecObject_var Add(const char* type, const KOVRawColldouble& numbers, const KOVLineLook& look) const;
    void Show(const KOVISpecObject_var& element) const;

    const KOVISpecObject_var view_;
};
