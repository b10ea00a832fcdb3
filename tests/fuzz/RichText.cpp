#include "KOVDrwHeaderGroup.h"
#include "KOVDrwTextRTFParserServices.h"
#include <cstdio>
#include <cstdlib>

// Stored texts come from documents of any origin: the reader has to take every string.

namespace {

using Services = KOVDrwTextRTFParserServices;

void Check(bool condition, const char* what)
{
    if (condition) return;
    std::fprintf(stderr, "%s\n", what);
    std::abort();
}

KOVUnicodeString Rewrite(const KOVUnicodeString& richText)
{
    Services::GetHeaderGroup()->Clean();
    KOVDrwTextGroups groups;
    Services::Parse(richText, groups);

    Check(!groups.IsEmpty(), "a text without groups");
    int end = 0;
    for (const KOVDrwTextGroup* group : groups)
        Check(group->GetEndPosition() == (end += group->GetLength()), "a group at a wrong position");

    KOVUnicodeString written;
    Services::EncodeString(groups, written);
    return written;
}

} // namespace

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, std::size_t size)
{
    // The first writing may leave out what the stored form doesn't know; from then on nothing changes any more.
    const KOVUnicodeString written = Rewrite(Rewrite(KOVUnicodeString(std::u16string(data, data + size))));
    Check(Rewrite(written) == written, "a text that changes when it is read and written");
    return 0;
}
