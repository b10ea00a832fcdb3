#include "KOVVisManager.h"
#include "KOVI2DGeoVisu.h"
#include "KOVISpecObject.h"
#include "KOVNotification.h"

void KOV2DViewpoint::ConnectTo(KOVBaseUnknown* other)
{
    if (KOVIModelFather_var fathers = other) fathers->AddFather(this);
}

void KOV2DViewpoint::DeconnectFrom(KOVBaseUnknown* other)
{
    if (KOVIModelFather_var fathers = other) fathers->RemoveFather(this);
}

const KOVRep_var& KOV2DViewpoint::GetRep()
{
    if (outdated_) Refresh();
    return rep_;
}

void KOV2DViewpoint::Refresh()
{
    KOVI2DGeoVisu_var visu = object_.Get();
    rep_ = visu ? visu->GiveRep() : nullptr;
    outdated_ = false;
    ++refreshes_;
}

/// What the modified object can't take in place is built anew, with all that shows it up to the viewpoint's object.
void KOV2DViewpoint::Receive(const KOVNotification& notification)
{
    auto* told = KOVSysDynamicCast<KOVModelNotification>(const_cast<KOVNotification*>(&notification));
    KOVBaseUnknown_var shown = told ? told->GetModelObject() : nullptr;
    KOVI2DGeoVisu_var modified = shown;
    if (!modified || !modified->ModifyRep(notification)) {
        while (shown) {
            if (KOVI2DGeoVisu_var visu = shown) visu->SetRepNotUpToDate();
            if (shown == object_.Get()) break;
            KOVISpecObject_var spec = shown;
            shown = spec ? spec->GetFather() : nullptr;
        }
    }
    outdated_ = true;
    // A deletion is told while the object is still there: it is gone when somebody looks next.
    if (!notification.IsAKindOf(KOVDelete::ClassName())) Refresh();
}

KOVVisManager* KOVVisManager::GetVisManager()
{
    static KOVVisManager manager;
    return &manager;
}

HRESULT KOVVisManager::AttachTo(KOVBaseUnknown* object, const KOV2DViewpoint_var& viewpoint)
{
    if (!KOVI2DGeoVisu_var(object) || !viewpoint || viewpoint->object_) return E_FAIL;
    viewpoint->object_ = KOVBaseUnknown_WR(object);
    viewpoint->ConnectTo(object);
    viewpoint->Refresh();
    return S_OK;
}

HRESULT KOVVisManager::DetachFrom(const KOV2DViewpoint_var& viewpoint)
{
    if (!viewpoint) return E_INVALIDARG;
    const KOVBaseUnknown_var object = viewpoint->object_.Get();
    if (object) viewpoint->DeconnectFrom(object.GetObject());
    viewpoint->object_ = {};
    viewpoint->rep_ = nullptr;
    return object ? S_OK : S_FALSE;
}

KOVRep_var KOVVisManager::BuildRep(const KOVModelIdentificator& object)
{
    KOVI2DGeoVisu_var visu = object.GetId();
    return visu ? visu->GiveRep() : nullptr;
}
