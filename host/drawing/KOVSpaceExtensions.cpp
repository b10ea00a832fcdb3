// What lies in space: views of a model with their planes, the annotations on them, and the lines from those to the
// geometry that they speak of.
#include "KOVBinding.h"
#include "KOVDibModelerUndoRedoServices.h"
#include "KOVDibTolerances.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnn3DPosition.h"
#include "KOVIAnnGeometryOperatorsForDrwLeader.h"
#include "KOVIAnnShapeElem3D.h"
#include "KOVIAnnWitnessLine.h"
#include "KOVIDftViewPositioning.h"
#include "KOVIDibPosition2D.h"
#include "KOVIDibSupportPlane.h"
#include "KOVIMBDView.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVKeysAnnShapeElement3D.h"
#include "KOVKeysAnnWitnessLine.h"
#include "KOVKeysDifSpaceView.h"
#include "KOVKeysView.h"
#include "KOVTiedElement.h"
#include "KOVVisManager.h"

namespace {

class KOVESupportPlane : public KOVIDibSupportPlane {
public:
    using KOVIDibSupportPlane::KOVIDibSupportPlane;
    KOVMathPlane GetPlane() override { return KOVReadPlane(this, KOVKeySetAnnDifCatalog::DifSpaceViewPlane); }
    HRESULT SetPlane(const KOVMathPlane& plane) override
    {
        const KOVMathPoint& origin = plane.GetOrigin();
        if (!plane.IsValid() || !std::isfinite(origin.GetX() + origin.GetY() + origin.GetZ())) return E_INVALIDARG;
        KOVDibModelerUndoRedoServices::DispatchDibModificationEvent(this);
        KOVWritePlane(this, KOVKeySetAnnDifCatalog::DifSpaceViewPlane, plane);
        for (const KOVISpecObject_var& element :
             KOVISpecAttrAccess_var(this)->GetSpecObjectList(KOVKeySetDraftCatalog::ViewElements))
            element->SetUpToDate(false);
        KOVVisManager::MarkOutdated(this);

        // Whoever follows the place of the view hears of it in the same way as of any other.
        const KOVIDibPosition2D_var place(this);
        double x = 0, y = 0, angle = 0, scale = 1;
        place->GetPosition(x, y);
        place->GetAngle(angle);
        place->GetScale(scale);
        return KOVIDftViewPositioning_var(this)->SetPositioning(x, y, angle, scale);
    }
};

class KOVEAnnotation3DPosition : public KOVIAnn3DPosition {
public:
    using KOVIAnn3DPosition::KOVIAnn3DPosition;
    HRESULT GetPlane(KOVMathPlane& plane) override { return plane = KOVGetViewPlane(this), S_OK; }
    HRESULT GetSupport(KOVBaseUnknown_var& support) override
    {
        KOVISpecObject_var feature = this;
        while (feature && !KOVIDibSupportPlane_var(feature)) feature = feature->GetFather();
        support = feature;
        return S_OK;
    }
    /// None in a symbol, which gives what lies in it its own scale.
    HRESULT GetReferenceObject(KOVBaseUnknown_var& reference) override
    {
        KOVISpecObject_var context = KOVISpecObject_var(this)->GetFather();
        while (context && !KOVIAnn2DPresentationContext_var(context)) context = context->GetFather();
        reference = KOVIDibSupportPlane_var(context);
        return S_OK;
    }
    HRESULT GetScale(double& scale) override
    {
        KOVBaseUnknown_var reference;
        GetReferenceObject(reference);
        const KOVIDibPosition2D_var view = reference;
        double viewScale = 0;
        if (!view || Failed(view->GetScale(viewScale)) || !(viewScale > 0)) return E_FAIL;
        scale = 1 / viewScale;
        return S_OK;
    }
};

/// Lines in space that belong to an annotation or a leader.
class KOVEShapeElem3D : public KOVIAnnShapeElem3D {
public:
    using KOVIAnnShapeElem3D::KOVIAnnShapeElem3D;
    HRESULT GetEndPoints(KOVMathPoint& start, KOVMathPoint& end) override
    {
        const KOVRawColldouble& n =
            KOVISpecAttrAccess_var(this)->GetDoubleList(KOVKeySetAnnCatalog::AnnShapeElement3DPoints);
        if (n.Size() != 6) return E_FAIL;
        start = {n[1], n[2], n[3]};
        end = {n[4], n[5], n[6]};
        return S_OK;
    }
};

class KOVEWitnessLine : public KOVIAnnWitnessLine {
public:
    using KOVIAnnWitnessLine::KOVIAnnWitnessLine;
    HRESULT SetPoints(const KOVMathPoint& start, const KOVMathPoint& end) override
    {
        return KOVISpecAttrAccess_var(this)->SetDoubleList(
            KOVKeySetAnnCatalog::AnnShapeElement3DPoints,
            {start.GetX(), start.GetY(), start.GetZ(), end.GetX(), end.GetY(), end.GetZ()});
    }
    HRESULT SetState(bool active) override
    {
        return KOVISpecAttrAccess_var(this)->SetBoolean(KOVKeySetDimensionCatalog::AnnWitnessLineActive, active);
    }
    bool IsShape3DCandidate() override
    {
        return KOVISpecAttrAccess_var(this)->GetBoolean(KOVKeySetDimensionCatalog::AnnWitnessLineActive);
    }
};

class KOVELeaderGeometryOperators : public KOVIAnnGeometryOperatorsForDrwLeader {
public:
    using KOVIAnnGeometryOperatorsForDrwLeader::KOVIAnnGeometryOperatorsForDrwLeader;
    HRESULT ComputeWitnessLines(const KOVListValKOVMathPoint2D& points, const KOVMathPlane& plane,
                                const KOVListValKOVBaseUnknown_var& geometries, KOVListValKOVMathPoint& starts,
                                KOVListValKOVMathPoint& ends, KOVRawCollint& needed) override
    {
        for (const KOVMathPoint2D& point : points) {
            const KOVMathPoint start = plane.EvalPoint(point.GetX(), point.GetY());
            const KOVMathPoint end = FindNearest(start, geometries);
            starts.Append(start);
            ends.Append(end);
            needed.Append(start.DistanceTo(end) > GetDibTolerance(DibLength));
        }
        return S_OK;
    }

private:
    /// The point itself when there is no geometry.
    static KOVMathPoint FindNearest(const KOVMathPoint& point, const KOVListValKOVBaseUnknown_var& geometries)
    {
        KOVMathPoint nearest = point;
        double distance = HUGE_VAL;
        for (const KOVBaseUnknown_var& each : geometries) {
            const KOVISpecObject_var geometry = KOVGetConnectedElement(each);
            const auto outline = KOVFindOutline(geometry);
            const KOVMathPlane plane = KOVGetViewPlane(geometry);
            double u = 0, v = 0;
            if (!outline || !plane.Project(point, u, v)) continue;
            const KOVMathPoint2D found = outline->Eval(outline->Project({u, v}));
            const KOVMathPoint candidate = plane.EvalPoint(found.GetX(), found.GetY());
            if (point.DistanceTo(candidate) >= distance) continue;
            distance = point.DistanceTo(candidate);
            nearest = candidate;
        }
        return nearest;
    }
};

} // namespace

KOV_BOA(KOVIDibSupportPlane, KOVESupportPlane, "DifSpaceView")
KOV_BOA(KOVIMBDView, KOVIMBDView, "DifMBDApplicativeView")
KOV_BOA(KOVIAnn3DPosition, KOVEAnnotation3DPosition, "DrwAnnotation", "AnnDimension")
KOV_BOA(KOVIAnnShapeElem3D, KOVEShapeElem3D, "AnnShapeElement3D")
KOV_BOA(KOVIAnnWitnessLine, KOVEWitnessLine, "AnnWitnessLine")
KOV_BOA(KOVIAnnGeometryOperatorsForDrwLeader, KOVELeaderGeometryOperators, "DrwLeader")
