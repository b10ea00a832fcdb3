#include "KOVDibModelerUndoRedoServices.h"
#include "KOVIDrwUpdateObservable.h"
#include "KOVOmbSessionRecorder.h"

namespace {

KOVBaseUnknown_WR& Recorder()
{
    static KOVBaseUnknown_WR recorder;
    return recorder;
}

void Dispatch(KOVBaseUnknown* object, void (KOVIDibUndoRedoRecorder::*event)(const KOVBaseUnknown_var&))
{
    if (!object || object->IsNull()) return; // a listener deleted it while it was changed
    if (const KOVIDibUndoRedoRecorder_var recorder = KOVDibModelerUndoRedoServices::GetRecorder())
        ((*recorder).*event)(object->GetImpl());
    if (KOVIDrwUpdateObservable_var observable = object) observable->SignalUpdateImpact();
}

} // namespace

void KOVDibModelerUndoRedoServices::DispatchDibModificationEvent(KOVBaseUnknown* object)
{
    Dispatch(object, &KOVIDibUndoRedoRecorder::OnModification);
}

void KOVDibModelerUndoRedoServices::DispatchDibDeletionEvent(KOVBaseUnknown* object)
{
    Dispatch(object, &KOVIDibUndoRedoRecorder::OnDeletion);
}

void KOVDibModelerUndoRedoServices::SetRecorder(const KOVIDibUndoRedoRecorder_var& recorder)
{
    Recorder() = KOVBaseUnknown_WR(recorder);
}

KOVIDibUndoRedoRecorder_var KOVDibModelerUndoRedoServices::GetRecorder() { return Recorder().Get(); }

void KOVOmbSessionRecorder::RecordMemento(const KOVOmbUndoRedoMementoFactory_var& factory)
{
    const KOVIDibUndoRedoRecorder_var recorder = KOVDibModelerUndoRedoServices::GetRecorder();
    KOVOmbUndoRedoMemento_var memento;
    if (recorder && factory->CreateMemento(memento) == 0) recorder->OnMemento(container_, memento);
}
