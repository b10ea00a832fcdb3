// How a text comes to life: what the host is asked, in which order.
#include "KOVAnnTextFactoryImpl.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIAnnTextFactory.h"
#include "KOVIBuild.h"
#include "KOVICatalogManager.h"
#include "KOVIDftElementWithStyle.h"
#include "KOVIDftStyle.h"
#include "KOVIDrwSubscriber.h"
#include "KOVIDrwText.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIVisProperties.h"
#include "KOVKeysKOVYubParm.h"
#include "KOVLayer.h"
#include "KOVMetaClass.h"
#include "KOVNotification.h"
#include "StubKOVIAnnUpdateImpactable.h"
#include "StubKOVIDrwSubscriber.h"
#include "StubKOVIYubParmFactory.h"
#include "TestDrawing.h"
#include "TIEKOVIModelEvents.h"

// Builds a drawing on host types whose adapters note their calls in the test log, creates texts
// through the view's factory, and reads the log back to see which calls came and in which order.
// An adapter that answers through `Record` can be made to fail by putting its step into
// `FailingStep`. The fixture supplies the document, the view and the current layer, and the
// bindings at the end attach the adapters to container, view and text. One test compares the log
// of a successful creation, the other checks that a failed one leaves the number of features as it
// was.
KOV_TEST_TYPE(HostView, "View")
KOV_TEST_TYPE(HostText, "DrwText")

namespace {

constexpr const char* HostContainer = "RecordingContainer";
// Nobody reads the pointer. It exists so that the class is defined during static initialization,
// before a fixture creates a document of that type.
[[maybe_unused]] const KOVMetaClass* const Known =
    KOVMetaClass::Define(HostContainer, "KOVFeatureContainer", KOVClassKind::Implementation);

/// The step in which the host fails.
std::string FailingStep;
// The step is noted before it is compared, so a failing step still shows in the log. While
// `FailingStep` is empty, the steps named in these adapters succeed.
HRESULT Record(const char* step) { return Note(step), FailingStep == step ? E_FAIL : S_OK; }

// --- the container

class Catalogs : public KOVICatalogManager {
public:
    using KOVICatalogManager::KOVICatalogManager;
    HRESULT OpenCatalog(const char* fileName) override { return Record(fileName); }
    bool IsOpen(const char*) override { return true; }
};

class Parameters : public StubKOVIYubParmFactory<> {
public:
    using StubKOVIYubParmFactory::StubKOVIYubParmFactory;
    KOVIYubParm_var CreateBoolean(const KOVUnicodeString& name, KOVYub::Boolean value) override
    {
        Note(name);
        // The parameter becomes a feature of the same container, so one left behind by a failed
        // creation would show in the count of features.
        const KOVISpecObject_var parameter = KOVIContainer_var(this)->CreateFeature("KOVYubParm");
        KOVISpecAttrAccess_var(parameter)->SetString(KOVKeySetKOVYubCatalog::KOVYubParmName, name);
        KOVIYubParm_var(parameter)->Valuate(value);
        return parameter;
    }
};

// --- the view

class Events : public KOVExtIModelEvents {
public:
    using KOVExtIModelEvents::KOVExtIModelEvents;
    void ConnectTo(KOVBaseUnknown* text) override
    {
        // Noted only if the view is already the father of the text, which is how the log proves
        // that aggregation comes before the connection.
        if (KOVISpecObject_var(text)->GetFather() == this) Note("aggregated");
        Note("connected");
        KOVExtIModelEvents::ConnectTo(text);
    }
    void Receive(const KOVNotification& notification) override
    {
        Note(notification.IsA());
        KOVExtIModelEvents::Receive(notification);
    }
};

class Impactable : public StubKOVIAnnUpdateImpactable<> {
public:
    using StubKOVIAnnUpdateImpactable::StubKOVIAnnUpdateImpactable;
    HRESULT AddUpdateDependency(KOVBaseUnknown*) override { return Record("declared"); }
};

// --- the text

class Properties : public KOVExtIVisProperties {
public:
    using KOVExtIVisProperties::KOVExtIVisProperties;
    HRESULT SetPropertiesAtt(const KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType,
                             unsigned part, int option) override
    {
        unsigned layer = 0;
        if (Succeeded(values.GetLayer(layer))) {
            // A text without a father here got its layer before it was aggregated. Values that
            // carry no layer leave no trace in the log.
            if (!KOVISpecObject_var(this)->GetFather()) Note("instantiated");
            Note("layer-" + std::to_string(layer));
        }
        return KOVExtIVisProperties::SetPropertiesAtt(values, type, geometryType, part, option);
    }
};

class Style : public KOVIDftElementWithStyle {
public:
    using KOVIDftElementWithStyle::KOVIDftElementWithStyle;
    HRESULT SetStyle(const KOVIDftStyle_var& style, DftStyleApplyMode, DftStyleApplyContext) override
    {
        return Note("style-" + style->GetTypeName() + "-" + style->GetName()), S_OK;
    }
    HRESULT GetCompliantStyleTypes(KOVListValKOVUnicodeString&) override { return E_NOTIMPL; }
};

class Subscriber : public StubKOVIDrwSubscriber<> {
public:
    using StubKOVIDrwSubscriber::StubKOVIDrwSubscriber;
    HRESULT DoConnection() override { return Record("subscribed"); }
};

class LoggedBuild : public KOVIBuild {
public:
    using KOVIBuild::KOVIBuild;
    int Build() override { return Note("built"), 0; }
};

class TextRoad : public TestDrawing {
protected:
    // The view is created by a member initializer, which runs before this body, so layer 7 becomes
    // current only after the view exists.
    TextRoad() : TestDrawing(new KOVDrawingDocument(HostContainer)) { KOVLayer::SetCurrentLayer(7); }
    ~TextRoad() override
    {
        // Both the failing step and the current layer outlive the fixture, so they are reset here
        // to keep one test from influencing the next.
        FailingStep.clear();
        KOVLayer::UnsetCurrentLayer();
    }
    KOVIDrwText_var Create(const char* type)
    {
        // The factory is expected to answer S_OK even when no text comes about. Callers must look
        // at the returned handle to tell success from failure.
        KOVIDrwText_var text;
        EXPECT_EQ(factory_->CreateCustomText(type, "", "DraftCatalog.feat", text), S_OK);
        return text;
    }
    const KOVIAnnTextFactory_var factory_ = drawing_->CreateView(sheet_, "Host", 30, 40, 1, HostView);
};

TEST_F(TextRoad, LeadsFromTheCatalogsToTheBuild)
{
    EXPECT_TRUE(Create(HostText));
    EXPECT_EQ(TakeLog(), "DraftCatalog.feat KOVAnnCatalog.feat KOVAnnCallout.feat KOVAnnotationModeler.feat "
                         "AnnDifCatalog.feat instantiated layer-7 Activity aggregated connected KOVCreate "
                         "style-Text-Default subscribed declared built ");
}

TEST_F(TextRoad, LeavesNothingOfATextThatFails)
{
    // Counted after the fixture has made the view, so that a difference can only come from the
    // creations below.
    const int features = container_->GetNumberOfFeatures();
    const struct {
        const char *type, *failingStep, *end;
    } cases[] = {
        {HostText, "declared", "subscribed declared KOVDelete "}, // those who heard of it hear of its end
        {"DrwLeader", "", "AnnDifCatalog.feat "},                 // no text
        {"Unknown", "", "AnnDifCatalog.feat "},
    };
    for (const auto& each : cases) {
        FailingStep = each.failingStep;
        const KOVCheckLog log;
        EXPECT_FALSE(Create(each.type)) << each.type;
        // Only the end is compared, because the cases share their first steps. A text that fails
        // at "declared" is already connected, so its deletion is noted too; the other two types
        // end right after the last catalog.
        EXPECT_TRUE(TakeLog().ends_with(each.end)) << each.type;
        EXPECT_EQ(container_->GetNumberOfFeatures(), features) << each.type;
    }
}

} // namespace

KOV_DEFINE_TYPE(HostContainer, "KOVDrwCont")
KOV_BOA(KOVICatalogManager, Catalogs, HostContainer)
KOV_BOA(KOVIYubParmFactory, Parameters, HostContainer)
KOV_TIE(KOVIModelEvents, Events, HostView)
KOV_BOA(KOVIAnnUpdateImpactable, Impactable, HostView)
KOV_BOA(KOVIVisProperties, Properties, HostText)
KOV_BOA(KOVIDftElementWithStyle, Style, HostText)
KOV_BOA(KOVIDrwSubscriber, Subscriber, HostText)
KOV_BOA(KOVIBuild, LoggedBuild, HostText)
