/*
 * Makes tables with their text cells at a given position. The public methods check their input and
 * describe the table as a Grid; Create then makes the feature, fills it, puts it in its context,
 * places it and updates it. Fill sets up the rows, columns and sizes and has AddCell append one
 * copy of a model text for each cell, row by row. New features are held by a guard until they are
 * explicitly kept, so a failure on the way hands no table to the caller. The extension at the end
 * forwards to an implementation made for the object it belongs to.
 */
#include "KOVDftTableFactoryImpl.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnStartup.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDibTolerances.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVIAnnTableFactory.h"
#include "KOVIDrwPrivateText.h"
#include "KOVIDrwSubscriber.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwTableModel.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwTable.h"
#include "KOVNewFeature.h"
#include "KOVSteps.h"
#include "KOVTableCells.h"
#include "KOVTableGrid.h"
#include "KOVUpdateRun.h"
#include <cmath>

/// A table to be made. Sizes of 0 fit the content.
struct KOVDftTableFactoryImpl::Grid {
    // Callers check both with a limit on the table size before they fill a Grid, because rows *
    // columns is computed freely later on.
    int rows, columns;
    // Only a reference: the list has to live until Create returns.
    const KOVListValKOVUnicodeString& texts; ///< row by row; cells beyond the last one are empty
    float rowHeight = 0, columnWidth = 0;
    bool wraps = false;
};

// --- creation

HRESULT KOVDftTableFactoryImpl::CreateTable(const KOVMathPoint2D& position, int rows, int columns,
                                            const KOVListValKOVUnicodeString& texts, KOVIDrwTable_var& table)
{
    table = nullptr;
    // The size is tested first, so the product is formed only for an accepted one. A table of 2
    // rows and 3 columns needs exactly 6 texts.
    if (!KOVCheckTrue(KOVIsTableSize(rows, columns) && texts.Size() == rows * columns)) return E_INVALIDARG;
    // Whatever Create reports, callers of this method see just one error code.
    return Succeeded(Create(position, {rows, columns, texts}, table)) ? S_OK : E_UNEXPECTED;
}

HRESULT KOVDftTableFactoryImpl::CreateDrwTable(const KOVMathPoint2D& position, int rows, int columns, double rowHeight,
                                               double columnWidth, KOVIDrwTable_var& table)
{
    // Unlike the other methods, this one wants an empty handle and refuses one that already has a
    // table.
    if (!KOVIsTableSize(rows, columns) || table) return E_FAIL;
    // Tested after the conversion, as a size like 1e300 is finite as a double but not as a float.
    if (!std::isfinite(float(rowHeight)) || !std::isfinite(float(columnWidth))) return E_INVALIDARG;
    return Create(position, {rows, columns, {}, float(rowHeight), float(columnWidth), true}, table);
}

// Puts the second list below the first, beginning on a new row. With 3 columns, 4 and 2 texts need
// (4 + 2) / 3 = 2 and (2 + 2) / 3 = 1 rows, so the table gets 3.
HRESULT KOVDftTableFactoryImpl::CreateDrwTable(const KOVMathPoint2D& position, const KOVListValKOVUnicodeString& first,
                                               const KOVListValKOVUnicodeString& second, int columns,
                                               KOVIDrwTable_var& table)
{
    table = nullptr;
    // Must come before countRows, which divides by the number of columns.
    if (columns < 1 || columns > KOVMaxTableLines) return E_FAIL;
    auto countRows = [&](const KOVListValKOVUnicodeString& texts) { return (texts.Size() + columns - 1) / columns; };
    const int firstRows = countRows(first), rows = firstRows + countRows(second);
    if (!KOVIsTableSize(rows, columns)) return E_FAIL;
    KOVListValKOVUnicodeString texts = first;
    // Fills up the last row of the first list, from 4 texts to 6 in the case of 3 columns. Without
    // this the second list would begin in the middle of a row.
    texts.Resize(firstRows * columns);
    texts.Append(second);
    return Create(position, {rows, columns, texts, 0, 0, true}, table);
}

HRESULT KOVDftTableFactoryImpl::CreateCustomTable(const KOVUnicodeString& type, const KOVUnicodeString& clientId,
                                                  const KOVUnicodeString& catalog, KOVIDrwTable_var& table)
{
    // The startup has to be chosen before CreateTable makes the feature. The one empty text
    // matches the size of 1 by 1 that is checked there.
    SetStartup(type, clientId, catalog);
    return CreateTable(KOVMathO2D, 1, 1, {""}, table);
}

HRESULT KOVDftTableFactoryImpl::Create(const KOVMathPoint2D& position, const Grid& grid, KOVIDrwTable_var& table)
{
    if (!position.IsFinite()) return E_INVALIDARG;
    const KOVUpdateRun run;
    // Every return before Keep gives the new feature up again.
    KOVNewFeature created(CreateNewFeatInstance());
    const KOVISpecObject_var feature = created.Get();
    if (!KOVCheckHandle(feature)) return E_UNEXPECTED;
    if (!Fill(feature, grid) || !KOVCheckSuccess(SetInContext(feature, true))) return E_FAIL;
    const KOVIDrwTable_var made = feature;
    made->SetPosition(position.GetX(), position.GetY());
    KOVGoesWell([&] { feature->Update(); }); // a table that can't be built is one nevertheless
    // A wrapping table gets its column width set over all its columns after the update. If that
    // fails, the table is not kept.
    const HRESULT result = grid.wraps ? made->SetColumnWidth(grid.columnWidth, 1, grid.columns) : S_OK;
    // The caller's handle changes only on success.
    if (Succeeded(result)) table = created.Keep();
    return result;
}

// --- content

bool KOVDftTableFactoryImpl::Fill(const KOVISpecObject_var& feature, const Grid& grid)
{
    const KOVIDrwTable_var table = feature;
    const KOVIDrwTableModel_var model = feature;
    if (!KOVCheckHandle(table) || !KOVCheckHandle(model)) return false;
    int version = 0;
    KOVDrwAnnotVersioningToolbox::GetCurrentAnnotVersion(version);
    model->SetVersion(version);
    if (!KOVCheckSuccess(table->SetNbRows(grid.rows)) || !KOVCheckSuccess(table->SetNbColumns(grid.columns)))
        return false;
    // The margins lie within the column width, so the text gets what is left between them: a width
    // of 50 with margins of 2 leaves 46.
    float leftRight = 0, topBottom = 0;
    table->GetMargins(leftRight, topBottom);

    // Only the copies of this cell are kept.
    const KOVNewFeature cell(KOVInstantiateStartup(GetContextContainer(), "DrwText", "DraftCatalog.feat"));
    const KOVIDrwPrivateText_var text = cell.Get();
    if (!KOVCheckHandle(text)) return false;
    text->SetVersion(version);
    bool isFilled = true;
    // Cells and texts are both counted from 1, row by row, and the first failure ends the loop. A
    // column width of 0 gives a wrapping width of 0 or less, with which AddCell doesn't wrap.
    for (int i = 1; isFilled && i <= grid.rows * grid.columns; ++i)
        isFilled = AddCell(feature, cell.Get(), grid.texts.GetAt(i), grid.columnWidth - 2 * leftRight);

    // The lists need one size for each row and column and one attribute word for each cell. The
    // chain ends at the first step that fails, and Create then drops the table.
    return isFilled &&
           KOVCheckSuccess(model->SetSizes(KOVRawColldouble(grid.rows, grid.rowHeight),
                                           KOVRawColldouble(grid.columns, grid.columnWidth))) &&
           KOVCheckSuccess(
               model->SetCellAttributes(KOVRawCollint(grid.rows * grid.columns, KOVTableCellWord::NewCell))) &&
           (!grid.wraps || KOVCheckSuccess(model->SetWrappingActivation()));
}

/// Appends a copy of the model to the table's cells. Its text is wrapped to a width above 0.
bool KOVDftTableFactoryImpl::AddCell(const KOVISpecObject_var& table, const KOVISpecObject_var& model,
                                     const KOVUnicodeString& text, double wrappingWidth)
{
    KOVNewFeature made(model->InstanciateForCopy(GetContextContainer(), ""));
    const KOVISpecObject_var cell = made.Get();
    if (!cell) return false;
    const bool isWrapped = wrappingWidth > GetDibTolerance(DibLength);
    // The cell enters the table's list as the last of these steps, so that only one with its text
    // and wrapping gets there. If a step fails, the copy is given up.
    const bool isWhole =
        KOVCheckSuccess(KOVIDrwText_var(cell)->SetStringAt(text, 0, 0)) &&
        (!isWrapped || KOVCheckSuccess(KOVIDrwTextProperties_var(cell)->SetWrappingWidth(KOVWrapped, wrappingWidth))) &&
        KOVCheckSuccess(KOVISpecAttrAccess_var(table)->SetSpecObject(KOVKeySetDraftCatalog::DrwTableCellList, cell));
    if (!isWhole) return false;
    made.Keep(); // from here on it goes with its table
    // These steps come after the cell has joined its table. Not having a subscriber is no error.
    ManageModelEvents(cell);
    InitInstance(cell);
    if (const KOVIDrwSubscriber_var subscriber = cell) subscriber->DoConnection();
    return true;
}

// Returns S_OK in any case; the outcome of applying the style is not reported.
HRESULT KOVDftTableFactoryImpl::ApplyStyle(const KOVISpecObject_var& feature)
{
    KOVAnnModelToolbox::ApplyCurrentStyle(feature.GetObject(), "Table", "");
    return S_OK;
}

namespace {

class KOVEAnnTableFactory : public KOVIAnnTableFactory {
public:
    using KOVIAnnTableFactory::KOVIAnnTableFactory;

    HRESULT CreateTable(const KOVMathPoint2D& position, int rows, int columns, const KOVListValKOVUnicodeString& texts,
                        KOVIDrwTable_var& table) override
    {
        // The implementation lives for this one call, so nothing is carried over to the next.
        return KOVDftTableFactoryImpl(this).CreateTable(position, rows, columns, texts, table);
    }
    HRESULT CreateCustomTable(const KOVUnicodeString& type, const KOVUnicodeString& clientId,
                              const KOVUnicodeString& catalog, KOVIDrwTable_var& table) override
    {
        return KOVDftTableFactoryImpl(this).CreateCustomTable(type, clientId, catalog, table);
    }
};

} // namespace

KOV_BOA(KOVIAnnTableFactory, KOVEAnnTableFactory, "View", "DrwDetail", "View2DL", "DifViewRoot", "DIFDetailTemplate",
        "DIFLabelTemplate", "DIFTableTemplate", "DIFTextTemplate")
