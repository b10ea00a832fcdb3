#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIAnnPickableInSymbol);

/// What an element keeps about the 2D symbol that it belongs to.
class KOVIAnnPickableInSymbol : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnPickableInSymbol, KOVBaseUnknown)
public:
    /// Whether it can be picked by itself inside the symbol. Each label of a definition has such texts of its own, which
    /// can be changed there.
    virtual HRESULT GetPickableInSymbol(bool& pickable) = 0;
    /// Makes the element its own reference as well.
    virtual HRESULT SetPickableInSymbol(bool pickable) = 0;
    /// Identifier of the element that it refers to; empty when there is none.
    virtual KOVUnicodeString GetAnnReference() = 0;
    /// Null makes the element its own reference.
    virtual HRESULT SetAnnReference(const KOVBaseUnknown_var& reference) = 0;
    /// 1 once it was modified in an instance of the symbol.
    virtual HRESULT SetModifiedInInstance(int modified) = 0;
    virtual HRESULT GetModifiedInInstance(int& modified) = 0;
};
