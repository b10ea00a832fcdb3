#pragma once
#include "KOVCollections.h"
#include <cmath>

/// Plane vector.
class KOVMathVector2D {
public:
    constexpr KOVMathVector2D(double x = 0, double y = 0) : x_(x), y_(y) {}
    constexpr double GetX() const { return x_; }
    constexpr double GetY() const { return y_; }

    constexpr KOVMathVector2D operator+(KOVMathVector2D v) const { return {x_ + v.x_, y_ + v.y_}; }
    constexpr KOVMathVector2D operator-(KOVMathVector2D v) const { return {x_ - v.x_, y_ - v.y_}; }
    constexpr KOVMathVector2D operator-() const { return {-x_, -y_}; }
    constexpr KOVMathVector2D operator*(double factor) const { return {x_ * factor, y_ * factor}; }
    friend constexpr KOVMathVector2D operator*(double factor, KOVMathVector2D v) { return v * factor; }
    constexpr bool operator==(const KOVMathVector2D&) const = default;

    /// Dot product.
    constexpr double operator*(KOVMathVector2D v) const { return x_ * v.x_ + y_ * v.y_; }
    /// z of the cross product: positive when `v` lies counter-clockwise of this.
    constexpr double Cross(KOVMathVector2D v) const { return x_ * v.y_ - y_ * v.x_; }
    /// Turned by a quarter, counter-clockwise.
    constexpr KOVMathVector2D GetNormal() const { return {-y_, x_}; }
    double Norm() const { return std::hypot(x_, y_); }
    /// Of length 1; the null vector stays null.
    KOVMathVector2D Normalize() const
    {
        const double norm = Norm();
        return norm > 0 ? KOVMathVector2D(x_ / norm, y_ / norm) : KOVMathVector2D();
    }
    /// Signed angle to `v` in radians, in (-pi, pi], counter-clockwise positive.
    double GetAngleTo(KOVMathVector2D v) const
    {
        const double angle = std::atan2(Cross(v), *this * v);
        return angle == -M_PI ? M_PI : angle;
    }
    /// Whether the directions are the same or opposite; a null vector is parallel to all.
    bool IsParallel(KOVMathVector2D v) const;

private:
    double x_, y_;
};

/// Unit direction. (0, 0) stands for no direction and is kept as it is.
class KOVMathDirection2D : public KOVMathVector2D {
public:
    constexpr KOVMathDirection2D() : KOVMathVector2D(1, 0) {}
    KOVMathDirection2D(double x, double y) : KOVMathDirection2D(KOVMathVector2D(x, y)) {}
    explicit KOVMathDirection2D(KOVMathVector2D v) : KOVMathVector2D(v.Normalize()) {}
};

/// Plane point.
class KOVMathPoint2D {
public:
    constexpr KOVMathPoint2D(double x = 0, double y = 0) : x_(x), y_(y) {}
    constexpr double GetX() const { return x_; }
    constexpr double GetY() const { return y_; }
    void SetCoord(double x, double y) { *this = KOVMathPoint2D(x, y); }

    constexpr KOVMathVector2D operator-(KOVMathPoint2D p) const { return {x_ - p.x_, y_ - p.y_}; }
    constexpr KOVMathPoint2D operator+(KOVMathVector2D v) const { return {x_ + v.GetX(), y_ + v.GetY()}; }
    constexpr KOVMathPoint2D operator-(KOVMathVector2D v) const { return {x_ - v.GetX(), y_ - v.GetY()}; }
    constexpr bool operator==(const KOVMathPoint2D&) const = default;

    double DistanceTo(KOVMathPoint2D p) const { return (*this - p).Norm(); }
    bool IsFinite() const { return std::isfinite(x_) && std::isfinite(y_); }
    constexpr KOVMathPoint2D GetMiddle(KOVMathPoint2D p) const { return {(x_ + p.x_) / 2, (y_ + p.y_) / 2}; }

private:
    double x_, y_;
};

constexpr KOVMathPoint2D KOVMathO2D(0, 0);
constexpr KOVMathVector2D KOVMathI2D(1, 0);
constexpr KOVMathVector2D KOVMathJ2D(0, 1);

using KOVListValKOVMathPoint2D = KOVListVal<KOVMathPoint2D>;
using KOVListValKOVMathDirection2D = KOVListVal<KOVMathDirection2D>;

/// Line through a point, with parameter 0 there and 1 at the point that its vector leads to.
class KOVMathLine2D {
public:
    KOVMathLine2D(KOVMathPoint2D origin, KOVMathVector2D vector) : origin_(origin), vector_(vector) {}
    KOVMathLine2D(KOVMathPoint2D from, KOVMathPoint2D to) : KOVMathLine2D(from, to - from) {}

    KOVMathPoint2D GetOrigin() const { return origin_; }
    KOVMathVector2D GetVector() const { return vector_; }
    KOVMathPoint2D EvalPoint(double parameter) const { return origin_ + vector_ * parameter; }
    /// Parameter of the orthogonal projection; 0 on a line without length.
    double Project(KOVMathPoint2D point) const;
    /// Distance to the line without ends.
    double DistanceTo(KOVMathPoint2D point) const;
    /// False for parallel lines; otherwise the parameters of the common point on both.
    bool Intersect(const KOVMathLine2D& other, double& parameter, double& otherParameter) const;
    /// Where the segment between the parameters 0 and 1 meets a circle: up to two parameters, ascending. What comes
    /// closer than the tolerance touches.
    KOVRawColldouble IntersectCircle(KOVMathPoint2D centre, double radius, double tolerance) const;

private:
    KOVMathPoint2D origin_;
    KOVMathVector2D vector_;
};

/// Box that grows with the points put into it.
class KOVMathBox2D {
public:
    void Add(KOVMathPoint2D point);
    bool IsEmpty() const { return min_.GetX() > max_.GetX(); }
    KOVMathPoint2D GetMin() const { return min_; }
    KOVMathPoint2D GetMax() const { return max_; }

private:
    KOVMathPoint2D min_{HUGE_VAL, HUGE_VAL}, max_{-HUGE_VAL, -HUGE_VAL};
};
