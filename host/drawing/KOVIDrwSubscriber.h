#pragma once
#include "KOVInterface.h"

class KOVNotification;
KOV_DECLARE_HANDLE(KOVIDrwSubscriber);

/// Keeps a feature informed of what concerns it elsewhere.
class KOVIDrwSubscriber : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwSubscriber, KOVBaseUnknown)
public:
    /// S_FALSE when the subscriptions already stand.
    virtual HRESULT DoConnection() = 0;
    /// S_FALSE when there was none.
    virtual HRESULT RemoveConnection() = 0;
    virtual bool IsConnected() = 0;
    /// Called inside the dispatch of the event.
    virtual void OnEventCalled(const char* event, KOVBaseUnknown* publisher, const KOVNotification* notification,
                               int callbackId) = 0;
};
