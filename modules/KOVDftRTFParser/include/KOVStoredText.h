#pragma once
#include "KOVIDrwPrivateText.h"
#include "KOVParsedText.h"

/// The text of a feature, parsed apart from the groups that the feature itself keeps, to be changed and stored.
class KOVStoredText : public KOVParsedText {
public:
    /// Has no groups when the text can't be read, which is reported.
    explicit KOVStoredText(KOVBaseUnknown* text);

    /// Writes the groups into the feature.
    HRESULT Store() { return Store(Encode()); }
    /// Writes back what stood there, whatever happened to the text since.
    HRESULT Restore() { return Store(richText_); }

private:
    HRESULT Store(const KOVUnicodeString& richText);

    const KOVIDrwPrivateText_var text_;
    KOVUnicodeString richText_;
};
