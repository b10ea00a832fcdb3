// How rows of indicators are drawn. A row begins at x = 60, between y = 12 and 20; texts are 3 high, with 1.5 around.
#include "ExpectNear.h"
#include "Indicators.h"
#include "KOVAnnIndicatorSetRep.h"
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVDrwComplexTextRep.h"
#include "KOVIDftAnnDataFromStd.h"
#include "StubKOVIAnnAdjacentIndicator.h"

// Features of this type answer as KOVIAnnAdjacentIndicator through UnknownKind, which KOV_BOA ties
// to it at the end.
KOV_TEST_TYPE(UnknownIndicator, "AnnAdjacentIndicator")

namespace {

constexpr float Start = 60, Upper = 20, Middle = 16, Lower = 12;
// The 4 is half the height of a row, from Middle to Upper or Lower.
constexpr float Wedge = 3.356399f; // 4 tan 40 degrees

/// An indicator of a kind that the library doesn't know.
class UnknownKind : public StubKOVIAnnAdjacentIndicator<> {
public:
    using StubKOVIAnnAdjacentIndicator::StubKOVIAnnAdjacentIndicator;
    // Each override fills its result and then returns S_OK by the comma operator. Without a
    // caption, the symbol's compartment is the only one that the row has to draw.
    HRESULT GetType(KOVAnnIndicatorType& type) override { return type = KOVAnnIndicatorType(3), S_OK; }
    HRESULT HasCaption(bool& hasCaption) override { return hasCaption = false, S_OK; }
    HRESULT GetSymbol(KOVUnicodeString& keyword) override { return keyword = "<PARALLEL>", S_OK; }
};

// Draws the indicators of one tolerance and gives access to the parts of the drawing. The children
// count from 1: the background, the frames, the symbols, then the captions. Primitives within a
// child count from 0.
class RowsOfIndicators : public Indicators {
protected:
    KOVAnnIndicatorSetRep_var Draw(const KOVDrwComplexTextVisuData& data = {}) const
    {
        // A row is given by two points, its upper left and its lower left; its length results from
        // what it contains. The result is null if there is nothing to show.
        return KOVAnnIndicatorSetRep::Create(tolerance_.GetObject(), {{Start, Upper}, {Start, Lower}}, nullptr, 3,
                                             KOVAnnModelToolbox::GetStandardData(tolerance_.GetObject()), data);
    }
    static const KOV2DCustomRep& GetChild(const KOVAnnIndicatorSetRep_var& rep, int position)
    {
        // The reference points into the drawing, so the caller has to keep the handle for as long
        // as it is used.
        return *KOVSysDynamicCast<KOV2DCustomRep>(rep->GetChildren()[position].GetObject());
    }
    static const KOV2DCustomRep& GetFrames(const KOVAnnIndicatorSetRep_var& rep) { return GetChild(rep, 2); }
    /// From its left line to its right one.
    static float GetSymbolCompartment(const KOVAnnIndicatorSetRep_var& rep, int symbol = 0)
    {
        // The symbols share one child, with a primitive for each. The 3 is the space of 1.5 on
        // either side.
        return GetChild(rep, 3).GetGP(symbol)->GetBox().GetWidth() + 3;
    }

    const KOVISpecObject_var tolerance_ = AddTolerance(1);
};

void ExpectPoints(const KOVListVal<KOVMathPoint2Df>& found, const KOVListVal<KOVMathPoint2Df>& expected,
                  const char* what)
{
    // An ASSERT leaves only this function, not the test that calls it; here it keeps the loop from
    // reading beyond the shorter list. Lists count from 1.
    ASSERT_EQ(found.Size(), expected.Size()) << what;
    for (int i = 1; i <= found.Size(); ++i) ExpectNear(found[i], expected[i], what);
}

void ExpectLine(const KOV2DCustomRep& rep, int primitive, const KOVListVal<KOVMathPoint2Df>& expected, const char* what)
{
    // The cast gives null for other primitives, such as a circle or an arrow, so the kind is
    // checked along with the points.
    auto* const line = KOVSysDynamicCast<KOV2DPointsGP>(rep.GetGP(primitive).GetObject());
    ASSERT_TRUE(line) << what;
    ExpectPoints(line->GetPoints(), expected, what);
}

TEST_F(RowsOfIndicators, OrientationPlaneHasAWedgeAtEitherEnd)
{
    AddTo(tolerance_, 1, "", KOVOrientationPlane);
    const KOVAnnIndicatorSetRep_var rep = Draw();
    // The wedge takes 60 to about 63.36, and the frame begins where it ends.
    const float from = Start + Wedge, to = from + GetSymbolCompartment(rep);
    ASSERT_EQ(GetFrames(rep).GetGPSize(), 3);
    ExpectLine(GetFrames(rep), 0, {{from, Upper}, {Start, Middle}, {from, Lower}}, "opening");
    // The frame is a single line of five points, from the upper right corner leftwards and back to
    // where it began.
    ExpectLine(GetFrames(rep), 1, {{to, Upper}, {from, Upper}, {from, Lower}, {to, Lower}, {to, Upper}}, "frame");
    ExpectLine(GetFrames(rep), 2, {{to, Upper}, {to + Wedge, Middle}, {to, Lower}}, "closing");
    ExpectNear(KOVSysDynamicCast<KOV2DGeometricTextGP>(GetChild(rep, 3).GetGP(0).GetObject())->GetOrigin(),
               {from + 1.5f, Lower + 1.5f}, "symbol");

    const float end = to + Wedge, middle = (from + to) / 2;
    // Two points, upper and lower, both at the tip of the closing wedge and not at the frame.
    ExpectPoints(rep->GetRowEndPoints(), {{end, Upper}, {end, Lower}}, "end of the row");
    ExpectPoints(
        rep->GetAttachPoints(),
        {{end, Middle}, {from, Upper}, {from, Lower}, {middle, Upper}, {to, Upper}, {middle, Lower}, {to, Lower}},
        "for leaders");
    ExpectBox(rep->GetBoundingElement(), {Start, end, Lower, Upper});
}

TEST_F(RowsOfIndicators, NextIndicatorBeginsWhereTheLastOneEnds)
{
    AddTo(tolerance_, 1, "", KOVOrientationPlane);
    AddTo(tolerance_, 1, "", KOVIntersectionPlane, "<ANGULAR>");
    const KOVAnnIndicatorSetRep_var rep = Draw();
    // The first indicator has a wedge at both ends, hence twice the width of one. The second
    // begins there and its frame one wedge further on.
    const float second = Start + 2 * Wedge + GetSymbolCompartment(rep), frame = second + Wedge;
    // Three primitives for the orientation plane and two for the intersection plane, so the second
    // opening has index 3.
    ASSERT_EQ(GetFrames(rep).GetGPSize(), 5);
    ExpectLine(GetFrames(rep), 3, {{frame, Upper}, {second, Middle}, {frame, Lower}}, "opening");
    const float end = frame + GetSymbolCompartment(rep, 1);
    ExpectPoints(rep->GetRowEndPoints(), {{end, Upper}, {end, Lower}}, "an intersection plane has no second wedge");
}

TEST_F(RowsOfIndicators, CollectionPlaneBeginsWithACircle)
{
    AddTo(tolerance_, 1, "", KOVCollectionPlane);
    const KOVAnnIndicatorSetRep_var rep = Draw();
    auto* const circle = KOVSysDynamicCast<KOV2DArcCircleGP>(GetFrames(rep).GetGP(0).GetObject());
    ASSERT_TRUE(circle);
    // The radius is 2.8, so the circle touches the row's beginning at 60 and the frame follows
    // after its diameter, at 65.6.
    ExpectNear(circle->GetCentre(), {Start + 2.8f, Middle});
    EXPECT_FLOAT_EQ(circle->GetXRadius(), 2.8f);
    EXPECT_TRUE(circle->IsFull());
    const float from = Start + 5.6f, to = from + GetSymbolCompartment(rep);
    ExpectLine(GetFrames(rep), 1, {{to, Upper}, {from, Upper}, {from, Lower}, {to, Lower}, {to, Upper}}, "frame");
}

TEST_F(RowsOfIndicators, DirectionBeginsWithAnArrow)
{
    AddTo(tolerance_, 1, "", KOVDirectionFeature);
    const KOVAnnIndicatorSetRep_var rep = Draw();
    auto* const arrow = KOVSysDynamicCast<KOV2DArrowSymbolGP>(GetFrames(rep).GetGP(0).GetObject());
    ASSERT_TRUE(arrow);
    // The tip lies at the beginning of the row and points away from the frame. The head takes 4
    // and the shaft 2.8 more, so the frame begins at 66.8.
    ExpectNear(arrow->GetTip(), {Start, Middle});
    EXPECT_EQ(arrow->GetDirection().x, -1);
    EXPECT_FLOAT_EQ(arrow->GetLength(), 4);
    ExpectLine(GetFrames(rep), 1, {{Start + 4, Middle}, {Start + 6.8f, Middle}}, "shaft");
    const float from = Start + 6.8f, to = from + GetSymbolCompartment(rep);
    ExpectLine(GetFrames(rep), 2, {{to, Upper}, {from, Upper}, {from, Lower}, {to, Lower}, {to, Upper}}, "frame");
}

TEST_F(RowsOfIndicators, UnknownKindHasItsCompartmentsAlone)
{
    // Made by hand from the base's AddTo, as the feature needs the type UnknownIndicator; the
    // qualified name selects that function.
    const KOVISpecObject_var row = TestDrawing::AddTo(tolerance_, "IndicatorRows", "AnnIndicatorsRow");
    TestDrawing::AddTo(row, "Indicators", UnknownIndicator);
    const KOVCheckLog log;
    const KOVAnnIndicatorSetRep_var rep = Draw();
    // One failed check for each end that can't be drawn. The row is drawn all the same, with its
    // frame beginning right at 60.
    EXPECT_EQ(log.GetFailures().size(), 2u) << "neither its beginning nor its end";
    const float to = Start + GetSymbolCompartment(rep);
    ASSERT_EQ(GetFrames(rep).GetGPSize(), 1);
    ExpectLine(GetFrames(rep), 0, {{to, Upper}, {Start, Upper}, {Start, Lower}, {to, Lower}, {to, Upper}}, "frame");
}

TEST_F(RowsOfIndicators, CaptionHasACompartmentOfItsOwn)
{
    const KOVIAnnAdjacentIndicator_var indicator = AddTo(tolerance_, 1, "A-B", KOVCollectionPlane);
    KOVAnnIndicatorSetRep_var rep = Draw();
    // Guards the cast below, which is static and would go wrong without a fourth child that is a
    // caption.
    ASSERT_EQ(rep->GetChildren().Size(), 4);
    const auto& caption = static_cast<const KOVDrwComplexTextRep&>(GetChild(rep, 4));
    const float from = Start + 5.6f, between = from + GetSymbolCompartment(rep);
    const float to = between + caption.GetTextBox().GetWidth() + 3;
    // A caption no wider than the margins would make the comparisons of widths say little.
    EXPECT_GT(caption.GetTextBox().GetWidth(), 3);
    ExpectNear(caption.GetPosition(), {between + 1.5f, Lower + 1.5f});
    // One line goes round both compartments: it closes the first with the dividing line, then goes
    // on round the caption, so that the divider is drawn once.
    ExpectLine(GetFrames(rep), 1,
               {{between, Upper},
                {from, Upper},
                {from, Lower},
                {between, Lower},
                {between, Upper},
                {to, Upper},
                {to, Lower},
                {between, Lower}},
               "both compartments");

    indicator->RemoveCaption();
    // This replaces the drawing that the caption refers to, so the caption mustn't be used from
    // here on; the value of between is a copy and stays good.
    rep = Draw();
    EXPECT_EQ(rep->GetChildren().Size(), 3);
    ExpectPoints(rep->GetRowEndPoints(), {{between, Upper}, {between, Lower}}, "without caption");
}

TEST_F(RowsOfIndicators, InlineIndicationHasNoFrame)
{
    const KOVIAnnIndicatorSet_var set = tolerance_;
    set->SetInlineIndication(1, MakeIndication("CZ").GetObject());
    KOVAnnIndicatorSetRep_var rep = Draw();
    // The child for the frames is there even when empty, so the caption keeps its place as the
    // fourth.
    EXPECT_EQ(GetFrames(rep).GetGPSize(), 0);
    const auto& caption = static_cast<const KOVDrwComplexTextRep&>(GetChild(rep, 4));
    ExpectNear(caption.GetPosition(), {Start + 1.5f, Lower + 1.5f});
    const float end = Start + caption.GetTextBox().GetWidth() + 3;
    ExpectPoints(rep->GetRowEndPoints(), {{end, Upper}, {end, Lower}}, "end of the row");
    // Without a frame there are no corners to attach to, which leaves only the middle of the row's
    // end.
    ExpectPoints(rep->GetAttachPoints(), {{end, Middle}}, "for leaders");

    KOVDrwComplexTextVisuData boxes;
    boxes.textBoxDisplay = KOVShowGlobalBox;
    // The temporary drawing lives until the end of this statement, just long enough for the
    // reference from GetFrames.
    ExpectLine(GetFrames(Draw(boxes)), 0, {{Start, Lower}, {Start, Upper}, {end, Upper}, {end, Lower}, {Start, Lower}},
               "its box in place of the text");
}

TEST_F(RowsOfIndicators, ShowWhatTheAnnotationShowsOfTexts)
{
    AddTo(tolerance_, 1, "A");
    KOVDrwComplexTextVisuData data;
    // Showing boxes leaves out the children for symbols and captions, as the boxes go among the
    // frames; showing nothing leaves just the first child.
    for (const auto& [mode, children] : {std::pair(KOVShowValue, 4), {KOVShowGlobalBox, 2}, {KOVShowNothing, 1}}) {
        data.textBoxDisplay = mode;
        EXPECT_EQ(Draw(data)->GetChildren().Size(), children) << mode;
    }
}

TEST_F(RowsOfIndicators, HideWhatLiesBehind)
{
    AddTo(tolerance_, 1, "A");
    KOVDrwComplexTextVisuData data;
    data.blankingMargin = 2;
    KOVAnnIndicatorSetRep_var rep = Draw(data);
    // Captures the handle by reference, so the same function looks at the new drawing after rep is
    // assigned again.
    auto getPolygon = [&] { return KOVSysDynamicCast<KOV2DPolygonGP>(GetChild(rep, 1).GetGP(0).GetObject()); };
    const float end = rep->GetRowEndPoints()[1].x;
    // The margin of 2 widens the polygon on each side: it begins at 58 and reaches from 10 to 22.
    ExpectBox(getPolygon()->GetBox(), {Start - 2, end + 2, Lower - 2, Upper + 2});
    EXPECT_EQ(getPolygon()->IsFilled(), KOV2DPolygonGP::Blanking);
    // With mode 0 the polygon is a plain area of exactly the row's size, and the margin has no
    // effect.
    data.blankingMode = 0;
    rep = Draw(data);
    ExpectBox(getPolygon()->GetBox(), {Start, end, Lower, Upper});
    EXPECT_EQ(getPolygon()->IsFilled(), KOV2DPolygonGP::Area);
}

TEST_F(RowsOfIndicators, OutlineFollowsRowsOfDifferentLength)
{
    SetRows(tolerance_, 2);
    AddTo(tolerance_, 1, "A");
    // Two indicators make the second row clearly longer than the first, so that the outline has a
    // step to follow.
    for (int i = 0; i < 2; ++i) AddTo(tolerance_, 2, "B");
    // Two points for each row: the first from 20 to 12, the second from 12 to 2.
    const auto rep = KOVAnnIndicatorSetRep::CreateRep(
        tolerance_.GetObject(), {{Start, Upper}, {Start, Lower}, {Start, Lower}, {Start, Lower - 10}});
    const KOVListVal<KOVMathPoint2Df>& ends = rep->GetRowEndPoints();
    ASSERT_EQ(ends.Size(), 4);
    EXPECT_GT(ends[3].x, ends[1].x + 10);
    // The middles of the row ends come first, one for each row, so the second point belongs to the
    // second row: (12 + 2) / 2 = 7, which is Lower - 5.
    ExpectNear(rep->GetAttachPoints()[2], {ends[3].x, Lower - 5}, "the middle of the second row's end");
    // Up the left side from the bottom, then down the right side through both ends of each row.
    ExpectLine(GetChild(rep, 1), 0, {{Start, Lower - 10}, {Start, Upper}, ends[1], ends[2], ends[3], ends[4]},
               "outline");
}

TEST_F(RowsOfIndicators, OnlyRowsWithIndicatorsHideWhatLiesBehind)
{
    KOVDrwComplexTextVisuData data;
    data.blankingMargin = 2;
    // Each round fills just one of three rows, so the first, the middle and the last are each
    // tried alone.
    for (int row = 1; row <= 3; ++row) {
        const KOVISpecObject_var tolerance = AddTolerance(3);
        AddTo(tolerance, row, "A");
        const auto rep = KOVAnnIndicatorSetRep::Create(
            tolerance.GetObject(), {{Start, 30}, {Start, 20}, {Start, 20}, {Start, 10}, {Start, 10}, {Start, 0}},
            nullptr, 3, KOVAnnModelToolbox::GetStandardData(tolerance.GetObject()), data);
        // Row 1 lies from 30 to 20, row 2 from 20 to 10 and row 3 from 10 to 0. Empty rows have
        // end points too, so those of this row are at 2 * row - 1 and 2 * row.
        const float upper = float(40 - 10 * row), lower = upper - 10, end = rep->GetRowEndPoints()[2 * row].x;
        ExpectLine(GetChild(rep, 1), 0,
                   {{Start - 2, lower - 2}, {Start - 2, upper + 2}, {end + 2, upper + 2}, {end + 2, lower - 2}},
                   "outline");
        // The box still covers all three rows, and the margin of 2 around the outline isn't
        // counted in it.
        ExpectBox(rep->GetBoundingElement(), {Start, end, 0, 30});
    }
}

TEST_F(RowsOfIndicators, NothingToShowGivesNoPicture)
{
    // Null, and not an empty drawing, as the tolerance has no indicators yet.
    EXPECT_FALSE(Draw());
    AddTo(tolerance_, 1, "A");
    const KOVCheckLog log;
    // One point for a row that needs two: the drawing exists but has no children.
    const auto rep = KOVAnnIndicatorSetRep::CreateRep(tolerance_.GetObject(), {{Start, Upper}});
    ASSERT_TRUE(rep) << "points that don't fit the rows";
    EXPECT_TRUE(rep->GetChildren().IsEmpty());
    // A view has no rows of indicators, so even fitting points give null.
    EXPECT_FALSE(KOVAnnIndicatorSetRep::CreateRep(view_.GetObject(), {{Start, Upper}, {Start, Lower}}));
}

// Has to come after the class, as it names UnknownKind as what implements the interface for the
// type.
KOV_BOA(KOVIAnnAdjacentIndicator, UnknownKind, UnknownIndicator)

} // namespace
