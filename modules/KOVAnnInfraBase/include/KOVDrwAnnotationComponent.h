#pragma once
#include "KOVDrwAnnotation.h"
#include "KOVIAnnEltWith3DLeader.h"
#include "KOVIDrwAnnotationComponent.h"
#include "KOVIDrwEltWithLeader.h"

/// The component's part of an annotation: orientation reference, frame, text box display, and the leaders that hang on
/// it. Leaders and anchor points are counted from 1.
class KOVDrwAnnotationComponent : public KOVDrwAnnotation {
public:
    using KOVDrwAnnotation::KOVDrwAnnotation;

    virtual HRESULT SetOrientationReference(int reference);
    virtual HRESULT GetOrientationReference(int& reference);
    virtual int GetOrientationReference();
    virtual void SetGlobalTextStyle(const KOVIDrwTextStyle_var& style);
    virtual KOVIDrwTextStyle_var GetGlobalTextStyle();
    virtual void SetGlobalFrame(const KOVIDrwAnnFrame_var& frame);
    virtual KOVIDrwAnnFrame_var GetGlobalFrame();
    virtual HRESULT SetTextBoxDisplay(KOVDftTextBoxDisplay mode);
    virtual HRESULT GetTextBoxDisplay(KOVDftTextBoxDisplay& mode);
    virtual HRESULT GetFrameBox(KOVMathPoint2D& p1, KOVMathPoint2D& p2, KOVMathPoint2D& p3, KOVMathPoint2D& p4);

    virtual KOVIDrwLeader_var GetLeader(int leader);
    virtual int GetNbLeader();
    virtual void AddLeader(const KOVIDrwLeader_var& leader);
    virtual HRESULT AddLeader(int anchor, const KOVMathPoint2D& point, KOVSymbolType symbol, KOVIDrwLeader_var& leader);
    virtual void RemoveLeader(const KOVIDrwLeader_var& leader);
    virtual void RemoveLeader(int leader);
    virtual HRESULT SetExtendedLeaderAnchorPointsAvailability(bool available);
    virtual HRESULT GetExtendedLeaderAnchorPointsAvailability(bool& available);
    virtual HRESULT IsBlankingLeaderOnBBoxActive(bool& active);
    virtual HRESULT SetBlankingLeaderOnBBoxMode(bool active);
    virtual HRESULT GetLeaderAnchorPoints(KOVListValKOVMathPoint2D& points, KOVRawCollint& kinds) = 0;
    virtual KOVMathPoint2D GetLeaderAnchorPoint(int anchor);
    virtual HRESULT GetAnchorDeltas(KOVRawColldouble& deltas);
    virtual HRESULT GetAnchorDeltasAndVectors(KOVRawColldouble& deltas, KOVListValKOVMathDirection2D& vectors);

    virtual KOVIAnn3DLeader_var Get3DLeader(int leader);
    virtual int GetNb3DLeader();
    virtual HRESULT Add3DLeader(int anchor, const KOVMathPoint& point, KOVIAnn3DLeader_var& leader,
                                KOVSymbolType symbol);
    virtual void Remove3DLeader(int leader);

    /// E_FAIL when the annotation's context gives it no orientation on the screen.
    virtual HRESULT DoCheckScreenMeaningfull();
    /// Whether a proxy shows the annotation; its leaders and associativity are then left alone.
    virtual bool IsAReferenceForProxy();
};
