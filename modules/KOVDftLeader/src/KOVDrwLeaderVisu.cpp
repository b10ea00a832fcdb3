/*
 * Builds the 2D representation of leaders and arrows. Draw() first fills a Drawn from the model,
 * the standard and the presentation context, then hands it to BuildLeader when the leader is
 * attached to an element, or to BuildArrow when it is a free arrow. Both make a bag with a
 * placement matrix and add the line to it, followed by the leaders that hang on it, level by
 * level. Points that are already in outer coordinates first go through the inverse of the bag's
 * matrix, so that the matrix brings them back to their place.
 */
#include "KOVAnnLeaderOwner.h"
#include "KOVAnnLeaders.h"
#include "KOVAnnotVersions.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDftAnnotationToolBox.h"
#include "KOVDrwAnnToolbox.h"
#include "KOVDrwLeaderAndArrowVisuData.h"
#include "KOVDrwLeaderRep.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnnDitto.h"
#include "KOVIDftAnnDataFromStd.h"
#include "KOVIDftArrow.h"
#include "KOVIDftArrowModel.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwLeaderModel.h"
#include "KOVIDrwStandard.h"
#include "KOVISpecObject.h"
#include "KOVIVisProperties.h"
#include "KOVPlacement.h"
#include "KOVSheetView.h"
#include "KOVTextBasicServices.h"
#include "TIEKOVI2DGeoVisu.h"
#include "TIEKOVIDftDittoVisu.h"

namespace {

/// A leader or arrow as it is drawn.
struct Drawn {
    KOVDrwLeaderAndArrowVisuData data;
    KOVIDftAnnDataFromStd_var standard;
};

// --- reading a leader

/// Which symbol stands for a stored one; a negative one leaves the choice to the standard.
KOVSymbolType Choose(KOVSymbolType stored, KOVDftAnnotationToolBox::TypeAnnot type,
                     const KOVIDftAnnDataFromStd_var& standard)
{
    // GetDefaultSymbolLeader writes its choice back into the parameter, which is a copy, so the
    // model keeps its negative value.
    if (stored < 0) KOVDftAnnotationToolBox::GetDefaultSymbolLeader(type, standard->GetStandardName(), 0, stored);
    return stored;
}

/// A scale that can be divided by.
double GetScale(double x, double y)
{
    // The smaller scale counts: 2 and 0.5 give 0.5, while 0 and 3 give 1.
    const double scale = std::min(x, y);
    return scale == 0 ? 1 : scale;
}

// Fills the scale, turn, mirror and origin of the context. It needs data.Version to be read
// already, since the version decides on the scale and the mirror.
void ReadContext(const KOVIDrwLeader_var& leader, const KOVIAnn2DPresentationContext_var& context, bool activatesScale,
                 KOVDrwLeaderAndArrowVisuData& data)
{
    // The scale is that of the element the leader is attached to; a free arrow stands for itself.
    KOVISpecObject_var shown = leader->GetAttachElement();
    if (!shown) shown = leader;
    double x = 1, y = 1, angle = 0;
    const HRESULT scaled = KOVDrwAnnToolbox::GetScaleForAnnotation(shown.GetObject(), x, y);
    context->GetAngle(angle);
    data.GlobalPoints = context->IsInheritedTransformation() != 0;
    if (data.GlobalPoints) {
        // Its symbols keep their size on the sheet and stand upright there.
        const KOVSheetView view = KOVGetSheetView(shown);
        // The inverse undoes the scale of the view: a view at 0.5 gives a context scale of 2. At
        // the version ActivatesScale this is done only when the leader asks for it; otherwise the
        // scale keeps its initial value.
        if (data.Version != KOVLeaderSince::ActivatesScale || activatesScale)
            data.ContextScaleX = data.ContextScaleY = float(1 / GetScale(view.scaleX, view.scaleY));
        if (Succeeded(scaled)) data.ContextAngle = float(view.GetAngleHere(0, 0));
        // Mirror and origin keep their initial values here, as the points don't depend on the
        // place of the context.
        return;
    }
    data.ContextScaleX = float(x);
    data.ContextScaleY = float(y);
    data.ContextAngle = float(angle);
    if (data.Version >= KOVLeaderSince::KnowsMirrors) context->IsMirrored(data.ContextMirror);
    double originX = 0, originY = 0;
    context->GetPosition(originX, originY);
    data.ContextOrigin = {originX, originY};
}

/// The symbols at both ends, in sizes of the standard.
HRESULT ReadArrow(const KOVIDftArrow_var& arrow, Drawn& drawn)
{
    auto& data = drawn.data;
    KOVSymbolType tail = KOVSymbolNone;
    if (!KOVCheckSuccess(arrow->GetSymbolType(tail, KOVArrowTail))) return E_UNEXPECTED;
    data.TailSymbol = Choose(tail, KOVDftAnnotationToolBox::AnnotArrowTail, drawn.standard);
    KOVBaseUnknown* feature = arrow.GetObject();
    KOVTextBasicServices::GetSymbolStandard(feature, data.HeadSymbol, data.HeadSymbolSize, data.HeadSymbolAngle, true,
                                            data.Version);
    KOVTextBasicServices::GetSymbolStandard(feature, data.TailSymbol, data.TailSymbolSize, data.TailSymbolAngle, true,
                                            data.Version);

    const KOVIDftArrowModel_var model = arrow;
    if (!KOVCheckHandle(model)) return E_UNEXPECTED;
    bool scales = false;
    // The sizes are divided when both flags are on or both are off. BuildArrow puts the same scale
    // into the matrix of its bag, so the division offsets it: at a scale of 2, a size of 3 goes in
    // as 1.5. With unequal scales the smaller one is used for both symbols.
    if (Succeeded(model->GetScaleOnExtremities(scales)) && scales == data.GlobalPoints) {
        const float scale = float(GetScale(data.ContextScaleX, data.ContextScaleY));
        data.HeadSymbolSize /= scale;
        data.TailSymbolSize /= scale;
    }
    return S_OK;
}

// Reads all that the drawing needs. The order matters: the standard and the version come first
// because the symbols and the context depend on them, and the context comes before ReadArrow,
// which divides by its scale. A failure means that nothing should be drawn from `drawn`, which may
// be half filled.
HRESULT FillLeaderVisuData(const KOVIDrwLeader_var& leader, Drawn& drawn)
{
    auto& data = drawn.data;
    const KOVIDrwLeaderModel_var model = leader;
    if (!KOVCheckHandle(model)) return E_UNEXPECTED;
    KOVIDrwStandard_var standard;
    if (!KOVCheckSuccess(leader->GetStandard(standard)) || !KOVCheckHandle(standard)) return E_UNEXPECTED;
    drawn.standard = standard;
    if (!KOVCheckHandle(drawn.standard) || !KOVCheckSuccess(model->GetAssocVersion(data.Version))) return E_UNEXPECTED;
    KOVIAnn2DPresentationContext_var context;
    leader->Get2DPresentationContext(context);
    // Without a context the initial scale, angle and origin stay in force.
    if (context) ReadContext(leader, context, model->IsScaleActivated(), data);

    data.HeadSymbol = Choose(leader->GetSymbolType(), KOVDftAnnotationToolBox::AnnotLeaderHead, drawn.standard);
    // An arrow has a symbol at both ends; another leader has one at its head, and an anchor with
    // its own symbol at the other end.
    if (const KOVIDftArrow_var arrow = leader) {
        if (const HRESULT result = ReadArrow(arrow, drawn); Failed(result)) return result;
    } else {
        data.AnchorPointIndex = leader->GetStoredAnchorPoint();
        if (!KOVCheckSuccess(model->GetTailSymbol(data.AnchorSymbol))) return E_UNEXPECTED;
        KOVTextBasicServices::GetSymbolStandard(leader.GetObject(), data.HeadSymbol, data.HeadSymbolSize,
                                                data.HeadSymbolAngle, false, data.Version);
    }

    KOVReadVisuPriority(leader, data);
    return S_OK;
}

// --- drawing it

/// The anchor point of an element that a leader is drawn from; none where it has none stored.
std::optional<KOVMathPoint2D> FindStart(const KOVIDrwEltWithLeader_var& element, int anchor)
{
    KOVListValKOVMathPoint2D anchors;
    KOVRawCollint available;
    if (element) element->GetLeaderAnchorPoints(anchors, available);
    // Anchors are numbered from 1, so 0 or less means that none is stored.
    if (anchors.IsEmpty() || anchor < 1) return {};
    // A number beyond the list falls back to the first anchor: with 4 anchors, 6 gives the first.
    return anchors[anchor > anchors.Size() ? 1 : anchor];
}

/// Draws a leader from its head to where it starts.
void AddLeader(KOV2DBagRep& bag, const KOVIDrwLeader_var& leader, const KOVMathPoint2D& start, Drawn& drawn,
               const KOVMathTransformation2D& toBag)
{
    KOVListValKOVMathPoint2D points;
    for (const KOVMathPoint2D& point : leader->GetPoints()) points.Append(toBag * point);
    // Counted before the start is appended, so points[count] is the last point of the leader
    // itself and points[count + 1] is the start.
    const int count = points.Size();
    points.Append(toBag * start);

    // This overwrites the anchor number in the data with a position in the point list, so callers
    // must look up the anchor before they call.
    drawn.data.TailSymbol = KOVSymbolNone;
    drawn.data.AnchorPointIndex = count;
    // The direction runs from the start towards the last point: from (4, 5) to (10, 5) it points
    // along positive x. A leader without points of its own has no such direction.
    if (count > 0) drawn.data.AnchorDirection = KOVMathDirection2D(points[count] - points[count + 1]);
    KOVRawColldouble gaps;
    leader->GetGaps(gaps);
    bag.AddChild(KOVDrwLeaderRep::CreateRep(points, gaps, drawn.data, drawn.standard));
}

/// Draws the leaders that hang on a leader, which starts at `start`, and those that hang on them. `above` are the
/// leaders on the way there.
void AddLeadersOfLeader(KOV2DBagRep& bag, const KOVIDrwLeader_var& leader, const KOVMathPoint2D& start,
                        const KOVMathTransformation2D& toBag, KOVListValKOVBaseUnknown_var above = {})
{
    const KOVIDrwEltWithLeader_var element = leader;
    // A leader that already lies on its own way ends the recursion, which would otherwise run
    // forever on leaders that hang on each other in a circle. `above` is passed by value, so
    // branches beside each other don't see each other's leaders.
    if (!KOVCheckHandle(element) || above.Locate(leader)) return;
    above.Append(leader);
    for (const KOVIDrwLeader_var& hanging : KOVGetLeaders(element)) {
        Drawn drawn;
        // A hanging leader that can't be read is left out together with those that hang on it; its
        // neighbours are still drawn.
        if (!hanging || !KOVCheckSuccess(FillLeaderVisuData(hanging, drawn))) continue;
        // Older leaders have their points taken as coordinates of the bag, without the inverse.
        // This must be decided before the version is reset below.
        const KOVMathTransformation2D placement =
            drawn.data.Version >= KOVLeaderSince::FollowsOwner ? toBag : KOVMathTransformation2D();
        drawn.data.AnchorSymbol = 0;
        drawn.data.Version = 0;
        // With no point to hang on, which is number 0, the leader ends where the one above it
        // starts.
        const int number = KOVGetPointToHangOn(leader, hanging->GetStoredAnchorPoint());
        const KOVMathPoint2D end = number ? leader->GetPoint(number) : start;
        AddLeader(bag, hanging, end, drawn, placement);
        // The next level gets `toBag` again and not `placement`, because each leader chooses by
        // its own version.
        AddLeadersOfLeader(bag, hanging, end, toBag, above);
    }
}

KOVHandle<KOV2DBagRep> MakeBag(const KOVMathTransformation2D& placement)
{
    const KOVHandle<KOV2DBagRep> bag(new KOV2DBagRep);
    bag->SetMatrix(KOVToMatrix(placement));
    return bag;
}

KOVMathTransformation2D Invert(const KOVMathTransformation2D& placement)
{
    KOVMathTransformation2D inverse;
    placement.GetInverse(inverse);
    return inverse;
}

/// A leader that belongs to an element; null when it doesn't end there.
KOVRep_var BuildLeader(const KOVIDrwLeader_var& leader, const KOVISpecObject_var& element, Drawn& drawn)
{
    KOVMathVector2D axis(1, 0);
    // The length of the ditto's X axis is taken as its scale: an axis of (3, 4) gives 5. Without a
    // ditto, or at version 0, the unit axis leaves the scale at 1.
    if (const KOVIAnnDitto_var ditto = element; ditto && drawn.data.Version > 0) ditto->GetXAxis(axis);
    // The bag scales by this factor and the points are divided by it beforehand, so they keep
    // their places.
    const auto placement = KOVMathTransformation2D::Scaling(KOVMathO2D, axis.Norm()), toBag = Invert(placement);
    const auto bag = MakeBag(placement);
    // One that hangs on another leader ends there, though it belongs to the annotation.
    const bool isHanging(KOVIDrwLeader_var(KOVISpecObject_var(leader)->GetFather()));
    const auto start = isHanging ? leader->GetPoint(0) : FindStart(element, drawn.data.AnchorPointIndex);
    // Without a start nothing is drawn, not even the leaders that hang on this one.
    if (!start) return nullptr;
    AddLeader(*bag, leader, *start, drawn, toBag);
    AddLeadersOfLeader(*bag, leader, *start, toBag);
    return bag;
}

/// An arrow, whose symbols take the size and the turn of the context.
KOVRep_var BuildArrow(const KOVIDrwLeader_var& arrow, Drawn& drawn)
{
    auto& data = drawn.data;
    data.ZBufferMode = 0; // it lies flat in its view
    // A scale of 0 would leave the placement without an inverse.
    const double x = data.ContextScaleX == 0 ? 1 : data.ContextScaleX,
                 y = data.ContextScaleY == 0 ? 1 : data.ContextScaleY;
    // The mirror turns the y axis over before the rotation is applied: a mirrored context at scale
    // 2 gives the factors 2 and -2.
    const KOVMath2x2Matrix scale({x, 0}, {0, data.ContextMirror ? -y : y});
    const KOVMathTransformation2D placement(KOVMath2x2Matrix::Rotation(data.ContextAngle) * scale,
                                            data.ContextOrigin - KOVMathO2D);
    // Global points pass through the inverse, so the matrix of the bag leaves them in place and
    // acts on the rest; local points are moved, turned and scaled by it.
    const KOVMathTransformation2D toBag = data.GlobalPoints ? Invert(placement) : KOVMathTransformation2D();
    const auto bag = MakeBag(placement);
    KOVListValKOVMathPoint2D points;
    for (const KOVMathPoint2D& point : arrow->GetPoints()) points.Append(toBag * point);
    KOVRawColldouble gaps;
    KOVIDftArrow_var(arrow)->GetGaps(gaps);
    bag->AddChild(KOVDrwLeaderRep::CreateRep(points, gaps, data, drawn.standard));
    // The end is passed untransformed, since AddLeader applies the transformation itself. For an
    // arrow it is the last of its own points, as no start is appended to them.
    AddLeadersOfLeader(*bag, arrow, arrow->GetPoint(arrow->GetNbPoints()), toBag);
    return bag;
}

/// Shows a leader or an arrow as an object of its own.
class KOVDrwLeaderVisu : public KOVExtIVisu {
public:
    using KOVExtIVisu::KOVExtIVisu;
    KOVRep_var BuildRep() override
    {
        // This must live until Draw() has returned, so it needs a name; a temporary would end at
        // once.
        const KOVShownElsewhere::Pause atItsPlace;
        return Draw();
    }

    // KOVIDftDittoVisu, for arrows
    KOVRep_var BuildRepInDitto(KOVBaseUnknown* ditto, const KOV3x3Matrix& matrix, int)
    {
        const KOVShownElsewhere elsewhere(this, matrix, ditto);
        const KOVRep_var rep = Draw();
        SetGraphicAttribut(rep);
        return rep;
    }
    KOVRep_var BuildPrintRepInDitto(KOVBaseUnknown* ditto, const KOV3x3Matrix& matrix, int mode)
    {
        return BuildRepInDitto(ditto, matrix, mode);
    }
    HRESULT ModifyRepInDitto(KOVBaseUnknown*, KOVRep&, const KOV3x3Matrix&, const KOVNotification*, int)
    {
        // Nothing is changed in place, whatever the notification says.
        return S_FALSE;
    }
    void SetLineGraphicAttribute(KOVRep* rep, KOVVisPropertyType type, const KOVVisPropertiesValues& values) override
    {
        int version = 0;
        if (const KOVIDrwLeaderModel_var model{this}) model->GetAssocVersion(version);
        auto* leader = KOVSysDynamicCast<KOVDrwLeaderRep>(rep);
        // Both conditions are needed: the representation must be of the leader's own class and the
        // version recent enough. Otherwise the base class sets the attributes.
        if (leader && version >= KOVLeaderSince::LooksForItself)
            leader->ApplyVisProperties(values);
        else
            KOVExtIVisu::SetLineGraphicAttribute(rep, type, values);
    }

private:
    KOVRep_var Draw()
    {
        const KOVIDrwLeader_var leader(this);
        Drawn drawn;
        if (!KOVCheckHandle(leader) || !KOVCheckSuccess(FillLeaderVisuData(leader, drawn))) return nullptr;
        // Attachment is asked first, so an arrow that is attached to an element is drawn as a
        // leader. What is neither attached nor an arrow has no representation.
        if (const KOVISpecObject_var element = leader->GetAttachElement()) return BuildLeader(leader, element, drawn);
        return KOVIDftArrow_var(leader) ? BuildArrow(leader, drawn) : nullptr;
    }
};

} // namespace

KOV_TIE(KOVI2DGeoVisu, KOVDrwLeaderVisu, "DrwLeader")
KOV_TIE(KOVIDftDittoVisu, KOVDrwLeaderVisu, "DftArrow")
