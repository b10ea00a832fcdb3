/*
 * Checks how a drawing view appears when a text shows it as its content: how large its picture is,
 * which changes renew it and which circles of views and texts are refused. The fixture provides a
 * view with one line in it. Some tests ask that view for its picture directly; others set it as
 * content of a text, update the sheet and read the width or the SVG of the result. Where stale
 * pictures are the concern, a drawing is compared with another made after MarkOutdated. Layers and
 * the visualization manager are switched by static calls, so tests must switch them back.
 */
#include "KOVAnnFrameContentBehavior.h"
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVDibAnnServices.h"
#include "KOVDibVisuToolbox.h"
#include "KOVDrawingDitto.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVDrwTextEditNotifications.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAnnApplicativeText.h"
#include "KOVIAnnFrameContent.h"
#include "KOVIAnnFrameContentManager.h"
#include "KOVIAnnSet.h"
#include "KOVIDftAnnotation.h"
#include "KOVIDftViewPositioning.h"
#include "KOVIDibPrintGeoVisu.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIDrwUpdateObservable.h"
#include "KOVIVisProperties.h"
#include "KOVPixelImage.h"
#include "KOVPrint.h"
#include "KOVVisManager.h"
#include "StubKOVIDrwUpdateListener.h"
#include "Texts.h"
#include <functional>
#include <stdexcept>
#include <utility>

namespace {

class ViewContent : public Texts {
protected:
    // The stroke reaches half its width beyond the geometry on either side, so a box is one full
    // width larger than what is drawn: 12 becomes 12.5.
    static constexpr double LineWidth = 0.5; ///< of geometry

    // A null width asks for the natural size. Where a failure is expected the returned rep is
    // null, so callers may look into it only after S_OK. No behavior may come back in either case.
    KOV2DRep_var Show(int priority, const float* width, HRESULT result = S_OK)
    {
        KOV2DRep_var rep;
        KOVAnnFrameContentBehavior_var behavior;
        EXPECT_EQ(KOVIAnnFrameContent_var(detail_)->GetContentRep(false, priority, 0, 0, width, nullptr, rep, behavior),
                  result);
        EXPECT_FALSE(behavior);
        return rep;
    }

    // The scale of 3 enters most expected sizes: line_ spans 4 by 1 in the view, hence 12 by 3 in
    // the picture.
    const KOVISpecObject_var detail_ = drawing_->CreateView(sheet_, "Detail", 30, 40, 3);
    const KOVISpecObject_var line_ = KOVDrawingGeometry(detail_).AddLine({1, 2}, {5, 3});
};

TEST_F(ViewContent, IsAPictureOfTheView)
{
    const KOV2DRep_var picture = Show(3, nullptr);
    ASSERT_TRUE(picture);
    EXPECT_TRUE(picture->IsAKindOf("KOV2DImagePixelRep"));
    // The priority is found in the second lowest byte of the attribute word: 3 gives 0x03. The
    // request for 20 below gives 0x0F, so it is held at 15.
    EXPECT_EQ(picture->GetGraphicAttributeSet().GetAttributeWord(), 0xFD040300);
    EXPECT_EQ(picture->GetGraphicAttributeSet().GetColourWord(), 255u);
    EXPECT_EQ(Show(20, nullptr)->GetGraphicAttributeSet().GetAttributeWord(), 0xFD040F00);
    EXPECT_NEAR(picture->GetBoundingElement().GetWidth(), 12 + LineWidth, 0.1);
    EXPECT_NEAR(picture->GetBoundingElement().GetHeight(), 3 + LineWidth, 0.1);
    // The picture starts at its own origin, although the line begins at x = 1 in the view and the
    // view stands at 30 on the sheet.
    EXPECT_EQ(picture->GetBoundingElement().xmin, 0);
    EXPECT_EQ(KOVIAnnFrameContent_var(detail_)->ReleaseContent(), S_OK);
}

TEST_F(ViewContent, FitsAWidth)
{
    // A width of 60 scales the height along with it: 60 * 3.5 / 12.5 = 16.8. A width of 0 is no
    // width to fit, and gives the same size as a null pointer.
    const float wide = 60, none = 0;
    EXPECT_NEAR(Show(3, &wide)->GetBoundingElement().GetWidth(), 60, 0.01);
    EXPECT_NEAR(Show(3, &wide)->GetBoundingElement().GetHeight(), 60 * 3.5 / 12.5, 0.5);
    EXPECT_NEAR(Show(3, &none)->GetBoundingElement().GetWidth(), 12 + LineWidth, 0.1);
}

TEST_F(ViewContent, IsNotWrappedByTheCellThatShowsIt)
{
    const KOVIDrwText_var text = Add("DrwText", detail_);
    text->SetStringAt("AS SEEN FROM BELOW", 0, 0);
    // The context stays in force until the end of the test, so the picture is made while wrapping
    // is on. The long text must still come out as one line, far wider than high, and the wrapping
    // of the cell must be 2 again afterwards.
    const KOVDrwCpxText2DBagRep::CellContext cell(2, 1);
    const KOV2DBoundingBox box = Show(3, nullptr)->GetBoundingElement();
    EXPECT_GT(box.GetWidth(), 4 * box.GetHeight());
    EXPECT_EQ(KOVDrwCpxText2DBagRep::GetFakeWrapping(), 2);
}

TEST_F(ViewContent, IsNothingWhereNothingIsDrawn)
{
    // Without its line the view has nothing to draw, which is answered by E_FAIL and no rep. A
    // text that shows such a view must nevertheless have a rep of its own, and no failed check may
    // be logged on the way.
    detail_->RemoveComponent(line_);
    const KOVCheckLog log;
    EXPECT_FALSE(Show(3, nullptr, E_FAIL));
    const KOVIDrwText_var text = Add("DrwText");
    KOVIAnnFrameContentManager_var(text)->SetFrameContent(detail_.GetObject(), KOVFrameContentLinkInList);
    sheet_->Update();
    EXPECT_TRUE(KOVI2DGeoVisu_var(text)->GiveRep());
    EXPECT_TRUE(log.GetFailures().empty()) << "an empty view is nothing wrong";
    // The view is still empty here, so E_UNEXPECTED instead of E_FAIL tells that the missing
    // manager is noticed first. The switch is static and would spoil later tests if it were not
    // turned on again.
    KOVVisManager::SetAvailable(false);
    EXPECT_FALSE(Show(3, nullptr, E_UNEXPECTED));
    KOVVisManager::SetAvailable(true);
}

TEST_F(ViewContent, FollowsTheViewButInAPictureOfItsOwn)
{
    // These are passed on as plain numbers, so their order decides that SetFrameContent gets 0, 1
    // and 2.
    enum Mode { Listed, Linked, Stored };
    for (const int mode : {Listed, Linked, Stored}) {
        const KOVISpecObject_var text = Add("DrwText");
        EXPECT_EQ(KOVIAnnFrameContentManager_var(text)->SetFrameContent(detail_, mode), S_OK);
        sheet_->Update();
        // Fetches the rep anew at each call, because an update may replace it, and holds it while
        // the width is read.
        auto getWidth = [&text] {
            const KOVBaseUnknown_var rep = KOVI2DGeoVisu_var(text)->GiveRep();
            return KOVSysDynamicCast<KOVDrwCpxText2DBagRep>(rep.GetObject())->GetBoundingRect(false).GetWidth();
        };
        const float width = getWidth();
        // The longer line spans 20 units, which makes 60 at scale 3. The first two modes must
        // follow to 60.5, while the stored picture keeps the width it had.
        const KOVISpecObject_var longer = KOVDrawingGeometry(detail_).AddLine({1, 2}, {21, 3});
        sheet_->Update();
        EXPECT_TRUE(sheet_->IsUpToDate());
        EXPECT_NEAR(getWidth(), mode == Stored ? width : 60 + LineWidth, 0.1) << mode;
        // Taking the line away restores the first state, so the next mode starts from the same
        // view and the two modes that follow must shrink again.
        detail_->RemoveComponent(longer);
        sheet_->Update();
        EXPECT_NEAR(getWidth(), width, 0.1) << mode;
    }
}

TEST_F(ViewContent, IsShownAnewAlsoByATextThatWasBuiltBeforeTheView)
{
    // This text is added after feature_ exists, so the shown text is older than what it has to
    // show. An update that went by age alone would reach feature_ first.
    const KOVIDrwText_var inDetail = Add("DrwText", detail_);
    inDetail->SetStringAt("a", 0, 0);
    EXPECT_EQ(KOVIAnnFrameContentManager_var(feature_)->SetFrameContent(detail_, 1), S_OK);
    auto draw = [this] { return KOVMakeSVG({KOVI2DGeoVisu_var(feature_)->GiveRep(), 420, 297}); };
    sheet_->Update();
    const std::string before = draw();
    inDetail->SetStringAt("a longer text", 0, 0);
    // Building and drawing feature_ ahead of the sheet's update lets a picture be taken while the
    // text in the view is still out of date. The update below must replace that picture, too.
    feature_->Build();
    draw();
    sheet_->Update();
    EXPECT_TRUE(sheet_->IsUpToDate());
    const std::string after = draw();
    // Equality with a drawing made after this call proves that the one before was current.
    // EXPECT_TRUE keeps the test library from printing two whole SVG strings when they differ.
    KOVVisManager::MarkOutdated(feature_);
    EXPECT_TRUE(after == draw());
    EXPECT_TRUE(after != before);
}

TEST_F(ViewContent, FollowsTheLookOfWhatTheViewShows)
{
    const KOVISpecObject_var inDetail = Add("DrwText", detail_), text = Add("DrwText");
    const KOVIDrwTextProperties_var look = inDetail;
    // Without a frame, its thickness and colour could not be seen, and the first two changes would
    // leave the drawing as it was.
    look->SetFrameType(KOVFrameRectangle);
    const KOVIAnnFrameContentManager_var manager = text;
    auto draw = [this, &text] {
        sheet_->Update();
        return KOVMakeSVG({KOVI2DGeoVisu_var(text)->GiveRep(), 420, 297});
    };
    // None of these alters the text or the geometry; they touch the look alone. The last one
    // changes the line in the view instead of the text.
    const std::function<void()> changes[] = {[&] { look->SetFrameThickness(5); },
                                             [&] { look->SetFrameColor(200, 0, 0, 255); },
                                             [&] {
                                                 KOVVisPropertiesValues thick;
                                                 thick.SetWidth(6);
                                                 KOVWriteVisProperties(line_.GetObject(), KOVGeometryLine, 0, thick);
                                             }};
    for (const bool isLent : {false, true}) {
        EXPECT_EQ(isLent ? manager->SetTransientFrameContent(detail_) : manager->SetFrameContent(detail_, 1), S_OK);
        // The drawing is carried along from change to change, so each change must be visible by
        // itself and not just the sum of them.
        std::string before = draw();
        for (const auto& change : changes) {
            change();
            const std::string after = draw();
            EXPECT_TRUE(after != before) << &change - changes << (isLent ? " of one that is lent" : "");
            before = after;
        }
        // Puts everything back for the second round. If the thickness stayed at 5, setting it to 5
        // again would change nothing, and the comparison would fail for the wrong reason.
        manager->SetFrameContent(nullptr, 1);
        look->SetFrameThickness(2);
        look->SetFrameColor(0, 0, 0, 255);
        KOVVisPropertiesValues thin;
        thin.SetWidth(1);
        KOVWriteVisProperties(line_.GetObject(), KOVGeometryLine, 0, thin);
    }
}

TEST_F(ViewContent, FollowsTheLookAlsoWhereAnotherShowsTheText)
{
    // Three ways to show the view that holds the inner text: as linked content, as lent content
    // and as a ditto. A change of the line has to travel from detail_ through the inner text and
    // its view to whichever of these is outermost.
    const std::function<KOVISpecObject_var(const KOVISpecObject_var&)> showers[] = {
        [&](const KOVISpecObject_var& view) {
            const KOVISpecObject_var text = Add("DrwText");
            EXPECT_EQ(KOVIAnnFrameContentManager_var(text)->SetFrameContent(view, KOVFrameContentLink), S_OK);
            return text;
        },
        [&](const KOVISpecObject_var& view) {
            const KOVISpecObject_var text = Add("DrwText");
            EXPECT_EQ(KOVIAnnFrameContentManager_var(text)->SetTransientFrameContent(view), S_OK);
            return text;
        },
        [&](const KOVISpecObject_var& view) { return KOVDrawingDitto::Create(view_, view, {}); },
    };
    // Lives outside the loops because 7 - width alternates between 6 and 1. Each round thus writes
    // another width than the round before, and the line really changes.
    unsigned width = 1;
    for (const bool isLent : {false, true})
        for (const auto& show : showers) {
            SCOPED_TRACE(testing::Message() << "shower " << &show - showers << (isLent ? " of one that is lent" : ""));
            const KOVISpecObject_var notes = drawing_->CreateView(sheet_, "Notes", 100, 40);
            const KOVIAnnFrameContentManager_var inner = Add("DrwText", notes);
            EXPECT_EQ(isLent ? inner->SetTransientFrameContent(detail_) : inner->SetFrameContent(detail_, 1), S_OK);
            const KOVISpecObject_var outer = show(notes);
            const auto draw = [&] {
                sheet_->Update();
                return KOVMakeSVG({KOVI2DGeoVisu_var(outer)->GiveRep(), 420, 297});
            };
            const std::string before = draw();
            KOVVisPropertiesValues other;
            other.SetWidth(width = 7 - width);
            KOVWriteVisProperties(line_.GetObject(), KOVGeometryLine, 0, other);
            const std::string after = draw();
            EXPECT_TRUE(after != before);
            // The whole sheet is marked, not just the outermost element, so the inner pictures are
            // drawn again as well and a stale one in the middle would show up.
            KOVVisManager::MarkOutdated(sheet_);
            EXPECT_TRUE(after == draw());
            view_->RemoveComponent(outer);
        }
}

/// While somebody edits there, the caret is seen wherever the view is.
TEST_F(ViewContent, ShowsNoCaretWhenNobodyEditsInTheViewAnyMore)
{
    const KOVIDrwText_var edited = Add("DrwText", detail_);
    EXPECT_EQ(KOVIAnnFrameContentManager_var(feature_)->SetFrameContent(detail_, 1), S_OK);
    // Sends the notification as if it came from the text in the view, which is how the editor's
    // state reaches those who show that view.
    const auto tell = [&](const KOVNotification& notification) {
        KOVDibVisuEventsToolbox::DispatchNotification(edited.GetObject(), notification);
    };
    const auto draw = [this] {
        sheet_->Update();
        EXPECT_TRUE(sheet_->IsUpToDate());
        return KOVMakeSVG({KOVI2DGeoVisu_var(feature_)->GiveRep(), 420, 297});
    };
    tell(KOVDrwTextSwitchToEditMode(edited.GetObject(), 0x0000FFFF, 0x0000FFFF));
    // The characters are the same in both drawings below, so a difference between them can come
    // only from leaving the edit mode.
    edited->SetStringAt("a", 0, 0);
    const std::string during = draw();
    tell(KOVDrwTextResetEditMode(edited.GetObject()));
    const std::string after = draw();
    EXPECT_TRUE(after != during);
    KOVVisManager::MarkOutdated(feature_);
    EXPECT_TRUE(after == draw());
}

TEST_F(ViewContent, FollowsWhatDittosShowInTheView)
{
    const KOVISpecObject_var dittos = drawing_->CreateView(sheet_, "Dittos", 30, 40);
    // The line is now two steps away: feature_ shows the second view, whose ditto shows detail_.
    ASSERT_TRUE(KOVDrawingDitto::Create(dittos, detail_, {}));
    EXPECT_EQ(KOVIAnnFrameContentManager_var(feature_)->SetFrameContent(dittos, 1), S_OK);
    sheet_->Update();
    KOVDrawingGeometry(detail_).AddLine({1, 2}, {21, 3});
    // Asked before any update: the change must have passed through the ditto at once, or the next
    // update would have no reason to build feature_.
    EXPECT_FALSE(feature_->IsUpToDate());
    sheet_->Update();
    const KOVBaseUnknown_var rep = KOVI2DGeoVisu_var(feature_)->GiveRep();
    // The width is 20 and not 60, because the scale of 3 belongs to detail_ itself and is not
    // taken over by the ditto.
    EXPECT_NEAR(KOVSysDynamicCast<KOVDrwCpxText2DBagRep>(rep.GetObject())->GetBoundingRect(false).GetWidth(),
                20 + LineWidth, 0.1);
}

/// Deletes all texts in a view as soon as one of them is out of date.
class Remover : public StubKOVIDrwUpdateListener<> {
public:
    explicit Remover(const KOVISpecObject_var& view) : view_(view) {}
    // Deletes the text that is just reporting and also its neighbours, some of which may not have
    // been told yet. Whoever sends the notification must therefore cope with a list that shrinks
    // under it.
    void OnUpdateStatusChanged(const KOVBaseUnknown_var&) override
    {
        for (const KOVBaseUnknown_var& text : view_->ListComponents(KOVIDrwText::ClassId()))
            KOVAnnModelToolbox::DeleteSpec(text.GetObject());
    }

private:
    const KOVISpecObject_var view_;
};

TEST_F(ViewContent, MayLoseAllThatShowItWhenItsLookChanges)
{
    const KOVISpecObject_var notes = drawing_->CreateView(sheet_, "Notes", 0, 0);
    const KOVBaseUnknown_var remover(new Remover(notes));
    // Counts down, so the rounds write 6 and then 5. A second write of 6 would change nothing and
    // no listener would be called.
    unsigned width = 6;
    for (const bool isLent : {false, true}) {
        for (int i = 1; i <= 4; ++i) {
            const KOVIAnnFrameContentManager_var text = Add("DrwText", notes);
            EXPECT_EQ(isLent ? text->SetTransientFrameContent(detail_) : text->SetFrameContent(detail_, 1), S_OK);
            KOVIDrwUpdateObservable_var(text)->AddApplicativeUpdateListener(remover);
        }
        sheet_->Update();
        // Has the texts drawn once, so that there are pictures for the change of the line to put
        // out of date.
        KOVI2DGeoVisu_var(sheet_)->GiveRep();
        KOVVisPropertiesValues thick;
        thick.SetWidth(width--);
        KOVWriteVisProperties(line_.GetObject(), KOVGeometryLine, 0, thick);
        // No update comes in between: the write itself must have called the listener, and must
        // have survived the loss of all four texts.
        EXPECT_TRUE(notes->ListComponents(KOVIDrwText::ClassId()).IsEmpty());
    }
}

/// Raises an error once, as soon as what it listens to is out of date.
class Raiser : public StubKOVIDrwUpdateListener<> {
public:
    void OnUpdateStatusChanged(const KOVBaseUnknown_var&) override
    {
        // The flag is cleared before the throw, so the update made by the later draw does not
        // raise a second time.
        if (std::exchange(isSet_, false)) throw std::runtime_error("somebody who listens");
    }

private:
    bool isSet_ = true;
};

TEST_F(ViewContent, FollowsTheLookWhateverIsRaisedOverAnotherThatShowsIt)
{
    unsigned width = 1;
    for (const bool isLent : {false, true})
        for (const int raising : {0, 1}) {
            KOVISpecObject_var notes[2], outer[2];
            for (const int i : {0, 1}) {
                notes[i] = drawing_->CreateView(sheet_, "Notes", 100, 40);
                outer[i] = Add("DrwText");
                const KOVIAnnFrameContentManager_var inner = Add("DrwText", notes[i]);
                EXPECT_EQ(isLent ? inner->SetTransientFrameContent(detail_) : inner->SetFrameContent(detail_, 1), S_OK);
                EXPECT_EQ(KOVIAnnFrameContentManager_var(outer[i])->SetFrameContent(notes[i], 1), S_OK);
            }
            // Draws the chain that does not raise. It must follow the new width even though the
            // exception cut the write short for the other.
            const auto draw = [&] {
                sheet_->Update();
                return KOVMakeSVG({KOVI2DGeoVisu_var(outer[1 - raising])->GiveRep(), 420, 297});
            };
            const std::string before = draw();
            const KOVBaseUnknown_var raiser(new Raiser);
            // The view holds a single text, and the list counts from 1.
            KOVIDrwUpdateObservable_var(notes[raising]->ListComponents(KOVIDrwText::ClassId())[1])
                ->AddApplicativeUpdateListener(raiser);
            KOVVisPropertiesValues other;
            other.SetWidth(width = 7 - width);
            // The exception is let through to the caller and not swallowed, but only after the
            // change has been noted for the others.
            EXPECT_THROW(KOVWriteVisProperties(line_.GetObject(), KOVGeometryLine, 0, other), std::runtime_error);
            EXPECT_TRUE(draw() != before) << isLent << raising;
        }
}

TEST_F(ViewContent, MayBeASingleLine)
{
    detail_->RemoveComponent(line_);
    // One line is level and one upright, both 4 units long. The box is 12.5 along the line and has
    // just the stroke, 0.5, across it, so a picture must be possible where the geometry has no
    // extent in one direction.
    for (const KOVMathPoint2D& end : {KOVMathPoint2D(5, 2), KOVMathPoint2D(1, 6)}) {
        const KOVISpecObject_var line = KOVDrawingGeometry(detail_).AddLine({1, 2}, end);
        const KOV2DRep_var picture = Show(3, nullptr);
        ASSERT_TRUE(picture);
        const KOV2DBoundingBox& box = picture->GetBoundingElement();
        EXPECT_NEAR(std::max(box.GetWidth(), box.GetHeight()), 12 + LineWidth, 0.1);
        EXPECT_NEAR(std::min(box.GetWidth(), box.GetHeight()), LineWidth, 0.1);
        detail_->RemoveComponent(line);
    }
}

TEST_F(ViewContent, IsRefusedByADeletedText)
{
    // Taken before the deletion, since it keeps the interface at hand for the call that must be
    // refused.
    const KOVIAnnFrameContentManager_var text = feature_;
    KOVAnnModelToolbox::DeleteSpec(feature_.GetObject());
    EXPECT_EQ(text->SetFrameContent(detail_, 1), E_INVALIDARG);
}

TEST_F(ViewContent, IsNoViewThatShowsTheText)
{
    const KOVISpecObject_var inDetail = Add("DrwText", detail_), third = drawing_->CreateView(sheet_, "Third", 30, 40),
                             details = drawing_->CreateView(sheet_, "Dittos", 30, 40);
    const KOVIAnnFrameContentManager_var outer = feature_, inner = inDetail;
    // From here on feature_ shows detail_. A text inside detail_ that showed view_ would close the
    // circle, and is refused with E_INVALIDARG as lasting content and E_FAIL as lent content.
    EXPECT_EQ(outer->SetFrameContent(detail_, 0), S_OK);
    EXPECT_EQ(inner->SetFrameContent(view_, 0), E_INVALIDARG);
    EXPECT_EQ(inner->SetTransientFrameContent(view_), E_FAIL);
    EXPECT_EQ(KOVIAnnFrameContentManager_var(Add("DrwText", third))->SetFrameContent(view_, 1), S_OK);
    EXPECT_EQ(inner->SetFrameContent(third, 0), E_INVALIDARG) << "which shows this view by the other";
    EXPECT_TRUE(KOVDrawingDitto::Create(details, third, {}));
    EXPECT_EQ(inner->SetFrameContent(details, 0), E_INVALIDARG) << "through a ditto";
    // The same circle from the other side: a ditto in detail_ would lead over details, third and
    // view_ back to detail_, so none is created.
    EXPECT_FALSE(KOVDrawingDitto::Create(detail_, details, {}));

    // A text that is carried may close a circle all the same.
    const KOVISpecObject_var carried = Add("DrwText", details);
    // Harmless as long as the text stays in details. AddAnnotation then moves it into detail_
    // without a refusal, and the circle is closed: detail_, third, view_, detail_.
    EXPECT_EQ(KOVIAnnFrameContentManager_var(carried)->SetFrameContent(third, 1), S_OK);
    EXPECT_EQ(KOVIAnnSet_var(detail_)->AddAnnotation(carried.GetObject()), S_OK);
    const KOVCheckLog log;
    // Returns the length of the SVG instead of its text, because the changed characters make the
    // texts differ anyway.
    const auto print = [this] {
        EXPECT_EQ(sheet_->Update(), 0);
        EXPECT_TRUE(sheet_->IsUpToDate());
        return KOVMakeSVG({KOVIDibPrintGeoVisu_var(sheet_)->BuildRep(), 420, 297}).size();
    };
    const std::size_t size = print();
    for (int i = 0; i < 5; ++i) {
        KOVIDrwText_var(inDetail)->SetStringAt("changed" + KOVUnicodeString::BuildFromNum(i), 0, 0);
        // If each print nested the previous picture once more, the length would grow from round to
        // round. The margin of 500 leaves room for the few changed characters.
        EXPECT_NEAR(double(print()), double(size), 500);
    }
    EXPECT_TRUE(log.GetFailures().empty());
}

TEST_F(ViewContent, HoldsNothingThatIsTiedToWhatShowsIt)
{
    const KOVIDrwText_var text = Add("DrwText"), below = Add("DrwText"), inView = Add("DrwText", detail_);
    // This makes below depend on text, which in turn depends on all that detail_ holds once it
    // shows that view.
    EXPECT_EQ(below->SetAssociativePosition(text.GetObject(), 0, true, {}, {}), S_OK);
    EXPECT_EQ(KOVIAnnFrameContentManager_var(text)->SetFrameContent(detail_, KOVFrameContentLink), S_OK);
    // Both ties would close a circle, the first directly and the second by way of below. S_FALSE
    // counts as success for SUCCEEDED, so callers have to compare the answer itself.
    for (const KOVIDrwText_var& each : {text, below})
        EXPECT_EQ(inView->SetAssociativePosition(each.GetObject(), 0, true, {}, {}), S_FALSE);
    // The opposite direction closes no circle and is allowed.
    EXPECT_EQ(below->SetAssociativePosition(inView.GetObject(), 0, true, {}, {}), S_OK);
}

TEST_F(ViewContent, IsOnPaperWhatTheViewIsThere)
{
    const KOVIDrwText_var day = Add("DrwText", detail_);
    KOVIDrwSubString_var(day)->SetSelection(1, 0, 0);
    EXPECT_EQ(KOVIAnnApplicativeText_var(day)->InsertAppText(KOVAppTextDay, "Monday"), S_OK);
    EXPECT_EQ(KOVIAnnFrameContentManager_var(feature_)->SetFrameContent(detail_, KOVFrameContentLink), S_OK);
    const auto print = [this] {
        sheet_->Update();
        return KOVMakeSVG({KOVIDibPrintGeoVisu_var(feature_)->BuildRep(), 420, 297});
    };
    // The print must show this value in place of the Monday that was inserted, also for a text
    // inside the shown view. The second print has the same word as ordinary characters, and must
    // be equal.
    KOVDibAnnServices::SetGAAttributeValue(KOVAppTextDay, "Friday");
    const std::string printed = print();
    KOVDibAnnServices::SetGAAttributeValue(KOVAppTextDay, "");
    day->SetStringAt("Friday", 0, 0);
    EXPECT_EQ(printed, print());
}

TEST_F(ViewContent, LacksHiddenLayers)
{
    constexpr unsigned Hidden = 77;
    KOVVisPropertiesValues layer;
    layer.SetLayer(Hidden);
    // The line reaches far beyond the other one, so hiding its layer alters the extent of the view
    // as well as its strokes.
    KOVIVisProperties_var(KOVDrawingGeometry(detail_).AddLine({1, 2}, {21, 30}))
        ->SetPropertiesAtt(layer, KOVVPLayer, KOVGeometryNone);
    KOVIAnnFrameContentManager_var(feature_)->SetFrameContent(detail_, 1);
    // Now the layer is seen in three places: in the view itself, in the text that shows it and in
    // a ditto of the view around that text.
    KOVDrawingDitto::Create(drawing_->CreateView(sheet_, "Ditto", 200, 200, 1), view_, {});
    const auto look = [this] { return KOVMakeSVG({KOVI2DGeoVisu_var(sheet_)->GiveRep(), 420, 297}); };
    // Drawn once beforehand, so that pictures with the layer exist which the switch must put out
    // of date. No update of the sheet follows, as switching a layer changes no element.
    look();
    // Ends with true, which leaves the layer visible for the tests that follow.
    for (const bool isShown : {false, true}) {
        KOVVisManager::ShowLayer(Hidden, isShown);
        const std::string shown = look();
        KOVVisManager::MarkOutdated(sheet_);
        EXPECT_EQ(look(), shown);
    }
}

TEST_F(ViewContent, FollowsItsViewWhenATextThereStandsByIt)
{
    const KOVIDrwText_var inside = Add("DrwText", detail_);
    inside->SetStringAt("inside", 0, 0);
    // This tie is made before feature_ shows detail_. Once it does, a tie in this direction is
    // answered with S_FALSE, as HoldsNothingThatIsTiedToWhatShowsIt checks.
    KOVIDftAnnotation_var(inside)->SetAssociativePosition(feature_.GetObject(), 0, false, {}, {});
    const KOV2DViewpoint_var viewpoint(new KOV2DViewpoint);
    KOVVisManager::GetVisManager()->AttachTo(sheet_.GetObject(), viewpoint);
    const auto look = [&viewpoint] { return KOVMakeSVG({viewpoint->GetRep(), 420, 297}); };
    sheet_->Update();
    // Gives the viewpoint a first picture, without which the later one could not be stale.
    look();
    KOVIAnnFrameContentManager_var(feature_)->SetFrameContent(detail_, 1);
    KOVIDftViewPositioning_var(detail_)->SetPositioning(30, 40, 0, 1);
    sheet_->Update();
    const std::string shown = look();
    KOVVisManager::MarkOutdated(sheet_);
    EXPECT_EQ(look(), shown);
}

TEST_F(ViewContent, IsSeenAtOnceAlsoWhenItIsLent)
{
    const KOVIAnnFrameContentManager_var manager = feature_;
    const KOV2DViewpoint_var viewpoint(new KOV2DViewpoint);
    KOVVisManager::GetVisManager()->AttachTo(sheet_.GetObject(), viewpoint);
    text_->SetStringAt("characters", 0, 0);
    sheet_->Update();
    // Looks for an image element in the SVG. The characters set above produce none, so one can
    // come only from the shown view.
    const auto showsPicture = [&] {
        const std::string svg = KOVMakeSVG({KOV2DRep_var(viewpoint->GetRep()), 420, 297});
        return svg.find("<image ") != svg.npos;
    };
    EXPECT_FALSE(showsPicture());
    EXPECT_EQ(manager->SetTransientFrameContent(detail_), S_OK);
    // There is no update between setting the content and looking: both kinds of content, and their
    // removal, must reach the viewpoint by themselves.
    EXPECT_TRUE(showsPicture());
    EXPECT_EQ(manager->SetTransientFrameContent(nullptr), S_OK);
    EXPECT_FALSE(showsPicture());
    EXPECT_EQ(manager->SetFrameContent(detail_, 1), S_OK);
    EXPECT_TRUE(showsPicture());
    EXPECT_EQ(manager->SetFrameContent(nullptr, 1), S_OK);
    EXPECT_FALSE(showsPicture());

    manager->SetTransientFrameContent(detail_);
    sheet_->Update();
    KOVDrawingGeometry(detail_).AddLine({1, 2}, {21, 3});
    EXPECT_FALSE(feature_->IsUpToDate());
    sheet_->Update();
    const KOVBaseUnknown_var rep = KOVI2DGeoVisu_var(feature_)->GiveRep();
    EXPECT_NEAR(KOVSysDynamicCast<KOVDrwCpxText2DBagRep>(rep.GetObject())->GetBoundingRect(false).GetWidth(),
                60 + LineWidth, 0.1);
    // Lent content is not taken back here. The text must let go of it when the view disappears,
    // and report that it has none.
    sheet_->RemoveComponent(detail_);
    sheet_->Update();
    EXPECT_FALSE(showsPicture());
    EXPECT_EQ(manager->GetFrameContentState(), KOVFrameContentNone);
}

} // namespace
