#pragma once
#include "KOVInterface.h"

class KOVUnicodeString;
KOV_DECLARE_HANDLE(KOVIDifTemplateObservable);
KOV_DECLARE_HANDLE(KOVIPLMComponent);

/// Marks a component of the product structure, such as the document that holds a feature.
class KOVIPLMComponent : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIPLMComponent, KOVBaseUnknown)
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
    /// The component that holds a feature or container; E_FAIL when there is none.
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
