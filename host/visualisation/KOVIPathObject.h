#pragma once
#include "KOVPathElement.h"

KOV_DECLARE_HANDLE(KOVIPathObject);

/// An object that stands for another at the end of a path.
class KOVIPathObject : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIPathObject, KOVBaseUnknown)
public:
    virtual KOVPathElement GetPath() = 0;
};
