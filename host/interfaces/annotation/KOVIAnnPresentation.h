#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnPresentation);
KOV_DECLARE_HANDLE(KOVIAnn2DPresentationContext);

/// One of the presentations of an annotation's definition.
class KOVIAnnPresentation : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnPresentation, KOVBaseUnknown)
public:
    virtual HRESULT Get2DPresentationContext(KOVIAnn2DPresentationContext_var& context) = 0;
    /// What it lies in; copies of it are taken from there.
    virtual KOVBaseUnknown_var GetSourceObject() = 0;
};
