/*
 * Keeps weak references in a vector in order of arrival and, once a clean-up leaves at least 16,
 * an index from address to place. Remove only empties a place, so the places in the index stay
 * right; CloseGaps is what moves entries, and it builds the index anew. Every lookup goes through
 * Locate.
 */
#include "KOVDibObservable.h"
#include "KOVSteps.h"
#include "KOVUpdateRun.h"
#include <algorithm>

namespace {
constexpr std::size_t Many = 16;
}

/// The place of an observer, or the number of places when it isn't there.
std::size_t KOVDibObservable::Locate(const KOVBaseUnknown_var& observer) const
{
    const KOVBaseUnknown_WR sought(observer);
    if (!sought || observers_.empty()) return observers_.size();
    if (!places_) return std::size_t(std::find(observers_.begin(), observers_.end(), sought) - observers_.begin());
    const auto known = places_->find(observer->GetImpl());
    // A later object may have the address of one that has gone.
    return known != places_->end() && observers_[known->second] == sought ? known->second : observers_.size();
}

void KOVDibObservable::CloseGaps()
{
    std::erase_if(observers_, [](const KOVBaseUnknown_WR& observer) { return !observer; });
    gaps_ = 0;
    places_ = observers_.size() >= Many ? std::make_unique<Places>() : nullptr;
    if (places_)
        for (std::size_t place = 0; place < observers_.size(); ++place)
            places_->emplace(observers_[place].Get()->GetImpl(), place);
}

bool KOVDibObservable::Has(const KOVBaseUnknown_var& observer) const { return Locate(observer) < observers_.size(); }

HRESULT KOVDibObservable::Add(const KOVBaseUnknown_var& observer)
{
    if (observer.IsNull()) return E_INVALIDARG;
    if (Has(observer)) return S_FALSE;
    // Before the vector would have to grow, observers that have gone are dropped. With 16 of 16
    // alive the index is built and room made for 32; with 2 of 32 alive the present room is
    // enough.
    if (observers_.size() == observers_.capacity() && observers_.size() >= Many) {
        CloseGaps();
        observers_.reserve(2 * observers_.size());
    }
    // Assigned and not emplaced, because an entry of a vanished object with the same address may
    // still be there and has to be overwritten.
    if (places_) (*places_)[observer->GetImpl()] = observers_.size();
    observers_.emplace_back(observer);
    return S_OK;
}

HRESULT KOVDibObservable::Remove(const KOVBaseUnknown_var& observer)
{
    const std::size_t place = Locate(observer);
    if (place == observers_.size()) return S_FALSE;
    observers_[place] = {};
    // Closing gaps only when more than half are empty spreads its cost over many removals: with 10
    // places the fifth removal leaves them, the sixth closes them.
    if (2 * ++gaps_ > observers_.size()) CloseGaps();
    return S_OK;
}

void KOVDibObservable::Tell(const std::function<void(const KOVBaseUnknown_var&)>& tell) const
{
    const KOVUpdateRun run; // so that what shows many of them is drawn once
    KOVSteps steps;
    // The list is made beforehand, so observers may come and go during the round; those that come
    // hear nothing of it.
    for (const KOVBaseUnknown_var& observer : GetObservers())
        if (Has(observer)) steps.Take([&] { KOVGoesWell([&] { tell(observer); }); });
    steps.End();
}

KOVListValKOVBaseUnknown_var KOVDibObservable::GetObservers() const
{
    KOVListValKOVBaseUnknown_var alive;
    for (const KOVBaseUnknown_WR& observer : observers_)
        if (KOVBaseUnknown_var object = observer.Get()) alive.Append(object);
    return alive;
}
