#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"
#include <functional>
#include <memory>
#include <unordered_map>
#include <vector>

/// Observers in the order in which they came. Each counts once and is held weakly; coming and going costs the same
/// however many there are.
class KOVDibObservable {
public:
    /// S_FALSE when the observer is already there, E_INVALIDARG for null and for a removed object.
    HRESULT Add(const KOVBaseUnknown_var& observer);
    /// S_FALSE when it isn't there.
    HRESULT Remove(const KOVBaseUnknown_var& observer);
    bool Has(const KOVBaseUnknown_var& observer) const;
    /// Tells each in turn, unless it has gone or was taken out by then. An error of one keeps none of the others from
    /// hearing: those of the host are reported, the first other one is passed on at the end.
    void Tell(const std::function<void(const KOVBaseUnknown_var& observer)>& tell) const;
    /// Those that still exist.
    KOVListValKOVBaseUnknown_var GetObservers() const;

private:
    using Places = std::unordered_map<const KOVBaseUnknown*, std::size_t>;
    std::size_t Locate(const KOVBaseUnknown_var& observer) const;
    void CloseGaps();

    std::vector<KOVBaseUnknown_WR> observers_; ///< an empty place where one was taken out or has gone
    std::unique_ptr<Places> places_;           ///< by address, as soon as there are many
    std::size_t gaps_ = 0;                     ///< of those that were taken out
};
