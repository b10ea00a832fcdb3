#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDrwSelectionObserver);

/// Told after the selection or the focus of a table's editor changed.
class KOVIDrwSelectionObserver : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwSelectionObserver, KOVBaseUnknown)
public:
    virtual void SelectionChanged() = 0;
};
