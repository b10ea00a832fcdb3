/*
 * Keeps callbacks under rising ids and calls those of an event in the order in which they were
 * added. Subscribers are held weakly; entries of vanished ones are cleared out by AddCallback when
 * the room is used up, or by Publish when it meets them.
 */
#include "KOVIEventPublisher.h"
#include "KOVSteps.h"

int KOVEventPublisher::AddCallback(const KOVBaseUnknown_var& subscriber, const char* event, Callback callback)
{
    if (subscriptions_.size() >= room_) {
        std::erase_if(subscriptions_, [](const auto& entry) { return !entry.second.subscriber; });
        // The next sweep waits until the number has more than doubled: with 20 left, the room is
        // 56.
        room_ = 2 * subscriptions_.size() + 16;
    }
    subscriptions_.emplace(++lastId_, Subscription{subscriber, event, std::move(callback)});
    return lastId_;
}

void KOVEventPublisher::RemoveCallback(int id) { subscriptions_.erase(id); }

void KOVEventPublisher::RemoveCallbacksOn(const KOVBaseUnknown_var& subscriber, const char* event)
{
    std::erase_if(subscriptions_, [&, weak = KOVBaseUnknown_WR(subscriber)](const auto& entry) {
        return entry.second.subscriber == weak && entry.second.event == event;
    });
}

void KOVEventPublisher::Publish(const char* event, const KOVNotification* notification)
{
    // Callbacks that are added during the round get higher ids and aren't called in it.
    const int last = lastId_;
    KOVSteps steps; // a listener's error doesn't keep it from the others
    for (auto next = subscriptions_.begin(); next != subscriptions_.end() && next->first <= last;) {
        const auto& [id, subscription] = *next;
        const KOVBaseUnknown_var subscriber = subscription.subscriber.Get();
        if (!subscriber) {
            next = subscriptions_.erase(next);
            continue;
        }
        // Copied, because id refers into the entry, which the callback may erase.
        const int told = id;
        if (subscription.event == event) {
            const Callback callback = subscription.callback; // it may take itself away
            steps.Take([&] { callback(event, GetImpl(), notification, told); });
        }
        // Looked up again by id, as the callback may have erased this entry or its neighbours: if
        // 3 removes itself and 4, the round goes on with 5.
        next = subscriptions_.upper_bound(told);
    }
    steps.End();
}
