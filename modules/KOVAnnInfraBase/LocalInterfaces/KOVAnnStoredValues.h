#pragma once
#include "KOVInterface.h"
#include "KOVISpecAttrKey.h"

// Small values that annotations carry beside the attributes of their catalog.

/// A flag kept as an untyped property; false where it was never set. E_UNEXPECTED for a value that is no flag.
HRESULT KOVReadFlag(KOVBaseUnknown* feature, const char* property, bool& flag);
HRESULT KOVWriteFlag(KOVBaseUnknown* feature, const char* property, bool flag);

/// The key of an attribute that is added to the feature when it is first written; null, and reported, when the feature
/// can have none.
const KOVISpecAttrKey* KOVGetOrAddKey(KOVBaseUnknown* feature, const char* attribute, KOVAttributeKind kind);
/// Writes such an attribute.
HRESULT KOVWriteInteger(KOVBaseUnknown* feature, const char* attribute, int value);
