// What is tied to something in a symbol or in another view points at it, whatever happens to either.
#include "DrawnSymbols.h"
#include "ExpectNear.h"
#include "KOVAssPositioningBehavior.h"
#include "KOVAssProjectingMode.h"
#include "KOVDrawingDitto.h"
#include "KOVDrwStandard.h"
#include "KOVIAnnApplicativeConnectorBase.h"
#include "KOVIAnnAssociativityManager.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnFrameContentManager.h"
#include "KOVIAnnSet.h"
#include "KOVIDftArrow.h"
#include "KOVIDftBalloon.h"
#include "KOVIDftStandardManager.h"
#include "KOVIDftViewPositioning.h"
#include "KOVIDibPosition2D.h"
#include "KOVIDibSupportPlane.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwDrwConnector.h"
#include "KOVIDrwTable.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDifLine.h"
#include "KOVKeysDrwAssociativePosition.h"
#include "KOVKeysSheet.h"
#include "KOVKeysView.h"
#include "KOVMath3D.h"
#include "KOVMathConstant.h"
#include "KOVMathTransformation2D.h"
#include <functional>

// The attribute Target is declared here, read by the connector below and set by the test that uses
// it, so its name must be the same in all three.
KOV_TEST_TYPE(ConnectorType, "DrwDimSystem\n  object Target")

namespace {

class TestConnector : public KOVIDrwDrwConnector {
public:
    using KOVIDrwDrwConnector::KOVIDrwDrwConnector;
    // The element is read from the attribute at each call, so the connector follows a later change
    // of the target. The answer is S_OK even if no target was set.
    HRESULT GetConnectedElement(KOVISpecObject_var& element) override
    {
        const KOVISpecAttrAccess_var attributes(this);
        element = attributes->GetSpecObject(attributes->GetAttrKey("Target"));
        return S_OK;
    }
};

using Change = std::pair<const char*, std::function<void()>>;

/// A part that is drawn as a symbol in another symbol, with a hole in it. What points at the hole lies outside.
class Ties : public DrawnSymbols {
protected:
    // An anchor is the sum of a type and a place in the frame. Anchored at its origin, a symbol
    // stays where it is when its contents change, so a text in it may follow something outside.
    // Anchored by its frame alone, it shifts with its contents.
    static constexpr int AtOrigin = int{KOVAnchorTypeFrameAndOrigin} + KOVAnchorMiddleCenter,
                         AtCorner = int{KOVAnchorTypeFrame} + KOVAnchorTopLeft;
    static void SetAnchor(const KOVIAnn2DSymbol_var& symbol, int anchor)
    {
        KOVIDrwTextProperties_var(symbol)->SetAnchorPoint(KOVDrwAnchorPoint(anchor));
    }
    /// An annotation, or the head of a leader.
    static HRESULT Tie(const KOVBaseUnknown_var& owner, const KOVBaseUnknown_var& element)
    {
        // The conversion gives null for anything but a leader, and the owner is then taken as an
        // annotation. With false, an annotation tied to a point goes there; tests in which it
        // shall keep its distance from a point pass true themselves.
        if (const KOVIDrwLeader_var leader = owner) return leader->SetAssociativePosition(element.GetObject(), {}, {});
        return KOVIDrwAnnotation_var(owner)->SetAssociativePosition(element.GetObject(), 0, false, {}, {});
    }
    // Of such a leader, point 0 is its beginning at the note and point 1 its head.
    static KOVIDrwLeader_var AddLeaderTo(const KOVIDrwText_var& note, const KOVMathPoint2D& head)
    {
        KOVIDrwLeader_var leader;
        EXPECT_EQ(KOVIDrwEltWithLeader_var(note)->AddLeader(0, head, KOVSymbolFilledArrow, leader), S_OK);
        return leader;
    }
    static KOVMathPoint2D GetPosition(const KOVIDrwAnnotation_var& annotation)
    {
        KOVMathPoint2D position;
        double x = 0, y = 0;
        annotation->GetPosition(x, y);
        return {x, y};
    }
    /// Where a point of the inner symbol is seen in the view.
    KOVMathPoint2D See(const KOVMathPoint2D& point) const
    {
        // The right factor acts first: the part takes the point into the contents of the outer
        // symbol, and that takes it into the view. Both are read at the time of the call, so the
        // sheet has to be updated before.
        return KOVIDibPosition2D_var(outer_)->GetTransformation() *
               (KOVIDibPosition2D_var(part_)->GetTransformation() * point);
    }

    // These build on one another in the order of declaration: the part needs the outer symbol's
    // contents, the hole those of the part, and the leader its note.
    const KOVIAnn2DSymbol_var outer_ = AddSymbol(view_, {30, 20}), part_ = AddSymbol(GetContent(outer_), {5, 7});
    const KOVISpecObject_var hole_ = KOVDrawingGeometry(GetContent(part_)).AddPoint({3, 4});
    const KOVIDrwText_var note_ = AddText(view_, {-30, 10}, "Hole");
    const KOVIDrwLeader_var leader_ = AddLeaderTo(note_, {0, 0});
};

TEST_F(Ties, FollowWhateverMovesAPartInSymbols)
{
    const KOVIDrwText_var mark = AddText(view_, {1, 2}, "M"), inside = AddText(GetContent(outer_), {1, 2}, "in");
    ASSERT_EQ(Tie(leader_, hole_), S_OK);
    ASSERT_EQ(Tie(mark, hole_), S_OK);
    ASSERT_EQ(Tie(inside, hole_), S_OK);
    auto turnView = [this](double angle, double scale) {
        KOVIDftViewPositioning_var(view_)->SetPositioning(100, 50, angle, scale);
    };
    // No change is undone, so each one is checked on top of those before it.
    const Change changes[] = {
        {"nothing", [] {}},
        {"outer moved", [this] { outer_->Move(5, 7); }},
        {"outer put elsewhere", [this] { outer_->SetPosition(-5, 3); }},
        {"part moved", [this] { part_->Move(-2, 1); }},
        {"outer turned", [this] { outer_->Rotate(30); }},
        {"part turned", [this] { part_->SetOrientation(45); }},
        {"outer scaled", [this] { KOVIAnnSymbolModel_var(outer_)->SetScale(2, 2); }},
        {"part scaled", [this] { KOVIAnnSymbolModel_var(part_)->SetScale(0.5, 0.5); }},
        {"part framed", [this] { KOVIDrwTextProperties_var(part_)->SetFrameType(KOVFrameRectangle); }},
        {"frame of another standard",
         [this] { KOVIDftStandardManager_var(container_)->SetCurrentStandard(KOVDrwStandard::Create("JIS")); }},
        {"part filled",
         [this] {
             // The line reaches out to (-9, -7) and so makes the frame larger. The anchor lies
             // elsewhere in the contents then, and the hole moves in the view although nobody
             // touched it.
             KOVDrawingGeometry(GetContent(part_)).AddLine({-9, -7}, {0, 0});
         }},
        {"part anchored elsewhere", [this] { SetAnchor(part_, 26); }},
        {"part mirrored", [this] { KOVIDrwTextProperties_var(part_)->SetMirroring(KOVMirroringVertical); }},
        {"view turned", [&] { turnView(0.5, 2); }},
        {"view scaled", [&] { turnView(0.5, 3); }},
        {"hole moved",
         [this] {
             KOVDrawingGeometry::Move(hole_, {1, 1});
         }},
    };
    // The hole in the coordinates of its own symbol. The last change moves it by (1, 1), and the
    // expectation goes along to (4, 5).
    KOVMathPoint2D hole(3, 4);
    for (const auto& [name, change] : changes) {
        change();
        if (std::string(name) == "hole moved") hole = {4, 5};
        sheet_->Update();
        ExpectNear(leader_->GetPoint(1), See(hole), name, 1e-4);
        ExpectNear(GetPosition(mark), See(hole), name, 1e-4);
        // This text lies in the outer symbol itself, so its position is compared in there, and the
        // transformation of the part alone counts.
        ExpectNear(GetPosition(inside), KOVIDibPosition2D_var(part_)->GetTransformation() * hole, name, 1e-4);
    }
}

TEST_F(Ties, HoldLeadersAcrossAnEdgeInSymbols)
{
    const KOVISpecObject_var edge = KOVDrawingGeometry(GetContent(part_)).AddLine({1, 2}, {40, 3});
    const KOVIAnn2DSymbol_var sign = AddSymbol(view_, {-20, 40});
    // One leader belongs to a text and the other to a symbol; both shall stand across an edge that
    // lies two symbols deep.
    for (const KOVIDrwLeader_var& leader : {leader_, AddLeader(sign, 1, {0, 0})})
        ASSERT_EQ(leader->SetAssociativeOrientation(edge.GetObject(), KOVAssProjectingAligned), S_OK);
    const Change changes[] = {
        {"nothing", [] {}},
        {"outer turned", [this] { outer_->Rotate(30); }},
        {"part scaled", [this] { KOVIAnnSymbolModel_var(part_)->SetScale(0.5, 0.5); }},
        {"sign framed", [&] { KOVIDrwTextProperties_var(sign)->SetFrameType(KOVFrameCircle); }},
        {"sign turned", [&] { sign->Rotate(45); }},
        {"another standard",
         [this] { KOVIDftStandardManager_var(container_)->SetCurrentStandard(KOVDrwStandard::Create("ASME")); }},
        {"note framed", [this] { KOVIDrwTextProperties_var(note_)->SetFrameType(KOVFrameRectangle); }},
        {"view scaled", [this] { KOVIDftViewPositioning_var(view_)->SetPositioning(100, 50, 0.5, 3); }},
    };
    for (const auto& [name, change] : changes) {
        change();
        sheet_->Update();
        // The direction is taken from the two ends as the view shows them, so turns and scales of
        // both symbols are in it.
        const KOVMathDirection2D along(See({40, 3}) - See({1, 2}));
        for (const KOVIDrwLeader_var& leader : {leader_, KOVIDrwEltWithLeader_var(sign)->GetLeader(1)}) {
            const KOVMathPoint2D head = leader->GetPoint(1);
            // A dot product of 0 means that the leader stands at a right angle to the edge. The
            // cross product below is 0 if the head lies on the line through the two ends; whether
            // it is between them isn't asked.
            EXPECT_NEAR(along * (leader->GetPoint(0) - head), 0, 1e-2) << name;
            EXPECT_NEAR(along.Cross(head - See({1, 2})), 0, 1e-2) << name << ", on the edge";
        }
    }
}

TEST_F(Ties, ToWhatWasJustChangedKeepTheirPlace)
{
    const Change changes[] = {
        {"outer put elsewhere", [this] { outer_->SetPosition(-5, 3); }},
        {"part put elsewhere", [this] { part_->SetPosition(9, 8); }},
        {"outer turned", [this] { outer_->SetOrientation(30); }},
        {"part scaled", [this] { KOVIAnnSymbolModel_var(part_)->SetScale(2, 2); }},
        {"part framed", [this] { KOVIDrwTextProperties_var(part_)->SetFrameType(KOVFrameRectangle); }},
        {"part filled",
         [this] {
             KOVDrawingGeometry(GetContent(part_)).AddLine({-9, -7}, {0, 0});
         }},
        {"part anchored elsewhere", [this] { SetAnchor(part_, 26); }},
        {"view scaled", [this] { KOVIDftViewPositioning_var(view_)->SetPositioning(100, 50, 0.5, 3); }},
    };
    // This update settles everything once, so that there are older positions which a tie made
    // after a change could wrongly rely on.
    sheet_->Update();
    for (const auto& [name, change] : changes) {
        // Each round begins without a tie and at the same place.
        note_->RemoveAssociativePosition();
        note_->SetPosition(-30, 10);
        // No update comes between the change and the tie. The distance must be measured from where
        // the hole is now; taken from the last update, it would carry the note away from (-30, 10)
        // in the next one.
        change();
        ASSERT_EQ(note_->SetAssociativePosition(hole_.GetObject(), 0, true, {}, {}), S_OK);
        sheet_->Update();
        ExpectNear(GetPosition(note_), {-30, 10}, name, 1e-4);
    }
}

TEST_F(Ties, FollowAnElementInAnotherView)
{
    const KOVISpecObject_var other = drawing_->CreateView(sheet_, "Other", 200, 80, 3);
    const KOVISpecObject_var axis = KOVDrawingGeometry(other).AddPoint({4, 5});
    ASSERT_EQ(Tie(leader_, axis), S_OK);
    // The two views point at each other: a leader here leads to a point there, and a text there
    // follows the hole here.
    const KOVIDrwText_var far = AddText(other, {1, 2}, "far");
    ASSERT_EQ(Tie(far, hole_), S_OK);
    auto place = [](const KOVISpecObject_var& view, double x, double y, double angle, double scale) {
        EXPECT_EQ(KOVIDftViewPositioning_var(view)->SetPositioning(x, y, angle, scale), S_OK);
    };
    const Change changes[] = {
        {"nothing", [] {}},
        {"own moved", [&] { place(view_, 90, 55, 0, 2); }},
        {"other moved", [&] { place(other, 190, 75, 0, 3); }},
        {"other turned", [&] { place(other, 190, 75, 0.5, 3); }},
        {"own turned and scaled", [&] { place(view_, 90, 55, 0.25, 1); }},
        {"other scaled", [&] { place(other, 190, 75, 0.5, 1); }},
    };
    for (const auto& [name, change] : changes) {
        change();
        sheet_->Update();
        // The views have no coordinates in common but those of the sheet, so both sides are taken
        // there. With the other view at (200, 80) in scale 3, its point (4, 5) lies at (212, 95).
        // For an own view at (90, 55) in scale 2, the head must then be at (61, 20).
        const KOVMathTransformation2D own = KOVIDibPosition2D_var(view_)->GetTransformation(),
                                      others = KOVIDibPosition2D_var(other)->GetTransformation();
        ExpectNear(own * leader_->GetPoint(1), others * KOVMathPoint2D(4, 5), name, 1e-4);
        ExpectNear(others * GetPosition(far), own * See({3, 4}), name, 1e-4);
    }
}

TEST_F(Ties, OfNotesInSymbolsFollowTheCaptureThatTheyLieIn)
{
    const KOVISpecObject_var capture = drawing_->CreateView(sheet_, "", 0, 0, 1, "DifCaptureApplicativeView"),
                             model = drawing_->CreateView(sheet_, "", 0, 0, 1, "DifCaptureApplicativeView");
    const KOVIAnn2DSymbol_var symbol = AddSymbol(capture, {10, 20});
    // Anchored by its frame, the symbol would refuse a tie from its text to something outside.
    SetAnchor(symbol, AtOrigin);
    const KOVIDrwText_var inside = AddText(GetContent(symbol), {1, 2}, "in");
    ASSERT_EQ(Tie(inside, KOVDrawingGeometry(model).AddPoint({40, 50})), S_OK);
    sheet_->Update();
    // The point (40, 50) less the place of the symbol, (10, 20).
    ExpectNear(GetPosition(inside), {30, 30});
    // The plane's axes stay parallel to the old ones, and its origin goes to (5, 7, 9). The point
    // is then at (35, 43) in the capture and, less the symbol's (10, 20), at (25, 23) in the
    // symbol. The depth of 9 has no part in it.
    EXPECT_EQ(KOVIDibSupportPlane_var(capture)->SetPlane({{5, 7, 9}, {1, 0, 0}, {0, 1, 0}}), S_OK);
    sheet_->Update();
    ExpectNear(GetPosition(inside), {25, 23});
}

TEST_F(Ties, LookOutOfSymbolsThatStandAtTheirOrigin)
{
    const KOVISpecObject_var hole = geometry_.AddPoint({70, 60});
    const KOVIDrwText_var inside = AddText(GetContent(outer_), {1, 2}, "in");
    // The symbol is still anchored by its frame here. The refusal must leave the text where it
    // was.
    EXPECT_EQ(Tie(inside, hole), E_FAIL) << "it would move the symbol, and run after the hole";
    ExpectNear(GetPosition(inside), {1, 2});
    SetAnchor(outer_, AtOrigin);
    ASSERT_EQ(Tie(inside, hole), S_OK);
    const Change changes[] = {
        {"nothing", [] {}},
        {"moved", [this] { outer_->Move(5, 7); }},
        {"turned", [this] { outer_->Rotate(30); }},
        {"scaled", [this] { KOVIAnnSymbolModel_var(outer_)->SetScale(2, 2); }},
        {"view turned", [this] { KOVIDftViewPositioning_var(view_)->SetPositioning(100, 50, 0.5, 1); }},
    };
    for (const auto& [name, change] : changes) {
        change();
        sheet_->Update();
        // Seen from the view the text stays on the hole while the symbol goes its way, so its
        // position within the symbol has to change each time.
        ExpectNear(KOVIDibPosition2D_var(outer_)->GetTransformation() * GetPosition(inside), {70, 60}, name, 1e-4);
    }

    // Anchored elsewhere, the symbol moves with its contents again: the text stays in it where it is.
    const KOVMathPoint2D last = GetPosition(inside);
    SetAnchor(outer_, AtCorner);
    // Several rounds, as a tie that was still at work would shift the text, and with it the frame,
    // again and again.
    for (int i = 0; i < 3; ++i) {
        outer_->Move(1, 2);
        sheet_->Update();
        ExpectNear(GetPosition(inside), last);
    }
    KOVIDrwAssociativePosition_var position;
    inside->GetAssociativePosition(position);
    // The tie itself must be gone as well, not just without effect.
    EXPECT_FALSE(position);
}

TEST_F(Ties, DoNotRunInACircleThroughSymbols)
{
    const KOVIDrwText_var inside = AddText(GetContent(part_), {1, 2}, "in");
    for (const KOVIAnn2DSymbol_var& symbol : {outer_, part_}) {
        // Anchored at the origin, the symbols don't refuse ties for the sake of their frames. What
        // is refused here is refused for the circle, and the code tells the two apart: S_FALSE,
        // not E_FAIL. As S_FALSE counts as a success for the SUCCEEDED macro, callers have to
        // compare with S_OK.
        SetAnchor(symbol, AtOrigin);
        for (const KOVBaseUnknown_var& own : {KOVBaseUnknown_var(hole_), KOVBaseUnknown_var(inside)}) {
            EXPECT_EQ(Tie(symbol, own), S_FALSE);
            EXPECT_EQ(symbol->SetAssociativeOrientation(own.GetObject(), {}), S_FALSE);
        }
        // The other way round: a text can't follow a symbol that it lies in, directly or one
        // symbol deeper.
        EXPECT_EQ(Tie(inside, symbol), S_FALSE);
    }
    // From here on the text in the part follows the note, so nothing that carries this text may
    // lead the note.
    ASSERT_EQ(Tie(inside, note_), S_OK);
    EXPECT_EQ(Tie(note_, hole_), S_FALSE) << "which stands where the symbol does, and that has the text in it";
    EXPECT_EQ(Tie(note_, part_), S_FALSE);
    // For the leader of that note the answer is E_FAIL, where the note itself gets S_FALSE.
    EXPECT_EQ(Tie(leader_, hole_), E_FAIL);
    EXPECT_EQ(Tie(outer_, leader_), S_OK) << "the note follows nothing";
    // A point in the view depends on nothing in the symbols, so the note isn't refused as such.
    EXPECT_EQ(Tie(note_, geometry_.AddPoint({1, 2})), S_OK);
}

TEST_F(Ties, EndWhenACircleIsCarriedTogether)
{
    const KOVIDrwText_var between = AddText(view_, {1, 2}, "M");
    ASSERT_EQ(Tie(outer_, between), S_OK);
    ASSERT_EQ(outer_->SetAssociativeOrientation(between.GetObject(), {}), S_OK);
    ASSERT_EQ(Tie(between, note_), S_OK);
    // Up to now the outer symbol follows the mark, and the mark follows the note. Carrying the
    // note into that symbol closes the circle without any new tie. It must succeed, and the circle
    // has to be broken.
    EXPECT_EQ(KOVIAnnSet_var(outer_)->AddAnnotation(note_.GetObject()), S_OK);
    sheet_->Update();
    const KOVMathPoint2D position = GetPosition(outer_);
    for (int i = 0; i < 3; ++i) {
        // Both are marked as outdated although nothing has changed. If the circle still ran, each
        // update would push the symbol on a bit.
        for (const KOVISpecObject_var& each : {KOVISpecObject_var(outer_), KOVISpecObject_var(between)})
            each->SetUpToDate(false);
        sheet_->Update();
        ExpectNear(GetPosition(outer_), position, "it rests");
    }
}

TEST_F(Ties, TurnASymbolAllTheWayRoundWithItsEdge)
{
    const KOVISpecAttrAccess_var edge = geometry_.AddLine({0, 0}, {10, 0});
    ASSERT_EQ(outer_->SetAssociativeOrientation(edge.GetObject(), {}), S_OK);
    // Twenty-five angles in two full turns. The end of the line runs on a circle of radius 10, so
    // 90 degrees puts it at (0, 10).
    for (int angle = 0; angle <= 720; angle += 30) {
        const double radians = angle * KOVDegreeToRadian;
        edge->SetDoubleList(KOVKeySetGeometryCatalog::DifLinePoints,
                            {0, 0, 10 * std::cos(radians), 10 * std::sin(radians)});
        sheet_->Update();
        // The remainder brings the difference into the range from -180 to 180, so angles that
        // differ by full turns count as equal: -150 instead of 210 gives -360, and that leaves 0.
        EXPECT_NEAR(std::remainder(outer_->GetOrientation() - angle, 360), 0, 1e-6) << angle;
        // Moving comes right after an update and is checked without another one, so a turn that
        // shows here was made by the move itself.
        outer_->Move(1, 2);
        EXPECT_NEAR(std::remainder(outer_->GetOrientation() - angle, 360), 0, 1e-6) << angle << ", moved";
    }
}

TEST_F(Ties, ToNotesKeepTheirDistance)
{
    const KOVIDrwText_var other = AddText(view_, {60, -20}, "See there");
    KOVIDrwLeader_var others = AddLeaderTo(other, {90, 10});
    const KOVIDrwLeader_var second = AddLeaderTo(note_, {80, 0});
    sheet_->Update();
    // The head is set beside the text at (60, -20), which makes a distance of (-3, 2). When the
    // text goes on to (70, -50), the head has to be at (67, -48).
    leader_->SetPoint(1, 57, -18);
    ASSERT_EQ(Tie(leader_, other), S_OK);
    ExpectNear(leader_->GetPoint(1), {57, -18}, "not over the letters");
    ASSERT_EQ(Tie(second, others), S_OK);
    sheet_->Update();
    // The way from end to end over the head, less the direct way: it is 0 just when the head lies
    // between the ends. On a line from (0, 0) to (10, 0), a head at (4, 0) gives 4 + 6 - 10 = 0,
    // and one at (4, 3) about 1.7.
    auto getDistanceFromLine = [&] {
        const KOVMathPoint2D start = others->GetPoint(1), end = others->GetPoint(0), head = second->GetPoint(1);
        return start.DistanceTo(head) + head.DistanceTo(end) - start.DistanceTo(end);
    };
    EXPECT_NEAR(getDistanceFromLine(), 0, 1e-4);
    other->Move(10, -30);
    sheet_->Update();
    ExpectNear(leader_->GetPoint(1), {67, -48});
    EXPECT_NEAR(getDistanceFromLine(), 0, 1e-4) << "moved";
    // A longer text in a round frame lets its leader begin elsewhere. The line turns about its
    // head, and the leader that leads to this line must find it again.
    KOVIDftText_var(other)->SetString("A longer one in\nseveral lines");
    KOVIDrwTextProperties_var(other)->SetFrameType(KOVFrameCircle);
    sheet_->Update();
    EXPECT_NEAR(getDistanceFromLine(), 0, 1e-4) << "framed";
}

/// Annotations keep their size on the sheet, and stand upright there or turn with their view.
TEST_F(Ties, ToAnnotationsStayAtTheirEdgeWhateverBecomesOfTheView)
{
    const KOVIAnnBaseFactory_var factory = view_;
    KOVIDftBalloon_var balloon;
    KOVIDrwTable_var table;
    ASSERT_EQ(factory->CreateDftBalloon({-50, 40}, {-45, 55}, "7", balloon), S_OK);
    ASSERT_EQ(factory->CreateTable({70, 90}, 1, 2, {"a", "b"}, table), S_OK);
    const KOVIDrwText_var byView = AddText(view_, {-60, -20}, "With the view"),
                          large = AddText(view_, {9, 80}, "Scaled"), bySheet = AddText(view_, {60, -20}, "Upright"),
                          inside = AddText(GetContent(outer_), {1, 9}, "in");
    byView->SetOrientationReference(1);
    byView->SetOrientation(20);
    bySheet->SetOrientationReference(0);
    bySheet->SetOrientation(-10);
    ASSERT_EQ(KOVIDrwTextProperties_var(large)->SetScaleMode(KOVScaleApplied), S_OK);
    outer_->SetOrientationReference(0);

    KOVBaseUnknown_var cell;
    ASSERT_EQ(table->GetCell(1, 2, cell), S_OK);
    // The order gives the numbers, from 1, by which a failure names its annotation.
    const KOVListValKOVBaseUnknown_var annotations{outer_, part_, balloon, table, cell, byView, bySheet, large, inside};
    std::vector<KOVIDrwLeader_var> leaders;
    std::vector<KOVIDftArrow_var> arrows;
    // The middle of the right side: a box from (0, 0) to (10, 4) gives (10, 2). Boxes of what lies
    // in the outer symbol are in that symbol's coordinates and have to be brought into the view
    // before they can be compared with a head.
    auto getEdge = [&](const KOVBaseUnknown_var& annotation) {
        KOVMathPoint2D corner, right, up, opposite;
        KOVIDrwAnnotationComponent_var(annotation)->GetTextBox(corner, right, up, opposite);
        const KOVMathPoint2D edge = right.GetMiddle(opposite);
        const bool isInSymbol = annotation == part_ || annotation == inside;
        return isInSymbol ? KOVIDibPosition2D_var(outer_)->GetTransformation() * edge : edge;
    };
    sheet_->Update();
    // Heads are placed exactly on the edges of an updated sheet. For each annotation there is a
    // leader of the note and an arrow that is tied at its second end.
    for (const KOVBaseUnknown_var& each : annotations) {
        leaders.push_back(AddLeaderTo(note_, getEdge(each)));
        ASSERT_EQ(Tie(leaders.back(), each), S_OK);
        arrows.emplace_back();
        ASSERT_EQ(factory->CreateDftArrow({0, 0}, getEdge(each), arrows.back(), KOVSymbolFilledArrow, KOVSymbolNone,
                                          nullptr, each.GetObject()),
                  S_OK);
    }
    // What is 20 wide on the sheet measures 4 in a view of scale 5 and 40 in one of scale 0.5, so
    // the edge wanders in the view even if the annotation stands still. The last place repeats the
    // first, to show that nothing was lost on the way.
    const struct {
        double angle, scale;
    } places[] = {{0, 2}, {0, 5}, {0, 0.5}, {1.2, 0.5}, {-0.4, 3}, {0, 2}};
    for (const auto [angle, scale] : places) {
        KOVIDftViewPositioning_var(view_)->SetPositioning(100, 50, angle, scale);
        // The table moves in each round too, and its cell goes with it.
        KOVIDrwAnnotation_var(table)->Move(3, -1);
        sheet_->Update();
        // The list counts from 1, the two vectors from 0.
        for (int i = 1; i <= annotations.Size(); ++i) {
            const std::string name = std::to_string(i) + " at " + std::to_string(angle) + ", " + std::to_string(scale);
            const KOVMathPoint2D edge = getEdge(annotations[i]);
            ExpectNear(leaders[std::size_t(i - 1)]->GetPoint(1), edge, name, 1e-3);
            // The ends of an arrow are its points 1 and 2, so the head in question is point 2
            // here, not point 1 as in a leader of a note.
            ExpectNear(KOVIDrwLeader_var(arrows[std::size_t(i - 1)])->GetPoint(2), edge, name + ", arrow", 1e-3);
        }
    }
}

TEST_F(Ties, BesideAnnotationsKeepTheirDistanceOnTheSheet)
{
    KOVIDrwTable_var table;
    KOVBaseUnknown_var cell;
    ASSERT_EQ(KOVIAnnBaseFactory_var(view_)->CreateTable({70, 90}, 1, 2, {"a", "b"}, table), S_OK);
    ASSERT_EQ(table->GetCell(1, 2, cell), S_OK);
    const KOVIDrwText_var scaled = AddText(view_, {9, 80}, "Scaled");
    ASSERT_EQ(KOVIDrwTextProperties_var(scaled)->SetScaleMode(KOVScaleApplied), S_OK);
    const struct {
        std::string name;
        KOVBaseUnknown_var element;
        double power; ///< of the view's scale, by which the distance changes on the sheet
    } cases[] = {
        {"text", note_, 0}, {"symbol", outer_, 0}, {"table", table, 0}, {"cell", cell, 0}, {"scaled", scaled, 1}};
    for (const auto& [name, element, power] : cases) {
        KOVIDftViewPositioning_var(view_)->SetPositioning(100, 50, 0, 0.01);
        sheet_->Update();
        // The cell is moved by its table, so the distance is measured from the table's position.
        const KOVIDrwAnnotation_var beside = element == cell ? KOVBaseUnknown_var(table) : element;
        // At scale 0.01 this is (20, -7) on the sheet.
        const KOVMathVector2D way(2000, -700);
        const KOVMathPoint2D place = GetPosition(beside) + way;
        const KOVIDrwText_var mark = AddText(view_, place, "M");
        // The true keeps the mark where it was put, so the tie starts with this distance.
        ASSERT_EQ(mark->SetAssociativePosition(element.GetObject(), 0, true, {}, {}), S_OK);
        ExpectNear(GetPosition(mark), place, name);
        for (const double scale : {0.02, 1., 0.01}) {
            KOVIDftViewPositioning_var(view_)->SetPositioning(100, 50, 0, scale);
            beside->Move(3, 4);
            sheet_->Update();
            // For annotations that keep their size the distance on the sheet stays: at scale 1 it
            // is a hundredth of the old one in the view, (20, -7), and at 0.02 it is half, (1000,
            // -350). For the scaled text the exponent is 0, so the distance stays in the view and
            // grows on the sheet.
            const KOVMathVector2D expected = way * std::pow(0.01 / scale, 1 - power);
            ExpectNear(GetPosition(mark), GetPosition(beside) + expected, name + std::to_string(scale), 1e-4);
        }
    }
}

/// Older drawings measured from a point that the cell has for itself, and which doesn't move with the table.
TEST_F(Ties, OfOlderDrawingsToCellsStayWhereTheyAre)
{
    KOVIDrwTable_var table;
    KOVBaseUnknown_var cell;
    ASSERT_EQ(KOVIAnnBaseFactory_var(view_)->CreateTable({70, 90}, 1, 2, {"a", "b"}, table), S_OK);
    KOVIDrwAnnotation_var(table)->SetOrientation(30);
    ASSERT_EQ(table->GetCell(1, 2, cell), S_OK);
    const KOVIDrwText_var turned = AddText(view_, {1, 2}, "T");
    ASSERT_EQ(turned->SetAssociativeOrientation(cell.GetObject(), {}), S_OK);
    ASSERT_EQ(Tie(leader_, cell), S_OK);
    ASSERT_EQ(Tie(note_, cell), S_OK);
    KOVIDrwAssociativePosition_var position;
    note_->GetAssociativePosition(position);
    const KOVMathPoint2D own = GetPosition(cell);
    // Both ties are rewritten by hand as a 0 and the way from the cell's own point to (80, 85).
    // Added to that point again, it must give just (80, 85), for the leader as for the note.
    for (const KOVISpecAttrAccess_var tie : {position, leader_->GetAssociativePosition()})
        tie->SetDoubleList(KOVKeySetDraftCatalog::DrwAssociativePositionTie, {0, 80 - own.GetX(), 85 - own.GetY()});
    sheet_->Update();
    ExpectNear(leader_->GetPoint(1), {80, 85});
    ExpectNear(GetPosition(note_), {80, 85});
    // The table is turned by 30, but the text that takes its direction from the cell stays at 0.
    EXPECT_EQ(turned->GetOrientation(), 0);
}

/// As labels of one definition do, each in its own scale. Heads outside stay at the edge of a text that keeps its size.
TEST_F(Ties, BetweenAnnotationsOfASymbolGrowAndTurnWithIt)
{
    const KOVIDrwText_var first = AddText(GetContent(outer_), {1, 2}, "first"),
                          second = AddText(GetContent(outer_), {41, 12}, "second");
    ASSERT_EQ(Tie(second, first), S_OK);
    const auto getEdge = [&] {
        KOVMathPoint2D corner, right, up, opposite;
        first->GetTextBox(corner, right, up, opposite);
        return KOVIDibPosition2D_var(outer_)->GetTransformation() * right.GetMiddle(opposite);
    };
    // This leader belongs to a note in the view, so its head has to follow the text's box through
    // the symbol's transformation.
    const KOVIDrwLeader_var outside = AddLeaderTo(note_, getEdge());
    ASSERT_EQ(Tie(outside, first), S_OK);
    const Change changes[] = {
        {"scaled", [this] { KOVIAnnSymbolModel_var(outer_)->SetScale(3, 3); }},
        {"turned", [this] { outer_->Rotate(30); }},
        {"mirrored", [this] { KOVIDrwTextProperties_var(outer_)->SetMirroring(KOVMirroringVertical); }},
        {"with the view", [this] { KOVIDrwTextProperties_var(outer_)->SetScaleMode(KOVScaleApplied); }},
        {"in a larger view", [this] { KOVIDftViewPositioning_var(view_)->SetPositioning(100, 50, 0.5, 4); }},
    };
    for (const auto& [name, change] : changes) {
        change();
        sheet_->Update();
        // The text moves after each change, so the tie is worked out anew under the changed scale,
        // turn or mirroring, and not just kept from before.
        first->Move(0, 1);
        sheet_->Update();
        // The distance at the time of the tie, from (1, 2) to (41, 12). It is compared within the
        // symbol, where the scale and angle of the symbol don't enter.
        ExpectNear(GetPosition(second), GetPosition(first) + KOVMathVector2D(40, 10), name, 1e-4);
        ExpectNear(outside->GetPoint(1), getEdge(), std::string(name) + ", outside", 1e-3);
    }
}

TEST_F(Ties, TurnNotesInSymbolsWithALineOutside)
{
    const KOVISpecAttrAccess_var edge = geometry_.AddLine({50, 0}, {60, 10});
    const KOVIDrwText_var inside = AddText(GetContent(outer_), {1, 2}, "in"), other = AddText(view_, {60, 0}, "out");
    const KOVBaseUnknown_var circle = geometry_.AddCircle({70, 60}, 5);
    EXPECT_EQ(inside->SetAssociativeOrientation(circle.GetObject(), {}), E_FAIL)
        << "its direction is another elsewhere";
    outer_->SetOrientation(20);
    other->SetOrientation(30);
    // The direction comes first from a line at 45 degrees, then from a text that is turned by 30.
    for (const KOVBaseUnknown_var& element : {KOVBaseUnknown_var(edge), KOVBaseUnknown_var(other)}) {
        ASSERT_EQ(inside->SetAssociativeOrientation(element.GetObject(), {}), S_OK);
        const double first = element == edge ? 45 : 30;
        for (int i = 0; i < 3; ++i) {
            sheet_->Update();
            // The angle of a text counts within its symbol, which is turned by 20 itself: 45 - 20
            // = 25 by the line and 30 - 20 = 10 by the other text. Marked as outdated and updated
            // again, it mustn't creep on.
            EXPECT_NEAR(inside->GetOrientation(), first - 20, 1e-6) << "by the line, and it rests";
            KOVISpecObject_var(inside)->SetUpToDate(false);
        }
        // The symbol's new place has no say in the angle. Line and text are set to 0 then, so 0 -
        // 20 = -20 is left for the text inside.
        outer_->SetPosition(30, 25);
        if (element == edge) edge->SetDoubleList(KOVKeySetGeometryCatalog::DifLinePoints, {50, 0, 60, 0});
        if (element == other) other->SetOrientation(0);
        sheet_->Update();
        EXPECT_NEAR(inside->GetOrientation(), -20, 1e-6);
    }
}

// --- ways into another document

class TiesToStay : public Ties {
protected:
    /// What goes along to another document looks there as it did.
    KOVISpecObject_var Carry(const KOVISpecObject_var& annotation) const
    {
        // The annotation itself leaves its old view with this, and the caller gets the same object
        // back. Copy gives back the new one and leaves the original where it is.
        EXPECT_EQ(KOVIAnnSet_var(there_)->AddAnnotation(annotation.GetObject()), S_OK);
        there_->Update();
        return annotation;
    }
    KOVISpecObject_var Copy(const KOVISpecObject_var& annotation) const
    {
        return Carry(annotation->InstanciateForCopy(other_->GetContainer(), ""));
    }

    const KOVDrawingDocument_var other_{new KOVDrawingDocument};
    const KOVISpecObject_var there_ = other_->CreateView(other_->CreateSheet("Other", 420, 297), "There", 90, 70, 2);
};

TEST_F(TiesToStay, EndWhereTheyAre)
{
    const KOVIDrwText_var across = AddText(view_, {20, -30}, "across");
    across->SetOrientation(25);
    const KOVISpecObject_var edge = geometry_.AddLine({-20, -40}, {40, -35}), arc = geometry_.AddCircle({0, -50}, 15);
    // Three kinds of element, tied by position or by direction, and notes that are copied or
    // carried: twelve cases, each with a note of its own, as carrying takes it away.
    for (const KOVBaseUnknown_var& element :
         {KOVBaseUnknown_var(across), KOVBaseUnknown_var(edge), KOVBaseUnknown_var(arc)})
        for (const bool isTurned : {false, true})
            for (const bool isCopied : {false, true}) {
                const KOVIDrwText_var note = AddText(view_, {-30, 30}, "Note");
                const KOVIDrwLeader_var leader = AddLeaderTo(note, {5, -20});
                ASSERT_EQ(isTurned ? leader->SetAssociativeOrientation(element.GetObject(), {}) : Tie(leader, element),
                          S_OK);
                // The tie may move the head, so it is remembered after the update.
                sheet_->Update();
                const KOVMathPoint2D head = leader->GetPoint(1);
                const KOVIDrwEltWithLeader_var gone = isCopied ? Copy(note) : Carry(note);
                const KOVIDrwLeader_var leaderThere = gone->GetLeader(1);
                const std::string name =
                    std::string(element->IsA()) + (isTurned ? " turned" : "") + (isCopied ? " copied" : "");
                ExpectNear(leaderThere->GetPoint(1), head, name);
                // The leader still has a tie of the same kind in the other document, though the
                // element stayed behind.
                EXPECT_EQ(bool(leaderThere->GetAssociativePosition()), !isTurned) << name;
                EXPECT_EQ(bool(leaderThere->GetAssociativeOrientation()), isTurned) << name;
                // This forces the note to be built again from what came along. A head that needed
                // the element would go astray now.
                KOVISpecObject_var(gone)->SetUpToDate(false);
                there_->Update();
                ExpectNear(leaderThere->GetPoint(1), head, name + " and built again");
            }
}

TEST_F(Ties, OfALeaderToAnAttachedElementEndWithThat)
{
    for (const bool isCarried : {false, true}) {
        const KOVISpecObject_var edge = geometry_.AddLine({0, 0}, {40, 5});
        const KOVIDrwText_var note = AddText(view_, {-30, 30}, "Note");
        const KOVIDrwLeader_var leader = AddLeaderTo(note, {5, -20});
        leader->SetAttachElement(edge);
        if (isCarried) KOVIAnnSet_var(outer_)->AddAnnotation(note.GetObject());
        // The leader goes with the element that it is attached to, and its handle turns null. This
        // holds as well when the note has been carried into a symbol of the same view.
        view_->RemoveComponent(edge);
        EXPECT_TRUE(leader.IsNull()) << isCarried;
    }
}

TEST_F(TiesToStay, AreLeftByLeadersWhoseAttachedElementStays)
{
    const KOVISpecObject_var edge = geometry_.AddLine({0, 0}, {40, 5});
    const KOVIDrwLeader_var leader = AddLeaderTo(note_, {5, -20});
    leader->SetAttachElement(edge);
    Carry(note_);
    // Once its note is in another document, the leader no longer depends on the edge, so removing
    // that must not take it along.
    view_->RemoveComponent(edge);
    EXPECT_FALSE(leader.IsNull()) << "it is attached to its note alone";
}

// --- ways to another sheet

class TiesBetweenSheets : public Ties {
protected:
    /// A copy within the drawing, or the annotation itself.
    KOVISpecObject_var Bring(const KOVISpecObject_var& annotation, bool isCopied) const
    {
        // Both ways stay within one drawing. A copy leaves the original in its view, while the
        // annotation itself changes over to the other sheet.
        const KOVISpecObject_var brought = isCopied ? annotation->InstanciateForCopy(container_, "") : annotation;
        EXPECT_EQ(KOVIAnnSet_var(there_)->AddAnnotation(brought.GetObject()), S_OK);
        return brought;
    }
    void MoveEdge(const KOVMathVector2D& way) const
    {
        KOVDrawingGeometry::Move(edge_, way);
        // Both sheets are updated, since either may have what follows the edge. With a way of (0,
        // 0) this serves as a plain update.
        for (const KOVISpecObject_var& sheet : {sheet_, second_}) sheet->Update();
    }

    const KOVISpecObject_var second_ = drawing_->CreateSheet("Second", 420, 297),
                             there_ = drawing_->CreateView(second_, "There", 250, 150, 1),
                             edge_ = geometry_.AddLine({-20, -40}, {40, -35});
};

TEST_F(TiesBetweenSheets, End)
{
    // A tie to something on another sheet isn't made at all; the rest of the test is about ties
    // that were made before the sheets differed.
    EXPECT_EQ(Tie(note_, KOVDrawingGeometry(there_).AddPoint({1, 2})), E_FAIL);
    KOVIDrwLeader_var turned = AddLeaderTo(note_, {5, -20});
    KOVIDftArrow_var arrow;
    ASSERT_EQ(KOVIAnnBaseFactory_var(view_)->CreateDftArrow({0, -39}, {10, -38}, arrow, KOVSymbolFilledArrow,
                                                            KOVSymbolNone, edge_.GetObject(), edge_.GetObject()),
              S_OK);
    const KOVIDrwText_var mark = AddText(view_, {1, 2}, "M");
    ASSERT_EQ(Tie(leader_, edge_), S_OK);
    ASSERT_EQ(turned->SetAssociativeOrientation(edge_.GetObject(), {}), S_OK);
    ASSERT_EQ(Tie(mark, edge_), S_OK);
    ASSERT_EQ(mark->SetAssociativeOrientation(edge_.GetObject(), {}), S_OK);
    sheet_->Update();
    // Gathers the points that a tie could move: both ends of an arrow, or else the position of an
    // annotation, and the heads of its first two leaders if it has any.
    const auto look = [](const KOVISpecObject_var& annotation) {
        std::vector<KOVMathPoint2D> points;
        if (const KOVIDrwLeader_var itself = annotation) // an arrow
            points = {itself->GetPoint(1), itself->GetPoint(2)};
        else
            points = {GetPosition(annotation)};
        if (const KOVIDrwEltWithLeader_var owner = annotation)
            for (int i = 1; i <= 2; ++i)
                if (const KOVIDrwLeader_var leader = owner->GetLeader(i)) points.push_back(leader->GetPoint(1));
        return points;
    };
    const auto expectSame = [&](const KOVISpecObject_var& annotation, const std::vector<KOVMathPoint2D>& before,
                                const std::string& name) {
        const std::vector<KOVMathPoint2D> now = look(annotation);
        // A failed assertion leaves this lambda alone, and the test goes on with the next
        // annotation. It also keeps the loop below within the older list.
        ASSERT_EQ(now.size(), before.size()) << name;
        for (std::size_t i = 0; i < now.size(); ++i) ExpectNear(now[i], before[i], name + std::to_string(i), 1e-4);
    };
    // Copies come first, as the originals must still be on their sheet for the second round.
    for (const bool isCopied : {true, false})
        for (const KOVISpecObject_var& each :
             {KOVISpecObject_var(note_), KOVISpecObject_var(mark), KOVISpecObject_var(arrow)}) {
            const std::string name = std::string(each->IsA()) + (isCopied ? " copied " : " moved ");
            // Taken anew in each pass, because the edge was moved in the one before.
            const std::vector<KOVMathPoint2D> before = look(each);
            const KOVISpecObject_var brought = Bring(each, isCopied);
            MoveEdge({0, 0});
            expectSame(brought, before, name);
            MoveEdge({3, 4});
            expectSame(brought, before, name + "and its line moved ");
            // After a copy, the original has moved with its line and differs from before. When it
            // was moved itself, it is the one that was brought, and has to be the same.
            EXPECT_EQ(look(each) == before, !isCopied) << name << "the original still follows it";
        }
}

/// Whichever side moves, by itself or with its view. What moves piece by piece is together again at the next update.
TEST_F(TiesBetweenSheets, StayWhereBothSidesCameAlong)
{
    const KOVISpecObject_var other = drawing_->CreateView(sheet_, "Other", 200, 80, 1);
    const KOVISpecObject_var far = KOVDrawingGeometry(other).AddPoint({4, 5});
    const auto move = [this](const KOVISpecObject_var& view, const KOVISpecObject_var& sheet) {
        // The sheet that has the view at the moment is its father, so this works in both
        // directions.
        EXPECT_EQ(view->GetFather()->MoveToList(view, sheet, KOVKeySetDraftCatalog::SheetViews), S_OK);
    };
    const struct {
        const char* name;
        std::function<void()> change;
        bool stays;
    } cases[] = {
        {"nothing", [] {}, true},
        {"own view", [&] { move(view_, second_); }, false},
        {"both views", [&] { move(other, second_), move(view_, second_); }, true},
        {"the other's view", [&] { move(other, second_); }, false},
        {"element", [&] { other->MoveToList(far, there_, KOVKeySetDraftCatalog::ViewElements); }, false},
        {"note and element",
         [&] {
             // This case has to be the last: the loop puts the views and the point back, but not
             // the note.
             Bring(note_, false);
             other->MoveToList(far, there_, KOVKeySetDraftCatalog::ViewElements);
         },
         true},
    };
    for (const auto& [name, change, stays] : cases) {
        // The case before may have moved a view or the point and ended the tie, so everything is
        // put back and tied again.
        for (const KOVISpecObject_var& view : {view_, other}) move(view, sheet_);
        if (!(far->GetFather() == other)) there_->MoveToList(far, other, KOVKeySetDraftCatalog::ViewElements);
        ASSERT_EQ(Tie(leader_, far), S_OK) << name;
        MoveEdge({0, 0});
        KOVMathPoint2D head = leader_->GetPoint(1);
        change();
        MoveEdge({0, 0});
        // Where the tie ended, the head must rest at its old place in the view. Where it stays, a
        // rebuilt position may differ, so the head isn't compared.
        if (!stays) ExpectNear(leader_->GetPoint(1), head, name);
        EXPECT_EQ(bool(leader_->GetAssociativePosition()), stays) << name;
        head = leader_->GetPoint(1);
        // The point goes a way of 5 in its view. A head that still follows moves by more than 1,
        // and one that was let go doesn't.
        KOVDrawingGeometry::Move(far, {3, 4});
        MoveEdge({0, 0});
        EXPECT_EQ(head.DistanceTo(leader_->GetPoint(1)) > 1, stays) << name;
    }
}

TEST_F(TiesBetweenSheets, LetAnnotationsMoveAtOnce)
{
    for (const bool isCopied : {true, false}) {
        ASSERT_EQ(leader_->SetAssociativeOrientation(edge_.GetObject(), {}), S_OK);
        sheet_->Update();
        const KOVIDrwAnnotation_var brought = Bring(note_, isCopied);
        const KOVMathPoint2D place = GetPosition(brought);
        // No update comes between bringing and moving. A tie to the edge that stayed behind
        // mustn't hold the note back until then.
        brought->Move(10, 5);
        ExpectNear(GetPosition(brought), place + KOVMathVector2D(10, 5), isCopied ? "copied" : "moved");
    }
}

TEST_F(TiesBetweenSheets, StayInSpace)
{
    const char* const capture = "DifCaptureApplicativeView";
    // The two captures are on different sheets, which would forbid a tie between ordinary views.
    // Their points are compared in space, and as both planes are alike, the note gets just the
    // coordinates of the point.
    const KOVISpecObject_var notes = drawing_->CreateView(sheet_, "", 0, 0, 1, capture),
                             model = drawing_->CreateView(second_, "", 0, 0, 1, capture);
    const KOVIDrwText_var note = AddText(notes, {1, 2}, "Hole");
    EXPECT_EQ(Tie(note, KOVDrawingGeometry(model).AddPoint({40, 50})), S_OK);
    sheet_->Update();
    ExpectNear(GetPosition(note), {40, 50});
}

// --- what is refused

TEST_F(Ties, ThatAreRefusedChangeNothing)
{
    const KOVISpecObject_var edge = geometry_.AddLine({0, 0}, {40, 0});
    // The same interface is asked of a note and of a leader, and both must refuse in the same way.
    const KOVIAnnAssociativityManager_var manager = note_, heads = leader_;
    ASSERT_EQ(Tie(note_, edge), S_OK);
    ASSERT_EQ(Tie(leader_, edge), S_OK);
    sheet_->Update();
    // Listening begins after the ties and the update, so what is in the log at the end comes from
    // the refused calls.
    Listen(note_);
    const KOVMathPoint2D place = GetPosition(note_), head = leader_->GetPoint(1);
    const double infinite = HUGE_VAL;
    KOVIDrwAssociativePosition_var position;
    KOVIDrwAssociativeOrientation_var orientation;
    for (const KOVIAnnAssociativityManager_var& each : {manager, heads}) {
        // Points in the plane and in space have overloads of their own, and an infinite value must
        // be turned down as well as one that isn't a number. The results stay null.
        EXPECT_EQ(
            each->CreateAssociativePosition(KOVMathPoint2D(infinite, 1), edge.GetObject(), false, {}, {}, position),
            E_INVALIDARG);
        EXPECT_EQ(each->CreateAssociativePosition(KOVMathPoint(1, std::nan(""), 1), edge.GetObject(), false, {}, {},
                                                  position),
                  E_INVALIDARG);
        EXPECT_EQ(each->CreateAssociativeOrientation(KOVMathPoint2D(1, infinite), edge.GetObject(), {}, orientation),
                  E_INVALIDARG);
        EXPECT_FALSE(position || orientation);
    }
    EXPECT_EQ(Tie(note_, view_), E_FAIL) << "it has no shape";
    ExpectNear(GetPosition(note_), place);
    ExpectNear(leader_->GetPoint(1), head);
    EXPECT_EQ(TakeLog(), "");
    // Another update, since something that a refused call left behind might not show until the
    // next one.
    sheet_->Update();
    ExpectNear(GetPosition(note_), place);
    ExpectNear(leader_->GetPoint(1), head);
}

// --- several changes before an update

TEST_F(Ties, DoNotRunInACircleThroughADetail)
{
    const KOVISpecObject_var detail = drawing_->CreateView(sheet_, "Detail", 300, 50, 1, "DrwDetail");
    const KOVIDrwText_var inDetail = AddText(detail, {1, 2}, "in the detail");
    ASSERT_TRUE(KOVDrawingDitto::Create(GetContent(outer_), detail, {}));
    // The outer symbol shows the detail, and the text in there follows the note. If the note
    // followed the symbol, or the part in it, it would wait for itself.
    ASSERT_EQ(Tie(inDetail, note_), S_OK);
    EXPECT_EQ(Tie(note_, outer_), S_FALSE) << "which shows what follows the note";
    EXPECT_EQ(Tie(note_, part_), S_FALSE);
}

TEST_F(Ties, RestInTheSymbolThatTheyLedTo)
{
    const auto bring = [this](const KOVIAnnSet_var& place) { place->AddAnnotation(note_.GetObject()); };
    // The note wanders through two views and ends up in the part, where the hole is that its
    // leader was tied to in the first of them.
    bring(drawing_->CreateView(sheet_, "First", 200, 50));
    ASSERT_EQ(Tie(leader_, hole_), S_OK);
    sheet_->Update();
    bring(drawing_->CreateView(sheet_, "Second", 300, 50));
    bring(part_);
    sheet_->Update();
    // A tie that went round in a circle could leave the sheet outdated after its update.
    EXPECT_TRUE(sheet_->IsUpToDate());
    // Note and hole share the same contents now, so the head has the hole's own coordinates.
    ExpectNear(leader_->GetPoint(1), {3, 4});
}

/// To which others are tied.
TEST_F(Ties, DoNotRunInACircleThroughATextThatShowsADetail)
{
    const KOVISpecObject_var detail = drawing_->CreateView(sheet_, "Detail", 300, 50, 1, "DrwDetail");
    const KOVIDrwText_var shows = AddText(view_, {70, 30}, ""), first = AddText(view_, {60, 0}, "first"),
                          last = AddText(view_, {50, 0}, "last"), other = AddText(detail, {5, 6}, "other");
    ASSERT_EQ(KOVIAnnFrameContentManager_var(shows)->SetFrameContent(detail, KOVFrameContentLink), S_OK);
    EXPECT_EQ(Tie(other, shows), S_FALSE);
    ASSERT_EQ(Tie(last, first), S_OK);
    ASSERT_EQ(Tie(other, last), S_OK) << "nothing follows the text yet";
    // The chain would be closed here: this text follows the one that shows the detail, in which
    // the other text follows the last, and that follows this one again.
    EXPECT_EQ(Tie(first, shows), S_FALSE);
    other->RemoveAssociativePosition();
    ASSERT_EQ(Tie(first, shows), S_OK);
    // The same circle, closed from the other side: what was allowed before the first text followed
    // the one with the detail is refused now.
    EXPECT_EQ(Tie(other, last), S_FALSE);
    first->RemoveAssociativePosition();
    const KOVISpecAttrAccess_var connector = Make(ConnectorType);
    // The first text follows the connector, and this leads on to the text with the detail. The
    // circle can be seen only by asking the connector for its element.
    connector->SetSpecObject(connector->GetAttrKey("Target"), shows);
    ASSERT_EQ(Tie(first, connector), S_OK);
    EXPECT_EQ(Tie(other, last), S_FALSE) << "through a connector of an application";
}

TEST_F(Ties, ThatWereChangedHoldNothingUp)
{
    const KOVIDrwText_var other = AddText(view_, {60, -20}, "See there");
    // The point lies exactly where the note stands, so the tie doesn't move it.
    const KOVISpecObject_var mark = geometry_.AddPoint({-30, 10}), edge = geometry_.AddLine({0, 0}, {40, 0});
    ASSERT_EQ(Tie(note_, mark), S_OK);
    ASSERT_EQ(Tie(leader_, other), S_OK);
    sheet_->Update();
    KOVIDftText_var(note_)->SetString("Holes"); // first in the next update
    other->SetPosition(70, -10);
    // The leader now leads to the edge instead of the other text. Without this, the next tie would
    // close a circle from the note through its leader.
    EXPECT_EQ(leader_->GetAssociativePosition()->SetConnectionData(edge, nullptr), S_OK);
    ASSERT_EQ(Tie(other, note_), S_OK) << "which its leader doesn't follow any more";
    KOVDrawingGeometry::Move(mark, {5, 8});
    sheet_->Update();
    // The point went by (5, 8), and the note with it from (-30, 10). The other text keeps its
    // distance of (100, -20) to the note, which takes it from (70, -10) to (75, -2) in the same
    // update.
    ExpectNear(GetPosition(note_), {-25, 18});
    ExpectNear(GetPosition(other), {75, -2});
}

TEST_F(Ties, OfASymbolThatWasMovedStillFollowALeader)
{
    sheet_->Update();
    ASSERT_EQ(Tie(outer_, leader_), S_OK);
    // Moved by hand, the symbol gets a new place along the leader or beside it, but must not lose
    // its tie.
    outer_->Move(3, 4);
    sheet_->Update();
    KOVIDftText_var(note_)->SetString("A much longer one, whose leader begins elsewhere");
    sheet_->Update();
    const KOVMathPoint2D start = leader_->GetPoint(0), head = leader_->GetPoint(1);
    // With a direction of length 1, the cross product is the distance from the line through the
    // leader. It has to be 0 although the longer text moved the leader's beginning.
    EXPECT_NEAR((head - start).Normalize().Cross(GetPosition(outer_) - start), 0, 1e-4) << "in line with it";
}

} // namespace

// The interface serves as its own implementation here, with nothing overridden. Code of this test
// comes in with the second binding, through which the target is found.
KOV_BOA(KOVIAnnApplicativeConnectorBase, KOVIAnnApplicativeConnectorBase, ConnectorType)
KOV_BOA(KOVIDrwDrwConnector, TestConnector, ConnectorType)
