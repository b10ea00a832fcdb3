/*
 * Checks how a table feature keeps its settings: several of them share one integer attribute, the
 * numbers of rows and columns share another, and an inversion value maps shown cells to stored
 * ones. The fixture makes a bare table for each test and reaches it both as a model, through which
 * settings are changed, and as raw attributes, through which the tests see what was written. The
 * last tests cover the single application that can watch a table and the marks of what was
 * activated.
 */
#include "KOVAnnotVersions.h"
#include "KOVCheck.h"
#include "KOVDrwTableDefinitions.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVIDrwTableModel.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwTable.h"
#include "StubKOVIAnnTableAppExtension.h"
#include "StubKOVIDftTableAppExtension.h"
#include "TestDrawing.h"

KOV_TEST_TYPE(Owner, "DrwText")
KOV_TEST_TYPE(Half, "DrwText") // which only watches

namespace Keys = KOVKeySetDraftCatalog;

namespace {

class OwnerFace : public StubKOVIAnnTableAppExtension<> {
public:
    using StubKOVIAnnTableAppExtension::StubKOVIAnnTableAppExtension;
    void OnRemovedFromTable() override { Note("OnRemovedFromTable"); }
};

class TableSettings : public TestDrawing {
protected:
    int GetWord() { return attributes_->GetInteger(Keys::DrwTableGlobalParameter); }

    // It must stay ahead of the two below: they are initialised from it, and members are
    // initialised in the order of their declaration.
    const KOVISpecObject_var table_ = Make("DrwTable");
    const KOVIDrwTableModel_var model_ = table_;
    const KOVISpecAttrAccess_var attributes_ = table_;
};

TEST_F(TableSettings, ShareOneWord)
{
    // These bits belong to none of the settings under test, so each comparison also shows that a
    // setter leaves foreign bits alone.
    constexpr int Others = 0x7F000555;
    attributes_->SetInteger(Keys::DrwTableGlobalParameter, Others);
    ASSERT_EQ(model_->SetVersion(KOVSince::Current), S_OK);
    EXPECT_EQ(GetWord(), Others | KOVSince::Current << 12);
    // Blanking takes two bits that lie on either side of the version: bit 11 for mode 0, bit 20
    // for mode 2, and neither for mode 1. An unknown mode such as 7 is stored as 0.
    const struct {
        int mode, stored;
    } blankings[] = {{0, 1 << 11}, {2, 1 << 20}, {1, 0}, {7, 1 << 11}};
    for (const auto& [mode, stored] : blankings) {
        EXPECT_EQ(model_->SetBlankingMode(KOVDrwBlankingMode(mode)), S_OK);
        EXPECT_EQ(GetWord(), Others | KOVSince::Current << 12 | stored) << mode;
        KOVDrwBlankingMode read = KOVDrwBlankingMode(9);
        EXPECT_EQ(model_->GetBlankingMode(read), S_OK);
        EXPECT_EQ(read, mode == 7 ? 0 : mode);
    }
    model_->SetBlankingMode(KOVBlankingDefault);
    EXPECT_EQ(model_->SetScaleMode(KOVScaleApplied), S_OK);
    EXPECT_EQ(model_->SetAutoFlip(true), S_OK);
    EXPECT_EQ(GetWord(), Others | KOVSince::Current << 12 | 3 << 21);
    KOVDrwScaleMode scale = KOVScaleNotApplied;
    bool flips = false;
    EXPECT_EQ(model_->GetScaleMode(scale), S_OK);
    EXPECT_EQ(model_->GetAutoFlip(flips), S_OK);
    EXPECT_EQ(scale, KOVScaleApplied);
    EXPECT_TRUE(flips);

    const KOVCheckLog log;
    EXPECT_EQ(model_->SetScaleMode(KOVDrwScaleMode(2)), E_INVALIDARG);
    EXPECT_EQ(model_->SetVersion(286), E_INVALIDARG);
    EXPECT_EQ(model_->SetVersion(-1), E_INVALIDARG);
    EXPECT_EQ(GetWord(), Others | KOVSince::Current << 12 | 3 << 21);
    EXPECT_EQ(model_->SetVersion(9), S_OK) << "reported, and written";
    // Version 9 has no scale mode: reading it and switching it off are just not handled, while
    // switching it on is refused.
    EXPECT_EQ(model_->GetScaleMode(scale), KOV_S_NOTHANDLED);
    EXPECT_EQ(model_->SetScaleMode(KOVScaleNotApplied), KOV_S_NOTHANDLED);
    EXPECT_EQ(model_->SetScaleMode(KOVScaleApplied), E_INVALIDARG);
    // Both blanking bits together contradict each other; the getter fails but still replaces the
    // output with KOVBlankingOff.
    attributes_->SetInteger(Keys::DrwTableGlobalParameter, 1 << 11 | 1 << 20);
    KOVDrwBlankingMode blanking = KOVBlankingFull;
    EXPECT_EQ(model_->GetBlankingMode(blanking), E_UNEXPECTED);
    EXPECT_EQ(blanking, KOVBlankingOff);
}

TEST_F(TableSettings, FindWhatIsDisplayed)
{
    model_->SetTableSize(4, KOVIndexOfRow);
    model_->SetTableSize(5, KOVIndexOfColumn);
    // Columns are in the upper 16 bits and rows in the lower, which is why a size of 65536 is
    // refused below.
    EXPECT_EQ(attributes_->GetInteger(Keys::DrwTableSizeColRowTable), 0x50004);
    // With 4 rows and 5 columns, cell 2,3 is number (2-1)*5+3 = 8. Inversion 2 counts rows from
    // below, so the cell is in stored row 3 and gives 13; inversion 1 swaps row and column, so 3,2
    // gives 12. A single line may change its kind too: under inversion 3, shown row 1 is stored
    // column 5. The value 9 acts like 0.
    const struct {
        int inversion, row, column;
        char kind;
        int index;
        char storedKind;
    } cases[] = {{0, 2, 3, 'g', 8, 'g'}, {2, 2, 3, 'g', 13, 'g'}, {1, 2, 3, 'g', 12, 'g'},
                 {3, 2, 3, 'r', 8, 'r'}, {2, 1, 0, 'r', 4, 'r'},  {3, 1, 0, 'r', 5, 'c'},
                 {5, 0, 1, 'c', 4, 'r'}, {4, 0, 2, 'c', 4, 'c'},  {9, 2, 3, 'g', 8, 'g'}};
    for (const auto& each : cases) {
        attributes_->SetInteger(Keys::DrwTableInvertAtt, each.inversion);
        int index = 0;
        char kind = each.kind;
        EXPECT_EQ(model_->GetStoredIndex(each.row, each.column, index, kind), S_OK);
        EXPECT_EQ(index, each.index) << each.inversion << ' ' << each.row << ' ' << each.column;
        EXPECT_EQ(kind, each.storedKind);
    }
    model_->ResetInvertMode();
    int count = 0;
    char kind = 'g';
    EXPECT_EQ(model_->GetStoredIndex(0, 0, count, kind), E_FAIL);
    attributes_->SetInteger(Keys::DrwTableInvertAtt, KOVTableTransposed);
    EXPECT_EQ(model_->GetTableSize(count, 'r', false), S_OK);
    EXPECT_EQ(count, 5);
    EXPECT_EQ(model_->GetTableSize(count, 'r', true), S_OK);
    EXPECT_EQ(count, 4);

    const KOVCheckLog log;
    EXPECT_EQ(model_->SetTableSize(0, 'r'), E_INVALIDARG);
    EXPECT_EQ(model_->SetTableSize(65536, 'r'), E_INVALIDARG);
    EXPECT_EQ(model_->SetTableSize(3, 'g'), E_INVALIDARG);
    EXPECT_EQ(model_->SetCellAttributes(KOVRawCollint(19)), E_INVALIDARG);
    EXPECT_EQ(model_->SetSizes({1, 2, 3, 4}, {1, 2, 3, 4, 5}), E_INVALIDARG) << "the table is turned";
    EXPECT_EQ(model_->SetSizes({1, 2, 3, 4, 5}, {1, 2, 3, 4}), S_OK);
    // The list has the widths as they are shown, filled with 0 up to the longer side of the table:
    // four widths and five entries.
    EXPECT_EQ(attributes_->GetDoubleList(Keys::DrwTableColSize), (KOVRawColldouble{1, 2, 3, 4, 0}));
}

TEST_F(TableSettings, HaveOneApplicationThatWatches)
{
    KOVIDftTableAppExtension_var watcher;
    // Before an application was ever set the call succeeds with an empty result; after one was
    // removed it returns S_FALSE.
    EXPECT_EQ(model_->GetApplicativeExtension(watcher), S_OK);
    EXPECT_FALSE(watcher);
    EXPECT_EQ(model_->RemoveApplicativeExtension(), S_FALSE);
    const KOVISpecObject_var owner = Make(Owner);
    ASSERT_EQ(model_->SetApplicativeExtension(owner.GetObject()), S_OK);
    EXPECT_EQ(model_->SetApplicativeExtension(Make(Owner).GetObject()), E_FAIL);
    EXPECT_EQ(model_->GetApplicativeExtension(watcher), S_OK);
    EXPECT_TRUE(watcher == owner);
    TakeLog();
    EXPECT_EQ(model_->RemoveApplicativeExtension(), S_OK);
    EXPECT_EQ(TakeLog(), "OnRemovedFromTable ");
    EXPECT_EQ(model_->GetApplicativeExtension(watcher), S_FALSE);
    EXPECT_FALSE(watcher);

    const KOVCheckLog log;
    EXPECT_EQ(model_->SetApplicativeExtension(Make("DrwText").GetObject()), E_UNEXPECTED) << "it can't watch";
    EXPECT_EQ(model_->GetApplicativeExtension(watcher), S_FALSE);
    EXPECT_EQ(model_->SetApplicativeExtension(Make(Half).GetObject()), S_OK);
    EXPECT_EQ(model_->RemoveApplicativeExtension(), S_OK) << "it need not be told";
    EXPECT_EQ(model_->GetApplicativeExtension(watcher), S_FALSE);
}

TEST_F(TableSettings, SayWhatWasActivated)
{
    EXPECT_EQ(model_->GetWrappingActivation(), 0);
    EXPECT_EQ(model_->SetWrappingActivation(), S_OK);
    EXPECT_EQ(model_->GetWrappingActivation(), 2);
    EXPECT_EQ(model_->GetOrientInDittoActivation(), 0);
    EXPECT_EQ(model_->SetOrientInDittoActivation(), S_OK);
    EXPECT_EQ(model_->GetOrientInDittoActivation(), 2);
}

} // namespace

// Owner gets the interface that watches and the one that is told of its removal, Half just the
// first, so the removal of Half has no one to tell.
KOV_BOA(KOVIDftTableAppExtension, StubKOVIDftTableAppExtension<>, Owner)
KOV_BOA(KOVIAnnTableAppExtension, OwnerFace, Owner)
KOV_BOA(KOVIDftTableAppExtension, StubKOVIDftTableAppExtension<>, Half)
