#pragma once

/// What an annotation is drawn for.
enum KOVPrintMode : int {
    KOVOnScreen = 0,
    KOVAsPicture = 1,
    KOVOnPaper = 2,
    KOVForUDL = 3,           ///< a table, for other applications
    KOVWithoutPlacement = 4, ///< nor frame: the definition of a label
    KOVCellForUDL = 20,      ///< the text of a cell; it is drawn as on paper
};
