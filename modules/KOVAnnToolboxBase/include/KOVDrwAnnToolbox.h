#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"
#include "KOVMath2D.h"

/// Which leaders get an extension line.
enum GetExtentionLineStrategy : int {
    KOVExtensionLineForAll = 0,
    KOVExtensionLineForIsolated = 1, ///< only where the orientation was cut off from its element
};

/// How annotations stand in the view or symbol that shows them.
class KOVDrwAnnToolbox {
public:
    /// Scale at which an annotation is shown, for sizes in paper units. Answers what the context answers; E_FAIL
    /// outside any context, E_UNEXPECTED for a scale of 0.
    static HRESULT GetScaleForAnnotation(KOVBaseUnknown* annotation, double& scaleX, double& scaleY);

    /// The extension lines from a roughness, datum feature or datum target, or from the leaders of any annotation, to
    /// the edge that it stands off: appends start and end of each line and its thickness, -1 where the standard fixes
    /// none.
    static HRESULT GetExtensionLinePropOnObj(const KOVBaseUnknown_var& object, KOVListValKOVMathPoint2D& points,
                                             KOVRawCollint& thicknesses, GetExtentionLineStrategy strategy);
};
