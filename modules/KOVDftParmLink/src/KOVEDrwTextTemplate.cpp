/*
 * Finds the templates in a text, tells what they stand for, and solves them for an object. A
 * template gets its value either as plain characters or through a link that the text then follows;
 * SolveWithLink falls back on characters where a link can't bring the value. Operations that make
 * links run inside LinkAll, which holds the text as parsed beforehand. FinishLinks restores it
 * after a failure, lets the mediator remove definitions and links that are no longer shown, and
 * keeps the solved mark in step.
 */
#include "CORBAAny.h"
#include "KOVAnnConcreteTemplates.h"
#include "KOVAnnModelToolbox.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrwATSServices.h"
#include "KOVDrwParmLinksServices.h"
#include "KOVDrwPLOServices.h"
#include "KOVDrwTextRTFParserServices.h"
#include "KOVDrwTextTemplateServices.h"
#include "KOVIAnnLinkDescriptor.h"
#include "KOVIDrwParmLink.h"
#include "KOVIDrwParmLinks.h"
#include "KOVIDrwParmLinksMediator.h"
#include "KOVIDrwSubString.h"
#include "KOVIDrwTextTemplate.h"
#include "KOVILinkableObject.h"
#include "KOVIProperty.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIYubObject.h"
#include "KOVKeysDrwText.h"
#include "KOVOmbObjectInContext.h"
#include "KOVStoredText.h"
#include <algorithm>

namespace {

using Services = KOVDrwParmLinksServices;

// Names of properties of the text: the mark that it has been solved, and a type name that holds
// for all its link templates.
constexpr const char *Solved = "DrwTTSolveStatus", *AssociatedType = "DrwTTAssocTypeName";

bool IsLinkTemplate(const KOVDrwTextGroup& group) { return group.HasLinkTemplate(); }
// A template with a variable shows a link; one without shows its placeholder or plain characters.
bool IsLinkedTemplate(const KOVDrwTextGroup& group) { return group.HasLinkTemplate() && group.HasVariable(); }
bool IsEATemplate(const KOVDrwTextGroup& group) { return group.HasEATemplate(); }

/// An object that templates can be solved by: a descriptor, or something with attributes that can be linked to. Whether
/// an object in context is such a thing shows when it is linked to.
HRESULT CheckTarget(KOVBaseUnknown* target, bool withLink)
{
    if (!KOVCheckTrue(target && !target->IsNull())) return E_INVALIDARG;
    // Tested before the mode, because descriptors are the one kind of target that is taken even
    // when TakesDescriptorsOnly holds.
    if (PLMIOmbVirtualObjectDescriptor_var(target)) return S_OK;
    if (!KOVCheckTrue(!Services::TakesDescriptorsOnly())) return E_UNEXPECTED;
    // Without a link, an object in context has to pass the test below like any other target.
    if (withLink && KOVOmbObjectInContext_var(target)) return S_OK;
    KOVIYubObject_var object(target);
    // A target that has no attributes itself may still lead to an object that has them.
    if (!object) object = KOVDrwPLOServices::GetPLOTarget(target);
    return KOVCheckHandle(object) && KOVCheckHandle(KOVILinkableObject_var(object)) ? S_OK : E_INVALIDARG;
}

// Passes the code of RetrieveAttributeValue on unchanged, because SolveWithoutLink treats
// E_INVALIDARG apart from other failures. A descriptor is resolved first; any other target is
// asked directly.
HRESULT GetValue(KOVBaseUnknown* target, const KOVUnicodeString& typeName, const KOVUnicodeString& attributeName,
                 bool showUnit, KOVUnicodeString& value)
{
    KOVBaseUnknown_var object(target);
    const PLMIOmbVirtualObjectDescriptor_var descriptor(target);
    if (descriptor && !KOVCheckSuccess(Services::ResolveDescriptorObject(descriptor, object))) return E_UNEXPECTED;
    return Services::RetrieveAttributeValue(object, typeName, attributeName, showUnit, value);
}

/// The templates in the rich text of a text, which is parsed anew by each operation.
class KOVEDrwTextTemplate : public KOVIDrwTextTemplate {
public:
    using KOVIDrwTextTemplate::KOVIDrwTextTemplate;

    bool HasLinkTemplate() override;
    HRESULT IsSolved(bool& solved) override;
    HRESULT GetAssociatedTypeName(KOVUnicodeString& name) override;
    HRESULT GetListOfLinkTemplates(KOVListValKOVAnnLinkTemplate_var& templates) override;
    HRESULT GetListOfEATemplates(KOVListValKOVAnnLinkTemplate_var& templates) override;

    HRESULT SolveWithoutLink(KOVBaseUnknown* target) override;
    HRESULT SolveWithLink(KOVBaseUnknown* target) override;
    HRESULT UpdateResolution(const KOVListValKOVAnnLinkTemplate_var& templates) override;
    HRESULT SolveEAAttribute(const KOVUnicodeString& plmId) override;

private:
    KOVUnicodeString GetTypeName(const KOVStoredText& text);
    KOVUnicodeString GetTypeName(const KOVStoredText& text, const KOVDrwTextGroup& group);
    PLMIOmbVirtualObjectDescriptor_var GetTarget(const KOVDrwTextGroup& group,
                                                 const KOVListValKOVIDrwParmLink_var& links);
    HRESULT LinkTargets(const KOVStoredText& text, const KOVListValKOVAnnLinkTemplate_var& templates);
    bool HasValues(const KOVStoredText& text, const KOVBaseUnknown_var& object);
    HRESULT ResetTemplate(int position);
    HRESULT LinkTemplate(const KOVStoredText& text, int position, KOVBaseUnknown* target);
    HRESULT LinkWithoutDescriptor(KOVBaseUnknown* target, const KOVUnicodeString& typeName,
                                  const KOVUnicodeString& attributeName);
    template <class Link> HRESULT LinkAll(KOVStoredText& before, Link link);
    HRESULT FinishLinks(KOVStoredText& before, HRESULT result);
    HRESULT SetSolved();
};

// --- what there is

bool KOVEDrwTextTemplate::HasLinkTemplate()
{
    // Texts ask this whenever they are stored: most need not be parsed for the answer.
    const KOVIDrwPrivateText_var text(this);
    KOVUnicodeString richText;
    if (!KOVCheckHandle(text) || !KOVCheckSuccess(text->GetEncodedString(richText))) return false;
    // The search in the encoded string only rules texts out; a hit still has to be confirmed by
    // the parsed groups.
    return KOVDrwTextRTFParserServices::IsStringEncodingLinkTemplate(richText) &&
           KOVStoredText(this).HasGroup([](const KOVDrwTextGroup& group) { return group.HasTemplate(); });
}

HRESULT KOVEDrwTextTemplate::IsSolved(bool& solved)
{
    // For a text without templates the question has no answer, and solved is left untouched.
    if (!HasLinkTemplate()) return E_FAIL;
    const KOVIProperty_var properties(this);
    solved = properties && properties->HasProperty(Solved);
    return S_OK;
}

HRESULT KOVEDrwTextTemplate::SetSolved()
{
    const KOVIProperty_var properties(this);
    if (!KOVCheckHandle(properties)) return E_UNEXPECTED;
    // The number itself doesn't matter: IsSolved asks only whether the property is there.
    properties->SetValue(Solved, std::int16_t(1));
    return S_OK;
}

HRESULT KOVEDrwTextTemplate::GetAssociatedTypeName(KOVUnicodeString& name)
{
    const KOVStoredText text(this);
    if (!text.HasGroup(IsLinkTemplate)) return E_FAIL;
    name = GetTypeName(text);
    return S_OK;
}

/// The type that was given to all link templates, or else that of the last one.
KOVUnicodeString KOVEDrwTextTemplate::GetTypeName(const KOVStoredText& text)
{
    CORBAAny value;
    KOVUnicodeString name;
    const KOVIProperty_var properties(this);
    if (KOVCheckHandle(properties) && Succeeded(properties->GetValue(AssociatedType, value))) value.Extract(name);
    // Entered only when the property gave no name. The last link template alone decides: with the
    // types "A" and then "" the result stays empty, since the loop ends at the first one met from
    // behind.
    for (int i = text.groups.Size(); i >= 1 && name.IsEmpty(); --i) {
        if (!text.groups[i]->HasLinkTemplate()) continue;
        name = text.groups[i]->GetTextTemplateTypeName();
        break;
    }
    return name;
}

KOVUnicodeString KOVEDrwTextTemplate::GetTypeName(const KOVStoredText& text, const KOVDrwTextGroup& group)
{
    // The type written in the template itself goes before the one for the whole text.
    const KOVUnicodeString name = group.GetTextTemplateTypeName();
    return name.IsEmpty() ? GetTypeName(text) : name;
}

HRESULT KOVEDrwTextTemplate::GetListOfLinkTemplates(KOVListValKOVAnnLinkTemplate_var& templates)
{
    const KOVStoredText text(this);
    if (!text.HasGroup(IsLinkTemplate)) return E_FAIL;
    // Emptied only once a link template has been found, so E_FAIL leaves the list of the caller as
    // it was.
    templates.RemoveAll();
    const KOVIDrwParmLinks_var links(this);
    if (!KOVCheckPointer(links.Get())) return E_UNEXPECTED;
    const KOVListValKOVIDrwParmLink_var all = links->GetParmLinks();
    for (const KOVDrwTextGroup* group : text.groups) {
        if (!group->HasLinkTemplate()) continue;
        KOVAnnLinkTemplate_var made;
        const HRESULT created = KOVAnnConcreteLinkTemplate::Create(
            GetTypeName(text, *group), group->GetTextTemplateAttributeName(), GetTarget(*group, all).GetObject(), made);
        if (!KOVCheckSuccess(created)) break;
        templates.Append(made);
    }
    return S_OK;
}

/// What the link that a template shows leads to; null for a template without link, and when the target has gone.
PLMIOmbVirtualObjectDescriptor_var KOVEDrwTextTemplate::GetTarget(const KOVDrwTextGroup& group,
                                                                  const KOVListValKOVIDrwParmLink_var& links)
{
    const KOVISpecAttrAccess_var attributes(this);
    if (!group.HasVariable() || !KOVCheckHandle(attributes)) return nullptr;
    // The variable index picks the definition, and the definition gives the number of the link in
    // links.
    const int position = KOVDrwATSServices::ExtractLinkIndex(
        attributes->GetString(KOVKeySetDraftCatalog::DrwTextDefinitionList, group.GetVariableIndex()));
    const KOVIDrwParmLink_var link = links.GetAt(position);
    PLMIOmbVirtualObjectDescriptor_var target;
    if (!link || Failed(link->GetVirtualObjectDescriptor(target)) || !target) return nullptr;
    // A descriptor can outlive what it led to. It then has none of the three parts, and null is
    // returned; a single part is enough for it to count as a target.
    bool hasPath = false, hasContext = false, hasTarget = false;
    target->GetLinkParts(KOVBaseUnknown::ClassId(), hasPath, hasContext, hasTarget);
    return hasPath || hasContext || hasTarget ? target : nullptr;
}

HRESULT KOVEDrwTextTemplate::GetListOfEATemplates(KOVListValKOVAnnLinkTemplate_var& templates)
{
    const KOVStoredText text(this);
    if (!text.HasGroup(IsEATemplate)) return E_FAIL;
    templates.RemoveAll();
    for (const KOVDrwTextGroup* group : text.groups) {
        if (!group->HasEATemplate()) continue;
        KOVAnnLinkTemplate_var made;
        // An EA template hands out the characters it shows and its PLM identifier, where a link
        // template hands out its target.
        if (!KOVCheckSuccess(KOVAnnConcreteEATemplate::Create(
                group->GetTextTemplateTypeName(), group->GetTextTemplateAttributeName(),
                group->GetString(KOVDrwTextGroup::WithEnd), group->GetEAPLMid(), made)))
            break;
        templates.Append(made);
    }
    return S_OK;
}

// --- values as plain text

HRESULT KOVEDrwTextTemplate::SolveWithoutLink(KOVBaseUnknown* target)
{
    KOVStoredText text(this);
    if (!text.HasGroup(IsLinkTemplate)) return E_FAIL;
    if (const HRESULT checked = CheckTarget(target, false); Failed(checked)) return checked;
    bool showUnit = true, isSolved = false;
    Services::GetDisplayUnitMode(this, showUnit);
    for (KOVDrwTextGroup* group : text.groups) {
        // A template with a variable already follows its link and is left to it. SolveWithLink
        // relies on this when it calls here to fill in only the templates that got no link.
        if (!group->HasLinkTemplate() || group->HasVariable()) continue;
        KOVUnicodeString value;
        const HRESULT result =
            GetValue(target, GetTypeName(text, *group), group->GetTextTemplateAttributeName(), showUnit, value);
        if (result == E_INVALIDARG) break; // what was solved before stays
        // Leaves before Store, so nothing of this pass reaches the stored text. E_INVALIDARG above
        // only ends the loop: if the third template brings it, the values of the first two are
        // still stored.
        if (Failed(result)) return result;
        group->SetValue(value);
        isSolved = true;
    }
    if (!isSolved) return S_OK;
    // The text is stored, then marked, then reported as modified; the first failure stops the
    // rest.
    const bool isDone = KOVCheckSuccess(text.Store()) && KOVCheckSuccess(SetSolved()) &&
                        KOVCheckSuccess(KOVAnnModelToolbox::DispatchModify(this));
    return isDone ? S_OK : E_UNEXPECTED;
}

HRESULT KOVEDrwTextTemplate::SolveEAAttribute(const KOVUnicodeString& plmId)
{
    KOVStoredText text(this);
    bool isSolved = false;
    for (KOVDrwTextGroup* group : text.groups) {
        // Without the name of its type, the rich text would take the identifier for that of the attribute.
        if (!group->HasEATemplate() || group->GetTextTemplateTypeName().IsEmpty()) continue;
        if (!KOVCheckSuccess(group->SetEAPLMid(plmId))) return E_UNEXPECTED;
        // The value isn't looked up here: the group gets these fixed characters, next to the
        // identifier by which its value can be asked for.
        group->SetValue("*EA*");
        isSolved = true;
    }
    // Also the result for a text whose EA templates all lack a type name.
    if (!isSolved) return E_FAIL;
    return KOVCheckSuccess(text.Store()) && KOVCheckSuccess(SetSolved()) ? S_OK : E_UNEXPECTED;
}

// --- values that the text follows

/// Whether an object has what each template shows.
bool KOVEDrwTextTemplate::HasValues(const KOVStoredText& text, const KOVBaseUnknown_var& object)
{
    // Groups that aren't link templates count as satisfied, and the first missing value ends the
    // search. The values are dropped, so no unit is asked for.
    return std::all_of(text.groups.begin(), text.groups.end(), [&](const KOVDrwTextGroup* group) {
        KOVUnicodeString value;
        return !group->HasLinkTemplate() || Succeeded(GetValue(object.GetObject(), GetTypeName(text, *group),
                                                               group->GetTextTemplateAttributeName(), false, value));
    });
}

HRESULT KOVEDrwTextTemplate::SolveWithLink(KOVBaseUnknown* target)
{
    KOVStoredText text(this);
    if (!text.HasGroup(IsLinkTemplate)) return E_FAIL;
    if (const HRESULT checked = CheckTarget(target, true); Failed(checked)) return checked;
    KOVBaseUnknown_var object(target);
    // Values are asked of the object itself, while the links below are made with target, which
    // still has its context.
    if (const KOVOmbObjectInContext_var seen = target) seen->GetTarget(object);
    const bool canFollow = Services::CanFollow(this, target);
    // Without links the templates get plain characters instead, so every value must be available
    // before the text is touched.
    if (!canFollow && !HasValues(text, object)) return E_FAIL;
    bool isValueMissing = false;
    const HRESULT result = LinkAll(text, [&] {
        HRESULT all = S_OK;
        // text is the parse from before the first link and isn't refreshed. Its positions hold for
        // the groups still to come only because the loop runs from the last one to the first.
        for (int i = text.groups.Size(); i >= 1 && Succeeded(all); --i) {
            if (!text.groups[i]->HasLinkTemplate()) continue;
            // A template that can't follow loses its old link here, so that SolveWithoutLink finds
            // it without a variable and fills it in.
            HRESULT linked = canFollow ? LinkTemplate(text, i, target) : ResetTemplate(i);
            if (linked == S_OK && !canFollow) linked = KOV_S_NOVALUE; // it comes as plain text
            if (linked == KOV_S_NOVALUE) isValueMissing = true;
            // One incomplete template is enough to make the whole result KOV_S_NOVALUE, and later
            // ones that return S_OK don't undo it. S_FALSE ends up here too, but doesn't set
            // isValueMissing.
            if (linked != S_OK) all = Failed(linked) ? linked : KOV_S_NOVALUE;
        }
        return all;
    });
    if (Failed(result)) return result;
    // Has to wait until LinkAll is through, because it parses and stores the text itself. It gets
    // the object without its context, since CheckTarget gives an object in context no special pass
    // when there is no link.
    if (isValueMissing) SolveWithoutLink(object.GetObject());
    return KOVCheckSuccess(KOVAnnModelToolbox::DispatchModify(this)) ? result : E_UNEXPECTED;
}

HRESULT KOVEDrwTextTemplate::UpdateResolution(const KOVListValKOVAnnLinkTemplate_var& templates)
{
    KOVStoredText text(this);
    if (!text.HasGroup(IsLinkTemplate)) return E_FAIL;
    // text serves twice: it gives the positions of the templates, and it is what the text goes
    // back to after a failure.
    return LinkAll(text, [&] { return LinkTargets(text, templates); });
}

/// Links each template that has another target now.
HRESULT KOVEDrwTextTemplate::LinkTargets(const KOVStoredText& text, const KOVListValKOVAnnLinkTemplate_var& templates)
{
    HRESULT result = S_OK;
    // Starts one behind the last group and only moves down, so entries and link templates are
    // paired from their ends. With link templates at positions 2 and 4, the second of two entries
    // goes to 4 and the first to 2.
    int position = text.groups.Size() + 1;
    for (int i = templates.Size(); i >= 1 && Succeeded(result); --i) {
        // A null entry is passed over without using up a link template.
        if (!templates[i]) continue;
        do --position;
        while (position >= 1 && !text.groups[position]->HasLinkTemplate());
        if (position < 1) {
            KOVCheckMessage("Too many link templates!");
            // A failure, so FinishLinks also takes back the links that this loop has already made.
            result = E_INVALIDARG;
            break;
        }
        bool isModified = false;
        KOVBaseUnknown_var target;
        // A template whose target is the same as before keeps the link it has.
        if (!KOVCheckSuccess(templates[i]->IsTargetModified(isModified)) || !isModified) continue;
        HRESULT linked = templates[i]->GetTarget(target);
        // No target any more. This is asked before Succeeded, which would accept S_FALSE as well.
        if (linked == S_FALSE)
            linked = ResetTemplate(position);
        else if (Succeeded(linked))
            linked = LinkTemplate(text, position, target.GetObject());
        (void)KOVCheckTrue(Succeeded(linked) && linked != KOV_S_NOVALUE);
        // Each failure goes out as E_INVALIDARG and ends the loop; other codes than S_OK become
        // KOV_S_NOVALUE, and the loop goes on.
        if (linked != S_OK) result = Failed(linked) ? E_INVALIDARG : KOV_S_NOVALUE;
    }
    return result;
}

/// Lets a template stand for its attribute again.
HRESULT KOVEDrwTextTemplate::ResetTemplate(int position)
{
    // Read anew, because the parse of the caller is out of date once another template has been
    // linked, and storing that one would undo the link.
    KOVStoredText text(this);
    KOVDrwTextGroup* const group = text.groups.GetAt(position);
    if (!KOVCheckTrue(group && group->HasLinkTemplate())) return E_UNEXPECTED;
    // Without a variable there is no link to take off, and nothing is stored.
    if (!group->HasVariable()) return S_OK;
    group->SetValue(KOVDrwTextTemplateServices::GetPlaceholder(this, *group));
    group->SetVariableIndex(0);
    return text.Store();
}

/// Makes a link for one template. The groups before it stay where they are, so the last template comes first. S_FALSE
/// for a value that can't be followed, KOV_S_NOVALUE when the text doesn't show it either.
HRESULT KOVEDrwTextTemplate::LinkTemplate(const KOVStoredText& text, int position, KOVBaseUnknown* target)
{
    if (!target) return E_INVALIDARG;
    const KOVIDrwSubString_var selection(this);
    if (!selection) return E_UNEXPECTED;
    const KOVDrwTextGroup& group = *text.groups[position];
    const int last = group.GetEndPosition(); // alone: the character before it may belong to another template
    // Set before the link is added; FinishLinks resets the selection at the end.
    selection->SetSelection(last, last, 0);

    const KOVUnicodeString typeName = GetTypeName(text, group), attributeName = group.GetTextTemplateAttributeName();
    KOVIAnnLinkDescriptor_var link;
    const HRESULT described = Services::CreateLinkDescriptor(target, typeName, attributeName, link);
    if (Failed(described)) return E_FAIL;
    // S_FALSE passes the test for failure above, so it needs its own: no descriptor is used, and
    // the link is made directly.
    if (described == S_FALSE) return LinkWithoutDescriptor(target, typeName, attributeName);
    const HRESULT added = Services::AddParameterLinkTo(this, link, position);
    // Hands on codes of success other than S_OK too, because the callers tell them apart.
    return KOVCheckSuccess(added) ? added : E_UNEXPECTED;
}

/// The attribute of an object, to which links can lead; E_INVALIDARG for one to which they can't.
HRESULT GetAttribute(const KOVBaseUnknown_var& object, const KOVUnicodeString& typeName,
                     const KOVUnicodeString& attributeName, KOVBaseUnknown_var& attribute)
{
    const HRESULT result = Services::RetrieveAttribute(object, typeName, attributeName, attribute);
    if (!KOVCheckSuccess(result)) return result;
    return KOVILinkableObject_var(attribute) ? S_OK : E_INVALIDARG;
}

HRESULT LinkToDescribed(KOVBaseUnknown* text, const PLMIOmbVirtualObjectDescriptor_var& object,
                        const KOVUnicodeString& typeName, const KOVUnicodeString& attributeName)
{
    KOVBaseUnknown_var resolved, attribute;
    if (!KOVCheckSuccess(Services::ResolveDescriptorObject(object, resolved))) return E_UNEXPECTED;
    const HRESULT found = GetAttribute(resolved, typeName, attributeName, attribute);
    if (Failed(found)) return found;
    PLMIOmbVirtualObjectDescriptor_var descriptor;
    // The new descriptor takes its context from that of the object and its target from the
    // attribute, so the link leads to the attribute as seen in the same context. The chain stops
    // at the first failure, so the link is added only to a complete descriptor.
    const bool isLinked = KOVCheckSuccess(Services::CreateEmptyDescriptor(descriptor)) &&
                          KOVCheckSuccess(Services::CopyDescriptorContext(object, descriptor)) &&
                          KOVCheckSuccess(descriptor->SetTarget(attribute)) &&
                          KOVCheckSuccess(Services::AddParmLinkTo(text, descriptor));
    return isLinked ? S_OK : E_UNEXPECTED;
}

HRESULT LinkInContext(KOVBaseUnknown* text, const KOVOmbObjectInContext_var& object, const KOVUnicodeString& typeName,
                      const KOVUnicodeString& attributeName)
{
    KOVBaseUnknown_var target, context, attribute;
    if (!KOVCheckSuccess(object->GetTarget(target)) || !KOVCheckHandle(target)) return E_UNEXPECTED;
    const HRESULT found = GetAttribute(target, typeName, attributeName, attribute);
    // GetAttribute fills attribute even when links can't lead to it, and that case reaches the
    // caller as E_INVALIDARG. If no attribute was found at all, the failure is unexpected.
    if (Failed(found)) return attribute ? found : E_UNEXPECTED;
    KOVListValKOVBaseUnknown_var path;
    KOVOmbObjectInContext_var seen;
    // Path and context come from the given object, and the attribute takes the place of its
    // target.
    const bool isLinked =
        KOVCheckSuccess(object->GetComponents(path)) && KOVCheckSuccess(object->GetContextObject(context)) &&
        KOVCheckSuccess(KOVOmbObjectInContext::CreateObjectInContext(path, context, attribute, seen)) &&
        KOVCheckSuccess(Services::AddCuteUniversalLinkTo(text, seen));
    return isLinked ? S_OK : E_UNEXPECTED;
}

/// For the time in which link descriptors are switched off.
HRESULT KOVEDrwTextTemplate::LinkWithoutDescriptor(KOVBaseUnknown* target, const KOVUnicodeString& typeName,
                                                   const KOVUnicodeString& attributeName)
{
    if (const PLMIOmbVirtualObjectDescriptor_var descriptor = target) {
        const HRESULT linked = LinkToDescribed(this, descriptor, typeName, attributeName);
        // An attribute that can't be linked to is no failure of the whole pass: KOV_S_NOVALUE
        // makes SolveWithLink bring the value as plain characters.
        return linked == E_INVALIDARG ? KOV_S_NOVALUE : linked;
    }
    if (!KOVCheckTrue(!Services::TakesDescriptorsOnly())) return E_UNEXPECTED;
    const KOVOmbObjectInContext_var seen = target;
    const HRESULT linked =
        seen ? LinkInContext(this, seen, typeName, attributeName) : Services::AddLinkTo(this, target, attributeName);
    // Gives S_FALSE where the branch for descriptors gives KOV_S_NOVALUE, so this case alone
    // doesn't make SolveWithLink call SolveWithoutLink.
    return linked == E_INVALIDARG ? S_FALSE : linked;
}

/// Makes links for templates. None is left when one of them fails, or somebody who hears of them.
template <class Link> HRESULT KOVEDrwTextTemplate::LinkAll(KOVStoredText& before, Link link)
{
    // Stays E_FAIL until link has returned, so FinishLinks treats an exception as a failure and
    // restores the text before the exception goes on.
    HRESULT result = E_FAIL;
    try {
        result = link();
    } catch (...) {
        FinishLinks(before, result);
        throw;
    }
    return FinishLinks(before, result);
}

/// Drops the links that the text shows no more: after a failure these are the new ones, because it gets back what stood
/// there before.
HRESULT KOVEDrwTextTemplate::FinishLinks(KOVStoredText& before, HRESULT result)
{
    // The old text must be back before CleanVariables runs. Only then do the definitions made in
    // this pass count as unused, and go together with their links.
    if (Failed(result) && !KOVCheckSuccess(before.Restore())) return E_UNEXPECTED;
    const KOVIDrwSubString_var selection(this);
    const KOVIDrwParmLinksMediator_var mediator(this);
    if (!KOVCheckHandle(selection) || !KOVCheckHandle(mediator)) return E_UNEXPECTED;
    selection->ResetSelection();
    if (!KOVCheckSuccess(mediator->CleanVariables())) return E_UNEXPECTED;
    if (Failed(result)) return result;
    // Parsed anew, since before still holds the old groups. One linked template is enough for the
    // mark.
    if (KOVStoredText(this).HasGroup(IsLinkedTemplate)) return KOVCheckSuccess(SetSolved()) ? result : E_UNEXPECTED;
    // The mark goes only when there were linked templates before and none is left. A text solved
    // by plain characters alone never had any, and keeps its mark.
    if (before.HasGroup(IsLinkedTemplate)) KOVDrwTextTemplateServices::UnsetSolved(this);
    return result;
}

} // namespace

KOV_BOA(KOVIDrwTextTemplate, KOVEDrwTextTemplate, "DrwText")
