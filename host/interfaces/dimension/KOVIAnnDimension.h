#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnDimension);

/// The mark of a dimension. The application draws it, as `examples/Dimension.cpp` does; the library makes its texts.
class KOVIAnnDimension : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnDimension, KOVBaseUnknown)
};
