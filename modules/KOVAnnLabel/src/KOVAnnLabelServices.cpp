// How imports follow their definitions.
#include "KOVAnnLabelServices.h"
#include "KOVAnnLabelImports.h"
#include "KOVAnnLabelNames.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnDetail.h"
#include "KOVIAnnLabelImport.h"
#include "KOVIAnnLabelImportSet.h"
#include "KOVIAnnLabelImportSetManager.h"
#include "KOVIAnnLabelInstance.h"
#include "KOVIDbiSynchronizableObject.h"
#include "KOVISynchronizeExternal.h"
#include "KOVKeysAnnLabelImport.h"
#include "KOVOsmExternalServices.h"

namespace {

// A reference, not a copy of the pointer: the key is read from the catalog at each use, so a value
// set there at run time is seen.
constexpr const KOVISpecAttrKey* const& LabelRef = KOVKeySetAnnCatalog::AnnLabelImportLabelRef;

// A result that fails the check becomes E_UNEXPECTED; success codes pass through as they are,
// since the caller for a whole view tells S_OK from the others.
HRESULT Synchronize(const KOVBaseUnknown_var& import)
{
    const HRESULT result = KOVOsmExternalServices::Synchronize(import.GetObject(), LabelRef);
    return KOVCheckSuccess(result) ? result : E_UNEXPECTED;
}

class KOVEAnnLabelImportSynchronizeExternal : public KOVISynchronizeExternal {
public:
    using KOVISynchronizeExternal::KOVISynchronizeExternal;
    // Refreshes the import if its link is out of step, or in any case if the definition is a
    // KOVIAnnDetail. Otherwise the elements stay as they are and at most receive names, which is
    // done once, for an import where none has a name yet.
    HRESULT Synchronize() override
    {
        const KOVIAnnLabelImport_var import(this);
        KOVBaseUnknown_var definition;
        if (!KOVCheckHandle(import) || Failed(import->GetLabelRef(definition))) return E_UNEXPECTED;
        int status = 4;
        if (!KOVCheckSuccess(KOVOsmExternalServices::SynchronizeStatus(this, LabelRef, status))) return E_UNEXPECTED;
        // Only status 0 asks for a refresh; any other value, the initial 4 included, counts as in
        // step.
        const bool isInStep = status != 0 && !KOVIAnnDetail_var(definition);
        if (!isInStep) return KOVRefreshLabelImport(import, definition);
        // One that is a label itself may have other elements by now than its definition, which follows later.
        if (!KOVHasNamedElements(import)) KOVNameImportedElements(definition, import);
        return S_OK;
    }
};

class KOVEAnnLabelImportSynchronizableObject : public KOVIDbiSynchronizableObject {
public:
    using KOVIDbiSynchronizableObject::KOVIDbiSynchronizableObject;
    // The same key that Synchronize hands over, so both speak of one link.
    KOVListPtr<const KOVISpecAttrKey> GetAttributesToSynchronize() override { return {LabelRef}; }
};

} // namespace

// Stops at the first failure and leaves the later imports as they were. If three imports give
// S_OK, S_FALSE and S_OK, the result is S_FALSE; a view without an import set gives S_OK.
HRESULT KOVAnnLabelServices::SynchronizeAllLabelsWithLink(const KOVBaseUnknown_var& view)
{
    const KOVIAnnLabelImportSetManager_var manager = view;
    if (!KOVCheckHandle(manager)) return E_UNEXPECTED;
    KOVIAnnLabelImportSet_var set;
    manager->GetImportSet(set);
    if (!set) return S_OK;
    KOVListValKOVBaseUnknown_var imports;
    HRESULT result = set->GetImports(imports);
    for (const KOVBaseUnknown_var& import : imports) {
        if (import.IsNull()) continue; // an import before it held the last label of this one
        const HRESULT synchronized = Synchronize(import);
        if (Failed(synchronized)) return synchronized;
        if (synchronized != S_OK) result = S_FALSE;
    }
    return result;
}

HRESULT KOVAnnLabelServices::SynchronizeLabelWithLink(const KOVBaseUnknown_var& label)
{
    const KOVIAnn2DSymbol_var symbol = label;
    if (!KOVCheckHandle(symbol)) return E_UNEXPECTED;
    KOVListValKOVBaseUnknown_var instances;
    symbol->ListLabelInstances(instances);
    if (instances.IsEmpty()) return S_OK;
    // The list counts from 1. Only the import of the first instance is synchronized, however many
    // the label has; a label with none was already answered with S_OK.
    const KOVIAnnLabelInstance_var instance = instances[1];
    KOVIAnnLabelImport_var import;
    if (KOVCheckHandle(instance)) instance->GetImport(import);
    return KOVCheckHandle(import) ? Synchronize(import) : E_UNEXPECTED;
}

KOV_BOA(KOVISynchronizeExternal, KOVEAnnLabelImportSynchronizeExternal, "AnnLabelImport")
KOV_BOA(KOVIDbiSynchronizableObject, KOVEAnnLabelImportSynchronizableObject, "AnnLabelImport")
