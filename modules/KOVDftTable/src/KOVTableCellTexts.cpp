/*
 * Prepares the cell data that a table is drawn from: joins merged cells, tells whether a cell is
 * empty and computes the width its text may take. KOVJoinCells and KOVGetCellTextWidth depend on
 * the table's version, so that older tables keep their looks.
 */
#include "KOVTableCellTexts.h"
#include "KOVAnnotVersions.h"
#include "KOVDrwTableDefinitions.h"
#include "KOVDrwTableVisuData.h"
#include "KOVIAnnFrameContentManager.h"
#include "KOVIDrwText.h"
#include "KOVTableAttributes.h"

void KOVJoinCells(KOVDrwTableVisuData& data, const KOVMergedCells& block)
{
    constexpr int Diagonals = KOVBorderFallingDiagonal | KOVBorderRisingDiagonal;
    const int nbColumns = data.columnSizes.Size(), first = block.first;
    // Read before the loop, which overwrites the master's anchor when the master isn't the first
    // cell.
    const int ofMaster = data.borders[block.master], anchor = data.textAnchors[block.master];
    data.borders[first] =
        data.version < KOVSince::TableBlocks ? ofMaster : data.borders[first] | (ofMaster & Diagonals);
    for (int row = 0; row < block.nbRows; ++row)
        for (int column = 0; column < block.nbColumns; ++column) {
            // In a table of 4 columns, a block of 2 by 2 starting at cell 2 covers 2, 3, 6 and 7.
            // Cell 2 takes the master's anchor, and the others get -2, a negative reference to the
            // first cell.
            const int cell = first + row * nbColumns + column;
            data.textAnchors[cell] = cell == first ? anchor : -first;
            if (data.version >= KOVSince::TableBlocks) {
                data.blocks[cell] = first;
                data.borders[cell] &= ~data.mergeLinks[cell]; // sides and links are the same bits
            } else if (cell != first) {
                data.borders[cell] = -first;
            }
        }
}

// Needs both no characters and no frame content; a cell offering neither interface counts as
// empty.
bool KOVIsEmptyCell(const KOVBaseUnknown_var& cell)
{
    const KOVIDrwText_var text = cell;
    const KOVIAnnFrameContentManager_var manager = cell;
    KOVUnicodeString characters;
    if (text) text->GetStringAt(characters, 0, 0);
    return characters.IsEmpty() && (!manager || manager->GetFrameContentState() == KOVFrameContentNone);
}

// Pass 0 columns for an unmerged cell, which is still measured over its one column. The result is
// 0 as soon as one column is automatic, since there is then no fixed width.
float KOVGetCellTextWidth(const KOVDrwTableVisuData& data, int column, int nbColumns)
{
    double width = 0;
    const bool isMerged = nbColumns > 0;
    for (int each = column; each < column + std::max(nbColumns, 1); ++each) {
        const double size = data.columnSizes[each];
        if (KOVIsAutomaticColumn(size, KOVGetWidthMargin(data.version, data.leftRightMargin))) return 0;
        width += size;
    }
    // The first tables took no margin off a cell, and the next ones added it to a block.
    const double margins = 2 * data.leftRightMargin;
    // Columns of 30 and 20 with a margin of 2 give a block 50 in the first tables, 54 in the next
    // and 46 in later ones. A single cell of 30 goes from 30 to 26.
    if (data.version < KOVSince::ColumnsCountMargins) return float(width);
    return float(isMerged && data.version < KOVSince::CellsCountMargins ? width + margins : width - margins);
}
