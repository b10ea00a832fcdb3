#include "KOVVisManager.h"
#include "KOVI2DGeoVisu.h"
#include "KOVISpecObject.h"
#include "KOVNotification.h"
#include <unordered_map>
#include <unordered_set>
#include <vector>

namespace {

bool Available = true;

struct Scene {
    /// The visualisations that have built a representation, by their object.
    std::unordered_multimap<const KOVBaseUnknown*, KOVExtIVisu*> shown;
    /// Each object as often as a viewpoint looks at it.
    std::unordered_multiset<const KOVBaseUnknown*> viewed;
    /// In the scene with an outdated representation.
    std::vector<KOVBaseUnknown_WR> outdated;

    static Scene& Get()
    {
        static Scene& scene = *new Scene; // features may outlive the statics of any library
        return scene;
    }
    std::vector<KOVExtIVisu*> GetVisus(const KOVBaseUnknown* object) const
    {
        std::vector<KOVExtIVisu*> visus;
        for (auto [each, last] = shown.equal_range(object); each != last; ++each) visus.push_back(each->second);
        return visus;
    }
};

} // namespace

KOV2DViewpoint::~KOV2DViewpoint()
{
    auto& viewed = Scene::Get().viewed;
    if (const auto found = viewed.find(address_); found != viewed.end()) viewed.erase(found);
}

KOVRep_var KOV2DViewpoint::GetRep() const
{
    const KOVI2DGeoVisu_var visu = object_.Get();
    return visu ? visu->GiveRep() : nullptr;
}

KOVVisManager* KOVVisManager::GetVisManager()
{
    static KOVVisManager manager;
    return Available ? &manager : nullptr;
}

void KOVVisManager::SetAvailable(bool available) { Available = available; }

HRESULT KOVVisManager::AttachTo(KOVBaseUnknown* object, const KOV2DViewpoint_var& viewpoint)
{
    const KOVI2DGeoVisu_var visu(object);
    if (!visu || !viewpoint || viewpoint->address_) return E_FAIL;
    viewpoint->object_ = KOVBaseUnknown_WR(object);
    viewpoint->address_ = object->GetImpl();
    Scene::Get().viewed.insert(viewpoint->address_);
    visu->GiveRep();
    return S_OK;
}

HRESULT KOVVisManager::DetachFrom(const KOV2DViewpoint_var& viewpoint)
{
    if (!viewpoint) return E_INVALIDARG;
    if (!viewpoint->address_) return S_FALSE;
    auto& viewed = Scene::Get().viewed;
    viewed.erase(viewed.find(viewpoint->address_));
    viewpoint->address_ = nullptr;
    viewpoint->object_ = {};
    return S_OK;
}

KOVRep_var KOVVisManager::BuildRep(const KOVModelIdentificator& object)
{
    const KOVI2DGeoVisu_var visu = object.GetId();
    return visu ? visu->GiveRep() : nullptr;
}

void KOVVisManager::Remember(KOVExtIVisu* visu)
{
    auto& shown = Scene::Get().shown;
    for (auto [each, last] = shown.equal_range(visu->GetImpl()); each != last; ++each)
        if (each->second == visu) return;
    shown.emplace(visu->GetImpl(), visu);
}

void KOVVisManager::Forget(KOVExtIVisu* visu)
{
    auto& shown = Scene::Get().shown;
    for (auto [each, last] = shown.equal_range(visu->GetImpl()); each != last; ++each)
        if (each->second == visu) {
            shown.erase(each);
            return;
        }
}

void KOVVisManager::RefreshScene()
{
    Scene& scene = Scene::Get();
    while (!scene.outdated.empty()) {
        const KOVBaseUnknown_var object = scene.outdated.back().Get();
        scene.outdated.pop_back();
        if (!object) continue;
        for (KOVExtIVisu* visu : scene.GetVisus(object.GetObject()))
            if (visu->state_ == KOVExtIVisu::OutOfDate) visu->Refresh();
    }
}

void KOVVisManager::Notify(KOVBaseUnknown* object, const KOVNotification& notification)
{
    const auto* told = dynamic_cast<const KOVModelNotification*>(&notification);
    if (!told || !object) return;
    Scene& scene = Scene::Get();
    const KOVBaseUnknown_var shown = object->GetImpl(); // lives while it is built
    const std::vector<KOVExtIVisu*> visus = scene.GetVisus(shown.GetObject());
    if (visus.empty()) return;

    const bool deletion = notification.IsAKindOf(KOVDelete::ClassName());
    if (shown != told->GetModelObject()) {
        // Who lies in the scene by itself, or in something that does, has been dealt with.
        for (KOVBaseUnknown_var part = told->GetModelObject(); part && part != shown;) {
            for (const KOVExtIVisu* visu : scene.GetVisus(part.GetObject()))
                if (visu->rep_ && !visu->rep_->GetParents().IsEmpty()) return;
            const KOVISpecObject_var spec = part;
            part = spec ? KOVBaseUnknown_var(spec->GetFather()) : nullptr;
            if (part) part = part->GetImpl();
        }
    } else if (deletion) {
        for (KOVExtIVisu* visu : visus)
            visu->ChangeComponentState(KOVExtIVisu::ComponentAlive, KOVExtIVisu::ComponentRemoved);
        return;
    }

    for (KOVExtIVisu* visu : visus) {
        if (visu->ModifyRep(notification)) continue;
        visu->SetRepNotUpToDate();
        const bool visible =
            scene.viewed.count(shown.GetObject()) || (visu->rep_ && !visu->rep_->GetParents().IsEmpty());
        if (!visible) continue;
        // A deletion is told while the object is still there: it is gone when somebody looks next.
        if (deletion)
            scene.outdated.push_back(KOVBaseUnknown_WR(shown));
        else
            visu->GiveRep();
    }
}
