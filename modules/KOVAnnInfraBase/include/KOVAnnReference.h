#pragma once
#include "KOVAnnStoredValues.h"
#include "KOVCheck.h"
#include "KOVIAnnPrivateModel.h"

/// Flag of an annotation that was there before a proxy in another view showed it. One without was made for its proxies,
/// and goes with the last.
inline constexpr const char* KOVWasThereBeforeProxies = "WasThereBeforeProxies";

inline bool KOVGoesWithItsProxies(KOVBaseUnknown* annotation)
{
    bool wasThere = false;
    KOVReadFlag(annotation, KOVWasThereBeforeProxies, wasThere);
    return !wasThere;
}

/// Whether the annotation is there for proxies alone. Its leaders and what it is tied to are left alone then.
inline bool KOVIsReferenceForProxy(KOVBaseUnknown* annotation)
{
    const KOVIAnnPrivateModel_var model(annotation);
    return KOVCheckHandle(model) && model->IsTaggedAsReference() && KOVGoesWithItsProxies(annotation);
}
