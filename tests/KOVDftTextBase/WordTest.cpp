#include "KOVBinding.h"
#include "KOVDrwParserGroup.h"
#include "KOVDrwTextServices.h"
#include "StubKOVIDrwPrivateText.h"
#include "StubKOVIDrwText.h"
#include <gtest/gtest.h>

namespace {

using TextStub = StubKOVIDrwText<>;

class Text : public TextStub {
    KOV_CLASS(Text, TextStub)
public:
    KOVDrwTextGroups groups;
};

class TextContent : public StubKOVIDrwPrivateText<> {
public:
    using StubKOVIDrwPrivateText::StubKOVIDrwPrivateText;
    HRESULT GetListOfGroup(KOVListPtr<KOVDrwTextGroup>*& groups) override
    {
        groups = &KOVSysDynamicCast<Text>(GetImpl())->groups;
        return S_OK;
    }
};

TEST(Word, IsFoundAcrossGroups)
{
    const KOVHandle<Text> text(new Text);
    const auto widen = [&](int start, int end) {
        GetWord(text, start, end);
        return std::pair(start, end);
    };
    EXPECT_EQ(widen(0, 0), std::pair(0, 0)) << "an empty text";

    KOVDrwParserGroup::SetString(text->groups, 0, 0, "ab cd\nef");
    KOVDrwParserGroup::SetParameter(text->groups, PropertyBold, 5, 5, 1);
    EXPECT_EQ(widen(2, 2), std::pair(1, 3));
    EXPECT_EQ(widen(4, 4), std::pair(4, 6)) << "up to the line feed";
    EXPECT_EQ(widen(2, 5), std::pair(1, 6));
    EXPECT_EQ(widen(3, 3), std::pair(1, 3)) << "a separator belongs to the word before it";
    EXPECT_EQ(widen(8, 8), std::pair(7, 9));
    EXPECT_EQ(widen(0, 0), std::pair(1, 9));

    // A link that ends its line has no position for the line feed; a symbol is part of a word.
    KOVDrwParserGroup::SetVariableGroup(text->groups, 7, "12", 1);
    KOVDrwParserGroup::InsertSymb(text->groups, u"\u2300", "SYM2.font", 7, 0);
    text->groups[5]->SetParam(PropertyLineEnd, 1);
    ASSERT_TRUE(text->groups[5]->HasVariable());
    EXPECT_EQ(widen(8, 8), std::pair(7, 10));
    EXPECT_EQ(widen(10, 10), std::pair(10, 12));
}

} // namespace

KOV_BOA(KOVIDrwPrivateText, TextContent, "Text")
