#pragma once
#include "KOVCollections.h"
#include "KOVElementOutline.h"
#include "KOVInterface.h"
#include "KOVMath3D.h"

KOV_DECLARE_HANDLE(KOVISpecObject);
KOV_DECLARE_HANDLE(KOVISpecAttrAccess);
class KOVISpecAttrKey;

// The elements that annotations are tied to: the drawing's geometry, other annotations, leaders and arrows.

/// The outline of an element in the coordinates of its view; none for what no annotation can be tied to.
std::optional<KOVElementOutline> KOVFindOutline(const KOVBaseUnknown_var& element);
/// The same in the coordinates of the view or symbol that another feature lies in. In space the outline is projected
/// into it. None for what lies on another sheet: ties that lead there end with the next build.
/// None for what lies in a symbol that stands where its contents say, when the element lies outside: it would move the
/// symbol, and run after itself. An annotation may take its direction from a straight element all the same: that is the
/// same everywhere.
std::optional<KOVElementOutline> KOVFindOutline(const KOVBaseUnknown_var& element, const KOVISpecObject_var& seenFrom,
                                                bool forDirection = false);
/// The side of an association that its shape is taken from: the first, or else the second.
KOVISpecObject_var KOVGetTiedSide(const KOVISpecAttrAccess_var& association);
/// The element that a connector stands for; any other element itself.
KOVBaseUnknown_var KOVGetConnectedElement(const KOVBaseUnknown_var& element);

/// What a tie is computed from, and is updated after: the element, the annotation that it belongs to, and the symbols
/// around it that aren't around the owner of the tie too.
KOVListValKOVISpecObject_var KOVListFollowed(const KOVBaseUnknown_var& element, const KOVISpecObject_var& owner);
/// Whether an owner that is tied to an element would follow itself, through any chain of ties: then it never comes to
/// rest.
bool KOVWouldFollowItself(const KOVISpecObject_var& owner, const KOVBaseUnknown_var& element);
/// The same of a tie that is being built. What doesn't wait for the owner then can't follow it: a long chain of ties
/// isn't gone through for each.
bool KOVFollowsItselfInBuild(const KOVISpecObject_var& owner, const KOVBaseUnknown_var& element);
/// What an owner can be tied to: E_INVALIDARG for what is gone or no feature, E_FAIL for what would let it follow
/// itself.
HRESULT KOVCheckTie(const KOVISpecObject_var& owner, const KOVBaseUnknown_var& element);
/// Ends the copy of an association whose element stayed behind in another document, as one ends that is carried there.
void KOVEndCopiedTie(const KOVISpecObject_var& copy, const KOVISpecObject_var& original);
/// The views and symbols whose place decides how the element is seen from the owner of a tie, and which aren't updated
/// before that: those around only one of them, and what a tie into space is measured in.
KOVListValKOVISpecObject_var KOVListPlacesBetween(const KOVBaseUnknown_var& element, const KOVISpecObject_var& owner);

/// Whether a view lies in space, which its sheets share.
bool KOVIsInSpace(const KOVISpecObject_var& view);
/// The plane that a feature's coordinates lie in: that of its view in space, or else the view's place on the sheet.
KOVMathPlane KOVGetViewPlane(const KOVISpecObject_var& feature);
/// A plane in a list of numbers: its origin and its directions. An empty list is the plane z = 0.
KOVMathPlane KOVReadPlane(const KOVISpecAttrAccess_var& attributes, const KOVISpecAttrKey* key);
void KOVWritePlane(const KOVISpecAttrAccess_var& attributes, const KOVISpecAttrKey* key, const KOVMathPlane& plane);
