/*
 * Copies what a table and its model hold into the flat record that the table is drawn from, and
 * computes the points round its frame. FillVisuData reads the table's own values first, then lets
 * ReadContext put in what the view or sheet around it contributes; the order matters, because the
 * view turns the angle that was read before. ComputeFramePoints is independent of that and works
 * on the corners and sizes it is given.
 */
#include "KOVDrwTableServices.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnVisuToolbox.h"
#include "KOVCheck.h"
#include "KOVDibSettingsToolbox.h"
#include "KOVDrwAnnotationVisuData.h"
#include "KOVDrwAnnToolbox.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnnVisuPriority.h"
#include "KOVIDrwStandard.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwTableModel.h"
#include "KOVISpecObject.h"
#include "KOVMathConstant.h"
#include "KOVSheetView.h"
#include <numeric>

namespace {

// The result is the enum value plus one, so that 0 is free to mean that nothing is blanked. When
// there are settings and blanking is inactive in them, the model isn't asked and the mode stays
// off; without settings the model decides.
int ReadBlankingMode(KOVBaseUnknown* table, const KOVIDrwTableModel_var& model)
{
    const KOVDibSettingsProvider_var settings = KOVDibSettingsToolbox::GetDibSettingsProvider(table);
    KOVDrwBlankingMode mode = KOVBlankingOff;
    if (!settings || settings->IsBlankingActive()) model->GetBlankingMode(mode);
    return mode == KOVBlankingDefault || mode == KOVBlankingFull ? mode + 1 : 0;
}

// Needs data.angle and data.orientationReference filled in by the caller, as the folded branch
// below reads both.
void ReadContext(KOVBaseUnknown* table, const KOVIAnn2DPresentationContext_var& context, KOVDrwAnnotationVisuData& data)
{
    data.scaleKind = KOVDibTolerances::GetScaleFromObject(context.GetObject());
    double x = 1, y = 1, angle = 0;
    const HRESULT scaled = KOVDrwAnnToolbox::GetScaleForAnnotation(table, x, y);
    context->GetAngle(angle);
    context->IsMirrored(data.contextMirror);
    data.contextFolded = context->IsInheritedTransformation() != 0;
    // An unfolded context brings its own scale, angle and position, and nothing is asked of the
    // sheet view. The rest of the method is for a table that inherits its transformation.
    if (!data.contextFolded) {
        data.scaleX = float(x);
        data.scaleY = float(y);
        data.viewAngle = float(angle);
        context->GetPosition(data.contextPositionX, data.contextPositionY);
        return;
    }
    if (x != y) KOVAnnAssert("BOOL IS FALSE", "Non-uniform scaling not supported");
    const KOVSheetView view = KOVGetSheetView(table);
    // The texts are scaled against the view: a view scale of 0.5 gives 2. A scale of 0 counts as 1
    // to avoid the division.
    data.textScale = view.GetScale() == 0 ? 1 : float(1 / view.GetScale());
    data.contextMirror = view.IsFromBehind();
    data.viewAngle = 0;
    // Without a scale the angle keeps the table's own value and viewAngle stays 0.
    if (scaled != S_OK) return;
    data.angle = float(view.GetAngleHere(data.angle, data.orientationReference));
    // To turn a table over, one mirror is as good as the other.
    data.viewAngle = float(view.mirroring > 1 ? view.angle + KOVPI : view.angle);
}

} // namespace

HRESULT KOVDrwTableServices::FillVisuData(KOVBaseUnknown* feature, KOVDrwAnnotationVisuData& data)
{
    const KOVIDrwTable_var table(feature);
    const KOVIDrwTableModel_var model(feature);
    KOVIDrwStandard_var standard;
    // Nothing has been written to data when this fails.
    if (!KOVCheckHandle(table) || !KOVCheckHandle(model) || !KOVCheckSuccess(table->GetStandard(standard)) ||
        !KOVCheckHandle(standard))
        return E_UNEXPECTED;

    model->GetVersion(data.version);
    model->GetAutoFlip(data.autoFlip);
    data.blankingMode = ReadBlankingMode(feature, model);
    // A standard without this key gives no margin instead of a failure.
    if (Failed(KOVAnnModelToolbox::GetStandardValueFromKey(standard, "Annotation.BlankBackground.AroundValue.Margin",
                                                           data.blankingMargin)))
        data.blankingMargin = 0;
    double x = 0, y = 0;
    table->GetPosition(x, y);
    data.positionX = float(x);
    data.positionY = float(y);
    data.angle = float(table->GetOrientation() * KOVDegreeToRadian);
    table->GetOrientationReference(data.orientationReference);
    table->GetAnchorPoint(data.anchorPoint);
    KOVDrwScaleMode scaleMode = KOVScaleNotApplied;
    model->GetScaleMode(scaleMode);
    data.followAnnotationScale = scaleMode != KOVScaleNotApplied;

    KOVIAnn2DPresentationContext_var context;
    table->Get2DPresentationContext(context);
    if (context) ReadContext(feature, context, data);

    if (const KOVIAnnVisuPriority_var annotation{feature}) {
        KOVVisuPriorities priorities;
        KOVAnnVisuToolbox::GetVisuPriority(annotation, priorities);
        data.visuPriority = int(priorities.own);
        data.backPriority = int(priorities.back);
        data.frontPriority = int(priorities.front);
        data.minPriority = int(priorities.minimum);
        annotation->GetZBufferMode(data.zBufferMode);
    }
    return S_OK;
}

// Appends to points without clearing them. With sides, r rows and c columns give 4r + 4c points,
// the four corners included: 3 rows and 2 columns give 20.
HRESULT KOVDrwTableServices::ComputeFramePoints(const KOVListValKOVMathPoint2D& corners,
                                                const KOVRawColldouble& rowHeights,
                                                const KOVRawColldouble& columnWidths, bool withSides,
                                                KOVListValKOVMathPoint2D& points)
{
    if (corners.Size() != 4) return S_OK;
    // The corners come in pairs, 1 and 2, then 3 and 4. Swapping the last two makes a closed
    // contour instead of a crossed one.
    const KOVListValKOVMathPoint2D around = {corners[1], corners[2], corners[4], corners[3]};
    points.Append(around);
    if (!withSides) return S_OK;

    // The middle of each line that a side passes, and the bounds between them.
    auto addSide = [&](KOVMathPoint2D from, KOVMathPoint2D to, const auto& sizes, bool isForward) {
        const int count = sizes.Size();
        const double length = std::accumulate(sizes.begin(), sizes.end(), 0.);
        double passed = 0;
        // Sizes are taken as shares of their sum, so they needn't be in the units of the corners.
        // If the sum is 0, the points fall on the start of the side.
        auto add = [&](double at) { points.Append(from + (to - from) * (length > 0 ? at / length : 0)); };
        for (int i = 1; i <= count; ++i) {
            // Widths of 10 and 30 give points at 5, 10 and 25 of 40 going forward, and at 15, 30
            // and 35 going backward.
            const double size = sizes[isForward ? i : count - i + 1];
            if (i > 1) add(passed);
            add(passed + size / 2);
            passed += size;
        }
    };
    // The contour runs against the numbering on two sides, hence the flags: columns count from
    // corners 1 and 3, rows from corners 3 and 4.
    addSide(around[1], around[2], columnWidths, true);
    addSide(around[2], around[3], rowHeights, false);
    addSide(around[3], around[4], columnWidths, false);
    addSide(around[4], around[1], rowHeights, true);
    return S_OK;
}
