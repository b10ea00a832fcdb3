// Tables are brought up to date with their cells, whose texts may show values from elsewhere.
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDbiSynchronizeToolbox.h"
#include "KOVDrwAnnotationUpdateAdapter.h"
#include "KOVDrwSynchronizableAccessAdapter.h"
#include "KOVEDrwAnnotationDrwUpdate.h"
#include "KOVIDrwParmLink.h"
#include "KOVIDrwParmLinks.h"
#include "KOVIDrwTable.h"
#include "KOVISpecObject.h"
#include "KOVTableRange.h"
#include "KOVTracedObject.h"
#include "KOVUpdateRun.h"
#include "TIEKOVIDrwUpdateListener.h"

namespace {

const KOVTrace Trace("DRWUPDATE", "");

// --- the user's update command

/// Calls `visit` with an interface of the cells that the user has selected, or of all. A selection that the table has
/// become too small for is none: it would hide what is out of date.
template <class I, class Visitor> HRESULT VisitCells(KOVBaseUnknown* feature, Visitor&& visit)
{
    const KOVIDrwTable_var table(feature);
    KOVTableRange range;
    if (!KOVCheckPointer(table.Get()) || Failed(range.ReadSelection(feature))) return E_UNEXPECTED;
    const KOVTableRange all = KOVTableRange::GetAll(table);
    // One row or column too many gives up the whole selection instead of trimming it: a selection
    // down to row 5 of a table with 4 rows becomes the full table.
    if (range.IsEmpty() || range.last.row > all.last.row || range.last.column > all.last.column) range = all;
    range.VisitCells<I>(table, visit);
    return S_OK;
}

// Status and update go through VisitCells, so both cover the same range: what the status reports
// as outdated is what the update then synchronizes.
class KOVEDrwTableAnnotationUpdate : public KOVDrwAnnotationUpdateAdapter {
public:
    using KOVDrwAnnotationUpdateAdapter::KOVDrwAnnotationUpdateAdapter;

protected:
    // Starts from up to date and lets AddStatusOf merge in the answer of each visited cell. If the
    // range can't be read, the status is reset to 0, so that the optimistic start value doesn't
    // leak out with an error.
    HRESULT DoGetUpToDateStatus(int& status) override
    {
        status = KOVAnnUpToDate;
        const HRESULT result = VisitCells<KOVIDrwAnnotationUpdate>(
            this, [&](const KOVIDrwAnnotationUpdate_var& cell) { return AddStatusOf(cell, status); });
        if (Failed(result)) status = 0;
        return result;
    }
    HRESULT DoAnnotationUpdate() override
    {
        // Lives until the function returns, and so spans the synchronization of the cells as well
        // as the update of the table that follows.
        const KOVUpdateRun run;
        // A cell that fails to synchronize neither stops the others nor changes the result; only a
        // range that can't be read keeps the table itself from being updated. The cells come
        // first, so that the table is updated with their new texts.
        const HRESULT result = VisitCells<KOVISpecObject>(this, [](const KOVISpecObject_var& cell) {
            (void)KOVCheckSuccess(KOVDbiSynchronizeToolbox::Synchronize(cell.GetObject()));
        });
        return Succeeded(result) ? DoUpdateFeature(this) : result;
    }
};

// --- updates of the drawing

class KOVEDrwTableDrwUpdate : public KOVEDrwAnnotationDrwUpdate {
public:
    using KOVEDrwAnnotationDrwUpdate::KOVEDrwAnnotationDrwUpdate;

protected:
    KOVListValKOVISpecObject_var DoGetSpecificListDependencies() override;
    /// In a drawing, only cells with links are recorded.
    HRESULT FilterUpdateDependencies(KOVListValKOVBaseUnknown_var& dependencies) override;
};

// Makes the cells of the table its dependencies, from the last to the first: three cells are
// listed as 3, 2, 1. Without the table interface or its cells the list is empty.
KOVListValKOVISpecObject_var KOVEDrwTableDrwUpdate::DoGetSpecificListDependencies()
{
    const KOVTracedObject self(Trace, this);
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVEDrwTableDrwUpdate::_DoGetSpecificListDependencies",
                                            "%s (%#x)\n", self.Name(), self.Address());
    KOVListValKOVISpecObject_var dependencies;
    const KOVIDrwTable_var table(this);
    KOVListValKOVBaseUnknown_var cells;
    if (!KOVCheckHandle(table) || !KOVCheckSuccess(table->GetCells(cells))) return dependencies;
    dependencies.Reserve(cells.Size());
    for (int i = cells.Size(); i >= 1; --i) {
        const KOVISpecObject_var cell = cells[i];
        dependencies.Append(cell);
        // The cell is appended before this test, so the list is the same with tracing on or off;
        // only the lookup of names is saved.
        if (!Trace.IsActive()) continue;
        const KOVTracedObject traced(Trace, cell.GetObject());
        Trace.Print("%sdependency %d : %s (%#x)\n", KOVDibIndentation(), i, traced.Name(), traced.Address());
    }
    return dependencies;
}

// Under the drawing protocol the list is reduced to the entries that have at least one parameter
// link; under other protocols the base class decides. If the protocol can't be read, the list is
// left as it was and an error is returned.
HRESULT KOVEDrwTableDrwUpdate::FilterUpdateDependencies(KOVListValKOVBaseUnknown_var& dependencies)
{
    using Services = KOVDrwUpdateDependenciesServices;
    Services::DrwProtocol protocol = Services::ProtocolUnidentified;
    if (!KOVCheckSuccess(GetProtocol(protocol))) return E_UNEXPECTED;
    if (protocol != Services::ProtocolDrawing)
        return KOVEDrwAnnotationDrwUpdate::FilterUpdateDependencies(dependencies);
    // Gathered apart because `dependencies` is being iterated; it is replaced after the loop, and
    // the kept entries stay in their order.
    KOVListValKOVBaseUnknown_var linked;
    for (const KOVBaseUnknown_var& dependency : dependencies) {
        const KOVIDrwParmLinks_var links = dependency;
        if (links && !links->GetParmLinks().IsEmpty()) linked.Append(dependency);
    }
    dependencies = linked;
    return S_OK;
}

// --- synchronisation with other documents

class KOVEDrwTableSynchronizableAccess : public KOVDrwSynchronizableAccessAdapter {
public:
    using KOVDrwSynchronizableAccessAdapter::KOVDrwSynchronizableAccessAdapter;

protected:
    /// What the cells answer, from the last to the first.
    HRESULT DoGetAllSynchronizable(KOVListValKOVISpecObject_var& objects) override
    {
        // Whatever the caller passed in is dropped first. If a component lacks the interface, the
        // method stops with an error and `objects` holds just what was gathered up to then, so the
        // list is complete only on success.
        objects.RemoveAll();
        const KOVListValKOVBaseUnknown_var cells = KOVISpecObject_var(this)->ListComponents(ClassId());
        for (int i = cells.Size(); i >= 1; --i) {
            const KOVIDbiSynchronizableAccess_var cell = cells[i];
            if (!KOVCheckTrue(bool(cell))) return E_UNEXPECTED;
            // A fresh list per cell: the cell's answer can't touch what earlier cells have
            // contributed to `objects`.
            KOVListValKOVISpecObject_var ofCell;
            cell->GetAllSynchronizable(ofCell);
            objects.Append(ofCell);
        }
        return S_OK;
    }
};

} // namespace

// The adapters are bound to the type "DrwTable". KOVEDrwTableDrwUpdate serves two interfaces, as
// observable and as listener, so a change to it reaches the users of both.
KOV_BOA(KOVIDrwAnnotationUpdate, KOVEDrwTableAnnotationUpdate, "DrwTable")
KOV_BOA(KOVIDrwUpdateObservable, KOVEDrwTableDrwUpdate, "DrwTable")
KOV_TIE(KOVIDrwUpdateListener, KOVEDrwTableDrwUpdate, "DrwTable")
KOV_BOA(KOVIDbiSynchronizableAccess, KOVEDrwTableSynchronizableAccess, "DrwTable")
