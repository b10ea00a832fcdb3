#include "KOVAnnLinkTemplate.h"
#include "KOVCheck.h"
#include "KOVIDftText.h"
#include "KOVIDftTextRange.h"
#include "PLMIOmbVirtualObjectDescriptor.h"
#include "StubKOVIDrwTextTemplate.h"
#include "Texts.h"

KOV_TEST_TYPE(TemplateText, "DrwText")

namespace {

class DraftingText : public Texts {
protected:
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
    EXPECT_EQ(facade_->SetWideString(L"a\U0001F600b"), S_OK);
    EXPECT_EQ(facade_->GetString(string), S_OK);
    EXPECT_EQ(string, "a\U0001F600b");
    EXPECT_EQ(facade_->GetWideString(wide), S_OK);
    EXPECT_EQ(wide, L"a\U0001F600b");

    const KOVCheckLog log;
    EXPECT_EQ(facade_->SetWideString(nullptr), E_UNEXPECTED);
    EXPECT_EQ(GetString(), "a\U0001F600b");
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
    EXPECT_EQ(facade_->GetWrappingMode(mode), S_FALSE);
    EXPECT_EQ(mode, KOVNotWrapped);
}

TEST_F(DraftingText, HasRanges)
{
    text_->SetStringAt("GENERAL NOTES", 0, 0);
    KOVIDftTextRange_var range;
    EXPECT_EQ(facade_->GetTextRange(range, 9, 13), S_OK);
    KOVUnicodeString string;
    EXPECT_EQ(range->GetString(string), S_OK);
    EXPECT_EQ(string, "NOTES");
    EXPECT_EQ(range->InsertAfter(" 1"), S_OK);
    EXPECT_EQ(GetString(), "GENERAL NOTES 1");
    EXPECT_FALSE(feature_->IsUpToDate());
    EXPECT_EQ(facade_->GetTextRange(range, 1, 2), E_FAIL) << "the handle is taken";
}

// --- link templates

/// A template for objects of a type; one without type can't tell it.
class LinkTemplate : public KOVAnnLinkTemplate {
public:
    explicit LinkTemplate(const char* type) : type_(type) {}
    HRESULT GetTypeName(KOVUnicodeString& name) override { return name = type_, name.IsEmpty() ? E_FAIL : S_OK; }
    HRESULT GetAttributeName(KOVUnicodeString&) override { return E_FAIL; }
    HRESULT HasTarget(bool&) override { return E_FAIL; }
    HRESULT IsTargetModified(bool&) override { return E_FAIL; }
    HRESULT SetTypeName(const KOVUnicodeString&) override { return E_FAIL; }
    HRESULT SetAttributeName(const KOVUnicodeString&) override { return E_FAIL; }
    HRESULT PutTarget(KOVBaseUnknown* target) override
    {
        KOVBaseUnknown_var bound;
        PLMIOmbVirtualObjectDescriptor_var(target)->BindTarget(bound);
        return Note(type_ + "=" + bound->IsA()), S_OK;
    }

private:
    const KOVUnicodeString type_;
};

class Templates : public StubKOVIDrwTextTemplate<> {
public:
    using StubKOVIDrwTextTemplate::StubKOVIDrwTextTemplate;
    HRESULT GetListOfLinkTemplates(KOVListValKOVAnnLinkTemplate_var& templates) override
    {
        templates = {new LinkTemplate("Bolt"), new LinkTemplate(""), new LinkTemplate("Nut")};
        return S_OK;
    }
    HRESULT UpdateResolution(const KOVListValKOVAnnLinkTemplate_var& templates) override
    {
        return Note("solved " + std::to_string(templates.Size())), S_OK;
    }
};

TEST_F(DraftingText, GivesTargetsToItsLinkTemplates)
{
    const KOVIDftText_var text = Add(TemplateText);
    KOVListValKOVUnicodeString names = {"what was there"};
    {
        const KOVCheckLog log;
        EXPECT_EQ(text->GetLinkTemplateTypeNames(names), S_OK);
        EXPECT_EQ(log.GetFailures().size(), 1u);
    }
    EXPECT_EQ(names, (KOVListValKOVUnicodeString{"Bolt", "Nut"}));

    TakeLog();
    EXPECT_EQ(text->ResolveLinkTemplates({view_}), S_OK);
    EXPECT_EQ(TakeLog(), "Bolt=View solved 3 ");
    const KOVCheckLog log;
    EXPECT_EQ(text->ResolveLinkTemplates({view_, sheet_, feature_, view_}), S_OK);
    EXPECT_EQ(TakeLog(), "Bolt=View =Sheet Nut=DrwText solved 3 ");
    EXPECT_EQ(log.GetFailures().size(), 1u) << "one target too many";
    EXPECT_EQ(facade_->ResolveLinkTemplates({view_}), E_UNEXPECTED) << "a text without templates";
}

} // namespace

KOV_BOA(KOVIDrwTextTemplate, Templates, TemplateText)
