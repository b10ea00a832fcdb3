#pragma once
#include "KOVUnicodeString.h"
#include <cstddef>
#include <initializer_list>
#include <vector>

/// The list of the system: positions are counted from 1, a search answers 0 when nothing is found.
template <class T> class KOVList {
public:
    KOVList() = default;
    KOVList(std::initializer_list<T> values) : values_(values) {}
    explicit KOVList(int size, const T& value = T()) : values_(std::size_t(size), value) {}

    int Size() const { return int(values_.size()); }
    bool IsEmpty() const { return values_.empty(); }
    T& operator[](int position) { return values_[std::size_t(position - 1)]; }
    const T& operator[](int position) const { return values_[std::size_t(position - 1)]; }
    /// The entry, or an empty value (a null pointer) where there is none.
    T GetAt(int position) const { return position >= 1 && position <= Size() ? (*this)[position] : T(); }

    void Append(const T& value) { values_.push_back(value); }
    void Append(const KOVList& other)
    {
        const std::size_t count = other.values_.size(); // which may be this list
        values_.reserve(values_.size() + count);
        for (std::size_t i = 0; i < count; ++i) values_.push_back(other.values_[i]);
    }
    /// Before the entry at `position`; the size + 1 appends.
    void InsertAt(int position, const T& value) { values_.insert(values_.begin() + (position - 1), value); }
    void RemovePosition(int position) { values_.erase(values_.begin() + (position - 1)); }
    /// Removes the first equal entry; false when there is none.
    bool RemoveValue(const T& value)
    {
        const int position = Locate(value);
        if (position) RemovePosition(position);
        return position != 0;
    }
    /// Keeps the first of equal entries.
    void RemoveDuplicates()
    {
        KOVList kept;
        for (const T& value : values_)
            if (!kept.Locate(value)) kept.Append(value);
        values_.swap(kept.values_);
    }
    void RemoveAll() { values_.clear(); }
    void Resize(int size, const T& value = T()) { values_.resize(std::size_t(size), value); }
    void Reserve(int size) { values_.reserve(std::size_t(size)); }

    int Locate(const T& value) const
    {
        for (int position = 1; position <= Size(); ++position)
            if ((*this)[position] == value) return position;
        return 0;
    }

    bool operator==(const KOVList& other) const { return values_ == other.values_; }

    auto begin() { return values_.begin(); }
    auto end() { return values_.end(); }
    auto begin() const { return values_.begin(); }
    auto end() const { return values_.end(); }

private:
    std::vector<T> values_;
};

// Value lists own what they hold, lists of pointers don't.
template <class T> using KOVListVal = KOVList<T>;
template <class T> using KOVListPtr = KOVList<T*>;
template <class T> using KOVRawColl = KOVList<T>;

using KOVRawCollint = KOVRawColl<int>;
using KOVRawColldouble = KOVRawColl<double>;
using KOVRawCollfloat = KOVRawColl<float>;

using KOVListValKOVUnicodeString = KOVListVal<KOVUnicodeString>;

class KOVBaseUnknown_WR;
using KOVListValKOVBaseUnknown_WR = KOVListVal<KOVBaseUnknown_WR>;

template <class I> class KOVHandle;
/// Declares the value list of an interface's handles.
#define KOV_DECLARE_HANDLE_LIST(Class) using KOVListVal##Class##_var = KOVListVal<KOVHandle<class Class>>
KOV_DECLARE_HANDLE_LIST(KOVBaseUnknown);
KOV_DECLARE_HANDLE_LIST(KOVISpecObject);
