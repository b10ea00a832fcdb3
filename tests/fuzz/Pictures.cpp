#include "KOVPixelImage.h"
#include "KOVSvgFile.h"
#include "KOVVectorImage.h"
#include <cstdio>
#include <cstdlib>

// Pictures come from files and documents of any origin. What is taken for one has a size, is the same after it was
// stored once more, and a page is one too as others show it.

namespace {

[[noreturn]] void Fail(const char* reason)
{
    std::fputs(reason, stderr);
    std::abort();
}

template <class Image> void ReadStored(const SEQUENCE_octet& bytes)
{
    Image image, again;
    if (Failed(image.UnStream(bytes))) return;
    SEQUENCE_octet first, second;
    const bool isSame = Succeeded(image.Stream(first)) && Succeeded(again.UnStream(first)) &&
                        Succeeded(again.Stream(second)) && first == second;
    SEQUENCE_octet unpacked;
    if (isSame && Succeeded(image.Stream(unpacked, KOVImage::Unpacked)) && Succeeded(again.UnStream(unpacked))) return;
    Fail("a picture that changes when it is stored\n");
}

} // namespace

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, std::size_t size)
{
    const KOVCheckLog log;
    const SEQUENCE_octet bytes(data, data + size);
    ReadStored<KOVPixelImage>(bytes);
    ReadStored<KOVVectorImage>(bytes);
    KOVVectorImage page;
    if (Succeeded(page.UnStream(bytes)) && KOVSvgFile().Read(KOVSvgFile::Refine(page.GetFile())))
        Fail("a page that nobody can show\n");
    return 0;
}
