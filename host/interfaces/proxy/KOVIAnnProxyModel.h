#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnProxyModel);

/// What a proxy keeps: the annotation that it shows, a text or a table, and two numbers that place it.
class KOVIAnnProxyModel : public KOVBaseUnknown {
    KOV_INTERFACE_WITH_ID(KOVIAnnProxyModel, KOVBaseUnknown,
                          {0x5DC197BD, 0x220B, 0x4EB4, {0xA0, 0x35, 0x62, 0xDB, 0x93, 0x64, 0x56, 0xAE}})
public:
    /// Stamps the proxy with the version of annotations that is current.
    virtual HRESULT SetCurrentVersion() = 0;
    virtual HRESULT GetVersion(int& version) = 0;
    /// The annotation, no part of another, counts its proxies and tells them of its changes. It stays when they go, but
    /// one that the factory of proxies made for them goes with the last.
    virtual HRESULT SetProxyOf(const KOVBaseUnknown_var& annotation) = 0;
    /// S_OK with null for a proxy that shows nothing, or whose annotation is gone.
    virtual HRESULT GetProxyOf(KOVBaseUnknown_var& annotation) = 0;
    /// In the plane x and y in the proxy's view, in space parts of the view from the left and from the top.
    virtual HRESULT SetPosition(double first, double second) = 0;
    virtual HRESULT GetPosition(double& first, double& second) = 0;
};
