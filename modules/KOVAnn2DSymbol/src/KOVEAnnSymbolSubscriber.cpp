#include "KOVAnnModelToolbox.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrwActivitySubscription.h"
#include "KOVIAnn2DSymbol.h"

namespace {

/// The label instances in a symbol listen with it.
class KOVEAnnSymbolSubscriber : public KOVDrwActivitySubscription {
public:
    using KOVDrwActivitySubscription::KOVDrwActivitySubscription;

    HRESULT DoConnection() override
    {
        const HRESULT connected = KOVDrwActivitySubscription::DoConnection();
        if (Failed(connected)) KOVCheckMessage("KOVDrwActivitySubscription::DoConnection should never fail");
        const HRESULT result = KOVAnnModelToolbox::ConnectViewPositioning(GetImpl());
        ForEachInstance(&KOVIDrwSubscriber::DoConnection);
        return connected == S_FALSE ? S_FALSE : result;
    }
    HRESULT RemoveConnection() override
    {
        if (Failed(KOVDrwActivitySubscription::RemoveConnection()))
            KOVCheckMessage("KOVDrwActivitySubscription::RemoveConnection should never fail");
        const HRESULT result = KOVAnnModelToolbox::DisconnectViewPositioning(GetImpl());
        ForEachInstance(&KOVIDrwSubscriber::RemoveConnection);
        return result;
    }

private:
    void ForEachInstance(HRESULT (KOVIDrwSubscriber::*change)())
    {
        KOVListValKOVBaseUnknown_var instances;
        if (const KOVIAnn2DSymbol_var symbol = this) symbol->ListLabelInstances(instances);
        for (const KOVBaseUnknown_var& instance : instances)
            if (const KOVIDrwSubscriber_var subscriber = instance) ((*subscriber).*change)();
    }
};

} // namespace

KOV_BOA(KOVIDrwSubscriber, KOVEAnnSymbolSubscriber, "DrwAnnSymbol")
