// The pictures of a drafting text: on the screen, on paper, and on behalf of others.
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDibOccurenceVisuAdapter.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVDrwTextVisuExt.h"
#include "KOVIDrwTable.h"
#include "KOVISpecObject.h"
#include "TIEKOVI2DGeoVisu.h"
#include "TIEKOVIAnnDelegateVisu.h"
#include "TIEKOVIAnnUDLPrint.h"
#include "TIEKOVIAnnVisuServices.h"
#include "TIEKOVIDftDittoVisu.h"
#include "TIEKOVIDibPrintGeoVisu.h"
#include "TIEKOVIDibUDLVisu.h"
#include "TIEKOVIDrwPrintable.h"

namespace {

// Takes the building of the representation from its base unchanged and overrides only the question
// of highlighting. One class answers for three interfaces of "DrwText", as the ties at the end
// show.
class KOVEDrwText2DGeoVisu : public KOVDrwTextVisuExt {
public:
    using KOVDrwTextVisuExt::KOVDrwTextVisuExt;

protected:
    /// The texts of a table are highlighted by their cells.
    bool IsHighlightActiv() override
    {
        // In a table the answer is false, as it is for an object without KOVISpecObject.
        const KOVISpecObject_var text(this);
        return text && !KOVIDrwTable_var(text->GetFather());
    }
};

/// A representation for others, which the text doesn't keep.
class OtherTextVisu : public KOVDrwTextVisuExt {
public:
    using KOVDrwTextVisuExt::KOVDrwTextVisuExt;

protected:
    // The graphic attributes are set on the finished representation, so it has to be built first.
    // Subclasses differ in the print mode and context they pass; the defaults stand for a text
    // outside a ditto, without a path.
    KOVRep_var Build(int printMode, bool inDitto = false, int dittoMode = 0, const KOVPathElement* path = nullptr)
    {
        const KOVRep_var rep = PrivateBuildRep(printMode, inDitto, dittoMode, path);
        SetGraphicAttribut(rep);
        return rep;
    }
};

class KOVEAnnDelegateVisu : public OtherTextVisu {
public:
    using OtherTextVisu::OtherTextVisu;
    // Called below by the occurrence of a text, which passes its own path, so that the text is
    // built for the place where it is shown.
    KOVRep_var BuildDelegatedRep(int printMode, bool inDitto, int dittoMode, KOVPathElement* path)
    {
        return Build(printMode, inDitto, dittoMode, path);
    }
    // Leaves the collection as it came and still answers S_OK, so the result doesn't tell a caller
    // that nothing was added.
    HRESULT AddInterruptionsForLeaderBlanking(const Points&, KOVRawColldouble&, const Points&) override { return S_OK; }
};

class KOVEDrwTextAnnUDLPrint : public OtherTextVisu {
public:
    using OtherTextVisu::OtherTextVisu;
    KOVRep_var BuildPrintRep() { return Build(KOVOnPaper); }
    KOVRep_var BuildUDLPrintRep() { return Build(KOVCellForUDL); }
};

/// On paper.
class KOVEAnnAppTextDifPrint : public OtherTextVisu {
public:
    using OtherTextVisu::OtherTextVisu;
    KOVRep_var BuildRep() override { return Build(KOVOnPaper); }
};

/// As a picture.
class KOVEAnnAppTextDrwPrint : public OtherTextVisu {
public:
    using OtherTextVisu::OtherTextVisu;
    KOVRep_var BuildPrintableRep()
    {
        // The text box is dealt with on the finished representation, hence after Build.
        const KOVRep_var rep = Build(KOVAsPicture);
        ManageTextBoxDisplay(rep.Get());
        return rep;
    }
};

/// Nothing: the text draws itself.
class KOVEDrwTextUDLVisu : public KOVExtIVisu {
public:
    using KOVExtIVisu::KOVExtIVisu;
    KOVRep_var BuildRep() override { return KOVDrwCpxText2DBagRep::CreateRep(); }
};

/// A text that stands elsewhere.
class KOVEDrwTextVCX2DGeoVisu : public KOVDibOccurenceVisuAdapter {
public:
    using KOVDibOccurenceVisuAdapter::KOVDibOccurenceVisuAdapter;

protected:
    KOVRep_var BuildOccurenceRep() override { return Build(KOVOnScreen); }
    // Shared by screen and paper: the referenced text does the building, and this class supplies
    // only the path and the print mode.
    KOVRep_var Build(int printMode)
    {
        // A local copy, because the delegate takes a pointer; that pointer is valid only until
        // this method returns.
        KOVPathElement path = GetPath();
        const KOVIAnnDelegateVisu_var text = GetReference();
        const KOVRep_var rep = KOVCheckHandle(text) ? text->BuildDelegatedRep(printMode, false, 0, &path) : nullptr;
        // Without a usable reference, or when the delegate returns null, callers still get a
        // representation, a newly created bag.
        return rep ? rep : KOVRep_var(KOVDrwCpxText2DBagRep::CreateRep());
    }
};

class KOVEDrwTextVCXDibPrint : public KOVEDrwTextVCX2DGeoVisu {
public:
    using KOVEDrwTextVCX2DGeoVisu::KOVEDrwTextVCX2DGeoVisu;

private:
    // Replaces only the print mode; path, delegation and fallback stay those of Build in the base.
    KOVRep_var BuildOccurenceRep() override { return Build(KOVOnPaper); }
};

} // namespace

// Two interfaces are tied twice, to different classes for "DrwText" and "DrwText_VCX". An
// occurrence of a "DrwText" also depends on that type's KOVIAnnDelegateVisu tie: without it the
// reference yields no delegate and the fallback bag is shown.
KOV_TIE(KOVI2DGeoVisu, KOVEDrwText2DGeoVisu, "DrwText")
KOV_TIE(KOVIAnnVisuServices, KOVEDrwText2DGeoVisu, "DrwText")
KOV_TIE(KOVIDftDittoVisu, KOVEDrwText2DGeoVisu, "DrwText")
KOV_TIE(KOVIAnnDelegateVisu, KOVEAnnDelegateVisu, "DrwText")
KOV_TIE(KOVIAnnUDLPrint, KOVEDrwTextAnnUDLPrint, "DrwText")
KOV_TIE(KOVIDibUDLVisu, KOVEDrwTextUDLVisu, "DrwText")
KOV_TIE(KOVIDibPrintGeoVisu, KOVEAnnAppTextDifPrint, "DrwText")
KOV_TIE(KOVIDrwPrintable, KOVEAnnAppTextDrwPrint, "DrwText")
KOV_TIE(KOVI2DGeoVisu, KOVEDrwTextVCX2DGeoVisu, "DrwText_VCX")
KOV_TIE(KOVIDibPrintGeoVisu, KOVEDrwTextVCXDibPrint, "DrwText_VCX")
KOV_DEFINE_INTERFACE(KOVIAnnDelegateVisu)
KOV_DEFINE_INTERFACE(KOVIAnnUDLPrint)
