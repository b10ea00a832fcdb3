// What is out of date, and how it is brought up to date. What depends on what stands in KOVISpecObject.h.
#include "KOVFeature.h"
#include "KOVDibModelerUndoRedoServices.h"
#include "KOVIBuild.h"
#include "KOVIDrwUpdateListener.h"
#include "KOVIDrwUpdateObservable.h"
#include "KOVMetaClass.h"
#include "KOVRevision.h"
#include "KOVSteps.h"
#include "KOVUpdateRun.h"
#include <algorithm>
#include <unordered_set>

int KOVISpecObject::Build()
{
    KOVFeature* feature = KOVSysDynamicCast<KOVFeature>(this);
    return feature ? feature->Build(*this) : DoBuild();
}

bool KOVISpecObject::WaitsForBuild()
{
    const KOVFeature* feature = KOVSysDynamicCast<KOVFeature>(this);
    return feature && feature->waitsForBuild_;
}

// --- marks

bool KOVFeature::HasBuild() const
{
    KOVMetaClass* type = type_.GetMetaClass();
    return type->Locate(KOVIBuild::ClassId()).binding || type->Locate(KOVISpecObject::ClassId()).binding;
}

void KOVFeature::SetUpToDate(bool upToDate)
{
    if (upToDate)
        state_ = State::UpToDate;
    else
        SetOutdated(State::Outdated);
}

void KOVFeature::SetOutdated(State state)
{
    if (state_ >= state) return; // whoever depends on it knows
    state_ = state;
    TellDependents();
}

namespace {

/// Counts for all features together, so that a component that goes doesn't take the owner back to an earlier number.
std::uint64_t LastRevision = 0;

} // namespace

void KOVFeature::Revise() { revision_ = ++LastRevision; }

std::uint64_t KOVFeature::GetRevision()
{
    std::uint64_t revision = revision_;
    for (KOVFeature* component : ListOwnComponents()) revision = std::max(revision, component->GetRevision());
    return revision;
}

std::uint64_t KOVGetRevision(const KOVBaseUnknown_var& object)
{
    KOVFeature* const feature = KOVSysDynamicCast<KOVFeature>(object.GetObject());
    return feature ? feature->GetRevision() : 0;
}

std::uint64_t KOVGetLastRevision() { return LastRevision; }

void KOVFeature::OnWritten(const KOVISpecAttrKey* key)
{
    Revise();
    KOVSteps steps;
    steps.Take([&] { SetOutdated(key->IsComponent() ? GetStateWithComponents() : State::Outdated); });
    // One that belongs to nothing is still being made.
    if (type_.IsRecorded() && father_)
        steps.Take([this] { KOVDibModelerUndoRedoServices::DispatchDibModificationEvent(this); });
    steps.End();
}

void KOVFeature::OnDependencyChanged(KOVFeature* dependency)
{
    Revise();
    NoteOutdated(dependency);
    const bool component = dependency != this && dependency->LiesIn(this);
    SetOutdated(component ? GetStateWithComponents() : State::Outdated);
}

void KOVFeature::SignalChange()
{
    Revise();
    if (!building_) TellDependents();
}

void KOVFeature::SignalLook()
{
    Revise();
    std::vector<KOVHandle<KOVFeature>> owners; // who is told may delete some of them
    for (KOVBaseUnknown_var each = this; const auto* shown = KOVSysDynamicCast<KOVFeature>(each.GetObject());
         each = shown->father_.Get())
        for (const Reference& reference : shown->references_)
            if (reference.key->IsShown()) owners.push_back(reference.owner);
    KOVSteps steps;
    for (const KOVHandle<KOVFeature>& owner : owners)
        if (!owner->IsNull()) steps.Take([&owner] { owner->SetUpToDate(false); });
    steps.End();
}

/// Goes through all that has to be told without calling itself, however long the chains of dependencies are. What
/// somebody raises who is told is passed on at the end.
void KOVFeature::TellDependents()
{
    static auto& changed = *new std::vector<KOVHandle<KOVFeature>>; // as long as there are features
    changed.push_back(this);
    if (changed.size() > 1) return; // its turn comes
    struct Clear {
        ~Clear() { changed.clear(); }
    } const clear;
    KOVSteps steps;
    for (std::size_t i = 0; i < changed.size(); ++i) {
        const KOVHandle<KOVFeature> feature = changed[i];
        steps.Take([&feature] { feature->TellDirectDependents(); });
    }
    steps.End();
}

void KOVFeature::TellDirectDependents()
{
    for (const Reference& reference : references_)
        if (state_ != State::WithComponents || reference.key->IsComponent() || reference.key->IsShown())
            reference.owner->OnDependencyChanged(this);
    if (!listeners_) return;
    KOVSteps steps;
    for (const KOVDibObservable* told : {&listeners_->features, &listeners_->applications})
        steps.Take([&] {
            told->Tell([this](const KOVIDrwUpdateListener_var& listener) {
                if (listener) listener->OnUpdateStatusChanged(this);
            });
        });
    steps.End();
}

KOVFeature::UpdateListeners& KOVFeature::GetUpdateListeners()
{
    if (!listeners_) listeners_ = std::make_unique<UpdateListeners>();
    return *listeners_;
}

void KOVFeature::NoteOutdated(KOVFeature* dependency)
{
    const KOVBaseUnknown_WR noted(dependency);
    if (!dependency->NeedsUpdate() || (!outdated_.empty() && outdated_.back() == noted)) return;
    if (outdated_.size() == outdated_.capacity()) {
        // One that is changed and built by turns comes here again and again.
        std::unordered_set<const KOVFeature*> known;
        std::erase_if(outdated_, [&known](const KOVBaseUnknown_WR& each) {
            const KOVFeature* feature = KOVSysDynamicCast<KOVFeature>(each.Get().GetObject());
            return !feature || !feature->NeedsUpdate() || !known.insert(feature).second;
        });
        outdated_.reserve(2 * outdated_.size() + 4);
    }
    outdated_.push_back(noted);
}

/// What the feature doesn't depend on any more is not updated for it.
void KOVFeature::ForgetOutdated(KOVFeature* former)
{
    const KOVBaseUnknown_WR noted(former);
    if (std::find(outdated_.begin(), outdated_.end(), noted) == outdated_.end()) return;
    const auto& references = former->references_;
    const bool isNamed =
        std::any_of(references.begin(), references.end(), [this](const auto& each) { return each.owner == this; });
    const bool isHeard = former->listeners_ && former->listeners_->features.Has(this);
    if (!isNamed && !isHeard) std::erase(outdated_, noted);
}

/// Whether something else that the feature is built from isn't up to date yet.
bool KOVFeature::IsBuiltTooEarly()
{
    return std::any_of(outdated_.begin(), outdated_.end(), [this](const KOVBaseUnknown_WR& each) {
        KOVFeature* dependency = KOVSysDynamicCast<KOVFeature>(each.Get().GetObject());
        return dependency && dependency->WaitsForUpdate() && !dependency->LiesIn(this);
    });
}

// --- updates

int KOVFeature::Build(KOVISpecObject& behaviour)
{
    if (IsNull()) return 0;  // deleted while its owner builds all that it has
    if (building_) return 0; // a build that comes back to the feature ends
    const KOVBaseUnknown_var self(this);
    const KOVUpdateRun run;
    int result = E_FAIL;
    struct End {
        KOVFeature& feature;
        const int& result;
        ~End()
        {
            feature.building_ = false;
            feature.state_ = result == 0 && !feature.IsBuiltTooEarly() ? State::UpToDate : State::Outdated;
            if (result == 0 || feature.IsNull()) return;
            KOVStopErrors([this] { feature.TellDependents(); });
        }
    } const end{*this, result};
    if (state_ == State::Outdated && !updating_) FindDependencies(); // which an update has done
    building_ = true;
    return result = behaviour.DoBuild();
}

int KOVFeature::DoBuild()
{
    const KOVIBuild_var build(this);
    return build ? build->Build() : 0;
}

/// Asks the kind what its features are built from besides what their attributes name.
void KOVFeature::FindDependencies()
{
    const KOVIDrwUpdateObservable_var observable = HasBuild() ? this : nullptr;
    if (!observable) return;
    const KOVListValKOVISpecObject_var dependencies = observable->GetListDependencies();
    if (dependencies.IsEmpty()) return;
    std::vector<KOVFeature*> named; // sorted; a long list of components needs none
    auto isNamed = [&](KOVFeature* feature) {
        const auto& references = feature->references_;
        if (feature->father_.Get() == this)
            return std::any_of(references.begin(), references.end(),
                               [this](const auto& each) { return each.owner == this; });
        if (named.empty()) {
            named = ListNamed();
            std::sort(named.begin(), named.end());
        }
        return std::binary_search(named.begin(), named.end(), feature);
    };
    for (const KOVISpecObject_var& each : dependencies) {
        KOVFeature* dependency = KOVSysDynamicCast<KOVFeature>(each.GetObject());
        if (!dependency || dependency->IsNull() || isNamed(dependency)) continue;
        dependency->GetUpdateListeners().features.Add(this);
        NoteOutdated(dependency);
    }
}

/// Updates what was noted as out of date. Some of it may be so again afterwards, or still; false when a build failed.
bool KOVFeature::UpdateDependencies(const KOVBaseUnknown_var& domain)
{
    bool goesWell = true;
    const std::vector<KOVBaseUnknown_WR> due = std::exchange(outdated_, {});
    struct Rest { // what an error leaves over is still to be done
        std::vector<KOVBaseUnknown_WR>& outdated;
        const std::vector<KOVBaseUnknown_WR>& due;
        std::size_t done = 0;
        ~Rest() { outdated.insert(outdated.end(), due.begin() + std::ptrdiff_t(done), due.end()); }
    } rest{outdated_, due};
    for (; rest.done < due.size(); ++rest.done) {
        const KOVBaseUnknown_var object = due[rest.done].Get();
        KOVFeature* dependency = KOVSysDynamicCast<KOVFeature>(object.GetObject());
        if (!dependency || !dependency->WaitsForUpdate()) continue;
        const bool isWritten = dependency->state_ == State::Outdated; // maybe since this one was built by itself
        if (dependency->stuckIn_ != KOVUpdateRun::GetNumber()) {
            int result = E_FAIL;
            KOVGoesWell([&] { result = KOVISpecObject_var(object)->Update(domain); });
            if (result != 0) goesWell = false;
            if (dependency->NeedsUpdate()) dependency->stuckIn_ = KOVUpdateRun::GetNumber();
        }
        if (isWritten || dependency->HasBuild() || dependency->NeedsUpdate()) OnDependencyChanged(dependency);
    }
    return goesWell;
}

int KOVFeature::Update(const KOVBaseUnknown_var& domain)
{
    if (!WaitsForUpdate()) return 0;
    const KOVBaseUnknown_var self(this);
    const KOVUpdateRun run;
    struct End {
        KOVFeature& feature;
        ~End() { feature.updating_ = feature.waitsForBuild_ = false; }
    } const end{*this};
    updating_ = true;

    waitsForBuild_ = HasBuild();
    if (state_ == State::Outdated) FindDependencies();
    bool goesWell = UpdateDependencies(domain);
    waitsForBuild_ = false;
    const int result = state_ == State::UpToDate ? 0 : KOVISpecObject_var(self)->Build();
    if (result != 0 || IsNull()) return result;
    if (events_) events_->Publish(KOVUpdateEvent);

    // The build may have changed what hangs on the feature and is part of it all the same, as a leader of a text.
    state_ = State::Outdated;
    goesWell = UpdateDependencies(domain) && goesWell;
    std::erase_if(outdated_, [](const KOVBaseUnknown_WR& each) {
        const KOVFeature* dependency = KOVSysDynamicCast<KOVFeature>(each.Get().GetObject());
        return !dependency || !dependency->WaitsForUpdate();
    });
    state_ = outdated_.empty() ? State::UpToDate : GetStateWithComponents();
    return goesWell ? 0 : E_FAIL;
}
