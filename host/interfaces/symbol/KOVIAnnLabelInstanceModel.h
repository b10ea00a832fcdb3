#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnn2DSymbol);
KOV_DECLARE_HANDLE(KOVIAnnLabelImport);
KOV_DECLARE_HANDLE(KOVIAnnLabelInstanceModel);

/// What the instance of a label keeps about itself.
class KOVIAnnLabelInstanceModel : public KOVBaseUnknown {
    KOV_INTERFACE_WITH_ID(KOVIAnnLabelInstanceModel, KOVBaseUnknown,
                          {0xD3EB44D4, 0x55C5, 0x4CF1, {0xB6, 0x8A, 0xA3, 0xD8, 0x4D, 0xDB, 0x98, 0x88}})
public:
    /// Null when it is unset.
    virtual HRESULT GetImport(KOVIAnnLabelImport_var& import) = 0;
    /// Also puts copies of the import's pickable elements into the label, in place of those of the import before. The
    /// owner may be null: it is the symbol that holds the instance, if that has one yet.
    virtual HRESULT SetImport(KOVBaseUnknown* ownerSymbol, const KOVIAnnLabelImport_var& import) = 0;
    /// An overloaded label keeps its own look when its definition changes.
    virtual HRESULT SetOverloaded(bool overloaded) = 0;
    virtual HRESULT GetOverloaded(bool& overloaded) = 0;
    /// The label; null, with S_OK, for an instance that lies in none.
    virtual HRESULT GetOwnerSymbol(KOVIAnn2DSymbol_var& symbol) = 0;
};
