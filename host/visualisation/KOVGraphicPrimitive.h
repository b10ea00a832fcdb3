#pragma once
#include "KOV2DGeometry.h"
#include "KOVCollections.h"
#include "KOVInterface.h"
#include "KOVSymbolType.h"
#include "KOVUnicodeString.h"
#include <optional>

KOV_DECLARE_HANDLE(KOVGraphicPrimitive);
KOV_DECLARE_HANDLE(KOVFont);

/// A piece of a drawn primitive: one line through its points, or one area.
struct KOV2DOutline {
    enum Fill { Open, Closed, Filled, Blanked }; ///< Blanked: the outline, hiding what lies inside
    KOVListVal<KOVMathPoint2Df> points;
    Fill fill = Open;
    /// The points after the first come in threes, the control points and the end of a cubic curve.
    bool curved = false;
};
using KOV2DOutlines = KOVListVal<KOV2DOutline>;

/// Something drawn. Primitives keep what they were made from, in the frame of their representation.
class KOVGraphicPrimitive : public KOVBaseUnknown {
    KOV_CLASS(KOVGraphicPrimitive, KOVBaseUnknown)
public:
    /// The lines and areas to draw; texts have none.
    virtual KOV2DOutlines GetOutlines() const = 0;
    virtual KOV2DBoundingBox GetBox() const;
    /// Whether it takes the colour, line type and width of its object; fills, hidden areas and texts have their own.
    virtual bool IsLine() const { return true; }
};

/// Points, which are copied from a list or a flat array x0, y0, x1, y1 ...
class KOV2DPointsGP : public KOVGraphicPrimitive {
    KOV_CLASS(KOV2DPointsGP, KOVGraphicPrimitive)
public:
    KOV2DPointsGP(const float* points, int count);
    explicit KOV2DPointsGP(const KOVListVal<KOVMathPoint2Df>& points) : points_(points) {}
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
    KOV2DLineGP(const KOVListVal<KOVMathPoint2Df>& points, int kind) : KOV2DPointsGP(points), kind_(kind) {}
    int GetKind() const { return kind_; }
    KOV2DOutlines GetOutlines() const override;

private:
    const int kind_;
};

class KOV2DPolygonGP : public KOV2DPointsGP {
    KOV_CLASS(KOV2DPolygonGP, KOV2DPointsGP)
public:
    /// Area can be picked and is not seen; Blanking hides what lies below the polygon's priority.
    enum Kind { Outline = 0, Filled = 1, Area = 3, Blanking = 4, Selection = 6 };
    KOV2DPolygonGP(const float* points, int count, int kind) : KOV2DPointsGP(points, count), kind_(kind) {}
    /// The kind.
    int IsFilled() const { return kind_; }
    /// Nothing for the kinds that only the screen shows.
    KOV2DOutlines GetOutlines() const override;
    bool IsLine() const override { return kind_ == Outline; }

private:
    const int kind_;
};

class KOV2DRectangleGP : public KOVGraphicPrimitive {
    KOV_CLASS(KOV2DRectangleGP, KOVGraphicPrimitive)
public:
    KOV2DRectangleGP(KOVMathPoint2Df corner, KOVMathPoint2Df opposite, bool filled);
    bool IsFilled() const { return filled_; }
    KOV2DOutlines GetOutlines() const override;
    KOV2DBoundingBox GetBox() const override { return box_; }
    bool IsLine() const override { return !filled_; }

private:
    KOV2DBoundingBox box_;
    const bool filled_;
};

/// Arc of an ellipse with its axes along x and y, counter-clockwise from one angle to another, in radians. An end that
/// doesn't lie after the start counts a turn later: pi/2 to -pi/2 is the left half. More than a turn is one turn.
class KOV2DArcEllipseGP : public KOVGraphicPrimitive {
    KOV_CLASS(KOV2DArcEllipseGP, KOVGraphicPrimitive)
public:
    KOV2DArcEllipseGP(KOVMathPoint2Df centre, float xRadius, float yRadius, float start, float end,
                      bool filled = false);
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
    KOV2DOutlines GetOutlines() const override;
    KOV2DBoundingBox GetBox() const override;
    bool IsLine() const override { return !filled_; }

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

/// Marker around a point, as wide and high as its size.
class KOV2DSymbolGP : public KOVGraphicPrimitive {
    KOV_CLASS(KOV2DSymbolGP, KOVGraphicPrimitive)
public:
    KOV2DSymbolGP(KOVMathPoint2Df point, float size, KOVSymbolType type) : point_(point), size_(size), type_(type) {}
    KOVMathPoint2Df GetPoint() const { return point_; }
    float GetSize() const { return size_; }
    KOVSymbolType GetType() const { return type_; }
    KOV2DOutlines GetOutlines() const override;

private:
    const KOVMathPoint2Df point_;
    const float size_;
    const KOVSymbolType type_;
};

/// Arrow head: its wings lie `length` back from the tip, each at an angle to the axis, in radians. The direction leads
/// to the tip and need not have length 1.
class KOV2DArrowSymbolGP : public KOVGraphicPrimitive {
    KOV_CLASS(KOV2DArrowSymbolGP, KOVGraphicPrimitive)
public:
    KOV2DArrowSymbolGP(KOVMathPoint2Df tip, KOVMathPoint2Df direction, float length, float angle, KOVSymbolType type)
        : tip_(tip), direction_(KOVMathDirection2Df::Between({0, 0}, direction)), length_(length), angle_(angle),
          type_(type)
    {
    }
    KOVMathPoint2Df GetTip() const { return tip_; }
    KOVMathDirection2Df GetDirection() const { return direction_; }
    float GetLength() const { return length_; }
    float GetAngle() const { return angle_; }
    KOVSymbolType GetType() const { return type_; }
    KOV2DOutlines GetOutlines() const override;

private:
    const KOVMathPoint2Df tip_;
    const KOVMathDirection2Df direction_;
    const float length_, angle_;
    const KOVSymbolType type_;
};

/// A whole arrow: its shaft from the bottom point on, and an open head at the other end.
class KOV2DFixedArrowGP : public KOVGraphicPrimitive {
    KOV_CLASS(KOV2DFixedArrowGP, KOVGraphicPrimitive)
public:
    KOV2DFixedArrowGP(KOVMathPoint2Df bottom, KOVMathDirection2Df direction, float length, float headLength,
                      float headAngle)
        : bottom_(bottom), direction_(direction), length_(length), headLength_(headLength), headAngle_(headAngle)
    {
    }
    KOVMathPoint2Df GetBottom() const { return bottom_; }
    KOVMathPoint2Df GetHead() const { return {bottom_.x + length_ * direction_.x, bottom_.y + length_ * direction_.y}; }
    float GetHeadLength() const { return headLength_; }
    float GetHeadAngle() const { return headAngle_; }
    KOV2DOutlines GetOutlines() const override;

private:
    const KOVMathPoint2Df bottom_;
    const KOVMathDirection2Df direction_;
    const float length_, headLength_, headAngle_;
};

/// One run of text in one font, its baseline beginning at a point.
class KOV2DGeometricTextGP : public KOVGraphicPrimitive {
    KOV_CLASS(KOV2DGeometricTextGP, KOVGraphicPrimitive)
public:
    struct Style {
        float height = 3.5f; ///< of the capitals
        float spacing = 0;   ///< between two characters, in heights; -10000 or less means none
        float ratio = 1;     ///< of the widths
        float slant = 0;     ///< degrees
        bool bold = false;
        float angle = 0;    ///< of the baseline, in degrees
        float offset = 0;   ///< how far a sub- or superscript stands off the baseline of its line
        int symbolFont = 0; ///< as the layout gave it

        float GetSpacing() const { return spacing > -10000 ? spacing : 0; }
    };
    /// Extent of the font above and below the baseline.
    struct UpValues {
        float bottom, cap, top;
    };
    /// Without a font, the default one.
    KOV2DGeometricTextGP(KOVMathPoint2Df origin, const KOVUnicodeString& text, const KOVFont_var& font,
                         const Style& style);
    /// The same text elsewhere, without measuring it again.
    KOV2DGeometricTextGP(const KOV2DGeometricTextGP& text, KOVMathPoint2Df origin, float angle)
        : origin_(origin), text_(text.text_), font_(text.font_), style_(text.style_), width_(text.width_)
    {
        style_.angle = angle;
    }

    KOVMathPoint2Df GetOrigin() const { return origin_; }
    const KOVUnicodeString& GetText() const { return text_; }
    const KOVFont_var& GetFont() const { return font_; }
    const Style& GetStyle() const { return style_; }
    /// Advance of the whole run, without the space after its last character.
    float GetWidth() const { return width_; }
    /// Advance of the characters from one up to, and without, another, counted from 0, with the space after each but
    /// the run's last.
    float GetAdvance(int begin, int end) const;
    UpValues GetUpValues() const;
    /// Places the run's own frame, with the baseline as x axis.
    KOV3x3Matrix GetBaseline() const;
    KOV2DOutlines GetOutlines() const override { return {}; }
    KOV2DBoundingBox GetBox() const override;
    bool IsLine() const override { return false; }

    /// While a text is edited, a pick anywhere in this box, in the run's own frame, finds the run.
    const std::optional<KOV2DBoundingBox>& GetPickingRectangle() const { return pickingRectangle_; }
    void SetPickingRectangle(const std::optional<KOV2DBoundingBox>& box) { pickingRectangle_ = box; }

private:
    const KOVMathPoint2Df origin_;
    const KOVUnicodeString text_;
    const KOVFont_var font_;
    Style style_;
    float width_ = 0;
    std::optional<KOV2DBoundingBox> pickingRectangle_;
};
