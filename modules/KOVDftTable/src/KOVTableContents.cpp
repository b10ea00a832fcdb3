/*
 * Measures how much width and height the content of a table cell asks for, without the margins
 * that KOVFitTableLines adds later. KOVMeasureTableContent is the entry: the version of the table
 * decides which of two measurements a picture goes through, and other content is taken by its
 * bounding box. The newer measurement also looks at the room that the given columns and rows
 * leave, so its result depends on the line sizes in the data and not on the picture alone.
 */
#include "KOVTableContents.h"
#include "KOVAnnFrameContent2DBagRep.h"
#include "KOVAnnotVersions.h"
#include "KOVCheck.h"
#include "KOVDibTolerances.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVDrwTableVisuData.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVTableAttributes.h"

// One null stands both for content that is no text and for a pointer that KOVCheckPointer refuses,
// so callers have a single case to test.
KOVDrwCpxText2DBagRep* KOVAsCellText(const KOV2DBagRep_var& content)
{
    auto* const text = KOVSysDynamicCast<KOVDrwCpxText2DBagRep>(content.GetObject());
    return KOVCheckPointer(text) ? text : nullptr;
}

KOV2DBoundingBox KOVGetContentBox(const KOV2DBagRep_var& content)
{
    // The content is dereferenced without a test, so callers must pass one that isn't null. An
    // empty box becomes four zeros, which makes its width and height count as 0 in the sums that
    // follow.
    const KOV2DBoundingBox& box = content->GetBoundingElement();
    return box.IsEmpty() ? KOV2DBoundingBox{0, 0, 0, 0} : box;
}

KOV2DBoundingBox KOVGetOwnBox(const KOV2DRep_var& content)
{
    const auto* const picture = KOVSysDynamicCast<KOVAnnFrameContent2DBagRep>(content.GetObject());
    double width = 0, height = 0;
    // This is the one case that yields a box with a size: a picture whose content size can't be
    // had, or has no height. Everything else ends as zeros, which callers read as having no size
    // of its own. The failure is tested first, so that height is looked at after a successful call
    // alone.
    const bool isStretched = picture && (picture->GetContentSize(0, width, height) != S_OK || height == 0);
    const KOVRep_var child = isStretched ? picture->GetChildren().GetAt(1) : nullptr;
    const auto* const shown = KOVSysDynamicCast<KOV2DRep>(child.GetObject());
    const KOV2DBoundingBox box = shown ? shown->GetBoundingElement() : KOV2DBoundingBox();
    return box.IsEmpty() ? KOV2DBoundingBox{0, 0, 0, 0} : box;
}

namespace {

/// What the given sizes of rows and columns leave for a cell, or for the block that begins with it; 0 where one of them
/// fits its content.
KOVTableContentSize GetRoom(const KOVDrwTableVisuData& data, int index)
{
    const int nbColumns = data.columnSizes.Size(), nbRows = data.rowSizes.Size();
    // Cells are numbered row by row from 1: with 3 columns, index 5 gives row 4 / 3 + 1 = 2 and
    // column 4 % 3 + 1 = 2.
    int row = (index - 1) / nbColumns + 1, column = (index - 1) % nbColumns + 1;
    const float leftRight = KOVGetWidthMargin(data.version, data.leftRightMargin);
    // The margins are taken off once for the whole block and not per line: two merged columns of
    // 30 with margins of 2 leave 30 + 30 - 4 = 56.
    double width = -2 * double(data.leftRightMargin), height = -2 * double(data.topBottomMargin);
    bool hasWidth = true, hasHeight = true;
    for (int i = index;; ++i, ++column) {
        const double size = data.columnSizes[column];
        width += size;
        // One automatic column in the block is enough to lose the width, since that column will
        // still adapt to the content.
        hasWidth = hasWidth && !KOVIsAutomaticColumn(size, leftRight);
        if (column == nbColumns || !(data.mergeLinks[i] & KOVMergeRight)) break;
    }
    for (int i = index;; i += nbColumns, ++row) {
        const double size = data.rowSizes[row];
        const int first = (row - 1) * nbColumns + 1;
        // A row whose first cell has no content and isn't covered by another cell is hidden. Its
        // size counts as given even when it is low enough to pass for automatic.
        const bool isHidden = !data.contents[first] && !(data.mergeLinks[first] & (KOVMergeLeft | KOVMergeTop));
        height += size;
        hasHeight = hasHeight && (isHidden || !KOVIsAutomaticColumn(size, data.topBottomMargin));
        if (row == nbRows || !(data.mergeLinks[i] & KOVMergeBottom)) break;
    }
    return {true, hasWidth ? float(width) : 0, hasHeight ? float(height) : 0};
}

/// A picture needs the size that it has of its own. One that fills its cell does so where all columns were given a
/// width; else it isn't enlarged, and only low rows make it smaller.
KOVTableContentSize MeasurePicture(const KOVAnnFrameContent2DBagRep& picture, const KOV2DBoundingBox& own,
                                   const KOVDrwTableVisuData& data, int index)
{
    double width = 0, height = 0;
    picture.GetContentSize(data.version, width, height);
    KOVTableContentSize needed{true, float(width), float(height), true};
    // Without a box of its own the picture isn't stretched, and the content size stands as it is.
    if (own.GetWidth() <= 0) return needed;

    const float ratio = own.GetHeight() / own.GetWidth(), tolerance = float(GetDibTolerance(DibLength));
    const KOVTableContentSize room = GetRoom(data, index);
    const bool hasHeight = room.height > tolerance;
    // Neither the picture nor its columns give a width here. A picture of 40 by 20 has the ratio
    // 0.5: in a room 10 high it becomes min(10 / 0.5, 40) = 20 wide, in one 30 high it stays at
    // 40. The test of the ratio keeps a flat picture from dividing by zero.
    if (std::max(needed.width, room.width) <= tolerance)
        needed.width = hasHeight && ratio > 0 ? std::min(room.height / ratio, own.GetWidth()) : own.GetWidth();
    // Without given rows the height follows the width that the picture will have: at the ratio
    // 0.5, a room 60 wide asks for a height of 30.
    if (!hasHeight) needed.height = std::max(needed.width, room.width) * ratio;
    return needed;
}

/// The first tables are as large as their pictures are at first, before they are fitted into their cells.
KOVTableContentSize MeasureOldPicture(const KOVAnnFrameContent2DBagRep& picture, const KOV2DBoundingBox& own)
{
    double width = 0, height = 0;
    picture.GetContentSize(KOVFrameParallelogram + 1, width, height);
    if (own.GetWidth() <= 0) return {true, float(width), float(height), true};
    // Both sides are scaled alike, so the proportions stay: a width of 20 for a picture of 40 by
    // 10 gives 0.5, hence 20 by 5. A width of 0 leaves the picture at its own size.
    const float scale = width > 0 ? float(width) / own.GetWidth() : 1;
    return {true, own.GetWidth() * scale, own.GetHeight() * scale, true};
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
        // Minus infinity stays so when margins are added, so this content counts as shown in
        // KOVFitTableLines but can't make a line grow or enter the merged contents.
        if (!text && data.version >= KOVSince::CellPicturesFit) return {true, -HUGE_VALF, -HUGE_VALF};
        const KOV2DRep_var shown = text ? text->GetContentRep() : nullptr;
        if (const auto* picture = KOVSysDynamicCast<KOVAnnFrameContent2DBagRep>(shown.GetObject()))
            return data.version < KOVSince::CellPicturesFit
                       ? MeasureOldPicture(*picture, KOVGetOwnBox(shown))
                       : MeasurePicture(*picture, KOVGetOwnBox(shown), data, index);
    }
    const KOV2DBoundingBox box = KOVGetContentBox(content);
    // A width noted for this index takes precedence over that of the drawn box; the height comes
    // from the box either way.
    const auto least = data.leastWidths.find(index);
    const float width = least == data.leastWidths.end() ? box.GetWidth() : least->second;
    return {true, IsWithoutMargins(data, content) ? width + 2 * data.leftRightMargin : width, box.GetHeight()};
}
