/*
 * Takes a drawing annotation out of the model. The removal announces itself first, then drops
 * subscriptions, deletes the geometry connection if nobody else needs it, and ends with the base
 * class. The helper below decides about the connection and can serve other features, as its caller
 * names the interfaces that count as users.
 */
#include "KOVEDrwAnnotationLifeCycleObject.h"
#include "KOVAnnModelToolbox.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDibModelerUndoRedoServices.h"
#include "KOVIAnnGeometryConnection.h"
#include "KOVIAnnPresentation.h"
#include "KOVIAnnSet.h"
#include "KOVIDrwSubscriber.h"
#include "KOVIPLMComponent.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVSteps.h"
#include "KOVVisManager.h"

void KOVEDrwAnnotationLifeCycleObject::remove(int mode)
{
    KOVSteps steps;
    // What never lay anywhere was never part of the drawing.
    if (KOVISpecObject_var(this)->GetFather())
        steps.Take([&] { KOVDibModelerUndoRedoServices::DispatchDibDeletionEvent(GetImpl()); });
    KOVIDrwSubscriber_var subscriber(this);
    if (KOVCheckHandle(subscriber)) steps.Take([&] { subscriber->RemoveConnection(); });
    KOVIPLMComponent_var component;
    KOVPLMComponentInterfacesServices::GetPLMComponentOf(GetImpl(), component);
    if (KOVIDifTemplateObservable_var observable = component) steps.Take([&] { observable->SignalRemoval(GetImpl()); });
    // Other modes leave the connection as it is.
    if (mode == KOVDeleted)
        steps.Take([&] {
            KOVRemoveLastConnection(GetImpl(), {KOVIAnnPresentation::ClassId()}, "Failed to clean the Annotation");
        });
    // Dittos of what it lies in hear of it, whoever removes it.
    if (mode == KOVDeleted && KOVIAnnSet_var(KOVISpecObject_var(this)->GetFather()))
        steps.Take([&] { KOVVisManager::TakeLook(GetImpl(), false); });
    // Has to come last: the steps above still ask for the father, the component and the
    // connection.
    steps.Take([&] { KOVSpecLifeCycleObjectExt::remove(mode); });
    steps.End();
}

// Another object with one of the given interfaces that still points at the connection keeps it
// alive. The feature itself doesn't count, so with two users A and B, removing A changes nothing
// here while B points at it.
void KOVRemoveLastConnection(KOVBaseUnknown* feature, std::initializer_list<IID> userInterfaces, const char* message)
{
    KOVIAnnGeometryConnection_var connection;
    KOVAnnModelToolbox::GetGeometryConnection(feature, connection);
    KOVISpecAttrAccess_var attributes = connection;
    if (!attributes) return;
    for (const KOVISpecObject_var& user : attributes->GetPointingObjects())
        for (const IID& userInterface : userInterfaces)
            if (!(user == feature) && user->HasInterface(userInterface)) return;
    // A failure is reported, but the connection is deleted all the same.
    if (Failed(connection->Clean())) KOVCheckMessage(message);
    KOVAnnModelToolbox::DeleteSpec(connection.GetObject());
}

KOV_BOA(LifeCycleObject, KOVEDrwAnnotationLifeCycleObject, "DrwAnnotation")
