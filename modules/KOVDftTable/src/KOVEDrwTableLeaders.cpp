// Leaders of tables start at its corners or, once these are available, also at its rows and columns.
#include "KOVAnnReference.h"
#include "KOVAnnSpecificLeadersAnchorAdapt.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVEDftAnnEltWithLeaderExt.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwTableModel.h"
#include "KOVISpecAttrAccess.h"
#include "KOVTableAttributes.h"
#include "KOVTableLeaders.h"
#include "TIEKOVIDftElementWithLeader.h"

namespace {

// Numbers and directions of the points where leaders can start. The base class does the work on
// single anchors; this class supplies the table's count, directions and version.
class KOVEDrwTableAnnLeadersAnchor : public KOVAnnSpecificLeadersAnchorAdapt {
public:
    using KOVAnnSpecificLeadersAnchorAdapt::KOVAnnSpecificLeadersAnchorAdapt;

    HRESULT SetLeaderAnchor(int number, const KOVAnnLeaderAnchor_var& anchor) override
    {
        return DoSetLeaderAnchor(number, anchor);
    }
    HRESULT GetLeaderAnchor(int number, KOVAnnLeaderAnchor_var& anchor) override
    {
        // Handed to the base class with each read, as the delta to fall back on.
        constexpr double DefaultDelta = 3;
        return DoGetLeaderAnchor(number, DefaultDelta, anchor);
    }
    /// Also those that aren't available.
    HRESULT GetLeaderAnchorList(KOVListValKOVBaseUnknown_var& anchors) override
    {
        return DoGetLeaderAnchorList(anchors, 0);
    }
    HRESULT GetNbAnchorPoint(int& count) override;
    // The version is that of the table's model, so it changes when the table is upgraded.
    HRESULT GetAnnVersion(int& version) override
    {
        const KOVIDrwTableModel_var model(this);
        if (!KOVCheckHandle(model)) return E_UNEXPECTED;
        model->GetVersion(version);
        return S_OK;
    }

protected:
    HRESULT SetLeaderAnchorDelta(int number, double delta) override
    {
        return SetLeaderAnchorDeltaCommon(number, delta, 0);
    }
    HRESULT DoGetAnchorVectors(KOVListValKOVMathDirection2D& vectors) override;
};

HRESULT KOVEDrwTableAnnLeadersAnchor::GetNbAnchorPoint(int& count)
{
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    // The grid is read anew each time, so the count follows added and deleted rows and columns.
    // Without the extended points only the corners count.
    count = AreExtendedLeaderAnchorPointsAvailable() ? KOVGetNbTableAnchors(KOVReadTableGrid(attributes))
                                                     : KOVNbTableCorners;
    return S_OK;
}

/// Away from the table.
HRESULT KOVEDrwTableAnnLeadersAnchor::DoGetAnchorVectors(KOVListValKOVMathDirection2D& vectors)
{
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    const KOVTableGrid grid = KOVReadTableGrid(attributes);
    // Without this check a grid with no columns would give 2 * 0 - 1 = -1 below, and the list
    // would shrink instead of growing.
    if (grid.GetNbCells() < 1) return E_FAIL;
    const KOVMathDirection2D left(-1, 0), right(1, 0), up(0, 1), down(0, -1);
    // The corners come first, then one run of equal directions for each side. The directions are
    // listed in full even while only the corners are available.
    vectors = {left, right, right, left};
    // A table of 2 rows and 3 columns has 5 points along a row side and 3 along a column side: 4
    // corners, then 5 down, 3 right, 5 up and 3 left, 20 in all.
    const int alongRow = 2 * grid.GetNbColumns() - 1, alongColumn = 2 * grid.GetNbRows() - 1;
    vectors.Resize(vectors.Size() + alongRow, down);
    vectors.Resize(vectors.Size() + alongColumn, right);
    vectors.Resize(vectors.Size() + alongRow, up);
    vectors.Resize(vectors.Size() + alongColumn, left);
    return S_OK;
}

// The same leaders as seen through KOVIDftElementWithLeader. It keeps nothing itself and passes
// requests on to other interfaces of the table.
class KOVEDftTableEltWithLead : public KOVEDftAnnEltWithLeaderExt {
public:
    using KOVEDftAnnEltWithLeaderExt::KOVEDftAnnEltWithLeaderExt;

    /// Leaders of points that are no longer available start from the nearest one.
    HRESULT SetExtendedLeaderAnchorPointsAvailability(bool extended) override
    {
        const KOVIDrwEltWithLeader_var table(this);
        if (!KOVCheckHandle(table)) return E_UNEXPECTED;
        table->SetExtendedLeaderAnchorPointsAvailability(extended);
        return S_OK;
    }

protected:
    HRESULT GetNbAnchorPoints(int& count) override
    {
        // Asks the interface that the first class above is bound to, so both views of a table give
        // the same count.
        const KOVIAnnLeadersAnchor_var anchors(this);
        return KOVCheckHandle(anchors) ? anchors->GetNbAnchorPoint(count) : E_UNEXPECTED;
    }
    HRESULT GetDefaultLeaderDelta(double& delta) override { return delta = 0, S_OK; }
    bool IsAReferenceForProxy() override { return KOVIsReferenceForProxy(this); }
};

} // namespace

KOV_BOA(KOVIAnnLeadersAnchor, KOVEDrwTableAnnLeadersAnchor, "DrwTable")
KOV_TIE(KOVIDftElementWithLeader, KOVEDftTableEltWithLead, "DrwTable")
