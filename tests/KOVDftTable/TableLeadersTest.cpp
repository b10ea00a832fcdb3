/*
 * Checks where the leaders of a table can start, how far from the table each start lies, and how
 * leaders follow when rows come or go. Anchor points are numbered from 1: four corners, then the
 * points along the bottom, up the right side, along the top and down the left side. A side has a
 * point for each row or column and one for each line between two of them, and these extended
 * points must be made available first. Tests read the points through the anchor interface, the
 * stored distances through the attribute and the final place from the updated leader.
 */
#include "ExpectNear.h"
#include "KOVAnnLeaderAnchor.h"
#include "KOVCheck.h"
#include "KOVDrwLeaderRep.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAnn3DLeader.h"
#include "KOVIAnnEltWith3DLeader.h"
#include "KOVIAnnLeadersAnchor.h"
#include "KOVIAnnPrivateModel.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDftLeader.h"
#include "KOVIDftTableEditor.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwTableModel.h"
#include "KOVIDrwTextProperties.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVSymbolType.h"
#include "Tables.h"
#include <algorithm>

namespace {

// The list holds one distance for each anchor point, and its first entry belongs to point 1.
const KOVISpecAttrKey* Deltas = KOVKeySetDraftCatalog::DrwAnnotationComponentAnchorLeaderDelta;

class TableLeaders : public Tables {
protected:
    // Only with this switch can a leader start at single rows and columns; without it the four
    // corners are left.
    KOVBaseUnknown_var MakeExtended(int rows, int columns)
    {
        const KOVIDrwTable_var table = MakeTable(rows, columns);
        EXPECT_EQ(KOVIDftElementWithLeader_var(table)->SetExtendedLeaderAnchorPointsAvailability(true), S_OK);
        return table;
    }
    static int CountAnchors(const KOVIAnnLeadersAnchor_var& anchors)
    {
        int count = 0;
        EXPECT_EQ(anchors->GetNbAnchorPoint(count), S_OK);
        return count;
    }
    // The interface hands out untyped objects. They are put into a typed list in the same order,
    // so that index n of the result is anchor point n.
    static KOVListVal<KOVAnnLeaderAnchor_var> GetAnchors(const KOVIAnnLeadersAnchor_var& anchors)
    {
        KOVListValKOVBaseUnknown_var all;
        EXPECT_EQ(anchors->GetLeaderAnchorList(all), S_OK);
        KOVListVal<KOVAnnLeaderAnchor_var> found;
        for (const KOVAnnLeaderAnchor_var each : all) found.Append(each);
        return found;
    }
};

TEST_F(TableLeaders, StartAroundTheTable)
{
    // A side with n rows or columns has 2n - 1 points. Two rows and three columns make 4 + 2 * 3 +
    // 2 * 5 = 20.
    const KOVIDrwTable_var table = MakeExtended(2, 3);
    EXPECT_EQ(CountAnchors(table), 20);
    std::string directions;
    for (const KOVAnnLeaderAnchor_var& anchor : GetAnchors(table)) {
        const KOVMathDirection2D& way = anchor->GetVector();
        // A direction with an x part counts as left or right whatever its y is, so the four
        // corners show up as "<>><" and only the points at the bottom and top give "v" and "^".
        directions += way.GetX() < 0 ? '<' : way.GetX() > 0 ? '>' : way.GetY() < 0 ? 'v' : '^';
        EXPECT_EQ(anchor->GetDelta(), 0);
    }
    EXPECT_EQ(directions, "<>><"
                          "vvvvv>>>^^^^^<<<");

    // Switching the points off changes the number that is reported, not the list: it still has 20
    // entries, so the count must not be taken for the size of the list.
    KOVIDftElementWithLeader_var(table)->SetExtendedLeaderAnchorPointsAvailability(false);
    EXPECT_EQ(CountAnchors(table), 4);
    EXPECT_EQ(GetAnchors(table).Size(), 20) << "also those that aren't available";
}

TEST_F(TableLeaders, KeepTheirDistances)
{
    const KOVIAnnLeadersAnchor_var anchors = MakeExtended(1, 1);
    const KOVISpecAttrAccess_var attributes = anchors;
    attributes->SetDoubleList(Deltas, {1, 2});
    // The list has two entries so far and a single cell has eight points. Setting point 7 fills
    // the gap with zeros and extends the list to all eight, while the first two distances stay.
    EXPECT_EQ(anchors->SetLeaderAnchor(7, new KOVAnnLeaderAnchor(5, KOVAnnLeaderAnchor::DeltaWithViewScale)), S_OK);
    EXPECT_EQ(attributes->GetDoubleList(Deltas), (KOVRawColldouble{1, 2, 0, 0, 0, 0, 5, 0}));
    const auto all = GetAnchors(anchors);
    EXPECT_EQ(all[7]->GetDelta(), 5);
    EXPECT_EQ(all[7]->GetDeltaValueMode(), KOVAnnLeaderAnchor::DeltaWithViewScale);
    EXPECT_EQ(all[6]->GetDeltaValueMode(), KOVAnnLeaderAnchor::DeltaWithoutViewScale);

    // Nine distances for eight points: the last one belongs to no point. Asking for point 9
    // therefore doesn't give 9 but the same answer as for 0 and 10, a distance of 3 and a
    // direction without an x part.
    attributes->SetDoubleList(Deltas, {1, 2, 3, 4, 5, 6, 7, 8, 9});
    const struct {
        int number;
        double delta, x;
    } cases[] = {{2, 2, 1}, {0, 3, 0}, {10, 3, 0}, {9, 3, 0}};
    for (const auto& each : cases) {
        KOVAnnLeaderAnchor_var anchor;
        EXPECT_EQ(anchors->GetLeaderAnchor(each.number, anchor), S_OK);
        EXPECT_EQ(anchor->GetDelta(), each.delta) << each.number;
        EXPECT_EQ(anchor->GetVector().GetX(), each.x) << each.number;
    }

    const KOVIAnnLeadersAnchor_var standard = MakeTable(1, 1);
    KOVIDftElementWithLeader_var(standard)->SetStandardBehavior(true);
    KOVISpecAttrAccess_var(standard)->SetDoubleList(Deltas, {1, 2});
    // Under the standard behavior point 7 can't be given a distance. Neither this call nor the one
    // without an anchor may touch the two distances that are stored.
    EXPECT_EQ(standard->SetLeaderAnchor(7, new KOVAnnLeaderAnchor(5)), E_FAIL);
    const KOVCheckLog log;
    EXPECT_EQ(standard->SetLeaderAnchor(1, nullptr), E_UNEXPECTED);
    EXPECT_EQ(KOVISpecAttrAccess_var(standard)->GetDoubleList(Deltas), (KOVRawColldouble{1, 2}));

    int version = 0;
    KOVIDrwTableModel_var(standard)->SetVersion(17);
    EXPECT_EQ(standard->GetAnnVersion(version), S_OK);
    EXPECT_EQ(version, 17);
}

TEST_F(TableLeaders, HaveASymbolAsLargeAsTheLetters)
{
    for (int columns : {3, 60}) { // which are too many to compare
        // Two rows of 3 columns are 6 cells, two rows of 60 are 120. In both cases the symbol has
        // to follow the letters of the first cell.
        const KOVIDrwTable_var table = MakeTable(2, columns);
        KOVIDrwTextProperties_var(GetText(table, 1, 1))->SetFontSize(5);
        KOVIDrwTextProperties_var(GetText(table, 2, 2))->SetFontSize(8);
        KOVIDftLeader_var leader;
        ASSERT_EQ(KOVIDftElementWithLeader_var(table)->AddLeader(0, {90, -20}, leader, KOVSymbolNone), S_OK);
        leader->SetTailSymbol(1);
        // The cell with the larger letters is selected, to show that the selection doesn't count:
        // the radius is 0.4 * 5 = 2, not 0.4 * 8 = 3.2.
        KOVIDftTableEditor_var(table)->SelectCells(2, 2, 2, 2);
        KOVISpecObject_var(table)->Update();
        const KOVRep_var rep = KOVI2DGeoVisu_var(table)->BuildRep();
        double radius = 0;
        // The leader is searched among the parts of the picture by its type. If none is drawn the
        // radius stays 0 and the comparison fails.
        for (const KOVRep_var& child : KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject())->GetChildren())
            if (auto* drawn = KOVSysDynamicCast<KOVDrwLeaderRep>(child.GetObject()))
                radius = KOVSysDynamicCast<KOV2DArcCircleGP>(drawn->GetGP(1).GetObject())->GetXRadius();
        EXPECT_NEAR(radius, 0.4 * 5, 1e-4) << columns;
    }
}

TEST_F(TableLeaders, DontStartInCells)
{
    const KOVIDftElementWithLeader_var cell = GetText(MakeTable(2, 2), 2, 1);
    KOVIDftLeader_var leader;
    EXPECT_EQ(cell->AddLeader(0, {90, -20}, leader, KOVSymbolFilledArrow), E_NOTIMPL);
    // Starts at 1, so that a call that writes nothing can't pass for a count of 0.
    int count = 1;
    EXPECT_EQ(cell->GetNbLeader(count), S_OK);
    EXPECT_EQ(count, 0);
}

/// Where a leader starts is seen in the picture of the table.
TEST_F(TableLeaders, PointToTheirRow)
{
    const KOVIDrwTable_var table = MakeExtended(3, 2); // 43 wide, with rows 11, 12 and 13 high
    const KOVIDftElementWithLeader_var element = table;
    // With two columns the points 5 to 7 lie at the bottom, so the right side has 8 to 12, counted
    // upwards: 8 for row 3, 10 for row 2 and 12 for row 1.
    constexpr int RightOfRow2 = 10;
    KOVIDftLeader_var leader;
    ASSERT_EQ(element->AddLeader(RightOfRow2, {90, -20}, leader, KOVSymbolFilledArrow), S_OK);
    // Takes the distance from the top of the table down to the middle of the row, in the units of
    // the row heights. The table starts at 3, 4, and distances are halved on the way into the
    // view: 17 below the top is 4 - 8.5 = -4.5.
    auto expectStart = [&](double below) {
        KOVISpecObject_var(table)->Update();
        int anchor = 0;
        KOVMathPoint2D point, start;
        // The number is read anew each time, because the point of a row gets another number when
        // the number of rows changes.
        leader->GetAnchorPoint(anchor);
        EXPECT_EQ(element->GetAnchorPoint(anchor, point), S_OK);
        EXPECT_EQ(leader->GetPoint(0, start), S_OK);
        const KOVMathPoint2D expected(3 + 43 / 2., 4 - below / 2); // the view has the scale 2
        ExpectNear(point, expected, "anchor", 1e-3);
        ExpectNear(start, expected, "leader", 1e-3);
    };
    expectStart(11 + 6);
    // Two rows of 20 come before row 1, so the row of the leader is now the fourth: 40 for the new
    // rows, 11 for the old first one and 6 for half of its own height.
    table->InsertRows(1, 2);
    table->SetRowHeight(20, 1, 2);
    expectStart(40 + 11 + 6);
    // Row 3 is the old first row with its height of 11, so exactly this part drops out of the sum.
    table->DeleteRow(3);
    expectStart(40 + 6);
}

TEST_F(TableLeaders, OfANewRowAreLikeAllOthers)
{
    const KOVIAnnLeadersAnchor_var anchors = MakeExtended(2, 1);
    const KOVIDrwTable_var table = anchors;
    // When a distance is set, number 0 means all points at once, and the loop below finds it at
    // each of them.
    anchors->SetLeaderAnchor(0, new KOVAnnLeaderAnchor(5, KOVAnnLeaderAnchor::DeltaWithViewScale));
    ASSERT_EQ(table->InsertRows(1, 1), S_OK);
    for (const KOVAnnLeaderAnchor_var& anchor : GetAnchors(anchors)) {
        EXPECT_EQ(anchor->GetDelta(), 5);
        EXPECT_EQ(anchor->GetDeltaValueMode(), KOVAnnLeaderAnchor::DeltaWithViewScale);
    }
    // From here on the points differ, so there is no common distance that a new row could take
    // over. The new points start with 0.
    anchors->SetLeaderAnchor(7, new KOVAnnLeaderAnchor(6));
    ASSERT_EQ(table->InsertRows(0, 1), S_OK);
    const auto all = GetAnchors(anchors);
    EXPECT_EQ(all.Size(), 20);
    EXPECT_EQ(std::count_if(all.begin(), all.end(), [](const auto& anchor) { return anchor->GetDelta() == 0; }), 4)
        << "on both sides of the last row, and of the line above it";
}

TEST_F(TableLeaders, StartFromTheNearestPointWithoutTheirs)
{
    const KOVIDrwTable_var table = MakeExtended(2, 3);
    const KOVIDftElementWithLeader_var element = table;
    const KOVIDrwLeader_var row = AddTo(table, "LeaderList", "DrwLeader"),
                            corner = AddTo(table, "LeaderList", "DrwLeader");
    // Point 10 is on the right of row 2 and goes away with the extended points, point 3 is a
    // corner and stays. The first leader then stores 0 instead of a fixed point.
    row->SetAnchorPoint(10);
    corner->SetAnchorPoint(3);
    EXPECT_EQ(element->SetExtendedLeaderAnchorPointsAvailability(false), S_OK);
    EXPECT_EQ(row->GetStoredAnchorPoint(), 0);
    EXPECT_EQ(corner->GetStoredAnchorPoint(), 3);
    bool isStandard = false;
    EXPECT_EQ(element->GetStandardBehavior(isStandard), S_OK);
    EXPECT_TRUE(isStandard);

    int count = 0;
    EXPECT_EQ(element->GetNbLeader(count), S_OK);
    EXPECT_EQ(count, 2);
    KOVIAnnPrivateModel_var(table)->TagAsReference();
    // S_FALSE counts as a success too, so the exact value is compared to tell this answer from a
    // plain S_OK.
    EXPECT_EQ(element->RemoveLeader(1), S_FALSE) << "a proxy shows the table";
    KOVIAnnPrivateModel_var(table)->UntagAsReference();
    EXPECT_EQ(element->RemoveLeader(1), S_OK);
}

TEST_F(TableLeaders, DontHangOnCells)
{
    const KOVIDrwTable_var table = MakeExtended(2, 1);
    const KOVIDrwLeader_var leader = AddTo(table, "LeaderList", "DrwLeader");
    KOVBaseUnknown_var cell;
    table->GetCell(1, 1, cell);
    const KOVIDrwEltWithLeader_var text = cell;
    // This overload returns nothing, so its refusal shows only in the result: the leader still
    // belongs to the table, and the text counts none.
    text->AddLeader(leader);
    EXPECT_TRUE(KOVISpecObject_var(leader)->GetFather() == table);
    KOVIDrwLeader_var made;
    KOVIAnn3DLeader_var spatial;
    EXPECT_EQ(text->AddLeader(1, {3, 4}, KOVSymbolFilledArrow, made), E_NOTIMPL);
    EXPECT_EQ(KOVIAnnEltWith3DLeader_var(cell)->Add3DLeader(1, {3, 4, 5}, spatial, KOVSymbolFilledArrow), E_NOTIMPL);
    EXPECT_EQ(text->GetNbLeader(), 0);
}

} // namespace
