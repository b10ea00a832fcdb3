#pragma once
#include "KOV2DCustomRep.h"
#include "KOVMath2D.h"

class KOVVisPropertiesValues;
struct KOVDrwLeaderAndArrowVisuData;
KOV_DECLARE_HANDLE(KOVDrwLeaderRep);
KOV_DECLARE_HANDLE(KOVIDftAnnDataFromStd);

/// One leader or arrow: its line, the symbols on it, and what they hide. It is made anew when the leader changes; its
/// look comes with `ApplyVisProperties`.
class KOVDrwLeaderRep : public KOV2DCustomRep {
    KOV_CLASS(KOVDrwLeaderRep, KOV2DCustomRep)
public:
    /// The points run from the head to the annotation or the tail. Gaps are as `KOVIDrwLeader::GetGaps` gives them; the
    /// standard, for the symbol on the line, may be null. A leader with less than two points has no line or symbol.
    static KOVDrwLeaderRep_var CreateRep(const KOVListValKOVMathPoint2D& points, const KOVRawColldouble& gaps,
                                         const KOVDrwLeaderAndArrowVisuData& data,
                                         const KOVIDftAnnDataFromStd_var& standard);

    /// Gives all but the blanking areas their colour, line type and width, and the priority of the leader.
    void ApplyVisProperties(const KOVVisPropertiesValues& values);

private:
    bool hasExtensionLine_ = false; ///< the last primitive, which keeps a thin continuous line
    unsigned priority_ = 0;
    int zBufferMode_ = 0;
};
