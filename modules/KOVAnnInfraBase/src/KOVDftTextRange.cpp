#include "KOVDftTextRange.h"
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVIDftAnnDataFromStd.h"
#include "KOVIDrwPrivateText.h"
#include "KOVIDrwStandard.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwText.h"

KOVDftTextRange::KOVDftTextRange(const KOVISpecAttrAccess_var& feature, const KOVISpecAttrKey* key, int entry,
                                 int start, int end)
    : feature_(feature), key_(key), entry_(entry)
{
    Select(start, end);
}

KOVDftTextRange::KOVDftTextRange(int start, int end, const KOVDftTextRange& parent)
    : KOVDftTextRange(parent.feature_, parent.key_, parent.entry_, start, end)
{
}

bool KOVDftTextRange::HoldsTexts() const { return key_->GetElementKind() == KOVAttributeKind::String; }

HRESULT KOVDftTextRange::GetEncodedString(KOVUnicodeString& richText)
{
    if (!KOVCheckTrue(feature_ && key_)) return E_UNEXPECTED;
    if (!HoldsTexts()) return E_FAIL;
    if (key_->GetKind() == KOVAttributeKind::List)
        richText = feature_->GetStringList(key_).GetAt(entry_);
    else
        richText = feature_->GetString(key_);
    return S_OK;
}

HRESULT KOVDftTextRange::SetEncodedString(const KOVUnicodeString& richText)
{
    if (!KOVCheckTrue(feature_ && key_)) return E_UNEXPECTED;
    if (!HoldsTexts()) return E_FAIL;
    if (key_->GetKind() != KOVAttributeKind::List) {
        const KOVIDrwPrivateText_var text = feature_; // which knows what it may hold
        const bool isItsContent = text && key_ == KOVKeySetDraftCatalog::DrwTextRTFString;
        return isItsContent ? text->SetEncodedString(richText) : feature_->SetString(key_, richText);
    }

    const int size = feature_->GetListSize(key_);
    if (entry_ < 1) return E_FAIL;
    if (entry_ <= size) return feature_->SetString(key_, richText, entry_);
    KOVListValKOVUnicodeString texts = feature_->GetStringList(key_);
    texts.Resize(entry_);
    texts[entry_] = richText;
    feature_->SetStringList(key_, texts);
    return entry_ == size + 1 ? S_OK : E_FAIL;
}

HRESULT KOVDftTextRange::Load(KOVUnicodeString& richText)
{
    return GetEncodedString(richText) == E_UNEXPECTED ? E_UNEXPECTED : S_OK;
}

HRESULT KOVDftTextRange::Store(const KOVUnicodeString& richText)
{
    const HRESULT result = SetEncodedString(richText);
    if (const KOVIDrwPrivateText_var text = feature_) text->CleanListOfGroup();
    return result;
}

HRESULT KOVDftTextRange::GetSelection(int& start, int& end)
{
    if (!Read()) return E_UNEXPECTED;
    start = GetStart(), end = GetEnd();
    return S_OK;
}

KOVIDftAnnDataFromStd_var KOVDftTextRange::GetStandardData()
{
    KOVIDrwStandard_var standard;
    if (!KOVCheckSuccess(KOVAnnModelToolbox::GetStandard(feature_.GetObject(), standard))) return nullptr;
    const KOVIDftAnnDataFromStd_var data = standard;
    return KOVCheckHandle(data) ? data : nullptr;
}

HRESULT KOVDftTextRange::GetStandard(KOVUnicodeString& name)
{
    const KOVIDftAnnDataFromStd_var data = GetStandardData();
    name = data ? data->GetStandardName() : KOVUnicodeString();
    return data ? S_OK : E_UNEXPECTED;
}
