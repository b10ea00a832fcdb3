#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"
#include "KOVUnicodeString.h"
#include <string>
#include <unordered_map>

KOV_DECLARE_HANDLE(KOVFont);

/// Metrics of a font, so that a layout is the same on every machine. Each font is a text file under host/data/fonts:
///
///     file monos.pfb                 # the name that texts and standards use
///     name "Monospace"               # the name that people see
///     family "monospace"             # what an SVG viewer may put in its place
///     stroke                         # drawn with lines: bold is a matter of line width
///     ascent 1.3   descent -0.35     # of a capital's height
///     width 0.8                      # of a character that no line names
///     width 0.45 "ijl"
///     width 1.2 U+F000 U+F0FF        # a range
class KOVFont : public KOVBaseUnknown {
    KOV_CLASS(KOVFont, KOVBaseUnknown)
public:
    /// The font of that file or visible name; the default font when there is none.
    static KOVFont_var sGetFont(const KOVUnicodeString& name);
    /// Null when there is none.
    static KOVFont_var Find(const KOVUnicodeString& name);
    /// All fonts; the first is the default.
    static const KOVListVal<KOVFont_var>& GetFonts();

    const KOVUnicodeString& GetFileName() const { return fileName_; }
    const KOVUnicodeString& GetName() const { return name_; }
    const std::string& GetFamily() const { return family_; }
    bool IsStroke() const { return stroke_; }
    // In heights of a capital.
    float GetAscent() const { return ascent_; }
    float GetDescent() const { return descent_; }
    float GetAdvance(KOVUnicodeChar character) const;

private:
    struct Register;
    void Read(std::string_view text);

    KOVUnicodeString fileName_, name_;
    std::string family_;
    bool stroke_ = false;
    float ascent_ = 1, descent_ = 0, width_ = 1;
    std::unordered_map<KOVUnicodeChar, float> widths_;
};
