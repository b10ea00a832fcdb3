#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnIsolate);

/// An element that can be cut off from the objects that it follows.
class KOVIAnnIsolate : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnIsolate, KOVBaseUnknown)
public:
    /// Mode 0 cuts everything off, 2 is for copies from another document, 3 for the results of templates, 4 for texts
    /// that would show the view that they lie in.
    virtual HRESULT Isolate(int mode) = 0;
    virtual bool IsIsolated() = 0;
};
