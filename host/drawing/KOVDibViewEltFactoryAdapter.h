#pragma once
#include "KOVInterface.h"

class KOVISpecAttrKey;
KOV_DECLARE_HANDLE(KOVISpecAttrAccess);
KOV_DECLARE_HANDLE(KOVISpecObject);

/// Answers the feature that is to be put into a view.
class KOVDibViewEltInstantiateOp {
public:
    virtual ~KOVDibViewEltInstantiateOp() = default;
    virtual KOVISpecObject_var Instantiate() = 0;
};

/// Base of the factories that make elements of views.
class KOVDibViewEltFactoryAdapter {
public:
    virtual ~KOVDibViewEltFactoryAdapter() = default;
    virtual KOVBaseUnknown_var GetFactoryTargetView() = 0;
    /// The list in which a view or a template has its elements.
    static const KOVISpecAttrKey* GetElementsKey(const KOVISpecAttrAccess_var& target);
    /// A view has one sheet frame, and nothing that shows it. Annotations aren't drawn at two different scales, so a
    /// symbol that has such holds geometry alone.
    static bool CanHold(const KOVISpecObject_var& target, const KOVISpecObject_var& element);

protected:
    /// Puts the operation's feature under the target view and answers it; null when the target can't hold it.
    KOVBaseUnknown_var BuildDibViewElt(KOVDibViewEltInstantiateOp& operation);
};
