/*
 * Sets selections in a text, reads them back and edits through them, to fix how positions are
 * counted, rounded and reported. With mode 0, characters count from 1, a range includes both ends,
 * and an end of 0 means a caret before the start. With mode 1, the numbers are places between
 * characters, counting from 0, and two equal ones are a caret. Values and characters of two
 * positions are taken whole, so what is read back may differ from what was set. The later tests
 * put content in at the caret and follow its look, and the listeners' events are checked through
 * the log.
 */
#include "KOVAnnFrameFactory.h"
#include "KOVCheck.h"
#include "KOVDrwTextModelListenerAdapter.h"
#include "KOVIAnnApplicativeText.h"
#include "KOVIAnnElementWithFrame.h"
#include "KOVIAnnSubString.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwAnnotationEditor.h"
#include "KOVIDrwTextModelObservable.h"
#include "KOVIYubParmFactory.h"
#include "Texts.h"
#include <functional>

namespace {

// Notes just these three events, so others that a call may raise don't disturb the expected logs.
class Listener : public KOVDrwTextModelListenerAdapter {
public:
    HRESULT OnAfterSelectionChange() override { return Note("selected"), S_OK; }
    HRESULT OnAfterParmLinkSelection() override { return Note("adjusted"), S_OK; }
    HRESULT OnAfterParmLinkInsertion() override { return Note("inserted"), S_OK; }
};

class TextSelection : public Texts {
protected:
    // `listener_` is initialized before this body runs, so it exists when it is added. The fixture
    // has to hold it, because the observable does not keep its listeners alive.
    TextSelection() { KOVIDrwTextModelObservable_var(feature_)->AddListener(listener_.GetObject()); }
    // Answers in mode 0 and ignores the result code, so that a caret and a missing selection can
    // be compared as pairs too: {6, 0} and {0, 0}.
    std::pair<int, int> GetSelection() const
    {
        int start = -1, end = -1;
        selection_->GetSelection(start, end, 0);
        return {start, end};
    }

    const KOVBaseUnknown_var listener_{new Listener};
};
using Pair = std::pair<int, int>;

TEST_F(TextSelection, IsARangeOrACaret)
{
    text_->SetStringAt("abcdefgh", 0, 0);
    int start = 7, end = 7;
    // Without a selection the call fails, yet it still overwrites both numbers with 0.
    EXPECT_EQ(selection_->GetSelection(start, end, 0), E_FAIL);
    EXPECT_EQ(Pair(start, end), Pair(0, 0));
    EXPECT_EQ(selection_->SetSelection(5, 5, 1), S_OK);
    // S_FALSE tells a caret from a range. Place 5 in mode 1 lies before the sixth character, hence
    // {6, 0} in mode 0.
    EXPECT_EQ(selection_->GetSelection(start, end, 0), S_FALSE);
    EXPECT_EQ(Pair(start, end), Pair(6, 0));
    EXPECT_EQ(selection_->GetSelection(start, end, 1), S_FALSE);
    EXPECT_EQ(Pair(start, end), Pair(5, 5)) << "behind the fifth character";
    // The ends may come in either order; they are read back sorted, here as 3 to 7.
    EXPECT_EQ(selection_->SetSelection(7, 3, 0), S_OK);
    EXPECT_EQ(selection_->GetSelection(start, end, 0), S_OK);
    EXPECT_EQ(Pair(start, end), Pair(3, 7));

    for (const int mode : {0, 1}) {
        // A start in front of the text is moved to its beginning. Both modes then give characters
        // 1 to 3: mode 0 starts at character 1, mode 1 at place 0.
        EXPECT_EQ(selection_->SetSelection(-2, 3, mode), S_OK) << "before the first character";
        EXPECT_EQ(GetSelection(), Pair(1, 3));
    }
    selection_->SetSelection(7, 3, 0);

    KOVUnicodeString string;
    EXPECT_EQ(selection_->GetString(string), S_OK);
    EXPECT_EQ(string, "cdefg");
    EXPECT_EQ(selection_->SetString("X"), S_OK) << "over characters selected from right to left";
    EXPECT_EQ(GetString(), "abXh");
    EXPECT_EQ(selection_->ResetSelection(), S_OK);
    EXPECT_EQ(GetSelection(), Pair(0, 0));
}

TEST_F(TextSelection, TakesValuesWhole)
{
    text_->SetStringAt("abcdefghi", 0, 0);
    KOVDrwTextGroup value;
    value.SetString("123456");
    value.SetParam(PropertyApplicationText, 2);
    // The group goes in before the fourth character and takes positions 4 to 9. The cases below
    // are built on these two borders.
    content_->InsertTextGroup(value, 4, 0);
    ASSERT_EQ(GetString(), "abc123456defghi");
    // `old` matters because the direction of a move decides the side on which an end inside the
    // value comes out. With {2, 9} selected, places 1 to 8 mean characters 2 to 8: the end has
    // moved left into the value, so the whole value drops out and 2 to 3 remain. Without an old
    // selection the range {2, 6} grows to {2, 9} instead.
    const struct {
        Pair old, wanted;
        int mode;
        Pair selected;
        const char* what;
    } cases[] = {
        {{0, 0}, {6, 0}, 0, {10, 0}, "a caret leaves it behind its end"},
        {{10, 0}, {9, 0}, 0, {4, 0}, "but before its start when it came from behind it"},
        {{0, 0}, {4, 0}, 0, {4, 0}, "it may stand before the value"},
        {{0, 0}, {2, 6}, 0, {2, 9}, "a range ends behind it"},
        {{0, 0}, {6, 12}, 0, {4, 12}, "and begins before it"},
        {{0, 0}, {12, 6}, 0, {4, 12}, "from right to left too"},
        {{0, 0}, {6, 2}, 0, {2, 9}, "and the other way round"},
        {{0, 0}, {4, 9}, 0, {4, 9}, "the value itself"},
        {{0, 0}, {5, 5}, 1, {10, 0}, "the user hears of it"},
        {{2, 9}, {1, 8}, 1, {2, 3}, "a step to the left leaves the value out"},
        {{4, 9}, {3, 8}, 1, {4, 0}, "and leaves a caret when there was nothing else"},
    };
    for (const auto& each : cases) {
        selection_->ResetSelection();
        // An `old` that starts with 0 means that there was no selection before.
        if (each.old.first) selection_->SetSelection(each.old.first, each.old.second, 0);
        // Drops the events of the preparation, so that the log below holds those of the tested
        // call alone.
        TakeLog();
        EXPECT_EQ(selection_->SetSelection(each.wanted.first, each.wanted.second, each.mode), S_OK);
        EXPECT_EQ(GetSelection(), each.selected) << each.what;
        // The mode 1 cases here all move an end, and that is reported as "adjusted". Mode 0 moves
        // ends as well, but reports just the change of the selection.
        EXPECT_EQ(TakeLog(), each.mode ? "selected adjusted " : "selected ") << each.what;
    }
    // Relies on the last case of the table, which leaves the caret at {4, 0}. Setting the same
    // selection again raises no event, so a new last row needs a new pair here.
    selection_->SetSelection(4, 0, 0);
    EXPECT_EQ(TakeLog(), "") << "selected already";
}

TEST_F(TextSelection, TakesCharactersWhole)
{
    // Each emoji is a surrogate pair of two positions, so b stands at 4 and the caret behind the
    // text at 7.
    text_->SetStringAt("a\U0001F600b\U0001F601", 0, 0); // at 1, 2, 4 and 5
    // Positions 3 and 6 lie in the middle of a character. A caret sent to 3 goes on to 4, or to 2
    // when it came from 4. A range shrinks if its moving end steps back: from {1, 3} to {1, 2}
    // gives {1, 1}. In the last case the anchor is 4 and the other end moves right from 2 to 3, so
    // only b stays selected.
    const struct {
        Pair old, wanted, selected;
    } cases[] = {
        {{0, 0}, {3, 0}, {4, 0}}, {{4, 0}, {3, 0}, {2, 0}}, {{0, 0}, {6, 0}, {7, 0}}, {{0, 0}, {7, 0}, {7, 0}},
        {{0, 0}, {3, 3}, {2, 3}}, {{0, 0}, {3, 5}, {2, 6}}, {{0, 0}, {5, 3}, {2, 6}}, {{1, 1}, {1, 2}, {1, 3}},
        {{1, 3}, {1, 2}, {1, 1}}, {{2, 3}, {2, 2}, {2, 0}}, {{4, 2}, {4, 3}, {4, 4}},
    };
    for (const auto& each : cases) {
        selection_->ResetSelection();
        if (each.old.first) selection_->SetSelection(each.old.first, each.old.second, 0);
        selection_->SetSelection(each.wanted.first, each.wanted.second, 0);
        EXPECT_EQ(GetSelection(), each.selected) << each.wanted.first << " to " << each.wanted.second;
    }
}

TEST_F(TextSelection, MovesWithEachStepOfACaretPlace)
{
    // Two values, at places 2 to 5 and 5 to 8, and a character that takes two positions, at 9 to 11.
    text_->SetStringAt(u"ab-\U0001F600c", 0, 0);
    KOVDrwTextGroup value;
    value.SetParam(PropertyApplicationText, 2);
    // Each value is inserted before the third character, in front of the previous one. So "456"
    // has to go in first for the text to read 123456.
    for (const char* characters : {"456", "123"}) {
        value.SetValue(characters);
        content_->InsertTextGroup(value, 3, 0);
    }
    ASSERT_EQ(GetString(), u"ab123456-\U0001F600c");
    // The places where a caret may stand. 3 and 4 are missing because they lie inside the first
    // value, 6 and 7 inside the second, and 10 inside the emoji.
    const std::vector<int> stops = {0, 1, 2, 5, 8, 9, 11, 12};
    const auto getPlaces = [&] {
        int start = -1, end = -1;
        selection_->GetSelection(start, end, 1);
        return Pair(start, end);
    };
    for (const int anchor : stops)
        for (const bool forwards : {true, false}) {
            // From one end of the text to the other, through the anchor; the caller counts as `GetSelection` does.
            std::vector<int> way = stops;
            if (!forwards) std::reverse(way.begin(), way.end());
            selection_->ResetSelection();
            // The anchor stays the first argument throughout, and only the second one travels, as
            // when a user extends a selection with the keyboard.
            selection_->SetSelection(anchor, way[0], 1);
            for (std::size_t i = 1; i < way.size(); ++i) {
                // One place past the previous stop, which may be inside a value or a character.
                // Going forwards from 2 the wish is 3 and the result must be 5; going backwards
                // from 5 the wish is 4 and the result must be 2.
                const int next = way[i - 1] + (forwards ? 1 : -1);
                selection_->SetSelection(anchor, next, 1);
                EXPECT_EQ(getPlaces(), Pair(std::min(anchor, way[i]), std::max(anchor, way[i])))
                    << anchor << " and " << next;
            }
        }

    // Tries each pair of places in the text, with no earlier selection to give a direction. Both
    // ends must come out at a stop, and the string must be as long as the distance between them.
    for (int start = 0; start <= 12; ++start)
        for (int end = 0; end <= 12; ++end) {
            selection_->ResetSelection();
            selection_->SetSelection(start, end, 1);
            const auto [from, to] = getPlaces();
            EXPECT_TRUE(std::count(stops.begin(), stops.end(), from) && std::count(stops.begin(), stops.end(), to));
            // Starts with a character in it, so that a caret passes only if `GetString` really
            // empties the string.
            KOVUnicodeString selected = "x";
            EXPECT_EQ(selection_->GetString(selected), S_OK);
            EXPECT_EQ(selected.GetLengthInChar(), to - from) << start << " to " << end;
        }
    // Place 4 lies inside the first value, so the range from 5 backwards grows to the whole of it,
    // and the typed letter replaces 123 rather than its last digit.
    selection_->SetSelection(5, 4, 1);
    EXPECT_EQ(selection_->SetString("x"), S_OK);
    EXPECT_EQ(GetString(), u"abx456-\U0001F600c");
}

TEST_F(TextSelection, LeavesValuesThatComeUnderIt)
{
    KOVDrwTextGroup value;
    value.SetString("12345");
    value.SetParam(PropertyApplicationText, 2);
    // The value is put in front of the text after the selection was set, and the places keep their
    // numbers. Place 3 then lies inside the value, so the letter goes behind it. Places 2 to 3
    // touch nothing but the value, which is replaced whole. Places 2 to 7 also cover a and b, so
    // these go with it.
    const std::pair<Pair, const char*> cases[] = {{{3, 3}, "12345xabcdef"}, {{2, 3}, "xabcdef"}, {{2, 7}, "xcdef"}};
    for (const auto& [places, after] : cases) {
        text_->SetStringAt("abcdef", 0, 0);
        selection_->SetSelection(places.first, places.second, 1);
        EXPECT_EQ(content_->InsertTextGroup(value, 1, 0), S_OK) << "while somebody edits the text";
        EXPECT_EQ(selection_->SetString("x"), S_OK);
        EXPECT_EQ(GetString(), after);
    }
}

TEST_F(TextSelection, OfACaretIsEmpty)
{
    text_->SetStringAt("ab", 0, 0);
    text_->InsertSymbol(u"\u2300", 2, 0, "");
    selection_->SetSelection(2, 0, 0);
    // Both strings start with a character, so the empty sum below proves that both calls cleared
    // their result, although one answers S_OK and the other S_FALSE.
    KOVUnicodeString string = "x", symbol = "x";
    EXPECT_EQ(selection_->GetString(string), S_OK);
    EXPECT_EQ(selection_->GetSymbol(symbol), S_FALSE);
    EXPECT_EQ(string + symbol, "");
    // The same position as a range of one character now holds the symbol, so the call succeeds.
    selection_->SetSelection(2, 2, 0);
    EXPECT_EQ(selection_->GetSymbol(symbol), S_OK);
}

TEST_F(TextSelection, KeepsTheFrameOfTheWholeTextAsItIs)
{
    text_->SetStringAt("abcd", 0, 0);
    text_->SetGlobalFrame(KOVAnnFrameFactory::CreateFrame(container_));
    const KOVIDrwAnnotationEditor_var editor = feature_;
    const KOVIAnnElementWithFrame_var frame = feature_;
    int fill = 0;
    double vertical = 0, horizontal = 0;
    // The first round sets the frame of the whole text with nothing selected. The second repeats
    // the calls with a range selected, and they must be refused.
    for (const bool isSelected : {false, true}) {
        if (isSelected) selection_->SetSelection(2, 4, 0);
        const HRESULT expected = isSelected ? E_NOTIMPL : S_OK;
        EXPECT_EQ(editor->IsFrameFillAuthorized(), !isSelected);
        EXPECT_EQ(editor->IsFrameMarginAuthorized(), !isSelected);
        EXPECT_EQ(frame->SetFrameFill(!isSelected), expected);
        EXPECT_EQ(frame->GetFrameFill(fill), expected);
        // The refused round offers a margin of 9 and a fill of 0, which differ from what was
        // stored, so a refusal that wrote anyway would show in the last comparison.
        EXPECT_EQ(frame->SetFrameMargin(isSelected ? 9 : 3, 4), expected);
        EXPECT_EQ(frame->GetFrameMargin(vertical, horizontal), expected);
    }
    // The frame can be read again once nothing is selected, and it still holds the 1, 3 and 4 of
    // the first round.
    selection_->ResetSelection();
    EXPECT_EQ(frame->GetFrameFill(fill), S_OK);
    EXPECT_EQ(frame->GetFrameMargin(vertical, horizontal), S_OK);
    EXPECT_EQ(std::tuple(fill, vertical, horizontal), std::tuple(1, 3, 4));
}

TEST_F(TextSelection, GivesTypedCharactersTheLookOfTheCaret)
{
    text_->SetStringAt("ab", 0, 0);
    text_->SetParameterOnSubString(PropertyFont, 1, 1, "Monospace");
    selection_->SetSelection(1, 1, 1);
    KOVUnicodeString font;
    // A caret covers no characters that could agree or differ, so the call leaves this number
    // alone. The odd start value makes that visible.
    int uniform = 5;
    EXPECT_EQ(selection_->GetParameter(PropertyFont, font, uniform), S_OK);
    EXPECT_EQ(font, "Monospace") << "as the character before";
    EXPECT_EQ(uniform, 5);

    // From here on the feature is observed. The look set at a caret is kept for the next input and
    // must not mark the text as changed.
    Watch();
    EXPECT_EQ(selection_->SetParameter(PropertyColor, Red), S_OK);
    EXPECT_EQ(selection_->SetParameter(PropertyFont, "SSS4"), S_OK);
    EXPECT_EQ(selection_->SetParameter(PropertyFontSize, 7.5), S_OK);
    EXPECT_TRUE(feature_->IsUpToDate()) << "nothing is typed yet";

    // Another text is read, and edited, in between.
    const KOVISpecObject_var other = Add("DrwText");
    // The pending look belongs to the caret of one text. If it were shared, the blue or the caret
    // of this other text would replace the red that is read back below.
    KOVIDrwText_var(other)->SetStringAt("blue", 0, 0);
    KOVIDrwText_var(other)->SetParameterOnSubString(PropertyColor, 0, 0, Blue);
    KOVIDrwSubString_var(other)->SetSelection(2, 2, 1);

    int color = 0;
    double size = 0;
    EXPECT_EQ(selection_->GetParameter(PropertyColor, color, uniform), S_OK);
    EXPECT_EQ(color, Red);
    EXPECT_EQ(selection_->GetParameter(PropertyFontSize, size, uniform), S_OK);
    EXPECT_EQ(size, 7.5);
    EXPECT_EQ(selection_->SetString("x"), S_OK);
    EXPECT_EQ(GetString(), "axb");
    // The typed letter is character 2. Its neighbours are checked as well, because the look must
    // not spread to a or b.
    EXPECT_EQ(Get<int>(text_, PropertyColor, 2, 2), Red);
    EXPECT_EQ(Get<KOVUnicodeString>(text_, PropertyFont, 2, 2), "SSS4");
    EXPECT_EQ(Get<double>(text_, PropertyFontSize, 2, 2), 7.5);
    EXPECT_EQ(Get<KOVUnicodeString>(text_, PropertyFont, 1, 1), "Monospace");
    EXPECT_EQ(Get<int>(text_, PropertyColor, 3, 3), 0);

    // The caret is set behind the letter just typed, then behind the line end, which leaves the
    // blank as character 4 and b as character 5.
    selection_->SetSelection(2, 2, 1);
    EXPECT_EQ(selection_->SetString("\n"), S_OK);
    selection_->SetSelection(3, 3, 1);
    EXPECT_EQ(selection_->SetString("\t"), S_OK);
    EXPECT_EQ(GetString(), "ax\n b") << "a tab is typed as a blank";
    // With a range selected the parameter goes to its characters at once instead of waiting for
    // input.
    selection_->SetSelection(1, 2, 0);
    EXPECT_EQ(selection_->SetParameter(PropertyBold, 1), S_OK);
    EXPECT_EQ(Get<int>(text_, PropertyBold, 1, 2), 1);
    EXPECT_EQ(Get<int>(text_, PropertyBold, 4, 5), 0);
}

TEST_F(TextSelection, GivesTheLookOfTheCaretToWhateverIsPutThere)
{
    const KOVIYubParm_var width = KOVIYubParmFactory_var(container_)->CreateInteger("Width", 42);
    // Each entry puts something in at the caret by another call. They are run again for each
    // place, so they must not depend on an earlier round.
    const std::pair<const char*, std::function<HRESULT()>> roads[] = {
        {"a letter", [&] { return selection_->SetString("x"); }},
        {"one that takes two positions", [&] { return selection_->SetString(u"\U0001F600"); }},
        {"a pasted text", [&] { return selection_->SetString("one\r\ntwo"); }},
        {"a symbol of a font", [&] { return selection_->InsertSymbol(u"\u2300", ""); }},
        {"a symbol", [&] { return selection_->SetSymbol("<DIAMETER>"); }},
        {"a key", [&] { return KOVIAnnApplicativeText_var(feature_)->InsertAppKey("numSheet"); }},
        {"an application's text",
         [&] { return KOVIAnnApplicativeText_var(feature_)->InsertAppText(KOVAppTextYear, "26"); }},
        {"a field", [&] { return KOVIAnnSubString_var(feature_)->SetEAAttribute("Part", "Mass", "id-1"); }},
        {"a value", [&] { return selection_->SetParameterLink(width.GetObject()); }},
    };
    for (const auto& [what, put] : roads)
        for (const int place : {0, 1, 3, 5}) { // at both ends and behind a line end
            text_->SetStringAt("", 0, 0);
            text_->SetStringAt("ab\ncd", 0, 0);
            // The positions 0, 0 address the whole text. Blue marks the old characters, so that
            // they can be told from the red ones put in later.
            text_->SetParameterOnSubString(PropertyColor, 0, 0, Blue);
            selection_->SetSelection(place, place, 1);
            selection_->SetParameter(PropertyColor, Red);
            selection_->SetParameter(PropertyFontSize, 7.5);
            selection_->SetParameter(PropertyFont, "SSS4");
            EXPECT_TRUE(Succeeded(put())) << what;
            // The five characters of "ab\ncd" are subtracted, since the length of what was put in
            // differs from one entry to the next.
            const int grown = GetString().GetLengthInChar() - 5;
            ASSERT_GT(grown, 0) << what;
            EXPECT_EQ(Get<int>(text_, PropertyColor, place + 1, place + grown), Red) << what << " at " << place;
            EXPECT_EQ(Get<double>(text_, PropertyFontSize, place + 1, place + grown), 7.5) << what;
            EXPECT_EQ(Get<KOVUnicodeString>(text_, PropertyFont, place + 1, place + grown), "SSS4") << what;
            // Looks at the first character and at the one right behind the insertion. At place 0
            // the first character is itself new and is skipped; at place 5 nothing follows the
            // insertion, so the second number is past the end and is skipped too.
            for (const int others : {1, place + grown + 1})
                if (others != place + 1 && others <= grown + 5) {
                    EXPECT_EQ(Get<int>(text_, PropertyColor, others, others), Blue) << what;
                }
        }
}

TEST_F(TextSelection, StandsBehindAValueThatWasPutIn)
{
    const KOVIYubParm_var width = KOVIYubParmFactory_var(container_)->CreateInteger("Width", 42);
    // The middle column is the text that each entry leaves in the string, needed to work out the
    // expected result.
    const std::tuple<const char*, KOVUnicodeString, std::function<HRESULT()>> roads[] = {
        {"a key", "1", [&] { return KOVIAnnApplicativeText_var(feature_)->InsertAppKey("numSheet"); }},
        {"an application's text", "26",
         [&] { return KOVIAnnApplicativeText_var(feature_)->InsertAppText(KOVAppTextYear, "26"); }},
        {"a field", "*EA*", [&] { return KOVIAnnSubString_var(feature_)->SetEAAttribute("Part", "Mass", "id-1"); }},
        {"a value", "42", [&] { return selection_->SetParameterLink(width.GetObject()); }},
    };
    for (const auto& [what, shown, put] : roads) {
        const auto start = [&](int from, int to) {
            text_->SetStringAt("", 0, 0);
            text_->SetStringAt("abcdef", 0, 0);
            selection_->ResetSelection();
            if (from) selection_->SetSelection(from, to, 0);
        };
        // A caret in the middle, a range, a caret at the beginning and one behind the last
        // character.
        for (const Pair& range : {Pair(3, 0), Pair(3, 4), Pair(1, 0), Pair(7, 0)}) {
            start(range.first, range.second);
            // The first call replaces the range, if there is one, and leaves a caret behind the
            // value. The second call and the letter after it show that the caret really stands
            // there.
            for (int i = 0; i < 2; ++i) EXPECT_EQ(put(), S_OK) << what;
            EXPECT_EQ(selection_->SetString("x"), S_OK);
            const KOVUnicodeString before = KOVUnicodeString("abcdef").GetSubString(0, range.first - 1);
            // What follows the insertion: for the range {3, 4} it is "ef", as c and d are
            // replaced; for the caret {3, 0} it is "cdef".
            const KOVUnicodeString behind =
                KOVUnicodeString("abcdef").GetSubString(range.second ? range.second : range.first - 1);
            EXPECT_EQ(GetString(), before + shown + shown + "x" + behind) << what;
        }
    }
}

TEST_F(TextSelection, GoesOnWithoutAFrameBehindOne)
{
    text_->SetStringAt("No. 12", 0, 0);
    text_->SetParameterOnSubString(PropertyFrame, 5, 6, KOVFrameCircle);
    // The caret stands right behind the framed 12 and would take over the look of the 2. Setting
    // no frame there must affect the next letter alone and leave characters 5 and 6 framed.
    selection_->SetSelection(6, 6, 1);
    EXPECT_EQ(selection_->SetParameter(PropertyFrame, KOVFrameNone), S_OK);
    EXPECT_EQ(selection_->SetString("x"), S_OK);
    EXPECT_EQ(Get<int>(text_, PropertyFrame, 5, 6), KOVFrameCircle);
    EXPECT_EQ(Get<int>(text_, PropertyFrame, 7, 7), KOVFrameNone);
}

TEST_F(TextSelection, JustifiesTheLineOfTheCaret)
{
    // Sets the text to the left, asks for the right at the caret and types a letter. The result
    // has one letter for each of the then seven characters, r for right and l for left.
    const auto justify = [&](int place) {
        text_->SetStringAt("ab\ncd\n", 0, 0);
        text_->SetParameterOnSubString(PropertyJustification, 0, 0, KOVJustifyLeft);
        selection_->SetSelection(place, place, 1);
        EXPECT_EQ(selection_->SetParameter(PropertyJustification, KOVJustifyRight), S_OK);
        EXPECT_EQ(selection_->SetString("x"), S_OK);
        std::string lines;
        for (int character = 1; character <= 7; ++character)
            lines += Get<int>(text_, PropertyJustification, character, character) == KOVJustifyRight ? 'r' : 'l';
        return lines;
    };
    // Justification belongs to the line, not to the typed character. The first line has grown to
    // four characters with its line end, so it yields four times r, wherever in it the caret
    // stood.
    for (const int place : {0, 1, 2}) EXPECT_EQ(justify(place), "rrrrlll") << place;
    for (const int place : {3, 5}) EXPECT_EQ(justify(place), "lllrrrr") << place;
    // Behind the last line end the typed letter starts a line of its own, so it is the only
    // character that changes.
    EXPECT_EQ(justify(6), "llllllr") << "the line that begins with the next letter";
}

TEST_F(TextSelection, TakesFieldsForExtendedAttributes)
{
    const KOVIAnnSubString_var fields = feature_;
    text_->SetStringAt("ab", 0, 0);
    selection_->SetSelection(2, 0, 0);
    // Drops the event of setting the caret, so that the log below shows what inserting the field
    // raises: the caret moves, then the insertion is reported.
    TakeLog();
    EXPECT_EQ(fields->SetEATemplate("Part", "Mass.Net", KOVIAnnSubString::EATemplateTypeAndAttribute), S_OK);
    EXPECT_EQ(GetString(), "a[Part.Mass.Net]b");
    EXPECT_EQ(TakeLog(), "selected inserted ");
    // Selects the letter a. The first field replaces it, and the second goes behind the first
    // without a new selection.
    selection_->SetSelection(1, 1, 0);
    EXPECT_EQ(fields->SetEAAttribute("Part", "Mass", "id-1"), S_OK) << "in place of the selection";
    EXPECT_EQ(fields->SetEAAttribute("Part", "Name", ""), S_OK) << "behind that";
    EXPECT_EQ(GetString(), "*EA**EA*[Part.Mass.Net]b");
    KOVListPtrKOVDrwTextGroup* groups = nullptr;
    content_->GetListOfGroup(groups);
    EXPECT_EQ((*groups)[2]->GetParam(PropertyExtendedAttribute), 2);
    KOVIAdpPLMIdentificator_var own;
    drawing_->GetIdentificator(own);
    EXPECT_EQ((*groups)[2]->GetEAPLMid(), own->GetPhysicalId());
    EXPECT_EQ((*groups)[1]->GetParam(PropertyExtendedAttribute), 1);

    // Watching starts after the valid edits, because the refused calls below must leave the text
    // unchanged.
    Watch();
    const KOVCheckLog log;
    EXPECT_EQ(fields->SetEATemplate("Part", "", KOVIAnnSubString::EATemplateAttribute), E_INVALIDARG);
    EXPECT_EQ(fields->SetEATemplate("Part", "Mass", KOVIAnnSubString::EATemplateDisplay(4)), E_INVALIDARG);
    EXPECT_EQ(fields->SetEAAttribute("Part", "Mass}", "id-1"), E_UNEXPECTED) << "which can't be stored";
    EXPECT_EQ(selection_->InsertSymbol("", ""), E_INVALIDARG);
    ExpectUntouched("what was refused");
}

/// Notes events under a name.
class Witness : public KOVDrwTextModelListenerAdapter {
public:
    explicit Witness(const char* name) : name_(name) {}
    // Fails on purpose. Notifying still has to answer S_OK and to reach the next listener.
    HRESULT OnAfterRefresh() override { return Note(name_ + "0"), E_FAIL; }
    HRESULT OnAfterUndoRedo() override { return Note(name_ + "1"), S_OK; }
    HRESULT OnAfterSymbolInsertion() override { return Note(name_ + "2"), S_OK; }
    HRESULT OnAfterFrameModification() override { return Note(name_ + "3"), S_OK; }
    HRESULT OnAfterSelectionChange() override { return Note(name_ + "4"), S_OK; }
    HRESULT OnAfterParmLinkInsertion() override { return Note(name_ + "5"), S_OK; }
    HRESULT OnAfterParmLinkSelection() override { return Note(name_ + "6"), S_OK; }
    HRESULT OnAfterPointedParmDeleted() override { return Note(name_ + "7"), S_OK; }
    HRESULT OnAfterParmIntLinkModified() override { return Note(name_ + "8"), S_OK; }
    HRESULT OnAfterParmExtLinkModified() override { return Note(name_ + "9"), S_OK; }

private:
    const std::string name_;
};

// Uses the plain fixture, whose text has no `Listener`, so that the log holds only what the
// witnesses note.
TEST_F(Texts, TellTheListenersOfTheirTableFirst)
{
    const KOVISpecObject_var table = Add("DrwTable"), text = AddTo(table, "CellList", "DrwText");
    const KOVIDrwTextModelObservable_var ofTable = table, ofText = text;
    const KOVBaseUnknown_var above(new Witness("table")), own(new Witness("text"));
    KOVBaseUnknown_var gone(new Witness("gone"));
    // `own` is added twice but must be told once, and the view is accepted although it adds
    // nothing to the log. The list holds copies of the handles that end with the loop.
    for (const KOVBaseUnknown_var& listener : {gone, own, own, KOVBaseUnknown_var(view_)})
        EXPECT_EQ(ofText->AddListener(listener.GetObject()), S_OK);
    // Added after the listeners of the text, yet told before them: the order follows the table and
    // its cell, not the time of adding.
    EXPECT_EQ(ofTable->AddListener(above.GetObject()), S_OK);
    // Releases the last handle of this listener. No event may reach it afterwards, which shows
    // that the text neither keeps it alive nor calls it once it is gone.
    gone = nullptr;

    using Observable = KOVIDrwTextModelObservable;
    // The order has to match the digits that `Witness` notes, since the index of an entry is the
    // digit expected in the log.
    constexpr HRESULT (Observable::*events[])() = {
        &Observable::NotifyAfterRefresh,
        &Observable::NotifyAfterUndoRedo,
        &Observable::NotifyAfterSymbolInsertion,
        &Observable::NotifyAfterFrameModification,
        &Observable::NotifyAfterSelectionChange,
        &Observable::NotifyAfterParmLinkInsertion,
        &Observable::NotifyAfterParmLinkSelection,
        &Observable::NotifyAfterPointedParmDeleted,
        &Observable::NotifyAfterParmIntLinkModified,
        &Observable::NotifyAfterParmExtLinkModified,
    };
    int event = 0;
    for (const auto notify : events) {
        const std::string number = std::to_string(event++);
        EXPECT_EQ((ofText.Get()->*notify)(), S_OK);
        EXPECT_EQ(TakeLog(), "table" + number + " text" + number + " ");
    }
    EXPECT_EQ(ofText->RemoveListener(own.GetObject()), S_OK);
    // One removal is enough for a listener that was added twice, and removing it again is no
    // error.
    EXPECT_EQ(ofText->RemoveListener(own.GetObject()), S_OK);
    ofText->NotifyAfterRefresh();
    // The event sent through the text still reaches the listener of the table.
    EXPECT_EQ(TakeLog(), "table0 ");
    const KOVCheckLog log;
    EXPECT_EQ(ofText->AddListener(nullptr), E_UNEXPECTED);
}

} // namespace
