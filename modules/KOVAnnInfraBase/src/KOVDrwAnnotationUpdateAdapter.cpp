#include "KOVDrwAnnotationUpdateAdapter.h"
#include "KOVCheck.h"
#include "KOVISpecObject.h"
#include "KOVTracedObject.h"

namespace {
const KOVTrace Trace("DRW_AnnotationUpdate", "KOVIDrwAnnotationUpdate annotations implementation");
} // namespace

HRESULT KOVDrwAnnotationUpdateAdapter::IsAnnotationUpToDate(int& status)
{
    const KOVTracedObject self(Trace, this);
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVDrwAnnotationUpdateAdapter::IsAnnotationUpToDate", "%s (%#x)\n",
                                            self.Name(), self.Address());
    const HRESULT result = DoGetUpToDateStatus(status);
    if (Trace.IsActive())
        Trace.Print("%sStatus is: '%sto date'\n", KOVDibIndentation(), status == KOVAnnOutOfDate ? "not " : "");
    return result;
}

HRESULT KOVDrwAnnotationUpdateAdapter::AnnotationUpdate()
{
    const KOVTracedObject self(Trace, this);
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVDrwAnnotationUpdateAdapter::AnnotationUpdate", "%s (%#x)\n",
                                            self.Name(), self.Address());
    int status = 0;
    if (!KOVCheckSuccess(DoGetUpToDateStatus(status))) return E_UNEXPECTED;
    return status == KOVAnnOutOfDate ? DoAnnotationUpdate() : S_FALSE;
}

bool KOVDrwAnnotationUpdateAdapter::AddStatusOf(const KOVIDrwAnnotationUpdate_var& part, int& status)
{
    int ofPart = 0;
    if (!KOVCheckSuccess(part->IsAnnotationUpToDate(ofPart))) return true;
    if (ofPart == KOVAnnOutOfDate || ofPart == KOVAnnUpdateUndecided)
        status = ofPart;
    else if (ofPart != KOVAnnUpToDate)
        KOVCheckMessage("KOVIDrwAnnotationUpdate::IsAnnotationUpToDate() return an unexpected value!");
    return ofPart != KOVAnnOutOfDate;
}

HRESULT KOVDrwAnnotationUpdateAdapter::DoGetFeatureUpToDateStatus(KOVBaseUnknown* feature, int& status)
{
    status = 0;
    const KOVISpecObject_var object(feature);
    if (!KOVCheckPointer(object.Get())) return E_UNEXPECTED;
    status = object->IsUpToDate() ? KOVAnnUpToDate : KOVAnnOutOfDate;
    return S_OK;
}

HRESULT KOVDrwAnnotationUpdateAdapter::DoUpdateFeature(KOVBaseUnknown* feature)
{
    const KOVISpecObject_var object(feature);
    if (!KOVCheckPointer(object.Get())) return E_UNEXPECTED;
    object->Update();
    return S_OK;
}
