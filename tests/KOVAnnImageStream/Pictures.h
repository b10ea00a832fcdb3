/*
 * Supplies the tests of image streams with two small pictures and a drawing that already holds
 * both. The pictures are kept through the factories that the tests examine, one overload of Keep
 * for each sort. Both measure 100 x 50, so the same expectations can serve either.
 */
#pragma once
#include "KOVAnnImageStreamFactory.h"
#include "KOVCheck.h"
#include "KOVIAnnImageStream.h"
#include "KOVIAnnImageStreamEditor.h"
#include "KOVPixelImage.h"
#include "KOVPngFile.h"
#include "MakeVectorImage.h"
#include "TestDrawing.h"

/// A grey picture, each row a little darker.
inline KOVPixelImage_var MakePixelImage(int width, int height, float xPixelSize, float yPixelSize)
{
    KOVPngFile png;
    png.width = width, png.height = height;
    // A PNG row starts with a byte for its filter, 0 for none, followed here by one byte for each
    // pixel. Row 0 is 255 and row 99 is 156.
    for (int y = 0; y < height; ++y) (png.rows += '\0').append(std::size_t(width), char(255 - y));
    return new KOVPixelImage(png.Write(), width, height, xPixelSize, yPixelSize);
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

    // The pixels cover 200 x 0.5 by 100 x 0.5, which is 100 x 50.
    const KOVISpecObject_var raster_ = Keep(MakePixelImage(200, 100, 0.5f, 0.5f), container_),
                             vector_ = Keep(MakeVectorImage(100, 50), container_);
};
