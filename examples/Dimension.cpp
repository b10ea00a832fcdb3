// Stands for the application's dimensions: they lay out their texts themselves, around the value.
#include "Dimension.h"
#include "KOVDrawingGeometry.h"
#include "KOVDrwArrowFactory.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAnnDimTextFactory.h"
#include "KOVIAnnSet.h"
#include "KOVIContainer.h"
#include "KOVIDftArrow.h"
#include "KOVIDibPosition2D.h"
#include "KOVIDrwText.h"
#include "KOVMathTransformation2D.h"
#include "KOVSymbolType.h"

namespace {

constexpr KOVLineLook Thin{1, 1};

/// From a point of the part past the dimension's line. A millimetre of the sheet is so long in the view.
void DrawExtension(const KOVISpecObject_var& view, const KOVMathPoint2D& from, const KOVMathPoint2D& to,
                   double millimetre)
{
    constexpr double Gap = 1, Overrun = 2;
    // One millimetre of the sheet towards the dimension's line, whichever side that is on. The two
    // points must differ, as their distance divides.
    const KOVMathVector2D out = (to - from) * (millimetre / from.DistanceTo(to));
    KOVDrawingGeometry(view).AddLine(from + out * Gap, to + out * Overrun, Thin);
}

double GetWidth(const KOVIDrwText_var& text)
{
    KOVMathPoint2D lowerLeft, lowerRight, upperLeft, upperRight;
    text->GetTextBox(lowerLeft, lowerRight, upperLeft, upperRight);
    return lowerLeft.DistanceTo(lowerRight);
}

} // namespace

KOV2DRep_var DrawDimension(const KOVISpecObject_var& view, const KOVMathPoint2D& from, const KOVMathPoint2D& to,
                           const KOVMathVector2D& along, double distance, const DimensionValue& value)
{
    constexpr double AboveLine = 1;
    const KOVMathTransformation2D toSheet = KOVIDibPosition2D_var(view)->GetTransformation();
    // Only the matrix is applied, as a direction must not be shifted. It has to have length 1: its
    // length on the sheet is then the view's scale, and at scale 2 a millimetre of the sheet is
    // 0.5 in the view.
    const KOVMathVector2D alongOnSheet = toSheet.GetMatrix() * along;
    const double millimetre = 1 / alongOnSheet.Norm();
    // The end is the second point projected on the line, so the points may lie at different
    // heights: at scale 1, (0, -50) and (42, -28) with a distance of -20 give a line from (0, -70)
    // to (42, -70).
    const KOVMathPoint2D start = from + along.GetNormal() * (distance * millimetre),
                         end = start + along * ((to - from) * along);
    DrawExtension(view, from, start, millimetre);
    DrawExtension(view, to, end, millimetre);
    KOVIDftArrow_var line;
    KOVDrwArrowFactory(view.GetObject())
        .CreateDftArrow(start, end, line, KOVSymbolFilledArrow, KOVSymbolFilledArrow, nullptr, nullptr);

    const KOVISpecObject_var block = view->GetFeatContainer()->CreateFeature("AnnClassicValueBlockElement");
    KOVIAnnSet_var(view)->AddAnnotation(block.GetObject());
    const KOVIAnnDimTextFactory_var factory = block;
    KOVListVal<KOVIDrwText_var> texts;
    double width = 0;
    const std::pair<const char*, const char*> parts[] = {
        {"beforeElt", value.before}, {"valuePres", value.value}, {"afterElt", value.after}};
    for (const auto& [role, characters] : parts) {
        const KOVIDrwText_var text = factory->CreateDimText(role);
        text->SetStringAt(characters, 0, 0);
        text->SetAnchorPosition(KOVAnchorBottomLeft);
        // The total width is needed before the first text can be placed, so the texts are measured
        // here and placed in a second loop.
        width += GetWidth(text);
        texts.Append(text);
    }

    const KOV2DBagRep_var picture(new KOV2DBagRep);
    const KOVMathVector2D direction = alongOnSheet * millimetre;
    // Starts at the middle of the line on the sheet, then goes back by half the total width and
    // one millimetre to the left of the direction, which is above a line that runs to the right.
    KOVMathPoint2D place =
        toSheet * (start + (end - start) * 0.5) - direction * (width / 2) + direction.GetNormal() * AboveLine;
    for (const KOVIDrwText_var& text : texts) {
        text->SetOrientation(KOVMathI2D.GetAngleTo(direction) * 180 / KOVPI);
        text->SetPosition(place.GetX(), place.GetY());
        place = place + direction * GetWidth(text);
        // The update comes after angle and position are set and before the picture is taken.
        KOVISpecObject_var(text)->Update();
        picture->AddChild(KOVI2DGeoVisu_var(text)->GiveRep());
    }
    return picture;
}
