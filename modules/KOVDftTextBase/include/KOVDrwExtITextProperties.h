#pragma once
#include "StubKOVIDrwTextProperties.h"

/// Base of the text properties of all kinds of annotations, and of styles. A kind overrides what it keeps; everything
/// else answers E_NOTIMPL.
class KOVDrwExtITextProperties : public StubKOVIDrwTextProperties<> {
public:
    using StubKOVIDrwTextProperties::StubKOVIDrwTextProperties;

    // Characters have the colour of the object, unless a kind overrides these too.
    HRESULT GetFontColor(unsigned& red, unsigned& green, unsigned& blue, unsigned& alpha) override
    {
        return GetColor(red, green, blue, alpha);
    }
    HRESULT SetFontColor(unsigned red, unsigned green, unsigned blue, unsigned alpha) override
    {
        return SetColor(red, green, blue, alpha);
    }

    /// What the drafting standard calls the supported frames: those that follow the text, as the kind lists them, then
    /// those of a fixed size, as the standard lists them.
    HRESULT GetOrderedSupportedFrameNames(KOVListValKOVUnicodeString& names) override;

    /// Copies all but wrapping, frame name and fill. E_FAIL when a property could not be read or written; the others
    /// are copied all the same.
    HRESULT SetValue(const KOVIDrwTextProperties_var& source, bool withSymbol) override;
    HRESULT SetValue(const KOVIDrwTextProperties_var& source) override { return SetValue(source, true); }
};
