#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"
#include <memory>

class KOVNotification;
KOV_DECLARE_HANDLE(KOVIEventPublisher);
KOV_DECLARE_HANDLE(KOVIModelEvents);
KOV_DECLARE_HANDLE(KOVIModelFather);

/// Event of a dispatcher: its object has dispatched or received a notification.
inline constexpr const char* KOVModelConnexion = "KOVModelConnexion";

/// The channel through which a model object tells its notifications.
class KOVIModelEvents : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIModelEvents, KOVBaseUnknown)
public:
    /// Tells everything that is connected to this object; may call back before it returns.
    virtual void Dispatch(const KOVNotification& notification) = 0;
    /// Publishes `KOVModelConnexion` with each notification, for those who aren't connected. May be null.
    virtual KOVIEventPublisher_var GetDispatcher() = 0;
    /// From now on this object receives what the other dispatches; the other is held weakly.
    virtual void ConnectTo(KOVBaseUnknown* other) = 0;
    virtual void DeconnectFrom(KOVBaseUnknown* other) = 0;
    virtual void Receive(const KOVNotification& notification) = 0;
};

/// The objects that receive what a model object dispatches.
class KOVIModelFather : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIModelFather, KOVBaseUnknown)
public:
    /// In the order in which they were connected.
    virtual KOVListValKOVBaseUnknown_var GetFathers() = 0;
    virtual void AddFather(KOVBaseUnknown* father) = 0;
    virtual void RemoveFather(KOVBaseUnknown* father) = 0;
};

/// The host's model events: what an object dispatches or receives goes to its own representation and on to those
/// connected to it. A notification that comes back to an object ends there.
class KOVExtIModelEvents : public KOVBaseUnknown {
public:
    explicit KOVExtIModelEvents(KOVBaseUnknown* object);
    ~KOVExtIModelEvents() override;
    virtual void Dispatch(const KOVNotification& notification);
    virtual KOVIEventPublisher_var GetDispatcher();
    virtual void ConnectTo(KOVBaseUnknown* other);
    virtual void DeconnectFrom(KOVBaseUnknown* other);
    virtual void Receive(const KOVNotification& notification);

private:
    std::unique_ptr<KOVIEventPublisher> dispatcher_; ///< made for the first who asks
    const KOVNotification* told_ = nullptr;          ///< while it is dispatched
};
