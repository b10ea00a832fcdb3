#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDrwAnnotationUpdate);

/// An annotation whose content comes from elsewhere, as the user's update command sees it.
class KOVIDrwAnnotationUpdate : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwAnnotationUpdate, KOVBaseUnknown)
public:
    /// 1 up to date, 2 out of date, -1 undecided.
    virtual HRESULT IsAnnotationUpToDate(int& status) = 0;
    /// S_FALSE when the annotation isn't out of date.
    virtual HRESULT AnnotationUpdate() = 0;
};
