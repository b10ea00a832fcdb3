#pragma once
#include <algorithm>
#include <vector>

/// List, counted from 1, for features with very many others: an entry is found and taken out from the nearer end, so
/// that emptying the list in the order in which it was filled, or the other way round, costs the same for each entry.
template <class T> class KOVReferenceList {
public:
    int Size() const { return int(end() - begin()); }
    T& operator[](int position) { return begin()[position - 1]; }
    T GetAt(int position) const { return position >= 1 && position <= Size() ? begin()[position - 1] : T(); }

    void Append(const T& value) { values_.push_back(value); }
    void InsertAt(int position, const T& value) { values_.insert(begin() + (position - 1), value); }
    void RemovePosition(int position)
    {
        const auto entry = begin() + (position - 1);
        if (position > Size() / 2) {
            values_.erase(entry);
            return;
        }
        std::move_backward(begin(), entry, entry + 1);
        if (++gap_ <= Size()) return;
        values_.erase(values_.begin(), begin());
        gap_ = 0;
    }

    /// The first equal entry, or 0.
    int Locate(const T& value) const
    {
        const auto found = std::find(begin(), end(), value);
        return found == end() ? 0 : int(found - begin()) + 1;
    }
    /// The equal entry nearest to an end, or 0.
    int LocateNearest(const T& value) const
    {
        for (int before = 0, after = Size() - 1; before <= after; ++before, --after) {
            if (begin()[after] == value) return after + 1;
            if (begin()[before] == value) return before + 1;
        }
        return 0;
    }

    auto begin() { return values_.begin() + gap_; }
    auto end() { return values_.end(); }
    auto begin() const { return values_.begin() + gap_; }
    auto end() const { return values_.end(); }

private:
    std::vector<T> values_;
    int gap_ = 0; ///< unused places before the first entry
};
