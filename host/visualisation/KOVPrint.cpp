#include "KOVPrint.h"
#include "KOV2DCustomRep.h"
#include "KOVFont.h"
#include <cstdarg>
#include <cstdio>
#include <fstream>
#include <vector>

namespace {

constexpr float CapitalHeight = 0.72f; ///< of a viewer's font, in its size

/// Millimetres on paper by width index, from 1 on.
constexpr float Widths[] = {0.18f, 0.35f, 0.5f, 0.7f, 1.0f, 1.4f, 2.0f};
/// Dashes by line type, in millimetres, from 1 on; the first is continuous.
constexpr const char* Dashes[] = {"", "0.3 1", "3 1.2", "8 1.5 0.5 1.5", "8 1.5 0.5 1.5 0.5 1.5", "1.5 1"};

template <class T, std::size_t N> const T& Pick(const T (&table)[N], unsigned index)
{
    return table[index >= 1 && index <= N ? index - 1 : 0];
}

[[gnu::format(printf, 1, 2)]] std::string Format(const char* format, ...)
{
    char text[512];
    va_list arguments;
    va_start(arguments, format);
    std::vsnprintf(text, sizeof text, format, arguments);
    va_end(arguments);
    return text;
}

std::string Escape(const KOVUnicodeString& text)
{
    std::string escaped;
    for (char character : text.ConvertToUTF8()) switch (character) {
        case '<':
            escaped += "&lt;";
            break;
        case '>':
            escaped += "&gt;";
            break;
        case '&':
            escaped += "&amp;";
            break;
        case '"':
            escaped += "&quot;";
            break;
        default: // control characters can't stand in an XML file
            if (static_cast<unsigned char>(character) >= ' ') escaped += character;
        }
    return escaped;
}

/// A primitive with everything that places it on the page.
struct Drawn {
    const KOVGraphicPrimitive* primitive;
    KOVGraphicAttributeSet attributes;
    KOV3x3Matrix matrix;
};

void Collect(const KOVBaseUnknown_var& node, const KOV3x3Matrix& matrix, std::vector<Drawn>& drawn)
{
    auto* rep = KOVSysDynamicCast<KOV2DRep>(node.GetObject());
    if (!rep || rep->IsFiltered()) return;
    if (auto* bag = KOVSysDynamicCast<KOV2DBagRep>(rep)) {
        for (const KOVRep_var& child : bag->GetChildren()) Collect(child, matrix * bag->GetMatrix(), drawn);
    } else if (auto* custom = KOVSysDynamicCast<KOV2DCustomRep>(rep)) {
        for (int i = 0; i < custom->GetGPSize(); ++i)
            drawn.push_back({custom->GetGP(i).Get(), custom->GetAttribut(i), matrix});
    }
}

class Writer {
public:
    std::string Write(const KOVPrint2DRepImage& image)
    {
        // Model coordinates go up, those of the page down.
        const KOV3x3Matrix page{{1, 0}, {0, -1}, {0, image.height}};
        std::vector<Drawn> drawn;
        Collect(image.rep, page, drawn);
        std::stable_sort(drawn.begin(), drawn.end(), [](const Drawn& a, const Drawn& b) {
            return a.attributes.GetVisualPriority() < b.attributes.GetVisualPriority();
        });

        text_ = Format("<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"%gmm\" height=\"%gmm\" "
                       "viewBox=\"0 0 %g %g\">\n<rect width=\"100%%\" height=\"100%%\" fill=\"white\"/>\n",
                       image.width, image.height, image.width, image.height);
        for (const Drawn& each : drawn) WritePrimitive(each);
        return text_ + "</svg>\n";
    }

private:
    void WritePrimitive(const Drawn& drawn)
    {
        auto* primitive = const_cast<KOVGraphicPrimitive*>(drawn.primitive);
        if (auto* line = KOVSysDynamicCast<KOV2DLineGP>(primitive)) {
            WritePath(drawn, MakePath(drawn, line->GetPoints(), line->GetKind()), false);
        } else if (auto* polygon = KOVSysDynamicCast<KOV2DPolygonGP>(primitive)) {
            const std::string path = MakePath(drawn, polygon->GetPoints(), KOV2DLineGP::Closed);
            if (polygon->IsFilled() == KOV2DPolygonGP::Blanking)
                text_ += "<path d=\"" + path + "\" fill=\"white\"/>\n";
            else if (polygon->IsFilled() <= KOV2DPolygonGP::Filled)
                WritePath(drawn, path, polygon->IsFilled());
        } else if (auto* rectangle = KOVSysDynamicCast<KOV2DRectangleGP>(primitive)) {
            const KOV2DBoundingBox box = rectangle->GetBox();
            const KOVListVal<KOVMathPoint2Df> corners = {
                {box.xmin, box.ymin}, {box.xmax, box.ymin}, {box.xmax, box.ymax}, {box.xmin, box.ymax}};
            WritePath(drawn, MakePath(drawn, corners, KOV2DLineGP::Closed), rectangle->IsFilled());
        } else if (auto* arc = KOVSysDynamicCast<KOV2DArcEllipseGP>(primitive)) {
            WriteArc(drawn, *arc);
        } else if (auto* text = KOVSysDynamicCast<KOV2DGeometricTextGP>(primitive)) {
            WriteText(drawn, *text);
        }
    }

    static std::string MakePath(const Drawn& drawn, const KOVListVal<KOVMathPoint2Df>& points, int kind)
    {
        std::string path;
        for (int i = 1; i <= points.Size(); ++i) {
            const KOVMathPoint2Df point = drawn.matrix * points[i];
            const bool begins = i == 1 || (kind == KOV2DLineGP::Segments && i % 2 == 1);
            path += Format("%s%.3f %.3f", begins ? "M" : "L", point.x, point.y);
        }
        return kind == KOV2DLineGP::Closed ? path + "Z" : path;
    }

    /// As a polyline fine enough for paper, under any matrix.
    void WriteArc(const Drawn& drawn, const KOV2DArcEllipseGP& arc)
    {
        const float sweep = arc.GetEnd() - arc.GetStart();
        const int steps = std::max(8, int(std::abs(sweep) / 0.1f));
        KOVListVal<KOVMathPoint2Df> points;
        for (int i = 0; i < steps + !arc.IsFull(); ++i)
            points.Append(arc.GetPointAt(arc.GetStart() + sweep * i / steps));
        const int kind = arc.IsFull() ? KOV2DLineGP::Closed : KOV2DLineGP::Polyline;
        WritePath(drawn, MakePath(drawn, points, kind), arc.IsFilled());
    }

    void WritePath(const Drawn& drawn, const std::string& path, bool filled)
    {
        const unsigned colour = drawn.attributes.GetColourWord() >> 8;
        if (filled) {
            text_ += "<path d=\"" + path + Format("\" fill=\"#%06x\"/>\n", colour);
            return;
        }
        text_ += "<path d=\"" + path +
                 Format("\" fill=\"none\" stroke=\"#%06x\" stroke-width=\"%g\" stroke-linejoin=\"round\"", colour,
                        Pick(Widths, drawn.attributes.GetWidth()));
        if (const char* dashes = Pick(Dashes, drawn.attributes.GetLineType()); *dashes)
            text_ += Format(" stroke-dasharray=\"%s\"", dashes);
        text_ += "/>\n";
    }

    /// Each run keeps its measured width, whatever font the viewer has.
    void WriteText(const Drawn& drawn, const KOV2DGeometricTextGP& run)
    {
        if (run.GetText().Strip().IsEmpty()) return;
        const KOV2DGeometricTextGP::Style& style = run.GetStyle();
        const float slant = std::tan(style.slant * 0.0174533f);
        const KOV3x3Matrix m = drawn.matrix * KOV3x3Matrix::Translation(run.GetOrigin().x, run.GetOrigin().y) *
                               KOV3x3Matrix{{1, 0}, {-slant, -1}, {0, 0}};
        text_ +=
            Format("<text transform=\"matrix(%g %g %g %g %g %g)\" font-family=\"%s\" font-size=\"%g\"%s "
                   "textLength=\"%g\" lengthAdjust=\"spacingAndGlyphs\" xml:space=\"preserve\" fill=\"#%06x\">",
                   m.first.x, m.first.y, m.second.x, m.second.y, m.translation.x, m.translation.y,
                   run.GetFont()->GetFamily().c_str(), style.height / CapitalHeight,
                   style.bold ? " font-weight=\"bold\"" : "", run.GetWidth(), drawn.attributes.GetColourWord() >> 8);
        text_ += Escape(run.GetText()) + "</text>\n";
    }

    std::string text_;
};

} // namespace

std::string KOVMakeSVG(const KOVPrint2DRepImage& image) { return Writer().Write(image); }

bool KOVPrintFileDevice::Print(const KOVPrint2DRepImage& image) const
{
    if (generator_ != "SVG" || !image.rep || !(image.width > 0) || !(image.height > 0)) return false;
    std::ofstream file(fileName_, std::ios::binary);
    file << KOVMakeSVG(image);
    return file.flush().good();
}
