/*
 * Finds the outline of an element that annotations are tied to, carries it into the view or symbol
 * of the feature that follows it, and decides which ties are allowed. For an outline, the common
 * view of both sides is sought first; the planes of their views, taken relative to it, then give
 * the mapping between them. For the check, a search runs from the element along associations and
 * shown views, and fails the tie if it comes back to the owner or to something that changes with
 * it. Both halves rest on the same walk up the fathers from view to view, in which a symbol's
 * content counts as a view.
 */
#include "KOVTiedElement.h"
#include "KOVDrawingDitto.h"
#include "KOVIAnnDrawnUnits.h"
#include "KOVIDibPosition2D.h"
#include "KOVIDibSupportPlane.h"
#include "KOVIDif2DShape.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIDrwDrwConnector.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwTextProperties.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwAssociation.h"
#include "KOVKeysDrwAssociativePosition.h"
#include "KOVLiesIn.h"
#include "KOVMathConstant.h"
#include <algorithm>

namespace Keys = KOVKeySetDraftCatalog;

// Each test asks the element for an interface, and the first one it has decides, so the order
// matters for an element with several of them. The outline is in the element's own view; the
// overload below carries it into another.
std::optional<KOVElementOutline> KOVFindOutline(const KOVBaseUnknown_var& element)
{
    if (const KOVIDifPoint_var point = element) return KOVElementOutline(point->GetPoint());
    if (const KOVIDifLine_var line = element) {
        KOVMathPoint2D start, end;
        line->GetEndPoints(start, end);
        return KOVElementOutline({start, end}, false);
    }
    if (const KOVIDifPolyline_var polyline = element) {
        const KOVListValKOVMathPoint2D points = polyline->GetPoints();
        if (points.IsEmpty()) return {};
        return KOVElementOutline(points, polyline->IsClosed());
    }
    if (const KOVIDifArcCircle_var arc = element) {
        double start = 0, end = 0;
        arc->GetAngles(start, end);
        return KOVElementOutline(KOVIDif2DShape_var(element)->GetCentre(), arc->GetRadius(), start, end);
    }
    if (const KOVIDrwLeader_var leader = element) {
        KOVListValKOVMathPoint2D points = leader->GetPoints();
        // A leader with an attach element gets its point 0 added behind the listed ones, so it has
        // an outline even if that list is empty.
        if (leader->GetAttachElement()) points.Append(leader->GetPoint(0));
        if (points.IsEmpty()) return {};
        return KOVElementOutline(points, false);
    }
    if (const KOVIDrwAnnotation_var annotation = element) {
        double x = 0, y = 0;
        annotation->GetPosition(x, y);
        // The orientation comes in degrees: 90 becomes pi/2 and the direction (0, 1), up to
        // rounding.
        const double angle = annotation->GetOrientation() * KOVDegreeToRadian;
        const KOVElementOutline::Spot spot{{x, y}, {std::cos(angle), std::sin(angle)}};
        const KOVISpecObject_var feature = element, father = feature ? feature->GetFather() : nullptr;
        if (father && father->IsAKindOf("DrwTable")) {
            // The text of a cell borrows the outline of the whole table, found by the same
            // function, but keeps its own position and direction as the spot.
            auto outline = KOVFindOutline(father); // which the cell is drawn with
            outline->SetOwn(spot);
            return outline;
        }
        const KOVIAnnDrawnUnits_var drawn = element;
        return KOVElementOutline(spot.point, spot.direction,
                                 drawn ? drawn->GetDrawnUnits() : KOVMath2x2Matrix::Rotation(angle));
    }
    return {};
}

namespace {

/// The view that a feature lies in, or the content of the symbol; null outside a drawing.
KOVISpecObject_var FindView(KOVISpecObject_var feature)
{
    while (feature && !feature->IsAKindOf("View")) feature = feature->GetFather();
    return feature;
}

/// The innermost one that two features lie in; null when they lie in different views.
KOVISpecObject_var FindCommonView(const KOVISpecObject_var& first, const KOVISpecObject_var& second)
{
    // Climbs from the view of the first feature, so the first one that also holds the second is
    // the innermost. The result is null as well when the first lies in no view.
    KOVISpecObject_var view = FindView(first);
    while (view && !KOVLiesIn(second, view)) view = FindView(view->GetFather());
    return view;
}

/// The sheet that a feature lies on; null in space.
KOVISpecObject_var FindSheet(KOVISpecObject_var feature)
{
    while (feature && !feature->IsAKindOf("Sheet")) feature = KOVIsInSpace(feature) ? nullptr : feature->GetFather();
    return feature;
}

// Both sheets have to be found for a yes. A feature in space has none, so it doesn't count as
// being on a different sheet.
bool AreOnDifferentSheets(const KOVISpecObject_var& first, const KOVISpecObject_var& second)
{
    const KOVISpecObject_var sheet = FindSheet(first), other = FindSheet(second);
    return sheet && other && !(sheet == other);
}

/// Where a view lies on its sheet or in space, or in another one around it; what a symbol shows lies where the symbol
/// does in its view.
KOVMathPlane GetPlane(const KOVISpecObject_var& view, const KOVISpecObject_var& outermost = nullptr)
{
    // The recursion ends at the outermost view given, whose coordinates are then those of the
    // result, or above the last view; the default plane leaves coordinates unchanged.
    if (!view || view == outermost) return {};
    // A view with a support plane knows its plane directly, so nothing around it is asked.
    if (const KOVIDibSupportPlane_var support = view) return support->GetPlane();
    KOVMathTransformation2D placement = KOVIDibPosition2D_var(view)->GetTransformation();
    const KOVISpecObject_var father = view->GetFather();
    // The symbol's transformation stands on the left: a point is placed within the content first
    // and then moved with the symbol.
    if (const KOVIDibPosition2D_var symbol = father) placement = symbol->GetTransformation() * placement;
    const KOVMathPlane outer = GetPlane(FindView(father), outermost);
    auto map = [&](double x, double y) {
        const KOVMathPoint2D point = placement * KOVMathPoint2D(x, y);
        return outer.EvalPoint(point.GetX(), point.GetY());
    };
    // Three mapped points fix the plane. A view with scale 2 at (10, 5) on the sheet sends (0, 0),
    // (1, 0) and (0, 1) to (10, 5, 0), (12, 5, 0) and (10, 7, 0). The directions passed on are (2,
    // 0, 0) and (0, 2, 0), so the scale is in their length.
    const KOVMathPoint origin = map(0, 0);
    return {origin, map(1, 0) - origin, map(0, 1) - origin};
}

/// The way of a plane's coordinates into another plane that it is projected to.
KOVMathTransformation2D Map(const KOVMathPlane& from, const KOVMathPlane& to)
{
    // Both planes are flat, so the mapping is affine and three points determine it. If (0, 0), (1,
    // 0) and (0, 1) land on (10, 5), (12, 5) and (10, 7), the matrix is made of (2, 0) and (0, 2)
    // and the shift is (10, 5).
    auto map = [&](double u, double v) {
        double x = 0, y = 0;
        to.Project(from.EvalPoint(u, v), x, y);
        return KOVMathPoint2D(x, y);
    };
    const KOVMathPoint2D origin = map(0, 0);
    return {KOVMath2x2Matrix(map(1, 0) - origin, map(0, 1) - origin), origin - KOVMathO2D};
}

/// Whether a symbol stands where its own origin is put, whatever it shows.
bool StandsAtOrigin(const KOVIDrwTextProperties_var& symbol)
{
    KOVDrwAnchorPoint anchor = KOVAnchorTopLeft;
    KOVDrwMirroringDefinition mirroring = KOVMirroringNone;
    symbol->GetAnchorPoint(anchor);
    symbol->GetMirroring(mirroring);
    // With another anchor the size of the contents has a say in where the symbol stands, so a
    // change inside could move it; a mirrored symbol is turned down too.
    return anchor == int{KOVAnchorTypeFrameAndOrigin} + KOVAnchorMiddleCenter && mirroring == KOVMirroringNone;
}

/// Whether what lies in a view or symbol can follow something outside, without moving all that it lies in.
bool CanLookOut(KOVISpecObject_var view, const KOVISpecObject_var& outermost)
{
    // Goes through the views from the inner one up to the outermost, which is left out itself, and
    // checks the symbol around each. One symbol that doesn't stand at its origin is enough for
    // false; views that belong to no symbol don't matter.
    for (; view && !(view == outermost); view = FindView(view->GetFather()))
        if (const KOVIDrwTextProperties_var symbol = view->GetFather(); symbol && !StandsAtOrigin(symbol)) return false;
    return true;
}

} // namespace

// The background and root views are kinds of space view that don't count as space. The view must
// not be null.
bool KOVIsInSpace(const KOVISpecObject_var& view)
{
    return view->IsAKindOf("DifSpaceView") && !view->IsAKindOf("DifBackgroundView") && !view->IsAKindOf("DifViewRoot");
}

KOVMathPlane KOVGetViewPlane(const KOVISpecObject_var& feature) { return GetPlane(FindView(feature)); }

std::optional<KOVElementOutline> KOVFindOutline(const KOVBaseUnknown_var& element, const KOVISpecObject_var& seenFrom,
                                                bool forDirection)
{
    auto outline = KOVFindOutline(element);
    const KOVISpecObject_var own = FindView(element), other = FindView(seenFrom);
    // If one of the two lies in no view, there is nothing to map between, and the outline stays in
    // its own coordinates.
    if (!outline || !own || !other) return outline;
    const KOVISpecObject_var common = FindCommonView(own, other);
    // No common view is normal for two views of one sheet or in space; only different sheets rule
    // the tie out.
    if (!common && AreOnDifferentSheets(own, other)) return {};
    if (!(own == other)) {
        // Moving a symbol changes the position of what it shows but not the direction of a
        // straight element, so an annotation that asks for a direction is let through.
        const bool isOnlyTurned = forDirection && seenFrom->IsAKindOf("DrwAnnotation");
        if (!CanLookOut(other, common) && !(isOnlyTurned && outline->IsStraight())) return {};
        // Both planes are taken relative to the common view, so whatever moves that view as a
        // whole drops out. Without one, they reach up to the sheet or into space.
        const KOVMathPlane from = GetPlane(own, common), to = GetPlane(other, common);
        outline->SetView(Map(from, to), Map(to, from));
    }
    // All in a symbol grows and turns with it: labels show the same content in several scales.
    if (common && common->IsAKindOf("DifSymbolContent")) outline->MeasureInView();
    return outline;
}

KOVListValKOVISpecObject_var KOVListFollowed(const KOVBaseUnknown_var& element, const KOVISpecObject_var& owner)
{
    KOVListValKOVISpecObject_var followed;
    for (KOVISpecObject_var each = KOVGetConnectedElement(element); each; each = each->GetFather()) {
        const KOVISpecObject_var father = each->GetFather();
        if (father && father->IsAKindOf("DrwAssociation")) break; // a connector, which stands nowhere
        // From the first view that also holds the owner, everything further up carries both sides
        // alike and moves neither against the other.
        if (each->IsAKindOf("View") && KOVLiesIn(owner, each)) break;
        const bool isPlaced = each->IsAKindOf("DrwAnnotation") || each->IsAKindOf("DrwLeader");
        // The element itself is listed whatever it is; above it only annotations and leaders
        // count. A leader of a text gives leader and text, a line in the owner's view gives just
        // the line.
        if (isPlaced || followed.IsEmpty()) followed.Append(each);
    }
    return followed;
}

namespace {

KOVListValKOVBaseUnknown_var ListAllOf(const KOVISpecObject_var& feature)
{
    KOVListValKOVBaseUnknown_var all = feature->ListComponents(KOVISpecObject::ClassId());
    all.Append(feature);
    return all;
}

/// A feature, and the texts, dittos and labels that show a view in which it is seen: they change with it.
KOVListValKOVISpecObject_var ListShowing(const KOVISpecObject_var& feature)
{
    // The feature itself comes first, and KOVFollowsItselfInBuild relies on that to skip it.
    KOVListValKOVISpecObject_var showing{feature};
    const auto addThoseOf = [&showing](const KOVISpecObject_var& shown) {
        // The father points to the view merely because it holds it, so it isn't something that
        // shows it.
        for (const KOVISpecObject_var& each : KOVISpecAttrAccess_var(shown)->GetPointingObjects())
            if (!(each == shown->GetFather()) && !showing.Locate(each)) showing.Append(each);
    };
    // The list grows while it is gone through, so what shows a view that shows the feature is
    // found as well. Locate keeps out duplicates, which also ends the loop when views show each
    // other.
    for (int i = 1; i <= showing.Size(); ++i)
        for (KOVISpecObject_var view = FindView(showing[i]), owner; view; view = FindView(owner)) {
            owner = view->GetFather();
            addThoseOf(view);
            if (owner && owner->IsAKindOf("AnnLabelImport")) addThoseOf(owner);
        }
    return showing;
}

/// Whether a tie follows nothing that can follow something itself.
bool IsGeometry(const KOVListValKOVISpecObject_var& followed)
{
    return followed.IsEmpty() || (followed.Size() == 1 && followed[1]->IsAKindOf("DifGeometry"));
}

/// Whether something may be tied to a feature, or to what it is a part of, as is seldom so. What lies in a symbol isn't
/// looked at more closely.
bool MayBeFollowed(const KOVISpecObject_var& feature)
{
    // Climbs to the part that lies directly in a view, since a tie may lead to any component of
    // it: a text counts as followed when only its leader is.
    KOVISpecObject_var whole = feature;
    while (whole->GetFather() && !whole->GetFather()->IsAKindOf("View")) whole = whole->GetFather();
    // True is the cautious answer here: it costs a full search, while a wrong false would let a
    // cycle through.
    if (!whole->GetFather() || whole->GetFather()->IsAKindOf("DifSymbolContent")) return true;
    for (const KOVISpecAttrAccess_var part : ListAllOf(whole))
        for (const KOVISpecObject_var& pointing : part->GetPointingObjects())
            if (pointing->IsAKindOf("DrwAssociation") || KOVIDrwDrwConnector_var(pointing)) return true;
    return false;
}

} // namespace

// Searches breadth first through all that the element depends on, with cheap answers before the
// costly ones. Say text A is to be tied to text B, and B has an association to a leader of A: the
// list starts with B, the association leads to that leader and to A, and the answer is true.
bool KOVWouldFollowItself(const KOVISpecObject_var& owner, const KOVBaseUnknown_var& element)
{
    if (owner->IsAKindOf("AnnLabelImport")) return true; // labels show it anywhere, maybe in the element
    KOVListValKOVISpecObject_var followed = KOVListFollowed(element, owner);
    if (IsGeometry(followed)) return false;
    const KOVListValKOVISpecObject_var showing = ListShowing(owner);
    // A followed feature changes with the owner if it holds the owner, or holds something that
    // shows it.
    auto changesWithOwner = [&showing](const KOVISpecObject_var& feature) {
        return std::any_of(showing.begin(), showing.end(),
                           [&](const KOVISpecObject_var& each) { return KOVLiesIn(each, feature); });
    };
    if (std::any_of(followed.begin(), followed.end(), changesWithOwner)) return true;
    // If nothing is tied to the owner or to what shows it, no chain can lead back, and the search
    // is spared.
    if (std::none_of(showing.begin(), showing.end(), MayBeFollowed)) return false;
    // The list is also the queue: features appended below are gone through in later rounds, and
    // the Locate tests see to it that each is entered once, so the loop ends.
    for (int i = 1; i <= followed.Size(); ++i)
        for (const KOVISpecObject_var part : ListAllOf(followed[i])) {
            if (!part->IsAKindOf("DrwAssociation")) {
                // A ditto depends on what it shows without any association, so the view shown
                // joins the queue.
                const KOVISpecObject_var shown = KOVDrawingDitto::GetShown(part);
                if (shown && !followed.Locate(shown)) followed.Append(shown);
                continue;
            }
            // An association may have two elements, and a cycle through the second one counts as
            // much as through the first.
            for (const KOVISpecAttrKey* side : {Keys::DrwAssociationElement, Keys::DrwAssociativePositionSecondElement})
                for (const KOVISpecObject_var& above :
                     KOVListFollowed(KOVISpecAttrAccess_var(part)->GetSpecObject(side), part->GetFather())) {
                    if (changesWithOwner(above)) return true;
                    if (!followed.Locate(above)) followed.Append(above);
                }
        }
    return false;
}

bool KOVFollowsItselfInBuild(const KOVISpecObject_var& owner, const KOVBaseUnknown_var& element)
{
    const KOVListValKOVISpecObject_var followed = KOVListFollowed(element, owner);
    const bool isBuilt =
        std::all_of(followed.begin(), followed.end(), [](const auto& each) { return each->IsUpToDate(); });
    // Elements that are up to date aren't waiting for the owner. What is left to fear are things
    // that show it, and if none of those may be followed, the full search isn't needed. Labels and
    // plain geometry go straight on, since the full check settles them at once.
    if (isBuilt && !IsGeometry(followed) && !owner->IsAKindOf("AnnLabelImport")) {
        const KOVListValKOVISpecObject_var showing = ListShowing(owner); // which wait for nobody
        if (std::none_of(std::next(showing.begin()), showing.end(), MayBeFollowed)) return false;
    }
    return KOVWouldFollowItself(owner, element);
}

HRESULT KOVCheckTie(const KOVISpecObject_var& owner, const KOVBaseUnknown_var& element)
{
    // The conversion gives null both for a missing element and for one that is no feature. A
    // missing owner, in contrast, passes: there is nothing yet that could follow itself.
    if (KOVISpecObject_var(element).IsNull()) return E_INVALIDARG;
    return owner && KOVWouldFollowItself(owner, element) ? E_FAIL : S_OK;
}

KOVListValKOVISpecObject_var KOVListPlacesBetween(const KOVBaseUnknown_var& element, const KOVISpecObject_var& owner)
{
    const KOVISpecObject_var connected = KOVGetConnectedElement(element), common = FindCommonView(connected, owner);
    KOVListValKOVISpecObject_var places;
    KOVISpecObject_var outermost;
    // On the owner's side each view below the common one counts. The content of a symbol is
    // replaced by the symbol, whose place is what matters.
    for (KOVISpecObject_var view = FindView(owner); view && !(view == common); view = FindView(view->GetFather()))
        places.Append(view->IsAKindOf("DifSymbolContent") ? view->GetFather() : view);
    for (KOVISpecObject_var view = FindView(connected); view; view = FindView(view->GetFather())) outermost = view;
    // On the element's side only the outermost view is added. With the owner in a symbol in view V
    // and the element directly in view W, the list is the symbol, V and W.
    if (outermost && (!common || owner->IsAKindOf("Ann3DLeader"))) places.Append(outermost);
    return places;
}

KOVISpecObject_var KOVGetTiedSide(const KOVISpecAttrAccess_var& association)
{
    const KOVISpecObject_var first = association->GetSpecObject(Keys::DrwAssociationElement);
    return first ? first : association->GetSpecObject(Keys::DrwAssociativePositionSecondElement);
}

KOVBaseUnknown_var KOVGetConnectedElement(const KOVBaseUnknown_var& element)
{
    const KOVIDrwDrwConnector_var connector = element;
    if (!connector) return element;
    KOVISpecObject_var connected;
    connector->GetConnectedElement(connected);
    return connected;
}

KOVMathPlane KOVReadPlane(const KOVISpecAttrAccess_var& attributes, const KOVISpecAttrKey* key)
{
    const KOVRawColldouble& n = attributes->GetDoubleList(key);
    // Only a full set of nine numbers is read: three each for the origin, the first and the second
    // direction. Any other length gives the default plane. KOVWritePlane has to keep the same
    // order.
    if (n.Size() != 9) return {};
    return {{n[1], n[2], n[3]}, {n[4], n[5], n[6]}, {n[7], n[8], n[9]}};
}

void KOVWritePlane(const KOVISpecAttrAccess_var& attributes, const KOVISpecAttrKey* key, const KOVMathPlane& plane)
{
    const KOVMathPoint& origin = plane.GetOrigin();
    const KOVMathVector &first = plane.GetFirstDirection(), &second = plane.GetSecondDirection();
    attributes->SetDoubleList(key, {origin.GetX(), origin.GetY(), origin.GetZ(), first.GetX(), first.GetY(),
                                    first.GetZ(), second.GetX(), second.GetY(), second.GetZ()});
}
