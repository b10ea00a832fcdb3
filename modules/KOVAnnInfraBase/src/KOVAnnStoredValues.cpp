/*
 * Reads and writes single values on features and manages the components and list entries that an
 * owner feature holds through its attributes. Each function asks the feature for the interface it
 * needs and gives up if the handle check fails. KOVReplaceComponent disposes of the current
 * component and hands over to KOVTakeComponent, which decides between a plain set and a move from
 * another father.
 */
#include "KOVAnnStoredValues.h"
#include "CORBAAny.h"
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVIProperty.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVVisManager.h"
#include <algorithm>
#include <vector>

HRESULT KOVReadFlag(KOVBaseUnknown* feature, const char* property, bool& flag)
{
    flag = false;
    KOVIProperty_var properties(feature);
    if (!KOVCheckHandle(properties)) return E_UNEXPECTED;
    CORBAAny value;
    // A property that cannot be read counts as false and is no error.
    if (Failed(properties->GetValue(property, value))) return S_OK;
    // 2 lies outside the valid values 0 and 1, so if Extract writes nothing, the check below
    // rejects it.
    std::uint16_t stored = 2;
    value.Extract(stored);
    if (!KOVCheckTrue(stored < 2)) return E_UNEXPECTED;
    flag = stored != 0;
    return S_OK;
}

HRESULT KOVWriteFlag(KOVBaseUnknown* feature, const char* property, bool flag)
{
    KOVIProperty_var properties(feature);
    if (!KOVCheckHandle(properties)) return E_UNEXPECTED;
    return properties->SetValue(property, std::uint16_t(flag));
}

const KOVISpecAttrKey* KOVGetOrAddKey(KOVBaseUnknown* feature, const char* attribute, KOVAttributeKind kind)
{
    KOVISpecObject_var spec(feature);
    if (!KOVCheckHandle(spec)) return nullptr;
    const KOVISpecAttrKey* key = spec->AddAttribute(attribute, kind);
    return KOVCheckPointer(key) ? key : nullptr;
}

HRESULT KOVWriteInteger(KOVBaseUnknown* feature, const char* attribute, int value)
{
    const KOVISpecAttrKey* key = KOVGetOrAddKey(feature, attribute, KOVAttributeKind::Integer);
    return key ? KOVISpecAttrAccess_var(feature)->SetInteger(key, value) : E_UNEXPECTED;
}

HRESULT KOVReplaceComponent(KOVBaseUnknown* owner, const KOVISpecAttrKey* key, const KOVBaseUnknown_var& component)
{
    KOVISpecAttrAccess_var attributes(owner);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    if (component && component->IsNull()) return E_INVALIDARG; // it was deleted
    const KOVISpecObject_var current = attributes->GetSpecObject(key);
    if (current && current == component) return S_OK; // deleting it would leave a reference to nothing
    // Only a component whose father is this owner is deleted; one that is merely referenced
    // belongs to another feature and survives.
    if (current && current->GetFather() == owner) KOVAnnModelToolbox::DeleteSpec(current.GetObject());
    return KOVTakeComponent(owner, key, component);
}

HRESULT KOVTakeComponent(KOVBaseUnknown* owner, const KOVISpecAttrKey* key, const KOVBaseUnknown_var& component)
{
    const KOVISpecAttrAccess_var attributes(owner);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    const KOVISpecObject_var taken = component, formerOwner = taken ? taken->GetFather() : nullptr;
    // A null component also comes this way and clears the attribute. One with a different father
    // has to be moved by that father instead.
    if (!formerOwner || formerOwner == owner) return attributes->SetSpecObject(key, taken);
    return formerOwner->MoveToList(taken, owner, key);
}

void KOVDeleteEntry(KOVBaseUnknown* owner, const KOVISpecAttrKey* list, int position)
{
    KOVISpecAttrAccess_var attributes(owner);
    if (!KOVCheckHandle(attributes)) return;
    const KOVListValKOVISpecObject_var entries = attributes->GetSpecObjectList(list);
    // Positions count from 1, and 0 stands for the whole list. Running backwards keeps a deletion
    // from shifting entries still to be visited.
    for (int i = entries.Size(); i >= 1; --i)
        if (position == 0 || position == i) KOVAnnModelToolbox::DeleteSpec(entries[i].GetObject());
}

void KOVArrangeEntries(KOVBaseUnknown* owner, const KOVISpecAttrKey* list, const KOVListValKOVISpecObject_var& features)
{
    const KOVISpecAttrAccess_var attributes(owner);
    if (!KOVCheckHandle(attributes)) return;
    KOVListValKOVISpecObject_var arranged;
    std::vector<int> places;
    // Features that are not in the list yield place 0 and are skipped.
    for (const KOVISpecObject_var& feature : features)
        if (const int place = attributes->GetPositionInList(list, feature)) {
            arranged.Append(feature);
            places.push_back(place);
        }
    if (std::is_sorted(places.begin(), places.end())) return;
    // The features share out the places they already held: A, B, C found at 5, 2, 3 are written to
    // 2, 3, 5. Other places are not written.
    std::sort(places.begin(), places.end());
    for (int i = 1; i <= arranged.Size(); ++i) attributes->SetSpecObject(list, arranged[i], places[std::size_t(i - 1)]);
    KOVVisManager::MarkOutdated(owner); // later ones are drawn over earlier ones
}
