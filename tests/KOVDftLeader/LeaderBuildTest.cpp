// Leaders follow the elements that they are tied to.
#include "KOVAnnModelToolbox.h"
#include "KOVAssPositioningBehavior.h"
#include "KOVAssProjectingMode.h"
#include "KOVCheck.h"
#include "KOVCompDrwUpdateAdapter.h"
#include "KOVDrwArrowFactory.h"
#include "KOVIAnn3DPosition.h"
#include "KOVIAnnAssociativityManager.h"
#include "KOVIAnnElementWithWitnessLines.h"
#include "KOVIAnnIsolate.h"
#include "KOVIAnnLinks.h"
#include "KOVIAnnShapeElem3D.h"
#include "KOVIAnnWitnessLine.h"
#include "KOVICCPable.h"
#include "KOVIDftArrow.h"
#include "KOVIDibSupportPlane.h"
#include "KOVIDif2DShape.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwObjectToUpdate.h"
#include "KOVIDrwSubscriber.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwAssociation.h"
#include "KOVMath3D.h"
#include "KOVSymbolType.h"
#include "KOVUnicodeString.h"
#include "NoteWithLeaders.h"
#include "StubKOVIAnnGeometryConnection.h"
#include "StubKOVIDrwLock.h"

// Ties leaders to geometry, moves or deletes that geometry, builds, and compares where the points
// went. The position association holds a leader's head on an element, and the orientation
// association lets the side at the head stand on one; Tie and TieSide make them. Setting a tie
// already places the head, while later moves of the geometry take effect when the leader, its note
// or the sheet is built or updated. Some tests read the log of notifications or the number of
// features to see who was told and what was deleted. The types declared here get the Lock and
// Connection implementations at the end of the file.
KOV_TEST_TYPE(LockedView, "View")
KOV_TEST_TYPE(ConnectionType, "DrwDimSystem")

namespace {

// Answers that everything is locked, whatever is asked about. It takes effect for views of the
// type LockedView, so the view_ of the other tests isn't touched by it.
class Lock : public StubKOVIDrwLock<> {
public:
    using StubKOVIDrwLock::StubKOVIDrwLock;
    bool IsLocked(const KOVUnicodeString&) override { return true; }
};

// Writes "cleaned" into the log that TakeLog returns, which is how the tests see the moment at
// which the last user lets go of the geometry.
class Connection : public StubKOVIAnnGeometryConnection<> {
public:
    using StubKOVIAnnGeometryConnection::StubKOVIAnnGeometryConnection;
    HRESULT Clean() override { return Note("cleaned"), S_OK; }
};

class LeaderBuild : public NoteWithLeaders {
protected:
    // Expects success, so tests of refused ties call SetAssociativePosition themselves.
    static void Tie(const KOVIDrwLeader_var& leader, const KOVBaseUnknown_var& element)
    {
        EXPECT_EQ(leader->SetAssociativePosition(element.GetObject(), {}, {}), S_OK);
    }
    /// The side at the leader's head stands on an element.
    static void TieSide(const KOVIDrwLeader_var& leader, const KOVBaseUnknown_var& element,
                        KOVAssProjectingMode mode = KOVAssProjectingDefault)
    {
        EXPECT_EQ(leader->SetAssociativeOrientation(element.GetObject(), mode), S_OK);
    }

    // Centre (160, 60) and radius 5: a head at (180, 60) that is tied to it lands on (165, 60),
    // the figure that many tests start from.
    const KOVISpecObject_var hole_ = geometry_.AddCircle({160, 60}, 5);
};

TEST_F(LeaderBuild, AHoleTakesTheArrowheadAlong)
{
    const KOVISpecObject_var other = Add(GetNoteType());
    KOVIDrwLeader_var elsewhere;
    KOVIDrwEltWithLeader_var(other)->AddLeader(1, {7, 7}, KOVSymbolNone, elsewhere);
    // The second leader of the same note is free, and one more belongs to another note. Neither
    // may be disturbed when the hole moves.
    const KOVIDrwLeader_var leader = AddLeader(2, {180, 60}), free = AddLeader(1, {1, 2});
    leader->AddPoint(1, 170, 20);
    Tie(leader, hole_);
    // The head is on the hole as soon as it is tied, without a build.
    ExpectNear(leader->GetPoint(1), {165, 60});
    // Brings both notes up to date, and the next line empties the log, so that what follows comes
    // from the move alone.
    for (const KOVISpecObject_var& each : {note_, other}) each->Update();
    TakeLog();

    KOVDrawingGeometry::Move(hole_, {3, 4});
    EXPECT_FALSE(note_->IsUpToDate());
    for (const KOVISpecObject_var& each : {KOVISpecObject_var(free), KOVISpecObject_var(elsewhere), other})
        EXPECT_TRUE(each->IsUpToDate());
    for (const KOVISpecObject_var& each : {note_, other}) each->Update();
    EXPECT_EQ(TakeLog(), "note built ") << "the one that the leader belongs to";
    // The head moves by (3, 4) from (165, 60) to (168, 64). The second point isn't tied and stays.
    EXPECT_EQ(leader->GetPoints(), (Points{{168, 64}, {170, 20}}));
    EXPECT_EQ(free->GetPoints(), (Points{{1, 2}}));
    EXPECT_TRUE(note_->IsUpToDate());

    // Without the hole the head stays where it is.
    view_->RemoveComponent(hole_);
    // The update finds the association broken and deletes it, but leaves the head at its last
    // place.
    note_->Update();
    EXPECT_FALSE(leader->GetAssociativePosition());
    EXPECT_EQ(leader->GetPoint(1), KOVMathPoint2D(168, 64));
}

TEST_F(LeaderBuild, AnnouncesWhatDrawsTheLeader)
{
    const KOVIDrwLeader_var leader = AddLeader(2, {180, 60});
    Listen(note_);
    KOVISpecObject_var(leader)->Build();
    EXPECT_EQ(TakeLog(), "recorded recorded KOVModify ") << "the leader and the note, which the view hears of";
    const KOVISpecObject_var ditto = Make("DifDitto");
    // The leader has points and would be announced as before; being attached to a ditto alone
    // silences it.
    leader->SetAttachElement(ditto);
    KOVISpecObject_var(leader)->Build();
    EXPECT_EQ(TakeLog(), "") << "a ditto is shown as it was made";
    leader->SetAttachElement(nullptr);
    KOVIDrwLeader_var hanging;
    KOVIDrwEltWithLeader_var(leader)->AddLeader(1, {170, 80}, KOVSymbolNone, hanging);
    // Drops what adding the leader has logged, so that only its build is looked at.
    TakeLog();
    KOVISpecObject_var(hanging)->Build();
    EXPECT_EQ(TakeLog(), "recorded recorded recorded KOVModify ") << "so does what hangs on the leader";
    // Takes the leader's only point. Its build then announces nothing and reports one failed
    // check.
    leader->RemovePoint(1);
    TakeLog();
    const KOVCheckLog log;
    KOVISpecObject_var(leader)->Build();
    EXPECT_EQ(TakeLog(), "") << "there is nothing to draw";
    EXPECT_EQ(log.GetFailures().size(), 1u);
}

TEST_F(LeaderBuild, IsAnnouncedAgainAfterItHadNoPoints)
{
    const KOVIDrwLeader_var leader = AddLeader(2, {180, 60});
    KOVIDrwLeader_var hanging;
    KOVIDrwEltWithLeader_var(leader)->AddLeader(1, {170, 80}, KOVSymbolNone, hanging);
    // The hanging leader loses its only point, so building the leader that carries it reports a
    // failure.
    hanging->RemovePoint(1);
    const KOVCheckLog log;
    KOVISpecObject_var(leader)->Build();
    EXPECT_EQ(log.GetFailures().size(), 1u);
    // Number 0 adds the point even though the line is empty. The build afterwards announces the
    // full chain, so the failed one has left nothing behind that would suppress it.
    hanging->AddPoint(0, 170, 80);
    Listen(note_);
    KOVISpecObject_var(hanging)->Build();
    EXPECT_EQ(TakeLog(), "recorded recorded recorded KOVModify ");
}

TEST_F(LeaderBuild, IsNotTiedInACircle)
{
    const KOVIDrwLeader_var a = AddLeader(2, {150, 50}), b = AddLeader(2, {150, 60});
    const KOVIDrwAnnotation_var other = Add(GetNoteType());
    KOVIDrwLeader_var hanging, others;
    // Sets up a long way round: the hanging leader is on a, which is on the note; the arrow's tail
    // is tied to the hanging leader, and the leader of the other note is tied to the arrow.
    KOVIDrwEltWithLeader_var(a)->AddLeader(1, {170, 80}, KOVSymbolNone, hanging);
    KOVIDrwEltWithLeader_var(other)->AddLeader(1, {30, 40}, KOVSymbolNone, others);
    KOVIDftArrow_var arrow;
    KOVDrwArrowFactory(view_.GetObject())
        .CreateDftArrow({1, 2}, {3, 4}, arrow, KOVSymbolNone, KOVSymbolNone, nullptr, nullptr);
    EXPECT_EQ(arrow->AttachExtremity(hanging.GetObject(), {3, 4}, KOVArrowTail), S_OK);
    Tie(others, arrow);
    for (const KOVIDrwLeader_var& leader : {a, b, hanging})
        for (const KOVBaseUnknown_var& element :
             {KOVBaseUnknown_var(a), KOVBaseUnknown_var(b), KOVBaseUnknown_var(note_), KOVBaseUnknown_var(arrow),
              KOVBaseUnknown_var(others)}) {
            // Read anew for each pair. A tie that would close a circle leaves the head in place,
            // unlike one to an element that merely can't be tied to, where the head goes to the
            // element.
            const KOVMathPoint2D head = leader->GetPoint(1);
            EXPECT_EQ(leader->SetAssociativePosition(element.GetObject(), {}, {}), E_FAIL);
            EXPECT_EQ(leader->SetAssociativeOrientation(element.GetObject(), KOVAssProjectingAligned), E_FAIL);
            EXPECT_EQ(leader->GetPoint(1), head) << "it doesn't go there either";
        }
    // The note itself can't follow that leader either, but here the refusal is S_FALSE and no
    // error. The other note can be tied to the hole, since that leads back to nothing.
    EXPECT_EQ(annotation_->SetAssociativePosition(others.GetObject(), 0, true, {}, {}), S_FALSE);
    EXPECT_EQ(other->SetAssociativePosition(hole_.GetObject(), 0, true, {}, {}), S_OK);
}

TEST_F(LeaderBuild, ACircleOfAssociationsEnds)
{
    // Older documents have some.
    const KOVIDrwLeader_var a = AddLeader(2, {150, 50}), b = AddLeader(2, {150, 60});
    for (const auto& [leader, element] : {std::pair{a, b}, {b, a}}) {
        // The tie to the hole yields a valid association, whose element is then overwritten
        // directly in the attribute. SetAssociativePosition would refuse to make this circle.
        Tie(leader, hole_);
        const KOVISpecAttrAccess_var tie = leader->GetAssociativePosition();
        tie->SetSpecObject(KOVKeySetDraftCatalog::DrwAssociationElement, element);
    }
    // The update has to come to an end and resolves the circle by deleting both associations.
    KOVDrwUpdateEngine::Update(note_);
    EXPECT_FALSE(a->GetAssociativePosition() || b->GetAssociativePosition()) << "they stay where they are";

    // Leaders that are attached to each other and to nothing else.
    const KOVIDrwLeader_var first = Add("DrwLeader"), second = Add("DrwLeader");
    for (const auto& [leader, element] : {std::pair{first, second}, {second, first}}) {
        leader->AddPoint(0, 1, 2);
        leader->SetAttachElement(element);
    }
    // Neither the build nor the deletion may go round for ever, although each of the two leaders
    // refers to the other.
    KOVISpecObject_var(first)->Build();
    view_->RemoveComponent(first);
    EXPECT_TRUE(first.IsNull() && second.IsNull()) << "each goes with what it is attached to";
}

TEST_F(LeaderBuild, FollowsAnElementThatIsNoAnnotation)
{
    // Counted before the leader is added but after hole_ exists, which matters for the last line
    // of the test.
    const int features = container_->GetNumberOfFeatures();
    const KOVIDrwLeader_var leader = Add("DrwLeader");
    leader->AddPoint(0, 1, 2);
    const KOVIDrwSubscriber_var subscriber = leader;
    // Having nothing to connect to is no error: the call succeeds and the leader simply stays
    // unconnected.
    EXPECT_EQ(subscriber->DoConnection(), S_OK);
    EXPECT_FALSE(subscriber->IsConnected()) << "it is attached to nothing";
    // Attaching connects by itself, so the explicit call after it finds nothing left to do and
    // returns S_FALSE.
    leader->SetAttachElement(hole_);
    EXPECT_TRUE(subscriber->IsConnected());
    EXPECT_EQ(subscriber->DoConnection(), S_FALSE);
    Listen(view_);
    KOVAnnModelToolbox::DispatchModify(hole_.GetObject());
    EXPECT_EQ(TakeLog(), "recorded recorded KOVModify KOVModify ") << "the hole, and the leader that was built with it";

    // Attached elsewhere, it lets go of the hole all the same.
    leader->SetAttachElement(note_);
    // What is released is the connection that was made, not one derived from the present attach
    // element, which is the note by now.
    EXPECT_EQ(subscriber->RemoveConnection(), S_OK);
    EXPECT_FALSE(subscriber->IsConnected());
    // One entry pair is left, that of the hole itself; the leader is no longer built with it.
    KOVAnnModelToolbox::DispatchModify(hole_.GetObject());
    EXPECT_EQ(TakeLog(), "recorded KOVModify ");
    subscriber->DoConnection();
    EXPECT_FALSE(subscriber->IsConnected()) << "the note builds its leaders itself";

    // Attached to the hole and then to the other circle, so that the deletion of the hole tests
    // whether the older attachment still counts.
    leader->SetAttachElement(hole_);
    const KOVISpecObject_var other = geometry_.AddCircle({160, 90}, 5);
    leader->SetAttachElement(other);
    view_->RemoveComponent(hole_);
    EXPECT_FALSE(leader.IsNull()) << "it was attached to another one since";
    view_->RemoveComponent(other);
    EXPECT_TRUE(leader.IsNull());
    // The leader and the other circle came and went, and the hole, which was in the count, is gone
    // as well: 1 + 1 - 3 = -1.
    EXPECT_EQ(container_->GetNumberOfFeatures(), features - 1);
}

/// Geometry that somebody only shows, such as a preview: it lies in no document.
class Preview : public KOVIDifLine {
public:
    // A horizontal line at y = 60, given by nothing but its end points.
    void GetEndPoints(KOVMathPoint2D& start, KOVMathPoint2D& end) override { start = {0, 60}, end = {200, 60}; }
};

TEST_F(LeaderBuild, GoesToWhatItCannotBeTiedTo)
{
    const KOVIDrwLeader_var leader = AddLeader(2, {180, 70});
    const KOVBaseUnknown_var preview(new Preview);
    // The preview can't be tied to, yet the head goes to the nearest point on it, from (180, 70)
    // down to (180, 60). So the failure doesn't mean that the leader is unchanged.
    EXPECT_EQ(leader->SetAssociativePosition(preview.GetObject(), {}, {}), E_FAIL);
    EXPECT_EQ(leader->GetPoints(), (Points{{180, 60}}));
    const KOVCheckLog log;
    EXPECT_EQ(leader->SetAssociativePosition(nullptr, {}, {}), E_INVALIDARG);
}

TEST_F(LeaderBuild, LetsWhatItMovesTurnWithItsOwnElement)
{
    const KOVISpecObject_var edge = geometry_.AddLine({0, 0}, {300, 20});
    // The note takes its direction from the hole, while the aligned leader below moves the note
    // with the edge. A changed place can change the angle and the other way round.
    ASSERT_EQ(annotation_->SetAssociativeOrientation(hole_.GetObject(), {}), S_OK);
    TieSide(AddLeader(2, {150, 10}), edge, KOVAssProjectingAligned);
    sheet_->Update();
    KOVDrawingGeometry::Move(edge, {0, 25});
    sheet_->Update();
    double x = 0, y = 0, laterX = 0, laterY = 0;
    annotation_->GetPosition(x, y);
    const double angle = annotation_->GetOrientation();
    // One more build without any change must leave the note where it is. This shows that the
    // update had settled place and angle together, within 0.01.
    note_->Build();
    annotation_->GetPosition(laterX, laterY);
    ExpectNear(KOVMathPoint2D(laterX, laterY), {x, y}, "built again", 1e-2);
    EXPECT_NEAR(annotation_->GetOrientation(), angle, 1e-2);
}

TEST_F(LeaderBuild, KeepsItsTieWhereItCannotGetAnother)
{
    const KOVIDrwLeader_var leader = AddLeader(2, {180, 60});
    Tie(leader, hole_);
    // A point that is deleted right away, so only its handle is left to be offered.
    const KOVISpecObject_var gone = geometry_.AddPoint({1, 2});
    KOVAnnModelToolbox::DeleteSpec(gone.GetObject());
    const Points points = leader->GetPoints();
    // The exact error is left open here; what counts is that the call fails and that the old tie
    // and the points survive it.
    EXPECT_TRUE(Failed(leader->SetAssociativePosition(gone.GetObject(), {}, {})));
    EXPECT_TRUE(Failed(leader->SetAssociativeOrientation(gone.GetObject(), {})));
    EXPECT_EQ(KOVIAnnLinks_var(leader)->SetLinks({gone, nullptr, nullptr}), E_INVALIDARG);
    EXPECT_EQ(leader->GetPoints(), points);
    KOVBaseUnknown_var element;
    leader->GetAssociativePosition()->GetElement(element);
    EXPECT_TRUE(element == hole_);

    // The leader is deleted with its note. Calls through the handle that is left must answer with
    // a failure.
    view_->RemoveComponent(note_);
    EXPECT_TRUE(Failed(leader->SetAssociativePosition(hole_.GetObject(), {}, {})));
    EXPECT_TRUE(Failed(leader->SetAssociativeOrientation(hole_.GetObject(), {})));
}

TEST_F(LeaderBuild, MayTakeOverAnAssociation)
{
    const KOVIDrwLeader_var a = AddLeader(2, {180, 60}), b = AddLeader(1, {190, 60});
    Tie(a, hole_);
    const KOVIDrwAssociativePosition_var position = a->GetAssociativePosition();
    // The other leader takes the association before the first one lets go of it. Clearing the
    // first must then not delete what now belongs to the second.
    b->SetAssociativePosition(position);
    a->SetAssociativePosition(nullptr);
    EXPECT_TRUE(b->GetAssociativePosition() == position);
    EXPECT_FALSE(a->GetAssociativePosition());
}

TEST_F(LeaderBuild, BuildsWhatHangsOnTheLeader)
{
    const KOVISpecObject_var edge = geometry_.AddLine({150, 0}, {150, 90});
    const KOVIDrwLeader_var leader = AddLeader(2, {180, 70});
    leader->AddPoint(1, 170, 20);
    KOVIDrwLeader_var tied, standing;
    // Both are attached to the leader at its point 2, at (170, 20), and not to the note.
    KOVIDrwEltWithLeader_var(leader)->AddLeader(2, {190, 60}, KOVSymbolNone, tied);
    KOVIDrwEltWithLeader_var(leader)->AddLeader(2, {150, 25}, KOVSymbolNone, standing);
    Tie(tied, hole_);
    TieSide(standing, edge);
    // Point 2 goes to (175, 30), from where the standing leader starts. Its offset from the edge x
    // = 150 is brought up to date at once and is 175 - 150 = 25. The sign depends on the side of
    // the edge, so the amount is compared.
    leader->SetPoint(2, 175, 30);
    EXPECT_NEAR(std::abs(standing->GetAssociativeOrientation()->GetOffset()), 25, 1e-9);
    KOVDrawingGeometry::Move(hole_, {3, 4});
    // Building the leader builds what hangs on it: the tied head follows the hole to (168, 64),
    // and the standing one gets its foot at the new height, (150, 30).
    KOVISpecObject_var(leader)->Build();
    EXPECT_EQ(tied->GetPoints(), (Points{{168, 64}}));
    EXPECT_EQ(standing->GetPoints(), (Points{{150, 30}}));
}

// --- the side at the head

TEST_F(LeaderBuild, KeepsItsSideAcrossAnEdge)
{
    const KOVISpecObject_var edge = geometry_.AddLine({150, 0}, {150, 90});
    const KOVIDrwLeader_var leader = AddLeader(2, {150, 30});
    leader->AddPoint(1, 130, 40);
    TieSide(leader, edge);
    KOVISpecObject_var(leader)->Build();
    // The side stands at a right angle to the edge, so the head slides along it from (150, 30) to
    // (150, 40), level with point 2.
    EXPECT_EQ(leader->GetPoints(), (Points{{150, 40}, {130, 40}}));
    KOVDrawingGeometry::Move(edge, {5, 0});
    leader->SetPoint(2, 120, 45);
    // Setting the point measures the offset against the moved edge, 155 - 120 = 35, although the
    // leader hasn't been built yet.
    EXPECT_NEAR(std::abs(leader->GetAssociativeOrientation()->GetOffset()), 35, 1e-9);
    note_->Update();
    EXPECT_EQ(leader->GetPoints(), (Points{{155, 45}, {120, 45}}));

    // An aligned side also takes its other end along.
    TieSide(leader, edge, KOVAssProjectingAligned);
    KOVDrawingGeometry::Move(edge, {-10, 0});
    note_->Update();
    // The edge went from x = 155 to 145 and the head with it, while point 2 is still at (120, 45).
    // The offset is measured anew as 145 - 120 = 25.
    EXPECT_EQ(leader->GetPoints(), (Points{{145, 45}, {120, 45}}));
    EXPECT_NEAR(std::abs(leader->GetAssociativeOrientation()->GetOffset()), 25, 1e-9);
    KOVDrawingGeometry::Move(edge, {10, 0});
    // Puts the head back on x = 155 before the edge is removed, so the last check can tell that it
    // stays there.
    note_->Update();

    view_->RemoveComponent(edge);
    note_->Update();
    EXPECT_FALSE(leader->GetAssociativeOrientation());
    EXPECT_EQ(leader->GetPoints(), (Points{{155, 45}, {120, 45}}));
}

TEST_F(LeaderBuild, MovesTheNoteWithTheEdgeThatItsLeaderStandsOn)
{
    const KOVISpecObject_var edge = geometry_.AddLine({150, 0}, {150, 90});
    const KOVIDrwLeader_var leader = AddLeader(2, {150, 20});
    // The leader has no point besides its head, so the side at the head ends at the note. Being
    // aligned, it can only be kept by moving the note.
    TieSide(leader, edge, KOVAssProjectingAligned);
    const KOVMathPoint2D start = leader->GetPoint(0);
    leader->SetPoint(0, 120, 20);
    EXPECT_EQ(leader->GetPoint(0), start) << "only the build moves it";
    // Built twice, because a note that is moved by its own leader could drift a little further
    // with each build.
    note_->Build();
    note_->Build();
    ExpectNear(leader->GetPoint(0), start, "where it was tied");
    KOVDrawingGeometry::Move(edge, {7, 0});
    note_->Update();
    note_->Build();
    // The edge moved by 7 and takes the start along, and with it the note; the additional build
    // adds nothing to that.
    ExpectNear(leader->GetPoint(0), start + KOVMathVector2D(7, 0));
    ExpectNear(leader->GetPoint(1), {157, 20});
}

TEST_F(LeaderBuild, HasItsHeadWhereItIsTiedAlsoAcrossAnEdge)
{
    const KOVISpecObject_var edge = geometry_.AddLine({150, 0}, {150, 90});
    const KOVIDrwLeader_var leader = AddLeader(2, {180, 60});
    Tie(leader, hole_);
    TieSide(leader, edge);
    // Whatever place the two ties agree on is the reference. The position decides the head, and
    // standing on the edge must not pull it away.
    const KOVMathPoint2D head = leader->GetPoint(1);
    for (int i = 0; i < 2; ++i) {
        note_->Build();
        ExpectNear(leader->GetPoint(1), head);
        // Cuts the position off from the hole after the first build, so the second one checks the
        // head with the association isolated. Isolating it again is no error.
        EXPECT_EQ(KOVIAnnIsolate_var(leader->GetAssociativePosition())->Isolate(0), S_OK);
    }
    view_->RemoveComponent(hole_);
    leader->SetAssociativePosition(nullptr);
    note_->Build();
    // With the position gone the edge decides alone: the head is the foot on x = 150, level with
    // the start of the leader at y = 20.
    ExpectNear(leader->GetPoint(1), {150, 20});
}

TEST_F(LeaderBuild, MakesTheShoulderOfAFixedToleranceLonger)
{
    const KOVISpecObject_var tolerance = Add(GetToleranceType());
    const KOVIDrwAnnotationComponent_var annotation = tolerance;
    annotation->SetPosition(100, 20);
    annotation->SetOrientation(90); // its leader leaves upwards from (100, 30)
    const KOVISpecObject_var edge = geometry_.AddLine({150, 0}, {150, 90}),
                             parallel = geometry_.AddLine({100, 70}, {200, 70}), mark = geometry_.AddPoint({100, 20});
    KOVIDrwLeader_var leader;
    KOVIDrwEltWithLeader_var(tolerance)->AddLeader(2, {150, 45}, KOVSymbolNone, leader);
    leader->SetAnchorPoint(2);
    KOVISpecObject_var(leader)->Build();
    KOVIDftElementWithLeader_var(tolerance)->SetAnchorDelta(2, 15);
    TieSide(leader, edge, KOVAssProjectingAligned);
    // Fixes the tolerance to the mark at (100, 20). The aligned leader therefore can't move it as
    // it would move a free note, and only the shoulder is left to give way.
    EXPECT_EQ(annotation->SetAssociativePosition(mark.GetObject(), 0, true, {}, KOVAssProjectingFixed), S_OK);

    // A deliberately wrong offset: it would matter if the leader could move the annotation, but
    // here the build must not use it.
    leader->GetAssociativeOrientation()->SetOffset(99); // of no account here
    tolerance->Build();
    // The start is 15 above (100, 30), where the leader leaves the tolerance, and the head is its
    // foot on x = 150.
    ExpectNear(leader->GetPoint(0), {100, 45});
    ExpectNear(leader->GetPoint(1), {150, 45});
    // A side at a right angle to y = 70 runs in the same direction as the shoulder, so no length
    // of the shoulder is singled out and the start falls back to (100, 30).
    TieSide(leader, parallel, KOVAssProjectingAligned);
    tolerance->Build();
    ExpectNear(leader->GetPoint(0), {100, 30}, "there is no such point");
    double x = 0, y = 0;
    annotation->GetPosition(x, y);
    ExpectNear(KOVMathPoint2D(x, y), {100, 20});
}

TEST_F(LeaderBuild, StaysAsItIsInALockedView)
{
    const KOVISpecObject_var view = drawing_->CreateView(sheet_, "Locked", 0, 0, 1, LockedView);
    // The hole and the note must lie in the locked view themselves; hole_ and note_ belong to the
    // ordinary one.
    const KOVISpecObject_var hole = KOVDrawingGeometry(view).AddCircle({160, 60}, 5), note = Add(GetNoteType(), view);
    KOVIDrwLeader_var leader;
    KOVIDrwEltWithLeader_var(note)->AddLeader(2, {180, 60}, KOVSymbolNone, leader);
    // Tying still works and places the head at (165, 60). The lock is about what an update does
    // afterwards.
    Tie(leader, hole);
    TieSide(leader, hole);
    KOVDrawingGeometry::Move(hole, {3, 4});
    note->Update();
    // Without the lock the head would be at (168, 64) now.
    EXPECT_EQ(leader->GetPoint(1), KOVMathPoint2D(165, 60));
    view->RemoveComponent(hole);
    note->Update();
    EXPECT_TRUE(leader->GetAssociativePosition() && leader->GetAssociativeOrientation())
        << "nor is a broken association deleted";
}

// --- services

TEST_F(LeaderBuild, SaysWhatItIsBuiltFrom)
{
    const KOVIDrwLeader_var leader = AddLeader(2, {180, 60});
    KOVIDrwLeader_var hanging;
    KOVIDrwEltWithLeader_var(leader)->AddLeader(1, {170, 80}, KOVSymbolNone, hanging);
    Tie(leader, hole_);
    TieSide(leader, hole_);
    // The order is fixed: the position first, then the orientation, then what hangs on the leader.
    // What the leader is tied to isn't in the list itself.
    EXPECT_EQ(
        KOVIDrwUpdateObservable_var(leader)->GetListDependencies(),
        (KOVListValKOVISpecObject_var{leader->GetAssociativePosition(), leader->GetAssociativeOrientation(), hanging}));
    EXPECT_TRUE(KOVIDrwObjectToUpdate_var(leader)->GetObjectToUpdate() == note_);
}

TEST_F(LeaderBuild, HasAWitnessLineToGeometryInAnotherPlane)
{
    auto addView = [this](double height) {
        const KOVISpecObject_var view = drawing_->CreateView(sheet_, "", 0, 0, 1, "DifCaptureApplicativeView");
        // The plane lies parallel to the xy plane at the given height, with the same axes, so a
        // point (x, y) of the view is (x, y, height) in space.
        KOVIDibSupportPlane_var(view)->SetPlane({{0, 0, height}, {1, 0, 0}, {0, 1, 0}});
        return view;
    };
    const KOVISpecObject_var notes = addView(50), model = addView(20), note = Add(GetNoteType(), notes);
    const KOVISpecObject_var hole = KOVDrawingGeometry(model).AddCircle({160, 60}, 5);
    KOVIDrwLeader_var leader;
    KOVIDrwEltWithLeader_var(note)->AddLeader(2, {180, 60}, KOVSymbolNone, leader);
    const KOVIAnnElementWithWitnessLines_var lines = leader;
    note->Build();
    // As long as the leader isn't tied there is nothing to connect, so the build makes no line.
    EXPECT_TRUE(lines->GetWitnessLines().IsEmpty());
    Tie(leader, hole);
    note->Build();
    ASSERT_EQ(lines->GetWitnessLines().Size(), 1);
    KOVMathPoint start, end;
    EXPECT_EQ(KOVIAnnShapeElem3D_var(lines->GetWitnessLines()[1])->GetEndPoints(start, end), S_OK);
    // The line bridges the two planes at the head: it starts in the note's plane at 50 and ends in
    // that of the hole at 20.
    EXPECT_EQ(start, KOVMathPoint(165, 60, 50));
    EXPECT_EQ(end, KOVMathPoint(165, 60, 20));
    EXPECT_TRUE(lines->GetWitnessLines()[1]->IsShape3DCandidate());

    sheet_->Update();
    // The new origin shifts the hole by 7 in x and lifts its plane to 30. The hole isn't touched
    // in its own view, so the leader has to follow the plane: 165 + 7 = 172.
    EXPECT_EQ(KOVIDibSupportPlane_var(model)->SetPlane({{7, 0, 30}, {1, 0, 0}, {0, 1, 0}}), S_OK);
    sheet_->Update();
    KOVIAnnShapeElem3D_var(lines->GetWitnessLines()[1])->GetEndPoints(start, end);
    EXPECT_EQ(start, KOVMathPoint(172, 60, 50)) << "the model's view was moved";
    EXPECT_EQ(end, KOVMathPoint(172, 60, 30));

    const int features = container_->GetNumberOfFeatures();
    EXPECT_EQ(KOVIDftLeader_var(leader)->RemoveAssociativity(), S_OK);
    // The line is deleted by the build that follows, not by taking the tie away. With the
    // association that makes two features less.
    note->Build();
    EXPECT_TRUE(lines->GetWitnessLines().IsEmpty());
    EXPECT_EQ(container_->GetNumberOfFeatures(), features - 2);
}

TEST_F(LeaderBuild, LetsGoOfItsGeometryWithTheLastCopy)
{
    const KOVIDrwLeader_var leader = AddLeader(2, {180, 60});
    const KOVISpecObject_var connection = Make(ConnectionType);
    KOVAnnModelToolbox::SetGeometryConnection(leader.GetObject(), connection);
    // Copying the note copies its leader, which then uses the same connection. There are three
    // users of it now.
    const KOVISpecObject_var copy = note_->InstanciateForCopy(container_, ""),
                             other = note_->InstanciateForCopy(container_, "");
    KOVAnnModelToolbox::DeleteSpec(copy.GetObject());
    EXPECT_EQ(TakeLog(), "");
    // Taken out of the document in this mode, the leader doesn't clean the connection, for the
    // remaining copy still needs it.
    note_->RemoveComponent(note_, 1); // as when the document is closed
    EXPECT_EQ(TakeLog(), "");
    EXPECT_FALSE(connection.IsNull());
    KOVAnnModelToolbox::DeleteSpec(other.GetObject());
    // The last user is deleted for good, so the connection is cleaned once and then deleted.
    EXPECT_EQ(TakeLog(), "cleaned ");
    EXPECT_TRUE(connection.IsNull());
}

TEST_F(LeaderBuild, LeavesTheGeometryOfItsNoteAlone)
{
    const KOVIDrwLeader_var leader = AddLeader(2, {180, 60});
    const KOVISpecObject_var connection = Make(ConnectionType);
    // The leader and its note share one connection, so deleting the leader alone must not take it
    // from the note.
    for (const KOVBaseUnknown_var& user : {KOVBaseUnknown_var(leader), KOVBaseUnknown_var(note_)})
        KOVAnnModelToolbox::SetGeometryConnection(user.GetObject(), connection);
    KOVAnnModelToolbox::DeleteSpec(leader.GetObject());
    EXPECT_FALSE(connection.IsNull());
    KOVAnnModelToolbox::SetGeometryConnection(AddLeader(2, {180, 60}).GetObject(), connection);
    // The new leader goes with its note. With both users gone in one deletion nobody is left to
    // count as a remaining user, and the connection goes too.
    KOVAnnModelToolbox::DeleteSpec(note_.GetObject());
    EXPECT_TRUE(connection.IsNull()) << "both go";
}

TEST_F(LeaderBuild, HandsItsLinksToACopy)
{
    const KOVISpecObject_var edge = geometry_.AddLine({150, 0}, {150, 90}), other = geometry_.AddPoint({1, 1});
    const KOVIDrwLeader_var leader = AddLeader(2, {180, 60});
    const KOVIAnnLinks_var links = leader;
    const KOVBaseUnknown_var none;
    // There are three places with a fixed meaning: the element of the position, one that stays
    // empty here, and the element of the orientation.
    EXPECT_EQ(links->GetLinks(), (KOVListValKOVBaseUnknown_var{none, none, none}));
    // Links can be exchanged but not created: without associations there is nothing to put them
    // into.
    EXPECT_EQ(links->SetLinks({hole_, none, edge}), E_FAIL);
    Tie(leader, hole_);
    TieSide(leader, edge);
    EXPECT_EQ(links->GetLinks(), (KOVListValKOVBaseUnknown_var{hole_, none, edge}));
    EXPECT_EQ(links->DetachLinks(), links->GetLinks()) << "only an application's connectors are taken out";
    // The list must have its three places, even if one of them is empty.
    EXPECT_EQ(links->SetLinks({hole_, none}), E_FAIL);
    EXPECT_EQ(links->SetLinks({other, none, hole_}), S_OK);
    EXPECT_EQ(links->GetLinks(), (KOVListValKOVBaseUnknown_var{other, none, hole_}));
    // An empty entry leaves that link as it is, so the position stays on the other point and only
    // the orientation changes.
    EXPECT_EQ(links->SetLinks({none, none, edge}), S_OK);
    EXPECT_EQ(links->GetLinks(), (KOVListValKOVBaseUnknown_var{other, none, edge}));

    KOVBaseUnknown_var element;
    int kind = -1;
    const KOVIDftLeader_var facade = leader;
    EXPECT_EQ(facade->GetAssociativity(element, kind), S_OK);
    // Kind 0 is the position and 1 the orientation. With both present the position is the one
    // reported.
    EXPECT_TRUE(element == other && kind == 0);
    EXPECT_EQ(facade->SetAssociativity(edge.GetObject(), 1), E_FAIL) << "its head is tied already";
    // Removes the orientation along with the position; otherwise the next query would still report
    // the edge.
    facade->RemoveAssociativity();
    EXPECT_EQ(facade->GetAssociativity(element, kind), E_FAIL);
    EXPECT_EQ(facade->SetAssociativity(edge.GetObject(), 1), S_OK);
    EXPECT_EQ(facade->GetAssociativity(element, kind), S_OK);
    EXPECT_TRUE(element == edge && kind == 1);

    bool authorized = true;
    KOVUnicodeString message;
    // The call succeeds, and the refusal is in its output. The flag starts as true so that it has
    // to be written, and a message must give the reason.
    EXPECT_EQ(KOVICCPable_var(leader)->IsCutCopyAuthorized(nullptr, authorized, message), S_OK);
    EXPECT_FALSE(authorized || message.IsEmpty());
}

} // namespace

// Binds the implementations to the two test types. It stands after the classes because it needs
// their definitions; the tests above use only the type names from the top of the file.
KOV_BOA(KOVIAnnGeometryConnection, Connection, ConnectionType)
KOV_BOA(KOVIDrwLock, Lock, LockedView)
