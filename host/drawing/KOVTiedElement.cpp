#include "KOVTiedElement.h"
#include "KOVIDibPosition2D.h"
#include "KOVIDibSupportPlane.h"
#include "KOVIDif2DShape.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIDrwDrwConnector.h"
#include "KOVIDrwLeader.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVMathConstant.h"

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
        if (leader->GetAttachElement()) points.Append(leader->GetPoint(0));
        if (points.IsEmpty()) return {};
        return KOVElementOutline(points, false);
    }
    if (const KOVIDrwAnnotation_var annotation = element) {
        double x = 0, y = 0;
        annotation->GetPosition(x, y);
        const double angle = annotation->GetOrientation() * KOVDegreeToRadian;
        return KOVElementOutline(KOVMathPoint2D(x, y), KOVMathVector2D(std::cos(angle), std::sin(angle)));
    }
    return {};
}

namespace {

/// The view that a feature lies in, or null.
KOVISpecObject_var FindView(KOVISpecObject_var feature)
{
    while (feature && !feature->IsAKindOf("View")) feature = feature->GetFather();
    return feature;
}

/// Where a view lies on its sheet or in space; what a symbol shows lies where the symbol does in its view.
KOVMathPlane GetPlane(const KOVISpecObject_var& view)
{
    if (const KOVIDibSupportPlane_var support = view) return support->GetPlane();
    if (!view) return {};
    KOVMathTransformation2D placement = KOVIDibPosition2D_var(view)->GetTransformation();
    const KOVISpecObject_var father = view->GetFather();
    if (const KOVIDibPosition2D_var symbol = father) placement = symbol->GetTransformation() * placement;
    const KOVMathPlane outer = GetPlane(FindView(father));
    auto map = [&](double x, double y) {
        const KOVMathPoint2D point = placement * KOVMathPoint2D(x, y);
        return outer.EvalPoint(point.GetX(), point.GetY());
    };
    const KOVMathPoint origin = map(0, 0);
    return {origin, map(1, 0) - origin, map(0, 1) - origin};
}

/// The way of a plane's coordinates into another plane that it is projected to.
KOVMathTransformation2D Map(const KOVMathPlane& from, const KOVMathPlane& to)
{
    auto map = [&](double u, double v) {
        double x = 0, y = 0;
        to.Project(from.EvalPoint(u, v), x, y);
        return KOVMathPoint2D(x, y);
    };
    const KOVMathPoint2D origin = map(0, 0);
    return {KOVMath2x2Matrix(map(1, 0) - origin, map(0, 1) - origin), origin - KOVMathO2D};
}

} // namespace

KOVMathPlane KOVGetViewPlane(const KOVISpecObject_var& feature) { return GetPlane(FindView(feature)); }

std::optional<KOVElementOutline> KOVFindOutline(const KOVBaseUnknown_var& element, const KOVISpecObject_var& seenFrom)
{
    auto outline = KOVFindOutline(element);
    const KOVISpecObject_var own = FindView(element), other = FindView(seenFrom);
    if (outline && own && other && !(own == other)) {
        const KOVMathPlane from = GetPlane(own), to = GetPlane(other);
        outline->SetView(Map(from, to), Map(to, from));
    }
    return outline;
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
