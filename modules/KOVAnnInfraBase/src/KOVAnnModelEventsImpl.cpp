#include "KOVAnnModelEventsImpl.h"
#include "KOVBinding.h"
#include "KOVNotification.h"
#include "KOVTracedObject.h"
#include "TIEKOVIModelEvents.h"

namespace {
const KOVTrace Trace("AnnModelEvents", "Annotations KOVIModelEvents implementation");
}

void KOVAnnModelEventsImpl::ConnectTo(KOVBaseUnknown* other)
{
    const KOVTracedObject self(Trace, this), connected(Trace, other);
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVAnnModelEventsImpl::ConnectTo",
                                            "connecting name=%s[@=%x] to name=%s[@=%x]\n", self.Name(), self.Address(),
                                            connected.Name(), connected.Address());
    KOVExtIModelEvents::ConnectTo(other);
}

void KOVAnnModelEventsImpl::DeconnectFrom(KOVBaseUnknown* other)
{
    const KOVTracedObject self(Trace, this), connected(Trace, other);
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVAnnModelEventsImpl::DeconnectFrom",
                                            "deconnecting name=%s[@=%x] from name=%s[@=%x]\n", self.Name(),
                                            self.Address(), connected.Name(), connected.Address());
    KOVExtIModelEvents::DeconnectFrom(other);
}

void KOVAnnModelEventsImpl::Receive(const KOVNotification& notification)
{
    const KOVTracedObject self(Trace, this);
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVAnnModelEventsImpl::Receive", "name=%s @=%x\n", self.Name(),
                                            self.Address());
    if (Trace.IsActive()) Trace.Print("%sNotification is a %s", KOVDibIndentation(), notification.IsA());
    KOVExtIModelEvents::Receive(notification);
}

KOV_TIE(KOVIModelEvents, KOVAnnModelEventsImpl, "DrwAnnotation", "AnnDimension", "AnnVectorImageStream",
        "AnnRasterImageStream")
