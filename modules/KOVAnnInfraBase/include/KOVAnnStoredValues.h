#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"
#include "KOVISpecAttrKey.h"

// Small values that annotations carry beside the attributes of their catalog, and the features that belong to them.

/// A flag kept as an untyped property; false where it was never set. E_UNEXPECTED for a value that is no flag.
HRESULT KOVReadFlag(KOVBaseUnknown* feature, const char* property, bool& flag);
HRESULT KOVWriteFlag(KOVBaseUnknown* feature, const char* property, bool flag);

/// The key of an attribute that is added to the feature when it is first written; null, and reported, when the feature
/// can have none.
const KOVISpecAttrKey* KOVGetOrAddKey(KOVBaseUnknown* feature, const char* attribute, KOVAttributeKind kind);
/// Writes such an attribute.
HRESULT KOVWriteInteger(KOVBaseUnknown* feature, const char* attribute, int value);

/// Puts a feature into a component attribute, or none, in the place of the present one, which is deleted if it still
/// belongs to the owner.
HRESULT KOVReplaceComponent(KOVBaseUnknown* owner, const KOVISpecAttrKey* key, const KOVBaseUnknown_var& component);
/// The same, but what was there is left alone. What belongs to another feature changes hands.
HRESULT KOVTakeComponent(KOVBaseUnknown* owner, const KOVISpecAttrKey* key, const KOVBaseUnknown_var& component);
/// Deletes a feature that belongs to a list of its owner, or with 0 all of them; a position outside the list does
/// nothing.
void KOVDeleteEntry(KOVBaseUnknown* owner, const KOVISpecAttrKey* list, int position);
/// Puts features of a list into another order, on the places that they have there together.
void KOVArrangeEntries(KOVBaseUnknown* owner, const KOVISpecAttrKey* list,
                       const KOVListValKOVISpecObject_var& features);
