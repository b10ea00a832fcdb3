#pragma once
#include "KOVDrwHeaderGroup.h"
#include "KOVIDrwPrivateText.h"

/// A text as it stands, parsed apart from the text's own groups: these can be changed and stored while other texts are
/// read in between.
class KOVParsedText {
public:
    /// Has no groups when the text can't be read, which is reported.
    explicit KOVParsedText(KOVBaseUnknown* text);

    template <class Predicate> bool HasGroup(Predicate predicate) const
    {
        for (const KOVDrwTextGroup* group : groups)
            if (predicate(*group)) return true;
        return false;
    }
    /// Writes the groups into the text.
    HRESULT Store();
    /// Writes back what stood there, whatever happened to the text since.
    HRESULT Restore() { return text_->SetEncodedString(richText_); }

    KOVDrwTextGroups groups;

private:
    const KOVIDrwPrivateText_var text_;
    KOVUnicodeString richText_;
    KOVDrwHeaderGroup header_; ///< the fonts and colours that the groups number
};
