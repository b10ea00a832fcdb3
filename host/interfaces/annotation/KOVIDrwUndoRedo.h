#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDrwUndoRedo);

/// Told before and after an undo or redo changes what is stored of the object.
class KOVIDrwUndoRedo : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwUndoRedo, KOVBaseUnknown)
public:
    virtual void AfterUndoRedo() = 0;
    virtual void BeforeUndoRedo() = 0;
};
