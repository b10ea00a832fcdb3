/*
 * Tests how pictures are read from files, stored in a stream of bytes and read back, for PNG as
 * pixels and for SVG as lines. Refusals are checked by their message, which either comes back from
 * the reader or is gathered in a check log while that log exists. The SVG tests call the reader
 * directly where size, encoding and entities matter. The fixture adds one temporary file, which a
 * test may write again and again, for pictures that have to come from disk.
 */
#include "KOVCheck.h"
#include "KOVImagePath.h"
#include "KOVPixelImage.h"
#include "KOVPngFile.h"
#include "KOVPrint.h"
#include "KOVSvgFile.h"
#include "KOVUnicodeString.h"
#include "KOVVectorImage.h"
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <unistd.h>

namespace {

SEQUENCE_octet Store(const KOVImage& image, int format = KOVImage::Packed)
{
    SEQUENCE_octet bytes;
    EXPECT_EQ(image.Stream(bytes, format), S_OK);
    return bytes;
}

/// What is said when a picture is refused.
template <class Image> std::string GetFault(const SEQUENCE_octet& bytes)
{
    // Has to exist before the attempt, as it is where the failed checks are collected.
    const KOVCheckLog log;
    Image image;
    EXPECT_EQ(image.UnStream(bytes), E_FAIL);
    // A refused picture must be left empty, not half filled.
    EXPECT_EQ(image.GetFile(), "");
    return log.GetFailures().empty() ? "" : log.GetFailures()[0].expression;
}

// Read returns null on success and otherwise the reason. The size is rounded to whole millimetres,
// so 25.4 gives 25.
std::string ReadSvg(std::string_view file)
{
    KOVSvgFile svg;
    const char* const fault = svg.Read(file);
    return fault ? fault
                 : std::to_string(int(std::lround(svg.width))) + " x " + std::to_string(int(std::lround(svg.height)));
}

class Images : public testing::Test {
protected:
    // Tests that never saved anything get here too; removing a file that doesn't exist is no
    // error.
    ~Images() override { std::filesystem::remove(name_); }
    const std::string& Save(std::string_view file) const
    {
        // The stream is a temporary, so the file is written out and closed before the name is
        // returned. A second call replaces the content.
        std::ofstream(name_, std::ios::binary) << file;
        return name_;
    }
    static KOVPixelImage_var GetEmptyLabel()
    {
        KOVUnicodeString path;
        EXPECT_EQ(KOVGetImagePathName("EmptyLabel.png", path), S_OK);
        return KOVPixelImage::CreateFromFile(path.ConvertToUTF8());
    }
    // The process number keeps test processes that run at the same time from writing to the same
    // file.
    const std::string name_ = std::filesystem::temp_directory_path() / ("KOVImageTest" + std::to_string(getpid()));
};

TEST_F(Images, OfTheApplicationAreFoundByName)
{
    const KOVPixelImage_var image = GetEmptyLabel();
    ASSERT_TRUE(image);
    int width = 0, height = 0;
    image->GetSize(width, height);
    EXPECT_EQ(std::pair(width, height), std::pair(240, 140));
    EXPECT_EQ(image->GetXPixelSize(), 1);
    // Filled beforehand to show that a failed search doesn't touch the result.
    KOVUnicodeString path = "untouched";
    EXPECT_EQ(KOVGetImagePathName("NoLabel.png", path), E_FAIL);
    EXPECT_EQ(path, "untouched");
}

TEST_F(Images, OfPixelsAreStoredPackedOrNot)
{
    const KOVPixelImage_var read = GetEmptyLabel();
    // The same pixels with two different pixel sizes, so that a size which is lost or swapped on
    // the way is noticed.
    const KOVPixelImage image(read->GetFile(), 240, 140, 0.5f, 0.3f);
    const SEQUENCE_octet packed = Store(image), unpacked = Store(image, KOVImage::Unpacked);
    EXPECT_GT(unpacked.size(), 10 * packed.size());
    KOVPngFile before;
    EXPECT_FALSE(before.Read(image.GetFile(), KOVImage::MaximumSize));
    for (const SEQUENCE_octet& bytes : {packed, unpacked}) {
        KOVPixelImage again;
        ASSERT_EQ(again.UnStream(bytes), S_OK);
        KOVPngFile after;
        EXPECT_FALSE(after.Read(again.GetFile(), KOVImage::MaximumSize));
        // Compares the decoded rows and not the bytes of the files, so the two may be encoded
        // differently as long as they show the same.
        EXPECT_EQ(after.rows, before.rows);
        int width = 0, height = 0;
        again.GetSize(width, height);
        EXPECT_EQ(std::pair(width, height), std::pair(240, 140));
        EXPECT_EQ(again.GetXPixelSize(), 0.5f);
        EXPECT_EQ(again.GetYPixelSize(), 0.3f);
    }
    // Neither an unknown format nor an empty image may leave anything in the output.
    SEQUENCE_octet none;
    EXPECT_TRUE(Failed(image.Stream(none, 0)));
    EXPECT_TRUE(Failed(KOVPixelImage().Stream(none)));
    EXPECT_TRUE(Failed(KOVVectorImage().Stream(none)));
    EXPECT_TRUE(none.empty());
}

TEST_F(Images, ThatAreNotCompleteAreRefused)
{
    const std::string file = GetEmptyLabel()->GetFile();
    const SEQUENCE_octet bytes = Store(KOVPixelImage(file, 240, 140, 1, 1));
    // What precedes the file in the stored bytes is the difference of the two sizes, and a PNG
    // file begins with a signature of 8 bytes. The cuts start right behind it, where the data is
    // known to be a picture and can be called truncated.
    for (std::size_t size = bytes.size() - file.size() + 8; size < bytes.size(); size += 7)
        EXPECT_EQ(GetFault<KOVPixelImage>({bytes.begin(), bytes.begin() + std::ptrdiff_t(size)}),
                  "The picture is truncated");
    EXPECT_EQ(GetFault<KOVPixelImage>({}), "This is no stored picture");
    // The bytes are complete, but they hold the other kind of picture, and that has to be noticed.
    EXPECT_EQ(GetFault<KOVVectorImage>(bytes), "This is no stored picture");
    SEQUENCE_octet damaged = bytes;
    // Flips a single bit. The closing chunk of a PNG file takes 12 bytes, so this one lies in an
    // earlier chunk, where the checksum gives it away.
    damaged[bytes.size() - 40] ^= 1;
    EXPECT_EQ(GetFault<KOVPixelImage>(damaged), "The picture is damaged");

    const KOVCheckLog log;
    EXPECT_FALSE(KOVPixelImage::CreateFromFile(Save(file.substr(0, file.size() - 1))));
    EXPECT_FALSE(KOVPixelImage::CreateFromFile(Save("Dear Sir or Madam")));
    EXPECT_FALSE(KOVPixelImage::CreateFromFile("/no/such/file"));
    // This file never ends, so a reader that went on to the end would not come back. Like the
    // missing file and the directory, it is reported as unreadable.
    EXPECT_FALSE(KOVPixelImage::CreateFromFile("/dev/zero"));
    EXPECT_FALSE(KOVVectorImage::CreateFromFile("/tmp"));
    // The file is there from the last Save. It becomes one byte larger than is allowed, without
    // this test having to write that much.
    std::filesystem::resize_file(name_, KOVImage::MaximumSize + 1);
    EXPECT_FALSE(KOVVectorImage::CreateFromFile(name_));
    KOVPngFile huge;
    // A small file whose header claims 2147483647 pixels each way. The limit has to be applied to
    // what the header says, before memory is set aside for the rows.
    huge.width = huge.height = 0x7FFFFFFF;
    EXPECT_FALSE(KOVPixelImage::CreateFromFile(Save(huge.Write())));
    std::string faults;
    for (const KOVFailedCheck& failure : log.GetFailures()) faults += failure.expression + "|";
    // The messages come in the order of the attempts above, one for each: the three in the middle
    // belong to the missing file, the endless one and the directory.
    EXPECT_EQ(faults, "The picture is truncated|This is no PNG picture|The picture can't be read|"
                      "The picture can't be read|The picture can't be read|The picture is too large|"
                      "The picture is too large|");
}

// Ends in a blank so that attributes can follow directly.
constexpr const char* SvgSpace = "xmlns='http://www.w3.org/2000/svg' ";

/// "<svg ..." with its name space.
std::string MakeSvg(const std::string& rest) { return "<svg " + std::string(SvgSpace) + rest; }

TEST(Svg, SaysHowLargeItIs)
{
    // Lengths without a unit are pixels, 96 to the inch: a view box of 960 by 480 gives 254 by 127
    // mm. Where the width is a percentage, it follows from the height and the shape of the view
    // box: 30 to 10 at 10 mm gives 30 mm, not 30 pixels. The second case hides brackets and tags
    // in an entity, a comment, an attribute and a CDATA section, where none of them may count as
    // markup.
    const std::pair<std::string, const char*> cases[] = {
        {MakeSvg("width=\"70mm\" height=\"2.5cm\"/>"), "70 x 25"},
        {"<?xml version='1.0'?>\n<!DOCTYPE svg [<!ENTITY a \"]>\">]>\n<!-- <svg> -->" +
             MakeSvg("width='96' height = '1in'><g a=\">\"><![CDATA[</g>]]></g></svg>\n"),
         "25 x 25"},
        {"<s:svg xmlns:s='http://www.w3.org/2000/svg' viewBox='0 0 960 480'></s:svg>", "254 x 127"},
        {MakeSvg("width='100%' height='10mm' viewBox='-5,-5 30 10'/>"), "30 x 10"},
        {MakeSvg("stroke-width='3' height='10mm'/>"), "The picture doesn't say how large it is"},
        {MakeSvg("width='0' height='10mm'/>"), "The picture doesn't say how large it is"},
        {MakeSvg("width='nan' height='10mm'/>"), "The picture doesn't say how large it is"},
        {MakeSvg("width='1mm' height='1mm'><g></svg>"), "The picture is damaged"},
        {MakeSvg("width='1mm' height='1mm'><g>"), "The picture is truncated"},
        {MakeSvg("width='1mm' height='1mm'><g x='>"), "The picture is truncated"},
        {MakeSvg("width='1mm' height='1mm'><!-- </svg>"), "The picture is truncated"},
        {"<html>" + MakeSvg("width='1mm' height='1mm'/></html>"), "This is no SVG picture"},
        {"<svg width='1mm' height='1mm'/>", "This is no SVG picture"}, // no viewer shows it
        {"<svg xmlns='http://www.w3.org/1999/xhtml' width='1mm' height='1mm'/>", "This is no SVG picture"},
        {MakeSvg("width='1mm'"), "This is no SVG picture"},
        {"", "This is no SVG picture"}};
    for (const auto& [file, expected] : cases) EXPECT_EQ(ReadSvg(file), expected) << file;
}

TEST(Svg, IsKeptAsUTF8FromItsOutermostElementOn)
{
    const std::string open = MakeSvg("width='1mm' height='1mm'><text a=\"'&lt;\">"), close = "</text></svg>";
    // The page loses its declaration, comments and anything after the root, and its text becomes
    // UTF-8. The euro sign is 80 in windows-1252 but A4 in ISO-8859-15, and a byte without a
    // character turns into U+FFFD. A document type goes when it just names an outside DTD, but
    // stays when it declares entities, because the text may use them.
    const std::pair<std::string, std::string> cases[] = {
        {"\xEF\xBB\xBF<?xml version='1.0'?><!-- by hand -->\n" + open + "\xC3\xBC &amp; <![CDATA[<]]>" + close +
             "<!-- end -->\n",
         open + "ü &amp; <![CDATA[<]]>" + close},
        {"<?xml version='1.0' encoding='ISO-8859-1'?>" + open + "M\xFCller" + close, open + "Müller" + close},
        {"<?xml version='1.0' encoding='windows-1252'?>" + open + "\x80 5" + close, open + "€ 5" + close},
        {"<?xml version='1.0' encoding='utf8'?>" + open + "ü" + close, open + "ü" + close},
        {"<?xml version='1.0' encoding='latin1'?>" + open + "M\xFCller" + close, open + "Müller" + close},
        {"<?xml version='1.0' encoding='ISO-8859-15'?>" + open + "\xA4 5" + close, open + "€ 5" + close},
        {"<?xml version='1.0' encoding='cp1252'?>" + open + "\x81?" + close, open + "\uFFFD?" + close}, // it has none
        {"<!DOCTYPE svg PUBLIC '-//W3C//DTD SVG 1.1//EN' 'http://www.w3.org/svg11.dtd'>" + open + close, open + close},
        {"<!DOCTYPE svg [<!ENTITY a 'b'>]>" + open + "&a;" + close,
         "<!DOCTYPE svg [<!ENTITY a 'b'>]>" + open + "&a;" + close},
    };
    for (const auto& [file, page] : cases) {
        KOVSvgFile svg, again;
        EXPECT_EQ(svg.Read(file), nullptr) << file;
        EXPECT_EQ(svg.page, page);
        // What is kept has no encoding declared any more, so reading it again must give the same
        // page and not convert it a second time.
        EXPECT_EQ(again.Read(svg.page), nullptr);
        EXPECT_EQ(again.page, page);
    }
}

TEST(Svg, ReadsNothingFromOutsideAndDoesNotBlowUp)
{
    KOVSvgFile svg;
    EXPECT_EQ(svg.Read("<!DOCTYPE svg [<!ENTITY a SYSTEM 'file:///etc/passwd'>]>" +
                       MakeSvg("width='1mm' height='1mm'>&a;</svg>")),
              nullptr);
    // The picture is accepted with its entity, but the content of the file must not have found its
    // way into the page.
    EXPECT_EQ(svg.page.find("root"), svg.page.npos);
    std::string bomb = "<!DOCTYPE svg [<!ENTITY a0 'aaaaaaaaaa'>";
    // Each entity stands for ten of the one before, so a12 would expand to ten million million
    // letters from a text of about a thousand.
    for (int i = 1; i <= 12; ++i) {
        bomb += "<!ENTITY a" + std::to_string(i) + " '";
        for (int k = 0; k < 10; ++k) bomb += "&a" + std::to_string(i - 1) + ";";
        bomb += "'>";
    }
    EXPECT_EQ(svg.Read(bomb + "]>" + MakeSvg("width='1mm' height='1mm'>&a12;</svg>")), nullptr) << "as it stands";
    // In the text of the page the entity can stay as a reference. In an attribute of the outermost
    // element it is refused.
    EXPECT_NE(svg.Read(bomb + "]>" + MakeSvg("width='1mm' height='1mm' a='&a12;'/>")), nullptr);
}

// Viewers show nothing at all of a page that has an entity which they can't read.
TEST_F(Images, HaveAllThatTheyShow)
{
    KOVCheckLog log;
    // Left open at the end, so that a case can either close it or add declarations of its own.
    const std::string dtd = "<!DOCTYPE svg PUBLIC '-//W3C//DTD SVG 1.1//EN' 'http://www.w3.org/svg11.dtd'",
                      outside = "<!ENTITY a SYSTEM 'part.svg'>", size = "width='1mm' height='1mm'";
    // What counts is whether an outside entity is used, not whether it is declared. It is also
    // found when reached through another entity, as with b. The last case needs the outside DTD to
    // know nbsp, while lt and numbered characters need no declaration.
    const std::pair<std::string, bool> cases[] = {
        {dtd + ">" + MakeSvg(size + "/>"), true},
        {dtd + "[<!ENTITY a 'b'>" + "<!ENTITY c '&a;'>]>" + MakeSvg(size + " b='&a;'>&c;&lt;&#252;</svg>"), true},
        {"<!DOCTYPE svg [" + outside + "]>" + MakeSvg(size + "/>"), true},
        {"<!DOCTYPE svg [" + outside + "]>" + MakeSvg(size + "><g>&a;</g></svg>"), false},
        {dtd + "[" + outside + "<!ENTITY b '<g>&a;</g>'>]>" + MakeSvg(size + ">&b;</svg>"), false},
        {dtd + ">" + MakeSvg(size + "><text>5&nbsp;mm</text></svg>"), false},
    };
    for (const auto& [file, isTaken] : cases) {
        const KOVVectorImage_var image = KOVVectorImage::CreateFromFile(Save(file));
        EXPECT_EQ(bool(image), isTaken) << file;
        EXPECT_EQ(log.GetFailures().empty(), isTaken);
        EXPECT_TRUE(!image || Succeeded(KOVVectorImage().UnStream(Store(*image)))) << file;
        // Otherwise the failure of one case would be counted against the next.
        log.Clear();
    }
    // The page refused above when it came from a file is accepted from stored bytes, so the
    // stricter check must stay out of UnStream.
    const std::string stored = "KOVVectorImage 1 1 0 1 0 1\n" + cases[3].first;
    EXPECT_EQ(KOVVectorImage().UnStream({stored.begin(), stored.end()}), S_OK) << "older drawings have them";
}

TEST_F(Images, OfLinesAreCutAndStretched)
{
    const KOVVectorImage_var image = KOVVectorImage::CreateFromFile(Save(MakeSvg("width='100mm' height='50mm'/>")));
    ASSERT_TRUE(image);
    // The numbers are two corners, so the part runs from 10 to 80 and from 25 to 50, which is 70
    // by 25. Setting 35 by 50 halves it across and doubles it upwards.
    const KOVVectorImage_var part = image->CreateSubImage(10, 25, 80, 50);
    ASSERT_TRUE(part);
    part->SetWidthAndHeight(35, 50);
    KOVVectorImage stored;
    ASSERT_EQ(stored.UnStream(Store(*part)), S_OK);
    for (const KOVVectorImage* each : std::initializer_list<const KOVVectorImage*>{part.Get(), &stored}) {
        float width = 0, height = 0;
        each->GetWidthAndHeight(width, height);
        EXPECT_EQ(std::pair(width, height), std::pair(35.0f, 50.0f));
        // The whole picture in the measure of the part: across from -10 to 90, halved to -5 and
        // 45; upwards from -25 to 25, doubled to -50 and 50. The stored copy must agree.
        EXPECT_EQ(each->GetWhole(), (KOV2DBoundingBox{-5, 45, -50, 50}));
    }
    // Cutting and stretching the part leaves the picture it came from alone.
    EXPECT_EQ(image->GetWhole(), (KOV2DBoundingBox{0, 100, 0, 50}));
    // Both corners have the same x, so there is nothing to cut out.
    EXPECT_FALSE(image->CreateSubImage(10, 25, 10, 50));

    const KOV2DRep_var rep = KOV2DImageVectorRep::CreateRep({5, 8}, part, {});
    ASSERT_TRUE(rep);
    EXPECT_EQ(rep->GetBoundingElement(), (KOV2DBoundingBox{5, 40, 8, 58}));
    const std::string svg = KOVMakeSVG({rep, 100, 100});
    // The outer element cuts the whole picture down to the part. SVG counts y downwards from the
    // top, and both end at 50 there, so y is 0 although the whole begins at -50.
    EXPECT_NE(svg.find("<svg width=\"35\" height=\"50\"><image x=\"-5\" y=\"0\" width=\"50\" height=\"100\""), svg.npos)
        << svg;
}

} // namespace
