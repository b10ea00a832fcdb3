/*
 * Swaps one colour for another throughout a text. Both colours are encoded first, so that an
 * invalid one stops the work before anything changes. Characters come next, by way of their groups
 * and a newly encoded string, unless the frame is filled; then the lines of body and leaders, each
 * if it has exactly the old colour. The change is announced at the end. Alpha is ignored on both
 * sides.
 */
#include "KOVAnnModelToolbox.h"
#include "KOVAnnSubstituteColorAdapter.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrwFontAndColorServices.h"
#include "KOVDrwParserGroup.h"
#include "KOVDrwTextRTFParserServices.h"
#include "KOVIAnnElementWithFrame.h"
#include "KOVIDrwPrivateText.h"
#include "KOVIVisProperties.h"

namespace {

/// Replaces a colour of a text's characters, its frame and its leaders.
class KOVEDrwText2DSubstituteColor : public KOVAnnSubstituteColorAdapter {
public:
    using KOVAnnSubstituteColorAdapter::KOVAnnSubstituteColorAdapter;
    HRESULT SubstituteColor(unsigned oldRed, unsigned oldGreen, unsigned oldBlue, unsigned oldAlpha, unsigned newRed,
                            unsigned newGreen, unsigned newBlue, unsigned newAlpha) override;

private:
    static HRESULT SubstituteInCharacters(const KOVIDrwPrivateText_var& text, int oldColour, int newColour);
};

HRESULT KOVEDrwText2DSubstituteColor::SubstituteInCharacters(const KOVIDrwPrivateText_var& text, int oldColour,
                                                             int newColour)
{
    KOVListPtrKOVDrwTextGroup* groups = nullptr;
    // The result isn't looked at; a pointer that is still null shows the failure.
    text->GetListOfGroup(groups);
    if (!KOVCheckPointer(groups)) return E_UNEXPECTED;
    bool isChanged = false;
    for (KOVDrwTextGroup* group : *groups) {
        int colour = 0;
        group->GetEncodedColor(colour);
        // Setting the low byte on this side makes it irrelevant to the match: 0x00FF0010 and
        // 0x00FF00FF compare alike, and 0 becomes 0xFF.
        if ((colour | 0xFF) != oldColour) continue; // characters without a colour are black
        group->SetEncodedColor(newColour);
        isChanged = true;
    }
    // Without a match the string is not encoded or written again.
    if (!isChanged) return S_OK;
    KOVDrwParserGroup::CompressList(*groups, 1, 0);
    KOVUnicodeString richText;
    KOVDrwTextRTFParserServices::EncodeString(*groups, richText);
    return text->SetEncodedString(richText);
}

HRESULT KOVEDrwText2DSubstituteColor::SubstituteColor(unsigned oldRed, unsigned oldGreen, unsigned oldBlue, unsigned,
                                                      unsigned newRed, unsigned newGreen, unsigned newBlue, unsigned)
{
    const KOVIVisProperties_var properties(this);
    const KOVIDrwPrivateText_var text(this);
    if (!KOVCheckHandle(properties) || !KOVCheckHandle(text)) return E_UNEXPECTED;
    unsigned oldColour = 0, newColour = 0;
    if (Failed(EncodeRGB(oldRed, oldGreen, oldBlue, oldColour)) ||
        Failed(EncodeRGB(newRed, newGreen, newBlue, newColour)))
        return E_INVALIDARG;

    // The characters in a filled frame keep their colour.
    int fill = 0;
    // Fill stays 0 for a text that offers no frame interface, so its characters are recoloured.
    if (const KOVIAnnElementWithFrame_var element{this}) element->GetFrameFill(fill);
    HRESULT result = S_OK;
    if (!fill) result = SubstituteInCharacters(text, int(oldColour), int(newColour));
    // Frame and leaders keep their colour if the characters could not be changed.
    if (Failed(result)) return result;

    KOVVisPropertiesValues substitute;
    substitute.SetColor(newRed, newGreen, newBlue);
    for (unsigned part : {KOVPartBody, KOVPartLeaders}) {
        KOVVisPropertiesValues present;
        unsigned red = 0, green = 0, blue = 0;
        // A part whose colour can't be read is passed over, and the other is still tried.
        if (Failed(properties->GetPropertiesAtt(present, KOVVPColor, KOVGeometryLine, part))) continue;
        if (!KOVCheckSuccess(present.GetColor(red, green, blue))) return E_UNEXPECTED;
        if (red == oldRed && green == oldGreen && blue == oldBlue)
            properties->SetPropertiesAtt(substitute, KOVVPColor, KOVGeometryLine, part);
    }
    // Sent even if neither part had the old colour, since the characters may have changed; the
    // early returns above skip it.
    KOVAnnModelToolbox::DispatchModifyVisProperties(this, KOVGeometryLine, KOVVPColor, substitute);
    return result;
}

} // namespace

KOV_BOA(KOVI2DSubstituteColor, KOVEDrwText2DSubstituteColor, "DrwText")
