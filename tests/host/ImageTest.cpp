#include "KOVCheck.h"
#include "KOVImagePath.h"
#include "KOVInflate.h"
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
    const KOVCheckLog log;
    Image image;
    EXPECT_EQ(image.UnStream(bytes), E_FAIL);
    EXPECT_EQ(image.GetFile(), "");
    return log.GetFailures().empty() ? "" : log.GetFailures()[0].expression;
}

std::string ReadSvg(std::string_view file)
{
    float width = 0, height = 0;
    const char* fault = KOVReadSvgFile(file, width, height);
    return fault ? fault : std::to_string(int(std::lround(width))) + " x " + std::to_string(int(std::lround(height)));
}

class Images : public testing::Test {
protected:
    ~Images() override { std::filesystem::remove(name_); }
    const std::string& Save(std::string_view file) const
    {
        std::ofstream(name_, std::ios::binary) << file;
        return name_;
    }
    static KOVPixelImage_var GetEmptyLabel()
    {
        KOVUnicodeString path;
        EXPECT_EQ(KOVGetImagePathName("EmptyLabel.png", path), S_OK);
        return KOVPixelImage::CreateFromFile(path.ConvertToUTF8());
    }
    const std::string name_ = std::filesystem::temp_directory_path() / ("KOVImageTest" + std::to_string(getpid()));
};

TEST(Inflate, UnpacksEachKindOfBlock)
{
    const std::string text = "abcabcabcabcabcabc";
    std::string bytes = "before ";
    ASSERT_TRUE(KOVInflate(KOVDeflateStored(text), text.size(), bytes));
    EXPECT_EQ(bytes, "before " + text);
    const std::string_view fixed("\x78\x01\x4b\x4c\x4a\x4e\x44\x45\x00\x41\x7c\x06\xe5", 13);
    bytes.clear();
    ASSERT_TRUE(KOVInflate(fixed, text.size(), bytes));
    EXPECT_EQ(bytes, text);
    for (std::size_t size : {text.size() - 1, text.size() + 1}) EXPECT_FALSE(KOVInflate(fixed, size, bytes));
    for (std::size_t size = 0; size < fixed.size(); ++size)
        EXPECT_FALSE(KOVInflate(fixed.substr(0, size), text.size(), bytes)) << size;
    const std::string large(200000, 'x');
    bytes.clear();
    EXPECT_TRUE(KOVInflate(KOVDeflateStored(large), large.size(), bytes));
    EXPECT_EQ(bytes, large);
}

TEST_F(Images, OfTheApplicationAreFoundByName)
{
    const KOVPixelImage_var image = GetEmptyLabel();
    ASSERT_TRUE(image);
    int width = 0, height = 0;
    image->GetSize(width, height);
    EXPECT_EQ(std::pair(width, height), std::pair(240, 140));
    EXPECT_EQ(image->GetXPixelSize(), 1);
    KOVUnicodeString path = "untouched";
    EXPECT_EQ(KOVGetImagePathName("NoLabel.png", path), E_FAIL);
    EXPECT_EQ(path, "untouched");
}

TEST_F(Images, OfPixelsAreStoredPackedOrNot)
{
    const KOVPixelImage_var read = GetEmptyLabel();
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
        EXPECT_EQ(after.rows, before.rows);
        int width = 0, height = 0;
        again.GetSize(width, height);
        EXPECT_EQ(std::pair(width, height), std::pair(240, 140));
        EXPECT_EQ(again.GetXPixelSize(), 0.5f);
        EXPECT_EQ(again.GetYPixelSize(), 0.3f);
    }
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
    for (std::size_t size = bytes.size() - file.size() + 8; size < bytes.size(); size += 7)
        EXPECT_EQ(GetFault<KOVPixelImage>({bytes.begin(), bytes.begin() + std::ptrdiff_t(size)}),
                  "The picture is truncated");
    EXPECT_EQ(GetFault<KOVPixelImage>({}), "This is no stored picture");
    EXPECT_EQ(GetFault<KOVVectorImage>(bytes), "This is no stored picture");
    SEQUENCE_octet damaged = bytes;
    damaged[bytes.size() - 40] ^= 1;
    EXPECT_EQ(GetFault<KOVPixelImage>(damaged), "The picture is damaged");

    const KOVCheckLog log;
    EXPECT_FALSE(KOVPixelImage::CreateFromFile(Save(file.substr(0, file.size() - 1))));
    EXPECT_FALSE(KOVPixelImage::CreateFromFile(Save("Dear Sir or Madam")));
    EXPECT_FALSE(KOVPixelImage::CreateFromFile("/no/such/file"));
    EXPECT_FALSE(KOVPixelImage::CreateFromFile("/dev/zero"));
    EXPECT_FALSE(KOVVectorImage::CreateFromFile("/tmp"));
    std::filesystem::resize_file(name_, KOVImage::MaximumSize + 1);
    EXPECT_FALSE(KOVVectorImage::CreateFromFile(name_));
    KOVPngFile huge;
    huge.width = huge.height = 0x7FFFFFFF;
    EXPECT_FALSE(KOVPixelImage::CreateFromFile(Save(huge.Write())));
    std::string faults;
    for (const KOVFailedCheck& failure : log.GetFailures()) faults += failure.expression + "|";
    EXPECT_EQ(faults, "The picture is truncated|This is no PNG picture|The picture can't be read|"
                      "The picture can't be read|The picture can't be read|The picture is too large|"
                      "The picture is too large|");
}

TEST(Svg, SaysHowLargeItIs)
{
    for (const auto& [file, expected] : std::initializer_list<std::pair<const char*, const char*>>{
             {"<svg width=\"70mm\" height=\"2.5cm\"/>", "70 x 25"},
             {"<?xml version='1.0'?>\n<!DOCTYPE svg [<!ENTITY a \"]>\">]>\n<!-- <svg> --><svg width='96' height = "
              "'1in'>"
              "<g a=\">\"><![CDATA[</g>]]></g></svg>\n",
              "25 x 25"},
             {"<s:svg viewBox='0 0 960 480'></s:svg>", "254 x 127"},
             {"<svg width='100%' height='10mm' viewBox='-5,-5 30 10'/>", "30 x 10"},
             {"<svg stroke-width='3' height='10mm'/>", "The picture doesn't say how large it is"},
             {"<svg width='0' height='10mm'/>", "The picture doesn't say how large it is"},
             {"<svg width='nan' height='10mm'/>", "The picture doesn't say how large it is"},
             {"<svg width='1mm' height='1mm'><g></svg>", "The picture is damaged"},
             {"<svg width='1mm' height='1mm'><g>", "The picture is truncated"},
             {"<svg width='1mm' height='1mm'><g x='>", "The picture is truncated"},
             {"<svg width='1mm' height='1mm'><!-- </svg>", "The picture is truncated"},
             {"<html><svg width='1mm' height='1mm'/></html>", "This is no SVG picture"},
             {"<svg width='1mm'", "This is no SVG picture"},
             {"", "This is no SVG picture"}})
        EXPECT_EQ(ReadSvg(file), expected) << file;
}

TEST_F(Images, OfLinesAreCutAndStretched)
{
    const KOVVectorImage_var image = KOVVectorImage::CreateFromFile(Save("<svg width='100mm' height='50mm'/>"));
    ASSERT_TRUE(image);
    const KOVVectorImage_var part = image->CreateSubImage(10, 25, 80, 50);
    ASSERT_TRUE(part);
    part->SetWidthAndHeight(35, 50);
    KOVVectorImage stored;
    ASSERT_EQ(stored.UnStream(Store(*part)), S_OK);
    for (const KOVVectorImage* each : std::initializer_list<const KOVVectorImage*>{part.Get(), &stored}) {
        float width = 0, height = 0;
        each->GetWidthAndHeight(width, height);
        EXPECT_EQ(std::pair(width, height), std::pair(35.0f, 50.0f));
        EXPECT_EQ(each->GetWhole(), (KOV2DBoundingBox{-5, 45, -50, 50}));
    }
    EXPECT_EQ(image->GetWhole(), (KOV2DBoundingBox{0, 100, 0, 50}));
    EXPECT_FALSE(image->CreateSubImage(10, 25, 10, 50));

    const KOV2DRep_var rep = KOV2DImageVectorRep::CreateRep({5, 8}, part, {});
    ASSERT_TRUE(rep);
    EXPECT_EQ(rep->GetBoundingElement(), (KOV2DBoundingBox{5, 40, 8, 58}));
    const std::string svg = KOVMakeSVG({rep, 100, 100});
    EXPECT_NE(svg.find("<svg width=\"35\" height=\"50\"><image x=\"-5\" y=\"0\" width=\"50\" height=\"100\""), svg.npos)
        << svg;
}

} // namespace
