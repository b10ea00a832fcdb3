#pragma once
#include "KOVDrawingGeometry.h"

/// The flanged bush that the drawing shows, in millimetres. Its axis goes through the origin of every view but the
/// detail, which has the coordinates of the section.
struct Bush {
    static constexpr double FlangeRadius = 50, FlangeWidth = 12, HubRadius = 28, Length = 42, BoreRadius = 16;
    static constexpr double Chamfer = 1, HoleCircleRadius = 39, HoleRadius = 4.5;
    static constexpr int Holes = 6;
    static constexpr double GrooveRadius = 25, GrooveStart = 27.2, GrooveEnd = 32;
    static constexpr double FlatDistance = 47, FlatAngle = -KOVPI / 6, ThreadRadius = 3;
    /// The area that the detail shows.
    static constexpr double DetailX = 29.6, DetailY = 25.5, DetailRadius = 7;

    /// Seen along the axis, with the marks of the cutting plane and of the view on the flat.
    static void DrawFront(const KOVISpecObject_var& view);
    /// Cut through the axis, which is the x axis; the flange begins at x = 0.
    static void DrawSection(const KOVISpecObject_var& view);
    /// The groove in the hub.
    static void DrawDetail(const KOVISpecObject_var& view);
    /// The flat on the rim of the flange, with its middle at the origin.
    static void DrawFlat(const KOVISpecObject_var& view);
};
