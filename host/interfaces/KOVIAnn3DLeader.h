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

template <class C, class I = KOVIAnn3DLeader> class TIEKOVIAnn3DLeader : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    void SetSymbolType(KOVSymbolType type) override { this->implementation_->SetSymbolType(type); }
    KOVSymbolType GetSymbolType() override { return this->implementation_->GetSymbolType(); }
    void SetAnchorPoint(int number) override { this->implementation_->SetAnchorPoint(number); }
    void GetAnchorPoint(int& number, bool& stored) override { this->implementation_->GetAnchorPoint(number, stored); }
    int GetStoredAnchorPoint() override { return this->implementation_->GetStoredAnchorPoint(); }
    void AddPoint(int after, double x, double y, double z) override { this->implementation_->AddPoint(after, x, y, z); }
    int GetNbPoints() override { return this->implementation_->GetNbPoints(); }
    KOVListValKOVMathPoint GetPoints() override { return this->implementation_->GetPoints(); }
    KOVMathPoint GetPoint(int number) override { return this->implementation_->GetPoint(number); }
    void SetPoint(int number, double x, double y, double z) override
    {
        this->implementation_->SetPoint(number, x, y, z);
    }
    void RemovePoint(int number) override { this->implementation_->RemovePoint(number); }
    HRESULT GetTailSymbol(int& symbol) override { return this->implementation_->GetTailSymbol(symbol); }
    HRESULT SetTailSymbol(int symbol) override { return this->implementation_->SetTailSymbol(symbol); }
    HRESULT GetMoveMode(bool& mode) override { return this->implementation_->GetMoveMode(mode); }
    HRESULT SetMoveMode(bool mode) override { return this->implementation_->SetMoveMode(mode); }
    HRESULT SetAssociativePosition(KOVBaseUnknown* element, KOVAssPositioningBehavior behavior,
                                   KOVAssProjectingMode mode) override
    {
        return this->implementation_->SetAssociativePosition(element, behavior, mode);
    }
    HRESULT GetAssociativePosition(KOVIDrwAssociativePosition_var& position) override
    {
        return this->implementation_->GetAssociativePosition(position);
    }
    HRESULT SetAssociativeOrientation(KOVBaseUnknown* element, KOVAssProjectingMode mode) override
    {
        return this->implementation_->SetAssociativeOrientation(element, mode);
    }
    HRESULT GetAssociativeOrientation(KOVIDrwAssociativeOrientation_var& orientation) override
    {
        return this->implementation_->GetAssociativeOrientation(orientation);
    }
};
