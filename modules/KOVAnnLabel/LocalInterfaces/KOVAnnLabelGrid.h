#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"
#include <array>
#include <map>
#include <optional>
#include <vector>

KOV_DECLARE_HANDLE(KOVIDrwTable);

/// A table in a label beside its definition's: which cells are the same, and what the label's user made of them, of
/// rows and of columns. Each cell notes what it was given.
class KOVAnnLabelGrid {
public:
    /// Cells are known by their names, for another edition of the definition by `origins`: which cell of the table each
    /// of the source is. Where they have no notes, in older documents, `isLeft` says whether the user left the table as
    /// it was.
    KOVAnnLabelGrid(const KOVIDrwTable_var& source, const KOVIDrwTable_var& table, const std::vector<int>& origins,
                    bool isLeft);

    /// The label's text for each cell of the source; null for a new cell.
    const KOVListValKOVBaseUnknown_var& GetTexts() const { return texts_; }
    /// Whether somebody gave the table other cells, or moved them.
    bool IsRearranged() const { return isRearranged_; }
    /// Whether the label's user merged a cell of the table with others, or parted it from them.
    bool HasOwnLinks(int cell) const { return isChanged_[Links][std::size_t(cell)]; }
    /// Whether the source has merged a cell with others since, so that its text isn't shown any more.
    bool IsHiddenNow(int cell) const;
    /// Whether merged cells still lie together, and rows and columns are still the same.
    bool CanKeepChanges() const;
    /// Gives what the label's user made to the table, which has the cells of the source now.
    void KeepChanges() const;

    static void NoteCells(const KOVIDrwTable_var& source, const KOVListValKOVBaseUnknown_var& texts);

private:
    enum Setting { Links, Borders, Anchor, Height, Width, NbSettings };
    static constexpr std::array Settings{Links, Borders, Anchor, Height, Width};
    static constexpr std::array<const char*, NbSettings> Names{"Links", "Borders", "Anchor", "Height", "Width"};

    /// A table as displayed, row by row.
    struct View {
        explicit View(const KOVIDrwTable_var& table);
        int GetRow(int cell) const { return (cell - 1) / nbColumns + 1; }
        int GetColumn(int cell) const { return (cell - 1) % nbColumns + 1; }
        double Get(Setting setting, int cell) const;

        int nbColumns = 0;
        KOVListValKOVBaseUnknown_var texts;
        KOVRawCollint links, borders, anchors;
        KOVRawColldouble heights, widths;
    };
    struct Block {
        int firstRow, firstColumn, lastRow, lastColumn;
    };
    /// What the user gave to rows or columns, by their numbers in the source; nothing to those that were left.
    using Sizes = std::map<int, std::optional<double>>;

    void FindCells(const std::vector<int>& origins, bool isLeft);
    bool IsChanged(Setting setting, int cell) const;
    bool FindSizes(Setting setting, Sizes& sizes) const;
    bool FindBlocks(std::vector<Block>& blocks) const;
    void Merge(const Block& block) const;

    const KOVIDrwTable_var source_, table_;
    const View now_, own_; ///< the source, and the table as it was
    KOVListValKOVBaseUnknown_var texts_;
    bool isRearranged_ = false;
    std::vector<int> origins_;                            ///< of each cell of the source, the label's, or 0
    std::array<std::vector<bool>, NbSettings> isChanged_; ///< by the label's cells
};
