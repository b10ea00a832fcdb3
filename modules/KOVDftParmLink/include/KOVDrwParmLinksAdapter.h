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
    /// What a link to an object leads to: in the text's own component the object itself, elsewhere the object as it is
    /// seen in its product.
    virtual HRESULT BuildObjectToBeLinked(const KOVBaseUnknown_var& object, KOVBaseUnknown_var& target,
                                          bool& isInContext);

private:
    HRESULT CheckParmLinkSupport(const KOVBaseUnknown_var& object, bool& isInSameComponent);
    HRESULT AddLink(KOVBaseUnknown* object, const KOVUnicodeString& attribute);
    HRESULT AddWithoutDescriptor(KOVBaseUnknown* object);
    HRESULT WriteAttribute(KOVBaseUnknown* object, const KOVUnicodeString& attribute);
};
