// How wide the texts of a table may run.
#include "KOVAnnAttributes.h"
#include "KOVDftTextToolbox.h"
#include "KOVDibTolerances.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVEDrwTableModel.h"
#include "KOVIAnnFrameContent.h"
#include "KOVIAnnFrameContentManager.h"
#include "KOVIAnnImageStream.h"
#include "KOVIDrwText.h"
#include "KOVKeysDrwTable.h"
#include "KOVRevision.h"
#include "KOVTableAttributes.h"
#include "KOVTableCells.h"
#include "KOVUpdateRun.h"
#include <optional>
#include <unordered_map>

namespace Keys = KOVKeySetDraftCatalog;

namespace {

double MeasureText(const KOVIDrwText_var& text)
{
    KOVDrwFrameType frame = KOVFrameNone;
    const KOV2DBoundingBox box = KOVDftTextToolbox::BuildTextRep(text, frame, true)->GetBoundingRect(false);
    return box.xmax - box.xmin;
}

/// The width of a text on one line. Each merge across automatic columns asks for those of all their texts: in an update
/// run, one that stays the same is measured once.
double GetTextWidth(const KOVIDrwText_var& text)
{
    struct Measured {
        std::uint64_t revision;
        double width;
    };
    static std::unordered_map<const KOVBaseUnknown*, Measured> known;
    if (!KOVUpdateRun::IsActive()) return MeasureText(text);
    if (known.empty()) KOVUpdateRun::AtEnd([] { known.clear(); });
    const std::uint64_t revision = KOVGetRevision(text);
    const auto found = known.find(text->GetImpl());
    if (found != known.end() && found->second.revision == revision) return found->second.width;
    const double width = MeasureText(text);
    known[text->GetImpl()] = {revision, width};
    return width;
}

/// The texts of a table as they stand now, with a margin on both sides.
class Wrapping {
public:
    Wrapping(KOVBaseUnknown* table, const KOVISpecAttrAccess_var& attributes, float margin)
        : attributes_(attributes), grid_(KOVReadTableGrid(attributes)), margin_(margin),
          words_(attributes->GetIntegerList(Keys::DrwTableCellAttributeList)),
          contents_(std::size_t(grid_.GetNbColumns()))
    {
        const KOVIDrwTableModel_var model(table);
        model->GetVersion(version_);
        activation_ = model->GetWrappingActivation();
    }

    const KOVTableGrid& GetGrid() const { return grid_; }
    bool IsAutomatic(double width) const { return KOVIsAutomaticColumn(width, margin_); }
    double GetWidth(int column) const { return GetSize(KOVIndexOfColumn, column); }

    double MeasureColumn(int column, bool skipMerged) const;
    /// The width of a column, or of its content with the margins.
    double GetFittedWidth(int column);
    /// Wraps a text to a width with margins; with `mergeAware` that of a merged cell to the width of its block.
    HRESULT Wrap(KOVTableCell cell, double width, bool mergeAware);
    /// Wraps a text to its column. What is written into an empty cell later may make an automatic column wider.
    HRESULT WrapToColumn(KOVTableCell cell);

private:
    double GetSize(KOVDrwTableIndex kind, int line) const
    {
        return KOVReadStoredSize(attributes_, kind, grid_.Convert(kind, line)).value_or(0);
    }
    KOVStoredBlock FindBlock(KOVTableCell cell) const;
    KOVISpecObject_var GetText(int index) const { return attributes_->GetSpecObject(Keys::DrwTableCellList, index); }
    double MeasureContent(int row, const KOVIDrwText_var& text) const;
    double GetTakenMargin(const KOVIDrwText_var& text, double width) const;

    const KOVISpecAttrAccess_var attributes_;
    const KOVTableGrid grid_;
    const double margin_;
    const KOVRawCollint& words_;
    std::vector<std::optional<double>> contents_; ///< what was measured of the columns
    int version_ = 0, activation_ = 0;
};

KOVStoredBlock Wrapping::FindBlock(KOVTableCell cell) const
{
    const int index = grid_.GetStoredIndex(cell);
    if (words_.Size() != grid_.GetNbCells()) return {index, 0, 0, index}; // which cells they mean isn't known
    return KOVFindStoredBlock(words_, grid_.GetStoredCount(KOVIndexOfColumn), index);
}

double Wrapping::MeasureContent(int row, const KOVIDrwText_var& text) const
{
    const KOVIAnnFrameContentManager_var manager = text;
    KOVIAnnFrameContent_var content;
    if (manager) manager->GetFrameContent(content);
    const KOVIAnnImageStream_var picture = content;
    bool isStretched = false;
    if (picture && Succeeded(picture->GetStretchMode(isStretched)) && isStretched) {
        double width = 0, height = 0;
        if (!KOVCheckSuccess(picture->GetImageSize(width, height)) || height <= 0) return 0;
        return GetSize(KOVIndexOfRow, row) * width / height;
    }
    return GetTextWidth(text);
}

double Wrapping::MeasureColumn(int column, bool skipMerged) const
{
    double widest = 0;
    for (int row = 1; row <= grid_.GetNbRows(); ++row) {
        const KOVStoredBlock block = FindBlock({row, column});
        if (skipMerged && (grid_.IsTransposed() ? block.nbRows : block.nbColumns) > 1) continue;
        const KOVIDrwText_var text = GetText(grid_.GetStoredIndex({row, column}));
        if (KOVCheckHandle(text)) widest = std::max(widest, MeasureContent(row, text));
    }
    return widest;
}

double Wrapping::GetFittedWidth(int column)
{
    if (!IsAutomatic(GetWidth(column))) return GetWidth(column);
    std::optional<double>& content = contents_[std::size_t(column - 1)];
    if (!content) content = MeasureColumn(column, true);
    return *content + 2 * margin_;
}

/// What a text leaves free of a width; old tables took no margin off.
double Wrapping::GetTakenMargin(const KOVIDrwText_var& text, double width) const
{
    if (version_ >= 2) return 2 * margin_;
    double present = 0;
    if (version_ == 0 || activation_ != 1) return 0;
    text->GetWrappingWidth(present);
    return width - present > GetDibTolerance(DibLength) ? 2 * margin_ : 0;
}

HRESULT Wrapping::Wrap(KOVTableCell cell, double width, bool mergeAware)
{
    int index = grid_.GetStoredIndex(cell);
    bool hasRoom = !IsAutomatic(width);
    if (const KOVStoredBlock block = FindBlock(cell); mergeAware && block.nbColumns * block.nbRows > 1) {
        const KOVTableCell first = grid_.GetDisplayedCell(block.first),
                           last = grid_.GetDisplayedCell(block.first + block.nbColumns - 1 +
                                                         (block.nbRows - 1) * grid_.GetStoredCount(KOVIndexOfColumn));
        width = 0;
        hasRoom = false;
        const auto [from, to] = std::minmax(first.column, last.column);
        for (int column = from; column <= to; ++column) {
            width += GetFittedWidth(column);
            hasRoom = hasRoom || !IsAutomatic(GetFittedWidth(column));
        }
        index = block.master;
    }
    const KOVIDrwText_var text = GetText(index);
    if (!KOVCheckHandle(text)) return S_FALSE;
    return KOVDftTextToolbox::SetWrappingWidth(text, hasRoom ? KOVWrapped : KOVNotWrapped,
                                               width - GetTakenMargin(text, width));
}

HRESULT Wrapping::WrapToColumn(KOVTableCell cell)
{
    KOVUnicodeString text;
    const bool isAutomatic = IsAutomatic(GetWidth(cell.column));
    const KOVIDrwText_var stored = isAutomatic ? GetText(grid_.GetStoredIndex(cell)) : nullptr;
    if (stored) stored->GetStringAt(text, 0, 0);
    return Wrap(cell, isAutomatic && text.IsEmpty() ? 0 : GetFittedWidth(cell.column), true);
}

} // namespace

HRESULT KOVEDrwTableModel::ActivateWrapping()
{
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    Wrapping wrapping(this, attributes, KOVReadTableMargins(attributes).leftRight);
    const KOVTableGrid& grid = wrapping.GetGrid();
    for (int column = 1; column <= grid.GetNbColumns(); ++column)
        for (int row = 1; row <= grid.GetNbRows(); ++row)
            if (!KOVCheckSuccess(wrapping.WrapToColumn({row, column}))) return E_UNEXPECTED;
    return SetWrappingActivation();
}

HRESULT KOVEDrwTableModel::WrapCells(int nbRows, int row, int nbColumns, int column, float width, float margin,
                                     bool mergeAware)
{
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    Wrapping wrapping(this, attributes, margin);
    const KOVTableGrid& grid = wrapping.GetGrid();
    if (nbRows < 1 || nbColumns < 1 || !grid.Has(KOVIndexOfColumn, column)) return E_INVALIDARG;
    if (row && !grid.Has(KOVIndexOfRow, row)) return E_INVALIDARG;
    const int last = row ? row : std::min(nbRows, grid.GetNbRows());
    for (int each = row ? row : 1; each <= last; ++each)
        if (!KOVCheckSuccess(wrapping.Wrap({each, column}, width, mergeAware))) return E_UNEXPECTED;
    return S_OK;
}

HRESULT KOVEDrwTableModel::ComputeContentWidth(int, int, int column, float& width, bool skipMerged)
{
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    const Wrapping wrapping(this, attributes, 0);
    if (!wrapping.GetGrid().Has(KOVIndexOfColumn, column)) return E_INVALIDARG;
    width = float(wrapping.MeasureColumn(column, skipMerged));
    return S_OK;
}
