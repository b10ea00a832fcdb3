/*
 * Turns the bytes of an input into edits of one set of drawings and, after each edit, aborts with
 * the history and the fault if there is one.
 */
#include "../drawings/RandomDrawings.h"
#include "KOVOMModule.h"
#include <algorithm>
#include <cstdio>

// Whatever is done to drawings, they show what is there.

extern "C" int LLVMFuzzerInitialize(int*, char***) { return KOVLoadLibrary(KOV_LIBRARY); }

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, std::size_t size)
{
    RandomDrawings drawings;
    RandomDrawings::Edit edit;
    // At most 60 edits are made; left-over bytes too few for a whole edit are ignored.
    const unsigned char* const end = data + std::min<std::size_t>(size, 60 * edit.size());
    for (; std::size_t(end - data) >= edit.size(); data += edit.size()) {
        std::copy_n(data, edit.size(), edit.begin());
        drawings.Make(edit);
        const std::string fault = drawings.FindFault();
        if (fault.empty()) continue;
        std::fprintf(stderr, "%s\n%s\n", drawings.GetHistory().c_str(), fault.c_str());
        std::abort();
    }
    return 0;
}
