#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDrwAnnotationEditor);

/// What a user may do with an annotation. The leader in question can be null.
class KOVIDrwAnnotationEditor : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwAnnotationEditor, KOVBaseUnknown)
public:
    virtual bool IsAddLeaderAuthorized(KOVBaseUnknown* leader, int index) = 0;
    virtual bool IsRemoveLeaderAuthorized(KOVBaseUnknown* leader) = 0;
    /// Codes of `KOVSymbolType`, in the order in which they are offered.
    virtual HRESULT GetAuthorizedLeaderSymbols(KOVBaseUnknown* leader, KOVRawCollint& symbols) = 0;
    virtual HRESULT GetAuthorizedApplicationZones(KOVBaseUnknown* leader, KOVRawCollint& zones) = 0;
    virtual bool IsFrameFillAuthorized() = 0;
    virtual bool IsFrameMarginAuthorized() = 0;
};

template <class C, class I = KOVIDrwAnnotationEditor> class TIEKOVIDrwAnnotationEditor : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    bool IsAddLeaderAuthorized(KOVBaseUnknown* leader, int index) override
    {
        return this->implementation_->IsAddLeaderAuthorized(leader, index);
    }
    bool IsRemoveLeaderAuthorized(KOVBaseUnknown* leader) override
    {
        return this->implementation_->IsRemoveLeaderAuthorized(leader);
    }
    HRESULT GetAuthorizedLeaderSymbols(KOVBaseUnknown* leader, KOVRawCollint& symbols) override
    {
        return this->implementation_->GetAuthorizedLeaderSymbols(leader, symbols);
    }
    HRESULT GetAuthorizedApplicationZones(KOVBaseUnknown* leader, KOVRawCollint& zones) override
    {
        return this->implementation_->GetAuthorizedApplicationZones(leader, zones);
    }
    bool IsFrameFillAuthorized() override { return this->implementation_->IsFrameFillAuthorized(); }
    bool IsFrameMarginAuthorized() override { return this->implementation_->IsFrameMarginAuthorized(); }
};
