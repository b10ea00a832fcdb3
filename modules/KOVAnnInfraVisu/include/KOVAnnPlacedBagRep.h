#pragma once
#include "KOVMathTransformation2D.h"
#include "KOVRep.h"

KOV_DECLARE_HANDLE(KOVAnnPlacedBagRep);

/// The representation of an annotation with a box: a text, a symbol or a table. It knows how it comes to its place.
class KOVAnnPlacedBagRep : public KOV2DFinalBagRep {
    KOV_CLASS(KOVAnnPlacedBagRep, KOV2DFinalBagRep)
public:
    /// Of the content with its frame, in the annotation's own frame; `outer` prefers the box that the annotation was
    /// given.
    virtual const KOV2DBoundingBox& GetBoundingRect(bool outer) const = 0;
    virtual HRESULT ComputeTransfo(KOVMathTransformation2D& placement) const = 0;
    /// Without what the view or symbol does.
    virtual HRESULT ComputeContextToLocalTransfo(KOVMathTransformation2D& placement) const = 0;
};
