/*
 * Reads and parses the encoded string of a text, and writes new rich text back to it.
 */
#include "KOVStoredText.h"
#include "KOVCheck.h"
#include "KOVIAnnPrivateText.h"

KOVStoredText::KOVStoredText(KOVBaseUnknown* text) : text_(text)
{
    // After a null text or a failed read, nothing is parsed.
    if (!KOVCheckHandle(text_) || !KOVCheckSuccess(text_->GetEncodedString(richText_))) return;
    KOVParsedText::operator=(KOVParsedText(richText_));
}

HRESULT KOVStoredText::Store(const KOVUnicodeString& richText)
{
    const KOVIAnnPrivateText_var own = text_;
    return own ? own->StoreContent(richText) : text_->SetEncodedString(richText);
}
