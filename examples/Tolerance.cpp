// Stands for the application's tolerances: they draw their frame themselves, with the indicators beside it.
#include "Tolerance.h"
#include "Bush.h"
#include "KOV2DCustomRep.h"
#include "KOVAnnIndicatorSetRep.h"
#include "KOVAnnModelToolbox.h"
#include "KOVBinding.h"
#include "KOVDibVisuToolbox.h"
#include "KOVDrwAnnotationAdapter.h"
#include "KOVDrwAnnotWithLeadVisuExt.h"
#include "KOVDrwArrowFactory.h"
#include "KOVDrwExtITextProperties.h"
#include "KOVFont.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnnAdjacentIndicator.h"
#include "KOVIAnnIndicatorSet.h"
#include "KOVIAnnInlineIndication.h"
#include "KOVIAnnSet.h"
#include "KOVIAnnTextFactory.h"
#include "KOVIContainer.h"
#include "KOVIDftAnnDataFromStd.h"
#include "KOVIDftArrow.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDftLeader.h"
#include "KOVIDftText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIModelEvents.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDftGDT.h"
#include "KOVOMModule.h"
#include "KOVPlacement.h"
#include "KOVSheetView.h"
#include "KOVSymbolType.h"
#include "TIEKOVI2DGeoVisu.h"
#include "TIEKOVIBuild.h"
#include "TIEKOVIDftDittoVisu.h"
#include "TIEKOVIDrwAnnotation.h"

namespace {

// Millimetres on the sheet. The drawing, the reported font size and the position in AddTolerances
// all rest on these, and a row is 7 high.
constexpr float TextSize = 3.5f, RowHeight = 2 * TextSize;

class Tolerance : public KOVDrwAnnotationAdapter {
public:
    using KOVDrwAnnotationAdapter::KOVDrwAnnotationAdapter;
    const char* GetAnnotationTypeName() const { return "Tolerance"; }
    // Offers no points for leaders; the arrow in AddTolerances is an element of its own.
    HRESULT GetLeaderAnchorPoints(KOVListValKOVMathPoint2D&, KOVRawCollint&) override { return E_NOTIMPL; }
    void Move(double dx, double dy) override { DoMove(dx, dy); }
    /// A changed indicator makes the tolerance out of date; then it is drawn anew.
    int Build() override
    {
        const int result = KOVDrwAnnotationAdapter::Build();
        KOVAnnModelToolbox::DispatchModify(this);
        return result;
    }
};

/// All tolerances have the same text.
class ToleranceText : public KOVDrwExtITextProperties {
public:
    using KOVDrwExtITextProperties::KOVDrwExtITextProperties;
    HRESULT GetFontSize(double& size) override { return size = TextSize, S_OK; }
    // The list counts from 1, so this is the first font; there must be at least one.
    HRESULT GetFontName(KOVUnicodeString& name) override { return name = KOVFont::GetFonts()[1]->GetName(), S_OK; }
};

// Draws the picture in coordinates of its own, with the upper left corner of the frame at the
// origin and the rows going down, and moves it to its place only at the end. The rows come from
// the attribute that PlaceTolerance fills.
class ToleranceVisu : public KOVDrwAnnotWithLeadVisuExt {
public:
    using KOVDrwAnnotWithLeadVisuExt::KOVDrwAnnotWithLeadVisuExt;
    KOVRep_var BuildRep() override
    {
        const KOV2DCustomRep_var frame(new KOV2DCustomRep);
        // Must come before DrawRow, which passes look_ on with each text and box.
        KOVDibVisuToolbox::SetVisualPriority(DftVisualAnnotation, look_);
        KOVListValKOVMathPoint2D ends;
        float upper = 0;
        for (const KOVUnicodeString& row :
             KOVISpecAttrAccess_var(this)->GetStringList(KOVKeySetDraftCatalog::DftGDTRows)) {
            const float lower = upper - RowHeight, end = DrawRow(*frame, row, lower);
            // Each row adds its two right corners, the upper one first, as places for the
            // indicators. Two rows of widths a and b give (a, 0), (a, -7), (b, -7) and (b, -14).
            ends.Append(KOVMathPoint2D(end, upper));
            ends.Append(KOVMathPoint2D(end, lower));
            upper = lower;
        }
        const KOV2DBagRep_var picture(new KOV2DBagRep);
        if (const auto indicators = KOVAnnIndicatorSetRep::CreateRep(this, ends)) picture->AddChild(indicators);
        picture->AddChild(frame); // over what the indicators hide
        picture->SetMatrix(KOVToMatrix(KOVGetUprightPlace(this)));
        return Finish(picture);
    }

private:
    /// Answers where the row ends.
    float DrawRow(KOV2DCustomRep& frame, const KOVUnicodeString& row, float lower)
    {
        constexpr float Margin = TextSize / 2;
        const KOVIDftAnnDataFromStd_var standard = KOVAnnModelToolbox::GetStandardData(this);
        float x = 0;
        // Cuts off one compartment on each turn, up to the next | or the end, so "<STRAIGHT>|0.02"
        // gives two. An empty row draws nothing and ends at 0, and a | at the very end opens no
        // further compartment.
        for (KOVUnicodeString rest = row; !rest.IsEmpty();) {
            const int length = rest.SearchSubString("|");
            KOVUnicodeString text = length < 0 ? rest : rest.GetSubString(0, length), font;
            rest = length < 0 ? KOVUnicodeString() : rest.GetSubString(length + 1);
            // A keyword is replaced by the text of its symbol, with the font for it. The copy
            // keeps input and output apart, since text is both.
            if (text.SearchSubString("<") == 0) standard->GetEngSymbolDefinition(KOVUnicodeString(text), font, text);
            const KOVGraphicPrimitive_var characters = new KOV2DGeometricTextGP(
                {x + Margin, lower + Margin}, text, KOVFont::sGetFont(font), {.height = TextSize});
            // A box is at least as wide as it is high: a text 2 wide gets 7, one 8 wide gets 8 +
            // 3.5 = 11.5.
            const float end = x + std::max(RowHeight, characters->GetBox().GetWidth() + 2 * Margin);
            frame.AddGP(characters, look_);
            frame.AddGP(new KOV2DRectangleGP({x, lower}, {end, lower + RowHeight}, false), look_);
            x = end;
        }
        return x;
    }

    KOVGraphicAttributeSet look_;
};

// Rows count from 1 here. The indicator gets its symbol and caption before the tolerance takes it;
// kind names the class to create.
void AddIndicator(const KOVISpecObject_var& tolerance, int row, const char* kind, const char* symbol,
                  const char* caption)
{
    const auto indicator = KOVInstantiate<KOVIAnnAdjacentIndicator>(kind);
    indicator->SetSymbol(symbol);
    indicator->SetCaption(caption);
    KOVIAnnIndicatorSet_var(tolerance)->AddIndicator(row, 0, indicator.GetObject());
}

/// How long a millimetre of the sheet is in a view.
double GetMillimetre(const KOVISpecObject_var& view) { return 1 / KOVGetSheetViewIn(view).GetScale(); }

/// A letter in a frame, below the surface that it names. Opposite a dimension it names the axis.
void PlaceDatum(const KOVISpecObject_var& view, const KOVMathPoint2D& surface, const char* letter)
{
    KOVBaseUnknown_var datum;
    KOVIAnnTextFactory_var(view)->CreateText({surface.GetX(), surface.GetY() - 8 * GetMillimetre(view)}, datum);
    KOVIDftText_var(datum)->SetString(letter);
    const KOVIDrwTextProperties_var look = datum;
    look->SetFrameType(KOVFrameRectangle);
    // The anchor is a type and a point added together. With the type of the frame, its upper edge
    // and not the letter lies 8 mm below the surface.
    look->SetAnchorPoint(KOVDrwAnchorPoint(int(KOVAnchorTypeFrame) + KOVAnchorTopCenter));
    const KOVIDftElementWithLeader_var element = datum;
    element->SetExtendedLeaderAnchorPointsAvailability(true);
    KOVIDftLeader_var leader;
    element->AddLeader(0, surface, leader, KOVSymbolFilledTriangle);
}

} // namespace

KOVISpecObject_var PlaceTolerance(const KOVISpecObject_var& view, const KOVMathPoint2D& place,
                                  const KOVListValKOVUnicodeString& rows)
{
    // The type name leads to the classes bound at the end; the cast to KOVIDrwAnnotation_var below
    // depends on it.
    const KOVISpecObject_var tolerance = view->GetFeatContainer()->CreateFeature("DftGDT");
    KOVISpecAttrAccess_var(tolerance)->SetStringList(KOVKeySetDraftCatalog::DftGDTRows, rows);
    KOVIAnnSet_var(view)->AddAnnotation(tolerance.GetObject());
    KOVIModelEvents_var(view)->ConnectTo(tolerance.GetObject());
    KOVIDrwAnnotation_var(tolerance)->SetPosition(place.GetX(), place.GetY());
    return tolerance;
}

void AddTolerances(const KOVISpecObject_var& section, double boreDimension)
{
    constexpr double Height = 25;
    // The middle of the second row is 1.5 x 7 = 10.5 mm below the upper edge, so the upper edge
    // goes 10.5 mm above Height.
    const double millimetre = GetMillimetre(section), left = Bush::Length + 13 * millimetre,
                 top = Height + 1.5 * RowHeight * millimetre; // so that the arrow is level with the second row
    const KOVISpecObject_var tolerance =
        PlaceTolerance(section, {left, top}, {"<STRAIGHT>|0.02", "<CIRCULARRUNOUT>|0.05|A"});
    AddIndicator(tolerance, 1, "KOVAnnIntersectionPlaneIndicatorProxy", "<SYMMETRY>", "A");
    AddIndicator(tolerance, 2, "KOVAnnDirectionFeatureIndicatorProxy", "<PARALLEL>", "A");

    KOVIDftArrow_var arrow;
    KOVDrwArrowFactory(section.GetObject())
        .CreateDftArrow({left, Height}, {Bush::Length, Height}, arrow, KOVSymbolNone, KOVSymbolFilledArrow, nullptr,
                        nullptr);
    // boreDimension is in millimetres on the sheet and has to be converted, while the length and
    // radius of the bush are already lengths in the view.
    PlaceDatum(section, {Bush::Length + boreDimension * millimetre, -Bush::BoreRadius}, "A");
}

// The type name must equal the one in PlaceTolerance, or its features would not find these
// classes.
KOV_TIE(KOVIDrwAnnotation, Tolerance, "DftGDT")
KOV_TIE(KOVIBuild, Tolerance, "DftGDT")
KOV_BOA(KOVIDrwTextProperties, ToleranceText, "DftGDT")
KOV_TIE(KOVI2DGeoVisu, ToleranceVisu, "DftGDT")
KOV_TIE(KOVIDftDittoVisu, ToleranceVisu, "DftGDT")
