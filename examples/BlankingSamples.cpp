/*
 * Draws a row of seven sample fields that show how a blanking area hides the hatching around a
 * shape. MakeBlankingSamples goes through a table of titles and drawing functions and makes a
 * Sample for each, which puts hatching and title into the shared rep. The function then clears an
 * outline from the toolbox and draws its shape there. Visual priorities keep the layers apart: 1
 * for the hatching, 5 for the blanking, 9 for shape and title.
 */
#include "BlankingSamples.h"
#include "KOV2DCustomRep.h"
#include "KOVDrwBlankingToolbox.h"
#include "KOVFont.h"
#include "KOVMathConstant.h"

namespace {

constexpr float Width = 26, Height = 18, Margin = 1.5f;
constexpr KOVMathPoint2Df Centre{Width / 2, Height / 2};

KOVGraphicAttributeSet MakeLook(unsigned priority, unsigned width)
{
    KOVGraphicAttributeSet look;
    look.SetVisualPriority(priority);
    look.SetWidth(width);
    return look;
}

/// One field of the ground with its shape, drawn in the field's own coordinates.
class Sample {
public:
    Sample(KOV2DCustomRep& rep, KOVMathPoint2Df corner, const char* title) : rep_(rep), corner_(corner)
    {
        const float step = 1.8f;
        // Lines at 45 degrees, named by the x where they meet y = 0. It starts below zero so that
        // the upper left corner is hatched too.
        for (float x = step - Height; x < Width; x += step) {
            // Cuts the line at the field's edges: x = 9 gives 0 to 17, a line from (9, 0) to (26,
            // 17).
            const float from = std::max(0.f, -x), to = std::min(Height, Width - x);
            DrawLine({x + from, from, x + to, to}, MakeLook(1, 1));
        }
        KOV2DGeometricTextGP::Style style;
        style.height = 1.8f;
        rep.AddGP(new KOV2DGeometricTextGP({corner.x, corner.y - 3.5f}, title, KOVFont::sGetFont(""), style),
                  MakeLook(9, 1));
    }

    void Clear(const KOVBlankingPolygon& outline)
    {
        const KOVBlankingPolygon placed = Place(outline);
        rep_.AddGP(new KOV2DPolygonGP(placed.data(), int(placed.size() / 2), KOV2DPolygonGP::Blanking), MakeLook(5, 1));
    }
    void DrawLine(const KOVBlankingPolygon& points, const KOVGraphicAttributeSet& look = MakeLook(9, 2),
                  int kind = KOV2DLineGP::Polyline)
    {
        const KOVBlankingPolygon placed = Place(points);
        rep_.AddGP(new KOV2DLineGP(placed.data(), int(placed.size() / 2), kind), look);
    }
    void DrawEllipse(KOVMathPoint2Df centre, float xRadius, float yRadius, double from = 0, double to = KOV2PI)
    {
        rep_.AddGP(new KOV2DArcEllipseGP({corner_.x + centre.x, corner_.y + centre.y}, xRadius, yRadius, float(from),
                                         float(to)),
                   MakeLook(9, 2));
    }

private:
    // Shifts a flat list of x and y in turn, so its size must be even. It takes a copy, because
    // DrawFlag uses the same outline for clearing and for drawing.
    KOVBlankingPolygon Place(KOVBlankingPolygon points) const
    {
        for (std::size_t i = 0; i < points.size(); i += 2) points[i] += corner_.x, points[i + 1] += corner_.y;
        return points;
    }

    // Only a reference: the rep must outlive the sample.
    KOV2DCustomRep& rep_;
    const KOVMathPoint2Df corner_;
};

using Toolbox = KOVDrwBlankingToolbox;

void DrawCircle(Sample& sample)
{
    sample.Clear(Toolbox::GetBlankingPolygonFromCircle(Centre, 5 + Margin));
    sample.DrawEllipse(Centre, 5, 5);
}

void DrawDatumTarget(Sample& sample)
{
    const KOVMathPoint2Df point{Centre.x + 12, Centre.y};
    sample.Clear(Toolbox::GetBlankingPolygonFromCircleAndMovable(Centre, point, 5 + Margin, 1));
    sample.DrawEllipse(Centre, 5, 5);
    // The lines touch the circle at 60 degrees above and below the axis, 5 * cos 60 = 2.5 and 5 *
    // sin 60 = 4.33. The tangents there meet 5 / cos 60 = 10 from the centre, which is point.x -
    // 2.
    sample.DrawLine({Centre.x + 2.5f, Centre.y + 4.33f, point.x - 2, point.y, Centre.x + 2.5f, Centre.y - 4.33f});
}

void DrawEllipse(Sample& sample)
{
    sample.Clear(Toolbox::GetBlankingPolygonFromEllipse(Centre, 9 + Margin, 4 + Margin));
    sample.DrawEllipse(Centre, 9, 4);
}

void DrawSegment(Sample& sample)
{
    const KOVMathPoint2Df from{5, 5}, to{21, 13};
    sample.Clear(Toolbox::GetBlankingPolygonFromLine(from, to, Margin, 0));
    sample.DrawLine({from.x, from.y, to.x, to.y});
}

void DrawOblong(Sample& sample)
{
    // Only the corners of the straight part; the round ends of radius 4 reach on to x = 3 and x =
    // 23.
    const KOVBlankingPolygon corners = {7, 5, 7, 13, 19, 13, 19, 5};
    sample.Clear(Toolbox::GetBlankingPolygonFromOblong(corners, Margin, 0));
    sample.DrawEllipse({7, 9}, 4, 4, KOVPIBY2, KOVPI + KOVPIBY2);
    sample.DrawEllipse({19, 9}, 4, 4, -KOVPIBY2, KOVPIBY2);
    sample.DrawLine({7, 5, 19, 5});
    sample.DrawLine({7, 13, 19, 13});
}

void DrawFlag(Sample& sample)
{
    const KOVBlankingPolygon flag = {5, 5, 17, 5, 21, 9, 17, 13, 5, 13, 8, 9};
    sample.Clear(Toolbox::GetBlankingPolygonFromPoints(flag, Margin));
    sample.DrawLine(flag, MakeLook(9, 2), KOV2DLineGP::Closed);
}

/// A leader goes through the symbol, whose area leaves the ground beside the leader as it is.
void DrawCutCircle(Sample& sample)
{
    KOVBlankingPolygon before, behind;
    // The leader runs along x through the centre, and {0, 1} stands at right angles to it. The two
    // remaining parts are cleared one by one.
    Toolbox::SliceBlankingPolygon(Toolbox::GetBlankingPolygonFromCircle(Centre, 5 + Margin), Centre, {0, 1}, Margin,
                                  before, behind);
    sample.Clear(before);
    sample.Clear(behind);
    sample.DrawEllipse(Centre, 5, 5);
    sample.DrawLine({1, Centre.y, Width - 1, Centre.y});
}

} // namespace

KOV2DRep_var MakeBlankingSamples(KOVMathPoint2Df corner)
{
    static constexpr struct {
        const char* title;
        void (*draw)(Sample&);
    } Samples[] = {
        {"Circle", DrawCircle},
        {"Circle with point", DrawDatumTarget},
        {"Ellipse", DrawEllipse},
        {"Segment", DrawSegment},
        {"Oblong", DrawOblong},
        {"Polygon", DrawFlag},
        {"Cut by a leader", DrawCutCircle},
    };
    const KOV2DCustomRep_var rep(new KOV2DCustomRep);
    for (const auto& each : Samples) {
        Sample sample(*rep, corner, each.title);
        each.draw(sample);
        // The corner is a copy, so the caller's stays put. Fields follow each other at 26 + 3 =
        // 29, the seventh at 174 from the first.
        corner.x += Width + 3;
    }
    return rep;
}
