#pragma once
#include "KOVInterface.h"
#include "KOVMath2D.h"
#include "KOVUnicodeString.h"

/// Makes tables from text files, which have a row on each line and commas or semicolons between the cells. Where the
/// first line has both, semicolons count if the program's locale writes numbers with a comma, else commas.
class KOVAnnCSVTableGenerator {
public:
    enum ParsingStatus : int {
        FileRead = 1,
        FileNotRead = 2, ///< there is none, or it is empty, no text or larger than 256 MB
        TooManyCells = 3 ///< for a table; see `KOVDftTableToolBox::GetCellsMaxNumber`
    };

    /// Puts the whole file into a table in a view, with its anchor at a point of the sheet. With a maximum height above
    /// 0, also on the sheet, the rows that don't fit go on in a further table, and so on; each stands in a view that
    /// the root generator makes, or what holds the view, and beside the one before where nothing makes views. A drawing
    /// makes a new sheet for each. The table is the last annotation of its view. Columns fit their content.
    /// E_INVALIDARG when the file is refused; after any failure there is no table.
    static HRESULT CreateTableFromCSVFile(const KOVBaseUnknown_var& view, const KOVBaseUnknown_var& rootGenerator,
                                          const KOVMathPoint2D& position, double maximumHeight,
                                          const KOVUnicodeString& path, ParsingStatus& status);
};
