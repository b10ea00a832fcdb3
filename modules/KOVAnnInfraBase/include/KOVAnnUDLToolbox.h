#pragma once
#include "KOVInterface.h"

/// The records by which viewers without this library show annotations.
class KOVAnnUDLToolbox {
public:
    /// Whether an annotation may have a UDL object: a text that is fit for it, or a table that no application extends
    /// with such a text in a cell.
    static bool IsAnnOkForUDL(const KOVBaseUnknown_var& annotation);
};
