/*
 * Gives the room that a frame needs beside the characters in it, and draws that frame around a
 * box. The two functions belong together: the box handed to the second should already include the
 * margins from the first, and its margin argument is the one on the pointed side. Both choose by
 * frame type, and types without a case get no room or no primitives.
 */
#include "KOVSubStringFrame.h"
#include "KOVAnnotVersions.h"
#include "KOVMathConstant.h"

// The margins are the left and right room, in proportion to the height for most shapes. One-sided
// shapes get room on the side of their point or arc alone.
KOVSubStringMargins KOVGetSubStringMargins(KOVDrwFrameType shape, float height, int annotationVersion)
{
    // Length of a flag's point. It grows from nothing towards half the height: a height of 4 gives
    // 1, and one of 10 gives about 3.57. The added 4 also keeps the division defined at height 0.
    const float point = 0.5f * height * height / (height + 4);
    auto both = [](float margin) { return KOVSubStringMargins{margin, margin}; };
    switch (shape) {
    case KOVFrameRectangle:
        // The room doesn't depend on the height here, so callers may pass 0 for rectangles.
        return both(annotationVersion >= KOVSince::RoomInRectangles ? 2 : 0);
    case KOVFrameSquare:
        return both(0.25f * height);
    case KOVFrameCircle:
    case KOVFrameScoredCircle:
    case KOVFrameSet:
    case KOVFrameFixedSupport:
    case KOVFrameSymPart:
    case KOVFrameSymSet:
        return both(0.309017f * height);
    case KOVFrameDiamond:
    case KOVFrameOblong:
    case KOVFrameParallelogram:
        return both(0.5f * height);
    case KOVFrameTriangle:
        return both(0.5714286f * height);
    case KOVFrameRightFlag:
        return {0, point};
    case KOVFrameLeftFlag:
        return {point, 0};
    case KOVFrameBothFlag:
        return both(point);
    case KOVFrameEllipse:
        return both(0.260226f * height);
    case KOVFrameRightOblong:
        return {0, 0.5f * height};
    case KOVFrameLeftOblong:
        return {0.5f * height, 0};
    default:
        return {};
    }
}

// Each part is a primitive and, where given as true, the wish for a dashed line. Coordinates are
// those of the box.
std::vector<KOVSubStringFramePart> KOVDrawSubStringFrame(KOVDrwFrameType shape, const KOV2DBoundingBox& box,
                                                         float margin)
{
    using Point = KOVMathPoint2Df;
    const float x0 = box.xmin, x1 = box.xmax, y0 = box.ymin, y1 = box.ymax;
    // Squares, circles, diamonds and the octagon take their size from hw, half the width. Around a
    // box 20 wide and 10 high the circle has radius 10 and stands out 5 above and below.
    const float hw = box.GetWidth() / 2, hh = box.GetHeight() / 2, cx = x0 + hw, cy = y0 + hh;
    const auto quarter = float(KOVPIBY2);

    auto line = [](Point from, Point to) -> KOVGraphicPrimitive_var {
        const float points[] = {from.x, from.y, to.x, to.y};
        return new KOV2DLineGP(points, 2);
    };
    auto polygon = [](std::initializer_list<Point> points) -> KOVGraphicPrimitive_var {
        std::vector<float> flat;
        for (Point each : points) flat.insert(flat.end(), {each.x, each.y});
        return new KOV2DPolygonGP(flat.data(), int(points.size()), KOV2DPolygonGP::Outline);
    };
    auto circle = [&](float radius) -> KOVGraphicPrimitive_var {
        return new KOV2DArcCircleGP({cx, cy}, radius, 0, float(KOV2PI));
    };
    // The centre lies half the height in from the edge, so the arc ends at x0 + hh on the top and
    // bottom edges, just where the straight lines of the oblongs begin.
    auto leftArc = [&]() -> KOVGraphicPrimitive_var {
        return new KOV2DArcCircleGP({x0 + hh, cy}, hh, quarter, -quarter);
    };
    auto rightArc = [&]() -> KOVGraphicPrimitive_var {
        return new KOV2DArcCircleGP({x1 - hh, cy}, hh, -quarter, quarter);
    };

    switch (shape) {
    case KOVFrameRectangle:
        return {{new KOV2DRectangleGP({x0, y0}, {x1, y1}, false)}};
    case KOVFrameSquare:
        return {{new KOV2DRectangleGP({cx - hw, cy - hw}, {cx + hw, cy + hw}, false)}};
    case KOVFrameCircle:
        return {{circle(hw)}};
    case KOVFrameScoredCircle:
        return {{line({cx - hw, cy}, {cx + hw, cy})}, {circle(hw)}};
    case KOVFrameSymPart:
        return {{circle(hw), true}};
    case KOVFrameSet:
        return {{circle(0.85f * hw)}, {circle(hw)}};
    case KOVFrameSymSet:
        return {{circle(0.85f * hw), true}, {circle(hw), true}};
    case KOVFrameDiamond:
    case KOVFrameNota:
        return {{polygon({{cx, cy - hw}, {x1, cy}, {cx, cy + hw}, {x0, cy}})}};
    case KOVFrameTriangle:
        // The tip rises above the box by the mean of half width and half height: 7.5 for a box of
        // 20 by 10.
        return {{polygon({{x0, y0}, {x1, y0}, {cx, y1 + (hh + hw) * 0.5f}})}};
    case KOVFrameRightFlag:
        // With a box from (0, 0) to (20, 10) and a margin of 3, the sides bend at x = 17 and meet
        // in the tip (20, 5).
        return {{polygon({{x0, y0}, {x0, y1}, {x1 - margin, y1}, {x1, cy}, {x1 - margin, y0}})}};
    case KOVFrameLeftFlag:
        return {{polygon({{x0 + margin, y0}, {x0, cy}, {x0 + margin, y1}, {x1, y1}, {x1, y0}})}};
    case KOVFrameBothFlag:
        return {{polygon(
            {{x0 + margin, y0}, {x0, cy}, {x0 + margin, y1}, {x1 - margin, y1}, {x1, cy}, {x1 - margin, y0}})}};
    case KOVFrameOblong:
        return {{rightArc()}, {leftArc()}, {line({x0 + hh, y1}, {x1 - hh, y1})}, {line({x0 + hh, y0}, {x1 - hh, y0})}};
    case KOVFrameRightOblong:
        return {
            {rightArc()}, {line({x0, y0}, {x0, y1})}, {line({x0, y1}, {x1 - hh, y1})}, {line({x0, y0}, {x1 - hh, y0})}};
    case KOVFrameLeftOblong:
        return {
            {leftArc()}, {line({x1, y0}, {x1, y1})}, {line({x0 + hh, y1}, {x1, y1})}, {line({x0 + hh, y0}, {x1, y0})}};
    case KOVFrameEllipse: {
        // The wider the box is against its height, the flatter the ellipse. With hw 10, hh 5 and
        // margin 2 the radius is 330 / 45, about 7.3; a square box without margin gives a circle.
        const float yRadius = (hw - margin + 5 * hh) * hw / (5 * hw - 5 * margin + hh);
        return {{new KOV2DArcEllipseGP({cx, cy}, hw, yRadius, 0, float(KOV2PI))}};
    }
    case KOVFrameFixedSupport: {
        // The divisor is 1 plus the square root of 2, which makes all eight sides equal: hw 12.07
        // gives d 5, and sides of 10.
        const float d = hw / 2.4142165f;
        return {{polygon({{cx - d, cy - hw},
                          {cx - hw, cy - d},
                          {cx - hw, cy + d},
                          {cx - d, cy + hw},
                          {cx + d, cy + hw},
                          {cx + hw, cy + d},
                          {cx + hw, cy - d},
                          {cx + d, cy - hw}})}};
    }
    case KOVFrameParallelogram:
        return {{polygon({{x0 + hh, y1}, {x1, y1}, {x1 - hh, y0}, {x0, y0}})}};
    default:
        return {};
    }
}
