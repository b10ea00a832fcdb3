#include "KOVDrwParmLinksAdapter.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrwATSServices.h"
#include "KOVIDrwParmLink.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVKeysDrwText.h"

namespace Keys = KOVKeySetDraftCatalog;

namespace {

class KOVEDrwTextParmLinks : public KOVDrwParmLinksAdapter {
public:
    using KOVDrwParmLinksAdapter::KOVDrwParmLinksAdapter;
    int GetSupportedLinkKinds() override { return 3; }
};

} // namespace

bool KOVDrwParmLinksAdapter::HasAssociativeParmLink()
{
    int count = 0;
    return Succeeded(GetNumberOfAssociativeParmLinks(count)) && count > 0;
}

HRESULT KOVDrwParmLinksAdapter::GetNumberOfAssociativeParmLinks(int& count)
{
    count = 0;
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    for (const KOVUnicodeString& definition : attributes->GetStringList(Keys::DrwTextDefinitionList))
        count += KOVDrwATSServices::ExtractLinkIndex(definition) > 0;
    return S_OK;
}

KOVListValKOVIDrwParmLink_var KOVDrwParmLinksAdapter::GetParmLinks()
{
    KOVListValKOVIDrwParmLink_var links;
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return links;
    for (const KOVISpecObject_var& feature : attributes->GetSpecObjectList(Keys::DrwTextParmLinks))
        if (const KOVIDrwParmLink_var link = feature; KOVCheckHandle(link)) links.Append(link);
    return links;
}

HRESULT KOVDrwParmLinksAdapter::AddParameterLink(KOVBaseUnknown*) { return E_NOTIMPL; }
HRESULT KOVDrwParmLinksAdapter::AddAttributeLink(KOVBaseUnknown*, const KOVUnicodeString&) { return E_NOTIMPL; }

KOV_BOA(KOVIDrwParmLinks, KOVEDrwTextParmLinks, "DrwText")
KOV_MASK(KOVIDrwParmLinks, "AnnDimText")
