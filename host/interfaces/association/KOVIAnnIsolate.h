#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnIsolate);

/// What an element is cut off from.
enum KOVAnnIsolateMode : int {
    KOVIsolateFromAll = 0,
    KOVIsolateFromOtherDocument = 2, ///< for copies: from what they followed in the document that they come from
    KOVIsolateFromTemplate = 3,      ///< for the result of a template: from where that stood
    KOVIsolateFromView = 4,          ///< for a text that would show the view that it lies in
};

/// An element that can be cut off from the objects that it follows.
class KOVIAnnIsolate : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnIsolate, KOVBaseUnknown)
public:
    virtual HRESULT Isolate(int mode) = 0;
    virtual bool IsIsolated() = 0;
};
