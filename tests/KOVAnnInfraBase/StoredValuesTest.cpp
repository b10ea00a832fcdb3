/*
 * Checks small values stored on an annotation: a status, flags, a reference to an element, a
 * reference count, sheet orientation and listeners. The annotation is asked through one interface
 * after another, and what a setter stored is read back through its getter or directly as a
 * property. Several result variables start with a different value, so that a getter that writes
 * nothing is noticed. Refused changes return E_UNEXPECTED and leave the stored data as it was.
 */
#include "CORBAAny.h"
#include "KOVCheck.h"
#include "KOVIAnnApplicativeStatus.h"
#include "KOVIAnnLockAccess.h"
#include "KOVIAnnModif.h"
#include "KOVIAnnPickableInSymbol.h"
#include "KOVIAnnPrivateModel.h"
#include "KOVIPLMComponent.h"
#include "KOVIProperty.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwText.h"
#include "LifeCycleObject.h"
#include "StubKOVIAnnModifListener.h"
#include "TestDrawing.h"
#include <cstdlib>

// What annotations carry beside the attributes of their catalog.

namespace {

class StoredValues : public TestDrawing {
protected:
    // googletest builds a new fixture for each test, so no test sees what another stored on its
    // text.
    const KOVISpecObject_var text_ = Make("DrwText");
};

TEST_F(StoredValues, AStatusIsThereOnceItWasSet)
{
    const KOVIAnnApplicativeStatus_var status = text_;
    // Starts at 9 to show that the getter writes 0 even when it fails.
    int value = 9;
    EXPECT_EQ(status->GetApplicativeStatus(value), E_FAIL);
    EXPECT_EQ(value, 0);
    EXPECT_EQ(status->SetApplicativeStatus(3), S_OK);
    EXPECT_EQ(status->SetApplicativeStatus(-4), S_OK);
    EXPECT_EQ(status->GetApplicativeStatus(value), S_OK);
    EXPECT_EQ(value, -4);
}

TEST_F(StoredValues, AFlagIsFalseUntilItIsSetAndNothingElseIsAFlag)
{
    const KOVIAnnLockAccess_var lock = text_;
    const KOVIAnnPickableInSymbol_var pickable = text_;
    // Both flags keep the same rules, so one loop runs over them through their accessors. The
    // lambdas refer to the local interface variables above, which outlive the table.
    const struct {
        const char* property;
        std::function<HRESULT(bool&)> get;
        std::function<HRESULT(bool)> set;
    } flags[] = {
        {"LockEdition", [&](bool& on) { return lock->GetLockEdition(on); },
         [&](bool on) { return lock->SetLockEdition(on); }},
        {"PickableInSymbol", [&](bool& on) { return pickable->GetPickableInSymbol(on); },
         [&](bool on) { return pickable->SetPickableInSymbol(on); }},
    };
    const KOVIProperty_var properties = text_;
    for (const auto& flag : flags) {
        bool on = true;
        EXPECT_EQ(flag.get(on), S_OK);
        EXPECT_FALSE(on);
        EXPECT_EQ(flag.set(true), S_OK);
        EXPECT_EQ(flag.get(on), S_OK);
        EXPECT_TRUE(on);

        // Other applications read the property themselves.
        CORBAAny stored;
        properties->GetValue(flag.property, stored);
        EXPECT_EQ(stored, CORBAAny(std::uint16_t(1)));
        // The type counts as well as the value: 2 is wrong in the right type, and 1 is wrong as a
        // 32-bit integer. The getter reports either as a failed check.
        for (const CORBAAny& wrong : {CORBAAny(std::uint16_t(2)), CORBAAny(std::int32_t(1))}) {
            properties->SetValue(flag.property, wrong);
            const KOVCheckLog log;
            EXPECT_EQ(flag.get(on), E_UNEXPECTED);
            EXPECT_EQ(log.GetFailures().size(), 1u);
        }
    }
}

TEST_F(StoredValues, AnElementOfASymbolRefersToItselfOrAnother)
{
    const KOVISpecObject_var table = Make("DrwTable");
    // A reference is given as an object but read back as that object's UUID, so both are fetched
    // first, while the table still exists.
    KOVUnicodeString own, other;
    KOVDibFeatPropertiesServices::GetFeatureUUID(text_.GetObject(), own);
    KOVDibFeatPropertiesServices::GetFeatureUUID(table.GetObject(), other);

    const KOVIAnnPickableInSymbol_var element = text_;
    EXPECT_EQ(element->GetAnnReference(), "");
    EXPECT_EQ(element->SetAnnReference(table), S_OK);
    EXPECT_EQ(element->GetAnnReference(), other);
    // Making the element pickable also turns its reference to itself, replacing the table's UUID.
    EXPECT_EQ(element->SetPickableInSymbol(true), S_OK);
    EXPECT_EQ(element->GetAnnReference(), own);
    // A removed object can't become a reference: the call fails and the element's own UUID stays.
    LifeCycleObject_var(table)->remove(KOVDeleted);
    const KOVCheckLog log;
    EXPECT_EQ(element->SetAnnReference(table), E_UNEXPECTED);
    EXPECT_EQ(element->GetAnnReference(), own);

    int modified = 9;
    EXPECT_EQ(element->GetModifiedInInstance(modified), S_OK);
    EXPECT_EQ(modified, 0);
    EXPECT_EQ(element->SetModifiedInInstance(1), S_OK);
    EXPECT_EQ(element->GetModifiedInInstance(modified), S_OK);
    EXPECT_EQ(modified, 1);
}

TEST_F(StoredValues, ReferencesAreCountedDownToNone)
{
    const KOVIAnnPrivateModel_var model = text_;
    EXPECT_FALSE(model->IsTaggedAsReference());
    // Untagging without a tag succeeds and must not count below zero, or the first TagAsReference
    // would return 0 instead of 1. TagAsReference returns the new count, not an HRESULT.
    EXPECT_EQ(model->UntagAsReference(), S_OK);
    EXPECT_EQ(model->TagAsReference(), 1);
    EXPECT_EQ(model->TagAsReference(), 2);
    EXPECT_EQ(model->UntagAsReference(), S_OK);
    EXPECT_TRUE(model->IsTaggedAsReference());
    EXPECT_EQ(model->UntagAsReference(), S_OK);
    EXPECT_FALSE(model->IsTaggedAsReference());
}

// --- sheet orientation

TEST_F(StoredValues, TextsFollowTheSheetByTheirVersionAndOthersByTheirFlag)
{
    // Marks the rows for which the test sets no version attribute.
    constexpr int NoText = -1;
    const KOVISpecObject_var table = Add("DrwTable");
    // A text follows at version 23 but not at 22, unless its flag is set. One in a table cell
    // doesn't follow, even at version 30. For a balloon version 30 is not enough, and the flag
    // decides.
    const struct {
        const char* type;
        int version;
        bool isCell, flag, follows;
    } cases[] = {
        {"DrwText", 30, false, false, true},        {"DrwText", 23, false, false, true},
        {"DrwText", 22, false, false, false},       {"DrwText", 22, false, true, true},
        {"DrwText", 30, true, false, false},        {"DftBalloon", 30, false, false, false},
        {"DftBalloon", 30, false, true, true},      {"DrwAnnLabel", NoText, false, false, false},
        {"DrwAnnLabel", NoText, false, true, true},
    };
    for (const auto& each : cases) {
        const KOVISpecObject_var annotation = each.isCell ? AddTo(table, "CellList", each.type) : Add(each.type);
        if (each.version != NoText)
            KOVISpecAttrAccess_var(annotation)
                ->SetInteger(KOVKeySetDraftCatalog::DrwTextTextGlobalParameter2, each.version);
        if (each.flag) KOVIProperty_var(annotation)->SetValue("ActivateSheetOri", std::uint16_t(1));
        EXPECT_EQ(KOVIAnnPrivateModel_var(annotation)->IsSheetOrientationActive(), each.follows)
            << each.type << " " << each.version << " " << each.isCell << " " << each.flag;
    }
}

TEST_F(StoredValues, NewLabelsFollowTheSheetOnlyWhereThatIsSwitchedOn)
{
    const KOVISpecObject_var label = Make("DrwAnnLabel");
    KOVIAnnPrivateModel_var(label)->InitSheetOrientation();
    // Without the switch the property isn't created at all.
    EXPECT_FALSE(KOVIProperty_var(label)->HasProperty("ActivateSheetOri"));

    // The switch is read once, so a process of its own has to see it.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    // Has to be set before the child process starts, and is removed afterwards so that later ones
    // don't inherit it.
    setenv("KOV_Label_MSO", "", 1);
    EXPECT_EXIT(
        {
            const KOVISpecObject_var other = Make("DrwAnnLabel");
            KOVIAnnPrivateModel_var(other)->InitSheetOrientation();
            std::_Exit(KOVIAnnPrivateModel_var(other)->IsSheetOrientationActive() ? 42 : 1);
        },
        testing::ExitedWithCode(42), "");
    unsetenv("KOV_Label_MSO");
}

// --- listeners

class Listener : public StubKOVIAnnModifListener<> {};

TEST_F(StoredValues, ListenersAreKeptInTheirOrder)
{
    const KOVIAnnModif_var modif = text_;
    const KOVHandle<Listener> first(new Listener), second(new Listener);
    EXPECT_EQ(modif->AddModifListener(first.Get()), S_OK);
    EXPECT_EQ(modif->AddModifListener(second.Get()), S_OK);
    {
        const KOVCheckLog log;
        // Null and an object that is no listener are turned away, the latter on removal too, which
        // makes three failed checks. The count below is still 2.
        EXPECT_EQ(modif->AddModifListener(nullptr), E_UNEXPECTED);
        EXPECT_EQ(modif->AddModifListener(text_.GetObject()), E_UNEXPECTED);
        EXPECT_EQ(modif->RemoveModifListener(text_.GetObject()), E_UNEXPECTED);
        EXPECT_EQ(log.GetFailures().size(), 3u);
    }
    int count = 0;
    EXPECT_EQ(modif->GetNbModifListeners(count), S_OK);
    EXPECT_EQ(count, 2);
    // Filled beforehand to show that the call replaces the list instead of appending to it.
    KOVListValKOVBaseUnknown_var listeners = {text_};
    EXPECT_EQ(modif->GetModifListeners(listeners), S_OK);
    EXPECT_EQ(listeners, (KOVListValKOVBaseUnknown_var{first, second}));
    EXPECT_EQ(modif->RemoveModifListener(first.Get()), S_OK);
    EXPECT_EQ(modif->GetModifListeners(listeners), S_OK);
    EXPECT_EQ(listeners, (KOVListValKOVBaseUnknown_var{second}));
}

} // namespace
