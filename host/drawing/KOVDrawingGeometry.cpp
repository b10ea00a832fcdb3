/*
 * Keeps points, lines, polylines and arcs as features of a view whose coordinates are attributes,
 * and draws them from these. The methods that add an element share one path: Add checks the
 * numbers, creates the feature and sets its look, the caller writes the coordinates, and Show
 * connects the element to the view and announces it. Show has to come last, because whoever hears
 * of the element may read its coordinates at once. The extensions hold no copy of the geometry but
 * read the attributes when asked, so Move has just to change these and send a modification.
 */
#include "KOVDrawingGeometry.h"
#include "KOV2DCustomRep.h"
#include "KOVBinding.h"
#include "KOVDibVisuToolbox.h"
#include "KOVExtILineProperties.h"
#include "KOVGraphicAttributeSet.h"
#include "KOVIContainer.h"
#include "KOVIDibVisuPriority.h"
#include "KOVIDif2DShape.h"
#include "KOVIModelEvents.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDifArcCircle.h"
#include "KOVKeysDifGeometry.h"
#include "KOVKeysDifLine.h"
#include "KOVKeysDifPoint.h"
#include "KOVKeysDifPolyline.h"
#include "KOVKeysView.h"
#include "KOVNotification.h"
#include "TIEKOVI2DGeoVisu.h"
#include <algorithm>
#include <cmath>

namespace {

namespace Keys = KOVKeySetGeometryCatalog;

// Coordinates lie flat in one list that counts from 1, x before y. For 0, 0, 10, 5 the loop stops
// at i = 1 and i = 3 and gives (0, 0) and (10, 5). A last number without a partner is left out,
// and an empty list gives no points.
KOVListValKOVMathPoint2D ReadPoints(KOVBaseUnknown* element, const KOVISpecAttrKey* key)
{
    const KOVRawColldouble& values = KOVISpecAttrAccess_var(element)->GetDoubleList(key);
    KOVListValKOVMathPoint2D points;
    for (int i = 1; i < values.Size(); i += 2) points.Append(KOVMathPoint2D(values[i], values[i + 1]));
    return points;
}

class KOVEDifPoint : public KOVIDifPoint {
public:
    using KOVIDifPoint::KOVIDifPoint;
    KOVMathPoint2D GetPoint() override
    {
        const KOVISpecAttrAccess_var attributes(this);
        return {attributes->GetDouble(Keys::DifPointX), attributes->GetDouble(Keys::DifPointY)};
    }
};

class KOVEDifLine : public KOVIDifLine {
public:
    using KOVIDifLine::KOVIDifLine;
    void GetEndPoints(KOVMathPoint2D& start, KOVMathPoint2D& end) override
    {
        const KOVListValKOVMathPoint2D points = ReadPoints(this, Keys::DifLinePoints);
        // Needs two points in the list; AddLine writes four numbers in one go, so a line doesn't
        // exist with fewer once it is shown.
        start = points.GetAt(1), end = points.GetAt(2);
    }
};

class KOVEDifPolyline : public KOVIDifPolyline {
public:
    using KOVIDifPolyline::KOVIDifPolyline;
    KOVListValKOVMathPoint2D GetPoints() override { return ReadPoints(this, Keys::DifPolylinePoints); }
    bool IsClosed() override { return KOVISpecAttrAccess_var(this)->GetBoolean(Keys::DifPolylineClosed); }
};

class KOVEDifArcCircle : public KOVIDifArcCircle {
public:
    using KOVIDifArcCircle::KOVIDifArcCircle;
    double GetRadius() override { return KOVISpecAttrAccess_var(this)->GetDouble(Keys::DifArcCircleRadius); }
    // The angles come back in radians just as they were stored, without being brought into one
    // turn: a circle answers 0 and KOV2PI.
    void GetAngles(double& start, double& end) override
    {
        const KOVISpecAttrAccess_var attributes(this);
        start = attributes->GetDouble(Keys::DifArcCircleStart), end = attributes->GetDouble(Keys::DifArcCircleEnd);
    }
};

class KOVEDifArcCircleShape : public KOVIDif2DShape {
public:
    using KOVIDif2DShape::KOVIDif2DShape;
    KOVMathPoint2D GetCentre() override
    {
        const KOVISpecAttrAccess_var attributes(this);
        return {attributes->GetDouble(Keys::DifArcCircleCentreX), attributes->GetDouble(Keys::DifArcCircleCentreY)};
    }
    void GetBoundingBox(double& xmin, double& xmax, double& ymin, double& ymax) override
    {
        // The box is that of the whole circle, whatever part of it the arc covers. A quarter arc
        // of radius 5 around (10, 10) gives 5 to 15 in both directions.
        const KOVMathPoint2D centre = GetCentre();
        const double radius = KOVIDifArcCircle_var(this)->GetRadius();
        xmin = centre.GetX() - radius, xmax = centre.GetX() + radius;
        ymin = centre.GetY() - radius, ymax = centre.GetY() + radius;
    }
};

class KOVEDifGeometryVisu : public KOVExtIVisu {
public:
    using KOVExtIVisu::KOVExtIVisu;
    KOVRep_var BuildRep() override
    {
        const KOV2DCustomRep_var rep(new KOV2DCustomRep);
        unsigned priority = 0;
        KOVGraphicAttributeSet attributes;
        // Without a priority the attributes keep their default; the element is drawn all the same.
        if (Succeeded(KOVIDibVisuPriority_var(this)->GetVisuPriority(priority))) attributes.SetVisualPriority(priority);
        rep->AddGP(MakePrimitive(), attributes);
        // The extent follows from the primitives, so it is computed after the primitive has been
        // added.
        rep->ComputeBoundingElement();
        return rep;
    }

private:
    // Finds out the kind of element by asking for its interfaces: arc, point, then polyline. What
    // answers none of these is taken for a line, so a new kind of geometry needs a branch of its
    // own before the last one.
    KOVGraphicPrimitive_var MakePrimitive()
    {
        if (const KOVIDifArcCircle_var arc = this) {
            const KOVMathPoint2D centre = KOVIDif2DShape_var(this)->GetCentre();
            double start = 0, end = 0;
            arc->GetAngles(start, end);
            return new KOV2DArcCircleGP({float(centre.GetX()), float(centre.GetY())}, float(arc->GetRadius()),
                                        float(start), float(end));
        }
        if (const KOVIDifPoint_var element = this) {
            constexpr float Arm = 1;
            const KOVMathPoint2D point = element->GetPoint();
            const auto x = float(point.GetX()), y = float(point.GetY());
            // Two separate strokes that cross in the point, in the view's units. For (3, 4) they
            // run from (2, 4) to (4, 4) and from (3, 3) to (3, 5).
            const float cross[] = {x - Arm, y, x + Arm, y, x, y - Arm, x, y + Arm};
            return new KOV2DLineGP(cross, 4, KOV2DLineGP::Segments);
        }
        // Null for a line, whose points are then read straight from its attribute; the test of
        // `polyline` further down is needed for the same reason.
        const KOVIDifPolyline_var polyline = this;
        const KOVListValKOVMathPoint2D points =
            polyline ? polyline->GetPoints() : ReadPoints(this, Keys::DifLinePoints);
        std::vector<float> coordinates;
        for (const KOVMathPoint2D& point : points)
            coordinates.insert(coordinates.end(), {float(point.GetX()), float(point.GetY())});
        // The primitive is given the number of points, not of floats: a line passes four floats
        // and the count 2. A closed polyline doesn't repeat its first point; the primitive's mode
        // closes it.
        return new KOV2DLineGP(coordinates.data(), points.Size(),
                               polyline && polyline->IsClosed() ? KOV2DLineGP::Closed : KOV2DLineGP::Polyline);
    }
};

class KOVEDifVisuPriority : public KOVIDibVisuPriority {
public:
    using KOVIDibVisuPriority::KOVIDibVisuPriority;
    HRESULT GetVisuPriority(unsigned& priority) override
    {
        priority = unsigned(KOVISpecAttrAccess_var(this)->GetInteger(Keys::DifGeometryVisuPriority));
        return S_OK;
    }
    HRESULT SetVisuPriority(unsigned priority) override
    {
        // Priorities run from 0 to 15. For 16 the stored value stays and nobody is told.
        if (priority > 15) return E_INVALIDARG;
        KOVISpecAttrAccess_var(this)->SetInteger(Keys::DifGeometryVisuPriority, int(priority));
        KOVDibVisuEventsToolbox::DispatchModify(this, KOVIDibVisuPriority::ClassId());
        return S_OK;
    }
};

} // namespace

KOVISpecObject_var KOVDrawingGeometry::AddPoint(KOVMathPoint2D point, const KOVLineLook& look) const
{
    // The numbers given to Add are merely checked there. The coordinates are written below, each
    // under its own key.
    const KOVISpecObject_var element = Add("DifPoint", {point.GetX(), point.GetY()}, look);
    if (!element) return nullptr;
    const KOVISpecAttrAccess_var attributes = element;
    attributes->SetDouble(Keys::DifPointX, point.GetX());
    attributes->SetDouble(Keys::DifPointY, point.GetY());
    Show(element);
    return element;
}

KOVISpecObject_var KOVDrawingGeometry::AddLine(KOVMathPoint2D from, KOVMathPoint2D to, const KOVLineLook& look) const
{
    // One list serves both the check and the attribute, in the order that ReadPoints expects.
    const KOVRawColldouble coordinates{from.GetX(), from.GetY(), to.GetX(), to.GetY()};
    const KOVISpecObject_var line = Add("DifLine", coordinates, look);
    if (!line) return nullptr;
    KOVISpecAttrAccess_var(line)->SetDoubleList(Keys::DifLinePoints, coordinates);
    Show(line);
    return line;
}

KOVISpecObject_var KOVDrawingGeometry::AddPolyline(const KOVListValKOVMathPoint2D& points, bool closed,
                                                   const KOVLineLook& look) const
{
    KOVRawColldouble coordinates;
    // Flattens the points, so that (1, 2), (3, 4) become 1, 2, 3, 4, which ReadPoints pairs up
    // again.
    for (const KOVMathPoint2D& point : points) {
        coordinates.Append(point.GetX());
        coordinates.Append(point.GetY());
    }
    const KOVISpecObject_var polyline = Add("DifPolyline", coordinates, look);
    if (!polyline) return nullptr;
    KOVISpecAttrAccess_var(polyline)->SetDoubleList(Keys::DifPolylinePoints, coordinates);
    KOVISpecAttrAccess_var(polyline)->SetBoolean(Keys::DifPolylineClosed, closed);
    Show(polyline);
    return polyline;
}

KOVISpecObject_var KOVDrawingGeometry::AddArc(KOVMathPoint2D centre, double radius, double start, double end,
                                              const KOVLineLook& look) const
{
    // Radius and angles go through the same check as the centre, so one NaN among the five refuses
    // the arc.
    const KOVISpecObject_var arc = Add("DifArcCircle", {centre.GetX(), centre.GetY(), radius, start, end}, look);
    if (!arc) return nullptr;
    const KOVISpecAttrAccess_var attributes = arc;
    attributes->SetDouble(Keys::DifArcCircleCentreX, centre.GetX());
    attributes->SetDouble(Keys::DifArcCircleCentreY, centre.GetY());
    attributes->SetDouble(Keys::DifArcCircleRadius, radius);
    attributes->SetDouble(Keys::DifArcCircleStart, start);
    attributes->SetDouble(Keys::DifArcCircleEnd, end);
    Show(arc);
    return arc;
}

void KOVDrawingGeometry::Move(const KOVISpecObject_var& element, KOVMathVector2D way)
{
    // A way that isn't finite would spoil coordinates for good, since moving back couldn't restore
    // them; the call then does nothing.
    if (element.IsNull() || !(KOVMathO2D + way).IsFinite()) return;
    const KOVISpecAttrAccess_var attributes = element;
    // Elements pass through both loops without a question about their type. This relies on
    // attribute access putting up with keys that an element doesn't have.
    for (const auto& [x, y] : {std::pair(Keys::DifPointX, Keys::DifPointY),
                               std::pair(Keys::DifArcCircleCentreX, Keys::DifArcCircleCentreY)}) {
        attributes->SetDouble(x, attributes->GetDouble(x) + way.GetX()); // only one has them
        attributes->SetDouble(y, attributes->GetDouble(y) + way.GetY());
    }
    for (const KOVISpecAttrKey* key : {Keys::DifLinePoints, Keys::DifPolylinePoints}) {
        KOVRawColldouble coordinates = attributes->GetDoubleList(key);
        for (int i = 1; i <= coordinates.Size(); ++i) coordinates[i] += i % 2 ? way.GetX() : way.GetY();
        attributes->SetDoubleList(key, coordinates);
    }
    // Sent once, after all coordinates have changed, so that nobody draws an element that is half
    // moved.
    KOVDibVisuEventsToolbox::DispatchModify(element.GetObject(), KOVI2DGeoVisu::ClassId());
}

KOVISpecObject_var KOVDrawingGeometry::Add(const char* type, const KOVRawColldouble& numbers,
                                           const KOVLineLook& look) const
{
    const bool isPlace =
        std::all_of(numbers.begin(), numbers.end(), [](double number) { return std::isfinite(number); });
    // Tested before the feature is created, so a refused element leaves no trace in the container
    // or in the view's list.
    if (view_.IsNull() || !isPlace) return nullptr;
    const KOVISpecObject_var element = view_->GetFeatContainer()->CreateFeature(type);
    KOVISpecAttrAccess_var(view_)->SetSpecObject(KOVKeySetDraftCatalog::ViewElements, element);
    KOVVisPropertiesValues values;
    values.SetLineType(look.lineType);
    values.SetWidth(look.width);
    KOVIVisProperties_var(element)->SetPropertiesAtt(values, KOVVPAllLineProperties, KOVGeometryLine);
    return element;
}

void KOVDrawingGeometry::Show(const KOVISpecObject_var& element) const
{
    // Connecting comes first: the creation is dispatched on the element and reaches the view
    // through this connection.
    KOVIModelEvents_var(view_)->ConnectTo(element.GetObject());
    KOVIModelEvents_var(element)->Dispatch(KOVCreate(element.GetObject(), view_.GetObject(), 0));
}

// What differs from kind to kind is bound to its own type. What they share is bound to
// "DifGeometry", and there MakePrimitive has to tell the kinds apart.
KOV_BOA(KOVIDifPoint, KOVEDifPoint, "DifPoint")
KOV_BOA(KOVIDifLine, KOVEDifLine, "DifLine")
KOV_BOA(KOVIDifPolyline, KOVEDifPolyline, "DifPolyline")
KOV_BOA(KOVIDifArcCircle, KOVEDifArcCircle, "DifArcCircle")
KOV_BOA(KOVIDif2DShape, KOVEDifArcCircleShape, "DifArcCircle")
KOV_TIE(KOVI2DGeoVisu, KOVEDifGeometryVisu, "DifGeometry")
KOV_BOA(KOVIDibVisuPriority, KOVEDifVisuPriority, "DifGeometry")
KOV_BOA(KOVIVisProperties, KOVExtILineProperties, "DifGeometry")
