/*
 * Checks how a range of characters in a drafting text reads, replaces and formats its part, and
 * how its place follows the edits. The fixture lays ranges over a text of twelve characters;
 * positions count from 1 and the end is included. Changes reach the text at once unless an edition
 * is open, when the range collects them and CloseEdition stores them. The last test does the same
 * with a KOVAnnTextRange, which needs no drawing and keeps a text of its own.
 */
#include "KOVAnnTextRange.h"
#include "KOVCheck.h"
#include "KOVDftTextRange.h"
#include "KOVDrwComplexTextRep.h"
#include "KOVDrwStandard.h"
#include "KOVIDftAnnDataFromStd.h"
#include "KOVIDftTextProperties.h"
#include "KOVIDftTextRange.h"
#include "KOVIDftTextRangeEditor.h"
#include "KOVIDrwPrivateText.h"
#include "KOVIDrwSubText.h"
#include "KOVIDrwText.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwText.h"
#include "KOVRep.h"
#include "TestDrawing.h"

namespace {

namespace Keys = KOVKeySetDraftCatalog;
// Red doesn't fit into a signed int, while the text takes and returns colours as int. That is why
// the tests cast what they read back to unsigned before comparing.
constexpr unsigned Red = 0xFF0000FF, Blue = 0x0000FFFF;

class TextRange : public TestDrawing {
protected:
    // The character at position n is the digit n - 1, so the range from 3 to 5 reads "234". The
    // text exists by now, as members are initialised before this body runs.
    TextRange() { text_->SetStringAt("0123456789ab", 0, 0); }

    // Without arguments the range covers the whole text. A start with an end of 0 gives a range
    // without characters at that place.
    KOVBaseUnknown_var Make(int start = 0, int end = 0) const
    {
        return new KOVDftTextRange(text_, Keys::DrwTextRTFString, 0, start, end);
    }
    static std::pair<int, int> GetPlace(const KOVIDftTextRange_var& range)
    {
        int start = -1, length = -1;
        EXPECT_EQ(range->GetStart(start), S_OK);
        EXPECT_EQ(range->GetLength(length), S_OK);
        return {start, length};
    }
    static KOVUnicodeString GetString(const KOVIDftTextRange_var& range)
    {
        KOVUnicodeString text;
        EXPECT_EQ(range->GetString(text), S_OK);
        return text;
    }
    // Asks the text itself and not a range, which lets a test tell what is stored from what a
    // range still holds back.
    KOVUnicodeString GetText() const
    {
        KOVUnicodeString text;
        EXPECT_EQ(text_->GetStringAt(text, 0, 0), S_OK);
        return text;
    }
    template <class Value> Value Get(KOVDrwTextProperty property, int start, int end) const
    {
        Value value{};
        // Needed by the call but not passed on, so Get can't tell whether the characters differ in
        // the property.
        int uniform = 0;
        text_->GetParameterOnSubString(property, start, end, value, uniform);
        return value;
    }

    const KOVIDrwText_var text_ = Add("DrwText");
};

TEST_F(TextRange, ReadsAndReplacesPartsOfAText)
{
    const KOVIDftTextRange_var all = Make(), part = Make(3, 5);
    KOVIDftTextRange_var inner;
    EXPECT_EQ(all->GetTextRange(inner, 4, 6), S_OK) << "the whole text, though nobody read it yet";
    EXPECT_EQ(GetPlace(inner), std::pair(4, 3));
    EXPECT_EQ(GetString(inner), "345");
    // A part must lie within its range, here 3 to 5: a start of 0, an end of 6 and an end before
    // the start are refused.
    EXPECT_EQ(part->GetTextRange(inner, 0, 5), E_FAIL);
    EXPECT_EQ(part->GetTextRange(inner, 3, 6), E_FAIL);
    EXPECT_EQ(part->GetTextRange(inner, 5, 4), E_FAIL);
    EXPECT_EQ(GetPlace(all), std::pair(1, 12));
    EXPECT_EQ(GetString(part), "234");

    // Text inserted at either edge becomes part of the range: 3 characters, 2 before and 1 behind
    // give a length of 6, and the start stays at 3.
    EXPECT_EQ(part->InsertBefore("<<"), S_OK);
    EXPECT_EQ(part->InsertAfter(">"), S_OK);
    EXPECT_EQ(GetText(), "01<<234>56789ab");
    EXPECT_EQ(GetPlace(part), std::pair(3, 6));
    EXPECT_EQ(GetString(part), "<<234>");
    // Replaces the whole text and not just the characters of the range, which then covers all 8
    // new ones, the line break included.
    KOVIDrwSubText_var(part)->SetString("new\ntext");
    EXPECT_EQ(GetText(), "new\ntext");
    EXPECT_EQ(GetPlace(part), std::pair(1, 8));
    EXPECT_EQ(KOVIDrwSubText_var(part)->GetString(), "new\ntext");
    EXPECT_EQ(part->SetString("a\t\tb\n\tc"), S_OK);
    EXPECT_EQ(GetText(), "a\t\tb\n\tc");
    part->SetString("new\ntext");

    EXPECT_EQ(KOVIDftTextRangeEditor_var(part)->InsertStringAt("other", 5, 8), S_OK);
    EXPECT_EQ(GetText(), "new\nother");
    EXPECT_EQ(GetPlace(part), std::pair(1, 9));
    const KOVCheckLog log;
    EXPECT_FALSE(KOVIDrwSubText_var(part)->GetFrame());
    EXPECT_EQ(log.GetFailures().size(), 1u);
}

TEST_F(TextRange, OfAnEmptyTextGrowsWithIt)
{
    text_->SetStringAt("", 0, 0);
    const KOVIDftTextRange_var range = Make();
    // An empty text has the place 0 and 0. Once something was inserted the start is 1, and it
    // stays 1 when the text is emptied again.
    EXPECT_EQ(GetPlace(range), std::pair(0, 0));
    EXPECT_EQ(GetString(range), "");
    EXPECT_EQ(range->InsertAfter("ab"), S_OK);
    EXPECT_EQ(GetPlace(range), std::pair(1, 2));
    EXPECT_EQ(range->SetString(""), S_OK);
    EXPECT_EQ(GetText(), "");
    EXPECT_EQ(GetPlace(range), std::pair(1, 0));
    EXPECT_EQ(range->InsertBefore("b"), S_OK);
    EXPECT_EQ(range->InsertBefore("a"), S_OK);
    EXPECT_EQ(range->InsertAfter("c"), S_OK);
    EXPECT_EQ(GetText(), "abc");
    EXPECT_EQ(GetPlace(range), std::pair(1, 3));
}

TEST_F(TextRange, MayBeginBeforeTheTextOrHaveNoCharacters)
{
    // A start of 0 is taken as 1, so the first range has 5 characters. The second has none and
    // stands before the third character.
    const KOVIDftTextRange_var fromNothing = Make(0, 5), empty = Make(3, 0);
    EXPECT_EQ(GetPlace(fromNothing), std::pair(1, 5));
    // Ranges don't follow each other's edits: the text moves by one, but the empty range stays at
    // 3. Its insertions therefore land between "0" and "1".
    EXPECT_EQ(fromNothing->InsertBefore("<"), S_OK);
    EXPECT_EQ(GetText(), "<0123456789ab");
    EXPECT_EQ(GetPlace(empty), std::pair(3, 0));
    EXPECT_EQ(GetString(empty), "");
    EXPECT_EQ(KOVIDftTextProperties_var(empty)->SetBold(true), E_FAIL) << "it has no characters";
    EXPECT_EQ(empty->InsertAfter("y"), S_OK);
    EXPECT_EQ(empty->InsertBefore("x"), S_OK);
    EXPECT_EQ(GetText(), "<0xy123456789ab");
    EXPECT_EQ(GetString(empty), "xy");
    KOVIDftTextRange_var inner;
    // The range now covers 3 and 4, so 5 is the place just behind it and still allowed, while 6 is
    // not.
    EXPECT_EQ(empty->GetTextRange(inner, 5, 0), S_OK) << "behind its last character";
    EXPECT_EQ(GetPlace(inner), std::pair(5, 0));
    inner = nullptr;
    EXPECT_EQ(empty->GetTextRange(inner, 6, 0), E_FAIL);
}

TEST_F(TextRange, GrowsByWhatTheTextDoes)
{
    const KOVIDftTextRange_var range = Make(3, 5);
    EXPECT_EQ(range->InsertBefore("a\r\nb\r\n"), S_OK);
    EXPECT_EQ(GetString(range), "a\nb\n234");
    EXPECT_EQ(range->InsertAfter(u"c\u2028"), S_OK);
    EXPECT_EQ(GetString(range), "a\nb\n234c\n");
    KOVDrwTextGroup symbol;
    symbol.SetParam(PropertySymbol, "<DIAMETER>");
    EXPECT_EQ(KOVIDrwPrivateText_var(range)->InsertTextGroup(symbol, 3, 0), S_OK);
    EXPECT_EQ(GetPlace(range), std::pair(3, 10));
    EXPECT_EQ(range->SetString("one\r\ntwo"), S_OK);
    EXPECT_EQ(GetPlace(range), std::pair(1, 7));
}

TEST_F(TextRange, TakesSymbolsOfTheStandard)
{
    const KOVIDftTextRange_var range = Make(2, 4);
    const KOVIDftTextRangeEditor_var editor = range;
    // The symbol goes behind the whole text, to index 12. The range had 3 characters, from 2 to 4,
    // and now has a length of 4.
    EXPECT_TRUE(Succeeded(editor->InsertSymbolAfter("<DIAMETER>")));
    EXPECT_EQ(GetText().GetLengthInChar(), 13);
    EXPECT_EQ(GetText()[12], u'\u2300');
    EXPECT_EQ(GetPlace(range), std::pair(2, 4));
    EXPECT_TRUE(Succeeded(range->InsertSymbol("<DIAMETER>", 1)));
    EXPECT_EQ(GetText()[0], u'\u2300');
    EXPECT_EQ(editor->InsertSymbolAt("<NOSUCHSYMBOL>", 1, 0), E_INVALIDARG);

    // What a symbol is drawn with becomes the symbol, but no letter does.
    EXPECT_EQ(range->SetString(u"MAX \u230012"), S_OK);
    EXPECT_EQ(GetText(), u"MAX \u230012");
    // The plain string looks the same for a symbol and its character, so the encoded text has to
    // show that a symbol was stored.
    KOVUnicodeString richText;
    KOVIDrwPrivateText_var(text_)->GetEncodedString(richText);
    EXPECT_NE(richText.SearchSubString("<DIAMETER>"), -1);
    EXPECT_NE(richText.SearchSubString("MAX"), -1);

    // A character of the font that the standard draws its symbols with.
    EXPECT_EQ(range->SetString("ab"), S_OK);
    EXPECT_EQ(range->InsertSymbol(u"\u2300", 2, 0, ""), S_OK);
    EXPECT_EQ(GetText(), u"a\u2300b");
    EXPECT_EQ(GetPlace(range), std::pair(1, 2)) << "the range stays";
    KOVIDrwPrivateText_var(text_)->GetEncodedString(richText);
    // The call passed neither the keyword nor SYM2, yet the encoded text has both: the character
    // was traced back to the symbol it stands for.
    EXPECT_NE(richText.SearchSubString("__<DIAMETER>__SYM2}"), -1);

    const KOVCheckLog log;
    // The result codes for an empty symbol differ between the two interfaces. None of the three
    // refused calls may change the text.
    EXPECT_EQ(editor->InsertSymbolAt("", 1, 0), E_INVALIDARG);
    EXPECT_EQ(range->InsertSymbol("", 1, 0, ""), E_UNEXPECTED);
    EXPECT_EQ(range->InsertSymbol("no symbol", 1, 0, ""), E_INVALIDARG);
    EXPECT_EQ(GetText(), u"a\u2300b");
}

TEST_F(TextRange, HasThePropertiesOfItsCharacters)
{
    const KOVIDftTextProperties_var part = Make(3, 5), wide = Make(3, 8);
    EXPECT_EQ(part->SetFontSize(5), S_OK);
    EXPECT_EQ(part->SetBold(true), S_OK);
    EXPECT_EQ(part->SetColor(Red), S_OK);
    EXPECT_EQ(part->SetFontName("Monospace"), S_OK);
    EXPECT_EQ(part->SetJustification(KOVJustifyCenter), S_OK);
    // A size that is refused leaves the 5 set before in place.
    EXPECT_EQ(part->SetFontSize(0.1), E_INVALIDARG);
    EXPECT_EQ(Get<double>(PropertyFontSize, 3, 5), 5);
    EXPECT_EQ(unsigned(Get<int>(PropertyColor, 3, 5)), Red);
    EXPECT_EQ(Get<int>(PropertyBold, 6, 6), 0);

    double size = 0;
    bool bold = true;
    unsigned colour = 1;
    KOVUnicodeString font;
    KOVDrwJustification justification{};
    KOVDrwFrameType frame{};
    EXPECT_EQ(part->GetFontSize(size), S_OK);
    EXPECT_EQ(size, 5);
    EXPECT_EQ(part->GetFontName(font), S_OK);
    EXPECT_EQ(font, "Monospace");
    // Over characters that differ, a getter returns S_FALSE and still overwrites its output: bold
    // turns from true to false, the colour from 1 to 0, and the font name becomes a single blank.
    EXPECT_EQ(wide->GetFontSize(size), S_FALSE);
    EXPECT_EQ(size, 3.5);
    EXPECT_EQ(wide->GetBold(bold), S_FALSE);
    EXPECT_FALSE(bold);
    EXPECT_EQ(wide->GetColor(colour), S_FALSE);
    EXPECT_EQ(colour, 0u);
    EXPECT_EQ(wide->GetFontName(font), S_FALSE);
    EXPECT_EQ(font, " ");
    EXPECT_EQ(wide->GetJustification(justification), S_OK) << "of the whole line";
    EXPECT_EQ(justification, KOVJustifyCenter);
    EXPECT_EQ(wide->GetFrameType(frame), E_NOTIMPL);
}

TEST_F(TextRange, KeepsItsColoursWhenAnotherTextIsRead)
{
    const KOVIDftTextProperties_var range = Make(3, 5);
    range->SetColor(Red);
    range->SetFontName("Monospace");
    unsigned colour = 0;
    EXPECT_EQ(range->GetColor(colour), S_OK);
    // Another text with its own colour and font is changed between two uses of the range. The
    // range must go on reading its own values, and SetBold must write them back unchanged.
    const KOVIDrwText_var other = Add("DrwText");
    other->SetStringAt("other", 0, 0);
    other->SetParameterOnSubString(PropertyColor, 1, 2, int(Blue));
    other->SetParameterOnSubString(PropertyFont, 1, 2, KOVUnicodeString("SYM1"));

    EXPECT_EQ(range->GetColor(colour), S_OK);
    EXPECT_EQ(colour, Red);
    EXPECT_EQ(range->SetBold(true), S_OK);
    EXPECT_EQ(unsigned(Get<int>(PropertyColor, 3, 5)), Red);
    EXPECT_EQ(Get<KOVUnicodeString>(PropertyFont, 3, 5), "Monospace");
}

TEST_F(TextRange, SeesWhatOthersChange)
{
    const KOVIDftTextRange_var range = Make(3, 5);
    EXPECT_EQ(GetString(range), "234");
    // The text changes after the range has read it. Setting a property must start from the present
    // text, or the "01" read earlier would overwrite "AB".
    text_->SetStringAt("AB", 1, 2);
    EXPECT_EQ(KOVIDftTextProperties_var(range)->SetFontSize(7), S_OK);
    EXPECT_EQ(GetText(), "AB23456789ab");

    const KOVIDftTextRangeEditor_var editor = range;
    EXPECT_EQ(GetString(range), "234");
    text_->SetStringAt("CD", 1, 2);
    // Opening an edition has to read the text anew as well, so "CD" survives the CloseEdition
    // below.
    EXPECT_EQ(editor->OpenEdition(), S_OK);
    EXPECT_EQ(KOVIDftTextProperties_var(range)->SetFontSize(5), S_FALSE);
    EXPECT_EQ(editor->CloseEdition(), S_OK);
    EXPECT_EQ(GetText(), "CD23456789ab");
}

TEST_F(TextRange, StoresTheChangesOfAnEditionAtItsEnd)
{
    const KOVIDftTextRange_var range = Make(3, 5);
    const KOVIDftTextRangeEditor_var editor = range;
    const KOVIDftTextProperties_var properties = range;
    EXPECT_EQ(editor->OpenEdition(), S_OK);
    // S_FALSE means accepted but not stored yet. Until the edition closes, the range answers with
    // its changes while the text stays as it was.
    EXPECT_EQ(properties->SetFontSize(7), S_FALSE);
    EXPECT_EQ(properties->SetBold(true), S_FALSE);
    EXPECT_EQ(properties->SetColor(Red), S_FALSE);
    EXPECT_EQ(range->InsertAfter("XY"), S_FALSE);
    EXPECT_EQ(GetString(range), "234XY");
    EXPECT_EQ(GetText(), "0123456789ab");
    EXPECT_EQ(editor->CloseEdition(), S_OK);
    EXPECT_EQ(GetText(), "01234XY56789ab");
    // The properties were set on 3 to 5, before "XY" was inserted. The insertion takes them over,
    // so they hold up to 7.
    EXPECT_EQ(Get<double>(PropertyFontSize, 3, 7), 7);
    EXPECT_EQ(Get<int>(PropertyBold, 3, 7), 1);
    EXPECT_EQ(unsigned(Get<int>(PropertyColor, 3, 7)), Red);

    const KOVCheckLog log;
    // Opening and closing must come in pairs: a close without an open and a second open each fail
    // and leave a failed check.
    EXPECT_EQ(editor->CloseEdition(), E_UNEXPECTED);
    EXPECT_EQ(editor->OpenEdition(), S_OK);
    EXPECT_EQ(editor->OpenEdition(), E_UNEXPECTED);
    EXPECT_EQ(log.GetFailures().size(), 2u);
}

TEST_F(TextRange, LiesInAnEntryOfAList)
{
    const KOVISpecAttrAccess_var attributes = text_;
    const KOVUnicodeString empty = KOVParsedText("").Encode();
    auto store = [&](const KOVISpecAttrKey* key, int entry) {
        return KOVIDrwPrivateText_var(new KOVDftTextRange(attributes, key, entry))->SetEncodedString(empty);
    };
    const KOVListValKOVUnicodeString two = {"one", "two"};
    attributes->SetStringList(Keys::DrwTextDefinitionList, two);
    // Entries count from 1, so 0 is refused for a list. The wrapping width doesn't take an encoded
    // text either, and the list is unchanged after both.
    EXPECT_EQ(store(Keys::DrwTextDefinitionList, 0), E_FAIL);
    EXPECT_EQ(store(Keys::DrwTextWrappingWidth, 0), E_FAIL);
    EXPECT_EQ(attributes->GetStringList(Keys::DrwTextDefinitionList), two);
    // Entry 2 replaces "two" and entry 3 is added behind it. Entry 5 then fails as there is no
    // fourth, yet the list compared below has five entries, with "" in the fourth place.
    EXPECT_EQ(store(Keys::DrwTextDefinitionList, 2), S_OK);
    EXPECT_EQ(store(Keys::DrwTextDefinitionList, 3), S_OK);
    EXPECT_EQ(store(Keys::DrwTextDefinitionList, 5), E_FAIL) << "it isn't the next one";
    EXPECT_EQ(attributes->GetStringList(Keys::DrwTextDefinitionList),
              (KOVListValKOVUnicodeString{"one", empty, empty, "", empty}));

    const KOVIDftTextRange_var fourth = new KOVDftTextRange(attributes, Keys::DrwTextDefinitionList, 4);
    EXPECT_EQ(fourth->SetString("text"), S_OK);
    EXPECT_EQ(GetString(fourth), "text");
    const KOVCheckLog log;
    const KOVIDftTextRange_var nowhere = new KOVDftTextRange(nullptr, nullptr);
    KOVUnicodeString string;
    EXPECT_EQ(nowhere->InsertAfter("text"), E_UNEXPECTED);
    EXPECT_EQ(nowhere->SetString("text"), E_UNEXPECTED);
    EXPECT_EQ(nowhere->GetString(string), E_UNEXPECTED);
}

TEST_F(TextRange, ScalesTheWholeTextAndTakesGroups)
{
    const KOVIDrwPrivateText_var range = Make(3, 5);
    text_->SetParameterOnSubString(PropertyFontSize, 0, 0, 4.);
    // The scale applies to the whole text although the range covers 3 to 5: the size of 4 becomes
    // 8 from 1 to 12.
    EXPECT_EQ(range->ApplyScale(PropertyFontSize, 2), S_OK);
    EXPECT_EQ(Get<double>(PropertyFontSize, 1, 12), 8);
    KOVDrwTextGroup group;
    group.SetString("xyz");
    // Position 4 lies inside the range, so the group makes it grow from 3 to 6 characters.
    EXPECT_EQ(range->InsertTextGroup(group, 4, 0), S_OK);
    EXPECT_EQ(GetText(), "012xyz3456789ab");
    EXPECT_EQ(GetString(range), "2xyz34");
}

TEST(StandaloneTextRange, KeepsItsOwnText)
{
    const KOVAnnTextRange_var range(new KOVAnnTextRange);
    KOVUnicodeString text;
    int start = 1, end = 1, size = 0;
    EXPECT_EQ(range->GetString(text), S_OK);
    range->GetSelection(start, end);
    EXPECT_EQ(std::pair(start, end), std::pair(0, 0)) << "there is no text";
    EXPECT_EQ(range->SetString("plain text"), S_OK);
    EXPECT_EQ(range->GetString(text), S_OK);
    EXPECT_EQ(text, "plain text");

    range->SetSelection(1, 5);
    EXPECT_EQ(range->SetIntParameter(1, PropertyBold), S_OK);
    EXPECT_EQ(range->GetIntParameter(size, PropertyBold), S_OK);
    EXPECT_EQ(size, 1);
    // From 4 to 8 the selection holds "in te", of which just "in" is bold. The flag is therefore
    // mixed and answers 0.
    range->SetSelection(4, 8);
    EXPECT_EQ(range->GetIntParameter(size, PropertyBold), S_FALSE);
    EXPECT_EQ(size, 0);
    KOVUnicodeString stored, later;
    range->GetEncodedString(stored);
    EXPECT_EQ(range->OpenEdition(), S_OK);
    // Puts back the same characters, so the text reads alike after the edition. The encoded text
    // compared below must not change while the edition is open.
    EXPECT_EQ(range->SetString("in te"), S_FALSE);
    range->GetEncodedString(later);
    EXPECT_EQ(later, stored);
    EXPECT_EQ(range->CloseEdition(), S_OK);
    // When reading, 0 and 0 stand for the whole text.
    range->SetSelection(0, 0);
    range->GetString(text);
    EXPECT_EQ(text, "plain text");

    // Once there is a text, 0 and 0 are the place behind it.
    range->SetSelection(0, 0);
    EXPECT_EQ(range->SetString("!"), S_OK);
    EXPECT_EQ(range->GetString(text), S_OK);
    EXPECT_EQ(text, "plain text!");
    // Takes over the encoded text from before the "!" was added, and its selection then covers all
    // 10 characters.
    const KOVAnnTextRange_var other(new KOVAnnTextRange);
    other->SetEncodedString(later);
    other->GetSelection(start, end);
    EXPECT_EQ(std::pair(start, end), std::pair(1, 10));

    // Symbols and the lines of values are drawn as in a drawing.
    KOVDrwTextGroups groups;
    // A symbol followed by a value of two lines: the first line of the value is drawn next to the
    // symbol, "H7" on a line of its own.
    KOVDrwParserGroup::InsertSymb(groups, u"\u2300", "SYM2.font", 0, 0);
    KOVDrwParserGroup::SetVariableGroup(groups, 0, "12\nH7", 1);
    other->SetEncodedString(KOVParsedText(groups).Encode());
    KOVListValKOVUnicodeString lines;
    const KOVRep_var drawn = other->BuildComplexTextRep()->GetChildren()[1];
    KOVSysDynamicCast<KOVDrwComplexTextRep>(drawn.GetObject())->GetVisibleLines(lines);
    EXPECT_EQ(lines, (KOVListValKOVUnicodeString{u"\u230012", "H7"}));
    const std::pair<const char*, const char16_t*> symbols[] = {
        {"<Ra>", u"\uF156"}, {"<PerpPredomDir>", u"\uF19D"}, {"<Reciprocity>", u"\u24C7"}};
    for (const auto& [keyword, character] : symbols) {
        KOVDrwTextGroups group;
        KOVDrwParserGroup::SetSymbol(group, keyword, KOVDrwStandard::Create("ISO"), 0, 0);
        other->SetEncodedString(KOVParsedText(group).Encode());
        const KOVRep_var symbol = other->BuildComplexTextRep()->GetChildren()[1];
        KOVSysDynamicCast<KOVDrwComplexTextRep>(symbol.GetObject())->GetVisibleLines(lines);
        EXPECT_EQ(lines, KOVListValKOVUnicodeString{character}) << keyword;
    }

    const KOV2DBagRep_var bag = range->BuildComplexTextRep();
    ASSERT_EQ(bag->GetChildren().Size(), 1);
    bag->ComputeBoundingElement();
    EXPECT_GT(bag->GetBoundingElement().GetWidth(), 10);
    range->SetEncodedString(later);
    range->GetString(text);
    EXPECT_EQ(text, "plain text");
}

} // namespace
