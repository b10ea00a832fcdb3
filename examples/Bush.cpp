/*
 * Draws the four views of the bush from the constants in its struct. Each method wraps the view it
 * is given in a KOVDrawingGeometry and adds edges, arcs and centre lines in that view's own
 * coordinates, so where the view lies on the sheet plays no part here. The section and the detail
 * also build closed outlines and pass them to a common hatching routine. No state is kept between
 * the methods, so the views can be drawn in any order.
 */
#include "Bush.h"
#include "KOVDrwArrowFactory.h"
#include "KOVIDftArrow.h"
#include "KOVIDrwTextProperties.h"
#include "KOVSymbolType.h"
#include "Signs.h"
#include <algorithm>
#include <vector>

namespace {

constexpr KOVLineLook Edge{1, 3}, Thin{1, 1}, CentreLine{4, 1};

KOVMathVector2D GetDirection(double angle) { return {std::cos(angle), std::sin(angle)}; }

/// An arrow that says from which side another view is seen.
void DrawSight(const KOVISpecObject_var& view, const KOVMathPoint2D& head, const KOVMathVector2D& back,
               KOVBaseUnknown* element = nullptr)
{
    KOVIDftArrow_var arrow;
    KOVDrwArrowFactory(view.GetObject())
        .CreateDftArrow(head, head + back * 14, arrow, KOVSymbolOfStyle, KOVSymbolOfStyle, element, nullptr);
}

/// Marks each end by the same symbol, which the other end shows upside down.
void DrawCuttingPlane(const KOVISpecObject_var& view)
{
    constexpr double End = Bush::FlangeRadius + 8, Length = 8;
    const KOVIAnn2DSymbol_var mark = PlaceSymbol(view, {0, End});
    const KOVISpecObject_var content = mark->GetContent(),
                             plane = KOVDrawingGeometry(content).AddLine({0, 0}, {0, Length}, Edge);
    // The arrow ends at the middle of the line, (0, 4), and its tail is at (-14, 4). It is drawn
    // into the symbol's content, so both ends of the plane get it.
    DrawSight(content, {0, Length / 2}, {-1, 0}, plane.GetObject());
    const KOVIDrwTextProperties_var look = PlaceSymbol(view, {0, -End}, mark);
    // Mirrored and not turned by 180 degrees, because a turn would also reverse the arrow, and
    // both ends have to look the same way.
    look->SetMirroring(KOVMirroringVertical);
    look->SetAnchorPoint(KOVDrwAnchorPoint(int(KOVAnchorTypeFrameAndOrigin) + KOVAnchorTopCenter));
}

/// Fills an outline with lines at 45 degrees.
void Hatch(const KOVDrawingGeometry& view, const KOVListValKOVMathPoint2D& outline, double distance = 2.8)
{
    KOVMathBox2D box;
    for (const KOVMathPoint2D& point : outline) box.Add(point);
    // The line through (x, 0) holds the points whose x minus y is that x, which gives the range to
    // run through. Rounding to a multiple of the distance makes neighbouring outlines share one
    // pattern: in the section, the upper hub starts at -33.6 instead of -34.5 and the rim at -47.6
    // instead of -50.
    const double first = std::ceil((box.GetMin().GetX() - box.GetMax().GetY()) / distance) * distance;
    for (double x = first; x < box.GetMax().GetX() - box.GetMin().GetY(); x += distance) {
        const KOVMathLine2D line(KOVMathPoint2D(x, 0), KOVMathVector2D(1, 1));
        std::vector<double> crossings;
        for (int i = 1; i <= outline.Size(); ++i) {
            // The list counts from 1; the modulo joins the last point to the first, so outlines
            // need no closing point.
            const KOVMathLine2D side(outline[i], outline[i % outline.Size() + 1]);
            double at = 0, onSide = 0;
            // The end of a side is left out since the next side starts there; a line passing
            // through a corner would otherwise count it twice.
            if (line.Intersect(side, at, onSide) && onSide >= 0 && onSide < 1) crossings.push_back(at);
        }
        std::sort(crossings.begin(), crossings.end());
        for (std::size_t i = 1; i < crossings.size(); i += 2)
            view.AddLine(line.EvalPoint(crossings[i - 1]), line.EvalPoint(crossings[i]), Thin);
    }
}

/// Each half begins at the centre, so that the lines cross with long dashes.
void AddCentreLines(const KOVDrawingGeometry& view, double x, double y)
{
    const KOVMathPoint2D ends[] = {{x, 0}, {-x, 0}, {0, y}, {0, -y}};
    for (const KOVMathPoint2D& end : ends) view.AddLine(KOVMathO2D, end, CentreLine);
}

} // namespace

void Bush::DrawFront(const KOVISpecObject_var& view)
{
    constexpr double Reach = FlangeRadius + 5;
    const KOVDrawingGeometry geometry(view);
    // Half the angle that the flat takes: acos(47 / 50) is about 20 degrees. As the flat faces -30
    // degrees, it runs from about -50 to -10, and the arc takes the rest, from -10 to 310; the
    // full turn added keeps its end above its start.
    const double flat = std::acos(FlatDistance / FlangeRadius);
    geometry.AddArc(KOVMathO2D, FlangeRadius, FlatAngle + flat, FlatAngle - flat + KOV2PI, Edge);
    geometry.AddLine(KOVMathO2D + GetDirection(FlatAngle - flat) * FlangeRadius,
                     KOVMathO2D + GetDirection(FlatAngle + flat) * FlangeRadius, Edge);
    for (double radius : {HubRadius, BoreRadius, BoreRadius + Chamfer}) geometry.AddCircle(KOVMathO2D, radius, Edge);
    geometry.AddCircle(KOVMathO2D, HoleCircleRadius, CentreLine);
    for (int i = 0; i < Holes; ++i) {
        const KOVMathVector2D out = GetDirection(KOV2PI * i / Holes);
        geometry.AddCircle(KOVMathO2D + out * HoleCircleRadius, HoleRadius, Edge);
        // Holes 0 and 3 lie on the horizontal centre line, which reaches 55 from the middle and so
        // crosses them already.
        if (i % (Holes / 2))
            geometry.AddLine(KOVMathO2D + out * (HoleCircleRadius - 7), KOVMathO2D + out * (HoleCircleRadius + 7),
                             CentreLine);
    }
    AddCentreLines(geometry, Reach, Reach);
    DrawCuttingPlane(view);
    DrawSight(view, KOVMathO2D + GetDirection(FlatAngle) * (FlatDistance + 3), GetDirection(FlatAngle));
}

void Bush::DrawSection(const KOVISpecObject_var& view)
{
    const KOVDrawingGeometry geometry(view);
    // The outlines are mirrored before they are hatched, so the lines slope the same way in both
    // halves.
    for (double side : {1.0, -1.0}) {
        auto at = [side](double x, double y) { return KOVMathPoint2D(x, side * y); };
        const double holeBottom = HoleCircleRadius - HoleRadius, holeTop = HoleCircleRadius + HoleRadius;
        const KOVListValKOVMathPoint2D hub = {at(0, BoreRadius + Chamfer),
                                              at(0, holeBottom),
                                              at(FlangeWidth, holeBottom),
                                              at(FlangeWidth, HubRadius),
                                              at(GrooveStart, HubRadius),
                                              at(GrooveStart, GrooveRadius),
                                              at(GrooveEnd, GrooveRadius),
                                              at(GrooveEnd, HubRadius),
                                              at(Length, HubRadius),
                                              at(Length, BoreRadius + Chamfer),
                                              at(Length - Chamfer, BoreRadius),
                                              at(Chamfer, BoreRadius)};
        const KOVListValKOVMathPoint2D rim = {at(0, holeTop), at(FlangeWidth, holeTop), at(FlangeWidth, FlangeRadius),
                                              at(0, FlangeRadius)};
        for (const KOVListValKOVMathPoint2D& outline : {hub, rim}) {
            geometry.AddPolyline(outline, true, Edge);
            Hatch(geometry, outline);
        }
        // The hole, from 34.5 to 43.5, is in neither outline and stays unhatched; these lines
        // close it at both faces.
        for (double x : {0., FlangeWidth}) geometry.AddLine(at(x, holeBottom), at(x, holeTop), Edge);
        geometry.AddLine(at(-4, HoleCircleRadius), at(FlangeWidth + 4, HoleCircleRadius), CentreLine);
    }
    for (double x : {0.0, Length}) geometry.AddLine({x, -BoreRadius - Chamfer}, {x, BoreRadius + Chamfer}, Edge);
    for (double x : {Chamfer, Length - Chamfer}) geometry.AddLine({x, -BoreRadius}, {x, BoreRadius}, Edge);
    geometry.AddLine({-6, 0}, {Length + 6, 0}, CentreLine);
    geometry.AddCircle({DetailX, DetailY}, DetailRadius, Thin);
}

void Bush::DrawDetail(const KOVISpecObject_var& view)
{
    const KOVDrawingGeometry geometry(view);
    const KOVMathPoint2D centre(DetailX, DetailY);
    // The circle of the detail meets the hub's surface at asin(2.5 / 7), about 21 degrees, and at
    // 159, written as -201 so that the arc runs through -90, below the surface. The surface has to
    // be within DetailRadius of DetailY.
    const double end = std::asin((HubRadius - DetailY) / DetailRadius), start = -KOVPI - end;
    const KOVMathPoint2D left = centre + GetDirection(start) * DetailRadius,
                         right = centre + GetDirection(end) * DetailRadius;
    const KOVListValKOVMathPoint2D profile = {
        left, {GrooveStart, HubRadius}, {GrooveStart, GrooveRadius}, {GrooveEnd, GrooveRadius}, {GrooveEnd, HubRadius},
        right};
    geometry.AddPolyline(profile, false, Edge);
    geometry.AddArc(centre, DetailRadius, start, end, Thin);
    KOVListValKOVMathPoint2D outline = profile;
    constexpr int Steps = 40;
    // Follows the arc back from the right end to the left one to close the outline. Both ends are
    // in the profile already, so only the 39 points between them are added.
    for (int i = 1; i < Steps; ++i)
        outline.Append(centre + GetDirection(end + (start - end) * i / Steps) * DetailRadius);
    // The detail is shown at twice the size, so 1.4 here gives the 2.8 of the section on the
    // sheet.
    Hatch(geometry, outline, 1.4);
}

void Bush::DrawFlat(const KOVISpecObject_var& view)
{
    const KOVDrawingGeometry geometry(view);
    const double x = std::sqrt(FlangeRadius * FlangeRadius - FlatDistance * FlatDistance), y = FlangeWidth / 2;
    geometry.AddPolyline({{-x, -y}, {x, -y}, {x, y}, {-x, y}}, true, Edge);
    geometry.AddCircle(KOVMathO2D, ThreadRadius * 0.83, Edge);
    geometry.AddArc(KOVMathO2D, ThreadRadius, KOVPI / 2, KOV2PI, Thin); // the thread
    AddCentreLines(geometry, x + 3, y + 2);
}
