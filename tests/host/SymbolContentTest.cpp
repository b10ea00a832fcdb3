/*
 * Checks symbols that carry a content of their own, and texts that show pictures. The first
 * fixture puts a symbol into a view and fills its content with a line, a text and a further
 * symbol; the tests then list, copy, replace, move and change these elements and watch what the
 * symbol and the view notice. Refusal makes one type of symbol reject a content, to show that a
 * failure leaves nothing behind. The second fixture checks who owns a picture when the texts that
 * show it are copied, moved to another document or removed.
 */
#include "CORBAAny.h"
#include "KOV2DCustomRep.h"
#include "KOVAnnAnnotationIsALabelInstFilter.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnnAnnotation.h"
#include "KOVIAnnAnnotationSet.h"
#include "KOVIAnnContentDefinitionProvider.h"
#include "KOVIAnnSet.h"
#include "KOVIAnnTemplateSet.h"
#include "KOVIDftViewPositioning.h"
#include "KOVIDibBuildPathFromView.h"
#include "KOVIDibVisuPriority.h"
#include "KOVIDifRepresentation.h"
#include "KOVIDifRepresentationAccess.h"
#include "KOVIDifSymbolContainer.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIEventPublisher.h"
#include "KOVIModelEvents.h"
#include "KOVIProperty.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwAnnSymbol.h"
#include "KOVKeysView.h"
#include "KOVNotification.h"
#include "KOVTiedElement.h"
#include "LifeCycleObject.h"
#include "StubKOVIAnnSymbolModel.h"
#include "TestDrawing.h"

KOV_TEST_TYPE(ClosedSymbol, "DrwAnnSymbol")

namespace {

namespace Keys = KOVKeySetDraftCatalog;

/// Takes no content.
class Refusal : public StubKOVIAnnSymbolModel<> {
public:
    using StubKOVIAnnSymbolModel::StubKOVIAnnSymbolModel;
    // With this the provider fails at its last step, when a content for the symbol may already
    // have been made.
    HRESULT SetContent(KOVBaseUnknown*) override { return E_FAIL; }
};

class SymbolContent : public TestDrawing {
protected:
    static KOVISpecObject_var GetContent(const KOVISpecObject_var& symbol)
    {
        return KOVIAnnSymbolModel_var(symbol)->GetContent();
    }
    KOVISpecObject_var AddSymbol(const KOVISpecObject_var& view) const
    {
        const KOVISpecObject_var symbol = Add("DrwAnnSymbol", view);
        // GetContent and the elements added to a content depend on this; a symbol from Add alone
        // isn't given one here.
        EXPECT_EQ(KOVIAnnContentDefinitionProvider_var(container_)->CreateDefaultContent(symbol), S_OK);
        return symbol;
    }
    static KOVListValKOVBaseUnknown_var
    List(const KOVISpecObject_var& symbol, HRESULT (KOVIDifRepresentationAccess::*list)(KOVListValKOVBaseUnknown_var&))
    {
        // The list starts with an element that doesn't belong in it, so a call that appends
        // without emptying it first is noticed.
        KOVListValKOVBaseUnknown_var elements{symbol};
        EXPECT_EQ(((*KOVIDifRepresentationAccess_var(GetContent(symbol))).*list)(elements), S_OK);
        return elements;
    }
    // Names for the three numbered lists, passed to List as pointers to member functions.
    static constexpr auto Geometry = &KOVIDifRepresentationAccess::GetRepresentationList1,
                          Annotations = &KOVIDifRepresentationAccess::GetRepresentationList2,
                          Symbols = &KOVIDifRepresentationAccess::GetRepresentationList3;

    // The order matters, as members are initialised one after the other: the content comes from
    // the symbol, and the elements below go into the content. The inner symbol has a content too,
    // so contents are nested two deep.
    const KOVISpecObject_var symbol_ = AddSymbol(view_), content_ = GetContent(symbol_);
    const KOVISpecObject_var line_ = KOVDrawingGeometry(content_).AddLine({1, 2}, {3, 4}),
                             text_ = Add("DrwText", content_), inner_ = AddSymbol(content_);
};

TEST_F(SymbolContent, HoldsElementsThatSeeTheSymbol)
{
    EXPECT_TRUE(content_->GetFather() == symbol_);
    EXPECT_TRUE(KOVIDifRepresentation_var(content_));
    EXPECT_FALSE(KOVIAnn2DPresentationContext_var(content_));
    EXPECT_FALSE(KOVIDftViewPositioning_var(content_));
    KOVIAnnAnnotationSet_var set;
    EXPECT_EQ(KOVIAnnAnnotation_var(text_)->GetAnnotationSet(set), S_OK);
    // For an element in a content the set is the symbol around it, not the content itself; for the
    // symbol it is the view. The arrow made below lies in neither and has none.
    EXPECT_TRUE(set == symbol_);
    EXPECT_EQ(KOVIAnnAnnotation_var(symbol_)->GetAnnotationSet(set), S_OK);
    EXPECT_TRUE(set == view_);
    EXPECT_EQ(KOVIAnnAnnotation_var(Make("DftArrow"))->GetAnnotationSet(set), E_FAIL);
    EXPECT_TRUE(KOVIAnnTemplateSet_var(Make("PCCMemDIFLabelTemplate")));

    const KOVISpecObject_var instance = Add("AnnLabelInstance", content_);
    // Every element is in one list only: the inner symbol isn't among the annotations, whereas a
    // label instance is.
    EXPECT_EQ(List(symbol_, Geometry), KOVListValKOVBaseUnknown_var({line_}));
    EXPECT_EQ(List(symbol_, Annotations), KOVListValKOVBaseUnknown_var({text_, instance}));
    EXPECT_EQ(List(symbol_, Symbols), KOVListValKOVBaseUnknown_var({inner_}));
    KOVAnnAnnotationIsALabelInstFilter labels;
    // The filter takes all annotations but hands out the label instance alone.
    for (const KOVBaseUnknown_var& element : List(symbol_, Annotations)) labels.Filter(element.GetObject());
    EXPECT_TRUE(labels.Next() == instance);
    EXPECT_FALSE(labels.HasNext());
}

TEST_F(SymbolContent, IsCopiedFromOtherDocuments)
{
    const KOVDrawingDocument_var other(new KOVDrawingDocument);
    const KOVISpecObject_var copy = other->GetContainer()->CreateFeature("DrwAnnSymbol");
    const KOVIAnnContentDefinitionProvider_var provider = other->GetContainer();
    const KOVISpecAttrAccess_var original = symbol_, copied = copy;
    // The text refers to the line through its position, and the symbol names elements of its
    // content in two attributes. In a copy such references have to lead to the copied elements,
    // not back into the first document.
    const KOVISpecObject_var tie = AddTo(text_, "AssocPos", "DrwAssociativePosition");
    const KOVISpecAttrAccess_var tied = tie;
    tied->SetSpecObject(tied->GetAttrKey("Element"), line_);
    original->SetSpecObject(Keys::DrwAnnSymbolPublishedShapes, line_);
    original->SetSpecObject(Keys::DrwAnnSymbolMaster, text_);

    for (int i = 1; i <= 2; ++i) { // the second time in place of the first
        ASSERT_EQ(provider->CreateContentFromReference(symbol_.GetObject(), copy), S_OK);
        const KOVISpecObject_var line = List(copy, Geometry)[1], text = List(copy, Annotations)[1];
        EXPECT_TRUE(line->GetFeatContainer() == other->GetContainer());
        EXPECT_EQ(KOVISpecAttrAccess_var(line)->GetDoubleList(KOVISpecAttrAccess_var(line)->GetAttrKey("Points")),
                  KOVRawColldouble({1, 2, 3, 4}));
        const KOVISpecAttrAccess_var tiedCopy =
            KOVISpecAttrAccess_var(text)->GetSpecObject(KOVISpecAttrAccess_var(text)->GetAttrKey("AssocPos"));
        // The key of the original serves for the copy as well, since both are of the same type.
        EXPECT_TRUE(tiedCopy->GetSpecObject(tied->GetAttrKey("Element")) == line);
        EXPECT_EQ(copied->GetSpecObjectList(Keys::DrwAnnSymbolPublishedShapes), KOVListValKOVISpecObject_var({line}));
        // The published shapes are carried over to the copy, the master is not.
        EXPECT_FALSE(copied->GetSpecObject(Keys::DrwAnnSymbolMaster));
        EXPECT_EQ(List(copy, Symbols).Size(), 1);
        EXPECT_TRUE(GetContent(List(copy, Symbols)[1])) << "with its own content";
        // One line also after the second round: the new content replaces the former one instead of
        // joining it.
        EXPECT_EQ(List(copy, Geometry).Size(), 1);
    }
    EXPECT_EQ(List(symbol_, Geometry), KOVListValKOVBaseUnknown_var({line_})) << "which stays as it was";

    // The content to be read is here the one to be replaced, so it has to be copied before it is
    // removed.
    ASSERT_EQ(provider->CreateContentFromReference(copy.GetObject(), copy), S_OK);
    EXPECT_TRUE(copied->GetSpecObject(Keys::DrwAnnSymbolPublishedShapes, 1) == List(copy, Geometry)[1])
        << "from itself";
}

TEST_F(SymbolContent, IsMadeFromDetailsTemplatesAndElements)
{
    const KOVIAnnContentDefinitionProvider_var provider = container_;
    const KOVISpecObject_var detail = drawing_->CreateView(sheet_, "Detail", 0, 0, 1, "DrwDetail"),
                             holder = Make("DIFTextTemplate");
    KOVDrawingGeometry(detail).AddCircle({1, 2}, 3);
    KOVDrawingGeometry(detail).AddPoint({4, 5});
    ASSERT_EQ(provider->CreateContentFromReference(detail.GetObject(), symbol_), S_OK);
    // The circle and the point of the detail. The symbol had one line before, so the number also
    // shows that the old content isn't kept.
    EXPECT_EQ(List(symbol_, Geometry).Size(), 2);
    EXPECT_TRUE(line_.IsNull()) << "the old content has gone";

    // The elements may also come from a template that holds annotations, here a table.
    KOVIAnnSet_var(holder)->AddAnnotation(Make("DrwTable").GetObject());
    ASSERT_EQ(provider->CreateContentFromReference(holder.GetObject(), symbol_), S_OK);
    EXPECT_STREQ(List(symbol_, Annotations)[1]->IsA(), "DrwTable");

    // Counted before the attempts that are refused, to compare with the number after them.
    const int features = container_->GetNumberOfFeatures();
    const KOVISpecObject_var closed = Make(ClosedSymbol), content = AddTo(closed, "Content", "DifSymbolContent");
    // The type ClosedSymbol has Refusal as its symbol model, so both calls fail although their
    // arguments are valid.
    EXPECT_EQ(provider->CreateContentFromReference(detail.GetObject(), closed), E_FAIL);
    EXPECT_EQ(provider->CreateDefaultContent(closed), E_FAIL);
    EXPECT_EQ(provider->CreateContentFromReference(nullptr, symbol_), E_INVALIDARG);
    EXPECT_EQ(provider->CreateDefaultContent(nullptr), E_INVALIDARG);
    EXPECT_EQ(provider->CreateDefaultContent(Make("DrwWelding")), E_FAIL) << "no symbol";
    // The three are the closed symbol, its content and the welding, all made by the test itself. A
    // content that was made and then refused would add to the number if it weren't removed again.
    EXPECT_EQ(container_->GetNumberOfFeatures(), features + 3);
    EXPECT_FALSE(content.IsNull()) << "what was refused changes nothing";
    // Still the table from the template: the call without a reference didn't empty the content.
    EXPECT_EQ(List(symbol_, Annotations).Size(), 1);
}

TEST_F(SymbolContent, TellsTheSymbolWhatChangesInIt)
{
    int told = 0; // of what lies in the symbols; they may have news of their own
    KOVIModelEvents_var(symbol_)->GetDispatcher()->AddCallback(
        symbol_, KOVModelConnexion, [&](const char*, KOVBaseUnknown*, const KOVNotification* heard, int) {
            const auto* news = dynamic_cast<const KOVModelNotification*>(heard);
            // News about symbols is skipped, as a symbol may report changes of its own in answer
            // to those of its elements, and the count would then depend on them.
            if (news && !news->GetModelObject()->IsAKindOf("DrwAnnSymbol")) ++told;
        });
    KOVDrawingGeometry::Move(line_, {1, 1});
    EXPECT_EQ(told, 1);
    // This line lies in the content of the inner symbol, which lies in that of the outer one. Its
    // news passes both symbols, and the outer one must hear of it once, not once for each level.
    const KOVISpecObject_var deep = KOVDrawingGeometry(GetContent(inner_)).AddLine({0, 0}, {1, 0});
    EXPECT_EQ(told, 2);
    KOVDrawingGeometry::Move(deep, {1, 1});
    EXPECT_EQ(told, 3) << "once, however deep it lies";
}

TEST_F(SymbolContent, LiesWhereItsSymbolDoes)
{
    const KOVIDrwAnnotation_var symbol = symbol_;
    symbol->SetPosition(10, 5);
    // A quarter turn to the left takes (11, 2) to (-2, 11), and the position (10, 5) makes it (8,
    // 16). The scale mode and the anchor point set below add no factor and no offset to this.
    symbol->SetOrientation(90);
    const KOVIDrwTextProperties_var properties = symbol_;
    properties->SetScaleMode(KOVScaleApplied);
    properties->SetAnchorPoint(KOVDrwAnchorPoint(int{KOVAnchorTypeFrameAndOrigin} + KOVAnchorMiddleCenter));
    // The view shows (11, 2) of its content at (8, 16): turned left, and moved by (10, 5).
    const KOVISpecObject_var point = KOVDrawingGeometry(content_).AddPoint({11, 2});
    const auto seen = KOVFindOutline(point, geometry_.AddPoint({0, 0}));
    ASSERT_TRUE(seen);
    EXPECT_NEAR(seen->Eval(0).point.GetX(), 8, 1e-6);
    EXPECT_NEAR(seen->Eval(0).point.GetY(), 16, 1e-6);
}

TEST_F(SymbolContent, OfImportsIsNotListed)
{
    const KOVISpecObject_var imports = AddTo(view_, "LablImpSet", "AnnLabelImportSet"),
                             import = AddTo(imports, "LabelImports", "AnnLabelImport"),
                             content = AddTo(import, "Content", "DifSymbolContent");
    // This symbol lies below the view as well, but in the content of an import, and must be
    // missing from both lists. The inner symbol is expected in them, so the search does enter the
    // contents of symbols.
    AddSymbol(content);
    for (const KOVISpecObject_var& container : {drawing_->GetRoot(), view_}) {
        KOVListValKOVBaseUnknown_var symbols;
        EXPECT_EQ(KOVIDifSymbolContainer_var(container)->ListSymbols(symbols), S_OK);
        EXPECT_EQ(symbols, KOVListValKOVBaseUnknown_var({symbol_, inner_}));
    }
}

TEST_F(SymbolContent, PutsElementsOverEachOtherByTheirPriority)
{
    const KOVIDibVisuPriority_var element = line_;
    // Fetches the representation anew each time, so the checks see what is drawn and not just what
    // the element has stored.
    auto getDrawn = [&] {
        const KOVRep_var rep = KOVI2DGeoVisu_var(line_)->GiveRep();
        return KOVSysDynamicCast<KOV2DCustomRep>(rep.GetObject())->GetAttribut(0).GetVisualPriority();
    };
    unsigned priority = 0;
    EXPECT_EQ(element->GetVisuPriority(priority), S_OK);
    EXPECT_EQ(getDrawn(), priority);
    EXPECT_EQ(element->SetVisuPriority(9), S_OK);
    EXPECT_EQ(getDrawn(), 9u);
    // 16 is out of range. The refusal must leave the 9 in place, also in what is drawn.
    EXPECT_EQ(element->SetVisuPriority(16), E_INVALIDARG);
    EXPECT_EQ(getDrawn(), 9u);
}

// --- pictures

class Pictures : public TestDrawing {
protected:
    KOVISpecObject_var AddText(const KOVISpecObject_var& picture) const
    {
        const KOVISpecObject_var text = Add("DrwText");
        const KOVISpecAttrAccess_var attributes = text;
        // What a text shows may be a picture or a view; the tests below treat the two differently.
        attributes->SetSpecObject(attributes->GetAttrKey("FrameContent"), picture);
        return text;
    }
    static KOVISpecObject_var GetPicture(const KOVISpecAttrAccess_var& text)
    {
        return text->GetSpecObject(text->GetAttrKey("FrameContent"));
    }
};

TEST_F(Pictures, GoAlongWithCopiesOfTexts)
{
    const KOVISpecObject_var picture = Make("AnnRasterImageStream"), text = AddText(picture);
    KOVIProperty_var(picture)->SetValue("ImageWidth", 12.5);
    const KOVDrawingDocument_var other(new KOVDrawingDocument);
    // In the same document as in another one, the copied text gets a picture of its own, which
    // lies in the container of the copy and keeps its properties.
    for (const KOVIContainer_var& container : {container_, other->GetContainer()}) {
        const KOVISpecObject_var copy = GetPicture(text->InstanciateForCopy(container, ""));
        ASSERT_TRUE(copy);
        EXPECT_FALSE(copy == picture);
        EXPECT_TRUE(copy->GetFeatContainer() == container);
        EXPECT_TRUE(KOVIProperty_var(copy)->HasProperty("ImageWidth"));
    }
    const KOVISpecObject_var shown = AddText(view_);
    EXPECT_TRUE(GetPicture(shown->InstanciateForCopy(container_, "")) == view_) << "a view isn't copied";
}

TEST_F(Pictures, GoAlongToAnotherDocument)
{
    const KOVISpecObject_var picture = Make("AnnRasterImageStream"), first = AddText(picture),
                             second = AddText(picture), third = AddText(view_);
    KOVIProperty_var(picture)->SetValue("ImageWidth", 12.5);
    const KOVDrawingDocument_var other(new KOVDrawingDocument);
    const KOVISpecObject_var view = other->CreateView(other->CreateSheet("Other", 420, 297), "Other", 0, 0);
    // When the first text leaves, the second still shows the picture, so the first gets a copy.
    // When the second leaves, no other text needs the picture and it moves along itself. The
    // comparison with the original must therefore hold for the second text only.
    for (const KOVISpecObject_var& text : {first, second}) {
        EXPECT_EQ(KOVIAnnSet_var(view)->AddAnnotation(text.GetObject()), S_OK);
        const KOVISpecObject_var shown = GetPicture(text);
        ASSERT_TRUE(shown);
        EXPECT_EQ(shown == picture, text == second) << "whoever stays keeps it";
        EXPECT_TRUE(shown->GetFeatContainer() == other->GetContainer());
        EXPECT_TRUE(KOVIProperty_var(shown)->HasProperty("ImageWidth"));
    }
    EXPECT_EQ(KOVIAnnSet_var(view)->AddAnnotation(third.GetObject()), S_OK);
    EXPECT_FALSE(GetPicture(third) == view_) << "a view stays where it is";
}

TEST_F(Pictures, GoWithTheLastTextThatShowsThem)
{
    const KOVISpecObject_var picture = Make("AnnVectorImageStream"), first = AddText(picture),
                             second = AddText(picture), third = AddText(view_);
    // The picture has to outlive the first text, because the second still shows it, and goes with
    // the second. A view isn't owned by a text that shows it and stays when that text is removed.
    LifeCycleObject_var(first)->remove(KOVDeleted);
    EXPECT_FALSE(picture.IsNull());
    LifeCycleObject_var(second)->remove(KOVDeleted);
    EXPECT_TRUE(picture.IsNull());
    LifeCycleObject_var(third)->remove(KOVDeleted);
    EXPECT_FALSE(view_.IsNull());
}

} // namespace

// Makes Refusal the symbol model of ClosedSymbol alone; the plain symbols of the other tests still
// accept a content.
KOV_BOA(KOVIAnnSymbolModel, Refusal, ClosedSymbol)
