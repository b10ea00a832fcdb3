#include "KOVDibVisuToolbox.h"
#include "KOVGraphicAttributeSet.h"
#include "KOVIModelEvents.h"
#include "KOVNotification.h"
#include "KOVRep.h"

unsigned KOVDibVisuToolbox::GiveVisualPriority(KOVDftVisualObjectTypes type)
{
    switch (type) {
    case DftVisualCaret:
        return 15;
    case DftVisualExtensionLine:
        return 10;
    default:
        return 12;
    }
}

void KOVDibVisuToolbox::SetVisualPriority(KOVDftVisualObjectTypes type, KOVGraphicAttributeSet& attributes)
{
    attributes.SetVisualPriority(GiveVisualPriority(type));
}

void KOVDibVisuToolbox::AddRepInFirst(const KOV2DBagRep_var& parent, const KOVRep_var& child)
{
    parent->InsertChild(1, child);
}

HRESULT KOVDibVisuEventsToolbox::DispatchNotification(KOVBaseUnknown* object, const KOVNotification& notification)
{
    const KOVIModelEvents_var events(object);
    if (!events) return S_FALSE;
    events->Dispatch(notification);
    return S_OK;
}

HRESULT KOVDibVisuEventsToolbox::DispatchModify(KOVBaseUnknown* object, const IID& interfaceId)
{
    const KOVHandle<KOVModify> notification(new KOVModify(object, interfaceId, 1));
    return DispatchNotification(object, *notification);
}
