#pragma once

constexpr double KOVPI = 3.14159265358979323846;
constexpr double KOV2PI = 2 * KOVPI;
constexpr double KOVPIBY2 = KOVPI / 2;
constexpr double KOVPIBY4 = KOVPI / 4;
constexpr double KOVDegreeToRadian = KOVPI / 180;
constexpr double KOVRadianToDegree = 180 / KOVPI;

/// Values closer than this are the same number, and directions closer than this are parallel.
constexpr double KOVGetDefaultTolerance() { return 1e-6; }
