#pragma once
#include "KOVISpecObject.h"
#include "KOVMathTransformation2D.h"

/// A ditto shows a detail a second time, inside a view. It follows what is drawn in the detail; its texts keep their
/// size on the sheet and stand upright there, as texts of the view do.
class KOVDrawingDitto {
public:
    /// The placement leads from the coordinates of the detail, which is a view of whatever type, to those of the view.
    /// Null for a detail in which the view itself is seen.
    static KOVISpecObject_var Create(const KOVISpecObject_var& view, const KOVISpecObject_var& detail,
                                     const KOVMathTransformation2D& placement);
    /// Whether an object is seen in a place: there, or in what dittos and texts show there, at any depth.
    static bool IsSeenIn(const KOVISpecObject_var& object, const KOVISpecObject_var& place);
    /// Whether dittos or labels in an element show something that a place lies in, at any depth: there they would show
    /// themselves.
    static bool ShowsPlace(const KOVISpecObject_var& element, const KOVISpecObject_var& place);
    /// Whether dittos and texts close a circle, so that a place shows itself.
    static bool ShowsItself(const KOVISpecObject_var& place);
    /// What a ditto, text or label shows of another place; null for others.
    static KOVISpecObject_var GetShown(const KOVBaseUnknown_var& element);
    static HRESULT Place(const KOVISpecObject_var& ditto, const KOVMathTransformation2D& placement);
};
