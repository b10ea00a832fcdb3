/*
 * Checks a text through its drafting interface: the whole string, the wrapping, ranges of
 * characters and templates that linked objects fill in. The fixture takes that interface from the
 * same object that the base fixture reaches by other handles, so what is written through one can
 * be read back through another. Failing calls are checked for their status and also for what they
 * leave in the outputs and in the text.
 */
#include "KOVCheck.h"
#include "KOVIDftComplexText.h"
#include "KOVIDftText.h"
#include "KOVIDftTextRange.h"
#include "KOVIInstanceAttributes.h"
#include "KOVIYubParmFactory.h"
#include "TestTemplates.h"
#include "Texts.h"

namespace {

class DraftingText : public Texts {
protected:
    // The base constructor must already have made feature_, since this const handle is filled just
    // once, here.
    const KOVIDftText_var facade_ = feature_;
};

TEST_F(DraftingText, ReadsAndWritesTheWholeText)
{
    KOVUnicodeString string;
    std::wstring wide = L"as before";
    {
        const KOVCheckLog log;
        EXPECT_EQ(facade_->GetWideString(wide), E_UNEXPECTED) << "an empty text";
        EXPECT_EQ(wide, L"as before");
    }
    EXPECT_EQ(facade_->SetString("Ø 12"), S_OK);
    EXPECT_EQ(facade_->GetWideString(wide), S_OK);
    EXPECT_EQ(wide, L"Ø 12");
    // The character outside the basic plane takes one wchar_t or two, depending on the platform,
    // and must come back whole either way.
    EXPECT_EQ(facade_->SetWideString(L"a\U0001F600b"), S_OK);
    EXPECT_EQ(facade_->GetString(string), S_OK);
    EXPECT_EQ(string, "a\U0001F600b");
    EXPECT_EQ(facade_->GetWideString(wide), S_OK);
    EXPECT_EQ(wide, L"a\U0001F600b");
    EXPECT_EQ(KOVIDftComplexText_var(feature_)->SetString("M6"), S_OK);
    EXPECT_EQ(KOVIDftComplexText_var(feature_)->GetString(string), S_OK);
    EXPECT_EQ(string, "M6");

    const KOVCheckLog log;
    EXPECT_EQ(facade_->SetWideString(nullptr), E_UNEXPECTED);
    EXPECT_EQ(GetString(), "M6");
}

TEST_F(DraftingText, Wraps)
{
    KOVDrwWrappingMode mode{};
    double width = 0;
    EXPECT_EQ(facade_->SetWrappingWidth(50), S_OK);
    EXPECT_EQ(facade_->GetWrappingMode(mode), S_OK);
    EXPECT_EQ(facade_->GetWrappingWidth(width), S_OK);
    EXPECT_EQ(mode, KOVWrapped);
    EXPECT_EQ(width, 50);
    EXPECT_EQ(facade_->SetWrappingMode(KOVNotWrapped), S_OK);
    // S_FALSE is a success code too, so SUCCEEDED can't tell the two modes apart.
    EXPECT_EQ(facade_->GetWrappingMode(mode), S_FALSE);
    EXPECT_EQ(mode, KOVNotWrapped);
}

TEST_F(DraftingText, HasRanges)
{
    text_->SetStringAt("GENERAL NOTES", 0, 0);
    KOVIDftTextRange_var range;
    EXPECT_EQ(facade_->GetTextRange(range, 13, 9), E_FAIL);
    EXPECT_FALSE(range);
    // Positions count from 1 and include the last: "GENERAL " takes 1 to 8, NOTES 9 to 13.
    EXPECT_EQ(facade_->GetTextRange(range, 9, 13), S_OK);
    KOVUnicodeString string;
    EXPECT_EQ(range->GetString(string), S_OK);
    EXPECT_EQ(string, "NOTES");
    EXPECT_EQ(range->InsertAfter(" 1"), S_OK);
    EXPECT_EQ(GetString(), "GENERAL NOTES 1");
    EXPECT_FALSE(feature_->IsUpToDate());
    // 1 to 2 would be valid positions; the call fails because range is still set.
    EXPECT_EQ(facade_->GetTextRange(range, 1, 2), E_FAIL) << "the handle is taken";
}

TEST_F(DraftingText, GivesTargetsToItsLinkTemplates)
{
    const KOVDrawingDocument_var bolt(new KOVDrawingDocument), nut(new KOVDrawingDocument);
    const KOVIYubParmFactory_var values = KOVParmDictionary::GetVolatileFactory();
    KOVIInstanceAttributes_var(bolt)->SetValue("Title", values->CreateString("Title", "Bolt"));
    KOVIInstanceAttributes_var(nut)->SetValue("Title", values->CreateString("Title", "Nut"));
    KOVListValKOVUnicodeString names = {"what was there"};
    const KOVCheckLog log;
    EXPECT_EQ(facade_->GetLinkTemplateTypeNames(names), E_UNEXPECTED) << "a text without templates";
    // Unlike the wide string above, the list is emptied although the call fails.
    EXPECT_TRUE(names.IsEmpty());
    EXPECT_EQ(facade_->ResolveLinkTemplates({bolt}), E_UNEXPECTED);

    InsertTemplate(content_, "Product", "Title");
    InsertTemplate(content_, "View", "Scale");
    EXPECT_EQ(facade_->GetLinkTemplateTypeNames(names), S_OK);
    EXPECT_EQ(names, (KOVListValKOVUnicodeString{"Product", "View"}));
    EXPECT_EQ(facade_->ResolveLinkTemplates({bolt}), S_OK);
    EXPECT_EQ(GetString(), "Bolt[Scale]");
    const std::size_t failures = log.GetFailures().size();
    // Targets go to the templates by position, even to one that is already filled: nut replaces
    // Bolt, view_ gives its scale, and the third finds no template left.
    EXPECT_EQ(facade_->ResolveLinkTemplates({nut, view_, bolt}), S_OK);
    EXPECT_EQ(GetString(), "Nut2 : 1");
    EXPECT_EQ(log.GetFailures().size(), failures + 1) << "one target too many";
    EXPECT_EQ(facade_->ResolveLinkTemplates({nullptr}), E_UNEXPECTED);
    EXPECT_EQ(GetString(), "Nut2 : 1");
}

} // namespace
