// Stands in for the extension of 2D symbols, as far as their pictures need it: goes with the first real one.
#include "KOVAnnAttributes.h"
#include "KOVAnnModelToolbox.h"
#include "KOVBinding.h"
#include "KOVEAnn2DSymbolAnnotation.h"
#include "KOVIAnnSymbolInfo.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVITechnoLink.h"
#include "KOVKeysDrwAnnSymbol.h"
#include "TIEKOVIAnn2DSymbol.h"
#include "TIEKOVIDrwEltWithLeader.h"
#include "TIEKOVISpecObject.h"

namespace {

namespace Keys = KOVKeySetDraftCatalog;

// Apart from the edit flag, the members written here hold no data. They read and write attributes
// of the object, follow a link of it, or hand the call on to the KOVIAnnSymbolModel of the same
// object.
class StandInSymbol : public KOVEAnn2DSymbolAnnotation {
public:
    using KOVEAnn2DSymbolAnnotation::KOVEAnn2DSymbolAnnotation;

    const char* GetAnnotationTypeName() { return "Ann2DSymbol"; }
    // The modification is dispatched only after the base class has built, so whoever reacts to it
    // finds the finished state. It is sent whatever the result was, and the caller still gets the
    // result of the base class.
    int Build() override
    {
        const int result = KOVEAnn2DSymbolAnnotation::Build();
        KOVAnnModelToolbox::DispatchModify(this);
        return result;
    }
    void Move(double dx, double dy) override { DoMove(dx, dy); }

    bool IsEmpty() { return KOVIAnnSymbolInfo_var(this)->IsEmpty(); }
    KOVBaseUnknown_var GetContent() { return GetModel()->GetContent(); }
    // The comma sets the flag first and then yields S_OK, so this cannot fail, and calling it
    // twice does no harm.
    HRESULT SwitchToEditMode() { return isEdited_ = true, S_OK; }
    HRESULT ResetEditMode() { return isEdited_ = false, S_OK; }
    bool IsInEditMode() { return isEdited_; }
    HRESULT SetMaster(KOVBaseUnknown* master)
    {
        return KOVWriteAttribute(this, Keys::DrwAnnSymbolMaster, KOVISpecObject_var(master));
    }
    KOVISpecObject_var GetMaster() { return KOVGetAttribute<KOVISpecObject_var>(this, Keys::DrwAnnSymbolMaster); }
    HRESULT SetPublishedShape(KOVBaseUnknown* shape)
    {
        return KOVWriteAttribute(this, Keys::DrwAnnSymbolPublishedShapes, KOVISpecObject_var(shape));
    }
    KOVISpecObject_var GetPublishedShape() { return KOVITechnoLink_var(this)->GetLink("PublishedShape"); }
    // The answer is a constant, in keeping with SetBoxSelection, which refuses to change it.
    HRESULT GetBoxSelection(bool& select) { return select = true, S_OK; }
    HRESULT SetAddExtLine(bool add) { return GetModel()->SetAddExtLine(add); }
    HRESULT GetAddExtLine(bool& add) { return GetModel()->GetAddExtLine(add); }
    HRESULT SetGapAndOverrun(double gap, double overrun) { return GetModel()->SetGapAndOverrun(gap, overrun); }
    HRESULT GetGapAndOverrun(double& gap, double& overrun) { return GetModel()->GetGapAndOverrun(gap, overrun); }
    HRESULT SetScale(double horizontal, double vertical) { return GetModel()->SetScale(horizontal, vertical); }
    HRESULT GetScale(double& horizontal, double& vertical) { return GetModel()->GetScale(horizontal, vertical); }

    // What pictures don't ask for.
    HRESULT SetContentFromReference(KOVBaseUnknown*) { return E_NOTIMPL; }
    HRESULT ListSubElements(KOVListValKOVBaseUnknown_var&) { return E_NOTIMPL; }
    KOVBaseUnknown_var GetOwningSet() { return nullptr; }
    KOVBaseUnknown_var GetSymbolObject() { return nullptr; }
    KOVBaseUnknown_var GetContentObject() { return nullptr; }
    HRESULT ResetMaster() { return E_NOTIMPL; }
    HRESULT ResetPublishedShapes() { return E_NOTIMPL; }
    HRESULT SetBoxSelection(bool) { return E_NOTIMPL; }
    HRESULT GetVisualPriority(unsigned&) { return E_NOTIMPL; }
    HRESULT SetVisualPriority(KOVDftVisualObjectTypes) { return E_NOTIMPL; }
    int UpdateSymbol(const KOVBaseUnknown_var&) { return 0; }
    HRESULT SetLockRatio(bool) { return E_NOTIMPL; }
    HRESULT GetLockRatio(bool&) { return E_NOTIMPL; }
    HRESULT SetNonUniformScale(bool) { return E_NOTIMPL; }
    HRESULT GetNonUniformScale(bool&) { return E_NOTIMPL; }
    // Reports success and leaves the list as it came in, so a caller goes on as if there were no
    // instances to add.
    HRESULT ListLabelInstances(KOVListValKOVBaseUnknown_var&) { return S_OK; }
    HRESULT SynchronizeWithLabelImport(int) { return E_NOTIMPL; }

private:
    // Turns the object into a handle of its model interface. The callers use the handle without
    // testing it, so the object has to offer KOVIAnnSymbolModel before they are called.
    KOVIAnnSymbolModel_var GetModel() { return this; }

    bool isEdited_ = false;
};

} // namespace

// Binds the class to five interfaces for objects of the type DrwAnnSymbol. KOVIAnnSymbolModel must
// not join them: SetScale, GetContent and others pass their calls to that interface and would then
// come back to themselves without end.
KOV_TIE(KOVISpecObject, StandInSymbol, "DrwAnnSymbol")
KOV_TIE(KOVIDrwAnnotation, StandInSymbol, "DrwAnnSymbol")
KOV_TIE(KOVIDrwAnnotationComponent, StandInSymbol, "DrwAnnSymbol")
KOV_TIE(KOVIDrwEltWithLeader, StandInSymbol, "DrwAnnSymbol")
KOV_TIE(KOVIAnn2DSymbol, StandInSymbol, "DrwAnnSymbol")
