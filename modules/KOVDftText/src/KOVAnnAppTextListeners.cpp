// What texts with application keys hear of the sources of these.
#include "KOVAnnAppTextPLMMEL.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDibVisuToolbox.h"
#include "KOVIInstance.h"
#include "KOVIInstanceAttributes.h"
#include "KOVModifyCellChanged.h"
#include <algorithm>

namespace {

class KOVEDrwTextInstanceListener : public KOVIInstanceListener {
public:
    using KOVIInstanceListener::KOVIInstanceListener;
    HRESULT OnInstanceChange(const KOVIInstance_var&) override
    {
        KOVDibVisuEventsToolbox::DispatchNotification(this, KOVModifyCellChanged(this));
        return S_OK;
    }
};

} // namespace

KOVAnnAppTextPLMMEL_var KOVAnnAppTextPLMMEL::Create(const KOVBaseUnknown_var& text,
                                                    const KOVIInstanceAttributes_var& plmAttributes)
{
    if (!KOVCheckHandle(text) || !KOVCheckHandle(plmAttributes)) return nullptr;
    const KOVAnnAppTextPLMMEL_var listener(new KOVAnnAppTextPLMMEL(text, plmAttributes));
    const bool isSet = KOVCheckSuccess(listener->SetEventFilter({KOVPLMAttributes, KOVPLMModified})) &&
                       KOVCheckSuccess(listener->SetCommitMode(1));
    return isSet ? listener : nullptr;
}

void KOVAnnAppTextPLMMEL::OnModelerEvents(const KOVListValKOVPLMModelerEvent& events)
{
    const KOVBaseUnknown_var text = text_.Get(), plmAttributes = plmAttributes_.Get();
    const bool isMeant = text && std::any_of(events.begin(), events.end(), [&](const KOVPLMModelerEvent& event) {
                             return event.GetActionType() == KOVPLMModified && event.GetObjects().Locate(plmAttributes);
                         });
    if (isMeant)
        KOVDibVisuEventsToolbox::DispatchNotification(text.GetObject(), KOVModifyCellChanged(text.GetObject()));
}

KOV_BOA(KOVIInstanceListener, KOVEDrwTextInstanceListener, "DrwText")
