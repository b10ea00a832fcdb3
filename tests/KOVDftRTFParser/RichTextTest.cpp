/*
 * Checks the writer and the reader of the stored rich text, first apart and then against each
 * other. The writer tests set properties on groups and compare the exact text. The reader tests
 * parse short texts and compare the groups, either through Show or by their properties. Both
 * directions use one header of fonts and colours, reached through GetHeaderGroup, so what one text
 * leaves there can reach the next unless the header is cleaned, as ReadRichText does. At the end
 * RandomText fills that header and makes groups that refer to it, which are written, read back and
 * compared.
 */
#include "RichText.h"
#include <array>
#include <gtest/gtest.h>
#include <random>

namespace {

// What the writer puts first for a group whose justification, size, font and colour were not set.
// The size is in thousandths: 4.233 is written as \fs4233, just as 3.5 becomes \fs3500 below.
const std::string Plain = "\\ql\\fs4233\\f0\\cf0";

KOVDrwTextGroup MakeGroup(const char* text)
{
    KOVDrwTextGroup group;
    group.SetString(text);
    return group;
}

/// The groups that a text reads to, one after the other, each with its brackets and a star if it is bold; the
/// characters of a symbol are its name.
std::string Show(const KOVListPtrKOVDrwTextGroup& groups)
{
    std::string shown;
    for (const KOVDrwTextGroup* group : groups) {
        // WithEnd includes the tab or line end of a group, so "cd\tab" shows as "[cd", a tab and
        // "]". A symbol shows its name alone, and a line end behind it stays out of sight.
        const KOVUnicodeString text = group->HasSymbol() ? GetParam<KOVUnicodeString>(*group, PropertySymbol)
                                                         : group->GetString(KOVDrwTextGroup::WithEnd);
        shown += (group->GetParam(PropertyBold) ? "*[" : "[") + text.ConvertToUTF8() + "]";
    }
    return shown;
}

} // namespace

// --- the stored form

TEST(RichTextWriter, WritesGroupsToTheByte)
{
    // Braces and backslashes among the characters must be escaped, or the reader would take them
    // for structure.
    KOVDrwTextGroup styled = MakeGroup("A{b}\\");
    styled.SetParam(PropertyJustification, KOVJustifyCenter);
    styled.SetParam(PropertyFontSize, 3.5);
    styled.SetParam(PropertyFont, 1);
    styled.SetParam(PropertyColor, 2);
    for (const KOVDrwTextProperty style : {PropertyBold, PropertyItalic, PropertyUnderline, PropertyStrikeThru})
        styled.SetParam(style, 1);
    styled.SetParam(PropertySuperscript, 2);
    EXPECT_EQ(WriteGroup(styled), "{\\qc\\fs3500\\f1\\cf2\\b\\i\\ul\\strike\\super A\\{b\\}\\\\}");

    KOVDrwTextGroup measured = MakeGroup("ab");
    // A negative frame value says that the frame ends with this group, which adds \brdrst behind
    // the word of the frame.
    measured.SetParam(PropertyFrame, -KOVFrameCircle);
    // Real values are scaled when they are stored: a character scale of 0.5 becomes 500, a spacing
    // of -0.25 becomes -25000.
    measured.SetParam(PropertyCharacterScale, 0.5);
    measured.SetParam(PropertyCharacterSpacing, -0.25);
    measured.SetParam(PropertyKerning, 1);
    // Zero is a value of its own here and is written, whereas a group on which it was never set
    // has no \appText at all.
    measured.SetParam(PropertyApplicationText, 0);
    measured.SetParam(PropertyApplicationKey, 4);
    measured.SetParam(PropertyLineEnd, 1);
    EXPECT_EQ(WriteGroup(measured), "{" + Plain +
                                        "\\chbrdr\\qxbcir\\brdrst\\charscalex500\\expnd-25000\\kerning1"
                                        "\\appText0\\appKey4 ab\\par}");

    KOVDrwTextGroup symbol;
    symbol.SetParam(PropertySymbol, "__<DIAMETER>__SYM1.font");
    symbol.SetParam(PropertyTab, 1);
    EXPECT_EQ(WriteGroup(symbol), "{" + Plain + " \\symb __<DIAMETER>__SYM1.font\\tab}");
}

TEST(RichTextWriter, WritesValuesAsFields)
{
    // The line break inside the value becomes \nel, and "\r\n" counts as one break. \par is what
    // the line end of a group is written as.
    KOVDrwTextGroup link = MakeGroup("1\r\n2");
    link.SetVariableIndex(3);
    EXPECT_EQ(WriteGroup(link), "{\\field{\\*\\qxindex3}{\\fldrslt {" + Plain + " 1\\nel 2}}}");

    KOVDrwTextGroup shown = MakeGroup("text");
    shown.SetTextTemplateTypeName("T");
    shown.SetTextTemplateAttributeName("A");
    EXPECT_EQ(WriteGroup(shown), "{\\field{\\*\\qxtmpl-T}{\\fldrslt \\qxtmpl-A}{\\fldrslt {" + Plain + " text}}}");
    // The extra name goes between the attribute and the shown text, each in a \fldrslt of its own,
    // so their order is what tells them apart.
    shown.SetEAPLMid("P");
    EXPECT_EQ(WriteGroup(shown),
              "{\\field{\\*\\qxtmpl-T}{\\fldrslt \\qxtmpl-A}{\\fldrslt \\qxtmpl-P}{\\fldrslt {" + Plain + " text}}}");

    KOVDrwTextGroup attribute = MakeGroup("text");
    // Without any template name the group still uses the template's field, with nothing behind
    // \qxtmpl-, and the value 2 goes in front of the characters as \appEA2.
    attribute.SetParam(PropertyExtendedAttribute, 2);
    EXPECT_EQ(WriteGroup(attribute), "{\\field{\\*\\qxtmpl-}{\\fldrslt {" + Plain + "\\appEA2 text}}}");
}

TEST(RichTextWriter, WritesTheHeader)
{
    KOVDrwHeaderGroup& header = *KOVDrwTextRTFParserServices::GetHeaderGroup();
    header.Clean();
    KOVDrwTextGroups groups;
    groups.Append(new KOVDrwTextGroup(MakeGroup("x")));
    const std::string text = "{" + Plain + " x}";
    EXPECT_EQ(WriteRichText(groups, KOVDrwTextRTFParserServices::EncodeGroups), "{" + text + "}");
    EXPECT_EQ(WriteRichText(groups, -1), "{}");

    // A clean header holds one font. It is written as \f1 although the group says \f0, and the
    // colour table stays empty.
    const std::string font = header.GetListOfHeaderFont()[1].ConvertToUTF8();
    EXPECT_EQ(WriteRichText(groups), "{{\\fonttbl{\\f1 " + font + ";}}{\\colortbl}" + text + "}");

    // Number 2 is taken while 1 has no font: the table then lists the added font alone, neither
    // the gap nor the first font. The colour gives its bytes from the highest down as red 255,
    // green 10 and blue 0; the lowest byte is not written.
    int number = 2, color = 0;
    header.AddFontToHeader(number, "Mo{no");
    header.GetIndexFromHeader(int(0xFF0A00FF), color);
    EXPECT_EQ(WriteRichText(groups, KOVDrwTextRTFParserServices::EncodeHeader),
              "{{\\fonttbl{\\f2 Mo\\{no;}}{\\colortbl\\red255\\green10\\blue0;}}");
}

// --- reading

TEST(RichTextReader, ReadsTheHeader)
{
    ReadRichText("{{\\fonttbl{\\f1 Sans;}{\\f3 Mo\\{no;}{\\f40000 x;}}{\\colortbl\\red255\\green0\\blue0;}}");
    const KOVDrwHeaderGroup& header = *KOVDrwTextRTFParserServices::GetHeaderGroup();
    const KOVUnicodeString first = header.GetListOfHeaderFont()[1];
    EXPECT_EQ(header.GetListOfHeaderFont(), (KOVListValKOVUnicodeString{first, "Sans", "Undefined Font", "Mo{no"}));
    EXPECT_EQ(header.GetListOfHeaderColor(), (KOVRawCollint{0, int(0xFF0000FF)}));

    // A colour keeps its meaning when another text's colours stand before it, or when the table names it twice.
    KOVDrwTextGroups groups;
    // Parse is called directly, so the red of the text above is still in the header. The numbers
    // must nevertheless count within this table: \cf1 and \cf3 both give blue 1, which is 0x1FF,
    // \cf2 gives red and \cf4 gives blue 2. \cf9 lies outside the table and ends up as 0, like
    // \cf0.
    KOVDrwTextRTFParserServices::Parse(
        "{{\\colortbl\\red0\\green0\\blue1;\\red255\\green0\\blue0;\\red0\\green0\\blue1;\\red0\\green0\\blue2;}"
        "{\\cf1 a}{\\cf2 b}{\\cf3 c}{\\cf4 d}{\\cf9 e}{\\cf0 f}}",
        groups);
    KOVRawCollint colors;
    for (const KOVDrwTextGroup* group : groups) {
        int color;
        group->GetEncodedColor(color);
        colors.Append(color);
    }
    EXPECT_EQ(colors, (KOVRawCollint{0x1FF, int(0xFF0000FF), 0x1FF, 0x2FF, 0, 0}));
}

TEST(RichTextReader, StopsBehindTheHeaderWhenAsked)
{
    KOVDrwHeaderGroup& header = *KOVDrwTextRTFParserServices::GetHeaderGroup();
    header.Clean();
    KOVDrwTextGroups groups;
    KOVDrwTextRTFParserServices::Parse("{{\\fonttbl{\\f1 Sans;}}{\\colortbl\\red1;}{\\b x}{\\colortbl\\red2;}", groups,
                                       true);
    EXPECT_EQ(Show(groups), "[]");
    // Each list holds the entry of a clean header and the one that was read, 1 + 1 = 2. Had the
    // second colour table been read as well, there would be three colours.
    EXPECT_EQ(header.GetListOfHeaderFont().Size(), 2);
    EXPECT_EQ(header.GetListOfHeaderColor().Size(), 2);
}

TEST(RichTextReader, SetsEachPropertyOfCharacters)
{
    const struct {
        const char* words;
        KOVDrwTextProperty property;
        int value;
    } cases[] = {
        {"\\b", PropertyBold, 1},
        {"\\b\\b0", PropertyBold, 0},
        {"\\i", PropertyItalic, 1},
        {"\\ul0", PropertyUnderline, 1},
        {"\\ol0", PropertyOverline, 1},
        {"\\strike", PropertyStrikeThru, 1},
        {"\\sub", PropertySubscript, 1},
        {"\\qxsub", PropertySubscript, 2},
        {"\\super", PropertySuperscript, 1},
        {"\\qxsuper", PropertySuperscript, 2},
        {"\\fs", PropertyFontSize, 24},
        {"\\fs99999999999", PropertyFontSize, INT32_MAX},
        {"\\fs-99999999999", PropertyFontSize, -INT32_MAX},
        {"\\ql", PropertyJustification, KOVJustifyLeft},
        {"\\qc", PropertyJustification, KOVJustifyCenter},
        {"\\qr", PropertyJustification, KOVJustifyRight},
        {"\\qj", PropertyJustification, KOVJustifyBoth},
        {"\\charscalex", PropertyCharacterScale, 100},
        {"\\expnd-50", PropertyCharacterSpacing, -50},
        {"\\kerning2", PropertyKerning, 2},
        {"\\qxindex2", PropertyVariable, 2},
        {"\\appText2", PropertyApplicationText, 2},
        {"\\appKey2", PropertyApplicationKey, 2},
        {"\\appKey2\\appKey", PropertyApplicationKey, -1},
        {"\\appEA2", PropertyExtendedAttribute, 2},
        {"\\chbrdr", PropertyFrame, 0},
        {"\\brdrs\\chbrdr", PropertyFrame, -KOVFrameRectangle},
        {"\\brdrs\\brdrst", PropertyFrame, -KOVFrameRectangle},
        {"\\unknown5", PropertyKerning, 0},
    };
    for (const auto& [words, property, value] : cases) {
        const KOVDrwTextGroups groups = ReadRichText("{" + std::string(words) + " x}");
        ASSERT_EQ(groups.Size(), 1) << words;
        KOVDrwTextGroup expected = MakeGroup("x");
        expected.SetParam(property, value);
        EXPECT_EQ(*groups[1], expected) << words;
    }
}

TEST(RichTextReader, KnowsTheFontsAndColoursOfItsTablesOnly)
{
    const KOVDrwTextGroups groups = ReadRichText("{{\\fonttbl{\\f0 Zero;}{\\f1 One;}}{\\colortbl\\red1;}"
                                                 "{\\f0\\cf1 a}{\\f1\\cf2 b}{\\f2\\cf-1 c}d}");
    KOVDrwHeaderGroup& header = *KOVDrwTextRTFParserServices::GetHeaderGroup();
    int font = -1, colour = -1;
    // These come after the reading, when the text has already used \f2 and \cf2 without having
    // them in its tables. Its groups must not take on the font or the colour that is added now.
    header.AddFontToHeader(font, "chosen later");
    header.GetIndexFromHeader(0x33, colour);
    KOVUnicodeString fallback;
    header.GetFontFromHeader(0, fallback);
    // In the order a, b, c, d. c asks for what the tables lack and d for nothing, so both get font
    // 0 of the header and colour 0. Red 1 is the highest byte of 0x010000FF.
    const std::pair<KOVUnicodeString, int> looks[] = {{"Zero", 0x10000FF}, {"One", 0}, {fallback, 0}, {fallback, 0}};
    // Lists of groups count from 1, the array from 0.
    for (int i = 1; i <= groups.Size(); ++i) {
        groups[i]->GetEncodedColor(colour);
        EXPECT_EQ(std::pair(GetParam<KOVUnicodeString>(*groups[i], PropertyFont), colour), looks[i - 1]);
    }
    // The text replaced font 0 by its own, and Clean has to undo that.
    header.Clean();
    EXPECT_NE(header.GetListOfHeaderFont()[1], "Zero") << "other texts have theirs";
}

TEST(RichTextReader, KnowsTheFramesByTheirWords)
{
    // The place in the array is the value of the frame, so "qxbcir" is 3. An empty word marks a
    // value that has none and is left out.
    const char* frames[] = {"",       "brdrs",  "qxbsqu", "qxbcir", "qxbsci", "qxbdia", "qxbtri", "qxbrfl",
                            "qxblfl", "qxblos", "qxbobl", "qxbell", "qxbrob", "qxblob", "",       "qxbset",
                            "qxbfxs", "",       "qxbsmp", "qxbsms", "",       "qxbpar"};
    for (int frame = 1; frame < int(std::size(frames)); ++frame) {
        const std::string word = frames[frame];
        if (word.empty()) continue;
        // The 0 behind the word does not switch the frame off.
        const KOVDrwTextGroups groups = ReadRichText("{\\" + word + "0 x}");
        EXPECT_EQ(groups[1]->GetParam(PropertyFrame), frame) << word;
        EXPECT_NE(WriteGroup(*groups[1]).find("\\chbrdr\\" + word + " x"), std::string::npos);
    }
}

TEST(RichTextReader, CutsATextIntoGroups)
{
    // One space behind a word belongs to the word, so "\b  two" keeps the second. \bin3 takes
    // "{}\" as plain characters, and the b after them is ordinary text. \bin4 counts characters,
    // not bytes: \r, \n, b and U+0085, which takes two bytes. \* drops the whole brace of an
    // unknown word; without it just the word goes and its text stays. A line break ends a group of
    // ordinary text but stays inside one that shows a value, as with \appKey1.
    const std::pair<const char*, const char*> cases[] = {
        // words that end a group or begin another
        {"{{Hello\\par}{World}}", "[Hello\n][World]"},
        {"{ab\\b cd\\tab ef\\sect\\par}", "[ab]*[cd\t]*[ef\n]*[\n]"},
        {"{\\b ab\\plain cd}", "*[ab][cd]"},
        {"{a{\\b b\\par c}d}", "[a]*[b\n]*[c][d]"},
        {"{a\\tab0 b\\qxtmpl-name}", "[a\t][b][]"},
        // characters
        {"{a;b\\{\\}\\\\c\r\n\td}", "[a;b{}\\cd]"},
        {"{a\\nel b}", "[a\n][b]"},
        {"{a\xE2\x80\xA8\\appKey1 b\\nel c}", "[a\n][b\nc]"},
        {"{a\\'e9b\\'}", "[ab]"},
        {"{a\\bin3 {}\\b}", "[a{}\\b]"},
        {"{a\\bin4 \r\nb\xC2\x85\\b c}", "[a\n][b\n]*[c]"},
        {"{\\b  two}", "*[ two]"},
        {"{\\i-2}", "[]"},
        {"{\\i-x}", "[-x]"},
        // what is skipped
        {"{a{\\*\\unknown b{c}}d{\\*\\ul e}}", "[a][d][e]"},
        {"{a{\\unknown b}}", "[a][b]"},
        {"{a\\*\\unknown b}", "[a]"},
        {"{a{\\info{\\title b}\\bin1 }c\\par}d}", "[a][d]"},
        // symbols
        {"{\\symb __<X>__F}", "[__<X>__F]"},
        {"{a\\symb X\\par b}", "[a][X][b]"},
        {"{\\b\\symb X{\\b0 a}b}", "*[X][a]*[b]"},
        {"{{\\b a\\symb X}b}", "*[a]*[X][b]"},
        {"{\\symb a\\{b}", "[a{b]"},
        // characters of a symbol font; one that draws no symbol stays
        {"{\\qxindex-1 \xE2\x8C\x80\xE2\x8C\x80x}", "[__<DIAMETER>__QXISO1.otf][__<DIAMETER>__QXISO1.otf][x]"},
        // fields
        {"{a{\\field{\\*\\fldinst LINK}{\\fldrslt b{\\i c}\\par d}}e}", "[a][bc\nd][e]"},
        {"{a{\\field{\\*\\qxindex1}{\\fldrslt b{\\*\\unknown c}d}}e}", "[a][bd][e]"},
    };
    // A field comes out as a single group: in the LINK case neither \i nor \par splits "bc\nd",
    // and the instruction leaves no text. Each character of a symbol font becomes a symbol of its
    // own.
    for (const auto& [richText, groups] : cases) EXPECT_EQ(Show(ReadRichText(richText)), groups) << richText;
}

TEST(RichTextReader, SkipsWhatIsNoText)
{
    for (const char* word :
         {"stylesheet", "listtable", "author",  "buptim",   "comment",  "creatim",  "doccomm", "footer",
          "footerf",    "footerl",   "footerr", "footnote", "ftncn",    "ftnsep",   "ftnsepc", "header",
          "headerf",    "headerl",   "headerr", "info",     "keywords", "operator", "pict",    "printim",
          "private",    "revtim",    "rxe",     "subject",  "tc",       "title",    "txe",     "xe"})
        EXPECT_EQ(Show(ReadRichText("{a{\\" + std::string(word) + " b}}")), "[a]") << word;
}

TEST(RichTextReader, RestoresTheLookOfTheOuterBraces)
{
    // The font table in the middle must add no text, and its \f5 must not reach c, which has to
    // look just like b. It does cut b and c apart. Behind the inner brace, bold is back and italic
    // is gone.
    const KOVDrwTextGroups groups = ReadRichText("{\\b a{\\b0\\i b{\\fonttbl\\f5 x;}c}d}");
    ASSERT_EQ(Show(groups), "*[a][b][c]*[d]");
    const auto look = [&](int i) {
        const KOVDrwCharacterProperties& properties = groups[i]->GetCharacterProperties();
        return std::array{int(properties.bold), int(properties.italic), properties.font};
    };
    EXPECT_EQ(look(2), (std::array{0, 1, 0}));
    EXPECT_EQ(look(3), look(2));
    EXPECT_EQ(look(4), (std::array{1, 0, 0}));

    // The frame is begun and ended before the field opens, and the group within the field's braces
    // has to inherit both.
    const KOVDrwTextGroups field = ReadRichText("{\\brdrs\\brdrst{\\field{\\*\\qxindex1}{\\fldrslt a}}}");
    EXPECT_EQ(field[1]->GetParam(PropertyFrame), -KOVFrameRectangle);
}

TEST(RichTextReader, KeepsTheLookOfAnEmptyText)
{
    // No characters follow the size, yet one group must remain to carry it, be it in the outer
    // braces, in an inner pair or behind a header.
    for (const char* richText : {"{\\fs3000 }", "{{\\fs3000 }}", "{{\\fonttbl{\\f1 x;}}{\\colortbl}{\\fs3000 }}"}) {
        const KOVDrwTextGroups groups = ReadRichText(richText);
        ASSERT_EQ(groups.Size(), 1);
        EXPECT_EQ(groups[1]->GetParam(PropertyFontSize), 3000) << richText;
    }
}

TEST(RichTextReader, KeepsValuesThatAreEmptyOrHaveLines)
{
    // Each group is a value that is empty or spans two lines. Dropping an empty one, or splitting
    // at \nel, would change the text that is written back. EncodeGroups leaves out the header, so
    // the two can be compared directly.
    const std::string richText = "{{" + Plain + "\\appKey2 }{\\field{\\*\\qxindex3}{\\fldrslt {" + Plain + " }}}{" +
                                 Plain + "\\appText1 two\\nel lines}{\\field{\\*\\qxtmpl-A}{\\fldrslt {" + Plain +
                                 " }}}}";
    EXPECT_EQ(WriteRichText(ReadRichText(richText), KOVDrwTextRTFParserServices::EncodeGroups), richText);
}

TEST(RichTextReader, ReadsAMalformedTextAsAnEmptyOne)
{
    for (const char* richText : {"", "{}", "a", "ab", "abc", "\n", "{a", "{a}}", "{a\\", "{{a}", "{\\qxtmpl-a"}) {
        const KOVDrwTextGroups groups = ReadRichText(richText);
        ASSERT_EQ(groups.Size(), 1) << richText;
        EXPECT_EQ(*groups[1], KOVDrwTextGroup()) << richText;
        KOVDrwTextGroups again;
        // The empty text and "{}" give the same plain group as the malformed ones, but just these
        // two count as read successfully. So the return value, not the groups, tells the cases
        // apart.
        const bool isEmpty = std::string_view(richText).empty() || std::string_view(richText) == "{}";
        EXPECT_EQ(KOVDrwTextRTFParserServices::Parse(richText, again), isEmpty) << richText;
    }
    EXPECT_EQ(Show(ReadRichText("x\\b ab}")), "*[ab]") << "a first character that is no brace is taken for one";
}

TEST(RichTextReader, StartsAfreshWithEachText)
{
    // The first is a complete field; the others break off inside an escape, a \bin count, a \*, a
    // table, a symbol name or a skipped brace. If the count of \bin9 were carried over, for
    // instance, the next text would lose its first nine characters to it.
    for (const char* before : {"{\\field{\\*\\qxindex1}{\\fldrslt 1}}", "{a\\'", "{\\bin9 ", "{\\*",
                               "{\\colortbl\\red9", "{\\fonttbl\\f1 left", "{\\symb left", "{\\info"}) {
        ReadRichText(before);
        EXPECT_EQ(Show(ReadRichText("{{\\info x}{ab}{\\unknown c}{\\symb S}}")), "[ab][c][S]") << before;
    }
}

// --- both ways

namespace {

/// Makes texts at random: of everything that the stored form can express.
class RandomText {
public:
    explicit RandomText(unsigned seed) : random_(seed) {}

    KOVDrwTextGroups Make()
    {
        KOVDrwHeaderGroup& header = *KOVDrwTextRTFParserServices::GetHeaderGroup();
        header.Clean();
        // Adds one to four fonts and colours. The x at the end of a font name keeps it from being
        // empty.
        for (int i = Pick(4); i >= 0; --i) {
            int font = -1, color = 0;
            header.AddFontToHeader(font, Characters(8, u"abc {}\\") + u"x");
            // The 24 random bits go above a low byte of 0xFF, so 0xFF0A00 becomes 0xFF0A00FF.
            header.GetIndexFromHeader(Pick(1 << 24) << 8 | 0xFF, color);
        }
        KOVDrwTextGroups groups;
        for (int i = Pick(12), end = 0; i >= 0; --i) {
            auto group = std::make_unique<KOVDrwTextGroup>(MakeGroup());
            // End positions count over the whole text: groups of length 3 and 2 end at 3 and 5.
            end += group->GetLength();
            group->SetEndPosition(end);
            groups.Append(group.release());
        }
        return groups;
    }

private:
    // Gives 0 to count - 1; count must be above zero. A plain remainder is used because the
    // results of standard distributions may differ between libraries, while the numbers of the
    // engine do not. A seed that fails therefore fails elsewhere too.
    int Pick(int count) { return int(random_() % unsigned(count)); }
    bool Seldom() { return Pick(5) == 0; }
    KOVUnicodeString Characters(int most, std::u16string_view from)
    {
        KOVUnicodeString text;
        for (int i = Pick(most); i > 0; --i) text += from[std::size_t(Pick(int(from.size())))];
        return text;
    }

    // The fixed last character keeps a name from being empty and from ending in a space or a line
    // feed.
    KOVUnicodeString Name() { return Characters(5, u"a1-\\{ \n") + u"2"; }

    KOVDrwTextGroup MakeGroup()
    {
        const KOVDrwHeaderGroup& header = *KOVDrwTextRTFParserServices::GetHeaderGroup();
        KOVDrwTextGroup group;
        // Sets a property one time in five, so that groups differ in which words they need.
        const auto set = [&](KOVDrwTextProperty property, int value) {
            if (Seldom()) group.SetParam(property, value);
        };
        // Relies on the style properties being neighbours in the enumeration, from bold to
        // superscript. The value stays at 1: a superscript of 2 is written as \super, which reads
        // as 1.
        for (int style = PropertyBold; style <= PropertySuperscript; ++style) set(KOVDrwTextProperty(style), 1);
        set(PropertyFontSize, Pick(10000) - 10);
        set(PropertyColor, Pick(header.GetListOfHeaderColor().Size()));
        set(PropertyFont, Pick(header.GetListOfHeaderFont().Size()));
        set(PropertyFrame, Pick(50) - 25);
        set(PropertyJustification, 1 + Pick(4));
        set(PropertyCharacterScale, Pick(3000));
        set(PropertyCharacterSpacing, Pick(30000) - 15000);
        set(PropertyKerning, Pick(3));
        set(PropertyApplicationText, Pick(6));
        set(PropertyApplicationKey, Pick(9));
        if (Seldom()) {
            const bool hasType = Pick(2);
            if (hasType) group.SetTextTemplateTypeName(Name());
            group.SetTextTemplateAttributeName(Name());
            if (hasType && Pick(2)) group.SetEAPLMid(Name());
            set(PropertyExtendedAttribute, 1 + Pick(9));
        }
        set(PropertyVariable, 1 + Pick(9));

        // A line feed may stand inside a value, but in ordinary text the reader would end the
        // group there and return two groups for one. Digits, minus signs and spaces are among the
        // characters because they could be taken for part of the word before them. Ordinary text
        // may also hold one half of a surrogate pair.
        const bool isLine = group.HasVariable() || group.HasTemplate() || group.HasEAAttribute();
        if (Seldom())
            group.SetParam(PropertySymbol, u"__<" + Characters(9, u"AB{}\\; ") + u">__F");
        else
            group.SetString(Characters(20, isLine ? u"ab1-;{}\\ \n\u00E9\u2300" : u"ab1-;{}\\ \u00E9\u2300\xD83D"));
        // Tab or line end, but not both on one group.
        if (Seldom()) group.SetParam(Pick(2) ? PropertyLineEnd : PropertyTab, 1);
        // Gives an empty group that shows no value a character, so that there is something to read
        // it back from.
        if (!group.GetLength() && !group.ShowsValue()) group.SetString("x");
        return group;
    }

    std::mt19937 random_;
};

} // namespace

TEST(RichText, ReadsWhatWasWritten)
{
    for (unsigned seed = 0; seed < 2000; ++seed) {
        const KOVDrwTextGroups groups = RandomText(seed).Make();
        // This has to be a copy: ReadRichText cleans the shared header before it parses, and a
        // reference would then compare the result with itself.
        const KOVDrwHeaderGroup header = *KOVDrwTextRTFParserServices::GetHeaderGroup();
        KOVUnicodeString richText;
        KOVDrwTextRTFParserServices::EncodeString(groups, richText);

        const KOVDrwTextGroups read = ReadRichText(richText);
        // Stops on a different size, since the loop below uses the same index for both lists.
        ASSERT_EQ(read.Size(), groups.Size()) << richText.ConvertToUTF8();
        for (int i = 1; i <= groups.Size(); ++i) ASSERT_EQ(*read[i], *groups[i]) << "seed " << seed;
        const KOVDrwHeaderGroup& readHeader = *KOVDrwTextRTFParserServices::GetHeaderGroup();
        EXPECT_EQ(readHeader.GetListOfHeaderColor(), header.GetListOfHeaderColor());
        EXPECT_EQ(readHeader.GetListOfHeaderFont(), header.GetListOfHeaderFont());
    }
}
