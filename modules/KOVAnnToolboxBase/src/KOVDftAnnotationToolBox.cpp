#include "KOVDftAnnotationToolBox.h"
#include "KOV2DGeometry.h"
#include "KOVCheck.h"
#include "KOVDibTolerances.h"
#include "KOVDrwAnnToolbox.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnExtensionBehavior.h"
#include "KOVIDftAnnotationAppExtension.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwExtensionLineSupport.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIOsmExtendable.h"
#include "KOVISpecObject.h"
#include "KOVMathTransformation2D.h"
#include "KOVRep.h"

// --- application extension

HRESULT KOVDftAnnotationToolBox::CheckAndGetExtension(const KOVIOsmExtendable_var& object, const IID& id,
                                                      KOVBaseUnknown_var& extension)
{
    if (!KOVCheckPointer(object.Get())) return E_UNEXPECTED;
    KOVIAnnExtensionBehavior_var behavior = object;
    if (!behavior || !behavior->AreExtensionsAllowed()) return S_OK;
    KOVListValKOVBaseUnknown_var extensions;
    if (Failed(object->ListExtensions(KOVISpecObject::ClassId(), extensions)) || extensions.IsEmpty()) return S_OK;
    if (extensions.Size() > 1) return E_FAIL;

    if (!extensions[1]->HasInterface(id)) return S_FALSE;
    extension = extensions[1];
    return S_OK;
}

HRESULT KOVDftAnnotationToolBox::GetAppExtension(KOVBaseUnknown* feature, KOVIDftAnnotationAppExtension_var& extension)
{
    extension = nullptr;
    KOVIOsmExtendable_var extendable(feature);
    if (!KOVCheckHandle(extendable)) return E_UNEXPECTED;
    KOVBaseUnknown_var found;
    if (CheckAndGetExtension(extendable, KOVIDftAnnotationAppExtension::ClassId(), found) != S_OK) return E_FAIL;
    extension = found;
    return S_OK;
}

// --- angles and extension lines

bool KOVDftAnnotationToolBox::AngleIsOutsideMirrorLimit(float angle, int version, int mirror)
{
    double margin = version < 7 ? GetDibTolerance(DibAngle) : 0.001;
    if (mirror == 2 || (mirror == 1 && version >= 8)) margin = -margin;
    return std::cos(angle - margin) <= 0;
}

namespace {

/// Point on the line from `from` through `to`, `length` beyond `to`; a negative length stops short of it, and a line
/// without direction ends where it is.
KOVMathPoint2D Extend(const KOVMathPoint2D& from, const KOVMathPoint2D& to, double length)
{
    return to + (to - from).Normalize() * length;
}

/// The geometry that an extension line leads to; null when the annotation has none.
KOVIDrwAssociativeOrientation_var GetLineReference(const KOVBaseUnknown_var& object)
{
    if (KOVIDrwLeader_var leader = object) return leader->GetAssociativeOrientation();
    KOVIDrwAnnotation_var annotation = object;
    KOVIDrwAssociativePosition_var position;
    if (!annotation || Failed(annotation->GetAssociativePosition(position)) || !position) return nullptr;
    if (std::abs(position->GetOffset()) > 10 * GetDibTolerance(DibLength)) {
        KOVBaseUnknown_var first, second;
        position->GetConnectionData(first, second);
        if (!KOVIDrwExtensionLineSupport_var(first)) return nullptr;
    }
    KOVIDrwAssociativeOrientation_var orientation;
    annotation->GetAssociativeOrientation(orientation);
    return orientation;
}

} // namespace

HRESULT KOVDftAnnotationToolBox::GetAdditionnalLine(const KOVBaseUnknown_var& annotation, const KOVMathPoint2D& point,
                                                    const KOVMathTransformation2D& transformation, bool& hasLine,
                                                    KOVMathPoint2D& end, double overrun)
{
    hasLine = false;
    if (!annotation) return E_FAIL;
    const KOVIDrwAssociativeOrientation_var reference = GetLineReference(annotation);
    if (!reference) return S_OK;
    KOVMathPoint2D p1, p2;
    const HRESULT read = reference->GetReferencePoints(p1, p2);
    if (Failed(read)) return S_OK;
    p1 = transformation * p1;
    p2 = transformation * p2;

    const double tolerance = GetDibTolerance(DibLength);
    if (p1.DistanceTo(p2) < tolerance) return S_OK;
    const bool firstIsNearer = point.DistanceTo(p1) <= point.DistanceTo(p2);
    const KOVMathPoint2D nearer = firstIsNearer ? p1 : p2, farther = firstIsNearer ? p2 : p1;
    const KOVMathLine2D line(p1, p2);
    if (line.DistanceTo(point) <= tolerance) {
        const double parameter = line.Project(point);
        if (parameter >= 0 && parameter <= 1) return S_OK;
        hasLine = true;
        end = Extend(farther, nearer, overrun);
    } else if (read == S_FALSE) {
        hasLine = true;
        end = Extend(point, nearer, -overrun);
    }
    return S_OK;
}

HRESULT KOVDftAnnotationToolBox::GetAdditionnalLineForAnnotInLabel(
    const KOVBaseUnknown_var& annotation, const KOVMathPoint2D& point, const KOVMathTransformation2D& transformation,
    bool& hasLine, KOVMathPoint2D& end, KOVMathPoint2D& start, double overrunAtGeometry, double overrunAtPoint)
{
    hasLine = false;
    if (!KOVIAnn2DSymbol_var(annotation)) return E_FAIL;
    KOVIDrwAnnotation_var drawn = annotation;
    KOVIDrwAssociativePosition_var position;
    if (!drawn || Failed(drawn->GetAssociativePosition(position)) || !position) return S_OK;
    KOVMathPoint2D p1, p2;
    if (Failed(position->GetReferencePoints(p1, p2))) return S_OK;
    p1 = transformation * p1;
    p2 = transformation * p2;

    const double tolerance = GetDibTolerance(DibLength);
    if (p1.DistanceTo(p2) >= tolerance) {
        const double parameter = KOVMathLine2D(p1, p2).Project(point);
        if (parameter >= 0 && parameter <= 1) return S_OK;
        const bool firstIsNearer = point.DistanceTo(p1) <= point.DistanceTo(p2);
        start = Extend(firstIsNearer ? p2 : p1, firstIsNearer ? p1 : p2, overrunAtGeometry);
    } else {
        const double distance = point.DistanceTo(p1);
        if (distance < tolerance) return S_OK;
        start = distance > overrunAtGeometry ? Extend(point, p1, -overrunAtGeometry) : p1;
    }
    hasLine = true;
    end = Extend(p1, point, overrunAtPoint);
    return S_OK;
}

// --- symbols

HRESULT KOVDftAnnotationToolBox::GetDefaultSymbolLeader(TypeAnnot type, const KOVUnicodeString& standard, int variant,
                                                        KOVSymbolType& symbol)
{
    const bool asme = standard == "ASME", american = asme || standard == "ANSI";
    auto choose = [american](KOVSymbolType ofAmerican, KOVSymbolType ofOthers) {
        return american ? ofAmerican : ofOthers;
    };
    symbol = KOVSymbolSimpleArrow;
    switch (type) {
    case 0:
        symbol = variant == 0 ? choose(KOVSymbolCircle, KOVSymbolFilledCircle)
                              : choose(KOVSymbolSymetricArrow, KOVSymbolSimpleArrow);
        return S_OK;
    case 1:
    case 6:
    case 8:
        symbol = choose(KOVSymbolFilledArrow, KOVSymbolSimpleArrow);
        return S_OK;
    case 2:
        symbol = choose(asme ? KOVSymbolFilledTriangle : KOVSymbolNone, KOVSymbolTriangle);
        return S_OK;
    case 3:
        symbol = choose(KOVSymbolSymetricArrow, KOVSymbolSimpleArrow);
        return S_OK;
    case 4:
        if (variant == 1)
            symbol = choose(KOVSymbolFilledArrow, KOVSymbolSimpleArrow);
        else
            symbol = variant == 2 ? KOVSymbolNone : choose(KOVSymbolSymetricCircle, KOVSymbolFilledCircle);
        return S_OK;
    case 5:
    case 10:
        symbol = variant == 0 ? choose(KOVSymbolSymetricCircle, KOVSymbolFilledCircle)
                              : choose(KOVSymbolSymetricArrow, KOVSymbolSimpleArrow);
        return S_OK;
    case 7:
    case 11:
    case 12:
        symbol = KOVSymbolFilledArrow;
        return S_OK;
    case 9:
        symbol = KOVSymbolNone;
        return S_OK;
    default:
        return E_FAIL;
    }
}

// --- placement

namespace {

/// The placement that a presentation context gives to its content; in a bag above, its own matrix says the same.
KOV3x3Matrix GetContextMatrix(const KOVIAnn2DPresentationContext_var& context)
{
    double scaleX = 1, scaleY = 1, angle = 0, x = 0, y = 0;
    KOVDrwAnnToolbox::GetScaleForAnnotation(context.GetObject(), scaleX, scaleY);
    context->GetAngle(angle);
    context->GetPosition(x, y);
    const float cosine = std::cos(float(angle)), sine = std::sin(float(angle));
    const auto sx = float(scaleX), sy = float(scaleY);
    return {{cosine * sx, sine * sy}, {-sine * sy, cosine * sx}, {float(x), float(y)}};
}

} // namespace

HRESULT KOVDftAnnotationToolBox::GetParentMatrix(const KOV2DRep_var& representation, KOV3x3Matrix* matrix, bool climb,
                                                 const IID* skipped)
{
    if (!KOVCheckPointer(representation.Get()) || !KOVCheckPointer(matrix)) return E_INVALIDARG;
    for (const KOV2DRep* node = representation.Get(); !node->GetParents().IsEmpty();) {
        const KOVListPtr<KOV2DBagRep>& parents = node->GetParents();
        const KOV2DBagRep* chosen = nullptr;
        KOVBaseUnknown_var model;
        for (const KOV2DBagRep* parent : parents) {
            model = parent->GetIdentificator().GetId();
            if (parents.Size() > 1 && skipped && model && model->HasInterface(*skipped)) continue;
            chosen = parent;
            break;
        }
        if (!chosen) return E_FAIL;
        if (climb)
            if (KOVIAnn2DPresentationContext_var context = model) {
                *matrix = *matrix * GetContextMatrix(context);
                return S_OK;
            }
        *matrix = *matrix * chosen->GetMatrix();
        if (!climb) return S_OK;
        node = chosen;
    }
    return S_OK;
}

HRESULT KOVDftAnnotationToolBox::GetViewScaleForAnnotVisu(KOVBaseUnknown* annotation, double& scaleX, double& scaleY,
                                                          double& angle)
{
    scaleX = scaleY = 1;
    angle = 0;
    KOVIDrwTextProperties_var properties(annotation);
    KOVIDrwAnnotation_var drawn(annotation);
    if (!KOVCheckHandle(properties) || !KOVCheckHandle(drawn)) return E_UNEXPECTED;
    KOVIAnn2DPresentationContext_var context;
    drawn->Get2DPresentationContext(context);
    if (!context) return S_FALSE;

    double x = 1, y = 1;
    const bool hasScale = KOVDrwAnnToolbox::GetScaleForAnnotation(annotation, x, y) == S_OK;
    KOVDrwScaleMode mode = KOVScaleWithView;
    if (!hasScale || Failed(properties->GetScaleMode(mode)) || mode == KOVScaleWithView) {
        scaleX = x;
        scaleY = y;
    }
    return hasScale ? context->GetAngle(angle) : S_OK;
}
