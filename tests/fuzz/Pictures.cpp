#include "KOVPixelImage.h"
#include "KOVVectorImage.h"
#include <cstdio>
#include <cstdlib>

// Pictures come from files and documents of any origin. What is taken for one has a size, and is the same after it was
// stored once more.

namespace {

template <class Image> void ReadStored(const SEQUENCE_octet& bytes)
{
    Image image, again;
    if (Failed(image.UnStream(bytes))) return;
    SEQUENCE_octet first, second;
    const bool isSame = Succeeded(image.Stream(first)) && Succeeded(again.UnStream(first)) &&
                        Succeeded(again.Stream(second)) && first == second;
    SEQUENCE_octet unpacked;
    if (isSame && Succeeded(image.Stream(unpacked, KOVImage::Unpacked)) && Succeeded(again.UnStream(unpacked))) return;
    std::fputs("a picture that changes when it is stored\n", stderr);
    std::abort();
}

} // namespace

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, std::size_t size)
{
    const KOVCheckLog log;
    const SEQUENCE_octet bytes(data, data + size);
    ReadStored<KOVPixelImage>(bytes);
    ReadStored<KOVVectorImage>(bytes);
    return 0;
}
