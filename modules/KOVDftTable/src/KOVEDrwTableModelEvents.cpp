/*
 * Turns what the cells of a table report into changes of the table itself. Receive hands
 * notifications that are no real change, such as those of a text being edited or of its display,
 * to the base class. Real changes are dropped while the events manager is inactive. Otherwise
 * listeners get either a plain modification of the table or the original notification followed by
 * one about changed cells, which passes through the traced Dispatch.
 */
#include "KOVAnnModelToolbox.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrwTextEditNotifications.h"
#include "KOVGetEnv.h"
#include "KOVIDrwTableModelEventsManager.h"
#include "KOVModifyCellChanged.h"
#include "KOVTracedObject.h"
#include "KOVUpdateRun.h"
#include "TIEKOVIModelEvents.h"
#include <algorithm>
#include <array>

namespace {

const KOVTrace Trace("AnnTableEvents", "");

/// What a text tells while a user edits it, which the representation of the table shows in place.
bool IsOfEdition(const KOVNotification& notification)
{
    const std::array classes{KOVDrwTextSwitchToEditMode::ClassName(), KOVDrwTextResetEditMode::ClassName(),
                             KOVDrwTextStringModified::ClassName(), KOVDrwSubStringSelectionChange::ClassName()};
    return std::any_of(classes.begin(), classes.end(), [&](const char* name) { return notification.IsAKindOf(name); });
}

/// Layer, and whether the text is shown and picked.
bool IsOfDisplay(const KOVNotification& notification)
{
    if (!notification.IsAKindOf(KOVModifyVisProperties::ClassName())) return false;
    const int type = static_cast<const KOVModifyVisProperties&>(notification).GetPropertyType();
    // Relies on the layer and the two types after it having consecutive numbers.
    return type >= KOVVPLayer && type <= KOVVPLayer + 2;
}

/// What the cells of a table tell. A change of one is a change of the table.
class KOVEDrwTableModelEvents : public KOVExtIModelEvents {
public:
    using KOVExtIModelEvents::KOVExtIModelEvents;

    void Dispatch(const KOVNotification& notification) override
    {
        const KOVTracedObject self(Trace, this);
        const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVEDrwTableModelEvents::Dispatch", "name=%s @=%x\n",
                                                self.Name(), self.Address());
        if (Trace.IsActive()) Trace.Print("%sNotification is a %s\n", KOVDibIndentation(), notification.IsA());
        KOVExtIModelEvents::Dispatch(notification);
    }

    void Receive(const KOVNotification& notification) override
    {
        const bool isChange =
            notification.IsAKindOf(KOVModify::ClassName()) && !IsOfEdition(notification) && !IsOfDisplay(notification);
        if (!isChange) return KOVExtIModelEvents::Receive(notification);
        const KOVIDrwTableModelEventsManager_var manager(this);
        // Starts as true, so events pass if the manager leaves it unset.
        bool isActive = true;
        if (!KOVCheckHandle(manager)) return;
        manager->GetEventsActivation(isActive);
        if (!isActive) return;

        // Read once per process, when the first active change gets here; later changes of the
        // variable have no effect. Being set is enough, whatever the value.
        static const bool tellsCells = KOVGetEnv("DRWTABLE_MODIFCELL") != nullptr;
        if (!tellsCells && !notification.IsAKindOf(KOVModifyCellChanged::ClassName())) {
            // The original is not passed on, so listeners learn that the table changed but not
            // which cell.
            KOVAnnModelToolbox::DispatchModify(GetImpl());
            return;
        }
        const KOVUpdateRun run; // both are drawn at once
        KOVExtIModelEvents::Receive(notification);
        Dispatch(KOVModifyCellChanged(GetImpl()));
    }
};

} // namespace

KOV_TIE(KOVIModelEvents, KOVEDrwTableModelEvents, "DrwTable")
