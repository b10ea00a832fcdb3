#pragma once
#include "KOVAnnTextPropertiesBaseAdapter.h"

/// Properties of a text that can also be widened, slanted and spaced, and whose frame can be filled. The lines of its
/// frame look as they are set whatever the text's age: those of old texts are the lines of all shapes around it.
class KOVAnnTextPropertiesAdvancedAdapter : public KOVAnnTextPropertiesBaseAdapter {
public:
    using KOVAnnTextPropertiesBaseAdapter::KOVAnnTextPropertiesBaseAdapter;

    /// 1 for a font that can't be widened.
    HRESULT GetFontRatio(double& ratio) override;
    HRESULT SetFontRatio(double ratio) override;
    HRESULT GetFontSlant(double& slant) override { return GetSetting(SettingCharSlant, slant); }
    HRESULT SetFontSlant(double slant) override { return SetSetting(SettingCharSlant, slant); }
    HRESULT GetFontPitch(KOVDrwPitchDefinition& pitch) override { return GetSetting(SettingFontPitch, pitch); }
    HRESULT SetFontPitch(KOVDrwPitchDefinition pitch) override { return SetSetting(SettingFontPitch, pitch); }
    HRESULT GetCharacterSpacing(double& spacing) override { return GetParameter(PropertyCharacterSpacing, spacing); }
    HRESULT SetCharacterSpacing(double spacing) override { return SetParameter(PropertyCharacterSpacing, spacing); }

    HRESULT GetFrameFill(int& fill) override;
    HRESULT SetFrameFill(int fill) override;
    HRESULT GetFrameFillColor(unsigned& red, unsigned& green, unsigned& blue, unsigned& alpha) override;
    HRESULT SetFrameFillColor(unsigned red, unsigned green, unsigned blue, unsigned alpha) override;

protected:
    Lines GetFrameLines() override;
};
