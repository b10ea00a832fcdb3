#pragma once
#include "KOVISpecAttrAccess.h"
#include "KOVMath2D.h"
#include "KOVMath3D.h"
#include <algorithm>
#include <array>
#include <cmath>

/// The points of a leader or an arrow, in the plane or in space, which a feature keeps in one list for each coordinate.
/// They count from 1, and are as many as the first list is long. A coordinate that a damaged document lacks is read as
/// 0, and isn't written.
template <class Point> class KOVPointLists {
    static constexpr std::size_t Dimension = std::is_same_v<Point, KOVMathPoint> ? 3 : 2;

public:
    using Keys = std::array<const KOVISpecAttrKey*, Dimension>;

    KOVPointLists(const KOVISpecAttrAccess_var& attributes, const Keys& keys) : attributes_(attributes), keys_(keys) {}

    int GetCount() const { return attributes_->GetListSize(keys_[0]); }
    bool Has(int number) const { return number >= 1 && number <= GetCount(); }
    bool AreComplete() const
    {
        for (const KOVISpecAttrKey* key : keys_)
            if (attributes_->GetListSize(key) != GetCount()) return false;
        return true;
    }

    /// The origin for a number out of range.
    Point Get(int number) const
    {
        if (!Has(number)) return {};
        auto get = [&](std::size_t i) { return attributes_->GetDoubleList(keys_[i]).GetAt(number); };
        if constexpr (Dimension == 2)
            return {get(0), get(1)};
        else
            return {get(0), get(1), get(2)};
    }
    KOVListVal<Point> GetAll() const
    {
        KOVListVal<Point> points;
        const int count = GetCount();
        for (int i = 1; i <= count; ++i) points.Append(Get(i));
        return points;
    }
    /// False for a number out of range and for a point that lies nowhere; so do the others that change something.
    bool Set(int number, const Point& point) const
    {
        const auto coordinates = Split(point);
        if (!Has(number) || !AreNumbers(coordinates)) return false;
        for (std::size_t i = 0; i < Dimension; ++i) attributes_->SetDouble(keys_[i], coordinates[i], number);
        return true;
    }
    /// Behind the point of that number, or 0; only at the end where the lists differ in length.
    bool Insert(int after, const Point& point) const
    {
        const int count = GetCount();
        const auto coordinates = Split(point);
        if (after < 0 || after > count || (after < count && !AreComplete()) || !AreNumbers(coordinates)) return false;
        for (std::size_t i = 0; i < Dimension; ++i) {
            KOVRawColldouble values = attributes_->GetDoubleList(keys_[i]);
            values.Resize(count); // no coordinate may go to another point
            values.InsertAt(after + 1, coordinates[i]);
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
    static std::array<double, Dimension> Split(const Point& point)
    {
        if constexpr (Dimension == 2)
            return {point.GetX(), point.GetY()};
        else
            return {point.GetX(), point.GetY(), point.GetZ()};
    }
    static bool AreNumbers(const std::array<double, Dimension>& coordinates)
    {
        return std::all_of(coordinates.begin(), coordinates.end(), [](double each) { return std::isfinite(each); });
    }

    const KOVISpecAttrAccess_var attributes_;
    const Keys keys_;
};

/// The points of a leader or an arrow in the plane.
KOVPointLists<KOVMathPoint2D> KOVGetLeaderPoints(const KOVISpecAttrAccess_var& attributes);
