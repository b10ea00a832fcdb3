#pragma once
#include "KOVIDrwParmLinks.h"

/// The links of a text. Each kind of text derives from it and says which links it takes.
class KOVDrwParmLinksAdapter : public KOVIDrwParmLinks {
public:
    using KOVIDrwParmLinks::KOVIDrwParmLinks;

    bool HasAssociativeParmLink() override;
    HRESULT GetNumberOfAssociativeParmLinks(int& count) override;
    KOVListValKOVIDrwParmLink_var GetParmLinks() override;
    HRESULT AddParameterLink(KOVBaseUnknown* object) override;
    HRESULT AddAttributeLink(KOVBaseUnknown* object, const KOVUnicodeString& attribute) override;
};
