// When the links of texts read their values anew: internal ones with every update, the others when their drawing is
// synchronised with the documents that it names.
#include "KOVAnnParmLinkBuildServices.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIAssemblyUpdateActor.h"
#include "KOVIBuild.h"
#include "KOVIDbiSynchronizableObject.h"
#include "KOVIDibUpdateStatusGatherer.h"
#include "KOVIPLMComponent.h"
#include "KOVISpecObject.h"
#include "KOVISynchronizeExternal.h"
#include "KOVKeysDrwParmExtLink.h"
#include "KOVMsgCatalog.h"
#include "KOVTracedObject.h"

namespace {

const KOVTrace Trace("DRW_TextParmLinks", "");

class KOVEDrwParmIntLinkBuild : public KOVIBuild {
public:
    using KOVIBuild::KOVIBuild;
    int Build() override
    {
        const KOVTracedScope scope(Trace, "KOVEDrwParmIntLinkBuild::Build", this);
        // The result of reading the value is passed on as the result of the build.
        return KOVAnnParmLinkBuildServices::UpdateLinkValue(this);
    }
};

class KOVEDrwParmExtLinkBuild : public KOVIBuild {
public:
    using KOVIBuild::KOVIBuild;
    int Build() override
    {
        const KOVTracedScope scope(Trace, "KOVEDrwParmExtLinkBuild::Build", this);
        // An update succeeds without touching the value; Synchronize is what reads it for these
        // links.
        return 0;
    }
};

class KOVEDrwParmExtLinkSynchronizeExternal : public KOVISynchronizeExternal {
public:
    using KOVISynchronizeExternal::KOVISynchronizeExternal;
    HRESULT Synchronize() override
    {
        const KOVBaseUnknown_var component = KOVDibPLMComponentsToolbox::GetPLMRepresentation(this);
        // A component whose editability can't be confirmed is left alone: the link keeps its value
        // and its status, and the synchronisation goes on as if it had succeeded. A link without a
        // component isn't held back.
        if (component && Failed(KOVPLMEditabilityServices::GetEditabilityStatus({component}))) return S_OK;
        // Done before the value is read, and not undone here if that fails.
        KOVISpecObject_var(this)->SetUpToDate(false);
        if (Failed(KOVAnnParmLinkBuildServices::UpdateLinkValue(this)))
            KOVCheckMessage("Failed building during synchro!");
        // Told even after a failed read, so that the features above learn of the attempt. Both
        // failures are only reported as messages, and neither changes the result.
        if (Failed(TellStatus())) KOVCheckMessage("Failed impacting during synchro!");
        return S_OK;
    }

private:
    /// Tells the nearest feature above whose status counts for the component, such as the text.
    HRESULT TellStatus()
    {
        // The walk starts at the link itself and stops at the first feature that takes the impact,
        // so those further up aren't told from here. If there is none, S_FALSE isn't a failure and
        // Synchronize reports nothing.
        for (KOVISpecObject_var feature(this); feature; feature = feature->GetFather())
            if (const KOVIDibUpdateStatusAtom_var atom = feature) return atom->TakeImpact();
        return S_FALSE;
    }
};

class KOVEDrwParmExtSynchronizableObject : public KOVIDbiSynchronizableObject {
public:
    using KOVIDbiSynchronizableObject::KOVIDbiSynchronizableObject;
    KOVListPtr<const KOVISpecAttrKey> GetAttributesToSynchronize() override
    {
        // The same attribute under which the subscriber of these links registers with the link
        // listener of their component. Keep the two alike, or the links would be watched by one
        // attribute and synchronised by another.
        return {KOVKeySetDraftCatalog::DrwParmExtLinkLinkToParm};
    }
};

/// The value of a link outlives its target, so there is nothing to do.
class KOVEDrwParmExtLinkBreakExternal : public KOVIBreakExternal {
public:
    using KOVIBreakExternal::KOVIBreakExternal;
    HRESULT BreakExternal() override { return S_OK; }
};

class KOVAssUpdActorRelationReference4DFT_TextParameter : public KOVIAssemblyUpdateActor {
public:
    HRESULT GetAlias(KOVUnicodeString& alias) override
    {
        // Replaces whatever the caller's string held.
        alias =
            KOVMsgCatalog::BuildMessage("KOVAnnAttrLinkPLMUpdateActor",
                                        "KOVAssUpdActorRelationReference4DFT_TextParameter.Alias", "Text Parameter");
        return S_OK;
    }
};

} // namespace

// Internal links are bound to the build that reads the value. External and self links share the
// empty build and the synchronisation classes below, so a change to those affects both kinds.
KOV_BOA(KOVIBuild, KOVEDrwParmIntLinkBuild, "DrwParmIntLink")
KOV_BOA(KOVIBuild, KOVEDrwParmExtLinkBuild, "DrwParmExtLink", "DrwParmSelfLink")
KOV_BOA(KOVISynchronizeExternal, KOVEDrwParmExtLinkSynchronizeExternal, "DrwParmExtLink", "DrwParmSelfLink")
KOV_BOA(KOVIDbiSynchronizableObject, KOVEDrwParmExtSynchronizableObject, "DrwParmExtLink", "DrwParmSelfLink")
KOV_BOA(KOVIBreakExternal, KOVEDrwParmExtLinkBreakExternal, "DrwParmExtLink", "DrwParmSelfLink")
KOV_CREATE(KOVAssUpdActorRelationReference4DFT_TextParameter)
