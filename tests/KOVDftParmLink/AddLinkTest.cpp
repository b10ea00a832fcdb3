/*
 * Checks how links from drawing texts to parameters are inserted, shown, updated and refused. The
 * fixture supplies parameters in the drawing, in a second container of it, in another document and
 * in no container; Write makes a text with a selection, a service call inserts the link, and Read
 * turns the text back into one string to compare. Many tests run over the table of linking
 * operations, so that the ways of naming a target are held to the same results. The special text
 * and view types get their behaviour from the bindings at the end, which the tests for
 * notification, refusal and attributes depend on.
 */
#include "KOVAnnParmLinkBuildServices.h"
#include "KOVCheck.h"
#include "KOVDrwATSServices.h"
#include "KOVDrwParmLinksServices.h"
#include "KOVFeatureContainer.h"
#include "KOVIAnnLinkDescriptor.h"
#include "KOVIDibUpdateStatusGatherer.h"
#include "KOVIDrwParmLink.h"
#include "KOVIDrwParmLinkModelObservable.h"
#include "KOVIDrwParmLinks.h"
#include "KOVIDrwSubscriber.h"
#include "KOVIDrwSubString.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextModelObservable.h"
#include "KOVIInstanceAttributes.h"
#include "KOVILinkableObject.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIYubParmFactory.h"
#include "KOVKeysDrwText.h"
#include "KOVOmbObjectInContext.h"
#include "KOVOMModule.h"
#include "LifeCycleObject.h"
#include "LinkTargets.h"
#include "StubKOVIAnnUpdateImpactable.h"
#include "StubKOVIDrwSubscriber.h"
#include "StubKOVIInstanceAttributes.h"
#include "TestDrawing.h"
#include "TestTemplates.h"
#include <algorithm>

// These types differ from the plain text and view only by the bindings at the end of the file. A
// test picks one by passing it as the type to Write or Add.
KOV_TEST_TYPE(DeafText, "DrwText")
KOV_TEST_TYPE(DeclaringText, "DrwText")
KOV_TEST_TYPE(SealedText, "DrwText")
KOV_TEST_TYPE(MeasuredView, "View")

namespace {

namespace Keys = KOVKeySetDraftCatalog;
using Services = KOVDrwParmLinksServices;

class Impactable : public StubKOVIAnnUpdateImpactable<> {
public:
    using StubKOVIAnnUpdateImpactable::StubKOVIAnnUpdateImpactable;
    // The comma notes the type of the link first and then yields S_OK. AreHeardOf takes this note
    // from the log and compares it with the type of the link that was stored.
    HRESULT AddUpdateDependency(KOVBaseUnknown* link) override { return Note(link->IsA()), S_OK; }
};

/// The attributes of a view that keeps them in a parameter.
class Measures : public StubKOVIInstanceAttributes<> {
public:
    using StubKOVIInstanceAttributes::StubKOVIInstanceAttributes;
    // The same parameter object is returned each time, so a link to "Depth" has something lasting
    // to follow. Other names give null.
    KOVIValue_var GetValue(const KOVUnicodeString& name) override { return name == "Depth" ? depth_ : nullptr; }

private:
    // Created in the container that holds the view itself, so the view's document decides the kind
    // of link: Int for a view in the drawing, Ext for one in the part.
    const KOVIYubParm_var depth_ =
        KOVIYubParmFactory_var(KOVISpecObject_var(this)->GetFeatContainer())->CreateReal("Depth", 7, "mm");
};

/// A text in a drawing with a width, which shows a part with a mass.
class NewLinks : public TestDrawing {
protected:
    static KOVIYubParm_var MakeReal(const KOVIContainer_var& container, const char* name, double value,
                                    const char* unit)
    {
        return KOVIYubParmFactory_var(container)->CreateReal(name, value, unit);
    }
    /// A text with a range selected in it, or nothing.
    KOVISpecObject_var Write(const char* string, int start = 0, int end = 0, const char* type = "DrwText") const
    {
        const KOVIDrwText_var text = Add(type);
        text->SetStringAt(string, 0, 0);
        // Positions count from 1 and the end is included: 3 to 5 in "W=abc;" selects "abc". An end
        // of 0 makes a caret before the start position, and 0, 0 selects nothing, in which case
        // new links go to the end of a text without templates.
        KOVIDrwSubString_var(text)->SetSelection(start, end, 0);
        return text;
    }
    /// The characters of a text, with the kind of link that a field shows: "W={Int 12 mm}".
    static std::string Read(const KOVISpecAttrAccess_var& text)
    {
        // Each group leads by its variable index to an entry of the definition list, and that
        // entry to the index of a link, counted from 1. Plain text groups have no variable and are
        // copied as they are.
        std::string string;
        KOVListPtrKOVDrwTextGroup* groups = nullptr;
        KOVIDrwPrivateText_var(text)->GetListOfGroup(groups);
        for (const KOVDrwTextGroup* group : *groups) {
            const std::string characters = group->GetString(KOVDrwTextGroup::WithEnd).ConvertToUTF8();
            const int link = KOVDrwATSServices::ExtractLinkIndex(
                text->GetString(Keys::DrwTextDefinitionList, group->GetVariableIndex()));
            const std::string type = link > 0 ? text->GetSpecObject(Keys::DrwTextParmLinks, link)->GetType() : "";
            // Three letters of the type name tell the kind: "DrwParmExtLink" gives "Ext" from
            // offset 7. The substr is reached only for groups with a variable; on the empty type
            // of a group without a link it would throw.
            string += group->HasVariable() ? "{" + type.substr(7, 3) + " " + characters + "}" : characters;
        }
        return string;
    }
    static KOVIAnnLinkDescriptor_var DescribeLink(const KOVBaseUnknown_var& target)
    {
        KOVIAnnLinkDescriptor_var descriptor;
        // The result code is dropped here, so tests that care about a refused target call
        // CreateLinkDescriptor themselves.
        Services::CreateLinkDescriptor(target.GetObject(), descriptor);
        return descriptor;
    }

    // A document other than the drawing, so that links to what it contains must be of the external
    // kind.
    const KOVDrawingDocument_var part_{new KOVDrawingDocument};
    // Another container within the same drawing. It shows that the document, not the container,
    // separates Int from Ext.
    const KOVHandle<KOVFeatureContainer> second_{new KOVFeatureContainer("KOVDrwCont", drawing_.GetObject())};
    // These must stay below part_ and second_, because members are initialised in the order of
    // declaration and the parameters are created in those containers. The volatile one has no
    // container, which is why the linking operations refuse it or answer S_FALSE.
    const KOVIYubParm_var width_ = MakeReal(container_, "Width", 12, "mm"),
                          height_ = MakeReal(second_, "Height", 4, "mm"),
                          mass_ = MakeReal(part_->GetContainer(), "Mass", 2.5, "kg"),
                          volatile_ = KOVParmDictionary::GetVolatileFactory()->CreateInteger("Count", 3);
};

/// The operations that link a text to a parameter, by the ways in which it can be named.
const struct {
    // Printed when an expectation fails, to tell which way was used. AreHeardOf picks the entries
    // by index, so a change of their order must be carried over there.
    const char* name;
    // A plain function pointer, so the lambdas below can't capture anything. Its signature also
    // settles what their auto parameters are.
    HRESULT (*add)(KOVBaseUnknown* text, const KOVBaseUnknown_var& parameter);
} Ways[] = {
    {"direct", Services::AddDirectLinkTo},
    {"attribute", [](auto* text, const auto& parameter) { return Services::AddLinkTo(text, parameter, ""); }},
    {"described",
     [](auto* text, const auto& parameter) {
         PLMIOmbVirtualObjectDescriptor_var descriptor;
         Services::CreateEmptyDescriptor(descriptor);
         // The descriptor gets a target but neither context nor components. AddParmLinkTo then
         // acts like a direct link, which StayInTextsThatCannotBeConnected relies on.
         descriptor->SetTarget(parameter);
         return Services::AddParmLinkTo(text, descriptor);
     }},
    {"link descriptor",
     [](auto* text, const auto& parameter) {
         KOVIAnnLinkDescriptor_var descriptor;
         Services::CreateLinkDescriptor(parameter.GetObject(), descriptor);
         // Group 0 names no particular group, so the selection or an open template decides where
         // the link goes.
         return Services::AddParameterLinkTo(text, descriptor, 0);
     }},
};

TEST_F(NewLinks, StandWhereTheTextIsEdited)
{
    // Covers no selection, carets and ranges. A range is replaced: "W=abc;" with 3 to 5 becomes
    // "W=", the field and ";". A caret only inserts: 2 in "a\nb" puts the field before the line
    // break, and 4 in "abc" is still valid, right behind the last character.
    const struct {
        const char* string;
        int start, end;
        const char* result;
    } places[] = {
        {"", 0, 0, "{Int 12 mm}"},         {"W=", 0, 0, "W={Int 12 mm}"},      {"W=;", 3, 0, "W={Int 12 mm};"},
        {"W=;", 1, 0, "{Int 12 mm}W=;"},   {"W=abc;", 3, 5, "W={Int 12 mm};"}, {"abc", 1, 3, "{Int 12 mm}"},
        {"a\nb", 2, 0, "a{Int 12 mm}\nb"}, {"abc", 4, 0, "abc{Int 12 mm}"},
    };
    for (const auto& way : Ways)
        for (const auto& place : places) {
            const KOVISpecObject_var text = Write(place.string, place.start, place.end);
            EXPECT_EQ(way.add(text.GetObject(), width_), S_OK);
            EXPECT_EQ(Read(text), place.result) << way.name;
            // Building the text again must neither move the field nor change what it shows.
            text->Update();
            EXPECT_EQ(Read(text), place.result) << way.name << ", built";
        }

    const KOVISpecAttrAccess_var text = Write("W=");
    // The list starts with entries for links 7 and 1, though the text has no links yet. The first
    // new link gets index 1 and finds its entry there; the second gets index 2 and needs a new
    // one, so just ";;2" is appended and ";;7" stays untouched.
    text->SetStringList(Keys::DrwTextDefinitionList, {";;7", ";;1"});
    Services::AddDirectLinkTo(text.GetObject(), width_);
    Services::AddDirectLinkTo(text.GetObject(), mass_);
    EXPECT_EQ(Read(text), "W={Int 12 mm}{Ext 2.5 kg}");
    EXPECT_EQ(text->GetStringList(Keys::DrwTextDefinitionList), (KOVListValKOVUnicodeString{";;7", ";;1", ";;2"}));
}

TEST_F(NewLinks, AreOfTheKindThatTheirTargetNeeds)
{
    for (const auto& way : Ways) {
        const KOVISpecObject_var text = Add("DrwText");
        // Nothing is selected in this text, so the three fields line up in the order of the calls.
        // The height lies in the second container and still gives Int.
        for (const KOVIYubParm_var& parameter : {width_, height_, mass_})
            EXPECT_EQ(way.add(text.GetObject(), parameter), S_OK) << way.name;
        EXPECT_EQ(Read(text), "{Int 12 mm}{Int 4 mm}{Ext 2.5 kg}") << way.name;
    }
    for (const KOVDrawingDocument_var& document : {drawing_, part_}) {
        // The value comes from the volatile factory, yet it can be linked, because the descriptor
        // names the document and its attribute instead of the parameter.
        KOVIInstanceAttributes_var(document)->SetValue(
            "Material", KOVParmDictionary::GetVolatileFactory()->CreateString("Material", "Bronze"));
        KOVIAnnLinkDescriptor_var toMaterial;
        Services::CreateLinkDescriptor(document.GetObject(), "Product", "Material", toMaterial);
        const std::string link = document == part_ ? "{Ext Bronze}" : "{Sel Bronze}";
        // Two starting points with one result: in the first text the selected "abc" is replaced,
        // in the second the open template is filled.
        const KOVISpecObject_var plain = Write("of abc", 4, 6), open = Write("of ");
        InsertTemplate(open, "Product", "Material");
        for (const KOVISpecObject_var& text : {plain, open}) {
            EXPECT_EQ(Services::AddParameterLinkTo(text.GetObject(), toMaterial, 0), S_OK);
            EXPECT_EQ(Read(text), "of " + link);
        }
    }
}

TEST_F(NewLinks, FollowTheirTargets)
{
    for (const auto& way : Ways) {
        // The parameters are shared by the rounds and the previous one left them at 13 and 3, so
        // they are set back before new links are made.
        width_->Valuate(12.0);
        mass_->Valuate(2.5);
        const KOVISpecObject_var text = Write("");
        way.add(text.GetObject(), width_);
        way.add(text.GetObject(), mass_);
        // Builds the fields with 12 and 2.5 first, so that the second Update has to replace values
        // that were already built.
        text->Update();
        width_->Valuate(13.0);
        mass_->Valuate(3.0);
        text->Update();
        EXPECT_EQ(Read(text), "{Int 13 mm}{Ext 3 kg}") << way.name;
    }
}

TEST_F(NewLinks, LeadToAttributesAndToWhatWasPicked)
{
    const KOVISpecObject_var own = Add(MeasuredView), other = part_->GetContainer()->CreateFeature(MeasuredView);
    // An empty attribute means that the target is itself the parameter. A picked object must give
    // the same kind of link as the object given directly.
    const struct {
        KOVBaseUnknown_var target;
        const char *attribute, *result;
    } cases[] = {
        {own, "Depth", "{Int 7 mm}"},
        {other, "Depth", "{Ext 7 mm}"},
        {Pick(own, drawing_), "Depth", "{Int 7 mm}"},
        {Pick(width_, drawing_), "", "{Int 12 mm}"},
        {Pick(mass_, drawing_), "", "{Ext 2.5 kg}"},
        {Pick(other, drawing_), "Depth", "{Ext 7 mm}"},
    };
    for (const auto& each : cases) {
        const KOVISpecObject_var text = Write("");
        EXPECT_EQ(Services::AddLinkTo(text.GetObject(), each.target, each.attribute), S_OK);
        EXPECT_EQ(Read(text), each.result);
    }

    const KOVISpecObject_var text = Write("");
    const PLMIOmbVirtualObjectDescriptor_var seen = Describe(mass_), inside = Describe(width_);
    // The target can be reached through components or within a context object. The first leads
    // through the drawing into the part and gives Ext, the second stays in the drawing and gives
    // Int.
    seen->SetComponents({drawing_, part_});
    inside->SetContextObject(drawing_);
    KOVOmbObjectInContext_var object;
    // The path is empty and the parameter is in the drawing itself. AddCuteUniversalLinkTo still
    // makes an external link from this object, whereas AddParameterLink makes an internal one,
    // hence "{Ext 12 mm}{Int 12 mm}" at the end.
    KOVOmbObjectInContext::CreateObjectInContext({}, drawing_, width_, object);
    EXPECT_EQ(Services::AddParmLinkTo(text.GetObject(), seen), S_OK);
    EXPECT_EQ(Services::AddParmLinkTo(text.GetObject(), inside), S_OK);
    EXPECT_EQ(Services::AddCuteUniversalLinkTo(text.GetObject(), object), S_OK);
    EXPECT_EQ(KOVIDrwParmLinks_var(text)->AddParameterLink(object.GetObject()), S_OK);
    EXPECT_EQ(Read(text), "{Ext 2.5 kg}{Int 12 mm}{Ext 12 mm}{Int 12 mm}");
}

TEST_F(NewLinks, CanBeReadBeforeTheyAreMade)
{
    // Neither descriptor has a target. The view is found as the context object of one and as the
    // last component of the other.
    const PLMIOmbVirtualObjectDescriptor_var inContext = Describe(nullptr), onTheWay = Describe(nullptr);
    inContext->SetContextObject(view_);
    onTheWay->SetComponents({sheet_, view_});
    for (const KOVBaseUnknown_var& object :
         KOVListValKOVBaseUnknown_var{view_, Pick(view_, drawing_), Describe(view_), inContext, onTheWay}) {
        KOVUnicodeString scale;
        EXPECT_EQ(Services::RetrieveAttributeValue(object, "View", "Scale", true, scale), S_OK);
        EXPECT_EQ(scale, "2 : 1");
    }
    KOVUnicodeString width, bare;
    // The flag decides about the unit: true gives "12 mm", false gives "12". The view's scale is
    // not consulted for the value, but the attribute must exist for the type, as the failure for
    // "None" below shows.
    EXPECT_EQ(Services::RetrieveAttributeValue(width_, "View", "Scale", true, width), S_OK);
    EXPECT_EQ(Services::RetrieveAttributeValue(width_, "View", "Scale", false, bare), S_OK);
    EXPECT_EQ(width + " " + bare, "12 mm 12") << "a parameter is the value itself";

    const KOVCheckLog log;
    // An object that is null or doesn't fit the type is an invalid argument; an unknown type or
    // attribute is E_UNEXPECTED.
    const struct {
        KOVBaseUnknown_var object;
        const char *type, *attribute;
        HRESULT result;
    } failures[] = {
        {nullptr, "View", "Scale", E_INVALIDARG}, {geometry_.AddCircle({3, 4}, 5), "View", "Scale", E_INVALIDARG},
        {sheet_, "View", "Scale", E_INVALIDARG},  {view_, "None", "Scale", E_UNEXPECTED},
        {view_, "View", "None", E_UNEXPECTED},    {width_, "View", "None", E_UNEXPECTED},
    };
    for (const auto& each : failures)
        EXPECT_EQ(Services::RetrieveAttributeValue(each.object, each.type, each.attribute, true, bare), each.result);
    // Still the value read before the failures, so a failed call leaves the output string alone.
    EXPECT_EQ(bare, "12");
}

TEST_F(NewLinks, FillTemplates)
{
    // Gives "M [A][B][C]", where [A] takes positions 3 to 5, [B] 6 to 8 and [C] 9 to 11. As
    // groups, "M " is 1 and the templates are 2, 3 and 4.
    const auto write = [this](int start, int end) {
        const KOVISpecObject_var text = Write("M ");
        for (const char* attribute : {"A", "B", "C"}) InsertTemplate(text, "View", attribute);
        KOVIDrwText_var(text)->SetStringAt("", 1, 0);
        KOVIDrwSubString_var(text)->SetSelection(start, end, 0);
        return text;
    };
    // Without a selection or group the first template is filled. A caret at 9, between [B] and
    // [C], fills the one before it. A group number wins over the selection: with [A] selected and
    // group 3 given, [B] is filled.
    const struct {
        int start, end, group;
        const char* result;
    } cases[] = {
        {0, 0, 0, "M {Int 12 mm}[B][C]"}, {6, 8, 0, "M [A]{Int 12 mm}[C]"}, {9, 0, 0, "M [A]{Int 12 mm}[C]"},
        {0, 0, 4, "M [A][B]{Int 12 mm}"}, {3, 5, 3, "M [A]{Int 12 mm}[C]"},
    };
    for (const auto& each : cases) {
        const KOVISpecObject_var text = write(each.start, each.end);
        EXPECT_EQ(Services::AddParameterLinkTo(text.GetObject(), DescribeLink(width_), each.group), S_OK);
        EXPECT_EQ(Read(text), each.result);
    }
    // AddLinkTo chooses differently from AddParameterLinkTo: with nothing selected it takes the
    // template at the end, not the first, and a caret at 6 fills [B], which starts there.
    const KOVISpecObject_var last = write(0, 0), second = write(6, 8), between = write(6, 0);
    EXPECT_EQ(Services::AddLinkTo(between.GetObject(), width_, ""), S_OK);
    EXPECT_EQ(Read(between), "M [A]{Int 12 mm}[C]") << "at a caret, the one that follows";
    EXPECT_EQ(Services::AddLinkTo(last.GetObject(), width_, ""), S_OK);
    EXPECT_EQ(Read(last), "M [A][B]{Int 12 mm}");
    EXPECT_EQ(Services::AddLinkTo(second.GetObject(), width_, ""), S_OK);
    EXPECT_EQ(Read(second), "M [A]{Int 12 mm}[C]");
    // The text has 13 characters here, 8 up to [B] and 5 in "12 mm", so 14 is its end. Now plain
    // text comes last, and the next link is appended to it although [A] and [B] are still open.
    KOVIDrwText_var(last)->SetStringAt(" long", 14, 0);
    const KOVCheckLog log;
    EXPECT_EQ(Services::AddLinkTo(last.GetObject(), mass_, ""), S_OK);
    EXPECT_EQ(Read(last), "M [A][B]{Int 12 mm} long{Ext 2.5 kg}") << "plain text stays";
}

TEST_F(NewLinks, MayBeValuesOnly)
{
    const KOVISpecObject_var text = Write("W=abc;", 3, 5);
    // Counted to show that inserting a value creates no feature: the characters "12 mm" are plain
    // text without a field.
    const int features = container_->GetNumberOfFeatures();
    EXPECT_EQ(Services::AddParameterValueTo(text.GetObject(), DescribeLink(width_)), S_OK);
    EXPECT_EQ(Read(text), "W=12 mm;");
    EXPECT_EQ(container_->GetNumberOfFeatures(), features);

    // Without this the old range 3 to 5 would remain selected, and the following insertions are
    // meant to go to the end.
    KOVIDrwSubString_var(text)->ResetSelection();
    // S_FALSE tells that a field was inserted, but of another kind than usual: Read shows it as
    // "{Lin 3}".
    EXPECT_EQ(Services::AddParameterLinkTo(text.GetObject(), DescribeLink(volatile_), 0), S_FALSE);
    // Affects what is inserted from here on: "12" and "2.5" come without units. The earlier "12
    // mm" is mere text and keeps its unit.
    KOVIDrwText_var(text)->SetGlobalParameter(SettingUnitDisplayMode, 0);
    EXPECT_EQ(Services::AddParameterValueTo(text.GetObject(), DescribeLink(width_)), S_OK);
    EXPECT_EQ(Services::AddDirectLinkTo(text.GetObject(), mass_), S_OK);
    EXPECT_EQ(Read(text), "W=12 mm;{Lin 3}12{Ext 2.5}");
}

TEST_F(NewLinks, AreHeardOf)
{
    const auto expectHeard = [](const KOVISpecAttrAccess_var& text, const KOVIYubParm_var& parameter) {
        // An earlier round may have left the parameter at 6.5. Going through 1 makes the next
        // assignment a real change. There is no Update in between, so the text must have been
        // notified by the parameter.
        const double before = 1;
        parameter->Valuate(before);
        parameter->Valuate(6.5);
        EXPECT_NE(Read(text).find("6.5"), std::string::npos) << Read(text);
    };
    // Only the "attribute" way declares no dependency for the width, the one parameter made in
    // container_. For the height and the mass it declares one as the others do.
    const struct {
        HRESULT (*add)(KOVBaseUnknown* text, const KOVBaseUnknown_var& parameter);
        bool declaresOwn;
    } cases[] = {{Ways[0].add, true}, {Ways[1].add, false}, {Ways[2].add, true}, {Ways[3].add, true}};
    for (const auto& each : cases)
        for (const KOVIYubParm_var& parameter : {width_, height_, mass_}) {
            const KOVISpecAttrAccess_var text = Write("", 0, 0, DeclaringText);
            // Empties the log, so that what is taken after the call comes from adding the link
            // alone.
            TakeLog();
            EXPECT_EQ(each.add(text.GetObject(), parameter), S_OK);
            const KOVISpecObject_var link = text->GetSpecObject(Keys::DrwTextParmLinks, 1);
            const bool isDeclared = each.declaresOwn || parameter != width_;
            EXPECT_EQ(TakeLog(), isDeclared ? link->GetType() + std::string(" ") : "");
            expectHeard(text, parameter);
        }
    KOVOmbObjectInContext_var seen;
    KOVOmbObjectInContext::CreateObjectInContext({part_}, drawing_, mass_, seen);
    const KOVISpecAttrAccess_var text = Write("", 0, 0, DeclaringText);
    TakeLog();
    EXPECT_EQ(Services::AddCuteUniversalLinkTo(text.GetObject(), seen), S_OK);
    EXPECT_EQ(TakeLog(), "DrwParmExtLink ");
    expectHeard(text, mass_);
}

TEST_F(NewLinks, AreNothingForWhatIsGone)
{
    // The link, the object in context and the listener are made while their objects still exist,
    // since the test is about holding on to them after removal.
    const KOVISpecObject_var text = Write("abc"), view = drawing_->CreateView(sheet_, "Gone", 10, 20, 5),
                             listener = Make("DrwText");
    KOVOmbObjectInContext_var seen;
    KOVOmbObjectInContext::CreateObjectInContext({part_}, drawing_, mass_, seen);
    EXPECT_EQ(Services::AddDirectLinkTo(text.GetObject(), width_), S_OK);
    const KOVISpecObject_var link = KOVISpecAttrAccess_var(text)->GetSpecObject(Keys::DrwTextParmLinks, 1);
    const KOVIDrwParmLinkModelObservable_var observable = link;
    // Taken with the link already in place. Three objects are removed next, but the mass belongs
    // to the part, so the count of this container must fall by exactly 2.
    const int features = container_->GetNumberOfFeatures();
    for (const KOVISpecObject_var& each : {view, listener, KOVISpecObject_var(mass_)})
        LifeCycleObject_var(each)->remove(KOVDeleted);

    const KOVCheckLog log;
    KOVBaseUnknown_var value;
    KOVUnicodeString string;
    // Reading from a removed object is answered like reading from null, whereas describing a link
    // to one gives E_UNEXPECTED.
    EXPECT_EQ(Services::RetrieveAttribute(view, "View", "Scale", value), E_INVALIDARG);
    EXPECT_EQ(Services::RetrieveAttributeValue(view, "View", "Scale", true, string), E_INVALIDARG);
    EXPECT_EQ(Services::RetrieveAttributeValue(mass_, "View", "Scale", true, string), E_INVALIDARG);
    KOVIAnnLinkDescriptor_var descriptor;
    for (const KOVISpecObject_var& each : {view, KOVISpecObject_var(mass_)})
        EXPECT_EQ(Services::CreateLinkDescriptor(each.GetObject(), descriptor), E_UNEXPECTED);
    EXPECT_EQ(Services::AddCuteUniversalLinkTo(text.GetObject(), seen), E_INVALIDARG);
    EXPECT_EQ(Read(text), "abc{Int 12 mm}");
    EXPECT_EQ(container_->GetNumberOfFeatures(), features - 2);
    // The link and the text are still alive here; it is the removed listener that makes both calls
    // fail.
    EXPECT_EQ(observable->AddListener(listener.GetObject()), E_UNEXPECTED);
    EXPECT_EQ(KOVIDrwTextModelObservable_var(text)->AddListener(listener.GetObject()), E_UNEXPECTED);
    // Must follow the checks on the living link. After this the build services get a removed link,
    // and the string has to stay empty through this and the earlier failures.
    LifeCycleObject_var(link)->remove(KOVDeleted);
    EXPECT_EQ(KOVAnnParmLinkBuildServices::BuildLinkDisplayString(link.GetObject(), string), E_UNEXPECTED);
    EXPECT_EQ(KOVAnnParmLinkBuildServices::UpdateLinkValue(link.GetObject()), E_UNEXPECTED);
    EXPECT_TRUE(string.IsEmpty());
}

TEST_F(NewLinks, StayInTextsThatCannotBeConnected)
{
    const KOVCheckLog log;
    const PLMIOmbVirtualObjectDescriptor_var inside = Describe(width_);
    inside->SetContextObject(drawing_);
    const KOVISpecObject_var text = Write("", 0, 0, DeafText);
    KOVBaseUnknown* const object = text.GetObject();
    // A direct link is taken back when the text can't be connected, and so is one by a descriptor
    // without context.
    EXPECT_EQ(Services::AddDirectLinkTo(object, width_), E_UNEXPECTED);
    EXPECT_EQ(Services::AddParmLinkTo(object, Describe(width_)), E_UNEXPECTED);
    EXPECT_EQ(Read(text), "") << "a direct link needs the connection";
    // With a context the answer is the same, but the field remains in the text. The three calls
    // after it succeed without a connection, so the text ends with four fields.
    EXPECT_EQ(Services::AddParmLinkTo(object, inside), E_UNEXPECTED);
    EXPECT_EQ(Read(text), "{Int 12 mm}");
    EXPECT_EQ(Services::AddVirtualObjectDescriptorTo(object, inside), S_OK);
    EXPECT_EQ(Services::AddParameterLinkTo(object, DescribeLink(mass_), 0), S_OK);
    EXPECT_EQ(Services::AddLinkTo(object, mass_, ""), S_OK);
    EXPECT_EQ(Read(text), "{Int 12 mm}{Int 12 mm}{Ext 2.5 kg}{Ext 2.5 kg}");
}

/// What each operation answers, and that a failure leaves no feature behind and the text as it was.
TEST_F(NewLinks, LeaveNothingWhenTheyFail)
{
    KOVCheckLog log;
    // The caret at 7 is valid behind "abcdef" but lies outside once the text is cut to "abc",
    // whose last caret is 4. The selection must therefore be set before the text is shortened.
    const KOVISpecObject_var text = Write("abc"), outside = Write("abcdef", 7, 0), sealed = Write("", 0, 0, SealedText);
    KOVIDrwText_var(outside)->SetStringAt("abc", 0, 0);
    KOVOmbObjectInContext_var seen;
    KOVOmbObjectInContext::CreateObjectInContext({}, drawing_, mass_, seen);
    // One descriptor has a target that becomes unreachable later in the test, the other has only a
    // component on the way and no target.
    const PLMIOmbVirtualObjectDescriptor_var lost = Describe(mass_), untargeted = Describe(nullptr);
    untargeted->SetComponents({part_});
    const KOVIAnnLinkDescriptor_var toWidth = DescribeLink(width_);
    KOVBaseUnknown *const object = text.GetObject(), *const closed = sealed.GetObject();
    // Counted after the texts are made, so that only leftovers of the failing calls could change
    // it.
    const int features = container_->GetNumberOfFeatures();

    // The codes differ between operations and callers can't swap them: a null parameter is
    // E_INVALIDARG for AddDirectLinkTo but E_UNEXPECTED for AddLinkTo, and for the volatile
    // parameter it is the other way round.
    EXPECT_EQ(Services::AddDirectLinkTo(nullptr, width_), E_INVALIDARG);
    EXPECT_EQ(Services::AddDirectLinkTo(object, nullptr), E_INVALIDARG);
    EXPECT_EQ(Services::AddDirectLinkTo(object, volatile_), E_UNEXPECTED);
    EXPECT_EQ(Services::AddDirectLinkTo(object, view_), E_UNEXPECTED);
    EXPECT_EQ(Services::AddCuteUniversalLinkTo(object, nullptr), E_INVALIDARG);
    EXPECT_EQ(Services::AddVirtualObjectDescriptorTo(object, nullptr), E_INVALIDARG);
    EXPECT_EQ(Services::AddVirtualObjectDescriptorTo(object, untargeted), E_UNEXPECTED);
    EXPECT_EQ(Services::AddParmLinkTo(object, nullptr), E_INVALIDARG);
    EXPECT_EQ(Services::AddParmLinkTo(object, untargeted), E_INVALIDARG) << "no target";
    EXPECT_EQ(Services::AddParameterLinkTo(object, nullptr, 0), E_UNEXPECTED);
    EXPECT_EQ(Services::AddParameterLinkTo(outside.GetObject(), toWidth, 0), E_INVALIDARG);
    EXPECT_EQ(Services::AddParameterValueTo(object, nullptr), E_UNEXPECTED);
    EXPECT_EQ(Services::AddParameterValueTo(outside.GetObject(), toWidth), E_INVALIDARG);
    EXPECT_EQ(Services::AddLinkTo(object, nullptr, ""), E_UNEXPECTED);
    EXPECT_EQ(Services::AddLinkTo(object, volatile_, ""), E_INVALIDARG);
    EXPECT_EQ(Services::AddLinkTo(object, view_, "Scale"), E_INVALIDARG) << "not kept in a parameter";
    EXPECT_EQ(Services::AddLinkTo(object, view_, "None"), E_INVALIDARG);
    EXPECT_EQ(Services::AddLinkTo(outside.GetObject(), width_, ""), E_INVALIDARG);
    const auto valueOnly = KOVInstantiate<KOVIAnnLinkDescriptor>("KOVAnnLinkDescriptor");
    valueOnly->InitFromTarget(lost.GetObject(), false);
    EXPECT_EQ(Services::AddParameterLinkTo(object, valueOnly, 0), E_UNEXPECTED);
    // The descriptor was made while the part was loaded; with the document unloaded it no longer
    // leads to a usable target.
    part_->SetLoaded(false);
    EXPECT_EQ(Services::AddParmLinkTo(object, lost), E_UNEXPECTED);

    // Drops the failures of the calls above, so that the count below covers just the four ways and
    // the one call after them, which makes 5.
    log.Clear();
    for (const auto& way : Ways) EXPECT_EQ(way.add(closed, width_), E_UNEXPECTED) << way.name;
    EXPECT_EQ(Services::AddCuteUniversalLinkTo(closed, seen), E_UNEXPECTED);
    const auto& failures = log.GetFailures();
    EXPECT_EQ(std::count_if(failures.begin(), failures.end(),
                            [](const auto& failure) { return failure.expression == "An error occured!"; }),
              5);
    // The sealed text is checked by its list of links only, because Read needs the interface that
    // is masked for it.
    for (const KOVISpecObject_var& each : {text, outside, sealed})
        EXPECT_EQ(KOVISpecAttrAccess_var(each)->GetListSize(Keys::DrwTextParmLinks), 0);
    EXPECT_EQ(container_->GetNumberOfFeatures(), features);
    EXPECT_EQ(Read(text), "abc");
    EXPECT_EQ(Read(outside), "abc");
}

} // namespace

KOV_BOA(KOVIAnnUpdateImpactable, Impactable, DeclaringText)
KOV_BOA(KOVIDrwSubscriber, StubKOVIDrwSubscriber<>, DeafText)
KOV_BOA(KOVIInstanceAttributes, Measures, MeasuredView)
KOV_MASK(KOVIDrwPrivateText, SealedText)
