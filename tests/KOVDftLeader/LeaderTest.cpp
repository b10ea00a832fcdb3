// Leaders as the host edits them: points, gaps, symbols, where they start, and what hangs on them.
#include "DftAnchorSymbol.h"
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVError.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnSet.h"
#include "KOVIDrwLeaderModel.h"
#include "KOVIDrwText.h"
#include "KOVIOsmExtendable.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIVisProperties.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVKeysDrwLeader.h"
#include "KOVKeysView.h"
#include "KOVMathConstant.h"
#include "KOVSymbolType.h"
#include "KOVUnicodeString.h"
#include "NoteWithLeaders.h"
#include <cstring>
#include <functional>
#include <limits>

namespace {

namespace Keys = KOVKeySetDraftCatalog;

// The fixture supplies a note at (100, 20) whose two anchor points lie at (100, 20) and (110, 20).
// By default a leader starts 3 outside of its anchor point, which is where the (97, 20) and (113,
// 20) in the tests come from. Only the text helper is added here.
class Leader : public NoteWithLeaders {
protected:
    // The text gets the same position as the note, so starts and slides can be compared with the
    // same numbers.
    KOVIDrwText_var AddText() const
    {
        const KOVIDrwText_var text = Add("DrwText");
        text->SetStringAt("bush", 0, 0);
        text->SetPosition(100, 20);
        return text;
    }
};

// Two ways of counting meet here. AddPoint takes the number of points that stay in front of the
// new one, so 0 puts it first, while GetPoint, SetPoint and RemovePoint count the stored points
// from 1 and keep 0 for the start at the annotation.
TEST_F(Leader, HasPointsInOrder)
{
    const KOVIDrwLeader_var leader = AddLeader(0, {10, 1});
    leader->AddPoint(1, 30, 3);
    // Going in after one point, (30, 3) follows (10, 1); then (20, 2) goes in at the same place
    // and pushes (30, 3) back. The last call puts (0, 5) in front of all of them.
    leader->AddPoint(1, 20, 2);
    leader->AddPoint(0, 0, 5);
    for (int outside : {-1, 9}) leader->AddPoint(outside, 7, 7);
    EXPECT_EQ(leader->GetPoints(), (Points{{0, 5}, {10, 1}, {20, 2}, {30, 3}}));
    // Of the four points the second changes. Position 5 is past the end, and once the third is
    // removed so is position 4, hence both of those calls must do nothing.
    leader->SetPoint(2, 11, 12);
    leader->SetPoint(5, 7, 7);
    leader->RemovePoint(3);
    leader->RemovePoint(4);
    EXPECT_EQ(leader->GetPoints(), (Points{{0, 5}, {11, 12}, {30, 3}}));
    for (int outside : {-1, 4}) EXPECT_EQ(leader->GetPoint(outside), KOVMathPoint2D()) << outside;

    // A document may have lost a coordinate.
    const KOVISpecAttrAccess_var attributes = leader;
    // The lists now hold three x but two y. Inserting in the middle would pair the later
    // coordinates wrongly, so that call must change nothing. SetPoint still writes the x of 31,
    // while the missing y goes on reading as 0.
    attributes->RemovePosition(Keys::DrwLeaderYList, 3);
    leader->AddPoint(1, 7, 7);
    leader->SetPoint(3, 31, 7);
    EXPECT_EQ(leader->GetPoints(), (Points{{0, 5}, {11, 12}, {31, 0}}));
    // Appending after the last point has to fill the hole in the y list first; otherwise the 4
    // would become the y of the third point instead of the fourth.
    leader->AddPoint(3, 40, 4);
    EXPECT_EQ(leader->GetPoints(), (Points{{0, 5}, {11, 12}, {31, 0}, {40, 4}}));
    leader->RemovePoint(4);
    leader->RemovePoint(3);
    EXPECT_EQ(leader->GetPoints(), (Points{{0, 5}, {11, 12}}));
    // Position -1 stands for all points when removing, although it is merely out of range for
    // adding and reading.
    leader->RemovePoint(-1);
    EXPECT_EQ(leader->GetNbPoints(), 0);
}

// A gap is stored as two numbers along the line: the whole part is the segment counted from the
// head, the fraction how far along that segment the end lies. The last segment runs to the start
// at the annotation.
TEST_F(Leader, IsInterruptedBetweenTwoPickedPoints)
{
    const KOVIDrwLeader_var leader = AddLeader(1, {50, 20});
    leader->AddPoint(1, 50, 60);
    leader->AddPoint(2, 97, 60); // and from there to (97, 20) on the note
    KOVRawColldouble gaps;
    // Each picked point goes to the nearest place on the line. (52, 30) is 10 of 40 along the
    // first segment, which gives 1.25, and (99, 40) is 20 of 40 along the third, which gives 3.5.
    // The ends are stored in ascending order although they were picked the other way round.
    EXPECT_EQ(leader->AddGap({99, 40}, {52, 30}), S_OK);
    // Both picks fall on the same place, and a gap without length is refused.
    EXPECT_EQ(leader->AddGap({51, 60}, {51, 60}), E_FAIL);
    EXPECT_EQ(leader->GetGaps(gaps), S_OK);
    EXPECT_EQ(gaps, (KOVRawColldouble{1.25, 3.5}));
    // On the way from (97, 60) down to (97, 20) these picks lie 36 and 32 along the 40, so they
    // are stored as 3.8 and 3.9. That is what remains once the first gap is removed.
    EXPECT_EQ(leader->AddGap({98, 24}, {98, 28}), S_OK);
    int count = 0;
    EXPECT_EQ(leader->GetNbGaps(count), S_OK);
    EXPECT_EQ(count, 2);
    for (int outside : {-1, 3}) EXPECT_EQ(leader->RemoveGap(outside), E_FAIL);
    EXPECT_EQ(leader->RemoveGap(1), S_OK);
    EXPECT_EQ(leader->GetGaps(gaps), S_OK);
    EXPECT_EQ(gaps, (KOVRawColldouble{3.8, 3.9}));

    // Neither call finds its position, so the gap has to survive them.
    leader->AddPoint(7, 1, 1);
    leader->RemovePoint(7);
    leader->GetNbGaps(count);
    EXPECT_EQ(count, 1) << "no point came or went";
    // The numbers of a gap count segments, so they would point at other places after a point is
    // gone. A real removal therefore drops the gaps.
    leader->RemovePoint(2);
    leader->GetNbGaps(count);
    EXPECT_EQ(count, 0);
}

// The start isn't stored as a point of its own: it follows from the anchor point, the delta in
// front of it and the direction of the annotation. Setting point 0 therefore changes the delta.
TEST_F(Leader, StartsAtAnAnchorPointOfItsAnnotation)
{
    const KOVIDrwLeader_var leader = AddLeader(2, {150, 50});
    ExpectNear(leader->GetPoint(0), {113, 20});
    // Only the part along the anchor direction counts: x becomes 118, a delta of 8, and the y of
    // 25 is dropped. The next call aims behind the anchor point, and the delta stops at 0.
    leader->SetPoint(0, 118, 25);
    ExpectNear(leader->GetPoint(0), {118, 20}, "it slides along its direction");
    leader->SetPoint(0, 90, 25);
    ExpectNear(leader->GetPoint(0), {110, 20}, "but not into the note");
    // Turned by 90 degrees about (100, 20) the right anchor point comes to (100, 30), and the
    // delta of 4 continues upwards to (100, 34).
    owner_->SetAnchorDelta(2, 4);
    annotation_->SetOrientation(90);
    ExpectNear(leader->GetPoint(0), {100, 34});
    // With the view turned by 30 degrees and the orientation taken from the other reference, the
    // delta of 4 points at 60 degrees: 2 in x and 2 * sqrt(3) in y from (100, 30).
    KOVISpecAttrAccess_var(view_)->SetDouble(Keys::ViewAngle, KOVPI / 6);
    annotation_->SetOrientationReference(0);
    ExpectNear(leader->GetPoint(0), {102, 30 + 2 * std::sqrt(3)}, "in a view that is turned on the sheet");
    annotation_->SetOrientationReference(1);
    ExpectNear(leader->GetPoint(0), {100, 34});
    annotation_->SetOrientation(0);

    int number = 0;
    bool stored = false;
    leader->GetAnchorPoint(number, stored);
    EXPECT_TRUE(number == 2 && stored);
    // Zero takes the stored choice away, and from then on the place of the head decides. A head at
    // 105 is as far from 100 as from 110 and gets number 1.
    leader->SetAnchorPoint(0);
    for (const auto& [x, nearest] : {std::pair{90., 1}, {105., 1}, {150., 2}}) {
        leader->SetPoint(1, x, 50);
        leader->GetAnchorPoint(number, stored);
        EXPECT_TRUE(number == nearest && !stored) << x;
    }

    // A leader that belongs to nothing starts nowhere.
    const KOVIDrwLeader_var lone = Make("DrwLeader");
    // The points of a leader without an annotation can be edited, but it has no start. Point 0
    // then reads as a default point, and a gap fails because the line isn't complete.
    lone->AddPoint(0, 3, 4);
    lone->SetPoint(0, 5, 6);
    EXPECT_EQ(lone->GetPoint(0), KOVMathPoint2D());
    EXPECT_EQ(lone->AddGap({3, 4}, {3, 5}), E_FAIL);
}

// Changes ask the application first, then act, then tell it. A refusal must leave no trace, so
// each change is tried twice: once refused, once allowed.
TEST_F(Leader, IsChangedWithTheConsentOfTheApplication)
{
    AddApplication();
    Listen(note_);
    const KOVIDrwLeader_var leader = AddLeader(2, {150, 50});
    EXPECT_EQ(TakeLog(), "add 2? added 2 OnAnnAddLeader ");
    leader->AddPoint(1, 130, 50);
    EXPECT_EQ(TakeLog(), "modify? modified ") << "once for the point and the gaps that go with it";

    const KOVISpecObject_var hole = geometry_.AddCircle({160, 60}, 5);
    // What the circle may have caused is taken out of the log, so that the first change is
    // compared with its own events only.
    TakeLog();
    // The order matters, since each change starts from what the one before left. The gap made
    // first must outlive the moves and ties for RemoveGap(1) to find it, and the point that
    // RemovePoint(2) takes is put back by the AddPoint after it. The removal of the leader has to
    // be last.
    const struct {
        const char* events;
        std::function<void()> change;
    } changes[] = {
        {"modify? modified ",
         [&] {
             leader->AddGap({140, 50}, {145, 50});
         }},
        {"modify? modified OnAnnModifLeader ", [&] { leader->SetPoint(1, 151, 51); }},
        {"modify? modified OnAnnModifLeader ", [&] { leader->SetPoint(0, 120, 20); }},
        {"modify? modified OnAnnModifLeader ", [&] { leader->SetAssociativePosition(hole.GetObject(), {}, {}); }},
        {"modify? modified ", [&] { leader->SetAssociativeOrientation(hole.GetObject(), {}); }},
        {"modify? modified ", [&] { leader->RemoveGap(1); }},
        {"modify? modified OnAnnModifLeader ", [&] { leader->RemovePoint(2); }},
        {"modify? modified ", [&] { leader->AddPoint(1, 130, 50); }},
        {"remove? removed OnAnnRemoveLeader ", [&] { owner_->RemoveLeader(1); }},
    };
    for (const auto& each : changes) {
        KOVRawColldouble gaps, gapsAfter;
        leader->GetGaps(gaps);
        const Points points = leader->GetPoints();
        const KOVMathPoint2D start = leader->GetPoint(0);
        const int features = container_->GetNumberOfFeatures();
        ApplicationRefuses = true;
        each.change();
        // The expected text is cut after its first blank, so for "modify? modified
        // OnAnnModifLeader " only "modify? " is left: the question came, and nothing was reported
        // after it.
        EXPECT_EQ(TakeLog(), std::string(each.events, std::strchr(each.events, ' ') + 1)) << each.events;
        leader->GetGaps(gapsAfter);
        // The number of features shows whether a refused tie to the circle already created
        // something before the question was answered.
        EXPECT_TRUE(gapsAfter == gaps && leader->GetPoints() == points && leader->GetPoint(0) == start &&
                    container_->GetNumberOfFeatures() == features)
            << each.events;
        ApplicationRefuses = false;
        each.change();
        EXPECT_EQ(TakeLog(), each.events);
    }
    // The last change removed the leader, and the handle that the test still holds has to notice
    // it.
    EXPECT_TRUE(leader.IsNull());

    ApplicationRefuses = true;
    KOVIDftLeader_var refused;
    EXPECT_EQ(owner_->AddLeader(0, {1, 1}, refused, KOVSymbolNone), E_FAIL);
    EXPECT_FALSE(refused);
}

// Number 0 removes all leaders, and it is all or nothing: the questions for the leaders come
// before the first removal.
TEST_F(Leader, IsAskedForBeforeAnyGoes)
{
    AddApplication();
    Listen(note_);
    AddLeader(1, {150, 50});
    ProtectedLeader = AddLeader(2, {150, 60});
    AddLeader(1, {150, 70});
    TakeLog();
    // The second of three leaders is protected. The log ends with its question, the third isn't
    // asked any more, and the first stays although it had agreed.
    EXPECT_EQ(owner_->RemoveLeader(0), E_FAIL);
    EXPECT_EQ(element_->GetNbLeader(), 3);
    EXPECT_EQ(TakeLog(), "remove? remove? ");
    ProtectedLeader = nullptr;
    // There is no fourth leader. That counts as success, with a question of its own and no report.
    EXPECT_EQ(owner_->RemoveLeader(4), S_OK);
    EXPECT_EQ(TakeLog(), "none? ") << "nothing went";
    EXPECT_EQ(owner_->RemoveLeader(0), S_OK);
    EXPECT_EQ(element_->GetNbLeader(), 0);
    // Three questions are followed by a single report for the whole removal.
    EXPECT_EQ(TakeLog(), "remove? remove? remove? removed OnAnnRemoveLeader ");
}

// The question comes before the check whether there is anything to do. Five calls without effect,
// three for a missing point, one for an empty gap and one for a missing gap, thus give five
// questions and no "modified".
TEST_F(Leader, IsNotToldOfWhereNothingChanged)
{
    AddApplication();
    Listen(note_);
    const KOVIDrwLeader_var leader = AddLeader(2, {150, 50});
    TakeLog();
    leader->SetPoint(7, 1, 1);
    leader->AddPoint(7, 1, 1);
    leader->RemovePoint(7);
    leader->AddGap({140, 50}, {140, 50});
    leader->RemoveGap(3);
    EXPECT_EQ(TakeLog(), "modify? modify? modify? modify? modify? ");
}

// The application may delete objects while it is being asked. After the question the code can't
// rely on the leader, its neighbours or its note still being there, and has to report failure
// instead of going on.
TEST_F(Leader, EndsWithWhatTheApplicationDeletesWhenAsked)
{
    AddApplication();
    const KOVIDrwLeader_var leader = AddLeader(2, {150, 50}), other = AddLeader(2, {150, 60});
    ApplicationDoes = [&] { KOVAnnModelToolbox::DeleteSpec(leader.GetObject()); };
    EXPECT_EQ(leader->AddGap({140, 42}, {130, 34}), E_FAIL);
    // After the first deletion the other leader is number 1, so the one to be removed disappears
    // during its own question.
    ApplicationDoes = [&] { KOVAnnModelToolbox::DeleteSpec(other.GetObject()); };
    EXPECT_EQ(owner_->RemoveLeader(1), E_FAIL);

    KOVIDftLeader_var added;
    ApplicationDoes = [&] { view_->RemoveComponent(note_); };
    EXPECT_EQ(owner_->AddLeader(0, {1, 1}, added, KOVSymbolNone), E_FAIL);
    EXPECT_FALSE(added);
    // The new leader must not stay behind as a root of the container when the note it was meant
    // for is gone.
    for (const KOVISpecObject_var& root : container_->ListRoots()) EXPECT_STRNE(root->GetType(), "DrwLeader");
}

TEST_F(Leader, EndsWithItsNoteThatTheApplicationDeletesInsteadOfMovingIt)
{
    using Change = std::function<HRESULT(const KOVIDrwAnnotationComponent_var&)>;
    // Each change gets a note of its own, since the one before was deleted while being asked.
    for (const Change& change : {Change([](const auto& note) { return note->SetPosition(1, 2); }),
                                 Change([](const auto& note) { return note->SetOrientation(30); })}) {
        const KOVISpecObject_var note = Add(GetNoteType());
        KOVIOsmExtendable_var(note)->AddExtension(Make(GetApplicationType()));
        KOVIDrwLeader_var leader;
        KOVIDrwEltWithLeader_var(note)->AddLeader(0, {1, 1}, KOVSymbolNone, leader);
        ApplicationDoes = [&] { KOVAnnModelToolbox::DeleteSpec(note.GetObject()); };
        EXPECT_EQ(change(note), E_FAIL);
        // The leader goes with its note even though the deletion came from inside a call on that
        // note.
        EXPECT_TRUE(leader.IsNull());
    }
}

// A coordinate that is not a number or is infinite must not reach the stored lists. The inner
// interface has no result to return and ignores it, while the one for applications answers with an
// error code.
TEST_F(Leader, PointsNowhereElseThanAtANumber)
{
    const KOVIDrwLeader_var leader = AddLeader(2, {150, 50});
    const double none = std::numeric_limits<double>::quiet_NaN(), far = std::numeric_limits<double>::infinity();
    const int features = container_->GetNumberOfFeatures();
    const KOVCheckLog log;
    leader->SetPoint(1, none, 3);
    leader->AddPoint(1, 3, far);
    EXPECT_EQ(leader->GetPoints(), (Points{{150, 50}}));
    const KOVMathPoint2D start = leader->GetPoint(0);
    leader->SetPoint(0, none, 3);
    // An infinite delta would move the start to infinity, so it is refused and the start is
    // compared with the one from before.
    EXPECT_TRUE(Failed(owner_->SetAnchorDelta(2, far)));
    ExpectNear(leader->GetPoint(0), start);
    const KOVIDftLeader_var facade = leader;
    EXPECT_EQ(facade->SetPoint(1, {none, 3}), E_INVALIDARG);
    EXPECT_EQ(facade->AddPoint(1, {3, far}), E_INVALIDARG);
    EXPECT_EQ(facade->AddGap({140, 42}, {none, far}), E_FAIL);
    EXPECT_EQ(owner_->SlideAlongLeader(far, 0), E_INVALIDARG);
    KOVRawColldouble gaps;
    facade->GetGaps(gaps);
    EXPECT_TRUE(gaps.IsEmpty());
    KOVIDftLeader_var added;
    // A failed call may not leave a half made leader, which the number of features at the end
    // would show.
    EXPECT_TRUE(Failed(owner_->AddLeader(1, {none, 1}, added, KOVSymbolNone)));
    EXPECT_FALSE(added);
    EXPECT_EQ(container_->GetNumberOfFeatures(), features);
}

// If telling the application fails, the leader already exists. It has to be taken out again before
// the error goes on to the caller, with the output handle still empty.
TEST_F(Leader, GoesAgainWhenTheApplicationFailsToHearOfIt)
{
    AddApplication();
    const int features = container_->GetNumberOfFeatures();
    KOVIDftLeader_var added;
    ApplicationFails = true;
    EXPECT_THROW(owner_->AddLeader(1, {1, 1}, added, KOVSymbolNone), KOVError::ThrowSmartPtr);
    EXPECT_FALSE(added);
    EXPECT_EQ(element_->GetNbLeader(), 0);
    EXPECT_EQ(container_->GetNumberOfFeatures(), features);
}

// A leader is moved, not copied: it leaves the old note, and what hangs on it at any depth belongs
// to the new one afterwards.
TEST_F(Leader, GoesToAnotherNoteWithItsBranches)
{
    const KOVISpecObject_var other = Add(GetNoteType());
    const KOVIDrwEltWithLeader_var otherElement = other;
    const KOVIDrwLeader_var leader = AddLeader(1, {150, 50});
    KOVIDrwLeader_var branch, twig;
    KOVIDrwEltWithLeader_var(leader)->AddLeader(1, {150, 60}, KOVSymbolNone, branch);
    KOVIDrwEltWithLeader_var(branch)->AddLeader(1, {150, 70}, KOVSymbolNone, twig);
    // The twig names the note directly here, although it hangs on the branch. The move has to
    // correct such a reference too, or the twig would still belong to the old note.
    KOVISpecAttrAccess_var(twig)->SetSpecObject(Keys::DrwLeaderAttachElem, note_); // as older documents have it
    // The second time the leader is already there, and it must not be listed twice.
    for (int time : {1, 2}) {
        otherElement->AddLeader(leader);
        EXPECT_EQ(element_->GetNbLeader(), 0) << time;
        EXPECT_EQ(otherElement->GetNbLeader(), 1) << time;
    }
    for (const KOVIDrwLeader_var& each : {leader, branch, twig}) EXPECT_TRUE(each->GetAttachElement() == other);
    // The twig hangs on the leader through the branch, so this would close a ring. The leader
    // stays where it was.
    KOVIDrwEltWithLeader_var(twig)->AddLeader(leader);
    EXPECT_EQ(otherElement->GetNbLeader(), 1) << "it can't hang on its own branch";
    // Deleting the old note shows that no reference to it is left that would take the twig along.
    view_->RemoveComponent(note_);
    EXPECT_FALSE(twig.IsNull());

    element_->AddLeader(nullptr);
    // Hanging the twig directly on the note takes it off the branch, as a leader has one place
    // only.
    otherElement->AddLeader(twig);
    EXPECT_EQ(KOVIDrwEltWithLeader_var(branch)->GetNbLeader(), 0);
    EXPECT_TRUE(twig->GetAttachElement() == other);
}

// Interfaces that were fetched before the deletion outlive the object. The loop tries this with a
// note and with a leader that could carry others; in both cases the moved leader must stay on its
// old note and nothing new may be created.
TEST_F(Leader, GoesToNothingThatIsGone)
{
    const KOVISpecObject_var lost = Add(GetNoteType());
    const KOVIDrwLeader_var leader = AddLeader(1, {150, 50}), lostLeader = AddLeader(1, {150, 60});
    for (const KOVISpecObject_var& each : {lost, KOVISpecObject_var(lostLeader)}) {
        const KOVIDrwEltWithLeader_var element = each;
        const KOVIDftElementWithLeader_var owner = each;
        KOVAnnModelToolbox::DeleteSpec(each.GetObject());
        const int features = container_->GetNumberOfFeatures();
        element->AddLeader(leader);
        EXPECT_TRUE(leader->GetAttachElement() == note_);
        const KOVCheckLog log;
        KOVIDrwLeader_var added;
        KOVIDftLeader_var addedByApplication;
        EXPECT_TRUE(Failed(element->AddLeader(0, {1, 1}, KOVSymbolNone, added)));
        EXPECT_TRUE(Failed(owner->AddLeader(0, {1, 1}, addedByApplication, KOVSymbolNone)));
        EXPECT_FALSE(added || addedByApplication);
        EXPECT_EQ(container_->GetNumberOfFeatures(), features);
    }
    EXPECT_EQ(element_->GetNbLeader(), 1);
}

TEST_F(Leader, StaysWhenTheApplicationCannotBeAsked)
{
    const KOVIDrwLeader_var leader = AddLeader(2, {150, 50});
    // The gap has to be made before the extension is added, because adding one fails afterwards.
    // It is the one that RemoveGap closes at the end.
    EXPECT_EQ(leader->AddGap({140, 42}, {130, 34}), S_OK);
    KOVIOsmExtendable_var(note_)->AddExtension(Make("DrwParmLink"));
    leader->SetPoint(1, 1, 1);
    EXPECT_EQ(leader->GetPoints(), (Points{{150, 50}}));
    EXPECT_EQ(leader->AddGap({140, 42}, {130, 34}), E_FAIL);
    EXPECT_EQ(leader->RemoveGap(1), S_OK) << "only gaps can be closed";
}

// The calls for applications answer S_FALSE and leave their outputs untouched, which is why the
// count starts at 7. The inner interface still sees the leader.
TEST_F(Leader, IsLeftAloneWhileAProxyShowsItsNote)
{
    AddLeader(2, {150, 50});
    NoteIsShownByProxy = true;
    int count = 7;
    KOVIDftLeader_var leader;
    EXPECT_EQ(owner_->GetNbLeader(count), S_FALSE);
    EXPECT_EQ(owner_->GetLeader(1, leader), S_FALSE);
    EXPECT_EQ(owner_->AddLeader(1, {1, 1}, leader, KOVSymbolNone), S_FALSE);
    EXPECT_EQ(owner_->RemoveLeader(1), S_FALSE);
    EXPECT_TRUE(count == 7 && !leader);
    EXPECT_EQ(element_->GetNbLeader(), 1);
}

// Points of a leader serve as anchor points for others. The number that a hanging leader stores is
// the position of its point, so it must follow when points are added or removed in front of it.
TEST_F(Leader, CarriesLeadersAtItsPoints)
{
    KOVVisPropertiesValues look, found;
    look.SetWidth(4);
    // The width is set on the note only. The leader that hangs on another leader is expected to
    // show it as well, which proves that its look comes from the note.
    KOVIVisProperties_var(note_)->SetPropertiesAtt(look, KOVVPAllLineProperties, KOVGeometryLine);
    const KOVIDrwLeader_var leader = AddLeader(2, {150, 50});
    leader->AddPoint(1, 140, 50);
    leader->AddPoint(2, 130, 40);
    const KOVIDrwEltWithLeader_var element = leader;
    KOVIDrwLeader_var hanging[3];
    for (int i : {0, 1, 2})
        ASSERT_EQ(element->AddLeader(i + 1, KOVMathPoint2D(150, 70 + i), KOVSymbolNone, hanging[i]), S_OK);
    ExpectNear(hanging[1]->GetPoint(0), {140, 50});
    EXPECT_TRUE(hanging[1]->GetAttachElement() == note_);
    KOVReadVisProperties(hanging[1].GetObject(), KOVGeometryLine, 0, found);
    unsigned width = 0;
    found.GetWidth(width);
    EXPECT_EQ(width, 4u);
    double delta = -1;
    const KOVCheckLog log;
    // Points of a leader have no delta. The call says that it doesn't handle this, yet it
    // overwrites the -1 with 0 and causes no failed check.
    EXPECT_EQ(KOVIDftElementWithLeader_var(leader)->GetAnchorDelta(2, delta), KOV_S_NOTHANDLED);
    EXPECT_TRUE(delta == 0 && log.GetFailures().empty());
    hanging[1]->SetPoint(0, 7, 7);
    ExpectNear(hanging[1]->GetPoint(0), {140, 50}, "it starts where the point is");
    ExpectNear(leader->GetPoint(0), {113, 20}, "and leaves the note's anchor points alone");

    // The new second point moves the later ones back: the leader at (130, 40) goes from number 3
    // to 4. Removing the third point, (140, 50), then deletes the leader on it and brings the
    // number 4 down to 3.
    leader->AddPoint(1, 145, 50);
    ExpectNear(hanging[0]->GetPoint(0), {150, 50});
    ExpectNear(hanging[2]->GetPoint(0), {130, 40});
    leader->RemovePoint(3);
    EXPECT_TRUE(hanging[1].IsNull());
    EXPECT_EQ(hanging[2]->GetStoredAnchorPoint(), 3);
    EXPECT_EQ(element->GetNbLeader(), 2);

    // Without its head a leader starts at another point: what hung on the side between them goes.
    KOVIDrwLeader_var atHead, atSecond;
    element->AddLeader(1, {150, 80}, KOVSymbolNone, atHead);
    element->AddLeader(2, {150, 81}, KOVSymbolNone, atSecond);
    // Points 1 and 2 bound the side that disappears, so the leaders on both go, including the one
    // at the former second point that becomes the head. The one at point 3 stays and gets number
    // 2.
    leader->RemovePoint(1);
    EXPECT_TRUE(atHead.IsNull() && atSecond.IsNull() && hanging[0].IsNull());
    EXPECT_EQ(hanging[2]->GetStoredAnchorPoint(), 2);

    // Also through the interface of applications.
    KOVIDftLeader_var added;
    EXPECT_EQ(KOVIDftElementWithLeader_var(leader)->AddLeader(2, {1, 2}, added, KOVSymbolNone), S_OK);
    EXPECT_EQ(element->GetNbLeader(), 2);
    element->RemoveLeader(0);
    EXPECT_TRUE(added.IsNull() && hanging[2].IsNull());
}

// Removing all points at once is what a caller does before writing them anew. The hanging leader
// is therefore kept with its number 2 and finds its place when the second point, (140, 40), is
// back.
TEST_F(Leader, GetsItsBranchesBackWithItsPoints)
{
    const KOVIDrwLeader_var leader = AddLeader(2, {150, 50});
    leader->AddPoint(1, 140, 40);
    leader->AddPoint(2, 130, 30);
    const Points points = leader->GetPoints();
    KOVIDrwLeader_var hanging;
    KOVIDrwEltWithLeader_var(leader)->AddLeader(2, {150, 70}, KOVSymbolNone, hanging);
    leader->RemovePoint(-1);
    // AddPoint counts from 0 and the list from 1. Each point is added at the end, so no number of
    // a hanging leader is shifted.
    for (int i = 0; i < points.Size(); ++i) leader->AddPoint(i, points[i + 1].GetX(), points[i + 1].GetY());
    ExpectNear(hanging->GetPoint(0), {140, 40});
}

// A tie moves the head, so a leader without points can't have one. The later Build shows that no
// remains of the failed tie pull the new head away from (170, 90).
TEST_F(Leader, IsTiedByAHeadThatItHas)
{
    const KOVISpecObject_var hole = geometry_.AddCircle({160, 60}, 5);
    const KOVIDrwLeader_var leader = AddLeader(2, {150, 50});
    leader->RemovePoint(-1);
    const int features = container_->GetNumberOfFeatures();
    const KOVIDftLeader_var facade = leader;
    for (int kind : {0, 1}) EXPECT_EQ(facade->SetAssociativity(hole.GetObject(), kind), E_FAIL);
    EXPECT_EQ(container_->GetNumberOfFeatures(), features);
    leader->AddPoint(0, 170, 90);
    KOVISpecObject_var(leader)->Build();
    EXPECT_EQ(leader->GetPoints(), (Points{{170, 90}}));
}

TEST_F(Leader, BelongsToOneNoteOnly)
{
    const KOVISpecObject_var hole = geometry_.AddCircle({160, 60}, 5), other = Add(GetNoteType());
    const KOVIDrwLeader_var leader = AddLeader(2, {150, 50});
    leader->SetAssociativePosition(hole.GetObject(), {}, {});
    // The other note doesn't own this leader, so the call may neither remove it nor cut its tie to
    // the circle.
    KOVIDrwEltWithLeader_var(other)->RemoveLeader(leader);
    EXPECT_TRUE(leader->GetAssociativePosition());
    EXPECT_EQ(element_->GetNbLeader(), 1);
}

// Ties and witness lines are features of their own and have to go with their leader, whether it is
// removed alone or with its note.
TEST_F(Leader, LeavesNothingBehind)
{
    const int features = container_->GetNumberOfFeatures();
    const KOVISpecObject_var line = geometry_.AddLine({150, 0}, {150, 90});
    for (int round : {1, 2}) {
        const KOVIDrwLeader_var leader = AddLeader(1, {140, 30}), other = AddLeader(2, {140, 40});
        KOVIDrwLeader_var hanging;
        KOVIDrwEltWithLeader_var(leader)->AddLeader(1, {140, 60}, KOVSymbolNone, hanging);
        for (const KOVIDrwLeader_var& each : {leader, other, hanging}) {
            EXPECT_EQ(each->SetAssociativePosition(line.GetObject(), {}, {}), S_OK);
            // Tying a second time has to replace the first tie; otherwise the count below would be
            // too high.
            EXPECT_EQ(each->SetAssociativePosition(line.GetObject(), {}, {}), S_OK);
            EXPECT_EQ(each->SetAssociativeOrientation(line.GetObject(), {}), S_OK);
            EXPECT_TRUE(each->GetOrCreateWitnessLine() && each->GetOrCreateWitnessLine());
        }
        other->SetAssociativeOrientation(nullptr);
        EXPECT_FALSE(other->GetAssociativeOrientation());
        // Number 2 goes first, so that number 1 still means the leader that carries the hanging
        // one.
        if (round == 1)
            for (int i : {2, 1}) EXPECT_EQ(owner_->RemoveLeader(i), S_OK);
        else
            view_->RemoveComponent(note_);
        // The count was taken before the line was added. After the first round the line is the one
        // feature more; after the second the note is missing too, which makes up for it.
        EXPECT_EQ(container_->GetNumberOfFeatures(), features + (round == 1 ? 1 : 0)) << round;
    }
}

// The copy needs its own leaders at every depth, attached to the copy and not to the original, and
// deleting it may not touch the ties of the original.
TEST_F(Leader, IsCopiedWithItsNote)
{
    const KOVIDrwLeader_var leader = AddLeader(2, {140, 30});
    KOVIDrwLeader_var hanging;
    KOVIDrwEltWithLeader_var(leader)->AddLeader(1, {140, 60}, KOVSymbolNone, hanging);
    const KOVISpecObject_var line = geometry_.AddLine({150, 0}, {150, 90});
    EXPECT_EQ(hanging->SetAssociativePosition(line.GetObject(), {}, {}), S_OK);
    leader->AddGap({138, 30}, {120, 22});

    // As what undo keeps of a note: nothing of it stays when it is thrown away.
    const int features = container_->GetNumberOfFeatures();
    const KOVISpecObject_var copy = note_->InstanciateForCopy(container_, "");
    const KOVIDrwLeader_var copied = KOVIDrwEltWithLeader_var(copy)->GetLeader(1);
    ASSERT_TRUE(copied);
    const KOVIDrwLeader_var copiedHanging = KOVIDrwEltWithLeader_var(copied)->GetLeader(1);
    ASSERT_TRUE(copiedHanging);
    EXPECT_TRUE(copiedHanging->GetAttachElement() == copy);
    // The tie had brought the head from (140, 60) to the line at x = 150, and the copy takes over
    // this place.
    EXPECT_EQ(copiedHanging->GetPoints(), (Points{{150, 60}}));
    // Moving the copy to the origin puts its start at 10 + 3 = 13, while the original keeps 113.
    KOVIDrwAnnotation_var(copy)->SetPosition(0, 0);
    ExpectNear(copied->GetPoint(0), {13, 0});
    ExpectNear(leader->GetPoint(0), {113, 20});
    int gaps = 0;
    copied->GetNbGaps(gaps);
    EXPECT_EQ(gaps, 1);
    KOVAnnModelToolbox::DeleteSpec(copy.GetObject());
    EXPECT_EQ(container_->GetNumberOfFeatures(), features);
    EXPECT_TRUE(hanging->GetAssociativePosition());
}

TEST_F(Leader, TellsApplicationsWhatItHasNot)
{
    const KOVIDftLeader_var leader = AddLeader(2, {150, 50}), lone = Make("DrwLeader");
    KOVIDftElementWithLeader_var element;
    int anchor = 0;
    EXPECT_EQ(leader->GetAnchorElement(element, anchor), S_OK);
    EXPECT_TRUE(element == note_ && anchor == 2);
    EXPECT_EQ(lone->GetAnchorElement(element, anchor), E_FAIL);

    Points points;
    KOVMathPoint2D point(7, 7);
    EXPECT_EQ(leader->GetPoint(0, point), S_OK);
    ExpectNear(point, {113, 20});
    // On failure the point is reset instead of keeping its old value: there is no start for the
    // lone leader, and no point -1 for the other.
    for (const auto& [each, number] : {std::pair{lone, 0}, {leader, -1}}) {
        EXPECT_EQ(each->GetPoint(number, point), E_FAIL);
        EXPECT_EQ(point, KOVMathPoint2D());
    }
    EXPECT_EQ(lone->GetPoints(points), E_FAIL);
    EXPECT_EQ(lone->AddPoint(0, {3, 4}), S_OK);
    EXPECT_EQ(lone->AddPoint(1, {5, 6}), S_OK);
    EXPECT_EQ(lone->SetPoint(1, {1, 2}), S_OK);
    EXPECT_EQ(lone->GetPoints(points), S_OK);
    EXPECT_EQ(points, (Points{{1, 2}, {5, 6}}));
}

// A tail symbol can come from the leader or, in older documents, from the annotation, where it is
// numbered differently. Much of this test is about which of the two counts and when a value moves
// from one to the other.
TEST_F(Leader, HasSymbolsAtBothEnds)
{
    const KOVIDrwLeader_var leader = AddLeader(2, {150, 50});
    const KOVISpecAttrAccess_var attributes = leader;
    EXPECT_EQ(leader->GetSymbolType(), KOVSymbolFilledArrow);
    // Type 32 is still accepted, but 33 is read as 0.
    for (const auto& [stored, type] : {std::pair{-1, -1}, {32, 32}, {33, 0}}) {
        leader->SetSymbolType(KOVSymbolType(stored));
        EXPECT_EQ(leader->GetSymbolType(), type);
    }

    // Older documents keep the tail symbol on the annotation.
    const KOVISpecAttrAccess_var note = note_, lone = Add(GetNoteType());
    DftAnchorSymbol symbol;
    for (int old : {0, 4}) {
        lone->SetInteger(Keys::DrwAnnotationComponentAnchorLeaderSymbol, old);
        EXPECT_EQ(KOVIDftElementWithLeader_var(lone)->SetAnchorSymbol(DftAnchorSymbolCircle), E_FAIL);
        EXPECT_EQ(KOVIDftElementWithLeader_var(lone)->GetAnchorSymbol(symbol), S_OK);
        EXPECT_EQ(symbol, old == 0 ? DftAnchorSymbolNone : old) << "without leader there is none to change";
    }
    // Pairs of the number on the annotation and the tail number it is read as. The 6 is unknown on
    // both sides and gives no symbol.
    for (const auto& [old, tail] : {std::pair{1, 0}, {2, 9}, {3, 1}, {4, 10}, {5, 2}, {6, 0}}) {
        int found = -1;
        note->SetInteger(Keys::DrwAnnotationComponentAnchorLeaderSymbol, old);
        EXPECT_EQ(leader->GetTailSymbol(found), S_OK);
        EXPECT_EQ(found, tail) << old;
        EXPECT_EQ(owner_->GetAnchorSymbol(symbol), S_OK);
        EXPECT_EQ(symbol, old == 6 ? DftAnchorSymbolNone : old);
    }
    EXPECT_EQ(owner_->SetAnchorSymbol(DftAnchorSymbolFlagAndCircle), S_OK);
    // Setting the symbol moves it: the annotation goes back to 0, and the leader stores 10, the
    // same number that the old 4 was read as.
    EXPECT_EQ(note->GetInteger(Keys::DrwAnnotationComponentAnchorLeaderSymbol), 0);
    EXPECT_EQ(attributes->GetInteger(Keys::DrwLeaderSymbolTypeTail), 10);
    owner_->GetAnchorSymbol(symbol);
    EXPECT_EQ(symbol, DftAnchorSymbolFlagAndCircle);

    // One that gets its own leaves it to the others.
    const KOVIDrwLeader_var second = AddLeader(1, {150, 60}), third = AddLeader(1, {150, 70});
    for (const KOVIDrwLeader_var& each : {second, third})
        KOVISpecAttrAccess_var(each)->UnsetValue(Keys::DrwLeaderSymbolTypeTail);
    note->SetInteger(Keys::DrwAnnotationComponentAnchorLeaderSymbol, 5);
    // The third leader gets a 1 of its own. Before the value on the note is cleared, the second
    // has to receive what it stood for: 5 becomes tail 2.
    EXPECT_EQ(third->SetTailSymbol(1), S_OK);
    KOVISpecAttrAccess_var(third)->UnsetValue(Keys::DrwLeaderSymbolTypeTail);
    note->SetInteger(Keys::DrwAnnotationComponentAnchorLeaderSymbol, 2);
    // This changes the first leader only. The 2 on the note is passed on as tail 9 to the third,
    // whose own value was unset again; the second already has its 2 and keeps it.
    EXPECT_EQ(owner_->SetAnchorSymbol(DftAnchorSymbolFlagAndCircle), S_OK);
    for (const auto& [each, expected] : {std::pair{leader, 10}, {second, 2}, {third, 9}}) {
        int found = -1;
        EXPECT_EQ(each->GetTailSymbol(found), S_OK);
        EXPECT_EQ(found, expected);
    }

    const KOVIDftLeader_var facade = leader;
    bool on = true;
    EXPECT_EQ(facade->GetTailSymbolOn(on), S_OK);
    EXPECT_FALSE(on);
    facade->SetTailSymbolOn(true);
    EXPECT_EQ(attributes->GetInteger(Keys::DrwLeaderSymbolTypeTail), 1);

    const KOVCheckLog log;
    note->SetInteger(Keys::DrwAnnotationComponentAnchorLeaderSymbol, 4);
    // The range is checked before anything is moved, so after a refused number the 4 is still on
    // the note.
    for (int outside : {-1, 11}) EXPECT_EQ(leader->SetTailSymbol(outside), E_INVALIDARG);
    EXPECT_EQ(note->GetInteger(Keys::DrwAnnotationComponentAnchorLeaderSymbol), 4);
    int tail = -1;
    // The setter refuses such numbers, but a document may contain them, and reading has to give a
    // usable one.
    for (const auto& [stored, expected] : {std::pair{18, 1}, {12, 0}}) {
        attributes->SetInteger(Keys::DrwLeaderSymbolTypeTail, stored);
        EXPECT_EQ(leader->GetTailSymbol(tail), S_OK);
        EXPECT_EQ(tail, expected);
    }
}

// One integer holds both values: the angle type in the lower 24 bits and the version in the upper
// 8. Setting -1 therefore reads back as 0xFFFFFF and leaves the version at 21.
TEST_F(Leader, KeepsItsVersionBesideTheTypeOfItsAngle)
{
    const KOVIDrwLeader_var leader = AddLeader(2, {150, 50});
    const KOVIDrwLeaderModel_var model = leader;
    int version = 0;
    leader->SetLeadAngleType(-1);
    EXPECT_EQ(leader->GetLeadAngleType(), 0xFFFFFF);
    EXPECT_EQ(model->GetAssocVersion(version), S_OK);
    EXPECT_EQ(version, 21);
    // The highest bit is set, so the stored integer is negative. The version must still come out
    // as 0xF0 and not with its sign extended, and bringing it up to date keeps the 7.
    KOVISpecAttrAccess_var(leader)->SetInteger(Keys::DrwLeaderLeadAngletype, int(0xF0000007));
    EXPECT_EQ(model->GetAssocVersion(version), S_OK);
    EXPECT_EQ(version, 0xF0);
    EXPECT_EQ(model->SetCurrentAssocVersion(), S_OK);
    EXPECT_EQ(leader->GetLeadAngleType(), 7);

    EXPECT_FALSE(model->IsScaleActivated());
    EXPECT_EQ(model->ActivateScale(), S_OK);
    EXPECT_TRUE(model->IsScaleActivated());
    bool mode = false;
    // The mode can't be read until it has been set once.
    EXPECT_EQ(leader->GetMoveMode(mode), E_FAIL);
    EXPECT_EQ(leader->SetMoveMode(true), S_OK);
    EXPECT_EQ(leader->GetMoveMode(mode), S_OK);
    EXPECT_TRUE(mode);
    int behavior = -1;
    EXPECT_EQ(leader->SetHeadBehavior(2), E_FAIL) << "only in symbols";
    EXPECT_EQ(leader->GetHeadBehavior(behavior), S_OK);
    EXPECT_EQ(behavior, 0);
    KOVIAnn2DSymbol_var symbol;
    KOVIAnnBaseFactory_var(view_)->CreateSymbolFromReference(nullptr, {0, 0}, symbol);
    // The note is put into a symbol before its leader is added, which makes the behavior that was
    // refused above allowed.
    const KOVISpecObject_var inSymbol = Make(GetNoteType());
    ASSERT_EQ(KOVIAnnSet_var(symbol)->AddAnnotation(inSymbol.GetObject()), S_OK);
    KOVIDrwLeader_var snapping;
    KOVIDrwEltWithLeader_var(inSymbol)->AddLeader(0, {1, 2}, KOVSymbolNone, snapping);
    EXPECT_EQ(snapping->SetHeadBehavior(2), S_OK);
    EXPECT_EQ(snapping->GetHeadBehavior(behavior), S_OK);
    EXPECT_EQ(behavior, 2);
}

// --- the annotation's side

TEST_F(Leader, LetsTheNoteSlideWhileItsPointsStay)
{
    const KOVIDrwLeader_var leader = AddLeader(2, {150, 50}), other = AddLeader(1, {50, 50}),
                            above = AddLeader(0, {107, 50});
    // Number 0 sets the delta of both anchor points, so the starts are at 110 + 8 = 118 and 100 -
    // 8 = 92.
    owner_->SetAnchorDelta(0, 8);
    owner_->SlideAlongLeader(0, 5);
    ExpectNear(leader->GetPoint(0), {118, 20}, "across the leader it can't");
    // Of (5, 7) only the 5 along the leader counts. The note moves to 105, and for the starts to
    // stay the right delta shrinks from 8 to 118 - 115 = 3.
    EXPECT_EQ(owner_->SlideAlongLeader(5, 7), S_OK);
    double x = 0, y = 0;
    annotation_->GetPosition(x, y);
    ExpectNear(KOVMathPoint2D(x, y), {105, 20});
    ExpectNear(leader->GetPoint(0), {118, 20});
    ExpectNear(other->GetPoint(0), {92, 20});
    double delta = 0;
    EXPECT_EQ(owner_->GetAnchorDelta(2, delta), S_OK);
    EXPECT_NEAR(delta, 3, 1e-9);
    int number = 0;
    bool stored = false;
    // This leader has no stored choice. With its head at 107 the right anchor point was nearer
    // before the slide, now the left one at 105 is, and changing over would make its start jump.
    above->GetAnchorPoint(number, stored);
    EXPECT_EQ(number, 2) << "though the other is nearer now";
    owner_->SlideAlongLeader(0.0007, 0);
    annotation_->GetPosition(x, y);
    EXPECT_NEAR(x, 105.0007, 1e-9) << "the view is twice as large";
}

// A choice of anchor point is kept only on a text that has deltas. The same call leaves the
// hanging leader alone, because its number means a point of the leader it hangs on.
TEST_F(Leader, HasNoChosenAnchorPointOnATextThatKeepsNoDeltas)
{
    const KOVIDrwText_var text = AddText();
    KOVIDrwLeader_var leader, hanging;
    KOVIDrwEltWithLeader_var(text)->AddLeader(0, {200, 60}, KOVSymbolNone, leader);
    KOVIDrwEltWithLeader_var(leader)->AddLeader(1, {210, 70}, KOVSymbolNone, hanging);
    leader->SetAnchorPoint(1);
    EXPECT_EQ(leader->GetStoredAnchorPoint(), 0);
    EXPECT_EQ(hanging->GetStoredAnchorPoint(), 1) << "a point of the other leader";
    leader->SetAnchorPoint(1);
    sheet_->Update();
    leader->SetAnchorPoint(1);
    for (const KOVISpecObject_var each : KOVListValKOVBaseUnknown_var{leader, text, view_, sheet_})
        each->SetUpToDate(true); // as a drawing is that was stored so
    // Drawing may not change the model, or opening a stored drawing would already mark the sheet
    // as out of date.
    KOVI2DGeoVisu_var(text)->BuildRep();
    EXPECT_TRUE(sheet_->IsUpToDate()) << "though it was drawn";
    // Now the text has deltas. The earlier attempts must not come back as a choice, but a new one
    // is kept.
    KOVIDftElementWithLeader_var(text)->SetAnchorDelta(2, 4);
    EXPECT_EQ(leader->GetStoredAnchorPoint(), 0) << "which isn't a choice now";
    leader->SetAnchorPoint(1);
    EXPECT_EQ(leader->GetStoredAnchorPoint(), 1);
}

TEST_F(Leader, StaysWhereItIsWhileItsTurnedOverTextSlides)
{
    const KOVIDrwText_var text = AddText();
    text->SetGlobalParameter(SettingAutoFlip, 1);
    text->SetOrientation(200);
    const KOVIDftElementWithLeader_var owner = text;
    KOVIDftLeader_var facade;
    EXPECT_EQ(owner->AddLeader(0, {200, 60}, facade, KOVSymbolNone), S_OK);
    const KOVIDrwLeader_var leader = facade;
    const KOVMathPoint2D start = leader->GetPoint(0);
    // At 200 degrees the text is turned over to stay readable. Along its direction (0.5, 0.1)
    // amounts to about 0.504, of which 0.47 is in x, hence the limit of 100.4. With the wrong sign
    // for the delta the start would move along.
    EXPECT_EQ(owner->SlideAlongLeader(0.5, 0.1), S_OK);
    double x = 0, y = 0;
    text->GetPosition(x, y);
    EXPECT_GT(x, 100.4);
    EXPECT_LT(leader->GetPoint(0).DistanceTo(start), 1e-4);
}

TEST_F(Leader, GoesToTheNearestAnchorPointWhereTheStandardChooses)
{
    const KOVIDrwLeader_var leader = AddLeader(1, {150, 50});
    bool standard = true;
    EXPECT_EQ(owner_->GetStandardBehavior(standard), S_OK);
    EXPECT_FALSE(standard);
    // Changing to the standard behavior drops the stored choice of the existing leader, so it goes
    // from the left to the right anchor point, which is nearer to its head at 150. Leaders added
    // later get no choice either.
    EXPECT_EQ(owner_->SetStandardBehavior(true), S_OK);
    EXPECT_EQ(leader->GetStoredAnchorPoint(), 0);
    ExpectNear(leader->GetPoint(0), {113, 20});
    EXPECT_EQ(AddLeader(1, {150, 60})->GetStoredAnchorPoint(), 0);
    // A choice made afterwards survives, since setting the same behavior again changes nothing.
    leader->SetAnchorPoint(1);
    EXPECT_EQ(owner_->SetStandardBehavior(true), S_OK);
    EXPECT_EQ(leader->GetStoredAnchorPoint(), 1) << "it does so already";
    KOVIDftLeader_var hanging;
    const KOVIDftElementWithLeader_var branched = leader;
    leader->AddPoint(1, 130, 50);
    EXPECT_EQ(branched->AddLeader(2, {140, 70}, hanging, KOVSymbolNone), S_OK);
    // A leader that carries others has no such behavior. The one hanging on it must keep its point
    // 2, or it would lose its place.
    EXPECT_EQ(branched->SetStandardBehavior(true), E_NOTIMPL);
    EXPECT_EQ(KOVIDrwLeader_var(hanging)->GetStoredAnchorPoint(), 2);
    leader->RemovePoint(2);
    leader->SetAnchorPoint(0);

    KOVMathPoint2D point(7, 7);
    // The anchor point itself is returned, without the delta of 3 that separates it from the
    // start. Number 0 names no point here, although it means all of them in SetAnchorDelta.
    EXPECT_EQ(owner_->GetAnchorPoint(2, point), S_OK);
    EXPECT_EQ(point, KOVMathPoint2D(110, 20));
    for (int outside : {-1, 0, 3}) EXPECT_EQ(owner_->GetAnchorPoint(outside, point), E_FAIL) << outside;

    Points points;
    KOVRawCollint kinds;
    KOVRawColldouble deltas;
    owner_->SetAnchorDelta(1, 5);
    EXPECT_EQ(owner_->SetAnchorDelta(3, 5), E_FAIL);
    EXPECT_EQ(owner_->GetAnchorPoints(points, kinds, deltas), S_OK);
    EXPECT_EQ(points, (Points{{100, 20}, {110, 20}}));
    // The left point has the 5 just set, the right one still its 3; the failed call for point 3
    // added nothing.
    EXPECT_EQ(deltas, (KOVRawColldouble{5, 3}));
}

} // namespace
