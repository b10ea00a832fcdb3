#pragma once
#include "KOVDrwTextGroup.h"
#include <unordered_map>

/// What stands beside the groups of a text: the fonts and colours that they number, from 0. Number 0 of each table is
/// the default. As a group it holds the default character properties.
///
/// All texts share one header group (KOVDrwTextRTFParserServices::GetHeaderGroup), which holds the tables of the text
/// parsed last. Who keeps groups beyond that keeps them as a `KOVParsedText`, which has its own.
///
/// Look-ups answer S_OK for a hit and S_FALSE for none.
class KOVDrwHeaderGroup : public KOVDrwTextGroup {
public:
    KOVDrwHeaderGroup();

    /// Leaves only the first font and the first colour.
    void Clean();

    /// Replaces the colour with that number; any other number appends the colour and becomes its number.
    void AddColorToHeader(int& index, int color);
    /// Gives a font its number; a negative number appends the font and becomes its number. Numbers above 32767 are not
    /// taken, so that a stored text can't make the table arbitrarily long.
    void AddFontToHeader(int& index, const KOVUnicodeString& name);

    HRESULT GetColorFromHeader(int index, int& color) const;
    /// The name is "Undefined Font" when there is none.
    HRESULT GetFontFromHeader(int index, KOVUnicodeString& name) const;
    /// Never answers the default font.
    HRESULT GetFontFromHeader(const KOVUnicodeString& name, int& index) const;
    /// Appends a colour that is missing, and any colour when the number given is negative; S_FALSE tells so. Never
    /// answers the default colour.
    HRESULT GetIndexFromHeader(int color, int& index);

    const KOVRawCollint& GetListOfHeaderColor() const { return colors_; }
    const KOVListValKOVUnicodeString& GetListOfHeaderFont() const { return fonts_; }

    /// The font file to draw with: the face asked for, another face of the font, the face of the default font or the
    /// closest font that there is. S_FALSE, and an empty name, without fonts.
    HRESULT GetRealFontFromHeader(int index, bool bold, bool italic, KOVUnicodeString& fontFile) const;
    /// Space between characters, in heights; without one of their own, those of a stroke font get some.
    double GetCharacterSpacing(const KOVDrwCharacterProperties& characters) const;

private:
    KOVListValKOVUnicodeString fonts_;
    KOVRawCollint colors_;
    std::unordered_map<int, int> colorNumbers_; ///< the first number of each colour but the default
};
