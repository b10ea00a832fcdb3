#pragma once
#include "KOVAnnTable.h"
#include "KOVDrwTableDefinitions.h"
#include <unordered_map>

// Between a table and the one in memory on which its rows and columns change their places.

/// A table as displayed; null, and reported, for one whose lists contradict each other.
KOVAnnTable_var KOVTakeTableSnapshot(KOVBaseUnknown* table);
/// Makes a table what the one in memory is. Cells of another table are moved or copied into it, and nobody is told;
/// E_UNEXPECTED when one is lost.
HRESULT KOVWriteTableSnapshot(KOVBaseUnknown* table, const KOVAnnTable_var& lines, bool movesCells);

/// The borders of a table whose rows or columns change their places, as `KOVTableBorders` says.
class KOVTravellingBorders {
public:
    KOVTravellingBorders(const KOVAnnTable_var& table, KOVDrwTableIndex kind);
    /// Draws them anew where the lines stand now, in this table or in a part of it.
    void Draw(const KOVAnnTable_var& table) const;
    /// Those between rows that were copied into another table. The last ones of this table, a footer, have the border
    /// above them there too.
    void DrawCopied(int first, int count, const KOVAnnTable_var& target, int targetRow) const;

private:
    /// The number that a row or column had; 0 for one of another table.
    int FindNumber(const KOVBaseUnknown_var& line) const;

    const KOVDrwTableIndex kind_;
    std::vector<std::vector<bool>> borders_; ///< at each place, from the first to the last
    std::unordered_map<const KOVBaseUnknown*, int> numbers_;
};
