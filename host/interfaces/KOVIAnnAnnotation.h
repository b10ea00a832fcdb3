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

template <class C, class I = KOVIAnnAnnotation> class TIEKOVIAnnAnnotation : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    const char* GetAnnotationTypeName() override { return this->implementation_->GetAnnotationTypeName(); }
    KOVUnicodeString GetAnnotationName() override { return this->implementation_->GetAnnotationName(); }
    HRESULT GetAnnotationSet(KOVIAnnAnnotationSet_var& set) override
    {
        return this->implementation_->GetAnnotationSet(set);
    }
};
