#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

class KOVIVisitor;
KOV_DECLARE_HANDLE(KOVIParmPublisher);

/// An object that shows its children, parameters among them, to the knowledge framework.
class KOVIParmPublisher : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIParmPublisher, KOVBaseUnknown)
public:
    /// Appends the children of a type, of the object itself or at all levels below it.
    virtual void GetDirectChildren(const char* typeName, KOVListValKOVISpecObject_var& children) = 0;
    virtual void GetAllChildren(const char* typeName, KOVListValKOVISpecObject_var& children) = 0;
    virtual void VisitChildren(KOVIVisitor* visitor, int recursive) = 0;
    /// Whether people may add parameters of their own.
    virtual bool AllowUserAppend() = 0;
};
