#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

class KOVISpecAttrKey;
KOV_DECLARE_HANDLE(KOVIDbiSynchronizableObject);

/// A feature that copies something from outside its document, as a link does the value of its target, and can be
/// brought in step with it.
class KOVIDbiSynchronizableObject : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDbiSynchronizableObject, KOVBaseUnknown)
public:
    /// The attributes that name what lies outside.
    virtual KOVListPtr<const KOVISpecAttrKey> GetAttributesToSynchronize() = 0;
};
