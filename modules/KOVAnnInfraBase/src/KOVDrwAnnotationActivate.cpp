/*
 * Tells and sets whether a component is active, by a parameter that it refers to. The parameter
 * comes in two forms with opposite meanings: a Boolean is true for active, while an Integer is 1
 * for inactive. IsInactive and SetActivity both understand the Integer and have StoreParameter
 * replace it by a Boolean, which also renews the subscription to its changes. A component without
 * a parameter counts as active.
 */
#include "KOVDrwAnnotationActivate.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIContainer.h"
#include "KOVIDrwSubscriber.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVIYubParm.h"
#include "KOVIYubParmFactory.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "TIEKOVIActivate.h"
#include "TIEKOVIActivateInternal.h"

namespace Keys = KOVKeySetDraftCatalog;

namespace {

enum class Form { Current, Old, Unknown };

HRESULT GetForm(const KOVIYubParm_var& parameter, Form& form)
{
    const KOVIType_var type = parameter->Type();
    if (!KOVCheckHandle(type)) return E_UNEXPECTED;
    const KOVUnicodeString name = type->Name();
    form = name == "Boolean" ? Form::Current : name == "Integer" ? Form::Old : Form::Unknown;
    return S_OK;
}

} // namespace

HRESULT KOVDrwAnnotationActivate::IsInactive(int& inactive)
{
    inactive = 0;
    KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    KOVIYubParm_var parameter = attributes->GetSpecObject(Keys::DrwAnnotationComponentInactivationFlag);
    if (!parameter) return S_OK;

    const KOVIValue_var value = parameter->Value();
    if (!KOVCheckHandle(value)) return E_UNEXPECTED;
    KOVYub::Boolean active = KOVYub::True;
    if (Succeeded(value->AsBoolean(active))) return inactive = active == KOVYub::False, S_OK;
    Form form;
    if (Failed(GetForm(parameter, form))) return E_UNEXPECTED;
    if (form != Form::Old) return S_OK;
    value->AsInteger(inactive);
    const KOVISpecObject_var component(this);
    if (component && component->IsUpToDate()) return S_OK; // it stays so when it is drawn, until it is built again
    // An Integer 1 is stored as a false Boolean, so the next call answers 1 again through
    // AsBoolean.
    return StoreParameter(inactive == 1 ? KOVYub::False : KOVYub::True);
}

HRESULT KOVDrwAnnotationActivate::SetActivity(KOVYub::Boolean active)
{
    KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    KOVIYubParm_var parameter = attributes->GetSpecObject(Keys::DrwAnnotationComponentInactivationFlag);
    if (!parameter && active == KOVYub::True) return S_OK;
    // Old stands for a missing parameter too, so that one is made below.
    Form form = Form::Old;
    if (parameter && Failed(GetForm(parameter, form))) return E_UNEXPECTED;
    if (form == Form::Unknown) return S_OK;
    if (form == Form::Old) {
        int inactive = 0;
        if (const KOVIValue_var before = parameter ? parameter->Value() : nullptr) before->AsInteger(inactive);
        // The state from before is stored first and the new one is set below as a change of value,
        // which the subscription renewed by StoreParameter can hear. Activating a component with
        // Integer 1 stores false and then sets true.
        const HRESULT made = StoreParameter(inactive == 1 ? KOVYub::False : KOVYub::True);
        if (Failed(made)) return made;
        // StoreParameter has put another parameter in place, so the handle must be fetched again.
        parameter = attributes->GetSpecObject(Keys::DrwAnnotationComponentInactivationFlag);
    }
    parameter->Valuate(active);
    return S_OK;
}

HRESULT KOVDrwAnnotationActivate::StoreParameter(KOVYub::Boolean active)
{
    KOVISpecObject_var feature(this);
    if (!KOVCheckHandle(feature)) return E_UNEXPECTED;
    const KOVIContainer_var container = feature->GetFeatContainer();
    if (!KOVCheckHandle(container)) return E_UNEXPECTED;
    KOVIYubParmFactory_var factory = container;
    if (!KOVCheckHandle(factory)) return E_UNEXPECTED;
    // The name is one of the two that KOVDrwActivitySubscription reacts to; changes under a name
    // outside those would be ignored.
    const KOVIYubParm_var parameter = factory->CreateBoolean("Activity", active);
    if (!KOVCheckHandle(parameter)) return E_UNEXPECTED;
    KOVISpecObject_var replacement = parameter;
    if (!KOVCheckHandle(replacement)) return E_UNEXPECTED;
    KOVISpecAttrAccess_var(feature)->SetSpecObject(Keys::DrwAnnotationComponentInactivationFlag, replacement);

    if (const KOVIDrwSubscriber_var subscriber{this}) subscriber->DoConnection(); // tells when it changes
    return S_OK;
}

KOV_TIE(KOVIActivate, KOVDrwAnnotationActivate, "DrwAnnotationComponent")
KOV_TIE(KOVIActivateInternal, KOVDrwAnnotationActivate, "DrwAnnotationComponent")
