#include "KOVTableContents.h"
#include "KOVAnnFrameContent2DBagRep.h"
#include "KOVAnnotVersions.h"
#include "KOVCheck.h"
#include "KOVDibTolerances.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVDrwTableVisuData.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVTableAttributes.h"

KOVDrwCpxText2DBagRep* KOVAsCellText(const KOV2DBagRep_var& content)
{
    auto* const text = KOVSysDynamicCast<KOVDrwCpxText2DBagRep>(content.GetObject());
    return KOVCheckPointer(text) ? text : nullptr;
}

KOV2DBoundingBox KOVGetContentBox(const KOV2DBagRep_var& content)
{
    const KOV2DBoundingBox& box = content->GetBoundingElement();
    return box.IsEmpty() ? KOV2DBoundingBox{0, 0, 0, 0} : box;
}

namespace {

/// What the given sizes of rows and columns leave for a cell, or for the block that begins with it; 0 where one of them
/// fits its content.
KOVTableContentSize GetRoom(const KOVDrwTableVisuData& data, int index)
{
    const int nbColumns = data.columnSizes.Size(), nbRows = data.rowSizes.Size();
    int row = (index - 1) / nbColumns + 1, column = (index - 1) % nbColumns + 1;
    const float leftRight = KOVGetWidthMargin(data.version, data.leftRightMargin);
    double width = -2 * double(data.leftRightMargin), height = -2 * double(data.topBottomMargin);
    bool hasWidth = true, hasHeight = true;
    for (int i = index;; ++i, ++column) {
        const double size = data.columnSizes[column];
        width += size;
        hasWidth = hasWidth && !KOVIsAutomaticColumn(size, leftRight);
        if (column == nbColumns || !(data.mergeLinks[i] & KOVMergeRight)) break;
    }
    for (int i = index;; i += nbColumns, ++row) {
        const double size = data.rowSizes[row];
        height += size;
        hasHeight = hasHeight && !KOVIsAutomaticColumn(size, data.topBottomMargin);
        if (row == nbRows || !(data.mergeLinks[i] & KOVMergeBottom)) break;
    }
    return {true, hasWidth ? float(width) : 0, hasHeight ? float(height) : 0};
}

/// A picture needs the size that it has of its own. One that fills its cell would vanish where that is to fit its
/// content, and asks for what it needs to keep its proportions.
KOVTableContentSize MeasurePicture(const KOVAnnFrameContent2DBagRep& picture, const KOVDrwTableVisuData& data,
                                   int index)
{
    double width = 0, height = 0;
    picture.GetContentSize(data.version, width, height);
    KOVTableContentSize needed{true, float(width), float(height)};
    const auto* const shown = KOVSysDynamicCast<KOV2DRep>(picture.GetChildren().GetAt(1).GetObject());
    const KOV2DBoundingBox box = shown ? shown->GetBoundingElement() : KOV2DBoundingBox();
    if (height > 0 || box.IsEmpty() || box.GetWidth() <= 0) return needed;

    const float ratio = box.GetHeight() / box.GetWidth(), tolerance = float(GetDibTolerance(DibLength));
    const KOVTableContentSize room = GetRoom(data, index);
    const bool hasHeight = room.height > tolerance;
    if (std::max(needed.width, room.width) <= tolerance)
        needed.width = hasHeight && ratio > 0 ? room.height / ratio : box.GetWidth();
    if (!hasHeight) needed.height = std::max(needed.width, room.width) * ratio;
    return needed;
}

/// The first tables are as large as their pictures are at first, before they are fitted into their cells.
KOVTableContentSize MeasureOldPicture(const KOVAnnFrameContent2DBagRep& picture)
{
    double width = 0, height = 0;
    picture.GetContentSize(KOVFrameParallelogram + 1, width, height);
    const auto* const shown = KOVSysDynamicCast<KOV2DRep>(picture.GetChildren().GetAt(1).GetObject());
    const KOV2DBoundingBox box = shown ? shown->GetBoundingElement() : KOV2DBoundingBox();
    if (height > 0 || box.IsEmpty() || box.GetWidth() <= 0) return {true, float(width), float(height)};
    const float scale = width > 0 ? float(width) / box.GetWidth() : 1;
    return {true, box.GetWidth() * scale, box.GetHeight() * scale};
}

/// Wrapped texts of version 1 have their margins in their widths, and their columns add none.
bool IsWithoutMargins(const KOVDrwTableVisuData& data, const KOV2DBagRep_var& content)
{
    if (!data.HasMarginsInTexts()) return false;
    const KOVDrwCpxText2DBagRep* const text = KOVAsCellText(content);
    const KOV2DRep_var shown = text ? text->GetContentRep() : nullptr;
    const auto* const letters = KOVSysDynamicCast<KOVDrwComplexTextRep>(shown.GetObject());
    return letters && !letters->IsWrapped();
}

} // namespace

KOVTableContentSize KOVMeasureTableContent(const KOVDrwTableVisuData& data, int index, bool isText)
{
    const KOV2DBagRep_var& content = data.contents[index];
    if (!content) return {};
    if (!isText) {
        const KOVDrwCpxText2DBagRep* const text = KOVAsCellText(content);
        if (!text && data.version >= KOVSince::CellPicturesFit) return {true, -HUGE_VALF, -HUGE_VALF};
        const KOV2DRep_var shown = text ? text->GetContentRep() : nullptr;
        if (const auto* picture = KOVSysDynamicCast<KOVAnnFrameContent2DBagRep>(shown.GetObject()))
            return data.version < KOVSince::CellPicturesFit ? MeasureOldPicture(*picture)
                                                            : MeasurePicture(*picture, data, index);
    }
    const KOV2DBoundingBox box = KOVGetContentBox(content);
    const auto least = data.leastWidths.find(index);
    const float width = least == data.leastWidths.end() ? box.GetWidth() : least->second;
    return {true, IsWithoutMargins(data, content) ? width + 2 * data.leftRightMargin : width, box.GetHeight()};
}
