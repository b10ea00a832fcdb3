// How a new link comes into a text: into its list of links, its definitions and its characters.
#include "KOVAnnModelToolbox.h"
#include "KOVCaret.h"
#include "KOVCheck.h"
#include "KOVDrwATSServices.h"
#include "KOVDrwParmLinkFactory.h"
#include "KOVDrwParmLinksServices.h"
#include "KOVDrwParserGroup.h"
#include "KOVDrwPLOServices.h"
#include "KOVIAnnLinkDescriptor.h"
#include "KOVIAnnParmLinkFactory.h"
#include "KOVIAnnUpdateImpactable.h"
#include "KOVIDrwParmLink.h"
#include "KOVIDrwParmLinks.h"
#include "KOVIDrwSubscriber.h"
#include "KOVIDrwSubString.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIDrwTextTemplate.h"
#include "KOVILinkableObject.h"
#include "KOVIPLOInfo.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVIYubObject.h"
#include "KOVIYubParm.h"
#include "KOVKeysDrwText.h"
#include "KOVOmbObjectInContext.h"
#include "KOVOMModule.h"
#include "KOVStoredText.h"
#include "KOVTracedObject.h"

using Services = KOVDrwParmLinksServices;

namespace {

namespace Keys = KOVKeySetDraftCatalog;
using Groups = KOVListPtrKOVDrwTextGroup;

const KOVTrace Trace("DRWUPDATE", "");

// --- what a text says about its new links

/// The selection, with the place behind the text in mode 0 when there is none. S_FALSE for one outside the text.
HRESULT GetSelection(KOVBaseUnknown* object, int& start, int& end, int mode)
{
    start = end = 0;
    const KOVIDrwSubString_var selection(object);
    const KOVIDrwText_var text(object);
    if (!KOVCheckHandle(selection) || !KOVCheckHandle(text)) return E_UNEXPECTED;
    selection->GetSelection(start, end, mode);
    KOVUnicodeString string;
    if (!KOVCheckSuccess(text->GetStringAt(string, 0, 0))) return E_UNEXPECTED;
    const int behind = string.GetLengthInChar() + 1;
    if (behind == 1 && start == -1) return S_OK;
    if (start < 0 || start > behind || (end && (start > end || end > behind))) return S_FALSE;
    if (!start && mode == 0) start = behind;
    return S_OK;
}

/// The selection that a value is to stand in place of; E_INVALIDARG for one outside the text.
HRESULT CheckSelection(KOVBaseUnknown* text, int& start, int& end)
{
    const HRESULT result = GetSelection(text, start, end, 0);
    return result == S_FALSE ? E_INVALIDARG : result;
}

bool HasTemplates(KOVBaseUnknown* text)
{
    const KOVIDrwTextTemplate_var templates(text);
    return templates && templates->HasLinkTemplate();
}

// --- its characters

// A value is what the link of a definition shows; without definition, 0, it is plain text.

/// Puts it in place of a range, looking as was chosen at the caret, which then stands behind it.
HRESULT PutValue(KOVStoredText& text, KOVBaseUnknown* object, int start, int end, const KOVUnicodeString& value,
                 int definition)
{
    const KOVIDrwSubString_var selection(object);
    KOVDrwTextGroup shown;
    text.Use([&](Groups& groups) {
        const bool isLookChosen = KOVGetCaretLook(selection, shown);
        shown.SetValue(value);
        shown.SetVariableIndex(definition);
        KOVDrwParserGroup::SetString(groups, start, end, "");
        if (isLookChosen)
            KOVDrwParserGroup::InsertGroup(groups, shown, start, 0);
        else if (definition)
            KOVDrwParserGroup::SetVariableGroup(groups, std::max(start, 0), value, definition);
        else
            KOVDrwParserGroup::SetString(groups, start, 0, value);
    });
    const HRESULT stored = text.Store();
    if (Succeeded(stored)) KOVMoveCaretBehind(selection, start - 1 + shown.GetLength());
    return stored;
}

void FillTemplate(KOVDrwTextGroup& group, const KOVUnicodeString& value, int definition)
{
    group.SetValue(value);
    group.SetVariableIndex(definition);
}

/// Where the first template of a range is; 1 without a range. `tooMany` reports that the range has others.
int LocateTemplate(const Groups& groups, int start, int end, const char* tooMany)
{
    int first = 1, last = 1;
    if (start || end)
        KOVDrwParserGroup::LocateGroup(groups, start, end, first, last, KOVDrwParserGroup::LocateTemplates);
    if (first != last) KOVCheckMessage(tooMany);
    return first;
}

/// The template at a position or right behind it; null, and reported, for none.
KOVDrwTextGroup* GetTemplate(const Groups& groups, int position)
{
    for (int i : {position, position + 1})
        if (i >= 1 && i <= groups.Size() && groups[i]->HasTemplate()) return groups[i];
    KOVCheckMessage("Retrieved group has no template!");
    return nullptr;
}

/// Puts a value in place of the selection, or in a text with templates into one of these: that of a group, or for 0 the
/// one that is selected.
HRESULT InsertValue(KOVBaseUnknown* object, const KOVUnicodeString& value, int definition, int groupIndex)
{
    const bool hasTemplates = HasTemplates(object);
    int start = 0, end = 0;
    if (!KOVCheckSuccess(GetSelection(object, start, end, hasTemplates))) return E_UNEXPECTED;
    KOVStoredText text(object);
    if (!KOVCheckTrue(!text.groups.IsEmpty())) return E_UNEXPECTED;
    if (!hasTemplates) return PutValue(text, object, start, end, value, definition);
    if (start < end) ++start; // which was the place before the first character
    const int position =
        groupIndex ? groupIndex : LocateTemplate(text.groups, start, end, "Too many groups were retrieved!");
    if (KOVDrwTextGroup* const group = GetTemplate(text.groups, position)) FillTemplate(*group, value, definition);
    return text.Store();
}

/// Puts a value into the template that a range begins in or that follows it, or else in place of the range.
HRESULT ReplaceRange(KOVBaseUnknown* object, int start, int end, const KOVUnicodeString& value, int definition)
{
    const bool hasTemplates = HasTemplates(object);
    KOVStoredText text(object);
    if (!KOVCheckTrue(!text.groups.IsEmpty())) return E_UNEXPECTED;
    KOVDrwTextGroup* group = nullptr;
    if (hasTemplates) // at a caret, the one that follows
        group = GetTemplate(text.groups,
                            LocateTemplate(text.groups, start, end ? end : start, "Too Many Groups Retrieved"));
    if (!group) return PutValue(text, object, start, end, value, definition);
    FillTemplate(*group, value, definition);
    return text.Store();
}

// --- its links

template <class Create> HRESULT CreateLink(KOVBaseUnknown* text, Create create, KOVISpecObject_var& link)
{
    bool showUnit = true;
    const KOVISpecObject_var feature(text);
    if (Failed(Services::GetDisplayUnitMode(text, showUnit)) || !KOVCheckHandle(feature)) return E_UNEXPECTED;
    const KOVIContainer_var container = feature->GetFeatContainer();
    if (!KOVCheckHandle(container)) return E_UNEXPECTED;
    KOVDrwParmLinkFactory factory(container);
    const HRESULT created = create(factory, showUnit, link);
    if (Failed(created)) return created;
    return KOVCheckPointer(link.Get()) ? S_OK : E_UNEXPECTED;
}

HRESULT AppendLink(KOVBaseUnknown* text, const KOVISpecObject_var& link)
{
    return KOVISpecAttrAccess_var(text)->SetSpecObject(Keys::DrwTextParmLinks, link);
}

/// The position of the definition that shows a link of the text; a new one when none does.
int GetDefinition(const KOVISpecAttrAccess_var& text, const KOVISpecObject_var& link)
{
    KOVUnicodeString definition = ";;";
    KOVDrwATSServices::AddLinkIndex(text->GetPositionInList(Keys::DrwTextParmLinks, link), definition);
    const int position = KOVDrwATSServices::GetDefinitionLocation(text, definition);
    if (position > 0) return position;
    text->SetString(Keys::DrwTextDefinitionList, definition);
    return text->GetListSize(Keys::DrwTextDefinitionList);
}

HRESULT ShowLink(KOVBaseUnknown* text, const KOVISpecObject_var& feature, int groupIndex)
{
    const KOVIDrwParmLink_var link = feature;
    KOVUnicodeString value;
    if (!KOVCheckHandle(link) || !KOVCheckSuccess(link->GetStoredValue(value))) return E_UNEXPECTED;
    return InsertValue(text, value, GetDefinition(text, feature), groupIndex);
}

/// Deletes a link that its text can't show.
HRESULT TakeBack(const KOVISpecObject_var& link, const char* message)
{
    if (link && Failed(KOVAnnModelToolbox::DeleteSpec(link.GetObject())))
        KOVAnnAssert("BOOL IS FALSE", "DeleteSpec failed!");
    KOVCheckMessage(message);
    return E_UNEXPECTED;
}

// --- who hears of them

/// S_FALSE for a text whose update status counts for nothing else.
HRESULT DeclareInUpdateDependency(KOVBaseUnknown* text, KOVBaseUnknown* link)
{
    const KOVIAnnUpdateImpactable_var impactable(text);
    if (!impactable) return S_FALSE;
    impactable->AddUpdateDependency(link);
    return KOVAnnModelToolbox::ConnectUSGatherer(text);
}

/// Connects anew, so that the object hears of its new surroundings too. S_FALSE for one that listens to nothing.
HRESULT ConnectSubscriber(KOVBaseUnknown* object)
{
    const KOVIDrwSubscriber_var subscriber(object);
    if (!subscriber) return S_FALSE;
    const KOVTracedObject traced(Trace, object);
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVDrwParmLinksServices::__ConnectSubscriber", "on %s (%#x)\n",
                                            traced.Name(), traced.Address());
    const bool isConnected =
        KOVCheckSuccess(subscriber->RemoveConnection()) && KOVCheckSuccess(subscriber->DoConnection());
    return isConnected ? S_OK : E_UNEXPECTED;
}

void Announce(KOVBaseUnknown* text, const KOVISpecObject_var& link, bool isDeclared = true)
{
    if (isDeclared && Failed(DeclareInUpdateDependency(text, link.GetObject())))
        KOVCheckMessage("ParmLink was not declared in Annotation Dependencies!");
    if (Failed(ConnectSubscriber(text))) KOVCheckMessage("ParmLinks was not connected!");
    if (Failed(ConnectSubscriber(link.GetObject()))) KOVCheckMessage("ParmLink was not connected!");
}

/// None for a text that follows nothing, such as that of a dimension.
int GetSupportedLinkKinds(KOVBaseUnknown* text)
{
    const KOVIDrwParmLinks_var links(text);
    return links ? links->GetSupportedLinkKinds() : 0;
}

bool IsTaken(KOVBaseUnknown* text, const KOVIDrwParmLink_var& link)
{
    const bool leadsOut = link && link->IsExternal() && !link->IsSelf();
    return GetSupportedLinkKinds(text) & (leadsOut ? KOVLinksToOtherComponents : KOVLinksToOwnComponent);
}

/// Makes a link and shows it. Nothing of it is left by a failure.
template <class Create> HRESULT AddNewLink(KOVBaseUnknown* text, Create create)
{
    KOVISpecObject_var link;
    if (!KOVCheckSuccess(CreateLink(text, create, link))) return E_UNEXPECTED;
    if (!KOVCheckSuccess(AppendLink(text, link)) || !KOVCheckSuccess(ShowLink(text, link, 0)))
        return TakeBack(link, "An error occured!");
    Announce(text, link);
    return S_OK;
}

// --- the attributes that they follow

/// The parameter itself, or that of an attribute; null, and reported, for one that can't be followed.
KOVIYubParm_var FindParameter(const KOVBaseUnknown_var& target, const KOVUnicodeString& attributeName)
{
    const KOVBaseUnknown_var object = KOVIPLOInfo_var(target) ? KOVDrwPLOServices::GetPLOTarget(target) : target;
    KOVIYubParm_var parameter = object;
    if (!parameter) {
        const KOVIYubObject_var owner = object;
        if (!KOVCheckHandle(owner)) return nullptr;
        parameter = KOVYubSharedServices::GetValue(owner, attributeName);
    }
    return KOVCheckTrue(!parameter.IsNull()) && !KOVYub::IsVolatile(parameter) ? parameter : nullptr;
}

/// Names a parameter as the object was picked that it belongs to; null, and reported, when it can't be.
KOVIPLOInfo_var NameInContext(const KOVIYubParm_var& parameter, const KOVIPLOInfo_var& picked)
{
    const auto factory = KOVInstantiate<KOVIPLOInfoFactory>("KOVPrdLOFactory");
    KOVIPLOInfo_var made;
    KOVILinkableObject_var context;
    const bool isNamed = KOVCheckHandle(factory) && KOVCheckSuccess(factory->CreatePLOInfo(made)) &&
                         KOVCheckHandle(made) && KOVCheckSuccess(picked->GetContext(context)) &&
                         KOVCheckHandle(context) && KOVCheckSuccess(made->SetContext(context)) &&
                         KOVCheckSuccess(made->SetLinkableObject(parameter)) && KOVCheckSuccess(made->Validate());
    return isNamed ? made : nullptr;
}

} // namespace

HRESULT Services::GetDisplayUnitMode(KOVBaseUnknown* text, bool& showUnit)
{
    const KOVIDrwTextProperties_var properties(text);
    if (!KOVCheckHandle(properties)) return E_INVALIDARG;
    KOVDrwUnitDisplayMode mode = KOVUnitShown;
    const HRESULT result = properties->GetUnitDisplayMode(mode);
    showUnit = mode == KOVUnitShown;
    return result == E_NOTIMPL ? S_FALSE : result;
}

bool Services::CanFollow(KOVBaseUnknown* text, KOVBaseUnknown* object)
{
    const int kinds = GetSupportedLinkKinds(text);
    if (!kinds) return false;
    // What a link descriptor stands for shows with its link.
    if (kinds & KOVLinksToOtherComponents || KOVIAnnLinkDescriptor_var(object)) return true;
    KOVBaseUnknown_var target(object);
    if (const PLMIOmbVirtualObjectDescriptor_var descriptor = target) ResolveDescriptorObject(descriptor, target);
    if (const KOVOmbObjectInContext_var seen = target) seen->GetTarget(target);
    bool same = false;
    return Failed(AreInSameComponent(text, target, same)) || same; // what lies in none is only copied
}

// --- links to objects

HRESULT Services::AddDirectLinkTo(KOVBaseUnknown* text, const KOVBaseUnknown_var& target)
{
    if (!KOVCheckTrue(text && !target.IsNull())) return E_INVALIDARG;
    const KOVIDrwSubscriber_var subscriber(text);
    bool same = false;
    const bool isReady = KOVCheckHandle(subscriber) && KOVCheckSuccess(AreInSameComponent(target, text, same)) &&
                         KOVCheckSuccess(subscriber->DoConnection());
    if (!isReady) return E_UNEXPECTED;
    const auto create = [&](KOVDrwParmLinkFactory& factory, bool showUnit, KOVISpecObject_var& link) {
        return same ? factory.CreateInternalLink(target.GetObject(), showUnit, link)
                    : factory.CreateExternalLink(target.GetObject(), "", showUnit, link);
    };
    return AddNewLink(text, create);
}

HRESULT Services::AddCuteUniversalLinkTo(KOVBaseUnknown* text, const KOVOmbObjectInContext_var& object)
{
    KOVBaseUnknown_var target;
    if (!KOVCheckTrue(text && object && Succeeded(object->GetTarget(target)) && !target.IsNull())) return E_INVALIDARG;
    const auto create = [&](KOVDrwParmLinkFactory& factory, bool showUnit, KOVISpecObject_var& link) {
        return factory.CreateExternalLinkInContext(object, showUnit, link);
    };
    return AddNewLink(text, create);
}

HRESULT Services::AddVirtualObjectDescriptorTo(KOVBaseUnknown* text,
                                               const PLMIOmbVirtualObjectDescriptor_var& descriptor)
{
    if (!KOVCheckTrue(text && descriptor)) return E_INVALIDARG;
    KOVBaseUnknown_var target;
    bool same = false;
    if (!KOVCheckSuccess(descriptor->BindTarget(target))) return E_INVALIDARG;
    if (!KOVCheckPointer(target.Get()) || !KOVCheckSuccess(AreInSameComponent(target, text, same))) return E_UNEXPECTED;
    const auto create = [&](KOVDrwParmLinkFactory& factory, bool showUnit, KOVISpecObject_var& link) {
        return same ? factory.CreateInternalLink(target.GetObject(), showUnit, link)
                    : factory.CreateExternalLinkFromDescriptor(descriptor, showUnit, link);
    };
    return AddNewLink(text, create);
}

HRESULT Services::AddParmLinkTo(KOVBaseUnknown* text, const PLMIOmbVirtualObjectDescriptor_var& descriptor)
{
    if (!KOVCheckTrue(text && descriptor)) return E_INVALIDARG;
    bool hasPath = false, hasContext = false, hasTarget = false;
    descriptor->GetLinkParts(KOVBaseUnknown::ClassId(), hasPath, hasContext, hasTarget);
    if (!KOVCheckTrue(hasTarget)) return E_INVALIDARG;
    if (!KOVCheckHandle(KOVIDrwSubscriber_var(text))) return E_UNEXPECTED;
    KOVBaseUnknown_var target;
    HRESULT result = E_UNEXPECTED;
    if (hasPath || hasContext)
        result = AddVirtualObjectDescriptorTo(text, descriptor);
    else if (KOVCheckSuccess(descriptor->BindTarget(target)) && KOVCheckPointer(target.Get()))
        result = AddDirectLinkTo(text, target);
    return KOVCheckSuccess(result) && KOVCheckSuccess(ConnectSubscriber(text)) ? S_OK : E_UNEXPECTED;
}

// --- links that are described

HRESULT Services::AddParameterLinkTo(KOVBaseUnknown* text, const KOVIAnnLinkDescriptor_var& descriptor, int groupIndex)
{
    const KOVIAnnParmLinkFactory_var factory = descriptor;
    if (!KOVCheckHandle(factory)) return E_UNEXPECTED;
    int start = 0, end = 0;
    if (const HRESULT selected = CheckSelection(text, start, end); Failed(selected)) return selected;
    const KOVISpecAttrAccess_var attributes(text);
    bool showUnit = true;
    if (!KOVCheckHandle(attributes) || Failed(Services::GetDisplayUnitMode(text, showUnit))) return E_UNEXPECTED;

    KOVISpecObject_var link;
    const HRESULT created = factory->CreateParmLink(attributes, Keys::DrwTextParmLinks, showUnit, link);
    if (!KOVCheckSuccess(created)) return E_UNEXPECTED;
    if (!IsTaken(text, link)) return TakeBack(link, "The text takes no values of other components"), E_INVALIDARG;
    if (!KOVCheckSuccess(ShowLink(text, link, groupIndex))) return TakeBack(link, "An error occured!");
    Announce(text, link);
    return created;
}

HRESULT Services::AddParameterValueTo(KOVBaseUnknown* text, const KOVIAnnLinkDescriptor_var& descriptor)
{
    const KOVIAnnParmLinkFactory_var factory = descriptor;
    if (!KOVCheckHandle(factory)) return E_UNEXPECTED;
    int start = 0, end = 0;
    if (const HRESULT selected = CheckSelection(text, start, end); Failed(selected)) return selected;
    bool showUnit = true;
    KOVUnicodeString value;
    const bool isWritten = Succeeded(Services::GetDisplayUnitMode(text, showUnit)) &&
                           KOVCheckSuccess(factory->GetDisplayString(showUnit, value)) &&
                           KOVCheckSuccess(InsertValue(text, value, 0, 0));
    return isWritten ? S_OK : E_UNEXPECTED;
}

// --- links to attributes

HRESULT Services::AddLinkTo(KOVBaseUnknown* text, const KOVBaseUnknown_var& target,
                            const KOVUnicodeString& attributeName)
{
    if (!KOVCheckPointer(text) || !KOVCheckPointer(target.Get())) return E_UNEXPECTED;
    if (!KOVCheckHandle(KOVIDrwSubscriber_var(text))) return E_UNEXPECTED;
    int start = 0, end = 0;
    if (const HRESULT selected = CheckSelection(text, start, end); Failed(selected)) return selected;

    const KOVIYubParm_var parameter = FindParameter(target, attributeName);
    KOVIPLOInfo_var picked = target;
    bool isInternal = true, isDeclared = true;
    if (!parameter || !KOVCheckSuccess(AreInSameComponent(parameter, text, isInternal))) return E_INVALIDARG;
    if (isInternal && !KOVCheckSuccess(AreInSameContainer(parameter, text, isDeclared))) return E_INVALIDARG;
    if (!isInternal && picked) {
        picked = NameInContext(parameter, picked);
        if (!picked) return E_INVALIDARG;
    }
    const auto create = [&](KOVDrwParmLinkFactory& factory, bool showUnit, KOVISpecObject_var& link) {
        if (isInternal) return factory.CreateInternalLink(parameter.GetObject(), showUnit, link);
        return picked ? factory.CreateExternalLinkWithContext(picked.GetObject(), attributeName, showUnit, link)
                      : factory.CreateExternalLink(parameter.GetObject(), attributeName, showUnit, link);
    };
    KOVISpecObject_var link;
    if (const HRESULT created = CreateLink(text, create, link); Failed(created)) return created;
    if (Failed(AppendLink(text, link))) return TakeBack(link, "Failed to add the link");
    const KOVIDrwParmLink_var shown = link;
    KOVUnicodeString value;
    if (!shown || Failed(shown->GetStoredValue(value))) return TakeBack(link, "Failed to get parm link result");

    if (!KOVCheckSuccess(ReplaceRange(text, start, end, value, GetDefinition(text, link))))
        return TakeBack(link, "An error occured!");
    Announce(text, link, isDeclared);
    return S_OK;
}
