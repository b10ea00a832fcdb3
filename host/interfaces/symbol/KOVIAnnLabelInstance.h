#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnLabelImport);
KOV_DECLARE_HANDLE(KOVIAnnLabelInstance);

/// What lets a label follow a definition in another document: one of the label's annotations.
class KOVIAnnLabelInstance : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnLabelInstance, KOVBaseUnknown)
public:
    virtual HRESULT GetImport(KOVIAnnLabelImport_var& import) = 0;
    /// From now on the label follows another definition. Where that is an edition of the former one, what was typed
    /// into the label stays. E_FAIL for one in its own document.
    virtual HRESULT ReplaceLabel(KOVBaseUnknown* newLabel) = 0;
};
