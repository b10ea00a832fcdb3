#include "KOVEDrwAnnotationLifeCycleObject.h"
#include "KOVAnnModelToolbox.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDibModelerUndoRedoServices.h"
#include "KOVEveryStep.h"
#include "KOVIAnnGeometryConnection.h"
#include "KOVIAnnPresentation.h"
#include "KOVIDrwSubscriber.h"
#include "KOVIPLMComponent.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"

void KOVEDrwAnnotationLifeCycleObject::remove(int mode)
{
    KOVEveryStep steps;
    steps.Run([&] {
        // What was made for a moment never lay in the drawing.
        if (KOVISpecObject_var(this)->GetFather()) KOVDibModelerUndoRedoServices::DispatchDibDeletionEvent(GetImpl());
    });
    steps.Run([&] {
        const KOVIDrwSubscriber_var subscriber(this);
        if (KOVCheckHandle(subscriber)) subscriber->RemoveConnection();
    });
    steps.Run([&] {
        KOVIPLMComponent_var component;
        KOVPLMComponentInterfacesServices::GetPLMComponentOf(GetImpl(), component);
        if (const KOVIDifTemplateObservable_var observable = component) observable->SignalRemoval(GetImpl());
    });
    steps.Run([&] {
        if (mode == 0)
            KOVRemoveLastConnection(GetImpl(), KOVIAnnPresentation::ClassId(), "Failed to clean the Annotation");
    });
    steps.Run([&] { KOVSpecLifeCycleObjectExt::remove(mode); });
    steps.PassOn();
}

void KOVRemoveLastConnection(KOVBaseUnknown* feature, const IID& userInterface, const char* message)
{
    KOVIAnnGeometryConnection_var connection;
    KOVAnnModelToolbox::GetGeometryConnection(feature, connection);
    KOVISpecAttrAccess_var attributes = connection;
    if (!attributes) return;
    for (const KOVISpecObject_var& user : attributes->GetPointingObjects())
        if (!(user == feature) && user->HasInterface(userInterface)) return;
    if (Failed(connection->Clean())) KOVCheckMessage(message);
    KOVAnnModelToolbox::DeleteSpec(connection.GetObject());
}

KOV_BOA(LifeCycleObject, KOVEDrwAnnotationLifeCycleObject, "DrwAnnotation")
