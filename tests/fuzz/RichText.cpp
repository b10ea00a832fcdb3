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

struct RewrittenText {
    std::u16string characters; ///< that the text shows, without its line feeds and tabs
    KOVUnicodeString richText;
};

RewrittenText Rewrite(const KOVUnicodeString& richText)
{
    Services::GetHeaderGroup()->Clean();
    KOVDrwTextGroups groups;
    Services::Parse(richText, groups);

    RewrittenText rewritten;
    Check(!groups.IsEmpty(), "a text without groups");
    int end = 0;
    for (const KOVDrwTextGroup* group : groups) {
        Check(group->GetEndPosition() == (end += group->GetLength()), "a group at a wrong position");
        KOVUnicodeString text = group->GetString();
        if (group->HasSymbol()) group->GetParam(PropertySymbol, text);
        rewritten.characters += text.GetView();
    }
    std::erase_if(rewritten.characters, [](char16_t c) { return c == u'\r' || c == u'\n' || c == u'\t'; });
    Services::EncodeString(groups, rewritten.richText);
    return rewritten;
}

} // namespace

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, std::size_t size)
{
    // The first writing may leave out what the stored form doesn't know; from then on nothing changes any more.
    const RewrittenText first = Rewrite(KOVUnicodeString(std::u16string(data, data + size)));
    const RewrittenText second = Rewrite(first.richText);
    Check(first.characters == second.characters, "a character that is lost when it is written and read");
    Check(Rewrite(second.richText).richText == second.richText, "a text that changes when it is read and written");
    return 0;
}
