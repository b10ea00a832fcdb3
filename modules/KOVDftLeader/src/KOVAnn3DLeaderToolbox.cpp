/*
 * Turns the leaders of an annotation in space into representations. For each leader a drawing
 * record is filled first from the leader, the annotation and its standard; then the start points
 * are computed in the annotation's plane, which reads that record and completes it; then the
 * leader's own points follow, and the whole line goes to the representation. The order matters,
 * since the start points depend on the standard and on whether the start slides, both found in the
 * first step.
 */
#include "KOVAnn3DLeaderToolbox.h"
#include "KOVAnn3DLeaderModelToolbox.h"
#include "KOVAnn3DLeaderRep.h"
#include "KOVAnnLeaderOwner.h"
#include "KOVAnnLeaders.h"
#include "KOVAnnotVersions.h"
#include "KOVCheck.h"
#include "KOVDftAnnotationToolBox.h"
#include "KOVDibTolerances.h"
#include "KOVDrwAnnToolbox.h"
#include "KOVDrwLeaderAndArrowVisuData.h"
#include "KOVIAnn3DLeader.h"
#include "KOVIAnn3DPosition.h"
#include "KOVIAnnEltWith3DLeader.h"
#include "KOVIDftAnnDataFromStd.h"
#include "KOVIDftBalloon.h"
#include "KOVIDftCoordDimension.h"
#include "KOVIDftDatumFeature.h"
#include "KOVIDftDatumTarget.h"
#include "KOVIDftElementWithStandard.h"
#include "KOVIDftGDT.h"
#include "KOVIDftRough.h"
#include "KOVIDftWelding.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwStandard.h"
#include "KOVIDrwText.h"
#include "KOVISpecObject.h"
#include "KOVMathTransformation2D.h"
#include "KOVTextBasicServices.h"

namespace {

/// The kind of an annotation whose leaders have a head of their own by the standards.
KOVDftAnnotationToolBox::TypeAnnot GetAnnotationType(const KOVBaseUnknown_var& annotation)
{
    using Toolbox = KOVDftAnnotationToolBox;
    // The first match wins, so the order decides for an annotation that has several of these
    // interfaces. One that has none counts as an ordinary leader head.
    const struct {
        const IID& interfaceId;
        Toolbox::TypeAnnot type;
    } kinds[] = {{KOVIDftDatumTarget::ClassId(), Toolbox::AnnotDatumTarget},
                 {KOVIDftDatumFeature::ClassId(), Toolbox::AnnotDatumFeature},
                 {KOVIDftBalloon::ClassId(), Toolbox::AnnotBalloon},
                 {KOVIDftGDT::ClassId(), Toolbox::AnnotTolerance},
                 {KOVIDftRough::ClassId(), Toolbox::AnnotRoughness},
                 {KOVIDftCoordDimension::ClassId(), Toolbox::AnnotCoordDimension},
                 {KOVIDftWelding::ClassId(), Toolbox::AnnotWelding}};
    for (const auto& kind : kinds)
        if (annotation->HasInterface(kind.interfaceId)) return kind.type;
    return Toolbox::AnnotLeaderHead;
}

// Fills all of the record that doesn't depend on where the leader starts, and hands out the
// standard for the later steps. On E_UNEXPECTED the record may be partly filled, and
// Build3DLeaderRep draws nothing.
HRESULT FillLeaderVisuData(const KOVIAnn3DLeader_var& leader, const KOVBaseUnknown_var& annotation,
                           KOVDrwLeaderAndArrowVisuData& data, KOVIDftAnnDataFromStd_var& standard)
{
    const KOVIDftElementWithStandard_var drawn = annotation;
    const KOVIAnn3DPosition_var position = annotation;
    if (!KOVCheckPointer(drawn.Get()) || !KOVCheckPointer(position.Get())) return E_UNEXPECTED;
    position->GetPlane(data.AnnotationPlane);
    int version = 0;
    KOVAnn3DLeaderModelToolbox::GetVersion(leader, version);
    // An older leader keeps version 0 in the record. This must be settled before the symbol's size
    // is looked up below, which takes the version into account.
    if (version >= KOVLeaderSince::SpatialRules) data.Version = version;
    // ComputeStartPoints reads this flag to decide whether a movable size is needed.
    if (const KOVIDftDatumTarget_var target = annotation) data.MovableActivated = target->IsMovable();
    KOVIDrwStandard_var parameters;
    drawn->GetStandard(parameters);
    standard = parameters;
    if (!KOVCheckHandle(standard)) return E_UNEXPECTED;

    // A negative type leaves the choice to the standard, which depends on the kind of annotation.
    // The size and angle are looked up afterwards, for the symbol that results.
    data.HeadSymbol = leader->GetSymbolType();
    if (data.HeadSymbol < 0)
        KOVDftAnnotationToolBox::GetDefaultSymbolLeader(GetAnnotationType(annotation), standard->GetStandardName(), 0,
                                                        data.HeadSymbol);
    if (!KOVCheckSuccess(leader->GetTailSymbol(data.AnchorSymbol))) return E_UNEXPECTED;
    KOVTextBasicServices::GetSymbolStandard(leader.GetObject(), data.HeadSymbol, data.HeadSymbolSize,
                                            data.HeadSymbolAngle, false, data.Version);
    KOVReadVisuPriority(leader, data);
    KOVReadLeaderBlanking(parameters, annotation, data);

    // The symbol at the annotation is sized by the height of the letters, starting from the
    // record's default. Both symbol sizes are then divided by the annotation's scale: a text
    // height of 5 at scale 2 gives 2.5. A scale of 0 counts as 1, to keep the division finite.
    double textHeight = data.AnchorSymbolSize, scale = 1, scaleY = 1;
    KOVGetLetterSize(annotation, textHeight);
    KOVDrwAnnToolbox::GetScaleForAnnotation(annotation.GetObject(), scale, scaleY);
    if (scale == 0) scale = 1;
    data.HeadSymbolSize /= float(scale);
    data.AnchorSymbolSize = float(textHeight / scale);
    return S_OK;
}

/// The end of the extension line to the edge that a leader stands across, when its head lies on the edge's
/// prolongation.
std::optional<KOVMathPoint> FindExtensionEnd(const KOVIAnn3DLeader_var& leader, const KOVMathPoint& head)
{
    constexpr double Gap = 1; // before the edge
    KOVIDrwAssociativeOrientation_var orientation;
    leader->GetAssociativeOrientation(orientation);
    KOVMathPoint start, end;
    // No extension line without an orientation or its two reference points. It is also left out
    // below when the edge is shorter than the tolerance, when the head lies off the edge's line,
    // or when it lies on the edge itself, where the place runs from 0 at the start to 1 at the
    // end.
    if (!orientation || Failed(orientation->GetReferencePoints(start, end))) return {};
    const KOVMathLine edge(start, end);
    const double place = edge.Project(head);
    if (start.DistanceTo(end) < GetDibTolerance(DibLength) || edge.DistanceTo(head) >= GetDibTolerance(DibLength) ||
        (place >= 0 && place <= 1))
        return {};
    // The line stops short of the edge, on the side of the head. For an edge from x = 0 to x = 10,
    // a head at 15 has place 1.5 and gives an end at 11; a head at -5 has place -0.5 and gives -1.
    const KOVMathVector gap = (end - start).Normalize() * Gap;
    return place < 0 ? start + gap * -1 : end + gap;
}

KOVRep_var Build3DLeaderRep(const KOVIAnn3DLeader_var& leader)
{
    const KOVISpecObject_var feature = leader;
    if (!KOVCheckPointer(feature.Get())) return nullptr;
    // The annotation isn't passed in: it is the father of the leader's feature.
    const KOVISpecObject_var annotation = feature->GetFather();
    KOVDrwLeaderAndArrowVisuData data;
    KOVIDftAnnDataFromStd_var standard;
    if (!KOVCheckSuccess(FillLeaderVisuData(leader, annotation, data, standard))) return nullptr;
    KOVListValKOVMathPoint line;
    KOVAnn3DLeaderToolbox::ComputeStartPoints(leader, annotation, standard, data, line);
    // The leader counts its points from the head, while the representation wants them from the
    // annotation on. Three points are therefore appended as 3, 2, 1 behind the start points, and
    // the last of the line is the head, from which the extension line is sought.
    for (int i = leader->GetNbPoints(); i >= 1; --i) line.Append(leader->GetPoint(i));
    return new KOVAnn3DLeaderRep(line, data, standard, FindExtensionEnd(leader, line.GetAt(line.Size())));
}

/// Whether leaders run on below the line of an annotation.
bool IsUnderlined(const KOVBaseUnknown_var& annotation, const KOVIDftAnnDataFromStd_var& standard)
{
    // Without a standard nothing is underlined. A text with a frame isn't either, whatever the
    // standard.
    const KOVUnicodeString name = standard ? standard->GetStandardName() : KOVUnicodeString();
    const KOVIDrwText_var text = annotation;
    return (name == "ISO" || name == "JIS") && text && !text->GetGlobalFrame();
}

} // namespace

HRESULT KOVAnn3DLeaderToolbox::BuildAnn3DLeaderRep(const KOVBaseUnknown_var& annotation, KOVListValKOVRep_var& reps)
{
    const KOVIAnnEltWith3DLeader_var element = annotation;
    if (!element) return E_FAIL;
    // A null from a leader that fails is appended too, which keeps the new entries in step with
    // the leaders.
    for (const KOVIAnn3DLeader_var& leader : KOVGet3DLeaders(element)) reps.Append(Build3DLeaderRep(leader));
    return S_OK;
}

HRESULT KOVAnn3DLeaderToolbox::ComputeStartPoints(const KOVIAnn3DLeader_var& leader,
                                                  const KOVBaseUnknown_var& annotation,
                                                  const KOVIDftAnnDataFromStd_var& standard,
                                                  KOVDrwLeaderAndArrowVisuData& data, KOVListValKOVMathPoint& points)
{
    const KOVIDrwEltWithLeader_var element = annotation;
    const KOVIAnn3DPosition_var position = annotation;
    if (!KOVCheckPointer(leader.Get()) || !KOVCheckPointer(element.Get()) || !KOVCheckPointer(position.Get()))
        return E_UNEXPECTED;
    KOVMathPlane plane;
    position->GetPlane(plane);
    auto append = [&](const KOVMathPoint2D& point) { points.Append(plane.EvalPoint(point.GetX(), point.GetY())); };

    // The leader's point nearest to the annotation, projected into its plane, helps to find the
    // start. It stays empty for a leader without points; any height above the plane is dropped.
    std::optional<KOVMathPoint2D> last;
    if (const int count = leader->GetNbPoints()) {
        double u = 0, v = 0;
        plane.Project(leader->GetPoint(count), u, v);
        last = {u, v};
    }
    const KOVUsedAnchorPoint start = KOVLeaderStarts(element).Find(leader->GetStoredAnchorPoint(), last);
    const int number = start.number;
    if (IsUnderlined(annotation, standard)) {
        // Anchor points 1 and 2 are the two ends of the line, and 3 - number swaps them: a leader
        // starting at 1 first gets point 2, so that its line runs under the text. For another
        // number its own anchor point is put in, so an underlined text adds a point before the
        // start in either case.
        const bool isEndOfLine = number == 1 || number == 2;
        append(element->GetLeaderAnchorPoint(isEndOfLine ? 3 - number : number));
    }
    if (data.MovableActivated) {
        // A quarter of the distance to the opposite anchor point, with the sign telling the side:
        // for a distance of 20 it is 5 at anchor point 1 and -5 at the others.
        const double width = start.place.DistanceTo(element->GetLeaderAnchorPoint(number == 1 ? 2 : 1));
        data.MovableSize = width * (number == 1 ? 0.25 : -0.25);
    }
    append(start.place);
    if (start.direction == KOVMathVector2D()) return S_OK;
    // The direction is stored as a point seen from the origin. The representation falls back on it
    // when the first side has no length and so no direction of its own. Without a direction there
    // is no shoulder, and the record keeps what it had.
    data.ContextOrigin = KOVMathO2D + start.direction;
    append(start.GetBend());
    return S_OK;
}

void KOVAnn3DLeaderToolbox::RotateAnchorDirection(const KOVBaseUnknown_var& annotation, KOVMathDirection2D& direction)
{
    // The result replaces the caller's direction, so calling this twice turns it twice.
    direction = KOVMathDirection2D(KOVGetTurnToView(annotation) * direction);
}
