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

template <class C, class I = KOVIDrwTableModelEventsManager>
class TIEKOVIDrwTableModelEventsManager : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    HRESULT GetEventsActivation(bool& active) override { return this->implementation_->GetEventsActivation(active); }
    HRESULT SetEventsActivation(bool active) override { return this->implementation_->SetEventsActivation(active); }
};
