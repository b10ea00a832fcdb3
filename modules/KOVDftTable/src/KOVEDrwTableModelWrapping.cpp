// How wide the texts of a table may run.
#include "KOVAnnAttributes.h"
#include "KOVAnnotVersions.h"
#include "KOVDftTextToolbox.h"
#include "KOVDibTolerances.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVEDrwTableModel.h"
#include "KOVIAnnFrameContentManager.h"
#include "KOVIDrwText.h"
#include "KOVKeysDrwTable.h"
#include "KOVSteps.h"
#include "KOVTableAttributes.h"
#include "KOVTableCells.h"
#include "KOVTableCellTexts.h"
#include "KOVTableContents.h"
#include "KOVTableMembers.h"
#include "KOVTableWrapping.h"
#include <cmath>
#include <map>

namespace Keys = KOVKeySetDraftCatalog;

namespace {

// Wraps the texts of table cells to the widths of their columns and measures how wide a column
// must be for its content. The free functions and model methods below build a short-lived Wrapping
// and ask it by displayed row and column; it converts these to stored indices through the grid.
// Grid, margin, merge list, version and activation are read once at construction, while sizes and
// texts are read at each question, so an instance must not outlive a change of the table's layout.
// New widths are worked out against the stored ones, and texts are wrapped to widths that are
// already stored.
bool HasPicture(const KOVIAnnFrameContentManager_var& text)
{
    return text && text->GetFrameContentState() != KOVFrameContentNone;
}

/// The texts of a table as they stand now, with a margin on both sides.
class Wrapping {
public:
    // The attributes must be a valid handle, because the initializers use them before the body
    // runs. The margin is the caller's choice and needn't be the one the table stores:
    // ComputeContentWidth passes 0, and WrapCells passes its own argument.
    Wrapping(KOVBaseUnknown* table, const KOVISpecAttrAccess_var& attributes, float margin)
        : table_(table), attributes_(attributes), grid_(KOVReadTableGrid(attributes)), margin_(margin),
          words_(attributes->GetIntegerList(Keys::DrwTableCellAttributeList))
    {
        const KOVIDrwTableModel_var model(table);
        model->GetVersion(version_);
        activation_ = model->GetWrappingActivation();
    }

    const KOVTableGrid& GetGrid() const { return grid_; }
    // Depends on the version and on this object's margin as well as on the width, so the same
    // width may be judged differently by two instances.
    bool IsAutomatic(double width) const { return KOVIsAutomaticColumn(width, KOVGetWidthMargin(version_, margin_)); }
    double GetWidth(int column) const { return GetSize(KOVIndexOfColumn, column); }
    // Looks at the cell's own text, not at that of the block's master, so a covered cell can count
    // as empty although its block shows something.
    bool IsEmpty(KOVTableCell cell) const { return KOVIsEmptyCell(GetText(grid_.GetStoredIndex(cell))); }

    /// Of the first rows, as far as they are shown.
    double MeasureColumn(int nbRows, int column, bool skipMerged) const;
    /// What the columns of a block will lack for its picture when they get these widths, so that it is no smaller than
    /// now; 0 where one of them fits its content, and for texts.
    double GetLackForPicture(const KOVTableBlock& block, const KOVRawColldouble& widths) const;
    /// Whether a picture in this column alone would grow with it; one that fills its row doesn't.
    bool HasGrowingPicture(int column) const;
    KOVTableBlock GetBlock(KOVTableCell cell) const { return KOVGetDisplayedBlock(grid_, FindBlock(cell)); }
    /// Wraps a text to a width with margins; with `mergeAware` that of a merged cell to the width of its block.
    HRESULT Wrap(KOVTableCell cell, double width, bool mergeAware) const;

private:
    // The line is a displayed one and is converted here. A size that isn't stored reads as 0
    // instead of being reported, unlike in KOVEDrwTable::GetSize.
    double GetSize(KOVDrwTableIndex kind, int line) const
    {
        return KOVReadStoredSize(attributes_, kind, grid_.Convert(kind, line)).value_or(0);
    }
    KOVStoredBlock FindBlock(KOVTableCell cell) const;
    KOVISpecObject_var GetText(int index) const { return attributes_->GetSpecObject(Keys::DrwTableCellList, index); }
    double MeasureContent(KOVTableCell cell, const KOVIDrwText_var& text) const;
    double GetRoomBetweenRows(KOVTableCell cell) const;
    double GetTakenMargin(const KOVIDrwText_var& text, double width) const;

    KOVBaseUnknown* const table_;
    const KOVISpecAttrAccess_var attributes_;
    const KOVTableGrid grid_;
    // For one side, so that content loses twice this value.
    const float margin_;
    const KOVRawCollint words_; ///< who hears that a text changes may delete the table
    int version_ = 0, activation_ = 0;
};

// The result is in stored terms. Its rows and columns must go through KOVGetDisplayedBlock, as in
// GetBlock, or be swapped for a transposed table, as in MeasureColumn, before they are compared
// with displayed ones.
KOVStoredBlock Wrapping::FindBlock(KOVTableCell cell) const
{
    const int index = grid_.GetStoredIndex(cell);
    if (words_.Size() != grid_.GetNbCells()) return {index, 0, 0, index}; // which cells they mean isn't known
    // The list is laid out by stored columns, so the displayed count would find the wrong block in
    // a transposed table.
    return KOVFindStoredBlock(words_, grid_.GetStoredCount(KOVIndexOfColumn), index);
}

/// What rows with given heights leave for the content of a cell; 0 where one of them fits it.
double Wrapping::GetRoomBetweenRows(KOVTableCell cell) const
{
    const KOVTableBlock block = GetBlock(cell);
    // The height needs the margin above and below; margin_ holds the one at the sides.
    const float margin = KOVReadTableMargins(attributes_).topBottom;
    // The margins are taken off once for the whole block, not for each row: two rows of 10 with a
    // margin of 1 leave 18.
    double room = -2 * margin;
    for (int row = block.first.row; row < block.first.row + block.nbRows; ++row) {
        const double height = GetSize(KOVIndexOfRow, row);
        // A row that fits its content sets no limit, so the heights of the other rows no longer
        // matter. Callers treat 0 as no limit, not as no space.
        if (KOVIsAutomaticColumn(height, margin)) return 0;
        room += height;
    }
    return room;
}

/// Texts run on one line. Pictures have their own size, but for those that fill their cells in lower rows.
double Wrapping::MeasureContent(KOVTableCell cell, const KOVIDrwText_var& text) const
{
    if (KOVIsEmptyCell(text)) return 0;
    KOVDrwFrameType frame = KOVFrameNone;
    const KOVDrwCpxText2DBagRep_var rep = KOVDftTextToolbox::BuildTextRep(text, frame, true);
    const float width = rep->GetBoundingRect(false).GetWidth(),
                ownHeight = KOVGetOwnBox(rep->GetContentRep()).GetHeight();
    // Without a height of its own the content isn't scaled and the rows needn't be read. This also
    // keeps the division below from a zero divisor.
    const double room = ownHeight > 0 ? GetRoomBetweenRows(cell) : 0;
    // Content is shrunk in proportion to the height but not enlarged: 40 wide and 20 high gives 20
    // in a room of 10, and still 40 in a room of 30.
    return room > 0 ? width * std::min(room / ownHeight, 1.0) : width;
}

double Wrapping::MeasureColumn(int nbRows, int column, bool skipMerged) const
{
    double widest = 0;
    // Counts above the number of rows are cut to it; with 0 or less nothing is measured and the
    // result is 0.
    for (int row = 1; row <= std::min(nbRows, grid_.GetNbRows()); ++row) {
        if (KOVIsRowHidden(table_, row)) continue;
        const KOVStoredBlock block = FindBlock({row, column});
        // The block's counts are stored ones, so in a transposed table its rows are the displayed
        // columns. A block merged only downwards still counts, as it needs its width from this
        // column alone.
        if (skipMerged && (grid_.IsTransposed() ? block.nbRows : block.nbColumns) > 1) continue;
        const int index = grid_.GetStoredIndex({row, column});
        const KOVIDrwText_var text = GetText(index);
        // Without `skipMerged` a covered text is still measured, but a covered picture isn't.
        if (block.master != index && (skipMerged || HasPicture(text))) continue; // nothing shows it
        if (KOVCheckHandle(text)) widest = std::max(widest, MeasureContent({row, column}, text));
    }
    return widest;
}

double Wrapping::GetLackForPicture(const KOVTableBlock& block, const KOVRawColldouble& widths) const
{
    // The picture belongs to the master of the block, which needn't be its first displayed cell.
    const KOVISpecObject_var text = GetText(FindBlock(block.first).master);
    if (version_ < KOVSince::MergedColumnsCount || !HasPicture(text) || KOVIsRowHidden(table_, block.first.row))
        return 0;
    double before = 0, after = 0;
    bool wasAutomatic = false;
    for (int column = block.first.column; column < block.first.column + block.nbColumns; ++column) {
        // The new widths are in stored order while the block counts displayed columns, hence the
        // conversion here but not for GetWidth, which converts by itself.
        const double width = widths[grid_.Convert(KOVIndexOfColumn, column)];
        if (IsAutomatic(width)) return 0;
        wasAutomatic = wasAutomatic || IsAutomatic(GetWidth(column));
        // Reads the width still stored in the table, so the new widths must not be written before
        // this runs; otherwise before and after would be equal.
        before += GetWidth(column);
        after += width;
    }
    const double own = MeasureContent(block.first, text) + 2 * margin_;
    // A picture that needs 50 with margins, in a block going from 40 to 30, lacks 10, since it was
    // already limited to 40. Had one of the columns been automatic, it would lack the full 20. A
    // block that is wide enough gives 0, not a negative value.
    return std::max((wasAutomatic ? own : std::min(own, before)) - after, 0.0);
}

bool Wrapping::HasGrowingPicture(int column) const
{
    for (int row = 1; row <= grid_.GetNbRows(); ++row) {
        const KOVTableBlock block = GetBlock({row, column});
        const KOVISpecObject_var text = GetText(FindBlock(block.first).master);
        // Takes a block at its first displayed cell only, so that one merged over several rows is
        // judged once, and leaves out blocks that share their width with other columns.
        if (block.first != KOVTableCell{row, column} || block.nbColumns > 1 || !HasPicture(text)) continue;
        KOVDrwFrameType frame = KOVFrameNone;
        const KOVDrwCpxText2DBagRep_var rep = KOVDftTextToolbox::BuildTextRep(text, frame, true);
        const double ownHeight = KOVGetOwnBox(rep->GetContentRep()).GetHeight(), room = GetRoomBetweenRows(block.first);
        // A height that isn't fixed, or one with space to spare beyond the tolerance, lets the
        // picture grow: 20 high in a room of 30 grows, in a room of 15 it doesn't.
        const bool grows = ownHeight > 0 && (room <= 0 || room > ownHeight + GetDibTolerance(DibLength));
        if (grows && !KOVIsRowHidden(table_, row)) return true;
    }
    return false;
}

/// What a text leaves free of a width; old tables took no margin off.
double Wrapping::GetTakenMargin(const KOVIDrwText_var& text, double width) const
{
    if (version_ >= KOVSince::CellsCountMargins) return 2 * margin_;
    double present = 0;
    // In the versions between the two limits the margin counts only with activation 1; otherwise
    // the text gets the full width.
    if (version_ < KOVSince::ColumnsCountMargins || activation_ != 1) return 0;
    text->GetWrappingWidth(present);
    // The present wrapping shows whether the margin was taken off before, and that is kept. With a
    // margin of 2 and a column of 50, a text wrapped at 44 gets 46, while one wrapped at 50 stays
    // at 50.
    return width - present > GetDibTolerance(DibLength) ? 2 * margin_ : 0;
}

// Takes a displayed cell and the width of its column, margins included. A cell without a text
// gives S_FALSE and changes nothing.
HRESULT Wrapping::Wrap(KOVTableCell cell, double width, bool mergeAware) const
{
    int index = grid_.GetStoredIndex(cell);
    bool hasWidth = !IsAutomatic(width);
    if (const KOVStoredBlock block = FindBlock(cell); mergeAware && block.nbRows * block.nbColumns > 1) {
        // Each cell of a block leads to the same text, so wrapping the whole block repeats the
        // same result instead of touching covered texts.
        index = block.master;
        const KOVTableBlock shown = KOVGetDisplayedBlock(grid_, block);
        const int from = shown.first.column, to = from + shown.nbColumns - 1;
        // A block over several columns ignores the width passed in and adds up the stored ones; a
        // block in one column keeps the width passed in.
        if (from < to) width = 0, hasWidth = true;
        for (int column = from; column <= to && from < to; ++column) {
            // One automatic column leaves the whole text unwrapped. Otherwise columns of 30 and 20
            // give 50, from which a margin of 2 on both sides leaves 46.
            hasWidth = hasWidth && !IsAutomatic(GetWidth(column));
            width += GetWidth(column);
        }
    }
    const KOVIDrwText_var text = GetText(index);
    if (!KOVCheckHandle(text)) return S_FALSE;
    return KOVDftTextToolbox::SetWrappingWidth(text, hasWidth ? KOVWrapped : KOVNotWrapped,
                                               width - GetTakenMargin(text, width));
}

} // namespace

HRESULT KOVWrapTableTexts(KOVBaseUnknown* table, const KOVTableBlock& cells, bool mergeAware)
{
    const KOVISpecAttrAccess_var attributes(table);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    const Wrapping wrapping(table, attributes, KOVReadTableMargins(attributes).leftRight);
    // A block that reaches out of the grid is refused before the first text changes.
    if (!wrapping.GetGrid().HasBlock(cells)) return E_INVALIDARG;
    HRESULT result = S_OK;
    KOVSteps steps;
    for (int c = cells.first.column; c < cells.first.column + cells.nbColumns; ++c) {
        const double width = wrapping.GetWidth(c);
        // The handle is tested again before each cell because changing a text may lead to the
        // table being deleted, and then no further cell may be wrapped.
        for (int r = cells.first.row; r < cells.first.row + cells.nbRows && !attributes.IsNull(); ++r)
            steps.Take([&] {
                // A failure is remembered but the remaining cells are still wrapped, so
                // E_UNEXPECTED doesn't mean that nothing changed.
                if (!KOVCheckSuccess(wrapping.Wrap({r, c}, width, mergeAware))) result = E_UNEXPECTED;
            });
    }
    steps.End();
    return result;
}

// Changes the widths in place, in stored order, and only for columns from the first to the last
// one given. Call it before storing them, since the lack is measured against the stored widths.
void KOVWidenForPictures(KOVBaseUnknown* table, int firstColumn, int lastColumn, KOVRawColldouble& widths)
{
    const KOVISpecAttrAccess_var attributes(table);
    const Wrapping wrapping(table, attributes, KOVReadTableMargins(attributes).leftRight);
    const KOVTableGrid& grid = wrapping.GetGrid();
    // An answer takes a walk over all rows, and nothing here alters what it depends on, so it is
    // kept for each column.
    std::map<int, bool> known;
    auto hasGrowingPicture = [&](int column) { // asked for each logo
        if (!known.contains(column)) known[column] = wrapping.HasGrowingPicture(column);
        return known[column];
    };
    // From the right, as blocks widen their first columns: none widens one that has what it needs.
    for (int column = lastColumn; column >= 1; --column)
        for (int row = 1; row <= grid.GetNbRows(); ++row) {
            const KOVTableBlock block = wrapping.GetBlock({row, column});
            // Blocks may begin left of the range or end right of it, which is why the outer loop
            // runs down to 1 and the end is cut here.
            const int end = std::min(column + block.nbColumns, lastColumn + 1);
            if (block.first != KOVTableCell{row, column} || block.nbColumns == 1 || end <= firstColumn) continue;
            const double lack = wrapping.GetLackForPicture(block, widths);
            // Looks for the first column in the range whose own picture wouldn't grow along. For a
            // block over columns 2 to 4 and a range from 3 to 5 it tries 3, then 4; if both would
            // grow, the block isn't widened.
            int growing = std::max(column, firstColumn);
            while (lack > 0 && growing < end && hasGrowingPicture(growing)) ++growing;
            if (lack > 0 && growing < end) widths[grid.Convert(KOVIndexOfColumn, growing)] += lack;
        }
}

HRESULT KOVWrapTableTexts(KOVBaseUnknown* table)
{
    const KOVIDrwTableModel_var model(table);
    if (!KOVCheckHandle(model)) return E_UNEXPECTED;
    const KOVTableGrid grid = KOVReadTableGrid(KOVISpecAttrAccess_var(table));
    const HRESULT result = KOVWrapTableTexts(table, {{1, 1}, grid.GetNbRows(), grid.GetNbColumns()});
    // Activation follows only when the texts were wrapped, and a value other than 0 is left as it
    // is, because GetTakenMargin tells 1 from others.
    return Succeeded(result) && !model->GetWrappingActivation() ? model->SetWrappingActivation() : result;
}

/// Automatic columns stay so, but what is typed into a text later has no more room than the widest one today.
HRESULT KOVEDrwTableModel::ActivateWrapping()
{
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    const double margin = KOVReadTableMargins(attributes).leftRight;
    const Wrapping wrapping(this, attributes, margin);
    const KOVTableGrid& grid = wrapping.GetGrid();
    for (int column = 1; column <= grid.GetNbColumns(); ++column) {
        double width = wrapping.GetWidth(column);
        // The widest text on one line plus both margins: 30 with a margin of 2 gives 34. Blocks
        // over several columns are left out, as their width isn't this column's alone.
        if (wrapping.IsAutomatic(width)) width = wrapping.MeasureColumn(grid.GetNbRows(), column, true) + 2 * margin;
        for (int row = 1; row <= grid.GetNbRows(); ++row) {
            // The stored width is asked again because `width` may hold the measured one by now.
            // Empty cells of automatic columns are thus not held to the widest text.
            const bool isFree = wrapping.IsAutomatic(wrapping.GetWidth(column)) && wrapping.IsEmpty({row, column});
            if (!KOVCheckSuccess(wrapping.Wrap({row, column}, isFree ? 0 : width, true))) return E_UNEXPECTED;
        }
    }
    return SetWrappingActivation();
}

// Row 0 stands for the first `nbRows` rows, and any other value for that row alone. `nbColumns` is
// checked but doesn't widen the range: one column is wrapped. Width and margin come from the
// caller, not from the table.
HRESULT KOVEDrwTableModel::WrapCells(int nbRows, int row, int nbColumns, int column, float width, float margin,
                                     bool mergeAware)
{
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    if (!std::isfinite(width) || !std::isfinite(margin)) return E_INVALIDARG;
    const Wrapping wrapping(this, attributes, margin);
    const KOVTableGrid& grid = wrapping.GetGrid();
    if (nbRows < 1 || nbColumns < 1 || !grid.Has(KOVIndexOfColumn, column)) return E_INVALIDARG;
    if (row && !grid.Has(KOVIndexOfRow, row)) return E_INVALIDARG;
    const int last = row ? row : std::min(nbRows, grid.GetNbRows());
    for (int each = row ? row : 1; each <= last; ++each)
        if (!KOVCheckSuccess(wrapping.Wrap({each, column}, width, mergeAware))) return E_UNEXPECTED;
    return S_OK;
}

HRESULT KOVEDrwTableModel::ComputeContentWidth(int nbRows, int, int column, float& width, bool skipMerged)
{
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    // With a margin of 0 the result is the bare content; SetColumnWidth adds the margins itself.
    const Wrapping wrapping(this, attributes, 0);
    if (!wrapping.GetGrid().Has(KOVIndexOfColumn, column)) return E_INVALIDARG;
    width = float(wrapping.MeasureColumn(nbRows, column, skipMerged));
    return S_OK;
}
