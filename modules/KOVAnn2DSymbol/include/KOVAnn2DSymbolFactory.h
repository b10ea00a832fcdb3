#pragma once
#include "KOVDrwStartupFactory.h"
#include "KOVMath2D.h"

KOV_DECLARE_HANDLE(KOVIAnn2DSymbol);

/// Makes the 2D symbols of a view, a detail or a template. What they show is made by the container that they lie in,
/// from a reference, which may be null. What fails halfway is deleted again.
class KOVAnn2DSymbolFactory : public KOVDrwStartupFactory {
public:
    explicit KOVAnn2DSymbolFactory(KOVBaseUnknown* target)
        : KOVDrwStartupFactory(target, "DrwAnnSymbol", "DrwAnnLabel", "DraftCatalog.feat")
    {
    }

    /// A label.
    virtual HRESULT CreateSymbolFromReference(KOVBaseUnknown* reference, const KOVMathPoint2D& position,
                                              KOVIAnn2DSymbol_var& symbol);
    /// An empty symbol from another startup, which the factory keeps until it makes a label.
    virtual HRESULT CreateCustomSymbol(const KOVUnicodeString& type, const KOVUnicodeString& clientId,
                                       const KOVUnicodeString& catalog, KOVIAnn2DSymbol_var& symbol);
    /// The same with content, for a handle that must be null.
    virtual HRESULT CreateCustomSymbolFromReference(const KOVUnicodeString& type, const KOVUnicodeString& clientId,
                                                    const KOVUnicodeString& catalog, KOVBaseUnknown* reference,
                                                    KOVIAnn2DSymbol_var& symbol);

protected:
    /// Symbols have no style.
    HRESULT ApplyStyle(const KOVISpecObject_var&) override { return S_OK; }

private:
    HRESULT Create(KOVBaseUnknown* reference, const KOVMathPoint2D* position, KOVIAnn2DSymbol_var& symbol);
};
