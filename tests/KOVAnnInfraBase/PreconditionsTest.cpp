/*
 * Checks which annotations meet certain preconditions: some go by the object's type, the UDL one
 * also by what texts and table cells contain. A precondition takes a bare object pointer and
 * answers 0 or 1, with 0 for null. For UDL the answer is compared with
 * KOVAnnUDLToolbox::IsAnnOkForUDL on the same object. An environment variable read when the
 * library is loaded switches the UDL precondition off, so that case needs a process of its own.
 */
#include "KOVAnnPreconditions.h"
#include "KOVAnnUDLToolbox.h"
#include "KOVBinding.h"
#include "KOVDrwTextGroup.h"
#include "KOVIDrwPrivateText.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwTableModel.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwTable.h"
#include "StubKOVIDftTableAppExtension.h"
#include "TestDrawing.h"
#include <cstdlib>

// Objects of this type get the stub table extension bound at the end of the file, which lets one
// serve as a table's applicative extension.
KOV_TEST_TYPE(Watcher, "DrwText")

namespace {

namespace Keys = KOVKeySetDraftCatalog;

class Preconditions : public TestDrawing {
protected:
    /// A text that is fit for UDL shows a value from elsewhere.
    KOVISpecObject_var MakeText(bool isOkForUDL, const char* type = "DrwText")
    {
        const KOVISpecObject_var text = Make(type);
        KOVDrwTextGroup group;
        group.SetString("May");
        if (isOkForUDL) group.SetParam(PropertyApplicationText, 4);
        KOVIDrwPrivateText_var(text)->InsertTextGroup(group, 0, 0);
        return text;
    }
};

TEST_F(Preconditions, HoldForTheTypesThemselves)
{
    const struct {
        const char* type;
        int complexText, parmLinks;
    } cases[] = {
        {"DrwText", 1, 1},    {"AnnAppText", 1, 1}, {"AnnViewText", 0, 1}, {"AnnCalloutText", 0, 1},
        {"DftBalloon", 0, 1}, {"AnnDimText", 0, 1}, {"DrwTable", 0, 0},    {"DrwWelding", 0, 0},
    };
    for (const auto& each : cases) {
        const KOVISpecObject_var object = Make(each.type);
        EXPECT_EQ(KOVPreCondForIDftComplexText(object.GetObject()), each.complexText) << each.type;
        EXPECT_EQ(KOVPreCondForTextParmLinks(object.GetObject()), each.parmLinks) << each.type;
        EXPECT_EQ(KOVPreCondNiet(object.GetObject()), 0);
        EXPECT_EQ(AnnDetailPreCond(object.GetObject()), 0);
    }
    EXPECT_EQ(AnnDetailPreCond(Make("DrwDetail").GetObject()), 1);
    for (auto* precondition : {AnnDetailPreCond, KOVPreCondForIDftComplexText, KOVPreCondForTextParmLinks,
                               KOVAnnWithLinkUDLVisuPrecond, KOVPreCondNiet})
        EXPECT_EQ(precondition(nullptr), 0);
}

TEST_F(Preconditions, OfUDLAskTheTexts)
{
    const KOVISpecObject_var plain = MakeText(false), linked = MakeText(true), table = Make("DrwTable");
    // Both ways of asking have to agree for these objects; the derived type below is where they
    // part.
    auto check = [](const KOVISpecObject_var& object, bool expected) {
        EXPECT_EQ(KOVAnnWithLinkUDLVisuPrecond(object.GetObject()), expected);
        EXPECT_EQ(KOVAnnUDLToolbox::IsAnnOkForUDL(object), expected);
    };
    check(plain, false);
    check(linked, true);
    const KOVISpecAttrAccess_var attributes = table;
    KOVIDrwTable_var(table)->SetNbRows(1);
    KOVIDrwTable_var(table)->SetNbColumns(1);
    attributes->SetSpecObject(Keys::DrwTableCellList, plain);
    check(table, false);
    attributes->SetSpecObject(Keys::DrwTableCellList, linked);
    KOVIDrwTable_var(table)->SetNbRows(2);
    check(table, true);
    // The cells are unchanged here, so it is the extension alone that turns the table down.
    KOVIDrwTableModel_var(table)->SetApplicativeExtension(Make(Watcher).GetObject());
    check(table, false);

    // The precondition accepts a DrwText but not this type, though its text is just as fit.
    const KOVISpecObject_var derived = MakeText(true, "AnnAppText");
    EXPECT_EQ(KOVAnnWithLinkUDLVisuPrecond(derived.GetObject()), 0);
    EXPECT_TRUE(KOVAnnUDLToolbox::IsAnnOkForUDL(derived));
}

TEST_F(Preconditions, OfUDLAreOffWhereTheLibraryWasLoadedSo)
{
    const char* const variable = "KOV_AnnotVisu_No_UDL";
    // Has to come before the death test: the child process inherits the environment and loads the
    // library with the variable set.
    setenv(variable, "", 1);
    GTEST_FLAG_SET(death_test_style, "threadsafe"); // a process that begins anew
    // 42 means that the precondition gave 0. _Exit ends the child at once, without destructors or
    // exit handlers.
    EXPECT_EXIT(std::_Exit(KOVAnnWithLinkUDLVisuPrecond(MakeText(true).GetObject()) ? 1 : 42),
                testing::ExitedWithCode(42), "");
    EXPECT_EQ(KOVAnnWithLinkUDLVisuPrecond(MakeText(true).GetObject()), 1) << "too late";
    unsetenv(variable);
}

} // namespace

KOV_BOA(KOVIDftTableAppExtension, StubKOVIDftTableAppExtension<>, Watcher)
