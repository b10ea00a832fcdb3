#pragma once
#include "KOVDrwExtITextProperties.h"

/// Lets a drafting style be read as if it were a text, so that `SetValue` copies from it. E_FAIL for what styles of that
/// type don't have, and for words that mean nothing. `KOV_S_NOVALUE`, and the value of the whole table, for a font that
/// some cells don't share.
class KOVDrwTextPropertiesStyleAdapter : public KOVDrwExtITextProperties {
public:
    using KOVDrwExtITextProperties::KOVDrwExtITextProperties;

    HRESULT GetFontName(KOVUnicodeString& name) override;
    HRESULT GetFontSize(double& size) override;
    HRESULT GetBold(bool& on) override;
    HRESULT GetItalic(bool& on) override;
    HRESULT GetUnderline(bool& on) override;
    HRESULT GetOverline(bool& on) override;
    HRESULT GetStrikeThru(bool& on) override;
    HRESULT GetAnchorPoint(KOVDrwAnchorPoint& anchor) override;
    HRESULT GetJustification(KOVDrwJustification& justification) override;
    HRESULT GetFrameType(KOVDrwFrameType& type) override;
    HRESULT GetFrameName(KOVUnicodeString& name) override;
    HRESULT GetSupportedFrameTypes(KOVListVal<KOVDrwFrameType>& types) override;
    /// Appends to the list for datum targets.
    HRESULT GetSupportedSymbols(KOVListValKOVUnicodeString& symbols) override;
    HRESULT GetSymbol(KOVUnicodeString& symbol) override;
};
