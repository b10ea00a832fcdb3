#pragma once
#include "KOVPathElement.h"

KOV_DECLARE_HANDLE(KOVIPathObject);
KOV_DECLARE_HANDLE(KOVIPathObjectFactory);

/// An object that stands for another at the end of a path.
class KOVIPathObject : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIPathObject, KOVBaseUnknown)
public:
    virtual KOVPathElement GetPath() = 0;
};

/// Makes such objects, for what was picked inside a feature.
class KOVIPathObjectFactory : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIPathObjectFactory, KOVBaseUnknown)
public:
    /// From the object itself outwards; null for an empty list.
    virtual KOVIPathObject_var CreatePathObject(const KOVListValKOVBaseUnknown_var& objects) = 0;
};
