// The life of annotations and what they tell others; their surroundings are in KOVAnnModelToolboxLookups.cpp.
#include "KOVAnnModelToolbox.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDibModelerUndoRedoServices.h"
#include "KOVDrwTextModify.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAnnModif.h"
#include "KOVIAnnModifListener.h"
#include "KOVIAnnUpdateImpactable.h"
#include "KOVIDftViewPositioning.h"
#include "KOVIDibSheetsContainer.h"
#include "KOVIDibUpdateStatusGatherer.h"
#include "KOVIDrwSubscriber.h"
#include "KOVIModelEvents.h"
#include "KOVIPLMComponent.h"
#include "KOVISpecObject.h"
#include "KOVNotification.h"
#include "KOVSteps.h"
#include "LifeCycleObject.h"
#include <cstring>

namespace {

KOVISpecObject_var GetFather(const KOVBaseUnknown_var& object)
{
    KOVISpecObject_var feature = object;
    return feature ? feature->GetFather() : nullptr;
}

/// The first that offers an interface, from an object upwards.
template <class I> KOVHandle<I> FindUpwards(KOVBaseUnknown_var object)
{
    // The search starts with the object itself. A caller that wants only what lies above it passes
    // the father, as ChangeImpactable does.
    for (; object; object = GetFather(object))
        if (KOVHandle<I> found = object) return found;
    return nullptr;
}

/// Annotations of model-based definition tell nobody, and nothing is connected under their view.
bool IsMBDApplicativeView(const KOVBaseUnknown_var& object) { return object->IsAKindOf("DifMBDApplicativeView"); }

/// The feature behind a component that is still in its document; reports and answers null otherwise.
KOVISpecObject_var GetLivingFeature(KOVBaseUnknown* component)
{
    KOVISpecObject_var feature(component);
    // IsNull also notices an object that has gone while a handle still refers to it, which the
    // plain test of the handle doesn't tell.
    if (!feature.IsNull()) return feature;
    KOVAnnAssert("BOOL IS FALSE", "Unsupported component or already removed one");
    return nullptr;
}

void Expect(HRESULT result, const char* message)
{
    // A failure is reported but not passed on, so the caller's next steps still run. S_FALSE is no
    // failure and stays silent, which is how the helpers say that there was nothing to do.
    if (Failed(result)) KOVAnnAssert("BOOL IS FALSE", message);
}

HRESULT ConnectModelEvents(KOVBaseUnknown* object)
{
    KOVISpecObject_var feature(object);
    if (!KOVCheckPointer(feature.Get())) return E_UNEXPECTED;
    // The connection is made from the father's side, so an object has to be in its place in the
    // tree before it is connected. Without a father the answer is S_FALSE.
    const KOVISpecObject_var father = feature->GetFather();
    if (!father) return S_FALSE;
    if (IsMBDApplicativeView(father)) return S_OK;
    KOVIModelEvents_var events(object);
    if (events.IsNull()) return S_FALSE;
    KOVIModelEvents_var fatherEvents = father;
    // An object that has model events needs a father that has them as well; anything else is
    // reported as unexpected.
    if (!KOVCheckPointer(fatherEvents.Get())) return E_UNEXPECTED;
    fatherEvents->ConnectTo(events.GetObject());
    return S_OK;
}

HRESULT DisconnectModelEvents(KOVBaseUnknown* object)
{
    KOVISpecObject_var feature(object);
    if (!KOVCheckPointer(feature.Get())) return E_UNEXPECTED;
    if (!feature->GetFather()) return S_FALSE;
    KOVIModelEvents_var events(object);
    if (events.IsNull()) return S_FALSE;
    KOVIModelFather_var fathers(object);
    if (!KOVCheckPointer(fathers.Get())) return S_FALSE;
    // Goes by the fathers that the events know, not by the one father in the feature tree, so that
    // each of these connections is undone.
    const KOVListValKOVBaseUnknown_var connected = fathers->GetFathers();
    for (int i = connected.Size(); i >= 1; --i) {
        KOVIModelEvents_var fatherEvents = connected[i];
        // A father without model events is reported and passed over; the others are still
        // disconnected.
        if (KOVCheckPointer(fatherEvents.Get())) fatherEvents->DeconnectFrom(events.GetObject());
    }
    return S_OK;
}

/// Declares the object to the nearest ancestor that depends on its content, or takes it back.
HRESULT ChangeImpactable(KOVBaseUnknown* object, HRESULT (KOVIAnnUpdateImpactable::*change)(KOVBaseUnknown*))
{
    KOVISpecObject_var feature(object);
    if (!KOVCheckPointer(feature.Get())) return E_UNEXPECTED;
    // Starts above the object, because it is the ancestor that depends on the object's content and
    // not the object on itself.
    const auto impactable = FindUpwards<KOVIAnnUpdateImpactable>(feature->GetFather());
    // The implementation is handed over instead of the pointer that the caller holds, for adding
    // as well as for removing, so both calls name the object in the same way.
    return impactable ? ((*impactable).*change)(object->GetImpl()) : S_FALSE;
}

/// Lets an object that can observe something hear of it, or no longer: what it observes is itself or above it.
template <class Observable, class Observer>
HRESULT ChangeObserver(KOVBaseUnknown* object, HRESULT (Observable::*change)(const KOVHandle<Observer>&))
{
    // Both interfaces are deduced from the member pointer: the class it belongs to is searched for
    // upwards, its parameter type is asked of the object. An object that can't observe gives
    // S_FALSE without a report.
    const KOVHandle<Observer> observer(object);
    if (!observer || !KOVCheckPointer(KOVISpecObject_var(object).Get())) return S_FALSE;
    const auto observable = FindUpwards<Observable>(object);
    return observable ? ((*observable).*change)(observer) : S_FALSE;
}

} // namespace

// --- life cycle

HRESULT KOVAnnModelToolbox::ActivateComponent(KOVBaseUnknown* component)
{
    // The four connections below don't depend on each other's results. A failed one is reported
    // and the rest are still made, so S_OK only says that the component was alive, not that it is
    // fully connected.
    const KOVISpecObject_var feature = GetLivingFeature(component);
    if (!feature) return E_UNEXPECTED;
    if (KOVIDrwSubscriber_var subscriber = component)
        Expect(subscriber->DoConnection(), "Subsrciber connection failed!");
    Expect(ConnectModelEvents(component), "ModelEvents connection failed!");
    Expect(ChangeImpactable(component, &KOVIAnnUpdateImpactable::AddUpdateDependency), "Impactable connection failed!");
    Expect(ConnectUSGatherer(component), "USGatherer connection failed!");
    return S_OK;
}

HRESULT KOVAnnModelToolbox::DeactivateComponent(KOVBaseUnknown* component)
{
    // Has to run while the feature still has its father: both the model events and the update
    // dependency are looked up through it, and without it they answer S_FALSE and undo nothing.
    const KOVISpecObject_var feature = GetLivingFeature(component);
    if (!feature) return E_UNEXPECTED;
    Expect(DisconnectModelEvents(component), "ModelEvents deconnection failed!");
    if (KOVIDrwSubscriber_var subscriber = component)
        Expect(subscriber->RemoveConnection(), "Subsrciber deconnection failed!");
    Expect(ChangeImpactable(component, &KOVIAnnUpdateImpactable::RemoveUpdateDependency), "");
    return S_OK;
}

HRESULT KOVAnnModelToolbox::DeleteSpec(KOVBaseUnknown* annotation)
{
    const KOVISpecObject_var feature = GetLivingFeature(annotation);
    if (!feature) return E_UNEXPECTED;
    KOVSteps steps;
    // Listeners are told first, while the annotation still has its father and its connections and
    // can be asked about them.
    steps.Take([&] { Expect(DispatchDelete(annotation), "Failed to delete the rep"); });
    // Comes before the removal below, which takes away the father that the disconnection needs.
    steps.Take([&] {
        if (feature.IsNull()) return; // somebody who heard of it was quicker
        Expect(DeactivateComponent(annotation), "Failed to deactivate the component");
    });
    steps.Take([&] {
        KOVGoesWell([&feature] {
            // A feature in the tree is taken out by its father; only one without a father ends its
            // own life. Neither result reaches the caller, who gets S_OK.
            if (const KOVISpecObject_var father = feature->GetFather())
                father->RemoveComponent(feature);
            else if (LifeCycleObject_var life = feature)
                life->remove(KOVDeleted);
        });
    });
    steps.End(); // what a listener raised
    return S_OK;
}

HRESULT KOVAnnModelToolbox::ConnectUSGatherer(KOVBaseUnknown* object)
{
    KOVIDibUpdateStatusAtom_var atom(object);
    if (!atom) return S_FALSE;
    KOVISpecObject_var feature(object);
    if (!KOVCheckPointer(feature.Get())) return E_UNEXPECTED;
    const KOVISpecObject_var father = feature->GetFather();
    if (!father) return S_FALSE;
    if (IsMBDApplicativeView(father)) return S_OK;
    // The gatherer is looked for on the PLM component that the object belongs to. Where there is
    // no such component, or it gathers nothing, S_FALSE keeps ActivateComponent from reporting it.
    KOVIPLMComponent_var component;
    if (Failed(KOVPLMComponentInterfacesServices::GetPLMComponentOf(atom.GetObject(), component))) return S_FALSE;
    KOVIDibUpdateStatusGatherer_var gatherer = component;
    return gatherer ? gatherer->Register(atom) : S_FALSE;
}

// --- notifications

HRESULT KOVAnnModelToolbox::DispatchNotification(KOVBaseUnknown* object, const KOVNotification& notification)
{
    KOVIModelEvents_var events(object);
    if (!events) return S_FALSE;
    // Here the object itself is tested, whereas the connecting functions test its father. S_OK
    // then means that silence is intended.
    if (IsMBDApplicativeView(object)) return S_OK;
    // A pure move gets its undo/redo event here, because its senders come straight to this
    // function. DispatchModify and DispatchModifyVisProperties send theirs beforehand, and their
    // notifications are of other classes, so the event isn't sent twice.
    if (notification.IsAKindOf(KOVDrwTextModify::ClassName()))
        KOVDibModelerUndoRedoServices::DispatchDibModificationEvent(object);
    events->Dispatch(notification);
    return S_OK;
}

HRESULT KOVAnnModelToolbox::DispatchCreate(KOVBaseUnknown* object)
{
    const KOVISpecObject_var father = GetFather(object);
    // The notification names the father, so the object must have been put into the tree before its
    // creation is announced.
    if (!KOVCheckPointer(father.Get())) return E_UNEXPECTED;
    KOVHandle<KOVCreate> created(new KOVCreate(object, father.GetObject(), 0));
    return DispatchNotification(object, *created);
}

HRESULT KOVAnnModelToolbox::DispatchDelete(KOVBaseUnknown* object)
{
    KOVHandle<KOVDelete> deleted(new KOVDelete(object));
    return DispatchNotification(object, *deleted);
}

HRESULT KOVAnnModelToolbox::DispatchModify(KOVBaseUnknown* object)
{
    if (!object) return S_FALSE;
    // Sent before the model events are looked at, so undo/redo hears of the change even when
    // DispatchNotification answers S_FALSE for an object without them.
    KOVDibModelerUndoRedoServices::DispatchDibModificationEvent(object);
    KOVHandle<KOVModify> modified(new KOVModify(object, KOVBaseUnknown::ClassId(), 1));
    return DispatchNotification(object, *modified);
}

HRESULT KOVAnnModelToolbox::DispatchModifyVisProperties(KOVBaseUnknown* object, int geometryType,
                                                        KOVVisPropertyType type, const KOVVisPropertiesValues& values)
{
    if (!object) return S_FALSE;
    KOVDibModelerUndoRedoServices::DispatchDibModificationEvent(object);
    KOVHandle<KOVModifyVisProperties> modified(new KOVModifyVisProperties(object, geometryType, type, values));
    return DispatchNotification(object, *modified);
}

HRESULT KOVAnnModelToolbox::ConnectME(KOVBaseUnknown* object)
{
    // Stricter than ActivateComponent: an object without a father or without model events gives
    // S_FALSE inside, which is reported here and becomes E_UNEXPECTED.
    return KOVCheckTrue(ConnectModelEvents(object) == S_OK) ? S_OK : E_UNEXPECTED;
}

// --- observers

HRESULT KOVAnnModelToolbox::ConnectToSheet(KOVBaseUnknown* object)
{
    // The result is passed on, so S_FALSE tells the caller that the object can't observe or that
    // no container was found at or above it.
    return ChangeObserver(object, &KOVIDibSheetsContainerObservable::Register);
}

HRESULT KOVAnnModelToolbox::DisconnectToSheet(KOVBaseUnknown* object)
{
    return ChangeObserver(object, &KOVIDibSheetsContainerObservable::Unregister);
}

HRESULT KOVAnnModelToolbox::ConnectViewPositioning(KOVBaseUnknown* object)
{
    // Unlike with the sheets, the result is dropped: having no view to follow is not worth telling
    // the caller.
    ChangeObserver(object, &KOVIDftViewPositioning::Register);
    return S_OK;
}

HRESULT KOVAnnModelToolbox::DisconnectViewPositioning(KOVBaseUnknown* object)
{
    ChangeObserver(object, &KOVIDftViewPositioning::Unregister);
    return S_OK;
}

HRESULT KOVAnnModelToolbox::ManageAnnModifListeners(KOVBaseUnknown* object, const char* event)
{
    // Maps the event's name to the method that is called on each listener. A name that isn't in
    // the table tells nobody and still gives S_OK, so a new event needs a row here.
    static constexpr struct {
        const char* name;
        void (KOVIAnnModifListener::*tell)(KOVBaseUnknown*);
    } Events[] = {
        {"OnAnnMove", &KOVIAnnModifListener::OnAnnMove},
        {"OnAnnRotate", &KOVIAnnModifListener::OnAnnRotate},
        {"OnAnnAddLeader", &KOVIAnnModifListener::OnAnnAddLeader},
        {"OnAnnRemoveLeader", &KOVIAnnModifListener::OnAnnRemoveLeader},
        {"OnAnnModifLeader", &KOVIAnnModifListener::OnAnnModifLeader},
        {"OnViewScaleModified", &KOVIAnnModifListener::OnViewScaleModified},
    };

    KOVIAnnModif_var modif(object);
    if (!modif) return S_OK;
    int count = 0;
    if (!KOVCheckSuccess(modif->GetNbModifListeners(count))) return E_UNEXPECTED;
    if (count == 0) return S_OK;
    // Reached only with at least one listener, since a count of 0 has returned above. The
    // representation is marked before the listeners are told, so they already find it out of date.
    if (std::strcmp(event, "OnAnnMove") == 0)
        if (KOVI2DGeoVisu_var visu = object) visu->SetRepNotUpToDate();

    KOVListValKOVBaseUnknown_var listeners;
    if (!KOVCheckSuccess(modif->GetModifListeners(listeners))) return E_UNEXPECTED;
    for (const KOVBaseUnknown_var& each : listeners) {
        if (each && each.IsNull()) continue; // it went while others were told
        KOVIAnnModifListener_var listener = each;
        // A living listener without the interface ends the round: those before it have been told,
        // those behind it are not.
        if (!KOVCheckHandle(listener)) return E_UNEXPECTED;
        for (const auto& known : Events)
            if (std::strcmp(event, known.name) == 0) ((*listener).*known.tell)(object);
    }
    return S_OK;
}

KOV_DEFINE_INTERFACE(KOVIAnnUpdateImpactable)
