#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDrwArrow);
KOV_DECLARE_HANDLE(KOVIAnn2DPresentationContext);
KOV_DECLARE_HANDLE(KOVIDrwAssociativePosition);
KOV_DECLARE_HANDLE(KOVIDrwStandard);

/// The straight arrow of older documents, from its bottom to its head.
class KOVIDrwArrow : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwArrow, KOVBaseUnknown)
public:
    virtual HRESULT GetStandard(KOVIDrwStandard_var& standard) = 0;
    virtual HRESULT Get2DPresentationContext(KOVIAnn2DPresentationContext_var& context) = 0;
    virtual void GetBottomPoint(double& x, double& y) = 0;
    /// A point that is tied to an element moves along it, or onto `element` unless that is null.
    virtual void SetBottomPoint(double x, double y, KOVBaseUnknown* element) = 0;
    virtual void GetHeadPoint(double& x, double& y) = 0;
    virtual void SetHeadPoint(double x, double y, KOVBaseUnknown* element) = 0;
    virtual KOVIDrwAssociativePosition_var GetBottomAssociativePosition() = 0;
    virtual KOVIDrwAssociativePosition_var GetHeadAssociativePosition() = 0;
    // Null leaves the present one.
    virtual void SetBottomAssociativePosition(KOVBaseUnknown* position) = 0;
    virtual void SetHeadAssociativePosition(KOVBaseUnknown* position) = 0;
    /// 0 and 1: a line with a symbol at the head; 2: one arrow of fixed shape.
    virtual int GetArrowStyle() = 0;
    virtual void SetArrowStyle(int style) = 0;
    /// Length of the symbol at the head, in millimetres.
    virtual double GetArrowLength() = 0;
    virtual void SetArrowLength(double length) = 0;
};
