/*
 * Builds the 2D picture of annotations from their ordinary 2D representation and replaces each
 * complex text in it by the alternate representation that the text builds of itself. The
 * replacement walks down through nested 2D bags. Tables go the same way, but with a cell context
 * in force while their picture is built.
 */
#include "KOVAnnToolsInfraVisu.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAnnVisuPriority.h"
#include "TIEKOVIDibX2DGeoVisu.h"

void KOVAnnToolsInfraVisu::ReplaceTextRepByCustomRep(KOVDrwComplexTextRep& text, KOV2DBagRep& parent)
{
    parent.ReplaceChild(&text, text.BuildAlternateRep());
}

void KOVAnnToolsInfraVisu::ReplaceTextRepInChildren(KOVRep* rep)
{
    auto* bag = KOVSysDynamicCast<KOV2DBagRep>(rep);
    if (!bag) return;
    // The children are held in a list of their own, because ReplaceChild alters the bag during the
    // loop.
    const KOVListValKOVRep_var children = bag->GetChildren();
    for (const KOVRep_var& child : children)
        if (auto* text = KOVSysDynamicCast<KOVDrwComplexTextRep>(child.GetObject()))
            ReplaceTextRepByCustomRep(*text, *bag);
        else
            ReplaceTextRepInChildren(child.Get());
}

namespace {

/// An annotation without classes of this library.
class KOVAnnotationDibX2DGeoVisu : public KOVExtIVisu {
public:
    using KOVExtIVisu::KOVExtIVisu;
    KOVRep_var BuildRep() override
    {
        const KOVI2DGeoVisu_var visu(this);
        if (!KOVCheckHandle(visu)) return nullptr;
        const KOVRep_var rep = visu->BuildRep();
        // A picture that is not a 2D bag is refused, since texts can only be replaced inside one.
        if (!KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject())) return nullptr;
        KOVAnnToolsInfraVisu::ReplaceTextRepInChildren(rep.Get());
        return rep;
    }
};

/// The texts of a table take its z-buffer mode.
class KOVEDrwTableDibX2DGeoVisu : public KOVAnnotationDibX2DGeoVisu {
public:
    using KOVAnnotationDibX2DGeoVisu::KOVAnnotationDibX2DGeoVisu;
    KOVRep_var BuildRep() override
    {
        // Stays -1 when the table gives no mode.
        int zBufferMode = -1;
        if (const KOVIAnnVisuPriority_var table{this}) table->GetZBufferMode(zBufferMode);
        // Nothing reads this variable, but it has to live until the base class has built the
        // picture; as an unnamed temporary it would be gone before the texts are made.
        const KOVDrwCpxText2DBagRep::CellContext cells(KOVDrwCpxText2DBagRep::GetFakeWrapping(), zBufferMode);
        return KOVAnnotationDibX2DGeoVisu::BuildRep();
    }
};

} // namespace

KOV_TIE(KOVIDibX2DGeoVisu, KOVAnnotationDibX2DGeoVisu, "DrwText", "DftBalloon", "DftCoordDimension", "DftDatumFeature",
        "DftDatumTarget", "DftRough", "DrwDimension", "DrwWelding", "AnnDimension")
KOV_TIE(KOVIDibX2DGeoVisu, KOVEDrwTableDibX2DGeoVisu, "DrwTable")
