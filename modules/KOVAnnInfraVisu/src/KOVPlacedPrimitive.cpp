/*
 * Makes a moved copy of a 2D primitive, for matrices that shift it or also turn it by 180 degrees.
 * The kind of primitive is found by casts, and the copy takes over the properties that its
 * constructor is given here.
 */
#include "KOVPlacedPrimitive.h"
#include "KOVCheck.h"
#include "KOVMathConstant.h"

KOVGraphicPrimitive_var KOVPlacePrimitive(const KOVGraphicPrimitive_var& primitive, const KOV3x3Matrix& matrix)
{
    KOVBaseUnknown* gp = primitive.GetObject();
    // A null primitive or an identity matrix gives back the same handle, not a copy, so the result
    // may be shared with the caller's primitive.
    if (!KOVCheckPointer(gp) || matrix == KOV3x3Matrix()) return primitive;
    const bool turns = matrix.first.x == -1 && matrix.second.y == -1;
    const auto* text = KOVSysDynamicCast<KOV2DGeometricTextGP>(gp);
    // Other matrices are reported, but the work goes on with their translation alone.
    if (!turns && (matrix.first.x != 1 || matrix.second.y != 1))
        KOVCheckMessage(text ? "Unexpected tranfo matrix" : "Unexpected Matrix");
    // With a translation of (10, 5), the point (3, 1) goes to (13, 6), or with a half turn to (7,
    // 4).
    const auto place = [turns, by = matrix.translation](KOVMathPoint2Df point) {
        return turns ? KOVMathPoint2Df{by.x - point.x, by.y - point.y}
                     : KOVMathPoint2Df{by.x + point.x, by.y + point.y};
    };

    if (text)
        return new KOV2DGeometricTextGP(*text, place(text->GetOrigin()), text->GetStyle().angle + (turns ? 180 : 0));
    // Points that are neither polygon nor line fall through to the casts below, and end at the
    // message if none fits.
    if (const auto* points = KOVSysDynamicCast<KOV2DPointsGP>(gp)) {
        std::vector<float> placed;
        for (KOVMathPoint2Df point : points->GetPoints()) placed.insert(placed.end(), {place(point).x, place(point).y});
        const int count = points->GetPoints().Size();
        if (const auto* polygon = KOVSysDynamicCast<KOV2DPolygonGP>(gp))
            return new KOV2DPolygonGP(placed.data(), count, polygon->IsFilled());
        if (const auto* line = KOVSysDynamicCast<KOV2DLineGP>(gp))
            return new KOV2DLineGP(placed.data(), count, line->GetKind());
    }
    if (const auto* rectangle = KOVSysDynamicCast<KOV2DRectangleGP>(gp)) {
        const auto [xmin, xmax, ymin, ymax] = rectangle->GetBox();
        return new KOV2DRectangleGP(place({xmin, ymin}), place({xmax, ymax}), rectangle->IsFilled());
    }
    // Arcs are turned by moving both angles by pi, which keeps their length and direction.
    const float turn = turns ? float(KOVPI) : 0;
    if (const auto* circle = KOVSysDynamicCast<KOV2DArcCircleGP>(gp))
        return new KOV2DArcCircleGP(place(circle->GetCentre()), circle->GetXRadius(), circle->GetStart() + turn,
                                    circle->GetEnd() + turn, circle->IsFilled());
    if (const auto* ellipse = KOVSysDynamicCast<KOV2DArcEllipseGP>(gp))
        return new KOV2DArcEllipseGP(place(ellipse->GetCentre()), ellipse->GetXRadius(), ellipse->GetYRadius(),
                                     ellipse->GetStart() + turn, ellipse->GetEnd() + turn, ellipse->IsFilled());
    KOVCheckMessage("Unexpected GP type.");
    return nullptr;
}
