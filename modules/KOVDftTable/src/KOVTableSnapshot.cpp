/*
 * Converts a table feature into a KOVAnnTable in memory and writes such a table back. Reading
 * turns stored order and sides into displayed ones, so code in between can work with the rows and
 * columns as seen. Writing first collects and adopts all texts, and changes the table's size and
 * attributes only once that has succeeded. KOVTravellingBorders works on the table in memory:
 * construct it before lines are moved or inserted, then let Draw or DrawCopied set the borders
 * from what it noted.
 */
#include "KOVTableSnapshot.h"
#include "KOVCarriage.h"
#include "KOVCheck.h"
#include "KOVIDrwTableModel.h"
#include "KOVKeysDrwTable.h"
#include "KOVNewFeature.h"
#include "KOVOsmCloningService.h"
#include "KOVTableAttributes.h"
#include "KOVTableBorders.h"
#include "KOVTableCells.h"
#include "KOVTableMembers.h"
#include <deque>

namespace Keys = KOVKeySetDraftCatalog;

KOVAnnTable_var KOVTakeTableSnapshot(KOVBaseUnknown* table)
{
    const KOVISpecAttrAccess_var attributes(table);
    if (!KOVCheckHandle(attributes)) return nullptr;
    const KOVTableGrid grid = KOVReadTableGrid(attributes);
    const KOVListValKOVISpecObject_var texts = attributes->GetSpecObjectList(Keys::DrwTableCellList);
    KOVRawCollint words = KOVReadCellWords(attributes);
    // A table without stored words gets one default word per text, so it passes the size check
    // below.
    if (words.IsEmpty()) words = KOVRawCollint(texts.Size(), KOVTableCellWord::NewCell);
    // Texts and words are read by the same index, so their numbers must agree: 3 rows and 2
    // columns need 6 of each.
    if (!KOVCheckTrue(grid.GetNbCells() > 0 && texts.Size() == grid.GetNbCells() && words.Size() == texts.Size()))
        return nullptr;

    const KOVAnnTable_var lines(new KOVAnnTable);
    lines->AddColumns(grid.GetNbColumns());
    lines->AddRows(grid.GetNbRows());
    const KOVRawColldouble heights = KOVReadStoredSizes(attributes, KOVIndexOfRow),
                           widths = KOVReadStoredSizes(attributes, KOVIndexOfColumn);
    // Sizes are stored in stored order, hence the conversion from the displayed number.
    for (int column = 1; column <= grid.GetNbColumns(); ++column)
        lines->GetColumn(column)->SetSize(widths.GetAt(grid.Convert(KOVIndexOfColumn, column)));
    for (int row = 1; row <= grid.GetNbRows(); ++row) {
        lines->GetRow(row)->SetSize(heights.GetAt(grid.Convert(KOVIndexOfRow, row)));
        for (int column = 1; column <= grid.GetNbColumns(); ++column) {
            const int index = grid.GetStoredIndex({row, column});
            const KOVTableCellWord word = words[index];
            const KOVAnnTableCell_var cell = lines->GetCell(row, column);
            cell->SetFeature(texts[index]);
            // Borders and links are kept by stored side, so both have to be turned like the cell's
            // position.
            cell->SetBorders(grid.GetDisplayedSides(word.GetBorders()));
            cell->SetMergeLinks(unsigned(grid.GetDisplayedSides(word.GetLinks())));
            // A cell without links is its own master; only for a merged one does the flag in the
            // word count. Writing reverses this and sets the flag only together with links.
            cell->SetMaster(!word.GetLinks() || word.IsMaster());
            if (KOVIsAnchor(word.GetAnchor())) cell->SetTextAnchor(word.GetAnchor());
        }
    }
    return lines;
}

namespace {

/// Puts a copy of another table's text at the end of a table's cells; null when that fails.
KOVISpecObject_var CopyCellInto(const KOVISpecObject_var& text, const KOVISpecObject_var& table)
{
    const KOVISpecObject_var copy = KOVOsmCloningService::SimpleClone(text, table->GetFeatContainer());
    const KOVISpecAttrAccess_var attributes = table;
    const KOVCarriage carriage(copy);
    const bool isTaken =
        KOVCheckHandle(copy) && KOVCheckSuccess(attributes->SetSpecObject(Keys::DrwTableCellList, copy));
    return isTaken ? copy : nullptr;
}

/// The same with the text itself.
KOVISpecObject_var MoveCellInto(const KOVISpecObject_var& text, const KOVISpecObject_var& table)
{
    const KOVISpecObject_var father = text->GetFather();
    if (!KOVCheckHandle(father)) return nullptr;
    return KOVCheckSuccess(father->MoveToList(text, table, Keys::DrwTableCellList)) ? text : nullptr;
}

} // namespace

HRESULT KOVWriteTableSnapshot(KOVBaseUnknown* table, const KOVAnnTable_var& lines, bool movesCells)
{
    const KOVISpecAttrAccess_var attributes(table);
    const KOVIDrwTableModel_var model(table);
    const KOVISpecObject_var feature(table);
    KOVRawColldouble heights, widths;
    for (int row = 1; row <= lines->GetNbRows(); ++row) heights.Append(lines->GetRow(row)->GetSize());
    for (int column = 1; column <= lines->GetNbColumns(); ++column) widths.Append(lines->GetColumn(column)->GetSize());
    KOVRawCollint words;
    KOVListValKOVISpecObject_var texts;
    std::deque<KOVNewFeature> copies; // gone again unless all are made
    for (int row = 1; row <= heights.Size(); ++row)
        for (int column = 1; column <= widths.Size(); ++column) {
            const KOVAnnTableCell_var cell = lines->GetCell(row, column);
            KOVISpecObject_var text = cell->GetFeature();
            // Texts that already belong to this table are reused as they are; only those from
            // elsewhere are moved or copied.
            if (text && !(text->GetFather() == feature)) {
                text = movesCells ? MoveCellInto(text, feature) : CopyCellInto(text, feature);
                if (!movesCells) copies.emplace_back(text);
                if (text) KOVSettleInTable(table, text);
            }
            if (!KOVCheckHandle(text)) return E_UNEXPECTED;
            texts.Append(text);
            const int links = int(cell->GetMergeLinks());
            words.Append(KOVTableCellWord(0)
                             .WithMerge(links, links && cell->IsMaster())
                             .WithBorders(cell->GetBorders())
                             .WithAnchor(cell->GetTextAnchor()));
        }
    // New texts were added to the list, so it must now hold exactly the snapshot's texts. A cell
    // text dropped from the snapshot but still in the list makes it too long, and the return comes
    // before the copies are kept.
    if (!KOVCheckTrue(attributes->GetListSize(Keys::DrwTableCellList) == texts.Size())) return E_UNEXPECTED;
    for (KOVNewFeature& copy : copies) copy.Keep();
    // Sizes, texts and words were collected in displayed order and are not converted back, so the
    // inversion has to go before they are written.
    model->ResetInvertMode();
    model->SetTableSize(widths.Size(), KOVIndexOfColumn);
    model->SetTableSize(heights.Size(), KOVIndexOfRow);
    model->SetSizes(heights, widths);
    const KOVListValKOVISpecObject_var present = attributes->GetSpecObjectList(Keys::DrwTableCellList);
    // Adopted texts stand at the end of the list whatever their cell. If N is put before A and B,
    // the list is A, B, N and its places are rewritten as N, A, B; places that already match are
    // not touched.
    for (int i = 1; i <= texts.Size(); ++i)
        if (!(present[i] == texts[i])) attributes->SetSpecObject(Keys::DrwTableCellList, texts[i], i);
    return KOVCheckSuccess(model->SetCellAttributes(words)) ? S_OK : E_UNEXPECTED;
}

// --- borders

namespace {

// Gives KOVTableBorders access to the cells. It holds a handle, so borders set through it land in
// the table itself.
struct CellsInMemory {
    KOVAnnTable_var table;
    int GetCount(KOVDrwTableIndex kind) const
    {
        return kind == KOVIndexOfRow ? table->GetNbRows() : table->GetNbColumns();
    }
    int GetBorders(KOVTableCell cell) const { return table->GetCell(cell.row, cell.column)->GetBorders(); }
    void SetBorders(KOVTableCell cell, int borders) const
    {
        table->GetCell(cell.row, cell.column)->SetBorders(borders);
    }
};

KOVBaseUnknown_var GetLine(const KOVAnnTable_var& table, KOVDrwTableIndex kind, int line)
{
    if (kind == KOVIndexOfRow) return table->GetRow(line);
    return table->GetColumn(line);
}

} // namespace

KOVTravellingBorders::KOVTravellingBorders(const KOVAnnTable_var& table, KOVDrwTableIndex kind) : kind_(kind)
{
    KOVTableBorders borders(CellsInMemory{table}, kind);
    // Lines are remembered by object, which lets Draw recognise them after they have changed
    // places.
    for (int line = 1; line <= borders.nbLines; ++line) numbers_[GetLine(table, kind, line).GetObject()] = line;
    for (int place = 1; place <= borders.length; ++place) {
        std::vector<bool>& present = borders_.emplace_back();
        // Entry n is the border after line n and entry 0 the one before the first, so 3 lines give
        // 4 entries for each place.
        for (int number = 0; number <= borders.nbLines; ++number) present.push_back(borders.Has(number, place));
        // Runs after the old state of this place has been noted, because it changes the table.
        // Draw reads these values again through HasAfter, for lines that have got a new neighbour.
        for (int line = 1; line <= borders.nbLines; ++line)
            borders.SetAfter(line, place, borders.HasBehind(line, place));
    }
}

int KOVTravellingBorders::FindNumber(const KOVBaseUnknown_var& line) const
{
    // Numbers start at 1, which leaves 0 to mean a line that was not there on construction.
    const auto found = numbers_.find(line.GetObject());
    return found == numbers_.end() ? 0 : found->second;
}

void KOVTravellingBorders::Draw(const KOVAnnTable_var& table) const
{
    // The table must be no longer along its lines than on construction, since borders_ is indexed
    // by place.
    KOVTableBorders borders(CellsInMemory{table}, kind_);
    const int nbBefore = int(numbers_.size());
    for (int line = 1; line < borders.nbLines; ++line) {
        const int number = FindNumber(GetLine(table, kind_, line)), next = FindNumber(GetLine(table, kind_, line + 1));
        const bool areNeighbours = number && next == number + 1,
                   isLast = next == nbBefore && nbBefore > 1 && line + 1 == borders.nbLines;
        for (int place = 1; place <= borders.length; ++place) {
            const std::vector<bool>& before = borders_[std::size_t(place - 1)];
            const bool behind = borders.HasAfter(line, place), ofLast = isLast && before[std::size_t(nbBefore - 1)];
            borders.Set(line, place, areNeighbours ? before[std::size_t(number)] : behind || ofLast);
        }
    }
    // The outer borders belong to the table, not to a line, so they stay outside whichever lines
    // are there now.
    for (int place = 1; place <= borders.length; ++place) {
        borders.Set(0, place, borders_[std::size_t(place - 1)].front());
        borders.Set(borders.nbLines, place, borders_[std::size_t(place - 1)].back());
    }
}

void KOVTravellingBorders::DrawCopied(int first, int count, const KOVAnnTable_var& target, int targetRow) const
{
    KOVTableBorders copies(CellsInMemory{target}, kind_);
    // True when the copied lines include the last one, but not the first, and also end the target.
    const bool isFooter = first > 1 && first + count > int(numbers_.size()) && targetRow + count > copies.nbLines;
    for (int place = 1; place <= copies.length; ++place)
        for (int row = isFooter ? 0 : 1; row < count; ++row)
            copies.Set(targetRow + row - 1, place, borders_[std::size_t(place - 1)][std::size_t(first + row - 1)]);
}
