/*
 * Keeps the content of a text as one rich text string in its attributes and works on it as a list
 * of groups. A change checks its range and value first, then parses the string into groups_,
 * alters the groups and encodes them back through StoreGroups; a refused change stores nothing.
 * parsed_ holds the string that belongs to groups_, so that readers can tell whether another parse
 * is needed. Fonts and colours sit in a header group shared between texts, which is why writers
 * parse afresh before they encode. Incoming links and application keys stay fields only where they
 * fit this text.
 */
#include "KOVDrwTextAdapter.h"
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVDrwATSServices.h"
#include "KOVDrwHeaderGroup.h"
#include "KOVDrwParserGroup.h"
#include "KOVDrwTextRTFParserServices.h"
#include "KOVDrwTextTemplateServices.h"
#include "KOVIAnnApplicativeTextModel.h"
#include "KOVIDftAnnDataFromStd.h"
#include "KOVIDrwParmLink.h"
#include "KOVIDrwParmLinks.h"
#include "KOVIDrwParmLinksMediator.h"
#include "KOVIDrwStandard.h"
#include "KOVIDrwTextModelObservable.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeptSelection.h"
#include "KOVKeysDrwText.h"
#include "KOVParsedText.h"
#include <set>
#include <tuple>
#include <utility>

namespace Keys = KOVKeySetDraftCatalog;

namespace {

/// What stands for a value of the text itself: content that comes from elsewhere numbers the links and keys of another.
class OwnFields {
public:
    OwnFields(KOVBaseUnknown* text, const KOVListPtrKOVDrwTextGroup& shown)
    {
        // Collects number and characters of the fields now shown, then those of the links' stored
        // values, so that content with either the shown or the stored value of a link is
        // recognised.
        for (const KOVDrwTextGroup* group : shown)
            for (const KOVDrwTextProperty kind : Kinds) Add(kind, group->GetParam(kind), group->GetString());
        const KOVIDrwParmLinks_var owner{text};
        const KOVISpecAttrAccess_var attributes{text};
        const KOVListValKOVIDrwParmLink_var links = owner ? owner->GetParmLinks() : KOVListValKOVIDrwParmLink_var();
        if (links.IsEmpty() || !attributes) return;
        int definition = 0;
        for (const KOVUnicodeString& each : attributes->GetStringList(Keys::DrwTextDefinitionList)) {
            const KOVIDrwParmLink_var link = links.GetAt(KOVDrwATSServices::ExtractLinkIndex(each));
            KOVDrwTextGroup value;
            KOVUnicodeString stored;
            // Counted before a definition can be skipped, since the number is its place in the
            // list: if the second of three has no link, the others are still 1 and 3.
            ++definition;
            if (!link || Failed(link->GetStoredValue(stored))) continue;
            value.SetValue(stored);
            Add(PropertyVariable, definition, value.GetString());
        }
    }

    /// Makes plain text of what is no field of the text. Answers whether it did.
    bool MakePlain(KOVDrwTextGroup& group) const
    {
        bool isPlain = false;
        for (const KOVDrwTextProperty kind : Kinds) {
            const int number = group.GetParam(kind), none = KOVDrwTextGroup().GetParam(kind);
            // Number and characters must both match. With field 2 showing 12.5, a group numbered 2
            // that reads 7 loses its number and keeps 7 as plain characters.
            if (number == none || fields_.count({kind, number, group.GetString()})) continue;
            group.SetParam(kind, none);
            isPlain = true;
        }
        return isPlain;
    }

    static bool AreIn(const KOVUnicodeString& richText)
    {
        return richText.SearchSubString(u"\\qxindex") >= 0 || richText.SearchSubString(u"\\appKey") >= 0;
    }

private:
    static constexpr KOVDrwTextProperty Kinds[] = {PropertyVariable, PropertyApplicationKey};

    void Add(KOVDrwTextProperty kind, int number, const KOVUnicodeString& characters)
    {
        fields_.emplace(kind, number, characters);
    }

    std::set<std::tuple<int, int, KOVUnicodeString>> fields_;
};

/// The font that draws a symbol: mathematical characters stand in the first one only.
KOVUnicodeString GetSymbolFont(const KOVUnicodeString& symbol, const KOVUnicodeString& standard)
{
    const KOVUnicodeChar character = symbol.IsEmpty() ? KOVUnicodeChar() : symbol[0];
    // An empty symbol counts as mathematical. Under ISO, U+2264 gives SYM1.font and U+00D8 gives
    // SYM2.font; under a standard other than ISO and JIS both give SYM1.font.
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
    // The groups are dropped before the state changes, and the next method that needs them parses
    // the string again.
    CleanListOfGroup();
    return KOVDrwAnnotationAdapter::ChangeComponentState(from, to, context);
}

void KOVDrwTextAdapter::AfterUndoRedo()
{
    // Undo can change the stored string behind the groups, so they go before observers are told
    // and may ask for them.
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
    const bool hasFields = OwnFields::AreIn(richText);
    // The present groups must match the stored string, because they become the fields that the new
    // content is compared with.
    if (hasFields) InitListOfGroup();
    const KOVDrwTextGroups before = std::exchange(groups_, KOVDrwTextGroups());
    KOVDrwTextRTFParserServices::GetHeaderGroup()->Clean();
    // A string that cannot be read leaves the stored one untouched, and the groups read so far are
    // dropped.
    if (!KOVDrwParserGroup::Read(richText, groups_)) return CleanListOfGroup(), E_INVALIDARG;
    bool isChanged = false;
    if (hasFields) {
        const OwnFields fields(this, before);
        for (KOVDrwTextGroup* group : groups_) isChanged |= fields.MakePlain(*group);
    }
    // Unchanged content is stored as it came rather than encoded anew, so its spelling stays.
    if (!isChanged) return StoreContent(richText);
    KOVDrwParserGroup::ManageRCInGroup(groups_);
    KOVDrwParserGroup::CompressList(groups_, 1, 0);
    KOVUnicodeString taken;
    KOVDrwTextRTFParserServices::EncodeString(groups_, taken);
    return StoreContent(taken);
}

HRESULT KOVDrwTextAdapter::StoreContent(const KOVUnicodeString& richText)
{
    // Drops the groups, as they need not match the string about to be stored; the next use parses
    // it.
    CleanListOfGroup();
    return ValuateEncodedString(richText);
}

HRESULT KOVDrwTextAdapter::ValuateEncodedString(const KOVUnicodeString& richText)
{
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    // An equal string is not written, so the attribute is left alone and the associated type
    // stays.
    if (attributes->GetString(Keys::DrwTextRTFString) == richText) return S_OK;
    attributes->SetString(Keys::DrwTextRTFString, richText);
    if (!KOVDrwTextRTFParserServices::IsStringEncodingLinkTemplate(richText))
        KOVDrwTextTemplateServices::UnsetAssociatedType(this);
    return S_OK;
}

HRESULT KOVDrwTextAdapter::StoreGroups()
{
    // Encoding into parsed_ keeps it equal to the stored string, so RefreshListOfGroup can go on
    // using groups_ without a parse.
    parsed_.Clear();
    KOVDrwTextRTFParserServices::EncodeString(groups_, parsed_);
    return ValuateEncodedString(parsed_);
}

HRESULT KOVDrwTextAdapter::GetListOfGroup(KOVListPtrKOVDrwTextGroup*& groups)
{
    InitListOfGroup();
    // The caller gets the member list itself. The groups in it are deleted by the next parse, so
    // pointers to them must not be kept across calls to this text.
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
    // The header is emptied before the parse, otherwise fonts and colours of the text parsed last
    // would remain in it.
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
    // (0, 0) is the whole text. For a string so are a start of 0, as in (0, 5), and a reversed
    // range, as in (7, 3); a whole text cuts no value. (3, 0) is neither and is checked.
    const bool isWholeText = (!start && !end) || (use == WritesString && (!start || (end && start > end)));
    return use != ReadsProperty && !isWholeText && KOVDrwParserGroup::CutsValue(groups_, start, end) ? E_FAIL : S_OK;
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

void KOVDrwTextAdapter::KeepOffHidden(int& start, int& end)
{
    RefreshListOfGroup();
    KeepOffHidden(groups_, start, end);
}

HRESULT KOVDrwTextAdapter::SetStringAt(const KOVUnicodeString& text, int start, int end)
{
    // Only a true range is moved off hidden characters. A start of 0 or a reversed range must
    // reach the checks as given, where it stands for the whole text.
    if (start && (!end || start <= end)) KeepOffHidden(start, end);
    if (Failed(DoPreCheckGrpInsecable(start, end, WritesString)) || Failed(DoPreCheckString(text, start, end)))
        return E_FAIL;
    return SetStringAtWithoutCheck(text, start, end);
}

HRESULT KOVDrwTextAdapter::SetStringAtWithoutCheck(const KOVUnicodeString& text, int start, int end)
{
    InitListOfGroup();
    // SetString takes the whole text as (0, 1): both (0, 0) and (7, 3) become that, while (4, 0)
    // and (2, 5) pass unchanged.
    const bool isWholeText = (!start && !end) || (end && start > end);
    KOVDrwParserGroup::SetString(groups_, isWholeText ? 0 : start, isWholeText ? 1 : end, text);
    return StoreGroups();
}

HRESULT KOVDrwTextAdapter::InsertTextGroup(const KOVDrwTextGroup& group, int start, int end)
{
    // The copy guards against a group of this very list, which the parse in TakeOver deletes.
    KOVDrwTextGroup copy = group;
    TakeOver(copy);
    return InsertField(copy, start, end);
}

void KOVDrwTextAdapter::TakeOver(KOVDrwTextGroup& group)
{
    if (!group.HasVariable() && !group.HasAppKey()) return;
    // Font and colour are taken before the parse empties the shared header, and given back after
    // it.
    const KOVDrwFontAndColor look(group);
    InitListOfGroup();
    OwnFields(this, groups_).MakePlain(group);
    look.GiveTo(group);
}

HRESULT KOVDrwTextAdapter::InsertField(const KOVDrwTextGroup& field, int start, int end)
{
    if (!KOVDrwParserGroup::Takes(field)) return E_INVALIDARG;
    KOVDrwTextGroup copy = field; // which may be one of the list
    const KOVDrwFontAndColor look(field);
    // The checks may parse the text, so the copy and its look must exist by now. A refused
    // insertion leaves the stored string as it was.
    if (Failed(CheckInsertion(copy.GetString(KOVDrwTextGroup::WithEnd), start, end))) return E_FAIL;
    InitListOfGroup();
    look.GiveTo(copy);
    KOVDrwParserGroup::InsertGroup(groups_, copy, start, end);
    return StoreGroups();
}

/// Unlike a string, what is put in place of (0, 0) goes behind the text.
HRESULT KOVDrwTextAdapter::CheckInsertion(const KOVUnicodeString& characters, int& start, int& end)
{
    // Hidden characters are left first, since the later checks must see the range that will be
    // written. start and end change for the caller too.
    KeepOffHidden(start, end);
    const bool isTaken = Succeeded(DoPreCheckGrpInsecable(start, end, InsertsLink)) &&
                         Succeeded(DoPreCheckString(characters, start, end));
    return isTaken ? S_OK : E_FAIL;
}

HRESULT KOVDrwTextAdapter::InsertSymbol(const KOVUnicodeString& symbol, int start, int end,
                                        const KOVUnicodeString& font)
{
    KOVIDftAnnDataFromStd_var standard;
    if (Failed(GetStandardData(standard))) return E_UNEXPECTED;
    if (Failed(CheckInsertion({}, start, end))) return E_FAIL;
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
    if (Failed(CheckInsertion({}, start, end))) return E_FAIL;
    InitListOfGroup();
    const HRESULT result = KOVDrwParserGroup::SetSymbol(groups_, symbol, standard, start, end);
    return result == S_OK ? StoreGroups() : result;
}

// --- properties of characters

template <class Value>
HRESULT KOVDrwTextAdapter::WriteParameter(KOVDrwTextProperty property, int start, int end, const Value& value)
{
    // The tests come before the parse and the change, so a refusal leaves the text alone. The
    // answers tell them apart: E_INVALIDARG for the value, E_FAIL for a range that cuts a field,
    // E_NOTIMPL for a property that is not taken.
    if (!KOVDrwParserGroup::Takes(property, value)) return E_INVALIDARG;
    // Whole lines are justified, which cut no value.
    if (property != PropertyJustification && Failed(DoPreCheckGrpInsecable(start, end, WritesProperty))) return E_FAIL;
    const HRESULT check = DoPreCheckParam(property, start, end);
    if (Failed(check) || check == KOV_S_NOTHANDLED) return E_NOTIMPL;
    InitListOfGroup();
    ChooseCharacters(groups_, property, false, start, end);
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

/// Whether characters can become a field with that number, or none: the text would give it to the next link or key.
bool KOVDrwTextAdapter::HasField(KOVDrwTextProperty kind, int number)
{
    // The number must point to an existing definition: with three, 3 is taken and 4 is refused.
    // Numbers of 0 or less are let through.
    if (kind == PropertyVariable && number > 0) {
        const KOVISpecAttrAccess_var attributes(this);
        return attributes && number <= attributes->GetListSize(Keys::DrwTextDefinitionList);
    }
    // -1 stands for no key. Otherwise the number counts from 1, so 0 is refused, and without a
    // model the list is empty and refuses any number.
    if (kind == PropertyApplicationKey && number != -1) {
        const KOVIAnnApplicativeTextModel_var model(this);
        KOVListValKOVUnicodeString keys;
        if (model) model->GetListOfKeys(keys);
        return number >= 1 && number <= keys.Size();
    }
    return true;
}

HRESULT KOVDrwTextAdapter::SetParameterOnSubString(KOVDrwTextProperty property, int start, int end, int value)
{
    if (!HasField(property, value)) return E_INVALIDARG;
    return WriteParameter(property, start, end, value);
}

// A property that the check leaves unhandled is answered by DoGetValueForParam, and uniform then
// keeps what the caller put in. Otherwise mixed characters give KOV_S_NOVALUE with uniform 0.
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
    ChooseCharacters(groups_, property, true, start, end);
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
    // For example -3 becomes 3. KOV_S_NOVALUE counts as a success, so the value of mixed
    // characters loses its sign too.
    if (property == PropertyFrame && Succeeded(result)) value = std::abs(value); // the sign says where it ends
    return result;
}

HRESULT KOVDrwTextAdapter::ApplyScale(KOVDrwTextProperty property, double factor)
{
    if (!KOVDrwParserGroup::Takes(property, factor)) return E_INVALIDARG;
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
    KOVUnicodeString before, now;
    GetEncodedString(before);
    const HRESULT result = DoUpdateValuesAppKey(excluded);
    GetEncodedString(now);
    // Observers are told also when the update failed but the string changed, as can happen if a
    // key has no value.
    if (result == S_OK || now != before) KOVAnnModelToolbox::DispatchModify(this);
    return result;
}

HRESULT KOVDrwTextAdapter::DoUpdateValuesAppKey(const KOVBaseUnknown_var& excluded)
{
    const KOVIAnnApplicativeTextModel_var model(this);
    KOVListValKOVUnicodeString keys;
    if (model) model->GetListOfKeys(keys);
    // A text without keys or without a model has nothing to update; S_FALSE keeps
    // UpdateValuesAppKey from telling observers.
    if (keys.IsEmpty()) return S_FALSE;
    // A copy is changed: the value of a key may come from this very text or another, which is parsed meanwhile.
    InitListOfGroup();
    KOVParsedText text(groups_);
    // Taken before the values change, because their lengths may differ afterwards; Restore then
    // works with the groups as updated.
    const KOVKeptSelection selection(this, text.groups);
    const HRESULT result = model->UpdateGroupValues(text.groups, excluded);
    // A key without a value keeps what it showed; the others have theirs.
    const bool isShown = result != S_FALSE && (Succeeded(result) || result == E_FAIL);
    // S_OK and E_FAIL store the copy; S_FALSE and other failures store nothing and go through as
    // they are.
    const HRESULT stored = isShown ? ValuateEncodedString(text.Encode()) : result;
    // The member groups need not show the new values, so they are dropped; text holds its own for
    // the selection.
    CleanListOfGroup();
    if (isShown && Succeeded(stored)) selection.Restore(text.groups);
    return Failed(stored) ? stored : result;
}

void KOVDrwTextAdapter::RefreshValues()
{
    // Links come before keys, so the key update parses the string as the links left it. It calls
    // DoUpdateValuesAppKey directly, which dispatches no modification itself, unlike
    // UpdateValuesAppKey.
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
