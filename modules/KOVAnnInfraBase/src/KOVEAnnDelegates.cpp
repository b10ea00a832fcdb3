// Small extensions that hand the host's requests on to the services of annotations.
#include "KOVAnnModelToolbox.h"
#include "KOVAnnUDLObjectProviderAdapter.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDibUDLObjectsFactoryServices.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnnEltInContext.h"
#include "KOVIAnnLabelImport.h"
#include "KOVIAnnPresentation.h"
#include "KOVIDftViewPositioning.h"
#include "KOVIDibApplicativeDelete.h"
#include "KOVIDrwProperties.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwTextProperties.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVKeysDrwTable.h"
#include "TIEKOVIDftMirroringGroupMaster.h"

namespace {

class KOVEDrwAnnotationProperties : public KOVIDrwProperties {
public:
    using KOVIDrwProperties::KOVIDrwProperties;
    HRESULT Refresh(KOVDrwRefreshContext context) override
    {
        KOVIDrwTextProperties_var properties(this);
        return KOVCheckHandle(properties) ? properties->Refresh(context) : E_UNEXPECTED;
    }
};

class KOVEDrwAnnotationEltInContext : public KOVIAnnEltInContext {
public:
    using KOVIAnnEltInContext::KOVIAnnEltInContext;
    HRESULT Get2DPresentationContext(KOVIAnn2DPresentationContext_var& context) override
    {
        context = nullptr;
        if (KOVIAnnPresentation_var presentation = this)
            presentation->Get2DPresentationContext(context);
        else
            KOVAnnModelToolbox::Get2DPresentationContext(GetImpl(), context);
        return context ? S_OK : E_FAIL;
    }
};

class KOVEAnnVariousDibApplicativeDelete : public KOVIDibApplicativeDelete {
public:
    using KOVIDibApplicativeDelete::KOVIDibApplicativeDelete;
    /// The text of a cell goes with its table alone, whose later cells would else move up, and what labels show of
    /// their definition with the last of them.
    HRESULT Delete() override
    {
        const KOVISpecObject_var feature(this);
        const KOVISpecAttrAccess_var table = KOVIDrwTable_var(feature->GetFather());
        const bool isCell = table && table->GetPositionInList(KOVKeySetDraftCatalog::DrwTableCellList, feature);
        return isCell || KOVIAnnLabelImport_var(this) ? E_FAIL : KOVAnnModelToolbox::DeleteSpec(GetImpl());
    }
};

class KOVEDftAnnViewPosObserver : public KOVIDftViewPositioningObserver {
public:
    using KOVIDftViewPositioningObserver::KOVIDftViewPositioningObserver;
    void OnPositioningChanged() override
    {
        KOVISpecObject_var feature(this);
        if (!KOVCheckHandle(feature)) return;
        feature->Update();
        KOVAnnModelToolbox::ManageAnnModifListeners(GetImpl(), "OnViewScaleModified");
    }
};

class KOVEDftMirroringGroupMaster : public KOVBaseUnknown {
public:
    using KOVBaseUnknown::KOVBaseUnknown;
    HRESULT SetMirroringGroupMaster(KOVBaseUnknown* master)
    {
        master_ = master;
        return S_OK;
    }
    HRESULT GetMirroringGroupMaster(KOVBaseUnknown_var& master)
    {
        master = master_.Get();
        return master ? S_OK : E_FAIL;
    }

private:
    KOVBaseUnknown_WR master_; ///< often the annotation itself
};

class KOVEAnnUDLObjectProvider : public KOVAnnUDLObjectProviderAdapter {
public:
    using KOVAnnUDLObjectProviderAdapter::KOVAnnUDLObjectProviderAdapter;
    HRESULT CreateUDLObject(KOVIDibUDLObject_var& object) override
    {
        object = nullptr;
        const KOVBaseUnknown_var created = KOVDibUDLObjectsFactoryServices::CreateDibUDLAnnotation();
        KOVIDibUDLObject_var filled = created;
        if (!KOVCheckHandle(filled) || !KOVCheckHandle(KOVIDibUDLAnnotation_var(created))) return E_UNEXPECTED;
        FillUDLObject(filled);
        object = filled;
        return S_OK;
    }
    KOVUnicodeString GetUDLTypeName() override { return "Annotation"; }
};

} // namespace

KOV_BOA(KOVIDrwProperties, KOVEDrwAnnotationProperties, "DrwAnnotation", "AnnDimension", "DrwDimSystem", "DrwAnnBroken")
KOV_BOA(KOVIAnnEltInContext, KOVEDrwAnnotationEltInContext, "DrwAnnotation", "DrwArrow", "DrwLeader", "DrwDimSystem",
        "AnnCallout", "DifAbstractCallout", "AnnDimension", "AnnDimensionBlockValue")
KOV_BOA(KOVIDibApplicativeDelete, KOVEAnnVariousDibApplicativeDelete, "DrwAnnotationComponent", "AnnCallout",
        "AnnDimension", "DrwAssociativeOrientation", "DrwAssociativePosition", "DrwLeader", "AnnVectorImageStream",
        "AnnRasterImageStream", "KOVDrwDimensionEarly", "DrwParmIntLink", "DrwParmExtLink", "DrwParmSelfLink",
        "DifAbstractCallout")
KOV_BOA(KOVIDftViewPositioningObserver, KOVEDftAnnViewPosObserver, "DrwAnnotationComponent", "AnnDimension")
KOV_TIE(KOVIDftMirroringGroupMaster, KOVEDftMirroringGroupMaster, "DrwAnnotationComponent")
KOV_BOA(KOVIDibUDLObjectProvider, KOVEAnnUDLObjectProvider, "AnnIndicatorEdge", "DftGDT", "DftRough", "DrwAnnSymbol",
        "DrwWelding", "AnnTransitionSymbol")
