#pragma once
#include "KOVElementOutline.h"
#include "KOVInterface.h"
#include "KOVMath3D.h"

KOV_DECLARE_HANDLE(KOVISpecObject);
KOV_DECLARE_HANDLE(KOVISpecAttrAccess);
class KOVISpecAttrKey;

// The elements that annotations are tied to: the drawing's geometry, other annotations, leaders and arrows.

/// The outline of an element in the coordinates of its view; none for what no annotation can be tied to.
std::optional<KOVElementOutline> KOVFindOutline(const KOVBaseUnknown_var& element);
/// The same in the coordinates of the view that another feature lies in. In space the outline is projected into it.
std::optional<KOVElementOutline> KOVFindOutline(const KOVBaseUnknown_var& element, const KOVISpecObject_var& seenFrom);
/// The element that a connector stands for; any other element itself.
KOVBaseUnknown_var KOVGetConnectedElement(const KOVBaseUnknown_var& element);

/// The plane that a feature's coordinates lie in: that of its view in space, or else the view's place on the sheet.
KOVMathPlane KOVGetViewPlane(const KOVISpecObject_var& feature);
/// A plane in a list of numbers: its origin and its directions. An empty list is the plane z = 0.
KOVMathPlane KOVReadPlane(const KOVISpecAttrAccess_var& attributes, const KOVISpecAttrKey* key);
void KOVWritePlane(const KOVISpecAttrAccess_var& attributes, const KOVISpecAttrKey* key, const KOVMathPlane& plane);
