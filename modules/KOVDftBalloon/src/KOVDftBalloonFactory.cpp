/*
 * Creates balloon features and fills them in one sequence: make the text instance, put the head on
 * its first leader, set position and string, then update. A guard holds the new feature until the
 * sequence is through, so an early return deletes it instead of leaving half a balloon. The other
 * creating methods check or set something first and then go through CreateBalloon. The adapter at
 * the end offers this to callers who ask a view or a detail for its balloon factory.
 */
#include "KOVDftBalloonFactory.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIAnnBalloonFactory.h"
#include "KOVIDftBalloon.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVMath2D.h"
#include "KOVNewFeature.h"
#include "KOVSteps.h"
#include <cmath>

namespace Keys = KOVKeySetDraftCatalog;

/// Leaders of a balloon run straight up to its frame.
HRESULT KOVDftBalloonFactory::ApplyStyle(const KOVISpecObject_var& feature)
{
    // The conditions let a feature without one of these interfaces skip that step and still get
    // the others.
    if (const KOVIDrwTextProperties_var properties = feature) properties->SetScaleMode(KOVScaleNotApplied);
    if (const KOVIDftElementWithLeader_var element = feature) element->SetExtendedLeaderAnchorPointsAvailability(true);
    if (const KOVISpecAttrAccess_var attributes = feature) {
        // The list keeps its length and loses its distances: {3, 3} becomes {0, 0}. An empty list
        // is written back empty.
        KOVRawColldouble deltas = attributes->GetDoubleList(Keys::DrwAnnotationComponentAnchorLeaderDelta);
        for (double& delta : deltas) delta = 0;
        attributes->SetDoubleList(Keys::DrwAnnotationComponentAnchorLeaderDelta, deltas);
    }
    // The base class comes last, so where it sets one of the values above, its value holds.
    KOVDftTextGenericFactory::ApplyStyle(feature);
    return S_OK;
}

HRESULT KOVDftBalloonFactory::CreateBalloon(const KOVMathPoint2D& head, const KOVMathPoint2D& position,
                                            const KOVUnicodeString& text, KOVIDftBalloon_var& balloon)
{
    // NaN and infinity are refused before anything is created, so there is nothing to clean up.
    for (const double coordinate : {head.GetX(), head.GetY(), position.GetX(), position.GetY()})
        if (!KOVCheckTrue(std::isfinite(coordinate))) return E_INVALIDARG;
    KOVISpecObject_var feature;
    if (!KOVCheckTrue(CreateTextInstance(true, feature) == S_OK) || !KOVCheckHandle(feature)) return E_UNEXPECTED;
    // From here on, a return before Keep() lets the destructor delete and remove the feature.
    KOVNewFeature created(feature);
    const KOVIDrwEltWithLeader_var element = feature;
    // The new instance must already have leader 1, because none is added here. Without it the
    // feature is dropped.
    const KOVIDrwLeader_var leader = KOVCheckHandle(element) ? element->GetLeader(1) : nullptr;
    const KOVIDrwText_var characters = feature;
    const KOVIDftBalloon_var made = feature;
    const bool isWhole = KOVCheckHandle(leader) && KOVCheckHandle(characters) && KOVCheckHandle(made);
    if (isWhole) {
        leader->SetPoint(1, head.GetX(), head.GetY());
        characters->SetPosition(position.GetX(), position.GetY());
    }
    if (!isWhole || !KOVCheckTrue(made->SetString(text) == S_OK)) return E_UNEXPECTED;
    KOVGoesWell([&] { feature->Update(); }); // a balloon that can't be built is one nevertheless
    // The caller's handle changes here and not earlier, so after a failure it still holds what it
    // held before.
    balloon = created.Keep();
    return S_OK;
}

HRESULT KOVDftBalloonFactory::CreateCustomBalloon(const KOVUnicodeString& type, const KOVUnicodeString& clientId,
                                                  const KOVUnicodeString& catalog, KOVIDftBalloon_var& balloon)
{
    SetStartup(type, clientId, catalog);
    return CreateBalloon(KOVMathO2D, KOVMathO2D, "", balloon);
}

HRESULT KOVDftBalloonFactory::CreateDftBalloon(const KOVMathPoint2D& head, const KOVMathPoint2D& position,
                                               const KOVUnicodeString& text, KOVIDftBalloon_var& balloon)
{
    // A handle in use is refused before anything is made, whereas CreateBalloon would replace its
    // content.
    return KOVCheckTrue(!balloon) ? CreateBalloon(head, position, text, balloon) : E_UNEXPECTED;
}

namespace {

// A factory is built for the length of one call, so the startup set for a custom balloon doesn't
// carry over to the next one.
class KOVEAnnBalloonFactory : public KOVIAnnBalloonFactory {
public:
    using KOVIAnnBalloonFactory::KOVIAnnBalloonFactory;

    HRESULT CreateBalloon(const KOVMathPoint2D& head, const KOVMathPoint2D& position, const KOVUnicodeString& text,
                          KOVIDftBalloon_var& balloon) override
    {
        return KOVDftBalloonFactory(this).CreateBalloon(head, position, text, balloon);
    }
    HRESULT CreateCustomBalloon(const KOVUnicodeString& type, const KOVUnicodeString& clientId,
                                const KOVUnicodeString& catalog, KOVIDftBalloon_var& balloon) override
    {
        return KOVDftBalloonFactory(this).CreateCustomBalloon(type, clientId, catalog, balloon);
    }
};

} // namespace

KOV_BOA(KOVIAnnBalloonFactory, KOVEAnnBalloonFactory, "View", "DrwDetail", "View2DL", "DifViewRoot")
