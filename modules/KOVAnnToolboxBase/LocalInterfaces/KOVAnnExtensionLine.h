#pragma once
#include "KOVMath2D.h"
#include <optional>

// Extension lines between an annotation at `point` and the edge from p1 to p2 that it is tied to. All points are in the
// same coordinates, lengths in their unit. No value: the annotation needs no line.

struct KOVAnnExtensionLine {
    KOVMathPoint2D start, end;
};

/// The point `length` past `to` on the way from `from`; with a negative length it lies short of `to`.
KOVMathPoint2D KOVExtendSegment(const KOVMathPoint2D& from, const KOVMathPoint2D& to, double length);

/// Where a line from an annotation that stands in line with the edge, but past one of its ends, stops: `length` past
/// that end. With `fromBeside`, a line from anywhere else beside the edge stops `length` short of the nearer end.
std::optional<KOVMathPoint2D> KOVGetExtensionLineEnd(const KOVMathPoint2D& p1, const KOVMathPoint2D& p2,
                                                     const KOVMathPoint2D& point, double length, bool fromBeside);

/// The line of an annotation inside a label: from past the edge's nearer end to past the annotation. An edge without
/// length is a point, which the line stops short of.
std::optional<KOVAnnExtensionLine> KOVGetExtensionLineInLabel(const KOVMathPoint2D& p1, const KOVMathPoint2D& p2,
                                                              const KOVMathPoint2D& point, double overrunAtEdge,
                                                              double overrunAtPoint);
