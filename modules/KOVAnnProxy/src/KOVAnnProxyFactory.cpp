/*
 * Creates proxies for texts and tables, in space and in 2D, below the view given to the factory. A
 * public method checks its input, wraps what the proxy is to show in a Fill, and passes it with a
 * startup name to Create, which runs the steps common to all kinds. A 3D proxy gets an annotation
 * made for it, while a 2D proxy takes over the one that a 3D proxy shows. Until Keep is called, a
 * KOVNewFeature deletes the new feature when a step fails.
 */
#include "KOVAnnProxyFactory.h"
#include "KOVAnnReference.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIAnn2DProxy.h"
#include "KOVIAnn3DProxy.h"
#include "KOVIAnnProxyFactory.h"
#include "KOVIAnnProxyModel.h"
#include "KOVIAnnTableFactory.h"
#include "KOVIAnnTextFactory.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIDrwTable.h"
#include "KOVIMBDView.h"
#include "KOVMath2D.h"
#include "KOVNewFeature.h"
#include "KOVSteps.h"

namespace {

/// From here on the annotation belongs to the proxy; it is deleted when that doesn't take it.
HRESULT ShowNew(const KOVIAnnProxyModel_var& proxy, const KOVBaseUnknown_var& annotation, double left, double top)
{
    // Also takes a null annotation, from a text or table that could not be made; the check below
    // turns that into an error.
    KOVNewFeature made(annotation);
    if (!KOVCheckHandle(made.Get()) || !KOVCheckSuccess(proxy->SetProxyOf(annotation))) return E_UNEXPECTED;
    KOVWriteFlag(annotation.GetObject(), KOVWasThereBeforeProxies, false);
    // The proxy has the annotation now, so this guard lets go of it. If the position fails after
    // this, Create's own guard still removes the proxy.
    made.Keep();
    return KOVCheckSuccess(proxy->SetPosition(left, top)) ? S_OK : E_UNEXPECTED;
}

} // namespace

// Makes the feature, puts it below the view, fills it and updates it, in this order: the fill
// needs a model with its version set, and the update needs what the fill has stored. The caller's
// handle is written only at the very end, so a failure leaves it as it was. Being a template
// defined here, it can be used only by the methods of this source file.
template <class Proxy>
HRESULT KOVAnnProxyFactory::Create(const char* startup, const Fill& fill, KOVHandle<Proxy>& proxy)
{
    // Replaces the startup named in the constructor, which is that of the 3D text.
    SetStartup(startup, "", "AnnAnnotationCatalog.feat");
    KOVNewFeature created(CreateNewFeatInstance());
    const KOVISpecObject_var feature = created.Get();
    if (!KOVCheckHandle(feature)) return E_UNEXPECTED;
    if (Aggregate(feature) != S_OK) return E_FAIL;
    const KOVIAnnProxyModel_var model = feature;
    if (!KOVCheckHandle(model) || !KOVCheckSuccess(model->SetCurrentVersion())) return E_UNEXPECTED;
    if (const HRESULT filled = fill(model); Failed(filled)) return filled;

    // Starts as a failure, so that an update that breaks off before it returns a value isn't taken
    // for a success.
    int updated = E_FAIL;
    KOVGoesWell([&] { updated = feature->Update(); });
    if (updated != 0) return E_FAIL;
    // Tested before Keep: a feature that lacks the wanted interface is deleted like any other
    // failure.
    const KOVHandle<Proxy> made = feature;
    if (!KOVCheckHandle(made)) return E_UNEXPECTED;
    created.Keep();
    proxy = made;
    return S_OK;
}

HRESULT KOVAnnProxyFactory::CreateAnn3DProxyText(double left, double top, const KOVIMBDView_var& view,
                                                 KOVIAnn3DProxy_var& proxy)
{
    proxy = nullptr;
    // Refuses NaN and infinity before any feature is made.
    if (!KOVMathPoint2D(left, top).IsFinite()) return E_INVALIDARG;
    const KOVIAnnTextFactory_var texts = view;
    if (!KOVCheckHandle(texts)) return E_UNEXPECTED;
    // May capture by reference, because Create calls it before returning and doesn't store it.
    auto fill = [&](const KOVIAnnProxyModel_var& model) {
        KOVBaseUnknown_var text;
        // Lies at the origin of its view; left and top are the place of the proxy, not of the
        // text. The result isn't looked at here, since ShowNew tests the handle.
        texts->CreateText(KOVMathO2D, text);
        return ShowNew(model, text, left, top);
    };
    return Create("Ann3DProxyText", fill, proxy);
}

HRESULT KOVAnnProxyFactory::CreateAnn3DProxyTable(double left, double top, const KOVIMBDView_var& view, int rows,
                                                  int columns, const KOVListValKOVUnicodeString& texts,
                                                  KOVIAnn3DProxy_var& proxy)
{
    proxy = nullptr;
    if (!KOVMathPoint2D(left, top).IsFinite()) return E_INVALIDARG;
    const KOVIAnnTableFactory_var tables = view;
    if (!KOVCheckHandle(tables)) return E_UNEXPECTED;
    // Works as for the text, with rows, columns and texts passed on unchanged to the table
    // factory.
    auto fill = [&](const KOVIAnnProxyModel_var& model) {
        KOVIDrwTable_var table;
        tables->CreateTable(KOVMathO2D, rows, columns, texts, table);
        return ShowNew(model, table, left, top);
    };
    return Create("Ann3DProxyTable", fill, proxy);
}

HRESULT KOVAnnProxyFactory::CreateAnn2DProxyText(double x, double y, const KOVIAnn3DProxy_var& shown,
                                                 KOVIAnn2DProxy_var& proxy)
{
    return CreateAnn2DProxy("Ann2DProxyText", x, y, shown, proxy);
}

HRESULT KOVAnnProxyFactory::CreateAnn2DProxyTable(double x, double y, const KOVIAnn3DProxy_var& shown,
                                                  KOVIAnn2DProxy_var& proxy)
{
    return CreateAnn2DProxy("Ann2DProxyTable", x, y, shown, proxy);
}

/// A proxy in space whose annotation is gone gives one that shows nothing.
HRESULT KOVAnnProxyFactory::CreateAnn2DProxy(const char* startup, double x, double y, const KOVIAnn3DProxy_var& shown,
                                             KOVIAnn2DProxy_var& proxy)
{
    if (!KOVCheckHandle(shown) || !KOVCheckTrue(!shown.IsNull())) return E_UNEXPECTED;
    proxy = nullptr;
    if (!KOVMathPoint2D(x, y).IsFinite()) return E_INVALIDARG;
    auto fill = [&](const KOVIAnnProxyModel_var& model) {
        KOVIDrwAnnotation_var annotation;
        shown->GetProxyOf(annotation);
        // The annotation is shared with the 3D proxy and not new, so no KOVNewFeature guards it:
        // when this fails, only the 2D proxy is deleted. With a null annotation the step is left
        // out, and the proxy still gets its position.
        if (annotation && !KOVCheckSuccess(model->SetProxyOf(annotation))) return E_UNEXPECTED;
        return KOVCheckSuccess(model->SetPosition(x, y)) ? S_OK : E_UNEXPECTED;
    };
    return Create(startup, fill, proxy);
}

namespace {

// Keeps nothing between calls: each method makes a KOVAnnProxyFactory for this view, and that one
// does the work.
class KOVEAnnProxyFactory : public KOVIAnnProxyFactory {
public:
    using KOVIAnnProxyFactory::KOVIAnnProxyFactory;

    HRESULT CreateAnn3DProxyText(double left, double top, const KOVIMBDView_var& view,
                                 KOVIAnn3DProxy_var& proxy) override
    {
        return KOVAnnProxyFactory(this).CreateAnn3DProxyText(left, top, view, proxy);
    }
    HRESULT CreateAnn3DProxyTable(double left, double top, const KOVIMBDView_var& view, int rows, int columns,
                                  const KOVListValKOVUnicodeString& texts, KOVIAnn3DProxy_var& proxy) override
    {
        return KOVAnnProxyFactory(this).CreateAnn3DProxyTable(left, top, view, rows, columns, texts, proxy);
    }
    HRESULT CreateAnn2DProxyText(double x, double y, const KOVIAnn3DProxy_var& shown,
                                 KOVIAnn2DProxy_var& proxy) override
    {
        return KOVAnnProxyFactory(this).CreateAnn2DProxyText(x, y, shown, proxy);
    }
    HRESULT CreateAnn2DProxyTable(double x, double y, const KOVIAnn3DProxy_var& shown,
                                  KOVIAnn2DProxy_var& proxy) override
    {
        return KOVAnnProxyFactory(this).CreateAnn2DProxyTable(x, y, shown, proxy);
    }
};

} // namespace

KOV_BOA(KOVIAnnProxyFactory, KOVEAnnProxyFactory, "DifCaptureApplicativeView")
