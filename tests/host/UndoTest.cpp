// What is recorded for undo, and who hears that something is deleted.
#include "CORBAAny.h"
#include "KOV2DCustomRep.h"
#include "KOVAssPositioningBehavior.h"
#include "KOVAssProjectingMode.h"
#include "KOVCheck.h"
#include "KOVDibModelerUndoRedoServices.h"
#include "KOVDrawingDitto.h"
#include "KOVIAnn2DProxy.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnn3DLeader.h"
#include "KOVIAnnAdjacentIndicator.h"
#include "KOVIAnnAnnotationSet.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnEltWith3DLeader.h"
#include "KOVIAnnLockAccess.h"
#include "KOVIAnnModif.h"
#include "KOVIAnnModifListener.h"
#include "KOVIAnnProxyFactory.h"
#include "KOVIAnnProxyModel.h"
#include "KOVIAnnSet.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVIContainer.h"
#include "KOVIDftAnnotation.h"
#include "KOVIDftArrow.h"
#include "KOVIDftBalloon.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDftLeader.h"
#include "KOVIDftViewPositioning.h"
#include "KOVIDibApplicativeDelete.h"
#include "KOVIDibPrintGeoVisu.h"
#include "KOVIDibSupportPlane.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIEventPublisher.h"
#include "KOVIInstance.h"
#include "KOVIModelEvents.h"
#include "KOVIProperty.h"
#include "KOVIVisProperties.h"
#include "KOVKeysSheet.h"
#include "KOVNotification.h"
#include "KOVPrint.h"
#include "KOVSymbolType.h"
#include "KOVVisManager.h"
#include "LifeCycleObject.h"
#include "TestDrawing.h"
#include <stdexcept>

namespace {

/// Keeps what it hears, each object once.
class Recorder : public KOVIDibUndoRedoRecorder {
public:
    // Must be called while the object still lives. Locate answers a position counted from one, or
    // 0 where there is none, so an object that changes twice is kept once.
    void OnModification(const KOVBaseUnknown_var& object) override
    {
        EXPECT_FALSE(object.IsNull()) << "it was deleted before";
        if (!modified.Locate(object)) modified.Append(object);
    }
    void OnDeletion(const KOVBaseUnknown_var& object) override
    {
        if (isBroken) throw std::runtime_error("full");
        if (!deleted.Locate(object)) deleted.Append(object);
    }
    bool isBroken = false;
    KOVListValKOVBaseUnknown_var modified, deleted;
};

// Gives each test a second view, a text in the first view and a recorder of its own that is told
// of changes and deletions.
class Undo : public TestDrawing {
protected:
    // The members are set up before this body runs, so the making of the second view and of the
    // text does not reach this recorder.
    Undo() { KOVDibModelerUndoRedoServices::SetRecorder(KOVBaseUnknown_var(recorder_)); }
    // Forgets earlier changes, runs the new one and looks for the object. The list then stays
    // until the next call, so a test can look up further objects in recorder_ afterwards.
    bool Records(const KOVBaseUnknown_var& object, const std::function<void()>& change) const
    {
        recorder_->modified.RemoveAll();
        change();
        return recorder_->modified.Locate(object);
    }
    // A handle turns null when its object is deleted, yet Locate still has to find it in the list.
    // Both must hold: the recorder was told, and the object is gone.
    bool RecordsDeletion(const KOVBaseUnknown_var& object, const std::function<void()>& deletion) const
    {
        recorder_->deleted.RemoveAll();
        deletion();
        return recorder_->deleted.Locate(object) && object.IsNull();
    }

    const KOVHandle<Recorder> recorder_{new Recorder};
    // Makes each view scale differ from the one before, 1.5, then 2.5, then 3.5, so that setting
    // it is a real change each time.
    int scale_ = 0;
    const KOVISpecObject_var other_ = drawing_->CreateView(sheet_, "Other", 0, 0);
    const KOVISpecObject_var text_ = KOVIAnnBaseFactory_var(view_)->CreateDrwText(10, 20, "text");
};

TEST_F(Undo, KnowsWhatIsKeptBesideTheAttributes)
{
    KOVVisPropertiesValues width;
    width.SetWidth(5);
    // Run twice below: the first call changes the width and must be recorded, the second writes
    // the same value and must not be.
    const auto setWidth = [&] {
        KOVIVisProperties_var(text_)->SetPropertiesAtt(width, KOVVPWidth, KOVGeometryLine, 0, 0);
    };
    EXPECT_TRUE(Records(text_, setWidth));
    EXPECT_FALSE(Records(text_, setWidth)) << "it is so already";
    EXPECT_TRUE(Records(text_, [&] { KOVIAnnLockAccess_var(text_)->SetLockEdition(1); }));
}

/// Keeps the properties of a feature and of all that belongs to it, and writes them back as an undo does.
class Snapshot {
public:
    // Makes a new feature of the same type for each component and, last, for the feature itself,
    // and copies the properties into it. It has to be made before the change that is to be taken
    // back.
    explicit Snapshot(const KOVISpecObject_var& feature)
    {
        KOVListValKOVBaseUnknown_var all = feature->ListComponents(KOVISpecObject::ClassId());
        all.Append(feature);
        for (const KOVISpecObject_var each : all) {
            const KOVISpecObject_var copy = each->GetFeatContainer()->CreateFeature(each->GetType());
            KOVIProperty_var(copy)->CopyFrom(KOVIProperty_var(each));
            kept_.emplace_back(each, copy);
        }
    }
    void WriteBack() const
    {
        for (const auto& [feature, copy] : kept_) KOVIProperty_var(feature)->CopyFrom(KOVIProperty_var(copy));
    }
    /// One value after the other.
    void WriteBack(const std::vector<std::string>& names) const
    {
        for (const auto& [feature, copy] : kept_)
            for (const std::string& name : names) {
                CORBAAny value;
                // A name that the copy lacks is taken off the feature as well. Otherwise a
                // property that the change had added would stay behind and could still alter the
                // drawing.
                if (Succeeded(KOVIProperty_var(copy)->GetValue(name.c_str(), value)))
                    KOVIProperty_var(feature)->SetValue(name.c_str(), value);
                else
                    KOVIProperty_var(feature)->RemoveProperty(name.c_str());
            }
    }

private:
    std::vector<std::pair<KOVISpecObject_var, KOVISpecObject_var>> kept_;
};

// Changes one thing about one feature, draws it, writes the old properties back and expects the
// very drawing from before. The properties are written directly and not through the setters that
// made the change, so the display has to notice by itself that it is out of date. Seven features,
// seven changes and two ways of writing back make 98 rounds.
TEST_F(Undo, ShowsThePropertiesThatAreWrittenBack)
{
    const KOVIAnnBaseFactory_var factory = view_;
    KOVIDftBalloon_var balloon;
    factory->CreateDftBalloon({1, 2}, {30, 40}, "1", balloon);
    KOVIDrwTable_var table;
    factory->CreateTable({50, 2}, 2, 1, {"a", "b"}, table);
    KOVIAnn2DSymbol_var symbol;
    factory->CreateSymbolFromReference(nullptr, {10, 20}, symbol);
    const KOVISpecObject_var content = KOVIAnnSymbolModel_var(symbol)->GetContent(),
                             inside = KOVIAnnBaseFactory_var(content)->CreateDrwText(7, 2, "inside");
    KOVDrawingGeometry(content).AddLine({1, 2}, {9, 5});
    KOVIDftArrow_var arrow;
    factory->CreateDftArrow({1, 2}, {30, 4}, arrow, KOVSymbolFilledArrow, KOVSymbolNone, nullptr, nullptr);
    KOVIDrwTextProperties_var(text_)->SetFrameType(KOVFrameRectangle);
    KOVIDrwTextProperties_var(symbol)->SetFrameType(KOVFrameRectangle);
    for (const KOVIDftElementWithLeader_var each : {text_, KOVISpecObject_var(symbol), KOVISpecObject_var(table)}) {
        KOVIDftLeader_var leader;
        each->AddLeader(0, {70, 10}, leader, KOVSymbolFilledArrow);
    }
    KOVDrawingDitto::Create(other_, view_, {});
    const KOVISpecObject_var line = geometry_.AddLine({1, 2}, {3, 4});
    const KOV2DViewpoint_var viewpoint(new KOV2DViewpoint);
    // The viewpoint stays attached over the rounds and gives the picture on the screen, whereas
    // draw(true) asks the sheet for one for paper. Either can be wrong while the other is right,
    // so both are compared.
    KOVVisManager::GetVisManager()->AttachTo(sheet_.GetObject(), viewpoint);
    const auto draw = [&](bool onPaper) {
        return KOVMakeSVG({onPaper ? KOVIDibPrintGeoVisu_var(sheet_)->BuildRep() : viewpoint->GetRep(), 420, 297});
    };

    std::vector<std::string> names{"AnchorPosition", "BlankingMode", "BoxSelection", "MirrorMode", "ScaleMode"};
    // Adds the 60 names from VisProp0.0 to VisProp5.9; 37, for example, gives VisProp3.7.
    for (int i = 0; i < 60; ++i) names.push_back("VisProp" + std::to_string(i / 10) + "." + std::to_string(i % 10));
    KOVVisPropertiesValues look;
    look.SetWidth(7), look.SetLineType(3), look.SetInheritance(1, KOVVPWidth);
    // Each parameter type asks the feature for an interface. Where it has none, the handle is null
    // and the change does nothing, so the drawing just has to stay as it was. The first change has
    // no such check and needs a feature with visual properties.
    const std::function<void(const KOVBaseUnknown_var&)> changes[] = {
        [&](const KOVIVisProperties_var& each) {
            for (const KOVVisPropertyType type : {KOVVPWidth, KOVVPLineType})
                each->SetPropertiesAtt(look, type, KOVGeometryLine);
        },
        [](const KOVIDrwTextProperties_var& each) { each && each->SetFrameColor(0, 200, 0, 255); },
        [](const KOVIDrwTextProperties_var& each) { each && each->SetFrameThickness(5); },
        [](const KOVIAnn2DSymbol_var& each) {
            if (each) KOVIDrwTextProperties_var(each)->SetAnchorPoint(KOVDrwAnchorPoint(25));
        },
        [](const KOVIAnn2DSymbol_var& each) {
            if (each) KOVIDrwTextProperties_var(each)->SetMirroring(KOVMirroringVertical);
        },
        [](const KOVIAnn2DSymbol_var& each) {
            if (each) KOVIDrwTextProperties_var(each)->SetScaleMode(KOVScaleApplied);
        },
        [](const KOVIAnn2DSymbol_var& each) {
            if (each) KOVIDrwTextProperties_var(each)->SetBlankingMode(KOVBlankingFull);
        },
    };
    drawing_->GetRoot()->Update();
    // Taken once, after an update, as the measure for the rounds below. A round that does not
    // restore its feature can make later ones fail too, so look at the first failure first.
    const std::string screen = draw(false), paper = draw(true);
    for (const KOVISpecObject_var& each : {text_, KOVISpecObject_var(balloon), KOVISpecObject_var(table),
                                           KOVISpecObject_var(symbol), inside, KOVISpecObject_var(arrow), line})
        for (std::size_t i = 0; i < std::size(changes); ++i)
            for (const bool atOnce : {false, true}) {
                const Snapshot before(each);
                changes[i](each);
                drawing_->GetRoot()->Update();
                // The changed state has to be drawn before it is taken back. Otherwise the display
                // might never hold the new look, and the comparison would prove nothing.
                draw(false);
                atOnce ? before.WriteBack() : before.WriteBack(names);
                drawing_->GetRoot()->Update();
                // Compared with == so that a failure does not print two whole drawings. The
                // message ends in the change and the way of writing back: "21" is change 2,
                // written back at once.
                EXPECT_TRUE(draw(false) == screen) << each->GetType() << ' ' << i << atOnce;
                EXPECT_TRUE(draw(true) == paper) << each->GetType() << ' ' << i << atOnce;
            }
}

TEST_F(Undo, KnowsBothPlacesOfWhatIsCarried)
{
    // Moves the text out of its view into the other one. The old place loses a component and the
    // new one gains it, so an undo needs both.
    const auto carry = [&] { KOVIAnnSet_var(other_)->AddAnnotation(text_.GetObject()); };
    EXPECT_TRUE(Records(view_, carry));
    EXPECT_TRUE(recorder_->modified.Locate(other_));
    const KOVISpecObject_var second = drawing_->CreateSheet("Second", 420, 297);
    EXPECT_TRUE(Records(sheet_, [&] { sheet_->MoveToList(other_, second, KOVKeySetDraftCatalog::SheetViews); }));
    EXPECT_TRUE(recorder_->modified.Locate(second));
}

TEST_F(Undo, KnowsPartsInSpaceProxiesAndIndicators)
{
    const KOVISpecObject_var capture = drawing_->CreateView(sheet_, "", 0, 0, 1, "DifCaptureApplicativeView");
    EXPECT_TRUE(Records(capture, [&] {
        KOVIDibSupportPlane_var(capture)->SetPlane(
            {KOVMathPoint(1, 2, 3), KOVMathVector(0, 1, 0), KOVMathVector(0, 0, 1)});
    }));

    KOVIAnn3DLeader_var leader;
    ASSERT_EQ(KOVIAnnEltWith3DLeader_var(text_)->Add3DLeader(0, {1, 2, 3}, leader, KOVSymbolFilledArrow), S_OK);
    // The leader itself must be recorded, not just the text that carries it, since the points that
    // an undo brings back are the leader's.
    EXPECT_TRUE(Records(leader, [&] { leader->SetPoint(1, 4, 5, 6); }));
    EXPECT_TRUE(Records(leader, [&] { leader->AddPoint(1, 4, 5, 7); }));
    EXPECT_TRUE(Records(leader, [&] { leader->RemovePoint(1); }));
    EXPECT_TRUE(RecordsDeletion(leader, [&] { KOVIAnnEltWith3DLeader_var(text_)->Remove3DLeader(1); }));

    // The indicator lies in a row, and the row in an element of the view. Its changes must be
    // recorded for the indicator itself; feature and indicator are two handles to that one object.
    const KOVISpecObject_var row = AddTo(AddTo(view_, "Elements", "DftGDT"), "IndicatorRows", "AnnIndicatorsRow"),
                             feature = AddTo(row, "Indicators", "AnnOrientationPlaneIndicator");
    const KOVIAnnAdjacentIndicator_var indicator = feature;
    EXPECT_TRUE(Records(feature, [&] { indicator->SetSymbol("<PARALLEL>"); }));
    EXPECT_TRUE(Records(feature, [&] { indicator->SetCaption("A"); }));
    EXPECT_TRUE(RecordsDeletion(feature, [&] { row->RemoveComponent(feature); }));

    const KOVISpecObject_var proxy = Add("Ann2DProxyText");
    EXPECT_TRUE(Records(proxy, [&] { KOVIAnnProxyModel_var(proxy)->SetProxyOf(text_); }));
    EXPECT_TRUE(Records(proxy, [&] { KOVIAnnProxyModel_var(proxy)->SetPosition(7, 8); }));
}

/// Counts what it hears.
class InstanceListener : public KOVIInstanceListener {
public:
    HRESULT OnInstanceChange(const KOVIInstance_var&) override { return ++heard, S_OK; }
    int heard = 0;
};

TEST_F(Undo, AndOthersHearWhenTheAttributesOfAnAnnotationChange)
{
    const KOVIAnnBaseFactory_var factory = view_;
    KOVIDrwTable_var table;
    ASSERT_EQ(factory->CreateTable({1, 2}, 1, 1, {"a"}, table), S_OK);
    KOVIDftBalloon_var balloon;
    ASSERT_EQ(factory->CreateDftBalloon({1, 2}, {3, 4}, "1", balloon), S_OK);
    for (const KOVIInstance_var instance :
         {KOVBaseUnknown_var(text_), KOVBaseUnknown_var(table), KOVBaseUnknown_var(balloon)}) {
        const KOVHandle<InstanceListener> listener(new InstanceListener);
        // Settles what the making of the annotation left open, so that it is not counted as a
        // change below.
        drawing_->GetRoot()->Update();
        EXPECT_EQ(instance->AddInstanceListener(KOVBaseUnknown_var(listener)), S_OK);
        // A listener that is there already answers S_FALSE and is not added again, so the single
        // removal below is enough to silence it.
        EXPECT_EQ(instance->AddInstanceListener(KOVBaseUnknown_var(listener)), S_FALSE);
        KOVIDrwTextProperties_var(instance)->SetFontSize(7);
        drawing_->GetRoot()->Update();
        // Reads the count and sets it back to 0, so that the next check shows that an update
        // without a change tells nobody.
        EXPECT_GT(std::exchange(listener->heard, 0), 0) << instance->IsA();
        drawing_->GetRoot()->Update();
        EXPECT_EQ(listener->heard, 0) << instance->IsA();
        instance->RemoveInstanceListener(KOVBaseUnknown_var(listener));
        KOVIDrwTextProperties_var(instance)->SetFontSize(6);
        drawing_->GetRoot()->Update();
        EXPECT_EQ(listener->heard, 0) << instance->IsA();
    }
}

/// Deletes what it hears of.
class Reaper : public KOVIAnnModifListener {
public:
    // Each of these calls deletes the annotation while the method that sent the news may still be
    // at work on it. Whatever runs after the news has to cope with an object that is gone.
    void OnAnnMove(KOVBaseUnknown* annotation) override { Delete(annotation); }
    void OnAnnRotate(KOVBaseUnknown* annotation) override { Delete(annotation); }
    void OnAnnAddLeader(KOVBaseUnknown* annotation) override { Delete(annotation); }
    void OnAnnRemoveLeader(KOVBaseUnknown* annotation) override { Delete(annotation); }
    void OnAnnModifLeader(KOVBaseUnknown* annotation) override { Delete(annotation); }
    void OnViewScaleModified(KOVBaseUnknown* annotation) override { Delete(annotation); }

private:
    static void Delete(const KOVIDibApplicativeDelete_var& annotation) { annotation->Delete(); }
};

// Sets 4 kinds of annotation against 13 changes, which makes 52 rounds. In each the listener
// deletes the annotation when it hears of it; afterwards the annotation must be gone and no check
// may have failed.
TEST_F(Undo, AndListenersThatDeleteAnAnnotationDoNoHarm)
{
    const KOVIAnnBaseFactory_var factory = view_;
    // These are functions and not finished objects, because each round loses its annotation and
    // needs a new one.
    const std::function<KOVBaseUnknown_var()> kinds[] = {
        [&] { return KOVBaseUnknown_var(factory->CreateDrwText(10, 20, "text")); },
        [&] {
            KOVIDftBalloon_var balloon;
            factory->CreateDftBalloon({1, 2}, {30, 40}, "1", balloon);
            return KOVBaseUnknown_var(balloon);
        },
        [&] {
            KOVIDrwTable_var table;
            factory->CreateTable({1, 2}, 1, 1, {"a"}, table);
            return KOVBaseUnknown_var(table);
        },
        [&] {
            KOVIAnn2DSymbol_var symbol;
            factory->CreateSymbolFromReference(text_.GetObject(), {10, 20}, symbol);
            return KOVBaseUnknown_var(symbol);
        },
    };
    const KOVISpecObject_var edge = KOVDrawingGeometry(view_).AddLine({90, -50}, {90, 50});
    // Fetches the first leader anew for each call, so no handle to it is kept over a change that
    // may delete it.
    auto getLeader = [](const KOVIDftElementWithLeader_var& element) {
        KOVIDftLeader_var leader;
        element->GetLeader(1, leader);
        return KOVIDrwLeader_var(leader);
    };
    const struct {
        const char* name;
        std::function<void(const KOVBaseUnknown_var&)> act;
    } changes[] = {
        {"move", [](const KOVBaseUnknown_var& each) { KOVIDrwAnnotation_var(each)->Move(5, 6); }},
        {"position",
         [](const KOVBaseUnknown_var& each) {
             KOVIDftAnnotation_var(each)->SetPosition({5, 6}, {});
         }},
        {"turn", [](const KOVBaseUnknown_var& each) { KOVIDrwAnnotation_var(each)->SetOrientation(30); }},
        {"rotate", [](const KOVBaseUnknown_var& each) { KOVIDftAnnotation_var(each)->Rotate(1); }},
        {"slide", [](const KOVBaseUnknown_var& each) { KOVIDftElementWithLeader_var(each)->SlideAlongLeader(7, 8); }},
        {"leader",
         [](const KOVBaseUnknown_var& each) {
             KOVIDftLeader_var leader;
             KOVIDftElementWithLeader_var(each)->AddLeader(0, {50, 60}, leader, KOVSymbolFilledArrow);
         }},
        {"remove", [](const KOVBaseUnknown_var& each) { KOVIDftElementWithLeader_var(each)->RemoveLeader(1); }},
        {"pull a leader", [&](const KOVBaseUnknown_var& each) { getLeader(each)->SetPoint(1, 8, 9); }},
        {"bend a leader",
         [&](const KOVBaseUnknown_var& each) {
             getLeader(each)->AddPoint(1, 8, 9);
             getLeader(each)->RemovePoint(2);
         }},
        {"tie a leader",
         [&](const KOVBaseUnknown_var& each) { getLeader(each)->SetAssociativePosition(edge.GetObject(), {}, {}); }},
        {"follow an edge",
         [&](const KOVBaseUnknown_var& each) {
             // The orientation is tied and updated first, then the edge moves by 3. So the
             // annotation is also reached through the geometry that it depends on, without being
             // touched itself.
             getLeader(each)->SetAssociativeOrientation(edge.GetObject(), KOVAssProjectingAligned);
             drawing_->GetRoot()->Update();
             KOVDrawingGeometry::Move(edge, {3, 0});
         }},
        {"scale",
         [&](const KOVBaseUnknown_var&) {
             // Acts on the view and not on the annotation, whose listener must hear of it all the
             // same.
             KOVIDftViewPositioning_var(view_)->SetPositioning(0, 0, 0, 1.5 + scale_++);
         }},
        {"carry", [&](const KOVBaseUnknown_var& each) { KOVIAnnSet_var(other_)->AddAnnotation(each.GetObject()); }},
    };
    const KOVBaseUnknown_var reaper(new Reaper);
    for (const auto& make : kinds)
        for (const auto& change : changes) {
            // Stands before the annotation is made, so that it gathers failed checks from the
            // whole round.
            const KOVCheckLog log;
            const KOVBaseUnknown_var annotation = make();
            KOVIDftLeader_var leader;
            // The leader has to come before the listener: adding one is news too and would delete
            // the annotation at once. Several of the changes need it as leader 1.
            KOVIDftElementWithLeader_var(annotation)->AddLeader(0, {70, 10}, leader, KOVSymbolFilledArrow);
            drawing_->GetRoot()->Update();
            // Listens only after the update, so that the deletion comes from the change under test
            // and not from the making.
            KOVIAnnModif_var(annotation)->AddModifListener(reaper.GetObject());
            change.act(annotation);
            drawing_->GetRoot()->Update();
            EXPECT_TRUE(annotation.IsNull()) << annotation->IsA() << ' ' << change.name;
            for (const KOVFailedCheck& each : log.GetFailures())
                ADD_FAILURE() << annotation->IsA() << ' ' << change.name << ": " << each.text;
        }
}

/// Breaks down at the first news.
class BrokenListener : public Reaper {
public:
    void OnViewScaleModified(KOVBaseUnknown*) override
    {
        // exchange answers the old value: false the first time, which throws, and true from then
        // on, which leads to the note. The flag is set before the throw, so the error comes just
        // once.
        if (!std::exchange(isBroken_, true)) throw std::runtime_error("busy");
        Note("heard");
    }

private:
    bool isBroken_ = false;
};

// When the listener throws, the error must reach the caller with the text already in its new view.
// Listener and display must go on working afterwards.
TEST_F(Undo, AnErrorOfAListenerComesAfterTheCarriage)
{
    const KOVBaseUnknown_var listener(new BrokenListener);
    const KOV2DViewpoint_var viewpoint(new KOV2DViewpoint);
    KOVVisManager::GetVisManager()->AttachTo(other_.GetObject(), viewpoint);
    KOVIAnnModif_var(text_)->AddModifListener(listener.GetObject());
    EXPECT_THROW(KOVIAnnSet_var(other_)->AddAnnotation(text_.GetObject()), std::runtime_error);
    EXPECT_TRUE(text_->GetFather() == other_);
    TakeLog();
    // The listener is still signed on after its error and hears of the scale of the view that the
    // text is now in.
    KOVIDftViewPositioning_var(other_)->SetPositioning(0, 0, 0, 3);
    EXPECT_EQ(TakeLog(), "heard ");
    // The one child is the text, which has reached the display in spite of the error.
    EXPECT_EQ(KOVSysDynamicCast<KOV2DBagRep>(viewpoint->GetRep().GetObject())->GetChildren().Size(), 1);
}

TEST_F(Undo, LeavesOutWhatWasNeverInTheDrawing)
{
    KOVIDrwTable_var table;
    ASSERT_EQ(KOVIAnnBaseFactory_var(view_)->CreateTable({1, 2}, 2, 2, {"a", "b", "c", "d"}, table), S_OK);
    EXPECT_EQ(table->InsertRows(0, 1), S_OK);
    EXPECT_EQ(table->InsertRows(1, 1), S_OK);
    // The recorder is new in this test, so an empty list means that neither insertion reported a
    // deletion. Parts that were made and dropped on the way must not turn up in an undo.
    EXPECT_TRUE(recorder_->deleted.IsEmpty());
}

// The recorder throws when it is told of a deletion. The deletion must be carried through all the
// same and the error passed on afterwards, so that nothing half deleted is left behind.
TEST_F(Undo, AnErrorOfTheRecorderComesAfterTheDeletion)
{
    const KOVIAnnBaseFactory_var factory = view_;
    KOVIDrwTable_var table, second;
    ASSERT_EQ(factory->CreateTable({1, 2}, 2, 1, {"a", "b"}, table), S_OK);
    KOVIAnn2DSymbol_var symbol;
    ASSERT_EQ(factory->CreateSymbolFromReference(nullptr, {10, 20}, symbol), S_OK);
    EXPECT_EQ(KOVIAnnSet_var(symbol)->AddAnnotation(factory->CreateDrwText(1, 2, "inside").GetObject()), S_OK);
    KOVIDftArrow_var arrow;
    ASSERT_EQ(
        factory->CreateDftArrow({1, 2}, {3, 4}, arrow, KOVSymbolFilledArrow, KOVSymbolFilledArrow, nullptr, nullptr),
        S_OK);
    const KOVISpecObject_var line = geometry_.AddLine({1, 2}, {3, 4});
    const int features = container_->GetNumberOfFeatures();
    // Set after the features are built and counted, so that the errors come from the deletions
    // below.
    recorder_->isBroken = true;
    // Two rows become one and the container holds fewer features than before, although the call
    // throws.
    EXPECT_THROW(table->DeleteRow(1), std::runtime_error);
    int rows = 0;
    table->GetNbRows(rows);
    EXPECT_EQ(rows, 1);
    EXPECT_LT(container_->GetNumberOfFeatures(), features);
    for (const KOVISpecObject_var& each :
         {text_, KOVISpecObject_var(table), KOVISpecObject_var(symbol), KOVISpecObject_var(arrow), line}) {
        const KOVIDibApplicativeDelete_var deletion = each;
        // A feature without a delete of its own is removed through its view. The void(...) gives
        // both branches of the conditional the same type.
        EXPECT_THROW(deletion ? void(deletion->Delete()) : view_->RemoveComponent(each), std::runtime_error);
        EXPECT_TRUE(each.IsNull()) << each->GetType();
    }
    EXPECT_TRUE(KOVIAnnAnnotationSet_var(view_)->IsEmpty());
    recorder_->isBroken = false;
    // Builds the view anew for paper, which shows that nothing deleted is still drawn.
    EXPECT_TRUE(KOVSysDynamicCast<KOV2DBagRep>(KOVIDibPrintGeoVisu_var(view_)->BuildRep().GetObject())
                    ->GetChildren()
                    .IsEmpty());
}

TEST_F(Undo, AndOthersHearWhatAViewRemoves)
{
    const KOVISpecObject_var arrow = Add("DftArrow"), element = Add("AnnCallout");
    int heard = 0;
    KOVIModelEvents_var(view_)->GetDispatcher()->AddCallback(
        view_, KOVModelConnexion, [&](const char*, KOVBaseUnknown*, const KOVNotification* notification, int) {
            // A deletion adds 1 and other news adds 0, so the count is that of the deletions
            // alone.
            heard += notification->IsAKindOf(KOVDelete::ClassName());
        });
    EXPECT_TRUE(RecordsDeletion(text_, [&] { KOVIAnnAnnotationSet_var(view_)->RemoveAnnotation(text_.GetObject()); }));
    EXPECT_EQ(heard, 1);
    EXPECT_EQ(KOVIAnnAnnotationSet_var(view_)->RemoveAllAnnotations(), S_OK);
    EXPECT_TRUE(arrow.IsNull() && element.IsNull());
    // One for the text before, and one each for the arrow and the callout: 1 + 2 = 3.
    EXPECT_EQ(heard, 3);
}

} // namespace
