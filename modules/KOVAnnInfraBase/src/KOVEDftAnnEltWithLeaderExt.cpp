#include "KOVEDftAnnEltWithLeaderExt.h"
#include "KOVAnnAnchorSymbol.h"
#include "KOVAnnLeaderAnchor.h"
#include "KOVAnnLeaderFactory.h"
#include "KOVAnnLeaderOwner.h"
#include "KOVAnnLeaders.h"
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVDftAnnotationToolBox.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVIAnn3DLeader.h"
#include "KOVIAnnEltWith3DLeader.h"
#include "KOVIAnnLeadersAnchor.h"
#include "KOVIDftAnnotationAppExtension.h"
#include "KOVIDftLeader.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwTable.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVLeaderSide.h"
#include "KOVNewFeature.h"
#include "KOVSheetView.h"
#include <cmath>

namespace Keys = KOVKeySetDraftCatalog;

namespace {

constexpr double DefaultDelta = 3;

} // namespace

// --- leaders

HRESULT KOVEDftAnnEltWithLeaderExt::GetNbLeader(int& count)
{
    if (IsAReferenceForProxy()) return S_FALSE;
    const KOVIDrwEltWithLeader_var element(this);
    if (!element) return E_FAIL;
    count = element->GetNbLeader();
    return S_OK;
}

HRESULT KOVEDftAnnEltWithLeaderExt::GetLeader(int number, KOVIDftLeader_var& leader)
{
    if (IsAReferenceForProxy()) return S_FALSE;
    leader = nullptr;
    const KOVIDrwEltWithLeader_var element(this);
    const KOVIDrwLeader_var found = element ? element->GetLeader(number) : nullptr;
    if (!found) return E_FAIL;
    leader = found;
    return leader ? S_OK : E_NOINTERFACE;
}

HRESULT KOVEDftAnnEltWithLeaderExt::AddLeader(int anchor, const KOVMathPoint2D& head, KOVIDftLeader_var& leader,
                                              KOVSymbolType symbol)
{
    if (IsAReferenceForProxy()) return S_FALSE;
    const KOVISpecObject_var feature(this);
    if (!KOVCheckHandle(feature)) return E_UNEXPECTED;
    const KOVIContainer_var container = feature->GetFeatContainer();
    const KOVIDrwEltWithLeader_var element(this);
    if (!KOVCheckHandle(container) || !KOVCheckHandle(element)) return E_UNEXPECTED;
    KOVIDftAnnotationAppExtension_var application;
    const HRESULT found = KOVDftAnnotationToolBox::GetAppExtension(DoGetOsmExtendable().GetObject(), application);
    if (Failed(found)) return found;
    if (application && Failed(application->CheckAddLeader(anchor))) return E_FAIL;
    if (feature.IsNull()) return E_FAIL; // the application deleted it

    bool standard = false;
    GetStandardBehavior(standard);
    if (standard) anchor = 0;
    KOVNewFeature made(KOVAnnLeaderFactory::CreateLeader(container, anchor, head.GetX(), head.GetY(), symbol));
    if (!KOVCheckHandle(made.Get())) return E_UNEXPECTED;
    const KOVIDftLeader_var added = made.Get();
    if (!added) return E_NOINTERFACE;
    element->AddLeader(made.Get());
    if (application) application->LeaderAdded(added, anchor);
    KOVAnnModelToolbox::ManageAnnModifListeners(GetImpl(), "OnAnnAddLeader");
    if (made.Get().IsNull()) return E_FAIL; // one of them deleted it
    leader = made.Keep();
    return S_OK;
}

HRESULT KOVEDftAnnEltWithLeaderExt::RemoveLeader(int number)
{
    if (IsAReferenceForProxy()) return S_FALSE;
    const KOVIDrwEltWithLeader_var element(this);
    if (!element) return E_FAIL;
    KOVIDftAnnotationAppExtension_var application;
    const HRESULT found = KOVDftAnnotationToolBox::GetAppExtension(DoGetOsmExtendable().GetObject(), application);
    if (Failed(found)) return found;
    const KOVListVal<KOVIDrwLeader_var> present = KOVGetLeaders(element);
    const KOVListVal<KOVIDrwLeader_var> removed =
        number == 0 ? present : KOVListVal<KOVIDrwLeader_var>{present.GetAt(number)};
    if (application)
        for (const KOVIDrwLeader_var& leader : removed)
            if (Failed(application->CheckRemoveLeader(leader))) return E_FAIL;
    if (!(KOVGetLeaders(element) == present)) return E_FAIL; // the application changed them itself
    if (!removed.GetAt(1)) return S_OK;

    element->RemoveLeader(number);
    if (application) application->LeaderRemoved();
    KOVAnnModelToolbox::ManageAnnModifListeners(GetImpl(), "OnAnnRemoveLeader");
    return S_OK;
}

// --- anchor points

HRESULT KOVEDftAnnEltWithLeaderExt::GetAnchorPoints(KOVListValKOVMathPoint2D& points, KOVRawCollint& kinds,
                                                    KOVRawColldouble& deltas)
{
    const KOVIDrwEltWithLeader_var element(this);
    const KOVISpecAttrAccess_var attributes(this);
    if (!element || !attributes) return E_FAIL;
    points.RemoveAll();
    kinds.RemoveAll();
    element->GetLeaderAnchorPoints(points, kinds);
    deltas = attributes->GetDoubleList(Keys::DrwAnnotationComponentAnchorLeaderDelta);
    deltas.Resize(points.Size(), DefaultDelta);
    return S_OK;
}

HRESULT KOVEDftAnnEltWithLeaderExt::GetNbAnchorPoints(int& count)
{
    KOVListValKOVMathPoint2D points;
    KOVRawCollint kinds;
    KOVRawColldouble deltas;
    GetAnchorPoints(points, kinds, deltas);
    count = points.Size();
    return S_OK;
}

HRESULT KOVEDftAnnEltWithLeaderExt::GetAnchorPoint(int number, KOVMathPoint2D& point)
{
    point = {};
    const KOVIDrwEltWithLeader_var element(this);
    if (!element) return E_FAIL;
    KOVListValKOVMathPoint2D points;
    KOVRawCollint kinds;
    element->GetLeaderAnchorPoints(points, kinds);
    if (number < 1 || number > points.Size()) return E_FAIL;
    point = points[number];
    return S_OK;
}

HRESULT KOVEDftAnnEltWithLeaderExt::GetStandardBehavior(bool& standard)
{
    standard = true;
    bool extended = false;
    const HRESULT result = GetExtendedLeaderAnchorPointsAvailability(extended);
    if (Succeeded(result)) standard = !extended;
    return result;
}

HRESULT KOVEDftAnnEltWithLeaderExt::SetStandardBehavior(bool standard)
{
    return SetExtendedLeaderAnchorPointsAvailability(!standard);
}

HRESULT KOVEDftAnnEltWithLeaderExt::GetExtendedLeaderAnchorPointsAvailability(bool& extended)
{
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    extended = !attributes->GetBoolean(Keys::DrwAnnotationComponentLeaderStd);
    return S_OK;
}

HRESULT KOVEDftAnnEltWithLeaderExt::SetExtendedLeaderAnchorPointsAvailability(bool extended)
{
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    if (!extended && attributes->GetBoolean(Keys::DrwAnnotationComponentLeaderStd)) return S_OK;
    attributes->SetBoolean(Keys::DrwAnnotationComponentLeaderStd, !extended);
    SetAnchorDelta(-1, 0);
    if (extended) return S_OK;

    // The standard chooses the anchor points from now on.
    int count = 0;
    GetNbLeader(count);
    for (int i = 1; i <= count; ++i) {
        KOVIDftLeader_var leader;
        GetLeader(i, leader);
        if (leader) leader->SetAnchorPoint(0);
    }
    const KOVIAnnEltWith3DLeader_var element(this);
    count = element ? element->GetNb3DLeader() : 0;
    for (int i = 1; i <= count; ++i)
        if (const KOVIAnn3DLeader_var leader = element->Get3DLeader(i); KOVCheckHandle(leader))
            leader->SetAnchorPoint(0);
    return S_OK;
}

HRESULT KOVEDftAnnEltWithLeaderExt::GetDefaultLeaderDelta(double& delta)
{
    delta = DefaultDelta;
    return S_OK;
}

HRESULT KOVEDftAnnEltWithLeaderExt::GetAnchorDelta(int number, double& delta)
{
    delta = DefaultDelta;
    if (const KOVIAnnLeadersAnchor_var anchors = this) {
        KOVAnnLeaderAnchor_var anchor;
        const HRESULT result = anchors->GetLeaderAnchor(number, anchor);
        if (anchor) delta = anchor->GetDelta();
        if (anchor && KOVIDrwAnnotation_var(this))
            KOVDrwAnnotDeltaValueModesToolbox::GetDeltaWithoutViewScale(this, anchor, delta);
        return result;
    }
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    const KOVRawColldouble& deltas = attributes->GetDoubleList(Keys::DrwAnnotationComponentAnchorLeaderDelta);
    if (number >= 1 && number <= deltas.Size()) delta = deltas[number];
    return S_OK;
}

HRESULT KOVEDftAnnEltWithLeaderExt::SetAnchorDelta(int number, double delta)
{
    if (!std::isfinite(delta)) return E_INVALIDARG;
    if (const KOVIAnnLeadersAnchor_var anchors = this) {
        const HRESULT result = anchors->SetLeaderAnchor(
            number, new KOVAnnLeaderAnchor(delta, KOVAnnLeaderAnchor::DeltaWithoutViewScale, {0, 0}));
        KOVMeasureSides(this);
        return result;
    }
    const KOVISpecAttrAccess_var attributes(this);
    if (!attributes) return E_FAIL;

    const KOVISpecAttrKey* key = Keys::DrwAnnotationComponentAnchorLeaderDelta;
    KOVRawColldouble deltas = attributes->GetDoubleList(key);
    if (deltas.IsEmpty() || number == -1 || number > deltas.Size()) {
        int count = 0;
        GetNbAnchorPoints(count);
        if (count > deltas.Size()) deltas.Resize(count, KOVIDrwTable_var(this) ? 0 : DefaultDelta);
    }
    const bool known = number >= 0 && number <= deltas.Size();
    for (int i = 1; i <= deltas.Size(); ++i)
        if (number == 0 || number == i) deltas[i] = delta;
    attributes->SetDoubleList(key, deltas);
    KOVMeasureSides(this);
    return known ? S_OK : E_FAIL;
}

// --- move

namespace {

KOVMathPoint2D GetPosition(const KOVIDrwAnnotation_var& annotation)
{
    double x = 0, y = 0;
    annotation->GetPosition(x, y);
    return {x, y};
}

/// Visits the leaders of an element in the plane, then those in space. A missing one is reported, and passed as null.
template <class Visit> void ForEachLeader(KOVEDftAnnEltWithLeaderExt* element, Visit visit)
{
    auto call = [&](const auto& leader) {
        if (!leader) KOVCheckMessage("Unable to get the leader");
        visit(leader);
    };
    int count = 0; // 0 while a proxy shows the annotation
    element->GetNbLeader(count);
    if (count > 0)
        for (const KOVIDrwLeader_var& leader : KOVGetLeaders(element)) call(leader);
    for (const KOVIAnn3DLeader_var& leader : KOVGet3DLeaders(element)) call(leader);
}

template <class Leader> int GetAnchorNumber(const Leader& leader)
{
    int number = 0;
    bool stored = false;
    if (leader) leader->GetAnchorPoint(number, stored);
    return number;
}

} // namespace

HRESULT KOVEDftAnnEltWithLeaderExt::SlideAlongLeader(double dx, double dy)
{
    const KOVISpecObject_var feature(this);
    const KOVIDrwAnnotationComponent_var annotation(this);
    const KOVIDrwEltWithLeader_var element(this);
    if (!KOVCheckHandle(feature) || !KOVCheckHandle(annotation) || !KOVCheckHandle(element)) return E_UNEXPECTED;
    KOVMathVector2D way(dx, dy);
    if (!std::isfinite(way.Norm())) return E_INVALIDARG;
    const KOVSheetView view = KOVGetSheetView(this);
    if (!view.IsStep(way)) return S_OK;
    int reference = 1;
    if (!KOVCheckSuccess(annotation->GetOrientationReference(reference))) return E_UNEXPECTED;
    if (!KOVGetAngleInView(annotation, reference)) {
        KOVCheckMessage("Unexpected OrientationReference");
        return E_FAIL;
    }

    auto getAnchors = [this] {
        KOVRawCollint anchors;
        ForEachLeader(this, [&](const auto& leader) { anchors.Append(GetAnchorNumber(leader)); });
        return anchors;
    };
    KOVRawCollint anchors = getAnchors();

    // Only the part of the way along the first leader counts.
    KOVRawColldouble deltas;
    KOVListValKOVMathDirection2D directions;
    element->GetAnchorDeltasAndVectors(deltas, directions);
    if (const int first = anchors.GetAt(1); first >= 1 && first <= directions.Size()) {
        const KOVMathVector2D along = KOVGetTurnToView(annotation) * directions[first];
        way = along * (along * way);
    }
    const KOVMathPoint2D start = GetPosition(annotation);
    annotation->Move(way.GetX(), way.GetY());
    if (feature.IsNull()) return S_OK; // whoever heard of it has deleted it
    way = GetPosition(annotation) - start;
    if (!view.IsStep(way)) return S_OK;

    // The leaders keep their anchor points, and the other end of the side that starts there.
    if (!KOVCheckTrue(getAnchors().Size() == anchors.Size())) return E_UNEXPECTED;
    int visited = 0;
    ForEachLeader(this, [&](const auto& leader) {
        const int number = anchors[++visited];
        if (leader && GetAnchorNumber(leader) != number) leader->SetAnchorPoint(number);
    });
    deltas.RemoveAll();
    directions.RemoveAll();
    element->GetAnchorDeltasAndVectors(deltas, directions);
    anchors.RemoveDuplicates();
    const KOVMath2x2Matrix toView = KOVGetTurnToView(annotation);
    for (int i = anchors.Size(); i >= 1; --i) {
        const int number = anchors[i];
        if (number < 1) continue; // 0 would change them all
        const bool known = number <= deltas.Size() && number <= directions.Size();
        const double length = known ? deltas[number] - toView * directions[number] * way : 0;
        SetAnchorDelta(number, KOVStorePulledLength(length));
    }
    feature->Build();
    return S_OK;
}

// --- symbol and look

HRESULT KOVEDftAnnEltWithLeaderExt::GetAnchorSymbol(DftAnchorSymbol& symbol)
{
    symbol = DftAnchorSymbolNone;
    KOVIDftLeader_var leader;
    GetLeader(1, leader);
    if (leader) {
        int tail = 0;
        leader->GetTailSymbol(tail);
        symbol = KOVToAnchorSymbol(tail);
        return S_OK;
    }
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    const int stored = attributes->GetInteger(attributes->GetAttrKey("AnchorLeaderSymbol"));
    if (stored != 0) symbol = DftAnchorSymbol(stored);
    return S_OK;
}

HRESULT KOVEDftAnnEltWithLeaderExt::SetAnchorSymbol(DftAnchorSymbol symbol)
{
    if (!KOVCheckTrue(symbol >= DftAnchorSymbolNone && symbol <= DftAnchorSymbolDoubleCircle)) return E_INVALIDARG;
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    KOVIDftLeader_var leader;
    GetLeader(1, leader);
    if (!leader) return E_FAIL;
    KOVGiveTailSymbolToLeaders(this);
    leader->SetTailSymbol(KOVToTailSymbol(symbol));
    return S_OK;
}

HRESULT KOVEDftAnnEltWithLeaderExt::GetLineProperties(KOVBaseUnknown_var& properties)
{
    properties = nullptr;
    return E_NOTIMPL;
}

HRESULT KOVEDftAnnEltWithLeaderExt::GetSubSet(const KOVUnicodeString&, const IID&, KOVBaseUnknown_var& subSet)
{
    subSet = nullptr;
    return E_NOTIMPL;
}

HRESULT KOVEDftAnnEltWithLeaderExt::IsBlankingLeaderOnBBoxActive(bool& active)
{
    const KOVIDrwEltWithLeader_var element(this);
    return element ? element->IsBlankingLeaderOnBBoxActive(active) : E_FAIL;
}

HRESULT KOVEDftAnnEltWithLeaderExt::SetBlankingLeaderOnBBoxMode(bool active)
{
    const KOVIDrwEltWithLeader_var element(this);
    return element ? element->SetBlankingLeaderOnBBoxMode(active) : E_FAIL;
}
