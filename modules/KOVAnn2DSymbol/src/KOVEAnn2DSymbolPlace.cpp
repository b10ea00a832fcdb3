// Where a 2D symbol stands, for the annotations in it, for the drawing and for its leaders.
#include "KOVAnn2DSymbolToolbox.h"
#include "KOVAnnExtent.h"
#include "KOVAnnSpecificLeadersAnchorAdapt.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVEDftAnnEltWithLeaderExt.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVIDibPosition2D.h"
#include "KOVIDifContextAccess.h"
#include "KOVIDrwAnnotationComponent.h"
#include "KOVISpecObject.h"
#include "KOVMathConstant.h"
#include "KOVSheetView.h"
#include "KOVSymbolLeaders.h"
#include <algorithm>

namespace {

// Hands the symbol's own position, angle and scale to whatever is placed relative to it. Nothing
// is cached: each question goes to the model or the annotation. Outputs get a neutral value first,
// so a missing interface leaves 1 for scales and 0 for angle and position.
class KOVEAnn2DSymbolAnn2DPresContext : public KOVIAnn2DPresentationContext {
public:
    using KOVIAnn2DPresentationContext::KOVIAnn2DPresentationContext;

    int IsInheritedTransformation() override { return 1; }
    HRESULT GetScale(double& x, double& y) override
    {
        x = y = 1;
        const KOVIAnnSymbolModel_var model(this);
        return KOVCheckHandle(model) ? model->GetScale(x, y) : E_UNEXPECTED;
    }
    HRESULT GetAngle(double& angle) override
    {
        angle = 0;
        const KOVIDrwAnnotation_var annotation(this);
        if (!KOVCheckHandle(annotation)) return E_UNEXPECTED;
        // The annotation keeps its orientation in degrees, while this interface answers in
        // radians: 180 becomes pi.
        angle = annotation->GetOrientation() * KOVDegreeToRadian;
        return S_OK;
    }
    HRESULT GetPosition(double& x, double& y) override
    {
        x = y = 0;
        const KOVIDrwAnnotation_var annotation(this);
        return KOVCheckHandle(annotation) ? annotation->GetPosition(x, y) : E_UNEXPECTED;
    }
    // The comma assigns the fixed answer and then returns S_OK; the options below do the same.
    HRESULT IsMirrored(bool& mirrored) override { return mirrored = false, S_OK; }
    bool IsSheetOrientationActive() override
    {
        const KOVIAnnSymbolModel_var model(this);
        // A symbol without a model answers false.
        return KOVCheckHandle(model) && model->IsSheetOrientationActivated();
    }
    HRESULT IsBooleanOption(bool& value) override { return value = false, S_OK; }
    HRESULT GetIntegerOption1(int& value) override { return value = KOVContextSymbol, S_OK; }
    HRESULT GetIntegerOption2(int& value) override { return value = KOVSheetOrientationByAnnotation, S_OK; }
    HRESULT GetRealOption(double& value) override { return value = 1, S_OK; }
};

// Gives the symbol's place to what is tied to it. Position and angle come from the presentation
// context of the same symbol, so both interfaces give the same values.
class KOVEAnn2DSymbolDibPosition2D : public KOVIDibPosition2D {
public:
    using KOVIDibPosition2D::KOVIDibPosition2D;

    KOVMathTransformation2D GetTransformation() override
    {
        const KOVIDrwAnnotationComponent_var component(this);
        // Without the component there is no context to place by, and a default transformation is
        // returned.
        if (!KOVCheckHandle(component)) return {};
        KOVIAnn2DPresentationContext_var context;
        component->Get2DPresentationContext(context);
        // What is tied to something in the symbol asks again and again: once that is built, it is drawn once for all.
        const KOVISpecObject_var feature(this);
        // GiveRep is called only while the feature is up to date; a symbol still waiting for its
        // update goes straight on to the lookups below.
        if (const KOVI2DGeoVisu_var visu = this; visu && feature->IsUpToDate()) visu->GiveRep();
        KOVDrwFrameType frame = KOVFrameNone;
        // Asked after GiveRep, so that a representation made there can be found. GiveSymbolRep is
        // only the fallback, and the frame type it fills in isn't used here.
        KOVDrwCpxText2DBagRep_var rep = KOVAnn2DSymbolToolbox::GetShownRep(GetImpl());
        if (!rep) rep = KOVAnn2DSymbolToolbox::GiveSymbolRep(GetImpl(), frame);
        return rep ? KOVGetPlacement(*rep, context) : KOVMathTransformation2D();
    }
    HRESULT GetPosition(double& x, double& y) override
    {
        const KOVIAnn2DPresentationContext_var context(this);
        return KOVCheckHandle(context) && KOVCheckSuccess(context->GetPosition(x, y)) ? S_OK : E_UNEXPECTED;
    }
    HRESULT GetAngle(double& angle) override
    {
        const KOVIAnn2DPresentationContext_var context(this);
        // The angle is in radians, as the context delivers it. Any failure on the way becomes
        // E_UNEXPECTED.
        return KOVCheckHandle(context) && KOVCheckSuccess(context->GetAngle(angle)) ? S_OK : E_UNEXPECTED;
    }
    bool IsAngleAvailable() override { return true; }
    /// The smaller of the two.
    HRESULT GetScale(double& scale) override
    {
        scale = 1;
        const KOVIAnnSymbolModel_var model(this);
        double horizontal = 1, vertical = 1;
        if (!KOVCheckHandle(model) || !KOVCheckSuccess(model->GetScale(horizontal, vertical))) return E_UNEXPECTED;
        // This interface has room for one number only: scales of 2 and 0.5 give 0.5.
        scale = std::min(horizontal, vertical);
        return S_OK;
    }
    bool IsScaleAvailable() override { return true; }
};

/// How the sheet sees what lies in the content of a symbol, for dittos there.
class KOVEContentAccess : public KOVIDifContextAccess {
public:
    using KOVIDifContextAccess::KOVIDifContextAccess;
    KOVMathTransformation2D GetTransformation() override
    {
        // Only the matrix of the sheet view is taken over; its translation is replaced by a
        // default vector. The father is asked because this class is bound to the content, whose
        // father is the symbol.
        return {KOVGetSheetViewIn(KOVISpecObject_var(this)->GetFather()).GetMatrix(), KOVMathVector2D()};
    }
};

/// Leaders end at the frame of the symbol's master, or else at the symbol's own, which is a rectangle for them where
/// none is drawn.
class KOVEAnn2DSymbolAnnLeadersAnchor : public KOVAnnSpecificLeadersAnchorAdapt {
public:
    using KOVAnnSpecificLeadersAnchorAdapt::KOVAnnSpecificLeadersAnchorAdapt;

    HRESULT SetLeaderAnchor(int number, const KOVAnnLeaderAnchor_var& anchor) override
    {
        return DoSetLeaderAnchor(number, anchor);
    }
    HRESULT GetLeaderAnchor(int number, KOVAnnLeaderAnchor_var& anchor) override
    {
        return DoGetLeaderAnchor(number, 0, anchor);
    }
    HRESULT GetLeaderAnchorList(KOVListValKOVBaseUnknown_var& anchors) override
    {
        return DoGetLeaderAnchorList(anchors);
    }
    HRESULT GetNbAnchorPoint(int& count) override
    {
        // The vectors are needed for the call only; the caller gets just the count.
        KOVListValKOVMathDirection2D vectors;
        return GetAnchorVectorsAndNbAnchorPoint(false, vectors, count);
    }
    HRESULT GetAnnVersion(int& version) override
    {
        // The current version is returned without asking this symbol, so it doesn't depend on the
        // version the symbol was made with.
        return KOVDrwAnnotVersioningToolbox::GetCurrentAnnotVersion(version);
    }

protected:
    void DoGetFrameTypeForAnchorProcess(bool extended, KOVDrwFrameType& frame) override
    {
        // Without extended anchor points `frame` stays as the caller set it. With them, no frame
        // becomes a rectangle, the same replacement GetLeaderAnchorPoints makes for the symbol;
        // the two have to agree, or leaders would be anchored to another shape than the one
        // offered.
        if (!extended) return;
        frame = KOVGetFrameTypeForLeaders(this);
        if (frame == KOVFrameNone) frame = KOVFrameRectangle;
    }
};

} // namespace

// KOVEContentAccess alone is bound to the content; the other classes here serve the symbol itself.
KOV_BOA(KOVIAnn2DPresentationContext, KOVEAnn2DSymbolAnn2DPresContext, "DrwAnnSymbol")
KOV_BOA(KOVIDifContextAccess, KOVEContentAccess, "DifSymbolContent")
KOV_BOA(KOVIDibPosition2D, KOVEAnn2DSymbolDibPosition2D, "DrwAnnSymbol")
KOV_BOA(KOVIAnnLeadersAnchor, KOVEAnn2DSymbolAnnLeadersAnchor, "DrwAnnSymbol")
KOV_BOA(KOVIDftElementWithLeader, KOVEDftAnnEltWithLeaderExt, "DrwAnnSymbol")
