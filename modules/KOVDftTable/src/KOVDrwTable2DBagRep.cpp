/*
 * Builds the picture of a table as a bag of children in a fixed order: the blanking area, one
 * KOVDrwCellRep for each cell row by row, the lines, and then the leaders. Update measures the
 * contents, has KOVTableLayout work out the sizes, places the cells and renews area and lines,
 * reusing cells whose text hasn't changed. PrepareCells relies on that order to find out what can
 * be reused. Update takes the leaders away, so AddLeader has to follow it. Positions are local,
 * with the table's upper left corner at the origin, until UpdateMatrix places the whole.
 */
#include "KOVDrwTable2DBagRep.h"
#include "KOV2DCustomRep.h"
#include "KOVAnnFrameContent2DBagRep.h"
#include "KOVAnnotVersions.h"
#include "KOVCheck.h"
#include "KOVDrwBlankingToolbox.h"
#include "KOVDrwCellRep.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVDrwLeaderAndArrowVisuData.h"
#include "KOVDrwLeaderRep.h"
#include "KOVDrwTableServices.h"
#include "KOVDrwTableVisuData.h"
#include "KOVTableContents.h"
#include "KOVTableLayout.h"
#include "KOVTrace.h"

namespace {

const KOVTrace Trace("DRW_TableVisu", "");

/// `isText(index)` tells of a content whether it is known to be no picture.
template <class IsText> KOVListVal<KOVTableContentSize> MeasureContents(const KOVDrwTableVisuData& data, IsText isText)
{
    const int nbRows = data.rowSizes.Size(), nbColumns = data.columnSizes.Size();
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVDrwTable2DBagRep::ComputeCellsDimensions", "\n");
    Trace.Print("%s%d lignes et %d Colonnes\n", KOVDibIndentation(), nbRows, nbColumns);
    KOVListVal<KOVTableContentSize> sizes;
    sizes.Reserve(data.contents.Size());
    for (int index = 1; index <= data.contents.Size(); ++index) {
        sizes.Append(KOVMeasureTableContent(data, index, isText(index)));
        if (!Trace.IsActive()) continue;
        const auto& [isShown, width, height, isPicture] = sizes[index];
        // Contents are numbered from 1, row by row: with 4 columns, index 6 gives 5 / 4 + 1 = 2
        // and 5 % 4 + 1 = 2, so row 2, column 2.
        const int row = (index - 1) / nbColumns + 1, column = (index - 1) % nbColumns + 1;
        if (isShown)
            Trace.Print("%sDimensions cellule (%d, %d) :\n%s\t\tHauteur = %g Largeur = %g\n", KOVDibIndentation(), row,
                        column, KOVDibIndentation(), double(height) + 2 * double(data.topBottomMargin),
                        double(width) + 2 * double(data.leftRightMargin));
        else
            Trace.Print("%sCellule (%d, %d) mergee -> n'entre pas dans les calculs de dimensions\n",
                        KOVDibIndentation(), row, column);
    }
    return sizes;
}

bool IsPicture(const KOV2DBagRep_var& content)
{
    const KOVDrwCpxText2DBagRep* const text = KOVAsCellText(content);
    // What isn't a cell text, a null content included, counts as a picture, so callers test for
    // null first.
    return !text || KOVSysDynamicCast<KOVAnnFrameContent2DBagRep>(text->GetContentRep().GetObject());
}

/// Fits a picture between the margins; a text stays as it was laid out.
void FitPicture(const KOV2DBagRep_var& content, const KOV2DBoundingBox& area, const KOVDrwTableVisuData& data)
{
    KOVDrwCpxText2DBagRep* const text = KOVAsCellText(content);
    if (!text || Failed(text->ScaleContentToSize(area.GetWidth() - 2 * data.leftRightMargin,
                                                 area.GetHeight() - 2 * data.topBottomMargin)))
        KOVAnnAssert("BOOL IS FALSE", "Error in cell size definition!");
}

KOV2DCustomRep_var MakeLines(const KOVTableLayout& layout, const KOVDrwTableVisuData& data)
{
    KOVGraphicAttributeSet look = data.lineAttributes;
    look.SetVisualPriority(unsigned(data.frontPriority));
    const KOV2DCustomRep_var rep(new KOV2DCustomRep);
    const KOVListVal<KOVMathPoint2Df> lines = layout.GetGridLines(), diagonals = layout.GetDiagonals();
    // Points come in pairs, and each pair becomes a line of its own; the diagonals go into a
    // single primitive.
    for (int i = 2; i <= lines.Size(); i += 2)
        rep->AddGP(new KOV2DLineGP({lines[i - 1], lines[i]}, KOV2DLineGP::Polyline), look);
    if (!diagonals.IsEmpty()) rep->AddGP(new KOV2DLineGP(diagonals, KOV2DLineGP::Segments), look);
    return rep;
}

/// What the table hides; in mode 0 an area that can only be picked.
KOV2DCustomRep_var MakeBlanking(const KOV2DBoundingBox& box, const KOVDrwTableVisuData& data)
{
    constexpr int JustBehind = KOVBlankingFull + 1; // the record has the mode of the table plus one
    const bool isBlanking = data.blankingMode != 0;
    // x and y alternate, so the eight numbers are four corners, and the size of the outline is
    // halved for the polygon below.
    const KOVBlankingPolygon corners = {box.xmin, box.ymin, box.xmax, box.ymin, box.xmax, box.ymax, box.xmin, box.ymax};
    const KOVBlankingPolygon outline =
        KOVDrwBlankingToolbox::GetBlankingPolygonFromPoints(corners, isBlanking ? float(data.blankingMargin) : 0);
    KOVGraphicAttributeSet look(0xFD040000, 255);
    look.SetVisualPriority(unsigned(data.blankingMode == JustBehind ? data.backPriority : data.minPriority));
    look.SetZBufferMode(unsigned(data.zBufferMode));

    const KOV2DCustomRep_var rep(new KOV2DCustomRep);
    rep->AddGP(new KOV2DPolygonGP(outline.data(), int(outline.size() / 2),
                                  isBlanking ? KOV2DPolygonGP::Blanking : KOV2DPolygonGP::Area),
               look);
    // The bounds are those of the table without the blanking margin.
    rep->SetBoundingElement(box);
    return rep;
}

} // namespace

// --- building

HRESULT KOVDrwTable2DBagRep::Update(const KOVDrwTableVisuData& data)
{
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVDrwTable2DBagRep::Update", "@=%p\n",
                                            static_cast<const void*>(this));
    placement_ = KOVTablePlacement(data);
    const int nbRows = data.rowSizes.Size(), nbColumns = data.columnSizes.Size();
    // Counted in 64 bits, since 50000 rows by 50000 columns, 2500000000 cells, would overflow an
    // int.
    const auto nbCells = std::int64_t(nbRows) * nbColumns;
    if (nbCells == 0) {
        Empty();
        KOVAnnAssert("ON INT VALUE (VAL=0)", "BAD Integer Value");
        return E_UNEXPECTED;
    }
    if (data.contents.Size() != nbCells || data.mergeLinks.Size() != nbCells || data.textAnchors.Size() != nbCells) {
        Empty();
        KOVCheckMessage("Invalid args");
        return E_INVALIDARG;
    }
    // Has to come before the measuring, which looks up cells_ by each index. A content already
    // known as a text needn't be examined again for being a picture.
    PrepareCells(int(nbCells));
    const KOVTableLayout layout(data, MeasureContents(data, [&](int index) {
                                    return cells_[index].isText &&
                                           cells_[index].content.GetObject() == data.contents[index].GetObject();
                                }));
    rowHeights_ = layout.GetSizes(KOVIndexOfRow);
    columnWidths_ = layout.GetSizes(KOVIndexOfColumn);
    const KOV2DBoundingBox last = layout.GetCellBox({nbRows, nbColumns}, false);
    // Rows run downwards from 0, so the last cell gives the other corner: if it ends at x 80 and y
    // -30, the box is 0 to 80 and -30 to 0.
    box_ = {0, last.xmax, last.ymin, 0};

    PlaceCells(layout, data);
    ReplaceChild(GetChildren()[1].Get(), MakeBlanking(box_, data));
    // Added after the cells, in the place numbered cells_.Size() + 2, where PrepareCells looks for
    // it at the next update.
    AddChild(borders_ = MakeLines(layout, data));
    borders_->SetBoundingElement(box_);
    return UpdateMatrix();
}

// Forgetting borders_ and cells_ along with the children makes the next PrepareCells start from
// nothing.
void KOVDrwTable2DBagRep::Empty()
{
    RemoveChildren();
    SetMatrix({});
    box_ = {0, 0, 0, 0};
    rowHeights_ = columnWidths_ = {};
    borders_ = nullptr;
    cells_ = {};
}

/// Leaves something in the place of the blanking area, and a cell for each that there is now.
void KOVDrwTable2DBagRep::PrepareCells(int count)
{
    // With 6 cells the lines must be child 8. If they aren't, the children were changed from
    // outside Update, as by RemoveBlankingPolygon, and the numbering can't be relied on.
    if (!borders_ || GetChildren().GetAt(cells_.Size() + 2).GetObject() != borders_.GetObject()) {
        Empty();
        AddChild(new KOV2DCustomRep);
    }
    KOVListValKOVRep_var others; // too many cells, the lines and the leaders
    // From 6 cells to 4, children 2 to 5 stay and all from 6 on go; from 4 to 6, child 6 is the
    // line rep and goes with what follows, and two cells are added. They are collected first
    // because removing shifts the numbers.
    for (int i = 2 + std::min(cells_.Size(), count); i <= GetChildren().Size(); ++i) others.Append(GetChildren()[i]);
    for (const KOVRep_var& other : others) RemoveChild(other.Get());
    for (int i = cells_.Size(); i < count; ++i) AddChild(KOVDrwCellRep::CreateRep());
    cells_.Resize(count);
}

void KOVDrwTable2DBagRep::PlaceCells(const KOVTableLayout& layout, const KOVDrwTableVisuData& data)
{
    const int nbColumns = data.columnSizes.Size();
    const KOVListValKOVRep_var& children = GetChildren();
    for (int index = 1; index <= cells_.Size(); ++index) {
        DrawnCell& drawn = cells_[index];
        const KOVTableCell cell{(index - 1) / nbColumns + 1, (index - 1) % nbColumns + 1};
        const KOV2DBoundingBox own = layout.GetCellBox(cell, false);
        const KOV2DBagRep_var& content = data.contents[index];
        // Never true for a picture, which is therefore fitted anew at each update, as its cell may
        // have another size.
        const bool isSame = drawn.isText && drawn.content.GetObject() == content.GetObject();
        KOVMathPoint2Df place{own.xmin, own.ymax};
        KOV2DBoundingBox box;
        if (content) {
            const KOV2DBoundingBox block = layout.GetCellBox(cell, true);
            // Must precede KOVGetContentBox, since fitting changes the size of the picture. Data
            // older than MergedColumnsCount fits it into its own cell and not into the merged
            // block, though it is still placed by the block.
            if (!isSame) FitPicture(content, data.version < KOVSince::MergedColumnsCount ? own : block, data);
            place = layout.Place(box = KOVGetContentBox(content), data.textAnchors[index], block);
        }
        // Done before unchanged cells are skipped, because SetUDLCellsInfos may have reset the
        // position even though nothing has moved.
        NoteUDLCell(index, place, content);
        // The box is compared too, as the same text object can have grown without a new place.
        if (isSame && drawn.place == place && drawn.box == box) continue;

        auto* const rep = KOVSysDynamicCast<KOVDrwCellRep>(children[index + 1].GetObject());
        if (!isSame) {
            drawn.content = content;
            drawn.isText = content && !IsPicture(content);
            if (rep->GetChildren().GetAt(1).GetObject() != content.GetObject()) {
                rep->RemoveChildren();
                rep->AddChild(content);
            }
        }
        drawn.place = place;
        drawn.box = box;
        rep->SetMatrix(KOV3x3Matrix::Translation(place.x, place.y));
        rep->ComputeBoundingElement();
    }
}

void KOVDrwTable2DBagRep::RemoveBlankingPolygon()
{
    const KOVRep_var first = GetChildren().GetAt(1);
    if (KOVSysDynamicCast<KOV2DCustomRep>(first.GetObject())) RemoveChild(first.Get());
}

// --- placement

HRESULT KOVDrwTable2DBagRep::ComputeTransfo(KOVMathTransformation2D& placement) const
{
    placement = placement_.GetTransformation(box_);
    return S_OK;
}

HRESULT KOVDrwTable2DBagRep::ComputeContextToLocalTransfo(KOVMathTransformation2D& placement) const
{
    placement = placement_.GetTransformationInContext(box_);
    return S_OK;
}

HRESULT KOVDrwTable2DBagRep::UpdateMatrix()
{
    const KOVMathTransformation2D placement = placement_.GetTransformation(box_);
    auto toFloat = [](KOVMathVector2D v) { return KOVMathPoint2Df{float(v.GetX()), float(v.GetY())}; };
    SetMatrix({toFloat(placement.GetMatrix().GetFirstColumn()), toFloat(placement.GetMatrix().GetSecondColumn()),
               toFloat(placement.GetVector())});
    // The bounds are box_ after placement, so this has to run again whenever box_ or placement_
    // changes.
    SetBoundingElement(GetMatrix() * box_);
    return S_OK;
}

// --- sizes

HRESULT KOVDrwTable2DBagRep::GetRowDimensionsFromVisu(KOVRawColldouble& heights) const
{
    heights = rowHeights_;
    // Empty before the first update that succeeds and after Empty, so a caller gets E_FAIL and not
    // a table without rows.
    return heights.IsEmpty() ? E_FAIL : S_OK;
}

HRESULT KOVDrwTable2DBagRep::GetColumnDimensionsFromVisu(KOVRawColldouble& widths) const
{
    widths = columnWidths_;
    return widths.IsEmpty() ? E_FAIL : S_OK;
}

// --- leaders

HRESULT KOVDrwTable2DBagRep::GetPointsForFrame(KOVListValKOVMathPoint2D& points) const
{
    return GetPointsForLeader(true, points);
}

HRESULT KOVDrwTable2DBagRep::GetPointsForLeader(bool cornersOnly, KOVListValKOVMathPoint2D& points) const
{
    // The caller must pass an empty list.
    if (!points.IsEmpty()) return E_FAIL;
    const auto [xmin, xmax, ymin, ymax] = box_;
    // The same order as in KOVDrwTable::GetCorners, but in the table's own coordinates, without
    // its placement.
    const KOVListValKOVMathPoint2D corners = {{xmin, ymin}, {xmax, ymin}, {xmin, ymax}, {xmax, ymax}};
    return KOVDrwTableServices::ComputeFramePoints(corners, rowHeights_, columnWidths_, !cornersOnly, points);
}

HRESULT KOVDrwTable2DBagRep::AddLeader(const KOVListValKOVMathPoint2D& points, const KOVRawColldouble& gaps,
                                       const KOVDrwLeaderAndArrowVisuData& data,
                                       const KOVIDftAnnDataFromStd_var& standard)
{
    KOVDrwLeaderAndArrowVisuData plain = data;
    plain.MovableActivated = plain.MovableBlanking = false; // the leaders of a table don't slide
    const KOVDrwLeaderRep_var leader = KOVDrwLeaderRep::CreateRep(points, gaps, plain, standard);
    if (!leader) return E_FAIL;
    AddChild(leader);
    return S_OK;
}

void KOVDrwTable2DBagRep::RemoveLeaders(int count)
{
    // A reference to the live list, hence the separate list of what to remove. The search runs
    // from the end, so the leaders added last go first, and stops at count.
    const KOVListValKOVRep_var& children = GetChildren();
    KOVListValKOVRep_var leaders;
    for (int i = children.Size(); i > 1 && leaders.Size() < count; --i)
        if (KOVSysDynamicCast<KOVDrwLeaderRep>(children[i].GetObject())) leaders.Append(children[i]);
    for (const KOVRep_var& leader : leaders) RemoveChild(leader.Get());
}

// --- cells that other applications are told of

void KOVDrwTable2DBagRep::SetUDLCellsInfos(const KOVRawCollint& cells)
{
    udlCells_.clear();
    // The positions hold 0, 0 until the next Update fills them in.
    for (int cell : cells) udlCells_[cell] = {0, 0};
}

void KOVDrwTable2DBagRep::NoteUDLCell(int index, KOVMathPoint2Df place, const KOV2DBagRep_var& content)
{
    const auto found = udlCells_.find(index);
    if (found == udlCells_.end()) return;
    const KOVMathPoint2Df origin = content ? content->GetMatrix().translation : KOVMathPoint2Df{0, 0};
    // Adds the content's own offset: a place of 10, -5 and an offset of 2, -3 give 12, -8.
    found->second = {place.x + origin.x, place.y + origin.y};
}

HRESULT KOVDrwTable2DBagRep::GetUDLCellPosition(int cell, double& x, double& y) const
{
    const auto found = udlCells_.find(cell);
    // Only cells named in SetUDLCellsInfos are known; for others x and y are left untouched.
    if (found == udlCells_.end()) return E_FAIL;
    x = found->second.x;
    y = found->second.y;
    return S_OK;
}
