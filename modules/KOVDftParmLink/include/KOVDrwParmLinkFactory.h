#pragma once
#include "KOVIContainer.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVILinkableObject);
KOV_DECLARE_HANDLE(KOVIOmbUniversalLink);
KOV_DECLARE_HANDLE(KOVOmbObjectInContext);
KOV_DECLARE_HANDLE(PLMIOmbVirtualObjectDescriptor);

/// Makes the links of texts to values, in one container. The caller puts a link into its text.
///
/// A new link has the value that it leads to. When it can't be made, nothing of it is left and the handle is null.
class KOVDrwParmLinkFactory {
public:
    explicit KOVDrwParmLinkFactory(const KOVIContainer_var& container) : container_(container) {}

    /// Copies a value that has no source.
    HRESULT CreateNoLinkFromKUS(const KOVUnicodeString& value, bool showUnit, KOVISpecObject_var& link);
    /// To a parameter of the same component. E_INVALIDARG for another one, and for a volatile parameter.
    HRESULT CreateInternalLink(KOVBaseUnknown* parameter, bool showUnit, KOVISpecObject_var& link);

    // To an object of another component; E_INVALIDARG for one of the same, and for a volatile parameter. What is no
    // parameter must have attributes, and the name of one must be given; the link leads to the object all the same.
    HRESULT CreateExternalLink(KOVBaseUnknown* target, const KOVUnicodeString& attribute, bool showUnit,
                               KOVISpecObject_var& link);
    /// The object as it was picked in the product structure, a `KOVIPLOInfo`.
    HRESULT CreateExternalLinkWithContext(KOVBaseUnknown* picked, const KOVUnicodeString& attribute, bool showUnit,
                                          KOVISpecObject_var& link);

    // To whatever they name, in reach or not.
    HRESULT CreateExternalLinkInContext(const KOVOmbObjectInContext_var& object, bool showUnit,
                                        KOVISpecObject_var& link);
    HRESULT CreateExternalLinkFromDescriptor(const PLMIOmbVirtualObjectDescriptor_var& descriptor, bool showUnit,
                                             KOVISpecObject_var& link);
    HRESULT CreateExternalLinkFromUniversalLink(const KOVIOmbUniversalLink_var& target, bool showUnit,
                                                KOVISpecObject_var& link);
    /// To something of the same component.
    HRESULT CreateSelfLinkFromUniversalLink(const KOVIOmbUniversalLink_var& target, bool showUnit,
                                            KOVISpecObject_var& link);

    /// Leads an external or self link to another object. One to an attribute goes on to that of the new object.
    static HRESULT SetExternalObject(KOVBaseUnknown* link, const KOVILinkableObject_var& target);
    /// Whether a link would show something there: it needs a parameter, or the attribute that it shows already.
    static bool CanLeadTo(KOVBaseUnknown* link, const KOVBaseUnknown_var& target);

private:
    const KOVIContainer_var container_;
};
