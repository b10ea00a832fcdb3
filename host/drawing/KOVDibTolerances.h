#pragma once

class KOVBaseUnknown;

/// Kinds of drawing tolerances.
enum DibToleranceType : int {
    DibFarLimit = 0, ///< upper limit of coordinates, beyond those of national grids
    DibLength = 1,
    DibRatio = 3,
    DibAngle = 4,
};

constexpr double GetDibTolerance(int kind) { return kind == DibFarLimit ? 1e10 : 0.001; }

/// Range of sizes that a document is made for; drawings know the one.
enum KOVYubScale : int { KOVYubNormalScale = 1 };

/// The tolerances of a scale.
class KOVDibTolerances {
public:
    explicit KOVDibTolerances(KOVYubScale) {}
    static constexpr double GetTolerance(int kind) { return GetDibTolerance(kind); }
    static KOVYubScale GetScaleFromObject(KOVBaseUnknown*) { return KOVYubNormalScale; }
};
