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
#include "KOVIAnnIsolate.h"
#include "KOVIAnnLabelImportObservable.h"
#include "KOVIAnnLabelInstanceModel.h"
#include "KOVIAnnLegendTableItem.h"
#include "KOVIAnnVisuPriority.h"
#include "KOVIDftArrow.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDftLeader.h"
#include "KOVIDftTextRange.h"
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
#include "KOVISpecAttrAccess.h"
#include "KOVIVisitor.h"
#include "KOVIVisProperties.h"
#include "KOVIYubParmFactory.h"
#include "KOVKeysDrwAnnSymbol.h"
#include "KOVLayer.h"
#include "KOVNotification.h"
#include "KOVSymbolType.h"
#include "KOVVisManager.h"
#include "Labels.h"
#include "LifeCycleObject.h"
#include "MakeVectorImage.h"
#include <functional>
#include <map>
#include <sstream>
#include <stdexcept>

namespace {

using Services = KOVAnnLabelServices;

/// What a label or an element of its own notes of its definition, as it is stored: hash keys by settings.
using Notes = std::map<std::string, unsigned>;

Notes ReadNotes(const KOVISpecAttrAccess_var& keeper)
{
    std::istringstream stored(keeper->GetString(keeper->GetAttrKey("NotesOfDefinition")).ConvertToUTF8());
    Notes notes;
    for (std::string setting; stored >> setting;) stored >> notes[setting];
    return notes;
}

void WriteNotes(const KOVISpecAttrAccess_var& keeper, const Notes& notes)
{
    std::string stored;
    for (const auto& [setting, value] : notes) stored += setting + ' ' + std::to_string(value) + ' ';
    EXPECT_EQ(keeper->SetString(keeper->GetAttrKey("NotesOfDefinition"), stored), S_OK);
}

TEST_F(Labels, FollowTheirDefinitionInTwoViews)
{
    const KOVIAnn2DSymbol_var labels[] = {AddLabel(), AddLabel({60, 20}),
                                          AddLabel(otherView_, {10, 20}, library_.definition_)};
    EXPECT_EQ(ListImports(view_).Size(), 1);
    EXPECT_EQ(ListImports(otherView_).Size(), 1);
    std::string page = Print();
    EXPECT_EQ(Count(page, ">Fixed<"), 3);
    EXPECT_EQ(Count(page, ">Own<"), 3) << "the import doesn't draw what each label has of its own";

    ListTexts(labels[1])[1]->SetString("Mine");
    const KOVISpecObject_var content = Library::GetContent(library_.definition_);
    for (const char* string : {"First", "Second", "Third"}) {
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
        EXPECT_EQ(position, KOVMathPoint2D(3, 14));
        page = Print();
        EXPECT_EQ(Count(page, '>' + std::string(string) + '<'), 2);
        EXPECT_EQ(Count(page, ">New" + std::string(string) + '<'), 3);
        EXPECT_EQ(Count(page, ">Own<"), 0);
    }
}

TEST_F(Labels, ShowValuesOfTheirDefinitionsDocument)
{
    const KOVIYubParm_var width = KOVIYubParmFactory_var(library_.document_->GetContainer())->CreateReal("Width", 42);
    for (const KOVIDrwText_var text : ListTexts(library_.definition_))
        EXPECT_EQ(text->InsertParameterLink(0, width.GetObject(), ""), S_OK);
    AddLabel();
    for (const char* value : {"42", "43", "44"}) {
        width->Valuate(std::stod(value));
        EXPECT_EQ(Follow(), S_OK);
        const std::string page = Print();
        for (const std::string text : {"Fixed", "Own"}) EXPECT_EQ(Count(page, '>' + text + value + '<'), 1) << text;
    }
}

/// The update command asks for values of other documents where they aren't followed by themselves.
TEST_F(Labels, ShowValuesOfThirdDocuments)
{
    const KOVDrawingDocument_var third(new KOVDrawingDocument);
    const KOVIYubParm_var width = KOVIYubParmFactory_var(third->GetContainer())->CreateReal("Width", 42);
    for (const KOVISpecObject_var& view : {library_.view_, view_})
        KOVDibSettingsToolbox::GetDibSettingsProvider(view.GetObject())->SetExternalLinkSetting(0);
    for (const KOVIDrwText_var text : ListTexts(library_.definition_))
        EXPECT_EQ(text->InsertParameterLink(0, width.GetObject(), ""), S_OK);
    const KOVIDrwAnnotationUpdate_var label = AddLabel();
    sheet_->Update();
    EXPECT_EQ(Count(Print(), "42<"), 2);
    int status = 0;
    EXPECT_EQ(label->IsAnnotationUpToDate(status), S_OK);
    EXPECT_EQ(status, KOVAnnUpToDate);
    width->Valuate(43.);
    EXPECT_EQ(label->IsAnnotationUpToDate(status), S_OK);
    EXPECT_EQ(status, KOVAnnOutOfDate);
    EXPECT_EQ(label->AnnotationUpdate(), S_OK);
    sheet_->Update();
    EXPECT_EQ(Count(Print(), "43<"), 2);
    EXPECT_EQ(label->IsAnnotationUpToDate(status), S_OK);
    EXPECT_EQ(status, KOVAnnUpToDate);
}

TEST_F(Labels, KeepTextsThatWereChangedInThem)
{
    const KOVIYubParm_var width = KOVIYubParmFactory_var(container_)->CreateReal("Width", 42);
    const struct {
        std::function<void(const KOVIDftText_var&)> edit;
        const char* text;
    } cases[] = {
        {[](const KOVIDftText_var& text) { text->SetString("Mine"); }, "Mine "},
        {[](const KOVIDftText_var& text) {
             KOVIDftTextRange_var range;
             text->GetTextRange(range, 0, 0);
             range->InsertAfter("+");
         },
         "Own+ "},
        {[&](const KOVIDrwText_var& text) { text->InsertParameterLink(0, width.GetObject(), ""); }, "Own42 "},
    };
    std::vector<KOVIAnn2DSymbol_var> labels;
    for (const auto& each : cases) each.edit(ListTexts(labels.emplace_back(AddLabel()))[1]);
    for (const char* string : {"New", "Newer"}) {
        library_.text_->SetString(string);
        Follow();
        for (std::size_t i = 0; i < labels.size(); ++i) EXPECT_EQ(GetTexts(labels[i]), cases[i].text);
    }
}

/// Values go on following in texts that read or look otherwise in the definition now. What a user does with the values
/// of a text is his as well.
TEST_F(Labels, KeepTheValuesInTheirTexts)
{
    const KOVIYubParm_var width = KOVIYubParmFactory_var(container_)->CreateReal("Width", 42);
    const KOVIDrwText_var text = library_.text_;
    EXPECT_EQ(text->InsertParameterLink(0, width.GetObject(), ""), S_OK);
    const KOVIDftText_var over = Library::AddText(Library::GetContent(library_.definition_), {3, 13}, "Over");
    KOVIAnnPickableInSymbol_var(over)->SetPickableInSymbol(true);
    const KOVIAnn2DSymbol_var label = AddLabel(), isolated = AddLabel({30, 20}), doubled = AddLabel({60, 20});
    KOVIAnnLabelInstanceModel_var(GetInstance(label))->SetOverloaded(true); // so that the rest stays as it is drawn
    KOVI2DGeoVisu_var(sheet_)->GiveRep();
    KOVIDrwText_var(ListTexts(isolated)[1])->Isolate(KOVIsolateFromAll);
    EXPECT_EQ(KOVIDrwText_var(ListTexts(doubled)[1])->InsertParameterLink(0, width.GetObject(), ""), S_OK);
    text->SetStringAt("New", 1, 3);
    text->SetParameterOnSubString(PropertyBold, 1, 2, 1);
    Follow();
    width->Valuate(43.);
    sheet_->Update();
    EXPECT_EQ(GetTexts(label), "New43 Over ");
    EXPECT_EQ(GetTexts(isolated), "Own42 Over ");
    EXPECT_EQ(GetTexts(doubled), "Own4343 Over ");
    EXPECT_EQ(Print(), KOVMakeSVG({KOVI2DGeoVisu_var(sheet_)->GiveRep(), 420, 297})) << "one over the other as before";
    const KOVIDrwText_var own = ListTexts(label)[1];
    KOVListValKOVBaseUnknown_var linked;
    own->GetLinkedObjects(linked);
    EXPECT_EQ(linked, KOVListValKOVBaseUnknown_var({width}));
    for (const int letter : {2, 3}) {
        int isBold = 0, isUniform = 0;
        own->GetParameterOnSubString(PropertyBold, letter, letter, isBold, isUniform);
        EXPECT_EQ(isBold, letter == 2) << letter;
    }
    KOVISpecObject_var(GetInstance(label))->SetUpToDate(false);
    Follow();
    EXPECT_TRUE(ListTexts(label)[1] == own) << "made anew only when it has to be";
}

TEST_F(Labels, KeepTheLookThatTheirUserGaveTexts)
{
    using Look = KOVIDrwTextProperties_var;
    const std::pair<const char*, std::function<void(const KOVIDrwText_var&)>> cases[] = {
        {"bold", [](const Look& text) { text->SetBold(true); }},
        {"one letter bold", [](const KOVIDrwText_var& text) { text->SetParameterOnSubString(PropertyBold, 1, 1, 1); }},
        {"large", [](const Look& text) { text->SetFontSize(7); }},
        {"coloured", [](const Look& text) { text->SetFontColor(250, 3, 7, 255); }},
        {"framed", [](const Look& text) { text->SetFrameType(KOVFrameRectangle); }},
        {"anchored", [](const Look& text) { text->SetAnchorPoint(KOVDrwAnchorPoint(5)); }},
        {"wrapped", [](const Look& text) { text->SetWrappingWidth(KOVWrapped, 30); }},
    };
    auto isBold = [](const Look& text) {
        bool on = false;
        text->GetBold(on);
        return on;
    };
    for (const auto& [name, change] : cases) {
        const KOVIAnn2DSymbol_var label = AddLabel();
        const KOVIDrwText_var text = ListTexts(label)[1];
        change(text);
        sheet_->Update();
        const std::string before = Print();
        KOVISpecObject_var(GetInstance(label))->SetUpToDate(false);
        Follow();
        EXPECT_EQ(Print(), before) << name;
        Look(library_.text_)->SetItalic(true);
        library_.text_->SetString("New");
        Follow();
        bool isItalic = true;
        Look(text)->GetItalic(isItalic);
        EXPECT_FALSE(isItalic) << name;
        EXPECT_EQ(GetTexts(label), "New ") << name << ": what it says follows all the same";
        Look(library_.text_)->SetItalic(false);
        library_.text_->SetString("Own");
        KOVAnnModelToolbox::DeleteSpec(label.GetObject());
    }
    const KOVIAnn2DSymbol_var label = AddLabel();
    ListTexts(label)[1]->SetString("Typed");
    Look(library_.text_)->SetBold(true);
    Follow();
    EXPECT_TRUE(isBold(ListTexts(label)[1])) << "who types leaves the look to the definition";
    EXPECT_EQ(GetTexts(label), "Typed ");
    ListTexts(label)[1]->SetString("Again");
    Look(ListTexts(label)[1])->SetBold(false);
    Look(library_.text_)->SetFontSize(7);
    Follow();
    EXPECT_FALSE(isBold(ListTexts(label)[1]));
    EXPECT_EQ(GetTexts(label), "Again ");
}

TEST_F(Labels, TakeTheirImportAlong)
{
    const int features = container_->GetNumberOfFeatures();
    const KOVIAnn2DSymbol_var first = AddLabel(), second = AddLabel();
    const KOVIAnnLabelImport_var import = GetImport(first);
    EXPECT_TRUE(import == GetImport(second));
    // As after the document was opened, when none has entered yet.
    KOVIAnnLabelImportObservable_var(import)->RemoveObserver(GetInstance(second).GetObject());
    KOVAnnModelToolbox::DeleteSpec(first.GetObject());
    EXPECT_FALSE(import.IsNull());
    EXPECT_EQ(KOVIDibApplicativeDelete_var(import)->Delete(), E_FAIL);
    KOVAnnModelToolbox::DeleteSpec(second.GetObject());
    EXPECT_TRUE(import.IsNull());
    EXPECT_EQ(container_->GetNumberOfFeatures(), features + 1) << "the set of imports";
}

TEST_F(Labels, TakeTheirImportToWhereTheyAreCarried)
{
    const KOVDrawingDocument_var document(new KOVDrawingDocument);
    const KOVISpecObject_var sheet = document->CreateSheet("", 100, 100), far = document->CreateView(sheet, "", 0, 0);
    for (const bool isInSymbol : {false, true})
        for (const KOVISpecObject_var& target : {otherView_, far}) {
            KOVDrawingDocument_var drawing(new KOVDrawingDocument);
            const KOVISpecObject_var page = target == far ? drawing->CreateSheet("", 100, 100) : sheet_,
                                     view = (target == far ? drawing : drawing_)->CreateView(page, "Left", 0, 0);
            const KOVIAnn2DSymbol_var label = AddLabel(view, {10, 20}, library_.definition_);
            KOVISpecObject_var carried = label;
            if (isInSymbol) {
                KOVIAnn2DSymbol_var symbol;
                EXPECT_EQ(KOVIAnnBaseFactory_var(view)->CreateSymbolFromReference(nullptr, {5, 6}, symbol), S_OK);
                EXPECT_EQ(KOVIAnnSet_var(symbol)->AddAnnotation(label.GetObject()), S_OK);
                carried = symbol;
            }
            EXPECT_EQ(KOVIAnnSet_var(target)->AddAnnotation(carried.GetObject()), S_OK);
            EXPECT_TRUE(KOVISpecObject_var(GetImport(label))->GetFather()->GetFather() == target);
            EXPECT_TRUE(ListImports(view).IsEmpty()) << "nobody shows it there";
            drawing = nullptr;
            LifeCycleObject_var(view)->remove(KOVDeleted);
            const KOVISpecObject_var shown = target == far ? sheet : sheet_;
            shown->Update();
            EXPECT_EQ(Count(PrintPage(shown), ">Fixed<"), 1);
            library_.text_->SetString("New");
            EXPECT_EQ(Services::SynchronizeAllLabelsWithLink(target), S_OK);
            shown->Update();
            EXPECT_EQ(GetTexts(label), "New ");
            library_.text_->SetString("Own");
            KOVAnnModelToolbox::DeleteSpec(carried.GetObject());
        }
}

TEST_F(Labels, ArentCarriedIntoWhatTheyShow)
{
    const Library outer;
    AddLabel(Library::GetContent(outer.definition_), {40, 30}, library_.definition_);
    const KOVIAnnBaseFactory_var factory = view_;
    KOVIAnn2DSymbol_var symbol;
    EXPECT_EQ(factory->CreateSymbolFromReference(nullptr, {5, 6}, symbol), S_OK);
    const KOVIAnn2DSymbol_var labels[] = {AddLabel(), AddLabel(view_, {10, 20}, outer.definition_), AddLabel()};
    EXPECT_EQ(KOVIAnnSet_var(symbol)->AddAnnotation(labels[2].GetObject()), S_OK);
    for (const KOVIAnn2DSymbol_var& each : {labels[0], labels[1], symbol})
        EXPECT_EQ(KOVIAnnSet_var(Library::GetContent(library_.definition_))->AddAnnotation(each.GetObject()), E_FAIL);
    EXPECT_EQ(KOVIAnnSet_var(Library::GetContent(outer.definition_))->AddAnnotation(labels[0].GetObject()), S_OK);
}

TEST_F(Labels, SayThatADocumentIsLost)
{
    const KOVIAnn2DSymbol_var label = AddLabel();
    library_.text_->SetString("Changed");
    library_.document_->SetLoaded(false);
    EXPECT_EQ(Follow(), S_FALSE);
    EXPECT_EQ(GetTexts(label), "Own ");
    EXPECT_EQ(Services::SynchronizeLabelWithLink(label), S_FALSE);
    {
        const KOVCheckLog log;
        KOVBaseUnknown_var definition;
        EXPECT_EQ(GetImport(label)->GetLabelRef(definition), E_UNEXPECTED);
        EXPECT_FALSE(definition);
    }
    library_.document_->SetLoaded(true);
    EXPECT_EQ(Services::SynchronizeLabelWithLink(label), S_OK);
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
    EXPECT_EQ(ListImports(view_).Size(), 2);
    std::string page = Print();
    EXPECT_EQ(Count(page, ">Fixed<"), 2);
    EXPECT_EQ(Count(page, ">Own<"), 2);

    library_.text_->SetString("Deep");
    Services::SynchronizeAllLabelsWithLink(between.view_);
    between.view_->Update();
    EXPECT_EQ(GetTexts(inner), "Deep ");
    EXPECT_EQ(Follow(), S_OK);
    EXPECT_EQ(Count(Print(), ">Deep<"), 1);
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
    ListTexts(library_.definition_)[1]->SetString("Shared");
    library_.definition_->SetScale(2, 2);
    KOVIAnnPickableInSymbol_var(Library::AddText(Library::GetContent(library_.definition_), {2, 20}, "Added"))
        ->SetPickableInSymbol(true);
    EXPECT_EQ(Follow(), S_OK);
    const std::string page = Print();
    for (const char* string : {">Deep<", ">Shared<", ">Added<"}) EXPECT_EQ(Count(page, string), 1) << string;
    Services::SynchronizeAllLabelsWithLink(between.view_);
    between.view_->Update();
    EXPECT_EQ(Follow(), S_OK);
    EXPECT_EQ(Print(), page);
}

/// What is made like a label, or like a symbol with one, follows as well.
TEST_F(Labels, AreReferencesOfSymbols)
{
    const KOVDrawingDocument_var document(new KOVDrawingDocument);
    const KOVISpecObject_var far = document->CreateView(document->CreateSheet("", 100, 100), "", 0, 0);
    KOVIAnn2DSymbol_var around;
    KOVAnn2DSymbolFactory(view_.GetObject()).CreateSymbolFromReference(nullptr, {90, 20}, around);
    const KOVIAnn2DSymbol_var label = AddLabel();
    AddLabel(around->GetContent(), {1, 2}, library_.definition_);
    int edition = 0;
    for (const KOVISpecObject_var& view : {view_, otherView_, far})
        for (const KOVIAnn2DSymbol_var& reference : {label, around}) {
            KOVIAnn2DSymbol_var symbol;
            EXPECT_EQ(KOVAnn2DSymbolFactory(view.GetObject())
                          .CreateSymbolFromReference(reference.GetObject(), {50, 60}, symbol),
                      S_OK);
            library_.text_->SetString(std::to_string(++edition).c_str());
            Services::SynchronizeAllLabelsWithLink(view);
            view->Update();
            KOVListValKOVBaseUnknown_var members;
            KOVIAnnSet_var(symbol)->ListAnnotations(members);
            EXPECT_EQ(GetTexts(reference == label ? symbol : KOVIAnn2DSymbol_var(members[1])),
                      std::to_string(edition) + ' ');
        }
}

TEST_F(Labels, DontHoldThemselves)
{
    const Library other;
    AddLabel(Library::GetContent(library_.definition_), {40, 30}, other.definition_);
    const KOVCheckLog log;
    AddLabel(Library::GetContent(other.definition_), {40, 30}, library_.definition_);
    KOVBaseUnknown_var label;
    const KOVISpecObject_var content = Library::GetContent(other.definition_);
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
        if (round > 2) {
            EXPECT_EQ(now, features);
        }
        features = now;
    }
    AddLabel();
    EXPECT_GE(Count(Print(), ">Fixed<"), 2);
}

TEST_F(Labels, ReplaceTheirDefinition)
{
    const Library other;
    other.text_->SetString("Other");
    const KOVIAnn2DSymbol_var label = AddLabel();
    Library::AddText(Library::GetContent(label), {1, 1}, "Added");
    const KOVIAnnLabelInstance_var instance = GetInstance(label);
    const KOVIAnnLabelImport_var import = GetImport(label);
    EXPECT_EQ(instance->ReplaceLabel(label.GetObject()), E_FAIL) << "one of its own document";
    EXPECT_EQ(instance->ReplaceLabel(library_.definition_.GetObject()), S_OK);
    EXPECT_TRUE(GetImport(label) == import);
    EXPECT_EQ(instance->ReplaceLabel(other.definition_.GetObject()), S_OK);
    EXPECT_EQ(GetTexts(label), "Added Other ");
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

    definition->SetScale(0.1, 0.1);
    Follow();
    EXPECT_EQ(getLook(label), getLook(definition));
    const std::string before = getLook(label);
    KOVIAnnLabelInstanceModel_var(GetInstance(label))->SetOverloaded(true);
    definition->SetScale(5, 5);
    library_.text_->SetString("New");
    Follow();
    EXPECT_EQ(getLook(label), before) << "it keeps its own look";
    EXPECT_EQ(GetTexts(label), "New ");
}

/// They have no notes of what their labels were given.
TEST_F(Labels, FollowInEverythingOnceInOlderDocuments)
{
    const KOVIAnn2DSymbol_var label = AddLabel();
    const KOVIDftText_var typed = ListTexts(label)[1],
                          added = Library::AddText(Library::GetContent(label), {1, 1}, "Added");
    KOVIAnnPickableInSymbol_var(added)->SetPickableInSymbol(true);
    typed->SetString("Typed");
    label->SetOrientation(50);
    sheet_->Update();
    for (const KOVISpecAttrAccess_var noted :
         {KOVBaseUnknown_var(label), KOVBaseUnknown_var(GetInstance(label)), KOVBaseUnknown_var(typed)})
        EXPECT_EQ(noted->UnsetValue(noted->GetAttrKey("NotesOfDefinition")), S_OK);
    for (const double angle : {30., 40.}) {
        library_.definition_->SetOrientation(angle);
        library_.text_->SetString("New");
        Follow();
        EXPECT_EQ(label->GetOrientation(), angle);
        EXPECT_EQ(GetTexts(label), "Typed Added ");
    }
    label->SetOrientation(50);
    library_.definition_->SetOrientation(30);
    Follow();
    EXPECT_EQ(label->GetOrientation(), 50);
}

/// They noted how many elements of the definition had each reference, but no names.
TEST_F(Labels, KnowCopiedTextsInOlderDocuments)
{
    const auto makeOlder = [](const KOVIAnn2DSymbol_var& label) {
        Notes notes = ReadNotes(label);
        std::erase_if(notes, [](const auto& note) { return note.first.rfind("Has", 0) == 0; });
        const KOVListVal<KOVIDftText_var> texts = ListTexts(label);
        notes["Count" + KOVIAnnPickableInSymbol_var(texts[1])->GetAnnReference().ConvertToUTF8()] =
            KOVUnicodeString("2").ComputeHashKey();
        WriteNotes(label, notes);
        for (const KOVBaseUnknown_var text : texts) {
            Notes ofText = ReadNotes(text);
            for (const char* const setting : {"Name", "Words"}) ofText.erase(setting);
            WriteNotes(text, ofText);
        }
    };
    const Library other;
    other.text_->SetString("Other");
    for (const bool isFirstDeleted : {true, false}) {
        const Library library;
        library.text_->SetString("50");
        KOVBaseUnknown_var second;
        KOVAnnTemplateInstantiationServices::Instantiate(library.definition_.GetObject(), {2, 20}, nullptr,
                                                         library.text_.GetObject(), second);
        KOVIDftText_var(second)->SetString("65");
        std::vector<KOVIAnn2DSymbol_var> labels;
        for (int i = 0; i < 4; ++i) labels.push_back(AddLabel(view_, {20. * i, 20}, library.definition_));
        ListTexts(labels[1])[1]->SetString("First");
        ListTexts(labels[2])[2]->SetString("Second");
        const KOVIAnn2DSymbol_var from = AddLabel(view_, {90, 20}, other.definition_);
        EXPECT_EQ(KOVIAnnSet_var(labels[3])->AddAnnotation(ListTexts(from)[1].GetObject()), S_OK);
        for (const KOVIAnn2DSymbol_var& label : labels) makeOlder(label);
        KOVAnnModelToolbox::DeleteSpec(isFirstDeleted ? library.text_.GetObject() : second.GetObject());
        for (int build = 1; build <= 2; ++build) {
            Follow();
            std::string texts;
            for (const KOVIAnn2DSymbol_var& label : labels) {
                texts += GetTexts(label) + "| ";
                KOVISpecObject_var(GetInstance(label))->SetUpToDate(false);
            }
            EXPECT_EQ(texts,
                      isFirstDeleted ? "65 | First 65 | Second | 65 Other | " : "50 | First | 50 Second | 50 Other | ");
        }
    }
}

/// They noted the layer with the look of a text, and what an angle counts from in another way.
TEST_F(Labels, FollowByTheNotesOfOlderDocuments)
{
    constexpr unsigned LookOfPlainText = 2634579415;
    const KOVIAnn2DSymbol_var label = AddLabel();
    const KOVBaseUnknown_var text = ListTexts(label)[1], instance = GetInstance(label);
    Notes ofText = ReadNotes(text), ofInstance = ReadNotes(instance);
    ofText.erase("LookOnAnyLayer");
    ofText["Look"] = LookOfPlainText;
    WriteNotes(text, ofText);
    ofInstance["OrientationReference"] = KOVUnicodeString("0|").ComputeHashKey();
    WriteNotes(instance, ofInstance);
    KOVIDrwTextProperties_var(library_.text_)->SetFontSize(7);
    KOVIDrwAnnotationComponent_var(library_.definition_)->SetOrientationReference(1);
    Follow();
    double size = 0;
    KOVIDrwTextProperties_var(text)->GetFontSize(size);
    EXPECT_EQ(size, 7);
    int reference = 0;
    KOVIDrwAnnotationComponent_var(label)->GetOrientationReference(reference);
    EXPECT_EQ(reference, 1);
}

/// Each setting follows until somebody changes it in the label, and goes along with copies.
TEST_F(Labels, KeepWhatTheirUserChanged)
{
    struct Setting {
        const char* name;
        std::function<void(const KOVIAnn2DSymbol_var&, int)> set; ///< one of the values 0, 1 and 2
        std::function<double(const KOVIAnn2DSymbol_var&)> get;
    };
    using Symbol = KOVIAnn2DSymbol_var;
    using Look = KOVIDrwTextProperties_var;
    const Setting settings[] = {
        {"angle", [](const Symbol& s, int i) { s->SetOrientation(30 * i); },
         [](const Symbol& s) { return s->GetOrientation(); }},
        {"scale", [](const Symbol& s, int i) { s->SetScale(1 + i, 1 + i); },
         [](const Symbol& s) {
             double horizontal = 0, vertical = 0;
             s->GetScale(horizontal, vertical);
             return vertical;
         }},
        {"mirroring", [](const Symbol& s, int i) { Look(s)->SetMirroring(KOVDrwMirroringDefinition(1 + i)); },
         [](const Symbol& s) {
             KOVDrwMirroringDefinition mirroring = KOVMirroringNone;
             Look(s)->GetMirroring(mirroring);
             return double(mirroring);
         }},
        {"frame", [](const Symbol& s, int i) { Look(s)->SetFrameType(KOVDrwFrameType(KOVFrameRectangle + i)); },
         [](const Symbol& s) {
             KOVDrwFrameType frame = KOVFrameNone;
             Look(s)->GetFrameType(frame);
             return double(frame);
         }},
        {"anchor", [](const Symbol& s, int i) { Look(s)->SetAnchorPoint(KOVDrwAnchorPoint(21 + i)); },
         [](const Symbol& s) {
             KOVDrwAnchorPoint anchor = KOVAnchorTopLeft;
             Look(s)->GetAnchorPoint(anchor);
             return double(anchor);
         }},
        {"colour of the frame", [](const Symbol& s, int i) { Look(s)->SetFrameColor(10 + unsigned(i), 3, 7, 255); },
         [](const Symbol& s) {
             unsigned red = 0, green = 0, blue = 0, alpha = 0;
             Look(s)->GetFrameColor(red, green, blue, alpha);
             return double(red);
         }},
        {"name",
         [](const Symbol& s, int i) {
             KOVIAnnLegendTableItem_var(s)->SetDesignation(i == 2 ? "" : i ? "M" : "MM");
         },
         [](const Symbol& s) { return double(KOVIAnnLegendTableItem_var(s)->GetDesignation().GetLengthInChar()); }},
    };
    const KOVIAnn2DSymbol_var& definition = library_.definition_;
    for (const Setting& setting : settings) setting.set(definition, 0);
    for (const Setting& changed : settings) {
        const KOVIAnn2DSymbol_var label = AddLabel();
        changed.set(label, 1);
        const double own = changed.get(label);
        KOVBaseUnknown_var copy;
        KOVAnnTemplateInstantiationServices::Instantiate(otherView_.GetObject(), {50, 60}, nullptr, label.GetObject(),
                                                         copy);
        sheet_->Update();
        for (const int value : {2, 0}) {
            for (const Setting& setting : settings) setting.set(definition, value);
            Follow();
            for (const KOVIAnn2DSymbol_var& each : {label, KOVIAnn2DSymbol_var(copy)})
                for (const Setting& setting : settings)
                    EXPECT_EQ(setting.get(each), &setting == &changed ? own : setting.get(definition))
                        << changed.name << " is its own: " << setting.name << ", copy " << !(each == label);
        }
        KOVIAnnLabelInstanceModel_var(GetInstance(label))->SetOverloaded(false);
        KOVISpecObject_var(GetInstance(label))->SetUpToDate(false);
        sheet_->Update();
        EXPECT_EQ(changed.get(label), changed.get(definition)) << changed.name;
        for (const KOVBaseUnknown_var& each : {KOVBaseUnknown_var(label), copy})
            KOVAnnModelToolbox::DeleteSpec(each.GetObject());
    }
}

TEST_F(Labels, AreDrawnLikeTheirDefinition)
{
    const KOVIAnn2DSymbol_var& definition = library_.definition_;
    definition->SetScale(2, 2);
    definition->SetOrientation(30);
    for (int reference : {DftOrientationSheet, DftOrientationView}) { // of the texts
        for (const KOVIDrwText_var text : ListTexts(definition)) text->SetOrientationReference(reference);
        library_.view_->Update();
        const KOVDrawingDocument_var document(new KOVDrawingDocument);
        const KOVISpecObject_var sheet = document->CreateSheet("", 100, 100),
                                 view = document->CreateView(sheet, "", 0, 0);
        AddLabel(view, {5, 6}, definition);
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
    std::string before;
    for (const auto& each : cases) {
        each.change();
        library_.view_->Update();
        EXPECT_EQ(Services::SynchronizeAllLabelsWithLink(view), S_OK);
        view->Update();
        const std::string page = PrintPage(sheet);
        EXPECT_TRUE(page == PrintPage(KOVISpecObject_var(library_.view_)->GetFather())) << each.what;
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
    KOVAnnTemplateInstantiationServices::Instantiate(definition.GetObject(), {2, 12}, nullptr,
                                                     ListTexts(AddLabel())[1].GetObject(), begun);
    KOVAnnModelToolbox::DeleteSpec(library_.text_.GetObject());
    library_.text_ = begun;
    const KOVIDrwTextProperties_var look = definition, text = library_.text_;
    const KOVIDrwText_var letters = library_.text_;
    const KOVIDrwTable_var table = library_.AddTable({"a1", "a2", "b1", "b2"}, 2);
    KOVBaseUnknown_var cell;
    table->GetCell(1, 1, cell);
    auto setLines = [](const KOVBaseUnknown_var& object, KOVVisPropertyType type) {
        KOVVisPropertiesValues values;
        values.SetColor(1, 200, 2);
        values.SetWidth(5);
        KOVIVisProperties_var(object)->SetPropertiesAtt(values, type, KOVGeometryLine);
    };
    auto show = [this](const KOVIAnnFrameContentManager_var& object, int width) {
        KOVBaseUnknown_var picture;
        if (width)
            KOVAnnVectorImageStreamFactory(library_.document_->GetContainer())
                .CreateVectorImage(MakeVectorImage(width, 5), picture);
        EXPECT_EQ(object->SetFrameContent(picture, KOVFrameContentLinkInList), S_OK);
    };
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
    auto addPage = [] {
        const KOVDrawingDocument_var document(new KOVDrawingDocument);
        const KOVISpecObject_var sheet = document->CreateSheet("", 100, 100);
        return std::tuple(document, sheet, document->CreateView(sheet, "", 0, 0));
    };
    const auto [document, sheet, view] = addPage();
    const KOVIAnn2DSymbol_var label = AddLabel(view, {5, 6}, definition);
    for (const auto& [name, change] : changes) {
        change();
        library_.view_->Update();
        EXPECT_EQ(Services::SynchronizeAllLabelsWithLink(view), S_OK);
        sheet->Update();
        const auto [newDocument, newSheet, newView] = addPage();
        AddLabel(newView, {5, 6}, definition);
        newSheet->Update();
        const std::string page = PrintPage(sheet);
        EXPECT_EQ(page, PrintPage(newSheet)) << name;
        EXPECT_EQ(page, KOVMakeSVG({KOVI2DGeoVisu_var(sheet)->GiveRep(), 100, 100})) << name << ", on the screen";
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
        for (const KOVIAnn2DSymbol_var& symbol : {label, definition}) change(symbol);
        for (const KOVISpecObject_var& each : {view, library_.view_}) each->Update();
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
    ASSERT_EQ(texts.Size(), 2);
    for (const KOVIDftText_var& master : texts) {
        ASSERT_EQ(definition->SetMaster(master.GetObject()), S_OK);
        library_.view_->Update();
        const KOVIAnn2DSymbol_var label = AddLabel(otherView_, {10, 20}, definition);
        Follow();
        const KOVMathVector2D expected = getSize(definition), size = getSize(label);
        EXPECT_NEAR(size.GetX(), expected.GetX(), 1e-4);
        EXPECT_NEAR(size.GetY(), expected.GetY(), 1e-4);
        EXPECT_GT(size.GetX(), 1);
    }
}

TEST_F(Labels, KeepTheMasterThatTheirUserChose)
{
    const KOVIAnn2DSymbol_var &definition = library_.definition_, label = AddLabel(), other = AddLabel({60, 20});
    const KOVBaseUnknown_var own = ListTexts(label)[1];
    EXPECT_EQ(label->SetMaster(own.GetObject()), S_OK);
    const auto build = [&] {
        for (const KOVIAnn2DSymbol_var& each : {label, other})
            KOVISpecObject_var(GetInstance(each))->SetUpToDate(false);
        Follow();
    };
    build();
    EXPECT_TRUE(label->GetMaster() == own);
    definition->SetMaster(library_.text_.GetObject());
    build();
    EXPECT_TRUE(other->GetMaster() == ListTexts(other)[1]);
    label->ResetMaster();
    KOVAnnModelToolbox::DeleteSpec(library_.text_.GetObject());
    const KOVIDftText_var next = Library::AddText(Library::GetContent(definition), {2, 12}, "Next");
    KOVIAnnPickableInSymbol_var(next)->SetPickableInSymbol(true);
    definition->SetMaster(next.GetObject());
    build();
    EXPECT_TRUE(other->GetMaster() == ListTexts(other)[1]);
    EXPECT_FALSE(KOVISpecAttrAccess_var(label)->GetSpecObject(KOVKeySetDraftCatalog::DrwAnnSymbolMaster));
}

TEST_F(Labels, KeepALabelAsTheirMaster)
{
    const KOVIAnn2DSymbol_var label = AddLabel(),
                              inner = AddLabel(Library::GetContent(label), {1, 2}, Library().definition_);
    EXPECT_EQ(label->SetMaster(inner.GetObject()), S_OK);
    KOVISpecObject_var(GetInstance(label))->SetUpToDate(false);
    Follow();
    EXPECT_TRUE(label->GetMaster() == inner);
}

TEST_F(Labels, ShowTheColourThatTheyAreGiven)
{
    KOVIAnn2DSymbol_var around;
    KOVAnn2DSymbolFactory(view_.GetObject()).CreateSymbolFromReference(nullptr, {90, 20}, around);
    const KOVIAnn2DSymbol_var inSymbol = AddLabel(around->GetContent(), {1, 2}, library_.definition_);
    auto look = [this] { return KOVMakeSVG({KOVI2DGeoVisu_var(sheet_)->GiveRep(), 420, 297}); };
    KOVVisPropertiesValues red;
    red.SetColor(250, 3, 7);
    red.SetInheritance(1, KOVVPColor);
    int lines = 0;
    for (const KOVIAnn2DSymbol_var& label : {AddLabel(), inSymbol}) {
        sheet_->Update();
        look();
        KOVIVisProperties_var(label)->SetPropertiesAtt(red, KOVVPColor, KOVGeometrySymbol);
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
    const KOVIDftText_var shared = Library::AddText(Library::GetContent(library_.definition_), {1, 1}, "Shared");
    KOVIVisProperties_var(shared)->SetPropertiesAtt(look, KOVVPLayer, KOVGeometryNone);
    AddLabel();
    sheet_->Update();
    for (const bool isShown : {true, false, true}) {
        KOVVisManager::ShowLayer(Layer, isShown);
        const std::string screen = KOVMakeSVG({KOVI2DGeoVisu_var(sheet_)->GiveRep(), 420, 297});
        EXPECT_EQ(Count(screen, "Shared"), isShown);
        EXPECT_EQ(screen, Print());
    }
}

TEST_F(Labels, LieOnTheCurrentLayer)
{
    constexpr unsigned Layer = 7, Other = 8;
    KOVLayer::SetCurrentLayer(Layer);
    const KOVIAnn2DSymbol_var label = AddLabel();
    KOVLayer::UnsetCurrentLayer();
    KOVVisPropertiesValues values;
    unsigned layer = 0;
    KOVIVisProperties_var(label)->GetPropertiesAtt(values, KOVVPLayer, KOVGeometryNone);
    values.GetLayer(layer);
    EXPECT_EQ(layer, Layer);
    values.SetLayer(Other);
    KOVIVisProperties_var(label)->SetPropertiesAtt(values, KOVVPLayer, KOVGeometryNone);
    library_.definition_->SetOrientation(30);
    Follow();
    EXPECT_EQ(label->GetOrientation(), 30) << "which doesn't cut it off";
    KOVIVisProperties_var(label)->GetPropertiesAtt(values, KOVVPLayer, KOVGeometryNone);
    values.GetLayer(layer);
    EXPECT_EQ(layer, Other);
}

TEST_F(Labels, FollowInTextsOnAnotherLayer)
{
    constexpr unsigned Layer = 7;
    const KOVIDrwTextProperties_var text = ListTexts(AddLabel())[1];
    KOVVisPropertiesValues values;
    values.SetLayer(Layer);
    KOVIVisProperties_var(text)->SetPropertiesAtt(values, KOVVPLayer, KOVGeometryNone);
    for (const double size : {7., 5.}) {
        KOVIDrwTextProperties_var(library_.text_)->SetFontSize(size);
        Follow();
        double present = 0;
        text->GetFontSize(present);
        EXPECT_EQ(present, size);
        unsigned layer = 0;
        KOVIVisProperties_var(text)->GetPropertiesAtt(values, KOVVPLayer, KOVGeometryNone);
        values.GetLayer(layer);
        EXPECT_EQ(layer, Layer);
    }
}

TEST_F(Labels, KeepTheirUsersTextsInCopies)
{
    const KOVIAnn2DSymbol_var label = AddLabel();
    const KOVIDftText_var added = Library::AddText(Library::GetContent(label), {1, 1}, "Added");
    KOVIAnnPickableInSymbol_var(added)->SetPickableInSymbol(true);
    EXPECT_EQ(label->SetMaster(added.GetObject()), S_OK);
    KOVBaseUnknown_var copy;
    KOVAnnTemplateInstantiationServices::Instantiate(otherView_.GetObject(), {50, 60}, nullptr, label.GetObject(),
                                                     copy);
    for (const char* string : {"Own", "New"}) {
        library_.text_->SetString(string);
        Follow();
        for (const KOVIAnn2DSymbol_var& each : {label, KOVIAnn2DSymbol_var(copy)}) {
            EXPECT_EQ(GetTexts(each), std::string(string) + " Added ");
            EXPECT_TRUE(each->GetMaster() == ListTexts(each)[2]);
            KOVIAnnLabelInstanceModel_var(GetInstance(each))->SetOverloaded(false); // of its look
        }
    }
}

/// Both texts have one reference.
TEST_F(Labels, FollowATextThatWasCopiedInTheirDefinition)
{
    KOVBaseUnknown_var copy;
    KOVAnnTemplateInstantiationServices::Instantiate(library_.definition_.GetObject(), {2, 20}, nullptr,
                                                     library_.text_.GetObject(), copy);
    KOVIDftText_var(copy)->SetString("Copy");
    const KOVIAnn2DSymbol_var label = AddLabel();
    EXPECT_EQ(GetTexts(label), "Own Copy ");
    KOVAnnModelToolbox::DeleteSpec(library_.text_.GetObject());
    Follow();
    EXPECT_EQ(GetTexts(label), "Copy ");
    KOVAnnTemplateInstantiationServices::Instantiate(label.GetObject(), {2, 20}, nullptr,
                                                     ListTexts(label)[1].GetObject(), copy);
    KOVIDftText_var(copy)->SetString("Mine");
    KOVISpecObject_var(GetInstance(label))->SetUpToDate(false);
    Follow();
    EXPECT_EQ(GetTexts(label), "Copy Mine ") << "one that was copied in the label is its user's";
    KOVMathPoint2D position;
    KOVIDftText_var(copy)->GetPosition(position);
    EXPECT_EQ(position, KOVMathPoint2D(2, 20));
}

/// Whatever both say, and however the definition changes.
TEST_F(Labels, KeepWhatWasTypedWhereItWasTyped)
{
    const KOVIDftText_var first = library_.text_;
    first->SetString("50");
    KOVBaseUnknown_var copy;
    KOVAnnTemplateInstantiationServices::Instantiate(library_.definition_.GetObject(), {2, 20}, nullptr,
                                                     first.GetObject(), copy);
    const KOVIDftText_var second = copy;
    const KOVIAnn2DSymbol_var labels[] = {AddLabel(), AddLabel({60, 20}), AddLabel({90, 20})};
    ListTexts(labels[0])[1]->SetString("Typed");
    ListTexts(labels[1])[2]->SetString("Typed");
    const auto expect = [&](const char* inFirst, const char* inSecond, const char* inNeither) {
        for (int build = 1; build <= 2; ++build) {
            Follow();
            EXPECT_EQ(GetTexts(labels[0]), inFirst);
            EXPECT_EQ(GetTexts(labels[1]), inSecond);
            EXPECT_EQ(GetTexts(labels[2]), inNeither);
            for (const KOVIAnn2DSymbol_var& label : labels) KOVISpecObject_var(GetInstance(label))->SetUpToDate(false);
        }
    };
    first->SetString("65");
    expect("Typed 50 ", "65 Typed ", "65 50 ");
    first->SetString("50");
    second->SetString("65");
    expect("Typed 65 ", "50 Typed ", "50 65 ");
    KOVAnnModelToolbox::DeleteSpec(first.GetObject());
    expect("65 ", "Typed ", "65 ");
}

/// In the definition's order, as nothing else tells them apart there, unless one is missing.
TEST_F(Labels, KeepWhatWasTypedInNewEditionsWithCopiedTexts)
{
    library_.text_->SetString("50");
    KOVBaseUnknown_var second;
    KOVAnnTemplateInstantiationServices::Instantiate(library_.definition_.GetObject(), {2, 20}, nullptr,
                                                     library_.text_.GetObject(), second);
    KOVIDftText_var(second)->SetString("65");
    const KOVIAnn2DSymbol_var label = AddLabel();
    ListTexts(label)[1]->SetString("First");
    ListTexts(label)[2]->SetString("Second");
    const KOVDrawingDocument_var editions(new KOVDrawingDocument);
    const KOVISpecObject_var view = editions->CreateView(editions->CreateSheet("", 100, 100), "", 0, 0);
    const auto replace = [&] {
        KOVBaseUnknown_var definition;
        KOVAnnTemplateInstantiationServices::Instantiate(view.GetObject(), {50, 60}, nullptr,
                                                         library_.definition_.GetObject(), definition);
        EXPECT_EQ(GetInstance(label)->ReplaceLabel(definition.GetObject()), S_OK);
        return GetTexts(label);
    };
    library_.text_->SetString("65");
    KOVIDftText_var(second)->SetString("80");
    EXPECT_EQ(replace(), "First Second ");
    KOVAnnModelToolbox::DeleteSpec(library_.text_.GetObject());
    EXPECT_EQ(replace(), "Second ");
}

/// A definition may be a label itself, be copied out of reach of its library, or be begun with what lies in a label.
TEST_F(Labels, KeepWhatWasTypedHoweverTheyCameByTheirDefinition)
{
    const KOVIDftText_var first = library_.text_;
    KOVBaseUnknown_var copy;
    KOVAnnTemplateInstantiationServices::Instantiate(library_.definition_.GetObject(), {2, 20}, nullptr,
                                                     first.GetObject(), copy);
    const KOVDrawingDocument_var between(new KOVDrawingDocument);
    const KOVISpecObject_var view = between->CreateView(between->CreateSheet("", 100, 100), "", 0, 0);
    const KOVIAnn2DSymbol_var label = AddLabel(view, {10, 20}, library_.definition_),
                              outer = AddLabel(view_, {10, 20}, label);
    ListTexts(label)[2]->SetString("Between");
    ListTexts(outer)[1]->SetString("Typed");
    const auto follow = [&] {
        EXPECT_EQ(Services::SynchronizeAllLabelsWithLink(view), S_OK);
        view->Update();
        Follow();
    };
    first->SetString("1");
    const KOVIDftText_var more = Library::AddText(Library::GetContent(library_.definition_), {3, 13}, "More");
    KOVIAnnPickableInSymbol_var(more)->SetPickableInSymbol(true);
    follow();
    EXPECT_EQ(GetTexts(outer), "Typed Between More ");
    KOVAnnModelToolbox::DeleteSpec(more.GetObject());
    follow();
    EXPECT_EQ(GetTexts(outer), "Typed Between ");
    between->SetLoaded(false);
    EXPECT_EQ(KOVIAnnSet_var(otherView_)->AddAnnotation(outer.GetObject()), S_OK);
    sheet_->Update();
    EXPECT_EQ(GetTexts(outer), "Typed Between ");
    between->SetLoaded(true);
    KOVAnnModelToolbox::DeleteSpec(first.GetObject());
    follow();
    EXPECT_EQ(GetTexts(label), "Between ");
    EXPECT_EQ(GetTexts(outer), "Between ");
}

/// Their definition may have got it after those labels were synchronised.
TEST_F(Labels, KeepWhatWasTypedWhereOlderLabelsLie)
{
    for (const bool isLoaded : {true, false})
        for (const bool isCarried : {true, false}) {
            const Library library;
            const KOVIDrwTable_var table = library.AddTable({"TAG", "V-101", "SIZE", "DN 50"}, 2);
            const KOVIAnn2DSymbol_var label = AddLabel(view_, {10, 20}, library.definition_),
                                      older = AddLabel(otherView_, {10, 20}, library.definition_);
            EXPECT_EQ(table->AddRow(1, {"REV", "A"}), S_OK);
            const KOVIDftText_var added = Library::AddText(Library::GetContent(library.definition_), {2, 20}, "New");
            KOVIAnnPickableInSymbol_var(added)->SetPickableInSymbol(true);
            Services::SynchronizeAllLabelsWithLink(view_);
            sheet_->Update();
            KOVIDftText_var(ListCells(label)[2])->SetString("C");
            ListTexts(label)[2]->SetString("Typed");

            library.document_->SetLoaded(isLoaded);
            KOVBaseUnknown_var moved = label;
            if (isCarried)
                EXPECT_EQ(KOVIAnnSet_var(otherView_)->AddAnnotation(label.GetObject()), S_OK);
            else
                KOVAnnTemplateInstantiationServices::Instantiate(otherView_.GetObject(), {50, 60}, nullptr,
                                                                 label.GetObject(), moved);
            const auto expectTyped = [&](const char* when) {
                EXPECT_EQ(GetStrings(ListCells(moved)), "REV C TAG V-101 SIZE DN 50 ") << when;
                EXPECT_EQ(GetTexts(moved), "Own Typed ") << when;
            };
            sheet_->Update();
            expectTyped("at once");
            EXPECT_EQ(GetStrings(ListCells(older)), "TAG V-101 SIZE DN 50 ");
            KOVISpecObject_var(GetInstance(moved))->SetUpToDate(false);
            sheet_->Update();
            expectTyped("built again");
            library.document_->SetLoaded(true);
            Follow();
            expectTyped("synchronised");
            EXPECT_EQ(GetStrings(ListCells(older)), "REV A TAG V-101 SIZE DN 50 ");
            table->DeleteRow(1);
            KOVAnnModelToolbox::DeleteSpec(added.GetObject());
            Follow();
            EXPECT_EQ(GetStrings(ListCells(moved)), "TAG V-101 SIZE DN 50 ");
            EXPECT_EQ(GetTexts(moved), "Own ");
        }
}

/// Their definition may be a label itself, in a library that follows later than they do.
TEST_F(Labels, KeepWhatWasTypedBeforeTheirLibraryFollowed)
{
    for (const bool isRowReplaced : {false, true}) {
        const Library library, between;
        const KOVIDrwTable_var table = library.AddTable({"TAG", "V-101", "SIZE", "DN 50"}, 2);
        const KOVIAnn2DSymbol_var definition = AddLabel(between.view_, {10, 20}, library.definition_),
                                  label = AddLabel(view_, {10, 20}, definition);
        EXPECT_EQ(table->AddRow(0, {"REV", "A"}), S_OK);
        if (isRowReplaced) table->DeleteRow(1);
        for (int i = 0; i < 2; ++i) Follow();
        KOVListVal<KOVIDftText_var> cells = ListCells(label);
        cells[cells.Size()]->SetString("C");
        cells[cells.Size() - 2]->SetString("DN 80");
        Services::SynchronizeAllLabelsWithLink(between.view_);
        between.document_->GetRoot()->Update();
        Follow();
        const std::string kept = "SIZE DN 80 REV C ";
        EXPECT_EQ(GetStrings(ListCells(label)), isRowReplaced ? kept : "TAG V-101 " + kept);
    }
}

TEST_F(Labels, KnowTextsThatCantBePickedInThemAnyMore)
{
    const KOVIAnn2DSymbol_var label = AddLabel();
    for (const bool isPickable : {false, true}) {
        KOVIAnnPickableInSymbol_var(ListTexts(label)[1])->SetPickableInSymbol(isPickable);
        library_.text_->SetString(isPickable ? "Newer" : "New");
        Follow();
        EXPECT_EQ(GetTexts(label), isPickable ? "Newer " : "New ");
    }
}

TEST_F(Labels, KeepTextsOfOtherLabels)
{
    const Library other;
    other.text_->SetString("Other");
    const KOVIAnn2DSymbol_var from = AddLabel(view_, {10, 20}, other.definition_), label = AddLabel();
    EXPECT_EQ(KOVIAnnSet_var(label)->AddAnnotation(ListTexts(from)[1].GetObject()), S_OK);
    for (const char* string : {"New", "Newer"}) {
        library_.text_->SetString(string);
        Follow();
        EXPECT_EQ(GetTexts(label), std::string(string) + " Other ");
    }
    EXPECT_EQ(GetInstance(label)->ReplaceLabel(Library().definition_.GetObject()), S_OK);
    EXPECT_EQ(GetTexts(label), "Other Own ");
}

/// A new edition of a library has copies of the same definitions.
TEST_F(Labels, KeepWhatWasTypedWhenTheirLibraryIsReplaced)
{
    const KOVDrawingDocument_var edition(new KOVDrawingDocument);
    const KOVISpecObject_var view = edition->CreateView(edition->CreateSheet("", 100, 100), "", 0, 0);
    KOVBaseUnknown_var definition;
    KOVAnnTemplateInstantiationServices::Instantiate(view.GetObject(), {50, 60}, nullptr,
                                                     library_.definition_.GetObject(), definition);
    const KOVIAnn2DSymbol_var label = AddLabel();
    ListTexts(label)[1]->SetString("Typed");
    EXPECT_EQ(GetInstance(label)->ReplaceLabel(definition.GetObject()), S_OK);
    EXPECT_EQ(GetTexts(label), "Typed ");
}

/// However the first of them is placed.
TEST_F(Labels, StandUprightInLegends)
{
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
    EXPECT_EQ(Count(getPicture(label), "Fixed"), 1);
}

TEST_F(Labels, LookTheSameAsPlainSymbols)
{
    const KOVIAnn2DSymbol_var label = AddLabel();
    ListTexts(label)[1]->SetString("Typed");
    const KOVIDftText_var added = Library::AddText(Library::GetContent(label), {1, 1}, "Added");
    sheet_->Update();
    const std::string before = Print();
    EXPECT_EQ(label->SynchronizeWithLabelImport(1), S_OK);
    sheet_->Update();
    EXPECT_EQ(GetTexts(label), "Fixed Typed Added ");
    EXPECT_EQ(Print(), before);
    EXPECT_TRUE(ListImports(view_).IsEmpty());
    library_.text_->SetString("New");
    Follow();
    EXPECT_EQ(Print(), before);
}

/// Whatever its definition has and its user changed.
TEST_F(Labels, LookTheSameAsPlainSymbolsThatTheyBecome)
{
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
        KOVIAnnPickableInSymbol_var(arrow)->SetPickableInSymbol(true);
    };
    using Symbol = KOVIAnn2DSymbol_var;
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
             KOVIDrwEltWithLeader_var(ListTexts(definition)[1])->AddLeader(0, {20, 30}, KOVSymbolFilledArrow, leader);
             KOVIDrwTextProperties_var(label)->SetMirroring(KOVMirroringVertical);
         }},
    };
    for (const auto& [name, change] : changes) {
        const Library library;
        const KOVIAnn2DSymbol_var label = AddLabel(view_, {10, 20}, library.definition_);
        KOVIDrwLeader_var leader;
        KOVIDrwEltWithLeader_var(label)->AddLeader(0, {80, 90}, KOVSymbolFilledArrow, leader);
        change(library.definition_, label);
        Follow();
        const std::string before = Print();
        EXPECT_EQ(label->SynchronizeWithLabelImport(1), S_OK);
        sheet_->Update();
        EXPECT_EQ(Print(), before) << name;
        EXPECT_EQ(KOVMakeSVG({KOVI2DGeoVisu_var(sheet_)->GiveRep(), 420, 297}), before) << name << ", on the screen";
        KOVAnnModelToolbox::DeleteSpec(label.GetObject());
    }
}

/// Their own texts change with the next update.
TEST_F(Labels, AreSeenWholeBetweenSynchronisationAndUpdate)
{
    AddLabel();
    KOVDrawingDitto::Create(drawing_->CreateView(sheet_, "", 250, 50), view_, {});
    sheet_->Update();
    const auto printScreen = [this] { return KOVMakeSVG({KOVI2DGeoVisu_var(sheet_)->GiveRep(), 420, 297}); };
    printScreen();
    library_.text_->SetString("New");
    ListTexts(library_.definition_)[1]->SetString("Shared by all");
    for (const KOVISpecObject_var& view : {view_, otherView_}) Services::SynchronizeAllLabelsWithLink(view);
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
    for (const KOVBaseUnknown_var& each : {KOVBaseUnknown_var(label), KOVBaseUnknown_var(around),
                                           KOVBaseUnknown_var(symbol), KOVBaseUnknown_var(import)}) {
        EXPECT_EQ(import->SetLabelRef(*each), E_FAIL);
        KOVBaseUnknown_var definition;
        import->GetLabelRef(definition);
        EXPECT_TRUE(definition == library_.definition_);
    }
    const KOVIAnn2DSymbol_var ofLabel = AddLabel(outer.view_, {60, 20}, label);
    EXPECT_EQ(import->SetLabelRef(*ofLabel), E_FAIL);
    EXPECT_EQ(GetInstance(label)->ReplaceLabel(ofLabel.GetObject()), E_FAIL);
    sheet_->Update();
    EXPECT_EQ(Print(), before);
    EXPECT_EQ(GetInstance(AddLabel())->ReplaceLabel(ofLabel.GetObject()), S_OK) << "which shows another one";
    EXPECT_EQ(import->SetLabelRef(*outer.definition_), S_OK);
}

/// As a plain symbol with the same content has.
TEST_F(Labels, HaveRoomInTheFrameThatTheirUserGivesThem)
{
    const KOVIDrwTextProperties_var look = library_.definition_;
    look->SetFrameType(KOVFrameNone);
    const KOVIAnn2DSymbol_var label = AddLabel();
    KOVIAnn2DSymbol_var plain;
    EXPECT_EQ(KOVAnn2DSymbolFactory(view_.GetObject())
                  .CreateSymbolFromReference(library_.definition_.GetObject(), {10, 20}, plain),
              S_OK);
    const auto expectSameFrames = [&](const char* when) {
        KOVMathPoint2D corners[2][4];
        for (const int i : {0, 1}) {
            KOVMathPoint2D* const each = corners[i];
            (i ? plain : label)->GetFrameBox(each[0], each[1], each[2], each[3]);
        }
        for (const int i : {0, 1, 2, 3}) EXPECT_EQ(corners[0][i], corners[1][i]) << when;
    };
    for (const KOVIDrwTextProperties_var symbol : {label, plain}) symbol->SetFrameType(KOVFrameRectangle);
    sheet_->Update();
    expectSameFrames("usual margins");
    for (const KOVIAnn2DSymbol_var& symbol : {library_.definition_, plain}) symbol->GetGlobalFrame()->SetMargins(5, 9);
    Follow();
    expectSameFrames("margins of the definition");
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
        const int changed = 1 - given;
        KOVIAnn2DSymbol_var symbol;
        KOVAnn2DSymbolFactory(view_.GetObject()).CreateSymbolFromReference(nullptr, {90, 20}, symbol);
        const KOVIAnn2DSymbol_var label = AddLabel(symbol->GetContent(), {1, 2}, library_.definition_);
        label->SetOrientationReference(changed);
        library_.text_->SetString(std::to_string(given).c_str());
        Follow();
        KOVBaseUnknown_var copy;
        KOVAnnTemplateInstantiationServices::Instantiate(otherView_.GetObject(), {5, 6}, nullptr, label.GetObject(),
                                                         copy);
        Follow();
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
    for (const KOVIDrwTextProperties_var text : ListTexts(library_.definition_)) text->SetScaleMode(KOVScaleNotApplied);
    Follow();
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
        KOVVisManager::MarkOutdated(sheet_);
        EXPECT_EQ(page, printScreen());
        EXPECT_EQ(page, Print());
    }
}

TEST_F(Labels, TellDittosOnlyOfNewColours)
{
    const KOVIVisProperties_var label = AddLabel();
    KOVDrawingDitto::Create(drawing_->CreateView(sheet_, "", 250, 50), view_, {});
    sheet_->Update();
    KOVI2DGeoVisu_var(sheet_)->GiveRep();
    unsigned present = 0;
    for (const unsigned blue : {200, 200, 100}) {
        KOVVisPropertiesValues values;
        values.SetColor(0, 0, blue);
        EXPECT_EQ(label->SetPropertiesAtt(values, KOVVPColor, KOVGeometryLine, KOVPartWhole), S_OK);
        EXPECT_EQ(sheet_->IsUpToDate(), blue == present);
        present = blue;
        sheet_->Update();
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
        const auto draw = [&] { return KOVMakeSVG({KOVI2DGeoVisu_var(ditto)->GiveRep(), 420, 297}); };
        sheet_->Update();
        const std::string before = draw();
        EXPECT_EQ(Count(before, ">Fixed<"), 1);
        EXPECT_EQ(KOVIAnnSet_var(far)->AddAnnotation(ditto.GetObject()), S_OK);
        far->Update();
        EXPECT_TRUE(far->IsUpToDate());
        EXPECT_EQ(draw(), before);
    }
}

TEST_F(Labels, ShareAnImportWhileTheirDefinitionIsOutOfReach)
{
    const KOVIAnn2DSymbol_var label = AddLabel(), other = AddLabel(otherView_, {10, 20}, library_.definition_);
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
        EXPECT_EQ(GetImport(label)->SetLabelRef(*library_.line_), E_UNEXPECTED);
        KOVBaseUnknown_var made;
        EXPECT_EQ(KOVIAnnLabelInstanceFactory_var(otherView_)
                      ->CreateLabelInstance(nullptr, nullptr, library_.line_.GetObject(), made),
                  E_UNEXPECTED);
    }
    KOVIAnnLabelImportSet_var set;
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
    KOVDrawingGeometry(content).AddLine({1, 2}, {31, 2});
    ASSERT_EQ(definition->SetNonUniformScale(true), S_OK);
    definition->SetLockRatio(false);
    ASSERT_EQ(definition->SetScale(2, 4), S_OK);
    const KOVIAnn2DSymbol_var plain = AddLabel(view_, {10, 20}, definition),
                              green = AddLabel(view_, {60, 20}, definition);
    KOVVisPropertiesValues values;
    values.SetColor(1, 200, 2);
    KOVIVisProperties_var(green)->SetPropertiesAtt(values, KOVVPColor, KOVGeometrySymbol);
    definition->SetScale(3, 3);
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
        HRESULT Visit(const KOVBaseUnknown_var& child) override { return Note(KOVIYubParm_var(child)->Name()), S_OK; }
    } visitor;
    const KOVIAnn2DSymbol_var label = AddLabel();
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
    EXPECT_EQ(ListImports(manager).Size(), 1) << "references share the imports of their manager";
    const KOVIAnn2DSymbol_var label = AddLabel(holder, {1, 2}, library_.definition_);
    EXPECT_EQ(ListImports(holder).Size(), 1);

    KOVBaseUnknown_var made;
    const KOVMathPoint2D position(3, 4);
    using Templates = KOVAnnTemplateInstantiationServices;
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
    library_.document_->SetLoaded(false);
    for (int i : {0, 1}) {
        KOVBaseUnknown_var copy;
        const KOVISpecObject_var& view = i ? far : otherView_;
        EXPECT_EQ(KOVAnnTemplateInstantiationServices::Instantiate(view.GetObject(), {50, 60}, nullptr,
                                                                   label.GetObject(), copy),
                  S_OK);
        copies[i] = copy;
        view->Update();
        EXPECT_EQ(ListImports(view), KOVListValKOVBaseUnknown_var({GetImport(copies[i])}));
        EXPECT_EQ(GetTexts(copies[i]), "Own ");
    }
    KOVAnnModelToolbox::DeleteSpec(label.GetObject());
    library_.document_->SetLoaded(true);
    library_.text_->SetString("New");
    EXPECT_EQ(Follow(), S_OK);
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
        KOVI2DGeoVisu_var(page)->GiveRep();
        KOVBaseUnknown_var copy;
        KOVAnnTemplateInstantiationServices::Instantiate(view.GetObject(), {50, 60}, nullptr, label.GetObject(), copy);
        for (const bool isUpdated : {false, true}) {
            if (isUpdated) page->Update();
            const std::string screen = KOVMakeSVG({KOVI2DGeoVisu_var(page)->GiveRep(), 100, 100});
            EXPECT_EQ(Count(screen, ">Fixed<"), page == sheet ? 1 : 2) << isUpdated;
            EXPECT_EQ(screen, PrintPage(page)) << isUpdated;
        }
    }
}

TEST_F(Labels, MayBeGivenTheContentOfTheirImport)
{
    const KOVIAnn2DSymbol_var label = AddLabel();
    EXPECT_EQ(label->SetContentFromReference(GetImport(label).GetObject()), S_OK);
    EXPECT_EQ(GetTexts(label), "Fixed Own ");
    EXPECT_TRUE(ListImports(view_).IsEmpty());
    const KOVIAnn2DSymbol_var other = AddLabel();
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
    EXPECT_EQ(KOVIAnn2DSymbol_var(GetImport(label))->SetAssociativeOrientation(line.GetObject(), {}), S_FALSE);
}

TEST_F(Labels, FollowDetails)
{
    const KOVISpecObject_var detail =
        library_.document_->CreateView(KOVISpecObject_var(library_.view_)->GetFather(), "Detail", 0, 0, 1, "DrwDetail");
    Library::AddText(detail, {1, 2}, "Detail");
    AddLabel(view_, {10, 20}, detail);
    EXPECT_EQ(Count(Print(), ">Detail<"), 1);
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
    AddLabel(detail, {1, 9}, Library().definition_);
    const KOVIAnn2DSymbol_var label = AddLabel(view_, {10, 20}, detail);
    const KOVDrawingDocument_var document(new KOVDrawingDocument);
    const KOVISpecObject_var sheet = document->CreateSheet("", 100, 100), far = document->CreateView(sheet, "", 0, 0);
    library_.document_->SetLoaded(false);
    KOVBaseUnknown_var copy;
    KOVAnnTemplateInstantiationServices::Instantiate(far.GetObject(), {5, 6}, nullptr, label.GetObject(), copy);
    EXPECT_EQ(KOVIAnnSet_var(otherView_)->AddAnnotation(label.GetObject()), S_OK);
    KOVAnnModelToolbox::DeleteSpec(view_.GetObject());
    for (const KOVISpecObject_var& page : {sheet_, sheet}) {
        page->Update();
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
    EXPECT_EQ(text->SetAssociativePosition(label.GetObject(), 0, false, {}, {}), S_OK);
    EXPECT_EQ(text->RemoveAssociativePosition(), S_OK);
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
            if (++heard == last) throw std::runtime_error("a listener failed");
        });
    do {
        heard = 0;
        ++last;
        try {
            AddLabel();
        } catch (const std::runtime_error&) {
            EXPECT_TRUE(ListImports(view_).IsEmpty()) << last;
            EXPECT_LE(container_->GetNumberOfFeatures(), features + 1) << last << ": the set of imports may stay";
        }
    } while (heard >= last);
    EXPECT_GT(last, 1);
    EXPECT_EQ(ListImports(view_).Size(), 1);
}

/// Neither when they follow a new edition of their definition nor when that changes.
TEST_F(Labels, KeepWhatWasTypedWhenAListenerInterruptsThem)
{
    library_.AddTable({"a", "b"});
    const KOVIDftText_var later = Library::AddText(Library::GetContent(library_.definition_), {2, 50}, "Later");
    KOVIAnnPickableInSymbol_var(later)->SetPickableInSymbol(true);
    const KOVDrawingDocument_var editions(new KOVDrawingDocument);
    const KOVISpecObject_var view = editions->CreateView(editions->CreateSheet("", 100, 100), "", 0, 0);
    int last = 0;
    for (bool isInterrupted = true; isInterrupted;) {
        const KOVIAnn2DSymbol_var label = AddLabel();
        KOVIDftText_var(ListCells(label)[2])->SetString("cell");
        ListTexts(label)[2]->SetString("text");
        KOVBaseUnknown_var edition;
        KOVAnnTemplateInstantiationServices::Instantiate(view.GetObject(), {50, 60}, nullptr,
                                                         library_.definition_.GetObject(), edition);
        const KOVIDrwTable_var table = GetTable(edition);
        const std::function<void()> changes[] = {
            [&] {
                table->AddRow(1, {"new"});
                GetInstance(label)->ReplaceLabel(edition.GetObject());
            },
            [&] { Follow(); },
            [&] {
                table->AddRow(1, {"new"});
                Follow();
            },
            [&] { Follow(); },
        };
        int heard = 0;
        ++last;
        KOVIModelEvents_var(view_)->GetDispatcher()->AddCallback(
            label, KOVModelConnexion, [&](const char*, KOVBaseUnknown*, const KOVNotification*, int) {
                if (++heard == last) throw std::runtime_error("a listener failed");
            });
        for (const auto& change : changes) {
            try {
                change();
            } catch (const std::runtime_error&) {
                KOVISpecObject_var(GetInstance(label))->SetUpToDate(false);
            }
        }
        EXPECT_EQ(GetTexts(label), "Own text ") << last;
        EXPECT_EQ(GetStrings(ListCells(label)), "new new a cell ") << last;
        isInterrupted = heard >= last;
        heard = last;
        KOVAnnModelToolbox::DeleteSpec(label.GetObject());
    }
    EXPECT_GT(last, 1);
}

/// An import that was copied in part says nothing about what its labels have of their own.
TEST_F(Labels, StayAsTheyAreWhenTheirSynchronisationIsInterrupted)
{
    const KOVIDrwTable_var definition = library_.AddTable({"a", "a"});
    KOVIAnnSymbolModel_var(library_.definition_)->SetScale(2, 2);
    const KOVIAnn2DSymbol_var label = AddLabel();
    const KOVBaseUnknown_var table = GetTable(label), text = ListTexts(label)[1];
    KOVIDftText_var(ListCells(label)[2])->SetString("typed");
    std::string cells = "a typed ";
    int last = 0, heard = 0;
    KOVIModelEvents_var(GetImport(label))
        ->GetDispatcher()
        ->AddCallback(label, KOVModelConnexion, [&](const char*, KOVBaseUnknown*, const KOVNotification*, int) {
            if (++heard == last) throw std::runtime_error("a listener failed");
        });
    do {
        const std::string string = std::to_string(++last), before = GetTexts(label);
        heard = 0;
        library_.text_->SetString(string);
        definition->AddRow(1, {"a"}); // only its name tells it from the others
        try {
            Services::SynchronizeAllLabelsWithLink(view_);
        } catch (const std::runtime_error&) {
            KOVISpecObject_var(GetInstance(label))->SetUpToDate(false);
            sheet_->Update();
            EXPECT_TRUE(GetTexts(label) == before || GetTexts(label) == string + ' ') << last;
            double horizontal = 0, vertical = 0;
            KOVIAnnSymbolModel_var(label)->GetScale(horizontal, vertical);
            EXPECT_TRUE(horizontal == 2 && vertical == 2) << last;
        }
        const bool isInterrupted = heard >= last;
        Follow();
        EXPECT_EQ(GetTexts(label), string + ' ');
        EXPECT_EQ(GetStrings(ListCells(label)), cells.insert(0, "a ")) << last;
        EXPECT_TRUE(GetTable(label) == table && ListTexts(label)[1] == text) << last;
        if (!isInterrupted) break;
    } while (!HasFailure());
    EXPECT_GT(last, 1);
}

TEST_F(Labels, LeaveNothingWhenTheyCantBeMade)
{
    const KOVCheckLog log;
    KOVIAnnLabelImportSet_var set;
    KOVIAnnLabelImportSetManager_var(view_)->GetOrCreateImportSet(set);
    const int features = container_->GetNumberOfFeatures();
    KOVBaseUnknown_var label;
    for (const KOVISpecObject_var& wrong : {KOVISpecObject_var(), library_.line_, KOVISpecObject_var(library_.text_)})
        EXPECT_EQ(
            KOVIAnnLabelInstanceFactory_var(view_)->CreateLabelInstance(nullptr, nullptr, wrong.GetObject(), label),
            E_UNEXPECTED);
    EXPECT_FALSE(label);
    EXPECT_EQ(container_->GetNumberOfFeatures(), features);
    KOVListValKOVBaseUnknown_var filled{view_};
    EXPECT_EQ(set->GetImports(filled), E_INVALIDARG);
}

} // namespace
