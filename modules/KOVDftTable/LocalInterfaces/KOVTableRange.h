#pragma once
#include "KOVIDrwTable.h"
#include "KOVTableGrid.h"
#include <algorithm>
#include <optional>
#include <type_traits>

/// The cell whose text is shown for a cell: its own unless it is merged.
KOVTableCell KOVFindShownCell(const KOVIDrwTable_var& table, KOVTableCell cell);
KOVBaseUnknown_var KOVGetShownText(const KOVIDrwTable_var& table, KOVTableCell cell);

/// The cells of a table from one corner to the other, as displayed. What is done to cells is done to those that the
/// editor has selected, or to all when it has none:
///
///     KOVTableRange range;
///     if (Failed(range.ReadSelection(this))) return E_UNEXPECTED;
///     if (range.IsEmpty()) range = KOVTableRange::GetAll(table);
///     range.VisitCells<KOVIDrwText>(table, [&](const KOVIDrwText_var& text) { ... });
struct KOVTableRange {
    KOVTableCell first, last; ///< all zeros when nothing is selected

    static KOVTableRange GetAll(const KOVIDrwTable_var& table);
    /// E_UNEXPECTED, and reported, for a feature without an editor.
    HRESULT ReadSelection(KOVBaseUnknown* table);

    bool IsEmpty() const { return *this == KOVTableRange(); }
    long long GetNbCells() const { return (last.row - first.row + 1LL) * (last.column - first.column + 1LL); }
    bool operator==(const KOVTableRange&) const = default;

    /// Calls `visit(cell)` row by row. One that answers a bool ends the visit with false.
    template <class Visitor> void Visit(Visitor&& visit) const
    {
        for (int row = std::max(first.row, 1); row <= last.row; ++row)
            for (int column = std::max(first.column, 1); column <= last.column; ++column)
                if constexpr (std::is_void_v<std::invoke_result_t<Visitor, KOVTableCell>>)
                    visit(KOVTableCell{row, column});
                else if (!visit(KOVTableCell{row, column}))
                    return;
    }
    /// Leaves out the cells that a merged block shows another one for.
    template <class Visitor> void VisitShown(const KOVIDrwTable_var& table, Visitor&& visit) const
    {
        Visit([&](KOVTableCell cell) {
            const bool isShown = KOVFindShownCell(table, cell) == cell;
            if constexpr (std::is_void_v<std::invoke_result_t<Visitor, KOVTableCell>>) {
                if (isShown) visit(cell);
            } else {
                return !isShown || visit(cell);
            }
        });
    }
    /// Do the same with the texts of the cells, or with another interface of theirs. Cells without it are left out.
    template <class I, class Visitor> void VisitCells(const KOVIDrwTable_var& table, Visitor&& visit) const
    {
        Visit([&](KOVTableCell cell) { return Ask<I>(table, cell, visit); });
    }
    template <class I, class Visitor> void VisitShownCells(const KOVIDrwTable_var& table, Visitor&& visit) const
    {
        VisitShown(table, [&](KOVTableCell cell) { return Ask<I>(table, cell, visit); });
    }

private:
    template <class I, class Visitor>
    static auto Ask(const KOVIDrwTable_var& table, KOVTableCell position, Visitor& visit)
    {
        KOVBaseUnknown_var cell;
        table->GetCell(position.row, position.column, cell);
        const KOVHandle<I> asked = cell;
        if constexpr (std::is_void_v<std::invoke_result_t<Visitor&, const KOVHandle<I>&>>) {
            if (asked) visit(asked);
        } else {
            return !asked || visit(asked);
        }
    }
};

/// What the cells of a range have in common: the value of the first, and whether the others have the same.
///
///     KOVCommonValue<int> anchors;
///     range.Visit([&](KOVTableCell cell) { return anchors.Add(GetAnchor(cell)); });
///     return anchors.Read(anchor);
template <class Value> class KOVCommonValue {
public:
    /// False from the first value on that differs; the others need not be looked at.
    bool Add(const Value& value)
    {
        if (!first_) first_ = value;
        return isCommon_ = isCommon_ && value == *first_;
    }
    /// `KOV_S_NOVALUE`, and the first value, when they differ. Without any, the value stays as it is.
    HRESULT Read(Value& value) const
    {
        if (first_) value = *first_;
        return isCommon_ ? S_OK : KOV_S_NOVALUE;
    }

private:
    std::optional<Value> first_;
    bool isCommon_ = true;
};
