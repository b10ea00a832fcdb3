#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIAnnLegendTableItem);

/// A symbol as legend tables list it.
class KOVIAnnLegendTableItem : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnLegendTableItem, KOVBaseUnknown)
public:
    /// Symbols are one row of the table when all but the text on display is equal; rows are sorted in this order.
    struct Designation {
        KOVUnicodeString SortText;
        KOVUnicodeString DisplayText;
        int Order1 = 0, Order2 = 0, Order3 = 0;
    };

    /// Any code but S_OK keeps the symbol out of legend tables.
    virtual HRESULT GetLegendEntry(Designation& entry) = 0;
    virtual HRESULT SetDesignation(const KOVUnicodeString& designation) = 0;
    virtual KOVUnicodeString GetDesignation() = 0;
};
