// What links hear of their targets, and what they tell the texts that show them.
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDibObservable.h"
#include "KOVDibSettingsToolbox.h"
#include "KOVIAnnLinkListener.h"
#include "KOVIDrwParmLink.h"
#include "KOVIDrwParmLinkModelListener.h"
#include "KOVIDrwParmLinkModelObservable.h"
#include "KOVIDrwParmLinksMediator.h"
#include "KOVIDrwSubscriber.h"
#include "KOVIEventPublisher.h"
#include "KOVIPLMComponent.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVISynchronizeExternal.h"
#include "KOVIYubParm.h"
#include "KOVKeysDrwParmExtLink.h"
#include "KOVKeysDrwText.h"
#include "KOVNotification.h"
#include "KOVOsmExternalServices.h"
#include "KOVSpecLifeCycleObjectExt.h"
#include "KOVTracedObject.h"
#include <list>
#include <utility>

namespace {

const KOVTrace Trace("DRW_TextParmLinks", "");

/// Who has heard of something that happened to a parameter. Its links tell of it one after the other, each during a
/// `KOVParmEvent`, and they tell the same: a text that listens to many of them hears of it once.
class KOVParmEvent {
public:
    /// The notification of a change, or the parameter itself when it is deleted: it lives until all have heard. Null
    /// for what happens to one link alone.
    explicit KOVParmEvent(const KOVBaseUnknown* event) : outer_(std::exchange(current_, Find(event))) {}
    ~KOVParmEvent() { current_ = outer_; }
    KOVParmEvent(const KOVParmEvent&) = delete;
    KOVParmEvent& operator=(const KOVParmEvent&) = delete;

    static bool IsNewFor(const KOVBaseUnknown_var& listener)
    {
        return !current_ || current_->informed.Add(listener) == S_OK;
    }

private:
    struct Audience {
        KOVBaseUnknown_WR event;
        KOVDibObservable informed;
    };
    /// Who hears of one event may cause the next: there are as many as lie in each other.
    static Audience* Find(const KOVBaseUnknown* event)
    {
        if (!event) return nullptr;
        if (!audiences_) audiences_ = new std::list<Audience>;
        audiences_->remove_if([](const Audience& audience) { return !audience.event; });
        const KOVBaseUnknown_WR sought(event);
        for (Audience& audience : *audiences_)
            if (audience.event == sought) return &audience;
        return &audiences_->emplace_back(Audience{sought, {}});
    }

    static inline std::list<Audience>* audiences_ = nullptr;
    /// Leaves nothing behind when the library is unloaded. A document that ends even later, with the program, is heard
    /// of in a new list.
    struct Cleaner {
        ~Cleaner() { delete std::exchange(audiences_, nullptr); }
    };
    static inline const Cleaner cleaner_{};

    static inline Audience* current_ = nullptr;
    Audience* const outer_;
};

/// Hears of the parameter that a link leads to.
class KOVEDrwParmSubscriberAdapter : public KOVIDrwSubscriber {
public:
    using KOVIDrwSubscriber::KOVIDrwSubscriber;

protected:
    /// S_FALSE when it was done before; S_OK also when there is nothing to hear of.
    HRESULT SubscribeToParm();
    void UnsubscribeFromParm();
    bool IsSubscribedToParm() const { return valueCallback_ && deletionCallback_; }

private:
    void OnParmEvent(const KOVNotification* notification, int callbackId);

    int valueCallback_ = 0, deletionCallback_ = 0;
    KOVBaseUnknown_WR parameter_;
};

HRESULT KOVEDrwParmSubscriberAdapter::SubscribeToParm()
{
    // The text itself listens to the links that it is given, but doesn't know of those that were copied with it.
    const KOVIDrwParmLinkModelListener_var text = KOVISpecObject_var(this)->GetFather();
    const KOVIDrwParmLinkModelObservable_var observable(this);
    if (text && observable) observable->AddListener(text.GetObject());
    if (!parameter_) valueCallback_ = deletionCallback_ = 0; // those of a parameter that has gone
    if (IsSubscribedToParm()) return S_FALSE;
    const KOVIDrwParmLink_var link(this);
    KOVBaseUnknown_var target;
    int status = KOVLinkStatusUnknown;
    const bool isResolved = KOVCheckHandle(link) && Succeeded(link->GetTarget(target, status)) && target;
    if (!isResolved || !link->IsLinkToParameter()) return S_OK;
    const KOVIParmEvents_var events = target;
    if (!KOVCheckHandle(events)) return S_OK;

    const KOVIEventPublisher_var publisher = target;
    const auto callback = [this](const char*, KOVBaseUnknown*, const KOVNotification* notification, int id) {
        OnParmEvent(notification, id);
    };
    valueCallback_ = publisher->AddCallback(this, events->ValueChanged(), callback);
    deletionCallback_ = publisher->AddCallback(this, events->Deleted(), callback);
    parameter_ = target;
    return S_OK;
}

void KOVEDrwParmSubscriberAdapter::UnsubscribeFromParm()
{
    const KOVIEventPublisher_var publisher = parameter_.Get();
    if (!publisher) return;
    publisher->RemoveCallback(std::exchange(valueCallback_, 0));
    publisher->RemoveCallback(std::exchange(deletionCallback_, 0));
    parameter_ = {};
}

void KOVEDrwParmSubscriberAdapter::OnParmEvent(const KOVNotification* notification, int callbackId)
{
    const KOVIDrwParmLinkModelObservable_var observable(this);
    if (!KOVCheckHandle(observable)) return;
    if (callbackId == deletionCallback_) {
        const KOVParmEvent deletion(parameter_.Get().GetObject());
        observable->NotifyAfterParmDeleted();
    } else if (callbackId == valueCallback_) {
        // An internal link depends on its parameter: by now its text may have brought it up to date again.
        const KOVIDrwParmLink_var link(this);
        if (!link || link->IsExternal()) KOVISpecObject_var(this)->SetUpToDate(false);
        const KOVParmEvent change(notification);
        observable->NotifyAfterParmValueModifiedIntraDocLink();
    }
}

class KOVEDrwParmIntLinkSubscriber : public KOVEDrwParmSubscriberAdapter {
public:
    using KOVEDrwParmSubscriberAdapter::KOVEDrwParmSubscriberAdapter;
    HRESULT DoConnection() override { return SubscribeToParm(); }
    HRESULT RemoveConnection() override { return UnsubscribeFromParm(), S_OK; }
    bool IsConnected() override { return IsSubscribedToParm(); }
    void OnEventCalled(const char*, KOVBaseUnknown*, const KOVNotification*, int) override {}
};

/// External and self links also hear of their own updates, and let their component watch the target.
class KOVDrwParmLinkSubscriberAdapter : public KOVEDrwParmSubscriberAdapter {
public:
    using KOVEDrwParmSubscriberAdapter::KOVEDrwParmSubscriberAdapter;
    HRESULT DoConnection() override;
    HRESULT RemoveConnection() override;
    bool IsConnected() override { return updateCallback_; }
    void OnEventCalled(const char* event, KOVBaseUnknown* publisher, const KOVNotification* notification,
                       int callbackId) override;

private:
    void ConnectToLinkListener();
    HRESULT DisconnectFromLinkListener();
    KOVIPLMComponent_var GetComponent()
    {
        KOVIPLMComponent_var component;
        KOVPLMComponentInterfacesServices::GetPLMComponentOf(this, component);
        return component;
    }

    int updateCallback_ = 0;
    KOVBaseUnknown_var registration_; ///< with the link listener of the component
};

HRESULT KOVDrwParmLinkSubscriberAdapter::DoConnection()
{
    const KOVTracedScope scope(Trace, "KOVDrwParmLinkSubscriberAdapter::DoConnection", this);
    if (updateCallback_) {
        Trace.Print("%sAlready connected, nothing to do.\n", KOVDibIndentation());
        return S_FALSE;
    }
    updateCallback_ = KOVIEventPublisher_var(this)->AddCallback(
        this, KOVUpdateEvent,
        [this](const char* event, KOVBaseUnknown* publisher, const KOVNotification* notification, int id) {
            OnEventCalled(event, publisher, notification, id);
        });
    Trace.Print("%sConnection to modification events correctly performed. New callback ID is :%d\n",
                KOVDibIndentation(), updateCallback_);
    ConnectToLinkListener();
    SubscribeToParm();
    return S_OK;
}

HRESULT KOVDrwParmLinkSubscriberAdapter::RemoveConnection()
{
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVDrwParmLinkSubscriberAdapter::RemoveConnection", "\n");
    if (Failed(DisconnectFromLinkListener())) KOVCheckMessage("Error when removing specific connection!");
    UnsubscribeFromParm();
    if (updateCallback_) {
        KOVIEventPublisher_var(this)->RemoveCallback(std::exchange(updateCallback_, 0));
        Trace.Print("%sConnection on modification events correctly removed.\n", KOVDibIndentation());
    } else {
        Trace.Print("%sNot currently connected.\n", KOVDibIndentation());
    }
    return S_OK;
}

void KOVDrwParmLinkSubscriberAdapter::OnEventCalled(const char* event, KOVBaseUnknown*, const KOVNotification*,
                                                    int callbackId)
{
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVDrwParmLinkSubscriberAdapter::OnEventCalled", "\n");
    Trace.Print("%sEvent is a %s and callback ID is %d\n", KOVDibIndentation(), event, callbackId);
    if (callbackId != updateCallback_) return;
    const KOVIDrwParmLinkModelObservable_var observable(this);
    const KOVParmEvent update(nullptr);
    if (KOVCheckHandle(observable)) (void)KOVCheckTrue(observable->NotifyAfterExtraContLinkImpacted() == S_OK);
}

void KOVDrwParmLinkSubscriberAdapter::ConnectToLinkListener()
{
    const KOVDibSettingsProvider_var settings = KOVDibSettingsToolbox::GetDibSettingsProvider(this);
    const KOVIAnnLinkListener_var listener = GetComponent();
    if (registration_ || !listener || (settings && settings->GetExternalLinkSetting() == 0)) return;
    (void)KOVCheckSuccess(listener->Register(this, KOVKeySetDraftCatalog::DrwParmExtLinkLinkToParm, registration_));
}

HRESULT KOVDrwParmLinkSubscriberAdapter::DisconnectFromLinkListener()
{
    if (!registration_) return S_FALSE;
    const KOVIPLMComponent_var component = GetComponent();
    if (!component) return S_OK;
    const KOVIAnnLinkListener_var listener = component;
    if (!KOVCheckHandle(listener) || !KOVCheckSuccess(listener->Unregister(registration_))) return E_UNEXPECTED;
    registration_ = nullptr;
    return S_OK;
}

class KOVEDrwParmLinkModelObservable : public KOVIDrwParmLinkModelObservable {
public:
    using KOVIDrwParmLinkModelObservable::KOVIDrwParmLinkModelObservable;
    HRESULT AddListener(KOVBaseUnknown* listener) override
    {
        const bool isThere = KOVCheckPointer(listener) && KOVCheckSuccess(listeners_.Add(listener));
        return isThere ? S_OK : E_UNEXPECTED;
    }
    HRESULT RemoveListener(KOVBaseUnknown* listener) override
    {
        return KOVCheckPointer(listener) ? (listeners_.Remove(listener), S_OK) : E_UNEXPECTED;
    }
    HRESULT NotifyAfterParmValueModifiedIntraDocLink() override
    {
        return Notify(&KOVIDrwParmLinkModelListener::OnAfterParmValueModifiedIntraDocLink);
    }
    HRESULT NotifyAfterExtraContLinkImpacted() override
    {
        return Notify(&KOVIDrwParmLinkModelListener::OnAfterExtraContLinkImpacted);
    }
    HRESULT NotifyAfterParmDeleted() override { return Notify(&KOVIDrwParmLinkModelListener::OnAfterParmDeleted); }

private:
    HRESULT Notify(HRESULT (KOVIDrwParmLinkModelListener::*event)())
    {
        listeners_.Tell([event](const KOVIDrwParmLinkModelListener_var& listener) {
            if (listener && KOVParmEvent::IsNewFor(listener)) ((*listener).*event)();
        });
        return S_OK;
    }

    KOVDibObservable listeners_;
};

/// A link that goes hears no more of its parameter, and its text keeps the value as plain text.
class KOVEDrwParmLinkLifeCycleObject : public KOVSpecLifeCycleObjectExt {
public:
    using KOVSpecLifeCycleObjectExt::KOVSpecLifeCycleObjectExt;
    void remove(int mode) override
    {
        const KOVIDrwSubscriber_var subscriber(this); // which a copied value doesn't have
        if (mode == KOVDeleted && subscriber) subscriber->RemoveConnection();
        if (mode == KOVDeleted && !GoesWithFather()) LeaveText();
        KOVSpecLifeCycleObjectExt::remove(mode);
    }

private:
    void LeaveText()
    {
        const KOVISpecObject_var link(this), text = link->GetFather();
        const KOVIDrwParmLinksMediator_var mediator = text;
        const KOVISpecAttrAccess_var attributes = text;
        if (mediator && attributes->GetPositionInList(KOVKeySetDraftCatalog::DrwTextParmLinks, link))
            mediator->RemoveParmLink(link.GetObject());
    }
};

class KOVEDrwParmLinkDibLinkCleaner : public KOVIDibLinkCleaner {
public:
    using KOVIDibLinkCleaner::KOVIDibLinkCleaner;
    HRESULT CleanLinks() override
    {
        const KOVISpecAttrAccess_var attributes(this);
        const KOVISpecAttrKey* const key = attributes->GetAttrKey("LinkToParm");
        bool isExternal = false;
        KOVSpecLinkServices::IsLinkExternal(this, key, isExternal);
        if (!isExternal) attributes->UnsetValue(key);
        return S_OK;
    }
};

} // namespace

KOV_BOA(KOVIDrwSubscriber, KOVEDrwParmIntLinkSubscriber, "DrwParmIntLink")
KOV_BOA(KOVIDrwSubscriber, KOVDrwParmLinkSubscriberAdapter, "DrwParmExtLink", "DrwParmSelfLink")
KOV_BOA(KOVIDrwParmLinkModelObservable, KOVEDrwParmLinkModelObservable, "DrwParmLink")
KOV_BOA(LifeCycleObject, KOVEDrwParmLinkLifeCycleObject, "DrwParmLink")
KOV_BOA(KOVIDibLinkCleaner, KOVEDrwParmLinkDibLinkCleaner, "DrwParmIntLink", "DrwParmExtLink", "DrwParmSelfLink")
