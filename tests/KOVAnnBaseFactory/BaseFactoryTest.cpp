/*
 * Checks an annotation factory interface on views, a sheet, a capture, a detail and templates: the
 * result codes, the father, string and position of what was made, and the number of features left
 * in the container. Besides these states, the tests compare a shared log of short notes, written
 * by template followers, by a callback on a template's own events and by the hooks of a derived
 * factory. TakeLog hands over that log and empties it, so each comparison covers just the steps
 * since the last one. Feature counts are taken after the setup and compared once the calls under
 * test have run.
 */
#include "DftOrientationReference.h"
#include "KOVAnnBaseFactoryAdapter.h"
#include "KOVCheck.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIDftArrow.h"
#include "KOVIDftBalloon.h"
#include "KOVIDftText.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwText.h"
#include "KOVIEventPublisher.h"
#include "KOVIModelEvents.h"
#include "KOVNotification.h"
#include "KOVSymbolType.h"
#include "TestDrawing.h"
#include <algorithm>

namespace {

// Gives the fixture's document a type name of its own, to which Followers is bound at the end.
class ModelDocument : public KOVDrawingDocument {
    KOV_CLASS(ModelDocument, KOVDrawingDocument)
};

class Followers : public KOVIDifTemplateObservable {
public:
    using KOVIDifTemplateObservable::KOVIDifTemplateObservable;
    // The word is also the marker that TakeLogOfFollowers searches for, so both must change
    // together.
    void SignalChange() override { Note("followers"); }
    void SignalRemoval(const KOVBaseUnknown_var&) override {}
};

class BaseFactory : public TestDrawing {
protected:
    BaseFactory() : TestDrawing(new ModelDocument) {}

    /// A template that notes its own changes.
    KOVISpecObject_var MakeTemplate(const char* type) const
    {
        const KOVISpecObject_var model = Make(type);
        // Notes the class name of each notification, such as KOVModify, in the same log as the
        // followers, which makes the order of the two visible.
        KOVIModelEvents_var(model)->GetDispatcher()->AddCallback(
            model, KOVModelConnexion,
            [](const char*, KOVBaseUnknown*, const KOVNotification* notification, int) { Note(notification->IsA()); });
        return model;
    }
    /// What happened from the moment on when the followers of a template were told.
    static std::string TakeLogOfFollowers()
    {
        const std::string log = TakeLog();
        // Without the marker, find gives npos, and min turns it into the size, so substr returns
        // an empty string instead of throwing. With "KOVModify followers KOVModify " the cut is at
        // 10 and leaves "followers KOVModify ". Notes from before the marker are lost, since the
        // log has already been taken.
        return log.substr(std::min(log.find("followers"), log.size()));
    }

    /// What was made lies in the object, with its text and position.
    static void ExpectText(const KOVIDrwText_var& text, const KOVISpecObject_var& father,
                           const KOVUnicodeString& string, const KOVMathPoint2D& position)
    {
        // A failed ASSERT leaves only this helper, before the null text is used; the calling test
        // goes on.
        ASSERT_TRUE(text);
        EXPECT_TRUE(KOVISpecObject_var(text)->GetFather() == father);
        KOVUnicodeString present;
        text->GetStringAt(present, 0, 0);
        EXPECT_EQ(present, string);
        double x = 0, y = 0;
        text->GetPosition(x, y);
        EXPECT_EQ(KOVMathPoint2D(x, y), position);
    }
};

TEST_F(BaseFactory, MakesEachKindInAView)
{
    const KOVIAnnBaseFactory_var factory = view_;
    // Without arguments the text is empty and lies at the origin.
    ExpectText(factory->CreateDrwText(), view_, "", {0, 0});
    ExpectText(factory->CreateDrwText(3, 4, "M6"), view_, "M6", {3, 4});
    KOVIDrwLeader_var leader;
    ExpectText(factory->CreateTextWithLeader(KOVSymbolFilledCircle, leader, 5, 6, "Ra 3"), view_, "Ra 3", {5, 6});
    ASSERT_TRUE(leader);
    EXPECT_EQ(leader->GetSymbolType(), KOVSymbolFilledCircle);
    KOVIDftText_var empty, filled;
    EXPECT_EQ(factory->CreateDftText({7, 8}, empty), S_OK);
    ExpectText(empty, view_, "", {7, 8});
    EXPECT_EQ(factory->CreateDftText({9, 10}, filled, "H7"), S_OK);
    ExpectText(filled, view_, "H7", {9, 10});

    KOVIDftBalloon_var balloon;
    EXPECT_EQ(factory->CreateDftBalloon({1, 2}, {11, 12}, "4", balloon), S_OK);
    ExpectText(balloon, view_, "4", {11, 12});
    // The first point of the call becomes the leader's first point, while the second point places
    // the text.
    EXPECT_EQ(KOVIDrwEltWithLeader_var(balloon)->GetLeader(1)->GetPoint(1), KOVMathPoint2D(1, 2));

    // The circle has its centre at (20, 10) and radius 5, so the arrow's head at (25, 10) lies on
    // it.
    const KOVISpecObject_var hole = geometry_.AddCircle({20, 10}, 5);
    KOVIDftArrow_var arrow;
    EXPECT_EQ(factory->CreateDftArrow({25, 10}, {40, 30}, arrow, KOVSymbolFilledArrow, KOVSymbolFilledCircle,
                                      hole.GetObject(), nullptr),
              S_OK);
    const KOVIDrwLeader_var line = arrow;
    ASSERT_TRUE(line);
    EXPECT_EQ(line->GetPoint(1), KOVMathPoint2D(25, 10));
    EXPECT_EQ(line->GetSymbolType(), KOVSymbolFilledArrow);
    KOVDrawingGeometry::Move(hole, {6, -4});
    view_->Update();
    // The move by (6, -4) takes the head from (25, 10) to (31, 6). The other end was given no
    // element and stays at (40, 30).
    EXPECT_EQ(line->GetPoint(1), KOVMathPoint2D(31, 6)) << "its head is tied to the first element";
    EXPECT_EQ(line->GetPoint(2), KOVMathPoint2D(40, 30));
}

TEST_F(BaseFactory, RefusesPlacesThatAreNone)
{
    const KOVISpecObject_var model = MakeTemplate("DIFLabelTemplate"), text = MakeTemplate("DIFTextTemplate");
    KOVIAnn2DSymbol_var label;
    // Both templates are filled before the features are counted, so Instantiate gets models with
    // content and their annotations don't disturb the count.
    KOVIAnnBaseFactory_var(model)->CreateSymbolFromReference(nullptr, {1, 2}, label);
    KOVIAnnBaseFactory_var(text)->CreateDrwText(1, 2, "a");
    const KOVIAnnBaseFactory_var factory = view_;
    const int features = container_->GetNumberOfFeatures();
    // One place has a bad x that is not a number, the other an infinite y, so both coordinates
    // must be checked.
    for (const KOVMathPoint2D& place : {KOVMathPoint2D(std::nan(""), 2), KOVMathPoint2D(1, HUGE_VAL)}) {
        KOVIDrwTable_var table;
        KOVIAnn2DSymbol_var symbol;
        KOVBaseUnknown_var instance;
        // Tables answer a bad place with another code than symbols and instances do.
        EXPECT_EQ(factory->CreateTable(place, 1, 1, {"b"}, table), E_UNEXPECTED);
        EXPECT_EQ(factory->CreateSymbolFromReference(nullptr, place, symbol), E_INVALIDARG);
        for (const KOVISpecObject_var& each : {model, text})
            EXPECT_EQ(factory->Instantiate(place, each.GetObject(), view_.GetObject(), instance), E_INVALIDARG);
        // A refusal must leave the outputs null and no half-made feature in the container.
        EXPECT_FALSE(table || symbol || instance);
        EXPECT_EQ(container_->GetNumberOfFeatures(), features);
    }
}

/// Notes what it is told of new annotations.
class ToldFactory : public KOVAnnBaseFactoryAdapter {
public:
    using KOVAnnBaseFactoryAdapter::KOVAnnBaseFactoryAdapter;

protected:
    // The hook also runs when no text came about, and then gets a null text.
    void DoAfterTextCreation(const KOVIDrwText_var& text) override { Note(text ? "text" : "no-text"); }
    void DoAfterTableCreation(const KOVIDrwTable_var&) override { Note("table"); }
    void DoAfterSymbolCreation(const KOVIAnn2DSymbol_var&) override { Note("symbol"); }
};

TEST_F(BaseFactory, TellsOfNewTextsAndOfThoseThatFailed)
{
    // A sheet holds views alone.
    for (const bool fails : {false, true}) {
        const KOVCheckLog log;
        ToldFactory factory((fails ? sheet_ : view_).GetObject());
        const int features = container_->GetNumberOfFeatures();
        // Drops earlier notes, so the comparisons below start from an empty log.
        TakeLog();
        factory.CreateDrwText();
        factory.CreateDrwText(1, 2, "a");
        KOVIDrwLeader_var leader;
        factory.CreateTextWithLeader(KOVSymbolNone, leader, 1, 2, "a");
        EXPECT_EQ(TakeLog(), fails ? "no-text no-text no-text " : "text text text ");

        KOVIDftText_var text;
        EXPECT_EQ(factory.CreateDftText({1, 2}, text), fails ? E_UNEXPECTED : S_OK);
        // A successful CreateDftText reaches the hook twice, with or without a string. On the
        // sheet it does so once without a string and twice with one, and the result codes differ
        // too.
        EXPECT_EQ(TakeLog(), fails ? "no-text " : "text text ");
        EXPECT_EQ(factory.CreateDftText({1, 2}, text, "a"), fails ? E_FAIL : S_OK);
        EXPECT_EQ(TakeLog(), fails ? "no-text no-text " : "text text ");
        EXPECT_EQ(bool(text), !fails);

        KOVIDftBalloon_var balloon;
        factory.CreateDftBalloon({1, 2}, {3, 4}, "", balloon);
        // Balloons don't reach the text hook, whether they succeed or fail.
        EXPECT_EQ(TakeLog(), "");
        // The count stays the same exactly in the round on the sheet.
        EXPECT_EQ(container_->GetNumberOfFeatures() == features, fails);
    }
}

TEST_F(BaseFactory, LetsTextsOfACaptureTurnWithIt)
{
    int reference = 9;
    KOVIAnnBaseFactory_var(view_)->CreateDrwText()->GetOrientationReference(reference);
    EXPECT_EQ(reference, DftOrientationSheet);
    const KOVISpecObject_var capture = Make("DifCompBaseRepresentation");
    const KOVIDrwText_var text = KOVIAnnBaseFactory_var(capture)->CreateDrwText(3, 4, "A");
    ExpectText(text, capture, "A", {3, 4});
    // The variable still holds the value of the view's text, so the getter has to overwrite it for
    // the next check to pass.
    text->GetOrientationReference(reference);
    EXPECT_EQ(reference, DftOrientationView);
}

TEST_F(BaseFactory, PutsOneAnnotationIntoATemplate)
{
    const KOVISpecObject_var model = MakeTemplate("DIFTextTemplate");
    const KOVIAnnBaseFactory_var factory = model;
    const KOVIDrwText_var text = factory->CreateDrwText(1, 2, "a");
    ExpectText(text, model, "a", {1, 2});
    // The followers are told first and the template's own modification comes after. Taking the log
    // here also empties it for the check after the refused calls.
    EXPECT_EQ(TakeLogOfFollowers(), "followers KOVModify ");

    const int features = container_->GetNumberOfFeatures();
    const KOVCheckLog checks;
    KOVIDrwLeader_var leader;
    KOVIDftText_var dftText;
    KOVIDrwTable_var table;
    KOVIDftBalloon_var balloon;
    KOVIDftArrow_var arrow;
    KOVIAnn2DSymbol_var symbol;
    KOVBaseUnknown_var instance;
    EXPECT_FALSE(factory->CreateDrwText());
    EXPECT_FALSE(factory->CreateDrwText(1, 2, "b"));
    EXPECT_FALSE(factory->CreateTextWithLeader(KOVSymbolNone, leader, 1, 2, "b"));
    // The braced list runs every call before the first result is compared, so a failure here
    // doesn't tell which call it was.
    for (const HRESULT result :
         {factory->CreateDftText({1, 2}, dftText), factory->CreateDftText({1, 2}, dftText, "b"),
          factory->CreateTable({1, 2}, 1, 1, {"b"}, table), factory->CreateDrwTable({1, 2}, 1, 1, 5, 20, table),
          factory->CreateDrwTable({1, 2}, {"b"}, {}, 1, table), factory->CreateDftBalloon({1, 2}, {3, 4}, "b", balloon),
          factory->CreateDftArrow({1, 2}, {3, 4}, arrow, KOVSymbolNone, KOVSymbolNone, nullptr, nullptr),
          factory->CreateSymbolFromReference(nullptr, {1, 2}, symbol),
          factory->CreateCustomSymbol("DrwAnnLabel", "", "DraftCatalog.feat", symbol),
          factory->Instantiate({1, 2}, model.GetObject(), nullptr, instance),
          factory->InstantiateWithLink({1, 2}, model.GetObject(), nullptr, instance)})
        EXPECT_EQ(result, E_FAIL);
    EXPECT_EQ(container_->GetNumberOfFeatures(), features);
    // Refused calls tell neither the followers nor the listeners of the template.
    EXPECT_EQ(TakeLog(), "");
    EXPECT_TRUE(checks.GetFailures().empty()) << "a full template is no fault";
}

TEST_F(BaseFactory, TellsFollowersOfTheTableOrSymbolOfATemplate)
{
    KOVIDrwTable_var table;
    EXPECT_EQ(KOVIAnnBaseFactory_var(MakeTemplate("DIFTableTemplate"))->CreateTable({1, 2}, 1, 1, {"a"}, table), S_OK);
    // Nothing follows the marker here, whereas a text template notes KOVModify after it.
    EXPECT_EQ(TakeLogOfFollowers(), "followers ");
    KOVIAnn2DSymbol_var symbol;
    const KOVIAnnBaseFactory_var labels = MakeTemplate("DIFLabelTemplate");
    EXPECT_EQ(labels->CreateSymbolFromReference(nullptr, {1, 2}, symbol), S_OK);
    EXPECT_EQ(TakeLogOfFollowers(), "followers ");
}

TEST_F(BaseFactory, CopiesATemplateIntoEveryPlaceForAnnotations)
{
    const KOVISpecObject_var model = Make("DIFTextTemplate");
    KOVIAnnBaseFactory_var(model)->CreateDrwText(1, 2, "M6");
    for (const char* type : {"View", "DrwDetail", "DifRepresentation", "DifCompBaseRepresentation", "DIFBaseTemplate",
                             "DIFTextTemplate"}) {
        SCOPED_TRACE(type);
        // Each round needs a new place, because a template among them takes just one annotation.
        const KOVISpecObject_var place = Make(type);
        KOVBaseUnknown_var copy;
        EXPECT_EQ(KOVIAnnBaseFactory_var(place)->Instantiate({7, 8}, model.GetObject(), nullptr, copy), S_OK);
        // The copy keeps the string of the model but lies at (7, 8), not at the model's (1, 2).
        ExpectText(copy, place, "M6", {7, 8});
    }
    KOVBaseUnknown_var linked;
    const KOVISpecObject_var detail = Make("DrwDetail");
    const KOVIAnnBaseFactory_var details = detail, views = view_;
    EXPECT_EQ(details->InstantiateWithLink({7, 8}, model.GetObject(), nullptr, linked), S_OK);
    ExpectText(linked, detail, "M6", {7, 8});
    // The variable still holds the copy in the detail, so only the result code tells of the
    // refusal.
    EXPECT_EQ(views->InstantiateWithLink({7, 8}, model.GetObject(), nullptr, linked), E_FAIL)
        << "texts don't follow their template";
}

} // namespace

// The document type is named by a string, so renaming the class above means changing it here as
// well; otherwise the followers' notes would be missing from the log.
KOV_BOA(KOVIDifTemplateObservable, Followers, "ModelDocument")
