/*
 * Notifications are sent through one cell of a small table, and the log is compared with what
 * should come through: a change turned into one of the table, a notification passed on as it is,
 * or nothing. Tell dispatches and then takes the log, so an expectation sees what was heard since
 * the log was last taken. Row and column notifications are also cloned through their base class.
 */
#include "KOVAnnModelToolbox.h"
#include "KOVDrwTextEditNotifications.h"
#include "KOVIDrwSubString.h"
#include "KOVIDrwTableModelEventsManager.h"
#include "KOVIModelEvents.h"
#include "KOVModifyCellChanged.h"
#include "KOVModifyColumnAdded.h"
#include "KOVModifyRowAdded.h"
#include "Tables.h"

namespace {

class TableEvents : public Tables {
protected:
    // The fields below are initialised before this body runs. Taking the log here lets each test
    // start with an empty one.
    TableEvents()
    {
        Listen(table_);
        TakeLog();
    }
    /// What the view and the undo hear when a cell tells this.
    std::string Tell(const KOVNotification& notification)
    {
        KOVIModelEvents_var(cell_)->Dispatch(notification);
        return TakeLog();
    }

    const KOVIDrwTable_var table_ = MakeTable(2, 2);
    const KOVBaseUnknown_var cell_ = GetText(table_, 2, 1);
};

TEST_F(TableEvents, AChangeOfACellIsOneOfTheTable)
{
    KOVBaseUnknown* cell = cell_.GetObject();
    const KOVVisPropertiesValues values;
    EXPECT_EQ(Tell(KOVModify(cell, KOVBaseUnknown::ClassId(), 1)), "recorded KOVModify ");
    EXPECT_EQ(Tell(KOVModifyVisProperties(cell, 3, KOVVPColor, values)), "recorded KOVModify ");
    EXPECT_EQ(Tell(KOVModifyCellChanged(cell)), "KOVModifyCellChanged KOVModifyCellChanged ") << "cell, then table";

    // A change of layer stays the cell's own notification, while the change of color above became
    // one of the table.
    EXPECT_EQ(Tell(KOVModifyVisProperties(cell, 0, KOVVPLayer, values)), "KOVModifyVisProperties ");
    KOVIDrwSubString_var(cell_)->SetSelection(1, 0, 0);
    // Drops whatever the selection logged, so the next check sees only the edit mode.
    TakeLog();
    EXPECT_EQ(Tell(KOVDrwTextSwitchToEditMode(cell, 1, 2)), "KOVDrwTextSwitchToEditMode ");
    EXPECT_EQ(Tell(KOVDrwTextStringModified(cell)), "KOVDrwTextStringModified ");
    EXPECT_EQ(Tell(KOVDrwTextResetEditMode(cell)), "KOVDrwTextResetEditMode ");
    EXPECT_EQ(Tell(KOVDelete(cell)), "KOVDelete ");
}

TEST_F(TableEvents, AreDroppedWhileTheTableIsUpdated)
{
    KOVBaseUnknown* cell = cell_.GetObject();
    const KOVIDrwTableModelEventsManager_var events = table_;
    events->SetEventsActivation(false);
    EXPECT_EQ(Tell(KOVModify(cell, KOVBaseUnknown::ClassId(), 1)), "");
    EXPECT_EQ(Tell(KOVModifyCellChanged(cell)), "");
    EXPECT_EQ(Tell(KOVDrwTextResetEditMode(cell)), "KOVDrwTextResetEditMode ");
    events->SetEventsActivation(true);
    // The log wasn't taken after the events were switched on, so this also shows that dropped
    // changes don't arrive late.
    EXPECT_EQ(Tell(KOVModify(cell, KOVBaseUnknown::ClassId(), 1)), "recorded KOVModify ");
}

TEST_F(TableEvents, CanNameTheCellThatChanged)
{
    // The setting is read once in a process, so the test runs in one of its own.
    testing::FLAGS_gtest_death_test_style = "threadsafe";
    // Has to be set before the child process starts, which inherits it and exits with 0 if the
    // texts are equal.
    setenv("DRWTABLE_MODIFCELL", "", 1);
    EXPECT_EXIT(std::exit(Tell(KOVModify(cell_.GetObject(), KOVBaseUnknown::ClassId(), 1)) !=
                          "KOVModify KOVModifyCellChanged "),
                testing::ExitedWithCode(0), "");
    unsetenv("DRWTABLE_MODIFCELL");
}

TEST_F(TableEvents, AreCopiedWithTheirClass)
{
    KOVBaseUnknown* table = table_.GetObject();
    const KOVModifyRowAdded row(table);
    const KOVModifyColumnAdded column(table);
    // The list type is spelled out because the two pointers have different types and none could be
    // deduced.
    for (const KOVModify* each : std::initializer_list<const KOVModify*>{&row, &column}) {
        const KOVModelNotification_var copy = each->Clone();
        EXPECT_STREQ(copy->IsA(), each->IsA());
        EXPECT_TRUE(copy->GetModelObject() == table_);
    }
}

} // namespace
