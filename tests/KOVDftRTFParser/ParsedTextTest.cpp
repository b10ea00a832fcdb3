/*
 * Checks that a parsed text keeps its own look while other texts are built, changed and parsed
 * around it. Make fills a text and Describe prints its groups, both through Use, which hands the
 * groups to a function. The first test nests such calls, and also parses through the parser's
 * shared header between them. The second checks which groups come from empty, broken and complete
 * input.
 */
#include "KOVDrwParserGroup.h"
#include "KOVParsedText.h"
#include "RichText.h"
#include <gtest/gtest.h>

namespace {

using Groups = KOVListPtrKOVDrwTextGroup;
constexpr int Red = int(0xFF0000FF), Green = 0x00FF00FF, Blue = 0x0000FFFF;

/// A text in one colour and one font.
KOVParsedText Make(const char* characters, int colour, const char* font)
{
    KOVParsedText text{KOVUnicodeString()};
    text.Use([&](Groups& groups) {
        // Zeros for start and end append here; for the properties below they mean the whole text.
        KOVDrwParserGroup::SetString(groups, 0, 0, characters);
        KOVDrwParserGroup::SetParameter(groups, PropertyColor, 0, 0, colour);
        KOVDrwParserGroup::SetParameter(groups, PropertyFont, 0, 0, KOVUnicodeString(font));
    });
    return text;
}

/// What each group looks like, such as "ab:Serif:ff0000ff ".
std::string Describe(KOVParsedText& text)
{
    return text.Use([](const Groups& groups) {
        std::string description;
        for (const KOVDrwTextGroup* group : groups) {
            int colour = 0;
            group->GetEncodedColor(colour);
            char number[16];
            // Eight digits and the terminator need 9 of the 16 bytes. Red is negative as an int,
            // and the cast makes it print as ff0000ff.
            std::snprintf(number, sizeof number, "%08x", unsigned(colour));
            description += group->GetString(KOVDrwTextGroup::WithEnd).ConvertToUTF8() + ":" +
                           GetParam<KOVUnicodeString>(*group, PropertyFont).ConvertToUTF8() + ":" + number + " ";
        }
        return description;
    });
}

TEST(ParsedText, KeepsItsFontsAndColoursWhateverElseIsParsed)
{
    const KOVDrwTextGroups shown = ReadRichText(Make("shown", Green, "Monospace").Encode());
    KOVParsedText first = Make("first", Red, "Serif"), second = Make("second", Blue, "Cursive");
    const KOVParsedText copy = first;
    EXPECT_EQ(Describe(first), "first:Serif:ff0000ff ");
    EXPECT_EQ(Describe(second), "second:Cursive:0000ffff ");

    // One may look at another, and at itself, while it is changed.
    first.Use([&](Groups& groups) {
        EXPECT_EQ(Describe(second), "second:Cursive:0000ffff ");
        // Turning characters 1 to 2 green cuts "first" into "fi" and "rst", which must be visible
        // before the outer Use returns.
        KOVDrwParserGroup::SetParameter(groups, PropertyColor, 1, 2, Green);
        EXPECT_EQ(Describe(first), "fi:Serif:00ff00ff rst:Serif:ff0000ff ");
        KOVParsedText stored(first.Encode());
        EXPECT_EQ(Describe(stored), "fi:Serif:00ff00ff rst:Serif:ff0000ff ");
    });
    // Describe needs a text that is not const, hence another copy.
    KOVParsedText before = copy;
    EXPECT_EQ(Describe(before), "first:Serif:ff0000ff ");

    // Nobody else noticed: groups of the text that was parsed last are still what they were, and can be kept too.
    KOVParsedText kept(shown);
    // The result is dropped; what matters is that the parser has seen another text before kept is
    // described.
    ReadRichText(second.Encode());
    EXPECT_EQ(Describe(kept), "shown:Monospace:00ff00ff ");
}

TEST(ParsedText, HasGroupsUnlessThereIsNoText)
{
    const auto isBold = [](const KOVDrwTextGroup& group) { return group.GetCharacterProperties().bold; };
    EXPECT_TRUE(KOVParsedText().groups.IsEmpty());
    // The braces are never closed, so the \b that was already read is lost too, but one group
    // remains.
    EXPECT_EQ(KOVParsedText("{{\\b").groups.Size(), 1);
    EXPECT_FALSE(KOVParsedText("{{\\b").HasGroup(isBold));
    EXPECT_TRUE(KOVParsedText("{{\\fonttbl}{\\colortbl}{\\b a}}").HasGroup(isBold));
}

} // namespace
