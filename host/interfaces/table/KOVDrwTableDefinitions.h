#pragma once

// The numbers that tables are stored and spoken of with.

/// Lines along and across a cell; they are added up.
enum KOVDrwCellBorder : int {
    KOVBorderNone = 0,
    KOVBorderLeft = 1,
    KOVBorderTop = 2,
    KOVBorderRight = 4,
    KOVBorderBottom = 8,
    KOVBorderFallingDiagonal = 16, ///< from the top left
    KOVBorderRisingDiagonal = 32,  ///< from the bottom left
    KOVBorderSides = 15,           ///< all four, as new cells have them
};

/// Sides on which a merged cell goes on in its neighbour; they are added up.
enum KOVDrwMergeSide : int {
    KOVMergeNone = 0,
    KOVMergeLeft = 1,
    KOVMergeTop = 2,
    KOVMergeRight = 4,
    KOVMergeBottom = 8,
};

/// How a table shows the rows and columns that it stores; the numbers are added up. It is transposed first.
enum KOVDrwInvertFlag : int {
    KOVTableAsStored = 0,
    KOVTableTransposed = 1, ///< stored rows are shown as columns
    KOVTableRowsReversed = 2,
    KOVTableColumnsReversed = 4,
};

/// A change to what a table shows. The same change once more takes it back.
enum KOVDrwInvertMode : int {
    KOVReverseColumns = 1,
    KOVReverseRows = 2,
    KOVTransposeTable = 3, ///< rows become columns
};

/// What an index into a table counts.
enum KOVDrwTableIndex : char { KOVIndexOfRow = 'r', KOVIndexOfColumn = 'c', KOVIndexOfCell = 'g' };

/// The labels that rows and columns go by. After Z comes AA, then BB.
enum KOVReferenceType : int { KOVReferenceUpperCase = 0, KOVReferenceLowerCase = 1, KOVReferenceNumber = 2 };
