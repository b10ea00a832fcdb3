// What a text hears of: its activity, the links that it shows, the sources of its application keys.
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrwActivitySubscription.h"
#include "KOVIAnnApplicativeTextModel.h"
#include "KOVIDibSheetsContainer.h"
#include "KOVIDrwParmLink.h"
#include "KOVIDrwParmLinkModelObservable.h"
#include "KOVIDrwParmLinks.h"
#include "KOVIDrwPrivateText.h"
#include "KOVTracedObject.h"

namespace {

const KOVTrace Trace("DRW_TextSubscriber", "Traces for Text subscriber activity follow up");

// The two overrides mirror each other: what one adds to links and application keys, the other has
// to take away. A new source of notifications needs a step in both.
class KOVEDrwTextSubscriber : public KOVDrwActivitySubscription {
public:
    using KOVDrwActivitySubscription::KOVDrwActivitySubscription;

    // A failure of the base class is reported, but links and keys are connected all the same, and
    // the base result is what the caller gets.
    HRESULT DoConnection() override
    {
        const KOVTracedScope scope(Trace, "KOVEDrwTextSubscriber::DoConnection", this);
        const HRESULT result = KOVDrwActivitySubscription::DoConnection();
        if (Failed(result)) KOVCheckMessage("KOVDrwActivitySubscription::DoConnection should never fail");
        ForEachLink(&KOVIDrwParmLinkModelObservable::AddListener);
        // The assignment asks the text for the interface. A text that doesn't offer it simply has
        // no keys to connect.
        if (const KOVIAnnApplicativeTextModel_var keys = this) keys->ConnectKeys();
        return result;
    }

    // The links are listed anew here, so listeners are removed from those that the text has at
    // this moment. A link taken out of the text earlier isn't reached.
    HRESULT RemoveConnection() override
    {
        const KOVTracedScope scope(Trace, "KOVEDrwTextSubscriber::RemoveConnection", this);
        const HRESULT result = KOVDrwActivitySubscription::RemoveConnection();
        if (Failed(result)) KOVCheckMessage("KOVDrwActivitySubscription::RemoveConnection should never fail");
        ForEachLink(&KOVIDrwParmLinkModelObservable::RemoveListener);
        if (const KOVIAnnApplicativeTextModel_var keys = this) keys->DisconnectKeys();
        return result;
    }

private:
    // Takes the change as a pointer to a member function, so that adding and removing walk through
    // the same links and pass the same listener. Links that can't be observed are skipped.
    void ForEachLink(HRESULT (KOVIDrwParmLinkModelObservable::*change)(KOVBaseUnknown*))
    {
        const KOVIDrwParmLinks_var links(this);
        if (!links) return;
        for (const KOVIDrwParmLink_var& link : links->GetParmLinks())
            if (const KOVIDrwParmLinkModelObservable_var observable = link) ((*observable).*change)(GetImpl());
    }
};

/// The number of sheets and that of the text's own change with the sheets.
class KOVEDrwTextSheetObserver : public KOVIDibSheetsContainerObserver {
public:
    using KOVIDibSheetsContainerObserver::KOVIDibSheetsContainerObserver;
    HRESULT OnSheetAdded(const KOVBaseUnknown_var&) override { return UpdateKeys(nullptr); }
    // Only a removal names a sheet, so that the new values are worked out with that sheet
    // excluded. The other events pass null and exclude none.
    HRESULT OnSheetRemoved(const KOVBaseUnknown_var& sheet) override { return UpdateKeys(sheet); }
    HRESULT OnSheetMoved(const KOVBaseUnknown_var&) override { return UpdateKeys(nullptr); }
    HRESULT OnSheetRenamed(const KOVBaseUnknown_var&) override { return UpdateKeys(nullptr); }

private:
    HRESULT UpdateKeys(const KOVBaseUnknown_var& excluded)
    {
        const KOVIDrwPrivateText_var text(this);
        return KOVCheckHandle(text) ? text->UpdateValuesAppKey(excluded) : E_UNEXPECTED;
    }
};

} // namespace

KOV_BOA(KOVIDrwSubscriber, KOVEDrwTextSubscriber, "DrwText")
KOV_BOA(KOVIDibSheetsContainerObserver, KOVEDrwTextSheetObserver, "DrwText")
