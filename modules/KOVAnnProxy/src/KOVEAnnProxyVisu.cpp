// How proxies are drawn: with the representation of the annotation that they show, placed anew. None has a picture on
// the plane screen.
#include "KOV3DRep.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrwLeaderRep.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAnn2DProxy.h"
#include "KOVIAnn3DProxy.h"
#include "KOVIDibPosition2D.h"
#include "KOVIDrwAnnotation.h"
#include "KOVISpecObject.h"
#include "KOVPlacement.h"
#include "TIEDIFI3DVisu.h"
#include "TIEDIFI3DVisuLayoutContext.h"
#include "TIEKOVIDibPrintGeoVisu.h"

namespace {

/// From the coordinates that a feature stands in to those of its sheet, or of the model.
KOVMathTransformation2D GetSurroundings(KOVISpecObject_var feature)
{
    KOVMathTransformation2D placement;
    while ((feature = feature->GetFather()))
        if (const KOVIDibPosition2D_var context = feature) placement = context->GetTransformation() * placement;
    return placement;
}

/// Puts an annotation's anchor at a position, as large and turned as in its own view, whatever the scales and angles of
/// both views are. Its leaders point at nothing there. What can't be placed stays where it is.
void Place(KOV2DBagRep& rep, const KOVIDrwAnnotation_var& annotation, const KOVMathVector2D& position,
           const KOVMathTransformation2D& surroundings)
{
    const KOVListValKOVRep_var children = rep.GetChildren();
    for (const KOVRep_var& child : children)
        if (KOVSysDynamicCast<KOVDrwLeaderRep>(child.GetObject())) rep.RemoveChild(child.Get());

    double x = 0, y = 0;
    if (!KOVCheckSuccess(annotation->GetPosition(x, y))) return;
    KOVMathTransformation2D fromSheet;
    surroundings.GetInverse(fromSheet);
    const KOVMathTransformation2D fromAnnotation = fromSheet * GetSurroundings(annotation),
                                  toAnchor(KOVMathVector2D(-x, -y)), toProxy(fromAnnotation.GetMatrix(), position);
    rep.SetMatrix(KOVToMatrix(toProxy * toAnchor * KOVToTransformation(rep.GetMatrix())));
    rep.ComputeBoundingElement();
}

/// Lays a plane representation into space, with what is drawn over the rest nearer to the viewer.
KOVRep_var LayInSpace(const KOV2DBagRep_var& flat)
{
    const KOV2DTo3DRep_var laid(new KOV2DTo3DRep(flat, KOVMathPlane()));
    laid->Set2DPriorityAsZ(true);
    return laid;
}

/// Base of the visualisations of proxies, which ask the annotation for a representation of one or the other kind.
template <class Proxy> class ProxyVisu : public KOVExtIVisu {
public:
    using KOVExtIVisu::KOVExtIVisu;

protected:
    /// Null, and reported, for a proxy that shows nothing.
    template <class Visu> KOV2DBagRep_var BuildShownRep()
    {
        const KOVHandle<Visu> visu = GetShown();
        if (!KOVCheckHandle(visu)) return nullptr;
        const KOVRep_var rep = visu->BuildRep();
        const KOV2DBagRep_var bag = KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject());
        return KOVCheckPointer(bag.Get()) ? bag : nullptr;
    }
    KOVIDrwAnnotation_var GetShown()
    {
        const KOVHandle<Proxy> proxy(this);
        KOVIDrwAnnotation_var annotation;
        return KOVCheckHandle(proxy) && KOVCheckSuccess(proxy->GetProxyOf(annotation)) ? annotation : nullptr;
    }
};

// --- in the plane

class Ann2DProxyVisu : public ProxyVisu<KOVIAnn2DProxy> {
public:
    using ProxyVisu::ProxyVisu;

protected:
    void PlaceInView(KOV2DBagRep& rep)
    {
        double x = 0, y = 0;
        if (KOVCheckSuccess(KOVIAnn2DProxy_var(this)->GetPosition(x, y)))
            Place(rep, GetShown(), {x, y}, GetSurroundings(this));
    }
};

class KOVEAnn2DProxyDibPrintVisu : public Ann2DProxyVisu {
public:
    using Ann2DProxyVisu::Ann2DProxyVisu;
    KOVRep_var BuildRep() override
    {
        const KOV2DBagRep_var rep = BuildShownRep<KOVIDibPrintGeoVisu>();
        if (!rep) return nullptr;
        PlaceInView(*rep);
        SetGraphicAttribut(rep); // it lies on the proxy's layer here
        return rep;
    }
};

class KOVEAnn2DProxyVisuLayout : public Ann2DProxyVisu {
public:
    using Ann2DProxyVisu::Ann2DProxyVisu;
    KOVRep_var BuildRep() override
    {
        const KOV2DBagRep_var flat = BuildShownRep<KOVI2DGeoVisu>();
        if (!flat) return nullptr;
        PlaceInView(*flat);
        const KOVHandle<Vis3DBillboardRep> billboard(new Vis3DBillboardRep);
        billboard->AddChild(LayInSpace(flat));
        return billboard;
    }

    HRESULT GetLayoutPlane(KOVMathPlane&) { return E_NOTIMPL; }
    HRESULT SetLayoutPlane(const KOVMathPlane&) { return E_NOTIMPL; }
    int GetSectionMode() { return 0; }
    int GetLightMode() { return 0; }
    int GetShadowMode() { return 0; }
    int GetTransparencyMode() { return 0; }
    int GetDepthMode() { return 0; }
    int GetFoldingMode() { return 0; }
    HRESULT GetLayoutScale(double&) { return E_NOTIMPL; }
    HRESULT SetLayoutScale(double) { return E_NOTIMPL; }
    HRESULT GetLayoutExtent(double&, double&) { return E_NOTIMPL; }
    HRESULT SetLayoutExtent(double, double) { return E_NOTIMPL; }
};

// --- in space

class KOVEAnn3DProxyVisuDif : public ProxyVisu<KOVIAnn3DProxy> {
public:
    using ProxyVisu::ProxyVisu;
    /// At its place in the window, as large from near and far, and facing the viewer.
    KOVRep_var BuildRep() override
    {
        const KOVIAnn3DProxy_var proxy(this);
        const KOV2DBagRep_var flat = BuildShownRep<KOVI2DGeoVisu>();
        double left = 0, top = 0;
        if (!flat || !KOVCheckSuccess(proxy->GetPosition(left, top))) return nullptr;
        Place(*flat, GetShown(), {}, {});
        const KOVHandle<Vis3DFixedSizeNodeGroupRep> group(new Vis3DFixedSizeNodeGroupRep);
        const KOVHandle<KOV3DProjectionBagRep> projection(new KOV3DProjectionBagRep);
        const KOVHandle<Vis3DBillboardRep> billboard(new Vis3DBillboardRep);
        group->AddChild(projection);
        projection->AddChild(billboard);
        billboard->AddChild(LayInSpace(flat));
        projection->SetRelativePosition(float(left), float(top));
        projection->SetRelativeScale(0);
        return group;
    }

    int GetSectionMode() { return 0; }
    int GetLightMode() { return 0; }
    int GetShadowMode() { return 0; }
    int GetTransparencyMode() { return 0; }
};

/// What hangs before a view in space isn't printed.
class KOVEAnn3DProxyDibPrintVisu : public KOVExtIVisu {
public:
    using KOVExtIVisu::KOVExtIVisu;
    KOVRep_var BuildRep() override { return new KOV2DBagRep; }
};

} // namespace

KOV_TIE(KOVIDibPrintGeoVisu, KOVEAnn2DProxyDibPrintVisu, "Ann2DProxy")
KOV_TIE(DIFI3DVisuLayoutContext, KOVEAnn2DProxyVisuLayout, "Ann2DProxy")
KOV_TIE(KOVIDibPrintGeoVisu, KOVEAnn3DProxyDibPrintVisu, "Ann3DProxy")
KOV_TIE(DIFI3DVisu, KOVEAnn3DProxyVisuDif, "Ann3DProxy")
