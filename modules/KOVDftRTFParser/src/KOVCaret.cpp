/*
 * Reads the look at the caret into a group, and puts the caret behind a given number of
 * characters, both through the text's selection interface.
 */
#include "KOVCaret.h"
#include "KOVDrwTextGroup.h"

bool KOVGetCaretLook(const KOVIDrwSubString_var& selection, KOVDrwTextGroup& look)
{
    int start = 0, end = 0, uniform = 0;
    // Only S_FALSE counts as a caret here; after any other answer `look` stays as it was.
    if (!selection || selection->GetSelection(start, end, 0) != S_FALSE) return false;
    KOVDrwTextGroup chosen;
    for (const KOVDrwTextProperty property :
         {PropertyBold, PropertyItalic, PropertyUnderline, PropertyOverline, PropertyStrikeThru, PropertySubscript,
          PropertySuperscript, PropertyFontSize, PropertyFont, PropertyFrame, PropertyJustification,
          PropertyCharacterScale, PropertyCharacterSpacing, PropertyKerning}) {
        int value = 0;
        selection->GetParameter(property, value, uniform);
        if (value != chosen.GetParam(property)) chosen.SetParam(property, value);
    }
    int colour = 0;
    selection->GetParameter(PropertyColor, colour, uniform);
    // A colour of 0 is left out, so the group keeps colour number 0, none.
    if (colour) chosen.SetEncodedColor(colour);
    look = chosen;
    return true;
}

void KOVMoveCaretBehind(const KOVIDrwSubString_var& selection, int characters)
{
    int start = 0, end = 0;
    // Positions count from 1: behind 5 characters the caret stands at 6.
    if (selection && Succeeded(selection->GetSelection(start, end, 0))) selection->SetSelection(characters + 1, 0, 0);
}
