#include "KOVParsedText.h"

using Services = KOVDrwTextRTFParserServices;

KOVParsedText::KOVParsedText(const KOVUnicodeString& richText)
{
    const Services::HeaderScope scope(header_);
    Services::Parse(richText, groups);
}

KOVParsedText::KOVParsedText(const KOVListPtrKOVDrwTextGroup& parsed)
    : groups(parsed), header_(*Services::GetHeaderGroup())
{
}

KOVUnicodeString KOVParsedText::Encode() const
{
    KOVUnicodeString richText;
    Services::EncodeString(groups, header_, richText);
    return richText;
}
