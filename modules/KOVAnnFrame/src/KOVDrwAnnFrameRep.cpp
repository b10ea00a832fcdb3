/*
 * Turns a box and a set of frame data into the graphic primitives of one frame, and later gives
 * them new properties. CreateFrameRep makes the representation and lets a short-lived
 * KOVFrameDrawing fill it: the shape picks a drawing method, which as a rule adds the outline,
 * sets the outline box and then adds the areas to hide, while fills wait in a list until the end.
 * The representation remembers its type, priority and z-buffer mode, which the two Apply methods
 * need to find the right primitives and to restore what belongs to the frame.
 */
#include "KOVDrwAnnFrameRep.h"
#include "KOVAnnotVersions.h"
#include "KOVCheck.h"
#include "KOVDrwBlankingToolbox.h"
#include "KOVLineLook.h"
#include "KOVMathConstant.h"

/// Draws one frame into its representation. A fixed frame takes its sizes from the standard and lies around the middle
/// of the box, any other follows the box.
class KOVFrameDrawing {
public:
    KOVFrameDrawing(KOVDrwAnnFrameRep& rep, const KOV2DBoundingBox& box, const KOVDrwFrameData& data,
                    const KOVGraphicAttributeSet& outline, KOVDrwAnnotationKind kind, float fontHeight)
        : rep_(rep), data_(data), outline_(outline), box_(box), isText_(kind == KOVKindText),
          isDatumFeature_(kind == KOVKindDatumFeature), fontHeight_(fontHeight)
    {
    }

    /// False when the area to hide can't be computed.
    bool Draw()
    {
        // The fills are added even after a failure; that does no harm, as CreateFrameRep then
        // returns null instead of the frame.
        const bool isDrawn = DrawShape();
        for (const KOVGraphicPrimitive_var& fill : fills_) rep_.AddGP(fill, data_.fillAttributes);
        return isDrawn;
    }

private:
    bool DrawShape()
    {
        switch (Shape()) {
        case KOVFrameRectangle: {
            // A datum feature ignores the margins of the data and takes half the font height on
            // each side: 1.75 for a font height of 3.5.
            const float datumMargin = fontHeight_ / 2;
            return isDatumFeature_ ? DrawRectangle(GetRectangle(datumMargin, datumMargin))
                                   : DrawRectangle(GetRectangle(horizontalMargin_, verticalMargin_));
        }
        case KOVFrameSquare:
            return DrawSquare();
        case KOVFrameScoredRectangle:
            return DrawRectangle(GetRectangle(horizontalMargin_, verticalMargin_), Scored);
        case KOVFrameCircle:
        case KOVFrameSymPart:
            // Anything but a text gets a margin of 1 here, whatever the data says.
            return DrawCircle(GetRadius(isText_ ? verticalMargin_ : 1));
        case KOVFrameScoredCircle:
            return DrawScoredCircle();
        case KOVFrameSet:
        case KOVFrameSymSet:
            return DrawRings();
        case KOVFrameEllipse:
            return DrawEllipse();
        case KOVFrameOblong:
        case KOVFrameRightOblong:
        case KOVFrameLeftOblong:
            return DrawOblong();
        case KOVFrameSticking:
            return DrawSticking();
        case KOVFrameDiamond:
        case KOVFrameNota:
        case KOVFrameTriangle:
        case KOVFrameRightFlag:
        case KOVFrameLeftFlag:
        case KOVFrameBothFlag:
        case KOVFrameFixedSupport:
        case KOVFrameParallelogram:
            return DrawPolygon();
        // A type without a shape of its own draws nothing and still counts as a success.
        default:
            return true;
        }
    }

    using Point = KOVMathPoint2Df;
    using Points = KOVBlankingPolygon;

    static constexpr float OldMargin = 2;

    // A fixed type is the code of its shape plus KOVFrameFixed. Taking that off lets one switch
    // serve both kinds, and isFixed_ then chooses the sizes.
    KOVDrwFrameType Shape() const { return KOVDrwFrameType(data_.frameType - (isFixed_ ? KOVFrameFixed : 0)); }
    enum Line { Plain, Scored }; ///< Scored: with a line across its middle

    // --- lines, fills and hidden areas

    void DrawLine(std::initializer_list<Point> points)
    {
        // The primitive wants the number of points, not of floats, so it is taken from the list
        // before flattening.
        const Points flat = Flatten(points);
        rep_.AddGP(new KOV2DLineGP(flat.data(), int(points.size())), outline_);
    }
    /// The outline that `make` gives, and the same filled.
    template <class Make> void DrawArea(Make make)
    {
        // The outline must go in at once and first: GetSlantedOutline reads primitive 0 as the
        // outline polygon.
        rep_.AddGP(make(false), outline_);
        Fill(make);
    }
    template <class Make> void Fill(Make make)
    {
        if (data_.fill) fills_.Append(make(true));
    }
    void FillPolygon(const Points& points)
    {
        Fill([&](bool) { return MakePolygon(points, KOV2DPolygonGP::Filled); });
    }
    static KOVGraphicPrimitive_var MakePolygon(const Points& points, int kind)
    {
        return new KOV2DPolygonGP(points.data(), int(points.size() / 2), kind);
    }
    static auto MakeCircle(Point centre, float radius)
    {
        return [=](bool filled) { return new KOV2DArcCircleGP(centre, radius, 0, float(KOV2PI), filled); };
    }
    static auto MakeEllipse(Point centre, float xRadius, float yRadius)
    {
        return [=](bool filled) { return new KOV2DArcEllipseGP(centre, xRadius, yRadius, 0, float(KOV2PI), filled); };
    }

    void SetOutlineBox(const KOV2DBoundingBox& box)
    {
        // This has to come before Hide, which adds the box of the hidden area to the bounding
        // element set here. The outline box itself stays without that area.
        rep_.outlineBox_ = box;
        rep_.SetBoundingElement(box);
    }
    bool IsHiding() const { return data_.frameBlankingMode != 0; }
    bool Hide(const Points& area)
    {
        // The sign only matters to DrawCircle. Mode 1 makes an Area polygon, the others a Blanking
        // polygon; mode 3 takes behindPriority, but only without a fill, else lowestPriority is
        // used as for the other modes.
        const int mode = std::abs(data_.frameBlankingMode);
        KOVGraphicAttributeSet attributes;
        attributes.SetVisualPriority(unsigned(mode == 3 && !data_.fill ? data_.behindPriority : data_.lowestPriority));
        rep_.AddGP(MakePolygon(area, mode == 1 ? KOV2DPolygonGP::Area : KOV2DPolygonGP::Blanking), attributes);
        rep_.AddBoundingElement(GetBox(area));
        return true;
    }
    /// Hides a polygon with a border around it.
    bool HideAround(const Points& polygon)
    {
        if (!IsHiding()) return true;
        // The border must move the corners without adding or losing one. A result of another size
        // makes the whole drawing fail, so that no frame is created.
        const Points area = KOVDrwBlankingToolbox::GetBlankingPolygonFromPoints(polygon, offset_);
        return KOVCheckTrue(area.size() == polygon.size()) && Hide(area);
    }

    static Points Flatten(std::initializer_list<Point> points)
    {
        Points flat;
        for (Point point : points) flat.insert(flat.end(), {point.x, point.y});
        return flat;
    }
    static KOV2DBoundingBox GetBox(const Points& points)
    {
        KOV2DBoundingBox box;
        for (std::size_t i = 0; i < points.size(); i += 2) box.Join(Point{points[i], points[i + 1]});
        return box;
    }
    static Points GetCorners(const KOV2DBoundingBox& box)
    {
        // Clockwise from the lower left corner, as x and y in turn.
        return {box.xmin, box.ymin, box.xmin, box.ymax, box.xmax, box.ymax, box.xmax, box.ymin};
    }
    KOV2DBoundingBox Around(float width, float height) const
    {
        // Both sizes are halves: Around(22, 6) is 44 wide and 12 high. The braces rely on the
        // member order xmin, xmax, ymin, ymax, as do the structured bindings below.
        return {centre_.x - width, centre_.x + width, centre_.y - height, centre_.y + height};
    }

    // --- rectangles

    KOV2DBoundingBox GetRectangle(float horizontal, float vertical) const
    {
        // Margins count only for a frame that follows its box: a box of 40 by 10 with margins 2
        // and 1 gives 44 by 12. A fixed frame is length by height around the same centre.
        return isFixed_ ? Around(length_ / 2, height_ / 2) : Around(halfWidth_ + horizontal, halfHeight_ + vertical);
    }
    void DrawLineAcross(const KOV2DBoundingBox& box) { DrawLine({{box.xmin, centre_.y}, {box.xmax, centre_.y}}); }
    bool DrawRectangle(const KOV2DBoundingBox& rectangle, Line line = Plain)
    {
        DrawArea([&](bool filled) {
            return new KOV2DRectangleGP({rectangle.xmin, rectangle.ymin}, {rectangle.xmax, rectangle.ymax}, filled);
        });
        if (line == Scored) DrawLineAcross(rectangle);
        SetOutlineBox(rectangle);
        return HideAround(GetCorners(rectangle));
    }
    KOV2DBoundingBox GetSquare() const
    {
        if (isFixed_) return Around(length_ / 2, length_ / 2);
        // The square of a datum is made for one letter: it is as high as its text, however wide that is.
        const bool isWide = halfWidth_ > halfHeight_;
        // A text of 10 by 4 with margin 1 gets half = 5 + 1, a square of 12. A datum with the same
        // box and font height 4 gets half = 2 + 2, a square of 8.
        const float half =
            (isWide && isText_ ? halfWidth_ : halfHeight_) + (isText_ ? verticalMargin_ : fontHeight_ / 2);
        KOV2DBoundingBox square = Around(half, half);
        // Annotations from before CentredDatumSquare keep their shifted square, so drawings don't
        // change. With a box of 10 by 4 the shift is 2 - 5 / 2 = -0.5, to the left.
        if (isWide && !isText_ && data_.annotationVersion < KOVSince::CentredDatumSquare) {
            const float shift = halfHeight_ - halfWidth_ / 2;
            square.xmin += shift, square.xmax += shift;
        }
        // One font height is added at each end, so the square of 8 above becomes 16 wide and stays
        // 8 high. The strips give room for the dashes of DrawSquare.
        if (IsAnsiDatum()) square.xmin -= fontHeight_, square.xmax += fontHeight_;
        return square;
    }
    bool IsAnsiDatum() const { return !isText_ && data_.datumStandard == 1; }
    bool DrawSquare()
    {
        const KOV2DBoundingBox square = GetSquare();
        // GetInternalData hands out this diagonal, taken after any widening: about 17.9 for 16 by
        // 8.
        rep_.internalData_ = std::hypot(square.GetWidth(), square.GetHeight());
        if (!DrawRectangle(square)) return false;
        if (!IsAnsiDatum()) return true;
        const float y = (square.ymin + square.ymax) / 2;
        // Each dash is half a font height long and runs outwards from the inner edge of its strip,
        // leaving the outer half of the strip empty.
        DrawLine({{square.xmin + fontHeight_, y}, {square.xmin + fontHeight_ / 2, y}});
        DrawLine({{square.xmax - fontHeight_, y}, {square.xmax - fontHeight_ / 2, y}});
        return true;
    }

    // --- circles and ellipses

    float GetRadius(float margin) const
    {
        // The half diagonal makes the circle pass through the corners of the box: 8 by 6 gives 5,
        // to which the margin is added. A fixed radius takes no margin.
        return isFixed_ ? float(data_.fixedRadius) : std::hypot(halfWidth_, halfHeight_) + margin;
    }
    bool DrawCircle(float radius, Line line = Plain)
    {
        // Zero means that the shape has no line type of its own, and the one in the given outline
        // attributes stays. The change must precede DrawArea, which uses outline_.
        if (const unsigned lineType = KOVDrwAnnFrameRep::GetLineTypeOf(Shape())) outline_.SetLineType(lineType);
        rep_.internalData_ = radius;
        DrawArea(MakeCircle(centre_, radius));
        if (line == Scored) DrawLineAcross(Around(radius, radius));
        SetOutlineBox(Around(radius, radius));
        // A negative mode hides the square around the circle, without the blanking offset. A
        // positive one hides a polygon that follows the circle, with the offset.
        if (data_.frameBlankingMode < 0) return Hide(GetCorners(Around(radius, radius)));
        return !IsHiding() || HideCircle(centre_, radius);
    }
    bool HideCircle(Point centre, float radius)
    {
        return Hide(KOVDrwBlankingToolbox::GetBlankingPolygonFromCircle(centre, radius + offset_));
    }
    bool DrawScoredCircle()
    {
        float radius = GetRadius(verticalMargin_);
        // For a datum of standard 0 to 3 the font height alone decides, and the box and any fixed
        // radius are ignored: font height 4 gives 8 for standards 0 and 3, and 7 for 1 and 2.
        // Other standards keep the radius from GetRadius.
        if (!isText_ && (data_.datumStandard == 0 || data_.datumStandard == 3)) radius = 2 * fontHeight_;
        if (!isText_ && (data_.datumStandard == 1 || data_.datumStandard == 2)) radius = 1.75f * fontHeight_;
        return DrawCircle(radius, Scored);
    }
    bool DrawRings()
    {
        const float inner = GetRadius(0);
        // The inner ring is 85 % of the outer one, so 8.5 inside gives 10 outside. In a fixed
        // frame the offset is the gap between the rings.
        const float outer = isFixed_ ? inner + float(data_.fixedOffset) : inner / 0.85f;
        outline_.SetLineType(KOVDrwAnnFrameRep::GetLineTypeOf(Shape()));
        rep_.AddGP(MakeCircle(centre_, inner)(false), outline_);
        // Only the outer circle goes through DrawArea, so the fill covers both rings and is added
        // once.
        DrawArea(MakeCircle(centre_, outer));
        SetOutlineBox(Around(outer, outer));
        return !IsHiding() || HideCircle(centre_, outer);
    }
    bool DrawEllipse()
    {
        // Each half axis grows by a quarter of the sum of the half sizes: a box of 40 by 8 gives
        // 6, so a = 26 and b = 10.
        const float around = (halfWidth_ + halfHeight_) / 4;
        const float a = isFixed_ ? length_ / 2 : halfWidth_ + around, b = isFixed_ ? height_ / 2 : halfHeight_ + around;
        DrawArea(MakeEllipse(centre_, a, b));
        SetOutlineBox(Around(a, b));
        return !IsHiding() ||
               Hide(KOVDrwBlankingToolbox::GetBlankingPolygonFromEllipse(centre_, a + offset_, b + offset_));
    }

    // --- a rectangle with one or both ends round

    bool DrawOblong()
    {
        const bool leftIsRound = Shape() != KOVFrameRightOblong, rightIsRound = Shape() != KOVFrameLeftOblong;
        const bool both = leftIsRound && rightIsRound;
        // Annotations from before PointsWithMargins have a margin of 2 above and below when both
        // ends are round, whatever the data says.
        const float margin = both && !HasPointsWithMargins() ? OldMargin : verticalMargin_;
        // Without the round ends.
        const KOV2DBoundingBox straight = isFixed_
                                              ? GetRectangle(0, 0)
                                              : KOV2DBoundingBox{box_.xmin - (leftIsRound ? 0 : horizontalMargin_),
                                                                 box_.xmax + (rightIsRound ? 0 : horizontalMargin_),
                                                                 box_.ymin - margin, box_.ymax + margin};
        const auto [left, right, bottom, top] = straight;
        // Half the height of the straight part, so that the arcs meet its top and bottom lines. A
        // box of 30 by 6 with margin 2 gives radius 5 and, with both ends round, a frame of 40 by
        // 10.
        const float radius = isFixed_ ? height_ / 2 : std::abs(halfHeight_ + margin);
        rep_.endLength_ = radius;

        // Three sides in one line, open towards the round end, where the arc closes the outline.
        if (!leftIsRound) DrawLine({{right, top}, {left, top}, {left, bottom}, {right, bottom}});
        if (!rightIsRound) DrawLine({{left, top}, {right, top}, {right, bottom}, {left, bottom}});
        const auto quarter = float(KOVPIBY2);
        if (leftIsRound) rep_.AddGP(new KOV2DArcCircleGP({left, centre_.y}, radius, quarter, -quarter), outline_);
        if (rightIsRound) rep_.AddGP(new KOV2DArcCircleGP({right, centre_.y}, radius, -quarter, quarter), outline_);
        if (both) DrawLine({{left, top}, {right, top}}), DrawLine({{left, bottom}, {right, bottom}});

        // This number tells the blanking toolbox which ends are round: 0 both, 1 the left, 2 the
        // right. It must agree with the arcs drawn above.
        const int mode = both ? 0 : leftIsRound ? 1 : 2;
        const Points corners = GetCorners(straight);
        // With offset 0 the fill ends at the outline, while the hidden area below is made from the
        // same corners with the blanking offset.
        FillPolygon(KOVDrwBlankingToolbox::GetBlankingPolygonFromOblong(corners, 0, mode));
        const KOV2DBoundingBox whole = {left - (leftIsRound ? radius : 0), right + (rightIsRound ? radius : 0), bottom,
                                        top};
        SetOutlineBox(whole);
        if (!IsHiding()) return true;
        const Points area = KOVDrwBlankingToolbox::GetBlankingPolygonFromOblong(corners, offset_, mode);
        if (!KOVCheckTrue(!area.empty())) return false;
        Hide(area);
        // With a straight right end the bounding element goes back to the frame itself, after Hide
        // has added the wider area.
        if (!rightIsRound) rep_.SetBoundingElement(whole);
        return true;
    }

    // --- polygons

    bool HasPointsWithMargins() const { return data_.annotationVersion >= KOVSince::PointsWithMargins; }
    bool DrawPolygon()
    {
        // GetPolygon also stores the end length in the representation for flags and
        // parallelograms, though it is const, since rep_ is a reference.
        const Points points = GetPolygon();
        DrawArea([&](bool filled) {
            return MakePolygon(points, filled ? KOV2DPolygonGP::Filled : KOV2DPolygonGP::Outline);
        });
        SetOutlineBox(GetBox(points));
        return HideAround(points);
    }
    Points GetPolygon() const
    {
        switch (Shape()) {
        case KOVFrameDiamond: {
            // With this reach the sides pass through the corners of the box: for 8 by 6 it is 4 +
            // 3 = 7, and the corner (4, 3) lies on x + y = 7.
            const float reach = isFixed_ ? length_ / 2 : halfWidth_ + halfHeight_;
            return GetRhombus(reach, reach);
        }
        case KOVFrameNota:
            // Doubling both half sizes also puts the corners of the box on the sides, but keeps
            // the proportions of the box.
            return isFixed_ ? GetRhombus(length_ / 2, height_ / 2) : GetRhombus(2 * halfWidth_, 2 * halfHeight_);
        case KOVFrameTriangle: {
            // Equilateral around the circle through the corners of the box.
            const float radius = std::hypot(halfWidth_, halfHeight_);
            // This is half the base. The circle touches all three sides, so the base lies one
            // radius below the centre and the tip two above. A fixed height is split the same way:
            // 9 gives 3 below and 6 above.
            const float side = isFixed_ ? length_ / 2 : radius * std::sqrt(3.f);
            const float below = isFixed_ ? height_ / 3 : radius;
            return Flatten({{centre_.x - side, centre_.y - below},
                            {centre_.x + side, centre_.y - below},
                            {centre_.x, centre_.y + 2 * below}});
        }
        case KOVFrameFixedSupport: {
            // A regular octagon whose sides touch the circle through the corners of the box.
            // `near` is half a side: far = 5 gives about 2.07.
            const float far = GetRadius(0), near = far / (std::sqrt(2.f) + 1);
            const auto [x, y] = centre_;
            return Flatten({{x - near, y - far},
                            {x - far, y - near},
                            {x - far, y + near},
                            {x - near, y + far},
                            {x + near, y + far},
                            {x + far, y + near},
                            {x + far, y - near},
                            {x + near, y - far}});
        }
        case KOVFrameParallelogram: {
            // The margin is 2 for every annotation version here, and the slant is half the height
            // of the box without it: 30 by 6 gives a height of 10 and a slant of 3.
            const auto [left, right, bottom, top] = isFixed_ ? GetRectangle(0, 0) : GrowVertically(OldMargin);
            const float slant = GetPointLength();
            rep_.endLength_ = slant;
            return Flatten({{left, top}, {right + slant, top}, {right, bottom}, {left - slant, bottom}});
        }
        default:
            // Only the three flags get here, since DrawShape sends no other shape to DrawPolygon.
            return GetFlag();
        }
    }
    Points GetRhombus(float width, float height) const
    {
        return Flatten({{centre_.x, centre_.y + height},
                        {centre_.x + width, centre_.y},
                        {centre_.x, centre_.y - height},
                        {centre_.x - width, centre_.y}});
    }
    KOV2DBoundingBox GrowVertically(float margin) const
    {
        return {box_.xmin, box_.xmax, box_.ymin - margin, box_.ymax + margin};
    }
    float GetPointLength() const { return isFixed_ ? float(data_.fixedOffset) : halfHeight_; }
    Points GetFlag() const
    {
        const bool pointsLeft = Shape() != KOVFrameRightFlag, pointsRight = Shape() != KOVFrameLeftFlag;
        KOV2DBoundingBox straight = GetRectangle(0, 0);
        if (!isFixed_) {
            const bool withMargins = HasPointsWithMargins();
            // Annotations from before PointsWithMargins have a horizontal margin only at a flat
            // end, and a vertical one of 2 if both ends are pointed. Newer ones have both margins
            // everywhere: a right flag around a width of 30 with margin 2 is 32 wide without its
            // point when old, and 34 when new.
            straight = GrowVertically(pointsLeft && pointsRight && !withMargins ? OldMargin : verticalMargin_);
            if (withMargins || !pointsLeft) straight.xmin -= horizontalMargin_;
            if (withMargins || !pointsRight) straight.xmax += horizontalMargin_;
        }
        const auto [left, right, bottom, top] = straight;
        rep_.endLength_ = GetPointLength();
        // The corners go clockwise from the upper left. Each point must be inserted between the
        // two corners of its end, or the outline would cross itself.
        Points points = {left, top, right, top};
        if (pointsRight) points.insert(points.end(), {right + GetPointLength(), centre_.y});
        points.insert(points.end(), {right, bottom, left, bottom});
        if (pointsLeft) points.insert(points.end(), {left - GetPointLength(), centre_.y});
        return points;
    }

    // --- a bond: a circle with a handle that ends in an ellipse

    bool DrawSticking()
    {
        // All sizes are multiples of the radius, so the sign scales as a whole. For radius 10 the
        // ellipse has half axes of about 3.0 and 2.1 and lies 28.9 to the left; its lowest point
        // touches the first line of the handle.
        const float radius = GetRadius(0), a = 0.30357f * radius, b = 0.214285f * radius;
        auto at = [&](float x, float y) { return Point{centre_.x + x * radius, centre_.y + y * radius}; };
        const Point ellipse = at(-2.89286f, 0.214285f);
        const struct {
            Point from, to;
            int border; ///< as the blanking toolbox has it
        } handle[] = {{at(-1, 0), at(-2.89286f, 0), 0},
                      {at(-2.58929f, 0.214285f), at(-2.21786f, 1.228575f), 1},
                      {at(-2.21786f, 1.228575f), at(-1.76786f, 1.228575f), 0}};

        Fill(MakeCircle(centre_, radius));
        Fill(MakeEllipse(ellipse, a, b));
        rep_.AddGP(MakeCircle(centre_, radius)(false), outline_);
        rep_.AddGP(MakeEllipse(ellipse, a, b)(false), outline_);
        for (const auto& line : handle) DrawLine({line.from, line.to});
        // The upper end of the handle, at about 1.23 radii, is higher than the circle and so gives
        // the top of the box.
        SetOutlineBox({ellipse.x - a, centre_.x + radius, centre_.y - radius, handle[2].to.y});
        if (!IsHiding()) return true;

        HideCircle(centre_, radius);
        for (const auto& line : handle)
            Hide(KOVDrwBlankingToolbox::GetBlankingPolygonFromLine(line.from, line.to, offset_, line.border));
        // The ellipse is hidden by a circle of its longer half axis, which covers it entirely.
        return HideCircle(ellipse, a);
    }

    KOVDrwAnnFrameRep& rep_;
    const KOVDrwFrameData& data_;
    // A copy, because the circles and rings put their own line type into it.
    KOVGraphicAttributeSet outline_;
    KOVListVal<KOVGraphicPrimitive_var> fills_; ///< they come last, over what is hidden
    const KOV2DBoundingBox box_;
    // Members are initialised in the order of their declaration, so box_ has to stay above these
    // and data_ above the sizes taken from it.
    const float halfWidth_ = box_.GetWidth() / 2, halfHeight_ = box_.GetHeight() / 2;
    const Point centre_{(box_.xmin + box_.xmax) / 2, (box_.ymin + box_.ymax) / 2};
    const bool isText_, isDatumFeature_;
    const float fontHeight_;
    const bool isFixed_ = data_.frameType > KOVFrameFixed;
    const float verticalMargin_ = float(data_.verticalMargin), horizontalMargin_ = float(data_.horizontalMargin);
    const float length_ = float(data_.fixedLength), height_ = float(data_.fixedHeight);
    const float offset_ = float(data_.blankingOffset);
};

KOVDrwAnnFrameRep::KOVDrwAnnFrameRep(const KOVDrwFrameData& data)
    : type_(data.frameType), outlinePriority_(data.outlinePriority),
      zBufferMode_(data.outlineAttributes.GetZBufferMode())
{
}

KOVDrwAnnFrameRep_var KOVDrwAnnFrameRep::CreateFrameRep(const KOV2DBoundingBox& box, const KOVDrwFrameData& data,
                                                        const KOVGraphicAttributeSet& outline,
                                                        KOVDrwAnnotationKind kind, float fontHeight)
{
    if (!KOVCheckTrue(data.frameType != KOVFrameNone)) return nullptr;
    const KOVDrwAnnFrameRep_var frame(new KOVDrwAnnFrameRep(data));
    return KOVFrameDrawing(*frame, box, data, outline, kind, fontHeight).Draw() ? frame : nullptr;
}

HRESULT KOVDrwAnnFrameRep::GetInternalData(float& value) const
{
    // The value is written even with S_FALSE, but it is a diagonal or a radius only for the shapes
    // that give S_OK.
    value = internalData_;
    switch (int(type_)) {
    case KOVFrameSquare:
    case KOVFrameCircle:
    case KOVFrameScoredCircle:
    case KOVFrameSymPart:
    case KOVFrameFixed + KOVFrameSquare:
    case KOVFrameFixed + KOVFrameCircle:
    case KOVFrameFixed + KOVFrameScoredCircle:
    case KOVFrameFixed + KOVFrameSymPart:
        return S_OK;
    default:
        return S_FALSE;
    }
}

KOVListValKOVMathPoint2D KOVDrwAnnFrameRep::GetSlantedOutline() const
{
    KOVListValKOVMathPoint2D outline;
    // Shapes without a slanted side give an empty list.
    switch (type_ > KOVFrameFixed ? type_ - KOVFrameFixed : int(type_)) {
    case KOVFrameRightFlag:
    case KOVFrameLeftFlag:
    case KOVFrameBothFlag:
    case KOVFrameParallelogram:
        for (KOVMathPoint2Df point : KOVSysDynamicCast<KOV2DPolygonGP>(GetGP(0).GetObject())->GetPoints())
            outline.Append(KOVMathPoint2D(point.x, point.y));
        outline.Append(outline[1]);
    }
    return outline;
}

unsigned KOVDrwAnnFrameRep::GetLineTypeOf(KOVDrwFrameType type)
{
    // The remainder gives a fixed type the same answer as its plain one; 0 stands for no line type
    // of its own.
    switch (type % KOVFrameFixed) {
    case KOVFrameSet:
        return 1;
    case KOVFrameSymPart:
    case KOVFrameSymSet:
        return 3;
    default:
        return 0;
    }
}

void KOVDrwAnnFrameRep::ApplyVisProperties(const KOVVisPropertiesValues& values)
{
    const unsigned lineType = GetLineTypeOf(type_);
    for (int i = 0; i < GetGPSize(); ++i) {
        if (!GetGP(i)->IsLine()) continue;
        KOVGraphicAttributeSet attributes = GetAttribut(i);
        KOVApplyLineLook(values, attributes);
        // The line type of a set or symmetry frame is part of its meaning, so it is put back over
        // the type just applied, as are the priority and z-buffer mode of the frame.
        if (lineType != 0) attributes.SetLineType(lineType);
        attributes.SetVisualPriority(unsigned(outlinePriority_));
        attributes.SetZBufferMode(zBufferMode_);
        SetAttribut(i, attributes);
    }
}

void KOVDrwAnnFrameRep::ApplyMeshVisProperties(const KOVVisPropertiesValues& values)
{
    for (int i = 0; i < GetGPSize(); ++i) {
        KOVGraphicAttributeSet attributes = GetAttribut(i);
        // Fills are found by their priority, one below that of the outline. A polygon must also be
        // of the kind Filled, so that hidden areas with the same priority keep their colour.
        if (int(attributes.GetVisualPriority()) != outlinePriority_ - 1) continue;
        if (auto* polygon = KOVSysDynamicCast<KOV2DPolygonGP>(GetGP(i).GetObject());
            polygon && polygon->IsFilled() != KOV2DPolygonGP::Filled)
            continue;
        values.ApplyTo(attributes, KOVVPColor);
        attributes.SetZBufferMode(zBufferMode_);
        SetAttribut(i, attributes);
    }
}
