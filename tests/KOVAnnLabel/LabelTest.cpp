/*
 * Tests labels, which are symbols that show a definition kept elsewhere, usually in another
 * document, and follow it through an import that lies in a set in their own view. The usual course
 * is to place labels with AddLabel, change library_.definition_ or its content, bring the change
 * over and compare texts, numbers of imports or whole pages. Bringing it over takes two steps in
 * this order: synchronising refreshes what the import shows, and an update then rebuilds the
 * labels' own texts. Follow serves the fixture's drawing, while views of other documents are
 * synchronised and updated by hand. The recurring strings are "Fixed" for a text that all labels
 * share and "Own" for library_.text_, of which each label has its own.
 */
#include "DftOrientationReference.h"
#include "KOVAnnImageStreamFactory.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnTemplateServices.h"
#include "KOVCheck.h"
#include "KOVDibSettingsToolbox.h"
#include "KOVDrawingDitto.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIActivate.h"
#include "KOVIAlias.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnFrameContentManager.h"
#include "KOVIAnnLabelImportObservable.h"
#include "KOVIAnnLabelInstanceModel.h"
#include "KOVIAnnLegendTableItem.h"
#include "KOVIAnnVisuPriority.h"
#include "KOVIDftArrow.h"
#include "KOVIDibApplicativeDelete.h"
#include "KOVIDibComponentLightVisu.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwAnnotationUpdate.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwTableModel.h"
#include "KOVIDrwText.h"
#include "KOVIEventPublisher.h"
#include "KOVIModelEvents.h"
#include "KOVIParmPublisher.h"
#include "KOVIVisitor.h"
#include "KOVIVisProperties.h"
#include "KOVIYubParmFactory.h"
#include "KOVLayer.h"
#include "KOVNotification.h"
#include "KOVSymbolType.h"
#include "KOVVisManager.h"
#include "Labels.h"
#include "LifeCycleObject.h"
#include "MakeVectorImage.h"
#include <functional>
#include <stdexcept>

namespace {

using Services = KOVAnnLabelServices;

// Imports are counted per view and definition: the two labels in view_ share one and the label in
// otherView_ gets another, so three labels make two imports.
TEST_F(Labels, FollowTheirDefinitionInTwoViews)
{
    const KOVIAnn2DSymbol_var labels[] = {AddLabel(), AddLabel({60, 20}),
                                          AddLabel(otherView_, {10, 20}, library_.definition_)};
    EXPECT_EQ(ListImports(view_).Size(), 1);
    EXPECT_EQ(ListImports(otherView_).Size(), 1);
    std::string page = Print();
    // Each label draws the shared text once, also where two of them use the same import.
    EXPECT_EQ(Count(page, ">Fixed<"), 3);
    EXPECT_EQ(Count(page, ">Own<"), 3) << "the import doesn't draw what each label has of its own";

    // These lists count from 1. A label lists only the texts of its own, so [1] is its copy of
    // library_.text_, while [1] of the definition's list is the shared text and [2] is
    // library_.text_.
    ListTexts(labels[1])[1]->SetString("Mine");
    const KOVISpecObject_var content = Library::GetContent(library_.definition_);
    for (const char* string : {"First", "Second", "Third"}) {
        // Each round changes the string and the place of a text that exists and adds a new one, so
        // that changed and added content are both followed, three times in a row.
        library_.text_->SetString(string);
        library_.text_->SetPosition({3, 14}, {});
        Library::AddText(content, {2, 20}, (std::string("New") + string).c_str());
        EXPECT_EQ(Follow(), S_OK);
        const std::string expected = std::string(string) + ' ';
        EXPECT_EQ(GetTexts(labels[0]), expected);
        EXPECT_EQ(GetTexts(labels[1]), "Mine ") << "what a user changed stays";
        EXPECT_EQ(GetTexts(labels[2]), expected);
        KOVMathPoint2D position;
        ListTexts(labels[1])[1]->GetPosition(position);
        // The user changed only the string of this text, so its place still comes from the
        // definition: what stays is decided for each property, not for the text as a whole.
        EXPECT_EQ(position, KOVMathPoint2D(3, 14));
        page = Print();
        // Two and not three, since labels[1] shows "Mine" instead.
        EXPECT_EQ(Count(page, '>' + std::string(string) + '<'), 2);
        // The added text is shared by all labels. It is therefore drawn three times, also by the
        // label whose own text was changed, and GetTexts doesn't list it.
        EXPECT_EQ(Count(page, ">New" + std::string(string) + '<'), 3);
        EXPECT_EQ(Count(page, ">Own<"), 0);
    }
}

// The parameter lies in the definition's document and not in the drawing, so its value has to come
// over together with the text that is linked to it.
TEST_F(Labels, ShowValuesOfTheirDefinitionsDocument)
{
    const KOVIYubParm_var width = KOVIYubParmFactory_var(library_.document_->GetContainer())->CreateReal("Width", 42);
    for (const KOVIDrwText_var text : ListTexts(library_.definition_))
        EXPECT_EQ(text->InsertParameterLink(0, width.GetObject(), ""), S_OK);
    AddLabel();
    // The first value is the one that the parameter was made with, which checks the state before
    // any change. The other two check that a second change is followed as well as the first.
    for (const char* value : {"42", "43", "44"}) {
        width->Valuate(std::stod(value));
        EXPECT_EQ(Follow(), S_OK);
        const std::string page = Print();
        // The value stands behind the string of the text, so with 43 the page has ">Fixed43<" and
        // ">Own43<", each once for the single label.
        for (const std::string text : {"Fixed", "Own"}) EXPECT_EQ(Count(page, '>' + text + value + '<'), 1) << text;
    }
}

/// The update command asks for values of other documents where they aren't followed by themselves.
TEST_F(Labels, ShowValuesOfThirdDocuments)
{
    // Three documents take part: the parameter lies here, the definition whose texts link to it in
    // the library, and the label in the drawing.
    const KOVDrawingDocument_var third(new KOVDrawingDocument);
    const KOVIYubParm_var width = KOVIYubParmFactory_var(third->GetContainer())->CreateReal("Width", 42);
    // The setting is made for both views, as the link leaves the library's document and the label
    // shows it in the drawing.
    for (const KOVISpecObject_var& view : {library_.view_, view_})
        KOVDibSettingsToolbox::GetDibSettingsProvider(view.GetObject())->SetExternalLinkSetting(0);
    for (const KOVIDrwText_var text : ListTexts(library_.definition_))
        EXPECT_EQ(text->InsertParameterLink(0, width.GetObject(), ""), S_OK);
    const KOVIDrwAnnotationUpdate_var label = AddLabel();
    sheet_->Update();
    // Both texts end with the value, "Fixed42" and "Own42", so searching for "42<" finds two.
    EXPECT_EQ(Count(Print(), "42<"), 2);
    int status = 0;
    EXPECT_EQ(label->IsAnnotationUpToDate(status), S_OK);
    EXPECT_EQ(status, KOVAnnUpToDate);
    width->Valuate(43.);
    // The label must report the new value before anything was synchronised or updated. That is how
    // a user learns that the update command has something to do.
    EXPECT_EQ(label->IsAnnotationUpToDate(status), S_OK);
    EXPECT_EQ(status, KOVAnnOutOfDate);
    // The command fetches the value, and the update of the sheet after it draws the label with it.
    // Only then is the label up to date again.
    EXPECT_EQ(label->AnnotationUpdate(), S_OK);
    sheet_->Update();
    EXPECT_EQ(Count(Print(), "43<"), 2);
    EXPECT_EQ(label->IsAnnotationUpToDate(status), S_OK);
    EXPECT_EQ(status, KOVAnnUpToDate);
}

TEST_F(Labels, TakeTheirImportAlong)
{
    // Counted before the first label, so that the set of imports, which is made along with the
    // first import, shows up as the one feature that remains at the end.
    const int features = container_->GetNumberOfFeatures();
    const KOVIAnn2DSymbol_var first = AddLabel(), second = AddLabel();
    const KOVIAnnLabelImport_var import = GetImport(first);
    EXPECT_TRUE(import == GetImport(second));
    // As after the document was opened, when none has entered yet.
    KOVIAnnLabelImportObservable_var(import)->RemoveObserver(GetInstance(second).GetObject());
    KOVAnnModelToolbox::DeleteSpec(first.GetObject());
    EXPECT_FALSE(import.IsNull());
    // A user's delete is refused as long as a label shows the import. It goes by itself with its
    // last label, as the null reference below shows.
    EXPECT_EQ(KOVIDibApplicativeDelete_var(import)->Delete(), E_FAIL);
    KOVAnnModelToolbox::DeleteSpec(second.GetObject());
    EXPECT_TRUE(import.IsNull());
    EXPECT_EQ(container_->GetNumberOfFeatures(), features + 1) << "the set of imports";
}

TEST_F(Labels, TakeTheirImportToWhereTheyAreCarried)
{
    const KOVDrawingDocument_var document(new KOVDrawingDocument);
    const KOVISpecObject_var sheet = document->CreateSheet("", 100, 100), far = document->CreateView(sheet, "", 0, 0);
    // Four rounds: the label is carried alone or inside a symbol, and to a view of the same
    // document or of another one.
    for (const bool isInSymbol : {false, true})
        for (const KOVISpecObject_var& target : {otherView_, far}) {
            KOVDrawingDocument_var drawing(new KOVDrawingDocument);
            // For the far target the label starts in a document of its own, made for this round.
            // For otherView_ it starts in a new view on sheet_, so that it stays within one
            // document.
            const KOVISpecObject_var page = target == far ? drawing->CreateSheet("", 100, 100) : sheet_,
                                     view = (target == far ? drawing : drawing_)->CreateView(page, "Left", 0, 0);
            const KOVIAnn2DSymbol_var label = AddLabel(view, {10, 20}, library_.definition_);
            KOVISpecObject_var carried = label;
            if (isInSymbol) {
                KOVIAnn2DSymbol_var symbol;
                EXPECT_EQ(KOVIAnnBaseFactory_var(view)->CreateSymbolFromReference(nullptr, {5, 6}, symbol), S_OK);
                // Adding an annotation to a set moves it there, so from here on the symbol is what
                // has to be carried and the label goes along inside it.
                EXPECT_EQ(KOVIAnnSet_var(symbol)->AddAnnotation(label.GetObject()), S_OK);
                carried = symbol;
            }
            EXPECT_EQ(KOVIAnnSet_var(target)->AddAnnotation(carried.GetObject()), S_OK);
            // The import lies in a set and the set in a view, hence two steps up. This holds for a
            // label inside a symbol too: its import is in the view and not in the symbol.
            EXPECT_TRUE(KOVISpecObject_var(GetImport(label))->GetFather()->GetFather() == target);
            EXPECT_TRUE(ListImports(view).IsEmpty()) << "nobody shows it there";
            // The document and the view that the label came from are given up before anything is
            // drawn, so the page can only be right if the carried label needs nothing from there.
            drawing = nullptr;
            LifeCycleObject_var(view)->remove(KOVDeleted);
            const KOVISpecObject_var shown = target == far ? sheet : sheet_;
            shown->Update();
            EXPECT_EQ(Count(PrintPage(shown), ">Fixed<"), 1);
            // A change after the move proves that the new import is still linked to the definition
            // and doesn't merely show a copy of its content.
            library_.text_->SetString("New");
            EXPECT_EQ(Services::SynchronizeAllLabelsWithLink(target), S_OK);
            shown->Update();
            EXPECT_EQ(GetTexts(label), "New ");
            // Both lines prepare the next round: the string has to differ from "New" again, and
            // the pages are used again, where a label left behind would make the count of
            // ">Fixed<" two.
            library_.text_->SetString("Own");
            KOVAnnModelToolbox::DeleteSpec(carried.GetObject());
        }
}

TEST_F(Labels, ArentCarriedIntoWhatTheyShow)
{
    const Library outer;
    // Makes a chain: the outer definition shows the library's definition through this label, so a
    // label of the outer one shows both.
    AddLabel(Library::GetContent(outer.definition_), {40, 30}, library_.definition_);
    const KOVIAnnBaseFactory_var factory = view_;
    KOVIAnn2DSymbol_var symbol;
    EXPECT_EQ(factory->CreateSymbolFromReference(nullptr, {5, 6}, symbol), S_OK);
    // Three ways to show library_.definition_: directly, through the outer definition, and through
    // a label inside a symbol. Put into the content of that definition, each would close a circle
    // and is refused.
    const KOVIAnn2DSymbol_var labels[] = {AddLabel(), AddLabel(view_, {10, 20}, outer.definition_), AddLabel()};
    EXPECT_EQ(KOVIAnnSet_var(symbol)->AddAnnotation(labels[2].GetObject()), S_OK);
    for (const KOVIAnn2DSymbol_var& each : {labels[0], labels[1], symbol})
        EXPECT_EQ(KOVIAnnSet_var(Library::GetContent(library_.definition_))->AddAnnotation(each.GetObject()), E_FAIL);
    // The other direction is allowed: the outer definition may show the library's any number of
    // times, because the library's definition doesn't show the outer one.
    EXPECT_EQ(KOVIAnnSet_var(Library::GetContent(outer.definition_))->AddAnnotation(labels[0].GetObject()), S_OK);
}

TEST_F(Labels, SayThatADocumentIsLost)
{
    const KOVIAnn2DSymbol_var label = AddLabel();
    // Changed just before the document goes away, so that the label can't have seen it. While the
    // document is lost the label keeps "Own", and after loading it has to catch up.
    library_.text_->SetString("Changed");
    library_.document_->SetLoaded(false);
    // S_FALSE and not an error: a definition that can't be reached leaves the label as it is and
    // is only reported.
    EXPECT_EQ(Follow(), S_FALSE);
    EXPECT_EQ(GetTexts(label), "Own ");
    EXPECT_EQ(Services::SynchronizeLabelWithLink(label), S_FALSE);
    {
        // A KOVCheckLog is alive wherever these tests expect E_UNEXPECTED. Refusals with E_FAIL
        // are ordinary answers and are tested without one.
        const KOVCheckLog log;
        KOVBaseUnknown_var definition;
        EXPECT_EQ(GetImport(label)->GetLabelRef(definition), E_UNEXPECTED);
        EXPECT_FALSE(definition);
    }
    library_.document_->SetLoaded(true);
    EXPECT_EQ(Services::SynchronizeLabelWithLink(label), S_OK);
    // Synchronising one label reaches its import, but the label's own text is rebuilt by the
    // update, so it is read only after that.
    sheet_->Update();
    EXPECT_EQ(GetTexts(label), "Changed ");
    EXPECT_EQ(Services::SynchronizeLabelWithLink(library_.definition_), S_OK) << "a symbol that follows nothing";
}

TEST_F(Labels, MayLieInDefinitions)
{
    // A third document has a label of the library's, which is a definition itself.
    const Library between;
    const KOVIAnn2DSymbol_var inner =
        AddLabel(Library::GetContent(between.definition_), {40, 30}, library_.definition_);
    EXPECT_EQ(GetTexts(inner), "Own ");
    const KOVIAnn2DSymbol_var label = AddLabel(view_, {10, 20}, between.definition_);
    // One label, yet two imports: one for the definition between, and one for the library's
    // definition that is shown inside it.
    EXPECT_EQ(ListImports(view_).Size(), 2);
    std::string page = Print();
    // The definition between has a "Fixed" and an "Own" of its own and shows those of the library
    // through the inner label, so each string appears twice.
    EXPECT_EQ(Count(page, ">Fixed<"), 2);
    EXPECT_EQ(Count(page, ">Own<"), 2);

    library_.text_->SetString("Deep");
    // Goes along the chain in its order: first the document between follows the library, then the
    // drawing follows the document between.
    Services::SynchronizeAllLabelsWithLink(between.view_);
    between.view_->Update();
    EXPECT_EQ(GetTexts(inner), "Deep ");
    EXPECT_EQ(Follow(), S_OK);
    // Only the inner label's text has changed. The definition between still has its own "Own", so
    // "Deep" appears once.
    EXPECT_EQ(Count(Print(), ">Deep<"), 1);
    // Deleting the outer label has to remove the nested import too, although no label of the view
    // used that one directly.
    KOVAnnModelToolbox::DeleteSpec(label.GetObject());
    EXPECT_EQ(ListImports(view_).Size(), 0);
}

/// A definition may lag behind what it shows itself: its labels follow that at once, and whole.
TEST_F(Labels, FollowDefinitionsInDefinitions)
{
    const Library between;
    AddLabel(Library::GetContent(between.definition_), {40, 30}, library_.definition_);
    AddLabel(view_, {10, 20}, between.definition_);
    library_.text_->SetString("Deep");
    // [1] of the definition's list is the shared text, so with library_.text_ above both kinds of
    // text change.
    ListTexts(library_.definition_)[1]->SetString("Shared");
    library_.definition_->SetScale(2, 2);
    // Text that can be picked in a symbol is copied into each label as its own. Without this call
    // the added text would be one that all labels share.
    KOVIAnnPickableInSymbol_var(Library::AddText(Library::GetContent(library_.definition_), {2, 20}, "Added"))
        ->SetPickableInSymbol(true);
    // The view of the definition between hasn't been synchronised yet, so its own label still
    // shows the old state. The drawing must nevertheless get the new one through it.
    EXPECT_EQ(Follow(), S_OK);
    const std::string page = Print();
    for (const char* string : {">Deep<", ">Shared<", ">Added<"}) EXPECT_EQ(Count(page, string), 1) << string;
    Services::SynchronizeAllLabelsWithLink(between.view_);
    between.view_->Update();
    EXPECT_EQ(Follow(), S_OK);
    // Once the definition between has caught up, following it again may change nothing: what was
    // taken over early must neither be applied twice nor look different.
    EXPECT_EQ(Print(), page);
}

/// What is made like a label, or like a symbol with one, follows as well.
TEST_F(Labels, AreReferencesOfSymbols)
{
    const KOVDrawingDocument_var document(new KOVDrawingDocument);
    const KOVISpecObject_var far = document->CreateView(document->CreateSheet("", 100, 100), "", 0, 0);
    KOVIAnn2DSymbol_var around;
    // A null reference makes an empty symbol, which these tests then fill through GetContent or
    // AddAnnotation.
    KOVAnn2DSymbolFactory(view_.GetObject()).CreateSymbolFromReference(nullptr, {90, 20}, around);
    const KOVIAnn2DSymbol_var label = AddLabel();
    AddLabel(around->GetContent(), {1, 2}, library_.definition_);
    int edition = 0;
    // Six rounds: a copy of the label itself and of a symbol that contains one, each in the same
    // view, another view and another document.
    for (const KOVISpecObject_var& view : {view_, otherView_, far})
        for (const KOVIAnn2DSymbol_var& reference : {label, around}) {
            KOVIAnn2DSymbol_var symbol;
            EXPECT_EQ(KOVAnn2DSymbolFactory(view.GetObject())
                          .CreateSymbolFromReference(reference.GetObject(), {50, 60}, symbol),
                      S_OK);
            // Every round writes a new number, from 1 to 6, so a copy that has stopped following
            // can't pass with the string of an earlier round.
            library_.text_->SetString(std::to_string(++edition).c_str());
            Services::SynchronizeAllLabelsWithLink(view);
            view->Update();
            KOVListValKOVBaseUnknown_var members;
            KOVIAnnSet_var(symbol)->ListAnnotations(members);
            // A copied label is looked at directly. In the copied symbol the label is the first
            // member, and this list counts from 1.
            EXPECT_EQ(GetTexts(reference == label ? symbol : KOVIAnn2DSymbol_var(members[1])),
                      std::to_string(edition) + ' ');
        }
}

TEST_F(Labels, DontHoldThemselves)
{
    const Library other;
    AddLabel(Library::GetContent(library_.definition_), {40, 30}, other.definition_);
    const KOVCheckLog log;
    // Closes a circle over two documents: each definition now has a label of the other one in its
    // content.
    AddLabel(Library::GetContent(other.definition_), {40, 30}, library_.definition_);
    KOVBaseUnknown_var label;
    const KOVISpecObject_var content = Library::GetContent(other.definition_);
    // The shortest circle, a definition in its own content, is refused when the label is made, and
    // the reference for the result stays null.
    EXPECT_EQ(KOVIAnnLabelInstanceFactory_var(content)->CreateLabelInstance(nullptr, nullptr,
                                                                            other.definition_.GetObject(), label),
              E_UNEXPECTED)
        << "in its own definition";
    EXPECT_FALSE(label);
    int features = 0;
    for (int round = 1; round <= 4; ++round) {
        for (const Library* library : {static_cast<const Library*>(&library_), &other}) {
            Services::SynchronizeAllLabelsWithLink(library->view_);
            library->view_->Update();
        }
        const int now = library_.document_->GetContainer()->GetNumberOfFeatures();
        // The number of features may still grow in the first two rounds, in which both sides take
        // over what the other got. Rounds 3 and 4 have to match the round before, since a circle
        // that unrolled one level more each time would go on growing.
        if (round > 2) {
            EXPECT_EQ(now, features);
        }
        features = now;
    }
    AddLabel();
    // Drawing has to come to an end and still show both definitions of the circle, so there are at
    // least two but no exact number.
    EXPECT_GE(Count(Print(), ">Fixed<"), 2);
}

TEST_F(Labels, ReplaceTheirDefinition)
{
    const Library other;
    other.text_->SetString("Other");
    const KOVIAnn2DSymbol_var label = AddLabel();
    // Added to the label itself and not to the definition, to see that a replacement keeps what
    // the user put in.
    Library::AddText(Library::GetContent(label), {1, 1}, "Added");
    const KOVIAnnLabelInstance_var instance = GetInstance(label);
    const KOVIAnnLabelImport_var import = GetImport(label);
    EXPECT_EQ(instance->ReplaceLabel(label.GetObject()), E_FAIL) << "one of its own document";
    // Replacing a definition by itself succeeds and changes nothing, so the import stays the same
    // object.
    EXPECT_EQ(instance->ReplaceLabel(library_.definition_.GetObject()), S_OK);
    EXPECT_TRUE(GetImport(label) == import);
    EXPECT_EQ(instance->ReplaceLabel(other.definition_.GetObject()), S_OK);
    // "Added" belongs to the label and stays, and the text of the old definition gives way to that
    // of the new one, which now comes behind it in the list.
    EXPECT_EQ(GetTexts(label), "Added Other ");
    // No label shows the old definition any more, so its import is gone and the view again has
    // exactly one.
    EXPECT_TRUE(import.IsNull());
    EXPECT_EQ(ListImports(view_).Size(), 1);
}

TEST_F(Labels, HaveTheLookOfTheirDefinition)
{
    KOVIDrwLeader_var leader;
    const KOVIAnn2DSymbol_var& definition = library_.definition_;
    KOVIDrwEltWithLeader_var(definition)->AddLeader(0, {50, 60}, KOVSymbolFilledArrow, leader);
    definition->SetScale(3, 3);
    definition->SetOrientation(30);
    KOVIAnnLegendTableItem_var(definition)->SetDesignation("M6");
    KOVIAlias_var(definition)->SetAlias("Screw");
    const KOVIAnn2DSymbol_var label = AddLabel();
    // Puts both scales, the angle, the frame type, the designation and the alias into one string,
    // so a single comparison covers them and a failure shows which one differs.
    auto getLook = [](const KOVIAnn2DSymbol_var& symbol) {
        double horizontal = 0, vertical = 0;
        symbol->GetScale(horizontal, vertical);
        KOVDrwFrameType frame = KOVFrameNone;
        KOVIDrwTextProperties_var(symbol)->GetFrameType(frame);
        return std::to_string(horizontal) + ' ' + std::to_string(vertical) + ' ' +
               std::to_string(symbol->GetOrientation()) + ' ' + std::to_string(frame) + ' ' +
               (KOVIAnnLegendTableItem_var(symbol)->GetDesignation() + KOVIAlias_var(symbol)->GetAlias())
                   .ConvertToUTF8();
    };
    EXPECT_EQ(getLook(label), getLook(definition));
    EXPECT_EQ(KOVIDrwEltWithLeader_var(label)->GetNbLeader(), 1);

    // A scale below 1 after one above it, so following has to set the new value and can't merely
    // enlarge.
    definition->SetScale(0.1, 0.1);
    Follow();
    EXPECT_EQ(getLook(label), getLook(definition));
    const std::string before = getLook(label);
    // From here on the label is marked as having a look of its own: scale and angle no longer
    // follow, while the content still does.
    KOVIAnnLabelInstanceModel_var(GetInstance(label))->SetOverloaded(true);
    definition->SetScale(5, 5);
    library_.text_->SetString("New");
    Follow();
    EXPECT_EQ(getLook(label), before) << "it keeps its own look";
    EXPECT_EQ(GetTexts(label), "New ");
}

TEST_F(Labels, AreDrawnLikeTheirDefinition)
{
    const KOVIAnn2DSymbol_var& definition = library_.definition_;
    definition->SetScale(2, 2);
    definition->SetOrientation(30);
    // Texts may count their angle from the sheet or from the view. As the definition is turned by
    // 30, the label has to treat the two cases differently, just as its definition does.
    for (int reference : {DftOrientationSheet, DftOrientationView}) { // of the texts
        for (const KOVIDrwText_var text : ListTexts(definition)) text->SetOrientationReference(reference);
        library_.view_->Update();
        const KOVDrawingDocument_var document(new KOVDrawingDocument);
        const KOVISpecObject_var sheet = document->CreateSheet("", 100, 100),
                                 view = document->CreateView(sheet, "", 0, 0);
        AddLabel(view, {5, 6}, definition);
        // Whole pages are compared, so the label has to stand at the same place on a sheet of the
        // same size as its definition. The position {5, 6} and the 100 by 100 are therefore tied
        // to what Library sets up.
        EXPECT_EQ(PrintPage(sheet), PrintPage(KOVISpecObject_var(library_.view_)->GetFather()));
    }
}

TEST_F(Labels, AreDrawnLikeTheirDefinitionAfterEachChangeOfItsLook)
{
    const KOVIAnn2DSymbol_var& definition = library_.definition_;
    const KOVIDrwTextProperties_var look = definition;
    const KOVIDrwText_var text = library_.text_;
    KOVVisPropertiesValues green;
    green.SetColor(1, 200, 2);
    // The changes add up: nothing is undone between the cases, and each one starts from the page
    // that the case before it left. Inserting or moving a case changes what the later ones test.
    const struct {
        const char* what;
        std::function<void()> change;
    } cases[] = {
        {"as it was", [] {}},
        {"turned text", [&] { text->SetOrientation(20); }},
        {"turned", [&] { definition->SetOrientation(30); }},
        {"text turned along", [&] { text->SetOrientationReference(DftOrientationView); }},
        {"mirrored", [&] { look->SetMirroring(KOVMirroringBoth); }},
        {"coloured frame", [&] { look->SetFrameColor(250, 3, 7, 255); }},
        {"coloured line",
         [&] { KOVIVisProperties_var(library_.line_)->SetPropertiesAtt(green, KOVVPColor, KOVGeometryLine); }},
    };
    const KOVDrawingDocument_var document(new KOVDrawingDocument);
    const KOVISpecObject_var sheet = document->CreateSheet("", 100, 100), view = document->CreateView(sheet, "", 0, 0);
    AddLabel(view, {5, 6}, definition);
    // Empty at first, so that the case without a change passes the comparison with the page before
    // it.
    std::string before;
    for (const auto& each : cases) {
        each.change();
        // The library's own view is updated first, since its page is what the label is measured
        // by. Then the label's view is synchronised and updated.
        library_.view_->Update();
        EXPECT_EQ(Services::SynchronizeAllLabelsWithLink(view), S_OK);
        view->Update();
        const std::string page = PrintPage(sheet);
        // Comparing inside EXPECT_TRUE keeps two whole pages out of the failure message, which
        // gives the name of the case instead.
        EXPECT_TRUE(page == PrintPage(KOVISpecObject_var(library_.view_)->GetFather())) << each.what;
        // A change that leaves the page as it was would test nothing, so each case has to be
        // visible.
        EXPECT_FALSE(page == before) << each.what;
        before = page;
    }
}

/// Whatever changes in a definition, a label that follows looks like one that is made now. Its text was begun with one
/// of a label, which has notes.
TEST_F(Labels, MissNoChange)
{
    const KOVIAnn2DSymbol_var& definition = library_.definition_;
    KOVBaseUnknown_var begun;
    // The new text is made from a label's own text, which exists only as long as library_.text_
    // does. The old text may therefore be deleted only after this call.
    KOVAnnTemplateInstantiationServices::Instantiate(definition.GetObject(), {2, 12}, nullptr,
                                                     ListTexts(AddLabel())[1].GetObject(), begun);
    KOVAnnModelToolbox::DeleteSpec(library_.text_.GetObject());
    // library_.text_ has to be set to the new text, as the fixture and the changes below go on
    // using it.
    library_.text_ = begun;
    const KOVIDrwTextProperties_var look = definition, text = library_.text_;
    const KOVIDrwText_var letters = library_.text_;
    // Two rows with two cells each. The changes below address cells, rows and columns counting
    // from 1.
    const KOVIDrwTable_var table = library_.AddTable({"a1", "a2", "b1", "b2"}, 2);
    KOVBaseUnknown_var cell;
    table->GetCell(1, 1, cell);
    // Fills in both colour and width, but only the property named by type is applied, so the
    // coloured and the thick lines are two separate steps.
    auto setLines = [](const KOVBaseUnknown_var& object, KOVVisPropertyType type) {
        KOVVisPropertiesValues values;
        values.SetColor(1, 200, 2);
        values.SetWidth(5);
        KOVIVisProperties_var(object)->SetPropertiesAtt(values, type, KOVGeometryLine);
    };
    // A width of 0 makes no picture and passes null instead, which takes the content out of the
    // frame again.
    auto show = [this](const KOVIAnnFrameContentManager_var& object, int width) {
        KOVBaseUnknown_var picture;
        if (width)
            KOVAnnVectorImageStreamFactory(library_.document_->GetContainer())
                .CreateVectorImage(MakeVectorImage(width, 5), picture);
        EXPECT_EQ(object->SetFrameContent(picture, KOVFrameContentLinkInList), S_OK);
    };
    // These changes add up as well, and several need an earlier one: a second picture replaces the
    // first, cells are separated after they were merged, and what was switched off is switched on
    // again. New entries should leave the text and the cell usable for those behind them.
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"nothing", [] {}},
        {"mirrored", [&] { look->SetMirroring(KOVMirroringBoth); }},
        {"anchored", [&] { look->SetAnchorPoint(KOVDrwAnchorPoint(25)); }},
        {"blanking", [&] { look->SetBlankingMode(KOVBlankingOff); }},
        {"one word bold", [&] { letters->SetParameterOnSubString(PropertyBold, 1, 2, 1); }},
        {"framed text", [&] { text->SetFrameType(KOVFrameCircle); }},
        {"colour of the frame", [&] { text->SetFrameColor(250, 3, 7, 255); }},
        {"anchored text", [&] { text->SetAnchorPoint(KOVDrwAnchorPoint(5)); }},
        {"wrapped text", [&] { text->SetWrappingWidth(KOVWrapped, 4); }},
        {"a picture", [&] { show(library_.text_, 10); }},
        {"another picture", [&] { show(library_.text_, 20); }},
        {"a picture in a cell", [&] { show(cell, 10); }},
        {"another picture in a cell", [&] { show(cell, 20); }},
        {"no picture", [&] { show(library_.text_, 0), show(cell, 0); }},
        {"other text", [&] { library_.text_->SetString("Two words"); }},
        {"text to the back", [&] { KOVIAnnVisuPriority_var(text)->SetVisuPriority(3); }},
        {"text off", [&] { KOVIActivate_var(text)->Deactivate(); }},
        {"text on", [&] { KOVIActivate_var(text)->Activate(); }},
        {"wide column", [&] { table->SetColumnWidth(20, 1, 1); }},
        {"narrow column", [&] { table->SetColumnWidth(6, 2, 1); }},
        {"high row", [&] { table->SetRowHeight(15, 2, 1); }},
        {"merged cells", [&] { table->MergeCells(1, 1, 1, 2); }},
        {"separated cells", [&] { table->UnmergeCells(1, 1); }},
        {"borders", [&] { table->SetCellBorders(2, 2, 0); }},
        {"margins", [&] { table->SetMargins(3, 4); }},
        {"anchored table", [&] { table->SetAnchorPoint(5); }},
        {"anchored cell", [&] { table->SetCellTextAnchor(1, 1, 9); }},
        {"text of a cell", [&] { KOVIDftText_var(cell)->SetString("one two three"); }},
        {"letters of a cell", [&] { KOVIDrwTextProperties_var(cell)->SetFontSize(7); }},
        {"coloured lines", [&] { setLines(table, KOVVPColor); }},
        {"thick lines", [&] { setLines(table, KOVVPWidth); }},
        {"inverted", [&] { table->Invert(1); }},
        {"a row more",
         [&] {
             table->AddRow(1, {"c1", "c2"});
         }},
        {"moved rows", [&] { KOVIDrwTableModel_var(table)->MoveRow(1, 1, 3); }},
        {"table off", [&] { KOVIActivate_var(table)->Deactivate(); }},
        {"table on", [&] { KOVIActivate_var(table)->Activate(); }},
        {"text that all share", [&] { KOVIAnnPickableInSymbol_var(text)->SetPickableInSymbol(false); }},
        {"text of their own", [&] { KOVIAnnPickableInSymbol_var(text)->SetPickableInSymbol(true); }},
    };
    // Returns the document together with its sheet and view, so that the caller holds all three
    // for as long as it uses the page.
    auto addPage = [] {
        const KOVDrawingDocument_var document(new KOVDrawingDocument);
        const KOVISpecObject_var sheet = document->CreateSheet("", 100, 100);
        return std::tuple(document, sheet, document->CreateView(sheet, "", 0, 0));
    };
    const auto [document, sheet, view] = addPage();
    // This one label lives through all changes and is compared with a new label after each of
    // them.
    const KOVIAnn2DSymbol_var label = AddLabel(view, {5, 6}, definition);
    for (const auto& [name, change] : changes) {
        change();
        library_.view_->Update();
        EXPECT_EQ(Services::SynchronizeAllLabelsWithLink(view), S_OK);
        sheet->Update();
        // A new document for every change, so the label in it is made from the definition's
        // present state and has no past. It is the measure for the label that had to follow.
        const auto [newDocument, newSheet, newView] = addPage();
        AddLabel(newView, {5, 6}, definition);
        newSheet->Update();
        const std::string page = PrintPage(sheet);
        EXPECT_EQ(page, PrintPage(newSheet)) << name;
        // The picture for the screen is made in another way than the printed page, so both have to
        // agree on the same state.
        EXPECT_EQ(page, KOVMakeSVG({KOVI2DGeoVisu_var(sheet)->GiveRep(), 100, 100})) << name << ", on the screen";
        // Marking the instance as outdated makes the next update build the label once more. That
        // has to give the same page, or the label would change without any change of its
        // definition.
        KOVISpecObject_var(GetInstance(label))->SetUpToDate(false);
        sheet->Update();
        EXPECT_EQ(page, PrintPage(sheet)) << name << ", built again";
    }
}

/// Whatever is done to a label looks as it does with any symbol, for the texts that all labels share too.
TEST_F(Labels, ArePlacedAsOtherSymbols)
{
    const KOVIAnn2DSymbol_var& definition = library_.definition_;
    definition->SetOrientation(30);
    for (const KOVIDrwTextProperties_var text : ListTexts(definition)) {
        text->SetAutoFlip(true);
        text->SetBlankingMode(KOVBlankingOff); // the symbol does it
    }
    using Change = std::function<void(const KOVIAnn2DSymbol_var&)>;
    const auto blank = [](const KOVIAnn2DSymbol_var& symbol, KOVDrwBlankingMode mode) {
        KOVIDrwTextProperties_var(symbol)->SetBlankingMode(mode);
    };
    // Begins with the default blanking, so that both modes at the end of the list differ from what
    // was there before.
    blank(definition, KOVBlankingDefault);
    library_.view_->Update();
    const KOVDrawingDocument_var document(new KOVDrawingDocument);
    const KOVISpecObject_var sheet = document->CreateSheet("", 100, 100), view = document->CreateView(sheet, "", 0, 0);
    const KOVIAnn2DSymbol_var label = AddLabel(view, {5, 6}, definition);
    const std::pair<const char*, Change> changes[] = {
        {"turned", [](const KOVIAnn2DSymbol_var& symbol) { symbol->SetOrientation(200); }},
        {"scaled", [](const KOVIAnn2DSymbol_var& symbol) { symbol->SetScale(2, 2); }},
        {"mirrored",
         [](const KOVIAnn2DSymbol_var& symbol) {
             KOVIDrwTextProperties_var(symbol)->SetMirroring(KOVMirroringHorizontal);
         }},
        {"in front of all", [=](const KOVIAnn2DSymbol_var& symbol) { blank(symbol, KOVBlankingFull); }},
        {"hiding nothing", [=](const KOVIAnn2DSymbol_var& symbol) { blank(symbol, KOVBlankingOff); }},
    };
    for (const auto& [name, change] : changes) {
        // The same change is made to the label and to its definition, which is an ordinary symbol
        // and serves as the measure. Nothing is synchronised in this loop, as the label is placed
        // by the change itself.
        for (const KOVIAnn2DSymbol_var& symbol : {label, definition}) change(symbol);
        for (const KOVISpecObject_var& each : {view, library_.view_}) each->Update();
        // The picture for the screen is asked for before printing and once more afterwards, so
        // printing happens while such a picture exists and must not disturb it.
        KOVI2DGeoVisu_var(sheet)->GiveRep();
        const std::string page = PrintPage(sheet);
        EXPECT_EQ(page, PrintPage(KOVISpecObject_var(library_.view_)->GetFather())) << name;
        EXPECT_EQ(page, KOVMakeSVG({KOVI2DGeoVisu_var(sheet)->GiveRep(), 100, 100})) << name << ", on the screen";
    }
}

/// The text that gives the symbol its box, whether all labels share it or each has its own.
TEST_F(Labels, HaveTheBoxOfTheirDefinition)
{
    const KOVIAnn2DSymbol_var& definition = library_.definition_;
    definition->SetOrientation(0);
    auto getSize = [](const KOVIAnn2DSymbol_var& symbol) {
        KOVMathPoint2D corners[4];
        EXPECT_EQ(symbol->GetFrameBox(corners[0], corners[1], corners[2], corners[3]), S_OK);
        return corners[3] - corners[0];
    };
    const KOVListVal<KOVIDftText_var> texts = ListTexts(definition);
    // One text that all share and one that each label has for itself, so the loop below covers
    // both kinds of master.
    ASSERT_EQ(texts.Size(), 2);
    for (const KOVIDftText_var& master : texts) {
        ASSERT_EQ(definition->SetMaster(master.GetObject()), S_OK);
        library_.view_->Update();
        const KOVIAnn2DSymbol_var label = AddLabel(otherView_, {10, 20}, definition);
        // The master was changed after earlier labels had been made, so the drawing has to follow
        // before boxes are measured.
        Follow();
        const KOVMathVector2D expected = getSize(definition), size = getSize(label);
        EXPECT_NEAR(size.GetX(), expected.GetX(), 1e-4);
        EXPECT_NEAR(size.GetY(), expected.GetY(), 1e-4);
        // Guards against two empty boxes, which would be equal as well.
        EXPECT_GT(size.GetX(), 1);
    }
}

TEST_F(Labels, ShowTheColourThatTheyAreGiven)
{
    KOVIAnn2DSymbol_var around;
    KOVAnn2DSymbolFactory(view_.GetObject()).CreateSymbolFromReference(nullptr, {90, 20}, around);
    const KOVIAnn2DSymbol_var inSymbol = AddLabel(around->GetContent(), {1, 2}, library_.definition_);
    auto look = [this] { return KOVMakeSVG({KOVI2DGeoVisu_var(sheet_)->GiveRep(), 420, 297}); };
    KOVVisPropertiesValues red;
    red.SetColor(250, 3, 7);
    // With inheritance the colour is handed down to what the label contains, shared lines and
    // texts included.
    red.SetInheritance(1, KOVVPColor);
    int lines = 0;
    // Both labels exist before the first round, as the list is built first. The number of coloured
    // items can therefore only grow through the colour that each round sets.
    for (const KOVIAnn2DSymbol_var& label : {AddLabel(), inSymbol}) {
        sheet_->Update();
        // Has the picture drawn before the colour is set. The new colour must then show up in a
        // picture that already exists, without an update of the sheet in between.
        look();
        KOVIVisProperties_var(label)->SetPropertiesAtt(red, KOVVPColor, KOVGeometrySymbol);
        // 250, 3, 7 is fa, 03, 07 in hexadecimal. The exchange stores the new count in lines and
        // returns the old one, so each label has to add coloured items: the first is compared with
        // 0, the second with the count after the first.
        EXPECT_GT(Count(look(), "#fa0307"), std::exchange(lines, Count(look(), "#fa0307")));
        EXPECT_EQ(Count(Print(), "#fa0307"), lines);
    }
    library_.text_->SetString("New");
    Follow();
    EXPECT_EQ(Count(Print(), "#fa0307"), lines) << "it is their own look";
}

TEST_F(Labels, ShowWhatLiesOnShownLayers)
{
    constexpr unsigned Layer = 7;
    KOVVisPropertiesValues look;
    look.SetLayer(Layer);
    // This text stays shared, so it is the import and not the label that has to respect its layer.
    const KOVIDftText_var shared = Library::AddText(Library::GetContent(library_.definition_), {1, 1}, "Shared");
    KOVIVisProperties_var(shared)->SetPropertiesAtt(look, KOVVPLayer, KOVGeometryNone);
    AddLabel();
    sheet_->Update();
    // Shown, hidden and shown again: the text also has to come back, and the layer ends up shown.
    for (const bool isShown : {true, false, true}) {
        KOVVisManager::ShowLayer(Layer, isShown);
        const std::string screen = KOVMakeSVG({KOVI2DGeoVisu_var(sheet_)->GiveRep(), 420, 297});
        // The bool counts as 1 or 0, which is just how often the text may appear.
        EXPECT_EQ(Count(screen, "Shared"), isShown);
        EXPECT_EQ(screen, Print());
    }
}

TEST_F(Labels, LieOnTheCurrentLayer)
{
    constexpr unsigned Layer = 7, Other = 8;
    KOVLayer::SetCurrentLayer(Layer);
    const KOVIAnn2DSymbol_var label = AddLabel();
    // Unset at once, so that only the label is made on this layer and nothing that comes later in
    // the test.
    KOVLayer::UnsetCurrentLayer();
    KOVVisPropertiesValues values;
    unsigned layer = 0;
    KOVIVisProperties_var(label)->GetPropertiesAtt(values, KOVVPLayer, KOVGeometryNone);
    values.GetLayer(layer);
    EXPECT_EQ(layer, Layer);
    // Now the user moves the label to another layer. Unlike a look marked as overloaded, this must
    // not stop the angle from following the definition, nor may following move the label back.
    values.SetLayer(Other);
    KOVIVisProperties_var(label)->SetPropertiesAtt(values, KOVVPLayer, KOVGeometryNone);
    library_.definition_->SetOrientation(30);
    Follow();
    EXPECT_EQ(label->GetOrientation(), 30) << "which doesn't cut it off";
    KOVIVisProperties_var(label)->GetPropertiesAtt(values, KOVVPLayer, KOVGeometryNone);
    values.GetLayer(layer);
    EXPECT_EQ(layer, Other);
}

/// However the first of them is placed.
TEST_F(Labels, StandUprightInLegends)
{
    // Both settings make a text react to how its symbol is placed, which is where a picture for a
    // legend could differ from one label to the next.
    for (const KOVIDrwTextProperties_var text : ListTexts(library_.definition_)) {
        text->SetAutoFlip(true);
        text->SetScaleMode(KOVScaleNotApplied);
    }
    auto getPicture = [](const KOVIAnn2DSymbol_var& label) {
        return KOVMakeSVG({KOVIDibComponentLightVisu_var(label)->GiveRep(), 100, 100});
    };
    const KOVIAnn2DSymbol_var label = AddLabel(), turned = AddLabel();
    turned->SetOrientation(180);
    turned->SetScale(3, 3);
    KOVIDrwTextProperties_var(turned)->SetMirroring(KOVMirroringHorizontal);
    sheet_->Update();
    EXPECT_EQ(getPicture(turned), getPicture(label));
    // Two empty pictures would be equal too, so the text has to be there.
    EXPECT_EQ(Count(getPicture(label), "Fixed"), 1);
}

TEST_F(Labels, LookTheSameAsPlainSymbols)
{
    const KOVIAnn2DSymbol_var label = AddLabel();
    ListTexts(label)[1]->SetString("Typed");
    const KOVIDftText_var added = Library::AddText(Library::GetContent(label), {1, 1}, "Added");
    sheet_->Update();
    const std::string before = Print();
    // Turns the label into a plain symbol: what was shared is copied into it, and the link to the
    // definition ends.
    EXPECT_EQ(label->SynchronizeWithLabelImport(1), S_OK);
    sheet_->Update();
    // The shared text is now one of its own and is listed, in front of what the user typed and
    // added.
    EXPECT_EQ(GetTexts(label), "Fixed Typed Added ");
    EXPECT_EQ(Print(), before);
    EXPECT_TRUE(ListImports(view_).IsEmpty());
    library_.text_->SetString("New");
    Follow();
    // The definition has changed, but the symbol no longer belongs to it, so the page stays as it
    // was.
    EXPECT_EQ(Print(), before);
}

/// Whatever its definition has and its user changed.
TEST_F(Labels, LookTheSameAsPlainSymbolsThatTheyBecome)
{
    // The one number serves as the red part of the colour and as the width, and type decides which
    // of them counts: 250 with KOVVPColor gives the colour 250, 3, 7, and 5 with KOVVPWidth a
    // width of 5.
    auto handDown = [](const KOVBaseUnknown_var& symbol, KOVVisPropertyType type, unsigned value) {
        KOVVisPropertiesValues values;
        values.SetColor(value, 3, 7);
        values.SetWidth(value);
        values.SetInheritance(1, type);
        KOVIVisProperties_var(symbol)->SetPropertiesAtt(values, type, KOVGeometrySymbol, KOVPartFont);
    };
    auto addArrow = [](const KOVIAnn2DSymbol_var& definition, const KOVBaseUnknown_var& element) {
        KOVIDftArrow_var arrow;
        KOVIAnnBaseFactory_var(definition->GetContent())
            ->CreateDftArrow({1, 30}, {21, 30}, arrow, KOVSymbolFilledArrow, KOVSymbolNone, element.GetObject(),
                             nullptr);
        // Only because it can be picked does the label get its own copy of the arrow instead of
        // showing the shared one.
        KOVIAnnPickableInSymbol_var(arrow)->SetPickableInSymbol(true);
    };
    using Symbol = KOVIAnn2DSymbol_var;
    // Each change gets the definition first and the label second, so a case can set the same
    // property on both and show which one wins.
    const std::pair<const char*, std::function<void(const Symbol&, const Symbol&)>> changes[] = {
        {"nothing", [](auto...) {}},
        {"a red definition", [&](const Symbol& definition, auto) { handDown(definition, KOVVPColor, 250); }},
        {"a red label with thick lines by its definition",
         [&](const Symbol& definition, const Symbol& label) {
             handDown(label, KOVVPColor, 250);
             handDown(definition, KOVVPWidth, 5);
         }},
        {"a thin label of a thick definition",
         [&](const Symbol& definition, const Symbol& label) {
             handDown(label, KOVVPWidth, 2);
             handDown(definition, KOVVPWidth, 5);
         }},
        {"an arrow that can be picked", [&](const Symbol& definition, auto) { addArrow(definition, nullptr); }},
        {"an arrow tied to the label's own text",
         [&](const Symbol& definition, auto) { addArrow(definition, ListTexts(definition)[2]); }},
        {"a mirrored label of a text with a leader",
         [](const Symbol& definition, const Symbol& label) {
             KOVIDrwLeader_var leader;
             // [1] is the shared text, whose leader has to be mirrored together with the label.
             KOVIDrwEltWithLeader_var(ListTexts(definition)[1])->AddLeader(0, {20, 30}, KOVSymbolFilledArrow, leader);
             KOVIDrwTextProperties_var(label)->SetMirroring(KOVMirroringVertical);
         }},
    };
    for (const auto& [name, change] : changes) {
        // A new library for each case, so that unlike in the lists of changes above nothing adds
        // up here.
        const Library library;
        const KOVIAnn2DSymbol_var label = AddLabel(view_, {10, 20}, library.definition_);
        KOVIDrwLeader_var leader;
        // Every label has a leader of its own from the start, which becoming a plain symbol may
        // not lose or move.
        KOVIDrwEltWithLeader_var(label)->AddLeader(0, {80, 90}, KOVSymbolFilledArrow, leader);
        change(library.definition_, label);
        Follow();
        const std::string before = Print();
        EXPECT_EQ(label->SynchronizeWithLabelImport(1), S_OK);
        sheet_->Update();
        EXPECT_EQ(Print(), before) << name;
        EXPECT_EQ(KOVMakeSVG({KOVI2DGeoVisu_var(sheet_)->GiveRep(), 420, 297}), before) << name << ", on the screen";
        // Leaves the view empty for the next case, whose page would otherwise show this symbol as
        // well.
        KOVAnnModelToolbox::DeleteSpec(label.GetObject());
    }
}

/// Their own texts change with the next update.
TEST_F(Labels, AreSeenWholeBetweenSynchronisationAndUpdate)
{
    AddLabel();
    // The ditto shows view_ a second time on the same sheet, so one label is drawn twice.
    KOVDrawingDitto::Create(drawing_->CreateView(sheet_, "", 250, 50), view_, {});
    sheet_->Update();
    const auto printScreen = [this] { return KOVMakeSVG({KOVI2DGeoVisu_var(sheet_)->GiveRep(), 420, 297}); };
    // Without this first picture the next one would be built from nothing and couldn't be out of
    // date.
    printScreen();
    library_.text_->SetString("New");
    ListTexts(library_.definition_)[1]->SetString("Shared by all");
    for (const KOVISpecObject_var& view : {view_, otherView_}) Services::SynchronizeAllLabelsWithLink(view);
    // Taken after synchronising but before any update or printing, so nothing else can have
    // refreshed it. The shared text is new at once, also in the ditto.
    const std::string page = printScreen();
    EXPECT_EQ(page, Print());
    EXPECT_EQ(Count(page, ">Shared by all<"), 2);
}

/// Labels in it, those that it lies in, and labels of its labels show it too.
TEST_F(Labels, RefuseToBeDefinedByWhatShowsThem)
{
    const KOVIAnn2DSymbol_var label = AddLabel();
    KOVIAnn2DSymbol_var symbol;
    KOVAnn2DSymbolFactory(view_.GetObject()).CreateSymbolFromReference(nullptr, {90, 20}, symbol);
    const Library outer;
    AddLabel(Library::GetContent(outer.definition_), {40, 30}, library_.definition_);
    const KOVIAnn2DSymbol_var around = AddLabel(view_, {10, 20}, outer.definition_);
    AddLabel(symbol->GetContent(), {1, 2}, outer.definition_);
    const KOVIAnnLabelImport_var import = GetImport(label);
    const std::string before = Print();
    // The import would come to show itself in each case: through its own label, through a label
    // whose definition contains the library's, through a symbol with such a label, and directly.
    for (const KOVBaseUnknown_var& each : {KOVBaseUnknown_var(label), KOVBaseUnknown_var(around),
                                           KOVBaseUnknown_var(symbol), KOVBaseUnknown_var(import)}) {
        EXPECT_EQ(import->SetLabelRef(*each), E_FAIL);
        KOVBaseUnknown_var definition;
        import->GetLabelRef(definition);
        // A refusal must leave the old definition in place and not an import without one.
        EXPECT_TRUE(definition == library_.definition_);
    }
    // This circle runs through another document: the new label shows the first one, which in turn
    // is shown by the import.
    const KOVIAnn2DSymbol_var ofLabel = AddLabel(outer.view_, {60, 20}, label);
    EXPECT_EQ(import->SetLabelRef(*ofLabel), E_FAIL);
    EXPECT_EQ(GetInstance(label)->ReplaceLabel(ofLabel.GetObject()), E_FAIL);
    sheet_->Update();
    EXPECT_EQ(Print(), before);
    // A second label may take it, as it isn't the label that ofLabel shows, and gets another
    // import for it.
    EXPECT_EQ(GetInstance(AddLabel())->ReplaceLabel(ofLabel.GetObject()), S_OK) << "which shows another one";
    // The outer definition shows the library's definition but neither this import nor its label,
    // so there is no circle.
    EXPECT_EQ(import->SetLabelRef(*outer.definition_), S_OK);
}

/// As a plain symbol with the same content has.
TEST_F(Labels, HaveRoomInTheFrameThatTheirUserGivesThem)
{
    const KOVIDrwTextProperties_var look = library_.definition_;
    look->SetFrameType(KOVFrameNone);
    const KOVIAnn2DSymbol_var label = AddLabel();
    // A plain symbol made from the same definition is the measure. As it doesn't follow, the test
    // has to give it by hand what the label gets from its definition.
    KOVIAnn2DSymbol_var plain;
    EXPECT_EQ(KOVAnn2DSymbolFactory(view_.GetObject())
                  .CreateSymbolFromReference(library_.definition_.GetObject(), {10, 20}, plain),
              S_OK);
    const auto expectSameFrames = [&](const char* when) {
        KOVMathPoint2D corners[2][4];
        // Row 0 takes the corners of the label and row 1 those of the plain symbol, which are then
        // compared one by one.
        for (const int i : {0, 1}) {
            KOVMathPoint2D* const each = corners[i];
            (i ? plain : label)->GetFrameBox(each[0], each[1], each[2], each[3]);
        }
        for (const int i : {0, 1, 2, 3}) EXPECT_EQ(corners[0][i], corners[1][i]) << when;
    };
    for (const KOVIDrwTextProperties_var symbol : {label, plain}) symbol->SetFrameType(KOVFrameRectangle);
    sheet_->Update();
    expectSameFrames("usual margins");
    // The label isn't touched here and gets these margins by following, although its user has
    // already chosen the frame type.
    for (const KOVIAnn2DSymbol_var& symbol : {library_.definition_, plain}) symbol->GetGlobalFrame()->SetMargins(5, 9);
    Follow();
    expectSameFrames("margins of the definition");
    // Now the user sets margins on the label. The next line changes those of the definition, which
    // must no longer reach it, so both symbols stay at 1 and 2.
    for (const KOVIAnn2DSymbol_var& symbol : {label, plain}) symbol->GetGlobalFrame()->SetMargins(1, 2);
    library_.definition_->GetGlobalFrame()->SetMargins(3, 4);
    Follow();
    expectSameFrames("margins of the label");
}

/// In a symbol nothing shows what the angle of a label counts from, but its copies may lie elsewhere.
TEST_F(Labels, KeepWhatTheirAngleCountsFromInSymbols)
{
    for (const int given : {DftOrientationSheet, DftOrientationView}) {
        library_.definition_->SetOrientationReference(given);
        Follow();
        // Gives the other one of the two references, which works only as long as their values are
        // 0 and 1.
        const int changed = 1 - given;
        KOVIAnn2DSymbol_var symbol;
        KOVAnn2DSymbolFactory(view_.GetObject()).CreateSymbolFromReference(nullptr, {90, 20}, symbol);
        const KOVIAnn2DSymbol_var label = AddLabel(symbol->GetContent(), {1, 2}, library_.definition_);
        label->SetOrientationReference(changed);
        // A different string in each round, so that Follow really has something to bring over and
        // could overwrite the user's choice.
        library_.text_->SetString(std::to_string(given).c_str());
        Follow();
        KOVBaseUnknown_var copy;
        KOVAnnTemplateInstantiationServices::Instantiate(otherView_.GetObject(), {5, 6}, nullptr, label.GetObject(),
                                                         copy);
        Follow();
        // A value that neither reference has, so a call that sets nothing is noticed.
        int reference = -1;
        KOVIAnn2DSymbol_var(copy)->GetOrientationReference(reference);
        EXPECT_EQ(reference, changed);
    }
    // A definition that lies in a symbol turns with it, and so its labels turn with their view.
    KOVIAnn2DSymbol_var inside;
    KOVAnn2DSymbolFactory(Library::GetContent(library_.definition_).GetObject())
        .CreateSymbolFromReference(nullptr, {3, 4}, inside);
    inside->SetOrientationReference(DftOrientationSheet);
    int reference = -1;
    AddLabel(view_, {10, 20}, inside)->GetOrientationReference(reference);
    EXPECT_EQ(reference, DftOrientationView);
}

/// That shows them without what their user made of their place.
TEST_F(Labels, ShowTheirContentInDittos)
{
    const KOVIAnn2DSymbol_var label = AddLabel();
    // Texts that don't take part in the scale have to be laid out anew when it changes, so their
    // picture depends on the scale that is in force.
    for (const KOVIDrwTextProperties_var text : ListTexts(library_.definition_)) text->SetScaleMode(KOVScaleNotApplied);
    Follow();
    // The ditto shows the content of the label and not the label, so the scale, mirroring and
    // angle given to the label don't belong in it.
    KOVDrawingDitto::Create(drawing_->CreateView(sheet_, "", 250, 50), KOVISpecObject_var(label->GetContent()), {});
    const auto printScreen = [this] { return KOVMakeSVG({KOVI2DGeoVisu_var(sheet_)->GiveRep(), 420, 297}); };
    printScreen();
    const std::function<void()> changes[] = {
        [&] { label->SetScale(3, 3); },
        [&] { KOVIDrwTextProperties_var(label)->SetMirroring(KOVMirroringHorizontal); },
        [&] { label->SetOrientation(30); },
    };
    for (const auto& change : changes) {
        change();
        sheet_->Update();
        const std::string page = printScreen();
        // Throws away what was kept of the picture. Drawn from nothing it has to equal the one
        // that was only adapted to the change.
        KOVVisManager::MarkOutdated(sheet_);
        EXPECT_EQ(page, printScreen());
        EXPECT_EQ(page, Print());
    }
}

/// A ditto takes a copy of the content alone to another document.
TEST_F(Labels, StayInDittosThatAreCarriedToOtherDocuments)
{
    const KOVDrawingDocument_var document(new KOVDrawingDocument);
    const KOVISpecObject_var far = document->CreateView(document->CreateSheet("", 100, 100), "", 0, 0);
    const KOVIAnn2DSymbol_var label = AddLabel();
    KOVIAnn2DSymbol_var around;
    KOVAnn2DSymbolFactory(view_.GetObject()).CreateSymbolFromReference(nullptr, {90, 20}, around);
    AddLabel(around->GetContent(), {1, 2}, library_.definition_);
    for (const KOVIAnn2DSymbol_var& symbol : {label, around}) {
        const KOVISpecObject_var ditto = KOVDrawingDitto::Create(otherView_, symbol->GetContent(), {});
        // Draws the ditto alone and not its sheet, so the picture can be compared before and after
        // the ditto has moved to another document.
        const auto draw = [&] { return KOVMakeSVG({KOVI2DGeoVisu_var(ditto)->GiveRep(), 420, 297}); };
        sheet_->Update();
        const std::string before = draw();
        EXPECT_EQ(Count(before, ">Fixed<"), 1);
        EXPECT_EQ(KOVIAnnSet_var(far)->AddAnnotation(ditto.GetObject()), S_OK);
        far->Update();
        // One update has to be enough, with nothing left to do for the labels that came along.
        EXPECT_TRUE(far->IsUpToDate());
        EXPECT_EQ(draw(), before);
    }
}

TEST_F(Labels, ShareAnImportWhileTheirDefinitionIsOutOfReach)
{
    const KOVIAnn2DSymbol_var label = AddLabel(), other = AddLabel(otherView_, {10, 20}, library_.definition_);
    // From here on the definition can't be loaded. That the arriving label shows the same one as
    // other has to be found out without it, or the view would get a second import.
    library_.document_->SetLoaded(false);
    EXPECT_EQ(KOVIAnnSet_var(otherView_)->AddAnnotation(label.GetObject()), S_OK);
    EXPECT_EQ(ListImports(otherView_).Size(), 1);
    EXPECT_TRUE(GetImport(label) == GetImport(other));
}

TEST_F(Labels, RefuseWhatIsNoDefinition)
{
    const KOVIAnn2DSymbol_var label = AddLabel();
    {
        const KOVCheckLog log;
        // A line can't be a definition. The import keeps the one that it has, as the last lines
        // show by following it.
        EXPECT_EQ(GetImport(label)->SetLabelRef(*library_.line_), E_UNEXPECTED);
        KOVBaseUnknown_var made;
        EXPECT_EQ(KOVIAnnLabelInstanceFactory_var(otherView_)
                      ->CreateLabelInstance(nullptr, nullptr, library_.line_.GetObject(), made),
                  E_UNEXPECTED);
    }
    KOVIAnnLabelImportSet_var set;
    // The attempt in otherView_ failed, so it must not leave even an empty set of imports there.
    KOVIAnnLabelImportSetManager_var(otherView_)->GetImportSet(set);
    EXPECT_FALSE(set);
    library_.text_->SetString("New");
    EXPECT_EQ(Follow(), S_OK);
    EXPECT_EQ(GetTexts(label), "New ");
}

/// With texts there is one scale.
TEST_F(Labels, GetTextsAlsoWhenTheyWereStretched)
{
    const KOVISpecObject_var holder = library_.document_->GetContainer()->CreateFeature("DIFLabelTemplate");
    KOVIAnn2DSymbol_var definition;
    KOVAnn2DSymbolFactory(holder.GetObject()).CreateSymbolFromReference(nullptr, {5, 6}, definition);
    const KOVISpecObject_var content = Library::GetContent(definition);
    // Only a line at first: the definition has no text yet and may therefore be stretched, here by
    // 2 and 4.
    KOVDrawingGeometry(content).AddLine({1, 2}, {31, 2});
    ASSERT_EQ(definition->SetNonUniformScale(true), S_OK);
    definition->SetLockRatio(false);
    ASSERT_EQ(definition->SetScale(2, 4), S_OK);
    const KOVIAnn2DSymbol_var plain = AddLabel(view_, {10, 20}, definition),
                              green = AddLabel(view_, {60, 20}, definition);
    KOVVisPropertiesValues values;
    values.SetColor(1, 200, 2);
    // A label with a colour of its own has to take the new scale and the text just like the plain
    // one.
    KOVIVisProperties_var(green)->SetPropertiesAtt(values, KOVVPColor, KOVGeometrySymbol);
    definition->SetScale(3, 3);
    // The definition returns to a single scale before it gets a text. The labels see both changes
    // at once and have to take them in an order that works, though they are still stretched.
    definition->SetNonUniformScale(false);
    KOVIAnnPickableInSymbol_var(Library::AddText(content, {2, 4}, "Own"))->SetPickableInSymbol(true);
    Follow();
    for (const KOVIAnn2DSymbol_var& label : {plain, green}) {
        double horizontal = 0, vertical = 0;
        label->GetScale(horizontal, vertical);
        EXPECT_EQ(GetTexts(label), "Own ");
        EXPECT_EQ(horizontal, 3);
        EXPECT_EQ(vertical, 3);
    }
}

TEST_F(Labels, ShowTheirAttributesToVisitors)
{
    class Visitor : public KOVIVisitor {
    public:
        // The comma notes the name first and then returns S_OK for every child.
        HRESULT Visit(const KOVBaseUnknown_var& child) override { return Note(KOVIYubParm_var(child)->Name()), S_OK; }
    } visitor;
    const KOVIAnn2DSymbol_var label = AddLabel();
    // Empties the log, so that only what the visit notes is compared.
    TakeLog();
    KOVIParmPublisher_var(label)->VisitChildren(&visitor, 1);
    EXPECT_EQ(TakeLog(), "designation Activity Activity ") << "of the label and of its text";
}

TEST_F(Labels, LieInTemplatesAndOnRoutes)
{
    const KOVISpecObject_var manager = Make("DifSymbolRefManager"),
                             reference = AddTo(manager, "References", "DifSymbolReference"),
                             holder = Make("DIFLabelTemplate");
    EXPECT_EQ(GetTexts(AddLabel(reference, {1, 2}, library_.definition_)), "Own ");
    // The label lies in the reference, but its import is kept one level up, at the manager.
    EXPECT_EQ(ListImports(manager).Size(), 1) << "references share the imports of their manager";
    const KOVIAnn2DSymbol_var label = AddLabel(holder, {1, 2}, library_.definition_);
    EXPECT_EQ(ListImports(holder).Size(), 1);

    KOVBaseUnknown_var made;
    const KOVMathPoint2D position(3, 4);
    using Templates = KOVAnnTemplateInstantiationServices;
    // A third way to make a label: instantiating with a link gives one with an import, where plain
    // instantiating would only follow if its source did.
    EXPECT_EQ(
        Templates::InstantiateWithLink(view_.GetObject(), &position, nullptr, library_.definition_.GetObject(), made),
        S_OK);
    EXPECT_TRUE(GetImport(made));
}

/// Copies follow the definition too, with an import of the place where they lie.
TEST_F(Labels, AreCopied)
{
    const KOVIAnn2DSymbol_var label = AddLabel();
    const KOVDrawingDocument_var document(new KOVDrawingDocument);
    const KOVISpecObject_var sheet = document->CreateSheet("", 100, 100), far = document->CreateView(sheet, "", 0, 0);
    KOVIAnn2DSymbol_var copies[2];
    // Copies are made while the definition is out of reach, so they can rely only on what the
    // import of the label holds.
    library_.document_->SetLoaded(false);
    for (int i : {0, 1}) {
        KOVBaseUnknown_var copy;
        const KOVISpecObject_var& view = i ? far : otherView_;
        EXPECT_EQ(KOVAnnTemplateInstantiationServices::Instantiate(view.GetObject(), {50, 60}, nullptr,
                                                                   label.GetObject(), copy),
                  S_OK);
        copies[i] = copy;
        view->Update();
        // The list has exactly the import that the copy uses, so each view gets its own and no
        // spare one.
        EXPECT_EQ(ListImports(view), KOVListValKOVBaseUnknown_var({GetImport(copies[i])}));
        EXPECT_EQ(GetTexts(copies[i]), "Own ");
    }
    // With the original gone, its import goes too. The copies have to go on following without it.
    KOVAnnModelToolbox::DeleteSpec(label.GetObject());
    library_.document_->SetLoaded(true);
    library_.text_->SetString("New");
    EXPECT_EQ(Follow(), S_OK);
    // Follow serves the fixture's drawing. The copy in the other document needs its own
    // synchronisation and update.
    EXPECT_EQ(Services::SynchronizeAllLabelsWithLink(far), S_OK);
    far->Update();
    for (const KOVIAnn2DSymbol_var& copy : copies) EXPECT_EQ(GetTexts(copy), "New ");
}

/// Also one that keeps its own look, on the screen as on paper.
TEST_F(Labels, AreSeenWhereTheyAreCopiedTo)
{
    const KOVIAnn2DSymbol_var label = AddLabel();
    KOVVisPropertiesValues red;
    red.SetColor(250, 3, 7);
    red.SetInheritance(1, KOVVPColor);
    KOVIVisProperties_var(label)->SetPropertiesAtt(red, KOVVPColor, KOVGeometrySymbol);
    const KOVDrawingDocument_var document(new KOVDrawingDocument);
    const KOVISpecObject_var sheet = document->CreateSheet("", 100, 100), far = document->CreateView(sheet, "", 0, 0);
    for (const auto& [view, page] : {std::pair(otherView_, sheet_), std::pair(far, sheet)}) {
        // The page has a picture before the copy is made, so the copy has to find its way into it
        // even without an update.
        KOVI2DGeoVisu_var(page)->GiveRep();
        KOVBaseUnknown_var copy;
        KOVAnnTemplateInstantiationServices::Instantiate(view.GetObject(), {50, 60}, nullptr, label.GetObject(), copy);
        for (const bool isUpdated : {false, true}) {
            if (isUpdated) page->Update();
            const std::string screen = KOVMakeSVG({KOVI2DGeoVisu_var(page)->GiveRep(), 100, 100});
            // The far sheet has only the copy, while sheet_ also shows the original label, which
            // makes two.
            EXPECT_EQ(Count(screen, ">Fixed<"), page == sheet ? 1 : 2) << isUpdated;
            EXPECT_EQ(screen, PrintPage(page)) << isUpdated;
        }
    }
}

TEST_F(Labels, MayBeGivenTheContentOfTheirImport)
{
    const KOVIAnn2DSymbol_var label = AddLabel();
    // Taking the content of its own import makes the label a plain symbol: "Fixed" becomes one of
    // its texts, and the import, which nobody uses now, goes away.
    EXPECT_EQ(label->SetContentFromReference(GetImport(label).GetObject()), S_OK);
    EXPECT_EQ(GetTexts(label), "Fixed Own ");
    EXPECT_TRUE(ListImports(view_).IsEmpty());
    const KOVIAnn2DSymbol_var other = AddLabel();
    // With itself as the source it has to stay a label, so the change below still reaches it.
    EXPECT_EQ(other->SetContentFromReference(other.GetObject()), S_OK);
    library_.text_->SetString("New");
    Follow();
    EXPECT_EQ(GetTexts(other), "New ");
}

TEST_F(Labels, AreTiedThemselvesNotTheirImport)
{
    const KOVISpecObject_var line = geometry_.AddLine({0, 0}, {10, 50});
    const KOVIAnn2DSymbol_var label = AddLabel();
    EXPECT_EQ(label->SetAssociativeOrientation(line.GetObject(), {}), S_OK);
    // The import can be asked for the same interface as a symbol but declines the tie, so that it
    // is always the label in the view that turns with the line.
    EXPECT_EQ(KOVIAnn2DSymbol_var(GetImport(label))->SetAssociativeOrientation(line.GetObject(), {}), S_FALSE);
}

TEST_F(Labels, FollowDetails)
{
    const KOVISpecObject_var detail =
        library_.document_->CreateView(KOVISpecObject_var(library_.view_)->GetFather(), "Detail", 0, 0, 1, "DrwDetail");
    Library::AddText(detail, {1, 2}, "Detail");
    AddLabel(view_, {10, 20}, detail);
    EXPECT_EQ(Count(Print(), ">Detail<"), 1);
    // Added after the label was made, so a detail has to be followed like a symbol and not only
    // copied once.
    Library::AddText(detail, {1, 9}, "More");
    EXPECT_EQ(Follow(), S_OK);
    EXPECT_EQ(Count(Print(), ">More<"), 1);
}

/// As their imports have neither frame nor look.
TEST_F(Labels, TakeDetailsAlongWithoutTheirLibrary)
{
    const KOVISpecObject_var detail =
        library_.document_->CreateView(KOVISpecObject_var(library_.view_)->GetFather(), "Detail", 0, 0, 1, "DrwDetail");
    Library::AddText(detail, {1, 2}, "Detail");
    // The library with the nested definition is a temporary and is gone at the end of this line.
    // The detail has to get by with what its import holds.
    AddLabel(detail, {1, 9}, Library().definition_);
    const KOVIAnn2DSymbol_var label = AddLabel(view_, {10, 20}, detail);
    const KOVDrawingDocument_var document(new KOVDrawingDocument);
    const KOVISpecObject_var sheet = document->CreateSheet("", 100, 100), far = document->CreateView(sheet, "", 0, 0);
    // The document of the detail is out of reach too before the label is copied and carried, so
    // everything that is drawn must come from the imports.
    library_.document_->SetLoaded(false);
    KOVBaseUnknown_var copy;
    KOVAnnTemplateInstantiationServices::Instantiate(far.GetObject(), {5, 6}, nullptr, label.GetObject(), copy);
    EXPECT_EQ(KOVIAnnSet_var(otherView_)->AddAnnotation(label.GetObject()), S_OK);
    // Deletes the view where the label was made. The copy and the carried label may not depend on
    // anything in it.
    KOVAnnModelToolbox::DeleteSpec(view_.GetObject());
    for (const KOVISpecObject_var& page : {sheet_, sheet}) {
        page->Update();
        // "Fixed" and "Own" come from the definition nested in the detail, which shows that inner
        // imports were taken along as well.
        for (const char* text : {">Detail<", ">Fixed<", ">Own<"}) EXPECT_EQ(Count(PrintPage(page), text), 1) << text;
    }
    library_.document_->SetLoaded(true);
    Library::AddText(detail, {1, 20}, "More");
    EXPECT_EQ(Services::SynchronizeAllLabelsWithLink(far), S_OK);
    sheet->Update();
    EXPECT_EQ(Count(PrintPage(sheet), ">More<"), 1);
}

TEST_F(Labels, ShowTheDittosOfTheirDefinition)
{
    const KOVISpecObject_var detail =
        library_.document_->CreateView(KOVISpecObject_var(library_.view_)->GetFather(), "Detail", 0, 0, 1, "DrwDetail");
    const KOVIDftText_var text = Library::AddText(detail, {1, 2}, "Detail");
    KOVDrawingDitto::Create(Library::GetContent(library_.definition_), detail, KOVMathTransformation2D());
    AddLabel();
    sheet_->Update();
    EXPECT_EQ(Count(Print(), ">Detail<"), 1);
    // Counted when the ditto has already been taken over once. Following it again has to reuse or
    // replace what is there, and two rounds show that nothing piles up.
    const int features = container_->GetNumberOfFeatures();
    for (const char* string : {"New", "Newer"}) {
        text->SetString(string);
        Follow();
        EXPECT_EQ(Count(Print(), std::string(">") + string + "<"), 1);
        EXPECT_EQ(container_->GetNumberOfFeatures(), features);
    }
}

TEST_F(Labels, AreNotFollowedByWhatTheyShow)
{
    KOVIAnn2DSymbol_var definition;
    KOVAnn2DSymbolFactory(otherView_.GetObject()).CreateSymbolFromReference(nullptr, {5, 6}, definition);
    const KOVIDftAnnotation_var text = Library::AddText(view_, {1, 2}, "Text");
    const KOVBaseUnknown_var label = AddLabel(otherView_, {10, 20}, definition);
    // As long as the definition shows nothing of view_, the text may be tied to the label. This
    // shows that the refusal at the end is due to the circle alone.
    EXPECT_EQ(text->SetAssociativePosition(label.GetObject(), 0, false, {}, {}), S_OK);
    EXPECT_EQ(text->RemoveAssociativePosition(), S_OK);
    // Now the definition shows view_ and with it the text. Tied to the label, the text would
    // depend on something that shows the text itself.
    KOVDrawingDitto::Create(Library::GetContent(definition), view_, {});
    Follow();
    EXPECT_EQ(text->SetAssociativePosition(label.GetObject(), 0, false, {}, {}), S_FALSE);
}

TEST_F(Labels, LeaveNothingWhenAListenerInterruptsThem)
{
    view_->Update();
    const int features = container_->GetNumberOfFeatures();
    int heard = 0, last = 0;
    KOVIModelEvents_var(view_)->GetDispatcher()->AddCallback(
        view_, KOVModelConnexion, [&](const char*, KOVBaseUnknown*, const KOVNotification*, int) {
            // Fails at the event with the number last, so each try interrupts the making of the
            // label one step later than the one before.
            if (++heard == last) throw std::runtime_error("a listener failed");
        });
    do {
        // The tries go on until a label is made without reaching the event that would fail. If
        // making one raised five events, tries 1 to 5 would be interrupted, and the sixth would
        // end with heard at 5 and last at 6, which ends the loop.
        heard = 0;
        ++last;
        try {
            AddLabel();
        } catch (const std::runtime_error&) {
            EXPECT_TRUE(ListImports(view_).IsEmpty()) << last;
            // Label and import have to be gone after every interruption, wherever it happened. At
            // most the set of imports remains beyond the number counted at the start.
            EXPECT_LE(container_->GetNumberOfFeatures(), features + 1) << last << ": the set of imports may stay";
        }
    } while (heard >= last);
    // Had the listener never been called, the first try would have succeeded and nothing would
    // have been tested.
    EXPECT_GT(last, 1);
    EXPECT_EQ(ListImports(view_).Size(), 1);
}

TEST_F(Labels, LeaveNothingWhenTheyCantBeMade)
{
    const KOVCheckLog log;
    KOVIAnnLabelImportSet_var set;
    // The set is made first and counted along, so afterwards not a single feature more is allowed.
    KOVIAnnLabelImportSetManager_var(view_)->GetOrCreateImportSet(set);
    const int features = container_->GetNumberOfFeatures();
    KOVBaseUnknown_var label;
    // No definition at all, a line, and a text that does lie in a definition but isn't one itself.
    for (const KOVISpecObject_var& wrong : {KOVISpecObject_var(), library_.line_, KOVISpecObject_var(library_.text_)})
        EXPECT_EQ(
            KOVIAnnLabelInstanceFactory_var(view_)->CreateLabelInstance(nullptr, nullptr, wrong.GetObject(), label),
            E_UNEXPECTED);
    EXPECT_FALSE(label);
    EXPECT_EQ(container_->GetNumberOfFeatures(), features);
    // The list for the result has to be empty. One that already holds something is refused instead
    // of being added to or cleared.
    KOVListValKOVBaseUnknown_var filled{view_};
    EXPECT_EQ(set->GetImports(filled), E_INVALIDARG);
}

} // namespace
