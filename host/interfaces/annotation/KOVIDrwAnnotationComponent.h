#pragma once
#include "KOVIDrwAnnotation.h"
#include "KOVMath2D.h"

KOV_DECLARE_HANDLE(KOVIDrwAnnotationComponent);
KOV_DECLARE_HANDLE(KOVIDrwAnnFrame);
KOV_DECLARE_HANDLE(KOVIDrwTextStyle);
enum KOVDftTextBoxDisplay : int;

/// An annotation of a drawing's own, with a frame and a text box.
class KOVIDrwAnnotationComponent : public KOVIDrwAnnotation {
    KOV_INTERFACE(KOVIDrwAnnotationComponent, KOVIDrwAnnotation)
public:
    // No annotation supports a style for the whole text; both report that.
    virtual void SetGlobalTextStyle(const KOVIDrwTextStyle_var& style) = 0;
    virtual KOVIDrwTextStyle_var GetGlobalTextStyle() = 0;

    /// What the angle is measured from: 1 is the view or 2D component that holds the annotation, 0 and 2 are the sheet.
    virtual HRESULT SetOrientationReference(int reference) = 0;
    virtual HRESULT GetOrientationReference(int& reference) = 0;
    virtual int Build() = 0;

    /// The frame around the whole text; null when there is none.
    virtual KOVIDrwAnnFrame_var GetGlobalFrame() = 0;
    virtual void SetGlobalFrame(const KOVIDrwAnnFrame_var& frame) = 0;
    /// Corners in view coordinates: lower left, lower right, upper left, upper right of the annotation's own frame.
    virtual void GetTextBox(KOVMathPoint2D& p1, KOVMathPoint2D& p2, KOVMathPoint2D& p3, KOVMathPoint2D& p4) = 0;
    /// The same with the frame around the text.
    virtual HRESULT GetFrameBox(KOVMathPoint2D& p1, KOVMathPoint2D& p2, KOVMathPoint2D& p3, KOVMathPoint2D& p4) = 0;
    virtual HRESULT SetTextBoxDisplay(KOVDftTextBoxDisplay mode) = 0;
    virtual HRESULT GetTextBoxDisplay(KOVDftTextBoxDisplay& mode) = 0;
};
