/*
 * Marks on the bush what is to be checked, counts the marks in each view and tabulates them.
 * AddLegend drives it: MarkChecks defines three symbols in a Library and places labels of them,
 * CountMarks feeds the labels of four views to one visitor, and the builder made from that visitor
 * fills the rows of the table. Marking has to come before counting, since the visitor is given
 * just the labels that the views hold by then. WriteHeader and Columns must keep to the same order
 * of columns.
 */
#include "Legend.h"
#include "AnnPropertyColumnMappingStrategy.h"
#include "Bush.h"
#include "KOVDrawingGeometry.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVIAlias.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnLabelInstanceFactory.h"
#include "KOVIAnnLegendTableItem.h"
#include "KOVIAnnPresentationContainerVisitor.h"
#include "KOVIAnnTableBuilder.h"
#include "KOVIAnnTextFactory.h"
#include "KOVIDftTableEditor.h"
#include "KOVIDftText.h"
#include "KOVIDftTextProperties.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVOMModule.h"
#include "KOVSymbolType.h"
#include "KOVUpdateRun.h"

namespace {

constexpr KOVLineLook Thin{1, 1};

/// The document that defines the symbols, each with its middle where it is placed.
class Library {
public:
    /// A letter in a frame.
    KOVBaseUnknown_var DefineLetter(const char* meaning, const char* letter, KOVDrwFrameType frame) const
    {
        const KOVIAnn2DSymbol_var symbol = AddSymbol(meaning);
        KOVBaseUnknown_var text;
        KOVIAnnTextFactory_var(symbol->GetContent())->CreateText(KOVMathO2D, text);
        KOVIDftText_var(text)->SetString(letter);
        KOVIDftTextProperties_var(text)->SetFontSize(2.5);
        // The frame is set on the symbol, not on the text inside it.
        KOVIDrwTextProperties_var(symbol)->SetFrameType(frame);
        return symbol;
    }
    /// A circle with a cross.
    KOVBaseUnknown_var DefineTarget(const char* meaning, double radius) const
    {
        const KOVIAnn2DSymbol_var symbol = AddSymbol(meaning);
        const KOVDrawingGeometry geometry(symbol->GetContent());
        geometry.AddCircle(KOVMathO2D, radius, Thin);
        geometry.AddLine({-radius, 0}, {radius, 0}, Thin);
        geometry.AddLine({0, -radius}, {0, radius}, Thin);
        return symbol;
    }

private:
    KOVIAnn2DSymbol_var AddSymbol(const char* meaning) const
    {
        KOVIAnn2DSymbol_var symbol;
        // No reference is given, so this is a definition of its own; the callers fill its content
        // around the origin.
        KOVIAnnBaseFactory_var(view_)->CreateSymbolFromReference(nullptr, KOVMathO2D, symbol);
        // The table gets its number of rows from the designations, so each symbol needs one of its
        // own.
        KOVIAnnLegendTableItem_var(symbol)->SetDesignation(meaning);
        KOVIDrwTextProperties_var(symbol)->SetAnchorPoint(KOVAnchorMiddleCenter);
        return symbol;
    }

    // Has to be declared before view_: members are initialised in the order of their declaration,
    // and view_ is made from this document.
    const KOVDrawingDocument_var document_{new KOVDrawingDocument};
    const KOVISpecObject_var view_ = document_->CreateView(document_->CreateSheet("Symbols", 100, 100), "All", 0, 0);
};

KOVBaseUnknown_var Mark(const KOVISpecObject_var& view, const KOVBaseUnknown_var& definition,
                        const KOVMathPoint2D& place)
{
    KOVBaseUnknown_var label;
    KOVIAnnLabelInstanceFactory_var(view)->CreateLabelInstance(&place, nullptr, definition.GetObject(), label);
    return label;
}

/// The same with a leader to what it means.
void Mark(const KOVISpecObject_var& view, const KOVBaseUnknown_var& definition, const KOVMathPoint2D& place,
          const KOVMathPoint2D& head)
{
    KOVIDrwLeader_var leader;
    KOVIDrwEltWithLeader_var(Mark(view, definition, place))->AddLeader(0, head, KOVSymbolFilledArrow, leader);
}

void MarkChecks(const BushViews& views)
{
    const Library library;
    const KOVBaseUnknown_var probe = library.DefineTarget("PROBE POINT", 2.2),
                             hardness = library.DefineLetter("HARDNESS TEST, 180 HB MIN", "H", KOVFrameTriangle),
                             edge = library.DefineLetter("EDGE DEBURRED BY HAND", "D", KOVFrameDiamond);
    // Three points, 120 degrees apart on a radius of 22.5 mm: about (15.9, 15.9), (-21.7, 5.8) and
    // (5.8, -21.7).
    for (double angle : {45., 165., 285.}) {
        const double radians = angle * KOVDegreeToRadian;
        Mark(views.front, probe, {22.5 * std::cos(radians), 22.5 * std::sin(radians)});
    }
    Mark(views.section, hardness, {21, -38}, {21, -28});
    Mark(views.detail, edge, {22.8, 35}, {Bush::GrooveStart, Bush::HubRadius});
}

/// A column for the symbol, one for its meaning, one for each view, and the last one for all views.
class Columns : public AnnPropertyColumnMappingStrategy {
public:
    int GetColumnIndex(int role) override
    {
        // Indexed by the role that the builder asks for. The header puts the symbol in column 1
        // and its meaning in column 2, the views start at 3, and 0 stands for the last column,
        // however many views there are.
        constexpr int Last = 0, ByRole[] = {2, 1, 3, Last};
        return ByRole[role];
    }
    KOVUnicodeString GetEmptyCountText() override { return "-"; }
    ContainerComparator GetContainerComparator() override
    {
        // No container ever goes before another, so the comparison asks for no change in the order
        // of the views.
        return [](KOVBaseUnknown*, KOVBaseUnknown*) { return false; };
    }
};

/// Counts the labels of the views.
KOVIAnnPresentationContainerVisitor_var CountMarks(const BushViews& views)
{
    // One visitor goes through all four views, so that its counts end up in one table. The view of
    // the general notes is left out.
    const auto visitor = KOVInstantiate<KOVIAnnPresentationContainerVisitor>("KOV2DPresContVisitor");
    for (const KOVISpecObject_var& view : {views.front, views.section, views.detail, views.flat}) {
        KOVListValKOVBaseUnknown_var labels;
        // The labels of a view are visited between BeginVisit and EndVisit of that same view,
        // which is how they are counted under it.
        visitor->BeginVisit(view.GetObject());
        visitor->GetChildrenToVisit(view, labels);
        for (const KOVBaseUnknown_var& label : labels) visitor->Visit(label.GetObject());
        visitor->EndVisit(view.GetObject());
    }
    return visitor;
}

/// Names the columns in the first row.
void WriteHeader(const KOVIDrwTable_var& table, const KOVIAnnTableBuilder_var& builder)
{
    KOVListValKOVUnicodeString names{"Symbol", "Meaning"};
    KOVListValKOVBaseUnknown_var containers;
    builder->GetContainers(containers);
    // Taken from the builder rather than from BushViews, so that the names stand in the order of
    // its containers.
    for (const KOVBaseUnknown_var& view : containers) names.Append(KOVIAlias_var(view)->GetAlias());
    names.Append("Total");
    // Lists and cells both count from 1. With four containers there are 2 + 4 + 1 = 7 names, which
    // has to equal the number of columns in AddLegend.
    for (int column = 1; column <= names.Size(); ++column) {
        KOVBaseUnknown_var cell;
        table->GetCell(1, column, cell);
        KOVIDrwText_var(cell)->SetStringAt(names[column], 0, 0);
    }
}

} // namespace

void AddLegend(const KOVDrawingDocument_var& drawing, const KOVISpecObject_var& sheet, const BushViews& views)
{
    MarkChecks(views);
    const KOVIAnnPresentationContainerVisitor_var visitor = CountMarks(views);
    const KOVIAnnTableBuilder_var builder = visitor->CreateTableBuilder(new Columns);

    // The corner where the frame and the title block meet on a sheet 420 mm wide: 420 - 5 - 5 =
    // 410 across, and 5 + 5 + 34 = 44 up. Change this with the margins or the block in Sheet.cpp.
    const KOVISpecObject_var view = drawing->CreateView(sheet, "Legend", 410, 44);
    const int columns = builder->GetNbContainers() + 3;
    KOVIDrwTable_var table;
    KOVIAnnBaseFactory_var(view)->CreateDrwTable(KOVMathO2D, visitor->GetNbDesignations() + 1, columns, 8, 20, table);
    const KOVUpdateRun run; // so that the table is drawn once
    // The table's lower right corner stays at the origin of the view, so more rows or columns make
    // it grow up and to the left.
    table->SetAnchorPoint(KOVAnchorBottomRight);
    KOVIDrwTextProperties_var(table)->SetFontSize(2.5);
    WriteHeader(table, builder);
    // Row 1 is the header. NextItem is called before each row, the first one too, and ends the
    // loop when it has no more items.
    for (int row = 2; builder->NextItem(); ++row) builder->BuildRowWithCurrentItem(table, row);

    const KOVIDftTableEditor_var editor = table;
    // The selection limits the next call to the columns with numbers, 3 to 7 for four views;
    // symbols and meanings keep their anchor. It is reset afterwards so that it limits nothing
    // else.
    editor->SelectColumns(3, columns);
    KOVIDrwTextProperties_var(table)->SetAnchorPoint(KOVAnchorMiddleCenter);
    editor->ResetSelection();
    table->SetColumnWidth(0, 1, columns); // each as wide as what it shows
    sheet->Update();
}
