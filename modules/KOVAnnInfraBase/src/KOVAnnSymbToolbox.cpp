/*
 * Computes the extent of a drawn symbol and adds the polygons that blank out what lies around it.
 * GetAreas turns the symbol type into one or two outlines widened by a margin. ManageBlanking adds
 * each outline whole, and in mode 2 also cuts it into two pieces with a priority of their own.
 * GetBoundingExtremums works separately, from the same position, size and angle but without the
 * margin.
 */
#include "KOVAnnSymbToolbox.h"
#include "KOVCheck.h"

using Blanking = KOVDrwBlankingToolbox;

namespace {

constexpr float SquareRootOfHalf = 0.70710677f;

// Polygons are stored as x, y, x, y and so on, hence two numbers per point.
KOVBlankingPolygon Flatten(std::initializer_list<KOVMathPoint2Df> points)
{
    KOVBlankingPolygon polygon;
    for (KOVMathPoint2Df point : points) {
        polygon.push_back(point.x);
        polygon.push_back(point.y);
    }
    return polygon;
}

/// The outlines around a symbol.
std::vector<KOVBlankingPolygon> GetAreas(const KOVDrawnSymbol& symbol, float margin)
{
    // The angle is taken in radians and lies between the axis and one edge of the head, so side is
    // half the width at the base.
    const float half = symbol.size / 2, side = symbol.size * std::tan(symbol.angle);
    auto at = [&](float x, float y) { return KOVMathPoint2Df{symbol.position.x + x, symbol.position.y + y}; };
    auto grow = [&](std::initializer_list<KOVMathPoint2Df> corners) {
        return Blanking::GetBlankingPolygonFromPoints(Flatten(corners), margin);
    };
    // The tip lies back units behind the position and the base one symbol size further, so the
    // head points along the direction.
    auto arrow = [&](float back) {
        return grow({KOVGoAlong(symbol.position, symbol.direction, -back),
                     KOVGoAlong(symbol.position, symbol.direction, -back - symbol.size, -side),
                     KOVGoAlong(symbol.position, symbol.direction, -back - symbol.size, side)});
    };
    // For x = 5 and y = 0 the lines run from (-5, 0) to (5, 0) and from (0, 5) to (0, -5) around
    // the position.
    auto cross = [&](float x, float y) { // two lines, of which the other is a quarter turn further
        return std::vector{Blanking::GetBlankingPolygonFromLine(at(-x, -y), at(x, y), margin, 0),
                           Blanking::GetBlankingPolygonFromLine(at(-y, x), at(y, -x), margin, 0)};
    };
    constexpr int OtherSquare = 26; // without name
    // The switch works on int because OtherSquare is not an enumerator of the symbol type.
    switch (int(symbol.type)) {
    case KOVSymbolSimpleArrow:
    case KOVSymbolSymetricArrow:
    case KOVSymbolClosedArrow:
    case KOVSymbolFilledArrow:
    case KOVSymbolTriangle:
    case KOVSymbolFilledTriangle:
        return {arrow(0)};
    case KOVSymbolDoubleArrow:
    case KOVSymbolDoubleFilledArrow:
        // The second head starts where the first one ends: with size 4 they cover 0 to 4 and 4 to
        // 8 behind the position.
        return {arrow(0), arrow(symbol.size)};
    case KOVSymbolWaveArrow:
        return {grow({KOVGoAlong(symbol.position, symbol.direction, -half, -symbol.size),
                      KOVGoAlong(symbol.position, symbol.direction, half, -symbol.size),
                      KOVGoAlong(symbol.position, symbol.direction, half, symbol.size),
                      KOVGoAlong(symbol.position, symbol.direction, -half, symbol.size)})};
    case KOVSymbolSymetricCircle:
    case KOVSymbolCircle:
    case KOVSymbolFilledCircle:
    case KOVSymbolCrossCircle:
        return {Blanking::GetBlankingPolygonFromCircle(symbol.position, half + margin)};
    case KOVSymbolWhiteFilledSquare:
    case KOVSymbolBlackFilledSquare:
    case OtherSquare:
        return {grow({at(-half, -half), at(-half, half), at(half, half), at(half, -half)})};
    case KOVSymbolPlus:
        return cross(half, 0);
    case KOVSymbolCross:
        // Scaling both coordinates keeps each diagonal arm as long as half the size: for size 10
        // the ends lie about 3.54 away in x and y, which is 5 along the diagonal.
        return cross(half * SquareRootOfHalf, half * SquareRootOfHalf);
    default:
        return {};
    }
}

} // namespace

// A type that is not listed joins nothing, so the box is returned as constructed.
KOV2DBoundingBox KOVAnnSymbToolbox::GetBoundingExtremums(const KOVDrawnSymbol& symbol)
{
    KOV2DBoundingBox box;
    // Two opposite corners are enough to span a box centred on the position.
    auto joinAround = [&](float x, float y) {
        box.Join(KOVMathPoint2Df{symbol.position.x - x, symbol.position.y - y});
        box.Join(KOVMathPoint2Df{symbol.position.x + x, symbol.position.y + y});
    };
    auto joinArrow = [&](float length) {
        const float side = symbol.size * std::tan(symbol.angle);
        box.Join(symbol.position);
        box.Join(KOVGoAlong(symbol.position, symbol.direction, -length, side));
        box.Join(KOVGoAlong(symbol.position, symbol.direction, -length, -side));
    };
    switch (symbol.type) {
    case KOVSymbolCross:
        joinAround(symbol.size / 2 * SquareRootOfHalf, symbol.size / 2 * SquareRootOfHalf);
        break;
    case KOVSymbolPlus:
    case KOVSymbolSymetricCircle:
    case KOVSymbolCircle:
    case KOVSymbolFilledCircle:
    case KOVSymbolCrossCircle:
    case KOVSymbolWhiteFilledSquare:
    case KOVSymbolBlackFilledSquare:
    case KOVSymbolTriangle:
    case KOVSymbolFilledTriangle:
        joinAround(symbol.size / 2, symbol.size / 2);
        break;
    case KOVSymbolSimpleArrow:
    case KOVSymbolSymetricArrow:
    case KOVSymbolClosedArrow:
    case KOVSymbolFilledArrow:
        joinArrow(symbol.size);
        break;
    case KOVSymbolDoubleArrow:
    case KOVSymbolDoubleFilledArrow:
        // Two heads in a row take twice the length. The side stays that of a single head, since
        // joinArrow derives it from the symbol size.
        joinArrow(2 * symbol.size);
        break;
    case KOVSymbolWaveArrow:
        // This box is not turned with the direction, whereas the wave arrow outline in GetAreas
        // is.
        joinAround(symbol.size / 2, symbol.size);
        break;
    default:
        break;
    }
    return box;
}

void KOVAnnSymbToolbox::ManageBlanking(KOV2DCustomRep* rep, const KOVDrawnSymbol& symbol, float margin,
                                       float bandHalfWidth, int mode, unsigned symbolPriority, unsigned piecePriority)
{
    // Mode 0 means no blanking, and any other mode adds the whole outlines.
    if (!KOVCheckPointer(rep) || mode == 0) return;
    for (const KOVBlankingPolygon& area : GetAreas(symbol, margin)) {
        AddBlankingPolygon(rep, area, 1, symbolPriority, piecePriority);
        if (mode == 2) ManageBlankingOnGeom(rep, area, symbol.position, symbol.direction, bandHalfWidth, piecePriority);
    }
}

void KOVAnnSymbToolbox::ManageBlankingOnGeom(KOV2DCustomRep* rep, const KOVBlankingPolygon& polygon,
                                             KOVMathPoint2Df position, KOVMathDirection2Df direction,
                                             float bandHalfWidth, unsigned piecePriority)
{
    if (!KOVCheckPointer(rep)) return;
    KOVBlankingPolygon right, left;
    // The third argument is the direction turned by a quarter: (1, 0) becomes (0, 1).
    Blanking::SliceBlankingPolygon(polygon, position, {-direction.y, direction.x}, bandHalfWidth, right, left);
    // The 0 is never used, because mode 2 reads only the second priority.
    for (const KOVBlankingPolygon& piece : {right, left}) AddBlankingPolygon(rep, piece, 2, 0, piecePriority);
}

void KOVAnnSymbToolbox::AddBlankingPolygon(KOV2DCustomRep* rep, const KOVBlankingPolygon& polygon, int mode,
                                           unsigned priorityForMode1, unsigned priorityForMode2)
{
    // Fewer than six numbers are fewer than three points and enclose no area. This also drops a
    // piece that the slicing left empty.
    if (!KOVCheckPointer(rep) || polygon.size() < 6) return;
    KOVGraphicAttributeSet attributes;
    if (mode == 1) attributes.SetVisualPriority(priorityForMode1);
    if (mode == 2) attributes.SetVisualPriority(priorityForMode2);
    rep->AddGP(new KOV2DPolygonGP(polygon.data(), int(polygon.size() / 2), KOV2DPolygonGP::Blanking), attributes);
}
