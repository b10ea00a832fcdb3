/*
 * Lays out short texts and checks where the lines break, where each run and drawn part lies, and
 * what editing, moving or writing the result changes. Mostly, a LaidOutText collects groups of
 * characters with their properties, its data and a wrapping width are adjusted, and Make turns
 * them into a KOVDrwComplexTextRep whose parts, attributes and boxes are compared with numbers
 * worked out by hand. GetLines shortens this to a string in which '|' ends each line. Parts are
 * found by index, so many expectations rest on their order: a run, then the lines or frames drawn
 * for it, and what hides the background at the end. The last tests share a fixture whose text is
 * already in edit mode.
 */
#include "ExpectNear.h"
#include "KOVDibAnnServices.h"
#include "KOVFont.h"
#include "KOVSceneGraph.h"
#include "LaidOutText.h"
#include <gtest/gtest.h>
#include <random>

namespace {

// The advance of one character at font size 10, which the expected positions take for groups that
// set no size. Advances grow with the size, so a character at size 20 takes two of these.
constexpr float Pitch = LaidOutText::Pitch * 10;

// Counts only the runs of characters, so a test can ask for the second run without knowing how
// many lines or frames lie before it. The result refers into the rep and must not be kept longer
// than the rep.
const KOV2DGeometricTextGP& GetRun(const KOVDrwComplexTextRep_var& rep, int number)
{
    // The count goes down only when the cast succeeds, because && stops before number-- for other
    // parts. With run, underline, run and number 1, the first run lowers it to 0, the underline
    // leaves it, and the second run is returned.
    for (int i = 0; i < rep->GetGPSize(); ++i)
        if (const auto* run = KOVSysDynamicCast<KOV2DGeometricTextGP>(rep->GetGP(i).GetObject()); run && number-- == 0)
            return *run;
    // A number that is too large, or negative, ends here, so a missing run fails the test instead
    // of giving a null to dereference.
    throw std::out_of_range("no such run");
}

// The origin is the left end of the run's baseline, in the coordinates of the whole text and with
// the position given to Make included.
void ExpectAt(const KOVDrwComplexTextRep_var& rep, int run, float x, float y)
{
    ExpectNear(GetRun(rep, run).GetOrigin(), {x, y}, "run " + std::to_string(run));
}

// --- lines

TEST(ComplexText, BreaksLinesWhereWordsEnd)
{
    // Widths count characters. A blank at a break needs no room and is dropped, so "one two" fits
    // in 7 as well as in 8, and three blanks in a row vanish together. A hyphen stays on the line
    // that it ends. A word longer than a line is cut, but only after it has got a line of its own:
    // "an abcdefgh" in 4 gives "an", then "abcd". Even at width 0 each line takes one character,
    // or the layout could never come to an end.
    const struct {
        const char* text;
        int width;
        const char* lines;
    } cases[] = {
        {"one two three", 20, "one two three|"},
        {"one two three", 8, "one two|three|"},
        {"one two three", 7, "one two|three|"},
        {"one   two", 5, "one|two|"},
        {"left-hand", 6, "left-|hand|"},
        {"abcdefgh", 3, "abc|def|gh|"},
        {"an abcdefgh", 4, "an|abcd|efgh|"},
        {"ab cd ", 5, "ab cd|"},
        {"a", 0, "a|"},
        {"abc", 0, "a|b|c|"},
    };
    for (const auto& each : cases)
        EXPECT_EQ(LaidOutText().Add(each.text).WrapAfter(each.width).GetLines(), each.lines)
            << each.text << " in " << each.width;

    // A character beyond U+FFFF takes two places, and stays whole.
    for (const int width : {1, 2, 3, 4, 5, 7}) {
        // The places are 1, 2, 2, 1 and 2, eight in all. In 4, "a" and the first wide character
        // take 3 and the next would make 5, so the result is the same as in 3. In 5 that next one
        // just fits. In 1 a wide character gets its line although it is wider than that.
        const std::string lines = LaidOutText().Add("a\U0001F600\U0001F601b\U0001F602").WrapAfter(width).GetLines();
        // Indexed by the width itself; the empty strings at 0 and 6 only fill places that the loop
        // doesn't ask for.
        const char* const expected[] = {"",
                                        "a|\U0001F600|\U0001F601|b|\U0001F602|",
                                        "a|\U0001F600|\U0001F601|b|\U0001F602|",
                                        "a\U0001F600|\U0001F601b|\U0001F602|",
                                        "a\U0001F600|\U0001F601b|\U0001F602|",
                                        "a\U0001F600\U0001F601|b\U0001F602|",
                                        "",
                                        "a\U0001F600\U0001F601b|\U0001F602|"};
        EXPECT_EQ(lines, expected[width]) << width;
    }

    // What is glued to the text before it is cut at the end of the line, a word of its own goes to the next.
    EXPECT_EQ(LaidOutText().Add("ab").Add("cdef", PropertyBold).WrapAfter(4).GetLines(), "abcd|ef|");
    // The blank stays here because it ends its own group and has room, 3 places of 5. Inside a
    // single group, a blank at a break is dropped even where it would fit.
    EXPECT_EQ(LaidOutText().Add("ab ").Add("cdef", PropertyBold).WrapAfter(5).GetLines(), "ab |cdef|");
}

// The distance between two baselines is what hangs below the upper line, plus the line spacing,
// plus what stands above the lower one. At size 10 that is 3.5 below and 12.7 above; at size 20
// both double to 7 and 25.4.
TEST(ComplexText, PlacesLinesBelowEachOther)
{
    LaidOutText text;
    text.Add("abcd", PropertyLineEnd).Add("ef", [](KOVDrwTextGroup& group) { group.SetParam(PropertyFontSize, 20.0); });
    text.data.lineSpacing = 1;
    const KOVDrwComplexTextRep_var rep = text.Make({3, 5});
    EXPECT_EQ(rep->GetNbLines(), 2);
    ExpectAt(rep, 0, 3, 5);
    // From 5 down by 3.5, 1 and 25.4 gives -24.9. The second line begins at x 3 again, not behind
    // the first.
    ExpectAt(rep, 1, 3, 5 - 3.5f - 1 - 25.4f);
    // Boxes are given as left, right, bottom, top. The width comes from four characters at size
    // 10, which are as wide as the two at size 20.
    ExpectBox(rep->GetTextBox(), {3, 3 + 4 * Pitch, 5 - 3.5f - 1 - 25.4f - 7, 5 + 12.7f});

    // Tight lines keep what stands above the first and hangs below the last; a fixed pitch ignores the heights.
    text.data.lineSpacingMode = 1;
    // In this mode the step is the spacing and the bare font size, 1 + 20, without the parts above
    // and below.
    ExpectAt(text.Make(), 1, 0, -1 - 20);
    ExpectBox(text.Make()->GetTextBox(), {0, 4 * Pitch, -21 - 7, 12.7f});
    text.data.lineSpacingMode = 3;
    text.data.lineSpacing = 15;
    // Here the spacing alone is the step, so the size of the second line no longer matters.
    ExpectAt(text.Make(), 1, 0, -15);
    ExpectBox(text.Make()->GetTextBox(), {0, 4 * Pitch, -15 - 7, 12.7f});
}

// A line end opens a new line even if nothing follows, and that line keeps its full height of
// 16.2, so a caret has somewhere to stand. It reads as one blank, as does a text without any
// characters.
TEST(ComplexText, KeepsAnEmptyLineBehindTheLastEnd)
{
    LaidOutText text;
    text.Add("ab", PropertyLineEnd);
    EXPECT_EQ(text.GetLines(), "ab| |");
    ExpectBox(text.Make()->GetTextBox(), {0, 2 * Pitch, -3.5f - 16.2f, 12.7f});
    EXPECT_EQ(LaidOutText().Add("").GetLines(), " |");
}

TEST(ComplexText, JustifiesLines)
{
    // Builds a line of two characters above one of six. Only the first run is checked, since the
    // longer line does not move unless the text is wrapped.
    auto make = [](int justification) {
        LaidOutText text;
        text.Add("ab", [=](KOVDrwTextGroup& group) {
            group.SetParam(PropertyJustification, justification);
            group.SetParam(PropertyLineEnd, 1);
        });
        return text.Add("cdefgh");
    };
    // The shorter line has 4 characters to spare: centred it moves by 2, to the right by 4.
    const float offsets[] = {0, 2 * Pitch, 4 * Pitch};
    for (int justification : {1, 2, 3}) {
        ExpectAt(make(justification).Make({3, 5}), 0, 3 + offsets[justification - 1], 5);
        // With a wrapping width, lines align within that width and not within the longest line.
        // Ten less two leaves 8 to spare, so the steps are 0, 4 and 8 characters.
        ExpectAt(make(justification).WrapAfter(10).Make({3, 5}), 0, 3 + float(justification - 1) * 4 * Pitch, 5);
    }
}

TEST(ComplexText, KeepsSpaceBetweenGroupsAndStopsAtTabs)
{
    auto setSpacing = [](KOVDrwTextGroup& group) { group.SetParam(PropertyCharacterSpacing, 0.5); };
    const KOVDrwComplexTextRep_var spaced = LaidOutText().Add("ab", setSpacing).Add("c").Make();
    // The spacing is a share of the font size, 0.5 * 10 = 5 for each character, and the last
    // character of the group has it too. The next group therefore starts 10 further on.
    ExpectAt(spaced, 1, 2 * Pitch + 2 * 5, 0);

    const KOVDrwComplexTextRep_var tabs = LaidOutText().Add("ab", PropertyTab).Add("c").Make();
    // Without the tab the c would begin at 2 * Pitch; the stop at 40 takes its place.
    ExpectAt(tabs, 1, 40, 0);
    // Positions start at 1 and a tab counts as one: a is 1, b is 2, the tab 3 and c 4.
    EXPECT_EQ(tabs->GetCharLocation(1, 0), 4);
}

TEST(ComplexText, PutsScriptsAboveAndBelow)
{
    LaidOutText text;
    text.Add("x").Add("12", PropertySuperscript).Add("3", PropertySubscript).Add("y");
    KOVDrwComplexTextRep_var rep = text.Make();
    // Scripts are drawn at 0.604 of the size, so their advances shrink by the same factor as their
    // height, 10 to 6.04.
    const float width = 0.604f * Pitch;
    ExpectAt(rep, 1, Pitch, 7.25f);
    ExpectAt(rep, 2, Pitch + 2 * width, -2.772f);
    EXPECT_NEAR(GetRun(rep, 1).GetStyle().height, 6.04, 1e-3);
    // The scripts widen the box but don't make it taller: it still reaches from -3.5 to 12.7, as
    // for plain characters, although their baselines are shifted.
    ExpectBox(rep->GetTextBox(), {0, 2 * Pitch + 3 * width, -3.5f, 12.7f});

    // Stacked, both begin behind the x, and the y behind the longer one.
    text.data.textBackField = 1;
    rep = text.Make();
    ExpectAt(rep, 1, Pitch, 7.25f);
    ExpectAt(rep, 2, Pitch, -2.772f);
    ExpectAt(rep, 3, Pitch + 2 * width, 0);

    // A line is as wide as the longer one, wherever the last one ends.
    auto toTheRight = [](KOVDrwTextProperty script) {
        return [script](KOVDrwTextGroup& group) {
            group.SetParam(PropertyJustification, KOVJustifyRight);
            group.SetParam(script, 1);
        };
    };
    LaidOutText right;
    right.Add("x").Add("12", toTheRight(PropertySuperscript)).Add("3", toTheRight(PropertySubscript)).WrapAfter(9);
    right.data.textBackField = 1;
    // The upper script has two characters and the lower only one. Were the line measured up to the
    // end of the last group, "12" would stick out beyond the right edge at 9 * Pitch.
    ExpectAt(right.Make(), 1, 9 * Pitch - 2 * width, 7.25f);
}

// --- what runs look like

TEST(ComplexText, DrawsLinesAlongCharacters)
{
    // Heights above the baseline at size 10. The text stands at y 2, which is why that is added
    // below.
    const struct {
        KOVDrwTextProperty property;
        float y;
    } cases[] = {{PropertyUnderline, -10 / 3.5f}, {PropertyOverline, 80.f / 7}, {PropertyStrikeThru, 5}};
    for (const auto& each : cases) {
        const KOVDrwComplexTextRep_var rep = LaidOutText().Add("ab").Add("cde", each.property).Make({0, 2});
        // Two runs, the line along the second one, and the polygon behind the text. The line has
        // index 2, directly behind the run it belongs to; the box is flat, with the same bottom
        // and top.
        ASSERT_EQ(rep->GetGPSize(), 4) << each.property;
        ExpectBox(rep->GetGP(2)->GetBox(), {2 * Pitch, 5 * Pitch, 2 + each.y, 2 + each.y});
        EXPECT_EQ(rep->GetAttribut(2).GetWidth(), 2u);
        EXPECT_EQ(rep->GetAttribut(2).GetVisualPriority(), 13u);
    }
    EXPECT_EQ(LaidOutText().Add("", PropertyUnderline).Make()->GetGPSize(), 2); // the blank and what it hides
}

TEST(ComplexText, TakesColoursFromTheTextOrItsStatus)
{
    LaidOutText text;
    auto setColour = [](KOVDrwTextGroup& group) { group.SetEncodedColor(int(0xFF8000FF)); };
    text.Add("a").Add("b", setColour).Add("c", setColour);
    KOVDrwComplexTextRep_var rep = text.Make();
    // Colour words hold red, green, blue and opacity from the highest byte down. A group without a
    // colour is opaque black.
    EXPECT_EQ(rep->GetAttribut(0).GetColourWord(), 0x000000FFu);
    EXPECT_EQ(rep->GetAttribut(1).GetColourWord(), 0xFF8000FFu);
    // The third group repeats the colour of the second, which must not be taken as no change from
    // the default.
    EXPECT_EQ(rep->GetAttribut(2).GetColourWord(), 0xFF8000FFu);

    // A status colour wins over the colour the group has set itself. Red isn't given and stays 0,
    // green and blue are full.
    text.data.statusKind = 3;
    text.data.statusGreen = text.data.statusBlue = 255;
    rep = text.Make();
    EXPECT_EQ(rep->GetAttribut(1).GetColourWord(), 0x00FFFFFFu);
}

TEST(ComplexText, ShowsSymbolsAndValues)
{
    auto setSymbol = [](KOVDrwTextGroup& group) {
        // The name stands between the angle brackets, the font behind the last underscores.
        // Together they yield a single character in that font, and the following group has its
        // usual style again.
        group.SetParam(PropertySymbol, KOVUnicodeString("__<DIAMETER>__SYM2.font"));
    };
    const KOVDrwComplexTextRep_var symbol = LaidOutText().Add("", setSymbol).Add("12").Make();
    EXPECT_EQ(GetRun(symbol, 0).GetText().GetLengthInChar(), 1);
    EXPECT_EQ(GetRun(symbol, 0).GetFont()->GetFileName(), "SYM2.font");
    EXPECT_EQ(GetRun(symbol, 0).GetStyle().symbolFont, 1);
    EXPECT_EQ(GetRun(symbol, 1).GetStyle().symbolFont, 0);

    const KOVDrwComplexTextRep_var roughness =
        LaidOutText()
            .Add("", [](KOVDrwTextGroup& group) { group.SetParam(PropertySymbol, KOVUnicodeString("<Ra>")); })
            .Make();
    EXPECT_EQ(GetRun(roughness, 0).GetText(), u"\uF156");

    // The symbols of a datum target have one font; the flag may be given.
    LaidOutText target;
    target.Add("", setSymbol).data.annotationKind = KOVKindDatumTarget;
    target.data.symbolFontMode = 2;
    // The group still asks for SYM2.font, but the kind of annotation decides. The flag in the
    // style, by contrast, is the one given in the data and no longer the 1 from above.
    EXPECT_EQ(GetRun(target.Make(), 0).GetFont()->GetFileName(), "SYM1.font");
    EXPECT_EQ(GetRun(target.Make(), 0).GetStyle().symbolFont, 2);

    LaidOutText key;
    key.Add("of ").Add("old", PropertyApplicationKey, 2).Add(" parts");
    // Keys count from 1, so 2 picks "seven", which replaces the stored "old" in what is shown.
    key.data.applicationKeyValues = {"first", "seven"};
    EXPECT_EQ(key.GetLines(), "of seven parts|");
    // Behind the value, characters count as they are stored.
    EXPECT_EQ(key.Make()->GetCharLocation(2, 1), 8);

    LaidOutText application;
    application.Add("none", PropertyApplicationText, 3);
    KOVDibAnnServices::SetGAAttributeValue(3, "B");
    // The value has been set, but until the print mode asks for the picture, the characters of the
    // group are shown.
    EXPECT_EQ(application.GetLines(), "none|");
    application.data.printMode = KOVAsPicture;
    EXPECT_EQ(application.GetLines(), "B|");
    // The value is set by a static call and outlives this test, so it is emptied again for those
    // that run later.
    KOVDibAnnServices::SetGAAttributeValue(3, "");
}

// The narrowing needs all three: the flag, the right kind of letter and nothing beside it. A small
// letter in a circle, or two capital ones, measure the same with the flag and without.
TEST(ComplexText, NarrowsALetterInACircleThatStandsAlone)
{
    auto measure = [](const char* letter, bool isSingleSymbol) {
        LaidOutText text;
        text.Add(letter, [](KOVDrwTextGroup& group) { group.SetParam(PropertyFont, KOVUnicodeString("SYM2.font")); });
        const KOVDrwHeaderGroup header = *KOVDrwTextRTFParserServices::GetHeaderGroup();
        // Calls CreateTextRep itself, because the last argument is what the test varies.
        return KOVDrwComplexTextRep::CreateTextRep(text.GetGroups(), header, nullptr, {}, text.data, {}, isSingleSymbol)
            ->GetTextBox()
            .GetWidth();
    };
    EXPECT_NEAR(measure("\u24C2", false) - measure("\u24C2", true), 1, 1e-4) << "a tenth of the height";
    EXPECT_EQ(measure("\u24D0", false), measure("\u24D0", true));
    EXPECT_EQ(measure("\u24C2\u24C2", false), measure("\u24C2\u24C2", true));
}

// --- frames around characters

TEST(ComplexText, FramesCharacters)
{
    // The room beside them follows the height; the whole run shares one frame.
    const float height = 17.5f, room = 0.5f * height * height / (height + 4);
    const struct {
        int shape;
        float left, right;
        int parts;
    } cases[] = {{KOVFrameCircle, 0.309017f * height, 0.309017f * height, 1},
                 {KOVFrameSet, 0.309017f * height, 0.309017f * height, 2},
                 {KOVFrameRightFlag, 0, room, 1},
                 {KOVFrameBothFlag, room, room, 1},
                 {KOVFrameOblong, 0.5f * height, 0.5f * height, 4},
                 {KOVFrameScoredRectangle, 0, 0, 0}};
    for (const auto& each : cases) {
        const KOVDrwComplexTextRep_var rep = LaidOutText()
                                                 .Add("ab")
                                                 .Add("cd", PropertyFrame, each.shape)
                                                 .Add("e", PropertyFrame, -each.shape)
                                                 .Add("f")
                                                 .Make();
        // What follows the frame is pushed right by the room on both sides, so f begins exactly
        // where the frame ends.
        const float start = 2 * Pitch, end = start + each.left + 3 * Pitch + each.right;
        ExpectAt(rep, 1, start + each.left, 0);
        ExpectAt(rep, 3, end, 0);
        // Four runs and the polygon behind the text make 5; the rest are the parts of the frame.
        ASSERT_EQ(rep->GetGPSize(), 5 + each.parts) << each.shape;
        KOV2DBoundingBox frame;
        // The parts lie behind the run that closes the frame, "e" at index 2, and before "f". They
        // are joined because a shape may be drawn in up to four pieces, of which none needs to
        // span the whole width.
        for (int i = 0; i < each.parts; ++i) frame.Join(rep->GetGP(3 + i)->GetBox());
        // Without parts there is no frame to measure and index 3 is the run of f. What could be
        // checked, that nothing moved, is checked above.
        if (each.parts == 0) continue;
        EXPECT_NEAR(frame.xmin, start, 1e-3) << each.shape;
        EXPECT_NEAR(frame.xmax, end, 1e-3) << each.shape;
        EXPECT_EQ(rep->GetAttribut(3).GetWidth(), 1u);
    }
}

TEST(ComplexText, FramesEachLineOfWhatIsWrapped)
{
    LaidOutText text;
    // A lone group both opens and closes its frame with the negative number.
    text.Add("ab cd", PropertyFrame, -KOVFrameRectangle).WrapAfter(3);
    text.data.subTextFrame = 1;
    const KOVDrwComplexTextRep_var rep = text.Make();
    ASSERT_EQ(rep->GetNbLines(), 2);
    ASSERT_EQ(rep->GetGPSize(), 5);
    // The frame leaves 2 on each side of the two characters and is 20 high. The second line lies
    // 20 lower, so the frames touch at -5 without overlapping.
    ExpectBox(rep->GetGP(1)->GetBox(), {0, 4 + 2 * Pitch, -5, 15}, "first");
    ExpectBox(rep->GetGP(3)->GetBox(), {0, 4 + 2 * Pitch, -5 - 20, 15 - 20}, "second");
}

TEST(ComplexText, FramesTheLongestOfStackedScripts)
{
    LaidOutText text;
    text.data.textBackField = 1;
    // Each script sets the frame as well as its own shift; the second one closes what the first
    // opened.
    auto framed = [](int frame, KOVDrwTextProperty script) {
        return [=](KOVDrwTextGroup& group) {
            group.SetParam(PropertyFrame, frame);
            group.SetParam(script, 1);
        };
    };
    text.Add("12345", framed(KOVFrameRectangle, PropertySuperscript))
        .Add("1", framed(-KOVFrameRectangle, PropertySubscript))
        .data.subTextFrame = 1;
    const KOVDrwComplexTextRep_var rep = text.Make();
    // Both runs come first, then the frame at index 2. The closing group holds only one character,
    // so a side placed at its end would run through the five of the upper script.
    const KOV2DBoundingBox frame = rep->GetGP(2)->GetBox();
    EXPECT_GT(frame.xmax, rep->GetGP(0)->GetBox().xmax) << "its side keeps off the upper one";
}

// Frames that start with an empty group, in a width of 3 that their sides already use up. Layout
// must come to an end, and an opening without characters must not leave an empty line before the
// a. With a tab, the first line is empty because the tab itself stands there.
TEST(ComplexText, WrapsNothingWhereThereIsNone)
{
    for (const int shape : {KOVFrameCircle, KOVFrameBothFlag, KOVFrameRectangle})
        for (const bool hasTab : {true, false}) {
            LaidOutText text;
            text.Add("", [=](KOVDrwTextGroup& group) { group.SetParam(PropertyFrame, shape); });
            text.Add(hasTab ? "" : "a", [=](KOVDrwTextGroup& group) {
                group.SetParam(PropertyFrame, shape);
                group.SetParam(PropertyUnderline, 1);
                group.SetParam(PropertyTab, hasTab);
            });
            text.Add("abc", [=](KOVDrwTextGroup& group) {
                group.SetParam(PropertyFrame, -shape);
                group.SetParam(PropertyUnderline, 1);
            });
            text.data.wrappingMode = KOVWrapped;
            text.data.wrappingWidth = 3;
            EXPECT_EQ(text.GetLines().front(), hasTab ? '|' : 'a') << shape;
        }
}

TEST(ComplexText, KeepsWordsTogetherBehindTabsAndEmptyValues)
{
    // "Item" and "Description" are 4 and 11 characters and would just fill the 15, but the tab
    // between them takes room too. The empty group in the middle must not make the long word look
    // glued to what stands before it, or it would be cut.
    const auto wrap = [](KOVDrwTextProperty property) {
        return LaidOutText().Add("Item", PropertyTab).Add("", property).Add("Description").WrapAfter(15).GetLines();
    };
    EXPECT_EQ(wrap(PropertyVariable), "Item|Description|");
    EXPECT_EQ(wrap(PropertyTab), "Item|Description|");
    EXPECT_EQ(LaidOutText().Add("Item ").Add("", PropertyVariable).Add("Description").WrapAfter(13).GetLines(),
              "Item |Description|");
    // An empty value doesn't part words either: "Item" and "s" are glued, and as they need 5
    // places of 4, the word is cut at the end of the line.
    EXPECT_EQ(LaidOutText().Add("Item").Add("", PropertyVariable).Add("s go").WrapAfter(4).GetLines(), "Item|s go|");
}

TEST(ComplexText, PartsWordsWhereverTheirBlankIs)
{
    // "see the" fills the 7 places, so its blank finds no room and is dropped. It still has to
    // separate the words, whether it ends the first group, begins the second or is a group of its
    // own.
    EXPECT_EQ(LaidOutText().Add("see the ").Add("note", PropertyBold).WrapAfter(7).GetLines(), "see the|note|");
    EXPECT_EQ(LaidOutText().Add("see the").Add(" long note", PropertyBold).WrapAfter(9).GetLines(),
              "see the|long note|");
    EXPECT_EQ(LaidOutText().Add("see the").Add(" ").Add("note").WrapAfter(7).GetLines(), "see the|note|");
}

/// Runs of any look, some framed, some behind tabs: what is wrapped shows all characters, and breaks no word that has
/// room on a line.
TEST(ComplexText, LosesNothingWhenItIsWrapped)
{
    for (unsigned seed = 0; seed < 3000; ++seed) {
        // Seeded with the loop count, so a seed printed by a failure brings back the same text.
        // The engine's sequence is fixed by the standard, and the remainder in pick avoids
        // distributions, whose results differ between libraries.
        std::mt19937 random(seed);
        const auto pick = [&](int count) { return int(random() % unsigned(count)); };
        LaidOutText text;
        // What must be shown, in order, with a blank standing for each tab, since both part words.
        std::string all;
        const int runs = 1 + pick(4), width = 1 + pick(12);
        const bool isFramed = pick(3) == 0;
        for (int i = 1; i <= runs; ++i) {
            std::string characters;
            // Up to 11 characters, with two blanks and a hyphen among the eleven to choose from,
            // so that breaks are frequent.
            for (int k = pick(12); k > 0; --k) characters += "abcdefgh  -"[pick(11)];
            if (all.empty()) characters.erase(0, characters.find_first_not_of(' ')); // which would be an indent
            // The last run gets no tab, nor does one that already ends with a blank. An empty run
            // does, so tabs behind nothing are covered as well.
            const bool hasTab = i < runs && (characters.empty() || characters.back() != ' ');
            all += characters + (hasTab ? " " : "");
            text.Add(characters.c_str(), [=](KOVDrwTextGroup& group) {
                group.SetParam(PropertyUnderline, i % 2);
                // The last run closes the frame that all others keep open; with a single run it
                // opens and closes it.
                if (isFramed) group.SetParam(PropertyFrame, i == runs ? -KOVFrameOblong : KOVFrameOblong);
                if (hasTab) group.SetParam(PropertyTab, 1);
            });
        }
        // Without a single visible character there is nothing to follow through the lines.
        if (all.find_first_not_of(' ') == all.npos) continue;
        KOVListValKOVUnicodeString lines;
        text.WrapAfter(width).Make()->GetVisibleLines(lines);
        // The first character of the expected text that no line has shown yet. It only moves
        // forward, so a lost, doubled or swapped character stops the match.
        std::size_t at = 0;
        // Whether a line may end before this place: at either end of the text, beside a blank, or
        // behind a hyphen. The tests for the ends come first, since they keep the indexes valid.
        const auto isBreak = [&](std::size_t place) {
            return place == 0 || place >= all.size() || all[place] == ' ' || all[place - 1] == ' ' ||
                   all[place - 1] == '-';
        };
        for (const KOVUnicodeString& line : lines) {
            for (const char character : line.ConvertToUTF8()) {
                while (at < all.size() && all[at] != character && all[at] == ' ') ++at;
                ASSERT_TRUE(at < all.size() && all[at] == character) << seed;
                ++at;
            }
            // Finds the word around the end of the line. For "abcdef" in 4, at is 4, from goes
            // back to 0 and to goes on to 6: six characters have no room in 4, so the cut is
            // right. With a break at this place both stay where they are.
            std::size_t from = at, to = at;
            while (!isBreak(from)) --from;
            while (!isBreak(to)) ++to;
            // The sides of a frame take room from the line, so a framed word may be cut although
            // its characters alone would fit.
            ASSERT_TRUE(isFramed || isBreak(at) || int(to - from) > width) << seed;
        }
        // After the last line only blanks may remain.
        EXPECT_EQ(all.find_first_not_of(' ', at), all.npos) << seed;
    }
}

// "see 12" takes 6 places and the blank at size 20 two more, 8 of 7. It is dropped, yet the "1"
// must not move up into the free place and read as "121".
TEST(ComplexText, PartsWordsByBlanksThatFindNoRoom)
{
    for (const int frame : {0, int(KOVFrameRectangle)}) {
        const auto framed = [=](KOVDrwTextGroup& group) { group.SetParam(PropertyFrame, frame); };
        LaidOutText text;
        text.Add("see 12", framed).Add(" ", [=](KOVDrwTextGroup& group) {
            framed(group);
            group.SetParam(PropertyFontSize, 20.);
        });
        text.Add("1", [=](KOVDrwTextGroup& group) { group.SetParam(PropertyFrame, -frame); }).WrapAfter(7);
        // With nothing drawn behind the text, whatever isn't a run must be a frame.
        text.data.blankingMode = 0;
        EXPECT_EQ(text.GetLines(), "see 12|1|");
        int frames = 0;
        const KOVDrwComplexTextRep_var rep = text.Make();
        for (int i = 0; i < rep->GetGPSize(); ++i)
            frames += !KOVSysDynamicCast<KOV2DGeometricTextGP>(rep->GetGP(i).GetObject());
        // One frame for each of the two lines, so the blank without room leaves none of its own.
        EXPECT_EQ(frames, frame ? 2 : 0);
    }
}

TEST(ComplexText, StandsWhereItWouldWithoutBlanksAndTabsThatHaveNoRoom)
{
    // Aligned to the right, a line shows in its left end how wide it was taken to be, so anything
    // counted beyond its last visible character would move it.
    const auto right = [](KOVDrwTextGroup& group) { group.SetParam(PropertyJustification, KOVJustifyRight); };
    const auto with = [&](KOVDrwTextProperty property, auto value) {
        return [=](KOVDrwTextGroup& group) {
            right(group);
            group.SetParam(property, value);
        };
    };
    // Adds to the text it is given, so each text can be measured only once; the loop below makes
    // new ones for each round.
    const auto getLeft = [&](LaidOutText& text, KOVDrwTextProperty last) {
        return text.Add("", with(last, 1)).Add("b").WrapAfter(7).Make()->GetGP(0)->GetBox().xmin;
    };
    LaidOutText plain;
    // The reference: six characters in 7 leave one to spare, and the line is ended by a group that
    // holds nothing else.
    const float left = getLeft(plain.Add("see 12", right), PropertyLineEnd);
    EXPECT_GT(left, 0);
    // The same line is also ended by wrapping alone, with an empty value before the b that no
    // longer fits.
    for (const KOVDrwTextProperty last : {PropertyLineEnd, PropertyVariable}) {
        LaidOutText blanks, largeBlank, tab;
        EXPECT_FLOAT_EQ(getLeft(blanks.Add("see 12   ", right), last), left);
        EXPECT_FLOAT_EQ(getLeft(largeBlank.Add("see 12", right).Add(" ", with(PropertyFontSize, 20.)), last), left);
        EXPECT_FLOAT_EQ(getLeft(tab.Add("see 12", with(PropertyTab, 1)), last), left);
    }
}

TEST(ComplexText, HasRoomForTheEndsOfItsLines)
{
    for (const KOVDrwTextProperty end : {PropertyLineEnd, PropertyTab}) {
        // The middle group keeps size 10 between groups of size 5. It holds nothing but its end or
        // tab, which must give the line the same height as a character of that size would.
        const auto getHeight = [=](const char* inLargeEnd) {
            LaidOutText text;
            text.Add("abc", [](KOVDrwTextGroup& group) { group.SetParam(PropertyFontSize, 5.); });
            text.Add(inLargeEnd, end).Add("def", [](KOVDrwTextGroup& group) { group.SetParam(PropertyFontSize, 5.); });
            return text.Make()->GetTextBox().GetHeight();
        };
        EXPECT_EQ(getHeight(""), getHeight("x"));
    }
}

TEST(ComplexText, HasNoRoomForWhatIsNotShown)
{
    auto large = [](KOVDrwTextGroup& group) {
        group.SetVariableIndex(1);
        group.SetParam(PropertyFontSize, 50.);
    };
    const KOV2DBoundingBox plain = LaidOutText().Add("a").Make()->GetTextBox();
    // An empty value of size 50 has no height beside a visible character. Alone it decides the
    // height of the line, five times that at size 10, so the text doesn't collapse.
    EXPECT_EQ(LaidOutText().Add("a").Add("", large).Make()->GetTextBox().GetHeight(), plain.GetHeight());
    EXPECT_GT(LaidOutText().Add("", large).Make()->GetTextBox().GetHeight(), 4 * plain.GetHeight());
}

// The text box must enclose every part, also the sides of frames that a line end cuts or that
// surround no characters. Such sides have no run next to them from which the width of a line could
// be taken.
TEST(ComplexText, HasRoomForFramesThatGoOnBehindALine)
{
    for (const int shape : {KOVFrameRectangle, KOVFrameCircle, KOVFrameBothFlag, KOVFrameOblong})
        for (const int justification : {KOVJustifyLeft, KOVJustifyCenter, KOVJustifyRight}) {
            auto framed = [=](int frame, bool endsLine) {
                return [=](KOVDrwTextGroup& group) {
                    group.SetParam(PropertyFrame, frame);
                    group.SetParam(PropertyJustification, justification);
                    group.SetParam(PropertyLineEnd, endsLine);
                };
            };
            LaidOutText goesOn, endsLine; // which has a frame around nothing
            // One frame over three lines of 4, 2 and 4 characters, opened in the first and closed
            // in the last.
            goesOn.Add("abcd", framed(shape, true)).Add("ef", framed(shape, true)).Add("ghij", framed(-shape, false));
            endsLine.Add("abcd", framed(-KOVFrameSquare, false))
                .Add("", framed(-shape, true))
                .Add("e", framed(0, false));
            for (LaidOutText* text : {&goesOn, &endsLine}) {
                text->data.subTextFrame = 1;
                const KOVDrwComplexTextRep_var rep = text->Make();
                const KOV2DBoundingBox& room = rep->GetTextBox();
                // Keeps the loop from passing with hardly any parts to look at.
                ASSERT_GE(rep->GetGPSize(), 4);
                for (int i = 0; i < rep->GetGPSize(); ++i) {
                    const KOV2DBoundingBox box = rep->GetGP(i)->GetBox();
                    EXPECT_GT(box.xmin, room.xmin - 1e-3) << shape << " " << justification << " " << i;
                    EXPECT_LT(box.xmax, room.xmax + 1e-3) << shape << " " << justification << " " << i;
                }
            }
        }
}

TEST(ComplexText, HasNoLineForAnEmptyFrameWithoutRoom)
{
    auto make = [](const char* text) {
        // The circle is closed by an empty group. At width 1 that group finds no room behind the
        // b, but it must not open a third line for itself.
        return LaidOutText().Add(text, PropertyFrame, KOVFrameCircle).Add("", PropertyFrame, -KOVFrameCircle);
    };
    EXPECT_EQ(make("ab").WrapAfter(1).GetLines(), "a|b|");
    EXPECT_EQ(make("").WrapAfter(0).GetLines(), " |") << "as an empty text";
}

// --- boxes

TEST(ComplexText, HidesWhatLiesBehind)
{
    // The plain area lies exactly on the text box and ignores the margin, the two others grow by
    // it on all sides. The third mode differs from the second only in its priority.
    const struct {
        int mode, kind;
        unsigned priority;
        float margin;
    } cases[] = {
        {1, KOV2DPolygonGP::Area, 3, 0}, {2, KOV2DPolygonGP::Blanking, 3, 1}, {3, KOV2DPolygonGP::Blanking, 11, 1}};
    for (const auto& each : cases) {
        LaidOutText text;
        text.Add("ab");
        text.data.blankingMode = each.mode;
        text.data.blankingMargin = 1;
        const KOVDrwComplexTextRep_var rep = text.Make();
        const auto* polygon = KOVSysDynamicCast<KOV2DPolygonGP>(rep->GetGP(1).GetObject());
        ASSERT_TRUE(polygon);
        EXPECT_EQ(polygon->IsFilled(), each.kind);
        EXPECT_EQ(rep->GetAttribut(1).GetVisualPriority(), each.priority);
        ExpectBox(polygon->GetBox(), {-each.margin, 2 * Pitch + each.margin, -3.5f - each.margin, 12.7f + each.margin});
        // The margin belongs to the polygon alone; the bounds of the rep stay those of the text.
        ExpectBox(rep->GetBoundingElement(), rep->GetTextBox());
    }
    LaidOutText none;
    none.Add("ab");
    none.data.blankingMode = 0;
    // With nothing behind the text, the only part is its run.
    EXPECT_EQ(none.Make()->GetGPSize(), 1);
    none.data.positionX = 0;
    EXPECT_EQ(none.Make({12000, 0})->GetGPSize(), 1) << "in a plant";
    // Too far out, the text isn't drawn at all: no parts are left, where 12000 still keeps its
    // run.
    EXPECT_EQ(none.Make({2e10f, 0})->GetGPSize(), 0) << "beyond any land";
}

TEST(ComplexText, ShowsABoxInPlaceOfItself)
{
    LaidOutText text;
    text.Add("ab");
    text.data.textBoxDisplay = KOVShowGlobalBox;
    text.data.blankingMode = 2;
    const KOVDrwComplexTextRep_var rep = text.Make();
    KOVGraphicAttributeSet look;
    look.SetLineType(4);
    const KOV2DBoundingBox box{1, 9, 2, 8};
    rep->SetVisuBoxData(look, &box);
    // The box given from outside replaces the measured one, although the characters have not
    // moved.
    EXPECT_EQ(rep->GetTextBox(), box);

    // Others see the box and what it hides, not the characters.
    const KOV2DCustomRep_var other = rep->BuildAlternateRep();
    // Index 0 is what hides the background, index 1 the box with the look it was given.
    ASSERT_EQ(other->GetGPSize(), 2);
    EXPECT_EQ(other->GetGP(1)->GetBox(), box);
    EXPECT_EQ(other->GetAttribut(1), look);
    rep->RemoveCharacters();
    // Only the characters are gone. The part behind them and the box remain, and the rep for
    // others is the same as before.
    EXPECT_EQ(rep->GetGPSize(), 2);
    EXPECT_EQ(rep->BuildAlternateRep()->GetGP(1)->GetBox(), box);

    text.data.blankingMode = 1;
    EXPECT_EQ(text.Make()->BuildAlternateRep()->GetGPSize(), 2) << "the box can be picked";
    text.data.textBoxDisplay = KOVShowNothing;
    // Showing nothing also leaves out what would hide the background, although the blanking mode
    // is still set.
    EXPECT_EQ(text.Make()->BuildAlternateRep()->GetGPSize(), 0);
}

TEST(ComplexText, IsWrittenWithoutThisLibrary)
{
    LaidOutText text;
    text.Add("ab").Add("cd", PropertyUnderline);
    SEQUENCE_octet bytes;
    ASSERT_EQ(KOVWriteSceneGraph(text.Make({3, 4}), bytes), S_OK);
    // Has to live as long as read, which points into it.
    const KOVRep_var scene = KOVReadSceneGraph(bytes);
    // The text comes back as the general rep, with its parts already laid out, so a reader needs
    // no class for texts.
    const auto* read = KOVSysDynamicCast<KOV2DCustomRep>(scene.GetObject());
    ASSERT_TRUE(read);
    ASSERT_EQ(read->GetGPSize(), 3);
    EXPECT_EQ(KOVSysDynamicCast<KOV2DGeometricTextGP>(read->GetGP(1).GetObject())->GetText(), "cd");
}

TEST(ComplexText, MovesAndTurns)
{
    LaidOutText text;
    text.Add("ab", PropertyLineEnd).Add("cd", PropertyUnderline);
    const KOVDrwComplexTextRep_var rep = text.Make({3, 4});
    // The distance between the baselines, freed from the y of 4 the text was made with, so that it
    // can be added to the new position.
    const float second = GetRun(rep, 1).GetOrigin().y - 4;
    rep->SetPosition({10, 20});
    // A position is a place and not a step: setting it twice must not move the text twice.
    rep->SetPosition({10, 20});
    ExpectAt(rep, 0, 10, 20);
    ExpectAt(rep, 1, 10, 20 + second);
    ExpectBox(rep->GetTextBox(), {10, 10 + 2 * Pitch, 20 + second, 30}, "from the capitals to the last baseline");

    const KOVDrwComplexTextRep_var turned = LaidOutText().Add("ab").Make({3, 4});
    turned->SetMatrix({{-1, 0}, {0, -1}, {10, 10}});
    // The half turn takes (3, 4) to (-3, -4), and the shift by 10 to (7, 6). The angle must follow
    // in the style, since the origin alone doesn't turn the characters.
    ExpectAt(turned, 0, 7, 6);
    EXPECT_EQ(GetRun(turned, 0).GetStyle().angle, 180);
}

TEST(ComplexText, SaysWhereAnchorsLie)
{
    LaidOutText text;
    text.Add("ab", PropertyLineEnd).Add("cd");
    const KOVDrwComplexTextRep_var rep = text.Make();
    // Anchors choose between the top of the line at 12.7 and that of the capitals at 10, and
    // between the first baseline at 0, the bottom of the first line at -3.5 and that of the second
    // at -19.7. The top of the text is the same for all.
    const struct {
        int anchor;
        float upper, lower;
    } cases[] = {{1, 12.7f, 0}, {15, 10, -3.5f}, {22, 10, -3.5f - 16.2f}};
    for (const auto& each : cases) {
        float upper = 0, top = 0, lower = 0;
        rep->GetAnchorInfos(upper, top, lower, each.anchor);
        EXPECT_NEAR(upper, each.upper, 1e-4) << each.anchor;
        EXPECT_NEAR(top, 12.7, 1e-4);
        EXPECT_NEAR(lower, each.lower, 1e-4) << each.anchor;
    }
    float min = 0, max = 0;
    // Lines count from 1 here, and the values are measured from the line's own baseline; otherwise
    // the second would begin at -19.7.
    EXPECT_EQ(rep->GetMinMaxOnLine(2, min, max), S_OK);
    EXPECT_NEAR(min, -3.5, 1e-4);
    EXPECT_NEAR(max, 12.7, 1e-4);
}

// --- editing

class EditedText : public testing::Test {
protected:
    // The positions used below count from 1 and include the line ends: abcd is 1 to 4 and its end
    // 5, ef is 6 and 7 and its end 8, ghij is 9 to 12. Position 13 lies behind the last character.
    // The first baseline is at y 1.
    const KOVDrwComplexTextRep_var rep_ = LaidOutText()
                                              .Add("abcd", PropertyLineEnd)
                                              .Add("ef", PropertyLineEnd)
                                              .Add("gh")
                                              .Add("ij", PropertyBold)
                                              .Make({0, 1});
    static constexpr float Line = 16.2f;

    EditedText() { Edit(rep_); }
    // Static, so that tests can put texts of their own into edit mode too. The first colour is for
    // the selection, the second for the caret.
    static KOVDrwComplexTextRep_var Edit(const KOVDrwComplexTextRep_var& rep)
    {
        rep->SetEditModeForText(int(0x80C0FF40), int(0x11223300), 0, 0);
        return rep;
    }
    // With an end of 0 the points are those of a caret, its top and its bottom; otherwise they go
    // round the selection. The number is asserted first, as the loop reads one expected point for
    // each, and the list counts from 1 where the vector counts from 0.
    void ExpectPoints(int start, int end, std::vector<KOVMathPoint2Df> expected)
    {
        const KOVListVal<KOVMathPoint2Df> points = rep_->ValuateGunBoundingBox(start, end);
        ASSERT_EQ(std::size_t(points.Size()), expected.size()) << start << " to " << end;
        for (int i = 1; i <= points.Size(); ++i) {
            EXPECT_NEAR(points[i].x, expected[std::size_t(i - 1)].x, 1e-3) << start << " to " << end << ", " << i;
            EXPECT_NEAR(points[i].y, expected[std::size_t(i - 1)].y, 1e-3) << start << " to " << end << ", " << i;
        }
    }
};

TEST_F(EditedText, ShowsACaret)
{
    // Position 5 is the line end itself, so the caret stands behind the d and not on the next
    // line. A position beyond the text, 99, is taken as the end. The step from 10 to 12 crosses
    // two groups and must not leave a gap.
    const struct {
        int before, line;
        float x;
    } cases[] = {{1, 0, 0}, {3, 0, 2 * Pitch},  {5, 0, 4 * Pitch},  {6, 1, 0},          {8, 1, 2 * Pitch},
                 {9, 2, 0}, {11, 2, 2 * Pitch}, {12, 2, 3 * Pitch}, {13, 2, 4 * Pitch}, {99, 2, 4 * Pitch}};
    for (const auto& each : cases) {
        const float y = 1 - float(each.line) * Line;
        ExpectPoints(each.before, 0, {{each.x, y + 12.7f}, {each.x, y - 3.5f}});
    }
    // Where characters keep a space, so does the caret from the last one.
    auto endSpaced = [](KOVDrwTextGroup& group) {
        group.SetParam(PropertyCharacterSpacing, 0.5);
        group.SetParam(PropertyLineEnd, 1);
    };
    // Each of the two characters keeps 5 behind it, so the caret stands 10 beyond their plain
    // width.
    EXPECT_NEAR(Edit(LaidOutText().Add("ab", endSpaced).Make())->ValuateGunBoundingBox(3, 0)[1].x, 2 * Pitch + 10,
                1e-3);

    // Characters have the positions that the text gives them: the end of a line has none behind a link.
    auto expectOnSecondLine = [](const char* text, const std::function<void(KOVDrwTextGroup&)>& change) {
        LaidOutText lines;
        lines.Add(text, PropertyLineEnd).Add("cd");
        change(*lines.GetGroups()[1]);
        // The first position behind the first group, which must be on the second line. It comes
        // from the group's own length, since whether the line end counts depends on the kind of
        // group.
        const int next = lines.GetGroups()[1]->GetLength() + 1;
        EXPECT_NEAR(Edit(lines.Make())->ValuateGunBoundingBox(next, 0)[2].y, -Line - 3.5, 1e-3) << text;
    };
    expectOnSecondLine("ab", [](KOVDrwTextGroup&) {});
    expectOnSecondLine("link", [](KOVDrwTextGroup& group) { group.SetVariableIndex(1); });
    expectOnSecondLine("", [](KOVDrwTextGroup& group) { group.SetParam(PropertyTab, 1); });
    EXPECT_NEAR(Edit(LaidOutText().Add("", PropertyLineEnd).Make())->ValuateGunBoundingBox(2, 0)[2].y, -Line - 3.5,
                1e-3);

    rep_->SetSubStringSelection(3, 0);
    const int caret = rep_->GetGPSize() - 1;
    // The caret is opaque although its colour was given with an opacity of 0. A selection keeps
    // the opacity it was given, so the characters show through.
    EXPECT_EQ(rep_->GetAttribut(caret).GetColourWord(), 0x112233FFu);
    EXPECT_GT(rep_->GetAttribut(caret).GetVisualPriority(), 12u);
    rep_->SetSubStringSelection(4, 0);
    // Moving the caret replaces the part at the end of the list and doesn't add a second one.
    EXPECT_EQ(rep_->GetGPSize() - 1, caret) << "there is one";
}

TEST_F(EditedText, ShowsWhatIsSelected)
{
    const float top = 13.7f, bottom = -2.5f;
    // Both ends are included: 2 to 3 covers b and c, from one to three characters. The order of
    // the two doesn't matter.
    ExpectPoints(2, 3, {{Pitch, top}, {3 * Pitch, top}, {3 * Pitch, bottom}, {Pitch, bottom}});
    ExpectPoints(3, 2, {{Pitch, top}, {3 * Pitch, top}, {3 * Pitch, bottom}, {Pitch, bottom}});
    // h and i lie in different groups but give one rectangle, since they are on one line.
    ExpectPoints(10, 11,
                 {{Pitch, top - 2 * Line},
                  {3 * Pitch, top - 2 * Line},
                  {3 * Pitch, bottom - 2 * Line},
                  {Pitch, bottom - 2 * Line}});
    // From c to e, over a line end: along the top to the end of the first line, down, in to the
    // right of e, down past it, left to the margin, up to the bottom of the first line and back to
    // c.
    ExpectPoints(3, 6,
                 {{2 * Pitch, top},
                  {4 * Pitch, top},
                  {4 * Pitch, bottom},
                  {Pitch, bottom},
                  {Pitch, bottom - Line},
                  {0, bottom - Line},
                  {0, bottom},
                  {2 * Pitch, bottom}});
    // The line in between is covered completely, as wide as the widest line and not only as its
    // two characters. The right side therefore goes straight down to the top of the third line.
    ExpectPoints(3, 9,
                 {{2 * Pitch, top},
                  {4 * Pitch, top},
                  {4 * Pitch, top - 2 * Line},
                  {Pitch, top - 2 * Line},
                  {Pitch, bottom - 2 * Line},
                  {0, bottom - 2 * Line},
                  {0, bottom},
                  {2 * Pitch, bottom}});
    rep_->SetSubStringSelection(3, 9);
    EXPECT_EQ(rep_->GetAttribut(rep_->GetGPSize() - 1).GetColourWord(), 0x80C0FF40u);
}

TEST_F(EditedText, LeavesNothingBehind)
{
    EXPECT_TRUE(GetRun(rep_, 0).GetPickingRectangle());
    EXPECT_FALSE(GetRun(LaidOutText().Add("x").Make(), 0).GetPickingRectangle()) << "another text";
    EXPECT_FALSE(
        KOVSysDynamicCast<KOV2DGeometricTextGP>(rep_->BuildAlternateRep()->GetGP(0).GetObject())->GetPickingRectangle())
        << "others don't edit it";
    const int size = rep_->GetGPSize();
    rep_->SetSubStringSelection(1, 2);
    // The second reset finds nothing to undo and must not remove another part.
    for (int i = 0; i < 2; ++i) rep_->ResetEditModeForText();
    EXPECT_EQ(rep_->GetGPSize(), size - 1) << "without the caret that was there before";
    EXPECT_FALSE(GetRun(rep_, 0).GetPickingRectangle());
    rep_->SetSubStringSelection(1, 2);
    // Outside edit mode a selection has no effect, so the number of parts stays the same.
    EXPECT_EQ(rep_->GetGPSize(), size - 1);

    // A line at characters is picked again.
    const KOVDrwComplexTextRep_var underlined = Edit(LaidOutText().Add("ab", PropertyUnderline).Make());
    // While editing, a click should find the characters and not the line along them. The rep built
    // for others keeps the line picked, and leaving edit mode restores it here.
    EXPECT_FALSE(underlined->GetAttribut(1).IsPicked());
    EXPECT_TRUE(underlined->BuildAlternateRep()->GetAttribut(1).IsPicked());
    underlined->ResetEditModeForText();
    EXPECT_TRUE(underlined->GetAttribut(1).IsPicked());
}

} // namespace
