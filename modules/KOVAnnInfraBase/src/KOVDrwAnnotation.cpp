/*
 * Answers and changes where a drawing annotation stands and how it is turned, and forwards
 * questions about its set, standard, context and definition to the toolbox. A change runs in a
 * fixed order: the value is tested, the application extension may refuse it, the attributes are
 * written, the sides are measured, and then the extension and the listeners hear of it. When the
 * annotation is tied to an element, the tie has a say in the position, so what is stored can
 * differ from what was asked. Move and Rotate go through the setters and so keep to the same
 * checks.
 */
#include "KOVDrwAnnotation.h"
#include "KOVAnnAttributes.h"
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVDftAnnotationToolBox.h"
#include "KOVDibTolerances.h"
#include "KOVIAlias.h"
#include "KOVIDftAnnotationAppExtension.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwAnnotation.h"
#include "KOVLeaderSide.h"
#include "KOVMath2D.h"
#include <cmath>

namespace Keys = KOVKeySetDraftCatalog;

namespace {

/// Writes a value unless it is there already. Small differences count, as views may be enlarged.
void Valuate(const KOVISpecAttrAccess_var& attributes, const KOVISpecAttrKey* key, double value)
{
    // HasValue comes first so that an attribute without a value is written even if GetDouble would
    // answer the same number.
    if (!attributes->HasValue(key) || attributes->GetDouble(key) != value) attributes->SetDouble(key, value);
}

} // namespace

KOVUnicodeString KOVDrwAnnotation::GetExternalName()
{
    KOVIAlias_var alias(this);
    return KOVCheckHandle(alias) ? alias->GetAlias() : KOVUnicodeString();
}

HRESULT KOVDrwAnnotation::SetExternalName(const KOVUnicodeString& name)
{
    KOVIAlias_var alias(this);
    if (!KOVCheckHandle(alias)) return E_UNEXPECTED;
    alias->SetAlias(name);
    return S_OK;
}

HRESULT KOVDrwAnnotation::GetAnnotationSet(KOVIAnnAnnotationSet_var& set)
{
    return KOVAnnModelToolbox::GetAnnotationSet(GetImpl(), set);
}

HRESULT KOVDrwAnnotation::GetStandard(KOVIDrwStandard_var& standard)
{
    return KOVAnnModelToolbox::GetStandard(GetImpl(), standard);
}

HRESULT KOVDrwAnnotation::Get2DPresentationContext(KOVIAnn2DPresentationContext_var& context)
{
    return KOVAnnModelToolbox::Get2DPresentationContext(GetImpl(), context);
}

HRESULT KOVDrwAnnotation::GetDefinition(KOVIAnnAnnotation_var& definition)
{
    return KOVAnnModelToolbox::GetDefinition(GetImpl(), definition);
}

HRESULT KOVDrwAnnotation::GetPosition(double& x, double& y)
{
    KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;

    KOVIDrwAssociativePosition_var associated;
    GetAssociativePosition(associated);
    KOVBaseUnknown_var element;
    KOVMathPoint2D point;
    // The tie answers only while it has both an element and a point; otherwise the stored
    // coordinates count.
    if (associated && Succeeded(associated->GetElement(element)) && element && Succeeded(associated->GetPoint(point))) {
        x = point.GetX();
        y = point.GetY();
        return S_OK;
    }
    x = attributes->GetDouble(Keys::DrwAnnotationAnnPositionX);
    y = attributes->GetDouble(Keys::DrwAnnotationAnnPositionY);
    return S_OK;
}

HRESULT KOVDrwAnnotation::SetPosition(double x, double y)
{
    if (!KOVMathPoint2D(x, y).IsFinite()) return E_INVALIDARG;
    KOVIDftAnnotationAppExtension_var extension;
    const HRESULT found = KOVDftAnnotationToolBox::GetAppExtension(GetImpl(), extension);
    if (Failed(found)) return found;
    if (extension && Failed(extension->CheckPositionChange(x, y))) return E_FAIL;
    if (IsNull()) return E_FAIL; // the application deleted it
    // Tested again after the extension's check, so that x and y are finite at the moment they are
    // used.
    if (!KOVMathPoint2D(x, y).IsFinite()) return E_INVALIDARG;

    KOVIDrwAssociativePosition_var associated;
    GetAssociativePosition(associated);
    KOVISpecObject_var associatedFeature = associated;
    // A tie that can't be built is refused here, before anything is changed.
    if (associated && !KOVCheckHandle(associatedFeature)) return E_UNEXPECTED;
    KOVMathPoint2D point(x, y), onElement;
    KOVBaseUnknown_var element;
    if (associated && Succeeded(associated->GetElement(element)) && element) {
        bool positioning = true;
        associated->GetPositioningFlag(positioning);
        associated->SetPoint(point, positioning);
        // The tie must be built before its point is read, as it may answer another point than the
        // one asked for. If (10, 5) is asked and the tie answers (10, 3), then (10, 3) is stored.
        associatedFeature->Build();
        if (Succeeded(associated->GetPoint(onElement))) point = onElement;
    }
    ValuatePosition(point);
    KOVMeasureSides(this);
    if (extension) extension->PositionChanged(x, y);
    KOVAnnModelToolbox::ManageAnnModifListeners(GetImpl(), "OnAnnMove");
    return S_OK;
}

HRESULT KOVDrwAnnotation::ValuatePosition(const KOVMathPoint2D& point)
{
    KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    Valuate(attributes, Keys::DrwAnnotationAnnPositionX, point.GetX());
    Valuate(attributes, Keys::DrwAnnotationAnnPositionY, point.GetY());
    return S_OK;
}

void KOVDrwAnnotation::Move(double dx, double dy)
{
    double x = 0, y = 0;
    // From (10, 5) a move by (2, -1) asks for (12, 4). The extension can still refuse it in
    // SetPosition, and the caller isn't told.
    if (Succeeded(GetPosition(x, y))) SetPosition(x + dx, y + dy);
}

HRESULT KOVDrwAnnotation::GetOrientation(double& angle)
{
    return KOVReadAttribute(this, Keys::DrwAnnotationAnnAngle, angle);
}

double KOVDrwAnnotation::GetOrientation()
{
    double angle = 0;
    GetOrientation(angle);
    return angle;
}

HRESULT KOVDrwAnnotation::SetOrientation(double angle)
{
    if (!std::isfinite(angle)) return E_INVALIDARG;
    KOVIDftAnnotationAppExtension_var extension;
    const HRESULT found = KOVDftAnnotationToolBox::GetAppExtension(GetImpl(), extension);
    if (Failed(found)) return found;
    KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    if (extension && Failed(extension->CheckOrientationChange(angle))) return E_FAIL;
    if (IsNull()) return E_FAIL; // the application deleted it
    if (!std::isfinite(angle)) return E_INVALIDARG;

    Valuate(attributes, Keys::DrwAnnotationAnnAngle, angle);
    KOVMeasureSides(this);
    KOVIDrwAssociativeOrientation_var associated;
    GetAssociativeOrientation(associated);
    // Refreshed after the angle is written, so that the tie finds the new one.
    if (associated) associated->Refresh();
    if (extension) extension->OrientationChanged(angle);
    KOVAnnModelToolbox::ManageAnnModifListeners(GetImpl(), "OnAnnRotate");
    return S_OK;
}

// Turns by delta degrees without bringing the sum back into one turn: 350 and 20 ask for 370. The
// modification is announced only if the angle was accepted, as SetOrientation itself tells just
// the extension and the listeners.
HRESULT KOVDrwAnnotation::Rotate(double delta)
{
    const HRESULT result = SetOrientation(GetOrientation() + delta);
    if (Succeeded(result)) KOVAnnModelToolbox::DispatchModify(this);
    return result;
}
