// Texts stay legible in their view.
#include "KOVDftTextToolbox.h"
#include "KOVIAnnSet.h"
#include "KOVIDrwText.h"
#include "KOVMathConstant.h"
#include "StubKOVIAnn2DPresentationContext.h"
#include "StubKOVIAnnMirrorable.h"
#include "StubKOVIDft3DViewContext.h"
#include "StubKOVIDrwTextProperties.h"
#include "TestDrawing.h"

// Types of their own let the stubs be attached at the end without touching the ordinary views and
// texts of other tests.
KOV_TEST_TYPE(MirrorView, "View")
KOV_TEST_TYPE(MirrorText, "DrwText")

namespace {

// The stubs below read this at every call instead of holding values, since they are attached by
// type through KOV_BOA and not constructed by the test. Assigning to Current thus changes what
// they answer.
struct Setting {
    int viewMirroring = 1; ///< 1: none
    bool viewMirrored = false;
    int kind = 1; ///< 1: the view transforms its content
    int mirrorCase = 0;
    int spaceType = 0; ///< 0: in the plane
} Current;

class View : public StubKOVIAnn2DPresentationContext<> {
public:
    using StubKOVIAnn2DPresentationContext::StubKOVIAnn2DPresentationContext;
    int IsInheritedTransformation() override { return Current.kind; }
    // In space the answer is S_FALSE, and the scale is left unwritten.
    HRESULT GetScale(double&, double&) override { return Current.spaceType ? S_FALSE : S_OK; }
    // The turn of 30 degrees is what tells an angle measured in the view from one measured on the
    // sheet.
    HRESULT GetAngle(double& angle) override { return angle = 30 * KOVDegreeToRadian, S_OK; }
    HRESULT IsMirrored(bool& mirrored) override { return mirrored = Current.viewMirrored, S_OK; }
};

class Properties : public StubKOVIDrwTextProperties<> {
public:
    using StubKOVIDrwTextProperties::StubKOVIDrwTextProperties;
    HRESULT GetMirroring(KOVDrwMirroringDefinition& mirroring) override
    {
        return mirroring = KOVDrwMirroringDefinition(Current.viewMirroring), S_OK;
    }
};

class SpaceView : public StubKOVIDft3DViewContext<> {
public:
    using StubKOVIDft3DViewContext::StubKOVIDft3DViewContext;
    HRESULT Get3DType(int& type) override { return type = Current.spaceType, S_OK; }
};

class Mirrorable : public StubKOVIAnnMirrorable<> {
public:
    using StubKOVIAnnMirrorable::StubKOVIAnnMirrorable;
    int GetMirrorCase() override { return Current.mirrorCase; }
};

class Mirror : public TestDrawing {};

TEST_F(Mirror, KeepsTextsLegible)
{
    const KOVISpecObject_var view = drawing_->CreateView(sheet_, "", 0, 0, 1, MirrorView);
    const KOVISpecObject_var text = Make(MirrorText);
    // The computation is given just the text, so it must find the view, and the stubs attached to
    // that, by way of this tie.
    KOVIAnnSet_var(view)->AddAnnotation(text.GetObject());
    // Turning upside down swaps mode 0 with 3 and 1 with 2. With reference 1 the angle is kept;
    // with 0 or 2 the view's turn is taken off, 170 - 30 = 140, or added where the view is
    // mirrored one way, 70 + 30 = 100. The last three rows keep the angle although their reference
    // is 0. A name with "there" refers to the view of the row before.
    const struct {
        const char* name;
        Setting setting;
        bool autoFlip;
        int mirrorMode, angle, reference;
        int drawnMode, drawnAngle;
    } cases[] = {
        {"upright", {}, true, 2, 50, 1, 2, 50},
        {"upside down", {}, true, 0, 170, 1, 3, 170},
        {"upside down, from right to left", {}, true, 2, 170, 1, 1, 170},
        {"left as it is", {}, false, 2, 170, 1, 2, 170},
        {"upside down on the sheet", {}, true, 1, 170, 0, 2, 140},
        {"turned with the sheet", {}, true, 1, 70, 2, 1, 40},
        {"in a view from right to left", {3}, true, 0, 70, 1, 2, 70},
        {"there upside down", {2}, true, 0, 170, 1, 2, 170},
        {"there measured from the sheet", {3}, false, 0, 70, 0, 0, 100},
        {"in a view mirrored both ways", {4}, true, 0, 70, 0, 3, 40},
        {"there upside down", {4}, true, 1, 170, 0, 0, 140},
        {"in a mirrored view", {1, true}, true, 0, 70, 1, 1, 70},
        {"there upside down", {1, true}, true, 0, 170, 1, 2, 170},
        {"in a view that leaves the placing to it", {3, false, 0}, true, 2, 170, 0, 2, 170},
        {"decided by the text", {1, false, 1, 4}, false, 0, 70, 0, 3, 70},
        {"in space", {1, false, 1, 0, 2}, false, 0, 70, 0, 2, 70},
    };
    for (const auto& each : cases) {
        // Has to come before the call, which asks the stubs.
        Current = each.setting;
        // No case expects -1, so a result that is not written is noticed.
        int mode = -1;
        float angle = -1;
        EXPECT_EQ(KOVDftTextToolbox::ComputeMirrorAndAngle(text, each.autoFlip, each.mirrorMode,
                                                           float(each.angle * KOVDegreeToRadian), each.reference, 30,
                                                           mode, angle),
                  S_OK);
        EXPECT_EQ(mode, each.drawnMode) << each.name;
        EXPECT_NEAR(angle, each.drawnAngle * KOVDegreeToRadian, 1e-5) << each.name;
    }
}

} // namespace

// The first three answer for the view, the last one for the text.
KOV_BOA(KOVIAnn2DPresentationContext, View, MirrorView)
KOV_BOA(KOVIDrwTextProperties, Properties, MirrorView)
KOV_BOA(KOVIDft3DViewContext, SpaceView, MirrorView)
KOV_BOA(KOVIAnnMirrorable, Mirrorable, MirrorText)
