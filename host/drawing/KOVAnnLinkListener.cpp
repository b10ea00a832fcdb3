/*
 * Marks a feature out of date when the object behind one of its link attributes changes.
 * Registering resolves the link, makes a registration that listens to the object and hands it to
 * the caller. Unregistering leaves the callback in place and only switches the registration off,
 * so later notifications pass through it without effect.
 */
#include "KOVBinding.h"
#include "KOVIAnnLinkListener.h"
#include "KOVIEventPublisher.h"
#include "KOVIInstance.h"
#include "KOVIOmbUniversalLink.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVIYubParm.h"

namespace {

/// Hears of one object for as long as it lives.
class KOVLinkRegistration : public KOVIInstanceListener {
    KOV_CLASS(KOVLinkRegistration, KOVIInstanceListener)
public:
    KOVLinkRegistration(KOVBaseUnknown* feature) : feature_(feature) {}

    void Watch(const KOVBaseUnknown_var& object)
    {
        // Published value changes are preferred; an object without them is heard as an instance,
        // and one with neither is silently not heard.
        const KOVIParmEvents_var events = object;
        const KOVIInstance_var instance = object;
        if (events)
            KOVIEventPublisher_var(object)->AddCallback(
                this, events->ValueChanged(),
                [this](const char*, KOVBaseUnknown*, const KOVNotification*, int) { OnInstanceChange(nullptr); });
        else if (instance)
            instance->AddInstanceListener(this);
    }
    HRESULT OnInstanceChange(const KOVIInstance_var&) override
    {
        // Null stands for both a registration that was switched off and a feature that can't be
        // reached.
        const KOVISpecObject_var feature = isWatching ? feature_.Get() : nullptr;
        if (feature) feature->SetUpToDate(false);
        return S_OK;
    }

    bool isWatching = true;

private:
    const KOVBaseUnknown_WR feature_;
};

class KOVEAnnLinkListener : public KOVIAnnLinkListener {
public:
    using KOVIAnnLinkListener::KOVIAnnLinkListener;

    HRESULT Register(KOVBaseUnknown* feature, const KOVISpecAttrKey* key, KOVBaseUnknown_var& registration) override
    {
        const KOVISpecAttrAccess_var attributes(feature);
        const KOVIOmbUniversalLink_var link = attributes ? attributes->GetUniversalLink(key) : nullptr;
        if (!link) return E_INVALIDARG;
        const KOVHandle<KOVLinkRegistration> made(new KOVLinkRegistration(feature));
        KOVBaseUnknown_var object;
        // A link without a referenced object still yields a valid registration, which then never
        // fires.
        if (link->GetReferencedObject(object) == S_OK) made->Watch(object);
        registration = made;
        return S_OK;
    }
    HRESULT Unregister(const KOVBaseUnknown_var& registration) override
    {
        KOVLinkRegistration* const known = KOVSysDynamicCast<KOVLinkRegistration>(registration.GetObject());
        if (!known) return E_INVALIDARG;
        known->isWatching = false;
        return S_OK;
    }
};

} // namespace

KOV_BOA(KOVIAnnLinkListener, KOVEAnnLinkListener, "KOVDrawingDocument")
