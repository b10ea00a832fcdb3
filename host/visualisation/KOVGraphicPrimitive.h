#pragma once
#include "KOV2DGeometry.h"
#include "KOVCollections.h"
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVGraphicPrimitive);
KOV_DECLARE_HANDLE(KOVFont);

/// Something drawn. Primitives keep what they were made from, in the frame of their representation.
class KOVGraphicPrimitive : public KOVBaseUnknown {
    KOV_CLASS(KOVGraphicPrimitive, KOVBaseUnknown)
public:
    virtual KOV2DBoundingBox GetBox() const = 0;
};

/// Points given as a flat array x0, y0, x1, y1 ...
class KOV2DPointsGP : public KOVGraphicPrimitive {
    KOV_CLASS(KOV2DPointsGP, KOVGraphicPrimitive)
public:
    KOV2DPointsGP(const float* points, int count);
    const KOVListVal<KOVMathPoint2Df>& GetPoints() const { return points_; }
    KOV2DBoundingBox GetBox() const override;

private:
    KOVListVal<KOVMathPoint2Df> points_;
};

class KOV2DLineGP : public KOV2DPointsGP {
    KOV_CLASS(KOV2DLineGP, KOV2DPointsGP)
public:
    enum Kind { Segments = 0, Polyline = 1, Closed = 2 }; ///< Segments: each two points are a line of their own
    KOV2DLineGP(const float* points, int count, int kind = Polyline) : KOV2DPointsGP(points, count), kind_(kind) {}
    int GetKind() const { return kind_; }

private:
    const int kind_;
};

class KOV2DPolygonGP : public KOV2DPointsGP {
    KOV_CLASS(KOV2DPolygonGP, KOV2DPointsGP)
public:
    /// Both blanking kinds hide what lies below the polygon's priority; `Blanking` also on paper.
    enum Kind { Outline = 0, Filled = 1, ScreenBlanking = 3, Blanking = 4, Selection = 6 };
    KOV2DPolygonGP(const float* points, int count, int kind) : KOV2DPointsGP(points, count), kind_(kind) {}
    int IsFilled() const { return kind_; }

private:
    const int kind_;
};

class KOV2DRectangleGP : public KOVGraphicPrimitive {
    KOV_CLASS(KOV2DRectangleGP, KOVGraphicPrimitive)
public:
    KOV2DRectangleGP(KOVMathPoint2Df corner, KOVMathPoint2Df opposite, bool filled);
    bool IsFilled() const { return filled_; }
    KOV2DBoundingBox GetBox() const override { return box_; }

private:
    KOV2DBoundingBox box_;
    const bool filled_;
};

/// Arc of an ellipse with its axes along x and y; angles in radians, counter-clockwise.
class KOV2DArcEllipseGP : public KOVGraphicPrimitive {
    KOV_CLASS(KOV2DArcEllipseGP, KOVGraphicPrimitive)
public:
    KOV2DArcEllipseGP(KOVMathPoint2Df centre, float xRadius, float yRadius, float start, float end, bool filled = false)
        : centre_(centre), xRadius_(xRadius), yRadius_(yRadius), start_(start), end_(end), filled_(filled)
    {
    }
    KOVMathPoint2Df GetCentre() const { return centre_; }
    float GetXRadius() const { return xRadius_; }
    float GetYRadius() const { return yRadius_; }
    float GetStart() const { return start_; }
    float GetEnd() const { return end_; }
    bool IsFilled() const { return filled_; }
    bool IsFull() const { return end_ - start_ > 6.283f; }
    KOVMathPoint2Df GetPointAt(float angle) const
    {
        return {centre_.x + xRadius_ * std::cos(angle), centre_.y + yRadius_ * std::sin(angle)};
    }
    KOV2DBoundingBox GetBox() const override;

private:
    const KOVMathPoint2Df centre_;
    const float xRadius_, yRadius_, start_, end_;
    const bool filled_;
};

class KOV2DArcCircleGP : public KOV2DArcEllipseGP {
    KOV_CLASS(KOV2DArcCircleGP, KOV2DArcEllipseGP)
public:
    KOV2DArcCircleGP(KOVMathPoint2Df centre, float radius, float start, float end, bool filled = false)
        : KOV2DArcEllipseGP(centre, radius, radius, start, end, filled)
    {
    }
};

/// One run of text in one font, its baseline beginning at a point.
class KOV2DGeometricTextGP : public KOVGraphicPrimitive {
    KOV_CLASS(KOV2DGeometricTextGP, KOVGraphicPrimitive)
public:
    struct Style {
        float height = 3.5f; ///< of the capitals
        float spacing = 0;   ///< added after each character
        float ratio = 1;     ///< of the widths
        float slant = 0;     ///< degrees
        bool bold = false;
    };
    KOV2DGeometricTextGP(KOVMathPoint2Df origin, const KOVUnicodeString& text, const KOVFont_var& font,
                         const Style& style);

    KOVMathPoint2Df GetOrigin() const { return origin_; }
    const KOVUnicodeString& GetText() const { return text_; }
    const KOVFont_var& GetFont() const { return font_; }
    const Style& GetStyle() const { return style_; }
    /// Advance of the whole run.
    float GetWidth() const { return width_; }
    KOV2DBoundingBox GetBox() const override;

private:
    const KOVMathPoint2Df origin_;
    const KOVUnicodeString text_;
    const KOVFont_var font_;
    const Style style_;
    float width_ = 0;
};
