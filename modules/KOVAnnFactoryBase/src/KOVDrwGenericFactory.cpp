/*
 * Creates annotation features and hooks them into a view in two separate phases.
 * CreateNewFeatInstance instantiates the startup named by the kind and sets layer and activity;
 * the caller then fills the attributes, and SetInContext aggregates the feature, sends its events,
 * applies the style and declares the update dependency. Both phases work on the target given at
 * construction. The attributes have to be set between them, because SetInContext announces the
 * feature and may style it.
 */
#include "KOVDrwGenericFactory.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnStartup.h"
#include "KOVCheck.h"
#include "KOVIAnnUpdateImpactable.h"
#include "KOVICatalogManager.h"
#include "KOVIDrwAnnotationComponent.h"
#include "KOVIDrwSubscriber.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIVisProperties.h"
#include "KOVIYubParmFactory.h"
#include "KOVLayer.h"
#include "KOVTracedObject.h"

namespace {

const KOVTrace Trace("DRWUPDATE", "");

/// Answers a feature that exists already.
class KOVDrwGenericInstantiateOp : public KOVDibViewEltInstantiateOp {
public:
    // BuildDibViewElt takes its element from an operation. This one hands over the feature made
    // earlier, so aggregating it doesn't create a second one.
    explicit KOVDrwGenericInstantiateOp(const KOVISpecObject_var& feature) : feature_(feature) {}
    KOVISpecObject_var Instantiate() override { return feature_; }

private:
    const KOVISpecObject_var feature_;
};

} // namespace

KOVDrwGenericFactory::KOVDrwGenericFactory(KOVBaseUnknown* target) : target_(target)
{
    KOVISpecObject_var feature = target_;
    // Each early return leaves the catalogs unopened, but the target is already set and the
    // factory exists.
    if (!KOVCheckHandle(feature)) return;
    const KOVIContainer_var container = feature->GetFeatContainer();
    if (!KOVCheckHandle(container)) return;
    KOVICatalogManager_var manager = container;
    if (!KOVCheckHandle(manager)) return;
    for (const char* catalog : {"DraftCatalog.feat", "KOVAnnCatalog.feat", "KOVAnnCallout.feat",
                                "KOVAnnotationModeler.feat", "AnnDifCatalog.feat"})
        manager->OpenCatalog(catalog);
}

KOVBaseUnknown_var KOVDrwGenericFactory::GetFactoryTargetView() { return target_ ? target_->GetImpl() : nullptr; }

// --- creation

KOVIContainer_var KOVDrwGenericFactory::GetContextContainer()
{
    // A target that is itself a container is used directly; otherwise the new feature goes where
    // the target feature lives.
    if (KOVIContainer_var container = target_) return container;
    KOVISpecObject_var feature = target_;
    if (!KOVCheckHandle(feature)) return nullptr;
    KOVIContainer_var container = feature->GetFeatContainer();
    return KOVCheckHandle(container) ? container : nullptr;
}

KOVISpecObject_var KOVDrwGenericFactory::CreateNewFeatInstance()
{
    const KOVIContainer_var container = GetContextContainer();
    if (!KOVCheckHandle(container)) return nullptr;
    KOVUnicodeString type, client, catalog;
    // The names come from a pure virtual method, so this can't be called from the constructor of
    // this base.
    GetInitSUH(type, client, catalog);
    const KOVISpecObject_var feature = KOVInstantiateStartup(
        container, type.ConvertToUTF8().c_str(), catalog.ConvertToUTF8().c_str(), client.ConvertToUTF8().c_str());
    if (feature) InitInstance(feature);
    return feature;
}

void KOVDrwGenericFactory::InitInstance(const KOVISpecObject_var& feature)
{
    PutOnCurrentLayer(feature);
    // Needs both: a target that is a feature and a new feature that is an annotation component.
    // Others get no activity.
    if (KOVISpecObject_var(target_) && KOVIDrwAnnotationComponent_var(feature)) CreateActivity(feature);
}

void KOVDrwGenericFactory::PutOnCurrentLayer(const KOVISpecObject_var& feature)
{
    KOVIVisProperties_var properties = feature;
    int geometryType = 0;
    // Features without visual properties, or without a defined geometry type, have nothing to put
    // on a layer.
    if (!properties || Failed(properties->IsGeomTypeDefined(geometryType))) return;
    const KOVLayer* layer = KOVLayer::GetCurrentLayer();
    KOVVisPropertiesValues values;
    // Without a current layer the number for "none" is written, so the layer is set in either
    // case.
    values.SetLayer(layer ? layer->GetNumber() : KOVLayerNumber::GetNoneLayerNumber());
    properties->SetPropertiesAtt(values, KOVVPLayer, 0);
}

void KOVDrwGenericFactory::CreateActivity(const KOVISpecObject_var& component)
{
    KOVIYubParmFactory_var factory = component->GetFeatContainer();
    if (!factory) return;
    // The flag is an object attribute: it refers to a boolean parameter that starts as true, and
    // switching the component off means changing that parameter.
    const KOVISpecAttrKey* key = component->AddAttribute("InactivationFlag", KOVAttributeKind::Object);
    if (!key) return;
    KOVISpecObject_var activity = factory->CreateBoolean("Activity", KOVYub::True);
    if (!activity) KOVFatalErrorSimple("NULL_var!=activSO");
    KOVISpecAttrAccess_var(component)->SetSpecObject(key, activity);
}

// --- context

HRESULT KOVDrwGenericFactory::SetInContext(const KOVISpecObject_var& feature, bool applyStyle)
{
    // A statement of its own, because the operands of | may be evaluated in either order and the
    // feature must be under the view before its events are sent.
    const HRESULT aggregated = Aggregate(feature);
    // A failed HRESULT has its top bit set, and | keeps it. The mix may match no named code:
    // E_FAIL with E_INVALIDARG gives 0x80074057. Callers should test with Failed and not compare.
    return aggregated | ManageEventsAndSubscription(feature, applyStyle);
}

HRESULT KOVDrwGenericFactory::Aggregate(const KOVISpecObject_var& feature)
{
    KOVDrwGenericInstantiateOp operation(feature);
    return KOVCheckHandle(BuildDibViewElt(operation)) ? S_OK : E_UNEXPECTED;
}

HRESULT KOVDrwGenericFactory::ManageEventsAndSubscription(const KOVISpecObject_var& feature, bool applyStyle)
{
    HRESULT result = ManageModelEvents(feature);
    // The creation has been dispatched by now, so listeners hear of the feature before it is
    // styled.
    if (applyStyle) result |= ApplyStyle(feature);
    if (KOVIDrwSubscriber_var subscriber = feature) subscriber->DoConnection();
    // E_INVALIDARG stands for a null feature, which ManageModelEvents has already answered with
    // E_UNEXPECTED; it is neither reported nor added again. The same code from AddUpdateDependency
    // is passed over too.
    if (const HRESULT declared = DeclareInViewUpdateDependency(feature); declared != E_INVALIDARG) {
        if (Failed(declared)) KOVAnnAssert("BOOL IS FALSE", "DeclareInViewUpdateDependency returned an error");
        result |= declared;
    }
    return result | KOVAnnModelToolbox::ConnectViewPositioning(feature.GetObject());
}

HRESULT KOVDrwGenericFactory::ManageModelEvents(const KOVISpecObject_var& feature)
{
    // Nothing is connected or dispatched for a null feature, and the error reaches the result of
    // SetInContext.
    if (!KOVCheckPointer(feature.Get()) || !KOVCheckTrue(!feature.IsNull())) return E_UNEXPECTED;
    KOVAnnModelToolbox::ConnectME(feature.GetObject());
    KOVAnnModelToolbox::DispatchCreate(feature.GetObject());
    return S_OK;
}

HRESULT KOVDrwGenericFactory::DeclareInViewUpdateDependency(const KOVISpecObject_var& feature)
{
    if (!KOVCheckPointer(feature.Get())) return E_INVALIDARG;
    const KOVTracedObject target(Trace, target_.GetObject());
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVDrwGenericFactory::DeclareInViewUpdateDependency",
                                            "on %s (%#x) as factory\n", target.Name(), target.Address());
    KOVIAnnUpdateImpactable_var impactable = target_;
    // A target that takes no update dependencies counts as success, so such targets don't make
    // SetInContext fail.
    return impactable ? impactable->AddUpdateDependency(feature.GetObject()) : S_OK;
}
