/*
 * Exercises the content of an annotation's frame: the size it reports, how it is scaled to the
 * space it is given, and the polygon it puts behind itself. The cases use three sorts of content:
 * without a size, with one fixed size, and with a width and a height. Order matters in the last
 * test, because the scale already set decides how large a blanking margin is in the picture's own
 * coordinates. Children count from 1, graphic primitives from 0.
 */
#include "KOVAnnFrameContent2DBagRep.h"
#include "KOVCheck.h"
#include "KOVGraphicPrimitive.h"
#include <gtest/gtest.h>

namespace {

using Content = KOVAnnFrameContent2DBagRep;

KOVHandle<KOV2DCustomRep> MakePicture(float width, float height)
{
    // A single diagonal from the origin, so the bounding box is exactly width by height.
    const float points[] = {0, 0, width, height};
    KOVHandle<KOV2DCustomRep> picture(new KOV2DCustomRep);
    picture->AddGP(new KOV2DLineGP(points, 2), {});
    return picture;
}

TEST(FrameContent, KnowsTheSizeThatItFills)
{
    const KOVHandle<Content> none = Content::CreateRep(), fixed(new Content(20)), box(new Content(30, 10));
    const struct {
        const KOVHandle<Content>& content;
        int frameType;
        HRESULT result;
        double width, height;
    } cases[] = {
        {none, 3, S_FALSE, -1, -1}, {none, 55, S_FALSE, -1, -1}, {fixed, 21, S_FALSE, -1, -1},
        {fixed, 55, S_OK, 20, 0},   {box, 3, S_OK, 30, 10},      {box, 55, S_OK, 30, 10},
    };
    for (const auto& each : cases) {
        // Starts at -1, so that a case with S_FALSE also shows that neither output was written.
        double width = -1, height = -1;
        EXPECT_EQ(each.content->GetContentSize(each.frameType, width, height), each.result);
        EXPECT_EQ(std::pair(width, height), std::pair(each.width, each.height));
    }
}

TEST(FrameContent, IsScaledToFit)
{
    // The smaller ratio wins: 20 by 10 in 40 by 10 allows 2 and 1, hence 1, while 20 by 2 allows 2
    // and 5, hence 2. A fixed size of 60 takes the place of the 40 and gives 60 / 20 = 3. A
    // picture without height keeps scale 1.
    const struct {
        double size; ///< of a fixed frame, 0 for none
        float width, height, scale;
    } cases[] = {{0, 20, 10, 1}, {0, 20, 2, 2}, {60, 20, 2, 3}, {0, 20, 0, 1}};
    for (const auto& each : cases) {
        const KOVHandle<Content> content = each.size > 0 ? new Content(each.size) : Content::CreateRep();
        content->AddChild(MakePicture(each.width, each.height));
        EXPECT_EQ(content->ScaleContentToSize(40, 10), S_OK);
        EXPECT_EQ(content->GetMatrix(), KOV3x3Matrix::Scaling(each.scale, each.scale));
        content->ComputeBoundingElement();
        EXPECT_EQ(content->GetBoundingElement().GetWidth(), each.width * each.scale);
    }

    const KOVHandle<Content> box(new Content(30, 10));
    box->AddChild(MakePicture(20, 2));
    // Content with its own width and height is not scaled, which is no error.
    EXPECT_EQ(box->ScaleContentToSize(40, 10), S_FALSE);
    const KOVCheckLog log;
    EXPECT_EQ(Content::CreateRep()->ScaleContentToSize(40, 10), E_UNEXPECTED);
    EXPECT_EQ(log.GetFailures().size(), 1u);
}

TEST(FrameContent, HidesWhatLiesBehindItsBoxAndAMargin)
{
    const KOVHandle<Content> content = Content::CreateRep();
    // Without a picture there is nothing to hide, so no polygon is added.
    content->AddBlankingPolygon(1, 1);
    EXPECT_TRUE(content->GetChildren().IsEmpty());
    const KOVRep_var picture = MakePicture(20, 2);
    content->AddChild(picture);
    content->AddBlankingPolygon(-1, 1);
    EXPECT_EQ(content->GetChildren().Size(), 1);

    const struct {
        int mode, kind;
        std::uint32_t attributes;
    } cases[] = {{0, KOV2DPolygonGP::Area, 0xFD040300},
                 {1, KOV2DPolygonGP::Blanking, 0xFD040300},
                 {2, KOV2DPolygonGP::Blanking, 0xFD040B00}};
    content->ScaleContentToSize(40, 10); // by 2, so that a margin of 1 is 0.5 inside
    for (const auto& each : cases) {
        content->AddBlankingPolygon(each.mode, 1);
        ASSERT_EQ(content->GetChildren().Size(), 2);
        // The polygon goes in before the picture, which moves to place 2.
        EXPECT_TRUE(content->GetChildren()[2] == picture);
        auto* blanking = KOVSysDynamicCast<KOV2DCustomRep>(content->GetChildren()[1].GetObject());
        ASSERT_TRUE(blanking && blanking->GetGPSize() == 1);
        auto* polygon = KOVSysDynamicCast<KOV2DPolygonGP>(blanking->GetGP(0).GetObject());
        EXPECT_EQ(polygon->IsFilled(), each.kind);
        // The four numbers are x from, x to, y from, y to. The polygon carries the margin, but the
        // box of its representation stays that of the picture, so the margin does not enlarge the
        // content.
        EXPECT_EQ(polygon->GetBox(), (KOV2DBoundingBox{-0.5f, 20.5f, -0.5f, 2.5f}));
        EXPECT_EQ(blanking->GetBoundingElement(), (KOV2DBoundingBox{0, 20, 0, 2}));
        EXPECT_EQ(blanking->GetAttribut(0), KOVGraphicAttributeSet(each.attributes, 255));

        const KOVCheckLog log;
        content->AddBlankingPolygon(each.mode, 1);
        EXPECT_EQ(content->GetChildren().Size(), 2) << "a second one replaces the first";
        EXPECT_EQ(log.GetFailures().size(), 1u);
        content->RemoveBlankingPolygon();
        // The second call finds no polygon and must leave the picture alone. The next mode also
        // relies on starting with one child.
        content->RemoveBlankingPolygon();
        EXPECT_EQ(content->GetChildren().Size(), 1) << "the picture is a custom representation too, and stays";
    }

    // The codes apply to a polygon added afterwards: mode 2 gave 0xFD040B00 above and gives
    // 0xFD040F00 now.
    content->SetBlankingCodes(16, 5);
    content->AddBlankingPolygon(2, 0);
    auto* blanking = KOVSysDynamicCast<KOV2DCustomRep>(content->GetChildren()[1].GetObject());
    EXPECT_EQ(blanking->GetAttribut(0).GetAttributeWord(), 0xFD040F00);
}

} // namespace
