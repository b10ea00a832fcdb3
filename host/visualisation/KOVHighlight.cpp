/*
 * Builds a separate picture of what a path of representations ends in, recoloured and drawn in
 * front, and leaves the attributes of the shown ones alone. KOVMakeHighlight walks the path,
 * multiplies the matrices of the bags on the way and puts the copy that MakeLook makes of the last
 * one under the product. Whatever is hidden gets no look.
 */
#include "KOV2DCustomRep.h"
#include "KOVRepPath.h"

namespace {

bool IsHidden(const KOVBaseUnknown_var& rep)
{
    const auto* const plane = KOVSysDynamicCast<KOV2DRep>(rep.GetObject());
    return plane && plane->IsFiltered();
}

/// The same lines, areas and texts in the colour of what is highlighted, over all others.
KOV2DRep_var MakeLook(const KOVBaseUnknown_var& shown)
{
    if (IsHidden(shown)) return nullptr;
    if (auto* bag = KOVSysDynamicCast<KOV2DBagRep>(shown.GetObject())) {
        const KOV2DBagRep_var look(new KOV2DBagRep);
        look->SetMatrix(bag->GetMatrix());
        // The nesting is kept, so each child stays under the matrix of its own bag. A hidden
        // child, or one of another kind, comes back as null.
        for (const KOVRep_var& child : bag->GetChildren()) look->AddChild(MakeLook(child));
        return look;
    }
    auto* custom = KOVSysDynamicCast<KOV2DCustomRep>(shown.GetObject());
    if (!custom) return nullptr;
    const KOV2DCustomRep_var look(new KOV2DCustomRep);
    for (int i = 0; i < custom->GetGPSize(); ++i) {
        const KOVGraphicPrimitive_var primitive = custom->GetGP(i);
        const auto* polygon = KOVSysDynamicCast<KOV2DPolygonGP>(primitive.GetObject());
        // In the highlight colour and at the front, a blanking area would cover the very things it
        // lies behind.
        if (polygon && polygon->IsFilled() == KOV2DPolygonGP::Blanking) continue;
        KOVGraphicAttributeSet attributes = custom->GetAttribut(i);
        attributes.SetColour(255, 128, 0);
        attributes.SetVisualPriority(15);
        look->AddGP(primitive, attributes);
    }
    return look;
}

} // namespace

KOV2DBagRep_var KOVMakeHighlight(const KOVRepPath& path)
{
    const KOV2DBagRep_var looks(new KOV2DBagRep), end(new KOV2DBagRep);
    KOV3x3Matrix matrix;
    for (int position = 1; position <= path.GetSize(); ++position) {
        const KOVRep_var rep = path.GetRep(position);
        if (IsHidden(rep)) return looks;
        // A path within the path gets its look by recursion, beside `end`, so the matrix gathered
        // here doesn't apply to it.
        if (const auto* other = KOVSysDynamicCast<KOVTransientPathElementRep>(rep.GetObject()))
            looks->AddChild(KOVMakeHighlight(other->GetPath()));
        else if (position == path.GetSize())
            end->AddChild(MakeLook(rep));
        else if (const auto* bag = KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject()))
            matrix = matrix * bag->GetMatrix();
    }
    // The last one's matrix isn't in the product, as MakeLook copies it: bags A and B before a
    // last C give A * B here, but a path that ends at B gives only A.
    end->SetMatrix(matrix);
    looks->AddChild(end);
    return looks;
}
