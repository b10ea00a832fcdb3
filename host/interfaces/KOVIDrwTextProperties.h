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

template <class C, class I = KOVIDrwTextProperties>
class TIEKOVIDrwTextProperties : public TIEKOVITextProperties<C, I> {
public:
    using TIEKOVITextProperties<C, I>::TIEKOVITextProperties;
    HRESULT GetColor(unsigned& red, unsigned& green, unsigned& blue, unsigned& alpha) override
    {
        return this->implementation_->GetColor(red, green, blue, alpha);
    }
    HRESULT SetColor(unsigned red, unsigned green, unsigned blue, unsigned alpha) override
    {
        return this->implementation_->SetColor(red, green, blue, alpha);
    }
    HRESULT GetSupportedFrameTypes(KOVListVal<KOVDrwFrameType>& types) override
    {
        return this->implementation_->GetSupportedFrameTypes(types);
    }
    HRESULT GetOrderedSupportedFrameNames(KOVListValKOVUnicodeString& names) override
    {
        return this->implementation_->GetOrderedSupportedFrameNames(names);
    }
    HRESULT SetValue(const KOVIDrwTextProperties_var& source) override
    {
        return this->implementation_->SetValue(source);
    }
    HRESULT GetSupportedAnchorTypes(KOVListVal<KOVDrwAnchorType>& types) override
    {
        return this->implementation_->GetSupportedAnchorTypes(types);
    }
    HRESULT SetValue(const KOVIDrwTextProperties_var& source, bool withSymbol) override
    {
        return this->implementation_->SetValue(source, withSymbol);
    }
};
