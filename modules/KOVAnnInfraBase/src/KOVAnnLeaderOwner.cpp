#include "KOVAnnLeaderOwner.h"
#include "KOVAnnAttributes.h"
#include "KOVAnnFrameGeometry.h"
#include "KOVAnnLeaders.h"
#include "KOVAnnMirroring.h"
#include "KOVCheck.h"
#include "KOVDibTolerances.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnn3DLeader.h"
#include "KOVIAnnEltWith3DLeader.h"
#include "KOVIAnnVisuPriority.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwLeaderModel.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIModelEvents.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVIVisProperties.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVMathConstant.h"
#include "KOVMathTransformation2D.h"
#include "KOVSheetView.h"
#include <algorithm>
#include <map>
#include <set>

std::optional<double> KOVGetAngleInView(const KOVIDrwAnnotationComponent_var& annotation, int reference)
{
    if (reference < 0 || reference > 2) return {};
    return KOVGetSheetView(annotation).GetAngleHere(annotation->GetOrientation() * KOVDegreeToRadian, reference);
}

namespace {

/// Along the sides of an annotation's box, which is turned and mirrored as the annotation is drawn.
std::optional<KOVMath2x2Matrix> GetTurnWithBox(const KOVIDrwAnnotationComponent_var& annotation)
{
    KOVMathPoint2D corner, right, up, opposite;
    annotation->GetTextBox(corner, right, up, opposite);
    const KOVMathVector2D along = right - corner, across = up - corner;
    if (std::min(along.Norm(), across.Norm()) < KOVGetDefaultTolerance()) return {};
    return KOVMath2x2Matrix(along * (1 / along.Norm()), across * (1 / across.Norm()));
}

} // namespace

KOVMath2x2Matrix KOVGetTurnToView(const KOVIDrwAnnotationComponent_var& annotation)
{
    if (!annotation) return {};
    if (const auto turn = GetTurnWithBox(annotation)) return *turn;
    int reference = 1;
    annotation->GetOrientationReference(reference);
    const KOVIDrwText_var text = annotation;
    if (!text) return KOVMath2x2Matrix::Rotation(KOVGetAngleInView(annotation, reference).value_or(0));
    int autoFlip = 0, mirrorMode = 0, version = 0;
    text->GetGlobalParameter(SettingAutoFlip, autoFlip);
    text->GetGlobalParameter(SettingMirroring, mirrorMode);
    text->GetGlobalParameter(SettingAnnotationVersion, version);
    float angle = float(text->GetOrientation() * KOVDegreeToRadian);
    KOVComputeMirrorAndAngle(text, autoFlip != 0, mirrorMode, angle, reference, version, mirrorMode, angle);
    const bool isUpsideDown = mirrorMode == 1 || mirrorMode == 3, isBackwards = mirrorMode == 2 || mirrorMode == 3;
    return KOVMath2x2Matrix::Rotation(angle) *
           KOVMath2x2Matrix({isBackwards ? -1. : 1, 0}, {0, isUpsideDown ? -1. : 1});
}

namespace {

constexpr double UsualLength = 3, Distinct = 1e-10;

bool IsUsual(double stored) { return std::abs(stored - UsualLength) < Distinct; }

} // namespace

double KOVGetLengthHere(const KOVBaseUnknown_var& annotation, double stored)
{
    const double scale = IsUsual(stored) ? KOVGetSheetView(annotation).GetScale() : 1;
    return scale > 0 ? stored / scale : stored;
}

double KOVStorePulledLength(double length) { return IsUsual(length) ? UsualLength + 2 * Distinct : length; }

KOVLeaderStarts::KOVLeaderStarts(const KOVIDrwEltWithLeader_var& element) : toView_(KOVGetTurnToView(element))
{
    element->GetLeaderAnchorPoints(anchors_, available_);
    if (Failed(element->GetAnchorDeltasAndVectors(lengths_, directions_))) directions_.RemoveAll();
}

KOVUsedAnchorPoint KOVLeaderStarts::Get(int number, bool isStored) const
{
    KOVUsedAnchorPoint start{number, anchors_.GetAt(number), isStored};
    if (const int known = std::min({number, lengths_.Size(), directions_.Size()}); known >= 1) {
        start.direction = toView_ * directions_[known];
        start.length = lengths_[known];
    }
    return start;
}

KOVUsedAnchorPoint KOVLeaderStarts::Find(int stored, const std::optional<KOVMathPoint2D>& lastPoint) const
{
    if (stored >= 1 && stored <= anchors_.Size()) return Get(stored, true);
    KOVListValKOVMathPoint2D offered;
    KOVRawCollint numbers;
    for (int i = 1; i <= anchors_.Size(); ++i)
        if (i > available_.Size() || available_[i] != 0) offered.Append(anchors_[i]), numbers.Append(i);
    if (offered.IsEmpty() || !lastPoint) return Get(stored, false);
    return Get(numbers[KOVFindNearestAnchorPoint(offered, *lastPoint, toView_.GetFirstColumn())], false);
}

void KOVMoveLeadersToNewFrame(const KOVBaseUnknown_var& annotation)
{
    constexpr int LastOfEveryFrame = 2;
    const KOVISpecAttrAccess_var attributes = annotation;
    if (!KOVCheckHandle(attributes)) return;
    const KOVRawColldouble lengths =
        attributes->GetDoubleList(KOVKeySetDraftCatalog::DrwAnnotationComponentAnchorLeaderDelta);
    auto move = [&](const auto& leader) {
        const int former = KOVCheckHandle(leader) ? leader->GetStoredAnchorPoint() : 0;
        if (former <= LastOfEveryFrame) return;
        leader->SetAnchorPoint(0);
        if (std::all_of(lengths.begin(), lengths.end(), [&](double each) { return each == lengths.GetAt(former); }))
            return;
        int number = 0;
        bool isStored = false;
        leader->GetAnchorPoint(number, isStored);
        if (number >= 1 && former <= lengths.Size() && lengths.GetAt(number) != lengths[former])
            KOVIDftElementWithLeader_var(annotation)->SetAnchorDelta(number, lengths[former]);
    };
    for (const KOVIDrwLeader_var& leader : KOVGetLeaders(annotation)) move(leader);
    for (const KOVIAnn3DLeader_var& leader : KOVGet3DLeaders(annotation)) move(leader);
}

namespace {

double GetStoredLength(const KOVBaseUnknown_var& annotation, int number)
{
    const auto key = KOVKeySetDraftCatalog::DrwAnnotationComponentAnchorLeaderDelta;
    const auto lengths = KOVGetAttribute<KOVRawColldouble>(annotation, key);
    return number >= 1 && number <= lengths.Size() ? lengths[number] : UsualLength;
}

/// With the number of the anchor point where each starts.
template <class Visit> void ForEachLeader(const KOVBaseUnknown_var& annotation, Visit visit)
{
    const auto call = [&](const auto& leader) {
        int number = 0;
        bool isStored = false;
        if (leader) leader->GetAnchorPoint(number, isStored);
        if (number >= 1) visit(leader, number);
    };
    for (const KOVIDrwLeader_var& leader : KOVGetLeaders(annotation)) call(leader);
    for (const KOVIAnn3DLeader_var& leader : KOVGet3DLeaders(annotation)) call(leader);
}

} // namespace

KOVStraightPieces::KOVStraightPieces(const KOVBaseUnknown_var& annotation) : annotation_(annotation)
{
    const auto key = KOVKeySetDraftCatalog::DrwAnnotationComponentAnchorLeaderDelta;
    const auto lengths = KOVGetAttribute<KOVRawColldouble>(annotation, key);
    if (std::all_of(lengths.begin(), lengths.end(), IsUsual)) return;
    ForEachLeader(annotation, [&](const KOVBaseUnknown_var& leader, int number) {
        leaders_.Append(leader);
        lengths_.Append(GetStoredLength(annotation, number));
    });
}

void KOVStraightPieces::TakeAlong() const
{
    if (leaders_.IsEmpty() || annotation_.IsNull()) return;
    std::map<int, std::set<double>> wanted; // by anchor point
    ForEachLeader(annotation_, [&](const KOVBaseUnknown_var& leader, int number) {
        const int noted = leaders_.Locate(leader);
        wanted[number].insert(noted ? lengths_[noted] : GetStoredLength(annotation_, number));
    });
    for (const auto& [number, lengths] : wanted) {
        const double length = *lengths.begin();
        const bool isAgreed = lengths.size() == 1 && length > 0;
        if (isAgreed && length != GetStoredLength(annotation_, number))
            KOVIDftElementWithLeader_var(annotation_)->SetAnchorDelta(number, length);
    }
}

int KOVGetPointToHangOn(const KOVIDrwLeader_var& leader, int stored)
{
    const int count = leader->GetNbPoints();
    if (stored < 1 || count == 0) return 0;
    return stored > count ? 1 : stored;
}

namespace {

/// Lets a leader, and those that hang on it, be attached to what owns them now.
void Detach(const KOVIDrwLeader_var& leader, const KOVISpecObject_var& formerOwner)
{
    if (leader->GetAttachElement() == formerOwner) leader->SetAttachElement(nullptr);
    for (const KOVIDrwLeader_var& hanging : KOVGetLeaders(leader))
        if (hanging) Detach(hanging, formerOwner);
}

} // namespace

void KOVTakeLeader(KOVBaseUnknown* owner, const KOVISpecAttrKey* list, const KOVIDrwLeader_var& leader)
{
    const KOVISpecObject_var target(owner), taken = leader;
    const KOVISpecAttrAccess_var attributes(owner);
    if (target.IsNull() || taken.IsNull() || !KOVCheckHandle(attributes) || attributes->GetPositionInList(list, taken))
        return;
    KOVISpecObject_var annotation;
    for (KOVISpecObject_var above = target; above; above = above->GetFather()) {
        if (above == taken) return;
        if (!annotation && KOVIDrwAnnotation_var(above)) annotation = above;
    }
    KOVGiveLook(annotation, leader);

    const KOVISpecObject_var formerOwner = taken->GetFather(), formerElement = leader->GetAttachElement();
    if (!formerOwner) {
        attributes->SetSpecObject(list, taken);
        return;
    }
    if (Failed(formerOwner->MoveToList(taken, target, list))) return;
    if (formerElement) Detach(leader, formerElement);
    const KOVIModelFather_var listeners = leader;
    if (!listeners || !listeners->GetFathers().Locate(formerOwner)) return;
    KOVIModelEvents_var(formerOwner)->DeconnectFrom(leader.GetObject());
    KOVIModelEvents_var(target)->ConnectTo(leader.GetObject());
}

void KOVGiveTailSymbolToLeaders(const KOVBaseUnknown_var& annotation)
{
    const KOVISpecAttrAccess_var attributes = annotation;
    const KOVISpecAttrKey* shared = attributes ? attributes->GetAttrKey("AnchorLeaderSymbol") : nullptr;
    if (!shared || attributes->GetInteger(shared) == 0) return;
    for (const KOVIDrwLeaderModel_var leader : KOVGetLeaders(annotation)) {
        int symbol = 0;
        if (leader && Succeeded(leader->GetTailSymbol(symbol))) leader->SetTailSymbol(symbol);
    }
    attributes->SetInteger(shared, 0);
}

HRESULT KOVGetLetterSize(const KOVBaseUnknown_var& annotation, double& size)
{
    KOVBaseUnknown_var letters = annotation;
    if (const KOVIDrwTable_var table = annotation) table->GetCell(1, 1, letters);
    const KOVIDrwTextProperties_var text = letters;
    double found = 0;
    const HRESULT result = text ? text->GetFontSize(found) : E_FAIL;
    if (Succeeded(result)) size = found;
    return result;
}

void KOVGiveLook(const KOVBaseUnknown_var& annotation, const KOVBaseUnknown_var& leader)
{
    const KOVIVisProperties_var source = annotation;
    if (!source || !leader) return;
    const unsigned part = KOVIDrwTable_var(annotation) ? KOVPartBody : KOVPartWhole; // cells have colours of their own
    KOVVisPropertiesValues values;
    if (Succeeded(source->GetPropertiesAtt(values, KOVVPAllLineProperties, KOVGeometryLine, part, 1)))
        KOVWriteVisProperties(leader.GetObject(), KOVGeometryLine, KOVPartWhole, values);

    const KOVIAnnVisuPriority_var depth = annotation, given = leader;
    if (!depth || !given) return;
    unsigned priority = 0, usual = 0;
    constexpr int None = -1;
    int zBufferMode = None;
    given->GetVisuPriority(usual);
    if (Succeeded(depth->GetVisuPriority(priority)) && priority != usual) given->SetVisuPriority(priority);
    if (Succeeded(depth->GetZBufferMode(zBufferMode)) && zBufferMode != None) given->SetZBufferMode(zBufferMode);
}
