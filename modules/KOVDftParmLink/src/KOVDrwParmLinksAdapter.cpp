/*
 * Gives a text access to its parameter links and lets it take new ones, or the bare value of an
 * attribute. AddParameterLink checks the text, the target and the selection before it changes
 * anything, then adds the link, removes those it replaces and has the text rebuilt.
 * AddAttributeLink makes a link or writes characters, depending on the environment. Both end in
 * FinishInsertion, which updates the text before its listeners are told.
 */
#include "KOVDrwParmLinksAdapter.h"
#include "KOVBinding.h"
#include "KOVCaret.h"
#include "KOVCheck.h"
#include "KOVDibAnnServices.h"
#include "KOVDrwATSServices.h"
#include "KOVDrwParmLinksServices.h"
#include "KOVDrwPLOServices.h"
#include "KOVDrwTextGroup.h"
#include "KOVGetEnv.h"
#include "KOVIAnnLinkDescriptor.h"
#include "KOVIDrwParmLink.h"
#include "KOVIDrwParmLinksMediator.h"
#include "KOVIDrwSubString.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextModelObservable.h"
#include "KOVIDrwTextTemplate.h"
#include "KOVIPLOInfo.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVIYubObject.h"
#include "KOVIYubParm.h"
#include "KOVKeysDrwText.h"
#include "KOVOmbObjectInContext.h"
#include <algorithm>

namespace Keys = KOVKeySetDraftCatalog;

namespace {

class KOVEDrwTextParmLinks : public KOVDrwParmLinksAdapter {
public:
    using KOVDrwParmLinksAdapter::KOVDrwParmLinksAdapter;
    // The kinds are bits, so both are allowed here; CheckParmLinkSupport tests the one it needs.
    int GetSupportedLinkKinds() override { return KOVLinksToOwnComponent | KOVLinksToOtherComponents; }
};

/// S_FALSE when the only character of the text is selected, E_INVALIDARG for a selection outside the text.
HRESULT CheckLinkInsertion(KOVBaseUnknown* object)
{
    // The selection and the characters are two interfaces of the same text.
    const KOVIDrwSubString_var selection(object);
    const KOVIDrwText_var text(object);
    KOVUnicodeString string;
    if (!KOVCheckHandle(selection) || !KOVCheckHandle(text) || !KOVCheckSuccess(text->GetStringAt(string, 0, 0)))
        return E_UNEXPECTED;
    int start = 0, end = 0;
    selection->GetSelection(start, end, 0);
    const int length = string.GetLengthInChar();
    // One position behind the last character is still inside: for 5 characters 6 is accepted and 7
    // is not. The larger of both ends is tested, so `end` may be lower than `start`.
    if (start < 0 || std::max(start, end) > length + 1) return E_INVALIDARG;
    return start == 1 && end && length == 1 ? S_FALSE : S_OK;
}

/// An object as it was picked in its product, or on its own.
HRESULT CreateObjectInContext(const KOVBaseUnknown_var& object, KOVBaseUnknown_var& result)
{
    const KOVIPLOInfo_var picked = object;
    KOVOmbObjectInContext_var seen;
    // An object that wasn't picked in a product gets a context without a path.
    const HRESULT made = picked ? picked->GetObjectInContext(seen)
                                : KOVOmbObjectInContext::CreateObjectInContext({}, nullptr, object, seen);
    if (!KOVCheckSuccess(made)) return E_UNEXPECTED;
    result = seen;
    return seen ? S_OK : E_FAIL;
}

/// Whether a text can take a value at all.
HRESULT CheckText(KOVBaseUnknown* text)
{
    const KOVIDrwTextTemplate_var templates(text);
    // A text without the template interface passes; one that has a link template is refused with
    // E_FAIL.
    if (!KOVCheckTrue(!templates || !templates->HasLinkTemplate())) return E_FAIL;
    const bool isWhole =
        KOVCheckHandle(KOVISpecObject_var(text)) && KOVCheckHandle(KOVIDrwTextModelObservable_var(text));
    return isWhole ? S_OK : E_UNEXPECTED;
}

/// Builds a text that shows another value and tells its listeners.
void FinishInsertion(KOVBaseUnknown* text)
{
    const KOVISpecObject_var feature(text);
    // The text is marked as out of date first, so that Update builds it again. Listeners come last
    // and find the new state.
    feature->SetUpToDate(false);
    feature->Update();
    KOVIDrwTextModelObservable_var(text)->NotifyAfterParmLinkInsertion();
}

/// Behind the text when nothing is selected.
HRESULT PutInPlaceOfSelection(KOVBaseUnknown* text, const KOVUnicodeString& value)
{
    const KOVIDrwSubString_var selection(text);
    const KOVIDrwText_var characters(text);
    if (!KOVCheckHandle(selection) || !KOVCheckHandle(characters)) return E_UNEXPECTED;
    int start = 0, end = 0;
    selection->GetSelection(start, end, 0);
    // Two zeros mean that nothing is selected.
    if (start || end) {
        const HRESULT written = selection->SetString(value);
        // Positions count from 1, so a value of 4 characters written at 3 puts the caret behind
        // character 6. The length is taken after KOVWithLineFeeds has converted the value.
        if (Succeeded(written)) KOVMoveCaretBehind(selection, start - 1 + KOVWithLineFeeds(value).GetLengthInChar());
        return written;
    }
    KOVUnicodeString before;
    characters->GetStringAt(before, 0, 0);
    // For a text of 5 characters the value goes to position 6.
    return characters->SetStringAt(value, before.GetLengthInChar() + 1, 0);
}

} // namespace

// --- the links that there are

bool KOVDrwParmLinksAdapter::HasAssociativeParmLink()
{
    int count = 0;
    return Succeeded(GetNumberOfAssociativeParmLinks(count)) && count > 0;
}

// Counts definitions and not links, so a link that two definitions show is counted twice.
HRESULT KOVDrwParmLinksAdapter::GetNumberOfAssociativeParmLinks(int& count)
{
    count = 0;
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    for (const KOVUnicodeString& definition : attributes->GetStringList(Keys::DrwTextDefinitionList))
        count += KOVDrwATSServices::ExtractLinkIndex(definition) > 0;
    return S_OK;
}

KOVListValKOVIDrwParmLink_var KOVDrwParmLinksAdapter::GetParmLinks()
{
    KOVListValKOVIDrwParmLink_var links;
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return links;
    // Features without the link interface are left out, so a position in the result need not be
    // the link number found in a definition.
    for (const KOVISpecObject_var& feature : attributes->GetSpecObjectList(Keys::DrwTextParmLinks))
        if (const KOVIDrwParmLink_var link = feature; KOVCheckHandle(link)) links.Append(link);
    return links;
}

// --- new ones

HRESULT KOVDrwParmLinksAdapter::AddParameterLink(KOVBaseUnknown* object)
{
    // CheckText comes first because FinishInsertion later uses the feature and the observable
    // without testing them.
    if (const HRESULT checked = CheckText(this); Failed(checked)) return checked;
    if (!KOVCheckTrue(object && !object->IsNull())) return E_INVALIDARG;
    if (!KOVCheckTrue(KOVDrwParmLinksServices::CanFollow(this, object))) return E_INVALIDARG;
    // S_FALSE is a success and passes the next test; it is remembered because it means that the
    // whole text is replaced.
    const HRESULT place = CheckLinkInsertion(this);
    if (Failed(place)) return place;
    KOVIAnnLinkDescriptor_var descriptor;
    // Success with a null descriptor is possible and leads to AddWithoutDescriptor.
    const HRESULT described = KOVDrwParmLinksServices::CreateLinkDescriptor(object, descriptor);
    const KOVIDrwParmLinksMediator_var mediator(this);
    if (!KOVCheckSuccess(described) || !KOVCheckHandle(mediator)) return E_UNEXPECTED;

    // In place of all that a text shows, a value ends the links that were there, but only once it has come.
    KOVListValKOVIDrwParmLink_var replaced;
    // The old links are collected before the new one is added, or else it would be in the list and
    // be removed as well.
    if (place == S_FALSE) replaced = GetParmLinks();
    HRESULT added;
    if (descriptor) {
        added = KOVDrwParmLinksServices::AddParameterLinkTo(this, descriptor, 0);
        if (!KOVCheckSuccess(added)) return added;
    } else {
        added = AddWithoutDescriptor(object);
        if (Failed(added)) return added;
    }
    for (const KOVIDrwParmLink_var& link : replaced) mediator->RemoveParmLink(link.GetObject());
    FinishInsertion(this);
    return added;
}

// Tries the most specific form first: a virtual object descriptor, then an object in context, then
// the object as it is. The last two are refused when only descriptors are taken.
HRESULT KOVDrwParmLinksAdapter::AddWithoutDescriptor(KOVBaseUnknown* object)
{
    if (const PLMIOmbVirtualObjectDescriptor_var target = object)
        return KOVCheckSuccess(KOVDrwParmLinksServices::AddParmLinkTo(this, target)) ? S_OK : E_UNEXPECTED;
    if (!KOVCheckTrue(!KOVDrwParmLinksServices::TakesDescriptorsOnly())) return E_UNEXPECTED;
    if (const KOVOmbObjectInContext_var target = object)
        return KOVDrwParmLinksServices::AddCuteUniversalLinkTo(this, target);
    return AddLink(object, "");
}

HRESULT KOVDrwParmLinksAdapter::AddLink(KOVBaseUnknown* object, const KOVUnicodeString& attribute)
{
    bool same = false;
    // Only support matters here, so `same` is not used any further.
    if (Failed(CheckParmLinkSupport(object, same))) return E_INVALIDARG;
    return KOVDrwParmLinksServices::AddLinkTo(this, object, attribute);
}

// Also tells through `same` where the object is, which BuildObjectToBeLinked uses to choose the
// form of the target.
HRESULT KOVDrwParmLinksAdapter::CheckParmLinkSupport(const KOVBaseUnknown_var& object, bool& same)
{
    if (Failed(KOVDrwParmLinksServices::AreInSameComponent(this, object, same))) return E_INVALIDARG;
    const KOVDrwLinkKind kind = same ? KOVLinksToOwnComponent : KOVLinksToOtherComponents;
    return KOVCheckTrue(GetSupportedLinkKinds() & kind) ? S_OK : E_INVALIDARG;
}

HRESULT KOVDrwParmLinksAdapter::BuildObjectToBeLinked(const KOVBaseUnknown_var& object, KOVBaseUnknown_var& target,
                                                      bool& isInContext)
{
    if (!KOVCheckHandle(object)) return E_INVALIDARG;
    const KOVOmbObjectInContext_var seen = object;
    // The component is compared for the object itself, so one seen in a product is unwrapped
    // first.
    KOVBaseUnknown_var itself = object;
    bool same = false;
    if (seen && !KOVCheckSuccess(seen->GetTarget(itself))) return E_UNEXPECTED;
    if (!KOVCheckSuccess(CheckParmLinkSupport(itself, same))) return E_UNEXPECTED;
    isInContext = !same;
    // In the text's own component the bare object is the target. Elsewhere it is the object in
    // context, and if there was none, the null here leads to making one.
    target = same ? itself : KOVBaseUnknown_var(seen);
    return target ? S_OK : CreateObjectInContext(object, target);
}

HRESULT KOVDrwParmLinksAdapter::AddAttributeLink(KOVBaseUnknown* object, const KOVUnicodeString& attribute)
{
    if (const HRESULT checked = CheckText(this); Failed(checked)) return checked;
    if (!KOVCheckTrue(object && !object->IsNull())) return E_INVALIDARG;
    const HRESULT added =
        KOVGetEnv("Ann_PLMAttributeLink") ? AddLink(object, attribute) : WriteAttribute(object, attribute);
    // Other success codes, such as S_FALSE, don't trigger a rebuild.
    if (added == S_OK) FinishInsertion(this);
    return added;
}

// Writes the value as plain characters: no link is made, so the text doesn't follow later changes
// of the attribute.
HRESULT KOVDrwParmLinksAdapter::WriteAttribute(KOVBaseUnknown* object, const KOVUnicodeString& attribute)
{
    if (!KOVCheckTrue(!attribute.IsEmpty())) return E_INVALIDARG;
    KOVIYubObject_var owner = object;
    // A pick in a product may not carry attributes itself, so the object it stands for is tried
    // next.
    if (!owner) owner = KOVDrwPLOServices::GetPLOTarget(object);
    if (!KOVCheckHandle(owner)) return E_INVALIDARG;
    bool showUnit = true;
    // Only E_INVALIDARG stops the insertion, and `showUnit` starts as true for the case that the
    // mode isn't set.
    if (KOVDrwParmLinksServices::GetDisplayUnitMode(this, showUnit) == E_INVALIDARG) return E_UNEXPECTED;

    const KOVIYubParm_var parameter = KOVYubSharedServices::GetValue(owner, attribute);
    if (!parameter) {
        KOVAnnAssert("BOOL IS FALSE", "No value defined for this attr name");
        return E_INVALIDARG;
    }
    KOVUnicodeString value;
    if (!KOVCheckSuccess(KOVDibAnnYubDisplay::GetDisplay(parameter.GetObject(), nullptr, nullptr, showUnit, value)))
        return E_UNEXPECTED;
    return Succeeded(PutInPlaceOfSelection(this, value)) ? S_OK : E_UNEXPECTED;
}

KOV_BOA(KOVIDrwParmLinks, KOVEDrwTextParmLinks, "DrwText")
KOV_MASK(KOVIDrwParmLinks, "AnnDimText")
