#pragma once
#include "KOVInterface.h"
#include "KOVMathTransformation2D.h"

struct KOV3x3Matrix;
KOV_DECLARE_HANDLE(KOVIAnn2DPresentationContext);
KOV_DECLARE_HANDLE(KOVIDrwAnnotation);

/// How the sheet sees what lies in a view or symbol: scaled, mirrored, and then turned, by all symbols and dittos
/// around it. What keeps its size, stands by the sheet or stays legible there asks this and nothing else.
struct KOVSheetView {
    double scaleX = 1, scaleY = 1;
    int mirroring = 0;        ///< 1 upside down, 2 from right to left, 3 both, which is half a turn
    double angle = 0;         ///< radians
    bool isStretched = false; ///< a symbol around is wider than high: annotations aren't shown there
    /// How far the sheet sees something turned that stands by the sheet at angle 0. That isn't upright in a symbol that
    /// a ditto shows, as the ditto turns the symbol with all that lies in it.
    double uprightAngle = 0;

    bool IsFromBehind() const { return mirroring == 1 || mirroring == 2; }
    double GetScale() const { return std::min(scaleX, scaleY); }
    /// How far something is turned here that has an angle by the sheet or, with the reference 1, by what it lies in.
    /// Seen from behind, an angle by the sheet changes its sign.
    double GetAngleHere(double given, int reference) const
    {
        const bool isBySheet = reference == 0 || reference == 2;
        return isBySheet ? given + (IsFromBehind() ? angle - uprightAngle : uprightAngle - angle) : given;
    }
    /// How far something that is turned here is seen to be turned.
    double GetAngleOnSheet(double here) const { return angle + (IsFromBehind() ? -here : here); }
    /// Whether something that goes this way moves at all: what is seen enlarged does so in smaller steps.
    bool IsStep(const KOVMathVector2D& way) const;
    KOVMath2x2Matrix GetMatrix() const;
    /// A mirrored one counts as turned by 90 degrees at most.
    static KOVSheetView FromMatrix(const KOVMath2x2Matrix& matrix);
};

/// For an annotation, and for anything else that lies in a view or symbol.
KOVSheetView KOVGetSheetView(const KOVBaseUnknown_var& annotation);
/// Where something lies that is drawn upright and in millimetres of the sheet from the annotation's position on.
KOVMathTransformation2D KOVGetUprightPlace(const KOVIDrwAnnotation_var& annotation);
/// For whatever lies in a view or symbol.
KOVSheetView KOVGetSheetViewIn(const KOVIAnn2DPresentationContext_var& context);

/// For as long as one lives, what lies in a view or symbol is drawn as it is seen elsewhere. The pictures that objects
/// keep for themselves are drawn without any.
class KOVShownElsewhere {
public:
    /// For a label or legend, which shows a symbol.
    KOVShownElsewhere(const KOVIAnn2DPresentationContext_var& context, const KOVSheetView& view,
                      const KOVBaseUnknown* shower);
    /// For an annotation in a ditto, whose matrix leads from what the annotation lies in to the sheet. A symbol has its
    /// place, size and angle as in the detail, so that what is tied to it, or drawn around it, stays there: only its
    /// letters follow the sheet, to be legible. What lies in the annotation is seen with it, until another ditto shows
    /// something.
    KOVShownElsewhere(const KOVBaseUnknown_var& annotation, const KOV3x3Matrix& matrix, const KOVBaseUnknown* ditto);
    ~KOVShownElsewhere() { Current = outer_; }
    KOVShownElsewhere(const KOVShownElsewhere&) = delete;

    /// Lets an object draw its own picture meanwhile.
    class Pause {
    public:
        Pause() : paused_(std::exchange(Current, nullptr)) {}
        ~Pause() { Current = paused_; }
        Pause(const Pause&) = delete;

    private:
        const KOVShownElsewhere* const paused_;
    };
    /// Whether what lies in a symbol stands as it does at its own place, but for letters that may be turned over.
    static bool TurnsLettersAlone(const KOVIAnn2DPresentationContext_var& symbol);
    /// Null for what is seen where it lies.
    static const KOVSheetView* Find(const KOVIAnn2DPresentationContext_var& context);

private:
    static inline const KOVShownElsewhere* Current = nullptr;
    const KOVShownElsewhere* const outer_ = Current;
    const KOVBaseUnknown* context_ = nullptr;
    const KOVBaseUnknown* const shower_;
    KOVSheetView view_;
};
