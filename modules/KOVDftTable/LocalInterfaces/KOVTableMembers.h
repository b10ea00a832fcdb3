#pragma once
#include "KOVCollections.h"
#include "KOVIDrwTable.h"
#include "KOVISpecObject.h"
#include <vector>

// What the texts in a table have in common with it and with their rows.

/// Readies a text that is new in a table: it lies on the table's layer, and can be switched off.
void KOVSettleInTable(KOVBaseUnknown* table, const KOVISpecObject_var& text);

/// A row is hidden with the text of its first cell. One that is merged there with the row above doesn't count as
/// hidden.
bool KOVIsRowHidden(const KOVIDrwTable_var& table, int row);

/// Keeps rows hidden, and others shown, when columns come, go or change their places.
class KOVHiddenRows {
public:
    explicit KOVHiddenRows(KOVBaseUnknown* table);
    void Restore() const;

private:
    struct Row {
        KOVBaseUnknown_WR first;
        bool isHidden;
    };
    const KOVIDrwTable_var table_;
    std::vector<Row> rows_;
};
