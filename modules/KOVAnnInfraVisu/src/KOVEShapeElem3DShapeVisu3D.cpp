/*
 * Builds the 3D representation of a line element from its two end points. Colour and z-buffer mode
 * are looked up among the owners: the colour at the father or the text above a leader, the mode at
 * the nearest ancestor that has the priority interface. The priority is the one for extension
 * lines, whatever the owner has.
 */
#include "KOV3DRep.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDibVisuToolbox.h"
#include "KOVDrwFontAndColorServices.h"
#include "KOVIAnnShape3DVisu.h"
#include "KOVIAnnShapeElem.h"
#include "KOVIAnnShapeElem3D.h"
#include "KOVIAnnVisuPriority.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwTextProperties.h"
#include "KOVISpecObject.h"

namespace {

/// A line in space, drawn like the annotation that it belongs to.
class KOVEShapeElem3DShapeVisu3D : public KOVIAnnShape3DVisu {
public:
    using KOVIAnnShape3DVisu::KOVIAnnShape3DVisu;
    KOVRep_var BuildShape3DRep() override
    {
        const KOV3DCustomRep_var rep(new KOV3DCustomRep);
        const KOVISpecObject_var feature{this};
        const KOVISpecObject_var owner = KOVCheckHandle(feature) ? feature->GetFather() : nullptr;
        // With no feature or father the result is an empty representation, but with no shape
        // interface it is null, so callers have to expect both.
        if (!feature || !KOVCheckHandle(owner)) return rep;
        const KOVIAnnShapeElem3D_var shape{this};
        if (!KOVCheckHandle(shape)) return nullptr;

        KOVGraphicAttributeSet look(0xFF0C1400, GetColor(owner));
        look.SetZBufferMode(unsigned(GetZBufferMode(owner)));
        KOVDibVisuToolbox::SetVisualPriority(DftVisualExtensionLine, look);
        KOV3DCustomRep::Line line;
        // If the end points can't be had, the representation is returned without a line.
        if (Succeeded(shape->GetEndPoints(line.from, line.to))) rep->AddGP(line, look);
        return rep;
    }

private:
    /// That of the shape which the line belongs to, or of the text whose leader it belongs to.
    static unsigned GetColor(const KOVISpecObject_var& owner)
    {
        constexpr unsigned Black = 0xFF;
        unsigned color = 0;
        if (const KOVIAnnShapeElem_var shape = owner) {
            shape->GetColor(color);
        } else if (KOVIDrwLeader_var(owner)) {
            unsigned red = 0, green = 0, blue = 0, alpha = 0;
            const KOVIDrwTextProperties_var text = owner->GetFather();
            if (text && Succeeded(text->GetColor(red, green, blue, alpha))) EncodeRGB(red, green, blue, color);
        }
        // Zero stands for no colour found, be it that the owner is of another kind or that its
        // colour couldn't be read.
        return color ? color : Black;
    }

    /// That of the nearest owner which has one.
    static int GetZBufferMode(KOVISpecObject_var owner)
    {
        // Remains the answer if no ancestor has the interface, or if the one found has no stored
        // mode and leaves the argument alone.
        int mode = 0;
        while (owner && !KOVIAnnVisuPriority_var(owner)) owner = owner->GetFather();
        if (owner) KOVIAnnVisuPriority_var(owner)->GetZBufferMode(mode);
        return mode;
    }
};

} // namespace

KOV_BOA(KOVIAnnShape3DVisu, KOVEShapeElem3DShapeVisu3D, "AnnShapeElement3D")
