#pragma once
#include "KOVDrwExtITextProperties.h"
#include "KOVIDrwSubString.h"
#include "KOVIDrwText.h"
#include "KOVVisPropertiesValues.h"
#include <functional>
#include <optional>

KOV_DECLARE_HANDLE(KOVIContainer);
KOV_DECLARE_HANDLE(KOVIDrwAnnFrame);
KOV_DECLARE_HANDLE(KOVISpecObject);
KOV_DECLARE_HANDLE(KOVIVisProperties);

/// Properties of a text, kept by the text itself.
///
/// Those of characters are those of the selected characters, of the next one that is typed at a caret, or of the whole
/// text where nothing is selected. The frame, too, is one around the selection or around the whole text.
class KOVAnnTextPropertiesBaseAdapter : public KOVDrwExtITextProperties {
public:
    using KOVDrwExtITextProperties::KOVDrwExtITextProperties;

    // --- characters
    HRESULT GetFontName(KOVUnicodeString& name) override { return GetParameter(PropertyFont, name); }
    HRESULT SetFontName(const KOVUnicodeString& name) override { return SetParameter(PropertyFont, name); }
    HRESULT GetFontSize(double& size) override { return GetParameter(PropertyFontSize, size); }
    HRESULT SetFontSize(double size) override;
    HRESULT GetFontColor(unsigned& red, unsigned& green, unsigned& blue, unsigned& alpha) override;
    HRESULT SetFontColor(unsigned red, unsigned green, unsigned blue, unsigned alpha) override;
    HRESULT GetColor(unsigned& red, unsigned& green, unsigned& blue, unsigned& alpha) override
    {
        return GetFontColor(red, green, blue, alpha);
    }
    HRESULT SetColor(unsigned red, unsigned green, unsigned blue, unsigned alpha) override
    {
        return SetFontColor(red, green, blue, alpha);
    }
    HRESULT GetBold(bool& on) override { return GetFlag(PropertyBold, on); }
    HRESULT SetBold(bool on) override { return SetParameter<int>(PropertyBold, on); }
    HRESULT GetItalic(bool& on) override { return GetFlag(PropertyItalic, on); }
    HRESULT SetItalic(bool on) override { return SetParameter<int>(PropertyItalic, on); }
    HRESULT GetUnderline(bool& on) override { return GetFlag(PropertyUnderline, on); }
    HRESULT SetUnderline(bool on) override { return SetParameter<int>(PropertyUnderline, on); }
    HRESULT GetOverline(bool& on) override { return GetFlag(PropertyOverline, on); }
    HRESULT SetOverline(bool on) override { return SetParameter<int>(PropertyOverline, on); }
    HRESULT GetStrikeThru(bool& on) override { return GetFlag(PropertyStrikeThru, on); }
    HRESULT SetStrikeThru(bool on) override { return SetParameter<int>(PropertyStrikeThru, on); }

    // --- the whole text
    HRESULT GetAnchorPoint(KOVDrwAnchorPoint& anchor) override;
    HRESULT SetAnchorPoint(KOVDrwAnchorPoint anchor) override;
    HRESULT GetSupportedAnchorTypes(KOVListVal<KOVDrwAnchorType>& types) override;
    HRESULT GetAutoFlip(bool& on) override { return GetSetting(SettingAutoFlip, on); }
    HRESULT SetAutoFlip(bool on) override { return SetSetting(SettingAutoFlip, on); }
    HRESULT GetMirroring(KOVDrwMirroringDefinition& mirroring) override;
    HRESULT SetMirroring(KOVDrwMirroringDefinition mirroring) override;
    HRESULT GetScaleMode(KOVDrwScaleMode& mode) override;
    HRESULT SetScaleMode(KOVDrwScaleMode mode) override;
    HRESULT GetTextBoxDisplay(KOVDftTextBoxDisplay& mode) override;
    HRESULT SetTextBoxDisplay(KOVDftTextBoxDisplay mode) override;
    HRESULT GetBlankingMode(KOVDrwBlankingMode& mode) override;
    HRESULT SetBlankingMode(KOVDrwBlankingMode mode) override;

    // --- frame and shapes: their colours are there only while no characters are selected that can have another frame
    HRESULT GetFrameType(KOVDrwFrameType& type) override;
    HRESULT SetFrameType(KOVDrwFrameType type) override { return SetFrame(type, {}); }
    HRESULT GetFrameName(KOVUnicodeString& name) override;
    HRESULT SetFrameName(const KOVUnicodeString& name) override;
    HRESULT GetFrameColor(unsigned& red, unsigned& green, unsigned& blue, unsigned& alpha) override
    {
        return GetLineColor(GetFrameLines(), red, green, blue, alpha);
    }
    HRESULT SetFrameColor(unsigned red, unsigned green, unsigned blue, unsigned) override
    {
        return SetLineColor(GetFrameLines(), red, green, blue);
    }
    HRESULT GetFrameThickness(unsigned& width) override { return GetLineValue(GetFrameLines(), KOVVPWidth, width); }
    HRESULT SetFrameThickness(unsigned width) override { return SetLineValue(GetFrameLines(), KOVVPWidth, width); }
    HRESULT GetFrameLineType(unsigned& type) override { return GetLineValue(GetFrameLines(), KOVVPLineType, type); }
    HRESULT SetFrameLineType(unsigned type) override { return SetLineValue(GetFrameLines(), KOVVPLineType, type); }
    HRESULT GetShapesColor(unsigned& red, unsigned& green, unsigned& blue, unsigned& alpha) override
    {
        return GetLineColor(GetShapesLines(), red, green, blue, alpha);
    }
    HRESULT SetShapesColor(unsigned red, unsigned green, unsigned blue, unsigned) override
    {
        return SetLineColor(GetShapesLines(), red, green, blue);
    }
    HRESULT GetShapesThickness(unsigned& width) override { return GetLineValue(GetShapesLines(), KOVVPWidth, width); }
    HRESULT SetShapesThickness(unsigned width) override { return SetLineValue(GetShapesLines(), KOVVPWidth, width); }
    HRESULT GetShapesLineType(unsigned& type) override { return GetLineValue(GetShapesLines(), KOVVPLineType, type); }
    HRESULT SetShapesLineType(unsigned type) override { return SetLineValue(GetShapesLines(), KOVVPLineType, type); }

    using KOVDrwExtITextProperties::SetValue;
    /// Symbols are characters of the text, and stay.
    HRESULT SetValue(const KOVIDrwTextProperties_var& source) override { return SetValue(source, false); }
    /// Builds the text and tells its listeners.
    HRESULT Refresh(KOVDrwRefreshContext context) override;

protected:
    // --- what a kind of text allows
    virtual bool IsFrameTypeAuthorized(KOVDrwFrameType type, bool onSelection) = 0;
    virtual bool IsSubFrameAuthorized() { return false; }
    virtual bool IsScaleAuthorized() { return true; }
    /// The frame of the whole text has another type or name.
    virtual HRESULT DoSpecificAfterFrameChanged() { return S_OK; }
    virtual HRESULT DoPostProcessForFontColor(unsigned /*red*/, unsigned /*green*/, unsigned /*blue*/,
                                              unsigned /*alpha*/)
    {
        return S_OK;
    }
    virtual HRESULT DoGetAnnVersion(int& version);

    /// Where the lines of the frame or the shapes keep how they look.
    struct Lines {
        std::optional<unsigned> part; ///< of the text's graphic properties; none when the text is too old for its own
        HRESULT refusal;              ///< where they can't be had
    };
    virtual Lines GetFrameLines();

    // --- access to the text; E_FAIL where it lacks the interface
    template <class Value> HRESULT GetParameter(KOVDrwTextProperty property, Value& value)
    {
        const KOVIDrwSubString_var characters(this);
        int uniform = 0;
        return characters ? characters->GetParameter(property, value, uniform) : E_FAIL;
    }
    template <class Value> HRESULT SetParameter(KOVDrwTextProperty property, const Value& value)
    {
        const KOVIDrwSubString_var characters(this);
        return characters ? characters->SetParameter(property, value) : E_FAIL;
    }
    HRESULT GetFlag(KOVDrwTextProperty property, bool& on);

    HRESULT GetSetting(KOVDrwTextSetting setting, double& value);
    HRESULT SetSetting(KOVDrwTextSetting setting, double value);
    HRESULT SetSetting(KOVDrwTextSetting setting, int value);
    /// A flag, a number or a choice, with its value where the text can't tell.
    template <class Choice> HRESULT GetSetting(KOVDrwTextSetting setting, Choice& choice, int value = 0)
    {
        const KOVIDrwText_var text(this);
        if (!text) return E_FAIL;
        const HRESULT result = text->GetGlobalParameter(setting, value);
        choice = Choice(value);
        return result;
    }

    /// A range or a caret.
    static bool HasSelection(const KOVIDrwSubString_var& characters);
    /// Whether the frame meant is that around the selection, and not that of the whole text.
    bool FramesSelection();
    /// Changes the frame of the whole text so that it can be undone. E_FAIL when the text has none.
    HRESULT ChangeGlobalFrame(const std::function<HRESULT(KOVIDrwAnnFrame&)>& change);
    /// Records that the text is to be shown anew when the user undoes or redoes what comes before or after this.
    void ManageUndoRedoForFrame(const KOVIContainer_var& container, const KOVISpecObject_var& text);
    /// Whether the characters of a font can be widened: not where its name says "(TrueType)".
    static bool CheckTextFontRatioCompatibility(const KOVUnicodeString& font);

private:
    Lines GetShapesLines();
    KOVIVisProperties_var GetLineProperties(const Lines& lines, KOVVisPropertyType type);
    HRESULT GetLineColor(const Lines& lines, unsigned& red, unsigned& green, unsigned& blue, unsigned& alpha);
    HRESULT SetLineColor(const Lines& lines, unsigned red, unsigned green, unsigned blue);
    HRESULT GetLineValue(const Lines& lines, KOVVisPropertyType type, unsigned& value);
    HRESULT SetLineValue(const Lines& lines, KOVVisPropertyType type, unsigned value);
    bool HasOneFrameType(KOVDrwFrameType& type);
    HRESULT SetFrame(KOVDrwFrameType type, KOVUnicodeString name);
};
