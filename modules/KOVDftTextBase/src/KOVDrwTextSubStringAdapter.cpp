#include "KOVDrwTextSubStringAdapter.h"
#include "KOVCheck.h"
#include "KOVDftTextToolbox.h"
#include "KOVDibModelerUndoRedoServices.h"
#include "KOVDibVisuToolbox.h"
#include "KOVDrwParserGroup.h"
#include "KOVDrwTextEditNotifications.h"
#include "KOVIDrwPrivateText.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextModelObservable.h"
#include "KOVTextBreak.h"
#include <algorithm>
#include <limits>

namespace {

/// The groups of a text, which live until it is parsed again; null, and reported, when there are none.
KOVListPtrKOVDrwTextGroup* GetGroups(KOVBaseUnknown* feature)
{
    const KOVIDrwPrivateText_var text(feature);
    KOVListPtrKOVDrwTextGroup* groups = nullptr;
    if (!KOVCheckHandle(text) || !KOVCheckSuccess(text->GetListOfGroup(groups)) || !KOVCheckPointer(groups))
        return nullptr;
    return KOVCheckTrue(!groups->IsEmpty()) ? groups : nullptr;
}

/// The characters of a value that is shown from elsewhere; (0, 0) for plain text.
struct Value {
    int start = 0, end = 0;
    explicit operator bool() const { return end != 0; }
};

Value GetValueAt(const KOVListPtrKOVDrwTextGroup& groups, int character)
{
    if (character < 1 || character > groups[groups.Size()]->GetEndPosition()) return {};
    int start = character, end = character, first, last;
    KOVDrwParserGroup::LocateGroup(groups, start, end, first, last);
    const KOVDrwTextGroup& group = *groups[first];
    if (!group.ShowsValue()) return {};
    return {first > 1 ? groups[first - 1]->GetEndPosition() + 1 : 1, group.GetEndPosition()};
}

/// Whether the place before a position lies between the two halves of a character.
bool IsInsideCharacter(const KOVListPtrKOVDrwTextGroup& groups, int position)
{
    KOVUnicodeString around;
    if (position > 1) KOVDrwParserGroup::GetString(groups, position - 1, position, nullptr, around);
    return KOVIsInsideCharacter(around.GetView(), 1);
}

} // namespace

// --- selection

/// Widens a new selection to the values that it begins or ends in, or lets it leave them when a step to the left made
/// it smaller. Answers whether the user is to be told.
bool KOVDrwTextSubStringAdapter::KeepValuesWhole(const KOVListPtrKOVDrwTextGroup& groups, const Selection& old,
                                                 bool byUser, Selection& selection)
{
    const Selection wanted = selection;
    const Value atStart = GetValueAt(groups, wanted.start);
    if (wanted.IsCaret()) {
        if (!atStart) return false;
        if (old.start - wanted.start == 1)
            selection.start = atStart.start;
        else if (wanted.start > atStart.start)
            selection.start = atStart.end + 1;
        return byUser;
    }
    if (atStart && wanted.start == atStart.start && wanted.end == atStart.end) return false;

    const Value atEnd = GetValueAt(groups, wanted.end);
    const bool isReversed = wanted.start > wanted.end, isSmaller = byUser && old.end - wanted.end == 1;
    if (atStart) {
        selection.start = isReversed ? atStart.end : atStart.start;
        if (atEnd) selection.end = isReversed || isSmaller ? atEnd.start : atEnd.end;
        if (atEnd && !isReversed && isSmaller && atStart.start == atEnd.start) selection.end = 0;
        return byUser;
    }
    if (!atEnd) return false;
    if (isSmaller && old.end == atEnd.end)
        selection.end = atEnd.start - 1;
    else
        selection.end = isReversed ? atEnd.start : atEnd.end;
    return byUser;
}

/// Widens a selection to the characters of which it holds a half; one that a step made smaller leaves them.
void KOVDrwTextSubStringAdapter::KeepCharactersWhole(const KOVListPtrKOVDrwTextGroup& groups, const Selection& old,
                                                     Selection& selection)
{
    if (selection.IsCaret()) {
        if (IsInsideCharacter(groups, selection.start)) selection.start += old.start - selection.start == 1 ? -1 : 1;
        return;
    }
    const bool isReversed = selection.start > selection.end;
    const int step = selection.end - old.end;
    int &first = isReversed ? selection.end : selection.start, &last = isReversed ? selection.start : selection.end;
    if (IsInsideCharacter(groups, first)) first += isReversed && step == 1 ? 1 : -1;
    if (IsInsideCharacter(groups, last + 1)) last += !isReversed && step == -1 ? -1 : 1;
    if (first > last) selection = {first, 0};
}

HRESULT KOVDrwTextSubStringAdapter::SetSelection(int start, int end, int mode)
{
    constexpr int Far = std::numeric_limits<int>::max() / 2; // beyond any text, and still to be counted from
    start = std::clamp(start, -Far, Far);
    end = std::clamp(end, -Far, Far);
    Selection selection{start, end};
    if (mode) selection = {start + 1, start == end ? 0 : end};
    KOVListPtrKOVDrwTextGroup* const groups = selection.start ? GetGroups(this) : nullptr;
    const bool tellsUser = groups && KeepValuesWhole(*groups, selection_, mode != 0, selection);
    if (groups) KeepCharactersWhole(*groups, selection_, selection);

    if (selection != selection_) {
        selection_ = selection;
        if (groups && selection_.IsCaret()) ReadCaretLook(*groups);
        InvokeSelectionChange();
    }
    if (!tellsUser) return S_OK;
    const KOVIDrwTextModelObservable_var observable(this);
    if (!KOVCheckHandle(observable)) return E_UNEXPECTED;
    observable->NotifyAfterParmLinkSelection();
    return S_OK;
}

HRESULT KOVDrwTextSubStringAdapter::GetSelection(int& start, int& end, int mode)
{
    const Selection selection = selection_.InOrder();
    start = selection.start;
    end = selection.end;
    if (mode == 1) {
        if (start) --start;
        if (!end) end = start;
    }
    if (!selection.start) return E_FAIL;
    return selection.IsCaret() ? S_FALSE : S_OK;
}

HRESULT KOVDrwTextSubStringAdapter::InvokeSelectionChange()
{
    KOVDibModelerUndoRedoServices::DispatchDibModificationEvent(this);
    const KOVHandle<KOVDrwSubStringSelectionChange> change(new KOVDrwSubStringSelectionChange(this));
    KOVDibVisuEventsToolbox::DispatchNotification(this, *change);
    const KOVIDrwTextModelObservable_var observable(this);
    return KOVCheckHandle(observable) ? observable->NotifyAfterSelectionChange() : E_UNEXPECTED;
}

HRESULT KOVDrwTextSubStringAdapter::ResetSelection()
{
    selection_ = {};
    return S_OK;
}

// --- properties

/// They are those of the character before the caret.
void KOVDrwTextSubStringAdapter::ReadCaretLook(const KOVListPtrKOVDrwTextGroup& groups)
{
    int start = selection_.start - 1, end = start, first, last;
    KOVDrwParserGroup::LocateGroup(groups, start, end, first, last);
    caretLook_ = {KOVDrwTextGroup(groups[first]->GetCharacterProperties()), KOVDrwFontAndColor(*groups[first])};
}

void KOVDrwTextSubStringAdapter::RefreshCaretLook()
{
    const KOVListPtrKOVDrwTextGroup* const groups = selection_.IsCaret() ? GetGroups(this) : nullptr;
    if (groups) ReadCaretLook(*groups);
}

KOVDrwTextGroup KOVDrwTextSubStringAdapter::CaretLook::MakeGroup() const
{
    KOVDrwTextGroup looksSo = group;
    fontAndColor.GiveTo(looksSo);
    return looksSo;
}

template <class Value>
HRESULT KOVDrwTextSubStringAdapter::ReadParameter(KOVDrwTextProperty property, Value& value, int& uniform)
{
    const KOVIDrwText_var text(this);
    const Selection selection = selection_.InOrder();
    return text ? text->GetParameterOnSubString(property, selection.start, selection.end, value, uniform) : S_OK;
}

HRESULT KOVDrwTextSubStringAdapter::GetParameter(KOVDrwTextProperty property, KOVUnicodeString& value, int& uniform)
{
    if (!selection_.IsCaret()) return ReadParameter(property, value, uniform);
    caretLook_.MakeGroup().GetParam(property, value);
    return S_OK;
}

HRESULT KOVDrwTextSubStringAdapter::GetParameter(KOVDrwTextProperty property, double& value, int& uniform)
{
    if (!selection_.IsCaret()) return ReadParameter(property, value, uniform);
    caretLook_.MakeGroup().GetParam(property, value);
    return S_OK;
}

HRESULT KOVDrwTextSubStringAdapter::GetParameter(KOVDrwTextProperty property, int& value, int& uniform)
{
    if (!selection_.IsCaret()) return ReadParameter(property, value, uniform);
    value = property == PropertyColor ? caretLook_.fontAndColor.color : caretLook_.group.GetParam(property);
    if (property == PropertyFrame) value = std::abs(value);
    return S_OK;
}

template <class Value>
HRESULT KOVDrwTextSubStringAdapter::WriteSelection(KOVDrwTextProperty property, const Value& value)
{
    const KOVIDrwText_var text(this);
    if (!KOVCheckHandle(text)) return E_UNEXPECTED;
    const Selection selection = selection_.InOrder();
    return text->SetParameterOnSubString(property, selection.start, selection.end, value);
}

HRESULT KOVDrwTextSubStringAdapter::SetParameter(KOVDrwTextProperty property, const KOVUnicodeString& value)
{
    if (!selection_.IsCaret()) return WriteSelection(property, value);
    if (property == PropertyFont) caretLook_.fontAndColor.font = value;
    InvokeSelectionChange();
    return S_OK;
}

HRESULT KOVDrwTextSubStringAdapter::SetParameter(KOVDrwTextProperty property, double value)
{
    if (!selection_.IsCaret()) return WriteSelection(property, value);
    caretLook_.group.SetParam(property, value);
    InvokeSelectionChange();
    return S_OK;
}

HRESULT KOVDrwTextSubStringAdapter::SetParameter(KOVDrwTextProperty property, int value)
{
    if (!selection_.IsCaret()) return WriteSelection(property, value);
    if (property == PropertyColor)
        caretLook_.fontAndColor.color = value;
    else
        caretLook_.group.SetParam(property, value);
    return S_OK;
}

// --- characters and symbols

HRESULT KOVDrwTextSubStringAdapter::SetString(const KOVUnicodeString& string)
{
    KOVUnicodeString characters = string;
    characters.ReplaceSubString("\t", " ");
    const KOVIDrwText_var text(this);
    const KOVIDrwPrivateText_var content(this);
    HRESULT result = E_FAIL;
    if (selection_.IsCaret() && characters.GetLengthInChar() <= 1) {
        KOVDrwTextGroup typed = caretLook_.MakeGroup();
        if (characters == "\n")
            typed.SetParam(PropertyLineEnd, 1);
        else
            typed.SetString(characters);
        if (content) result = content->InsertTextGroup(typed, selection_.start, 0);
    } else if (text) {
        const Selection selection = selection_.InOrder();
        result = text->SetStringAt(characters, selection.start, selection.end);
    }
    KOVDftTextToolbox::UpdateTextOfTemplateSymbol(text);
    return result;
}

HRESULT KOVDrwTextSubStringAdapter::GetString(KOVUnicodeString& string)
{
    const KOVIDrwText_var text(this);
    const Selection selection = selection_.InOrder();
    return text ? text->GetStringAt(string, selection.start, selection.end) : E_FAIL;
}

HRESULT KOVDrwTextSubStringAdapter::InsertSymbol(const KOVUnicodeString& symbol, const KOVUnicodeString& font)
{
    if (!KOVCheckTrue(!symbol.IsEmpty())) return E_INVALIDARG;
    const KOVIDrwText_var text(this);
    if (!KOVCheckHandle(text)) return E_UNEXPECTED;
    const Selection selection = selection_.InOrder();
    return text->InsertSymbol(symbol, selection.start, selection.end, font);
}

HRESULT KOVDrwTextSubStringAdapter::SetSymbol(const KOVUnicodeString& symbol)
{
    if (!KOVCheckTrue(!symbol.IsEmpty())) return E_INVALIDARG;
    const KOVIDrwPrivateText_var text(this);
    if (!KOVCheckHandle(text)) return E_UNEXPECTED;
    const Selection selection = selection_.InOrder();
    return text->SetSymbol(symbol, selection.start, selection.end);
}

HRESULT KOVDrwTextSubStringAdapter::GetSymbol(KOVUnicodeString& symbol)
{
    symbol.Clear();
    const KOVListPtrKOVDrwTextGroup* const groups = GetGroups(this);
    if (!groups) return E_UNEXPECTED;
    int start = selection_.start, end = selection_.end, first, last;
    KOVDrwParserGroup::LocateGroup(*groups, start, end, first, last);
    for (int i = first; i <= last; ++i) {
        KOVUnicodeString found;
        (*groups)[i]->GetParam(PropertySymbol, found);
        if (found.IsEmpty()) continue;
        if (!symbol.IsEmpty()) {
            symbol.Clear();
            return KOV_S_NOVALUE;
        }
        symbol = found;
    }
    return symbol.IsEmpty() ? S_FALSE : S_OK;
}
