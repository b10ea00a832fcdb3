#pragma once
#include "CORBAAny.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVImage);

/// A kept picture, all of it in properties of its feature. A derived class knows one kind of picture.
class KOVAnnImageStreamAdapter : public KOVBaseUnknown {
public:
    using KOVBaseUnknown::KOVBaseUnknown;

    // --- KOVIAnnImageStream
    HRESULT SetImage(const KOVBaseUnknown_var& picture);
    HRESULT GetImage(KOVBaseUnknown_var& picture);
    HRESULT SetImageFormat(int format);
    HRESULT GetImageFormat(int& format);
    HRESULT GetImageSize(double& width, double& height);
    HRESULT SetCrop(double left, double right, double top, double bottom);
    HRESULT GetCrop(double& left, double& right, double& top, double& bottom);
    HRESULT SetScale(double horizontal, double vertical);
    HRESULT GetScale(double& horizontal, double& vertical);
    HRESULT Reset() { return E_NOTIMPL; }
    HRESULT SetStretchMode(bool stretch);
    HRESULT GetStretchMode(bool& stretch);
    HRESULT SetLockRatio(bool lock);
    HRESULT GetLockRatio(bool& lock);

protected:
    struct Encoded {
        SEQUENCE_octet bytes;
        double width = 0, height = 0; ///< natural size of the picture
    };
    /// E_INVALIDARG for a picture of another kind.
    virtual HRESULT EncodeImage(const KOVBaseUnknown_var& picture, int format, Encoded& encoded) = 0;
    /// A picture without content, which can read the bytes.
    virtual KOVImage_var MakeImage() = 0;
    virtual int GetDefaultImageFormat() = 0;
    virtual bool IsImageFormatSupported(int format) = 0;

private:
    KOVImage_var tested_; ///< the picture as it was read last, which others have too
};
