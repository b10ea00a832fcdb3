/*
 * Checks how a view places, draws and tells its annotations. The alias of a test annotation
 * decides how it behaves: its picture logs the name, its positioning observer logs the name with
 * an exclamation mark, and a few names make it fail or remove another. The fixture sets up a sheet
 * with one view and enters annotations in it, and the tests place the view, send notifications or
 * remove objects and compare the log. Pictures are built when somebody asks for them or, for an
 * attached viewpoint, at the end of an update run.
 */
#include "KOV2DCustomRep.h"
#include "KOVCheck.h"
#include "KOVDrawingDocument.h"
#include "KOVDrawingGeometry.h"
#include "KOVIAlias.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnnSet.h"
#include "KOVIDftViewPositioning.h"
#include "KOVIEventPublisher.h"
#include "KOVIModelEvents.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVNotification.h"
#include "KOVPrint.h"
#include "KOVUpdateRun.h"
#include "KOVVisManager.h"
#include "LifeCycleObject.h"
#include "TestDrawing.h"
#include "TIEKOVI2DGeoVisu.h"
#include <stdexcept>

KOV_TEST_TYPE(NamedType, "AnnCallout")
KOV_TEST_TYPE(FragileType, "DifAbstractCallout")

namespace {

/// What an annotation of these tests does is in its name.
class NamedVisu : public KOVExtIVisu {
public:
    using KOVExtIVisu::KOVExtIVisu;
    KOVRep_var BuildRep() override
    {
        const KOVUnicodeString name = KOVIAlias_var(this)->GetAlias();
        // The call through an empty handle makes the build fail before the name is logged, so a
        // failed picture leaves no trace in the log.
        if (name == "unseen") KOVIAlias_var()->GetAlias();
        Note(name);
        return new KOV2DCustomRep;
    }
};

class NamedObserver : public KOVIDftViewPositioningObserver {
public:
    using KOVIDftViewPositioningObserver::KOVIDftViewPositioningObserver;
    void OnPositioningChanged() override
    {
        const KOVUnicodeString name = KOVIAlias_var(this)->GetAlias();
        if (name == "broken") KOVIAlias_var()->GetAlias();
        // Removes its neighbour while the view is still going through its observers. The name is
        // logged after that, so "greedy!" also shows that the removal returned.
        if (name == "greedy") {
            const KOVISpecObject_var view = KOVISpecObject_var(this)->GetFather();
            for (const KOVBaseUnknown_var& each : view->ListComponents(KOVIAlias::ClassId()))
                if (KOVIAlias_var(each)->GetAlias() == "prey") view->RemoveComponent(each);
        }
        Note(name + "!");
    }
};

KOV_TIE(KOVI2DGeoVisu, NamedVisu, NamedType)
KOV_BOA(KOVIDftViewPositioningObserver, NamedObserver, NamedType)

class Views : public testing::Test {
protected:
    // The alias is set before the annotation joins the view, since the name decides what it does
    // from then on. It ends up to date, so that a test can see whether placing the view marks it.
    KOVISpecObject_var Add(const char* name)
    {
        const KOVISpecObject_var annotation = drawing_->GetContainer()->CreateFeature(NamedType);
        KOVIAlias_var(annotation)->SetAlias(name);
        KOVIAnnSet_var(view_)->AddAnnotation(annotation.GetObject());
        KOVIModelEvents_var(view_)->ConnectTo(annotation.GetObject());
        KOVIDftViewPositioning_var(view_)->Register(annotation);
        annotation->SetUpToDate(true);
        return annotation;
    }
    /// What is drawn and who hears when the view is placed.
    std::string Place(double x, double y, double angle, double scale)
    {
        TakeLog();
        KOVIDftViewPositioning_var(view_)->SetPositioning(x, y, angle, scale);
        // Asking for the sheet's picture builds what is out of date below it, without a viewpoint.
        KOVI2DGeoVisu_var(sheet_)->GiveRep();
        return TakeLog();
    }

    KOVDrawingDocument_var drawing_{new KOVDrawingDocument};
    // The sheet is made from the document and the view from the sheet, so the members have to stay
    // in this order. The view starts at (100, 50) with the scale 2.
    KOVISpecObject_var sheet_ = drawing_->CreateSheet("Sheet", 420, 297),
                       view_ = drawing_->CreateView(sheet_, "View", 100, 50, 2);
};

TEST_F(Views, ShowTheirAnnotationsUnderTheirOwnMatrix)
{
    const KOVIAnn2DPresentationContext_var context = view_;
    EXPECT_EQ(context->IsInheritedTransformation(), 1);
    int type = -1;
    EXPECT_EQ(context->GetIntegerOption1(type), S_OK);
    for (int other : {5, 11, 12}) EXPECT_NE(type, other);
}

TEST_F(Views, DrawTheirAnnotationsAnewWhenTheyAreScaledOrTurned)
{
    const KOVISpecObject_var first = Add("first"), second = Add("second");
    const KOVISpecObject_var line = KOVDrawingGeometry(view_).AddLine({0, 0}, {10, 5});
    // Builds everything once, so that the log shows from here on only what is drawn again.
    KOVI2DGeoVisu_var(sheet_)->GiveRep();
    const KOVRep_var drawnLine = KOVI2DGeoVisu_var(line)->GiveRep();

    EXPECT_EQ(Place(120, 80, 0, 2), "first! second! ") << "a move changes nothing in a view";
    EXPECT_TRUE(first->IsUpToDate());
    const auto& matrix = KOVSysDynamicCast<KOV2DBagRep>(KOVI2DGeoVisu_var(view_)->GiveRep().GetObject())->GetMatrix();
    // The point is scaled first and then moved: 2 * 10 + 120 = 140 and 2 * 5 + 80 = 90.
    EXPECT_EQ(matrix * (KOVMathPoint2Df{10, 5}), (KOVMathPoint2Df{140, 90}));

    EXPECT_EQ(Place(120, 80, 0, 5), "first! second! first second ");
    EXPECT_FALSE(first->IsUpToDate());
    // Made up to date again, so that the turn that follows has to mark it by itself.
    first->SetUpToDate(true);
    EXPECT_EQ(Place(120, 80, 0.5, 5), "first! second! first second ");
    EXPECT_FALSE(first->IsUpToDate());
    // Geometry keeps its very representation, as the matrix of the view alone scales and turns it.
    EXPECT_TRUE(KOVI2DGeoVisu_var(line)->GiveRep() == drawnLine);
}

TEST_F(Views, TellTheOthersWhenOneAnnotationFails)
{
    // The order counts: the failing one comes first, and "greedy" comes before "prey", which is
    // removed before its turn.
    for (const char* name : {"broken", "greedy", "prey", "last"}) Add(name);
    const KOVCheckLog reported;
    // The one that failed is still drawn, since only its observer fails. All three appear because
    // nothing had been drawn before.
    EXPECT_EQ(Place(1, 2, 0, 2), "greedy! last! broken greedy last ") << "a removed one hears nothing more";
    EXPECT_EQ(reported.GetFailures().size(), 1u);
}

TEST_F(Views, AreDrawnOnceAfterAllIsBuilt)
{
    const KOVISpecObject_var first = Add("first");
    const KOV2DViewpoint_var viewpoint(new KOV2DViewpoint);
    ASSERT_EQ(KOVVisManager::GetVisManager()->AttachTo(sheet_.GetObject(), viewpoint), S_OK);
    TakeLog();
    {
        const KOVUpdateRun run;
        for (int i = 0; i < 3; ++i) {
            // Six notifications in three rounds have to end in a single picture of the annotation.
            KOVIModelEvents_var(first)->Dispatch(KOVModifyGeometry(first.GetObject()));
            KOVIModelEvents_var(first)->Dispatch(KOVModify(first.GetObject(), KOVBaseUnknown::ClassId(), 1));
        }
        Add("second");
        EXPECT_EQ(TakeLog(), "");
    }
    EXPECT_EQ(TakeLog(), "first second ");
    viewpoint->GetRep();
    EXPECT_EQ(TakeLog(), "");
}

TEST_F(Views, DontDrawWhatWentMeanwhile)
{
    const KOVISpecObject_var first = Add("first"), second = Add("second");
    const KOV2DViewpoint_var one(new KOV2DViewpoint), other(new KOV2DViewpoint);
    KOVVisManager::GetVisManager()->AttachTo(first.GetObject(), one);
    KOVVisManager::GetVisManager()->AttachTo(second.GetObject(), other);
    TakeLog();
    const KOVCheckLog reported;
    {
        const KOVUpdateRun run;
        KOVIModelEvents_var(second)->Dispatch(KOVModify(second.GetObject(), KOVBaseUnknown::ClassId(), 1));
        // Removed while a viewpoint looks at it and before the run ends, so the drawing at the end
        // must pass it over.
        LifeCycleObject_var(first)->remove(KOVDeleted);
    }
    EXPECT_EQ(TakeLog(), "second ");
    KOVIModelEvents_var(first)->Dispatch(KOVModify(first.GetObject(), KOVBaseUnknown::ClassId(), 1));
    EXPECT_EQ(TakeLog(), "") << "somebody tells of it who didn't hear that it went";
    EXPECT_TRUE(reported.GetFailures().empty());
}

TEST_F(Views, DrawNothingAnewButWhatChanged)
{
    const KOVISpecObject_var first = Add("first"), second = Add("second");
    KOVDrawingGeometry(view_).AddLine({0, 0}, {1, 1});
    const KOVI2DGeoVisu_var sheet = sheet_, view = view_;
    const KOVRep_var page = sheet->GiveRep(), shown = view->GiveRep();
    // Counts in the representation held here, without asking the view for it, and so shows what is
    // there before anything is built.
    auto count = [&shown] { return KOVSysDynamicCast<KOV2DBagRep>(shown.GetObject())->GetChildren().Size(); };

    TakeLog();
    KOVIModelEvents_var(first)->Dispatch(KOVModify(first.GetObject(), KOVBaseUnknown::ClassId(), 1));
    Add("third");
    // The new annotation comes in only when the sheet is asked for its picture; until then there
    // are the two annotations and the line.
    EXPECT_EQ(count(), 3);
    EXPECT_TRUE(sheet->GiveRep() == page);
    EXPECT_TRUE(view->GiveRep() == shown);
    EXPECT_EQ(count(), 4);
    EXPECT_EQ(TakeLog(), "first third ");
    KOVIModelEvents_var(second)->Dispatch(KOVDelete(second.GetObject()));
    view_->RemoveComponent(second);
    // After the deletion the child is gone at once, without anybody asking, and the bags stay the
    // same objects.
    EXPECT_EQ(count(), 3);
    EXPECT_TRUE(sheet->GiveRep() == page);
    EXPECT_TRUE(view->GiveRep() == shown);
    EXPECT_EQ(TakeLog(), "");
}

TEST_F(Views, LeaveOutWhatCannotBeDrawn)
{
    const KOVISpecObject_var first = Add("unseen"), second = Add("second"), third = Add("third");
    const KOVI2DGeoVisu_var sheet = sheet_;
    const KOVCheckLog reported;
    sheet->GiveRep();
    EXPECT_EQ(TakeLog(), "second third ");
    KOVIAlias_var(second)->SetAlias("unseen");
    for (const KOVISpecObject_var& each : {second, third}) KOVI2DGeoVisu_var(each)->SetRepNotUpToDate();
    sheet->GiveRep();
    EXPECT_EQ(TakeLog(), "third ");
    KOVIAlias_var(second)->SetAlias("mended");
    sheet->GiveRep();
    EXPECT_EQ(TakeLog(), "mended ") << "it is tried at each look";
    // One report for each of the two that failed, though the sheet was looked at three times.
    EXPECT_EQ(reported.GetFailures().size(), 2u);
}

/// Fails as soon as its feature goes.
class Fragile : public KOVIDftViewPositioningObserver {
public:
    using KOVIDftViewPositioningObserver::KOVIDftViewPositioningObserver;
    void OnPositioningChanged() override {}
    HRESULT ChangeComponentState(KOVComponentState from, KOVComponentState to, void*) override
    {
        Note(KOVUnicodeString::BuildFromNum(from) + KOVUnicodeString::BuildFromNum(to));
        // Fails after logging, so the test can tell that the feature heard of the change although
        // it raised an error.
        KOVIAlias_var()->GetAlias();
        return S_OK;
    }
};
KOV_BOA(KOVIDftViewPositioningObserver, Fragile, FragileType)

TEST_F(Views, GoWithTheDocumentWhateverFails)
{
    const KOVISpecObject_var fragile = drawing_->GetContainer()->CreateFeature(FragileType);
    KOVIAnnSet_var(view_)->AddAnnotation(fragile.GetObject());
    EXPECT_TRUE(KOVIDftViewPositioningObserver_var(fragile));
    const KOVBaseUnknown_var listener(new KOVBaseUnknown);
    KOVIEventPublisher_var(view_)->AddCallback(listener, KOVDeleteNotification,
                                               [](auto...) { throw std::runtime_error("busy"); });
    TakeLog();
    const KOVCheckLog reported;
    // Drops the document while the test still holds handles to its features. They have to read as
    // null, in spite of the errors of the feature and of the listener.
    drawing_ = nullptr;
    EXPECT_TRUE(fragile.IsNull());
    EXPECT_TRUE(view_.IsNull());
    EXPECT_NE(TakeLog(), "");
    EXPECT_FALSE(reported.GetFailures().empty());
}

} // namespace
