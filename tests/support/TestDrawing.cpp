#include "TestDrawing.h"
#include "KOVDibModelerUndoRedoServices.h"
#include "KOVIAnnModif.h"
#include "KOVIAnnModifListener.h"
#include "KOVIAnnSet.h"
#include "KOVIEventPublisher.h"
#include "KOVIModelEvents.h"
#include "KOVISpecAttrAccess.h"
#include "KOVNotification.h"

namespace {

std::string Log;

class Listener : public KOVIAnnModifListener {
public:
    void OnAnnMove(KOVBaseUnknown*) override { Note("OnAnnMove"); }
    void OnAnnRotate(KOVBaseUnknown*) override { Note("OnAnnRotate"); }
    void OnAnnAddLeader(KOVBaseUnknown*) override { Note("OnAnnAddLeader"); }
    void OnAnnRemoveLeader(KOVBaseUnknown*) override { Note("OnAnnRemoveLeader"); }
    void OnAnnModifLeader(KOVBaseUnknown*) override { Note("OnAnnModifLeader"); }
    void OnViewScaleModified(KOVBaseUnknown*) override { Note("OnViewScaleModified"); }
};

class Recorder : public KOVIDibUndoRedoRecorder {
public:
    void OnModification(const KOVBaseUnknown_var&) override { Note("recorded"); }
    void OnDeletion(const KOVBaseUnknown_var&) override { Note("recorded deletion"); }
};

} // namespace

void Note(const KOVUnicodeString& event) { Log += event.ConvertToUTF8() + ' '; }
std::string TakeLog() { return std::exchange(Log, {}); }

TestDrawing::TestDrawing(const KOVDrawingDocument_var& drawing) : drawing_(drawing) { Log.clear(); }

TestDrawing::~TestDrawing() { KOVDibModelerUndoRedoServices::SetRecorder(nullptr); }

KOVISpecObject_var TestDrawing::Add(const char* type, const KOVISpecObject_var& view) const
{
    const KOVISpecObject_var annotation = Make(type);
    KOVIAnnSet_var(view)->AddAnnotation(annotation.GetObject());
    KOVIModelEvents_var(view)->ConnectTo(annotation.GetObject());
    return annotation;
}

KOVISpecObject_var TestDrawing::AddTo(const KOVISpecObject_var& owner, const char* attribute, const char* type) const
{
    const KOVISpecObject_var feature = Make(type);
    const KOVISpecAttrAccess_var attributes = owner;
    EXPECT_EQ(attributes->SetSpecObject(attributes->GetAttrKey(attribute), feature), S_OK);
    return feature;
}

KOVISpecObject_var TestDrawing::Listen(const KOVISpecObject_var& annotation)
{
    if (!recorder_) {
        recorder_ = new Recorder;
        KOVDibModelerUndoRedoServices::SetRecorder(recorder_);
        KOVIModelEvents_var(view_)->GetDispatcher()->AddCallback(
            view_, KOVModelConnexion,
            [](const char*, KOVBaseUnknown*, const KOVNotification* notification, int) { Note(notification->IsA()); });
    }
    if (const KOVIAnnModif_var modif = annotation) {
        listener_ = new Listener;
        modif->AddModifListener(listener_.GetObject());
    }
    return annotation;
}
