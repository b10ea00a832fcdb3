#pragma once
#include "KOVIContainer.h"

KOV_DECLARE_HANDLE(KOVISpecObject);

/// Keeps pictures in a drawing, each as a feature that texts and cells can show; made for one call.
class KOVAnnImageStreamFactory {
public:
    KOVAnnImageStreamFactory(const KOVAnnImageStreamFactory&) = delete;

protected:
    enum StreamType { Raster, Vector };
    explicit KOVAnnImageStreamFactory(const KOVIContainer_var& container);
    ~KOVAnnImageStreamFactory() = default;
    /// E_UNEXPECTED, and nothing left behind, when the picture isn't of that type.
    HRESULT CreateImageStream(StreamType type, const KOVBaseUnknown_var& picture, KOVBaseUnknown_var& stream) const;

private:
    const KOVIContainer_var container_;
};

class KOVAnnRasterImageStreamFactory : public KOVAnnImageStreamFactory {
public:
    explicit KOVAnnRasterImageStreamFactory(const KOVIContainer_var& container) : KOVAnnImageStreamFactory(container) {}
    /// Takes a `KOVPixelImage`.
    HRESULT CreateRasterImage(const KOVBaseUnknown_var& picture, KOVBaseUnknown_var& stream) const
    {
        return CreateImageStream(Raster, picture, stream);
    }
};

class KOVAnnVectorImageStreamFactory : public KOVAnnImageStreamFactory {
public:
    explicit KOVAnnVectorImageStreamFactory(const KOVIContainer_var& container) : KOVAnnImageStreamFactory(container) {}
    /// Takes a `KOVVectorImage`.
    HRESULT CreateVectorImage(const KOVBaseUnknown_var& picture, KOVBaseUnknown_var& stream) const
    {
        return CreateImageStream(Vector, picture, stream);
    }
};
