/*
 * Checks what a text takes, refuses and gives back through its ways of editing: direct ranges,
 * selection, text ranges, groups and the encoded string. Positions count from 1, and a 0 stands
 * for the whole text or for a place between characters. Several tests prepare a text, call Watch
 * and then demand that refused or needless calls leave the log alone. Values that come from
 * parameters or an application are units that no edit may cut. The last test binds an adapter with
 * its own check to a test type and tries that check along six ways of writing.
 */
#include "KOVCheck.h"
#include "KOVDrwTextAdapter.h"
#include "KOVIAnnApplicativeText.h"
#include "KOVIAnnPickableInSymbol.h"
#include "KOVIAnnPrivateText.h"
#include "KOVIDftText.h"
#include "KOVIDftTextRange.h"
#include "KOVIDftTextRangeEditor.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIYubParmFactory.h"
#include "KOVKeysDrwText.h"
#include "Texts.h"
#include "TIEKOVIAnnPrivateText.h"
#include "TIEKOVIBuild.h"
#include "TIEKOVIDrwAnnotation.h"
#include "TIEKOVIDrwEltWithLeader.h"
#include "TIEKOVIDrwPrivateText.h"
#include "TIEKOVIDrwText.h"
#include <functional>
#include <limits>

KOV_TEST_TYPE(Motto, "DrwText")

TEST_F(Texts, KeepTheirCharactersByRange)
{
    EXPECT_STREQ(KOVIDrwAnnotation_var(feature_)->GetAnnotationTypeName(), "AnnText");
    EXPECT_EQ(GetString(), "");
    // Each row works on the text that the one before has left. Ranges include both ends, so 6 to 7
    // swaps 12 for 14. A start with an end of 0 inserts before that place, and 11 is thus behind
    // the ten characters of the first row.
    const struct {
        const char* characters;
        int start, end;
        const char* text;
        const char* what;
    } edits[] = {
        {"Bore 12 H7", 0, 0, "Bore 12 H7", "the whole text"},
        {"14", 6, 7, "Bore 14 H7", "a range"},
        {"\nream", 11, 0, "Bore 14 H7\nream", "behind the text"},
        {"deep ", 1, 0, "deep Bore 14 H7\nream", "before the text"},
        {"", 1, 5, "Bore 14 H7\nream", "nothing in place of a range"},
        {"", 4, 0, "Bore 14 H7\nream", "nothing at a place"},
        {"Drill", 5, 3, "Drill", "a reversed range is the whole text"},
        {"Saw", 0, 2, "Saw", "and so is one from 0"},
        {"", 0, 0, "", "nothing"},
    };
    for (const auto& edit : edits) {
        EXPECT_EQ(text_->SetStringAt(edit.characters, edit.start, edit.end), S_OK) << edit.what;
        EXPECT_EQ(GetString(), edit.text) << edit.what;
    }
    text_->SetStringAt("abcdef", 0, 0);
    EXPECT_EQ(GetString(2, 4), "bcd");
    // When reading, an end of 0 means up to the last character, whereas writing with the same
    // numbers inserts.
    EXPECT_EQ(GetString(5, 0), "ef");
    int modified = 0;
    KOVIAnnPickableInSymbol_var(feature_)->GetModifiedInInstance(modified);
    EXPECT_EQ(modified, 1);
}

TEST_F(Texts, NeverCutAValueFromElsewhere)
{
    ShowApplicationText();
    EXPECT_EQ(GetString(), "ab-12-cd");
    Watch();
    const KOVUnicodeString before = GetRichText();
    // The value takes up places 3 to 6, the -12- of ab-12-cd. A range may lie outside it or
    // enclose it, but not begin or end within. So 3 to 0 inserts before the value, while 4 to 0
    // fails, for writing as well as for reading to the end.
    const struct {
        int start, end;
        bool writes, reads, changesProperty;
    } ranges[] = {
        {4, 5, false, false, false}, // inside
        {2, 4, false, false, false}, // over its start
        {6, 7, false, false, false}, // over its end
        {4, 0, false, false, false}, {3, 0, true, true, true}, {3, 6, true, true, true}, {2, 7, true, true, true},
        {7, 99, true, true, true},   {9, 0, true, true, true}, {0, 0, true, true, true},
    };
    for (const auto& range : ranges) {
        const std::string which = std::to_string(range.start) + " to " + std::to_string(range.end);
        KOVUnicodeString string;
        EXPECT_EQ(text_->GetStringAt(string, range.start, range.end), range.reads ? S_OK : E_FAIL) << which;
        int value, uniform;
        EXPECT_EQ(text_->GetParameterOnSubString(PropertyBold, range.start, range.end, value, uniform), S_OK) << which;
        if (!range.writes) {
            EXPECT_EQ(text_->SetStringAt("x", range.start, range.end), E_FAIL) << which;
            EXPECT_EQ(text_->InsertSymbol(u"\u2300", range.start, range.end, ""), E_FAIL) << which;
            EXPECT_EQ(content_->SetSymbol("<DIAMETER>", range.start, range.end), E_FAIL) << which;
            KOVDrwTextGroup group;
            group.SetString("x");
            EXPECT_EQ(content_->InsertTextGroup(group, range.start, range.end), E_FAIL) << which;
            KOVIDftTextRange_var characters;
            // This range ends at 5, inside the value, so even adding behind it would split the
            // value.
            KOVIDftText_var(feature_)->GetTextRange(characters, 1, 5);
            EXPECT_EQ(characters->InsertAfter("x"), E_FAIL);
            EXPECT_EQ(characters->InsertSymbol("<DIAMETER>", 5), E_FAIL);
            EXPECT_EQ(characters->InsertSymbol(u"\u2300", range.start, range.end, ""), E_FAIL) << which;
            EXPECT_EQ(KOVIDftTextRangeEditor_var(characters)->InsertStringAt("x", range.start, range.end), E_FAIL);
            EXPECT_EQ(KOVIDrwPrivateText_var(characters)->InsertTextGroup(group, range.start, range.end), E_FAIL);
        }
        if (!range.changesProperty) {
            EXPECT_EQ(text_->SetParameterOnSubString(PropertyBold, range.start, range.end, 1), E_FAIL) << which;
        }
        ExpectUntouched(which.c_str());
        EXPECT_EQ(GetRichText(), before) << which;
        if (range.writes) {
            EXPECT_EQ(text_->SetStringAt("x", range.start, range.end), S_OK) << which;
            // Putting the encoded string back lets the property change below and the next row
            // start from the same text.
            EXPECT_EQ(content_->SetEncodedString(before), S_OK);
        }
        if (range.changesProperty) {
            EXPECT_EQ(text_->SetParameterOnSubString(PropertyBold, range.start, range.end, 1), S_OK) << which;
            EXPECT_EQ(content_->SetEncodedString(before), S_OK);
        }
        // This clears away what the accepted edits caused; otherwise ExpectUntouched would find it
        // in the next row.
        feature_->Update();
        TakeLog();
    }
}

TEST_F(Texts, TakeAnyNumberForAPosition)
{
    constexpr int Least = std::numeric_limits<int>::min(), Most = std::numeric_limits<int>::max();
    // Places beyond either end are moved to that end: the lowest start with an end of 2 replaces
    // ab, and the highest number twice appends. A negative start thus counts as 1 and not, like 0,
    // as the whole text.
    const struct {
        int start, end;
        const char* after;
    } cases[] = {{Least, 0, "xabcd"}, {Most, 0, "abcdx"}, {1, Most, "x"}, {Least, 2, "xcd"}, {Most, Most, "abcdx"}};
    for (const auto& [start, end, after] : cases) {
        text_->SetStringAt("abcd", 0, 0);
        EXPECT_EQ(text_->SetStringAt("x", start, end), S_OK);
        EXPECT_EQ(GetString(), after) << start << " to " << end;
        // The selection gets the same extremes, also swapped and in both modes. What the y
        // replaces is not checked, just that the selections are accepted.
        for (const int mode : {0, 1}) {
            EXPECT_EQ(selection_->SetSelection(start, end, mode), S_OK);
            int first = 0, last = 0;
            selection_->GetSelection(first, last, mode);
            EXPECT_EQ(selection_->SetSelection(end, start, mode), S_OK);
            selection_->SetString("y");
        }
        KOVIDftTextRange_var range;
        int length = 0;
        // A pair may be refused as a range; one that is accepted must also stand an insertion
        // behind it.
        if (KOVIDftText_var(feature_)->GetTextRange(range, start, end) != S_OK) continue;
        range->GetLength(length);
        EXPECT_EQ(range->InsertAfter("z"), S_OK);
    }
    EXPECT_EQ(text_->SetTextBoxDisplay(KOVDftTextBoxDisplay(Least)), E_INVALIDARG);
}

TEST_F(Texts, WriteOnlyWhatChanges)
{
    text_->SetStringAt("Bore", 0, 0);
    text_->SetParameterOnSubString(PropertyColor, 2, 3, Red);
    text_->SetParameterOnSubString(PropertyFontSize, 0, 0, 7.0);
    Watch();
    EXPECT_EQ(text_->SetStringAt("B", 1, 1), S_OK);
    EXPECT_EQ(text_->SetParameterOnSubString(PropertyColor, 2, 3, Red), S_OK);
    // The size was set for 0 to 0, and 1 to 4 is all of Bore, so this changes nothing. The same
    // holds for a scale of 1 and for the text's own encoded string.
    EXPECT_EQ(text_->SetParameterOnSubString(PropertyFontSize, 1, 4, 7.0), S_OK);
    EXPECT_EQ(content_->ApplyScale(PropertyFontSize, 1), S_OK);
    EXPECT_EQ(content_->SetEncodedString(GetRichText()), S_OK);
    ExpectUntouched("the same once more");

    // Half of 7 can be read as 3.5 at once, but the feature stays out of date until Update.
    EXPECT_EQ(content_->ApplyScale(PropertyFontSize, 0.5), S_OK);
    EXPECT_FALSE(feature_->IsUpToDate());
    EXPECT_EQ(Get<double>(text_, PropertyFontSize), 3.5);
    feature_->Update();
    EXPECT_EQ(TakeLog(), "recorded KOVModify ") << "who shows the text hears of its build";
}

TEST_F(Texts, NeverShrinkToNothing)
{
    text_->SetStringAt("Bore", 0, 0);
    for (const KOVDrwTextProperty property : {PropertyFontSize, PropertyCharacterScale}) {
        // Three steps of 0.01 leave a millionth of the size. It must not be rounded to 0, since no
        // later factor could enlarge that again.
        for (int i = 0; i < 3; ++i) EXPECT_EQ(content_->ApplyScale(property, 0.01), S_OK);
        EXPECT_GT(Get<double>(text_, property), 0);
    }
    EXPECT_EQ(content_->SetEncodedString(GetRichText()), S_OK) << "a text takes what it gave";
}

TEST_F(Texts, HaveTheirOwnFontsAndColoursWhateverWasReadBefore)
{
    const KOVIDrwText_var other(Add("DrwText"));
    text_->SetStringAt("red stroke", 0, 0);
    text_->SetParameterOnSubString(PropertyColor, 1, 3, Red);
    text_->SetParameterOnSubString(PropertyFont, 5, 10, "SSS4");
    other->SetStringAt("blue mono", 0, 0);
    other->SetParameterOnSubString(PropertyColor, 1, 4, Blue);
    other->SetParameterOnSubString(PropertyFont, 6, 9, "Monospace");

    // The second pass reads each text after the other has been read, so a font or colour mixed up
    // between the two would show as a wrong answer.
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(Get<int>(text_, PropertyColor, 1, 3), Red);
        EXPECT_EQ(Get<int>(other, PropertyColor, 1, 4), Blue);
        EXPECT_EQ(Get<KOVUnicodeString>(text_, PropertyFont, 5, 10), "SSS4");
        EXPECT_EQ(Get<KOVUnicodeString>(other, PropertyFont, 6, 9), "Monospace");
        EXPECT_EQ(Get<double>(text_, PropertyCharacterSpacing, 5, 10), 0.14286) << "as stroke fonts have it";
        EXPECT_EQ(Get<double>(other, PropertyCharacterSpacing, 1, 4), 0);
    }
    int color, uniform;
    // Places 1 to 5 span three Red characters and two without a colour, so there is no single
    // value to give.
    EXPECT_EQ(text_->GetParameterOnSubString(PropertyColor, 1, 5, color, uniform), KOV_S_NOVALUE);
    EXPECT_EQ(uniform, 0);

    // What is put into a text brings its own along, wherever it was made.
    KOVListPtrKOVDrwTextGroup* groups = nullptr;
    KOVIDrwPrivateText_var(other)->GetListOfGroup(groups);
    // The first group of the other text is its Blue run, the word blue. Put before place 1, it
    // pushes red to places 5 to 7, and both keep their colours.
    EXPECT_EQ(content_->InsertTextGroup(*(*groups)[1], 1, 0), S_OK);
    EXPECT_EQ(GetString(), "bluered stroke");
    EXPECT_EQ(Get<int>(text_, PropertyColor, 1, 4), Blue);
    EXPECT_EQ(Get<int>(text_, PropertyColor, 5, 7), Red);
    // Fetched again because the insertion has shifted the groups: red is now the second one.
    content_->GetListOfGroup(groups);
    EXPECT_EQ(content_->InsertTextGroup(*(*groups)[2], 1, 0), S_OK) << "one of the text's own groups";
    EXPECT_EQ(GetString(), "redbluered stroke");
    EXPECT_EQ(Get<int>(text_, PropertyColor, 1, 3), Red);
}

TEST_F(Texts, ShowSymbolsOfTheStandard)
{
    text_->SetStringAt("12 deep", 0, 0);
    const struct {
        KOVUnicodeChar character;
        const char* font;
        const char* symbol;
    } cases[] = {
        {u'\u2300', "", "__<DIAMETER>__SYM2.font"}, // that of ISO
        {u'\u2220', "", "__<ANGULAR>__SYM1.font"},  // which has the mathematical ones
        {u'\u2333', "", "__<SLOPE>__SYM1.font"},
        {u'\u21A7', "SYM1.font", "__<DEPTH>__SYM1.font"},
    };
    for (const auto& each : cases) {
        // Each insertion at 4 pushes the earlier symbols along, so place 4 holds the newest. With
        // an empty font the text picks one that has the character.
        EXPECT_EQ(text_->InsertSymbol(KOVUnicodeString(each.character), 4, 0, each.font), S_OK) << each.symbol;
        KOVUnicodeString symbol;
        selection_->SetSelection(4, 4, 0);
        EXPECT_EQ(selection_->GetSymbol(symbol), S_OK);
        EXPECT_EQ(symbol.ConvertToUTF8(), each.symbol);
        EXPECT_EQ(GetString(4, 4), KOVUnicodeString(each.character));
    }
    // The four symbols now fill places 4 to 7, behind 12 and its space. Replacing 1 to 7 therefore
    // leaves the depth symbol and deep.
    EXPECT_EQ(content_->SetSymbol("<DEPTH>", 1, 7), S_OK);
    EXPECT_EQ(GetString(), u"\u21A7deep");

    const KOVUnicodeString before = GetRichText();
    const KOVCheckLog log;
    EXPECT_EQ(content_->SetSymbol("", 1, 1), E_INVALIDARG);
    EXPECT_EQ(content_->SetSymbol("<NO SUCH>", 1, 1), E_INVALIDARG);
    EXPECT_EQ(text_->InsertSymbol("no", 1, 0, "SYM1.font"), E_INVALIDARG);
    EXPECT_EQ(GetRichText(), before);
}

TEST_F(Texts, TakeOnlyWhatCanBeStoredAndRead)
{
    const KOVIYubParm_var width = KOVIYubParmFactory_var(container_)->CreateInteger("Width", 42);
    text_->SetStringAt("Bore 12", 0, 0);
    // The link goes in before place 6 and shows 42 there, which gives Bore 4212; the application
    // key then adds a 1 at the end.
    EXPECT_EQ(text_->InsertParameterLink(6, width.GetObject(), ""), S_OK);
    EXPECT_EQ(KOVIAnnApplicativeText_var(feature_)->InsertAppKey("numSheet"), S_OK);
    ASSERT_EQ(GetString(), "Bore 42121");
    const KOVUnicodeString before = GetRichText();
    Watch();
    for (const char* malformed : {"plain characters", "{{\\fs3500 one brace missing}", "{one too many}}", "{\\"})
        EXPECT_EQ(content_->SetEncodedString(malformed), E_INVALIDARG) << malformed;
    EXPECT_EQ(text_->SetParameterOnSubString(PropertyFont, 0, 0, "Sans;Serif"), E_INVALIDARG);
    // The text holds a single link and a single key, so a 2 would refer to nothing once it is
    // stored.
    EXPECT_EQ(text_->SetParameterOnSubString(PropertyVariable, 1, 2, 2), E_INVALIDARG) << "it has one link";
    for (const int key : {-2, 0, 2})
        EXPECT_EQ(text_->SetParameterOnSubString(PropertyApplicationKey, 1, 2, key), E_INVALIDARG) << "and one key";
    EXPECT_EQ(GetRichText(), before);
    ExpectUntouched("what was refused");
    // An empty string is not malformed: it clears the text instead of being refused.
    EXPECT_EQ(content_->SetEncodedString(""), S_OK);
    EXPECT_EQ(GetString(), "");
}

TEST_F(Texts, CountTheCharactersOfAValueAsTheyAreStored)
{
    KOVDrwTextGroup value;
    // Six characters go in and five are stored, as carriage return and line feed become one line
    // break and the tab a space. Counted by its original length, the value would end one place too
    // far.
    value.SetString("1\r\n2\t3");
    value.SetParam(PropertyApplicationText, 2);
    EXPECT_EQ(content_->InsertTextGroup(value, 0, 0), S_OK);
    EXPECT_EQ(GetString(), "1\n2 3");
    content_->CleanListOfGroup();
    EXPECT_EQ(GetString(), "1\n2 3");
}

TEST_F(Texts, TakeNoValuesFromTextsThatNumberTheirOwn)
{
    const KOVIYubParmFactory_var parameters = container_;
    const KOVIYubParm_var size = parameters->CreateString("Size", "M8"),
                          material = parameters->CreateString("Material", "steel");
    const KOVISpecObject_var other = Add("DrwText");
    text_->InsertParameterLink(0, size.GetObject(), "");
    KOVIDrwText_var(other)->InsertParameterLink(0, material.GetObject(), "");
    const KOVUnicodeString copied = GetRichText();
    const KOVIDrwPrivateText_var content = other;
    KOVListPtrKOVDrwTextGroup* groups = nullptr;
    content_->GetListOfGroup(groups);
    // Copied by value, because groups is about to point to the other text's list.
    const KOVDrwTextGroup link = *(*groups)[1];
    content->GetListOfGroup(groups);
    const KOVDrwTextGroup foreign = *(*groups)[1];

    // Both texts number their own links, so a number taken over as it stands could mean steel in
    // the other text. The group has to arrive as M8, which gives M8steel, and so does the encoded
    // string further down.
    EXPECT_EQ(content->InsertTextGroup(link, 1, 0), S_OK);
    other->Build();
    KOVUnicodeString string;
    KOVIDrwText_var(other)->GetStringAt(string, 0, 0);
    EXPECT_EQ(string, "M8steel");
    EXPECT_EQ(content->SetEncodedString(copied), S_OK);
    other->Build();
    KOVIDrwText_var(other)->GetStringAt(string, 0, 0);
    EXPECT_EQ(string, "M8");

    // Its own stay, also when they change while somebody edits the text, or when somebody else changed that.
    KOVIDftTextRange_var range;
    KOVIDftText_var(feature_)->GetTextRange(range, 0, 0);
    // The parameter changes from M8 to M9 while the edition is open. After closing, the text shows
    // the new value and the x, with neither the == nor a cut into the value.
    EXPECT_EQ(KOVIDftTextRangeEditor_var(range)->OpenEdition(), S_OK);
    range->InsertAfter("x");
    EXPECT_EQ(range->InsertBefore("=="), S_FALSE);
    EXPECT_EQ(KOVIDftTextRangeEditor_var(range)->InsertStringAt("", 1, 1), S_FALSE) << "which lies in the value so far";
    EXPECT_EQ(KOVIDftTextRangeEditor_var(range)->InsertStringAt("", 1, 1), S_FALSE);
    size->Valuate(KOVUnicodeString("M9"));
    EXPECT_EQ(KOVIDftTextRangeEditor_var(range)->CloseEdition(), S_OK);
    feature_->Build();
    EXPECT_EQ(GetString(), "M9x");
    // With 0 and 0 the group lands behind the text here and not in place of it, and it shows its
    // own steel instead of this text's M9.
    EXPECT_EQ(KOVIDrwPrivateText_var(range)->InsertTextGroup(foreign, 0, 0), S_OK);
    feature_->Build();
    EXPECT_EQ(GetString(), "M9xsteel");
    size->Valuate(KOVUnicodeString("M8"));
    // Emptied and then given its own encoded string back, the text is linked again: it follows the
    // parameter to M10.
    content_->SetEncodedString("{}");
    content_->SetEncodedString(copied);
    size->Valuate(KOVUnicodeString("M10"));
    EXPECT_EQ(GetString(), "M10");
}

TEST_F(Texts, FollowWhatIsStoredByOtherWays)
{
    text_->SetStringAt("Bore", 0, 0);
    const KOVUnicodeString bore = GetRichText();
    text_->SetStringAt("Drill", 0, 0);
    // This writes the stored string past the text's own methods. Reading has to give Bore, and the
    // next edit has to build on that: dore, not drill.
    KOVISpecAttrAccess_var(feature_)->SetString(KOVKeySetDraftCatalog::DrwTextRTFString, bore);
    EXPECT_EQ(GetString(), "Bore");
    EXPECT_EQ(text_->SetStringAt("d", 1, 1), S_OK);
    EXPECT_EQ(GetString(), "dore");
    const KOVCheckLog log;
    EXPECT_EQ(content_->CleanAppText(), E_NOTIMPL);
}

namespace {

/// A kind of an application's own, which takes no exclamation marks.
class MottoText : public KOVDrwTextAdapter {
public:
    using KOVDrwTextAdapter::KOVDrwTextAdapter;
    const char* GetAnnotationTypeName() const { return "Motto"; }

protected:
    // The places do not matter to this check; a negative search result means that there is no
    // exclamation mark.
    HRESULT DoPreCheckString(const KOVUnicodeString& text, int, int) override
    {
        return text.SearchSubString("!") < 0 ? S_OK : E_FAIL;
    }
    HRESULT DoPreCheckWrapping() override { return S_OK; }
};

} // namespace

// These let Motto answer the listed interfaces through MottoText, so that what is written to it
// meets the check above.
KOV_TIE(KOVIBuild, MottoText, Motto)
KOV_TIE(KOVIDrwAnnotation, MottoText, Motto)
KOV_TIE(KOVIDrwEltWithLeader, MottoText, Motto)
KOV_TIE(KOVIDrwText, MottoText, Motto)
KOV_TIE(KOVIDrwPrivateText, MottoText, Motto)
KOV_TIE(KOVIAnnPrivateText, MottoText, Motto)

TEST_F(Texts, TakeWhatTheirKindTakesOnEveryRoad)
{
    const KOVIDrwText_var motto = Add(Motto);
    const KOVIDrwSubString_var selection = motto;
    KOVIDftTextRange_var range;
    EXPECT_EQ(KOVIDftText_var(motto)->GetTextRange(range, 0, 0), S_OK);
    using Road = std::function<HRESULT(const char*)>;
    // In the two selection roads the comma selects first and then yields the result of SetString.
    // Places 1 to 0 stand for the spot before the first character, 1 to 1 for that character
    // itself. The range is fetched once and has to stay usable after the text is replaced.
    const Road roads[] = {
        [&](const char* text) { return motto->SetStringAt(text, 0, 0); },
        [&](const char* text) { return selection->SetSelection(1, 0, 0), selection->SetString(text); },
        [&](const char* text) { return selection->SetSelection(1, 1, 0), selection->SetString(text); },
        [&](const char* text) { return range->SetString(text); },
        [&](const char* text) { return range->InsertAfter(text); },
        [&](const char* text) { return KOVIDftTextRangeEditor_var(range)->InsertStringAt(text, 1, 0); },
    };
    for (const Road& write : roads) {
        // Each road starts from So. The same words are refused with the mark and taken without it,
        // so the failure is due to the check and not to the road. As write is a reference, its
        // distance from roads is the number of the road.
        EXPECT_EQ(motto->SetStringAt("So", 0, 0), S_OK);
        EXPECT_EQ(write("be it!"), E_FAIL) << &write - roads;
        EXPECT_EQ(write("be it"), S_OK) << &write - roads;
    }
}
