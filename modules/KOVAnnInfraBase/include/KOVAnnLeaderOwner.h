#pragma once
#include "KOVIDrwAnnotationComponent.h"
#include "KOVMath2D.h"
#include "KOVMathTransformation2D.h"
#include <optional>

KOV_DECLARE_HANDLE(KOVIDrwEltWithLeader);
KOV_DECLARE_HANDLE(KOVIDrwLeader);
class KOVISpecAttrKey;

// What leaders take from the annotation that they belong to.

/// How far an annotation is turned in its view, in radians. The reference says what its orientation is measured from;
/// none for an unknown one.
std::optional<double> KOVGetAngleInView(const KOVIDrwAnnotationComponent_var& annotation, int reference);

/// Turns directions in an annotation's own frame as they are seen in the view: mirrored with a text, and turned with the
/// annotation. Without one they stay.
KOVMath2x2Matrix KOVGetTurnToView(const KOVIDrwAnnotationComponent_var& annotation);

/// The straight piece between an annotation and the bend of a leader is 3 mm long on the sheet, until it is pulled: then
/// its length is stored in the units of the view or symbol that shows the annotation, in which this answers both.
double KOVGetLengthHere(const KOVBaseUnknown_var& annotation, double stored);
/// How to store a length that was pulled.
double KOVStorePulledLength(double length);

/// Where a leader starts: its anchor point, and the straight piece from there to its bend.
struct KOVUsedAnchorPoint {
    int number;
    KOVMathPoint2D place;
    bool isStored = false;
    KOVMathVector2D direction{}; ///< in the view; zero where the annotation has none there
    double length = 0;

    KOVMathPoint2D GetBend() const { return place + direction * length; }
};

/// Where the leaders of an annotation may start, measured once.
class KOVLeaderStarts {
public:
    explicit KOVLeaderStarts(const KOVIDrwEltWithLeader_var& element);
    /// At the stored anchor point or, where the element hasn't got that, at the nearest available one to the leader's
    /// last point, as it is drawn. Without any, or without a last point, the stored number is answered.
    KOVUsedAnchorPoint Find(int stored, const std::optional<KOVMathPoint2D>& lastPoint) const;

private:
    KOVUsedAnchorPoint Get(int number, bool isStored) const;

    KOVListValKOVMathPoint2D anchors_;
    KOVRawCollint available_;
    KOVRawColldouble lengths_;
    KOVListValKOVMathDirection2D directions_; ///< in the annotation's own frame
    KOVMath2x2Matrix toView_;
};

/// For an annotation that got another frame, which may have other anchor points: only the first two are found everywhere.
/// Leaders at the others start from the nearest one from now on, with a straight piece as long as before.
void KOVMoveLeadersToNewFrame(const KOVBaseUnknown_var& annotation);

/// How long the straight pieces of an annotation's leaders are before it gets another frame. There they may start from
/// other anchor points, to which the lengths belong.
class KOVStraightPieces {
public:
    explicit KOVStraightPieces(const KOVBaseUnknown_var& annotation);
    /// Keeps the lengths, but where leaders with different ones come to start from one point.
    void TakeAlong() const;

private:
    const KOVBaseUnknown_var annotation_;
    KOVListValKOVBaseUnknown_var leaders_; ///< none where nothing was pulled
    KOVRawColldouble lengths_;
};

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

/// Gives a new leader the colour and lines of its annotation, and lets it lie as far in front.
void KOVGiveLook(const KOVBaseUnknown_var& annotation, const KOVBaseUnknown_var& leader);
