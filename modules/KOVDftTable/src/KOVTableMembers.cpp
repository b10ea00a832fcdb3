/*
 * Reads and changes whether the texts in a table's cells are inactive, and which layer they are
 * on. A row counts as hidden when the text of its first cell is inactive. KOVHiddenRows is built
 * before rows are altered and keeps each first text with its state; Restore then applies these
 * states, by row number, to the texts that have since come first.
 */
#include "KOVTableMembers.h"
#include "KOVDrwAnnotWithLeadVisuExt.h"
#include "KOVDrwGenericFactory.h"
#include "KOVIActivate.h"
#include "KOVIDrwTable.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIVisProperties.h"
#include "KOVKeysDrwAnnotationComponent.h"

namespace {

bool IsInactive(const KOVBaseUnknown_var& text) { return KOVDrwAnnotWithLeadVisuExt::IsInactive(text.GetObject()); }

void SetInactive(const KOVBaseUnknown_var& text, bool inactive)
{
    const KOVIActivateInternal_var activity = text;
    // Switches only on a difference; a text without this interface is left alone.
    if (activity && IsInactive(text) != inactive) inactive ? activity->Deactivate() : activity->Activate();
}

unsigned GetLayer(KOVBaseUnknown* object)
{
    const KOVIVisProperties_var properties(object);
    KOVVisPropertiesValues values;
    unsigned layer = 0;
    if (properties) properties->GetPropertiesAtt(values, KOVVPLayer, KOVGeometryNone);
    values.GetLayer(layer);
    return layer;
}

/// The text of a row's first cell; null for one that is merged with the row above.
KOVBaseUnknown_var GetFirst(const KOVIDrwTable_var& table, int row)
{
    // The outputs start as the cell's own position, so a lookup that writes nothing still leads to
    // the cell in this row.
    int firstRow = row, firstColumn = 1, nbRows = 0, nbColumns = 0, masterRow = row, masterColumn = 1;
    table->GetMergeInfos(row, 1, firstRow, firstColumn, nbRows, nbColumns, masterRow, masterColumn);
    KOVBaseUnknown_var text;
    // With a first cell merged over rows 2 and 3, row 2 gives the master's text, while row 3 gets
    // firstRow 2 and so null.
    if (firstRow == row) table->GetCell(masterRow, masterColumn, text);
    return text;
}

} // namespace

bool KOVIsRowHidden(const KOVIDrwTable_var& table, int row) { return IsInactive(GetFirst(table, row)); }

void KOVSettleInTable(KOVBaseUnknown* table, const KOVISpecObject_var& text)
{
    if (!KOVISpecAttrAccess_var(text)->GetSpecObject(KOVKeySetDraftCatalog::DrwAnnotationComponentInactivationFlag))
        KOVDrwGenericFactory::CreateActivity(text);
    const unsigned layer = GetLayer(table);
    if (GetLayer(text.GetObject()) == layer) return;
    KOVVisPropertiesValues values;
    values.SetLayer(layer);
    if (const KOVIVisProperties_var properties = text)
        properties->SetPropertiesAtt(values, KOVVPLayer, KOVGeometryNone);
}

KOVHiddenRows::KOVHiddenRows(KOVBaseUnknown* table) : table_(table)
{
    int count = 0;
    table_->GetNbRows(count);
    rows_.reserve(std::size_t(count));
    for (int row = 1; row <= count; ++row) {
        const KOVBaseUnknown_var first = GetFirst(table_, row);
        rows_.push_back({first, IsInactive(first)});
    }
}

void KOVHiddenRows::Restore() const
{
    for (int row = 1; row <= int(rows_.size()); ++row) {
        const auto& [first, isHidden] = rows_[std::size_t(row - 1)];
        const KOVBaseUnknown_var before = first.Get(), now = GetFirst(table_, row);
        // If row 3 was hidden and now begins with another text, that one is made inactive. A row
        // that still begins with the same text keeps whatever state this text has.
        if (!now || now == before || IsInactive(now) == isHidden) continue;
        SetInactive(now, isHidden);
        if (isHidden && before) SetInactive(before, false); // it would stay away when the row comes back
    }
}
