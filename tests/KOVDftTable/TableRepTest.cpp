/*
 * Checks how KOVDrwTable2DBagRep lays out, draws, places and updates a table. The tests describe a
 * table with the Table struct and fill it with plain rectangles from MakeContent and MakePicture.
 * Build hands that description to Update, and the results are read back from the representation
 * and its children. Rows run downwards from y = 0, so heights show up as negative y, and cells are
 * counted from 1, row by row. Expected values depend on the version in the description, which has
 * to be set before Merge is called.
 */
#include "ExpectNear.h"
#include "KOV2DCustomRep.h"
#include "KOVAnnFrameContent2DBagRep.h"
#include "KOVCheck.h"
#include "KOVDrwCellRep.h"
#include "KOVDrwComplexTextVisuData.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVDrwHeaderGroup.h"
#include "KOVDrwLeaderAndArrowVisuData.h"
#include "KOVDrwLeaderRep.h"
#include "KOVDrwTable2DBagRep.h"
#include "KOVDrwTableDefinitions.h"
#include "KOVDrwTableServices.h"
#include "KOVDrwTableVisuData.h"
#include "KOVIDftAnnDataFromStd.h"
#include "KOVMathConstant.h"
#include <random>
#include <sstream>

namespace {

/// Something in place of a text, with its upper left corner at the origin of its cell unless moved from there.
KOV2DBagRep_var MakeContent(float width, float height, float x = 0, float y = 0)
{
    const KOV2DCustomRep_var shape(new KOV2DCustomRep);
    shape->AddGP(new KOV2DRectangleGP({0, 0}, {width, height}, true), {});
    // The bounds are computed before the shape is handed to Init, so that it arrives there with
    // its size.
    shape->ComputeBoundingElement();
    KOVDrwComplexTextVisuData data;
    data.positionX = x;
    data.positionY = y;
    const KOVDrwCpxText2DBagRep_var rep = KOVDrwCpxText2DBagRep::CreateRep();
    EXPECT_EQ(rep->Init({}, nullptr, {}, KOVDrwHeaderGroup(), data, false, shape), S_OK);
    return rep;
}

/// A picture that fills the width it is given.
KOV2DBagRep_var MakePicture(float width, float height, double filledWidth)
{
    const KOV2DCustomRep_var shape(new KOV2DCustomRep);
    shape->AddGP(new KOV2DRectangleGP({0, 0}, {width, height}, true), {});
    shape->ComputeBoundingElement();
    const KOVAnnFrameContent2DBagRep_var picture(new KOVAnnFrameContent2DBagRep(filledWidth));
    picture->AddChild(shape);
    // Bounds are computed from the inside out: first the shape, then the picture that holds it,
    // then Init takes the picture.
    picture->ComputeBoundingElement();
    const KOVDrwCpxText2DBagRep_var rep = KOVDrwCpxText2DBagRep::CreateRep();
    EXPECT_EQ(rep->Init({}, nullptr, {}, KOVDrwHeaderGroup(), KOVDrwComplexTextVisuData(), false, picture), S_OK);
    return rep;
}

/// A table of cells that show nothing, at its position as it is laid out.
struct Table : KOVDrwTableVisuData {
    Table(const KOVRawColldouble& rows, const KOVRawColldouble& columns)
    {
        // The tests run by the rules of this version unless they lower it. Several expectations
        // change with it, for instance whether a block widens its columns (17 does, 16 doesn't).
        version = 30;
        blankingMode = 0;
        rowSizes = rows;
        columnSizes = columns;
        const int count = rows.Size() * columns.Size();
        contents.Resize(count, MakeContent(0, 0));
        // Resize has put one and the same content into all cells. Each cell needs its own, since a
        // content has a single parent.
        for (KOV2DBagRep_var& content : contents) content = MakeContent(0, 0);
        mergeLinks.Resize(count, KOVMergeNone);
        borders.Resize(count, KOVBorderSides);
        blocks.Resize(count, 0);
        textAnchors.Resize(count, KOVAnchorTopLeft);
    }
    // Rows and columns count from 1, and so do the indices: with three columns, row 2 and column 3
    // give (2 - 1) * 3 + 3 = 6.
    int GetIndex(int row, int column) const { return (row - 1) * columnSizes.Size() + column; }
    void Set(int row, int column, const KOV2DBagRep_var& content) { contents[GetIndex(row, column)] = content; }

    /// Merges cells as the visualisation hands them over. The first one keeps its content.
    void Merge(int row, int column, int nbRows, int nbColumns)
    {
        const int first = GetIndex(row, column);
        for (int r = 0; r < nbRows; ++r)
            for (int c = 0; c < nbColumns; ++c) {
                const int cell = GetIndex(row + r, column + c);
                // A link marks a side on which the cell touches another one of the same block. In
                // a block of 2 x 2 the first cell gets right and bottom, the last one left and
                // top.
                const int links = (c > 0 ? KOVMergeLeft : 0) | (r > 0 ? KOVMergeTop : 0) |
                                  (c < nbColumns - 1 ? KOVMergeRight : 0) | (r < nbRows - 1 ? KOVMergeBottom : 0);
                mergeLinks[cell] = links;
                if (cell != first) contents[cell] = nullptr;
                // The two ways to note a block. From 18 on, each of its cells names the first one
                // in blocks and loses its inner borders, which works because links and borders use
                // the same bits for a side. Before that, the covered cells carry the negated index
                // of the first one in place of their borders, and the first cell keeps all of its
                // own. Contents and borders therefore have to be set before the merge, or they
                // would overwrite what it notes.
                if (version >= 18)
                    blocks[cell] = first, borders[cell] &= ~links;
                else if (cell != first)
                    borders[cell] = -first;
            }
    }
    KOVDrwTable2DBagRep_var Build() const
    {
        const KOVDrwTable2DBagRep_var rep = KOVDrwTable2DBagRep::CreateRep();
        EXPECT_EQ(rep->Update(*this), S_OK);
        return rep;
    }
};

void ExpectSizes(const Table& table, const KOVRawColldouble& rows, const KOVRawColldouble& columns,
                 const std::string& what = {})
{
    const KOVDrwTable2DBagRep_var rep = table.Build();
    KOVRawColldouble heights, widths;
    EXPECT_EQ(rep->GetRowDimensionsFromVisu(heights), S_OK);
    EXPECT_EQ(rep->GetColumnDimensionsFromVisu(widths), S_OK);
    EXPECT_EQ(heights, rows) << what;
    EXPECT_EQ(widths, columns) << what;
    // The box of the whole table has to agree with the sums of the sizes. ExpectBox takes xmin,
    // xmax, ymin, ymax, hence the height as a negative ymin.
    double width = 0, height = 0;
    for (double each : widths) width += each;
    for (double each : heights) height += each;
    ExpectBox(rep->GetBoundingRect(false), {0, float(width), float(-height), 0}, what);
}

/// Where the content of a cell is drawn in the frame of the table.
KOV2DBoundingBox GetContentBox(const KOVDrwTable2DBagRep_var& rep, int cell)
{
    // The first child is the polygon behind the table, so cell n is child n + 1. This holds only
    // until RemoveBlankingPolygon is called.
    return KOVSysDynamicCast<KOVDrwCellRep>(rep->GetChildren()[cell + 1].GetObject())->GetBoundingElement();
}

/// "x,y x,y; ..." for each line.
std::string GetLines(const KOVDrwTable2DBagRep_var& rep)
{
    std::ostringstream lines;
    const KOV2DCustomRep_var borders = rep->GetBorderRep();
    for (int i = 0; i < borders->GetGPSize(); ++i)
        for (const KOV2DOutline& outline : borders->GetGP(i)->GetOutlines()) {
            for (const auto& [x, y] : outline.points) lines << x << ',' << y << ' ';
            lines << "; ";
        }
    return lines.str();
}

// --- rows, columns and cells

TEST(TableRep, RowsAndColumnsGrowWithTheirContents)
{
    Table table({10, 10}, {20, 30, 40});
    table.leftRightMargin = 1;
    table.topBottomMargin = 2;
    ExpectSizes(table, {10, 10}, {20, 30, 40});
    table.Set(1, 1, MakeContent(25, 8));
    table.Set(2, 3, MakeContent(7, 5));
    // Given sizes are minimums. The first content needs 8 + 2 * 2 = 12 and 25 + 2 * 1 = 27, more
    // than 10 and 20. The other one needs 9 and 9, which its row of 10 and its column of 40
    // already offer.
    ExpectSizes(table, {12, 10}, {27, 30, 40});

    // Fitted ones: those without any content take the size before them.
    Table fitted({0, 0, 0}, {0, 0});
    fitted.Set(1, 1, MakeContent(6, 4));
    fitted.Set(3, 2, MakeContent(9, 5));
    // Row 2 holds only contents of size 0 and takes the 4 of row 1.
    ExpectSizes(fitted, {4, 4, 5}, {6, 9});
}

TEST(TableRep, ABlockTakesWhatItsRowsAndColumnsLack)
{
    const struct {
        int version, column;
        KOVRawColldouble rows;
    } cases[] = {
        {30, 1, {30, 8}}, // measured before anything else in its row
        {30, 2, {22, 8}},
        {12, 1, {22, 8}},
        {9, 1, {8, 8}},
    };
    // The block is 30 high and stands beside cells of 8. Rows of 22 and 8 hold it exactly, while
    // with 30 and 8 the first row holds it alone. In version 9 both rows stay at 8, so the block
    // doesn't count.
    for (const auto& each : cases) {
        Table table({0, 0}, {50, 50});
        // Set before Merge, which chooses by it how the block is noted.
        table.version = each.version;
        // 3 - column is the other one of the two columns.
        for (int row : {1, 2}) table.Set(row, 3 - each.column, MakeContent(5, 8));
        table.Set(1, each.column, MakeContent(5, 30));
        table.Merge(1, each.column, 2, 1);
        ExpectSizes(table, each.rows, {50, 50}, std::to_string(each.version));
    }
    // The block needs 40 and its columns have 10 + 15 = 25. The missing 15 go to the first column,
    // which becomes 25, and the third one isn't touched. In version 16 nothing is added.
    for (auto [version, width] : {std::pair(30, 25.), {17, 25.}, {16, 10.}}) {
        Table table({10}, {10, 15, 20});
        table.version = version;
        table.Set(1, 1, MakeContent(40, 5));
        table.Merge(1, 1, 1, 2);
        ExpectSizes(table, {10}, {width, 15, 20}, std::to_string(version));
    }
}

TEST(TableRep, WhatIsNoTextNeedsNoRoom)
{
    Table table({10}, {0, 5});
    // A plain bag, not the KOVDrwCpxText2DBagRep that the helpers make. The column of size 0 stays
    // at 0 instead of being fitted to it.
    table.Set(1, 1, new KOV2DBagRep);
    table.Merge(1, 1, 1, 2);
    const KOVCheckLog log;
    ExpectSizes(table, {10}, {0, 5});
}

TEST(TableRep, TheFirstTablesMeasureTheirSingleCellsOnly)
{
    // The row is 12 + 2 * 1 = 14 high in all three cases. The column is 25 + 2 * 3 = 31 wide,
    // except in version 1 with wrapping activated, where the margins aren't added. The merged
    // content of 50 x 50 enlarges nothing, so row 2 stays at 10.
    for (auto [version, activation, width] : {std::tuple(1, 1, 25.), {1, 0, 31.}, {0, 1, 31.}}) {
        Table table({10, 10}, {20, 20});
        table.version = version;
        table.wrappingActivation = activation;
        table.leftRightMargin = 3;
        table.topBottomMargin = 1;
        table.Set(1, 1, MakeContent(25, 12));
        table.Set(2, 1, MakeContent(50, 50));
        table.Merge(2, 1, 1, 2);
        ExpectSizes(table, {14, 10}, {width, 20}, std::to_string(version));
    }
}

TEST(TableRep, ContentsLieAtTheirAnchors)
{
    // 10 wide and 4 high, in a cell from (30, -10) to (50, -20).
    const struct {
        int anchor;
        float x, y;
    } cases[] = {{1, 32, -11}, {2, 32, -13}, {3, 32, -15}, {4, 35, -11}, {5, 35, -13},
                 {6, 35, -15}, {7, 38, -11}, {8, 38, -13}, {9, 38, -15}};
    // Anchors count downwards first: 1 to 3 are top, middle and bottom at the left, 4 to 6 in the
    // centre, 7 to 9 at the right. For 5 the margins cancel out: x = 30 + (20 - 10) / 2 = 35 and y
    // = -10 - (10 - 4) / 2 = -13. For 9, x = 50 - 2 - 10 = 38. The position (2, 1) that the
    // content had before doesn't show in the result.
    for (const auto& [anchor, x, y] : cases) {
        Table table({10, 10}, {30, 20});
        table.leftRightMargin = 2;
        table.topBottomMargin = 1;
        table.Set(2, 2, MakeContent(10, 4, 2, 1));
        table.textAnchors[4] = anchor;
        ExpectBox(GetContentBox(table.Build(), 4), {x, x + 10, y - 4, y}, std::to_string(anchor));
    }
    // A block counts as a whole.
    Table table({10, 10, 10}, {30, 20, 40});
    table.Set(1, 2, MakeContent(10, 4));
    table.Merge(1, 2, 2, 2);
    table.textAnchors[2] = 5;
    const KOVDrwTable2DBagRep_var rep = table.Build();
    // The block reaches from (30, 0) to (90, -20), so its middle is (60, -10) and the content lies
    // 5 and 2 to either side of it.
    ExpectBox(GetContentBox(rep, 2), {55, 65, -12, -8});
    // Child 4 is cell 3, which the block covers. It still has its own cell representation, but an
    // empty one, so the indices of the children don't shift.
    EXPECT_TRUE(KOVSysDynamicCast<KOVDrwCellRep>(rep->GetChildren()[4].GetObject())->GetChildren().IsEmpty());
}

TEST(TableRep, PicturesAreFittedIntoTheirCells)
{
    // 40 x 20 between margins of 1 and 2: half as large, in a cell of 22 x 14.
    for (int anchor : {1, 5, 9}) {
        Table table({5, 14}, {30, 22});
        table.leftRightMargin = 1;
        table.topBottomMargin = 2;
        table.textAnchors[4] = anchor;
        table.Set(2, 2, MakePicture(40, 20, 5));
        // The margins leave 20 x 10 from (31, -7) on. The picture fills this room completely,
        // which is why the anchor makes no difference.
        ExpectBox(GetContentBox(table.Build(), 4), {31, 51, -17, -7}, std::to_string(anchor));
    }
    // As a block the cells offer 40, so 80 x 40 becomes 40 x 20. In version 16 only the 20 of the
    // first cell count, which gives 20 x 10.
    for (auto [version, width] : {std::pair(30, 40.f), {16, 20.f}}) { // the block, or its first cell
        Table table({30}, {20, 20});
        table.version = version;
        table.Set(1, 1, MakePicture(80, 40, 5));
        table.Merge(1, 1, 1, 2);
        ExpectBox(GetContentBox(table.Build(), 1), {0, width, -width / 2, 0}, std::to_string(version));
    }
}

TEST(TableRep, PicturesKeepTheirProportionsWhereTheCellFitsThem)
{
    // 80 x 40, between margins of 1 and 2, in a column that leaves 20, 60 or nothing.
    const struct {
        double row, column, wrapping;
        KOVRawColldouble rows, columns;
    } cases[] = {
        {0, 22, 20, {14}, {22}}, {2, 22, 20, {14}, {22}}, {34, 0, 60, {34}, {62}},
        {34, 0, 0, {34}, {62}},  {0, 0, 0, {44}, {82}},
    };
    // The side that is given decides the scale. A column of 22 leaves 20, so the picture is 10
    // high and the row gets 10 + 4 = 14, even where it was given as 2. A row of 34 leaves 30, so
    // the picture is 60 wide and the column gets 62. With neither given, it keeps 80 x 40 and the
    // sizes are 82 and 44.
    for (const auto& each : cases) {
        Table table({each.row}, {each.column});
        table.leftRightMargin = 1;
        table.topBottomMargin = 2;
        table.Set(1, 1, MakePicture(80, 40, each.wrapping));
        ExpectSizes(table, each.rows, each.columns);
        const float width = float(each.columns[1]) - 2;
        ExpectBox(GetContentBox(table.Build(), 1), {1, 1 + width, -2 - width / 2, -2});
    }
    Table block({0, 0}, {10, 10});
    block.Set(1, 1, MakePicture(80, 40, 5));
    block.Merge(1, 1, 1, 2);
    block.Set(2, 1, MakeContent(3, 3));
    // The block is 10 + 10 = 20 wide, so the picture is 10 high and the first row fits that.
    ExpectSizes(block, {10, 3}, {10, 10});
}

TEST(TableRep, PicturesKeepTheirSizeAndLeaveWhatWasGiven)
{
    // A logo over a column or row with a size and two that fit their contents: the first of these has what it lacks.
    Table wide({0, 0}, {15, 0, 0});
    wide.Set(1, 1, MakePicture(100, 10, 0));
    wide.Merge(1, 1, 1, 3);
    wide.Set(2, 3, MakeContent(6, 5));
    // Column 1 was given and stays at 15, column 3 needs 6 for its own content, and column 2 gets
    // the rest: 100 - 15 - 6 = 79.
    ExpectSizes(wide, {10, 5}, {15, 79, 6});
    Table high({15, 0, 0}, {0, 0});
    high.Set(1, 1, MakePicture(10, 100, 0));
    high.Merge(1, 1, 3, 1);
    high.Set(3, 2, MakeContent(5, 6));
    ExpectSizes(high, {15, 79, 6}, {10, 5});

    Table hidden({30, 0}, {10, 0}); // a row that is hidden stays so
    hidden.Set(1, 2, MakePicture(10, 100, 0));
    hidden.Merge(1, 2, 2, 1);
    // Now no cell of row 2 has a content, as the one beside it is covered by the block. That keeps
    // the row at 0 rather than letting it take the size of the row before.
    hidden.Set(2, 1, nullptr);
    // Only 30 of the height of 100 are there, so the width shrinks alike: 10 * 0.3 = 3.
    ExpectSizes(hidden, {30, 0}, {10, 3});

    // A wider column enlarges it, but a higher row doesn't.
    for (const auto& [row, column, size] : {std::tuple(0, 100, KOV2DBoundingBox{0, 100, -50, 0}),
                                            {100, 0, {0, 80, -40, 0}},
                                            {50, 120, {0, 100, -50, 0}}}) {
        // A column of 100 enlarges 80 x 40 to 100 x 50, and the row follows. A row of 100 leaves
        // the picture at its size. With 50 and 120 the column would allow 120 x 60, but the row
        // holds it down to 100 x 50.
        Table table({double(row)}, {double(column)});
        table.Set(1, 1, MakePicture(80, 40, column));
        ExpectSizes(table, {row ? row : 50.}, {column ? column : 80.});
        ExpectBox(GetContentBox(table.Build(), 1), size);
    }
}

// --- lines

TEST(TableRep, LinesRunAsFarAsTheyAreNotInterrupted)
{
    Table table({10, 20}, {30, 40});
    // Borders of neighbouring cells are joined to one line across the table. The horizontal lines
    // come first, from top to bottom, then the vertical ones from left to right.
    EXPECT_EQ(GetLines(table.Build()), "0,0 70,0 ; 0,-10 70,-10 ; 0,-30 70,-30 ; "
                                       "0,0 0,-30 ; 30,0 30,-30 ; 70,0 70,-30 ; ");
    for (int version : {30, 12}) { // which know of the block in different ways
        Table merged({10, 20}, {30, 40});
        // Has to come before Merge: 30 and 12 lie on either side of its limit of 18. In version 12
        // the first cell still has its inner border, and yet no line may be drawn inside the
        // block.
        merged.version = version;
        merged.Merge(1, 1, 1, 2);
        EXPECT_EQ(GetLines(merged.Build()), "0,0 70,0 ; 0,-10 70,-10 ; 0,-30 70,-30 ; "
                                            "0,0 0,-30 ; 30,-10 30,-30 ; 70,0 70,-30 ; ")
            << version;
        Table high({10, 20}, {30, 40});
        high.version = version;
        high.Merge(1, 2, 2, 1);
        EXPECT_EQ(GetLines(high.Build()), "0,0 70,0 ; 0,-10 30,-10 ; 0,-30 70,-30 ; "
                                          "0,0 0,-30 ; 30,0 30,-30 ; 70,0 70,-30 ; ")
            << version;
    }
    table.borders = {KOVBorderNone, KOVBorderTop, KOVBorderRight, KOVBorderLeft | KOVBorderBottom};
    // The right side of cell 3 and the left side of cell 4 are the same line and appear once.
    EXPECT_EQ(GetLines(table.Build()), "30,0 70,0 ; 30,-30 70,-30 ; 30,-10 30,-30 ; ");
    table.borders = {0, 0, 0, 0};
    EXPECT_EQ(table.Build()->GetBorderRep()->GetGPSize(), 0);
}

TEST(TableRep, ABlockHasOneDiagonal)
{
    constexpr int Both = KOVBorderFallingDiagonal | KOVBorderRisingDiagonal;
    for (int version : {30, 12}) {
        Table table({10, 20, 5}, {30, 40, 50});
        table.version = version;
        // Emptied first because Resize sets its value only in the elements it adds, and the
        // constructor has already filled all nine.
        table.borders.Resize(0);
        table.borders.Resize(9, KOVBorderNone);
        table.borders[5] = KOVBorderFallingDiagonal;
        table.borders[1] = Both;
        table.Merge(2, 2, 2, 2);
        // Cell 1 has both diagonals. That of cell 5 runs through the whole block, from (30, -10)
        // to (30 + 40 + 50, -10 - 20 - 5).
        EXPECT_EQ(GetLines(table.Build()), "0,-10 30,0 ; 0,0 30,-10 ; 30,-10 120,-35 ; ") << version;
    }
}

TEST(TableRep, LinesLieBeforeWhatIsHidden)
{
    Table table({10, 20}, {30, 40});
    table.frontPriority = 9;
    table.backPriority = 7;
    table.minPriority = 2;
    table.blankingMargin = 1.5;
    table.zBufferMode = 2;
    const struct {
        int mode, kind;
        unsigned priority;
        float margin;
    } cases[] = {
        {0, KOV2DPolygonGP::Area, 2, 0}, {2, KOV2DPolygonGP::Blanking, 2, 1.5}, {3, KOV2DPolygonGP::Blanking, 7, 1.5}};
    // Mode 0 gives a plain area without the margin, though one is set. Modes 2 and 3 blank with
    // the margin and differ in their priority: the minimum of 2 or the back priority of 7. The
    // lines keep the front priority of 9 throughout.
    for (const auto& [mode, kind, priority, margin] : cases) {
        table.blankingMode = mode;
        const KOVDrwTable2DBagRep_var rep = table.Build();
        auto* const blanking = KOVSysDynamicCast<KOV2DCustomRep>(rep->GetChildren()[1].GetObject());
        ASSERT_TRUE(blanking);
        const auto* polygon = KOVSysDynamicCast<KOV2DPolygonGP>(blanking->GetGP(0).GetObject());
        ASSERT_TRUE(polygon);
        EXPECT_EQ(polygon->IsFilled(), kind);
        ExpectBox(polygon->GetBox(), {-margin, 70 + margin, -30 - margin, margin});
        EXPECT_EQ(blanking->GetAttribut(0).GetVisualPriority(), priority);
        EXPECT_EQ(blanking->GetAttribut(0).GetZBufferMode(), 2u);
        EXPECT_EQ(rep->GetBorderRep()->GetAttribut(0).GetVisualPriority(), 9u);
        const int count = rep->GetChildren().Size();
        rep->RemoveBlankingPolygon();
        // The second call finds no polygon and must not remove another child in its place.
        rep->RemoveBlankingPolygon();
        EXPECT_EQ(rep->GetChildren().Size(), count - 1);
    }
}

// --- placement

void ExpectPlaced(const Table& table, KOVMathPoint2D point, KOVMathPoint2D expected, const std::string& what = {})
{
    const KOVDrwTable2DBagRep_var rep = table.Build();
    KOVMathTransformation2D placement;
    // The transformation in double and the matrix of the representation in float have to put the
    // point at the same place.
    EXPECT_EQ(rep->ComputeTransfo(placement), S_OK);
    ExpectNear(placement * point, expected, what, 1e-4);
    const KOVMathPoint2Df drawn = rep->GetMatrix() * KOVMathPoint2Df{float(point.GetX()), float(point.GetY())};
    ExpectNear(drawn, {float(expected.GetX()), float(expected.GetY())}, what);
}

TEST(TableRep, LiesWithItsAnchorAtItsPosition)
{
    const KOVMathPoint2D anchors[] = {{0, 0},    {0, -20}, {0, -40},   {50, 0},   {50, -20},
                                      {50, -40}, {100, 0}, {100, -20}, {100, -40}};
    Table table({10, 30}, {60, 40});
    table.positionX = 5;
    table.positionY = 7;
    table.scaleY = 2;
    table.angle = float(KOVPI / 2);
    table.textScale = 3;
    // The table is 100 x 40 and anchors count as in the cells. The anchor lands at (5, 7 * 2): the
    // scale of the view moves the position but doesn't stretch the table. A step of (1, 2) is
    // turned left to (-2, 1), then enlarged by the text scale to (-6, 3). The loop ends with
    // anchor 9, on which the checks below rely.
    for (int anchor = 1; anchor <= 9; ++anchor) {
        table.anchorPoint = anchor;
        ExpectPlaced(table, anchors[anchor - 1], {5, 14}, std::to_string(anchor));
        ExpectPlaced(table, anchors[anchor - 1] + KOVMathVector2D(1, 2), {5 - 6, 14 + 3}, std::to_string(anchor));
    }
    const KOVMathVector2D moved = table.Build()->GetAnchorTranslation(); // (-100, 40), turned and scaled
    ExpectNear(KOVMathO2D + moved, {-120, -300}, "", 1e-4);

    table.followAnnotationScale = true; // then the scale of the view isn't taken back
    ExpectPlaced(table, {101, -38}, {5 - 2, 14 + 1});
    table.version = 20;
    ExpectPlaced(table, {101, -38}, {5 - 6, 14 + 3}, "older tables always keep their size");

    const KOVDrwTable2DBagRep_var rep = table.Build();
    // The new position is scaled like the first one: y = 30 * 2 = 60.
    rep->SetTablePosition(-20, 30);
    EXPECT_EQ(rep->UpdateMatrix(), S_OK);
    ExpectNear(rep->GetMatrix() * KOVMathPoint2Df{100, -40}, {-20, 60});
}

TEST(TableRep, FollowsAContextThatLeavesThePlacingToIt)
{
    Table table({10, 30}, {60, 40});
    table.positionX = 5;
    table.positionY = 7;
    table.scaleX = table.scaleY = 2;
    table.contextFolded = false;
    table.contextMirror = true;
    table.viewAngle = float(KOVPI / 2);
    table.contextPositionX = 100;
    table.contextPositionY = 200;
    // (1, 2) from the anchor: (11, 16), mirrored (11, -16), turned (16, 11).
    ExpectPlaced(table, {1, 2}, {116, 211});
    // This leaves out the scale, the mirroring, the turn and the position of the context: (5 +
    // 0.5, 7 + 1), which is (11, 16) divided by 2.
    KOVMathTransformation2D local;
    table.Build()->ComputeContextToLocalTransfo(local);
    ExpectNear(local * KOVMathPoint2D(1, 2), {5.5, 8}, "in the frame of the context");
}

TEST(TableRep, IsTurnedRoundWhereItCouldNotBeRead)
{
    const struct {
        double angle, view;
        bool isFlipped;
    } cases[] = {{80, 0, false}, {90, 0, false},  {100, 0, true}, {170, 0, true},
                 {270, 0, true}, {280, 0, false}, {80, 30, true}, {170, 200, false}};
    // What counts is the sum of both angles: 80 + 30 = 110 is flipped, 170 + 200 = 370 is read
    // like 10 and isn't. At the limits, 90 stays and 270 is flipped. Flipping is a half turn about
    // the middle, so (50, -20) stays in place and (0, 0) changes places with (100, -40).
    for (const auto& [angle, view, isFlipped] : cases)
        for (bool isFolded : {true, false}) {
            Table table({10, 30}, {60, 40});
            table.angle = float(angle * KOVDegreeToRadian);
            table.viewAngle = float(view * KOVDegreeToRadian);
            table.contextFolded = isFolded;
            const KOVDrwTable2DBagRep_var plain = table.Build();
            table.autoFlip = true;
            const KOVDrwTable2DBagRep_var rep = table.Build();
            const std::string what = std::to_string(int(angle)) + " in " + std::to_string(int(view));
            ExpectNear(rep->GetMatrix() * KOVMathPoint2Df{50, -20}, plain->GetMatrix() * KOVMathPoint2Df{50, -20},
                       what);
            ExpectNear(rep->GetMatrix() * KOVMathPoint2Df{0, 0},
                       plain->GetMatrix() * (isFlipped ? KOVMathPoint2Df{100, -40} : KOVMathPoint2Df{0, 0}), what);
            // Leaders find their rows where they are shown.
            KOVMathTransformation2D local, plainLocal;
            rep->ComputeContextToLocalTransfo(local);
            plain->ComputeContextToLocalTransfo(plainLocal);
            ExpectNear(local * KOVMathPoint2D(0, 0),
                       plainLocal * (isFlipped ? KOVMathPoint2D(100, -40) : KOVMathPoint2D(0, 0)), what, 1e-4);
        }
    // Where a view mirrors the table, it stands upright in the same place. Either the view does that, or the table.
    Table table({10, 30}, {60, 40});
    table.autoFlip = table.contextMirror = true;
    // The table turns y into -40 - y, and the mirroring of the view then makes 40 + y of it.
    // Below, the table does both itself, so (0, 0) ends at 40 at once.
    ExpectPlaced(table, {0, 0}, {0, -40});
    ExpectPlaced(table, {100, -40}, {100, 0});
    table.contextFolded = false;
    ExpectPlaced(table, {0, 0}, {0, 40});
    ExpectPlaced(table, {100, -40}, {100, 0});
}

// --- leaders

std::string GetPoints(const KOVListValKOVMathPoint2D& points)
{
    std::ostringstream text;
    for (const KOVMathPoint2D& point : points) text << point.GetX() << ',' << point.GetY() << ' ';
    return text.str();
}

TEST(TableRep, LeadersEndAtRowsAndColumns)
{
    const KOVDrwTable2DBagRep_var rep = Table({10, 20, 30}, {40, 60}).Build();
    KOVListValKOVMathPoint2D points;
    EXPECT_EQ(rep->GetPointsForFrame(points), S_OK);
    const std::string corners = "0,-60 100,-60 100,0 0,0 ";
    EXPECT_EQ(GetPoints(points), corners);
    // Points are only put into an empty list, so it is cleared before each call.
    EXPECT_EQ(rep->GetPointsForLeader(false, points), E_FAIL) << "the list has points";
    points = {};
    EXPECT_EQ(rep->GetPointsForLeader(true, points), S_OK);
    EXPECT_EQ(GetPoints(points), corners);
    points = {};
    EXPECT_EQ(rep->GetPointsForLeader(false, points), S_OK);
    // After the corners, each side is followed in the same direction, with the middle of each row
    // or column and the borders between them. Two columns give 20, 40 and 70, three rows give five
    // points.
    EXPECT_EQ(GetPoints(points), corners + "20,-60 40,-60 70,-60 "
                                           "100,-45 100,-30 100,-20 100,-10 100,-5 "
                                           "70,0 40,0 20,0 "
                                           "0,-5 0,-10 0,-20 0,-30 0,-45 ");

    // Turned left, mirrored and half as large, though the sizes are those of the table.
    points = {};
    // The sides are 50 and 10 long while the sizes add up to 100 and 20, so all sizes are halved:
    // columns of 20 and 30 give 10, 20 and 35. The corners come in rows, and the last two change
    // places in the result so that they run around the frame.
    EXPECT_EQ(
        KOVDrwTableServices::ComputeFramePoints({{0, 0}, {0, 50}, {10, 0}, {10, 50}}, {5, 15}, {40, 60}, true, points),
        S_OK);
    EXPECT_EQ(GetPoints(points), "0,0 0,50 10,50 10,0 0,10 0,20 0,35 3.75,50 7.5,50 8.75,50 "
                                 "10,35 10,20 10,10 8.75,0 7.5,0 3.75,0 ");
    points = {};
    // Three corners make no frame. That is no error, but there are no points either.
    EXPECT_EQ(KOVDrwTableServices::ComputeFramePoints({{0, 0}, {0, 50}, {10, 0}}, {5}, {40}, true, points), S_OK);
    EXPECT_TRUE(points.IsEmpty());
}

TEST(TableRep, LeadersComeAndGo)
{
    const KOVDrwTable2DBagRep_var rep = Table({10}, {40}).Build();
    const int count = rep->GetChildren().Size();
    for (int i = 1; i <= 3; ++i)
        ASSERT_EQ(rep->AddLeader({{float(-i), 5}, {0, 0}}, {}, KOVDrwLeaderAndArrowVisuData(), nullptr), S_OK);
    // Leaders are taken away from the end, so the first one, which reaches to x = -1, is left.
    // Asking for more than there are removes just those.
    rep->RemoveLeaders(2);
    ASSERT_EQ(rep->GetChildren().Size(), count + 1);
    auto* const first = KOVSysDynamicCast<KOVDrwLeaderRep>(rep->GetChildren()[count + 1].GetObject());
    ASSERT_TRUE(first);
    EXPECT_FLOAT_EQ(first->GetBoundingElement().xmin, -1);
    rep->RemoveLeaders(5);
    EXPECT_EQ(rep->GetChildren().Size(), count);
}

// --- a representation that changes

TEST(TableRep, KeepsTheContentsThatItIsGivenAgain)
{
    Table table({10, 10}, {20, 30});
    const KOV2DBagRep_var text = MakeContent(7, 5);
    table.Set(2, 2, text);
    const KOVDrwTable2DBagRep_var rep = table.Build();
    rep->AddLeader({{-1, 5}, {0, 0}}, {}, KOVDrwLeaderAndArrowVisuData(), nullptr);
    Table shorter({10, 10}, {20});
    shorter.Set(1, 1, text);
    ASSERT_EQ(rep->Update(shorter), S_OK);
    // The leader doesn't outlive the update, and the cells that are no longer needed are gone.
    EXPECT_EQ(rep->GetChildren().Size(), 1 + 2 + 1);
    ExpectBox(GetContentBox(rep, 1), {0, 7, -5, 0});
    // The text moved from cell 4 to cell 1. It must have left its old cell, and its only parent is
    // now child 2, the first cell.
    ASSERT_EQ(text->GetParents().Size(), 1);
    EXPECT_TRUE(rep->GetChildren()[2].GetObject() == text->GetParents()[1]);

    // What is refused leaves nothing of an earlier table.
    KOVCheckLog log;
    // One content for two cells is refused.
    shorter.contents.Resize(1);
    EXPECT_EQ(rep->Update(shorter), E_INVALIDARG);
    shorter.columnSizes = {};
    EXPECT_EQ(rep->Update(shorter), E_UNEXPECTED);
    KOVRawColldouble heights;
    EXPECT_EQ(rep->GetRowDimensionsFromVisu(heights), E_FAIL);
    EXPECT_TRUE(rep->GetChildren().IsEmpty());
}

TEST(TableRep, IsTheSameHoweverOftenItChanged)
{
    for (unsigned seed = 1; seed <= 30; ++seed) {
        // The seed is part of each message, so a failing sequence can be repeated with the same
        // standard library.
        std::mt19937 random(seed);
        const auto pick = [&random](int from, int to) { return std::uniform_int_distribution<int>(from, to)(random); };
        KOVListVal<KOV2DBagRep_var> contents;
        // 40 are enough for the largest table of 6 x 6. About one in five is a picture.
        for (int i = 0; i < 40; ++i)
            contents.Append(pick(0, 4) ? MakeContent(float(pick(0, 30)), float(pick(0, 20)))
                                       : MakePicture(float(pick(1, 80)), float(pick(1, 80)), pick(0, 20)));
        const KOVDrwTable2DBagRep_var rep = KOVDrwTable2DBagRep::CreateRep();
        KOVRawColldouble rows(3, 10), columns(3, 15);
        for (int change = 0; change < 12; ++change) {
            const std::string what = "seed " + std::to_string(seed) + ", change " + std::to_string(change);
            // Sizes that remain keep their values from earlier changes, and only added ones start
            // at 10 and 15. The zeros picked below stand for fitted rows and columns.
            if (pick(0, 2) == 0) rows.Resize(pick(1, 6), 10), columns.Resize(pick(1, 6), 15);
            rows[pick(1, rows.Size())] = pick(0, 2) * 10;
            columns[pick(1, columns.Size())] = pick(0, 2) * 15;
            Table table(rows, columns);
            table.leftRightMargin = float(pick(0, 2));
            // Contents that the representation already shows move to other cells or out of the
            // table this way.
            for (int i = pick(0, 3); i > 0; --i) std::swap(contents[pick(1, 40)], contents[pick(1, 40)]);
            auto* const moved = KOVSysDynamicCast<KOVDrwCpxText2DBagRep>(contents[pick(1, 9)].GetObject());
            moved->SetTextPosition(float(pick(0, 9)), 3); // one that changed in place
            moved->UpdateMatrix();
            for (int cell = 1; cell <= table.contents.Size(); ++cell) {
                table.contents[cell] = contents[cell];
                table.textAnchors[cell] = pick(1, 9);
                table.borders[cell] = pick(0, 63);
            }
            // The block is two rows high, so it can't start in the last row. It comes after the
            // contents and borders are filled in, because it changes both.
            if (rows.Size() > 1 && pick(0, 1)) table.Merge(pick(1, rows.Size() - 1), pick(1, columns.Size()), 2, 1);
            ASSERT_EQ(rep->Update(table), S_OK) << what;

            // Read before the fresh table is built: that one takes over the same contents, and a
            // content has only one parent, so the cells of rep lose them until the next update.
            KOVListVal<KOV2DBoundingBox> boxes;
            for (int cell = 1; cell <= table.contents.Size(); ++cell) {
                boxes.Append(GetContentBox(rep, cell));
                const KOV2DBagRep_var& content = table.contents[cell];
                EXPECT_EQ(content ? content->GetParents().Size() : 1, 1) << what;
            }
            const std::string lines = GetLines(rep);
            const KOVDrwTable2DBagRep_var fresh = table.Build();
            EXPECT_EQ(rep->GetChildren().Size(), fresh->GetChildren().Size()) << what;
            EXPECT_EQ(lines, GetLines(fresh)) << what;
            EXPECT_EQ(rep->GetBoundingElement(), fresh->GetBoundingElement()) << what;
            for (int cell = 1; cell <= boxes.Size(); ++cell)
                if (table.contents[cell]) ExpectBox(GetContentBox(fresh, cell), boxes[cell], what);

            // Leaves the representation with an additional leader or without its polygon, so that
            // the next update has to restore it from such a state as well.
            if (pick(0, 1)) rep->AddLeader({{-1, 5}, {0, 0}}, {}, KOVDrwLeaderAndArrowVisuData(), nullptr);
            if (pick(0, 3) == 0) rep->RemoveBlankingPolygon();
        }
    }
}

TEST(TableRep, NotesWhereCellsLieForOthers)
{
    Table table({10, 10}, {20, 30});
    table.Set(2, 2, MakeContent(7, 5, 2, 1)); // its origin is moved there
    const KOVDrwTable2DBagRep_var rep = KOVDrwTable2DBagRep::CreateRep();
    rep->SetUDLCellsInfos({4, 1});
    ASSERT_EQ(rep->Update(table), S_OK);
    // Values that differ from the expected ones, so a call that sets nothing is noticed.
    double x = -1, y = -1;
    EXPECT_EQ(rep->GetUDLCellPosition(4, x, y), S_OK);
    // The content of 7 x 5 hangs from the corner of its cell at (20, -10), so its lower edge is at
    // -15.
    ExpectNear(KOVMathPoint2D(x, y), {20, -15}, "its lower left corner", 1e-4);
    // Cell 2 wasn't asked for before the update, so there is no position to give.
    EXPECT_EQ(rep->GetUDLCellPosition(2, x, y), E_FAIL);
}

} // namespace
