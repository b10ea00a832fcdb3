#pragma once
#include "KOVGraphicPrimitive.h"
#include "KOVRep.h"

KOV_DECLARE_HANDLE(KOV2DCustomRep);
KOV_DECLARE_HANDLE(KOV2DLineRep);

/// Representation made of graphic primitives, each with its own attributes; counted from 0, drawn in their order.
class KOV2DCustomRep : public KOV2DRep {
    KOV_CLASS(KOV2DCustomRep, KOV2DRep)
public:
    int GetGPSize() const { return primitives_.Size(); }
    /// Null outside the representation.
    KOVGraphicPrimitive_var GetGP(int index) const { return primitives_.GetAt(index + 1).primitive; }
    const KOVGraphicAttributeSet& GetAttribut(int index) const { return primitives_[index + 1].attributes; }
    void SetAttribut(int index, const KOVGraphicAttributeSet& set) { primitives_[index + 1].attributes = set; }

    void AddGP(const KOVGraphicPrimitive_var& primitive, const KOVGraphicAttributeSet& attributes)
    {
        if (primitive) primitives_.Append({primitive, attributes});
    }
    void RemoveGP(int index) { primitives_.RemovePosition(index + 1); }
    /// Puts a primitive in the place of another, with its attributes.
    void Modify(int index, const KOVGraphicPrimitive_var& primitive)
    {
        if (primitive) primitives_[index + 1].primitive = primitive;
    }

    /// The box of all primitives.
    void ComputeBoundingElement() override;

private:
    struct Drawn {
        KOVGraphicPrimitive_var primitive;
        KOVGraphicAttributeSet attributes;
    };
    KOVListVal<Drawn> primitives_;
};

/// One line, such as the contour of what is highlighted.
class KOV2DLineRep : public KOV2DCustomRep {
    KOV_CLASS(KOV2DLineRep, KOV2DCustomRep)
public:
    /// The kind is that of `KOV2DLineGP`.
    KOV2DLineRep(const float* points, int count, int kind, const KOVGraphicAttributeSet& attributes);
};
