#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIBreakExternal);
KOV_DECLARE_HANDLE(KOVIDibLinkCleaner);
KOV_DECLARE_HANDLE(KOVISynchronizeExternal);

/// A feature that copies something which a link of it names, and is asked to copy it anew.
class KOVISynchronizeExternal : public KOVBaseUnknown {
    KOV_INTERFACE(KOVISynchronizeExternal, KOVBaseUnknown)
public:
    virtual HRESULT Synchronize() = 0;
};

/// Hears that its links to other documents are to end.
class KOVIBreakExternal : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIBreakExternal, KOVBaseUnknown)
public:
    virtual HRESULT BreakExternal() = 0;
};

/// Drops the links that don't survive where the feature goes, as in a copy for another document.
class KOVIDibLinkCleaner : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDibLinkCleaner, KOVBaseUnknown)
public:
    virtual HRESULT CleanLinks() = 0;
};
