#pragma once
#include "KOVIPLMModelerEventListener.h"

KOV_DECLARE_HANDLE(KOVAnnAppTextPLMMEL);
KOV_DECLARE_HANDLE(KOVIInstanceAttributes);

/// Shows a text anew when the product whose attributes it shows was changed. Holds neither of them.
class KOVAnnAppTextPLMMEL : public KOVPLMModelerEventListenerAdaptor {
public:
    /// Null without a text or attributes.
    static KOVAnnAppTextPLMMEL_var Create(const KOVBaseUnknown_var& text,
                                          const KOVIInstanceAttributes_var& plmAttributes);
    void OnModelerEvents(const KOVListValKOVPLMModelerEvent& events) override;

private:
    KOVAnnAppTextPLMMEL(const KOVBaseUnknown_var& text, const KOVBaseUnknown_var& plmAttributes)
        : text_(text), plmAttributes_(plmAttributes)
    {
    }

    const KOVBaseUnknown_WR text_, plmAttributes_;
};
