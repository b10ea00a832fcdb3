#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"
#include "KOVMath2D.h"

KOV_DECLARE_HANDLE(KOVIAnnTableFactory);
KOV_DECLARE_HANDLE(KOVIDrwTable);

/// Creates tables in a view or a template.
class KOVIAnnTableFactory : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnTableFactory, KOVBaseUnknown)
public:
    /// Takes one text for each cell, row by row; E_INVALIDARG for any other number.
    virtual HRESULT CreateTable(const KOVMathPoint2D& position, int rows, int columns,
                                const KOVListValKOVUnicodeString& texts, KOVIDrwTable_var& table) = 0;
    /// A table with one empty cell, of another feature type, which is named with its client and catalog.
    virtual HRESULT CreateCustomTable(const KOVUnicodeString& type, const KOVUnicodeString& clientId,
                                      const KOVUnicodeString& catalog, KOVIDrwTable_var& table) = 0;
};
