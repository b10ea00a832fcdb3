// Leaders in space: their points, their start at the annotation, and what they follow.
#include "ExpectNear.h"
#include "KOVAnn3DLeaderRep.h"
#include "KOVAnn3DLeaderToolbox.h"
#include "KOVCheck.h"
#include "KOVDrwLeaderAndArrowVisuData.h"
#include "KOVDrwLeaderRep.h"
#include "KOVDrwStandard.h"
#include "KOVIAnn3DLeader.h"
#include "KOVIAnnEltWith3DLeader.h"
#include "KOVIAnnIsolate.h"
#include "KOVIDftAnnDataFromStd.h"
#include "KOVIDftStandardManager.h"
#include "KOVIDibSupportPlane.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwSubscriber.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysAnn3DLeader.h"
#include "KOVSymbolType.h"
#include "KOVVisPropertiesValues.h"
#include "NoteWithLeaders.h"
#include "StubKOVIDftDatumTarget.h"
#include "StubKOVIDrwEltWithLeader.h"

// Both start from the test note of the other file and differ from it by the interface bound to
// them in the last lines: the sign replaces the leader interface, the target adds one of its own.
KOV_TEST_TYPE(PlainSign, "NoteType@NoteWithLeaders.cpp")
KOV_TEST_TYPE(MovableTarget, "NoteType@NoteWithLeaders.cpp")

namespace {

namespace Keys = KOVKeySetAnnCatalog;
using SpacePoints = KOVListValKOVMathPoint;

class DatumTarget : public StubKOVIDftDatumTarget<> {
public:
    using StubKOVIDftDatumTarget::StubKOVIDftDatumTarget;
    bool IsMovable() override { return true; }
};

/// Leaders have no shoulder there, and can't start in the middle.
class Sign : public StubKOVIDrwEltWithLeader<> {
public:
    using StubKOVIDrwEltWithLeader::StubKOVIDrwEltWithLeader;
    void GetLeaderAnchorPoints(KOVListValKOVMathPoint2D& points, KOVRawCollint& available) override
    {
        // Anchor points are counted from 1, and GetLeaderAnchorPoint has to give the same places:
        // 1, 2 and 3 become x = 0, 5 and 10. The 0 in the second list bars the middle one.
        points = {{0, 0}, {5, 0}, {10, 0}};
        available = {1, 0, 1};
    }
    KOVMathPoint2D GetLeaderAnchorPoint(int number) override { return {5. * (number - 1), 0}; }
};

/// A note that stands 50 high, along y: its anchor points are (80, 100, 50) and (80, 110, 50). What it speaks of lies
/// 20 high, along x.
class SpatialLeader : public NoteWithLeaders {
protected:
    // In the view of the notes a point (u, v) lies at (100 - v, u, 50) in space, so (100, 20)
    // becomes (80, 100, 50) and the second anchor point, at (110, 20), becomes (80, 110, 50).
    SpatialLeader() { KOVIDrwAnnotation_var(spatialNote_)->SetPosition(100, 20); }

    KOVISpecObject_var AddView(const KOVMathPlane& plane, double scale = 1) const
    {
        const KOVISpecObject_var view = drawing_->CreateView(sheet_, "", 0, 0, scale, "DifCaptureApplicativeView");
        EXPECT_EQ(KOVIDibSupportPlane_var(view)->SetPlane(plane), S_OK);
        return view;
    }
    /// A text 5 high that hides what lies behind it.
    KOVISpecObject_var AddText(const KOVISpecObject_var& view) const
    {
        const KOVISpecObject_var text = Add("DrwText", view);
        EXPECT_EQ(KOVIDrwText_var(text)->SetStringAt("Weld", 0, 0), S_OK);
        EXPECT_EQ(KOVIDrwTextProperties_var(text)->SetFontSize(5), S_OK);
        EXPECT_EQ(KOVIDrwTextProperties_var(text)->SetBlankingMode(KOVBlankingDefault), S_OK);
        return text;
    }
    // This hides the flat AddLeader of the base class, so leaders in these tests get heads in
    // space. The static form below serves other notes and symbols.
    KOVIAnn3DLeader_var AddLeader(int anchor, const KOVMathPoint& head) const
    {
        return AddLeader(spatialNote_, anchor, head, KOVSymbolFilledArrow);
    }
    static KOVIAnn3DLeader_var AddLeader(const KOVISpecObject_var& note, int anchor, const KOVMathPoint& head,
                                         KOVSymbolType symbol)
    {
        KOVIAnn3DLeader_var leader;
        EXPECT_EQ(KOVIAnnEltWith3DLeader_var(note)->Add3DLeader(anchor, head, leader, symbol), S_OK);
        return leader;
    }
    KOVListValKOVRep_var Draw() const { return Draw(spatialNote_); }
    static KOVListValKOVRep_var Draw(const KOVISpecObject_var& note)
    {
        KOVListValKOVRep_var reps;
        EXPECT_EQ(KOVAnn3DLeaderToolbox::BuildAnn3DLeaderRep(note, reps), S_OK);
        return reps;
    }

    // Members are built in the order of their declaration: the note needs its view, and the
    // geometry helper needs the model's view. That view keeps x and y and lies at z = 20.
    const KOVISpecObject_var model_ = AddView({{0, 0, 20}, {1, 0, 0}, {0, 1, 0}}),
                             notes_ = AddView({{100, 0, 50}, {0, 1, 0}, {-1, 0, 0}}),
                             spatialNote_ = Add(GetNoteType(), notes_);
    const KOVDrawingGeometry modelGeometry_{model_};
};

TEST_F(SpatialLeader, HasPointsInOrder)
{
    const KOVIAnn3DLeader_var leader = AddLeader(2, {1, 2, 3});
    // Point 1 is the head, and higher numbers lead back to the annotation. AddPoint puts the new
    // point behind the number given: (7, 8, 9) goes after the head, (4, 5, 6) between the two, and
    // number 0 makes (0, 1, 2) the new head. Numbers outside the list change nothing.
    leader->AddPoint(1, 7, 8, 9);
    leader->AddPoint(1, 4, 5, 6);
    leader->AddPoint(0, 0, 1, 2);
    for (int outside : {-1, 9}) leader->AddPoint(outside, 9, 9, 9);
    EXPECT_EQ(leader->GetPoints(), (SpacePoints{{0, 1, 2}, {1, 2, 3}, {4, 5, 6}, {7, 8, 9}}));
    // Of four points the third gets a new z, and 5 is too high. Once the first is removed three
    // remain, so 0 and 4 miss.
    leader->SetPoint(3, 4, 5, 7);
    leader->SetPoint(5, 9, 9, 9);
    leader->RemovePoint(1);
    for (int outside : {0, 4}) leader->RemovePoint(outside);
    EXPECT_EQ(leader->GetPoints(), (SpacePoints{{1, 2, 3}, {4, 5, 7}, {7, 8, 9}}));
    // 0 is left out here because it stands for the start at the annotation.
    for (int outside : {-1, 4}) EXPECT_EQ(leader->GetPoint(outside), KOVMathPoint()) << outside;

    // A damaged document lacks a coordinate.
    KOVISpecAttrAccess_var(leader)->SetDoubleList(Keys::Ann3DLeaderZList, {3});
    const KOVCheckLog log;
    // The x and y lists still hold three values, so the count stays 3, with one failed check. The
    // log is compared straight after this call, before others can add to it.
    EXPECT_EQ(leader->GetNbPoints(), 3);
    EXPECT_EQ(log.GetFailures().size(), 1u);
    EXPECT_EQ(leader->GetPoint(2), KOVMathPoint(4, 5, 0));
    leader->AddPoint(1, 9, 9, 9);
    EXPECT_EQ(leader->GetNbPoints(), 3) << "nobody knows where it belongs";
    // -1 removes every point, even while the lists differ in length.
    leader->RemovePoint(-1);
    EXPECT_EQ(leader->GetNbPoints(), 0);
}

TEST_F(SpatialLeader, KeepsItsSymbolAndModes)
{
    const KOVIAnn3DLeader_var leader = AddLeader(2, {1, 2, 3});
    EXPECT_EQ(leader->GetSymbolType(), KOVSymbolFilledArrow);
    EXPECT_EQ(leader->SetTailSymbol(10), S_OK);
    const KOVCheckLog log;
    for (int unknown : {-1, 11}) EXPECT_EQ(leader->SetTailSymbol(unknown), E_INVALIDARG);
    int symbol = 0;
    leader->GetTailSymbol(symbol);
    EXPECT_EQ(symbol, 10);
    // Starts as true to show that a failing GetMoveMode writes false. The call fails until a mode
    // has been set.
    bool mode = true;
    EXPECT_EQ(leader->GetMoveMode(mode), E_FAIL);
    EXPECT_FALSE(mode);
    EXPECT_EQ(leader->SetMoveMode(true), S_OK);
    EXPECT_EQ(leader->GetMoveMode(mode), S_OK);
    EXPECT_TRUE(mode);
}

TEST_F(SpatialLeader, StartsAtTheNearestAnchorPointOrTheOneChosen)
{
    // The start lies at the end of the shoulder, 3 outside the anchor point: y = 100 - 3 = 97 for
    // the first, 110 + 3 = 113 for the second. An anchor of 0 or below leaves the choice open; it
    // then falls on the nearest one and is not stored.
    const struct {
        int anchor;
        KOVMathPoint head;
        int used;
        KOVMathPoint start;
    } cases[] = {{1, {80, 300, 50}, 1, {80, 97, 50}},
                 {0, {80, 300, 50}, 2, {80, 113, 50}},
                 {0, {7, 105, 9}, 1, {80, 97, 50}}, // equally near to both: the left one
                 {-4, {80, 300, 50}, 2, {80, 113, 50}}};
    for (const auto& each : cases) {
        const KOVIAnn3DLeader_var leader = AddLeader(each.anchor, each.head);
        int number = 9;
        bool stored = false;
        leader->GetAnchorPoint(number, stored);
        EXPECT_EQ(number, each.used);
        EXPECT_EQ(stored, each.anchor > 0);
        ExpectNear(leader->GetPoint(0), each.start);
    }
    const KOVIAnn3DLeader_var empty = AddLeader(0, {});
    empty->RemovePoint(1);
    int number = 9;
    bool stored = true;
    empty->GetAnchorPoint(number, stored);
    EXPECT_EQ(number, 0) << "it is near to nothing";
    EXPECT_EQ(Draw().Size(), 5) << "drawn without end";
}

TEST_F(SpatialLeader, SlidesItsStartAlongItsShoulder)
{
    const KOVIAnn3DLeader_var leader = AddLeader(2, {1, 2, 3});
    // Just the part along the shoulder counts: it runs along y through (80, 110, 50), so 7 and 99
    // are dropped and y = 118 makes it 8 long. The list of points stays as it was, since the start
    // is not one of them.
    leader->SetPoint(0, 7, 118, 99);
    ExpectNear(leader->GetPoint(0), {80, 118, 50});
    EXPECT_EQ(leader->GetPoints(), (SpacePoints{{1, 2, 3}}));
    // y = 18 lies on the note's side of the anchor point, so the length stops at 0.
    leader->SetPoint(0, 7, 18, 99);
    ExpectNear(leader->GetPoint(0), {80, 110, 50}, "not into the note");

    // The shoulder turns with the note.
    KOVIDrwAnnotationComponent_var(spatialNote_)->SetOrientation(90);
    // Turned by 90 degrees, the second anchor point lies at (70, 100, 50) and the shoulder runs
    // towards smaller x. Now x alone counts, and 61 makes it 9 long.
    leader->SetPoint(0, 61, 999, 7);
    ExpectNear(leader->GetPoint(0), {61, 100, 50});
}

TEST_F(SpatialLeader, IsTiedByItsHeadAlone)
{
    const KOVISpecObject_var edge = modelGeometry_.AddLine({0, 40}, {60, 40});
    const KOVIAnn3DLeader_var leader = AddLeader(2, {30, 10, 44});
    // With no points left there is no head to tie, so both kinds of tie are refused and both
    // getters answer S_FALSE.
    leader->RemovePoint(-1);
    EXPECT_EQ(leader->SetAssociativePosition(edge.GetObject(), {}, {}), E_FAIL);
    EXPECT_EQ(leader->SetAssociativeOrientation(edge.GetObject(), {}), E_FAIL);
    KOVIDrwAssociativePosition_var position;
    KOVIDrwAssociativeOrientation_var orientation;
    EXPECT_EQ(leader->GetAssociativePosition(position), S_FALSE);
    EXPECT_EQ(leader->GetAssociativeOrientation(orientation), S_FALSE);
}

TEST_F(SpatialLeader, FollowsWhatItIsTiedTo)
{
    const KOVISpecObject_var hole = modelGeometry_.AddCircle({10, 10}, 5),
                             edge = modelGeometry_.AddLine({0, 40}, {60, 40});
    const KOVIAnn3DLeader_var leader = AddLeader(2, {30, 10, 44}), across = AddLeader(1, {7, 8, 9});
    // The two ties differ. A position holds the head to a spot on the element; an orientation sets
    // the head where the last stretch meets the element at a right angle.
    EXPECT_EQ(leader->SetAssociativePosition(hole.GetObject(), {}, {}), S_OK);
    EXPECT_EQ(across->SetAssociativeOrientation(edge.GetObject(), {}), S_OK);
    spatialNote_->Update();
    // (30, 10) is nearest to the circle at (10 + 5, 10), and z comes from the element, not from
    // the 44 given.
    ExpectNear(leader->GetPoint(1), {15, 10, 20});
    // The foot is taken on the endless line: x = 80, from the note, lies beyond the edge's end at
    // 60.
    ExpectNear(across->GetPoint(1), {80, 40, 20}, "across the edge from the note");
    across->AddPoint(1, 22, 70, 30);
    KOVDrawingGeometry::Move(hole, {1, 2});
    KOVDrawingGeometry::Move(edge, {0, 5});
    EXPECT_FALSE(spatialNote_->IsUpToDate());
    spatialNote_->Update();
    // The spot on the circle moves by (1, 2) with it. The other head now stands opposite the break
    // at (22, 70, 30), on the edge at y = 45.
    ExpectNear(leader->GetPoint(1), {16, 12, 20});
    ExpectNear(across->GetPoint(1), {22, 45, 20}, "from its break");

    KOVIDrwAssociativePosition_var position;
    KOVIDrwAssociativeOrientation_var orientation;
    const KOVISpecObject_var lost = modelGeometry_.AddLine({0, 0}, {1, 1});
    model_->RemoveComponent(lost);
    EXPECT_EQ(leader->SetAssociativePosition(lost.GetObject(), {}, {}), E_FAIL);
    EXPECT_EQ(across->SetAssociativeOrientation(lost.GetObject(), {}), E_FAIL);
    EXPECT_EQ(leader->GetAssociativePosition(position), S_OK) << "they keep what they had";
    EXPECT_EQ(across->GetAssociativeOrientation(orientation), S_OK);

    const KOVMathPlane plane = KOVIDibSupportPlane_var(model_)->GetPlane();
    const KOVMathPoint& origin = plane.GetOrigin();
    const KOVMathPlane lifted({origin.GetX(), origin.GetY(), origin.GetZ() + 5}, plane.GetFirstDirection(),
                              plane.GetSecondDirection());
    EXPECT_EQ(KOVIDibSupportPlane_var(model_)->SetPlane(lifted), S_OK);
    spatialNote_->Update();
    ExpectNear(leader->GetPoint(1), {16, 12, 25}, "the model's view was lifted");
    EXPECT_EQ(KOVIDibSupportPlane_var(model_)->SetPlane(plane), S_OK);
    // Brings the heads back to z = 20, where they have to stay once their elements are gone.
    spatialNote_->Update();

    for (const KOVISpecObject_var& gone : {hole, edge}) model_->RemoveComponent(gone);
    spatialNote_->Update();
    EXPECT_EQ(leader->GetAssociativePosition(position), S_FALSE);
    EXPECT_EQ(across->GetAssociativeOrientation(orientation), S_FALSE);
    ExpectNear(leader->GetPoint(1), {16, 12, 20});
    ExpectNear(across->GetPoint(1), {22, 45, 20});
}

TEST_F(SpatialLeader, LeavesItsTextOutwardsAndStandsUprightOnAnEdge)
{
    const KOVDrawingGeometry geometry(notes_);
    for (const double angle : {0., 40., 110., 180., 200., 310.}) {
        SCOPED_TRACE(angle);
        const KOVISpecObject_var text = AddText(notes_);
        KOVIDrwTextProperties_var(text)->SetMirroring(KOVMirroringAutoFlip);
        KOVIDrwText_var(text)->SetOrientation(angle);
        const KOVMathVector along(1, 1, 0); // in the plane of the notes
        // In space this runs from (80, -60, 50) to (150, 10, 50), along (1, 1, 0).
        const KOVISpecObject_var edge = geometry.AddLine({-60, 20}, {10, -50});
        const KOVIAnn3DLeader_var leader = AddLeader(text, 0, {130, 45, 50}, KOVSymbolNone);
        EXPECT_EQ(leader->SetAssociativeOrientation(edge.GetObject(), {}), S_OK);
        // The update puts the head where the leader meets the edge at a right angle; the product
        // below is the cosine of that angle.
        text->Update();
        const KOVMathPoint start = leader->GetPoint(0);
        EXPECT_NEAR((start - leader->GetPoint(1)).Normalize() * along.Normalize(), 0, 1e-5);

        int number = 0;
        bool isStored = false;
        leader->GetAnchorPoint(number, isStored);
        const KOVIDrwEltWithLeader_var element = text;
        auto toSpace = [&](int anchor) {
            const KOVMathPoint2D point = element->GetLeaderAnchorPoint(anchor);
            return KOVMathPoint(100 - point.GetY(), point.GetX(), 50);
        };
        // Outwards means away from the other anchor point too: the start is 3 from its own, and 3
        // more than the distance between both from the other. In 3 - number the 3 just swaps 1 and
        // 2; it is not the shoulder.
        EXPECT_NEAR(start.DistanceTo(toSpace(number)), 3, 1e-4);
        EXPECT_NEAR(start.DistanceTo(toSpace(3 - number)), 3 + toSpace(1).DistanceTo(toSpace(2)), 1e-3);
    }
}

TEST_F(SpatialLeader, CanBeCutOff)
{
    const KOVISpecObject_var edge = modelGeometry_.AddLine({0, 40}, {60, 40});
    for (int mode : {0, 2}) {
        const KOVIAnn3DLeader_var leader = AddLeader(2, {30, 10, 44});
        const KOVIAnnIsolate_var isolate = leader;
        EXPECT_EQ(isolate->Isolate(mode), S_OK) << "it follows nothing yet";
        EXPECT_FALSE(isolate->IsIsolated());
        leader->SetAssociativePosition(edge.GetObject(), {}, {});
        EXPECT_FALSE(isolate->IsIsolated());
        EXPECT_EQ(isolate->Isolate(mode), S_OK);
        EXPECT_TRUE(isolate->IsIsolated());
        // Still tied, the head would go to (30, 40, 20), the nearest point of the edge; cut off,
        // it stays.
        KOVISpecObject_var(leader)->Build();
        ExpectNear(leader->GetPoint(1), {30, 10, 44});
    }
}

TEST_F(SpatialLeader, FollowsAnOwnerThatIsNoAnnotation)
{
    const KOVIAnn3DLeader_var leader = AddLeader(2, {30, 10, 44});
    // The call succeeds but connects nothing, because a leader of a note is built by the note. One
    // that lies directly in the view has no such owner and stays connected by itself until it is
    // removed.
    EXPECT_EQ(KOVIDrwSubscriber_var(leader)->DoConnection(), S_OK);
    EXPECT_FALSE(KOVIDrwSubscriber_var(leader)->IsConnected()) << "the note builds it";
    const KOVISpecObject_var owned = AddTo(model_, "Elements", "Ann3DLeader");
    const KOVIDrwSubscriber_var subscriber = owned;
    EXPECT_EQ(subscriber->DoConnection(), S_OK);
    EXPECT_TRUE(subscriber->IsConnected());
    model_->RemoveComponent(owned);
    EXPECT_FALSE(subscriber->IsConnected());
}

// --- drawing

KOV2DTo3DRep* GetFlat(const KOVRep_var& leader, int number)
{
    auto* bag = KOVSysDynamicCast<KOVAnn3DLeaderRep>(leader.GetObject());
    return bag ? KOVSysDynamicCast<KOV2DTo3DRep>(bag->GetChildren().GetAt(number).GetObject()) : nullptr;
}
// Needs a side that exists, as the result of GetFlat is used directly.
KOVDrwLeaderRep* GetSide(const KOVRep_var& leader, int number)
{
    auto* bag = KOVSysDynamicCast<KOV2DBagRep>(GetFlat(leader, number)->GetChildren()[1].GetObject());
    return KOVSysDynamicCast<KOVDrwLeaderRep>(bag->GetChildren()[1].GetObject());
}
// The last child holds the straight lines in space between the two flat sides; it can be empty.
KOV3DCustomRep* GetLines(const KOVRep_var& leader)
{
    auto* bag = KOVSysDynamicCast<KOVAnn3DLeaderRep>(leader.GetObject());
    return KOVSysDynamicCast<KOV3DCustomRep>(bag->GetChildren()[bag->GetChildren().Size()].GetObject());
}
/// A point of a flat side, in space.
KOVMathPoint Place(const KOV2DTo3DRep* flat, KOVMathPoint2Df point)
{
    return flat->GetPlane().EvalPoint(point.x, point.y);
}

TEST_F(SpatialLeader, IsDrawnFromItsAnnotationToItsHead)
{
    const KOVIAnn3DLeader_var leader = AddLeader(2, {30, 10, 20});
    // The way from the note is anchor point (80, 110, 50), shoulder end (80, 113, 50), breaks (80,
    // 130, 50) and (30, 130, 20), head (30, 10, 20).
    leader->AddPoint(1, 30, 130, 20);
    leader->AddPoint(2, 80, 130, 50);
    leader->SetTailSymbol(1);
    const KOVListValKOVRep_var reps = Draw();
    ASSERT_EQ(reps.Size(), 1);
    const KOV2DTo3DRep *start = GetFlat(reps[1], 1), *end = GetFlat(reps[1], 2);
    ASSERT_TRUE(start && end);
    // Each side has its origin where it begins and its x along the leader: the start side at the
    // anchor point, the end side at the last break, 120 from the head.
    ExpectNear(Place(start, {0, 0}), {80, 110, 50});
    ExpectNear(Place(start, {3, 0}), {80, 113, 50}, "the end of the shoulder");
    ExpectNear(Place(end, {0, 0}), {30, 130, 20});
    ExpectNear(Place(end, {120, 0}), {30, 10, 20});
    ExpectNear(Place(end, {0, 1}), {29, 130, 20}, "flat in the plane of the note");

    const auto* lines = GetLines(reps[1]);
    ASSERT_EQ(lines->GetGPSize(), 2);
    EXPECT_EQ(lines->GetGP(0).to, KOVMathPoint(80, 130, 50));
    EXPECT_EQ(lines->GetGP(1).to, KOVMathPoint(30, 130, 20));

    auto* arrow = KOVSysDynamicCast<KOV2DArrowSymbolGP>(GetSide(reps[1], 2)->GetGP(1).GetObject());
    ASSERT_TRUE(arrow);
    EXPECT_EQ(arrow->GetType(), KOVSymbolFilledArrow);
    ExpectNear(Place(end, arrow->GetTip()), {30, 10, 20});
    auto* circle = KOVSysDynamicCast<KOV2DArcCircleGP>(GetSide(reps[1], 1)->GetGP(1).GetObject());
    ASSERT_TRUE(circle);
    ExpectNear(Place(start, circle->GetCentre()), {80, 113, 50});
    EXPECT_FLOAT_EQ(circle->GetXRadius(), 1.2f) << "two fifths of the text's height";

    // With the note, only its own end goes elsewhere.
    KOVIDrwAnnotation_var(spatialNote_)->SetPosition(130, 20);
    const KOVListValKOVRep_var moved = Draw();
    // The second anchor point is now at (140, 20) in the view, thus (80, 140, 50).
    ExpectNear(Place(GetFlat(moved[1], 1), {0, 0}), {80, 140, 50});
    ExpectNear(Place(GetFlat(moved[1], 2), {120, 0}), {30, 10, 20});
}

TEST_F(SpatialLeader, StartsAtAnAvailableAnchorPointWithoutShoulder)
{
    const KOVISpecObject_var sign = Add(PlainSign, notes_);
    // The sign's points lie at y = 0, 5 and 10 for x = 100. The middle one is nearest to y = 5.1
    // but barred, and 10 is 4.9 away where 0 is 5.1. With no shoulder the start is the anchor
    // point itself.
    const KOVIAnn3DLeader_var leader = AddLeader(sign, 0, {80, 5.1, 50}, KOVSymbolFilledArrow);
    leader->SetTailSymbol(1);
    ExpectNear(leader->GetPoint(0), {100, 10, 50});
    const KOVListValKOVRep_var reps = Draw(sign);
    ExpectNear(Place(GetFlat(reps[1], 1), {0, 0}), {100, 10, 50});
    EXPECT_EQ(GetSide(reps[1], 1)->GetGPSize(), 2) << "a line and its head; there is no bend for another symbol";
}

TEST_F(SpatialLeader, UnderlinesATextWithoutFrameUnderSomeStandards)
{
    const KOVISpecObject_var text = AddText(notes_);
    const KOVIDrwTextProperties_var properties = text;
    const struct {
        const char* standard;
        KOVDrwFrameType frame;
        int anchor;
        KOVRawCollint start; // anchor points; the end of the shoulder follows
    } cases[] = {{"ISO", KOVFrameNone, 1, {2, 1}},
                 {"JIS", KOVFrameNone, 2, {1, 2}},
                 {"ASME", KOVFrameNone, 1, {1}},
                 {"ISO", KOVFrameRectangle, 1, {1}}};
    // Where the text is underlined, the leader begins at the anchor point on the far side and
    // passes the chosen one: anchor 1 gives 2, 1 and the shoulder's end. Under ASME, or with a
    // frame, it begins at the chosen one.
    for (const auto& each : cases) {
        properties->SetFrameType(each.frame);
        const KOVIAnn3DLeader_var leader = AddLeader(text, each.anchor, {1, 2, 3}, KOVSymbolNone);
        KOVDrwLeaderAndArrowVisuData data;
        SpacePoints start;
        EXPECT_EQ(
            KOVAnn3DLeaderToolbox::ComputeStartPoints(leader, text, KOVDrwStandard::Create(each.standard), data, start),
            S_OK);
        ASSERT_EQ(start.Size(), each.start.Size() + 1) << each.standard;
        for (int i = 1; i <= each.start.Size(); ++i) {
            const KOVMathPoint2D anchor = KOVIDrwEltWithLeader_var(text)->GetLeaderAnchorPoint(each.start[i]);
            ExpectNear(start[i], {100 - anchor.GetY(), anchor.GetX(), 50}, each.standard);
        }
    }
}

TEST_F(SpatialLeader, HasTheSymbolsOfItsAnnotation)
{
    const KOVISpecObject_var tolerance = Add(GetToleranceType(), notes_), target = Add(MovableTarget, notes_);
    const auto automatic = KOVSymbolAutomatic;
    // Automatic leaves the choice to the annotation; this tolerance gets a filled circle.
    AddLeader(tolerance, 2, {1, 2, 3}, automatic);
    const KOVListValKOVRep_var toleranced = Draw(tolerance);
    auto* circle = KOVSysDynamicCast<KOV2DSymbolGP>(GetSide(toleranced[1], 2)->GetGP(1).GetObject());
    ASSERT_TRUE(circle);
    EXPECT_EQ(circle->GetType(), KOVSymbolFilledCircle);

    AddLeader(target, 2, {1, 2, 3}, KOVSymbolNone);
    const KOVListValKOVRep_var drawn = Draw(target);
    const KOVDrwLeaderRep* start = GetSide(drawn[1], 1);
    ASSERT_EQ(start->GetGPSize(), 3) << "the line and an arrow along the note";
    const auto* wings = KOVSysDynamicCast<KOV2DLineGP>(start->GetGP(1).GetObject());
    // x runs outwards from the anchor point, so a negative x reaches back along the note.
    EXPECT_FLOAT_EQ(wings->GetPoints()[1].x, -3.75f) << "by the width of the target";
}

TEST_F(SpatialLeader, IsAsLargeAsItsTextAndHidesWhatLiesBehind)
{
    const KOVBaseUnknown_var standard(new KOVDrwStandard("name ISO\nversion 220\n"
                                                         "Annotation.BlankBackground.AroundLeader.Activated Yes\n"
                                                         "Annotation.BlankBackground.AroundLeader.Margin 0.5"));
    ASSERT_EQ(KOVIDftStandardManager_var(container_)->SetCurrentStandard(standard), S_OK);
    float lengths[2] = {}, radii[2] = {};
    for (int i : {0, 1}) {
        const KOVISpecObject_var text = AddText(AddView({{0, 0, 9}, {1, 0, 0}, {0, 1, 0}}, i + 1));
        AddLeader(text, 2, {1, 2, 3}, KOVSymbolFilledArrow)->SetTailSymbol(1);
        const KOVListValKOVRep_var drawn = Draw(text);
        const KOVDrwLeaderRep *start = GetSide(drawn[1], 1), *end = GetSide(drawn[1], 2);
        ASSERT_EQ(end->GetGPSize(), 3);
        EXPECT_TRUE(KOVSysDynamicCast<KOV2DPolygonGP>(end->GetGP(2).GetObject())) << "the area around the head";
        lengths[i] = KOVSysDynamicCast<KOV2DArrowSymbolGP>(end->GetGP(1).GetObject())->GetLength();
        radii[i] = KOVSysDynamicCast<KOV2DArcCircleGP>(start->GetGP(1).GetObject())->GetXRadius();
    }
    // 0.4 * 5 = 2 at scale 1. At scale 2 it is 1, which the view enlarges to 2 again.
    EXPECT_FLOAT_EQ(radii[0], 2) << "two fifths of the text's height";
    EXPECT_FLOAT_EQ(2 * radii[1], radii[0]) << "as large on the sheet, in a view of twice the scale";
    EXPECT_FLOAT_EQ(2 * lengths[1], lengths[0]);
}

TEST_F(SpatialLeader, HasAnExtensionLineBesideItsEdge)
{
    const KOVISpecObject_var edge = modelGeometry_.AddLine({40, 0}, {40, 60});
    const struct {
        const char* name;
        double head;
        std::optional<std::pair<double, double>> line;
    } cases[] = {{"on the edge", 30, {}}, {"beyond it", 80, {{81, 61}}}, {"before it", -10, {{-11, -1}}}};
    // The line begins 1 beyond the head and ends 1 short of the edge: for 80 from 81 to 61, as the
    // edge ends at 60; for -10 from -11 to -1, as it begins at 0. A head on the edge needs none.
    for (const auto& each : cases) {
        const KOVIAnn3DLeader_var leader = AddLeader(1, {40, each.head, 20});
        EXPECT_EQ(leader->SetAssociativeOrientation(edge.GetObject(), {}), S_OK);
        // Drawn without an update, which would set the head across the edge from the start, at y =
        // 97, and undo the places in the table.
        const KOVListValKOVRep_var reps = Draw();
        // Each round adds a leader to the same note, so the newest is the last.
        const auto* lines = GetLines(reps[reps.Size()]);
        ASSERT_EQ(lines->GetGPSize(), each.line ? 1 : 0) << each.name;
        if (!each.line) continue;
        ExpectNear(lines->GetGP(0).from, {40, each.line->first, 20}, each.name);
        ExpectNear(lines->GetGP(0).to, {40, each.line->second, 20}, each.name);
    }
}

TEST_F(SpatialLeader, IsColouredAsAWhole)
{
    const KOVIAnn3DLeader_var leader = AddLeader(2, {30, 10, 20});
    // The break leaves one line between the two sides, so that GetLines has something to colour.
    leader->AddPoint(1, 30, 130, 20);
    const KOVListValKOVRep_var reps = Draw();
    KOVVisPropertiesValues values;
    values.SetColor(300, 20, 30);
    values.SetLineType(70);
    values.SetWidth(5);
    KOVSysDynamicCast<KOVAnn3DLeaderRep>(reps[1].GetObject())->ApplyVisProperties(values);
    for (const KOVGraphicAttributeSet& set : {GetLines(reps[1])->GetAttribut(0), GetSide(reps[1], 1)->GetAttribut(0),
                                              GetSide(reps[1], 2)->GetAttribut(1)}) {
        // 300 is cut to 255 = FF; 20 and 30 are 14 and 1E. Line type 70 becomes 1, while the width
        // of 5 is kept.
        EXPECT_EQ(set.GetColourWord(), 0x00141EFFu);
        EXPECT_EQ(set.GetLineType(), 1u);
        EXPECT_EQ(set.GetWidth(), 5u);
    }
}

TEST_F(SpatialLeader, IsDrawnWhereItHasNoPlaneOrDirectionOfItsOwn)
{
    // The side at the head stands upright on the note: its head spreads along the lines of text.
    const KOVIAnn3DLeader_var upright = AddLeader(2, {80, 140, 20});
    // The last stretch now runs straight down from z = 50 to 20, at right angles to the note's
    // plane, and so it cannot lie flat in that plane as other heads do.
    upright->AddPoint(1, 80, 140, 50);
    const KOVRep_var drawn = Draw()[1];
    ASSERT_TRUE(GetFlat(drawn, 2));
    ExpectNear(Place(GetFlat(drawn, 2), {30, 0}), {80, 140, 20});
    ExpectNear(Place(GetFlat(drawn, 2), {0, 1}), {80, 141, 50});
    // A head that is doubled has the symbol that it has alone, also at the end of the shoulder.
    const auto expectHead = [&](const KOVMathPoint& from, const KOVMathPoint& head) {
        const KOVRep_var doubled = Draw()[1];
        const KOV2DTo3DRep* const side = GetFlat(doubled, 2);
        ASSERT_TRUE(side);
        ExpectNear(side->GetPlane().GetOrigin(), from);
        auto* arrow = KOVSysDynamicCast<KOV2DArrowSymbolGP>(GetSide(doubled, 2)->GetGP(1).GetObject());
        ASSERT_TRUE(arrow);
        ExpectNear(Place(side, arrow->GetTip()), head);
        EXPECT_EQ(GetLines(doubled)->GetGPSize(), 0);
    };
    // Head and break coincide, so the last stretch has no length, and the side begins at the end
    // of the shoulder instead.
    upright->SetPoint(1, 80, 140, 50);
    expectHead({80, 113, 50}, {80, 140, 50});
    // With both points at the end of the shoulder, the shoulder itself is what remains to carry
    // the head, from (80, 110, 50).
    for (const int point : {1, 2}) upright->SetPoint(point, 80, 113, 50);
    expectHead({80, 110, 50}, {80, 113, 50});
    upright->SetPoint(1, 80, 140, 20);
    upright->SetPoint(2, 80, 140, 50);

    // Without a shoulder, the symbols at the note still have a direction.
    KOVIDftElementWithLeader_var(spatialNote_)->SetAnchorDelta(2, 0);
    upright->SetTailSymbol(5);
    const KOVListValKOVRep_var reps = Draw();
    const KOV2DTo3DRep* start = GetFlat(reps[1], 1);
    ExpectNear(Place(start, {1, 0}), {80, 111, 50});
    ExpectNear(Place(start, {0, 1}), {81, 110, 50});
}

TEST_F(SpatialLeader, OnlyAnnotationsAreAskedForLeaders)
{
    KOVListValKOVRep_var reps;
    // Null and a view are no annotations and fail; a note without leaders succeeds with an empty
    // list.
    EXPECT_EQ(KOVAnn3DLeaderToolbox::BuildAnn3DLeaderRep(nullptr, reps), E_FAIL);
    EXPECT_EQ(KOVAnn3DLeaderToolbox::BuildAnn3DLeaderRep(model_, reps), E_FAIL);
    EXPECT_EQ(KOVAnn3DLeaderToolbox::BuildAnn3DLeaderRep(note_, reps), S_OK);
    EXPECT_TRUE(reps.IsEmpty());
}

} // namespace

KOV_BOA(KOVIDftDatumTarget, DatumTarget, MovableTarget)
KOV_BOA(KOVIDrwEltWithLeader, Sign, PlainSign)
