/*
 * Maps RTF control words to what they do to a text, and property values back to words, all from
 * one constant table. While reading, Apply hands a word to Find, which probes a hash index built
 * at compile time, and acts on the entry it gets. While writing, Word goes the other way through
 * GetWord, a plain scan for the value. The index holds positions in the table, so it follows the
 * rows by itself when they change.
 */
#include "KOVDrwRTFKeyword.h"
#include <array>

namespace {

using enum KOVDrwRTFKeyword::Action;
using enum KOVDrwRTFKeyword::Destination;

constexpr bool Fixed = true;
/// Stands for no shape: it ends the characters framed so far.
constexpr int FrameEnd = 127;

// The third column depends on the action: a property for SetProperty and EndGroup, a destination
// for Enter, an index into red, green and blue for SetColor. The fourth is the value of a word
// without a number: \fs alone gives 24, \fs30 gives 30. GetWord answers with the first row that
// fits, so the order of rows can matter there. A word must not be listed twice, since Find would
// never reach its second row.
constexpr KOVDrwRTFKeyword Keywords[] = {
    {u"b", SetProperty, PropertyBold, 1},
    {u"i", SetProperty, PropertyItalic, 1},
    {u"ul", SetProperty, PropertyUnderline, 1, Fixed},
    {u"ol", SetProperty, PropertyOverline, 1, Fixed},
    {u"strike", SetProperty, PropertyStrikeThru, 1},
    {u"sub", SetProperty, PropertySubscript, 1, Fixed},
    {u"super", SetProperty, PropertySuperscript, 1, Fixed},
    {u"fs", SetProperty, PropertyFontSize, 24},
    {u"par", EndGroup, PropertyLineEnd, 1},
    {u"plain", EndGroup, PropertyPlain},
    {u"cf", SetProperty, PropertyColor},
    {u"f", SetProperty, PropertyFont},
    {u"chbrdr", SetProperty, PropertyFrame, FrameEnd, Fixed},
    {u"sect", EndGroup, PropertyLineEnd, 1},
    {u"ql", SetProperty, PropertyJustification, KOVJustifyLeft, Fixed},
    {u"qc", SetProperty, PropertyJustification, KOVJustifyCenter, Fixed},
    {u"qr", SetProperty, PropertyJustification, KOVJustifyRight, Fixed},
    {u"qj", SetProperty, PropertyJustification, KOVJustifyBoth, Fixed},
    {u"field", Enter, Field},
    {u"fldinst", Enter, Field},
    {u"fldrslt", DropFieldText},
    {u"qxindex", SetProperty, PropertyVariable},
    {u"*", MarkIgnorable},
    {u"bin", InsertRaw},
    {u"'", SkipHexadecimal},
    {u"{", InsertCharacter, 0, u'{'},
    {u"}", InsertCharacter, 0, u'}'},
    {u"\\", InsertCharacter, 0, u'\\'},
    {u"tab", EndGroup, PropertyTab, 1, Fixed},
    {u"fonttbl", Enter, FontTable},
    {u"colortbl", Enter, ColorTable},
    {u"stylesheet", Enter, Skipped},
    {u"listtable", Enter, Skipped},
    {u"red", SetColor, 0},
    {u"green", SetColor, 1},
    {u"blue", SetColor, 2},
    {u"author", Enter, Skipped},
    {u"buptim", Enter, Skipped},
    {u"comment", Enter, Skipped},
    {u"creatim", Enter, Skipped},
    {u"doccomm", Enter, Skipped},
    {u"footer", Enter, Skipped},
    {u"footerf", Enter, Skipped},
    {u"footerl", Enter, Skipped},
    {u"footerr", Enter, Skipped},
    {u"footnote", Enter, Skipped},
    {u"ftncn", Enter, Skipped},
    {u"ftnsep", Enter, Skipped},
    {u"ftnsepc", Enter, Skipped},
    {u"header", Enter, Skipped},
    {u"headerf", Enter, Skipped},
    {u"headerl", Enter, Skipped},
    {u"headerr", Enter, Skipped},
    {u"info", Enter, Skipped},
    {u"keywords", Enter, Skipped},
    {u"operator", Enter, Skipped},
    {u"pict", Enter, Skipped},
    {u"printim", Enter, Skipped},
    {u"private", Enter, Skipped},
    {u"revtim", Enter, Skipped},
    {u"rxe", Enter, Skipped},
    {u"subject", Enter, Skipped},
    {u"tc", Enter, Skipped},
    {u"title", Enter, Skipped},
    {u"txe", Enter, Skipped},
    {u"xe", Enter, Skipped},
    {u"brdrs", SetProperty, PropertyFrame, KOVFrameRectangle, Fixed},
    {u"charscalex", SetProperty, PropertyCharacterScale, 100},
    {u"brdrst", SetProperty, PropertyFrame, FrameEnd, Fixed},
    {u"qxbtri", SetProperty, PropertyFrame, KOVFrameTriangle, Fixed},
    {u"qxblos", SetProperty, PropertyFrame, KOVFrameBothFlag, Fixed},
    {u"qxsub", SetProperty, PropertySubscript, 2, Fixed},
    {u"qxsuper", SetProperty, PropertySuperscript, 2, Fixed},
    {u"expnd", SetProperty, PropertyCharacterSpacing},
    {u"qxbsqu", SetProperty, PropertyFrame, KOVFrameSquare, Fixed},
    {u"qxbcir", SetProperty, PropertyFrame, KOVFrameCircle, Fixed},
    {u"qxbsci", SetProperty, PropertyFrame, KOVFrameScoredCircle, Fixed},
    {u"qxbdia", SetProperty, PropertyFrame, KOVFrameDiamond, Fixed},
    {u"qxbrfl", SetProperty, PropertyFrame, KOVFrameRightFlag, Fixed},
    {u"qxblfl", SetProperty, PropertyFrame, KOVFrameLeftFlag, Fixed},
    {u"qxbobl", SetProperty, PropertyFrame, KOVFrameOblong, Fixed},
    {u"qxbell", SetProperty, PropertyFrame, KOVFrameEllipse, Fixed},
    {u"qxbrob", SetProperty, PropertyFrame, KOVFrameRightOblong, Fixed},
    {u"qxblob", SetProperty, PropertyFrame, KOVFrameLeftOblong, Fixed},
    {u"qxbset", SetProperty, PropertyFrame, KOVFrameSet, Fixed},
    {u"qxbfxs", SetProperty, PropertyFrame, KOVFrameFixedSupport, Fixed},
    {u"qxbsmp", SetProperty, PropertyFrame, KOVFrameSymPart, Fixed},
    {u"qxbsms", SetProperty, PropertyFrame, KOVFrameSymSet, Fixed},
    {u"qxbpar", SetProperty, PropertyFrame, KOVFrameParallelogram, Fixed},
    {u"kerning", SetProperty, PropertyKerning},
    {u"symb", Enter, Symbol},
    {u"qxtmpl", SetTemplate},
    {u"nel", InsertCharacter, 0, u'\n'},
    {u"appText", SetProperty, PropertyApplicationText, -1},
    {u"appKey", SetProperty, PropertyApplicationKey, -1},
    {u"appEA", SetProperty, PropertyExtendedAttribute},
};

// The index of the vocabulary: a hash table with open addressing, laid out by the compiler.

constexpr std::size_t SlotCount = 256;

constexpr std::size_t SlotOf(std::u16string_view word)
{
    std::uint32_t hash = 0x811C9DC5;
    for (const char16_t character : word) hash = (hash ^ character) * 0x01000193;
    // The remainder keeps just the lowest eight bits, so the upper half is folded in first to make
    // its bits count too. An empty word skips the loop: 0x811C9DC5 folded ends in 0xD9, which is
    // slot 217.
    return (hash ^ hash >> 16) % SlotCount;
}

/// Positions in the vocabulary, counted from 1; 0 is a free slot.
constexpr auto Slots = [] {
    std::array<std::uint8_t, SlotCount> slots{};
    // At most 255 rows fit. A 256th would wrap this counter to 0, the mark of a free slot, and
    // would leave Find no free slot to stop at.
    std::uint8_t position = 0;
    for (const KOVDrwRTFKeyword& keyword : Keywords) {
        // A taken slot sends the word on to the next one, and from 255 back to 0. Find repeats
        // these very steps, so the two must change together.
        std::size_t slot = SlotOf(keyword.word);
        while (slots[slot]) slot = (slot + 1) % SlotCount;
        slots[slot] = ++position;
    }
    return slots;
}();

} // namespace

// Upper and lower case differ here. The result points into the constant table and is not to be
// freed. For an unknown word it is null: the reader then passes over the word, or skips what
// follows in its group if \* came before it.
const KOVDrwRTFKeyword* KOVDrwRTFKeyword::Find(std::u16string_view word)
{
    // Words with the same slot lie one behind another, so the whole word is compared, and the
    // first free slot proves that it isn't in the table.
    for (std::size_t slot = SlotOf(word); Slots[slot]; slot = (slot + 1) % SlotCount)
        if (Keywords[Slots[slot] - 1].word == word) return &Keywords[Slots[slot] - 1];
    return nullptr;
}

// Compares the value held in the row, so it finds words that say everything by themselves:
// PropertyJustification with KOVJustifyCenter gives qc. A font size of 30 gives an empty view,
// because that row holds 24; the writer puts such numbers behind the word itself.
std::u16string_view KOVDrwRTFKeyword::GetWord(KOVDrwTextProperty property, int value)
{
    for (const KOVDrwRTFKeyword& keyword : Keywords)
        if (keyword.action == SetProperty && keyword.subject == property && keyword.value == value) return keyword.word;
    return {};
}
