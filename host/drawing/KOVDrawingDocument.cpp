/*
 * Builds a drawing as a tree of features, with sheets in a list on the root and views in a list on
 * their sheet, and tells observers how the list of sheets changes. CreateSheet and MoveSheet edit
 * the list first and then call Notify on the observable of the root, which tells its observers and
 * raises the counter for title blocks. A removal arrives from the other side: the life cycle
 * extension announces the deletion, and the callback that CreateSheet leaves on a sheet passes it
 * on as OnSheetRemoved.
 */
#include "KOVDrawingDocument.h"
#include "KOVBinding.h"
#include "KOVDibModelerUndoRedoServices.h"
#include "KOVDibObservable.h"
#include "KOVDibVisuToolbox.h"
#include "KOVFeatureContainer.h"
#include "KOVIAlias.h"
#include "KOVIDftViewPositioning.h"
#include "KOVIDibSheetsContainer.h"
#include "KOVIDibUpdateStatusGatherer.h"
#include "KOVIModelEvents.h"
#include "KOVKeysDrawing.h"
#include "KOVKeysSheet.h"
#include "KOVKeysView.h"
#include "KOVMath2D.h"
#include "KOVNotification.h"
#include "KOVSpecLifeCycleObjectExt.h"
#include "KOVSteps.h"
#include "KOVUpdateRun.h"

namespace {

namespace Keys = KOVKeySetDraftCatalog;

class KOVEDrawingSheets : public KOVIDibSheetsContainer {
public:
    using KOVIDibSheetsContainer::KOVIDibSheetsContainer;
    HRESULT GetNumberOfSheets(int& count) override
    {
        count = KOVISpecAttrAccess_var(this)->GetListSize(Keys::DrawingSheets);
        return S_OK;
    }
    HRESULT GetSheetNumber(const KOVIDibViewsContainer_var& sheet, int& number) override
    {
        // Positions count from 1, so 0 means that the sheet isn't in this drawing; `number` is
        // then left as it was.
        const int position = KOVISpecAttrAccess_var(this)->GetPositionInList(Keys::DrawingSheets, sheet);
        if (!position) return E_FAIL;
        number = position;
        return S_OK;
    }
};

class KOVEDrawingSheetsObservable : public KOVIDibSheetsContainerObservable {
public:
    explicit KOVEDrawingSheetsObservable(KOVBaseUnknown* drawing) : KOVIDibSheetsContainerObservable(drawing)
    {
        // Nobody has to follow how the sheets go when the whole drawing does.
        KOVIEventPublisher_var(drawing)->AddCallback(drawing, KOVDeleteNotification,
                                                     [this](auto...) { observers_ = {}; });
    }
    HRESULT Register(const KOVIDibSheetsContainerObserver_var& observer) override { return observers_.Add(observer); }
    HRESULT Unregister(const KOVIDibSheetsContainerObserver_var& observer) override
    {
        return observers_.Remove(observer);
    }
    void Notify(SheetEvent event, const KOVBaseUnknown_var& sheet) override
    {
        // The event is a pointer to a member of the observer, so one loop serves added, moved,
        // renamed and removed. The counter rises after the loop: an observer that reads
        // GetTitleBlocks while it is told still gets the old number.
        observers_.Tell([&](const KOVIDibSheetsContainerObserver_var& observer) { ((*observer).*event)(sheet); });
        if (KOVDrawingDocument* drawing = KOVDrawingDocument::Find(this)) drawing->RenewTitleBlocks();
    }

private:
    KOVDibObservable observers_;
};

/// A part of a drawing that is removed is seen no more, whoever still holds it, and what depends on it hears of it.
class KOVEDrawingLifeCycle : public KOVSpecLifeCycleObjectExt {
public:
    using KOVSpecLifeCycleObjectExt::KOVSpecLifeCycleObjectExt;
    void remove(int mode) override
    {
        const KOVUpdateRun run; // whoever follows a sheet is drawn when it has gone
        KOVSteps steps;
        // The announcements come before the base class removes the object, while listeners can
        // still ask it for its father and attributes. With another mode, such as KOVClosed,
        // nothing is announced here and the removal alone runs.
        if (mode == KOVDeleted && !IsNull()) {
            steps.Take([&] { KOVDibModelerUndoRedoServices::DispatchDibDeletionEvent(this); });
            steps.Take([&] { KOVDibVisuEventsToolbox::DispatchNotification(this, KOVDelete(this)); });
        }
        steps.Take([&] { KOVSpecLifeCycleObjectExt::remove(mode); });
        steps.End();
    }
};

class KOVESheetViews : public KOVIDibViewsContainer {
public:
    using KOVIDibViewsContainer::KOVIDibViewsContainer;
    int GetNumberOfViews() override { return KOVISpecAttrAccess_var(this)->GetListSize(Keys::SheetViews); }
};

class KOVEDocumentUpdateStatus : public KOVIDibUpdateStatusGatherer {
public:
    using KOVIDibUpdateStatusGatherer::KOVIDibUpdateStatusGatherer;
    HRESULT Register(const KOVIDibUpdateStatusAtom_var& atom) override { return atoms_.Add(atom); }
    bool IsUpToDate() override
    {
        // One atom that is out of date settles the answer; with no atoms registered the document
        // counts as up to date.
        for (const KOVBaseUnknown_var& atom : atoms_.GetObservers())
            if (!KOVIDibUpdateStatusAtom_var(atom)->IsUpToDate()) return false;
        return true;
    }

private:
    KOVDibObservable atoms_;
};

} // namespace

KOV_BOA(KOVIDibUpdateStatusGatherer, KOVEDocumentUpdateStatus, "KOVDrawingDocument")
KOV_BOA(KOVIDibSheetsContainer, KOVEDrawingSheets, "Drawing")
KOV_BOA(KOVIDibSheetsContainerObservable, KOVEDrawingSheetsObservable, "Drawing")
KOV_BOA(KOVIDibViewsContainer, KOVESheetViews, "Sheet")
KOV_BOA(LifeCycleObject, KOVEDrawingLifeCycle, "Sheet", "View", "DifGeometry")

KOVDrawingDocument::KOVDrawingDocument(const char* containerClass)
    : container_(new KOVFeatureContainer(containerClass, this)), root_(container_->CreateFeature("Drawing"))
{
}

KOVDrawingDocument::~KOVDrawingDocument()
{
    // A destructor is noexcept by default, so an error that left it would end the program.
    KOVStopErrors([this] { LifeCycleObject_var(root_)->remove(KOVClosed); });
}

KOVISpecObject_var KOVDrawingDocument::CreateSheet(const KOVUnicodeString& name, double width, double height)
{
    // Written as a negated condition so that NaN is refused too, since it fails both comparisons.
    // As both sizes are above 0 here, their sum is infinite if either one is. The test precedes
    // CreateFeature, so a refused size leaves no feature behind.
    if (!(width > 0 && height > 0 && std::isfinite(width + height))) return nullptr;
    const KOVISpecObject_var sheet = container_->CreateFeature("Sheet");
    const KOVISpecAttrAccess_var attributes = sheet;
    attributes->SetString(Keys::SheetName, name);
    attributes->SetDouble(Keys::SheetWidth, width);
    attributes->SetDouble(Keys::SheetHeight, height);
    // The sheet joins the list with its name and size already set, and OnSheetAdded follows later,
    // so observers find it complete and numbered.
    KOVISpecAttrAccess_var(root_)->SetSpecObject(Keys::DrawingSheets, sheet);

    const KOVIDibSheetsContainerObservable_var sheets = root_;
    KOVIEventPublisher_var(sheet)->AddCallback(
        root_, KOVDeleteNotification, [sheets = sheets.Get()](const char*, KOVBaseUnknown* removed, auto...) {
            sheets->Notify(&KOVIDibSheetsContainerObserver::OnSheetRemoved, removed);
        });
    sheets->Notify(&KOVIDibSheetsContainerObserver::OnSheetAdded, sheet);
    return sheet;
}

HRESULT KOVDrawingDocument::MoveSheet(const KOVISpecObject_var& sheet, int number)
{
    const KOVISpecAttrAccess_var drawing = root_;
    const int position = drawing->GetPositionInList(Keys::DrawingSheets, sheet);
    // Everything is checked before the list is touched; a refused call leaves the order as it was.
    if (!position || number < 1 || number > drawing->GetListSize(Keys::DrawingSheets)) return E_INVALIDARG;
    // The number counts in the list without the sheet. With A, B, C and A going to 3, removal
    // leaves B, C and the insertion at 3 gives B, C, A.
    drawing->RemovePosition(Keys::DrawingSheets, position);
    drawing->InsertSpecObject(Keys::DrawingSheets, sheet, number);
    KOVIDibSheetsContainerObservable_var(root_)->Notify(&KOVIDibSheetsContainerObserver::OnSheetMoved, sheet);
    return S_OK;
}

KOVISpecObject_var KOVDrawingDocument::CreateView(const KOVISpecObject_var& sheet, const KOVUnicodeString& name,
                                                  double x, double y, double scale, const char* type)
{
    // The sum is finite only if all three numbers are; infinities of opposite sign add up to NaN,
    // which is refused as well.
    if (sheet.IsNull() || !(scale > 0) || !std::isfinite(x + y + scale)) return nullptr;
    const KOVISpecObject_var view = container_->CreateFeature(type);
    KOVISpecAttrAccess_var(view)->SetString(Keys::ViewName, name);
    KOVISpecAttrAccess_var(sheet)->SetSpecObject(Keys::SheetViews, view);
    // Connected before it is placed, so that the sheet can hear of the placement that follows. The
    // 0 there is the angle.
    KOVIModelEvents_var(sheet)->ConnectTo(view.GetObject());
    KOVIDftViewPositioning_var(view)->SetPositioning(x, y, 0, scale);
    return view;
}

KOVDrawingDocument* KOVDrawingDocument::Find(KOVBaseUnknown* feature)
{
    const KOVIContainer_var container = KOVISpecObject_var(feature)->GetFeatContainer();
    // The cast gives null for a container that belongs to another kind of document.
    return container ? KOVSysDynamicCast<KOVDrawingDocument>(container->GetDocument().GetObject()) : nullptr;
}
