#include "KOVTableAttributes.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVKeysDrwTable.h"

namespace Keys = KOVKeySetDraftCatalog;

KOVTableGrid KOVReadTableGrid(const KOVISpecAttrAccess_var& table)
{
    const unsigned counts = unsigned(table->GetInteger(Keys::DrwTableSizeColRowTable));
    const int inversion = table->GetInteger(Keys::DrwTableInvertAtt);
    return {int(counts & 0xFFFF), int(counts >> 16), inversion >= 0 && inversion < 8 ? inversion : KOVTableAsStored};
}

const KOVISpecAttrKey* KOVGetSizesKey(KOVDrwTableIndex kind)
{
    return kind == KOVIndexOfRow ? Keys::DrwTableRowSize : Keys::DrwTableColSize;
}

KOVRawColldouble KOVReadStoredSizes(const KOVISpecAttrAccess_var& table, KOVDrwTableIndex kind)
{
    if (table->HasValue(Keys::DrwTableRowSize) || table->HasValue(Keys::DrwTableColSize))
        return table->GetDoubleList(KOVGetSizesKey(kind));
    KOVRawColldouble sizes;
    for (const double pair : table->GetDoubleList(Keys::DrwTableSizeColRowList)) {
        float width = 0, height = 0;
        Get2FloatsFromDouble(pair, width, height);
        sizes.Append(kind == KOVIndexOfRow ? height : width);
    }
    return sizes;
}

KOVTableMargins KOVReadTableMargins(const KOVISpecAttrAccess_var& table)
{
    KOVTableMargins margins;
    if (table->HasValue(Keys::DrwTableRowMargin) || table->HasValue(Keys::DrwTableColMargin))
        margins = {float(table->GetDoubleList(Keys::DrwTableRowMargin).GetAt(1)),
                   float(table->GetDoubleList(Keys::DrwTableColMargin).GetAt(1))};
    else if (table->HasValue(Keys::DrwTableCellMargin))
        Get2FloatsFromDouble(table->GetDouble(Keys::DrwTableCellMargin, 1), margins.leftRight, margins.topBottom);
    return margins;
}
