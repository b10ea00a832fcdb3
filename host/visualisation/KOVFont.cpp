/*
 * Reads the host's glyph and font descriptions once, on first use, and answers questions about
 * glyphs and character widths from them. Building the Register parses the shared glyphs first and
 * then each .font file in list order, turning glyph pieces into outlines through the 2D
 * primitives. Lookups go through Register::Get(), and nothing changes the register after it is
 * built. GetAdvance asks the shared glyphs before the font's own widths.
 */
#include "KOVFont.h"
#include "KOVHostData.h"
#include <charconv>

namespace {

constexpr float Degree = 0.017453293f;

// A word that doesn't start with a number gives 0, as from_chars then leaves the value alone.
float ToNumber(std::string_view word)
{
    float number = 0;
    std::from_chars(word.data(), word.data() + word.size(), number);
    return number;
}

// Skips the two characters of "U+" and reads the rest as hexadecimal, so "U+F0FF" gives 0xF0FF.
// Without a digit there, stoul throws.
KOVUnicodeChar ToCode(std::string_view word)
{
    return KOVUnicodeChar(std::stoul(std::string(word.substr(2)), nullptr, 16));
}

KOVUnicodeString ToText(std::string_view word) { return KOVUnicodeString(std::string(word)); }

/// One piece of a glyph: its kind, and the numbers after it.
KOV2DOutlines MakeOutlines(std::string_view kind, const std::vector<float>& n)
{
    const int points = int(n.size() / 2);
    if (kind == "line") return KOV2DLineGP(n.data(), points).GetOutlines();
    if (kind == "loop") return KOV2DLineGP(n.data(), points, KOV2DLineGP::Closed).GetOutlines();
    if (kind == "area") return KOV2DPolygonGP(n.data(), points, KOV2DPolygonGP::Filled).GetOutlines();
    // A circle or disc needs three numbers: x, y and radius. What is left is an arc or, as "part",
    // a filled one, and needs the start and end in degrees too; at() throws when one is missing.
    const bool round = kind == "circle" || kind == "disc", filled = kind == "disc" || kind == "part";
    const float start = round ? 0 : n.at(3) * Degree, end = round ? 360 * Degree : n.at(4) * Degree;
    return KOV2DArcCircleGP({n.at(0), n.at(1)}, n.at(2), start, end, filled).GetOutlines();
}

KOVGlyph ReadGlyph(std::string_view line)
{
    KOVGlyph glyph;
    // Must be tested before the first word is read, because reading takes the word off the line.
    const bool letters = line.find('"') != line.npos;
    std::string_view word = KOVReadHostWord(line);
    if (letters) {
        glyph.letters = ToText(word);
        return glyph;
    }
    glyph.width = ToNumber(word);
    for (word = KOVReadHostWord(line); !word.empty();) {
        const std::string_view kind = word;
        std::vector<float> numbers;
        while (!(word = KOVReadHostWord(line)).empty() && !std::isalpha(static_cast<unsigned char>(word.front())))
            numbers.push_back(ToNumber(word));
        glyph.outlines.Append(MakeOutlines(kind, numbers));
    }
    return glyph;
}

} // namespace

/// All fonts of the host's data; the first, by file, is the default.
struct KOVFont::Register {
    KOVListVal<KOVFont_var> fonts;
    std::unordered_map<KOVUnicodeChar, KOVGlyph> glyphs;

    static const Register& Get()
    {
        static const auto& fonts = *new Register; // texts may outlive the statics of any library
        return fonts;
    }
    KOVFont_var Find(const KOVUnicodeString& name) const
    {
        for (const KOVFont_var& font : fonts)
            if (font->fileName_ == name || font->name_ == name) return font;
        return nullptr;
    }

private:
    Register()
    {
        std::string_view symbols = KOVGetHostText("fonts/Symbols.glyphs");
        for (std::string_view line; KOVReadHostLine(symbols, line);) {
            const KOVUnicodeChar character = ToCode(KOVReadHostWord(line));
            // A later line for the same character replaces the earlier one.
            glyphs[character] = ReadGlyph(line);
        }
        for (const KOVHostFile& file : KOVListHostFiles("fonts/")) {
            if (file.path.substr(file.path.size() - 5) != ".font") continue;
            const KOVFont_var font(new KOVFont);
            // Read before it is appended, so that "like" can find only fonts of earlier files. The
            // register is passed along because calling Get() here would enter the static that is
            // still being built.
            font->Read(file.text, *this);
            fonts.Append(font);
        }
    }
};

KOVFont_var KOVFont::Find(const KOVUnicodeString& name) { return Register::Get().Find(name); }

const KOVListVal<KOVFont_var>& KOVFont::GetFonts() { return Register::Get().fonts; }

KOVFont_var KOVFont::sGetFont(const KOVUnicodeString& name)
{
    const KOVFont_var found = Find(name);
    // Lists count from 1, so this is the first font; there must be at least one.
    return found ? found : GetFonts()[1];
}

const KOVGlyph* KOVFont::FindGlyph(KOVUnicodeChar character)
{
    const auto& glyphs = Register::Get().glyphs;
    const auto found = glyphs.find(character);
    return found == glyphs.end() ? nullptr : &found->second;
}

// A glyph that stands for letters has width 0, so its advance is the sum of theirs in this font.
// The letters must not lead back to the same character, or the recursion won't end.
float KOVFont::GetAdvance(KOVUnicodeChar character) const
{
    if (const KOVGlyph* glyph = FindGlyph(character)) {
        float width = glyph->width;
        for (KOVUnicodeChar letter : glyph->letters.GetView()) width += GetAdvance(letter);
        return width;
    }
    const auto found = metrics_.widths.find(character);
    return found == metrics_.widths.end() ? metrics_.width : found->second;
}

// Takes words off each line until none is left; a keyword takes its values itself, so one line can
// hold several settings. The tables hold references, so writing to an entry sets the metric. Later
// settings replace earlier ones.
void KOVFont::Read(std::string_view text, const Register& before)
{
    Metrics& m = metrics_;
    const std::pair<std::string_view, bool&> flags[] = {{"stroke", m.stroke}, {"bold", m.bold}, {"italic", m.italic}};
    const std::pair<std::string_view, float&> numbers[] = {
        {"capital", m.capital}, {"ascent", m.ascent}, {"descent", m.descent}, {"bearing", m.bearing}};

    for (std::string_view line; KOVReadHostLine(text, line);)
        for (std::string_view word; !(word = KOVReadHostWord(line)).empty();) {
            for (auto& [name, flag] : flags)
                if (word == name) flag = true;
            for (auto& [name, number] : numbers)
                if (word == name) number = ToNumber(KOVReadHostWord(line));
            if (word == "file") fileName_ = ToText(KOVReadHostWord(line));
            if (word == "name") name_ = ToText(KOVReadHostWord(line));
            if (word == "family") m.family = KOVReadHostWord(line);
            // Replaces all metrics, so settings that come before it are lost, while the file and
            // visible names stay. The font named must already be in the register.
            if (word == "like") m = before.Find(ToText(KOVReadHostWord(line)))->metrics_;
            if (word != "width") continue;

            const float width = ToNumber(KOVReadHostWord(line));
            const std::string_view which = KOVReadHostWord(line);
            if (which.empty()) {
                m.width = width;
            } else if (which.substr(0, 2) == "U+") {
                const KOVUnicodeChar last = ToCode(KOVReadHostWord(line));
                // Both ends belong to the range: U+F000 U+F0FF sets 256 widths.
                for (unsigned code = ToCode(which); code <= last; ++code) m.widths[KOVUnicodeChar(code)] = width;
            } else {
                const KOVUnicodeString characters = ToText(which);
                for (KOVUnicodeChar character : characters.GetView()) m.widths[character] = width;
            }
        }
}
