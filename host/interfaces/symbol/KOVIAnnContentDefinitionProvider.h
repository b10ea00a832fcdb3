#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnContentDefinitionProvider);
KOV_DECLARE_HANDLE(KOVISpecObject);

/// Makes what 2D symbols show. The container in which the symbols lie answers it.
class KOVIAnnContentDefinitionProvider : public KOVBaseUnknown {
    KOV_INTERFACE_WITH_ID(KOVIAnnContentDefinitionProvider, KOVBaseUnknown,
                          {0x22DA0276, 0x9CD8, 0x4226, {0x97, 0xE6, 0x1C, 0x66, 0x7A, 0x7D, 0xCF, 0x4B}})
public:
    /// An empty drawing, to which geometry and annotations can be added as to a view. It reaches the symbol through its
    /// `KOVIAnnSymbolModel`.
    virtual HRESULT CreateDefaultContent(const KOVISpecObject_var& symbol) = 0;
    /// A copy of what a symbol, a detail or a template shows, or of any other element. A published shape stays
    /// published; the master isn't taken over. The symbol keeps what it had when this fails.
    virtual HRESULT CreateContentFromReference(KOVBaseUnknown* reference, const KOVISpecObject_var& symbol) = 0;
};
