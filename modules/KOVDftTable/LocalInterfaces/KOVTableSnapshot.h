#pragma once
#include "KOVAnnTable.h"
#include "KOVDrwTableDefinitions.h"

// Between a table and the one in memory on which its rows and columns change their places.

/// A table as displayed; null, and reported, for one whose lists contradict each other.
KOVAnnTable_var KOVTakeTableSnapshot(KOVBaseUnknown* table);
/// Makes a table what the one in memory is. Cells of another table are moved or copied into it, and nobody is told;
/// E_UNEXPECTED when one is lost.
HRESULT KOVWriteTableSnapshot(KOVBaseUnknown* table, const KOVAnnTable_var& lines, bool movesCells);

/// The borders of a table whose rows or columns change their places. The outer ones belong to the table, each of the
/// others goes with the line before it.
class KOVTravellingBorders {
public:
    KOVTravellingBorders(const KOVAnnTable_var& table, KOVDrwTableIndex kind);
    /// Draws them anew where the lines stand now, in this table or in a part of it.
    void Draw(const KOVAnnTable_var& table) const;
    /// The one above a row, which isn't the first, to another table.
    void CopyAbove(int row, const KOVAnnTable_var& target, int targetRow) const;

private:
    struct Outer {
        bool first, last;
    };
    const KOVAnnTable_var table_;
    const KOVDrwTableIndex kind_;
    std::vector<Outer> outer_; ///< at each place
};
