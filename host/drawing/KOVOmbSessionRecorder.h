#pragma once
#include "KOVIContainer.h"

KOV_DECLARE_HANDLE(KOVOmbUndoRedoMemento);
KOV_DECLARE_HANDLE(KOVOmbUndoRedoMementoFactory);

/// What undo and redo run besides giving features their former attributes back.
class KOVOmbUndoRedoMemento : public KOVBaseUnknown {
    KOV_CLASS(KOVOmbUndoRedoMemento, KOVBaseUnknown)
public:
    virtual int Undo() = 0;
    virtual int Redo() = 0;
};

class KOVOmbUndoRedoMementoFactory : public KOVBaseUnknown {
    KOV_CLASS(KOVOmbUndoRedoMementoFactory, KOVBaseUnknown)
public:
    /// 0 for success.
    virtual int CreateMemento(KOVOmbUndoRedoMemento_var& memento) = 0;
};

/// Adds to what can be undone in a container: the recorder of `KOVDibModelerUndoRedoServices` is given each memento, to
/// keep it among the modifications that it hears of.
class KOVOmbSessionRecorder {
public:
    explicit KOVOmbSessionRecorder(const KOVIContainer_var& container) : container_(container) {}
    void RecordMemento(const KOVOmbUndoRedoMementoFactory_var& factory);

private:
    const KOVIContainer_var container_;
};
