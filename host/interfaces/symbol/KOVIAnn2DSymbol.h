#pragma once
#include "KOVCollections.h"
#include "KOVIDrwAnnotationComponent.h"

KOV_DECLARE_HANDLE(KOVIAnn2DSymbol);
KOV_DECLARE_HANDLE(KOVISpecObject);
enum KOVDftVisualObjectTypes : int;

/// A 2D symbol: shows the geometry and annotations of its content, and may hold annotations and lines of its own.
///
/// Its position is the upper left corner of what it shows, unless its `KOVIDrwTextProperties` are told another anchor
/// point: `KOVAnchorTypeFrameAndOrigin` + `KOVAnchorMiddleCenter` is the origin of the content. Texts in it stand
/// upright on the sheet and keep their size; one with `SetOrientationReference(DftOrientationView)` turns with the
/// symbol, one with `SetScaleMode(KOVScaleApplied)` grows with it.
///
/// For scales and extension lines, see `KOVIAnnSymbolModel`.
class KOVIAnn2DSymbol : public KOVIDrwAnnotationComponent {
    KOV_INTERFACE(KOVIAnn2DSymbol, KOVIDrwAnnotationComponent)
public:
    /// Makes the content from another object.
    virtual HRESULT SetContentFromReference(KOVBaseUnknown* reference) = 0;
    virtual bool IsEmpty() = 0;
    /// The symbol's annotations and the geometry of its content.
    virtual HRESULT ListSubElements(KOVListValKOVBaseUnknown_var& elements) = 0;
    /// The annotation set that the symbol belongs to.
    virtual KOVBaseUnknown_var GetOwningSet() = 0;
    virtual KOVBaseUnknown_var GetSymbolObject() = 0;
    virtual KOVBaseUnknown_var GetContent() = 0;
    virtual KOVBaseUnknown_var GetContentObject() = 0;

    /// The mode is not stored.
    virtual HRESULT SwitchToEditMode() = 0;
    virtual HRESULT ResetEditMode() = 0;
    virtual bool IsInEditMode() = 0;

    /// One of the symbol's annotations, whose text gives the symbol its box and anchor points.
    virtual HRESULT SetMaster(KOVBaseUnknown* master) = 0;
    virtual KOVISpecObject_var GetMaster() = 0;
    virtual HRESULT ResetMaster() = 0;
    /// One of the symbol's lines that can be picked from outside.
    virtual HRESULT SetPublishedShape(KOVBaseUnknown* shape) = 0;
    virtual KOVISpecObject_var GetPublishedShape() = 0;
    virtual HRESULT ResetPublishedShapes() = 0;
    /// Whether the symbol is selected by its box, which is the default.
    virtual HRESULT SetBoxSelection(bool select) = 0;
    virtual HRESULT GetBoxSelection(bool& select) = 0;

    /// Fails when the pieces of the content differ; untouched when there are none.
    virtual HRESULT GetVisualPriority(unsigned& priority) = 0;
    virtual HRESULT SetVisualPriority(KOVDftVisualObjectTypes type) = 0;
    /// Updates the symbol's annotations, then the symbol.
    virtual int UpdateSymbol(const KOVBaseUnknown_var& domain) = 0;

    virtual HRESULT SetAddExtLine(bool add) = 0;
    virtual HRESULT GetAddExtLine(bool& add) = 0;
    virtual HRESULT SetGapAndOverrun(double gap, double overrun) = 0;
    virtual HRESULT GetGapAndOverrun(double& gap, double& overrun) = 0;
    virtual HRESULT SetScale(double horizontal, double vertical) = 0;
    virtual HRESULT GetScale(double& horizontal, double& vertical) = 0;
    virtual HRESULT SetLockRatio(bool lock) = 0;
    virtual HRESULT GetLockRatio(bool& lock) = 0;
    virtual HRESULT SetNonUniformScale(bool nonUniform) = 0;
    virtual HRESULT GetNonUniformScale(bool& nonUniform) = 0;

    /// Appends those of the symbol's annotations that are instances of labels.
    virtual HRESULT ListLabelInstances(KOVListValKOVBaseUnknown_var& instances) = 0;
    /// Makes a label with one instance a symbol with a copy of what its definition shows; others stay.
    virtual HRESULT SynchronizeWithLabelImport(int number) = 0;
};
