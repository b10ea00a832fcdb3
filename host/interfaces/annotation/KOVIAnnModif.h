#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnModif);

/// Keeps those who want to hear of an annotation's changes, as long as the annotation is loaded. They are
/// `KOVIAnnModifListener`s, held weakly.
class KOVIAnnModif : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnModif, KOVBaseUnknown)
public:
    virtual HRESULT AddModifListener(KOVBaseUnknown* listener) = 0;
    virtual HRESULT RemoveModifListener(KOVBaseUnknown* listener) = 0;
    virtual HRESULT GetNbModifListeners(int& count) = 0;
    virtual HRESULT GetModifListeners(KOVListValKOVBaseUnknown_var& listeners) = 0;
};
