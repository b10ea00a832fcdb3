/*
 * Draws features in a view on a sheet and checks what is found at a point of that sheet. The
 * viewpoint turns the point into a path of representations, and the manager decodes this into a
 * path of model objects, from the sheet down to a leaf; TextVisu takes part through DecodeGraphic.
 * The opposite way, from objects to representations, is checked through rep paths and through
 * highlights written as SVG.
 */
#include "KOV2DCustomRep.h"
#include "KOVDrawingDocument.h"
#include "KOVDrawingGeometry.h"
#include "KOVFont.h"
#include "KOVIAnnSet.h"
#include "KOVIModelEvents.h"
#include "KOVIPathObject.h"
#include "KOVISpecAttrAccess.h"
#include "KOVITechnoLink.h"
#include "KOVMathConstant.h"
#include "KOVNotification.h"
#include "KOVPathElement.h"
#include "KOVPrint.h"
#include "KOVRepPath.h"
#include "KOVVisManager.h"
#include "TestDrawing.h"
#include "TIEKOVI2DGeoVisu.h"

KOV_TEST_TYPE(TextType, "AnnShapeElement3D")

namespace {

constexpr int PickForItself = 3;

/// A text of a fixed pitch on a blanked ground, with a leader that is picked for itself in one context.
class TextVisu : public KOVExtIVisu {
public:
    using KOVExtIVisu::KOVExtIVisu;
    KOVRep_var BuildRep() override
    {
        const KOV2DBagRep_var bag(new KOV2DBagRep);
        const KOV2DCustomRep_var text(new KOV2DCustomRep), leader(new KOV2DCustomRep);
        KOVGraphicAttributeSet ground, letters;
        ground.SetVisualPriority(11);
        letters.SetVisualPriority(12);
        const float area[] = {-5, -5, 40, -5, 40, 15, -5, 15}, line[] = {-20, 0, -5, 0};
        // The order of these two calls numbers the primitives: the ground is 0 and the letters are
        // 1, as GetPrimitive tells after a pick.
        text->AddGP(new KOV2DPolygonGP(area, 4, KOV2DPolygonGP::Blanking), ground);
        text->AddGP(new KOV2DGeometricTextGP({0, 0}, "abcd", KOVFont::sGetFont("monos.pfb"), {10}), letters);
        leader->AddGP(new KOV2DLineGP(line, 2), letters);
        bag->AddChild(text);
        bag->AddChild(leader);
        return bag;
    }
    HRESULT DecodeGraphic(const KOVPickPath& picked, KOVPathElement& path) override
    {
        const KOVRep_var bag = picked.GetRep(picked.GetCurrentPosition());
        EXPECT_TRUE(bag == GetCurrentRep());
        // Children are counted from 1, so the leader, added second, is number 2. The
        // representation that follows in the path tells which child was hit.
        const bool leader = picked.GetNextRep() == KOVSysDynamicCast<KOV2DBagRep>(bag.GetObject())->GetChildren()[2];
        // This failure ends the object path one step earlier, so that its leaf is the view around
        // the text.
        if (picked.GetInteractiveContext() == PickForItself && leader) return E_FAIL;
        return KOVExtIVisu::DecodeGraphic(picked, path);
    }
};
KOV_TIE(KOVI2DGeoVisu, TextVisu, TextType)

class Pick : public testing::Test {
protected:
    void SetUp() override { ASSERT_EQ(manager_->AttachTo(sheet_.GetObject(), viewpoint_), S_OK); }

    /// The objects from the top down to what is seen at a point of the sheet.
    KOVPathElement At(float x, float y, float tolerance = 0.5f, int context = 0)
    {
        // The path stays empty when nothing is hit, and its leaf is then null. What was hit stays
        // in picked_, where a test can read the primitive and the id of the last pick.
        KOVPathElement path;
        picked_.SetInteractiveContext(context);
        if (viewpoint_->Pick({x, y}, tolerance, picked_)) manager_->DecodeNextGraphicElement(picked_, path);
        return path;
    }
    std::string Highlight(const KOVPathElement& path)
    {
        KOVRepPath reps;
        EXPECT_EQ(manager_->BuildHighlightLook(viewpoint_->GetRep(), path, reps), S_OK);
        // The page is as large as the sheet, so a height y on the sheet is written as 297 - y.
        return KOVMakeSVG({KOVMakeHighlight(reps), 420, 297});
    }

    const KOVDrawingDocument_var drawing_{new KOVDrawingDocument};
    // A point (x, y) of the view lies at (100 + 2x, 97 + 2y) on the sheet.
    const KOVISpecObject_var sheet_ = drawing_->CreateSheet("Sheet", 420, 297),
                             view_ = drawing_->CreateView(sheet_, "View", 100, 97, 2);
    const KOV2DViewpoint_var viewpoint_{new KOV2DViewpoint};
    KOVVisManager* const manager_ = KOVVisManager::GetVisManager();
    KOVPickPath picked_;
};

TEST_F(Pick, FindsWhatIsDrawnAtAPointAndHighlightsItThere)
{
    const KOVDrawingGeometry geometry(view_);
    const KOVISpecObject_var arc = geometry.AddArc({30, 0}, 10, 0, KOVPIBY2), line = geometry.AddLine({0, 5}, {20, 5});
    // The centre (30, 0) lies at (160, 97) on the sheet, and the radius of 10 becomes 20. Halfway
    // along the quarter turn that is 20 * 0.7071 = 14.14 to the right and upwards.
    const KOVPathElement path = At(160 + 14.14f, 97 + 14.14f);
    ASSERT_EQ(path.GetSize(), 3);
    EXPECT_TRUE(path.GetElement(1) == sheet_);
    EXPECT_TRUE(path.GetElement(2) == view_);
    EXPECT_TRUE(path.GetLeaf() == arc);
    EXPECT_TRUE(At(160 - 14.14f, 97 + 14.14f).GetLeaf() == nullptr) << "the arc isn't there";
    // The line lies at 97 + 2 * 5 = 107, so a tolerance of 0.5 reaches 107.4 but not 107.6.
    EXPECT_TRUE(At(120, 107.4f).GetLeaf() == line);
    EXPECT_TRUE(At(120, 107.6f).GetLeaf() == nullptr);
    EXPECT_TRUE(At(120, 107.6f, 1).GetLeaf() == line);
    EXPECT_TRUE(At(20, 150).GetLeaf() == sheet_) << "its border";

    const std::string svg = Highlight(At(120, 107));
    EXPECT_NE(svg.find("stroke=\"#ff8000\""), svg.npos) << svg;
    EXPECT_NE(svg.find("\"M100 190L140 190\""), svg.npos) << svg;

    KOVRepPath reps;
    EXPECT_EQ(manager_->GenerateRepPathFromPathElement(path, viewpoint_, reps), S_OK);
    ASSERT_EQ(reps.GetSize(), 2) << "below the sheet";
    EXPECT_TRUE(reps.GetRep(1) == KOVI2DGeoVisu_var(view_)->GiveRep());
    EXPECT_TRUE(reps.GetRep(2) == KOVI2DGeoVisu_var(arc)->GiveRep());
}

TEST_F(Pick, FindsTheCharacterOfAText)
{
    const KOVISpecObject_var text = drawing_->GetContainer()->CreateFeature(TextType);
    KOVIAnnSet_var(view_)->AddAnnotation(text.GetObject());
    const KOVISpecObject_var line = KOVDrawingGeometry(view_).AddLine({-50, 3}, {50, 3});
    KOVIModelEvents_var(view_)->Dispatch(KOVModify(view_.GetObject(), KOVBaseUnknown::ClassId(), 1));

    // The letters are 10 high and the view doubles that, hence 20 times the advance for one
    // character on the sheet.
    const float advance = 20 * KOVFont::sGetFont("monos.pfb")->GetAdvance(u'a');
    // The lower 16 bits of an id are the index of the character, the upper 16 the nearest gap
    // between characters. At 3.8 advances this is character 3 and gap 4, behind the last letter.
    const struct {
        float character;
        int id;
    } cases[] = {{0.2f, 0}, {0.8f, 0x10000}, {1.2f, 0x10001}, {3.2f, 0x30003}, {3.8f, 0x40003}};
    for (const auto& each : cases) {
        EXPECT_TRUE(At(100 + each.character * advance, 103).GetLeaf() == text);
        EXPECT_EQ(picked_.GetPrimitive(), 1);
        EXPECT_EQ(picked_.GetId(), each.id) << each.character;
    }
    // This is (-4, 3) in the view: on the ground, which begins at -5, but before the first letter
    // at 0. At -10, two lines below, the ground has ended and the line shows.
    EXPECT_TRUE(At(100 - 8, 103).GetLeaf() == text) << "which hides the line";
    EXPECT_EQ(picked_.GetPrimitive(), 0);
    EXPECT_TRUE(At(100 - 20, 103).GetLeaf() == line);

    EXPECT_TRUE(At(100 - 20, 97).GetLeaf() == text);
    EXPECT_TRUE(At(100 - 20, 97, 0.5f, PickForItself).GetLeaf() == view_) << "the leader shows no object of its own";
    const std::string svg = Highlight(At(110, 103));
    EXPECT_NE(svg.find(">abcd</text>"), svg.npos) << svg;
    EXPECT_EQ(svg.find("fill=\"white\" d="), svg.npos) << "a highlight hides nothing\n" << svg;
}

TEST_F(Pick, StandsForAnObjectInsideAFeature)
{
    const KOVISpecObject_var symbol = drawing_->GetContainer()->CreateFeature("DrwAnnSymbol"),
                             line = KOVDrawingGeometry(view_).AddLine({0, 0}, {1, 1});
    const KOVISpecAttrAccess_var attributes = symbol;
    // The attribute has the plural name, the link asked for below the singular one.
    attributes->SetSpecObject(attributes->GetAttrKey("PublishedShapes"), line);
    const KOVITechnoLink_var links = symbol;
    EXPECT_TRUE(links->GetLink("PublishedShape") == line);
    EXPECT_FALSE(links->GetLink("Master"));
    EXPECT_FALSE(links->GetLink("Nothing"));

    const KOVIPathObjectFactory_var factory = symbol;
    EXPECT_FALSE(factory->CreatePathObject({}));
    // The objects are given from the leaf upwards, whereas the path holds them from the top down.
    const KOVPathElement path = factory->CreatePathObject({line, symbol, view_})->GetPath();
    ASSERT_EQ(path.GetSize(), 3);
    EXPECT_TRUE(path.GetElement(1) == view_);
    EXPECT_TRUE(path.GetLeaf() == line);
}

} // namespace
