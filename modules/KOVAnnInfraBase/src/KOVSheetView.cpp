/*
 * Works out how an annotation appears on the sheet: its scales, angle, mirroring and the angle of
 * upright letters. A view starts from the annotation's own context and takes in the symbols around
 * it, one after the other outwards. A KOVShownElsewhere replaces that answer for one context, for
 * instance while a ditto shows it. These objects form a chain from Current through outer_, which
 * is searched before anything is computed.
 */
#include "KOVSheetView.h"
#include "CORBAAny.h"
#include "KOVAnnGeoToolbox.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnotVersions.h"
#include "KOVDibTolerances.h"
#include "KOVDrwAnnToolbox.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIDrwTableModel.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIProperty.h"
#include "KOVPlacement.h"

namespace {

/// A setting of a symbol itself: through its text properties, some kinds tell those of their master in its place.
int ReadSetting(const KOVBaseUnknown_var& symbol, const char* name, int least, int most)
{
    const KOVIProperty_var properties = symbol;
    CORBAAny stored;
    if (!properties || properties->GetValue(name, stored) != S_OK) return least;
    const std::uint16_t* const value = stored.Get<std::uint16_t>();
    // A missing value, one of another type or one out of range counts as the least: for a range of
    // 0 to 3, a stored 7 gives 0.
    return value && *value >= least && *value <= most ? *value : least;
}

// The result is used as bits: 1 flips y and 2 flips x, see GetMatrix. A context that says it is
// mirrored gives 1, whatever the settings hold.
int GetMirroring(const KOVIAnn2DPresentationContext_var& context)
{
    bool isMirrored = false;
    context->IsMirrored(isMirrored);
    if (isMirrored) return 1;
    KOVDrwMirroringDefinition mirroring = KOVMirroringNone;
    if (KOVIAnn2DSymbol_var(context))
        mirroring = KOVDrwMirroringDefinition(ReadSetting(context, "MirrorMode", KOVMirroringNone, KOVMirroringBoth));
    else if (const KOVIDrwTextProperties_var properties = context)
        properties->GetMirroring(mirroring);
    return mirroring >= KOVMirroringNone && mirroring <= KOVMirroringBoth ? mirroring - KOVMirroringNone : 0;
}

/// What lies in a view or symbol that scales it so.
KOVSheetView See(const KOVIAnn2DPresentationContext_var& context, double scaleX, double scaleY)
{
    KOVSheetView view{scaleX, scaleY, GetMirroring(context)};
    context->GetAngle(view.angle);
    int type = KOVContextView;
    context->GetIntegerOption1(type);
    view.isStretched = type == KOVContextSymbol && scaleX - scaleY > GetAnnTolerance(KOVAnnRatio);
    const KOVIAnn2DSymbol_var symbol = context;
    if (!symbol) return view;

    // Recurses through KOVGetSheetView until a context is no symbol. With scales applied, 2 in a
    // symbol that is itself shown at 3 becomes 6.
    const KOVSheetView around = KOVGetSheetView(symbol);
    view.isStretched |= around.isStretched;
    if (ReadSetting(symbol, "ScaleMode", KOVScaleNotApplied, KOVScaleApplied) == KOVScaleApplied) {
        view.scaleX *= around.scaleX;
        view.scaleY *= around.scaleY;
    }
    if (!context->IsSheetOrientationActive()) return view; // one of an older document sees no further
    KOVIAnn2DPresentationContext_var outer;
    symbol->Get2DPresentationContext(outer);
    int reference = 1;
    if (outer && outer->IsInheritedTransformation() != 0) symbol->GetOrientationReference(reference);
    view.angle = around.GetAngleOnSheet(around.GetAngleHere(view.angle, reference));
    view.uprightAngle = around.uprightAngle;
    // Mirroring twice the same way cancels out (1 ^ 1 = 0), while both ways together (1 ^ 2 = 3)
    // amount to half a turn.
    view.mirroring ^= around.mirroring;
    return view;
}

} // namespace

bool KOVSheetView::IsStep(const KOVMathVector2D& way) const
{
    // A scale below 1 doesn't shrink the step: at scale 10 a way of 0.01 counts as 0.1, at scale
    // 0.1 it still counts as 0.01.
    return way.Norm() * std::max(GetScale(), 1.) >= GetDibTolerance(DibLength);
}

KOVMath2x2Matrix KOVSheetView::GetMatrix() const
{
    const double x = mirroring & 2 ? -scaleX : scaleX, y = mirroring & 1 ? -scaleY : scaleY;
    // Scale and mirroring act first, along the annotation's own axes, and the rotation follows.
    return KOVMath2x2Matrix::Rotation(angle) * KOVMath2x2Matrix({x, 0}, {0, y});
}

// The lengths of the columns are the scales, and a negative determinant means one mirroring.
// Flipping x or y would both describe it, with angles half a turn apart; the one chosen keeps the
// angle within a quarter turn of zero. Columns (-1, 0) and (0, 1) give mirroring 2 at angle 0, not
// mirroring 1 at half a turn.
KOVSheetView KOVSheetView::FromMatrix(const KOVMath2x2Matrix& matrix)
{
    const KOVMathVector2D x = matrix.GetFirstColumn();
    KOVSheetView view{x.Norm(), matrix.GetSecondColumn().Norm()};
    view.angle = KOVMathI2D.GetAngleTo(x);
    if (matrix.GetDeterminant() >= 0) return view;
    const bool isTurnedRound = x.GetX() < 0;
    view.mirroring = isTurnedRound ? 2 : 1;
    if (isTurnedRound) view.angle = KOVMathI2D.GetAngleTo(x * -1);
    return view;
}

KOVSheetView KOVGetSheetView(const KOVBaseUnknown_var& annotation)
{
    KOVIAnn2DPresentationContext_var context;
    KOVAnnModelToolbox::Get2DPresentationContext(annotation.GetObject(), context);
    if (!context) return {};
    if (const KOVSheetView* const elsewhere = KOVShownElsewhere::Find(context)) return *elsewhere;
    double x = 1, y = 1;
    // The context's own scale is the fallback when the toolbox finds none for the annotation.
    if (Failed(KOVDrwAnnToolbox::GetScaleForAnnotation(annotation.GetObject(), x, y))) context->GetScale(x, y);
    return See(context, x, y);
}

// The matrix undoes that of the view and then turns by the upright angle. Seen through the view,
// the two cancel out and only the upright rotation is left, so what is placed this way appears
// unscaled and unmirrored on the sheet.
KOVMathTransformation2D KOVGetUprightPlace(const KOVIDrwAnnotation_var& annotation)
{
    double x = 0, y = 0;
    annotation->GetPosition(x, y);
    const KOVSheetView view = KOVGetSheetView(annotation);
    KOVMathTransformation2D fromSheet;
    KOVMathTransformation2D(view.GetMatrix(), KOVMathVector2D()).GetInverse(fromSheet);
    return {fromSheet.GetMatrix() * KOVMath2x2Matrix::Rotation(view.uprightAngle), KOVMathVector2D(x, y)};
}

// Differs from KOVGetSheetView in that the scale comes straight from the context, as there is no
// annotation to ask about.
KOVSheetView KOVGetSheetViewIn(const KOVIAnn2DPresentationContext_var& context)
{
    if (!context) return {};
    if (const KOVSheetView* const elsewhere = KOVShownElsewhere::Find(context)) return *elsewhere;
    double x = 1, y = 1;
    context->GetScale(x, y);
    return See(context, x, y);
}

// --- elsewhere

KOVShownElsewhere::KOVShownElsewhere(const KOVIAnn2DPresentationContext_var& context, const KOVSheetView& view,
                                     const KOVBaseUnknown* shower)
    : context_(context ? context->GetImpl() : nullptr), shower_(shower ? shower->GetImpl() : nullptr), view_(view)
{
    // Without a context the chain stays as it was.
    if (context_) Current = this;
}

namespace {

/// Older tables are shown as they are in the detail.
bool IsOlderTable(const KOVIDrwTableModel_var& table)
{
    int version = KOVSince::TablesInDittos;
    // A table whose version can't be read counts as a newer one.
    return table && Succeeded(table->GetVersion(version)) && version < KOVSince::TablesInDittos;
}

/// Has something stand in a ditto as it does in the detail, while its letters follow the sheet.
void StandAsInDetail(const KOVBaseUnknown_var& annotation, KOVSheetView& inDitto)
{
    // Relies on the new object not being in the chain yet; otherwise this would find the ditto's
    // view instead of the detail's. Angle and mirroring stay those of the ditto.
    const KOVSheetView inDetail = KOVGetSheetView(annotation);
    inDitto.scaleX = inDetail.scaleX;
    inDitto.scaleY = inDetail.scaleY;
    inDitto.isStretched = inDetail.isStretched;
    inDitto.uprightAngle = inDitto.GetAngleOnSheet(inDetail.GetAngleHere(0, 0));
}

} // namespace

KOVShownElsewhere::KOVShownElsewhere(const KOVBaseUnknown_var& annotation, const KOV3x3Matrix& matrix,
                                     const KOVBaseUnknown* ditto)
    : shower_(ditto ? ditto->GetImpl() : nullptr),
      view_(KOVSheetView::FromMatrix(KOVToTransformation(matrix).GetMatrix()))
{
    KOVIAnn2DPresentationContext_var context;
    KOVAnnModelToolbox::Get2DPresentationContext(annotation.GetObject(), context);
    // Within the same ditto the view already in force stays, so nested parts don't replace it.
    if (!context || (Current && Current->shower_ == shower_)) return;
    if (Current) view_.uprightAngle = Current->view_.uprightAngle; // the ditto lies in a symbol that another one shows
    const bool isOlderTable = IsOlderTable(annotation);
    if (isOlderTable && !view_.IsFromBehind()) { // they only had to lose their mirror writing
        // Hides the chain so that the next line sees the table as it is in the detail. If that
        // isn't from behind, Current stays null and no replaced view applies.
        Current = nullptr;
        if (!KOVGetSheetView(annotation).IsFromBehind()) return;
        Current = outer_;
    }
    if (isOlderTable || KOVIAnn2DSymbol_var(annotation)) StandAsInDetail(annotation, view_);
    // Registered last, since the code above still needs the views without this one.
    context_ = context->GetImpl();
    Current = this;
}

// True when symbol scales and its own upright direction are the same here as at its place, and
// just the mirroring or the angle differs. The shown view must be read before the Pause is made,
// its own view after it.
bool KOVShownElsewhere::TurnsLettersAlone(const KOVIAnn2DPresentationContext_var& symbol)
{
    if (!Current) return false;
    const KOVSheetView shown = KOVGetSheetViewIn(symbol);
    const Pause atItsPlace;
    const KOVSheetView own = KOVGetSheetViewIn(symbol);
    const auto isSame = [](double first, double second) { return std::abs(first - second) < 1e-9; };
    return isSame(shown.scaleX, own.scaleX) && isSame(shown.scaleY, own.scaleY) &&
           isSame(shown.GetAngleHere(0, 0), own.GetAngleHere(0, 0)) &&
           (shown.mirroring != own.mirroring || !isSame(shown.angle, own.angle));
}

// Searches from the innermost object outwards, so the latest one for a context wins.
// Implementations are compared because handles to different interfaces can stand for the same
// object. The callers here have checked the context for null.
const KOVSheetView* KOVShownElsewhere::Find(const KOVIAnn2DPresentationContext_var& context)
{
    for (const KOVShownElsewhere* each = Current; each; each = each->outer_)
        if (each->context_ == context->GetImpl()) return &each->view_;
    return nullptr;
}
