#include "KOVAnnLabelInstances.h"
#include "KOVAnnLabelLook.h"
#include "KOVAnnLabelMembers.h"
#include "KOVAnnLabelNotes.h"
#include "KOVAnnModelToolbox.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnLabelImport.h"
#include "KOVIAnnLabelInstanceModel.h"
#include "KOVIBuild.h"

namespace {

/// Brings the label in line with its import.
class KOVEAnnLabelInstanceBuild : public KOVIBuild {
public:
    using KOVIBuild::KOVIBuild;
    int Build() override
    {
        const KOVIAnnLabelInstanceModel_var model(this);
        KOVIAnn2DSymbol_var label;
        KOVIAnnLabelImport_var import;
        if (!KOVCheckHandle(model)) return E_UNEXPECTED;
        model->GetOwnerSymbol(label);
        if (Failed(KOVFindImportOfInstance(this, import))) return E_UNEXPECTED;
        if (!import) // definitions that show each other end here, and may take the label along
            return IsNull() ? S_OK : KOVAnnModelToolbox::DeleteSpec(GetImpl());
        bool isOverloaded = false;
        model->GetOverloaded(isOverloaded);
        if (label && !isOverloaded) { // a ditto may show a copy of the content alone
            KOVAnnLabelNotes notes(this);
            if (Failed(KOVCopyLabelLook(import, label, this, &notes))) return E_UNEXPECTED;
        }
        if (label) KOVMatchLabelMembers(import, label);
        KOVAnnModelToolbox::DispatchModify(GetImpl());
        return S_OK;
    }
};

} // namespace

KOV_BOA(KOVIBuild, KOVEAnnLabelInstanceBuild, "AnnLabelInstance")
