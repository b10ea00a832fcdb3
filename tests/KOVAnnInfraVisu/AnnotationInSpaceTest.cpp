// Annotations that are shown in space.
#include "KOV2DCustomRep.h"
#include "KOV3DRep.h"
#include "KOVAnnotation3DVisuToolbox.h"
#include "KOVAnnotVersions.h"
#include "KOVCheck.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIActivate.h"
#include "KOVIAnn3DLeader.h"
#include "KOVIAnnAssociativityManager.h"
#include "KOVIAnnEltWith3DLeader.h"
#include "KOVIAnnVisuPriority.h"
#include "KOVIDibSupportPlane.h"
#include "KOVIDibX2DGeoVisu.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIVisProperties.h"
#include "KOVPathElement.h"
#include "KOVRepPath.h"
#include "KOVSymbolType.h"
#include "KOVVisManager.h"
#include "TestDrawing.h"
#include <set>

namespace Toolbox = KOVAnnotation3DVisuToolbox;

namespace {

/// The colours of the lines in a picture, each once, from the lowest on.
std::set<std::string> GetLineColours(const KOVRep_var& rep)
{
    std::set<std::string> colours;
    auto add = [&colours](const KOVGraphicAttributeSet& look) {
        char digits[9];
        // Eight digits and the closing zero fill the nine characters. The padding with zeros makes
        // the order of the strings that of the numbers. Red comes first and alpha last, so opaque
        // blue is 0000ffff.
        std::snprintf(digits, sizeof digits, "%08x", unsigned(look.GetColourWord()));
        colours.insert(digits);
    };
    // Bags are followed down to their leaves. A flat picture laid in space is a child of a 3D bag,
    // so the search crosses from 3D to 2D on its way.
    if (auto* bag = KOVSysDynamicCast<KOV3DBagRep>(rep.GetObject()))
        for (const KOVRep_var& child : bag->GetChildren()) colours.merge(GetLineColours(child));
    if (auto* bag = KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject()))
        for (const KOVRep_var& child : bag->GetChildren()) colours.merge(GetLineColours(child));
    if (auto* lines = KOVSysDynamicCast<KOV3DCustomRep>(rep.GetObject()))
        for (int i = 0; i < lines->GetGPSize(); ++i) add(lines->GetAttribut(i));
    // A flat picture may also hold texts and filled shapes, whose colours must not count, hence
    // the test for lines.
    if (auto* flat = KOVSysDynamicCast<KOV2DCustomRep>(rep.GetObject()))
        for (int i = 0; i < flat->GetGPSize(); ++i)
            if (flat->GetGP(i)->IsLine()) add(flat->GetAttribut(i));
    return colours;
}

/// A text 50 above the drawing, and a hole 20 above it.
class AnnotationInSpace : public TestDrawing {
protected:
    KOVISpecObject_var AddLayer(double height) const
    {
        // Placed at the origin with scale 1, and with a plane whose axes are those of space, so a
        // point (x, y) of the view lies at (x, y, height).
        const KOVISpecObject_var view = drawing_->CreateView(sheet_, "", 0, 0, 1, "DifCaptureApplicativeView");
        EXPECT_EQ(KOVIDibSupportPlane_var(view)->SetPlane({{0, 0, height}, {1, 0, 0}, {0, 1, 0}}), S_OK);
        return view;
    }
    static KOVListValKOVRep_var GetChildren(const KOVRep_var& rep)
    {
        // Anything but a 3D bag gives an empty list, so a caller can check the size without a cast
        // of its own.
        auto* bag = KOVSysDynamicCast<KOV3DBagRep>(rep.GetObject());
        return bag ? bag->GetChildren() : KOVListValKOVRep_var();
    }

    // The circle has its centre at (160, 60) and radius 5, so (165, 60) lies on it, at the height
    // of 20.
    const KOVISpecObject_var note_ = Add("DrwText", AddLayer(50)),
                             hole_ = KOVDrawingGeometry(AddLayer(20)).AddCircle({160, 60}, 5);
};

TEST_F(AnnotationInSpace, LiesInItsPlaneWithItsLeadersAndLines)
{
    KOVIDrwText_var(note_)->SetStringAt("hole", 0, 0);
    // Opaque red, given as an int with the same bits. The line down to the hole must take this
    // colour from the text.
    KOVIDrwText_var(note_)->SetParameterOnSubString(PropertyColor, 0, 0, int(0xFF0000FF));
    KOVIDrwLeader_var leader;
    KOVIDrwEltWithLeader_var(note_)->AddLeader(2, {180, 60}, KOVSymbolNone, leader);
    KOVIDrwAssociativePosition_var position;
    // Ties the leader to the point (165, 60) of the hole. This link is what brings the line
    // between the two planes; the other tests make none and find no such part.
    ASSERT_EQ(KOVIAnnAssociativityManager_var(leader)->CreateAssociativePosition(
                  KOVMathPoint2D(165, 60), hole_.GetObject(), false, {}, {}, position),
              S_OK);
    KOVIAnn3DLeader_var spatial;
    ASSERT_EQ(KOVIAnnEltWith3DLeader_var(note_)->Add3DLeader(1, {100, 20, 0}, spatial, KOVSymbolNone), S_OK);
    // Differs from what a fresh attribute would be expected to hold, so the check at the end shows
    // that the mode travels from the text to the line.
    KOVIAnnVisuPriority_var(note_)->SetZBufferMode(2);
    // Has to follow the changes to text, leaders and link, since the representations below are
    // built from the updated annotation.
    note_->Update();

    // The picture on screen and the one for printing are built separately but must have the same
    // parts in the same order.
    for (const KOVRep_var& rep : {Toolbox::BuildRep(note_), Toolbox::BuildPrintRep(note_)}) {
        const KOVListValKOVRep_var parts = GetChildren(rep);
        ASSERT_EQ(parts.Size(), 3) << "the text, its leader in space and the line down to the hole";
        // The flat picture keeps its 2D coordinates and is set into space by this part's plane.
        // Its 2D priorities serve as depth there, or pieces in the same plane would have no order.
        auto* laid = KOVSysDynamicCast<KOV2DTo3DRep>(parts[1].GetObject());
        ASSERT_TRUE(laid && laid->Is2DPriorityAsZ());
        EXPECT_EQ(laid->GetPlane().GetOrigin(), KOVMathPoint(0, 0, 50));
        EXPECT_TRUE(KOVSysDynamicCast<KOVDrwCpxText2DBagRep>(laid->GetChildren()[1].GetObject()));
        EXPECT_FALSE(GetChildren(parts[2]).IsEmpty());
        auto* line = KOVSysDynamicCast<KOV3DCustomRep>(parts[3].GetObject());
        ASSERT_TRUE(line && line->GetGPSize() == 1);
        // Both ends share x and y, as the planes are parallel. Only the height falls, from the
        // text's 50 to the hole's 20.
        EXPECT_EQ(line->GetGP(0).from, KOVMathPoint(165, 60, 50));
        EXPECT_EQ(line->GetGP(0).to, KOVMathPoint(165, 60, 20));
        EXPECT_EQ(line->GetAttribut(0).GetColourWord(), 0xFF0000FF) << "as the text";
        EXPECT_EQ(line->GetAttribut(0).GetZBufferMode(), 2u) << "as the text";
    }
}

TEST_F(AnnotationInSpace, LooksAsInItsView)
{
    constexpr unsigned Hidden = 77;
    const std::set<std::string> redAndBlue{"0000ffff", "ff0000ff"};
    KOVIDrwText_var(note_)->SetStringAt("hole", 0, 0);
    KOVIDrwText_var(note_)->SetGlobalParameter(SettingAnnotationVersion, KOVSince::Current);
    // The frame gives the annotation lines besides its leaders. Without them there would be
    // nothing for the blue to appear on.
    KOVIDrwTextProperties_var(note_)->SetFrameType(KOVFrameRectangle);
    KOVIDrwLeader_var leader;
    KOVIDrwEltWithLeader_var(note_)->AddLeader(2, {180, 60}, KOVSymbolFilledArrow, leader);
    KOVIAnn3DLeader_var spatial;
    KOVIAnnEltWith3DLeader_var(note_)->Add3DLeader(1, {100, 20, 0}, spatial, KOVSymbolFilledArrow);
    const KOVIVisProperties_var look = note_;
    KOVVisPropertiesValues values;
    // Blue goes to the lines of the whole annotation and red, after it, to the leaders alone. One
    // more or one fewer colour in the set means that a part took the wrong one.
    values.SetColor(0, 0, 255);
    look->SetPropertiesAtt(values, KOVVPColor, KOVGeometryLine, KOVPartWhole);
    values.SetColor(255, 0, 0);
    look->SetPropertiesAtt(values, KOVVPColor, KOVGeometryLine, KOVPartLeaders);
    note_->Update();
    // The same picture is asked for in three ways, in the view, as primitives of the host and in
    // space, and the colours must agree.
    EXPECT_EQ(GetLineColours(KOVI2DGeoVisu_var(note_)->GiveRep()), redAndBlue);
    EXPECT_EQ(GetLineColours(KOVIDibX2DGeoVisu_var(note_)->BuildRep()), redAndBlue);
    EXPECT_EQ(GetLineColours(Toolbox::BuildRep(note_)), redAndBlue);
    EXPECT_EQ(GetChildren(Toolbox::BuildRep(note_)).Size(), 2);

    values.SetLayer(Hidden);
    // The mask names the layer only, so the red still held in values is not applied again.
    look->SetPropertiesAtt(values, KOVVPLayer, KOVGeometryNone);
    // Layers are switched through static calls, not on this drawing, so the layer is shown again
    // below and isn't left hidden for later tests.
    KOVVisManager::ShowLayer(Hidden, false);
    EXPECT_EQ(GetChildren(Toolbox::BuildRep(note_)).Size(), 1) << "its leader goes with it";
    KOVVisManager::ShowLayer(Hidden, true);
    EXPECT_EQ(GetChildren(Toolbox::BuildRep(note_)).Size(), 2);
    // A deactivated annotation also loses its leader in space, and the flat part alone remains.
    KOVIActivate_var(note_)->Deactivate();
    EXPECT_EQ(GetChildren(Toolbox::BuildRep(note_)).Size(), 1);
}

TEST_F(AnnotationInSpace, IsHighlightedInItsPlane)
{
    KOVIDrwText_var(note_)->SetStringAt("hole", 0, 0);
    note_->Update();
    // These are the three levels that a highlight has to pass: the bag in space, the part laid in
    // the plane and the flat picture.
    const KOVRep_var rep = Toolbox::BuildRep(note_), laid = GetChildren(rep).GetAt(1),
                     flat = GetChildren(laid).GetAt(1);
    const KOVPathElement toNote(note_.GetObject());

    KOVRepPath path;
    KOV2DBagRep_var highlight;
    // With true the path is filled too. It leads through the three levels to the highlight as its
    // fourth entry, so that the highlight takes the same place in space as the picture.
    EXPECT_EQ(Toolbox::BuildAnnHLLookRep(note_, rep, true, toNote, path, highlight), S_OK);
    ASSERT_EQ(path.GetSize(), 4);
    EXPECT_TRUE(path.GetRep(1) == rep && path.GetRep(2) == laid && path.GetRep(3) == flat);
    EXPECT_TRUE(path.GetRep(4) == highlight && !highlight->GetChildren().IsEmpty());
    // Cleaning empties the highlight but leaves the handle, which is used again below. A null
    // handle counts as already clean.
    EXPECT_EQ(Toolbox::CleanAnnHLLookRep(highlight), S_OK);
    EXPECT_TRUE(highlight->GetChildren().IsEmpty());
    EXPECT_EQ(Toolbox::CleanAnnHLLookRep(nullptr), S_OK);

    path.Empty();
    // With false the highlight is filled as before, but the path stays as it was given, here
    // empty.
    EXPECT_EQ(Toolbox::BuildAnnHLLookRep(note_, rep, false, toNote, path, highlight), S_OK);
    EXPECT_EQ(path.GetSize(), 0);
    EXPECT_FALSE(highlight->GetChildren().IsEmpty());
    // The flat picture alone is accepted with S_OK, yet adds nothing to the path. A caller has to
    // look at the path and not only at the result.
    EXPECT_EQ(Toolbox::BuildAnnHighlightLook(note_, flat, toNote, path), S_OK);
    EXPECT_EQ(path.GetSize(), 0) << "no representation in space";
    EXPECT_EQ(Toolbox::BuildAnnHighlightLook(note_, rep, toNote, path), S_OK);
    EXPECT_GT(path.GetSize(), 0);
}

TEST_F(AnnotationInSpace, IsNothingWithoutAPictureOrAPlace)
{
    const KOVCheckLog log;
    // Each call gives null and reports one failed check, two in all: the first fails for want of a
    // place, the second for want of a picture.
    EXPECT_FALSE(Toolbox::BuildRep(sheet_)) << "has no place in space";
    EXPECT_FALSE(Toolbox::BuildPrintRep(Make("AnnShapeElement3D"))) << "has no picture in a view";
    EXPECT_EQ(log.GetFailures().size(), 2u);
}

} // namespace
