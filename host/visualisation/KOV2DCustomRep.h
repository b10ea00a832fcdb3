#pragma once
#include "KOVGraphicAttributeSet.h"
#include "KOVGraphicPrimitive.h"
#include "KOVRep.h"

KOV_DECLARE_HANDLE(KOV2DCustomRep);

/// Representation made of graphic primitives, each with its own attributes; counted from 0, drawn in their order.
class KOV2DCustomRep : public KOV2DRep {
    KOV_CLASS(KOV2DCustomRep, KOV2DRep)
public:
    int GetGPSize() const { return primitives_.Size(); }
    const KOVGraphicPrimitive_var& GetGP(int index) const { return primitives_[index + 1].primitive; }
    const KOVGraphicAttributeSet& GetAttribut(int index) const { return primitives_[index + 1].attributes; }
    void SetAttribut(int index, const KOVGraphicAttributeSet& set) { primitives_[index + 1].attributes = set; }

    void AddGP(const KOVGraphicPrimitive_var& primitive, const KOVGraphicAttributeSet& attributes)
    {
        primitives_.Append({primitive, attributes});
    }
    void RemoveGP(int index) { primitives_.RemovePosition(index + 1); }
    /// Puts a primitive in the place of another, with its attributes.
    void Modify(int index, const KOVGraphicPrimitive_var& primitive) { primitives_[index + 1].primitive = primitive; }

private:
    struct Drawn {
        KOVGraphicPrimitive_var primitive;
        KOVGraphicAttributeSet attributes;
    };
    KOVListVal<Drawn> primitives_;
};
