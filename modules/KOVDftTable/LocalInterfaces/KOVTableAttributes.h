#pragma once
#include "KOVAnnotVersions.h"
#include "KOVDibTolerances.h"
#include "KOVIDrwTableModel.h"
#include "KOVISpecAttrAccess.h"
#include "KOVTableGrid.h"
#include <optional>

/// How the table stores its cells; it has none when it says that they are too many.
KOVTableGrid KOVReadTableGrid(const KOVISpecAttrAccess_var& table);
/// Before a table is read to be changed: whoever watches it hears of the change now, and not halfway. He may format
/// cells. False, and reported, when he deleted the table or changed its rows and columns.
bool KOVAnnounceTableChange(const KOVISpecAttrAccess_var& table);

/// One `KOVTableCellWord` for each cell. Merged ones of old tables have the borders of the cell that holds their text,
/// with which they are drawn.
KOVRawCollint KOVReadCellWords(const KOVISpecAttrAccess_var& table);

/// The attribute that keeps the sizes of displayed rows or columns, by the number of the stored line that each is.
const KOVISpecAttrKey* KOVGetSizesKey(KOVDrwTableIndex kind);
/// The same sizes, also those of old tables; 0 for a line that has none.
KOVRawColldouble KOVReadStoredSizes(const KOVISpecAttrAccess_var& table, KOVDrwTableIndex kind);
/// One of them, which costs the same in a long table; nothing for a line that has none.
std::optional<double> KOVReadStoredSize(const KOVISpecAttrAccess_var& table, KOVDrwTableIndex kind, int line);
/// Free space beside, and above and below, the content of each cell, also of old tables.
struct KOVTableMargins {
    float leftRight = 0, topBottom = 0;
};
KOVTableMargins KOVReadTableMargins(const KOVISpecAttrAccess_var& table);

/// The margin on each side that the width of a column counts. The first tables add theirs when they are drawn.
constexpr float KOVGetWidthMargin(int version, float leftRight)
{
    return version < KOVSince::ColumnsCountMargins ? 0 : leftRight;
}
float KOVReadWidthMargin(const KOVISpecAttrAccess_var& table);
/// How much wider a column is drawn than its width says.
float KOVReadAddedWidth(const KOVISpecAttrAccess_var& table);
/// The scale mode that a table is drawn with; old ones keep their size on the sheet whatever theirs says. S_OK when it
/// has one.
HRESULT KOVGetTableScaleMode(const KOVIDrwTableModel_var& table, KOVDrwScaleMode& mode);
/// Whether no text fits between these margins: the column is automatic, and fits its content.
constexpr bool KOVIsAutomaticColumn(double width, double margin)
{
    return width <= 2 * margin + GetDibTolerance(DibLength);
}
/// A width of an old table in one of today, whose widths have in them what was added (`KOVReadAddedWidth`).
constexpr double KOVUpgradeWidth(double width, double added)
{
    return KOVIsAutomaticColumn(width, 0) ? width : width + added;
}
