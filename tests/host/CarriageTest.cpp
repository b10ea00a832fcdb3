// What comes to lie elsewhere, on whatever road: it follows its new place, with all that lies in it, and no longer its
// old one.
#include "GetString.h"
#include "KOVAssPositioningBehavior.h"
#include "KOVAssProjectingMode.h"
#include "KOVCarriage.h"
#include "KOVCheck.h"
#include "KOVDrawingDitto.h"
#include "KOVDrwStandard.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnApplicativeText.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnFrameContentManager.h"
#include "KOVIAnnModif.h"
#include "KOVIAnnModifListener.h"
#include "KOVIAnnSet.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVIDftArrow.h"
#include "KOVIDftArrowModel.h"
#include "KOVIDftBalloon.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDftLeader.h"
#include "KOVIDftStandardManager.h"
#include "KOVIDftText.h"
#include "KOVIDftViewPositioning.h"
#include "KOVIDibApplicativeDelete.h"
#include "KOVIDibComponentActivation.h"
#include "KOVIDifGroupable.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwAnnotationComponent.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwParmLinks.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwTableModel.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIDrwUpdateObservable.h"
#include "KOVIEventPublisher.h"
#include "KOVIInstanceAttributes.h"
#include "KOVIModelEvents.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIYubParm.h"
#include "KOVIYubParmFactory.h"
#include "KOVKeysDrawing.h"
#include "KOVKeysSheet.h"
#include "KOVKeysView.h"
#include "KOVMath2D.h"
#include "KOVMathTransformation2D.h"
#include "KOVOsmCloningService.h"
#include "KOVPrint.h"
#include "KOVSymbolType.h"
#include "KOVVisManager.h"
#include "Meddler.h"
#include "TestDrawing.h"

namespace {

namespace Keys = KOVKeySetDraftCatalog;

/// Kinds that hold a text, which shows the number of its sheet and an attribute of the product: "1 A".
enum Kind { Text, Balloon, Cell, InSymbol, InSymbolInSymbol };

// Two sheets stand ready: sheet_ with view_, and second_ with detail_. Most tests make an
// annotation in view_, where its text shows "1A", bring it to detail_ and hand it to
// ExpectToFollow, which wants "2A". That helper counts on second_ being sheet 2 and on the product
// being named "A", so a test that reorders the sheets has to put them back before its next round.
class Carried : public TestDrawing {
protected:
    // The initialisers of second_ and detail_ at the end of the class run before this body, which
    // is why detail_ can be used here already.
    Carried()
    {
        SetPartName(drawing_, "A");
        // Puts "heard" into the log whenever this event reaches detail_. ExpectToFollow looks for
        // that word after it has set the name of the product.
        KOVIModelEvents_var(detail_)->GetDispatcher()->AddCallback(detail_, KOVModelConnexion,
                                                                   [](auto...) { Note("heard"); });
    }

    // What is carried, and the text in it that is read. For Text and Balloon both are the same
    // object; for Cell they are the table and its first cell, for symbols the outermost symbol and
    // the text at the very inside.
    struct Made {
        KOVISpecObject_var annotation, text;
    };
    // Symbols are built by recursion: InSymbolInSymbol asks for an InSymbol, which asks for a
    // Text. Each inner annotation is made in the view first and then added to its symbol, so these
    // kinds have been carried once before a test begins.
    Made MakeAnnotation(Kind kind, const KOVISpecObject_var& view) const
    {
        const KOVIAnnBaseFactory_var factory = view;
        Made made;
        if (kind == Text) {
            made.annotation = made.text = factory->CreateDrwText(10, 20, "x");
        } else if (kind == Balloon) {
            KOVIDftBalloon_var balloon;
            EXPECT_EQ(factory->CreateDftBalloon({5, 5}, {10, 20}, "x", balloon), S_OK);
            made.annotation = made.text = balloon;
        } else if (kind == Cell) {
            KOVIDrwTable_var table;
            EXPECT_EQ(factory->CreateTable({10, 20}, 1, 2, {"x", "y"}, table), S_OK);
            // The table has one row with two columns. Only cell (1, 1) gets the fields; the other
            // keeps its "y".
            made = {table, GetText(kind, table)};
        } else {
            KOVIAnn2DSymbol_var symbol;
            EXPECT_EQ(factory->CreateSymbolFromReference(nullptr, {10, 20}, symbol), S_OK);
            const Made inner = MakeAnnotation(kind == InSymbol ? Text : InSymbol, view);
            EXPECT_EQ(KOVIAnnSet_var(symbol)->AddAnnotation(inner.annotation.GetObject()), S_OK);
            // Returns early because the innermost call has already put the fields into the text.
            // Only the text is handed up from there, while the annotation becomes the symbol of
            // this level.
            return {symbol, inner.text};
        }
        const KOVIAnnApplicativeText_var fields = made.text;
        // Takes out the placeholder, so that nothing but the two fields is left: on sheet 1 of
        // product A the text then reads "1A", without a space.
        KOVIDrwText_var(made.text)->SetStringAt("", 0, 0);
        EXPECT_EQ(fields->InsertAppKey("numSheet"), S_OK);
        EXPECT_EQ(fields->InsertAppKey("PartName"), S_OK);
        return made;
    }
    // Finds the text by way of the annotation instead of remembering it, since a copy has a text
    // of its own. Each step of the recursion opens one symbol: InSymbolInSymbol goes on as
    // InSymbol, and that as Text.
    static KOVISpecObject_var GetText(Kind kind, const KOVISpecObject_var& annotation)
    {
        if (kind == Text || kind == Balloon) return annotation;
        if (kind == Cell) {
            KOVBaseUnknown_var cell;
            EXPECT_EQ(KOVIDrwTable_var(annotation)->GetCell(1, 1, cell), S_OK);
            return cell;
        }
        KOVListValKOVBaseUnknown_var annotations;
        EXPECT_EQ(KOVIAnnSet_var(annotation)->ListAnnotations(annotations), S_OK);
        // Lists count from 1, so this is the first annotation in the symbol, which MakeAnnotation
        // put there. An empty symbol gives null, and GetShown reports that as a failure.
        return annotations.IsEmpty() ? nullptr : GetText(kind == InSymbol ? Text : InSymbol, annotations[1]);
    }
    static void SetPartName(const KOVDrawingDocument_var& drawing, const char* name)
    {
        KOVIInstanceAttributes_var(drawing)->SetValue(
            "PartName", KOVParmDictionary::GetVolatileFactory()->CreateString("PartName", name));
    }
    /// What a text shows after an update of its drawing.
    static std::string GetShown(const KOVISpecObject_var& text)
    {
        // An ASSERT can't stand in a function that returns a value, hence the check and the early
        // return by hand.
        EXPECT_FALSE(text.IsNull());
        if (text.IsNull()) return "";
        // The document is looked up from the text at each call, because the text may lie in
        // another one than at the call before.
        KOVDrawingDocument::Find(text.GetObject())->GetRoot()->Update();
        return GetString(text);
    }
    /// A text on the second sheet follows that one, its product and the scale of its view.
    void ExpectToFollow(const KOVISpecObject_var& annotation, Kind kind, const char* road)
    {
        // Names the road and the number of the kind in each failure below, as the same checks run
        // for many combinations.
        SCOPED_TRACE(std::string(road) + ", kind " + std::to_string(kind));
        // Leaves only this helper when it fails; the test that called it goes on with its next
        // round.
        ASSERT_FALSE(annotation.IsNull());
        const KOVISpecObject_var text = GetText(kind, annotation);
        EXPECT_EQ(GetShown(text), "2A");
        // The annotation itself isn't touched here, only the order of the sheets. A text that had
        // merely been given "2A" once would fail to turn into "1A". Afterwards the sheet goes back
        // to place 2, on which the following rounds rely.
        drawing_->MoveSheet(second_, 1);
        EXPECT_EQ(GetShown(text), "1A");
        drawing_->MoveSheet(second_, 2);
        EXPECT_EQ(GetShown(text), "2A");
        Listen(annotation);
        // Throws away what has been logged so far, so that the search below finds only what the
        // next step causes.
        TakeLog();
        // Sets the name that the product has already. The text goes on showing "A", and what
        // counts is just that the event arrives.
        SetPartName(drawing_, "A");
        EXPECT_NE(TakeLog().find("heard"), std::string::npos) << "of its product";
        KOVIDftViewPositioning_var(detail_)->SetPositioning(0, 0, 0, 7);
        EXPECT_NE(TakeLog().find("OnViewScaleModified"), std::string::npos);
        // Back to the scale 5 that detail_ was made with, so that 7 is a change again in the next
        // round. The log is emptied after it, or else this event would be taken for one from the
        // old view below.
        KOVIDftViewPositioning_var(detail_)->SetPositioning(0, 0, 0, 5);
        TakeLog();
        // The counterpart: a new scale for the view that the annotation came from must not reach
        // it any more. Ending at 2 makes 3 a real change the next time too.
        KOVIDftViewPositioning_var(view_)->SetPositioning(0, 0, 0, 3);
        EXPECT_EQ(TakeLog().find("OnViewScaleModified"), std::string::npos) << "it heard the old view";
        KOVIDftViewPositioning_var(view_)->SetPositioning(0, 0, 0, 2);
    }

    // The order matters: detail_ is created on second_, and members are initialised in the order
    // of their declaration. The last argument is the scale of the view, 5.
    const KOVISpecObject_var second_ = drawing_->CreateSheet("Second", 297, 210),
                             detail_ = drawing_->CreateView(second_, "Detail", 10, 20, 5);
};

// In the order of the enumeration, from 0 to 4. The test with copied sheets counts on that when it
// finds the view of a kind by its number.
constexpr Kind AllKinds[] = {Text, Balloon, Cell, InSymbol, InSymbolInSymbol};

// Five kinds on six roads make thirty rounds. Each road takes an annotation that lies in view_ and
// returns the one that lies in detail_ afterwards, be it the same or a copy.
TEST_F(Carried, AnnotationsFollowTheirNewPlaceOnEveryRoad)
{
    // Hands its argument back, so that other roads can end with it once they have made their copy
    // or their detour.
    const auto move = [&](const KOVISpecObject_var& annotation) {
        EXPECT_EQ(KOVIAnnSet_var(detail_)->AddAnnotation(annotation.GetObject()), S_OK);
        return annotation;
    };
    const struct {
        const char* name;
        std::function<KOVISpecObject_var(const KOVISpecObject_var&)> carry;
    } roads[] = {
        {"moved", move},
        {"copied",
         [&](const KOVISpecObject_var& annotation) { return move(annotation->InstanciateForCopy(container_, "")); }},
        {"copied as a group",
         [&](const KOVISpecObject_var& annotation) {
             // The calls build on each other: open the transaction, name what is to be cloned,
             // clone, and only then ask for the clone. The clone still has to be added to the
             // view, which move does.
             KOVOsmCloningService cloning;
             EXPECT_EQ(cloning.OpenTransaction(annotation, detail_), S_OK);
             EXPECT_EQ(cloning.AddFeatureToClone(annotation, container_), S_OK);
             EXPECT_EQ(cloning.Clone(), S_OK);
             return move(cloning.GetClone(annotation));
         }},
        {"made from a template",
         [&](const KOVISpecObject_var& annotation) {
             // The annotation is put into a template first, and Instantiate makes a new one from
             // it in detail_. That new one is checked, not the one that went into the template.
             const KOVISpecObject_var holder = Make("DIFBaseTemplate");
             KOVBaseUnknown_var made;
             EXPECT_EQ(KOVIAnnSet_var(holder)->AddAnnotation(annotation.GetObject()), S_OK);
             EXPECT_EQ(KOVIAnnBaseFactory_var(detail_)->Instantiate({1, 2}, annotation.GetObject(), nullptr, made),
                       S_OK);
             return KOVISpecObject_var(made);
         }},
        {"into a symbol and out again",
         [&](const KOVISpecObject_var& annotation) {
             // The symbol lies in view_, so the annotation gets to its new sheet only with the
             // second step. It has to let go of the symbol as well as of the old view.
             KOVIAnn2DSymbol_var symbol;
             EXPECT_EQ(KOVIAnnBaseFactory_var(view_)->CreateSymbolFromReference(nullptr, {1, 2}, symbol), S_OK);
             EXPECT_EQ(KOVIAnnSet_var(symbol)->AddAnnotation(annotation.GetObject()), S_OK);
             return move(annotation);
         }},
        {"switched off and on",
         [&](const KOVISpecObject_var& annotation) {
             // Moves first and is switched off and on afterwards, so that it is in its new place
             // that it has to take up again what it follows.
             move(annotation);
             EXPECT_EQ(KOVIDibComponentActivation_var(annotation)->Deactivate(), S_OK);
             EXPECT_EQ(KOVIDibComponentActivation_var(annotation)->Activate(), S_OK);
             return annotation;
         }},
    };
    for (const Kind kind : AllKinds)
        for (const auto& road : roads) {
            // Made anew for each road, because the roads carry away what they are given. The check
            // for "1A" shows that "2A" comes from the carrying and wasn't there before.
            const Made made = MakeAnnotation(kind, view_);
            EXPECT_EQ(GetShown(made.text), "1A");
            ExpectToFollow(road.carry(made.annotation), kind, road.name);
        }
}

TEST_F(Carried, SymbolsMadeLikeAnotherFollowTheirSheet)
{
    // Only symbols can serve as a reference here. The reference stays in view_ on sheet 1, while
    // the new symbol is made in detail_, so its text has to show "2A" though that of its model
    // shows "1A".
    for (const Kind kind : {InSymbol, InSymbolInSymbol}) {
        const Made made = MakeAnnotation(kind, view_);
        KOVIAnn2DSymbol_var symbol;
        EXPECT_EQ(
            KOVIAnnBaseFactory_var(detail_)->CreateSymbolFromReference(made.annotation.GetObject(), {1, 2}, symbol),
            S_OK);
        ExpectToFollow(symbol, kind, "made like another");
    }
}

TEST_F(Carried, AViewTakesItsAnnotationsAlongToAnotherSheet)
{
    // The annotation isn't carried by itself here but lies in a view that changes sheets. Each
    // kind gets a view of its own, which leaves view_ where it is.
    for (const Kind kind : AllKinds) {
        const KOVISpecObject_var view = drawing_->CreateView(sheet_, "Moved", 0, 0);
        const Made made = MakeAnnotation(kind, view);
        EXPECT_EQ(GetShown(made.text), "1A");
        // Called on the old father with the new one and the list to go into. The text is then
        // expected to turn from "1A" to "2A" with no call on the annotation.
        EXPECT_EQ(sheet_->MoveToList(view, second_, Keys::SheetViews), S_OK);
        EXPECT_EQ(GetShown(made.text), "2A") << kind;
        // A change of scale comes between the move and the next renumbering; the number of the
        // sheet has to get through after it as well.
        KOVIDftViewPositioning_var(view)->SetPositioning(0, 0, 0, 3);
        drawing_->MoveSheet(second_, 1);
        EXPECT_EQ(GetShown(made.text), "1A") << kind;
        // Back to place 2, as the next kind expects "2A" once more.
        drawing_->MoveSheet(second_, 2);
    }
}

TEST_F(Carried, AnnotationsLiveOnInAnotherDocument)
{
    for (const Kind kind : AllKinds) {
        KOVDrawingDocument_var other(new KOVDrawingDocument);
        // Another name than in drawing_, so that "1Z" has to become "2A": both the number and the
        // attribute tell which document the text listens to.
        SetPartName(other, "Z");
        const KOVISpecObject_var sheet = other->CreateSheet("Other", 420, 297),
                                 view = other->CreateView(sheet, "Other", 0, 0);
        const Made made = MakeAnnotation(kind, view);
        EXPECT_EQ(GetShown(made.text), "1Z");
        EXPECT_EQ(KOVIAnnSet_var(detail_)->AddAnnotation(made.annotation.GetObject()), S_OK);
        // Gives up the handle to the old document before the checks, so the annotation has to do
        // without it from here on.
        other = nullptr;
        ExpectToFollow(made.annotation, kind, "other document");
    }
}

TEST_F(Carried, TextsKeepWhatTheirNewProductDoesntKnow)
{
    // No name is set for this product, unlike in the test above, so the field finds nothing to
    // show there.
    const KOVDrawingDocument_var other(new KOVDrawingDocument);
    const KOVISpecObject_var view = other->CreateView(other->CreateSheet("Other", 420, 297), "Other", 0, 0);
    for (const Kind kind : AllKinds) {
        const Made made = MakeAnnotation(kind, detail_);
        EXPECT_EQ(GetShown(made.text), "2A");
        EXPECT_EQ(KOVIAnnSet_var(view)->AddAnnotation(made.annotation.GetObject()), S_OK);
        // Compares the last character alone, since the attribute stands behind the number of the
        // sheet. The "A" has to remain from the former product.
        EXPECT_EQ(GetShown(made.text).back(), 'A') << kind;
    }
}

TEST_F(Carried, LinksAndTiesEndAtTheBorderOfADocument)
{
    // Two texts of one document show the same parameter and are tied to the same line. One is
    // carried off and the other stays as a control: the first has to keep its value and place,
    // while the second goes on following.
    KOVDrawingDocument_var other(new KOVDrawingDocument);
    SetPartName(other, "Z");
    const KOVISpecObject_var view = other->CreateView(other->CreateSheet("Other", 420, 297), "Other", 0, 0);
    const KOVISpecObject_var length = KOVIYubParmFactory_var(other->GetContainer())->CreateReal("Length", 12);
    const KOVISpecObject_var line = KOVDrawingGeometry(view).AddLine({0, 0}, {100, 50});
    const KOVISpecObject_var text = MakeAnnotation(Text, view).annotation,
                             stays = MakeAnnotation(Text, view).annotation;
    for (const KOVIDrwText_var shown : {text, stays}) {
        // Empties the text of the fields that MakeAnnotation gave it, so that the linked value is
        // all that it shows: "12".
        shown->SetStringAt("", 0, 0);
        EXPECT_EQ(KOVIDrwParmLinks_var(shown)->AddParameterLink(length.GetObject()), S_OK);
        shown->SetAssociativePosition(line.GetObject(), 0, true, {}, {});
    }
    KOVIDftLeader_var leader;
    EXPECT_EQ(KOVIDftElementWithLeader_var(text)->AddLeader(0, {40, 20}, leader, KOVSymbolFilledArrow), S_OK);
    // The head of the leader has a tie of its own to the line, besides that of the text. Both
    // points are noted below to be compared after the move.
    EXPECT_EQ(KOVIDrwLeader_var(leader)->SetAssociativePosition(line.GetObject(), {}, {}), S_OK);
    EXPECT_EQ(GetShown(text), "12");
    double x = 0, y = 0;
    KOVIDrwAnnotation_var(text)->GetPosition(x, y);
    const KOVMathPoint2D head = KOVIDrwLeader_var(leader)->GetPoint(1);

    // An object that the text refers to by one of its attributes. It is fetched before the move,
    // to see below that it changes containers together with the text.
    const KOVISpecObject_var activity =
        KOVISpecAttrAccess_var(text)->GetSpecObject(KOVISpecAttrAccess_var(text)->GetAttrKey("InactivationFlag"));
    EXPECT_EQ(KOVIAnnSet_var(detail_)->AddAnnotation(text.GetObject()), S_OK);
    EXPECT_TRUE(activity->GetFeatContainer() == container_);
    // The parameter is merely linked, not a part of the text, and so it has to stay behind.
    EXPECT_TRUE(length->GetFeatContainer() == other->GetContainer());
    // Looks twice: first with the old document still there, then after its parameter has changed
    // to 13 and the handle to it is gone. Both times the carried text has to show 12 at its old
    // coordinates, with its leader pointing where it did.
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(GetShown(text), "12") << "as plain text";
        EXPECT_TRUE(KOVIDrwParmLinks_var(text)->GetParmLinks().IsEmpty());
        double movedX = 0, movedY = 0;
        KOVIDrwAnnotation_var(text)->GetPosition(movedX, movedY);
        EXPECT_NEAR(movedX, x, 1e-9);
        EXPECT_NEAR(movedY, y, 1e-9);
        EXPECT_NEAR((KOVIDrwLeader_var(leader)->GetPoint(1) - head).Norm(), 0, 1e-9);
        // The second round ends here, since the old document was let go at the end of the first
        // and its parameter isn't to be touched again.
        if (i == 1) break;
        KOVIYubParm_var(length)->Valuate(13.);
        EXPECT_EQ(GetShown(stays), "13");
        other = nullptr;
    }
    KOVIDrwAnnotation_var(text)->Move(5, 5);
    GetShown(text);
    KOVIDrwAnnotation_var(text)->GetPosition(y, x);
    EXPECT_GT(std::abs(x), 0);
}

TEST_F(Carried, DittosAndTextsTakeAlongWhatTheyShowToAnotherDocument)
{
    // At the same coordinates as the view in the other document below, so that the two pictures
    // can be compared as strings.
    const KOVISpecObject_var target = drawing_->CreateView(sheet_, "Target", 50, 60);
    const auto draw = [](const KOVISpecObject_var& view) {
        KOVDrawingDocument::Find(view.GetObject())->GetRoot()->Update();
        return KOVMakeSVG({KOVI2DGeoVisu_var(view)->GiveRep(), 420, 297});
    };
    // The empty picture and the number of features are the measure for each of the four rounds:
    // once the ditto or text is removed, both have to be as they were.
    const std::string nothing = draw(target);
    const int features = container_->GetNumberOfFeatures();
    for (const bool isText : {false, true})
        for (const bool isCopied : {false, true}) {
            SCOPED_TRACE(std::string(isText ? "text" : "ditto") + (isCopied ? ", copied" : ""));
            KOVDrawingDocument_var other(new KOVDrawingDocument);
            const KOVISpecObject_var sheet = other->CreateSheet("Other", 420, 297),
                                     view = other->CreateView(sheet, "Other", 50, 60),
                                     outer = other->CreateView(sheet, "", 0, 0, 1, "DrwDetail"),
                                     inner = other->CreateView(sheet, "", 0, 0, 1, "DrwDetail");
            // Two levels deep: outer shows inner by a ditto, and inner holds the text. Whoever
            // carries a shower of outer has to bring inner along too.
            KOVIAnnBaseFactory_var(inner)->CreateDrwText(1, 2, "shown");
            KOVDrawingDitto::Create(outer, inner, KOVMathTransformation2D(KOVMathVector2D(3, 4)));
            KOVISpecObject_var shower;
            if (isText) {
                shower = KOVIAnnBaseFactory_var(view)->CreateDrwText(10, 20, "x");
                KOVIAnnFrameContentManager_var(shower)->SetFrameContent(outer.GetObject(), 1);
            } else
                shower = KOVDrawingDitto::Create(view, outer, KOVMathTransformation2D(KOVMathVector2D(30, 20)));
            const std::string shown = draw(view);
            // Without this, the comparisons below would also hold if nothing were drawn at all.
            EXPECT_NE(shown, nothing);

            // A copy is made in the container of the target first, while what it shows lies in the
            // old document. It's this copy that gets added then, and the original stays behind.
            if (isCopied) shower = shower->InstanciateForCopy(container_, "");
            EXPECT_EQ(KOVIAnnSet_var(target)->AddAnnotation(shower.GetObject()), S_OK);
            EXPECT_EQ(draw(target), shown);
            // Changes the source after the carrying. The target has its own picture by now, so the
            // line must not turn up there.
            KOVDrawingGeometry(inner).AddLine({0, 0}, {50, 0});
            EXPECT_EQ(draw(target), shown);
            other = nullptr;
            EXPECT_EQ(draw(target), shown);
            target->RemoveComponent(shower);
            EXPECT_EQ(draw(target), nothing);
            // What was taken along has to go together with the one that showed it; a leftover copy
            // of outer or inner would raise the count.
            EXPECT_EQ(container_->GetNumberOfFeatures(), features);
        }
}

TEST_F(Carried, WhatIsShownFollowsWhatLiesInItInItsNewDocumentToo)
{
    const KOVDrawingDocument_var other(new KOVDrawingDocument);
    const KOVISpecObject_var target = other->CreateView(other->CreateSheet("Other", 420, 297), "Target", 50, 60);
    // Gives the second document a standard of its own, under which the balloon has to be drawn
    // there.
    KOVIDftStandardManager_var(other->GetContainer())->SetCurrentStandard(KOVDrwStandard::Create("ASME"));
    KOVIAnn2DSymbol_var symbol;
    KOVIAnnBaseFactory_var(view_)->CreateSymbolFromReference(nullptr, {10, 20}, symbol);
    // What is shown is once a view and once the content of a symbol, as both can serve a ditto or
    // a frame.
    for (const KOVISpecObject_var& place :
         {detail_, KOVISpecObject_var(KOVIAnnSymbolModel_var(symbol)->GetContent())}) {
        KOVIDftBalloon_var balloon;
        KOVIAnnBaseFactory_var(place)->CreateDftBalloon({1, 2}, {30, 40}, "1", balloon);
        const KOVISpecObject_var ditto = KOVDrawingDitto::Create(view_, place, {}),
                                 text = KOVIAnnBaseFactory_var(view_)->CreateDrwText(10, 20, "x");
        KOVIAnnFrameContentManager_var(text)->SetFrameContent(place.GetObject(), 1);
        // Drawn once before anything moves, so that there is an earlier picture that could wrongly
        // be kept.
        KOVI2DGeoVisu_var(view_)->GiveRep();
        for (const KOVISpecObject_var& shower : {ditto, text})
            for (const KOVISpecObject_var& view : {target, view_}) {
                const auto draw = [&view] {
                    KOVDrawingDocument::Find(view.GetObject())->GetRoot()->Update();
                    return KOVMakeSVG({KOVI2DGeoVisu_var(view)->GiveRep(), 420, 297});
                };
                ASSERT_EQ(KOVIAnnSet_var(view)->AddAnnotation(shower.GetObject()), S_OK);
                const KOVISpecAttrAccess_var attributes = shower;
                // Looked up again after each carrying, because in the other document the shower
                // may show a copy instead of the original. A ditto and a text keep it under
                // different attributes.
                const KOVISpecObject_var shown =
                    attributes->GetSpecObject(attributes->GetAttrKey(shower == ditto ? "Detail" : "FrameContent"));
                ASSERT_TRUE(shown);
                for (const bool isChanged : {false, true}) {
                    const KOVISpecObject_var inside =
                        KOVISpecAttrAccess_var(shown)->GetSpecObject(Keys::ViewElements, 1);
                    // The first round leaves the content as it arrived, the second changes the
                    // text of the balloon in it. The change is made to what is shown now, not to
                    // what was shown before the journey.
                    if (isChanged) KOVIDrwText_var(inside)->SetStringAt("more", 0, 0);
                    const std::string seen = draw();
                    // Compares the picture as it came with one that is drawn afresh after both the
                    // view and its content were marked. If they differ, the first was out of date,
                    // which means that some change didn't reach it.
                    KOVVisManager::MarkOutdated(view);
                    KOVVisManager::MarkOutdated(shown);
                    EXPECT_TRUE(seen == draw()) << place->GetType() << ' ' << shower->GetType() << ' ' << isChanged;
                }
            }
    }
}

TEST_F(Carried, CopiedSheetsHoldAnnotationsThatFollowThem)
{
    // One view for each kind, in the order of AllKinds, all on the sheet that is about to be
    // cloned as a whole.
    for (const Kind kind : AllKinds) {
        const KOVISpecObject_var view = drawing_->CreateView(sheet_, "Copied", 0, 0);
        MakeAnnotation(kind, view);
    }
    KOVOsmCloningService cloning;
    EXPECT_EQ(cloning.OpenTransaction(sheet_, drawing_->GetRoot()), S_OK);
    EXPECT_EQ(cloning.AddFeatureToClone(sheet_, container_), S_OK);
    EXPECT_EQ(cloning.Clone(), S_OK);
    const KOVISpecObject_var copy = cloning.GetClone(sheet_);
    {
        // The copy gets its place by setting the attribute directly, not by AddAnnotation, so the
        // carriage is opened here by hand around that step. The braces end it before the first
        // check.
        const KOVCarriage carriage(copy);
        KOVISpecAttrAccess_var(drawing_->GetRoot())->SetSpecObject(Keys::DrawingSheets, copy);
    }
    const KOVListValKOVISpecObject_var views = KOVISpecAttrAccess_var(copy)->GetSpecObjectList(Keys::SheetViews);
    // The view that the sheet had already and one for each of the five kinds make 6. An ASSERT,
    // because the loop below indexes the list.
    ASSERT_EQ(views.Size(), 1 + int(std::size(AllKinds)));
    for (const Kind kind : AllKinds) {
        // The list counts from 1 and begins with the view that was there before: Text, which is 0,
        // lies at 2, and InSymbolInSymbol, which is 4, at 6.
        const KOVISpecObject_var view = views[2 + kind];
        const KOVISpecObject_var annotation = KOVISpecAttrAccess_var(view)->GetSpecObject(Keys::ViewElements, 1);
        // The copy comes after sheet_ and second_ and so is sheet 3. It is moved to the front and
        // back again for each kind, or the next one wouldn't find "3A".
        EXPECT_EQ(GetShown(GetText(kind, annotation)), "3A");
        drawing_->MoveSheet(copy, 1);
        EXPECT_EQ(GetShown(GetText(kind, annotation)), "1A");
        drawing_->MoveSheet(copy, 3);
        Listen(annotation);
        TakeLog();
        KOVIDftViewPositioning_var(view)->SetPositioning(0, 0, 0, 4);
        EXPECT_NE(TakeLog().find("OnViewScaleModified"), std::string::npos) << kind;
    }
}

TEST_F(Carried, CopiesFollowTheValuesThatTheyShow)
{
    // The parameter lies in the same document as the copies. Unlike at the border to another
    // document, the link has to go on working here.
    const KOVISpecObject_var length = KOVIYubParmFactory_var(container_)->CreateReal("Length", 12);
    for (const Kind kind : AllKinds) {
        const Made made = MakeAnnotation(kind, view_);
        KOVIDrwText_var(made.text)->SetStringAt("", 0, 0);
        EXPECT_EQ(KOVIDrwParmLinks_var(made.text)->AddParameterLink(length.GetObject()), S_OK);
        KOVOsmCloningService cloning;
        EXPECT_EQ(cloning.OpenTransaction(made.annotation, detail_), S_OK);
        EXPECT_EQ(cloning.AddFeatureToClone(made.annotation, container_), S_OK);
        EXPECT_EQ(cloning.Clone(), S_OK);
        const KOVISpecObject_var copy = cloning.GetClone(made.annotation);
        EXPECT_EQ(KOVIAnnSet_var(detail_)->AddAnnotation(copy.GetObject()), S_OK);
        const std::string before = GetShown(made.text);
        EXPECT_EQ(GetShown(GetText(kind, copy)), before);
        // Gives 15, 16, 17, 18 and 19 in turn, each different from the value before it, which is
        // 12 in the first round. So the text has something new to show for each kind.
        KOVIYubParm_var(length)->Valuate(15. + int(kind));
        const std::string after = GetShown(made.text);
        EXPECT_NE(after, before);
        EXPECT_EQ(GetShown(GetText(kind, copy)), after) << kind;
    }
}

TEST_F(Carried, RowsFollowTheSheetOfTheTableThatTakesThemOver)
{
    for (const bool isOther : {false, true}) {
        // The rows come once from a table in the same document and once from that of another,
        // whose text shows "1Z" instead of "1A".
        KOVDrawingDocument_var source = isOther ? KOVDrawingDocument_var(new KOVDrawingDocument) : drawing_;
        SetPartName(source, isOther ? "Z" : "A");
        const KOVISpecObject_var view =
            isOther ? source->CreateView(source->CreateSheet("Other", 420, 297), "", 0, 0) : view_;
        const Made from = MakeAnnotation(Cell, view), to = MakeAnnotation(Cell, detail_);
        EXPECT_EQ(KOVIDrwTable_var(from.annotation)->InsertRows(0, 1), S_OK);
        EXPECT_EQ(GetShown(from.text), isOther ? "1Z" : "1A");
        // Only a row changes tables; the table that receives it has been in detail_ from the
        // beginning. ExpectToFollow reads cell (1, 1) of that table.
        EXPECT_EQ(KOVIDrwTableModel_var(to.annotation)->ImportRowFrom(from.annotation.GetObject(), 1, 1), S_OK);
        // Lets go of the other document before the checks. In the round with drawing_ this gives
        // up just a second handle, and the drawing lives on.
        source = nullptr;
        ExpectToFollow(to.annotation, Cell, isOther ? "row of another document" : "row");
    }
}

TEST_F(Carried, RowsTakeTheLookOfTheirNeighboursWhateverThoseShow)
{
    const Made made = MakeAnnotation(Cell, view_);
    const KOVIDrwTable_var table = made.annotation;
    EXPECT_EQ(table->InsertRows(0, 1), S_OK);
    KOVBaseUnknown_var cell;
    EXPECT_EQ(table->GetCell(2, 1, cell), S_OK);
    // The neighbour in the first row holds two fields, but the new cell has to begin empty: it
    // takes over the look and not the content.
    EXPECT_EQ(GetString(cell), "");
    // Gets only the number of the sheet, so the cell shows "2" after the move, without the "A"
    // that its neighbour has.
    EXPECT_EQ(KOVIAnnApplicativeText_var(cell)->InsertAppKey("numSheet"), S_OK);
    EXPECT_EQ(KOVIAnnSet_var(detail_)->AddAnnotation(made.annotation.GetObject()), S_OK);
    EXPECT_EQ(GetShown(cell), "2");
}

TEST_F(Carried, NothingIsTiedToWhatItCameToLieIn)
{
    const KOVIAnnBaseFactory_var factory = view_;
    // Tries both directions: the text tied to the symbol that it goes into, and the symbol tied to
    // the text that it takes in.
    for (const bool isHolderTied : {false, true}) {
        const KOVISpecObject_var holder = MakeAnnotation(InSymbol, view_).annotation,
                                 text = factory->CreateDrwText(60, 70, "carried");
        const KOVIDrwAnnotation_var tied = isHolderTied ? holder : text, followed = isHolderTied ? text : holder;
        EXPECT_EQ(tied->SetAssociativePosition(followed.GetObject(), 0, true, {}, {}), S_OK);
        drawing_->GetRoot()->Update();
        EXPECT_EQ(KOVIAnnSet_var(holder)->AddAnnotation(text.GetObject()), S_OK);
        drawing_->GetRoot()->Update();
        double x = 0, y = 0, laterX = 0, laterY = 0;
        // Noted after the update that follows the carrying. Where it comes to rest then doesn't
        // matter, only that it stays there.
        tied->GetPosition(x, y);
        for (int i = 0; i < 3; ++i) {
            // Marks both as out of date three times over, to have their places worked out again.
            // If the tie were still there, one would move the other that it lies in or holds, and
            // the place would drift with each update.
            for (const KOVISpecObject_var& each : {holder, text}) each->SetUpToDate(false);
            drawing_->GetRoot()->Update();
        }
        tied->GetPosition(laterX, laterY);
        EXPECT_DOUBLE_EQ(laterX, x) << isHolderTied;
        EXPECT_DOUBLE_EQ(laterY, y) << isHolderTied;
    }
}

TEST_F(Carried, TiesAndFramesChangeHands)
{
    const KOVISpecObject_var line = geometry_.AddLine({0, 0}, {100, 50});
    const KOVIAnnBaseFactory_var factory = view_;
    // Ties a text to the line and returns the object that stands for the tie, so that it can be
    // handed on to another annotation.
    const auto tie = [&](const KOVIDrwAnnotation_var& text) {
        EXPECT_EQ(text->SetAssociativePosition(line.GetObject(), 0, true, {}, {}), S_OK);
        KOVIDrwAssociativePosition_var position;
        text->GetAssociativePosition(position);
        return position;
    };
    const KOVISpecObject_var first = factory->CreateDrwText(10, 20, "first"),
                             second = factory->CreateDrwText(30, 40, "");
    const KOVIDrwAssociativePosition_var position = tie(first);
    EXPECT_EQ(KOVIDrwAnnotation_var(second)->SetAssociativePosition(position), S_OK);
    const KOVIDrwAnnotationComponent_var framed = first, other = second;
    KOVIDrwTextProperties_var(first)->SetFrameType(KOVFrameRectangle);
    const KOVIDrwAnnFrame_var frame = framed->GetGlobalFrame();
    ASSERT_TRUE(frame);
    // The frame goes from the first text to the second, as the tie did above. The former owner
    // must have neither any longer.
    other->SetGlobalFrame(frame);
    EXPECT_FALSE(framed->GetGlobalFrame());
    KOVIDrwAssociativePosition_var left;
    KOVIDrwAnnotation_var(first)->GetAssociativePosition(left);
    EXPECT_FALSE(left);
    KOVIDibApplicativeDelete_var(first)->Delete();
    // These handles turn null when their object is deleted. Both objects have to outlive the first
    // text, because the second owns them by now; the fathers checked below say the same.
    EXPECT_FALSE(frame.IsNull() || position.IsNull());
    EXPECT_TRUE(KOVISpecObject_var(frame)->GetFather() == second &&
                KOVISpecObject_var(position)->GetFather() == second);

    KOVIDftArrow_var arrow;
    ASSERT_EQ(
        factory->CreateDftArrow({1, 2}, {3, 4}, arrow, KOVSymbolFilledArrow, KOVSymbolFilledArrow, nullptr, nullptr),
        S_OK);
    // Hands the tie on once more, to the arrow, but leaves the frame with the second text. When
    // that text is deleted, the tie therefore has to survive and the frame has to go.
    EXPECT_EQ(KOVIDftArrowModel_var(arrow)->SetAssociativePosition(1, position.GetObject()), S_OK);
    KOVIDibApplicativeDelete_var(second)->Delete();
    EXPECT_FALSE(position.IsNull());
    EXPECT_TRUE(frame.IsNull());
}

TEST_F(Carried, AShownSymbolIsDrawnOnceForAllThatHappenedToItsParts)
{
    const KOVIAnnBaseFactory_var factory = view_;
    const KOVISpecObject_var symbol = MakeAnnotation(InSymbol, view_).annotation,
                             text = factory->CreateDrwText(3, 4, "moved"), late = factory->CreateDrwText(5, 6, "late");
    EXPECT_EQ(KOVIAnnSet_var(symbol)->AddAnnotation(text.GetObject()), S_OK);
    drawing_->GetRoot()->Update();
    const KOV2DViewpoint_var viewpoint(new KOV2DViewpoint);
    ASSERT_EQ(KOVVisManager::GetVisManager()->AttachTo(sheet_.GetObject(), viewpoint), S_OK);
    // The order counts, as each step starts from what the one before left: the text has to move
    // before it is deleted, and the late one has to be in the symbol before it can leave.
    const std::function<void()> changes[] = {
        [&] { KOVIDrwAnnotation_var(text)->Move(5, 5); },
        [&] { KOVIAnnSet_var(symbol)->AddAnnotation(late.GetObject()); },
        [&] { KOVIDibApplicativeDelete_var(text)->Delete(); },
        [&] { KOVIAnnSet_var(view_)->AddAnnotation(late.GetObject()); },
    };
    const KOVI2DGeoVisu_var visu = symbol;
    for (std::size_t i = 0; i < std::size(changes); ++i) {
        // Asks for the picture before each change, which brings the symbol up to date. Otherwise
        // the check after the change would find it outdated for an older reason.
        viewpoint->GetRep();
        ASSERT_TRUE(visu->IsRepUpToDate());
        changes[i]();
        EXPECT_FALSE(visu->IsRepUpToDate()) << i << ": it waits until somebody looks";
    }
}

TEST_F(Carried, ViewsAndGeometryAreSeenInTheirNewPlaceAtOnce)
{
    const KOVISpecObject_var moved = drawing_->CreateView(sheet_, "Moved", 60, 70),
                             line = KOVDrawingGeometry(moved).AddLine({1, 2}, {30, 40});
    const KOVISpecObject_var inner = drawing_->CreateView(drawing_->CreateSheet("Details", 420, 297), "Inner", 0, 0),
                             text = KOVIAnnBaseFactory_var(inner)->CreateDrwText(5, 6, "x");
    // Builds a chain over three sheets: view_ shows detail_, which shows inner. What changes in
    // detail_ therefore has to be seen on both sheets that are drawn, and a change in inner has to
    // go through two dittos.
    KOVDrawingDitto::Create(detail_, inner, KOVMathTransformation2D());
    KOVDrawingDitto::Create(view_, detail_, KOVMathTransformation2D());
    const KOV2DViewpoint_var first(new KOV2DViewpoint), second(new KOV2DViewpoint);
    KOVVisManager::GetVisManager()->AttachTo(sheet_.GetObject(), first);
    KOVVisManager::GetVisManager()->AttachTo(second_.GetObject(), second);
    const auto draw = [](const KOV2DViewpoint_var& viewpoint) { return KOVMakeSVG({viewpoint->GetRep(), 420, 297}); };
    // The steps build on each other. The first brings a second view to second_, so the copy made
    // in the fourth is number 3 there, which is where the fifth looks for it. The line is copied
    // before it is moved itself.
    const std::function<void()> changes[] = {
        [&] { sheet_->MoveToList(moved, second_, Keys::SheetViews); },
        [&] { KOVIAnnSet_var(detail_)->AddAnnotation(line->InstanciateForCopy(container_, "").GetObject()); },
        [&] { KOVIAnnSet_var(detail_)->AddAnnotation(line.GetObject()); },
        [&] {
            const KOVISpecObject_var copy = detail_->InstanciateForCopy(container_, "");
            // Opened before the copy is put among the views of the sheet by its attribute, and
            // closed at the end of the step.
            const KOVCarriage carriage(copy);
            KOVISpecAttrAccess_var(second_)->SetSpecObject(Keys::SheetViews, copy);
        },
        [&] {
            const KOVISpecObject_var copy = KOVISpecAttrAccess_var(second_)->GetSpecObject(Keys::SheetViews, 3);
            KOVDrawingDitto::Create(view_, copy, KOVMathTransformation2D(KOVMathVector2D(20, 0)));
            // Draws the new ditto before the text in it changes, so that the change has to reach a
            // picture that exists already.
            draw(first);
            KOVIDrwText_var(text)->SetStringAt("in a ditto in a copied view", 0, 0);
        },
    };
    for (std::size_t i = 0; i < std::size(changes); ++i) {
        changes[i]();
        drawing_->GetRoot()->Update();
        // Taken without marking anything, and compared with what both sheets give after they were
        // marked outdated. Equal pictures mean that the step itself had told all who show it.
        const std::string shown = draw(first) + draw(second);
        for (const KOVISpecObject_var& sheet : {sheet_, second_}) KOVVisManager::MarkOutdated(sheet);
        EXPECT_EQ(shown, draw(first) + draw(second)) << i;
    }
}

TEST_F(Carried, AViewThatSomebodyDeletesOnItsWayIsSeenNowhere)
{
    const auto draw = [this] {
        return KOVMakeSVG({KOVI2DGeoVisu_var(sheet_)->GiveRep(), 420, 297}) +
               KOVMakeSVG({KOVI2DGeoVisu_var(second_)->GiveRep(), 420, 297});
    };
    const std::string without = draw();
    const KOVHandle<Meddler> meddler(new Meddler);
    const auto listen = [&meddler](const KOVIDrwUpdateObservable_var& observable) {
        observable->AddApplicativeUpdateListener(KOVBaseUnknown_var(meddler));
    };
    listen(sheet_), listen(second_);
    bool wasHeard = true;
    // Goes through the notifications one by one: in round 1 the view is removed at the first that
    // the listener hears during the move, in round 2 at the second, and so on. When a round gets
    // through without reaching its number, the loop ends.
    for (int at = 1; wasHeard; ++at) {
        const KOVISpecObject_var view = drawing_->CreateView(sheet_, "Moved", 60, 70, 3), // its sheet tells the scale
            text = KOVIAnnBaseFactory_var(view)->CreateDrwText(10, 20, "x");
        drawing_->GetRoot()->Update();
        listen(view), listen(text);
        EXPECT_NE(draw(), without);
        wasHeard = meddler->Meddle(
            at, [&] { sheet_->RemoveComponent(view); }, [&] { sheet_->MoveToList(view, second_, Keys::SheetViews); });
        // If somebody removed the view on its way, neither sheet may show it. In the last round it
        // has arrived, and it is removed from second_ by hand.
        if (wasHeard)
            EXPECT_EQ(draw(), without) << at;
        else
            second_->RemoveComponent(view);
    }
}

/// In its second document, nobody else has the picture that it shows.
TEST_F(Carried, ATextThatSomebodyDeletesOnItsWayTakesItsPictureAlong)
{
    const auto addView = [](const KOVDrawingDocument_var& drawing) {
        return drawing->CreateView(drawing->CreateSheet("", 420, 297), "", 50, 60);
    };
    const KOVDrawingDocument_var second(new KOVDrawingDocument), third(new KOVDrawingDocument);
    const KOVISpecObject_var secondView = addView(second), thirdView = addView(third);
    // Counted with the views in place but before any text arrives, so that each round has to come
    // back to exactly these numbers.
    const int features = second->GetContainer()->GetNumberOfFeatures(),
              others = third->GetContainer()->GetNumberOfFeatures();
    const KOVHandle<Meddler> meddler(new Meddler);
    bool wasHeard = true;
    for (int at = 1; wasHeard; ++at) {
        SCOPED_TRACE(at);
        const KOVISpecObject_var text = KOVIAnnBaseFactory_var(view_)->CreateDrwText(10, 20, "x");
        KOVIAnnFrameContentManager_var(text)->SetFrameContent(detail_.GetObject(), 1);
        // The text goes to the second document first and takes a copy of its picture there. The
        // listener joins only afterwards, so that it hears the move to the third document and not
        // this one.
        KOVIAnnSet_var(secondView)->AddAnnotation(text.GetObject());
        second->GetRoot()->Update();
        KOVIDrwUpdateObservable_var(text)->AddApplicativeUpdateListener(KOVBaseUnknown_var(meddler));
        // Asks for the father at the moment of removal, since the text may be in its old view, or
        // in the new one already, depending on how far it has come.
        const auto remove = [&] { text->GetFather()->RemoveComponent(text); };
        wasHeard = meddler->Meddle(at, remove, [&] { KOVIAnnSet_var(thirdView)->AddAnnotation(text.GetObject()); });
        if (!wasHeard) remove();
        // Neither document may keep anything, be it the text or its picture, no matter at which
        // moment the removal came.
        EXPECT_EQ(second->GetContainer()->GetNumberOfFeatures(), features);
        EXPECT_EQ(third->GetContainer()->GetNumberOfFeatures(), others);
    }
}

TEST_F(Carried, WhatIsOnItsWayToAViewThatSomebodyDeletesIsSeenWhereItWas)
{
    const KOVDrawingDocument_var other(new KOVDrawingDocument);
    const KOVISpecObject_var sheet = other->CreateSheet("Other", 420, 297),
                             text = KOVIAnnBaseFactory_var(view_)->CreateDrwText(10, 20, "x");
    const auto draw = [this] { return KOVMakeSVG({KOVI2DGeoVisu_var(sheet_)->GiveRep(), 420, 297}); };
    drawing_->GetRoot()->Update();
    const std::string before = draw();
    const KOVHandle<Meddler> meddler(new Meddler);
    KOVIDrwUpdateObservable_var(view_)->AddApplicativeUpdateListener(KOVBaseUnknown_var(meddler));
    KOVIDrwUpdateObservable_var(text)->AddApplicativeUpdateListener(KOVBaseUnknown_var(meddler));
    // Goes on as long as the text is found in view_ after its journey was broken off. It ends once
    // the text has left, which is the case when no notification is left at which the target could
    // be removed.
    for (int at = 1; !text.IsNull() && text->GetFather() == view_; ++at) {
        // A new target each time, because the one of the round before has been removed on the way.
        const KOVISpecObject_var target = other->CreateView(sheet, "Target", 50, 60);
        meddler->Meddle(
            at, [&] { sheet->RemoveComponent(target); },
            [&] { KOVIAnnSet_var(target)->AddAnnotation(text.GetObject()); });
        drawing_->GetRoot()->Update();
        const bool isBack = !text.IsNull() && text->GetFather() == view_;
        // Holds in both directions: if the text is back in view_, the picture is the same as
        // before, and if it isn't, the picture has to be different.
        EXPECT_EQ(draw() == before, isBack) << at;
    }
}

TEST_F(Carried, PartsOfAnnotationsStayWhereTheyAre)
{
    const Made table = MakeAnnotation(Cell, view_), symbol = MakeAnnotation(InSymbol, view_);
    const KOVISpecObject_var content = KOVIAnnSymbolModel_var(symbol.annotation)->GetContent();
    // The symbol inside the symbol. It is a target below, to try whether the outer one can be put
    // into something that lies in itself.
    const KOVISpecObject_var outer = MakeAnnotation(InSymbolInSymbol, view_).annotation,
                             inner = outer->ListComponents(KOVIAnn2DSymbol::ClassId())[1];
    KOVIDftLeader_var leader;
    KOVIDftElementWithLeader_var(table.annotation)->AddLeader(0, {50, 60}, leader, KOVSymbolFilledArrow);
    const KOVISpecObject_var ditto = KOVDrawingDitto::Create(view_, detail_, KOVMathTransformation2D());
    const KOVCheckLog reported;
    // Three sorts of pairs that have to be refused: parts that belong to their owner, such as
    // cells, leaders and the content of a symbol; sheets and views, which aren't annotations; and
    // whatever would come to lie in itself or show itself, such as a ditto of detail_ in detail_.
    const struct {
        KOVISpecObject_var part, target;
    } cases[] = {
        {table.text, view_},
        {table.text, detail_},
        {table.text, symbol.annotation},
        {content, detail_},
        {sheet_, view_},
        {view_, view_},
        {detail_, view_},
        {second_, view_},
        {symbol.annotation, content},
        {symbol.annotation, symbol.annotation},
        {outer, inner},
        {outer, KOVIAnnSymbolModel_var(inner)->GetContent()},
        {leader, view_},
        {leader, detail_},
        {ditto, detail_},
    };
    for (const auto& each : cases) {
        // Noted beforehand, as a refusal must also leave the part where it was and not take it out
        // of its father halfway.
        const KOVISpecObject_var father = each.part->GetFather();
        EXPECT_TRUE(Failed(KOVIAnnSet_var(each.target)->AddAnnotation(each.part.GetObject())))
            << each.part->GetType() << " into " << each.target->GetType();
        EXPECT_TRUE(each.part->GetFather() == father);
    }
    // The other ways to take a cell out of its table, by grouping or deleting it, have to fail
    // too. The table keeps both cells of its one row.
    EXPECT_TRUE(Failed(KOVIDifGroupable_var(table.text)->AddToGroup(view_)));
    EXPECT_TRUE(Failed(KOVIDibApplicativeDelete_var(table.text)->Delete()));
    EXPECT_FALSE(table.text.IsNull());
    EXPECT_EQ(table.annotation->ListComponents(KOVIDrwText::ClassId()).Size(), 2);
}

} // namespace
