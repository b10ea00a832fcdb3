#pragma once
#include "KOVDrwAnnotationComponent.h"

/// Last class of the annotation chain, from which the extension of each kind derives: the build, what ties position and
/// angle to the geometry, and the move of an annotation with its leaders.
class KOVDrwAnnotationAdapter : public KOVDrwAnnotationComponent {
public:
    using KOVDrwAnnotationComponent::KOVDrwAnnotationComponent;

    int Build() override;

    HRESULT GetAssociativePosition(KOVIDrwAssociativePosition_var& position) override;
    HRESULT GetAssociativeOrientation(KOVIDrwAssociativeOrientation_var& orientation) override;

    virtual HRESULT SetAssociativePosition(const KOVIDrwAssociativePosition_var& position);
    virtual HRESULT SetAssociativePosition(KOVBaseUnknown* element, double distance, bool keepPosition,
                                           KOVAssPositioningBehavior behavior, KOVAssProjectingMode mode);
    virtual HRESULT GetAssociativePosition(KOVBaseUnknown_var& element, KOVAssProjectingMode& mode);
    virtual HRESULT RemoveAssociativePosition();
    virtual HRESULT SetAssociativeOrientation(const KOVIDrwAssociativeOrientation_var& orientation);
    virtual HRESULT SetAssociativeOrientation(KOVBaseUnknown* element, KOVAssProjectingMode mode);
    virtual HRESULT GetAssociativeOrientation(KOVBaseUnknown_var& element, KOVAssProjectingMode& mode);
    virtual HRESULT RemoveAssociativeOrientation();

protected:
    /// False when a leader that holds on by one point would lose its direction.
    virtual bool IsMoveAuthorized();
    /// Folds the angle of an element, in radians, to one that a text can be read at.
    virtual void DoGetAngleForOrientableImpact(int mode, double& angle);
    /// Turns the annotation with the element that its orientation follows; the angle is in radians.
    virtual void ManageOrientableImpact(const KOVIDrwAssociativeOrientation_var& orientation,
                                        const KOVMathPoint2D& point, double angle);
    /// Moves the annotation, turns it with its element, announces the move and builds the leaders that follow.
    virtual void DoMove(double dx, double dy);
    /// Moves the annotation alone, and answers where it went; false when it stays, because that was refused.
    bool MovePosition(double dx, double dy, KOVMathPoint2D& position);
    /// Tells that the annotation moved and is the same otherwise.
    void AnnounceMove(const KOVMathPoint2D& position);

private:
    bool IsTied();
    void BuildPosition();
    void BuildOrientation();
    /// Of the same plane. True when one that is aligned with an element moved the annotation after its own ties or
    /// another leader were built, which depend on where it is.
    bool BuildLeaders();
    /// Where an association wants the annotation; the sides of its leaders get longer or shorter.
    void GoTo(const KOVMathPoint2D& point);
};
