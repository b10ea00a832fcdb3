#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDifRepresentationAccess);

/// What is drawn in the content of a 2D symbol, by kind. Each operation fills the list anew, in the order in which the
/// elements lie there.
class KOVIDifRepresentationAccess : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDifRepresentationAccess, KOVBaseUnknown)
public:
    /// Geometry.
    virtual HRESULT GetRepresentationList1(KOVListValKOVBaseUnknown_var& elements) = 0;
    /// Annotations, the instance of a label among them, without symbols.
    virtual HRESULT GetRepresentationList2(KOVListValKOVBaseUnknown_var& elements) = 0;
    /// 2D symbols inside the symbol.
    virtual HRESULT GetRepresentationList3(KOVListValKOVBaseUnknown_var& elements) = 0;
};
