// Tables are brought up to date with their cells, whose texts may show values from elsewhere.
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDbiSynchronizeToolbox.h"
#include "KOVDrwAnnotationUpdateAdapter.h"
#include "KOVDrwSynchronizableAccessAdapter.h"
#include "KOVEDrwAnnotationDrwUpdate.h"
#include "KOVIDftTableEditor.h"
#include "KOVIDrwParmLink.h"
#include "KOVIDrwParmLinks.h"
#include "KOVIDrwTable.h"
#include "KOVISpecObject.h"
#include "KOVTracedObject.h"
#include "KOVUpdateRun.h"
#include "TIEKOVIDrwUpdateListener.h"

namespace {

const KOVTrace Trace("DRWUPDATE", "");

// --- the user's update command

/// Looks after the cells that the user has selected, or all of them.
class KOVEDrwTableAnnotationUpdate : public KOVDrwAnnotationUpdateAdapter {
public:
    using KOVDrwAnnotationUpdateAdapter::KOVDrwAnnotationUpdateAdapter;

protected:
    HRESULT DoGetUpToDateStatus(int& status) override;
    HRESULT DoAnnotationUpdate() override;

private:
    /// The cells row by row, without those that can't be had.
    HRESULT GetCellsToUpdate(KOVListValKOVBaseUnknown_var& cells);
};

HRESULT KOVEDrwTableAnnotationUpdate::GetCellsToUpdate(KOVListValKOVBaseUnknown_var& cells)
{
    const KOVIDrwTable_var table(this);
    const KOVIDftTableEditor_var editor(this);
    if (!KOVCheckPointer(table.Get()) || !KOVCheckPointer(editor.Get())) return E_UNEXPECTED;
    int firstRow = 0, firstColumn = 0, lastRow = 0, lastColumn = 0;
    if (!KOVCheckSuccess(editor->GetSelection(firstRow, firstColumn, lastRow, lastColumn))) return E_UNEXPECTED;
    if (!firstRow || !firstColumn || !lastRow || !lastColumn)
        return KOVCheckSuccess(table->GetCells(cells)) ? S_OK : E_UNEXPECTED;
    for (int row = firstRow; row <= lastRow; ++row)
        for (int column = firstColumn; column <= lastColumn; ++column)
            if (KOVBaseUnknown_var cell; KOVCheckSuccess(table->GetCell(row, column, cell))) cells.Append(cell);
    return S_OK;
}

/// The first cell that is out of date decides, otherwise any that can't tell.
HRESULT KOVEDrwTableAnnotationUpdate::DoGetUpToDateStatus(int& status)
{
    status = 0;
    KOVListValKOVBaseUnknown_var cells;
    if (Failed(GetCellsToUpdate(cells))) return E_UNEXPECTED;
    status = KOVAnnUpToDate;
    for (const KOVIDrwAnnotationUpdate_var cell : cells) {
        int each = 0;
        if (!KOVCheckPointer(cell.Get()) || !KOVCheckSuccess(cell->IsAnnotationUpToDate(each))) continue;
        if (each == KOVAnnOutOfDate || each == KOVAnnUpdateUndecided)
            status = each;
        else if (each != KOVAnnUpToDate)
            KOVCheckMessage("KOVIDrwAnnotationUpdate::IsAnnotationUpToDate() return an unexpected value!");
        if (each == KOVAnnOutOfDate) break;
    }
    return S_OK;
}

HRESULT KOVEDrwTableAnnotationUpdate::DoAnnotationUpdate()
{
    KOVListValKOVBaseUnknown_var cells;
    if (Failed(GetCellsToUpdate(cells))) return E_UNEXPECTED;
    const KOVUpdateRun run;
    for (const KOVBaseUnknown_var& cell : cells)
        (void)KOVCheckSuccess(KOVDbiSynchronizeToolbox::Synchronize(cell.GetObject()));
    return DoUpdateFeature(this);
}

// --- updates of the drawing

class KOVEDrwTableDrwUpdate : public KOVEDrwAnnotationDrwUpdate {
public:
    using KOVEDrwAnnotationDrwUpdate::KOVEDrwAnnotationDrwUpdate;

protected:
    KOVListValKOVISpecObject_var DoGetSpecificListDependencies() override;
    /// In a drawing, only cells with links are recorded.
    HRESULT FilterUpdateDependencies(KOVListValKOVBaseUnknown_var& dependencies) override;
};

KOVListValKOVISpecObject_var KOVEDrwTableDrwUpdate::DoGetSpecificListDependencies()
{
    const KOVTracedObject self(Trace, this);
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVEDrwTableDrwUpdate::_DoGetSpecificListDependencies",
                                            "%s (%#x)\n", self.Name(), self.Address());
    KOVListValKOVISpecObject_var dependencies;
    const KOVIDrwTable_var table(this);
    KOVListValKOVBaseUnknown_var cells;
    if (!KOVCheckHandle(table) || !KOVCheckSuccess(table->GetCells(cells))) return dependencies;
    for (int i = cells.Size(); i >= 1; --i) {
        const KOVISpecObject_var cell = cells[i];
        if (!cell) continue;
        dependencies.Append(cell);
        const KOVTracedObject traced(Trace, cell.GetObject());
        if (Trace.IsActive())
            Trace.Print("%sdependency %d : %s (%#x)\n", KOVDibIndentation(), i, traced.Name(), traced.Address());
    }
    return dependencies;
}

HRESULT KOVEDrwTableDrwUpdate::FilterUpdateDependencies(KOVListValKOVBaseUnknown_var& dependencies)
{
    using Services = KOVDrwUpdateDependenciesServices;
    Services::DrwProtocol protocol = Services::ProtocolUnidentified;
    if (!KOVCheckSuccess(GetProtocol(protocol))) return E_UNEXPECTED;
    if (protocol != Services::ProtocolDrawing)
        return KOVEDrwAnnotationDrwUpdate::FilterUpdateDependencies(dependencies);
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
        objects.RemoveAll();
        const KOVListValKOVBaseUnknown_var cells = KOVISpecObject_var(this)->ListComponents(ClassId());
        for (int i = cells.Size(); i >= 1; --i) {
            const KOVIDbiSynchronizableAccess_var cell = cells[i];
            if (!KOVCheckTrue(bool(cell))) return E_UNEXPECTED;
            KOVListValKOVISpecObject_var ofCell;
            cell->GetAllSynchronizable(ofCell);
            objects.Append(ofCell);
        }
        return S_OK;
    }
};

} // namespace

KOV_BOA(KOVIDrwAnnotationUpdate, KOVEDrwTableAnnotationUpdate, "DrwTable")
KOV_BOA(KOVIDrwUpdateObservable, KOVEDrwTableDrwUpdate, "DrwTable")
KOV_TIE(KOVIDrwUpdateListener, KOVEDrwTableDrwUpdate, "DrwTable")
KOV_BOA(KOVIDbiSynchronizableAccess, KOVEDrwTableSynchronizableAccess, "DrwTable")
