/*
 * Exchanges one colour for another throughout a table: first every cell's text is asked to do it
 * through its own KOVI2DSubstituteColor, then the colour of the table's lines is compared and
 * replaced. Lines and cells are both reached from the same object, and nothing is touched unless
 * both can be had. The binding at the end offers this for "DrwTable".
 */
#include "KOVAnnModelToolbox.h"
#include "KOVAnnSubstituteColorAdapter.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIDrwTable.h"
#include "KOVIVisProperties.h"
#include "KOVUpdateRun.h"

namespace {

/// Replaces a colour of a table's lines and of the texts in its cells.
class KOVEDrwTable2DSubstituteColor : public KOVAnnSubstituteColorAdapter {
public:
    using KOVAnnSubstituteColorAdapter::KOVAnnSubstituteColorAdapter;
    HRESULT SubstituteColor(unsigned oldRed, unsigned oldGreen, unsigned oldBlue, unsigned oldAlpha, unsigned newRed,
                            unsigned newGreen, unsigned newBlue, unsigned newAlpha) override;
};

HRESULT KOVEDrwTable2DSubstituteColor::SubstituteColor(unsigned oldRed, unsigned oldGreen, unsigned oldBlue,
                                                       unsigned oldAlpha, unsigned newRed, unsigned newGreen,
                                                       unsigned newBlue, unsigned newAlpha)
{
    const KOVUpdateRun run; // the table is drawn once
    const KOVIDrwTable_var table(this);
    const KOVIVisProperties_var lines(this);
    KOVListValKOVBaseUnknown_var cells;
    if (!KOVCheckHandle(table) || !KOVCheckHandle(lines) || !KOVCheckSuccess(table->GetCells(cells)))
        return E_UNEXPECTED;
    // The loop variable asks each cell for the interface and is null where the cell lacks it; such
    // a cell is reported and the others still get their turn.
    for (const KOVI2DSubstituteColor_var text : cells)
        if (text)
            text->SubstituteColor(oldRed, oldGreen, oldBlue, oldAlpha, newRed, newGreen, newBlue, newAlpha);
        else
            KOVCheckMessage("It doesn't implement KOVI2DSubstituteColor interface?");

    constexpr unsigned TableAlone = KOVPartBody;
    KOVVisPropertiesValues present, substitute;
    unsigned red = 0, green = 0, blue = 0;
    substitute.SetColor(newRed, newGreen, newBlue);
    // Lines whose colour can't be read are no error; they just keep what they have.
    if (Succeeded(lines->GetPropertiesAtt(present, KOVVPColor, KOVGeometryLine, TableAlone))) {
        if (!KOVCheckSuccess(present.GetColor(red, green, blue))) return E_UNEXPECTED;
        // Only an exact match of all three components counts, and alpha isn't compared: with 255,
        // 0, 0 as the old colour, lines of 255, 0, 1 stay.
        const bool isReplaced = red == oldRed && green == oldGreen && blue == oldBlue;
        if (isReplaced &&
            !KOVCheckSuccess(lines->SetPropertiesAtt(substitute, KOVVPColor, KOVGeometryLine, TableAlone)))
            return E_UNEXPECTED;
    }
    KOVAnnModelToolbox::DispatchModifyVisProperties(this, KOVGeometryLine, KOVVPColor, substitute);
    return S_OK;
}

} // namespace

KOV_BOA(KOVI2DSubstituteColor, KOVEDrwTable2DSubstituteColor, "DrwTable")
