/*
 * Keeps a feature's attribute values and the references between features, and takes a feature
 * through copying, moving and removal. Each reference is noted on both sides: the value holds the
 * target, and the target's `references_` holds the owner and the key, so whatever changes one side
 * has to change the other. Writes go through `Attributes`, which finds the slot with `Locate`,
 * checks the kind, stores the value, settles references with `Refer` and `Unrefer`, and calls
 * `OnWritten` last. `Remove` tells others first, then removes the components, then detaches the
 * feature and gives it back to its container. Work during which others are told runs in steps,
 * because those who hear of it may change or delete the features at hand.
 */
#include "KOVFeature.h"
#include "KOVCarriage.h"
#include "KOVDibModelerUndoRedoServices.h"
#include "KOVFeatureContainer.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIModelEvents.h"
#include "KOVISharedPart.h"
#include "KOVLiesIn.h"
#include "KOVNotification.h"
#include "KOVOsmCloningService.h"
#include "KOVSteps.h"
#include "KOVUpdateRun.h"
#include "KOVVisManager.h"
#include "LifeCycleObject.h"
#include <unordered_set>

namespace {

using String = std::unique_ptr<KOVUnicodeString>;
using ObjectList = KOVReferenceList<KOVFeature*>;
using Objects = std::unique_ptr<ObjectList>;

/// A feature's handle by query, so that the behaviour that its type puts in place of the host's is found.
KOVISpecObject_var ToHandle(KOVFeature* feature) { return static_cast<KOVBaseUnknown*>(feature); }

// Null when the object is no feature, which callers that take handles from outside have to check.
KOVFeature* ToFeature(const KOVBaseUnknown_var& object) { return KOVSysDynamicCast<KOVFeature>(object.GetObject()); }

template <class T> bool IsSame(const T& a, const T& b) { return a == b; }
// Strings, lists and links are held by pointer, and a new value comes in a new object. Comparing
// the pointers would report a change on each write, so the contents are compared. Neither pointer
// may be null.
template <class T> bool IsSame(const std::unique_ptr<T>& a, const std::unique_ptr<T>& b) { return *a == *b; }

// Getters that answer a reference need an object that outlives the call when there is no value.
// One constant object for each type serves them all.
template <class T> const T& Empty()
{
    static const T empty;
    return empty;
}

} // namespace

const IID& KOVFeature::ClassId()
{
    static constexpr IID id = KOVMakeIID("KOVFeature");
    return id;
}

// One slot for each key of the type, in the order of the keys, since a key's `slot_` is the index
// into `values_`. The slots start at index 0 of the variant, which means unset.
KOVFeature::KOVFeature(const KOVFeatureType& type, KOVFeatureContainer* container)
    : type_(type), container_(container), values_(type.GetKeys().size()), attributes_(this)
{
}

KOVFeature::~KOVFeature()
{
    // Others hold plain pointers to this feature in their values and in `references_`, so it must
    // leave them before its memory goes. After `Leave` there is nothing left to undo here. An
    // error must not get out of a destructor, as that would end the program.
    KOVStopErrors([this] { Detach(); }); // one that lives in no container ends without being removed
}

void* KOVFeature::DoCast(const IID& id)
{
    if (id == KOVISpecAttrAccess::ClassId()) return static_cast<KOVISpecAttrAccess*>(&attributes_);
    if (id == ClassId()) return this;
    if (id == KOVIEventPublisher::ClassId()) {
        // Asking for the interface is enough to make the publisher. `Remove` tests `events_`, so a
        // feature that nobody asked for it publishes nothing.
        if (!events_) events_ = std::make_unique<KOVEventPublisher>(this);
        return static_cast<KOVIEventPublisher*>(events_.get());
    }
    return KOVISpecObject::DoCast(id);
}

// --- life

bool KOVFeature::LiesIn(const KOVFeature* other) const
{
    // The walk ends at the feature itself, at an ancestor, or at null above the topmost one. A
    // null `other` therefore gives false.
    const KOVFeature* each = this;
    while (each && each != other) each = ToFeature(each->father_.Get());
    return each;
}

void KOVFeature::SetFather(KOVFeature* father)
{
    // `LiesIn` is also true for the feature itself, so it can't become its own father. If A is the
    // father of B, `A.SetFather(B)` finds that B lies in A and leaves A as it was. A null father
    // is accepted and clears the link.
    if (!father || !father->LiesIn(this)) father_ = KOVBaseUnknown_WR(father);
}

KOVIContainer_var KOVFeature::GetFeatContainer() { return container_; }

std::vector<const KOVISpecAttrKey*> KOVFeature::ListKeys() const
{
    // A copy, so that `ReplaceNamed` can write attributes while it goes through the keys.
    std::vector<const KOVISpecAttrKey*> keys = type_.GetKeys();
    for (const Added& added : added_) keys.push_back(added.key);
    return keys;
}

// The father decides, not the attribute alone. When a component stands in component attributes of
// two features, `Refer` made the later one its father, and only that one lists it. Otherwise it
// would be removed or moved along with both.
KOVListPtr<KOVFeature> KOVFeature::ListOwnComponents()
{
    KOVListPtr<KOVFeature> components;
    ForEachAttribute([&](const KOVISpecAttrKey* key, KOVAttributeValue& value) {
        if (!key->IsComponent()) return;
        auto add = [&](KOVFeature* component) {
            if (component->father_.Get() == this) components.Append(component);
        };
        if (auto list = std::get_if<Objects>(&value))
            for (KOVFeature* component : **list) add(component);
        else if (auto single = std::get_if<KOVFeature*>(&value))
            add(*single);
    });
    return components;
}

KOVListPtr<KOVFeature> KOVFeature::ListSharedParts(const KOVIContainer_var& target)
{
    KOVListPtr<KOVFeature> parts;
    ForEachAttribute([&](const KOVISpecAttrKey* key, KOVAttributeValue& value) {
        auto add = [&](KOVFeature* named) {
            // Without a target, only parts without a father qualify. With one, a part that has a
            // father qualifies too if the key is shown and the part stands in another document.
            // `SharesDocumentWith` takes an unknown document for the same one, so such a part
            // isn't taken along.
            const bool isTakenAlong = key->IsShown() && target && !named->SharesDocumentWith(target);
            if ((isTakenAlong || !named->GetFather()) && named->HasInterface(KOVISharedPart::ClassId()))
                parts.Append(named);
        };
        if (auto list = std::get_if<Objects>(&value))
            std::for_each((*list)->begin(), (*list)->end(), add);
        else if (auto single = std::get_if<KOVFeature*>(&value))
            add(*single);
    });
    return parts;
}

void KOVFeature::Remove(int mode)
{
    // Those who are told below may ask for the removal again; the flag ends such a nested call at
    // once, and `IsNull` ends one that comes after the removal.
    if (removing_ || IsNull()) return;
    removing_ = true;
    const KOVUpdateRun run; // whoever shows it is drawn when it has gone
    KOVSteps steps;
    // The record is made first, while father, attributes and components are all still in place.
    steps.Take([&] {
        if (mode == KOVDeleted && type_.IsRecorded() && father_)
            KOVDibModelerUndoRedoServices::DispatchDibDeletionEvent(this);
    });
    steps.Take([&] {
        if (events_) events_->Publish(KOVDeleteNotification);
    });
    // These depend on the feature without naming it. Those that name it are written to when
    // `Detach` takes it out of their attributes.
    steps.Take([&] {
        if (mode == KOVDeleted && listeners_) TellDependents();
    });
    steps.Take([&] { ChangeComponentState(KOVComponentAlive, KOVComponentRemoved, nullptr); });
    // Removing a component changes the attributes it is listed in, so the loop works on handles
    // gathered beforehand. A handle turns null when its feature has gone, which happens when the
    // removal of one component takes another with it. Positions start at 1, and the last component
    // goes first.
    KOVListValKOVBaseUnknown_var components;
    for (KOVFeature* component : ListOwnComponents()) components.Append(KOVBaseUnknown_var(component));
    for (int i = components.Size(); i >= 1; --i) {
        if (components[i].IsNull()) continue;
        // A component that couldn't be removed and still exists stops the removal before `Leave`,
        // so that it doesn't lose its father. Components that went before it stay removed.
        if (steps.Take([&] { LifeCycleObject_var(components[i])->remove(mode); }) || components[i].IsNull()) continue;
        removing_ = false; // it stays with the component, and can be removed later
        steps.End();
    }
    // Gathered before `Leave`, which empties the attributes that name them. Whether a part goes is
    // decided afterwards: one named by two features still has one reference when the first is
    // deleted and stays, and has none when the second is deleted and goes too.
    KOVListValKOVBaseUnknown_var shared;
    if (mode == KOVDeleted)
        for (KOVFeature* part : ListSharedParts()) shared.Append(KOVBaseUnknown_var(part));
    steps.Take([this] { Leave(); });
    for (const KOVBaseUnknown_var& part : shared)
        if (!part.IsNull() && ToFeature(part)->references_.Size() == 0)
            steps.Take([&] { LifeCycleObject_var(part)->remove(mode); });
    steps.End();
}

void KOVFeature::Leave()
{
    // The container keeps the feature alive, so `Release` may drop the last handle to it while
    // this method still runs.
    const KOVBaseUnknown_var self(this);
    KOVSteps steps;
    // Detached before it counts as removed, so that whoever hears of the changes still finds a
    // living feature. The lines after it run even if this step raised an error, which is passed on
    // at the end.
    steps.Take([this] { Detach(); });
    SetRemoved();
    // `container_` is already null when `Release` runs, so nothing called from there can release
    // the feature a second time.
    if (container_) std::exchange(container_, nullptr)->Release(this);
    steps.End();
}

void KOVFeature::Detach()
{
    KOVSteps steps;
    // First the attributes that name this feature, whose owners are told, then its own values,
    // which are cleared without telling anyone. The second step runs even when the first one
    // failed, since the targets would otherwise keep a pointer to this feature.
    steps.Take([this] { LeaveAttributes([](const Reference&) { return true; }); });
    ForEachAttribute([this](const KOVISpecAttrKey* key, KOVAttributeValue& value) { Clear(key, value); });
    steps.End();
}

void KOVFeature::RemoveComponent(const KOVISpecObject_var& component, int mode)
{
    // Goes through the interface and not straight to `KOVFeature::Remove`, so that a removal which
    // the component's type puts in its place is used.
    if (LifeCycleObject_var life = component) life->remove(mode);
}

void KOVISpecObject::ReleaseComponent(const KOVISpecObject_var& component)
{
    KOVFeature* const released = ToFeature(component);
    KOVFeature* const owner = KOVSysDynamicCast<KOVFeature>(this);
    // Only the father can release a component; for anything else this does nothing.
    if (!released || !owner || !(released->father_.Get() == owner)) return;
    // Leaves just the component attributes of the owner. An ordinary attribute, of the owner or of
    // others, goes on naming the feature.
    released->LeaveAttributes([owner](const KOVFeature::Reference& reference) {
        return reference.owner == owner && reference.key->IsComponent();
    });
    // `Unrefer` doesn't touch the father, so it has to be cleared here.
    released->SetFather(nullptr);
}

// Goes to any depth, also below components that lack the interface. Each one comes before its own:
// if B and D belong to this feature, C belongs to B and all three match, the answer is B, C, D.
KOVListValKOVBaseUnknown_var KOVFeature::ListComponents(const IID& interfaceId)
{
    KOVListValKOVBaseUnknown_var found;
    for (KOVFeature* component : ListOwnComponents()) {
        if (component->HasInterface(interfaceId)) found.Append(KOVBaseUnknown_var(component));
        found.Append(component->ListComponents(interfaceId));
    }
    return found;
}

HRESULT KOVFeature::MoveToList(const KOVISpecObject_var& component, const KOVISpecObject_var& target,
                               const KOVISpecAttrKey* targetList)
{
    const KOVHandle<KOVFeature> moved = ToFeature(component), owner = ToFeature(target);
    // A target inside the moved feature would make it its own ancestor. Everything is checked
    // before the first change, so a refusal leaves the component where it was.
    if (!moved || moved->IsNull() || !owner || owner->IsNull() || owner->LiesIn(moved.Get())) return E_FAIL;
    // `Locate` is null for a null key and for one that the target doesn't have, so `IsComponent`
    // is asked of a valid key only.
    if (!owner->Locate(targetList) || !targetList->IsComponent()) return E_FAIL;
    const KOVCarriage carriage(component, target);
    KOVSteps steps;
    const KOVISpecAttrKey* formerList = nullptr;
    steps.Take([&] {
        // Only component attributes of this feature let go; others go on naming the moved one. The
        // key is remembered in case the component has to come back.
        moved->LeaveAttributes([&](const Reference& reference) {
            const bool isMeant = reference.owner == this && reference.key->IsComponent();
            if (isMeant) formerList = reference.key;
            return isMeant;
        });
    });
    Parts parts;
    // Done between leaving the old list and entering the new one, so that whoever hears of the
    // insertion already finds the feature in the target's container. Within one document `parts`
    // stays empty and no shared parts are fetched.
    if (!moved->SharesDocumentWith(*owner)) parts = moved->MoveToContainer(owner->container_);
    HRESULT result = E_FAIL;
    // Index 0 appends to a list or sets a single attribute. `Refer` makes the target the father on
    // the way.
    steps.Take([&] { result = owner->attributes_.SetSpecObject(targetList, component, 0); });
    if (owner->IsNull()) // somebody who heard of it deleted the target
        steps.Take([&] { attributes_.SetSpecObject(formerList, component, 0); });
    // Whoever hears of these may delete it: by now it lies somewhere.
    if (!parts.empty()) FetchSharedParts(parts, owner->container_, steps);
    steps.End();
    return result;
}

/// Takes along what belongs to the feature, of which nobody hears, and answers all that was moved.
KOVFeature::Parts KOVFeature::MoveToContainer(KOVFeatureContainer* container)
{
    Parts parts{this};
    // The list grows while it is walked, hence the index: `emplace_back` may move the elements and
    // would break iterators. From {A} with components B and C it becomes {A, B, C}, and then {A,
    // B, C, D} when B has D.
    for (std::size_t i = 0; i < parts.size(); ++i) {
        for (KOVFeature* component : parts[i]->ListOwnComponents()) parts.emplace_back(component);
        container->TakeOver(parts[i].Get());
    }
    return parts;
}

/// Takes along the shared parts that nobody else names; of others they get copies.
void KOVFeature::FetchSharedParts(const Parts& parts, KOVFeatureContainer* container, KOVSteps& steps)
{
    KOVOsmCloningService copies;
    std::vector<std::pair<KOVHandle<KOVFeature>, KOVHandle<KOVFeature>>> copied; // for whom, and what
    for (const KOVHandle<KOVFeature>& part : parts) {
        const KOVListPtr<KOVFeature> listed = part->ListSharedParts(container);
        // Walks a copy made of handles, because taking one part along tells others, who may delete
        // the next ones.
        for (const KOVHandle<KOVFeature>& shared : Parts(listed.begin(), listed.end())) {
            if (shared->IsNull() || shared->container_ == container) continue;
            const auto& users = shared->references_;
            // The moved features are in the new container by now, so a user elsewhere is one that
            // stayed behind. A part named by a moved P and by Q in the old document is copied;
            // once P alone names it, it is moved. A part without users is moved too.
            if (std::all_of(users.begin(), users.end(),
                            [&](const Reference& user) { return user.owner->container_ == container; })) {
                steps.Take([&] {
                    const KOVCarriage carriage(ToHandle(shared.Get()), ToHandle(part.Get()));
                    if (shared->IsNull()) return; // whoever heard of it deleted what names it
                    // The part may name shared parts itself, so they are fetched in the same way,
                    // for it and for what belongs to it.
                    FetchSharedParts(shared->MoveToContainer(container), container, steps);
                });
            } else {
                copies.AddFeatureToClone(shared, container);
                copied.emplace_back(part, shared);
            }
        }
    }
    // Copies are made after the loop, when it is known what has to be copied. `copied` then tells
    // in which feature each original gives way to its copy.
    steps.Take([&] { copies.Clone(); });
    for (const auto& [part, shared] : copied) {
        if (const KOVIModelEvents_var events = ToHandle(part.Get())) events->DeconnectFrom(shared.Get());
        steps.Take(
            [&copies, &part = part, &shared = shared] { part->ReplaceNamed(shared.Get(), copies.GetClone(shared)); });
    }
}

void KOVFeature::ReplaceNamed(KOVFeature* target, const KOVISpecObject_var& replacement)
{
    KOVSteps steps;
    // The loop below goes from the list's size down to 0, where position 0 reads a single value. A
    // list of three is tried at 3, 2, 1 and 0, the last of which finds nothing; a single attribute
    // is tried at 0 alone. One loop so serves both kinds.
    const auto isNamed = [&](const KOVISpecAttrKey* key, int position) {
        return ToFeature(attributes_.GetSpecObject(key, position)) == target;
    };
    for (const KOVISpecAttrKey* key : ListKeys())
        for (int position = attributes_.GetListSize(key); position >= 0; --position)
            if (isNamed(key, position)) steps.Take([&] { attributes_.SetSpecObject(key, replacement, position); });
    steps.End();
}

bool KOVFeature::SharesDocumentWith(const KOVFeature& other) const
{
    return SharesDocumentWith(KOVIContainer_var(other.container_));
}

bool KOVFeature::SharesDocumentWith(const KOVIContainer_var& container) const
{
    const KOVBaseUnknown_var own = container_ ? container_->GetDocument() : nullptr,
                             others = container ? container->GetDocument() : nullptr;
    // A feature without a container, or a container without a document, counts as being in the
    // same document as any other. Nothing is moved, copied or cut off because a document is
    // unknown.
    return !own || !others || own == others;
}

bool KOVLieInOneDocument(const KOVISpecObject_var& first, const KOVISpecObject_var& second)
{
    // Unlike an unknown document, a null object shares none.
    return !first.IsNull() && !second.IsNull() && ToFeature(first)->SharesDocumentWith(*ToFeature(second));
}

bool KOVFeature::NamesOutside(const KOVFeature* whole)
{
    const std::vector<KOVFeature*> named = ListNamed();
    return std::any_of(named.begin(), named.end(), [&](KOVFeature* each) { return !each->LiesIn(whole); });
}

void KOVFeature::LeaveAttributesOf(const KOVListValKOVISpecObject_var& others)
{
    if (others.IsEmpty()) return;
    LeaveAttributes([&others](const Reference& reference) {
        return !reference.key->IsComponent() && others.Locate(ToHandle(reference.owner));
    });
}

void KOVFeature::EndForeignReferences()
{
    // Proxies may show what stands in another document.
    auto isEnded = [this](const KOVFeature& owner, const KOVISpecAttrKey* key, const KOVFeature& other) {
        // Links to components stay, wherever the component stands.
        return !key->IsComponent() && !SharesDocumentWith(other) && !owner.IsAKindOf("AnnProxy");
    };
    // Gathered first, because taking a target out changes the very list that is being walked. A
    // target that stands twice in a list is noted twice, and each `TakeOut` removes one
    // occurrence.
    std::vector<std::pair<const KOVISpecAttrKey*, KOVFeature*>> ended;
    ForEachAttribute([&](const KOVISpecAttrKey* key, KOVAttributeValue& value) {
        auto look = [&](KOVFeature* target) {
            if (isEnded(*this, key, *target)) ended.emplace_back(key, target);
        };
        if (auto list = std::get_if<Objects>(&value))
            std::for_each((*list)->begin(), (*list)->end(), look);
        else if (auto single = std::get_if<KOVFeature*>(&value))
            look(*single);
    });
    KOVSteps steps;
    for (const auto& [key, target] : ended) steps.Take([this, key = key, target = target] { TakeOut(key, target); });
    KOVListValKOVISpecObject_var showers; // maybe, and others may show them
    steps.Take([&] {
        LeaveAttributes([&](const Reference& reference) {
            // Here the owner is the feature in the other document, so it is passed both as the
            // owner and as what is compared with this one.
            if (!isEnded(*reference.owner, reference.key, *reference.owner)) return false;
            showers.Append(ToHandle(reference.owner));
            return true;
        });
    });
    for (const KOVISpecObject_var& shower : showers) {
        // Those who heard of an earlier change may have deleted it in the meantime.
        if (shower.IsNull()) continue;
        steps.Take([&shower] { KOVVisManager::MarkOutdated(shower); });
        if (const KOVIModelEvents_var events = shower)
            steps.Take([&] { events->Dispatch(KOVModify(shower.GetObject(), KOVI2DGeoVisu::ClassId(), 1)); });
    }
    steps.End();
}

KOVISpecObject_var KOVFeature::InstanciateForCopy(const KOVIContainer_var& container, const KOVUnicodeString&)
{
    return KOVOsmCloningService::SimpleClone(this, container);
}

// --- attributes

const KOVISpecAttrKey* KOVFeature::AddAttribute(const char* name, KOVAttributeKind kind, KOVAttributeKind elementKind,
                                                bool forComponents)
{
    // A known name answers its key as it is, even if another kind was asked for.
    if (const KOVISpecAttrKey* known = attributes_.GetAttrKey(name)) return known;
    // Growing `added_` may move the values in it, so a pointer from `Locate` to an added attribute
    // must not be kept across this call.
    added_.push_back({KOVFeatureType::GetAddedKey(name, kind, elementKind, forComponents), {}});
    return added_.back().key;
}

KOVAttributeValue* KOVFeature::Locate(const KOVISpecAttrKey* key)
{
    // Methods of `Attributes` rely on this to refuse a null key.
    if (!key) return nullptr;
    if (key->slot_ >= 0) {
        const auto& keys = type_.GetKeys();
        const auto slot = std::size_t(key->slot_);
        // A slot number means something only within its own type. For a key with slot 2 of another
        // type, `keys[2]` is a different key, and the answer is null instead of an unrelated
        // value.
        return slot < keys.size() && keys[slot] == key ? &values_[slot] : nullptr;
    }
    for (Added& added : added_)
        if (added.key == key) return &added.value;
    return nullptr;
}

template <class Action> void KOVFeature::ForEachAttribute(Action action)
{
    // Unset attributes are visited as well. The action may change values but must not add
    // attributes, since that could move `added_` during the loop.
    for (std::size_t slot = 0; slot < values_.size(); ++slot) action(type_.GetKeys()[slot], values_[slot]);
    for (Added& added : added_) action(added.key, added.value);
}

std::vector<KOVFeature*> KOVFeature::ListNamed()
{
    std::vector<KOVFeature*> named;
    ForEachAttribute([&named](const KOVISpecAttrKey*, KOVAttributeValue& value) {
        if (auto list = std::get_if<Objects>(&value))
            named.insert(named.end(), (*list)->begin(), (*list)->end());
        else if (auto single = std::get_if<KOVFeature*>(&value))
            named.push_back(*single);
    });
    return named;
}

void KOVFeature::Refer(const KOVISpecAttrKey* key, KOVFeature* target)
{
    // One entry for each occurrence: a target that stands twice in a list has two equal entries.
    target->references_.Append({this, key});
    if (key->IsComponent()) target->SetFather(this);
    NoteOutdated(target);
}

void KOVFeature::Unrefer(const KOVISpecAttrKey* key, KOVFeature* target)
{
    // Takes away one of the equal entries, so the count still matches the occurrences that remain.
    // The father stays as it is; `ReleaseComponent` clears it, and `Refer` of a new owner replaces
    // it.
    if (const int position = target->references_.LocateNearest({this, key}))
        target->references_.RemovePosition(position);
    if (!removing_ && !target->removing_) ForgetOutdated(target);
}

// References are settled while the value still tells the targets. Nobody is told, so callers for
// whom this is a change call `OnWritten` themselves.
void KOVFeature::Clear(const KOVISpecAttrKey* key, KOVAttributeValue& value)
{
    if (auto single = std::get_if<KOVFeature*>(&value))
        Unrefer(key, *single);
    else if (auto list = std::get_if<Objects>(&value))
        for (KOVFeature* target : **list) Unrefer(key, target);
    value = std::monostate();
}

/// Takes one occurrence of `target` out of an attribute.
void KOVFeature::TakeOut(const KOVISpecAttrKey* key, KOVFeature* target)
{
    // The key must be one that this feature has, as it is for keys from `references_`. A single
    // value is unset without being compared with `target`. Both ways go through `attributes_`, so
    // the change is announced.
    KOVAttributeValue* value = Locate(key);
    if (auto list = std::get_if<Objects>(value)) {
        if (const int position = (*list)->LocateNearest(target)) attributes_.RemovePosition(key, position);
    } else if (std::holds_alternative<KOVFeature*>(*value)) {
        attributes_.UnsetValue(key);
    }
}

void KOVFeature::LeaveAttributes(const std::function<bool(const Reference&)>& isMeant)
{
    KOVSteps steps;
    // Whoever hears of a step may take away further references, so the next position is limited to
    // what is left. If 5 references shrink to 2 during the first step, the walk goes on at min(4,
    // 2) = 2 and not beyond the end.
    for (int i = references_.Size(); i >= 1; i = std::min(i - 1, references_.Size())) {
        // A copy, because `TakeOut` removes the entry from the list. The handle keeps the owner
        // alive while it tells others.
        const Reference reference = references_[i];
        const KOVHandle<KOVFeature> owner = reference.owner;
        if (isMeant(reference)) steps.Take([&] { owner->TakeOut(reference.key, this); });
    }
    steps.End();
}

// The source must be another feature, since each value here is cleared before its counterpart is
// read. Nobody is told by `OnWritten`.
void KOVFeature::CopyAttributes(KOVFeature& source, const std::function<KOVFeature*(KOVFeature*, bool)>& map)
{
    source.ForEachAttribute([&](const KOVISpecAttrKey* key, KOVAttributeValue& value) {
        if (!Locate(key)) added_.push_back({key, {}});
        KOVAttributeValue& copy = *Locate(key);
        Clear(key, copy);
        // A target mapped to null is left out: a list of a, b, c where b has no counterpart
        // becomes a list of two, and a single attribute stays unset.
        auto refer = [&](KOVFeature* target) {
            KOVFeature* mapped = map(target, key->IsComponent());
            if (mapped) Refer(key, mapped);
            return mapped;
        };
        std::visit(
            [&]<class T>(const T& held) {
                if constexpr (std::is_same_v<T, KOVFeature*>) {
                    if (KOVFeature* target = refer(held)) copy = target;
                } else if constexpr (std::is_same_v<T, Objects>) {
                    auto targets = std::make_unique<ObjectList>();
                    for (KOVFeature* each : *held)
                        if (KOVFeature* target = refer(each)) targets->Append(target);
                    copy = std::move(targets);
                } else if constexpr (requires { typename T::element_type; }) {
                    // Strings, lists and links get an object of their own, so that later writes to
                    // one feature don't show in the other. Lists of features are pointers too,
                    // which is why their branch has to come first.
                    copy = std::make_unique<typename T::element_type>(*held);
                } else {
                    // An unset value is copied as unset, so the copy goes on following the default
                    // of its type.
                    copy = held;
                }
            },
            value);
    });
}

const KOVISpecAttrKey* KOVFeature::Attributes::GetAttrKey(const char* name)
{
    if (const KOVISpecAttrKey* key = feature_.type_.FindKey(name)) return key;
    for (const Added& added : feature_.added_)
        if (added.key->GetName() == name) return added.key;
    return nullptr;
}

/// The value of an attribute, from the feature or its type, when it is of the type T.
template <class T> const T* KOVFeature::Attributes::Find(const KOVISpecAttrKey* key) const
{
    const KOVAttributeValue* value = feature_.Locate(key);
    if (!value) return nullptr;
    // The default stands in only for an unset attribute of the type; added attributes have none.
    // With a default of 5, an attribute reads 5 before it is set and again after it is unset. The
    // answer points into the feature or its type, so it must not be kept across a write.
    if (value->index() == 0 && key->slot_ >= 0) value = &feature_.type_.GetDefault(key->slot_);
    return std::get_if<T>(value);
}

template <class T> const T& KOVFeature::Attributes::FindList(const KOVISpecAttrKey* key) const
{
    auto list = Find<std::unique_ptr<T>>(key);
    return list ? **list : Empty<T>();
}

template <class T> HRESULT KOVFeature::Attributes::Set(const KOVISpecAttrKey* key, KOVAttributeKind kind, T value)
{
    KOVAttributeValue* stored = feature_.Locate(key);
    if (!stored || key->GetKind() != kind) return E_FAIL;
    const T* old = Find<T>(key);
    // Compared with the value as read, default included, and before the value is moved away.
    // Writing 5 over a default of 5 stores a local value but isn't announced. Features must not be
    // written this way, as `references_` isn't touched here.
    const bool changed = !old || !IsSame(*old, value);
    *stored = std::move(value);
    if (changed) feature_.OnWritten(key);
    return S_OK;
}

/// An entry of a list of numbers or strings, or the single value at index 0.
template <class T> T KOVFeature::Attributes::GetEntry(const KOVISpecAttrKey* key, int index) const
{
    // List positions start at 1; 0 and below read the single value. Without a value, or with one
    // of another type, the answer is `T()`.
    if (index > 0) return FindList<KOVList<T>>(key).GetAt(index);
    auto value = Find<T>(key);
    return value ? *value : T();
}

template <class T>
HRESULT KOVFeature::Attributes::SetEntry(const KOVISpecAttrKey* key, KOVAttributeKind kind, const T& value, int index)
{
    KOVAttributeValue* stored = feature_.Locate(key);
    if (!stored || key->GetKind() != KOVAttributeKind::List || key->GetElementKind() != kind) return E_FAIL;
    auto& list = stored->index() == 0 ? stored->emplace<std::unique_ptr<KOVList<T>>>(std::make_unique<KOVList<T>>())
                                      : std::get<std::unique_ptr<KOVList<T>>>(*stored);
    // In a list of 3, index 0 appends a fourth entry, 1 to 3 replace one, and 4 is refused.
    if (index < 0 || index > list->Size()) return E_FAIL;
    if (index > 0 && (*list)[index] == value) return S_OK;
    if (index == 0)
        list->Append(value);
    else
        (*list)[index] = value;
    feature_.OnWritten(key);
    return S_OK;
}

bool KOVFeature::Attributes::HasValue(const KOVISpecAttrKey* key)
{
    const KOVAttributeValue* value = feature_.Locate(key);
    if (!value) return false;
    // An empty list counts as no value, although `IsLocalValue` is true for it.
    if (key->GetKind() == KOVAttributeKind::List) return GetListSize(key) > 0;
    return value->index() != 0 || (key->slot_ >= 0 && feature_.type_.GetDefault(key->slot_).index() != 0);
}

bool KOVFeature::Attributes::IsLocalValue(const KOVISpecAttrKey* key)
{
    const KOVAttributeValue* value = feature_.Locate(key);
    return value && value->index() != 0;
}

HRESULT KOVFeature::Attributes::UnsetValue(const KOVISpecAttrKey* key)
{
    KOVAttributeValue* value = feature_.Locate(key);
    if (!value) return E_FAIL;
    // Unsetting what is already unset succeeds and isn't announced.
    if (value->index() == 0) return S_OK;
    feature_.Clear(key, *value);
    feature_.OnWritten(key);
    return S_OK;
}

int KOVFeature::Attributes::GetInteger(const KOVISpecAttrKey* key, int index) { return GetEntry<int>(key, index); }

HRESULT KOVFeature::Attributes::SetInteger(const KOVISpecAttrKey* key, int value, int index)
{
    // The index matters for lists only; a single attribute ignores it. A null key goes on to
    // `Set`, which refuses it.
    if (key && key->GetKind() == KOVAttributeKind::List) return SetEntry(key, KOVAttributeKind::Integer, value, index);
    return Set(key, KOVAttributeKind::Integer, value);
}

bool KOVFeature::Attributes::GetBoolean(const KOVISpecAttrKey* key)
{
    auto value = Find<bool>(key);
    return value && *value;
}

HRESULT KOVFeature::Attributes::SetBoolean(const KOVISpecAttrKey* key, bool value)
{
    return Set(key, KOVAttributeKind::Boolean, value);
}

double KOVFeature::Attributes::GetDouble(const KOVISpecAttrKey* key, int index) { return GetEntry<double>(key, index); }

HRESULT KOVFeature::Attributes::SetDouble(const KOVISpecAttrKey* key, double value, int index)
{
    if (key && key->GetKind() == KOVAttributeKind::List) return SetEntry(key, KOVAttributeKind::Real, value, index);
    return Set(key, KOVAttributeKind::Real, value);
}

const KOVUnicodeString& KOVFeature::Attributes::GetString(const KOVISpecAttrKey* key, int index)
{
    if (index > 0) {
        const auto& list = GetStringList(key);
        // Checked here because the answer is a reference, and there is no entry to refer to beyond
        // the end.
        return index <= list.Size() ? list[index] : Empty<KOVUnicodeString>();
    }
    auto value = Find<String>(key);
    return value ? **value : Empty<KOVUnicodeString>();
}

HRESULT KOVFeature::Attributes::SetString(const KOVISpecAttrKey* key, const KOVUnicodeString& value, int index)
{
    if (key && key->GetKind() == KOVAttributeKind::List) return SetEntry(key, KOVAttributeKind::String, value, index);
    return Set(key, KOVAttributeKind::String, std::make_unique<KOVUnicodeString>(value));
}

KOVISpecObject_var KOVFeature::Attributes::GetSpecObject(const KOVISpecAttrKey* key, int index)
{
    if (index > 0) return ToHandle(FindList<ObjectList>(key).GetAt(index));
    auto value = Find<KOVFeature*>(key);
    return ToHandle(value ? *value : nullptr);
}

HRESULT KOVFeature::Attributes::SetSpecObject(const KOVISpecAttrKey* key, const KOVISpecObject_var& value, int index)
{
    KOVAttributeValue* stored = feature_.Locate(key);
    KOVFeature *target = ToFeature(value), *old = nullptr;
    if (!stored || key->GetElementKind() != KOVAttributeKind::Object) return E_FAIL;
    if (key->GetKind() == KOVAttributeKind::List) {
        // `InsertSpecObject` settles the reference and announces the change itself.
        if (index == 0) return InsertSpecObject(key, value, GetListSize(key) + 1);
        // A list has no empty entries, so null is refused here. The check of the range also makes
        // sure that the list exists before `std::get` reads it: an unset one has size 0, which no
        // positive index passes.
        if (!target || target->IsNull() || index < 0 || index > GetListSize(key)) return E_FAIL;
        KOVFeature*& entry = (*std::get<Objects>(*stored))[index];
        old = std::exchange(entry, target);
        feature_.Unrefer(key, old);
    } else {
        // A null handle unsets the attribute. A handle to something that is no feature is refused,
        // so that it isn't mistaken for null.
        if (value && (!target || target->IsNull() || feature_.IsNull())) return E_FAIL;
        if (auto single = std::get_if<KOVFeature*>(stored)) old = *single;
        feature_.Clear(key, *stored);
        if (target) *stored = target;
    }
    if (target) feature_.Refer(key, target);
    // Writing the same target again takes its reference away and adds it anew, which leaves the
    // counts as they were, and nobody is told.
    if (target != old) feature_.OnWritten(key);
    return S_OK;
}

KOVExternalLink* KOVFeature::FindExternalLink(const KOVISpecAttrKey* key)
{
    // `std::get_if` accepts the null that `Locate` answers for an unknown key. The type's default
    // isn't looked at, only what is stored in the feature.
    const auto* const link = std::get_if<std::unique_ptr<KOVExternalLink>>(Locate(key));
    return link ? link->get() : nullptr;
}

KOVIOmbUniversalLink_var KOVFeature::Attributes::GetUniversalLink(const KOVISpecAttrKey* key)
{
    const KOVExternalLink* const external = feature_.FindExternalLink(key);
    return external ? external->link : nullptr;
}

HRESULT KOVFeature::Attributes::SetUniversalLink(const KOVISpecAttrKey* key, const KOVIOmbUniversalLink_var& link)
{
    // A null link means that the attribute is unset; on an attribute of another kind it is an
    // error and changes nothing.
    if (!link) return key && key->GetKind() == KOVAttributeKind::Link ? UnsetValue(key) : E_FAIL;
    return Set(key, KOVAttributeKind::Link, std::make_unique<KOVExternalLink>(KOVExternalLink{link}));
}

int KOVFeature::Attributes::GetListSize(const KOVISpecAttrKey* key)
{
    const KOVAttributeValue* value = feature_.Locate(key);
    if (!value || key->GetKind() != KOVAttributeKind::List) return 0;
    // Asks whichever kind of list is held for its size; an unset attribute holds none and counts
    // as 0.
    return std::visit(
        []<class T>(const T& held) {
            if constexpr (requires { held->Size(); })
                return held->Size();
            else
                return 0;
        },
        *value);
}

HRESULT KOVFeature::Attributes::InsertSpecObject(const KOVISpecAttrKey* key, const KOVISpecObject_var& value,
                                                 int position)
{
    KOVAttributeValue* stored = feature_.Locate(key);
    KOVFeature* target = ToFeature(value);
    if (!stored || key->GetKind() != KOVAttributeKind::List || key->GetElementKind() != KOVAttributeKind::Object)
        return E_FAIL;
    if (!target || target->IsNull() || feature_.IsNull()) return E_FAIL;
    // With 2 entries, positions 1 to 3 are accepted, and 3 appends.
    if (position < 1 || position > GetListSize(key) + 1) return E_FAIL;
    // Made after all checks, so that a refused insertion doesn't leave an empty local list behind.
    if (stored->index() == 0) *stored = std::make_unique<ObjectList>();
    std::get<Objects>(*stored)->InsertAt(position, target);
    feature_.Refer(key, target);
    // Announced last, when the list, the target's references and its father agree with each other.
    feature_.OnWritten(key);
    return S_OK;
}

HRESULT KOVFeature::Attributes::RemovePosition(const KOVISpecAttrKey* key, int position)
{
    KOVAttributeValue* stored = feature_.Locate(key);
    // An unknown key has size 0, so `stored` isn't null beyond this line.
    if (position < 1 || position > GetListSize(key)) return E_FAIL;
    // Has to come before the entry goes, as the entry is what tells the target.
    if (auto objects = std::get_if<Objects>(stored)) feature_.Unrefer(key, (**objects)[position]);
    std::visit(
        [position]<class T>(T& held) {
            if constexpr (requires { held->RemovePosition(position); }) held->RemovePosition(position);
        },
        *stored);
    feature_.OnWritten(key);
    return S_OK;
}

HRESULT KOVFeature::Attributes::RemoveSpecObject(const KOVISpecAttrKey* key, const KOVISpecObject_var& value)
{
    // Takes out one occurrence at most. `S_FALSE` says that the attribute didn't name the feature
    // and nothing was changed.
    if (const int position = GetPositionInList(key, value)) return RemovePosition(key, position);
    auto single = Find<KOVFeature*>(key);
    return single && *single == ToFeature(value) ? UnsetValue(key) : S_FALSE;
}

int KOVFeature::Attributes::GetPositionInList(const KOVISpecAttrKey* key, const KOVISpecObject_var& value)
{
    return FindList<ObjectList>(key).Locate(ToFeature(value));
}

const KOVRawCollint& KOVFeature::Attributes::GetIntegerList(const KOVISpecAttrKey* key)
{
    return FindList<KOVRawCollint>(key);
}

HRESULT KOVFeature::Attributes::SetIntegerList(const KOVISpecAttrKey* key, const KOVRawCollint& values)
{
    // `Set` checks only that the attribute is a list, so the kind of its elements is checked here.
    // The key is read before `Set` could refuse a null one.
    if (!key || key->GetElementKind() != KOVAttributeKind::Integer) return E_FAIL;
    return Set(key, KOVAttributeKind::List, std::make_unique<KOVRawCollint>(values));
}

const KOVRawColldouble& KOVFeature::Attributes::GetDoubleList(const KOVISpecAttrKey* key)
{
    return FindList<KOVRawColldouble>(key);
}

HRESULT KOVFeature::Attributes::SetDoubleList(const KOVISpecAttrKey* key, const KOVRawColldouble& values)
{
    if (!key || key->GetElementKind() != KOVAttributeKind::Real) return E_FAIL;
    return Set(key, KOVAttributeKind::List, std::make_unique<KOVRawColldouble>(values));
}

const KOVListValKOVUnicodeString& KOVFeature::Attributes::GetStringList(const KOVISpecAttrKey* key)
{
    return FindList<KOVListValKOVUnicodeString>(key);
}

HRESULT KOVFeature::Attributes::SetStringList(const KOVISpecAttrKey* key, const KOVListValKOVUnicodeString& values)
{
    if (!key || key->GetElementKind() != KOVAttributeKind::String) return E_FAIL;
    return Set(key, KOVAttributeKind::List, std::make_unique<KOVListValKOVUnicodeString>(values));
}

// A list of handles of its own, which callers can walk while the attribute changes.
KOVListValKOVISpecObject_var KOVFeature::Attributes::GetSpecObjectList(const KOVISpecAttrKey* key)
{
    const auto& targets = FindList<ObjectList>(key);
    KOVListValKOVISpecObject_var objects;
    objects.Reserve(targets.Size());
    for (KOVFeature* target : targets) objects.Append(ToHandle(target));
    return objects;
}

KOVListValKOVISpecObject_var KOVFeature::Attributes::GetPointingObjects()
{
    KOVListValKOVISpecObject_var owners;
    std::unordered_set<const KOVFeature*> known;
    // An owner that names the feature several times is listed once, where it first occurs:
    // references from P, Q and P again give P, Q.
    for (const Reference& reference : feature_.references_)
        if (known.insert(reference.owner).second) owners.Append(ToHandle(reference.owner));
    return owners;
}
