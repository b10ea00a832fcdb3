#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIDrwParmLink);
KOV_DECLARE_HANDLE(KOVIDrwParmLinks);
KOV_DECLARE_HANDLE_LIST(KOVIDrwParmLink);

/// The links that a text takes; they are added up.
enum KOVDrwLinkKind : int { KOVLinksToOwnComponent = 1, KOVLinksToOtherComponents = 2 };

/// The links through which a text shows the values of parameters and of other objects' attributes.
class KOVIDrwParmLinks : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwParmLinks, KOVBaseUnknown)
public:
    /// A sum of `KOVDrwLinkKind`.
    virtual int GetSupportedLinkKinds() = 0;
    virtual bool HasAssociativeParmLink() = 0;
    /// A link that the text shows twice counts twice.
    virtual HRESULT GetNumberOfAssociativeParmLinks(int& count) = 0;

    // Both put the value in place of what is selected in this text through `KOVIDrwSubString`, whoever selected it, or
    // behind the text when nothing is.

    /// A parameter, or a link descriptor. Balloons take parameters of their own document only.
    virtual HRESULT AddParameterLink(KOVBaseUnknown* object) = 0;
    /// Writes the value as it is now, unless the environment variable "Ann_PLMAttributeLink" asks for links.
    virtual HRESULT AddAttributeLink(KOVBaseUnknown* object, const KOVUnicodeString& attribute) = 0;
    /// In the order in which the text keeps them.
    virtual KOVListValKOVIDrwParmLink_var GetParmLinks() = 0;
};
