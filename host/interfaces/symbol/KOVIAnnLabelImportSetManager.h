#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnLabelImportSet);
KOV_DECLARE_HANDLE(KOVIAnnLabelImportSetManager);

/// A view, template or other object that may hold labels, as owner of their imports.
class KOVIAnnLabelImportSetManager : public KOVBaseUnknown {
    KOV_INTERFACE_WITH_ID(KOVIAnnLabelImportSetManager, KOVBaseUnknown,
                          {0x6A6A8CB2, 0xF8A4, 0x41E4, {0xAA, 0x16, 0x89, 0x88, 0x51, 0xED, 0x88, 0x15}})
public:
    /// S_OK also when there is none, and then the handle stays as it was.
    virtual HRESULT GetImportSet(KOVIAnnLabelImportSet_var& set) = 0;
    virtual HRESULT GetOrCreateImportSet(KOVIAnnLabelImportSet_var& set) = 0;
};
