/*
 * Checks the single text group and the header group of fonts and colours by setting values and
 * reading them back through their getters. A text group carries its characters, its look, an
 * optional tab and line end, and the position in the whole text at which it ends. Many
 * expectations follow that end position, which has to move by one for each character gained or
 * lost. The header tests number fonts and colours from 0, while the lists they read back count
 * from 1. Each test builds its own groups and headers; only the availability of the font list is
 * shared, and the last test restores it.
 */
#include "KOVCheck.h"
#include "KOVDrwFontList.h"
#include "RichText.h"
#include <gtest/gtest.h>
#include <limits>

namespace {

// SetString moves the end position by the length of the text, so a given position is set
// afterwards and replaces that. With 0 the group ends where its own text does, as if it were the
// first in a text.
KOVDrwTextGroup MakeGroup(const char* text, int endPosition = 0)
{
    KOVDrwTextGroup group;
    group.SetString(text);
    if (endPosition) group.SetEndPosition(endPosition);
    return group;
}

} // namespace

TEST(TextGroup, ReadsItsDefaults)
{
    // Nothing has been set, so each getter has to answer with its default. Being const, the group
    // can't be filled in by the reading.
    const KOVDrwTextGroup group;
    EXPECT_EQ(GetParam<double>(group, PropertyFontSize), 4.233);
    EXPECT_EQ(GetParam<double>(group, PropertyCharacterScale), 1.0);
    EXPECT_EQ(group.GetParam(PropertyJustification), KOVJustifyLeft);
    EXPECT_FALSE(group.HasSymbol() || group.ShowsValue());
}

TEST(TextGroup, SpacesStrokeFontsThatHaveNoSpacingOfTheirOwn)
{
    KOVDrwTextGroup group;
    group.SetRealFont("monos.pfb");
    // The spacing is worked out on reading from the current font as long as none was set: the next
    // font brings it back to 0 without any reset. A spacing that was set goes before both.
    EXPECT_EQ(GetParam<double>(group, PropertyCharacterSpacing), 0.14286);
    group.SetRealFont("QXISO1");
    EXPECT_EQ(GetParam<double>(group, PropertyCharacterSpacing), 0);
    group.SetParam(PropertyCharacterSpacing, 0.5);
    EXPECT_EQ(GetParam<double>(group, PropertyCharacterSpacing), 0.5);
}

TEST(TextGroup, KeepsRealValuesInSmallUnits)
{
    KOVDrwTextGroup group;
    group.SetParam(PropertyFontSize, 0.0625);
    group.SetParam(PropertyCharacterScale, 0.0625);
    // Both values are kept as whole thousandths, and 0.0625 gives exactly 62.5. The size drops the
    // half, the scale rounds it up, so the two conversions can't be shared.
    EXPECT_EQ(group.GetParam(PropertyFontSize), 62) << "cut";
    EXPECT_EQ(group.GetParam(PropertyCharacterScale), 63) << "rounded";
    // Far more thousandths than an int can hold. The conversion has to limit the value first, as a
    // plain cast out of range is undefined in C++ and may turn out negative.
    group.SetParam(PropertyFontSize, 1e300);
    EXPECT_GT(group.GetParam(PropertyFontSize), 0);
}

TEST(TextGroup, ChangesOneThingAtATime)
{
    // The two values of a row differ, so a setter that does nothing is noticed. Overline,
    // superscript and symbol are left out because they don't act alone: the first two switch off
    // the underline and the subscript, and a symbol excludes text.
    const struct {
        KOVDrwTextProperty property;
        int before, after;
    } properties[] = {
        {PropertyBold, 1, 0},
        {PropertyItalic, 1, 0},
        {PropertyUnderline, 1, 0},
        {PropertyStrikeThru, 1, 0},
        {PropertySubscript, 2, 1},
        {PropertyFontSize, 3500, 2500},
        {PropertyLineEnd, 1, 0},
        {PropertyColor, 3, 5},
        {PropertyFont, 4, 2},
        {PropertyFrame, KOVFrameCircle, KOVFrameDiamond},
        {PropertyJustification, KOVJustifyRight, KOVJustifyCenter},
        {PropertyVariable, 6, 7},
        {PropertyCharacterScale, 900, 800},
        {PropertyTab, 1, 0},
        {PropertyCharacterSpacing, 70, 80},
        {PropertyKerning, 8, 9},
        {PropertyApplicationText, 2, 1},
        {PropertyApplicationKey, 12, 13},
        {PropertyExtendedAttribute, 14, 15},
    };
    KOVDrwTextGroup model = MakeGroup("ab", 9);
    for (const auto& each : properties) model.SetParam(each.property, each.before);
    for (const auto& changed : properties) {
        KOVDrwTextGroup group = model;
        group.SetParam(changed.property, changed.after);
        // Rows are told apart by address, which works only because both loops take references into
        // the same array. Just the changed row may show its new value.
        for (const auto& each : properties)
            EXPECT_EQ(group.GetParam(each.property), &each == &changed ? each.after : each.before)
                << each.property << " after " << changed.property;
        EXPECT_EQ(group.GetString(), "ab");
        // Going back has to restore the whole group, not just the one number. For a tab or line
        // end that includes the end position, which went down by one and has to come up again.
        group.SetParam(changed.property, changed.before);
        EXPECT_EQ(group, model) << changed.property;
    }
}

TEST(TextGroup, PutsNoTwoLinesOnOneSideAndNoTwoScriptsOnOneCharacter)
{
    KOVDrwTextGroup group;
    // Whichever line is set last wins, so the underline removes the overline.
    group.SetParam(PropertyOverline, 1);
    group.SetParam(PropertyUnderline, 1);
    EXPECT_EQ(group.GetParam(PropertyOverline), 0);
    group.SetParam(PropertySuperscript, 1);
    group.SetParam(PropertySubscript, 2);
    EXPECT_EQ(group.GetParam(PropertySuperscript), 0);
    EXPECT_EQ(group.GetParam(PropertySubscript), 2);
    // Even a 0 written to one script clears the other: the subscript of 2 is gone although only
    // the superscript was switched off.
    group.SetParam(PropertySuperscript, 0);
    EXPECT_EQ(group.GetParam(PropertySubscript), 0);
}

TEST(TextGroup, EndsItsFrameWithANumberThatIsNoFrameOfCharacters)
{
    // The extremes are here because negating the smallest int overflows, so the number must be
    // judged before its sign is changed.
    for (const int number : {127, -127, int(KOVFrameSticking), int(KOVFrameNota), int(KOVFrameScoredRectangle), 22,
                             std::numeric_limits<int>::min(), std::numeric_limits<int>::max()}) {
        KOVDrwTextGroup group;
        group.SetParam(PropertyFrame, number);
        // Without a frame there is nothing to end, so the number leaves no trace.
        EXPECT_EQ(group.GetParam(PropertyFrame), 0);
        group.SetParam(PropertyFrame, KOVFrameDiamond);
        // The negative number marks the last group of a frame. The second round shows that ending
        // twice changes nothing, where simply flipping the sign would open the frame again.
        for (int i = 0; i < 2; ++i) {
            group.SetParam(PropertyFrame, number);
            EXPECT_EQ(group.GetParam(PropertyFrame), -KOVFrameDiamond) << number;
        }
    }
}

TEST(TextGroup, HoldsOnlyWhatCanBeStored)
{
    // Collects the failed checks. Just the three refused names may appear in it; the wrong
    // justification and link index are dealt with silently.
    const KOVCheckLog log;
    KOVDrwTextGroup group;
    group.SetParam(PropertyJustification, 9);
    EXPECT_EQ(group.GetParam(PropertyJustification), KOVJustifyLeft);
    group.SetVariableIndex(-1);
    EXPECT_FALSE(group.HasVariable());

    group.SetTextTemplateAttributeName("length");
    // A closing brace ends a group in RTF, so a name that has one is refused as a whole instead of
    // being cut, and the earlier "length" stays.
    EXPECT_EQ(group.SetTextTemplateAttributeName("a}b"), E_INVALIDARG);
    EXPECT_EQ(group.SetTextTemplateTypeName("a}b"), E_INVALIDARG);
    EXPECT_EQ(group.SetEAPLMid("a}b"), E_INVALIDARG);
    EXPECT_EQ(group.GetTextTemplateAttributeName(), "length");
    EXPECT_EQ(log.GetFailures().size(), 3u);
}

TEST(TextGroup, MovesItsEndWithWhatStandsThere)
{
    KOVDrwTextGroup group = MakeGroup("ab", 7);
    group.SetParam(PropertyLineEnd, 1);
    EXPECT_EQ(group.GetString(KOVDrwTextGroup::WithEnd), "ab\n");
    EXPECT_EQ(group.GetString(), "ab");
    EXPECT_EQ(group.GetEndPosition(), 8);
    // Taking the line end away brings the position from 8 back to 7, and the tab then raises it to
    // 8 again.
    group.SetParam(PropertyLineEnd, 0);
    group.SetParam(PropertyTab, 1);
    EXPECT_EQ(group.GetString(KOVDrwTextGroup::WithEnd), "ab\t");
    EXPECT_EQ(group.GetEndPosition(), 8);

    // Also behind a link and a symbol.
    KOVDrwTextGroup link = MakeGroup("ab", 7), symbol;
    link.SetVariableIndex(2);
    symbol.SetParam(PropertySymbol, "x");
    for (KOVDrwTextGroup* each : {&link, &symbol})
        for (const KOVDrwTextProperty end : {PropertyTab, PropertyLineEnd}) each->SetParam(end, 1);
    // A group can hold both at once, the tab standing before the line end. The link goes from 7 to
    // 9; the symbol counts as one character and ends at 1 + 2 = 3.
    EXPECT_EQ(link.GetString(KOVDrwTextGroup::WithEnd), "ab\t\n");
    EXPECT_EQ(link.GetEndPosition(), 9);
    EXPECT_EQ(symbol.GetEndPosition(), 3);
}

TEST(TextGroup, IsEitherTextOrASymbol)
{
    // The content that comes first stays: a group with text takes no symbol, and below, one with a
    // symbol takes no text.
    KOVDrwTextGroup text = MakeGroup("a");
    text.SetParam(PropertySymbol, "x");
    EXPECT_FALSE(text.HasSymbol());

    KOVDrwTextGroup symbol;
    symbol.SetEndPosition(4);
    symbol.SetParam(PropertySymbol, "x");
    // A symbol may replace a symbol, but it is counted only once, so the end goes from 4 to 5 and
    // stays there.
    symbol.SetParam(PropertySymbol, "y");
    symbol.SetString("a");
    EXPECT_EQ(GetParam<KOVUnicodeString>(symbol, PropertySymbol), "y");
    // The text of a symbol group is empty even with its end included, so callers have to ask
    // HasSymbol before they take it for an empty group.
    EXPECT_EQ(symbol.GetString(KOVDrwTextGroup::WithEnd), "");
    EXPECT_EQ(symbol.GetEndPosition(), 5);
}

TEST(TextGroup, TakesANewValueInPlaceOfTheOldOne)
{
    KOVDrwTextGroup group = MakeGroup("5");
    group.SetParam(PropertyTab, 1);
    group.SetParam(PropertyLineEnd, 1);
    group.SetVariableIndex(3);
    // With 0 the text and its link go but tab and line end stay. The end position runs 3 for
    // "5\t\n", 2 after the reset, and 5 once "100" is in.
    group.ResetString(0);
    EXPECT_FALSE(group.HasVariable());
    group.SetString("100");
    EXPECT_EQ(group.GetString(KOVDrwTextGroup::WithEnd), "100\t\n");
    EXPECT_EQ(group.GetEndPosition(), 5);
    group.SetVariableIndex(3);
    // A tab in a value becomes a space and "\r\n" a single line feed, so the only tab left is the
    // group's own.
    group.SetValue("M8\t10\r\nM9");
    EXPECT_EQ(group.GetString(KOVDrwTextGroup::WithEnd), "M8 10\nM9\t\n") << "a value has no tabs";
    EXPECT_EQ(group.GetVariableIndex(), 3) << "stays the link";
    // With 1 the tab and the line end go as well, which leaves a length of 0.
    group.ResetString(1);
    EXPECT_EQ(group.GetString(KOVDrwTextGroup::WithEnd), "");
    EXPECT_EQ(group.GetEndPosition(), 0);
}

TEST(TextGroup, CopiesWhatTheSelectorNames)
{
    KOVDrwTextGroup model;
    model.SetParam(PropertyBold, 1);
    model.SetParam(PropertySymbol, "x");
    model.SetParam(PropertyApplicationKey, 3);
    model.SetParam(PropertyLineEnd, 1);
    KOVDrwTextGroup look(model.GetCharacterProperties());
    // The model ends at 2, one for the symbol and one for the line end. The look has neither, so
    // it has to be told the position.
    look.SetEndPosition(model.GetEndPosition());
    EXPECT_EQ(KOVDrwTextGroup(model, 0), look);
    EXPECT_EQ(KOVDrwTextGroup(model, KOVDrwTextGroup::CopyProperties), look);
    EXPECT_EQ(KOVDrwTextGroup(model, KOVDrwTextGroup::CopyContent), model);
    const KOVDrwTextGroup symbol(model, KOVDrwTextGroup::CopySymbol);
    EXPECT_TRUE(symbol.HasSymbol() && !symbol.HasAppKey());
}

TEST(TextGroup, SplitsAndMergesWithoutLosingAnything)
{
    // With its tab the group covers 5 characters and ends at 11, so it begins behind 6. Split(1)
    // therefore puts the end of the head at 7, while the rest keeps 11.
    KOVDrwTextGroup whole = MakeGroup("abcd", 10);
    whole.SetParam(PropertyFrame, -KOVFrameSquare);
    whole.SetParam(PropertyTab, 1);
    KOVDrwTextGroup head = whole;
    const std::unique_ptr<KOVDrwTextGroup> rest = head.Split(1);
    EXPECT_EQ(head.GetString(KOVDrwTextGroup::WithEnd), "a");
    EXPECT_EQ(head.GetEndPosition(), 7);
    // The frame goes on into the rest, so the head may not carry the negative number that ends it.
    // Merging has to bring that back for the head to equal the whole again.
    EXPECT_EQ(head.GetParam(PropertyFrame), KOVFrameSquare);
    EXPECT_EQ(rest->GetString(KOVDrwTextGroup::WithEnd), "bcd\t");
    EXPECT_EQ(rest->GetEndPosition(), 11);
    EXPECT_TRUE(head.MergeGroups(*rest));
    EXPECT_EQ(head, whole);

    // Also between what stands at the end.
    whole.SetParam(PropertyTab, 1);
    whole.SetParam(PropertyLineEnd, 1);
    EXPECT_EQ(whole.Split(5)->GetString(KOVDrwTextGroup::WithEnd), "\t\n");
    EXPECT_EQ(whole.GetString(KOVDrwTextGroup::WithEnd), "abcd\t");
    KOVDrwTextGroup symbol;
    symbol.SetParam(PropertySymbol, "x");
    symbol.SetParam(PropertyLineEnd, 1);
    // The symbol counts as the one character to split behind, so only the line end moves to the
    // rest.
    EXPECT_EQ(symbol.Split(1)->GetString(KOVDrwTextGroup::WithEnd), "\n");
    EXPECT_EQ(symbol.GetLength(), 1);
}

TEST(TextGroup, EndsLinesWithALineFeedAlone)
{
    // "\r\n" is one line end, but a lone "\r" is one too: "\r\r\n\n" has three.
    EXPECT_EQ(KOVWithLineFeeds("a\r\nb\rc\r\r\n\nd"), "a\nb\nc\n\n\nd");
    // Vertical tab, form feed and the Unicode separators for lines and paragraphs end a line as
    // well; a tab doesn't.
    EXPECT_EQ(KOVWithLineFeeds(u"\n\va\f\u0085b\u2028\u2029\t"), u"\n\na\n\nb\n\n\t");
}

TEST(TextGroup, MergesOnlyPlainTextThatLooksTheSame)
{
    const KOVDrwTextGroup plain = MakeGroup("ab");
    // For the application's key and text 0 is a value of its own, different from having none, so
    // it has to prevent merging too.
    const std::pair<KOVDrwTextProperty, int> differences[] = {{PropertyBold, 1},
                                                              {PropertyColor, 1},
                                                              {PropertyFrame, KOVFrameSquare},
                                                              {PropertyVariable, 1},
                                                              {PropertyApplicationKey, 0},
                                                              {PropertyApplicationText, 0},
                                                              {PropertyExtendedAttribute, 1}};
    for (const auto& [property, value] : differences) {
        KOVDrwTextGroup other = plain, first = plain;
        other.SetParam(property, value);
        EXPECT_FALSE(first.MergeGroups(other)) << property;
        EXPECT_FALSE(other.MergeGroups(plain)) << property;
    }
    for (const KOVDrwTextProperty end : {PropertyLineEnd, PropertyTab}) {
        KOVDrwTextGroup first = plain, ended = plain;
        ended.SetParam(end, 1);
        // Tab and line end can stand only at the end of a group. Text can't be added behind them,
        // but a group that has one may be added and passes it on.
        EXPECT_FALSE(ended.MergeGroups(plain)) << end;
        EXPECT_TRUE(first.MergeGroups(ended)) << end;
        EXPECT_EQ(first.GetParam(end), 1);
    }
    // A framed run that has ended takes no more characters.
    KOVDrwTextGroup framed = plain, ended = plain;
    framed.SetParam(PropertyFrame, KOVFrameSquare);
    ended.SetParam(PropertyFrame, -KOVFrameSquare);
    // The order decides: an open frame takes in the group that ends it and becomes ended itself,
    // but not the other way round.
    EXPECT_FALSE(ended.MergeGroups(framed));
    EXPECT_TRUE(framed.MergeGroups(ended));
    EXPECT_EQ(framed.GetParam(PropertyFrame), -KOVFrameSquare);
}

TEST(TextGroup, TellsTemplatesOfExtendedAttributesFromOthers)
{
    KOVDrwTextGroup group;
    group.SetTextTemplateTypeName("Part");
    // A type name alone makes no template; it takes an attribute name as well.
    EXPECT_FALSE(group.HasTemplate());
    group.SetTextTemplateAttributeName("length");
    EXPECT_TRUE(group.HasLinkTemplate() && !group.HasEATemplate());
    group.ResetEAInfos();
    EXPECT_TRUE(group.HasTemplate()) << "has no extended attribute to forget";
    group.SetTextTemplateAttributeName("ea_length");
    group.SetEAPLMid("id");
    EXPECT_TRUE(group.HasEATemplate() && !group.HasLinkTemplate());
    // A real extended attribute takes the place of the template, so a group never counts as both.
    group.SetParam(PropertyExtendedAttribute, 2);
    EXPECT_TRUE(group.HasEAAttribute() && !group.HasTemplate());
    group.ResetEAInfos();
    // Forgetting the extended attribute leaves nothing behind, not even the type name set at the
    // start.
    EXPECT_EQ(group, KOVDrwTextGroup());
}

TEST(HeaderGroup, KeepsOnlyTheFirstEntriesWhenCleaned)
{
    KOVDrwHeaderGroup header;
    const KOVListValKOVUnicodeString fonts = header.GetListOfHeaderFont();
    int font = 3, color = -1;
    // Entry 3 is set while only entry 0 exists, so 1 and 2 are filled with a placeholder name. The
    // colour's -1 asks for the next free number, which is 1.
    header.AddFontToHeader(font, "Mono");
    header.AddColorToHeader(color, 0x010203FF);
    EXPECT_EQ(header.GetListOfHeaderFont(),
              (KOVListValKOVUnicodeString{fonts[1], "Undefined Font", "Undefined Font", "Mono"}));
    EXPECT_EQ(color, 1);
    header.Clean();
    EXPECT_EQ(header.GetListOfHeaderFont(), fonts);
    EXPECT_EQ(header.GetListOfHeaderColor(), KOVRawCollint{0});
    // A colour that was cleaned away is new again.
    EXPECT_EQ(header.GetIndexFromHeader(0x010203FF, color), S_FALSE);

    int first = 0;
    header.AddFontToHeader(first, "Mono");
    header.AddColorToHeader(first, 0x010203FF);
    header.Clean();
    // Cleaning keeps entry 0 as it is now, not as a new header has it: the replaced font and
    // colour survive.
    EXPECT_EQ(header.GetListOfHeaderFont(), KOVListValKOVUnicodeString{"Mono"});
    EXPECT_EQ(header.GetListOfHeaderColor(), KOVRawCollint{0x010203FF});
}

TEST(HeaderGroup, NumbersColoursAndFonts)
{
    KOVDrwHeaderGroup header;
    int red = 0, again = 0, copy = -1;
    EXPECT_EQ(header.GetIndexFromHeader(0xFF, red), S_FALSE);
    EXPECT_EQ(header.GetIndexFromHeader(0xFF, again), S_OK);
    // S_FALSE tells that an entry was added. With -1 no search is made, so the same colour gets a
    // second entry, number 2.
    EXPECT_EQ(header.GetIndexFromHeader(0xFF, copy), S_FALSE);
    EXPECT_EQ((std::array{red, again, copy}), (std::array{1, 1, 2}));
    header.AddColorToHeader(red, 0x1FF);
    EXPECT_EQ(header.GetIndexFromHeader(0xFF, again), S_OK);
    EXPECT_EQ(again, 2) << "the first was replaced";

    int color;
    EXPECT_EQ(header.GetColorFromHeader(1, color), S_OK);
    EXPECT_EQ(color, 0x1FF);
    // The entries are 0 to 2, so 3 finds nothing and the colour is set to 0 instead of keeping
    // 0x1FF.
    EXPECT_EQ(header.GetColorFromHeader(3, color), S_FALSE);
    EXPECT_EQ(color, 0);

    KOVUnicodeString name;
    int font = 40000;
    header.AddFontToHeader(font, "Mono");
    EXPECT_EQ(header.GetListOfHeaderFont().Size(), 1) << "a number that no text uses";
    EXPECT_EQ(header.GetFontFromHeader(font, name), S_FALSE);
    EXPECT_EQ(name, "Undefined Font");
    EXPECT_EQ(header.GetFontFromHeader(header.GetListOfHeaderFont()[1], font), S_FALSE) << "never the default";
}

TEST(HeaderGroup, FindsAFontFileForEveryFont)
{
    KOVDrwHeaderGroup header;
    const auto getFile = [&](const char* font, bool bold, bool italic) {
        // -1 adds the font behind the others; a null name stands for entry 0, the default font.
        int number = font ? -1 : 0;
        if (font) header.AddFontToHeader(number, font);
        KOVUnicodeString file;
        header.GetRealFontFromHeader(number, bold, italic, file);
        return file;
    };
    EXPECT_EQ(getFile("QXISO1", false, false), "QXISO1.otf");
    EXPECT_EQ(getFile("QXISO1", true, true), "QXISO1BI.otf");
    EXPECT_EQ(getFile("SYM1", true, false), "SYM1.font") << "has no bold face";
    // A font without a file gets that of the default font, in the same bold or italic face that
    // was asked for.
    EXPECT_EQ(getFile("Missing", true, false), getFile(nullptr, true, false));

    // This switch is shared by all headers in the process, so it has to be turned on again below,
    // or tests that run later would find no font files.
    KOVDrwFontList::SetAvailable(false);
    // Filled beforehand to show that a failed search empties the name.
    KOVUnicodeString file = "x";
    EXPECT_EQ(KOVDrwHeaderGroup().GetRealFontFromHeader(0, false, false, file), S_FALSE);
    EXPECT_EQ(file, "");
    KOVDrwFontList::SetAvailable(true);
}
