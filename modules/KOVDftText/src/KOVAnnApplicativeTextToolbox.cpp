/*
 * Finds out which kind of link suits an annotation and a target, by resolving the target's
 * descriptor and comparing the component of the resolved object with that of the annotation's
 * container. Null handles give E_UNEXPECTED, whereas a target that can't be resolved or linked
 * gives S_OK with KOVAnnNoLink, so a caller has to look at both answers.
 */
#include "KOVAnnApplicativeTextToolbox.h"
#include "KOVCheck.h"
#include "KOVDrwParmLinksServices.h"
#include "KOVIContainer.h"
#include "KOVILinkableObject.h"
#include "KOVIPLMComponent.h"
#include "KOVISpecObject.h"
#include "KOVIYubObject.h"
#include "KOVIYubParm.h"
#include "PLMIOmbVirtualObjectDescriptor.h"

HRESULT KOVAnnApplicativeTextToolbox::GetLinkTypeForAnn(const KOVBaseUnknown_var& annotation,
                                                        const KOVBaseUnknown_var& target, KOVAnnLinkType& linkType)
{
    linkType = KOVAnnNoLink;
    const KOVISpecObject_var feature = annotation;
    const PLMIOmbVirtualObjectDescriptor_var descriptor = target;
    if (!KOVCheckHandle(feature) || !KOVCheckHandle(descriptor)) return E_UNEXPECTED;
    const KOVIContainer_var container = feature->GetFeatContainer();
    if (!KOVCheckHandle(container)) return E_UNEXPECTED;

    KOVBaseUnknown_var object;
    if (Failed(KOVDrwParmLinksServices::ResolveDescriptorObject(descriptor, object))) return S_OK;
    const bool isParameter = KOVIYubParm_var(object) && KOVILinkableObject_var(object);
    const bool isComponent = KOVIYubObject_var(object) && KOVIPLMComponent_var(object);
    if (!isParameter && !isComponent) return S_OK;
    // Two objects count as lying in different components unless the comparison says otherwise.
    bool same = false;
    KOVDrwParmLinksServices::AreInSameComponent(container, object, same);
    // A parameter beside the annotation gives 1, a component there 2, and either of them elsewhere
    // 3.
    linkType = !same ? KOVAnnLinkToOther : isParameter ? KOVAnnLinkToParameter : KOVAnnLinkToAttribute;
    return S_OK;
}
