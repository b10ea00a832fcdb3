// Proxies as applications see them.
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIAnn2DProxy.h"
#include "KOVIAnn3DProxy.h"
#include "KOVIAnnProxyModel.h"
#include "KOVIDrwAnnotation.h"

namespace {

/// What both kinds have, each through its own interface.
template <class I> class Proxy : public I {
public:
    using I::I;
    HRESULT GetProxyOf(KOVIDrwAnnotation_var& annotation) override
    {
        // Cleared first, so that every failure leaves the caller with null. Success alone doesn't
        // promise an annotation: the model answers S_OK for a proxy that shows nothing, too.
        annotation = nullptr;
        const KOVIAnnProxyModel_var model(this);
        KOVBaseUnknown_var shown;
        const HRESULT result = KOVCheckHandle(model) ? model->GetProxyOf(shown) : E_UNEXPECTED;
        annotation = shown;
        return result;
    }
    HRESULT GetPosition(double& first, double& second) override
    {
        // Both are zero when there is no model to ask.
        first = second = 0;
        const KOVIAnnProxyModel_var model(this);
        return KOVCheckHandle(model) ? model->GetPosition(first, second) : E_UNEXPECTED;
    }
    HRESULT SetPosition(double first, double second) override
    {
        const KOVIAnnProxyModel_var model(this);
        return KOVCheckHandle(model) ? model->SetPosition(first, second) : E_UNEXPECTED;
    }
};

class KOVEAnn2DProxy : public Proxy<KOVIAnn2DProxy> {
public:
    using Proxy::Proxy;
};

class KOVEAnn3DProxy : public Proxy<KOVIAnn3DProxy> {
public:
    using Proxy::Proxy;
    HRESULT SetPosition(double left, double top) override
    {
        // The test is negated so that NaN, for which every comparison is false, is refused as
        // well. 0 and 1 pass, 1.2 gives E_INVALIDARG, and nothing is written unless both ratios
        // pass. The model itself would take any finite number.
        for (const double ratio : {left, top})
            if (!(ratio >= 0 && ratio <= 1)) return E_INVALIDARG;
        return Proxy::SetPosition(left, top);
    }
};

} // namespace

KOV_BOA(KOVIAnn2DProxy, KOVEAnn2DProxy, "Ann2DProxy")
KOV_BOA(KOVIAnn3DProxy, KOVEAnn3DProxy, "Ann3DProxy")
