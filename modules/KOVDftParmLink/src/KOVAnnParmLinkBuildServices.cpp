#include "KOVAnnParmLinkBuildServices.h"
#include "KOVAnnYubDisplay.h"
#include "KOVAttributeInfos.h"
#include "KOVCheck.h"
#include "KOVDibSettingsToolbox.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVIDrwParmLink.h"
#include "KOVIOldScaleParmFormat.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIYubParm.h"
#include "KOVKeysDrwParmExtLink.h"
#include "KOVKeysDrwParmLink.h"
#include "KOVOsmExternalServices.h"

namespace {

namespace Keys = KOVKeySetDraftCatalog;

constexpr int FirstVersionWithNewScales = 52100;

/// Whether a link keeps its value until it is synchronised, by the settings of its drawing.
bool IsWaiting(KOVBaseUnknown* link)
{
    if (KOVOsmExternalServices::IsSynchronizing(link, Keys::DrwParmExtLinkLinkToParm)) return false;
    const KOVDibSettingsProvider_var settings = KOVDibSettingsToolbox::GetDibSettingsProvider(link);
    if (!settings || settings->GetExternalLinkSetting() != 0) return false;
    int status = 4;
    KOVOsmExternalServices::SynchronizeStatus(link, Keys::DrwParmExtLinkLinkToParm, status);
    return status == 0;
}

} // namespace

HRESULT KOVAnnParmLinkBuildServices::BuildLinkDisplayString(KOVBaseUnknown* object, KOVUnicodeString& text)
{
    const KOVIDrwParmLink_var link(object);
    if (!KOVCheckHandle(link) || !KOVCheckTrue(!link.IsNull())) return E_UNEXPECTED;
    if (link->IsExternal() && IsWaiting(object)) return S_FALSE;

    KOVBaseUnknown_var target;
    KOVIType_var type;
    KOVAttributeInfos infos;
    int status = KOVLinkStatusUnknown;
    if (Failed(link->GetTarget(target, status, &type, &infos)) || !KOVCheckTrue(status != KOVLinkStatusNamesNothing))
        return S_FALSE;
    const KOVIYubParm_var parameter = target;
    if (!parameter) return link->GetStoredValue(text), S_FALSE;

    if (const KOVIOldScaleParmFormat_var format = parameter) {
        int version = 0;
        if (!KOVCheckSuccess(KOVDrwAnnotVersioningToolbox::GetVersionNumber(object, version))) return E_UNEXPECTED;
        if (version < FirstVersionWithNewScales) return format->GetDisplay(text), S_OK;
    }
    bool showUnit = true;
    link->GetDisplayUnit(showUnit);
    const HRESULT shown =
        KOVAnnYubDisplay::GetDisplay(parameter.GetObject(), type.GetObject(), type ? &infos : nullptr, showUnit, text);
    return KOVCheckSuccess(shown) ? S_OK : E_UNEXPECTED;
}

HRESULT KOVAnnParmLinkBuildServices::UpdateLinkValue(KOVBaseUnknown* link)
{
    if (!KOVCheckPointer(link)) return E_UNEXPECTED;
    KOVUnicodeString text;
    const HRESULT built = BuildLinkDisplayString(link, text);
    if (!KOVCheckSuccess(built)) return E_UNEXPECTED;
    if (built == S_OK) KOVISpecAttrAccess_var(link)->SetString(Keys::DrwParmLinkValue, text);
    return S_OK;
}
