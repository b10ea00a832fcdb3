/*
 * Checks the stored form of a picture: its bytes, format, size, scale, crop and the two switches
 * for stretching and locked ratio. Most tests set something, then compare the whole state as one
 * line of text from Describe, so a change to a value that should have stayed is noticed too. The
 * bytes are read separately as a property, which also lets a test damage them. Refused calls are
 * expected to change nothing, and those that hand back an object to clear it.
 */
#include "CORBAAny.h"
#include "KOVIProperty.h"
#include "KOVISpecAttrAccess.h"
#include "Pictures.h"
#include <cmath>

namespace {

class ImageStream : public Pictures {
protected:
    /// Everything about a picture but its bytes, in one line.
    static std::string Describe(const KOVIAnnImageStream_var& stream)
    {
        // The eight values are in pairs and in the order of the text: size, scale, then the four
        // crops. They are rounded, so a crop of 99.9 reads as 100.
        int format = 0;
        double values[8];
        bool stretch = false, lock = false;
        EXPECT_EQ(stream->GetImageFormat(format), S_OK);
        EXPECT_EQ(stream->GetImageSize(values[0], values[1]), S_OK);
        EXPECT_EQ(stream->GetScale(values[2], values[3]), S_OK);
        EXPECT_EQ(stream->GetCrop(values[4], values[5], values[6], values[7]), S_OK);
        EXPECT_EQ(stream->GetStretchMode(stretch), S_OK);
        EXPECT_EQ(stream->GetLockRatio(lock), S_OK);
        std::string text = std::to_string(format);
        for (double value : values) text += " " + std::to_string(int(std::lround(value)));
        return text + (stretch ? " stretched" : "") + (lock ? " locked" : "");
    }
    static SEQUENCE_octet GetBytes(const KOVBaseUnknown_var& stream)
    {
        CORBAAny bytes;
        KOVIProperty_var(stream)->GetValue("ImageStream", bytes);
        // The sequence belongs to the local CORBAAny, so a copy is returned; a property that holds
        // no such sequence gives an empty one.
        return bytes.Get<SEQUENCE_octet>() ? *bytes.Get<SEQUENCE_octet>() : SEQUENCE_octet();
    }
};

TEST_F(ImageStream, StartsWithNothingSet)
{
    const KOVCheckLog log;
    for (const auto& [type, expected] : {std::pair("AnnRasterImageStream", "3 0 0 100 100 0 0 0 0 stretched"),
                                         {"AnnVectorImageStream", "2 0 0 100 100 0 0 0 0 stretched"}}) {
        const KOVIAnnImageStream_var stream = Make(type);
        EXPECT_EQ(Describe(stream), expected);
        // Begins with an object in it, so that the check for null proves that a failing GetImage
        // clears its result.
        KOVBaseUnknown_var picture = view_;
        EXPECT_EQ(stream->GetImage(picture), E_FAIL);
        EXPECT_FALSE(picture);
        EXPECT_EQ(stream->Reset(), E_NOTIMPL);
    }
    // Having no picture yet is a normal state: neither GetImage nor Reset may log a failed check
    // here.
    EXPECT_TRUE(log.GetFailures().empty());
}

TEST_F(ImageStream, KeepsHowThePictureIsPresented)
{
    const KOVCheckLog log;
    for (const KOVIAnnImageStream_var stream : {raster_, vector_}) {
        const std::string format = stream == raster_ ? "3" : "2";
        // The crops are checked one by one and not by their sum: 60 and 70 together exceed 100 and
        // are still taken.
        EXPECT_EQ(stream->SetCrop(60, 70, 0, 99.9), S_OK);
        // A scale of zero is accepted here, though such a picture isn't drawn.
        EXPECT_EQ(stream->SetScale(50, 0), S_OK);
        EXPECT_EQ(stream->SetLockRatio(true), S_OK);
        EXPECT_EQ(stream->SetStretchMode(false), S_OK);
        const std::string before = format + " 100 50 50 0 60 70 0 100 locked";
        EXPECT_EQ(Describe(stream), before);
        // Only the last crop is bad, and the first three differ from those stored, so a partial
        // write would show in Describe below. 99.9 is taken and 100 is not, so the upper limit
        // itself is excluded.
        for (double crop : {100.0, -0.5, std::nan("")}) EXPECT_EQ(stream->SetCrop(1, 2, 3, crop), E_INVALIDARG);
        for (double scale : {-1.0, std::nan(""), HUGE_VAL}) EXPECT_EQ(stream->SetScale(20, scale), E_INVALIDARG);
        // A stream of pixels refuses the format of lines and the other way round.
        EXPECT_EQ(stream->SetImageFormat(stream == raster_ ? 2 : 3), E_INVALIDARG);
        EXPECT_EQ(Describe(stream), before);
    }
}

TEST_F(ImageStream, GivesThePictureBackAsItWas)
{
    const KOVIAnnImageStream_var stream = raster_;
    const SEQUENCE_octet packed = GetBytes(raster_);
    // A stream of pixels takes either format, and the picture must come back the same from both.
    for (int format : {3, 1}) {
        EXPECT_EQ(stream->SetImageFormat(format), S_OK);
        EXPECT_EQ(stream->SetImage(MakePixelImage(200, 100, 0.5f, 0.25f)), S_OK);
        // The size is pixels times pixel size: 200 x 0.5 = 100 and 100 x 0.25 = 25.
        EXPECT_EQ(Describe(stream), std::to_string(format) + " 100 25 100 100 0 0 0 0 stretched");
        KOVBaseUnknown_var picture;
        ASSERT_EQ(stream->GetImage(picture), S_OK);
        const auto* image = KOVSysDynamicCast<KOVPixelImage>(picture.GetObject());
        ASSERT_TRUE(image);
        // The pixel size isn't part of the file that MakePixelImage writes, so a picture made with
        // 1 and 1 has equal bytes; the next line checks that the pixel size is kept as well.
        EXPECT_EQ(image->GetFile(), MakePixelImage(200, 100, 1, 1)->GetFile());
        EXPECT_EQ(image->GetYPixelSize(), 0.25f);
    }
    KOVBaseUnknown_var picture;
    ASSERT_EQ(KOVIAnnImageStream_var(vector_)->GetImage(picture), S_OK);
    EXPECT_EQ(KOVSysDynamicCast<KOVVectorImage>(picture.GetObject())->GetFile(), MakeVectorImage(100, 50)->GetFile());
}

TEST_F(ImageStream, StaysAsItIsWhenAPictureIsRefused)
{
    const KOVCheckLog log;
    for (const KOVISpecObject_var& feature : {raster_, vector_}) {
        const KOVIAnnImageStream_var stream = feature;
        const SEQUENCE_octet bytes = GetBytes(feature);
        // Four kinds of wrong input: a picture of the other sort, one of the right sort with
        // nothing in it, an object that is no picture, and null.
        const KOVBaseUnknown_var other = feature == raster_ ? KOVBaseUnknown_var(MakeVectorImage(7, 8))
                                                            : KOVBaseUnknown_var(MakePixelImage(7, 8, 1, 1)),
                                 empty(feature == raster_ ? static_cast<KOVImage*>(new KOVPixelImage)
                                                          : new KOVVectorImage);
        for (const KOVBaseUnknown_var& picture : {other, empty, KOVBaseUnknown_var(view_), KOVBaseUnknown_var()})
            EXPECT_EQ(stream->SetImage(picture), E_INVALIDARG);
        EXPECT_EQ(GetBytes(feature), bytes);
        // Dropping the first character, the format, lets one text serve both streams.
        EXPECT_EQ(Describe(stream).substr(1), " 100 50 100 100 0 0 0 0 stretched");
    }
}

TEST_F(ImageStream, DoesNotTrustWhatIsStored)
{
    const KOVCheckLog log;
    for (const KOVISpecObject_var& feature : {raster_, vector_}) {
        SEQUENCE_octet bytes = GetBytes(feature);
        // One byte less is enough for the stored picture to be refused when it is read.
        bytes.pop_back();
        KOVIProperty_var(feature)->SetValue("ImageStream", bytes);
        KOVBaseUnknown_var picture = view_;
        EXPECT_EQ(KOVIAnnImageStream_var(feature)->GetImage(picture), E_UNEXPECTED);
        EXPECT_FALSE(picture);
        // The truncation is the last failure but one, as one more is logged after it on the way
        // out.
        EXPECT_EQ(log.GetFailures()[log.GetFailures().size() - 2].expression, "The picture is truncated");
    }
    // Text stored where a number is read: GetCrop reports an error and doesn't make a number of
    // it.
    KOVIProperty_var(raster_)->SetValue("LeftCrop", KOVUnicodeString("10"));
    double crops[4];
    EXPECT_EQ(KOVIAnnImageStream_var(raster_)->GetCrop(crops[0], crops[1], crops[2], crops[3]), E_UNEXPECTED);
}

TEST_F(ImageStream, IsEditedUnderTheEyesOfOthers)
{
    const KOVCheckLog log;
    Listen(raster_);
    const KOVIAnnImageStreamEditor_var editor = raster_;
    double horizontal = 0, vertical = 0;
    EXPECT_EQ(editor->GetScale(horizontal, vertical), S_OK);
    EXPECT_EQ(horizontal, 100);
    // Reading through the editor isn't recorded.
    EXPECT_EQ(TakeLog(), "");
    EXPECT_EQ(editor->SetScale(30, 40), S_OK);
    EXPECT_EQ(TakeLog(), "recorded ");
    EXPECT_EQ(editor->SetCrop(0, 0, 0, 200), E_INVALIDARG);
    // The edit is recorded even though its value is refused and the crop stays as it was, so a
    // record doesn't mean that something changed.
    EXPECT_EQ(TakeLog(), "recorded ");
    EXPECT_EQ(Describe(raster_), "3 100 50 30 40 0 0 0 0 stretched");
}

TEST_F(ImageStream, IsNotMadeOfTheWrongPicture)
{
    const KOVCheckLog log;
    const int before = container_->GetNumberOfFeatures();
    KOVBaseUnknown_var stream = view_;
    EXPECT_EQ(KOVAnnRasterImageStreamFactory(container_).CreateRasterImage(MakeVectorImage(7, 8), stream),
              E_UNEXPECTED);
    EXPECT_FALSE(stream);
    // The refused picture must leave no half-made feature behind in the container.
    EXPECT_EQ(container_->GetNumberOfFeatures(), before);
    EXPECT_EQ(KOVAnnVectorImageStreamFactory(nullptr).CreateVectorImage(MakeVectorImage(7, 8), stream), E_UNEXPECTED);
}

} // namespace
