#pragma once
#include "KOVIContainer.h"
#include "KOVMath2D.h"
#include "KOVSymbolType.h"

KOV_DECLARE_HANDLE(KOVIDrwLeader);
KOV_DECLARE_HANDLE(KOVIAnn3DLeader);

/// Makes leaders: black, of the current version, with their anchor point, head symbol and first points. The caller puts
/// them into an annotation's list. Null, and nothing is left behind, when a leader can't be made.
class KOVAnnLeaderFactory {
public:
    /// An anchor point of 0 lets the leader take the nearest one.
    static KOVIDrwLeader_var CreateLeader(const KOVIContainer_var& container, int anchorPoint, double x, double y,
                                          KOVSymbolType symbol);
    static KOVIDrwLeader_var CreateLeader(const KOVIContainer_var& container, int anchorPoint,
                                          const KOVListValKOVMathPoint2D& points, KOVSymbolType symbol);
    static KOVIAnn3DLeader_var Create3DLeader(const KOVIContainer_var& container, int anchorPoint, double x, double y,
                                              double z, KOVSymbolType symbol);
};
