/*
 * Lets the selected cells of a table be read and changed as if they were one text. Most requests
 * go through Cells, which turns the selection into a valid range; reads then compare the cells and
 * answer what they share, while writes go to one cell after the other within a single update run.
 * Setting the content needs exactly one cell or merged block and goes through FindSingleCell
 * instead, which takes no open range.
 */
#include "KOVAnnModelToolbox.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDftTableToolBox.h"
#include "KOVDrwFontAndColorServices.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIDftSubTable.h"
#include "KOVIDrwSubString.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIVisProperties.h"
#include "KOVTableCells.h"
#include "KOVTableRange.h"
#include "KOVUpdateRun.h"

namespace {

// Numbers beyond those that cells share stand for the first.
KOVDrwTextProperty ToShared(KOVDrwTextProperty property)
{
    return property >= PropertyBold && property <= PropertySymbol ? property : PropertyBold;
}
KOVDrwTextSetting ToShared(KOVDrwTextSetting setting)
{
    return setting >= SettingSubTextFrame && setting <= SettingAnnotationVersion ? setting : SettingSubTextFrame;
}

class KOVDftSubTable : public KOVIDftSubTable {
public:
    using KOVIDftSubTable::KOVIDftSubTable;

    bool IsSingleCell() override;
    HRESULT SetFrameContent(KOVBaseUnknown* content) override;

    HRESULT SetGlobalParameter(KOVDrwTextSetting setting, int value) override { return Write(setting, value); }
    HRESULT SetGlobalParameter(KOVDrwTextSetting setting, double value) override { return Write(setting, value); }
    HRESULT SetParameter(KOVDrwTextProperty property, const KOVUnicodeString& value) override
    {
        return Write(property, value);
    }
    HRESULT SetParameter(KOVDrwTextProperty property, double value) override { return Write(property, value); }
    HRESULT SetParameter(KOVDrwTextProperty property, int value) override
    {
        // A colour given as a whole number is packed, and WriteColour has to take it apart for the
        // graphic properties.
        return property == PropertyColor ? WriteColour(value) : Write(property, value);
    }
    HRESULT SetAnchorPoint(KOVDrwAnchorPoint anchor) override;
    HRESULT GetAnchorPoint(KOVDrwAnchorPoint& anchor) override;

    HRESULT GetGlobalParameter(KOVDrwTextSetting setting, int& value) override { return Read(setting, value); }
    HRESULT GetGlobalParameter(KOVDrwTextSetting setting, double& value) override { return Read(setting, value); }
    HRESULT GetParameter(KOVDrwTextProperty property, KOVUnicodeString& value, int& uniform) override
    {
        return Read(property, value, uniform);
    }
    HRESULT GetParameter(KOVDrwTextProperty property, double& value, int& uniform) override
    {
        return Read(property, value, uniform);
    }
    HRESULT GetParameter(KOVDrwTextProperty property, int& value, int& uniform) override
    {
        return Read(property, value, uniform);
    }
    HRESULT GetUnitDisplayMode(int& mode) override;
    HRESULT SetUnitDisplayMode(int mode) override;

private:
    /// The selected cells of the table, or all of them.
    struct Cells {
        explicit Cells(KOVBaseUnknown* subTable);
        explicit operator bool() const { return isValid; }
        // Keeps both kinds of Read from looping over too many cells; writing doesn't ask for it.
        bool CanBeCompared() const { return range.GetNbCells() <= KOVDftTableToolBox::GetCellsMaxNumberToLoop(); }

        const KOVIDrwTable_var table;
        KOVTableRange range;
        bool isValid = false;
    };

    /// The one cell, or the cell that holds the content of the one merged block, that is selected.
    bool FindSingleCell(KOVTableCell& cell);
    template <class Value> HRESULT Read(KOVDrwTextProperty property, Value& value, int& uniform);
    template <class Value> HRESULT Read(KOVDrwTextSetting setting, Value& value);
    template <class Value> HRESULT Write(KOVDrwTextProperty property, const Value& value);
    template <class Value> HRESULT Write(KOVDrwTextSetting setting, Value value);
    HRESULT WriteColour(int packed);
    /// `write(cell)` answers a result. A cell that refuses doesn't keep the others from what is written.
    template <class I, class WriteCell> HRESULT WriteCells(WriteCell&& write);
};

/// Reports a table that lacks its cells or its editor, and a selection that the table has outlived.
KOVDftSubTable::Cells::Cells(KOVBaseUnknown* subTable) : table(subTable)
{
    if (!KOVCheckHandle(table) || Failed(range.ReadSelection(subTable))) return;
    const KOVTableRange all = KOVTableRange::GetAll(table);
    // A bound below 1 leaves the range open on that side. In a table of 5 rows, 0 to 0 becomes 1
    // to 5 and 3 to 0 becomes 3 to 5, while 4 to 7 is refused.
    auto normalise = [](int& first, int& last, int count) {
        if (first < 1) first = 1;
        if (last < 1) last = count;
        return first <= last && last <= count;
    };
    const bool hasRows = normalise(range.first.row, range.last.row, all.last.row);
    isValid = KOVCheckTrue(normalise(range.first.column, range.last.column, all.last.column) && hasRows);
}

// --- one cell

bool KOVDftSubTable::FindSingleCell(KOVTableCell& cell)
{
    constexpr int ContextWithoutSingleCells = 4;
    const KOVIDrwTable_var table(this);
    KOVTableRange selected;
    if (!KOVCheckHandle(table) || Failed(selected.ReadSelection(this))) return false;
    KOVIAnn2DPresentationContext_var context;
    KOVAnnModelToolbox::Get2DPresentationContext(this, context);
    // Without a context the search goes on.
    if (context && context->IsInheritedTransformation() == ContextWithoutSingleCells) return false;

    const auto& [first, last] = selected;
    const KOVTableCell end = KOVTableRange::GetAll(table).last;
    // Unlike in Cells, open bounds aren't filled in here: a selection that has them isn't a single
    // cell, even in a table that has just one.
    if (!KOVCheckTrue(first.row >= 1 && last.row <= end.row && first.column >= 1 && last.column <= end.column))
        return false;
    KOVTableCell start;
    int nbRows = 0, nbColumns = 0;
    // Fills cell even when the answer below is false, so callers may use it only after true.
    table->GetMergeInfos(first.row, first.column, start.row, start.column, nbRows, nbColumns, cell.row, cell.column);
    // The selection has to match the whole block. If that has 2 rows and 3 columns and starts at
    // row 2, column 1, the selection must end at row 2 + 2 - 1 = 3 and column 1 + 3 - 1 = 3. A
    // size of 0 counts as 1.
    return first == start && last.row == start.row + std::max(nbRows, 1) - 1 &&
           last.column == start.column + std::max(nbColumns, 1) - 1;
}

bool KOVDftSubTable::IsSingleCell()
{
    KOVTableCell cell;
    return FindSingleCell(cell);
}

HRESULT KOVDftSubTable::SetFrameContent(KOVBaseUnknown* content)
{
    KOVTableCell cell;
    return FindSingleCell(cell) ? KOVIDrwTable_var(this)->SetCellContent(cell.row, cell.column, content) : E_FAIL;
}

// --- what cells have in common

template <class Value> HRESULT KOVDftSubTable::Read(KOVDrwTextProperty property, Value& value, int& uniform)
{
    // Set before anything can return, so that the caller isn't left with old values.
    value = {};
    uniform = 0;
    const Cells cells(this);
    if (!cells) return E_UNEXPECTED;
    if (!cells.CanBeCompared()) return KOV_S_NOVALUE;

    // Value and uniformity are compared together, so two cells agree only if both are equal.
    struct Answer {
        Value value{};
        int uniform = 1; // where the text doesn't say it, at a caret
        bool operator==(const Answer&) const = default;
    };
    KOVCommonValue<Answer> common;
    cells.range.VisitShownCells<KOVIDrwSubString>(cells.table, [&](const KOVIDrwSubString_var& text) {
        Answer answer;
        text->GetParameter(ToShared(property), answer.value, answer.uniform);
        // A cell that is mixed in itself settles the matter as much as two that differ, so the
        // visitor answers false for it too.
        return common.Add(answer) && answer.uniform;
    });
    Answer first;
    const HRESULT result = common.Read(first);
    value = first.value;
    uniform = first.uniform;
    // Mixed texts give KOV_S_NOVALUE whatever the comparison answered; value is handed out all the
    // same.
    return uniform ? result : KOV_S_NOVALUE;
}

template <class Value> HRESULT KOVDftSubTable::Read(KOVDrwTextSetting setting, Value& value)
{
    value = {};
    const Cells cells(this);
    if (!cells) return E_UNEXPECTED;
    if (!cells.CanBeCompared()) return KOV_S_NOVALUE;
    KOVCommonValue<Value> common;
    // GetGlobalParameter tells nothing about uniformity, so the values alone are compared.
    cells.range.VisitShownCells<KOVIDrwText>(cells.table, [&](const KOVIDrwText_var& text) {
        Value read{};
        text->GetGlobalParameter(ToShared(setting), read);
        return common.Add(read);
    });
    return common.Read(value);
}

HRESULT KOVDftSubTable::GetAnchorPoint(KOVDrwAnchorPoint& anchor)
{
    anchor = KOVAnchorTopLeft;
    const Cells cells(this);
    if (!cells) return E_UNEXPECTED;
    KOVCommonValue<KOVDrwAnchorPoint> common;
    cells.range.VisitShown(cells.table, [&](KOVTableCell cell) {
        int read = KOVAnchorTopLeft;
        cells.table->GetCellTextAnchor(cell.row, cell.column, read);
        // A number that is no anchor counts as top left, and so agrees with cells that have that
        // anchor.
        return common.Add(KOVIsAnchor(read) ? KOVDrwAnchorPoint(read) : KOVAnchorTopLeft);
    });
    return common.Read(anchor);
}

HRESULT KOVDftSubTable::GetUnitDisplayMode(int& mode)
{
    mode = KOVUnitShown;
    const Cells cells(this);
    if (!cells) return E_UNEXPECTED;
    KOVCommonValue<int> common;
    cells.range.VisitShownCells<KOVIDrwTextProperties>(cells.table, [&](const KOVIDrwTextProperties_var& text) {
        KOVDrwUnitDisplayMode read = KOVUnitShown;
        text->GetUnitDisplayMode(read);
        // Reduced to shown or not, so modes other than KOVUnitShown count as equal to each other.
        return common.Add(read == KOVUnitShown);
    });
    return common.Read(mode);
}

// --- what cells are given

template <class I, class WriteCell> HRESULT KOVDftSubTable::WriteCells(WriteCell&& write)
{
    const Cells cells(this);
    if (!cells) return E_UNEXPECTED;
    const KOVUpdateRun run; // the table is drawn once
    // Stays true when no cell is visited, which then counts as success.
    bool isWritten = true;
    // The call of write stands before isWritten in the condition: the other way round, && would
    // skip the cells after the first failure.
    cells.range.VisitCells<I>(cells.table,
                              [&](const KOVHandle<I>& cell) { isWritten = Succeeded(write(cell)) && isWritten; });
    return isWritten ? S_OK : E_FAIL;
}

template <class Value> HRESULT KOVDftSubTable::Write(KOVDrwTextProperty property, const Value& value)
{
    return WriteCells<KOVIDrwSubString>(
        [&](const KOVIDrwSubString_var& text) { return text->SetParameter(ToShared(property), value); });
}

template <class Value> HRESULT KOVDftSubTable::Write(KOVDrwTextSetting setting, Value value)
{
    return WriteCells<KOVIDrwText>(
        [&](const KOVIDrwText_var& text) { return text->SetGlobalParameter(ToShared(setting), value); });
}

/// Cells have it as a graphic property, unless some of their characters are selected.
HRESULT KOVDftSubTable::WriteColour(int packed)
{
    unsigned red = 0, green = 0, blue = 0;
    DecodeRGB(unsigned(packed), red, green, blue);
    KOVVisPropertiesValues colour;
    colour.SetColor(red, green, blue);
    return WriteCells<KOVIDrwSubString>([&](const KOVIDrwSubString_var& text) {
        // Only 0 and 0 leads to the graphic property. A selection from 2 to 5 takes the way of the
        // parameter, and so do the values of -1 if the text leaves them as they are.
        int start = -1, end = -1;
        text->GetSelection(start, end, 0);
        if (start != 0 || end != 0) return text->SetParameter(PropertyColor, packed);
        const KOVIVisProperties_var graphics = text;
        // A cell without graphic properties is passed over and doesn't make the whole write fail.
        return graphics ? graphics->SetPropertiesAtt(colour, KOVVPColor, KOVGeometryLine) : S_OK;
    });
}

HRESULT KOVDftSubTable::SetAnchorPoint(KOVDrwAnchorPoint anchor)
{
    if (!KOVCheckTrue(KOVIsAnchor(anchor))) return E_INVALIDARG;
    const Cells cells(this);
    if (!cells) return E_UNEXPECTED;
    const KOVUpdateRun run;
    // Goes by places and not by texts, since the anchor is set through the table, where
    // GetAnchorPoint also reads it.
    cells.range.VisitShown(cells.table,
                           [&](KOVTableCell cell) { cells.table->SetCellTextAnchor(cell.row, cell.column, anchor); });
    return S_OK;
}

HRESULT KOVDftSubTable::SetUnitDisplayMode(int mode)
{
    // Whatever isn't KOVUnitShown hides the units.
    const KOVDrwUnitDisplayMode written = mode == KOVUnitShown ? KOVUnitShown : KOVUnitHidden;
    // The comma makes each visited text count as written, so only an unusable selection makes this
    // fail.
    return WriteCells<KOVIDrwTextProperties>(
        [&](const KOVIDrwTextProperties_var& text) { return text->SetUnitDisplayMode(written), S_OK; });
}

} // namespace

// The class sits in an unnamed namespace, so other files can't name it; this line ties it to its
// interface for "DrwTable".
KOV_BOA(KOVIDftSubTable, KOVDftSubTable, "DrwTable")
