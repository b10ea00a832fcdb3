#pragma once
#include "KOVCheck.h"
#include "KOVIAnnPrivateModel.h"

/// Whether proxies in other views show the annotation. Its leaders are left alone then.
inline bool KOVIsReferenceForProxy(KOVBaseUnknown* annotation)
{
    const KOVIAnnPrivateModel_var model(annotation);
    return KOVCheckHandle(model) && model->IsTaggedAsReference();
}
