// From a point to what is seen there. Distances are measured in the frame of the viewpoint.
#include "KOV2DCustomRep.h"
#include "KOVImage.h"
#include "KOVPlacement.h"
#include "KOVRepPath.h"
#include "KOVVisManager.h"
#include <algorithm>
#include <vector>

namespace {

// To a segment: the foot of the perpendicular is clamped to its ends. From (13, 4) to the segment
// (0, 0)-(10, 0), `at` is 1.3, clamped to 1, and the distance 5. A segment without length counts
// as its first point.
float GetDistance(KOVMathPoint2Df point, KOVMathPoint2Df from, KOVMathPoint2Df to)
{
    const float dx = to.x - from.x, dy = to.y - from.y, square = dx * dx + dy * dy;
    const float at = square > 0 ? ((point.x - from.x) * dx + (point.y - from.y) * dy) / square : 0;
    const float on = std::clamp(at, 0.0f, 1.0f);
    return std::hypot(point.x - from.x - on * dx, point.y - from.y - on * dy);
}

/// To a line through points, or to an area: 0 inside.
float GetDistance(KOVMathPoint2Df point, const std::vector<KOVMathPoint2Df>& line, KOV2DOutline::Fill fill)
{
    float distance = HUGE_VALF;
    bool inside = false;
    // An open line starts at its second point, so that no edge joins its ends. A single point
    // starts at 0 and is measured as an edge from itself to itself.
    for (std::size_t i = fill == KOV2DOutline::Open && line.size() > 1 ? 1 : 0; i < line.size(); ++i) {
        const KOVMathPoint2Df from = line[i ? i - 1 : line.size() - 1], to = line[i];
        distance = std::min(distance, GetDistance(point, from, to));
        // Counts the edges to the right of the point; an odd number means inside. Comparing both
        // ends with the same > counts a corner between two edges once and leaves out horizontal
        // edges, which would divide by zero below.
        const bool crossed = (from.y > point.y) != (to.y > point.y) &&
                             point.x < from.x + (to.x - from.x) * (point.y - from.y) / (to.y - from.y);
        inside = inside != crossed;
    }
    const bool area = fill == KOV2DOutline::Filled || fill == KOV2DOutline::Blanked;
    return area && inside ? 0 : distance;
}

/// The points of an outline under a matrix; of its curves, some that lie close enough.
std::vector<KOVMathPoint2Df> Flatten(const KOV2DOutline& outline, const KOV3x3Matrix& matrix)
{
    std::vector<KOVMathPoint2Df> line;
    for (KOVMathPoint2Df point : outline.points) line.push_back(matrix * point);
    if (!outline.curved) return line;
    constexpr int Steps = 8;
    // Points 0, 3, 6 and so on lie on the curve, the two between them are the controls of a cubic
    // Bézier piece. Each piece adds eight points, so four points become nine. There must be at
    // least one point.
    std::vector<KOVMathPoint2Df> flat{line[0]};
    for (std::size_t i = 3; i < line.size(); i += 3)
        for (int step = 1; step <= Steps; ++step) {
            const float t = float(step) / Steps, u = 1 - t;
            const float weights[] = {u * u * u, 3 * u * u * t, 3 * u * t * t, t * t * t};
            KOVMathPoint2Df on;
            for (std::size_t k = 0; k < 4; ++k) {
                on.x += weights[k] * line[i - 3 + k].x;
                on.y += weights[k] * line[i - 3 + k].y;
            }
            flat.push_back(on);
        }
    return flat;
}

KOV2DOutline MakeArea(const KOV2DBoundingBox& box)
{
    return {{{box.xmin, box.ymin}, {box.xmax, box.ymin}, {box.xmax, box.ymax}, {box.xmin, box.ymax}},
            KOV2DOutline::Filled};
}

/// The character of a run at a point, and above 0xFFFF the one that a caret there stands before.
int FindCharacter(const KOV2DGeometricTextGP& run, const KOV3x3Matrix& matrix, KOVMathPoint2Df point)
{
    KOVMathTransformation2D toBaseline;
    // In the frame of the baseline x can be compared with the advances, however the text is turned
    // or scaled. A matrix without an inverse gives 0.
    if (!KOVToTransformation(matrix * run.GetBaseline()).GetInverse(toBaseline)) return 0;
    const auto x = float((toBaseline * KOVMathPoint2D(point.x, point.y)).GetX());
    const int last = run.GetText().GetLengthInChar() - 1;
    if (last < 0) return 0;
    // A point before the run gives the first character, one behind it the last.
    int character = 0;
    while (character < last && x >= run.GetAdvance(0, character + 1)) ++character;
    const float middle = (run.GetAdvance(0, character) + run.GetAdvance(0, character + 1)) / 2;
    // The caret goes behind the character from its middle on. With advances 0, 10, 20 and 30, x =
    // 27 lies in the right half of character 2, so the result is 3 << 16 | 2 = 196610.
    return (x < middle ? character : character + 1) << 16 | character;
}

// Walks the tree of representations once and keeps the best hit so far. `Visit` maintains the way
// and the priorities, `Try` weighs each primitive against `best_`, and `Take` hands the winner
// over. The pointers own nothing, so the tree must outlive the picker.
class Picker {
public:
    Picker(KOVMathPoint2Df point, float tolerance) : point_(point), tolerance_(tolerance) {}

    void Visit(const KOVBaseUnknown_var& node, const KOV3x3Matrix& matrix)
    {
        auto* rep = KOVSysDynamicCast<KOV2DRep>(node.GetObject());
        // Leaves before anything is pushed, so that pushes and pops stay paired; everything below
        // a filtered bag is skipped too.
        if (!rep || rep->IsFiltered()) return;
        way_.push_back(rep);
        if (auto* bag = KOVSysDynamicCast<KOV2DBagRep>(rep)) {
            for (const KOVRep_var& child : bag->GetChildren()) Visit(child, matrix * bag->GetMatrix());
        } else if (auto* custom = KOVSysDynamicCast<KOV2DCustomRep>(rep)) {
            for (int i = 0; i < custom->GetGPSize(); ++i)
                if (KOVGraphicAttributeSet look = custom->GetAttribut(i); look.IsPicked()) {
                    const KOVGraphicPrimitive_var primitive = custom->GetGP(i);
                    // The last entry is the primitive's own priority; going up, each entry is what
                    // remains after that representation has imposed its look. A way of two gives
                    // three entries: root, leaf, primitive.
                    priorities_.assign(way_.size() + 1, look.GetVisualPriority());
                    for (std::size_t above = way_.size(); above > 0; --above) {
                        way_[above - 1]->Impose(*primitive, look);
                        priorities_[above - 1] = look.GetVisualPriority();
                    }
                    Try(i, primitive, matrix);
                }
        }
        way_.pop_back();
    }
    bool Take(KOVPickPath& picked) const
    {
        picked.Empty();
        picked.SetCurrentPosition(0);
        for (KOVRep* rep : best_.way) picked.AddRep(rep);
        picked.SetPrimitive(best_.primitive, best_.id);
        return !best_.way.empty();
    }

private:
    /// Whether a primitive is drawn after the best one, or before it, by priority: what is limited as a whole keeps its
    /// own order.
    auto CompareToBest() const
    {
        // Compares one priority more than the ways have representations in common. For root-A and
        // root-B these are entries 0 and 1, so the primitives' own priorities count only within
        // the same representation.
        const auto shared = std::mismatch(way_.begin(), way_.end(), best_.way.begin(), best_.way.end()).first;
        const auto count = shared - way_.begin() + 1;
        return std::lexicographical_compare_three_way(priorities_.begin(), priorities_.begin() + count,
                                                      best_.priorities.begin(), best_.priorities.begin() + count);
    }

    void Try(int index, const KOVGraphicPrimitive_var& primitive, const KOV3x3Matrix& matrix)
    {
        const auto* run = KOVSysDynamicCast<KOV2DGeometricTextGP>(primitive.GetObject());
        const auto* polygon = KOVSysDynamicCast<KOV2DPolygonGP>(primitive.GetObject());
        const bool blanking = polygon && polygon->IsFilled() == KOV2DPolygonGP::Blanking,
                   isArea = polygon && polygon->IsFilled() == KOV2DPolygonGP::Area;
        // What is seen goes before areas that are there to be picked alone.
        const bool isAlike = isArea == best_.isArea;
        const auto depth = CompareToBest();
        // Among the same sort a lower priority loses. An area never displaces a visible hit, while
        // a visible primitive displaces an area whatever their priorities.
        if (isAlike ? depth < 0 : isArea && !best_.way.empty()) return;
        float distance = HUGE_VALF, reach = tolerance_;
        auto measure = [&](const KOV2DOutline& outline, const KOV3x3Matrix& placed) {
            return GetDistance(point_, Flatten(outline, placed), outline.fill);
        };
        if (run) {
            const KOV3x3Matrix baseline = matrix * run->GetBaseline();
            const KOV2DGeometricTextGP::UpValues up = run->GetUpValues();
            distance = measure(MakeArea({0, run->GetWidth(), up.bottom, up.top}), baseline);
            // Within the picking rectangle the text is hit at any distance, but `distance` stays
            // that to the text itself, for the comparison with others.
            if (run->GetPickingRectangle() && measure(MakeArea(*run->GetPickingRectangle()), baseline) == 0)
                reach = HUGE_VALF;
        } else if (blanking || isArea) {
            distance = measure({polygon->GetPoints(), KOV2DOutline::Filled}, matrix);
        } else if (KOVSysDynamicCast<KOV2DImageGP>(primitive.GetObject())) {
            // The box is the window, so parts of the picture outside it can't be picked. A picture
            // has no outlines to measure.
            distance = measure(MakeArea(primitive->GetBox()), matrix);
        } else {
            // Empty outlines are left out because `Flatten` reads the first point of a curve.
            // Without outlines the distance stays infinite.
            for (const KOV2DOutline& outline : primitive->GetOutlines())
                if (!outline.points.IsEmpty()) distance = std::min(distance, measure(outline, matrix));
        }
        // Distance decides only at equal priority: with tolerance 2, a line of priority 5 at 1.5
        // beats one of priority 3 at 0. On a full tie the one visited later wins. The negated test
        // also refuses NaN.
        if (!(distance <= reach) || (isAlike && depth == 0 && distance > best_.distance)) return;
        best_ = {way_, priorities_, index, run ? FindCharacter(*run, matrix, point_) : 0, distance, isArea};
    }

    const KOVMathPoint2Df point_;
    const float tolerance_;
    std::vector<KOV2DRep*> way_;       ///< from the top to the representation at hand
    std::vector<unsigned> priorities_; ///< of the primitive at hand, as each of these has it, and its own
    struct {
        std::vector<KOV2DRep*> way;
        // One entry from the start, since `CompareToBest` reads one even before the first hit.
        std::vector<unsigned> priorities{0};
        int primitive = -1, id = 0;
        float distance = HUGE_VALF;
        bool isArea = false;
    } best_;
};

} // namespace

// `picked` is overwritten on a miss too, then with primitive -1 and a false result.
bool KOV2DViewpoint::Pick(KOVMathPoint2Df point, float tolerance, KOVPickPath& picked) const
{
    Picker picker(point, tolerance);
    picker.Visit(GetRep(), {});
    return picker.Take(picked);
}
