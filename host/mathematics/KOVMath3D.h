#pragma once
#include "KOVCollections.h"
#include <cmath>

/// Vector in space.
class KOVMathVector {
public:
    constexpr KOVMathVector(double x = 0, double y = 0, double z = 0) : x_(x), y_(y), z_(z) {}
    constexpr double GetX() const { return x_; }
    constexpr double GetY() const { return y_; }
    constexpr double GetZ() const { return z_; }

    constexpr KOVMathVector operator+(const KOVMathVector& v) const { return {x_ + v.x_, y_ + v.y_, z_ + v.z_}; }
    constexpr KOVMathVector operator-(const KOVMathVector& v) const { return {x_ - v.x_, y_ - v.y_, z_ - v.z_}; }
    constexpr KOVMathVector operator*(double factor) const { return {x_ * factor, y_ * factor, z_ * factor}; }
    constexpr bool operator==(const KOVMathVector&) const = default;
    /// Dot product.
    constexpr double operator*(const KOVMathVector& v) const { return x_ * v.x_ + y_ * v.y_ + z_ * v.z_; }
    /// Cross product.
    constexpr KOVMathVector operator^(const KOVMathVector& v) const
    {
        return {y_ * v.z_ - z_ * v.y_, z_ * v.x_ - x_ * v.z_, x_ * v.y_ - y_ * v.x_};
    }
    double Norm() const { return std::hypot(x_, y_, z_); }
    /// Of length 1; the null vector stays null.
    KOVMathVector Normalize() const
    {
        const double norm = Norm();
        return norm > 0 ? *this * (1 / norm) : KOVMathVector();
    }

private:
    double x_, y_, z_;
};

/// Point in space.
class KOVMathPoint {
public:
    constexpr KOVMathPoint(double x = 0, double y = 0, double z = 0) : x_(x), y_(y), z_(z) {}
    constexpr double GetX() const { return x_; }
    constexpr double GetY() const { return y_; }
    constexpr double GetZ() const { return z_; }

    constexpr KOVMathVector operator-(const KOVMathPoint& p) const { return {x_ - p.x_, y_ - p.y_, z_ - p.z_}; }
    constexpr KOVMathPoint operator+(const KOVMathVector& v) const
    {
        return {x_ + v.GetX(), y_ + v.GetY(), z_ + v.GetZ()};
    }
    constexpr bool operator==(const KOVMathPoint&) const = default;
    double DistanceTo(const KOVMathPoint& p) const { return (*this - p).Norm(); }

private:
    double x_, y_, z_;
};

using KOVListValKOVMathPoint = KOVListVal<KOVMathPoint>;

/// Plane with an origin and two directions, by default the plane z = 0.
class KOVMathPlane {
public:
    KOVMathPlane() = default;
    KOVMathPlane(const KOVMathPoint& origin, const KOVMathVector& first, const KOVMathVector& second)
        : origin_(origin), first_(first), second_(second)
    {
    }

    const KOVMathPoint& GetOrigin() const { return origin_; }
    const KOVMathVector& GetFirstDirection() const { return first_; }
    const KOVMathVector& GetSecondDirection() const { return second_; }
    KOVMathVector GetNormal() const { return (first_ ^ second_).Normalize(); }
    KOVMathPoint EvalPoint(double u, double v) const { return origin_ + first_ * u + second_ * v; }

private:
    KOVMathPoint origin_;
    KOVMathVector first_{1, 0, 0}, second_{0, 1, 0};
};
