#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnn2DProxy);
KOV_DECLARE_HANDLE(KOVIAnn3DProxy);
KOV_DECLARE_HANDLE(KOVIAnnProxyFactory);
KOV_DECLARE_HANDLE(KOVIMBDView);

/// Creates proxies in a capture view, which is a view of the type "DifCaptureApplicativeView". What they show is made in
/// a feature of the type "DifMBDApplicativeView". What fails leaves nothing behind.
///
/// An existing text or table is shown by a feature of the type "Ann2DProxyText" or "Ann2DProxyTable" that is added to
/// the capture view and given it with `KOVIAnnProxyModel::SetProxyOf`.
class KOVIAnnProxyFactory : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnProxyFactory, KOVBaseUnknown)
public:
    /// A proxy at a place of the view, in parts of it, with a new empty text, which lies in another view.
    virtual HRESULT CreateAnn3DProxyText(double left, double top, const KOVIMBDView_var& view,
                                         KOVIAnn3DProxy_var& proxy) = 0;
    /// The same with a new table, filled row by row.
    virtual HRESULT CreateAnn3DProxyTable(double left, double top, const KOVIMBDView_var& view, int rows, int columns,
                                          const KOVListValKOVUnicodeString& texts, KOVIAnn3DProxy_var& proxy) = 0;
    /// A proxy that shows on paper what one in space shows.
    virtual HRESULT CreateAnn2DProxyText(double x, double y, const KOVIAnn3DProxy_var& shown,
                                         KOVIAnn2DProxy_var& proxy) = 0;
    virtual HRESULT CreateAnn2DProxyTable(double x, double y, const KOVIAnn3DProxy_var& shown,
                                          KOVIAnn2DProxy_var& proxy) = 0;
};
