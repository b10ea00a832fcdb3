#pragma once
#include "KOVAnnLeaderOwner.h"
#include "KOVIDrwLeader.h"

class KOVISpecAttrKey;

/// A leader. All that it is made of lies in the feature's attributes.
class KOVEDrwLeader : public KOVIDrwLeader {
public:
    using KOVIDrwLeader::KOVIDrwLeader;

    HRESULT GetStandard(KOVIDrwStandard_var& standard) override;
    HRESULT Get2DPresentationContext(KOVIAnn2DPresentationContext_var& context) override;

    // points and symbols
    void SetSymbolType(KOVSymbolType type) override;
    KOVSymbolType GetSymbolType() override;
    void AddPoint(int after, double x, double y) override;
    int GetNbPoints() override;
    KOVListValKOVMathPoint2D GetPoints() override;
    KOVMathPoint2D GetPoint(int number) override;
    void SetPoint(int number, double x, double y) override;
    void RemovePoint(int number) override;
    void SetLeadAngleType(int type) override;
    int GetLeadAngleType() override;
    void SetLeadAngle(double angle) override;
    double GetLeadAngle() override;
    HRESULT GetTailSymbol(int& symbol) override;
    HRESULT SetTailSymbol(int symbol) override;

    // gaps
    HRESULT AddGap(const KOVMathPoint2D& first, const KOVMathPoint2D& second) override;
    HRESULT RemoveGap(int number) override;
    HRESULT GetNbGaps(int& count) override;
    HRESULT GetGaps(KOVRawColldouble& parameters) override;

    // end on the annotation
    void SetAnchorPoint(int number) override;
    void GetAnchorPoint(int& number, bool& stored) override;
    int GetStoredAnchorPoint() override;
    void SetAttachElement(const KOVISpecObject_var& element) override;
    KOVISpecObject_var GetAttachElement() override;

    // what the head follows
    void SetAssociativePosition(const KOVIDrwAssociativePosition_var& position) override;
    KOVIDrwAssociativePosition_var GetAssociativePosition() override;
    void SetAssociativeOrientation(const KOVIDrwAssociativeOrientation_var& orientation) override;
    KOVIDrwAssociativeOrientation_var GetAssociativeOrientation() override;
    HRESULT SetAssociativePosition(KOVBaseUnknown* element, KOVAssPositioningBehavior behavior,
                                   KOVAssProjectingMode mode) override;
    HRESULT SetAssociativeOrientation(KOVBaseUnknown* element, KOVAssProjectingMode mode) override;
    HRESULT GetMoveMode(bool& mode) override;
    HRESULT SetMoveMode(bool mode) override;
    HRESULT GetHeadBehavior(int& behavior) override;
    HRESULT SetHeadBehavior(int behavior) override;
    KOVIAnnWitnessLine_var GetWitnessLine() override;
    KOVIAnnWitnessLine_var GetOrCreateWitnessLine() override;

private:
    // One attribute of the feature. A read without value answers 0 or null.
    int GetInteger(const KOVISpecAttrKey* key);
    void SetInteger(const KOVISpecAttrKey* key, int value);
    KOVISpecObject_var GetFeature(const KOVISpecAttrKey* key);

    void TellListeners();
    /// The element on which the leader's end lies: its father, or an element other than annotations that it is attached
    /// to.
    KOVISpecObject_var GetAnchoringElement();
    KOVISpecObject_var GetOwningAnnotation();
    /// The leader that this one hangs on; null for one that starts at an annotation.
    KOVIDrwLeader_var GetParentLeader();
    KOVUsedAnchorPoint FindAnchorPoint();
    KOVMathPoint2D ComputeEnd();
    /// False when that changes nothing.
    bool SlideEnd(const KOVMathPoint2D& point);
};
