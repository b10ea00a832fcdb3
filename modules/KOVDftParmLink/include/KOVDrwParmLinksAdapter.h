#pragma once
#include "KOVIDrwParmLinks.h"

/// The links of a text. Each kind of text derives from it and says which links it takes.
class KOVDrwParmLinksAdapter : public KOVIDrwParmLinks {
public:
    using KOVIDrwParmLinks::KOVIDrwParmLinks;

    bool HasAssociativeParmLink() override;
    HRESULT GetNumberOfAssociativeParmLinks(int& count) override;
    KOVListValKOVIDrwParmLink_var GetParmLinks() override;

    // A text with templates takes no other values: E_FAIL.

    /// S_FALSE when the text can't follow the value and shows a copy. E_INVALIDARG for an object that the text doesn't
    /// take, and for a selection outside the text.
    HRESULT AddParameterLink(KOVBaseUnknown* object) override;
    /// Writes the value as it is now, unless the environment variable "Ann_PLMAttributeLink" asks for links.
    HRESULT AddAttributeLink(KOVBaseUnknown* object, const KOVUnicodeString& attribute) override;

protected:
    /// What `GetSupportedLinkKinds` adds up.
    enum LinkKinds : int { ToOwnComponent = 1, ToOtherComponents = 2 };

private:
    HRESULT CheckParmLinkSupport(KOVBaseUnknown* object);
    HRESULT AddLink(KOVBaseUnknown* object, const KOVUnicodeString& attribute);
    HRESULT AddWithoutDescriptor(KOVBaseUnknown* object);
    HRESULT WriteAttribute(KOVBaseUnknown* object, const KOVUnicodeString& attribute);
};
