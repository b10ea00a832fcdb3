#pragma once
#include "KOVInterface.h"

class KOVMathPoint2D;
KOV_DECLARE_HANDLE(KOVIDftAnnotation);
enum DftAssociativityMode : int;
enum DftOrientationReference : int;
enum KOVAssPositioningBehavior : int;
enum KOVAssProjectingMode : int;

/// An annotation as applications see it: the operations of `KOVIDrwAnnotation` and `KOVIDrwAnnotationComponent`.
class KOVIDftAnnotation : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftAnnotation, KOVBaseUnknown)
public:
    virtual HRESULT GetPosition(KOVMathPoint2D& position) = 0;
    /// E_NOTIMPL for any mode but the default. S_OK also when the position was refused.
    virtual HRESULT SetPosition(const KOVMathPoint2D& position, DftAssociativityMode mode) = 0;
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

template <class C, class I = KOVIDftAnnotation> class TIEKOVIDftAnnotation : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    HRESULT GetPosition(KOVMathPoint2D& position) override { return this->implementation_->GetPosition(position); }
    HRESULT SetPosition(const KOVMathPoint2D& position, DftAssociativityMode mode) override
    {
        return this->implementation_->SetPosition(position, mode);
    }
    HRESULT Move(const KOVMathPoint2D& delta, DftAssociativityMode mode) override
    {
        return this->implementation_->Move(delta, mode);
    }
    HRESULT GetOrientation(double& angle, DftOrientationReference reference) override
    {
        return this->implementation_->GetOrientation(angle, reference);
    }
    HRESULT SetOrientation(double angle) override { return this->implementation_->SetOrientation(angle); }
    HRESULT Rotate(double delta) override { return this->implementation_->Rotate(delta); }
    HRESULT GetOrientationReference(DftOrientationReference& reference) override
    {
        return this->implementation_->GetOrientationReference(reference);
    }
    HRESULT SetOrientationReference(DftOrientationReference reference) override
    {
        return this->implementation_->SetOrientationReference(reference);
    }
    HRESULT GetTextBox(KOVMathPoint2D& p1, KOVMathPoint2D& p2, KOVMathPoint2D& p3, KOVMathPoint2D& p4) override
    {
        return this->implementation_->GetTextBox(p1, p2, p3, p4);
    }
    HRESULT GetAssociativeOrientation(KOVBaseUnknown_var& element, KOVAssProjectingMode& mode) override
    {
        return this->implementation_->GetAssociativeOrientation(element, mode);
    }
    HRESULT SetAssociativeOrientation(KOVBaseUnknown* element, KOVAssProjectingMode mode) override
    {
        return this->implementation_->SetAssociativeOrientation(element, mode);
    }
    HRESULT GetAssociativePosition(KOVBaseUnknown_var& element, KOVAssProjectingMode& mode) override
    {
        return this->implementation_->GetAssociativePosition(element, mode);
    }
    HRESULT SetAssociativePosition(KOVBaseUnknown* element, double distance, bool keepPosition,
                                   KOVAssPositioningBehavior behavior, KOVAssProjectingMode mode) override
    {
        return this->implementation_->SetAssociativePosition(element, distance, keepPosition, behavior, mode);
    }
    HRESULT RemoveAssociativePosition() override { return this->implementation_->RemoveAssociativePosition(); }
    HRESULT RemoveAssociativeOrientation() override { return this->implementation_->RemoveAssociativeOrientation(); }
};
