#pragma once
#include "KOVITextProperties.h"

KOV_DECLARE_HANDLE(KOVIDrwTextProperties);

/// Properties of a text, or of the characters that are selected in it.
class KOVIDrwTextProperties : public KOVITextProperties {
    KOV_INTERFACE(KOVIDrwTextProperties, KOVITextProperties)
public:
    virtual HRESULT GetColor(unsigned& red, unsigned& green, unsigned& blue, unsigned& alpha) = 0;
    virtual HRESULT SetColor(unsigned red, unsigned green, unsigned blue, unsigned alpha) = 0;
    /// An empty list means every type.
    virtual HRESULT GetSupportedFrameTypes(KOVListVal<KOVDrwFrameType>& types) = 0;
    virtual HRESULT GetOrderedSupportedFrameNames(KOVListValKOVUnicodeString& names) = 0;
    /// Copies every property that both objects keep.
    virtual HRESULT SetValue(const KOVIDrwTextProperties_var& source) = 0;
    virtual HRESULT SetValue(const KOVIDrwTextProperties_var& source, bool withSymbol) = 0;
    virtual HRESULT GetSupportedAnchorTypes(KOVListVal<KOVDrwAnchorType>& types) = 0;
};
