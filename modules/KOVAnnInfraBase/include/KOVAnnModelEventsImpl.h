#pragma once
#include "KOVIModelEvents.h"

/// The model events of annotations: the host's, with traces of who is connected to whom and hears what.
class KOVAnnModelEventsImpl : public KOVExtIModelEvents {
public:
    using KOVExtIModelEvents::KOVExtIModelEvents;
    void ConnectTo(KOVBaseUnknown* other) override;
    void DeconnectFrom(KOVBaseUnknown* other) override;
    void Receive(const KOVNotification& notification) override;
};
