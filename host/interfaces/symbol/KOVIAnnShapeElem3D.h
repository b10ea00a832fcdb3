#pragma once
#include "KOVInterface.h"
#include "KOVMath3D.h"

KOV_DECLARE_HANDLE(KOVIAnnShapeElem3D);

/// A line in space that belongs to an annotation or a leader.
class KOVIAnnShapeElem3D : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnShapeElem3D, KOVBaseUnknown)
public:
    virtual HRESULT GetEndPoints(KOVMathPoint& start, KOVMathPoint& end) = 0;
};
