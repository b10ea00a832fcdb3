/*
 * Checks what KOVDrwLeaderRep::CreateRep builds from a line, its gaps, a block of settings and a
 * standard: which primitives come out, where they lie and what the bounding box takes in. Make
 * builds the rep, Get takes a primitive out of it as the class it should have, and ExpectNear and
 * ExpectBox compare it with numbers worked out by hand. Many cases differ in the version of the
 * settings, because symbols change their shape or length from a certain version on. Primitives
 * count from 0, with the line before its symbols, while points count from 1, with the head first.
 */
#include "ExpectNear.h"
#include "KOVDrwLeaderAndArrowVisuData.h"
#include "KOVDrwLeaderRep.h"
#include "KOVDrwStandard.h"
#include "KOVIDftAnnDataFromStd.h"
#include "KOVMathConstant.h"
#include "KOVVisPropertiesValues.h"
#include <gtest/gtest.h>

namespace {

using Data = KOVDrwLeaderAndArrowVisuData;
using Points = KOVListVal<KOVMathPoint2Df>;

// The highest version that these cases use. A case that names a lower one pins where a behaviour
// changes, so it must keep its own number when this one is raised.
constexpr int CurrentVersion = 21;

/// To the right and up by 3 and 4 for each 5 of its length of 10, then on by 20 to the right.
const KOVListValKOVMathPoint2D Line = {{10, 20}, {16, 28}, {36, 28}};

// Gaps come in pairs of start and end, each the number of a point plus the share of the way to the
// next one: 1.25 is a quarter of the way from point 1 to point 2, here (11.5, 22). Without a
// standard a null handle is passed on.
KOVDrwLeaderRep_var Make(const Data& data, const KOVRawColldouble& gaps = {},
                         const KOVListValKOVMathPoint2D& line = Line, const KOVIDftAnnDataFromStd_var& standard = {})
{
    return KOVDrwLeaderRep::CreateRep(line, gaps, data, standard);
}

/// A primitive, which must be of that class.
template <class T> KOVHandle<T> Get(const KOVDrwLeaderRep_var& rep, int index)
{
    // A primitive of another class comes back as a null handle, so a test that has to allow for
    // another class casts for itself and compares with null.
    return KOVSysDynamicCast<T>(rep->GetGP(index).GetObject());
}

using ::ExpectNear;
void ExpectNear(const Points& points, const Points& expected, const std::string& what)
{
    // Sizes come first, because the loop would read past the end of a shorter list. The assertion
    // leaves this function alone, so the calling test goes on with its other checks.
    ASSERT_EQ(points.Size(), expected.Size()) << what;
    for (int i = 1; i <= points.Size(); ++i) ExpectNear(points[i], expected[i], what + ", point " + std::to_string(i));
}
void ExpectBox(const KOVDrwLeaderRep_var& rep, const KOV2DBoundingBox& box, const std::string& what)
{
    ::ExpectBox(rep->GetBoundingElement(), box, what);
}

TEST(LeaderRep, InterruptsItsLineAtGaps)
{
    // A whole line is one polyline, an interrupted one a list of separate segments with two points
    // each. A corner that is kept therefore appears twice, as the end of one segment and the start
    // of the next. A gap from 1.5 to 2.5 takes it away and leaves (10, 20) to (13, 24) and (26,
    // 28) to (36, 28).
    const struct {
        KOVRawColldouble gaps;
        Points points;
        const char* what;
    } Cases[] = {
        {{}, {{10, 20}, {16, 28}, {36, 28}}, "no gap"},
        {{1.25, 1.75}, {{10, 20}, {11.5f, 22}, {14.5f, 26}, {16, 28}, {16, 28}, {36, 28}}, "in the first segment"},
        {{1, 1.5, 2.25, 2.5}, {{13, 24}, {16, 28}, {16, 28}, {21, 28}, {26, 28}, {36, 28}}, "from the head on"},
        {{1.5, 2.5}, {{10, 20}, {13, 24}, {26, 28}, {36, 28}}, "over the corner"},
        {{1.5, 2, 2, 3}, {{10, 20}, {13, 24}}, "up to the end, in two parts"},
    };
    for (const auto& each : Cases) {
        const KOVDrwLeaderRep_var rep = Make({}, each.gaps);
        ASSERT_EQ(rep->GetGPSize(), 1) << each.what;
        const auto line = Get<KOV2DLineGP>(rep, 0);
        EXPECT_EQ(line->GetKind(), each.gaps.IsEmpty() ? KOV2DLineGP::Polyline : KOV2DLineGP::Segments) << each.what;
        ExpectNear(line->GetPoints(), each.points, each.what);
        // The box is that of the given points, whatever the gaps take away: in the last case the
        // drawn part ends at (13, 24), but the box still reaches 36 and 28.
        ExpectBox(rep, {10, 36, 20, 28}, each.what);
    }
    // The gap runs from the first point to the last, so there is no primitive at all, not an empty
    // one. A line of a single point gives the same.
    EXPECT_EQ(Make({}, {1, 3})->GetGPSize(), 0) << "nothing is left";
    EXPECT_EQ(Make({}, {}, {{10, 20}})->GetGPSize(), 0);

    // A gap that ends in a segment without length ends there all the same.
    const KOVDrwLeaderRep_var rep = Make({}, {1.5, 2.5}, {{10, 20}, {14, 20}, {14, 20}, {20, 20}});
    ExpectNear(Get<KOV2DLineGP>(rep, 0)->GetPoints(), {{10, 20}, {12, 20}, {14, 20}, {20, 20}}, "no length");
}

/// A symbol of size 5 with an angle of 20 degrees on the head.
Data WithHead(int symbol, int version = CurrentVersion)
{
    Data data;
    data.HeadSymbol = KOVSymbolType(symbol);
    data.HeadSymbolSize = 5;
    data.HeadSymbolAngle = 20;
    data.Version = version;
    return data;
}

// An open symbol would show the line inside it, so the line starts where it leaves the symbol. The
// setback is measured along the first segment, whose direction is (0.6, 0.8): a circle of size 5
// has a radius of 2.5 and moves the first point to (11.5, 22).
TEST(LeaderRep, StopsItsLineAtOpenSymbols)
{
    // Heights of the symbols along the line, with sides of 5: about 4.698 at 20 degrees for the
    // arrow and 4.330 at 30 degrees for the triangle. The triangle does not depend on the angle
    // that WithHead sets.
    const float arrow = 5 * std::cos(float(20 * KOVDegreeToRadian)), triangle = 5 * std::cos(float(KOVPI / 6));
    const struct {
        int symbol, version;
        float setback;
        KOVRawColldouble gaps = {};
    } Cases[] = {
        {KOVSymbolClosedArrow, 2, 0},
        {KOVSymbolClosedArrow, 3, arrow},
        {KOVSymbolFilledArrow, 4, 0},
        {KOVSymbolFilledArrow, 5, arrow},
        {KOVSymbolFilledArrow, 5, arrow, {2.5, 2.6}},
        {KOVSymbolCircle, 3, 2.5f},
        {KOVSymbolCircle, 3, 2.5f, {2.5, 2.6}},
        {KOVSymbolWhiteFilledSquare, 3, 2.5f / 0.8f}, // up to the square's upper side
        {KOVSymbolTriangle, 3, triangle},
        {-2, 1, triangle},
        {KOVSymbolSimpleArrow, CurrentVersion, 0},
        {KOVSymbolFilledCircle, CurrentVersion, 0},
    };
    for (const auto& each : Cases) {
        const std::string what = std::to_string(each.symbol) + " of version " + std::to_string(each.version);
        const Points points = Get<KOV2DLineGP>(Make(WithHead(each.symbol, each.version), each.gaps), 0)->GetPoints();
        // The slanting line reaches the upper side of the square at y = 22.5 after 2.5 / 0.8 =
        // 3.125, further than half its size, and so starts at (11.875, 22.5).
        ExpectNear(points[1], {10 + 0.6f * each.setback, 20 + 0.8f * each.setback}, what);
        ExpectNear(points[points.Size()], {36, 28}, what);
    }
    // The gap starts 1 from the head, inside the radius of 2.5, and ends 5 from it. The piece
    // before the gap is hidden altogether, so the line starts at the end of the gap.
    const auto behindGap = Get<KOV2DLineGP>(Make(WithHead(KOVSymbolCircle), {1.1, 1.5}), 0);
    ExpectNear(behindGap->GetPoints()[1], {13, 24}, "nothing of the line is left in the symbol");
    // The bend at (11, 20) lies inside the circle, so the setback has to be found on the second
    // segment: at x = 11 the circle is sqrt(2.5 * 2.5 - 1) above its centre, at y of about 22.291.
    // A gap that ends inside the circle or lies far behind it changes nothing.
    for (const KOVRawColldouble& gaps : {KOVRawColldouble{}, {1.5, 2.1}, {2.9, 3}}) {
        const auto bent = Get<KOV2DLineGP>(Make(WithHead(KOVSymbolCircle), gaps, {{10, 20}, {11, 20}, {11, 30}}), 0);
        ExpectNear(bent->GetPoints()[1], {11, 20 + std::sqrt(5.25f)}, "where it leaves the symbol behind a bend");
    }
}

// Triangles are drawn as arrows that are turned round. Their base stands on the head and their tip
// lies further along the line, at (13, 24) for a length of 5, while the tip of an ordinary arrow
// is the head itself and points away from the line.
TEST(LeaderRep, DrawsArrowsAtItsHead)
{
    const float angle = float(20 * KOVDegreeToRadian), projected = 5 * std::cos(angle);
    const float triangle = 5 * std::cos(float(KOVPI / 6));
    const struct {
        int symbol, version, drawn;
        float length;
    } Cases[] = {
        {-1, 21, KOVSymbolSimpleArrow, projected},
        {KOVSymbolSimpleArrow, 1, KOVSymbolSimpleArrow, 5},
        {KOVSymbolClosedArrow, 2, KOVSymbolClosedArrow, projected},
        {KOVSymbolClosedArrow, 3, KOVSymbolSymetricArrow, projected},
        {KOVSymbolFilledArrow, 21, KOVSymbolFilledArrow, projected},
        {KOVSymbolDoubleArrow, 21, KOVSymbolDoubleArrow, projected},
        {KOVSymbolWaveArrow, 9, KOVSymbolWaveArrow, projected},
        {KOVSymbolWaveArrow, 10, KOVSymbolWaveArrow, 5},
        {KOVSymbolTriangle, 1, KOVSymbolClosedArrow, -5}, // negative: points into the line
        {KOVSymbolTriangle, 3, KOVSymbolSymetricArrow, -triangle},
        {KOVSymbolFilledTriangle, 21, KOVSymbolFilledArrow, -triangle},
        {-2, 1, KOVSymbolSymetricArrow, -triangle},
    };
    for (const auto& each : Cases) {
        const std::string what = std::to_string(each.symbol) + " of version " + std::to_string(each.version);
        const KOVDrwLeaderRep_var rep = Make(WithHead(each.symbol, each.version));
        ASSERT_EQ(rep->GetGPSize(), 2) << what;
        const auto arrow = Get<KOV2DArrowSymbolGP>(rep, 1);
        EXPECT_EQ(arrow->GetType(), each.drawn) << what;
        EXPECT_NEAR(arrow->GetLength(), std::abs(each.length), 1e-4) << what;
        const bool isTriangle = each.length < 0;
        // A triangle has half an angle of 60 degrees at its tip, so it ignores the 20 degrees of
        // the settings.
        EXPECT_NEAR(arrow->GetAngle(), isTriangle ? KOVPI / 6 : angle, 1e-6) << what;
        const float tip = isTriangle ? -each.length : 0, side = isTriangle ? 1 : -1;
        ExpectNear(arrow->GetTip(), {10 + 0.6f * tip, 20 + 0.8f * tip}, what);
        ExpectNear(KOVMathPoint2Df{arrow->GetDirection().x, arrow->GetDirection().y}, {side * 0.6f, side * 0.8f}, what);
    }

    Data data = WithHead(KOVSymbolFilledArrow);
    // An angle of -90 degrees is not used as it stands: the arrow gets 15 degrees.
    data.HeadSymbolAngle = -90;
    EXPECT_NEAR(Get<KOV2DArrowSymbolGP>(Make(data), 1)->GetAngle(), KOVPI / 12, 1e-6);
    // With both points in one place there is nothing to turn an arrow by, so the line is left
    // without its head.
    EXPECT_EQ(Make(WithHead(KOVSymbolTriangle), {}, {{10, 20}, {10, 20}})->GetGPSize(), 1) << "no direction";
    // The direction comes from the first point that differs from the head, here (30, 20), and the
    // repeated point is gone from the drawn line.
    const KOVDrwLeaderRep_var onSecond = Make(WithHead(KOVSymbolFilledArrow), {}, {{10, 20}, {10, 20}, {30, 20}});
    ASSERT_EQ(onSecond->GetGPSize(), 2);
    EXPECT_EQ(Get<KOV2DArrowSymbolGP>(onSecond, 1)->GetDirection().x, -1);
    ExpectNear(Get<KOV2DLineGP>(onSecond, 0)->GetPoints(), {{10 + projected, 20}, {30, 20}}, "head on the next point");
}

TEST(LeaderRep, DrawsOtherSymbolsAtItsHead)
{
    for (int version : {2, 3}) {
        const bool isOpen = version > 2;
        const auto circle = Get<KOV2DSymbolGP>(Make(WithHead(KOVSymbolCircle, version)), 1);
        EXPECT_EQ(circle->GetType(), isOpen ? KOVSymbolSymetricCircle : KOVSymbolCircle);
        ExpectNear(circle->GetPoint(), {10, 20}, "circle");
        EXPECT_EQ(circle->GetSize(), 5);
        const KOVDrwLeaderRep_var square = Make(WithHead(KOVSymbolWhiteFilledSquare, version));
        // The class of the primitive changes with the version while the box below stays the same,
        // so Get would not do here. The box grows by half the size of 5 around the head, from 10
        // to 7.5 and from 20 to 17.5.
        EXPECT_EQ(KOVSysDynamicCast<KOV2DRectangleGP>(square->GetGP(1).GetObject()) != nullptr, isOpen);
        ExpectBox(square, {7.5f, 36, 17.5f, 28}, "square");
    }
    EXPECT_EQ(Get<KOV2DSymbolGP>(Make(WithHead(33)), 1)->GetType(), 33);
    ExpectBox(Make(WithHead(KOVSymbolSlash)), {10, 36, 20, 28}, "a slash has no extent");

    // One object goes through the modes in turn, so each step keeps what the one before it set.
    // Without a line the box shrinks to the head, yet mode 3, which draws nothing, has the box of
    // the line again.
    Data data = WithHead(KOVSymbolPlus);
    data.DrawMode = Data::HeadOnly;
    EXPECT_EQ(Make(data)->GetGPSize(), 1);
    ExpectBox(Make(data), {7.5f, 12.5f, 17.5f, 22.5f}, "only the head");
    data.DrawMode = Data::WithoutHead;
    EXPECT_EQ(Get<KOV2DLineGP>(Make(data), 0)->GetPoints().Size(), 3);
    data.DrawMode = 3;
    EXPECT_EQ(Make(data)->GetGPSize(), 0);
    ExpectBox(Make(data), {10, 36, 20, 28}, "nothing drawn");
}

TEST(LeaderRep, DrawsASymbolAtTheTailOfAnArrow)
{
    Data data;
    data.Version = 10;
    data.TailSymbol = KOVSymbolWaveArrow;
    data.TailSymbolSize = 4;
    data.TailSymbolAngle = 30;
    KOVDrwLeaderRep_var rep = Make(data);
    ASSERT_EQ(rep->GetGPSize(), 2);
    ExpectNear(Get<KOV2DArrowSymbolGP>(rep, 1)->GetTip(), {36, 28}, "tail");
    EXPECT_NEAR(Get<KOV2DArrowSymbolGP>(rep, 1)->GetDirection().x, 1, 1e-6);
    // At the tail the length of a wave arrow changes one version later than at the head: version
    // 10 still has 4 * cos(30 degrees), about 3.464, and version 11 the full 4.
    EXPECT_NEAR(Get<KOV2DArrowSymbolGP>(rep, 1)->GetLength(), 4 * std::cos(KOVPI / 6), 1e-5);
    data.Version = 11;
    EXPECT_EQ(Get<KOV2DArrowSymbolGP>(Make(data), 1)->GetLength(), 4);

    data.TailSymbol = KOVSymbolCircle;
    // The circle of size 4 has a radius of 2, so the line ends at 36 - 2 = 34.
    ExpectNear(Get<KOV2DLineGP>(Make(data), 0)->GetPoints()[3], {34, 28}, "stops at the tail");
    data.TailSymbol = KOVSymbolAutomatic;
    EXPECT_EQ(Make(data)->GetGPSize(), 1) << "no default at the tail";
    data.TailSymbol = KOVSymbolCircle;
    data.AnchorSymbol = 1;
    data.AnchorPointIndex = 2;
    // Both symbols are asked for, but the place of the tail symbol is taken by a primitive of
    // another class.
    EXPECT_FALSE(KOVSysDynamicCast<KOV2DSymbolGP>(Make(data)->GetGP(1).GetObject()))
        << "the anchor symbol stands alone";
}

// --- the symbol on the line

struct AnchorSymbol : testing::Test {
    // Point 2 is the corner at (16, 28), and a size of 2 means a radius of 1, which keeps the
    // expected numbers easy to follow.
    AnchorSymbol() { data.AnchorPointIndex = 2, data.AnchorSymbolSize = 2, data.Version = CurrentVersion; }

    // Writes the symbol and direction into the shared settings, so what a test sets there
    // beforehand holds for its later calls too. The gap lies in the first segment, away from
    // points 2 and 3 on which the symbols stand.
    KOVDrwLeaderRep_var Draw(int symbol, KOVMathDirection2D direction, int version = 220, const char* name = "ISO")
    {
        const KOVDrwStandard_var standard(
            new KOVDrwStandard("name " + std::string(name) + "\nversion " + std::to_string(version)));
        data.AnchorSymbol = symbol;
        data.AnchorDirection = direction;
        return Make(data, {1.2, 1.4}, Line, standard);
    }
    Points GetLine(const KOVDrwLeaderRep_var& rep, int index) { return Get<KOV2DLineGP>(rep, index)->GetPoints(); }

    Data data;
};

TEST_F(AnchorSymbol, StandsOnAPointOfTheLine)
{
    KOVDrwLeaderRep_var rep = Draw(2, {0, 1}, 129);
    ExpectNear(Get<KOV2DArcCircleGP>(rep, 1)->GetCentre(), {16, 28}, "centre");
    EXPECT_EQ(Get<KOV2DArcCircleGP>(rep, 1)->GetXRadius(), 1);
    EXPECT_EQ(Get<KOV2DArcCircleGP>(rep, 2)->GetXRadius(), 1.5f);
    EXPECT_NEAR(Get<KOV2DArcCircleGP>(Draw(2, {0, 1}, 130, "JIS"), 2)->GetXRadius(), 1.4, 1e-6);
    EXPECT_EQ(Get<KOV2DArcCircleGP>(Draw(1, {0, 1}, 150, "ANSI"), 1)->GetXRadius(), 1);

    // The square reaches 0.8 from its centre, 0.4 of its size, and the stroke beside it stands 1.4
    // away. Symbol 4 has the stroke ahead in its direction and symbol 3 at its side.
    rep = Draw(4, {1, 0});
    ExpectNear(GetLine(rep, 1), {{15.2f, 27.2f}, {16.8f, 27.2f}, {16.8f, 28.8f}, {15.2f, 28.8f}}, "square");
    ExpectNear(GetLine(rep, 2), {{17.4f, 28.8f}, {17.4f, 27.2f}}, "before it");
    ExpectNear(GetLine(Draw(3, {0, 1}), 2), {{14.6f, 27.2f}, {14.6f, 28.8f}}, "beside it, on the left");
    // The left of a direction that points to the left would be below the symbol, but the stroke is
    // expected above it, at 28 + 1.4.
    ExpectNear(GetLine(Draw(3, {-1, 0}), 2), {{16.8f, 29.4f}, {15.2f, 29.4f}}, "above it");
    ExpectNear(GetLine(Draw(7, {1, 0}), 1), {{15.2f, 27.2f}, {16, 27.2f}, {16, 28.8f}, {15.2f, 28.8f}}, "half square");
    EXPECT_EQ(Draw(8, {1, 0})->GetGPSize(), 3);

    rep = Draw(5, {1, 0});
    ExpectNear(Get<KOV2DArcCircleGP>(rep, 1)->GetPointAt(Get<KOV2DArcCircleGP>(rep, 1)->GetStart()), {16, 28.8f},
               "half");
    ExpectNear(GetLine(rep, 2), {{16, 28.8f}, {16, 27.2f}}, "diameter");
    EXPECT_EQ(Draw(6, {1, 0})->GetGPSize(), 4);
    EXPECT_EQ(Draw(11, {1, 0})->GetGPSize(), 1);

    // Points of the line count from 1 to 3, so these are the first numbers outside on either side.
    // The line itself is still drawn.
    for (int index : {0, 4}) {
        data.AnchorPointIndex = index;
        EXPECT_EQ(Draw(1, {1, 0})->GetGPSize(), 1) << "no such point";
    }
}

// The pole rises 3 from the point, 1.5 times the size, and the flag flies from it towards the side
// of the direction. As the flag points to the left here, the upper right corner of its box is the
// upper end of its base at the pole.
TEST_F(AnchorSymbol, IsAFlagWhereAWeldIsMadeOnSite)
{
    const struct {
        int version;
        const char* name;
        KOVMathPoint2Df tip, base;
    } Cases[] = {
        {220, "ISO", {14.4f, 30.5f}, {16, 31}},
        {219, "ISO", {15.1f, 30.75f}, {16, 30.9f}},
        {219, "JIS", {15.25f, 30.6875f}, {16, 31}},
    };
    for (const auto& each : Cases) {
        const KOVDrwLeaderRep_var rep = Draw(9, {-1, 0}, each.version, each.name);
        ExpectNear(GetLine(rep, 1), {{16, 28}, {16, 31}}, "pole");
        const auto flag = Get<KOV2DArrowSymbolGP>(rep, 2);
        EXPECT_EQ(flag->GetType(), KOVSymbolFilledArrow);
        ExpectNear(flag->GetTip(), each.tip, each.name);
        ExpectNear({flag->GetBox().xmax, flag->GetBox().ymax}, each.base, each.name);
    }
    // Symbol 10 has one primitive more than the line, pole and flag. With a direction to the right
    // the flag changes sides, so its left edge is at the pole.
    EXPECT_EQ(Draw(10, {0.6, 0.8})->GetGPSize(), 4);
    EXPECT_NEAR(Get<KOV2DArrowSymbolGP>(Draw(9, {0.6, 0.8}), 2)->GetBox().xmin, 16, 1e-5) << "hangs on the pole";
    EXPECT_EQ(Draw(9, {0, 1})->GetGPSize(), 2) << "a flag seen from its edge";
}

TEST_F(AnchorSymbol, CountsInTheBoxFromVersion6On)
{
    // Point 3 is the end of the line, where the symbol sticks out by 0.8 to the right and above.
    // Version 5 draws the same symbol but keeps the box of the line.
    data.AnchorPointIndex = 3;
    ExpectBox(Draw(1, {0.6, 0.8}), {10, 36.8f, 20, 28.8f}, "with symbol");
    data.Version = 5;
    ExpectBox(Draw(1, {0.6, 0.8}), {10, 36, 20, 28}, "without");
}

TEST(LeaderRep, ShowsThatItsStartSlides)
{
    Data data;
    data.MovableActivated = true;
    data.MovableSize = 2;
    data.MovableBlanking = true;
    data.MovableBlankingMargin = 0.5f;
    data.AnchorDirection = {-1, 0};
    KOVDrwLeaderRep_var rep = Make(data);
    ASSERT_EQ(rep->GetGPSize(), 3) << "nothing is hidden in mode 0";
    // The chevron has its apex on the last point and opens against the direction, to the right.
    // Its sides are 3 long in x and 3 * tan(30 degrees), about 1.732, in y.
    ExpectNear(Get<KOV2DLineGP>(rep, 1)->GetPoints(), {{39, 29.732051f}, {36, 28}, {39, 26.267949f}}, "chevron");
    ExpectNear(Get<KOV2DLineGP>(rep, 2)->GetPoints(), {{38, 28}, {36, 28}}, "stem");
    data.BlankingMode = 2;
    rep = Make(data);
    ASSERT_EQ(rep->GetGPSize(), 4);
    EXPECT_EQ(rep->GetAttribut(3).GetVisualPriority(), 11u);
    ExpectNear(Get<KOV2DPolygonGP>(rep, 3)->GetPoints()[1], {35, 28}, "area");
    // The hidden area counts in the box, which goes beyond the chevron from 39 to 42.5 and from
    // about 29.73 to 30.5.
    ExpectBox(rep, {10, 42.5f, 20, 30.5f}, "with its area");
}

TEST(LeaderRep, DrawsAnExtensionLinePastItsHead)
{
    Data data;
    data.ExtensionLineActivated = true;
    data.ExtensionLineOrigin = {13, 16};
    KOVDrwLeaderRep_var rep = Make(data);
    ASSERT_EQ(rep->GetGPSize(), 2);
    // From the origin to the head is (-3, 4), a length of 5. The line goes on by 2 in that
    // direction, which adds (-1.2, 1.6) to the head.
    ExpectNear(Get<KOV2DLineGP>(rep, 1)->GetPoints(), {{8.8f, 21.6f}, {13, 16}}, "extension line");
    ExpectBox(rep, {8.8f, 36, 16, 28}, "with extension line");
    // The origin is 0.0005 away from the head, too near for a line to be drawn.
    data.ExtensionLineOrigin = {10, 20.0005};
    EXPECT_EQ(Make(data)->GetGPSize(), 1);
}

TEST(LeaderRep, KeepsWhatLiesAlongItsLineInSight)
{
    // A line to the upper right hides a corner above and one below itself, whatever the symbol at its head.
    const KOVListValKOVMathPoint2D line = {{10, 20}, {30, 40}};
    for (int symbol : {KOVSymbolSymetricArrow, KOVSymbolSymetricCircle, KOVSymbolBlackFilledSquare}) {
        Data data = WithHead(symbol);
        data.BlankingActivated = true;
        data.BlankingMode = 2;
        data.BlankingRefMargin = 0.5f;
        const KOVDrwLeaderRep_var rep = Make(data, {}, line);
        ASSERT_EQ(rep->GetGPSize(), 5) << symbol;
        for (int piece : {3, 4})
            for (KOVMathPoint2Df point : Get<KOV2DPolygonGP>(rep, piece)->GetPoints())
                EXPECT_GT(std::abs((point.y - 20) - (point.x - 10)) / std::sqrt(2.f), 0.499f) << symbol;
    }
}

TEST(LeaderRep, TakesALook)
{
    Data data = WithHead(KOVSymbolFilledArrow);
    data.ExtensionLineActivated = data.BlankingActivated = true;
    data.BlankingMode = 1;
    data.VisuPriority = 9;
    data.ZBufferMode = 2;
    const KOVDrwLeaderRep_var rep = Make(data);
    ASSERT_EQ(rep->GetGPSize(), 4);
    // A copy, so that it can be compared after the properties are applied. The hidden area keeps a
    // priority of its own, 3 instead of 9, and must not take on the colour of the leader.
    const KOVGraphicAttributeSet blanking = rep->GetAttribut(2);
    EXPECT_EQ(blanking.GetVisualPriority(), 3u);

    KOVVisPropertiesValues values;
    values.SetColor(255, 0, 0);
    values.SetWidth(4);
    values.SetLineType(3);
    values.SetOpacity(100); // of fills only
    rep->ApplyVisProperties(values);
    for (int i : {0, 1}) {
        // Had the opacity of 100 reached the lines, the alpha byte of this word would no longer be
        // 255.
        EXPECT_EQ(rep->GetAttribut(i).GetColourWord(), 0xFF0000FF);
        EXPECT_EQ(rep->GetAttribut(i).GetWidth(), 4u);
        EXPECT_EQ(rep->GetAttribut(i).GetLineType(), 3u);
        EXPECT_EQ(rep->GetAttribut(i).GetVisualPriority(), 9u);
        EXPECT_EQ(rep->GetAttribut(i).GetZBufferMode(), 2u);
    }
    EXPECT_EQ(rep->GetAttribut(2), blanking);
    // The filled head takes the colour but neither the width nor the line type, which would give
    // its outline dashes or blunt corners.
    EXPECT_EQ(rep->GetAttribut(3).GetColourWord(), 0xFF0000FF);
    EXPECT_EQ(rep->GetAttribut(3).GetWidth(), 1u);
    EXPECT_EQ(rep->GetAttribut(3).GetLineType(), 1u);
}

} // namespace
