// What the host asks of annotations and tells them.
#include "KOVAnnModelToolbox.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDibModelerUndoRedoServices.h"
#include "KOVDrawingDocument.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnnEltInContext.h"
#include "KOVIAnnModif.h"
#include "KOVIBuild.h"
#include "KOVIContainer.h"
#include "KOVIDftMirroringGroupMaster.h"
#include "KOVIDftViewPositioning.h"
#include "KOVIDibApplicativeDelete.h"
#include "KOVIDrwProperties.h"
#include "KOVIDrwSubscriber.h"
#include "KOVIPLMComponent.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVKeySetDraftCatalog.h"
#include "LifeCycleObject.h"
#include "StubKOVIAnnGeometryConnection.h"
#include "StubKOVIAnnModifListener.h"
#include "StubKOVIAnnPresentation.h"
#include "StubKOVIDrwTextProperties.h"
#include <gtest/gtest.h>

namespace {

using Keys = KOVKeySetDraftCatalog;

std::string Log;

class HostRequests : public testing::Test {
protected:
    void SetUp() override { Log.clear(); }
    KOVISpecObject_var Make(const char* type)
    {
        const KOVISpecObject_var element = drawing_->GetContainer()->CreateFeature(type);
        KOVISpecAttrAccess_var(view_)->SetSpecObject(Keys::ViewElements, element);
        return element;
    }

    const KOVDrawingDocument_var drawing_{new KOVDrawingDocument};
    const KOVISpecObject_var view_ = drawing_->CreateView(drawing_->CreateSheet("", 420, 297), "", 100, 100);
};

// --- the end of an annotation

class Recorder : public KOVIDibUndoRedoRecorder {
    void OnModification(const KOVBaseUnknown_var&) override {}
    void OnDeletion(const KOVBaseUnknown_var&) override { Log += "recorded "; }
};

class Templates : public KOVIDifTemplateObservable {
public:
    using KOVIDifTemplateObservable::KOVIDifTemplateObservable;
    void SignalChange() override {}
    void SignalRemoval(const KOVBaseUnknown_var& element) override
    {
        const KOVIDrwSubscriber_var subscriber = element;
        Log += !subscriber ? "told " : subscriber->IsConnected() ? "told-while-subscribed " : "told-unsubscribed ";
    }
};

class Connection : public StubKOVIAnnGeometryConnection<> {
public:
    using StubKOVIAnnGeometryConnection::StubKOVIAnnGeometryConnection;
    HRESULT Clean() override { return Log += "cleaned ", E_FAIL; }
};

class Presentation : public StubKOVIAnnPresentation<> {
public:
    using StubKOVIAnnPresentation::StubKOVIAnnPresentation;
    HRESULT Get2DPresentationContext(KOVIAnn2DPresentationContext_var& context) override
    {
        return context = KOVISpecObject_var(this)->GetFather()->GetFather(), S_OK;
    }
};

TEST_F(HostRequests, TheLastPresentationTakesTheGeometryConnectionWithIt)
{
    const KOVIDibUndoRedoRecorder_var recorder(new Recorder);
    KOVDibModelerUndoRedoServices::SetRecorder(recorder);
    const KOVISpecObject_var connection = drawing_->GetContainer()->CreateFeature("AnnShapeElement"),
                             first = Make("DrwAnnLabel"), second = Make("DrwAnnLabel"), text = Make("DrwText");
    for (const KOVISpecObject_var& annotation : {first, second, text})
        KOVISpecAttrAccess_var(annotation)->SetSpecObject(Keys::DrwAnnotationGeomLink, connection);

    LifeCycleObject_var(first)->remove(0);
    EXPECT_TRUE(first.IsNull());
    EXPECT_FALSE(connection.IsNull());
    EXPECT_EQ(Log, "recorded told-unsubscribed ");

    Log.clear();
    const KOVCheckLog log;
    LifeCycleObject_var(second)->remove(0);
    EXPECT_TRUE(second.IsNull() && connection.IsNull()) << "the text is no presentation";
    EXPECT_EQ(Log, "recorded told-unsubscribed cleaned ");
    ASSERT_FALSE(log.GetFailures().empty());
    EXPECT_EQ(log.GetFailures()[0].expression, "Failed to clean the Annotation");
}

TEST_F(HostRequests, AClosingDocumentLeavesGeometryConnectionsAlone)
{
    const KOVISpecObject_var connection = drawing_->GetContainer()->CreateFeature("AnnShapeElement"),
                             label = Make("DrwAnnLabel");
    KOVISpecAttrAccess_var(label)->SetSpecObject(Keys::DrwAnnotationGeomLink, connection);
    LifeCycleObject_var(label)->remove(1);
    EXPECT_TRUE(label.IsNull());
    EXPECT_FALSE(connection.IsNull());
}

TEST_F(HostRequests, AnAnnotationThatSubscribesToNothingCanBeRemovedToo)
{
    const KOVISpecObject_var annotation = Make("DrwAnnotation");
    const KOVCheckLog log;
    LifeCycleObject_var(annotation)->remove(0);
    EXPECT_TRUE(annotation.IsNull());
    EXPECT_EQ(log.GetFailures().size(), 1u);
}

TEST_F(HostRequests, ApplicationsDeleteAnnotationsAsTheModelerDoes)
{
    const KOVISpecObject_var text = Make("DrwText");
    EXPECT_EQ(KOVIDibApplicativeDelete_var(text)->Delete(), S_OK);
    EXPECT_TRUE(text.IsNull());
}

// --- context

class Listener : public StubKOVIAnnModifListener<> {
    void OnViewScaleModified(KOVBaseUnknown*) override { Log += "scaled "; }
};

class LoggedBuild : public KOVIBuild {
public:
    using KOVIBuild::KOVIBuild;
    int Build() override { return Log += "built ", 0; }
};

TEST_F(HostRequests, ANewScaleOfTheViewBuildsTheAnnotationAndIsToldOn)
{
    const KOVISpecObject_var label = Make("DrwAnnLabel");
    const KOVHandle<Listener> listener(new Listener);
    KOVIAnnModif_var(label)->AddModifListener(listener.Get());
    EXPECT_EQ(KOVAnnModelToolbox::ConnectViewPositioning(label.GetObject()), S_OK);
    KOVIDftViewPositioning_var(view_)->SetPositioning(0, 0, 0, 5);
    EXPECT_EQ(Log, "built scaled ");
}

TEST_F(HostRequests, AnAnnotationIsShownInItsOwnContextOrTheNearest)
{
    const KOVISpecObject_var text = Make("DrwText"), label = Make("DrwAnnLabel"),
                             loose = drawing_->GetContainer()->CreateFeature("DrwText");
    KOVIAnn2DPresentationContext_var context;
    EXPECT_EQ(KOVIAnnEltInContext_var(text)->Get2DPresentationContext(context), S_OK);
    EXPECT_TRUE(context == view_);
    EXPECT_EQ(KOVIAnnEltInContext_var(label)->Get2DPresentationContext(context), E_FAIL) << "a sheet is no context";
    EXPECT_FALSE(context);
    EXPECT_EQ(KOVIAnnEltInContext_var(loose)->Get2DPresentationContext(context), E_FAIL);
}

// --- properties, mirroring

class Properties : public StubKOVIDrwTextProperties<> {
public:
    using StubKOVIDrwTextProperties::StubKOVIDrwTextProperties;
    HRESULT Refresh(KOVDrwRefreshContext context) override { return 100 + int(context); }
};

TEST_F(HostRequests, PropertiesAreRefreshedByTheText)
{
    EXPECT_EQ(KOVIDrwProperties_var(Make("DrwAnnLabel"))->Refresh(KOVDrwRefreshContext(1)), 101);
    const KOVCheckLog log;
    EXPECT_EQ(KOVIDrwProperties_var(Make("DrwAnnotationComponent"))->Refresh(KOVDrwRefreshContext(1)), E_UNEXPECTED);
}

TEST_F(HostRequests, AMirroringGroupHasAMasterOnceOneWasSet)
{
    const KOVISpecObject_var text = Make("DrwText"), other = Make("DrwText");
    const KOVIDftMirroringGroupMaster_var group = text;
    KOVBaseUnknown_var master = text;
    EXPECT_EQ(group->GetMirroringGroupMaster(master), E_FAIL);
    EXPECT_FALSE(master);
    for (const KOVISpecObject_var& each : {text, other}) {
        EXPECT_EQ(group->SetMirroringGroupMaster(each.GetObject()), S_OK);
        EXPECT_EQ(group->GetMirroringGroupMaster(master), S_OK);
        EXPECT_TRUE(master == each);
    }
    KOVAnnModelToolbox::DeleteSpec(other.GetObject());
    EXPECT_EQ(group->GetMirroringGroupMaster(master), E_FAIL) << "the master is gone";
    EXPECT_EQ(group->SetMirroringGroupMaster(nullptr), S_OK);
    EXPECT_EQ(group->GetMirroringGroupMaster(master), E_FAIL);
}

} // namespace

KOV_BOA(KOVIDifTemplateObservable, Templates, "KOVDrawingDocument")
KOV_BOA(KOVIAnnGeometryConnection, Connection, "AnnShapeElement")
KOV_BOA(KOVIAnnPresentation, Presentation, "DrwAnnLabel")
KOV_BOA(KOVIBuild, LoggedBuild, "DrwAnnLabel")
KOV_BOA(KOVIDrwTextProperties, Properties, "DrwAnnLabel")
