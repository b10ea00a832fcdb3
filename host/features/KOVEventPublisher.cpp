#include "KOVIEventPublisher.h"
#include <algorithm>

int KOVEventPublisher::AddCallback(const KOVBaseUnknown_var& subscriber, const char* event, Callback callback)
{
    subscriptions_.push_back({++lastId_, subscriber, event, std::move(callback)});
    return lastId_;
}

void KOVEventPublisher::RemoveCallback(int id)
{
    std::erase_if(subscriptions_, [id](auto& subscription) { return subscription.id == id; });
}

void KOVEventPublisher::RemoveCallbacksOn(const KOVBaseUnknown_var& subscriber, const char* event)
{
    std::erase_if(subscriptions_, [&, weak = KOVBaseUnknown_WR(subscriber)](auto& subscription) {
        return subscription.subscriber == weak && subscription.event == event;
    });
}

void KOVEventPublisher::Publish(const char* event, const KOVNotification* notification)
{
    std::erase_if(subscriptions_, [](auto& subscription) { return !subscription.subscriber; });
    // A subscriber may come or go while it is told.
    const std::vector<Subscription> told = subscriptions_;
    for (const Subscription& subscription : told) {
        const KOVBaseUnknown_var subscriber = subscription.subscriber.Get();
        const bool stays = std::any_of(subscriptions_.begin(), subscriptions_.end(),
                                       [&](auto& current) { return current.id == subscription.id; });
        if (subscriber && stays && subscription.event == event)
            subscription.callback(event, GetImpl(), notification, subscription.id);
    }
}
