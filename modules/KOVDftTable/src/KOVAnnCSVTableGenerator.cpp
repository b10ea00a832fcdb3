/*
 * Reads a CSV file and lays its rows out as one or more drawing tables, each held to a maximum
 * height when one is given. The generator parses and checks the file, then alternates between
 * writing a table and finding the place of the next until the rows are used up. next_ marks the
 * first row not yet written, while view_ and position_ say where the coming table goes. The
 * created tables belong to the writer until the whole file is written, so a failure on the way
 * doesn't leave a part of them behind.
 */
#include "KOVAnnCSVTableGenerator.h"
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVDftTableToolBox.h"
#include "KOVDibCoordConverter.h"
#include "KOVDibTolerances.h"
#include "KOVDrwCSVParser.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIDibCsvTableRootGenerator.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwTableModel.h"
#include "KOVISpecObject.h"
#include "KOVMath2D.h"
#include "KOVModifyRowAdded.h"
#include "KOVNewFeature.h"
#include "KOVPathElement.h"
#include "KOVTableGrid.h"
#include "KOVTableRows.h"
#include "KOVTrace.h"
#include "KOVUpdateRun.h"
#include <deque>
#include <numeric>

namespace {

const KOVTrace Trace("DRW_CSV2Table", "Traces for Table from CSV generator");

/// Puts the rows of a file into one table after the other.
class TableWriter {
public:
    TableWriter(const KOVDrwCSVParser& file, const KOVBaseUnknown_var& view, const KOVMathPoint2D& position,
                double maxHeight)
        : rows_(file.GetRows()), nbColumns_(file.GetNbColumns()), view_(view),
          position_(KOVDibCoordConverter(KOVPathElement(view.GetObject())).TopToLeaf(position)), maxHeight_(maxHeight)
    {
    }

    bool IsAtEnd() const { return next_ == rows_.size(); }
    HRESULT WriteTable();
    /// Finds the view of the next table.
    HRESULT GoOn(const KOVBaseUnknown_var& rootGenerator);
    /// Until then, the tables go with the writer.
    void Keep()
    {
        for (KOVNewFeature& table : tables_) table.Keep();
    }

private:
    HRESULT Create(int nbRows, KOVIDrwTable_var& table) const;
    HRESULT FillUp(const KOVIDrwTable_var& table, int& nbRows) const;
    HRESULT CountFittingRows(const KOVIDrwTable_var& table, int& count) const;
    void GoBeside(const KOVIDrwTable_var& table);
    int GetRemaining() const { return int(rows_.size() - next_); }

    // Refers to the parser's own rows, so the parser has to outlive the writer.
    const std::vector<KOVDrwCSVParser::Row>& rows_;
    const int nbColumns_;
    KOVBaseUnknown_var view_;
    KOVMathPoint2D position_;
    const double maxHeight_; ///< on the sheet
    std::size_t next_ = 0;
    int guess_ = 16; ///< rows that the next table may take
    std::deque<KOVNewFeature> tables_;
};

HRESULT TableWriter::Create(int nbRows, KOVIDrwTable_var& table) const
{
    const KOVIAnnBaseFactory_var factory = view_;
    if (!KOVCheckHandle(factory)) return E_UNEXPECTED;
    KOVListValKOVUnicodeString texts;
    texts.Reserve(nbRows * nbColumns_);
    for (int row = 1; row <= nbRows; ++row) {
        texts.Append(rows_[next_ + std::size_t(row - 1)]);
        // The factory gets one flat list, so a row with fewer texts than columns is padded: with 3
        // columns and 2 texts in row 1, row 2 still begins at index 3.
        texts.Resize(row * nbColumns_);
    }
    factory->CreateTable(position_, nbRows, nbColumns_, texts, table);
    return KOVCheckHandle(table) ? S_OK : E_UNEXPECTED;
}

/// How many rows of a table are within the maximum height, at least one: a row that is higher stands alone.
HRESULT TableWriter::CountFittingRows(const KOVIDrwTable_var& table, int& count) const
{
    KOVAnnModelToolbox::DispatchNotification(table.GetObject(), KOVModifyRowAdded(table.GetObject()));
    const KOVIDrwTableModel_var model = table;
    KOVRawColldouble heights;
    if (!KOVCheckHandle(model) || !KOVCheckSuccess(model->GetRowSizesFromVisu(heights))) return E_UNEXPECTED;
    KOVMathPoint2D lowerLeft, lowerRight, upperLeft, upperRight;
    table->GetTextBox(lowerLeft, lowerRight, upperLeft, upperRight);
    const KOVDibCoordConverter sheet((KOVPathElement(view_.GetObject())));
    const double height = sheet.LeafToTop(lowerLeft).DistanceTo(sheet.LeafToTop(upperLeft));
    const double total = std::accumulate(heights.begin(), heights.end(), 0.);
    if (!KOVCheckTrue(total > 0 && height > 0)) return E_UNEXPECTED;
    // The row sizes and the box on the sheet may differ in scale, so the limit is multiplied by
    // total / height. With sizes that add up to 80, a box 40 high and a limit of 30, the rows may
    // take just under 60.
    count = KOVPlanPieces(heights, (maxHeight_ - GetDibTolerance(2)) * total / height)[1];
    return S_OK;
}

/// Adds rows as long as there is room for more, and takes away those that are too many.
HRESULT TableWriter::FillUp(const KOVIDrwTable_var& table, int& nbRows) const
{
    // The first guess is measured, doubled while everything fits, then cut back. With 100 rows
    // left, a guess of 16 and room for 20, the table grows to 32 rows, is measured again and loses
    // 12.
    for (;;) {
        int fitting = 0;
        if (Failed(CountFittingRows(table, fitting))) return E_UNEXPECTED;
        const KOVUpdateRun run;
        if (fitting < nbRows) {
            for (; nbRows > fitting; --nbRows)
                if (!KOVCheckSuccess(table->DeleteRow(0))) return E_UNEXPECTED;
            return S_OK;
        }
        if (nbRows == GetRemaining()) return S_OK;
        for (const int target = std::min(2 * nbRows, GetRemaining()); nbRows < target; ++nbRows)
            if (!KOVCheckSuccess(table->AddRow(0, rows_[next_ + std::size_t(nbRows)]))) return E_UNEXPECTED;
    }
}

// Writes the table that begins at next_. It needs at least one row left, and moves next_ on only
// when everything has succeeded.
HRESULT TableWriter::WriteTable()
{
    const bool isLimited = maxHeight_ > 0;
    int nbRows = isLimited ? std::min(guess_, GetRemaining()) : GetRemaining();
    KOVIDrwTable_var table;
    if (Failed(Create(nbRows, table))) return E_UNEXPECTED;
    // Handed over before the next step can fail, so that an unfinished table goes with the writer
    // too.
    tables_.emplace_back(table);
    if (isLimited && Failed(FillUp(table, nbRows))) return E_UNEXPECTED;
    // With a limit, CountFittingRows has already sent this notification.
    if (maxHeight_ == 0)
        KOVAnnModelToolbox::DispatchNotification(table.GetObject(), KOVModifyRowAdded(table.GetObject()));
    if (!KOVCheckSuccess(table->SetColumnWidth(0, 1, nbColumns_))) return E_UNEXPECTED;
    KOVAnnModelToolbox::DispatchModify(table.GetObject());
    next_ += std::size_t(nbRows);
    // One more than fitted here: if the next table has the same room, the surplus shows at the
    // first measurement and no doubling is needed. After 20 rows the guess is 21, of which one is
    // taken away.
    guess_ = nbRows + 1;
    return S_OK;
}

HRESULT TableWriter::GoOn(const KOVBaseUnknown_var& rootGenerator)
{
    KOVIDibCsvTableRootGenerator_var roots = rootGenerator;
    // Without a usable generator from the caller, the nearest one from the view upwards through
    // its fathers is taken.
    for (KOVISpecObject_var holder = view_; holder && !roots; holder = holder->GetFather()) roots = holder;
    const KOVBaseUnknown_var before = view_;
    if (roots && !KOVCheckSuccess(roots->CreateNextTarget(view_))) return E_UNEXPECTED;
    // A new view keeps position_ as it is; in the same view the next table would cover the last
    // one.
    if (view_ == before) GoBeside(tables_.back().Get());
    return S_OK;
}

/// As the pieces of a split table stand beside each other.
void TableWriter::GoBeside(const KOVIDrwTable_var& table)
{
    constexpr double Space = 10; // on the sheet
    KOVMathPoint2D lowerLeft, lowerRight, upperLeft, upperRight;
    table->GetTextBox(lowerLeft, lowerRight, upperLeft, upperRight);
    const KOVDibCoordConverter sheet((KOVPathElement(view_.GetObject())));
    const double width = sheet.LeafToTop(lowerLeft).DistanceTo(sheet.LeafToTop(lowerRight));
    // The step runs along the lower edge of the table in view coordinates, so it follows a turned
    // table. A width of 40 on the sheet gives the factor 1.25, which is the width and 10 more.
    if (width > 0) position_ = position_ + (lowerRight - lowerLeft) * (1 + Space / width);
}

} // namespace

HRESULT KOVAnnCSVTableGenerator::CreateTableFromCSVFile(const KOVBaseUnknown_var& view,
                                                        const KOVBaseUnknown_var& rootGenerator,
                                                        const KOVMathPoint2D& position, double maximumHeight,
                                                        const KOVUnicodeString& path, ParsingStatus& status)
{
    if (!KOVCheckHandle(view)) return E_UNEXPECTED;
    status = FileRead;
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVAnnCSVTableGenerator::CreateTableFromCSVFile",
                                            "CSV file path is %s\n", path.ConvertToUTF8().c_str());
    Trace.Print("%sReading CSV file......\n", KOVDibIndentation());
    KOVDrwCSVParser file(KOVDftTableToolBox::GetCellsMaxNumber());
    if (Failed(file.ParseCSVFile(path))) {
        status = FileNotRead;
        return E_INVALIDARG;
    }
    if (file.HasTooManyCells() || file.GetNbColumns() > KOVMaxTableLines || file.GetRows().size() > KOVMaxTableLines) {
        status = TooManyCells;
        return E_INVALIDARG;
    }
    TableWriter writer(file, view, position, maximumHeight);
    // A file without rows creates no table and still succeeds.
    while (!writer.IsAtEnd()) {
        if (Failed(writer.WriteTable())) return E_UNEXPECTED;
        if (!writer.IsAtEnd() && Failed(writer.GoOn(rootGenerator))) return E_UNEXPECTED;
    }
    writer.Keep();
    return S_OK;
}
