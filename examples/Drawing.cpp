// Makes a drawing of a flanged bush and writes it as SVG, with two sheets of samples beside it: drawing [file]
#include "BlankingSamples.h"
#include "Dimension.h"
#include "KOVDrawingDocument.h"
#include "KOVDrawingGeometry.h"
#include "KOVDrwArrowFactory.h"
#include "KOVIDftArrow.h"
#include "KOVIDibPrintGeoVisu.h"
#include "KOVIInstanceAttributes.h"
#include "KOVIYubParmFactory.h"
#include "KOVOMModule.h"
#include "KOVPrint.h"
#include "LeaderSamples.h"
#include "Notes.h"
#include "TextSamples.h"
#include <cstdio>
#include <filesystem>

namespace {

// Millimetres of the part.
constexpr double FlangeRadius = 50, FlangeWidth = 12, HubRadius = 28, Length = 42, BoreRadius = 16, Chamfer = 1;
constexpr double HoleCircleRadius = 39, HoleRadius = 4.5;
constexpr int Holes = 6;
constexpr float SheetWidth = 420;

constexpr KOVLineLook Edge{1, 3}, Thin{1, 1}, CentreLine{4, 1};

/// Seen along the axis, which goes through the origin.
void DrawFront(const KOVDrawingGeometry& view)
{
    constexpr double Reach = FlangeRadius + 5;
    for (double radius : {FlangeRadius, HubRadius, BoreRadius, BoreRadius + Chamfer})
        view.AddCircle(KOVMathO2D, radius, Edge);
    view.AddCircle(KOVMathO2D, HoleCircleRadius, CentreLine);
    for (int i = 0; i < Holes; ++i) {
        const double angle = KOV2PI * i / Holes;
        const KOVMathVector2D out(std::cos(angle), std::sin(angle));
        view.AddCircle(KOVMathO2D + out * HoleCircleRadius, HoleRadius, Edge);
        if (i % (Holes / 2))
            view.AddLine(KOVMathO2D + out * (HoleCircleRadius - 7), KOVMathO2D + out * (HoleCircleRadius + 7),
                         CentreLine);
    }
    view.AddLine({-Reach, 0}, {Reach, 0}, CentreLine);
    view.AddLine({0, -Reach}, {0, Reach}, CentreLine);
}

/// Where the part is cut for the section, and from which side it is seen there.
void DrawCuttingPlane(const KOVISpecObject_var& view)
{
    constexpr double End = FlangeRadius + 8, Middle = End + 4;
    constexpr auto SymbolOfStyle = KOVSymbolType(-999);
    KOVDrwArrowFactory arrows(view.GetObject());
    for (double side : {1.0, -1.0}) {
        const KOVISpecObject_var plane = KOVDrawingGeometry(view).AddLine({0, side * End}, {0, side * (End + 8)}, Edge);
        KOVIDftArrow_var arrow;
        arrows.CreateDftArrow({0, side * Middle}, {-14, side * Middle}, arrow, SymbolOfStyle, SymbolOfStyle,
                              plane.GetObject(), nullptr);
    }
}

/// Fills a convex outline with lines at 45 degrees.
void Hatch(const KOVDrawingGeometry& view, const KOVListValKOVMathPoint2D& outline)
{
    constexpr double Distance = 2.8; // along x
    KOVMathBox2D box;
    for (const KOVMathPoint2D& point : outline) box.Add(point);
    const double first = std::ceil((box.GetMin().GetX() - box.GetMax().GetY()) / Distance) * Distance;
    for (double x = first; x < box.GetMax().GetX() - box.GetMin().GetY(); x += Distance) {
        const KOVMathLine2D line(KOVMathPoint2D(x, 0), KOVMathVector2D(1, 1));
        KOVListValKOVMathPoint2D ends;
        for (int i = 1; i <= outline.Size(); ++i) {
            const KOVMathLine2D side(outline[i], outline[i % outline.Size() + 1]);
            double at = 0, onSide = 0;
            if (line.Intersect(side, at, onSide) && onSide >= 0 && onSide < 1) ends.Append(line.EvalPoint(at));
        }
        if (ends.Size() == 2) view.AddLine(ends[1], ends[2], Thin);
    }
}

/// Cut through the axis, which is the x axis; the flange begins at x = 0.
void DrawSection(const KOVDrawingGeometry& view)
{
    for (double side : {1.0, -1.0}) {
        auto at = [side](double x, double y) { return KOVMathPoint2D(x, side * y); };
        const double holeBottom = HoleCircleRadius - HoleRadius, holeTop = HoleCircleRadius + HoleRadius;
        view.AddPolyline({at(0, BoreRadius + Chamfer), at(0, FlangeRadius), at(FlangeWidth, FlangeRadius),
                          at(FlangeWidth, HubRadius), at(Length, HubRadius), at(Length, BoreRadius + Chamfer),
                          at(Length - Chamfer, BoreRadius), at(Chamfer, BoreRadius)},
                         true, Edge);
        for (double y : {holeBottom, holeTop}) view.AddLine(at(0, y), at(FlangeWidth, y), Edge);
        view.AddLine(at(-4, HoleCircleRadius), at(FlangeWidth + 4, HoleCircleRadius), CentreLine);

        Hatch(view, {at(0, holeTop), at(FlangeWidth, holeTop), at(FlangeWidth, FlangeRadius), at(0, FlangeRadius)});
        Hatch(view, {at(0, HubRadius), at(FlangeWidth, HubRadius), at(FlangeWidth, holeBottom), at(0, holeBottom)});
        Hatch(view, {at(0, BoreRadius + Chamfer), at(Chamfer, BoreRadius), at(Length - Chamfer, BoreRadius),
                     at(Length, BoreRadius + Chamfer), at(Length, HubRadius), at(0, HubRadius)});
    }
    for (double x : {0.0, Length}) view.AddLine({x, -BoreRadius - Chamfer}, {x, BoreRadius + Chamfer}, Edge);
    for (double x : {Chamfer, Length - Chamfer}) view.AddLine({x, -BoreRadius}, {x, BoreRadius}, Edge);
    view.AddLine({-6, 0}, {Length + 6, 0}, CentreLine);
}

BushData DescribeBush(const KOVDrawingDocument_var& part)
{
    const KOVIYubParmFactory_var bush = part->GetContainer();
    return {bush->CreateInteger("Holes", Holes),
            bush->CreateReal("HoleDiameter", 2 * HoleRadius, "mm"),
            bush->CreateReal("HoleCircle", 2 * HoleCircleRadius, "mm"),
            bush->CreateReal("Bore", 2 * BoreRadius, "mm"),
            bush->CreateString("Material", "EN-GJL-200"),
            bush->CreateReal("Mass", 0.93, "kg")};
}

/// Prints a sheet with what is drawn on it without being part of the model.
bool Print(const KOVISpecObject_var& sheet, const KOV2DRep_var& samples, const std::filesystem::path& file)
{
    const KOV2DBagRep_var page(new KOV2DBagRep);
    page->AddChild(KOVIDibPrintGeoVisu_var(sheet)->BuildRep());
    page->AddChild(samples);
    return KOVPrintFileDevice(file, "SVG").Print(KOVPrint2DRepImage::Fit(page));
}

bool MakeDrawing(const std::filesystem::path& file)
{
    const KOVDrawingDocument_var drawing(new KOVDrawingDocument);
    KOVIInstanceAttributes_var(drawing)->SetValue(
        "Title", KOVParmDictionary::GetVolatileFactory()->CreateString("Title", "Flanged bush"));
    const KOVISpecObject_var sheet = drawing->CreateSheet("Sheet.1", SheetWidth, 297);
    const KOVISpecObject_var front = drawing->CreateView(sheet, "Front view", 120, 175);
    DrawFront(KOVDrawingGeometry(front));
    DrawCuttingPlane(front);
    const KOVISpecObject_var section = drawing->CreateView(sheet, "Section A-A", 280, 175);
    DrawSection(KOVDrawingGeometry(section));
    const KOV2DBagRep_var dimensions(new KOV2DBagRep);
    dimensions->AddChild(
        DrawDimension(section, {0, -FlangeRadius}, {0, FlangeRadius}, {0, 1}, 30, {"\u2300", "100", " h9"}));
    dimensions->AddChild(
        DrawDimension(section, {0, -FlangeRadius}, {Length, -HubRadius}, {1, 0}, -12, {"", "42", " \u00B10.1"}));
    const KOVDrawingDocument_var part(new KOVDrawingDocument);
    AddNotes(DescribeBush(part), sheet, front, section, drawing->CreateView(sheet, "Notes", 235, 100));

    const KOVISpecObject_var leaders = drawing->CreateSheet("Leaders", SheetWidth, 297);
    const KOV2DBagRep_var samples(new KOV2DBagRep);
    samples->AddChild(MakeLeaderSamples(drawing->CreateView(leaders, "Ends", 0, 0)));
    samples->AddChild(MakeBlankingSamples({24, 20}));
    const KOVISpecObject_var texts = drawing->CreateSheet("Texts", SheetWidth, 297);
    MakeTextSamples(drawing->CreateView(texts, "Samples", 0, 0));
    return Print(sheet, dimensions, file) && Print(leaders, samples, file.parent_path() / "leaders.svg") &&
           Print(texts, nullptr, file.parent_path() / "texts.svg");
}

} // namespace

int main(int count, char** arguments)
{
    const std::string file = count > 1 ? arguments[1] : "drawing.svg";
    if (KOVLoadLibrary(KOV_LIBRARY) != S_OK) return std::fputs("The library can't be loaded.\n", stderr), 1;
    if (!MakeDrawing(file)) return std::fprintf(stderr, "%s can't be written.\n", file.c_str()), 1;
    std::printf("The drawing is in %s\n", std::filesystem::absolute(file).c_str());
    return KOVUnloadLibrary(KOV_LIBRARY) == S_OK ? 0 : 1;
}
