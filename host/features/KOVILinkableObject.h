#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVILinkableObject);

/// An object that others can name from another document: every document, container and feature is one, but for
/// volatile parameters.
class KOVILinkableObject : public KOVBaseUnknown {
    KOV_INTERFACE(KOVILinkableObject, KOVBaseUnknown)
public:
    /// Comparable for identity; null when it is closed.
    virtual KOVBaseUnknown_var GetDocument() = 0;
};
