#pragma once
#include "KOVIDrwAnnotation.h"
#include "KOVMath2D.h"
#include "KOVSpecObjectExt.h"

/// Root of the extensions of every annotation kind: position, angle, name and surroundings, all kept in attributes of
/// the feature. Positions are in view coordinates, angles in degrees.
///
/// An application extension of the feature may adjust or refuse a new position or angle, and the annotation's
/// modification listeners hear of it.
class KOVDrwAnnotation : public KOVSpecObjectExt {
public:
    using KOVSpecObjectExt::KOVSpecObjectExt;

    virtual KOVUnicodeString GetExternalName();
    virtual HRESULT SetExternalName(const KOVUnicodeString& name);
    virtual HRESULT GetAnnotationSet(KOVIAnnAnnotationSet_var& set);
    virtual HRESULT GetStandard(KOVIDrwStandard_var& standard);
    virtual HRESULT Get2DPresentationContext(KOVIAnn2DPresentationContext_var& context);
    virtual HRESULT GetDefinition(KOVIAnnAnnotation_var& definition);

    virtual HRESULT GetPosition(double& x, double& y);
    virtual HRESULT SetPosition(double x, double y);
    virtual void Move(double dx, double dy);
    virtual HRESULT GetOrientation(double& angle);
    virtual double GetOrientation();
    virtual HRESULT SetOrientation(double angle);
    virtual HRESULT Rotate(double delta);

    virtual HRESULT GetAssociativePosition(KOVIDrwAssociativePosition_var& position) = 0;
    virtual HRESULT GetAssociativeOrientation(KOVIDrwAssociativeOrientation_var& orientation) = 0;

protected:
    /// Stores a position, where it differs from the stored one, and tells nobody.
    virtual HRESULT ValuatePosition(const KOVMathPoint2D& point);
};
