/*
 * Supplies what the style adapter needs to apply a style to a drawing text. The hooks keep no
 * state and pass the work on: the graphics go through the text's own KOVIVisProperties, and the
 * extended font settings go to KOVAnnStyleToolbox.
 */
#include "KOVAnnStyleToolbox.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDftAnnElementWithStyleAdapt.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIVisProperties.h"

namespace {

class KOVDftTextElementWithStyle : public KOVDftAnnElementWithStyleAdapt {
public:
    using KOVDftAnnElementWithStyleAdapt::KOVDftAnnElementWithStyleAdapt;

protected:
    HRESULT GetObjectType(KOVUnicodeString& type) override { return type = "Text", S_OK; }
    double GetDefaultLeaderAnchorDelta() override { return 3; }
    /// The texts of dimensions have no leaders.
    bool IsLeaderPropertiesSupported() override { return bool(KOVIDrwEltWithLeader_var(this)); }
    /// The colour of the whole text comes first, so that the font's own holds.
    HRESULT DoPreProcessForStyle(const KOVIDftStyle_var& style) override
    {
        // The hook fails only for a text without graphic properties; what SetGraphics meets isn't
        // reported.
        const KOVIVisProperties_var properties(this);
        if (!KOVCheckHandle(properties)) return E_UNEXPECTED;
        SetGraphics(style, properties);
        return S_OK;
    }
    // Nothing is left for this step, since the graphics have to be set before the font.
    HRESULT DoPostProcessForStyle(const KOVIDftStyle_var&) override { return S_OK; }
    HRESULT DoSetExtendedFontProperties(const KOVIDftStyle_var& style, const char* prefix,
                                        const KOVIDrwTextProperties_var& text) override
    {
        return KOVAnnStyleToolbox::ApplyScriptStyle(style, prefix, text);
    }
};

} // namespace

KOV_BOA(KOVIDftElementWithStyle, KOVDftTextElementWithStyle, "DrwText")
