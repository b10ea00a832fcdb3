/*
 * Checks a drawing symbol as a container of annotations and geometry, from adding and deleting to
 * its master, published line, edit mode and visual priority. Further tests cover label instances,
 * which show a definition from another document, and updates that an application can steer or a
 * broken part can spoil. Small implementations defined here write words into a shared log, and
 * tests empty it with TakeLog before the step they want to observe. The last test clones
 * notifications and looks at what the copies hold.
 */
#include "CORBAAny.h"
#include "KOVAnn2DSymbolModify.h"
#include "KOVAnnAttributes.h"
#include "KOVAnnLabelSpecificBehaviorAdapter.h"
#include "KOVDibVisuToolbox.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVIAnnAnnotationSet.h"
#include "KOVIAnnLabelImport.h"
#include "KOVIAnnLabelInstance.h"
#include "KOVIAnnLabelInstanceFactory.h"
#include "KOVIAnnTextFactory.h"
#include "KOVIBuild.h"
#include "KOVIDibVisuPriority.h"
#include "KOVIDrwSubscriber.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIModelEvents.h"
#include "KOVIProperty.h"
#include "KOVIVisProperties.h"
#include "KOVKeysAnnLabelInstance.h"
#include "StubKOVIDrwSubscriber.h"
#include "Symbols.h"

// These names tie the test implementations below to features: the KOV_BOA lines at the end attach
// one implementation to each, and the tests create features by the same names.
KOV_TEST_TYPE(NotingInstance, "AnnLabelInstance")
KOV_TEST_TYPE(BrokenText, "DrwText")
KOV_TEST_TYPE(RuledLabel, "DrwAnnLabel")

namespace {

/// Notes that its label listens.
class LabelInstanceSubscriber : public StubKOVIDrwSubscriber<> {
public:
    using StubKOVIDrwSubscriber::StubKOVIDrwSubscriber;
    // The comma operator writes the note first and then yields S_OK, so each call leaves exactly
    // one word in the log.
    HRESULT DoConnection() override { return Note("connected"), S_OK; }
    HRESULT RemoveConnection() override { return Note("disconnected"), S_OK; }
};

/// Can't be built.
class BrokenBuild : public KOVIBuild {
public:
    using KOVIBuild::KOVIBuild;
    // The note comes before the failure, which lets a test count the attempts to build.
    int Build() override { return Note("tried"), E_FAIL; }
};

/// Skips updates while the property "Frozen" is there.
class Rules : public KOVAnnLabelSpecificBehaviorAdapter {
public:
    using KOVAnnLabelSpecificBehaviorAdapter::KOVAnnLabelSpecificBehaviorAdapter;
    // The result decides whether the update goes on: with the property present it is non-zero, and
    // neither the content's update nor DoPostProcessUpdate follows.
    long DoPreProcessUpdate() override { return Note("before"), KOVIProperty_var(this)->HasProperty("Frozen"); }
    void DoPostProcessUpdate() override { Note("after"); }
};

class Symbol : public Symbols {
protected:
    // The text is created loose and then handed to the symbol's annotation set, which places it in
    // the symbol's content.
    KOVISpecObject_var AddTextTo(const KOVISpecObject_var& symbol) const
    {
        const KOVISpecObject_var text = Make("DrwText");
        EXPECT_EQ(KOVIAnnSet_var(symbol)->AddAnnotation(text.GetObject()), S_OK);
        return text;
    }
    KOVISpecObject_var AddInstanceTo(const KOVISpecObject_var& symbol, const char* type = "AnnLabelInstance") const
    {
        const KOVISpecObject_var instance = Make(type);
        EXPECT_EQ(KOVIAnnSet_var(symbol)->AddAnnotation(instance.GetObject()), S_OK);
        return instance;
    }

    // All three members are interfaces of one feature. feature_ must stay first, because the other
    // two are initialised from it.
    const KOVISpecObject_var feature_ = AddSymbol(view_);
    const KOVIAnn2DSymbol_var symbol_ = feature_;
    const KOVIAnnAnnotationSet_var set_ = feature_;
};

TEST_F(Symbol, HoldsAnnotationsInItsContent)
{
    const KOVISpecObject_var first = AddTextTo(feature_), second = AddTextTo(feature_), outside = Add("DrwText");
    // The father is the symbol's content object and not the symbol itself, which is why the tests
    // reach for GetContent when they add geometry.
    EXPECT_TRUE(first->GetFather() == GetContent(feature_));
    // Both start with values other than those expected, since joining a symbol should give the
    // text orientation reference 1 and scaling applied.
    int reference = 0;
    KOVDrwScaleMode mode = KOVScaleNotApplied;
    KOVIDrwAnnotationComponent_var(first)->GetOrientationReference(reference);
    KOVIDrwTextProperties_var(first)->GetScaleMode(mode);
    EXPECT_EQ(reference, 1);
    EXPECT_EQ(mode, KOVScaleApplied);

    const KOVISpecObject_var line = KOVDrawingGeometry(GetContent(feature_)).AddLine({1, 2}, {3, 4});
    EXPECT_EQ(set_->GetNbAnnotations(), 2) << "a line is none";
    EXPECT_EQ(ListAnnotations(feature_), KOVListValKOVBaseUnknown_var({first, second}));
    // Geometry counts here although it is no annotation: the same content gives two annotations
    // but three sub-elements.
    KOVListValKOVBaseUnknown_var elements;
    EXPECT_EQ(symbol_->ListSubElements(elements), S_OK);
    EXPECT_EQ(elements, KOVListValKOVBaseUnknown_var({first, second, line}));
    EXPECT_EQ(set_->IsAnnotationInSet(first.GetObject()), S_OK);
    EXPECT_EQ(set_->IsAnnotationInSet(outside.GetObject()), S_FALSE);
    EXPECT_TRUE(symbol_->GetOwningSet() == view_);
    {
        const KOVCheckLog log;
        // Removing deletes the annotation, so one that belongs elsewhere has to be refused and
        // must still exist afterwards.
        EXPECT_EQ(set_->RemoveAnnotation(outside.GetObject()), E_UNEXPECTED);
        EXPECT_FALSE(outside.IsNull());
        // The inner symbol lies in feature_, so adding feature_ to it would close a loop of
        // containment. It is removed again so that it takes no part in the deletions below.
        const KOVISpecObject_var inner = AddSymbol(GetContent(feature_));
        EXPECT_EQ(KOVIAnnSet_var(inner)->AddAnnotation(feature_.GetObject()), E_UNEXPECTED) << "it would lie in itself";
        EXPECT_EQ(set_->RemoveAnnotation(inner.GetObject()), S_OK);
    }

    Listen(feature_);
    // The content must hear of events from the text for the deletion to travel up to the symbol.
    // The log is emptied afterwards so that only the deletion is examined.
    KOVIModelEvents_var(GetContent(feature_))->ConnectTo(first.GetObject());
    TakeLog();
    EXPECT_EQ(set_->RemoveAnnotation(first.GetObject()), S_OK);
    EXPECT_TRUE(first.IsNull());
    const std::string told = TakeLog();
    // Equal positions from the front and from the back mean that there is no second occurrence.
    EXPECT_EQ(told.find("KOVAnn2DSymbolSubElementModify"), told.rfind("KOVAnn2DSymbolSubElementModify"))
        << "a deletion is told once";
    // Only annotations go: the remaining text is deleted while the line in the same content
    // survives.
    EXPECT_EQ(set_->RemoveAllAnnotations(), S_OK);
    EXPECT_TRUE(second.IsNull());
    EXPECT_TRUE(set_->IsEmpty());
    EXPECT_FALSE(line.IsNull());
}

TEST_F(Symbol, IsEditedOnceAtATime)
{
    Listen(feature_);
    const KOVCheckLog log;
    // Leaving edit mode without having entered it fails, as does entering it twice, and a refused
    // call must send no notification.
    EXPECT_EQ(symbol_->ResetEditMode(), E_UNEXPECTED);
    EXPECT_EQ(TakeLog(), "");
    EXPECT_EQ(symbol_->SwitchToEditMode(), S_OK);
    EXPECT_EQ(TakeLog(), "KOVAnn2DSymbolEditStateModify ");
    EXPECT_TRUE(symbol_->IsInEditMode());
    EXPECT_EQ(symbol_->SwitchToEditMode(), E_UNEXPECTED);
    EXPECT_EQ(TakeLog(), "");
    EXPECT_EQ(symbol_->ResetEditMode(), S_OK);
    EXPECT_FALSE(symbol_->IsInEditMode());
}

TEST_F(Symbol, HasAMasterAndAPublishedLineOfItsOwn)
{
    const KOVISpecObject_var text = AddTextTo(feature_), outside = Add("DrwText");
    const KOVDrawingGeometry content(GetContent(feature_));
    const KOVISpecObject_var line = content.AddLine({1, 2}, {3, 4}), other = content.AddLine({5, 6}, {7, 8});
    const KOVCheckLog log;
    EXPECT_FALSE(symbol_->GetMaster());
    EXPECT_EQ(symbol_->SetMaster(text.GetObject()), S_OK);
    // A refused master, whether outside the symbol or null, must leave the one set before in
    // place.
    EXPECT_EQ(symbol_->SetMaster(outside.GetObject()), E_UNEXPECTED);
    EXPECT_EQ(symbol_->SetMaster(nullptr), E_UNEXPECTED);
    EXPECT_TRUE(symbol_->GetMaster() == text);
    // Adding the text to the view moves it out of the symbol, which ends its role as master.
    // Bringing it back must not revive that role; it has to be set anew.
    EXPECT_EQ(KOVIAnnSet_var(view_)->AddAnnotation(text.GetObject()), S_OK);
    EXPECT_FALSE(symbol_->GetMaster()) << "moved elsewhere";
    EXPECT_EQ(KOVIAnnSet_var(feature_)->AddAnnotation(text.GetObject()), S_OK);
    EXPECT_FALSE(symbol_->GetMaster()) << "nothing is left of before";
    EXPECT_EQ(symbol_->SetMaster(text.GetObject()), S_OK);
    EXPECT_EQ(symbol_->ResetMaster(), S_OK);
    EXPECT_FALSE(symbol_->GetMaster());

    EXPECT_EQ(symbol_->SetPublishedShape(line.GetObject()), S_OK);
    // A second shape replaces the first, so there is one published shape at a time.
    EXPECT_EQ(symbol_->SetPublishedShape(other.GetObject()), S_OK);
    // A text fails with E_FAIL, while a line that lies outside the symbol gives E_UNEXPECTED.
    // Neither may displace the shape already published.
    EXPECT_EQ(symbol_->SetPublishedShape(text.GetObject()), E_FAIL);
    EXPECT_EQ(symbol_->SetPublishedShape(geometry_.AddLine({1, 2}, {3, 4}).GetObject()), E_UNEXPECTED);
    EXPECT_TRUE(symbol_->GetPublishedShape() == other);
    EXPECT_EQ(KOVIAnnSet_var(view_)->AddAnnotation(other.GetObject()), S_OK);
    EXPECT_FALSE(symbol_->GetPublishedShape()) << "moved elsewhere";
    EXPECT_EQ(symbol_->SetPublishedShape(line.GetObject()), S_OK);
    EXPECT_EQ(symbol_->ResetPublishedShapes(), S_OK);
    EXPECT_FALSE(symbol_->GetPublishedShape());

    bool select = false;
    EXPECT_EQ(symbol_->GetBoxSelection(select), S_OK);
    EXPECT_TRUE(select);
    EXPECT_EQ(symbol_->SetBoxSelection(false), S_OK);
    EXPECT_EQ(symbol_->GetBoxSelection(select), S_OK);
    EXPECT_FALSE(select);
    // A number that is no boolean is written past the setter. The getter then reports the error
    // and yields the default true, although false was stored last and select holds false.
    KOVIProperty_var(feature_)->SetValue("BoxSelection", std::uint16_t(2));
    EXPECT_EQ(symbol_->GetBoxSelection(select), E_UNEXPECTED);
    EXPECT_TRUE(select);
    EXPECT_EQ(symbol_->SetScale(-1, -1), E_FAIL);
}

TEST_F(Symbol, HasThePriorityOfAllItsGeometry)
{
    unsigned priority = 99;
    // With no geometry there is no priority to report, yet the call succeeds and leaves the 99
    // alone.
    EXPECT_EQ(symbol_->GetVisualPriority(priority), S_OK);
    EXPECT_EQ(priority, 99U) << "there is none";
    const KOVDrawingGeometry content(GetContent(feature_));
    content.AddLine({1, 2}, {3, 4});
    const KOVIDibVisuPriority_var other = content.AddLine({5, 6}, {7, 8});
    // The value goes to both lines, so reading finds one common priority: the number that
    // GiveVisualPriority derives from the type, not the type itself.
    EXPECT_EQ(symbol_->SetVisualPriority(DftVisualFrame), S_OK);
    EXPECT_EQ(symbol_->GetVisualPriority(priority), S_OK);
    EXPECT_EQ(priority, KOVDibVisuToolbox::GiveVisualPriority(DftVisualFrame));
    // Picks a number sure to differ from the common one: 4 if that is 3, otherwise 3. Once the
    // lines disagree there is no single answer and the getter fails.
    other->SetVisuPriority(priority == 3 ? 4 : 3);
    const KOVCheckLog log;
    EXPECT_EQ(symbol_->GetVisualPriority(priority), E_UNEXPECTED);
}

TEST_F(Symbol, ShowsTheDefinitionOfItsLabelInstance)
{
    // The definition lives in a document of its own, so the label in view_ has to bring it in
    // through an import.
    const KOVDrawingDocument_var library(new KOVDrawingDocument);
    const KOVISpecObject_var definition = AddSymbol(library->CreateView(library->CreateSheet("", 100, 100), "", 0, 0));
    KOVDrawingGeometry(GetContent(definition)).AddLine({1, 2}, {3, 4});
    KOVBaseUnknown_var definitionText, made;
    EXPECT_EQ(KOVIAnnTextFactory_var(GetContent(definition))->CreateText({5, 6}, definitionText), S_OK);
    EXPECT_EQ(KOVIAnn2DSymbol_var(definition)->SetMaster(definitionText.GetObject()), S_OK);
    ASSERT_EQ(
        KOVIAnnLabelInstanceFactory_var(view_)->CreateLabelInstance(nullptr, nullptr, definition.GetObject(), made),
        S_OK);

    const KOVIAnn2DSymbol_var label = made;
    // The list already has an entry, and the call must append to it. Indexes start at 1, so the
    // label's instance is found at 2.
    KOVListValKOVBaseUnknown_var instances{feature_};
    EXPECT_EQ(label->ListLabelInstances(instances), S_OK);
    ASSERT_EQ(instances.Size(), 2);
    EXPECT_TRUE(instances[1] == feature_);
    const KOVIAnnLabelInstance_var instance = instances[2];
    KOVIAnnLabelImport_var import;
    ASSERT_EQ(instance->GetImport(import), S_OK);
    // The master is checked for existence first, since two null masters would also compare equal.
    // Without a master of its own, the label answers with that of its import.
    EXPECT_TRUE(label->GetMaster());
    EXPECT_TRUE(label->GetMaster() == KOVIAnn2DSymbol_var(import)->GetMaster());
    const KOVISpecObject_var text = AddTextTo(label);
    // A master set on the label itself takes precedence over the import's.
    EXPECT_EQ(label->SetMaster(text.GetObject()), S_OK);
    EXPECT_TRUE(label->GetMaster() == text);

    const KOVCheckLog log;
    KOVVisPropertiesValues look;
    // The colour is put on the instance, which the synchronisation deletes; the label must take it
    // over for its content to keep its look.
    look.SetColor(255, 0, 0);
    KOVIVisProperties_var(instance)->SetPropertiesAtt(look, KOVVPAllLineProperties, KOVGeometrySymbol);
    const KOVISpecObject_var content = GetContent(label);
    // Argument 2 is refused before anything is touched, so the content object is still the same
    // one.
    EXPECT_EQ(label->SynchronizeWithLabelImport(2), E_UNEXPECTED);
    EXPECT_TRUE(GetContent(label) == content);
    // With 1 the label instance gives way to a copy of the definition's content, while the label's
    // own text stays and remains master.
    EXPECT_EQ(label->SynchronizeWithLabelImport(1), S_OK);
    EXPECT_TRUE(instance.IsNull());
    ASSERT_EQ(ListAnnotations(label).Size(), 2) << "a copy of the definition's text, and its own";
    EXPECT_TRUE(label->GetMaster() == text);
    unsigned red = 0, green = 9, blue = 9;
    KOVVisPropertiesValues own;
    KOVIVisProperties_var(label)->GetPropertiesAtt(own, KOVVPColor, KOVGeometrySymbol);
    own.GetColor(red, green, blue);
    EXPECT_EQ(red, 255U) << "as the label was";

    // An import in which a label shows the import itself: nothing of the kind must hang.
    const KOVISpecObject_var circle = Make("AnnLabelImport"), start = AddSymbol(view_);
    EXPECT_EQ(KOVIAnn2DSymbol_var(circle)->SetContentFromReference(start.GetObject()), S_OK);
    // The instance inside the import now refers back to that import. Having no master of its own,
    // the import would look for one through the instance and arrive at itself, so the search has
    // to end with null.
    KOVWriteAttribute(AddInstanceTo(circle), KOVKeySetAnnCatalog::AnnLabelInstanceImport, circle);
    EXPECT_FALSE(KOVIAnn2DSymbol_var(circle)->GetMaster());
}

TEST_F(Symbol, ListensWithItsLabelInstances)
{
    AddInstanceTo(feature_, NotingInstance);
    AddInstanceTo(feature_, NotingInstance);
    TakeLog();
    const KOVIDrwSubscriber_var subscriber = feature_;
    // Two instances lie in the symbol, and one call on the symbol has to reach both.
    EXPECT_TRUE(Succeeded(subscriber->DoConnection()));
    EXPECT_EQ(TakeLog(), "connected connected ");
    EXPECT_TRUE(Succeeded(subscriber->RemoveConnection()));
    EXPECT_EQ(TakeLog(), "disconnected disconnected ");
}

TEST_F(Symbol, IsUpdatedAsAnApplicationSays)
{
    KOVIAnn2DSymbol_var made;
    KOVAnn2DSymbolFactory factory(view_.GetObject());
    ASSERT_EQ(factory.CreateCustomSymbol(RuledLabel, "", "DraftCatalog.feat", made), S_OK);
    const KOVISpecObject_var label = made, text = AddTextTo(label);
    KOVIProperty_var(label)->SetValue("Frozen", std::uint16_t(1));
    TakeLog();
    // Returns 0 even though the rules stop the update, so the untouched text is what shows that
    // nothing was brought up to date.
    EXPECT_EQ(label->Update(), 0);
    EXPECT_EQ(TakeLog(), "before ");
    EXPECT_FALSE(text->IsUpToDate());
    // UpdateSymbol does not consult the rules: the property is still there, yet no note is written
    // and the text becomes up to date.
    EXPECT_EQ(made->UpdateSymbol(nullptr), 0) << "past the application";
    EXPECT_EQ(TakeLog(), "");
    EXPECT_TRUE(text->IsUpToDate());
    EXPECT_TRUE(label->IsUpToDate());

    KOVIProperty_var(label)->RemoveProperty("Frozen");
    // The previous call left the text up to date, so it has to be marked again for the final check
    // to show that this update reached it.
    text->SetUpToDate(false);
    EXPECT_EQ(label->Update(), 0);
    EXPECT_EQ(TakeLog(), "before after ");
    EXPECT_TRUE(text->IsUpToDate());
}

TEST_F(Symbol, IsBuiltAroundAnAnnotationThatCannotBe)
{
    KOVISpecObject_var innermost = feature_;
    // Adds nine symbols inside feature_, each in the content of the one before, which makes ten
    // levels with the broken text at the deepest.
    for (int level = 1; level < 10; ++level) innermost = AddSymbol(GetContent(innermost));
    KOVIAnnSet_var(innermost)->AddAnnotation(Make(BrokenText).GetObject());
    const KOVISpecObject_var text = AddTextTo(innermost);
    TakeLog();
    // The failure must reach the outermost symbol's result, but neither cause another attempt at
    // any level nor keep the sound text beside it from being built.
    EXPECT_NE(feature_->Update(), 0);
    EXPECT_EQ(TakeLog(), "tried ") << "once, not for each level again";
    EXPECT_TRUE(text->IsUpToDate());
}

TEST(SymbolNotifications, KeepCopiesOfWhatTheyAreMadeFrom)
{
    const KOVISpecObject_var symbol = KOVDrawingDocument_var(new KOVDrawingDocument)->GetRoot();
    KOVModelNotification_var copy;
    {
        // The deletion notice exists only within this block. The clone is read after it, so it
        // must hold its own copy of the notice and not a pointer to it.
        const KOVDelete deletion(symbol.GetObject());
        copy = KOVAnn2DSymbolSubElementModify(symbol.GetObject(), &deletion).Clone();
    }
    const auto* modify = KOVSysDynamicCast<KOVAnn2DSymbolSubElementModify>(copy.GetObject());
    ASSERT_TRUE(modify);
    EXPECT_STREQ(modify->GetSubElementNotification()->IsA(), "KOVDelete");
    EXPECT_TRUE(modify->GetModelObject() == symbol);
    // A null sub-element notification is allowed, and the copy must then have none either.
    copy = KOVAnn2DSymbolSubElementModify(symbol.GetObject(), nullptr).Clone();
    EXPECT_FALSE(KOVSysDynamicCast<KOVAnn2DSymbolSubElementModify>(copy.GetObject())->GetSubElementNotification());
    copy = KOVAnn2DSymbolEditStateModify(symbol.GetObject(), true).Clone();
    EXPECT_TRUE(KOVSysDynamicCast<KOVAnn2DSymbolEditStateModify>(copy.GetObject())->IsEdited());
}

} // namespace

// Attaches each test implementation to its type for one interface; without these lines the
// features would not answer with the notes and the failure that the tests wait for.
KOV_BOA(KOVIBuild, BrokenBuild, BrokenText)
KOV_BOA(KOVIDrwSubscriber, LabelInstanceSubscriber, NotingInstance)
KOV_BOA(KOVIAnnLabelSpecificBehavior, Rules, RuledLabel)
