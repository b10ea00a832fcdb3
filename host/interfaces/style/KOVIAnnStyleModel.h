/*
 * Gives access to one style's settings through pairs of calls, one that reads and one that writes.
 * Values come back through reference parameters while the HRESULT tells whether the call
 * succeeded, so callers test it before they use them. Settings are written one at a time, except
 * the colour, whose four components go together. Copying a style through these calls doesn't carry
 * over a justification out of range, since the getter answers 2 in its place.
 */
#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIAnnStyleModel);

/// A named set of settings for texts and lines, kept for the application, which applies them.
class KOVIAnnStyleModel : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnStyleModel, KOVBaseUnknown)
public:
    virtual HRESULT GetName(KOVUnicodeString& name) = 0;
    // Names needn't be unique, as `KOVIAnnStyleFactory` allows duplicates, so a name alone doesn't
    // identify a style.
    virtual HRESULT SetName(const KOVUnicodeString& name) = 0;
    /// Components from 0 to 255.
    virtual HRESULT GetColor(int& red, int& green, int& blue, int& alpha) = 0;
    // Changing only the alpha takes a `GetColor` first, whose red, green and blue are passed back.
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
    /// A `KOVDrwJustification`; a stored value out of this range reads as 2.
    virtual HRESULT GetJustification(int& justification) = 0;
    /// E_INVALIDARG for a value out of range.
    virtual HRESULT SetJustification(int justification) = 0;
};
