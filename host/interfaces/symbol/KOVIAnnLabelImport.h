#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnLabelImport);

/// A label's definition that was taken over from another document.
class KOVIAnnLabelImport : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnLabelImport, KOVBaseUnknown)
public:
    virtual HRESULT GetLabelRef(KOVBaseUnknown_var& label) = 0;
    /// Links to a label and takes it over.
    virtual HRESULT SetLabelRef(KOVBaseUnknown& label) = 0;
};
