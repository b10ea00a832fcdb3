/*
 * Connects or disconnects a text and, on request, its parameter links. Both public methods pass a
 * KOVIDrwSubscriber member function to ChangeText, which applies it to the text first and touches
 * the links only if that succeeded.
 */
#include "KOVAnnSubscriptionToolbox.h"
#include "KOVCheck.h"
#include "KOVIDrwParmLinks.h"
#include "KOVIDrwSubscriber.h"

namespace {

HRESULT Call(const KOVBaseUnknown_var& object, HRESULT (KOVIDrwSubscriber::*change)())
{
    KOVIDrwSubscriber_var subscriber = object;
    return subscriber ? ((*subscriber).*change)() : E_UNEXPECTED;
}

HRESULT ChangeText(KOVBaseUnknown* text, bool withLinks, HRESULT (KOVIDrwSubscriber::*change)())
{
    if (!text) {
        KOVCheckMessage("ipTextObj");
        return E_INVALIDARG;
    }
    if (Failed(Call(text, change))) {
        KOVCheckMessage("SUCCEEDED(hr)");
        return E_UNEXPECTED;
    }
    KOVIDrwParmLinks_var links(text);
    if (!withLinks || !links) return S_OK;
    HRESULT result = S_OK;
    // A failed HRESULT has its top bit set, and OR keeps that bit, so one failing link makes the
    // total fail while the remaining links are still processed.
    for (const KOVIDrwParmLink_var& link : links->GetParmLinks()) result |= Call(link, change);
    return Failed(result) ? E_UNEXPECTED : S_OK;
}

} // namespace

HRESULT KOVAnnSubscriptionToolbox::ConnectText(KOVBaseUnknown* text, bool withLinks)
{
    return ChangeText(text, withLinks, &KOVIDrwSubscriber::DoConnection);
}

HRESULT KOVAnnSubscriptionToolbox::DisconnectText(KOVBaseUnknown* text, bool withLinks)
{
    return ChangeText(text, withLinks, &KOVIDrwSubscriber::RemoveConnection);
}
