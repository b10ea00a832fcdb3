/*
 * Tests the texts that stand around a dimension's value: how they are created by role and
 * replaced, and how they are read, written and formatted through the several interfaces of one
 * text object. Many cases turn on one rule: a "beforeSymbol" text can store a leading "(" and an
 * "afterSymbol" text a trailing ")" that ordinary reads leave out. Such tests plant the stored
 * string with SetStringAtWithoutCheck, change it by an ordinary call, then compare what GetString
 * shows with what GetStringAtWithoutCheck returns. Character positions start at 1 and count the
 * hidden bracket too, while 0, 0 stands for the whole text.
 */
#include "FailingListener.h"
#include "GetString.h"
#include "KOVAnnotVersions.h"
#include "KOVCheck.h"
#include "KOVDftTextRange.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAnnDimText.h"
#include "KOVIAnnDimTextFactory.h"
#include "KOVIAnnEltWith3DLeader.h"
#include "KOVIAnnPrivateText.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDftLeader.h"
#include "KOVIDftText.h"
#include "KOVIDftTextRange.h"
#include "KOVIDftTextRangeEditor.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwPrivateText.h"
#include "KOVIDrwSubString.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIDrwTextTemplate.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwText.h"
#include "KOVSceneGraph.h"
#include "KOVSymbolType.h"
#include "TestDrawing.h"
#include "TestTemplates.h"
#include <cstdlib>
#include <functional>

namespace {

namespace Keys = KOVKeySetDraftCatalog;

// The order matters: the first test expects the nth name to give a text whose stored role has the
// number n, so "beforeElt" is 1 and "componentList" is 9.
constexpr const char* Roles[] = {"beforeElt",   "afterElt",  "upperElt", "lowerElt",     "beforeSymbol",
                                 "afterSymbol", "valuePres", "fakeElem", "componentList"};

// Gives each test a value block of its own; the container and the view come from the base class.
class DimensionTexts : public TestDrawing {
protected:
    KOVIAnnDimText_var Create(const char* role) const { return KOVIAnnDimTextFactory_var(block_)->CreateDimText(role); }

    const KOVISpecObject_var block_ = Add("AnnClassicValueBlockElement");
};

TEST_F(DimensionTexts, StandInTheirPlaceAroundTheValue)
{
    for (const char* type : {"AnnClassicValueBlockElement", "AnnComposedValueBlockElement"}) {
        const KOVISpecObject_var block = Add(type);
        const KOVISpecAttrAccess_var places = block;
        int number = 0;
        for (const char* role : Roles) {
            const KOVIAnnDimText_var text = KOVIAnnDimTextFactory_var(block)->CreateDimText(role);
            ASSERT_TRUE(text) << role;
            KOVDimTextRole stored{};
            EXPECT_EQ(text->GetTextPosition(stored), S_OK);
            // The count goes up with each name, so a role that is swapped or left out shows up as
            // a wrong number here.
            EXPECT_EQ(stored, ++number);
            const KOVISpecAttrKey* place = places->GetAttrKey(role);
            // The comparison doubles as the index: a list place is read at item 1, where the first
            // text of a new block belongs, and a single place at 0.
            EXPECT_TRUE(places->GetSpecObject(place, place->GetKind() == KOVAttributeKind::List) == text);
            EXPECT_TRUE(KOVISpecObject_var(text)->GetFather() == block);
            EXPECT_TRUE(KOVISpecObject_var(text)->IsUpToDate());
            int version = 0, owner = 0;
            EXPECT_EQ(text->GetGlobalParameter(SettingAnnotationVersion, version), S_OK);
            EXPECT_EQ(version, KOVSince::Current);
            EXPECT_EQ(KOVIDrwPrivateText_var(text)->GetOwnerType(owner), S_OK);
            EXPECT_EQ(owner, 7);
            EXPECT_EQ(GetString(text), "");
            EXPECT_EQ(text->SetStringAt("4x", 0, 0), S_OK);
            EXPECT_EQ(GetString(text), "4x");
            EXPECT_EQ(KOVIDrwTextProperties_var(text)->SetFrameType(KOVFrameRectangle), S_OK);
            const KOVHandle<KOV2DBagRep> rep = KOVI2DGeoVisu_var(text)->GiveRep();
            EXPECT_FALSE(rep->GetChildren().IsEmpty()) << "it is drawn";
        }
    }
    // A refused name must leave nothing behind, hence the feature count before and after.
    // "ComponentList" differs from a valid role just in its first capital, so names are matched by
    // case.
    const int features = container_->GetNumberOfFeatures();
    EXPECT_FALSE(Create("ComponentList"));
    EXPECT_FALSE(Create(""));
    EXPECT_EQ(container_->GetNumberOfFeatures(), features);
}

TEST_F(DimensionTexts, TakeThePlaceOfTheOneBefore)
{
    const KOVISpecAttrAccess_var places = block_;
    const auto getText = [&](const char* role) { return places->GetSpecObject(places->GetAttrKey(role)); };
    // Both are held as object handles so that the test can see which of them turns null once its
    // feature is gone.
    const KOVISpecObject_var first = Create("upperElt"), other = Create("lowerElt");
    const int features = container_->GetNumberOfFeatures();
    const KOVISpecObject_var second = Create("upperElt");
    // The new text removes the old one from the container, which also keeps the feature count
    // level; the text in the other place must survive.
    EXPECT_TRUE(first.IsNull());
    EXPECT_TRUE(getText("upperElt") == second);
    EXPECT_FALSE(other.IsNull());
    EXPECT_EQ(container_->GetNumberOfFeatures(), features);

    FailingListener listener(view_);
    // A failure at the first notification must leave the old text in place and pass the exception
    // on to the caller.
    listener.FailAt(1);
    EXPECT_THROW(Create("upperElt"), std::runtime_error);
    EXPECT_TRUE(getText("upperElt") == second) << "it stays while there is no other";
    // Wherever the exchange is interrupted, the place must hold one text, the old or the new, and
    // no spare feature may remain. Whether an exception gets out is left open for these later
    // notifications, so the catch block is empty and the state is checked either way.
    for (int notification = 2; notification <= 8; ++notification) { // the last are of the text that goes
        listener.FailAt(notification);
        try {
            Create("upperElt");
        } catch (const std::runtime_error&) {
        }
        EXPECT_TRUE(getText("upperElt")) << notification;
        EXPECT_EQ(container_->GetNumberOfFeatures(), features) << notification;
    }
    listener.FailAt(0);
    // The list place is the exception to replacement: a second creation adds a text, so two calls
    // give a size of 2.
    for (int i = 0; i < 2; ++i) EXPECT_TRUE(Create("componentList"));
    EXPECT_EQ(places->GetListSize(places->GetAttrKey("componentList")), 2);
}

TEST_F(DimensionTexts, HideTheBracketsAroundTheSymbol)
{
    // Positions refer to the stored "((ab))", not to what is shown. For "afterSymbol", 2 to 6
    // covers "(ab))" and loses the hidden last ")", giving "(ab)"; 1 to 5 doesn't reach that
    // bracket and gives "((ab)" unchanged.
    const struct {
        const char* role;
        HRESULT typesFirst, typesLast;
        const char *shown, *from2, *to5; ///< of "((ab))"
    } cases[] = {
        {"beforeElt", S_OK, S_OK, "((ab))", "(ab))", "((ab)"},
        {"beforeSymbol", E_FAIL, S_OK, "(ab))", "(ab))", "(ab)"},
        {"afterSymbol", S_OK, E_FAIL, "((ab)", "(ab)", "((ab)"},
    };
    for (const auto& expected : cases) {
        const KOVIAnnDimText_var text = Create(expected.role);
        // Ordinary writing refuses a string that holds the role's own bracket, so "(a" fails
        // before the symbol but passes after it; "b)" is the mirror case.
        EXPECT_EQ(text->SetStringAt("(a", 0, 0), expected.typesFirst) << expected.role;
        EXPECT_EQ(text->SetStringAt("b)", 0, 0), expected.typesLast) << expected.role;
        const KOVIAnnPrivateText_var stored = text;
        // This call goes past the refusal above, which is how a test gets the bracket into the
        // stored string. Just one bracket is hidden, so "((ab))" still shows a "(" of its own
        // before the symbol.
        EXPECT_EQ(stored->SetStringAtWithoutCheck("((ab))", 0, 0), S_OK);
        EXPECT_EQ(GetString(text), expected.shown);
        EXPECT_EQ(GetString(text, 2, 6), expected.from2);
        EXPECT_EQ(GetString(text, 1, 5), expected.to5);
        KOVUnicodeString all;
        EXPECT_EQ(stored->GetStringAtWithoutCheck(all, 0, 0), S_OK);
        EXPECT_EQ(all, "((ab))");
        EXPECT_EQ(text->SetStringAt("", 0, 0), S_OK);
        EXPECT_EQ(GetString(text), "");
    }
}

TEST_F(DimensionTexts, KeepTheBracketsWhateverIsWritten)
{
    // Serves as the source of an encoded string without any bracket, which one of the ways of
    // writing below puts into the bracketed texts.
    const KOVIAnnDimText_var copied = Create("upperElt");
    copied->SetStringAt("R", 0, 0);
    KOVUnicodeString richText;
    KOVIDrwPrivateText_var(copied)->GetEncodedString(richText);
    for (const bool isBefore : {true, false}) {
        const KOVIAnnDimText_var text = Create(isBefore ? "beforeSymbol" : "afterSymbol");
        const KOVIDrwSubString_var selection = text;
        const KOVIDrwPrivateText_var content = text;
        const KOVIAnnPrivateText_var stored = text;
        // Each entry is another way to write to the same text. The ranges are awkward on purpose:
        // past the end (1, 9), backwards (3, 1), an insertion point in front of the bracket (1, 0)
        // or far behind the text (9, 0).
        const std::function<HRESULT()> roads[] = {
            [&] { return text->SetStringAt("R", 0, 0); },
            [&] { return text->SetStringAt("R", 0, 1); },
            [&] { return text->SetStringAt("R", 1, 9); },
            [&] { return text->SetStringAt("R", 3, 1); },
            [&] { return text->SetStringAt("R", 1, 0); },
            [&] { return text->SetStringAt("R", 9, 0); },
            [&] { return text->InsertSymbol(u"\u2300", 0, 0, ""); },
            [&] { return content->SetSymbol("<DIAMETER>", 1, 2); },
            [&] { return content->SetEncodedString(richText); },
            [&] { return selection->SetSelection(1, 0, 0), selection->SetString("R"); },
            [&] { return selection->SetSelection(2, 2, 1), selection->SetString("R"); },
            [&] { return selection->SetSelection(1, 2, 0), selection->SetString("R"); },
            [&] {
                KOVIDftTextRange_var range;
                KOVIDftText_var(text)->GetTextRange(range, 0, 0);
                return range->SetString("R");
            },
        };
        const KOVUnicodeString bracket = isBefore ? "(" : ")";
        // The empty case stores the bracket alone, so a range such as 1 to 2 has no letter to
        // replace; the other case stores "(a" or "a)".
        for (const char* characters : {"", "a"}) {
            int road = 0;
            for (const auto& write : roads) {
                const KOVUnicodeString inside(characters);
                // Resets the stored string for every way of writing, so that one result can't hide
                // the damage done by another.
                stored->SetStringAtWithoutCheck(isBefore ? bracket + inside : inside + bracket, 0, 0);
                EXPECT_TRUE(Succeeded(write())) << road;
                KOVUnicodeString all;
                stored->GetStringAtWithoutCheck(all, 0, 0);
                const KOVUnicodeString shown = GetString(text);
                // The bracket must still be there and at its own end: writing "R" over all of "(a"
                // stores "(R" and shows "R".
                EXPECT_EQ(all, isBefore ? bracket + shown : shown + bracket) << road;
                // The comparison above would also accept "((R" shown as "(R", or a lost write that
                // left the bracket alone. This rules out both; a negative search result means not
                // found.
                EXPECT_FALSE(shown.IsEmpty() || shown.SearchSubString(bracket) >= 0) << road;
                ++road;
            }
        }
        selection->SetSelection(2, 0, 0);
        EXPECT_EQ(selection->SetString(bracket), E_FAIL) << "nobody types another";
    }
}

TEST_F(DimensionTexts, AreEditedBesideTheirBracket)
{
    for (const bool isBefore : {true, false}) {
        const KOVIAnnDimText_var text = Create(isBefore ? "beforeSymbol" : "afterSymbol");
        const KOVIAnnPrivateText_var stored = text;
        const KOVUnicodeString bracket = isBefore ? "(" : ")";
        const auto getAll = [&] {
            KOVUnicodeString all;
            stored->GetStringAtWithoutCheck(all, 0, 0);
            return all;
        };
        // Puts the bracket on the side where the role keeps it, so one expected string serves both
        // roles.
        const auto inside = [&](const char* shown) { return isBefore ? bracket + shown : shown + bracket; };

        stored->SetStringAtWithoutCheck(bracket, 0, 0);
        const KOVIDrwSubString_var selection = text;
        int start = 1, end = 0;
        for (const char* letter : {"4", "x", " "}) {
            selection->SetSelection(start, 0, 0);
            // S_FALSE is the answer for a mere insertion point, S_OK for a range as further down.
            // The call also writes start back: asked for 1 in front of "(", typing has to go on
            // from 2, or the next letter would land before the one just typed.
            EXPECT_EQ(selection->GetSelection(start, end, 0), S_FALSE);
            EXPECT_EQ(selection->SetString(letter), S_OK);
            ++start;
        }
        EXPECT_EQ(getAll(), inside("4x "));
        selection->SetSelection(1, 4, 0);
        EXPECT_EQ(selection->GetSelection(start, end, 0), S_OK);
        // The selection is cut down to the letters: in "(4x " the range 1 to 4 becomes 2 to 4, in
        // "4x )" it becomes 1 to 3.
        EXPECT_EQ(std::pair(start, end), isBefore ? std::pair(2, 4) : std::pair(1, 3));
        EXPECT_EQ(selection->SetParameter(PropertyFontSize, 7.), S_OK);
        double size = 0;
        int isUniform = 0;
        // The stored position of the bracket itself, at the start or after the three typed
        // characters. The size was set on a selection reported without it, yet must reach it.
        const int place = isBefore ? 1 : 4;
        EXPECT_EQ(text->GetParameterOnSubString(PropertyFontSize, place, place, size, isUniform), S_OK);
        EXPECT_EQ(size, 7) << "also the bracket's";

        // The same edits run with and without an open edition. The range must read back its own
        // writes in both cases, while the stored text is compared after the edition is closed.
        for (const bool isHeldBack : {false, true}) {
            stored->SetStringAtWithoutCheck(inside("ab"), 0, 0);
            KOVIDftTextRange_var range;
            EXPECT_EQ(KOVIDftText_var(text)->GetTextRange(range, 0, 0), S_OK);
            const KOVIDftTextRangeEditor_var editor = range;
            if (isHeldBack) editor->OpenEdition();
            const auto read = [&] {
                KOVUnicodeString characters;
                int length = 0;
                EXPECT_EQ(range->GetString(characters), S_OK);
                range->GetLength(length);
                // The length must agree with the letters that are read: "(ab" stores three
                // characters but counts as 2 here.
                EXPECT_EQ(length, characters.GetLengthInChar());
                return characters;
            };
            EXPECT_EQ(read(), "ab");
            // Writing back what was read, twice, must neither double the bracket nor drop it.
            for (int i = 0; i < 2; ++i) EXPECT_TRUE(Succeeded(range->SetString(read()))) << "what it read";
            EXPECT_EQ(read(), "ab");
            EXPECT_TRUE(Succeeded(range->InsertBefore("4x ")));
            EXPECT_TRUE(Succeeded(range->InsertAfter(" H7")));
            EXPECT_EQ(read(), "4x ab H7");
            if (isHeldBack) editor->CloseEdition();
            EXPECT_EQ(getAll(), inside("4x ab H7"));
            // Position 1 is where "(" stands, yet "R" has to land behind it.
            EXPECT_TRUE(Succeeded(editor->InsertStringAt("R", 1, 0)));
            // With "R" added, ten characters are stored, so 11 is just past the end. In "R4x ab
            // H7)" that lies behind the bracket, and "!" must still go in front of it.
            EXPECT_TRUE(Succeeded(editor->InsertStringAt("!", 11, 0)));
            EXPECT_EQ(getAll(), inside("R4x ab H7!"));
            // A start of 0 means everything, whatever the end says, so the 3 doesn't limit the
            // replacement.
            EXPECT_TRUE(Succeeded(editor->InsertStringAt("R", 0, 3))) << "the whole text";
            EXPECT_EQ(getAll(), inside("R"));
        }
    }
}

TEST_F(DimensionTexts, GiveTheBracketTheLookOfAllLettersButNotTheirMarks)
{
    // Properties of the letters' own look pass to the bracket when all letters get them; lines,
    // raised or lowered script and frames stay on the letters alone.
    const struct {
        KOVDrwTextProperty property;
        int value;
        bool reachesBracket;
    } cases[] = {
        {PropertyBold, 1, true},         {PropertyItalic, 1, true},
        {PropertyKerning, 1, true},      {PropertyColor, 0x204060FF, true},
        {PropertyUnderline, 1, false},   {PropertyOverline, 1, false},
        {PropertyStrikeThru, 1, false},  {PropertySubscript, 1, false},
        {PropertySuperscript, 1, false}, {PropertyFrame, KOVFrameRectangle, false},
    };
    for (const bool isBefore : {true, false}) {
        const KOVIAnnDimText_var text = Create(isBefore ? "beforeSymbol" : "afterSymbol");
        // Stored positions: in "(ab" the letters are 2 and 3 and the bracket is 1; in "H7)" they
        // are 1 and 2, and the bracket is 3.
        const int first = isBefore ? 2 : 1, last = first + 1, bracket = isBefore ? 1 : 3;
        const auto getAt = [&](KOVDrwTextProperty property, int character) {
            int value = 0, isUniform = 0;
            EXPECT_EQ(text->GetParameterOnSubString(property, character, character, value, isUniform), S_OK);
            return value;
        };
        const std::function<HRESULT(KOVDrwTextProperty, int)> roads[] = {
            [&](auto property, int value) { return text->SetParameterOnSubString(property, first, last, value); },
            [&](auto property, int value) {
                const KOVIDrwSubString_var selection = text;
                // Selects all three stored characters, bracket included, and must still have the
                // same effect as the two ways that name just the letters.
                selection->SetSelection(1, 3, 0);
                return selection->SetParameter(property, value);
            },
            [&](auto property, int value) {
                const KOVHandle<KOVDftTextRange> range(
                    new KOVDftTextRange(text, Keys::DrwTextRTFString, 0, first, last));
                return range->SetParameter(property, value);
            },
        };
        for (const auto& each : cases) {
            int road = 0;
            for (const auto& write : roads) {
                SCOPED_TRACE(testing::Message() << "property " << each.property << ", road " << road++);
                // Emptying the content first matters, since properties left by the previous way of
                // writing could make the next one pass without doing anything.
                KOVIAnnPrivateText_var(text)->StoreContent("");
                KOVIAnnPrivateText_var(text)->SetStringAtWithoutCheck(isBefore ? "(ab" : "H7)", 0, 0);
                const int plain = getAt(each.property, bracket);
                // If the property already had the wanted value, the checks below would prove
                // nothing, so this stops the test.
                ASSERT_NE(plain, each.value);
                EXPECT_EQ(write(each.property, each.value), S_OK);
                EXPECT_EQ(getAt(each.property, first), each.value);
                EXPECT_EQ(getAt(each.property, last), each.value);
                EXPECT_EQ(getAt(each.property, bracket), each.reachesBracket ? each.value : plain);

                int all = 0, isUniform = 0;
                // Asking for the whole text must tell the letters' value even where the bracket
                // differs: with "ab" underlined and "(" not, the answer is still 1.
                EXPECT_EQ(text->GetParameterOnSubString(each.property, 0, 0, all, isUniform), S_OK);
                EXPECT_EQ(all, each.value);
                const KOVHandle<KOVDftTextRange> range(new KOVDftTextRange(text, Keys::DrwTextRTFString));
                EXPECT_EQ(range->GetParameter(each.property, all), S_OK);
                // The sign is left out of the comparison, so -1 from the range counts as 1 here.
                EXPECT_EQ(std::abs(all), each.value);

                // Formatting with 0, 0 takes in the bracket for every property, marks as well,
                // unlike the ranges above.
                EXPECT_EQ(text->SetParameterOnSubString(each.property, 0, 0, each.value), S_OK);
                EXPECT_EQ(getAt(each.property, bracket), each.value) << "with nothing selected";
                // Now the bracket carries the value too. Taking it off the letters must also clear
                // it from the bracket, even for marks that don't reach it when they are put on.
                EXPECT_EQ(write(each.property, plain), S_OK);
                EXPECT_EQ(getAt(each.property, bracket), getAt(each.property, first)) << "is taken off again";
            }
        }
    }
}

TEST_F(DimensionTexts, TellHowTheirLettersLookWhateverTheBracketDoes)
{
    for (const bool isBefore : {true, false}) {
        const KOVIAnnDimText_var text = Create(isBefore ? "beforeSymbol" : "afterSymbol");
        const int first = isBefore ? 2 : 1;
        KOVIAnnPrivateText_var(text)->SetStringAtWithoutCheck(isBefore ? "(ab" : "ab)", 0, 0);
        // Just one of the two letters becomes bold, so the bracket has no reason to follow.
        // Deleting the other letter then leaves a text whose visible part is all bold, whatever
        // its bracket looks like.
        text->SetParameterOnSubString(PropertyBold, first, first, 1);
        text->SetStringAt("", first + 1, first + 1);
        // The whole text and the letter's own position must give the same answer, both from the
        // text and from a range on it.
        for (const int place : {0, first}) {
            int isBold = 0, isUniform = 0;
            EXPECT_EQ(text->GetParameterOnSubString(PropertyBold, place, place, isBold, isUniform), S_OK);
            EXPECT_EQ(isBold, 1) << "the letter that is left";
            const KOVHandle<KOVDftTextRange> range(new KOVDftTextRange(text, Keys::DrwTextRTFString, 0, place, place));
            EXPECT_EQ(range->GetParameter(PropertyBold, isBold), S_OK);
            EXPECT_EQ(isBold, 1);
        }
    }
}

TEST_F(DimensionTexts, KeepTheMarksOfLettersThatAreWrittenOverAndNoneForTheBracket)
{
    // The third role has no bracket and shows that the letters behave alike without one.
    for (const char* role : {"beforeSymbol", "afterSymbol", "upperElt"}) {
        const KOVIAnnDimText_var text = Create(role);
        const KOVIDrwSubString_var selection = text;
        const KOVUnicodeString stored = *role == 'b' ? "(4x" : *role == 'a' ? "4x)" : "4x";
        const int first = *role == 'b' ? 2 : 1;
        // The ways differ in how much they replace: everything, the exact letters, a selection
        // from 1 to 3 that takes in the bracket or runs past "4x", a single letter, and a
        // deletion. In the last two the letter that isn't touched must keep its mark as well.
        const struct {
            std::function<HRESULT()> write;
            const char* shown;
        } roads[] = {
            {[&] { return text->SetStringAt("6 y", 0, 0); }, "6 y"},
            {[&] { return text->SetStringAt("6 y", first, first + 1); }, "6 y"},
            {[&] { return selection->SetSelection(1, 3, 0), selection->SetString("6\ny"); }, "6\ny"},
            {[&] { return text->SetStringAt("6", first, first); }, "6x"},
            {[&] { return text->SetStringAt("", first, first); }, "x"},
        };
        for (const auto& [write, shown] : roads)
            for (const auto& [property, value] :
                 {std::pair(PropertySuperscript, 1), std::pair(PropertyFrame, int(KOVFrameRectangle))}) {
                SCOPED_TRACE(testing::Message() << role << ", road " << &write - &roads[0].write << ", " << property);
                KOVIAnnPrivateText_var(text)->StoreContent("");
                KOVIAnnPrivateText_var(text)->SetStringAtWithoutCheck(stored, 0, 0);
                text->SetParameterOnSubString(property, first, first + 1, value);
                EXPECT_EQ(write(), S_OK);
                EXPECT_EQ(GetString(text), shown);
                KOVUnicodeString all;
                KOVIAnnPrivateText_var(text)->GetStringAtWithoutCheck(all, 0, 0);
                // Walks through the stored string, bracket included: for "(6 y" in superscript the
                // values must be 0, 1, 1, 1. Positions start at 1 but the string's index at 0,
                // hence the i - 1.
                for (int i = 1; i <= all.GetLengthInChar(); ++i) {
                    const KOVUnicodeChar character = all[i - 1];
                    int found = 0, isUniform = 0;
                    text->GetParameterOnSubString(property, i, i, found, isUniform);
                    EXPECT_EQ(found, character == u'(' || character == u')' ? 0 : value) << i;
                }
            }
    }
}

TEST_F(DimensionTexts, LoseTheirTemplatesWithTheWholeText)
{
    // The empty case stores no bracket at all, and the last check shows that writing doesn't add
    // one: "R" stays "R", while "(" becomes "(R".
    for (const char* bracket : {"", "("}) {
        const KOVIAnnDimText_var text = Create("beforeSymbol");
        KOVIAnnPrivateText_var(text)->SetStringAtWithoutCheck(bracket, 0, 0);
        InsertTemplate(text, "Part", "Name");
        EXPECT_EQ(GetString(text), "[Name]");
        EXPECT_EQ(text->SetStringAt("R", 0, 0), S_OK);
        EXPECT_EQ(GetString(text), "R");
        // Replacing the visible string isn't enough: the link behind "[Name]" must go as well,
        // also when a hidden bracket stays in front.
        EXPECT_FALSE(KOVIDrwTextTemplate_var(text)->HasLinkTemplate()) << bracket;
        KOVUnicodeString all;
        KOVIAnnPrivateText_var(text)->GetStringAtWithoutCheck(all, 0, 0);
        EXPECT_EQ(all, KOVUnicodeString(bracket) + u"R");
    }
}

TEST_F(DimensionTexts, RefuseWhatTheyDontSupport)
{
    const KOVIAnnDimText_var text = Create("upperElt");
    // Valid roles run from 1 to 9, so 0 and 10 lie just outside. A refused value must leave the
    // stored role as it was.
    EXPECT_EQ(text->SetTextPosition(KOVDimTextRole(0)), E_FAIL);
    EXPECT_EQ(text->SetTextPosition(KOVDimTextRole(10)), E_FAIL);
    KOVDimTextRole role{};
    text->GetTextPosition(role);
    EXPECT_EQ(role, KOVDimTextAboveValue);
    // Added directly rather than by the factory, so it has no role, and even reading its string
    // fails.
    const KOVIAnnDimText_var unplaced = Add("AnnDimText");
    KOVUnicodeString string;
    EXPECT_EQ(unplaced->GetStringAt(string, 0, 0), E_FAIL) << "without a role";

    // The text doesn't offer these leader interfaces, so the conversion gives a null handle. The
    // other leader interface below does exist, but its calls answer E_NOTIMPL.
    EXPECT_FALSE(KOVIDrwEltWithLeader_var(text));
    EXPECT_FALSE(KOVIAnnEltWith3DLeader_var(text));
    KOVIDrwAssociativePosition_var position;
    KOVRawCollint positions;
    EXPECT_EQ(text->GetAssociativePosition(position), E_NOTIMPL);
    EXPECT_EQ(text->InsertParameterLink(0, view_.GetObject(), ""), E_NOTIMPL);
    EXPECT_EQ(text->GetLinkedObjectPositions(view_.GetObject(), positions), E_NOTIMPL);
    EXPECT_EQ(text->Isolate(0), E_NOTIMPL);
    const KOVIDftElementWithLeader_var element = text;
    // Any value but 0 would do: it shows that the refused call leaves the output argument alone.
    int count = 5;
    EXPECT_EQ(element->GetNbLeader(count), E_NOTIMPL);
    EXPECT_EQ(count, 5);

    // Created after the quiet refusals above, so the two failures it counts come from the two
    // calls below, in that order. These report a failed check besides returning E_NOTIMPL.
    const KOVCheckLog log;
    KOVIDftLeader_var leader;
    EXPECT_EQ(element->AddLeader(0, {3, 4}, leader, KOVSymbolNone), E_NOTIMPL);
    EXPECT_EQ(text->SetAssociativePosition(position), E_NOTIMPL);
    ASSERT_EQ(log.GetFailures().size(), 2u);
    EXPECT_EQ(log.GetFailures()[0].expression, "Shouldn't use KOVIDftElementWithLeader::AddLeader");
    EXPECT_EQ(log.GetFailures()[1].expression, "Shouldn't use KOVIDrwAnnotation::SetAssociativePosition");
}

} // namespace
