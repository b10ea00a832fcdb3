/*
 * Keeps the selection within a text, a caret or a range, and carries out edits on it. SetSelection
 * turns what it is given into character numbers from 1, moves the ends out of values and split
 * characters, and tells observers if anything changed. At a caret, properties are read from and
 * written to a look that is kept here and given to what is inserted next; with a range they go to
 * the text itself. Edits first bring the selection in step with the text, which may have changed
 * since.
 */
#include "KOVDrwTextSubStringAdapter.h"
#include "KOVCheck.h"
#include "KOVDftTextToolbox.h"
#include "KOVDibModelerUndoRedoServices.h"
#include "KOVDibVisuToolbox.h"
#include "KOVDrwParserGroup.h"
#include "KOVDrwTextEditNotifications.h"
#include "KOVIAnnPrivateText.h"
#include "KOVIDrwPrivateText.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextModelObservable.h"
#include "KOVTextBreak.h"
#include <algorithm>
#include <limits>
#include <utility>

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

/// Whether a place, counted by the characters before it, lies between the two halves of a character.
bool IsInsideCharacter(const KOVListPtrKOVDrwTextGroup& groups, int place)
{
    KOVUnicodeString around;
    // Place 4 lies between characters 4 and 5, so these two are fetched and the middle of the pair
    // is tested. Nothing lies before place 0, so there it fetches nothing.
    if (place > 0) KOVDrwParserGroup::GetString(groups, place, place + 1, nullptr, around);
    return KOVIsInsideCharacter(around.GetView(), 1);
}

} // namespace

// --- selection

/// Lets the ends of a selection leave the values and characters that they lie inside: on in the direction of a step,
/// which moves one end alone, or else so that these are selected. Characters that people don't see are never selected.
/// Answers whether an end left a value.
bool KOVDrwTextSubStringAdapter::KeepWhole(const KOVListPtrKOVDrwTextGroup& groups, bool byPlaces, Selection& selection)
{
    // The former selection shows which end moved and how far. KeepInStep passes the current
    // selection itself, so both steps are 0 there and the outward direction decides.
    const Selection before = selection_;
    const bool isCaret = selection.IsCaret();
    bool leavesValue = false;
    // Answers the place itself if it is inside nothing. Otherwise a step of one goes on in its
    // direction, and any other move goes outwards. With a value from place 4 to 8, a caret
    // stepping from 4 to 5 lands on 8, one stepping back from 8 to 7 lands on 4, and one jumping
    // from 20 to 6 lands on 8.
    const auto leave = [&](int place, int step, bool isOtherMoved, int outwards) {
        const KOVDrwParserGroup::Value value = KOVDrwParserGroup::GetValueAround(groups, place);
        if (!value && !IsInsideCharacter(groups, place)) return place;
        leavesValue |= bool(value);
        // Who names characters, as a mouse does, means the values that these belong to.
        const bool goesOn = isCaret || (!isOtherMoved && (byPlaces || !value));
        const bool goesBack = (before.start && goesOn && std::abs(step) == 1 ? step : outwards) < 0;
        if (value) return goesBack ? value.before : value.behind;
        return goesBack ? place - 1 : place + 1;
    };
    const int start = selection.GetPlaceBefore(), end = selection.GetPlaceBehind();
    const int startStep = start - before.GetPlaceBefore(), endStep = end - before.GetPlaceBehind();
    // A caret has one place, so it is moved once, behind what it lies in unless it stepped back.
    // The ends of a range move apart instead, so that whole values are selected.
    const int from = leave(start, startStep, endStep != 0, isCaret ? 1 : -1);
    const int to = isCaret ? from : leave(end, endStep, startStep != 0, 1);
    // Turns places back into character numbers: 3 and 5 become 4 to 5. Ends that meet become a
    // caret, which has the end 0.
    selection = {from + 1, to > from ? to : 0};
    // Comes last, since leaving a value may have put an end on hidden characters.
    if (const KOVIAnnPrivateText_var text = this) text->KeepOffHidden(groups, selection.start, selection.end);
    return leavesValue;
}

/// The text may have changed under the selection, which leaves what it lies inside now.
void KOVDrwTextSubStringAdapter::KeepInStep()
{
    if (const KOVListPtrKOVDrwTextGroup* const groups = selection_.start ? GetGroups(this) : nullptr)
        KeepWhole(*groups, false, selection_);
}

HRESULT KOVDrwTextSubStringAdapter::SetSelection(int start, int end, int mode)
{
    constexpr int Far = std::numeric_limits<int>::max() / 2; // beyond any text, and still to be counted from
    start = std::clamp(start, -Far, Far);
    end = std::clamp(end, -Far, Far);
    // Ends given in reverse are swapped, except for an end of 0 in mode 0: there it marks a caret,
    // and swapping would lose its place.
    if ((mode || end) && start > end) std::swap(start, end);
    if (end > 0) start = std::max(start, mode ? 0 : 1);
    Selection selection{start, end};
    // Any mode but 0 gives places, counted by the characters before them: 2 and 5 select
    // characters 3 to 5, and 4 and 4 put the caret before character 5.
    if (mode) selection = {start + 1, start == end ? 0 : end};
    KOVListPtrKOVDrwTextGroup* const groups = selection.start ? GetGroups(this) : nullptr;
    const bool leavesValue = groups && KeepWhole(*groups, mode != 0, selection);

    // The same selection again does nothing here, so a look that was chosen at the caret survives.
    // After a real move the look is read before observers are told, so that they find the new one.
    if (selection != selection_) {
        selection_ = selection;
        if (groups && selection_.IsCaret()) ReadCaretLook(*groups);
        InvokeSelectionChange();
    }
    // Sent even if the selection stayed the same, as the user may have pointed at the same value
    // again.
    if (!leavesValue || !mode) return S_OK;
    const KOVIDrwTextModelObservable_var observable(this);
    if (!KOVCheckHandle(observable)) return E_UNEXPECTED;
    observable->NotifyAfterParmLinkSelection();
    return S_OK;
}

HRESULT KOVDrwTextSubStringAdapter::GetSelection(int& start, int& end, int mode)
{
    start = selection_.start;
    end = selection_.end;
    // The reverse of the conversion in SetSelection: characters 3 to 5 become 2 and 5, and a caret
    // before character 5 becomes 4 and 4.
    if (mode == 1) {
        if (start) --start;
        if (!end) end = start;
    }
    // Both numbers are filled in even when this fails; S_FALSE marks a caret.
    if (!selection_.start) return E_FAIL;
    return selection_.IsCaret() ? S_FALSE : S_OK;
}

// Also called when the look at the caret changes while the selection stays, so observers can't
// take it as proof of a move.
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
    if (std::exchange(selection_, {}) == Selection()) return S_OK;
    // Its picture marks nothing any more. Others go by what is selected, and aren't told.
    if (const KOVI2DGeoVisu_var visu = this) visu->ModifyRep(KOVDrwSubStringSelectionChange(this));
    return S_OK;
}

// --- properties

/// They are those of the character before the caret.
void KOVDrwTextSubStringAdapter::ReadCaretLook(const KOVListPtrKOVDrwTextGroup& groups)
{
    int start = selection_.start - 1, end = start, first, last;
    KOVDrwParserGroup::LocateGroup(groups, start, end, first, last);
    // Font and colour are kept apart from the other properties; MakeGroup puts the two parts
    // together again.
    caretLook_ = {KOVDrwTextGroup(groups[first]->GetCharacterProperties()), KOVDrwFontAndColor(*groups[first])};
}

void KOVDrwTextSubStringAdapter::RefreshCaretLook()
{
    // Reads the look anew from the text and so drops whatever was chosen at the caret.
    const KOVListPtrKOVDrwTextGroup* const groups = selection_.IsCaret() ? GetGroups(this) : nullptr;
    if (groups) ReadCaretLook(*groups);
}

KOVDrwTextGroup KOVDrwTextSubStringAdapter::CaretLook::MakeGroup() const
{
    KOVDrwTextGroup looksSo = group;
    // Applied last, so that the font and colour kept apart win over those in the group.
    fontAndColor.GiveTo(looksSo);
    return looksSo;
}

template <class Value>
HRESULT KOVDrwTextSubStringAdapter::ReadParameter(KOVDrwTextProperty property, Value& value, int& uniform)
{
    const KOVIDrwText_var text(this);
    return text ? text->GetParameterOnSubString(property, selection_.start, selection_.end, value, uniform) : S_OK;
}

HRESULT KOVDrwTextSubStringAdapter::GetParameter(KOVDrwTextProperty property, KOVUnicodeString& value, int& uniform)
{
    // At a caret there is nothing to compare, and uniform keeps what the caller put in; this holds
    // for the three overloads.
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
    value = property == PropertyColor ? caretLook_.fontAndColor.color : caretLook_.MakeGroup().GetParam(property);
    // The look may hold a frame with a minus, which callers aren't shown: -3 is answered as 3.
    if (property == PropertyFrame) value = std::abs(value);
    return S_OK;
}

template <class Value>
HRESULT KOVDrwTextSubStringAdapter::WriteSelection(KOVDrwTextProperty property, const Value& value)
{
    const KOVIDrwText_var text(this);
    if (!KOVCheckHandle(text)) return E_UNEXPECTED;
    // Must come before the ends are read, or a property could be set on a part of a value.
    KeepInStep();
    return text->SetParameterOnSubString(property, selection_.start, selection_.end, value);
}

HRESULT KOVDrwTextSubStringAdapter::SetParameter(KOVDrwTextProperty property, const KOVUnicodeString& value)
{
    if (!selection_.IsCaret()) return WriteSelection(property, value);
    // Checked here because the text, which gets the value directly for a range, isn't asked at a
    // caret.
    if (!KOVDrwParserGroup::Takes(property, value)) return E_INVALIDARG;
    if (property == PropertyFont) caretLook_.fontAndColor.font = value;
    InvokeSelectionChange();
    return S_OK;
}

HRESULT KOVDrwTextSubStringAdapter::SetParameter(KOVDrwTextProperty property, double value)
{
    if (!selection_.IsCaret()) return WriteSelection(property, value);
    if (!KOVDrwParserGroup::Takes(property, value)) return E_INVALIDARG;
    caretLook_.group.SetParam(property, value);
    InvokeSelectionChange();
    return S_OK;
}

HRESULT KOVDrwTextSubStringAdapter::SetParameter(KOVDrwTextProperty property, int value)
{
    if (!selection_.IsCaret()) return WriteSelection(property, value);
    if (!KOVDrwParserGroup::Takes(property, value)) return E_INVALIDARG;
    // Has to go where MakeGroup takes the colour from; in the group it would be overridden.
    if (property == PropertyColor)
        caretLook_.fontAndColor.color = value;
    else
        caretLook_.group.SetParam(property, value);
    // Justification belongs to a line and not to characters still to be typed, so it is written to
    // the text at once.
    return property == PropertyJustification ? JustifyLine(value) : S_OK;
}

/// The line of the caret, which has one justification; none behind the last line end, where no characters are yet.
HRESULT KOVDrwTextSubStringAdapter::JustifyLine(int justification)
{
    const KOVIDrwText_var text(this);
    const KOVListPtrKOVDrwTextGroup* const groups = GetGroups(this);
    if (!KOVCheckHandle(text) || !groups) return E_UNEXPECTED;
    const int length = (*groups)[groups->Size()]->GetEndPosition();
    // Starts from the character before the caret, or the first one. The inner maximum keeps the
    // bounds in order for an empty text, as std::clamp requires.
    int character = std::clamp(selection_.start - 1, 1, std::max(length, 1));
    KOVUnicodeString before;
    if (selection_.start > 1) KOVDrwParserGroup::GetString(*groups, character, character, nullptr, before);
    // Behind a line feed the caret is on the next line, so the character after it counts. In
    // "ab\ncd" a caret before 4 finds the line feed at 3 and justifies by 4; in "ab\n" there is no
    // character 4, and nothing is written.
    if (before == "\n" && ++character > length) return S_OK;
    return text->SetParameterOnSubString(PropertyJustification, character, character, justification);
}

// --- characters and symbols

HRESULT KOVDrwTextSubStringAdapter::SetString(const KOVUnicodeString& string)
{
    KOVUnicodeString characters = string;
    characters.ReplaceSubString("\t", " ");
    const KOVIDrwText_var text(this);
    const KOVIDrwPrivateText_var content(this);
    HRESULT result = E_FAIL;
    // Comes before the test for a caret, because keeping in step may itself change the ends.
    KeepInStep();
    if (selection_.IsCaret()) {
        KOVDrwTextGroup typed = caretLook_.MakeGroup();
        // The typed characters take the look chosen at the caret and not that of their neighbours.
        typed.SetString(characters);
        if (content) result = content->InsertTextGroup(typed, selection_.start, 0);
    } else if (text) {
        result = text->SetStringAt(characters, selection_.start, selection_.end);
    }
    KOVDftTextToolbox::UpdateTextOfTemplateSymbol(text);
    return result;
}

HRESULT KOVDrwTextSubStringAdapter::GetString(KOVUnicodeString& string)
{
    const KOVIDrwText_var text(this);
    if (!text) return E_FAIL;
    KeepInStep();
    if (!selection_.IsCaret()) return text->GetStringAt(string, selection_.start, selection_.end);
    // A caret selects nothing, which is a success with an empty string.
    string.Clear();
    return S_OK;
}

HRESULT KOVDrwTextSubStringAdapter::InsertSymbol(const KOVUnicodeString& symbol, const KOVUnicodeString& font)
{
    if (!KOVCheckTrue(!symbol.IsEmpty())) return E_INVALIDARG;
    const KOVIDrwText_var text(this);
    if (!KOVCheckHandle(text)) return E_UNEXPECTED;
    KeepInStep();
    const HRESULT result = text->InsertSymbol(symbol, selection_.start, selection_.end, font);
    // The text inserts the symbol without knowing the caret look, so that is given afterwards, and
    // only if there is a symbol to give it to.
    if (Succeeded(result)) GiveSymbolCaretLook();
    return result;
}

HRESULT KOVDrwTextSubStringAdapter::SetSymbol(const KOVUnicodeString& symbol)
{
    if (!KOVCheckTrue(!symbol.IsEmpty())) return E_INVALIDARG;
    const KOVIDrwPrivateText_var text(this);
    if (!KOVCheckHandle(text)) return E_UNEXPECTED;
    KeepInStep();
    const HRESULT result = text->SetSymbol(symbol, selection_.start, selection_.end);
    if (Succeeded(result)) GiveSymbolCaretLook();
    return result;
}

/// A symbol that was put at the caret looks as was chosen there.
void KOVDrwTextSubStringAdapter::GiveSymbolCaretLook()
{
    const KOVListPtrKOVDrwTextGroup* const groups = selection_.IsCaret() ? GetGroups(this) : nullptr;
    if (!groups) return;
    // The new symbol stands at the number that the caret had, so its group is looked up there.
    int start = selection_.start, end = start, first, last;
    KOVDrwParserGroup::LocateGroup(*groups, start, end, first, last);
    const KOVDrwTextGroup& inserted = *(*groups)[first];
    KOVDrwTextGroup symbol = caretLook_.MakeGroup();
    // Without a symbol there, or if it already looks as chosen, a second change of the text is
    // spared.
    if (!inserted.HasSymbol() || inserted.GetCharacterProperties() == symbol.GetCharacterProperties()) return;
    KOVUnicodeString name;
    inserted.GetParam(PropertySymbol, name);
    symbol.SetParam(PropertySymbol, name);
    // Kept within the text by its last position. Naming the place as both start and end addresses
    // the symbol itself, where SetString passes 0 as the end to insert at a caret.
    const int place = std::min(start, (*groups)[groups->Size()]->GetEndPosition());
    KOVIDrwPrivateText_var(this)->InsertTextGroup(symbol, place, place);
}

HRESULT KOVDrwTextSubStringAdapter::GetSymbol(KOVUnicodeString& symbol)
{
    // Cleared first, so that an early return doesn't leave a former name with the caller.
    symbol.Clear();
    const KOVListPtrKOVDrwTextGroup* const groups = GetGroups(this);
    if (!groups) return E_UNEXPECTED;
    int start = selection_.start, end = selection_.end, first, last;
    if (selection_.IsCaret()) return S_FALSE;
    KOVDrwParserGroup::LocateGroup(*groups, start, end, first, last);
    for (int i = first; i <= last; ++i) {
        KOVUnicodeString found;
        (*groups)[i]->GetParam(PropertySymbol, found);
        if (found.IsEmpty()) continue;
        // A second symbol makes the answer ambiguous, even if it has the same name, so the string
        // is emptied again. Groups without a symbol are passed over: plain text around a single
        // symbol still answers that symbol.
        if (!symbol.IsEmpty()) {
            symbol.Clear();
            return KOV_S_NOVALUE;
        }
        symbol = found;
    }
    return symbol.IsEmpty() ? S_FALSE : S_OK;
}
