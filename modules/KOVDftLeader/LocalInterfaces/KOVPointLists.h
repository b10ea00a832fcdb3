#pragma once
#include "KOVISpecAttrAccess.h"
#include <array>

/// The points of a leader or an arrow, which a feature keeps in one list for each coordinate. They count from 1, and
/// are as many as the first list is long. A coordinate that a damaged document lacks is read as 0, and isn't written.
template <std::size_t Dimension> class KOVPointLists {
public:
    using Keys = std::array<const KOVISpecAttrKey*, Dimension>;
    using Coordinates = std::array<double, Dimension>;

    KOVPointLists(const KOVISpecAttrAccess_var& attributes, const Keys& keys) : attributes_(attributes), keys_(keys) {}

    int GetCount() const { return attributes_->GetListSize(keys_[0]); }
    bool Has(int number) const { return number >= 1 && number <= GetCount(); }
    bool AreComplete() const
    {
        for (const KOVISpecAttrKey* key : keys_)
            if (attributes_->GetListSize(key) != GetCount()) return false;
        return true;
    }

    Coordinates Get(int number) const
    {
        Coordinates point;
        for (std::size_t i = 0; i < Dimension; ++i) point[i] = attributes_->GetDoubleList(keys_[i]).GetAt(number);
        return point;
    }
    /// False for a number out of range; so do the others that change something.
    bool Set(int number, const Coordinates& point) const
    {
        if (!Has(number)) return false;
        for (std::size_t i = 0; i < Dimension; ++i) attributes_->SetDouble(keys_[i], point[i], number);
        return true;
    }
    /// Behind the point of that number, or 0; only at the end where the lists differ in length.
    bool Insert(int after, const Coordinates& point) const
    {
        const int count = GetCount();
        if (after < 0 || after > count || (after < count && !AreComplete())) return false;
        for (std::size_t i = 0; i < Dimension; ++i) {
            KOVRawColldouble values = attributes_->GetDoubleList(keys_[i]);
            values.InsertAt(after < count ? after + 1 : values.Size() + 1, point[i]);
            attributes_->SetDoubleList(keys_[i], values);
        }
        return true;
    }
    bool Remove(int number) const
    {
        if (!Has(number)) return false;
        for (const KOVISpecAttrKey* key : keys_) attributes_->RemovePosition(key, number);
        return true;
    }
    void RemoveAll() const
    {
        for (const KOVISpecAttrKey* key : keys_) attributes_->UnsetValue(key);
    }

private:
    const KOVISpecAttrAccess_var attributes_;
    const Keys keys_;
};

/// The points of a leader or an arrow.
KOVPointLists<2> KOVGetLeaderPoints(const KOVISpecAttrAccess_var& attributes);
