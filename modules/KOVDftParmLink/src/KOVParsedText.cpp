/*
 * Parses a text into groups with its own copy of the shared header, and restores that copy before
 * encoding them.
 */
#include "KOVParsedText.h"
#include "KOVCheck.h"
#include "KOVDrwTextRTFParserServices.h"

KOVParsedText::KOVParsedText(KOVBaseUnknown* text) : text_(text)
{
    if (!KOVCheckHandle(text_) || !KOVCheckSuccess(text_->GetEncodedString(richText_))) return;
    KOVDrwHeaderGroup& header = *KOVDrwTextRTFParserServices::GetHeaderGroup();
    // Otherwise fonts and colours of the text parsed before would stay in the tables.
    header.Clean();
    KOVDrwTextRTFParserServices::Parse(richText_, groups);
    header_ = header;
}

HRESULT KOVParsedText::Store()
{
    *KOVDrwTextRTFParserServices::GetHeaderGroup() = header_;
    KOVUnicodeString richText;
    KOVDrwTextRTFParserServices::EncodeString(groups, richText);
    return text_->SetEncodedString(richText);
}
