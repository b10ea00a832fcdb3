/*
 * Checks what a text answers about the object it belongs to, what becomes of its list of groups
 * after an undo, and under which versions and frames its leaders may be interrupted. The first
 * test puts a text into one owner after another and compares the answers with a table. Several
 * owners are test types based on DrwTable, which the macros at the end strip of the table
 * interface and give another one, so that the text has to tell them apart by interface.
 */
#include "KOVAnnFrameFactory.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnPrivateModel.h"
#include "KOVIAnnPrivateText.h"
#include "KOVIAnnSet.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwUndoRedo.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwText.h"
#include "StubKOVIAnnCallout.h"
#include "StubKOVIAnnDitto.h"
#include "StubKOVIDifRepresentation.h"
#include "StubKOVIDrwDrwDressUp.h"
#include "Texts.h"

KOV_TEST_TYPE(Ditto, "DrwTable")
KOV_TEST_TYPE(DressUp, "DrwTable")
KOV_TEST_TYPE(Callout, "DrwTable")
KOV_TEST_TYPE(Representation, "DrwTable")
KOV_TEST_TYPE(Anything, "DrwTable")

TEST_F(Texts, KnowWhatTheyBelongTo)
{
    // The text goes into owner, and owner into above, or straight into the view if above is null.
    // What lies above can decide the type: DifSymbolContent counts as 8 in an AnnLabelImport but
    // as 9 in a DrwAnnLabel.
    const struct {
        const char* owner;
        const char* above;
        int type;
        bool publishes;
    } cases[] = {
        {DressUp, nullptr, 1, true},
        {"DrwTable", nullptr, 2, true},
        {Callout, nullptr, 3, true},
        {Ditto, nullptr, 4, false},
        {"DrwDetail", nullptr, 5, false},
        {Anything, nullptr, 6, true},
        {Representation, Anything, 6, true},
        {"DifSymbolContent", "AnnLabelImport", 8, false},
        {"DifSymbolContent", "DrwAnnLabel", 9, false},
    };
    // Holders take their content in three ways: a 2D symbol in its "Content", an annotation set as
    // a component, and the rest in a "CellList", as tables do. The symbol is asked for first, so
    // it wins if a holder is both symbol and set.
    const auto addTo = [this](const KOVISpecObject_var& holder, const char* type) {
        if (KOVIAnn2DSymbol_var(holder)) return AddTo(holder, "Content", type);
        return KOVIAnnSet_var(holder) ? Add(type, holder) : AddTo(holder, "CellList", type);
    };
    KOVDrwTextGroup value;
    value.SetString("May");
    value.SetParam(PropertyApplicationText, 4);
    for (const auto& each : cases) {
        const std::string what = std::string(each.owner) + " of " + (each.above ? each.above : "the view");
        const KOVISpecObject_var owner = addTo(each.above ? Add(each.above) : view_, each.owner);
        const KOVISpecObject_var text = addTo(owner, "DrwText");
        const KOVIDrwPrivateText_var content = text;
        content->InsertTextGroup(value, 0, 0);
        KOVISpecObject_var found;
        int type = 0;
        EXPECT_EQ(content->GetOwnerType(type, &found), S_OK) << what;
        EXPECT_EQ(type, each.type) << what;
        EXPECT_TRUE(found == owner) << what;
        EXPECT_EQ(KOVIAnnPrivateText_var(text)->IsOkForUDL(), each.publishes) << what;
        EXPECT_EQ(KOVIDrwText_var(text)->SetWrappingWidth(KOVWrapped, 9), each.type == 2 ? S_FALSE : S_OK)
            << "a table wraps its texts";
        if (each.type == 2) continue; // and keeps them
        // The view can take the text over only from an owner that is itself an annotation set.
        // Otherwise the call fails and the case ends here, as there is no move to look at.
        EXPECT_EQ(KOVIAnnSet_var(view_)->AddAnnotation(text.GetObject()), KOVIAnnSet_var(owner) ? S_OK : E_FAIL) << what;
        if (!KOVIAnnSet_var(owner)) continue;
        EXPECT_EQ(content->GetOwnerType(type), S_OK);
        EXPECT_EQ(type, 6) << "it was moved out of " << what;
    }
    // It starts at 5 to show that the failing call still resets the type to 0.
    int type = 5;
    EXPECT_EQ(KOVIDrwPrivateText_var(Make("DrwText"))->GetOwnerType(type), E_FAIL) << "a text of nothing";
    EXPECT_EQ(type, 0);
}

TEST_F(Texts, ForgetWhatAnUndoTookBack)
{
    text_->SetStringAt("Bore", 0, 0);
    // The pointer leads to the text's own list, so the emptying shows through it without asking
    // again. The string survives because it doesn't depend on that list.
    KOVListPtrKOVDrwTextGroup* groups = nullptr;
    content_->GetListOfGroup(groups);
    EXPECT_EQ(groups->Size(), 1);
    KOVIDrwUndoRedo_var(feature_)->AfterUndoRedo();
    EXPECT_TRUE(groups->IsEmpty());
    EXPECT_EQ(GetString(), "Bore");
}

TEST_F(Texts, LetLeadersBeInterruptedByTheirFrame)
{
    const KOVIDrwEltWithLeader_var element = feature_;
    const KOVISpecAttrAccess_var attributes = feature_;
    // The version is written before each question, so the two calls below differ in nothing but 25
    // and 26.
    const auto isActive = [&](int version) {
        attributes->SetInteger(KOVKeySetDraftCatalog::DrwTextTextGlobalParameter2, version);
        bool active = false;
        EXPECT_EQ(element->IsBlankingLeaderOnBBoxActive(active), S_OK);
        return active;
    };
    EXPECT_FALSE(isActive(25));
    EXPECT_TRUE(isActive(26));
    const KOVIDrwAnnFrame_var frame = KOVAnnFrameFactory::CreateFrame(container_);
    text_->SetGlobalFrame(frame);
    for (int shape = KOVFrameRectangle; shape <= KOVFrameParallelogram; ++shape) {
        const bool allows = shape <= 6 || shape == 15 || (shape >= 18 && shape <= 20);
        // Each shape is tried plain and in its fixed form, and both must give the same answer.
        // Numbers that the frame refuses are skipped: 15 has to allow the interruption if it is
        // taken, 16 has to forbid it.
        for (int type : {shape, KOVFrameFixed + shape})
            if (frame->SetFrameType(KOVDrwFrameType(type)) == S_OK) {
                EXPECT_EQ(isActive(26), allows) << type;
            }
    }
    text_->SetGlobalFrame(nullptr);
    EXPECT_EQ(element->SetBlankingLeaderOnBBoxMode(false), S_OK);
    EXPECT_FALSE(isActive(26));

    // What a proxy shows gets no leaders.
    const KOVIAnnPrivateModel_var model = feature_;
    model->TagAsReference();
    KOVIDrwLeader_var leader;
    EXPECT_EQ(element->AddLeader(1, {3, 4}, KOVSymbolType(17), leader), S_FALSE);
    model->UntagAsReference();
    EXPECT_EQ(element->AddLeader(1, {3, 4}, KOVSymbolType(17), leader), S_OK);
}

// They are like tables only in having cells.
KOV_MASK(KOVIDrwTable, Ditto, DressUp, Callout, Representation, Anything)
KOV_BOA(KOVIAnnDitto, StubKOVIAnnDitto<>, Ditto)
KOV_BOA(KOVIDrwDrwDressUp, StubKOVIDrwDrwDressUp<>, DressUp)
KOV_BOA(KOVIAnnCallout, StubKOVIAnnCallout<>, Callout)
KOV_BOA(KOVIDifRepresentation, StubKOVIDifRepresentation<>, Representation)
