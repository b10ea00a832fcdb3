#include "KOVDrwTextRTFParserServices.h"
#include "KOVDrwHeaderGroup.h"

namespace {

std::unique_ptr<KOVDrwHeaderGroup> SharedHeader;

} // namespace

KOVDrwHeaderGroup* KOVDrwTextRTFParserServices::GetHeaderGroup()
{
    if (!SharedHeader) SharedHeader = std::make_unique<KOVDrwHeaderGroup>();
    return SharedHeader.get();
}

void KOVDrwTextRTFParserServices::DeleteHeaderGroup() { SharedHeader.reset(); }

bool KOVDrwTextRTFParserServices::IsStringEncodingLinkTemplate(const KOVUnicodeString& richText)
{
    return richText.SearchSubString(u"\\qxtmpl-") >= 0;
}
