/*
 * Checks how a stored picture appears: cropped and scaled, inside a text, on screen, in print and
 * on layers, and how long it lives. Some tests build the picture directly from its stream; the
 * others put it into a text and measure or print that. A stream may be shown by several texts:
 * editing it changes them all, and it goes when the last of them lets it go. Copying a text, or
 * moving it to another document, has to leave it with a picture in its own container.
 */
#include "KOVAnnFrameContent2DBagRep.h"
#include "KOVAnnFrameContentBehavior.h"
#include "KOVAnnModelToolbox.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAnnFrameContent.h"
#include "KOVIAnnFrameContentManager.h"
#include "KOVIAnnSet.h"
#include "KOVIDibPrintGeoVisu.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIDrwUpdateObservable.h"
#include "KOVIVisProperties.h"
#include "KOVPrint.h"
#include "KOVVisManager.h"
#include "Meddler.h"
#include "Pictures.h"

namespace {

class ShownPicture : public Pictures {
protected:
    // Gives null where the stream has nothing to draw, which the tests use as an answer.
    static KOV2DRep_var Build(const KOVBaseUnknown_var& stream)
    {
        const KOVRep_var rep = KOVI2DGeoVisu_var(stream)->BuildRep();
        return KOVSysDynamicCast<KOV2DRep>(rep.GetObject());
    }
    // The extent of the image before cropping, whereas GetBoundingElement gives what remains
    // visible.
    static KOV2DBoundingBox GetWhole(const KOV2DRep_var& rep)
    {
        const KOVGraphicPrimitive_var picture = KOVSysDynamicCast<KOV2DCustomRep>(rep.GetObject())->GetGP(0);
        return KOVSysDynamicCast<KOV2DImageGP>(picture.GetObject())->GetWhole();
    }
    static KOVHandle<KOVAnnFrameContent2DBagRep> GetContent(const KOVBaseUnknown_var& stream, int priority,
                                                            const float* width, bool inDitto = false)
    {
        // A null width means that the frame doesn't prescribe one. The result belongs to the
        // caller's handle.
        KOV2DRep_var rep;
        KOVAnnFrameContentBehavior_var behavior;
        EXPECT_EQ(
            KOVIAnnFrameContent_var(stream)->GetContentRep(inDitto, priority, 11, 3, width, nullptr, rep, behavior),
            S_OK);
        return KOVSysDynamicCast<KOVAnnFrameContent2DBagRep>(rep.GetObject());
    }
    /// A new text that shows a picture.
    KOVISpecObject_var Show(const KOVISpecObject_var& stream) const
    {
        const KOVISpecObject_var text = Add("DrwText");
        EXPECT_EQ(KOVIAnnFrameContentManager_var(text)->SetFrameContent(stream, 1), S_OK);
        return text;
    }
    /// How large a text is on the sheet.
    static std::pair<float, float> GetSize(const KOVISpecObject_var& text)
    {
        const KOVRep_var rep = KOVVisManager::GetVisManager()->BuildRep(text.GetObject());
        const KOV2DBoundingBox box = KOVSysDynamicCast<KOV2DRep>(rep.GetObject())->GetBoundingElement();
        // The box is in the coordinates of the view: one of 50 x 25 is 100 x 50 on the sheet.
        // Rounding removes the noise of the float arithmetic.
        constexpr float ViewScale = 2;
        return {std::round(box.GetWidth() * ViewScale), std::round(box.GetHeight() * ViewScale)};
    }
};

TEST_F(ShownPicture, IsCroppedInPlaceOrMovedToTheOrigin)
{
    for (const KOVIAnnImageStream_var stream : {raster_, vector_}) stream->SetCrop(10, 20, 0, 50);
    // Boxes are left, right, lower, upper. Of 100 x 50, 10% goes at the left, 20% at the right and
    // 50% at the bottom, so x runs from 10 to 80 and y from 25 to 50. Pixels stay in place.
    EXPECT_EQ(Build(raster_)->GetBoundingElement(), (KOV2DBoundingBox{10, 80, 25, 50}));
    EXPECT_EQ(GetWhole(Build(raster_)), (KOV2DBoundingBox{0, 100, 0, 50}));
    // The picture of lines is shifted by -10 and -25, so that its visible part begins at the
    // origin; the whole moves along to the negative side.
    EXPECT_EQ(Build(vector_)->GetBoundingElement(), (KOV2DBoundingBox{0, 70, 0, 25}));
    EXPECT_EQ(GetWhole(Build(vector_)), (KOV2DBoundingBox{-10, 90, -25, 25}));

    for (const KOVIAnnImageStream_var stream : {raster_, vector_}) stream->SetScale(50, 200);
    // Scaled to 50 x 100, the crops are percentages of the new size: 10% of 50 is 5, 20% leaves
    // 40, and half of 100 is 50.
    EXPECT_EQ(Build(raster_)->GetBoundingElement(), (KOV2DBoundingBox{5, 40, 50, 100}));
    EXPECT_EQ(Build(vector_)->GetBoundingElement(), (KOV2DBoundingBox{0, 35, 0, 50}));
    EXPECT_EQ(GetWhole(Build(vector_)), (KOV2DBoundingBox{-5, 45, -50, 50}));
}

TEST_F(ShownPicture, IsNothingWhereNothingIsLeftOfIt)
{
    for (const KOVIAnnImageStream_var stream : {raster_, vector_}) {
        // 60 and 40 take away the whole width. The crop is then undone and the picture seen to
        // return, so that the missing pictures below are due to the scale alone.
        stream->SetCrop(60, 40, 0, 0);
        EXPECT_FALSE(Build(stream));
        stream->SetCrop(0, 0, 0, 0);
        EXPECT_TRUE(Build(stream));
        // Zero leaves no area, and 1e300 is finite but far beyond what a float can hold.
        for (double scale : {0.0, 1e300}) {
            stream->SetScale(100, scale);
            EXPECT_FALSE(Build(stream)) << scale;
        }
    }
    const KOVCheckLog log;
    EXPECT_FALSE(Build(Make("AnnRasterImageStream"))) << "no picture";
}

TEST_F(ShownPicture, FillsAFrameOrGivesItsSize)
{
    const float width = 12.5;
    double w = 0, h = 0;
    constexpr int Fixed = 55, Variable = 3;
    for (bool inDitto : {false, true}) {
        const auto stretched = GetContent(raster_, 4, &width, inDitto);
        // The priority 4 appears as 04 in this word. Further down 20 appears as 0F, so it is held
        // at 15.
        EXPECT_EQ(stretched->GetGraphicAttributeSet().GetAttributeWord(), 0xFD040400);
        // A stretched picture takes the width given to it and leaves the height at 0; for a
        // variable frame it has no size of its own to give, hence S_FALSE.
        EXPECT_EQ(stretched->GetContentSize(Fixed, w, h), S_OK);
        EXPECT_EQ(std::pair(w, h), std::pair(12.5, 0.0));
        EXPECT_EQ(stretched->GetContentSize(Variable, w, h), S_FALSE);
    }
    EXPECT_EQ(GetContent(vector_, 4, nullptr)->GetContentSize(Fixed, w, h), S_OK);
    EXPECT_EQ(w, 0);

    for (const KOVIAnnImageStreamEditor_var editor : {raster_, vector_}) {
        editor->SetCrop(10, 20, 0, 50);
        editor->SetStretchMode(false);
        const auto bag = GetContent(editor, 20, &width);
        EXPECT_EQ(bag->GetGraphicAttributeSet().GetAttributeWord(), 0xFD040F00);
        EXPECT_EQ(bag->GetContentSize(Variable, w, h), S_OK);
        // Unstretched, the picture gives its cropped size: 100 less 10% and 20% is 70, and half of
        // 50 is 25.
        EXPECT_EQ(std::pair(w, h), std::pair(70.0, 25.0));
        // The bag's attributes must reach the picture within it, or the priority would have no
        // effect on what is drawn.
        EXPECT_EQ(KOVSysDynamicCast<KOV2DCustomRep>(bag->GetChildren()[1].GetObject())->GetAttribut(0),
                  bag->GetGraphicAttributeSet());
    }
}

TEST_F(ShownPicture, IsSeenAsSoonAsItIsEdited)
{
    for (const KOVISpecObject_var& stream : {raster_, vector_}) {
        // Two texts on one stream, to see that a single edit reaches both.
        const KOVISpecObject_var text = Show(stream), other = Show(stream);
        sheet_->Update();
        EXPECT_EQ(GetSize(text), std::pair(100.0f, 50.0f));
        const KOVIAnnImageStreamEditor_var editor = stream;
        editor->SetScale(50, 200);
        // Measured before any update of the sheet: the edit alone must make the new size visible.
        for (const KOVISpecObject_var& each : {text, other}) EXPECT_EQ(GetSize(each), std::pair(50.0f, 100.0f));
        EXPECT_FALSE(text->IsUpToDate()) << "what depends on its size is built again";
        KOVIDrwTextProperties_var(text)->SetWrappingWidth(KOVWrapped, 20);
        sheet_->Update();
        // The picture is now 50 x 100, so filling a width of 20 gives a height of 40. The width
        // belongs to this text, which is why the other keeps its size.
        EXPECT_EQ(GetSize(text), std::pair(20.0f, 40.0f)) << "it fills the width";
        EXPECT_EQ(GetSize(other), std::pair(50.0f, 100.0f));
    }
}

// A handle's IsNull turns true once its feature is deleted, so raster_ and vector_ tell when a
// picture has gone.
TEST_F(ShownPicture, GoesWithTheLastThatShowsIt)
{
    const KOVISpecObject_var text = Show(raster_), other = Show(raster_);
    const KOVIAnnFrameContentManager_var manager = text, otherManager = other;
    // Both texts are drawn before their contents are exchanged, so the changes also meet texts
    // that were already displayed.
    GetSize(text), GetSize(other);
    EXPECT_EQ(manager->SetFrameContent(vector_, 1), S_OK);
    // The other text still shows it, so replacing it in this one mustn't delete it.
    EXPECT_FALSE(raster_.IsNull());
    // Setting what is already there mustn't count as letting the old picture go, although no other
    // text holds it now.
    EXPECT_EQ(otherManager->SetFrameContent(raster_, 1), S_OK) << "the same again";
    EXPECT_FALSE(raster_.IsNull());
    // The text now holds the picture in two places. Emptying the first keeps it alive, and only
    // emptying the second deletes it.
    EXPECT_EQ(otherManager->SetFrameContent(raster_, 0), S_OK) << "named twice";
    EXPECT_EQ(otherManager->SetFrameContent(nullptr, 1), S_OK);
    EXPECT_FALSE(raster_.IsNull());
    EXPECT_EQ(otherManager->SetFrameContent(nullptr, 2), S_OK);
    EXPECT_TRUE(raster_.IsNull());
    EXPECT_FALSE(vector_.IsNull());
    // A view can't be content, and the refusal mustn't cost the text the picture it has.
    EXPECT_EQ(manager->SetFrameContent(view_, 0), E_INVALIDARG);
    EXPECT_FALSE(vector_.IsNull());
}

TEST_F(ShownPicture, IsCopiedAndDeletedWithItsText)
{
    const KOVISpecObject_var text = Show(raster_), copy = text->InstanciateForCopy(container_, "");
    KOVIAnnFrameContent_var shown;
    ASSERT_EQ(KOVIAnnFrameContentManager_var(copy)->GetFrameContent(shown), S_OK);
    const KOVISpecObject_var picture = shown;
    // The copy gets a picture of its own and doesn't share the stream, so scaling one leaves the
    // other alone.
    EXPECT_FALSE(picture == raster_);
    KOVIAnnImageStreamEditor_var(picture)->SetScale(50, 200);
    EXPECT_EQ(GetSize(text), std::pair(100.0f, 50.0f)) << "each has its own";
    EXPECT_EQ(KOVAnnModelToolbox::DeleteSpec(text.GetObject()), S_OK);
    // The picture is deleted with the only text that showed it; that of the copy stays.
    EXPECT_TRUE(raster_.IsNull());
    EXPECT_FALSE(picture.IsNull());
}

// Moves a text into a view of another document while a listener interferes. For each kind of
// interference, with the picture shared or not, the move is repeated with the act at the first
// notification, then at the second and so on. Whatever happens, a text that survives must be
// complete, either in its old place or in its new one.
TEST_F(ShownPicture, ComesAlongToAnotherDocumentWhateverListenersDo)
{
    const KOVDrawingDocument_var other(new KOVDrawingDocument);
    const KOVISpecObject_var sheet = other->CreateSheet("Other", 420, 297);
    const KOVHandle<Meddler> meddler(new Meddler);
    const auto listen = [&meddler](const KOVIDrwUpdateObservable_var& observable) {
        observable->AddApplicativeUpdateListener(KOVBaseUnknown_var(meddler));
    };
    listen(view_);
    // Declared outside the loops because the acts below hold references to them; each round
    // assigns new features.
    KOVISpecObject_var text, target;
    // The listener throws, deletes the text that is being moved, or removes the view that it is
    // moving to.
    const std::function<void()> acts[] = {[] { throw std::runtime_error("busy"); },
                                          [&text] { KOVAnnModelToolbox::DeleteSpec(text.GetObject()); },
                                          [&] { sheet->RemoveComponent(target); }};
    for (const auto& act : acts)
        for (const bool isShared : {false, true}) {
            bool wasHeard = true;
            // Ends after the round in which Meddle reports that its act wasn't reached, so the
            // number of notifications needn't be known here.
            for (int last = 1; wasHeard; ++last) {
                SCOPED_TRACE((isShared ? "shared, " : "") + std::to_string(last));
                // When shared, a second text in the old document shows the picture too, so the
                // move has to leave one behind for it.
                const KOVISpecObject_var picture = Keep(MakePixelImage(200, 100, 0.5f, 0.5f), container_),
                                         stays = isShared ? Show(picture) : nullptr;
                text = Show(picture);
                target = other->CreateView(sheet, "Target", 50, 60, 2);
                sheet_->Update(), sheet->Update();
                listen(text), listen(target);
                wasHeard = meddler->Meddle(last, act, [&] { KOVIAnnSet_var(target)->AddAnnotation(text.GetObject()); });
                // The act may have deleted the text, and then there is nothing left to examine;
                // the loop still goes on to the next notification.
                if (text.IsNull()) continue;
                // Either place is acceptable, so the checks start from where the text is now: that
                // place must list it, and the picture must be in the same container.
                const KOVISpecObject_var place = text->GetFather();
                KOVListValKOVBaseUnknown_var annotations;
                KOVIAnnSet_var(place)->ListAnnotations(annotations);
                EXPECT_TRUE(annotations.Locate(text));
                KOVIAnnFrameContent_var shown;
                EXPECT_EQ(KOVIAnnFrameContentManager_var(text)->GetFrameContent(shown), S_OK);
                EXPECT_TRUE(shown && KOVISpecObject_var(shown)->GetFeatContainer() == place->GetFeatContainer());
                EXPECT_EQ(GetSize(text), std::pair(100.0f, 50.0f));
            }
        }
}

TEST_F(ShownPicture, IsPrinted)
{
    Show(raster_), Show(vector_);
    sheet_->Update();
    const KOVRep_var rep = KOVIDibPrintGeoVisu_var(sheet_)->BuildRep();
    const std::string svg = KOVMakeSVG({KOVSysDynamicCast<KOV2DRep>(rep.GetObject()), 420, 297});
    // Each sort is embedded in its own format: pixels as PNG, lines as SVG.
    EXPECT_NE(svg.find("data:image/png;base64,"), svg.npos);
    EXPECT_NE(svg.find("data:image/svg+xml;base64,"), svg.npos);
}

TEST_F(ShownPicture, LiesOnTheLayerOfItsText)
{
    constexpr unsigned Hidden = 80;
    const KOVISpecObject_var text = Show(raster_);
    KOVVisPropertiesValues layer;
    layer.SetLayer(Hidden);
    // The picture is put on the layer first, then the text. The first pass ends with the layer
    // shown again, so the second starts from a visible one.
    for (const KOVIVisProperties_var object : {raster_, text}) {
        object->SetPropertiesAtt(layer, KOVVPLayer, KOVGeometryNone);
        // Hidden first and shown last, as ShowLayer belongs to the whole manager and would
        // otherwise leave the layer hidden for later tests.
        for (const bool isHidden : {true, false}) {
            KOVVisManager::ShowLayer(Hidden, !isHidden);
            sheet_->Update();
            for (const KOVRep_var& sheet :
                 {KOVI2DGeoVisu_var(sheet_)->GiveRep(), KOVIDibPrintGeoVisu_var(sheet_)->BuildRep()}) {
                const std::string svg = KOVMakeSVG({KOVSysDynamicCast<KOV2DRep>(sheet.GetObject()), 420, 297});
                // Only the layer of the text decides: with just the picture on the hidden layer it
                // is still drawn, both on screen and in print.
                EXPECT_EQ(svg.find("data:image/png") == svg.npos, isHidden && object == text) << isHidden;
            }
        }
    }
}

} // namespace
