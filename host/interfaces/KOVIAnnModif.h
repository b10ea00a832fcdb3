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

template <class C, class I = KOVIAnnModif> class TIEKOVIAnnModif : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    HRESULT AddModifListener(KOVBaseUnknown* listener) override
    {
        return this->implementation_->AddModifListener(listener);
    }
    HRESULT RemoveModifListener(KOVBaseUnknown* listener) override
    {
        return this->implementation_->RemoveModifListener(listener);
    }
    HRESULT GetNbModifListeners(int& count) override { return this->implementation_->GetNbModifListeners(count); }
    HRESULT GetModifListeners(KOVListValKOVBaseUnknown_var& listeners) override
    {
        return this->implementation_->GetModifListeners(listeners);
    }
};
