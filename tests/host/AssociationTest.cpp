// What ties annotations, leaders and arrows to the elements of a drawing.
#include "ExpectNear.h"
#include "KOVAssPositioningBehavior.h"
#include "KOVAssProjectingMode.h"
#include "KOVElementOutline.h"
#include "KOVIAnn3DPosition.h"
#include "KOVIAnnAssociativityManager.h"
#include "KOVIAnnGeometryOperatorsForDrwLeader.h"
#include "KOVIAnnIsolate.h"
#include "KOVIAnnShapeElem3D.h"
#include "KOVIAnnWitnessLine.h"
#include "KOVIDftViewPositioning.h"
#include "KOVIDibSupportPlane.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysAnn3DLeader.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVKeysDrwLeader.h"
#include "TestDrawing.h"

namespace {

namespace Keys = KOVKeySetDraftCatalog;
using Point = KOVMathPoint2D;

// --- outlines

TEST(ElementOutline, IsFollowedAtThePlaceThatAPointWasTiedTo)
{
    // Sine and cosine of 45 degrees: (8, 8) lies in that direction from the centre (5, 5), so its
    // foot on the circle of radius 2 is 2 * half away along both axes.
    const double half = std::sqrt(0.5);
    const KOVElementOutline line({{0, 0}, {10, 0}}, false), longer({{0, 5}, {20, 5}}, false),
        turned({{0, 0}, {0, 10}}, false), square({{0, 0}, {10, 0}, {10, 10}, {0, 10}}, true),
        moved({{30, 1}, {40, 1}, {40, 11}, {30, 11}}, true), hole({5, 5}, 2, 0, KOV2PI), larger({6, 5}, 4, 0, KOV2PI),
        quarter({0, 0}, 10, 0, KOVPIBY2), point(Point(3, 4)), other(Point(5, 5));
    // Tying keeps the share along the edge and the distance from it: (5, 3) is halfway along the
    // line of length 10 and 3 beside it, so on the line of length 20 it becomes (10, 8). What lies
    // past an end keeps its length instead: 3 beyond 10 becomes 3 beyond 20.
    const struct {
        const char* name;
        // References, so the outlines have to be variables that outlive the table.
        const KOVElementOutline &before, &after;
        Point tied, projected, follows, followsProjected;
    } cases[] = {
        {"stretched line", line, longer, {5, 3}, {5, 0}, {10, 8}, {10, 5}},
        {"turned line", line, turned, {2, 3}, {2, 0}, {-3, 2}, {0, 2}},
        {"beyond the end", line, longer, {13, 1}, {13, 0}, {23, 6}, {23, 5}},
        {"before the start", line, longer, {-2, 1}, {-2, 0}, {-2, 6}, {-2, 5}},
        {"right edge", square, moved, {12, 4}, {10, 4}, {42, 5}, {40, 5}},
        {"closing edge", square, moved, {1, 4}, {0, 4}, {31, 5}, {30, 5}},
        {"outside a corner", square, moved, {13, 14}, {10, 10}, {43, 15}, {40, 11}},
        {"wider hole",
         hole,
         larger,
         {8, 8},
         {5 + 2 * half, 5 + 2 * half},
         {9 + 2 * half, 8 + 2 * half},
         {6 + 4 * half, 5 + 4 * half}},
        {"beside an arc", quarter, quarter, {12, -3}, {10, 0}, {12, -3}, {10, 0}},
        {"behind an arc", quarter, quarter, {-3, 12}, {0, 10}, {-3, 12}, {0, 10}},
        {"point", point, other, {4, 6}, {3, 4}, {6, 7}, {5, 5}},
    };
    for (const auto& each : cases) {
        // One point is tied twice, once with its distance from the outline and once as its foot on
        // it. Both ties are then evaluated on the old and on the new outline.
        const KOVOutlineTie kept = each.before.Tie(each.tied), projected = each.before.Project(each.tied);
        ExpectNear(each.before.Eval(kept), each.tied, each.name);
        ExpectNear(each.before.Eval(projected), each.projected, each.name);
        ExpectNear(each.after.Eval(kept), each.follows, each.name);
        ExpectNear(each.after.Eval(projected), each.followsProjected, each.name);
    }
    // A circle has no second edge and a point has none at all, but an index past the last edge of
    // a polygon answers the last one, here the closing edge from (0, 10).
    EXPECT_FALSE(hole.GetEdge(1) || point.GetEdge(0));
    EXPECT_EQ(square.GetEdge(99)->GetOrigin(), Point(0, 10)) << "an edge that is gone";
}

// --- associations

class Association : public TestDrawing {
protected:
    // Goes through the manager of the owner, as the position belongs to that. Without keepPoint,
    // the point is moved onto the element. The check can't be an ASSERT, because the function
    // returns a value.
    KOVIDrwAssociativePosition_var Tie(const KOVISpecObject_var& owner, Point point, const KOVISpecObject_var& element,
                                       bool keepPoint = false)
    {
        KOVIDrwAssociativePosition_var position;
        const KOVIAnnAssociativityManager_var manager = owner;
        EXPECT_EQ(manager->CreateAssociativePosition(point, element.GetObject(), keepPoint, {}, {}, position), S_OK);
        return position;
    }
    static Point GetPoint(const KOVIDrwAssociativePosition_var& position)
    {
        // The position is built before it is read, so that the answer takes in what was done to
        // its element since.
        KOVISpecObject_var(position)->Build();
        Point point;
        position->GetPoint(point);
        return point;
    }

    // Made anew for each test, so a test can tie, isolate or remove them without regard to the
    // others.
    const KOVISpecObject_var text_ = Add("DrwText"), leader_ = Add("DrwLeader");
};

TEST_F(Association, HoldsAPointUntilItsElementGoes)
{
    // The nearest point of the circle to (30, 10) is (25, 10), and the move by (3, 4) takes it to
    // (28, 14). The centre is then (23, 14), which makes (23, 19) the foot of the point (23, 99)
    // set next.
    const KOVISpecObject_var hole = geometry_.AddCircle({20, 10}, 5), mark = geometry_.AddPoint({1, 2});
    const KOVIDrwAssociativePosition_var position = Tie(leader_, {30, 10}, hole);
    EXPECT_TRUE(KOVISpecAttrAccess_var(leader_)->GetSpecObject(Keys::DrwLeaderPointAssoc) == position);
    ExpectNear(GetPoint(position), {25, 10});
    KOVDrawingGeometry::Move(hole, {3, 4});
    ExpectNear(GetPoint(position), {28, 14});
    EXPECT_EQ(position->SetPoint(Point(23, 99), false), S_OK);
    ExpectNear(GetPoint(position), {23, 19});
    EXPECT_EQ(position->GetOffset(), 0);

    // The weak reference doesn't keep the first position alive, so it shows whether the second tie
    // to the same leader removes it.
    const KOVBaseUnknown_WR first(position);
    // From (1, 2) to (4, 6) it is 3 across and 4 up, hence the offset of 5. With keepPoint the
    // distance is part of the tie.
    const KOVIDrwAssociativePosition_var second = Tie(leader_, {4, 6}, mark, true);
    EXPECT_FALSE(first) << "the new one takes the place of the old";
    EXPECT_EQ(second->GetOffset(), 5);
    bool keepPoint = false;
    second->GetPositioningFlag(keepPoint);
    EXPECT_TRUE(keepPoint);
    view_->RemoveComponent(mark);
    EXPECT_TRUE(second->IsBroken());
    ExpectNear(GetPoint(second), {4, 6}, "it stays where it was");
    EXPECT_EQ(KOVIAnnAssociativityManager_var(leader_)->RemoveAssociativePosition(), S_OK);
    // The handle in the test doesn't hold on to a removed position either; it becomes null.
    EXPECT_TRUE(second.IsNull());
}

TEST_F(Association, IsNotMadeToWhatHasNoShape)
{
    // Counted first, to show that a refused association leaves no feature behind in the container.
    const int features = container_->GetNumberOfFeatures();
    const KOVIAnnAssociativityManager_var manager = text_;
    KOVIDrwAssociativePosition_var position;
    KOVIDrwAssociativeOrientation_var orientation;
    for (KOVBaseUnknown* element : {view_.GetObject(), text_.GetObject(), static_cast<KOVBaseUnknown*>(nullptr)}) {
        EXPECT_EQ(manager->CreateAssociativePosition(Point(), element, true, {}, {}, position), E_FAIL);
        EXPECT_EQ(manager->CreateAssociativeOrientation(Point(), element, {}, orientation), E_FAIL);
    }
    // A position can be tied to a point, as other tests do, but a point has no direction that an
    // orientation could follow.
    const KOVISpecObject_var point = geometry_.AddPoint({1, 2});
    EXPECT_EQ(manager->CreateAssociativeOrientation(Point(), point.GetObject(), {}, orientation), E_FAIL);
    EXPECT_FALSE(position || orientation);
    EXPECT_EQ(container_->GetNumberOfFeatures(), features + 1) << "the point";
}

TEST_F(Association, IsInTheCoordinatesOfItsOwnView)
{
    // The view of the fixture stands at (100, 50) with scale 2. In its coordinates, the hole has
    // its centre at ((200 - 100) / 2, (80 - 50) / 2) = (50, 15) and a radius of 2.5, so the foot
    // of (60, 15) is (52.5, 15).
    const KOVISpecObject_var other = drawing_->CreateView(sheet_, "", 200, 80);
    const KOVISpecObject_var hole = KOVDrawingGeometry(other).AddCircle({0, 0}, 5);
    ExpectNear(GetPoint(Tie(leader_, {60, 15}, hole)), {52.5, 15});
}

TEST_F(Association, FollowsItsSecondElementWhereItHasNoFirst)
{
    const KOVISpecObject_var other = drawing_->CreateView(sheet_, "", 200, 80), symbol = Add("DrwAnnSymbol");
    const KOVISpecObject_var mark = geometry_.AddPoint({1, 2}), hole = KOVDrawingGeometry(other).AddCircle({0, 0}, 5);
    const KOVIDrwAssociativePosition_var position = Tie(text_, {1, 2}, mark), back = Tie(symbol, {1, 2}, mark);
    EXPECT_EQ(position->SetConnectionData(nullptr, hole), S_OK);
    // Brought up to date first, so that the later change of state can come only from the move of
    // the view that holds the second element.
    KOVISpecObject_var(position)->Update();
    EXPECT_TRUE(KOVISpecObject_var(position)->IsUpToDate());
    KOVIDftViewPositioning_var(other)->SetPositioning(210, 80, 0, 1);
    EXPECT_FALSE(KOVISpecObject_var(position)->IsUpToDate());

    // The position of the text now follows the symbol. If the position of the symbol followed the
    // text in turn, the dependencies would form a circle, so that connection is refused.
    EXPECT_EQ(position->SetConnectionData(nullptr, symbol), S_OK);
    EXPECT_EQ(back->SetConnectionData(text_, nullptr), E_FAIL) << "it would follow itself";
}

TEST_F(Association, IsolatedLeavesThePointToItsOwner)
{
    const KOVISpecAttrAccess_var leader = leader_;
    const KOVIDrwAssociativePosition_var position = Tie(leader_, {0, 0}, geometry_.AddCircle({20, 10}, 5));
    const KOVIAnnIsolate_var isolate = position;
    EXPECT_FALSE(isolate->IsIsolated());
    EXPECT_EQ(isolate->Isolate(0), S_OK);
    EXPECT_TRUE(isolate->IsIsolated());
    EXPECT_FALSE(position->IsBroken());
    // Once isolated, the position no longer looks at the circle but reads the lists of its leader.
    // The first entry of each counts, (7, 8), not (70, 80). Being isolated is not the same as
    // being broken, which is what the loss of an element leads to.
    leader->SetDoubleList(Keys::DrwLeaderXList, {7, 70});
    leader->SetDoubleList(Keys::DrwLeaderYList, {8, 80});
    ExpectNear(GetPoint(position), {7, 8});
}

/// The point on the element and the direction there that an orientation answers for a point across it.
std::pair<Point, KOVMathVector2D> GetAcross(const KOVIDrwAssociativeOrientation_var& orientation, const Point& point)
{
    KOVListValKOVMathPoint2D points;
    KOVListValKOVMathDirection2D directions;
    // The 90 asks for the direction at right angles to the element: for (20, 5) and an upright
    // edge at x = 40, that is the foot (40, 5) and a direction along x. The reference is set
    // before the update that works with it.
    orientation->SetReference(point, 90);
    EXPECT_EQ(orientation->Update(), S_OK);
    EXPECT_EQ(orientation->GetDirections(points, directions), S_OK);
    return {points.GetAt(1), directions.GetAt(1)};
}

TEST_F(Association, KeepsALeaderAcrossTheEdgeThatItWasTiedTo)
{
    const KOVISpecObject_var square = geometry_.AddPolyline({{0, 0}, {10, 0}, {10, 10}, {0, 10}}, true);
    KOVIDrwAssociativeOrientation_var orientation;
    // The point (11, 4) is nearest to the right edge, from (10, 0) to (10, 10), and that edge is
    // the one remembered. An ASSERT, because everything below uses the orientation.
    ASSERT_EQ(KOVIAnnAssociativityManager_var(leader_)->CreateAssociativeOrientation(
                  Point(11, 4), square.GetObject(), KOVAssProjectingAligned, orientation),
              S_OK);
    EXPECT_EQ(orientation->GetProjectingMode(), KOVAssProjectingAligned);
    KOVDrawingGeometry::Move(square, {30, 1});
    // The right edge is now at x = 40 and the left one at x = 30. The left one is nearer to (20,
    // 5), so a fresh search would answer (30, 5).
    auto [foot, direction] = GetAcross(orientation, {20, 5});
    ExpectNear(foot, {40, 5}, "not the nearest edge");
    // Either sense along x will do, hence the absolute value.
    EXPECT_NEAR(std::abs(direction.GetX()), 1, 1e-9);

    // Without the element, the edge stays as it was.
    EXPECT_EQ(orientation->SetElement(nullptr), S_OK);
    // This move must have no effect, as the orientation has let go of the square. The foot for
    // (50, 13) lies beyond the end of the kept edge at (40, 11), so the edge is taken as an
    // endless line there.
    KOVDrawingGeometry::Move(square, {100, 100});
    ExpectNear(GetAcross(orientation, {50, 13}).first, {40, 13});
    Point start, end;
    EXPECT_EQ(orientation->GetReferencePoints(start, end), S_OK);
    ExpectNear(start, {40, 1});
    ExpectNear(end, {40, 11});

    EXPECT_EQ(orientation->SetElement(geometry_.AddCircle({0, 0}, 5)), S_OK);
    ExpectNear(GetAcross(orientation, {0, -9}).first, {0, -5});
    EXPECT_EQ(orientation->GetReferencePoints(start, end), E_FAIL) << "a circle has no ends";
    EXPECT_EQ(KOVIAnnIsolate_var(orientation)->Isolate(2), S_OK);
    EXPECT_EQ(orientation->GetReferencePoints(start, end), E_FAIL);
    EXPECT_FALSE(orientation->IsBroken());
}

// --- space

class Space : public Association {
protected:
    /// A view of the model in a plane.
    KOVISpecObject_var AddView(const KOVMathPlane& plane)
    {
        // Placed at the origin of the sheet with scale 1, so that lengths in the view are lengths
        // in space.
        const KOVISpecObject_var view = drawing_->CreateView(sheet_, "", 0, 0, 1, "DifCaptureApplicativeView");
        EXPECT_EQ(KOVIDibSupportPlane_var(view)->SetPlane(plane), S_OK);
        return view;
    }

    // The order matters, since the note and the hole are made in the views declared before them. A
    // point (u, v) of the model view is (u, v, 20) in space; one of the notes view is (100 - v, u,
    // 50), as its axes are turned by a quarter.
    const KOVISpecObject_var model_ = AddView({{0, 0, 20}, {1, 0, 0}, {0, 1, 0}}),
                             notes_ = AddView({{100, 0, 50}, {0, 1, 0}, {-1, 0, 0}}), note_ = Add("DrwText", notes_),
                             hole_ = KOVDrawingGeometry(model_).AddCircle({10, 10}, 5);
};

TEST_F(Space, AnnotationsStandOnThePlaneOfTheirView)
{
    const KOVIAnn3DPosition_var position = note_, flat = text_;
    KOVMathPlane plane;
    KOVBaseUnknown_var support, reference;
    double scale = 0;
    EXPECT_EQ(position->GetPlane(plane), S_OK);
    EXPECT_EQ(plane.EvalPoint(1, 2), KOVMathPoint(98, 1, 50));
    EXPECT_EQ(position->GetSupport(support), S_OK);
    EXPECT_TRUE(KOVIDibSupportPlane_var(support) == notes_);
    EXPECT_EQ(position->GetScale(scale), S_OK);
    EXPECT_EQ(scale, 1);
    const KOVISpecObject_var large = drawing_->CreateView(sheet_, "", 0, 0, 2, "DifBackgroundView");
    EXPECT_EQ(KOVIAnn3DPosition_var(Add("DrwText", large))->GetScale(scale), S_OK);
    EXPECT_EQ(scale, 0.5) << "half as large there, to have its size on the sheet";
    // Two parallel axes span no plane, and an origin at infinity is no place; both are refused.
    EXPECT_EQ(KOVIDibSupportPlane_var(notes_)->SetPlane({{}, {1, 0, 0}, {2, 0, 0}}), E_INVALIDARG);
    EXPECT_EQ(KOVIDibSupportPlane_var(notes_)->SetPlane({{0, 0, HUGE_VAL}, {1, 0, 0}, {0, 1, 0}}), E_INVALIDARG);

    // The view of the fixture was given no plane in space, so its text has no reference object and
    // lies on the sheet: (100 + 2 * 1, 50 + 2 * 2, 0).
    flat->GetReferenceObject(reference);
    EXPECT_FALSE(reference);
    EXPECT_EQ(flat->GetPlane(plane), S_OK);
    EXPECT_EQ(plane.EvalPoint(1, 2), KOVMathPoint(102, 54, 0)) << "on the sheet";
}

TEST_F(Space, ALeaderIsTiedToGeometryInAnotherPlane)
{
    const KOVISpecObject_var leader = Make("Ann3DLeader");
    // The leader is hung on the note before anything is tied to it.
    KOVISpecAttrAccess_var(note_)->SetSpecObject(Keys::DrwAnnotationComponent3DLeaderList, leader);
    const KOVIAnnAssociativityManager_var manager = leader;
    KOVIDrwAssociativePosition_var position;
    KOVIDrwAssociativeOrientation_var orientation;
    KOVMathPoint point;
    const KOVMathPoint head(30, 10, 44);
    ASSERT_EQ(manager->CreateAssociativePosition(head, hole_.GetObject(), true, {}, {}, position), S_OK);
    position->GetPoint(point);
    ExpectNear(point, head);
    // Without keepPoint, the head drops onto the plane of the hole as (30, 10, 20) and goes to the
    // nearest point of the circle, (15, 10, 20). The move by (1, 2) makes that (16, 12, 20).
    ASSERT_EQ(manager->CreateAssociativePosition(head, hole_.GetObject(), false, {}, {}, position), S_OK);
    KOVDrawingGeometry::Move(hole_, {1, 2});
    KOVISpecObject_var(position)->Build();
    position->GetPoint(point);
    ExpectNear(point, {16, 12, 20});

    const KOVISpecObject_var edge = KOVDrawingGeometry(model_).AddLine({0, 0}, {0, 8});
    ASSERT_EQ(manager->CreateAssociativeOrientation(head, edge.GetObject(), {}, orientation), S_OK);
    // The second round takes the element away and expects the same answers, because the
    // orientation keeps the edge as it last was.
    for (const KOVISpecObject_var& element : {edge, KOVISpecObject_var()}) {
        orientation->SetElement(element);
        KOVListValKOVMathPoint points;
        orientation->SetReference(KOVMathPoint(9, 3, 77), 90);
        EXPECT_EQ(orientation->GetPoints(points), S_OK);
        ExpectNear(points.GetAt(1), {0, 3, 20});
        KOVMathPoint start, end;
        EXPECT_EQ(orientation->GetReferencePoints(start, end), S_OK);
        ExpectNear(end, {0, 8, 20});
    }

    KOVIAnnIsolate_var(position)->Isolate(0);
    const KOVISpecAttrAccess_var attributes = leader;
    // In space, an isolated position takes its three coordinates from the lists of the leader.
    attributes->SetDoubleList(KOVKeySetAnnCatalog::Ann3DLeaderXList, {1});
    attributes->SetDoubleList(KOVKeySetAnnCatalog::Ann3DLeaderYList, {2});
    attributes->SetDoubleList(KOVKeySetAnnCatalog::Ann3DLeaderZList, {3});
    position->GetPoint(point);
    ExpectNear(point, {1, 2, 3});
}

TEST_F(Space, AWitnessLineLeadsFromTheHeadDownToTheGeometry)
{
    const KOVISpecObject_var leader = Add("DrwLeader", notes_);
    // Seen in the notes view, the centre of the hole (10, 10, 20) is at (10, 90). The nearest
    // point of the circle to (10, 70) is therefore (10, 85), which is (15, 10, 50) in space.
    const Point head = GetPoint(Tie(leader, {10, 70}, hole_));
    ExpectNear(head, {10, 85});
    KOVMathPlane plane;
    KOVIAnn3DPosition_var(note_)->GetPlane(plane);
    KOVListValKOVMathPoint starts, ends;
    KOVRawCollint needed;
    const KOVIAnnGeometryOperatorsForDrwLeader_var operators = leader;
    const KOVISpecObject_var near = KOVDrawingGeometry(notes_).AddPoint(head);
    // Each call adds its answer to `needed`, so one check covers the three. A line is needed down
    // to the hole alone, but not when a point in the plane of the note already lies at the head,
    // nor without any geometry.
    EXPECT_EQ(operators->ComputeWitnessLines({head}, plane, {hole_}, starts, ends, needed), S_OK);
    EXPECT_EQ(operators->ComputeWitnessLines({head}, plane, {hole_, near}, starts, ends, needed), S_OK);
    EXPECT_EQ(operators->ComputeWitnessLines({head}, plane, {}, starts, ends, needed), S_OK);
    EXPECT_EQ(needed, (KOVRawCollint{1, 0, 0}));
    ExpectNear(starts[1], {15, 10, 50});
    ExpectNear(ends[1], {15, 10, 20});

    const KOVISpecObject_var line = Make("AnnWitnessLine");
    const KOVIAnnWitnessLine_var witness = line;
    // The end points alone don't make the line a candidate for display in space; its state has to
    // be set as well.
    EXPECT_EQ(witness->SetPoints(starts[1], ends[1]), S_OK);
    EXPECT_FALSE(witness->IsShape3DCandidate());
    EXPECT_EQ(witness->SetState(true), S_OK);
    EXPECT_TRUE(witness->IsShape3DCandidate());
    KOVMathPoint start, end;
    EXPECT_EQ(KOVIAnnShapeElem3D_var(line)->GetEndPoints(start, end), S_OK);
    EXPECT_EQ(start, starts[1]);
    EXPECT_EQ(end, ends[1]);
}

} // namespace
