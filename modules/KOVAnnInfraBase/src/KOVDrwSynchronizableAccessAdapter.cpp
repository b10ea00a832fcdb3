#include "KOVDrwSynchronizableAccessAdapter.h"
#include "KOVISpecObject.h"
#include "KOVTracedObject.h"

namespace {
const KOVTrace Trace("DRW_SynchronizableAccess", "KOVIDbiSynchronizableAccess annotations implementation");
}

HRESULT KOVDrwSynchronizableAccessAdapter::GetAllSynchronizable(KOVListValKOVISpecObject_var& objects)
{
    const KOVTracedObject self(Trace, this);
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVDrwSynchronizableAccessAdapter::GetAllSynchronizable",
                                            "%s (%#x)\n", self.Name(), self.Address());
    return DoGetAllSynchronizable(objects);
}
