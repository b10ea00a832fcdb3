/*
 * Builds parts lists as tables, with an item number and a picture in the row of each part, and
 * uses them on two sheets. MakeList does the building for both; AddPartsList places one list,
 * while MakeTableSamples places three: one with leaders to a drawn joint, one transposed and one
 * split. The leaders rely on the list and the joint keeping their places on the sheet, since their
 * targets are plain coordinates.
 */
#include "Tables.h"
#include "KOVAnnSplitOptions.h"
#include "KOVDftTableToolBox.h"
#include "KOVDrawingGeometry.h"
#include "KOVDrwTableDefinitions.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIDftTable.h"
#include "KOVIDftTableEditor.h"
#include "KOVIDftText.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwTextProperties.h"
#include "KOVISpecObject.h"
#include "KOVSymbolType.h"
#include "KOVUpdateRun.h"
#include "KOVVectorImage.h"
#include <algorithm>
#include <vector>

namespace {

struct Part {
    const char *name, *standard, *count, *picture;
};

// The order gives the item numbers: the set screw is 1, the cap screw 2 and the O-ring 3.
const std::vector<Part> Fitted = {{"Set screw, secured with adhesive", "ISO 4026 - M6 x 8", "1", "set-screw"},
                                  {"Cap screw", "ISO 4762 - M8 x 30", "6", "cap-screw"},
                                  {"O-ring", "DIN 3771 - 48.7 x 3.55", "1", "o-ring"}};

void Write(const KOVIDftTable_var& table, int row, int column, const char* string)
{
    KOVIDftText_var(table->GetCell(row, column))->SetString(string);
}

/// A title over the whole width, the names of the columns, and a row for each part with its item number.
KOVIDftTable_var MakeList(const KOVISpecObject_var& view, const char* title, const std::vector<Part>& parts)
{
    const KOVUpdateRun run; // so that the table is drawn once
    KOVIDrwTable_var made;
    KOVIAnnBaseFactory_var(view)->CreateDrwTable(KOVMathO2D, 2, 5, 8, 20, made);
    const KOVIDftTable_var table = made;
    KOVIDrwTextProperties_var(table)->SetFontSize(2.5);
    table->MergeCells(1, 1, 1, 5);
    for (int column = 1; const double width : {11., 28., 41., 13., 16.7}) table->SetColumnWidth(column++, width);

    Write(table, 1, 1, title);
    for (int column = 1; const char* name : {"Item", "Part", "Standard", "Count", "Shape"})
        Write(table, 2, column++, name);
    for (int row = 3; const Part& part : parts) {
        table->AddRow(0);
        // A named string, because the list of texts below keeps only a pointer into it. Row 3 is
        // the first part, hence item 1.
        const std::string item = std::to_string(row - 2);
        for (int column = 1; const char* string : {item.c_str(), part.name, part.standard, part.count})
            Write(table, row, column++, string);
        const std::string picture = std::string(KOV_PICTURES "/") + part.picture + ".svg";
        // The row moves on here, at its last use, so that the texts and the picture share one row.
        table->SetCellPicture(row++, 5, KOVVectorImage::CreateFromFile(picture));
    }
    return table;
}

/// A level leader from the row of a table, or the line between two rows, that is nearest to a place.
void Point(const KOVIDrwEltWithLeader_var& table, const KOVMathPoint2D& place)
{
    KOVListValKOVMathPoint2D anchors;
    KOVRawCollint available;
    table->GetLeaderAnchorPoints(anchors, available);
    // There must be at least one anchor, since nearest is dereferenced below. Of equally near ones
    // the first is taken.
    const auto nearest = std::min_element(anchors.begin(), anchors.end(), [&](const auto& one, const auto& other) {
        return one.DistanceTo(place) < other.DistanceTo(place);
    });
    KOVIDrwLeader_var leader;
    // Anchors are numbered from 1, hence the + 1. Taking the height from the anchor and not from
    // place is what makes the leader level.
    table->AddLeader(int(nearest - anchors.begin()) + 1, {place.GetX(), nearest->GetY()}, KOVSymbolFilledArrow, leader);
}

/// Two plates that are held together, with a screw, a washer and a nut.
void DrawJoint(const KOVISpecObject_var& view)
{
    const KOVDrawingGeometry geometry(view);
    // Boxes are centred on the axis at x = 0: addBox(16, 8, 18) spans -8 to 8 across and 8 to 18
    // upwards.
    auto addBox = [&](double width, double bottom, double top) {
        geometry.AddPolyline({{-width / 2, bottom}, {width / 2, bottom}, {width / 2, top}, {-width / 2, top}}, true);
    };
    addBox(60, 0, 4);
    addBox(60, 4, 8);
    addBox(16, 8, 18);
    addBox(20, -2, 0);
    addBox(16, -10, -2);
    addBox(10, -14, -10);
    geometry.AddLine({0, -18}, {0, 22}, {4, 1});
}

} // namespace

void AddPartsList(const KOVDrawingDocument_var& drawing, const KOVISpecObject_var& sheet)
{
    MakeList(drawing->CreateView(sheet, "Parts", 152, 118), "PARTS TO FIT", Fitted);
    sheet->Update();
}

void MakeTableSamples(const KOVDrawingDocument_var& drawing, const KOVISpecObject_var& sheet)
{
    const std::vector<Part> parts = {{"Cap screw, greased on assembly", "ISO 4762 - M8 x 30", "8", "cap-screw"},
                                     {"Plain washer", "ISO 7089 - 8", "16", "washer"},
                                     {"Hexagon nut", "ISO 4032 - M8", "8", "nut"},
                                     {"Set screw", "ISO 4026 - M6 x 8", "1", "set-screw"},
                                     {"Retaining ring", "DIN 471 - 50 x 2", "1", "ring"}};
    const KOVISpecObject_var view = drawing->CreateView(sheet, "Lists", 0, 0);
    auto place = [&](double x, double y) {
        const KOVIDftTable_var list = MakeList(view, "FASTENERS", parts);
        KOVIDrwAnnotation_var(list)->SetPosition(x, y);
        return list;
    };
    const KOVIDftTable_var list = place(30, 275);
    DrawJoint(drawing->CreateView(sheet, "Joint", 185, 241.8));
    // The view of the lists starts at (0, 0), so these are places on the sheet. Each lies on the
    // left edge of a part of the joint: the washer is 20 wide about x = 185, hence 175, and
    // reaches from 239.8 to 241.8, hence 240.8.
    for (const KOVMathPoint2D& part : {KOVMathPoint2D(177, 252), {175, 240.8}, {177, 233}}) Point(list, part);

    const KOVIDftTable_var turned = place(30, 150);
    const KOVIDftTableEditor_var editor = turned;
    editor->Invert(KOVTransposeTable);
    // Comes after the transposing, when the 7 rows have become columns; the widths set by MakeList
    // were meant for the former five.
    editor->SelectAllCells();
    editor->FitColumnsWidth();
    editor->FitRowsHeight();
    editor->ResetSelection();

    KOVAnnSplitOptions options;
    // The title and the headings are repeated. The list has 2 + 5 = 7 rows, more than the limit of
    // 5, so it is split.
    options.SetNumberOfHeaderRowsToRepeat(2);
    options.ActivateMaxNumberOfRowsCriteria(5);
    KOVListValKOVBaseUnknown_var pieces;
    KOVDftTableToolBox::Split(place(290, 275).GetObject(), options, pieces);
    sheet->Update();
}
