// The straight arrows of older documents.
#include "KOV2DCustomRep.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrwStandard.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIDftStandardManager.h"
#include "KOVIDrwArrow.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVSymbolType.h"
#include "KOVUnicodeString.h"
#include "StubKOVIAnn2DPresentationContext.h"
#include "StubKOVIAnnProjectedGeom.h"
#include "TestDrawing.h"

// Both types get their behaviour from the last lines of the file: one counts as projected
// geometry, the other reports uneven scales.
KOV_TEST_TYPE(Projection, "DifLine")
KOV_TEST_TYPE(StretchedView, "View")

namespace {

/// Twice as wide and four times as high.
class Stretched : public StubKOVIAnn2DPresentationContext<> {
public:
    using StubKOVIAnn2DPresentationContext::StubKOVIAnn2DPresentationContext;
    HRESULT GetScale(double& x, double& y) override { return x = 2, y = 4, S_OK; }
};

// An arrow from (10, 20) to (40, 60): 30 across and 40 up, so 50 long with the direction (0.6,
// 0.8). Beside its head stands a vertical edge at x = 45. The drawing's view has the scale 2.
class OldArrow : public TestDrawing {
protected:
    OldArrow()
    {
        arrow_->SetBottomPoint(10, 20, nullptr);
        arrow_->SetHeadPoint(40, 60, nullptr);
        arrow_->SetArrowLength(6);
    }
    KOVMathPoint2D GetHead() const
    {
        double x = 0, y = 0;
        arrow_->GetHeadPoint(x, y);
        return {x, y};
    }
    KOVMathPoint2D GetBottom() const
    {
        double x = 0, y = 0;
        arrow_->GetBottomPoint(x, y);
        return {x, y};
    }
    /// Ties the head to an element, at the point of it that is nearest.
    KOVIDrwAssociativePosition_var TieHead(const KOVISpecObject_var& element) const
    {
        // The position is handed to the arrow first, then connected, then given the head as it is
        // now; the build finally pulls the head onto the element.
        const KOVIDrwAssociativePosition_var position = Make("DrwAssociativePosition");
        arrow_->SetHeadAssociativePosition(position.GetObject());
        position->SetConnectionData(element, nullptr);
        position->SetPoint(GetHead(), false);
        KOVISpecObject_var(arrow_)->Build();
        return position;
    }
    static KOVBaseUnknown_var GetElement(const KOVIDrwAssociativePosition_var& position)
    {
        KOVBaseUnknown_var element;
        position->GetElement(element);
        return element;
    }

    const KOVIDrwArrow_var arrow_ = Add("DrwArrow");
    const KOVISpecObject_var edge_ = geometry_.AddLine({45, 0}, {45, 90});
};

TEST_F(OldArrow, FollowsAnElement)
{
    const KOVIDrwAssociativePosition_var position = TieHead(edge_);
    // The nearest point of the edge to (40, 60) lies 5 to the right.
    EXPECT_EQ(GetHead(), KOVMathPoint2D(45, 60));
    EXPECT_EQ(GetBottom(), KOVMathPoint2D(10, 20));
    EXPECT_TRUE(arrow_->GetHeadAssociativePosition() == position);
    EXPECT_FALSE(arrow_->GetBottomAssociativePosition());
    // Null does not untie the head; the position stays.
    arrow_->SetHeadAssociativePosition(nullptr);
    EXPECT_TRUE(arrow_->GetHeadAssociativePosition() == position);

    KOVDrawingGeometry::Move(edge_, {2, 3});
    KOVISpecObject_var(arrow_)->Update();
    // The head keeps its place along the edge and moves by (2, 3) with it. The nearest point to
    // the old head would be (47, 60).
    EXPECT_EQ(GetHead(), KOVMathPoint2D(47, 63));
    view_->RemoveComponent(edge_);
    KOVISpecObject_var(arrow_)->Update();
    EXPECT_EQ(GetHead(), KOVMathPoint2D(47, 63)) << "stays";
}

TEST_F(OldArrow, TakesNothingThatItCannotUse)
{
    // A line is no associative position, so the arrow stays untied.
    arrow_->SetHeadAssociativePosition(edge_.GetObject());
    EXPECT_FALSE(arrow_->GetHeadAssociativePosition());
    // One unusable coordinate rejects the point as a whole: the valid 3 beside it is not taken
    // either.
    arrow_->SetHeadPoint(NAN, 3, nullptr);
    arrow_->SetBottomPoint(3, HUGE_VAL, nullptr);
    EXPECT_EQ(GetHead(), KOVMathPoint2D(40, 60));
    EXPECT_EQ(GetBottom(), KOVMathPoint2D(10, 20));
    // 1e300 is finite as a double but too large for a float; it is refused like infinity, and the
    // 6 stays.
    for (const double length : {HUGE_VAL, 1e300}) arrow_->SetArrowLength(length);
    EXPECT_EQ(arrow_->GetArrowLength(), 6);
    view_->RemoveComponent(arrow_);
    EXPECT_FALSE(edge_.IsNull()) << "the line that it pointed at";
}

TEST_F(OldArrow, MovesAlongItsElementOrToAnother)
{
    const KOVISpecObject_var other = geometry_.AddLine({0, 7}, {90, 7}), projected = Add(Projection);
    const KOVIDrwAssociativePosition_var position = TieHead(edge_);
    // Without an element the present tie holds, and the point is dropped onto the edge at x = 45.
    // With another element the tie goes over to that one, here the line at y = 7.
    arrow_->SetHeadPoint(50, 30, nullptr);
    EXPECT_EQ(GetHead(), KOVMathPoint2D(45, 30));
    arrow_->SetHeadPoint(50, 31, other.GetObject());
    EXPECT_EQ(GetHead(), KOVMathPoint2D(50, 7));
    EXPECT_TRUE(GetElement(position) == other);
    // In a view of scale 2 these steps are 0.0006 and 0.0014 on the sheet. The first is too small
    // to count as a move, so not even the element changes; the second is taken.
    arrow_->SetHeadPoint(50.0003, 7, edge_.GetObject());
    EXPECT_TRUE(GetElement(position) == other) << "it is there already";
    arrow_->SetHeadPoint(50.0007, 7, nullptr);
    EXPECT_NEAR(GetHead().GetX(), 50.0007, 1e-9) << "the view is twice as large";
    // Projected geometry does not hold the head: the tie is given up and the point is used as it
    // is.
    arrow_->SetHeadPoint(51, 33, projected.GetObject());
    EXPECT_FALSE(GetElement(position));
    EXPECT_EQ(GetHead(), KOVMathPoint2D(51, 33)) << "free from now on";
}

TEST_F(OldArrow, IsALineWithAHeadOrOneShape)
{
    const KOVISpecObject_var drawn = arrow_;
    // Both styles give a line, at 0, and a separate head, at 1.
    for (int style : {0, 5}) {
        arrow_->SetArrowStyle(style);
        const KOVHandle<KOV2DCustomRep> rep = KOVI2DGeoVisu_var(drawn)->BuildRep();
        ASSERT_EQ(rep->GetGPSize(), 2);
        auto* head = KOVSysDynamicCast<KOV2DArrowSymbolGP>(rep->GetGP(1).GetObject());
        ASSERT_TRUE(head);
        EXPECT_EQ(head->GetTip(), (KOVMathPoint2Df{40, 60}));
        EXPECT_FLOAT_EQ(head->GetDirection().x, 0.6f) << "from the bottom to the head";
        EXPECT_FLOAT_EQ(head->GetLength(), 3) << "the view is twice as large";
        EXPECT_EQ(rep->GetBoundingElement(), (KOV2DBoundingBox{10, 40, 20, 60}));
    }
    arrow_->SetArrowStyle(2);
    const KOVHandle<KOV2DCustomRep> rep = KOVI2DGeoVisu_var(drawn)->BuildRep();
    ASSERT_EQ(rep->GetGPSize(), 1);
    auto* whole = KOVSysDynamicCast<KOV2DFixedArrowGP>(rep->GetGP(0).GetObject());
    ASSERT_TRUE(whole);
    EXPECT_EQ(whole->GetBottom(), (KOVMathPoint2Df{10, 20}));
    EXPECT_FLOAT_EQ(whole->GetHead().y, 60);
    EXPECT_FLOAT_EQ(whole->GetHeadLength(), 3);
}

TEST_F(OldArrow, HasTheHeadOfItsStandard)
{
    const KOVIDftStandardManager_var standards = container_;
    for (const auto& [name, symbol] : {std::pair("ISO", KOVSymbolSimpleArrow),
                                       {"JIS", KOVSymbolSimpleArrow},
                                       {"ANSI", KOVSymbolFilledArrow},
                                       {"ASME", KOVSymbolFilledArrow}}) {
        const KOVBaseUnknown_var standard(new KOVDrwStandard("name \"" + std::string(name) + '"'));
        ASSERT_EQ(standards->SetCurrentStandard(standard), S_OK) << name;
        // Each standard replaces the one before it, so the picture is built anew to show its
        // symbol.
        const KOVHandle<KOV2DCustomRep> rep = KOVI2DGeoVisu_var(arrow_)->BuildRep();
        EXPECT_EQ(KOVSysDynamicCast<KOV2DArrowSymbolGP>(rep->GetGP(1).GetObject())->GetType(), symbol) << name;
    }
}

TEST_F(OldArrow, TakesTheSmallerOfTwoScales)
{
    const KOVIDrwArrow_var arrow = Add("DrwArrow", Add(StretchedView));
    arrow->SetHeadPoint(5, 5, nullptr);
    arrow->SetArrowLength(6);
    // The log has to exist before the picture is built, to catch the one failed check about uneven
    // scales.
    const KOVCheckLog log;
    const KOVHandle<KOV2DCustomRep> rep = KOVI2DGeoVisu_var(arrow)->BuildRep();
    ASSERT_EQ(log.GetFailures().size(), 1u);
    EXPECT_EQ(log.GetFailures()[0].expression, "Non-uniform scaling not supported");
    // Of the scales 2 and 4 the smaller counts: 6 / 2 = 3, where 4 would give 1.5.
    EXPECT_FLOAT_EQ(KOVSysDynamicCast<KOV2DArrowSymbolGP>(rep->GetGP(1).GetObject())->GetLength(), 3);
}

} // namespace

KOV_BOA(KOVIAnnProjectedGeom, StubKOVIAnnProjectedGeom<>, Projection)
KOV_BOA(KOVIAnn2DPresentationContext, Stretched, StretchedView)
