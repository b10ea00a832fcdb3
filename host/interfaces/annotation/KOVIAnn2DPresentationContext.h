#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnn2DPresentationContext);

/// Types of context. Leaders may snap to the geometry of both kinds of symbol.
enum KOVAnnContextType : int {
    KOVContextView = 0,
    KOVContextSymbol = 11,
    KOVContextHostSymbol = 12, ///< a symbol that the host defines itself
};
/// Who decides whether an annotation is oriented by the sheet, where its context allows that.
enum KOVAnnSheetOrientation : int {
    KOVSheetOrientationByContext = 0,
    KOVSheetOrientationByAnnotation = 12, ///< as in symbols
};

/// The view or 2D symbol in which annotations are shown, and how it places them.
class KOVIAnn2DPresentationContext : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnn2DPresentationContext, KOVBaseUnknown)
public:
    /// Whether the context transforms its content itself, as views and symbols do, which answer 1. In a context that
    /// answers 0 the annotations place themselves, by its scale, angle and position.
    virtual int IsInheritedTransformation() = 0;
    /// S_FALSE when the context has no scale of its own.
    virtual HRESULT GetScale(double& x, double& y) = 0;
    /// In radians.
    virtual HRESULT GetAngle(double& angle) = 0;
    virtual HRESULT GetPosition(double& x, double& y) = 0;
    virtual HRESULT IsMirrored(bool& mirrored) = 0;
    /// Whether annotations may be oriented by the sheet.
    virtual bool IsSheetOrientationActive() = 0;
    virtual HRESULT IsBooleanOption(bool& value) = 0;
    /// A `KOVAnnContextType`.
    virtual HRESULT GetIntegerOption1(int& value) = 0;
    /// A `KOVAnnSheetOrientation`.
    virtual HRESULT GetIntegerOption2(int& value) = 0;
    virtual HRESULT GetRealOption(double& value) = 0;
};
