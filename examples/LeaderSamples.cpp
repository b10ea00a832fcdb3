/*
 * Fills a sheet with samples of leaders: symbols at their ends and bends, gaps, what heads hide,
 * and frames that leaders stop at. The samples take two ways to the page: a plate collects
 * pictures in a bag, which is returned for printing, while arrows, edges and a note are made as
 * objects in the view. The plate adds its corner to what it draws and each sample function moves
 * that corner first, whereas objects in the view need coordinates of the sheet. Both agree only if
 * the view lies at the sheet's origin, unscaled.
 */
#include "LeaderSamples.h"
#include "KOVAnnFrameGeometry.h"
#include "KOVDftAnnotationToolBox.h"
#include "KOVDrawingGeometry.h"
#include "KOVDrwAnnFrameRep.h"
#include "KOVDrwArrowFactory.h"
#include "KOVDrwEltWithLeaderToolbox.h"
#include "KOVDrwLeaderAndArrowVisuData.h"
#include "KOVDrwLeaderRep.h"
#include "KOVFont.h"
#include "KOVIAnnTextFactory.h"
#include "KOVIDftArrow.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwText.h"
#include "KOVTextBasicServices.h"
#include "KOVVisPropertiesValues.h"

namespace {

using Line = KOVListValKOVMathPoint2D;

constexpr int LeaderVersion = 21;

/// A page on which things are drawn in millimetres from a corner that moves on.
class Plate {
public:
    /// Answers the box of the capitals.
    KOV2DBoundingBox DrawText(KOVMathPoint2Df at, const KOVUnicodeString& text, float height)
    {
        KOV2DGeometricTextGP::Style style;
        style.height = height;
        const KOVHandle<KOV2DGeometricTextGP> run(
            new KOV2DGeometricTextGP(Place(at), text, KOVFont::sGetFont(""), style));
        plain_->AddGP(run, KOVGraphicAttributeSet());
        // The box is relative to the corner, like the arguments, although the text itself is
        // placed on the page. DrawFrame expects such a box.
        return {at.x, at.x + run->GetWidth(), at.y, at.y + height};
    }
    void DrawGround(const KOV2DBoundingBox& box)
    {
        KOVGraphicAttributeSet look;
        look.SetVisualPriority(1);
        // Each line climbs at 45 degrees from (x, ymin), so the first has to start almost the
        // box's height too far left to fill the upper left corner. Both ends are cut at the sides:
        // in a box of 24 by 12, x = -10.2 gives (0, 10.2) to (1.8, 12), and x = 22.2 gives (22.2,
        // 0) to (24, 1.8).
        for (float x = box.xmin + 1.8f - box.GetHeight(); x < box.xmax; x += 1.8f) {
            const float from = std::max(0.f, box.xmin - x), to = std::min(box.GetHeight(), box.xmax - x);
            plain_->AddGP(new KOV2DLineGP({Place({x + from, box.ymin + from}), Place({x + to, box.ymin + to})},
                                          KOV2DLineGP::Segments),
                          look);
        }
    }
    /// An edge of the part that leaders point at.
    void DrawEdge(KOVMathPoint2Df from, KOVMathPoint2Df to)
    {
        KOVGraphicAttributeSet look;
        look.SetWidth(3);
        plain_->AddGP(new KOV2DLineGP({Place(from), Place(to)}, KOV2DLineGP::Segments), look);
    }
    // Takes the points by value because it shifts them by the corner; the gaps are passed on as
    // they are.
    void DrawLeader(Line line, const KOVDrwLeaderAndArrowVisuData& data, const KOVRawColldouble& gaps = {})
    {
        for (KOVMathPoint2D& point : line) point = point + KOVMathVector2D(corner.x, corner.y);
        const KOVDrwLeaderRep_var leader = KOVDrwLeaderRep::CreateRep(line, gaps, data, nullptr);
        leader->ApplyVisProperties({});
        bag->AddChild(leader);
    }
    /// A frame around a text, in the middle of the box that is given.
    KOVDrwAnnFrameRep_var DrawFrame(const KOV2DBoundingBox& text, KOVDrwFrameType type)
    {
        KOVDrwFrameData data;
        data.frameType = type;
        data.annotationVersion = 30;
        data.horizontalMargin = data.verticalMargin = 2;
        data.fixedLength = 7;
        data.fixedHeight = 7;
        data.fixedRadius = 3.2;
        data.fixedOffset = 1.5;
        const KOVDrwAnnFrameRep_var frame =
            KOVDrwAnnFrameRep::CreateFrameRep(text, data, KOVGraphicAttributeSet(), KOVDrwAnnotationKind(0), 0);
        // The frame is built relative to the corner and moved by the bag around it. The frame
        // itself is answered, so that its box and outline can be used with other coordinates
        // relative to the corner.
        const KOVHandle<KOV2DBagRep> placed(new KOV2DBagRep);
        placed->SetMatrix(KOV3x3Matrix::Translation(corner.x, corner.y));
        placed->AddChild(frame);
        bag->AddChild(placed);
        return frame;
    }

    Plate() { bag->AddChild(plain_); }
    const KOVHandle<KOV2DBagRep> bag{new KOV2DBagRep};
    KOVMathPoint2Df corner;

private:
    KOVMathPoint2Df Place(KOVMathPoint2Df at) const { return {corner.x + at.x, corner.y + at.y}; }
    const KOV2DCustomRep_var plain_{new KOV2DCustomRep};
};

/// A symbol as the drafting standards size it.
KOVDrwLeaderAndArrowVisuData MakeEnds(KOVSymbolType symbol)
{
    // Both ends get the symbol; callers who want a bare tail reset TailSymbol afterwards.
    KOVDrwLeaderAndArrowVisuData data;
    data.Version = LeaderVersion;
    data.HeadSymbol = data.TailSymbol = symbol;
    data.HeadSymbolSize = data.TailSymbolSize = 3.5f;
    data.HeadSymbolAngle = data.TailSymbolAngle = 15;
    return data;
}

/// The arrows of a view.
class Arrows {
public:
    explicit Arrows(const KOVISpecObject_var& view) : geometry_(view), factory_(view.GetObject()) {}

    void AddEdge(KOVMathPoint2D from, KOVMathPoint2D to) const { geometry_.AddLine(from, to, {1, 3}); }
    /// An arrow with the same symbol at both ends.
    KOVIDftArrow_var Add(KOVMathPoint2D head, KOVMathPoint2D tail, KOVSymbolType symbol)
    {
        KOVIDftArrow_var arrow;
        factory_.CreateDftArrow(head, tail, arrow, symbol, symbol, nullptr, nullptr);
        // Answered so that the caller can still add bends and gaps.
        return arrow;
    }

private:
    const KOVDrawingGeometry geometry_;
    KOVDrwArrowFactory factory_;
};

/// Between two edges, an arrow with each symbol.
void DrawEndSymbols(Plate& plate, Arrows& arrows)
{
    constexpr float Width = 48, Height = 14;
    constexpr int Columns = 8;
    int count = 0;
    for (int type = KOVSymbolCross; type <= KOVSymbolDoubleFilledArrow; ++type) {
        KOVUnicodeString name;
        KOVTextBasicServices::GetEnumFromSymbolType(KOVSymbolType(type), name);
        // Types that are only called Automatic are shown by their number alone, provided that they
        // have outlines.
        const bool hasName = !(name == "Automatic");
        if (!hasName && KOV2DSymbolGP({}, 1, KOVSymbolType(type)).GetOutlines().IsEmpty()) continue; // shows nothing
        // A type that is skipped takes no cell, as the count grows only for those shown. Rows have
        // eight cells and go down: count 8 gives (28, 252).
        plate.corner = {28 + Width * float(count % Columns), 266 - Height * float(count / Columns)};
        ++count;
        const KOVUnicodeString number = std::to_string(type).c_str();
        plate.DrawText({0, 6.5f}, hasName ? number + " " + name : number, 1.8f);
        // Arrows knows nothing of the corner, so these are coordinates of the sheet; in the first
        // cell the edges are at x = 31 and 63.
        const double left = plate.corner.x + 3, right = left + 32, bottom = plate.corner.y;
        for (double x : {left, right}) arrows.AddEdge({x, bottom}, {x, bottom + 5});
        arrows.Add({left, bottom + 2.5}, {right, bottom + 2.5}, KOVSymbolType(type));
    }
}

void DrawGaps(Plate& plate, Arrows& arrows)
{
    plate.corner = {28, 183};
    plate.DrawText({20, 10}, "Gaps", 2.5f);
    arrows.AddEdge({28, 183}, {35, 183});
    arrows.AddEdge({88, 189}, {88, 195});
    const KOVIDftArrow_var arrow = arrows.Add({31, 183}, {88, 192}, KOVSymbolFilledArrow);
    // Makes the arrow rise from (31, 183) to (42, 192) and run level from there to (88, 192).
    arrow->AddPoint(1, {42, 192});
    // The points of a gap don't have to lie on the arrow: the last two pairs are at heights 188
    // and 190, below the level part at 192.
    for (double x : {35., 62., 75.}) arrow->AddGap({x, 188}, {x + 4, 190});
}

/// A note whose leader carries two more, at the point where it bends.
void DrawLeadersOfLeader(Plate& plate, Arrows& arrows, const KOVISpecObject_var& view)
{
    KOVBaseUnknown_var made;
    KOVIAnnTextFactory_var(view)->CreateText({380, 196.2}, made);
    KOVIDrwText_var(made)->SetStringAt("3 edges", 0, 0);
    KOVIDrwText_var(made)->SetParameterOnSubString(PropertyFontSize, 0, 0, 2.5);
    KOVIDrwLeader_var leader, hanging;
    KOVIDrwEltWithLeader_var(made)->AddLeader(0, {345, 183}, KOVSymbolFilledArrow, leader);
    // The bend has to exist before the other leaders are hung on it: it is added after point 1 and
    // is point 2 for AddLeader.
    leader->AddPoint(1, 357, 191.9);
    for (double x : {357., 369.})
        KOVIDrwEltWithLeader_var(leader)->AddLeader(2, {x, 183}, KOVSymbolFilledArrow, hanging);
    for (double x : {345., 357., 369.}) arrows.AddEdge({x - 3, 183}, {x + 3, 183});
    plate.corner = {342, 197};
    plate.DrawText({0, 0}, "Leaders on a leader", 2.5f);
}

/// A leader from an edge to a line below a text, with the symbol where it bends.
void DrawAnchorSymbols(Plate& plate)
{
    for (int type = 1; type <= 10; ++type) {
        plate.corner = {28 + 38 * float(type - 1), 202};
        KOVDrwLeaderAndArrowVisuData data = MakeEnds(KOVSymbolFilledArrow);
        data.AnchorSymbol = type;
        // Points count from 1 at the head, so 2 is the bend at (14, 9).
        data.AnchorPointIndex = 2;
        plate.DrawEdge({0, 0}, {7, 0});
        plate.DrawLeader({{3, 0}, {14, 9}, {30, 9}}, data);
        plate.DrawText({20, 10}, std::to_string(type).c_str(), 2.5f);
    }
}

/// Heads on edges and a hatched ground: as they are, hiding the ground, and hiding the edges beside the leader as well.
void DrawHiding(Plate& plate)
{
    int count = 0;
    for (KOVSymbolType type : {KOVSymbolSymetricArrow, KOVSymbolSymetricCircle})
        for (int mode = 0; mode < 3; ++mode) {
            plate.corner = {104 + 38 * float(count++), 183};
            plate.DrawGround({0, 24, 0, 12});
            // The head points at the first edge; the second is so close that it lies within the
            // 3.5 millimetres of the symbol.
            for (float x : {8.f, 10.f}) plate.DrawEdge({x, 0}, {x, 12});
            KOVDrwLeaderAndArrowVisuData data = MakeEnds(type);
            data.TailSymbol = KOVSymbolNone;
            data.BlankingActivated = true;
            data.BlankingMode = mode;
            data.BlankingMargin = 1;
            data.BlankingRefMargin = 0.7f;
            plate.DrawLeader({{8, 4}, {20, 9}, {34, 9}}, data);
            plate.DrawText({25, 10}, KOVUnicodeString("mode ") + std::to_string(mode).c_str(), 1.8f);
        }
}

/// Two leaders between an edge above and one below each frame. Both end at the anchor point nearest to the upper edge,
/// so that the frame interrupts the one from below.
void DrawFrames(Plate& plate, float y, const char* standard, int offset)
{
    constexpr float Width = 17.3f;
    const bool american = KOVUnicodeString(standard) == "ANSI";
    KOVSymbolType head = KOVSymbolNone;
    KOVDftAnnotationToolBox::GetDefaultSymbolLeader(KOVDftAnnotationToolBox::AnnotLeaderHead, standard, 0, head);
    KOVDrwLeaderAndArrowVisuData data = MakeEnds(head);
    data.TailSymbol = KOVSymbolNone;
    data.HeadSymbolSize = 2.5f;
    const KOVMathPoint2D above(4, 27), below(12, 4);

    plate.corner = {26, y};
    plate.DrawText({0, 29}, KOVUnicodeString(standard) + (offset ? ", fixed frames" : ", frames that follow the text"),
                   1.8f);
    for (int shape = KOVFrameNone; shape <= KOVFrameParallelogram; ++shape) {
        // Fixed frames are numbered by an offset above the others. The case without a frame has no
        // fixed form and stays 0.
        const int type = shape + (shape ? offset : 0);
        plate.corner = {26 + Width * float(shape), y};
        for (const KOVMathPoint2D& point : {above, below})
            plate.DrawEdge({float(point.GetX()) - 3, float(point.GetY())},
                           {float(point.GetX()) + 3, float(point.GetY())});
        plate.DrawText({0, 5}, std::to_string(type).c_str(), 1.8f);
        KOV2DBoundingBox text;
        if (shape == KOVFrameScoredCircle || shape == KOVFrameScoredRectangle) { // with a line above the score
            text = plate.DrawText({7.2f, 15.8f}, "A", 1.8f);
            text.Join(plate.DrawText({7.3f, 13.2f}, "1", 1.8f));
        } else {
            text = plate.DrawText({6.5f, 14.5f}, "A1", 1.8f);
        }
        text.ymin -= 0.6f, text.ymax += 0.6f; // lines are higher than their capitals
        const KOVDrwAnnFrameRep_var frame = shape ? plate.DrawFrame(text, KOVDrwFrameType(type)) : nullptr;
        // Without a frame the text's own box takes its place, so the steps below serve both cases.
        const KOV2DBoundingBox box = frame ? frame->GetBoundingRect() : text;
        Line anchors;
        for (const KOVMathPoint2Df& point : KOVGetFrameAnchorPoints(type, box, american, 1))
            anchors.Append(KOVMathPoint2D(point.x, point.y));
        // One anchor point is chosen for both leaders, seen from the height of the upper edge and
        // halfway between the two in x. The answer counts from 1, as the list does.
        const int anchor = KOVFindNearestAnchorPoint(anchors, {8, 27});
        const KOVMathPoint2D end = anchors[anchor];
        // Draws a line between the two anchor points of a bare text: 3 - anchor turns 1 into 2 and
        // 2 into 1, which relies on there being two.
        if (shape == KOVFrameNone && !american) plate.DrawLeader({end, anchors[3 - anchor]}, {});
        Line corners = frame ? frame->GetSlantedOutline() : Line();
        // With no frame or no slanted outline, the corners of the box serve instead, in order
        // around it.
        if (corners.IsEmpty())
            corners = {{box.xmin, box.ymin}, {box.xmax, box.ymin}, {box.xmax, box.ymax}, {box.xmin, box.ymax}};
        for (const KOVMathPoint2D& point : {above, below}) {
            // A new list for each leader, so that the gaps of the first don't cut the second.
            KOVRawColldouble gaps;
            KOVDrwEltWithLeaderToolbox::AddInterruptionsForLeaderBlanking({point, end}, gaps, corners, type);
            plate.DrawLeader({point, end}, data, gaps);
        }
    }
}

} // namespace

KOV2DRep_var MakeLeaderSamples(const KOVISpecObject_var& view)
{
    Plate plate;
    Arrows arrows(view);
    // The headings come before the sample functions, since each of those moves the corner and
    // would shift them.
    plate.DrawText({28, 280}, "Symbols at the ends of leaders and arrows", 2.5f);
    plate.DrawText({28, 218}, "Symbols on leaders", 2.5f);
    plate.DrawText({104, 197}, "What heads hide", 2.5f);
    DrawEndSymbols(plate, arrows);
    DrawAnchorSymbols(plate);
    DrawGaps(plate, arrows);
    DrawLeadersOfLeader(plate, arrows, view);
    DrawHiding(plate);
    // The rows are 34 millimetres apart, as each needs about 31 up to the top of its heading.
    DrawFrames(plate, 145, "ISO", 0);
    DrawFrames(plate, 111, "ISO", KOVFrameFixed);
    DrawFrames(plate, 77, "ANSI", 0);
    DrawFrames(plate, 43, "ANSI", KOVFrameFixed);
    return plate.bag;
}
