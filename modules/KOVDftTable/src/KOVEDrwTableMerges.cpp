// Merges, borders and text anchors of the cells of a table.
#include "KOVAnnotVersions.h"
#include "KOVCheck.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVEDrwTable.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVISpecObject.h"
#include "KOVKeysDrwTable.h"
#include "KOVSteps.h"
#include "KOVTableAttributes.h"
#include "KOVTableBorders.h"
#include "KOVTableWrapping.h"

namespace Keys = KOVKeySetDraftCatalog;

namespace {

/// Calls `visit(cell)` row by row.
template <class Visit> void ForEachCell(const KOVTableBlock& block, Visit&& visit)
{
    // Blocks count rows and columns from 1, so the offsets start at 0: a block of 2 by 2 at row 2,
    // column 3 visits 2,3 then 2,4 then 3,3 then 3,4.
    for (int row = 0; row < block.nbRows; ++row)
        for (int column = 0; column < block.nbColumns; ++column)
            visit(KOVTableCell{block.first.row + row, block.first.column + column});
}

// Words lie in stored order, which needn't be the displayed one. The cell is therefore turned into
// a stored index, its block is found there, and the result is turned back into displayed rows and
// columns.
KOVTableBlock FindBlock(const KOVISpecAttrAccess_var& table, const KOVTableGrid& grid, KOVTableCell cell)
{
    const KOVRawCollint& words = table->GetIntegerList(Keys::DrwTableCellAttributeList);
    return KOVGetDisplayedBlock(
        grid, KOVFindStoredBlock(words, grid.GetStoredCount(KOVIndexOfColumn), grid.GetStoredIndex(cell)));
}

} // namespace

/// The words of all cells; null, and reported, when there isn't one for each.
const KOVRawCollint* KOVEDrwTable::GetWords(const Access& access)
{
    const KOVRawCollint& words = access.attributes->GetIntegerList(Keys::DrwTableCellAttributeList);
    // The size is checked before any index is used, since callers go through the words by the
    // grid's indices.
    if (words.Size() == access.GetGrid().GetNbCells()) return &words;
    KOVCheckMessage("Corrupted model");
    return nullptr;
}

// Gives the cell whose text stands for a whole block, which is its master. A cell outside any
// block is its own answer.
KOVTableCell KOVEDrwTable::Access::FindShown(KOVTableCell displayed) const
{
    const KOVTableGrid grid = GetGrid();
    const KOVRawCollint& words = attributes->GetIntegerList(Keys::DrwTableCellAttributeList);
    // Without one word for each cell merges can't be known, so the cell is taken as it is. Unlike
    // GetWords this isn't reported.
    if (words.Size() != grid.GetNbCells()) return displayed;
    const int index = grid.GetStoredIndex(displayed);
    return grid.GetDisplayedCell(KOVFindStoredBlock(words, grid.GetStoredCount(KOVIndexOfColumn), index).master);
}

// --- merges

HRESULT KOVEDrwTable::MergeCells(int row, int column, int nbRows, int nbColumns)
{
    const Access access(this);
    if (!access) return E_UNEXPECTED;
    if (nbRows < 1 || nbColumns < 1) return E_INVALIDARG;
    // A single cell has nothing to merge and isn't checked against the grid; only the wrapping is
    // seen to.
    if (nbRows == 1 && nbColumns == 1) return EnsureWrapping(access);
    const KOVTableGrid grid = access.GetGrid();
    const KOVTableBlock block{{row, column}, nbRows, nbColumns};
    if (!grid.HasBlock(block)) return E_INVALIDARG;

    // The words from just before the merge are kept to be put back if the wrapping fails.
    KOVRawCollint before, words;
    // Prepares the new words without storing them, so it can run twice: first to refuse a bad
    // merge before anyone is told, then after BeginChange on the words as the listeners left them.
    // Words of the first run would undo their changes.
    const auto merge = [&] {
        const KOVRawCollint* const present = GetWords(access);
        if (!present) return false;
        words = before = *present;
        bool isFree = true;
        ForEachCell(block, [&](KOVTableCell cell) {
            int& word = words[grid.GetStoredIndex(cell)];
            // One cell that already belongs to a block refuses the whole merge; blocks are neither
            // joined nor enlarged.
            isFree = isFree && KOVTableCellWord(word).GetLinks() == KOVMergeNone;
            // Links name the sides on which a cell meets another of its block, counted from 1
            // within it. In a block of 2 by 2 the first cell is linked to the right and downwards,
            // the last one to the left and upwards.
            const int links = KOVGetMergeLinks(cell.row - row + 1, cell.column - column + 1, nbRows, nbColumns);
            // Links are worked out as displayed but kept as stored, hence the conversion. Only the
            // first displayed cell becomes the master.
            word = KOVTableCellWord(word).WithMerge(grid.GetStoredSides(links), cell == block.first);
        });
        if (!isFree) KOVCheckMessage("Already merged cell");
        return isFree;
    };
    // Whoever hears of the change may format cells.
    if (!merge() || Failed(BeginChange(access)) || !merge()) return E_UNEXPECTED;
    KOVListVal<KOVIDrwText_var> hidden; // which tell others, who may change the table
    ForEachCell(block, [&](KOVTableCell cell) {
        // All cells but the first are gathered now, since their positions may mean other cells
        // once listeners have acted.
        if (cell != block.first) hidden.Append(access.GetCell(cell));
    });
    access.attributes->SetIntegerList(Keys::DrwTableCellAttributeList, words);
    HRESULT result = S_OK;
    KOVSteps steps;
    // Only the first cell is wrapped, as the others no longer show a text.
    steps.Take([&] { result = KOVWrapTableTexts(this, {block.first, 1, 1}); });
    if (Failed(result)) {
        // The texts of the other cells are still whole here, because they are emptied only after
        // the wrapping has succeeded. Putting back the words is thus enough.
        access.attributes->SetIntegerList(Keys::DrwTableCellAttributeList, before);
        return E_UNEXPECTED;
    }
    for (const KOVIDrwText_var& text : hidden)
        steps.Take([&] {
            if (KOVCheckHandle(text) && !text.IsNull()) text->SetStringAt("", 0, 1);
        });
    steps.End();
    return S_OK;
}

// Takes any cell of the block, not just its first. Texts emptied by MergeCells aren't brought
// back.
HRESULT KOVEDrwTable::UnmergeCells(int row, int column)
{
    const Access access(this);
    if (!access) return E_UNEXPECTED;
    const KOVTableGrid grid = access.GetGrid();
    if (!grid.Has({row, column})) return E_INVALIDARG;
    const KOVRawCollint* const present = Succeeded(EnsureWrapping(access)) ? GetWords(access) : nullptr;
    if (!present) return E_UNEXPECTED;
    // A cell that isn't merged is a success that no listener hears of.
    if (!KOVTableCellWord((*present)[grid.GetStoredIndex({row, column})]).IsMerged()) return S_OK;
    if (!KOVAnnounceTableChange(access.attributes)) return E_UNEXPECTED;

    // Read again after the announcement, for listeners may have changed the words; the block is
    // looked up afresh for the same reason, and before the links that define it are cleared.
    KOVRawCollint words = access.attributes->GetIntegerList(Keys::DrwTableCellAttributeList);
    const KOVTableBlock block = FindBlock(access.attributes, grid, {row, column});
    ForEachCell(block, [&](KOVTableCell cell) {
        int& word = words[grid.GetStoredIndex(cell)];
        word = KOVTableCellWord(word).WithMerge(KOVMergeNone, false);
    });
    access.attributes->SetIntegerList(Keys::DrwTableCellAttributeList, words);
    // The whole former block is wrapped, since each of its cells shows a text of its own again.
    return KOVWrapTableTexts(this, block);
}

HRESULT KOVEDrwTable::GetMergeInfos(int row, int column, int& firstRow, int& firstColumn, int& nbRows, int& nbColumns,
                                    int& masterRow, int& masterColumn)
{
    const KOVTableCell cell{row, column};
    // These values stand whenever no block is found, also after an error: the cell itself, with 0
    // rows and columns.
    firstRow = masterRow = row;
    firstColumn = masterColumn = column;
    nbRows = nbColumns = 0;
    const Access access(this);
    if (!access) return E_UNEXPECTED;
    const KOVTableGrid grid = access.GetGrid();
    if (!grid.Has(cell)) return E_INVALIDARG;
    const KOVRawCollint* const words = GetWords(access);
    if (!words) return E_UNEXPECTED;
    const KOVStoredBlock stored =
        KOVFindStoredBlock(*words, grid.GetStoredCount(KOVIndexOfColumn), grid.GetStoredIndex(cell));
    // S_FALSE still passes as a success, so callers must compare the result or the counts to learn
    // that the cell isn't merged.
    if (stored.nbRows == 0) return S_FALSE;

    const KOVTableBlock block = KOVGetDisplayedBlock(grid, stored);
    // The master is reported apart from the first cell, because it is fixed in stored order and
    // needn't be the first one displayed.
    const KOVTableCell master = grid.GetDisplayedCell(stored.master);
    firstRow = block.first.row;
    firstColumn = block.first.column;
    nbRows = block.nbRows;
    nbColumns = block.nbColumns;
    masterRow = master.row;
    masterColumn = master.column;
    return S_OK;
}

HRESULT KOVEDrwTable::GetCellsMergeLinks(KOVRawCollint& links)
{
    const Access access(this);
    if (!access) return E_UNEXPECTED;
    const KOVTableGrid grid = access.GetGrid();
    links = KOVRawCollint(grid.GetNbCells());
    const KOVRawCollint* const words = GetWords(access);
    if (!words) return E_FAIL;
    auto getLinks = [&](KOVTableCell cell) -> int& {
        // Displayed cells are numbered from 1, row by row: with 3 columns, row 2 and column 1 give
        // (2 - 1) * 3 + 1 = 4.
        return links[(cell.row - 1) * grid.GetNbColumns() + cell.column];
    };
    ForEachCell({{1, 1}, grid.GetNbRows(), grid.GetNbColumns()}, [&](KOVTableCell cell) {
        const int index = grid.GetStoredIndex(cell);
        // The first cell met of a block fills in all the others, so later ones already have links
        // and the block isn't searched for again.
        if (getLinks(cell) || KOVTableCellWord((*words)[index]).GetLinks() == KOVMergeNone) return;
        const KOVTableBlock block =
            KOVGetDisplayedBlock(grid, KOVFindStoredBlock(*words, grid.GetStoredCount(KOVIndexOfColumn), index));
        ForEachCell(block, [&](KOVTableCell each) {
            // Computed from the place in the displayed block, so the result needs no conversion of
            // sides.
            getLinks(each) = KOVGetMergeLinks(each.row - block.first.row + 1, each.column - block.first.column + 1,
                                              block.nbRows, block.nbColumns);
        });
    });
    return S_OK;
}

// --- borders and anchors

/// Reads a value of each cell, as displayed.
template <class Read> HRESULT KOVEDrwTable::ReadCells(KOVRawCollint& values, Read&& read)
{
    // Emptied before anything can fail, so callers never keep values of an earlier read.
    values.RemoveAll();
    const Access access(this);
    if (!access) return E_UNEXPECTED;
    const KOVTableGrid grid = access.GetGrid();
    const KOVRawCollint* const words = GetWords(access);
    if (!words) return E_FAIL;
    values.Reserve(words->Size());
    // Values come out in displayed order although words are looked up in stored order; with 4
    // columns, row 2 and column 3 give the 7th value.
    ForEachCell({{1, 1}, grid.GetNbRows(), grid.GetNbColumns()},
                [&](KOVTableCell cell) { values.Append(read(grid, (*words)[grid.GetStoredIndex(cell)])); });
    return S_OK;
}

HRESULT KOVEDrwTable::GetCellsBorders(KOVRawCollint& borders)
{
    // Borders are kept for the stored sides and have to be turned the way the table is displayed.
    return ReadCells(borders, [](const KOVTableGrid& grid, KOVTableCellWord word) {
        return grid.GetDisplayedSides(word.GetBorders());
    });
}

HRESULT KOVEDrwTable::GetCellsTextAnchor(KOVRawCollint& anchors)
{
    return ReadCells(anchors, [](const KOVTableGrid&, KOVTableCellWord word) { return word.GetAnchor(); });
}

namespace {

/// What the borders of a cell are drawn around: the whole block that begins with it, or the cell alone. So the other
/// cells of a block can still have pieces of their own.
struct Frame {
    Frame(const KOVRawCollint& words, const KOVTableGrid& grid, KOVTableCell cell) : block{cell, 1, 1}, master(cell)
    {
        if (words.Size() != grid.GetNbCells()) return; // which cells they mean isn't known
        const KOVStoredBlock stored =
            KOVFindStoredBlock(words, grid.GetStoredCount(KOVIndexOfColumn), grid.GetStoredIndex(cell));
        const KOVTableBlock merged = KOVGetDisplayedBlock(grid, stored);
        // With a block of 2 by 2 at row 2, column 3, the frame of that cell is the whole block,
        // while that of row 2, column 4 is just this cell, with itself as master.
        if (merged.first != cell) return;
        block = merged;
        master = grid.GetDisplayedCell(stored.master);
    }

    KOVTableBlock block;
    KOVTableCell master;
};

} // namespace

HRESULT KOVEDrwTable::GetCellBorders(int row, int column, int& borders)
{
    const Access access(this);
    if (!access) return E_UNEXPECTED;
    const KOVTableGrid grid = access.GetGrid();
    if (!grid.Has({row, column})) return E_INVALIDARG;
    const KOVRawCollint& words = access.attributes->GetIntegerList(Keys::DrwTableCellAttributeList);
    if (!KOVCheckTrue(grid.GetStoredIndex({row, column}) <= words.Size())) return E_UNEXPECTED;
    const KOVStoredBorders cells(access.attributes);
    const Frame frame(words, grid, {row, column});
    // Starts with all sides, and each cell takes away those it lacks.
    borders = KOVBorderSides;
    const KOVTableBlock& block = frame.block;
    ForEachCell(block, [&](KOVTableCell cell) {
        // Inner sides are counted as present, so only the rim decides. In a block of two cells
        // side by side, a right cell without a top line removes the top for the whole block, but
        // its missing left line changes nothing.
        const int inner = KOVGetMergeLinks(cell.row - row + 1, cell.column - column + 1, block.nbRows, block.nbColumns);
        borders &= cells.GetBorders(cell) | inner; // sides and links are the same bits
    });
    // Diagonals aren't combined over the block; one found in the first cell or in the master is
    // enough.
    borders |= (cells.GetBorders({row, column}) | cells.GetBorders(frame.master)) & ~KOVBorderSides;
    return S_OK;
}

HRESULT KOVEDrwTable::SetCellBorders(int row, int column, int borders)
{
    constexpr int All = KOVBorderSides | KOVBorderFallingDiagonal | KOVBorderRisingDiagonal;
    // Unknown bits are refused before anything is read or changed.
    if (borders & ~All) return E_NOTIMPL;
    const Access access(this);
    if (!access) return E_UNEXPECTED;
    const KOVTableGrid grid = access.GetGrid();
    if (!grid.Has({row, column})) return E_INVALIDARG;
    if (!access.attributes->HasValue(Keys::DrwTableCellAttributeList)) return S_OK;
    const KOVRawCollint* const words = GetWords(access);
    if (!words) return E_UNEXPECTED;

    const Frame frame(*words, grid, {row, column});
    const KOVTableBlock& block = frame.block;
    const KOVStoredBorders cells(access.attributes);
    KOVTableBorders<KOVStoredBorders> ofRows(cells, KOVIndexOfRow), ofColumns(cells, KOVIndexOfColumn);
    int version = 0;
    access.model->GetVersion(version);
    ForEachCell(block, [&](KOVTableCell cell) {
        // The lines within a block wait for it to be unmerged. Sides and links are the same bits.
        const int outer =
            ~KOVGetMergeLinks(cell.row - row + 1, cell.column - column + 1, block.nbRows, block.nbColumns);
        // Each side is that of a neighbour too, who may have it alone.
        if (outer & KOVBorderTop) ofRows.Set(cell.row - 1, cell.column, borders & KOVBorderTop);
        if (outer & KOVBorderBottom) ofRows.Set(cell.row, cell.column, borders & KOVBorderBottom);
        if (outer & KOVBorderLeft) ofColumns.Set(cell.column - 1, cell.row, borders & KOVBorderLeft);
        if (outer & KOVBorderRight) ofColumns.Set(cell.column, cell.row, borders & KOVBorderRight);
        // Before this version the master carried the sides of its whole block, so it gets the
        // requested ones; otherwise each cell keeps just its own.
        const bool isMaster = cell == frame.master, drawsBlock = isMaster && version < KOVSince::TableBlocks;
        // Read only after the calls of Set above, so that the sides they have just changed are
        // kept when the cell is written.
        const int sides = (drawsBlock ? borders : cells.GetBorders(cell)) & KOVBorderSides;
        // Diagonals go to the master alone and are cleared in the other cells of the frame, so
        // that the block has one set of them.
        cells.SetBorders(cell, sides | (isMaster ? borders & ~KOVBorderSides : 0));
    });
    return S_OK;
}

HRESULT KOVEDrwTable::GetCellTextAnchor(int row, int column, int& anchor)
{
    const Access access(this);
    if (!access) return E_UNEXPECTED;
    const KOVTableGrid grid = access.GetGrid();
    if (!grid.Has({row, column})) return E_INVALIDARG;
    const KOVRawCollint& words = access.attributes->GetIntegerList(Keys::DrwTableCellAttributeList);
    // A table without words has the anchor 1 in each cell.
    if (words.IsEmpty()) return anchor = 1, S_OK;
    // Inside a block the master's anchor is reported, since it is the master's text that is shown.
    const int index = grid.GetStoredIndex(access.FindShown({row, column}));
    if (!KOVCheckTrue(index <= words.Size())) return E_UNEXPECTED;
    const int stored = KOVTableCellWord(words[index]).GetAnchor();
    // A stored value that is no anchor leaves the caller's variable as it was.
    if (KOVIsAnchor(stored)) anchor = stored;
    return S_OK;
}

/// All cells of a block are given it, so that they have it as well once they are no more merged, or copied.
HRESULT KOVEDrwTable::SetCellTextAnchor(int row, int column, int anchor)
{
    const Access access(this);
    if (!access) return E_UNEXPECTED;
    const KOVTableGrid grid = access.GetGrid();
    if (!KOVIsAnchor(anchor) || !grid.Has({row, column})) return E_INVALIDARG;
    // Checked before listeners are told: the shown cell must have a text whose justification can
    // be set.
    if (!KOVCheckHandle(KOVIDrwTextProperties_var(access.GetCell(access.FindShown({row, column})))))
        return E_UNEXPECTED;
    if (!GetWords(access)) return E_UNEXPECTED;
    const KOVISpecAttrKey* const key = Keys::DrwTableCellAttributeList;
    const auto getWord = [&](KOVTableCell cell) -> KOVTableCellWord {
        return access.attributes->GetInteger(key, grid.GetStoredIndex(cell));
    };
    bool isSame = true; // of which nobody hears
    // Every cell of the block has to agree, not just the shown one, or the change is announced.
    ForEachCell(FindBlock(access.attributes, grid, {row, column}),
                [&](KOVTableCell cell) { isSame = isSame && getWord(cell).GetAnchor() == anchor; });
    if (Failed(isSame ? EnsureWrapping(access) : BeginChange(access))) return E_UNEXPECTED;
    KOVListVal<KOVIDrwTextProperties_var> texts; // which tell others, who may change the table
    // Anchors come in groups of three that share a justification: 1 to 3 give 1, 4 to 6 give 2,
    // and 7 gives (7 - 1) / 3 + 1 = 3.
    const auto justification = KOVDrwJustification((anchor - 1) / 3 + 1);
    HRESULT result = S_OK;
    KOVSteps steps;
    // The block is looked up again, because listeners may have merged or unmerged cells since the
    // comparison.
    ForEachCell(FindBlock(access.attributes, grid, {row, column}), [&](KOVTableCell cell) {
        texts.Append(access.GetCell(cell));
        steps.Take([&] { // each word alone: there may be many
            access.attributes->SetInteger(key, getWord(cell).WithAnchor(anchor), grid.GetStoredIndex(cell));
        });
    });
    // Justifications follow once all anchors are stored, so whoever hears of a text finds the
    // block complete. A text that refuses turns the result into an error, but the remaining ones
    // are still set.
    for (const KOVIDrwTextProperties_var& text : texts)
        steps.Take([&] {
            if (!text.IsNull() && !KOVCheckSuccess(text->SetJustification(justification))) result = E_UNEXPECTED;
        });
    steps.End();
    return result;
}
