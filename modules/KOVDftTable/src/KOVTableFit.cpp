#include "KOVTableFit.h"
#include "KOVAnnFrameContent2DBagRep.h"
#include "KOVCheck.h"
#include "KOVDftTextToolbox.h"
#include "KOVDrwCellRep.h"
#include "KOVDrwComplexTextRep.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVDrwTableVisuData.h"
#include "KOVIAnnFrameContent.h"
#include "KOVIAnnFrameContentManager.h"
#include "KOVIAnnImageStream.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwTableModel.h"
#include "KOVIDrwText.h"
#include "KOVShownTable.h"
#include "KOVTableAttributes.h"
#include "KOVTableContents.h"

namespace {

/// What a drawn table shows in a cell, counted from 1 row by row; null for one that shows nothing.
KOV2DBagRep_var GetContent(const KOVDrwTable2DBagRep_var& table, int cell)
{
    const KOVRep_var child = table->GetChildren().GetAt(cell + 1); // behind what hides the background
    const auto* const drawn = KOVSysDynamicCast<KOVDrwCellRep>(child.GetObject());
    return drawn ? KOVSysDynamicCast<KOV2DBagRep>(drawn->GetChildren().GetAt(1).GetObject()) : nullptr;
}

/// The width of a text that may run on: on one line, or over several columns that of its widest word.
float GetFreeWidth(const KOVIDrwText_var& text, bool isOverColumns)
{
    KOVUnicodeString string;
    text->GetStringAt(string, 0, 0);
    if (string.IsEmpty()) return 0;
    KOVDrwFrameType frame = KOVFrameNone;
    const KOVDrwCpxText2DBagRep_var rep = KOVDftTextToolbox::BuildTextRep(text, frame, true);
    const KOV2DRep_var content = rep->GetContentRep();
    const auto* const letters = KOVSysDynamicCast<KOVDrwComplexTextRep>(content.GetObject());
    return isOverColumns && letters ? letters->GetWidestWord() : rep->GetBoundingRect(false).GetWidth();
}

} // namespace

HRESULT KOVGetFittingSizes(KOVBaseUnknown* object, KOVDrwTableIndex kind, int first, int last, KOVRawColldouble& sizes)
{
    const KOVIDrwTable_var table(object);
    const KOVIDrwTableModel_var model(object);
    const KOVShownTable look(object);
    if (!table || !model || !look.GetRep()) return E_FAIL;
    KOVDrwTableVisuData data;
    table->GetMargins(data.leftRightMargin, data.topBottomMargin);
    data.wrappingActivation = model->GetWrappingActivation();
    if (Failed(model->GetVersion(data.version)) || Failed(table->GetSizes(data.rowSizes, data.columnSizes)) ||
        Failed(table->GetCellsMergeLinks(data.mergeLinks)))
        return E_FAIL;
    const bool isRow = kind == KOVIndexOfRow;
    KOVRawColldouble& free = isRow ? data.rowSizes : data.columnSizes;
    if (!KOVCheckTrue(first >= 1 && last <= free.Size())) return E_FAIL;
    for (int line = first; line <= last; ++line) free[line] = 0;

    const int nbColumns = data.columnSizes.Size();
    const float ownMargins = data.version == 1 && data.wrappingActivation ? 2 * data.leftRightMargin : 0;
    KOVListVal<KOVTableContentSize> needed(data.mergeLinks.Size());
    KOVRawCollint hasContent(free.Size());
    for (int cell = 1; cell <= needed.Size(); ++cell) {
        const KOV2DBagRep_var content = GetContent(look.GetRep(), cell);
        if (!content) continue;
        const KOV2DBoundingBox box = KOVGetContentBox(content);
        needed[cell] = {true, box.GetWidth(), box.GetHeight()};
        const int line = isRow ? (cell - 1) / nbColumns + 1 : (cell - 1) % nbColumns + 1;
        const KOVDrwCpxText2DBagRep* const drawn = isRow ? nullptr : KOVAsCellText(content);
        const KOV2DRep_var shown = drawn ? drawn->GetContentRep() : nullptr;
        if (KOVSysDynamicCast<KOVDrwComplexTextRep>(shown.GetObject()))
            if (const KOVIDrwText_var text = content->GetIdentificator().GetId())
                needed[cell].width = GetFreeWidth(text, data.mergeLinks[cell] & KOVMergeRight);
        if (isRow || needed[cell].width > 0) hasContent[line] = true;
        needed[cell].width += ownMargins;
    }
    sizes = KOVFitTableLines(data, needed, kind);
    const double added = isRow ? 0 : KOVReadAddedWidth(KOVISpecAttrAccess_var(object));
    for (int line = 1; line <= sizes.Size(); ++line)
        sizes[line] = line >= first && line <= last && hasContent[line] ? std::max(sizes[line] - added, 0.0) : 0;
    return S_OK;
}

void KOVKeepRowsOfPictures(const KOVIDrwTable_var& table)
{
    KOVListValKOVBaseUnknown_var cells;
    KOVRawColldouble heights;
    int rows = 0, columns = 0;
    table->GetNbRows(rows);
    table->GetNbColumns(columns);
    if (!KOVCheckSuccess(table->GetCells(cells)) || !KOVCheckTrue(cells.Size() == rows * columns)) return;
    float leftRight = 0, topBottom = 0;
    table->GetMargins(leftRight, topBottom);
    for (int index = 0; index < cells.Size(); ++index) {
        const KOVIAnnFrameContentManager_var manager = cells[index + 1];
        KOVIAnnFrameContent_var content;
        if (manager) manager->GetFrameContent(content);
        const KOVIAnnImageStream_var picture = content;
        bool isStretched = false;
        if (!picture || Failed(picture->GetStretchMode(isStretched)) || !isStretched) continue;
        if (heights.IsEmpty() && (!KOVCheckSuccess(KOVIDrwTableModel_var(table)->GetRowSizesFromVisu(heights)) ||
                                  !KOVCheckTrue(heights.Size() == rows)))
            return;
        int row = 0, column = 0, nbRows = 0, nbColumns = 0, masterRow = 0, masterColumn = 0;
        table->GetMergeInfos(index / columns + 1, index % columns + 1, row, column, nbRows, nbColumns, masterRow,
                             masterColumn);
        for (int last = row + std::max(nbRows, 1); row < last; ++row) {
            float stored = 0;
            table->GetRowHeight(row, stored);
            if (KOVIsAutomaticColumn(stored, topBottom)) table->SetRowHeight(float(heights[row]), row, 1);
        }
    }
}

double KOVGetDrawnWidth(KOVBaseUnknown* table, KOVTableCell cell)
{
    const KOVShownTable look(table);
    int nbColumns = 0;
    if (const KOVIDrwTable_var drawn{table}) drawn->GetNbColumns(nbColumns);
    const KOV2DBagRep_var content =
        look.GetRep() ? GetContent(look.GetRep(), (cell.row - 1) * nbColumns + cell.column) : nullptr;
    return content ? KOVGetContentBox(content).GetWidth() : 0;
}
