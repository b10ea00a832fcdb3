#pragma once
#include "KOV2DCustomRep.h"
#include "KOVDrwBlankingToolbox.h"

/// A symbol as it is drawn at the end of a leader, in the coordinates of its representation.
struct KOVDrawnSymbol {
    KOVSymbolType type;
    KOVMathPoint2Df position;      ///< the tip of an arrow, the middle of others
    KOVMathDirection2Df direction; ///< to the tip of an arrow
    float size;                    ///< of an arrow, its length
    float angle = 0;               ///< between an arrow's axis and its sides, in radians
};

/// What lies behind the symbols at the ends of leaders, and is hidden by them. Mode 1 hides an area at the lowest
/// priority, mode 2 at one just behind the leader; 0 hides nothing.
class KOVAnnSymbToolbox {
public:
    /// Empty for a symbol without extent, such as a slash.
    static KOV2DBoundingBox GetBoundingExtremums(const KOVDrawnSymbol& symbol);

    /// Hides the area of a symbol, grown by a margin; in mode 2 also what lies of it on either side of a band.
    static void ManageBlanking(KOV2DCustomRep* rep, const KOVDrawnSymbol& symbol, float margin, float bandHalfWidth,
                               int mode, unsigned symbolPriority, unsigned piecePriority);
    /// Hides what lies of an area on either side of the band along a direction through a point.
    static void ManageBlankingOnGeom(KOV2DCustomRep* rep, const KOVBlankingPolygon& polygon, KOVMathPoint2Df position,
                                     KOVMathDirection2Df direction, float bandHalfWidth, unsigned piecePriority);
    /// Hides an area at the priority of its mode, or at that of plain lines for a mode that there isn't.
    static void AddBlankingPolygon(KOV2DCustomRep* rep, const KOVBlankingPolygon& polygon, int mode,
                                   unsigned priorityForMode1, unsigned priorityForMode2);
};
