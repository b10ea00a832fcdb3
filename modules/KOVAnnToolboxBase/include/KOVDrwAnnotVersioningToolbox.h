#pragma once
#include "CORBAAny.h"
#include "KOVAnnLeaderAnchor.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIProperty);

/// Versions of annotations, by which older documents keep their look; `KOVAnnotVersions.h` says what each changed.
class KOVDrwAnnotVersioningToolbox {
public:
    /// Version that kinds store at creation and compare with their thresholds. In the development stage the environment
    /// variable "DM_Force_Text_Version", read once, may force another one from 1 to 99.
    static HRESULT GetCurrentAnnotVersion(int& version);
    static HRESULT GetCurrentAssocVersion(int& version);
    static HRESULT GetCurrentLeaderVersion(int& version);

    /// The configuration version stamped on a feature, 0 when there is none.
    static HRESULT GetVersionNumber(KOVBaseUnknown* feature, int& version);
    /// Takes the host's current configuration version and 51304 only.
    static HRESULT SetVersionNumber(KOVBaseUnknown* feature, int version);
    static HRESULT SetCurrentVersionNumber(KOVBaseUnknown* feature);

    static bool IsMarkedForTTCLinking(KOVBaseUnknown* feature);
};

/// The modes of an annotation's anchor deltas, in its property "DeltaValueModes": whether a delta was stored with the
/// view scale, as documents below version 6 did. Anchors are counted from 1.
class KOVDrwAnnotDeltaValueModesToolbox {
public:
    static bool IsDeltaValueModesPropDefine(const KOVIProperty_var& properties);
    /// E_FAIL when there is no such property.
    static HRESULT GetDeltaValueModesProp(const KOVIProperty_var& properties, CORBAAny& value);
    static HRESULT GetDeltaValueModesProp(const KOVIProperty_var& properties, int version, int anchor,
                                          KOVAnnLeaderAnchor::DeltaValueModeName& mode);

    /// The delta of an anchor in paper units.
    static HRESULT GetDeltaWithoutViewScale(const KOVBaseUnknown_var& annotation, int version,
                                            const KOVAnnLeaderAnchor_var& anchor, double& delta);
    static HRESULT GetDeltaWithoutViewScale(const KOVBaseUnknown_var& annotation, const KOVAnnLeaderAnchor_var& anchor,
                                            double& delta);
};

/// Whether the frame and the shapes of a text have a colour and lines of their own: since version 27 of annotations, or
/// always when the environment variable "KOV_DTLDL_LA" exists at the first question.
bool HasFrameGraphics(int annotationVersion);

/// The two floats that older documents keep in one double, the first in its low bytes.
HRESULT Get2FloatsFromDouble(double value, float& first, float& second);
