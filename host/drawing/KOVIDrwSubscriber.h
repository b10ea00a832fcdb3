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

template <class C, class I = KOVIDrwSubscriber> class TIEKOVIDrwSubscriber : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    HRESULT DoConnection() override { return this->implementation_->DoConnection(); }
    HRESULT RemoveConnection() override { return this->implementation_->RemoveConnection(); }
    bool IsConnected() override { return this->implementation_->IsConnected(); }
    void OnEventCalled(const char* event, KOVBaseUnknown* publisher, const KOVNotification* notification,
                       int callbackId) override
    {
        this->implementation_->OnEventCalled(event, publisher, notification, callbackId);
    }
};
