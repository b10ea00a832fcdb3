/*
 * Checks how GetWord widens a range of character positions to whole words in a text made of
 * several groups. Each step encodes the groups as they are by then, writes them into the text and
 * asks again.
 */
#include "KOVDrwParserGroup.h"
#include "KOVIDrwParmLinks.h"
#include "KOVIDrwPrivateText.h"
#include "KOVIDrwText.h"
#include "KOVIYubParmFactory.h"
#include "KOVParsedText.h"
#include "KOVTextWords.h"
#include "TestDrawing.h"

namespace {

class Word : public TestDrawing {};

TEST_F(Word, IsFoundAcrossGroups)
{
    const KOVIDrwText_var text = Add("DrwText");
    KOVParsedText content;
    KOVDrwTextGroups& groups = content.groups;
    const auto widen = [&](int start, int end) {
        EXPECT_EQ(KOVIDrwPrivateText_var(text)->SetEncodedString(content.Encode()), S_OK);
        GetWord(text, start, end);
        return std::pair(start, end);
    };
    EXPECT_EQ(widen(0, 0), std::pair(0, 0)) << "an empty text";

    KOVDrwParserGroup::SetString(groups, 0, 0, "ab cd\nef");
    KOVDrwParserGroup::SetParameter(groups, PropertyBold, 5, 5, 1);
    // Positions count from 1. The text has 8 characters, so an end of 9 below is the place behind
    // the last one.
    EXPECT_EQ(widen(2, 2), std::pair(1, 3));
    EXPECT_EQ(widen(4, 4), std::pair(4, 6)) << "up to the line feed";
    EXPECT_EQ(widen(2, 5), std::pair(1, 6));
    EXPECT_EQ(widen(3, 3), std::pair(1, 3)) << "a separator belongs to the word before it";
    EXPECT_EQ(widen(8, 8), std::pair(7, 9));
    // In a text that is not empty, 0 on both sides gives the whole of it.
    EXPECT_EQ(widen(0, 0), std::pair(1, 9));

    // The text knows the link.
    KOVIDrwParmLinks_var(text)->AddParameterLink(
        KOVIYubParmFactory_var(container_)->CreateInteger("Count", 12).GetObject());
    // A link may end its line; a symbol is part of a word.
    KOVDrwParserGroup::SetVariableGroup(groups, 7, "12", 1);
    // The symbol and 12 take places 7 to 9 and the line end takes 10, which moves ef from 7 to 11.
    KOVDrwParserGroup::InsertSymb(groups, u"\u2300", "SYM2.font", 7, 0);
    groups[5]->SetParam(PropertyLineEnd, 1);
    ASSERT_TRUE(groups[5]->HasVariable());
    EXPECT_EQ(widen(8, 8), std::pair(7, 10));
    EXPECT_EQ(widen(11, 11), std::pair(11, 13));
}

} // namespace
