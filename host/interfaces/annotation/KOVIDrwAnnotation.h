#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIDrwAnnotation);
KOV_DECLARE_HANDLE(KOVIAnn2DPresentationContext);
KOV_DECLARE_HANDLE(KOVIAnnAnnotation);
KOV_DECLARE_HANDLE(KOVIAnnAnnotationSet);
KOV_DECLARE_HANDLE(KOVIDrwAssociativeOrientation);
KOV_DECLARE_HANDLE(KOVIDrwAssociativePosition);
KOV_DECLARE_HANDLE(KOVIDrwStandard);
enum KOVAssPositioningBehavior : int;
enum KOVAssProjectingMode : int;

/// An annotation: its place in a view, and what ties it to the geometry there.
/// Positions are those of its anchor in view coordinates, angles are in degrees. An annotation that a proxy shows is
/// tied to nothing: the operations on associations answer S_FALSE and change nothing.
class KOVIDrwAnnotation : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwAnnotation, KOVBaseUnknown)
public:
    /// Name of the kind, as "AnnText".
    virtual const char* GetAnnotationTypeName() = 0;
    virtual KOVUnicodeString GetExternalName() = 0;
    virtual HRESULT SetExternalName(const KOVUnicodeString& name) = 0;

    // What surrounds the annotation. A null handle comes with a code other than S_OK.
    virtual HRESULT GetAnnotationSet(KOVIAnnAnnotationSet_var& set) = 0;
    virtual HRESULT GetStandard(KOVIDrwStandard_var& standard) = 0;
    virtual HRESULT Get2DPresentationContext(KOVIAnn2DPresentationContext_var& context) = 0;
    /// The definition that the annotation presents, reached through its geometry connection.
    virtual HRESULT GetDefinition(KOVIAnnAnnotation_var& definition) = 0;

    virtual HRESULT GetPosition(double& x, double& y) = 0;
    /// An associative position or an application may change the position; E_FAIL when an application refuses it.
    virtual HRESULT SetPosition(double x, double y) = 0;
    virtual void Move(double dx, double dy) = 0;
    virtual double GetOrientation() = 0;
    virtual HRESULT SetOrientation(double angle) = 0;
    virtual HRESULT Rotate(double delta) = 0;

    /// E_FAIL when the position follows no element.
    virtual HRESULT GetAssociativePosition(KOVBaseUnknown_var& element, KOVAssProjectingMode& mode) = 0;
    /// S_OK also when there is none.
    virtual HRESULT GetAssociativePosition(KOVIDrwAssociativePosition_var& position) = 0;
    /// Ties the position to an element, where it is or, unless it is kept, at its projection on the element. The
    /// distance has no effect. S_FALSE when the element depends on this annotation.
    virtual HRESULT SetAssociativePosition(KOVBaseUnknown* element, double distance, bool keepPosition,
                                           KOVAssPositioningBehavior behavior, KOVAssProjectingMode mode) = 0;
    /// Null removes the present one.
    virtual HRESULT SetAssociativePosition(const KOVIDrwAssociativePosition_var& position) = 0;
    /// S_OK also when there is none.
    virtual HRESULT GetAssociativeOrientation(KOVIDrwAssociativeOrientation_var& orientation) = 0;
    /// E_FAIL when the angle follows no element.
    virtual HRESULT GetAssociativeOrientation(KOVBaseUnknown_var& element, KOVAssProjectingMode& mode) = 0;
    virtual HRESULT RemoveAssociativeOrientation() = 0;
    /// E_FAIL for null, and for one whose element depends on this annotation.
    virtual HRESULT SetAssociativeOrientation(const KOVIDrwAssociativeOrientation_var& orientation) = 0;
    /// S_FALSE when the element depends on this annotation.
    virtual HRESULT SetAssociativeOrientation(KOVBaseUnknown* element, KOVAssProjectingMode mode) = 0;
    virtual HRESULT RemoveAssociativePosition() = 0;
};
