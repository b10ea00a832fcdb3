#pragma once
#include "KOVInterface.h"

struct KOVDrwTableVisuData;

/// A merged block of cells as displayed. Its first cell and the one that holds its text count from 1, row by row.
struct KOVMergedCells {
    int first, nbRows, nbColumns, master;
};

/// Gives the cells of a block one frame, with the diagonals and the anchor of the cell that holds the text.
void KOVJoinCells(KOVDrwTableVisuData& data, const KOVMergedCells& block);

/// Whether a cell has neither characters nor anything else to show.
bool KOVIsEmptyCell(const KOVBaseUnknown_var& text);

/// How wide the text of a cell may run, or that of a merged block with so many columns; 0 for as wide as it likes.
float KOVGetCellTextWidth(const KOVDrwTableVisuData& data, int column, int nbColumns = 0);
