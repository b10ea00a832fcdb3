// The end of a table, and its upgrade from an older document.
#include "KOVAnnModelToolbox.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVEDrwAnnotationDibUpgrade.h"
#include "KOVEDrwAnnotationLifeCycleObject.h"
#include "KOVIDftTableAppExtension.h"
#include "KOVIDrwTableModel.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVKeysDrwTable.h"
#include "KOVSteps.h"

namespace {

class KOVEDrwTableLifeCycleObject : public KOVEDrwAnnotationLifeCycleObject {
public:
    using KOVEDrwAnnotationLifeCycleObject::KOVEDrwAnnotationLifeCycleObject;

    void remove(int mode) override
    {
        const KOVIDrwTableModel_var model(this);
        KOVIDftTableAppExtension_var watcher;
        if (KOVCheckHandle(model)) model->GetApplicativeExtension(watcher);
        KOVSteps steps;
        if (watcher) steps.Take([&] { watcher->OnTableRemoved(); });
        if (mode == 0)
            for (const KOVISpecObject_var& table : TakeNextTables())
                if (!table.IsNull()) steps.Take([&] { KOVAnnModelToolbox::DeleteSpec(table.GetObject()); });
        steps.Take([&] { KOVEDrwAnnotationLifeCycleObject::remove(mode); });
        steps.End();
    }

private:
    /// The tables in which this one goes on. They name each other no more, so that each is deleted once.
    KOVListValKOVISpecObject_var TakeNextTables()
    {
        const KOVISpecAttrKey* const key = KOVKeySetDraftCatalog::DrwTableNextTable;
        KOVListValKOVISpecObject_var tables;
        KOVISpecAttrAccess_var attributes(this);
        while (const KOVISpecObject_var next = attributes ? attributes->GetSpecObject(key) : nullptr) {
            attributes->UnsetValue(key);
            if (!(next == GetImpl()) && !tables.Locate(next)) tables.Append(next);
            attributes = next;
        }
        return tables;
    }
};

class KOVEDrwTableDibUpgrade : public KOVEDrwAnnotationDibUpgrade {
public:
    using KOVEDrwAnnotationDibUpgrade::KOVEDrwAnnotationDibUpgrade;

protected:
    HRESULT DoSpecificUpgrade() override
    {
        const KOVIDrwTableModel_var model(this);
        if (!KOVCheckHandle(model)) return E_UNEXPECTED;
        int version = 0;
        KOVDrwAnnotVersioningToolbox::GetCurrentAnnotVersion(version);
        return model->SetVersion(version);
    }
};

} // namespace

KOV_BOA(LifeCycleObject, KOVEDrwTableLifeCycleObject, "DrwTable")
KOV_BOA(KOVIDibUpgrade, KOVEDrwTableDibUpgrade, "DrwTable")
