// The end of a table, and its upgrade from an older document.
#include "KOVAnnModelToolbox.h"
#include "KOVAnnotVersions.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVDrwMigrAttributes.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVEDrwAnnotationDibUpgrade.h"
#include "KOVEDrwAnnotationLifeCycleObject.h"
#include "KOVIDftTableAppExtension.h"
#include "KOVIDrwTableModel.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVKeysDrwTable.h"
#include "KOVSteps.h"
#include "KOVTableAttributes.h"
#include "KOVTableWrapping.h"

namespace {

namespace Keys = KOVKeySetDraftCatalog;

// Tells a watching application that the table goes, and takes along the tables that continue it.
class KOVEDrwTableLifeCycleObject : public KOVEDrwAnnotationLifeCycleObject {
public:
    using KOVEDrwAnnotationLifeCycleObject::KOVEDrwAnnotationLifeCycleObject;

    void remove(int mode) override
    {
        // The watcher is fetched before anything is removed, while the model can still be asked
        // for it.
        const KOVIDrwTableModel_var model(this);
        KOVIDftTableAppExtension_var watcher;
        if (KOVCheckHandle(model)) model->GetApplicativeExtension(watcher);
        KOVSteps steps;
        if (watcher) steps.Take([&] { watcher->OnTableRemoved(); });
        // Only a real deletion reaches the following tables; with another mode they and their
        // links stay untouched.
        if (mode == KOVDeleted)
            for (const KOVISpecObject_var& table : TakeNextTables())
                if (!table.IsNull()) steps.Take([&] { KOVAnnModelToolbox::DeleteSpec(table.GetObject()); });
        // Comes last, since the steps before it still read the attributes of this table.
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
        // For a chain A, B, C this collects B and C and ends at C, which has no next. A table
        // without attributes ends it too.
        while (const KOVISpecObject_var next = attributes ? attributes->GetSpecObject(key) : nullptr) {
            // Cutting each link before following it also ends a ring: if B leads back to A, the
            // link of A is already gone. The table itself is never collected.
            attributes->UnsetValue(key);
            if (!(next == GetImpl()) && !tables.Locate(next)) tables.Append(next);
            attributes = next;
        }
        return tables;
    }
};

// Brings a table to the current version and corrects what that version would show differently.
class KOVEDrwTableDibUpgrade : public KOVEDrwAnnotationDibUpgrade {
public:
    using KOVEDrwAnnotationDibUpgrade::KOVEDrwAnnotationDibUpgrade;

protected:
    /// The table looks the same before and after.
    HRESULT DoSpecificUpgrade() override
    {
        const KOVIDrwTableModel_var model(this);
        const KOVISpecAttrAccess_var attributes(this);
        if (!KOVCheckHandle(model) || !KOVCheckHandle(attributes)) return E_UNEXPECTED;
        int before = 0, version = 0;
        auto scaleMode = KOVScaleNotApplied;
        model->GetVersion(before);
        KOVGetTableScaleMode(model, scaleMode);
        // The added width and the words are read while the table still has its old version;
        // SetVersion must not come before them.
        const float added = KOVReadAddedWidth(attributes);
        const KOVRawCollint words = KOVReadCellWords(attributes);
        KOVDrwAnnotVersioningToolbox::GetCurrentAnnotVersion(version);
        const HRESULT result = model->SetVersion(version);
        // Written back with the value from before the change of version, so that the scale mode
        // outlasts it.
        model->SetScaleMode(scaleMode);
        // Tables older than this keep their words in another form, so the words as read above are
        // stored anew.
        if (before < KOVSince::TableBlocks) attributes->SetIntegerList(Keys::DrwTableCellAttributeList, words);
        // From this version on widths and wrapping need no correction, and a version that couldn't
        // be set leaves them alone.
        if (Failed(result) || before >= KOVSince::CellsCountMargins) return result;
        if (added > 0) AddToWidths(attributes, added);
        return model->GetWrappingActivation() ? KOVWrapTableTexts(this) : S_OK;
    }

private:
    static void AddToWidths(const KOVISpecAttrAccess_var& attributes, double added)
    {
        // Must come first: it moves sizes from the common list into the separate ones, and the
        // widths are read from there next.
        KOVDrwMigrAttributes::MigrDouble(attributes, Keys::DrwTableSizeColRowList, Keys::DrwTableColSize,
                                         Keys::DrwTableRowSize);
        KOVRawColldouble widths = attributes->GetDoubleList(Keys::DrwTableColSize);
        // Works on a local list, so the table sees nothing until all widths are stored together.
        for (double& width : widths) width = KOVUpgradeWidth(width, added);
        attributes->SetDoubleList(Keys::DrwTableColSize, widths);
    }
};

} // namespace

KOV_BOA(LifeCycleObject, KOVEDrwTableLifeCycleObject, "DrwTable")
KOV_BOA(KOVIDibUpgrade, KOVEDrwTableDibUpgrade, "DrwTable")
