#pragma once
#include "KOVAnnImageStreamFactory.h"
#include "KOVCheck.h"
#include "KOVIAnnImageStream.h"
#include "KOVIAnnImageStreamEditor.h"
#include "KOVPixelImage.h"
#include "KOVPngFile.h"
#include "KOVVectorImage.h"
#include "TestDrawing.h"
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <unistd.h>

/// A grey picture, each row a little darker.
inline KOVPixelImage_var MakePixelImage(int width, int height, float xPixelSize, float yPixelSize)
{
    KOVPngFile png;
    png.width = width, png.height = height;
    for (int y = 0; y < height; ++y) (png.rows += '\0').append(std::size_t(width), char(255 - y));
    return new KOVPixelImage(png.Write(), width, height, xPixelSize, yPixelSize);
}

/// A picture with a line from the lower left to the upper right.
inline KOVVectorImage_var MakeVectorImage(int width, int height)
{
    const std::string name = std::filesystem::temp_directory_path() / ("KOVPictures" + std::to_string(getpid()));
    const std::string w = std::to_string(width), h = std::to_string(height);
    std::ofstream(name) << "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" + w + "mm\" height=\"" + h +
                               "mm\" viewBox=\"0 0 " + w + " " + h + "\"><path stroke=\"black\" d=\"M0 " + h + "L" + w +
                               " 0\"/></svg>";
    const KOVVectorImage_var image = KOVVectorImage::CreateFromFile(name);
    std::remove(name.c_str());
    return image;
}

/// A drawing that keeps a picture of pixels, 100 x 50, and one of lines, 100 x 50.
class Pictures : public TestDrawing {
protected:
    static KOVBaseUnknown_var Keep(const KOVPixelImage_var& image, const KOVIContainer_var& container)
    {
        KOVBaseUnknown_var stream;
        EXPECT_EQ(KOVAnnRasterImageStreamFactory(container).CreateRasterImage(image, stream), S_OK);
        return stream;
    }
    static KOVBaseUnknown_var Keep(const KOVVectorImage_var& image, const KOVIContainer_var& container)
    {
        KOVBaseUnknown_var stream;
        EXPECT_EQ(KOVAnnVectorImageStreamFactory(container).CreateVectorImage(image, stream), S_OK);
        return stream;
    }

    const KOVISpecObject_var raster_ = Keep(MakePixelImage(200, 100, 0.5f, 0.5f), container_),
                             vector_ = Keep(MakeVectorImage(100, 50), container_);
};
