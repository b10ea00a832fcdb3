/*
 * Inserts application texts and application keys into a text as groups that carry a number, lists
 * them and their values, and takes these marks off again. An application text is marked by its own
 * number, a key by its position in the list that the applicative text model keeps, so list and
 * groups have to change together. Inserting a key solves its value first, then adds it to the
 * list, writes the group, connects the key to its source and tells the observers. Cleaning brings
 * the current values into the groups before it drops marks, list and connections.
 */
#include "KOVAnnAppTextToolbox.h"
#include "KOVAttributeInfos.h"
#include "KOVBinding.h"
#include "KOVCaret.h"
#include "KOVCheck.h"
#include "KOVDibAnnServices.h"
#include "KOVDrwParserGroup.h"
#include "KOVIAnnApplicativeText.h"
#include "KOVIAnnApplicativeTextModel.h"
#include "KOVIAnnPrivateText.h"
#include "KOVIDrwPrivateText.h"
#include "KOVIDrwSubString.h"
#include "KOVIDrwTextModelObservable.h"
#include "KOVIInstanceAttributes.h"
#include "KOVStoredText.h"

namespace {

// Has no fields: what the methods share lies in the groups of the text and in the model, both
// reached through handles made from `this`.
class KOVEAnnApplicativeText : public KOVIAnnApplicativeText {
public:
    using KOVIAnnApplicativeText::KOVIAnnApplicativeText;

    HRESULT GetListOfAppTexts(KOVRawCollint& numbers) override;
    HRESULT InsertAppText(int number, const KOVUnicodeString& value) override;
    HRESULT GetListOfAppTextValues(KOVListValKOVUnicodeString& values) override;
    HRESULT InsertAppKey(const KOVUnicodeString& key) override;
    HRESULT GetListOfAppKeys(KOVListValKOVUnicodeString& keys) override;
    HRESULT GetListOfAppKeyValues(KOVListValKOVUnicodeString& values, int mode) override;
    HRESULT CleanAppText() override;
    HRESULT InsertDibAppKey(const KOVIDibAppKey_var& key) override;
    HRESULT GetListOfDibAppKeys(KOVListValKOVIDibAppKey_var& keys) override
    {
        return KOVAnnAppTextToolbox::GetListOfDibAppKey(this, keys);
    }

private:
    HRESULT GetGroups(KOVListPtrKOVDrwTextGroup*& groups);
    HRESULT Insert(KOVDrwTextProperty property, int number, const KOVUnicodeString& value, int start, int end);
    HRESULT InsertAppKeyGroup(const KOVUnicodeString& key, const KOVUnicodeString& value);
    HRESULT NotifyInsertion();
};

// After S_OK `groups` can be dereferenced without another test, but the list may still be empty.
HRESULT KOVEAnnApplicativeText::GetGroups(KOVListPtrKOVDrwTextGroup*& groups)
{
    const KOVIDrwPrivateText_var text(this);
    if (!KOVCheckHandle(text)) return E_UNEXPECTED;
    text->GetListOfGroup(groups);
    return KOVCheckPointer(groups) ? S_OK : E_UNEXPECTED;
}

// --- insertion

/// Puts a value in place of a range, looking like the characters there, or like the last ones at the end.
HRESULT KOVEAnnApplicativeText::Insert(KOVDrwTextProperty property, int number, const KOVUnicodeString& value,
                                       int start, int end)
{
    KOVListPtrKOVDrwTextGroup* groups = nullptr;
    if (Failed(GetGroups(groups))) return E_UNEXPECTED;
    const KOVIDrwSubString_var selection(this);
    KOVDrwTextGroup group;
    // The look at the caret comes first. Without one, 0 and 0 mean the end of the text, so `first`
    // stays at the last group, as lists count from 1; for another range LocateGroup finds the
    // group from `start`. In an empty text the group keeps the look it was made with.
    if (!KOVGetCaretLook(selection, group) && !groups->IsEmpty()) {
        int from = start, to = 0, first = groups->Size(), last = 0;
        if (start || end) KOVDrwParserGroup::LocateGroup(*groups, from, to, first, last);
        group = KOVDrwTextGroup((*groups)[first]->GetCharacterProperties());
    }
    group.SetValue(value);
    // The group is found again by this number, both when it is read and when the model updates it.
    group.SetParam(property, number);
    const KOVIAnnPrivateText_var text(this);
    if (!KOVCheckHandle(text) || Failed(text->InsertField(group, start, end))) return E_FAIL;
    // A value of 3 characters put in at 5 gives 5 - 1 + 3 = 7, the position of its last character.
    KOVMoveCaretBehind(selection, start - 1 + group.GetLength());
    return S_OK;
}

HRESULT KOVEAnnApplicativeText::NotifyInsertion()
{
    const KOVIDrwTextModelObservable_var observable(this);
    if (!KOVCheckHandle(observable)) return E_UNEXPECTED;
    observable->NotifyAfterParmLinkInsertion();
    return S_OK;
}

HRESULT KOVEAnnApplicativeText::InsertAppText(int number, const KOVUnicodeString& value)
{
    // Relies on the order of the constants: the numbers from KOVAppTextUser to KOVAppTextYear are
    // taken, both ends included.
    if (!KOVCheckTrue(number >= KOVAppTextUser && number <= KOVAppTextYear) || !KOVCheckTrue(!value.IsEmpty()))
        return E_UNEXPECTED;
    const KOVIDrwSubString_var selection(this);
    if (!KOVCheckHandle(selection)) return E_UNEXPECTED;
    int start = 0, end = 0;
    if (Failed(selection->GetSelection(start, end, 0))) return E_FAIL;
    const HRESULT result = Insert(PropertyApplicationText, number, value, start, end);
    // Observers hear of the insertion only once the group is in the text.
    return Succeeded(result) ? NotifyInsertion() : result;
}

/// A key stays in the list only with its group.
HRESULT KOVEAnnApplicativeText::InsertAppKeyGroup(const KOVUnicodeString& key, const KOVUnicodeString& value)
{
    const KOVIDrwSubString_var selection(this);
    const KOVIAnnApplicativeTextModel_var model(this);
    if (!KOVCheckHandle(selection) || !KOVCheckHandle(model)) return E_UNEXPECTED;
    int start = 0, end = 0, position = -1;
    selection->GetSelection(start, end, 0);
    // The key goes first because the group has to store its position.
    if (Failed(model->AddKey(key, position))) return E_UNEXPECTED;
    const HRESULT result = Insert(PropertyApplicationKey, position, value, start, end);
    // The new key is the last of the list, so taking it away moves no other key and the positions
    // in the other groups stay right.
    if (Failed(result)) model->RemoveKey(position);
    return result;
}

HRESULT KOVEAnnApplicativeText::InsertAppKey(const KOVUnicodeString& key)
{
    const KOVIAnnApplicativeTextModel_var model(this);
    if (!KOVCheckTrue(!key.IsEmpty()) || !KOVCheckHandle(model)) return E_UNEXPECTED;
    KOVUnicodeString value;
    KOVIInstanceAttributes_var plmAttributes;
    // Solved before anything is changed, so a key that can't be solved leaves list and text as
    // they were. The attributes found on the way are kept for ConnectKey, which listens through
    // them.
    if (!KOVCheckSuccess(KOVAnnAppTextToolbox::SolveKeyAndRetrievePLMContext(this, key, value, plmAttributes)))
        return E_UNEXPECTED;
    if (Failed(InsertAppKeyGroup(key, value))) return E_FAIL;
    model->ConnectKey(key, plmAttributes);
    return NotifyInsertion();
}

HRESULT KOVEAnnApplicativeText::InsertDibAppKey(const KOVIDibAppKey_var& key)
{
    const KOVIAnnApplicativeTextModel_var model(this);
    if (!KOVCheckHandle(key) || !KOVCheckHandle(model)) return E_UNEXPECTED;
    KOVIType_var type;
    key->GetType(type);
    if (!KOVCheckHandle(type)) return E_UNEXPECTED;
    KOVAttributeInfos attribute(type, "");
    key->GetAttributeInfos(attribute);
    // Write makes the string that the key list keeps. ConnectKeys reads it back from there and
    // needs the kind to choose the same sort of source again.
    const KOVStoredAppKey stored{type->Name(), attribute.Name(), KOVIDibAppSpecialKey_var(key) ? "Special" : "Normal"};

    KOVUnicodeString value;
    KOVIDibAppKeys_var context;
    if (!KOVCheckSuccess(KOVAnnAppTextToolbox::SolveDibKeyAndRetrieveContext(this, key, value, context)))
        return E_UNEXPECTED;
    if (Failed(InsertAppKeyGroup(stored.Write(), value))) return E_FAIL;
    model->ConnectDibKeyContext(context, stored.kind);
    return NotifyInsertion();
}

// --- reading

HRESULT KOVEAnnApplicativeText::GetListOfAppTexts(KOVRawCollint& numbers)
{
    KOVListPtrKOVDrwTextGroup* groups = nullptr;
    if (Failed(GetGroups(groups))) return E_UNEXPECTED;
    // Appends one number per group, so a number that is used twice comes twice, and what the
    // caller had in the list stays.
    for (const KOVDrwTextGroup* group : *groups)
        if (group->HasAppText()) numbers.Append(group->GetParam(PropertyApplicationText));
    return S_OK;
}

HRESULT KOVEAnnApplicativeText::GetListOfAppTextValues(KOVListValKOVUnicodeString& values)
{
    values.RemoveAll();
    KOVRawCollint numbers;
    if (Failed(GetListOfAppTexts(numbers))) return E_UNEXPECTED;
    for (int number : numbers) {
        KOVUnicodeString value;
        // A number without a value is left out, so the result may be shorter than the list of
        // numbers and can't be matched with it by position.
        if (Succeeded(KOVDibAnnServices::RetrieveGAAttributeValue(number, value))) values.Append(value);
    }
    return S_OK;
}

HRESULT KOVEAnnApplicativeText::GetListOfAppKeys(KOVListValKOVUnicodeString& keys)
{
    // Needed because the model appends to the list it is given.
    keys.RemoveAll();
    const KOVIAnnApplicativeTextModel_var model(this);
    if (!KOVCheckHandle(model)) return E_UNEXPECTED;
    model->GetListOfKeys(keys);
    return S_OK;
}

HRESULT KOVEAnnApplicativeText::GetListOfAppKeyValues(KOVListValKOVUnicodeString& values, int mode)
{
    values.RemoveAll();
    // Mode 0 solves the keys anew along the path of the text, mode 1 takes what the groups hold
    // now. Another mode gives an empty list and S_OK.
    if (mode == 0) {
        KOVPathElement path;
        if (Failed(KOVAnnAppTextToolbox::BuildPath(this, path))) return E_UNEXPECTED;
        KOVAnnAppTextToolbox::GetListOfSolvedKeysWithContext(&path, this, values);
    }
    if (mode != 1) return S_OK;
    KOVListPtrKOVDrwTextGroup* groups = nullptr;
    if (Failed(GetGroups(groups))) return E_UNEXPECTED;
    for (const KOVDrwTextGroup* group : *groups)
        if (group->HasAppKey()) values.Append(group->GetString(KOVDrwTextGroup::WithEnd));
    return S_OK;
}

HRESULT KOVEAnnApplicativeText::CleanAppText()
{
    const KOVIAnnApplicativeTextModel_var model(this);
    const KOVIDrwPrivateText_var content(this);
    if (!KOVCheckHandle(model) || !KOVCheckHandle(content)) return E_UNEXPECTED;
    content->UpdateValuesAppKey(nullptr); // the text is to show what it showed on the screen
    KOVStoredText text(this);
    if (!KOVCheckTrue(!text.groups.IsEmpty())) return E_UNEXPECTED;
    for (KOVDrwTextGroup* group : text.groups) {
        // Key positions start at 1, so UpdateGroupValues passes over a group with -1 and its
        // characters stay as they are.
        group->SetParam(PropertyApplicationText, -1);
        group->SetParam(PropertyApplicationKey, -1);
    }
    KOVDrwParserGroup::ManageRCInGroup(text.groups);
    // By now the groups in hand no longer point into the list. The sources of the removed keys are
    // let go last.
    model->RemoveAllKeys();
    text.Store();
    return model->DisconnectKeys();
}

} // namespace

KOV_BOA(KOVIAnnApplicativeText, KOVEAnnApplicativeText, "DrwText")
