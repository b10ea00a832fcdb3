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

/// Line through two points, with parameter 0 at the first and 1 at the second.
class KOVMathLine {
public:
    KOVMathLine(const KOVMathPoint& from, const KOVMathPoint& to) : origin_(from), vector_(to - from) {}

    KOVMathPoint EvalPoint(double parameter) const { return origin_ + vector_ * parameter; }
    /// Parameter of the orthogonal projection; 0 on a line without length.
    double Project(const KOVMathPoint& point) const
    {
        const double square = vector_ * vector_;
        return square > 0 ? (point - origin_) * vector_ / square : 0;
    }
    /// Distance to the line without ends.
    double DistanceTo(const KOVMathPoint& point) const { return point.DistanceTo(EvalPoint(Project(point))); }

private:
    KOVMathPoint origin_;
    KOVMathVector vector_;
};

/// Plane with an origin and two directions, by default the plane z = 0.
class KOVMathPlane {
public:
    KOVMathPlane() = default;
    KOVMathPlane(const KOVMathPoint& origin, const KOVMathVector& first, const KOVMathVector& second)
        : origin_(origin), first_(first), second_(second)
    {
    }
    /// False where the directions are parallel or null and span no plane.
    bool IsValid() const;

    const KOVMathPoint& GetOrigin() const { return origin_; }
    const KOVMathVector& GetFirstDirection() const { return first_; }
    const KOVMathVector& GetSecondDirection() const { return second_; }
    KOVMathVector GetNormal() const { return (first_ ^ second_).Normalize(); }
    KOVMathPoint EvalPoint(double u, double v) const { return origin_ + first_ * u + second_ * v; }
    /// The coordinates of the orthogonal projection; false, and nothing is written, where there is no plane.
    bool Project(const KOVMathPoint& point, double& u, double& v) const;

private:
    KOVMathPoint origin_;
    KOVMathVector first_{1, 0, 0}, second_{0, 1, 0};
};
