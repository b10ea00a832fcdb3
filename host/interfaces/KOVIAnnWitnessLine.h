#pragma once
#include "KOVInterface.h"

class KOVMathPoint;
KOV_DECLARE_HANDLE(KOVIAnnWitnessLine);

/// A line in space between a leader's head and the geometry that it points at.
class KOVIAnnWitnessLine : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnWitnessLine, KOVBaseUnknown)
public:
    virtual HRESULT SetPoints(const KOVMathPoint& start, const KOVMathPoint& end) = 0;
    /// Only an active line is shown.
    virtual HRESULT SetState(bool active) = 0;
    /// Whether it is to be shown in space.
    virtual bool IsShape3DCandidate() = 0;
};

template <class C, class I = KOVIAnnWitnessLine> class TIEKOVIAnnWitnessLine : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    HRESULT SetPoints(const KOVMathPoint& start, const KOVMathPoint& end) override
    {
        return this->implementation_->SetPoints(start, end);
    }
    HRESULT SetState(bool active) override { return this->implementation_->SetState(active); }
    bool IsShape3DCandidate() override { return this->implementation_->IsShape3DCandidate(); }
};
