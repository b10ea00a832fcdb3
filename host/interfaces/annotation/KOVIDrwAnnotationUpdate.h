#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDrwAnnotationUpdate);

enum KOVAnnUpdateStatus : int {
    KOVAnnUpdateUndecided = -1, ///< a value that it shows can't be compared with its source
    KOVAnnUpToDate = 1,
    KOVAnnOutOfDate = 2,
};

/// An annotation whose content comes from elsewhere, as the user's update command sees it.
class KOVIDrwAnnotationUpdate : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwAnnotationUpdate, KOVBaseUnknown)
public:
    /// A `KOVAnnUpdateStatus`.
    virtual HRESULT IsAnnotationUpToDate(int& status) = 0;
    /// S_FALSE when the annotation isn't out of date.
    virtual HRESULT AnnotationUpdate() = 0;
};
