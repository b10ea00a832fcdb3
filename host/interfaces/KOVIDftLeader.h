#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"
#include "KOVMath2D.h"

KOV_DECLARE_HANDLE(KOVIDftLeader);
KOV_DECLARE_HANDLE(KOVIDftElementWithLeader);
enum KOVSymbolType : int;

/// A leader as applications see it; points and gaps are those of `KOVIDrwLeader`.
class KOVIDftLeader : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftLeader, KOVBaseUnknown)
public:
    virtual HRESULT GetSymbolType(KOVSymbolType& type) = 0;
    virtual HRESULT SetSymbolType(KOVSymbolType type) = 0;
    /// The element that the leader belongs to, with the anchor point in use.
    virtual HRESULT GetAnchorElement(KOVIDftElementWithLeader_var& element, int& anchor) = 0;
    virtual HRESULT GetAnchorPoint(int& anchor) = 0;
    virtual HRESULT SetAnchorPoint(int anchor) = 0;
    virtual HRESULT GetNbPoints(int& count) = 0;
    virtual HRESULT AddPoint(int after, const KOVMathPoint2D& point) = 0;
    virtual HRESULT RemovePoint(int number) = 0;
    virtual HRESULT SetPoint(int number, const KOVMathPoint2D& point) = 0;
    /// E_FAIL for a leader without points.
    virtual HRESULT GetPoints(KOVListValKOVMathPoint2D& points) = 0;
    virtual HRESULT GetPoint(int number, KOVMathPoint2D& point) = 0;

    /// Ties the head to an element: its position (kind 0) or, unless that is tied already, its orientation (kind 1).
    virtual HRESULT SetAssociativity(KOVBaseUnknown* element, int kind) = 0;
    virtual HRESULT GetAssociativity(KOVBaseUnknown_var& element, int& kind) = 0;
    virtual HRESULT RemoveAssociativity() = 0;

    virtual HRESULT AddGap(const KOVMathPoint2D& first, const KOVMathPoint2D& second) = 0;
    virtual HRESULT RemoveGap(int number) = 0;
    virtual HRESULT GetNbGaps(int& count) = 0;
    virtual HRESULT GetGaps(KOVRawColldouble& parameters) = 0;

    /// On means tail symbol 1.
    virtual HRESULT GetTailSymbolOn(bool& on) = 0;
    virtual HRESULT SetTailSymbolOn(bool on) = 0;
    /// 0 (none) to 10.
    virtual HRESULT GetTailSymbol(int& symbol) = 0;
    virtual HRESULT SetTailSymbol(int symbol) = 0;
    /// E_FAIL when it was never set.
    virtual HRESULT GetMoveMode(bool& mode) = 0;
    virtual HRESULT SetMoveMode(bool mode) = 0;
};

template <class C, class I = KOVIDftLeader> class TIEKOVIDftLeader : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    HRESULT GetSymbolType(KOVSymbolType& type) override { return this->implementation_->GetSymbolType(type); }
    HRESULT SetSymbolType(KOVSymbolType type) override { return this->implementation_->SetSymbolType(type); }
    HRESULT GetAnchorElement(KOVIDftElementWithLeader_var& element, int& anchor) override
    {
        return this->implementation_->GetAnchorElement(element, anchor);
    }
    HRESULT GetAnchorPoint(int& anchor) override { return this->implementation_->GetAnchorPoint(anchor); }
    HRESULT SetAnchorPoint(int anchor) override { return this->implementation_->SetAnchorPoint(anchor); }
    HRESULT GetNbPoints(int& count) override { return this->implementation_->GetNbPoints(count); }
    HRESULT AddPoint(int after, const KOVMathPoint2D& point) override
    {
        return this->implementation_->AddPoint(after, point);
    }
    HRESULT RemovePoint(int number) override { return this->implementation_->RemovePoint(number); }
    HRESULT SetPoint(int number, const KOVMathPoint2D& point) override
    {
        return this->implementation_->SetPoint(number, point);
    }
    HRESULT GetPoints(KOVListValKOVMathPoint2D& points) override { return this->implementation_->GetPoints(points); }
    HRESULT GetPoint(int number, KOVMathPoint2D& point) override
    {
        return this->implementation_->GetPoint(number, point);
    }
    HRESULT SetAssociativity(KOVBaseUnknown* element, int kind) override
    {
        return this->implementation_->SetAssociativity(element, kind);
    }
    HRESULT GetAssociativity(KOVBaseUnknown_var& element, int& kind) override
    {
        return this->implementation_->GetAssociativity(element, kind);
    }
    HRESULT RemoveAssociativity() override { return this->implementation_->RemoveAssociativity(); }
    HRESULT AddGap(const KOVMathPoint2D& first, const KOVMathPoint2D& second) override
    {
        return this->implementation_->AddGap(first, second);
    }
    HRESULT RemoveGap(int number) override { return this->implementation_->RemoveGap(number); }
    HRESULT GetNbGaps(int& count) override { return this->implementation_->GetNbGaps(count); }
    HRESULT GetGaps(KOVRawColldouble& parameters) override { return this->implementation_->GetGaps(parameters); }
    HRESULT GetTailSymbolOn(bool& on) override { return this->implementation_->GetTailSymbolOn(on); }
    HRESULT SetTailSymbolOn(bool on) override { return this->implementation_->SetTailSymbolOn(on); }
    HRESULT GetTailSymbol(int& symbol) override { return this->implementation_->GetTailSymbol(symbol); }
    HRESULT SetTailSymbol(int symbol) override { return this->implementation_->SetTailSymbol(symbol); }
    HRESULT GetMoveMode(bool& mode) override { return this->implementation_->GetMoveMode(mode); }
    HRESULT SetMoveMode(bool mode) override { return this->implementation_->SetMoveMode(mode); }
};
