/*
 * Finds the scale at which an annotation is presented and collects the extension lines that an
 * object needs. For the lines, the kind of object first selects its LineRules, from the parameters
 * of the standard for roughness and from a small table for datums. An ExtensionLines collector
 * then follows the leaders or takes the roughness symbol itself. A line adds two points and one
 * thickness to the caller's lists, so their entries belong together by position.
 */
#include "KOVDrwAnnToolbox.h"
#include "KOVAnnExtensionLine.h"
#include "KOVAnnGeoToolbox.h"
#include "KOVAnnLeaders.h"
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVDibTolerances.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnn3DPosition.h"
#include "KOVIAnnEltInContext.h"
#include "KOVIAnnIsolate.h"
#include "KOVIAnnPresentation.h"
#include "KOVIDftDatumFeature.h"
#include "KOVIDftDatumTarget.h"
#include "KOVIDftRough.h"
#include "KOVIDrwAnnotationComponent.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwStandard.h"

HRESULT KOVDrwAnnToolbox::GetScaleForAnnotation(KOVBaseUnknown* annotation, double& scaleX, double& scaleY)
{
    scaleX = scaleY = 1;
    if (KOVIAnn3DPosition_var position = annotation) {
        KOVBaseUnknown_var reference;
        position->GetReferenceObject(reference);
        if (reference) {
            double scale = 0;
            const HRESULT result = position->GetScale(scale);
            // Guards the division below. As the scale starts at 0, a read that leaves it unset
            // ends here as well.
            if (!KOVCheckTrue(scale > GetDibTolerance(DibLength))) return E_UNEXPECTED;
            scaleX = scaleY = 1 / scale;
            return result;
        }
    }
    KOVIAnn2DPresentationContext_var context;
    // An element is asked for its context; any other object is tried as a context itself, which
    // lets callers pass one directly.
    if (KOVIAnnEltInContext_var element = annotation)
        element->Get2DPresentationContext(context);
    else
        context = annotation;
    return context ? context->GetScale(scaleX, scaleY) : E_FAIL;
}

namespace {

/// How a standard draws the extension lines of one object.
struct LineRules {
    // The gap lies at the geometry and the overrun beyond the anchor. These defaults hold for
    // objects that are neither roughness nor datum, and for datums under a standard missing from
    // the table.
    double gap = 1, overrun = 1;
    int thickness = 1;
    bool coversSymbol = false; ///< the overrun begins where the symbol ends
};

/// Scale of the view or symbol that an object is presented in; 0 when there is none.
double GetContextScale(const KOVBaseUnknown_var& object)
{
    // The caller divides by the result, so it has to test for 0 first. A context that does not
    // inherit its transformation also gives 0, which leaves the lengths unscaled.
    KOVIAnnPresentation_var presentation = object;
    KOVIAnn2DPresentationContext_var context;
    if (!presentation || Failed(presentation->Get2DPresentationContext(context)) || !context) return 0;
    double x = 0, y = 0;
    if (context->IsInheritedTransformation() != 1 || Failed(context->GetScale(x, y))) return 0;
    (void)KOVCheckTrue(x == y);
    // One factor stands for both directions; unequal scales are reported by the check above but do
    // not stop the work.
    return x;
}

// Reads the drawing rules from the object's standard; if that cannot be found, the defaults of
// LineRules apply.
LineRules GetRoughnessRules(const KOVBaseUnknown_var& object)
{
    LineRules rules;
    KOVIDrwStandard_var standard;
    if (!KOVCheckSuccess(KOVAnnModelToolbox::GetStandard(object.GetObject(), standard))) return rules;
    KOVUnicodeString text;
    standard->GetDoubleParameter("Annotation.Roughness.ExtensionLine.GapToSurf", rules.gap);
    standard->GetDoubleParameter("Annotation.Roughness.ExtensionLine.Overrun", rules.overrun);
    if (Succeeded(standard->GetStringParameter("Annotation.Roughness.ExtensionLine.LengthSymbol", text)))
        rules.coversSymbol = text == "Yes";
    standard->GetIntegerParameter("Annotation.Roughness.ExtensionLine.Thickness.LineThickness", rules.thickness);
    // Has to follow the reading of the thickness, since a behaviour other than "Fixed" replaces
    // that number with the marker -1.
    if (Succeeded(standard->GetStringParameter("Annotation.Roughness.ExtensionLine.Thickness.Behavior", text)) &&
        text != "Fixed")
        rules.thickness = -1;
    return rules;
}

constexpr struct {
    const char* standard;
    double gap, overrun;
} DatumGaps[] = {{"ISO", 1, 2}, {"ANSI", 1.5875, 3.175}, {"ASME", 1.5875, 3.175}, {"JIS", 0, 2}};

// Looks up gap and overrun by the exact name of the standard and then adapts them to the scale of
// the context.
LineRules GetDatumRules(const KOVBaseUnknown_var& object)
{
    LineRules rules;
    KOVIDrwAnnotation_var annotation = object;
    if (!KOVCheckHandle(annotation)) return rules;
    KOVIDrwStandard_var standard;
    annotation->GetStandard(standard);
    KOVUnicodeString name;
    if (standard) standard->GetName(name);
    for (const auto& row : DatumGaps)
        if (name == row.standard) {
            rules.gap = row.gap;
            rules.overrun = row.overrun;
        }
    // The division offsets the scale of the view: under ISO at scale 0.5, gap 1 and overrun 2
    // become 2 and 4, which are drawn as 1 and 2 again.
    if (const double scale = GetContextScale(object); scale != 0) {
        rules.gap /= scale;
        rules.overrun /= scale;
    }
    return rules;
}

// Roughness is tested before the datums, so an object that offers both interfaces follows the
// roughness rules.
LineRules GetLineRules(const KOVBaseUnknown_var& object)
{
    if (KOVIDftRough_var(object)) return GetRoughnessRules(object);
    if (KOVIDftDatumFeature_var(object) || KOVIDftDatumTarget_var(object)) return GetDatumRules(object);
    return {};
}

/// Collects the lines of one object and its leaders.
class ExtensionLines {
public:
    // The lists are held by reference and appended to, so they must outlive the collector and keep
    // what they held before.
    ExtensionLines(const LineRules& rules, KOVListValKOVMathPoint2D& points, KOVRawCollint& thicknesses,
                   GetExtentionLineStrategy strategy)
        : rules_(rules), points_(points), thicknesses_(thicknesses), strategy_(strategy)
    {
    }

    /// The lines of a leader and of the leaders that hang on it, which in a broken document may run in a circle.
    void AddLeader(const KOVIDrwLeader_var& leader)
    {
        if (visited_.Locate(leader)) return;
        // Has to be noted before going on to the leaders below; otherwise two leaders that hang on
        // each other would call this without end.
        visited_.Append(leader);
        const KOVIDrwAssociativeOrientation_var orientation = leader->GetAssociativeOrientation();
        // The strategy rules out just this line. The leaders that hang on an unwanted one are
        // still followed and judged by themselves.
        if (orientation && IsWanted(orientation)) AddLine(orientation, leader->GetPoint(1));

        KOVIDrwEltWithLeader_var element = leader;
        if (KOVCheckHandle(element)) AddLeadersOf(element);
    }

    /// False when one is missing.
    bool AddLeadersOf(const KOVIDrwEltWithLeader_var& element)
    {
        // Lines found before a missing leader stay in the lists. AddLeader ignores this result, so
        // a gap deeper down ends that branch without making the whole query fail.
        for (const KOVIDrwLeader_var& leader : KOVGetLeaders(element)) {
            if (!KOVCheckHandle(leader)) return false;
            AddLeader(leader);
        }
        return true;
    }

    /// The line of an object by itself; with the rule for it, the overrun begins at the far side of its frame.
    void AddComponent(const KOVIDrwAnnotationComponent_var& component)
    {
        // The strategy is not consulted here, unlike for leaders. An object without an orientation
        // simply gets no line.
        KOVIDrwAssociativeOrientation_var orientation;
        component->GetAssociativeOrientation(orientation);
        if (!orientation) return;
        double x = 0, y = 0;
        component->GetPosition(x, y);
        AddLine(orientation, {x, y}, rules_.coversSymbol ? component : nullptr);
    }

private:
    bool IsWanted(const KOVIDrwAssociativeOrientation_var& orientation) const
    {
        // Any strategy besides the ones for all and for isolated objects suppresses the lines of
        // leaders altogether.
        if (strategy_ != KOVExtensionLineForIsolated) return strategy_ == KOVExtensionLineForAll;
        KOVIAnnIsolate_var isolate = orientation;
        return isolate && isolate->IsIsolated();
    }

    void AddLine(const KOVIDrwAssociativeOrientation_var& orientation, const KOVMathPoint2D& anchor,
                 const KOVIDrwAnnotationComponent_var& covered = nullptr)
    {
        KOVMathPoint2D p1, p2;
        if (Failed(orientation->GetReferencePoints(p1, p2))) return;
        const auto end = KOVGetExtensionLineEnd(p1, p2, anchor, rules_.gap, false);
        if (!end) return;
        const double symbol = covered ? GetSymbolLength(covered, anchor, *end) : 0;
        // The far end, beyond the anchor, goes first and the end at the geometry second. All three
        // appends come after the early returns, so a line that fails leaves no half entry.
        points_.Append(KOVExtendSegment(*end, anchor, rules_.overrun + symbol));
        points_.Append(*end);
        thicknesses_.Append(rules_.thickness);
    }

    /// From the anchor to the corner of the frame that does not lie on the line.
    static double GetSymbolLength(const KOVIDrwAnnotationComponent_var& component, const KOVMathPoint2D& anchor,
                                  const KOVMathPoint2D& end)
    {
        KOVMathPoint2D c1, c2, c3, c4;
        component->GetFrameBox(c1, c2, c3, c4);
        // The second corner is measured unless it lies on the line. With a line along y and the
        // corner at (0, 4) from the anchor, the distance to the first corner is taken instead.
        const KOVMathVector2D toCorner = c2 - anchor;
        return (KOVAnnMathToolbox::AreVectorsParallel(end - anchor, toCorner, 0) ? c1 - anchor : toCorner).Norm();
    }

    const LineRules rules_;
    KOVListValKOVMathPoint2D& points_;
    KOVRawCollint& thicknesses_;
    const GetExtentionLineStrategy strategy_;
    // Kept for the whole object, so a leader that is reached by two ways adds one line.
    KOVListValKOVBaseUnknown_var visited_;
};

} // namespace

// Leaders take precedence: a roughness symbol that has some gets their lines and none of its own.
// Other annotations without leaders succeed and leave the lists unchanged.
HRESULT KOVDrwAnnToolbox::GetExtensionLinePropOnObj(const KOVBaseUnknown_var& object, KOVListValKOVMathPoint2D& points,
                                                    KOVRawCollint& thicknesses, GetExtentionLineStrategy strategy)
{
    if (!KOVCheckPointer(object.Get())) return E_UNEXPECTED;
    ExtensionLines lines(GetLineRules(object), points, thicknesses, strategy);

    KOVIDrwEltWithLeader_var element = object;
    if (element && element->GetNbLeader() != 0) return lines.AddLeadersOf(element) ? S_OK : E_UNEXPECTED;
    if (KOVIDrwLeader_var leader = object) {
        lines.AddLeader(leader);
        return S_OK;
    }
    KOVIDrwAnnotationComponent_var component = object;
    if (!KOVCheckHandle(component)) return E_UNEXPECTED;
    if (KOVIDftRough_var(object)) lines.AddComponent(component);
    return S_OK;
}
