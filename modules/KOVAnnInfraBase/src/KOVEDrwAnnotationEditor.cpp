#include "KOVEDrwAnnotationEditor.h"
#include "KOVBinding.h"
#include "KOVDftAnnotationToolBox.h"
#include "KOVIDftAnnotationAppExtension.h"
#include "KOVIDftLeader.h"
#include "KOVSymbolType.h"

namespace {

/// Takes out of a list what the application refuses.
HRESULT Narrow(KOVBaseUnknown* annotation, KOVBaseUnknown* leader, KOVRawCollint& list,
               bool (KOVIDftAnnotationAppExtension::*isAllowed)(const KOVIDftLeader_var&, int))
{
    KOVIDftAnnotationAppExtension_var extension;
    const HRESULT result = KOVDftAnnotationToolBox::GetAppExtension(annotation, extension);
    if (Failed(result) || !extension) return result;
    const KOVIDftLeader_var asked(leader);
    for (int i = list.Size(); i >= 1; --i)
        if (!((*extension).*isAllowed)(asked, list[i])) list.RemovePosition(i);
    return S_OK;
}

} // namespace

bool KOVEDrwAnnotationEditor::IsAddLeaderAuthorized(KOVBaseUnknown* leader, int index)
{
    KOVIDftAnnotationAppExtension_var extension;
    const HRESULT result = KOVDftAnnotationToolBox::GetAppExtension(GetImpl(), extension);
    if (Failed(result)) return result == E_UNEXPECTED;
    if (!DoIsAddLeaderAuthorized(leader, index)) return false;
    return !extension || extension->IsAddLeaderAllowed(leader, index);
}

bool KOVEDrwAnnotationEditor::IsRemoveLeaderAuthorized(KOVBaseUnknown* leader)
{
    KOVIDftAnnotationAppExtension_var extension;
    const HRESULT result = KOVDftAnnotationToolBox::GetAppExtension(GetImpl(), extension);
    if (Failed(result)) return result == E_UNEXPECTED;
    if (!DoIsRemoveLeaderAuthorized(leader)) return false;
    return !extension || extension->IsRemoveLeaderAllowed(leader);
}

HRESULT KOVEDrwAnnotationEditor::GetAuthorizedLeaderSymbols(KOVBaseUnknown* leader, KOVRawCollint& symbols)
{
    symbols = {KOVSymbolNone,
               KOVSymbolSimpleArrow,
               KOVSymbolSymetricArrow,
               KOVSymbolClosedArrow,
               KOVSymbolFilledArrow,
               KOVSymbolDoubleFilledArrow,
               KOVSymbolSymetricCircle,
               KOVSymbolCircle,
               KOVSymbolFilledCircle,
               KOVSymbolCrossCircle,
               KOVSymbolWhiteFilledSquare,
               KOVSymbolBlackFilledSquare,
               KOVSymbolTriangle,
               KOVSymbolFilledTriangle,
               KOVSymbolDoubleArrow,
               KOVSymbolWaveArrow,
               KOVSymbolCross,
               KOVSymbolPlus};
    return Narrow(GetImpl(), leader, symbols, &KOVIDftAnnotationAppExtension::IsLeaderSymbolAllowed);
}

HRESULT KOVEDrwAnnotationEditor::GetAuthorizedApplicationZones(KOVBaseUnknown* leader, KOVRawCollint& zones)
{
    zones.RemoveAll();
    DoGetAuthorizedApplicationZones(leader, zones);
    return Narrow(GetImpl(), leader, zones, &KOVIDftAnnotationAppExtension::IsApplicationZoneAllowed);
}

HRESULT KOVEDrwAnnotationEditor::DoGetAuthorizedApplicationZones(KOVBaseUnknown*, KOVRawCollint& zones)
{
    for (int zone = 0; zone <= 8; ++zone) zones.Append(zone);
    return S_OK;
}

namespace {

/// Welding symbols have no application zones.
class KOVEAnnEditorNoAZ : public KOVEDrwAnnotationEditor {
public:
    using KOVEDrwAnnotationEditor::KOVEDrwAnnotationEditor;

protected:
    HRESULT DoGetAuthorizedApplicationZones(KOVBaseUnknown*, KOVRawCollint&) override { return S_OK; }
};

} // namespace

KOV_BOA(KOVIDrwAnnotationEditor, KOVEDrwAnnotationEditor, "DrwAnnotation")
KOV_BOA(KOVIDrwAnnotationEditor, KOVEAnnEditorNoAZ, "DrwWelding")
