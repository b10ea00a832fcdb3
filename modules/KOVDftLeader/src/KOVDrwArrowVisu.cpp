// How the arrow of older documents looks.
#include "KOV2DCustomRep.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrwAnnToolbox.h"
#include "KOVIDrwArrow.h"
#include "KOVIDrwStandard.h"
#include "KOVMathConstant.h"
#include "KOVSheetView.h"
#include "KOVTextBasicServices.h"
#include "KOVUnicodeString.h"
#include "TIEKOVI2DGeoVisu.h"

/// A line with a symbol at its head, or one arrow of fixed shape. Its box is that of its two points.
class KOVDrwArrowRep : public KOV2DCustomRep {
    KOV_CLASS(KOVDrwArrowRep, KOV2DCustomRep)
public:
    /// The angle is in radians.
    KOVDrwArrowRep(KOVMathPoint2Df head, KOVMathPoint2Df bottom, float size, float angle, int style, KOVSymbolType type)
    {
        // Other style values lead to the line with a symbol at its head.
        constexpr int FixedShape = 2;
        const KOVGraphicAttributeSet attributes;
        const KOVMathDirection2Df direction = KOVMathDirection2Df::Between(bottom, head);
        if (style == FixedShape) {
            // The fixed arrow starts at the bottom and its length is the distance to the head:
            // from (0, 0) to (3, 4) it is 5. The size and angle go in besides.
            const float length = std::hypot(head.x - bottom.x, head.y - bottom.y);
            AddGP(new KOV2DFixedArrowGP(bottom, direction, length, size, angle), attributes);
        } else {
            AddGP(new KOV2DLineGP({head, bottom}, KOV2DLineGP::Segments), attributes);
            AddGP(new KOV2DArrowSymbolGP(head, {direction.x, direction.y}, size, angle, type), attributes);
        }
        SetGraphicAttributeSet(attributes);
        // The box is set by hand from the two points, so parts of the symbol that reach out
        // sideways don't count in it.
        KOV2DBoundingBox box;
        box.Join(head);
        box.Join(bottom);
        SetBoundingElement(box);
    }
};

namespace {

// Gathers what the representation needs from the arrow, its standard and its sheet view, and hands
// it over as plain numbers. The representation keeps no link to the feature, so a changed arrow
// needs a new one.
class KOVDrwArrowVisu : public KOVExtIVisu {
public:
    using KOVExtIVisu::KOVExtIVisu;

    KOVRep_var BuildRep() override
    {
        // This object lives until the method returns, so its effect spans the reading of both ends
        // and the making of the representation.
        const KOVShownElsewhere::Pause atItsPlace;
        const KOVIDrwArrow_var arrow(this);
        if (!KOVCheckHandle(arrow)) return nullptr;
        double scaleX = 1, scaleY = 1;
        KOVDrwAnnToolbox::GetScaleForAnnotation(GetImpl(), scaleX, scaleY);
        // The two annotation scales serve just this check. Unequal ones are reported, but the
        // arrow is still drawn.
        if (scaleX != scaleY) KOVAnnAssert("BOOL IS FALSE", "Non-uniform scaling not supported");
        const double scale = KOVGetSheetView(this).GetScale();

        const KOVSymbolType type = GetHeadSymbol(arrow);
        // Of these two, the angle alone is used further on; the size of the symbol comes from the
        // arrow's own length.
        float standardSize = 0, angle = 0;
        KOVTextBasicServices::GetSymbolStandard(GetImpl(), type, standardSize, angle, false, 2);
        double headX = 0, headY = 0, bottomX = 0, bottomY = 0;
        arrow->GetHeadPoint(headX, headY);
        arrow->GetBottomPoint(bottomX, bottomY);
        // The length is divided by the scale of the view: 10 at a scale of 2 gives 5. A scale of 0
        // counts as 1 to avoid a division by zero. The angle comes in degrees and is passed on in
        // radians.
        return new KOVDrwArrowRep({float(headX), float(headY)}, {float(bottomX), float(bottomY)},
                                  float(arrow->GetArrowLength() / (scale == 0 ? 1 : scale)),
                                  float(angle * KOVDegreeToRadian), arrow->GetArrowStyle(), type);
    }

private:
    static KOVSymbolType GetHeadSymbol(const KOVIDrwArrow_var& arrow)
    {
        KOVIDrwStandard_var standard;
        KOVUnicodeString name;
        if (Succeeded(arrow->GetStandard(standard)) && standard) standard->GetName(name);
        // An arrow whose standard is missing or can't be read has no name to match and gets the
        // simple arrow.
        return name == "ANSI" || name == "ASME" ? KOVSymbolFilledArrow : KOVSymbolSimpleArrow;
    }
};

} // namespace

KOV_TIE(KOVI2DGeoVisu, KOVDrwArrowVisu, "DrwArrow")
