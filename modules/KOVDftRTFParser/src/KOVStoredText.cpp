#include "KOVStoredText.h"
#include "KOVCheck.h"

KOVStoredText::KOVStoredText(KOVBaseUnknown* text) : text_(text)
{
    if (!KOVCheckHandle(text_) || !KOVCheckSuccess(text_->GetEncodedString(richText_))) return;
    KOVParsedText::operator=(KOVParsedText(richText_));
}
