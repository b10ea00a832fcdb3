/*
 * Edits a text at random and repeats each edit on characters_, a plain model that holds one entry
 * per UTF-16 unit. Step() picks one of the ways to write, select or format, and the writing
 * helpers work out what should happen, including when a call must be refused. FindFault() then
 * compares text and model and checks rules on the selection and the groups. Start() empties both
 * sides and seeds the generator, so a failure can be repeated from its seed.
 */
#include "KOVDrwParserGroup.h"
#include "KOVIAnnApplicativeText.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnSet.h"
#include "KOVIAnnSubString.h"
#include "KOVIDftText.h"
#include "KOVIDftTextRange.h"
#include "KOVIDrwTable.h"
#include "KOVIYubParmFactory.h"
#include "Texts.h"
#include <algorithm>
#include <random>

namespace {

/// A text that is written by all roads at once, and as a plain row of characters. Both have to agree after each step.
class TextHistory : public TestDrawing {
protected:
    // One UTF-16 unit, so a character outside the basic plane takes two entries. Value 0 marks
    // plain text.
    struct Character {
        char16_t character;
        int value = 0; ///< number of the value that it belongs to
    };
    /// A range of characters between two places.
    struct Range {
        // Places count from 0 and lie between characters: {1, 3} holds the second and third, and
        // {2, 2} is a caret.
        int from, to;
    };

    // Has to come before the first step on a text. Numbers of values go on from the last run, as
    // they just have to differ from each other.
    void Start(unsigned seed, const KOVBaseUnknown_var& text)
    {
        random_.seed(seed);
        feature_ = text, text_ = text, content_ = text, selection_ = text;
        text_->SetStringAt("", 0, 0);
        selection_->ResetSelection();
        characters_.clear();
    }
    // Gives 0 to count - 1, so count must be above 0. Callers add 1 or 2 to a length that may be
    // zero.
    int Pick(int count) { return int(random_() % unsigned(count)); }
    int Length() const { return int(characters_.size()); }
    KOVUnicodeString MakeText()
    {
        KOVUnicodeString text;
        // Includes two kinds of line ends and a character of two units, the pieces that are
        // easiest to cut or count wrongly.
        const KOVUnicodeString pieces[] = {"a", "b", " ", "\n", "\r\n", u"\U0001F600", "cd"};
        for (int i = Pick(4); i > 0; --i) text += pieces[Pick(7)];
        return text;
    }

    // True strictly inside a value. With "42" at places 3 to 5 this holds for 4, but not for 3 or
    // 5, where text may be inserted.
    bool IsInValue(int place) const
    {
        if (place <= 0 || place >= Length()) return false;
        const int value = characters_[std::size_t(place)].value;
        return value && value == characters_[std::size_t(place) - 1].value;
    }
    // True between the two halves of a surrogate pair. The shift keeps the upper six bits, which
    // tell the halves apart: 0xD83D gives 0x36 like 0xD800, and 0xDE00 gives 0x37 like 0xDC00.
    bool IsInCharacter(int place) const
    {
        const auto isHalf = [this](int at, int first) { return characters_[std::size_t(at)].character >> 10 == first; };
        return place > 0 && place < Length() && isHalf(place - 1, 0xD800 >> 10) && isHalf(place, 0xDC00 >> 10);
    }
    // Replaces the range in the model and marks what is added with the value. Places beyond the
    // end are drawn back to it: with four characters {5, 6} becomes {4, 4} and appends.
    void Put(Range range, const KOVUnicodeString& text, int value = 0)
    {
        const int from = std::min(range.from, Length()), to = std::clamp(range.to, from, Length());
        characters_.erase(characters_.begin() + from, characters_.begin() + to);
        std::vector<Character> added;
        const KOVUnicodeString written = KOVWithLineFeeds(text);
        for (const char16_t each : written.GetView()) added.push_back({each, value});
        characters_.insert(characters_.begin() + from, added.begin(), added.end());
    }

    /// What is selected; the whole text without a selection.
    Range GetSelected(Range whole) const
    {
        // Mode 1 gives places as Range has them, so the result needs no conversion.
        int start = 0, end = 0;
        const HRESULT result = selection_->GetSelection(start, end, 1);
        return Failed(result) ? whole : Range{start, end};
    }
    /// Puts a value in place of the selection, or behind the text.
    void PutValue()
    {
        const Range range = GetSelected({Length(), Length()});
        if (range.from > Length() || range.to > Length()) return;
        // The entry gets before + 1, so the first value is number 1 and never 0, which means plain
        // text.
        const int before = lastValue_++;
        HRESULT result = E_FAIL;
        KOVUnicodeString shown;
        switch (Pick(3)) {
        case 0:
            shown = "*EA*";
            result = KOVIAnnSubString_var(feature_)->SetEAAttribute("Part", "Mass", "id-1");
            break;
        case 1:
            shown = "1";
            result = KOVIAnnApplicativeText_var(feature_)->InsertAppKey("numSheet");
            break;
        case 2:
            shown = "42";
            result = selection_->SetParameterLink(width_.GetObject());
            break;
        }
        EXPECT_EQ(result, S_OK) << shown.ConvertToUTF8();
        Put(range, shown, before + 1);
        int start = 0, end = 0;
        if (selection_->GetSelection(start, end, 1) == E_FAIL) return;
        // After "42" is put at place 3, both ends of the selection have to be 5.
        EXPECT_EQ(std::pair(start, end), std::pair(range.from + shown.GetLengthInChar(), start)) << "a caret behind it";
    }
    void PutString()
    {
        const KOVUnicodeString text = MakeText();
        // Here start and end count characters from 1, with end included, and may lie one beyond
        // the text. Start 2 and end 4 give {1, 4}, start 3 and end 0 insert at {2, 2}, while start
        // 0 or an end before the start means the whole text.
        const int start = Pick(Length() + 2), end = Pick(Length() + 2);
        const bool isWhole = !start || (end && start > end);
        const Range range = isWhole ? Range{0, Length()} : Range{start - 1, end ? end : start - 1};
        // A range that begins or ends within a value has to be refused, and the model then stays
        // as it is.
        const bool cuts = !isWhole && (IsInValue(range.from) || IsInValue(range.to));
        EXPECT_EQ(text_->SetStringAt(text, start, end), cuts ? E_FAIL : S_OK) << start << " to " << end;
        if (!cuts) Put(range, text);
    }
    void PutByRange()
    {
        const KOVUnicodeString text = MakeText();
        const int from = Pick(Length() + 1), to = from + Pick(Length() - from + 1);
        KOVIDftTextRange_var range;
        // An end of 0 asks for an empty range in front of character from + 1.
        ASSERT_EQ(KOVIDftText_var(feature_)->GetTextRange(range, from + 1, to == from ? 0 : to), S_OK);
        const bool isBefore = Pick(2);
        const int place = isBefore ? from : to;
        const HRESULT result = isBefore ? range->InsertBefore(text) : range->InsertAfter(text);
        EXPECT_EQ(result, IsInValue(place) ? E_FAIL : S_OK) << place;
        if (result != S_OK) return;
        Put({place, place}, text);
        int length = 0;
        range->GetLength(length);
        // The range grows by what was inserted, at either end: two characters plus "cd" make four.
        EXPECT_EQ(length, to - from + KOVWithLineFeeds(text).GetLengthInChar());
    }
    // Changes no characters, so the model isn't touched. What it can break is the division into
    // groups, which FindFault() looks at.
    void SetLook()
    {
        constexpr KOVDrwTextProperty flags[] = {PropertyBold, PropertyUnderline, PropertyFrame, PropertyJustification};
        if (Pick(2))
            selection_->SetParameter(flags[Pick(4)], Pick(4));
        else
            selection_->SetParameter(PropertyFontSize, 2. + Pick(3));
    }

    void Step()
    {
        // Selecting and replacing the selection have two cases each and so come up twice as often.
        // Cases that break have written text and lose the selection below, those that return keep
        // it.
        switch (Pick(9)) {
        case 0:
        case 1: {
            const int mode = Pick(2);
            // Mode 0 counts characters from 1 and mode 1 counts places from 0, hence the shift of
            // the start.
            selection_->SetSelection(Pick(Length() + 1) + !mode, Pick(Length() + 1), mode);
            return;
        }
        case 2:
        case 3: {
            const KOVUnicodeString text = MakeText();
            const Range range = GetSelected({0, Length()});
            EXPECT_EQ(selection_->SetString(text), S_OK);
            Put(range, text);
            break;
        }
        case 4:
            PutString();
            break;
        case 5:
            return PutValue();
        case 6:
            return SetLook();
        case 7:
            PutByRange();
            break;
        case 8:
            // Forces an update and then sends the text through its encoded form and back. Neither
            // may change anything, so the model gets no edit.
            feature_->SetUpToDate(false);
            feature_->Update();
            KOVUnicodeString richText;
            content_->GetEncodedString(richText);
            EXPECT_EQ(content_->SetEncodedString(richText), S_OK);
            return;
        }
        selection_->ResetSelection(); // who writes selects anew
    }
    // Returns an empty string if all is well. The strings are compared first, since the later
    // checks use places in the model to judge the groups of the text.
    std::string FindFault()
    {
        KOVUnicodeString expected;
        for (const Character& each : characters_) expected += each.character;
        if (GetString() != expected) return "reads " + GetString().ConvertToUTF8() + " for " + expected.ConvertToUTF8();
        const Range selected = GetSelected({0, 0});
        for (const int place : {selected.from, selected.to})
            if (IsInValue(place) || IsInCharacter(place)) return "a selection that ends inside something";
        KOVListPtrKOVDrwTextGroup* groups = nullptr;
        content_->GetListOfGroup(groups);
        std::size_t at = 0;
        for (int i = 1; i <= groups->Size(); ++i) {
            const KOVDrwTextGroup& group = *(*groups)[i];
            const int value = at < characters_.size() ? characters_[at].value : 0;
            const auto length = std::size_t(group.GetString().GetLengthInChar());
            for (std::size_t j = at; j < at + length; ++j)
                if (group.ShowsValue() != (characters_[j].value != 0) || (value && characters_[j].value != value))
                    return "a character of another value";
            at += std::size_t(group.GetLength());
            // Without a line end the next group is on the same line and must have the same
            // justification. The last group has no next one to compare.
            if (i < groups->Size() && !group.GetParam(PropertyLineEnd) &&
                (*groups)[i + 1]->GetParam(PropertyJustification) != group.GetParam(PropertyJustification))
                return "a line with two justifications";
        }
        return "";
    }

    KOVUnicodeString GetString() const
    {
        KOVUnicodeString string;
        EXPECT_EQ(text_->GetStringAt(string, 0, 0), S_OK);
        return string;
    }

    KOVISpecObject_var feature_;
    KOVIDrwText_var text_;
    KOVIDrwPrivateText_var content_;
    KOVIDrwSubString_var selection_;
    std::mt19937 random_;
    std::vector<Character> characters_;
    int lastValue_ = 0;
    // PutValue() expects this 42 as the text that the link shows.
    const KOVIYubParm_var width_ = KOVIYubParmFactory_var(container_)->CreateInteger("Width", 42);
};

TEST_F(TextHistory, IsThatOfItsCharacters)
{
    KOVIDrwTable_var table;
    KOVIAnnBaseFactory_var(view_)->CreateTable({3, 4}, 2, 2, {"1", "2", "3", "4"}, table);
    KOVBaseUnknown_var cell;
    table->GetCell(2, 1, cell);
    KOVIAnn2DSymbol_var symbol;
    const KOVISpecObject_var inSymbol = Add("DrwText");
    KOVIAnnBaseFactory_var(view_)->CreateCustomSymbol("AnnCalloutSymbol", "", "DraftCatalog.feat", symbol);
    ASSERT_EQ(KOVIAnnSet_var(symbol)->AddAnnotation(inSymbol.GetObject()), S_OK);
    // A text of its own, a table cell and a text in a symbol go through the same histories, 200 of
    // 40 steps each.
    for (const KOVBaseUnknown_var& text : {KOVBaseUnknown_var(Add("DrwText")), cell, KOVBaseUnknown_var(inSymbol)})
        for (unsigned seed = 0; seed < 200; ++seed) {
            Start(seed, text);
            for (int i = 0; i < 40; ++i) {
                Step();
                const std::string fault = FindFault();
                // Failed expectations within a step don't stop the test, so they are asked for
                // here. Once text and model differ, all later steps would report faults that
                // follow from the first.
                ASSERT_TRUE(fault.empty() && !HasFailure()) << fault << ", seed " << seed << ", step " << i;
            }
        }
}

} // namespace
