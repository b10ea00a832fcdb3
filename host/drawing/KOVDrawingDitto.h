#pragma once
#include "KOVCollections.h"
#include "KOVISpecObject.h"

class KOVMathTransformation2D;

/// A ditto shows a detail a second time, inside a view. It follows what is drawn in the detail; its texts keep their
/// size on the sheet and stand upright there, as texts of the view do.
class KOVDrawingDitto {
public:
    /// The placement leads from the coordinates of the detail, which is a view of whatever type, to those of the view.
    /// Null for a detail in which the view itself is seen.
    static KOVISpecObject_var Create(const KOVISpecObject_var& view, const KOVISpecObject_var& detail,
                                     const KOVMathTransformation2D& placement);
    /// What dittos and texts show in a place besides what lies there: details, views, symbols, pictures, at any depth.
    /// The place itself is among them when it shows itself.
    static KOVListValKOVISpecObject_var ListShown(const KOVISpecObject_var& place);
    /// What in a place shows another one, itself or in its frame.
    static KOVListValKOVBaseUnknown_var ListShowers(const KOVISpecObject_var& place);
    static HRESULT Place(const KOVISpecObject_var& ditto, const KOVMathTransformation2D& placement);
};
