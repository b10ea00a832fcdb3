#include "KOVDrwParmLinksServices.h"
#include "KOVCheck.h"
#include "KOVIContainer.h"
#include "KOVIPLMComponent.h"
#include "KOVISpecObject.h"
#include "KOVOMModule.h"

namespace {

KOVIPLMComponent_var GetComponent(const KOVBaseUnknown_var& object)
{
    KOVIPLMComponent_var component = object;
    if (!component) KOVPLMComponentInterfacesServices::GetPLMComponentOf(object.GetObject(), component);
    return component;
}

KOVIContainer_var GetContainer(const KOVBaseUnknown_var& object)
{
    const KOVISpecObject_var feature = object;
    return feature ? feature->GetFeatContainer() : KOVIContainer_var(object);
}

HRESULT AreInSameDocument(const KOVBaseUnknown_var& first, const KOVBaseUnknown_var& second, bool& same)
{
    if (!KOVCheckHandle(first) || !KOVCheckHandle(second)) return E_UNEXPECTED;
    const KOVIContainer_var firstContainer = GetContainer(first), secondContainer = GetContainer(second);
    if (!firstContainer || !secondContainer) return E_INVALIDARG;
    const KOVBaseUnknown_var document = firstContainer->GetDocument();
    if (!KOVCheckPointer(document.Get())) return E_UNEXPECTED;
    same = document == secondContainer->GetDocument();
    return S_OK;
}

} // namespace

HRESULT KOVDrwParmLinksServices::AreInSameComponent(const KOVBaseUnknown_var& first, const KOVBaseUnknown_var& second,
                                                    bool& same)
{
    same = false;
    const KOVIPLMComponent_var firstComponent = GetComponent(first), secondComponent = GetComponent(second);
    if ((!firstComponent || !secondComponent) && KOVDevelopmentStage()) return AreInSameDocument(first, second, same);
    if (!KOVCheckHandle(firstComponent) || !KOVCheckHandle(secondComponent)) return E_UNEXPECTED;
    same = firstComponent == secondComponent;
    return S_OK;
}

HRESULT KOVDrwParmLinksServices::CreateEmptyDescriptor(PLMIOmbVirtualObjectDescriptor_var& descriptor)
{
    void* made = nullptr;
    KOVInstantiateComponent("PLMOmbVirtualObjectDescriptorFactory", PLMIOmbVirtualObjectDescriptorFactory::ClassId(),
                            &made);
    const PLMIOmbVirtualObjectDescriptorFactory_var factory(static_cast<PLMIOmbVirtualObjectDescriptorFactory*>(made));
    if (!KOVCheckTrue(bool(factory))) return E_UNEXPECTED;
    factory->Release(); // the handle has a reference of its own
    return KOVCheckSuccess(factory->CreateDescriptor(nullptr, descriptor)) ? S_OK : E_UNEXPECTED;
}

HRESULT KOVDrwParmLinksServices::CopyDescriptorContext(const PLMIOmbVirtualObjectDescriptor_var& source,
                                                       const PLMIOmbVirtualObjectDescriptor_var& target)
{
    if (!KOVCheckHandle(source) || !KOVCheckHandle(target)) return E_UNEXPECTED;
    KOVBaseUnknown_var context;
    KOVListValKOVBaseUnknown_var path;
    const bool isCopied = KOVCheckSuccess(source->GetContextObject(context)) &&
                          KOVCheckSuccess(target->SetContextObject(context)) &&
                          KOVCheckSuccess(source->GetComponents(path)) && KOVCheckSuccess(target->SetComponents(path));
    return isCopied ? S_OK : E_UNEXPECTED;
}
