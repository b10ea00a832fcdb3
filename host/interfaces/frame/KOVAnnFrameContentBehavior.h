#pragma once
#include "KOVInterface.h"
#include "KOVMath2D.h"

KOV_DECLARE_HANDLE(KOVAnnFrameContentBehavior);

/// Places a frame content where its rules differ from those of a text.
class KOVAnnFrameContentBehavior : public KOVBaseUnknown {
    KOV_CLASS(KOVAnnFrameContentBehavior, KOVBaseUnknown)
public:
    /// The translation that brings an anchor to the origin: 1, 2 and 3 stand for the anchor points 5, 15 and 25, 0 for
    /// any other. A failure leaves the placement to the text's rules.
    virtual HRESULT GetAnchorVector(int anchor, KOVMathVector2D& translation) = 0;
};
