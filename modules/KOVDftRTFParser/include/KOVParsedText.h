#pragma once
#include "KOVDrwHeaderGroup.h"
#include "KOVDrwTextRTFParserServices.h"

/// A rich text by itself: its groups, and the fonts and colours that these number. It is a value, which can be kept,
/// copied and changed whatever else is parsed meanwhile.
///
/// A group knows the numbers of its font and colour, and looks them up in tables that all texts share. So what gets or
/// sets fonts and colours belongs into `Use`; all else may be done with `groups` directly:
///
///     KOVParsedText text(richText);
///     text.Use([](KOVListPtrKOVDrwTextGroup& groups) {
///         KOVDrwParserGroup::SetParameter(groups, PropertyFont, 0, 0, KOVUnicodeString("Courier"));
///     });
///     richText = text.Encode();
class KOVParsedText {
public:
    /// No text, not even an empty one: without groups.
    KOVParsedText() = default;
    /// Has a group at least, however malformed the text.
    explicit KOVParsedText(const KOVUnicodeString& richText);
    /// A copy of groups that number the shared fonts and colours, as those of the text that was parsed last.
    explicit KOVParsedText(const KOVListPtrKOVDrwTextGroup& parsed);
    /// Whether a rich text can be read, and characters can be like that.
    static bool IsWhole(const KOVUnicodeString& richText);

    KOVUnicodeString Encode() const;
    const KOVDrwHeaderGroup& GetHeader() const { return header_; }

    /// Does something with the groups while the shared fonts and colours are those of this text, and answers what that
    /// answers. It may use other parsed texts too, but nothing that parses into the shared tables, as texts do that are
    /// asked for their list of groups.
    template <class Action> auto Use(Action action)
    {
        const KOVDrwTextRTFParserServices::HeaderScope scope(header_);
        return action(groups);
    }

    template <class Predicate> bool HasGroup(Predicate predicate) const
    {
        for (const KOVDrwTextGroup* group : groups)
            if (predicate(*group)) return true;
        return false;
    }

    KOVDrwTextGroups groups;

private:
    KOVDrwHeaderGroup header_;
};
