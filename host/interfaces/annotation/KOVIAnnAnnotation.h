#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIAnnAnnotation);
KOV_DECLARE_HANDLE(KOVIAnnAnnotationSet);

/// Whatever counts as an annotation of the model.
class KOVIAnnAnnotation : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnAnnotation, KOVBaseUnknown)
public:
    /// Name of the kind, as "AnnLabelInstance".
    virtual const char* GetAnnotationTypeName() = 0;
    virtual KOVUnicodeString GetAnnotationName() = 0;
    /// The set that holds it.
    virtual HRESULT GetAnnotationSet(KOVIAnnAnnotationSet_var& set) = 0;
};
