#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDifGroup);
KOV_DECLARE_HANDLE(KOVIDifGroupable);

/// Marks a group of drawing elements.
class KOVIDifGroup : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDifGroup, KOVBaseUnknown)
};

/// An element that groups can take.
class KOVIDifGroupable : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDifGroupable, KOVBaseUnknown)
public:
    virtual bool IsGrouped() = 0;
    virtual HRESULT AddToGroup(const KOVBaseUnknown_var& group) = 0;
};
