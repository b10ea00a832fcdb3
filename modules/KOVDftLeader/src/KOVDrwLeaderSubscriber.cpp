/*
 * Keeps a leader in step with the element it is attached to. DoConnection registers two callbacks,
 * one on the element for its deletion and one on the dispatcher of its model events for its
 * modifications, and remembers the element with both ids. OnEventCalled then removes the leader
 * from its father or rebuilds it, and RemoveConnection takes the callbacks back through the
 * remembered element.
 */
#include "KOVDrwLeaderSubscriber.h"
#include "KOVBinding.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIDrwLeader.h"
#include "KOVIEventPublisher.h"
#include "KOVIModelEvents.h"
#include "KOVISpecObject.h"
#include "KOVNotification.h"
#include "TIEKOVIDrwSubscriber.h"
#include <cstring>

namespace {

/// Tells of the modifications of an element; null when it tells nobody.
KOVIEventPublisher_var GetDispatcher(const KOVBaseUnknown_var& element)
{
    const KOVIModelEvents_var events = element;
    return events ? events->GetDispatcher() : nullptr;
}

} // namespace

KOVISpecObject_var KOVDrwLeaderSubscriber::GetFollowedElement()
{
    const KOVIDrwLeader_var leader(this);
    return leader ? leader->GetAttachElement() : nullptr;
}

HRESULT KOVDrwLeaderSubscriber::DoConnection()
{
    // A second connection would overwrite the ids of the first, whose callbacks could then no
    // longer be removed.
    if (IsConnected()) return S_FALSE;
    const KOVISpecObject_var element = GetFollowedElement();
    // An element that is itself an annotation gets no callbacks, which still counts as success.
    if (!element || KOVIDrwAnnotation_var(element)) return S_OK;
    auto call = [this](const char* event, KOVBaseUnknown* publisher, const KOVNotification* notification, int id) {
        OnEventCalled(event, publisher, notification, id);
    };
    element_ = element;
    if (const KOVIEventPublisher_var events = element)
        deletion_ = events->AddCallback(this, KOVDeleteNotification, call);
    if (const KOVIEventPublisher_var dispatcher = GetDispatcher(element))
        modification_ = dispatcher->AddCallback(this, KOVModelConnexion, call);
    return S_OK;
}

HRESULT KOVDrwLeaderSubscriber::RemoveConnection()
{
    // The remembered element is asked, not GetFollowedElement(): the leader may hang on another
    // one by now, while the callbacks sit where they were added.
    const KOVBaseUnknown_var element = element_.Get();
    if (const KOVIEventPublisher_var events = element; events && deletion_) events->RemoveCallback(deletion_);
    if (const KOVIEventPublisher_var dispatcher = GetDispatcher(element); dispatcher && modification_)
        dispatcher->RemoveCallback(modification_);
    deletion_ = modification_ = 0;
    element_ = {};
    return S_OK;
}

void KOVDrwLeaderSubscriber::OnEventCalled(const char* event, KOVBaseUnknown*, const KOVNotification* notification, int)
{
    if (IsNull()) return;
    if (!(GetFollowedElement() == element_.Get())) return; // that stayed behind in another document
    const KOVISpecObject_var leader(this);                 // which ends no sooner than this call
    // Deletion is told by the name of the event, a modification by the kind of its notification;
    // other events are ignored.
    if (std::strcmp(event, KOVDeleteNotification) == 0) {
        if (const KOVISpecObject_var father = leader->GetFather()) father->RemoveComponent(leader);
    } else if (notification && notification->IsAKindOf(KOVModify::ClassName())) {
        leader->Build();
    }
}

KOV_TIE(KOVIDrwSubscriber, KOVDrwLeaderSubscriber, "DrwLeader")
