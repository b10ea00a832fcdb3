#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnLabelImportObservable);

/// The label instances that show an import. They are held weakly and not stored: each enters itself again when its
/// document is opened.
class KOVIAnnLabelImportObservable : public KOVBaseUnknown {
    KOV_INTERFACE_WITH_ID(KOVIAnnLabelImportObservable, KOVBaseUnknown,
                          {0xD42AF4D0, 0x8EC6, 0x457B, {0xA6, 0x3E, 0xFF, 0xA6, 0x37, 0xBD, 0xC1, 0x20}})
public:
    /// Only a `KOVIAnnLabelInstance` is taken, and once.
    virtual HRESULT AddObserver(KOVBaseUnknown* instance) = 0;
    virtual HRESULT RemoveObserver(KOVBaseUnknown* instance) = 0;
    virtual bool HasObservers() = 0;
};
