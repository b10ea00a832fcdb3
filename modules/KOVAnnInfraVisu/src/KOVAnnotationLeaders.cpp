// The leaders in the picture of an annotation, and those that hang on them.
#include "KOVAnnFrameGeometry.h"
#include "KOVAnnGeoToolbox.h"
#include "KOVAnnLeaderOwner.h"
#include "KOVAnnLeaders.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnotVersions.h"
#include "KOVAnnPlacedBagRep.h"
#include "KOVCheck.h"
#include "KOVDftAnnotationToolBox.h"
#include "KOVDibSettingsToolbox.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVDrwAnnotWithLeadVisuExt.h"
#include "KOVDrwEltWithLeaderToolbox.h"
#include "KOVDrwLeaderAndArrowVisuData.h"
#include "KOVDrwLeaderRep.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnnSymbolInfo.h"
#include "KOVIDftAnnDataFromStd.h"
#include "KOVIDif2DShape.h"
#include "KOVIDifSymbol.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwLeaderModel.h"
#include "KOVIDrwObjectToUpdate.h"
#include "KOVIDrwStandard.h"
#include "KOVIDrwTextProperties.h"
#include "KOVPlacement.h"
#include "KOVSheetView.h"
#include "KOVTextBasicServices.h"

namespace {

using Points = KOVListValKOVMathPoint2D;

Points Map(const KOVMathTransformation2D& transformation, const Points& points)
{
    Points mapped;
    for (const KOVMathPoint2D& point : points) mapped.Append(transformation * point);
    return mapped;
}

KOVMathTransformation2D Invert(const KOVMathTransformation2D& transformation)
{
    KOVMathTransformation2D inverse;
    transformation.GetInverse(inverse);
    return inverse;
}

// Counts the leaders of an element and those that hang on them: two leaders, one of which carries
// another, give 3. The list is passed by value and so holds only the elements on the way down,
// which ends a cycle without stopping the count in a neighbouring branch.
int CountLeaders(const KOVIDrwEltWithLeader_var& element, KOVListValKOVBaseUnknown_var above = {})
{
    if (!element || above.Locate(element)) return 0;
    above.Append(element);
    int count = 0;
    for (const KOVIDrwLeader_var& leader : KOVGetLeaders(element)) count += 1 + CountLeaders(leader, above);
    return count;
}

/// The geometry of a symbol that the head of a leader snaps to: the first that the leader meets from its second point.
bool FindHeadOnSymbol(const KOVIAnn2DPresentationContext_var& context, const KOVMathTransformation2D& toBag,
                      const Points& line, KOVMathPoint2D& head)
{
    // The search needs a segment, so a leader with a single point keeps its head where it is.
    if (line.Size() < 2 || !KOVCheckHandle(context)) return false;
    KOVListValKOVBaseUnknown_var elements;
    if (const KOVIAnnSymbolInfo_var info = context)
        info->ListRepresentations(elements);
    else if (const KOVIDifSymbol_var symbol = context)
        symbol->ListRepresentations(elements);

    const KOVMathTransformation2D toContext = Invert(toBag);
    // Both points are computed before the loop because head may be line[1] itself, as it is in
    // DrawLeader, and is overwritten with each nearer crossing.
    const KOVMathPoint2D first = toContext * line[1], second = toContext * line[2];
    // Stands for no crossing yet. If it is still there at the end, head was never written and the
    // result is false.
    double nearest = 1e14;
    for (const KOVBaseUnknown_var& element : elements) {
        // Points, dittos and annotations have no outline to end at.
        if (!KOVIDifLine_var(element) && !KOVIDifPolyline_var(element) && !KOVIDif2DShape_var(element)) continue;
        double distance = 0;
        KOVMathPoint2D crossing;
        if (!KOVAnnGeoToolbox::IntersectSegmentWithGeo(first, second, element, distance, crossing) ||
            distance >= nearest)
            continue;
        // Only a strictly smaller distance gets here, so of two crossings equally far away the
        // first is kept.
        nearest = distance;
        head = toBag * crossing;
    }
    return nearest < 1e14;
}

} // namespace

/// What all leaders of an annotation share while they are drawn.
struct KOVDrwAnnotWithLeadVisuExt::Leaders {
    KOV2DBagRep& bag;
    KOVIAnn2DPresentationContext_var context;
    KOVMathTransformation2D toBag; ///< from the points of the leaders
    KOVUnicodeString standard;
    // Both are in the coordinates of the bag, like the lines once they are mapped.
    Points anchorPoints, contour;
    // Goes with vectors index by index, counted from 1: how far the shoulder of a leader reaches
    // out from that anchor point.
    KOVRawColldouble deltas;
    Directions vectors;
    double gap = 0;
    double unit =
        1; ///< a millimetre of the sheet in the bag, in which heads keep their size; in symbols, that of these
};

// A bag that is not a placed one gives the default transformation.
KOVMathTransformation2D KOVDrwAnnotWithLeadVisuExt::GetPlaceInContext(const KOV2DBagRep& bag)
{
    KOVMathTransformation2D place;
    if (const auto* placed = dynamic_cast<const KOVAnnPlacedBagRep*>(&bag)) placed->ComputeContextToLocalTransfo(place);
    return place;
}

/// From the coordinates that the annotation lies in.
KOVMathTransformation2D KOVDrwAnnotWithLeadVisuExt::GetTransformationToBag(const KOV2DBagRep& bag)
{
    KOVIAnn2DPresentationContext_var context;
    if (const KOVIDrwAnnotation_var annotation{this}) annotation->Get2DPresentationContext(context);
    const bool placesItself = context && context->IsInheritedTransformation() == 0;
    // When the context does not pass its transformation on, the placed bag knows its own place;
    // otherwise the bag's matrix holds it. Either one leads out of the bag, so the inverse leads
    // into it.
    return Invert(placesItself ? GetPlaceInContext(bag) : KOVToTransformation(bag.GetMatrix()));
}

// --- what a plain bag has

HRESULT KOVDrwAnnotWithLeadVisuExt::CreateLeader(KOV2DBagRep& bag, const Points& line, const KOVRawColldouble& gaps,
                                                 const KOVDrwLeaderAndArrowVisuData& data)
{
    KOVIDrwStandard_var standard;
    if (const KOVIDrwAnnotation_var annotation{this}) annotation->GetStandard(standard);
    bag.AddChild(KOVDrwLeaderRep::CreateRep(line, gaps, data, standard));
    return S_OK;
}

// Takes out the leaders of an earlier run, which would otherwise be drawn twice. Only direct
// children are looked at, which is where CreateLeader and AddLeadersOfLeader put them.
void KOVDrwAnnotWithLeadVisuExt::RemoveLeaders(KOV2DBagRep& bag, int)
{
    const KOVListValKOVRep_var children = bag.GetChildren();
    for (const KOVRep_var& child : children)
        if (KOVSysDynamicCast<KOVDrwLeaderRep>(child.GetObject())) bag.RemoveChild(child.Get());
}

HRESULT KOVDrwAnnotWithLeadVisuExt::DoGetAnnVersion(int& version)
{
    return KOVDrwAnnotVersioningToolbox::GetCurrentAnnotVersion(version);
}

// Takes the first child for the text, so leaders have to be added after it. Without a 2D child
// there the box is empty at the origin.
KOV2DBoundingBox KOVDrwAnnotWithLeadVisuExt::DoGetTextBox(const KOV2DBagRep& bag)
{
    auto* const picture = KOVSysDynamicCast<KOV2DRep>(bag.GetChildren().GetAt(1).GetObject());
    return picture ? picture->GetBoundingElement() : KOV2DBoundingBox{0, 0, 0, 0};
}

void KOVDrwAnnotWithLeadVisuExt::GetPointsForFrame(const KOV2DBagRep& bag, Points& contour)
{
    const auto [xmin, xmax, ymin, ymax] = DoGetTextBox(bag);
    // The corners run round the box from the lower left: a box 10 wide and 4 high at the origin
    // gives (0,0), (10,0), (10,4), (0,4).
    contour = {{xmin, ymin}, {xmax, ymin}, {xmax, ymax}, {xmin, ymax}};
}

void KOVDrwAnnotWithLeadVisuExt::GetPointsForLeader(const KOV2DBagRep& bag, const KOVUnicodeString&, bool,
                                                    Points& anchorPoints)
{
    KOVRawCollint available;
    if (const KOVIDrwEltWithLeader_var element{this}) element->GetLeaderAnchorPoints(anchorPoints, available);
    anchorPoints = Map(GetTransformationToBag(bag), anchorPoints);
}

// --- all leaders

int KOVDrwAnnotWithLeadVisuExt::ManageLeader(const KOV2DBagRep_var& bag)
{
    // Without a bag, an annotation or a leader of its own this returns 0 and leaves the bag as it
    // is.
    if (!KOVCheckHandle(bag)) return 0;
    const KOVIDrwEltWithLeader_var element(this);
    if (!element || element->GetNbLeader() < 1) return 0;
    const KOVIDrwAnnotation_var annotation(this);
    if (!KOVCheckHandle(annotation)) return 0;

    // The initialisers end with the vectors, so gap and unit keep the defaults of the struct.
    Leaders leaders{*bag, {}, {}, {}, {}, {}, {}, {}};
    KOVIDrwStandard_var standard;
    annotation->GetStandard(standard);
    if (standard) standard->GetName(leaders.standard);
    annotation->Get2DPresentationContext(leaders.context);
    leaders.toBag = GetTransformationToBag(*bag);

    // Includes leaders that hang on other leaders, so it can exceed the number that the loop below
    // passes to AddLeader.
    const int count = CountLeaders(element);
    RemoveLeaders(*bag, count);
    bool extended = false;
    element->GetExtendedLeaderAnchorPointsAvailability(extended);
    element->GetAnchorDeltasAndVectors(leaders.deltas, leaders.vectors);
    // Only the matrix is taken, since lengths and directions must not be shifted. If it doubles
    // lengths, a delta of 5 along a unit vector becomes 2.5 in the bag.
    const KOVMath2x2Matrix fromBag = Invert(leaders.toBag).GetMatrix();
    int type = -1;
    if (leaders.context) leaders.context->GetIntegerOption1(type);
    // Outside symbols, heads keep their size on the sheet. If the bag is shown at double size in a
    // view of scale 0.25, size is 0.5 and unit 2, so a head of 3 is drawn 6 long in the bag. In
    // symbols unit stays 1.
    if (type != KOVContextSymbol && type != KOVContextHostSymbol)
        if (const double size = (fromBag * KOVMathI2D).Norm() * KOVGetSheetView(this).GetScale(); size > 0)
            leaders.unit = 1 / size;
    // Lengths are those of what the annotation lies in, which may be smaller or larger than its picture.
    for (int i = 1; i <= std::min(leaders.deltas.Size(), leaders.vectors.Size()); ++i)
        if (const double size = (fromBag * leaders.vectors[i]).Norm(); size > 0) leaders.deltas[i] /= size;
    GetPointsForLeader(*bag, leaders.standard, !extended, leaders.anchorPoints);
    GetPointsForFrame(*bag, leaders.contour);
    // The sign records whether extended anchor points are available, and the magnitude remains the
    // frame type. Code that compares the type therefore has to take the absolute value first.
    frameType_ = extended ? std::abs(frameType_) : -std::abs(frameType_);
    GetStandardForLeader(leaders.standard, leaders.gap);
    for (const KOVIDrwLeader_var& leader : KOVGetLeaders(element)) AddLeader(leaders, leader);
    bag->ResetBoundingElement(); // they lie in it
    return count;
}

// Sets a usable gap before anything can fail, because ManageLeader ignores the result: 2 for ANSI
// and ASME, 0 for others. Only an annotation without a frame goes on to ask the standard for its
// value.
HRESULT KOVDrwAnnotWithLeadVisuExt::GetStandardForLeader(const KOVUnicodeString& name, double& gap)
{
    gap = name == "ANSI" || name == "ASME" ? 2 : 0;
    if (frameType_ != 0) return E_FAIL;
    const KOVIDrwAnnotation_var annotation(this);
    KOVIDrwStandard_var standard;
    if (!KOVCheckHandle(annotation) || !KOVCheckSuccess(annotation->GetStandard(standard)) || !KOVCheckHandle(standard))
        return E_UNEXPECTED;
    const bool isBelow = name == "ISO" || name == "JIS";
    return KOVAnnModelToolbox::GetStandardValueFromKey(
        standard, isBelow ? "Annotation.Text.LeaderVertSpace" : "Annotation.Text.LeaderGap", gap);
}

// --- one leader

void KOVDrwAnnotWithLeadVisuExt::AddLeader(const Leaders& leaders, const KOVIDrwLeader_var& leader)
{
    if (!KOVCheckHandle(leader) || !KOVCheckHandle(KOVIDrwLeaderModel_var(leader))) return;
    Points line = Map(leaders.toBag, leader->GetPoints());
    // Kept from before DrawLeader, which appends the end points to the same line.
    const int count = line.Size();
    if (count == 0) return;
    DrawLeader(leaders, leader, line);
    // Growth shows that the end points were found, even if a later step of DrawLeader failed. With
    // 2 points of its own the line grows to 4, and line[3], the shoulder, is where other leaders
    // hang by default; without growth it is the leader's own point 0.
    const bool isDrawn = line.Size() > count;
    AddLeadersOfLeader(leaders, leader, isDrawn ? line[count + 1] : leaders.toBag * leader->GetPoint(0), {});
}

// Completes the line with its end points, then derives the extension line, the gaps and the anchor
// direction from it, and adds the leader to the bag. The order matters, as each step reads the
// points left by the one before.
HRESULT KOVDrwAnnotWithLeadVisuExt::DrawLeader(const Leaders& leaders, const KOVIDrwLeader_var& leader, Points& line)
{
    KOVDrwLeaderAndArrowVisuData data;
    if (Failed(FillRecord(leaders, leader, data))) return E_FAIL;
    const KOVIDrwLeaderModel_var model = leader;
    model->GetAssocVersion(data.Version);
    model->GetTailSymbol(data.AnchorSymbol);

    int version = 0, anchor = leader->GetStoredAnchorPoint();
    DoGetAnnVersion(version);
    // A negative stored anchor means its positive number in older annotations and the nearest
    // point in newer ones: -3 becomes 3 or 0. AddLeaderEndPoints treats 0 as a request for the
    // nearest.
    if (anchor < 0) anchor = version < KOVSince::NearestAnchorIsZero ? -anchor : 0;
    if (anchor > leaders.vectors.Size()) anchor = 0; // another frame had it

    double size = 3;
    const HRESULT hasSize = KOVGetLetterSize(this, size); // other kinds have the usual size
    // Older leaders count the letter size only if it could be read. Later ones do not count it
    // until AnchorSymbolByText, from which it always counts, if need be with the usual 3.
    const bool counts = data.Version < KOVLeaderSince::CountsAnchorSymbol
                            ? Succeeded(hasSize)
                            : data.Version >= KOVLeaderSince::AnchorSymbolByText;
    if (counts) data.AnchorSymbolSize = float(size);

    // May come back different from anchor, when the nearest point was chosen; the direction below
    // must use this one.
    int usedAnchor = anchor;
    if (Failed(AddLeaderEndPoints(anchor, leaders.standard, float(leaders.gap), leaders.anchorPoints, leaders.deltas,
                                  leaders.vectors, line, data.AnchorPointIndex, usedAnchor)))
        return E_FAIL;

    double overrun = 0;
    DoGetStandardForAdditionalLine(overrun, data.ExtensionLineOvershoot);
    KOVRawColldouble gaps;
    leader->GetGaps(gaps);
    if (Failed(KOVDftAnnotationToolBox::GetAdditionnalLine(leader, line[1], leaders.toBag, data.ExtensionLineActivated,
                                                           data.ExtensionLineOrigin, overrun)) ||
        Failed(AddInterruptionsForLeaderBlanking(line, gaps, leaders.contour)))
        return E_FAIL;

    const Points& anchors = leaders.anchorPoints;
    // Half the distance between the first two anchor points, so points 8 apart give 4; with fewer
    // than two it is 0.
    data.MovableSize = anchors.Size() >= 2 ? anchors[1].DistanceTo(anchors[2]) / 2 : 0;
    const int last = line.Size();
    if (usedAnchor >= 1 && usedAnchor <= leaders.vectors.Size())
        data.AnchorDirection = leaders.vectors[usedAnchor];
    else if (last > 1)
        data.AnchorDirection = KOVMathDirection2D(line[last - 1] - line[last]);

    int headBehavior = 0;
    leader->GetHeadBehavior(headBehavior);
    // The head moves last, after the gaps and the extension line were worked out from the stored
    // head. If no outline is crossed, line[1] stays.
    if (headBehavior != 0) FindHeadOnSymbol(leaders.context, leaders.toBag, line, line[1]);
    return CreateLeader(leaders.bag, line, gaps, data);
}

/// Each ends on the leader that it hangs on, whose line starts at `start`.
void KOVDrwAnnotWithLeadVisuExt::AddLeadersOfLeader(const Leaders& leaders, const KOVIDrwLeader_var& leader,
                                                    const KOVMathPoint2D& start, KOVListValKOVBaseUnknown_var above)
{
    // A leader already on the way down ends the recursion, so leaders that hang on each other in a
    // ring cannot loop for ever.
    if (above.Locate(leader)) return;
    above.Append(leader);
    for (const KOVIDrwLeader_var& hanging : KOVGetLeaders(leader)) {
        if (!hanging) continue;
        Points line = Map(leaders.toBag, hanging->GetPoints());
        const int number = KOVGetPointToHangOn(leader, hanging->GetStoredAnchorPoint());
        // Point number 0 stands for the start that the caller passed; any other number is a point
        // of the carrying leader, which still has to be mapped into the bag.
        const KOVMathPoint2D end = number ? leaders.toBag * leader->GetPoint(number) : start;
        // Has to come before line[1] is read below, since it ensures that the line has at least
        // one point. Unlike in DrawLeader there is no shoulder, only this one end.
        line.Append(end);
        KOVDrwLeaderAndArrowVisuData data;
        KOVRawColldouble gaps;
        hanging->GetGaps(gaps);
        // The first step that fails skips the rest and this leader is not drawn, but those that
        // hang on it are still visited below.
        if (Succeeded(FillRecord(leaders, hanging, data)) &&
            Succeeded(KOVDftAnnotationToolBox::GetAdditionnalLine(
                hanging, line[1], leaders.toBag, data.ExtensionLineActivated, data.ExtensionLineOrigin, 1)) &&
            Succeeded(AddInterruptionsForLeaderBlanking(line, gaps, leaders.contour))) {
            data.MovableBlanking = false;
            leaders.bag.AddChild(KOVDrwLeaderRep::CreateRep(line, gaps, data, nullptr));
        }
        // This leader's end serves as the start for the ones that hang on it.
        AddLeadersOfLeader(leaders, hanging, end, above);
    }
}

/// What depends on the leader and the annotation, not on the line.
HRESULT KOVDrwAnnotWithLeadVisuExt::FillRecord(const Leaders& leaders, const KOVIDrwLeader_var& leader,
                                               KOVDrwLeaderAndArrowVisuData& data)
{
    data.HeadSymbol = KOVSymbolFilledArrow;
    data.HeadSymbolSize = data.HeadSymbolAngle = 0;
    if (Failed(GetLeaderSymbol(leaders.standard, leader, data.HeadSymbol, data.HeadSymbolSize, data.HeadSymbolAngle)))
        return E_FAIL;
    // Has to precede the loop below, which converts the blanking margins together with the head
    // size.
    ReadBlanking(data);
    // Turns sheet millimetres into bag lengths: with a unit of 2, a head of 3 becomes 6. The angle
    // is no length and is left alone.
    for (float* const length : {&data.HeadSymbolSize, &data.BlankingMargin, &data.BlankingRefMargin})
        *length *= float(leaders.unit);
    KOVReadVisuPriority(leader, data);
    return S_OK;
}

HRESULT KOVDrwAnnotWithLeadVisuExt::GetLeaderSymbol(const KOVUnicodeString& standard, const KOVIDrwLeader_var& leader,
                                                    KOVSymbolType& type, float& length, float& angle)
{
    if (!leader) return E_FAIL;
    type = leader->GetSymbolType();
    // A negative type means that the leader has no symbol of its own, so the default for texts in
    // this standard is used.
    if (type < 0)
        KOVDftAnnotationToolBox::GetDefaultSymbolLeader(KOVDftAnnotationToolBox::AnnotText, standard, 0, type);
    length = angle = 0;
    KOVTextBasicServices::GetSymbolStandard(GetImpl(), type, length, angle, false, 2);
    return S_OK;
}

/// What leaders hide behind themselves, unless the document's settings leave it to others.
void KOVDrwAnnotWithLeadVisuExt::ReadBlanking(KOVDrwLeaderAndArrowVisuData& data)
{
    const KOVDibSettingsProvider_var settings = KOVDibSettingsToolbox::GetDibSettingsProvider(GetImpl());
    // Settings that are not driven by the standard leave the blanking values in the record
    // untouched; without any settings the standard is still read.
    if (settings && !settings->IsStandardDriven()) return;
    KOVIDrwStandard_var standard;
    KOVAnnModelToolbox::GetStandard(GetImpl(), standard);
    KOVIDrwTextProperties_var properties(this);
    // A part without text properties borrows those of the object that it belongs to for updates.
    if (!properties)
        if (const KOVIDrwObjectToUpdate_var part{this}) properties = part->GetObjectToUpdate();
    KOVReadLeaderBlanking(standard, properties, data);
}

// --- where a leader ends, and where the frame hides it

HRESULT KOVDrwAnnotWithLeadVisuExt::AddLeaderEndPoints(int anchor, const KOVUnicodeString&, float,
                                                       const Points& anchors, const KOVRawColldouble& deltas,
                                                       const Directions& vectors, Points& line, int& shoulder,
                                                       int& usedAnchor)
{
    // Both results are set before the checks, so they hold defined values on failure too.
    shoulder = 0;
    usedAnchor = anchor;
    // Each vector needs a delta, but there may be fewer vectors than anchor points; points beyond
    // the vectors get no shoulder.
    if (line.IsEmpty() || anchors.IsEmpty() || anchor < 0 || anchor > vectors.Size() || vectors.Size() > deltas.Size())
        return E_FAIL;
    // Number 0, or one beyond the anchor points, picks the point nearest to the last point of the
    // line.
    if (anchor < 1 || anchor > anchors.Size()) usedAnchor = KOVFindNearestAnchorPoint(anchors, line[line.Size()]);
    const KOVMathPoint2D end = anchors[usedAnchor];
    const bool hasShoulder = usedAnchor <= vectors.Size();
    // An anchor at (10,5) with vector (-1,0) and delta 2 adds the shoulder (8,5) and then the end
    // (10,5). Without a vector the end is added twice, so the line always grows by two points and
    // AddLeader can rely on finding the first of them.
    line.Append(hasShoulder ? end + vectors[usedAnchor] * deltas[usedAnchor] : end);
    shoulder = line.Size();
    line.Append(end);
    return S_OK;
}

HRESULT KOVDrwAnnotWithLeadVisuExt::AddInterruptionsForLeaderBlanking(const Points& line, KOVRawColldouble& gaps,
                                                                      const Points& contour)
{
    // Blanking applies unless the element says otherwise.
    bool isActive = true;
    if (const KOVIDrwEltWithLeader_var element{this}) element->IsBlankingLeaderOnBBoxActive(isActive);
    if (!isActive) return S_OK;
    // The sign only tells about extended anchor points, and the fixed variants lie KOVFrameFixed
    // above the plain ones, so both are removed to get the bare shape.
    int shape = std::abs(frameType_);
    if (shape > KOVFrameFixed) shape -= KOVFrameFixed;
    const bool isRound = shape == KOVFrameCircle || shape == KOVFrameScoredCircle;
    // Shapes beyond the square that are not round get no gaps, which counts as success, so the
    // leader is still drawn in full.
    if (!isRound && shape > KOVFrameSquare) return S_OK;
    return KOVDrwEltWithLeaderToolbox::AddInterruptionsForLeaderBlanking(line, gaps, contour,
                                                                         isRound ? KOVFrameCircle : KOVFrameRectangle);
}
