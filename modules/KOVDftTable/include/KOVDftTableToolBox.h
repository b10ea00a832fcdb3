#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

class KOVAnnSplitOptions;

/// How large tables may be, and how they are split. Rows count from 1, as displayed.
class KOVDftTableToolBox {
public:
    /// 10000, or up to 999999 when the environment variable "KOV_Table_Max_Cells_Number" says so.
    static int GetCellsMaxNumber();
    /// Cells that are compared one by one, at most.
    static constexpr int GetCellsMaxNumberToLoop() { return 100; }

    /// The least height into which a table can be split, one row with all that each piece repeats. E_INVALIDARG unless
    /// the options split by height.
    static HRESULT GetMinSizeForSplit(KOVBaseUnknown* table, const KOVAnnSplitOptions& options, double& height);
    /// False when cells are selected that are no whole row, or the first one.
    static bool IsSplitAllowed(KOVBaseUnknown* table);
    /// Cuts a table into pieces, in the order in which it is read. The table itself stays where it begins and is one of
    /// them, alone when it need not be split. When the options leave no room for a row, nothing is changed; when the
    /// table or its application refuses a cut, those before it hold, and the pieces are answered with the failure.
    static HRESULT Split(KOVBaseUnknown* table, const KOVAnnSplitOptions& options,
                         KOVListValKOVBaseUnknown_var& pieces);

private:
    class Splitting;
};
