#pragma once
#include "KOVCollections.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVITextProperties);

/// What `KOVIDrwTextProperties` and `KOVIDftTextProperties` have in common. Colours are red, green, blue and alpha, 0
/// to 255; lengths are in millimetres on the sheet. What a failed read writes means nothing. `KOV_S_NOVALUE` says that
/// a value is not the same everywhere, and E_NOTIMPL that the kind does not keep the property.
class KOVITextProperties : public KOVBaseUnknown {
    KOV_INTERFACE(KOVITextProperties, KOVBaseUnknown)
public:
    virtual HRESULT GetFontName(KOVUnicodeString& name) = 0;
    virtual HRESULT SetFontName(const KOVUnicodeString& name) = 0;
    /// Height of the capitals.
    virtual HRESULT GetFontSize(double& size) = 0;
    virtual HRESULT SetFontSize(double size) = 0;
    virtual HRESULT GetFontColor(unsigned& red, unsigned& green, unsigned& blue, unsigned& alpha) = 0;
    virtual HRESULT SetFontColor(unsigned red, unsigned green, unsigned blue, unsigned alpha) = 0;
    virtual HRESULT GetBold(bool& on) = 0;
    virtual HRESULT SetBold(bool on) = 0;
    virtual HRESULT GetItalic(bool& on) = 0;
    virtual HRESULT SetItalic(bool on) = 0;
    virtual HRESULT GetUnderline(bool& on) = 0;
    virtual HRESULT SetUnderline(bool on) = 0;
    virtual HRESULT GetOverline(bool& on) = 0;
    virtual HRESULT SetOverline(bool on) = 0;
    virtual HRESULT GetStrikeThru(bool& on) = 0;
    virtual HRESULT SetStrikeThru(bool on) = 0;
    virtual HRESULT GetSuperscript(bool& on) = 0;
    virtual HRESULT SetSuperscript(bool on) = 0;
    virtual HRESULT GetSubscript(bool& on) = 0;
    virtual HRESULT SetSubscript(bool on) = 0;
    virtual HRESULT GetJustification(KOVDrwJustification& justification) = 0;
    /// E_NOTIMPL from a text for `KOVJustifyBoth`, which ranges of characters take.
    virtual HRESULT SetJustification(KOVDrwJustification justification) = 0;
    virtual HRESULT GetKerning(bool& on) = 0;
    virtual HRESULT SetKerning(bool on) = 0;
    /// E_NOTIMPL for balloons, which are never wrapped.
    virtual HRESULT IsWrapped(KOVDrwWrappingMode& mode) = 0;
    virtual HRESULT SetWrappingWidth(KOVDrwWrappingMode mode, double width) = 0;
    virtual HRESULT GetWrappingWidth(double& width) = 0;
    virtual HRESULT GetAnchorPoint(KOVDrwAnchorPoint& anchor) = 0;
    virtual HRESULT SetAnchorPoint(KOVDrwAnchorPoint anchor) = 0;
    virtual HRESULT GetFrameType(KOVDrwFrameType& type) = 0;
    virtual HRESULT SetFrameType(KOVDrwFrameType type) = 0;
    virtual HRESULT GetFrameName(KOVUnicodeString& name) = 0;
    virtual HRESULT SetFrameName(const KOVUnicodeString& name) = 0;
    virtual HRESULT GetFrameColor(unsigned& red, unsigned& green, unsigned& blue, unsigned& alpha) = 0;
    virtual HRESULT SetFrameColor(unsigned red, unsigned green, unsigned blue, unsigned alpha) = 0;
    /// Thickness and line type are numbers from 1 on, in the order in which the host lists them.
    virtual HRESULT GetFrameThickness(unsigned& thickness) = 0;
    virtual HRESULT SetFrameThickness(unsigned thickness) = 0;
    virtual HRESULT GetFrameLineType(unsigned& lineType) = 0;
    virtual HRESULT SetFrameLineType(unsigned lineType) = 0;
    virtual HRESULT GetFrameFill(int& fill) = 0;
    virtual HRESULT SetFrameFill(int fill) = 0;
    virtual HRESULT GetFrameFillColor(unsigned& red, unsigned& green, unsigned& blue, unsigned& alpha) = 0;
    virtual HRESULT SetFrameFillColor(unsigned red, unsigned green, unsigned blue, unsigned alpha) = 0;
    virtual HRESULT GetFrameMargin(double& vertical, double& horizontal) = 0;
    virtual HRESULT SetFrameMargin(double vertical, double horizontal) = 0;
    /// Keywords such as "<DIAMETER>", and "NoSymbol".
    virtual HRESULT GetSupportedSymbols(KOVListValKOVUnicodeString& symbols) = 0;
    virtual HRESULT GetSymbol(KOVUnicodeString& symbol) = 0;
    virtual HRESULT SetSymbol(const KOVUnicodeString& symbol) = 0;
    virtual HRESULT GetAutoFlip(bool& on) = 0;
    virtual HRESULT SetAutoFlip(bool on) = 0;
    virtual HRESULT GetLineSpacingMode(KOVDrwLineSpacingDefinition& mode) = 0;
    virtual HRESULT SetLineSpacingMode(KOVDrwLineSpacingDefinition mode) = 0;
    /// Free space, or the distance of the baselines where the mode is fixed.
    virtual HRESULT GetLineSpacing(double& spacing) = 0;
    virtual HRESULT SetLineSpacing(double spacing) = 0;
    virtual HRESULT GetMirroring(KOVDrwMirroringDefinition& mirroring) = 0;
    virtual HRESULT SetMirroring(KOVDrwMirroringDefinition mirroring) = 0;
    /// Width of the letters as a factor.
    virtual HRESULT GetFontRatio(double& ratio) = 0;
    virtual HRESULT SetFontRatio(double ratio) = 0;
    /// In degrees.
    virtual HRESULT GetFontSlant(double& slant) = 0;
    virtual HRESULT SetFontSlant(double slant) = 0;
    virtual HRESULT GetFontPitch(KOVDrwPitchDefinition& pitch) = 0;
    virtual HRESULT SetFontPitch(KOVDrwPitchDefinition pitch) = 0;
    /// What is added between two characters, as a factor of the font size.
    virtual HRESULT GetCharacterSpacing(double& spacing) = 0;
    virtual HRESULT SetCharacterSpacing(double spacing) = 0;
    virtual HRESULT GetUnitDisplayMode(KOVDrwUnitDisplayMode& mode) = 0;
    virtual HRESULT SetUnitDisplayMode(KOVDrwUnitDisplayMode mode) = 0;
    /// E_NOTIMPL for a text that lies in no view or symbol.
    virtual HRESULT GetScaleMode(KOVDrwScaleMode& mode) = 0;
    virtual HRESULT SetScaleMode(KOVDrwScaleMode mode) = 0;
    virtual HRESULT GetTextBoxDisplay(KOVDftTextBoxDisplay& mode) = 0;
    virtual HRESULT SetTextBoxDisplay(KOVDftTextBoxDisplay mode) = 0;
    /// 1: a subscript behind a superscript stands below it, as tolerances do.
    virtual HRESULT GetTextBackField(int& on) = 0;
    virtual HRESULT SetTextBackField(int on) = 0;
    // Of the font size.
    virtual HRESULT GetSuperscriptOffsetFactor(double& factor) = 0;
    virtual HRESULT SetSuperscriptOffsetFactor(double factor) = 0;
    virtual HRESULT GetSubscriptOffsetFactor(double& factor) = 0;
    virtual HRESULT SetSubscriptOffsetFactor(double factor) = 0;
    virtual HRESULT GetSuperscriptSizeFactor(double& factor) = 0;
    virtual HRESULT SetSuperscriptSizeFactor(double factor) = 0;
    virtual HRESULT GetSubscriptSizeFactor(double& factor) = 0;
    virtual HRESULT SetSubscriptSizeFactor(double factor) = 0;
    virtual HRESULT GetBlankingMode(KOVDrwBlankingMode& mode) = 0;
    virtual HRESULT SetBlankingMode(KOVDrwBlankingMode mode) = 0;
    virtual HRESULT GetShapesColor(unsigned& red, unsigned& green, unsigned& blue, unsigned& alpha) = 0;
    virtual HRESULT SetShapesColor(unsigned red, unsigned green, unsigned blue, unsigned alpha) = 0;
    virtual HRESULT GetShapesThickness(unsigned& thickness) = 0;
    virtual HRESULT SetShapesThickness(unsigned thickness) = 0;
    virtual HRESULT GetShapesLineType(unsigned& lineType) = 0;
    virtual HRESULT SetShapesLineType(unsigned lineType) = 0;
    virtual HRESULT Refresh(KOVDrwRefreshContext context) = 0;
};
