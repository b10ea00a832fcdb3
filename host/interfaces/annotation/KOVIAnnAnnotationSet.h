#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

class KOVAnnAnnotationFilter;
KOV_DECLARE_HANDLE(KOVIAnnAnnotationSet);

/// What holds annotations, such as a view or a 2D symbol, as those who look for annotations see it.
class KOVIAnnAnnotationSet : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnAnnotationSet, KOVBaseUnknown)
public:
    virtual int GetNbAnnotations() = 0;
    virtual bool IsEmpty() = 0;
    /// Deletes them, from the last to the first.
    virtual HRESULT RemoveAllAnnotations() = 0;
    /// Deletes the annotation, if it is in the set.
    virtual HRESULT RemoveAnnotation(KOVBaseUnknown* annotation) = 0;
    /// S_OK or S_FALSE.
    virtual HRESULT IsAnnotationInSet(KOVBaseUnknown* annotation) = 0;
    virtual HRESULT ListAnnotations(KOVListValKOVBaseUnknown_var& annotations) = 0;
    /// Shows each annotation to the filter, which keeps what it accepts.
    virtual HRESULT FilterAnnotations(KOVAnnAnnotationFilter& filter) = 0;
};
