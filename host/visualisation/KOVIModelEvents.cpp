/*
 * Carries a notification from a model object to its representation, to the listeners of its
 * dispatcher and on to its fathers. ConnectTo enters this object among the fathers of the other;
 * when the other dispatches, it calls Receive here, which dispatches again, so a notification
 * climbs by recursion. told_ holds the one under way and stops it in a cycle.
 */
#include "KOVBinding.h"
#include "KOVIEventPublisher.h"
#include "KOVNotification.h"
#include "KOVSteps.h"
#include "KOVVisManager.h"
#include "TIEKOVIModelEvents.h"

KOVExtIModelEvents::KOVExtIModelEvents(KOVBaseUnknown* object) : KOVBaseUnknown(object) {}
KOVExtIModelEvents::~KOVExtIModelEvents() = default;

void KOVExtIModelEvents::Dispatch(const KOVNotification& notification)
{
    // Compared by address, and only while the dispatch runs. If A and B are fathers of each other,
    // A tells B, B tells A, and A returns here. An object reached by two routes one after the
    // other handles it twice.
    if (told_ == &notification) return;
    struct Telling {
        const KOVNotification*& told;
        const KOVNotification* const before;
        // Puts back the earlier pointer, even after an exception. A different notification
        // dispatched in between thus doesn't make the object forget the outer one.
        ~Telling() { told = before; }
    } const telling{told_, std::exchange(told_, &notification)};

    // A deleted object leaves the scene last, so that those above it see that it stood there by itself.
    const bool deletion = notification.IsAKindOf(KOVDelete::ClassName());
    KOVSteps steps;
    const auto show = [&] { KOVVisManager::Notify(this, notification); };
    if (!deletion) steps.Take(show);
    if (dispatcher_) steps.Take([&] { dispatcher_->Publish(KOVModelConnexion, &notification); });
    if (const KOVIModelFather_var fathers = this)
        for (const KOVBaseUnknown_var& father : fathers->GetFathers())
            if (const KOVIModelEvents_var events = father.IsNull() ? nullptr : father)
                steps.Take([&] { events->Receive(notification); });
    if (deletion) steps.Take(show);
    steps.End();
}

KOVIEventPublisher_var KOVExtIModelEvents::GetDispatcher()
{
    if (!dispatcher_) dispatcher_ = std::make_unique<KOVEventPublisher>(this);
    return dispatcher_.get();
}

void KOVExtIModelEvents::ConnectTo(KOVBaseUnknown* other)
{
    if (KOVIModelFather_var fathers = other) fathers->AddFather(GetImpl());
}

void KOVExtIModelEvents::DeconnectFrom(KOVBaseUnknown* other)
{
    if (KOVIModelFather_var fathers = other) fathers->RemoveFather(GetImpl());
}

void KOVExtIModelEvents::Receive(const KOVNotification& notification) { Dispatch(notification); }

namespace {

class KOVEModelFather : public KOVIModelFather {
public:
    using KOVIModelFather::KOVIModelFather;
    KOVListValKOVBaseUnknown_var GetFathers() override
    {
        // Dispatch walks this separate list, so connecting or disconnecting while it runs doesn't
        // change its loop. Fathers that are gone are left out here but stay in fathers_.
        KOVListValKOVBaseUnknown_var alive;
        for (const KOVBaseUnknown_WR& father : fathers_)
            if (father) alive.Append(father.Get());
        return alive;
    }
    void AddFather(KOVBaseUnknown* father) override
    {
        // A father connected twice is entered, and so told, only once.
        if (!fathers_.Locate(KOVBaseUnknown_WR(father))) fathers_.Append(KOVBaseUnknown_WR(father));
    }
    void RemoveFather(KOVBaseUnknown* father) override { fathers_.RemoveValue(KOVBaseUnknown_WR(father)); }

private:
    KOVListValKOVBaseUnknown_WR fathers_;
};

} // namespace

KOV_TIE(KOVIModelEvents, KOVExtIModelEvents, "KOVFeature")
KOV_BOA(KOVIModelFather, KOVEModelFather, "KOVFeature")
