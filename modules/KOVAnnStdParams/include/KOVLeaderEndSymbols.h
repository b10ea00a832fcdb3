#pragma once
#include "KOVSymbolType.h"

/// A symbol at the end of a leader, and its parameters in the drafting standards.
struct KOVLeaderEndSymbol {
    /// How the length, which lies on a slanted side, becomes that along the leader.
    enum Projection { None, ByAngle, ByThirtyDegrees };

    KOVSymbolType type;
    const char* name;
    const char* size;           ///< "Length" or "Diameter", under "DressUp.Symbols." and the name
    const char* dimension;      ///< the length for dimensions, under "Dimension."; null where these read `size`
    const char* dimensionAngle; ///< null for a symbol without angle
    Projection projection = None;
    int firstDimensionVersion = 0; ///< before it, a standard has no parameters for dimensions
};

extern const KOVLeaderEndSymbol KOVLeaderEndSymbols[19];
