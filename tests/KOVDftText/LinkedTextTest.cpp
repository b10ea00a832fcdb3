/*
 * Tests texts that show values from elsewhere: parameters, attributes, application keys and
 * templates for links not yet made. The fixture adds two parameters to the container of the
 * drawing, and tests insert them into the text and compare its string, selection, links and log.
 * Some values reach the string as soon as the parameter changes, others when the text is built,
 * and several tests turn on that difference. The later ones look at the same links from outside,
 * through published names, knowledge attributes and connections.
 */
#include "KOVAnnTextFactoryImpl.h"
#include "KOVCheck.h"
#include "KOVDftTextToolbox.h"
#include "KOVDibUDLObjectsFactoryServices.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVDrwParmLinksServices.h"
#include "KOVIAnnApplicativeTextModel.h"
#include "KOVIAnnLinkDescriptor.h"
#include "KOVIAnnPrivateText.h"
#include "KOVIDibUDLObjectProvider.h"
#include "KOVIDrwParmLink.h"
#include "KOVIDrwParmLinkModelObservable.h"
#include "KOVIDrwParmLinks.h"
#include "KOVIDrwSubscriber.h"
#include "KOVIInstanceAttributes.h"
#include "KOVIPLMComponent.h"
#include "KOVIType.h"
#include "KOVIValue.h"
#include "KOVIYubParmFactory.h"
#include "Texts.h"

namespace {

class LinkedTexts : public Texts {
protected:
    KOVIYubParm_var MakeReal(const char* name, double value) const
    {
        return KOVIYubParmFactory_var(container_)->CreateReal(name, value);
    }
    // Position 0 stands for the current selection, not the start of the text: the value goes in
    // behind what is selected.
    void Show(const KOVIYubParm_var& parameter) const
    {
        EXPECT_EQ(text_->InsertParameterLink(0, parameter.GetObject(), ""), S_OK);
    }

    // They read "42" and "7.5" in the text, two and three characters, on which the positions in
    // the tests rest.
    const KOVIYubParm_var width_ = MakeReal("Width", 42), depth_ = MakeReal("Depth", 7.5);
};

TEST_F(LinkedTexts, ShowValuesWhereTheyArePut)
{
    const KOVIDrwSubString_var selection = feature_;
    text_->SetStringAt("abc", 0, 0);
    // Selects the "c", so the value lands after it and the selection doesn't grow to take it in.
    selection->SetSelection(2, 3, 0);
    Show(width_);
    EXPECT_EQ(GetString(), "abc42");
    int start = 0, end = 0;
    selection->GetSelection(start, end, 0);
    EXPECT_EQ(std::pair(start, end), std::pair(2, 3)) << "selected as before";
    // Positions count from 1 and name the character to insert before: 2 puts 7.5 before the "b",
    // then 1 puts 42 before the "a".
    EXPECT_EQ(text_->InsertParameterLink(2, depth_.GetObject(), ""), S_OK);
    EXPECT_EQ(text_->InsertParameterLink(1, width_.GetObject(), ""), S_OK);
    EXPECT_EQ(GetString(), "42a7.5bc42");
    EXPECT_TRUE(feature_->IsUpToDate());

    Watch();
    // The string is ten characters long, with values at 1 to 2, 4 to 6 and 9 to 10. Position 2
    // would split the first one, and 12 lies beyond 11, the place after the last character.
    EXPECT_EQ(text_->InsertParameterLink(2, width_.GetObject(), ""), E_FAIL) << "inside a value";
    EXPECT_EQ(text_->InsertParameterLink(12, width_.GetObject(), ""), E_INVALIDARG);
    EXPECT_EQ(text_->InsertParameterLink(3, nullptr, ""), E_INVALIDARG);
    {
        const KOVCheckLog log;
        EXPECT_EQ(text_->InsertParameterLink(3, width_.GetObject(), "template"), E_NOTIMPL);
        EXPECT_EQ(text_->Isolate(1), E_NOTIMPL);
    }
    EXPECT_EQ(GetString(), "42a7.5bc42");
    ExpectUntouched("refusals");

    // Starts with an entry to show that the call appends to the list. The width is listed once
    // though it is shown twice.
    KOVListValKOVBaseUnknown_var objects{sheet_};
    EXPECT_EQ(text_->GetLinkedObjects(objects), S_OK);
    EXPECT_EQ(objects, (KOVListValKOVBaseUnknown_var{sheet_, width_, depth_}));
    // Unlike the list of objects, this one doesn't keep what it held: a parameter without a link
    // leaves it empty. Places come last first, 9 before 1.
    KOVRawCollint positions{1};
    EXPECT_EQ(text_->GetLinkedObjectPositions(width_.GetObject(), positions), S_OK);
    EXPECT_EQ(positions, (KOVRawCollint{9, 1}));
    EXPECT_EQ(text_->GetLinkedObjectPositions(view_.GetObject(), positions), S_FALSE);
    EXPECT_TRUE(positions.IsEmpty());
    // Characters 3 to 8 are "a7.5bc", which leaves both widths outside.
    selection->SetSelection(3, 8, 0);
    objects.RemoveAll();
    EXPECT_EQ(selection->GetListOfVariables(objects), S_OK);
    EXPECT_EQ(objects, KOVListValKOVBaseUnknown_var{depth_}) << "those selected";
    // Deleting the parameter takes it from the linked objects, while its characters stay in the
    // string.
    KOVISpecObject_var(depth_)->RemoveComponent(depth_);
    objects.RemoveAll();
    EXPECT_EQ(text_->GetLinkedObjects(objects), S_OK);
    EXPECT_EQ(objects, KOVListValKOVBaseUnknown_var{width_}) << "those in reach";

    // Isolating cuts the links and keeps the values as plain characters, so the string is the same
    // but the width has no position any more.
    EXPECT_EQ(text_->Isolate(0), S_OK);
    EXPECT_EQ(text_->GetLinkedObjectPositions(width_.GetObject(), positions), S_FALSE);
    EXPECT_EQ(GetString(), "42a7.5bc42");
}

TEST_F(LinkedTexts, AreEditedWhereTheCaretWasWhenAValueChanges)
{
    // An end of 0 means a caret without a selection. The value sits at 3 to 4 of "A 12 end" and
    // grows to 3 to 5, so places up to its start stay and those after it move by one. A selection
    // that covers the value grows with it: 2 to 6 becomes 2 to 7, and typing over it leaves
    // "AXnd".
    const struct {
        std::pair<int, int> before, after; ///< selected, as the value becomes longer
        const char* typed;
    } cases[] = {
        {{1, 0}, {1, 0}, "XA 112 end"},  {{3, 0}, {3, 0}, "A X112 end"}, {{5, 0}, {6, 0}, "A 112X end"},
        {{6, 8}, {7, 9}, "A 112 X"},     {{3, 4}, {3, 5}, "A X end"},    {{2, 6}, {2, 7}, "AXnd"},
        {{9, 0}, {10, 0}, "A 112 endX"},
    };
    for (const auto& each : cases) {
        // The pass before left the parameter at 112, which would shift all positions of this one.
        width_->Valuate(12.0);
        text_->SetStringAt("A  end", 0, 0);
        text_->InsertParameterLink(3, width_.GetObject(), "");
        ASSERT_EQ(GetString(), "A 12 end");
        selection_->SetSelection(each.before.first, each.before.second, 0);
        width_->Valuate(112.0);
        int start = 0, end = 0;
        selection_->GetSelection(start, end, 0);
        EXPECT_EQ(std::pair(start, end), each.after) << each.typed;
        // Typing shows that the text really edits at the place it reports, not just that the
        // numbers are right.
        selection_->SetString("X");
        EXPECT_EQ(GetString(), each.typed);
    }
}

TEST_F(LinkedTexts, TakeTemplatesForAttributesUntilTheyAreTied)
{
    const KOVIDrwSubString_var selection = feature_;
    KOVIType_var type;
    KOVGlobalFunctions::GetTypeDictionary()->FindType("View", type);
    // The caret at 2 stands between "a" and "b", so a template must split the text into three
    // groups.
    const auto insert = [&](int display, const char* attribute = "Scale") {
        selection->SetSelection(2, 0, 0);
        return selection->SetLinkTemplate(type.GetObject(), attribute, KOVIDrwSubString::LinkTemplateDisplay(display));
    };
    // The display chooses how much of the template is shown: type and attribute, the attribute
    // alone, or just a sign. The names stored in the group are the same in each case.
    for (const auto& [display, shown] : {std::pair{1, "[View.Scale]"}, {2, "[Scale]"}, {3, "[\u2217]"}}) {
        text_->SetStringAt("ab", 0, 0);
        EXPECT_EQ(insert(display), S_OK);
        EXPECT_EQ(GetString().ConvertToUTF8(), std::string("a") + shown + "b");
        KOVListPtrKOVDrwTextGroup* groups = nullptr;
        KOVIDrwPrivateText_var(feature_)->GetListOfGroup(groups);
        ASSERT_EQ(groups->Size(), 3);
        // Groups count from 1, so this is the one between "a" and "b".
        EXPECT_TRUE((*groups)[2]->HasLinkTemplate());
        EXPECT_EQ((*groups)[2]->GetTextTemplateTypeName(), "View");
        EXPECT_EQ((*groups)[2]->GetTextTemplateAttributeName(), "Scale");
    }

    const KOVUnicodeString before = GetString();
    const KOVCheckLog log;
    // One above the last display tried above, then an attribute without a name. Neither may change
    // the string.
    EXPECT_EQ(insert(4), E_INVALIDARG);
    EXPECT_EQ(insert(1, ""), E_INVALIDARG);
    EXPECT_EQ(selection->SetLinkTemplate(view_.GetObject(), "Scale", KOVIDrwSubString::LinkTemplateAttribute),
              E_INVALIDARG)
        << "no type";
    EXPECT_EQ(GetString(), before);
    text_->SetStringAt("", 0, 0);
    // Position 0 again: the text is empty, so the value becomes all of it.
    Show(width_);
    EXPECT_EQ(insert(1), E_FAIL) << "the text follows a value already";
    EXPECT_EQ(GetString(), "42");
}

TEST_F(LinkedTexts, AreBuiltWithTheValuesOfToday)
{
    int number = 0;
    EXPECT_EQ(KOVIAnnApplicativeTextModel_var(feature_)->AddKey("PartNumber", number), S_OK);
    text_->SetStringAt("No. ", 0, 0);
    // A field that carries the number of the key and an old value, as if the text had been stored
    // before the attribute changed.
    KOVDrwTextGroup key;
    key.SetString("old");
    key.SetParam(PropertyApplicationKey, number);
    const KOVIDrwPrivateText_var content = feature_;
    // "No. " has four characters, so 5 is the place after the last.
    KOVIAnnPrivateText_var(feature_)->InsertField(key, 5, 0);
    // From here on, so that the set-up above isn't in the log.
    Listen(feature_);
    // Without the attribute the old value stays and nothing is logged, rather than the field being
    // emptied.
    EXPECT_EQ(content->UpdateValuesAppKey(nullptr), E_FAIL) << "the product has none";
    EXPECT_EQ(GetString(), "No. old");
    EXPECT_EQ(TakeLog(), "");

    KOVIInstanceAttributes_var(drawing_)->SetValue("PartNumber",
                                                   KOVParmDictionary::GetVolatileFactory()->CreateString("", "new"));
    // Building looks up the key again and brings in the new value.
    EXPECT_EQ(feature_->Build(), 0);
    EXPECT_EQ(TakeLog(), "recorded KOVModify ");
    EXPECT_EQ(GetString(), "No. new");
    KOVIAnnPrivateText_var(feature_)->InsertField(key, 0, 0);
    // The field went in with "old" once more, and this call replaces it without a build. Insertion
    // and update together leave a single entry in the log.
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
    // Makes the text consist of a single group, set up by the given change. The string is cleared
    // first, since a second group would keep the text from being published.
    const auto show = [&](const auto& change) {
        KOVDrwTextGroup group;
        change(group);
        group.SetString("value");
        text_->SetStringAt("", 0, 0);
        KOVIAnnPrivateText_var(feature_)->InsertField(group, 0, 0);
    };
    // The call succeeds even if there is nothing to publish, and then gives three empty names.
    const auto getNames = [&] {
        KOVUnicodeString attribute, plmId, kind;
        EXPECT_EQ(published->GetPLMAttNameForUDL(attribute, plmId, kind), S_OK);
        return Names{attribute.ConvertToUTF8(), plmId.ConvertToUTF8(), kind.ConvertToUTF8()};
    };

    show([](KOVDrwTextGroup&) {});
    EXPECT_FALSE(published->IsOkForUDL());
    EXPECT_EQ(getNames(), Names());
    // The number chooses the name that is published: 4 gives "month".
    show([](KOVDrwTextGroup& group) { group.SetParam(PropertyApplicationText, 4); });
    EXPECT_TRUE(published->IsOkForUDL());
    EXPECT_EQ(getNames(), (Names{"month", "GlobalAttribut", "GlobalAttribut"}));
    // The attribute name comes from the template and the id from the group, while the type name
    // "Part" isn't among the published names.
    show([](KOVDrwTextGroup& group) {
        group.SetTextTemplateTypeName("Part");
        group.SetTextTemplateAttributeName("Mass");
        group.SetEAPLMid("id");
        group.SetParam(PropertyExtendedAttribute, 1);
    });
    EXPECT_TRUE(published->IsOkForUDL());
    EXPECT_EQ(getNames(), (Names{"Mass", "id", "ContextualLinkEA"}));
    // The index points to a first link, but the text was given none, so a group that merely claims
    // a link doesn't count.
    show([](KOVDrwTextGroup& group) { group.SetVariableIndex(1); });
    EXPECT_FALSE(published->IsOkForUDL()) << "a link that there isn't";
    text_->SetStringAt("", 0, 0);
    Show(width_);
    EXPECT_FALSE(published->IsOkForUDL()) << "a parameter is no attribute";

    const KOVDrawingDocument_var part(new KOVDrawingDocument);
    // The same attribute is linked from the text's own drawing and then from another document.
    // Both can be published, but only the first is named as a contextual link. The order matters:
    // the text is left with the link to part, whose identity the record below must carry.
    for (const KOVDrawingDocument_var& product : {drawing_, part}) {
        KOVIInstanceAttributes_var(product)->SetValue(
            "Material", KOVParmDictionary::GetVolatileFactory()->CreateString("Material", "Steel"));
        text_->SetStringAt("", 0, 0);
        feature_->Build(); // which drops the link before
        KOVIAnnLinkDescriptor_var material;
        KOVDrwParmLinksServices::CreateLinkDescriptor(product.GetObject(), "Product", "Material", material);
        EXPECT_EQ(KOVDrwParmLinksServices::AddParameterLinkTo(text_.GetObject(), material, 0), S_OK);
        EXPECT_TRUE(published->IsOkForUDL());
        EXPECT_EQ(getNames(), (Names{"Material", product == drawing_ ? "ContextualLink" : "", ""}));
    }
    KOVIDibUDLObject_var object;
    EXPECT_EQ(KOVIDibUDLObjectProvider_var(feature_)->CreateUDLObject(object), S_OK);
    // The record describes the linked document, not the drawing that holds the text, hence the
    // comparison with the identity of part.
    const KOVDibUDLRecord& record = *KOVDibUDLObjectsFactoryServices::GetRecord(object);
    KOVIAdpPLMIdentificator_var identity;
    KOVIPLMComponent_var(part)->GetIdentificator(identity);
    EXPECT_EQ(record.linkName, "Material");
    EXPECT_EQ(record.text, "Steel");
    EXPECT_EQ(record.firstName, identity->GetPhysicalId());
    EXPECT_EQ(record.secondName, identity->GetTypeName());

    // "Steel" has five characters, so this goes behind the value. The link is still there, but no
    // longer the whole text.
    text_->SetStringAt("more", 6, 0);
    EXPECT_FALSE(published->IsOkForUDL()) << "with other characters";
    EXPECT_EQ(getNames(), Names());
}

// Drawing looks up the attribute itself, so what is drawn can be newer than the string the text
// holds.
TEST_F(LinkedTexts, DrawAttributesOfTheirDrawingAsTheyAreNow)
{
    const auto name = [&](const char* material) {
        KOVIInstanceAttributes_var(drawing_)->SetValue(
            "Material", KOVParmDictionary::GetVolatileFactory()->CreateString("Material", material));
    };
    // Builds a new representation on each call instead of using one made before the attribute
    // changed.
    const auto getWidth = [](const KOVIDrwText_var& text) {
        KOVDrwFrameType frame;
        return KOVDftTextToolbox::BuildTextRep(text, frame)->GetBoundingRect(false).GetWidth();
    };
    name("Steel");
    KOVIAnnLinkDescriptor_var material;
    KOVDrwParmLinksServices::CreateLinkDescriptor(drawing_.GetObject(), "Product", "Material", material);
    EXPECT_EQ(KOVDrwParmLinksServices::AddParameterLinkTo(text_.GetObject(), material, 0), S_OK);
    const KOVIDrwText_var plain = Add("DrwText");
    plain->SetStringAt("Phosphor bronze", 0, 0);
    // Changed only after the link was made, which leaves "Steel" in the string. The plain text
    // with the new words gives the width to expect, as the two names differ in length.
    name("Phosphor bronze");
    EXPECT_EQ(GetString(), "Steel") << "until the text is built";
    EXPECT_FLOAT_EQ(getWidth(text_), getWidth(plain));
}

// --- knowledge

TEST_F(LinkedTexts, AreSeenByRules)
{
    const KOVIInstanceAttributes_var attributes = feature_;
    const KOVIYubParmFactory_var factory = KOVParmDictionary::GetVolatileFactory();
    // Gives "none" for an attribute that isn't there, so a missing one fails the comparison
    // instead of being dereferenced.
    const auto read = [&](const char* name) {
        const KOVIValue_var value = attributes->GetValue(name);
        return value ? value->GetText().ConvertToUTF8() : "none";
    };
    text_->SetStringAt("Bore", 0, 0);
    EXPECT_EQ(read("TextString"), "Bore");
    EXPECT_EQ(read("HavingAttrLink"), "false");
    EXPECT_EQ(read("TextDisplayAtt"), "DftShowValue");
    Show(width_);
    Show(depth_);
    EXPECT_EQ(read("HavingAttrLink"), "true");
    // One entry per link in the order shown, counted from 1. The depth was put in behind the
    // width, so it is the second.
    const KOVIList_var values = attributes->GetValue("AttrLinkValue");
    ASSERT_TRUE(values);
    ASSERT_EQ(values->GetSize(), 2);
    EXPECT_EQ(values->GetItem(2)->GetText(), "7.5");

    // Each value is written and read back as text, so the expected string is how the attribute
    // prints it: True becomes "true".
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
        // A write must not leave the text waiting for an update.
        EXPECT_TRUE(feature_->IsUpToDate()) << write.name;
    }
    // Refused are a display mode that doesn't exist, a number for a yes or no, and a string for
    // the values of links.
    EXPECT_TRUE(Failed(attributes->SetValue("TextDisplayAtt", factory->CreateString("", "Nothing")->Value())));
    EXPECT_TRUE(Failed(attributes->SetValue("Overline", factory->CreateReal("", 2)->Value())));
    EXPECT_TRUE(Failed(attributes->SetValue("AttrLinkValue", factory->CreateString("", "3")->Value())));
    EXPECT_TRUE(feature_->IsUpToDate()) << "nothing was written";
}

TEST_F(LinkedTexts, HearOfTheirLinksWhileTheyAreConnected)
{
    const KOVIDrwText_var text = KOVAnnTextFactoryImpl(view_.GetObject()).CreateDrwText();
    EXPECT_EQ(text->InsertParameterLink(0, width_.GetObject(), ""), S_OK);
    // Links count from 1, so this is the one just inserted. It is kept, so that it can still
    // notify after the text is disconnected.
    const KOVIDrwParmLinkModelObservable_var link = KOVIDrwParmLinks_var(text)->GetParmLinks()[1];
    const KOVIDrwSubscriber_var subscriber = text;
    Listen(text);
    // Clears the log first, so that what counts is the answer to this notification alone and not
    // that of connecting or disconnecting.
    const auto isTold = [&] {
        TakeLog();
        link->NotifyAfterParmValueModifiedIntraDocLink();
        return !TakeLog().empty();
    };
    EXPECT_TRUE(subscriber->IsConnected());
    EXPECT_TRUE(isTold());
    // Disconnecting silences the text without removing its link, and DoConnection makes it hear
    // the same link again.
    EXPECT_EQ(subscriber->RemoveConnection(), S_OK);
    EXPECT_FALSE(subscriber->IsConnected());
    EXPECT_FALSE(isTold());
    EXPECT_EQ(subscriber->DoConnection(), S_OK);
    EXPECT_TRUE(subscriber->IsConnected());
    EXPECT_TRUE(isTold());
}

} // namespace
