// What the host asks of annotations and tells them.
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnnEltInContext.h"
#include "KOVIBuild.h"
#include "KOVIDftMirroringGroupMaster.h"
#include "KOVIDftViewPositioning.h"
#include "KOVIDibApplicativeDelete.h"
#include "KOVIDrwProperties.h"
#include "KOVIDrwSubscriber.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwAnnotation.h"
#include "LifeCycleObject.h"
#include "StubKOVIAnnGeometryConnection.h"
#include "StubKOVIAnnPresentation.h"
#include "StubKOVIDrwTextProperties.h"
#include "TestDrawing.h"

// PlainType carries the test implementations bound at the end, while annotations made as DrwText
// in the same tests keep the behaviour of their own type.
KOV_TEST_TYPE(PlainType, "DftGDT")
KOV_TEST_TYPE(ConnectionType, "AnnShapeElement")

namespace {

namespace Keys = KOVKeySetDraftCatalog;

// Gives the template observer a document class of its own to be bound to by name.
class ObservedDocument : public KOVDrawingDocument {
    KOV_CLASS(ObservedDocument, KOVDrawingDocument)
};

class HostRequests : public TestDrawing {
protected:
    HostRequests() : TestDrawing(new ObservedDocument) {}
};

// --- the end of an annotation

class Templates : public KOVIDifTemplateObservable {
public:
    using KOVIDifTemplateObservable::KOVIDifTemplateObservable;
    void SignalChange() override {}
    void SignalRemoval(const KOVBaseUnknown_var& element) override
    {
        // The order is what counts: an annotation must have left its subscriptions by the time the
        // document hears of its removal. An element without the subscriber interface is noted as
        // plain "told".
        const KOVIDrwSubscriber_var subscriber = element;
        Note(!subscriber ? "told" : subscriber->IsConnected() ? "told-while-subscribed" : "told-unsubscribed");
    }
};

class Connection : public StubKOVIAnnGeometryConnection<> {
public:
    using StubKOVIAnnGeometryConnection::StubKOVIAnnGeometryConnection;
    // Fails so that the test can see the connection removed all the same, with the failure
    // reported.
    HRESULT Clean() override { return Note("cleaned"), E_FAIL; }
};

class Presentation : public StubKOVIAnnPresentation<> {
public:
    using StubKOVIAnnPresentation::StubKOVIAnnPresentation;
    HRESULT Get2DPresentationContext(KOVIAnn2DPresentationContext_var& context) override
    {
        // Goes up two levels and answers S_OK even if what it finds there is no context. The
        // variable is then null, so the caller cannot rely on the result alone.
        return context = KOVISpecObject_var(this)->GetFather()->GetFather(), S_OK;
    }
};

TEST_F(HostRequests, TheLastPresentationTakesTheGeometryConnectionWithIt)
{
    const KOVISpecObject_var connection = Make(ConnectionType), first = Listen(Add(PlainType)), second = Add(PlainType),
                             leader = Add("DrwLeader");
    // All three point to the connection, but the leader is no presentation and must not keep it
    // alive.
    for (const KOVISpecAttrAccess_var user : {first, second, leader})
        user->SetSpecObject(user->GetAttrKey("GeomLink"), connection);

    // The second annotation still uses the connection, so it survives this removal and is not
    // cleaned.
    LifeCycleObject_var(first)->remove(KOVDeleted);
    EXPECT_TRUE(first.IsNull());
    EXPECT_FALSE(connection.IsNull());
    // TakeLog also empties the log, so the next expectation holds just what the second removal
    // adds.
    EXPECT_EQ(TakeLog(), "recorded deletion told-unsubscribed ");

    const KOVCheckLog log;
    LifeCycleObject_var(second)->remove(KOVDeleted);
    EXPECT_TRUE(second.IsNull() && connection.IsNull()) << "the leader is no presentation";
    EXPECT_EQ(TakeLog(), "recorded deletion told-unsubscribed cleaned ");
    // Asserted rather than expected, since the next line reads the first entry.
    ASSERT_FALSE(log.GetFailures().empty());
    EXPECT_EQ(log.GetFailures()[0].expression, "Failed to clean the Annotation");
}

TEST_F(HostRequests, AClosingDocumentLeavesGeometryConnectionsAlone)
{
    const KOVISpecObject_var connection = Make(ConnectionType), label = Add(PlainType);
    KOVISpecAttrAccess_var(label)->SetSpecObject(Keys::DrwAnnotationGeomLink, connection);
    // The label is the last user here too, yet KOVClosed, unlike KOVDeleted, must not take the
    // connection along.
    LifeCycleObject_var(label)->remove(KOVClosed);
    EXPECT_TRUE(label.IsNull());
    EXPECT_FALSE(connection.IsNull());
}

TEST_F(HostRequests, AnAnnotationThatSubscribesToNothingCanBeRemovedToo)
{
    const KOVISpecObject_var annotation = Add("DrwAnnotation");
    const KOVCheckLog log;
    LifeCycleObject_var(annotation)->remove(KOVDeleted);
    EXPECT_TRUE(annotation.IsNull());
    // The missing subscription is reported as one failed check, but the removal goes on to its
    // end.
    EXPECT_EQ(log.GetFailures().size(), 1u);
}

TEST_F(HostRequests, ApplicationsDeleteAnnotationsAsTheModelerDoes)
{
    const KOVISpecObject_var text = Add("DrwText");
    EXPECT_EQ(KOVIDibApplicativeDelete_var(text)->Delete(), S_OK);
    // The handle turns null when its object is deleted, although nothing is assigned to it.
    EXPECT_TRUE(text.IsNull());
}

// --- context

class LoggedBuild : public KOVIBuild {
public:
    using KOVIBuild::KOVIBuild;
    int Build() override { return Note("built"), 0; }
};

TEST_F(HostRequests, ANewScaleOfTheViewBuildsTheAnnotationAndIsToldOn)
{
    const KOVISpecObject_var label = Listen(Add(PlainType));
    EXPECT_EQ(KOVAnnModelToolbox::ConnectViewPositioning(label.GetObject()), S_OK);
    KOVIDftViewPositioning_var(view_)->SetPositioning(0, 0, 0, 5);
    // Building comes before the two events, so whoever listens finds the label already built for
    // the new scale.
    EXPECT_EQ(TakeLog(), "recorded built OnViewScaleModified KOVModify ");
}

TEST_F(HostRequests, AnAnnotationIsShownInItsOwnContextOrTheNearest)
{
    const KOVISpecObject_var text = Add("DrwText"), label = Add(PlainType), loose = Make("DrwText");
    KOVIAnn2DPresentationContext_var context;
    EXPECT_EQ(KOVIAnnEltInContext_var(text)->Get2DPresentationContext(context), S_OK);
    EXPECT_TRUE(context == view_);
    // The variable still holds the view found for the text. Presentation climbs from the label
    // past the view to the sheet and finds no context, so the failing call has to clear the
    // variable.
    EXPECT_EQ(KOVIAnnEltInContext_var(label)->Get2DPresentationContext(context), E_FAIL) << "a sheet is no context";
    EXPECT_FALSE(context);
    // This text was never put into a view, so there is no context to find above it.
    EXPECT_EQ(KOVIAnnEltInContext_var(loose)->Get2DPresentationContext(context), E_FAIL);
}

// --- properties, mirroring

class Properties : public StubKOVIDrwTextProperties<> {
public:
    using StubKOVIDrwTextProperties::StubKOVIDrwTextProperties;
    // Adding 100 shows both that this method was reached and that the argument came through: 1
    // becomes 101.
    HRESULT Refresh(KOVDrwRefreshContext context) override { return 100 + int(context); }
};

TEST_F(HostRequests, PropertiesAreRefreshedByTheText)
{
    EXPECT_EQ(KOVIDrwProperties_var(Add(PlainType))->Refresh(KOVDrwRefreshContext(1)), 101);
    const KOVCheckLog log;
    // No text properties are bound to this type, and that is answered with an error rather than
    // passed over.
    EXPECT_EQ(KOVIDrwProperties_var(Add("DrwAnnotationComponent"))->Refresh(KOVDrwRefreshContext(1)), E_UNEXPECTED);
}

TEST_F(HostRequests, AMirroringGroupHasAMasterOnceOneWasSet)
{
    const KOVISpecObject_var text = Add("DrwText"), other = Add("DrwText");
    const KOVIDftMirroringGroupMaster_var group = text;
    // Starts out set, so that the failing call is seen to clear it.
    KOVBaseUnknown_var master = text;
    EXPECT_EQ(group->GetMirroringGroupMaster(master), E_FAIL);
    EXPECT_FALSE(master);
    // A text can be its own master, and a later master replaces the earlier one.
    for (const KOVISpecObject_var& each : {text, other}) {
        EXPECT_EQ(group->SetMirroringGroupMaster(each.GetObject()), S_OK);
        EXPECT_EQ(group->GetMirroringGroupMaster(master), S_OK);
        EXPECT_TRUE(master == each);
    }
    KOVAnnModelToolbox::DeleteSpec(other.GetObject());
    EXPECT_EQ(group->GetMirroringGroupMaster(master), E_FAIL) << "the master is gone";
    // Null takes the master away and is not an error.
    EXPECT_EQ(group->SetMirroringGroupMaster(nullptr), S_OK);
    EXPECT_EQ(group->GetMirroringGroupMaster(master), E_FAIL);
}

} // namespace

// The bindings name classes from the unnamed namespace above, so they have to follow it in the
// same file.
KOV_BOA(KOVIDifTemplateObservable, Templates, "ObservedDocument")
KOV_BOA(KOVIAnnGeometryConnection, Connection, ConnectionType)
KOV_BOA(KOVIAnnPresentation, Presentation, PlainType)
KOV_BOA(KOVIBuild, LoggedBuild, PlainType)
KOV_BOA(KOVIDrwTextProperties, Properties, PlainType)
