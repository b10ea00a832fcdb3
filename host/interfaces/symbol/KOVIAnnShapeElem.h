#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnShapeElem);

/// A shape that belongs to an annotation.
class KOVIAnnShapeElem : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnShapeElem, KOVBaseUnknown)
public:
    /// 0xRRGGBBAA.
    virtual HRESULT GetColor(unsigned& color) = 0;
};
