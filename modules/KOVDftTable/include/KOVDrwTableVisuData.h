#pragma once
#include "KOVAnnotVersions.h"
#include "KOVDrwAnnotationVisuData.h"
#include "KOVRep.h"
#include <map>

/// Everything that the representation of a table needs to know, so that it never asks the model. Its lists of cells run
/// row by row, as displayed; the numbers in them are those of `KOVDrwTableDefinitions.h`.
struct KOVDrwTableVisuData : KOVDrwAnnotationVisuData {
    KOVGraphicAttributeSet lineAttributes;
    KOVRawColldouble rowSizes, columnSizes; ///< the least ones; 0 fits a row or column to its content
    float leftRightMargin = 0, topBottomMargin = 0;
    int wrappingActivation = 0;
    /// Whether wrapped texts have the margins of their cells in their widths, so that columns add none.
    bool HasMarginsInTexts() const { return version == KOVSince::ColumnsCountMargins && wrappingActivation != 0; }

    /// The representation of each cell's text; null for a cell that a merge covers, or in a hidden row.
    KOVListVal<KOV2DBagRep_var> contents;
    /// What texts over automatic columns need, by cell: their longest word. They take all the room that there is.
    std::map<int, float> leastWidths;
    KOVRawCollint mergeLinks;
    /// Before `KOVSince::TableBlocks`, a covered cell has minus the number of its block's first cell.
    KOVRawCollint borders;
    /// The number of the block's first cell for each merged cell; 0 for the others, and in older tables.
    KOVRawCollint blocks;
    KOVRawCollint textAnchors;
};
