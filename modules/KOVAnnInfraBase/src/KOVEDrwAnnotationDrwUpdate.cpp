#include "KOVEDrwAnnotationDrwUpdate.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVISpecObject.h"
#include "KOVTracedObject.h"
#include "TIEKOVIDrwUpdateListener.h"

using Services = KOVDrwUpdateDependenciesServices;

namespace {
const KOVTrace Trace("DRWUPDATE", "");
}

KOVListValKOVISpecObject_var KOVEDrwAnnotationDrwUpdate::GetListDependencies()
{
    const KOVTracedObject self(Trace, this);
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVEDrwAnnotationDrwUpdate::GetListDependencies", "%s (%#x)\n",
                                            self.Name(), self.Address());
    KOVListValKOVISpecObject_var dependencies = DoGetSpecificListDependencies();
    if (KOVIDrwEltWithLeader_var element = this)
        if (!KOVCheckSuccess(Services::GetListLeaderDependencies(element, dependencies))) return dependencies;
    if (KOVIDrwAnnotation_var annotation = this)
        (void)KOVCheckSuccess(Services::GetListAssocsDependencies(annotation, dependencies));
    return dependencies;
}

KOVListValKOVISpecObject_var KOVEDrwAnnotationDrwUpdate::DoGetSpecificListDependencies()
{
    const KOVTracedObject self(Trace, this);
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVEDrwAnnotationDrwUpdate::_DoGetSpecificListDependencies",
                                            "%s (%#x)\n", self.Name(), self.Address());
    return {};
}

KOV_BOA(KOVIDrwUpdateObservable, KOVEDrwAnnotationDrwUpdate, "DrwAnnotationComponent")
KOV_TIE(KOVIDrwUpdateListener, KOVEDrwAnnotationDrwUpdate, "DrwAnnotationComponent")
