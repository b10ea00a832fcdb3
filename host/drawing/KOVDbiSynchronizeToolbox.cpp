/*
 * Has the external services synchronize each attribute key that the synchronizable objects of an
 * element name, and remembers a failure without ending the loop.
 */
#include "KOVDbiSynchronizeToolbox.h"
#include "KOVIDbiSynchronizableAccess.h"
#include "KOVIDbiSynchronizableObject.h"
#include "KOVISpecObject.h"
#include "KOVOsmExternalServices.h"

HRESULT KOVDbiSynchronizeToolbox::Synchronize(KOVBaseUnknown* element)
{
    const KOVIDbiSynchronizableAccess_var access(element);
    KOVListValKOVISpecObject_var objects;
    if (!access || Failed(access->GetAllSynchronizable(objects))) return E_FAIL;
    bool goesWell = true;
    for (const KOVISpecObject_var& object : objects) {
        const KOVIDbiSynchronizableObject_var synchronizable = object;
        // An object without this interface is passed over and doesn't count as a failure.
        if (!synchronizable) continue;
        for (const KOVISpecAttrKey* key : synchronizable->GetAttributesToSynchronize())
            if (Failed(KOVOsmExternalServices::Synchronize(object.GetObject(), key))) goesWell = false;
    }
    return goesWell ? S_OK : E_FAIL;
}
