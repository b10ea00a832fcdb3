// What texts with application keys hear of the sources of these.
#include "KOVAnnAppTextPLMMEL.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDibVisuToolbox.h"
#include "KOVIInstance.h"
#include "KOVIInstanceAttributes.h"
#include "KOVISpecObject.h"
#include "KOVModifyCellChanged.h"
#include <algorithm>

namespace {

/// Has a text read its keys anew with the next update, and shown anew at once.
void Renew(KOVBaseUnknown* text)
{
    // The mark comes before the event, so that whoever reacts to the event already finds the text
    // out of date.
    KOVISpecObject_var(text)->SetUpToDate(false);
    KOVDibVisuEventsToolbox::DispatchNotification(text, KOVModifyCellChanged(text));
}

class KOVEDrwTextInstanceListener : public KOVIInstanceListener {
public:
    using KOVIInstanceListener::KOVIInstanceListener;
    // The instance that changed isn't looked at: the extension sits on the text itself, so each
    // report makes that text stale.
    HRESULT OnInstanceChange(const KOVIInstance_var&) override { return Renew(this), S_OK; }
};

} // namespace

KOVAnnAppTextPLMMEL_var KOVAnnAppTextPLMMEL::Create(const KOVBaseUnknown_var& text,
                                                    const KOVIInstanceAttributes_var& plmAttributes)
{
    if (!KOVCheckHandle(text) || !KOVCheckHandle(plmAttributes)) return nullptr;
    const KOVAnnAppTextPLMMEL_var listener(new KOVAnnAppTextPLMMEL(text, plmAttributes));
    // A listener that refuses one of the two settings is given up, and the caller gets null, just
    // as for a null text or null attributes.
    const bool isSet = KOVCheckSuccess(listener->SetEventFilter({KOVPLMAttributes, KOVPLMModified})) &&
                       KOVCheckSuccess(listener->SetCommitMode(1));
    return isSet ? listener : nullptr;
}

void KOVAnnAppTextPLMMEL::OnModelerEvents(const KOVListValKOVPLMModelerEvent& events)
{
    // The text may be null by now; the events are then not searched at all.
    const KOVBaseUnknown_var text = text_.Get(), plmAttributes = plmAttributes_.Get();
    const bool isMeant = text && std::any_of(events.begin(), events.end(), [&](const KOVPLMModelerEvent& event) {
                             // Both the kind of the event and its objects have to match. However
                             // many events of a batch do, the text is renewed once.
                             return event.GetActionType() == KOVPLMModified && event.GetObjects().Locate(plmAttributes);
                         });
    if (isMeant) Renew(text.GetObject());
}

KOV_BOA(KOVIInstanceListener, KOVEDrwTextInstanceListener, "DrwText")
