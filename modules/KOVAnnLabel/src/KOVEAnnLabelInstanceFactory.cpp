/*
 * Makes a new label that shows a given definition. CreateLabelInstance checks the definition and
 * gets its import, and Create then makes the symbol, puts an instance into it, places it, adds a
 * leader and updates it. The instance must be in the label before that update, since building it
 * is what gives the label its look. Each new feature is held by a KOVNewFeature until Keep is
 * called, so a step that fails takes the unfinished feature with it.
 */
#include "KOVAnnLabelImports.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnStartup.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnDetail.h"
#include "KOVIAnnLabelImport.h"
#include "KOVIAnnLabelImportSet.h"
#include "KOVIAnnLabelInstance.h"
#include "KOVIAnnLabelInstanceFactory.h"
#include "KOVIAnnLabelInstanceModel.h"
#include "KOVIAnnSet.h"
#include "KOVIDftAnnotation.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDftLeader.h"
#include "KOVIVisProperties.h"
#include "KOVNewFeature.h"
#include "KOVSteps.h"
#include "KOVSymbolType.h"

namespace {

/// Puts an instance into a new label.
HRESULT AddInstance(const KOVISpecObject_var& label, const KOVIAnnLabelImport_var& import)
{
    // Read before the new instance is added, as the label would then answer from that one.
    KOVVisPropertiesValues layer; // which a label answers from its instance
    if (const KOVIVisProperties_var look = label) look->GetPropertiesAtt(layer, KOVVPLayer, KOVGeometryNone);
    KOVNewFeature made(KOVInstantiateStartup(label->GetFeatContainer(), "AnnLabelInstance", "AnnCatalog.feat"));
    if (const KOVIVisProperties_var look = made.Get()) look->SetPropertiesAtt(layer, KOVVPLayer, KOVGeometryNone);
    const KOVIAnnSet_var set = label;
    const KOVIAnnLabelInstanceModel_var model = made.Get();
    // The order counts: the instance joins the label's set first, and then gets its import with
    // the label passed along, so that the members are matched at once. A failure returns before
    // Keep.
    if (!KOVCheckHandle(set) || !KOVCheckHandle(model) ||
        !KOVCheckSuccess(set->AddAnnotation(made.Get().GetObject())) ||
        !KOVCheckSuccess(model->SetImport(label.GetObject(), import)))
        return E_UNEXPECTED;
    KOVAnnModelToolbox::ConnectME(made.Get().GetObject());
    made.Keep();
    return S_OK;
}

/// A label whose definition has leaders gets one, with the same symbol. Without a head, it is as far from the label as
/// in the definition.
void AddLeader(const KOVIDftElementWithLeader_var& definition, const KOVBaseUnknown_var& label,
               const KOVMathPoint2D* position)
{
    int count = 0;
    if (!definition || Failed(definition->GetNbLeader(count)) || count == 0) return;
    KOVIDftLeader_var leader;
    // Stands only if the definition's first leader can't be read.
    KOVSymbolType type = KOVSymbolType(17);
    if (Succeeded(definition->GetLeader(1, leader)) && leader) leader->GetSymbolType(type);
    KOVMathPoint2D head, origin;
    if (position)
        head = *position;
    else if (const KOVIDftAnnotation_var original = definition; original && leader) {
        // The new label starts at the origin, so the difference is already the new head. With a
        // definition at (10, 5) and its leader's head at (30, 25), the new head is at (20, 20).
        original->GetPosition(origin);
        leader->GetPoint(1, head);
        head = KOVMathO2D + (head - origin);
    }
    if (const KOVIDftElementWithLeader_var element = label; KOVCheckHandle(element))
        element->AddLeader(0, head, leader, type);
}

class KOVEAnnLabelInstanceFactory : public KOVIAnnLabelInstanceFactory {
public:
    using KOVIAnnLabelInstanceFactory::KOVIAnnLabelInstanceFactory;
    HRESULT CreateLabelInstance(const KOVMathPoint2D* position, KOVBaseUnknown*, KOVBaseUnknown* definition,
                                KOVBaseUnknown_var& label) override
    {
        // Cleared first, so that the caller gets null from each return but the successful one.
        label = nullptr;
        if (position && !position->IsFinite()) return E_INVALIDARG;
        // Climbs from the place of the new label to the top. If the definition is met on the way,
        // the label would lie inside what it shows.
        for (KOVISpecObject_var place(this); place; place = place->GetFather()) {
            if (!(place == definition)) continue;
            KOVCheckMessage("A label holds itself");
            return E_UNEXPECTED;
        }
        // Either a 2D symbol or a detail can serve as definition.
        if (!KOVIAnn2DSymbol_var(definition) && !KOVCheckHandle(KOVIAnnDetail_var(definition))) return E_UNEXPECTED;
        const KOVIAnnLabelImportSet_var set = KOVGetLabelImportSet(this);
        KOVIAnnLabelImport_var import;
        if (KOVCheckHandle(set)) set->FindOrAddImport(definition, import);
        if (!KOVCheckHandle(import)) return E_UNEXPECTED;
        // FindOrAddImport may have added an import just for this call. The destructor runs on
        // every way out of Create, so an import that ended up without a label doesn't stay behind.
        // It keeps a reference, so the import has to be declared before it.
        const struct End {
            const KOVIAnnLabelImport_var& import;
            ~End()
            {
                KOVStopErrors([this] { KOVDropUnusedLabelImport(import); }); // which a label that was made needs
            }
        } end{import};
        return Create(position, definition, import, label);
    }

private:
    HRESULT Create(const KOVMathPoint2D* position, const KOVBaseUnknown_var& definition,
                   const KOVIAnnLabelImport_var& import, KOVBaseUnknown_var& label)
    {
        const KOVIAnnBaseFactory_var factory(this);
        KOVIAnn2DSymbol_var symbol;
        if (KOVCheckHandle(factory)) factory->CreateSymbolFromReference(nullptr, {0, 0}, symbol);
        KOVNewFeature made(symbol);
        const KOVIDftAnnotation_var annotation = symbol;
        if (!KOVCheckHandle(symbol) || Failed(AddInstance(made.Get(), import)) || !KOVCheckHandle(annotation))
            return E_UNEXPECTED;
        if (position) annotation->SetPosition(*position, {});
        // A detail is passed over here, and AddLeader itself returns when the definition has no
        // leaders.
        if (!KOVIAnnDetail_var(definition)) AddLeader(definition, symbol, position);
        made.Get()->Update(); // which builds the instance, and so gives the label its look
        label = made.Keep();
        return S_OK;
    }
};

} // namespace

KOV_DEFINE_INTERFACE(KOVIAnnLabelInstanceFactory)
KOV_BOA(KOVIAnnLabelInstanceFactory, KOVEAnnLabelInstanceFactory, "View", "DrwDetail", "View2DL", "DifViewRoot",
        "DIFDetailTemplate", "DIFLabelTemplate", "DifSymbolReference")
