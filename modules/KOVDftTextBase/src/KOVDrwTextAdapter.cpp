#include "KOVDrwTextAdapter.h"
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVDrwHeaderGroup.h"
#include "KOVDrwParserGroup.h"
#include "KOVDrwTextRTFParserServices.h"
#include "KOVDrwTextTemplateServices.h"
#include "KOVIAnnApplicativeTextModel.h"
#include "KOVIDftAnnDataFromStd.h"
#include "KOVIDrwParmLinksMediator.h"
#include "KOVIDrwStandard.h"
#include "KOVIDrwTextModelObservable.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeptSelection.h"
#include "KOVKeysDrwText.h"
#include "KOVParsedText.h"
#include <algorithm>
#include <utility>

namespace Keys = KOVKeySetDraftCatalog;

namespace {

bool IsUnbreakable(const KOVDrwTextGroup& group)
{
    return group.HasVariable() || group.HasAppText() || group.HasAppKey() || group.HasEAAttribute();
}

/// Links and application keys that a text doesn't have, because its new content comes from another one. Whoever makes a
/// new one enters it into the text first.
class ForeignFields {
public:
    ForeignFields(KOVBaseUnknown* text, const KOVUnicodeString& richText)
        : ForeignFields(text, GetHighestNumber(richText, u"\\qxindex"), GetHighestNumber(richText, u"\\appKey"))
    {
    }
    ForeignFields(KOVBaseUnknown* text, const KOVDrwTextGroup& group)
        : ForeignFields(text, group.GetVariableIndex(), group.GetParam(PropertyApplicationKey))
    {
    }

    explicit operator bool() const { return areThere_; }
    void MakePlain(KOVDrwTextGroup& group) const
    {
        if (group.GetVariableIndex() > links_) group.SetVariableIndex(0);
        if (group.GetParam(PropertyApplicationKey) > keys_) group.SetParam(PropertyApplicationKey, -1);
    }

private:
    /// By the highest numbers that the new content names.
    ForeignFields(KOVBaseUnknown* text, int links, int keys)
    {
        if (links <= 0 && keys <= 0) return; // as in most texts
        if (const KOVISpecAttrAccess_var attributes{text})
            links_ = attributes->GetListSize(Keys::DrwTextDefinitionList);
        KOVListValKOVUnicodeString names;
        if (const KOVIAnnApplicativeTextModel_var model{text}) model->GetListOfKeys(names);
        keys_ = names.Size();
        areThere_ = links > links_ || keys > keys_;
    }
    /// Of those behind a control word.
    static int GetHighestNumber(const KOVUnicodeString& richText, const KOVUnicodeString& word)
    {
        constexpr int MostDigits = 10;
        int highest = 0, number = 0;
        for (int at = richText.SearchSubString(word); at >= 0; at = richText.SearchSubString(word, at)) {
            at += word.GetLengthInChar();
            if (richText.GetSubString(at, MostDigits).ConvertToNum(number)) highest = std::max(highest, number);
        }
        return highest;
    }

    int links_ = 0, keys_ = 0; ///< that the text has
    bool areThere_ = false;
};

/// The font that draws a symbol: mathematical characters stand in the first one only.
KOVUnicodeString GetSymbolFont(const KOVUnicodeString& symbol, const KOVUnicodeString& standard)
{
    const KOVUnicodeChar character = symbol.IsEmpty() ? KOVUnicodeChar() : symbol[0];
    const bool isMathematical = !character || (character >= u'\u2200' && character <= u'\u22FF') ||
                                character == u'\u2332' || character == u'\u2333';
    return !isMathematical && (standard == "ISO" || standard == "JIS") ? "SYM2.font" : "SYM1.font";
}

} // namespace

int KOVDrwTextAdapter::Build()
{
    const int result = KOVDrwAnnotationAdapter::Build();
    KOVAnnModelToolbox::DispatchModify(this);
    return result;
}

void KOVDrwTextAdapter::Reset()
{
    KOVDrwAnnotationAdapter::Reset();
    InitListOfGroup();
}

HRESULT KOVDrwTextAdapter::ChangeComponentState(KOVComponentState from, KOVComponentState to, void* context)
{
    CleanListOfGroup();
    return KOVDrwAnnotationAdapter::ChangeComponentState(from, to, context);
}

void KOVDrwTextAdapter::AfterUndoRedo()
{
    CleanListOfGroup();
    const KOVIDrwTextModelObservable_var observable(this);
    if (!KOVCheckHandle(observable)) return;
    observable->NotifyAfterUndoRedo();
    DoRefreshGunRep();
}

// --- rich text and groups

HRESULT KOVDrwTextAdapter::GetEncodedString(KOVUnicodeString& richText)
{
    const KOVISpecAttrAccess_var attributes(this);
    if (!attributes) return E_FAIL;
    richText = attributes->GetString(Keys::DrwTextRTFString);
    return S_OK;
}

HRESULT KOVDrwTextAdapter::SetEncodedString(const KOVUnicodeString& richText)
{
    CleanListOfGroup();
    const ForeignFields foreign(this, richText);
    if (!foreign) return ValuateEncodedString(richText);
    KOVDrwTextRTFParserServices::GetHeaderGroup()->Clean();
    KOVDrwTextRTFParserServices::Parse(richText, groups_);
    for (KOVDrwTextGroup* group : groups_) foreign.MakePlain(*group);
    KOVDrwParserGroup::ManageRCInGroup(groups_);
    KOVDrwParserGroup::CompressList(groups_, 1, 0);
    return StoreGroups();
}

HRESULT KOVDrwTextAdapter::ValuateEncodedString(const KOVUnicodeString& richText)
{
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    if (attributes->GetString(Keys::DrwTextRTFString) == richText) return S_OK;
    attributes->SetString(Keys::DrwTextRTFString, richText);
    if (!KOVDrwTextRTFParserServices::IsStringEncodingLinkTemplate(richText))
        KOVDrwTextTemplateServices::UnsetAssociatedType(this);
    return S_OK;
}

HRESULT KOVDrwTextAdapter::StoreGroups()
{
    parsed_.Clear();
    KOVDrwTextRTFParserServices::EncodeString(groups_, parsed_);
    return ValuateEncodedString(parsed_);
}

HRESULT KOVDrwTextAdapter::GetListOfGroup(KOVListPtrKOVDrwTextGroup*& groups)
{
    InitListOfGroup();
    groups = &groups_;
    return S_OK;
}

HRESULT KOVDrwTextAdapter::CleanListOfGroup()
{
    DeleteTextGroups(groups_);
    return S_OK;
}

void KOVDrwTextAdapter::InitListOfGroup()
{
    CleanListOfGroup();
    KOVDrwTextRTFParserServices::GetHeaderGroup()->Clean();
    GetEncodedString(parsed_);
    KOVDrwTextRTFParserServices::Parse(parsed_, groups_);
}

/// For what needs no fonts and colours: parses the text only when it was changed by another way.
void KOVDrwTextAdapter::RefreshListOfGroup()
{
    const KOVISpecAttrAccess_var attributes(this);
    if (groups_.IsEmpty() || (attributes && attributes->GetString(Keys::DrwTextRTFString) != parsed_))
        InitListOfGroup();
}

HRESULT KOVDrwTextAdapter::DoPreCheckGrpInsecable(int start, int end, RangeUse use)
{
    RefreshListOfGroup();
    if (!KOVCheckTrue(!groups_.IsEmpty())) return E_UNEXPECTED;
    const int length = groups_[groups_.Size()]->GetEndPosition();
    const bool isWholeText = (!start && !end) || (use == WritesString && (!start || (end && start > end)));
    if (end && start > end) std::swap(start, end);
    if (use == ReadsProperty || isWholeText || !length || start > length) return S_OK;

    const bool isPlace = !end && use != ReadsString;
    int from = start, to = isPlace ? start : end, first, last;
    KOVDrwParserGroup::LocateGroup(groups_, from, to, first, last);
    const int firstStart = first > 1 ? groups_[first - 1]->GetEndPosition() + 1 : 1;
    const bool cutsFirst = from != firstStart && IsUnbreakable(*groups_[first]);
    const bool cutsLast = !isPlace && to != groups_[last]->GetEndPosition() && IsUnbreakable(*groups_[last]);
    return cutsFirst || cutsLast ? E_FAIL : S_OK;
}

HRESULT KOVDrwTextAdapter::GetStandardData(KOVIDftAnnDataFromStd_var& data)
{
    KOVIDrwStandard_var standard;
    if (!KOVCheckSuccess(GetStandard(standard)) || !KOVCheckHandle(standard)) return E_UNEXPECTED;
    data = standard;
    if (data) return S_OK;
    KOVAnnAssert("BOOL IS FALSE", "No Standard found");
    return E_UNEXPECTED;
}

// --- characters

HRESULT KOVDrwTextAdapter::GetStringAt(KOVUnicodeString& text, int start, int end)
{
    KOVIDftAnnDataFromStd_var standard;
    if (Failed(GetStandardData(standard))) return E_UNEXPECTED;
    if (Failed(DoPreCheckGrpInsecable(start, end, ReadsString))) return E_FAIL;
    KOVDrwParserGroup::GetString(groups_, start, end, standard, text);
    return S_OK;
}

HRESULT KOVDrwTextAdapter::GetStringAtWithoutCheck(KOVUnicodeString& text, int start, int end)
{
    return KOVDrwTextAdapter::GetStringAt(text, start, end);
}

HRESULT KOVDrwTextAdapter::SetStringAt(const KOVUnicodeString& text, int start, int end)
{
    if (Failed(DoPreCheckGrpInsecable(start, end, WritesString)) || Failed(DoPreCheckString(text, start, end)))
        return E_FAIL;
    return SetStringAtWithoutCheck(text, start, end);
}

HRESULT KOVDrwTextAdapter::SetStringAtWithoutCheck(const KOVUnicodeString& text, int start, int end)
{
    InitListOfGroup();
    const bool isWholeText = (!start && !end) || (end && start > end);
    KOVDrwParserGroup::SetString(groups_, isWholeText ? 0 : start, isWholeText ? 1 : end, text);
    return StoreGroups();
}

HRESULT KOVDrwTextAdapter::InsertTextGroup(const KOVDrwTextGroup& group, int start, int end)
{
    KOVDrwTextGroup copy = group; // which may be one of the list
    const KOVDrwFontAndColor look(group);
    const ForeignFields foreign(this, copy);
    if (foreign) foreign.MakePlain(copy);
    InitListOfGroup();
    look.GiveTo(copy);
    KOVDrwParserGroup::InsertGroup(groups_, copy, start, end);
    if (foreign) KOVDrwParserGroup::ManageRCInGroup(groups_);
    return StoreGroups();
}

HRESULT KOVDrwTextAdapter::InsertSymbol(const KOVUnicodeString& symbol, int start, int end,
                                        const KOVUnicodeString& font)
{
    KOVIDftAnnDataFromStd_var standard;
    if (Failed(GetStandardData(standard))) return E_UNEXPECTED;
    const KOVUnicodeString symbolFont = font.IsEmpty() ? GetSymbolFont(symbol, standard->GetStandardName()) : font;
    InitListOfGroup();
    const HRESULT result = KOVDrwParserGroup::InsertSymb(groups_, symbol, symbolFont, start, end);
    return Succeeded(result) ? StoreGroups() : result;
}

HRESULT KOVDrwTextAdapter::SetSymbol(const KOVUnicodeString& symbol, int start, int end)
{
    if (!KOVCheckTrue(!symbol.IsEmpty())) return E_INVALIDARG;
    KOVIDftAnnDataFromStd_var standard;
    if (Failed(GetStandardData(standard))) return E_UNEXPECTED;
    InitListOfGroup();
    const HRESULT result = KOVDrwParserGroup::SetSymbol(groups_, symbol, standard, start, end);
    return result == S_OK ? StoreGroups() : result;
}

// --- properties of characters

template <class Value>
HRESULT KOVDrwTextAdapter::WriteParameter(KOVDrwTextProperty property, int start, int end, const Value& value)
{
    if (Failed(DoPreCheckGrpInsecable(start, end, WritesProperty))) return E_FAIL;
    const HRESULT check = DoPreCheckParam(property, start, end);
    if (Failed(check) || check == KOV_S_NOTHANDLED) return E_NOTIMPL;
    InitListOfGroup();
    KOVDrwParserGroup::SetParameter(groups_, property, start, end, value);
    return StoreGroups();
}

HRESULT KOVDrwTextAdapter::SetParameterOnSubString(KOVDrwTextProperty property, int start, int end,
                                                   const KOVUnicodeString& value)
{
    return WriteParameter(property, start, end, value);
}

HRESULT KOVDrwTextAdapter::SetParameterOnSubString(KOVDrwTextProperty property, int start, int end, double value)
{
    return WriteParameter(property, start, end, value);
}

HRESULT KOVDrwTextAdapter::SetParameterOnSubString(KOVDrwTextProperty property, int start, int end, int value)
{
    return WriteParameter(property, start, end, value);
}

template <class Value>
HRESULT KOVDrwTextAdapter::ReadParameter(KOVDrwTextProperty property, int start, int end, Value& value, int& uniform)
{
    // What the shared header group tells of is that of the text parsed last.
    if (property == PropertyColor || property == PropertyFont || property == PropertyCharacterSpacing)
        InitListOfGroup();
    if (Failed(DoPreCheckGrpInsecable(start, end, ReadsProperty))) return E_FAIL;
    int from = start, to = end;
    const HRESULT check = DoPreCheckParam(property, from, to);
    if (check == KOV_S_NOTHANDLED) return DoGetValueForParam(property, value);
    if (check != S_OK) return Failed(check) ? check : E_NOTIMPL;

    bool isUniform = true;
    KOVDrwParserGroup::GetParameter(groups_, property, start, end, value, isUniform);
    uniform = isUniform;
    return isUniform ? S_OK : KOV_S_NOVALUE;
}

HRESULT KOVDrwTextAdapter::GetParameterOnSubString(KOVDrwTextProperty property, int start, int end,
                                                   KOVUnicodeString& value, int& uniform)
{
    return ReadParameter(property, start, end, value, uniform);
}

HRESULT KOVDrwTextAdapter::GetParameterOnSubString(KOVDrwTextProperty property, int start, int end, double& value,
                                                   int& uniform)
{
    return ReadParameter(property, start, end, value, uniform);
}

HRESULT KOVDrwTextAdapter::GetParameterOnSubString(KOVDrwTextProperty property, int start, int end, int& value,
                                                   int& uniform)
{
    const HRESULT result = ReadParameter(property, start, end, value, uniform);
    if (property == PropertyFrame && Succeeded(result)) value = std::abs(value); // the sign says where it ends
    return result;
}

HRESULT KOVDrwTextAdapter::ApplyScale(KOVDrwTextProperty property, double factor)
{
    int start = 0, end = 0;
    const HRESULT check = DoPreCheckParam(property, start, end);
    if (Failed(check) || check == KOV_S_NOTHANDLED) return E_NOTIMPL;
    InitListOfGroup();
    KOVDrwParserGroup::ApplyScaleOnGroup(groups_, property, factor);
    return StoreGroups();
}

// --- application keys

HRESULT KOVDrwTextAdapter::UpdateValuesAppKey(const KOVBaseUnknown_var& excluded)
{
    const HRESULT result = DoUpdateValuesAppKey(excluded);
    if (result == S_OK) KOVAnnModelToolbox::DispatchModify(this);
    return result;
}

HRESULT KOVDrwTextAdapter::DoUpdateValuesAppKey(const KOVBaseUnknown_var& excluded)
{
    const KOVIAnnApplicativeTextModel_var model(this);
    KOVListValKOVUnicodeString keys;
    if (model) model->GetListOfKeys(keys);
    if (keys.IsEmpty()) return S_FALSE;
    // A copy is changed: the value of a key may come from this very text or another, which is parsed meanwhile.
    InitListOfGroup();
    KOVParsedText text(groups_);
    const KOVKeptSelection selection(this, text.groups);
    HRESULT result = model->UpdateGroupValues(text.groups, excluded);
    const bool isShown = Succeeded(result) && result != S_FALSE;
    if (isShown) result = ValuateEncodedString(text.Encode());
    CleanListOfGroup();
    if (isShown && Succeeded(result)) selection.Restore(text.groups);
    return result;
}

void KOVDrwTextAdapter::RefreshValues()
{
    if (const KOVIDrwParmLinksMediator_var mediator = this) {
        mediator->CleanVariables();
        mediator->SynchronizeTextFromParmLinks();
    }
    DoUpdateValuesAppKey(nullptr);
}

HRESULT KOVDrwTextAdapter::CleanAppText()
{
    KOVCheckMessage("Shouldn't use KOVIDrwPrivateText::CleanAppText");
    return E_NOTIMPL;
}
