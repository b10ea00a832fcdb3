/*
 * Turns the sizes, merge links and borders of a table into geometry: line sizes that hold the
 * contents, cell boxes, offsets for contents, grid lines and diagonals. KOVFitTableLines works
 * alone or for the layout, whose constructor calls it for rows and columns and adds the results up
 * into bounds. The boxes and lines are read from these bounds, with x growing to the right from 0
 * and y falling from 0 row by row. Everything here uses the stored order of cells, counted from 1.
 */
#include "KOVTableLayout.h"
#include "KOVAnnotVersions.h"
#include "KOVDrwTableVisuData.h"
#include "KOVTableAttributes.h"
#include "KOVTableCells.h"
#include <algorithm>
#include <map>

namespace {

constexpr int Covered = KOVMergeLeft | KOVMergeTop; ///< links of a cell that another one is shown for

/// Where each line begins, and at the end, where the last one ends.
KOVRawColldouble GetBounds(const KOVRawColldouble& sizes, int direction)
{
    // There is one bound more than there are lines, and line n lies between bounds n and n + 1:
    // rows of 10 and 5 with direction -1 give 0, -10 and -15.
    KOVRawColldouble bounds{0};
    bounds.Reserve(sizes.Size() + 1);
    for (double size : sizes) bounds.Append(bounds[bounds.Size()] + direction * size);
    return bounds;
}

} // namespace

// --- rows and columns

namespace {

/// What merged cells show, and the place on the line in which these begin.
struct MergedContent {
    int line, place;
    double size;
    bool isPicture;
};

/// Where the lines under a content leave it too little, the first one grows; for a picture the first one that wasn't
/// `given` a size.
void GrowForMerged(const MergedContent& content, const KOVStoredLines& lines, const KOVRawCollint& links,
                   const KOVRawCollint& given, KOVRawColldouble& sizes)
{
    // The block goes on as long as the cell at the same place in the next line is linked back to
    // the one before it.
    int last = content.line, growing = 0;
    while (last < lines.nbLines && links[lines.GetIndex(last + 1, content.place)] & lines.before) ++last;
    for (int line = content.line; content.isPicture && line <= last && !growing; ++line)
        if (!given[line]) growing = line;
    // Texts, and pictures whose lines were all given a size, fall back to the first line.
    if (!growing) growing = content.line;
    double rest = content.size;
    // The other lines keep their sizes, and the growing one takes the rest. A content of 50 over
    // lines of 10, 20 and 5 raises the first to 25; for a picture whose second line alone is not
    // given, that one becomes 50 - 10 - 5 = 35. The maximum below keeps a line from shrinking.
    for (int line = content.line; line <= last; ++line)
        if (line != growing) rest -= sizes[line];
    sizes[growing] = std::max(sizes[growing], rest);
}

} // namespace

KOVRawColldouble KOVFitTableLines(const KOVDrwTableVisuData& data, const KOVListVal<KOVTableContentSize>& contents,
                                  KOVDrwTableIndex kind)
{
    const KOVTableGrid grid(data.rowSizes.Size(), data.columnSizes.Size(), KOVTableAsStored);
    const bool isRow = kind == KOVIndexOfRow, isOld = data.version < KOVSince::MergedCellsCount;
    const KOVStoredLines lines(grid, kind);
    const bool hasMargin = isRow || !data.HasMarginsInTexts();
    const float margin = !hasMargin ? 0 : isRow ? data.topBottomMargin : data.leftRightMargin;
    auto getNeeded = [&](int index) {
        const KOVTableContentSize& content = contents[index];
        return double(isRow ? content.height : content.width) + 2 * double(margin);
    };
    // The stored sizes are the start, and contents can make a line larger but not smaller; a
    // caller that wants a tight fit must reset them first, as KOVTableFit::GetSizes does.
    KOVRawColldouble sizes = isRow ? data.rowSizes : data.columnSizes;

    // Merged cells need what the next lines leave of them.
    const bool countsMerged = data.version >= (isRow ? KOVSince::MergedRowsCount : KOVSince::MergedColumnsCount);
    std::vector<MergedContent> merged;
    KOVRawColldouble largest(lines.nbLines);
    lines.ForEachCell(1, lines.nbLines, [&](int line, int place) {
        const int index = lines.GetIndex(line, place);
        if (!contents[index].isShown) return;
        const int links = data.mergeLinks[index];
        const double needed = getNeeded(index);
        // A cell without links along this direction lies in one line and can size it at once. In
        // old tables any link, even one across, makes it a merged cell.
        if (!(links & (isOld ? ~0 : lines.before | lines.after))) {
            sizes[line] = std::max(sizes[line], needed);
        } else if (countsMerged) {
            const bool isLargest = needed > largest[line];
            if (isLargest) largest[line] = needed;
            // A row that still has no size takes the whole need of a block that begins in it. The
            // test is for exactly 0, so the tiny height set by KOVTableFit::GetSizes avoids it.
            if (isLargest && isRow && data.version >= KOVSince::MergedColumnsCount && sizes[line] == 0)
                sizes[line] = needed;
            // Blocks wait until the single cells have sized their lines, as their share depends on
            // those. Needs of 0 or less, such as minus infinity, are dropped.
            if (needed > 0) merged.push_back({line, place, needed, contents[index].isPicture});
        }
    });
    // Each block sees what earlier ones have added, so the order affects the result. Sorting by
    // first line goes through the table from its start, and the stable sort keeps blocks of the
    // same line in the order of the visit.
    std::ranges::stable_sort(merged, {}, &MergedContent::line);
    KOVRawCollint given(lines.nbLines);
    const float least = isRow ? data.topBottomMargin : KOVGetWidthMargin(data.version, data.leftRightMargin);
    for (int line = 1; line <= lines.nbLines; ++line) {
        const int first = lines.GetIndex(line, 1);
        const bool isHidden = isRow && !contents[first].isShown && !(data.mergeLinks[first] & Covered);
        // The stored size is tested and not the grown one, since content may have enlarged an
        // automatic line by now. Hidden rows count as given, so a picture doesn't open them while
        // another row can grow.
        given[line] = isHidden || !KOVIsAutomaticColumn((isRow ? data.rowSizes : data.columnSizes)[line], least);
    }
    for (const MergedContent& each : merged) GrowForMerged(each, lines, data.mergeLinks, given, sizes);

    // A line without any size takes that of a block that begins in it, or of the line before.
    for (int line = 1; line <= lines.nbLines; ++line) {
        // The first cell alone decides for the line. As lines are handled in order, a copied size
        // is passed on: 8, 0, 0 becomes 8, 8, 8 where no block begins. The first line has none to
        // copy from.
        const int first = lines.GetIndex(line, 1), links = data.mergeLinks[first];
        if (sizes[line] > 0 || !contents[first].isShown) continue;
        if (links && !(links & Covered))
            sizes[line] = std::max(sizes[line], getNeeded(first));
        else if (line > 1)
            sizes[line] = sizes[line - 1];
    }
    for (double& size : sizes) size = float(size); // as callers store them
    return sizes;
}

// Members are initialised in the order of their declaration, so the heights and widths must be
// declared before the bounds that are made from them.
KOVTableLayout::KOVTableLayout(const KOVDrwTableVisuData& data, const KOVListVal<KOVTableContentSize>& contents)
    : data_(data), grid_(data.rowSizes.Size(), data.columnSizes.Size(), KOVTableAsStored),
      rowHeights_(KOVFitTableLines(data, contents, KOVIndexOfRow)),
      columnWidths_(KOVFitTableLines(data, contents, KOVIndexOfColumn)), rowBounds_(GetBounds(rowHeights_, -1)),
      columnBounds_(GetBounds(columnWidths_, 1))
{
}

// --- cells

KOV2DBoundingBox KOVTableLayout::GetCellBox(KOVTableCell cell, bool withBlock) const
{
    KOVTableCell last = cell;
    // The right end is sought along the cell's own row and the lower end along its own column, so
    // the whole block is found from its first cell.
    auto goesOn = [&](int row, int column, KOVDrwMergeSide side) {
        return data_.mergeLinks[grid_.GetStoredIndex({row, column})] & side;
    };
    if (withBlock) {
        while (last.column < grid_.GetNbColumns() && goesOn(cell.row, last.column, KOVMergeRight)) ++last.column;
        while (last.row < grid_.GetNbRows() && goesOn(last.row, cell.column, KOVMergeBottom)) ++last.row;
    }
    // As y falls, the lower edge is the bound behind the last row: with rows of 10 and 5, row 2
    // goes from -15 up to -10.
    return {float(columnBounds_[cell.column]), float(columnBounds_[last.column + 1]), float(rowBounds_[last.row + 1]),
            float(rowBounds_[cell.row])};
}

KOVMathPoint2Df KOVTableLayout::Place(const KOV2DBoundingBox& content, int anchor, const KOV2DBoundingBox& area) const
{
    const float leftRight = data_.leftRightMargin, topBottom = data_.topBottomMargin;
    // The result is a shift to add to the content, not a position. Top left within the margins is
    // the start, and it stays for anything that is no anchor.
    KOVMathPoint2Df moved{area.xmin + leftRight - content.xmin, area.ymax - topBottom - content.ymax};
    if (!KOVIsAnchor(anchor)) return moved;
    enum { First, Middle, Last }; // left to right, top to bottom
    // Anchors are numbered down each column in turn: 6 gives column 5 / 3 = 1 and row 5 % 3 = 2,
    // the middle at the bottom.
    const int column = (anchor - 1) / 3, row = (anchor - 1) % 3;
    // Centring leaves the margins out: content from 2 to 6 in an area from 0 to 20 moves by (20 -
    // 8) / 2 = 6, to 8 up to 12.
    if (column == Middle) moved.x = (area.xmin + area.xmax - content.xmin - content.xmax) / 2;
    if (column == Last) moved.x = area.xmax - leftRight - content.xmax;
    if (row == Middle) moved.y = (area.ymin + area.ymax - content.ymin - content.ymax) / 2;
    if (row == Last) moved.y = area.ymin + topBottom - content.ymin;
    return moved;
}

// --- lines

/// Nothing lies between two cells of one block; its outer sides are those of its first cell.
bool KOVTableLayout::HasLine(KOVTableCell cell, KOVDrwCellBorder side) const
{
    // A value of 0 or more holds the sides of the cell itself; a negative one names the first cell
    // of its block, so -1 points to cell 1.
    const int index = grid_.GetStoredIndex(cell), borders = data_.borders.GetAt(index);
    if (borders >= 0) return borders & side;
    const int neighbour = side == KOVBorderTop && cell.row > 1       ? index - grid_.GetNbColumns()
                          : side == KOVBorderLeft && cell.column > 1 ? index - 1
                                                                     : 0;
    // The neighbour is in the same block if it is the first cell or names the same one. With cells
    // 1 and 2 merged, cell 2 holds -1 and has no line on its left.
    if (neighbour && (borders == -neighbour || borders == data_.borders[neighbour])) return false;
    return data_.borders.GetAt(-borders) & side;
}

void KOVTableLayout::AddGridLines(KOVDrwTableIndex kind, KOVListVal<KOVMathPoint2Df>& lines) const
{
    const bool isRow = kind == KOVIndexOfRow;
    const KOVRawColldouble &across = isRow ? rowBounds_ : columnBounds_, &along = isRow ? columnBounds_ : rowBounds_;
    const int nbLines = grid_.GetCount(kind), length = grid_.GetCount(KOVAcross(kind));
    // There is one edge more than there are lines. Each edge is asked of the cells behind it as
    // their top or left side, except the last one.
    for (int line = 1; line <= nbLines + 1; ++line) {
        const int owner = std::min(line, nbLines); // the end of the table belongs to the last cells
        const KOVDrwCellBorder side = isRow           ? owner == line ? KOVBorderTop : KOVBorderBottom
                                      : owner == line ? KOVBorderLeft
                                                      : KOVBorderRight;
        // Neighbouring cells with a line share one segment, and the step past the last cell closes
        // the open run. With 4 cells and no line at the third, the segments go from bound 1 to 3
        // and from 4 to 5.
        for (int begin = 1, end = 1; end <= length + 1; ++end) {
            if (end <= length && HasLine(isRow ? KOVTableCell{owner, end} : KOVTableCell{end, owner}, side)) continue;
            // Equal bounds mean that no cell was collected or that the cells have no size, and
            // nothing is drawn.
            if (along[begin] != along[end])
                for (int point : {begin, end})
                    lines.Append(isRow ? KOVMathPoint2Df{float(along[point]), float(across[line])}
                                       : KOVMathPoint2Df{float(across[line]), float(along[point])});
            begin = end + 1;
        }
    }
}

// Every two points in the list are the ends of one segment, rows first and then columns.
KOVListVal<KOVMathPoint2Df> KOVTableLayout::GetGridLines() const
{
    KOVListVal<KOVMathPoint2Df> lines;
    AddGridLines(KOVIndexOfRow, lines);
    AddGridLines(KOVIndexOfColumn, lines);
    return lines;
}

KOVListVal<KOVMathPoint2Df> KOVTableLayout::GetDiagonals() const
{
    constexpr int Diagonals = KOVBorderFallingDiagonal | KOVBorderRisingDiagonal;
    std::map<int, KOV2DBoundingBox> crossed; // by the first cell of a block
    for (int index = 1; index <= grid_.GetNbCells(); ++index) {
        // A cell finds its block through a negative border value or else through the list of
        // blocks; 0 there means that it stands for itself.
        const int borders = data_.borders.GetAt(index), block = borders < 0 ? -borders : data_.blocks.GetAt(index);
        const int owner = block ? block : index;
        // Each cell adds its own box to that of its block, so a diagonal runs across the whole
        // block and is drawn once. Negative values are kept out because they are references and
        // not sides.
        if (const int words = data_.borders.GetAt(owner); words > 0 && words & Diagonals)
            crossed[owner].Join(GetCellBox(grid_.GetDisplayedCell(index), false));
    }
    KOVListVal<KOVMathPoint2Df> lines;
    for (const auto& [owner, box] : crossed) {
        if (data_.borders[owner] & KOVBorderRisingDiagonal) lines.Append({{box.xmin, box.ymin}, {box.xmax, box.ymax}});
        if (data_.borders[owner] & KOVBorderFallingDiagonal) lines.Append({{box.xmin, box.ymax}, {box.xmax, box.ymin}});
    }
    return lines;
}
