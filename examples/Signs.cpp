/*
 * Puts surface signs on the section and the detail, and a general sign for the remaining surfaces
 * in a view of its own. PlaceSign draws each sign into a symbol from PlaceSymbol and letters it
 * with WriteInSymbol, both of which also serve other files. The content of a symbol can stand in
 * for a view, which is how AddSigns nests two signs in the general one and scales them together.
 */
#include "Signs.h"
#include "Bush.h"
#include "DftOrientationReference.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnTextFactory.h"
#include "KOVIDftText.h"
#include "KOVIDftTextProperties.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwTextProperties.h"
#include "KOVSymbolType.h"

namespace {

constexpr KOVLineLook Thin{1, 2};

// The sign stands on its tip; lengths in millimetres.
constexpr double Low = 3.5, High = 7.5, Slope = 1 / 1.7320508, RightEnd = High * Slope + 13;

/// The sign of a machined surface, with its roughness and how it is made; without a roughness, the basic sign.
KOVIAnn2DSymbol_var PlaceSign(const KOVISpecObject_var& view, const KOVMathPoint2D& place, const char* roughness,
                              const char* process = "")
{
    const KOVIAnn2DSymbol_var sign = PlaceSymbol(view, place);
    const KOVISpecObject_var content = sign->GetContent();
    const KOVDrawingGeometry geometry(content);
    // Left open at the top; these two strokes alone are the basic sign. The tip is at the origin
    // of the content, so it is what stands on the surface.
    geometry.AddPolyline({{-Low * Slope, Low}, {0, 0}, {High * Slope, High}}, false, Thin);
    if (!*roughness) return sign;
    // Closes the triangle, with sides of 4.04 each.
    geometry.AddLine({-Low * Slope, Low}, {Low * Slope, Low}, Thin);
    geometry.AddLine({High * Slope, High}, {RightEnd, High}, Thin);
    WriteInSymbol(content, {High * Slope + 0.5, High - 1}, roughness);
    if (*process) WriteInSymbol(content, {High * Slope + 0.5, High + 4}, process);
    return sign;
}

} // namespace

KOVIAnn2DSymbol_var PlaceSymbol(const KOVISpecObject_var& view, const KOVMathPoint2D& place,
                                const KOVBaseUnknown_var& reference)
{
    KOVIAnn2DSymbol_var symbol;
    KOVIAnnBaseFactory_var(view)->CreateSymbolFromReference(reference.GetObject(), place, symbol);
    // The anchor is made of two enumerators, a type and a position, added as numbers and cast
    // back.
    KOVIDrwTextProperties_var(symbol)->SetAnchorPoint(
        KOVDrwAnchorPoint(int(KOVAnchorTypeFrameAndOrigin) + KOVAnchorMiddleCenter));
    return symbol;
}

KOVIDftTextProperties_var WriteInSymbol(const KOVISpecObject_var& content, const KOVMathPoint2D& place,
                                        const char* string)
{
    KOVBaseUnknown_var text;
    KOVIAnnTextFactory_var(content)->CreateText(place, text);
    KOVIDftText_var(text)->SetString(string);
    KOVIDrwAnnotationComponent_var(text)->SetOrientationReference(DftOrientationView);
    const KOVIDftTextProperties_var look = text;
    // Only a starting size; the title block sets its own through the handle returned.
    look->SetFontSize(2.5);
    // Lets the lettering grow with the symbol when that is scaled.
    look->SetScaleMode(KOVScaleApplied);
    return look;
}

void AddSigns(const KOVDrawingDocument_var& drawing, const KOVISpecObject_var& sheet, const BushViews& views)
{
    PlaceSign(views.section, {14, -Bush::BoreRadius}, "Ra 1.6");
    // Turned by a quarter to stand on an upright face.
    PlaceSign(views.section, {0, -30}, "Ra 0.8", "ground")->SetOrientation(90);
    const KOVIAnn2DSymbol_var groove = PlaceSign(views.detail, {10.4, 30}, "Ra 3.2");
    KOVDrawingGeometry(groove->GetContent()).AddLine(KOVMathO2D, {RightEnd, 0}, {1, 1}); // which the leader goes on
    KOVIDrwLeader_var leader;
    KOVIDrwEltWithLeader_var(groove)->AddLeader(0, {24.8, Bush::HubRadius}, KOVSymbolFilledArrow, leader);

    // What holds for all surfaces but those that have a sign of their own.
    const KOVISpecObject_var general = drawing->CreateView(sheet, "Surfaces", 32, 48);
    const KOVIAnn2DSymbol_var all = PlaceSymbol(general, KOVMathO2D);
    const KOVISpecObject_var content = all->GetContent();
    for (const KOVIDrwTextProperties_var sign :
         {PlaceSign(content, KOVMathO2D, "Ra 6.3"), PlaceSign(content, {24, 0}, "")})
        sign->SetScaleMode(KOVScaleApplied); // so that they grow with the whole
    // The brackets at 19 and 29.5 enclose the basic sign at 24, whose strokes run from about 22 to
    // 28.3. The sign with the roughness ends before them, at 17.33.
    WriteInSymbol(content, {19, 5.5}, "(");
    WriteInSymbol(content, {29.5, 5.5}, ")");
    // Enlarges signs, lettering and brackets alike: a height of 7.5 becomes 10.5.
    all->SetScale(1.4, 1.4);
}
