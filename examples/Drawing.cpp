// Makes a drawing of a flanged bush and writes it as SVG, with four sheets of samples beside it: drawing [file]
#include "BlankingSamples.h"
#include "Bush.h"
#include "Dimension.h"
#include "KOVDrawingDocument.h"
#include "KOVIDftViewPositioning.h"
#include "KOVIDibPrintGeoVisu.h"
#include "KOVIInstanceAttributes.h"
#include "KOVIYubParmFactory.h"
#include "KOVOMModule.h"
#include "KOVPrint.h"
#include "LeaderSamples.h"
#include "Legend.h"
#include "Notes.h"
#include "Sheet.h"
#include "Signs.h"
#include "SymbolSamples.h"
#include "Tables.h"
#include "TextSamples.h"
#include "Tolerance.h"
#include <cstdio>
#include <filesystem>

KOV_LOCAL_MODULE("drawing") // the tolerances

namespace {

constexpr float SheetWidth = 420, SheetHeight = 297;
// Used for the bore dimension and passed on to the tolerances, so both change together.
// AddDimensions negates it to put the line right of the bush, at x = 42 + 16 = 58.
constexpr double BoreDimension = 16; ///< from the end of the bush

// Makes the parameters of the bush in the document that is given, with radii doubled to diameters.
// The values fill BushData by position, so their order has to match its members.
BushData DescribeBush(const KOVDrawingDocument_var& part)
{
    const KOVIYubParmFactory_var bush = part->GetContainer();
    return {bush->CreateInteger("Holes", Bush::Holes),
            bush->CreateReal("HoleDiameter", 2 * Bush::HoleRadius, "mm"),
            bush->CreateReal("HoleCircle", 2 * Bush::HoleCircleRadius, "mm"),
            bush->CreateReal("Hub", 2 * Bush::HubRadius, "mm"),
            bush->CreateReal("Bore", 2 * Bush::BoreRadius, "mm"),
            bush->CreateString("Material", "EN-GJL-200"),
            bush->CreateReal("Mass", 0.91, "kg")};
}

/// The views of the bush, each with its geometry.
BushViews DrawBush(const KOVDrawingDocument_var& drawing, const KOVISpecObject_var& sheet)
{
    constexpr double DetailScale = 2;
    BushViews views;
    views.front = drawing->CreateView(sheet, "Front view", 95, 195);
    views.section = drawing->CreateView(sheet, "Section A-A", 255, 195);
    // Moves the origin so that the middle of the area shown comes to (365, 102): the view is
    // placed at (305.8, 51), and twice (29.6, 25.5) leads from there to the middle.
    views.detail = drawing->CreateView(sheet, "Detail Z", 365 - DetailScale * Bush::DetailX,
                                       102 - DetailScale * Bush::DetailY, DetailScale);
    views.flat = drawing->CreateView(sheet, "View B", 0, 0);
    // The flat faces -30 degrees, so the view is turned by 60 to lie along it. Its place is on the
    // line of sight: (82, -47) from the middle of the front view is also at about -30 degrees.
    KOVIDftViewPositioning_var(views.flat)->SetPositioning(177, 148, Bush::FlatAngle + KOVPI / 2, 1);
    views.notes = drawing->CreateView(sheet, "Notes", 25, 102);
    Bush::DrawFront(views.front);
    Bush::DrawSection(views.section);
    Bush::DrawDetail(views.detail);
    Bush::DrawFlat(views.flat);
    return views;
}

// The numbers shown are texts and don't follow the constants: a new GrooveEnd moves the lines, but
// the 10 and the 4.8 have to be changed by hand. The pictures of the texts are gathered for
// printing, since the views don't hold them.
KOV2DRep_var AddDimensions(const BushViews& views)
{
    constexpr double Flange = Bush::FlangeRadius, Hub = Bush::HubRadius, Bore = Bush::BoreRadius, Length = Bush::Length;
    const KOV2DBagRep_var dimensions(new KOV2DBagRep);
    auto add = [&](const KOVISpecObject_var& view, const KOVMathPoint2D& from, const KOVMathPoint2D& to,
                   const KOVMathVector2D& along, double distance, const DimensionValue& value) {
        dimensions->AddChild(DrawDimension(view, from, to, along, distance, value));
    };
    add(views.section, {0, -Flange}, {0, Flange}, {0, 1}, 30, {"\u2300", "100", " h9"});
    add(views.section, {Length, -Bore}, {Length, Bore}, {0, 1}, -BoreDimension, {"\u2300", "32", " H7"});
    add(views.section, {0, -Flange}, {Bush::FlangeWidth, -Flange}, {1, 0}, -10, {"", "12", ""});
    // Twice as far out as the width of the flange, which starts at the same point, so that the two
    // lines don't overlap.
    add(views.section, {0, -Flange}, {Length, -Hub}, {1, 0}, -20, {"", "42", " \u00B10.1"});
    add(views.section, {Bush::GrooveEnd, Hub}, {Length, Hub}, {1, 0}, 12, {"", "10", ""});
    add(views.detail, {Bush::GrooveStart, Hub}, {Bush::GrooveEnd, Hub}, {1, 0}, 10, {"", "4.8", ""});
    return dimensions;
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
    const KOVISpecObject_var sheet = drawing->CreateSheet("Sheet.1", SheetWidth, SheetHeight);
    const BushViews views = DrawBush(drawing, sheet);
    const KOV2DRep_var dimensions = AddDimensions(views);
    // The parameters of the bush live in a second document, apart from the drawing whose notes use
    // them.
    const KOVDrawingDocument_var part(new KOVDrawingDocument);
    AddSheetFrame(drawing, sheet, SheetWidth, SheetHeight);
    ShowModelNote(drawing, sheet, {25, 15});
    AddSigns(drawing, sheet, views);
    AddTolerances(views.section, BoreDimension);
    AddNotes(DescribeBush(part), sheet, views);
    AddPartsList(drawing, sheet);
    AddLegend(drawing, sheet, views);

    const KOVISpecObject_var leaders = drawing->CreateSheet("Leaders", SheetWidth, SheetHeight);
    const KOV2DBagRep_var samples(new KOV2DBagRep);
    // At (0, 0) the view's coordinates are those of the sheet. The samples count on that, as they
    // put arrows in the view beside pictures on the page.
    samples->AddChild(MakeLeaderSamples(drawing->CreateView(leaders, "Ends", 0, 0)));
    samples->AddChild(MakeBlankingSamples({24, 20}));
    const KOVISpecObject_var texts = drawing->CreateSheet("Texts", SheetWidth, SheetHeight);
    MakeTextSamples(drawing->CreateView(texts, "Samples", 0, 0));
    const KOVISpecObject_var symbols = drawing->CreateSheet("Symbols", SheetWidth, SheetHeight);
    MakeSymbolSamples(drawing, symbols);
    const KOVISpecObject_var tables = drawing->CreateSheet("Tables", SheetWidth, SheetHeight);
    MakeTableSamples(drawing, tables);
    // Stops at the first sheet that can't be written. The samples go beside the main file:
    // out/bush.svg brings out/leaders.svg, and a bare name puts them in the current directory.
    return Print(sheet, dimensions, file) && Print(leaders, samples, file.parent_path() / "leaders.svg") &&
           Print(texts, nullptr, file.parent_path() / "texts.svg") &&
           Print(symbols, nullptr, file.parent_path() / "symbols.svg") &&
           Print(tables, nullptr, file.parent_path() / "tables.svg");
}

} // namespace

int main(int count, char** arguments)
{
    const std::string file = count > 1 ? arguments[1] : "drawing.svg";
    // The order matters: register, load, draw, unload. The documents are local to MakeDrawing, so
    // its handles are gone before the library is unloaded.
    KOVRegisterModule(KOVThisModule());
    if (KOVLoadLibrary(KOV_LIBRARY) != S_OK) return std::fputs("The library can't be loaded.\n", stderr), 1;
    if (!MakeDrawing(file)) return std::fprintf(stderr, "%s can't be written.\n", file.c_str()), 1;
    std::printf("The drawing is in %s\n", std::filesystem::absolute(file).c_str());
    return KOVUnloadLibrary(KOV_LIBRARY) == S_OK ? 0 : 1;
}
