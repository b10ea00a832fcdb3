#include "KOVFont.h"
#include "KOVHostData.h"

/// All fonts of the host's data; the first, by file, is the default.
struct KOVFont::Register {
    KOVListVal<KOVFont_var> fonts;

    static const Register& Get()
    {
        static const auto& fonts = *new Register; // texts may outlive the statics of any library
        return fonts;
    }

private:
    Register()
    {
        for (const KOVHostFile& file : KOVListHostFiles("fonts/")) {
            fonts.Append(new KOVFont);
            fonts[fonts.Size()]->Read(file.text);
        }
    }
};

KOVFont_var KOVFont::Find(const KOVUnicodeString& name)
{
    for (const KOVFont_var& font : GetFonts())
        if (font->fileName_ == name || font->name_ == name) return font;
    return nullptr;
}

const KOVListVal<KOVFont_var>& KOVFont::GetFonts() { return Register::Get().fonts; }

KOVFont_var KOVFont::sGetFont(const KOVUnicodeString& name)
{
    const KOVFont_var found = Find(name);
    return found ? found : GetFonts()[1];
}

float KOVFont::GetAdvance(KOVUnicodeChar character) const
{
    const auto found = widths_.find(character);
    return found == widths_.end() ? width_ : found->second;
}

void KOVFont::Read(std::string_view text)
{
    auto toNumber = [](std::string_view word) { return std::stof(std::string(word)); };
    auto toCode = [](std::string_view word) {
        return KOVUnicodeChar(std::stoul(std::string(word.substr(2)), nullptr, 16));
    };

    for (std::string_view line; KOVReadHostLine(text, line);)
        for (std::string_view word; !(word = KOVReadHostWord(line)).empty();) {
            if (word == "file") fileName_ = std::string(KOVReadHostWord(line));
            if (word == "name") name_ = std::string(KOVReadHostWord(line));
            if (word == "family") family_ = KOVReadHostWord(line);
            if (word == "stroke") stroke_ = true;
            if (word == "ascent") ascent_ = toNumber(KOVReadHostWord(line));
            if (word == "descent") descent_ = toNumber(KOVReadHostWord(line));
            if (word != "width") continue;

            const float width = toNumber(KOVReadHostWord(line));
            const std::string_view which = KOVReadHostWord(line);
            if (which.empty()) {
                width_ = width;
            } else if (which.substr(0, 2) == "U+") {
                const KOVUnicodeChar last = toCode(KOVReadHostWord(line));
                for (unsigned code = toCode(which); code <= last; ++code) widths_[KOVUnicodeChar(code)] = width;
            } else {
                const KOVUnicodeString characters(std::string{which});
                for (KOVUnicodeChar character : characters.GetView()) widths_[character] = width;
            }
        }
}
