#pragma once
#include "KOVInterface.h"
#include <functional>
#include <map>
#include <string>

class KOVNotification;

/// Event of a feature that is being deleted.
inline constexpr const char* KOVDeleteNotification = "KOVDeleteNotification";

/// Event of a feature that was built by an update.
inline constexpr const char* KOVUpdateEvent = "KOVUpdateEvent";

KOV_DECLARE_HANDLE(KOVIEventPublisher);

/// Something whose events others subscribe to: a feature, a parameter.
class KOVIEventPublisher : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIEventPublisher, KOVBaseUnknown)
public:
    /// The notification may be null; the identifier is that of the callback.
    using Callback =
        std::function<void(const char* event, KOVBaseUnknown* publisher, const KOVNotification* notification, int id)>;

    /// Calls back at each event of that name for as long as the subscriber lives. Answers an identifier, never 0.
    virtual int AddCallback(const KOVBaseUnknown_var& subscriber, const char* event, Callback callback) = 0;
    virtual void RemoveCallback(int id) = 0;
    virtual void RemoveCallbacksOn(const KOVBaseUnknown_var& subscriber, const char* event) = 0;
    /// Calls the subscribers in the order in which they came. They may come and go meanwhile: who comes is not called.
    virtual void Publish(const char* event, const KOVNotification* notification = nullptr) = 0;
};

class KOVEventPublisher : public KOVIEventPublisher {
public:
    using KOVIEventPublisher::KOVIEventPublisher;
    int AddCallback(const KOVBaseUnknown_var& subscriber, const char* event, Callback callback) override;
    void RemoveCallback(int id) override;
    void RemoveCallbacksOn(const KOVBaseUnknown_var& subscriber, const char* event) override;
    void Publish(const char* event, const KOVNotification* notification = nullptr) override;

private:
    struct Subscription {
        KOVBaseUnknown_WR subscriber;
        std::string event;
        Callback callback;
    };
    std::map<int, Subscription> subscriptions_; ///< by identifier, hence in the order in which they came
    std::size_t room_ = 0; ///< how many there may be before those of subscribers that have gone are dropped
    int lastId_ = 0;
};
