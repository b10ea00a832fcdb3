/*
 * Keeps the data of a drafting table in attributes of its feature and turns it into answers about
 * the table as stored or as displayed. Methods that depend on the layout read the grid anew from
 * the attributes on each call, so a change of counts or inversion counts at once for the next
 * call. Counts come first: cell words and sizes are accepted only if their number fits the grid of
 * that moment. Version, blanking, scale mode and automatic flipping share one integer through Read
 * and Write, and the scale mode also depends on the version stored there. Sizes as drawn come from
 * the representation instead, and fail without one.
 */
#include "KOVEDrwTableModel.h"
#include "CORBAAny.h"
#include "KOVAnnAttributes.h"
#include "KOVAnnotVersions.h"
#include "KOVBinding.h"
#include "KOVDftAnnotationToolBox.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVIAnnTableAppExtension.h"
#include "KOVIDftTableAppExtension.h"
#include "KOVIOsmExtendable.h"
#include "KOVIProperty.h"
#include "KOVISpecObject.h"
#include "KOVKeysDrwTable.h"
#include "KOVShownTable.h"
#include "KOVSteps.h"
#include "KOVTableAttributes.h"
#include <algorithm>
#include <cmath>

namespace Keys = KOVKeySetDraftCatalog;

// --- grid

HRESULT KOVEDrwTableModel::GetCells(KOVListValKOVBaseUnknown_var& cells)
{
    // Emptied before the check, so that a caller who gets an error does not go on with old cells.
    cells.RemoveAll();
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    for (const KOVISpecObject_var& cell : attributes->GetSpecObjectList(Keys::DrwTableCellList)) cells.Append(cell);
    return S_OK;
}

// Both counts live in one integer, rows in the low 16 bits and columns in the high 16, which is
// why a count may not exceed 0xFFFF. With 3 rows and 4 columns the value is 0x00040003; setting 5
// rows gives 0x00040005 and leaves the columns alone. The cell list is not touched here.
HRESULT KOVEDrwTableModel::SetTableSize(int count, char kind)
{
    const bool isRow = kind == KOVIndexOfRow;
    if (!KOVCheckTrue(isRow || kind == KOVIndexOfColumn) || !KOVCheckTrue(count >= 1 && count <= 0xFFFF))
        return E_INVALIDARG;
    // Unsigned, because a column count of 0x8000 or more reaches the sign bit.
    const unsigned counts = unsigned(KOVGetAttribute<int>(this, Keys::DrwTableSizeColRowTable));
    return KOVWriteAttribute(
        this, Keys::DrwTableSizeColRowTable,
        int(isRow ? (counts & 0xFFFF0000) | unsigned(count) : (counts & 0xFFFF) | unsigned(count) << 16));
}

// The flag asStored picks the counts without the inversion; otherwise they are those of the table
// as displayed. On an error count keeps the value of the caller.
HRESULT KOVEDrwTableModel::GetTableSize(int& count, char kind, bool asStored)
{
    if (!KOVCheckTrue(kind == KOVIndexOfRow || kind == KOVIndexOfColumn)) return E_INVALIDARG;
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    const KOVTableGrid grid = KOVReadTableGrid(attributes);
    const KOVDrwTableIndex line = KOVDrwTableIndex(kind);
    count = asStored ? grid.GetStoredCount(line) : grid.GetCount(line);
    return S_OK;
}

// One word belongs to each cell, so a list of another length is refused. After a change of size
// the counts must be set before the words.
HRESULT KOVEDrwTableModel::SetCellAttributes(const KOVRawCollint& words)
{
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    if (!KOVCheckTrue(words.Size() == KOVReadTableGrid(attributes).GetNbCells())) return E_INVALIDARG;
    return attributes->SetIntegerList(Keys::DrwTableCellAttributeList, words);
}

// The two lists must match the grid as it is now, and nothing is written if one of them does not
// or if a size is not finite.
HRESULT KOVEDrwTableModel::SetSizes(const KOVRawColldouble& rowHeights, const KOVRawColldouble& columnWidths)
{
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    const KOVTableGrid grid = KOVReadTableGrid(attributes);
    if (!KOVCheckTrue(rowHeights.Size() == grid.GetNbRows() && columnWidths.Size() == grid.GetNbColumns()))
        return E_INVALIDARG;
    // Tested after narrowing to float: 1e300 is finite as a double but infinite as a float, and is
    // refused.
    auto isFinite = [](double size) { return std::isfinite(float(size)); };
    if (!std::ranges::all_of(rowHeights, isFinite) || !std::ranges::all_of(columnWidths, isFinite)) return E_INVALIDARG;
    // Both lists are stored with the same length, that of the longer one. With 2 rows and 5
    // columns, two lists of 5 entries are written, so a reader must take the number of rows from
    // the grid and not from the length of the list.
    KOVRawColldouble heights = rowHeights, widths = columnWidths;
    heights.Resize(std::max(heights.Size(), columnWidths.Size()));
    widths.Resize(heights.Size());
    HRESULT result = S_OK;
    KOVSteps steps;
    steps.Take([&] { attributes->SetDoubleList(Keys::DrwTableColSize, widths); });
    steps.Take([&] { result = attributes->SetDoubleList(Keys::DrwTableRowSize, heights); });
    steps.End();
    return result;
}

int KOVEDrwTableModel::GetInvertMode()
{
    const int inversion = KOVGetAttribute<int>(this, Keys::DrwTableInvertAtt);
    // Only 0 to 7 count as modes. Another stored number is read as a table without inversion
    // rather than reported.
    return inversion >= 0 && inversion < 8 ? inversion : KOVTableAsStored;
}

// Takes the value away instead of writing a mode.
HRESULT KOVEDrwTableModel::ResetInvertMode()
{
    const KOVISpecAttrAccess_var attributes(this);
    return KOVCheckHandle(attributes) ? attributes->UnsetValue(Keys::DrwTableInvertAtt) : E_UNEXPECTED;
}

// Converts a displayed position to a stored one, where 0 means that a row or column is not given.
// Both given yield the index of a cell, one alone yields the index of a line, and none only
// converts the kind. The argument kind goes in and out: it is read in the first and last case and
// may be replaced in the last two.
HRESULT KOVEDrwTableModel::GetStoredIndex(int row, int column, int& index, char& kind)
{
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    const KOVTableGrid grid = KOVReadTableGrid(attributes);
    if (grid.GetNbCells() <= 0) {
        KOVCheckMessage("Invalid args");
        return E_INVALIDARG;
    }
    if (row && column) {
        // For a kind other than a cell the position is taken as stored already, so it is looked up
        // in the stored counts with inversion 0.
        const KOVTableGrid asStored(grid.GetStoredCount(KOVIndexOfRow), grid.GetStoredCount(KOVIndexOfColumn), 0);
        index = (kind == KOVIndexOfCell ? grid : asStored).GetStoredIndex({row, column});
        return S_OK;
    }
    // With neither row nor column, only a transposed table has something to convert. The failure
    // leaves index and kind as they were.
    if (!row && !column && !grid.IsTransposed()) return E_FAIL;
    if (row || column) {
        const KOVDrwTableIndex line = row ? KOVIndexOfRow : KOVIndexOfColumn;
        // One of the two is 0 here, so the sum is the number that was given: row 0 and column 4
        // make 4.
        index = grid.Convert(line, row + column);
        // In a transposed table a displayed row is stored as a column and the other way round.
        if (grid.IsTransposed()) kind = KOVAcross(line);
    } else {
        // Only the kind is answered in this case; index keeps the value of the caller.
        kind = kind == KOVIndexOfColumn ? KOVIndexOfRow : KOVIndexOfColumn;
    }
    return S_OK;
}

// --- sizes as drawn

HRESULT KOVEDrwTableModel::GetRowSizesFromVisu(KOVRawColldouble& heights)
{
    // Held in a variable so that it outlives both calls to GetRep. A table without a
    // representation gives E_FAIL.
    const KOVShownTable shown(this);
    return shown.GetRep() ? shown.GetRep()->GetRowDimensionsFromVisu(heights) : E_FAIL;
}

HRESULT KOVEDrwTableModel::GetColumnSizesFromVisu(KOVRawColldouble& widths)
{
    const KOVShownTable shown(this);
    return shown.GetRep() ? shown.GetRep()->GetColumnDimensionsFromVisu(widths) : E_FAIL;
}

// Reads all widths and picks one, counted from 1. For a column outside the list width stays as it
// was, while the result is still that of reading the list.
HRESULT KOVEDrwTableModel::GetColumnSizeFromVisu(int column, double& width)
{
    KOVRawColldouble widths;
    const HRESULT result = GetColumnSizesFromVisu(widths);
    if (column >= 1 && column <= widths.Size()) width = widths[column];
    return result;
}

// Follows the same rules as the width of a single column, so height should have a value before the
// call.
HRESULT KOVEDrwTableModel::GetRowSizeFromVisu(int row, double& height)
{
    KOVRawColldouble heights;
    const HRESULT result = GetRowSizesFromVisu(heights);
    if (row >= 1 && row <= heights.Size()) height = heights[row];
    return result;
}

// --- settings, which share one word

namespace {

/// A setting that takes one or two bits of the word, or several in a row.
struct Field {
    // The lowest bit is counted from 0 and serves as the shift.
    unsigned lowBit, nbBits;
};
// The version fills bits 12 to 19 and the two blanking bits lie on either side of it, at 11 and
// 20, so blanking needs two fields. No field overlaps another; a new one must keep to that, or
// writing it would change its neighbour.
constexpr Field Version{12, 8}, ScaleMode{21, 1}, AutoFlip{22, 1}, BlankingLow{11, 1}, BlankingHigh{20, 1};

// Shifts the field down and cuts off what lies above it: from 0x00205000 the version is 0x205 &
// 0xFF, which is 5.
int Read(KOVBaseUnknown* table, const Field& field)
{
    const unsigned word = unsigned(KOVGetAttribute<int>(table, Keys::DrwTableGlobalParameter));
    return int(word >> field.lowBit & ((1u << field.nbBits) - 1));
}

// Reads the word, replaces the bits of the field and writes the whole word back, so the other
// settings survive. Writing version 3 into 0x00205000 gives 0x00203000, with bit 21 untouched.
// Bits of the value that do not fit the field are cut off, so callers check ranges themselves.
HRESULT Write(KOVBaseUnknown* table, const Field& field, int value)
{
    const unsigned mask = ((1u << field.nbBits) - 1) << field.lowBit;
    const unsigned word = unsigned(KOVGetAttribute<int>(table, Keys::DrwTableGlobalParameter));
    return KOVWriteAttribute(table, Keys::DrwTableGlobalParameter,
                             int((word & ~mask) | (unsigned(value) << field.lowBit & mask)));
}

} // namespace

HRESULT KOVEDrwTableModel::GetVersion(int& version)
{
    if (!KOVISpecAttrAccess_var(this)) return E_FAIL;
    version = Read(this, Version);
    return S_OK;
}

HRESULT KOVEDrwTableModel::SetVersion(int version)
{
    // Eight bits hold 0 to 255.
    if (version < 0 || version >= 1 << Version.nbBits) return E_INVALIDARG;
    int current = 0;
    KOVDrwAnnotVersioningToolbox::GetCurrentAnnotVersion(current);
    // A version other than the current one is reported but still written.
    if (version != current) KOVCheckMessage("Invalid version number");
    return Write(this, Version, version);
}

// The mode is off whenever an error is returned, whether the attributes are missing or the two
// bits hold 3.
HRESULT KOVEDrwTableModel::GetBlankingMode(KOVDrwBlankingMode& mode)
{
    mode = KOVBlankingOff;
    if (!KOVISpecAttrAccess_var(this)) return E_FAIL;
    constexpr KOVDrwBlankingMode Modes[] = {KOVBlankingDefault, KOVBlankingOff, KOVBlankingFull};
    // The two bits form an index into Modes: low 0 and high 1 make 2, which is full blanking.
    const int stored = Read(this, BlankingLow) + 2 * Read(this, BlankingHigh);
    if (stored == 3) {
        KOVCheckMessage("Invalid blanking value");
        return E_UNEXPECTED;
    }
    mode = Modes[stored];
    return S_OK;
}

HRESULT KOVEDrwTableModel::SetBlankingMode(KOVDrwBlankingMode mode)
{
    const HRESULT result = Write(this, BlankingHigh, mode == KOVBlankingFull);
    // A mode that is neither default nor full is stored as 1, which reads back as off.
    return Succeeded(result) ? Write(this, BlankingLow, mode != KOVBlankingDefault && mode != KOVBlankingFull) : result;
}

// A table whose version is below KOVSince::TablesInDittos has no scale mode. It answers
// KOV_S_NOTHANDLED with the mode set to not applied, so a caller must compare with S_OK to know
// that the mode was stored.
HRESULT KOVEDrwTableModel::GetScaleMode(KOVDrwScaleMode& mode)
{
    mode = KOVScaleNotApplied;
    if (!KOVISpecAttrAccess_var(this) || Read(this, Version) < KOVSince::TablesInDittos) return KOV_S_NOTHANDLED;
    mode = KOVDrwScaleMode(Read(this, ScaleMode));
    return S_OK;
}

// An older table already behaves as not applied, so asking for that is no error, while asking for
// more is. The version must therefore be written before the scale mode.
HRESULT KOVEDrwTableModel::SetScaleMode(KOVDrwScaleMode mode)
{
    if (!KOVISpecAttrAccess_var(this) || Read(this, Version) < KOVSince::TablesInDittos)
        return mode == KOVScaleNotApplied ? KOV_S_NOTHANDLED : E_INVALIDARG;
    if (mode == KOVScaleNotApplied || mode == KOVScaleApplied) return Write(this, ScaleMode, mode);
    KOVCheckMessage("Invalid scale mode for table!");
    return E_INVALIDARG;
}

HRESULT KOVEDrwTableModel::GetAutoFlip(bool& autoFlip)
{
    autoFlip = false;
    if (!KOVISpecAttrAccess_var(this)) return E_FAIL;
    autoFlip = Read(this, AutoFlip);
    return S_OK;
}

HRESULT KOVEDrwTableModel::SetAutoFlip(bool autoFlip) { return Write(this, AutoFlip, autoFlip); }

// --- the application that watches over the table

namespace {
constexpr const char* ApplicativeExtension = "ApplicativeExtension";
}

// Looks in the attribute first and then among the extensions of the object. A null extension
// together with S_FALSE means that the attribute exists but is empty.
HRESULT KOVEDrwTableModel::GetApplicativeExtension(KOVIDftTableAppExtension_var& extension)
{
    extension = nullptr;
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    // Once the attribute exists it decides alone: when it is empty the search below is not made.
    if (const KOVISpecAttrKey* key = attributes->GetAttrKey(ApplicativeExtension)) {
        const KOVISpecObject_var stored = attributes->GetSpecObject(key);
        if (!stored) return S_FALSE;
        // The assignment asks the stored object for the interface, so the handle is null if the
        // object does not have it.
        extension = stored;
        return KOVCheckHandle(extension) ? S_OK : E_UNEXPECTED;
    }
    const KOVIOsmExtendable_var extendable(this);
    if (!KOVCheckHandle(extendable)) return E_UNEXPECTED;
    KOVBaseUnknown_var found;
    const HRESULT result =
        KOVDftAnnotationToolBox::CheckAndGetExtension(extendable, KOVIDftTableAppExtension::ClassId(), found);
    extension = found;
    return result == S_FALSE ? E_FAIL : result;
}

// Accepts only a feature that also has the interface of a table extension.
HRESULT KOVEDrwTableModel::SetApplicativeExtension(KOVBaseUnknown* extension)
{
    const KOVISpecObject_var feature(extension), table(this);
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(feature) || !KOVCheckHandle(KOVIDftTableAppExtension_var(extension)) ||
        !KOVCheckHandle(attributes))
        return E_UNEXPECTED;
    const KOVISpecAttrKey* key = table->AddAttribute(ApplicativeExtension, KOVAttributeKind::Object);
    if (!KOVCheckPointer(key)) return E_UNEXPECTED;
    // An extension is not replaced; the old one has to be removed first.
    if (attributes->HasValue(key)) return E_FAIL;
    return KOVCheckSuccess(attributes->SetSpecObject(key, feature)) ? S_OK : E_UNEXPECTED;
}

// Removes only an extension held in the attribute. One that GetApplicativeExtension found by its
// search stays, and the answer is S_FALSE.
HRESULT KOVEDrwTableModel::RemoveApplicativeExtension()
{
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    const KOVISpecAttrKey* key = attributes->GetAttrKey(ApplicativeExtension);
    // Fetched before the value is unset, since the extension is told afterwards, when the table no
    // longer refers to it.
    const KOVISpecObject_var stored = attributes->GetSpecObject(key);
    if (!stored) return S_FALSE;
    const HRESULT result = attributes->UnsetValue(key);
    if (const KOVIAnnTableAppExtension_var extension = stored) extension->OnRemovedFromTable();
    return result;
}

// --- what was activated

namespace {

constexpr const char *WrappingActivation = "WrappingActivation", *OrientInDittoActivation = "OrientInDittoActivation";

// Gives 0 when the property cannot be read, which callers take as not activated.
int ReadActivation(const KOVIProperty_var& table, const char* name)
{
    CORBAAny value;
    std::uint16_t activation = 0;
    if (KOVCheckHandle(table) && Succeeded(table->GetValue(name, value))) value.Extract(activation);
    return activation;
}

HRESULT Activate(const KOVIProperty_var& table, const char* name)
{
    if (!KOVCheckHandle(table)) return E_UNEXPECTED;
    // Written as a 16-bit number, the same type that ReadActivation extracts.
    table->SetValue(name, std::uint16_t(2));
    return S_OK;
}

} // namespace

int KOVEDrwTableModel::GetWrappingActivation() { return ReadActivation(this, WrappingActivation); }
HRESULT KOVEDrwTableModel::SetWrappingActivation() { return Activate(this, WrappingActivation); }
int KOVEDrwTableModel::GetOrientInDittoActivation() { return ReadActivation(this, OrientInDittoActivation); }
HRESULT KOVEDrwTableModel::SetOrientInDittoActivation() { return Activate(this, OrientInDittoActivation); }

KOV_BOA(KOVIDrwTableModel, KOVEDrwTableModel, "DrwTable")
