#include "../KOVDftRTFParser/TextEdits.h"
#include <cstdio>

// Edits by range lose and misplace no character, whatever their order: each byte decides on something in an edit.

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, std::size_t size)
{
    EditedText text;
    const unsigned char* const end = data + size;
    while (data != end) {
        text.Edit([&](int count) { return data == end ? 0 : *data++ % count; });
        const std::string fault = text.FindFault();
        if (fault.empty()) continue;
        std::fprintf(stderr, "%s\n", fault.c_str());
        std::abort();
    }
    return 0;
}
