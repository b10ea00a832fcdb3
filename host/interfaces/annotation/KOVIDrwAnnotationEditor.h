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
