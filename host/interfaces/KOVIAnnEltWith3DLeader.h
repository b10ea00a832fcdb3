#pragma once
#include "KOVInterface.h"

class KOVMathPoint;
KOV_DECLARE_HANDLE(KOVIAnnEltWith3DLeader);
KOV_DECLARE_HANDLE(KOVIAnn3DLeader);
enum KOVSymbolType : int;

/// An annotation that leaders in space hang on, counted from 1.
class KOVIAnnEltWith3DLeader : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnEltWith3DLeader, KOVBaseUnknown)
public:
    /// Null for a number out of range.
    virtual KOVIAnn3DLeader_var Get3DLeader(int number) = 0;
    virtual int GetNb3DLeader() = 0;
    /// Creates a leader from an anchor point (0: the nearest) to its head at `head`.
    virtual HRESULT Add3DLeader(int anchor, const KOVMathPoint& head, KOVIAnn3DLeader_var& leader,
                                KOVSymbolType symbol) = 0;
    virtual void Remove3DLeader(int number) = 0;
};

template <class C, class I = KOVIAnnEltWith3DLeader> class TIEKOVIAnnEltWith3DLeader : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    KOVIAnn3DLeader_var Get3DLeader(int number) override { return this->implementation_->Get3DLeader(number); }
    int GetNb3DLeader() override { return this->implementation_->GetNb3DLeader(); }
    HRESULT Add3DLeader(int anchor, const KOVMathPoint& head, KOVIAnn3DLeader_var& leader,
                        KOVSymbolType symbol) override
    {
        return this->implementation_->Add3DLeader(anchor, head, leader, symbol);
    }
    void Remove3DLeader(int number) override { this->implementation_->Remove3DLeader(number); }
};
