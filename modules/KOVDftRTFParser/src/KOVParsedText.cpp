/*
 * Parses rich text into groups with a header of its own, and encodes both into rich text again.
 */
#include "KOVParsedText.h"
#include "KOVDrwParserGroup.h"

using Services = KOVDrwTextRTFParserServices;

KOVParsedText::KOVParsedText(const KOVUnicodeString& richText)
{
    // Must stand before the parse: GetHeaderGroup gives header_ only while this scope lives.
    const Services::HeaderScope scope(header_);
    Services::Parse(richText, groups);
}

KOVParsedText::KOVParsedText(const KOVListPtrKOVDrwTextGroup& parsed)
    : groups(parsed), header_(*Services::GetHeaderGroup())
{
}

bool KOVParsedText::IsWhole(const KOVUnicodeString& richText)
{
    KOVParsedText text;
    const Services::HeaderScope scope(text.header_);
    return KOVDrwParserGroup::Read(richText, text.groups);
}

KOVUnicodeString KOVParsedText::Encode() const
{
    KOVUnicodeString richText;
    Services::EncodeString(groups, header_, richText);
    return richText;
}
