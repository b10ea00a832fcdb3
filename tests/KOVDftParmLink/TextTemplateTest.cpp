#include "CORBAAny.h"
#include "KOVAnnLinkTemplate.h"
#include "KOVCheck.h"
#include "KOVDibAnnServices.h"
#include "KOVDrwParmLinksServices.h"
#include "KOVDrwTextGroup.h"
#include "KOVIAnnEltWithEAAttribute.h"
#include "KOVIDrwPrivateText.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextTemplate.h"
#include "KOVIProperty.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwParmLink.h"
#include "KOVKeysDrwText.h"
#include "StubKOVIAnnLinkDescriptor.h"
#include "StubKOVIAnnParmLinkFactory.h"
#include "StubKOVIDrwParmLink.h"
#include "StubKOVIDrwParmLinks.h"
#include "StubKOVIDrwParmLinksMediator.h"
#include "StubPLMIOmbVirtualObjectDescriptor.h"
#include "TestDrawing.h"
#include "TestTemplates.h"

KOV_TEST_TYPE(LinkedText, "DrwText")
KOV_TEST_TYPE(LinkedView, "View")
KOV_TEST_TYPE(LinkToView, "DrwParmLink")

namespace {

namespace Keys = KOVKeySetDraftCatalog;

// --- a view that links can be made to, and these links

class ViewLinkFactory : public StubKOVIAnnParmLinkFactory<> {
public:
    using StubKOVIAnnParmLinkFactory::StubKOVIAnnParmLinkFactory;
    HRESULT CreateParmLink(const KOVISpecAttrAccess_var& owner, const KOVISpecAttrKey* list, bool,
                           KOVISpecObject_var& link) override
    {
        const int number = owner->GetListSize(list) + 1;
        if (number > linksLeft) return E_FAIL;
        link = KOVISpecObject_var(this)->GetFeatContainer()->CreateFeature(LinkToView);
        KOVISpecAttrAccess_var(link)->SetString(Keys::DrwParmLinkValue, u"<" + KOVUnicodeString::BuildFromNum(number));
        owner->SetSpecObject(list, link);
        return number == 3 ? S_FALSE : S_OK; // the third is a copy of the value
    }
    static inline int linksLeft = 0;
};

class ViewLink : public StubKOVIDrwParmLink<> {
public:
    using StubKOVIDrwParmLink::StubKOVIDrwParmLink;
    HRESULT GetStoredValue(KOVUnicodeString& value) override
    {
        return value = KOVISpecAttrAccess_var(this)->GetString(Keys::DrwParmLinkValue), S_OK;
    }
    HRESULT GetVirtualObjectDescriptor(PLMIOmbVirtualObjectDescriptor_var& descriptor) override
    {
        KOVDrwParmLinksServices::CreateEmptyDescriptor(descriptor);
        return descriptor->SetTarget(this);
    }
};

class Links : public StubKOVIDrwParmLinks<> {
public:
    using StubKOVIDrwParmLinks::StubKOVIDrwParmLinks;
    KOVListValKOVIDrwParmLink_var GetParmLinks() override
    {
        KOVListValKOVIDrwParmLink_var links;
        for (const KOVISpecObject_var& link : KOVISpecAttrAccess_var(this)->GetSpecObjectList(Keys::DrwTextParmLinks))
            links.Append(link);
        return links;
    }
};

class Mediator : public StubKOVIDrwParmLinksMediator<> {
public:
    using StubKOVIDrwParmLinksMediator::StubKOVIDrwParmLinksMediator;
    HRESULT CleanVariables() override
    {
        KOVUnicodeString shown;
        KOVIDrwText_var(this)->GetStringAt(shown, 0, 0);
        return Note(u"cleaned '" + shown + u"'"), S_FALSE;
    }
};

class TextTemplates : public TestDrawing {
protected:
    void Insert(const char* type, const char* attribute) const { InsertTemplate(content_, type, attribute); }
    std::string GetString() const
    {
        KOVUnicodeString string;
        EXPECT_EQ(text_->GetStringAt(string, 0, 0), S_OK);
        return string.ConvertToUTF8();
    }
    bool IsSolved() const
    {
        bool isSolved = false;
        EXPECT_EQ(templates_->IsSolved(isSolved), S_OK);
        return isSolved;
    }

    const KOVISpecObject_var feature_ = Add(LinkedText);
    const KOVIDrwText_var text_ = feature_;
    const KOVIDrwPrivateText_var content_ = feature_;
    const KOVIDrwTextTemplate_var templates_ = feature_;
    const KOVIAnnEltWithEAAttribute_var attributes_ = feature_;
};

TEST_F(TextTemplates, AreFoundInTexts)
{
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
    EXPECT_EQ(templates_->GetListOfLinkTemplates(list), E_FAIL) << "only one of an extended attribute";

    const KOVIProperty_var properties = feature_;
    Insert("View", "Scale");
    Insert("", "Name");
    Insert("Sheet", "Width");
    EXPECT_EQ(templates_->GetAssociatedTypeName(name), S_OK);
    EXPECT_EQ(name, "Sheet") << "of the last";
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
    EXPECT_EQ(GetString(), "M 2View");
    EXPECT_TRUE(IsSolved());
    EXPECT_NE(TakeLog().find("KOVModify"), std::string::npos);
    int isBold = 0, uniform = 0;
    EXPECT_EQ(text_->GetParameterOnSubString(PropertyBold, 3, 7, isBold, uniform), S_OK);
    EXPECT_EQ(isBold, 1);

    PLMIOmbVirtualObjectDescriptor_var descriptor;
    KOVDrwParmLinksServices::CreateEmptyDescriptor(descriptor);
    const KOVCheckLog log;
    EXPECT_EQ(templates_->SolveWithoutLink(descriptor.GetObject()), E_UNEXPECTED) << "it names nothing";
    descriptor->SetComponents({sheet_, drawing_->CreateView(sheet_, "Detail", 10, 20, 5)});
    EXPECT_EQ(templates_->SolveWithoutLink(descriptor.GetObject()), S_OK);
    EXPECT_EQ(GetString(), "M 5Detail");

    EXPECT_EQ(templates_->SolveWithoutLink(geometry_.AddCircle({3, 4}, 5).GetObject()), E_INVALIDARG);
    Insert("View", "Unknown");
    EXPECT_EQ(templates_->SolveWithoutLink(view_.GetObject()), E_UNEXPECTED);
    EXPECT_EQ(GetString(), "M 5Detail[Unknown]") << "all or nothing";
    text_->SetStringAt("", 0, 0);
    Insert("View", "Scale");
    Insert("Sheet", "Width");
    EXPECT_EQ(templates_->SolveWithoutLink(view_.GetObject()), S_OK);
    EXPECT_EQ(GetString(), "2[Width]") << "up to the first of another type";
}

TEST_F(TextTemplates, FollowValuesByLinks)
{
    const KOVISpecObject_var view = Make(LinkedView);
    const KOVISpecAttrAccess_var attributes = feature_;
    const KOVCheckLog log;
    text_->SetStringAt("M ", 0, 0);
    Insert("View", "Scale");
    Insert("View", "Name");
    ViewLinkFactory::linksLeft = 1;
    EXPECT_EQ(templates_->SolveWithLink(view.GetObject()), E_UNEXPECTED);
    EXPECT_EQ(TakeLog(), "cleaned 'M [Scale][Name]' ") << "the text has its content back before links are dropped";
    EXPECT_FALSE(IsSolved());

    attributes->UnsetValue(Keys::DrwTextParmLinks);
    attributes->UnsetValue(Keys::DrwTextDefinitionList);
    ViewLinkFactory::linksLeft = 9;
    EXPECT_EQ(templates_->SolveWithLink(view.GetObject()), S_OK);
    EXPECT_EQ(GetString(), "M <2<1") << "the last template comes first";
    EXPECT_EQ(attributes->GetStringList(Keys::DrwTextDefinitionList), (KOVListValKOVUnicodeString{";;1", ";;2"}));
    EXPECT_TRUE(IsSolved());
    EXPECT_EQ(templates_->SolveWithoutLink(view_.GetObject()), S_OK);
    EXPECT_EQ(GetString(), "M <2<1") << "links are left alone";

    // Only the template with another target gets another link.
    KOVListValKOVAnnLinkTemplate_var list;
    ASSERT_EQ(templates_->GetListOfLinkTemplates(list), S_OK);
    ASSERT_EQ(list.Size(), 2);
    KOVBaseUnknown_var target;
    EXPECT_EQ(list[1]->GetTarget(target), S_OK);
    KOVBaseUnknown_var link;
    PLMIOmbVirtualObjectDescriptor_var(target)->BindTarget(link);
    EXPECT_TRUE(link == attributes->GetSpecObject(Keys::DrwTextParmLinks, 2)) << "by its definition";
    EXPECT_EQ(templates_->UpdateResolution(list), S_OK);
    EXPECT_EQ(GetString(), "M <2<1");
    EXPECT_EQ(list[1]->PutTarget(view.GetObject()), S_OK);
    EXPECT_EQ(templates_->UpdateResolution(list), KOV_S_NOVALUE) << "a copy of the value";
    EXPECT_EQ(GetString(), "M <3<1");

    PLMIOmbVirtualObjectDescriptor_var nothing;
    KOVDrwParmLinksServices::CreateEmptyDescriptor(nothing);
    EXPECT_EQ(list[2]->PutTarget(nothing.GetObject()), S_OK);
    EXPECT_TRUE(Failed(templates_->UpdateResolution(list)));
    EXPECT_EQ(GetString(), "M <4<1") << "the other one is linked all the same";
    list.Append(list[2]);
    TakeLog();
    EXPECT_EQ(templates_->UpdateResolution(list), E_INVALIDARG) << "more than the text has";
    EXPECT_EQ(TakeLog(), "cleaned 'M <4<1' ");
}

TEST_F(TextTemplates, ShowExtendedAttributes)
{
    KOVDibAnnServices::SetEAAttributeValue("ea_Mass", "id-7", "4 kg");
    text_->SetStringAt("M ", 0, 0);
    Insert("Part", "ea_Mass");
    Insert("View", "Scale");
    EXPECT_EQ(templates_->SolveEAAttribute("id-7"), S_OK);
    EXPECT_EQ(GetString(), "M *EA*[Scale]");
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
    EXPECT_EQ(positions, (KOVRawCollint{2, 4}));
    EXPECT_EQ(attributes_->GetEATemplates(names, plmIds, values, 0), S_OK);
    EXPECT_EQ(values, (KOVListValKOVUnicodeString{"4 kg", "Bolt", "*EA*"})) << "appended";

    EXPECT_EQ(attributes_->IsolateEAValues(), S_OK);
    EXPECT_EQ(GetString(), "M 4 kg[Scale]Bolt");
    EXPECT_TRUE(attributes_->HasEAAttribute()) << "one without value keeps what it shows and where from";
    EXPECT_EQ(templates_->GetListOfEATemplates(list), E_FAIL);
    EXPECT_EQ(templates_->SolveEAAttribute("id-7"), E_FAIL);
}

} // namespace

KOV_BOA(KOVIDrwParmLinks, Links, LinkedText)
KOV_BOA(KOVIDrwParmLinksMediator, Mediator, LinkedText)
KOV_BOA(PLMIOmbVirtualObjectDescriptor, StubPLMIOmbVirtualObjectDescriptor<>, LinkedView)
KOV_BOA(KOVIAnnLinkDescriptor, StubKOVIAnnLinkDescriptor<>, LinkedView)
KOV_BOA(KOVIAnnParmLinkFactory, ViewLinkFactory, LinkedView)
KOV_BOA(KOVIDrwParmLink, ViewLink, LinkToView)
