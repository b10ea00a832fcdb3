#pragma once
#include "KOVAnnLeaderAnchor.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwTable.h"
#include "KOVTableGrid.h"
#include <functional>
#include <vector>

/// The number that a displayed row or column has after a change; 0 when it is gone.
using KOVNewLine = std::function<int(KOVDrwTableIndex kind, int line)>;

constexpr int KOVNbTableCorners = 4;
/// How many anchor points a table has on its sides and corners.
constexpr int KOVGetNbTableAnchors(const KOVTableGrid& grid) { return 4 * (grid.GetNbRows() + grid.GetNbColumns()); }
/// The anchor points of a table, from which its leaders start, are the lower left, lower right, upper right and upper
/// left corner; then, once around, the middles of the columns and rows and the lines between them. Answers the number
/// of one after a change; 0 when it is gone. Corners stay.
int KOVRenumberTableAnchor(int anchor, const KOVTableGrid& before, const KOVTableGrid& after,
                           const KOVNewLine& getNewLine);

/// Keeps the leaders of a table, and the distances of its anchor points, on their rows and columns. A leader whose
/// place is gone starts from the nearest point.
void KOVRenumberTableLeaders(KOVBaseUnknown* table, const KOVTableGrid& before, const KOVTableGrid& after,
                             const KOVNewLine& getNewLine);

/// The leaders of a table before its rows go to another one, with the straight pieces at their starts.
class KOVTravellingLeaders {
public:
    explicit KOVTravellingLeaders(KOVBaseUnknown* table);
    /// Each goes with the row on which it begins. `stays` answers the number that a row or column still has in the
    /// table, `goes` the one that it has in the other.
    void Share(const KOVIDrwTable_var& other, const KOVNewLine& stays, const KOVNewLine& goes) const;

private:
    struct Leader {
        KOVIDrwLeader_var leader;
        int anchor;
        KOVAnnLeaderAnchor_var start; ///< null at a corner
    };
    KOVBaseUnknown* const table_;
    const KOVTableGrid before_;
    std::vector<Leader> leaders_;
};
