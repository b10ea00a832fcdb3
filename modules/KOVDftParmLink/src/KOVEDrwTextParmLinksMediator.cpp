/*
 * Keeps three stored things in step: the rich text, whose fields carry the number of a definition,
 * the list of definitions, each of which can name a link by its number, and the list of links.
 * Values flow from the links through the definitions into the fields. Removal runs the other way:
 * fields become plain characters or placeholders, then the definitions go, then the links.
 * Rerouting gives links another target and leaves the numbers alone. All numbers count from 1, and
 * since removal shifts them, none may be kept across it.
 */
#include "KOVAnnModelToolbox.h"
#include "KOVAnnParmLinkBuildServices.h"
#include "KOVBaseUnknown_Associations.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrwATSServices.h"
#include "KOVDrwParmLinkFactory.h"
#include "KOVDrwParserGroup.h"
#include "KOVDrwTextTemplateServices.h"
#include "KOVIDrwParmLink.h"
#include "KOVIDrwParmLinks.h"
#include "KOVIDrwParmLinksMediator.h"
#include "KOVIDrwSubscriber.h"
#include "KOVILinkableObject.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVIYubParm.h"
#include "KOVKeptSelection.h"
#include "KOVKeysDrwParmIntLink.h"
#include "KOVKeysDrwText.h"
#include "KOVSteps.h"
#include "KOVStoredText.h"
#include "KOVTracedObject.h"
#include <optional>
#include <vector>

namespace {

namespace Keys = KOVKeySetDraftCatalog;

const KOVTrace Trace("DRW_TextParmLinks", "");

/// The characters of a text, the definitions that its fields name, and the links that these name. Each operation reads
/// them anew and leaves them in step.
class KOVEDrwTextParmLinksMediator : public KOVIDrwParmLinksMediator {
public:
    using KOVIDrwParmLinksMediator::KOVIDrwParmLinksMediator;

    HRESULT UpdateParmLinks(int linkTypes) override;
    HRESULT SynchronizeTextFromParmLinks() override;

    HRESULT CleanVariables() override;
    HRESULT RemoveParmLink(KOVBaseUnknown* link) override;
    HRESULT RemoveAllLinks(int mode) override;
    HRESULT RemoveAllExternalLinks() override;

    HRESULT RerouteParmLinks(const KOVBaseUnknown_Associations& copies) override;
    HRESULT SetParmLinkTargets(const KOVListValKOVBaseUnknown_var& targets) override;

private:
    HRESULT Isolate(int linkIndex);
    template <class Predicate> HRESULT IsolateEach(Predicate isMeant);
    HRESULT RemoveDefinitions(KOVStoredText& text, const KOVRawCollint& positions);
};

// --- values

HRESULT KOVEDrwTextParmLinksMediator::UpdateParmLinks(int linkTypes)
{
    const KOVTracedScope scope(Trace, "KOVEDrwTextParmLinksMediator::UpdateParmLinks", this);
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    const KOVListValKOVISpecObject_var links = attributes->GetSpecObjectList(Keys::DrwTextParmLinks);
    for (int i = links.Size(); i >= 1; --i) {
        const KOVIDrwParmLink_var link = links[i];
        // linkTypes is a set of bits, and a link takes part when its own type shares one with it:
        // with KOVLinkTypeInternal alone, links to other containers are passed over.
        if (!link || !(link->GetLinkType() & linkTypes)) continue;
        // Build is the second try for a link whose Update doesn't go well. Its own outcome isn't
        // looked at, and the loop goes on with the next link.
        if (!KOVGoesWell([&] { links[i]->Update(); })) KOVGoesWell([&] { links[i]->Build(); });
    }
    // Runs even when no link matched, and covers all links of the text, not just those updated
    // above.
    return SynchronizeTextFromParmLinks();
}

HRESULT KOVEDrwTextParmLinksMediator::SynchronizeTextFromParmLinks()
{
    const KOVTracedScope scope(Trace, "Synchronizing Text from Parameter Links", this);
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    const KOVListValKOVUnicodeString definitions = attributes->GetStringList(Keys::DrwTextDefinitionList);
    const KOVListValKOVISpecObject_var links = attributes->GetSpecObjectList(Keys::DrwTextParmLinks);
    // Each link needs a definition that names it, so 3 links with 2 definitions lead to the
    // message. 2 links with 3 definitions are fine, because several definitions may name the same
    // link.
    const bool isSound = links.Size() <= definitions.Size() || KOVCheckMessage("Corrupted model");
    if (links.IsEmpty() || !isSound) {
        Trace.Print("%sNo Parm Links: Nothing to do\n", KOVDibIndentation());
        return S_OK;
    }

    // The text is parsed only now, so texts without links don't pay for it.
    KOVStoredText text(this);
    if (!KOVCheckTrue(!text.groups.IsEmpty())) return E_UNEXPECTED;
    // One slot for each link number; slot 0 stays unused. An empty slot means that the link has no
    // usable value, which differs from a value that is an empty string.
    std::vector<std::optional<KOVUnicodeString>> values(links.Size() + 1);
    for (int i = 1; i <= links.Size(); ++i) {
        const KOVIDrwParmLink_var link = links[i];
        KOVUnicodeString value;
        // The stored value is read only after UpdateLinkValue has returned exactly S_OK. Any other
        // code, even one of success, leaves the slot empty, and the fields of this link keep their
        // characters.
        if (!link || KOVAnnParmLinkBuildServices::UpdateLinkValue(link.GetObject()) != S_OK ||
            Failed(link->GetStoredValue(value)))
            continue;
        if (Trace.IsActive())
            Trace.Print("%sNew value of the parameter to reflect in the text string : <%s>\n", KOVDibIndentation(),
                        value.ConvertToUTF8().c_str());
        values[i] = value;
    }
    // Has to be taken before the strings of the groups change; it is put back after the new text
    // has been stored.
    const KOVKeptSelection selection(this, text.groups);
    bool isShown = false;
    for (KOVDrwTextGroup* group : text.groups) {
        // A field finds its link in two steps: its variable index picks a definition, and that
        // gives the link number. A group with index 3, where definition 3 names link 1, gets
        // values[1].
        const int link = KOVDrwATSServices::ExtractLinkIndex(definitions.GetAt(group->GetVariableIndex()));
        // The range is tested first because operator[] of the vector doesn't check it.
        if (link < 1 || link > links.Size() || !values[link]) continue;
        group->SetValue(*values[link]);
        isShown = true;
    }
    // Without a new value in any field the text needs no storing.
    if (!isShown) return S_OK;
    const HRESULT stored = text.Store();
    if (Succeeded(stored)) selection.Restore(text.groups);
    return stored;
}

// --- links that go

HRESULT KOVEDrwTextParmLinksMediator::CleanVariables()
{
    const KOVTracedScope scope(Trace, "KOVEDrwTextParmLinksMediator::CleanVariables", this);
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    const int definitions = attributes->GetListSize(Keys::DrwTextDefinitionList);
    KOVRawCollint unused;
    // Captures by reference, so the same lambda reports 0 at the early return and the final number
    // after the search.
    const auto trace = [&unused] {
        Trace.Print("%sNumber of Parm Links no more referenced: %d\n", KOVDibIndentation(), unused.Size());
    };
    if (!definitions) return trace(), S_FALSE; // as in most texts, which need not be parsed

    KOVStoredText text(this);
    if (!KOVCheckTrue(!text.groups.IsEmpty())) return E_UNEXPECTED;
    // A definition is unused when no group carries its number: with 3 definitions and fields
    // numbered 1 and 3, unused becomes 2 alone.
    for (int i = 1; i <= definitions; ++i)
        if (!text.HasGroup([i](const KOVDrwTextGroup& group) { return group.GetVariableIndex() == i; }))
            unused.Append(i);
    trace();
    // S_FALSE is a code of success and tells that nothing had to go.
    return unused.IsEmpty() ? S_FALSE : RemoveDefinitions(text, unused);
}

/// With the links that only these definitions show; without any definition left, with all links.
HRESULT KOVEDrwTextParmLinksMediator::RemoveDefinitions(KOVStoredText& text, const KOVRawCollint& positions)
{
    const KOVISpecAttrAccess_var attributes(this);
    KOVListValKOVUnicodeString definitions = attributes->GetStringList(Keys::DrwTextDefinitionList);
    KOVRawCollint fields;
    // One entry for each group, in the order of the groups, so that entry i can be written back to
    // group i below.
    for (const KOVDrwTextGroup* group : text.groups) fields.Append(group->GetVariableIndex());
    const KOVRawCollint before = fields;
    // Mind the two kinds of numbers: positions are those of definitions, while the returned list
    // holds those of links. The call also adapts definitions and fields, which are written back
    // below.
    const KOVRawCollint unused = KOVDrwATSServices::RemoveDefinitions(positions, definitions, fields);

    const KOVListValKOVISpecObject_var links = attributes->GetSpecObjectList(Keys::DrwTextParmLinks);
    attributes->SetStringList(Keys::DrwTextDefinitionList, definitions);
    // Backwards, so that a removal doesn't move the links still to be visited: taking out 4 leaves
    // 2 where it is.
    for (int i = links.Size(); i >= 1; --i) {
        if (!definitions.IsEmpty() && !unused.Locate(i)) continue;
        attributes->RemovePosition(Keys::DrwTextParmLinks, i); // a link that the text still has would ask to be removed
        KOVAnnModelToolbox::DeleteSpec(links[i].GetObject());
    }
    // The rich text holds only the numbers of its fields. With definitions 1 to 3 and fields
    // numbered 1 and 2, dropping definition 3 changes none of them, and the text need not be
    // stored.
    if (fields == before) return S_OK;
    for (int i = 1; i <= fields.Size(); ++i) text.groups[i]->SetVariableIndex(fields[i]);
    return text.Store();
}

/// Makes what shows a link plain text, and removes the link.
HRESULT KOVEDrwTextParmLinksMediator::Isolate(int linkIndex)
{
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVEDrwTextParmLinksMediator::Isolate", "\n");
    const KOVTracedObject self(Trace, this);
    Trace.Print("%sname=%s @=%X parm to isolate index=%d\n", KOVDibIndentation(), self.Name(), self.Address(),
                linkIndex);
    KOVStoredText text(this);
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckTrue(!text.groups.IsEmpty()) || !KOVCheckHandle(attributes)) return E_UNEXPECTED;
    if (linkIndex < 1 || linkIndex > attributes->GetListSize(Keys::DrwTextParmLinks)) {
        KOVCheckMessage("Invalid position");
        return E_INVALIDARG;
    }
    Trace.Print("%sSearching for impacted definitions...\n", KOVDibIndentation());
    const KOVListValKOVUnicodeString& definitions = attributes->GetStringList(Keys::DrwTextDefinitionList);
    if (definitions.IsEmpty()) {
        KOVCheckMessage("List of definition is empty");
        return E_FAIL;
    }
    KOVRawCollint positions;
    // Several definitions may name this link, and the fields of each one have to become plain text
    // before it goes.
    KOVDrwATSServices::GetAssociatedDefs(definitions, linkIndex, positions);
    for (int position : positions) {
        Trace.Print("%sDefinition #%d is referencing specified parameter and will be removed\n", KOVDibIndentation(),
                    position);
        KOVDrwParserGroup::IsolateVariable(text.groups, position, KOVDrwParserGroup::IsolateText);
    }
    if (positions.IsEmpty()) return S_OK;
    // Must be stored here, because RemoveDefinitions stores the text only when the number of a
    // field changes.
    text.Store();
    if (Trace.IsActive()) {
        KOVUnicodeString richText;
        KOVIDrwPrivateText_var(this)->GetEncodedString(richText);
        Trace.Print("%sRTF string after isolate : %s\n", KOVDibIndentation(), richText.ConvertToUTF8().c_str());
    }
    return RemoveDefinitions(text, positions);
}

// Shared by the removal of one link and that of all external ones, which differ only in the
// predicate. Returns S_OK also when no link is meant.
template <class Predicate> HRESULT KOVEDrwTextParmLinksMediator::IsolateEach(Predicate isMeant)
{
    const KOVIDrwParmLinks_var links(this);
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(links) || !KOVCheckHandle(attributes)) return E_UNEXPECTED;
    // The position is looked up anew for each link, because Isolate removes links and moves those
    // behind them: once link 1 of 3 has gone, the former link 2 stands at 1.
    for (const KOVIDrwParmLink_var& link : links->GetParmLinks())
        if (isMeant(link)) Isolate(attributes->GetPositionInList(Keys::DrwTextParmLinks, link));
    return S_OK;
}

HRESULT KOVEDrwTextParmLinksMediator::RemoveParmLink(KOVBaseUnknown* link)
{
    const KOVTracedScope scope(Trace, "KOVEDrwTextParmLinksMediator::RemoveParmLink", this);
    if (!KOVCheckPointer(link)) return E_UNEXPECTED;
    return IsolateEach([link](const KOVIDrwParmLink_var& each) { return each == link; });
}

HRESULT KOVEDrwTextParmLinksMediator::RemoveAllExternalLinks()
{
    const KOVTracedScope scope(Trace, "KOVEDrwTextParmLinksMediator::RemoveAllExternalLinks", this);
    return IsolateEach([](const KOVIDrwParmLink_var& each) { return each->IsExternal(); });
}

HRESULT KOVEDrwTextParmLinksMediator::RemoveAllLinks(int mode)
{
    const KOVTracedScope scope(Trace, "KOVEDrwTextParmLinksMediator::RemoveAllLinks", this);
    KOVStoredText text(this);
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckTrue(!text.groups.IsEmpty()) || !KOVCheckHandle(attributes)) return E_UNEXPECTED;
    bool isUnsolved = false;
    // Mode 1 turns linked templates back into placeholders. This has to come before
    // IsolateVariable, which in this mode is called with IsolateEmpty and should find only the
    // other fields.
    for (KOVDrwTextGroup* group : text.groups) {
        if (mode != 1 || !group->HasVariable() || !group->HasTemplate()) continue;
        group->SetValue(KOVDrwTextTemplateServices::GetPlaceholder(this, *group));
        // Definitions count from 1, so 0 cuts the field off from them.
        group->SetVariableIndex(0);
        isUnsolved = true;
    }
    // Gets 0 where Isolate passes the number of a definition, since no particular one is meant
    // here.
    KOVDrwParserGroup::IsolateVariable(text.groups, 0,
                                       mode == 1 ? KOVDrwParserGroup::IsolateEmpty : KOVDrwParserGroup::IsolateText);
    text.Store();
    // With templates back at their placeholders, the text no longer counts as solved.
    if (isUnsolved) KOVDrwTextTemplateServices::UnsetSolved(this);
    attributes->UnsetValue(Keys::DrwTextDefinitionList);
    // Read before the attribute is unset, since the objects are still needed for deletion. They
    // are deleted only when the text no longer lists them, for the reason given in
    // RemoveDefinitions.
    const KOVListValKOVISpecObject_var links = attributes->GetSpecObjectList(Keys::DrwTextParmLinks);
    attributes->UnsetValue(Keys::DrwTextParmLinks);
    for (const KOVISpecObject_var& link : links) KOVAnnModelToolbox::DeleteSpec(link.GetObject());
    return S_OK;
}

// --- other targets

KOVBaseUnknown_var GetDocumentOf(const KOVBaseUnknown_var& object)
{
    // Null for an object that can't be linked to.
    const KOVILinkableObject_var linkable = object;
    return linkable ? linkable->GetDocument() : nullptr;
}

/// Leads a link to another object, and lets it hear of that one.
HRESULT SetTarget(const KOVIDrwParmLink_var& link, const KOVBaseUnknown_var& target)
{
    const KOVIDrwSubscriber_var subscriber = link;
    // The old connection is dropped while the link still leads to the old target.
    if (!KOVCheckHandle(subscriber) || !KOVCheckSuccess(subscriber->RemoveConnection())) return E_UNEXPECTED;
    const HRESULT result = link->IsExternal()
                               ? KOVDrwParmLinkFactory::SetExternalObject(link.GetObject(), target)
                               : KOVISpecAttrAccess_var(link)->SetSpecObject(Keys::DrwParmIntLinkLinkToParm, target);
    // Done even if the new target was refused, so that the link isn't left without a connection;
    // the failure is reported afterwards.
    const bool isConnected = KOVCheckSuccess(subscriber->DoConnection());
    return KOVCheckSuccess(result) && isConnected ? S_OK : E_UNEXPECTED;
}

HRESULT KOVEDrwTextParmLinksMediator::RerouteParmLinks(const KOVBaseUnknown_Associations& copies)
{
    const KOVTracedScope scope(Trace, "KOVEDrwTextParmLinksMediator::RerouteParmLinks", this);
    const KOVISpecObject_var feature(this);
    const KOVIDrwParmLinks_var links(this);
    const KOVBaseUnknown_var document = GetDocumentOf(feature);
    if (!KOVCheckHandle(feature) || !KOVCheckPointer(document.Get()) || !KOVCheckHandle(links)) return E_UNEXPECTED;
    for (const KOVIDrwParmLink_var& link : links->GetParmLinks()) {
        KOVBaseUnknown_var target;
        int status = KOVLinkStatusUnknown;
        // External links keep their targets, and so do internal ones that don't resolve.
        if (link->IsExternal() || !KOVCheckSuccess(link->GetTarget(target, status)) || status != KOVLinkStatusResolved)
            continue;
        // A target that wasn't copied has no counterpart, and its link stays with the original.
        const KOVBaseUnknown_var copy = KOVCheckHandle(target) ? copies.IsAssociatedTo(target) : nullptr;
        if (!copy) continue;
        const KOVIYubParm_var parameter = copy;
        // An internal link can't lead into another document, so a copy counts only if it lies in
        // that of the text. It must also be a parameter that isn't volatile; otherwise the link
        // keeps its target.
        if (KOVCheckHandle(parameter) && KOVCheckTrue(!KOVYub::IsVolatile(parameter)) &&
            KOVCheckTrue(GetDocumentOf(copy) == document))
            SetTarget(link, copy);
    }
    feature->Update();
    return S_OK;
}

HRESULT KOVEDrwTextParmLinksMediator::SetParmLinkTargets(const KOVListValKOVBaseUnknown_var& targets)
{
    const KOVISpecObject_var feature(this);
    const KOVIDrwParmLinks_var links(this);
    const KOVBaseUnknown_var document = GetDocumentOf(feature);
    if (!KOVCheckHandle(feature) || !KOVCheckPointer(document.Get()) || !KOVCheckPointer(links.Get()))
        return E_UNEXPECTED;
    const KOVListValKOVIDrwParmLink_var all = links->GetParmLinks();
    HRESULT result = S_OK;
    // Pairs links and targets by position and ignores what is left over on either side: with 3
    // links and 2 targets, the third link stays as it is.
    for (int i = 1; i <= std::min(all.Size(), targets.Size()); ++i) {
        const KOVIYubParm_var parameter = targets[i];
        // A volatile parameter is skipped without turning the result into S_FALSE.
        if (parameter && KOVYub::IsVolatile(parameter)) continue;
        // An external link that isn't a self link must lead to another document, and every other
        // link must stay in its own. The comparison below holds in just these two cases: true
        // against false for the first, false against true for the second.
        const bool leadsOut = all[i]->IsExternal() && !all[i]->IsSelf();
        const bool isTaken = KOVDrwParmLinkFactory::CanLeadTo(all[i].GetObject(), targets[i]) &&
                             leadsOut != (GetDocumentOf(targets[i]) == document);
        if (!isTaken) {
            KOVCheckMessage("Given target cannot be pointed by the parm link");
            // The remaining pairs are still tried after a refused target, whereas a failing
            // SetTarget ends the operation at once.
            result = S_FALSE;
        } else if (Failed(SetTarget(all[i], targets[i]))) {
            return E_UNEXPECTED;
        }
    }
    feature->Update();
    return result;
}

} // namespace

KOV_BOA(KOVIDrwParmLinksMediator, KOVEDrwTextParmLinksMediator, "DrwText")
