/*
 * Connects model objects with the visualisations that draw them. Visualisations enter a shared
 * scene through Remember and leave it through Forget, and attached viewpoints are counted there by
 * object; both use the address from `GetImpl` as key. A change reaches Notify, which lets each
 * visualisation adapt its representation or else marks it as out of date. What is marked is built
 * by `GiveRep`: at once if it is visible, at the end of a running update, or when it is next asked
 * for.
 */
#include "KOVVisManager.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIModelEvents.h"
#include "KOVISpecObject.h"
#include "KOVIVisProperties.h"
#include "KOVNotification.h"
#include "KOVPathElement.h"
#include "KOVRepPath.h"
#include "KOVRevision.h"
#include "KOVSteps.h"
#include "KOVUpdateRun.h"
#include <algorithm>
#include <unordered_map>
#include <unordered_set>
#include <vector>

namespace {

// Governs only what GetVisManager returns; the static functions work on the scene regardless.
bool Available = true;

// Both containers hold bare addresses and keep nothing alive, so whoever enters one has to be
// taken out before it goes.
struct Scene {
    /// The visualisations that have built a representation, by their object.
    std::unordered_multimap<const KOVBaseUnknown*, KOVExtIVisu*> shown;
    /// Each object as often as a viewpoint looks at it.
    std::unordered_multiset<const KOVBaseUnknown*> viewed;
    // True from the first request during an update until the refresh starts, so that many changes
    // lead to one refresh.
    bool isRefreshDue = false;
    std::unordered_set<unsigned> hiddenLayers;

    static Scene& Get()
    {
        static Scene& scene = *new Scene; // features may outlive the statics of any library
        return scene;
    }
    // Returns a copy, so that callers can loop over it while building or modifying adds to `shown`
    // or removes from it.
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
    // Erasing by iterator takes out one entry; erasing by key would also drop those of other
    // viewpoints that look at the same object. The stored address serves even when the object is
    // gone.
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
    // A viewpoint looks at one object at a time and has to be detached before it is attached to
    // another.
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
    // The entry is there, since `address_` is set only together with the insertion in AttachTo and
    // cleared here.
    viewed.erase(viewed.find(viewpoint->address_));
    viewpoint->address_ = nullptr;
    viewpoint->object_ = {};
    return S_OK;
}

/// Draws what is out of date before somebody's eyes once the features are built.
void KOVVisManager::RefreshAtEnd()
{
    Scene& scene = Scene::Get();
    // The exchange is reached only when somebody looks at something; otherwise the flag would stay
    // set with no refresh to clear it.
    if (scene.viewed.empty() || std::exchange(scene.isRefreshDue, true)) return;
    KOVUpdateRun::AtEnd([&scene] {
        // Cleared before drawing, so that a change told meanwhile can request another refresh.
        scene.isRefreshDue = false;
        // Collected before the first is drawn, as `GiveRep` may change the containers walked here.
        KOVListValKOVBaseUnknown_var viewed;
        for (const KOVBaseUnknown* object : scene.viewed)
            for (KOVExtIVisu* visu : scene.GetVisus(object)) viewed.Append(visu);
        for (const KOVBaseUnknown_var& visu : viewed) KOVStopErrors([&visu] { KOVI2DGeoVisu_var(visu)->GiveRep(); });
    });
}

KOVRep_var KOVVisManager::BuildRep(const KOVModelIdentificator& object)
{
    const KOVI2DGeoVisu_var visu = object.GetId();
    return visu ? visu->GiveRep() : nullptr;
}

HRESULT KOVVisManager::DecodeNextGraphicElement(KOVPickPath& picked, KOVPathElement& path)
{
    while (const KOVRep_var rep = picked.GetNextRep()) {
        // The position moves on before decoding, so a representation that can't be decoded is
        // passed over instead of being met again, and `DecodeGraphic` already finds the path
        // behind it.
        picked.SetCurrentPosition(picked.GetCurrentPosition() + 1);
        const KOVI2DGeoVisu_var visu = rep->GetIdentificator().GetId();
        if (visu && Succeeded(visu->DecodeGraphic(picked, path))) return S_OK;
    }
    return E_FAIL;
}

HRESULT KOVVisManager::BuildHighlightLook(const KOVRep_var& rep, const KOVPathElement& path, KOVRepPath& repPath)
{
    const KOVI2DGeoVisu_var visu = rep ? rep->GetIdentificator().GetId() : nullptr;
    return visu ? visu->BuildHighlightLook(path, repPath) : E_FAIL;
}

HRESULT KOVVisManager::GenerateRepPathFromPathElement(const KOVPathElement& path, const KOV2DViewpoint_var& viewpoint,
                                                      KOVRepPath& repPath)
{
    const KOVI2DGeoVisu_var visu = viewpoint ? viewpoint->object_.Get() : nullptr;
    return visu ? visu->BuildRepPath(path, repPath) : E_FAIL;
}

void KOVVisManager::ShowLayer(unsigned number, bool shown)
{
    Scene& scene = Scene::Get();
    if (shown == IsLayerShown(number)) return;
    // The set changes before the representations are told, so that IsLayerShown gives them the new
    // state.
    if (shown)
        scene.hiddenLayers.erase(number);
    else
        scene.hiddenLayers.insert(number);
    KOVListValKOVBaseUnknown_var visus;
    for (const auto& [object, visu] : scene.shown) visus.Append(visu);
    // Handles are tested one by one, because modifying one representation may end a visualisation
    // further down the list.
    for (const KOVBaseUnknown_var& visu : visus)
        if (!visu->IsNull()) KOVI2DGeoVisu_var(visu)->ModifyRep(KOVModifyLayerFilter(visu.GetObject()));
}

bool KOVVisManager::IsLayerShown(unsigned number) { return !Scene::Get().hiddenLayers.count(number); }

bool KOVVisManager::HasHiddenLayers() { return !Scene::Get().hiddenLayers.empty(); }

void KOVVisManager::Remember(KOVExtIVisu* visu)
{
    auto& shown = Scene::Get().shown;
    // The multimap would accept the same pair twice, and Forget, which erases one, would then
    // leave an address behind.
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

void KOVVisManager::RefreshBelow(const KOVRep_var& rep)
{
    // Taking the mark ends the descent where nothing is out of date, and keeps a second call from
    // repeating the work.
    if (!rep || !rep->TakeOutdatedMark()) return;
    auto* bag = KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject());
    if (!bag) return;
    KOVSteps steps; // each of them is taken once
    for (const KOVRep_var& child : bag->TakeOutdatedChildren()) {
        const KOVBaseUnknown_var object = child->GetIdentificator().GetId();
        const std::vector<KOVExtIVisu*> visus = Scene::Get().GetVisus(object.GetObject());
        // A child counts as a visualisation's own only when it is the very representation that
        // this one holds; the object may have others.
        const auto shown =
            std::find_if(visus.begin(), visus.end(), [&child](KOVExtIVisu* visu) { return visu->rep_ == child; });
        // A child with a visualisation is built by it; any other is searched further down. The
        // steps refer to variables of this loop, so they have to run before the loop moves on.
        if (shown != visus.end())
            steps.Take([&shown] { KOVGoesWell([&shown] { (*shown)->GiveRep(); }); });
        else
            steps.Take([&child] { RefreshBelow(child); });
    }
    steps.End();
}

void KOVVisManager::Notify(KOVBaseUnknown* object, const KOVNotification& notification)
{
    const auto* told = dynamic_cast<const KOVModelNotification*>(&notification);
    if (!told || !object) return;
    Scene& scene = Scene::Get();
    const KOVBaseUnknown_var shown = object->GetImpl(); // lives while it is built
    const std::vector<KOVExtIVisu*> visus = scene.GetVisus(shown.GetObject());
    // `own` tells a change of this object itself from one that it received from another.
    const bool own = shown == told->GetModelObject(), deletion = notification.IsAKindOf(KOVDelete::ClassName());
    if (own && deletion) {
        for (KOVExtIVisu* visu : visus) visu->ChangeComponentState(KOVComponentAlive, KOVComponentRemoved, nullptr);
        return;
    }

    // What has a representation of its own within this one has been brought up to date already. The rest may depend on
    // it all the same, such as a title block, and is built when somebody looks next. So is what is about to come, and
    // the whole whose parts change one after the other.
    const bool apart = !own && !visus.empty() && HasOwnRep(told->GetModelObject(), shown);
    const bool later = !own || told->IsOfPart() || notification.IsAKindOf(KOVCreate::ClassName());
    // A build tells of several changes, and places anew what it draws anew in the end.
    const bool building = KOVUpdateRun::IsActive(), placed = notification.IsAKindOf(KOVModifyGeometry::ClassName());
    for (KOVExtIVisu* visu : visus) {
        // With `apart`, only a visualisation that depends on the modified object goes on to be
        // marked. Otherwise ModifyRep may adapt the representation, and true from it settles the
        // matter. During a build, a geometry change of the object itself skips that attempt and is
        // marked straight away.
        if (apart ? !visu->DependsOn(told->GetModelObject())
                  : !(building && own && placed) && visu->ModifyRep(notification))
            continue;
        visu->SetRepNotUpToDate();
        if (building) RefreshAtEnd();
        if (later || building) continue;
        // Visible means that a viewpoint looks at the object itself, or that its representation
        // lies within another one. The rest stays marked.
        const bool visible =
            scene.viewed.count(shown.GetObject()) || (visu->rep_ && !visu->rep_->GetParents().IsEmpty());
        if (visible) visu->GiveRep();
    }
}

namespace {

// The object itself follows its components; null gives an empty list, so nothing gets marked.
KOVListValKOVBaseUnknown_var ListWithAllOf(const KOVISpecObject_var& object)
{
    if (!object) return {};
    KOVListValKOVBaseUnknown_var all = object->ListComponents(KOVISpecObject::ClassId());
    all.Append(object);
    return all;
}

} // namespace

void KOVVisManager::MarkOutdated(const KOVISpecObject_var& object)
{
    MarkOnlyPictures(object);
    KOVSteps steps;
    for (const KOVISpecObject_var each : ListWithAllOf(object))
        for (const char* type : {"DrwLeader", "Ann3DLeader", "DrwAnnSymbol"})
            if (each->IsAKindOf(type)) steps.Take([&each] { each->SetUpToDate(false); });
    steps.End();
}

void KOVVisManager::MarkOnlyPictures(const KOVISpecObject_var& object)
{
    const Scene& scene = Scene::Get();
    // Spares the walk through all components when nothing has been drawn yet.
    if (scene.shown.empty()) return;
    for (const KOVBaseUnknown_var& each : ListWithAllOf(object))
        for (KOVExtIVisu* visu : scene.GetVisus(each->GetImpl())) visu->SetRepNotUpToDate();
}

void KOVVisManager::MarkPicturesOfChanges(const KOVISpecObject_var& object)
{
    for (const KOVISpecObject_var each : object->ListComponents(KOVI2DGeoVisu::ClassId())) {
        if (each->IsUpToDate()) continue;
        // A representation built at revision 7 is marked when the object has reached 9; one built
        // at 9 already shows the change and is kept.
        for (KOVExtIVisu* visu : Scene::Get().GetVisus(each->GetImpl()))
            if (visu->revision_ < KOVGetRevision(each)) visu->SetRepNotUpToDate();
    }
}

void KOVVisManager::TakeLook(KOVBaseUnknown* object, bool isGraphic)
{
    const Scene& scene = Scene::Get();
    KOVISpecObject_var shown = object;
    if (!shown || scene.shown.empty()) return;
    // What doesn't draw itself, such as a leader, lies in the picture of its owner.
    while (shown && !shown->HasInterface(KOVI2DGeoVisu::ClassId())) shown = shown->GetFather();
    if (!shown) return;
    const KOVModifyVisProperties look(shown->GetImpl(), KOVGeometryLine, KOVVPAllLineProperties, {});
    // The new look is handed over only if the object draws itself. When the search went up to an
    // owner, applying it would give the owner the look of its leader, so the owner is marked
    // instead.
    for (KOVExtIVisu* visu : scene.GetVisus(shown->GetImpl()))
        if (!isGraphic || !(shown == object) || !visu->ModifyRep(look)) visu->SetRepNotUpToDate();
    TellElsewhere(shown, look);
}

void KOVVisManager::TellElsewhere(const KOVISpecObject_var& object, const KOVNotification& notification)
{
    KOVListValKOVBaseUnknown_var told, showers;
    // `told` starts with the object and all its owners, and is both the queue of places to examine
    // and the guard against going round in circles.
    for (KOVISpecObject_var place = object; place; place = place->GetFather()) told.Append(place->GetImpl());
    // The size is read anew each time, since the loop appends. If a ditto on another sheet shows
    // the object, the ditto and that sheet join the list, and then whoever shows these is found
    // too.
    for (int i = 1; i <= told.Size(); ++i) {
        const KOVISpecObject_var place = told[i], around = place ? place->GetFather() : nullptr;
        const KOVIModelFather_var listeners = place;
        if (!listeners) continue;
        for (const KOVBaseUnknown_var& shower : listeners->GetFathers()) {
            if (!shower || shower == around || told.Locate(shower->GetImpl())) continue;
            for (KOVExtIVisu* visu : Scene::Get().GetVisus(shower->GetImpl()))
                if (!visu->ModifyRep(notification)) visu->SetRepNotUpToDate();
            showers.Append(shower);
            // The climb can stop at the first owner already listed, because everything is listed
            // together with its owners.
            for (KOVISpecObject_var outer = shower; outer && !told.Locate(outer->GetImpl()); outer = outer->GetFather())
                told.Append(outer->GetImpl());
        }
    }
    // Others may show them without being connected. Who is told may delete some.
    KOVSteps steps;
    for (const KOVISpecObject_var shower : showers)
        if (shower) steps.Take([&shower] { shower->SetUpToDate(false); });
    steps.End();
}

bool KOVVisManager::HasOwnRep(KOVBaseUnknown_var part, const KOVBaseUnknown_var& whole)
{
    // Climbs from the part to just below the whole. A part equal to the whole gives false at once,
    // and where the whole is not among the owners the climb ends at the top.
    while (part && part != whole) {
        for (const KOVExtIVisu* visu : Scene::Get().GetVisus(part.GetObject()))
            if (visu->rep_ && !visu->rep_->GetParents().IsEmpty()) return true;
        const KOVISpecObject_var spec = part;
        const KOVISpecObject_var father = spec ? spec->GetFather() : nullptr;
        part = father ? father->GetImpl() : nullptr;
    }
    return false;
}
