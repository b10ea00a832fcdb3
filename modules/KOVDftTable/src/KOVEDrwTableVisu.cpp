// The pictures of a table: on the screen, on paper, and for other applications.
#include "KOVBinding.h"
#include "KOVDrwTableVisuExt.h"
#include "TIEKOVI2DGeoVisu.h"
#include "TIEKOVIAnnUDLPrint.h"
#include "TIEKOVIAnnVisuServices.h"
#include "TIEKOVIDftDittoVisu.h"
#include "TIEKOVIDibPrintGeoVisu.h"
#include "TIEKOVIDibUDLVisu.h"
#include "TIEKOVIDrwPrintable.h"

namespace {

// The one class here that passes its picture through Finish. It is bound to three interfaces
// below, which therefore share this way of building.
class KOVDrwTable2DGeoVisu : public KOVDrwTableVisuExt {
public:
    using KOVDrwTableVisuExt::KOVDrwTableVisuExt;
    KOVRep_var BuildRep() override { return Finish(BuildTableRep(KOVOnScreen)); }
};

/// A representation for others, which the table doesn't keep.
class OtherTableVisu : public KOVDrwTableVisuExt {
public:
    using KOVDrwTableVisuExt::KOVDrwTableVisuExt;
    KOVRep_var BuildRep() override { return Build(KOVOnPaper); }

protected:
    // Common path of the derived classes, which differ just in the mode they hand over. The
    // graphic attributes are set here, as these pictures don't go through Finish.
    KOVRep_var Build(KOVPrintMode mode)
    {
        const KOVRep_var rep = BuildTableRep(mode);
        SetGraphicAttribut(rep);
        return rep;
    }
};

// Adds nothing to the inherited BuildRep and so delivers the picture for paper.
class KOVEDrwTableDibPrint : public OtherTableVisu {
public:
    using OtherTableVisu::OtherTableVisu;
};

class KOVEDrwTableDrwPrint : public OtherTableVisu {
public:
    using OtherTableVisu::OtherTableVisu;
    KOVRep_var BuildPrintableRep() { return Build(KOVAsPicture); }
};

class KOVEDrwTableAnnUDLPrint : public OtherTableVisu {
public:
    using OtherTableVisu::OtherTableVisu;
    // The table's UDL provider reads cell positions from this result and casts it to
    // KOVDrwTable2DBagRep; with another kind of representation it would record no cells.
    KOVRep_var BuildPrintRep() { return Build(KOVForUDL); }
    KOVRep_var BuildUDLPrintRep() { return nullptr; }
};

/// Nothing: the table draws itself.
class KOVEDrwTableUDLVisu : public KOVExtIVisu {
public:
    using KOVExtIVisu::KOVExtIVisu;
    // An empty bag instead of null, so the caller still gets a representation to work with.
    KOVRep_var BuildRep() override { return new KOV2DBagRep; }
};

} // namespace

KOV_TIE(KOVI2DGeoVisu, KOVDrwTable2DGeoVisu, "DrwTable")
KOV_TIE(KOVIAnnVisuServices, KOVDrwTable2DGeoVisu, "DrwTable")
KOV_TIE(KOVIDftDittoVisu, KOVDrwTable2DGeoVisu, "DrwTable")
KOV_TIE(KOVIDibPrintGeoVisu, KOVEDrwTableDibPrint, "DrwTable")
KOV_TIE(KOVIDrwPrintable, KOVEDrwTableDrwPrint, "DrwTable")
KOV_TIE(KOVIAnnUDLPrint, KOVEDrwTableAnnUDLPrint, "DrwTable")
KOV_TIE(KOVIDibUDLVisu, KOVEDrwTableUDLVisu, "DrwTable")
