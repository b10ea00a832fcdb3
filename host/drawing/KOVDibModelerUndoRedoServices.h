#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDibUndoRedoRecorder);

/// Records what can be undone.
class KOVIDibUndoRedoRecorder : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDibUndoRedoRecorder, KOVBaseUnknown)
public:
    virtual void OnModification(const KOVBaseUnknown_var& object) = 0;
    virtual void OnDeletion(const KOVBaseUnknown_var& object) = 0;
};

/// The modifications of the model: each is told to the recorder, and makes what depends on the object out of date.
class KOVDibModelerUndoRedoServices {
public:
    static void DispatchDibModificationEvent(KOVBaseUnknown* object);
    static void DispatchDibDeletionEvent(KOVBaseUnknown* object);
    /// The recorder is held weakly; null ends the recording.
    static void SetRecorder(const KOVIDibUndoRedoRecorder_var& recorder);
};
