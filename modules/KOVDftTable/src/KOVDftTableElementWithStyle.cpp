/*
 * Carries the values of a drafting style over to a table: text settings, alignment and margins for
 * its cells, then anchor, orientation, graphics and leader for the table as a whole. SetStyle
 * checks its input and lets the version of the standard decide between one look for all cells and
 * a look for the whole table with bands laid over it. SetBand narrows the selection to its rows or
 * columns, because the text settings have no cell range of their own and follow the selection.
 * Alignment gets its cells as an explicit range instead.
 */
#include "KOVAnnModelToolbox.h"
#include "KOVAnnStyleToolbox.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDftDressUpObjectElementWithStyle.h"
#include "KOVDibTolerances.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDftTableEditor.h"
#include "KOVIDrwStandard.h"
#include "KOVIDrwTableModel.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIVisProperties.h"
#include "KOVKeptTableSelection.h"
#include "KOVTableAttributes.h"
#include "KOVTableLeaders.h"
#include "KOVTableRange.h"
#include "KOVUpdateRun.h"
#include <cmath>

namespace {

/// Rows or columns at one side of the table that a style gives a look of their own.
struct Band {
    // Path of the band's group in the style. It serves as the prefix for every value read for the
    // band.
    const char* node;
    KOVDrwTableIndex kind;
    // The lines are counted back from the last row or column, not on from the first.
    bool isAtEnd;
};
/// Where bands cross, a cell looks as the later one says.
constexpr Band Bands[] = {{"CellStyles.LeftColumns", KOVIndexOfColumn, false},
                          {"CellStyles.RightColumns", KOVIndexOfColumn, true},
                          {"CellStyles.TopRows", KOVIndexOfRow, false},
                          {"CellStyles.BottomRows", KOVIndexOfRow, true}};

/// Applies drafting styles to tables. What concerns texts goes to the selected cells, or to all.
class KOVDftTableElementWithStyle : public KOVDftDressUpObjectElementWithStyle {
public:
    using KOVDftDressUpObjectElementWithStyle::KOVDftDressUpObjectElementWithStyle;
    /// What the table refuses is left out.
    HRESULT SetStyle(const KOVIDftStyle_var& style, DftStyleApplyMode mode, DftStyleApplyContext context) override;

protected:
    HRESULT GetObjectType(KOVUnicodeString& type) override { return type = "Table", S_OK; }
    int GetNbAnchorPoints(bool extended, const KOVIDftElementWithLeader_var& element) override;

private:
    void SetTable(const KOVIDftStyle_var& style);
    void SetCellsProperties(const KOVIDftStyle_var& style, const char* prefix);
    void SetAlignment(const KOVIDftStyle_var& style, const char* prefix, const KOVTableRange& cells);
    void SetMargins(const KOVIDftStyle_var& style, const char* prefix);
    HRESULT SetBand(const KOVIDftStyle_var& style, const Band& band);
};

// Neither mode nor context has an influence here. Only a missing or unsuitable style and a missing
// standard give an error; a band that can't be set does not.
HRESULT KOVDftTableElementWithStyle::SetStyle(const KOVIDftStyle_var& style, DftStyleApplyMode, DftStyleApplyContext)
{
    if (!KOVCheckPointer(style.Get())) return E_UNEXPECTED;
    if (!Takes(style)) return E_FAIL;
    const KOVIDrwTable_var table(this);
    KOVIDrwStandard_var standard;
    KOVAnnModelToolbox::GetStandard(this, standard);
    if (!KOVCheckHandle(standard)) return E_UNEXPECTED;

    const KOVUpdateRun run; // the table is drawn once
    // Below this version the style has a single group, Cells, for all cells and margins. From it
    // on, the cell looks are under CellStyles and the margins are read with an empty prefix.
    constexpr int FirstVersionWithBands = 100;
    if (standard->GetVersion() < FirstVersionWithBands) {
        SetCellsProperties(style, "Cells");
        SetMargins(style, "Cells");
        SetAlignment(style, "Cells", KOVTableRange::GetAll(table));
    } else {
        if (!style->HasNode("CellStyles")) KOVCheckMessage("Node CellStyles not found in the xml structure");
        SetCellsProperties(style, "CellStyles.WholeTable");
        SetAlignment(style, "CellStyles.WholeTable", KOVTableRange::GetAll(table));
        // The whole table has to be styled before this loop, as the bands overwrite it. The result
        // of SetBand is dropped on purpose of going on: the other bands are still tried.
        for (const Band& band : Bands)
            if (style->HasNode(band.node)) SetBand(style, band);
        SetMargins(style, "");
    }
    SetTable(style);
    return S_OK;
}

// --- cells

/// What the style doesn't say becomes its default, except for the font.
void KOVDftTableElementWithStyle::SetCellsProperties(const KOVIDftStyle_var& style, const char* prefix)
{
    const KOVIDrwTextProperties_var text(this);
    if (!text) return;
    const KOVStyleGroup values(style, prefix);
    // The font is the exception: a band without font values keeps the font that the whole table
    // was given just before, while its line spacing goes back to 0 and to the mode by content.
    SetFontProperties(style, (prefix + std::string(".Font")).c_str(), text, DftStyleKeepMissing);
    text->SetLineSpacingMode(values.Get("LineSpacingMode", KOVStyleLineSpacings, KOVLineSpacingByContent));
    text->SetLineSpacing(values.Get("LineSpacing", 0.));
    text->SetUnitDisplayMode(values.Is("DisplayUnit", "No") ? KOVUnitHidden : KOVUnitShown);
    KOVAnnStyleToolbox::ApplyScriptStyle(style, prefix, text);
}

void KOVDftTableElementWithStyle::SetAlignment(const KOVIDftStyle_var& style, const char* prefix,
                                               const KOVTableRange& cells)
{
    static constexpr KOVStyleWord<int> Horizontal[] = {{"Center", 1}, {"Right", 2}};
    static constexpr KOVStyleWord<int> Vertical[] = {{"Center", 1}, {"Bottom", 2}};
    const KOVStyleGroup values(style, prefix);
    // Anchors are numbered from 1, first down and then across. "Right" with "Center" gives 3 * 2 +
    // 1 + 1 = 8; a style with neither value gives 1.
    const int anchor =
        3 * values.Get("HorizontalAlignment", Horizontal, 0) + values.Get("VerticalAlignment", Vertical, 0) + 1;
    const KOVIDrwTable_var table(this);
    // Written cell by cell, so the selection plays no part. The caller must pass the cells that it
    // means.
    cells.VisitShown(table, [&](KOVTableCell cell) { table->SetCellTextAnchor(cell.row, cell.column, anchor); });
}

void KOVDftTableElementWithStyle::SetMargins(const KOVIDftStyle_var& style, const char* prefix)
{
    const KOVStyleGroup values(style, prefix);
    // A negative margin becomes 0, like one that the style doesn't have.
    auto get = [&](const char* key) { return float(std::max(values.Get(key, 0.), 0.)); };
    KOVIDrwTable_var(this)->SetMargins(get("HorizontalMargin"), get("VerticalMargin"));
}

// Selects the lines of the band so that SetCellsProperties reaches only them, then aligns the same
// cells. A size of 2 at the end of 10 rows gives first = 10 - 2 + 1 = 9 and last = 10.
HRESULT KOVDftTableElementWithStyle::SetBand(const KOVIDftStyle_var& style, const Band& band)
{
    double size = 0;
    // A size just below 0, within the tolerance, is accepted and ends as a band without lines.
    if (!KOVCheckSuccess(KOVStyleGroup(style, band.node).Read("BandSize", size)) ||
        !KOVCheckTrue(size > -GetDibTolerance(DibLength)))
        return E_UNEXPECTED;
    const bool isRow = band.kind == KOVIndexOfRow;
    const KOVTableCell end = KOVTableRange::GetAll(this).last;
    // Rounded to the nearest whole number and limited while still a double, so that a huge size
    // can't overflow the int: 2.5 gives 3 lines, and 50 in a table of 8 rows gives 8.
    const int count = isRow ? end.row : end.column, nbLines = int(std::min(std::floor(size + 0.5), double(count)));
    const KOVIDftTableEditor_var editor(this);
    if (!KOVCheckTrue(count >= 1) || !KOVCheckHandle(editor)) return E_UNEXPECTED;
    if (nbLines < 1) return S_OK;

    const int first = band.isAtEnd ? count - nbLines + 1 : 1, last = first + nbLines - 1;
    // Has to come before the selection is changed below, or it would keep the band's selection and
    // not the earlier one.
    const KOVKeptTableSelection selection(this);
    KOVTableRange cells;
    if (!KOVCheckSuccess(isRow ? editor->SelectRows(first, last) : editor->SelectColumns(first, last)) ||
        Failed(cells.ReadSelection(this)))
        return E_UNEXPECTED; // or all cells would look like the band
    SetCellsProperties(style, band.node);
    SetAlignment(style, band.node, cells);
    return S_OK;
}

// --- the table

void KOVDftTableElementWithStyle::SetTable(const KOVIDftStyle_var& style)
{
    static constexpr KOVStyleWord<bool> Mirrorings[] = {{"No flip", false}, {"Auto flip", true}};
    // Each interface is asked for by itself. A table that lacks one misses only the settings that
    // go through it.
    if (const KOVIDrwTextProperties_var text{this}) {
        SetAnchorProperties(style, "", text);
        SetBlankingProperties(style, "", text);
        // Without a readable value the table keeps the flipping it has; there is no default here.
        if (bool flips = false; Succeeded(KOVStyleGroup(style, "").Read("Mirroring", Mirrorings, flips)))
            text->SetAutoFlip(flips);
    }
    if (const KOVIDrwAnnotationComponent_var component{this}) SetOrientationProperties(style, "", component);
    if (const KOVIVisProperties_var graphics{this}) SetGraphicProperties(style, "Graphic", graphics, KOVPartBody);
    if (const KOVIDftElementWithLeader_var element{this}) SetLeaderProperties(style, "Leader", element);
}

/// Without extended anchor points leaders begin at the corners.
int KOVDftTableElementWithStyle::GetNbAnchorPoints(bool extended, const KOVIDftElementWithLeader_var&)
{
    // The extended number depends on the rows and columns that the table has at the time of the
    // call.
    return extended ? KOVGetNbTableAnchors(KOVReadTableGrid(this)) : KOVNbTableCorners;
}

} // namespace

KOV_BOA(KOVIDftElementWithStyle, KOVDftTableElementWithStyle, "DrwTable")
