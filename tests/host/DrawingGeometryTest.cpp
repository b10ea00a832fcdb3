/*
 * Checks the geometry that can be put into a view. The first test adds a line, a triangle, a
 * circle and a point, asks them for their data through the interfaces annotations use, and looks
 * at the box of the view's representation before and after moving all four. The second one gives
 * numbers that are not finite and a view that has been removed, which must yield no element and
 * leave nothing behind in the container.
 */
#include "KOVDrawingDocument.h"
#include "KOVDrawingGeometry.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIDif2DShape.h"
#include <gtest/gtest.h>

namespace {

TEST(DrawingGeometry, AnswersWhatAnnotationsAskOfItAndIsShown)
{
    const KOVDrawingDocument_var drawing(new KOVDrawingDocument);
    const KOVISpecObject_var view = drawing->CreateView(drawing->CreateSheet("Sheet", 420, 297), "View", 0, 0);
    const KOVDrawingGeometry geometry(view);

    KOVMathPoint2D start, end;
    const KOVISpecObject_var line = geometry.AddLine({1, 2}, {3, 4});
    KOVIDifLine_var(line)->GetEndPoints(start, end);
    EXPECT_EQ(start, KOVMathPoint2D(1, 2));
    EXPECT_EQ(end, KOVMathPoint2D(3, 4));
    EXPECT_TRUE(line->GetFather() == view);

    const KOVISpecObject_var triangle = geometry.AddPolyline({{0, 0}, {4, 0}, {0, 3}}, true);
    // Closing is a property and not a further point, so three corners stay three points.
    EXPECT_EQ(KOVIDifPolyline_var(triangle)->GetPoints().Size(), 3);
    EXPECT_TRUE(KOVIDifPolyline_var(triangle)->IsClosed());

    const KOVISpecObject_var circle = geometry.AddCircle({5, 6}, 7);
    double xmin = 0, xmax = 0, ymin = 0, ymax = 0;
    EXPECT_EQ(KOVIDifArcCircle_var(circle)->GetRadius(), 7);
    KOVIDif2DShape_var(circle)->GetBoundingBox(xmin, xmax, ymin, ymax);
    // Centre 5, 6 and radius 7 give 5 - 7 = -2 on the left and 6 + 7 = 13 at the top.
    EXPECT_EQ(xmin, -2);
    EXPECT_EQ(ymax, 13);

    const KOVISpecObject_var point = geometry.AddPoint({8, 9});
    EXPECT_EQ(KOVIDifPoint_var(point)->GetPoint(), KOVMathPoint2D(8, 9));

    const KOVRep_var rep = KOVI2DGeoVisu_var(view)->GiveRep();
    // One child for each of the four elements; the view adds nothing of its own.
    EXPECT_EQ(KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject())->GetChildren().Size(), 4);
    KOVSysDynamicCast<KOV2DRep>(rep.GetObject())->ComputeBoundingElement();
    const KOV2DBoundingBox& box = KOVSysDynamicCast<KOV2DRep>(rep.GetObject())->GetBoundingElement();
    // The circle reaches farthest, to 5 + 7 = 12 and 6 - 7 = -1. The tolerance allows for the
    // rounding of the drawn shape, while the shapes above answer exactly.
    EXPECT_NEAR(box.xmax, 12, 1e-4);
    EXPECT_NEAR(box.ymin, -1, 1e-4);

    for (const KOVISpecObject_var& element : {point, line, triangle, circle})
        KOVDrawingGeometry::Move(element, {10, 20});
    KOVIDifLine_var(line)->GetEndPoints(start, end);
    EXPECT_EQ(start, KOVMathPoint2D(11, 22));
    EXPECT_EQ(end, KOVMathPoint2D(13, 24));
    EXPECT_EQ(KOVIDifPoint_var(point)->GetPoint(), KOVMathPoint2D(18, 29));
    // Lists count from 1, so this is the last corner, 0, 3, shifted by 10, 20.
    EXPECT_EQ(KOVIDifPolyline_var(triangle)->GetPoints()[3], KOVMathPoint2D(10, 23));
    EXPECT_EQ(KOVIDif2DShape_var(circle)->GetCentre(), KOVMathPoint2D(15, 26));
    // Fetched again, because the representation from before the move need not be the one the view
    // has now. The right edge has gone from 12 to 22.
    const KOVRep_var moved = KOVI2DGeoVisu_var(view)->GiveRep();
    KOVSysDynamicCast<KOV2DRep>(moved.GetObject())->ComputeBoundingElement();
    EXPECT_NEAR(KOVSysDynamicCast<KOV2DRep>(moved.GetObject())->GetBoundingElement().xmax, 22, 1e-4);
}

TEST(DrawingGeometry, HasAPlaceInAViewThatIsThere)
{
    const KOVDrawingDocument_var drawing(new KOVDrawingDocument);
    const KOVISpecObject_var sheet = drawing->CreateSheet("", 420, 297), view = drawing->CreateView(sheet, "", 0, 0);
    const KOVDrawingGeometry geometry(view);
    const KOVISpecObject_var mark = geometry.AddPoint({8, 9});
    const int features = drawing->GetContainer()->GetNumberOfFeatures();
    // Null is expected from both calls, so the second one is reached whenever the first one
    // passes. Infinite numbers are refused like those that are not a number.
    EXPECT_FALSE(geometry.AddPoint({NAN, 1}) || geometry.AddLine({1, 2}, {3, HUGE_VAL}));
    EXPECT_FALSE(geometry.AddPolyline({{0, 0}, {4, 0}, {-HUGE_VAL, 3}}, true) || geometry.AddCircle({5, 6}, NAN));
    EXPECT_EQ(drawing->GetContainer()->GetNumberOfFeatures(), features);
    // A move by such a number is dropped whole: y does not change either, although its shift is
    // finite.
    KOVDrawingGeometry::Move(mark, {NAN, 1});
    EXPECT_EQ(KOVIDifPoint_var(mark)->GetPoint(), KOVMathPoint2D(8, 9));

    sheet->RemoveComponent(view);
    // The geometry object was made while the view was there and still refers to it, yet it adds
    // nothing once the view has left its sheet.
    EXPECT_FALSE(geometry.AddPoint({1, 2}));
}

} // namespace
