#include "KOVLeaderChange.h"
#include "KOVCheck.h"
#include "KOVDftAnnotationToolBox.h"
#include "KOVIDrwLeader.h"
#include "KOVISpecObject.h"

KOVLeaderChange::KOVLeaderChange(const KOVIDrwLeader_var& leader, Unasked unasked)
    : leader_(leader), result_(Ask(leader, unasked))
{
}

HRESULT KOVLeaderChange::Ask(const KOVIDrwLeader_var& leader, Unasked unasked)
{
    if (!KOVCheckHandle(leader_)) return E_UNEXPECTED;
    const KOVISpecObject_var element = leader->GetAttachElement();
    if (!element) return S_OK;
    const HRESULT found = KOVDftAnnotationToolBox::GetAppExtension(element.GetObject(), application_);
    if (Failed(found) && unasked == Refused) return E_FAIL;
    return application_ && Failed(application_->CheckModifyLeader(leader_)) ? E_FAIL : S_OK;
}
