/*
 * Lets named values of a table be read, written and visited. Reading and writing both sort a name
 * by its prefix: a cell's text goes through GetCellText, row and column counts or row changes go
 * to the table's interfaces, and whatever is left is treated as a text property. Writes pass
 * through DoSetSpecificValue, which refreshes the table once after Write has succeeded. Visitors
 * are handed on to the cells. One class serves the three interfaces bound at the end.
 */
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrwTextInstanceAdapter.h"
#include "KOVIDftTable.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIYubParmFactory.h"
#include "KOVTableRange.h"
#include "TIEKOVIInstance.h"
#include "TIEKOVIInstanceAttributes.h"
#include "TIEKOVIParmPublisher.h"
#include <optional>

namespace {

/// What follows a prefix of a name; nothing for a name with another beginning.
std::optional<KOVUnicodeString> GetRest(const KOVUnicodeString& name, std::u16string_view prefix)
{
    // An empty optional means another name, while a name that equals the prefix gives an empty
    // string, so callers can tell the two apart.
    if (!name.GetView().starts_with(prefix)) return {};
    return KOVUnicodeString(name.GetView().substr(prefix.size()));
}

/// A table as rules and formulas see it. Besides what all annotations have:
///
/// - "TextStringInCell2.3", the text in row 2 and column 3;
/// - "Underline" and the other properties of `KOVReadNamedProperty`, of the whole table;
/// - only to be read: "NbRows" and "NbColumns";
/// - only to be written, with any value: "AddRow2" and "RemoveRow2", which change the table.
class KOVEDrwTableInstance : public KOVAnnInstanceAdapter {
public:
    using KOVAnnInstanceAdapter::KOVAnnInstanceAdapter;

protected:
    KOVUnicodeString DoGetTypeName() const override { return "DrwTable"; }
    KOVIValue_var DoGetSpecificValue(const KOVUnicodeString& name) override;
    HRESULT DoSetSpecificValue(const KOVUnicodeString& name, const KOVIValue_var& value) override;
    HRESULT DoVisitSpecific(KOVIVisitor* visitor, int recursive) override;
    KOVBaseUnknown_var DoGetFirstText() override;

private:
    static HRESULT ParseCellAttributeName(const KOVUnicodeString& numbers, KOVTableCell& cell);
    /// Null for what is no cell.
    static KOVIDrwText_var GetCellText(const KOVIDrwTable_var& table, const KOVUnicodeString& numbers);
    HRESULT Write(const KOVUnicodeString& name, const KOVIValue_var& value, KOVITextProperties& properties);
};

/// Takes the row and column behind the prefix of a name, as "2.3".
HRESULT KOVEDrwTableInstance::ParseCellAttributeName(const KOVUnicodeString& numbers, KOVTableCell& cell)
{
    const int point = numbers.SearchSubString(".");
    // There must be something on both sides of the point: ".3" has it at index 0 and "2." at the
    // last index, so both are refused before anything is converted.
    if (!KOVCheckTrue(point > 0 && point < numbers.GetLengthInChar() - 1)) return E_UNEXPECTED;
    // For "2.3" the point is at index 1, so one character from the start gives row 2 and the rest
    // from index 2 gives column 3. Whether the table has such a cell isn't checked here.
    const bool areNumbers = numbers.GetSubString(0, point).ConvertToNum(cell.row) &&
                            numbers.GetSubString(point + 1).ConvertToNum(cell.column);
    return areNumbers ? S_OK : E_FAIL;
}

KOVIDrwText_var KOVEDrwTableInstance::GetCellText(const KOVIDrwTable_var& table, const KOVUnicodeString& numbers)
{
    KOVTableCell cell;
    // A name that can't be parsed ends here, so that the cell, whose numbers may be only half set,
    // is never looked up.
    if (Failed(ParseCellAttributeName(numbers, cell))) return nullptr;
    const KOVBaseUnknown_var text = KOVGetShownText(table, cell);
    return KOVCheckTrue(bool(text)) ? text : nullptr;
}

/// Of the selected cells, or of all. Where texts differ, that of the first counts; the cells of a large table aren't
/// compared at all.
KOVBaseUnknown_var KOVEDrwTableInstance::DoGetFirstText()
{
    const KOVIDrwTable_var table(this);
    KOVTableRange cells;
    if (!KOVCheckHandle(table) || Failed(cells.ReadSelection(this))) return nullptr;
    // A range may begin below 1; it is raised to the first row or column, so that a first row of 0
    // and a first column of 3 lead to cell 1, 3.
    return KOVGetShownText(table, {std::max(cells.first.row, 1), std::max(cells.first.column, 1)});
}

KOVIValue_var KOVEDrwTableInstance::DoGetSpecificValue(const KOVUnicodeString& name)
{
    const KOVIDrwTable_var table(this);
    const KOVIDrwTextProperties_var properties(this);
    if (!KOVCheckHandle(table) || !KOVCheckHandle(properties)) return nullptr;

    const KOVIYubParmFactory_var factory = KOVParmDictionary::GetVolatileFactory();
    // Stays null when a branch fails, and the null then becomes the result at the end.
    KOVIYubParm_var parameter;
    int count = 0;
    if (const auto numbers = GetRest(name, u"TextStringInCell")) {
        KOVUnicodeString string;
        const KOVIDrwText_var text = GetCellText(table, *numbers);
        if (text && Succeeded(text->GetStringAt(string, 0, 0))) parameter = factory->CreateString(name, string);
    } else if (name == "NbRows") {
        if (Succeeded(table->GetNbRows(count))) parameter = factory->CreateInteger(name, count);
    } else if (name == "NbColumns") {
        if (Succeeded(table->GetNbColumns(count))) parameter = factory->CreateInteger(name, count);
    } else {
        // The table itself is asked first, which shows whether the name is a property at all; only
        // then is a text looked for.
        parameter = KOVReadNamedProperty(*properties, name);
        const KOVIDrwTextProperties_var first = parameter ? DoGetFirstText() : nullptr;
        // The first text's value replaces that of the table, which is kept only when there is no
        // such text.
        if (first) parameter = KOVReadNamedProperty(*first, name);
    }
    return parameter ? parameter->Value() : nullptr;
}

HRESULT KOVEDrwTableInstance::DoSetSpecificValue(const KOVUnicodeString& name, const KOVIValue_var& value)
{
    const KOVIDrwTextProperties_var properties(this);
    if (!KOVCheckHandle(value) || !KOVCheckHandle(properties)) return E_UNEXPECTED;
    const HRESULT result = Write(name, value, *properties);
    // Done here once for whatever Write changed; a failed write causes no refresh.
    if (Succeeded(result)) properties->Refresh(KOVRefreshProperties);
    return result;
}

HRESULT KOVEDrwTableInstance::Write(const KOVUnicodeString& name, const KOVIValue_var& value,
                                    KOVITextProperties& properties)
{
    const KOVIDrwTable_var table(this);
    const KOVIDftTable_var facade(this);
    if (!KOVCheckHandle(table) || !KOVCheckHandle(facade)) return E_UNEXPECTED;
    int row = 0;
    if (const auto numbers = GetRest(name, u"TextStringInCell")) {
        KOVUnicodeString string;
        const KOVIDrwText_var text = GetCellText(table, *numbers);
        // A name that leads to no cell and a value that isn't a string fail alike, before the text
        // is touched.
        return text && Succeeded(value->AsString(string)) ? text->SetStringAt(string, 0, 1) : E_FAIL;
    }
    // The row comes from the name, not from the value: "RemoveRow2" deletes row 2 whatever value
    // is given with it.
    if (const auto number = GetRest(name, u"RemoveRow"))
        return number->ConvertToNum(row) ? table->DeleteRow(row) : E_FAIL;
    // Rows are added through KOVIDftTable but deleted through KOVIDrwTable, which is why both are
    // required above.
    if (const auto number = GetRest(name, u"AddRow")) return number->ConvertToNum(row) ? facade->AddRow(row) : E_FAIL;
    // Names without one of the three prefixes all end here, including "NbRows" and "NbColumns",
    // which have no branch of their own for writing.
    return KOVWriteNamedProperty(properties, name, value);
}

HRESULT KOVEDrwTableInstance::DoVisitSpecific(KOVIVisitor* visitor, int recursive)
{
    if (!KOVCheckPointer(visitor)) return E_INVALIDARG;
    const KOVIDrwTable_var table(this);
    KOVListValKOVBaseUnknown_var cells;
    // A table without cells counts as an error here, not as an empty visit.
    if (!KOVCheckHandle(table) || !KOVCheckTrue(Succeeded(table->GetCells(cells)) && !cells.IsEmpty()))
        return E_UNEXPECTED;
    // A cell that can't publish is passed over, and what a visit returns doesn't stop the visits
    // of the remaining cells.
    for (const KOVIParmPublisher_var cell : cells)
        if (KOVCheckPointer(cell.Get())) cell->VisitChildren(visitor, recursive);
    return S_OK;
}

} // namespace

KOV_TIE(KOVIInstance, KOVEDrwTableInstance, "DrwTable")
KOV_TIE(KOVIInstanceAttributes, KOVEDrwTableInstance, "DrwTable")
KOV_TIE(KOVIParmPublisher, KOVEDrwTableInstance, "DrwTable")
