// How texts are drawn: on the sheet, while they move or are edited, in dittos and tables, and highlighted.
#include "KOVAnnFrameFactory.h"
#include "KOVAnnotVersions.h"
#include "KOVAnnTextSubStringSelector.h"
#include "KOVCheck.h"
#include "KOVDftTextToolbox.h"
#include "KOVDibVisuToolbox.h"
#include "KOVDrwAnnFrameRep.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVDrwLeaderRep.h"
#include "KOVDrwTextEditNotifications.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIActivate.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnApplicativeStatus.h"
#include "KOVIAnnBalloonFactory.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnSet.h"
#include "KOVIAnnUDLPrint.h"
#include "KOVIAnnVisuPriority.h"
#include "KOVIAnnVisuServices.h"
#include "KOVIDftBalloon.h"
#include "KOVIDftDittoVisu.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDibPrintGeoVisu.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwSubscriber.h"
#include "KOVIDrwTextProperties.h"
#include "KOVILineicGraphicProperties.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIVisProperties.h"
#include "KOVIYubParm.h"
#include "KOVIYubParmFactory.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVKeysDrwAnnSymbol.h"
#include "KOVMathConstant.h"
#include "KOVPathElement.h"
#include "KOVPrint.h"
#include "KOVRepPath.h"
#include "KOVSymbolType.h"
#include "KOVVisManager.h"
#include "StubKOVIAnn2DPresentationContext.h"
#include "Texts.h"
#include <set>

// The type that KOV_BOA ties PlacedView to at the end of the file; a test passes it to CreateView
// to get a view with that context.
KOV_TEST_TYPE(PlainView, "View")

namespace {

// Collects the direct children that are of class Rep, in the order of the bag, without looking
// into nested bags. rep must itself be a KOV2DBagRep. The list counts from 1, so the first hit is
// [1].
template <class Rep> KOVListVal<KOVHandle<Rep>> Find(const KOVRep_var& rep)
{
    KOVListVal<KOVHandle<Rep>> found;
    for (const KOVRep_var& child : KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject())->GetChildren())
        if (auto* each = KOVSysDynamicCast<Rep>(child.GetObject())) found.Append(each);
    return found;
}

/// A view that leaves the placing to its annotations: two and three times as large, turned left, at (7, 9).
class PlacedView : public StubKOVIAnn2DPresentationContext<> {
public:
    using StubKOVIAnn2DPresentationContext::StubKOVIAnn2DPresentationContext;
    int IsInheritedTransformation() override { return 0; }
    // The comma operator fills both outputs first and then yields S_OK as the result.
    HRESULT GetScale(double& x, double& y) override { return x = 2, y = 3, S_OK; }
    HRESULT GetAngle(double& angle) override { return angle = KOVPI / 2, S_OK; }
    HRESULT GetPosition(double& x, double& y) override { return x = 7, y = 9, S_OK; }
};

/// A text at (20, 10) in a view that lies at (100, 50) on its sheet, at scale 2.
class DrawnText : public Texts {
protected:
    // Attaching the sheet to viewpoint_ lets PickCharacter and the tests pick in sheet
    // coordinates. The viewpoint exists by now, because members are initialised before this body
    // runs.
    DrawnText()
    {
        text_->SetStringAt("drawn text", 0, 0);
        text_->SetPosition(20, 10);
        EXPECT_EQ(KOVVisManager::GetVisManager()->AttachTo(sheet_.GetObject(), viewpoint_), S_OK);
    }
    KOVDrwCpxText2DBagRep_var GetRep() const { return GetRep(feature_); }
    // Updates the text before asking for its picture, so that what was set since the last call is
    // shown. Tests therefore call it again after a change instead of keeping an old handle, unless
    // they mean to check that the picture stays the same.
    static KOVDrwCpxText2DBagRep_var GetRep(const KOVISpecObject_var& text)
    {
        text->Update();
        return KOVSysDynamicCast<KOVDrwCpxText2DBagRep>(KOVI2DGeoVisu_var(text)->GiveRep().GetObject());
    }
    // The owner may be a text or another leader; in the second case the new leader hangs on the
    // first.
    KOVIDrwLeader_var AddLeader(const KOVIDrwEltWithLeader_var& owner, const KOVMathPoint2D& head) const
    {
        KOVIDrwLeader_var leader;
        EXPECT_EQ(owner->AddLeader(0, head, KOVSymbolFilledArrow, leader), S_OK);
        return leader;
    }
    KOVIDrwAnnFrame_var AddFrame(KOVDrwFrameType type) const
    {
        const KOVIDrwAnnFrame_var frame = KOVAnnFrameFactory::CreateFrame(container_);
        frame->SetFrameType(type);
        text_->SetGlobalFrame(frame);
        return frame;
    }
    /// Where a character lies on the sheet.
    KOVPickPath PickCharacter(int character) const
    {
        const KOVDrwCpxText2DBagRep_var rep = GetRep();
        const KOVListVal<KOVMathPoint2Df> box = rep->GetGunBoundingBox(character, character);
        // Aims a little off the middle, nearer to corner 1: with corners at x 10 and 20 the point
        // lies at 14. Corners 1 and 3 are opposite ones, so half the sum of their heights is the
        // middle of the character.
        const KOVMathPoint2Df at =
            rep->GetMatrix() * KOVMathPoint2Df{box[1].x * 0.6f + box[3].x * 0.4f, (box[1].y + box[3].y) / 2};
        KOVPickPath picked;
        // The picture's matrix leads into the view, and the view's place and scale lead on to the
        // sheet: (20, 10) in the view is (140, 70) here.
        EXPECT_TRUE(viewpoint_->Pick({100 + 2 * at.x, 50 + 2 * at.y}, 0.1f, picked)) << character;
        return picked;
    }
    std::pair<int, int> GetSelection() const
    {
        int start = 0, end = 0;
        // Characters come back as {first, last}, counted from 1 with the last included, and a
        // caret before character n as {n, 0}.
        selection_->GetSelection(start, end, 0);
        return {start, end};
    }

    const KOV2DViewpoint_var viewpoint_{new KOV2DViewpoint};
};

TEST_F(DrawnText, MovesWhileItIsInactive)
{
    // The flag holds a boolean parameter, and False makes the text inactive. Its picture is then
    // still a bag, but one without children, even though a leader has been added.
    KOVISpecAttrAccess_var(feature_)->SetSpecObject(
        KOVKeySetDraftCatalog::DrwAnnotationComponentInactivationFlag,
        KOVIYubParmFactory_var(container_)->CreateBoolean("Activity", KOVYub::False));
    AddLeader(feature_, {1, 2});
    EXPECT_TRUE(GetRep()->GetChildren().IsEmpty());
    const KOVCheckLog log;
    // There is nothing drawn that could be moved, and that must not count as a failed check.
    text_->Move(1, 2);
    EXPECT_TRUE(log.GetFailures().empty());
    EXPECT_TRUE(GetRep()->GetChildren().IsEmpty());
    KOVIActivate_var(feature_)->Activate();
    KOVIDrwSubscriber_var(feature_)->DoConnection();
    // Marked out of date by hand, so that the Update in GetRep draws the text that was left empty
    // before.
    feature_->SetUpToDate(false);
    EXPECT_FALSE(GetRep()->GetChildren().IsEmpty());
    // 20 + 1: the move made while the text was inactive has been kept.
    EXPECT_NEAR(GetRep()->GetMatrix().translation.x, 21, 1e-4);
}

TEST_F(DrawnText, KeepsItsSizeOnTheSheet)
{
    const KOV3x3Matrix& place = GetRep()->GetMatrix();
    EXPECT_FLOAT_EQ(place.translation.x, 20);
    EXPECT_FLOAT_EQ(place.first.x, 0.5f) << "the view is twice as large";
    // Each of these types gets a view of scale 2, and the text in it must undo that scale with a
    // factor of 1/2.
    for (const char* type : {"View2DL", "DrwDetail", "DifViewRoot", "DifBackgroundView", "DifCaptureApplicativeView"}) {
        const KOVISpecObject_var text = Add("DrwText", drawing_->CreateView(sheet_, "", 0, 0, 2, type));
        EXPECT_FLOAT_EQ(GetRep(text)->GetMatrix().first.x, 0.5f) << type;
    }
    EXPECT_EQ(KOVIDrwTextProperties_var(text_)->SetScaleMode(KOVScaleApplied), S_OK);
    // Now the text grows with its view, so its own matrix no longer undoes the scale.
    EXPECT_FLOAT_EQ(GetRep()->GetMatrix().first.x, 1);

    const KOVISpecObject_var activity = KOVIYubParmFactory_var(container_)->CreateBoolean("Activity", KOVYub::False);
    KOVISpecAttrAccess_var(feature_)->SetSpecObject(KOVKeySetDraftCatalog::DrwAnnotationComponentInactivationFlag,
                                                    activity);
    EXPECT_TRUE(GetRep()->GetChildren().IsEmpty()) << "an inactive text isn't seen";
}

TEST_F(DrawnText, KeepsItsSizeWhenItIsMovedToAnotherView)
{
    KOVIDftBalloon_var balloon;
    EXPECT_EQ(KOVIAnnBalloonFactory_var(view_)->CreateBalloon({10, 20}, {50, 60}, "1", balloon), S_OK);
    // feature_ and the balloon both start in view_, at scale 2, and go to a view at scale 5. Their
    // pictures are asked for before and after, so a factor kept from the first view would show as
    // 1/2 instead of 1/5.
    const KOVISpecObject_var other = drawing_->CreateView(sheet_, "Detail", 30, 40, 5), moved[] = {feature_, balloon};
    for (const KOVISpecObject_var& each : moved) {
        EXPECT_FLOAT_EQ(GetRep(each)->GetMatrix().first.x, 1 / 2.f);
        EXPECT_EQ(KOVIAnnSet_var(other)->AddAnnotation(each.GetObject()), S_OK);
        EXPECT_FLOAT_EQ(GetRep(each)->GetMatrix().first.x, 1 / 5.f);
    }
}

TEST_F(DrawnText, PlacesItselfInAViewThatDoesNot)
{
    const KOVISpecObject_var view = drawing_->CreateView(sheet_, "", 0, 0, 1, PlainView);
    // Made without a view at first; AddAnnotation then puts it into the one whose context is
    // PlacedView.
    const KOVISpecObject_var feature = Make("DrwText");
    KOVIAnnSet_var(view)->AddAnnotation(feature.GetObject());
    const KOVIDrwText_var text = feature;
    text->SetStringAt("placed", 0, 0);
    text->SetPosition(20, 10);
    const KOVDrwCpxText2DBagRep_var rep = GetRep(feature);
    const KOV3x3Matrix& place = rep->GetMatrix();
    const float top = rep->GetBoundingRect(false).ymax;
    // The quarter turn takes (x, y) to (-y, x). With the scales and the place of the view, (20,
    // 10) goes to 7 - 30 = -23 and 9 + 40 = 49. The origin of the picture lies top below its upper
    // edge, and "below" points along +x after the turn, hence + top.
    EXPECT_NEAR(place.translation.x, 7 - 3 * 10 + top, 1e-4) << "its upper left corner";
    EXPECT_NEAR(place.translation.y, 9 + 2 * 20, 1e-4);
    // The first column of the matrix is (0, 1): a quarter turn of length 1, in which neither the 2
    // nor the 3 of the view appears.
    EXPECT_NEAR(place.first.y, 1, 1e-5) << "turned with the view, in its own size";

    KOVIDrwTextProperties_var(text)->SetMirroring(KOVMirroringAutoFlip);
    KOVIDftElementWithLeader_var(text)->SetBlankingLeaderOnBBoxMode(false);
    const KOVIDrwLeader_var leader = AddLeader(feature, {50, 70});
    // Without a symbol at its end the leader is a bare line, whose points can be compared with
    // those of the leader.
    leader->SetSymbolType(KOVSymbolNone);
    constexpr double Tolerance = 0.5;       // the view is stretched, and with it the side at the text
    for (const double angle : {0., 120.}) { // the second would be read upside down
        text->SetOrientation(angle);
        const KOVDrwCpxText2DBagRep_var drawn = GetRep(feature);
        KOVMathTransformation2D toView;
        // Applied below to a point of the drawn line, to bring it into the coordinates in which
        // the leader gives its own points.
        drawn->ComputeContextToLocalTransfo(toView);
        // The list from Find counts from 1, GetGP from 0: this is the first element of the first
        // leader.
        const auto line = Find<KOVDrwLeaderRep>(drawn)[1]->GetGP(0);
        const KOVMathPoint2Df start = KOVSysDynamicCast<KOV2DLineGP>(line.GetObject())->GetPoints()[2];
        EXPECT_LT((toView * KOVMathPoint2D(start.x, start.y)).DistanceTo(leader->GetPoint(0)), Tolerance) << angle;
    }
}

TEST_F(DrawnText, KeepsItsSizeInSymbols)
{
    // Makes a symbol without a reference at the origin of the given place. place may be a view or
    // the content of another symbol, which is how the two below are nested.
    const auto addSymbol = [](const KOVBaseUnknown_var& place, double scale) {
        KOVIAnn2DSymbol_var symbol;
        EXPECT_EQ(KOVIAnnBaseFactory_var(place)->CreateSymbolFromReference(nullptr, {0, 0}, symbol), S_OK);
        symbol->SetScale(scale, scale);
        return symbol;
    };
    const KOVISpecObject_var view = drawing_->CreateView(sheet_, "", 0, 0);
    const KOVIAnn2DSymbol_var outer = addSymbol(view, 3), inner = addSymbol(outer->GetContent(), 2);
    const auto add = [this](const KOVIAnn2DSymbol_var& symbol) {
        const KOVISpecObject_var text = Add("DrwText", symbol->GetContent());
        KOVIDrwText_var(text)->SetStringAt("in a symbol", 0, 0);
        return text;
    };
    const KOVISpecObject_var text = add(inner);
    const KOVIDrwTextProperties_var properties = inner;
    properties->SetScaleMode(KOVScaleApplied);
    // The scales multiply, 3 * 2 = 6, and the text undoes both.
    EXPECT_FLOAT_EQ(GetRep(text)->GetMatrix().first.x, 1 / 6.f) << "which lies in another one";
    properties->SetScaleMode(KOVScaleNotApplied);
    // The mode was changed on the symbol and not on the text, so the text is marked out of date by
    // hand before it is drawn again.
    text->SetUpToDate(false);
    // The inner symbol no longer takes on the 3 of the outer one, which leaves its own 2 to undo.
    EXPECT_FLOAT_EQ(GetRep(text)->GetMatrix().first.x, 1 / 2.f) << "and keeps its own size there";
    EXPECT_FLOAT_EQ(GetRep(add(outer))->GetMatrix().first.x, 1 / 3.f);
    // One of the two equal scales becomes 1 while the other stays at 2, so no single factor could
    // give the text its own size back.
    KOVISpecAttrAccess_var(inner)->SetDouble(KOVKeySetDraftCatalog::DrwAnnSymbolScaleVer, 1);
    text->SetUpToDate(false);
    EXPECT_TRUE(GetRep(text)->GetChildren().IsEmpty()) << "not in one that is widened";
}

TEST_F(DrawnText, TakesItsLeadersAlongAsItMoves)
{
    AddFrame(KOVFrameRectangle);
    const KOVIDrwLeader_var leader = AddLeader(text_, {-30, 0});
    // The owner here is the first leader. Its picture still hangs directly in the bag of the text,
    // where Find sees both.
    AddLeader(leader, {-30, 30});
    KOVVisPropertiesValues blue;
    blue.SetColor(0, 0, 255);
    // The colour is set before the picture is first asked for, so the checks at the end show that
    // a move keeps it.
    EXPECT_EQ(KOVIVisProperties_var(text_)->SetPropertiesAtt(blue, KOVVPColor, KOVGeometryLine, KOVPartBody), S_OK);

    const KOVDrwCpxText2DBagRep_var rep = GetRep();
    EXPECT_EQ(Find<KOVDrwLeaderRep>(rep).Size(), 2) << "one hangs on the other";
    text_->Move(20, 0);
    // Compares the handles themselves: the move must change the matrix of the existing picture,
    // not replace the picture.
    EXPECT_TRUE(KOVI2DGeoVisu_var(text_)->GiveRep() == rep) << "it isn't drawn anew";
    EXPECT_FLOAT_EQ(rep->GetMatrix().translation.x, 40);
    const auto leaders = Find<KOVDrwLeaderRep>(rep);
    ASSERT_EQ(leaders.Size(), 2);
    // A colour word holds red, green, blue and opacity from the highest byte down, so this is
    // opaque blue.
    for (const auto& each : leaders) EXPECT_EQ(each->GetAttribut(0).GetColourWord(), 0x0000FFFFu);
}

TEST_F(DrawnText, ShowsItsCharactersSelectedWhileItIsEdited)
{
    const KOVI2DGeoVisu_var visu = text_;
    auto tell = [this](const KOVNotification& notification) {
        KOVDibVisuEventsToolbox::DispatchNotification(text_.GetObject(), notification);
    };
    // Counts the elements of the drawn characters. A shown selection adds to them, so a larger
    // number than plain means that something is marked.
    auto countMarks = [this] {
        return KOVSysDynamicCast<KOV2DCustomRep>(GetRep()->GetContentRep().GetObject())->GetGPSize();
    };
    const int plain = countMarks();
    selection_->SetSelection(1, 5, 0);
    // A selection by itself isn't shown; it takes the edit mode, which starts with the next
    // notification.
    EXPECT_EQ(countMarks(), plain);
    tell(KOVDrwTextSwitchToEditMode(text_.GetObject(), Red, Blue));
    const int selected = countMarks();
    EXPECT_GT(selected, plain);
    auto areMarked = [this] {
        const auto* content = KOVSysDynamicCast<KOV2DCustomRep>(GetRep()->GetContentRep().GetObject());
        // The mark is the last element. The lowest byte, the opacity, is shifted out on both
        // sides, so just red, green and blue are compared.
        return content->GetAttribut(content->GetGPSize() - 1).GetColourWord() >> 8 == unsigned(Red) >> 8;
    };
    EXPECT_TRUE(areMarked());
    text_->SetStringAt("drawn anew", 0, 0);
    selection_->SetSelection(1, 5, 0);
    EXPECT_EQ(countMarks(), selected) << "also in a new picture";
    selection_->ResetSelection();
    EXPECT_FALSE(areMarked()) << "nothing is selected";
    // The edit mode outlasts the selection: selecting again brings the colour back without another
    // notification.
    selection_->SetSelection(1, 5, 0);
    EXPECT_TRUE(areMarked());
    tell(KOVDrwTextResetEditMode(text_.GetObject()));
    EXPECT_EQ(countMarks(), plain);
}

TEST_F(DrawnText, IsEditedInItsOwnPictureAlone)
{
    const KOVI2DGeoVisu_var visu = text_;
    // Sends the notification to the object that it names itself, so the same lambda serves
    // feature_ and the text that is removed later.
    auto tell = [](const KOVModify& notification) {
        KOVDibVisuEventsToolbox::DispatchNotification(notification.GetModelObject().GetObject(), notification);
    };
    // An edited text is known by the picking rectangle of its first run. If the first element
    // isn't a geometric text, the answer is false.
    auto isEdited = [](const KOVRep_var& rep) {
        const auto* bag = KOVSysDynamicCast<KOVDrwCpxText2DBagRep>(rep.GetObject());
        const auto* content = KOVSysDynamicCast<KOV2DCustomRep>(bag->GetContentRep().GetObject());
        const auto* run = KOVSysDynamicCast<KOV2DGeometricTextGP>(content->GetGP(0).GetObject());
        return run && run->GetPickingRectangle();
    };
    const KOVISpecObject_var other = Add("DrwText");
    KOVIDrwText_var(other)->SetStringAt("other", 0, 0);
    // Builds the picture of a second text through the toolbox. Called after each stage, it shows
    // whether the edit state of one text has leaked into another.
    auto isOtherEdited = [&] {
        KOVDrwFrameType frame;
        return isEdited(KOVDftTextToolbox::BuildTextRep(other, frame));
    };
    GetRep();
    tell(KOVDrwTextSwitchToEditMode(feature_.GetObject(), Red, Blue));
    EXPECT_TRUE(isEdited(GetRep()));
    EXPECT_FALSE(isOtherEdited());
    // BuildRep makes a separate picture, unlike GiveRep, which hands out the one on the sheet.
    // Just that one may show the edition.
    EXPECT_FALSE(isEdited(visu->BuildRep())) << "a picture for somebody else";
    text_->SetStringAt("drawn anew", 0, 0);
    EXPECT_TRUE(isEdited(GetRep()));

    // An inactive text shows nothing to edit, and goes on when it is active again.
    const KOVIYubParm_var activity = KOVIYubParmFactory_var(container_)->CreateBoolean("Activity", KOVYub::False);
    const KOVISpecAttrAccess_var attributes = feature_;
    attributes->SetSpecObject(KOVKeySetDraftCatalog::DrwAnnotationComponentInactivationFlag, activity);
    EXPECT_TRUE(GetRep()->GetChildren().IsEmpty());
    // The text becomes active again once the attribute is gone; the edit mode that began before
    // must then show in the new picture.
    attributes->UnsetValue(KOVKeySetDraftCatalog::DrwAnnotationComponentInactivationFlag);
    EXPECT_TRUE(isEdited(GetRep()));
    attributes->SetSpecObject(KOVKeySetDraftCatalog::DrwAnnotationComponentInactivationFlag, activity);
    GetRep();
    {
        const KOVCheckLog log;
        // The edition ends while the text shows nothing. That must log no failure, and it must be
        // remembered, so that the text isn't edited when it is active again.
        tell(KOVDrwTextResetEditMode(feature_.GetObject()));
        EXPECT_TRUE(log.GetFailures().empty());
    }
    EXPECT_FALSE(isOtherEdited());
    attributes->UnsetValue(KOVKeySetDraftCatalog::DrwAnnotationComponentInactivationFlag);
    EXPECT_FALSE(isEdited(GetRep()));

    KOVISpecObject_var gone = Add("DrwText");
    EXPECT_FALSE(isEdited(GetRep(gone)));
    tell(KOVDrwTextSwitchToEditMode(gone.GetObject(), Red, Blue));
    EXPECT_TRUE(isEdited(GetRep(gone)));
    // The test's handle keeps the text alive after it has left the view, still in edit mode.
    view_->RemoveComponent(gone);
    EXPECT_FALSE(isOtherEdited());
    const KOVCheckLog log;
    // Letting go of the text while its edit mode is still on logs exactly one failure. The log is
    // set up just before, so that nothing earlier is counted.
    gone = nullptr;
    EXPECT_EQ(log.GetFailures().size(), 1u) << "nobody ended the edition";
}

TEST_F(DrawnText, IsSelectedWithThePointer)
{
    const KOVHandle<KOVAnnTextSubStringSelector> selector(new KOVAnnTextSubStringSelector);
    // Repeated after each new string, because GetRep may then give another picture than the one
    // the selector knows.
    selector->AssociateToRep(GetRep());
    const KOVDrwTextSwitchToEditMode edit(text_.GetObject(), Red, Blue);
    KOVDibVisuEventsToolbox::DispatchNotification(text_.GetObject(), edit);
    // Presses at one character, drags over the others in turn and returns the selection at the
    // end. Each point is worked out just before it is sent, because the selection changes the
    // picture while it grows.
    auto pull = [&](int from, std::initializer_list<int> to) {
        const KOVPickPath start = PickCharacter(from);
        const KOVBeginManipulate begin(&start);
        selector->Send(&begin);
        for (int character : to) {
            const KOVPickPath picked = PickCharacter(character);
            const KOVManipulate on(&picked);
            selector->Send(&on);
        }
        return GetSelection();
    };
    EXPECT_EQ(pull(2, {3, 4}), std::pair(2, 4));
    // The press sets an anchor in front of character 6. Pulling back to 2 selects 2 to 5, without
    // the 6, while pulling on to 8 selects 6 to 8, with it.
    EXPECT_EQ(pull(6, {4, 2}), std::pair(2, 5)) << "backwards";
    EXPECT_EQ(pull(6, {4, 8}), std::pair(6, 8)) << "there and back";
    text_->SetStringAt(u"ab\U0001F600cd text", 0, 0); // at 3 and 4
    selector->AssociateToRep(GetRep());
    // The emoji is a surrogate pair at 3 and 4. A pick on either half must take both: forwards the
    // selection ends at 4, backwards it starts at 3, and repeated picks must not make it creep on.
    EXPECT_EQ(pull(2, {3, 3, 3}), std::pair(2, 4)) << "the pointer rests on a character that takes two positions";
    EXPECT_EQ(pull(2, {4, 3}), std::pair(2, 4));
    EXPECT_EQ(pull(6, {4, 4, 3, 4}), std::pair(3, 5));
    text_->SetStringAt("drawn text", 0, 0);
    selector->AssociateToRep(GetRep());
    // Without a pick path the pointer is beside the text, so there is no anchor yet. The first
    // character met, 3, becomes the anchor, and 5 the end.
    const KOVBeginManipulate beside{};
    selector->Send(&beside);
    const KOVManipulate stillBeside{};
    selector->Send(&stillBeside);
    for (int character : {3, 5}) {
        const KOVPickPath picked = PickCharacter(character);
        const KOVManipulate on(&picked);
        selector->Send(&on);
    }
    EXPECT_EQ(GetSelection(), std::pair(3, 5)) << "from the first character that it meets";
    const KOVPickPath second = PickCharacter(8);
    // A double click on character 8 selects "text", which takes 7 to 10 after the blank at 6.
    const KOVEdit doubleClick(&second);
    selector->Send(&doubleClick);
    EXPECT_EQ(GetSelection(), std::pair(7, 10)) << "the whole word";
    // Ends the edition, since a text that goes away in edit mode logs a failure.
    KOVDibVisuEventsToolbox::DispatchNotification(text_.GetObject(), KOVDrwTextResetEditMode(text_.GetObject()));
}

TEST_F(DrawnText, IsClickedWhereverItsLinesReach)
{
    // Lines of every kind: short ones, an empty one, one that ends with nothing.
    const KOVUnicodeString string = "one two\n\nand another line\nsix\n";
    text_->SetStringAt(string, 0, 0);
    // 14 to 20 is the word "another" in the third line.
    text_->SetParameterOnSubString(PropertyFrame, 14, 20, KOVFrameRectangle); // whose sides stand at letters
    KOVDibVisuEventsToolbox::DispatchNotification(text_.GetObject(),
                                                  KOVDrwTextSwitchToEditMode(text_.GetObject(), Red, Blue));
    const KOVHandle<KOVAnnTextSubStringSelector> selector(new KOVAnnTextSubStringSelector);
    // Takes a point in the coordinates of the picture and clicks there once or twice. The loop
    // limit is the bool itself, 0 or 1: the first round presses, the second sends the double
    // click.
    const auto click = [&](KOVMathPoint2Df at, bool twice) {
        selector->AssociateToRep(GetRep());
        KOVPickPath picked;
        at = GetRep()->GetMatrix() * at;
        for (int i = 0; i <= twice; ++i) { // the first click has set a caret there
            EXPECT_TRUE(viewpoint_->Pick({100 + 2 * at.x, 50 + 2 * at.y}, 0.5f, picked));
            const KOVBeginManipulate begin(&picked);
            const KOVEdit edit(&picked);
            // The cast gives both branches of the conditional the same pointer type, without which
            // it wouldn't compile.
            selector->Send(i ? static_cast<const KOVNotification*>(&edit) : &begin);
        }
        return GetSelection();
    };
    // Takes an index from 0. What lies outside the string counts as a separator, which stops the
    // loops below at both ends before they index past them.
    const auto isSeparator = [&](int i) { return i < 0 || i >= 30 || string[i] == u' ' || string[i] == u'\n'; };
    const int length = string.GetLengthInChar();
    ASSERT_EQ(length, 30);
    for (int character = 1; character <= length; ++character) {
        // A length of 0 asks for the caret before the character: two points, one at each end of
        // its height.
        const KOVListVal<KOVMathPoint2Df> caret = GetRep()->GetGunBoundingBox(character, 0);
        ASSERT_EQ(caret.Size(), 2);
        const KOVMathPoint2Df left{caret[1].x + 0.1f, (caret[1].y + caret[2].y) / 2};
        EXPECT_EQ(click(left, false), std::pair(character, 0));
        // start and end count from 1 and the string from 0, so start - 2 is the character before
        // and end - 1 the one at end. At 5, the t of "two", they stop at 5 and 8, which selects 5
        // to 7. At 4, the blank, they give 1 to 3, the word before. In the empty line, at 9,
        // nothing lies between them and a caret remains.
        int start = character, end = character;
        while (!isSeparator(start - 2)) --start;
        while (!isSeparator(end - 1)) ++end;
        EXPECT_EQ(click(left, true), std::pair(start, end - 1 < start ? 0 : end - 1)) << character;
        if (string[character - 1] != u'\n') continue;
        // Near the right edge of the whole text, thus beside the end of a shorter line, a click
        // must set the caret before the line break and not in the next line.
        const KOVMathPoint2Df right{GetRep()->GetBoundingRect(false).xmax - 0.1f, left.y};
        EXPECT_EQ(click(right, false), std::pair(character, 0)) << "beside its line";
    }
    KOVDibVisuEventsToolbox::DispatchNotification(text_.GetObject(), KOVDrwTextResetEditMode(text_.GetObject()));
}

TEST_F(DrawnText, TakesItsColourWithAllThatStandsAroundCharacters)
{
    text_->SetParameterOnSubString(PropertyUnderline, 1, 5, 1);
    text_->SetParameterOnSubString(PropertyFrame, 7, 10, KOVFrameSquare);
    const KOVIVisProperties_var graphics = feature_;
    // Gathers the colours of the elements other than polygons. A set of one colour means that the
    // letters, the underline and the frame round characters agree.
    const auto getColours = [&](const KOVRep_var& rep) {
        const auto* text = KOVSysDynamicCast<KOVDrwCpxText2DBagRep>(rep.GetObject());
        const auto* content = KOVSysDynamicCast<KOV2DCustomRep>(text->GetContentRep().GetObject());
        std::set<unsigned> colours;
        for (int i = 0; i < content->GetGPSize(); ++i)
            if (!KOVSysDynamicCast<KOV2DPolygonGP>(content->GetGP(i).GetObject()))
                colours.insert(content->GetAttribut(i).GetColourWord());
        return colours;
    };
    GetRep();
    for (const int colour : {Red, Blue}) {
        KOVVisPropertiesValues values;
        // Takes the colour word apart again: red from the top byte, then green and blue. The cast
        // to unsigned keeps the sign from being shifted in.
        values.SetColor(unsigned(colour) >> 24, colour >> 16 & 0xFF, colour >> 8 & 0xFF);
        EXPECT_EQ(graphics->SetPropertiesAtt(values, KOVVPColor, KOVGeometryLine, KOVPartWhole), S_OK);
        EXPECT_EQ(getColours(GetRep()), std::set<unsigned>{unsigned(colour)});
        EXPECT_EQ(getColours(KOVIDibPrintGeoVisu_var(text_)->BuildRep()), std::set<unsigned>{unsigned(colour)});
    }
    // The loop ended with blue, so red can come from this call alone.
    KOVIDrwTextProperties_var(feature_)->SetFontColor(255, 0, 0, 255);
    EXPECT_EQ(getColours(GetRep()), std::set<unsigned>{unsigned(Red)});
}

TEST_F(DrawnText, HasASelectionForAsLongAsItIsEdited)
{
    const auto tell = [](const KOVModify& notification) {
        KOVDibVisuEventsToolbox::DispatchNotification(notification.GetModelObject().GetObject(), notification);
    };
    const auto countMarks = [](const KOVISpecObject_var& text) {
        int marks = 0;
        auto* content = KOVSysDynamicCast<KOV2DCustomRep>(GetRep(text)->GetContentRep().GetObject());
        // The caret can't be picked, unlike the letters, and is counted by that.
        for (int i = 0; i < content->GetGPSize(); ++i) marks += !content->GetAttribut(i).IsPicked();
        return marks;
    };
    // Three starting points: a text without a string, one that holds two application text groups,
    // and feature_ with its string.
    const KOVISpecObject_var fresh = Add("DrwText"), fields = Add("DrwText");
    KOVDrwTextGroup field;
    for (const int text : {1, 2}) {
        field.SetParam(PropertyApplicationText, text);
        KOVIDrwPrivateText_var(fields)->InsertTextGroup(field, 0, 0);
    }
    for (const KOVISpecObject_var& text : {fresh, fields, feature_}) {
        const KOVIDrwSubString_var selection = text;
        tell(KOVDrwTextSwitchToEditMode(text.GetObject(), Red, Blue)); // before anybody has seen it
        EXPECT_EQ(countMarks(text), 1) << "a caret";
        // The caret stands at the start, so the x goes in front of what feature_ holds.
        EXPECT_EQ(selection->SetString("x"), S_OK);
        KOVUnicodeString string;
        KOVIDrwText_var(text)->GetStringAt(string, 0, 0);
        EXPECT_EQ(string, text == feature_ ? "xdrawn text" : "x");
        tell(KOVDrwTextResetEditMode(text.GetObject()));
        EXPECT_EQ(countMarks(text), 0);
        int start = 5, end = 5;
        // Once the edition has ended there is no selection to report. The font size set next
        // therefore applies to the whole text.
        EXPECT_EQ(selection->GetSelection(start, end, 0), E_FAIL);
        EXPECT_EQ(KOVIDrwTextProperties_var(text)->SetFontSize(9), S_OK);
        EXPECT_EQ(Get<double>(text, PropertyFontSize), 9) << "the whole text again";
    }
}

TEST_F(DrawnText, StandsUprightInDittos)
{
    EXPECT_EQ(text_->SetGlobalParameter(SettingAutoFlip, 1), S_OK);
    const KOVIDftDittoVisu_var visu = text_;
    // The columns of a matrix for a ditto at twice the size, without a shift.
    const KOV3x3Matrix twice{{2, 0}, {0, 2}, {}};
    const KOVRep_var large = visu->BuildRepInDitto(nullptr, twice, 0);
    EXPECT_FLOAT_EQ(KOVSysDynamicCast<KOV2DBagRep>(large.GetObject())->GetMatrix().first.x, 0.25f)
        << "a half in its view, and again";
    // The ditto is turned by half a turn. The picture turns itself as well, -0.5 instead of 0.5,
    // so the two cancel and the text reads upright.
    const KOVRep_var print = visu->BuildPrintRepInDitto(nullptr, {{-1, 0}, {0, -1}, {}}, 0);
    EXPECT_FLOAT_EQ(KOVSysDynamicCast<KOV2DBagRep>(print.GetObject())->GetMatrix().first.x, -0.5f)
        << "turned over, as the ditto";

    constexpr int Urgent = 4;
    AddLeader(feature_, {-30, 0});
    // Set on the text, but checked on its leader, which must turn opaque red with it.
    KOVIAnnApplicativeStatus_var(text_)->SetApplicativeStatus(Urgent);
    const KOVRep_var urgent = visu->BuildRepInDitto(nullptr, twice, 0);
    EXPECT_EQ(Find<KOVDrwLeaderRep>(urgent)[1]->GetAttribut(0).GetColourWord(), 0xFF0000FFu) << "the leader too";
}

TEST_F(DrawnText, UnderlinesItsLettersInTheirColour)
{
    // 0, 0 stands for the whole text, so the underline reaches past the framed characters 1 to 3.
    text_->SetParameterOnSubString(PropertyUnderline, 0, 0, 1);
    text_->SetParameterOnSubString(PropertyFrame, 1, 3, KOVFrameCircle);
    for (const int colour : {Red, Blue}) {
        text_->SetParameterOnSubString(PropertyColor, 0, 0, colour);
        const KOV2DCustomRep_var letters = GetRep()->GetContentRep();
        int lines = 0;
        for (int i = 0; i < letters->GetGPSize(); ++i) {
            if (!letters->GetGP(i)->IsLine()) continue;
            EXPECT_EQ(int(letters->GetAttribut(i).GetColourWord()), colour);
            ++lines;
        }
        // Without this the test would pass even if no line had been found to compare.
        EXPECT_GT(lines, 1);
    }
}

TEST_F(DrawnText, IsHighlightedWithItsFrameAndLeaders)
{
    AddFrame(KOVFrameRectangle);
    AddLeader(text_, {-30, 0});
    const KOVDrwCpxText2DBagRep_var rep = GetRep();
    KOVRepPath path;
    KOV2DBagRep_var highlight;
    const KOVPathElement toText(text_.GetObject());
    EXPECT_EQ(KOVIAnnVisuServices_var(text_)->BuildAnnHLLookRep(rep.Get(), true, toText, path, highlight), S_OK);
    EXPECT_EQ(highlight->GetChildren().Size(), 3) << "a line around it, the frame, the leader";
    // Just one of the three is a plain line; the frame and the leader come as pictures of other
    // classes.
    EXPECT_EQ(Find<KOV2DLineRep>(highlight).Size(), 1);
    EXPECT_EQ(path.GetSize(), 2);
}

TEST_F(DrawnText, LeavesItsPlaceToItsTable)
{
    const KOVISpecObject_var table = Add("DrwTable"), cell = AddTo(table, "CellList", "DrwText");
    KOVIDrwText_var(cell)->SetStringAt("cell", 0, 0);
    // Set on the table and not on the cell, yet it must reach the attributes of the cell's
    // letters.
    KOVIAnnVisuPriority_var(table)->SetZBufferMode(2);
    const KOVDrwCpxText2DBagRep_var rep = GetRep(cell);
    auto* content = KOVSysDynamicCast<KOV2DCustomRep>(rep->GetContentRep().GetObject());
    ASSERT_TRUE(content && content->GetGPSize() > 0);
    EXPECT_EQ(content->GetAttribut(0).GetZBufferMode(), 2u);

    KOVRepPath path;
    // The call succeeds but leaves the path empty, so the cell adds no highlight of its own.
    EXPECT_EQ(KOVI2DGeoVisu_var(cell)->BuildHighlightLook(KOVPathElement(cell.GetObject()), path), S_OK);
    EXPECT_EQ(path.GetSize(), 0) << "the table shows which of its cells are selected";
}

TEST_F(DrawnText, ShowsTheLookOfItsFrameAtOnce)
{
    AddFrame(KOVFrameRectangle);
    const KOVIDrwTextProperties_var properties = text_;
    auto getLook = [this] { return GetRep()->GetFrameRep()->GetAttribut(0); };
    // Draws the text once before anything is changed; the changes below must then show although a
    // picture already exists.
    getLook();
    EXPECT_EQ(properties->SetFrameColor(255, 0, 0, 255), S_OK);
    EXPECT_EQ(getLook().GetColourWord() >> 8, 0xFF0000u);
    EXPECT_EQ(properties->SetFrameThickness(4), S_OK);
    EXPECT_EQ(getLook().GetWidth(), 4u);
    EXPECT_EQ(properties->SetFrameLineType(3), S_OK);
    EXPECT_EQ(getLook().GetLineType(), 3u);
}

TEST_F(DrawnText, HasTheLookOfAnother)
{
    // Gives each text the same string and annotation version, and hands back another interface of
    // the same object.
    const auto make = [this](const char* type) {
        const KOVIDrwText_var text = Add(type);
        text->SetStringAt("5 m2", 0, 0);
        text->SetGlobalParameter(SettingAnnotationVersion, KOVSince::Current);
        return KOVIDrwTextProperties_var(text);
    };
    const KOVIDrwTextProperties_var unit = make("DrwText"), other = make("DrwText"), balloon = make("DftBalloon");
    for (const KOVIDrwText_var text : {unit, other}) text->SetParameterOnSubString(PropertySuperscript, 4, 4, 1);
    for (const KOVDrwFrameType frame : {KOVFrameCircle, KOVFrameNone}) {
        unit->SetFrameType(frame);
        // A new text takes on the look of unit, once with a frame to copy and once without.
        EXPECT_EQ(make("DrwText")->SetValue(unit), S_OK) << frame;
    }
    EXPECT_EQ(other->SetValue(unit), S_OK);
    int raised = 0, isUniform = 0;
    KOVIDrwText_var(other)->GetParameterOnSubString(PropertySuperscript, 4, 4, raised, isUniform);
    EXPECT_NE(raised, 0) << "what differs within a text stays";

    // 9 is none of the values set below, so an output that isn't filled would show.
    unsigned red = 9, green = 9, blue = 9, alpha = 9;
    balloon->SetFrameType(KOVFrameCircle);
    balloon->SetFontColor(255, 0, 0, 255);
    balloon->SetFrameColor(0, 0, 255, 255);
    // A balloon given its own look must keep it: the blue of the frame must not be replaced by the
    // red of the font.
    balloon->SetValue(balloon);
    balloon->GetFrameColor(red, green, blue, alpha);
    EXPECT_EQ(blue, 255u);
}

/// What is set on a leader or a frame goes to the text, which draws them.
TEST_F(DrawnText, ShowsWhatIsSetOnItsParts)
{
    text_->SetGlobalParameter(SettingAnnotationVersion, KOVSince::Current);
    const KOVIVisProperties_var frame = AddFrame(KOVFrameRectangle), leader = AddLeader(feature_, {-30, 0});
    AddLeader(feature_, {-30, 9});
    // Lists the colours without opacity in the order of the children, the frame first and then
    // both leaders. The characters are line pictures too and are left out by their class. Blue
    // reads as 255 and a green of 1 as 256.
    auto getColours = [this] { // of the frame and the leaders
        std::string colours;
        for (const KOVRep_var& child : GetRep()->GetChildren())
            if (const auto* lines = KOVSysDynamicCast<KOV2DCustomRep>(child.GetObject());
                lines && !KOVSysDynamicCast<KOVDrwComplexTextRep>(child.GetObject()))
                colours += " " + std::to_string(lines->GetAttribut(0).GetColourWord() >> 8);
        return colours;
    };
    KOVVisPropertiesValues blue;
    blue.SetColor(0, 0, 255);
    EXPECT_EQ(getColours(), " 0 0 0");
    EXPECT_EQ(leader->SetPropertiesAtt(blue, KOVVPColor, KOVGeometryLine), S_OK);
    EXPECT_EQ(getColours(), " 0 255 255") << "leaders look alike";
    // Set on the text itself, the colour replaces what the frame and the leaders had.
    KOVILineicGraphicProperties_var(text_)->SetColor(0, 1, 0);
    EXPECT_EQ(getColours(), " 256 256 256");
    EXPECT_EQ(frame->SetPropertiesAtt(blue, KOVVPColor, KOVGeometryLine), S_OK);
    EXPECT_EQ(getColours(), " 255 256 256");
    KOVILineicGraphicProperties_var(leader)->SetColor(0, 0, 2);
    KOVILineicGraphicProperties_var(frame)->SetColor(0, 0, 3);
    EXPECT_EQ(getColours(), " 3 2 2");
    KOVILineicGraphicProperties_var(text_)->SetColor(0, 1, 0);
    unsigned red = 9, green = 9, colour = 9;
    // Reads through the leader what was set on the text: the green of 1, not the blue that the
    // leader got before.
    leader->GetPropertiesAtt(blue, KOVVPColor, KOVGeometryLine);
    blue.GetColor(red, green, colour);
    EXPECT_EQ(green, 1u);

    constexpr unsigned Hidden = 77;
    // Layers are shown or hidden for the whole visualization manager, not per sheet; that is why
    // the last line of the test shows this one again.
    KOVVisManager::ShowLayer(Hidden, false);
    auto isShown = [this] {
        return KOVMakeSVG({KOVI2DGeoVisu_var(sheet_)->GiveRep(), 420, 297}).find("drawn text") != std::string::npos;
    };
    for (const KOVIVisProperties_var& part : {leader, frame}) {
        KOVVisPropertiesValues layer;
        EXPECT_TRUE(isShown());
        layer.SetLayer(Hidden);
        EXPECT_EQ(part->SetPropertiesAtt(layer, KOVVPLayer, KOVGeometryNone), S_OK);
        EXPECT_FALSE(isShown());
        layer.SetLayer(0);
        // Sets the layer back through the text, so that the next part starts with a visible text.
        KOVIVisProperties_var(text_)->SetPropertiesAtt(layer, KOVVPLayer, KOVGeometryNone);
    }
    KOVVisManager::ShowLayer(Hidden, true);
}

TEST_F(DrawnText, IsNeitherSeenNorPickedWhereOnlyItsBoxIsShown)
{
    text_->SetGlobalParameter(SettingBlankingMode, KOVBlankingOff);
    auto isPicked = [this] {
        const KOVDrwCpxText2DBagRep_var rep = GetRep();
        const auto [xmin, xmax, ymin, ymax] = rep->GetBoundingRect(false);
        // The middle of the box lies in the coordinates of the picture; its matrix leads into the
        // view, and the Pick below goes on to the sheet.
        const KOVMathPoint2Df middle = rep->GetMatrix() * KOVMathPoint2Df{(xmin + xmax) / 2, (ymin + ymax) / 2};
        KOVPickPath picked;
        return viewpoint_->Pick({100 + 2 * middle.x, 50 + 2 * middle.y}, 0.1f, picked);
    };
    // Checked first with the usual display, so that a miss later can't come from a badly aimed
    // pick.
    EXPECT_TRUE(isPicked());
    auto isPrinted = [this] {
        const std::string svg = KOVMakeSVG({KOVIDibPrintGeoVisu_var(sheet_)->BuildRep(), 420, 297});
        return svg.find("drawn text") != svg.npos;
    };
    EXPECT_TRUE(isPrinted());
    for (const KOVDftTextBoxDisplay display : {KOVShowGlobalBox, KOVShowNothing}) {
        EXPECT_EQ(text_->SetTextBoxDisplay(display), S_OK);
        EXPECT_FALSE(isPrinted());
        EXPECT_FALSE(isPicked());
    }
}

TEST_F(DrawnText, HasTheColourThatItsLinesShare)
{
    text_->SetGlobalParameter(SettingAnnotationVersion, 30);
    const KOVILineicGraphicProperties_var lines = text_;
    int red = 0, green = 0, blue = 0;
    // Without a frame or leaders there is no shared colour, while the line type still has the
    // value 1.
    EXPECT_FALSE(lines->GetColor(red, green, blue));
    EXPECT_EQ(lines->GetLineType(), 1);
    const KOVILineicGraphicProperties_var frame = AddFrame(KOVFrameRectangle), first = AddLeader(text_, {-30, 0}),
                                          second = AddLeader(text_, {-30, 9});
    for (const auto& each : {frame, first, second}) each->SetColor(255, 0, 0);
    frame->SetLineType(2);
    EXPECT_TRUE(lines->GetColor(red, green, blue));
    EXPECT_EQ(red, 255);
    // Just the frame was given this type, and the text already reports it.
    EXPECT_EQ(lines->GetLineType(), 2);
    second->SetColor(0, 0, 255);
    // The second leader now differs, so there is no common colour. The output is set back to 0 and
    // doesn't keep the 255 from the call before.
    EXPECT_FALSE(lines->GetColor(red, green, blue));
    EXPECT_EQ(red, 0);

    selection_->SetSelection(1, 2, 0);
    // With characters selected, the colour goes to them. The lines stay red, red and blue, so the
    // text still reports no common colour afterwards.
    lines->SetColor(0, 255, 0);
    selection_->SetSelection(0, 0, 0);
    EXPECT_FALSE(lines->GetColor(red, green, blue)) << "while characters are selected, the colour is theirs";
}

} // namespace

// Makes PlacedView the presentation context of objects of type PlainView, which is what places the
// text in PlacesItselfInAViewThatDoesNot.
KOV_BOA(KOVIAnn2DPresentationContext, PlacedView, PlainView)
