/*
 * Reacts to events at the parameters that a text is linked to: the mediator brings the text in
 * step, and then the observable passes the news on. Mediator and observable are both interfaces of
 * the text itself. An impact on a link to another container changes nothing here and is only
 * passed on.
 */
#include "KOVAnnModelToolbox.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrwUpdateDependenciesServices.h"
#include "KOVIDrwParmLink.h"
#include "KOVIDrwParmLinkModelListener.h"
#include "KOVIDrwParmLinksMediator.h"
#include "KOVIDrwTextModelObservable.h"
#include "KOVISpecObject.h"
#include "KOVTracedObject.h"

namespace {

const KOVTrace Trace("DRW_TextParmLinks", "");

/// Brings a text in step with its links when something happened to what they lead to.
class KOVEDrwTextParmLinkModelListener : public KOVIDrwParmLinkModelListener {
public:
    using KOVIDrwParmLinkModelListener::KOVIDrwParmLinkModelListener;

    HRESULT OnAfterParmDeleted() override
    {
        const KOVTracedScope scope(Trace, "KOVEDrwTextParmLinkModelListener::OnAfterParmDeleted", this);
        const KOVIDrwParmLinksMediator_var mediator(this);
        if (!KOVCheckHandle(mediator)) return E_UNEXPECTED;
        // Definitions that no field shows any more go first, along with their links, so the
        // synchronization works with what is left.
        mediator->CleanVariables();
        mediator->SynchronizeTextFromParmLinks();
        return Tell(&KOVIDrwTextModelObservable::NotifyAfterPointedParmDeleted);
    }

    HRESULT OnAfterParmValueModifiedIntraDocLink() override
    {
        const KOVTracedScope scope(Trace, "KOVEDrwTextParmLinkModelListener::OnAfterParmValueModifiedIntraDocLink",
                                   this);
        const KOVIDrwParmLinksMediator_var mediator(this);
        if (!KOVCheckHandle(mediator)) return E_UNEXPECTED;
        // Ends with a synchronization of the text, so none is called for here.
        mediator->UpdateParmLinks(GetFollowedLinks());
        KOVAnnModelToolbox::DispatchModify(this);
        return Tell(&KOVIDrwTextModelObservable::NotifyAfterParmIntLinkModified);
    }

    HRESULT OnAfterExtraContLinkImpacted() override
    {
        const KOVTracedScope scope(Trace, "KOVEDrwTextParmLinkModelListener::OnAfterExtraContLinkImpacted", this);
        return Tell(&KOVIDrwTextModelObservable::NotifyAfterParmExtLinkModified);
    }

private:
    /// The types of links that are updated at once: in a drawing also those to parameters of other containers.
    int GetFollowedLinks()
    {
        using Services = KOVDrwUpdateDependenciesServices;
        Services::DrwProtocol protocol = Services::ProtocolUnidentified;
        // When the protocol can't be found out, the text counts as outside a drawing and only
        // internal links are followed.
        const bool isDrawing =
            Succeeded(Services::GetDrwProtocol(this, protocol)) && protocol == Services::ProtocolDrawing;
        // The types are bits, which UpdateParmLinks tests with &, so one call can ask for both.
        return isDrawing ? KOVLinkTypeInternal | KOVLinkTypeOtherContainer : KOVLinkTypeInternal;
    }
    // Calls one notification through a member pointer, so the three events share the check for the
    // interface. S_OK means that the notification was sent; what it returned is not passed on.
    HRESULT Tell(HRESULT (KOVIDrwTextModelObservable::*notify)())
    {
        const KOVIDrwTextModelObservable_var observable(this);
        if (!KOVCheckHandle(observable)) return E_UNEXPECTED;
        ((*observable).*notify)();
        return S_OK;
    }
};

} // namespace

KOV_BOA(KOVIDrwParmLinkModelListener, KOVEDrwTextParmLinkModelListener, "DrwText")
