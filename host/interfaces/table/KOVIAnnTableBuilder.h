#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnTableBuilder);
KOV_DECLARE_HANDLE(KOVIDrwTable);

/// Fills a table row by row, with one item for each row.
class KOVIAnnTableBuilder : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnTableBuilder, KOVBaseUnknown)
public:
    /// Goes to the next item, at first to the first one; false after the last.
    virtual bool NextItem() = 0;
    /// Rows count from 1. Who fills several opens a `KOVUpdateRun` for them, so that the table is drawn once.
    virtual HRESULT BuildRowWithCurrentItem(const KOVIDrwTable_var& table, int row) = 0;
    /// How many columns the counts take, one for each container that was visited.
    virtual int GetNbContainers() = 0;
    /// In the order of their columns.
    virtual HRESULT GetContainers(KOVListValKOVBaseUnknown_var& containers) = 0;
};
