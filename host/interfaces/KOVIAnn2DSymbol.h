#pragma once
#include "KOVCollections.h"
#include "KOVIDrwAnnotationComponent.h"

KOV_DECLARE_HANDLE(KOVIAnn2DSymbol);
KOV_DECLARE_HANDLE(KOVISpecObject);
enum KOVDftVisualObjectTypes : int;

/// An annotation that shows a drawing, within a frame or without. It can hold annotations of its own; one of them, the
/// master, gives it its box and anchor points. Flags given as numbers are 0 or 1.
class KOVIAnn2DSymbol : public KOVIDrwAnnotationComponent {
    KOV_INTERFACE(KOVIAnn2DSymbol, KOVIDrwAnnotationComponent)
public:
    /// Shows the content of another object.
    virtual HRESULT SetContentFromReference(KOVBaseUnknown* reference) = 0;
    virtual bool IsEmpty() = 0;
    /// Its annotations, then the shapes of its content.
    virtual HRESULT ListSubElements(KOVListValKOVBaseUnknown_var& elements) = 0;
    /// The annotation set that holds the symbol.
    virtual KOVBaseUnknown_var GetOwningSet() = 0;
    virtual KOVBaseUnknown_var GetSymbolObject() = 0;
    virtual KOVBaseUnknown_var GetContent() = 0;
    virtual KOVBaseUnknown_var GetContentObject() = 0;

    /// E_UNEXPECTED when it is in edit mode already.
    virtual HRESULT SwitchToEditMode() = 0;
    /// E_UNEXPECTED when it isn't in edit mode.
    virtual HRESULT ResetEditMode() = 0;
    virtual bool IsInEditMode() = 0;

    /// Takes only an annotation of the symbol's own.
    virtual HRESULT SetMaster(KOVBaseUnknown* master) = 0;
    virtual KOVISpecObject_var GetMaster() = 0;
    virtual HRESULT ResetMaster() = 0;
    /// Takes only a line of the symbol's own.
    virtual HRESULT SetPublishedShape(KOVBaseUnknown* shape) = 0;
    virtual KOVISpecObject_var GetPublishedShape() = 0;
    virtual HRESULT ResetPublishedShapes() = 0;

    /// Whether the symbol is selected by its box.
    virtual HRESULT SetBoxSelection(bool byBox) = 0;
    virtual HRESULT GetBoxSelection(bool& byBox) = 0;
    /// E_UNEXPECTED when its shapes differ.
    virtual HRESULT GetVisualPriority(unsigned& priority) = 0;
    virtual HRESULT SetVisualPriority(KOVDftVisualObjectTypes type) = 0;
    /// Updates its annotations, then the symbol; 0 for success.
    virtual int UpdateSymbol(const KOVBaseUnknown_var& domain) = 0;

    // As in `KOVIAnnSymbolModel`.
    virtual HRESULT SetAddExtLine(int on) = 0;
    virtual HRESULT GetAddExtLine(int& on) = 0;
    virtual HRESULT SetGapAndOverrun(double gap, double overrun) = 0;
    virtual HRESULT GetGapAndOverrun(double& gap, double& overrun) = 0;
    virtual HRESULT SetScale(double horizontal, double vertical) = 0;
    virtual HRESULT GetScale(double& horizontal, double& vertical) = 0;
    virtual HRESULT SetLockRatio(int on) = 0;
    virtual HRESULT GetLockRatio(int& on) = 0;
    virtual HRESULT SetNonUniformScale(int on) = 0;
    virtual HRESULT GetNonUniformScale(int& on) = 0;

    /// Appends its annotations that are instances of labels.
    virtual HRESULT ListLabelInstances(KOVListValKOVBaseUnknown_var& instances) = 0;
    /// Takes the content over anew from the label that the one instance was imported from.
    virtual HRESULT SynchronizeWithLabelImport(int index) = 0;
};

template <class C, class I = KOVIAnn2DSymbol> class TIEKOVIAnn2DSymbol : public TIEKOVIDrwAnnotationComponent<C, I> {
public:
    using TIEKOVIDrwAnnotationComponent<C, I>::TIEKOVIDrwAnnotationComponent;
    HRESULT SetContentFromReference(KOVBaseUnknown* reference) override
    {
        return this->implementation_->SetContentFromReference(reference);
    }
    bool IsEmpty() override { return this->implementation_->IsEmpty(); }
    HRESULT ListSubElements(KOVListValKOVBaseUnknown_var& elements) override
    {
        return this->implementation_->ListSubElements(elements);
    }
    KOVBaseUnknown_var GetOwningSet() override { return this->implementation_->GetOwningSet(); }
    KOVBaseUnknown_var GetSymbolObject() override { return this->implementation_->GetSymbolObject(); }
    KOVBaseUnknown_var GetContent() override { return this->implementation_->GetContent(); }
    KOVBaseUnknown_var GetContentObject() override { return this->implementation_->GetContentObject(); }
    HRESULT SwitchToEditMode() override { return this->implementation_->SwitchToEditMode(); }
    HRESULT ResetEditMode() override { return this->implementation_->ResetEditMode(); }
    bool IsInEditMode() override { return this->implementation_->IsInEditMode(); }
    HRESULT SetMaster(KOVBaseUnknown* master) override { return this->implementation_->SetMaster(master); }
    KOVISpecObject_var GetMaster() override { return this->implementation_->GetMaster(); }
    HRESULT ResetMaster() override { return this->implementation_->ResetMaster(); }
    HRESULT SetPublishedShape(KOVBaseUnknown* shape) override
    {
        return this->implementation_->SetPublishedShape(shape);
    }
    KOVISpecObject_var GetPublishedShape() override { return this->implementation_->GetPublishedShape(); }
    HRESULT ResetPublishedShapes() override { return this->implementation_->ResetPublishedShapes(); }
    HRESULT SetBoxSelection(bool byBox) override { return this->implementation_->SetBoxSelection(byBox); }
    HRESULT GetBoxSelection(bool& byBox) override { return this->implementation_->GetBoxSelection(byBox); }
    HRESULT GetVisualPriority(unsigned& priority) override
    {
        return this->implementation_->GetVisualPriority(priority);
    }
    HRESULT SetVisualPriority(KOVDftVisualObjectTypes type) override
    {
        return this->implementation_->SetVisualPriority(type);
    }
    int UpdateSymbol(const KOVBaseUnknown_var& domain) override { return this->implementation_->UpdateSymbol(domain); }
    HRESULT SetAddExtLine(int on) override { return this->implementation_->SetAddExtLine(on); }
    HRESULT GetAddExtLine(int& on) override { return this->implementation_->GetAddExtLine(on); }
    HRESULT SetGapAndOverrun(double gap, double overrun) override
    {
        return this->implementation_->SetGapAndOverrun(gap, overrun);
    }
    HRESULT GetGapAndOverrun(double& gap, double& overrun) override
    {
        return this->implementation_->GetGapAndOverrun(gap, overrun);
    }
    HRESULT SetScale(double horizontal, double vertical) override
    {
        return this->implementation_->SetScale(horizontal, vertical);
    }
    HRESULT GetScale(double& horizontal, double& vertical) override
    {
        return this->implementation_->GetScale(horizontal, vertical);
    }
    HRESULT SetLockRatio(int on) override { return this->implementation_->SetLockRatio(on); }
    HRESULT GetLockRatio(int& on) override { return this->implementation_->GetLockRatio(on); }
    HRESULT SetNonUniformScale(int on) override { return this->implementation_->SetNonUniformScale(on); }
    HRESULT GetNonUniformScale(int& on) override { return this->implementation_->GetNonUniformScale(on); }
    HRESULT ListLabelInstances(KOVListValKOVBaseUnknown_var& instances) override
    {
        return this->implementation_->ListLabelInstances(instances);
    }
    HRESULT SynchronizeWithLabelImport(int index) override
    {
        return this->implementation_->SynchronizeWithLabelImport(index);
    }
};
