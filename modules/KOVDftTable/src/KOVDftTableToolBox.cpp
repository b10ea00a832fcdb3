/*
 * Splits a table into pieces by height, by number of rows or at the selected row, and tells
 * beforehand whether a split is allowed and what height it needs at least. Split wraps the texts,
 * lets Plan find the number of body rows for each piece and, if there is more than one piece,
 * fixes the column widths, cuts and places the pieces. Plan has to come before Cut and Cut before
 * Place, because they hand on the shares and the pieces as state of the Splitting. Guards restore
 * the wrapping if nothing is cut, and the positioning behaviour after a cut.
 */
#include "KOVDftTableToolBox.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnSplitOptions.h"
#include "KOVAssPositioningBehavior.h"
#include "KOVCheck.h"
#include "KOVDftTextToolbox.h"
#include "KOVDibTolerances.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVGetEnv.h"
#include "KOVIDftTableAppExtension.h"
#include "KOVIDftTableEditor.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwTableModel.h"
#include "KOVKeysDrwText.h"
#include "KOVMath2D.h"
#include "KOVSheetView.h"
#include "KOVSteps.h"
#include "KOVTableAttributes.h"
#include "KOVTableFit.h"
#include "KOVTableRows.h"
#include "KOVTableWrapping.h"
#include "KOVTracedObject.h"
#include "KOVUpdateRun.h"
#include <algorithm>
#include <numeric>

namespace {

const KOVTrace Trace("DRW_AnnBOM", "");

/// A table as it is seen in its view, with its sides as long as they are.
struct Outline {
    // The sides are kept as vectors and not as a width and a height, so that they also hold for a
    // table that is turned.
    explicit Outline(const KOVIDrwTable_var& table)
    {
        KOVMathPoint2D lowerRight, upperRight;
        table->GetTextBox(lowerLeft, lowerRight, upperLeft, upperRight);
        right = lowerRight - lowerLeft;
        up = upperLeft - lowerLeft;
    }
    KOVMathPoint2D lowerLeft, upperLeft;
    KOVMathVector2D right, up;
};

/// Automatic columns get the width that they have, so that it is the same in every piece. Those without content stay as
/// they are.
void FreezeColumnWidths(const KOVIDrwTable_var& table)
{
    KOVRawColldouble widths;
    int columns = 0;
    table->GetNbColumns(columns);
    const KOVTableFit fit(table.GetObject());
    // The widths are read by column number below, so their count has to match. Otherwise the
    // columns stay as they are and the split goes on.
    if (!KOVCheckSuccess(KOVIDrwTableModel_var(table)->GetColumnSizesFromVisu(widths)) ||
        !KOVCheckTrue(fit && widths.Size() == columns))
        return;
    const KOVRawColldouble fitting = fit.GetSizes(KOVIndexOfColumn, 1, columns);
    const float added = KOVReadAddedWidth(table);
    bool hasChanged = false;
    for (int column = 1; column <= columns; ++column) {
        float stored = 0;
        table->GetColumnWidth(column, stored);
        // The width on display includes an added part that the stored one doesn't: 54 on display
        // with 4 added is stored as 50.
        const double width = widths[column] - added;
        // A fitting size of 0 marks a column without content. Columns that already store their
        // width are passed over, so that a table with fixed widths isn't changed at all.
        if (fitting[column] == 0 || std::abs(stored - width) <= GetDibTolerance(DibLength)) continue;
        // Done once, before the first width changes, and not at all if none does.
        if (!hasChanged) fit.KeepRowsOfPictures(1, columns);
        table->SetColumnWidth(float(width), column, 1);
        hasChanged = true;
    }
}

/// How the texts of a table are wrapped. They are so again, unless the table is split.
class KeptWrapping {
public:
    explicit KeptWrapping(const KOVIDrwTable_var& table)
    {
        table->GetCells(texts_);
        // Keeps one width for each text, in the same order, as the destructor pairs them by index.
        // A width of 0 stands for a text that isn't wrapped.
        for (const KOVISpecAttrAccess_var text : texts_) widths_.Append(text ? text->GetDouble(Key) : 0);
    }
    KeptWrapping(const KeptWrapping&) = delete;
    ~KeptWrapping()
    {
        for (int i = 1; i <= widths_.Size(); ++i)
            KOVStopErrors([&] {
                KOVDftTextToolbox::SetWrappingWidth(texts_[i], widths_[i] > 0 ? KOVWrapped : KOVNotWrapped, widths_[i]);
            });
    }
    // Without widths the loop of the destructor has nothing to do, and the present wrapping stays.
    void Forget() { widths_.RemoveAll(); }

private:
    static inline const KOVISpecAttrKey* const Key = KOVKeySetDraftCatalog::DrwTextWrappingWidth;
    KOVListValKOVBaseUnknown_var texts_;
    KOVRawColldouble widths_;
};

/// A table whose position follows an element takes other positions for as long as this lives.
class FreePosition {
public:
    explicit FreePosition(const KOVIDrwAssociativePosition_var& position)
        : position_(position && position->GetPositioningBehavior() == Following ? position : nullptr)
    {
        if (position_) KOVStopErrors([this] { position_->SetPositioningBehavior(Free); }); // or it never follows again
    }
    FreePosition(const FreePosition&) = delete;
    ~FreePosition()
    {
        if (position_) KOVStopErrors([this] { position_->SetPositioningBehavior(Following); });
    }

private:
    static constexpr auto Free = KOVAssPositioningBehavior(1), Following = KOVAssPositioningBehavior(2);
    const KOVIDrwAssociativePosition_var position_;
};

/// Tells how the rows of the body fill one piece after the other, each of which has the repeated rows.
void TraceHeights(const KOVRawColldouble& body, double repeated, double maximum)
{
    // Serves the trace alone and has no effect on the plan. It repeats the filling: with 10
    // repeated, a maximum of 30 and body rows of 8 each, the totals are 18, 26 and 34, so the
    // split is reported on row 2.
    if (!Trace.IsActive()) return;
    double total = repeated;
    auto begin = [&] {
        total = repeated;
        Trace.Print("%sLet's identify the row index where the split has to be performed...\n", KOVDibIndentation());
    };
    auto add = [&](int number, double height) {
        total += height;
        Trace.Print("%sAfter adding %dth row height, the total height is %g\n", KOVDibIndentation(), number, total);
    };
    begin();
    int number = 0; // of the row in its piece
    for (const double height : body) {
        add(number, height);
        if (total > maximum + GetDibTolerance(DibLength)) {
            Trace.Print("%sTotal height is greater than maximum height -> the split will be performed on row %d\n",
                        KOVDibIndentation(), number);
            begin();
            // The row that was too much is the first of the next piece and is counted again there,
            // on top of the repeated rows.
            add(number = 0, height);
        }
        ++number;
    }
    Trace.Print("%sAfter adding each row height, the total height is %g, which is lower than maximum height (%g). The "
                "split operation is over.\n",
                KOVDibIndentation(), total, maximum);
}

// Both ends are included and rows count from 1. If last is below first, as with no repeated rows,
// the sum is 0. Only the size of a height counts, not its sign.
double Add(const KOVRawColldouble& heights, int first, int last)
{
    double sum = 0;
    for (int row = first; row <= last; ++row) sum += std::abs(heights[row]);
    return sum;
}

} // namespace

/// A table on its way into pieces. Each has the rows that are repeated at the top and at the bottom, and between them
/// its share of the others, the body.
class KOVDftTableToolBox::Splitting {
public:
    // An inverted table is read from the bottom up, so its header is at the bottom: 2 header rows
    // and 1 footer row give top_ = 1 and bottom_ = 2.
    Splitting(const KOVIDrwTable_var& table, const KOVAnnSplitOptions& options)
        : table_(table), options_(options), top_(options.isInverted_ ? options.footerRows_ : options.headerRows_),
          bottom_(options.isInverted_ ? options.headerRows_ : options.footerRows_)
    {
        table->GetNbRows(rows_);
        table->GetNbColumns(columns_);
    }

    /// E_UNEXPECTED without a body.
    HRESULT GetMinHeight(double& height);
    /// Finds out how many rows of the body each piece gets; changes nothing.
    HRESULT Plan();
    bool NeedsCut() const { return shares_.Size() > 1; }
    /// What was made up to a failure is a piece, too.
    HRESULT Cut();
    /// Puts the pieces beside each other, the first where reading began.
    void Place(const Outline& whole);
    /// Passes on what listeners raised meanwhile.
    void End() { steps_.End(); }
    /// In the order in which they are read.
    const KOVListValKOVBaseUnknown_var& GetPieces() const { return pieces_; }

private:
    HRESULT ReadHeights();
    HRESULT PlanBySelection();
    HRESULT PlanByHeight();
    HRESULT PlanByNumber();
    HRESULT CutOff(const KOVIDrwTable_var& table, int row, KOVIDrwTable_var& piece);

    const KOVIDrwTable_var table_;
    // Not a copy: the options have to outlive this object.
    const KOVAnnSplitOptions& options_;
    const int top_, bottom_;
    // Counted before the split. Cut goes on using this number after the table has become shorter.
    int rows_ = 0, columns_ = 0;
    KOVRawColldouble heights_;
    // Body rows for each piece, without the repeated ones. If no cut is needed, the single entry
    // may count the whole table.
    KOVRawCollint shares_; ///< from the top down
    KOVListValKOVBaseUnknown_var pieces_;
    KOVSteps steps_;
};

HRESULT KOVDftTableToolBox::Splitting::ReadHeights()
{
    const KOVIDrwTableModel_var model = table_;
    if (!KOVCheckHandle(model) || !KOVCheckSuccess(model->GetRowSizesFromVisu(heights_))) return E_UNEXPECTED;
    // Heights are read by row number from 1 to rows_, so a list of another length can't be used.
    return KOVCheckTrue(heights_.Size() == rows_) ? S_OK : E_UNEXPECTED;
}

// Gives the lowest maximum with which every body row finds a place: the tallest one plus all
// repeated rows. Heights of 10, 5, 8 and 6 with one repeated row at the top give 8 + 10 = 18.
HRESULT KOVDftTableToolBox::Splitting::GetMinHeight(double& height)
{
    height = 0;
    if (Failed(ReadHeights())) return E_UNEXPECTED;
    // Compared by subtraction and in this order, so that large numbers of header and footer rows
    // can't overflow a sum.
    if (!KOVCheckTrue(top_ < rows_ && bottom_ < rows_ - top_)) return E_UNEXPECTED;
    for (int row = top_ + 1; row <= rows_ - bottom_; ++row) height = std::max(height, std::abs(heights_[row]));
    height += Add(heights_, 1, top_) + Add(heights_, rows_ - bottom_ + 1, rows_);
    return S_OK;
}

HRESULT KOVDftTableToolBox::Splitting::Plan()
{
    if (!KOVCheckHandle(KOVIDrwTableModel_var(table_)) || !KOVCheckTrue(rows_ >= 1 && columns_ >= 1))
        return E_UNEXPECTED;
    Trace.Print("%sThe table to Split contains %d rows and %d columns.\n", KOVDibIndentation(), rows_, columns_);
    // Returns before the reversal below, because the shares of a selection already run from the
    // top down.
    if (options_.criterion_ == KOVAnnSplitOptions::CurrentSelection) return PlanBySelection();
    const HRESULT result = options_.criterion_ == KOVAnnSplitOptions::MaxHeight ? PlanByHeight() : PlanByNumber();
    // The other two plans count from where reading begins, which is the bottom of an inverted
    // table. Cut expects the shares from the top down.
    if (options_.isInverted_) std::ranges::reverse(shares_);
    return result;
}

HRESULT KOVDftTableToolBox::Splitting::PlanBySelection()
{
    const KOVIDftTableEditor_var editor = table_;
    if (!KOVCheckHandle(editor)) return E_UNEXPECTED;
    if (!KOVCheckTrue(editor->HasSelection())) return E_INVALIDARG;
    int row = 1, firstColumn = 1, lastRow = rows_, lastColumn = columns_;
    editor->GetSelection(row, firstColumn, lastRow, lastColumn);
    // The selection has to be a single row over all columns. That row becomes the first body row
    // of the lower piece.
    if (!KOVCheckTrue(row == lastRow)) return E_UNEXPECTED;
    // Repeated rows belong to every piece, so no cut can begin at one of them.
    if (row <= top_ || row > rows_ - bottom_) return E_INVALIDARG;
    if (!KOVCheckTrue(row > 1 && firstColumn == 1 && lastColumn == columns_)) return E_UNEXPECTED;
    Trace.Print("%sRequested Split criteria is based on current selection. The currently selected row is %d.\n",
                KOVDibIndentation(), row);
    // With 10 rows, one repeated at each end and row 5 selected, the shares are 5 - 1 - 1 = 3 and
    // 10 - 1 - 5 + 1 = 5, which make up the body of 8.
    shares_ = {row - 1 - top_, rows_ - bottom_ - row + 1};
    return S_OK;
}

HRESULT KOVDftTableToolBox::Splitting::PlanByHeight()
{
    if (Failed(ReadHeights())) return E_UNEXPECTED;
    // Leaves at least one row in the body, which the search for the tallest row below depends on.
    if (top_ >= rows_ || bottom_ >= rows_ - top_) return E_INVALIDARG;
    Trace.Print("%sRequested Split criteria is based on Max Height. The currently requested maximum height is %g.\n",
                KOVDibIndentation(), options_.maxHeight_);
    const double repeated = Add(heights_, 1, top_) + Add(heights_, rows_ - bottom_ + 1, rows_);
    // What a piece has left for its body: a maximum of 100 with repeated rows of 20 in all leaves
    // 80, plus the tolerance.
    const double room = options_.maxHeight_ + GetDibTolerance(DibLength) - repeated;
    KOVRawColldouble body;
    for (int row = top_ + 1; row <= rows_ - bottom_; ++row) body.Append(std::abs(heights_[row]));
    // A body row higher than the room would fit into no piece, however the table is split.
    if (room <= 0 || std::ranges::max(body) > room) return E_INVALIDARG;
    // Filling starts where reading starts, so the piece that is left partly filled is the last one
    // read. Plan turns the shares round again.
    if (options_.isInverted_) std::ranges::reverse(body);
    shares_ = KOVPlanPieces(body, room);
    TraceHeights(body, repeated, options_.maxHeight_);
    return S_OK;
}

HRESULT KOVDftTableToolBox::Splitting::PlanByNumber()
{
    Trace.Print("%sRequested Split criteria is based on Max Number of rows. The currently requested maximum number is "
                "%d.\n",
                KOVDibIndentation(), options_.maxRows_);
    // The maximum includes the repeated rows and must leave room for one more. A maximum of 10
    // with 2 rows at the top and 1 at the bottom gives 7 body rows to a piece.
    if (top_ >= options_.maxRows_ || bottom_ >= options_.maxRows_ - top_) return E_INVALIDARG;
    // The table fits as it is. This one share counts all rows, repeated ones included, but it
    // never gets to Cut, as NeedsCut is false for a single share.
    if (options_.maxRows_ >= rows_)
        shares_ = {rows_};
    else
        shares_ = KOVPlanPieces(KOVRawColldouble(rows_ - top_ - bottom_, 1), options_.maxRows_ - top_ - bottom_);
    Trace.Print("%sMaximum number of rows is %d, which is lower than the remaining number of rows (%d). The split "
                "operation is over.\n",
                KOVDibIndentation(), options_.maxRows_, shares_[shares_.Size()] + (NeedsCut() ? top_ + bottom_ : 0));
    return S_OK;
}

// Cuts the table so that the given row is the first of the new piece. The piece then lacks the
// rows repeated at the top and gets them from the table, while the table lacks those at the bottom
// and gets them from the piece.
HRESULT KOVDftTableToolBox::Splitting::CutOff(const KOVIDrwTable_var& table, int row, KOVIDrwTable_var& piece)
{
    const KOVIDrwTableModel_var model = table;
    if (!KOVCheckHandle(model)) return E_UNEXPECTED;
    KOVBaseUnknown_var made;
    HRESULT result = S_OK;
    // What a listener raises is held back in steps_, so the cutting goes on; success is judged by
    // the result alone.
    steps_.Take([&] { result = model->Split(row, made); });
    if (!KOVCheckSuccess(result)) return E_UNEXPECTED;
    piece = made;
    const KOVIDrwTableModel_var pieceModel = made;
    if (!KOVCheckHandle(piece) || !KOVCheckHandle(pieceModel)) return E_UNEXPECTED;
    // A failed copy of repeated rows is reported but doesn't fail the cut, which has already been
    // made.
    if (top_) steps_.Take([&] { (void)KOVCheckSuccess(pieceModel->CopyRowsFrom(table.GetObject(), 1, 1, top_)); });
    int rows = 0;
    // Counted after the top rows were copied in, since the bottom rows are found from the end of
    // the piece: with 8 rows, 2 of them at the bottom, they begin at row 7.
    piece->GetNbRows(rows);
    if (bottom_)
        steps_.Take(
            [&] { (void)KOVCheckSuccess(model->CopyRowsFrom(piece.GetObject(), rows - bottom_ + 1, 0, bottom_)); });
    return S_OK;
}

HRESULT KOVDftTableToolBox::Splitting::Cut()
{
    // Plan has read the selection by now, and its row numbers won't fit the shortened table.
    if (const KOVIDftTableEditor_var editor = table_) editor->ResetSelection();
    KOVIDftTableAppExtension_var application;
    KOVIDrwTableModel_var(table_)->GetApplicativeExtension(application);
    const KOVUpdateRun run;
    KOVIDrwTable_var rest = table_, piece;
    HRESULT result = S_OK;
    if (application && !options_.isInverted_) {
        // An application hears of the pieces in the order in which they are read. It may refuse their repeated rows.
        int body = rows_ - top_ - bottom_;
        for (int i = 1; i < shares_.Size() && Succeeded(result); ++i) {
            int rows = 0;
            rest->GetNbRows(rows);
            // Counted from the end of the rest, so it holds whether or not the repeated top rows
            // were copied. With a body of 5, a share of 3 and one bottom row, a rest of 7 rows is
            // cut at 7 - 1 - 5 + 3 + 1 = 5, and one of 6 rows, without its top row, at 4.
            result = CutOff(rest, rows - bottom_ - body + shares_[i] + 1, piece);
            body -= shares_[i];
            if (Failed(result)) break;
            pieces_.Append(rest);
            rest = piece;
        }
        // The rest is the last piece, or after a failure everything that was not cut off.
        pieces_.Append(rest);
        return result;
    }
    // From below, no row changes its table twice.
    int row = rows_ - bottom_ + 1;
    for (int i = shares_.Size(); i > 1 && Succeeded(result); --i) {
        row -= shares_[i];
        result = CutOff(table_, row, piece);
        if (Succeeded(result)) pieces_.Append(piece);
    }
    // The original table keeps the top rows. The pieces were gathered from the bottom up, which is
    // the reading order of an inverted table; for others the list is turned round.
    pieces_.Append(table_);
    if (!options_.isInverted_) std::ranges::reverse(pieces_);
    return result;
}

void KOVDftTableToolBox::Splitting::Place(const Outline& whole)
{
    const bool isBeside = options_.direction_ != KOVAnnSplitOptions::PropagateVertically;
    auto getStart = [&](const Outline& outline) {
        return options_.isInverted_ ? outline.lowerLeft : outline.upperLeft;
    };
    const KOVMath2x2Matrix sheet = KOVGetSheetView(table_).GetMatrix();
    auto getSpace = [&](const KOVMathVector2D& side) { // an offset is one on the sheet
        const double length = (sheet * side).Norm();
        // The offset is converted to the view along the side in question: for a side of 50 that is
        // 100 long on the sheet, an offset of 10 gives 50 * 10 / 100 = 5. A side without length
        // gets no offset, which avoids a division by 0.
        return length > 0 ? side * (options_.offset_ / length) : KOVMathVector2D();
    };
    KOVMathPoint2D start = getStart(whole);
    for (const KOVIDrwTable_var piece : pieces_) {
        if (piece.IsNull()) continue; // somebody who heard of it deleted it
        const Outline outline(piece);
        const KOVMathVector2D shift = start - getStart(outline);
        // The way to the next piece: along the width, or else downwards, and upwards for an
        // inverted table.
        const KOVMathVector2D side = isBeside ? outline.right : options_.isInverted_ ? outline.up : -outline.up;
        steps_.Take([&] { piece->Move(shift.GetX(), shift.GetY()); });
        steps_.Take([&] { KOVAnnModelToolbox::DispatchModify(piece.GetObject()); });
        // Follows from the size of this very piece, so pieces of different heights don't overlap,
        // and a deleted one leaves no gap.
        start = start + side + getSpace(side);
    }
}

int KOVDftTableToolBox::GetCellsMaxNumber()
{
    constexpr int Default = 10000, Limit = 1000000;
    // Read once, at the first call. A later change of the environment variable has no effect until
    // the program starts again.
    static const int setting = [] {
        int number = 0;
        KOVUnicodeString(KOVGetEnv("KOV_Table_Max_Cells_Number")).ConvertToNum(number);
        // The setting can only raise the number, and only below the limit: 50000 is taken, while
        // 5000 or 1000000 gives 10000.
        return number > Default && number < Limit ? number : Default;
    }();
    return setting;
}

HRESULT KOVDftTableToolBox::GetMinSizeForSplit(KOVBaseUnknown* object, const KOVAnnSplitOptions& options,
                                               double& height)
{
    if (!KOVCheckPointer(object)) return E_INVALIDARG;
    // The least height has a meaning only for a split by height; other criteria are refused.
    if (!KOVCheckTrue(options.criterion_ == KOVAnnSplitOptions::MaxHeight)) return E_INVALIDARG;
    const KOVIDrwTable_var table(object);
    return KOVCheckHandle(table) ? Splitting(table, options).GetMinHeight(height) : E_UNEXPECTED;
}

bool KOVDftTableToolBox::IsSplitAllowed(KOVBaseUnknown* object)
{
    const KOVIDrwTable_var table(object);
    if (!KOVCheckPointer(object) || !KOVCheckHandle(table)) return false;
    int rows = 0, columns = 0;
    table->GetNbRows(rows);
    table->GetNbColumns(columns);
    if (!KOVCheckTrue(columns > 0) || rows < 2) return false;
    const KOVIDftTableEditor_var editor = table;
    if (!KOVCheckHandle(editor)) return false;
    // Without a selection two rows are enough. With one, it must be a single whole row other than
    // the first, which would have nothing above it. Header and footer rows aren't known here, so
    // Split may still refuse.
    if (!editor->HasSelection()) return true;
    int firstRow = 0, firstColumn = 0, lastRow = 0, lastColumn = 0;
    editor->GetSelection(firstRow, firstColumn, lastRow, lastColumn);
    return firstRow == lastRow && firstRow != 1 && lastColumn - firstColumn == columns - 1;
}

// After a failure while cutting, the list has the pieces made so far along with the error. If no
// cut is needed, it has just the table itself, with S_OK.
HRESULT KOVDftTableToolBox::Split(KOVBaseUnknown* object, const KOVAnnSplitOptions& options,
                                  KOVListValKOVBaseUnknown_var& pieces)
{
    pieces.RemoveAll();
    if (!KOVCheckPointer(object)) return E_INVALIDARG;
    const KOVIDrwTable_var table(object);
    if (!KOVCheckHandle(table)) return E_UNEXPECTED;
    const KOVTracedObject traced(Trace, object);
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVDftTableToolBox::Split", "Splitting table name=%s @=%X\n",
                                            traced.Name(), traced.Address());
    // One cell is merged with none, but the texts of an old table are wrapped now, and have their heights.
    table->MergeCells(1, 1, 1, 1);
    KOVIDrwAssociativePosition_var association;
    if (!KOVCheckSuccess(table->GetAssociativePosition(association))) return E_UNEXPECTED;

    // Texts that were wrapped to a narrower column may need fewer lines, as they do in the pieces.
    KeptWrapping wrapping(table);
    KOVWrapTableTexts(object);
    // Planning comes after the wrapping, since the row heights depend on it.
    Splitting splitting(table, options);
    if (const HRESULT result = splitting.Plan(); Failed(result)) return result;
    if (!splitting.NeedsCut()) {
        pieces.Append(table);
        return S_OK;
    }
    wrapping.Forget();
    // Taken before widths and rows change, as the first piece read is put where the whole table
    // began.
    const Outline whole(table);
    FreezeColumnWidths(table);
    // Lives until the return, so it covers the cutting as well as the moves in Place. A missing
    // association is accepted.
    const FreePosition position(association);
    const HRESULT result = splitting.Cut();
    // Done after a failed cut, too, because the pieces made until then remain.
    splitting.Place(whole);
    pieces = splitting.GetPieces();
    // Comes last because it may raise an error: the pieces are placed and handed over by then.
    splitting.End();
    return result;
}
