#pragma once
#include "KOVCollections.h"
#include "KOVMath2D.h"
#include "KOVRep.h"

struct KOVDrwComplexTextVisuData;
class KOVDrwTextGroup;
KOV_DECLARE_HANDLE(KOVAnnIndicatorSetRep);
KOV_DECLARE_HANDLE(KOVIDftAnnDataFromStd);

/// The rows of indicators beside an annotation, for the annotation's own picture, in whose frame all points lie.
///
/// A row begins at a vertical line and runs to the right. `rowPoints` holds the two ends of each of these lines, the
/// upper one first; for a tolerance that is the right edge of its frame, row by row:
///
///     if (const auto rows = KOVAnnIndicatorSetRep::CreateRep(tolerance, {{60, 8}, {60, 0}})) picture->AddChild(rows);
///
/// A changed indicator makes its annotation out of date, no more: the build of the annotation has to say that the
/// picture is another (`KOVAnnModelToolbox::DispatchModify`).
class KOVAnnIndicatorSetRep : public KOV2DFinalBagRep {
    KOV_CLASS(KOVAnnIndicatorSetRep, KOV2DFinalBagRep)
public:
    /// With the size of the annotation's text and its drafting standard. Null when there is nothing to show, or when
    /// the annotation has no text properties or standard; empty when the points don't fit the rows.
    static KOVAnnIndicatorSetRep_var CreateRep(KOVBaseUnknown* annotation, const KOVListValKOVMathPoint2D& rowPoints);
    /// The same with a look of its own. Symbols are drawn bold when the group, which may be null, is.
    static KOVAnnIndicatorSetRep_var Create(KOVBaseUnknown* annotation, const KOVListValKOVMathPoint2D& rowPoints,
                                            const KOVDrwTextGroup* group, float textSize,
                                            const KOVIDftAnnDataFromStd_var& standard,
                                            const KOVDrwComplexTextVisuData& data);

    /// Where leaders may attach: first the middle of each row's end, then along both edges of the indicators.
    const KOVListVal<KOVMathPoint2Df>& GetAttachPoints() const { return attachPoints_; }
    /// Where each row ends, the upper point first.
    const KOVListVal<KOVMathPoint2Df>& GetRowEndPoints() const { return rowEndPoints_; }

private:
    friend class KOVIndicatorLayout;
    KOVAnnIndicatorSetRep() = default;

    KOVListVal<KOVMathPoint2Df> attachPoints_, rowEndPoints_;
};
