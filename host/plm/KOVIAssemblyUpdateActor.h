#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIAssemblyUpdateActor);

/// Stands for one kind of relation where people choose what an update of the product brings up to date. Actors are made
/// by their class name.
class KOVIAssemblyUpdateActor : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAssemblyUpdateActor, KOVBaseUnknown)
public:
    /// The name that people see.
    virtual HRESULT GetAlias(KOVUnicodeString& alias) = 0;
};
