/*
 * Builds small representations, writes them as SVG and looks for the expected pieces of text in
 * the result. Most tests fill the one representation rep_ through AddLine, AddText or AddGP and
 * then call Write, which puts it on a page of 100 by 50 unless told otherwise. Since the page
 * counts downwards, a model height y appears as 50 - y. The last tests go on to pictures embedded
 * in other drawings and to files on disk.
 */
#include "KOV2DCustomRep.h"
#include "KOVFont.h"
#include "KOVPixelImage.h"
#include "KOVPrint.h"
#include "KOVSvgFile.h"
#include "KOVVectorImage.h"
#include "KOVVisPropertiesValues.h"
#include <cstdio>
#include <filesystem>
#include <gtest/gtest.h>
#include <unistd.h>

namespace {

class Print : public testing::Test {
protected:
    void AddLine(float x1, float y1, float x2, float y2, const KOVGraphicAttributeSet& attributes = {})
    {
        const float points[] = {x1, y1, x2, y2};
        rep_->AddGP(new KOV2DLineGP(points, 2), attributes);
    }
    void AddText(const KOVUnicodeString& text, const KOV2DGeometricTextGP::Style& style = {7})
    {
        rep_->AddGP(new KOV2DGeometricTextGP({10, 20}, text, KOVFont::sGetFont("monos.pfb"), style), {});
    }
    std::string Write(float width = 100, float height = 50) { return KOVMakeSVG({rep_, width, height}); }
    /// Position of a piece of the file; each piece must be there.
    static std::size_t Find(const std::string& svg, std::string_view piece)
    {
        EXPECT_NE(svg.find(piece), svg.npos) << piece << "\nin\n" << svg;
        return svg.find(piece);
    }

    const KOV2DCustomRep_var rep_{new KOV2DCustomRep};
};

TEST_F(Print, TheModelGoesUpAndThePageDown)
{
    AddLine(0, 0, 10, 12.5f);
    const std::string svg = Write();
    Find(svg, R"(width="100mm" height="50mm" viewBox="0 0 100 50")");
    Find(svg, "M0 50L10 37.5\"");
}

TEST_F(Print, WhatNoViewerReadsIsWrittenAsZero)
{
    // NaN, infinity and even the finite 3e38 become 0, while the heights 50 and 40 still come out
    // as 0 and 10. Both lines have the same attributes and share one path.
    AddLine(std::nanf(""), 50, HUGE_VALF, 50);
    AddLine(3e38f, 50, -3e38f, 40);
    Find(Write(), "M0 0L0 0M0 0L0 10\"");
}

TEST_F(Print, HigherPrioritiesLieOverLowerOnesAndBlankWhatIsBelow)
{
    KOVGraphicAttributeSet top, blank, dashed;
    top.SetVisualPriority(12);
    top.SetColour(255, 0, 0);
    blank.SetVisualPriority(11);
    dashed.SetLineType(3);
    // The line of the highest priority is added first and the dashed one, with the default
    // priority, last. The file must have them the other way round, because in SVG later elements
    // cover earlier ones.
    AddLine(0, 0, 1, 0, top);
    const float area[] = {2, 0, 3, 0, 3, 1};
    rep_->AddGP(new KOV2DPolygonGP(area, 3, KOV2DPolygonGP::Blanking), blank);
    rep_->AddGP(new KOV2DPolygonGP(area, 3, KOV2DPolygonGP::Area), blank);
    AddLine(4, 0, 5, 0, dashed);

    const std::string svg = Write();
    const std::size_t line = Find(svg, "M4 50L5 50"), blanking = Find(svg, "fill=\"white\" d=\"M2 50L3 50 3 49Z\"");
    EXPECT_LT(line, blanking);
    EXPECT_LT(blanking, Find(svg, "M0 50L1 50"));
    Find(svg, "stroke=\"#ff0000\"");
    Find(svg, "stroke-dasharray=");
}

TEST_F(Print, AnArcIsOneDashedCurve)
{
    KOVGraphicAttributeSet dashed;
    dashed.SetLineType(3);
    dashed.SetWidth(2);
    rep_->AddGP(new KOV2DArcEllipseGP({30, 20}, 20, 10, 0, 1.5707963f), dashed);
    const std::string svg = Write();
    const std::size_t arc = Find(svg, "stroke-width=\"0.35\" stroke-linecap=\"butt\" stroke-dasharray=\"3 1.2\"");
    // The arc starts at (50, 20), written as 50 30. The first control point lies 10 * 4/3 *
    // tan(pi/16) = 2.652 above it, which is the value for an eighth of a turn, so the quarter
    // consists of two pieces in one path.
    const std::size_t curve = Find(svg, " d=\"M50 30C50 27.348");
    EXPECT_LT(arc, curve);
    // Takes the last five characters before the closing quote: the arc ends at (30, 30), written
    // as 30 20.
    EXPECT_EQ(svg.substr(svg.find('"', curve + 4) - 5, 5), "30 20") << "a quarter of a turn, upwards";
}

TEST_F(Print, AreasThatOverlapCutNoHolesIntoEachOther)
{
    // The same triangle in both directions. Within one path the opposite windings would cancel out
    // and leave a hole, so each area needs an element of its own.
    const float area[] = {0, 0, 9, 0, 9, 9}, turned[] = {9, 9, 9, 0, 0, 0};
    for (int kind : {KOV2DPolygonGP::Blanking, KOV2DPolygonGP::Filled})
        for (const float* points : {area, turned}) rep_->AddGP(new KOV2DPolygonGP(points, 3, kind), {});
    for (float x : {20.f, 22.f}) rep_->AddGP(new KOV2DSymbolGP({x, 5}, 6, KOVSymbolCircle), {});
    for (float x : {40.f, 42.f}) rep_->AddGP(new KOV2DSymbolGP({x, 5}, 6, KOVSymbolSymetricCircle), {});
    const std::string svg = Write();
    int elements = 0;
    for (std::size_t at = 0; (at = svg.find("<path", at)) != svg.npos; ++at) ++elements;
    // Four triangles and two circles make six elements; the two symmetric circles share the
    // seventh.
    EXPECT_EQ(elements, 7) << "the last two only have lines\n" << svg;
}

TEST_F(Print, WhatIsTransparentLetsThroughWhatIsBelow)
{
    KOVVisPropertiesValues values;
    values.SetColor(255, 0, 0);
    // 51 of 255 is the 0.2 expected below, and the 0x33 at the end of the colour word.
    values.SetOpacity(51);
    KOVGraphicAttributeSet look;
    values.ApplyTo(look);
    const float area[] = {0, 0, 9, 0, 9, 9};
    rep_->AddGP(new KOV2DPolygonGP(area, 3, KOV2DPolygonGP::Filled), look);
    Find(Write(), "fill=\"#ff0000\" fill-opacity=\"0.2\"");

    KOVVisPropertiesValues colour;
    colour.SetColor(0, 0, 255);
    colour.ApplyTo(look);
    EXPECT_EQ(look.GetColourWord(), 0x0000FF33u) << "a colour alone leaves the opacity";
    // Values above 255 count as 255, which is opaque.
    values.SetOpacity(300);
    values.ApplyTo(look);
    EXPECT_EQ(look.GetColourWord(), 0xFF0000FFu);
    EXPECT_FALSE(look.IsTransparent());
}

TEST_F(Print, FilteredRepresentationsAreNotDrawn)
{
    AddLine(0, 0, 1, 0);
    rep_->SetFiltered(true);
    EXPECT_EQ(Write().find("<path"), std::string::npos);
}

TEST_F(Print, ATextKeepsItsMeasuredWidthAndItsCharacters)
{
    // The control character isn't allowed in XML and is left out. Quotes need no escape between
    // tags, unlike the other two signs.
    AddText("A<B & \x01\"C\"");
    const auto* run = KOVSysDynamicCast<KOV2DGeometricTextGP>(rep_->GetGP(0).GetObject());
    const std::string svg = Write();
    Find(svg, ">A&lt;B &amp; \"C\"</text>");
    Find(svg, "matrix(1 0 0 1 10 30)");
    const std::size_t length = Find(svg, "textLength=\"") + 12;
    EXPECT_NEAR(std::stof(svg.substr(length)), run->GetWidth(), 0.01);
    // The viewer's font has the space around it that this one leaves to the texts.
    Find(svg, "letter-spacing=\"-1.001\"");
}

TEST_F(Print, ATextHasItsOwnAngleWeightAndRatio)
{
    AddText("abc", {10, 0, 0.5f, 0, true, 30});
    const auto* run = KOVSysDynamicCast<KOV2DGeometricTextGP>(rep_->GetGP(0).GetObject());
    const std::string svg = Write();
    // The ratio of 0.5 narrows only the direction of writing: cos 30 * 0.5 = 0.433 and sin 30 *
    // 0.5 = 0.25, while the second pair stays 0.5 and 0.866.
    Find(svg, "matrix(0.433 -0.25 0.5 0.866 10 30)");
    Find(svg, "font-weight=\"bold\"");
    const std::size_t length = Find(svg, "textLength=\"") + 12;
    // The length is given before the matrix halves it, hence twice the measured width.
    EXPECT_NEAR(std::stof(svg.substr(length)), 2 * run->GetWidth(), 0.01);
    const KOV2DBoundingBox box = run->GetBox();
    EXPECT_GT(box.GetHeight(), run->GetWidth() / 2);
}

TEST_F(Print, NoTextSpoilsTheFile)
{
    AddText(u"a]]>b");
    // A pair of surrogates becomes one character of four bytes, a lone surrogate the replacement
    // character U+FFFD, and U+FFFF, which XML forbids, is dropped.
    AddText(u"\U0001F600 \xD83D|\xFFFF");
    const std::string svg = Write();
    Find(svg, ">a]]&gt;b</text>");
    Find(svg, ">\xF0\x9F\x98\x80 \xEF\xBF\xBD|</text>");
}

TEST_F(Print, LettersMayStandCloserThanUsual)
{
    // The ratio of 0.5 will shrink the spacing too, so it is divided by it first: -0.1 / 0.5 * 10
    // = -2, and 1.43 less for the viewer's font makes -3.43.
    AddText("abc", {10, -0.1f, 0.5f});
    Find(Write(), "letter-spacing=\"-3.43\""); // -0.1 / 0.5 and the viewer's own space, of 10
}

TEST_F(Print, SymbolsAreLinesBetweenLetters)
{
    // The diameter sign is drawn with strokes, and the private character U+F156 brings letters of
    // its own, written as a separate text.
    AddText(u"\u230025 \uF156");
    const std::string svg = Write();
    EXPECT_LT(Find(svg, "stroke-width=\"0.7\""), Find(svg, ">25 </text>"));
    Find(svg, ">Ra</text>");
}

TEST_F(Print, ATurnedBagTurnsItsTexts)
{
    AddText("up");
    const KOV2DBagRep_var bag(new KOV2DBagRep);
    bag->AddChild(rep_);
    // A quarter turn takes the text from (10, 20) to (-20, 10), which is 40 on the page.
    bag->SetMatrix(KOV3x3Matrix::Rotation(1.5707963f));
    Find(KOVMakeSVG({bag, 100, 50}), "matrix(0 -1 1 0 -20 40)");
}

/// At 1:160 a matrix to a thousandth would make them a fifth larger or smaller.
TEST_F(Print, WhatIsMuchSmallerKeepsItsProportions)
{
    const KOV2DBagRep_var bag(new KOV2DBagRep);
    AddText("AB", {700});
    bag->AddChild(rep_);
    bag->AddChild(KOV2DImagePixelRep::CreateRep({0, 800, 0, 400}, {0, 800, 0, 400},
                                                KOVPrint2DRepImage{rep_, 4, 4}.Rasterize(50), {}));
    bag->SetMatrix(KOV3x3Matrix::Scaling(1 / 160.f, 1 / 160.f));
    const std::string svg = KOVMakeSVG({bag, 100, 50});
    // The scale goes into the sizes instead of the matrix: the picture measures 800 / 160 = 5 by
    // 400 / 160 = 2.5.
    Find(svg, "matrix(1 0 0 1 ");
    Find(svg, "font-size=\"6.639\"");
    Find(svg, "<svg width=\"5\" height=\"2.5\">");
}

TEST_F(Print, AnImposedColourIsThatOfLinesAndLetters)
{
    const float area[] = {2, 0, 3, 0, 3, 1};
    KOVGraphicAttributeSet yellow;
    yellow.SetColour(255, 255, 0);
    rep_->AddGP(new KOV2DPolygonGP(area, 3, KOV2DPolygonGP::Filled), yellow);
    AddLine(0, 0, 10, 12.5f);
    AddText("note");
    KOVVisPropertiesValues red;
    red.SetColor(255, 0, 0);
    rep_->ImposeProperties(red);
    const std::string svg = Write();
    Find(svg, "fill=\"#ffff00\"");
    Find(svg, "stroke=\"#ff0000\"");
    Find(svg, "fill=\"#ff0000\">note<");
}

TEST_F(Print, ARasterIsAPictureWithoutPaper)
{
    AddLine(10, 20, 50, 40);
    rep_->ComputeBoundingElement();
    // The line covers 40 by 20 mm, and 254 dots per inch are 10 per mm.
    const KOVPixelImage_var image = KOVPrint2DRepImage::Fit(rep_).Rasterize(254);
    ASSERT_TRUE(image);
    int width = 0, height = 0;
    image->GetSize(width, height);
    EXPECT_EQ(std::pair(width, height), std::pair(400, 200));
    EXPECT_EQ(image->GetFile().find("fill=\"white\""), std::string::npos);
    Find(image->GetFile(), "M0 20L40 0");
    EXPECT_FALSE(KOVPrint2DRepImage::Fit(new KOV2DCustomRep).Rasterize(254));
    EXPECT_FALSE((KOVPrint2DRepImage{rep_, 1e9f, 50}.Rasterize(254))) << "more pixels than can be counted";

    const KOV2DCustomRep_var shown = KOV2DImagePixelRep::CreateRep({5, 8}, image, {});
    ASSERT_TRUE(shown);
    const std::string svg = KOVMakeSVG({shown, 100, 50});
    // The picture has its lower left corner at (5, 8) and is 20 high, so its top is at 50 - 8 - 20
    // = 22.
    Find(svg, "transform=\"matrix(1 0 0 1 5 22)\"><svg width=\"40\" height=\"20\"");
    Find(svg, "href=\"data:image/svg+xml;base64,PHN2ZyB4");
    EXPECT_FALSE(KOV2DImagePixelRep::CreateRep({5, 8}, nullptr, {}));

    // Two, three and four bytes cover each way of padding. The first byte decides between PNG and
    // SVG.
    for (const auto& [file, digits] : {std::pair("ab", "YWI="), {"abc", "YWJj"}, {"\x89\x01\x02\x03", "iQECAw=="}}) {
        const std::string type = *file == 'a' ? "svg+xml" : "png";
        EXPECT_EQ(KOVPixelImage(file, 1, 1, 1, 1).GetDataAddress(), "data:image/" + type + ";base64," + digits);
    }
    // Three times as many pixels, and whatever an inch is to the viewer, the page fills the one around it.
    const std::string space = "xmlns=\"http://www.w3.org/2000/svg\"",
                      outer = "<svg " + space + " width=\"288\" height=\"576\" viewBox=\"0 0 96 192\">";
    // An inch is 96 units, so the page is 96 by 192 and the outer size three times that. The inner
    // element loses its size and position, and its other attributes are written anew.
    EXPECT_EQ(KOVSvgFile::Refine("<svg " + space + " width='1in' x='3' height='2in' id='&lt;&quot;'/>"),
              outer + "<svg " + space + " id=\"&#60;&#34;\"/></svg>");
    EXPECT_EQ(KOVSvgFile::Refine("<svg " + space + " width='1in' height='2in'><g/></svg>"),
              outer + "<svg " + space + "><g/></svg></svg>");
    // The element in the comment isn't the root. Entities are resolved where the size is read, but
    // the prolog and the content pass through unchanged.
    const std::string entities = "\n<!-- <svg> --><!DOCTYPE svg [<!ENTITY a 'fill:red'><!ENTITY b '2in'>]>\n";
    EXPECT_EQ(KOVSvgFile::Refine(entities + "<svg " + space + " width='1in' height='&b;'><g style='&a;'/></svg>"),
              entities + outer + "<svg " + space + "><g style='&a;'/></svg></svg>");
}

TEST_F(Print, AFileIsWrittenAndReadBack)
{
    AddLine(5, 5, 25, 15);
    const std::string file =
        std::filesystem::temp_directory_path() / ("KOVPrintTest" + std::to_string(getpid()) + ".svg");
    // The line measures 20 by 10, and a margin of 1 on each side makes 22 by 12.
    const KOVPrint2DRepImage image = KOVPrint2DRepImage::Fit(rep_, 1);
    EXPECT_FALSE(KOVPrintFileDevice(file, "unknown").Print(image));
    EXPECT_FALSE(KOVPrintFileDevice("/no/such/folder/file.svg", "SVG").Print(image));
    EXPECT_FALSE(KOVPrintFileDevice(file, "SVG").Print(KOVPrint2DRepImage::Fit(KOV2DRep_var(new KOV2DCustomRep))));
    {
        const KOVCheckLog log;
        // None of the failed attempts above may have left a file behind.
        EXPECT_FALSE(KOVVectorImage::CreateFromFile(file));
    }

    ASSERT_TRUE(KOVPrintFileDevice(file, "SVG").Print(image));
    const KOVVectorImage_var picture = KOVVectorImage::CreateFromFile(file);
    // Removed before the assertion, which may end the test. The picture keeps its content without
    // the file.
    std::remove(file.c_str());
    ASSERT_TRUE(picture);
    float width = 0, height = 0;
    picture->GetWidthAndHeight(width, height);
    EXPECT_EQ(width, 22);
    EXPECT_EQ(height, 12);
    Find(picture->GetFile(), "M1 11L21 1");
}

} // namespace
