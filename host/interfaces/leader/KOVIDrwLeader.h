#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"
#include "KOVMath2D.h"

KOV_DECLARE_HANDLE(KOVIDrwLeader);
KOV_DECLARE_HANDLE(KOVIAnn2DPresentationContext);
KOV_DECLARE_HANDLE(KOVIAnnWitnessLine);
KOV_DECLARE_HANDLE(KOVIDrwAssociativeOrientation);
KOV_DECLARE_HANDLE(KOVIDrwAssociativePosition);
KOV_DECLARE_HANDLE(KOVIDrwStandard);
KOV_DECLARE_HANDLE(KOVISpecObject);
enum KOVAssPositioningBehavior : int;
enum KOVAssProjectingMode : int;
enum KOVSymbolType : int;

/// A leader, in the coordinates of the element that it hangs on.
/// Its stored points count from 1, the head, to n, next to the annotation. Point 0 is its end on the annotation,
/// computed from the anchor point.
class KOVIDrwLeader : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwLeader, KOVBaseUnknown)
public:
    virtual HRESULT GetStandard(KOVIDrwStandard_var& standard) = 0;
    virtual HRESULT Get2DPresentationContext(KOVIAnn2DPresentationContext_var& context) = 0;
    /// The symbol at the head; negative: the standard's own.
    virtual void SetSymbolType(KOVSymbolType type) = 0;
    virtual KOVSymbolType GetSymbolType() = 0;
    /// Number of the element's anchor point that the leader starts from; 0: the nearest, or where the leader starts that
    /// this one hangs on.
    virtual void SetAnchorPoint(int number) = 0;
    /// The anchor point in use, and whether it is stored or was chosen as the nearest.
    virtual void GetAnchorPoint(int& number, bool& stored) = 0;
    virtual int GetStoredAnchorPoint() = 0;

    /// Inserts a point behind that number, 0 to n. Removes every gap.
    virtual void AddPoint(int after, double x, double y) = 0;
    virtual int GetNbPoints() = 0;
    /// The stored points.
    virtual KOVListValKOVMathPoint2D GetPoints() = 0;
    /// (0, 0) for a number out of range.
    virtual KOVMathPoint2D GetPoint(int number) = 0;
    /// For point 0, slides the leader's start along the direction of its anchor point.
    virtual void SetPoint(int number, double x, double y) = 0;
    /// Removes every gap too, and the leaders that hang on the point. A number below 0 removes all points, but leaves
    /// those leaders.
    virtual void RemovePoint(int number) = 0;

    virtual void SetAssociativePosition(const KOVIDrwAssociativePosition_var& position) = 0;
    virtual KOVIDrwAssociativePosition_var GetAssociativePosition() = 0;
    virtual void SetAssociativeOrientation(const KOVIDrwAssociativeOrientation_var& orientation) = 0;
    virtual KOVIDrwAssociativeOrientation_var GetAssociativeOrientation() = 0;
    /// Up to 24 bits.
    virtual void SetLeadAngleType(int type) = 0;
    virtual int GetLeadAngleType() = 0;
    virtual void SetLeadAngle(double angle) = 0;
    virtual double GetLeadAngle() = 0;
    /// Null lets the father stand in, if it is an annotation.
    virtual void SetAttachElement(const KOVISpecObject_var& element) = 0;
    virtual KOVISpecObject_var GetAttachElement() = 0;

    /// Interrupts the line between two points picked on it, in either order.
    virtual HRESULT AddGap(const KOVMathPoint2D& first, const KOVMathPoint2D& second) = 0;
    /// 0 removes all.
    virtual HRESULT RemoveGap(int number) = 0;
    virtual HRESULT GetNbGaps(int& count) = 0;
    /// Start and end of each gap in turn, ascending, as parameters along the line through the points 1 to n and 0:
    /// 2.25 lies on the second segment, at a quarter of its length.
    virtual HRESULT GetGaps(KOVRawColldouble& parameters) = 0;
    /// The symbol at the annotation, 0 (none) to 10.
    virtual HRESULT GetTailSymbol(int& symbol) = 0;
    virtual HRESULT SetTailSymbol(int symbol) = 0;
    /// E_FAIL when it was never set.
    virtual HRESULT GetMoveMode(bool& mode) = 0;
    virtual HRESULT SetMoveMode(bool mode) = 0;

    /// Attaches the head to an element.
    virtual HRESULT SetAssociativePosition(KOVBaseUnknown* element, KOVAssPositioningBehavior behavior,
                                           KOVAssProjectingMode mode) = 0;
    virtual HRESULT SetAssociativeOrientation(KOVBaseUnknown* element, KOVAssProjectingMode mode) = 0;
    /// Other than 0: the head snaps to the geometry of the symbol that the leader is shown in.
    virtual HRESULT GetHeadBehavior(int& behavior) = 0;
    /// E_FAIL outside symbols.
    virtual HRESULT SetHeadBehavior(int behavior) = 0;
    /// Null when there is none.
    virtual KOVIAnnWitnessLine_var GetWitnessLine() = 0;
    virtual KOVIAnnWitnessLine_var GetOrCreateWitnessLine() = 0;
};
