/*
 * Keeps a parsed copy of a rich text and stores it again in encoded form. Between OpenEdition and
 * CloseEdition changes gather in the copy, and Write stores nothing until the edition closes.
 */
#include "KOVRichTextRange.h"
#include "KOVCheck.h"

KOVParsedText* KOVRichTextRange::Read()
{
    KOVUnicodeString richText;
    // Once read in an edition, the copy isn't compared with the stored text, which would discard
    // the changes if that differed.
    if (!isRead_ || !isEdited_) {
        if (Failed(Load(richText))) return nullptr;
        isRead_ = isRead_ && richText == read_;
    }
    if (!isRead_) {
        text_ = KOVParsedText(richText);
        read_ = richText;
        isRead_ = true;
    }
    if (const int length = GetLength(text_.groups); coversText_ && length) Select(1, length);
    return &text_;
}

HRESULT KOVRichTextRange::Write()
{
    if (isEdited_) return S_FALSE;
    isRead_ = false; // groups that look the same become one
    return Store(text_.Encode());
}

void KOVRichTextRange::Clean()
{
    text_ = {};
    isRead_ = false;
}

HRESULT KOVRichTextRange::OpenEdition()
{
    if (!KOVCheckTrue(!isEdited_)) return E_UNEXPECTED;
    isRead_ = false; // others may have changed the text since
    isEdited_ = true;
    return S_OK;
}

HRESULT KOVRichTextRange::CloseEdition()
{
    if (!KOVCheckTrue(isEdited_)) return E_UNEXPECTED;
    // Must precede the reset of isEdited_, for the same reason.
    const bool isThere = Read();
    isEdited_ = false;
    return isThere ? Write() : E_UNEXPECTED;
}
