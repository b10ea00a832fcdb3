#pragma once
#include "KOVInterface.h"
#include "KOVMath3D.h"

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
