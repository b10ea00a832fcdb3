#pragma once
#include "KOVCollections.h"
#include "KOVGraphicPrimitive.h"
#include "KOVInterface.h"
#include "KOVUnicodeString.h"
#include <string>
#include <unordered_map>

/// A character that is drawn with lines, or stands for letters, whatever the font.
struct KOVGlyph {
    float width = 0;
    KOV2DOutlines outlines;
    KOVUnicodeString letters;
};

/// Metrics of a font, so that a layout is the same on every machine. Each font is a text file under host/data/fonts,
/// with lengths in heights of a capital:
///
///     file monos.pfb                 # the name that texts and standards use
///     name "Monospace Bold"          # the name that people see: the family, and "Bold", "Italic" or "Bold Italic"
///     like other.pfb                 # starts with what another font has, from a file before this one
///     family "monospace"             # what an SVG viewer may put in its place
///     capital 0.66                   # height of its capitals, of the font size
///     bold   italic                  # the face
///     stroke                         # drawn with lines: bold is a matter of line width
///     ascent 1.3   descent -0.35
///     bearing 0.143                  # space that the viewer's font has around a character and the widths here don't
///     width 0.8                      # of a character that no line names
///     width 0.45 "ijl"
///     width 1.2 U+F000 U+F0FF        # a range
///
/// Symbols.glyphs beside them holds the characters that are drawn with lines in all fonts.
class KOVFont : public KOVBaseUnknown {
    KOV_CLASS(KOVFont, KOVBaseUnknown)
public:
    /// The font of that file or visible name; the default font when there is none.
    static KOVFont_var sGetFont(const KOVUnicodeString& name);
    /// Null when there is none.
    static KOVFont_var Find(const KOVUnicodeString& name);
    /// All fonts; the first is the default.
    static const KOVListVal<KOVFont_var>& GetFonts();
    /// Null for a character that the viewer's font draws.
    static const KOVGlyph* FindGlyph(KOVUnicodeChar character);

    const KOVUnicodeString& GetFileName() const { return fileName_; }
    const KOVUnicodeString& GetName() const { return name_; }
    const std::string& GetFamily() const { return metrics_.family; }
    bool IsStroke() const { return metrics_.stroke; }
    bool IsBold() const { return metrics_.bold; }
    bool IsItalic() const { return metrics_.italic; }
    /// In font sizes.
    float GetCapitalHeight() const { return metrics_.capital; }
    // In heights of a capital.
    float GetAscent() const { return metrics_.ascent; }
    float GetDescent() const { return metrics_.descent; }
    float GetBearing() const { return metrics_.bearing; }
    float GetAdvance(KOVUnicodeChar character) const;

private:
    struct Register;
    struct Metrics {
        std::string family;
        bool stroke = false, bold = false, italic = false;
        float capital = 0.7f, ascent = 1, descent = 0, bearing = 0, width = 1;
        std::unordered_map<KOVUnicodeChar, float> widths;
    };
    void Read(std::string_view text, const Register& before);

    KOVUnicodeString fileName_, name_;
    Metrics metrics_;
};
