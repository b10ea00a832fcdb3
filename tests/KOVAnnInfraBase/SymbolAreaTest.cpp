/*
 * Checks which areas a symbol at the end of a leader hides and how far symbols extend. Hide lets
 * the toolbox fill an empty representation and turns its polygons into boxes with priorities,
 * which ExpectAreas compares in order with boxes worked out by hand. The extents go through the
 * same comparison, as lists of one area with priority 0.
 */
#include "KOVAnnSymbToolbox.h"
#include "KOVCheck.h"
#include <gtest/gtest.h>

namespace {

using Toolbox = KOVAnnSymbToolbox;

/// Points up to (10, 20), 4 long; its sides end 2 beside its axis.
KOVDrawnSymbol MakeArrow(KOVSymbolType type) { return {type, {10, 20}, {0, 1}, 4, std::atan(0.5f)}; }

/// The boxes of what a symbol hides, with the priority of each.
struct Area {
    KOV2DBoundingBox box;
    unsigned priority;
};
KOVListVal<Area> Hide(const KOVDrawnSymbol& symbol, int mode, float margin = 0)
{
    const KOV2DCustomRep_var rep(new KOV2DCustomRep);
    // The last two arguments are the priorities: 3 comes back with the symbol's own area, 11 with
    // the areas beside the leader.
    Toolbox::ManageBlanking(rep.Get(), symbol, margin, 0.5f, mode, 3, 11);
    KOVListVal<Area> areas;
    for (int i = 0; i < rep->GetGPSize(); ++i) {
        auto* polygon = KOVSysDynamicCast<KOV2DPolygonGP>(rep->GetGP(i).GetObject());
        EXPECT_TRUE(polygon && polygon->IsFilled() == KOV2DPolygonGP::Blanking);
        areas.Append({rep->GetGP(i)->GetBox(), rep->GetAttribut(i).GetVisualPriority()});
    }
    return areas;
}
void ExpectAreas(const KOVListVal<Area>& areas, const KOVListVal<Area>& expected, const char* what)
{
    // The assertion leaves this helper when the sizes differ, so the loop never indexes past the
    // shorter list.
    ASSERT_EQ(areas.Size(), expected.Size()) << what;
    for (int i = 1; i <= areas.Size(); ++i) {
        const KOV2DBoundingBox &found = areas[i].box, &box = expected[i].box;
        EXPECT_EQ(areas[i].priority, expected[i].priority) << what;
        for (auto side :
             {&KOV2DBoundingBox::xmin, &KOV2DBoundingBox::xmax, &KOV2DBoundingBox::ymin, &KOV2DBoundingBox::ymax})
            EXPECT_NEAR(found.*side, box.*side, 1e-4) << what << ", area " << i;
    }
}

TEST(SymbolArea, HidesWhatLiesBehindASymbol)
{
    // The tip is at y 20 and the arrow is 4 long, so it reaches down to 16. Its sides end 4 * 0.5
    // = 2 beside the axis x = 10, which gives 8 to 12.
    const KOVDrawnSymbol arrow = MakeArrow(KOVSymbolClosedArrow);
    ExpectAreas(Hide(arrow, 0), {}, "mode 0");
    ExpectAreas(Hide(arrow, 1), {{{8, 12, 16, 20}, 3}}, "arrow");
    // The band is 0.5 wide on either side of the axis, from 9.5 to 10.5. The arrow's sides are
    // that far from the axis 0.5 / 0.5 = 1 behind the tip, so both outer areas end at y 19.
    ExpectAreas(Hide(arrow, 2), {{{8, 12, 16, 20}, 3}, {{10.5f, 12, 16, 19}, 11}, {{8, 9.5f, 16, 19}, 11}},
                "arrow, with a band for the leader");
    ExpectAreas(Hide(MakeArrow(KOVSymbolDoubleArrow), 1), {{{8, 12, 16, 20}, 3}, {{8, 12, 12, 16}, 3}}, "two arrows");
    ExpectAreas(Hide(MakeArrow(KOVSymbolWaveArrow), 1, 1), {{{5, 15, 17, 23}, 3}}, "wave");

    const auto symbol = [](int type) { return KOVDrawnSymbol{KOVSymbolType(type), {10, 20}, {1, 0}, 2}; };
    // Half the size plus the margin is 1 + 1 = 2, on each side of (10, 20).
    ExpectAreas(Hide(symbol(KOVSymbolCircle), 1, 1), {{{8, 12, 18, 22}, 3}}, "circle");
    ExpectAreas(Hide(symbol(KOVSymbolBlackFilledSquare), 1, 1), {{{8, 12, 18, 22}, 3}}, "square");
    ExpectAreas(Hide(symbol(KOVSymbolPlus), 1, 0.5f),
                {{{8.5f, 11.5f, 19.5f, 20.5f}, 3}, {{9.5f, 10.5f, 18.5f, 21.5f}, 3}}, "plus");
    EXPECT_EQ(Hide(symbol(KOVSymbolCross), 2).Size(), 6);
    ExpectAreas(Hide(symbol(KOVSymbolSlash), 2), {}, "slash");

    const KOVCheckLog log;
    Toolbox::ManageBlanking(nullptr, arrow, 0, 0, 1, 3, 11);
    EXPECT_EQ(log.GetFailures().size(), 1u);
}

TEST(SymbolArea, KnowsTheExtentOfSymbols)
{
    // The arms of the cross are 4 / 2 = 2 long and lie at 45 degrees, so they reach 1.414214 from
    // the centre along each axis.
    const struct {
        KOVSymbolType type;
        KOV2DBoundingBox box;
    } Cases[] = {
        {KOVSymbolFilledArrow, {8, 12, 16, 20}},    {KOVSymbolDoubleArrow, {8, 12, 12, 20}},
        {KOVSymbolWaveArrow, {8, 12, 16, 24}},      {KOVSymbolCircle, {8, 12, 18, 22}},
        {KOVSymbolFilledTriangle, {8, 12, 18, 22}}, {KOVSymbolCross, {8.585786f, 11.414214f, 18.585786f, 21.414214f}},
    };
    for (const auto& each : Cases)
        ExpectAreas({{Toolbox::GetBoundingExtremums(MakeArrow(each.type)), 0}}, {{each.box, 0}}, "extent");
    EXPECT_TRUE(Toolbox::GetBoundingExtremums(MakeArrow(KOVSymbolSlash)).IsEmpty());
}

} // namespace
