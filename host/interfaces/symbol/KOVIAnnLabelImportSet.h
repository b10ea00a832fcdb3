#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnLabelImport);
KOV_DECLARE_HANDLE(KOVIAnnLabelImportSet);

/// The label definitions that a view or template has taken over, each once.
class KOVIAnnLabelImportSet : public KOVBaseUnknown {
    KOV_INTERFACE_WITH_ID(KOVIAnnLabelImportSet, KOVBaseUnknown,
                          {0xCF15FCA8, 0x7766, 0x4C6B, {0x98, 0xB5, 0xE2, 0xF6, 0xD4, 0xC0, 0x01, 0xDC}})
public:
    /// The import that follows a label; null, with S_OK, when there is none.
    virtual HRESULT FindImport(KOVBaseUnknown* label, KOVIAnnLabelImport_var& import) = 0;
    virtual HRESULT FindOrAddImport(KOVBaseUnknown* label, KOVIAnnLabelImport_var& import) = 0;
    /// The list must be empty.
    virtual HRESULT GetImports(KOVListValKOVBaseUnknown_var& imports) = 0;
};
