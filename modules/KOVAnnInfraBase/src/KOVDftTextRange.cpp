/*
 * Gives access to a stretch of characters in a text attribute of a feature, which may be a single
 * string or one entry of a list. The rich text is loaded from the attribute, worked on as parsed
 * groups and stored again. Where the attribute is the content of a drawing text, the feature's
 * KOVIAnnPrivateText interface also has its say: it picks characters, keeps the range off hidden
 * ones and stores the content. Other attributes do without these steps. Positions count from 1,
 * and an end just before the start marks an empty range.
 */
#include "KOVDftTextRange.h"
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVIAnnPrivateText.h"
#include "KOVIDftAnnDataFromStd.h"
#include "KOVIDrwPrivateText.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwText.h"

KOVDftTextRange::KOVDftTextRange(const KOVISpecAttrAccess_var& feature, const KOVISpecAttrKey* key, int entry,
                                 int start, int end)
    : feature_(feature), key_(key), entry_(entry)
{
    if (end > 0) start = std::max(start, 1);
    // A start without an end is a place between characters: (3, 0) becomes 3 to 2, an empty range
    // before the third character. (0, 5) becomes 1 to 5, while (0, 0) is passed on as it is.
    Select(start, start > 0 && end == 0 ? start - 1 : end);
}

KOVDftTextRange::KOVDftTextRange(int start, int end, const KOVDftTextRange& parent)
    : KOVDftTextRange(parent.feature_, parent.key_, parent.entry_, start, end)
{
}

bool KOVDftTextRange::IsContentOfText() const { return key_ == KOVKeySetDraftCatalog::DrwTextRTFString; }
// A null handle here is how the other methods learn that the attribute has no hidden characters or
// rules of its own.
KOVIAnnPrivateText_var KOVDftTextRange::GetContentOf() const { return IsContentOfText() ? feature_ : nullptr; }
bool KOVDftTextRange::HoldsTexts() const { return key_->GetElementKind() == KOVAttributeKind::String; }

HRESULT KOVDftTextRange::GetEncodedString(KOVUnicodeString& richText)
{
    if (!KOVCheckHandle(feature_) || !KOVCheckPointer(key_)) return E_UNEXPECTED;
    if (!HoldsTexts()) return E_FAIL;
    if (key_->GetKind() == KOVAttributeKind::List)
        richText = feature_->GetStringList(key_).GetAt(entry_);
    else
        richText = feature_->GetString(key_);
    return S_OK;
}

HRESULT KOVDftTextRange::SetEncodedString(const KOVUnicodeString& richText)
{
    if (!KOVCheckHandle(feature_) || !KOVCheckPointer(key_)) return E_UNEXPECTED;
    if (!HoldsTexts()) return E_FAIL;
    if (key_->GetKind() != KOVAttributeKind::List) {
        const KOVIDrwPrivateText_var text = IsContentOfText() ? feature_ : nullptr; // which knows what it may hold
        return text ? text->SetEncodedString(richText) : feature_->SetString(key_, richText);
    }

    const int size = feature_->GetListSize(key_);
    // Entries count from 1. An existing entry is replaced in place, which spares rewriting the
    // list.
    if (entry_ < 1) return E_FAIL;
    if (entry_ <= size) return feature_->SetString(key_, richText, entry_);
    KOVListValKOVUnicodeString texts = feature_->GetStringList(key_);
    texts.Resize(entry_);
    texts[entry_] = richText;
    feature_->SetStringList(key_, texts);
    // Compares with the size from before the list grew. With 2 entries, writing the third gives
    // S_OK; writing the fifth is also stored, with new entries between, but answers E_FAIL.
    return entry_ == size + 1 ? S_OK : E_FAIL;
}

HRESULT KOVDftTextRange::Load(KOVUnicodeString& richText)
{
    // An attribute that holds no texts is not an error when loading: richText stays as it came. A
    // missing feature or key is.
    return GetEncodedString(richText) == E_UNEXPECTED ? E_UNEXPECTED : S_OK;
}

HRESULT KOVDftTextRange::Store(const KOVUnicodeString& richText)
{
    const KOVIAnnPrivateText_var content = GetContentOf();
    const HRESULT result = content ? content->StoreContent(richText) : SetEncodedString(richText);
    // Follows the storing, whether it succeeded or not, so that the feature does not go on with
    // groups from the former text.
    if (const KOVIDrwPrivateText_var text = feature_) text->CleanListOfGroup();
    return result;
}

void KOVDftTextRange::ChooseCharacters(const KOVListPtrKOVDrwTextGroup& groups, KOVDrwTextProperty property,
                                       bool isRead, int& start, int& end)
{
    if (const KOVIAnnPrivateText_var content = GetContentOf())
        content->ChooseCharacters(groups, property, isRead, start, end);
}

// Moves the bounds off hidden characters. The content expects an empty range as end 0, so 4 to 3
// goes in as (4, 0) and, if the start stays, comes back as 4 to 3. A start of 0 is left alone.
void KOVDftTextRange::KeepToSeen(const KOVParsedText& text, int& start, int& end) const
{
    const KOVIAnnPrivateText_var content = GetContentOf();
    if (!content || !start) return;
    if (end < start) end = 0;
    content->KeepOffHidden(text.groups, start, end);
    if (!end) end = start - 1;
}

HRESULT KOVDftTextRange::GetSelection(int& start, int& end)
{
    const KOVParsedText* const parsed = Read();
    if (!parsed) return E_UNEXPECTED;
    // Works on copies, so the range itself keeps its bounds even where they cover hidden
    // characters.
    start = GetStart(), end = GetEnd();
    KeepToSeen(*parsed, start, end);
    return S_OK;
}

void KOVDftTextRange::GetHidden(KOVUnicodeString& before, KOVUnicodeString& behind)
{
    const KOVParsedText* const parsed = Read();
    const int length = parsed ? GetLength(parsed->groups) : 0;
    if (!length) return;
    // Starts with the whole text and lets KeepToSeen narrow it; what falls away at either end is
    // the hidden part. Of 10 characters with 3 to 8 seen, before gets 1 to 2 and behind gets 9 to
    // 10. For an empty text both strings stay untouched.
    int start = 1, end = length;
    KeepToSeen(*parsed, start, end);
    if (start > 1) KOVDrwParserGroup::GetString(parsed->groups, 1, start - 1, nullptr, before);
    if (end < length) KOVDrwParserGroup::GetString(parsed->groups, end + 1, length, nullptr, behind);
}

HRESULT KOVDftTextRange::CheckString(const KOVUnicodeString& text, int& start, int& end)
{
    const KOVParsedText* const parsed = Read();
    if (!parsed) return E_UNEXPECTED;
    const KOVIAnnPrivateText_var content = GetContentOf();
    // The bounds are moved first, because the checks below must judge the characters that will
    // really be replaced. The caller gets the moved bounds back.
    if (content) content->KeepOffHidden(parsed->groups, start, end);
    if (KOVDrwParserGroup::CutsValue(parsed->groups, start, end)) return E_FAIL;
    return content ? content->CheckString(text, start, end) : S_OK;
}

void KOVDftTextRange::TakeOver(KOVDrwTextGroup& group)
{
    if (const KOVIAnnPrivateText_var content = GetContentOf()) content->TakeOver(group);
}

HRESULT KOVDftTextRange::GetString(KOVUnicodeString& text)
{
    const KOVIDftAnnDataFromStd_var standard = GetStandardData();
    int start = 0, end = 0;
    if (!standard || Failed(GetSelection(start, end))) return E_UNEXPECTED;
    text.Clear();
    // An empty range would ask for an end before its start, so it is answered with the cleared
    // text instead.
    if (end != start - 1) KOVDrwParserGroup::GetString(Read()->groups, start, end, standard, text);
    return S_OK;
}

HRESULT KOVDftTextRange::InsertSymbol(const KOVUnicodeString& symbol, int start, int end, bool extendsRange)
{
    if (!KOVCheckTrue(!symbol.IsEmpty())) return E_INVALIDARG;
    const KOVIDftAnnDataFromStd_var standard = GetStandardData();
    if (!standard) return E_UNEXPECTED;
    const auto insert = [&](KOVListPtrKOVDrwTextGroup& groups, int from, int to) {
        return KOVDrwParserGroup::SetSymbol(groups, symbol, standard, from, to);
    };
    // The text argument is empty because a symbol is not plain text. The same insertion serves
    // both ways; the flag decides whether the range grows with it.
    const HRESULT result = extendsRange ? Extend({}, start, end, insert) : Put({}, start, end, insert);
    return Succeeded(result) ? S_OK : result; // an edition stores it later
}

KOVIDftAnnDataFromStd_var KOVDftTextRange::GetStandardData()
{
    return KOVAnnModelToolbox::GetStandardData(feature_.GetObject());
}

HRESULT KOVDftTextRange::GetStandard(KOVUnicodeString& name)
{
    const KOVIDftAnnDataFromStd_var data = GetStandardData();
    name = data ? data->GetStandardName() : KOVUnicodeString();
    return data ? S_OK : E_UNEXPECTED;
}
