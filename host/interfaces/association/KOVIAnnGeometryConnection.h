#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnGeometryConnection);

/// Connects the presentations of an annotation to its definition and to the geometry that it is about.
class KOVIAnnGeometryConnection : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnGeometryConnection, KOVBaseUnknown)
public:
    /// Null when the connection has none.
    virtual HRESULT GetAnnotationDefinition(KOVBaseUnknown_var& definition) = 0;
    /// Lets go of the geometry, before the connection is deleted with its last presentation.
    virtual HRESULT Clean() = 0;
};
