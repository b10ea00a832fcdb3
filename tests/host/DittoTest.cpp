/*
 * Checks dittos, which show the content of a detail at a place and scale of their own in another
 * view. The test annotations log the method that drew them and the matrix it got, while Print
 * reads the page back as SVG path data, so a test sees both the picture and what was built for it.
 * Look empties the log before it draws, so a TakeLog right after it tells what that one drawing
 * built. The last tests turn to layers, dittos that hold each other, and printing.
 */
#include "KOV2DCustomRep.h"
#include "KOVAnnConfiguration.h"
#include "KOVDibModelerUndoRedoServices.h"
#include "KOVDibVisuToolbox.h"
#include "KOVDrawingDitto.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnDetail.h"
#include "KOVIAnnDitto.h"
#include "KOVIAnnSet.h"
#include "KOVIDftViewPositioning.h"
#include "KOVIDibApplicativeDelete.h"
#include "KOVIDrwText.h"
#include "KOVIEventPublisher.h"
#include "KOVIModelEvents.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIVisProperties.h"
#include "KOVKeysView.h"
#include "KOVMathTransformation2D.h"
#include "KOVNotification.h"
#include "KOVPrint.h"
#include "KOVVisManager.h"
#include "TestDrawing.h"
#include "TIEKOVI2DGeoVisu.h"
#include "TIEKOVIDftDittoVisu.h"
#include "TIEKOVIDibPrintGeoVisu.h"
#include "TIEKOVIDrwPrintable.h"
#include <cmath>
#include <stdexcept>

KOV_TEST_TYPE(ShapeType, "AnnShapeElement")

namespace {

/// An annotation that notes by which way it is drawn, and draws a line of the length of its name.
class TestVisu : public KOVExtIVisu {
public:
    using KOVExtIVisu::KOVExtIVisu;
    KOVRep_var BuildRep() override { return Draw("screen"); }
    // The matrix leads from the detail straight to the sheet. For a ditto at 10, 20 with scale 5
    // in a view at 100, 97 with scale 2 the note reads x10 at 120,137, as 2 * 5 = 10, 100 + 2 * 10
    // = 120 and 97 + 2 * 20 = 137.
    KOVRep_var BuildRepInDitto(KOVBaseUnknown* ditto, const KOV3x3Matrix& matrix, int mode)
    {
        return Draw("ditto" + Describe(ditto, matrix, mode));
    }
    KOVRep_var BuildPrintRepInDitto(KOVBaseUnknown* ditto, const KOV3x3Matrix& matrix, int mode)
    {
        return Draw("printed ditto" + Describe(ditto, matrix, mode));
    }
    // Reached when a ditto that has its picture gets another scale; a mere shift leaves no note.
    // The representation stays untouched here, yet the line of 7 is then seen 14 long at scale 2,
    // so the caller applies the matrix itself.
    HRESULT ModifyRepInDitto(KOVBaseUnknown* ditto, KOVRep&, const KOV3x3Matrix& matrix, const KOVNotification*,
                             int mode)
    {
        Note("placed" + Describe(ditto, matrix, mode));
        return S_OK;
    }

protected:
    // Whatever the way, the line runs from 0, 0 to 7, 0. Pictures for screen, paper and dittos can
    // therefore be compared as strings, and the log alone tells which method made them.
    KOVRep_var Draw(const KOVUnicodeString& way)
    {
        Note(way);
        const KOV2DCustomRep_var rep(new KOV2DCustomRep);
        const float points[] = {0, 0, 7, 0};
        rep->AddGP(new KOV2DLineGP(points, 2), {});
        return rep;
    }

private:
    // Starts with a space, so it can follow the name of the way directly. The scale is the length
    // of the first vector of the matrix, which a rotation does not change: 6, 8 gives 10. Rounding
    // keeps float noise out of the expected strings. The two checks make any test that draws
    // through a ditto fail if the caller passes something else than a ditto or another version.
    static KOVUnicodeString Describe(KOVBaseUnknown* ditto, const KOV3x3Matrix& matrix, int mode)
    {
        EXPECT_TRUE(ditto && ditto->HasInterface(KOVIAnnDitto::ClassId()));
        EXPECT_EQ(mode, KOVAnnConfiguration::GetCurrentAnnVersion());
        auto round = [](float number) { return KOVUnicodeString::BuildFromNum(int(std::lround(number))); };
        const KOVMathPoint2Df origin = matrix.translation;
        return " x" + round(std::hypot(matrix.first.x, matrix.first.y)) + " at " + round(origin.x) + "," +
               round(origin.y);
    }
};

// The print interface and the screen interface both call BuildRep, so a class of its own is needed
// to note them differently. The ditto methods are inherited unchanged.
class PaperVisu : public TestVisu {
public:
    using TestVisu::TestVisu;
    KOVRep_var BuildRep() override { return Draw("paper"); }
    KOVRep_var BuildPrintableRep() { return Draw("picture"); }
};

KOV_TIE(KOVI2DGeoVisu, TestVisu, ShapeType)
KOV_TIE(KOVIDftDittoVisu, TestVisu, ShapeType)
KOV_TIE(KOVIDibPrintGeoVisu, PaperVisu, ShapeType)
KOV_TIE(KOVIDrwPrintable, PaperVisu, ShapeType)

class Dittos : public TestDrawing {
protected:
    // With the sheet 297 high and SVG counting y downwards, a point x, y of this view is seen at
    // 100 + 2x, 200 - 2y.
    void SetUp() override { KOVIDftViewPositioning_var(view_)->SetPositioning(100, 97, 0, 2); }
    // The creation event goes out after Add has put the annotation into the view, and names the
    // view as the parent. A ditto drawn before shows the new annotation at the next drawing.
    KOVISpecObject_var AddAnnotation(const KOVISpecObject_var& view)
    {
        const KOVISpecObject_var annotation = Add(ShapeType, view);
        KOVIModelEvents_var(annotation)->Dispatch(KOVCreate(annotation.GetObject(), view.GetObject(), 0));
        return annotation;
    }
    // The right factor acts first, so a point is scaled about the origin and then shifted.
    // Place(10, 20, 5) takes 1, 2 to 5, 10 and on to 15, 30; the other order would scale the shift
    // too.
    static KOVMathTransformation2D Place(double x, double y, double scale)
    {
        return KOVMathTransformation2D(KOVMathVector2D(x, y)) * KOVMathTransformation2D::Scaling(KOVMathO2D, scale);
    }
    /// The lines on a page.
    static std::string Print(const KOVRep_var& rep)
    {
        const std::string svg = KOVMakeSVG({rep, 420, 297});
        std::string lines;
        // Steps over the four characters that open the attribute and copies up to the closing
        // quote. The paths are joined without a separator, so two lines read like M130 140L150
        // 140M120 160L190 160.
        for (std::size_t at = 0; (at = svg.find(" d=\"", at)) != svg.npos;) {
            at += 4;
            lines += svg.substr(at, svg.find('"', at) - at);
        }
        return lines;
    }
    std::string Look(const KOVISpecObject_var& shown)
    {
        TakeLog();
        return Print(KOVI2DGeoVisu_var(shown)->GiveRep());
    }

    // These are set up with the fixture object, before SetUp runs, and in this order because the
    // detail needs its sheet. Nothing built here depends on the place that SetUp gives to the
    // view.
    const KOVISpecObject_var details_ = drawing_->CreateSheet("Details", 420, 297),
                             detail_ = drawing_->CreateView(details_, "Detail", 30, 40, 1, "DrwDetail");
};

TEST_F(Dittos, ShowADetailASecondTimeAndFollowIt)
{
    EXPECT_TRUE(KOVIAnnDetail_var(detail_));
    EXPECT_FALSE(KOVIAnnDetail_var(view_));
    const KOVISpecObject_var line = KOVDrawingGeometry(detail_).AddLine({1, 2}, {3, 2});
    const KOVISpecObject_var ditto = KOVDrawingDitto::Create(view_, detail_, Place(10, 20, 5));
    KOVMathVector2D axis;
    EXPECT_EQ(KOVIAnnDitto_var(ditto)->GetXAxis(axis), S_OK);
    EXPECT_EQ(axis, KOVMathVector2D(5, 0));
    // The start 1, 2 of the line becomes 15, 30 in the view by the ditto, then 130, 157 on the
    // sheet, and 297 - 157 = 140 on the page. The length is 2 * 5 * 2 = 20.
    EXPECT_EQ(Look(view_), "M130 140L150 140");
    // On its own sheet the detail lies at 30, 40 with scale 1, so the same line starts at 31, 42,
    // seen at 297 - 42 = 255.
    EXPECT_EQ(Look(detail_), "M31 255L33 255") << "it is still there";

    AddAnnotation(detail_);
    EXPECT_EQ(Look(view_), "M130 140L150 140M120 160L190 160");
    EXPECT_EQ(TakeLog(), "ditto x10 at 120,137 ") << "to the sheet";
    // A second drawing without a change in between has to come from the representations that are
    // there, hence the empty log below.
    EXPECT_EQ(Look(view_), "M130 140L150 140M120 160L190 160");
    EXPECT_EQ(TakeLog(), "");

    EXPECT_EQ(KOVDrawingDitto::Place(ditto, Place(5, 20, 5)), S_OK);
    EXPECT_EQ(TakeLog(), "") << "it takes its picture along";
    EXPECT_EQ(Look(view_), "M120 140L140 140M110 160L180 160");
    // The note is made during Place itself and not while drawing; Look would have emptied the log
    // before it could be read.
    EXPECT_EQ(KOVDrawingDitto::Place(ditto, Place(0, 0, 1)), S_OK);
    EXPECT_EQ(TakeLog(), "placed x2 at 100,97 ");
    EXPECT_EQ(Look(view_), "M102 196L106 196M100 200L114 200");
    // A new scale of the view, unlike one of the ditto, makes the annotation be drawn anew through
    // BuildRepInDitto.
    KOVIDftViewPositioning_var(view_)->SetPositioning(100, 97, 0, 1);
    EXPECT_EQ(Look(view_), "M101 198L103 198M100 200L107 200");
    EXPECT_EQ(TakeLog(), "ditto x1 at 100,97 ");

    detail_->RemoveComponent(line);
    EXPECT_EQ(Look(view_), "M100 200L107 200");
    details_->RemoveComponent(detail_);
    // The ditto outlives its detail and its representation still hangs in the one of the view, and
    // there once.
    EXPECT_EQ(KOVI2DGeoVisu_var(ditto)->GiveRep()->GetParents().Size(), 1);
    EXPECT_EQ(KOVDrawingDitto::Place(line, Place(0, 0, 1)), E_INVALIDARG);
    EXPECT_EQ(KOVDrawingDitto::Place(ditto, Place(0, NAN, 1)), E_INVALIDARG);
    EXPECT_FALSE(KOVDrawingDitto::Create(view_, detail_, Place(0, 0, 1)));
}

/// Whether the detail is on the screen too, or shown by a ditto in another detail.
TEST_F(Dittos, DrawOnlyWhatChangedAnew)
{
    // Two levels of dittos: the view shows the detail, which shows the inner one at 1, 1 with
    // scale 3. So deep is drawn at 2 * 3 = 6 times its size, from 100 + 2 * 1 = 102 and 97 + 2 * 1
    // = 99.
    const KOVISpecObject_var inner = drawing_->CreateView(details_, "Inner", 0, 0, 1, "DrwDetail"),
                             first = AddAnnotation(detail_), second = AddAnnotation(detail_),
                             deep = AddAnnotation(inner);
    KOVDrawingDitto::Create(detail_, inner, Place(1, 1, 3));
    const KOVISpecObject_var ditto = KOVDrawingDitto::Create(view_, detail_, Place(0, 0, 1));
    for (const bool showsDetail : {false, true}) {
        // Drawing the sheet of the details gives the detail a representation of its own besides
        // the one in the ditto. The second round shows that this changes nothing in what is built
        // anew.
        if (showsDetail) Look(details_);
        Look(view_);
        for (const auto& [changed, log] : {std::pair(second, "ditto x2 at 100,97 "), {deep, "ditto x6 at 102,99 "}}) {
            KOVDibVisuEventsToolbox::DispatchModify(changed.GetObject(), KOVBaseUnknown::ClassId());
            Look(view_);
            EXPECT_EQ(TakeLog(), log) << showsDetail;
            KOVVisPropertiesValues red;
            // The red differs between the rounds, so that the second one sets a new value again.
            red.SetColor(showsDetail ? 255 : 128, 0, 0);
            KOVIVisProperties_var(changed)->SetPropertiesAtt(red, KOVVPColor, KOVGeometryLine);
            Look(view_);
            EXPECT_EQ(TakeLog(), log) << "a new colour, " << showsDetail;
        }
    }
    const KOVISpecObject_var copy = ditto->InstanciateForCopy(drawing_->GetContainer(), "");
    KOVIAnnSet_var(view_)->AddAnnotation(copy.GetObject());
    Look(view_);
    KOVDibVisuEventsToolbox::DispatchModify(first.GetObject(), KOVBaseUnknown::ClassId());
    Look(view_);
    // One note comes from the ditto and one from its copy, both for first; second and deep have
    // not changed and stay out of the log.
    EXPECT_EQ(TakeLog(), "ditto x2 at 100,97 ditto x2 at 100,97 ") << "a copy follows the detail too";
}

/// Prints at every modification, or breaks down.
class Printer : public KOVIDibUndoRedoRecorder {
public:
    // Printing from within the notification draws the view while a ditto may still be in the
    // making, so Create must have given it a place before the first notification goes out.
    void OnModification(const KOVBaseUnknown_var&) override
    {
        if (isBroken) throw std::runtime_error("full");
        KOVIDibPrintGeoVisu_var(view)->BuildRep();
    }
    void OnDeletion(const KOVBaseUnknown_var&) override {}
    KOVISpecObject_var view;
    bool isBroken = false;
};

TEST_F(Dittos, HaveAPlaceFromTheBeginning)
{
    const KOVHandle<Printer> printer(new Printer);
    printer->view = view_;
    KOVDibModelerUndoRedoServices::SetRecorder(KOVBaseUnknown_var(printer));
    // A ditto made without Create has a place as well: its axis is 1, 0, which is scale 1 without
    // a turn.
    const KOVISpecObject_var unplaced = Add("DifDitto"),
                             ditto = KOVDrawingDitto::Create(view_, detail_, Place(1, 2, 3));
    KOVMathVector2D axis;
    EXPECT_EQ(KOVIAnnDitto_var(unplaced)->GetXAxis(axis), S_OK);
    EXPECT_EQ(axis, KOVMathVector2D(1, 0));
    // The interface handle keeps the object reachable after the view has let it go, and the call
    // has to answer with an error then.
    const KOVIAnnDitto_var held = ditto;
    view_->RemoveComponent(ditto);
    EXPECT_EQ(held->GetXAxis(axis), E_FAIL);

    // Two listeners break Create at different moments, the recorder and a callback on the view.
    // Each time the exception reaches the caller and the half-made ditto is taken out again, which
    // the unchanged number of features proves.
    const int features = container_->GetNumberOfFeatures();
    printer->isBroken = true;
    EXPECT_THROW(KOVDrawingDitto::Create(view_, detail_, Place(1, 2, 3)), std::runtime_error);
    printer->isBroken = false;
    KOVIModelEvents_var(view_)->GetDispatcher()->AddCallback(view_, KOVModelConnexion,
                                                             [](auto...) { throw std::runtime_error("busy"); });
    EXPECT_THROW(KOVDrawingDitto::Create(view_, detail_, Place(1, 2, 3)), std::runtime_error);
    EXPECT_EQ(container_->GetNumberOfFeatures(), features);
}

TEST_F(Dittos, ShowWhatIsThereWhateverListenersRaise)
{
    const KOVISpecObject_var text = KOVIAnnBaseFactory_var(detail_)->CreateDrwText(1, 2, "text"),
                             other = KOVIAnnBaseFactory_var(detail_)->CreateDrwText(1, 9, "other");
    // Callbacks sit on one text and on the detail, none on the other text. That its deletion
    // raises as well is thus due to the callback on the detail.
    for (const KOVISpecObject_var& each : {text, detail_})
        KOVIModelEvents_var(each)->GetDispatcher()->AddCallback(view_, KOVModelConnexion,
                                                                [](auto...) { throw std::runtime_error("busy"); });
    KOVDrawingDitto::Create(view_, detail_, Place(0, 0, 1));
    const auto draw = [this] { return KOVMakeSVG({KOVI2DGeoVisu_var(view_)->GiveRep(), 420, 297}); };
    EXPECT_NE(draw().find("text</text>"), std::string::npos);
    for (const KOVISpecObject_var& each : {text, other}) {
        EXPECT_THROW(KOVIDibApplicativeDelete_var(each)->Delete(), std::runtime_error);
        // The exception comes through to the caller, but the text is deleted all the same and
        // vanishes from what the ditto shows.
        EXPECT_TRUE(each.IsNull());
        EXPECT_EQ(draw().find(each == text ? "text</text>" : "other</text>"), std::string::npos);
    }
}

/// Also what a view shows of another one.
TEST_F(Dittos, ShowNothingThatIsGone)
{
    const KOVISpecObject_var inner = drawing_->CreateView(details_, "Inner", 0, 0, 1, "DrwDetail"),
                             text = KOVIAnnBaseFactory_var(inner)->CreateDrwText(1, 2, "text"),
                             other = KOVIAnnBaseFactory_var(inner)->CreateDrwText(1, 9, "other"),
                             beside = KOVIAnnBaseFactory_var(detail_)->CreateDrwText(1, 2, "beside");
    KOVDrawingDitto::Create(detail_, inner, Place(1, 1, 3));
    KOVDrawingDitto::Create(view_, detail_, Place(0, 0, 1));
    const auto draw = [this] { return KOVMakeSVG({KOVI2DGeoVisu_var(sheet_)->GiveRep(), 420, 297}); };
    // The result is dropped; the call is there to have all representations built, so that the
    // changes below meet a picture that exists.
    draw();
    KOVIDrwText_var(other)->SetStringAt("changed", 0, 0);
    KOVIDrwText_var(text)->SetStringAt("gone", 0, 0);
    KOVIDrwText_var(beside)->SetStringAt("beside", 0, 0);
    drawing_->GetRoot()->Update();
    // The deleted text has a change behind it that was never drawn. Neither its old picture nor
    // its new string may come back through the two levels of dittos, while the change of its
    // neighbour must arrive.
    KOVIDibApplicativeDelete_var(text)->Delete();
    const std::string seen = draw();
    EXPECT_EQ(seen.find("gone"), seen.npos);
    EXPECT_NE(seen.find("changed"), seen.npos);
}

TEST_F(Dittos, FollowDetailsThatHoldACopyOfThem)
{
    const KOVISpecObject_var annotation = AddAnnotation(detail_),
                             ditto = KOVDrawingDitto::Create(view_, detail_, Place(0, 0, 1)),
                             copy = ditto->InstanciateForCopy(drawing_->GetContainer(), "");
    // Now the detail holds a ditto of itself. Drawing has to end and shows the annotation once,
    // from 100 to 100 + 2 * 7 = 114.
    KOVIAnnSet_var(detail_)->AddAnnotation(copy.GetObject());
    EXPECT_EQ(Look(view_), "M100 200L114 200");
    KOVIAnnSet_var(view_)->AddAnnotation(annotation.GetObject());
    Look(view_);
    // An annotation is in one view at a time, so adding it to the view took it out of the detail.
    // What is left there is the ditto of the detail itself, which shows nothing.
    EXPECT_EQ(Print(KOVI2DGeoVisu_var(ditto)->GiveRep()), "");
}

TEST_F(Dittos, LieOnLayersAsTheirViewsDo)
{
    constexpr unsigned Hidden = 78;
    const KOVISpecObject_var annotation = AddAnnotation(detail_);
    const KOVISpecObject_var ditto = KOVDrawingDitto::Create(view_, detail_, Place(0, 0, 1));
    const std::string all = Look(sheet_);
    // Makes sure that there is something to hide; with an empty page the comparisons below would
    // say nothing.
    EXPECT_NE(all.find("M100 200L114 200"), all.npos);
    KOVVisPropertiesValues layer;
    for (const KOVIVisProperties_var object : {annotation, ditto, view_}) {
        layer.SetLayer(Hidden);
        object->SetPropertiesAtt(layer, KOVVPLayer, KOVGeometryNone);
        // Ends with a shown layer, as the state belongs to the manager and would otherwise hide
        // things in the next round and in later tests. Going round twice checks that hiding works
        // on a picture that was shown again.
        for (const bool isShown : {false, true, false, true}) {
            KOVVisManager::ShowLayer(Hidden, isShown);
            EXPECT_EQ(Look(sheet_) == all, isShown);
            EXPECT_EQ(Print(KOVIDibPrintGeoVisu_var(sheet_)->BuildRep()) == all, isShown);
        }
        layer.SetLayer(0);
        object->SetPropertiesAtt(layer, KOVVPLayer, KOVGeometryNone);
    }
}

TEST_F(Dittos, MayShowDetailsWithDittosButNeverThemselves)
{
    const KOVISpecObject_var inner = drawing_->CreateView(details_, "Inner", 0, 0, 1, "DrwDetail");
    AddAnnotation(inner);
    KOVDrawingDitto::Create(detail_, inner, Place(1, 1, 3));
    const KOVISpecObject_var outer = KOVDrawingDitto::Create(view_, detail_, Place(10, 0, 1));
    // The shifts and scales add up to x = 100 + 2 * (10 + 1) = 122 and y = 200 - 2 * 1 = 198, and
    // the length is 7 * 2 * 3 = 42.
    EXPECT_EQ(Look(view_), "M122 198L164 198");
    EXPECT_EQ(TakeLog(), "ditto x6 at 122,99 ");

    EXPECT_FALSE(KOVDrawingDitto::Create(inner, inner, Place(0, 0, 1)));
    // The detail already shows the inner one, so a ditto in the other direction would close a
    // circle over two steps. Create answers null, as it does for a view that would show itself
    // directly.
    EXPECT_FALSE(KOVDrawingDitto::Create(inner, detail_, Place(0, 0, 1)));
    // Adding an existing ditto does not pass through Create, so this does close the circle.
    // Creating, notifying and drawing below have to come to an end nevertheless.
    KOVIAnnSet_var(inner)->AddAnnotation(outer.GetObject()); // into what it shows
    EXPECT_TRUE(KOVDrawingDitto::Create(view_, inner, Place(0, 0, 1)));
    const KOVISpecObject_var last = AddAnnotation(inner);
    KOVDibVisuEventsToolbox::DispatchModify(last.GetObject(), KOVBaseUnknown::ClassId());
    EXPECT_NE(Look(inner), "");
}

TEST_F(Dittos, PrintWhatAnnotationsDrawForPaper)
{
    const KOVISpecObject_var annotation = AddAnnotation(view_);
    AddAnnotation(detail_);
    KOVDrawingGeometry(view_).AddLine({1, 2}, {3, 2});
    KOVDrawingDitto::Create(view_, detail_, Place(0, 10, 1));
    const std::string screen = Look(sheet_);
    // Kept to be compared after printing: the annotation must still have this very representation,
    // and with one parent.
    const KOVRep_var shown = KOVI2DGeoVisu_var(annotation)->GiveRep();

    TakeLog();
    // The page is the same as on the screen since all ways draw the same line. The log tells the
    // difference: annotations of the view are asked for paper, those in the ditto for a printed
    // ditto at 97 + 2 * 10 = 117.
    EXPECT_EQ(Print(KOVIDibPrintGeoVisu_var(sheet_)->BuildRep()), screen);
    EXPECT_EQ(TakeLog(), "paper printed ditto x2 at 100,117 ");
    TakeLog();
    Print(KOVIDrwPrintable_var(view_)->BuildPrintableRep());
    EXPECT_EQ(TakeLog(), "picture printed ditto x2 at 100,117 ");
    // Printing builds representations of its own, so the screen is unchanged afterwards and
    // nothing has to be drawn again.
    EXPECT_EQ(Look(sheet_), screen);
    EXPECT_EQ(TakeLog(), "");
    EXPECT_TRUE(KOVI2DGeoVisu_var(annotation)->GiveRep() == shown);
    EXPECT_EQ(shown->GetParents().Size(), 1);
}

} // namespace
