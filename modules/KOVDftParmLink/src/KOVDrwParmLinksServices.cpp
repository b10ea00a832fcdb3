#include "KOVDrwParmLinksServices.h"
#include "KOVCheck.h"
#include "KOVIContainer.h"
#include "KOVIPLMComponent.h"
#include "KOVISpecObject.h"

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
