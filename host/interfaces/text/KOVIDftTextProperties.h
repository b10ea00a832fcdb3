#pragma once
#include "KOVITextProperties.h"

KOV_DECLARE_HANDLE(KOVIDftTextProperties);
KOV_DECLARE_HANDLE(KOVIDrwTextProperties);

/// Properties of a text or of a range of its characters as applications see them. A range has those of its characters
/// only, and answers E_NOTIMPL for the others. A font size is at least 0.2.
class KOVIDftTextProperties : public KOVITextProperties {
    KOV_INTERFACE(KOVIDftTextProperties, KOVITextProperties)
public:
    /// One number, 0xRRGGBBAA: the only form in which a range has its colour.
    virtual HRESULT GetColor(unsigned& packed) = 0;
    virtual HRESULT SetColor(unsigned packed) = 0;
    virtual HRESULT SetValue(const KOVIDrwTextProperties_var& source) = 0;
};
