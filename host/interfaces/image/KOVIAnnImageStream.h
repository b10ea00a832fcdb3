#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnImageStream);
KOV_DECLARE_HANDLE(KOVIAnnRasterImageStream);
KOV_DECLARE_HANDLE(KOVIAnnVectorImageStream);

/// A picture that is kept in a drawing, and how it is presented.
class KOVIAnnImageStream : public KOVBaseUnknown {
    KOV_INTERFACE_WITH_ID(KOVIAnnImageStream, KOVBaseUnknown,
                          {0x9B184FEB, 0xD900, 0x4498, {0xA1, 0xE4, 0xCE, 0xBD, 0xE5, 0xD9, 0x14, 0xB8}})
public:
    /// Takes a picture in, in the current format; E_INVALIDARG, and nothing changed, for one of another kind.
    virtual HRESULT SetImage(const KOVBaseUnknown_var& picture) = 0;
    /// A new picture, equal to the one taken in; E_UNEXPECTED when there is none.
    virtual HRESULT GetImage(KOVBaseUnknown_var& picture) = 0;
    /// How the next picture is kept: 3 packed or 1 unpacked for pixels, 2 for lines.
    virtual HRESULT SetImageFormat(int format) = 0;
    virtual HRESULT GetImageFormat(int& format) = 0;
    /// The natural size of the picture; 0 without one.
    virtual HRESULT GetImageSize(double& width, double& height) = 0;
    /// What is cut away, each in percent of the picture, from 0 to less than 100.
    virtual HRESULT SetCrop(double left, double right, double top, double bottom) = 0;
    virtual HRESULT GetCrop(double& left, double& right, double& top, double& bottom) = 0;
    /// In percent of the natural size, from 0 on.
    virtual HRESULT SetScale(double horizontal, double vertical) = 0;
    virtual HRESULT GetScale(double& horizontal, double& vertical) = 0;
    virtual HRESULT Reset() = 0;
    /// Whether the picture fills the frame that holds it; otherwise the frame follows the picture.
    virtual HRESULT SetStretchMode(bool stretch) = 0;
    virtual HRESULT GetStretchMode(bool& stretch) = 0;
    /// For those who edit the scales.
    virtual HRESULT SetLockRatio(bool lock) = 0;
    virtual HRESULT GetLockRatio(bool& lock) = 0;
};

class KOVIAnnRasterImageStream : public KOVIAnnImageStream {
    KOV_INTERFACE_WITH_ID(KOVIAnnRasterImageStream, KOVIAnnImageStream,
                          {0xDB5B32E0, 0xC281, 0x4683, {0x93, 0xFE, 0xF7, 0xD8, 0x70, 0x23, 0x7C, 0x04}})
};

class KOVIAnnVectorImageStream : public KOVIAnnImageStream {
    KOV_INTERFACE_WITH_ID(KOVIAnnVectorImageStream, KOVIAnnImageStream,
                          {0xFBDC039E, 0x59A9, 0x4A5C, {0xAC, 0x06, 0x9C, 0xE1, 0x15, 0xA4, 0xC3, 0x76}})
};
