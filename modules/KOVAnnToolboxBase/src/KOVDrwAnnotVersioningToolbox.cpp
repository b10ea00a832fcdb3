/*
 * Reads and writes the version that an annotation is stored with, and interprets leader anchor
 * deltas whose meaning depends on it. Reading and writing look for the "Version" attribute first
 * and for the "SoftConfig" property second, and must keep to the same order to find each other's
 * value. The delta functions use the version and a mode to decide whether the view scale has to be
 * divided out. Two free functions at the end serve frame graphics and the packing of a double into
 * floats.
 */
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVAnnConfiguration.h"
#include "KOVAnnotVersions.h"
#include "KOVCheck.h"
#include "KOVDrwAnnToolbox.h"
#include "KOVGetEnv.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnnLeadersAnchor.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIProperty.h"
#include "KOVISpecAttrAccess.h"
#include <algorithm>

namespace {

constexpr const char* DeltaValueModes = "DeltaValueModes";

// The environment can replace the version in a development stage only, and only with a number from
// 1 to 99; 0, 100 or plain text leave KOVSince::Current in force.
int GetCurrentOrForcedVersion()
{
    const char* text = KOVDevelopmentStage() ? KOVGetEnv("DM_Force_Text_Version") : nullptr;
    int version = 0;
    // The conversion has to come first, because it fills the version that the range tests look at.
    const bool isForced = KOVUnicodeString(text).ConvertToNum(version) && version >= 1 && version <= 99;
    return isForced ? version : KOVSince::Current;
}

} // namespace

HRESULT KOVDrwAnnotVersioningToolbox::GetCurrentAnnotVersion(int& version)
{
    // Determined at the first call and kept for the life of the process, so later changes to the
    // environment have no effect.
    static const int current = GetCurrentOrForcedVersion();
    version = current;
    return S_OK;
}

HRESULT KOVDrwAnnotVersioningToolbox::GetCurrentAssocVersion(int& version)
{
    version = KOVLeaderSince::Current;
    return S_OK;
}

// Leaders and associativity share one version number, and this keeps the two from drifting apart.
HRESULT KOVDrwAnnotVersioningToolbox::GetCurrentLeaderVersion(int& version) { return GetCurrentAssocVersion(version); }

// A feature that has neither the attribute nor a readable property gives S_OK with version 0, so
// callers have to treat 0 as "not stored".
HRESULT KOVDrwAnnotVersioningToolbox::GetVersionNumber(KOVBaseUnknown* feature, int& version)
{
    version = 0;
    KOVISpecAttrAccess_var attributes(feature);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    if (const KOVISpecAttrKey* key = attributes->GetAttrKey("Version")) {
        version = attributes->GetInteger(key);
        return S_OK;
    }
    KOVIProperty_var properties(feature);
    if (!KOVCheckHandle(properties)) return E_UNEXPECTED;
    CORBAAny value;
    std::uint32_t stored = 0;
    // Extracted as an unsigned 32-bit value, the type under which SetVersionNumber stores it; a
    // change to one needs the same change to the other.
    if (Succeeded(properties->GetValue("SoftConfig", value)) && value.Extract(stored)) version = int(stored);
    return S_OK;
}

HRESULT KOVDrwAnnotVersioningToolbox::SetVersionNumber(KOVBaseUnknown* feature, int version)
{
    // Besides the current version this is the one number that may be written. Others are refused
    // before the feature is touched.
    constexpr int Migrated = 51304;
    if (!KOVCheckTrue(version == Migrated || version == KOVAnnConfiguration::GetCurrentAnnVersion()))
        return E_UNEXPECTED;
    KOVISpecAttrAccess_var attributes(feature);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    // Once the attribute exists the property is not updated, which is harmless for
    // GetVersionNumber because it prefers the attribute.
    if (const KOVISpecAttrKey* key = attributes->GetAttrKey("Version")) return attributes->SetInteger(key, version);
    KOVIProperty_var properties(feature);
    if (!KOVCheckHandle(properties)) return E_UNEXPECTED;
    return properties->SetValue("SoftConfig", std::uint32_t(version));
}

HRESULT KOVDrwAnnotVersioningToolbox::SetCurrentVersionNumber(KOVBaseUnknown* feature)
{
    return SetVersionNumber(feature, KOVAnnConfiguration::GetCurrentAnnVersion());
}

// A missing object, property or value of the expected type all read as "not marked", so callers
// cannot tell a failure from a plain no.
bool KOVDrwAnnotVersioningToolbox::IsMarkedForTTCLinking(KOVBaseUnknown* feature)
{
    if (!KOVCheckPointer(feature)) return false;
    KOVIProperty_var properties(feature);
    if (!KOVCheckHandle(properties)) return false;
    CORBAAny value;
    std::uint16_t mark = 0;
    return Succeeded(properties->GetValue("TTCLinkingByPass", value)) && value.Extract(mark) && mark != 0;
}

// --- delta value modes

bool KOVDrwAnnotDeltaValueModesToolbox::IsDeltaValueModesPropDefine(const KOVIProperty_var& properties)
{
    return KOVCheckHandle(properties) && properties->HasProperty(DeltaValueModes);
}

HRESULT KOVDrwAnnotDeltaValueModesToolbox::GetDeltaValueModesProp(const KOVIProperty_var& properties, CORBAAny& value)
{
    if (!KOVCheckHandle(properties)) return E_UNEXPECTED;
    return properties->GetValue(DeltaValueModes, value);
}

// Finds the mode of one anchor, counted from 1. New versions have a fixed mode and ignore the
// property; older ones start from DeltaWithViewScale and let a stored entry replace it.
HRESULT KOVDrwAnnotDeltaValueModesToolbox::GetDeltaValueModesProp(const KOVIProperty_var& properties, int version,
                                                                  int anchor,
                                                                  KOVAnnLeaderAnchor::DeltaValueModeName& mode)
{
    if (!KOVCheckHandle(properties)) return E_UNEXPECTED;
    mode = KOVAnnLeaderAnchor::DeltaWithoutViewScale;
    if (version >= KOVSince::DeltasWithoutScale) return S_OK;
    mode = KOVAnnLeaderAnchor::DeltaWithViewScale;
    // Older annotations need not have the property, so its absence is no error and the default
    // stands.
    if (anchor < 1 || !IsDeltaValueModesPropDefine(properties)) return S_OK;

    CORBAAny value;
    if (!KOVCheckSuccess(GetDeltaValueModesProp(properties, value))) return E_UNEXPECTED;
    const auto* modes = value.Get<SEQUENCE_CORBAAny>();
    std::int16_t stored = 0;
    // Anchor 1 reads entry 0. With two stored entries, anchor 3 fails the size test and keeps the
    // default, as does an entry of another type.
    if (modes && std::size_t(anchor) <= modes->size() && (*modes)[std::size_t(anchor - 1)].Extract(stored))
        mode = KOVAnnLeaderAnchor::DeltaValueModeName(stored);
    return S_OK;
}

// Returns the anchor's delta with the view scale taken out where it is still contained. An
// annotation outside a context gets the stored delta unchanged.
HRESULT KOVDrwAnnotDeltaValueModesToolbox::GetDeltaWithoutViewScale(const KOVBaseUnknown_var& annotation, int version,
                                                                    const KOVAnnLeaderAnchor_var& anchor, double& delta)
{
    if (!KOVCheckPointer(anchor.Get())) return E_UNEXPECTED;
    KOVIDrwAnnotation_var drawn = annotation;
    if (!KOVCheckHandle(drawn)) return E_UNEXPECTED;

    delta = anchor->GetDelta();
    KOVIAnn2DPresentationContext_var context;
    drawn->Get2DPresentationContext(context);
    if (!context) return S_OK;

    double x = 1, y = 1;
    const HRESULT scaled = KOVDrwAnnToolbox::GetScaleForAnnotation(annotation.GetObject(), x, y);
    // Of two different scales the smaller one counts, and 0 is replaced by 1 so that the division
    // below stays defined.
    const double scale = std::min(x, y) != 0 ? std::min(x, y) : 1;
    const bool isMarked = anchor->GetDeltaValueMode() == KOVAnnLeaderAnchor::DeltaWithoutViewScale;
    const bool isCurrent = version >= KOVSince::DeltasWithoutScale;
    // In a context without a scale of its own the versions change their roles.
    const bool isWithoutScale =
        (scaled == S_OK && (isMarked || isCurrent)) || (scaled == S_FALSE && (isMarked || !isCurrent));
    // An unmarked delta of 10 from before DeltasWithoutScale, in a view of scale 2 reported with
    // S_OK, becomes 5. If the scale query failed, this division is reached too.
    if (!isWithoutScale) delta /= scale;
    return S_OK;
}

HRESULT KOVDrwAnnotDeltaValueModesToolbox::GetDeltaWithoutViewScale(const KOVBaseUnknown_var& annotation,
                                                                    const KOVAnnLeaderAnchor_var& anchor, double& delta)
{
    if (!KOVCheckPointer(anchor.Get())) return E_UNEXPECTED;
    KOVIAnnLeadersAnchor_var anchors = annotation;
    if (!KOVCheckHandle(anchors)) return E_UNEXPECTED;
    // Stands if GetAnnVersion sets nothing, and then leads to the treatment of new annotations.
    int version = KOVSince::DeltasWithoutScale;
    anchors->GetAnnVersion(version);
    return GetDeltaWithoutViewScale(annotation, version, anchor, delta);
}

// The variable counts as soon as it is set, whatever its text, and is read once per process.
// Without it, annotations from version LeadersApart on have frame graphics.
bool HasFrameGraphics(int annotationVersion)
{
    static const bool everyTextHasThem = KOVGetEnv("KOV_DTLDL_LA");
    return everyTextHasThem || annotationVersion >= KOVSince::LeadersApart;
}

// Splits the bytes of a double over two floats without converting the number. The halves mean
// nothing by themselves: on a little-endian machine 1.0 gives 0 and 1.875. To get the value back,
// both have to be copied together in the same order, without any arithmetic in between.
HRESULT Get2FloatsFromDouble(double value, float& first, float& second)
{
    float floats[2];
    static_assert(sizeof floats == sizeof value);
    std::memcpy(floats, &value, sizeof value);
    first = floats[0];
    second = floats[1];
    return S_OK;
}
