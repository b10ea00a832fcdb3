#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"
#include "KOVMath3D.h"

KOV_DECLARE_HANDLE(KOVIAnn3DLeader);
KOV_DECLARE_HANDLE(KOVIDrwAssociativeOrientation);
KOV_DECLARE_HANDLE(KOVIDrwAssociativePosition);
enum KOVAssPositioningBehavior : int;
enum KOVAssProjectingMode : int;
enum KOVSymbolType : int;

/// A leader in space. Its points and anchor points count like those of `KOVIDrwLeader`.
class KOVIAnn3DLeader : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnn3DLeader, KOVBaseUnknown)
public:
    /// The symbol at the head; negative: the standard's own.
    virtual void SetSymbolType(KOVSymbolType type) = 0;
    virtual KOVSymbolType GetSymbolType() = 0;
    /// 0: the nearest.
    virtual void SetAnchorPoint(int number) = 0;
    /// The anchor point in use, and whether it is stored or was chosen as the nearest.
    virtual void GetAnchorPoint(int& number, bool& stored) = 0;
    virtual int GetStoredAnchorPoint() = 0;

    /// Inserts a point behind that number, 0 to n.
    virtual void AddPoint(int after, double x, double y, double z) = 0;
    virtual int GetNbPoints() = 0;
    virtual KOVListValKOVMathPoint GetPoints() = 0;
    /// The origin for a number out of range.
    virtual KOVMathPoint GetPoint(int number) = 0;
    /// For point 0, slides the leader's start along the direction of its anchor point.
    virtual void SetPoint(int number, double x, double y, double z) = 0;
    /// A number below 0 removes all points.
    virtual void RemovePoint(int number) = 0;

    /// The symbol at the annotation, 0 (none) to 10.
    virtual HRESULT GetTailSymbol(int& symbol) = 0;
    virtual HRESULT SetTailSymbol(int symbol) = 0;
    /// E_FAIL when it was never set.
    virtual HRESULT GetMoveMode(bool& mode) = 0;
    virtual HRESULT SetMoveMode(bool mode) = 0;
    /// Attaches the head to an element.
    virtual HRESULT SetAssociativePosition(KOVBaseUnknown* element, KOVAssPositioningBehavior behavior,
                                           KOVAssProjectingMode mode) = 0;
    /// S_FALSE when there is none.
    virtual HRESULT GetAssociativePosition(KOVIDrwAssociativePosition_var& position) = 0;
    virtual HRESULT SetAssociativeOrientation(KOVBaseUnknown* element, KOVAssProjectingMode mode) = 0;
    /// S_FALSE when there is none.
    virtual HRESULT GetAssociativeOrientation(KOVIDrwAssociativeOrientation_var& orientation) = 0;
};
