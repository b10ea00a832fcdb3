#pragma once
#include "KOVIDrwAnnotationComponent.h"
#include "KOVMath2D.h"
#include <optional>

KOV_DECLARE_HANDLE(KOVIDrwEltWithLeader);
KOV_DECLARE_HANDLE(KOVIDrwLeader);
class KOVISpecAttrKey;

// What leaders take from the annotation that they belong to.

/// How far an annotation is turned in its view, in radians. The reference says what its orientation is measured from;
/// none for an unknown one.
std::optional<double> KOVGetAngleInView(const KOVIDrwAnnotationComponent_var& annotation, int reference);

/// A direction in an annotation's own frame, as it is seen in the view: mirrored with a text, and turned with the
/// annotation. Without one it stays.
KOVMathVector2D KOVTurnToView(const KOVIDrwAnnotationComponent_var& annotation, KOVMathVector2D direction);

/// The straight piece between an annotation and the bend of a leader is 3 mm long on the sheet, until it is pulled: then
/// its length is stored in the units of the view or symbol that shows the annotation, in which this answers both.
double KOVGetLengthHere(const KOVBaseUnknown_var& annotation, double stored);
/// How to store a length that was pulled.
double KOVStorePulledLength(double length);

/// The anchor point that a leader starts from.
struct KOVUsedAnchorPoint {
    int number;
    KOVMathPoint2D place;
    bool isStored = false;
};
/// The stored one or, where the element hasn't got that, the nearest available one to the leader's last point, as it is
/// drawn. Without any, or without a last point, the stored number is answered.
KOVUsedAnchorPoint KOVFindAnchorPoint(const KOVIDrwEltWithLeader_var& element, int stored,
                                      const std::optional<KOVMathPoint2D>& lastPoint);

/// For an annotation that got another frame, which may have other anchor points: only the first two are found everywhere.
/// Leaders at the others start from the nearest one from now on, with a straight piece as long as before.
void KOVMoveLeadersToNewFrame(const KOVBaseUnknown_var& annotation);

/// The point of a leader that one with this stored number hangs on: 0 is where the leader itself starts, and a number
/// that it doesn't have counts as 1.
int KOVGetPointToHangOn(const KOVIDrwLeader_var& leader, int stored);

/// Puts a leader at the end of the list of an annotation or of another leader, with the look of the annotation. It
/// leaves the one that it belonged to, and takes along what hangs on it. Nothing changes for a leader that is deleted,
/// is in the list already, or has the new owner hanging on itself.
void KOVTakeLeader(KOVBaseUnknown* owner, const KOVISpecAttrKey* list, const KOVIDrwLeader_var& leader);

/// Annotations of older documents have one symbol where all their leaders start: writes it to each leader, so that one
/// of them may get another.
void KOVGiveTailSymbolToLeaders(const KOVBaseUnknown_var& annotation);

/// The size of an annotation's letters, which the symbols at the starts of its leaders have too; of a table, that in its
/// first cell. A failure, and nothing is changed, for an annotation without letters.
HRESULT KOVGetLetterSize(const KOVBaseUnknown_var& annotation, double& size);

/// Gives a new leader the colour and lines of its annotation.
void KOVGiveLook(const KOVBaseUnknown_var& annotation, const KOVBaseUnknown_var& leader);
