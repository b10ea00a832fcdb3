#include "KOVVisManager.h"
#include "KOVI2DGeoVisu.h"
#include "KOVISpecObject.h"
#include "KOVNotification.h"
#include <algorithm>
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
    /// Objects that are built anew when somebody looks at them or at what they lie in.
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
    void SetOutdated(const KOVBaseUnknown_var& object)
    {
        const KOVBaseUnknown_WR weak(object);
        if (std::find(outdated.begin(), outdated.end(), weak) == outdated.end()) outdated.push_back(weak);
    }
};

bool LiesWithin(const KOVRep* rep, const KOVRep* top)
{
    if (rep == top) return true;
    const KOVListPtr<KOV2DBagRep>& parents = rep->GetParents();
    return std::any_of(parents.begin(), parents.end(), [top](KOV2DBagRep* parent) { return LiesWithin(parent, top); });
}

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

void KOVVisManager::RefreshWithin(const KOVExtIVisu* visu)
{
    const auto isElsewhere = [visu](const KOVExtIVisu* each) {
        return each != visu && (!each->rep_ || !visu->rep_ || !LiesWithin(each->rep_.Get(), visu->rep_.Get()));
    };
    std::vector<KOVBaseUnknown_WR>& outdated = Scene::Get().outdated;
    for (std::size_t i = 0; i < outdated.size();) {
        const KOVBaseUnknown_var object = outdated[i].Get();
        std::vector<KOVExtIVisu*> within = Scene::Get().GetVisus(object.GetObject());
        std::erase_if(within, isElsewhere);
        if (object && within.empty()) {
            ++i;
            continue;
        }
        outdated.erase(outdated.begin() + std::ptrdiff_t(i));
        for (KOVExtIVisu* each : within) {
            each->SetRepNotUpToDate();
            if (each != visu) each->Refresh();
        }
        i = 0; // a build may have changed the list
    }
}

void KOVVisManager::Notify(KOVBaseUnknown* object, const KOVNotification& notification)
{
    const auto* told = dynamic_cast<const KOVModelNotification*>(&notification);
    if (!told || !object) return;
    Scene& scene = Scene::Get();
    const KOVBaseUnknown_var shown = object->GetImpl(); // lives while it is built
    const std::vector<KOVExtIVisu*> visus = scene.GetVisus(shown.GetObject());
    const bool own = shown == told->GetModelObject(), deletion = notification.IsAKindOf(KOVDelete::ClassName());
    if (own && deletion) {
        for (KOVExtIVisu* visu : visus)
            visu->ChangeComponentState(KOVExtIVisu::ComponentAlive, KOVExtIVisu::ComponentRemoved);
        return;
    }

    // What has a representation of its own within this one has been brought up to date already; the rest may depend on
    // it all the same, such as a title block. A component is told when it is about to come or go: it is seen, or gone,
    // when somebody looks next.
    const bool apart = !own && !visus.empty() && HasOwnRep(told->GetModelObject(), shown);
    const bool later = apart || deletion || notification.IsAKindOf(KOVCreate::ClassName());
    for (KOVExtIVisu* visu : visus) {
        if (!apart && visu->ModifyRep(notification)) continue;
        const bool visible =
            scene.viewed.count(shown.GetObject()) || (visu->rep_ && !visu->rep_->GetParents().IsEmpty());
        if (visible && later) {
            scene.SetOutdated(shown);
            continue;
        }
        visu->SetRepNotUpToDate();
        if (visible) visu->GiveRep();
    }
}

bool KOVVisManager::HasOwnRep(KOVBaseUnknown_var part, const KOVBaseUnknown_var& whole)
{
    while (part && part != whole) {
        for (const KOVExtIVisu* visu : Scene::Get().GetVisus(part.GetObject()))
            if (visu->rep_ && !visu->rep_->GetParents().IsEmpty()) return true;
        const KOVISpecObject_var spec = part;
        const KOVISpecObject_var father = spec ? spec->GetFather() : nullptr;
        part = father ? father->GetImpl() : nullptr;
    }
    return false;
}
