#pragma once
#include "KOVDftDressUpObjectElementWithStyle.h"

/// Applies a whole drafting style to an annotation. The styles of texts, balloons and labels derive from it.
class KOVDftAnnElementWithStyleAdapt : public KOVDftDressUpObjectElementWithStyle {
public:
    using KOVDftDressUpObjectElementWithStyle::KOVDftDressUpObjectElementWithStyle;
    /// What the annotation refuses is left out.
    HRESULT SetStyle(const KOVIDftStyle_var& style, DftStyleApplyMode mode, DftStyleApplyContext context) override;

protected:
    /// Where the style keeps a group of settings: the prefix of "AnchorPoint", "Blanking" and "OrientationAndAngle",
    /// the whole key of "ApplyScale", "Display" and "DisplayUnit". Null when the kind has no such settings.
    virtual const char* GetStylePath(const KOVUnicodeString& group);
    virtual HRESULT DoPreProcessForStyle(const KOVIDftStyle_var&) { return S_OK; }
    /// Its answer is that of the whole.
    virtual HRESULT DoPostProcessForStyle(const KOVIDftStyle_var& style);
    virtual HRESULT DoSetExtendedFontProperties(const KOVIDftStyle_var&, const char* /*prefix*/,
                                                const KOVIDrwTextProperties_var&)
    {
        return S_OK;
    }
    virtual bool IsLeaderPropertiesSupported() { return true; }

    /// The style's "Graphic" settings for the annotation and for its leaders.
    void SetGraphics(const KOVIDftStyle_var& style, const KOVIVisProperties_var& properties);

private:
    void SetTextProperties(const KOVIDftStyle_var& style, const KOVIDrwTextProperties_var& text,
                           DftStyleApplyMode mode);
};
