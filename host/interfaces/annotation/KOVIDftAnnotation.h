#pragma once
#include "KOVInterface.h"
#include "KOVMath2D.h"

KOV_DECLARE_HANDLE(KOVIDftAnnotation);
enum DftAssociativityMode : int;
enum DftOrientationReference : int;
enum KOVAssPositioningBehavior : int;
enum KOVAssProjectingMode : int;

/// An annotation as applications see it: the operations of `KOVIDrwAnnotation` and `KOVIDrwAnnotationComponent`.
/// Positions are in view coordinates, angles in degrees.
class KOVIDftAnnotation : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftAnnotation, KOVBaseUnknown)
public:
    virtual HRESULT GetPosition(KOVMathPoint2D& position) = 0;
    /// E_NOTIMPL for any mode but the default.
    virtual HRESULT SetPosition(const KOVMathPoint2D& position, DftAssociativityMode mode) = 0;
    /// E_NOTIMPL for any mode but the default.
    virtual HRESULT Move(const KOVMathPoint2D& delta, DftAssociativityMode mode) = 0;
    /// The same angle for every reference.
    virtual HRESULT GetOrientation(double& angle, DftOrientationReference reference) = 0;
    virtual HRESULT SetOrientation(double angle) = 0;
    virtual HRESULT Rotate(double delta) = 0;
    virtual HRESULT GetOrientationReference(DftOrientationReference& reference) = 0;
    virtual HRESULT SetOrientationReference(DftOrientationReference reference) = 0;
    virtual HRESULT GetTextBox(KOVMathPoint2D& p1, KOVMathPoint2D& p2, KOVMathPoint2D& p3, KOVMathPoint2D& p4) = 0;
    virtual HRESULT GetAssociativeOrientation(KOVBaseUnknown_var& element, KOVAssProjectingMode& mode) = 0;
    virtual HRESULT SetAssociativeOrientation(KOVBaseUnknown* element, KOVAssProjectingMode mode) = 0;
    virtual HRESULT GetAssociativePosition(KOVBaseUnknown_var& element, KOVAssProjectingMode& mode) = 0;
    virtual HRESULT SetAssociativePosition(KOVBaseUnknown* element, double distance, bool keepPosition,
                                           KOVAssPositioningBehavior behavior, KOVAssProjectingMode mode) = 0;
    virtual HRESULT RemoveAssociativePosition() = 0;
    virtual HRESULT RemoveAssociativeOrientation() = 0;
};
