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

const std::vector<Part> Fitted = {{"Set screw, secured with adhesive", "ISO 4026 - M6 x 8", "1", "set-screw"},
                                  {"Cap screw", "ISO 4762 - M8 x 30", "6", "cap-screw"},
                                  {"Retaining ring", "DIN 471 - 50 x 2", "1", "ring"}};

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
    for (int column = 1; const double width : {11., 32., 37., 13., 16.7}) table->SetColumnWidth(column++, width);

    Write(table, 1, 1, title);
    for (int column = 1; const char* name : {"Item", "Part", "Standard", "Count", "Shape"})
        Write(table, 2, column++, name);
    for (int row = 3; const Part& part : parts) {
        table->AddRow(0);
        const std::string item = std::to_string(row - 2);
        for (int column = 1; const char* string : {item.c_str(), part.name, part.standard, part.count})
            Write(table, row, column++, string);
        const std::string picture = std::string(KOV_PICTURES "/") + part.picture + ".svg";
        table->SetCellPicture(row++, 5, KOVVectorImage::CreateFromFile(picture));
    }
    return table;
}

/// A leader from the side of a table, where a row or a line between two rows is nearest to a place.
void Point(const KOVIDrwEltWithLeader_var& table, const KOVMathPoint2D& from, const KOVMathPoint2D& to)
{
    KOVListValKOVMathPoint2D anchors;
    KOVRawCollint available;
    table->GetLeaderAnchorPoints(anchors, available);
    const auto nearest = std::min_element(anchors.begin(), anchors.end(), [&](const auto& one, const auto& other) {
        return one.DistanceTo(from) < other.DistanceTo(from);
    });
    KOVIDrwLeader_var leader;
    table->AddLeader(int(nearest - anchors.begin()) + 1, to, KOVSymbolFilledArrow, leader);
}

/// Two plates that are held together, with a screw, a washer and a nut.
void DrawJoint(const KOVISpecObject_var& view)
{
    const KOVDrawingGeometry geometry(view);
    auto addBox = [&](double left, double bottom, double right, double top) {
        geometry.AddPolyline({{left, bottom}, {right, bottom}, {right, top}, {left, top}}, true);
    };
    addBox(-25, 0, 25, 4);
    addBox(-25, 4, 25, 8);
    addBox(-6.5, 8, 6.5, 16);
    addBox(-8, -1.6, 8, 0);
    addBox(-6.5, -8, 6.5, -1.6);
    addBox(-4, -12, 4, -8);
    geometry.AddLine({0, -16}, {0, 20}, {4, 1});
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
    DrawJoint(drawing->CreateView(sheet, "Joint", 180, 241.6));
    for (const KOVMathPoint2D& head : {KOVMathPoint2D(173.5, 252), {172, 240.8}, {173.5, 233}})
        Point(list, {130, head.GetY()}, head);

    const KOVIDftTable_var turned = place(30, 150);
    const KOVIDftTableEditor_var editor = turned;
    editor->Invert(KOVTransposeTable);
    editor->SelectAllCells();
    editor->FitColumnsWidth();
    editor->FitRowsHeight();
    editor->ResetSelection();

    KOVAnnSplitOptions options;
    options.SetNumberOfHeaderRowsToRepeat(2);
    options.ActivateMaxNumberOfRowsCriteria(5);
    KOVListValKOVBaseUnknown_var pieces;
    KOVDftTableToolBox::Split(place(290, 275).GetObject(), options, pieces);
    sheet->Update();
}
