/*
 * Shows a text's internal properties to applications through their own interface. Calls go to the
 * object behind implementation_, which is either the text's own properties or a stub that refuses
 * them, so the methods need no null check. Colours are packed into one number on the way out and
 * unpacked on the way in. Simple getters go through one helper that writes to the caller's
 * variable after a successful read.
 */
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIDftTextProperties.h"
#include "KOVIDrwTextProperties.h"
#include "StubKOVIDrwTextProperties.h"
#include "TIEKOVITextProperties.h"
#include <memory>

namespace {

/// Those of a text that has none, as an application's kind may.
class NoProperties : public StubKOVIDrwTextProperties<KOVIDrwTextProperties, E_FAIL> {
public:
    using StubKOVIDrwTextProperties::StubKOVIDrwTextProperties;
    HRESULT Refresh(KOVDrwRefreshContext) override
    {
        // The handle is empty on purpose: checking it reports the missing properties, and the
        // result is E_UNEXPECTED.
        return KOVCheckHandle(KOVIDrwTextProperties_var()) ? S_OK : E_UNEXPECTED;
    }
};

/// The properties of a text as applications see them: they are passed on to the text's own.
class KOVEDftTextProperties : public TIEKOVITextProperties<KOVIDrwTextProperties, KOVIDftTextProperties> {
    using Text = KOVIDrwTextProperties;

public:
    explicit KOVEDftTextProperties(KOVBaseUnknown* text)
        : KOVEDftTextProperties(text, KOVIDrwTextProperties_var(text).Get())
    {
    }

    HRESULT GetColor(unsigned& packed) override
    {
        unsigned red = 0, green = 0, blue = 0, alpha = 0;
        const HRESULT result = implementation_->GetColor(red, green, blue, alpha);
        // Red stands in the highest byte and alpha in the lowest: 0x12, 0x34, 0x56 and 0x78 give
        // 0x12345678. Each part must fit in 8 bits, or it would run into its neighbour.
        if (Succeeded(result)) packed = red << 24 | green << 16 | blue << 8 | alpha;
        return result;
    }
    HRESULT SetColor(unsigned packed) override
    {
        // The shift comes before the mask: for 0x12345678, green is 0x1234 & 0xFF = 0x34. Red
        // needs no mask, as nothing stands above it.
        return implementation_->SetColor(packed >> 24, packed >> 16 & 0xFF, packed >> 8 & 0xFF, packed & 0xFF);
    }
    HRESULT SetValue(const KOVIDrwTextProperties_var& source) override { return implementation_->SetValue(source); }

    // What can't be read stays as the caller had it.
    HRESULT GetAnchorPoint(KOVDrwAnchorPoint& anchor) override { return Read(&Text::GetAnchorPoint, anchor); }
    HRESULT GetFrameType(KOVDrwFrameType& type) override { return Read(&Text::GetFrameType, type); }
    HRESULT GetJustification(KOVDrwJustification& value) override { return Read(&Text::GetJustification, value); }
    HRESULT GetBlankingMode(KOVDrwBlankingMode& mode) override { return Read(&Text::GetBlankingMode, mode); }
    HRESULT GetFontPitch(KOVDrwPitchDefinition& pitch) override { return Read(&Text::GetFontPitch, pitch); }
    HRESULT GetLineSpacingMode(KOVDrwLineSpacingDefinition& mode) override
    {
        return Read(&Text::GetLineSpacingMode, mode);
    }
    HRESULT GetMirroring(KOVDrwMirroringDefinition& value) override { return Read(&Text::GetMirroring, value); }
    HRESULT GetScaleMode(KOVDrwScaleMode& mode) override { return Read(&Text::GetScaleMode, mode); }
    HRESULT GetUnitDisplayMode(KOVDrwUnitDisplayMode& mode) override { return Read(&Text::GetUnitDisplayMode, mode); }
    HRESULT IsWrapped(KOVDrwWrappingMode& mode) override { return Read(&Text::IsWrapped, mode); }

private:
    KOVEDftTextProperties(KOVBaseUnknown* text, Text* own)
        : TIEKOVITextProperties(own ? own : new NoProperties(text)), none_(own ? nullptr : implementation_)
    {
    }

    template <class Value> HRESULT Read(HRESULT (KOVITextProperties::*get)(Value&), Value& value)
    {
        // The copy starts with the caller's value, so a getter that succeeds without writing
        // leaves that value too. Some getters write a default even when they fail, and this keeps
        // it from the caller.
        Value read = value;
        const HRESULT result = (implementation_->*get)(read);
        if (Succeeded(result)) value = read;
        return result;
    }

    const std::unique_ptr<Text> none_; ///< in place of those that the text lacks
};

} // namespace

KOV_BOA(KOVIDftTextProperties, KOVEDftTextProperties, "DrwText")
