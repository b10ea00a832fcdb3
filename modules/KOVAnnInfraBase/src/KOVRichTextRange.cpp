#include "KOVRichTextRange.h"
#include "KOVCheck.h"
#include "KOVDrwTextRTFParserServices.h"

using Parser = KOVDrwTextRTFParserServices;

KOVListPtrKOVDrwTextGroup* KOVRichTextRange::Read()
{
    KOVUnicodeString richText;
    if (!isRead_ || !isEdited_) {
        if (Failed(Load(richText))) return nullptr;
        isRead_ = isRead_ && richText == read_;
    }
    if (!isRead_) {
        Clean();
        Parser::GetHeaderGroup()->Clean();
        Parser::Parse(richText, groups_);
        header_ = *Parser::GetHeaderGroup();
        read_ = richText;
        isRead_ = true;
    }
    *Parser::GetHeaderGroup() = header_;
    if (!start_ && !end_) {
        int start = 0, end = 0, first, last;
        if (const int length = KOVDrwParserGroup::LocateGroup(groups_, start, end, first, last)) Select(1, length);
    }
    return &groups_;
}

HRESULT KOVRichTextRange::Write()
{
    header_ = *Parser::GetHeaderGroup();
    if (isEdited_) return S_FALSE;
    KOVUnicodeString richText;
    Parser::EncodeString(groups_, richText);
    isRead_ = false; // groups that look the same became one
    return Store(richText);
}

void KOVRichTextRange::Clean()
{
    DeleteTextGroups(groups_);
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
    const bool isThere = Read();
    isEdited_ = false;
    return isThere ? Write() : E_UNEXPECTED;
}
