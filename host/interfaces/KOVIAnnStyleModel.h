#pragma once
#include "KOVInterface.h"

class KOVUnicodeString;
KOV_DECLARE_HANDLE(KOVIAnnStyleModel);

/// A named set of settings for texts and lines.
class KOVIAnnStyleModel : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnStyleModel, KOVBaseUnknown)
public:
    virtual HRESULT GetName(KOVUnicodeString& name) = 0;
    virtual HRESULT SetName(const KOVUnicodeString& name) = 0;
    /// Components from 0 to 255.
    virtual HRESULT GetColor(int& red, int& green, int& blue, int& alpha) = 0;
    virtual HRESULT SetColor(int red, int green, int blue, int alpha) = 0;
    virtual HRESULT GetThickness(int& thickness) = 0;
    virtual HRESULT SetThickness(int thickness) = 0;
    virtual HRESULT GetLineType(int& lineType) = 0;
    virtual HRESULT SetLineType(int lineType) = 0;
    virtual HRESULT GetFontName(KOVUnicodeString& name) = 0;
    virtual HRESULT SetFontName(const KOVUnicodeString& name) = 0;
    virtual HRESULT GetFontSize(double& size) = 0;
    virtual HRESULT SetFontSize(double size) = 0;
    virtual HRESULT GetBold(bool& bold) = 0;
    virtual HRESULT SetBold(bool bold) = 0;
    virtual HRESULT GetItalic(bool& italic) = 0;
    virtual HRESULT SetItalic(bool italic) = 0;
    virtual HRESULT GetUnderline(bool& underline) = 0;
    virtual HRESULT SetUnderline(bool underline) = 0;
    virtual HRESULT GetOverline(bool& overline) = 0;
    virtual HRESULT SetOverline(bool overline) = 0;
    virtual HRESULT GetStrikeThru(bool& strikeThru) = 0;
    virtual HRESULT SetStrikeThru(bool strikeThru) = 0;
    virtual HRESULT GetFontRatio(double& ratio) = 0;
    virtual HRESULT SetFontRatio(double ratio) = 0;
    virtual HRESULT GetCharacterSpacing(double& spacing) = 0;
    virtual HRESULT SetCharacterSpacing(double spacing) = 0;
    virtual HRESULT GetScaleMode(int& mode) = 0;
    virtual HRESULT SetScaleMode(int mode) = 0;
    virtual HRESULT GetBlankingMode(int& mode) = 0;
    virtual HRESULT SetBlankingMode(int mode) = 0;
    /// 1 to 4; a stored value out of this range reads as 2.
    virtual HRESULT GetJustification(int& justification) = 0;
    /// E_INVALIDARG for a value out of range.
    virtual HRESULT SetJustification(int justification) = 0;
};

template <class C, class I = KOVIAnnStyleModel> class TIEKOVIAnnStyleModel : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    HRESULT GetName(KOVUnicodeString& name) override { return this->implementation_->GetName(name); }
    HRESULT SetName(const KOVUnicodeString& name) override { return this->implementation_->SetName(name); }
    HRESULT GetColor(int& red, int& green, int& blue, int& alpha) override
    {
        return this->implementation_->GetColor(red, green, blue, alpha);
    }
    HRESULT SetColor(int red, int green, int blue, int alpha) override
    {
        return this->implementation_->SetColor(red, green, blue, alpha);
    }
    HRESULT GetThickness(int& thickness) override { return this->implementation_->GetThickness(thickness); }
    HRESULT SetThickness(int thickness) override { return this->implementation_->SetThickness(thickness); }
    HRESULT GetLineType(int& lineType) override { return this->implementation_->GetLineType(lineType); }
    HRESULT SetLineType(int lineType) override { return this->implementation_->SetLineType(lineType); }
    HRESULT GetFontName(KOVUnicodeString& name) override { return this->implementation_->GetFontName(name); }
    HRESULT SetFontName(const KOVUnicodeString& name) override { return this->implementation_->SetFontName(name); }
    HRESULT GetFontSize(double& size) override { return this->implementation_->GetFontSize(size); }
    HRESULT SetFontSize(double size) override { return this->implementation_->SetFontSize(size); }
    HRESULT GetBold(bool& bold) override { return this->implementation_->GetBold(bold); }
    HRESULT SetBold(bool bold) override { return this->implementation_->SetBold(bold); }
    HRESULT GetItalic(bool& italic) override { return this->implementation_->GetItalic(italic); }
    HRESULT SetItalic(bool italic) override { return this->implementation_->SetItalic(italic); }
    HRESULT GetUnderline(bool& underline) override { return this->implementation_->GetUnderline(underline); }
    HRESULT SetUnderline(bool underline) override { return this->implementation_->SetUnderline(underline); }
    HRESULT GetOverline(bool& overline) override { return this->implementation_->GetOverline(overline); }
    HRESULT SetOverline(bool overline) override { return this->implementation_->SetOverline(overline); }
    HRESULT GetStrikeThru(bool& strikeThru) override { return this->implementation_->GetStrikeThru(strikeThru); }
    HRESULT SetStrikeThru(bool strikeThru) override { return this->implementation_->SetStrikeThru(strikeThru); }
    HRESULT GetFontRatio(double& ratio) override { return this->implementation_->GetFontRatio(ratio); }
    HRESULT SetFontRatio(double ratio) override { return this->implementation_->SetFontRatio(ratio); }
    HRESULT GetCharacterSpacing(double& spacing) override
    {
        return this->implementation_->GetCharacterSpacing(spacing);
    }
    HRESULT SetCharacterSpacing(double spacing) override { return this->implementation_->SetCharacterSpacing(spacing); }
    HRESULT GetScaleMode(int& mode) override { return this->implementation_->GetScaleMode(mode); }
    HRESULT SetScaleMode(int mode) override { return this->implementation_->SetScaleMode(mode); }
    HRESULT GetBlankingMode(int& mode) override { return this->implementation_->GetBlankingMode(mode); }
    HRESULT SetBlankingMode(int mode) override { return this->implementation_->SetBlankingMode(mode); }
    HRESULT GetJustification(int& justification) override
    {
        return this->implementation_->GetJustification(justification);
    }
    HRESULT SetJustification(int justification) override
    {
        return this->implementation_->SetJustification(justification);
    }
};
