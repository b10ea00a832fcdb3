#include "KOVAnnSpecificLeadersAnchorAdapt.h"
#include "CORBAAny.h"
#include "KOVAnnAttributes.h"
#include "KOVAnnLeaders.h"
#include "KOVAnnotVersions.h"
#include "KOVCheck.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwAnnotationComponent.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIProperty.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVMathConstant.h"
#include <cmath>

namespace Keys = KOVKeySetDraftCatalog;

namespace {

constexpr const char* DeltaValueModes = "DeltaValueModes";

/// The modes stored on an annotation; empty when there are none that can be read.
SEQUENCE_CORBAAny ReadModes(const KOVIProperty_var& properties)
{
    CORBAAny value;
    if (Failed(properties->GetValue(DeltaValueModes, value))) return {};
    const auto* modes = value.Get<SEQUENCE_CORBAAny>();
    return modes ? *modes : SEQUENCE_CORBAAny();
}

} // namespace

int KOVGetDeltaModeOfVersion(KOVIAnnLeadersAnchor& anchors)
{
    int version = KOVSince::DeltasWithoutScale;
    anchors.GetAnnVersion(version);
    return version >= KOVSince::DeltasWithoutScale;
}

KOVListValKOVMathDirection2D KOVGetFrameAnchorVectors(KOVDrwFrameType frame)
{
    const double c = std::cos(KOVPIBY4), s = std::sin(KOVPIBY4);
    const KOVMathDirection2D left(-1, 0), right(1, 0), up(0, 1), down(0, -1);
    switch (frame > KOVFrameFixed ? frame - KOVFrameFixed : int(frame)) {
    case KOVFrameRectangle:
    case KOVFrameSquare:
    case KOVFrameRightFlag:
    case KOVFrameLeftFlag:
    case KOVFrameBothFlag:
    case KOVFrameOblong:
    case KOVFrameRightOblong:
    case KOVFrameLeftOblong:
    case KOVFrameScoredRectangle:
        return {left, up, right, left, right, left, down, right};
    case KOVFrameParallelogram:
        return {left, right, left, up, right, left, down, right};
    case KOVFrameTriangle:
        return {left, {-c, s}, up, {c, s}, right, down};
    case KOVFrameCircle:
    case KOVFrameScoredCircle:
    case KOVFrameDiamond:
    case KOVFrameEllipse:
    case KOVFrameSet:
    case KOVFrameFixedSupport:
    case KOVFrameNota:
    case KOVFrameSymPart:
    case KOVFrameSymSet:
        return {left, {-c, s}, up, {c, s}, right, {c, -s}, down, {-c, -s}};
    default:
        return {left, right};
    }
}

// --- availability

HRESULT KOVAnnSpecificLeadersAnchorAdapt::IsStandardBehavior(bool& standard)
{
    KOVIDftElementWithLeader_var element(this);
    if (!KOVCheckHandle(element)) return E_UNEXPECTED;
    bool extended = false;
    const HRESULT result = element->GetExtendedLeaderAnchorPointsAvailability(extended);
    standard = !extended;
    return result;
}

bool KOVAnnSpecificLeadersAnchorAdapt::AreExtendedLeaderAnchorPointsAvailable()
{
    bool standard = true;
    IsStandardBehavior(standard);
    return !standard;
}

void KOVAnnSpecificLeadersAnchorAdapt::DoGetFrameTypeForAnchorProcess(bool, KOVDrwFrameType&) {}

// --- vectors

HRESULT KOVAnnSpecificLeadersAnchorAdapt::GetAnchorVectorsAndNbAnchorPoint(bool withVectors,
                                                                           KOVListValKOVMathDirection2D& vectors,
                                                                           int& count)
{
    KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    KOVDrwFrameType frame = KOVFrameNone;
    const bool twoStored = withVectors && attributes->GetListSize(Keys::DrwAnnotationComponentAnchorLeaderDelta) == 2;
    if (!twoStored && AreExtendedLeaderAnchorPointsAvailable()) {
        KOVIDrwAnnotationComponent_var component(this);
        if (!KOVCheckHandle(component)) return E_UNEXPECTED;
        if (KOVIDrwAnnFrame_var global = component->GetGlobalFrame()) frame = global->GetType();
        DoGetFrameTypeForAnchorProcess(true, frame);
    }
    const KOVListValKOVMathDirection2D found = KOVGetFrameAnchorVectors(frame);
    count = found.Size();
    if (withVectors) vectors.Append(found);
    return S_OK;
}

HRESULT KOVAnnSpecificLeadersAnchorAdapt::DoGetAnchorVectors(KOVListValKOVMathDirection2D& vectors)
{
    int count = 0;
    return GetAnchorVectorsAndNbAnchorPoint(true, vectors, count);
}

// --- deltas

HRESULT KOVAnnSpecificLeadersAnchorAdapt::GetLeaderAnchorDeltaList(KOVRawColldouble& deltas)
{
    return KOVReadAttribute(this, Keys::DrwAnnotationComponentAnchorLeaderDelta, deltas);
}

HRESULT KOVAnnSpecificLeadersAnchorAdapt::GetLeaderAnchorDelta(int number, double& delta)
{
    KOVRawColldouble deltas;
    const HRESULT result = GetLeaderAnchorDeltaList(deltas);
    if (Failed(result)) return result;
    if (number < 1 || number > deltas.Size()) return E_FAIL;
    delta = deltas[number];
    return S_OK;
}

HRESULT KOVAnnSpecificLeadersAnchorAdapt::SetLeaderAnchorDelta(int number, double delta)
{
    constexpr double Default = 3;
    return SetLeaderAnchorDeltaCommon(number, delta, Default);
}

HRESULT KOVAnnSpecificLeadersAnchorAdapt::SetLeaderAnchorDeltaCommon(int number, double delta, double fill)
{
    KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    const KOVISpecAttrKey* key = Keys::DrwAnnotationComponentAnchorLeaderDelta;
    KOVRawColldouble deltas = attributes->GetDoubleList(key);

    int count = deltas.Size();
    if (deltas.IsEmpty() || number == -1 || number > deltas.Size()) GetNbAnchorPoint(count);
    if (number < -1 || number > count) return E_FAIL;
    if (deltas.IsEmpty()) // until now, 1 may have stood for no choice
        for (const KOVIDrwLeader_var& leader : KOVGetLeaders(this))
            if (leader && leader->GetStoredAnchorPoint() == 0) leader->SetAnchorPoint(0);
    while (deltas.Size() < count) deltas.Append(fill);
    for (int i = 1; i <= count; ++i)
        if (number == 0 || number == i) deltas[i] = delta;
    const HRESULT result = attributes->SetDoubleList(key, deltas);
    return number == -1 ? E_FAIL : result;
}

HRESULT KOVAnnSpecificLeadersAnchorAdapt::DoGetLeaderAnchorList(KOVListValKOVBaseUnknown_var& anchors,
                                                                double defaultDelta)
{
    anchors.RemoveAll();
    KOVRawColldouble deltas;
    GetLeaderAnchorDeltaList(deltas);
    KOVListValKOVMathDirection2D vectors;
    if (const HRESULT result = DoGetAnchorVectors(vectors); !KOVCheckSuccess(result)) return result;
    deltas.Resize(vectors.Size(), deltas.IsEmpty() ? defaultDelta : 0);
    const KOVRawCollint modes = GetAnchorDeltaValueModes(vectors.Size());
    for (int i = 1; i <= vectors.Size(); ++i)
        anchors.Append(new KOVAnnLeaderAnchor(deltas[i], KOVAnnLeaderAnchor::DeltaValueModeName(modes[i]), vectors[i]));
    return S_OK;
}

HRESULT KOVAnnSpecificLeadersAnchorAdapt::DoGetLeaderAnchor(int number, double defaultDelta,
                                                            KOVAnnLeaderAnchor_var& anchor)
{
    anchor = nullptr;
    double delta = defaultDelta;
    int mode = KOVAnnLeaderAnchor::DeltaWithoutViewScale;
    KOVMathDirection2D direction(0, 0);
    if (GetLeaderAnchorDelta(number, delta) == S_OK) {
        GetAnchorDeltaValueMode(number, mode);
        KOVListValKOVMathDirection2D vectors;
        if (!KOVCheckSuccess(DoGetAnchorVectors(vectors))) return E_UNEXPECTED;
        if (number <= vectors.Size())
            direction = vectors[number];
        else
            delta = defaultDelta;
    }
    anchor = new KOVAnnLeaderAnchor(delta, KOVAnnLeaderAnchor::DeltaValueModeName(mode), direction);
    return S_OK;
}

HRESULT KOVAnnSpecificLeadersAnchorAdapt::DoSetLeaderAnchor(int number, const KOVAnnLeaderAnchor_var& anchor)
{
    if (!KOVCheckPointer(anchor.Get())) return E_UNEXPECTED;
    if (!std::isfinite(anchor->GetDelta())) return E_INVALIDARG;
    if (Failed(SetLeaderAnchorDelta(number, anchor->GetDelta()))) return E_FAIL;
    int count = 0;
    if (!KOVCheckSuccess(GetNbAnchorPoint(count))) return E_UNEXPECTED;
    InitAnchorDeltaValMd(count);
    SetAnchorDeltaValueMode(number, anchor->GetDeltaValueMode());
    return S_OK;
}

// --- delta-value modes

HRESULT KOVAnnSpecificLeadersAnchorAdapt::GetAnchorDeltaValueMode(int number, int& mode)
{
    if (number < 1) return S_FALSE;
    KOVIProperty_var properties(this);
    if (!KOVCheckHandle(properties)) return E_UNEXPECTED;
    CORBAAny value;
    if (Failed(properties->GetValue(DeltaValueModes, value))) return mode = KOVGetDeltaModeOfVersion(*this), S_OK;
    const auto* modes = value.Get<SEQUENCE_CORBAAny>();
    if (!modes) return E_FAIL;
    std::int16_t stored = 0;
    if (std::size_t(number) > modes->size() || !(*modes)[std::size_t(number - 1)].Extract(stored)) return S_FALSE;
    mode = stored;
    return S_OK;
}

KOVRawCollint KOVAnnSpecificLeadersAnchorAdapt::GetAnchorDeltaValueModes(int count)
{
    KOVRawCollint modes(count, KOVAnnLeaderAnchor::DeltaWithViewScale);
    KOVIProperty_var properties(this);
    if (!KOVCheckHandle(properties)) return modes;
    if (!properties->HasProperty(DeltaValueModes)) return KOVRawCollint(count, KOVGetDeltaModeOfVersion(*this));
    const SEQUENCE_CORBAAny stored = ReadModes(properties);
    for (int i = 1; i <= std::min(count, int(stored.size())); ++i)
        if (std::int16_t mode = 0; stored[std::size_t(i - 1)].Extract(mode)) modes[i] = mode;
    return modes;
}

HRESULT KOVAnnSpecificLeadersAnchorAdapt::InitAnchorDeltaValMd(int count)
{
    KOVIProperty_var properties(this);
    if (!KOVCheckHandle(properties)) return E_UNEXPECTED;
    SEQUENCE_CORBAAny modes = ReadModes(properties);
    const std::int16_t mode = properties->HasProperty(DeltaValueModes) || KOVGetDeltaModeOfVersion(*this);
    while (int(modes.size()) < count) modes.emplace_back(mode);
    return properties->SetValue(DeltaValueModes, std::move(modes));
}

HRESULT KOVAnnSpecificLeadersAnchorAdapt::SetAnchorDeltaValueMode(int number, int mode)
{
    if (!KOVCheckTrue(number >= -1)) return E_UNEXPECTED;
    KOVIProperty_var properties(this);
    if (!KOVCheckHandle(properties)) return E_UNEXPECTED;
    SEQUENCE_CORBAAny modes = ReadModes(properties);
    const CORBAAny stored = std::int16_t(mode);
    if (number > 0) {
        if (std::size_t(number) > modes.size()) return E_FAIL;
        modes[std::size_t(number - 1)] = stored;
    } else {
        int count = number == 0 ? int(modes.size()) : 0;
        if (number == -1) GetNbAnchorPoint(count);
        modes.assign(std::size_t(std::max(count, 0)), stored);
    }
    return properties->SetValue(DeltaValueModes, std::move(modes));
}
