// What goes out of date with what, and what an update builds and draws.
#include "KOV2DCustomRep.h"
#include "KOVAssPositioningBehavior.h"
#include "KOVAssProjectingMode.h"
#include "KOVCheck.h"
#include "KOVCompDrwUpdateAdapter.h"
#include "KOVDibModelerUndoRedoServices.h"
#include "KOVDibVisuToolbox.h"
#include "KOVIAnnAssociativityManager.h"
#include "KOVIBuild.h"
#include "KOVIDftViewPositioning.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIEventPublisher.h"
#include "KOVIModelEvents.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwAnnFrame.h"
#include "KOVKeysDrwAnnotation.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVKeysDrwLeader.h"
#include "KOVKeysDrwTable.h"
#include "KOVKeysView.h"
#include "KOVUpdateRun.h"
#include "KOVVisManager.h"
#include "LifeCycleObject.h"
#include "TestDrawing.h"
#include "TIEKOVI2DGeoVisu.h"
#include <random>
#include <stdexcept>

// Both type names are used twice below: the KOV_BOA and KOV_TIE lines bind the test classes to
// them, and the fixture makes features of them.
KOV_TEST_TYPE(NoteLeaderType, "DrwLeader")

KOV_TEST_TYPE(NoteType, "DftDatumTarget")

namespace {

namespace Keys = KOVKeySetDraftCatalog;

// What NoteBuild returns, shared by the tests of this file. A test that sets it has to put it back
// to 0, since nothing resets it between tests and later builds would fail.
int BuildResult = 0;

// Reports a change to the undo/redo services and to the visualisation. One update may call this
// several times for the same note, so the tests also see whether the drawing is put off until the
// builds are done.
void Announce(KOVBaseUnknown* feature)
{
    KOVDibModelerUndoRedoServices::DispatchDibModificationEvent(feature);
    KOVDibVisuEventsToolbox::DispatchModify(feature, KOVBaseUnknown::ClassId());
}

/// Where an association says that a point is, when there is one.
bool FollowAssociation(KOVBaseUnknown* feature, const KOVISpecAttrKey* key, KOVMathPoint2D& point)
{
    // The handle is empty when the attribute holds no association, so it is tested before it is
    // used. The point counts only when this returns true.
    const KOVIDrwAssociativePosition_var position = KOVISpecAttrAccess_var(feature)->GetSpecObject(key);
    return position && Succeeded(position->GetPoint(point));
}

/// Follows its association, builds its leaders and says so, as annotations do.
class NoteBuild : public KOVIBuild {
public:
    using KOVIBuild::KOVIBuild;
    int Build() override
    {
        // Logged before anything else, so the log gives the order in which builds begin. The usual
        // "leader note leader " is a leader built on its own, then its note, which builds the
        // leader once more.
        Note("note");
        const KOVISpecAttrAccess_var attributes(this);
        KOVMathPoint2D point;
        // Without an association the stored position is left alone. That is why a note stays where
        // it was once the line that it was tied to is removed.
        if (FollowAssociation(this, Keys::DrwAnnotationAssocPos, point)) {
            attributes->SetDouble(Keys::DrwAnnotationAnnPositionX, point.GetX());
            attributes->SetDouble(Keys::DrwAnnotationAnnPositionY, point.GetY());
        }
        for (const auto& leader : attributes->GetSpecObjectList(Keys::DrwAnnotationComponentLeaderList))
            leader->Build();
        // Told even when BuildResult stands for a failure. A result other than 0 leaves the note
        // out of date, so the next update builds it again.
        Announce(this);
        return BuildResult;
    }
};

/// Its modifications are those of the note that it belongs to.
class NoteLeader : public KOVIBuild {
public:
    using KOVIBuild::KOVIBuild;
    int Build() override
    {
        Note("leader");
        const KOVISpecAttrAccess_var attributes(this);
        KOVMathPoint2D head;
        // Each list is replaced by one of a single value, the head of the leader. Without an
        // association the lists keep what they hold.
        if (FollowAssociation(this, Keys::DrwLeaderPointAssoc, head)) {
            attributes->SetDoubleList(Keys::DrwLeaderXList, {head.GetX()});
            attributes->SetDoubleList(Keys::DrwLeaderYList, {head.GetY()});
        }
        Announce(this);
        // Only the note's type has a NoteVisu, so the leader's change has to be told of the note
        // as well for the picture to follow.
        Announce(KOVISpecObject_var(this)->GetFather().GetObject());
        return 0;
    }
};

// Logs each time a picture is built. An empty representation is enough, because the tests count
// pictures and don't look into them.
class NoteVisu : public KOVExtIVisu {
public:
    using KOVExtIVisu::KOVExtIVisu;
    KOVRep_var BuildRep() override
    {
        Note("drawn");
        return new KOV2DCustomRep;
    }
};

KOV_BOA(KOVIBuild, NoteBuild, NoteType)
KOV_TIE(KOVI2DGeoVisu, NoteVisu, NoteType)
KOV_BOA(KOVIBuild, NoteLeader, NoteLeaderType)

class Updates : public TestDrawing {
protected:
    static KOVISpecAttrAccess_var Attributes(const KOVISpecObject_var& feature) { return feature; }
    // Makes a feature, stores it under the key of its owner and connects the two, so that what is
    // told of the feature reaches the owner too. The call of TestDrawing::Make is qualified
    // because this method hides it.
    KOVISpecObject_var Make(const char* type, const KOVISpecObject_var& owner, const KOVISpecAttrKey* key)
    {
        const KOVISpecObject_var feature = TestDrawing::Make(type);
        Attributes(owner)->SetSpecObject(key, feature);
        KOVIModelEvents_var(owner)->ConnectTo(feature.GetObject());
        return feature;
    }
    KOVISpecObject_var MakeNote() { return Make(NoteType, view_, Keys::ViewElements); }
    /// A leader that hangs on the note that it belongs to.
    KOVISpecObject_var MakeLeader(const KOVISpecObject_var& note)
    {
        // The two link each other: the note lists the leader, and the leader names the note as
        // what it hangs on. So a change of either puts both out of date.
        const KOVISpecObject_var leader = Make(NoteLeaderType, note, Keys::DrwAnnotationComponentLeaderList);
        Attributes(leader)->SetSpecObject(Keys::DrwLeaderAttachElem, note);
        return leader;
    }
    /// What an update of the whole drawing does.
    std::string Update()
    {
        // Drops what was logged before, so that the text returned belongs to this update alone. An
        // empty text means that no note or leader was built.
        TakeLog();
        EXPECT_EQ(KOVDrwUpdateEngine::Update(drawing_->GetRoot()), S_OK);
        EXPECT_TRUE(drawing_->GetRoot()->IsUpToDate());
        return TakeLog();
    }
    // Ties a feature to the place on an element that belongs to the point. The handle is dropped
    // here; later builds reach the association through the feature's own attributes.
    static void Tie(const KOVISpecObject_var& feature, KOVMathPoint2D point, const KOVISpecObject_var& element)
    {
        KOVIDrwAssociativePosition_var position;
        EXPECT_EQ(KOVIAnnAssociativityManager_var(feature)->CreateAssociativePosition(point, element.GetObject(), false,
                                                                                      {}, {}, position),
                  S_OK);
    }
};

TEST_F(Updates, AFeatureThatWasBuiltBeforeItsPartsFollowsThem)
{
    // The second initialiser uses the first variable, which works because the declarators of one
    // declaration are initialised from left to right.
    const KOVISpecObject_var note = MakeNote(),
                             frame = Make("DrwAnnFrame", note, Keys::DrwAnnotationComponentGlobalTextFrame);
    // Builds the note directly while its frame has never been built. The frame's later change must
    // still reach the note, and only the note writes to the log.
    note->Build();
    Attributes(frame)->SetInteger(Keys::DrwAnnFrameDescriptNo, 3);
    EXPECT_EQ(Update(), "note ");
}

TEST_F(Updates, AFeatureIsOutOfDateWhenAValueChanges)
{
    const KOVISpecObject_var note = MakeNote(), leader = MakeLeader(note);
    const KOVISpecAttrAccess_var text = note, points = leader;
    // The order matters in two places. The list is set to {1, 2} before its second value becomes
    // 3, and the link is set before it is unset, as unsetting an empty link would change nothing.
    const std::function<void()> changes[] = {
        [&] { text->SetDouble(Keys::DrwAnnotationAnnAngle, 30); },
        [&] { text->SetString(Keys::DrwAnnotationDrwAliasName, "A"); },
        [&] { text->SetInteger(Keys::DrwAnnotationComponentOrientationReference, 2); },
        [&] { text->SetBoolean(Keys::DrwAnnotationComponentLeaderStd, true); },
        [&] {
            text->SetDoubleList(Keys::DrwAnnotationComponentAnchorLeaderDelta, {1, 2});
        },
        [&] { text->SetDouble(Keys::DrwAnnotationComponentAnchorLeaderDelta, 3, 2); },
        [&] { text->SetSpecObject(Keys::DrwAnnotationGeomLink, view_); },
        [&] { text->UnsetValue(Keys::DrwAnnotationGeomLink); },
    };
    for (std::size_t i = 0; i < std::size(changes); ++i) {
        Update();
        changes[i]();
        // Fails if even one of the three still counts as up to date: the mark has to go from the
        // note through the view up to the root.
        EXPECT_FALSE(note->IsUpToDate() || view_->IsUpToDate() || drawing_->GetRoot()->IsUpToDate()) << i;
        EXPECT_FALSE(leader->IsUpToDate()) << "it hangs on the note";
        EXPECT_EQ(Update(), "leader note leader ") << i;
        // The same change once more writes the value that is there already, so nothing may be
        // marked and the log stays empty.
        changes[i]();
        EXPECT_EQ(Update(), "") << i << ": the value that it had";
    }
    // Here the leader changes and not the note. The log is the same, since the note lists the
    // leader and is built with it.
    points->SetDouble(Keys::DrwLeaderXList, 5);
    EXPECT_EQ(Update(), "leader note leader ");
}

TEST_F(Updates, ABuildBringsUpToDateWhoeverAsksForIt)
{
    const KOVISpecObject_var note = MakeNote(), leader = MakeLeader(note);
    // The unary plus turns each lambda into a plain function pointer. Without it the three would
    // have different types and could not stand in one list.
    for (const auto& build : {+[](KOVISpecObject& feature) { return feature.Build(); },
                              +[](KOVISpecObject& feature) { return feature.Update(); },
                              +[](KOVISpecObject& feature) { return KOVDrwUpdateEngine::Update(&feature); }}) {
        Attributes(note)->SetDouble(Keys::DrwAnnotationAnnAngle, note->IsUpToDate() ? 1 : 2);
        // The angle may be the one from the round before, which marks nothing, so the note is put
        // out of date by hand.
        note->SetUpToDate(false);
        EXPECT_EQ(build(*note), 0);
        EXPECT_TRUE(note->IsUpToDate());
        Update();

        BuildResult = 7;
        note->SetUpToDate(false);
        // Checked only as not 0, while the engine, asked for the whole drawing two lines further
        // down, has to answer E_FAIL.
        EXPECT_NE(build(*note), 0);
        EXPECT_FALSE(note->IsUpToDate());
        EXPECT_EQ(KOVDrwUpdateEngine::Update(drawing_->GetRoot()), E_FAIL);
        EXPECT_FALSE(drawing_->GetRoot()->IsUpToDate());
        BuildResult = 0;
        EXPECT_NE(Update(), "") << "it is tried again";
    }
}

TEST_F(Updates, WhatIsTiedToGeometryFollowsItAndIsDrawnOnce)
{
    const KOVDrawingGeometry geometry(view_);
    const KOVISpecObject_var line = geometry.AddLine({10, 10}, {30, 10}), hole = geometry.AddCircle({50, 60}, 5);
    const KOVISpecObject_var note = MakeNote(), leader = MakeLeader(note), other = MakeNote();
    // The point lies 3 above the line, and the association keeps its foot on the line, (20, 10).
    // Moved by (3, 4), that gives (23, 14) below and not (23, 17).
    Tie(note, {20, 13}, line);
    // The circle has its centre at (50, 60) and the radius 5, so the head (55, 60) lies on it.
    // When the circle moves by (-2, 1), its X becomes 53.
    Attributes(leader)->SetDoubleList(Keys::DrwLeaderXList, {55});
    Attributes(leader)->SetDoubleList(Keys::DrwLeaderYList, {60});
    Tie(leader, {55, 60}, hole);
    Update();
    const KOV2DViewpoint_var viewpoint(new KOV2DViewpoint);
    ASSERT_EQ(KOVVisManager::GetVisManager()->AttachTo(sheet_.GetObject(), viewpoint), S_OK);
    // Attaching the viewpoint may have drawn something, but Update drops that part of the log
    // first. Empty means that looking at the sheet puts nothing out of date.
    EXPECT_EQ(Update(), "");

    KOVDrawingGeometry::Move(line, {3, 4});
    // The note is announced three times, by both builds of its leader and by its own, yet it is
    // drawn once and after the builds. The other note, tied to nothing, is neither built nor
    // drawn.
    EXPECT_EQ(Update(), "leader note leader drawn ");
    EXPECT_DOUBLE_EQ(Attributes(note)->GetDouble(Keys::DrwAnnotationAnnPositionX), 23);
    EXPECT_DOUBLE_EQ(Attributes(note)->GetDouble(Keys::DrwAnnotationAnnPositionY), 14);

    KOVDrawingGeometry::Move(hole, {-2, 1});
    EXPECT_EQ(Update(), "leader note leader drawn ");
    EXPECT_DOUBLE_EQ(Attributes(leader)->GetDouble(Keys::DrwLeaderXList, 1), 53);

    LifeCycleObject_var(line)->remove(KOVDeleted);
    Update();
    EXPECT_DOUBLE_EQ(Attributes(note)->GetDouble(Keys::DrwAnnotationAnnPositionX), 23) << "it stays where it was";
    // A lost association doesn't keep the note out of date: one update settles it.
    EXPECT_EQ(Update(), "");
}

TEST_F(Updates, WhatNamesAViewFollowsTheViewAndNotWhatIsDrawnInIt)
{
    const KOVISpecObject_var note = MakeNote(), other = MakeNote();
    Attributes(note)->SetSpecObject(Keys::DrwAnnotationGeomLink, view_);
    Update();
    // The view is out of date through its list of elements, but the note that names the view isn't
    // built. The single "note " is the changed one.
    Attributes(other)->SetDouble(Keys::DrwAnnotationAnnAngle, 5);
    EXPECT_EQ(Update(), "note ");
    MakeNote();
    EXPECT_EQ(Update(), "note ");
    // The name is a value of the view itself, so this time the note that names the view follows,
    // and the other, which only lies in it, doesn't.
    Attributes(view_)->SetString(Keys::ViewName, "Section A-A");
    EXPECT_FALSE(note->IsUpToDate());
    EXPECT_TRUE(other->IsUpToDate());
    EXPECT_EQ(Update(), "note ");
}

TEST_F(Updates, WhatAnErrorHeldUpIsBuiltByTheNext)
{
    const KOVISpecObject_var first = MakeNote(), second = MakeNote(), leader = MakeLeader(second), last = MakeNote();
    Update();
    // What is left to build after an error at the first, second or third call. At the first call
    // the first note itself is still open; at the other two it is done, and the second note, its
    // leader and the last note remain.
    const char* const left[] = {"note leader note leader note ", "leader note leader note ",
                                "leader note leader note "};
    int calls = 0, failing = 0;
    KOVIModelEvents_var(view_)->GetDispatcher()->AddCallback(view_, KOVModelConnexion, [&](auto...) {
        // Raises at exactly one call. The count isn't reset before the next Update, so it is past
        // that number by then and the rest is built undisturbed.
        if (++calls == failing) throw std::runtime_error("busy");
    });
    for (failing = 1; failing <= 3; ++failing) {
        for (const KOVISpecObject_var& note : {first, second, last}) note->SetUpToDate(false);
        calls = 0;
        EXPECT_THROW(drawing_->GetRoot()->Update(), std::runtime_error);
        EXPECT_FALSE(drawing_->GetRoot()->IsUpToDate());
        EXPECT_EQ(Update(), left[failing - 1]);
        EXPECT_EQ(Update(), "");
    }
}

/// Raises an error whenever it hears of a change.
class BusyListener : public KOVIDrwUpdateListener {
public:
    void OnUpdateStatusChanged(const KOVBaseUnknown_var&) override { throw std::runtime_error("busy"); }
    HRESULT AddUpdateDependencies(const KOVListValKOVBaseUnknown_var&) override { return E_FAIL; }
    HRESULT RemoveUpdateDependency(const KOVBaseUnknown_var&) override { return E_FAIL; }
    void OnCacheInvalid() override {}
};

TEST_F(Updates, AnErrorOfAListenerKeepsNobodyFromHearing)
{
    const KOVISpecObject_var note = MakeNote();
    Update();
    const KOVBaseUnknown_var busy(new BusyListener), second(new BusyListener);
    const KOVIDrwUpdateObservable_var observable = note;
    observable->AddUpdateImpact(busy);
    observable->AddApplicativeUpdateListener(second);
    // Two different angles, because an equal one would tell nobody. The second round also shows
    // that the listeners are still told after an error.
    for (const double angle : {10., 20.}) {
        EXPECT_THROW(Attributes(note)->SetDouble(Keys::DrwAnnotationAnnAngle, angle), std::runtime_error);
        EXPECT_FALSE(drawing_->GetRoot()->IsUpToDate());
        EXPECT_EQ(Update(), "note ");
    }

    // Collects the reported failures, so that the test can look at them. Build has to return its
    // own result here, and the listener's error may only appear in this log.
    const KOVCheckLog reported;
    BuildResult = 1;
    EXPECT_EQ(note->Build(), 1) << "and no error leaves the end of a build";
    BuildResult = 0;
    EXPECT_FALSE(reported.GetFailures().empty());
    Update();

    KOVIDrwUpdateObservable_var(view_)->AddApplicativeUpdateListener(busy);
    EXPECT_THROW(KOVIDftViewPositioning_var(view_)->SetPositioning(3, 4, 0.5, 6), std::runtime_error);
    // The error reaches the caller only after position and scale have been stored, and the note
    // has been put out of date all the same.
    EXPECT_EQ(Attributes(view_)->GetDouble(Keys::ViewPositionX), 3);
    EXPECT_EQ(Attributes(view_)->GetDouble(Keys::ViewScale), 6);
    EXPECT_EQ(Update(), "note ") << "it keeps its size on the sheet";
}

/// Removes others as soon as it hears of a change.
class Remover : public KOVIDrwUpdateListener {
    KOV_CLASS(Remover, KOVIDrwUpdateListener)
public:
    void OnUpdateStatusChanged(const KOVBaseUnknown_var&) override
    {
        // The list is emptied before the first removal. A removal may call this listener again,
        // which then finds nothing left to remove.
        for (const LifeCycleObject_var each : std::exchange(removed, {})) each->remove(KOVDeleted);
    }
    HRESULT AddUpdateDependencies(const KOVListValKOVBaseUnknown_var&) override { return E_FAIL; }
    HRESULT RemoveUpdateDependency(const KOVBaseUnknown_var&) override { return E_FAIL; }
    void OnCacheInvalid() override {}

    KOVListValKOVBaseUnknown_var removed;
};

TEST_F(Updates, WhoHearsOfARemovalMayRemoveOthersThatNameTheSame)
{
    // The listener hangs in turn on each of the four notes, so the removal of all of them begins
    // at the first, at a middle one and at the last of those that name the line.
    for (const int listening : {0, 1, 2, 3}) {
        const KOVISpecObject_var line = KOVDrawingGeometry(view_).AddLine({10, 10}, {30, 10});
        // Weak references, so that this list doesn't keep the notes alive. The handle taken in the
        // loop ends with each round.
        std::vector<KOVBaseUnknown_WR> notes;
        for (int i = 0; i < 4; ++i) {
            notes.emplace_back(MakeNote());
            const KOVISpecObject_var note = notes.back().Get();
            Attributes(note)->SetSpecObject(note->AddAttribute("Line", KOVAttributeKind::Object), line);
        }
        Update();
        const KOVHandle<Remover> remover(new Remover);
        for (const KOVBaseUnknown_WR& note : notes) remover->removed.Append(note.Get());
        KOVIDrwUpdateObservable_var(notes[std::size_t(listening)].Get())->AddApplicativeUpdateListener(remover);
        LifeCycleObject_var(line)->remove(KOVDeleted);
        // Lets go of any handle that is still in the list, so that the weak references tell
        // whether the notes are really gone.
        remover->removed.RemoveAll();
        EXPECT_TRUE(line.IsNull());
        for (const KOVBaseUnknown_WR& note : notes) EXPECT_FALSE(note) << listening;
    }
    EXPECT_EQ(Attributes(view_)->GetListSize(Keys::ViewElements), 0);
}

TEST_F(Updates, MarksGoAlongAChainOfAnyLength)
{
    // Long enough that a mark handed on by one nested call for each table would go 20000 calls
    // deep.
    constexpr int Length = 20000;
    KOVListValKOVISpecObject_var tables;
    // These lists count from 1. Each table names the one before it, so the change of table 1 has
    // to pass through all the others to reach the last.
    for (int i = 1; i <= Length; ++i) {
        tables.Append(TestDrawing::Make("DrwTable"));
        if (i > 1) Attributes(tables[i])->SetSpecObject(Keys::DrwTableNextTable, tables[i - 1]);
        tables[i]->Update();
    }
    EXPECT_TRUE(tables[Length]->IsUpToDate());
    Attributes(tables[1])->SetDouble(Keys::DrwAnnotationAnnAngle, 90);
    EXPECT_FALSE(tables[Length]->IsUpToDate());
}

TEST(UpdateRun, DrawsOnWhateverAPictureRaises)
{
    const KOVCheckLog reported;
    int drawn = 0;
    {
        // What is handed to AtEnd waits for the end of this scope, where the destructor of the run
        // carries it out.
        const KOVUpdateRun run;
        KOVUpdateRun::AtEnd([] { throw std::runtime_error("no picture"); });
        // Not derived from std::exception, so a handler for that class alone would let it through
        // and the third action would not run.
        KOVUpdateRun::AtEnd([] { throw "not even an error"; });
        KOVUpdateRun::AtEnd([&drawn] { ++drawn; });
    }
    EXPECT_EQ(drawn, 1);
    ASSERT_EQ(reported.GetFailures().size(), 2u);
    EXPECT_EQ(reported.GetFailures()[0].expression, "no picture");
    EXPECT_FALSE(KOVUpdateRun::IsActive());
}

TEST(Observers, KeepTheirOrderWhoeverComesAndGoes)
{
    KOVDibObservable observable;
    std::vector<KOVBaseUnknown_var> expected, known;
    // A fixed seed gives the same steps at each run, so a reported step can be found again.
    std::minstd_rand random(11);
    auto pick = [&random](auto& from) { return from.begin() + int(random() % from.size()); };
    for (int step = 0; step < 6000; ++step) {
        // Phases of 1000 steps take turns: about seven steps in ten add an observer while the list
        // grows, two in ten while it shrinks.
        const bool growing = step / 1000 % 2 == 0;
        if (random() % 10 < (growing ? 7 : 2)) {
            // Three times in four a new observer is made. Otherwise a known one is picked, which
            // may be in the list already (S_FALSE) or have left it (S_OK); with none known, null
            // has to be refused.
            if (random() % 4) known.emplace_back(new KOVBaseUnknown);
            const KOVBaseUnknown_var observer = known.empty() ? nullptr : *pick(known);
            const bool there = std::find(expected.begin(), expected.end(), observer) != expected.end();
            ASSERT_EQ(observable.Add(observer), !observer ? E_INVALIDARG : there ? S_FALSE : S_OK) << step;
            if (observer && !there) expected.push_back(observer);
        } else if (!expected.empty()) {
            const auto leaving = pick(expected);
            // Half of the observers are taken out by Remove and stay known, so they may come back.
            // The others just die, and the list has to leave them out by itself.
            if (random() % 2)
                ASSERT_EQ(observable.Remove(*leaving), S_OK) << step;
            else
                std::erase(known, *leaving); // the last who holds it
            expected.erase(leaving);
        }
        const KOVListValKOVBaseUnknown_var found = observable.GetObservers();
        ASSERT_TRUE(std::equal(found.begin(), found.end(), expected.begin(), expected.end())) << step;
    }
}

} // namespace
