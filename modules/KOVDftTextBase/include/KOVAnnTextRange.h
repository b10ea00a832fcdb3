#pragma once
#include "KOVGraphicAttributeSet.h"
#include "KOVRichTextRange.h"

KOV_DECLARE_HANDLE(KOV2DBagRep);
KOV_DECLARE_HANDLE(KOVAnnTextRange);

/// A rich text of its own, outside any feature, with a range of its characters. An edition holds changes back from the
/// encoded text until it closes.
class KOVAnnTextRange : public KOVRichTextRange {
    KOV_CLASS(KOVAnnTextRange, KOVRichTextRange)
public:
    HRESULT SetEncodedString(const KOVUnicodeString& richText);
    HRESULT GetEncodedString(KOVUnicodeString& richText) const { return richText = richText_, S_OK; }

    /// 0 and 0 are the whole text for what is read, and the place behind it for new characters.
    HRESULT SetSelection(int start, int end) { return Select(start, end, richText_.IsEmpty()), S_OK; }
    HRESULT GetSelection(int& start, int& end) const { return start = GetStart(), end = GetEnd(), S_OK; }
    /// Symbols have no characters here.
    HRESULT GetString(KOVUnicodeString& text);
    /// The range stays as it is, however long the text.
    HRESULT SetString(const KOVUnicodeString& text);

    // Properties of the characters, as for every range; the font alone is a text.
    HRESULT GetIntParameter(int& value, KOVDrwTextProperty property) { return GetParameter(property, value); }
    HRESULT GetDoubleParameter(double& value, KOVDrwTextProperty property) { return GetParameter(property, value); }
    HRESULT GetStringParameter(KOVUnicodeString& value, KOVDrwTextProperty property)
    {
        return GetParameter(property, value);
    }
    HRESULT SetIntParameter(int value, KOVDrwTextProperty property) { return SetParameter(property, value); }
    HRESULT SetDoubleParameter(double value, KOVDrwTextProperty property) { return SetParameter(property, value); }
    HRESULT SetStringParameter(const KOVUnicodeString& value, KOVDrwTextProperty property)
    {
        return SetParameter(property, value);
    }

    HRESULT GetGASAttribute(KOVGraphicAttributeSet& attributes) const { return attributes = attributes_, S_OK; }
    HRESULT SetGASAttribute(const KOVGraphicAttributeSet& attributes) { return attributes_ = attributes, S_OK; }
    /// The whole text as it is drawn, in a bag that is empty when it can't be.
    KOV2DBagRep_var BuildComplexTextRep();

protected:
    HRESULT Load(KOVUnicodeString& richText) override { return richText = richText_, S_OK; }
    HRESULT Store(const KOVUnicodeString& richText) override { return richText_ = richText, S_OK; }

private:
    KOVUnicodeString richText_;
    KOVGraphicAttributeSet attributes_;
};
