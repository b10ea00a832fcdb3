#pragma once
#include "CORBAAny.h"
#include "KOV2DCustomRep.h"
#include "KOVCheck.h"
#include <string>

KOV_DECLARE_HANDLE(KOVImage);

/// A picture, kept as the file that it is in. It may come from anywhere: one that is too large, truncated or no picture
/// at all is refused, and the reason reported, when its file is read and when its stored form is.
class KOVImage : public KOVBaseUnknown {
    KOV_CLASS(KOVImage, KOVBaseUnknown)
public:
    /// Of a file, and of the pixels in it, in bytes: enough for 8192 x 8192 pixels in colour.
    static constexpr std::size_t MaximumSize = 1u << 28;

    /// How pixels are stored; lines know one way only.
    enum StreamFormat : int { Packed = 4, Unpacked = 5 };
    /// Appends the picture so that `UnStream` reads one that looks the same; nothing for a picture without content, nor
    /// in an unknown format.
    virtual HRESULT Stream(SEQUENCE_octet& bytes, int format = Packed) const = 0;
    /// Becomes the picture that was written; E_FAIL, and unchanged, for any other bytes. A file that another picture
    /// has too isn't tested once more, which takes long with a photo.
    virtual HRESULT UnStream(const SEQUENCE_octet& bytes, const KOVImage* tested = nullptr) = 0;

    const std::string& GetFile() const { return file_; }
    /// The address that a page shows the picture by, with the whole file in it.
    std::string GetDataAddress() const;

protected:
    KOVImage() = default;
    explicit KOVImage(const std::string& file) : file_(file) {}
    bool IsPage() const { return !file_.empty() && file_[0] != '\x89'; }

    /// False, and reported, for a file that is too large, empty or can't be read.
    static bool ReadFile(const std::string& name, std::string& file);
    /// Reports what is wrong with a file; true for nothing.
    static bool IsGood(const char* fault, KOVSourcePlace place = KOVSourcePlace::Here());
    static void Write(SEQUENCE_octet& bytes, std::string_view kind, std::initializer_list<float> numbers,
                      std::string_view file);
    /// False, and reported, when the bytes weren't written with that kind and so many finite numbers.
    static bool Read(const SEQUENCE_octet& bytes, std::string_view kind, std::initializer_list<float*> numbers,
                     std::string& file);

    std::string file_;
};

/// A picture within a box, of which a window is seen.
class KOV2DImageGP : public KOVGraphicPrimitive {
    KOV_CLASS(KOV2DImageGP, KOVGraphicPrimitive)
public:
    KOV2DImageGP(const KOVImage_var& image, const KOV2DBoundingBox& whole, const KOV2DBoundingBox& window)
        : image_(image), whole_(whole), window_(window)
    {
    }
    /// Whether both boxes have an area.
    static bool IsVisible(const KOV2DBoundingBox& whole, const KOV2DBoundingBox& window);
    const KOVImage_var& GetImage() const { return image_; }
    const KOV2DBoundingBox& GetWhole() const { return whole_; }
    KOV2DOutlines GetOutlines() const override { return {}; }
    KOV2DBoundingBox GetBox() const override { return window_; }
    bool IsLine() const override { return false; }

private:
    const KOVImage_var image_;
    const KOV2DBoundingBox whole_, window_;
};
