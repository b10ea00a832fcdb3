/*
 * Declares overrides for placing, turning and tying an annotation to other elements, and adds no
 * data members, so the class itself keeps nothing between calls. Position and orientation are
 * handled apart, each with its own associative element and projecting mode. None of the overrides
 * is final, so a derived facade can replace single ones.
 */
#pragma once
#include "KOVIDftAnnotation.h"

/// The facade of annotations for applications, which hands each operation on to the annotation. The facades of labels,
/// tables and texts derive from it.
class KOVDftAnnotationAdapter : public KOVIDftAnnotation {
public:
    using KOVIDftAnnotation::KOVIDftAnnotation;

    HRESULT GetPosition(KOVMathPoint2D& position) override;
    HRESULT SetPosition(const KOVMathPoint2D& position, DftAssociativityMode mode) override;
    // `delta` is a displacement, though it has the type of a point; `SetPosition` takes the place
    // itself.
    HRESULT Move(const KOVMathPoint2D& delta, DftAssociativityMode mode) override;
    HRESULT GetOrientation(double& angle, DftOrientationReference reference) override;
    HRESULT SetOrientation(double angle) override;
    HRESULT Rotate(double delta) override;
    HRESULT GetOrientationReference(DftOrientationReference& reference) override;
    HRESULT SetOrientationReference(DftOrientationReference reference) override;
    HRESULT GetTextBox(KOVMathPoint2D& p1, KOVMathPoint2D& p2, KOVMathPoint2D& p3, KOVMathPoint2D& p4) override;
    HRESULT GetAssociativeOrientation(KOVBaseUnknown_var& element, KOVAssProjectingMode& mode) override;
    HRESULT SetAssociativeOrientation(KOVBaseUnknown* element, KOVAssProjectingMode mode) override;
    HRESULT GetAssociativePosition(KOVBaseUnknown_var& element, KOVAssProjectingMode& mode) override;
    // Unlike the link for the orientation, this one also takes a distance and a positioning
    // behaviour.
    HRESULT SetAssociativePosition(KOVBaseUnknown* element, double distance, bool keepPosition,
                                   KOVAssPositioningBehavior behavior, KOVAssProjectingMode mode) override;
    HRESULT RemoveAssociativePosition() override;
    HRESULT RemoveAssociativeOrientation() override;
};
