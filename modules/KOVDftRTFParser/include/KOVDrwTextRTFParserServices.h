#pragma once
#include "KOVDrwTextGroup.h"

class KOVDrwHeaderGroup;

/// Reads and writes the rich text in which the content of every text is stored.
class KOVDrwTextRTFParserServices {
public:
    /// What EncodeString writes.
    enum EncodingMode : int { EncodeHeader = 0, EncodeGroups = 1, EncodeText = 2 };

    /// Appends the groups of a rich text to an empty list, whose owner deletes them, and enters its fonts and colours
    /// into the shared header group; clean that first to have them alone. A malformed text gives one default group,
    /// which it answers with false, and so does any text when only its header is read.
    static bool Parse(const KOVUnicodeString& richText, KOVListPtrKOVDrwTextGroup& groups, bool headerOnly = false);
    /// Writes the shared header group, the groups, or both.
    static void EncodeString(const KOVListPtrKOVDrwTextGroup& groups, KOVUnicodeString& richText,
                             int mode = EncodeText);
    /// With a header group of their own.
    static void EncodeString(const KOVListPtrKOVDrwTextGroup& groups, const KOVDrwHeaderGroup& header,
                             KOVUnicodeString& richText, int mode = EncodeText);

    /// The header group that all texts share; never null.
    static KOVDrwHeaderGroup* GetHeaderGroup();
    /// The next use makes a new one.
    static void DeleteHeaderGroup();
    /// Puts a header group in the place of the shared one for as long as it exists; `KOVParsedText` does so.
    class HeaderScope {
    public:
        explicit HeaderScope(KOVDrwHeaderGroup& header);
        ~HeaderScope();
        HeaderScope(const HeaderScope&) = delete;
        HeaderScope& operator=(const HeaderScope&) = delete;

    private:
        KOVDrwHeaderGroup* const outer_;
    };

    static bool IsStringEncodingLinkTemplate(const KOVUnicodeString& richText);
};
