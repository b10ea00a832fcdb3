/*
 * Turns the points, gaps and symbols of a leader into graphic primitives with a bounding box.
 * CreateRep calls DrawLeader, which finds where the end symbols cover the line, draws what is left
 * of it, then the head, and at the other end a tail or anchor symbol. An extension line comes
 * last, and ApplyVisProperties relies on that when it later styles the primitives. Places on a
 * line are numbers counted from 1: 2.25 lies a quarter of the way from point 2 to point 3. The
 * version in the data decides between older and newer ways of drawing, so that leaders keep the
 * look of their version.
 */
#include "KOVDrwLeaderRep.h"
#include "KOVAnnFrameGeometry.h"
#include "KOVAnnotVersions.h"
#include "KOVAnnSymbToolbox.h"
#include "KOVDibTolerances.h"
#include "KOVDibVisuToolbox.h"
#include "KOVDrwLeaderAndArrowVisuData.h"
#include "KOVIDftAnnDataFromStd.h"
#include "KOVIDrwStandard.h"
#include "KOVLineLook.h"
#include "KOVMathConstant.h"
#include <algorithm>

using Data = KOVDrwLeaderAndArrowVisuData;
using Points = KOVListVal<KOVMathPoint2Df>;

namespace {

// A value that the data can carry as head symbol. DrawLeader turns it into an ordinary triangle at
// which the line stops whatever the version, by means of `alwaysStops`.
constexpr auto AlwaysStoppedTriangle = KOVSymbolType(-2);

KOVMathPoint2Df ToFloat(const KOVMathPoint2D& point) { return {float(point.GetX()), float(point.GetY())}; }

/// Draws a primitive and counts it in the box.
void Draw(KOV2DCustomRep& rep, const KOVGraphicPrimitive_var& primitive)
{
    rep.AddGP(primitive, KOVGraphicAttributeSet());
    rep.AddBoundingElement(primitive->GetBox());
}

// --- the line

/// What is seen of a line: all its points or, where gaps are, pieces of two points each.
struct DrawnLine {
    Points points;
    bool hasGaps = false;
};

/// The line between two positions on it, without its gaps.
DrawnLine CutLine(const KOVListValKOVMathPoint2D& points, const KOVRawColldouble& gaps, double start, double end)
{
    // Two results are built side by side, the whole line and its pieces, since it's known only
    // after the loop whether a gap touches the line.
    const int count = points.Size();
    DrawnLine whole, pieces;
    auto at = [&](double position) {
        // The last position has no segment after it, so the index is held at the last segment and
        // the end point is returned exactly. With 3 points, position 3 gives i = 2 and then
        // points[3].
        const int i = std::min(int(position), count - 1);
        return ToFloat(position == i + 1 ? points[i + 1]
                                         : KOVMathLine2D(points[i], points[i + 1]).EvalPoint(position - i));
    };
    whole.points.Append(at(start));
    // Start and end are added on their own, so the comparisons are strict; otherwise a point that
    // is also the start or end would appear twice. From 1.2 to 3 on three points this gives 1.2,
    // point 2 and point 3.
    for (int i = 2; i < count; ++i)
        if (i > start && i < end) whole.points.Append(ToFloat(points[i]));
    whole.points.Append(at(end));

    pieces.hasGaps = true;
    bool hasGaps = false;
    for (int i = 1; i < count; ++i) {
        // A segment without noticeable length adds nothing to the pieces.
        if (points[i].DistanceTo(points[i + 1]) < GetDibTolerance(DibLength)) continue;
        // The first position on this segment not yet dealt with. For a segment that lies wholly
        // before the start it is beyond the segment's end, and drawTo then adds nothing.
        double from = std::max<double>(i, start);
        auto drawTo = [&](double to) {
            if (to > from) pieces.points.Append({at(from), at(to)});
        };
        // Gaps are pairs of positions, begin and end, and must be sorted by their begin, because
        // `from` just moves forward. With gap 1.4 to 2.5 on three points, segment 1 gives the
        // piece 1 to 1.4 and segment 2 the piece 2.5 to 3. An unpaired last value is ignored.
        for (int gap = 1; gap < gaps.Size(); gap += 2) {
            if (gaps[gap + 1] <= from || gaps[gap] >= i + 1) continue;
            drawTo(std::min(gaps[gap], end));
            from = gaps[gap + 1];
            hasGaps = true;
        }
        drawTo(std::min(i + 1., end));
    }
    // Without a gap the points stay one connected run, which the caller draws as a polyline
    // instead of separate segments.
    return hasGaps ? pieces : whole;
}

// --- the symbols at its ends

struct End {
    KOVSymbolType type;
    // The angle is in radians and is measured from the axis to one side, so an arrow opens by
    // twice as much.
    float size, angle;
    KOVMathPoint2Df point, next; ///< `next` on the line
    // The version from which a wave arrow is drawn at its full size; it differs between head and
    // tail.
    int keepsWave;
    bool alwaysStops = false;
};

End MakeEnd(KOVSymbolType type, float size, float degrees, KOVMathPoint2Df point, KOVMathPoint2Df next, int keepsWave)
{
    constexpr float DefaultAngle = 15;
    // At 90 degrees the length of the arrow, which goes with the cosine, would vanish and the
    // tangent in GetCover would have no usable value.
    if (std::abs(degrees) == 90) degrees = DefaultAngle;
    return {type, size, degrees * float(KOVDegreeToRadian), point, next, keepsWave};
}

// With 30 degrees to each side the triangle has equal sides: for size 4 its axis is 3.46 long and
// its half base 2, so the base is 4 as well.
constexpr float TriangleAngle = float(30 * KOVDegreeToRadian);

/// What a symbol covers that its line stops at; nothing for the others.
KOVFrameArea GetCover(const End& end, int version)
{
    // Without a direction the axis of an arrow can't be laid out, so nothing is covered and the
    // line isn't shortened.
    if (end.point == end.next) return {};
    const KOVMathPoint2D point(end.point.x, end.point.y);
    const KOVMathVector2D along = (KOVMathPoint2D(end.next.x, end.next.y) - point).Normalize();
    const double half = end.size / 2;
    auto makeArrow = [&](float angle, bool pointsInwards) -> KOVFrameArea {
        // The size is the length of the slanted side, so the axis is size times cosine and the
        // wing size times sine. GetSymbol shortens the drawn arrow in the same way; both must
        // agree or the line would stop beside the symbol's edge.
        const KOVMathVector2D axis = along * (std::cos(angle) * end.size),
                              wing = along.GetNormal() * axis.Norm() * std::tan(angle);
        // An arrow has its tip at the end of the line and opens into it. A triangle is the other
        // way round: its base is at the end and its tip lies on the line.
        const KOVMathPoint2D tip = pointsInwards ? point + axis : point, base = pointsInwards ? point : point + axis;
        return {{{tip, base + wing, base - wing}}, {}};
    };
    switch (end.type) {
    case KOVSymbolFilledArrow:
        // Before that version the line ran on under the filled arrow to its tip.
        return version >= KOVLeaderSince::StopsAtFilledArrow ? makeArrow(end.angle, false) : KOVFrameArea();
    case KOVSymbolClosedArrow:
        return makeArrow(end.angle, false);
    case KOVSymbolTriangle:
        return makeArrow(TriangleAngle, true);
    case KOVSymbolCircle:
        return {{}, {{point, half, half}}};
    case KOVSymbolWhiteFilledSquare:
        // The square stays upright however the line runs, with the same corners as the rectangle
        // in MakePrimitive.
        return {{{point + KOVMathVector2D(-half, -half), point + KOVMathVector2D(half, -half),
                  point + KOVMathVector2D(half, half), point + KOVMathVector2D(-half, half)}},
                {}};
    default:
        return {};
    }
}

/// The first point of a line that lies elsewhere than its start, or else the second one.
int FindNext(const KOVListValKOVMathPoint2D& line)
{
    // Leading points that coincide with the start are skipped, since they give no direction. For
    // (0, 0), (0, 0), (5, 0) the answer is 3.
    for (int i = 2; i <= line.Size(); ++i)
        if (line[i].DistanceTo(line[1]) >= GetDibTolerance(DibLength)) return i;
    // Here the whole line lies in one spot. The index is still valid because lines of fewer than
    // two points aren't drawn.
    return 2;
}

/// Where a line leaves an area that it starts in.
double GetExit(const KOVListValKOVMathPoint2D& line, const KOVFrameArea& area)
{
    // A symbol that covers nothing lets the line begin at its very first point, position 1.
    if (area.polygons.IsEmpty() && area.ellipses.IsEmpty()) return 1;
    // The search begins at the last of the points that coincide with the start. If FindNext gives
    // 3, points 1 and 2 coincide and this is 2.
    double exit = FindNext(line) - 1;
    const KOVRawColldouble inside = KOVGetStretchesInside(line, area);
    // The stretches are pairs of positions in ascending order, followed as long as they join up. A
    // circle of size 2 around the start of a segment 4 long covers 1 to 1.25, so the line leaves
    // it at 1.25. A later stretch that starts beyond this is a return into the area and doesn't
    // count.
    for (int i = 1; i < inside.Size() && inside[i] <= exit; i += 2) exit = inside[i + 1];
    return exit;
}

// The list is taken by value, so the caller's stays as it is. Reversed, the tail can be handled by
// the same functions as the head.
KOVListValKOVMathPoint2D Reverse(KOVListValKOVMathPoint2D line)
{
    std::reverse(line.begin(), line.end());
    return line;
}

bool IsArrow(KOVSymbolType type)
{
    // This depends on the order of the enumeration: both runs of arrow types must stay together,
    // and an arrow added outside them would be drawn as a plain symbol.
    return (type >= KOVSymbolSimpleArrow && type <= KOVSymbolFilledArrow) ||
           (type >= KOVSymbolDoubleArrow && type <= KOVSymbolDoubleFilledArrow);
}

/// The symbol as it is drawn; none for an arrow without direction.
KOVDrawnSymbol GetSymbol(const End& end, int version)
{
    // Where the line stops at the symbol, circles, closed arrows and triangles are drawn with the
    // symmetric types instead of their own.
    const bool isOpen = version >= KOVLeaderSince::StopsAtSymbols || end.alwaysStops;
    const bool isTriangle = end.type == KOVSymbolTriangle || end.type == KOVSymbolFilledTriangle;
    const KOVMathDirection2Df outwards = KOVMathDirection2Df::Between(end.next, end.point);
    if (!isTriangle && !IsArrow(end.type)) {
        const KOVSymbolType type = end.type == KOVSymbolCircle && isOpen ? KOVSymbolSymetricCircle : end.type;
        return {type, end.point, outwards, end.size};
    }

    // Just triangles and arrows need a direction; a circle or square on a line of no length has
    // been returned above and is still drawn.
    if (outwards.x == 0 && outwards.y == 0) return {KOVSymbolNone, end.point, outwards, end.size};
    // Newer versions take the size as the slanted side and draw its projection on the axis; older
    // ones use the size itself as length.
    const bool projects = version >= KOVLeaderSince::ProjectsLengths || end.alwaysStops;
    if (isTriangle) { // an arrow that points into the line, with its base at the end
        const float length = projects ? std::cos(TriangleAngle) * end.size : end.size;
        const KOVSymbolType type = end.type == KOVSymbolFilledTriangle ? KOVSymbolFilledArrow
                                   : isOpen                            ? KOVSymbolSymetricArrow
                                                                       : KOVSymbolClosedArrow;
        // The position is the tip, one length into the line, and the direction is turned round.
        // With the end at (0, 0), the line going right and size 4, the tip is at (3.46, 0) and
        // points right, which is the triangle that GetCover describes.
        return {type, KOVGoAlong(end.point, outwards, -length), {-outwards.x, -outwards.y}, length, TriangleAngle};
    }
    // A wave arrow is exempt from the projection from the version given for its end, so the same
    // leader version can treat head and tail differently.
    const bool keepsSize = end.type == KOVSymbolWaveArrow && version >= end.keepsWave;
    const float length = projects && !keepsSize ? std::cos(end.angle) * end.size : end.size;
    const KOVSymbolType type = end.type == KOVSymbolClosedArrow && isOpen ? KOVSymbolSymetricArrow : end.type;
    return {type, end.point, outwards, length, end.angle};
}

KOVGraphicPrimitive_var MakePrimitive(const KOVDrawnSymbol& symbol, int version)
{
    const auto& [type, position, direction, size, angle] = symbol;
    if (IsArrow(type)) return new KOV2DArrowSymbolGP(position, {direction.x, direction.y}, size, angle, type);
    // Older versions draw the white square as a symbol like the rest; newer ones as a rectangle of
    // its own, to go with a line that stops at its border.
    if (type != KOVSymbolWhiteFilledSquare || version < KOVLeaderSince::StopsAtSymbols)
        return new KOV2DSymbolGP(position, size, type);
    const float half = size / 2;
    return new KOV2DRectangleGP({position.x - half, position.y - half}, {position.x + half, position.y + half}, false);
}

KOVDrawnSymbol DrawEnd(KOV2DCustomRep& rep, const End& end, int version)
{
    const KOVDrawnSymbol symbol = GetSymbol(end, version);
    // Types up to KOVSymbolNone in the enumeration aren't drawn. The symbol is returned all the
    // same, since DrawLeader hands that of the head on to the blanking.
    if (symbol.type <= KOVSymbolNone) return symbol;
    rep.AddGP(MakePrimitive(symbol, version), KOVGraphicAttributeSet());
    KOV2DBoundingBox box = KOVAnnSymbToolbox::GetBoundingExtremums(symbol);
    // A symbol without extents still counts with its position, so that the box takes in the end.
    if (box.IsEmpty()) box.Join(symbol.position);
    rep.AddBoundingElement(box);
    return symbol;
}

// --- the symbol on the line

/// What the drafting standards say about that symbol.
struct AnchorSymbolRules {
    // These values hold when there is no standard: the symbol is then drawn by the newer ISO
    // rules.
    int version = 220;
    KOVUnicodeString name = "ISO";
    KOVIDrwStandard_var parameters;

    explicit AnchorSymbolRules(const KOVIDftAnnDataFromStd_var& standard) : parameters(standard)
    {
        if (!standard) return;
        version = standard->GetStandardVersion();
        name = standard->GetStandardName();
    }
};

/// A pole straight up, and a flag to the side that the direction looks to; in units of `size`.
void DrawWeldingFlag(KOV2DCustomRep& rep, const AnchorSymbolRules& rules, float size, KOVMathPoint2Df point,
                     KOVMathDirection2Df direction)
{
    constexpr int HasParameters = 220;
    // The measures used from version 220 on, unless the standard's own parameters replace them.
    // `top` is the height of the flag's upper edge on the pole.
    double pole = 1.5, top = 1.5, height = 0.5, length = 0.8;
    if (rules.version < HasParameters) {
        const bool isISO = rules.name == "ISO";
        // Older standards have fixed measures. At size 10 the ISO flag hangs from 14.5 down to 13
        // on a pole of 15 and is 4.5 long.
        top = isISO ? 1.45 : 1.5;
        height = isISO ? 0.15 : 0.3125;
        length = isISO ? 0.45 : 0.375;
    } else if (rules.parameters && rules.parameters->GetVersion() >= HasParameters) {
        rules.parameters->GetDoubleParameter("Annotation.Welding.FlagParameter.Parameter1", pole);
        rules.parameters->GetDoubleParameter("Annotation.Welding.FlagParameter.Parameter2", height);
        rules.parameters->GetDoubleParameter("Annotation.Welding.FlagParameter.Parameter3", length);
        // With parameters the flag has no separate top; it hangs from the very end of the pole,
        // however long that is.
        top = pole;
    }
    Draw(rep, new KOV2DLineGP({point, {point.x, point.y + float(pole) * size}}, KOV2DLineGP::Segments));
    // The sign of the horizontal part picks the side, and its amount shortens the flag. On a
    // nearly vertical line nothing noticeable is left, and the pole stands alone.
    const float reach = float(length) * size * direction.x;
    if (std::abs(reach) < GetDibTolerance(DibLength)) return;
    const KOVMathPoint2Df tip{point.x + reach, point.y + float(top - height / 2) * size};
    // The flag is a filled arrow lying on its side, with its base on the pole. At size 10 with the
    // default measures, looking right, the tip is 8 to the side and 12.5 up; the half height of
    // 2.5 over 8 gives an angle of about 17 degrees.
    const float angle = std::atan(std::abs(float(height) * size / 2 / reach));
    Draw(rep, new KOV2DArrowSymbolGP(tip, {reach, 0}, std::abs(reach), angle, KOVSymbolFilledArrow));
}

void DrawAnchorSymbol(KOV2DCustomRep& rep, const Data& data, KOVMathPoint2Df point,
                      const KOVIDftAnnDataFromStd_var& standard)
{
    constexpr int HasSmallSymbols = 130;
    const AnchorSymbolRules rules(standard);
    const bool isSmall = rules.version >= HasSmallSymbols && (rules.name == "ISO" || rules.name == "JIS");
    const float size = data.AnchorSymbolSize;
    // At size 10 the small symbols have an inner measure of 4, an outer one of 7 and a distance of
    // 7; the others have 5, 7.5 and 8. A missing standard counts as ISO and gives the small ones.
    const float inner = (isSmall ? 0.4f : 0.5f) * size, outer = (isSmall ? 0.7f : 0.75f) * size;
    const float distance = inner + 0.3f * size; // of a line beside the symbol
    const KOVMathDirection2Df direction{float(data.AnchorDirection.GetX()), float(data.AnchorDirection.GetY())};
    const float turn = std::atan2(direction.y, direction.x);

    // Places are given along the anchor direction and across it, so that the shapes below turn
    // with the leader.
    auto at = [&](float along, float aside) { return KOVGoAlong(point, direction, along, aside); };
    auto drawCircle = [&](float radius) { Draw(rep, new KOV2DArcCircleGP(point, radius, 0, float(KOV2PI))); };
    auto drawBackHalf = [&](float radius) {
        const float quarter = float(KOVPIBY2);
        // From a quarter turn to three quarters past the direction, which is the half that faces
        // away from it. The callers close it with a straight line across.
        Draw(rep, new KOV2DArcCircleGP(point, radius, turn + quarter, turn + 3 * quarter));
    };
    auto drawLine = [&](KOVMathPoint2Df from, KOVMathPoint2Df to) {
        Draw(rep, new KOV2DLineGP({from, to}, KOV2DLineGP::Segments));
    };
    // The back edge stays at -inner. A front of `inner` makes a full square around the point, a
    // front of 0 just the half behind it.
    auto drawBox = [&](float front) {
        Draw(rep, new KOV2DLineGP({at(-inner, -inner), at(front, -inner), at(front, inner), at(-inner, inner)},
                                  KOV2DLineGP::Closed));
    };
    auto drawSide = [&] {
        // The side is swapped when the direction looks left, so that the line stays on the same
        // side of the page. The small turn settles vertical directions, where the cosine would be
        // near 0 and its sign left to rounding: straight up gives plus, straight down minus.
        const float side = std::cos(turn - 0.001f) > 0 ? distance : -distance;
        drawLine(at(-inner, side), at(inner, side));
    };
    auto drawFront = [&] { drawLine(at(distance, inner), at(distance, -inner)); };

    // Numbers outside 1 to 10 draw nothing. The caller deals with 0 itself, by drawing the tail
    // symbol.
    switch (data.AnchorSymbol) {
    case 1:
        return drawCircle(inner);
    case 2:
        return drawCircle(inner), drawCircle(outer);
    case 3:
        return drawBox(inner), drawSide();
    case 4:
        return drawBox(inner), drawFront();
    case 5:
        return drawBackHalf(inner), drawLine(at(0, inner), at(0, -inner));
    case 6:
        return drawBackHalf(inner), drawBackHalf(outer), drawLine(at(0, outer), at(0, -outer));
    case 7:
        return drawBox(0), drawSide();
    case 8:
        return drawBox(0), drawFront();
    case 9:
        return DrawWeldingFlag(rep, rules, size, point, direction);
    case 10:
        return DrawWeldingFlag(rep, rules, size, point, direction), drawCircle(inner);
    }
}

/// An arrow across the end of the line, with the area around it.
void DrawMovableSymbol(KOV2DCustomRep& rep, const Data& data, KOVMathPoint2Df point)
{
    // The horizontal part of the anchor direction works as a sign here: 1 puts the arrow to the
    // left of the point, -1 to the right. The vertical part isn't used, so the arrow always lies
    // level.
    const float size = float(data.MovableSize), side = float(data.AnchorDirection.GetX());
    const float margin = data.MovableBlankingMargin, wing = size * std::sqrt(3.f) / 2;
    // At size 2 with side 1 and the point at (0, 0), the arms begin at x = -3, 1.73 above and
    // below, and meet in the point at 30 degrees to the axis. The shaft is shorter and begins at
    // -2.
    const float back = point.x - 1.5f * size * side;
    Draw(rep, new KOV2DLineGP({{back, point.y + wing}, point, {back, point.y - wing}}, KOV2DLineGP::Polyline));
    Draw(rep, new KOV2DLineGP({{point.x - size * side, point.y}, point}, KOV2DLineGP::Segments));
    if (!data.MovableBlanking || data.BlankingMode < 1) return;
    // In the same example a margin of 1 gives the places (-4, 0) and (2, 0) and the radius 3, so
    // the margin widens the area on both sides of the arrow.
    const KOVBlankingPolygon area = KOVDrwBlankingToolbox::GetBlankingPolygonFromCircleAndMovable(
        {point.x - 2 * size * side, point.y}, {point.x + 2 * margin * side, point.y}, margin + size, side);
    KOVAnnSymbToolbox::AddBlankingPolygon(&rep, area, data.BlankingMode, data.MinVisuPriority, data.BackVisuPriority);
    // This relies on the blanking polygon having just been added as the last primitive, and counts
    // it in the box.
    rep.AddBoundingElement(rep.GetGP(rep.GetGPSize() - 1)->GetBox());
}

// --- all of it

void DrawLeader(KOV2DCustomRep& rep, const KOVListValKOVMathPoint2D& points, const KOVRawColldouble& gaps,
                const Data& data, const KOVIDftAnnDataFromStd_var& standard)
{
    const int count = points.Size(), version = data.Version;
    const KOVMathPoint2Df first = ToFloat(points[1]), last = ToFloat(points[count]);
    // The tail is worked out on the reversed line, where it is the start.
    const KOVListValKOVMathPoint2D back = Reverse(points);
    End head = MakeEnd(data.HeadSymbol, data.HeadSymbolSize, data.HeadSymbolAngle, first,
                       ToFloat(points[FindNext(points)]), KOVLeaderSince::KeepsHeadWave);
    // An automatic symbol that reaches this place hasn't been replaced by a definite one, and the
    // head becomes a simple arrow.
    if (data.HeadSymbol == KOVSymbolAutomatic) head.type = KOVSymbolSimpleArrow;
    if (data.HeadSymbol == AlwaysStoppedTriangle) head.type = KOVSymbolTriangle, head.alwaysStops = true;
    const End tail = MakeEnd(data.TailSymbol, data.TailSymbolSize, data.TailSymbolAngle, last,
                             ToFloat(back[FindNext(back)]), KOVLeaderSince::KeepsTailWave);
    // The box takes in the points themselves, so it doesn't shrink where gaps or symbols cut the
    // line. A drawing of the head alone leaves them out.
    if (data.DrawMode != Data::HeadOnly)
        for (const KOVMathPoint2D& point : points) {
            KOV2DBoundingBox box;
            box.Join(ToFloat(point));
            rep.AddBoundingElement(box);
        }
    if (data.DrawMode == Data::Everything || data.DrawMode == Data::WithoutHead) {
        double start = 1, end = count;
        if (version >= KOVLeaderSince::StopsAtSymbols || head.alwaysStops) {
            start = GetExit(points, GetCover(head, version));
            // A position p on the reversed line is count + 1 - p on this one: with 3 points, an
            // exit at 1.25 from the tail is 2.75 here. Where the symbols overlap on a short line,
            // the end is held at the start so that the stretch can't run backwards.
            end = std::max(start, count + 1 - GetExit(back, GetCover(tail, version)));
        }
        const auto [line, hasGaps] = CutLine(points, gaps, start, end);
        // The list is empty when the gaps leave nothing of the line.
        if (!line.IsEmpty())
            rep.AddGP(new KOV2DLineGP(line, hasGaps ? KOV2DLineGP::Segments : KOV2DLineGP::Polyline),
                      KOVGraphicAttributeSet());
    }
    if (data.DrawMode == Data::Everything || data.DrawMode == Data::HeadOnly) {
        const KOVDrawnSymbol symbol = DrawEnd(rep, head, version);
        if (data.BlankingActivated && data.BlankingMode > 0)
            KOVAnnSymbToolbox::ManageBlanking(&rep, symbol, data.BlankingMargin, data.BlankingRefMargin,
                                              data.BlankingMode, data.MinVisuPriority, data.BackVisuPriority);
    }
    // What follows belongs to the far end of the line and is left out when the line is.
    if (data.DrawMode != Data::Everything && data.DrawMode != Data::WithoutHead) return;

    if (data.MovableActivated) DrawMovableSymbol(rep, data, last);
    // An anchor symbol takes the place of the tail symbol, so the two are never drawn together.
    if (data.AnchorSymbol == 0) {
        DrawEnd(rep, tail, version);
    } else if (data.AnchorPointIndex >= 1 && data.AnchorPointIndex <= count) {
        // Drawing the anchor symbol enlarges the box, so the box is remembered here and put back
        // for versions that didn't count it.
        const KOV2DBoundingBox box = rep.GetBoundingElement();
        DrawAnchorSymbol(rep, data, ToFloat(points[data.AnchorPointIndex]), standard);
        if (version < KOVLeaderSince::CountsAnchorSymbol) rep.SetBoundingElement(box);
    }
}

} // namespace

KOVDrwLeaderRep_var KOVDrwLeaderRep::CreateRep(const KOVListValKOVMathPoint2D& points, const KOVRawColldouble& gaps,
                                               const Data& data, const KOVIDftAnnDataFromStd_var& standard)
{
    const KOVDrwLeaderRep_var rep(new KOVDrwLeaderRep);
    rep->priority_ = data.VisuPriority;
    rep->zBufferMode_ = data.ZBufferMode;
    // With fewer than two points there's no line and no end symbols; a single point can still have
    // an extension line.
    if (points.Size() > 1) DrawLeader(*rep, points, gaps, data, standard);

    const KOVMathPoint2D& origin = data.ExtensionLineOrigin;
    // The distance is checked before the direction is computed, since two coinciding points have
    // none. The line runs on past the first point: from (0, 0) through (10, 0) with an overshoot
    // of 2 it ends at (12, 0).
    if (data.ExtensionLineActivated && !points.IsEmpty() && origin.DistanceTo(points[1]) > GetDibTolerance(DibLength)) {
        const KOVMathPoint2D end = points[1] + (points[1] - origin).Normalize() * data.ExtensionLineOvershoot;
        // This has to stay the last primitive added, because ApplyVisProperties knows the
        // extension line by its place at the end.
        Draw(*rep, new KOV2DLineGP({ToFloat(end), ToFloat(origin)}, KOV2DLineGP::Segments));
        rep->hasExtensionLine_ = true;
    }
    return rep;
}

void KOVDrwLeaderRep::ApplyVisProperties(const KOVVisPropertiesValues& values)
{
    for (int i = 0; i < GetGPSize(); ++i) {
        // Polygons keep the attributes they were added with; the look of the line isn't meant for
        // areas such as the blanking.
        if (KOVSysDynamicCast<KOV2DPolygonGP>(GetGP(i).GetObject())) continue;
        KOVGraphicAttributeSet attributes = GetAttribut(i);
        KOVApplyLineLook(values, attributes);
        // Priority and depth mode come after the line look, so that the values from the data stand
        // whatever the look has set.
        attributes.SetVisualPriority(priority_);
        attributes.SetZBufferMode(unsigned(zBufferMode_));
        // The extension line first gets the same look, then its own width, line type and priority,
        // so that a thick or dashed leader doesn't carry over to it.
        if (hasExtensionLine_ && i == GetGPSize() - 1) {
            attributes.SetWidth(1);
            attributes.SetLineType(1);
            KOVDibVisuToolbox::SetVisualPriority(DftVisualExtensionLine, attributes);
        }
        // The attributes changed above are a copy, and without this call the primitive would keep
        // its old ones.
        SetAttribut(i, attributes);
    }
}
