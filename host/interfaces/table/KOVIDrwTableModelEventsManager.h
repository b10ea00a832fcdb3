#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDrwTableModelEventsManager);

/// Whether a table passes on the events of its cells. It does, but while it updates itself; the flag isn't stored.
class KOVIDrwTableModelEventsManager : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwTableModelEventsManager, KOVBaseUnknown)
public:
    virtual HRESULT GetEventsActivation(bool& active) = 0;
    virtual HRESULT SetEventsActivation(bool active) = 0;
};
