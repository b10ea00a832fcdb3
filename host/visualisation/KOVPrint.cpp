/*
 * Turns a tree of representations into the text of an SVG page. Collect flattens the tree into a
 * list of primitives, each with its own attributes and the matrix down to the page; the list is
 * sorted by priority, and Writer writes it from the bottom to the top as paths, texts and
 * pictures. Neighbouring lines of one look share a path element that stays open between calls, so
 * whatever writes another element has to close it first. The same text serves for a file and for a
 * picture computed in pixels, while the margin for lines needs only the collected list.
 */
#include "KOVPrint.h"
#include "KOV2DCustomRep.h"
#include "KOVFont.h"
#include "KOVPixelImage.h"
#include <charconv>
#include <fstream>
#include <sstream>
#include <vector>

namespace {

// The looks of `KOVLineLook.h`.
/// Millimetres on paper by width index, from 1 on.
constexpr float Widths[] = {0.18f, 0.35f, 0.5f, 0.7f, 1.0f, 1.4f, 2.0f};
/// Dashes and gaps by line type, in millimetres, from 1 on; the first is continuous.
constexpr const char* Dashes[] = {"", "0.3 1", "3 1.2", "8 1.5 0.5 1.5", "8 1.5 0.5 1.5 0.5 1.5", "1.5 1"};
/// Of the lines of a symbol among letters, in heights of a capital.
constexpr float SymbolLineWidth = 0.1f;

// Counts from 1, and an index outside the table takes the first entry: of the widths, 2 gives
// 0.35, while 0 and 9 give 0.18.
template <class T, std::size_t N> const T& Pick(const T (&table)[N], unsigned index)
{
    return table[index >= 1 && index <= N ? index - 1 : 0];
}

/// A text that grows by numbers, independent of the locale, and by text.
class Text {
public:
    Text& operator<<(std::string_view text)
    {
        text_ += text;
        return *this;
    }
    /// To a thousandth, without trailing zeros. What is no number is written as 0, for no viewer takes anything else.
    Text& operator<<(float number)
    {
        // Adding zero turns a negative zero into a plain one: -0.0001 would otherwise be written
        // with a sign. A number whose thousandfold leaves the range of a float becomes infinite
        // here and is written as 0.
        const float rounded = std::round(number * 1000) / 1000 + 0.0f;
        char digits[64];
        const auto end =
            std::to_chars(digits, std::end(digits), std::isfinite(rounded) ? rounded : 0, std::chars_format::fixed, 3)
                .ptr;
        std::string_view shown(digits, std::size_t(end - digits));
        // The point is there in any case and stops the search, so 100.000 keeps its whole zeros.
        // 12.500 becomes 12.5, and 3.000 becomes "3.", which then loses the point.
        shown.remove_suffix(shown.size() - 1 - shown.find_last_not_of('0'));
        if (shown.back() == '.') shown.remove_suffix(1);
        return *this << shown;
    }
    Text& operator<<(KOVMathPoint2Df point) { return *this << point.x << " " << point.y; }
    /// As characters of an XML file, without those that can't stand there.
    Text& Escape(const KOVUnicodeString& text)
    {
        // Tabs and line breaks go as well. Quotes stay as they are, so the result fits between
        // tags but not into an attribute.
        std::u16string valid(text.GetView());
        std::erase_if(valid, [](char16_t character) { return character < ' ' || character > 0xFFFD; });
        for (char character : KOVUnicodeString(valid.c_str()).ConvertToUTF8()) {
            if (character == '<')
                text_ += "&lt;";
            else if (character == '>') // which must not end "]]>"
                text_ += "&gt;";
            else if (character == '&')
                text_ += "&amp;";
            else
                text_ += character;
        }
        return *this;
    }
    /// The colour of a set as the paint of a fill or a stroke.
    Text& Paint(std::string_view what, const KOVGraphicAttributeSet& attributes)
    {
        char digits[] = "#000000";
        // The lowest eight bits are dropped, and the digits are filled in from the last to the
        // first: 0xFF8000FF gives "#ff8000".
        unsigned colour = attributes.GetColourWord() >> 8;
        for (int i = 6; i > 0; --i, colour >>= 4) digits[i] = "0123456789abcdef"[colour & 0xF];
        *this << what << "=\"" << digits << "\"";
        // The opacity is written only where it changes something: 128 gives 0.502.
        if (attributes.IsTransparent() && attributes.GetOpacity() < 255)
            *this << " " << what << "-opacity=\"" << float(attributes.GetOpacity()) / 255 << "\"";
        return *this;
    }
    // Leaves nothing to go on with, so it is the last call on a text.
    std::string Take() { return std::move(text_); }

private:
    std::string text_;
};

/// A primitive with everything that places it on the page.
struct Drawn {
    KOVGraphicPrimitive_var primitive;
    // A copy, so that imposing on it leaves the representation as it is.
    KOVGraphicAttributeSet attributes;
    KOV3x3Matrix matrix;
};

// What comes later covers what came before, so the highest priority goes last. The sort is stable:
// among equals the order of the tree decides.
void SortByPriority(std::vector<Drawn>::iterator first, std::vector<Drawn>::iterator last)
{
    std::stable_sort(first, last, [](const Drawn& a, const Drawn& b) {
        return a.attributes.GetVisualPriority() < b.attributes.GetVisualPriority();
    });
}

// Appends what a node draws, so that everything from `first` on belongs to it. A bag's matrix is
// multiplied on the right: points go through the innermost matrix first and through that of the
// page last.
void Collect(const KOVBaseUnknown_var& node, bool hasHiddenLayers, const KOV3x3Matrix& matrix,
             std::vector<Drawn>& drawn)
{
    auto* rep = KOVSysDynamicCast<KOV2DRep>(node.GetObject());
    if (!rep || (rep->IsFiltered() && !hasHiddenLayers)) return;
    // An index and not an iterator, because the list grows below.
    const std::size_t first = drawn.size();
    if (auto* bag = KOVSysDynamicCast<KOV2DBagRep>(rep)) {
        for (const KOVRep_var& child : bag->GetChildren())
            Collect(child, hasHiddenLayers, matrix * bag->GetMatrix(), drawn);
    } else if (auto* custom = KOVSysDynamicCast<KOV2DCustomRep>(rep)) {
        for (int i = 0; i < custom->GetGPSize(); ++i)
            if (!custom->GetAttribut(i).IsHidden()) drawn.push_back({custom->GetGP(i), custom->GetAttribut(i), matrix});
    }
    // Sorted before the priorities are narrowed, which may make them equal. Within 5 to 5,
    // primitives of 9 and 2 both become 5, but 2 already lies under 9, and later stable sorts keep
    // it there.
    const bool limits = !rep->GetPriorities().IsAll();
    if (limits) SortByPriority(drawn.begin() + std::ptrdiff_t(first), drawn.end());
    // The children have had their turn by now, so an outer representation imposes after the inner
    // ones and prevails.
    if (limits || rep->GetImposedProperties())
        for (std::size_t i = first; i < drawn.size(); ++i) rep->Impose(*drawn[i].primitive, drawn[i].attributes);
}

// Good for one page only, since Write gives its text away at the end.
class Writer {
public:
    /// On white paper, or on none.
    std::string Write(const KOVPrint2DRepImage& image, bool paper)
    {
        // Model coordinates go up, those of the page down.
        const KOV3x3Matrix page{{1, 0}, {0, -1}, {-image.origin.x, image.height + image.origin.y}};
        // For a height of 100 and the origin (10, 20), the page's matrix takes (10, 20) to (0,
        // 100), the lower left corner, and (10, 120) to (0, 0).
        std::vector<Drawn> drawn;
        Collect(image.rep, image.hasHiddenLayers, page, drawn);
        // Across the whole tree now, so that a priority counts for more than the place in a bag.
        SortByPriority(drawn.begin(), drawn.end());

        // The view box has the numbers of the size in millimetres, so one unit is one millimetre
        // in all that follows. The group fills nothing by default, or open lines would be filled
        // with black.
        text_ << "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" << image.width << "mm\" height=\"" << image.height
              << "mm\" viewBox=\"0 0 " << image.width << " " << image.height << "\">\n"
              << (paper ? "<rect width=\"100%\" height=\"100%\" fill=\"white\"/>\n" : "")
              << "<g fill=\"none\" stroke-linecap=\"round\" stroke-linejoin=\"round\">\n";
        for (const Drawn& each : drawn) {
            // Texts and pictures have to be picked out before the general case, which knows only
            // outlines. A blanking polygon is filled with white whatever its colour is.
            if (auto* run = KOVSysDynamicCast<KOV2DGeometricTextGP>(each.primitive.GetObject()))
                WriteRun(each, *run);
            else if (auto* picture = KOVSysDynamicCast<KOV2DImageGP>(each.primitive.GetObject()))
                WritePicture(each.matrix, *picture);
            else if (auto* polygon = KOVSysDynamicCast<KOV2DPolygonGP>(each.primitive.GetObject());
                     polygon && polygon->IsFilled() == KOV2DPolygonGP::Blanking)
                WritePath("fill=\"white\"", each.matrix, {polygon->GetPoints(), KOV2DOutline::Filled});
            else
                WriteOutlines(each.primitive->GetOutlines(), each.attributes, each.matrix,
                              Pick(Widths, each.attributes.GetWidth()));
        }
        // The last line may have left its path open.
        ClosePath();
        return (text_ << "</g>\n</svg>\n").Take();
    }

private:
    // The width is in millimetres on the page. Matrices don't scale it, for the points are
    // transformed before they are written.
    void WriteOutlines(const KOV2DOutlines& outlines, const KOVGraphicAttributeSet& attributes,
                       const KOV3x3Matrix& matrix, float width)
    {
        for (const KOV2DOutline& outline : outlines) {
            Text look;
            if (outline.fill == KOV2DOutline::Filled) {
                look.Paint("fill", attributes);
            } else {
                if (outline.fill == KOV2DOutline::Blanked) look << "fill=\"white\" ";
                look.Paint("stroke", attributes) << " stroke-width=\"" << width << "\"";
                const char* dashes = Pick(Dashes, attributes.GetLineType());
                // Round ends would lengthen each dash by half the width on both sides: at 1 mm
                // they would fill a gap of 1 mm.
                if (*dashes) look << " stroke-linecap=\"butt\" stroke-dasharray=\"" << dashes << "\"";
            }
            WritePath(look.Take(), matrix, outline);
        }
    }

    /// Lines that look the same go into one element, as long as nothing comes between. Areas stand alone: in one
    /// element they would cut holes into each other.
    void WritePath(const std::string& look, const KOV3x3Matrix& matrix, const KOV2DOutline& outline)
    {
        if (outline.points.IsEmpty()) return;
        const bool area = outline.fill == KOV2DOutline::Filled || outline.fill == KOV2DOutline::Blanked;
        // With the look of the open path, the outline only adds another "M" to it.
        if (area || look != look_) {
            ClosePath();
            text_ << "<path " << look << " d=\"";
            look_ = look;
        }
        const int last = outline.points.Size();
        // Points are counted from 1, and the letter isn't repeated: a closed triangle gives "M0
        // 0L5 0 5 5Z". After "C" the format takes points by threes, so a curve needs 4, 7 or 10 of
        // them, and so on.
        text_ << "M" << matrix * outline.points[1] << (outline.curved ? "C" : last > 1 ? "L" : "");
        for (int i = 2; i <= last; ++i) text_ << (i > 2 ? " " : "") << matrix * outline.points[i];
        if (outline.fill != KOV2DOutline::Open) text_ << "Z";
    }
    void ClosePath()
    {
        // An empty look means that no path is open, so calling this once too often does nothing.
        if (!look_.empty()) text_ << "\"/>\n";
        look_.clear();
    }

    /// Sizes are written by themselves, and matrices only turn: to a thousandth, a small scale would be none.
    static float TakeLength(KOVMathPoint2Df& axis)
    {
        // An axis of (0.0004, 0) would be written as 0. It becomes (1, 0), and the caller
        // multiplies its sizes by the 0.0004 returned. An axis without length stays as it is, for
        // it can't be divided.
        const float length = std::hypot(axis.x, axis.y);
        if (length > 0) axis.x /= length, axis.y /= length;
        return length;
    }

    /// A viewer takes the picture for a page of its own, that reaches nothing else.
    void WritePicture(const KOV3x3Matrix& matrix, const KOV2DImageGP& picture)
    {
        ClosePath();
        const KOV2DBoundingBox window = picture.GetBox(), whole = picture.GetWhole();
        // Puts the origin at the window's upper left corner and turns the vertical axis over once
        // more, so that the picture stands upright although the page's matrix has flipped it.
        KOV3x3Matrix m = matrix * KOV3x3Matrix::Translation(window.xmin, window.ymax) * KOV3x3Matrix::Scaling(1, -1);
        const float x = TakeLength(m.first), y = TakeLength(m.second);
        // The inner svg cuts off what reaches beyond the window. The whole picture is placed
        // relative to it: if the whole begins at 0 and the window at 10, the image stands at -10
        // times the scale.
        text_ << "<g transform=\"matrix(" << m.first << " " << m.second << " " << m.translation << ")\"><svg width=\""
              << window.GetWidth() * x << "\" height=\"" << window.GetHeight() * y << "\"><image x=\""
              << (whole.xmin - window.xmin) * x << "\" y=\"" << (window.ymax - whole.ymax) * y << "\" width=\""
              << whole.GetWidth() * x << "\" height=\"" << whole.GetHeight() * y
              << "\" preserveAspectRatio=\"none\" href=\"" << picture.GetImage()->GetDataAddress()
              << "\"/></svg></g>\n";
    }

    /// Symbols as lines, and the letters between them as text.
    void WriteRun(const Drawn& drawn, const KOV2DGeometricTextGP& run)
    {
        constexpr float Degree = 0.017453293f;
        const KOV2DGeometricTextGP::Style& style = run.GetStyle();
        // An italic font leans by 12 degrees of its own, added to the style's angle before the
        // tangent is taken.
        const float slant = std::tan((style.slant + (run.GetFont()->IsItalic() ? 12 : 0)) * Degree);
        // The last matrix shears: a point moves sideways by the slant times its height above the
        // baseline.
        const KOV3x3Matrix baseline = drawn.matrix * run.GetBaseline() * KOV3x3Matrix{{1, 0}, {slant, 1}, {0, 0}};
        const float height = style.height * std::hypot(baseline.second.x, baseline.second.y); // on the page
        const int size = run.GetText().GetLengthInChar();
        float start = 0;
        for (int i = 0; i < size;) {
            const KOVGlyph* glyph = KOVFont::FindGlyph(run.GetText()[i]);
            // A character with a glyph is a piece of its own, while those without are gathered up
            // to the next glyph. In five characters with a glyph at 2, the pieces are 0 to 2, 2 to
            // 3 and 3 to 5.
            int end = i + 1;
            while (end < size && !glyph && !KOVFont::FindGlyph(run.GetText()[end])) ++end;
            const float advance = run.GetAdvance(i, end);
            // A glyph that has letters is written with them as text; only one without is drawn.
            if (glyph && glyph->letters.IsEmpty()) {
                KOVGraphicAttributeSet attributes = drawn.attributes;
                // A symbol is drawn with continuous lines even where the attributes ask for
                // dashes.
                attributes.SetLineType(1);
                // Outlines are in heights of a capital, so they are scaled by the height, and
                // across by the ratio too. At a height of 3.5 mm the lines are 0.35 mm wide.
                WriteOutlines(glyph->outlines, attributes,
                              baseline * KOV3x3Matrix::Translation(start, 0) *
                                  KOV3x3Matrix::Scaling(style.height * style.ratio, style.height),
                              height * SymbolLineWidth);
            } else {
                // A viewer counts the space after the last letter too.
                const float last = end == size ? style.GetSpacing() * style.height : 0;
                WriteLetters(drawn, run, baseline * KOV3x3Matrix::Translation(start, 0), advance + last,
                             glyph ? glyph->letters : run.GetText().GetSubString(i, end - i));
            }
            start += advance;
            i = end;
        }
    }

    /// The letters keep their measured width, whatever font the viewer has.
    void WriteLetters(const Drawn& drawn, const KOV2DGeometricTextGP& run, const KOV3x3Matrix& start, float width,
                      const KOVUnicodeString& letters)
    {
        const KOVFont& font = *run.GetFont();
        const KOV2DGeometricTextGP::Style& style = run.GetStyle();
        // Blanks need no element, for the caller moves on by their advance anyway. The ratio is
        // divided by below, and this form of the test refuses what is no number as well.
        if (letters.Strip().IsEmpty() || !(style.ratio > 0)) return;
        ClosePath();
        // Letters are drawn downwards in SVG, so the vertical axis is turned over.
        KOV3x3Matrix m = start * KOV3x3Matrix::Scaling(style.ratio, -1);
        const float size = TakeLength(m.second);
        // Both axes are divided by the same length, which goes into the font size. The first one
        // thus keeps the ratio of width to height, which a TakeLength of its own would lose.
        if (size > 0) m.first.x /= size, m.first.y /= size;
        // Stroke fonts become bold from width index 3 on, which is 0.5 mm.
        const bool bold = style.bold || font.IsBold() || (font.IsStroke() && drawn.attributes.GetWidth() > 2);

        // A font size measures more than a capital: for capitals of 3.5 mm and a capital height of
        // 0.7 it has to be 5.
        text_ << "<text transform=\"matrix(" << m.first << " " << m.second << " " << m.translation
              << ")\" font-family=\"" << font.GetFamily() << "\" font-size=\""
              << size * style.height / font.GetCapitalHeight() << "\"";
        if (bold) text_ << " font-weight=\"bold\"";
        // The matrix stretches the spacing by the ratio too, so it is divided by it first. With
        // spacing 0.2, ratio 0.8, bearing 0.05, height 5 and size 1, this gives (0.25 - 0.05) * 5
        // = 1.
        const float extra = (style.GetSpacing() / style.ratio - font.GetBearing()) * style.height * size;
        if (std::abs(extra) > 0.01f) text_ << " letter-spacing=\"" << extra << "\"";
        // Divided by the ratio for the same reason: 40 at a ratio of 0.8 is written as 50 and
        // shown as 40. Blanks are preserved because the measured width counts them.
        text_ << " textLength=\"" << size * width / style.ratio
              << "\" lengthAdjust=\"spacingAndGlyphs\" xml:space=\"preserve\" ";
        text_.Paint("fill", drawn.attributes) << ">";
        text_.Escape(letters) << "</text>\n";
    }

    Text text_;
    std::string look_; ///< of the path that is open
};

} // namespace

KOVPrint2DRepImage KOVPrint2DRepImage::Fit(const KOV2DRep_var& rep, float margin)
{
    // Without a representation or a box the page has no size, and Print and Rasterize refuse it.
    if (!rep) return {rep, 0, 0};
    if (rep->GetBoundingElement().IsEmpty()) rep->ComputeBoundingElement();
    const KOV2DBoundingBox& box = rep->GetBoundingElement();
    if (box.IsEmpty()) return {rep, 0, 0};
    // The margin counts on both sides: a box from 0 to 100 with a margin of 5 gives a width of 110
    // that starts at -5.
    return {rep, box.GetWidth() + 2 * margin, box.GetHeight() + 2 * margin, {box.xmin - margin, box.ymin - margin}};
}

float KOVPrint2DRepImage::GetLineMargin(const KOV2DRep_var& rep)
{
    std::vector<Drawn> drawn;
    // Hidden layers are included, so the margin suffices whether they are shown or not. Only
    // attributes are read, so the matrix doesn't matter.
    Collect(rep, true, {}, drawn);
    float margin = 0;
    for (const Drawn& each : drawn)
        if (each.primitive->IsLine()) margin = std::max(margin, Pick(Widths, each.attributes.GetWidth()) / 2);
    return margin;
}

std::string KOVMakeSVG(const KOVPrint2DRepImage& image) { return Writer().Write(image, true); }

KOVPixelImage_var KOVPrint2DRepImage::Rasterize(int resolution) const
{
    constexpr float Inch = 25.4f;
    if (!rep || !(width > 0) || !(height > 0) || resolution < 1) return nullptr;
    // At 254 pixels to the inch, a pixel measures 0.1 mm.
    const float pixelSize = Inch / float(resolution);
    // Whole pixels, of which the outer ones may stand over.
    const float columns = std::ceil(width / pixelSize), rows = std::ceil(height / pixelSize);
    // Compared as floats, because converting one that is too large to an int is undefined.
    if (std::max(columns, rows) > float(KOVImage::MaximumSize)) return nullptr;
    // The page grows to whole pixels: 10.05 mm at 0.1 mm give 101 columns and 10.1 mm. The lower
    // left corner stays, so the extra lies at the right and the top.
    const KOVPrint2DRepImage page{rep, columns * pixelSize, rows * pixelSize, origin, hasHiddenLayers};
    return new KOVPixelImage(Writer().Write(page, false), int(columns), int(rows), pixelSize, pixelSize);
}

bool KOVPrintFileDevice::Print(const KOVPrint2DRepImage& image) const
{
    // Tested before the file is opened, so that a refused image doesn't empty an existing one.
    if (generator_ != "SVG" || !image.rep || !(image.width > 0) || !(image.height > 0)) return false;
    std::ofstream file(fileName_, std::ios::binary);
    file << KOVMakeSVG(image);
    // Flushed before the answer, or a failure to write could show only when the file closes. A
    // file that couldn't be opened ends up here as false too.
    return file.flush().good();
}
