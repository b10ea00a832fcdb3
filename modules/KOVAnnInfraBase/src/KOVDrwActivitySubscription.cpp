/*
 * Listens to the parameter that holds a component's activity and passes a change of it on as a
 * modification of the component. DoConnection looks the parameter up and subscribes, OnEventCalled
 * filters what arrives, and RemoveConnection ends both the subscription and the view positioning
 * link. The fields callback_ and parameter_ describe one subscription: DoConnection fills them and
 * Disconnect clears them. DoConnection may be called again after the parameter was replaced, and
 * then moves the subscription to the new one.
 */
#include "KOVDrwActivitySubscription.h"
#include "KOVAnnModelToolbox.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIEventPublisher.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVIYubParm.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVParmNotification.h"
#include "KOVTracedObject.h"

namespace {
const KOVTrace Trace("ANNOTACTIVITY", "Traces to follow annotation activity events");
}

HRESULT KOVDrwActivitySubscription::DoConnection()
{
    KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    const KOVTracedObject self(Trace, this);
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVDrwActivitySubscription::DoConnection", "name=%s @=%X\n",
                                            self.Name(), self.Address());

    const KOVISpecObject_var parameter =
        attributes->GetSpecObject(KOVKeySetDraftCatalog::DrwAnnotationComponentInactivationFlag);
    // A second call with the same parameter answers S_FALSE and changes nothing. With another one
    // the old subscription goes first, because callback_ and parameter_ can describe just one.
    if (IsConnected()) {
        if (parameter_.Get() == parameter) return S_FALSE;
        Disconnect();
    } else {
        FollowPlace();
    }
    KOVIParmEvents_var events = parameter;
    KOVIEventPublisher_var publisher = parameter;
    // A component without a parameter, or with one that publishes no events, is no failure: it
    // stays unsubscribed, though FollowPlace may have run already.
    if (!events || !publisher) return S_OK;
    callback_ =
        publisher->AddCallback(this, events->ValueChanged(),
                               [this](const char* event, KOVBaseUnknown* from, const KOVNotification* notification,
                                      int id) { OnEventCalled(event, from, notification, id); });
    parameter_ = parameter;
    if (Trace.IsActive()) Trace.Print("%sNew Callback ID = %d\n", KOVDibIndentation(), callback_);
    return S_OK;
}

/// What happened to the place before is seen at the next update. A part of an annotation hears through that one.
void KOVDrwActivitySubscription::FollowPlace()
{
    const KOVISpecObject_var component(this);
    if (!KOVIDrwAnnotation_var(component->GetFather())) KOVAnnModelToolbox::ConnectViewPositioning(GetImpl());
    component->SetUpToDate(false);
}

void KOVDrwActivitySubscription::OnEventCalled(const char*, KOVBaseUnknown*, const KOVNotification* notification,
                                               int callbackId)
{
    const auto* change = KOVSysDynamicCast<KOVParmNotification>(const_cast<KOVNotification*>(notification));
    if (!change) return;
    const KOVTracedObject self(Trace, this);
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVDrwActivitySubscription::OnEventCalled", "name=%s @=%X\n",
                                            self.Name(), self.Address());
    if (Trace.IsActive())
        Trace.Print("%sActive callback ID = %d Received callback ID = %d\n", KOVDibIndentation(), callback_,
                    callbackId);
    // A call with another ID than the stored one doesn't belong to the present subscription and
    // must not touch the component.
    if (!IsConnected() || callbackId != callback_) return;

    const KOVIYubParm_var& parameter = change->GetInterfaceObject();
    if (!parameter) return;
    KOVUnicodeString name = parameter->Name();
    // Names may carry a path: for Note\Activity the part after the last backslash, Activity, is
    // compared.
    if (const int path = name.SearchLastSubString("\\"); path > 0) name = name.GetSubString(path + 1);
    if (name == "Activity" || name == "InactivationFlag") KOVAnnModelToolbox::DispatchModify(this);
}

HRESULT KOVDrwActivitySubscription::RemoveConnection()
{
    KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    const KOVTracedObject self(Trace, this);
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVDrwActivitySubscription::RemoveConnection",
                                            "name=%s @=%X Callback ID = %d\n", self.Name(), self.Address(), callback_);
    // Comes before the test for a subscription, as FollowPlace may have linked the view
    // positioning of a component that never got a callback.
    if (!KOVCheckSuccess(KOVAnnModelToolbox::DisconnectViewPositioning(GetImpl()))) return E_UNEXPECTED;
    if (!IsConnected()) return S_FALSE;
    Disconnect();
    return S_OK;
}

void KOVDrwActivitySubscription::Disconnect()
{
    const KOVBaseUnknown_var parameter = parameter_.Get();
    KOVIParmEvents_var events = parameter;
    KOVIEventPublisher_var publisher = parameter;
    // The old parameter is still needed to reach its publisher, so the fields are cleared after
    // this.
    if (events && publisher) publisher->RemoveCallbacksOn(this, events->ValueChanged());
    callback_ = 0;
    parameter_ = {};
}

KOV_BOA(KOVIDrwSubscriber, KOVDrwActivitySubscription, "DrwAnnotationComponent")
