/*
 * Tests where a symbol lies: the transformation that places its content, the context it gives to
 * annotations inside it, and the points at which leaders meet it. The constructor of the fixture
 * sets angle, scale, content and anchor, so that the tests can reckon with one known symbol. Its
 * view has scale 2, which halves the symbol there until the scale mode is KOVScaleApplied. The
 * placement is also compared with the record made for other applications, and with the matrix of a
 * text inside after changes have been taken back.
 */
#include "ExpectNear.h"
#include "KOVAnnLeaderAnchor.h"
#include "KOVDibUDLObjectsFactoryServices.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnnLeadersAnchor.h"
#include "KOVIDftViewPositioning.h"
#include "KOVIDibPosition2D.h"
#include "KOVIDibUDLObjectProvider.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwAnnotation.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVKeysDrwAnnSymbol.h"
#include "KOVMathConstant.h"
#include "KOVMathTransformation2D.h"
#include "Symbols.h"

namespace {

namespace Keys = KOVKeySetDraftCatalog;

/// A symbol at (10, 20), turned left and three times as large, whose content's origin is its anchor.
class SymbolPlace : public Symbols {
protected:
    SymbolPlace()
    {
        model_->SetOrientation(90);
        model_->SetScale(3, 3);
        // The line lies unevenly around the origin, its middle being (1.5, 0.5), so an anchor at
        // the middle instead of the origin would shift the results.
        KOVDrawingGeometry(GetContent(symbol_)).AddLine({-4, -1}, {7, 2});
        properties_->SetAnchorPoint(KOVDrwAnchorPoint(int{KOVAnchorTypeFrameAndOrigin} + KOVAnchorMiddleCenter));
    }
    // Takes a point of the content to its place in the view.
    KOVMathPoint2D Place(const KOVMathPoint2D& point) const
    {
        return KOVIDibPosition2D_var(symbol_)->GetTransformation() * point;
    }

    // Must come first, as the interfaces below are initialised from it. The constructor body runs
    // after all four are set.
    const KOVISpecObject_var symbol_ = AddSymbol(view_);
    const KOVIAnn2DSymbol_var model_ = symbol_;
    const KOVIDrwTextProperties_var properties_ = symbol_;
    const KOVIAnnLeadersAnchor_var anchors_ = symbol_;
};

TEST_F(SymbolPlace, IsWhereItsContentIsDrawn)
{
    // The scale is 3 / 2 = 1.5 in the view: (1, 2) becomes (1.5, 3), turned left (-3, 1.5), and is
    // then moved by (10, 20).
    ExpectNear(Place({1, 2}), {10 - 3, 20 + 1.5}); // as large on the sheet as in a view of scale 1
    properties_->SetScaleMode(KOVScaleApplied);
    // Now the full 3 counts: (1, 2) becomes (3, 6) and, turned left, (-6, 3).
    ExpectNear(Place({1, 2}), {10 - 6, 20 + 3});

    const KOVIDibPosition2D_var place = symbol_;
    double x = 0, y = 0, angle = 0, scale = 0;
    EXPECT_EQ(place->GetPosition(x, y), S_OK);
    EXPECT_EQ(KOVMathPoint2D(x, y), KOVMathPoint2D(10, 20));
    EXPECT_EQ(place->GetAngle(angle), S_OK);
    // The angle is set as 90 degrees and comes back in radians.
    EXPECT_DOUBLE_EQ(angle, KOVPI / 2);
    // SetScale would refuse scales of 3 and 0.5 here, so the attribute is written directly.
    // GetScale has one number to give for both.
    KOVISpecAttrAccess_var(symbol_)->SetDouble(Keys::DrwAnnSymbolScaleVer, 0.5);
    EXPECT_EQ(place->GetScale(scale), S_OK);
    EXPECT_EQ(scale, 0.5) << "the smaller one";
}

TEST_F(SymbolPlace, IsRecordedForOtherApplications)
{
    const KOVISpecObject_var symbol = AddSymbol(view_);
    KOVDrawingGeometry(GetContent(symbol)).AddLine({1, 2}, {8, 3});
    KOVIDrwAnnotation_var(symbol)->SetOrientation(90);
    sheet_->Update();
    KOVIDibUDLObject_var object;
    EXPECT_EQ(KOVIDibUDLObjectProvider_var(symbol)->CreateUDLObject(object), S_OK);
    const KOVMathTransformation2D recorded = KOVDibUDLObjectsFactoryServices::GetRecord(object)->transformation,
                                  placed = KOVIDibPosition2D_var(symbol)->GetTransformation();
    // The origin shows the position alone, the second point also the angle and the scale.
    for (const KOVMathPoint2D& point : {KOVMathPoint2D(0, 0), KOVMathPoint2D(7, 3)}) {
        const KOVMathPoint2D seen = placed * point;
        // The record holds half of what the placement gives, so the placed point is divided by the
        // view scale before the comparison.
        ExpectNear(recorded * point, {seen.GetX() / 2, seen.GetY() / 2}, "in a view of scale 2", 1e-3);
    }
}

TEST_F(SymbolPlace, IsTakenBackWithTheTextsInIt)
{
    const KOVISpecObject_var text = Make("DrwText");
    ASSERT_EQ(KOVIAnnSet_var(symbol_)->AddAnnotation(text.GetObject()), S_OK);
    KOVIDrwText_var(text)->SetStringAt("upright", 0, 0);
    KOVIDrwTextProperties_var(text)->SetScaleMode(KOVScaleNotApplied);
    // Has the representation of the view built first and then takes the matrix of the text, which
    // depends on everything around it.
    const auto look = [&] {
        KOVI2DGeoVisu_var(view_)->GiveRep();
        const KOVRep_var rep = KOVI2DGeoVisu_var(text)->GiveRep();
        return KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject())->GetMatrix();
    };
    const KOVISpecAttrAccess_var attributes = symbol_;
    KOVIDftViewPositioning_var(view_)->SetPositioning(100, 50, 0.5, 2);
    drawing_->GetRoot()->Update();
    const KOV3x3Matrix before = look();
    // Each attribute is changed and put back twice: once with an update in between, and once with
    // the changed look taken without one. Both times the old matrix has to return exactly.
    for (const KOVISpecAttrKey* key :
         {Keys::DrwAnnotationAnnAngle, Keys::DrwAnnSymbolScaleHor, Keys::DrwAnnotationComponentOrientationReference})
        for (const bool isBuilt : {true, false}) {
            // The old values are read before the change, since they are what is written back
            // later.
            const int reference = attributes->GetInteger(Keys::DrwAnnotationComponentOrientationReference);
            const double value = attributes->GetDouble(key);
            if (key == Keys::DrwAnnotationAnnAngle)
                model_->SetOrientation(240);
            else if (key == Keys::DrwAnnSymbolScaleHor)
                model_->SetScale(5, 5);
            else
                model_->SetOrientationReference(1 - reference);
            // Without this update the change is seen only by look(), and putting the value back
            // must still be noticed.
            if (isBuilt) drawing_->GetRoot()->Update();
            EXPECT_NE(look(), before) << key->GetName();
            // as an undo does
            if (key == Keys::DrwAnnotationComponentOrientationReference)
                attributes->SetInteger(key, reference);
            else
                attributes->SetDouble(key, value);
            // SetScale changed both scales, but the loop puts back only the horizontal one. The
            // vertical one had the same value, 3.
            if (key == Keys::DrwAnnSymbolScaleHor) attributes->SetDouble(Keys::DrwAnnSymbolScaleVer, value);
            drawing_->GetRoot()->Update();
            EXPECT_EQ(look(), before) << key->GetName() << isBuilt;
        }
}

TEST_F(SymbolPlace, IsTheContextOfWhatLiesInIt)
{
    const KOVISpecObject_var text = Make("DrwText");
    ASSERT_EQ(KOVIAnnSet_var(symbol_)->AddAnnotation(text.GetObject()), S_OK);
    KOVIAnn2DPresentationContext_var context;
    ASSERT_EQ(KOVIDrwAnnotation_var(text)->Get2DPresentationContext(context), S_OK);
    // The symbol itself is the context of a text inside it, so the answers below are its own
    // values.
    ASSERT_TRUE(context == symbol_);
    EXPECT_TRUE(context->IsInheritedTransformation());
    EXPECT_TRUE(context->IsSheetOrientationActive());
    bool isMirrored = true;
    int type = 0, orientation = 0;
    double x = 0, y = 0, angle = 0;
    EXPECT_EQ(context->IsMirrored(isMirrored), S_OK);
    EXPECT_FALSE(isMirrored);
    EXPECT_EQ(context->GetIntegerOption1(type), S_OK);
    EXPECT_EQ(type, KOVContextSymbol);
    EXPECT_EQ(context->GetIntegerOption2(orientation), S_OK);
    EXPECT_EQ(orientation, KOVSheetOrientationByAnnotation);
    EXPECT_EQ(context->GetScale(x, y), S_OK);
    // The scale is the one that was set, not the 1.5 with which the symbol appears in the view.
    EXPECT_EQ(KOVMathPoint2D(x, y), KOVMathPoint2D(3, 3));
    EXPECT_EQ(context->GetPosition(x, y), S_OK);
    EXPECT_EQ(KOVMathPoint2D(x, y), KOVMathPoint2D(10, 20));
    EXPECT_EQ(context->GetAngle(angle), S_OK);
    EXPECT_DOUBLE_EQ(angle, KOVPI / 2);
}

TEST_F(SymbolPlace, LeadersMeetTheFrameOfTheMaster)
{
    const auto count = [this] {
        int points = 0;
        EXPECT_EQ(anchors_->GetNbAnchorPoint(points), S_OK);
        return points;
    };
    // The numbers of points expected without the extended ones, for a rectangle and for a
    // triangle.
    constexpr int Standard = 2, OfRectangle = 8, OfTriangle = 6;
    const KOVIDrwEltWithLeader_var element = symbol_;
    element->SetExtendedLeaderAnchorPointsAvailability(false);
    EXPECT_EQ(count(), Standard);
    element->SetExtendedLeaderAnchorPointsAvailability(true);
    // Without a frame type the extended points are those of a rectangle.
    EXPECT_EQ(count(), OfRectangle) << "though no frame is drawn";
    properties_->SetFrameType(KOVFrameTriangle);
    EXPECT_EQ(count(), OfTriangle);

    const KOVISpecObject_var text = Make("DrwText");
    ASSERT_EQ(KOVIAnnSet_var(symbol_)->AddAnnotation(text.GetObject()), S_OK);
    // From here on the frame of the master decides, not that of the symbol. The text has none yet,
    // so the count goes from 6 back to 8.
    ASSERT_EQ(model_->SetMaster(text.GetObject()), S_OK);
    EXPECT_EQ(count(), OfRectangle) << "nor is one around the master";
    // A frame on the symbol has no say while there is a master; the triangle around the text gives
    // the 6.
    properties_->SetFrameType(KOVFrameCircle);
    KOVIDrwTextProperties_var(text)->SetFrameType(KOVFrameTriangle);
    EXPECT_EQ(count(), OfTriangle);
}

TEST_F(SymbolPlace, AnAnchorPointHasADeltaOnceItIsSet)
{
    KOVIDrwEltWithLeader_var(symbol_)->SetExtendedLeaderAnchorPointsAvailability(true);
    // Removes the stored deltas, so the first checks see a symbol in which none was ever set.
    KOVISpecAttrAccess_var(symbol_)->UnsetValue(Keys::DrwAnnotationComponentAnchorLeaderDelta);
    const auto check = [this](int number, double delta, const KOVMathDirection2D& direction) {
        KOVAnnLeaderAnchor_var anchor;
        ASSERT_EQ(anchors_->GetLeaderAnchor(number, anchor), S_OK);
        EXPECT_EQ(anchor->GetDelta(), delta);
        EXPECT_EQ(anchor->GetVector(), direction);
    };
    // A point without a delta still answers with S_OK, a delta of 0 and no direction.
    check(0, 0, {0, 0});
    check(2, 0, {0, 0});
    // There are 8 points, so number 9 is refused.
    EXPECT_EQ(anchors_->SetLeaderAnchor(9, new KOVAnnLeaderAnchor(5)), E_FAIL);
    EXPECT_EQ(anchors_->SetLeaderAnchor(2, new KOVAnnLeaderAnchor(5, KOVAnnLeaderAnchor::DeltaWithViewScale)), S_OK);
    // Only the delta and its mode were passed; the direction (0, 1) comes from the point itself.
    check(2, 5, {0, 1});
    KOVAnnLeaderAnchor_var anchor;
    anchors_->GetLeaderAnchor(2, anchor);
    EXPECT_EQ(anchor->GetDeltaValueMode(), KOVAnnLeaderAnchor::DeltaWithViewScale);
    KOVListValKOVBaseUnknown_var all;
    EXPECT_EQ(anchors_->GetLeaderAnchorList(all), S_OK);
    // The list has an entry for each of the 8 points, though a delta was set for one.
    EXPECT_EQ(all.Size(), 8);
}

} // namespace
