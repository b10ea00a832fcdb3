/*
 * Turns text groups into the stored rich text that RichTextReader takes apart again. A whole text
 * is one pair of braces around the font and colour tables and then a braced piece for each group,
 * with its look first, its characters next and its tabs and line end last. RichText collects the
 * output and escapes what the reader would take for syntax. The tables have to come before the
 * groups, because the reader translates font and colour numbers through them as it meets them.
 */
#include "KOVDrwFontAndColorServices.h"
#include "KOVDrwHeaderGroup.h"
#include "KOVDrwRTFKeyword.h"
#include "KOVDrwTextRTFParserServices.h"
#include <charconv>
#include <cstdlib>

namespace {

/// The stored form while it is put together.
class RichText {
public:
    RichText& operator<<(std::u16string_view text)
    {
        text_ += text;
        return *this;
    }
    RichText& operator<<(int number)
    {
        // The longest number, -2147483648, takes 11 characters, so the conversion can't run out of
        // room and its error code needs no test. The digits are ASCII and widen to UTF-16 one by
        // one.
        char digits[16];
        text_.append(digits, std::to_chars(digits, digits + sizeof digits, number).ptr);
        return *this;
    }
    /// The control word that gives a property this value; nothing when there is none.
    RichText& Word(KOVDrwTextProperty property, int value)
    {
        // No blank is written behind the word, so the caller must go on with something that ends
        // it, such as another backslash.
        const std::u16string_view word = KOVDrwRTFKeyword::GetWord(property, value);
        return word.empty() ? *this : *this << u"\\" << word;
    }
    /// Characters that the reader takes as they are. Lines of one value stay in one group.
    RichText& Characters(const KOVUnicodeString& text, bool isValue = false)
    {
        for (const char16_t character : text.GetView()) {
            // An unescaped brace or backslash would be read as structure: a{b is stored as a\{b.
            // No blank follows, since the reader would keep it as text.
            if (character == u'{' || character == u'}' || character == u'\\') text_ += u'\\';
            // The reader ignores a bare line feed, hence the word. Its blank ends the word and is
            // swallowed, so a blank that follows in the text survives.
            if (character == u'\n')
                text_ += u"\\nel ";
            else if (!isValue || character != u'\r')
                text_ += character;
        }
        return *this;
    }

    KOVUnicodeString Get() const { return KOVUnicodeString(text_); }

private:
    std::u16string text_;
};

// Properties at their defaults can be left out because the piece has braces of its own: the
// closing one restores the look from before, and nothing leaks into the next group.
void WriteLook(const KOVDrwCharacterProperties& look, RichText& out)
{
    out.Word(PropertyJustification, look.justification);
    out << u"\\fs" << look.size << u"\\f" << look.font << u"\\cf" << look.color;

    if (look.bold) out << u"\\b";
    if (look.italic) out << u"\\i";
    if (look.underline) out << u"\\ul";
    if (look.overline) out << u"\\ol";
    if (look.strikeThru) out << u"\\strike";
    if (look.subscript) out << u"\\sub";
    if (look.superscript) out << u"\\super";

    // A negative frame marks the last group of a framed run. For minus KOVFrameSquare this writes
    // \chbrdr\qxbsqu\brdrst: read into an unframed group, the first word leaves 0, the second sets
    // the shape and the third turns its sign.
    if (look.frame) {
        out << u"\\chbrdr";
        out.Word(PropertyFrame, std::abs(look.frame));
        if (look.frame < 0) out << u"\\brdrst";
    }
    if (look.scale != KOVDrwCharacterProperties().scale) out << u"\\charscalex" << look.scale;
    if (look.spacing != KOVDrwCharacterProperties::UnsetSpacing) out << u"\\expnd" << look.spacing;
    if (look.kerning) out << u"\\kerning" << look.kerning;
}

void WriteGroup(const KOVDrwTextGroup& group, RichText& out)
{
    // Value closes one brace and opens another, so two stay open however many names are written,
    // and one FieldEnd closes both. Variable 7 gives {\field{\*\qxindex7}{\fldrslt {...}}}.
    constexpr std::u16string_view Field = u"{\\field{\\*", Value = u"}{\\fldrslt ", FieldEnd = u"}}";
    constexpr std::u16string_view Template = u"\\qxtmpl-";
    const int applicationText = group.GetParam(PropertyApplicationText);
    const int applicationKey = group.GetParam(PropertyApplicationKey);
    const int extendedAttribute = group.GetParam(PropertyExtendedAttribute);
    const bool isTemplate = group.HasTemplate() || extendedAttribute > 0;

    if (group.HasVariable()) out << Field << u"\\qxindex" << group.GetVariableIndex() << Value;
    if (isTemplate) {
        // The reader tells the names apart by their position alone, so type, attribute and
        // identifier must keep this order.
        const KOVUnicodeString type = group.GetTextTemplateTypeName(), identifier = group.GetEAPLMid();
        out << Field;
        if (!type.IsEmpty()) out << Template << type.GetView() << Value;
        out << Template << group.GetTextTemplateAttributeName().GetView() << Value;
        if (!identifier.IsEmpty()) out << Template << identifier.GetView() << Value;
    }

    out << u"{";
    WriteLook(group.GetCharacterProperties(), out);
    if (applicationText >= 0) out << u"\\appText" << applicationText;
    if (applicationKey >= 0) out << u"\\appKey" << applicationKey;
    if (extendedAttribute > 0) out << u"\\appEA" << extendedAttribute;

    // This blank ends the last control word and is not read as text. Without it, the text 5 behind
    // \cf0 would become colour 05.
    out << u" ";
    out.Characters(group.GetString(), group.ShowsValue());
    if (group.HasSymbol()) {
        KOVUnicodeString symbol;
        group.GetParam(PropertySymbol, symbol);
        out << u"\\symb ";
        out.Characters(symbol);
    }
    // Tabs go before the line end, in the order in which GetString gives them.
    for (int tabs = group.GetParam(PropertyTab); tabs > 0; --tabs) out << u"\\tab";
    if (group.GetParam(PropertyLineEnd)) out << u"\\par";
    out << u"}";

    if (isTemplate) out << FieldEnd;
    if (group.HasVariable()) out << FieldEnd;
}

void WriteHeader(const KOVDrwHeaderGroup& header, RichText& out)
{
    // The lists count from 1 and their first entry is the default, so number n is found at n + 1.
    // With three fonts, entries 2 and 3 are written as \f1 and \f2.
    const KOVListValKOVUnicodeString& fonts = header.GetListOfHeaderFont();
    out << u"{\\fonttbl";
    auto writeFont = [&](int number, const KOVUnicodeString& name) {
        if (name != u"Undefined Font") (out << u"{\\f" << number << u" ").Characters(name) << u";}";
    };
    // The default font alone is told under a number of its own.
    if (fonts.Size() == 1) writeFont(1, fonts[1]);
    for (int number = 1; number < fonts.Size(); ++number) writeFont(number, fonts[number + 1]);

    const KOVRawCollint& colors = header.GetListOfHeaderColor();
    out << u"}{\\colortbl";
    // Colours carry no number in the text; the reader counts them from 1 as they come. Leaving one
    // out would shift all those behind it.
    for (int number = 1; number < colors.Size(); ++number) {
        int red, green, blue, alpha;
        // Alpha is not stored, and the reader puts 255 in its place.
        DecodeRGB(colors[number + 1], red, green, blue, alpha);
        out << u"\\red" << red << u"\\green" << green << u"\\blue" << blue << u";";
    }
    out << u"}";
}

} // namespace

// Appends to what the string already holds, without the tables or the outer braces. The text isn't
// readable on its own until EncodeString's frame is around it.
void KOVDrwTextGroup::EncodeGroup(KOVUnicodeString& richText) const
{
    RichText out;
    WriteGroup(*this, out);
    richText += out.Get();
}

void KOVDrwTextRTFParserServices::EncodeString(const KOVListPtrKOVDrwTextGroup& groups, KOVUnicodeString& richText,
                                               int mode)
{
    EncodeString(groups, *GetHeaderGroup(), richText, mode);
}

// Replaces the string, unlike EncodeGroup. A mode above EncodeHeader writes the groups, and one
// that is neither EncodeHeader nor EncodeText leaves out the tables. The list must not hold null
// pointers.
void KOVDrwTextRTFParserServices::EncodeString(const KOVListPtrKOVDrwTextGroup& groups, const KOVDrwHeaderGroup& header,
                                               KOVUnicodeString& richText, int mode)
{
    RichText out;
    out << u"{";
    if (mode == EncodeHeader || mode == EncodeText) WriteHeader(header, out);
    if (mode > EncodeHeader)
        for (const KOVDrwTextGroup* group : groups) WriteGroup(*group, out);
    out << u"}";
    richText = out.Get();
}
