#pragma once
#include "KOV3DRep.h"
#include <optional>

class KOVVisPropertiesValues;
struct KOVDrwLeaderAndArrowVisuData;
KOV_DECLARE_HANDLE(KOVIDftAnnDataFromStd);

/// One leader in space: the sides at its annotation and at its head, with the symbols there, lie flat in planes of
/// their own; between them are lines. Those come last, with the extension line.
class KOVAnn3DLeaderRep : public KOV3DFinalBagRep {
    KOV_CLASS(KOVAnn3DLeaderRep, KOV3DFinalBagRep)
public:
    /// The points run from the annotation to the head. An extension line leads from there to its end.
    KOVAnn3DLeaderRep(const KOVListValKOVMathPoint& points, const KOVDrwLeaderAndArrowVisuData& data,
                      const KOVIDftAnnDataFromStd_var& standard, const std::optional<KOVMathPoint>& extensionEnd);

    void ApplyVisProperties(const KOVVisPropertiesValues& values);

private:
    /// A side that runs along the x axis of a plane, from its origin.
    void AddFlatSide(const KOVMathPlane& plane, double length, const KOVDrwLeaderAndArrowVisuData& data,
                     const KOVIDftAnnDataFromStd_var& standard);
};
