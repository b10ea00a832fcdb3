/*
 * Works out new row heights and column widths for a table from the way it is drawn at present. The
 * constructor reads the drawn and stored sizes, the merge links and the contents; when a read
 * fails it returns before any cell is recorded, and the later passes over the cells find nothing.
 * GetSizes resets the asked lines, lets KOVFitTableLines grow them and then corrects the result
 * for blocks and pictures, and it hands the sizes back without storing them. KeepRowsOfPictures
 * does write to the table: it sets the heights that stretched pictures need when columns are given
 * a width.
 */
#include "KOVTableFit.h"
#include "KOVAnnFrameContent2DBagRep.h"
#include "KOVCheck.h"
#include "KOVDftTextToolbox.h"
#include "KOVDrwCellRep.h"
#include "KOVDrwComplexTextRep.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVIDrwTableModel.h"
#include "KOVIDrwText.h"
#include "KOVShownTable.h"
#include "KOVSteps.h"
#include "KOVTableAttributes.h"
#include "KOVTableCellTexts.h"
#include "KOVTableContents.h"

namespace {

/// The width of a text that may run on: on one line, or over several columns that of its widest word.
float GetFreeWidth(const KOVIDrwText_var& text, bool isOverColumns)
{
    KOVDrwFrameType frame = KOVFrameNone;
    const KOVDrwCpxText2DBagRep_var rep = KOVDftTextToolbox::BuildTextRep(text, frame, true);
    const KOV2DRep_var content = rep->GetContentRep();
    const auto* const letters = KOVSysDynamicCast<KOVDrwComplexTextRep>(content.GetObject());
    // Over several columns the text can wrap, so its widest word is the least it needs. Content
    // that isn't made of letters has no such word and takes the width of its whole box.
    return isOverColumns && letters ? letters->GetWidestWord() : rep->GetBoundingRect(false).GetWidth();
}

} // namespace

KOVTableFit::KOVTableFit(KOVBaseUnknown* table) : table_(table)
{
    const KOVIDrwTableModel_var model(table);
    const KOVShownTable shown(table);
    // The tests run from left to right, so the table, the model and the rep are known to exist
    // before they are called. The reads fill the members as they go.
    if (!table_ || !model || !shown.GetRep() || Failed(shown.GetRep()->GetRowDimensionsFromVisu(heights_)) ||
        Failed(shown.GetRep()->GetColumnDimensionsFromVisu(widths_)) || Failed(model->GetVersion(data_.version)) ||
        Failed(table_->GetSizes(data_.rowSizes, data_.columnSizes)) ||
        Failed(table_->GetCellsMergeLinks(data_.mergeLinks)))
        return;
    table_->GetMargins(data_.leftRightMargin, data_.topBottomMargin);
    data_.wrappingActivation = model->GetWrappingActivation();
    addedWidth_ = KOVReadAddedWidth(KOVISpecAttrAccess_var(table));

    const int nbRows = data_.rowSizes.Size(), nbColumns = data_.columnSizes.Size();
    const KOVListValKOVRep_var& children = shown.GetRep()->GetChildren();
    // The first child is no cell, so there must be more children than cells: a table of 2 by 3
    // needs at least 7. The sizes must match too, because later loops use one line number for both
    // the drawn and the stored lists.
    if (!KOVCheckTrue(heights_.Size() == nbRows && widths_.Size() == nbColumns && children.Size() > nbRows * nbColumns))
        return;
    cells_.Resize(nbRows * nbColumns);
    for (int index = 1; index <= cells_.Size(); ++index) {
        // Cell 1 is child 2, hence the shift by one.
        const auto* const drawn = KOVSysDynamicCast<KOVDrwCellRep>(children[index + 1].GetObject());
        const KOVRep_var child = drawn ? drawn->GetChildren().GetAt(1) : nullptr;
        const KOV2DBagRep_var content = KOVSysDynamicCast<KOV2DBagRep>(child.GetObject());
        const KOVDrwCpxText2DBagRep* const text = content ? KOVAsCellText(content) : nullptr;
        // A cell without a text rep keeps the state that Resize gave it.
        if (!text) continue;
        const KOV2DRep_var inFrame = text->GetContentRep();
        const KOV2DBoundingBox box = KOVGetContentBox(content);
        Cell& cell = cells_[index];
        const bool isPicture = KOVSysDynamicCast<KOVAnnFrameContent2DBagRep>(inFrame.GetObject());
        // The last row and column start as those of the cell itself; the loops below move them to
        // the end of its block.
        cell = {{true, box.GetWidth(), box.GetHeight(), isPicture},
                KOVSysDynamicCast<KOVDrwComplexTextRep>(inFrame.GetObject()) != nullptr,
                KOVGetOwnBox(inFrame).GetHeight(),
                content->GetIdentificator().GetId(),
                (index - 1) / nbColumns + 1,
                (index - 1) % nbColumns + 1};
        // The bound comes first: in the last column, the next index would already be the first
        // cell of the row below.
        for (int i = index; cell.lastColumn < nbColumns && data_.mergeLinks[i] & KOVMergeRight; ++i) ++cell.lastColumn;
        for (int i = index; cell.lastRow < nbRows && data_.mergeLinks[i] & KOVMergeBottom; i += nbColumns)
            ++cell.lastRow;
    }
}

template <class Visit> void KOVTableFit::ForEachCell(Visit&& visit) const
{
    const int nbColumns = data_.columnSizes.Size();
    // Cells are visited row by row, so what a visitor adds up is seen by the cells after it. The
    // place is counted from 1.
    for (int index = 1; index <= cells_.Size(); ++index)
        if (cells_[index].size.isShown)
            visit(KOVTableCell{(index - 1) / nbColumns + 1, (index - 1) % nbColumns + 1}, cells_[index]);
}

bool KOVTableFit::LiesInAutomaticColumn(KOVTableCell place, const Cell& cell, int firstFixed, int lastFixed) const
{
    const float margin = KOVGetWidthMargin(data_.version, data_.leftRightMargin);
    // Columns from firstFixed to lastFixed count as given whatever their stored size is, which
    // lets a caller ask about widths that it is about to set. With 0 and 0 no column is left out,
    // as they begin at 1.
    for (int column = place.column; column <= cell.lastColumn; ++column)
        if ((column < firstFixed || column > lastFixed) && KOVIsAutomaticColumn(data_.columnSizes[column], margin))
            return true;
    return false;
}

KOVRawCollint KOVTableFit::FindGrowingRows(const KOVRawColldouble& heights, int firstFixed, int lastFixed) const
{
    KOVRawCollint rows(heights.Size());
    ForEachCell([&](KOVTableCell place, const Cell& cell) {
        if (!cell.ownHeight || !LiesInAutomaticColumn(place, cell, firstFixed, lastFixed)) return;
        double room = -2 * data_.topBottomMargin;
        for (int row = place.row; row <= cell.lastRow; ++row) room += heights[row];
        // A picture that fills its room or has reached its own height holds its rows in place.
        // With a room of 10 and an own height of 30, one drawn 10 high is left alone, while one
        // drawn 6 high marks all rows of its block as growing.
        if (cell.size.height >= std::min<double>(room, cell.ownHeight) - GetDibTolerance(DibLength)) return;
        for (int row = place.row; row <= cell.lastRow; ++row) rows[row] = true;
    });
    return rows;
}

/// A text that begins before the lines that are fitted has its room in them too.
void KOVTableFit::GrowForBlocks(KOVDrwTableIndex kind, int first, int last,
                                const KOVListVal<KOVTableContentSize>& needed, KOVRawColldouble& sizes) const
{
    const bool isRow = kind == KOVIndexOfRow;
    const KOVRawColldouble& drawn = isRow ? heights_ : widths_;
    ForEachCell([&](KOVTableCell place, const Cell& cell) {
        const int begin = isRow ? place.row : place.column, end = isRow ? cell.lastRow : cell.lastColumn;
        // Blocks that begin within the fitted lines were already handled by KOVFitTableLines, and
        // those that end before them have no share in these lines.
        if (begin >= first || end < first || cell.size.isPicture) return;
        const KOVTableContentSize& size = needed[(place.row - 1) * widths_.Size() + place.column];
        double rest = isRow ? size.height + 2 * data_.topBottomMargin : size.width + 2 * data_.leftRightMargin;
        // Lines outside the range count as they are drawn, those inside as fitted so far. A block
        // over rows 1 to 3 that needs 30, with row 1 drawn at 10 and rows 2 and 3 fitted to 8 and
        // 5, lacks 7; row 3 then becomes 12.
        for (int line = begin; line <= end; ++line) rest -= line >= first && line <= last ? sizes[line] : drawn[line];
        if (rest > 0) sizes[std::min(end, last)] += rest;
    });
}

/// Those with something that begins in them, or else with a text over the whole row. Where a picture lies over it, that
/// stays as high as it is, and hidden rows keep their heights.
KOVRawCollint KOVTableFit::FindRowsToFit() const
{
    KOVRawCollint begun(heights_.Size()), underText(heights_.Size()), underPicture(heights_.Size());
    ForEachCell([&](KOVTableCell place, const Cell& cell) {
        begun[place.row] = true;
        for (int row = place.row + 1; row <= cell.lastRow; ++row) (cell.isText ? underText : underPicture)[row] = true;
    });
    for (int row = 1; row <= begun.Size(); ++row) {
        // The first cell stands for the row: if it isn't linked to the one above, nothing covers
        // the row from its start, and a text elsewhere in it is no reason to fit it.
        const bool isCovered = data_.mergeLinks[(row - 1) * widths_.Size() + 1] & KOVMergeTop;
        begun[row] = begun[row] || (isCovered && underText[row] && !underPicture[row]);
    }
    return begun;
}

KOVRawColldouble KOVTableFit::GetSizes(KOVDrwTableIndex kind, int first, int last) const
{
    const bool isRow = kind == KOVIndexOfRow;
    // A copy, because the sizes of the fitted lines are reset in it while data_ must keep the
    // stored ones for the steps after the fit.
    KOVDrwTableVisuData data = data_;
    KOVRawColldouble& free = isRow ? data.rowSizes : data.columnSizes;
    // Where texts carry their margins, KOVFitTableLines adds none to columns, so they are put into
    // the widths here.
    const float ownMargins = data.HasMarginsInTexts() ? 2 * data.leftRightMargin : 0;
    // Rows to fit are known beforehand; for columns the loop below finds them.
    KOVRawCollint isFitted = isRow ? FindRowsToFit() : KOVRawCollint(free.Size());
    KOVListVal<KOVTableContentSize> needed;
    for (const Cell& cell : cells_) needed.Append(cell.size);
    ForEachCell([&](KOVTableCell place, const Cell& cell) {
        if (isRow || cell.lastColumn < first || place.column > last) return;
        float& width = needed[(place.row - 1) * widths_.Size() + place.column].width;
        const KOVIDrwText_var text = cell.isText ? cell.text : nullptr;
        // The drawn width of a text may come from the present column, so its free width is
        // measured instead.
        if (text) width = GetFreeWidth(text, cell.lastColumn > place.column);
        // An empty text or a picture without width gives its column nothing to fit. A block marks
        // just the column in which it begins.
        if (text ? !KOVIsEmptyCell(text) : width > 0) isFitted[place.column] = true;
        width += ownMargins;
    });

    // A row without any height would take a whole block.
    const double leastHeight = data.version < KOVSince::MergedColumnsCount ? 0 : 1e-6,
                 leastWidth = 2 * KOVGetWidthMargin(data.version, data.leftRightMargin);
    // Every asked column is reset, but of the rows only those to fit. The tiny height differs from
    // 0, so KOVFitTableLines doesn't take the row for one without size and give it a whole block
    // or the height of the row before.
    for (int line = first; line <= last; ++line)
        if (!isRow || isFitted[line]) free[line] = isRow ? leastHeight : leastWidth;
    KOVRawColldouble sizes = KOVFitTableLines(data, needed, kind);
    GrowForBlocks(kind, first, last, needed, sizes);
    // Pictures grow with automatic rows, so these rows are found from the drawn heights and get
    // their stored size back below.
    KOVRawCollint growing = isRow ? FindGrowingRows(heights_, 0, 0) : KOVRawCollint(sizes.Size());
    ForEachCell([&](KOVTableCell place, const Cell& cell) {
        // A row whose block the next ones hold would take all of it when it is automatic.
        const double whole = cell.size.height + 2 * double(data_.topBottomMargin) - GetDibTolerance(DibLength);
        if (isRow && sizes[place.row] <= leastHeight && whole > heights_[place.row]) growing[place.row] = true;
    });
    for (int line = 1; line <= sizes.Size(); ++line) {
        // The added width is taken off again, as the sizes returned are those to be stored.
        if (!isRow) sizes[line] -= addedWidth_;
        if (growing[line]) sizes[line] = data_.rowSizes[line];
        const bool hasSize = line >= first && line <= last && (isRow || isFitted[line]);
        // A result of 0 means that the line gets no size: it lies outside the range, is a column
        // with nothing to fit, or was left at the least height.
        if (!hasSize || sizes[line] <= leastHeight) sizes[line] = 0;
    }
    return sizes;
}

void KOVTableFit::KeepRowsOfPictures(int firstColumn, int lastColumn) const
{
    KOVRawColldouble heights(heights_.Size());
    KOVRawCollint gives(heights_.Size());
    ForEachCell([&](KOVTableCell place, const Cell& cell) {
        if (!cell.ownHeight) return;
        if (place.row == cell.lastRow) { // texts beside it keep the row as high as they need
            // The largest need wins where several pictures share a row.
            heights[place.row] = std::max(heights[place.row], cell.size.height + 2 * double(data_.topBottomMargin));
            return;
        }
        // Rows that have no height yet take some from the first one, as the picture would grow with an automatic row.
        const double least = 2 * (data_.topBottomMargin + GetDibTolerance(DibLength));
        double first = heights_[place.row];
        for (int row = place.row + 1; row <= cell.lastRow; ++row) {
            const double height = std::max(heights_[row], least);
            // What the later rows gain is taken from the first, so the sum stays the same: with a
            // least height of 2, rows drawn at 40 and 0 become 38 and 2.
            first -= height - heights_[row];
            heights[row] = std::max(heights[row], height);
        }
        // Older tables have their pictures in the first row alone.
        if (first < heights_[place.row] && data_.version >= KOVSince::MergedColumnsCount) {
            gives[place.row] = true;
            // The first row must not give so much that it would itself count as having no height.
            first = std::max(first, least);
        }
        heights[place.row] = std::max(heights[place.row], first);
    });
    // Growing rows are judged by the new heights, with the columns about to be given a width left
    // out.
    const KOVRawCollint growing = FindGrowingRows(heights, firstColumn, lastColumn);
    KOVSteps steps;
    for (int row = 1; row <= heights.Size(); ++row) {
        const double more = heights[row] - data_.rowSizes[row];
        // Rows that no picture asked for still have 0 here and give a negative difference, so they
        // are skipped. A row that gave height away is also written when it becomes lower; others
        // are written just when they become higher.
        if (!growing[row] && (gives[row] ? std::abs(more) : more) > GetDibTolerance(DibLength))
            steps.Take([&] { table_->SetRowHeight(float(heights[row]), row, 1); });
    }
    steps.End();
}
