#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnSymbolInfo);

/// What a symbol shows.
class KOVIAnnSymbolInfo : public KOVBaseUnknown {
    KOV_INTERFACE_WITH_ID(KOVIAnnSymbolInfo, KOVBaseUnknown,
                          {0x335B8528, 0x3015, 0x4C81, {0x8F, 0x04, 0xD8, 0xE2, 0xF6, 0xD7, 0x3B, 0xD2}})
public:
    virtual bool IsEmpty() = 0;
    /// The geometry of the symbol's content; S_FALSE when it can't be read.
    virtual HRESULT ListRepresentations(KOVListValKOVBaseUnknown_var& elements) = 0;
};
