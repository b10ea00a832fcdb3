/*
 * Checks the services that edit a text held as a list of groups: replacing ranges, setting and
 * reading properties, finding groups, and handling symbols, links and lines. Read turns a short
 * notation into groups and Show turns groups back into it, so many tests are tables of a text
 * before, a range and the text after. Positions count characters from 1, and a range includes both
 * of its ends. Each group stores where it ends in the whole text, so a test that alters groups
 * directly must call Renumber before it relies on positions again.
 */
#include "KOVCheck.h"
#include "KOVDrwStandard.h"
#include "KOVIDftAnnDataFromStd.h"
#include "RichText.h"
#include "TextEdits.h"
#include <gtest/gtest.h>
#include <limits>
#include <random>

namespace {

using Groups = KOVDrwTextGroups;
using Services = KOVDrwParserGroup;

// Tests write a text as its groups: "a|b" are two that look different, "<5>" is a link that shows 5, "(ab)" stands in
// a frame, and a line feed ends its group.

/// After a change to the groups themselves.
void Renumber(Groups& groups)
{
    int end = 0;
    // Each end is the sum of the lengths so far: "ab" and "c" end at 2 and 3.
    for (KOVDrwTextGroup* group : groups) group->SetEndPosition(end += group->GetLength());
}

Groups Read(std::u16string_view notation)
{
    Groups groups;
    KOVDrwTextGroup next;
    int links = 0;
    // Appends a copy of the group in progress and starts another with the same look but without
    // its characters, link or line end. An empty group is dropped unless it is kept on purpose,
    // which is how "<>" becomes a link that shows nothing.
    const auto endGroup = [&](bool isKept = false) {
        if (next.GetLength() || isKept) groups.Append(new KOVDrwTextGroup(next));
        next = KOVDrwTextGroup(next.GetCharacterProperties());
    };
    for (const char16_t character : notation) {
        switch (character) {
        case u'|':
            endGroup();
            // Switching bold on and off is what makes neighbours differ: "a|b|c" is plain, bold,
            // plain.
            next.SetParam(PropertyBold, !next.GetParam(PropertyBold));
            break;
        case u'<':
            endGroup();
            // Links get the indices 1, 2 and so on in the order in which they appear.
            next.SetVariableIndex(++links);
            break;
        case u'>':
            endGroup(true);
            break;
        case u'(':
            endGroup();
            next.SetParam(PropertyFrame, KOVFrameCircle);
            break;
        case u')':
            // The last group of a frame carries the negative value, so the value must be set
            // before the group is appended. Then the frame is taken off the group that follows. In
            // "(a|b)", a gets the positive value and b the negative one.
            next.SetParam(PropertyFrame, -KOVFrameCircle);
            endGroup();
            next.SetParam(PropertyFrame, KOVFrameNone);
            break;
        case u'\n':
            // Within a link a line feed is one of its characters and falls through to the default;
            // elsewhere it ends the group.
            if (!next.HasVariable()) {
                next.SetParam(PropertyLineEnd, 1);
                endGroup();
                break;
            }
            [[fallthrough]];
        default:
            // Adds to the characters that the group already has.
            next.SetString(KOVUnicodeString(character));
        }
    }
    endGroup();
    Renumber(groups);
    return groups;
}

std::string Show(const Groups& groups)
{
    KOVUnicodeString shown;
    bool isFramed = false;
    const auto isMark = [](char16_t character) {
        return std::u16string_view(u"<>()\n").find(character) != std::u16string_view::npos;
    };
    for (const KOVDrwTextGroup* group : groups) {
        const int frame = group->GetParam(PropertyFrame);
        KOVUnicodeString text = group->HasSymbol() ? KOVUnicodeString("#") : group->GetString(KOVDrwTextGroup::WithEnd);
        if (group->HasVariable()) text = u"<" + text + u">";
        // The opening bracket is written where no frame is going on, the closing one at a negative
        // value. A group in the middle of a frame gets neither, and a group that is a frame by
        // itself gets both.
        if (frame && !isFramed) text = u"(" + text;
        if (frame < 0) text += u")";
        isFramed = frame > 0;
        const int length = shown.GetLengthInChar();
        // A bar separates two groups when neither character at the seam is a mark already. It
        // shows that there are two groups, not that they look different, so groups that should
        // have been merged become visible. Unlike lists, strings are indexed from 0.
        if (length && !text.IsEmpty() && !isMark(shown[length - 1]) && !isMark(text[0])) shown += u"|";
        shown += text;
    }
    return shown.ConvertToUTF8();
}

} // namespace

TEST(TextEdits, AgreeWithThoseOfAPlainString)
{
    for (unsigned seed = 0; seed < 3000; ++seed) {
        std::mt19937 random(seed);
        EditedText text;
        for (int i = 0; i < 40; ++i) {
            // The function returns 0 to count - 1. The seed alone decides all 40 edits, so the
            // message of a failure is enough to repeat it.
            text.Edit([&](int count) { return int(random() % unsigned(count)); });
            ASSERT_EQ(text.FindFault(), "") << "seed " << seed << ", edit " << i;
        }
    }
}

TEST(TextEdits, PutTextInPlaceOfARange)
{
    // An end of 0 puts the text before the start, and a start of 0 with it appends. A start behind
    // the text appends too. A range given backwards is turned round, so 3 to 2 equals 2 to 3. A
    // start of 0 with an end of 1 replaces the whole text.
    const struct {
        const char16_t* before;
        int start, end;
        const char *text, *after;
    } cases[] = {
        {u"", 0, 0, "ab\ncd", "ab\ncd"},
        {u"abcd", 2, 3, "", "ad"},
        {u"abcd", 3, 2, "", "ad"},
        {u"abcd", 2, 3, "X\nY", "aX\nYd"},
        {u"ab\ncd", 3, 3, "", "abcd"},
        {u"ab|cd", 1, 4, "", ""},
        {u"ab|cd", 0, 1, "x", "x"},
        // before a character, behind the text, nothing
        {u"abcde", 3, 0, "x", "abxcde"},
        {u"cd", 0, 0, "x\ny", "cdx\ny"},
        {u"ab\n", 0, 0, "c", "ab\nc"},
        {u"ab", 9, 0, "x", "abx"},
        {u"ab", 9, 12, "x", "abx"},
        {u"ab|cd", 0, 0, "", "ab|cd"},
        // new characters look like the one before them, or like those that they replace at the start of a line
        {u"ab|cd", 3, 0, "x", "abx|cd"},
        {u"ab|cd", 3, 4, "x", "abx"},
        {u"ab\n|cd", 4, 4, "x", "ab\nxd"},
        // a tab that text follows ends the line, but for one that is appended to the last
        {u"ad", 2, 0, "b\tc", "ab\ncd"},
        {u"a", 0, 0, "b\t", "ab\t"},
        {u"a", 0, 0, "b\tc", "ab\t|c"},
        {u"a\n", 0, 0, "b\tc", "a\nb\nc"},
        // a link stays whole, keeps what is left of it, becomes text where something is put into it, or goes
        {u"a<56>b", 3, 0, "x", "ax<56>b"},
        {u"a<56>b", 4, 4, "x", "a<56>x"},
        {u"a<56>b", 3, 3, "x", "a5xb"},
        {u"a<56>b", 2, 3, "x", "axb"},
        {u"a<5\n67>b", 3, 4, "", "a<57>b"},
        {u"<56>b<78>", 2, 4, "", "<5><8>"},
        {u"ab<56>c", 2, 3, "x", "ax<6>c"},
        {u"a<56>b", 2, 3, "", "ab"},
        {u"a<>b", 1, 1, "x", "x<>b"},
        {u"a<>b", 1, 2, "x", "x"},
        // a frame goes on through what is put into it or behind it, and ends where it ended
        {u"(ab)cd", 1, 0, "x", "(xab)cd"},
        {u"(ab)cd", 2, 0, "x\ny", "(ax\nyb)cd"},
        {u"(ab)cd", 3, 0, "x", "(abx)cd"},
        {u"(ab)cd", 2, 3, "x", "(ax)d"},
        {u"(ab)cd", 3, 3, "x", "(abx)d"},
        {u"(a|b)(c)", 2, 2, "", "(a)(c)"},
        {u"(a)(b)", 1, 1, "x", "(x)(b)"},
    };
    for (const auto& [before, start, end, text, after] : cases) {
        Groups groups = Read(before);
        // Take "(a|b)(c)" from 2 to 2: b holds the negative value that ends the first frame. When
        // b goes, a has to take that value over, or the frame would run on into c. In the same way
        // "<56>b<78>" from 2 to 4 loses 6, b and 7, and both links keep what is left.
        Services::SetString(groups, start, end, text);
        EXPECT_EQ(Show(groups), after) << KOVUnicodeString(before).ConvertToUTF8() << " " << start << "-" << end;
    }
}

TEST(TextEdits, PutAGroupInPlaceOfARange)
{
    // Unlike with characters, a start of 0 with an end above it means the first character: 0 to 2
    // replaces "ab". A group also brings its own look along instead of taking that of its
    // surroundings, so a link put into "(ab)" leaves two frames, "(a)" and "(b)".
    const struct {
        const char16_t *before, *group;
        int start, end;
        const char* after;
    } cases[] = {
        {u"abcde", u"<x>", 3, 0, "ab<x>cde"}, {u"abcde", u"<x>", 2, 4, "a<x>e"},
        {u"abcde", u"<x>", 0, 2, "<x>cde"},   {u"abcde", u"<x>", 0, 0, "abcde<x>"},
        {u"abcde", u"<x>", 9, 9, "abcde<x>"}, {u"", u"x\n", 1, 0, "x\n"},
        {u"ab", u"x", 2, 0, "axb"},           {u"(ab)c", u"<x>", 2, 0, "(a)<x>(b)c"},
        {u"(ab)c", u"<x>", 3, 0, "(ab)<x>c"}, {u"abc", u"(x)", 2, 2, "a(x)c"},
    };
    for (const auto& [before, group, start, end, after] : cases) {
        Groups groups = Read(before);
        // The list from Read lives until the end of this statement, long enough for the call to
        // use its first group.
        Services::InsertGroup(groups, *Read(group)[1], start, end);
        EXPECT_EQ(Show(groups), after) << start << "-" << end;
    }
}

TEST(TextEdits, EndAFieldThatIsTypedOver)
{
    KOVDrwTextGroup key, applicationText, attribute, aTemplate;
    key.SetParam(PropertyApplicationKey, 1);
    applicationText.SetParam(PropertyApplicationText, 1);
    attribute.SetParam(PropertyExtendedAttribute, 1);
    aTemplate.SetTextTemplateTypeName("Sheet");
    aTemplate.SetTextTemplateAttributeName("Width");
    for (KOVDrwTextGroup value : {key, applicationText, attribute, aTemplate}) {
        value.SetString("56");
        // Italic sets the value apart from the plain a and the bold b, so that it cannot be merged
        // with either for looking the same.
        value.SetParam(PropertyItalic, 1);
        const auto edit = [&value](int start, int end, const char* text) {
            Groups groups = Read(u"a|b");
            // The text is now a at 1, 56 at 2 and 3, and b at 4.
            Services::InsertGroup(groups, value, 2, 0);
            Services::SetString(groups, start, end, text);
            std::string shown = Show(groups);
            for (KOVDrwTextGroup* group : groups) {
                if (!group->ShowsValue()) continue;
                shown += " with " + group->GetString(KOVDrwTextGroup::WithEnd).ConvertToUTF8();
                // With its old characters and end put back, a value that survived must equal the
                // original. That shows that the edit touched nothing else in it.
                group->SetValue("56");
                group->SetEndPosition(value.GetEndPosition());
                EXPECT_EQ(*group, value);
            }
            return shown;
        };
        // When new characters replace all of the value, a template goes on with them, while the
        // other kinds turn into plain text. Replacing just a part keeps every kind, and deleting
        // the whole removes every kind.
        const std::string kept = value.HasTemplate() ? " with x\ny" : "";
        EXPECT_EQ(edit(2, 3, "x\ny"), "a|x\ny|b" + kept) << "looking like the field";
        EXPECT_EQ(edit(2, 4, "x\ny"), "a|x\ny" + kept);
        EXPECT_EQ(edit(2, 2, ""), "a|6|b with 6");
        EXPECT_EQ(edit(3, 4, "x"), "a|5x with 5x");
        EXPECT_EQ(edit(2, 3, ""), "a|b");
        EXPECT_EQ(edit(3, 0, "x"), "ax|56|b with 56");
    }
    // The line feed is character 3 and belongs to the group of the value. The x put before it
    // becomes a group of its own and takes the line end over.
    Groups groups = Read(u"56\n|b");
    groups[1]->SetParam(PropertyApplicationKey, 1);
    Services::SetString(groups, 3, 0, "x");
    EXPECT_EQ(Show(groups), "56|x\nb") << "behind the value, before the end of its line";
}

TEST(TextEdits, LoseNoCharacterOfAnyValue)
{
    const std::u16string text = u"a56\nb78";
    const int length = int(text.size());
    for (const auto property :
         {PropertyVariable, PropertyApplicationText, PropertyApplicationKey, PropertyExtendedAttribute})
        for (int start = 1; start <= length; ++start)
            for (int end = start; end <= length; ++end)
                for (const char16_t* replacement : {u"", u"x", u"x\ny"}) {
                    Groups groups = Read(u"a|56|\n|b|78");
                    // Groups 2 and 5 are 56 and 78; the line feed between them is a group by
                    // itself.
                    for (const int value : {2, 5}) groups[value]->SetParam(property, 1);
                    Services::SetString(groups, start, end, replacement);
                    std::u16string expected = text;
                    // The string counts from 0 and wants a length: 2 to 3 becomes replace(1, 2),
                    // which takes out 56.
                    expected.replace(std::size_t(start) - 1, std::size_t(end - start) + 1, replacement);
                    KOVUnicodeString edited;
                    Services::GetString(groups, 0, 0, nullptr, edited);
                    EXPECT_EQ(edited, KOVUnicodeString(expected)) << property << " " << start << "-" << end;
                    // If everything is replaced by nothing, this still needs a last group, ending
                    // at 0.
                    EXPECT_EQ(groups[groups.Size()]->GetEndPosition(), int(expected.size()));
                }
}

// --- properties

TEST(TextProperties, AreSetOnWholeGroups)
{
    const auto set = [](const char16_t* text, KOVDrwTextProperty property, int start, int end, int value) {
        Groups groups = Read(text);
        Services::SetParameter(groups, property, start, end, value);
        return Show(groups);
    };
    EXPECT_EQ(set(u"abcde", PropertyBold, 2, 4, 1), "a|bcd|e");
    // Zeros mean the whole text. Once both groups look the same, they have to become one.
    EXPECT_EQ(set(u"ab|cd", PropertyBold, 0, 0, 1), "abcd");
    EXPECT_EQ(set(u"abcde", PropertyFrame, 2, 4, KOVFrameSquare), "a(bcd)e");
    // Taking b out leaves two frames: a now has to end the first one, and c is a frame by itself.
    EXPECT_EQ(set(u"(abc)", PropertyFrame, 2, 2, KOVFrameNone), "(a)b(c)");
    // A link is in the range that begins in it.
    EXPECT_EQ(set(u"a<56>bc", PropertyFrame, 3, 4, KOVFrameSquare), "a(<56>b)c");
    // Character 3 is the 5 of the link. A range that merely ends in a link leaves it out, while
    // one that begins in it, such as 2 to 2 below, takes the whole link. Either way the link is
    // not cut.
    EXPECT_EQ(set(u"ab<56>c", PropertyFrame, 2, 3, KOVFrameSquare), "a(b)<56>c");
    EXPECT_EQ(set(u"<567>b", PropertyFrame, 2, 2, KOVFrameSquare), "(<567>)b");

    Groups empty;
    // Leaves one group without characters, which can hold properties until there is text.
    Services::SetString(empty, 0, 0, "");
    Services::SetParameter(empty, PropertyBold, 2, 3, 1);
    EXPECT_EQ(empty[1]->GetParam(PropertyBold), 1) << "says how the first characters will look";

    // The groups are a with its line end, b, c with its line end, and d. Character 4 is c, but
    // justification applies to lines, so b in group 2 changes as well.
    Groups groups = Read(u"a\nb|c\nd");
    Services::SetParameter(groups, PropertyJustification, 4, 4, KOVJustifyRight);
    KOVRawCollint right;
    Services::ScanParam(groups, PropertyJustification, KOVJustifyRight, right, Services::ScanEqual);
    EXPECT_EQ(right, (KOVRawCollint{2, 3})) << "the whole line";
}

TEST(TextProperties, AreReadOverARange)
{
    KOVDrwTextRTFParserServices::GetHeaderGroup()->Clean();
    Groups groups = Read(u"ab|cd");
    int value;
    double size;
    KOVUnicodeString font;
    bool isUniform;
    Services::GetParameter(groups, PropertyBold, 3, 0, value, isUniform);
    EXPECT_EQ(std::pair(value, isUniform), std::pair(1, true));
    // b is plain and c is bold, so the range is not uniform and the value is that of b.
    Services::GetParameter(groups, PropertyBold, 2, 3, value, isUniform);
    EXPECT_EQ(std::pair(value, isUniform), std::pair(0, false));

    Services::SetParameter(groups, PropertyColor, 0, 0, 0x010203FF);
    Services::GetParameter(groups, PropertyColor, 0, 0, value, isUniform);
    EXPECT_EQ(std::pair(value, isUniform), std::pair(0x010203FF, true));

    Services::SetParameter(groups, PropertyFontSize, 3, 4, 2.5);
    Services::GetParameter(groups, PropertyFontSize, 4, 4, size, isUniform);
    EXPECT_EQ(std::pair(size, isUniform), std::pair(2.5, true));
    // The sizes were 4.233 for ab and 2.5 for cd; doubled, they are 8.466 and 5.
    Services::ApplyScaleOnGroup(groups, PropertyFontSize, 2);
    Services::GetParameter(groups, PropertyFontSize, 0, 0, size, isUniform);
    EXPECT_EQ(std::pair(size, isUniform), std::pair(8.466, false)) << "that of the first group";

    constexpr int Least = std::numeric_limits<int>::min();
    // The smallest int must be treated like any other value, not as a mark for "nothing found".
    // Character 2 has it and the others have 0, so the range is mixed and the first value is 0.
    Services::SetParameter(groups, PropertyKerning, 2, 2, Least);
    Services::GetParameter(groups, PropertyKerning, 0, 0, value, isUniform);
    EXPECT_EQ(std::pair(value, isUniform), std::pair(0, false));
    Services::SetParameter(groups, PropertyKerning, 0, 0, 0);

    Services::SetParameter(groups, PropertyFont, 1, 3, "Sans");
    Services::GetParameter(groups, PropertyFont, 1, 3, font, isUniform);
    EXPECT_EQ(std::pair(font, isUniform), std::pair(KOVUnicodeString("Sans"), true));
    // d still has its old font. A mixed font is reported as a single space, not as that of the
    // first group as with numbers.
    Services::GetParameter(groups, PropertyFont, 1, 4, font, isUniform);
    EXPECT_EQ(std::pair(font, isUniform), std::pair(KOVUnicodeString(" "), false));

    // Without groups, these are the defaults.
    Groups none;
    Services::SetParameter(none, PropertyFontSize, 0, 0, 7.0);
    Services::GetParameter(none, PropertyFontSize, 0, 0, size, isUniform);
    EXPECT_EQ(std::pair(size, isUniform), std::pair(7.0, true));
    // Fonts and colours that were added here should not reach later tests.
    KOVDrwTextRTFParserServices::DeleteHeaderGroup();
}

// --- finding

TEST(TextGroups, AreFoundByTheirCharacters)
{
    // LocateGroup corrects start and end in place: 4 to 2 becomes 2 to 4, 0 to 9 becomes 1 to 4,
    // and an end of 0 becomes the last character. With attachBefore, a start at the first
    // character of a group also takes the group before it, so 3 in "ab|cd" finds groups 1 to 2,
    // but not across a line end. An empty link has no character, so 2 in "a<>b" is the b in group
    // 3. LocateParagraphs widens the groups to whole lines and leaves start and end alone.
    const struct {
        const char16_t* text;
        int start, end;
        Services::LocateMode mode;
        bool attachBefore;
        const char* found; ///< start-end in first-last
    } cases[] = {
        {u"ab|cd", 3, 0, Services::LocateCharacters, false, "3-4 in 2-2"},
        {u"ab|cd", 3, 3, Services::LocateCharacters, true, "3-3 in 1-2"},
        {u"ab\ncd", 4, 4, Services::LocateCharacters, true, "4-4 in 2-2"},
        {u"ab|cd", 4, 2, Services::LocateCharacters, false, "2-4 in 1-2"},
        {u"ab|cd", 0, 9, Services::LocateCharacters, false, "1-4 in 1-2"},
        {u"a<>b", 2, 2, Services::LocateCharacters, false, "2-2 in 3-3"},
        {u"", 0, 0, Services::LocateCharacters, false, "0-0 in 0-0"},
        {u"a|b\ncd", 5, 0, Services::LocateParagraphs, false, "5-5 in 3-3"},
        {u"a|b\nc|d", 2, 4, Services::LocateParagraphs, false, "2-4 in 1-4"},
    };
    // Taken by value, because the call changes start and end.
    for (auto [text, start, end, mode, attachBefore, found] : cases) {
        const Groups groups = Read(text);
        int first, last;
        const int length = Services::LocateGroup(groups, start, end, first, last, mode, attachBefore);
        EXPECT_EQ(length, groups.IsEmpty() ? 0 : groups[groups.Size()]->GetEndPosition());
        std::ostringstream shown;
        shown << start << "-" << end << " in " << first << "-" << last;
        EXPECT_EQ(shown.str(), found) << KOVUnicodeString(text).ConvertToUTF8();
    }
}

TEST(TextGroups, AreFoundByTheirTemplates)
{
    Groups groups = Read(u"ab|cd|ef");
    groups[2]->SetTextTemplateAttributeName("A");
    // The range covers ab and c, but group 2 is the one with a template.
    int start = 1, end = 3, first, last;
    Services::LocateGroup(groups, start, end, first, last, Services::LocateTemplates);
    EXPECT_EQ(std::pair(first, last), std::pair(2, 2));

    // An empty one is found at its place, which is the end of the character before it.
    groups[2]->ResetString(1);
    // The ends are now 2, 2 and 4; before, they were 2, 4 and 6.
    Renumber(groups);
    start = end = 2;
    Services::LocateGroup(groups, start, end, first, last, Services::LocateTemplates);
    EXPECT_EQ(std::pair(first, last), std::pair(2, 2));
}

TEST(TextGroups, AreFoundByTheirProperties)
{
    Groups groups = Read(u"ab<5>c<67>");
    // The links in groups 2 and 4 have the indices 1 and 2, the other groups have 0. ScanStarts
    // gives the position of the first character, here 4 + 1 = 5, while the other modes give the
    // numbers of groups. ScanNonZero pays no heed to the value.
    const auto scan = [&](int value, Services::ScanMode mode) {
        KOVRawCollint result;
        Services::ScanParam(groups, PropertyVariable, value, result, mode);
        return result;
    };
    EXPECT_EQ(scan(2, Services::ScanStarts), KOVRawCollint{5});
    EXPECT_EQ(scan(2, Services::ScanEqual), KOVRawCollint{4});
    EXPECT_EQ(scan(0, Services::ScanNonZero), (KOVRawCollint{2, 4}));
    EXPECT_EQ(scan(2, Services::ScanOther), (KOVRawCollint{1, 2, 3}));

    EXPECT_EQ(Services::GetNbEAGroup(groups), 0);
    groups[1]->SetParam(PropertyExtendedAttribute, 1);
    EXPECT_EQ(Services::GetNbEAGroup(groups), 1);
}

// --- symbols

namespace {

/// Draws <A> and <B> itself, as "A" and "B", and knows <DIAMETER> as a built-in symbol.
KOVIDftAnnDataFromStd_var MakeStandard(const std::string& name = "ISO")
{
    return KOVDrwStandard_var(new KOVDrwStandard("name " + name + R"(
        version 180
        node EngineeringSymbols Name Position Font Charcode
        "<A>"        1 monos.pfb 65
        "<B>"        2 monos.pfb 66
        "<DIAMETER>" 3 monos.pfb 0
        "<SUBSTITUTION>" 4 monos.pfb 63
        end)"));
}

} // namespace

TEST(Symbols, AreThoseOfTheStandard)
{
    // A symbol that the standard draws keeps its name. The built-in one gets a name made of the
    // symbol and a font, and the standard decides which font. An empty or unknown symbol is an
    // invalid argument; a name without angle brackets has a result of its own.
    const struct {
        const char *standard, *symbol, *name;
        HRESULT result;
    } cases[] = {
        {"ISO", "<A>", "<A>", S_OK},
        {"ISO", "<Ra>", "<Ra>", S_OK},
        {"ISO", "<DIAMETER>", "__<DIAMETER>__SYM2.font", S_OK},
        {"ASME", "<DIAMETER>", "__<DIAMETER>__SYM1.font", S_OK},
        {"ISO", "<UNKNOWN>", "", E_INVALIDARG},
        {"ISO", "", "", E_INVALIDARG},
        {"ISO", "A", "", E_UNEXPECTED},
    };
    for (const auto& [standard, symbol, name, result] : cases) {
        const KOVCheckLog log;
        Groups groups = Read(u"ab");
        EXPECT_EQ(Services::SetSymbol(groups, symbol, MakeStandard(standard), 2, 2), result) << symbol;
        EXPECT_EQ(Show(groups), result == S_OK ? "a|#" : "ab") << "a refused symbol changes nothing";
        // After a refusal the last group is still "ab", whose symbol name is empty, as the table
        // says.
        EXPECT_EQ(GetParam<KOVUnicodeString>(*groups[groups.Size()], PropertySymbol), name);
    }
    const KOVCheckLog log;
    Groups groups;
    EXPECT_EQ(Services::SetSymbol(groups, "<A>", nullptr, 0, 0), E_INVALIDARG);
    EXPECT_EQ(Services::InsertSymb(groups, "x", "SYM2.font", 0, 0), E_FAIL) << "draws no symbol";
    EXPECT_TRUE(groups.IsEmpty());
}

TEST(Symbols, LookLikeTheTextAroundThem)
{
    // A symbol takes the look of the character before it: put before c in "ab|cd" it is plain like
    // b, at the end it is bold like d. It continues a frame that it is put into, but replacing all
    // of "(b)" leaves it unframed like a.
    const struct {
        const char16_t* before;
        int start, end;
        const char* after;
        bool isBold;
    } cases[] = {
        {u"", 0, 0, "#", false},          {u"ab|cd", 0, 0, "ab|cd|#", true},   {u"ab|cd", 3, 0, "ab|#|cd", false},
        {u"ab|cd", 4, 4, "ab|c|#", true}, {u"a(b)(c)", 2, 2, "a|#(c)", false}, {u"(ab)c", 2, 0, "(a|#|b)c", false},
    };
    for (const auto& [before, start, end, after, isBold] : cases) {
        Groups groups = Read(before);
        // S_FALSE is the expected result although the symbol is inserted, so callers cannot
        // compare with S_OK here.
        EXPECT_EQ(Services::InsertSymb(groups, u"\u2300", "SYM2.font", start, end), S_FALSE);
        EXPECT_EQ(Show(groups), after);
        for (const KOVDrwTextGroup* group : groups)
            EXPECT_TRUE(!group->HasSymbol() || group->GetParam(PropertyBold) == isBold) << after;
    }
}

TEST(Symbols, ReadAsTheirCharacters)
{
    const KOVIDftAnnDataFromStd_var standard = MakeStandard();
    Groups groups = Read(u"ab|cd<56>f");
    // Put before character 3, the symbol becomes group 2 and the link moves to group 4.
    Services::SetSymbol(groups, "<A>", standard, 3, 0);
    groups[2]->SetParam(PropertyLineEnd, 1); // behind the symbol
    groups[2]->SetParam(PropertyTab, 1);
    groups[4]->SetParam(PropertyLineEnd, 1);
    Renumber(groups);
    const auto read = [&](int start, int end, const KOVIDftAnnDataFromStd_var& from) {
        // The x must be gone afterwards, even if the range lies behind the text and yields
        // nothing.
        KOVUnicodeString text = "x";
        Services::GetString(groups, start, end, from, text);
        return text.ConvertToUTF8();
    };
    // The characters are a, b, A, tab, line feed, c, d, 5, 6, line feed and f, at 1 to 11. The tab
    // is read before the line end, although it was set after it.
    EXPECT_EQ(read(0, 0, standard), "abA\t\ncd56\nf");
    // Without a standard there is no character for the symbol, but its tab and line end remain.
    EXPECT_EQ(read(0, 0, nullptr), "ab\t\ncd56\nf");
    EXPECT_EQ(read(2, 3, standard), "bA");
    EXPECT_EQ(read(5, 6, standard), "\nc");
    EXPECT_EQ(read(3, 4, standard), "A\t");
    EXPECT_EQ(read(8, 8, standard), "5");
    EXPECT_EQ(read(10, 9, standard), "6\n");
    EXPECT_EQ(read(12, 14, standard), "");
}

// --- parameter links

TEST(Links, ArePutBeforeACharacter)
{
    // 0 and a position behind the text both append, while a negative position changes nothing.
    const std::pair<int, const char*> cases[] = {{0, "ab|cd<5>"}, {1, "<5>ab|cd"}, {2, "a<5>b|cd"},
                                                 {3, "ab<5>cd"},  {9, "ab|cd<5>"}, {-1, "ab|cd"}};
    for (const auto& [position, after] : cases) {
        Groups groups = Read(u"ab|cd");
        Services::SetVariableGroup(groups, position, "5", 3);
        EXPECT_EQ(Show(groups), after);
    }
    Groups groups;
    Services::SetVariableGroup(groups, 1, "", 3);
    EXPECT_EQ(Show(groups), "<>");
    EXPECT_EQ(groups[1]->GetVariableIndex(), 3);
}

TEST(Links, ShowNewValues)
{
    Groups groups = Read(u"a<5>b<6>");
    groups[2]->SetParam(PropertyLineEnd, 1);
    // The group has a line end besides its value. Going through an empty value and one with a line
    // feed must neither lose that line end nor add a second.
    for (const char* value : {"100", "", "1\n2", "100"}) Services::SwapVariableInP(groups, 1, value, 0);
    EXPECT_EQ(Show(groups), "a<100\n>b<6>") << "the line still ends once";
    // a, 100, the line end, b and 6 make 1 + 3 + 1 + 1 + 1 = 7.
    EXPECT_EQ(groups[4]->GetEndPosition(), 7);
    // The 1 at the end also gives this link the index 1, so the next call finds two links with
    // that index and both show 8.
    Services::SwapVariableInP(groups, 2, "7", 1);
    Services::SwapVariableInP(groups, 1, "8", 0);
    EXPECT_EQ(Show(groups), "a<8\n>b<8>");
}

TEST(Links, BecomePlainText)
{
    const auto isolate = [](int index, Services::IsolateMode mode) {
        Groups groups = Read(u"a<1\n2>b<3\n4>");
        groups[2]->SetTextTemplateTypeName("Sheet");
        groups[2]->SetTextTemplateAttributeName("Width");
        Services::IsolateVariable(groups, index, mode);
        return Show(groups);
    };
    // The index is that of the link, not of the group: 2 means "3\n4", which joins the b before it
    // once it is plain.
    EXPECT_EQ(isolate(2, Services::IsolateText), "a<1\n2>b3\n4") << "other links stay as they are";
    EXPECT_EQ(isolate(2, Services::IsolateEmpty), "a<1\n2>b");
    // Index 0 means every link. The first becomes the names of its template in brackets; the
    // second has no template and leaves nothing.
    EXPECT_EQ(isolate(0, Services::IsolatePlaceholder), "a|[Sheet.Width]|b") << "only a template has one";
}

// --- lines

TEST(Lines, OfValuesAreGroupsForDisplay)
{
    Groups groups = Read(u"a<1\n2\n3>(<4\n>b)<5>");
    groups[2]->SetParam(PropertyLineEnd, 1);
    EXPECT_EQ(Services::ManageListForVisu(groups), S_OK);
    // The first line of a value stays a link, and its further lines become groups without one. The
    // frame still ends behind b.
    EXPECT_EQ(Show(groups), "a<1>\n2\n3\n(<4>\nb)<5>");
    // The splitting adds and loses no character: 1 for a, 6 for the first link with its line end,
    // 2 for the next, then b and 5 make 11.
    EXPECT_EQ(groups[groups.Size()]->GetEndPosition(), 11);
}

TEST(Lines, EndBehindLineFeedsAndTabs)
{
    // A break stays with the part before it, and nothing follows a break at the very end, so two
    // line feeds give two parts, not three. An empty text still gives one part.
    EXPECT_EQ(Services::ParseRC("ab\ncd"), (KOVListValKOVUnicodeString{"ab\n", "cd"}));
    EXPECT_EQ(Services::ParseRC("ab\t"), KOVListValKOVUnicodeString{"ab\t"});
    EXPECT_EQ(Services::ParseRC("\n\n"), (KOVListValKOVUnicodeString{"\n", "\n"}));
    EXPECT_EQ(Services::ParseRC(""), KOVListValKOVUnicodeString{""});
    const KOVUnicodeString sequences[] = {"\n", "\n", "\r", "\r\n", "\n"};
    // The place in the array is the mode: 2 gives "\r", 3 gives "\r\n" and the others "\n".
    for (int mode = 0; mode < 5; ++mode) EXPECT_EQ(Services::ManageLineFeedSequence(mode), sequences[mode]);
}
