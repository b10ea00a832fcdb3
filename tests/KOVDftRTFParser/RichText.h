#pragma once
#include "KOVDrwHeaderGroup.h"
#include "KOVDrwTextRTFParserServices.h"
#include <ostream>

/// Reads a text as if it were the only one: with a clean header.
inline KOVDrwTextGroups ReadRichText(const KOVUnicodeString& richText)
{
    KOVDrwTextRTFParserServices::GetHeaderGroup()->Clean();
    KOVDrwTextGroups groups;
    KOVDrwTextRTFParserServices::Parse(richText, groups);
    return groups;
}

inline std::string WriteRichText(const KOVListPtrKOVDrwTextGroup& groups,
                                 int mode = KOVDrwTextRTFParserServices::EncodeText)
{
    KOVUnicodeString richText;
    KOVDrwTextRTFParserServices::EncodeString(groups, richText, mode);
    return richText.ConvertToUTF8();
}

inline std::string WriteGroup(const KOVDrwTextGroup& group)
{
    KOVUnicodeString richText;
    group.EncodeGroup(richText);
    return richText.ConvertToUTF8();
}

/// A property as a real value or as a string.
template <class Value> Value GetParam(const KOVDrwTextGroup& group, KOVDrwTextProperty property)
{
    Value value{};
    group.GetParam(property, value);
    return value;
}

/// What a failed comparison shows.
inline void PrintTo(const KOVDrwTextGroup& group, std::ostream* out)
{
    *out << WriteGroup(group) << " up to " << group.GetEndPosition();
}
