#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVISpecObject);

KOV_DECLARE_HANDLE(KOVIContainer);

/// Container of a document: features live in it. Its class name tells what kind of container it is; further interfaces
/// of a container are extensions bound to that name.
class KOVIContainer : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIContainer, KOVBaseUnknown)
public:
    /// The document, comparable for identity; null when it is closed.
    virtual KOVBaseUnknown_var GetDocument() = 0;
    /// A new feature of a type, without father; null when no catalog has the type.
    virtual KOVISpecObject_var CreateFeature(const char* type) = 0;
    /// The features without father, in the order of their creation.
    virtual KOVListValKOVISpecObject_var ListRoots() = 0;
    virtual int GetNumberOfFeatures() = 0;
};
