/*
 * Supplies the representation of an annotation with leaders and what surrounds it: copies for
 * dittos, the highlight look, the filter for picks and the line properties. GiveRep and
 * BuildRepInDitto both lead to the common building code, and scoped KOVShownElsewhere objects tell
 * it which place is meant. Highlighting starts in BuildHighlightLook, which drops the former
 * inside representation and then fills a path with a contour, symbols, leaders and frame. These
 * parts are found by walking the direct children of the annotation's bag, so an empty bag is taken
 * as switched off.
 */
#include "KOVDrwAnnotWithLeadVisuExt.h"
#include "KOV2DCustomRep.h"
#include "KOVCheck.h"
#include "KOVDrwAnnFrameRep.h"
#include "KOVDrwLeaderRep.h"
#include "KOVGetEnv.h"
#include "KOVIActivate.h"
#include "KOVIAnnElementWithShapes.h"
#include "KOVIVisProperties.h"
#include "KOVRepPath.h"
#include "KOVSheetView.h"

// --- life

bool KOVDrwAnnotWithLeadVisuExt::IsInactive(KOVBaseUnknown* annotation)
{
    // An annotation without this interface counts as active, while one whose query fails counts as
    // inactive. The start value of -1 keeps a query that succeeds without writing anything from
    // being read as inactive.
    int inactive = -1;
    const KOVIActivateInternal_var activity(annotation);
    return activity && (Failed(activity->IsInactive(inactive)) || inactive == 1);
}

KOVRep_var KOVDrwAnnotWithLeadVisuExt::GiveRep()
{
    // Both cleanups come before the base class call, so that it does not start from
    // representations that are out of date.
    if (IsOutOfDate()) {
        KOVCleanRepsWithoutModel(GetCurrentRep().Get());
        CleanInsideRep();
    }
    const KOVShownElsewhere::Pause atItsPlace;
    return KOVExtIVisu::GiveRep();
}

KOVRep_var KOVDrwAnnotWithLeadVisuExt::BuildRepInDitto(KOVBaseUnknown* ditto, const KOV3x3Matrix& matrix, int)
{
    // BuildRep takes no arguments, so the matrix and the ditto reach it through this object, which
    // must live until BuildRep has returned.
    const KOVShownElsewhere elsewhere(this, matrix, ditto);
    return BuildRep();
}

KOVRep_var KOVDrwAnnotWithLeadVisuExt::BuildPrintRepInDitto(KOVBaseUnknown* ditto, const KOV3x3Matrix& matrix, int mode)
{
    return BuildRepInDitto(ditto, matrix, mode);
}

HRESULT KOVDrwAnnotWithLeadVisuExt::ModifyRepInDitto(KOVBaseUnknown*, KOVRep&, const KOV3x3Matrix&,
                                                     const KOVNotification*, int)
{
    // The given representation is left untouched, and S_FALSE tells the caller that nothing was
    // modified.
    return S_FALSE;
}

HRESULT KOVDrwAnnotWithLeadVisuExt::ChangeComponentState(KOVComponentState from, KOVComponentState to, void* context)
{
    if (to == KOVComponentRemoved) CleanInsideRep();
    return KOVExtIVisu::ChangeComponentState(from, to, context);
}

bool KOVDrwAnnotWithLeadVisuExt::ManageShapes(const KOV2DBagRep_var& bag)
{
    if (!KOVCheckHandle(bag)) return false;
    const KOVIAnnElementWithShapes_var shapes(this);
    if (shapes) shapes->AddShapesToRep(bag.Get());
    // True means that the annotation can have shapes, even if the call above added none.
    return bool(shapes);
}

// --- highlight

HRESULT KOVDrwAnnotWithLeadVisuExt::BuildHighlightLook(const KOVPathElement& path, KOVRepPath& repPath)
{
    // The variable is read once per process, so changing it later has no effect.
    static const bool transient = KOVGetEnv("KOV_HLWithTransient");
    KOVRep* rep = GetCurrentRep().Get();
    CleanInsideRep();
    if (!IsHighlightActiv()) return S_OK;
    return transient ? BuildAnnHLLook(rep, path, repPath) : BuildAnnHLLookRep(rep, true, path, repPath, highlight_);
}

KOVListValKOVRep_var KOVDrwAnnotWithLeadVisuExt::ListHighlighted(KOV2DBagRep& bag)
{
    // The contour comes first, then the symbols, then leaders and frames in the order of the
    // children. Other children, such as the text itself, are left out because the contour stands
    // for them.
    KOVListValKOVRep_var parts{MakeContour(bag)};
    AddHighlightSymbols(bag, parts);
    for (const KOVRep_var& child : bag.GetChildren())
        if (KOVSysDynamicCast<KOVDrwLeaderRep>(child.GetObject()) ||
            KOVSysDynamicCast<KOVDrwAnnFrameRep>(child.GetObject()))
            parts.Append(child);
    return parts;
}

HRESULT KOVDrwAnnotWithLeadVisuExt::BuildAnnHLLook(KOVRep* rep, const KOVPathElement& path, KOVRepPath& repPath)
{
    auto* bag = KOVSysDynamicCast<KOV2DBagRep>(rep);
    if (!bag || bag->GetChildren().IsEmpty()) return S_OK; // it is switched off
    repPath.AddRep(bag);
    if (IsSubElementSelected(*bag, path, repPath)) return S_OK;
    // The path to the annotation is copied before repPath is emptied, since each part needs it as
    // its beginning. With a contour and two leaders, repPath ends up with three transient
    // elements, each wrapping its own full path.
    const KOVRepPath toAnnotation = repPath;
    repPath.Empty();
    for (const KOVRep_var& part : ListHighlighted(*bag)) {
        KOVRepPath toPart = toAnnotation;
        toPart.AddRep(part);
        repPath.AddRep(new KOVTransientPathElementRep(toPart));
    }
    return S_OK;
}

HRESULT KOVDrwAnnotWithLeadVisuExt::BuildAnnHLLookRep(KOVRep* rep, bool addToPath, const KOVPathElement& path,
                                                      KOVRepPath& repPath, KOV2DBagRep_var& highlight)
{
    auto* bag = KOVSysDynamicCast<KOV2DBagRep>(rep);
    if (!bag || bag->GetChildren().IsEmpty()) return S_OK;
    if (addToPath) repPath.AddRep(bag);
    // A bag that the caller already holds is used again, and the new parts join its children.
    // Without addToPath the parts are just collected there and neither bag is added to the path.
    if (!highlight) highlight = new KOV2DBagRep;
    if (IsSubElementSelected(*bag, path, repPath)) return S_OK;
    for (const KOVRep_var& part : ListHighlighted(*bag)) highlight->AddChild(part);
    if (addToPath) repPath.AddRep(highlight);
    return S_OK;
}

/// A line around the text.
KOVRep_var KOVDrwAnnotWithLeadVisuExt::MakeContour(const KOV2DBagRep& bag)
{
    const auto [xmin, xmax, ymin, ymax] = DoGetTextBox(bag);
    // The corners run counterclockwise from the lower left. The first one is not repeated, since
    // the line is closed.
    const float corners[] = {xmin, ymin, xmax, ymin, xmax, ymax, xmin, ymax};
    KOVGraphicAttributeSet look(0xFE100C00);
    look.SetZBufferMode(unsigned(zBufferMode_));
    return new KOV2DLineRep(corners, 4, KOV2DLineGP::Closed, look);
}

HRESULT KOVDrwAnnotWithLeadVisuExt::DecodeGraphic(const KOVPickPath& picked, KOVPathElement& path)
{
    constexpr int PullsLeaders = 3;
    if (picked.GetInteractiveContext() == PullsLeaders &&
        KOVSysDynamicCast<KOVDrwLeaderRep>(picked.GetNextRep().GetObject()))
        return E_FAIL;
    return KOVExtIVisu::DecodeGraphic(picked, path);
}

// --- look

void KOVDrwAnnotWithLeadVisuExt::GetLineGraphicAttribute(KOVIVisProperties* properties, KOVVisPropertiesValues& values)
{
    // Without properties the caller's values stay as they are, and the substitute colour is not
    // applied either. Otherwise they are replaced as a whole, and a substitute mode of 0 or 1
    // keeps the colour that was read.
    if (!properties) return;
    KOVVisPropertiesValues read;
    for (const KOVVisPropertyType type : {KOVVPColor, KOVVPLineType, KOVVPWidth})
        properties->GetPropertiesAtt(read, type, KOVGeometryLine);
    values = read;
    const Substitute& colour = substituteColor_;
    if (colour.mode > 1) values.SetColor(unsigned(colour.red), unsigned(colour.green), unsigned(colour.blue));
}

void KOVDrwAnnotWithLeadVisuExt::SetLineGraphicAttribute(KOVRep* rep, KOVVisPropertyType type,
                                                         const KOVVisPropertiesValues& values)
{
    auto* bag = KOVSysDynamicCast<KOV2DBagRep>(rep);
    if (!bag) return;
    // The shapes of an annotation lie in one representation.
    KOVIAnnElementWithShapes_var shapes(this);
    // After the first child that the shapes accept, the remaining children are no longer offered
    // to them. Leaders take the whole set of values, whatever the type, and other children go
    // through the base class.
    for (const KOVRep_var& child : bag->GetChildren()) {
        if (shapes && shapes->SetShapeLineGraphicAttribute(child.Get(), type, values))
            shapes = nullptr;
        else if (auto* leader = KOVSysDynamicCast<KOVDrwLeaderRep>(child.GetObject()))
            leader->ApplyVisProperties(values);
        else
            KOVExtIVisu::SetLineGraphicAttribute(child.Get(), type, values);
    }
}
