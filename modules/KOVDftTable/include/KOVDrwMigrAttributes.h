#pragma once
#include "KOVInterface.h"

class KOVISpecAttrKey;
KOV_DECLARE_HANDLE(KOVISpecAttrAccess);

/// Old features kept two values in the place of one.
class KOVDrwMigrAttributes {
public:
    /// Takes the pairs in `from` apart, appends their halves to the lists `first` and `second` or writes them there,
    /// and unsets `from`. `first` may be of integers. S_FALSE when the feature itself has no such pairs.
    static HRESULT MigrDouble(const KOVISpecAttrAccess_var& feature, const KOVISpecAttrKey* from,
                              const KOVISpecAttrKey* first, const KOVISpecAttrKey* second);
};
