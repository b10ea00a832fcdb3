/*
 * Narrows the general text adapter to what a balloon can do, mostly by answering the checks that
 * the adapter leaves open: parameters cover the whole text, while kerning and wrapping are
 * refused. It also holds the environment switch for extended anchor points, which the leader and
 * drawing code ask too, so that they agree on where a leader ends. One class is tied to all the
 * interfaces at the end, so a changed check takes effect through each of them.
 */
#include "KOVBalloonAnchors.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrwEltWithLeaderToolbox.h"
#include "KOVDrwTextAdapter.h"
#include "KOVGetEnv.h"
#include "KOVIAnnSubString.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "TIEKOVIAnnEltWith3DLeader.h"
#include "TIEKOVIAnnPrivateText.h"
#include "TIEKOVIBuild.h"
#include "TIEKOVIDrwAnnotation.h"
#include "TIEKOVIDrwAnnotationComponent.h"
#include "TIEKOVIDrwEltWithLeader.h"
#include "TIEKOVIDrwPrivateText.h"
#include "TIEKOVIDrwText.h"
#include "TIEKOVIDrwUndoRedo.h"

bool KOVCanExtendBalloonAnchors()
{
    // Read at the first call and then kept: a later change of the environment has no effect, and
    // the answer can't change between two steps of drawing.
    static const bool can = KOVGetEnv("KOV_AnchorPtStd_LA");
    return can;
}

namespace {

/// A balloon is a short text that isn't wrapped and has one look for all its characters.
class KOVDrwBalloonExt : public KOVDrwTextAdapter {
public:
    using KOVDrwTextAdapter::KOVDrwTextAdapter;

    const char* GetAnnotationTypeName() { return "AnnBalloon"; }
    int Build() override
    {
        // Must come first, so that the base class builds from current values.
        RefreshValues();
        return KOVDrwTextAdapter::Build();
    }
    HRESULT SetExtendedLeaderAnchorPointsAvailability(bool extended) override
    {
        if (!KOVCanExtendBalloonAnchors()) return E_NOTIMPL;
        return KOVDrwEltWithLeaderToolbox::SetExtendedLeaderAnchorPointsAvailability(this, extended);
    }
    HRESULT GetExtendedLeaderAnchorPointsAvailability(bool& extended) override
    {
        extended = false;
        if (!KOVCanExtendBalloonAnchors()) return KOV_S_NOTHANDLED;
        const KOVISpecAttrAccess_var attributes(this);
        if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
        // The attribute says the opposite of the answer: true means that the points are not
        // extended.
        extended = !attributes->GetBoolean(KOVKeySetDraftCatalog::DrwAnnotationComponentLeaderStd);
        return S_OK;
    }

protected:
    HRESULT DoPreCheckString(const KOVUnicodeString&, int, int) override { return S_OK; }
    HRESULT DoPreCheckParam(KOVDrwTextProperty property, int& start, int& end) override
    {
        // A selection from 3 to 7 becomes 0, 0, the whole text. Both are references, so the caller
        // goes on with the new range.
        start = end = 0;
        return property == PropertyKerning ? E_FAIL : S_OK;
    }
    HRESULT DoPreCheckWrapping() override { return E_NOTIMPL; }
    void DoGetAngleForOrientableImpact(int mode, double& angle) override
    {
        // From mode 15 on, the angle stays as the caller passed it. Mode 14 still goes to the base
        // class.
        if (mode < 15) KOVDrwTextAdapter::DoGetAngleForOrientableImpact(mode, angle);
    }
};

} // namespace

KOV_TIE(KOVIBuild, KOVDrwBalloonExt, "DftBalloon")
KOV_TIE(KOVIDrwAnnotation, KOVDrwBalloonExt, "DftBalloon")
KOV_TIE(KOVIDrwAnnotationComponent, KOVDrwBalloonExt, "DftBalloon")
KOV_TIE(KOVIDrwText, KOVDrwBalloonExt, "DftBalloon")
KOV_TIE(KOVIDrwPrivateText, KOVDrwBalloonExt, "DftBalloon")
KOV_TIE(KOVIAnnPrivateText, KOVDrwBalloonExt, "DftBalloon")
KOV_TIE(KOVIDrwUndoRedo, KOVDrwBalloonExt, "DftBalloon")
KOV_TIE(KOVIDrwEltWithLeader, KOVDrwBalloonExt, "DftBalloon")
KOV_TIE(KOVIAnnEltWith3DLeader, KOVDrwBalloonExt, "DftBalloon")
// Links to attributes are for other texts.
KOV_MASK(KOVIAnnSubString, "DftBalloon")
