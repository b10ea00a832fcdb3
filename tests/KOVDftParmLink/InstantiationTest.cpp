/*
 * Checks how templates for texts, balloons, labels and symbols become annotations, and what
 * happens to their links on the way. The fixture keeps a template with the model text "M6" in a
 * catalog document apart from the drawing; a call copies it to a place in the view, hands the
 * result out through made_, and may solve its fields from a given object or tie them to it. Tests
 * compare counts of features and drawn elements before and after, to see that a refused or
 * interrupted call leaves nothing behind and that the model stays as it was.
 */
#include "DftOrientationReference.h"
#include "GetString.h"
#include "KOVAnnLinkTemplate.h"
#include "KOVAnnTemplateServices.h"
#include "KOVCheck.h"
#include "KOVDrwParmLinksServices.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnDimText.h"
#include "KOVIAnnDimTextFactory.h"
#include "KOVIAnnLabelImport.h"
#include "KOVIAnnLabelInstance.h"
#include "KOVIAnnLinkDescriptor.h"
#include "KOVIAnnSet.h"
#include "KOVIDftBalloon.h"
#include "KOVIDibTemplateGetMain.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwParmLink.h"
#include "KOVIDrwParmLinks.h"
#include "KOVIDrwParmLinksMediator.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextTemplate.h"
#include "KOVIEventPublisher.h"
#include "KOVIInstanceAttributes.h"
#include "KOVIModelEvents.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIYubParmFactory.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVKeysDrwAnnSymbol.h"
#include "KOVNotification.h"
#include "KOVOmbObjectInContext.h"
#include "KOVSymbolType.h"
#include "StubKOVIAnnSymbolModel.h"
#include "StubKOVIDifTemplateObservable.h"
#include "StubKOVIInstanceAttributes.h"
#include "TestDrawing.h"
#include "TestTemplates.h"
#include <stdexcept>

// Types for these tests alone; the KOV_BOA lines at the end of the file tie implementations to
// them without touching ordinary views and texts.
KOV_TEST_TYPE(ScaledView, "View")
KOV_TEST_TYPE(NoSet, "DrwText")

namespace {

using Services = KOVAnnTemplateInstantiationServices;

// A drawing type of its own, so that Followers answers for the fixture's drawing and not for the
// plain documents used as catalog and parts.
class FollowedDrawing : public KOVDrawingDocument {
    KOV_CLASS(FollowedDrawing, KOVDrawingDocument)
};

class Followers : public StubKOVIDifTemplateObservable<> {
public:
    using StubKOVIDifTemplateObservable::StubKOVIDifTemplateObservable;
    void SignalChange() override { Note("followers"); }
};

/// A drawing, and a catalog with a template in another document.
class Instantiation : public TestDrawing {
protected:
    Instantiation() : TestDrawing(new FollowedDrawing) {}

    KOVISpecObject_var MakeTemplate(const char* type = "DIFTextTemplate") const
    {
        return catalog_->GetContainer()->CreateFeature(type);
    }
    // Takes the way through the view's factory; other tests call the services directly. The result
    // lands in made_, which the next call overwrites.
    HRESULT Instantiate(const KOVMathPoint2D& position, const KOVBaseUnknown_var& element = nullptr)
    {
        return KOVIAnnBaseFactory_var(view_)->Instantiate(position, template_.GetObject(), element.GetObject(), made_);
    }
    static KOVMathPoint2D GetPosition(const KOVIDrwAnnotation_var& annotation)
    {
        double x = 0, y = 0;
        annotation->GetPosition(x, y);
        return {x, y};
    }
    // Counts the graphic children of the view, which shows whether something was drawn that the
    // feature count alone would not reveal.
    int CountDrawn() const
    {
        const KOVRep_var rep = KOVI2DGeoVisu_var(view_)->GiveRep();
        return KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject())->GetChildren().Size();
    }

    const KOVDrawingDocument_var catalog_{new KOVDrawingDocument};
    const KOVISpecObject_var template_ = MakeTemplate();
    // Needs template_, which needs catalog_, so these members have to keep their order. Its place
    // {30, 40} and text "M6" are what later checks start from.
    const KOVIDrwText_var model_ = KOVIAnnBaseFactory_var(template_)->CreateDrwText(30, 40, "M6");
    KOVBaseUnknown_var made_;
};

TEST_F(Instantiation, CopiesATextIntoAView)
{
    const KOVISpecObject_var hole = geometry_.AddCircle({20, 10}, 5);
    Listen(Add("DrwText"));
    view_->Update();
    const int drawn = CountDrawn(), features = catalog_->GetContainer()->GetNumberOfFeatures();
    TakeLog();
    ASSERT_EQ(Instantiate({7, 8}, hole), S_OK);
    // The whole string is compared, so the order is part of the check: recording and KOVModify
    // come before the followers are told, and KOVCreate comes last.
    EXPECT_EQ(TakeLog(), "recorded KOVModify followers KOVCreate ");
    EXPECT_TRUE(KOVISpecObject_var(made_)->GetFather() == view_);
    EXPECT_EQ(GetString(made_), "M6");
    EXPECT_EQ(GetPosition(made_), KOVMathPoint2D(7, 8));
    EXPECT_EQ(CountDrawn(), drawn + 1);
    KOVDrawingGeometry::Move(hole, {1, 2});
    view_->Update();
    EXPECT_EQ(GetPosition(made_), KOVMathPoint2D(8, 10)) << "it is tied to the element";
    EXPECT_EQ(GetPosition(model_), KOVMathPoint2D(30, 40));
    EXPECT_EQ(catalog_->GetContainer()->GetNumberOfFeatures(), features);

    // A copy of the copy takes its place, not what that is tied to.
    KOVBaseUnknown_var second;
    // Without a position the copy is put where its source stands, {8, 10}. The circle then moves
    // by {4, 2}: the first text follows to {12, 12}, the copy stays.
    EXPECT_EQ(Services::Instantiate(view_.GetObject(), nullptr, nullptr, made_.GetObject(), second), S_OK);
    KOVDrawingGeometry::Move(hole, {4, 2});
    view_->Update();
    EXPECT_EQ(GetPosition(made_), KOVMathPoint2D(12, 12));
    EXPECT_EQ(GetPosition(second), KOVMathPoint2D(8, 10));
}

TEST_F(Instantiation, LeavesNothingWhenAListenerInterruptsIt)
{
    view_->Update();
    const int features = container_->GetNumberOfFeatures(), drawn = CountDrawn();
    int heard = 0, last = 0;
    KOVIModelEvents_var(view_)->GetDispatcher()->AddCallback(
        view_, KOVModelConnexion, [&](const char*, KOVBaseUnknown*, const KOVNotification*, int) {
            // Breaks off at the notification whose number is last, which grows by one with each
            // round of the loop.
            if (++heard == last) throw std::runtime_error("a listener failed");
        });
    do {
        heard = 0;
        ++last;
        try {
            Instantiate({7, 8});
        } catch (const std::runtime_error&) {
            EXPECT_EQ(container_->GetNumberOfFeatures(), features) << last;
            EXPECT_EQ(CountDrawn(), drawn) << last;
        }
    } while (heard >= last);
    // The loop ends with the round that hears fewer notifications than last and so runs through:
    // with three notifications, rounds 1 to 3 would throw and round 4 succeed. More than one round
    // proves that the listener was called at all.
    EXPECT_GT(last, 1);
    EXPECT_EQ(CountDrawn(), drawn + 1);
}

TEST_F(Instantiation, TakesTemplatesAndOtherTargetsThanViews)
{
    const KOVISpecObject_var other = MakeTemplate();
    ASSERT_EQ(Services::Instantiate(other.GetObject(), {7, 8}, nullptr, model_.GetObject(), made_), S_OK);
    KOVBaseUnknown_var main;
    EXPECT_EQ(KOVIDibTemplateGetMain_var(other)->GetMain(main), S_OK);
    EXPECT_TRUE(main == made_);
    EXPECT_EQ(GetPosition(made_), KOVMathPoint2D(7, 8));

    const KOVCheckLog log;
    const int features = container_->GetNumberOfFeatures();
    EXPECT_EQ(Services::Instantiate(nullptr, {7, 8}, nullptr, model_.GetObject(), made_), E_UNEXPECTED);
    EXPECT_EQ(Services::Instantiate(sheet_.GetObject(), {7, 8}, nullptr, model_.GetObject(), made_), E_INVALIDARG);
    // A refused call empties the result, which still held the copy made above.
    EXPECT_FALSE(made_);
    for (const KOVISpecObject_var& wrong : {KOVISpecObject_var(), MakeTemplate(), geometry_.AddCircle({0, 0}, 1)})
        EXPECT_EQ(Services::Instantiate(view_.GetObject(), {7, 8}, nullptr, wrong.GetObject(), made_), E_UNEXPECTED);
    // The templates are made in the catalog, so the circle is the one feature the loop adds to the
    // drawing.
    EXPECT_EQ(container_->GetNumberOfFeatures(), features + 1) << "the circle";
}

TEST_F(Instantiation, PutsTheHeadOfTheFirstLeaderToThePosition)
{
    const KOVIDrwEltWithLeader_var model = model_;
    KOVIDrwLeader_var first, other;
    // The model gets a leader with a bend, a leader on that leader and two more beside it;
    // GetNbLeader counts 3 because the nested one doesn't belong to the text itself.
    model->AddLeader(0, {10, 20}, KOVSymbolFilledArrow, first);
    first->AddPoint(1, 15, 30);
    KOVIDrwEltWithLeader_var(first)->AddLeader(0, {0, 0}, KOVSymbolFilledArrow, other);
    for (const KOVMathPoint2D& head : {KOVMathPoint2D(1, 1), KOVMathPoint2D(2, 2)})
        model->AddLeader(0, head, KOVSymbolFilledArrow, other);
    ASSERT_EQ(model->GetNbLeader(), 3);

    const KOVISpecObject_var hole = geometry_.AddCircle({20, 10}, 5);
    ASSERT_EQ(Instantiate({25.1, 10}, hole), S_OK);
    const KOVIDrwEltWithLeader_var element = made_;
    ASSERT_EQ(element->GetNbLeader(), 1);
    const KOVIDrwLeader_var leader = element->GetLeader(1);
    EXPECT_EQ(KOVIDrwEltWithLeader_var(leader)->GetNbLeader(), 0);
    EXPECT_EQ(leader->GetNbPoints(), 2);
    // The head moves from {10, 20} to {25.1, 10}, a shift of {15.1, -10}. The text at {30, 40} and
    // the bend at {15, 30} are shifted alike, to {45.1, 30} and {30.1, 20}.
    EXPECT_EQ(GetPosition(made_), KOVMathPoint2D(45.1, 30));
    EXPECT_EQ(leader->GetPoint(2), KOVMathPoint2D(30.1, 20));
    KOVDrawingGeometry::Move(hole, {1, 2});
    view_->Update();
    // The circle's centre is now {21, 12}; a head at distance 5, the radius, lies on it again.
    EXPECT_NEAR(leader->GetPoint(1).DistanceTo({21, 12}), 5, 1e-6) << "its head is tied to the element";
    EXPECT_EQ(model->GetNbLeader(), 3);
}

TEST_F(Instantiation, GivesEachTextTheValuesOfItsOwnObject)
{
    using Texts = KOVDrwTextTemplateInstantiationServices;
    const KOVISpecObject_var detail = drawing_->CreateView(sheet_, "Detail", 10, 20, 5),
                             hole = geometry_.AddCircle({20, 10}, 5);
    const KOVCheckLog log;
    auto make = [&](const KOVISpecObject_var& value) {
        return Texts::InstantiateFromCatalog(view_.GetObject(), {7, 8}, nullptr, template_.GetObject(),
                                             value.GetObject(), made_);
    };
    EXPECT_EQ(make(view_), E_INVALIDARG) << "a text without templates";
    InsertTemplate(model_, "View", "Name");
    InsertTemplate(model_, "View", "Scale");
    const int features = container_->GetNumberOfFeatures(), drawn = CountDrawn();
    EXPECT_EQ(make(hole), E_UNEXPECTED);
    EXPECT_FALSE(made_);
    EXPECT_EQ(container_->GetNumberOfFeatures(), features) << "nothing is left of it";
    EXPECT_EQ(CountDrawn(), drawn);

    EXPECT_EQ(make(view_), S_OK);
    // The fields are joined without blanks: "M6", the name "View" and the scale "2 : 1".
    EXPECT_EQ(GetString(made_), "M6View2 : 1");
    EXPECT_EQ(make(detail), S_OK);
    EXPECT_EQ(GetString(made_), "M6Detail5 : 1");
    EXPECT_EQ(GetString(model_), "M6[Name][Scale]");
    // A solved text still knows its fields, so another object can fill them; but once the model
    // itself is solved, it no longer serves as a template.
    EXPECT_EQ(Texts::SolveLinkTemplate(made_, view_.GetObject()), S_OK) << "solved once more";
    EXPECT_EQ(GetString(made_), "M6View2 : 1");

    EXPECT_EQ(Texts::SolveLinkTemplate(model_, view_.GetObject()), S_OK);
    EXPECT_EQ(make(view_), E_INVALIDARG) << "a template that is solved";
}

void SetMaterial(const KOVIInstanceAttributes_var& part, const char* material)
{
    const KOVIYubParm_var value = KOVParmDictionary::GetVolatileFactory()->CreateString("Material", material);
    // Stores the value taken out of a volatile parameter, which serves just to make a value of the
    // right type.
    part->SetValue("Material", value->Value());
}

TEST_F(Instantiation, GivesEachTextLinksOfItsOwn)
{
    InsertTemplate(model_, "Product", "Material");
    KOVDrawingDocument_var parts[] = {new KOVDrawingDocument, new KOVDrawingDocument};
    SetMaterial(parts[0], "steel");
    SetMaterial(parts[1], "brass");
    KOVOmbObjectInContext_var seen;
    KOVOmbObjectInContext::CreateObjectInContext({drawing_, parts[1]}, drawing_, parts[1], seen);
    const KOVBaseUnknown_var values[] = {parts[0], seen};
    KOVIDrwText_var texts[2];
    const KOVISpecObject_var views[] = {view_, drawing_->CreateView(sheet_, "", 10, 20, 5)};
    for (int i : {0, 1}) {
        ASSERT_EQ(KOVDrwTextTemplateInstantiationServices::InstantiateWithLinks(
                      views[i].GetObject(), {7, 8}, nullptr, template_.GetObject(), values[i].GetObject(), made_),
                  S_OK);
        texts[i] = made_;
    }
    EXPECT_EQ(GetString(texts[0]), "M6steel");
    EXPECT_EQ(GetString(texts[1]), "M6brass");
    EXPECT_EQ(GetString(model_), "M6[Material]");

    const KOVISpecObject_var other = MakeTemplate();
    InsertTemplate(KOVIAnnBaseFactory_var(other)->CreateDrwText(0, 0, ""), "Product", "Volume");
    KOVIInstanceAttributes_var(parts[0])->SetValue("Volume",
                                                   KOVParmDictionary::GetVolatileFactory()->CreateInteger("", 17));
    KOVBaseUnknown_var copy;
    // KOV_S_NOVALUE marks a copy that was made and filled, here with 17, without being able to
    // follow the value.
    EXPECT_EQ(KOVDrwTextTemplateInstantiationServices::InstantiateWithLinks(
                  view_.GetObject(), {7, 8}, nullptr, other.GetObject(), parts[0].GetObject(), copy),
              KOV_S_NOVALUE)
        << "a value that can't be followed";
    EXPECT_EQ(GetString(copy), "17");

    SetMaterial(parts[0], "copper");
    // Gives up the test's handle on the second part. Its link then has no target and a status of
    // 3, though seen is still held, and the text keeps "brass"; the first part is still there and
    // its change arrives.
    parts[1] = nullptr;
    sheet_->Update();
    EXPECT_EQ(GetString(texts[0]), "M6copper");
    EXPECT_EQ(GetString(texts[1]), "M6brass") << "as it was last known";
    const KOVListValKOVIDrwParmLink_var links = KOVIDrwParmLinks_var(texts[1])->GetParmLinks();
    ASSERT_EQ(links.Size(), 1);
    KOVBaseUnknown_var target;
    int status = 0;
    links[1]->GetTarget(target, status);
    EXPECT_FALSE(target);
    EXPECT_EQ(status, 3) << "its component is gone";
}

TEST_F(Instantiation, WritesValuesIntoBalloonsThatCantFollowThem)
{
    const KOVDrawingDocument_var part(new KOVDrawingDocument);
    SetMaterial(part, "steel");
    KOVOmbObjectInContext_var seen;
    KOVOmbObjectInContext::CreateObjectInContext({drawing_, part}, drawing_, part, seen);
    KOVIDftBalloon_var balloon;
    const KOVISpecObject_var source = MakeTemplate();
    ASSERT_EQ(KOVIAnnBaseFactory_var(source)->CreateDftBalloon({0, 0}, {30, 40}, "", balloon), S_OK);
    InsertTemplate(balloon, "Product", "Material");
    PLMIOmbVirtualObjectDescriptor_var descriptor;
    KOVDrwParmLinksServices::CreateEmptyDescriptor(descriptor);
    descriptor->SetTarget(part);
    const KOVCheckLog log;
    // The same part in three guises: as itself, as the target of a descriptor and as seen in the
    // drawing. None may lead to a link, for the balloon can't follow a value outside its own
    // drawing.
    for (const KOVBaseUnknown_var& value :
         {KOVBaseUnknown_var(part), KOVBaseUnknown_var(descriptor), KOVBaseUnknown_var(seen)}) {
        EXPECT_EQ(KOVDrwTextTemplateInstantiationServices::InstantiateWithLinks(
                      view_.GetObject(), {7, 8}, nullptr, source.GetObject(), value.GetObject(), made_),
                  KOV_S_NOVALUE);
        EXPECT_EQ(GetString(made_), "steel");
        EXPECT_TRUE(KOVIDrwParmLinks_var(made_)->GetParmLinks().IsEmpty());
    }
    EXPECT_TRUE(log.GetFailures().empty());
    EXPECT_EQ(GetString(balloon), "[Material]");

    SetMaterial(drawing_, "paper");
    EXPECT_EQ(KOVDrwTextTemplateInstantiationServices::InstantiateWithLinks(
                  view_.GetObject(), {7, 8}, nullptr, source.GetObject(), drawing_.GetObject(), made_),
              S_OK);
    EXPECT_EQ(GetString(made_), "paper");
    EXPECT_EQ(KOVIDrwParmLinks_var(made_)->GetParmLinks().Size(), 1) << "the drawing's own is followed";

    // Also one that only this part has.
    KOVIInstanceAttributes_var(part)->SetValue("Batch", KOVParmDictionary::GetVolatileFactory()->CreateInteger("", 17));
    InsertTemplate(balloon, "Product", "Batch");
    EXPECT_EQ(KOVDrwTextTemplateInstantiationServices::InstantiateWithLinks(
                  view_.GetObject(), {7, 8}, nullptr, source.GetObject(), part.GetObject(), made_),
              KOV_S_NOVALUE);
    EXPECT_EQ(GetString(made_), "steel17");
    // This call doesn't promise links, so written values count as complete and it gives S_OK where
    // InstantiateWithLinks gives KOV_S_NOVALUE.
    EXPECT_EQ(KOVDrwTextTemplateInstantiationServices::InstantiateFromCatalog(
                  view_.GetObject(), {7, 8}, nullptr, source.GetObject(), part.GetObject(), made_),
              S_OK);
    EXPECT_EQ(GetString(made_), "steel17");
    InsertTemplate(balloon, "Product", "Missing");
    const KOVCheckLog missing;
    // A missing attribute is a real failure, unlike a value that is merely written; a log of its
    // own is opened for it.
    EXPECT_TRUE(Failed(KOVDrwTextTemplateInstantiationServices::InstantiateWithLinks(
        view_.GetObject(), {7, 8}, nullptr, source.GetObject(), part.GetObject(), made_)));
}

TEST_F(Instantiation, WritesValuesIntoDimensionTextsWhichFollowNothing)
{
    const KOVDrawingDocument_var part(new KOVDrawingDocument);
    const KOVISpecObject_var block = Add("AnnClassicValueBlockElement");
    const KOVIAnnDimText_var text = KOVIAnnDimTextFactory_var(block)->CreateDimText("lowerElt");
    PLMIOmbVirtualObjectDescriptor_var descriptor;
    KOVDrwParmLinksServices::CreateEmptyDescriptor(descriptor);
    descriptor->SetTarget(part);
    SetMaterial(part, "steel");
    SetMaterial(drawing_, "paper");
    // Taken after the block and its text are made, so that a link, being a feature, would show as
    // one more.
    const int features = container_->GetNumberOfFeatures();
    for (const KOVBaseUnknown_var& value :
         {KOVBaseUnknown_var(part), KOVBaseUnknown_var(descriptor), KOVBaseUnknown_var(drawing_)}) {
        text->SetStringAt("", 0, 0);
        InsertTemplate(text, "Product", "Material");
        EXPECT_EQ(KOVAnnTemplateResolutionServices::LinkTextTemplate(text, value.GetObject()), KOV_S_NOVALUE);
        // Even the drawing's own value is written without a link here, where a balloon would
        // follow it.
        EXPECT_EQ(GetString(text), value == drawing_ ? "paper" : "steel");
        EXPECT_EQ(container_->GetNumberOfFeatures(), features) << "no link";
    }
}

TEST_F(Instantiation, KeepsLinksThatLeadOnToWhatTheyLedTo)
{
    const KOVIYubParm_var size = KOVIYubParmFactory_var(catalog_->GetContainer())->CreateInteger("Size", 12);
    const KOVDrawingDocument_var part(new KOVDrawingDocument);
    SetMaterial(part, "steel");
    SetMaterial(catalog_, "paper");
    KOVIAnnLinkDescriptor_var links[3];
    KOVDrwParmLinksServices::CreateLinkDescriptor(size.GetObject(), links[0]);
    KOVDrwParmLinksServices::CreateLinkDescriptor(catalog_.GetObject(), "Product", "Material", links[1]);
    KOVDrwParmLinksServices::CreateLinkDescriptor(part.GetObject(), "Product", "Material", links[2]);
    for (const KOVIAnnLinkDescriptor_var& link : links)
        ASSERT_EQ(KOVDrwParmLinksServices::AddParameterLinkTo(model_.GetObject(), link, 0), S_OK);
    const KOVISpecObject_var view = catalog_->CreateView(catalog_->CreateSheet("", 100, 100), "", 0, 0);
    KOVBaseUnknown_var second;
    EXPECT_EQ(Instantiate({7, 8}), S_OK);
    EXPECT_EQ(Services::Instantiate(view.GetObject(), {7, 8}, nullptr, template_.GetObject(), second), S_OK);

    size->Valuate(16);
    SetMaterial(catalog_, "card");
    SetMaterial(part, "brass");
    for (const KOVISpecObject_var& place : {view_, view}) place->Update();
    // Links into the catalog don't go along to another document: 12 and paper stay as written, and
    // the one link left follows the part to brass. The copy inside the catalog keeps its links and
    // shows 16, card and brass.
    EXPECT_EQ(GetString(made_), "M612paperbrass") << "in another document";
    EXPECT_EQ(KOVIDrwParmLinks_var(made_)->GetParmLinks().Size(), 1);
    EXPECT_EQ(GetString(second), "M616cardbrass");
}

TEST_F(Instantiation, NamesTheComponentOfATextForItsExtendedAttributes)
{
    using Texts = KOVAnnTemplateResolutionServices;
    const KOVIDrwText_var text = Add("DrwText");
    const KOVCheckLog log;
    text->SetStringAt("M6", 0, 0);
    EXPECT_EQ(Texts::SolveEATextTemplate(text, ""), E_FAIL) << "no templates";
    InsertTemplate(text, "Part", "ea_Mass");
    // The text has fields now, but no ordinary ones for LinkTextTemplate to fill; they are left to
    // SolveEATextTemplate.
    EXPECT_EQ(Texts::LinkTextTemplate(text, view_.GetObject()), E_FAIL) << "only such attributes";
    KOVIAdpPLMIdentificator_var identificator;
    drawing_->GetIdentificator(identificator);
    // The second round solves the same text again with an empty id, for which the drawing's own
    // physical id is put in.
    for (const KOVUnicodeString& id : {KOVUnicodeString("id-7"), KOVUnicodeString()}) {
        EXPECT_EQ(Texts::SolveEATextTemplate(text, id), S_OK);
        KOVListValKOVAnnLinkTemplate_var templates;
        KOVIDrwTextTemplate_var(text)->GetListOfEATemplates(templates);
        ASSERT_EQ(templates.Size(), 1);
        KOVUnicodeString target;
        templates[1]->GetEATarget(target);
        EXPECT_EQ(target, id.IsEmpty() ? identificator->GetPhysicalId() : id);
    }
}

/// The attributes of a view that keeps its scale in a parameter, to which links can lead.
class KeptScale : public StubKOVIInstanceAttributes<> {
public:
    using StubKOVIInstanceAttributes::StubKOVIInstanceAttributes;
    // Returns the parameter itself and not just its value, so a link has something to follow; the
    // requested name is ignored.
    KOVIValue_var GetValue(const KOVUnicodeString&) override { return scale_; }

private:
    // Made in the container of the view it belongs to. It asks this object for that container,
    // which works because the base class is built before the members.
    const KOVIYubParm_var scale_ =
        KOVIYubParmFactory_var(KOVISpecObject_var(this)->GetFeatContainer())->CreateReal("Scale", 7);
};

TEST_F(Instantiation, SolvesTemplatesWhileLinkDescriptorsAreSwitchedOff)
{
    // Packs an outcome into one word: the text, a mark for the result (none for S_OK, ? for
    // KOV_S_NOVALUE, ! for anything else) and the number of links. Three fields filled with 7 and
    // followed give "M7773".
    auto solve = [this](const KOVBaseUnknown_var& target) {
        const KOVIDrwText_var text = Add("DrwText");
        text->SetStringAt("M", 0, 0);
        for (const char* shown : {"[Scale]", "*", "*"}) InsertTemplate(text, "View", "Scale", shown);
        const HRESULT result = KOVAnnTemplateResolutionServices::LinkTextTemplate(text, target.GetObject());
        const int links = KOVIDrwParmLinks_var(text)->GetParmLinks().Size();
        return GetString(text) + (result == S_OK ? "" : result == KOV_S_NOVALUE ? "?" : "!") + std::to_string(links);
    };
    auto solveByEach = [&] {
        const KOVCheckLog log;
        setenv("KOV_PAL_GA", "", 1);
        KOVSetDevelopmentStage(true);
        std::string found;
        // The first view keeps its scale in a parameter, the second is the fixture's own; each is
        // given as itself, through a descriptor and as seen in context.
        for (const KOVISpecObject_var& view : {Make(ScaledView), view_}) {
            PLMIOmbVirtualObjectDescriptor_var descriptor;
            KOVDrwParmLinksServices::CreateEmptyDescriptor(descriptor);
            descriptor->SetTarget(view);
            KOVOmbObjectInContext_var seen;
            KOVOmbObjectInContext::CreateObjectInContext({drawing_}, sheet_, view, seen);
            for (const KOVBaseUnknown_var& target :
                 {KOVBaseUnknown_var(view), KOVBaseUnknown_var(descriptor), KOVBaseUnknown_var(seen)})
                found += solve(target) + ' ';
        }
        // EXPECT_EXIT matches its pattern against the error stream of the child, so the results
        // have to go there.
        std::fputs(found.c_str(), stderr);
        std::_Exit(0);
    };
    GTEST_FLAG_SET(death_test_style, "threadsafe"); // in a process that hasn't asked for the switch yet
    // In the pattern a dot stands for a square bracket, and [*] and [?] for the characters
    // themselves. The view without a parameter is solved just through its descriptor, with 2 : 1
    // written three times and no link; its other two forms keep their fields.
    EXPECT_EXIT(solveByEach(), testing::ExitedWithCode(0),
                "M7773 M7773 M7773 M.Scale.[*][*][?]0 M2 : 12 : 12 : 1[?]0 M.Scale.[*][*][?]0 ");
}

// --- symbols

TEST_F(Instantiation, LetsTheAnnotationsOfASymbolTurnWithIt)
{
    // Its child is of type NoSet, which has the stub symbol model from the end of the file but
    // holds no annotations, so the copy is refused after it has begun and has to be undone.
    const KOVISpecObject_var wrong = AddTo(MakeTemplate("DIFLabelTemplate"), "ChildrenList", NoSet);
    const int features = container_->GetNumberOfFeatures(), drawn = CountDrawn();
    KOVBaseUnknown_var made;
    {
        const KOVCheckLog log;
        EXPECT_EQ(Services::Instantiate(view_.GetObject(), {7, 8}, nullptr, wrong.GetObject(), made), E_UNEXPECTED);
        EXPECT_EQ(container_->GetNumberOfFeatures(), features) << "it holds no annotations, which shows at the end";
        EXPECT_EQ(CountDrawn(), drawn);
    }
    const auto getText = [](const KOVIAnnSet_var& symbol) -> KOVIDrwText_var {
        KOVListValKOVBaseUnknown_var annotations;
        EXPECT_EQ(symbol->ListAnnotations(annotations), S_OK);
        return annotations.GetAt(1);
    };
    KOVIAnn2DSymbol_var symbol;
    ASSERT_EQ(
        KOVIAnnBaseFactory_var(MakeTemplate("DIFLabelTemplate"))->CreateSymbolFromReference(nullptr, {1, 2}, symbol),
        S_OK);
    ASSERT_EQ(KOVIAnnSet_var(symbol)->AddAnnotation(catalog_->GetContainer()->CreateFeature("DrwText").GetObject()),
              S_OK);
    const KOVIDrwText_var model = getText(symbol);
    // The model is tied to the sheet's orientation on purpose: the copy has to come out tied to
    // the view, while the model keeps its setting.
    model->SetOrientationReference(DftOrientationSheet);
    KOVISpecAttrAccess_var(symbol)->SetInteger(KOVKeySetDraftCatalog::DrwAnnSymbolVersion, 21);
    EXPECT_EQ(Services::Instantiate(view_.GetObject(), {7, 8}, nullptr, symbol.GetObject(), made), S_OK);
    const auto getReference = [](const KOVISpecAttrAccess_var& text) {
        return text->GetInteger(KOVKeySetDraftCatalog::DrwAnnotationComponentOrientationReference);
    };
    EXPECT_EQ(getReference(getText(made)), DftOrientationView);
    EXPECT_EQ(getReference(model), DftOrientationSheet);
}

TEST_F(Instantiation, LeavesLabelsThatFollowTheirDefinitionToTheirFactory)
{
    const KOVISpecObject_var sheet = catalog_->CreateSheet("", 100, 100),
                             detail = catalog_->CreateView(sheet, "", 0, 0, 1, "DrwDetail"),
                             ownDetail = drawing_->CreateView(sheet_, "", 0, 0, 1, "DrwDetail");
    KOVDrawingGeometry(detail).AddLine({1, 2}, {3, 4});
    auto instantiate = [&](const KOVISpecObject_var& target, const KOVISpecObject_var& definition) {
        return KOVIAnnBaseFactory_var(target)->InstantiateWithLink({7, 8}, definition.GetObject(), sheet_.GetObject(),
                                                                   made_);
    };
    // Of the three definitions tried on the view, just the detail of another document is taken;
    // with a detail as target, the same text template is accepted further down.
    EXPECT_EQ(instantiate(view_, template_), E_FAIL) << "a text";
    EXPECT_EQ(instantiate(view_, ownDetail), E_FAIL) << "of the same document";
    ASSERT_EQ(instantiate(view_, detail), S_OK);
    EXPECT_EQ(GetPosition(made_), KOVMathPoint2D(7, 8));
    EXPECT_TRUE(KOVISpecObject_var(made_)->GetFather() == view_);
    KOVListValKOVBaseUnknown_var instances, elements;
    KOVIAnn2DSymbol_var(made_)->ListLabelInstances(instances);
    ASSERT_EQ(instances.Size(), 1);
    KOVIAnnLabelImport_var import;
    KOVIAnnLabelInstance_var(instances[1])->GetImport(import);
    EXPECT_EQ(KOVIAnn2DSymbol_var(import)->ListSubElements(elements), S_OK);
    EXPECT_EQ(elements.Size(), 1) << "the line of the detail";
    EXPECT_EQ(instantiate(ownDetail, template_), S_OK) << "a detail takes copies";
    EXPECT_EQ(GetString(made_), "M6");

    const KOVISpecObject_var label = AddTo(MakeTemplate("DIFLabelTemplate"), "ChildrenList", "DrwAnnLabel");
    GTEST_FLAG_SET(death_test_style, "threadsafe"); // in a process that hasn't asked for the switch yet
    // Runs in a child process, where the variable doesn't reach other tests; the exit code 0 shows
    // that the call came to its end.
    auto importLabel = [&] {
        setenv("DEV_LABELIMPORT_TMP", "", 1);
        instantiate(ownDetail, label);
        std::_Exit(0);
    };
    EXPECT_EXIT(importLabel(), testing::ExitedWithCode(0), "") << "also when labels are imported otherwise";
}

} // namespace

// Ties each implementation to one type: Followers to the fixture's drawing, KeptScale to
// ScaledView and the stub symbol model to NoSet. The two test types have to be declared above,
// near the start of the file.
KOV_BOA(KOVIDifTemplateObservable, Followers, "FollowedDrawing")
KOV_BOA(KOVIInstanceAttributes, KeptScale, ScaledView)
KOV_BOA(KOVIAnnSymbolModel, StubKOVIAnnSymbolModel<>, NoSet)
