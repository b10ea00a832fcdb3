#include "KOVAttributeInfos.h"
#include "KOVCheck.h"
#include "KOVIAnnApplicativeTextModel.h"
#include "KOVIAnnPrivateText.h"
#include "KOVIInstanceAttributes.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIType.h"
#include "KOVIValue.h"
#include "KOVIYubParmFactory.h"
#include "KOVKeysDrwText.h"
#include "StubKOVIDrwParmLink.h"
#include "StubKOVIDrwParmLinks.h"
#include "StubKOVIDrwParmLinksMediator.h"
#include "StubKOVIDrwTextTemplate.h"
#include "Texts.h"

KOV_TEST_TYPE(LinkedText, "DrwText")

namespace {

namespace Keys = KOVKeySetDraftCatalog;

/// A link to an attribute; a status other than 0 says that it can't be reached.
class Link : public StubKOVIDrwParmLink<> {
public:
    Link(const KOVBaseUnknown_var& target, const char* value, int status = 0)
        : target_(target), value_(value), status_(status)
    {
    }
    HRESULT GetTarget(KOVBaseUnknown_var& target, int& status, KOVIType_var*, KOVAttributeInfos* infos) override
    {
        target = target_;
        status = status_;
        if (infos) *infos = KOVAttributeInfos(nullptr, value_ + "Name");
        return S_OK;
    }
    HRESULT GetStoredValue(KOVUnicodeString& value) override { return value = value_, S_OK; }
    HRESULT SetDisplayUnit(bool show) override { return Note(show ? "unit" : "no unit"), S_OK; }
    bool IsLinkToParameter() override { return false; }
    bool IsSelf() override { return true; }

private:
    const KOVBaseUnknown_var target_;
    const KOVUnicodeString value_;
    const int status_;
};

KOVListValKOVIDrwParmLink_var AllLinks;

/// Puts the links into the text, each with a definition of its own.
class Links : public StubKOVIDrwParmLinks<> {
public:
    using StubKOVIDrwParmLinks::StubKOVIDrwParmLinks;
    bool HasAssociativeParmLink() override { return !AllLinks.IsEmpty(); }
    KOVListValKOVIDrwParmLink_var GetParmLinks() override { return AllLinks; }
    HRESULT AddParameterLink(KOVBaseUnknown* object) override
    {
        int start = 0, end = 0;
        KOVIDrwSubString_var(this)->GetSelection(start, end, 0);
        AllLinks.Append(new Link(object, "42"));
        KOVDrwTextGroup field;
        field.SetString("42");
        field.SetVariableIndex(AllLinks.Size());
        const KOVISpecAttrAccess_var attributes(this);
        attributes->SetString(Keys::DrwTextDefinitionList,
                              KOVUnicodeString(";;") + KOVUnicodeString::BuildFromNum(AllLinks.Size()));
        return KOVIDrwPrivateText_var(this)->InsertTextGroup(field, start, end);
    }
};

class Mediator : public StubKOVIDrwParmLinksMediator<> {
public:
    using StubKOVIDrwParmLinksMediator::StubKOVIDrwParmLinksMediator;
    HRESULT CleanVariables() override { return Note("cleaned"), S_FALSE; }
    HRESULT SynchronizeTextFromParmLinks() override { return Note("synchronised"), S_OK; }
    HRESULT RemoveAllLinks(int mode) override { return Note("removed " + std::to_string(mode)), S_OK; }
};

class LinkedTexts : public TestDrawing {
protected:
    LinkedTexts() { AllLinks.RemoveAll(); }
    ~LinkedTexts() override { AllLinks.RemoveAll(); }
    KOVUnicodeString GetString() const
    {
        KOVUnicodeString string;
        EXPECT_EQ(text_->GetStringAt(string, 0, 0), S_OK);
        return string;
    }

    const KOVISpecObject_var feature_ = Add(LinkedText);
    const KOVIDrwText_var text_ = feature_;
    const KOVISpecObject_var hole_ = geometry_.AddCircle({3, 4}, 5), edge_ = geometry_.AddLine({0, 0}, {9, 1});
};

TEST_F(LinkedTexts, ShowValuesWhereTheyArePut)
{
    const KOVIDrwSubString_var selection = feature_;
    text_->SetStringAt("abc", 0, 0);
    selection->SetSelection(2, 3, 0);
    EXPECT_EQ(text_->InsertParameterLink(0, hole_.GetObject(), ""), S_OK);
    EXPECT_EQ(GetString(), "abc42");
    int start = 0, end = 0;
    selection->GetSelection(start, end, 0);
    EXPECT_EQ(std::pair(start, end), std::pair(2, 3)) << "selected as before";
    EXPECT_EQ(text_->InsertParameterLink(2, edge_.GetObject(), ""), S_OK);
    EXPECT_EQ(text_->InsertParameterLink(1, hole_.GetObject(), ""), S_OK);
    EXPECT_EQ(GetString(), "42a42bc42");
    EXPECT_TRUE(feature_->IsUpToDate());

    TakeLog();
    EXPECT_EQ(text_->InsertParameterLink(2, hole_.GetObject(), ""), E_FAIL) << "inside a value";
    EXPECT_EQ(text_->InsertParameterLink(11, hole_.GetObject(), ""), E_INVALIDARG);
    EXPECT_EQ(text_->InsertParameterLink(3, nullptr, ""), E_INVALIDARG);
    {
        const KOVCheckLog log;
        EXPECT_EQ(text_->InsertParameterLink(3, hole_.GetObject(), "template"), E_NOTIMPL);
        EXPECT_EQ(text_->Isolate(1), E_NOTIMPL);
    }
    EXPECT_EQ(GetString(), "42a42bc42");
    EXPECT_EQ(TakeLog(), "");

    AllLinks.Append(new Link(view_, "7", 3)); // which can't be reached
    KOVListValKOVBaseUnknown_var objects{sheet_};
    EXPECT_EQ(text_->GetLinkedObjects(objects), S_OK);
    EXPECT_EQ(objects, (KOVListValKOVBaseUnknown_var{sheet_, hole_, edge_}));
    KOVRawCollint positions{1};
    EXPECT_EQ(text_->GetLinkedObjectPositions(hole_.GetObject(), positions), S_OK);
    EXPECT_EQ(positions, (KOVRawCollint{8, 1}));
    EXPECT_EQ(text_->GetLinkedObjectPositions(view_.GetObject(), positions), S_FALSE);
    EXPECT_TRUE(positions.IsEmpty());
    selection->SetSelection(3, 7, 0);
    objects.RemoveAll();
    EXPECT_EQ(selection->GetListOfVariables(objects), S_OK);
    EXPECT_EQ(objects, KOVListValKOVBaseUnknown_var{edge_}) << "those selected";

    EXPECT_EQ(text_->Isolate(0), S_OK);
    EXPECT_EQ(text_->SetGlobalParameter(SettingUnitDisplayMode, 0), S_OK);
    EXPECT_EQ(TakeLog(), "removed 0 no unit no unit no unit no unit synchronised ");
}

TEST_F(LinkedTexts, TakeTemplatesForAttributesUntilTheyAreTied)
{
    const KOVIDrwSubString_var selection = feature_;
    KOVIType_var type;
    KOVGlobalFunctions::GetTypeDictionary()->FindType("View", type);
    const auto insert = [&](int display, const char* attribute = "Scale") {
        selection->SetSelection(2, 0, 0);
        return selection->SetLinkTemplate(type.GetObject(), attribute, KOVIDrwSubString::LinkTemplateDisplay(display));
    };
    for (const auto& [display, shown] : {std::pair{1, "[View.Scale]"}, {2, "[Scale]"}, {3, "[\u2217]"}}) {
        text_->SetStringAt("ab", 0, 0);
        EXPECT_EQ(insert(display), S_OK);
        EXPECT_EQ(GetString().ConvertToUTF8(), std::string("a") + shown + "b");
        KOVListPtrKOVDrwTextGroup* groups = nullptr;
        KOVIDrwPrivateText_var(feature_)->GetListOfGroup(groups);
        ASSERT_EQ(groups->Size(), 3);
        EXPECT_TRUE((*groups)[2]->HasLinkTemplate());
        EXPECT_EQ((*groups)[2]->GetTextTemplateTypeName(), "View");
        EXPECT_EQ((*groups)[2]->GetTextTemplateAttributeName(), "Scale");
    }

    const KOVUnicodeString before = GetString();
    const KOVCheckLog log;
    EXPECT_EQ(insert(4), E_INVALIDARG);
    EXPECT_EQ(insert(1, ""), E_INVALIDARG);
    EXPECT_EQ(selection->SetLinkTemplate(hole_.GetObject(), "Scale", KOVIDrwSubString::LinkTemplateAttribute),
              E_INVALIDARG)
        << "no type";
    AllLinks.Append(new Link(hole_, "12"));
    EXPECT_EQ(insert(1), E_FAIL) << "the text follows a value already";
    EXPECT_EQ(GetString(), before);
}

TEST_F(LinkedTexts, AreBuiltWithTheValuesOfToday)
{
    int number = 0;
    EXPECT_EQ(KOVIAnnApplicativeTextModel_var(feature_)->AddKey("PartNumber", number), S_OK);
    text_->SetStringAt("No. ", 0, 0);
    KOVDrwTextGroup key;
    key.SetString("old");
    key.SetParam(PropertyApplicationKey, number);
    const KOVIDrwPrivateText_var content = feature_;
    content->InsertTextGroup(key, 5, 0);
    Listen(feature_);
    EXPECT_EQ(content->UpdateValuesAppKey(nullptr), E_FAIL) << "the product has none";
    EXPECT_EQ(GetString(), "No. old");
    EXPECT_EQ(TakeLog(), "");

    KOVIInstanceAttributes_var(drawing_)->SetValue("PartNumber",
                                                   KOVParmDictionary::GetVolatileFactory()->CreateString("", "new"));
    EXPECT_EQ(feature_->Build(), 0);
    EXPECT_EQ(TakeLog(), "cleaned synchronised recorded KOVModify ");
    EXPECT_EQ(GetString(), "No. new");
    content->InsertTextGroup(key, 0, 0);
    EXPECT_EQ(content->UpdateValuesAppKey(nullptr), S_OK);
    EXPECT_EQ(GetString(), "No. newnew");
    EXPECT_EQ(TakeLog(), "recorded KOVModify ");
}

TEST_F(LinkedTexts, PublishTheirOnlyValue)
{
    struct Names {
        std::string attribute, plmId, kind;
        bool operator==(const Names&) const = default;
    };
    const KOVIAnnPrivateText_var published = feature_;
    const KOVIDrwPrivateText_var content = feature_;
    const auto show = [&](const auto& change) {
        KOVDrwTextGroup group;
        change(group);
        group.SetString("value");
        text_->SetStringAt("", 0, 0);
        content->InsertTextGroup(group, 0, 0);
    };
    const auto getNames = [&] {
        KOVUnicodeString attribute, plmId, kind;
        EXPECT_EQ(published->GetPLMAttNameForUDL(attribute, plmId, kind), S_OK);
        return Names{attribute.ConvertToUTF8(), plmId.ConvertToUTF8(), kind.ConvertToUTF8()};
    };

    show([](KOVDrwTextGroup&) {});
    EXPECT_FALSE(published->IsOkForUDL());
    EXPECT_EQ(getNames(), Names());
    show([](KOVDrwTextGroup& group) { group.SetParam(PropertyApplicationText, 4); });
    EXPECT_TRUE(published->IsOkForUDL());
    EXPECT_EQ(getNames(), (Names{"month", "GlobalAttribut", "GlobalAttribut"}));
    show([](KOVDrwTextGroup& group) {
        group.SetTextTemplateTypeName("Part");
        group.SetTextTemplateAttributeName("Mass");
        group.SetEAPLMid("id");
        group.SetParam(PropertyExtendedAttribute, 1);
    });
    EXPECT_TRUE(published->IsOkForUDL());
    EXPECT_EQ(getNames(), (Names{"Mass", "id", "ContextualLinkEA"}));
    show([](KOVDrwTextGroup& group) { group.SetVariableIndex(1); });
    EXPECT_FALSE(published->IsOkForUDL()) << "a link that there isn't";
    AllLinks.Append(new Link(hole_, "Depth"));
    EXPECT_TRUE(published->IsOkForUDL());
    EXPECT_EQ(getNames(), (Names{"DepthName", "ContextualLink", ""}));
    text_->SetStringAt("more", 6, 0);
    EXPECT_FALSE(published->IsOkForUDL()) << "with other characters";
    EXPECT_EQ(getNames(), Names());
}

// --- knowledge

TEST_F(LinkedTexts, AreSeenByRules)
{
    const KOVIInstanceAttributes_var attributes = feature_;
    const KOVIYubParmFactory_var factory = KOVParmDictionary::GetVolatileFactory();
    const auto read = [&](const char* name) {
        const KOVIValue_var value = attributes->GetValue(name);
        return value ? value->GetText().ConvertToUTF8() : "none";
    };
    text_->SetStringAt("Bore", 0, 0);
    EXPECT_EQ(read("TextString"), "Bore");
    EXPECT_EQ(read("HavingAttrLink"), "false");
    EXPECT_EQ(read("TextDisplayAtt"), "DftShowValue");
    AllLinks = {new Link(hole_, "12"), new Link(edge_, "7.5")};
    EXPECT_EQ(read("HavingAttrLink"), "true");
    const KOVIList_var values = attributes->GetValue("AttrLinkValue");
    ASSERT_TRUE(values);
    ASSERT_EQ(values->GetSize(), 2);
    EXPECT_EQ(values->GetItem(2)->GetText(), "7.5");

    const struct {
        const char* name;
        KOVIYubParm_var value;
        const char* text;
    } writes[] = {
        {"TextString", factory->CreateString("", "Drill"), "Drill"},
        {"TextDisplayAtt", factory->CreateString("", "DftShowGlobalBox"), "DftShowGlobalBox"},
        {"Overline", factory->CreateBoolean("", KOVYub::True), "true"},
        {"FontRatio", factory->CreateReal("", 1.5), "1.5"},
        {"FrameName", factory->CreateString("", "Variable_Circle"), "Variable_Circle"},
    };
    for (const auto& write : writes) {
        EXPECT_EQ(attributes->SetValue(write.name, write.value->Value()), S_OK) << write.name;
        EXPECT_EQ(read(write.name), write.text) << write.name;
        EXPECT_TRUE(feature_->IsUpToDate()) << write.name;
    }
    EXPECT_TRUE(Failed(attributes->SetValue("TextDisplayAtt", factory->CreateString("", "Nothing")->Value())));
    EXPECT_TRUE(Failed(attributes->SetValue("Overline", factory->CreateReal("", 2)->Value())));
    EXPECT_TRUE(Failed(attributes->SetValue("AttrLinkValue", factory->CreateString("", "3")->Value())));
    EXPECT_TRUE(feature_->IsUpToDate()) << "nothing was written";
}

} // namespace

KOV_BOA(KOVIDrwParmLinks, Links, LinkedText)
KOV_BOA(KOVIDrwParmLinksMediator, Mediator, LinkedText)
KOV_BOA(KOVIDrwTextTemplate, StubKOVIDrwTextTemplate<>, LinkedText)
