/*
 * Checks KOVAnnModelToolbox on annotations in a small drawing: what it announces, how it connects
 * and deletes features, what it finds around an annotation, and how it turns graphic properties
 * into attributes. Several classes here implement an interface for a test type and fail or give
 * fixed answers; KOV_TIE and KOV_BOA at the end attach them by type name. What listeners hear goes
 * through Note into a log that TakeLog hands back and empties, so a listener has to be in place
 * before the call that it should hear.
 */
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVDrwTextModify.h"
#include "KOVError.h"
#include "KOVGraphicAttributeSet.h"
#include "KOVIAnnAnnotation.h"
#include "KOVIAnnApplicativeStatus.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnFrameContent.h"
#include "KOVIAnnFrameContentManager.h"
#include "KOVIAnnModif.h"
#include "KOVIAnnShapeElem3D.h"
#include "KOVIAnnWitnessLine.h"
#include "KOVIDibSheetsContainer.h"
#include "KOVIDrwStandard.h"
#include "KOVIDrwSubscriber.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwTableModel.h"
#include "KOVIEventPublisher.h"
#include "KOVIPathObject.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIVisProperties.h"
#include "KOVKeysDrwAnnotation.h"
#include "KOVMath3D.h"
#include "KOVSpecLifeCycleObjectExt.h"
#include "StubKOVIAnnGeometryConnection.h"
#include "StubKOVIAnnModifListener.h"
#include "StubKOVIAnnVisuPriority.h"
#include "TestDrawing.h"
#include "TIEKOVIModelEvents.h"

KOV_TEST_TYPE(SymbolType, "AnnCalloutSymbol")
KOV_TEST_TYPE(BrokenType, "DrwAnnLabel")
KOV_TEST_TYPE(DefinitionType, "DrwText")

namespace {

using Toolbox = KOVAnnModelToolbox;
namespace Keys = KOVKeySetDraftCatalog;

class ModelToolbox : public TestDrawing {
protected:
    // This member has to stay declared before annotation_, which is initialised from it.
    const KOVISpecObject_var feature_ = AddTo(view_, "Elements", SymbolType);
    KOVBaseUnknown* const annotation_ = feature_.GetObject();
};

// --- notifications

/// An object that tells nobody though it could.
class DifMBDApplicativeView : public KOVBaseUnknown {
    KOV_CLASS(DifMBDApplicativeView, KOVBaseUnknown)
};

class LoggedEvents : public KOVExtIModelEvents {
public:
    using KOVExtIModelEvents::KOVExtIModelEvents;
    // Would write to the log if the toolbox passed the event on. The test expects no entry, since
    // DispatchNotification answers S_OK for this class without dispatching.
    void Dispatch(const KOVNotification& notification) override { Note(notification.IsA()); }
};

TEST_F(ModelToolbox, RecordsWhatItAnnounces)
{
    const float matrix[4][4] = {};
    const KOVHandle<KOVDrwTextModify> moved(new KOVDrwTextModify(annotation_, matrix));
    Listen(feature_);
    EXPECT_EQ(Toolbox::DispatchModify(annotation_), S_OK);
    EXPECT_EQ(Toolbox::DispatchNotification(annotation_, *moved), S_OK);
    EXPECT_EQ(Toolbox::DispatchModifyVisProperties(annotation_, 3, KOVVPColor, {}), S_OK);
    // One entry for each of the three calls; the log is empty again for the check below.
    EXPECT_EQ(TakeLog(), "recorded recorded recorded ");

    const KOVBaseUnknown_var silent(new DifMBDApplicativeView), mute(new KOVBaseUnknown);
    EXPECT_EQ(Toolbox::DispatchNotification(silent.GetObject(), *moved), S_OK);
    // An object without model events can't be told anything, which gives S_FALSE, as null does,
    // and not an error.
    EXPECT_EQ(Toolbox::DispatchNotification(mute.GetObject(), *moved), S_FALSE);
    EXPECT_EQ(Toolbox::DispatchModify(nullptr), S_FALSE);
    EXPECT_EQ(TakeLog(), "");
}

TEST_F(ModelToolbox, ConnectsAnAnnotationOnlyUnderAFather)
{
    const KOVISpecObject_var orphan = Make(SymbolType);
    const KOVCheckLog log;
    // Make gives a feature without a father, and both calls stop there with a failed check each.
    EXPECT_EQ(Toolbox::ConnectME(orphan.GetObject()), E_UNEXPECTED);
    EXPECT_EQ(Toolbox::DispatchCreate(orphan.GetObject()), E_UNEXPECTED);
    EXPECT_EQ(log.GetFailures().size(), 2u);
    EXPECT_EQ(Toolbox::ConnectME(annotation_), S_OK);
    EXPECT_TRUE(KOVIModelFather_var(feature_)->GetFathers() == KOVListValKOVBaseUnknown_var{view_});
}

class BrokenSubscriber : public KOVIDrwSubscriber {
public:
    using KOVIDrwSubscriber::KOVIDrwSubscriber;
    HRESULT DoConnection() override { return E_FAIL; }
    HRESULT RemoveConnection() override { return E_FAIL; }
    bool IsConnected() override { return false; }
    void OnEventCalled(const char*, KOVBaseUnknown*, const KOVNotification*, int) override {}
};

class BrokenLife : public KOVSpecLifeCycleObjectExt {
public:
    using KOVSpecLifeCycleObjectExt::KOVSpecLifeCycleObjectExt;
    void remove(int mode) override
    {
        // Mode 0 fails in one of two ways, by a call through a null handle or by a raised error,
        // as meetsNullHandle chooses. Other modes go on to the inherited removal.
        if (mode == 0 && meetsNullHandle) KOVISpecObject_var()->Build();
        if (mode == 0) (new KOVError(1))->raise();
        KOVSpecLifeCycleObjectExt::remove(mode);
    }
    // Static because the test holds no BrokenLife of its own on which to set it.
    static inline bool meetsNullHandle;
};

TEST_F(ModelToolbox, GoesOnAfterAStepThatFailed)
{
    const KOVISpecObject_var broken = AddTo(view_, "Elements", BrokenType);
    {
        const KOVCheckLog log;
        // The subscriber's E_FAIL shows up in the log only; the activation still answers S_OK.
        EXPECT_EQ(Toolbox::ActivateComponent(broken.GetObject()), S_OK);
        ASSERT_EQ(log.GetFailures().size(), 1u);
        EXPECT_EQ(log.GetFailures()[0].expression, "Subsrciber connection failed!");
        EXPECT_EQ(KOVIModelFather_var(broken)->GetFathers().Size(), 1) << "the later steps ran";
    }
    // The failing removal leaves the feature in place, so the second round can delete it again and
    // still read its fathers.
    for (bool meetsNullHandle : {false, true}) {
        BrokenLife::meetsNullHandle = meetsNullHandle;
        const KOVCheckLog log;
        EXPECT_EQ(Toolbox::DeleteSpec(broken.GetObject()), S_OK) << "an error of the removal is dropped";
        EXPECT_TRUE(KOVIModelFather_var(broken)->GetFathers().IsEmpty());
    }
}

TEST_F(ModelToolbox, DeletesWhatAListenerDeletesToo)
{
    const KOVISpecObject_var text = Add("DrwText");
    // The callback removes the text while DeleteSpec is still at work on it. DeleteSpec has to
    // cope with a feature that is gone before its own removal step.
    KOVIModelEvents_var(text)->GetDispatcher()->AddCallback(view_, KOVModelConnexion,
                                                            [&](auto...) { view_->RemoveComponent(text); });
    EXPECT_EQ(Toolbox::DeleteSpec(text.GetObject()), S_OK);
    // Nothing was assigned to the handle: it reads as null once its feature is gone.
    EXPECT_TRUE(text.IsNull());
}

TEST_F(ModelToolbox, TellsListenersByTheNameOfTheEvent)
{
    EXPECT_EQ(Toolbox::ManageAnnModifListeners(annotation_, "OnAnnMove"), S_OK);
    Listen(feature_);
    // The first six names reach the listener, in this order. The last one matches no event, and
    // the call still answers S_OK.
    for (const char* event : {"OnAnnMove", "OnAnnRotate", "OnAnnAddLeader", "OnAnnRemoveLeader", "OnAnnModifLeader",
                              "OnViewScaleModified", "OnSomethingElse"})
        EXPECT_EQ(Toolbox::ManageAnnModifListeners(annotation_, event), S_OK);
    EXPECT_EQ(TakeLog(),
              "OnAnnMove OnAnnRotate OnAnnAddLeader OnAnnRemoveLeader OnAnnModifLeader OnViewScaleModified ");
}

class MortalListener : public StubKOVIAnnModifListener<> {
public:
    using StubKOVIAnnModifListener::StubKOVIAnnModifListener;
    void OnAnnMove(KOVBaseUnknown*) override
    {
        Note("told");
        // Removes the other listener while the toolbox is still going through the list.
        if (heir) heir->SetRemoved();
    }
    // Not owned; the handles in the test keep both listeners during the call.
    MortalListener* heir = nullptr;
};

TEST_F(ModelToolbox, TellsNoListenerThatAnotherDeleted)
{
    const KOVHandle<MortalListener> first(new MortalListener), second(new MortalListener);
    first->heir = second.Get();
    const KOVIAnnModif_var modif = feature_;
    // `first` is added first so that it is told before its heir, which must then be skipped: one
    // entry in the log instead of two.
    for (const auto& each : {first, second}) EXPECT_EQ(modif->AddModifListener(each.GetObject()), S_OK);
    EXPECT_EQ(Toolbox::ManageAnnModifListeners(annotation_, "OnAnnMove"), S_OK);
    EXPECT_EQ(TakeLog(), "told ");
}

class SheetObserver : public KOVIDibSheetsContainerObserver {
public:
    using KOVIDibSheetsContainerObserver::KOVIDibSheetsContainerObserver;
    HRESULT OnSheetAdded(const KOVBaseUnknown_var&) override { return Note("sheet"), S_OK; }
    HRESULT OnSheetRemoved(const KOVBaseUnknown_var&) override { return S_OK; }
    HRESULT OnSheetMoved(const KOVBaseUnknown_var&) override { return S_OK; }
    HRESULT OnSheetRenamed(const KOVBaseUnknown_var&) override { return S_OK; }
};

TEST_F(ModelToolbox, ConnectsObserversOfSheets)
{
    EXPECT_EQ(Toolbox::ConnectToSheet(view_.GetObject()), S_FALSE) << "a view observes no sheets";
    EXPECT_EQ(Toolbox::ConnectToSheet(Make(SymbolType).GetObject()), S_FALSE) << "it lies on none";
    EXPECT_EQ(Toolbox::ConnectToSheet(annotation_), S_OK);
    drawing_->CreateSheet("", 420, 297);
    EXPECT_EQ(Toolbox::DisconnectToSheet(annotation_), S_OK);
    // This sheet comes after the disconnection, so the single entry below proves both the
    // connection and its end.
    drawing_->CreateSheet("", 420, 297);
    EXPECT_EQ(TakeLog(), "sheet ");

    // An observer that is no feature fails a check, while a symbol without a sheet gets the same
    // S_FALSE without one.
    const KOVHandle<SheetObserver> stranger(new SheetObserver);
    const KOVCheckLog log;
    EXPECT_EQ(Toolbox::ConnectToSheet(stranger.GetObject()), S_FALSE);
    EXPECT_EQ(log.GetFailures().size(), 1u) << "only features lie in a drawing";
}

// --- surroundings

class PathObject : public KOVIPathObject {
public:
    explicit PathObject(const KOVPathElement& path) : path_(path) {}
    KOVPathElement GetPath() override { return path_; }

private:
    const KOVPathElement path_;
};

TEST_F(ModelToolbox, FindsWhatAnAnnotationLiesIn)
{
    KOVIAnn2DPresentationContext_var context;
    KOVIAnnAnnotationSet_var set;
    EXPECT_EQ(Toolbox::Get2DPresentationContext(annotation_, context), S_OK);
    EXPECT_TRUE(context == view_);
    EXPECT_EQ(Toolbox::GetAnnotationSet(annotation_, set), S_OK);
    EXPECT_TRUE(set == view_);
    EXPECT_EQ(Toolbox::Get2DPresentationContext(view_.GetObject(), context), E_FAIL) << "a view lies in none";
    // The handle still held the view from the first search, so a failed search has to clear it.
    EXPECT_FALSE(context);
    EXPECT_EQ(Toolbox::Get2DPresentationContext(nullptr, context), E_FAIL);

    // A selection is a path to the annotation and not the annotation itself, so the toolbox has to
    // take it out of the path before it searches.
    const KOVHandle<PathObject> selected(new PathObject(KOVPathElement(annotation_)));
    EXPECT_EQ(Toolbox::Get2DPresentationContext(selected.GetObject(), context), S_OK);
    EXPECT_TRUE(context == view_);

    KOVIDrwStandard_var standard;
    KOVUnicodeString name;
    ASSERT_EQ(Toolbox::GetStandard(annotation_, standard), S_OK);
    standard->GetName(name);
    EXPECT_EQ(name, "ISO");
    const KOVCheckLog log;
    EXPECT_EQ(Toolbox::GetStandardStringFromKey(standard, "", name), E_UNEXPECTED);
    EXPECT_EQ(Toolbox::GetStandardStringFromKey(nullptr, "name", name), E_UNEXPECTED);
}

class Connection : public StubKOVIAnnGeometryConnection<> {
public:
    using StubKOVIAnnGeometryConnection::StubKOVIAnnGeometryConnection;
    // The connection names itself as definition. It belongs to the feature that it is attached to,
    // so the test can compare the definition with that feature.
    HRESULT GetAnnotationDefinition(KOVBaseUnknown_var& definition) override { return definition = this, S_OK; }
};

TEST_F(ModelToolbox, FindsTheDefinitionBehindAnAnnotation)
{
    KOVIAnnGeometryConnection_var connection;
    KOVIAnnAnnotation_var definition;
    EXPECT_EQ(Toolbox::GetGeometryConnection(annotation_, connection), S_FALSE);
    EXPECT_EQ(Toolbox::GetDefinition(annotation_, definition), S_FALSE);
    const KOVISpecObject_var made = Make(DefinitionType);
    EXPECT_EQ(Toolbox::SetGeometryConnection(annotation_, made), S_OK);
    EXPECT_EQ(Toolbox::GetDefinition(annotation_, definition), S_OK);
    EXPECT_TRUE(definition == made);
    EXPECT_EQ(Toolbox::SetGeometryConnection(annotation_, nullptr), S_OK);
    EXPECT_EQ(Toolbox::GetGeometryConnection(annotation_, connection), S_FALSE);
}

// --- graphics

TEST_F(ModelToolbox, ShowsTheApplicativeStatusByItsColour)
{
    const struct {
        int status, red, green, blue;
    } cases[] = {{1, 0, 0, 0}, {2, 255, 255, 0}, {3, 0, 255, 255}, {4, 255, 0, 0}};
    // The status keeps the caller's value when none was set, while the colours are overwritten
    // with 0; untouched, they would add up to 27.
    int status = 77, red = 9, green = 9, blue = 9;
    Toolbox::GetApplicativeStatusColor(annotation_, status, red, green, blue);
    EXPECT_EQ(status, 77) << "none was set";
    EXPECT_EQ(red + green + blue, 0);
    for (const auto& each : cases) {
        KOVIAnnApplicativeStatus_var(feature_)->SetApplicativeStatus(each.status);
        Toolbox::GetApplicativeStatusColor(annotation_, status, red, green, blue);
        EXPECT_EQ(status, each.status);
        EXPECT_TRUE(red == each.red && green == each.green && blue == each.blue) << each.status;
    }
}

class Priority : public StubKOVIAnnVisuPriority<> {
public:
    using StubKOVIAnnVisuPriority::StubKOVIAnnVisuPriority;
    HRESULT GetVisuPriority(unsigned& priority) override { return priority = 20, S_OK; }
};

class Properties : public KOVExtIVisProperties {
public:
    using KOVExtIVisProperties::KOVExtIVisProperties;
    HRESULT GetPropertiesAtt(KOVVisPropertiesValues& values, KOVVisPropertyType, int, unsigned, int) override
    {
        // The first colour value, the line type and the width are beyond what the attributes take,
        // to show what becomes of each.
        values.SetColor(300, 20, 30);
        values.SetLineType(70);
        values.SetWidth(60);
        return S_FALSE;
    }
};

TEST_F(ModelToolbox, TurnsGraphicPropertiesIntoAttributes)
{
    KOVGraphicAttributeSet attributes;
    EXPECT_EQ(Toolbox::GetVPAtt(annotation_, attributes, DftVisualAnnotation, 0), S_FALSE);
    // The first value, 300, is cut to 255 and stands in the low byte. Above it come the third, 30
    // = 0x1E, and then the second, 20 = 0x14.
    EXPECT_EQ(attributes.GetColourWord(), 0x00141EFFu);
    EXPECT_EQ(attributes.GetAttributeWord() >> 24, 255u);
    // Line type 70 and width 60 aren't cut to a limit but fall back to 1.
    EXPECT_EQ(attributes.GetLineType(), 1u);
    EXPECT_EQ(attributes.GetWidth(), 1u);
    // The priority of 20 is cut to 15.
    EXPECT_EQ(attributes.GetVisualPriority(), 15u);
}

TEST_F(ModelToolbox, MakesOneWitnessLine)
{
    const int features = container_->GetNumberOfFeatures();
    KOVIAnnWitnessLine_var first, second;
    EXPECT_EQ(Toolbox::CreateWitnessLine(annotation_, first), S_OK);
    EXPECT_EQ(Toolbox::CreateWitnessLine(annotation_, second), S_OK);
    // Starting from (1, 1, 1) shows that the call itself sets both ends to the default point.
    KOVMathPoint start(1, 1, 1), end(1, 1, 1);
    EXPECT_EQ(KOVIAnnShapeElem3D_var(second)->GetEndPoints(start, end), S_OK);
    EXPECT_EQ(start, KOVMathPoint());
    EXPECT_EQ(end, KOVMathPoint());
    // The second call replaced the first line: the old handle has become null, and the container
    // grew by one feature, not by two.
    EXPECT_TRUE(first.IsNull());
    EXPECT_TRUE(KOVISpecAttrAccess_var(feature_)->GetSpecObject(Keys::DrwAnnotationwitnessLine) == second);
    EXPECT_EQ(container_->GetNumberOfFeatures(), features + 1);
}

// --- a table that shows the view which shows the table

TEST_F(ModelToolbox, KeepsAViewOutOfItsOwnTable)
{
    const KOVISpecObject_var shown = drawing_->CreateView(sheet_, "Shown", 0, 0),
                             other = drawing_->CreateView(sheet_, "Other", 0, 0);
    KOVIDrwTable_var table;
    ASSERT_EQ(KOVIAnnBaseFactory_var(view_)->CreateTable({0, 0}, 1, 3, {"", "", "text"}, table), S_OK);
    KOVListValKOVBaseUnknown_var cells;
    KOVIDrwTableModel_var(table)->GetCells(cells);
    ASSERT_EQ(cells.Size(), 3);
    // Cells count from 1. The handle starts out null, so a cell without content gives null.
    const auto getContent = [&cells](int cell) {
        KOVIAnnFrameContent_var content;
        KOVIAnnFrameContentManager_var(cells[cell])->GetFrameContent(content);
        return KOVBaseUnknown_var(content);
    };
    // The first cell links to another view, to show that only the link to `shown` is cut.
    KOVIAnnFrameContentManager_var(cells[1])->SetFrameContent(other, KOVFrameContentLink);
    KOVIAnnFrameContentManager_var(cells[2])->SetFrameContent(shown, KOVFrameContentLink);
    EXPECT_TRUE(getContent(2) == shown);
    EXPECT_EQ(Toolbox::AvoidViewRepresentationCycle(table, shown), S_OK);
    EXPECT_TRUE(getContent(1) == other);
    EXPECT_FALSE(getContent(2));
    EXPECT_EQ(Toolbox::AvoidViewRepresentationCycle(view_, shown), S_OK);
}

} // namespace

// Each line binds a class above to a type by its name. If the name here differed from the one in
// KOV_CLASS, LoggedEvents would answer for no object, and the check that nothing is dispatched
// would prove nothing.
KOV_TIE(KOVIModelEvents, LoggedEvents, "DifMBDApplicativeView")
KOV_BOA(KOVIDibSheetsContainerObserver, SheetObserver, SymbolType)
KOV_BOA(KOVIDrwSubscriber, BrokenSubscriber, BrokenType)
KOV_BOA(LifeCycleObject, BrokenLife, BrokenType)
KOV_BOA(KOVIAnnGeometryConnection, Connection, DefinitionType)
KOV_BOA(KOVIAnnVisuPriority, Priority, SymbolType)
KOV_BOA(KOVIVisProperties, Properties, SymbolType)
