// The placement and the update of views, sheets and drawings.
#include "KOVBinding.h"
#include "KOVCompDrwUpdateAdapter.h"
#include "KOVDibModelerUndoRedoServices.h"
#include "KOVDibObservable.h"
#include "KOVDibViewEltFactoryAdapter.h"
#include "KOVDibVisuToolbox.h"
#include "KOVIBuild.h"
#include "KOVIDftViewPositioning.h"
#include "KOVIDibPosition2D.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVKeysDrawing.h"
#include "KOVKeysSheet.h"
#include "KOVKeysView.h"
#include "KOVMathTransformation2D.h"
#include "KOVSteps.h"
#include "KOVUpdateRun.h"
#include "KOVVisManager.h"
#include "TIEKOVIDrwUpdateListener.h"

namespace Keys = KOVKeySetDraftCatalog;

// Returns the element only once it is stored in the target's list. Null covers a missing target,
// an operation that made nothing, a pair that CanHold refuses and a failed write.
KOVBaseUnknown_var KOVDibViewEltFactoryAdapter::BuildDibViewElt(KOVDibViewEltInstantiateOp& operation)
{
    const KOVISpecAttrAccess_var target = GetFactoryTargetView();
    const KOVISpecObject_var element = operation.Instantiate();
    if (!target || !element || !CanHold(target, element)) return nullptr;
    if (Failed(target->SetSpecObject(GetElementsKey(target), element))) return nullptr;
    return element;
}

// The attribute decides and not the kind of the target: whatever has a ChildrenList gets its
// elements there, anything else under the ViewElements key.
const KOVISpecAttrKey* KOVDibViewEltFactoryAdapter::GetElementsKey(const KOVISpecAttrAccess_var& target)
{
    const KOVISpecAttrKey* const children = target->GetAttrKey("ChildrenList"); // of a template
    return children ? children : Keys::ViewElements;
}

namespace {

/// The attributes of the view that an extension serves.
template <class I> class ViewExtension : public I {
public:
    using I::I;

protected:
    KOVISpecAttrAccess_var Attributes() { return this; }
};

class KOVEViewPosition2D : public ViewExtension<KOVIDibPosition2D> {
public:
    using ViewExtension::ViewExtension;
    // The factors are read from the right: a point of the view is scaled and turned about the
    // origin and shifted last, so that the position itself is neither scaled nor turned. At
    // position (100, 50), with a half turn and scale 2, the point (10, 0) becomes (20, 0), then
    // (-20, 0), then (80, 50).
    KOVMathTransformation2D GetTransformation() override
    {
        const KOVISpecAttrAccess_var view = Attributes();
        const KOVMathVector2D position(view->GetDouble(Keys::ViewPositionX), view->GetDouble(Keys::ViewPositionY));
        return KOVMathTransformation2D(position) *
               KOVMathTransformation2D::Rotation(KOVMathO2D, view->GetDouble(Keys::ViewAngle)) *
               KOVMathTransformation2D::Scaling(KOVMathO2D, view->GetDouble(Keys::ViewScale));
    }
    HRESULT GetPosition(double& x, double& y) override
    {
        x = Attributes()->GetDouble(Keys::ViewPositionX);
        y = Attributes()->GetDouble(Keys::ViewPositionY);
        return S_OK;
    }
    // The comma stores the value first and then makes S_OK the result.
    HRESULT GetAngle(double& angle) override { return angle = Attributes()->GetDouble(Keys::ViewAngle), S_OK; }
    bool IsAngleAvailable() override { return true; }
    HRESULT GetScale(double& scale) override { return scale = Attributes()->GetDouble(Keys::ViewScale), S_OK; }
    bool IsScaleAvailable() override { return true; }
};

class KOVEViewPositioning : public ViewExtension<KOVIDftViewPositioning> {
public:
    using ViewExtension::ViewExtension;
    HRESULT Register(const KOVIDftViewPositioningObserver_var& observer) override { return observers_.Add(observer); }
    HRESULT Unregister(const KOVIDftViewPositioningObserver_var& observer) override
    {
        return observers_.Remove(observer);
    }
    // All four values are checked before anything is touched, so after E_INVALIDARG the view is as
    // it was and nobody was told. Each later step runs on its own, and what one of them raised is
    // held back until the end.
    HRESULT SetPositioning(double x, double y, double angle, double scale) override
    {
        // Written as a negation, the first test turns away NaN as well as zero and negative
        // scales. The sum tests two values at once: it can't be finite when the angle or the scale
        // is infinite or NaN.
        if (!(scale > 0) || !KOVMathPoint2D(x, y).IsFinite() || !std::isfinite(angle + scale)) return E_INVALIDARG;
        KOVSteps steps;
        // This goes out while the attributes still hold the old placement.
        steps.Take([this] { KOVDibModelerUndoRedoServices::DispatchDibModificationEvent(this); });
        const KOVISpecAttrAccess_var view = Attributes();
        // Has to be worked out before the values are written, since afterwards both comparisons
        // would hold. The comparison is exact: a move from (0, 0) to (10, 0) at the same angle and
        // scale leaves the annotations alone, a scale that goes from 1 to 2 marks them.
        const bool isOnlyMoved = view->GetDouble(Keys::ViewAngle) == angle && view->GetDouble(Keys::ViewScale) == scale;
        const std::pair<const KOVISpecAttrKey*, double> values[] = {
            {Keys::ViewPositionX, x}, {Keys::ViewPositionY, y}, {Keys::ViewAngle, angle}, {Keys::ViewScale, scale}};
        // Key and value are copied into captures of their own, because a lambda can't capture
        // structured bindings directly before C++20.
        for (const auto& [key, value] : values)
            steps.Take([&, key = key, value = value] { view->SetDouble(key, value); });
        if (!isOnlyMoved) MarkAnnotations(steps);
        const KOVUpdateRun run; // texts that show the view are drawn when its picture has its place too
        // Observers are told after all four values are written, so one that reads the view back
        // finds the whole new placement and not a mixture.
        steps.Take([this] {
            observers_.Tell(
                [](const KOVIDftViewPositioningObserver_var& observer) { observer->OnPositioningChanged(); });
        });
        steps.Take([this] { KOVDibVisuEventsToolbox::DispatchModify(this, KOVIDftViewPositioning::ClassId()); });
        steps.End();
        return S_OK;
    }

private:
    /// Annotations keep their size and stand upright on the sheet: in a view that is scaled or turned they change, and
    /// so do the dittos that show some.
    void MarkAnnotations(KOVSteps& steps)
    {
        for (const KOVISpecObject_var& element : Attributes()->GetSpecObjectList(Keys::ViewElements)) {
            // Plain geometry is skipped, as the transformation of the view carries it along.
            // Dittos count as geometry too but may contain annotations, so they are marked with
            // everything that isn't geometry.
            if (element->IsAKindOf("DifGeometry") && !element->IsAKindOf("DifDitto")) continue;
            steps.Take([&element] { element->SetUpToDate(false); });
            steps.Take([&element] { KOVVisManager::MarkOutdated(element); });
        }
    }

    KOVDibObservable observers_;
};

/// A drawing is updated with its sheets, a sheet with its views, a view with the elements that are declared to it.
class KOVEDrawingDrwUpdate : public KOVCompDrwUpdateAdapter {
public:
    using KOVCompDrwUpdateAdapter::KOVCompDrwUpdateAdapter;
    KOVListValKOVISpecObject_var GetListDependencies() override
    {
        const KOVISpecAttrAccess_var attributes(this);
        if (IsAKindOf("Drawing")) return attributes->GetSpecObjectList(Keys::DrawingSheets);
        if (IsAKindOf("Sheet")) return attributes->GetSpecObjectList(Keys::SheetViews);
        // A view doesn't read its element list here: it depends on what was declared through
        // AddUpdateDependencies and still exists.
        KOVListValKOVISpecObject_var elements;
        for (const KOVBaseUnknown_var& element : GetDeclaredDependencies()) elements.Append(element);
        return elements;
    }
};

} // namespace

// The first three classes derive from the interface that they are bound to. KOVEDrawingDrwUpdate
// doesn't derive from KOVIDrwUpdateListener and only has methods that match it, hence the tie.
KOV_BOA(KOVIDibPosition2D, KOVEViewPosition2D, "View")
KOV_BOA(KOVIDftViewPositioning, KOVEViewPositioning, "View")
KOV_BOA(KOVIDrwUpdateObservable, KOVEDrawingDrwUpdate, "Drawing", "Sheet", "View")
KOV_TIE(KOVIDrwUpdateListener, KOVEDrawingDrwUpdate, "Drawing", "Sheet", "View")
