#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIAdpPLMIdentificator);
KOV_DECLARE_HANDLE(KOVIDifTemplateObservable);
KOV_DECLARE_HANDLE(KOVIPLMComponent);

/// Who a component of the product structure is, wherever it is seen.
class KOVIAdpPLMIdentificator : public KOVBaseUnknown {
    KOV_CLASS(KOVIAdpPLMIdentificator, KOVBaseUnknown)
public:
    KOVIAdpPLMIdentificator(const KOVUnicodeString& typeName, const KOVUnicodeString& physicalId)
        : typeName_(typeName), physicalId_(physicalId)
    {
    }
    HRESULT IsSame(const KOVIAdpPLMIdentificator_var& other, bool& same) const
    {
        return other ? (same = physicalId_ == other->physicalId_, S_OK) : E_INVALIDARG;
    }
    const KOVUnicodeString& GetTypeName() const { return typeName_; }
    const KOVUnicodeString& GetPhysicalId() const { return physicalId_; }

private:
    const KOVUnicodeString typeName_, physicalId_;
};

/// A component of the product structure, such as the document that holds a feature.
class KOVIPLMComponent : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIPLMComponent, KOVBaseUnknown)
public:
    HRESULT GetIdentificator(KOVIAdpPLMIdentificator_var& identificator);
    /// While a component isn't loaded, links from elsewhere don't reach what lies in it.
    bool IsLoaded() const { return loaded_; }
    void SetLoaded(bool loaded) { loaded_ = loaded; }
    /// Whether its content may be changed by others than people.
    bool IsEditable() const { return editable_; }
    void SetEditable(bool editable) { editable_ = editable; }

private:
    KOVIAdpPLMIdentificator_var identificator_; ///< made for the first who asks
    bool loaded_ = true, editable_ = true;
};

class KOVPLMEditabilityServices {
public:
    /// E_FAIL when one of the components may not be changed.
    static HRESULT GetEditabilityStatus(const KOVListValKOVBaseUnknown_var& components);
};

/// A component whose content is the model of other elements, which follow its changes.
class KOVIDifTemplateObservable : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDifTemplateObservable, KOVBaseUnknown)
public:
    virtual void SignalChange() = 0;
    /// An element of the content is about to go.
    virtual void SignalRemoval(const KOVBaseUnknown_var& element) = 0;
};

class KOVPLMComponentInterfacesServices {
public:
    /// The component that holds a feature or container, or that the object is; E_FAIL when there is none.
    static HRESULT GetPLMComponentOf(KOVBaseUnknown* object, KOVIPLMComponent_var& component);
};

class KOVDibPLMComponentsToolbox {
public:
    /// The representation of the product that a view or annotation shows; null when there is none.
    static KOVBaseUnknown_var GetPLMRepresentation(KOVBaseUnknown* object);
};

class KOVDibFeatPropertiesServices {
public:
    /// An identifier that a feature keeps, made on first use; E_FAIL for an object that is no feature.
    static HRESULT GetFeatureUUID(KOVBaseUnknown* feature, KOVUnicodeString& uuid);
};
