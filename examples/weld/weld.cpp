// An application with an annotation of its own: a fillet weld, with leaders that point at the joint.
#include "KOV2DCustomRep.h"
#include "KOVAnnModelToolbox.h"
#include "KOVDrawingDocument.h"
#include "KOVDrwAnnotationAdapter.h"
#include "KOVDrwAnnotWithLeadVisuExt.h"
#include "KOVEDftAnnEltWithLeaderExt.h"
#include "KOVExtILineProperties.h"
#include "KOVFeatureType.h"
#include "KOVFont.h"
#include "KOVIAnnSet.h"
#include "KOVIContainer.h"
#include "KOVIDftLeader.h"
#include "KOVIDibPrintGeoVisu.h"
#include "KOVISpecAttrAccess.h"
#include "KOVOMModule.h"
#include "KOVPlacement.h"
#include "KOVPrint.h"
#include "KOVSheetView.h"
#include "KOVSymbolType.h"
#include "TIEKOVI2DGeoVisu.h"
#include "TIEKOVIBuild.h"
#include "TIEKOVIDftDittoVisu.h"
#include "TIEKOVIDrwAnnotation.h"
#include "TIEKOVIDrwEltWithLeader.h"

namespace {

constexpr float Length = 20, Leg = 3.5f; ///< millimetres on the sheet

class WeldSign : public KOVDrwAnnotationAdapter {
public:
    using KOVDrwAnnotationAdapter::KOVDrwAnnotationAdapter;
    const char* GetAnnotationTypeName() const { return "WeldSign"; }
    /// Both ends of the line.
    HRESULT GetLeaderAnchorPoints(KOVListValKOVMathPoint2D& points, KOVRawCollint& available) override
    {
        // The points are answered where the sign is drawn, as BuildRep uses the same place.
        // available needs one entry for each point.
        const KOVMathTransformation2D place = KOVGetUprightPlace(this);
        points = {place * KOVMathO2D, place * KOVMathPoint2D(Length, 0)};
        available = {1, 1};
        return S_OK;
    }
    void Move(double dx, double dy) override { DoMove(dx, dy); }
    /// Runs when an attribute changed; the sign is drawn anew.
    int Build() override
    {
        // The base class builds first and its result is what the caller gets; the notice of the
        // change comes after.
        const int result = KOVDrwAnnotationAdapter::Build();
        KOVAnnModelToolbox::DispatchModify(this);
        return result;
    }
};

class WeldSignVisu : public KOVDrwAnnotWithLeadVisuExt {
public:
    using KOVDrwAnnotWithLeadVisuExt::KOVDrwAnnotWithLeadVisuExt;
    KOVRep_var BuildRep() override
    {
        // Six pairs of x and y, and 6 is the count given to the line. It runs along to 8, up by
        // 3.5, down to 11.5, back to 8 and on to 20, which leaves a triangle standing on the line,
        // drawn in one stroke.
        constexpr float Fillet[] = {0, 0, 8, 0, 8, Leg, 8 + Leg, 0, 8, 0, Length, 0};
        const KOVISpecAttrAccess_var attributes(this);
        const KOV2DCustomRep_var sign(new KOV2DCustomRep);
        sign->AddGP(new KOV2DLineGP(Fillet, 6), {});
        // The text starts at 1 and the triangle at 8, so only a short size fits between them.
        sign->AddGP(new KOV2DGeometricTextGP({1, 1}, attributes->GetString(attributes->GetAttrKey("Size")),
                                             KOVFont::sGetFont(""), {.height = Leg}),
                    {});
        const KOV2DBagRep_var picture(new KOV2DBagRep);
        picture->SetMatrix(KOVToMatrix(KOVGetUprightPlace(this)));
        picture->AddChild(sign);
        ManageLeader(picture);
        return Finish(picture);
    }
};

} // namespace

// These bind the classes to features of the type WeldSign; the name must match the one in AddTypes
// and in CreateFeature.
KOV_TIE(KOVIDrwAnnotation, WeldSign, "WeldSign")
KOV_TIE(KOVIDrwEltWithLeader, WeldSign, "WeldSign")
KOV_TIE(KOVIBuild, WeldSign, "WeldSign")
KOV_BOA(KOVIDftElementWithLeader, KOVEDftAnnEltWithLeaderExt, "WeldSign")
KOV_TIE(KOVI2DGeoVisu, WeldSignVisu, "WeldSign")
KOV_TIE(KOVIDftDittoVisu, WeldSignVisu, "WeldSign")
KOV_BOA(KOVIVisProperties, KOVExtILineProperties, "WeldSign")
KOV_LOCAL_MODULE("weld") // the lines above

int main()
{
    // Loading the library, adding the type and registering the bindings come before the feature is
    // created, as it is of that type and is used through those bindings.
    if (KOVLoadLibrary("libannotations.so") != S_OK) return 1;
    KOVFeatureType::AddTypes("Weld.feat", "type WeldSign : DrwAnnotationComponent\n  string Size");
    KOVRegisterModule(KOVThisModule());

    const KOVDrawingDocument_var drawing(new KOVDrawingDocument);
    const KOVISpecObject_var sheet = drawing->CreateSheet("Sheet.1", 420, 297);
    const KOVISpecObject_var view = drawing->CreateView(sheet, "Joint", 120, 175, 0.5);
    const KOVISpecObject_var weld = drawing->GetContainer()->CreateFeature("WeldSign");
    KOVIAnnSet_var(view)->AddAnnotation(weld.GetObject());
    const KOVISpecAttrAccess_var attributes = weld;
    attributes->SetString(attributes->GetAttrKey("Size"), "a5");
    // Places in the view are scaled by 0.5: the sign lies at (120 + 30, 175 + 20) = (150, 195) on
    // the sheet, and its leader points at (130, 175).
    KOVIDrwAnnotation_var(weld)->SetPosition(60, 40);
    KOVIDftLeader_var leader;
    KOVIDftElementWithLeader_var(weld)->AddLeader(0, {20, 0}, leader, KOVSymbolFilledArrow);

    // The sheet is brought up to date before its picture is built for the page.
    sheet->Update();
    // The size repeats that of the sheet; change both together.
    const KOVPrint2DRepImage page{KOVIDibPrintGeoVisu_var(sheet)->BuildRep(), 420, 297};
    return KOVPrintFileDevice("weld.svg", "SVG").Print(page) ? 0 : 1;
}
