/*
 * Turns primitives into the outlines that get drawn, and works out their boxes. Each GetOutlines
 * builds its result anew from the stored geometry: curves go through MakeArc, while symbols and
 * arrows are put together from short lines, circles and heads. Boxes come from those outlines
 * unless a class has a more direct way. Texts give no outlines; they are measured through their
 * font when built, and placed by a baseline matrix.
 */
#include "KOVGraphicPrimitive.h"
#include "KOVFont.h"

namespace {

constexpr float QuarterTurn = 1.5707963f, FullTurn = 6.2831853f;

/// Arc of an ellipse as cubic curves of an eighth of a turn at most, exact to a millionth of the radius.
KOV2DOutline MakeArc(KOVMathPoint2Df centre, float xRadius, float yRadius, float start, float end,
                     KOV2DOutline::Fill fill)
{
    // The small deduction keeps rounding from adding a piece: a full turn that comes to 8.000001
    // eighths still gives 8. A tiny arc gets one piece.
    const int pieces = std::max(1, int(std::ceil((end - start) / (QuarterTurn / 2) - 1e-3f)));
    // The distance of a control point from its end of the piece, in radii, that makes a cubic
    // follow a circle. For an eighth of a turn it is about 0.265.
    const float step = (end - start) / float(pieces), reach = 4.0f / 3 * std::tan(step / 4);
    KOV2DOutline arc{{}, fill, true};
    // The point at an angle, moved along the tangent there.
    auto append = [&](float angle, float along) {
        // (-y, x) is the tangent of the unit circle at (x, y). Scaling by each radius comes last,
        // so the same curve serves circles and ellipses.
        const float x = std::cos(angle), y = std::sin(angle);
        arc.points.Append({centre.x + xRadius * (x - along * y), centre.y + yRadius * (y + along * x)});
    };
    append(start, 0);
    for (int i = 0; i < pieces; ++i) {
        // Adds the control point ahead of the start, the one behind the end, then the end, in the
        // order that a curved outline needs. A full turn has 1 + 8 * 3 = 25 points.
        const float from = start + step * float(i), to = from + step;
        append(from, reach);
        append(to, -reach);
        append(to, 0);
    }
    return arc;
}

/// The angle that an arc covers, above 0 and up to a full turn.
float GetSweep(float start, float end)
{
    // The negative remainder lies above minus one turn, so the result stays above 0. From pi/2 to
    // -pi/2 the difference is -pi, which gives pi; equal angles give a full turn.
    const float sweep = std::min(end - start, FullTurn);
    return sweep > 0 ? sweep : FullTurn + std::fmod(sweep, FullTurn);
}

KOV2DOutline MakeCircle(KOVMathPoint2Df centre, float radius, KOV2DOutline::Fill fill)
{
    return MakeArc(centre, radius, radius, 0, FullTurn, fill);
}

KOV2DOutline MakeSquare(KOVMathPoint2Df centre, float half, KOV2DOutline::Fill fill)
{
    return {{{centre.x - half, centre.y - half},
             {centre.x + half, centre.y - half},
             {centre.x + half, centre.y + half},
             {centre.x - half, centre.y + half}},
            fill};
}

} // namespace

// Joins control points too. A curve stays within the hull of its points, so the box always holds
// it but can be larger. Without outlines nothing is joined.
KOV2DBoundingBox KOVGraphicPrimitive::GetBox() const
{
    KOV2DBoundingBox box;
    for (const KOV2DOutline& outline : GetOutlines())
        for (KOVMathPoint2Df point : outline.points) box.Join(point);
    return box;
}

// The count is of points, so twice as many floats are read.
KOV2DPointsGP::KOV2DPointsGP(const float* points, int count)
{
    points_.Reserve(count);
    for (int i = 0; i < count; ++i) points_.Append({points[2 * i], points[2 * i + 1]});
}

// Works from the points rather than the outlines, so that a polygon kind without outlines still
// has an extent.
KOV2DBoundingBox KOV2DPointsGP::GetBox() const
{
    KOV2DBoundingBox box;
    for (KOVMathPoint2Df point : points_) box.Join(point);
    return box;
}

KOV2DOutlines KOV2DLineGP::GetOutlines() const
{
    const KOVListVal<KOVMathPoint2Df>& points = GetPoints();
    if (kind_ != Segments) return {{points, kind_ == Closed ? KOV2DOutline::Closed : KOV2DOutline::Open}};
    KOV2DOutlines lines;
    for (int i = 2; i <= points.Size(); i += 2) // a last point alone draws nothing
        if (points[i - 1] != points[i]) lines.Append({{points[i - 1], points[i]}});
    return lines;
}

KOV2DOutlines KOV2DPolygonGP::GetOutlines() const
{
    if (kind_ == Outline) return {{GetPoints(), KOV2DOutline::Closed}};
    if (kind_ == Filled) return {{GetPoints(), KOV2DOutline::Filled}};
    return {};
}

KOV2DRectangleGP::KOV2DRectangleGP(KOVMathPoint2Df corner, KOVMathPoint2Df opposite, bool filled) : filled_(filled)
{
    // Joining both corners sorts the coordinates, so they may be any two opposite ones in either
    // order.
    box_.Join(corner);
    box_.Join(opposite);
}

KOV2DOutlines KOV2DRectangleGP::GetOutlines() const
{
    return {{{{box_.xmin, box_.ymin}, {box_.xmax, box_.ymin}, {box_.xmax, box_.ymax}, {box_.xmin, box_.ymax}},
             filled_ ? KOV2DOutline::Filled : KOV2DOutline::Closed}};
}

// The end is stored as start plus sweep, so it always lies after the start, by a turn at most.
// GetBox and MakeArc rely on that. From pi/2 to -pi/2 is kept as about 1.571 to 4.712.
KOV2DArcEllipseGP::KOV2DArcEllipseGP(KOVMathPoint2Df centre, float xRadius, float yRadius, float start, float end,
                                     bool filled)
    : centre_(centre), xRadius_(xRadius), yRadius_(yRadius), start_(start), end_(start + GetSweep(start, end)),
      filled_(filled)
{
}

KOV2DOutlines KOV2DArcEllipseGP::GetOutlines() const
{
    // A filled arc that isn't full has only points along its curve, without the centre: it is the
    // piece cut off by the chord, not a pie slice.
    const auto fill = filled_ ? KOV2DOutline::Filled : IsFull() ? KOV2DOutline::Closed : KOV2DOutline::Open;
    return {MakeArc(centre_, xRadius_, yRadius_, start_, end_, fill)};
}

/// The box of the ends and of each extreme point that the arc passes.
KOV2DBoundingBox KOV2DArcEllipseGP::GetBox() const
{
    KOV2DBoundingBox box;
    box.Join(GetPointAt(start_));
    box.Join(GetPointAt(end_));
    // Extremes lie at whole quarter turns. From 60 to 200 degrees this is 0, the loop tries 90,
    // 180, 270 and 360, and joins the first two. Four are enough because the sweep is a turn at
    // most.
    const float quarter = std::floor(start_ / QuarterTurn);
    for (int i = 1; i <= 4; ++i)
        if (const float angle = (quarter + float(i)) * QuarterTurn; angle < end_) box.Join(GetPointAt(angle));
    return box;
}

KOV2DOutlines KOV2DSymbolGP::GetOutlines() const
{
    // With this factor, slanting strokes are as long as upright ones: for size 4, half is 2 and
    // diagonal about 1.414. The slash uses half both ways instead and runs from corner to corner
    // of the square.
    const float half = size_ / 2, diagonal = half * 0.70710677f;
    auto line = [this](float x, float y) {
        return KOV2DOutline{{{point_.x - x, point_.y - y}, {point_.x + x, point_.y + y}}};
    };
    switch (type_) {
    case KOVSymbolCross:
        return {line(diagonal, diagonal), line(diagonal, -diagonal)};
    case KOVSymbolPlus:
        return {line(half, 0), line(0, half)};
    case KOVSymbolStar:
        return {line(half, 0), line(0, half), line(diagonal, diagonal), line(diagonal, -diagonal)};
    case KOVSymbolSlash:
        return {line(half, half)};
    case KOVSymbolConcentric:
        return {MakeCircle(point_, half, KOV2DOutline::Closed), MakeCircle(point_, half / 2, KOV2DOutline::Closed)};
    case KOVSymbolCoincident:
        return {MakeCircle(point_, half, KOV2DOutline::Closed), MakeCircle(point_, half / 2, KOV2DOutline::Filled)};
    case KOVSymbolCrossCircle:
        return {MakeCircle(point_, half, KOV2DOutline::Closed), line(half, 0), line(0, half)};
    case KOVSymbolSymetricCircle:
        return {MakeCircle(point_, half, KOV2DOutline::Closed)};
    case KOVSymbolCircle:
        return {MakeCircle(point_, half, KOV2DOutline::Blanked)};
    case KOVSymbolFullCircle:
    case KOVSymbolFilledCircle:
        return {MakeCircle(point_, half, KOV2DOutline::Filled)};
    case KOVSymbolDot:
        return {MakeCircle(point_, half / 2, KOV2DOutline::Filled)};
    case KOVSymbolSmallDot:
        return {MakeCircle(point_, half / 4, KOV2DOutline::Filled)};
    case KOVSymbolWhiteFilledSquare:
        return {MakeSquare(point_, half, KOV2DOutline::Blanked)};
    case KOVSymbolFullSquare:
    case KOVSymbolBlackFilledSquare:
        return {MakeSquare(point_, half, KOV2DOutline::Filled)};
    default:
        return {};
    }
}

KOV2DOutlines KOV2DArrowSymbolGP::GetOutlines() const
{
    // Length is measured along the axis, not along the wing. Length 3 at 15 degrees puts each wing
    // about 0.80 to the side.
    const float side = length_ * std::tan(angle_);
    auto head = [&](KOVMathPoint2Df tip, KOV2DOutline::Fill fill) {
        // The tip stands between the wings, so an open head draws two strokes that meet there, and
        // closing it adds the back edge.
        return KOV2DOutline{
            {KOVGoAlong(tip, direction_, -length_, side), tip, KOVGoAlong(tip, direction_, -length_, -side)}, fill};
    };
    switch (type_) {
    case KOVSymbolSimpleArrow:
        return {head(tip_, KOV2DOutline::Open)};
    case KOVSymbolSymetricArrow:
        return {head(tip_, KOV2DOutline::Closed)};
    case KOVSymbolClosedArrow:
        return {head(tip_, KOV2DOutline::Blanked)};
    case KOVSymbolFilledArrow:
        return {head(tip_, KOV2DOutline::Filled)};
    case KOVSymbolDoubleArrow:
        // The second tip lies one length back, level with the wing ends of the first head.
        return {head(tip_, KOV2DOutline::Open), head(KOVGoAlong(tip_, direction_, -length_), KOV2DOutline::Open)};
    case KOVSymbolDoubleFilledArrow:
        return {head(tip_, KOV2DOutline::Filled), head(KOVGoAlong(tip_, direction_, -length_), KOV2DOutline::Filled)};
    case KOVSymbolWaveArrow: // one wave across the leader, centred at its end
        // The middle two points are control points that the curve doesn't reach: it swings only
        // about 0.29 of the length to each side of the tip along the axis, though GetBox counts
        // the full length.
        return {{{KOVGoAlong(tip_, direction_, 0, -length_), KOVGoAlong(tip_, direction_, -length_, -length_ / 2),
                  KOVGoAlong(tip_, direction_, length_, length_ / 2), KOVGoAlong(tip_, direction_, 0, length_)},
                 KOV2DOutline::Open,
                 true}};
    default:
        return {};
    }
}

KOV2DOutlines KOV2DFixedArrowGP::GetOutlines() const
{
    const KOVMathPoint2Df head = GetHead();
    const float side = headLength_ * std::tan(headAngle_);
    return {
        {{bottom_, head}},
        {{KOVGoAlong(head, direction_, -headLength_, side), head, KOVGoAlong(head, direction_, -headLength_, -side)}}};
}

KOV2DGeometricTextGP::KOV2DGeometricTextGP(KOVMathPoint2Df origin, const KOVUnicodeString& text,
                                           const KOVFont_var& font, const Style& style)
    : origin_(origin), text_(text), font_(font ? font : KOVFont::sGetFont("")), style_(style)
{
    // Measured in the body, since GetAdvance needs the text, font and style to be in place.
    width_ = GetAdvance(0, text.GetLengthInChar());
}

float KOV2DGeometricTextGP::GetAdvance(int begin, int end) const
{
    float letters = 0;
    for (int i = begin; i < end; ++i) letters += font_->GetAdvance(text_[i]);
    // No space follows the run's last character. In a run of four, 0 to 2 has two spaces and 2 to
    // 4 has one, so neighbouring ranges add up to the whole. The lower limit of 0 covers an empty
    // text and a range that begins at the end.
    const int spaces = std::max(0, std::min(end, text_.GetLengthInChar() - 1) - begin);
    // The ratio stretches the letters but not the spacing; the height scales both.
    return (letters * style_.ratio + style_.GetSpacing() * float(spaces)) * style_.height;
}

KOV2DGeometricTextGP::UpValues KOV2DGeometricTextGP::GetUpValues() const
{
    // The font's values are in heights of a capital, so the capital itself is exactly the style's
    // height.
    return {font_->GetDescent() * style_.height, style_.height, font_->GetAscent() * style_.height};
}

KOV2DBoundingBox KOV2DGeometricTextGP::GetBox() const
{
    // Uses the font's extent, not that of the letters present, so runs of one font and height are
    // equally high whatever they say.
    const UpValues up = GetUpValues();
    return GetBaseline() * KOV2DBoundingBox{0, width_, up.bottom, up.top};
}

KOV3x3Matrix KOV2DGeometricTextGP::GetBaseline() const
{
    constexpr float Degree = 0.017453293f;
    // Turns first and then moves; the other way round, the origin itself would swing about the
    // frame's zero point.
    return KOV3x3Matrix::Translation(origin_.x, origin_.y) * KOV3x3Matrix::Rotation(style_.angle * Degree);
}
