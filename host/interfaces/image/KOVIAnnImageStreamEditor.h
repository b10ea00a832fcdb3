#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnImageStreamEditor);

/// The operations of `KOVIAnnImageStream` for those who edit a picture that is shown: each change, also one that is
/// refused, is told as a modification. Whatever has this interface is a picture.
class KOVIAnnImageStreamEditor : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnImageStreamEditor, KOVBaseUnknown)
public:
    virtual HRESULT SetImage(const KOVBaseUnknown_var& picture) = 0;
    virtual HRESULT GetImage(KOVBaseUnknown_var& picture) = 0;
    virtual HRESULT SetImageFormat(int format) = 0;
    virtual HRESULT GetImageFormat(int& format) = 0;
    virtual HRESULT GetImageSize(double& width, double& height) = 0;
    virtual HRESULT SetCrop(double left, double right, double top, double bottom) = 0;
    virtual HRESULT GetCrop(double& left, double& right, double& top, double& bottom) = 0;
    virtual HRESULT SetScale(double horizontal, double vertical) = 0;
    virtual HRESULT GetScale(double& horizontal, double& vertical) = 0;
    virtual HRESULT Reset() = 0;
    virtual HRESULT SetStretchMode(bool stretch) = 0;
    virtual HRESULT GetStretchMode(bool& stretch) = 0;
    virtual HRESULT SetLockRatio(bool lock) = 0;
    virtual HRESULT GetLockRatio(bool& lock) = 0;
};
