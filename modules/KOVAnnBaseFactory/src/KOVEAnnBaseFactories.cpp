// How views, captures of a model and templates take new annotations.
#include "DftOrientationReference.h"
#include "KOVAnnBaseFactoryAdapter.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDibVisuToolbox.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnPrivateModel.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIPLMComponent.h"
#include "KOVISpecAttrAccess.h"
#include "TIEKOVIAnnBaseFactory.h"

namespace {

// Takes the adapter's behaviour unchanged. Captures derive from it and change only what follows
// the creation of a text or a table.
class KOVEViewAnnBaseFactory : public KOVAnnBaseFactoryAdapter {
public:
    using KOVAnnBaseFactoryAdapter::KOVAnnBaseFactoryAdapter;
};

/// Annotations of a capture turn with it and stay legible from behind.
class KOVEDifCompAnnBaseFactory : public KOVEViewAnnBaseFactory {
public:
    using KOVEViewAnnBaseFactory::KOVEViewAnnBaseFactory;

protected:
    void DoAfterTextCreation(const KOVIDrwText_var& text) override
    {
        if (!text) return;
        text->SetOrientationReference(DftOrientationView);
        // A text that doesn't offer the model interface keeps the reference set above but gets no
        // sheet orientation.
        if (const KOVIAnnPrivateModel_var model = text; KOVCheckHandle(model)) model->InitSheetOrientation();
    }
    void DoAfterTableCreation(const KOVIDrwTable_var& table) override
    {
        if (!table) return;
        // Flipping is a text property, so the table is asked for that interface; one without it is
        // left as it was made.
        if (const KOVIDrwTextProperties_var properties = table; KOVCheckHandle(properties))
            properties->SetAutoFlip(true);
    }
};

/// A template holds one annotation, and what is made from it hears of the new one.
class KOVETemplateAnnBaseFactory : public KOVAnnBaseFactoryAdapter {
public:
    using KOVAnnBaseFactoryAdapter::KOVAnnBaseFactoryAdapter;

protected:
    bool IsCreationAllowed() override
    {
        const KOVISpecAttrAccess_var attributes = this;
        // An empty list allows the creation, one child is enough to refuse it. A template without
        // attribute access has no list to count and is allowed too.
        return !attributes || attributes->GetListSize(attributes->GetAttrKey("ChildrenList")) == 0;
    }
    void DoAfterTextCreation(const KOVIDrwText_var&) override
    {
        SignalChange();
        // Only a text also sends a modification event for the template itself; tables and symbols
        // stop at the signal.
        KOVDibVisuEventsToolbox::DispatchModify(GetImpl(), KOVBaseUnknown::ClassId());
    }
    void DoAfterTableCreation(const KOVIDrwTable_var&) override { SignalChange(); }
    void DoAfterSymbolCreation(const KOVIAnn2DSymbol_var&) override { SignalChange(); }

private:
    void SignalChange()
    {
        KOVIPLMComponent_var component;
        KOVPLMComponentInterfacesServices::GetPLMComponentOf(this, component);
        // A null component, or one that can't be observed, gives a null handle here; then nobody
        // is told and the new annotation stays.
        if (const KOVIDifTemplateObservable_var observable = component) observable->SignalChange();
    }
};

} // namespace

// DifComplementaryRepresentation is bound to the plain factory; only DifCompBaseRepresentation
// gets the settings for captures.
KOV_TIE(KOVIAnnBaseFactory, KOVEViewAnnBaseFactory, "View", "DrwDetail", "View2DL", "DifViewRoot", "DifRepresentation",
        "DifComplementaryRepresentation")
KOV_TIE(KOVIAnnBaseFactory, KOVEDifCompAnnBaseFactory, "DifCompBaseRepresentation")
KOV_TIE(KOVIAnnBaseFactory, KOVETemplateAnnBaseFactory, "DIFBaseTemplate")
