#pragma once
#include "KOVCollections.h"
#include "KOVISpecObject.h"
#include <vector>

// What the texts in a table have in common with it and with their rows.

/// Readies a text that is new in a table: it lies on the table's layer, and can be switched off.
void KOVSettleInTable(KOVBaseUnknown* table, const KOVISpecObject_var& text);

/// Keeps rows hidden, and others shown, when columns come, go or change their places: a row is hidden with the text of
/// its first cell.
class KOVHiddenRows {
public:
    explicit KOVHiddenRows(KOVBaseUnknown* table);
    void Restore() const;

private:
    /// The text of a row's first cell; null for one that is merged with the row above.
    KOVBaseUnknown_var GetFirst(int row) const;

    struct Row {
        KOVBaseUnknown_WR first;
        bool isHidden;
    };
    KOVBaseUnknown* const table_;
    std::vector<Row> rows_;
};
