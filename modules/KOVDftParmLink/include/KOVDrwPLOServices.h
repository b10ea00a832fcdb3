#pragma once
#include "KOVInterface.h"

/// Objects as they are picked in a product.
class KOVDrwPLOServices {
public:
    /// What somebody meant who picked an object in the product structure: the object itself, or else a representation
    /// or the last product on the way to it. Null for an object without `KOVIPLOInfo`.
    static KOVBaseUnknown_var GetPLOTarget(const KOVBaseUnknown_var& object);
};
