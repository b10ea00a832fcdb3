/*
 * Asks the application behind a leader's attached element whether the leader may be modified, and
 * keeps the answer.
 */
#include "KOVLeaderChange.h"
#include "KOVCheck.h"
#include "KOVDftAnnotationToolBox.h"
#include "KOVIDrwLeader.h"
#include "KOVISpecObject.h"

// Ask runs within the initialiser list and uses leader_ and application_, so both must be declared
// before result_.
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
    // Without an application the change is allowed, unless the search for one failed and the
    // caller chose Refused.
    if (Failed(found) && unasked == Refused) return E_FAIL;
    if (!application_) return S_OK;
    const HRESULT answer = application_->CheckModifyLeader(leader_);
    return Failed(answer) || leader_.IsNull() ? E_FAIL : S_OK; // it may have deleted the leader
}
