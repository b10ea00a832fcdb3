/*
 * Ties points to an element's shape as a place plus two distances, and finds them again after the
 * shape has changed. The shape stays in the element's own coordinates: `fromView_` brings points
 * in, `toView_` takes results out. FindNearest gives the place and GetOrigin the point and
 * direction there; Tie and Eval measure from that same origin, so one undoes the other.
 * Annotations skip the search and measure in `picture_`. SetView has to come before MeasureInView,
 * which uses both ways.
 */
#include "KOVElementOutline.h"
#include "KOVMathConstant.h"
#include <algorithm>

KOVElementOutline::KOVElementOutline(const KOVMathPoint2D& point) : points_{point} {}

KOVElementOutline::KOVElementOutline(const KOVMathPoint2D& point, const KOVMathVector2D& direction,
                                     const KOVMath2x2Matrix& units)
    : points_{point}, direction_(direction), picture_({units, point - KOVMathO2D})
{
}

KOVElementOutline::KOVElementOutline(const KOVListValKOVMathPoint2D& points, bool closed) : open_(!closed)
{
    // What has no length has no direction either.
    for (const KOVMathPoint2D& point : points)
        if (points_.IsEmpty() || !(points_[points_.Size()] == point)) points_.Append(point);
    // Three corners become four points and three edges. If all given points coincide, one remains
    // and the outline has no edge.
    if (closed && !(points_[points_.Size()] == points_[1])) points_.Append(KOVMathPoint2D(points_[1]));
}

// An end that isn't above the start counts as one turn later: from 3π/2 to π/2 the extent is π,
// and equal angles make a full circle.
KOVElementOutline::KOVElementOutline(const KOVMathPoint2D& centre, double radius, double start, double end)
    : points_{centre}, radius_(radius), start_(start), extent_(end > start ? end - start : end - start + KOV2PI),
      arc_(true)
{
}

void KOVElementOutline::SetView(const KOVMathTransformation2D& toView, const KOVMathTransformation2D& fromView)
{
    toView_ = toView;
    fromView_ = fromView;
}

void KOVElementOutline::MeasureInView()
{
    if (!picture_) return;
    const auto [point, direction] = GetOrigin(KOVOutlineTie::InPicture);
    // The axes have length 1 in the view and are brought back into the element's coordinates;
    // `toView_` later cancels `fromView_`, so ties come out in view units.
    picture_ =
        fromView_ * KOVMathTransformation2D(KOVMath2x2Matrix(direction, direction.GetNormal()), point - KOVMathO2D);
}

KOVMathLine2D KOVElementOutline::GetEdgeAt(double place) const
{
    const int edge = 1 + std::clamp(int(place), 0, GetEdgeCount() - 1);
    return {points_[edge], points_[edge + 1]};
}

double KOVElementOutline::FindNearest(const KOVMathPoint2D& seen) const
{
    const KOVMathPoint2D point = fromView_ * seen;
    if (arc_) {
        double angle = std::remainder(KOVMathI2D.GetAngleTo(point - points_[1]) - start_, KOV2PI);
        if (angle < 0) angle += KOV2PI;
        if (angle <= extent_) return angle;
        // In the gap of the arc the nearer end wins: with an extent of π/2, an angle of π gives
        // the end.
        return angle - extent_ < KOV2PI - angle ? extent_ : 0;
    }
    double place = 0, nearest = HUGE_VAL;
    for (int edge = 0; edge < GetEdgeCount(); ++edge) {
        const KOVMathLine2D line = GetEdgeAt(edge);
        const double along = std::clamp(line.Project(point), 0., 1.);
        const double distance = point.DistanceTo(line.EvalPoint(along));
        // At equal distance the earlier edge stays, so the start of a closed line is place 0 and
        // not the edge count.
        if (distance >= nearest) continue;
        nearest = distance;
        place = edge + along;
    }
    return place;
}

KOVElementOutline::Spot KOVElementOutline::Eval(double place) const
{
    Spot spot{points_[1], own_ ? own_->direction : direction_};
    if (arc_) {
        const double angle = start_ + std::clamp(place, 0., extent_);
        const KOVMathVector2D out(std::cos(angle), std::sin(angle));
        spot = {points_[1] + out * radius_, out.GetNormal()};
    } else if (GetEdgeCount() > 0) {
        const KOVMathLine2D edge = GetEdgeAt(place);
        // Has to be the edge that GetEdgeAt took: of three edges, place 3 gives 2 here and leaves
        // 1, the end of the last edge.
        const double first = std::clamp(std::floor(place), 0., GetEdgeCount() - 1.);
        spot = {edge.EvalPoint(std::clamp(place - first, 0., 1.)), edge.GetVector()};
    }
    return See(spot);
}

KOVElementOutline::Spot KOVElementOutline::GetOrigin(double place) const
{
    if (!picture_) return Eval(place);
    return See(own_ && place != KOVOutlineTie::InPicture ? *own_ : Spot{points_[1], direction_});
}

KOVElementOutline::Spot KOVElementOutline::See(const Spot& spot) const
{
    return {toView_ * spot.point, (toView_.GetMatrix() * spot.direction).Normalize()};
}

std::optional<KOVMathLine2D> KOVElementOutline::GetEdge(double place) const
{
    if (arc_ || GetEdgeCount() < 1) return {};
    const KOVMathLine2D edge = GetEdgeAt(place);
    return KOVMathLine2D(toView_ * edge.GetOrigin(), toView_ * edge.EvalPoint(1));
}

namespace {

/// The x axis of the frame in which a tie is measured.
KOVMathVector2D GetAxis(const KOVElementOutline::Spot& spot)
{
    return spot.direction == KOVMathVector2D() ? KOVMathI2D : spot.direction;
}

} // namespace

KOVOutlineTie KOVElementOutline::Tie(const KOVMathPoint2D& point) const
{
    KOVMathTransformation2D toPicture;
    if (picture_ && (toView_ * *picture_).GetInverse(toPicture)) { // it isn't seen from the side
        const KOVMathPoint2D there = toPicture * point;
        return {KOVOutlineTie::InPicture, there.GetX(), there.GetY()};
    }
    // An annotation seen from the side gets here too; having no edges it yields place 0, measured
    // in the view.
    const double place = FindNearest(point);
    const Spot spot = GetOrigin(place);
    const KOVMathVector2D axis = GetAxis(spot), between = point - spot.point;
    return {place, between * axis, between * axis.GetNormal()};
}

KOVOutlineTie KOVElementOutline::Project(const KOVMathPoint2D& point) const
{
    const KOVOutlineTie tie = Tie(point);
    if (picture_) return tie;
    // Beyond an open end the distance along the line is kept: on (0, 0) to (10, 0), the point (13,
    // 4) gives place 1 and along 3. At inner corners it is dropped.
    const bool atEnd = open_ && GetEdgeCount() > 0 && (tie.place == 0 || tie.place == GetEdgeCount());
    return {tie.place, atEnd ? tie.along : 0, 0};
}

KOVMathPoint2D KOVElementOutline::Eval(const KOVOutlineTie& tie) const
{
    if (picture_ && tie.place == KOVOutlineTie::InPicture)
        return toView_ * (*picture_ * KOVMathPoint2D(tie.along, tie.across));
    const Spot spot = GetOrigin(tie.place);
    const KOVMathVector2D axis = GetAxis(spot);
    return spot.point + axis * tie.along + axis.GetNormal() * tie.across;
}

double KOVElementOutline::GetOffset(const KOVOutlineTie& tie) const
{
    const Spot spot = GetOrigin(tie.place);
    // Taken between points in the view, as the tie's own distances may be in picture units.
    const KOVMathVector2D between = Eval(tie) - spot.point;
    return spot.direction == KOVMathVector2D() ? between.Norm() : between * spot.direction.GetNormal();
}
