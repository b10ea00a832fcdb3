/*
 * Checks the common base of the annotation factories in its two stages: CreateNewFeatInstance
 * makes a feature without a father, and SetInContext then puts it under the target, styles it and
 * declares it to the view. A derived factory logs the two steps that can be overridden, together
 * with the state of the feature at that moment. A callback on the view logs the model events into
 * the same string, so the order of events and steps can be compared as one. Further tests change
 * results or targets to see what is answered and what is left behind.
 */
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVDrwGenericFactory.h"
#include "KOVIActivate.h"
#include "KOVIBuild.h"
#include "KOVICatalogManager.h"
#include "KOVIDftViewPositioning.h"
#include "KOVIDrwSubscriber.h"
#include "KOVIEventPublisher.h"
#include "KOVIModelEvents.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIVisProperties.h"
#include "KOVIYubParm.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVLayer.h"
#include "KOVNotification.h"
#include "TestDrawing.h"

KOV_TEST_TYPE(TextType, "DrwText")

namespace {

namespace Keys = KOVKeySetDraftCatalog;

// --- a kind of annotation

class VisProperties : public KOVExtIVisProperties {
public:
    using KOVExtIVisProperties::KOVExtIVisProperties;
    HRESULT IsGeomTypeDefined(int& geometryType) override { return geometryType = KOVGeometryLine, S_OK; }
};

class LoggedBuild : public KOVIBuild {
public:
    using KOVIBuild::KOVIBuild;
    // Shows up in the log when a change reaches the feature and it is built again, as after a new
    // view scale.
    int Build() override { return Note("built"), 0; }
};

/// Notes its steps, each with what the feature is by then: c connected to its father's events, s subscribed.
class Factory : public KOVDrwGenericFactory {
public:
    explicit Factory(KOVBaseUnknown* target, const char* startup = TextType)
        : KOVDrwGenericFactory(target), startup_(startup)
    {
    }
    // What the two overridden steps answer. A test sets them between making the factory and
    // calling SetInContext.
    HRESULT styleResult = S_OK, declarationResult = S_OK;

protected:
    void GetInitSUH(KOVUnicodeString& type, KOVUnicodeString&, KOVUnicodeString& catalog) override
    {
        // Names the feature to copy and its catalog. The second name is left as it came.
        type = startup_;
        catalog = "DraftCatalog.feat";
    }
    HRESULT ApplyStyle(const KOVISpecObject_var& feature) override { return Note("style", feature), styleResult; }
    HRESULT DeclareInViewUpdateDependency(const KOVISpecObject_var& feature) override
    {
        Note("declare", feature);
        // The real declaration runs only while S_OK is asked for. Any other result replaces it,
        // and then the view does not come to depend on the feature through this call.
        return declarationResult == S_OK ? KOVDrwGenericFactory::DeclareInViewUpdateDependency(feature)
                                         : declarationResult;
    }

private:
    // Hides the free function of the same name, hence the "::" at the call below.
    static void Note(const std::string& step, const KOVISpecObject_var& feature)
    {
        // State is read when the step begins, before its own work. So "declare-c-s" says that the
        // father and the subscription were there before the declaration.
        const bool connected = !KOVIModelFather_var(feature)->GetFathers().IsEmpty();
        const bool subscribed = KOVIDrwSubscriber_var(feature)->IsConnected();
        ::Note(step + (connected ? "-c" : "") + (subscribed ? "-s" : ""));
    }

    // Just the pointer is kept, so the text has to outlive the factory. The tests pass literals or
    // constants.
    const char* const startup_;
};

class GenericFactory : public TestDrawing {
protected:
    void SetUp() override
    {
        // Logs the class of each event that reaches the view, such as KOVCreate, KOVModify or
        // KOVDelete.
        KOVIModelEvents_var(view_)->GetDispatcher()->AddCallback(
            view_, KOVModelConnexion,
            [](const char*, KOVBaseUnknown*, const KOVNotification* notification, int) { Note(notification->IsA()); });
    }
    // The current layer is global and would otherwise carry over into later tests.
    void TearDown() override { KOVLayer::UnsetCurrentLayer(); }
};

unsigned GetLayer(const KOVISpecObject_var& feature)
{
    KOVVisPropertiesValues values;
    // Stays 99 if no layer can be read, which none of the tests expects.
    unsigned layer = 99;
    KOVIVisProperties_var(feature)->GetPropertiesAtt(values, KOVVPLayer, KOVGeometryNone);
    values.GetLayer(layer);
    return layer;
}

// --- creation

TEST_F(GenericFactory, MakesAnActiveComponentOnTheCurrentLayer)
{
    Factory factory(view_.GetObject());
    EXPECT_TRUE(factory.GetFactoryTargetView() == view_);
    // These catalogs have to be open as soon as the factory exists, before a feature is made.
    for (const char* catalog : {"DraftCatalog.feat", "KOVAnnCatalog.feat", "KOVAnnCallout.feat",
                                "KOVAnnotationModeler.feat", "AnnDifCatalog.feat"})
        EXPECT_TRUE(KOVICatalogManager_var(container_)->IsOpen(catalog)) << catalog;

    // With no current layer set, the feature gets the number that stands for none. The layer is
    // read at creation, so setting it to 7 affects the next feature.
    EXPECT_EQ(GetLayer(factory.CreateNewFeatInstance()), KOVLayerNumber::GetNoneLayerNumber());
    KOVLayer::SetCurrentLayer(7);
    const KOVISpecObject_var feature = factory.CreateNewFeatInstance();
    EXPECT_EQ(GetLayer(feature), 7u);
    // Creation alone gives no father; that is left to SetInContext.
    EXPECT_FALSE(feature->GetFather());

    int inactive = 9;
    EXPECT_EQ(KOVIActivate_var(feature)->IsInactive(inactive), S_OK);
    EXPECT_EQ(inactive, 0);
    // The activity is a parameter of its own, referred to by the component. It therefore has to be
    // deleted along with it.
    const KOVIYubParm_var activity =
        KOVISpecAttrAccess_var(feature)->GetSpecObject(Keys::DrwAnnotationComponentInactivationFlag);
    ASSERT_TRUE(activity);
    EXPECT_EQ(activity->Name(), "Activity");
    EXPECT_EQ(TakeLog(), "") << "nobody hears of it yet";
}

TEST_F(GenericFactory, MakesNothingWithoutAStartupOrAPlace)
{
    const int features = container_->GetNumberOfFeatures();
    // An unknown startup fails a condition check, a missing target a pointer check. Both give an
    // empty handle and leave the container as it was.
    const struct {
        KOVBaseUnknown* target;
        const char* startup;
        const char* kind;
    } cases[] = {{view_.GetObject(), "Unknown", "BOOL IS FALSE"}, {nullptr, TextType, "ON POINTER "}};
    for (const auto& each : cases) {
        // Has to exist before the factory, since the constructor can fail a check itself, as with
        // a container for a target.
        const KOVCheckLog log;
        EXPECT_FALSE(Factory(each.target, each.startup).CreateNewFeatInstance());
        ASSERT_FALSE(log.GetFailures().empty());
        EXPECT_EQ(log.GetFailures()[0].kind, each.kind);
    }
    EXPECT_EQ(container_->GetNumberOfFeatures(), features);
}

TEST_F(GenericFactory, MakesFeaturesInAContainerToo)
{
    const KOVCheckLog log;
    Factory factory(container_.GetObject());
    // The one failed check comes from the constructor. The factory still keeps the container as
    // its target and can make features in it.
    EXPECT_EQ(log.GetFailures().size(), 1u) << "a container is no feature";
    EXPECT_TRUE(factory.GetFactoryTargetView() == container_);
    const KOVISpecObject_var feature = factory.CreateNewFeatInstance();
    ASSERT_TRUE(feature);
    EXPECT_TRUE(feature->GetFeatContainer() == container_);
    // The attribute exists but holds nothing: without a view the component gets no activity.
    EXPECT_FALSE(KOVISpecAttrAccess_var(feature)->HasValue(Keys::DrwAnnotationComponentInactivationFlag));
}

TEST_F(GenericFactory, GivesOnlyComponentsAnActivity)
{
    const KOVISpecObject_var leader = Factory(view_.GetObject(), "DrwLeader").CreateNewFeatInstance();
    ASSERT_TRUE(leader);
    // A leader has no such attribute at all, so looking up its key gives null, and creation must
    // cope with that.
    EXPECT_FALSE(KOVISpecAttrAccess_var(leader)->GetAttrKey("InactivationFlag"));
}

// --- context

TEST_F(GenericFactory, PutsTheFeatureUnderTheViewAndAnnouncesItOnce)
{
    Factory factory(view_.GetObject());
    const KOVISpecObject_var feature = factory.CreateNewFeatInstance();
    EXPECT_EQ(factory.SetInContext(feature, true), S_OK);
    EXPECT_TRUE(feature->GetFather() == view_);
    // The father comes first and sets off KOVCreate. At the style step the feature is connected
    // but not subscribed; the subscription falls between style and declaration.
    EXPECT_EQ(TakeLog(), "KOVCreate style-c declare-c-s ");

    // The view must be up to date first, or the check that the change has made it outdated would
    // prove nothing.
    view_->SetUpToDate(true);
    EXPECT_EQ(KOVIActivate_var(feature)->Deactivate(), S_OK);
    EXPECT_EQ(TakeLog(), "KOVModify ") << "it follows its activity, and the view hears of its changes";
    EXPECT_FALSE(view_->IsUpToDate()) << "the view depends on it";

    // The last argument is the scale. The feature is built first, and the view hears of the change
    // after that.
    KOVIDftViewPositioning_var(view_)->SetPositioning(0, 0, 0, 2);
    EXPECT_EQ(TakeLog(), "built KOVModify ") << "it follows the view's scale";
}

TEST_F(GenericFactory, AnswersAllThatItsStepsAnswered)
{
    // The results of both steps are joined bit by bit, and a failing style does not stop the
    // declaration. A style that is not asked for does not count, even with E_FAIL. Of the
    // declaration's failures, E_INVALIDARG is passed over and gives S_OK, while E_FAIL is answered
    // and fails one check.
    const struct {
        bool applyStyle;
        HRESULT style, declaration, result;
        const char* log;
        std::size_t failedChecks;
    } cases[] = {
        {false, E_FAIL, S_OK, S_OK, "KOVCreate declare-c-s ", 0},
        {true, S_FALSE, KOV_S_NOVALUE, S_FALSE | KOV_S_NOVALUE, "KOVCreate style-c declare-c-s ", 0},
        {true, E_FAIL, S_OK, E_FAIL, "KOVCreate style-c declare-c-s ", 0},
        {true, S_OK, E_INVALIDARG, S_OK, "KOVCreate style-c declare-c-s ", 0},
        {true, S_OK, E_FAIL, E_FAIL, "KOVCreate style-c declare-c-s ", 1},
    };
    for (const auto& each : cases) {
        Factory factory(view_.GetObject());
        factory.styleResult = each.style;
        factory.declarationResult = each.declaration;
        // Starts each case with an empty log, whatever the earlier ones left in it.
        TakeLog();
        const KOVCheckLog log;
        EXPECT_EQ(factory.SetInContext(factory.CreateNewFeatInstance(), each.applyStyle), each.result);
        EXPECT_EQ(TakeLog(), each.log);
        EXPECT_EQ(log.GetFailures().size(), each.failedChecks);
    }
}

TEST_F(GenericFactory, LeavesNothingOfAFeatureThatIsDeletedAfterAFailure)
{
    const int features = container_->GetNumberOfFeatures();
    const struct {
        KOVBaseUnknown* target;
        HRESULT style;
        const char *steps, *deletion;
    } cases[] = {
        {view_.GetObject(), E_FAIL, "KOVCreate style-c declare-c-s ", "KOVDelete "},
        // A sheet holds views alone; without target there is no place at all. The steps go on, and nobody hears of it.
        {sheet_.GetObject(), S_OK, "style declare-s ", ""},
        {nullptr, S_OK, "style declare-s ", ""},
    };
    for (const auto& each : cases) {
        const KOVCheckLog log;
        // Made by a factory on the view, since one without target could not make it. The second
        // factory then tries to place it.
        const KOVISpecObject_var feature = Factory(view_.GetObject()).CreateNewFeatInstance();
        Factory factory(each.target);
        factory.styleResult = each.style;
        TakeLog();
        EXPECT_TRUE(Failed(factory.SetInContext(feature, true)));
        EXPECT_EQ(TakeLog(), each.steps);
        // Failure does not remove the feature; the caller has to do that. The view hears of the
        // deletion just in the first case, where the feature had come under it.
        EXPECT_EQ(KOVAnnModelToolbox::DeleteSpec(feature.GetObject()), S_OK);
        EXPECT_EQ(TakeLog(), each.deletion);
        EXPECT_EQ(container_->GetNumberOfFeatures(), features) << "its activity goes with it";
    }
}

} // namespace

// Bound to the test's own type, so plain DrwText features and the leader above do without these
// two.
KOV_BOA(KOVIVisProperties, VisProperties, TextType)
KOV_BOA(KOVIBuild, LoggedBuild, TextType)
