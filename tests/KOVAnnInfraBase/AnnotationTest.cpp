// The life of an annotation in a drawing: it is made, moved, turned, tied to elements, switched off and deleted, and
// everybody who listens hears of it.
#include "CORBAAny.h"
#include "DftAssociativityMode.h"
#include "DftOrientationReference.h"
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVCompDrwUpdateAdapter.h"
#include "KOVDrwAnnotationAdapter.h"
#include "KOVDrwGenericFactory.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVDrwTextModify.h"
#include "KOVIActivate.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnn3DLeader.h"
#include "KOVIAnnAssociativityManager.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnIsolate.h"
#include "KOVIAnnLinks.h"
#include "KOVIAnnSet.h"
#include "KOVIDftAnnotation.h"
#include "KOVIDif2DShape.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwLeader.h"
#include "KOVIEventPublisher.h"
#include "KOVIModelEvents.h"
#include "KOVIOsmExtendable.h"
#include "KOVIProperty.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIVisProperties.h"
#include "KOVKeysDifLine.h"
#include "KOVKeysDrwAnnotation.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVKeysDrwAnnSymbol.h"
#include "KOVKeysDrwAssociativeOrientation.h"
#include "KOVKeysDrwLeader.h"
#include "KOVMathConstant.h"
#include "KOVNotification.h"
#include "StubKOVIAnnExtensionBehavior.h"
#include "StubKOVIDftAnnotationAppExtension.h"
#include "StubKOVIDrwAssociativePosition.h"
#include "StubKOVIDrwDrwConnector.h"
#include "TestDrawing.h"
#include "TIEKOVIAnnEltWith3DLeader.h"
#include "TIEKOVIBuild.h"
#include "TIEKOVIDrwAnnotation.h"
#include "TIEKOVIDrwAnnotationComponent.h"
#include "TIEKOVIDrwEltWithLeader.h"

// The classes below are bound to these types at the end of the file. TestDrawing::Make and the
// Factory create features of them by these names.
KOV_TEST_TYPE(NoteType, "DrwAnnotationComponent")
KOV_TEST_TYPE(ApplicationType, "DrwParmLink")
KOV_TEST_TYPE(ConnectorType, "DrwDimSystem")
KOV_TEST_TYPE(NowhereType, "DrwAssociativePosition")

namespace {

namespace Keys = KOVKeySetDraftCatalog;

// --- a kind of annotation

class TestAnnotation : public KOVDrwAnnotationAdapter {
public:
    using KOVDrwAnnotationAdapter::KOVDrwAnnotationAdapter;
    const char* GetAnnotationTypeName() const { return "TestAnnotation"; }
    // The four corners stay as the caller passed them; no test here depends on the size of the
    // box.
    void GetTextBox(KOVMathPoint2D&, KOVMathPoint2D&, KOVMathPoint2D&, KOVMathPoint2D&) {}
    // Offers two anchor points, both of kind 1. The comma expression fills both lists before S_OK
    // is returned.
    HRESULT GetLeaderAnchorPoints(KOVListValKOVMathPoint2D& points, KOVRawCollint& kinds) override
    {
        return points = {{1, 2}, {3, 4}}, kinds = {1, 1}, S_OK;
    }
    // Forwards to the adapter, so a test that calls Move exercises the adapter's own checks, ties
    // and notifications.
    void Move(double dx, double dy) override { DoMove(dx, dy); }
    // The flag is static because tests don't hold the TestAnnotation object, only interfaces of
    // the feature. A test that sets it has to reset it, or later tests would get S_FALSE for their
    // changes.
    bool IsAReferenceForProxy() override { return shownByProxy; }
    static inline bool shownByProxy = false;
};

// Makes features of NoteType. No style is applied, so the tests start from a feature without
// stored choices, and the second argument of GetInitSUH stays as it was.
class Factory : public KOVDrwGenericFactory {
public:
    using KOVDrwGenericFactory::KOVDrwGenericFactory;

protected:
    HRESULT ApplyStyle(const KOVISpecObject_var&) override { return S_OK; }
    void GetInitSUH(KOVUnicodeString& type, KOVUnicodeString&, KOVUnicodeString& catalog) override
    {
        type = NoteType;
        catalog = "DraftCatalog.feat";
    }
};

// --- what hangs on it

/// Connects the feature that it belongs to.
class Connector : public StubKOVIDrwDrwConnector<> {
public:
    using StubKOVIDrwDrwConnector::StubKOVIDrwDrwConnector;
    // The father depends on where the connector was put: one that was added to the view connects
    // the view itself.
    HRESULT GetConnectedElement(KOVISpecObject_var& element) override
    {
        return element = KOVISpecObject_var(this)->GetFather(), S_OK;
    }
};

// --- who has a say, and who hears

class ExtensionBehavior : public StubKOVIAnnExtensionBehavior<> {
public:
    using StubKOVIAnnExtensionBehavior::StubKOVIAnnExtensionBehavior;
    bool AreExtensionsAllowed() override { return true; }
};

/// Keeps annotations in the upper half of a view and lets them stand at right angles only.
class Application : public StubKOVIDftAnnotationAppExtension<> {
public:
    using StubKOVIDftAnnotationAppExtension::StubKOVIDftAnnotationAppExtension;
    // The argument is both question and answer: 3.4 comes back as 3, and a negative y is refused.
    // The value 666 becomes NaN while the result is still S_OK, which tests whether the caller
    // checks what an application hands back.
    HRESULT CheckPositionChange(double& x, double& y) override
    {
        // The function is taken out before it is called. It may set a position itself and so lead
        // back here, and must not run a second time then.
        if (const auto act = std::exchange(doesMeanwhile, nullptr)) act();
        if (x == 666) x = std::nan("");
        x = std::round(x);
        return y < 0 ? E_FAIL : S_OK;
    }
    // Runs after a position was accepted and writes into the log that TakeLog reads, so the log
    // shows whether the application hears of a change before the other listeners.
    void PositionChanged(double x, double y) override
    {
        Note("at " + std::to_string(int(x)) + "," + std::to_string(int(y)));
    }
    // 720 has to be caught first, because as a multiple of 90 it would pass the check below. It is
    // answered with infinity and S_OK, the counterpart of the NaN for positions.
    HRESULT CheckOrientationChange(double& angle) override
    {
        if (angle == 720) return angle = HUGE_VAL, S_OK;
        return std::fmod(angle, 90) != 0 ? E_FAIL : S_OK;
    }
    void OrientationChanged(double angle) override { Note("turned to " + std::to_string(int(angle))); }

    // Static, since a test has no access to the extension object. It holds at most one action,
    // which the next check of a position uses up.
    static inline std::function<void()> doesMeanwhile;
};

class Annotation : public TestDrawing {
protected:
    void SetUp() override
    {
        // Counted before the annotation is made, so that a test can tell whether deleting it
        // leaves any feature behind.
        features_ = container_->GetNumberOfFeatures();
        // Keeps the matrix of the last KOVDrwTextModify that the view dispatched; notifications of
        // other kinds leave matrix_ alone. The const_cast only serves the cast to the derived
        // type, as nothing is written through the pointer.
        KOVIModelEvents_var(view_)->GetDispatcher()->AddCallback(
            view_, KOVModelConnexion, [this](const char*, KOVBaseUnknown*, const KOVNotification* notification, int) {
                if (auto* moved = KOVSysDynamicCast<KOVDrwTextModify>(const_cast<KOVNotification*>(notification)))
                    matrix_ = moved->Get3x3Matrix();
            });
        feature_ = Listen(Make());
        annotation_ = feature_;
        // A fatal failure in SetUp keeps the body of the test from running, so the tests can use
        // annotation_ without checking it.
        ASSERT_TRUE(annotation_);
    }

    // Creates an annotation and puts it into the context of the view. It hides the function of the
    // same name in TestDrawing, which is why the tests write TestDrawing::Make when they want a
    // feature of a given type.
    KOVISpecObject_var Make()
    {
        Factory factory(view_.GetObject());
        const KOVISpecObject_var feature = factory.CreateNewFeatInstance();
        EXPECT_EQ(factory.SetInContext(feature, true), S_OK);
        return feature;
    }
    // The result of the call is ignored, so a failure that leaves the arguments untouched would
    // look like the position (0, 0).
    KOVMathPoint2D GetPosition()
    {
        double x = 0, y = 0;
        annotation_->GetPosition(x, y);
        return {x, y};
    }
    // Adds a further application with each call. A test uses this to get two of them on one
    // annotation.
    void AddApplication() { KOVIOsmExtendable_var(feature_)->AddExtension(TestDrawing::Make(ApplicationType)); }

    int features_ = 0;
    KOVISpecObject_var feature_;
    KOVIDrwAnnotationComponent_var annotation_;
    KOV3x3Matrix matrix_;
};

TEST_F(Annotation, IsHeardOfInEachStepOfItsLife)
{
    EXPECT_EQ(annotation_->SetPosition(10, 20), S_OK);
    EXPECT_EQ(TakeLog(), "OnAnnMove ") << "whoever sets a position announces the annotation himself";
    // Unlike SetPosition, Move records the change and sends a notification. From (10, 20) it goes
    // by (1, 2) to (11, 22), and the matrix holds 11, not 1.
    annotation_->Move(1, 2);
    EXPECT_EQ(TakeLog(), "OnAnnMove recorded KOVDrwTextModify ");
    EXPECT_EQ(GetPosition(), KOVMathPoint2D(11, 22));
    EXPECT_EQ(matrix_.translation.x, 11) << "the notification tells the new place, not the way";

    // Rotate adds to the present angle, 30 + 15 = 45, and announces each turn with a general
    // KOVModify instead of a matrix.
    EXPECT_EQ(annotation_->Rotate(30), S_OK);
    EXPECT_EQ(annotation_->Rotate(15), S_OK);
    EXPECT_EQ(annotation_->GetOrientation(), 45);
    EXPECT_EQ(TakeLog(), "OnAnnRotate recorded KOVModify OnAnnRotate recorded KOVModify ");

    int inactive = 0;
    KOVIActivate_var(feature_)->Deactivate();
    KOVIActivate_var(feature_)->IsInactive(inactive);
    EXPECT_EQ(inactive, 1);
    KOVIActivate_var(feature_)->Activate();
    EXPECT_EQ(TakeLog(), "recorded KOVModify recorded KOVModify ");

    // Deleting announces the annotation while it still exists, then records the deletion.
    // Afterwards feature_ is null, although the test never cleared it.
    EXPECT_EQ(KOVAnnModelToolbox::DeleteSpec(feature_.GetObject()), S_OK);
    EXPECT_EQ(TakeLog(), "KOVDelete recorded deletion ");
    EXPECT_TRUE(feature_.IsNull());
    EXPECT_EQ(container_->GetNumberOfFeatures(), features_) << "nothing is left";

    // The log collects the checks that fail while it lives. The pointer is null by now, so the
    // second deletion has to fail with one reported check and without telling any listener.
    const KOVCheckLog log;
    EXPECT_EQ(KOVAnnModelToolbox::DeleteSpec(feature_.GetObject()), E_UNEXPECTED);
    ASSERT_EQ(log.GetFailures().size(), 1u);
    EXPECT_EQ(log.GetFailures()[0].expression, "Unsupported component or already removed one");
    EXPECT_EQ(TakeLog(), "");
}

TEST_F(Annotation, GoesTheSmallStepsOfEnlargedViews)
{
    annotation_->SetPosition(10, 20);
    // A hundred steps of 0.0008 and -0.0004 add up to 0.08 and -0.04, hence (10.08, 19.96). If a
    // single step were taken for no movement because it is so small, the whole way would be lost.
    for (int i = 0; i < 100; ++i) annotation_->Move(0.0008, -0.0004);
    EXPECT_LT(GetPosition().DistanceTo({10.08, 19.96}), 1e-9);
    for (int i = 0; i < 100; ++i) annotation_->Rotate(0.0008);
    EXPECT_NEAR(annotation_->GetOrientation(), 0.08, 1e-9);
}

TEST_F(Annotation, LetsAnApplicationAdjustAndRefuse)
{
    AddApplication();
    // The application rounds 3.4 to 3, and the rounded place is what is stored. It also hears of
    // it before OnAnnMove is logged.
    EXPECT_EQ(annotation_->SetPosition(3.4, 5), S_OK);
    EXPECT_EQ(GetPosition(), KOVMathPoint2D(3, 5));
    EXPECT_EQ(TakeLog(), "at 3,5 OnAnnMove ");
    EXPECT_EQ(annotation_->Rotate(90), S_OK);
    EXPECT_EQ(TakeLog(), "turned to 90 OnAnnRotate recorded KOVModify ");

    // A negative y and an angle that is no multiple of 90 are refused. The result of the
    // application is passed on, and position and angle keep their old values.
    EXPECT_EQ(annotation_->SetPosition(4, -5), E_FAIL);
    EXPECT_EQ(annotation_->Rotate(1), E_FAIL);
    EXPECT_EQ(GetPosition(), KOVMathPoint2D(3, 5));
    EXPECT_EQ(annotation_->GetOrientation(), 90);
    EXPECT_EQ(TakeLog(), "") << "nobody hears of what didn't happen";

    // Move asks the application too: from (3, 5) it would lead to y = -5. It has no result to tell
    // this, so the unchanged position and the empty log have to show it.
    annotation_->Move(0, -10);
    EXPECT_EQ(GetPosition(), KOVMathPoint2D(3, 5));
    EXPECT_EQ(TakeLog(), "");

    // The application agrees here but hands back NaN or infinity. The result is E_INVALIDARG
    // rather than E_FAIL, and nothing is stored or announced.
    EXPECT_EQ(annotation_->SetPosition(666, 6), E_INVALIDARG) << "what it wants itself is no place";
    EXPECT_EQ(annotation_->SetOrientation(720), E_INVALIDARG);
    EXPECT_EQ(TakeLog(), "");
    const KOVISpecObject_var line = geometry_.AddLine({0, 50}, {100, 50});
    // Ties the annotation to the line at y = 50 in the middle of the check for (20, 30). The
    // position has to be worked out with the ties as they are after the check, which gives (20,
    // 50).
    Application::doesMeanwhile = [&] {
        EXPECT_EQ(annotation_->SetAssociativePosition(line.GetObject(), 0, false, {}, {}), S_OK);
    };
    EXPECT_EQ(annotation_->SetPosition(20, 30), S_OK);
    EXPECT_EQ(GetPosition(), KOVMathPoint2D(20, 50)) << "it was tied meanwhile";
    // Untied again, so that the refusal below can only come from the two applications.
    annotation_->RemoveAssociativePosition();

    AddApplication();
    EXPECT_EQ(annotation_->SetPosition(6, 6), E_FAIL) << "two applications at once have no say, and nobody else has";
}

// --- associations

/// Geometry that somebody only shows, such as a preview: it lies in no document.
class Preview : public KOVIDifLine {
public:
    // The line lies at y = 60, so an annotation at (10, 20) that goes to it ends up at (10, 60).
    void GetEndPoints(KOVMathPoint2D& start, KOVMathPoint2D& end) override { start = {0, 60}, end = {100, 60}; }
};

TEST_F(Annotation, FollowsTheElementThatItsPositionIsTiedTo)
{
    const KOVISpecObject_var element = geometry_.AddLine({0, 50}, {100, 50});
    TakeLog();
    annotation_->SetPosition(10, 20);
    // No element at all is an invalid argument, whereas the preview only can't be stored in an
    // association. In the second case the annotation has already moved when the call fails.
    EXPECT_EQ(annotation_->SetAssociativePosition(nullptr, 0, false, {}, {}), E_INVALIDARG);
    const KOVBaseUnknown_var preview(new Preview);
    EXPECT_EQ(annotation_->SetAssociativePosition(preview.GetObject(), 0, false, {}, {}), E_FAIL);
    EXPECT_EQ(TakeLog(), "OnAnnMove OnAnnMove ") << "it goes to an element that it can't be tied to, too";
    EXPECT_EQ(GetPosition(), KOVMathPoint2D(10, 60));
    annotation_->SetPosition(10, 20);
    // With false as third argument the annotation goes onto the element. With true it would stay
    // where it is and keep its distance.
    EXPECT_EQ(annotation_->SetAssociativePosition(element.GetObject(), 0, false, {}, {}), S_OK);
    EXPECT_EQ(GetPosition(), KOVMathPoint2D(10, 50)) << "it goes to the element";
    TakeLog();
    // The step would lead to (15, 55), but the tie brings it back to the line at (15, 50). The
    // notification has to carry this final place, or the picture would differ from the model.
    annotation_->Move(5, 5);
    EXPECT_EQ(GetPosition(), KOVMathPoint2D(15, 50)) << "and stays on it";
    EXPECT_EQ(matrix_.translation.y, 50);

    KOVIDrwAssociativePosition_var position;
    annotation_->GetAssociativePosition(position);
    // Replacing an association deletes the former one. Here both are the same, so deleting it
    // would leave position null.
    EXPECT_EQ(annotation_->SetAssociativePosition(position), S_OK);
    EXPECT_FALSE(position.IsNull()) << "setting the one that is there changes nothing";

    // A moved element takes the annotation along with the next build: (15, 50) plus (2, 30) is
    // (17, 80).
    KOVDrawingGeometry::Move(element, {2, 30});
    feature_->Build();
    EXPECT_EQ(GetPosition(), KOVMathPoint2D(17, 80));
    // Without its element the association is removed by the build, which still succeeds, and the
    // annotation stays at its last place.
    KOVAnnModelToolbox::DeleteSpec(element.GetObject());
    EXPECT_EQ(feature_->Build(), 0);
    EXPECT_TRUE(position.IsNull()) << "an association without element goes with the next build";
    EXPECT_EQ(GetPosition(), KOVMathPoint2D(17, 80));
}

/// A place on an element that has none at the moment, like a point on a curve that is being edited.
class Nowhere : public StubKOVIDrwAssociativePosition<> {
public:
    using StubKOVIDrwAssociativePosition::StubKOVIDrwAssociativePosition;
    // It names itself as the element, so the association counts as having one; only its point is
    // missing.
    HRESULT GetElement(KOVBaseUnknown_var& element) override { return element = this, S_OK; }
    // The point is filled in although the call fails. Whoever ignored the result would send the
    // annotation to (-7, -7), which the test would notice.
    HRESULT GetPoint(KOVMathPoint2D& point) override { return point = {-7, -7}, E_FAIL; }
};

TEST_F(Annotation, StaysWhereItIsWhileItsElementHasNoPlaceForIt)
{
    annotation_->SetPosition(10, 20);
    // An association without a place can be set, but it must not move the annotation, neither now
    // nor in a build.
    EXPECT_EQ(annotation_->SetAssociativePosition(TestDrawing::Make(NowhereType)), S_OK);
    EXPECT_EQ(GetPosition(), KOVMathPoint2D(10, 20));
    EXPECT_EQ(feature_->Build(), 0);
    EXPECT_EQ(GetPosition(), KOVMathPoint2D(10, 20));
    // With no point to hold it back, the annotation moves freely by the full step.
    annotation_->Move(1, 2);
    EXPECT_EQ(GetPosition(), KOVMathPoint2D(11, 22));
}

TEST_F(Annotation, ChangesFromOneElementToAnother)
{
    const int features = container_->GetNumberOfFeatures();
    const KOVISpecObject_var line = geometry_.AddLine({0, 50}, {100, 50}), hole = geometry_.AddCircle({30, 20}, 5);
    annotation_->SetPosition(40, 20);
    // The annotation is 30 below the line and stays there, because true asks for the distance to
    // be kept.
    EXPECT_EQ(annotation_->SetAssociativePosition(line.GetObject(), 0, true, {}, {}), S_OK);
    EXPECT_EQ(GetPosition(), KOVMathPoint2D(40, 20)) << "it keeps its distance";
    // The nearest point of the circle around (30, 20) with radius 5, seen from (40, 20), is (35,
    // 20).
    EXPECT_EQ(annotation_->SetAssociativePosition(hole.GetObject(), 0, false, {}, {}), S_OK);
    EXPECT_EQ(GetPosition(), KOVMathPoint2D(35, 20));
    // Only the hole may count now. Its step of (1, 2) gives (36, 22); a tie to the line that was
    // still at work would add to that.
    KOVDrawingGeometry::Move(line, {7, 7});
    KOVDrawingGeometry::Move(hole, {1, 2});
    feature_->Build();
    EXPECT_EQ(GetPosition(), KOVMathPoint2D(36, 22));

    KOVIDrwAssociativePosition_var position;
    annotation_->GetAssociativePosition(position);
    // Isolating cuts the tie to the hole but leaves the association in place. The hole moves on,
    // yet the annotation keeps the position it is given.
    EXPECT_EQ(KOVIAnnIsolate_var(position)->Isolate(0), S_OK);
    KOVDrawingGeometry::Move(hole, {10, 10});
    annotation_->SetPosition(3, 4);
    feature_->Build();
    EXPECT_EQ(GetPosition(), KOVMathPoint2D(3, 4)) << "an isolated one is free";
    EXPECT_EQ(annotation_->RemoveAssociativePosition(), S_OK);
    // Only the line and the hole have been added. The association to the line went when it was
    // replaced, the one to the hole when it was removed.
    EXPECT_EQ(container_->GetNumberOfFeatures(), features + 2) << "the geometry";
}

TEST_F(Annotation, FollowsAnotherOneAndTheLeadersOfAnother)
{
    const KOVISpecObject_var other = Make();
    annotation_->SetPosition(10, 20);
    KOVIDrwAnnotation_var(other)->SetPosition(100, 20);
    KOVIDrwLeader_var leader;
    // The leader ends at (60, 20) and gets a second point at (80, 20), so that it has a horizontal
    // piece to which something can be tied.
    ASSERT_EQ(KOVIDrwEltWithLeader_var(other)->AddLeader(0, {60, 20}, {}, leader), S_OK);
    leader->AddPoint(1, 80, 20);

    const KOVISpecObject_var beside = Make(), above = Make();
    // This one is (4, 1) away from feature_, and the next lies 5 above the middle of the leader's
    // piece between 60 and 80.
    KOVIDrwAnnotation_var(beside)->SetPosition(14, 21);
    KOVIDrwAnnotation_var(above)->SetPosition(70, 25);
    EXPECT_EQ(KOVIDrwAnnotation_var(beside)->SetAssociativePosition(feature_.GetObject(), 0, true, {}, {}), S_OK);
    EXPECT_EQ(KOVIDrwAnnotation_var(above)->SetAssociativePosition(leader.GetObject(), 0, true, {}, {}), S_OK);
    KOVDrwUpdateEngine::Update(drawing_->GetRoot());
    // The distance turns with the annotation: at (15, 25) and turned by 90 degrees, (4, 1) becomes
    // (-1, 4), which gives (14, 29). The leader only rises by 10, so the other one goes from (70,
    // 25) to (70, 35).
    annotation_->Move(5, 5);
    annotation_->Rotate(90);
    leader->SetPoint(1, 60, 30);
    leader->SetPoint(2, 80, 30);
    KOVDrwUpdateEngine::Update(drawing_->GetRoot());
    for (const auto& [annotation, expected] : {std::pair(beside, KOVMathPoint2D(14, 29)), {above, {70, 35}}}) {
        double x = 0, y = 0;
        KOVIDrwAnnotation_var(annotation)->GetPosition(x, y);
        EXPECT_LT(expected.DistanceTo({x, y}), 1e-9) << x << ", " << y;
    }
}

TEST_F(Annotation, RefusesToFollowWhatFollowsIt)
{
    const KOVISpecObject_var middle = Make(), last = Make();
    const KOVIDrwAnnotation_var second = middle, third = last;
    // Builds a chain in which middle follows feature_ and last follows middle. One link is a
    // position and the other an orientation, as both have to count when a ring is looked for.
    EXPECT_EQ(second->SetAssociativePosition(feature_.GetObject(), 0, true, {}, {}), S_OK);
    EXPECT_EQ(third->SetAssociativeOrientation(middle.GetObject(), {}), S_OK);
    // Following last would close the ring, and following itself would be the shortest ring. Both
    // are answered with S_FALSE and not with an error.
    EXPECT_EQ(annotation_->SetAssociativePosition(last.GetObject(), 0, true, {}, {}), S_FALSE);
    EXPECT_EQ(annotation_->SetAssociativeOrientation(last.GetObject(), {}), S_FALSE);
    EXPECT_EQ(annotation_->SetAssociativePosition(feature_.GetObject(), 0, true, {}, {}), S_FALSE);

    // An association made outside the annotation is refused with E_FAIL, and so is an empty one.
    const KOVIDrwAssociativeOrientation_var loose = TestDrawing::Make("DrwAssociativeOrientation");
    loose->SetElement(last);
    EXPECT_EQ(annotation_->SetAssociativeOrientation(loose), E_FAIL);
    EXPECT_EQ(annotation_->SetAssociativeOrientation(KOVIDrwAssociativeOrientation_var()), E_FAIL);

    // A stored document may have them nevertheless.
    EXPECT_EQ(KOVISpecAttrAccess_var(feature_)->SetSpecObject(Keys::DrwAnnotationAssocOri, loose), S_OK);
    // A ring must not make a build or an update run forever; both have to come to an end and
    // report success.
    for (const KOVISpecObject_var& each : {feature_, middle, last}) EXPECT_EQ(each->Build(), 0);
    EXPECT_EQ(KOVDrwUpdateEngine::Update(feature_), S_OK);
    // The new annotation isn't part of the ring, so it may follow a member of it. The search for
    // rings has to end here as well, although it walks into one.
    EXPECT_EQ(KOVIDrwAnnotation_var(Make())->SetAssociativePosition(last.GetObject(), 0, true, {}, {}), S_OK);
}

TEST_F(Annotation, IsNotTiedToWhatIsGoneNorWhenItIsGoneItself)
{
    const KOVISpecObject_var line = geometry_.AddLine({0, 50}, {100, 50}), gone = geometry_.AddLine({0, 0}, {1, 1});
    KOVIDrwAssociativePosition_var position, lost;
    KOVIDrwAssociativeOrientation_var orientation;
    // Ties the annotation to the line that will be deleted and keeps this association in lost. The
    // next tie then replaces it, so lost stands for an association that is no longer in use.
    annotation_->SetAssociativePosition(gone.GetObject(), 0, true, {}, {});
    annotation_->GetAssociativePosition(lost);
    ASSERT_EQ(annotation_->SetAssociativePosition(line.GetObject(), 0, true, {}, {}), S_OK);
    ASSERT_EQ(annotation_->SetAssociativeOrientation(line.GetObject(), {}), S_OK);
    KOVAnnModelToolbox::DeleteSpec(gone.GetObject());
    const KOVIAnnLinks_var links = feature_;
    EXPECT_EQ(annotation_->SetAssociativePosition(gone.GetObject(), 0, true, {}, {}), E_INVALIDARG);
    EXPECT_EQ(annotation_->SetAssociativeOrientation(gone.GetObject(), {}), E_INVALIDARG);
    EXPECT_EQ(annotation_->SetAssociativePosition(lost), E_INVALIDARG);
    // An element that is gone is refused in the first place as well as in the last one, even if
    // the other entry is valid.
    EXPECT_EQ(links->SetLinks({line, nullptr, gone}), E_INVALIDARG);
    EXPECT_EQ(links->SetLinks({gone, nullptr, line}), E_INVALIDARG);
    const KOVISpecObject_var follower = Make();
    EXPECT_EQ(KOVIDrwAnnotation_var(follower)->SetAssociativePosition(feature_.GetObject(), 0, true, {}, {}), S_OK);
    // SetLinks looks for rings too, and its result is an error here, not the S_FALSE of the single
    // calls.
    EXPECT_EQ(links->SetLinks({line, nullptr, follower}), E_FAIL) << "it follows the annotation";
    // None of the refused calls left a trace: both ties still lead to the line, and the middle
    // entry is still empty.
    EXPECT_EQ(links->GetLinks(), (KOVListValKOVBaseUnknown_var{line, nullptr, line}));

    // The test keeps annotation_ beyond the deletion. Calls through it have to fail in an orderly
    // way and must not tie the line to a feature that is gone.
    KOVAnnModelToolbox::DeleteSpec(feature_.GetObject());
    EXPECT_TRUE(Failed(annotation_->SetAssociativePosition(line.GetObject(), 0, true, {}, {})));
    EXPECT_TRUE(Failed(annotation_->SetAssociativeOrientation(line.GetObject(), {})));
}

TEST_F(Annotation, TurnsWithItsElementAndStaysReadable)
{
    // An angle that would stand upside down is turned by 180 degrees: 120 becomes -60, and -150
    // becomes 30. For vertical elements the mode decides: 4 gives 90 for both directions of the
    // element, and 3 leaves -90 as it is. In mode 0, an annotation that is vertical already keeps
    // its direction, so 90 stays 90 with an element at -90.
    const struct {
        int mode;
        double before, element, after; // degrees
    } cases[] = {
        {0, 0, 30, 30},   {0, 0, 120, -60},  {0, 0, -150, 30},  {3, 0, 180, 0},
        {4, 0, -90, 90},  {4, 0, 90, 90},    {3, 0, -90, -90},  {0, 90, -90, 90}, // a vertical one isn't turned over
        {4, 90, -90, 90}, {0, -90, 90, -90}, {0, 45, -90, -90},
    };
    for (const auto& each : cases) {
        const double angle = each.element * KOVDegreeToRadian;
        // The line has the length 9 in the wanted direction, from the origin; only its angle
        // matters here.
        const KOVISpecObject_var element = geometry_.AddLine({0, 0}, {9 * std::cos(angle), 9 * std::sin(angle)});
        // The old association has to go first. While it is there, SetOrientation would set an
        // angle relative to the previous element.
        annotation_->RemoveAssociativeOrientation();
        annotation_->SetOrientation(each.before);
        ASSERT_EQ(annotation_->SetAssociativeOrientation(element.GetObject(), {}), S_OK);
        // The mode belongs to the association, not to the annotation, so it is set on the feature
        // that the attribute refers to, before the first build uses it.
        KOVISpecAttrAccess_var(KOVISpecAttrAccess_var(feature_)->GetSpecObject(Keys::DrwAnnotationAssocOri))
            ->SetInteger(Keys::DrwAssociativeOrientationOrientationMode, each.mode);
        // The second build starts from the result of the first. It must give the same angle again
        // and not turn the annotation over once more.
        for (int times = 0; times < 2; ++times) {
            EXPECT_EQ(feature_->Build(), 0);
            EXPECT_NEAR(annotation_->GetOrientation(), each.after, 1e-6)
                << "mode " << each.mode << ", " << each.before << " with an element at " << each.element;
        }
    }
    int reference = 0;
    EXPECT_EQ(annotation_->GetOrientationReference(reference), S_OK);
    EXPECT_EQ(reference, 1);

    TakeLog();
    // A change of place can be told with a matrix alone, but here the orientation is worked out
    // again too. So OnAnnRotate and a KOVModify follow in place of the KOVDrwTextModify.
    annotation_->Move(1, 0);
    EXPECT_EQ(TakeLog(), "OnAnnMove OnAnnRotate recorded KOVModify ") << "a turned one is built anew";
}

TEST_F(Annotation, KeepsTheAngleToItsElementThatItWasGiven)
{
    const KOVISpecObject_var line = geometry_.AddLine({0, 0}, {10, 0});
    ASSERT_EQ(annotation_->SetAssociativeOrientation(line.GetObject(), {}), S_OK);
    // The line lies at 0 degrees, so 30 is kept as the angle between the two.
    annotation_->SetOrientation(30);
    feature_->Build();
    EXPECT_NEAR(annotation_->GetOrientation(), 30, 1e-6);
    // The points are listed as x and y in turn, so the line now rises to (10, 10) at 45 degrees,
    // and 45 + 30 gives 75.
    KOVISpecAttrAccess_var(line)->SetDoubleList(KOVKeySetGeometryCatalog::DifLinePoints, {0, 0, 10, 10});
    feature_->Build();
    EXPECT_NEAR(annotation_->GetOrientation(), 75, 1e-6);
    // As with positions, the build drops an association that has lost its element, and the
    // annotation keeps its last angle of 75.
    KOVAnnModelToolbox::DeleteSpec(line.GetObject());
    feature_->Build();
    EXPECT_NEAR(annotation_->GetOrientation(), 75, 1e-6);
    KOVIDrwAssociativeOrientation_var orientation;
    annotation_->GetAssociativeOrientation(orientation);
    EXPECT_FALSE(orientation);
}

TEST_F(Annotation, HasAFacadeForApplications)
{
    const KOVIDftAnnotation_var facade = feature_;
    EXPECT_EQ(facade->SetPosition({1, 2}, DftAssociativityDefault), S_OK);
    // Only the default mode is supported for moving. The call has no effect otherwise, which the
    // position (1, 2) below confirms.
    EXPECT_EQ(facade->Move({3, 3}, DftAssociativityMode(1)), E_NOTIMPL);
    KOVMathPoint2D position;
    EXPECT_EQ(facade->GetPosition(position), S_OK);
    EXPECT_EQ(position, KOVMathPoint2D(1, 2));
    double angle = 0;
    facade->SetOrientation(30);
    EXPECT_EQ(facade->GetOrientation(angle, DftOrientationSheet), S_OK);
    EXPECT_EQ(angle, 30);

    facade->Rotate(15);
    EXPECT_EQ(annotation_->GetOrientation(), 45);
    // The base type has the facade but none of the implementations that are bound to NoteType. The
    // facade has nothing to pass the calls on to and answers E_FAIL.
    const KOVIDftAnnotation_var bare = TestDrawing::Make("DrwAnnotationComponent"); // of no kind yet
    EXPECT_EQ(bare->GetPosition(position), E_FAIL);
    EXPECT_EQ(bare->SetPosition({1, 2}, DftAssociativityDefault), E_FAIL);
    EXPECT_EQ(bare->GetOrientation(angle, DftOrientationSheet), E_FAIL);
    EXPECT_EQ(bare->SetOrientation(30), E_FAIL);
    EXPECT_EQ(bare->Rotate(30), E_FAIL);
    DftOrientationReference reference = DftOrientationSheet;
    EXPECT_EQ(bare->GetOrientationReference(reference), E_FAIL);

    // Behind a connector stands the element that it connects.
    const KOVISpecObject_var line = geometry_.AddLine({0, 0}, {10, 0});
    ASSERT_EQ(facade->SetAssociativePosition(line.GetObject(), 0, true, {}, {}), S_OK);
    KOVBaseUnknown_var element;
    KOVAssProjectingMode mode;
    EXPECT_EQ(facade->GetAssociativePosition(element, mode), S_OK);
    EXPECT_TRUE(element == line);
    const KOVISpecObject_var connector = Add(ConnectorType);
    KOVIDrwAssociativePosition_var association;
    annotation_->GetAssociativePosition(association);
    // The connector takes the place of the line in the association. It was added to the view, so
    // its father, and thus the element that the facade reports, is view_.
    EXPECT_EQ(association->SetConnectionData(nullptr, connector), S_OK);
    EXPECT_EQ(facade->GetAssociativePosition(element, mode), S_OK);
    EXPECT_TRUE(element == view_);
}

// --- leaders

TEST_F(Annotation, KeepsItsLeaders)
{
    KOVIDrwEltWithLeader_var element = feature_;
    KOVIDrwLeader_var first, second;
    // The caller asks for anchor point 5, but 0 is stored. Leaders in space keep the number, as
    // another test shows.
    ASSERT_EQ(element->AddLeader(5, {1, 1}, {}, first), S_OK);
    EXPECT_EQ(KOVISpecAttrAccess_var(first)->GetInteger(Keys::DrwLeaderAnchorPoint), 0)
        << "this kind has no anchor points to choose from";
    ASSERT_EQ(element->AddLeader(0, {2, 2}, {}, second), S_OK);
    EXPECT_EQ(element->GetNbLeader(), 2);
    // Leaders are numbered from 1, so with two of them 0 and 3 both give null.
    EXPECT_TRUE(element->GetLeader(2) == second);
    EXPECT_FALSE(element->GetLeader(0) || element->GetLeader(3));
    // The numbers of anchor points start at 1 as well: 2 gives the second point of TestAnnotation,
    // and 0 gives a default point.
    EXPECT_EQ(element->GetLeaderAnchorPoint(2), KOVMathPoint2D(3, 4));
    EXPECT_EQ(element->GetLeaderAnchorPoint(0), KOVMathPoint2D());

    const KOVISpecObject_var built = first;
    // Only the leader is marked as out of date. Building the annotation has to build its leaders
    // along with it.
    built->SetUpToDate(false);
    feature_->Build();
    EXPECT_TRUE(built->IsUpToDate());
    // Numbers outside the range are ignored. 0 is not among them, since further down it clears the
    // leader that is left.
    for (int outside : {-1, 3}) element->RemoveLeader(outside);
    EXPECT_EQ(element->GetNbLeader(), 2);
    element->RemoveLeader(first);
    // The numbers move up after a removal: the second leader is now number 1.
    EXPECT_TRUE(element->GetLeader(1) == second);
    element->RemoveLeader(0);
    EXPECT_EQ(element->GetNbLeader(), 0);
}

TEST_F(Annotation, MovesWithLeadersThatFollowAnElement)
{
    KOVIDrwLeader_var leader;
    ASSERT_EQ(KOVIDrwEltWithLeader_var(feature_)->AddLeader(0, {1, 1}, {}, leader), S_OK);
    const KOVISpecObject_var line = geometry_.AddLine({0, 0}, {10, 0});
    KOVIDrwAssociativeOrientation_var orientation;
    // Gives the leader a direction that depends on the line, so moving the annotation can change
    // the shape of the leader too.
    ASSERT_EQ(KOVIAnnAssociativityManager_var(leader)->CreateAssociativeOrientation(KOVMathPoint2D(1, 1),
                                                                                    line.GetObject(), {}, orientation),
              S_OK);
    const KOVISpecObject_var built = leader;
    // Marked as out of date, so that the check after the move proves that Move itself rebuilds the
    // leader.
    built->SetUpToDate(false);
    TakeLog();
    annotation_->Move(1, 0);
    EXPECT_EQ(TakeLog(), "OnAnnMove recorded KOVDrwTextModify recorded recorded KOVModify ");
    EXPECT_TRUE(built->IsUpToDate());
    // Without the line nothing tells the direction of the leader any more. The next move is
    // dropped without a result, so the empty log is the only sign of it.
    KOVAnnModelToolbox::DeleteSpec(line.GetObject());
    TakeLog();
    annotation_->Move(1, 0);
    EXPECT_EQ(TakeLog(), "") << "it would lose the direction of a leader that holds on by one point";
}

TEST_F(Annotation, GivesItsLeadersItsLook)
{
    KOVVisPropertiesValues look, found;
    look.SetColor(1, 2, 3);
    look.SetWidth(4);
    // The look is set before there are any leaders, so they have to take it over when they are
    // added.
    KOVIVisProperties_var(feature_)->SetPropertiesAtt(look, KOVVPAllLineProperties, KOVGeometryLine);

    const KOVIAnnEltWith3DLeader_var element = feature_;
    KOVIDrwLeader_var plane;
    KOVIAnn3DLeader_var spatial;
    ASSERT_EQ(KOVIDrwEltWithLeader_var(feature_)->AddLeader(0, {1, 1}, {}, plane), S_OK);
    // Leaders in space are kept apart from those in the plane and have functions of their own for
    // counting, getting and removing, also numbered from 1.
    ASSERT_EQ(element->Add3DLeader(5, {1, 1, 1}, spatial, {}), S_OK);
    EXPECT_EQ(spatial->GetStoredAnchorPoint(), 5) << "in space, anchor points can always be chosen";
    for (const KOVBaseUnknown_var& leader : {KOVBaseUnknown_var(plane), KOVBaseUnknown_var(spatial)}) {
        KOVReadVisProperties(leader.GetObject(), KOVGeometryLine, 0, found);
        unsigned red = 0, green = 0, blue = 0, width = 0;
        found.GetColor(red, green, blue);
        found.GetWidth(width);
        EXPECT_TRUE(red == 1 && green == 2 && blue == 3 && width == 4);
    }
    EXPECT_TRUE(element->Get3DLeader(1) == spatial);
    element->Remove3DLeader(1);
    EXPECT_EQ(element->GetNb3DLeader(), 0);
}

TEST_F(Annotation, IsLeftAloneWhileAProxyShowsIt)
{
    const KOVISpecObject_var line = geometry_.AddLine({0, 50}, {100, 50}), other = geometry_.AddLine({7, 0}, {7, 9});
    // Both ties are made before the proxy comes in, so that the end of the test can tell whether
    // they were left alone.
    ASSERT_EQ(annotation_->SetAssociativePosition(line.GetObject(), 0, true, {}, {}), S_OK);
    ASSERT_EQ(annotation_->SetAssociativeOrientation(line.GetObject(), {}), S_OK);
    KOVIDrwLeader_var leader;
    KOVIDrwAssociativePosition_var position;
    KOVIDrwAssociativeOrientation_var orientation;
    KOVBaseUnknown_var element;
    KOVAssProjectingMode mode;

    // From here on, calls that change or ask for leaders and associations answer S_FALSE. The
    // checks up to the reset don't leave the test early when they fail, so the flag is always
    // cleared for the tests that follow.
    TestAnnotation::shownByProxy = true;
    EXPECT_EQ(KOVIDrwEltWithLeader_var(feature_)->AddLeader(0, {1, 1}, {}, leader), S_FALSE);
    EXPECT_EQ(annotation_->SetAssociativePosition(other.GetObject(), 0, true, {}, {}), S_FALSE);
    EXPECT_EQ(annotation_->SetAssociativePosition(position), S_FALSE);
    EXPECT_EQ(annotation_->SetAssociativeOrientation(other.GetObject(), {}), S_FALSE);
    // The orientation passed in is empty, which is E_FAIL otherwise. S_FALSE shows that the proxy
    // is considered before the argument.
    EXPECT_EQ(annotation_->SetAssociativeOrientation(orientation), S_FALSE);
    EXPECT_EQ(annotation_->RemoveAssociativePosition(), S_FALSE);
    EXPECT_EQ(annotation_->RemoveAssociativeOrientation(), S_FALSE);
    EXPECT_EQ(annotation_->GetAssociativePosition(position), S_FALSE);
    EXPECT_EQ(annotation_->GetAssociativeOrientation(orientation), S_FALSE);
    EXPECT_EQ(annotation_->GetAssociativePosition(element, mode), S_FALSE);
    EXPECT_EQ(annotation_->GetAssociativeOrientation(element, mode), S_FALSE);
    TestAnnotation::shownByProxy = false;

    // The calls left their output arguments empty, although the annotation has both associations
    // all the while.
    EXPECT_FALSE(leader || position || orientation || element);
    EXPECT_EQ(KOVIDrwEltWithLeader_var(feature_)->GetNbLeader(), 0);
    EXPECT_EQ(annotation_->GetAssociativePosition(element, mode), S_OK);
    EXPECT_TRUE(element == line);
    EXPECT_EQ(annotation_->GetAssociativeOrientation(element, mode), S_OK);
    EXPECT_TRUE(element == line);
}

// --- properties of components

TEST_F(Annotation, IsOrientedByTheSheetWhereItsContextLetsIt)
{
    // Symbols from this version on can let their annotations be oriented by the sheet.
    constexpr int FirstSymbolWithSheetOrientation = 22;
    KOVIAnn2DSymbol_var symbol, oldSymbol;
    for (KOVIAnn2DSymbol_var* each : {&symbol, &oldSymbol})
        ASSERT_EQ(KOVIAnnBaseFactory_var(view_)->CreateSymbolFromReference(nullptr, {0, 0}, *each), S_OK);
    // Both symbols are created in the same way; writing version 21 into one of them turns it into
    // an old one.
    KOVISpecAttrAccess_var(oldSymbol)->SetInteger(Keys::DrwAnnSymbolVersion, FirstSymbolWithSheetOrientation - 1);
    // Reference 2 is asked for in each case. A view grants it at once, a symbol only if its
    // version is 22 or higher and the annotation has the property for it. Otherwise the answer is
    // 1 together with KOV_S_NOTHANDLED, which is no failure code.
    const struct {
        const char* what;
        KOVBaseUnknown_var place;
        bool wanted;
        HRESULT result;
        int reference;
    } cases[] = {
        {"in a view", view_, false, S_OK, 2},
        {"in an old symbol", oldSymbol, true, KOV_S_NOTHANDLED, 1},
        {"in a symbol", symbol, true, S_OK, 2},
        {"in a symbol, which it turns with", symbol, false, KOV_S_NOTHANDLED, 1},
    };
    for (const auto& each : cases) {
        // A new annotation for each case, as it is added to a different set and must not bring
        // along the property of an earlier case.
        const KOVISpecObject_var feature = TestDrawing::Make(NoteType);
        ASSERT_EQ(KOVIAnnSet_var(each.place)->AddAnnotation(feature.GetObject()), S_OK);
        if (each.wanted) KOVIProperty_var(feature)->SetValue("ActivateSheetOri", std::uint16_t(1));
        const KOVIDrwAnnotationComponent_var annotation = feature;
        annotation->SetOrientationReference(2);
        int reference = 0;
        EXPECT_EQ(annotation->GetOrientationReference(reference), each.result) << each.what;
        EXPECT_EQ(reference, each.reference) << each.what;
    }
}

TEST_F(Annotation, AnswersDefaultsForWhatWasNeverStored)
{
    // Starts with a value other than the expected default, so the call has to write its answer.
    KOVDftTextBoxDisplay display = KOVShowNothing;
    EXPECT_EQ(annotation_->GetTextBoxDisplay(display), S_OK);
    EXPECT_EQ(display, KOVShowValue);
    // The value 2 is refused, while KOVShowGlobalBox is stored and read back.
    EXPECT_EQ(annotation_->SetTextBoxDisplay(KOVDftTextBoxDisplay(2)), E_FAIL);
    EXPECT_EQ(annotation_->SetTextBoxDisplay(KOVShowGlobalBox), S_OK);
    annotation_->GetTextBoxDisplay(display);
    EXPECT_EQ(display, KOVShowGlobalBox);

    const KOVIDrwEltWithLeader_var element = feature_;
    const KOVISpecAttrAccess_var attributes = feature_;
    bool active = false;
    element->IsBlankingLeaderOnBBoxActive(active);
    EXPECT_TRUE(active);
    // Blanking is on as long as nothing is stored. After that 0 turns it off, and a number such as
    // 7 counts as on.
    for (const auto& [stored, expected] : {std::pair{7, true}, {0, false}}) {
        attributes->SetInteger(Keys::DrwAnnotationComponentLeaderBlankingBBx, stored);
        element->IsBlankingLeaderOnBBoxActive(active);
        EXPECT_EQ(active, expected);
    }
    EXPECT_FALSE(annotation_->GetGlobalFrame());
    // Created after the question for the frame, so it records only what the question for the text
    // style reports: both answer null, but the latter with one failed check.
    const KOVCheckLog log;
    EXPECT_FALSE(annotation_->GetGlobalTextStyle());
    EXPECT_EQ(log.GetFailures().size(), 1u);
}

} // namespace

// Binds the test classes to their types, five interfaces of TestAnnotation to NoteType among them.
// Without the line for KOVIDrwAnnotationComponent, annotation_ would stay empty and SetUp would
// fail.
KOV_TIE(KOVIDrwAnnotation, TestAnnotation, NoteType)
KOV_TIE(KOVIDrwAnnotationComponent, TestAnnotation, NoteType)
KOV_TIE(KOVIDrwEltWithLeader, TestAnnotation, NoteType)
KOV_TIE(KOVIAnnEltWith3DLeader, TestAnnotation, NoteType)
KOV_TIE(KOVIBuild, TestAnnotation, NoteType)
KOV_BOA(KOVIAnnExtensionBehavior, ExtensionBehavior, NoteType)
KOV_BOA(KOVIDftAnnotationAppExtension, Application, ApplicationType)
KOV_BOA(KOVIDrwDrwConnector, Connector, ConnectorType)
KOV_BOA(KOVIDrwAssociativePosition, Nowhere, NowhereType)
