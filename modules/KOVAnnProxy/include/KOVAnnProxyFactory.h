#pragma once
#include "KOVCollections.h"
#include "KOVDrwStartupFactory.h"
#include <functional>

KOV_DECLARE_HANDLE(KOVIAnn2DProxy);
KOV_DECLARE_HANDLE(KOVIAnn3DProxy);
KOV_DECLARE_HANDLE(KOVIAnnProxyModel);
KOV_DECLARE_HANDLE(KOVIMBDView);

/// Makes the proxies of a view: see `KOVIAnnProxyFactory`. What fails halfway is deleted again.
class KOVAnnProxyFactory : public KOVDrwStartupFactory {
public:
    explicit KOVAnnProxyFactory(KOVBaseUnknown* view)
        : KOVDrwStartupFactory(view, "AnnProxy", "Ann3DProxyText", "AnnAnnotationCatalog.feat")
    {
    }

    /// The text lies at the origin of the other view, and goes with the last proxy that shows it.
    virtual HRESULT CreateAnn3DProxyText(double left, double top, const KOVIMBDView_var& view,
                                         KOVIAnn3DProxy_var& proxy);
    virtual HRESULT CreateAnn3DProxyTable(double left, double top, const KOVIMBDView_var& view, int rows, int columns,
                                          const KOVListValKOVUnicodeString& texts, KOVIAnn3DProxy_var& proxy);
    virtual HRESULT CreateAnn2DProxyText(double x, double y, const KOVIAnn3DProxy_var& shown,
                                         KOVIAnn2DProxy_var& proxy);
    virtual HRESULT CreateAnn2DProxyTable(double x, double y, const KOVIAnn3DProxy_var& shown,
                                          KOVIAnn2DProxy_var& proxy);

protected:
    /// Proxies have no style.
    HRESULT ApplyStyle(const KOVISpecObject_var&) override { return S_OK; }

private:
    /// Gives a new proxy what it shows, and its place.
    using Fill = std::function<HRESULT(const KOVIAnnProxyModel_var&)>;

    HRESULT CreateAnn2DProxy(const char* startup, double x, double y, const KOVIAnn3DProxy_var& shown,
                             KOVIAnn2DProxy_var& proxy);
    template <class Proxy> HRESULT Create(const char* startup, const Fill& fill, KOVHandle<Proxy>& proxy);
};
