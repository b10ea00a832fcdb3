#include "KOVAnnModelEventsImpl.h"
#include "KOVBinding.h"
#include "KOVDrwTextEditNotifications.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIDrwSubString.h"
#include "KOVISpecObject.h"
#include "TIEKOVIModelEvents.h"

namespace {

/// What a text tells. Its selection begins and ends with its edition.
class KOVEDrwTextModelEvents : public KOVAnnModelEventsImpl {
public:
    using KOVAnnModelEventsImpl::KOVAnnModelEventsImpl;

    void Dispatch(const KOVNotification& notification) override
    {
        const auto* modify = dynamic_cast<const KOVModify*>(&notification);
        const bool isOwn = modify && modify->GetModelObject() == this;
        const bool begins = isOwn && notification.IsAKindOf(KOVDrwTextSwitchToEditMode::ClassName());
        const bool ends = isOwn && notification.IsAKindOf(KOVDrwTextResetEditMode::ClassName());
        const KOVIDrwSubString_var selection = begins || ends ? this : nullptr;
        int start = 0, end = 0;
        const bool isSelected = selection && Succeeded(selection->GetSelection(start, end, 0));
        if (begins && selection && !isSelected) selection->SetSelection(1, 0, 0);
        KOVAnnModelEventsImpl::Dispatch(notification);
        if (!selection) return;
        if (ends) selection->ResetSelection();
        // A text without a picture wasn't told yet, and has to know for its first one.
        if (const KOVI2DGeoVisu_var visu = this) visu->ModifyRep(notification);
        if (ends && isSelected) KOVISpecObject_var(this)->SetUpToDate(false); // others may show it with its caret
    }
};

} // namespace

KOV_TIE(KOVIModelEvents, KOVEDrwTextModelEvents, "DrwText")
