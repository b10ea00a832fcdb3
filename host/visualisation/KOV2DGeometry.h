#pragma once
#include <algorithm>
#include <cmath>

/// Single-precision point, as representations use it.
struct KOVMathPoint2Df {
    float x = 0, y = 0;
    bool operator==(const KOVMathPoint2Df&) const = default;
};

/// Single-precision unit direction; (0, 0) is kept.
struct KOVMathDirection2Df {
    float x = 1, y = 0;
    /// The direction from one point to another.
    static KOVMathDirection2Df Between(KOVMathPoint2Df from, KOVMathPoint2Df to)
    {
        const float dx = to.x - from.x, dy = to.y - from.y, norm = std::hypot(dx, dy);
        return norm > 0 ? KOVMathDirection2Df{dx / norm, dy / norm} : KOVMathDirection2Df{0, 0};
    }
};

/// The point that lies so far along a direction, and aside to its left.
inline KOVMathPoint2Df KOVGoAlong(KOVMathPoint2Df from, KOVMathDirection2Df direction, float along, float aside = 0)
{
    return {from.x + along * direction.x - aside * direction.y, from.y + along * direction.y + aside * direction.x};
}

/// Box of a representation in its own frame; empty until something was joined to it.
struct KOV2DBoundingBox {
    float xmin = HUGE_VALF, xmax = -HUGE_VALF, ymin = HUGE_VALF, ymax = -HUGE_VALF;

    bool IsEmpty() const { return xmin > xmax; }
    float GetWidth() const { return xmax - xmin; }
    float GetHeight() const { return ymax - ymin; }
    void Join(KOVMathPoint2Df point)
    {
        xmin = std::min(xmin, point.x), xmax = std::max(xmax, point.x);
        ymin = std::min(ymin, point.y), ymax = std::max(ymax, point.y);
    }
    void Join(const KOV2DBoundingBox& box)
    {
        if (box.IsEmpty()) return;
        Join(KOVMathPoint2Df{box.xmin, box.ymin});
        Join(KOVMathPoint2Df{box.xmax, box.ymax});
    }
    bool operator==(const KOV2DBoundingBox&) const = default;
};

/// Affine map of the plane: the images of the two axes, and the translation. In a product the right one is applied
/// first.
struct KOV3x3Matrix {
    KOVMathPoint2Df first{1, 0}, second{0, 1}, translation{0, 0};

    KOVMathPoint2Df operator*(KOVMathPoint2Df p) const
    {
        return {first.x * p.x + second.x * p.y + translation.x, first.y * p.x + second.y * p.y + translation.y};
    }
    KOV3x3Matrix operator*(const KOV3x3Matrix& m) const
    {
        auto turn = [this](KOVMathPoint2Df v) {
            return KOVMathPoint2Df{first.x * v.x + second.x * v.y, first.y * v.x + second.y * v.y};
        };
        return {turn(m.first), turn(m.second), *this * m.translation};
    }
    KOV2DBoundingBox operator*(const KOV2DBoundingBox& box) const
    {
        KOV2DBoundingBox image;
        if (!box.IsEmpty())
            for (float x : {box.xmin, box.xmax})
                for (float y : {box.ymin, box.ymax}) image.Join(*this * KOVMathPoint2Df{x, y});
        return image;
    }
    static KOV3x3Matrix Scaling(float x, float y) { return {{x, 0}, {0, y}, {0, 0}}; }
    static KOV3x3Matrix Rotation(float angle)
    {
        return {{std::cos(angle), std::sin(angle)}, {-std::sin(angle), std::cos(angle)}, {0, 0}};
    }
    static KOV3x3Matrix Translation(float x, float y) { return {{1, 0}, {0, 1}, {x, y}}; }
    bool operator==(const KOV3x3Matrix&) const = default;
};
