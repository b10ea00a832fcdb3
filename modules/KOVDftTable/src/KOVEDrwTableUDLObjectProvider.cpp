/*
 * Records a drawing table as a UDL object. CreateUDLObject chooses between a record with links and
 * a plain annotation record, fills it through the inherited FillUDLObject and, in the linked case,
 * lets AddCells attach records for the cells. The choice is remembered in withLinks_, which
 * GetUDLTypeName reads, so the type name fits the record only once CreateUDLObject has run on the
 * same instance; until then it is "AnnTable".
 */
#include "KOVAnnUDLObjectProviderAdapter.h"
#include "KOVAnnUDLToolbox.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDibUDLObjectsFactoryServices.h"
#include "KOVDrwTable2DBagRep.h"
#include "KOVIAnnUDLPrint.h"
#include "KOVIDrwTable.h"

namespace {

/// A table whose cells show linked values is recorded with them.
class KOVEDrwTableUDLObjectProvider : public KOVAnnUDLObjectProviderAdapter {
public:
    using KOVAnnUDLObjectProviderAdapter::KOVAnnUDLObjectProviderAdapter;

    // The result is null if no record could be made. Trouble inside AddCells isn't reported: the
    // caller then gets S_OK and a record with fewer cells or none.
    HRESULT CreateUDLObject(KOVIDibUDLObject_var& object) override
    {
        withLinks_ = KOVAnnUDLToolbox::IsAnnOkForUDL(this);
        const KOVIDibUDLObject_var made = withLinks_ ? KOVDibUDLObjectsFactoryServices::CreateDibUDLTableWithLink()
                                                     : KOVDibUDLObjectsFactoryServices::CreateDibUDLAnnotation();
        object = nullptr;
        if (!KOVCheckHandle(made)) return E_UNEXPECTED;
        FillUDLObject(made);
        if (withLinks_) AddCells(made);
        object = made;
        return S_OK;
    }
    KOVUnicodeString GetUDLTypeName() override { return withLinks_ ? "AnnTableWithLink" : "AnnTable"; }
    HRESULT GetTransformationFromRep(KOVBaseUnknown* rep, KOVMathTransformation2D& transformation) override
    {
        const auto* const table = KOVSysDynamicCast<KOVDrwTable2DBagRep>(rep);
        return table ? table->ComputeTransfo(transformation) : E_FAIL;
    }

private:
    // Pairs two sources by cell number: the texts come from the table, their positions from a
    // representation built for this purpose.
    void AddCells(const KOVIDibUDLAnnotation_var& record)
    {
        const KOVIAnnUDLPrint_var print(this);
        const KOVIDrwTable_var table(this);
        if (!KOVCheckHandle(record) || !KOVCheckHandle(print) || !KOVCheckHandle(table)) return;
        // Has to stay in scope for the whole loop, since `drawn` is a plain pointer to the object
        // it holds.
        const KOVRep_var rep = print->BuildPrintRep();
        const auto* const drawn = KOVSysDynamicCast<KOVDrwTable2DBagRep>(rep.GetObject());
        KOVListValKOVBaseUnknown_var texts;
        if (!KOVCheckPointer(drawn) || !KOVCheckSuccess(table->GetCells(texts))) return;
        for (int cell = 1; cell <= texts.Size(); ++cell) {
            const KOVIDibUDLObjectProvider_var text = texts[cell];
            KOVIDibUDLObject_var made;
            if (text) text->CreateUDLObject(made);
            const KOVIDibUDLAnnWithLink_var link = made;
            // A cell that makes no linked record is passed over, but the numbering isn't closed
            // up: SetCellIndex gets the number in the table, so indices may have gaps.
            if (!link) continue;
            double x = 0, y = 0;
            link->SetCellIndex(cell);
            if (Succeeded(drawn->GetUDLCellPosition(FindDrawnCell(table, cell), x, y))) link->SetPosition(x, y);
            record->AddCell(link);
        }
    }
    /// The text of a merged block is drawn in its first cell, that of a covered one nowhere.
    static int FindDrawnCell(const KOVIDrwTable_var& table, int cell)
    {
        // One column is assumed until the table answers, which keeps the divisions below from
        // dividing by zero.
        int nbColumns = 1, row = 0, column = 0, blockRows = 0, blockColumns = 0, masterRow = 0, masterColumn = 0;
        table->GetNbColumns(nbColumns);
        table->GetMergeInfos((cell - 1) / nbColumns + 1, (cell - 1) % nbColumns + 1, row, column, blockRows,
                             blockColumns, masterRow, masterColumn);
        // With 3 columns, cell 5 is row 2, column 2. If it is the master of a block that starts at
        // row 1, column 1, the test gives (2 - 1) * 3 + 2 = 5 and the result is cell 1. Cell 1
        // itself isn't the master, so it gets 0, meaning not drawn.
        const bool isDrawn = (masterRow - 1) * nbColumns + masterColumn == cell;
        return isDrawn ? (row - 1) * nbColumns + column : 0;
    }

    bool withLinks_ = false;
};

} // namespace

KOV_BOA(KOVIDibUDLObjectProvider, KOVEDrwTableUDLObjectProvider, "DrwTable")
