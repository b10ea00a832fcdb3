/*
 * Makes the representation of an annotation in space out of its flat one, and finds the flat one
 * again for highlighting. Build lays the flat bag on the annotation's plane as the first child of
 * a 3D bag, then adds the leaders and witness line shapes that are built in space. Laid relies on
 * that order to get back from the 3D bag to the plane and the flat bag. The highlight methods put
 * these outer levels on the path and leave the rest to the annotation's own services.
 */
#include "KOVAnnotation3DVisuToolbox.h"
#include "KOV3DRep.h"
#include "KOVAnn3DLeaderRep.h"
#include "KOVAnn3DLeaderToolbox.h"
#include "KOVAnnLeaders.h"
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAnn3DPosition.h"
#include "KOVIAnnDimensionMdl.h"
#include "KOVIAnnElementWithShapes.h"
#include "KOVIAnnElementWithWitnessLines.h"
#include "KOVIAnnShape3DVisu.h"
#include "KOVIAnnVisuServices.h"
#include "KOVIAnnWitnessLine.h"
#include "KOVIDibPrintGeoVisu.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIVisProperties.h"
#include "KOVRepPath.h"

namespace {

/// False for an annotation without a place in space.
bool GetPlane(const KOVBaseUnknown_var& annotation, KOVMathPlane& plane)
{
    const KOVIAnn3DPosition_var position = annotation;
    if (!KOVCheckHandle(position)) return false;
    const KOVIAnnDimensionMdl_var dimension = annotation;
    // A dimension with a plane of its own takes that one; other annotations, and dimensions
    // without one, take the plane of their position.
    return Succeeded(dimension && dimension->HasOwnPlane() ? dimension->GetOwnPlane(plane) : position->GetPlane(plane));
}

void AddShapes(const KOVIAnnElementWithWitnessLines_var& element, KOV3DBagRep& bag)
{
    if (!element) return;
    for (const KOVIAnnWitnessLine_var& line : element->GetWitnessLines()) {
        const KOVIAnnShape3DVisu_var shape = line;
        if (shape && line->IsShape3DCandidate()) bag.AddChild(shape->BuildShape3DRep());
    }
}

/// Of the leaders, in space as in the plane.
KOVVisPropertiesValues GetLineLook(const KOVBaseUnknown_var& annotation)
{
    KOVVisPropertiesValues look;
    const KOVIVisProperties_var properties = annotation;
    for (const KOVVisPropertyType type : {KOVVPColor, KOVVPLineType, KOVVPWidth})
        if (properties) properties->GetPropertiesAtt(look, type, KOVGeometryLine, KOVPartBody);
    int status = 0, red = 0, green = 0, blue = 0;
    KOVAnnModelToolbox::GetApplicativeStatusColor(annotation.GetObject(), status, red, green, blue);
    // A status above 1 overrides the colour read from the properties; line type and width stay as
    // they were.
    if (status > 1) look.SetColor(unsigned(red), unsigned(green), unsigned(blue));
    return look;
}

KOVRep_var Build(const KOVBaseUnknown_var& annotation, const KOVRep_var& flat)
{
    const KOV2DBagRep_var bag = KOVSysDynamicCast<KOV2DBagRep>(flat.GetObject());
    KOVMathPlane plane;
    // Gives null when the flat representation is not a 2D bag or the annotation has no plane.
    if (!bag || !GetPlane(annotation, plane)) return nullptr;
    const KOV2DTo3DRep_var laid(new KOV2DTo3DRep(bag, plane));
    laid->Set2DPriorityAsZ(true);
    const KOV3DBagRep_var rep(new KOV3DBagRep);
    // Must stay the first child, since Laid looks for the plane only there.
    rep->AddChild(laid);

    // The leaders and shapes below are added beside the flat bag, not in it, so they have to be
    // left out here when it is filtered or empty.
    if (bag->IsFiltered() || bag->GetChildren().IsEmpty()) return rep; // it is switched off, or its layer is

    KOVListValKOVRep_var leaders;
    const KOVVisPropertiesValues look = GetLineLook(annotation);
    // If the leaders cannot be built, the annotation is still returned with its flat picture and
    // shapes.
    if (Succeeded(KOVAnn3DLeaderToolbox::BuildAnn3DLeaderRep(annotation, leaders)))
        for (const KOVRep_var& leader : leaders) {
            // Only leaders of this class take the line look; others are added as they come.
            if (auto* const lines = KOVSysDynamicCast<KOVAnn3DLeaderRep>(leader.GetObject()))
                lines->ApplyVisProperties(look);
            rep->AddChild(leader);
        }
    if (const KOVIAnnElementWithShapes_var shapes = annotation) AddShapes(shapes->GetShapes(), *rep);
    for (const KOVIDrwLeader_var& leader : KOVGetLeaders(annotation)) AddShapes(leader, *rep);
    return rep;
}

/// What an annotation in space looks like in its view; null for any other representation.
struct Laid {
    explicit Laid(const KOVRep_var& rep)
    {
        auto* bag = KOVSysDynamicCast<KOV3DBagRep>(rep.GetObject());
        const KOVRep_var first = bag ? bag->GetChildren().GetAt(1) : nullptr;
        plane = KOVSysDynamicCast<KOV2DTo3DRep>(first.GetObject());
        // Stays null if an earlier step found another structure, so callers need to test only this
        // field.
        if (plane) flat = plane->GetChildren().GetAt(1);
    }
    KOV2DTo3DRep_var plane;
    KOVRep_var flat;
};

} // namespace

KOVRep_var KOVAnnotation3DVisuToolbox::BuildRep(const KOVBaseUnknown_var& annotation)
{
    const KOVI2DGeoVisu_var screen = annotation;
    return KOVCheckHandle(screen) ? Build(annotation, screen->BuildRep()) : nullptr;
}

KOVRep_var KOVAnnotation3DVisuToolbox::BuildPrintRep(const KOVBaseUnknown_var& annotation)
{
    const KOVIDibPrintGeoVisu_var print = annotation;
    // Without a print service, or without the screen service as well, the screen representation is
    // printed.
    if (!print || !KOVI2DGeoVisu_var(annotation)) return BuildRep(annotation);
    return Build(annotation, print->BuildRep());
}

HRESULT KOVAnnotation3DVisuToolbox::BuildAnnHighlightLook(const KOVBaseUnknown_var& annotation, const KOVRep_var& rep,
                                                          const KOVPathElement& path, KOVRepPath& repPath)
{
    const Laid laid(rep);
    if (!laid.flat) return S_OK;
    // The path runs from the outside in: the 3D bag, the plane, then whatever the services add
    // from the flat bag. Another order would not match the nesting of the representations.
    repPath.AddRep(rep);
    repPath.AddRep(laid.plane);
    if (const KOVIAnnVisuServices_var services = annotation) services->BuildAnnHLLook(laid.flat.Get(), path, repPath);
    return S_OK;
}

HRESULT KOVAnnotation3DVisuToolbox::BuildAnnHLLookRep(const KOVBaseUnknown_var& annotation, const KOVRep_var& rep,
                                                      bool addToPath, const KOVPathElement& path, KOVRepPath& repPath,
                                                      KOV2DBagRep_var& highlight)
{
    const Laid laid(rep);
    if (!laid.flat) return S_OK;
    // The flag is also handed on to the services, so the outer and inner levels are either both
    // asked for or both left out.
    if (addToPath) {
        repPath.AddRep(rep);
        repPath.AddRep(laid.plane);
    }
    if (const KOVIAnnVisuServices_var services = annotation)
        services->BuildAnnHLLookRep(laid.flat.Get(), addToPath, path, repPath, highlight);
    return S_OK;
}

HRESULT KOVAnnotation3DVisuToolbox::CleanAnnHLLookRep(const KOV2DBagRep_var& highlight)
{
    // Empties the highlight bag but keeps it, so the caller's handle remains usable.
    if (highlight) highlight->RemoveChildren();
    return S_OK;
}
