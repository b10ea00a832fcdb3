/*
 * Builds and maintains the drawn representation of a table: its borders, the texts in its cells
 * and its leaders. UpdateRep is the core: ReadTable gathers the data, BuildCellReps finds a
 * representation for each cell, and the table representation lays them out. For the table's own
 * place on screen, shown_ remembers what was drawn so that unchanged texts are reused; prints,
 * measurements and dittos are built fresh and leave shown_ alone. GiveRep and ModifyRep decide
 * when to draw again, and the ditto methods build a copy, place it and only then add its leaders.
 */
#include "KOVDrwTableVisuExt.h"
#include "KOV2DCustomRep.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnotVersions.h"
#include "KOVCheck.h"
#include "KOVDibTolerances.h"
#include "KOVDibVisuToolbox.h"
#include "KOVDrwCellRep.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVDrwLeaderAndArrowVisuData.h"
#include "KOVDrwLeaderRep.h"
#include "KOVDrwTableDefinitions.h"
#include "KOVDrwTableServices.h"
#include "KOVDrwTableVisuData.h"
#include "KOVDrwTextModify.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnLabelImport.h"
#include "KOVIAnnPickableInSymbol.h"
#include "KOVIAnnUDLPrint.h"
#include "KOVIDftAnnDataFromStd.h"
#include "KOVIDftDittoVisu.h"
#include "KOVIDibPrintGeoVisu.h"
#include "KOVIDibUDLVisu.h"
#include "KOVIDrwAnnotationComponent.h"
#include "KOVIDrwPrintable.h"
#include "KOVIDrwStandard.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwTableModel.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVISpecObject.h"
#include "KOVIVisProperties.h"
#include "KOVMathConstant.h"
#include "KOVModifyCellChanged.h"
#include "KOVModifyColumnAdded.h"
#include "KOVModifyRowAdded.h"
#include "KOVPathElement.h"
#include "KOVPlacement.h"
#include "KOVRepPath.h"
#include "KOVSheetView.h"
#include "KOVTableAttributes.h"
#include "KOVTableCellTexts.h"
#include "KOVTableContents.h"
#include "KOVTableRange.h"
#include "KOVTracedObject.h"
#include "KOVUpdateRun.h"
#include "KOVVisManager.h"
#include <unordered_set>

namespace {

const KOVTrace Trace("DRW_TableVisu", "DrwTable KOVIVisu implementation");

KOVDrwTable2DBagRep* AsTable(KOVBaseUnknown* rep) { return KOVSysDynamicCast<KOVDrwTable2DBagRep>(rep); }

// The cast drops const just to share the overload above; the result is const again.
const KOVDrwTable2DBagRep* AsTable(const KOV2DBagRep& rep) { return AsTable(const_cast<KOV2DBagRep*>(&rep)); }

/// The leaders of a table come after everything else.
template <class Visit> void ForEachLeader(const KOV2DBagRep& rep, Visit visit)
{
    const KOVListValKOVRep_var& children = rep.GetChildren();
    // Runs from the back and stops at the first child that isn't a leader. This holds only while
    // leaders are appended after the cells and borders; a leader in front of another child would
    // be missed.
    for (int i = children.Size(); i > 0; --i) {
        auto* const leader = KOVSysDynamicCast<KOVDrwLeaderRep>(children[i].GetObject());
        if (!leader) return;
        visit(*leader);
    }
}

} // namespace

// --- building

/// What the texts of the cells are drawn for.
struct KOVDrwTableVisuExt::Cells {
    const KOVPrintMode mode;
    // Null unless the table is drawn inside a ditto.
    const Ditto* const ditto;
    const bool isCurrent; ///< the texts show what they keep themselves
    const int zBufferMode;
    const bool isWrapped; ///< by the texts themselves
    // One entry for each cell, row by row, with indexes from 1 as in the other lists here.
    KOVListValKOVBaseUnknown_var texts{};
    KOVListVal<ShownCells::Text> shown{};                ///< for each cell
    std::unordered_set<const KOVBaseUnknown*> changed{}; ///< texts that are out of date
    KOVRawCollint recorded{};                            ///< cells with a record of their own for other applications
    /// Texts over several columns, one of them automatic. They are as wide as the others leave them.
    std::vector<KOVMergedCells> overAutomatic{};
    // For texts over automatic columns, by cell: the width of the text on one line and that of its
    // widest word. Kept in shown_ so that an unchanged text needn't be drawn unwrapped again just
    // to be measured.
    std::map<int, ShownCells::Extent> extents{};
};

namespace {

/// A table that can be picked in labels: each of them draws its own copy, not the import.
bool IsLeftToLabels(const KOVISpecObject_var& table)
{
    // The table has to lie two levels below a label import. A missing table, father or grandfather
    // makes the answer false.
    const KOVISpecObject_var content = table ? table->GetFather() : nullptr;
    const KOVIAnnPickableInSymbol_var inSymbol =
        content && KOVIAnnLabelImport_var(content->GetFather()) ? table : nullptr;
    bool isPickable = false;
    return inSymbol && Succeeded(inSymbol->GetPickableInSymbol(isPickable)) && isPickable;
}

} // namespace

// A hidden table still gets a representation, but an empty one. FollowMove and ModifyRepInDitto
// recognise it by its lack of children.
bool KOVDrwTableVisuExt::IsHidden() { return IsInactive() || IsLeftToLabels(this); }

KOVDrwTable2DBagRep_var KOVDrwTableVisuExt::BuildTableRep(KOVPrintMode mode, const Ditto* ditto)
{
    const KOVTracedScope scope(Trace, "KOVDrwTableVisuExt::BuildRep", this);
    // What the table shows itself is laid out anew in place: most of its cells stay as they are.
    const bool isCurrent = mode == KOVOnScreen && !ditto && !IsOutOfDate() && !IsRepUpToDate(), isHidden = IsHidden();
    // A hidden table never reuses the current representation, as that would still hold the old
    // cells.
    KOVDrwTable2DBagRep_var rep = isCurrent && !isHidden ? AsTable(GetCurrentRep().GetObject()) : nullptr;
    if (!rep) {
        rep = KOVDrwTable2DBagRep::CreateRep();
        // The new representation has no cells yet, so what is remembered about the old one must
        // not let FillCell skip a text.
        if (isCurrent) shown_ = {};
    }
    if (!isHidden) UpdateRep(*rep, mode, ditto, isCurrent);
    return rep;
}

// Draws the table as on screen but into a representation of its own. Passing false for isCurrent
// keeps the shown one and shown_ untouched. It doesn't ask IsHidden, so a hidden table can be
// measured too.
KOVDrwTable2DBagRep_var KOVDrwTableVisuExt::BuildToMeasure()
{
    const KOVDrwTable2DBagRep_var rep = KOVDrwTable2DBagRep::CreateRep();
    UpdateRep(*rep, KOVOnScreen, nullptr, false);
    return rep;
}

namespace {

/// The texts in a table that are out of date, or were drawn anew since somebody asked last.
std::unordered_set<const KOVBaseUnknown*> TakeChangedTexts(KOVDrwTable2DBagRep& table)
{
    // Taking is destructive: the marks are cleared as they are read, so a second call finds only
    // what was marked in between. The pointers serve for comparison and own nothing.
    std::unordered_set<const KOVBaseUnknown*> texts;
    for (const KOVRep_var& child : table.TakeOutdatedChildren()) {
        child->TakeOutdatedMark();
        const auto* const cell = KOVSysDynamicCast<KOVDrwCellRep>(child.GetObject());
        // Borders and leaders can be outdated too, but they hold no text to fetch again.
        if (!cell) continue;
        for (const KOVRep_var& rep : cell->GetChildren())
            if (const KOVBaseUnknown_var text = rep->GetIdentificator().GetId()) texts.insert(text->GetImpl());
    }
    return texts;
}

} // namespace

// Fills rep in place and returns at the first step that fails. It is called for a new
// representation as well as for the one on screen; isCurrent must be true for the latter alone,
// since it allows reading and replacing shown_.
HRESULT KOVDrwTableVisuExt::UpdateRep(KOVDrwTable2DBagRep& rep, KOVPrintMode mode, const Ditto* ditto, bool isCurrent)
{
    const KOVTracedScope scope(Trace, "KOVDrwTableVisuExt::UpdateRep", this);
    const KOVIDrwTable_var table(this);
    if (!KOVCheckHandle(table)) return E_UNEXPECTED;
    KOVDrwTableVisuData data;
    if (Failed(ReadTable(table, data))) return E_FAIL;
    Cells cells{mode, ditto, isCurrent, data.zBufferMode, data.wrappingActivation != 0};
    if (isCurrent) {
        // Has to come before the cells are built, because IsShown looks texts up in this set.
        cells.changed = TakeChangedTexts(rep);
        // The old contents are moved out, not copied. If a later step fails, shown_ has none left,
        // and the next attempt fetches the texts again instead of trusting a half-finished state.
        data.contents = std::exchange(shown_.contents, {});
    }
    if (Failed(BuildCellReps(table, data, cells))) return E_FAIL;
    // The recorded cells are known only after BuildCellReps, and are handed over before the
    // layout.
    if (mode == KOVForUDL) rep.SetUDLCellsInfos(cells.recorded);
    if (Failed(rep.Update(data))) return E_FAIL;
    if (!ditto) ManageLeader(&rep); // those in a ditto come once it is placed
    if (isCurrent) {
        // Stored only after the layout succeeded, so shown_ describes what is really in rep.
        shown_ = {std::move(cells.texts), std::move(cells.shown), std::move(data.contents), std::move(cells.extents),
                  cells.zBufferMode};
        TakeChangedTexts(rep); // they are drawn now
        // Clears the mark that this update itself put on the table; otherwise GiveRep would take
        // it for a change in a text and draw again.
        rep.TakeOutdatedMark();
    }
    return S_OK;
}

namespace {

/// Version 0 or 1 of a table whose texts were wrapped by old rules: some of these left the margins free.
int FindEarlyVersion(const KOVIDrwTable_var& table, const KOVDrwTableVisuData& data)
{
    // The first row is enough to decide, and the first column that doesn't leave the margins free
    // ends the search.
    for (int column = 1; column <= data.columnSizes.Size(); ++column) {
        double free = data.columnSizes[column];
        int firstRow = 0, first = 0, nbRows = 0, nbColumns = 0, masterRow = 0, masterColumn = 0;
        table->GetMergeInfos(1, column, firstRow, first, nbRows, nbColumns, masterRow, masterColumn);
        for (int other = first + 1; other < first + nbColumns; ++other) free += data.columnSizes[other];
        KOVBaseUnknown_var cell;
        table->GetCell(1, column, cell);
        double taken = 0;
        // When nothing is read, taken stays 0 and the full width counts as free.
        if (const KOVIDrwText_var text = cell; text && free != 0) text->GetWrappingWidth(taken);
        free -= taken;
        // With a margin of 2, a column of 50 and a text wrapped at 47 leave 3, which lies within
        // the two margins of 4, so the search goes on. Wrapped at 50 it leaves 0, and wrapped at
        // 40 it leaves 10: both mean version 1.
        if (free <= GetDibTolerance(DibLength) || free > 2 * data.leftRightMargin) return 1;
    }
    return 0;
}

} // namespace

// Collects what the layout needs, apart from the texts. A failure of the basic readings ends it;
// line attributes and margins are taken as they come.
HRESULT KOVDrwTableVisuExt::ReadTable(const KOVIDrwTable_var& table, KOVDrwTableVisuData& data)
{
    const KOVIDrwTableModel_var model(this);
    if (!KOVCheckHandle(model)) return E_FAIL;
    // A table without a row or column can't be laid out, and the loops over cells would have
    // nothing to start from.
    if (const KOVTableCell end = KOVTableRange::GetAll(table).last; !end.row || !end.column) {
        KOVAnnAssert("BOOL IS FALSE", "Table has an invlaid structure");
        return E_FAIL;
    }
    if (Failed(KOVDrwTableServices::FillVisuData(this, data)) ||
        Failed(table->GetSizes(data.rowSizes, data.columnSizes)) ||
        Failed(table->GetCellsMergeLinks(data.mergeLinks)) || Failed(table->GetCellsBorders(data.borders)) ||
        Failed(table->GetCellsTextAnchor(data.textAnchors)))
        return E_FAIL;
    KOVAnnModelToolbox::GetVPAtt(GetImpl(), data.lineAttributes, DftVisualAnnotation, KOVPartBody);
    // The lines get the depth mode of the table, the same one that is passed to the texts through
    // Cells.
    data.lineAttributes.SetZBufferMode(unsigned(data.zBufferMode));
    table->GetMargins(data.leftRightMargin, data.topBottomMargin);
    data.wrappingActivation = model->GetWrappingActivation();
    // Replaces the version that FillVisuData read. It must stay after the sizes and margins, since
    // it compares the texts with them.
    if (data.HasMarginsInTexts()) data.version = FindEarlyVersion(table, data);
    return S_OK;
}

// --- the texts of the cells

HRESULT KOVDrwTableVisuExt::BuildCellReps(const KOVIDrwTable_var& table, KOVDrwTableVisuData& data, Cells& cells)
{
    // Cells are numbered row by row from 1, so the cell in row 2 and column 3 of a table with 4
    // columns is number 7. The lists of texts, links, borders and anchors share this numbering.
    const int nbRows = data.rowSizes.Size(), nbColumns = data.columnSizes.Size(), count = nbRows * nbColumns;
    if (Failed(table->GetCells(cells.texts))) return E_FAIL;
    // The lists come from separate calls and are indexed together below, so a difference in length
    // has to be caught first.
    if (cells.texts.Size() != count || data.mergeLinks.Size() != count || data.borders.Size() != count ||
        data.textAnchors.Size() != count) {
        KOVCheckMessage("Invalid args");
        return E_INVALIDARG;
    }
    data.blocks.Resize(count);
    // Entries taken over from shown_ keep their index; new cells start without contents. IsShown
    // later decides which of them still belong to their cell.
    data.contents.Resize(count);
    cells.shown.Resize(count);
    for (int row = 1, cell = 1; row <= nbRows; ++row) {
        bool isHidden = false;
        for (int column = 1; column <= nbColumns; ++column, ++cell) {
            const int links = data.mergeLinks[cell];
            // A link to the left or to the top means that another cell's block reaches over this
            // one, so it shows nothing itself.
            const bool isCovered = links & (KOVMergeLeft | KOVMergeTop);
            // A cell of its own: its text is the one with the same number, and the counts of 0
            // mean that nothing is merged.
            KOVMergedCells block{cell, 0, 0, cell};
            if (links != KOVMergeNone && !isCovered) {
                int firstRow = 0, firstColumn = 0, masterRow = 0, masterColumn = 0;
                table->GetMergeInfos(row, column, firstRow, firstColumn, block.nbRows, block.nbColumns, masterRow,
                                     masterColumn);
                // The text of a block can sit in another cell than the first. The row and column
                // of that cell are turned into its number.
                block.master = (masterRow - 1) * nbColumns + masterColumn;
                // The block is joined only when the merge information agrees that it starts here.
                // Otherwise the cell is drawn as a single one.
                if (firstRow == row && firstColumn == column)
                    KOVJoinCells(data, block);
                else
                    block = {cell, 0, 0, cell}; // by links that contradict each other
            }
            // A row goes with the text of its first cell.
            if (column == 1 && !isCovered) isHidden = IsInactive(cells.texts[block.master].GetObject());
            const float width = KOVGetCellTextWidth(data, column, block.nbColumns);
            // Four cases in order of priority: nothing to show, a block that has to wait for the
            // column widths, and otherwise a text drawn at once. Texts that wrap by themselves get
            // 0, the others the width of their cell or block.
            if (isCovered || isHidden)
                data.contents[cell] = nullptr;
            else if (cells.isWrapped && block.nbColumns > 1 && width == 0)
                cells.overAutomatic.push_back(block);
            else
                FillCell(data, cells, cell, block.master, cells.isWrapped ? 0 : width);
        }
        // The cells of the row have no contents, and without this the row would remain as an empty
        // gap.
        if (isHidden) data.rowSizes[row] = 0;
    }
    // Comes after the loop because these texts take what is left once the contents of the other
    // cells can be measured.
    if (!cells.overAutomatic.empty()) FillCellsOverAutomaticColumns(data, cells);
    return S_OK;
}

// Tells whether the contents at this cell can stay. The caller compares the width, because the
// limit for a text over automatic columns isn't known yet when it asks. Cell is the place in the
// table, number the cell whose text is shown there; they differ in a block with its master
// elsewhere.
bool KOVDrwTableVisuExt::IsShown(const KOVDrwTableVisuData& data, const Cells& cells, int cell, int number) const
{
    // Comparing the objects as well as the numbers matters after a column was inserted: the
    // numbers are still valid, but other texts stand behind them.
    const KOVBaseUnknown_var& text = cells.texts[number];
    // A text that left the table and came back has lost its old representation.
    return cells.isCurrent && cell <= shown_.cells.Size() && number <= shown_.texts.Size() &&
           shown_.cells[cell].number == number && shown_.texts[number].GetObject() == text.GetObject() &&
           shown_.zBufferMode == cells.zBufferMode && data.contents[cell] &&
           !data.contents[cell]->GetParents().IsEmpty() && text &&
           (cells.changed.empty() || !cells.changed.count(text->GetImpl()));
}

/// A text that didn't change since the table was drawn isn't even asked.
void KOVDrwTableVisuExt::FillCell(KOVDrwTableVisuData& data, Cells& cells, int cell, int number, float width)
{
    const bool isSame = IsShown(data, cells, cell, number) && shown_.cells[cell].width == width;
    // Recorded even when nothing is fetched, since this list replaces shown_.cells after the
    // update.
    cells.shown[cell] = {number, width};
    if (!isSame) data.contents[cell] = RetrieveCellRep(cells, number, width, cell);
}

/// The columns are first as wide as the other cells need them, and as the longest words of these texts. Then each text
/// takes the room that it has.
void KOVDrwTableVisuExt::FillCellsOverAutomaticColumns(KOVDrwTableVisuData& data, Cells& cells)
{
    constexpr float Unwrapped = KOVDrwCpxText2DBagRep::Unwrapped;
    // First pass: finds the width of each text on one line and of its widest word. Columns can be
    // fitted only once these are known for the whole list.
    for (const KOVMergedCells& block : cells.overAutomatic) {
        const int cell = block.first;
        // A text that is still shown keeps its measured extent, whatever width it was wrapped at.
        // Its width is left to the second pass, where FillCell sees whether it changed.
        const auto known = shown_.extents.find(cell);
        if (known != shown_.extents.end() && IsShown(data, cells, cell, block.master)) {
            cells.extents.insert(*known);
        } else {
            cells.shown[cell] = {block.master, Unwrapped};
            const KOV2DBagRep_var rep = data.contents[cell] = RetrieveCellRep(cells, block.master, Unwrapped, cell);
            const auto* const text = KOVSysDynamicCast<KOVDrwCpxText2DBagRep>(rep.GetObject());
            const KOV2DRep_var content = text ? text->GetContentRep() : nullptr;
            const auto* const letters = KOVSysDynamicCast<KOVDrwComplexTextRep>(content.GetObject());
            // Without an extent the second pass leaves it alone as well.
            if (!letters) continue; // a picture, which has the size that it has
            cells.extents[cell] = {letters->GetTextBox().GetWidth(), letters->GetWidestWord()};
        }
        // Keeps the fitted columns from getting narrower than the longest word, which can't be
        // broken.
        data.leastWidths[cell] = cells.extents[cell].word;
    }

    KOVListVal<KOVTableContentSize> needed;
    needed.Reserve(data.contents.Size());
    for (int cell = 1; cell <= data.contents.Size(); ++cell) needed.Append(KOVMeasureTableContent(data, cell));
    // The columns are fitted with the least widths set above. The result serves to find the room
    // of each text here.
    const KOVRawColldouble widths = KOVFitTableLines(data, needed, KOVIndexOfColumn);
    // In tables before this version the margins aren't taken off the room for the text.
    const float margins = data.version < KOVSince::CellsCountMargins ? 0 : 2 * data.leftRightMargin;
    for (const KOVMergedCells& block : cells.overAutomatic) {
        const auto extent = cells.extents.find(block.first);
        if (extent == cells.extents.end()) continue;
        // The column is recovered from the cell number: with 4 columns, cell 7 gives (7 - 1) % 4 +
        // 1 = 3.
        const int column = (block.first - 1) % widths.Size() + 1;
        // Columns of 30 and 20 with margins of 2 leave a room of 46. A text 40 wide stays on one
        // line; one of 60 is wrapped at 46, or at 50 if its widest word takes that much.
        double room = -margins;
        for (int i = 0; i < block.nbColumns; ++i) room += widths[column + i];
        const auto [line, word] = extent->second;
        // The tolerance keeps a text that fits exactly from being wrapped because of rounding.
        const bool fits = line <= float(room) + float(GetDibTolerance(DibLength));
        if (fits && cells.shown[block.first].width == Unwrapped) continue; // drawn above
        FillCell(data, cells, block.first, block.master, fits ? Unwrapped : std::max(float(room), word));
    }
}

namespace {

// Gives the representation that the text shares with the rest of the drawing, drawn again only if
// it was made for another width or depth mode. Pictures and other contents are taken as they are,
// because they don't wrap.
KOVRep_var GiveTextRep(KOVVisManager& manager, const KOVBaseUnknown_var& text, float width, int zBufferMode)
{
    KOVRep_var rep = manager.BuildRep(text.GetObject());
    const auto* const shown = KOVSysDynamicCast<KOVDrwCpxText2DBagRep>(rep.GetObject());
    if (!shown || shown->FitsCell(width, zBufferMode)) return rep;
    const KOVI2DGeoVisu_var visu = text;
    // Without this mark, GiveRep could return the very representation that was just found not to
    // fit.
    visu->SetRepNotUpToDate();
    return visu->GiveRep();
}

// Tries the special forms in turn and may return nothing; RetrieveCellRep then falls back on the
// ordinary representation. A picture is asked for its printable form alone, while UDL output falls
// back on that for paper.
KOVRep_var BuildPrintedRep(const KOVBaseUnknown_var& text, bool asPicture, bool forUDL)
{
    if (const KOVIDrwPrintable_var picture = asPicture ? text : nullptr) return picture->BuildPrintableRep();
    if (const KOVIAnnUDLPrint_var udl = forUDL ? text : nullptr)
        if (const KOVRep_var rep = udl->BuildUDLPrintRep()) return rep;
    const KOVIDibPrintGeoVisu_var paper = asPicture ? nullptr : text;
    return paper ? paper->BuildRep() : nullptr;
}

} // namespace

// Fetches the representation of one text by the way that suits the purpose: shared on screen, or
// built fresh for a ditto, a print or a measurement. A null result leaves the cell without
// contents.
KOV2DBagRep_var KOVDrwTableVisuExt::RetrieveCellRep(Cells& cells, int number, float width, int cell)
{
    const KOVBaseUnknown_var& text = cells.texts[number];
    KOVVisManager* const manager = KOVVisManager::GetVisManager();
    // Returning null here keeps one bad text from stopping the rest of the table.
    if (!KOVCheckHandle(text) || !KOVCheckPointer(manager)) return nullptr;
    const KOVTracedObject tracedTable(Trace, this), tracedText(Trace, text.GetObject());
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVDrwTableVisuExt::RetrieveCellRep",
                                            " name=%s @=%X Cell name=%s @=%X\n", tracedTable.Name(),
                                            tracedTable.Address(), tracedText.Name(), tracedText.Address());
    // Not passed on to the calls below: it has to be in force while the text is drawn, so it is
    // declared before the first of them and must stay in this scope.
    const KOVDrwCpxText2DBagRep::CellContext context(width, cells.zBufferMode);
    // The manager's representation belongs to the text and can be changed in place, which is
    // wanted only for the table that is really on screen.
    if (cells.isCurrent)
        return KOVSysDynamicCast<KOV2DBagRep>(GiveTextRep(*manager, text, width, cells.zBufferMode).GetObject());

    KOVRep_var rep;
    if (cells.ditto) {
        const KOVIDftDittoVisu_var visu = text;
        if (!KOVCheckHandle(visu)) return nullptr;
        // The text gets a default matrix because the table as a whole is placed later, in
        // ModifyRepInDitto. If there is no form for print, the one for the screen serves.
        if (cells.mode == KOVAsPicture) rep = visu->BuildPrintRepInDitto(cells.ditto->object, {}, cells.ditto->mode);
        if (!rep) rep = visu->BuildRepInDitto(cells.ditto->object, {}, cells.ditto->mode);
    } else if (cells.mode != KOVOnScreen) {
        rep = BuildPrintedRep(text, cells.mode == KOVAsPicture, cells.mode == KOVForUDL);
        // A text over automatic columns can be fetched twice, once unwrapped and once at its final
        // width, so the cell is looked up before it is added.
        if (cells.mode == KOVForUDL && KOVIDibUDLVisu_var(text) && !cells.recorded.Locate(cell))
            cells.recorded.Append(cell);
    }
    // Reached when no special form was found, and directly when the table is only measured. It
    // builds a new representation and leaves the one on screen as it is.
    if (const KOVI2DGeoVisu_var visu = rep ? nullptr : text) rep = visu->BuildRep();
    if (rep) rep->SetIdentificator(text.GetObject()); // its lines are not the table's
    return KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject());
}

// --- changes in place

KOVRep_var KOVDrwTableVisuExt::GiveRep()
{
    // A text that changed by itself may need more room.
    if (IsRepUpToDate() && GetCurrentRep() && GetCurrentRep()->TakeOutdatedMark()) SetRepNotUpToDate();
    // Done before the base class is asked, so that it doesn't start from the contents of an
    // outdated representation.
    if (IsOutOfDate()) CleanInsideRep();
    // Stays alive until the return and thus covers the whole drawing by the base class.
    // BuildRepInDitto shows the counterpart, where a KOVShownElsewhere is set up.
    const KOVShownElsewhere::Pause atItsPlace;
    return KOVExtIVisu::GiveRep();
}

// Tries to answer a change without building the table again: moves and changed cells are handled
// in place, and the rest goes to the base class. The order of the tests counts, since the
// representation may be missing or outdated.
bool KOVDrwTableVisuExt::ModifyRep(const KOVNotification& notification)
{
    CleanInsideRep();
    KOVDrwTable2DBagRep* const rep = AsTable(GetCurrentRep().GetObject());
    // The cast is there for KOVSysDynamicCast, which is given a non-const pointer; the
    // notification isn't changed.
    auto* const told = const_cast<KOVNotification*>(&notification);
    // A new colour or new line properties don't alter the layout, so they are turned down here
    // before the current representation is looked at.
    if (const auto* look = KOVSysDynamicCast<KOVModifyVisProperties>(told);
        look && (look->GetPropertyType() == KOVVPColor || look->GetPropertyType() == KOVVPAllLineProperties))
        return false;
    if (!rep || IsOutOfDate()) return KOVExtIVisu::ModifyRep(notification);
    // A move changes the matrix and the leaders but none of the cells, so the texts needn't be
    // laid out again.
    if (const auto* move = KOVSysDynamicCast<KOVDrwTextModify>(told)) return FollowMove(*rep, move->Get3x3Matrix());
    const bool hasNewCells = KOVSysDynamicCast<KOVModifyCellChanged>(told) ||
                             KOVSysDynamicCast<KOVModifyRowAdded>(told) ||
                             KOVSysDynamicCast<KOVModifyColumnAdded>(told);
    // At the end of an update, all that changed is drawn at once.
    if (!hasNewCells || KOVUpdateRun::IsActive() || IsHidden() || Failed(UpdateRep(*rep, KOVOnScreen, nullptr, true)))
        return KOVExtIVisu::ModifyRep(notification);
    // The update may have created new borders and leaders, which don't have the table's look yet.
    SetGraphicAttribut(rep);
    return true;
}

/// The leaders stay where their heads are, and end at the table's new place.
bool KOVDrwTableVisuExt::FollowMove(KOVDrwTable2DBagRep& rep, const KOV3x3Matrix& placement)
{
    if (rep.GetChildren().IsEmpty()) return true; // as that of an inactive table
    // The position goes into the stored data first, as UpdateMatrix computes the matrix anew. Only
    // the translation of the placement is used.
    rep.SetTablePosition(placement.translation.x, placement.translation.y);
    rep.UpdateMatrix();
    const KOVIVisProperties_var properties(this);
    // ManageLeader draws the leaders for the new place. With none there is nothing left to colour,
    // and without properties they keep the look they were drawn with.
    if (ManageLeader(&rep) == 0 || !properties) return true;
    KOVVisPropertiesValues look;
    GetLineGraphicAttribute(properties.Get(), look);
    ForEachLeader(rep, [&look](KOVDrwLeaderRep& leader) { leader.ApplyVisProperties(look); });
    return true;
}

// --- look

void KOVDrwTableVisuExt::GetLineGraphicAttribute(KOVIVisProperties* properties, KOVVisPropertiesValues& values)
{
    // Colour, line type and width are read one by one into the same values; without properties
    // these stay as they were.
    for (const KOVVisPropertyType type : {KOVVPColor, KOVVPLineType, KOVVPWidth})
        if (properties) properties->GetPropertiesAtt(values, type, KOVGeometryLine, KOVPartBody);
}

void KOVDrwTableVisuExt::SetLineGraphicAttribute(KOVRep* rep, KOVVisPropertyType type,
                                                 const KOVVisPropertiesValues& values)
{
    const KOVDrwTable2DBagRep* const table = AsTable(rep);
    if (!table) return;
    // The borders and leaders take the look of the table's lines. The texts are left out, since
    // they have properties of their own.
    KOVExtIVisu::SetLineGraphicAttribute(table->GetBorderRep().Get(), type, values);
    ForEachLeader(*table, [&values](KOVDrwLeaderRep& leader) { leader.ApplyVisProperties(values); });
}

void KOVDrwTableVisuExt::AddHighlightSymbols(KOV2DBagRep& bag, KOVListValKOVRep_var& parts)
{
    const KOVDrwTable2DBagRep* const table = AsTable(bag);
    // Highlighting adds the borders as a part of their own; a representation without borders adds
    // nothing.
    if (const KOVRep_var borders = table ? table->GetBorderRep() : nullptr) parts.Append(borders);
}

// Lists the texts that are really drawn, not those the table has: covered cells and hidden rows
// have no contents and so don't appear.
KOVListValKOVBaseUnknown_var KOVDrwTableVisuExt::GetChildrenList()
{
    KOVListValKOVBaseUnknown_var texts;
    const KOVDrwTable2DBagRep* const table = AsTable(GetCurrentRep().GetObject());
    if (!KOVCheckPointer(table)) return texts;
    for (const KOVRep_var& child : table->GetChildren()) {
        const auto* const cell = KOVSysDynamicCast<KOVDrwCellRep>(child.GetObject());
        // Skips borders and leaders, and cells that don't hold exactly one content.
        if (!cell || cell->GetChildren().Size() != 1) continue;
        const KOVBaseUnknown_var text = cell->GetChildren()[1]->GetIdentificator().GetId();
        if (KOVCheckHandle(text)) texts.Append(text);
    }
    return texts;
}

// Extends the path from the table down to what was picked. Representations have a level for the
// cell that the path of objects lacks, so an object for a text becomes two entries, first its cell
// and then the text.
HRESULT KOVDrwTableVisuExt::BuildRepPath(const KOVPathElement& path, KOVRepPath& repPath)
{
    KOVVisManager* const manager = KOVVisManager::GetVisManager();
    if (!GetCurrentRep()) return E_FAIL;
    if (!KOVCheckPointer(manager)) return E_UNEXPECTED;
    // Starts behind the table itself, whose own representation isn't added here.
    for (int i = path.Locate(this) + 1; i <= path.GetSize(); ++i) {
        const KOVRep_var rep = manager->BuildRep(path.GetElement(i).GetObject());
        if (!rep) return E_FAIL;
        if (KOVSysDynamicCast<KOVDrwCpxText2DBagRep>(rep.GetObject())) {
            if (rep->GetParents().IsEmpty()) {
                KOVCheckMessage("Text rep without parent!");
                return E_FAIL;
            }
            // More than one parent is reported but tolerated; the path then goes through the
            // first.
            if (rep->GetParents().Size() > 1) KOVCheckMessage("Text rep with many parents!");
            repPath.AddRep(rep->GetParents()[1]);
        }
        repPath.AddRep(rep);
    }
    return S_OK;
}

HRESULT KOVDrwTableVisuExt::DecodeGraphic(const KOVPickPath& picked, KOVPathElement& path)
{
    // Answers with success in either case: a pick that the base class can't decode is told by an
    // empty path.
    if (Failed(KOVDrwAnnotWithLeadVisuExt::DecodeGraphic(picked, path))) path.RemoveElements();
    return S_OK;
}

// --- leaders

HRESULT KOVDrwTableVisuExt::DoGetAnnVersion(int& version)
{
    const KOVIDrwTableModel_var model(this);
    return KOVCheckHandle(model) ? model->GetVersion(version) : E_UNEXPECTED;
}

// The base class works out the course of a leader, and the table representation draws it with the
// standard's settings. An empty line or a representation of another kind gives E_FAIL and draws
// nothing.
HRESULT KOVDrwTableVisuExt::CreateLeader(KOV2DBagRep& bag, const Points& line, const KOVRawColldouble& gaps,
                                         const KOVDrwLeaderAndArrowVisuData& data)
{
    KOVIDrwStandard_var standard;
    if (!KOVCheckSuccess(KOVAnnModelToolbox::GetStandard(GetImpl(), standard))) return E_UNEXPECTED;
    KOVDrwTable2DBagRep* const table = AsTable(&bag);
    return table && !line.IsEmpty() ? table->AddLeader(line, gaps, data, standard) : E_FAIL;
}

void KOVDrwTableVisuExt::RemoveLeaders(KOV2DBagRep& bag, int count)
{
    if (KOVDrwTable2DBagRep* const table = AsTable(&bag)) table->RemoveLeaders(count);
}

// With another kind of representation the contour is left as it came, and the same goes for the
// anchor points below.
void KOVDrwTableVisuExt::GetPointsForFrame(const KOV2DBagRep& bag, Points& contour)
{
    if (const KOVDrwTable2DBagRep* const table = AsTable(bag)) table->GetPointsForFrame(contour);
}

void KOVDrwTableVisuExt::GetPointsForLeader(const KOV2DBagRep& bag, const KOVUnicodeString&, bool ofStandard,
                                            Points& anchorPoints)
{
    if (const KOVDrwTable2DBagRep* const table = AsTable(bag)) table->GetPointsForLeader(ofStandard, anchorPoints);
}

// Uses the same rectangle as Place does for the table in a ditto. For another kind of
// representation the box is empty at the origin.
KOV2DBoundingBox KOVDrwTableVisuExt::DoGetTextBox(const KOV2DBagRep& bag)
{
    const KOVDrwTable2DBagRep* const table = AsTable(bag);
    return table ? table->GetBoundingRect(false) : KOV2DBoundingBox{0, 0, 0, 0};
}

// --- in dittos

KOVRep_var KOVDrwTableVisuExt::BuildRepInDitto(KOVBaseUnknown* object, const KOV3x3Matrix& matrix, int mode)
{
    // Has to exist before the build and until the return, as both the texts and the placement are
    // worked out for this matrix.
    const KOVShownElsewhere elsewhere(this, matrix, object);
    const Ditto ditto{object, mode};
    // Giving a ditto keeps isCurrent false, so the table's own representation stays as it is on
    // screen. It also makes UpdateRep leave out the leaders.
    const KOVRep_var rep = BuildTableRep(KOVOnScreen, &ditto);
    // Places the copy and adds the leaders. Without a notification it treats the copy as just
    // built, and carries on even if it can't be placed.
    ModifyRepInDitto(object, *rep, matrix, nullptr, mode);
    return rep;
}

KOVRep_var KOVDrwTableVisuExt::BuildPrintRepInDitto(KOVBaseUnknown* object, const KOV3x3Matrix& matrix, int mode)
{
    const KOVShownElsewhere elsewhere(this, matrix, object);
    const Ditto ditto{object, mode};
    // The same course as above, but the texts are first asked for the form they have in print.
    const KOVRep_var rep = BuildTableRep(KOVAsPicture, &ditto);
    ModifyRepInDitto(object, *rep, matrix, nullptr, mode);
    return rep;
}

namespace {

/// Where a detail has a table that is shown under another matrix. The anchor stays where it is; a table that stands by
/// the sheet takes the turn back, and one that keeps its size the scale.
KOVMathTransformation2D PlaceInDitto(const KOVMathPoint2D& position, KOVTablePlacement table,
                                     const KOV2DBoundingBox& box, const KOVMath2x2Matrix& matrix, bool isTurnedBack,
                                     bool isScaledBack)
{
    // The columns are where the two axes end up, so their lengths are the scales: (0, 2) and (-2,
    // 0) mean a quarter turn at scale 2.
    const KOVMathVector2D x = matrix.GetFirstColumn(), y = matrix.GetSecondColumn();
    const double scaleX = x.Norm(), scaleY = y.Norm();
    KOVMathTransformation2D back;
    // A matrix that flattens the table can't be undone, so the plain transformation is returned
    // instead of dividing by 0.
    if (scaleX == 0 || scaleY == 0) return back;
    if (isTurnedBack) {
        // Dividing by the lengths leaves the turn and a possible mirror. Their inverse cancels
        // both when the ditto's matrix is applied on top.
        KOVMathTransformation2D(KOVMath2x2Matrix(x * (1 / scaleX), y * (1 / scaleY)), KOVMathVector2D())
            .GetInverse(back);
    } else {
        // A table that turns with the detail is told how it will be seen, so that its own
        // transformation can take the angle and the mirror into account. A negative determinant
        // means mirrored.
        table.viewAngle = float(KOVMathI2D.GetAngleTo(x));
        table.contextMirror = matrix.GetDeterminant() < 0;
    }
    // The matrix scales first and turns afterwards, so undoing it takes the turn back first and
    // then the scale. The other order would distort the table if the two scales differ.
    if (isScaledBack)
        back = KOVMathTransformation2D(KOVMath2x2Matrix({1 / scaleX, 0}, {0, 1 / scaleY}), KOVMathVector2D()) * back;
    table.contextFolded = true;
    // Read from right to left: the table's own transformation, then the correction round the
    // origin, and last the shift to its position. With the shift done earlier, the correction
    // would move the anchor as well.
    return KOVMathTransformation2D(position - KOVMathO2D) * back * table.GetTransformation(box);
}

} // namespace

// Serves a copy that was just built as well as one that is told of a change, which is when
// notification is set. S_FALSE means that it wasn't adapted here.
HRESULT KOVDrwTableVisuExt::ModifyRepInDitto(KOVBaseUnknown* object, KOVRep& rep, const KOV3x3Matrix& matrix,
                                             const KOVNotification* notification, int)
{
    KOVDrwTable2DBagRep* const drawn = AsTable(&rep);
    if (!drawn) return S_FALSE;
    if (drawn->GetChildren().IsEmpty()) return S_OK; // as that of an inactive table
    const KOVShownElsewhere elsewhere(this, matrix, object);
    KOVIAnn2DPresentationContext_var context;
    KOVAnnModelToolbox::Get2DPresentationContext(GetImpl(), context);
    // Place isn't even called in a symbol, where it would overwrite the matrix that the copy was
    // built with.
    const bool isPlaced = !KOVIAnn2DSymbol_var(context) && Place(*drawn, KOVToTransformation(matrix).GetMatrix());
    if (!isPlaced && notification) return S_FALSE; // it was built for where it is shown, as in a symbol
    // Leaders end at the table, so they are computed once its matrix is final.
    ManageLeader(drawn);
    // The look comes last so that it also reaches the leaders that were just made.
    if (const KOVIVisProperties_var properties{this}) {
        KOVVisPropertiesValues look;
        properties->GetPropertiesAtt(look, KOVVPAllLineProperties, KOVGeometryLine, KOVPartBody);
        SetLineGraphicAttribute(drawn, KOVVPAllLineProperties, look);
    }
    return S_OK;
}

// Returns false before touching the matrix when the table is too old or lacks an interface it
// needs, and true once the matrix is set. Invalid references and scales are reported on the way
// but don't stop it.
bool KOVDrwTableVisuExt::Place(KOVDrwTable2DBagRep& rep, const KOVMath2x2Matrix& matrix)
{
    constexpr int BySheet = 0, ByDetail = 1, BySheetToo = 2; // as in its own view
    const KOVIDrwTable_var table(this);
    const KOVIDrwTableModel_var model(this);
    const KOVIDrwTextProperties_var properties(this);
    KOVTablePlacement placement;
    if (!KOVCheckHandle(table) || !KOVCheckHandle(model) || !KOVCheckSuccess(model->GetVersion(placement.version)) ||
        placement.version < KOVSince::TablesInDittos || !properties)
        return false;
    KOVDrwScaleMode scaleMode = KOVScaleApplied;
    const HRESULT hasScaleMode = properties->GetScaleMode(scaleMode);
    if (Failed(hasScaleMode)) return false;
    // Having no scale mode counts as scaling with the detail, even though the call succeeded.
    const bool keepsSize = hasScaleMode != KOV_S_NOVALUE && scaleMode == KOVScaleNotApplied;

    int reference = BySheet;
    double x = 0, y = 0;
    table->GetOrientationReference(reference);
    table->GetPosition(x, y);
    table->GetAnchorPoint(placement.anchorPoint);
    model->GetAutoFlip(placement.autoFlip);
    // Older tables take their own angle into a ditto only if this is activated in the model;
    // otherwise the angle keeps its initial value.
    if (placement.version >= KOVSince::TableAnglesInDittos || model->GetOrientInDittoActivation() != 0)
        placement.angle = float(table->GetOrientation() * KOVDegreeToRadian);
    // Both values mean that the table stands by the sheet, so from here on one test is enough to
    // decide whether the turn is taken back.
    if (reference == BySheetToo) reference = BySheet;
    if (reference != BySheet && reference != ByDetail) KOVCheckMessage("Orientation reference is non valid!");
    // Keeping the size is meant for a uniform scale. Different lengths are reported, and each axis
    // is then scaled back by its own.
    if (keepsSize &&
        std::abs(matrix.GetFirstColumn().Norm() - matrix.GetSecondColumn().Norm()) > GetDibTolerance(DibRatio))
        KOVCheckMessage("Matrix is non valid!");
    rep.SetMatrix(KOVToMatrix(
        PlaceInDitto({x, y}, placement, rep.GetBoundingRect(false), matrix, reference == BySheet, keepsSize)));
    // The bounds depend on the matrix that was just set, and picking and display would otherwise
    // go by the old ones.
    rep.ComputeBoundingElement();
    return true;
}
