#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIDftArrowModel);
KOV_DECLARE_HANDLE(KOVIAnn2DPresentationContext);
KOV_DECLARE_HANDLE(KOVIAnnAnnotation);
KOV_DECLARE_HANDLE(KOVIAnnAnnotationSet);
KOV_DECLARE_HANDLE(KOVIDrwAssociativePosition);
KOV_DECLARE_HANDLE(KOVIDrwStandard);

/// An arrow as an annotation, and what it keeps about its ends, each a `KOVArrowEnd`.
/// Among leaders it is the mark of an arrow.
class KOVIDftArrowModel : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftArrowModel, KOVBaseUnknown)
public:
    /// "AnnArrow".
    virtual const char* GetAnnotationType() = 0;
    virtual KOVUnicodeString GetExternalName() = 0;
    virtual HRESULT SetExternalName(const KOVUnicodeString& name) = 0;
    virtual HRESULT GetAnnotationSet(KOVIAnnAnnotationSet_var& set) = 0;
    virtual HRESULT GetStandard(KOVIDrwStandard_var& standard) = 0;
    virtual HRESULT Get2DPresentationContext(KOVIAnn2DPresentationContext_var& context) = 0;
    virtual HRESULT GetDefinition(KOVIAnnAnnotation_var& definition) = 0;

    /// Null for a free end.
    virtual HRESULT GetAssociativePosition(int end, KOVIDrwAssociativePosition_var& position) = 0;
    /// Deletes the position that the end had.
    virtual HRESULT SetAssociativePosition(int end, KOVBaseUnknown* position) = 0;
    /// Whether the symbols at the ends follow the scale; S_FALSE when that was never set.
    virtual HRESULT GetScaleOnExtremities(bool& scale) = 0;
    virtual HRESULT SetScaleOnExtremities(bool scale) = 0;
};
