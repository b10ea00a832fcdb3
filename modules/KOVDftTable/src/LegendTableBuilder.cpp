/*
 * Fills rows of a legend table, one entry per row, with a designation, a picture of the symbol,
 * counts per container and a total. Call NextItem first, and BuildRowWithCurrentItem only after it
 * has returned true. The strategy decides which columns are used and how containers are sorted;
 * FindColumns checks its answers against the table's size before WriteRow changes a cell. The
 * picture is made by printing the symbol's representation to a temporary file and reading that
 * back.
 */
#include "LegendTableBuilder.h"
#include "KOVCheck.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVIDftTableEditor.h"
#include "KOVIDibComponentLightVisu.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVKeptTableSelection.h"
#include "KOVPrint.h"
#include "KOVTracedObject.h"
#include "KOVUpdateRun.h"
#include "KOVVectorImage.h"
#include "KOVVisManager.h"
#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <tuple>

namespace {

const KOVTrace Trace("DRW_AnnLTE", "Traces for Legend Table creation follow up");

/// The symbols with their designations, without counts.
class AnnDefaultColumnMappingStrategy : public AnnPropertyColumnMappingStrategy {
public:
    int GetColumnIndex(int role) override
    {
        switch (role) {
        case RoleDesignation:
            return 2;
        case RoleSymbol:
            return 1;
        case RoleFirstContainer:
        // Negative leaves the column out, whereas 0 would stand for the table's last column.
        case RoleTotal:
            return -1;
        default:
            return KOVCheckMessage("Invalid parameter"), -1;
        }
    }
    KOVUnicodeString GetEmptyCountText() override { return "-"; }
    ContainerComparator GetContainerComparator() override
    {
        // No container comes before another, so the stable sort keeps the order in which they were
        // given.
        return [](KOVBaseUnknown*, KOVBaseUnknown*) { return false; };
    }
};

AnnPropertyColumnMappingStrategy_var GetDefaultStrategy()
{
    // One instance can serve all builders, as it has no state.
    static const AnnPropertyColumnMappingStrategy_var strategy(new AnnDefaultColumnMappingStrategy);
    return strategy;
}

// --- pictures of symbols

/// A folder that nobody else can know or foresee, and which goes with all that is in it.
class TemporaryFolder {
public:
    TemporaryFolder()
    {
        std::error_code error;
        path_ = std::filesystem::temp_directory_path(error) / "KOVLegend.XXXXXX";
        // The template must end in six X, which mkdtemp overwrites in path_ with the name of the
        // folder it creates. An empty path_ marks failure, for the bool test and the destructor
        // alike.
        if (error || !mkdtemp(path_.data())) path_.clear();
    }
    // A copy would delete the folder while the other object still uses it.
    TemporaryFolder(const TemporaryFolder&) = delete;
    ~TemporaryFolder()
    {
        std::error_code error;
        // With the error code, a failed removal does not throw out of the destructor.
        if (!path_.empty()) std::filesystem::remove_all(path_, error);
    }
    explicit operator bool() const { return !path_.empty(); }
    std::string GetFile(const char* name) const { return path_ + '/' + name; }

private:
    std::string path_;
};

/// Prints a representation, in its own size, and reads the file as a picture.
KOVVectorImage_var PrintRepToVectorImage(const KOVRep_var& rep)
{
    constexpr float Margin = 0.5f; // half a wide line may stand over the box
    const KOV2DRep_var drawn = KOVSysDynamicCast<KOV2DRep>(rep.GetObject());
    if (!KOVCheckHandle(drawn)) return nullptr;
    if (auto* const bag = KOVSysDynamicCast<KOV2DBagRep>(drawn.GetObject())) {
        // The matrix is reset before the box is computed, so that the box matches what is then
        // printed.
        bag->SetMatrix({});
        bag->ComputeBoundingElement();
    }
    // Must live until the image has been created from the file, since its destructor deletes both.
    const TemporaryFolder folder;
    if (!KOVCheckTrue(bool(folder))) return nullptr;
    const std::string file = folder.GetFile("Symbol_tmp.svg");
    KOVPrint2DRepImage page = KOVPrint2DRepImage::Fit(drawn, Margin);
    page.hasHiddenLayers = true; // a legend tells what a drawing uses, whatever is seen of it today
    if (!KOVCheckTrue(KOVPrintFileDevice(file, "SVG").Print(page))) return nullptr;
    const KOVVectorImage_var image = KOVVectorImage::CreateFromFile(file);
    return KOVCheckHandle(image) ? image : nullptr;
}

KOVVectorImage_var CreateSymbolImage(const KOVBaseUnknown_var& item)
{
    const KOVIDibComponentLightVisu_var visu = item;
    KOVVisManager* const manager = KOVVisManager::GetVisManager();
    if (!KOVCheckHandle(visu) || !KOVCheckPointer(manager)) return nullptr;
    const KOV2DViewpoint_var viewpoint(new KOV2DViewpoint); // so that all in the symbol is up to date
    if (!KOVCheckSuccess(manager->AttachTo(item.GetObject(), viewpoint))) return nullptr;
    return PrintRepToVectorImage(visu->GiveRep());
}

// --- cells

bool WriteCell(const KOVIDrwTable_var& table, int row, int column, const KOVUnicodeString& string)
{
    KOVBaseUnknown_var cell, shown;
    if (Failed(table->GetCell(row, column, cell)) || Failed(table->GetCellContent(row, column, shown))) return false;
    // Content other than the cell's own text is cleared first. Example: a row built earlier with a
    // picture in this column.
    if (!(shown == cell) && Failed(table->ClearCells(row, column, 1, 1))) return false; // a picture would hide the text
    const KOVIDrwText_var text = cell;
    return KOVCheckHandle(text) && Succeeded(text->SetStringAt(string, 0, 0));
}

/// A symbol without picture leaves the cell as it is.
bool ShowSymbol(const KOVIDrwTable_var& table, int row, int column, const KOVBaseUnknown_var& item)
{
    const KOVVectorImage_var image = CreateSymbolImage(item);
    // Counts as success, so that one symbol that cannot be drawn does not stop the row.
    if (!image) return true;
    const KOVIDftTableEditor_var editor = table;
    const KOVKeptTableSelection selection(table.GetObject());
    // Anchor and picture go to the selected cell, so selecting comes first; a failing step skips
    // the rest.
    return Succeeded(editor->ResetSelection()) && Succeeded(editor->SelectCells(row, column, row, column)) &&
           Succeeded(KOVIDrwTextProperties_var(table)->SetAnchorPoint(KOVAnchorMiddleCenter)) &&
           Succeeded(editor->SetPicture(image.GetObject()));
}

} // namespace

bool LegendTableOrder::operator()(const Designation& one, const Designation& other) const
{
    auto getKey = [](const Designation& each) {
        // Compares SortText first, and each order only when all before it are equal. DisplayText
        // has no part in it, so designations that differ only there are equivalent.
        return std::tie(each.SortText, each.Order1, each.Order2, each.Order3);
    };
    return getKey(one) < getKey(other);
}

LegendTableBuilder::LegendTableBuilder(std::shared_ptr<const LegendTableEntries> entries,
                                       KOVListValKOVBaseUnknown_var containers,
                                       const AnnPropertyColumnMappingStrategy_var& strategy)
    : entries_(std::move(entries)), containers_(std::move(containers)),
      strategy_(strategy ? strategy : GetDefaultStrategy())
{
    // Uses the member, not the parameter, which may be null. The sorted order is also the order of
    // the count columns.
    std::stable_sort(containers_.begin(), containers_.end(),
                     [isBefore = strategy_->GetContainerComparator()](const auto& one, const auto& other) {
                         return isBefore(one.GetObject(), other.GetObject());
                     });
}

bool LegendTableBuilder::NextItem()
{
    // The first call goes to the first entry instead of past it. Two entries give true, true,
    // false, and further calls stay at the end and give false.
    if (!hasBegun_)
        current_ = entries_->begin();
    else if (current_ != entries_->end())
        ++current_;
    hasBegun_ = true;
    return current_ != entries_->end();
}

/// Of a row, counted from 1; 0 for what the table leaves out.
struct LegendTableBuilder::Columns {
    int designation = 0, symbol = 0, firstContainer = 0, total = 0;
};

HRESULT LegendTableBuilder::FindColumns(int nbColumns, Columns& columns) const
{
    using Strategy = AnnPropertyColumnMappingStrategy;
    columns.designation = strategy_->GetColumnIndex(Strategy::RoleDesignation);
    columns.symbol = strategy_->GetColumnIndex(Strategy::RoleSymbol);
    // Designation and symbol are required, so here 0 and negative numbers are errors, unlike for
    // the counts.
    for (int column : {columns.designation, columns.symbol})
        if (column < 1 || column > nbColumns) return E_FAIL;

    auto findCounts = [&](int role) {
        const int column = strategy_->GetColumnIndex(role);
        // In a table of 5 columns, 3 stays 3, 0 becomes 5, and -1 becomes 0, which means left out.
        return column == 0 ? nbColumns : std::max(column, 0);
    };
    columns.firstContainer = findCounts(Strategy::RoleFirstContainer);
    columns.total = findCounts(Strategy::RoleTotal);
    if (columns.firstContainer > nbColumns || columns.total > nbColumns) return E_FAIL;
    // Each container takes one column. From column 3 of 5 there is room for 5 - 3 + 1 = 3
    // containers; a fourth gives E_UNEXPECTED.
    const bool hasRoom = !columns.firstContainer || containers_.Size() <= nbColumns - columns.firstContainer + 1;
    return hasRoom ? S_OK : E_UNEXPECTED;
}

HRESULT LegendTableBuilder::BuildRowWithCurrentItem(const KOVIDrwTable_var& table, int row)
{
    if (!KOVCheckPointer(table.GetObject())) return E_FAIL;
    // ShowSymbol uses both interfaces without a test of its own, so a table lacking one is refused
    // before anything is written.
    if (!KOVCheckHandle(KOVIDftTableEditor_var(table)) || !KOVCheckHandle(KOVIDrwTextProperties_var(table)))
        return E_UNEXPECTED;
    const KOVTracedObject traced(Trace, table.GetObject());
    const KOVDibTraAutoInOutAndIndent scope(Trace, "LegendTableBuilder::BuildRowWithCurrentItem",
                                            "Building row %d of table name=%s @=%x\n", row, traced.Name(),
                                            traced.Address());
    int nbRows = 0, nbColumns = 0;
    if (Failed(table->GetNbRows(nbRows)) || Failed(table->GetNbColumns(nbColumns))) return E_UNEXPECTED;
    if (!KOVCheckTrue(row >= 1 && row <= nbRows) || !KOVCheckTrue(current_ != entries_->end())) return E_FAIL;
    Columns columns;
    const HRESULT result = FindColumns(nbColumns, columns);
    return Succeeded(result) ? WriteRow(table, row, columns) : result;
}

HRESULT LegendTableBuilder::WriteRow(const KOVIDrwTable_var& table, int row, const Columns& columns) const
{
    const KOVUpdateRun run; // so that the table is drawn once
    const auto& [designation, entry] = *current_;
    // Stops at the first failure; cells written before it keep their new content.
    if (!WriteCell(table, row, columns.designation, designation.DisplayText) ||
        !ShowSymbol(table, row, columns.symbol, entry.item))
        return E_UNEXPECTED;
    for (int i = 1; columns.firstContainer && i <= containers_.Size(); ++i) {
        // A container missing from the counts gets the strategy's text, by default a dash, rather
        // than 0.
        const auto count = entry.counts.find(containers_[i]->GetImpl());
        const KOVUnicodeString text = count == entry.counts.end() ? strategy_->GetEmptyCountText()
                                                                  : KOVUnicodeString::BuildFromNum(count->second);
        // With the first container in column 3, the second one goes to 3 + 2 - 1 = 4.
        if (!WriteCell(table, row, columns.firstContainer + i - 1, text)) return E_UNEXPECTED;
    }
    // The total comes from the entry and is not summed from the containers shown.
    if (columns.total && !WriteCell(table, row, columns.total, KOVUnicodeString::BuildFromNum(entry.total)))
        return E_UNEXPECTED;
    return S_OK;
}
