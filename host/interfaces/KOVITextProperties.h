#pragma once
#include "KOVCollections.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVITextProperties);

/// What `KOVIDrwTextProperties` and `KOVIDftTextProperties` have in common. Colours are red, green, blue and alpha, 0
/// to 255; lengths are in the drawing's unit. A read writes its value on success only; `KOV_S_NOVALUE` says that it is
/// not the same everywhere, and E_NOTIMPL that the kind does not keep the property.
class KOVITextProperties : public KOVBaseUnknown {
    KOV_INTERFACE(KOVITextProperties, KOVBaseUnknown)
public:
    virtual HRESULT GetFontName(KOVUnicodeString& name) = 0;
    virtual HRESULT SetFontName(const KOVUnicodeString& name) = 0;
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
    virtual HRESULT SetJustification(KOVDrwJustification justification) = 0;
    virtual HRESULT GetKerning(bool& on) = 0;
    virtual HRESULT SetKerning(bool on) = 0;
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
    virtual HRESULT GetLineSpacing(double& spacing) = 0;
    virtual HRESULT SetLineSpacing(double spacing) = 0;
    virtual HRESULT GetMirroring(KOVDrwMirroringDefinition& mirroring) = 0;
    virtual HRESULT SetMirroring(KOVDrwMirroringDefinition mirroring) = 0;
    virtual HRESULT GetFontRatio(double& ratio) = 0;
    virtual HRESULT SetFontRatio(double ratio) = 0;
    virtual HRESULT GetFontSlant(double& slant) = 0;
    virtual HRESULT SetFontSlant(double slant) = 0;
    virtual HRESULT GetFontPitch(KOVDrwPitchDefinition& pitch) = 0;
    virtual HRESULT SetFontPitch(KOVDrwPitchDefinition pitch) = 0;
    virtual HRESULT GetCharacterSpacing(double& spacing) = 0;
    virtual HRESULT SetCharacterSpacing(double spacing) = 0;
    virtual HRESULT GetUnitDisplayMode(KOVDrwUnitDisplayMode& mode) = 0;
    virtual HRESULT SetUnitDisplayMode(KOVDrwUnitDisplayMode mode) = 0;
    virtual HRESULT GetScaleMode(KOVDrwScaleMode& mode) = 0;
    virtual HRESULT SetScaleMode(KOVDrwScaleMode mode) = 0;
    virtual HRESULT GetTextBoxDisplay(KOVDftTextBoxDisplay& mode) = 0;
    virtual HRESULT SetTextBoxDisplay(KOVDftTextBoxDisplay mode) = 0;
    virtual HRESULT GetTextBackField(int& on) = 0;
    virtual HRESULT SetTextBackField(int on) = 0;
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

template <class C, class I = KOVITextProperties> class TIEKOVITextProperties : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    HRESULT GetFontName(KOVUnicodeString& name) override { return this->implementation_->GetFontName(name); }
    HRESULT SetFontName(const KOVUnicodeString& name) override { return this->implementation_->SetFontName(name); }
    HRESULT GetFontSize(double& size) override { return this->implementation_->GetFontSize(size); }
    HRESULT SetFontSize(double size) override { return this->implementation_->SetFontSize(size); }
    HRESULT GetFontColor(unsigned& red, unsigned& green, unsigned& blue, unsigned& alpha) override
    {
        return this->implementation_->GetFontColor(red, green, blue, alpha);
    }
    HRESULT SetFontColor(unsigned red, unsigned green, unsigned blue, unsigned alpha) override
    {
        return this->implementation_->SetFontColor(red, green, blue, alpha);
    }
    HRESULT GetBold(bool& on) override { return this->implementation_->GetBold(on); }
    HRESULT SetBold(bool on) override { return this->implementation_->SetBold(on); }
    HRESULT GetItalic(bool& on) override { return this->implementation_->GetItalic(on); }
    HRESULT SetItalic(bool on) override { return this->implementation_->SetItalic(on); }
    HRESULT GetUnderline(bool& on) override { return this->implementation_->GetUnderline(on); }
    HRESULT SetUnderline(bool on) override { return this->implementation_->SetUnderline(on); }
    HRESULT GetOverline(bool& on) override { return this->implementation_->GetOverline(on); }
    HRESULT SetOverline(bool on) override { return this->implementation_->SetOverline(on); }
    HRESULT GetStrikeThru(bool& on) override { return this->implementation_->GetStrikeThru(on); }
    HRESULT SetStrikeThru(bool on) override { return this->implementation_->SetStrikeThru(on); }
    HRESULT GetSuperscript(bool& on) override { return this->implementation_->GetSuperscript(on); }
    HRESULT SetSuperscript(bool on) override { return this->implementation_->SetSuperscript(on); }
    HRESULT GetSubscript(bool& on) override { return this->implementation_->GetSubscript(on); }
    HRESULT SetSubscript(bool on) override { return this->implementation_->SetSubscript(on); }
    HRESULT GetJustification(KOVDrwJustification& justification) override
    {
        return this->implementation_->GetJustification(justification);
    }
    HRESULT SetJustification(KOVDrwJustification justification) override
    {
        return this->implementation_->SetJustification(justification);
    }
    HRESULT GetKerning(bool& on) override { return this->implementation_->GetKerning(on); }
    HRESULT SetKerning(bool on) override { return this->implementation_->SetKerning(on); }
    HRESULT IsWrapped(KOVDrwWrappingMode& mode) override { return this->implementation_->IsWrapped(mode); }
    HRESULT SetWrappingWidth(KOVDrwWrappingMode mode, double width) override
    {
        return this->implementation_->SetWrappingWidth(mode, width);
    }
    HRESULT GetWrappingWidth(double& width) override { return this->implementation_->GetWrappingWidth(width); }
    HRESULT GetAnchorPoint(KOVDrwAnchorPoint& anchor) override { return this->implementation_->GetAnchorPoint(anchor); }
    HRESULT SetAnchorPoint(KOVDrwAnchorPoint anchor) override { return this->implementation_->SetAnchorPoint(anchor); }
    HRESULT GetFrameType(KOVDrwFrameType& type) override { return this->implementation_->GetFrameType(type); }
    HRESULT SetFrameType(KOVDrwFrameType type) override { return this->implementation_->SetFrameType(type); }
    HRESULT GetFrameName(KOVUnicodeString& name) override { return this->implementation_->GetFrameName(name); }
    HRESULT SetFrameName(const KOVUnicodeString& name) override { return this->implementation_->SetFrameName(name); }
    HRESULT GetFrameColor(unsigned& red, unsigned& green, unsigned& blue, unsigned& alpha) override
    {
        return this->implementation_->GetFrameColor(red, green, blue, alpha);
    }
    HRESULT SetFrameColor(unsigned red, unsigned green, unsigned blue, unsigned alpha) override
    {
        return this->implementation_->SetFrameColor(red, green, blue, alpha);
    }
    HRESULT GetFrameThickness(unsigned& thickness) override
    {
        return this->implementation_->GetFrameThickness(thickness);
    }
    HRESULT SetFrameThickness(unsigned thickness) override
    {
        return this->implementation_->SetFrameThickness(thickness);
    }
    HRESULT GetFrameLineType(unsigned& lineType) override { return this->implementation_->GetFrameLineType(lineType); }
    HRESULT SetFrameLineType(unsigned lineType) override { return this->implementation_->SetFrameLineType(lineType); }
    HRESULT GetFrameFill(int& fill) override { return this->implementation_->GetFrameFill(fill); }
    HRESULT SetFrameFill(int fill) override { return this->implementation_->SetFrameFill(fill); }
    HRESULT GetFrameFillColor(unsigned& red, unsigned& green, unsigned& blue, unsigned& alpha) override
    {
        return this->implementation_->GetFrameFillColor(red, green, blue, alpha);
    }
    HRESULT SetFrameFillColor(unsigned red, unsigned green, unsigned blue, unsigned alpha) override
    {
        return this->implementation_->SetFrameFillColor(red, green, blue, alpha);
    }
    HRESULT GetFrameMargin(double& vertical, double& horizontal) override
    {
        return this->implementation_->GetFrameMargin(vertical, horizontal);
    }
    HRESULT SetFrameMargin(double vertical, double horizontal) override
    {
        return this->implementation_->SetFrameMargin(vertical, horizontal);
    }
    HRESULT GetSupportedSymbols(KOVListValKOVUnicodeString& symbols) override
    {
        return this->implementation_->GetSupportedSymbols(symbols);
    }
    HRESULT GetSymbol(KOVUnicodeString& symbol) override { return this->implementation_->GetSymbol(symbol); }
    HRESULT SetSymbol(const KOVUnicodeString& symbol) override { return this->implementation_->SetSymbol(symbol); }
    HRESULT GetAutoFlip(bool& on) override { return this->implementation_->GetAutoFlip(on); }
    HRESULT SetAutoFlip(bool on) override { return this->implementation_->SetAutoFlip(on); }
    HRESULT GetLineSpacingMode(KOVDrwLineSpacingDefinition& mode) override
    {
        return this->implementation_->GetLineSpacingMode(mode);
    }
    HRESULT SetLineSpacingMode(KOVDrwLineSpacingDefinition mode) override
    {
        return this->implementation_->SetLineSpacingMode(mode);
    }
    HRESULT GetLineSpacing(double& spacing) override { return this->implementation_->GetLineSpacing(spacing); }
    HRESULT SetLineSpacing(double spacing) override { return this->implementation_->SetLineSpacing(spacing); }
    HRESULT GetMirroring(KOVDrwMirroringDefinition& mirroring) override
    {
        return this->implementation_->GetMirroring(mirroring);
    }
    HRESULT SetMirroring(KOVDrwMirroringDefinition mirroring) override
    {
        return this->implementation_->SetMirroring(mirroring);
    }
    HRESULT GetFontRatio(double& ratio) override { return this->implementation_->GetFontRatio(ratio); }
    HRESULT SetFontRatio(double ratio) override { return this->implementation_->SetFontRatio(ratio); }
    HRESULT GetFontSlant(double& slant) override { return this->implementation_->GetFontSlant(slant); }
    HRESULT SetFontSlant(double slant) override { return this->implementation_->SetFontSlant(slant); }
    HRESULT GetFontPitch(KOVDrwPitchDefinition& pitch) override { return this->implementation_->GetFontPitch(pitch); }
    HRESULT SetFontPitch(KOVDrwPitchDefinition pitch) override { return this->implementation_->SetFontPitch(pitch); }
    HRESULT GetCharacterSpacing(double& spacing) override
    {
        return this->implementation_->GetCharacterSpacing(spacing);
    }
    HRESULT SetCharacterSpacing(double spacing) override { return this->implementation_->SetCharacterSpacing(spacing); }
    HRESULT GetUnitDisplayMode(KOVDrwUnitDisplayMode& mode) override
    {
        return this->implementation_->GetUnitDisplayMode(mode);
    }
    HRESULT SetUnitDisplayMode(KOVDrwUnitDisplayMode mode) override
    {
        return this->implementation_->SetUnitDisplayMode(mode);
    }
    HRESULT GetScaleMode(KOVDrwScaleMode& mode) override { return this->implementation_->GetScaleMode(mode); }
    HRESULT SetScaleMode(KOVDrwScaleMode mode) override { return this->implementation_->SetScaleMode(mode); }
    HRESULT GetTextBoxDisplay(KOVDftTextBoxDisplay& mode) override
    {
        return this->implementation_->GetTextBoxDisplay(mode);
    }
    HRESULT SetTextBoxDisplay(KOVDftTextBoxDisplay mode) override
    {
        return this->implementation_->SetTextBoxDisplay(mode);
    }
    HRESULT GetTextBackField(int& on) override { return this->implementation_->GetTextBackField(on); }
    HRESULT SetTextBackField(int on) override { return this->implementation_->SetTextBackField(on); }
    HRESULT GetSuperscriptOffsetFactor(double& factor) override
    {
        return this->implementation_->GetSuperscriptOffsetFactor(factor);
    }
    HRESULT SetSuperscriptOffsetFactor(double factor) override
    {
        return this->implementation_->SetSuperscriptOffsetFactor(factor);
    }
    HRESULT GetSubscriptOffsetFactor(double& factor) override
    {
        return this->implementation_->GetSubscriptOffsetFactor(factor);
    }
    HRESULT SetSubscriptOffsetFactor(double factor) override
    {
        return this->implementation_->SetSubscriptOffsetFactor(factor);
    }
    HRESULT GetSuperscriptSizeFactor(double& factor) override
    {
        return this->implementation_->GetSuperscriptSizeFactor(factor);
    }
    HRESULT SetSuperscriptSizeFactor(double factor) override
    {
        return this->implementation_->SetSuperscriptSizeFactor(factor);
    }
    HRESULT GetSubscriptSizeFactor(double& factor) override
    {
        return this->implementation_->GetSubscriptSizeFactor(factor);
    }
    HRESULT SetSubscriptSizeFactor(double factor) override
    {
        return this->implementation_->SetSubscriptSizeFactor(factor);
    }
    HRESULT GetBlankingMode(KOVDrwBlankingMode& mode) override { return this->implementation_->GetBlankingMode(mode); }
    HRESULT SetBlankingMode(KOVDrwBlankingMode mode) override { return this->implementation_->SetBlankingMode(mode); }
    HRESULT GetShapesColor(unsigned& red, unsigned& green, unsigned& blue, unsigned& alpha) override
    {
        return this->implementation_->GetShapesColor(red, green, blue, alpha);
    }
    HRESULT SetShapesColor(unsigned red, unsigned green, unsigned blue, unsigned alpha) override
    {
        return this->implementation_->SetShapesColor(red, green, blue, alpha);
    }
    HRESULT GetShapesThickness(unsigned& thickness) override
    {
        return this->implementation_->GetShapesThickness(thickness);
    }
    HRESULT SetShapesThickness(unsigned thickness) override
    {
        return this->implementation_->SetShapesThickness(thickness);
    }
    HRESULT GetShapesLineType(unsigned& lineType) override
    {
        return this->implementation_->GetShapesLineType(lineType);
    }
    HRESULT SetShapesLineType(unsigned lineType) override { return this->implementation_->SetShapesLineType(lineType); }
    HRESULT Refresh(KOVDrwRefreshContext context) override { return this->implementation_->Refresh(context); }
};
