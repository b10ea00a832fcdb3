#pragma once
#include "KOVTableAttributes.h"
#include <vector>

/// The borders between the rows of a table, or between its columns, as displayed: number n lies behind line n, 0 before
/// the first. Each is a side of two cells, and both are given it.
///
/// When lines come, go or change their places, the outer borders stay with the table, and those between lines that stay
/// beside each other stay too. Each other one goes with the line before it; only the one before the last line is that
/// line's own, as tables that are read upwards have their header there.
///
/// `Cells` answers `GetCount(kind)`, and reads and writes the sides of a cell: `GetBorders(cell)`, `SetBorders(cell,
/// borders)`.
template <class Cells> class KOVTableBorders {
public:
    KOVTableBorders(Cells cells, KOVDrwTableIndex kind)
        : cells_(cells), isRow_(kind == KOVIndexOfRow), nbLines(cells.GetCount(kind)),
          length(cells.GetCount(KOVAcross(kind)))
    {
    }

    /// Where its two cells don't agree, what is drawn counts.
    bool Has(int number, int place) const
    {
        return number < nbLines ? HasSide(number + 1, place, GetBefore()) : HasSide(number, place, GetAfter());
    }
    /// What lies behind a line that gets another neighbour there. The last one has what it has before it.
    bool HasBehind(int line, int place) const
    {
        if (line == nbLines) return Has(line - 1, place);
        const bool isOfLast = line == nbLines - 1 && line > 1;
        return Has(line, place) && (!isOfLast || Has(line - 1, place));
    }
    /// What remains between its neighbours when a line goes.
    bool HasAround(int line, int place) const
    {
        if (line == nbLines) return Has(line, place);
        return Has(line - 1, place) || (line > 1 && line == nbLines - 1 && Has(line, place));
    }

    void Set(int number, int place, bool on)
    {
        if (number > 0) SetSide(number, place, GetAfter(), on);
        if (number < nbLines) SetSide(number + 1, place, GetBefore(), on);
    }

    // The side of the cell before a border alone.
    bool HasAfter(int line, int place) const { return HasSide(line, place, GetAfter()); }
    void SetAfter(int line, int place, bool on) { SetSide(line, place, GetAfter(), on); }

private:
    int GetBefore() const { return isRow_ ? KOVBorderTop : KOVBorderLeft; }
    int GetAfter() const { return isRow_ ? KOVBorderBottom : KOVBorderRight; }
    KOVTableCell GetCell(int line, int place) const
    {
        return isRow_ ? KOVTableCell{line, place} : KOVTableCell{place, line};
    }
    bool HasSide(int line, int place, int side) const { return cells_.GetBorders(GetCell(line, place)) & side; }
    void SetSide(int line, int place, int side, bool on)
    {
        const KOVTableCell cell = GetCell(line, place);
        const int borders = cells_.GetBorders(cell);
        if (bool(borders & side) != on) cells_.SetBorders(cell, borders ^ side);
    }

    Cells cells_;
    const bool isRow_;

public:
    const int nbLines, length; ///< how many lines there are, and cells on each
};

/// The cells of a table itself.
class KOVStoredBorders {
public:
    explicit KOVStoredBorders(const KOVISpecAttrAccess_var& table) : table_(table), grid_(KOVReadTableGrid(table)) {}
    int GetCount(KOVDrwTableIndex kind) const { return grid_.GetCount(kind); }
    int GetBorders(KOVTableCell cell) const;
    void SetBorders(KOVTableCell cell, int borders) const;

private:
    const KOVISpecAttrAccess_var table_;
    const KOVTableGrid grid_;
};

/// The borders of new lines, to be drawn when these are there. They are parted by borders where their neighbours are.
class KOVBordersOfNewLines {
public:
    /// The new lines will begin with number `first`.
    KOVBordersOfNewLines(const KOVISpecAttrAccess_var& table, KOVDrwTableIndex kind, int first);
    void Draw(int count) const;

private:
    struct Place {
        bool before, between, after;
    };
    const KOVISpecAttrAccess_var table_;
    const KOVDrwTableIndex kind_;
    const int first_;
    std::vector<Place> places_;
};
