/*
 * Checks where a text lies and what follows it when it moves: its box, its frame, the points where
 * leaders start, the leaders themselves and its ties to geometry. The tests share a fixture with
 * one placed text, change it through its interfaces and read the result back as coordinates.
 * Others hand over deleted elements, numbers that aren't finite or a move that an application
 * extension refuses, and expect an error or silence and an unchanged text. Where a tie to geometry
 * is involved, the feature has to be updated before its result can be read.
 */
#include "DftAssociativityMode.h"
#include "ExpectNear.h"
#include "KOVAnnFrameFactory.h"
#include "KOVAnnLeaderAnchor.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnTextFactoryImpl.h"
#include "KOVAssPositioningBehavior.h"
#include "KOVAssProjectingMode.h"
#include "KOVCheck.h"
#include "KOVIAnnAssociativityManager.h"
#include "KOVIAnnBalloonFactory.h"
#include "KOVIAnnLeadersAnchor.h"
#include "KOVIAnnTextFactory.h"
#include "KOVIDftBalloon.h"
#include "KOVIDftText.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIOsmExtendable.h"
#include "KOVSymbolType.h"
#include "StubKOVIDftAnnotationAppExtension.h"
#include "Texts.h"
#include <limits>

KOV_TEST_TYPE(Application, "DrwArrow")

namespace {

class Refusal : public StubKOVIDftAnnotationAppExtension<> {
public:
    using StubKOVIDftAnnotationAppExtension::StubKOVIDftAnnotationAppExtension;
    // The x that arrives is the position aimed at, not the step. Two moves by 6 from the origin
    // therefore ask for 6, which is accepted, and then for 12, which is refused.
    HRESULT CheckPositionChange(double& x, double&) override { return x > 10 ? E_FAIL : S_OK; }
};

/// A text of two lines at (30, 12), in a view that shows it at half its size on the sheet.
class PlacedText : public Texts {
protected:
    // The corners come in the order lower left, lower right, upper left, upper right, seen in the
    // text's own direction. Width and height are distances between corners, so they stay right for
    // a turned text.
    struct Box {
        KOVMathPoint2D corners[4];
        double GetWidth() const { return corners[0].DistanceTo(corners[1]); }
        double GetHeight() const { return corners[0].DistanceTo(corners[2]); }
    };

    PlacedText()
    {
        text_->SetStringAt("Bore\nream", 0, 0);
        text_->SetPosition(30, 12);
    }
    Box GetTextBox() const
    {
        Box box;
        text_->GetTextBox(box.corners[0], box.corners[1], box.corners[2], box.corners[3]);
        return box;
    }
    Box GetFrameBox() const
    {
        Box box;
        EXPECT_EQ(text_->GetFrameBox(box.corners[0], box.corners[1], box.corners[2], box.corners[3]), S_OK);
        return box;
    }
    // The frame gets its type before the text takes it over. A text has no frame until this is
    // called, and another call replaces the frame by a new one.
    void SetFrame(int type)
    {
        const KOVIDrwAnnFrame_var frame = KOVAnnFrameFactory::CreateFrame(container_);
        frame->SetFrameType(KOVDrwFrameType(type));
        text_->SetGlobalFrame(frame);
    }

    const KOVIDrwEltWithLeader_var element_ = feature_;
};

TEST_F(PlacedText, IsTiedToNothingThatIsGone)
{
    // Both lines have the same coordinates, so a different answer for them can only come from the
    // deletion.
    const KOVISpecObject_var line = geometry_.AddLine({1, 2}, {30, 40}), gone = geometry_.AddLine({1, 2}, {30, 40});
    // Gives the results of both calls as a pair. The order in which the two arguments are
    // evaluated is unspecified, so neither tie may depend on the other.
    const auto tie = [&](const KOVISpecObject_var& element) {
        return std::pair(text_->SetAssociativePosition(element.GetObject(), 0, false, KOVAssPositioningDefault,
                                                       KOVAssProjectingDefault),
                         text_->SetAssociativeOrientation(element.GetObject(), KOVAssProjectingDefault));
    };
    KOVAnnModelToolbox::DeleteSpec(gone.GetObject());
    Watch();
    EXPECT_EQ(tie(gone), std::pair(E_INVALIDARG, E_INVALIDARG));
    ExpectUntouched("gone");
    EXPECT_EQ(tie(line), std::pair(S_OK, S_OK));

    // These handles outlive the ties they describe. Once the ties are removed, handing the handles
    // back must not bring them to life again; the position answers with E_INVALIDARG, the
    // orientation with E_FAIL.
    KOVIDrwAssociativePosition_var position;
    KOVIDrwAssociativeOrientation_var orientation;
    text_->GetAssociativePosition(position);
    text_->GetAssociativeOrientation(orientation);
    text_->RemoveAssociativePosition();
    text_->RemoveAssociativeOrientation();
    EXPECT_EQ(text_->SetAssociativePosition(position), E_INVALIDARG);
    EXPECT_EQ(text_->SetAssociativeOrientation(orientation), E_FAIL);

    const KOVIDrwAnnFrame_var frame = KOVAnnFrameFactory::CreateFrame(container_),
                              lost = KOVAnnFrameFactory::CreateFrame(container_);
    text_->SetGlobalFrame(frame);
    KOVAnnModelToolbox::DeleteSpec(lost.GetObject());
    // No result is looked at here, so the refusal shows only in the text keeping the frame it had.
    text_->SetGlobalFrame(lost);
    EXPECT_TRUE(text_->GetGlobalFrame() == frame);
}

TEST_F(PlacedText, IsNowhereElseThanAtANumber)
{
    Watch();
    const double none = std::numeric_limits<double>::quiet_NaN(), far = std::numeric_limits<double>::infinity();
    const KOVIDftText_var facade = feature_;
    EXPECT_EQ(text_->SetPosition(none, 3), E_INVALIDARG);
    EXPECT_EQ(text_->SetPosition(3, far), E_INVALIDARG);
    EXPECT_EQ(text_->SetOrientation(none), E_INVALIDARG);
    EXPECT_EQ(facade->SetPosition({none, 3}, DftAssociativityDefault), E_INVALIDARG);
    text_->Move(none, 1);
    ExpectUntouched("no place");

    // The count is compared after the failed creations: a factory that made its feature first and
    // then gave up on the coordinates would leave one behind and raise it.
    const int features = container_->GetNumberOfFeatures();
    const KOVCheckLog log;
    KOVBaseUnknown_var text;
    KOVIDftBalloon_var balloon;
    KOVIDrwLeader_var leader;
    EXPECT_EQ(KOVIAnnTextFactory_var(view_)->CreateText({1, none}, text), E_FAIL);
    EXPECT_FALSE(KOVAnnTextFactoryImpl(view_.GetObject()).CreateTextWithLeader(KOVSymbolNone, leader, none, 1, "x"));
    EXPECT_TRUE(Failed(KOVIAnnBalloonFactory_var(view_)->CreateBalloon({1, 2}, {none, 3}, "1", balloon)));
    EXPECT_TRUE(Failed(KOVIAnnBalloonFactory_var(view_)->CreateBalloon({1, far}, {2, 3}, "1", balloon)));
    EXPECT_EQ(container_->GetNumberOfFeatures(), features);
    EXPECT_EQ(TakeLog(), "");
}

TEST_F(PlacedText, LiesAtItsAnchor)
{
    // Measured once, unturned and without a frame, as the reference for the comparisons below. The
    // y axis points up, so the lower corners lie at 12 minus the height.
    const Box box = GetTextBox();
    ExpectNear(box.corners[2], {30, 12}, "the anchor is the upper left corner", 1e-3);
    EXPECT_GT(box.GetWidth(), box.GetHeight() / 2);
    ExpectNear(box.corners[3], {30 + box.GetWidth(), 12}, "upper right", 1e-3);
    ExpectNear(box.corners[0], {30, 12 - box.GetHeight()}, "lower left", 1e-3);
    EXPECT_EQ(GetFrameBox().corners[3], box.corners[3]) << "without a frame";

    // A quarter turn about the anchor takes the upper edge from (width, 0) to (0, width), which
    // puts the upper right corner at (30, 12 + width).
    text_->SetOrientation(90);
    ExpectNear(GetTextBox().corners[3], {30, 12 + box.GetWidth()}, "turned", 1e-3);
    text_->SetOrientation(0);
    // Changing the anchor keeps the position (30, 12) and shifts the text, so that another of its
    // corners comes to lie there.
    text_->SetAnchorPosition(KOVAnchorBottomRight);
    ExpectNear(GetTextBox().corners[1], {30, 12}, "at its lower right corner", 1e-3);
    text_->SetAnchorPosition(KOVAnchorTopLeft);

    SetFrame(KOVFrameRectangle);
    const Box frame = GetFrameBox();
    EXPECT_GT(frame.GetWidth(), box.GetWidth());
    EXPECT_GT(frame.GetHeight(), box.GetHeight());
}

TEST_F(PlacedText, OffersAnchorPointsToLeaders)
{
    // Both lists start with an entry of their own. The comparison of kinds below would find the 7
    // if the call appended to them instead of replacing their content.
    KOVListValKOVMathPoint2D points{{1, 2}};
    KOVRawCollint kinds{7};
    const Box box = GetTextBox();
    element_->GetLeaderAnchorPoints(points, kinds);
    ASSERT_GE(points.Size(), 2);
    EXPECT_EQ(kinds, KOVRawCollint(points.Size(), 1));
    for (const KOVMathPoint2D& point : points)
        EXPECT_LT(point.GetY(), box.corners[0].GetY()) << "they underline a text under ISO";

    SetFrame(KOVFrameRectangle);
    element_->SetExtendedLeaderAnchorPointsAvailability(true);
    element_->GetLeaderAnchorPoints(points, kinds);
    EXPECT_EQ(points.Size(), 8);
    const Box frame = GetFrameBox();
    for (const KOVMathPoint2D& point : points) {
        // The point is expressed as fractions of the two frame edges, from 0 to 1, and on the
        // border the smallest distance to a side is 0. The middle of the lower edge has along 0.5
        // and up 0 and passes; the centre of the frame would give 0.5 and fail.
        const KOVMathVector2D x = frame.corners[1] - frame.corners[0], y = frame.corners[2] - frame.corners[0],
                              way = point - frame.corners[0];
        const double along = way * x / (x * x), up = way * y / (y * y);
        EXPECT_NEAR(std::min(std::min(along, 1 - along), std::min(up, 1 - up)), 0, 0.001) << "on the frame";
    }
    element_->SetExtendedLeaderAnchorPointsAvailability(false);
    element_->GetLeaderAnchorPoints(points, kinds);
    EXPECT_EQ(points.Size(), 2);
}

TEST_F(PlacedText, KeepsHowLeadersLeaveIt)
{
    const KOVIAnnLeadersAnchor_var anchors = feature_;
    // Returns delta, mode and the two parts of the direction. An untouched anchor reads 3, 1, 0, 0
    // while there is no frame; one set through the function below has mode 0.
    const auto describe = [&](int number) {
        KOVAnnLeaderAnchor_var anchor;
        EXPECT_EQ(anchors->GetLeaderAnchor(number, anchor), S_OK);
        const KOVMathDirection2D& way = anchor->GetVector();
        return std::tuple(anchor->GetDelta(), int(anchor->GetDeltaValueMode()), way.GetX(), way.GetY());
    };
    const auto set = [&](int number, double delta) {
        return anchors->SetLeaderAnchor(number, new KOVAnnLeaderAnchor(delta, KOVAnnLeaderAnchor::DeltaWithViewScale));
    };
    EXPECT_EQ(describe(1), std::tuple(3, 1, 0, 0)) << "nothing was set";
    // Eight numbered points exist only with both the frame and the extended points. Without these
    // two lines the numbers 3 and 8 below would have nothing to refer to.
    SetFrame(KOVFrameRectangle);
    element_->SetExtendedLeaderAnchorPointsAvailability(true);
    EXPECT_EQ(set(2, 5), S_OK);
    EXPECT_EQ(describe(2), std::tuple(5, 0, 0, 1));
    EXPECT_EQ(describe(3), std::tuple(3, 1, 1, 0));
    // Reading a number beyond the last point succeeds with the default, while setting one fails.
    // Number 0 stands for all points when setting, and negative numbers are refused.
    EXPECT_EQ(describe(9), std::tuple(3, 1, 0, 0)) << "there is no such point";
    EXPECT_EQ(set(0, 8), S_OK);
    EXPECT_EQ(describe(8), std::tuple(8, 0, 1, 0)) << "all of them";
    EXPECT_EQ(set(9, 7), E_FAIL);
    EXPECT_EQ(set(-1, 7), E_FAIL);
    EXPECT_EQ(set(2, HUGE_VAL), E_INVALIDARG);
    KOVRawColldouble deltas;
    KOVListValKOVMathDirection2D ways;
    EXPECT_EQ(element_->GetAnchorDeltasAndVectors(deltas, ways), S_OK);
    // Eight entries of 4: the delta of 8 was given with the scale of the view, and the view shows
    // things at half their size.
    EXPECT_EQ(deltas, KOVRawColldouble(8, 4)) << "without the scale of the view";
    EXPECT_EQ(ways.Size(), 8);
    const KOVCheckLog log;
    EXPECT_EQ(anchors->SetLeaderAnchor(1, nullptr), E_UNEXPECTED);
}

TEST_F(PlacedText, MovesWithItsLeaders)
{
    KOVIDrwLeader_var leader;
    ASSERT_EQ(element_->AddLeader(1, {50, 40}, KOVSymbolType(17), leader), S_OK);
    // Watching starts after the leader was added, so the log holds what the move alone causes.
    Watch();
    const KOVMathPoint2D start = leader->GetPoint(0);
    text_->Move(5, -3);
    double x = 0, y = 0;
    text_->GetPosition(x, y);
    EXPECT_EQ(KOVMathPoint2D(x, y), KOVMathPoint2D(35, 9));
    EXPECT_EQ(TakeLog(), "OnAnnMove recorded KOVDrwTextModify ");
    ExpectNear(leader->GetPoint(0), start + KOVMathVector2D(5, -3), "its start", 1e-3);
    EXPECT_EQ(leader->GetPoint(1), KOVMathPoint2D(50, 40)) << "its head";
}

TEST_F(PlacedText, SlidesAlongTheEdgeThatItsLeaderStandsOn)
{
    // The edge is vertical and reaches from -50 to 90, far enough for the head to slide on it
    // while the text is near a height of 12.
    const KOVISpecObject_var edge = geometry_.AddLine({80, -50}, {80, 90});
    KOVIDrwLeader_var leader;
    ASSERT_EQ(element_->AddLeader(2, {80, 10}, KOVSymbolNone, leader), S_OK);
    ASSERT_EQ(leader->SetAssociativeOrientation(edge.GetObject(), KOVAssProjectingAligned), S_OK);
    feature_->Update();
    const KOVMathPoint2D start = leader->GetPoint(0);
    ExpectNear(leader->GetPoint(1), {80, start.GetY()}, "it stands upright on the edge", 1e-3);
    // Without the tie to the edge the head would stay where it is, as in the test above. Here it
    // has to keep the leader upright, so it follows by -3 in y and keeps x at 80, but only once
    // the feature is updated.
    text_->Move(5, -3);
    feature_->Update();
    ExpectNear(GetTextBox().corners[2], {35, 9}, "the text stays where it was moved to", 1e-3);
    ExpectNear(leader->GetPoint(0), start + KOVMathVector2D(5, -3), "with the start", 1e-3);
    ExpectNear(leader->GetPoint(1), {80, start.GetY() - 3}, "and the head slides along the edge", 1e-3);
}

TEST_F(PlacedText, TurnsWithItsElement)
{
    const KOVISpecObject_var line = geometry_.AddLine({0, 0}, {40, 40});
    const KOVIAnnAssociativityManager_var manager = feature_;
    KOVIDrwAssociativeOrientation_var orientation;
    ASSERT_EQ(manager->CreateAssociativeOrientation(KOVMathPoint2D(30, 12), line.GetObject(), KOVAssProjectingMode(0),
                                                    orientation),
              S_OK);
    // The tie takes effect on the orientation with this update, so the value to compare with is
    // read after it.
    feature_->Update();
    const double before = text_->GetOrientation();
    Listen(feature_);
    text_->Move(2, 1);
    EXPECT_NEAR(text_->GetOrientation(), before, 0.001) << "along the line as before";
    EXPECT_NE(TakeLog().find("KOVModify "), std::string::npos) << "it is drawn anew";
}

TEST_F(PlacedText, StaysWhereAnApplicationWantsIt)
{
    const KOVISpecObject_var watched = Add("DrwText");
    const KOVIDrwText_var text = watched;
    // The extension is put on a text made for this test, which starts at the origin.
    KOVIOsmExtendable_var(watched)->AddExtension(Make(Application));
    text->Move(6, 2);
    // The accepted first move is settled and listening starts after it. A refused second move then
    // has to leave the text up to date and the log empty.
    watched->Update();
    Listen(watched);
    text->Move(6, 2);
    EXPECT_EQ(TakeLog(), "") << "nobody hears of it";
    EXPECT_TRUE(watched->IsUpToDate());
    double x = 0, y = 0;
    text->GetPosition(x, y);
    EXPECT_EQ(KOVMathPoint2D(x, y), KOVMathPoint2D(6, 2));
}

} // namespace

KOV_BOA(KOVIDftAnnotationAppExtension, Refusal, Application)
