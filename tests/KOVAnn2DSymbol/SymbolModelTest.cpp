/*
 * Tests the model of a symbol: its two scales, the content it owns, its version and its extension
 * lines. The fixture offers a symbol in a view, whose scales have to be equal, and one in a label
 * template, which may be stretched. Different scales and texts exclude each other, so the order in
 * which the switches, the scales and the annotations are set decides which calls succeed. The
 * content tests replace contents through the model and through the provider of the container, and
 * check what is deleted, what is refused, and what remains when a listener throws or a document
 * refers to itself.
 */
#include "CORBAAny.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnotVersions.h"
#include "KOVCheck.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAnnContentDefinitionProvider.h"
#include "KOVIAnnSymbolInfo.h"
#include "KOVIAnnTextFactory.h"
#include "KOVIEventPublisher.h"
#include "KOVIModelEvents.h"
#include "KOVIProperty.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwAnnSymbol.h"
#include "KOVNotification.h"
#include "KOVRep.h"
#include "Symbols.h"
#include <stdexcept>

namespace {

namespace Keys = KOVKeySetDraftCatalog;

class SymbolModel : public Symbols {
protected:
    // Gives the horizontal scale as x and the vertical one as y, so that both are compared at
    // once.
    static KOVMathPoint2D GetScales(const KOVIAnnSymbolModel_var& model)
    {
        double horizontal = 0, vertical = 0;
        EXPECT_EQ(model->GetScale(horizontal, vertical), S_OK);
        return {horizontal, vertical};
    }
    // Writes the attributes past the checks of SetScale, to reach states it refuses, such as a
    // scale of 0.
    static void Store(const KOVISpecObject_var& symbol, double horizontal, double vertical)
    {
        const KOVISpecAttrAccess_var attributes = symbol;
        attributes->SetDouble(Keys::DrwAnnSymbolScaleHor, horizontal);
        attributes->SetDouble(Keys::DrwAnnSymbolScaleVer, vertical);
    }
    // Goes past SetVersion, which refuses some of the numbers a document can hold.
    void StoreVersion(int version) const
    {
        KOVISpecAttrAccess_var(symbol_)->SetInteger(Keys::DrwAnnSymbolVersion, version);
    }

    // Both symbols must be declared before model_, which is initialised from the first of them.
    const KOVISpecObject_var symbol_ = AddSymbol(view_), inTemplate_ = AddSymbol(Make("DIFLabelTemplate"));
    const KOVIAnnSymbolModel_var model_ = symbol_;
};

TEST_F(SymbolModel, KeepsTheScalesOfAPlainSymbolEqual)
{
    // Both start as the opposite of what is expected: KOV_S_NOTHANDLED is returned, and the values
    // have to be written all the same.
    bool isNonUniform = true, isLocked = false;
    EXPECT_EQ(model_->GetNonUniformScale(isNonUniform), KOV_S_NOTHANDLED);
    EXPECT_FALSE(isNonUniform);
    EXPECT_EQ(model_->GetLockRatio(isLocked), KOV_S_NOTHANDLED);
    EXPECT_TRUE(isLocked);
    EXPECT_EQ(model_->SetLockRatio(false), E_FAIL);
    {
        const KOVCheckLog log;
        EXPECT_EQ(model_->SetNonUniformScale(true), E_UNEXPECTED) << "only in templates";
    }

    EXPECT_EQ(model_->SetScale(2, 1), E_FAIL);
    // 0.1 and 0.7 have no exact binary form, so a vertical scale reached by way of a ratio could
    // differ from the horizontal one in its last bit.
    for (const double scale : {1.5, 0.1, 0.7, 3.}) {
        EXPECT_EQ(model_->SetScale(scale, scale), S_OK);
        EXPECT_EQ(GetScales(model_), KOVMathPoint2D(scale, scale)) << "to the last bit, or it takes no annotations";
    }
    EXPECT_EQ(model_->SetScale(0, 0), E_FAIL) << "it would never be seen again";
    // A refused call changes nothing: the 3 of the last round is still there.
    EXPECT_EQ(GetScales(model_), KOVMathPoint2D(3, 3));
    Store(symbol_, 0, 0);
    // A stored scale of 0 bars even a valid new one.
    EXPECT_EQ(model_->SetScale(2, 2), E_FAIL) << "of an older document";
}

TEST_F(SymbolModel, HasTwoScalesInATemplate)
{
    const KOVIAnnSymbolModel_var model = inTemplate_;
    bool isNonUniform = false, isLocked = true;
    // Different scales need two steps first: SetNonUniformScale(true) and then
    // SetLockRatio(false). Neither has been taken yet.
    EXPECT_EQ(model->SetScale(2, 4), E_FAIL);
    ASSERT_EQ(model->SetNonUniformScale(true), S_OK);
    EXPECT_EQ(model->GetNonUniformScale(isNonUniform), S_OK);
    EXPECT_TRUE(isNonUniform);
    ASSERT_EQ(model->SetLockRatio(false), S_OK);
    EXPECT_EQ(model->GetLockRatio(isLocked), S_OK);
    EXPECT_FALSE(isLocked);
    EXPECT_EQ(model->SetScale(2, 4), S_OK);
    EXPECT_EQ(GetScales(model), KOVMathPoint2D(2, 4));
    ASSERT_EQ(model->SetLockRatio(true), S_OK);
    // The locked ratio is 4 / 2 = 2, so the vertical scale becomes 3 * 2 = 6 and the 9 passed in
    // is ignored.
    EXPECT_EQ(model->SetScale(3, 9), S_OK);
    EXPECT_EQ(GetScales(model), KOVMathPoint2D(3, 6)) << "the ratio stays";

    const KOVIAnnSet_var set = inTemplate_;
    // The scales are 3 and 6 at this point, and a text can only lie in a symbol where they are
    // equal.
    EXPECT_EQ(set->AddAnnotation(Make("DrwText").GetObject()), E_FAIL) << "its text would be skewed";
    EXPECT_TRUE(ListAnnotations(inTemplate_).IsEmpty());

    // A content that already holds a text is refused for the same reason, and the old content has
    // to survive the attempt.
    const KOVISpecObject_var content = GetContent(inTemplate_), filled = Make("DifSymbolContent");
    Add("DrwText", filled);
    EXPECT_EQ(model->SetContent(filled.GetObject()), E_FAIL);
    EXPECT_TRUE(GetContent(inTemplate_) == content);
    EXPECT_FALSE(content.IsNull());

    // The ratio has to be unlocked first: with the lock on, SetScale(2, 2) would give (2, 4) and
    // the text would be refused again.
    ASSERT_EQ(model->SetLockRatio(false), S_OK);
    ASSERT_EQ(model->SetScale(2, 2), S_OK);
    ASSERT_EQ(set->AddAnnotation(Make("DrwText").GetObject()), S_OK);
    // Now the text is inside and the exclusion works the other way round: the scales can no longer
    // be made different.
    EXPECT_EQ(model->SetNonUniformScale(true), E_FAIL);
    EXPECT_EQ(model->SetScale(2, 3), E_FAIL);
    // The switch was turned on at the start of the test and is still stored as true, but the
    // result code says that it does not count.
    EXPECT_EQ(model->GetNonUniformScale(isNonUniform), KOV_S_NOTHANDLED) << "stored, and without effect";
    EXPECT_TRUE(isNonUniform);
    EXPECT_EQ(model->SetNonUniformScale(false), S_OK);
    EXPECT_EQ(model->SetLockRatio(false), E_FAIL);
}

TEST_F(SymbolModel, IsFilledOnlyWhileItsScalesAreEqual)
{
    const KOVIAnnSymbolModel_var model = inTemplate_;
    const KOVISpecObject_var content = GetContent(inTemplate_);
    ASSERT_EQ(model->SetNonUniformScale(true), S_OK);
    ASSERT_EQ(model->SetLockRatio(false), S_OK);
    ASSERT_EQ(model->SetScale(2, 4), S_OK);
    // Adding to the content directly must not get round the rule that holds for the symbol.
    EXPECT_EQ(KOVIAnnSet_var(content)->AddAnnotation(Make("DrwText").GetObject()), E_FAIL);
    KOVBaseUnknown_var text;
    {
        const KOVCheckLog log;
        // The text factory must not leave behind a text that it made and could not put into the
        // content.
        const int before = container_->GetNumberOfFeatures();
        EXPECT_NE(KOVIAnnTextFactory_var(content)->CreateText({1, 2}, text), S_OK) << "it would be drawn twice as high";
        EXPECT_EQ(container_->GetNumberOfFeatures(), before);
    }
    // A line may be stretched, so it is accepted while the scales are 2 and 4.
    EXPECT_EQ(KOVIAnnSet_var(content)->AddAnnotation(geometry_.AddLine({1, 2}, {3, 4}).GetObject()), S_OK);

    // Turning the switch off brings the vertical scale to the horizontal one, (2, 4) to (2, 2),
    // and texts are possible from then on.
    EXPECT_EQ(model->SetNonUniformScale(false), S_OK);
    EXPECT_EQ(GetScales(model), KOVMathPoint2D(2, 2)) << "nothing stays stretched that can't be any more";
    EXPECT_EQ(KOVIAnnTextFactory_var(content)->CreateText({1, 2}, text), S_OK);
}

TEST_F(SymbolModel, RefusesNumbersThatNothingIsDrawnWith)
{
    const KOVIAnnSymbolModel_var model = inTemplate_;
    ASSERT_EQ(model->SetNonUniformScale(true), S_OK);
    ASSERT_EQ(model->SetScale(2, 2), S_OK);
    for (const bool isLocked : {true, false}) {
        ASSERT_EQ(model->SetLockRatio(isLocked), S_OK);
        // Zero, a negative number, infinity and a value that is not a number are refused in the
        // horizontal place whether or not the ratio is locked.
        for (const double wrong : {0., -1., HUGE_VAL, std::nan("")}) {
            EXPECT_EQ(model->SetScale(wrong, wrong), E_FAIL) << wrong;
            EXPECT_EQ(model->SetScale(wrong, 3), E_FAIL) << wrong;
            // A locked ratio gives the vertical one.
            EXPECT_EQ(model->SetScale(2, wrong), isLocked ? S_OK : E_FAIL) << wrong;
        }
        // With the lock on, SetScale(2, wrong) succeeds and takes the vertical scale from the
        // ratio 1, which gives (2, 2) again.
        EXPECT_EQ(GetScales(model), KOVMathPoint2D(2, 2));
    }
    ASSERT_EQ(model->SetGapAndOverrun(1.5, 2.5), S_OK);
    // The two numbers are stored together or not at all: the 3 is valid, but must not replace the
    // 1.5.
    EXPECT_EQ(model->SetGapAndOverrun(3, std::nan("")), E_FAIL);
    EXPECT_EQ(model->SetGapAndOverrun(HUGE_VAL, 3), E_FAIL);
    double gap = 0, overrun = 0;
    EXPECT_EQ(model->GetGapAndOverrun(gap, overrun), S_OK);
    EXPECT_EQ(KOVMathPoint2D(gap, overrun), KOVMathPoint2D(1.5, 2.5));
}

TEST_F(SymbolModel, OwnsItsContent)
{
    const KOVISpecObject_var first = GetContent(symbol_), text = Make("DrwText");
    EXPECT_TRUE(first->GetFather() == symbol_);
    ASSERT_EQ(KOVIAnnSet_var(symbol_)->AddAnnotation(text.GetObject()), S_OK);
    // Setting the same content again must not delete it as the old one.
    EXPECT_EQ(model_->SetContent(first.GetObject()), S_OK) << "which it has already";
    EXPECT_FALSE(first.IsNull());
    EXPECT_FALSE(text.IsNull());

    // The new content replaces the first, which is deleted with the text in it. The handles kept
    // here become null.
    ASSERT_EQ(KOVIAnnContentDefinitionProvider_var(container_)->CreateDefaultContent(symbol_), S_OK);
    EXPECT_TRUE(first.IsNull());
    EXPECT_TRUE(text.IsNull());
    const KOVISpecObject_var second = GetContent(symbol_);
    ASSERT_TRUE(second);
    // The inner symbol lies in the second content, so each of the two contents depends on the
    // other in the calls below.
    const KOVISpecObject_var inner = AddSymbol(second), contentOfInner = GetContent(inner);
    EXPECT_EQ(KOVIAnnSymbolModel_var(inner)->SetContent(second.GetObject()), E_FAIL) << "it lies in that";
    // Taking this one would replace the second content and thereby delete the inner symbol
    // together with the very content that was passed.
    EXPECT_EQ(model_->SetContent(contentOfInner.GetObject()), E_FAIL) << "that would go with the old content";
    EXPECT_TRUE(GetContent(inner) == contentOfInner);
    const KOVCheckLog log;
    // A missing object, null or deleted, gives E_UNEXPECTED, while an existing one that doesn't
    // fit gives E_FAIL.
    EXPECT_EQ(model_->SetContent(nullptr), E_UNEXPECTED);
    EXPECT_EQ(model_->SetContent(first.GetObject()), E_UNEXPECTED) << "it is gone";
    EXPECT_TRUE(GetContent(symbol_) == second);
}

/// Anything else would go with the symbol, or leave it empty.
TEST_F(SymbolModel, TakesOnlyAContentOfItsOwn)
{
    const KOVISpecObject_var content = GetContent(symbol_), other = AddSymbol(view_);
    const KOVISpecObject_var line = KOVDrawingGeometry(content).AddLine({1, 2}, {3, 4});
    const KOVDrawingDocument_var elsewhere(new KOVDrawingDocument);
    const KOVISpecObject_var foreign = elsewhere->GetContainer()->CreateFeature("DifSymbolContent");
    // Among these are a content that another symbol owns, a line within the symbol's own content
    // and a content from another document. The right type alone is not enough.
    for (const KOVISpecObject_var& each :
         {GetContent(other), other, view_, sheet_, line, Add("DrwText"), Make("DrwText"), Make("View"), foreign}) {
        // Kept for comparison, as a refused object has to stay where it was.
        const KOVISpecObject_var father = each->GetFather();
        EXPECT_EQ(model_->SetContent(each.GetObject()), E_FAIL) << each->GetType();
        EXPECT_TRUE(each->GetFather() == father);
        ASSERT_TRUE(GetContent(symbol_) == content);
    }
    EXPECT_FALSE(line.IsNull());
    EXPECT_TRUE(GetContent(other));
    // A new content that belongs to no symbol is taken, and the old one is deleted.
    EXPECT_EQ(model_->SetContent(Make("DifSymbolContent").GetObject()), S_OK);
    EXPECT_TRUE(content.IsNull());
}

TEST_F(SymbolModel, IsFilledWithWhatCanLieInAView)
{
    const KOVIAnnContentDefinitionProvider_var provider = container_;
    const KOVISpecObject_var content = GetContent(symbol_), note = Add("DrwText");
    for (const KOVISpecObject_var& other :
         {sheet_, sheet_->GetFather(), Make("DrwLeader"), Make("AnnStyle"), Make("DrwAnnFrame")}) {
        // The count shows that a refusal leaves no half-made content in the document.
        const int before = container_->GetNumberOfFeatures();
        EXPECT_EQ(provider->CreateContentFromReference(other.GetObject(), symbol_), E_FAIL) << other->GetType();
        EXPECT_TRUE(GetContent(symbol_) == content);
        EXPECT_EQ(container_->GetNumberOfFeatures(), before);
    }
    // Each accepted reference replaces the content from the one before. Even view_ is accepted,
    // although the symbol itself lies in it; SetContent refuses the same view.
    for (const KOVISpecObject_var& other : {note, view_, geometry_.AddLine({1, 2}, {3, 4}), AddSymbol(view_)})
        EXPECT_EQ(provider->CreateContentFromReference(other.GetObject(), symbol_), S_OK) << other->GetType();
}

/// Whoever hears of the change may raise an error, when anything is told.
TEST_F(SymbolModel, HasAContentWhateverListenersRaise)
{
    const KOVISpecObject_var reference = AddSymbol(view_);
    KOVDrawingGeometry(GetContent(reference)).AddLine({1, 2}, {8, 9});
    // This published line is 30 - 1 = 29 wide, wider than the other one, so it determines the
    // width measured below.
    KOVISpecAttrAccess_var(reference)->SetSpecObject(
        Keys::DrwAnnSymbolPublishedShapes, KOVDrawingGeometry(GetContent(reference)).AddLine({1, 2}, {30, 4}));
    const auto getWidth = [](const KOVISpecObject_var& symbol) {
        auto* const bag = KOVSysDynamicCast<KOV2DBagRep>(KOVI2DGeoVisu_var(symbol)->GiveRep().GetObject());
        // The bounds have to be computed before they are read from the bag.
        bag->ComputeBoundingElement();
        return bag->GetBoundingElement().GetWidth();
    };
    int failing = 0, calls = 0;
    // Round n makes the nth notification throw. The rounds end when fewer notifications come than
    // failing asks for, which is the one where nothing was thrown.
    do {
        const KOVISpecObject_var symbol = AddSymbol(view_), old = GetContent(symbol);
        KOVDrawingGeometry(old).AddLine({1, 2}, {3, 4});
        sheet_->Update();
        // Has the representation built before the change, so that an outdated one kept afterwards
        // would show in the width.
        getWidth(symbol);
        ++failing;
        calls = 0;
        for (const KOVISpecObject_var& told : {old, symbol, view_})
            KOVIModelEvents_var(told)->GetDispatcher()->AddCallback(sheet_, KOVModelConnexion, [&](auto...) {
                // Counts over all three objects together, so the failure moves through the whole
                // sequence of notifications.
                if (++calls == failing) throw std::runtime_error("busy");
            });
        try {
            EXPECT_EQ(KOVIAnn2DSymbol_var(symbol)->SetContentFromReference(reference.GetObject()), S_OK);
        } catch (const std::runtime_error&) {
            EXPECT_GE(calls, failing);
        }
        // The view outlives the round, and a callback left on it would count and throw again in
        // the next. The old content needs no removal, as it has been replaced.
        for (const KOVISpecObject_var& told : {symbol, view_})
            KOVIModelEvents_var(told)->GetDispatcher()->RemoveCallbacksOn(sheet_, KOVModelConnexion);
        const KOVISpecObject_var content = GetContent(symbol);
        ASSERT_TRUE(content) << failing;
        sheet_->Update();
        // The view scale of 2 halves the symbol in the view: 29 / 2 = 14.5. After the longer line
        // it is (60 - 1) / 2 = 29.5.
        EXPECT_NEAR(getWidth(symbol), 29 / 2., 0.1) << failing;
        EXPECT_TRUE(KOVIAnn2DSymbol_var(symbol)->GetPublishedShape()) << failing;
        KOVDrawingGeometry(content).AddLine({1, 2}, {60, 4});
        EXPECT_NEAR(getWidth(symbol), 59 / 2., 0.1) << "follows its new content";
    } while (calls >= failing);
    // At least two rounds must have thrown, or the test would pass without any listener having
    // been called.
    EXPECT_GT(failing, 2);
}

/// A symbol shows what it lies in.
TEST_F(SymbolModel, EndsWhereADamagedDocumentGoesRound)
{
    const KOVIAnnContentDefinitionProvider_var provider = container_;
    const KOVISpecObject_var inner = AddSymbol(GetContent(symbol_));
    KOVDrawingGeometry(GetContent(symbol_)).AddLine({1, 2}, {3, 4});
    // The inner symbol is made to show the content around it, then the symbol that owns this, then
    // the view around both.
    for (const KOVISpecObject_var& shown : {GetContent(symbol_), symbol_, view_}) {
        // Written as an attribute, since the model would refuse such a content.
        KOVISpecAttrAccess_var(inner)->SetSpecObject(Keys::DrwAnnSymbolContent, shown);
        EXPECT_FALSE(KOVIAnnSymbolModel_var(inner)->GetContent()) << shown->GetType();
        EXPECT_TRUE(KOVIAnnSymbolInfo_var(inner)->IsEmpty());
        // Update and BuildRep have to come to an end instead of following the circle.
        sheet_->Update();
        EXPECT_TRUE(KOVI2DGeoVisu_var(sheet_)->BuildRep());
        // A new content mends the symbol. The old one must not be deleted as usual, because the
        // inner symbol would be deleted with it.
        EXPECT_EQ(provider->CreateDefaultContent(inner), S_OK);
        EXPECT_TRUE(KOVIAnnSymbolModel_var(inner)->GetContent());
        EXPECT_FALSE(shown.IsNull()) << "it doesn't go with what lies in it";
    }
}

TEST_F(SymbolModel, TellsWhatItShows)
{
    const KOVIAnnSymbolInfo_var info = symbol_;
    KOVListValKOVBaseUnknown_var shown;
    EXPECT_TRUE(info->IsEmpty());
    // An empty content is a valid answer: S_OK with an empty list. Only a symbol without any
    // content gives S_FALSE, as at the end.
    EXPECT_EQ(info->ListRepresentations(shown), S_OK);
    EXPECT_TRUE(shown.IsEmpty());
    const KOVISpecObject_var inner = AddSymbol(GetContent(symbol_));
    EXPECT_FALSE(info->IsEmpty()) << "with a symbol inside";
    const KOVISpecObject_var line = KOVDrawingGeometry(GetContent(symbol_)).AddLine({1, 2}, {3, 4});
    EXPECT_EQ(info->ListRepresentations(shown), S_OK);
    // The inner symbol makes the outer one not empty, but it is not listed among the
    // representations.
    EXPECT_EQ(shown, KOVListValKOVBaseUnknown_var({line}));
    EXPECT_TRUE(KOVIAnnSymbolInfo_var(inner)->IsEmpty());

    const KOVCheckLog log;
    const KOVIAnnSymbolInfo_var bare = Make("DrwAnnSymbol");
    EXPECT_TRUE(bare->IsEmpty());
    EXPECT_EQ(bare->ListRepresentations(shown), S_FALSE);
}

TEST_F(SymbolModel, BehavesAsItsVersionDid)
{
    // Stored numbers from 62120 to 62170 are read as 18. The neighbours 62119 and 62171 come back
    // unchanged and fix both ends of the range.
    static constexpr struct {
        int stored, version;
    } Cases[] = {{30, 30}, {62119, 62119}, {62120, 18}, {62150, 18}, {62170, 18}, {62171, 62171}, {21, 21}};
    for (const auto& [stored, expected] : Cases) {
        StoreVersion(stored);
        int version = 0;
        EXPECT_EQ(model_->GetVersion(version), S_OK);
        EXPECT_EQ(version, expected);
        // Both switches follow from the version that was read, not from the stored number: 62150
        // counts as 18 and has them off, 30 has them on.
        EXPECT_EQ(model_->IsSheetOrientationActivated(), expected >= 22) << stored;
        EXPECT_EQ(model_->IsNewMasterActivated(), expected >= 22) << stored;
    }

    const KOVIProperty_var properties = symbol_; // still of version 21
    properties->SetValue("ActivateNewMaster", std::uint16_t(1));
    EXPECT_TRUE(model_->IsNewMasterActivated());
    EXPECT_FALSE(model_->IsSheetOrientationActivated());
    const KOVCheckLog log;
    // A 2 is neither on nor off, so the version decides again: off at 21 and, after the next
    // store, on at 22.
    properties->SetValue("ActivateNewMaster", std::uint16_t(2));
    EXPECT_FALSE(model_->IsNewMasterActivated());
    StoreVersion(22);
    EXPECT_TRUE(model_->IsNewMasterActivated());

    int version = 0;
    // Not every number is accepted by the setter, and a refusal is reported as E_INVALIDARG.
    EXPECT_EQ(model_->SetVersion(29), E_INVALIDARG);
    EXPECT_EQ(model_->SetVersion(KOVSince::Current), S_OK);
    model_->GetVersion(version);
    EXPECT_EQ(version, KOVSince::Current);
}

TEST_F(SymbolModel, KeepsItsExtensionLines)
{
    // Starts as true to show that the lines are off in a new symbol.
    bool add = true;
    double gap = 0, overrun = 0;
    EXPECT_EQ(model_->GetAddExtLine(add), S_OK);
    EXPECT_FALSE(add);
    EXPECT_EQ(model_->SetAddExtLine(true), S_OK);
    EXPECT_EQ(model_->SetGapAndOverrun(1.5, 2.5), S_OK);
    EXPECT_EQ(model_->GetAddExtLine(add), S_OK);
    EXPECT_EQ(model_->GetGapAndOverrun(gap, overrun), S_OK);
    EXPECT_TRUE(add);
    EXPECT_EQ(gap, 1.5);
    EXPECT_EQ(overrun, 2.5);
}

TEST_F(SymbolModel, RefreshesTheDefinitionsOfLabels)
{
    const KOVISpecObject_var details = drawing_->CreateSheet("Details", 210, 297);
    KOVISpecAttrAccess_var(details)->SetInteger(KOVISpecAttrAccess_var(details)->GetAttrKey("Detail"), 1);
    const KOVISpecObject_var detail = drawing_->CreateView(details, "Detail", 0, 0, 1, "DrwDetail");
    auto isRefreshed = [this](const KOVISpecObject_var& label) {
        label->Update();
        Listen(label);
        // Empties the log after the update, so that only what UpdateForLabelImport records is
        // found below.
        TakeLog();
        EXPECT_EQ(KOVIAnnSymbolModel_var(label)->UpdateForLabelImport(), S_OK);
        return TakeLog().find("recorded") != std::string::npos;
    };
    const KOVISpecObject_var inDetail = AddSymbol(detail), inDetailTemplate = AddSymbol(Make("DIFDetailTemplate"));
    // The switch is read once, so a process of its own has to see it.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    setenv("DEV_LABELIMPORT", "", 1);
    // Each label sets one bit of the exit code, and 3 = 1 + 2 means that just the symbols in the
    // detail and in the label template were refreshed. Not refreshed are the one in the view (4),
    // the one in a detail template (8) and the one added without AddSymbol (16).
    EXPECT_EXIT(std::_Exit(isRefreshed(inDetail) * 1 + isRefreshed(inTemplate_) * 2 + isRefreshed(symbol_) * 4 +
                           isRefreshed(inDetailTemplate) * 8 + isRefreshed(Add("DrwAnnSymbol", detail)) * 16),
                testing::ExitedWithCode(3), "");
    unsetenv("DEV_LABELIMPORT");
    // This process reads the switch here for the first time, after the variable is gone, so even
    // the label refreshed above is left alone.
    EXPECT_FALSE(isRefreshed(inDetail)) << "where labels aren't imported";
}

} // namespace
