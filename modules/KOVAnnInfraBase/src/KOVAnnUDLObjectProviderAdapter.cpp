/*
 * Describes an annotation to a UDL object: identifiers, type name, placement, picture and text
 * appearance. FillUDLObject does this in that order and stops at the first failed check, so the
 * object may be left partly filled. GetPlacementAndRep builds the picture and separates its
 * placement from it, with GetViewScale supplying the scale to take out.
 */
#include "KOVAnnUDLObjectProviderAdapter.h"
#include "KOVCheck.h"
#include "KOVDrwFontAndColorServices.h"
#include "KOVIAnn3DPosition.h"
#include "KOVIAnnUDLPrint.h"
#include "KOVIDibBuildPathFromView.h"
#include "KOVIDibPosition2D.h"
#include "KOVIDibPrintGeoVisu.h"
#include "KOVIDibUDLObject.h"
#include "KOVIDifContextAccess.h"
#include "KOVIDifGroupable.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIPLMComponent.h"
#include "KOVISpecObject.h"
#include "KOVMathTransformation2D.h"
#include "KOVPathElement.h"
#include "KOVPlacement.h"
#include "KOVRep.h"

namespace {

// Each setting is copied only if the text can supply it; otherwise the object keeps what it had.
void CopyAppearance(const KOVIDrwTextProperties_var& text, const KOVIDibUDLObject_var& object)
{
    unsigned red = 0, green = 0, blue = 0, alpha = 0;
    if (Succeeded(text->GetFontColor(red, green, blue, alpha)))
        object->SetFontColor(int(red), int(green), int(blue), int(alpha));
    double size = 0;
    if (Succeeded(text->GetFontSize(size))) object->SetFontSize(size);
    KOVUnicodeString font;
    if (Succeeded(text->GetFontName(font))) {
        object->SetFontName(font);
        object->SetFontFamily(GetFamilyFontName(font));
    }
    bool on = false;
    if (Succeeded(text->GetBold(on))) object->SetBold(on);
    if (Succeeded(text->GetItalic(on))) object->SetItalic(on);
}

} // namespace

void KOVAnnUDLObjectProviderAdapter::FillUDLObject(const KOVIDibUDLObject_var& object)
{
    KOVIDibUDLSymbolComponent_var component = object;
    KOVIDibUDLWUQObject_var picture = object;
    KOVIAnn3DPosition_var position(this);
    if (!KOVCheckHandle(component) || !KOVCheckHandle(picture) || !KOVCheckHandle(position)) return;

    KOVUnicodeString uuid;
    KOVBaseUnknown_var reference;
    position->GetReferenceObject(reference);
    // A reference is optional, but once there is one, its identifier must be obtained and
    // accepted.
    if (reference && (!KOVCheckSuccess(KOVDibFeatPropertiesServices::GetFeatureUUID(reference.GetObject(), uuid)) ||
                      !KOVCheckSuccess(object->SetReference(uuid))))
        return;
    // The same string now receives the identifier of the annotation itself, so the reference must
    // have been stored before.
    if (!KOVCheckSuccess(KOVDibFeatPropertiesServices::GetFeatureUUID(GetImpl(), uuid)) ||
        !KOVCheckSuccess(component->SetIdentifier(uuid)) || !KOVCheckSuccess(component->SetTypeName(GetUDLTypeName())))
        return;

    KOVMathTransformation2D transformation;
    KOVBaseUnknown_var representation;
    if (!KOVCheckSuccess(GetPlacementAndRep(transformation, representation)) ||
        !KOVCheckSuccess(component->SetTransformation(transformation)) ||
        !KOVCheckSuccess(picture->SetRepresentation(KOVSysDynamicCast<KOVRep>(representation.GetObject()))))
        return;

    KOVIDrwTextProperties_var text(this);
    if (KOVCheckHandle(text)) CopyAppearance(text, object);
}

// Failing is the normal answer here and makes GetPlacementAndRep take the placement from the
// context or from the matrix of the bag.
HRESULT KOVAnnUDLObjectProviderAdapter::GetTransformationFromRep(KOVBaseUnknown*, KOVMathTransformation2D&)
{
    return E_FAIL;
}

HRESULT KOVAnnUDLObjectProviderAdapter::GetPlacementAndRep(KOVMathTransformation2D& transformation,
                                                           KOVBaseUnknown_var& representation)
{
    // KOVIAnnUDLPrint takes precedence; the general print interface is asked only when the first
    // is not supported.
    if (KOVIAnnUDLPrint_var print = this)
        representation = print->BuildPrintRep();
    else if (KOVIDibPrintGeoVisu_var visu = this)
        representation = visu->BuildRep();
    if (!KOVCheckPointer(representation.Get())) return E_UNEXPECTED;

    // The placement is recorded by itself, so the picture loses it.
    const HRESULT fromRep = GetTransformationFromRep(representation.Get(), transformation);
    auto* bag = KOVSysDynamicCast<KOV2DBagRep>(representation.Get());
    if (!KOVCheckPointer(bag)) return E_UNEXPECTED;
    // The context is queried only if the representation gave no placement, and it goes before the
    // matrix of the bag.
    if (const KOVIDifContextAccess_var context = Failed(fromRep) ? this : nullptr)
        transformation = context->GetTransformation();
    else if (Failed(fromRep))
        transformation = KOVToTransformation(bag->GetMatrix());
    // This must come after GetMatrix, or the fallback above would read the cleared matrix instead
    // of the placement.
    bag->SetMatrix({});

    // Stays 1 when GetViewScale finds no view to ask.
    double scale = 1;
    if (Failed(GetViewScale(scale))) return E_UNEXPECTED;
    KOVIDifGroupable_var groupable(this);
    // An ungrouped annotation has the view scale divided out: at scale 0.5 the transformation is
    // enlarged by 2 about the origin. Grouped or ungroupable ones keep theirs.
    if (groupable && !groupable->IsGrouped())
        transformation = KOVMathTransformation2D::Scaling(KOVMathO2D, 1 / scale) * transformation;
    return S_OK;
}

HRESULT KOVAnnUDLObjectProviderAdapter::GetViewScale(double& scale)
{
    KOVISpecObject_var feature(this);
    if (!KOVCheckPointer(feature.Get())) return E_UNEXPECTED;
    const KOVISpecObject_var father = feature->GetFather();
    if (!KOVCheckPointer(father.Get())) return E_UNEXPECTED;
    KOVIDibBuildPathFromView_var builder = father;
    // A father that cannot build a path from a view is no error, and the caller's scale is left as
    // it is.
    if (!builder) return S_OK;

    KOVPathElement path;
    if (!KOVCheckSuccess(builder->BuildPathFromView(path)) || !KOVCheckTrue(path.GetSize() > 0)) return E_UNEXPECTED;
    // What stands above the view has no scale; what lies in it may have one of its own.
    KOVIDibPosition2D_var view;
    for (int i = 1; i <= path.GetSize() && !view; ++i) view = path.GetElement(i);
    if (view) view->GetScale(scale);
    // The caller divides by the scale, so zero must not get through.
    return KOVCheckTrue(scale != 0) ? S_OK : E_UNEXPECTED;
}
