/*
 * Reads the stored attributes of a table and hides from callers how older tables kept them. Which
 * layout applies is told either by the model version or by which attributes have a value.
 * KOVReadTableGrid is the base for the cell words, whose indices make sense only with the right
 * number of columns. Writers call KOVAnnounceTableChange first and go on only if it returns true.
 */
#include "KOVTableAttributes.h"
#include "KOVAnnotVersions.h"
#include "KOVCheck.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVIDrwTableModel.h"
#include "KOVISpecObject.h"
#include "KOVKeysDrwTable.h"
#include "KOVTableCells.h"

namespace Keys = KOVKeySetDraftCatalog;

KOVTableGrid KOVReadTableGrid(const KOVISpecAttrAccess_var& table)
{
    // Columns are in the upper 16 bits and rows in the lower: 0x00030005 is 3 columns and 5 rows.
    // Unsigned, so that the shift brings in no sign bits.
    const unsigned counts = unsigned(table->GetInteger(Keys::DrwTableSizeColRowTable));
    const int inversion = table->GetInteger(Keys::DrwTableInvertAtt);
    const int rows = int(counts & 0xFFFF), columns = int(counts >> 16);
    // A grid of 0 by 0 gives loops over rows or columns nothing to do. A bad inversion alone is
    // milder: outside 0 to 7 the table is just taken as stored.
    if (!KOVIsTableSize(rows, columns)) return {0, 0, KOVTableAsStored}; // a damaged document
    return {rows, columns, inversion >= 0 && inversion < 8 ? inversion : KOVTableAsStored};
}

// Marks the table as outdated before a write. Doing so may set off others that delete the table or
// change its size, so the grid is read before and compared after. On false the caller must not
// write, because its cell indices may no longer fit.
bool KOVAnnounceTableChange(const KOVISpecAttrAccess_var& table)
{
    const KOVISpecObject_var feature = table;
    if (!feature->IsUpToDate()) return true; // who watches it knows
    const KOVTableGrid grid = KOVReadTableGrid(table);
    feature->SetUpToDate(false);
    return KOVCheckTrue(!feature.IsNull() && KOVReadTableGrid(table) == grid);
}

KOVRawCollint KOVReadCellWords(const KOVISpecAttrAccess_var& table)
{
    KOVRawCollint words = table->GetIntegerList(Keys::DrwTableCellAttributeList);
    const KOVTableGrid grid = KOVReadTableGrid(table);
    // Without a model the table counts as current and its words are returned unchanged. The margin
    // functions below start from 0 instead and treat such a table as the oldest.
    int version = KOVSince::Current;
    if (const KOVIDrwTableModel_var model = table) model->GetVersion(version);
    // The block search indexes the words by the grid, so a list whose length doesn't match is left
    // alone.
    if (version >= KOVSince::TableBlocks || words.Size() != grid.GetNbCells()) return words;
    for (int index = 1; index <= words.Size(); ++index) {
        // In older tables the master's borders hold for the whole block, so they are copied to the
        // covered cells. Unmerged cells and masters find themselves and are skipped. Only borders
        // change, not links, so later searches in the same list still find the same block.
        const int master = KOVFindStoredBlock(words, grid.GetStoredCount(KOVIndexOfColumn), index).master;
        if (master == index) continue;
        // Sides only: a diagonal stays with the master and isn't repeated in the covered cells.
        const int borders = KOVTableCellWord(words[master]).GetBorders() & KOVBorderSides;
        words[index] = KOVTableCellWord(words[index]).WithBorders(borders);
    }
    return words;
}

const KOVISpecAttrKey* KOVGetSizesKey(KOVDrwTableIndex kind)
{
    return kind == KOVIndexOfRow ? Keys::DrwTableRowSize : Keys::DrwTableColSize;
}

namespace {

// One of the two lists is enough to make a table count as new; the old pairs are then no longer
// looked at for either kind.
bool HasSizes(const KOVISpecAttrAccess_var& table)
{
    return table->HasValue(Keys::DrwTableRowSize) || table->HasValue(Keys::DrwTableColSize);
}

/// Old tables keep the width of a column and the height of the row with the same number together.
double GetOldSize(double pair, KOVDrwTableIndex kind)
{
    float width = 0, height = 0;
    Get2FloatsFromDouble(pair, width, height);
    return kind == KOVIndexOfRow ? height : width;
}

} // namespace

KOVRawColldouble KOVReadStoredSizes(const KOVISpecAttrAccess_var& table, KOVDrwTableIndex kind)
{
    if (HasSizes(table)) return table->GetDoubleList(KOVGetSizesKey(kind));
    KOVRawColldouble sizes;
    // Yields one size per stored pair, whichever kind is asked for, so the length follows the pair
    // list and not the number of rows or columns.
    for (const double pair : table->GetDoubleList(Keys::DrwTableSizeColRowList)) sizes.Append(GetOldSize(pair, kind));
    return sizes;
}

// Reads a single entry without fetching the list. Lines count from 1; one outside the list gives
// no value, which callers can tell from a stored 0.
std::optional<double> KOVReadStoredSize(const KOVISpecAttrAccess_var& table, KOVDrwTableIndex kind, int line)
{
    const bool isOld = !HasSizes(table);
    const KOVISpecAttrKey* const key = isOld ? Keys::DrwTableSizeColRowList : KOVGetSizesKey(kind);
    if (line < 1 || line > table->GetListSize(key)) return std::nullopt;
    const double stored = table->GetDouble(key, line);
    return isOld ? GetOldSize(stored, kind) : stored;
}

KOVTableMargins KOVReadTableMargins(const KOVISpecAttrAccess_var& table)
{
    KOVTableMargins margins;
    // The separate margins win over the older packed pair, which holds left and right first. With
    // neither, the defaults of KOVTableMargins remain.
    if (table->HasValue(Keys::DrwTableRowMargin) || table->HasValue(Keys::DrwTableColMargin))
        margins = {float(table->GetDoubleList(Keys::DrwTableRowMargin).GetAt(1)),
                   float(table->GetDoubleList(Keys::DrwTableColMargin).GetAt(1))};
    else if (table->HasValue(Keys::DrwTableCellMargin))
        Get2FloatsFromDouble(table->GetDouble(Keys::DrwTableCellMargin, 1), margins.leftRight, margins.topBottom);
    return margins;
}

float KOVReadWidthMargin(const KOVISpecAttrAccess_var& table)
{
    int version = 0;
    if (const KOVIDrwTableModel_var model = table) model->GetVersion(version);
    return KOVGetWidthMargin(version, KOVReadTableMargins(table).leftRight);
}

// The part of the left and right margins that KOVGetWidthMargin doesn't count, for both sides:
// with a margin of 2 of which 0 is counted it is 4, and with the full margin counted it is 0.
float KOVReadAddedWidth(const KOVISpecAttrAccess_var& table)
{
    return 2 * (KOVReadTableMargins(table).leftRight - KOVReadWidthMargin(table));
}

HRESULT KOVGetTableScaleMode(const KOVIDrwTableModel_var& table, KOVDrwScaleMode& mode)
{
    int version = 0;
    const HRESULT result = table->GetScaleMode(mode);
    table->GetVersion(version);
    // Overrides what was just read, while the result still tells whether the reading worked. A
    // version that can't be read stays 0 and counts as old.
    if (version < KOVSince::TableScaleMode) mode = KOVScaleNotApplied;
    return result;
}
