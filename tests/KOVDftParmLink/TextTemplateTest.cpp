/*
 * Checks templates in a drawing text: placeholders such as [Scale] that are replaced by an
 * attribute of a target object. A test inserts templates, solves them and compares the string that
 * the text then shows. SolveWithoutLink writes plain values, SolveWithLink and UpdateResolution
 * add links as features of the container, and SolveEAAttribute works by identifier. For
 * UpdateResolution, a test first gets the list of templates, changes targets in it and hands the
 * list back. Failing calls are also checked for what they must leave untouched: the text, its
 * encoded form and the number of features.
 */
#include "CORBAAny.h"
#include "GetString.h"
#include "KOVAnnLinkTemplate.h"
#include "KOVCheck.h"
#include "KOVDibAnnServices.h"
#include "KOVDrwParmLinksServices.h"
#include "KOVDrwTextGroup.h"
#include "KOVDrwTextModelListenerAdapter.h"
#include "KOVIAnnEltWithEAAttribute.h"
#include "KOVIAnnPrivateText.h"
#include "KOVIDrwParmLinksMediator.h"
#include "KOVIDrwPrivateText.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextModelObservable.h"
#include "KOVIDrwTextTemplate.h"
#include "KOVIInstanceAttributes.h"
#include "KOVIProperty.h"
#include "KOVIYubParmFactory.h"
#include "LinkTargets.h"
#include "TestDrawing.h"
#include "TestTemplates.h"
#include <stdexcept>

namespace {

// Holds one text feature and reaches it through several interfaces, so a change made through one
// of them shows in the others. The handles are initialized in the order of their declaration, so
// feature_ has to stay ahead of those made from it.
class TextTemplates : public TestDrawing {
protected:
    void Insert(const char* type, const char* attribute) const { InsertTemplate(content_, type, attribute); }
    // Needs a text with at least one template, since the call answers E_FAIL for a plain text and
    // the check in here would then fail.
    bool IsSolved() const
    {
        bool isSolved = false;
        EXPECT_EQ(templates_->IsSolved(isSolved), S_OK);
        return isSolved;
    }

    const KOVISpecObject_var feature_ = Add("DrwText");
    const KOVIDrwText_var text_ = feature_;
    const KOVIDrwPrivateText_var content_ = feature_;
    const KOVIDrwTextTemplate_var templates_ = feature_;
    const KOVIAnnEltWithEAAttribute_var attributes_ = feature_;
    const KOVIYubParm_var width_ = KOVIYubParmFactory_var(container_)->CreateReal("Width", 12, "mm");
};

TEST_F(TextTemplates, AreFoundInTexts)
{
    // Without a template, the queries and the solving calls answer E_FAIL instead of succeeding
    // with nothing done.
    text_->SetStringAt("plain", 0, 0);
    KOVListValKOVAnnLinkTemplate_var list;
    KOVUnicodeString name;
    bool isSolved = false;
    EXPECT_FALSE(templates_->HasLinkTemplate());
    EXPECT_EQ(templates_->IsSolved(isSolved), E_FAIL);
    EXPECT_EQ(templates_->GetAssociatedTypeName(name), E_FAIL);
    EXPECT_EQ(templates_->GetListOfLinkTemplates(list), E_FAIL);
    EXPECT_EQ(templates_->SolveWithoutLink(view_.GetObject()), E_FAIL);
    EXPECT_EQ(templates_->SolveWithLink(view_.GetObject()), E_FAIL);
    EXPECT_EQ(templates_->UpdateResolution({}), E_FAIL);

    Insert("Part", "ea_Mass");
    EXPECT_TRUE(templates_->HasLinkTemplate());
    // HasLinkTemplate counts a template of an extended attribute, but the list of link templates
    // leaves it out, and a list that would be empty is reported as E_FAIL.
    EXPECT_EQ(templates_->GetListOfLinkTemplates(list), E_FAIL) << "only one of an extended attribute";

    const KOVIProperty_var properties = feature_;
    Insert("View", "Scale");
    Insert("", "Name");
    Insert("Sheet", "Width");
    EXPECT_EQ(templates_->GetAssociatedTypeName(name), S_OK);
    EXPECT_EQ(name, "Sheet") << "of the last";
    // The type of the text stands in for a template that has none of its own. Name was inserted
    // without a type and is therefore listed as Drawing.Name, while View.Scale and Sheet.Width
    // keep theirs.
    properties->SetValue("DrwTTAssocTypeName", KOVUnicodeString("Drawing"));
    EXPECT_EQ(templates_->GetListOfLinkTemplates(list), S_OK);
    std::string found;
    for (const KOVAnnLinkTemplate_var& each : list) {
        KOVUnicodeString type, attribute;
        each->GetTypeName(type);
        each->GetAttributeName(attribute);
        found += (type + u"." + attribute + u" ").ConvertToUTF8();
    }
    EXPECT_EQ(found, "View.Scale Drawing.Name Sheet.Width ");

    // Setting the string replaces the whole content, templates included. Other tests rely on this
    // to start again with an empty text.
    text_->SetStringAt("plain", 0, 0);
    EXPECT_FALSE(properties->HasProperty("DrwTTAssocTypeName")) << "gone with the last template";
}

TEST_F(TextTemplates, TakeValuesAsPlainText)
{
    text_->SetStringAt("M ", 0, 0);
    Insert("View", "Scale");
    Insert("View", "Name");
    EXPECT_FALSE(IsSolved());
    Listen(feature_);
    EXPECT_EQ(templates_->SolveWithoutLink(view_.GetObject()), S_OK);
    EXPECT_EQ(GetString(text_), "M 2 : 1View");
    EXPECT_TRUE(IsSolved());
    EXPECT_NE(TakeLog().find("KOVModify"), std::string::npos);
    int isBold = 0, uniform = 0;
    // Counted from one, characters 3 to 7 of "M 2 : 1View" are exactly the scale "2 : 1".
    EXPECT_EQ(text_->GetParameterOnSubString(PropertyBold, 3, 7, isBold, uniform), S_OK);
    EXPECT_EQ(isBold, 1);

    PLMIOmbVirtualObjectDescriptor_var descriptor;
    KOVDrwParmLinksServices::CreateEmptyDescriptor(descriptor);
    const KOVCheckLog log;
    EXPECT_EQ(templates_->SolveWithoutLink(descriptor.GetObject()), E_UNEXPECTED) << "it names nothing";
    // Solving again works because the templates survive behind their plain values. The view comes
    // last in the path and is the object whose scale and name are shown.
    descriptor->SetComponents({sheet_, drawing_->CreateView(sheet_, "Detail", 10, 20, 5)});
    EXPECT_EQ(templates_->SolveWithoutLink(descriptor.GetObject()), S_OK);
    EXPECT_EQ(GetString(text_), "M 5 : 1Detail");

    EXPECT_EQ(templates_->SolveWithoutLink(geometry_.AddCircle({3, 4}, 5).GetObject()), E_INVALIDARG);
    Insert("View", "Unknown");
    // The scale and name of view_ could be read, so a partial result would begin with "M 2 :
    // 1View". The text must still show the values of the view Detail.
    EXPECT_EQ(templates_->SolveWithoutLink(view_.GetObject()), E_UNEXPECTED);
    EXPECT_EQ(GetString(text_), "M 5 : 1Detail[Unknown]") << "all or nothing";
    text_->SetStringAt("", 0, 0);
    Insert("View", "Scale");
    Insert("Sheet", "Width");
    // The call succeeds although the template for Sheet stays unsolved: a target of type View
    // serves the templates of its type and stops at Width.
    EXPECT_EQ(templates_->SolveWithoutLink(view_.GetObject()), S_OK);
    EXPECT_EQ(GetString(text_), "2 : 1[Width]") << "up to the first of another type";
}

/// The document of a part that tells two values of it.
KOVDrawingDocument_var MakePart(const char* title, const char* material)
{
    const KOVDrawingDocument_var part(new KOVDrawingDocument);
    const KOVIYubParmFactory_var values = KOVParmDictionary::GetVolatileFactory();
    KOVIInstanceAttributes_var(part)->SetValue("Title", values->CreateString("Title", title));
    KOVIInstanceAttributes_var(part)->SetValue("Material", values->CreateString("Material", material));
    // An integer beside the two strings. FollowValuesByLinks expects its value to be shown but
    // KOV_S_NOVALUE to be returned.
    KOVIInstanceAttributes_var(part)->SetValue("Volume", values->CreateInteger("Volume", 7));
    return part;
}

TEST_F(TextTemplates, FollowValuesByLinks)
{
    const KOVDrawingDocument_var bolt = MakePart("Bolt", "steel"), nut = MakePart("Nut", "brass");
    // The baseline for counting links, as each link adds one feature to the container.
    const int features = container_->GetNumberOfFeatures();
    const KOVCheckLog log;
    text_->SetStringAt("M ", 0, 0);
    Insert("Product", "Unknown");
    Insert("Product", "Title");
    // Title could be linked, but Unknown can't, so the whole call fails and neither placeholder
    // changes.
    EXPECT_EQ(templates_->SolveWithLink(bolt.GetObject()), E_FAIL);
    EXPECT_EQ(GetString(text_), "M [Unknown][Title]");
    EXPECT_EQ(container_->GetNumberOfFeatures(), features) << "no link is left";
    EXPECT_FALSE(IsSolved());

    text_->SetStringAt("M ", 0, 0);
    Insert("Product", "Title");
    Insert("Product", "Material");
    EXPECT_EQ(templates_->SolveWithLink(bolt.GetObject()), S_OK);
    EXPECT_EQ(GetString(text_), "M Boltsteel");
    EXPECT_TRUE(IsSolved());
    EXPECT_EQ(templates_->SolveWithoutLink(nut.GetObject()), S_OK);
    EXPECT_EQ(GetString(text_), "M Boltsteel") << "links are left alone";

    // Only the template with another target gets another link.
    KOVListValKOVAnnLinkTemplate_var list;
    ASSERT_EQ(templates_->GetListOfLinkTemplates(list), S_OK);
    // The list counts from one: list[1] is Title and list[2] is Material.
    ASSERT_EQ(list.Size(), 2);
    KOVBaseUnknown_var target;
    EXPECT_EQ(list[1]->GetTarget(target), S_OK);
    EXPECT_EQ(Describe(bolt)->Compare(target), S_OK);
    EXPECT_EQ(list[1]->PutTarget(Describe(nut).GetObject()), S_OK);
    EXPECT_EQ(templates_->UpdateResolution(list), S_OK);
    EXPECT_EQ(GetString(text_), "M Nutsteel");
    // Title's old link was replaced and Material's was kept, which again makes two.
    EXPECT_EQ(container_->GetNumberOfFeatures(), features + 2) << "the link to the old target is gone";

    // One that fails, whichever it is, leaves the others as they were.
    KOVUnicodeString before, after;
    // The encoded string is compared as well, since the shown string alone would not reveal a
    // change to the templates behind it.
    content_->GetEncodedString(before);
    // The bad target is Material's in the first round and Title's in the second, so a failure is
    // met both after and before a good target. Describing a null document is not the same as
    // clearing a target: it is refused here, while PutTarget(nullptr) followed by UpdateResolution
    // succeeds in CountAsSolvedOnlyWhileTheyShowValues.
    for (const auto& [first, second] : {std::pair(bolt, KOVDrawingDocument_var()), {KOVDrawingDocument_var(), nut}}) {
        list[1]->PutTarget(Describe(first).GetObject());
        list[2]->PutTarget(Describe(second).GetObject());
        EXPECT_EQ(templates_->UpdateResolution(list), E_INVALIDARG);
        EXPECT_EQ(GetString(text_), "M Nutsteel");
    }
    list[1]->PutTarget(Describe(bolt).GetObject());
    // Both targets are valid by now, bolt from the line above and nut from the last round, so
    // three entries for two templates are what gets the list refused.
    list.InsertAt(1, list[1]);
    EXPECT_EQ(templates_->UpdateResolution(list), E_INVALIDARG) << "more than the text has";
    content_->GetEncodedString(after);
    EXPECT_EQ(after, before);
    EXPECT_EQ(container_->GetNumberOfFeatures(), features + 2);
    // Building reads the values through the links again, so it would expose a link that the
    // refused calls had changed.
    feature_->Build();
    EXPECT_EQ(GetString(text_), "M Nutsteel") << "by the links that it had";

    text_->SetStringAt("", 0, 0);
    Insert("Product", "Volume");
    EXPECT_EQ(templates_->SolveWithLink(bolt.GetObject()), KOV_S_NOVALUE) << "a value that can't be followed";
    EXPECT_EQ(GetString(text_), "7");
}

// Batch is set on each part separately, with 17 for the bolt and 4 for the nut, so the shown
// number tells which part was read. The checks accept any success code, as KOV_S_NOVALUE is a
// success too.
TEST_F(TextTemplates, ShowAttributesThatOnlyTheirObjectHas)
{
    const KOVDrawingDocument_var bolt = MakePart("Bolt", "steel"), nut = MakePart("Nut", "brass");
    for (const KOVDrawingDocument_var& part : {bolt, nut})
        KOVIInstanceAttributes_var(part)->SetValue(
            "Batch", KOVParmDictionary::GetVolatileFactory()->CreateInteger("", part == bolt ? 17 : 4));
    Insert("Product", "Batch");
    EXPECT_TRUE(Succeeded(templates_->SolveWithLink(bolt.GetObject())));
    EXPECT_EQ(GetString(text_), "17");
    KOVListValKOVAnnLinkTemplate_var list;
    ASSERT_EQ(templates_->GetListOfLinkTemplates(list), S_OK);
    list[1]->PutTarget(Describe(nut).GetObject());
    EXPECT_TRUE(Succeeded(templates_->UpdateResolution(list)));
    EXPECT_EQ(GetString(text_), "4");
}

TEST_F(TextTemplates, CountAsSolvedOnlyWhileTheyShowValues)
{
    const KOVDrawingDocument_var bolt = MakePart("Bolt", "steel"), nut = MakePart("Nut", "brass");
    const KOVIDrwParmLinksMediator_var links = feature_;
    const KOVIProperty_var properties = feature_;
    KOVListValKOVAnnLinkTemplate_var list;
    text_->SetStringAt("", 0, 0);
    for (const char* attribute : {"Title", "Material"}) Insert("Product", attribute);
    EXPECT_EQ(templates_->GetListOfLinkTemplates(list), S_OK);
    // Templates without a target are accepted and left as placeholders, so S_OK alone doesn't mean
    // that the text is solved.
    EXPECT_EQ(templates_->UpdateResolution(list), S_OK);
    EXPECT_FALSE(IsSolved()) << "no target was given";
    {
        const KOVCheckLog log;
        EXPECT_EQ(templates_->SolveWithoutLink(view_.GetObject()), S_OK);
        EXPECT_FALSE(IsSolved()) << "an object of another type";
    }

    EXPECT_EQ(templates_->SolveWithLink(bolt.GetObject()), S_OK);
    EXPECT_TRUE(IsSolved());
    EXPECT_EQ(templates_->GetListOfLinkTemplates(list), S_OK);
    // Clearing a target takes the value away and brings the placeholder back, here with its type
    // in front.
    EXPECT_EQ(list[2]->PutTarget(nullptr), S_OK);
    EXPECT_EQ(list[1]->PutTarget(Describe(nut).GetObject()), S_OK);
    EXPECT_EQ(templates_->UpdateResolution(list), S_OK);
    EXPECT_EQ(GetString(text_), "Nut[Product.Material]");
    // One template that shows a value is enough: Title shows Nut while Material is a placeholder
    // again.
    EXPECT_TRUE(IsSolved());
    EXPECT_EQ(links->RemoveAllLinks(1), S_OK);
    EXPECT_EQ(GetString(text_), "[Product.Title][Product.Material]");
    EXPECT_FALSE(IsSolved());

    EXPECT_EQ(templates_->SolveWithoutLink(bolt.GetObject()), S_OK);
    // Values written by SolveWithoutLink have no link to remove, so they stay and the text still
    // counts as solved.
    EXPECT_EQ(links->RemoveAllLinks(1), S_OK);
    EXPECT_EQ(GetString(text_), "Boltsteel") << "which no link brought";
    EXPECT_TRUE(IsSolved());
    text_->SetStringAt("", 0, 0);
    text_->SetStringAt("plain", 0, 0);
    Insert("Product", "Title");
    EXPECT_FALSE(IsSolved()) << "another template";

    // Without a type of its own, a template shows that of the text.
    for (const char* type : {"Product", ""}) {
        text_->SetStringAt("plain", 0, 0);
        if (*type) properties->SetValue("DrwTTAssocTypeName", KOVUnicodeString(type));
        text_->SetStringAt("", 0, 0);
        Insert("", "Title");
        if (*type) properties->SetValue("DrwTTAssocTypeName", KOVUnicodeString(type));
        EXPECT_EQ(KOVDrwParmLinksServices::AddParmLinkTo(feature_.GetObject(), Describe(width_)), S_OK);
        EXPECT_EQ(GetString(text_), "12 mm");
        EXPECT_EQ(links->RemoveAllLinks(1), S_OK);
        // Removing the link brings the placeholder back. It reads [Product.Title] when the text
        // has the type Product, and [Title] when there is no type to put in front.
        EXPECT_EQ(GetString(text_), *type ? "[Product.Title]" : "[Title]");
    }
}

/// Raises an error when the selection changes for the second time.
class FailingListener : public KOVDrwTextModelListenerAdapter {
public:
    HRESULT OnAfterSelectionChange() override
    {
        // The first change passes and the second throws. The count belongs to the listener, so
        // each use needs a new one.
        if (++heard_ == 2) throw std::runtime_error("a listener failed");
        return S_OK;
    }

private:
    int heard_ = 0;
};

TEST_F(TextTemplates, StayAsTheyAreWhenTheirTargetIsRefused)
{
    text_->SetStringAt("", 0, 0);
    // Two templates are needed: the error then comes when the first has its link already, and that
    // link has to be taken back.
    for (const char* attribute : {"Title", "Material"}) Insert("Product", attribute);
    const KOVDrawingDocument_var bolt = MakePart("Bolt", "steel");
    const int features = container_->GetNumberOfFeatures();
    {
        const KOVHandle<FailingListener> listener(new FailingListener);
        KOVIDrwTextModelObservable_var(feature_)->AddListener(listener.GetObject());
        EXPECT_THROW(templates_->SolveWithLink(bolt.GetObject()), std::runtime_error) << "behind the first link";
    }
    EXPECT_EQ(GetString(text_), "[Title][Material]");
    EXPECT_EQ(container_->GetNumberOfFeatures(), features);

    text_->SetStringAt("", 0, 0);
    Insert("View", "Scale");
    const KOVISpecObject_var gone = drawing_->CreateView(sheet_, "Gone", 10, 20, 5);
    // The handle still holds the view, but the view no longer belongs to the sheet, and both ways
    // of solving must refuse it.
    sheet_->RemoveComponent(gone);
    const KOVCheckLog log;
    EXPECT_EQ(templates_->SolveWithLink(gone.GetObject()), E_INVALIDARG);
    EXPECT_EQ(templates_->SolveWithoutLink(gone.GetObject()), E_INVALIDARG);
    EXPECT_EQ(GetString(text_), "[Scale]");
}

TEST_F(TextTemplates, AreListedWithoutTargetsThatHaveGone)
{
    const KOVDrawingDocument_var bolt = MakePart("Bolt", "steel"), screw = MakePart("Screw", "brass");
    // Not const like the others, because the test lets go of this document later.
    KOVDrawingDocument_var nut = MakePart("Nut", "bronze");
    text_->SetStringAt("", 0, 0);
    for (const char* attribute : {"Title", "Material", "Title"}) Insert("Product", attribute);
    KOVListValKOVAnnLinkTemplate_var list;
    ASSERT_EQ(templates_->GetListOfLinkTemplates(list), S_OK);
    list[1]->PutTarget(Describe(bolt).GetObject());
    list[2]->PutTarget(Describe(nut).GetObject());
    list[3]->PutTarget(Describe(bolt).GetObject());
    ASSERT_EQ(templates_->UpdateResolution(list), S_OK);
    EXPECT_EQ(GetString(text_), "BoltbronzeBolt");

    // The listed templates carry targets too, so they are dropped together with the handle before
    // the list is fetched anew.
    list.RemoveAll();
    nut = nullptr;
    const KOVCheckLog log;
    ASSERT_EQ(templates_->GetListOfLinkTemplates(list), S_OK);
    // A target that has gone is an expected state, so listing it must not be recorded as a
    // failure.
    EXPECT_TRUE(log.GetFailures().empty());
    ASSERT_EQ(list.Size(), 3);
    KOVBaseUnknown_var target;
    // The template keeps its place in the list and merely has no target, so the positions of the
    // others don't shift.
    EXPECT_EQ(list[2]->GetTarget(target), S_FALSE);
    EXPECT_EQ(list[3]->GetTarget(target), S_OK);
    EXPECT_EQ(list[1]->PutTarget(Describe(screw).GetObject()), S_OK);
    EXPECT_EQ(templates_->UpdateResolution(list), S_OK);
    // The missing target of the second template was not changed by the caller, so its last value,
    // bronze, stays. A target cleared with PutTarget(nullptr) would bring the placeholder back
    // instead.
    EXPECT_EQ(GetString(text_), "ScrewbronzeBolt");

    // A parameter of the text's own document, which a link names by itself.
    text_->SetStringAt("", 0, 0);
    Insert("Product", "Title");
    EXPECT_EQ(KOVDrwParmLinksServices::AddParmLinkTo(feature_.GetObject(), Describe(width_)), S_OK);
    EXPECT_EQ(GetString(text_), "12 mm");
    EXPECT_EQ(templates_->GetListOfLinkTemplates(list), S_OK);
    EXPECT_EQ(list[1]->GetTarget(target), S_OK);
    KOVISpecObject_var(width_)->RemoveComponent(width_);
    EXPECT_EQ(templates_->GetListOfLinkTemplates(list), S_OK);
    // The template was listed with its target before the parameter was removed, so the list has to
    // be fetched again to see that it has gone.
    EXPECT_EQ(list[1]->GetTarget(target), S_FALSE);
}

TEST_F(TextTemplates, ShowExtendedAttributes)
{
    // The values are registered under the attribute name and the identifier, which is how a
    // template finds its value once it has been given id-7.
    KOVDibAnnServices::SetEAAttributeValue("ea_Mass", "id-7", "4 kg");
    KOVDibAnnServices::SetEAAttributeValue("ea_Finish", "id-7", "two\nlines");
    text_->SetStringAt("M ", 0, 0);
    Insert("Part", "ea_Mass");
    Insert("View", "Scale");
    EXPECT_EQ(templates_->SolveEAAttribute("id-7"), S_OK);
    // Solving gives the template its identifier but shows the mark *EA* in place of the value. The
    // template for View is not concerned and stays as it was.
    EXPECT_EQ(GetString(text_), "M *EA*[Scale]");
    KOVListValKOVAnnLinkTemplate_var list;
    ASSERT_EQ(templates_->GetListOfEATemplates(list), S_OK);
    ASSERT_EQ(list.Size(), 1);
    KOVUnicodeString plmId;
    EXPECT_EQ(list[1]->GetEATarget(plmId), S_OK);
    EXPECT_EQ(plmId, "id-7");

    KOVDrwTextGroup lost; // an attribute of an object out of reach
    lost.SetTextTemplateTypeName("Part");
    lost.SetTextTemplateAttributeName("ea_Name");
    lost.SetEAPLMid("id-8");
    lost.SetString("Bolt");
    lost.SetParam(PropertyExtendedAttribute, 1);
    content_->InsertTextGroup(lost, 0, 0);
    KOVListValKOVUnicodeString names, plmIds, kinds, values;
    KOVRawCollint positions;
    EXPECT_EQ(attributes_->GetEAElements(names, plmIds, kinds, values, positions, 1), S_OK);
    EXPECT_EQ(names, (KOVListValKOVUnicodeString{"ea_Mass", "ea_Name"}));
    EXPECT_EQ(plmIds, (KOVListValKOVUnicodeString{"id-7", "id-8"}));
    EXPECT_EQ(kinds, (KOVListValKOVUnicodeString{"EATemplate", "EAAttribute"}));
    EXPECT_EQ(values, (KOVListValKOVUnicodeString{"4 kg", "Bolt"}));
    // Each template or attribute counts as one position, however long its string is: "M " takes 0
    // and 1, the mass 2, the scale 3 and the name 4.
    EXPECT_EQ(positions, (KOVRawCollint{2, 4}));
    // The lists are not cleared, so the two values from the call above come first. With 0 as the
    // last argument the shown mark is returned instead of "4 kg", and the attribute that isn't a
    // template is left out.
    EXPECT_EQ(attributes_->GetEATemplates(names, plmIds, values, 0), S_OK);
    EXPECT_EQ(values, (KOVListValKOVUnicodeString{"4 kg", "Bolt", "*EA*"})) << "appended";

    const KOVIAnnPrivateText_var shown = feature_;
    const KOVIAnnEltWithEAAttribute_var plain = Add("DrwText");
    // Both texts start with the values hidden, so the checks below show which one the call
    // switches on.
    for (const auto& text : {shown, KOVIAnnPrivateText_var(plain)}) text->ForceShowEAValues(false);
    Listen(feature_);
    // A text without extended attributes answers S_OK as well, but its setting stays off.
    EXPECT_EQ(plain->ShowEAValues(), S_OK);
    EXPECT_FALSE(KOVIAnnPrivateText_var(plain)->IsShowEAValues());
    EXPECT_EQ(attributes_->ShowEAValues(), S_OK);
    EXPECT_TRUE(shown->IsShowEAValues());
    EXPECT_NE(TakeLog().find("KOVModify"), std::string::npos) << "so that it is drawn anew";

    // The mass has a registered value and becomes plain text. Nothing is registered for id-8, so
    // Bolt remains an extended attribute.
    EXPECT_EQ(attributes_->IsolateEAValues(), S_OK);
    EXPECT_EQ(GetString(text_), "M 4 kg[Scale]Bolt");
    EXPECT_TRUE(attributes_->HasEAAttribute()) << "one without value keeps what it shows and where from";
    // The mass was the one template of an extended attribute, and it is gone now that its value is
    // plain text.
    EXPECT_EQ(templates_->GetListOfEATemplates(list), E_FAIL);
    EXPECT_EQ(templates_->SolveEAAttribute("id-7"), E_FAIL);

    text_->SetStringAt("", 0, 0);
    Insert("Part", "ea_Finish");
    EXPECT_EQ(templates_->SolveEAAttribute("id-7"), S_OK);
    EXPECT_EQ(attributes_->IsolateEAValues(), S_OK);
    // A line break within the value must survive its conversion to plain text.
    EXPECT_EQ(GetString(text_), "two\nlines");
}

} // namespace
