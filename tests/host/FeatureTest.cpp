/*
 * Tests features as a client of the host meets them: they are made in a container, filled through
 * attribute keys, linked, published on, updated, cloned and removed. A feature is reached through
 * handles to several interfaces, and most tests follow one question through them: which feature is
 * a component of which, and what is left once one of them has gone. Two small classes stand in for
 * the behaviour of sheets and drawings and report to counters that the tests share. A test
 * therefore sets the counters it reads back to zero first, and clears the failure switch before it
 * ends.
 */
#include "CORBAAny.h"
#include "KOVBinding.h"
#include "KOVError.h"
#include "KOVFeatureContainer.h"
#include "KOVIAlias.h"
#include "KOVIProperty.h"
#include "KOVKeysDrawing.h"
#include "KOVKeysDrwAnnotation.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVKeysDrwLeader.h"
#include "KOVKeysDrwTable.h"
#include "KOVKeysDrwText.h"
#include "KOVKeysSheet.h"
#include "KOVKeysView.h"
#include "KOVOsmCloningService.h"
#include "KOVOsmSUHandler.h"
#include "KOVSpecLifeCycleObjectExt.h"
#include "KOVSpecObjectExt.h"
#include "TIEKOVIBuild.h"
#include <gtest/gtest.h>
#include <random>

namespace {

namespace Keys = KOVKeySetDraftCatalog;

// These outlive a test and the fixture doesn't reset them. LastRemoval means something only once
// Removals shows that a removal has taken place.
int Removals = 0, LastRemoval = 0, Builds = 0;
// While this is set, removing a feature of type Drawing throws. Left on, it would make later tests
// fail that remove a drawing.
bool RemovalFails = false;

/// Behaviour of a type in place of the host's.
class Sheet : public KOVSpecObjectExt {
public:
    using KOVSpecObjectExt::KOVSpecObjectExt;
    // The comma operator counts the call and then returns 0, whatever the count is.
    int Build() override { return ++Builds, 0; }
};
class DrawingLifeCycle : public KOVSpecLifeCycleObjectExt {
public:
    using KOVSpecLifeCycleObjectExt::KOVSpecLifeCycleObjectExt;
    // Counts and records the call before it may throw, so a refused removal is counted too. The
    // base class comes last: when the call is refused, its part of the removal hasn't begun.
    void remove(int mode) override
    {
        ++Removals;
        LastRemoval = mode;
        if (RemovalFails) (new KOVError(1, "Refused"))->raise();
        KOVSpecLifeCycleObjectExt::remove(mode);
    }
};
// Ties the two classes to feature types by name. Texts and views don't run through
// DrawingLifeCycle, which is why the tests below expect one counted removal where several features
// go.
KOV_TIE(KOVIBuild, Sheet, "Sheet")
KOV_BOA(LifeCycleObject, DrawingLifeCycle, "Drawing")

class Feature : public testing::Test {
protected:
    // The conversion happens in the return: the result is another interface of the same feature,
    // not a copy of it.
    static KOVISpecAttrAccess_var Attributes(const KOVISpecObject_var& feature) { return feature; }
    KOVISpecObject_var Make(const char* type) { return container_->CreateFeature(type); }

    // The fixture is built anew for each test, so feature counts start from an empty container.
    // This handle keeps the container open; setting it to null closes it.
    KOVIContainer_var container_{new KOVFeatureContainer("KOVDrwCont", nullptr)};
};

TEST_F(Feature, AttributesKeepTheirKindAndAnswerDefaults)
{
    KOVISpecAttrAccess_var text = Make("DftBalloon"), leader = Make("DrwLeader"), sheet = Make("Sheet");

    // An attribute that was never set has no value but still reads as 0, so the two have to be
    // told apart with HasValue.
    EXPECT_FALSE(text->HasValue(Keys::DrwAnnotationAnnAngle));
    EXPECT_EQ(text->GetDouble(Keys::DrwAnnotationAnnAngle), 0);
    EXPECT_EQ(text->SetDouble(Keys::DrwAnnotationAnnAngle, 30), S_OK);
    EXPECT_EQ(text->GetDouble(Keys::DrwAnnotationAnnAngle), 30);
    // The kind is strict: a whole number isn't converted for an attribute that holds a double.
    EXPECT_EQ(text->SetInteger(Keys::DrwAnnotationAnnAngle, 30), E_FAIL);
    EXPECT_EQ(leader->SetDouble(Keys::DrwAnnotationAnnAngle, 30), E_FAIL) << "an attribute of another type";
    EXPECT_EQ(text->GetAttrKey("AnnAngle"), Keys::DrwAnnotationAnnAngle);
    EXPECT_EQ(text->GetAttrKey("Nothing"), nullptr);
    EXPECT_EQ(text->GetString(nullptr), "");

    // A default counts as a value but not as a local one, since nothing was set on this sheet.
    EXPECT_EQ(sheet->GetDouble(Keys::SheetWidth), 420);
    EXPECT_TRUE(sheet->HasValue(Keys::SheetWidth));
    EXPECT_FALSE(sheet->IsLocalValue(Keys::SheetWidth));

    // Without a position a value is appended to the list. With one it replaces the entry there,
    // counted from 1: 1.5 and 2.5 become 3.5 and 2.5. Position 3 is refused because the list has
    // two entries and a position doesn't make it grow.
    EXPECT_EQ(leader->SetDouble(Keys::DrwLeaderXList, 1.5), S_OK);
    EXPECT_EQ(leader->SetDouble(Keys::DrwLeaderXList, 2.5), S_OK);
    EXPECT_EQ(leader->SetDouble(Keys::DrwLeaderXList, 3.5, 1), S_OK);
    EXPECT_EQ(leader->SetDouble(Keys::DrwLeaderXList, 3.5, 3), E_FAIL);
    EXPECT_EQ(leader->GetDoubleList(Keys::DrwLeaderXList), (KOVRawColldouble{3.5, 2.5}));
    // Later entries move up, so 2.5 is now found at position 1.
    EXPECT_EQ(leader->RemovePosition(Keys::DrwLeaderXList, 1), S_OK);
    EXPECT_EQ(leader->GetDouble(Keys::DrwLeaderXList, 1), 2.5);
}

TEST_F(Feature, AttributeAddedAtRunTimeBelongsToOneFeature)
{
    KOVISpecObject_var text = Make("DrwText"), other = Make("DrwText");
    const KOVISpecAttrKey* key = text->AddAttribute("DisplayModeTextBox", KOVAttributeKind::Integer);
    // Adding the same name again is no error and gives back the key that exists.
    EXPECT_EQ(text->AddAttribute("DisplayModeTextBox", KOVAttributeKind::Integer), key);
    EXPECT_EQ(Attributes(text)->SetInteger(key, 3), S_OK);
    EXPECT_EQ(Attributes(text)->GetInteger(Attributes(text)->GetAttrKey("DisplayModeTextBox")), 3);
    EXPECT_EQ(Attributes(other)->GetAttrKey("DisplayModeTextBox"), nullptr);
    // The key alone isn't enough: the other text has the same type, but the attribute was not
    // added to it.
    EXPECT_EQ(Attributes(other)->SetInteger(key, 3), E_FAIL);
}

TEST_F(Feature, ComponentsInAnAddedAttributeBelongToTheFeature)
{
    const KOVISpecObject_var owner = Make("View");
    // Adds a list attribute to the view and puts a new text in it. The last argument of
    // AddAttribute decides whether the entries are components of the view or are just referred to.
    const auto add = [&](const char* attribute, bool forComponents) {
        const KOVISpecObject_var part = Make("DrwText");
        Attributes(owner)->SetSpecObject(
            owner->AddAttribute(attribute, KOVAttributeKind::List, KOVAttributeKind::Object, forComponents), part);
        return part;
    };
    const KOVISpecObject_var own = add("Own", true), named = add("Named", false);
    EXPECT_TRUE(own->GetFather() == owner);
    EXPECT_FALSE(named->GetFather());
    // The component goes with its owner, while the text that was merely referred to stays.
    LifeCycleObject_var(owner)->remove(KOVDeleted);
    EXPECT_TRUE(own.IsNull());
    EXPECT_FALSE(named.IsNull());
}

TEST_F(Feature, OwnerOfAComponentListIsTheFather)
{
    KOVISpecObject_var view = Make("View"), text = Make("DrwText"), next = Make("DrwText");
    Attributes(view)->SetSpecObject(Keys::ViewElements, text);
    EXPECT_TRUE(text->GetFather() == view);
    // Position 1 holds the first text, which is replaced here rather than moved down.
    Attributes(view)->SetSpecObject(Keys::ViewElements, next, 1);
    EXPECT_TRUE(next->GetFather() == view);
    EXPECT_TRUE(text->GetFather() == view) << "a replaced entry keeps its father";

    KOVISpecObject_var detail = Make("DrwDetail");
    // Moving does both halves at once: the entry leaves the list of the view, and its father
    // changes to the detail.
    EXPECT_EQ(view->MoveToList(next, detail, Keys::ViewElements), S_OK);
    EXPECT_EQ(Attributes(view)->GetListSize(Keys::ViewElements), 0);
    EXPECT_TRUE(next->GetFather() == detail);

    LifeCycleObject_var(view)->remove(KOVDeleted);
    // The target has been removed, so the move must be refused before anything is taken from the
    // detail. Otherwise the text would end up in neither list.
    EXPECT_EQ(detail->MoveToList(next, view, Keys::ViewElements), E_FAIL);
    EXPECT_TRUE(next->GetFather() == detail) << "nothing belongs to what is gone";
    EXPECT_EQ(Attributes(view)->SetSpecObject(Keys::ViewElements, Make("DrwText")), E_FAIL);

    // The same rule for an attribute with a single value: a removed feature can't take a component
    // away from the one that has it.
    const KOVISpecObject_var gone = Make("DrwText"), tied = Make("DrwText"), tie = Make("DrwAssociativePosition");
    Attributes(tied)->SetSpecObject(Keys::DrwAnnotationAssocPos, tie);
    LifeCycleObject_var(gone)->remove(KOVDeleted);
    EXPECT_EQ(Attributes(gone)->SetSpecObject(Keys::DrwAnnotationAssocPos, tie), E_FAIL);
    EXPECT_TRUE(tie->GetFather() == tied);
}

TEST_F(Feature, RemovalTakesComponentsAndReferencesWithIt)
{
    KOVISpecObject_var drawing = Make("Drawing"), view = Make("View"), text = Make("DrwText"), table = Make("DrwTable");
    KOVISpecObject_var second = Make("Drawing");
    // Builds the chain second, drawing, view, text. The table stands outside it but is linked with
    // the text in both directions, so that the removal has a reference to clear on either side.
    Attributes(drawing)->SetSpecObject(Keys::DrawingSheets, view);
    Attributes(view)->SetSpecObject(Keys::ViewElements, text);
    Attributes(table)->SetSpecObject(Keys::DrwTableNextTable, text);
    Attributes(text)->SetSpecObject(Keys::DrwTextObjectList, table);
    Attributes(second)->SetSpecObject(Keys::DrawingSheets, drawing); // a component with a life cycle of its own

    int heard = 0;
    KOVIEventPublisher_var(text)->AddCallback(table, KOVDeleteNotification, [&](auto...) { ++heard; });
    const KOVBaseUnknown_WR weak(text);
    Removals = 0;
    // Takes the drawing out of its list and removes all that hangs below it. The one counted
    // removal is that of the drawing, which must run through its own life cycle though it goes as
    // a component.
    second->RemoveComponent(drawing);
    EXPECT_EQ(Removals, 1);
    EXPECT_EQ(heard, 1);
    EXPECT_FALSE(weak);
    // The handle is still held, yet it reports null, because it goes by the life of the feature
    // and not by its own pointer.
    EXPECT_TRUE(text.IsNull());
    EXPECT_FALSE(Attributes(table)->GetSpecObject(Keys::DrwTableNextTable));
    // The text was what pointed to the table, so its removal has to withdraw that entry as well.
    EXPECT_EQ(Attributes(table)->GetPointingObjects().Size(), 0);
    EXPECT_EQ(Attributes(second)->GetListSize(Keys::DrawingSheets), 0);
    // Five features were made and the drawing, view and text are gone, which leaves the second
    // drawing and the table.
    EXPECT_EQ(container_->GetNumberOfFeatures(), 2);
    EXPECT_EQ(Attributes(table)->SetSpecObject(Keys::DrwTableNextTable, text), E_FAIL) << "a removed feature";
}

TEST_F(Feature, RemovalThatFailedCanBeRepeated)
{
    KOVISpecObject_var owner = Make("Drawing"), drawing = Make("Drawing");
    Attributes(owner)->SetSpecObject(Keys::DrawingSheets, drawing);
    RemovalFails = true;
    // Calls the feature itself instead of its life cycle interface. The refusal must reach the
    // caller and leave both the owner and its list entry as they were.
    EXPECT_THROW(KOVSysDynamicCast<KOVFeature>(owner.GetObject())->Remove(0), KOVError::ThrowSmartPtr);
    RemovalFails = false;
    EXPECT_FALSE(owner.IsNull());
    EXPECT_TRUE(Attributes(owner)->GetSpecObject(Keys::DrawingSheets, 1) == drawing);
    // Nothing of the failed attempt may remain, such as a mark that removal is under way, or this
    // second call would not take the drawing with it.
    LifeCycleObject_var(owner)->remove(KOVDeleted);
    EXPECT_TRUE(drawing.IsNull());
    EXPECT_EQ(container_->GetNumberOfFeatures(), 0);
}

TEST_F(Feature, ClosingEndsEachFeatureWhateverItsKindMakesOfIt)
{
    const KOVISpecObject_var drawing = Make("Drawing"), text = Make("DrwText");
    Removals = 0;
    RemovalFails = true;
    // Lets go of the container and so closes it. The life cycle of the drawing throws meanwhile,
    // but that must neither leave this statement nor keep the text from being ended.
    container_ = nullptr;
    RemovalFails = false;
    EXPECT_EQ(Removals, 1);
    EXPECT_NE(LastRemoval, 0) << "no deletion";
    EXPECT_TRUE(drawing.IsNull());
    EXPECT_TRUE(text.IsNull());
    // A handle that outlives the container can still be asked, and the answer is that there is
    // none.
    EXPECT_FALSE(text->GetFeatContainer());
}

TEST_F(Feature, FathersComeToAnEndInADamagedDocument)
{
    KOVISpecObject_var leader = Make("DrwLeader"), inner = Make("DrwLeader");
    Attributes(leader)->SetSpecObject(Keys::DrwLeaderLeaderList, inner);
    // The lists now form a loop, and the next line puts the feature in its own list. Both are
    // accepted as entries but don't change a father, so going up from inner ends at leader.
    EXPECT_EQ(Attributes(inner)->SetSpecObject(Keys::DrwLeaderLeaderList, leader), S_OK);
    EXPECT_EQ(Attributes(inner)->SetSpecObject(Keys::DrwLeaderLeaderList, inner), S_OK);
    EXPECT_TRUE(inner->GetFather() == leader);
    EXPECT_FALSE(leader->GetFather());
    // The walk down must not follow the loop: inner is listed once, and leader isn't listed as a
    // component of itself.
    EXPECT_EQ(leader->ListComponents(KOVISpecObject::ClassId()).Size(), 1);
    LifeCycleObject_var(leader)->remove(KOVDeleted);
    EXPECT_EQ(container_->GetNumberOfFeatures(), 0);
}

TEST_F(Feature, SubscribersMayComeAndGoWhileTheyAreCalled)
{
    const KOVISpecObject_var text = Make("DrwText"), subscriber = Make("View");
    KOVISpecObject_var gone = Make("View");
    KOVIEventPublisher_var events(text);
    std::string calls;
    auto add = [&](char name, std::function<void()> action) {
        // The callback holds its own copies of name and action, because it is called long after
        // add has returned. Only the callback named x belongs to the subscriber that is removed
        // before the event.
        return events->AddCallback(name == 'x' ? gone : subscriber, "Change", [&calls, name, action](auto...) {
            calls += name;
            action();
        });
    };
    // Declared ahead of the callbacks because the first one reads them by reference when it runs,
    // by which time both have been assigned.
    int last = 0, first = 0;
    first = add('a', [&] {
        events->RemoveCallback(first);
        events->RemoveCallback(last);
        add('n', [] {});
    });
    add('x', [] {});
    add('b', [] {});
    last = add('c', [] {});
    LifeCycleObject_var(gone)->remove(KOVDeleted);
    events->Publish("Other");
    // During this event a removes itself and c and adds n. The subscriber of x is gone, b is still
    // called, c no longer is, and n has to wait for the next event: "ab". That event then calls b
    // and n, which gives "abbn".
    events->Publish("Change");
    EXPECT_EQ(calls, "ab");
    events->Publish("Change");
    EXPECT_EQ(calls, "abbn");
    events->RemoveCallbacksOn(subscriber, "Change");
    events->Publish("Change");
    EXPECT_EQ(calls, "abbn");
}

TEST_F(Feature, KeepsNothingOfSubscribersThatHaveGone)
{
    const KOVIEventPublisher_var events(Make("DrwText"));
    // Each stored callback holds a copy, so the use count tells how many callbacks are still kept.
    const auto held = std::make_shared<int>();
    for (int i = 0; i < 1000; ++i) {
        const KOVISpecObject_var subscriber = Make("View");
        events->AddCallback(subscriber, "Change", [held](auto...) {});
        LifeCycleObject_var(subscriber)->remove(KOVDeleted);
    }
    // Nothing is published here, so the clearing up can't depend on an event. The bound leaves
    // room for some dead entries among the thousand, but not for a number that grows with them.
    EXPECT_LT(held.use_count(), 100) << "though there was no event";
}

// Runs the list beside a vector and compares them after every step. The seed is fixed, so a
// failure comes back at the same step.
TEST(ReferenceList, IsAListWhateverIsTakenOut)
{
    KOVReferenceList<int> list;
    std::vector<int> expected;
    std::minstd_rand random(7);
    for (int step = 0; step < 20000; ++step) {
        // Phases of 2000 steps take turns: about seven in ten steps insert while the list grows,
        // and three in ten while it shrinks.
        const bool growing = step / 2000 % 2 == 0;
        // Ranges from 1 to one past the end. That is a valid place to insert but not to remove, so
        // the removal below is skipped there, which also covers the empty list.
        const int position = int(random() % (expected.size() + 1)) + 1;
        if (int(random() % 10) < (growing ? 7 : 3)) {
            // Two steps in three append and the third inserts anywhere. Removal likewise takes
            // mostly the first entry, so the list is used as a queue with disturbances in the
            // middle.
            const int at = step % 3 ? list.Size() + 1 : position;
            list.InsertAt(at, step);
            expected.insert(expected.begin() + (at - 1), step);
        } else if (position <= list.Size()) {
            const int at = step % 3 ? 1 : position;
            // The step number is the value, so no value occurs twice and its position is
            // unambiguous. The list counts from 1 and the vector from 0.
            ASSERT_EQ(list.Locate(expected[std::size_t(at - 1)]), at);
            ASSERT_EQ(list.LocateNearest(expected[std::size_t(at - 1)]), at);
            list.RemovePosition(at);
            expected.erase(expected.begin() + (at - 1));
        }
        ASSERT_EQ(std::size_t(list.Size()), expected.size());
        ASSERT_TRUE(std::equal(list.begin(), list.end(), expected.begin())) << step;
    }
    EXPECT_EQ(list.LocateNearest(-1), 0);
}

TEST_F(Feature, UpdateBuildsOnceUntilMarked)
{
    KOVISpecObject_var sheet = Make("Sheet");
    Builds = 0;
    sheet->Update();
    sheet->Update();
    EXPECT_EQ(Builds, 1);
    // A new feature counts as not up to date, and so does one marked here; the next Update then
    // builds again.
    sheet->SetUpToDate(false);
    sheet->Update();
    EXPECT_EQ(Builds, 2);
    EXPECT_TRUE(sheet->IsUpToDate());
}

TEST_F(Feature, StartupIsFoundByItsCatalog)
{
    KOVISpecObject_var text;
    EXPECT_EQ(KOVOsmSUHandler("DrwText", "", "DraftCatalog.feat").Instanciate(container_, "Title", text), S_OK);
    EXPECT_STREQ(text->GetType(), "DrwText");
    EXPECT_TRUE(text->IsAKindOf("DrwAnnotation"));
    EXPECT_EQ(KOVIAlias_var(text)->GetAlias(), "Title");
    // The type exists, but not in this catalog, so the name alone doesn't make a handler valid.
    EXPECT_FALSE(KOVOsmSUHandler("DrwText", "", "AnnCatalog.feat").IsValid());
    KOVISpecObject_var startup;
    EXPECT_EQ(KOVOsmSUHandler("DrwText", "", "DraftCatalog.feat").RetrieveStartup(startup), S_OK);
    EXPECT_TRUE(startup->IsAKindOf("DrwText"));
    EXPECT_EQ(KOVSpecIsAStartUp(startup), S_OK);
    EXPECT_EQ(KOVSpecIsAStartUp(text), E_FAIL);
    // The handle still holds the text from above. A failed call must empty it, so that the caller
    // doesn't go on with the old feature.
    EXPECT_EQ(KOVOsmSUHandler("Nothing", "", "DraftCatalog.feat").Instanciate(container_, "", text), E_FAIL);
    EXPECT_FALSE(text);
}

TEST_F(Feature, PropertiesKeepTypesApart)
{
    KOVIProperty_var properties = Make("DrwText");
    CORBAAny value;
    std::int16_t number = 7;
    EXPECT_EQ(properties->GetValue("Mode", value), E_FAIL);
    properties->SetValue("Mode", std::uint16_t(1));
    ASSERT_EQ(properties->GetValue("Mode", value), S_OK);
    // Signed and unsigned are different types even where the number would fit, and a failed
    // Extract leaves its argument alone.
    EXPECT_FALSE(value.Extract(number));
    EXPECT_EQ(number, 7);
    ASSERT_TRUE(value.Get<std::uint16_t>());
    EXPECT_EQ(*value.Get<std::uint16_t>(), 1);
}

TEST_F(Feature, CloneHasItsOwnComponentsAndSharesTheRest)
{
    KOVISpecObject_var text = Make("DrwText"), leader = Make("DrwLeader"), target = Make("View");
    // Makes the view a component of a sheet, so it lies outside the text and the clone has to
    // refer to the same view.
    Attributes(Make("Sheet"))->SetSpecObject(Keys::SheetViews, target);
    Attributes(text)->SetString(Keys::DrwTextRTFString, "content that is longer than a short string");
    Attributes(text)->SetSpecObject(Keys::DrwAnnotationComponentLeaderList, leader);
    Attributes(leader)->SetSpecObject(Keys::DrwLeaderAttachElem, text);
    Attributes(text)->SetSpecObject(Keys::DrwTextFrameContent, target);
    Attributes(text)->SetStringList(Keys::DrwTextDefinitionList, {"one", "two"});
    Attributes(text)->SetDoubleList(Keys::DrwAnnotationComponentAnchorLeaderDelta, {1.5, 2.5});
    // One list with both cases: the view is shared, but the leader is cloned along with the text,
    // so the clone must list the new leader, in the same order.
    for (const auto& linked : {target, leader}) Attributes(text)->SetSpecObject(Keys::DrwTextObjectList, linked);
    Attributes(text)->SetInteger(text->AddAttribute("AddedLater", KOVAttributeKind::Integer), 5);
    KOVIProperty_var(text)->SetValue("Mode", 3.5);

    KOVISpecAttrAccess_var clone = KOVOsmCloningService::SimpleClone(text, container_);
    KOVISpecObject_var leaderClone = clone->GetSpecObject(Keys::DrwAnnotationComponentLeaderList, 1);
    EXPECT_EQ(clone->GetString(Keys::DrwTextRTFString), "content that is longer than a short string");
    EXPECT_FALSE(leaderClone == leader);
    // The way back from leader to text is led over to the clone too, or the new leader would be
    // attached to the old text.
    EXPECT_TRUE(Attributes(leaderClone)->GetSpecObject(Keys::DrwLeaderAttachElem) == clone);
    EXPECT_TRUE(leaderClone->GetFather() == clone);
    EXPECT_TRUE(clone->GetSpecObject(Keys::DrwTextFrameContent) == target);
    EXPECT_EQ(clone->GetStringList(Keys::DrwTextDefinitionList), (KOVListValKOVUnicodeString{"one", "two"}));
    EXPECT_EQ(clone->GetDoubleList(Keys::DrwAnnotationComponentAnchorLeaderDelta), (KOVRawColldouble{1.5, 2.5}));
    EXPECT_EQ(clone->GetSpecObjectList(Keys::DrwTextObjectList), (KOVListValKOVISpecObject_var{target, leaderClone}));
    // The key is looked up by name on the clone, since an attribute added at run time belongs to a
    // single feature.
    EXPECT_EQ(clone->GetInteger(clone->GetAttrKey("AddedLater")), 5);
    EXPECT_TRUE(KOVIProperty_var(clone)->HasProperty("Mode"));

    const int before = container_->GetNumberOfFeatures();
    KOVOsmCloningService service;
    EXPECT_EQ(service.AddFeatureToClone(text, container_), S_OK);
    EXPECT_EQ(service.AddFeatureToClone(leader, container_), S_FALSE) << "comes with the text";
    EXPECT_EQ(service.Clone(), S_OK);
    // The text and its leader make two. A third would mean that the leader had been cloned once by
    // itself and once as a component.
    EXPECT_EQ(container_->GetNumberOfFeatures(), before + 2);
}

} // namespace
