/*
 * Tests what a text shows in its frame instead of characters, set and read through its content
 * manager. The fixture takes the manager from the text under test and offers two image features as
 * contents, so each test sets, replaces or clears them by mode and then asks which one is found.
 * Further tests follow the lifetime of contents, their drawing, and the calls that must be refused
 * without a trace in the log. The Sign type, declared first and bound to SignContent on the last
 * line, serves the tests that need a content whose size is known exactly.
 */
#include "KOV2DCustomRep.h"
#include "KOVAnnFrameContentBehavior.h"
#include "KOVAnnModelToolbox.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDibVisuToolbox.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVDrwTextEditNotifications.h"
#include "KOVGraphicPrimitive.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAnnFrameContent.h"
#include "KOVIAnnFrameContentManager.h"
#include "KOVIDrwSubString.h"
#include "Texts.h"

KOV_TEST_TYPE(Sign, "DrwText")

namespace {

/// What an application lets texts show. It leaves it to others to say how large that is.
class SignContent : public KOVIAnnFrameContent {
public:
    using KOVIAnnFrameContent::KOVIAnnFrameContent;
    // Ignores the sizes passed in and leaves the behavior argument as it came, so the extent has
    // to be found from the geometry itself.
    HRESULT GetContentRep(bool, int, int, int, const float*, void*, KOV2DRep_var& rep,
                          KOVAnnFrameContentBehavior_var&) override
    {
        const KOV2DCustomRep_var sign(new KOV2DCustomRep);
        // Two points, (0, 0) and (30, 10), so the drawing is 30 wide.
        // AreDrawnWithoutABoxOfTheirOwn expects this number.
        const float line[] = {0, 0, 30, 10};
        sign->AddGP(new KOV2DLineGP(line, 2), {});
        return rep = sign, S_OK;
    }
    HRESULT ReleaseContent() override { return S_OK; }
};

class FrameContents : public Texts {
protected:
    // Returns null when there is no content. The result code must agree with the pointer, so
    // callers can test the pointer alone.
    KOVBaseUnknown_var GetContent() const
    {
        KOVIAnnFrameContent_var content;
        const HRESULT result = manager_->GetFrameContent(content);
        EXPECT_EQ(Succeeded(result), bool(content));
        return content;
    }

    const KOVIAnnFrameContentManager_var manager_ = feature_;
    const KOVISpecObject_var picture_ = Make("AnnRasterImageStream"), other_ = Make("AnnVectorImageStream");
};

// A transient content comes before the link of mode 0, and that before the link of mode 1. Setting
// one leaves the others in place, so clearing it brings back the next.
TEST_F(FrameContents, AreLookedForInOrder)
{
    EXPECT_EQ(manager_->GetFrameContentState(), 0);
    EXPECT_FALSE(GetContent());
    EXPECT_EQ(manager_->SetFrameContent(picture_, 1), S_OK);
    EXPECT_TRUE(GetContent() == picture_);
    EXPECT_EQ(manager_->SetFrameContent(other_, 0), S_OK);
    EXPECT_TRUE(GetContent() == other_);
    // The state is 2 while links supply the content, 1 as soon as a transient one covers them, and
    // 0 with none.
    EXPECT_EQ(manager_->GetFrameContentState(), 2);
    EXPECT_EQ(manager_->SetTransientFrameContent(picture_), S_OK);
    EXPECT_EQ(manager_->GetFrameContentState(), 1);
    EXPECT_TRUE(GetContent() == picture_);
    EXPECT_EQ(manager_->SetTransientFrameContent(nullptr), S_OK);
    EXPECT_TRUE(GetContent() == other_);
    EXPECT_EQ(manager_->SetFrameContent(nullptr, 0), S_OK);
    EXPECT_TRUE(GetContent() == picture_) << "only the other link went";
    EXPECT_EQ(manager_->SetFrameContent(nullptr, 1), S_OK);
    EXPECT_EQ(manager_->GetFrameContentState(), 0);
}

// Taking a content out doesn't delete it. It goes with a text that had linked it, unless another
// text still links it.
TEST_F(FrameContents, CanBeShownAgainAfterTheyWereTakenOut)
{
    const KOVIAnnFrameContentManager_var second = Add("DrwText"), lent = Add("DrwText");
    EXPECT_EQ(manager_->SetFrameContent(picture_, 1), S_OK);
    EXPECT_EQ(lent->SetTransientFrameContent(picture_), S_OK);
    EXPECT_EQ(manager_->SetFrameContent(nullptr, 1), S_OK);
    EXPECT_EQ(lent->GetFrameContentState(), KOVFrameContentTransient);
    EXPECT_EQ(second->SetFrameContent(picture_, 0), S_OK);
    EXPECT_EQ(manager_->SetFrameContent(other_, 1), S_OK);
    EXPECT_EQ(manager_->SetFrameContent(nullptr, 1), S_OK);
    // Both pictures were taken out of this text before, but second still links picture_, which
    // therefore stays.
    KOVAnnModelToolbox::DeleteSpec(feature_.GetObject());
    EXPECT_TRUE(other_.IsNull()) << "which nothing shows any more";
    EXPECT_FALSE(picture_.IsNull());
    // The text lent still shows picture_ here, but a transient content doesn't keep it alive.
    KOVAnnModelToolbox::DeleteSpec(second.GetObject());
    EXPECT_TRUE(picture_.IsNull());

    // So does a view that lies on no sheet, as a text took it along.
    const KOVIAnnFrameContentManager_var third = Add("DrwText");
    const KOVISpecObject_var along = Make("View");
    EXPECT_EQ(third->SetFrameContent(along, 1), S_OK);
    EXPECT_EQ(third->SetFrameContent(nullptr, 1), S_OK);
    EXPECT_FALSE(along.IsNull());
    KOVAnnModelToolbox::DeleteSpec(third.GetObject());
    EXPECT_TRUE(along.IsNull());
}

TEST_F(FrameContents, AreDrawnWithoutABoxOfTheirOwn)
{
    EXPECT_EQ(manager_->SetFrameContent(Add(Sign), 1), S_OK);
    view_->Update();
    const KOVBaseUnknown_var rep = KOVI2DGeoVisu_var(feature_)->GiveRep();
    // Exactly the 30 of the line: a frame or margin added around the content would make it wider.
    EXPECT_FLOAT_EQ(KOVSysDynamicCast<KOVDrwCpxText2DBagRep>(rep.GetObject())->GetBoundingRect(false).GetWidth(), 30);
}

TEST_F(FrameContents, HaveNoCharactersToEdit)
{
    const KOVISpecObject_var sign = Add("DrwText");
    ASSERT_EQ(KOVIAnnFrameContentManager_var(sign)->SetFrameContent(Make(Sign), 1), S_OK);
    sheet_->Update();
    const KOVI2DGeoVisu_var visu = sign;
    // Holds on to the first representation while the notifications below may replace it.
    const KOVRep_var before = visu->GiveRep();
    const auto tell = [&](const KOVNotification& notification) {
        KOVDibVisuEventsToolbox::DispatchNotification(sign.GetObject(), notification);
        EXPECT_TRUE(visu->GiveRep());
    };
    // Entering edit mode, placing the caret and leaving again must work in this order although
    // there is no character to select.
    tell(KOVDrwTextSwitchToEditMode(sign.GetObject(), 0, 0));
    KOVIDrwSubString_var(sign)->SetSelection(0, 0, 0);
    tell(KOVDrwTextResetEditMode(sign.GetObject()));
}

TEST_F(FrameContents, RefuseWhatContainsTheText)
{
    // Set before Watch, so that it isn't logged and a refused call that cleared or replaced it
    // would show at the end.
    manager_->SetFrameContent(picture_, 0);
    Watch();
    for (int mode : {0, 1, 2}) {
        EXPECT_EQ(manager_->SetFrameContent(feature_, mode), E_INVALIDARG);
        EXPECT_EQ(manager_->SetFrameContent(view_, mode), E_INVALIDARG);
    }
    // The transient setter answers E_FAIL where the linking one answers E_INVALIDARG.
    EXPECT_EQ(manager_->SetTransientFrameContent(sheet_), E_FAIL);
    {
        const KOVCheckLog log;
        EXPECT_EQ(manager_->SetFrameContent(picture_, 2), E_FAIL) << "it can't be printed";
    }
    const KOVISpecObject_var gone = Add("DrwText");
    KOVAnnModelToolbox::DeleteSpec(gone.GetObject());
    // Drops what creating and deleting the text has logged, or ExpectUntouched would fail on it.
    TakeLog();
    // A deleted feature is not taken for nullptr, which would clear the link and return S_OK.
    for (int mode : {0, 1, 2}) EXPECT_EQ(manager_->SetFrameContent(gone, mode), E_INVALIDARG);
    EXPECT_EQ(manager_->SetTransientFrameContent(gone), E_FAIL);
    const KOVDrawingDocument_var part(new KOVDrawingDocument);
    const KOVISpecObject_var foreign = part->GetContainer()->CreateFeature("AnnRasterImageStream");
    for (int mode : {0, 1}) EXPECT_EQ(manager_->SetFrameContent(foreign, mode), E_INVALIDARG) << "of another document";
    EXPECT_TRUE(GetContent() == picture_);
    EXPECT_EQ(manager_->SetFrameContent(picture_, 0), S_OK);
    ExpectUntouched("what was refused, or is so already");
}

// Mode 2 keeps a picture of the view as it is at the call, not a link that follows it.
TEST_F(FrameContents, CanBeAPictureOfAView)
{
    const KOVISpecObject_var detail = drawing_->CreateView(sheet_, "Detail", 30, 40, 3);
    KOVDrawingGeometry(detail).AddLine({1, 2}, {5, 3});
    feature_->Update();
    EXPECT_EQ(manager_->SetFrameContent(detail, 2), S_OK);
    EXPECT_FALSE(feature_->IsUpToDate());
    EXPECT_EQ(manager_->GetFrameContentState(), 2);
    // Drawn after the picture was taken. The first line spans 1 to 5, which at scale 3 gives 12;
    // with this one the width would be (50 - 1) * 3 = 147.
    KOVDrawingGeometry(detail).AddLine({5, 3}, {50, 30});
    const KOVIAnnFrameContent_var content = GetContent();
    ASSERT_TRUE(content);
    KOV2DRep_var rep;
    KOVAnnFrameContentBehavior_var behavior;
    EXPECT_EQ(content->GetContentRep(false, 12, 11, 3, nullptr, nullptr, rep, behavior), S_OK);
    ASSERT_TRUE(rep);
    EXPECT_NEAR(rep->GetBoundingElement().GetWidth(), 12, 0.01) << "as it was then, on the sheet";
    EXPECT_EQ(manager_->SetFrameContent(nullptr, 2), S_OK);
    EXPECT_EQ(manager_->GetFrameContentState(), 0);
}

} // namespace

KOV_BOA(KOVIAnnFrameContent, SignContent, Sign)
