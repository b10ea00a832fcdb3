#pragma once
#include "KOVIDrwAnnotationComponent.h"
#include "KOVMath2D.h"
#include <optional>

KOV_DECLARE_HANDLE(KOVIDrwEltWithLeader);

// What leaders take from the annotation that they belong to.

/// Angle of the view or symbol that shows an annotation, in radians; 0 outside any.
double KOVGetViewAngle(const KOVBaseUnknown_var& annotation);

/// How far an annotation is turned in its view, in radians. The reference says what its orientation is measured from;
/// none for an unknown one.
std::optional<double> KOVGetAngleInView(const KOVIDrwAnnotationComponent_var& annotation, int reference);

/// A direction in an annotation's own frame, as it is seen in the view. A mirrored text turns it around; without
/// annotation it stays.
KOVMathVector2D KOVTurnToView(const KOVIDrwAnnotationComponent_var& annotation, KOVMathVector2D direction);

/// The anchor point of a leader that has none stored: the nearest to its last point, of equally near ones the last, and
/// 0 when there is none. A leader in space is drawn from an available one, of equally near ones from the first.
int KOVChooseAnchorPoint(const KOVIDrwEltWithLeader_var& element, const KOVMathPoint2D& lastPoint,
                         bool toDrawInSpace = false);

/// Gives a new leader the colour and lines of its annotation.
void KOVGiveLook(const KOVBaseUnknown_var& annotation, const KOVBaseUnknown_var& leader);
