/*
 * Turns mouse notifications on a drawn text into a selection of its characters. Send sorts the
 * notifications, Locate finds the character under the pointer, and the result goes to the sub
 * string interface as start and end, with end 0 for a caret. The anchor and the pull direction
 * live on between notifications, and an anchor of 0 means that no selection has begun on the text.
 */
#include "KOVAnnTextSubStringSelector.h"
#include "KOVCheck.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVIDrwSubString.h"
#include "KOVIDrwText.h"
#include "KOVRepPath.h"
#include "KOVTextBreak.h"
#include "KOVTextWords.h"

KOVAnnTextSubStringSelector::Spot KOVAnnTextSubStringSelector::Locate(const KOVVueNotification& notification) const
{
    const auto* text = KOVSysDynamicCast<KOVDrwCpxText2DBagRep>(GetRep().GetObject());
    const KOVPickPath* picked = notification.GetPickPath();
    if (!KOVCheckPointer(text) || !picked || picked->GetPrimitive() < 0) return {};
    bool isOnText = false;
    for (int i = 1; i <= picked->GetSize(); ++i)
        isOnText = isOnText || KOVSysDynamicCast<KOVDrwComplexTextRep>(picked->GetRep(i).GetObject());
    if (!isOnText) return {};
    constexpr int Word = 0x10000;
    const int id = picked->GetId(), offset = id % Word;
    const int character = text->GetCharLocation(picked->GetPrimitive(), offset);
    // The lower 16 bits of the id are the offset, and a different upper half means behind the
    // character. 0x30002 gives 2 against 3, so behind; 0x30003 gives 3 against 3, so not; an id
    // below 0x10000 never is.
    return {character, id >= Word && offset != id / Word && !EndsLine(character)};
}

/// Whether nothing stands on its line behind a place: a caret behind the line end would stand on the next line.
bool KOVAnnTextSubStringSelector::EndsLine(int character) const
{
    const KOVIDrwText_var text = GetRep() ? GetRep()->GetIdentificator().GetId() : nullptr;
    KOVUnicodeString string;
    return text && Succeeded(text->GetStringAt(string, character, character)) && (string.IsEmpty() || string == "\n");
}

HRESULT KOVAnnTextSubStringSelector::Select(int start, int end) const
{
    const KOVIDrwSubString_var characters = GetRep() ? GetRep()->GetIdentificator().GetId() : nullptr;
    return characters ? characters->SetSelection(start, end, 0) : E_FAIL;
}

/// The character that the user began at stays selected in both directions.
void KOVAnnTextSubStringSelector::Pull(int character)
{
    // From a caret at 5, pulling to 3 moves the anchor to 4 and selects 4 to 3. Pulling on to 7
    // moves it back to 5 and selects 5 to 7. The direction ensures that the anchor moves once per
    // turn.
    if (pull_ != Backwards && character < anchor_) {
        --anchor_;
        pull_ = Backwards;
    } else if (pull_ == Backwards && character > anchor_) {
        ++anchor_;
        pull_ = Forwards;
    }
    Select(anchor_, GetFarHalf(character));
}

/// A character of two positions is selected whole, whichever of them the pointer is at: the one that the user comes to
/// last counts.
int KOVAnnTextSubStringSelector::GetFarHalf(int character) const
{
    const KOVIDrwText_var text = GetRep() ? GetRep()->GetIdentificator().GetId() : nullptr;
    const bool isForwards = character >= anchor_;
    // The pair to test lies ahead in the pulling direction. For a character at 4 and 5, pulling
    // forwards to 4 yields 5, and backwards to 5 yields 4.
    const int first = isForwards ? character : character - 1;
    KOVUnicodeString both;
    if (!text || first < 1 || Failed(text->GetStringAt(both, first, first + 1))) return character;
    if (!KOVIsInsideCharacter(both.GetView(), 1)) return character;
    return isForwards ? character + 1 : character - 1;
}

void KOVAnnTextSubStringSelector::Send(const KOVNotification* notification)
{
    auto isKindOf = [notification](const char* name) { return notification && notification->IsAKindOf(name); };
    // These end here and do not reach KOVSelector, unlike other kinds that are not handled below.
    if (isKindOf(KOVActivate::ClassName()) || isKindOf(KOVPreactivate::ClassName()) || isKindOf(KOVMove::ClassName()) ||
        isKindOf(KOVEndManipulate::ClassName()))
        return;
    const bool begins = isKindOf(KOVBeginManipulate::ClassName()), pulls = isKindOf(KOVManipulate::ClassName());
    if (!begins && !pulls && !isKindOf(KOVEdit::ClassName())) return KOVSelector::Send(notification);

    const Spot spot = Locate(static_cast<const KOVVueNotification&>(*notification));
    if (begins || (pulls && !anchor_)) { // which may begin beside the text
        // Behind character 5 the caret stands at 6. Beside the text the anchor becomes 0 and the
        // present selection is left alone.
        anchor_ = spot.character ? spot.character + spot.isBehind : 0;
        pull_ = Started;
        if (anchor_) Select(anchor_, 0);
    } else if (pulls) {
        if (spot.character) Pull(spot.character);
    } else {
        SelectWord(spot.character);
    }
}

void KOVAnnTextSubStringSelector::SelectWord(int character)
{
    anchor_ = character;
    const KOVIDrwText_var text = GetRep() ? GetRep()->GetIdentificator().GetId() : nullptr;
    if (!character || !text) return;
    int separator = character;
    GetWord(text, anchor_, separator);
    // With the word starting at 4 and the separator at 9, 4 to 8 is selected. If the separator is
    // not beyond the start, only a caret is set.
    Select(anchor_, separator > anchor_ ? separator - 1 : 0); // without the blank or line end behind it
}
