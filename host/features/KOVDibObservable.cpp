#include "KOVDibObservable.h"
#include "KOVUpdateRun.h"

bool KOVDibObservable::Has(const KOVBaseUnknown_var& observer) const
{
    const auto known = observer ? numbers_.find(observer->GetImpl()) : numbers_.end();
    return known != numbers_.end() && observers_.at(known->second);
}

HRESULT KOVDibObservable::Add(const KOVBaseUnknown_var& observer)
{
    if (observer.IsNull()) return E_INVALIDARG;
    if (Has(observer)) return S_FALSE;
    Remove(observer); // what is left of an earlier object at its address

    if (observers_.size() >= sweepAt_) {
        std::erase_if(numbers_, [this](const auto& number) { return !observers_.at(number.second); });
        std::erase_if(observers_, [](const auto& entry) { return !entry.second; });
        sweepAt_ = 2 * observers_.size() + 16;
    }
    observers_.emplace(++last_, observer);
    numbers_.emplace(observer->GetImpl(), last_);
    return S_OK;
}

HRESULT KOVDibObservable::Remove(const KOVBaseUnknown_var& observer)
{
    const auto known = observer ? numbers_.find(observer->GetImpl()) : numbers_.end();
    if (known == numbers_.end()) return S_FALSE;
    const bool alive = bool(observers_.at(known->second));
    observers_.erase(known->second);
    numbers_.erase(known);
    return alive ? S_OK : S_FALSE;
}

void KOVDibObservable::Tell(const std::function<void(const KOVBaseUnknown_var&)>& tell) const
{
    for (const KOVBaseUnknown_var& observer : GetObservers())
        if (Has(observer)) KOVGoesWell([&] { tell(observer); });
}

KOVListValKOVBaseUnknown_var KOVDibObservable::GetObservers() const
{
    KOVListValKOVBaseUnknown_var alive;
    for (const auto& [number, observer] : observers_)
        if (KOVBaseUnknown_var object = observer.Get()) alive.Append(object);
    return alive;
}
