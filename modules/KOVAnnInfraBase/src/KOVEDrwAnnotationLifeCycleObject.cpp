#include "KOVEDrwAnnotationLifeCycleObject.h"
#include "KOVAnnModelToolbox.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDibModelerUndoRedoServices.h"
#include "KOVIAnnGeometryConnection.h"
#include "KOVIAnnPresentation.h"
#include "KOVIDrwSubscriber.h"
#include "KOVIPLMComponent.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"

void KOVEDrwAnnotationLifeCycleObject::remove(int mode)
{
    KOVDibModelerUndoRedoServices::DispatchDibDeletionEvent(GetImpl());
    KOVIDrwSubscriber_var subscriber(this);
    if (KOVCheckHandle(subscriber)) subscriber->RemoveConnection();
    KOVIPLMComponent_var component;
    KOVPLMComponentInterfacesServices::GetPLMComponentOf(GetImpl(), component);
    if (KOVIDifTemplateObservable_var observable = component) observable->SignalRemoval(GetImpl());
    if (mode == 0) RemoveLastConnection();
    KOVSpecLifeCycleObjectExt::remove(mode);
}

void KOVEDrwAnnotationLifeCycleObject::RemoveLastConnection()
{
    KOVIAnnGeometryConnection_var connection;
    KOVAnnModelToolbox::GetGeometryConnection(GetImpl(), connection);
    KOVISpecAttrAccess_var attributes = connection;
    if (!attributes) return;
    for (const KOVISpecObject_var& user : attributes->GetPointingObjects())
        if (!IsEqual(user.GetObject()) && KOVIAnnPresentation_var(user)) return;
    if (Failed(connection->Clean())) KOVCheckMessage("Failed to clean the Annotation");
    KOVAnnModelToolbox::DeleteSpec(connection.GetObject());
}

KOV_BOA(LifeCycleObject, KOVEDrwAnnotationLifeCycleObject, "DrwAnnotation")
