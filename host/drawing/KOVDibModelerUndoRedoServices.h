#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIContainer);
KOV_DECLARE_HANDLE(KOVIDibUndoRedoRecorder);
KOV_DECLARE_HANDLE(KOVOmbUndoRedoMemento);

/// Records what can be undone.
class KOVIDibUndoRedoRecorder : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDibUndoRedoRecorder, KOVBaseUnknown)
public:
    virtual void OnModification(const KOVBaseUnknown_var& object) = 0;
    virtual void OnDeletion(const KOVBaseUnknown_var& object) = 0;
    /// What else an undo or redo of the modifications in a container runs: see KOVOmbSessionRecorder.h.
    virtual void OnMemento(const KOVIContainer_var& /*container*/, const KOVOmbUndoRedoMemento_var& /*memento*/) {}
};

/// The modifications of the model: each is told to the recorder, and makes what depends on the object out of date.
class KOVDibModelerUndoRedoServices {
public:
    static void DispatchDibModificationEvent(KOVBaseUnknown* object);
    static void DispatchDibDeletionEvent(KOVBaseUnknown* object);
    /// The recorder is held weakly; null ends the recording.
    static void SetRecorder(const KOVIDibUndoRedoRecorder_var& recorder);
    static KOVIDibUndoRedoRecorder_var GetRecorder();
};
