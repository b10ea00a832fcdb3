/*
 * Hands out the current header group: that of the innermost live HeaderScope, or else a shared one
 * that is made on first demand.
 */
#include "KOVDrwTextRTFParserServices.h"
#include "KOVDrwHeaderGroup.h"
#include <utility>

namespace {

std::unique_ptr<KOVDrwHeaderGroup> SharedHeader;
KOVDrwHeaderGroup* HeaderInItsPlace = nullptr;

} // namespace

KOVDrwHeaderGroup* KOVDrwTextRTFParserServices::GetHeaderGroup()
{
    if (HeaderInItsPlace) return HeaderInItsPlace;
    if (!SharedHeader) SharedHeader = std::make_unique<KOVDrwHeaderGroup>();
    return SharedHeader.get();
}

void KOVDrwTextRTFParserServices::DeleteHeaderGroup() { SharedHeader.reset(); }

KOVDrwTextRTFParserServices::HeaderScope::HeaderScope(KOVDrwHeaderGroup& header)
    : outer_(std::exchange(HeaderInItsPlace, &header))
{
}

// Scopes must end in the reverse order of their making, or a pointer to a header already gone
// could come back.
KOVDrwTextRTFParserServices::HeaderScope::~HeaderScope() { HeaderInItsPlace = outer_; }

bool KOVDrwTextRTFParserServices::IsStringEncodingLinkTemplate(const KOVUnicodeString& richText)
{
    return richText.SearchSubString(u"\\qxtmpl-") >= 0;
}
