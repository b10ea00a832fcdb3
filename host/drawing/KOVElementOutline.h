#pragma once
#include "KOVMathTransformation2D.h"
#include <optional>

/// Where a point is tied to an outline: a place on it, and how far from there the point lies along the outline and to
/// its left.
struct KOVOutlineTie {
    /// The place of a tie to an annotation: its distances are measured in the units of the annotation's picture. Ties
    /// of older drawings to annotations have place 0, and are measured in the annotation's view.
    static constexpr double InPicture = -1;

    double place = 0, along = 0, across = 0;
};

/// The shape of an element as annotations are tied to it: a point, a polyline or an arc.
///
/// A place on it is one number, which stays good while the element is moved, turned and stretched: on a polyline 2.25
/// lies on the third edge, at a quarter of its length; on an arc it is the angle from the arc's start, in radians.
class KOVElementOutline {
public:
    struct Spot {
        KOVMathPoint2D point;
        KOVMathVector2D direction; ///< of length 1; null where there is none
    };

    explicit KOVElementOutline(const KOVMathPoint2D& point);
    /// An annotation is a point with a direction, which lies within what is drawn: what is tied to it keeps its
    /// distance. That is measured in the units of the annotation's picture, so that it holds on the sheet.
    KOVElementOutline(const KOVMathPoint2D& point, const KOVMathVector2D& direction, const KOVMath2x2Matrix& units);
    /// At least one point.
    KOVElementOutline(const KOVListValKOVMathPoint2D& points, bool closed);
    /// Radians, counter-clockwise.
    KOVElementOutline(const KOVMathPoint2D& centre, double radius, double start, double end);

    /// A table's cell has a point and a direction of its own, wherever the table stands: older ties count from there,
    /// and directions follow that.
    void SetOwn(const Spot& own) { own_ = own; }
    /// Lets all operations speak the coordinates of another view: the ways from the element's to those, and back.
    void SetView(const KOVMathTransformation2D& toView, const KOVMathTransformation2D& fromView);
    /// The distance from an annotation is measured where it is seen from, not in the units of the annotation's picture.
    void MeasureInView();

    double FindNearest(const KOVMathPoint2D& point) const;
    /// A place that the element hasn't any more stands for the nearest that it has.
    Spot Eval(double place) const;
    bool IsCurved() const { return arc_; }
    /// Whether it has one direction everywhere.
    bool IsStraight() const { return !arc_ && GetEdgeCount() <= 1; }
    /// The straight edge at a place; none on arcs and points.
    std::optional<KOVMathLine2D> GetEdge(double place) const;

    /// Ties a point where it is.
    KOVOutlineTie Tie(const KOVMathPoint2D& point) const;
    /// Ties a point to the outline itself. The open ends of a line count with their prolongation, where an extension
    /// line leads to what stands on it.
    KOVOutlineTie Project(const KOVMathPoint2D& point) const;
    KOVMathPoint2D Eval(const KOVOutlineTie& tie) const;
    /// How far a tied point lies to the left of the outline; from a point without direction, how far at all.
    double GetOffset(const KOVOutlineTie& tie) const;

private:
    int GetEdgeCount() const { return points_.Size() - 1; }
    KOVMathLine2D GetEdgeAt(double place) const;
    /// What the ties at a place are measured from.
    Spot GetOrigin(double place) const;
    /// From another view.
    Spot See(const Spot& spot) const;

    KOVListValKOVMathPoint2D points_; ///< of a closed line the first again as the last; of an arc the centre
    KOVMathVector2D direction_;
    std::optional<KOVMathTransformation2D> picture_; ///< of an annotation: the way of its own coordinates
    std::optional<Spot> own_;                        ///< of a cell, whose picture is the table's
    double radius_ = 0, start_ = 0, extent_ = 0;
    bool arc_ = false, open_ = false;
    KOVMathTransformation2D toView_, fromView_;
};
