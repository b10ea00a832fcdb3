#include "KOVDibModelerUndoRedoServices.h"
#include "KOVIDrwUpdateObservable.h"

namespace {

KOVBaseUnknown_WR& GetRecorder()
{
    static KOVBaseUnknown_WR recorder;
    return recorder;
}

void Dispatch(KOVBaseUnknown* object, void (KOVIDibUndoRedoRecorder::*event)(const KOVBaseUnknown_var&))
{
    if (!object) return;
    if (KOVIDibUndoRedoRecorder_var recorder = GetRecorder().Get()) ((*recorder).*event)(object->GetImpl());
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
    GetRecorder() = KOVBaseUnknown_WR(recorder);
}
