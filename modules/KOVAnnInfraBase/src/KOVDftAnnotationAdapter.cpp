/*
 * Offers the drafting interface of an annotation on top of the drawing interfaces of the same
 * object. A method asks its own object for KOVIDrwAnnotation or KOVIDrwAnnotationComponent, passes
 * the call on and translates types where the two sides differ. The adapter keeps no state here, so
 * position, angle and associativity live in the object itself. An object without the needed
 * interface gives an error code, E_FAIL or E_UNEXPECTED depending on the method.
 */
#include "KOVDftAnnotationAdapter.h"
#include "DftAssociativityMode.h"
#include "DftOrientationReference.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIDrwAnnotationComponent.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwDrwConnector.h"
#include "KOVISpecObject.h"
#include "KOVMath2D.h"
#include "TIEKOVIDftAnnotation.h"

HRESULT KOVDftAnnotationAdapter::GetPosition(KOVMathPoint2D& position)
{
    KOVIDrwAnnotation_var annotation(this);
    if (!annotation) return E_FAIL;
    // The caller's coordinates go in as starting values, so a coordinate that the annotation does
    // not fill in comes back unchanged.
    double x = position.GetX(), y = position.GetY();
    annotation->GetPosition(x, y);
    position = {x, y};
    return S_OK;
}

HRESULT KOVDftAnnotationAdapter::SetPosition(const KOVMathPoint2D& position, DftAssociativityMode mode)
{
    // Other associativity modes are refused before the object is touched. Move relies on this
    // check as well, since it passes its mode on to here.
    if (mode != DftAssociativityDefault) return E_NOTIMPL;
    KOVIDrwAnnotation_var annotation(this);
    if (!annotation) return E_FAIL;
    return annotation->SetPosition(position.GetX(), position.GetY());
}

// Reads the position, adds the delta and sets the sum as a new absolute position. From (10, 5), a
// delta of (2, -1) leads to (12, 4). With a mode that SetPosition refuses, the annotation stays
// where it was.
HRESULT KOVDftAnnotationAdapter::Move(const KOVMathPoint2D& delta, DftAssociativityMode mode)
{
    KOVMathPoint2D position;
    const HRESULT result = GetPosition(position);
    if (Failed(result)) return result;
    return SetPosition({position.GetX() + delta.GetX(), position.GetY() + delta.GetY()}, mode);
}

// The reference argument has no influence: the angle is returned as the annotation gives it,
// whatever reference is asked for.
HRESULT KOVDftAnnotationAdapter::GetOrientation(double& angle, DftOrientationReference)
{
    KOVIDrwAnnotation_var annotation(this);
    if (!annotation) return E_FAIL;
    angle = annotation->GetOrientation();
    return S_OK;
}

HRESULT KOVDftAnnotationAdapter::SetOrientation(double angle)
{
    KOVIDrwAnnotation_var annotation(this);
    if (!annotation) return E_FAIL;
    return annotation->SetOrientation(angle);
}

HRESULT KOVDftAnnotationAdapter::Rotate(double delta)
{
    KOVIDrwAnnotation_var annotation(this);
    if (!annotation) return E_FAIL;
    return annotation->Rotate(delta);
}

HRESULT KOVDftAnnotationAdapter::GetOrientationReference(DftOrientationReference& reference)
{
    KOVIDrwAnnotationComponent_var component(this);
    if (!component) return E_FAIL;
    // The component hands the reference over as an int, so it goes through a local one and is then
    // cast without a check of its range.
    int value = 0;
    component->GetOrientationReference(value);
    reference = DftOrientationReference(value);
    return S_OK;
}

HRESULT KOVDftAnnotationAdapter::SetOrientationReference(DftOrientationReference reference)
{
    KOVIDrwAnnotationComponent_var component(this);
    if (!component) return E_FAIL;
    component->SetOrientationReference(reference);
    return S_OK;
}

HRESULT KOVDftAnnotationAdapter::GetTextBox(KOVMathPoint2D& p1, KOVMathPoint2D& p2, KOVMathPoint2D& p3,
                                            KOVMathPoint2D& p4)
{
    KOVIDrwAnnotationComponent_var component(this);
    if (!KOVCheckHandle(component)) return E_UNEXPECTED;
    component->GetTextBox(p1, p2, p3, p4);
    return S_OK;
}

HRESULT KOVDftAnnotationAdapter::GetAssociativeOrientation(KOVBaseUnknown_var& element, KOVAssProjectingMode& mode)
{
    KOVIDrwAnnotation_var annotation(this);
    return KOVCheckHandle(annotation) ? annotation->GetAssociativeOrientation(element, mode) : E_UNEXPECTED;
}

HRESULT KOVDftAnnotationAdapter::SetAssociativeOrientation(KOVBaseUnknown* element, KOVAssProjectingMode mode)
{
    KOVIDrwAnnotation_var annotation(this);
    return KOVCheckHandle(annotation) ? annotation->SetAssociativeOrientation(element, mode) : E_UNEXPECTED;
}

// Looks for the reference element in two steps. The annotation's direct answer wins; otherwise the
// element is reached through the connector of its associative position. If neither step finds one,
// element keeps the value the caller gave it.
HRESULT KOVDftAnnotationAdapter::GetAssociativePosition(KOVBaseUnknown_var& element, KOVAssProjectingMode& mode)
{
    KOVIDrwAnnotation_var annotation(this);
    if (!KOVCheckHandle(annotation)) return E_UNEXPECTED;
    // A separate handle shows whether this call found something, which the caller's element could
    // not, as it may already be filled.
    KOVBaseUnknown_var found;
    const HRESULT result = annotation->GetAssociativePosition(found, mode);
    if (found) {
        element = found;
        return result;
    }

    KOVIDrwAssociativePosition_var position;
    annotation->GetAssociativePosition(position);
    KOVBaseUnknown_var first, second;
    // The connector is expected as the second item of the connection data. Without a position both
    // handles stay null, the conversion below gives no connector, and the result of the first
    // question is returned.
    if (position) position->GetConnectionData(first, second);
    KOVIDrwDrwConnector_var connector = second;
    if (!connector) return result;
    KOVISpecObject_var connected;
    // From here on the connector's answer counts, not that of the first question, which found no
    // element. The mode remains as the first question left it.
    const HRESULT asked = connector->GetConnectedElement(connected);
    if (connected) element = connected;
    return asked;
}

HRESULT KOVDftAnnotationAdapter::SetAssociativePosition(KOVBaseUnknown* element, double distance, bool keepPosition,
                                                        KOVAssPositioningBehavior behavior, KOVAssProjectingMode mode)
{
    KOVIDrwAnnotation_var annotation(this);
    if (!KOVCheckHandle(annotation)) return E_UNEXPECTED;
    return annotation->SetAssociativePosition(element, distance, keepPosition, behavior, mode);
}

HRESULT KOVDftAnnotationAdapter::RemoveAssociativePosition()
{
    KOVIDrwAnnotation_var annotation(this);
    return KOVCheckHandle(annotation) ? annotation->RemoveAssociativePosition() : E_UNEXPECTED;
}

HRESULT KOVDftAnnotationAdapter::RemoveAssociativeOrientation()
{
    KOVIDrwAnnotation_var annotation(this);
    return KOVCheckHandle(annotation) ? annotation->RemoveAssociativeOrientation() : E_UNEXPECTED;
}

// Both object types share this one implementation, so a change above affects dimensions as well as
// other annotations.
KOV_TIE(KOVIDftAnnotation, KOVDftAnnotationAdapter, "DrwAnnotation", "AnnDimension")
