/*
 * Builds what is seen of a balloon, on screen and in print, and sets its graphic properties. The
 * drawing class leaves the text to its base and steps in for the leaders: their symbol, their end
 * point and the gaps in their line. End point and gaps both depend on KOVCanExtendBalloonAnchors,
 * and must, because a leader that runs to the centre has to be interrupted inside the frame. The
 * print class inherits all this and chooses a print mode. The properties class stands apart and
 * decides by the version of the text where a colour goes.
 */
#include "KOVBalloonAnchors.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDftAnnotationToolBox.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVDrwFontAndColorServices.h"
#include "KOVDrwTextVisuExt.h"
#include "KOVEDrwTextVisProperties.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwPrivateText.h"
#include "KOVIDrwText.h"
#include "KOVTextBasicServices.h"
#include "TIEKOVI2DGeoVisu.h"
#include "TIEKOVIAnnUDLPrint.h"
#include "TIEKOVIAnnVisuServices.h"
#include "TIEKOVIDftDittoVisu.h"
#include "TIEKOVIDibPrintGeoVisu.h"
#include "TIEKOVIDrwPrintable.h"

namespace {

/// A balloon is drawn as a text. Its leaders end at its centre, and its frame hides them from there on.
class KOVDftBalloonVisu : public KOVDrwTextVisuExt {
public:
    using KOVDrwTextVisuExt::KOVDrwTextVisuExt;

    HRESULT GetLeaderSymbol(const KOVUnicodeString& standard, const KOVIDrwLeader_var& leader, KOVSymbolType& type,
                            float& length, float& angle) override
    {
        if (!leader) return E_FAIL;
        type = leader->GetSymbolType();
        // A negative type means that the leader has no symbol of its own. The standard then gives
        // the default, which may differ for a leader tied to something by position or orientation.
        if (type < 0) {
            const bool isTied = leader->GetAssociativePosition() || leader->GetAssociativeOrientation();
            KOVDftAnnotationToolBox::GetDefaultSymbolLeader(KOVDftAnnotationToolBox::AnnotBalloon, standard, isTied,
                                                            type);
        }
        length = angle = 0;
        // A double arrow is measured as a simple one, but `type` still tells the caller to draw
        // the double one. Length and angle start at 0 in case the standard sets neither.
        const KOVSymbolType sized = type == KOVSymbolDoubleArrow ? KOVSymbolSimpleArrow : type;
        KOVTextBasicServices::GetSymbolStandard(GetImpl(), sized, length, angle, false, 2);
        return S_OK;
    }

    HRESULT AddLeaderEndPoints(int anchor, const KOVUnicodeString& standard, float gap, const Points& anchorPoints,
                               const KOVRawColldouble& deltas, const Directions& vectors, Points& line, int& shoulder,
                               int& usedAnchor) override
    {
        if (KOVCanExtendBalloonAnchors())
            return KOVDrwTextVisuExt::AddLeaderEndPoints(anchor, standard, gap, anchorPoints, deltas, vectors, line,
                                                         shoulder, usedAnchor);
        // Both outputs get a value before the size is checked, so they are defined even with
        // E_FAIL.
        shoulder = 0;
        usedAnchor = anchor;
        if (anchorPoints.Size() != 4) return E_FAIL;
        // Points are counted from 1, so 1 and 3 lie opposite each other and their middle is the
        // centre. The corners (0, 0), (10, 0), (10, 6), (0, 6) give (5, 3).
        line.Append(KOVMathPoint2D((anchorPoints[1].GetX() + anchorPoints[3].GetX()) / 2,
                                   (anchorPoints[1].GetY() + anchorPoints[3].GetY()) / 2));
        // The size is also the number of the point just added: on a line that had two points, the
        // shoulder is 3.
        shoulder = line.Size();
        return S_OK;
    }

    HRESULT AddInterruptionsForLeaderBlanking(const Points& line, KOVRawColldouble& gaps,
                                              const Points& contour) override
    {
        if (KOVCanExtendBalloonAnchors())
            return KOVDrwTextVisuExt::AddInterruptionsForLeaderBlanking(line, gaps, contour);
        constexpr double Clearance = 1; // around a number without frame
        Points area = contour;
        // Each corner moves outwards by 1, which relies on the order lower left, lower right,
        // upper right, upper left. (0, 0), (4, 0), (4, 2), (0, 2) become (-1, -1), (5, -1), (5,
        // 3), (-1, 3). Other contours are used as they are.
        if (frameType_ == KOVFrameNone && area.Size() == 4)
            area = {area[1] + KOVMathVector2D(-Clearance, -Clearance), area[2] + KOVMathVector2D(Clearance, -Clearance),
                    area[3] + KOVMathVector2D(Clearance, Clearance), area[4] + KOVMathVector2D(-Clearance, Clearance)};
        // Names the class further up on purpose: the version in KOVDrwTextVisuExt serves the case
        // with extended anchor points above.
        return KOVDrwAnnotWithLeadVisuExt::AddInterruptionsForLeaderBlanking(line, gaps, area);
    }

protected:
    /// One without frame has the points of a circle.
    void GetPointsForLeader(const KOV2DBagRep& bag, const KOVUnicodeString& standard, bool,
                            Points& anchorPoints) override
    {
        // Points that are already there stay, and a bag of another kind adds none.
        const auto* text = dynamic_cast<const KOVDrwCpxText2DBagRep*>(&bag);
        if (text && anchorPoints.IsEmpty())
            text->GetShapeForLeader(frameType_ ? frameType_ : KOVFrameCircle, standard, anchorPoints);
    }
};

/// On paper, as a picture and for other applications, with the leaders of the screen.
class KOVDftBalloonPrint : public KOVDftBalloonVisu {
public:
    using KOVDftBalloonVisu::KOVDftBalloonVisu;
    KOVRep_var BuildRep() override { return Build(KOVOnPaper); }
    KOVRep_var BuildPrintableRep()
    {
        // The text boxes are handled for the picture alone, and after Build has set the graphics.
        const KOVRep_var rep = Build(KOVAsPicture);
        ManageTextBoxDisplay(rep.Get());
        return rep;
    }
    KOVRep_var BuildPrintRep() { return BuildRep(); }
    KOVRep_var BuildUDLPrintRep() { return Build(KOVCellForUDL); }

private:
    // The public methods differ in the mode they pass. The graphic attributes go on the finished
    // representation, so they can't be set before it is built.
    KOVRep_var Build(int printMode)
    {
        const KOVRep_var rep = PrivateBuildRep(printMode);
        SetGraphicAttribut(rep);
        return rep;
    }
};

class KOVEDrwBalloonVisProperties : public KOVEDrwTextVisProperties {
public:
    using KOVEDrwTextVisProperties::KOVEDrwTextVisProperties;

    /// The lines of an old balloon have the colour of its characters.
    HRESULT SetPropertiesAtt(const KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType,
                             unsigned part, int option) override
    {
        using Host = KOVExtIVisProperties;
        const KOVIDrwPrivateText_var content(this);
        if (!KOVCheckHandle(content)) return E_UNEXPECTED;
        int version = 0;
        content->GetVersion(version);
        // A balloon whose version has frame graphics is left to the base class. Everything below
        // is for the old ones.
        if (HasFrameGraphics(version))
            return KOVEDrwTextVisProperties::SetPropertiesAtt(values, type, geometryType, part, option);
        // A fill goes to the fill part and returns here, so it doesn't recolour the characters.
        if (geometryType == KOVGeometryFill && (type == KOVVPColor || type == KOVVPFill))
            return Host::SetPropertiesAtt(values, type, geometryType, KOVPartFill, option);

        unsigned red = 0, green = 0, blue = 0, packed = 0;
        const KOVIDrwText_var text(this);
        // Values without a colour, or an object without text, skip this step, and the lines are
        // still set below.
        if ((type == KOVVPColor || type == KOVVPAllLineProperties) && Succeeded(values.GetColor(red, green, blue)) &&
            text) {
            EncodeRGB(red, green, blue, packed);
            // The cast selects the overload for whole numbers, and 0, 0 addresses the whole text.
            text->SetParameterOnSubString(PropertyColor, 0, 0, int(packed));
        }
        // The requested part is ignored: the whole and then the leaders get the values, so that
        // they match. The answer is the one for the leaders.
        Host::SetPropertiesAtt(values, type, geometryType, KOVPartWhole, option);
        return Host::SetPropertiesAtt(values, type, geometryType, KOVPartLeaders, option);
    }
};

} // namespace

// Screen interfaces go to the drawing class and print interfaces to the class derived from it, so
// a change to the leaders above shows in both.
KOV_TIE(KOVI2DGeoVisu, KOVDftBalloonVisu, "DftBalloon")
KOV_TIE(KOVIAnnVisuServices, KOVDftBalloonVisu, "DftBalloon")
KOV_TIE(KOVIDftDittoVisu, KOVDftBalloonVisu, "DftBalloon")
KOV_TIE(KOVIAnnUDLPrint, KOVDftBalloonPrint, "DftBalloon")
KOV_TIE(KOVIDibPrintGeoVisu, KOVDftBalloonPrint, "DftBalloon")
KOV_TIE(KOVIDrwPrintable, KOVDftBalloonPrint, "DftBalloon")
KOV_BOA(KOVIVisProperties, KOVEDrwBalloonVisProperties, "DftBalloon")
