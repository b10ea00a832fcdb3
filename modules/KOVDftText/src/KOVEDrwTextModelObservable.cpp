/*
 * Passes events of a text or table on to those who have registered for them. Every event method
 * goes through Notify with two method pointers: its own, to repeat the event on the father, and
 * the matching one of the listener. For a text in a cell the table thus tells its listeners first,
 * and the text's own follow. A new event needs a method of this kind and its counterpart in the
 * listener interface.
 */
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDibObservable.h"
#include "KOVIDrwTextModelListener.h"
#include "KOVIDrwTextModelObservable.h"
#include "KOVISpecObject.h"

namespace {

/// Tells the listeners of a text or table; those of a table also hear of the texts in its cells, and first.
class KOVEDrwTextModelObservable : public KOVIDrwTextModelObservable {
    using Observable = KOVIDrwTextModelObservable;
    using Listener = KOVIDrwTextModelListener;

public:
    using KOVIDrwTextModelObservable::KOVIDrwTextModelObservable;

    HRESULT AddListener(KOVBaseUnknown* listener) override
    {
        // A null listener and one that the list does not accept are both reported and give
        // E_UNEXPECTED.
        const bool isThere = KOVCheckPointer(listener) && KOVCheckSuccess(listeners_.Add(listener));
        return isThere ? S_OK : E_UNEXPECTED;
    }
    HRESULT RemoveListener(KOVBaseUnknown* listener) override
    {
        if (!KOVCheckPointer(listener)) return E_UNEXPECTED;
        // The outcome isn't looked at, so the call gives S_OK whether or not the listener was
        // registered.
        listeners_.Remove(listener);
        return S_OK;
    }

    HRESULT NotifyAfterRefresh() override { return Notify(&Observable::NotifyAfterRefresh, &Listener::OnAfterRefresh); }
    HRESULT NotifyAfterUndoRedo() override
    {
        return Notify(&Observable::NotifyAfterUndoRedo, &Listener::OnAfterUndoRedo);
    }
    HRESULT NotifyAfterSymbolInsertion() override
    {
        return Notify(&Observable::NotifyAfterSymbolInsertion, &Listener::OnAfterSymbolInsertion);
    }
    HRESULT NotifyAfterFrameModification() override
    {
        return Notify(&Observable::NotifyAfterFrameModification, &Listener::OnAfterFrameModification);
    }
    HRESULT NotifyAfterSelectionChange() override
    {
        return Notify(&Observable::NotifyAfterSelectionChange, &Listener::OnAfterSelectionChange);
    }
    HRESULT NotifyAfterParmLinkInsertion() override
    {
        return Notify(&Observable::NotifyAfterParmLinkInsertion, &Listener::OnAfterParmLinkInsertion);
    }
    HRESULT NotifyAfterParmLinkSelection() override
    {
        return Notify(&Observable::NotifyAfterParmLinkSelection, &Listener::OnAfterParmLinkSelection);
    }
    HRESULT NotifyAfterPointedParmDeleted() override
    {
        return Notify(&Observable::NotifyAfterPointedParmDeleted, &Listener::OnAfterPointedParmDeleted);
    }
    HRESULT NotifyAfterParmIntLinkModified() override
    {
        return Notify(&Observable::NotifyAfterParmIntLinkModified, &Listener::OnAfterParmIntLinkModified);
    }
    HRESULT NotifyAfterParmExtLinkModified() override
    {
        return Notify(&Observable::NotifyAfterParmExtLinkModified, &Listener::OnAfterParmExtLinkModified);
    }

private:
    HRESULT Notify(HRESULT (Observable::*notify)(), HRESULT (Listener::*hear)())
    {
        const KOVISpecObject_var feature(this);
        // Null if there is no father or it can't be observed; the event then stays with this
        // object.
        const KOVIDrwTextModelObservable_var father = feature ? feature->GetFather() : nullptr;
        // Calls the same event on the father, which runs its own Notify and so goes further up if
        // its father can be observed too. If that fails, the listeners of this object are not
        // told.
        if (father && !KOVCheckSuccess((father.Get()->*notify)())) return E_UNEXPECTED;
        listeners_.Tell([hear](const KOVBaseUnknown_var& observer) {
            // An observer without the listener interface is passed over. What a listener returns
            // is ignored, so a failure of one does not change the result.
            if (const KOVIDrwTextModelListener_var listener = observer) (listener.Get()->*hear)();
        });
        return S_OK;
    }

    // Belongs to this object alone: a table and the texts in its cells have separate lists.
    KOVDibObservable listeners_;
};

} // namespace

KOV_BOA(KOVIDrwTextModelObservable, KOVEDrwTextModelObservable, "DrwText", "DrwTable")
