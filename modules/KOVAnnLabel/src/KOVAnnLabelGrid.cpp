/*
 * Carries what a label's user did to a table's cells (merging, borders, anchors, heights, widths)
 * over to the table's new shape when the source's rows and columns have moved. NoteCells writes
 * down each cell's number, name and given settings. A grid built later reads both tables once,
 * compares the label's own cells with those notes and matches them with the source's.
 * CanKeepChanges tells whether the changes fit; KeepChanges writes them into the table, which by
 * then must have the source's rows and columns.
 */
#include "KOVAnnLabelGrid.h"
#include "KOVAnnAttributes.h"
#include "KOVAnnLabelNames.h"
#include "KOVAnnLabelNotes.h"
#include "KOVAnnotVersions.h"
#include "KOVDibTolerances.h"
#include "KOVDrwTableDefinitions.h"
#include "KOVIAnnPickableInSymbol.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwTableModel.h"
#include "KOVKeysDrwText.h"
#include <algorithm>
#include <tuple>

namespace Keys = KOVKeySetDraftCatalog;

namespace {

/// The width of a column that fits its content, whatever margins it has.
const double Automatic = GetDibTolerance(DibLength);

constexpr const char* Place = "Cell"; ///< as it was given

KOVUnicodeString Describe(double value) { return KOVUnicodeString::BuildFromReal(value, 17); }

} // namespace

KOVAnnLabelGrid::View::View(const KOVIDrwTable_var& table)
{
    table->GetNbColumns(nbColumns);
    table->GetCells(texts);
    table->GetCellsMergeLinks(links);
    table->GetCellsBorders(borders);
    table->GetCellsTextAnchor(anchors);
    table->GetSizes(heights, widths);
    float leftRight = 0, topBottom = 0;
    int version = 0;
    table->GetMargins(leftRight, topBottom);
    KOVIDrwTableModel_var(table)->GetVersion(version);
    // Since ColumnsCountMargins the limit covers the margin on both sides: with margins of 2,
    // widths up to 4 count as automatic, before that only those up to 0, give or take the
    // tolerance.
    const double least = version < KOVSince::ColumnsCountMargins ? 0 : 2 * leftRight;
    for (double& width : widths)
        if (width <= least + Automatic) width = Automatic;
}

// Cells are numbered row by row from 1, so with 3 columns cell 5 is in row 2, column 2. Cells of
// one row share its height, those of one column its width.
double KOVAnnLabelGrid::View::Get(Setting setting, int cell) const
{
    switch (setting) {
    case Links:
        return links.GetAt(cell);
    case Borders:
        return borders.GetAt(cell);
    case Anchor:
        return anchors.GetAt(cell);
    case Height:
        return heights.GetAt(GetRow(cell));
    default:
        return widths.GetAt(GetColumn(cell));
    }
}

KOVAnnLabelGrid::KOVAnnLabelGrid(const KOVIDrwTable_var& source, const KOVIDrwTable_var& table,
                                 const std::vector<int>& origins, bool isLeft)
    : source_(source), table_(table), now_(source), own_(table)
{
    FindCells(origins, isLeft);
}

void KOVAnnLabelGrid::NoteCells(const KOVIDrwTable_var& source, const KOVListValKOVBaseUnknown_var& texts)
{
    if (source.IsNull()) return; // whoever heard that the table changed deleted the last label
    const View given(source);
    for (int cell = 1; cell <= texts.Size(); ++cell) {
        KOVAnnLabelNotes notes(texts[cell]);
        notes.Note(Place, std::to_string(cell));
        notes.Note(KOVNoteOfName, KOVGetNameInDefinition(given.texts.GetAt(cell)));
        for (const Setting setting : Settings) notes.Note(Names[setting], Describe(given.Get(setting, cell)));
    }
}

// --- which cells are the same, and what the label's user made of them

void KOVAnnLabelGrid::FindCells(const std::vector<int>& origins, bool isLeft)
{
    // By hash keys, which two names may share.
    std::multimap<unsigned, int> cells;
    for (std::vector<bool>& isChanged : isChanged_) isChanged.push_back(false); // cells count from 1
    for (int cell = 1; cell <= own_.texts.Size(); ++cell) {
        const KOVAnnLabelNotes notes(own_.texts[cell]);
        cells.emplace(notes.GetKey(KOVNoteOfName), cell);
        // One cell without this note, or with another number in it, such as a 4 now in place 5,
        // makes the whole table count as rearranged.
        isRearranged_ |= !notes.Has(Place) || !notes.IsAsNoted(Place, std::to_string(cell));
        for (const Setting setting : Settings) {
            // Without a note there is nothing to compare with, so isLeft decides whether the
            // setting counts as untouched.
            const bool isAsGiven =
                notes.Has(Names[setting]) ? notes.IsAsNoted(Names[setting], Describe(own_.Get(setting, cell))) : isLeft;
            isChanged_[setting].push_back(!isAsGiven);
        }
    }
    origins_ = origins;
    // Entry n is the label's cell that belongs to cell n of the source, or 0 for a new one. Entry
    // 0 only fills the place before cell 1.
    if (origins_.empty()) {
        origins_.push_back(0);
        for (const KOVBaseUnknown_var& text : now_.texts) {
            // Taking the entry out keeps a cell from being matched twice. If cells 2 and 5 share a
            // name, the first source cell of that name gets 2, the next 5 and a third 0.
            auto found = cells.extract(KOVGetNameInDefinition(text).ComputeHashKey());
            // Where the definition is a label itself, its import may have got the cell first, by the name that the
            // label notes.
            const unsigned noted = found ? 0 : KOVAnnLabelNotes(text).GetKey(KOVNoteOfName);
            if (noted) found = cells.extract(noted);
            origins_.push_back(found ? found.mapped() : 0);
        }
    }
    for (int cell = 1; cell <= now_.texts.Size(); ++cell) texts_.Append(own_.texts.GetAt(origins_[std::size_t(cell)]));
}

// The cell is one of the source's. A new one has origin 0 and reads the false that FindCells put
// in front, so it is unchanged in every setting.
bool KOVAnnLabelGrid::IsChanged(Setting setting, int cell) const
{
    return isChanged_[setting][std::size_t(origins_[std::size_t(cell)])];
}

bool KOVAnnLabelGrid::IsHiddenNow(int cell) const
{
    const int origin = origins_[std::size_t(cell)];
    // What remains are cells that the source has merged while the label's was single and its user
    // had no part in that.
    if (!now_.links.GetAt(cell) || own_.links.GetAt(origin) || IsChanged(Links, cell)) return false;
    int firstRow = 0, firstColumn = 0, nbRows = 0, nbColumns = 0, row = 0, column = 0;
    source_->GetMergeInfos(now_.GetRow(cell), now_.GetColumn(cell), firstRow, firstColumn, nbRows, nbColumns, row,
                           column);
    return row != now_.GetRow(cell) || column != now_.GetColumn(cell);
}

/// False when the cells of one row or column come from several.
bool KOVAnnLabelGrid::FindSizes(Setting setting, Sizes& sizes) const
{
    for (int cell = 1; cell <= now_.texts.Size(); ++cell) {
        const int origin = origins_[std::size_t(cell)];
        if (!origin) continue;
        // An untouched cell is entered as nullopt, not left out: if a row joins a cell from a row
        // set to 12 with one from an untouched row, the two differ and the answer is false.
        const auto size = IsChanged(setting, cell) ? std::optional(own_.Get(setting, origin)) : std::nullopt;
        const int line = setting == Height ? now_.GetRow(cell) : now_.GetColumn(cell);
        if (sizes.emplace(line, size).first->second != size) return false;
    }
    return true;
}

/// What the label's user merged, with what came between. False when that is something that was there before, or when
/// the block would begin with another cell.
bool KOVAnnLabelGrid::FindBlocks(std::vector<Block>& blocks) const
{
    for (int first = 1; first <= own_.texts.Size(); ++first) {
        const int links = own_.links.GetAt(first);
        if (!links || links & (KOVMergeLeft | KOVMergeTop)) continue;
        // The walk goes along the first row, then down: with 4 columns, a block of 2 by 2 that
        // starts at cell 2 leads over 3 to 7.
        int last = first;
        while (own_.links.GetAt(last) & KOVMergeRight) ++last;
        while (own_.links.GetAt(last) & KOVMergeBottom) last += own_.nbColumns;
        // The range of numbers isn't enough: in that block from 2 to 7, the numbers 4 and 5 lie in
        // columns 4 and 1, beside it.
        const auto isInside = [&](int cell) {
            const int origin = origins_[std::size_t(cell)], column = own_.GetColumn(origin);
            return origin >= first && origin <= last && column >= own_.GetColumn(first) &&
                   column <= own_.GetColumn(last);
        };
        Block block{now_.texts.Size(), now_.nbColumns, 0, 0};
        bool isOwn = false;
        int master = 0; // whose text the block shows; the others have none
        for (int cell = 1; cell <= now_.texts.Size(); ++cell) {
            if (!isInside(cell)) continue;
            block = {std::min(block.firstRow, now_.GetRow(cell)), std::min(block.firstColumn, now_.GetColumn(cell)),
                     std::max(block.lastRow, now_.GetRow(cell)), std::max(block.lastColumn, now_.GetColumn(cell))};
            isOwn |= IsChanged(Links, cell);
            if (origins_[std::size_t(cell)] == first) master = cell;
        }
        // A block whose links the user left alone is the source's business. This also drops a
        // block of which no cell is left.
        if (!isOwn) continue;
        if (master && (now_.GetRow(master) != block.firstRow || now_.GetColumn(master) != block.firstColumn))
            return false;
        blocks.push_back(block);
        // New cells in between join the block, but an old one from outside it rules the block out.
        for (int row = block.firstRow; row <= block.lastRow; ++row)
            for (int column = block.firstColumn; column <= block.lastColumn; ++column)
                if (const int cell = (row - 1) * now_.nbColumns + column;
                    origins_[std::size_t(cell)] && !isInside(cell))
                    return false;
    }
    return true;
}

// A trial run that writes nothing. KeepChanges doesn't look at the answers of these three
// searches, so this has to be asked first.
bool KOVAnnLabelGrid::CanKeepChanges() const
{
    Sizes heights, widths;
    std::vector<Block> blocks;
    return FindSizes(Height, heights) && FindSizes(Width, widths) && FindBlocks(blocks);
}

/// Merging empties the cells that it covers. That isn't typed: once they are parted, they say what they said before.
void KOVAnnLabelGrid::Merge(const Block& block) const
{
    const int nbRows = block.lastRow - block.firstRow + 1, nbColumns = block.lastColumn - block.firstColumn + 1;
    std::vector<std::tuple<KOVIAnnPickableInSymbol_var, KOVUnicodeString, int>> covered;
    // Counts from 1 because the block's first cell keeps its text. With 3 columns, 4 is one row
    // down and one column to the right.
    for (int i = 1; i < nbRows * nbColumns; ++i) {
        KOVBaseUnknown_var text;
        table_->GetCell(block.firstRow + i / nbColumns, block.firstColumn + i % nbColumns, text);
        const KOVIAnnPickableInSymbol_var inSymbol = text;
        if (!inSymbol) continue;
        int modified = 0;
        inSymbol->GetModifiedInInstance(modified);
        covered.emplace_back(inSymbol, KOVGetAttribute<KOVUnicodeString>(text, Keys::DrwTextRTFString), modified);
    }
    table_->MergeCells(block.firstRow, block.firstColumn, nbRows, nbColumns);
    for (const auto& [text, string, modified] : covered) {
        // The mark goes back after the string, so that it ends as it was, whatever merging and
        // writing did to it.
        KOVWriteAttribute(text, Keys::DrwTextRTFString, string);
        text->SetModifiedInInstance(modified);
    }
}

void KOVAnnLabelGrid::KeepChanges() const
{
    Sizes heights, widths;
    std::vector<Block> blocks;
    FindSizes(Height, heights), FindSizes(Width, widths), FindBlocks(blocks);
    // Places are those of the source, values those read before the table changed. The cast suits
    // links, anchors and borders; heights and widths keep their fractions in maps of their own.
    const auto forEachChanged = [this](Setting setting, auto&& keep) {
        for (int cell = 1; cell <= now_.texts.Size(); ++cell)
            if (IsChanged(setting, cell))
                keep(now_.GetRow(cell), now_.GetColumn(cell), int(own_.Get(setting, origins_[std::size_t(cell)])));
    };
    forEachChanged(Links, [this](int row, int column, int) { table_->UnmergeCells(row, column); });
    for (const Block& block : blocks) {
        // Cells that came between are parted too, as the source may have merged them with others.
        for (int row = block.firstRow; row <= block.lastRow; ++row)
            for (int column = block.firstColumn; column <= block.lastColumn; ++column)
                table_->UnmergeCells(row, column);
        Merge(block);
    }
    for (const auto& [row, height] : heights)
        if (height) table_->SetRowHeight(float(*height), row, 1);
    for (const auto& [column, width] : widths)
        if (width) table_->SetColumnWidth(float(*width), column, 1); // which wraps the texts
    forEachChanged(Anchor, [this](int row, int column, int value) { table_->SetCellTextAnchor(row, column, value); });
    forEachChanged(Borders, [this](int row, int column, int value) { table_->SetCellBorders(row, column, value); });
}
