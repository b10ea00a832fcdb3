#pragma once
#include "KOVInterface.h"
#include "KOVMath2D.h"

KOV_DECLARE_HANDLE(KOVAnnLeaderAnchor);

/// One anchor point of an annotation: how far a leader runs straight from it, and in which direction.
class KOVAnnLeaderAnchor : public KOVBaseUnknown {
    KOV_CLASS(KOVAnnLeaderAnchor, KOVBaseUnknown)
public:
    /// A delta either includes the scale of the view or is the same in every view.
    enum DeltaValueModeName : int { DeltaWithViewScale = 0, DeltaWithoutViewScale = 1 };

    explicit KOVAnnLeaderAnchor(double delta = 0, DeltaValueModeName mode = DeltaWithoutViewScale,
                                const KOVMathDirection2D& vector = KOVMathDirection2D())
        : delta_(delta), mode_(mode), vector_(vector)
    {
    }
    double GetDelta() const { return delta_; }
    DeltaValueModeName GetDeltaValueMode() const { return mode_; }
    /// In the annotation's own frame; (0, 0): none.
    const KOVMathDirection2D& GetVector() const { return vector_; }

private:
    const double delta_;
    const DeltaValueModeName mode_;
    const KOVMathDirection2D vector_;
};
