/*
 * Checks how annotations are drawn, highlighted, picked and coloured together with their leaders.
 * Small kinds of annotation derive from the common extension and hand it fixed contours, boxes and
 * anchor points, while stub adapters supply the leaders and shapes. Building a picture passes
 * leader lines to CreateLeader, which stores them in a shared list that the tests compare with
 * positions worked out by hand. Other shared variables set frame, z-buffer mode and selection
 * before a picture is built; the fixture resets them. The last test looks at real texts and at a
 * table as the host sees them.
 */
#include "KOV2DCustomRep.h"
#include "KOVAnnFrameFactory.h"
#include "KOVDrwAnnFrameRep.h"
#include "KOVDrwAnnotWithLeadVisuExt.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVDrwLeaderAndArrowVisuData.h"
#include "KOVDrwLeaderRep.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnVisuPriority.h"
#include "KOVIDibX2DGeoVisu.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIVisProperties.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVKeysDrwLeader.h"
#include "KOVPathElement.h"
#include "KOVPlacement.h"
#include "KOVRepPath.h"
#include "KOVSheetView.h"
#include "StubKOVI2DGeoVisu.h"
#include "StubKOVIAnnElementWithShapes.h"
#include "StubKOVIDrwEltWithLeader.h"
#include "TestDrawing.h"
#include "TIEKOVI2DGeoVisu.h"
#include "TIEKOVIDftDittoVisu.h"

// Four of these kinds come from the same type and differ in the adapters bound at the end, so each
// shows what the extension does when some of them are missing.
KOV_TEST_TYPE(Board, "DrwText")
KOV_TEST_TYPE(Table, "DrwTable")
KOV_TEST_TYPE(Sign, "DrwText")
KOV_TEST_TYPE(Plate, "DrwText")
KOV_TEST_TYPE(Signpost, "DrwText")

namespace {

struct DrawnLeader {
    KOVListValKOVMathPoint2D line;
    KOVRawColldouble gaps;
    KOVDrwLeaderAndArrowVisuData data;
};
// Holds the leaders of the latest picture only, as BuildRep empties it first. Both kinds drawn by
// BoardVisu, Board and Sign, write to it.
std::vector<DrawnLeader> Drawn;
// Set by a test before it draws, because BoardVisu copies them or asks for them while it works.
// The fixture's destructor restores these same values.
int FrameType = KOVFrameNone, ZBufferMode = 0;
bool PartIsSelected = false, CutsLeaders = true;

/// A board of 20 by 10 with its lower left corner at (100, 50). Leaders leave it from the middles of its sides.
class BoardVisu : public KOVDrwAnnotWithLeadVisuExt {
public:
    using KOVDrwAnnotWithLeadVisuExt::KOVDrwAnnotWithLeadVisuExt;
    KOVRep_var BuildRep() override
    {
        const KOV2DBagRep_var bag(new KOV2DBagRep);
        // The board is drawn in its own coordinates and moved by this matrix, so a drawing point
        // such as (140, 75) is (40, 25) in the lines and boxes below.
        bag->SetMatrix(KOV3x3Matrix::Translation(100, 50));
        // Two equal lines become children 1 and 2, so leaders start at child 3. ColoursShapesOnce
        // needs both: the first goes to the shapes and the second to the extension.
        for (int i = 0; i < 2; ++i) bag->AddChild(new KOV2DLineRep(Diagonal, 2, KOV2DLineGP::Polyline, {}));
        frameType_ = FrameType;
        zBufferMode_ = ZBufferMode;
        // The last three values are red, green and blue: 10, 20, 30 come back as 0x0A141EFF in
        // ColoursShapesOnce.
        substituteColor_ = {2, 10, 20, 30};
        Drawn.clear();
        // Leaders go before shapes, and DrawsLeadersOfLeaders expects the log in this order.
        ManageLeader(bag);
        ManageShapes(bag);
        return bag;
    }

protected:
    HRESULT CreateLeader(KOV2DBagRep& bag, const Points& line, const KOVRawColldouble& gaps,
                         const KOVDrwLeaderAndArrowVisuData& data) override
    {
        // Noted before it is drawn, so the tests see the line, gaps and data just as the extension
        // worked them out. The leader is still added to the bag, because highlighting, picking and
        // colouring need it as a child.
        Drawn.push_back({line, gaps, data});
        bag.AddChild(KOVDrwLeaderRep::CreateRep(line, gaps, data, nullptr));
        return S_OK;
    }
    // Only notes how many leaders it was told to remove. The bag is new each time, so it holds
    // none yet.
    void RemoveLeaders(KOV2DBagRep&, int count) override { Note(std::to_string(count) + " leaders"); }
    HRESULT DoGetAnnVersion(int& version) override { return version = 30, S_OK; }
    void GetPointsForFrame(const KOV2DBagRep&, Points& contour) override
    {
        contour = {{0, 0}, {20, 0}, {20, 10}, {0, 10}};
    }
    void GetPointsForLeader(const KOV2DBagRep&, const KOVUnicodeString&, bool, Points& anchorPoints) override
    {
        // The middles of the left and the right side, in the board's coordinates. Their order
        // gives the numbers: anchor 1 is left and anchor 2 is right.
        anchorPoints = {{0, 5}, {20, 5}};
    }
    KOV2DBoundingBox DoGetTextBox(const KOV2DBagRep&) override { return {0, 20, 0, 10}; }
    bool IsSubElementSelected(KOV2DBagRep&, const KOVPathElement&, KOVRepPath&) override { return PartIsSelected; }

private:
    static constexpr float Diagonal[] = {0, 0, 20, 10};
};

class BoardLeaders : public StubKOVIDrwEltWithLeader<> {
public:
    using StubKOVIDrwEltWithLeader::StubKOVIDrwEltWithLeader;
    KOVIDrwLeader_var GetLeader(int number) override { return GetLeaders().GetAt(number); }
    int GetNbLeader() override { return GetLeaders().Size(); }
    HRESULT GetAnchorDeltasAndVectors(KOVRawColldouble& deltas, KOVListValKOVMathDirection2D& vectors) override
    {
        // One entry for each anchor point, in the same order. A leader bends at the anchor point
        // plus delta times vector: (0, 5) + 4 * (-1, 0) = (-4, 5) on the left and (20, 5) + 6 *
        // (1, 0) = (26, 5) on the right. The unequal deltas would betray a mix-up of the sides.
        deltas = {4, 6};
        vectors = {{-1, 0}, {1, 0}};
        return S_OK;
    }
    HRESULT IsBlankingLeaderOnBBoxActive(bool& active) override { return active = CutsLeaders, S_OK; }

private:
    KOVListValKOVISpecObject_var GetLeaders()
    {
        KOVISpecAttrAccess_var attributes(this);
        // The key is looked up by name on the feature itself, so the same code serves whichever
        // kind this adapter is bound to.
        return attributes->GetSpecObjectList(attributes->GetAttrKey("LeaderList"));
    }
};

/// A plate like the board, which leaves all but its picture to the base.
class PlateVisu : public KOVDrwAnnotWithLeadVisuExt {
public:
    using KOVDrwAnnotWithLeadVisuExt::KOVDrwAnnotWithLeadVisuExt;
    KOVRep_var BuildRep() override
    {
        static constexpr float Diagonal[] = {0, 0, 20, 10};
        const KOV2DBagRep_var bag(new KOV2DBagRep);
        bag->SetMatrix(KOV3x3Matrix::Translation(100, 50));
        bag->AddChild(new KOV2DLineRep(Diagonal, 2, KOV2DLineGP::Polyline, {}));
        // The first of two calls on one bag. The test finds a single leader afterwards, so the
        // second call has to take away what this one added.
        ManageLeader(bag);
        ManageLeader(bag); // as after a change of the leaders alone
        return Finish(bag);
    }
};

/// A sign of 20 by 10 that stands upright, as an application may have.
class SignpostVisu : public KOVDrwAnnotWithLeadVisuExt {
public:
    using KOVDrwAnnotWithLeadVisuExt::KOVDrwAnnotWithLeadVisuExt;
    KOVRep_var BuildRep() override
    {
        const KOV2DBagRep_var bag(new KOV2DBagRep);
        // The place makes up for the ditto that is being drawn, so it has to be asked for on each
        // build and can't be kept from an earlier one.
        bag->SetMatrix(KOVToMatrix(KOVGetUprightPlace(this)));
        return Finish(bag);
    }
};

class PlateLeaders : public BoardLeaders {
public:
    using BoardLeaders::BoardLeaders;
    void GetLeaderAnchorPoints(KOVListValKOVMathPoint2D& points, KOVRawCollint& available) override
    {
        // These are points of the drawing, not of the plate: the plate's shift of (100, 50) has to
        // come off before (120, 55) becomes the (20, 5) that the test expects.
        points = {{100, 55}, {120, 55}};
        available = {1, 1};
    }
};

/// Takes every line that it is offered, and notes it.
class Shapes : public StubKOVIAnnElementWithShapes<> {
public:
    using StubKOVIAnnElementWithShapes::StubKOVIAnnElementWithShapes;
    void AddShapesToRep(KOV2DBagRep*) override { Note("shapes added"); }
    bool SetShapeLineGraphicAttribute(KOVRep*, KOVVisPropertyType, const KOVVisPropertiesValues&) override
    {
        Note("shape coloured");
        // True claims the line, and the extension then leaves its colour alone.
        return true;
    }
};

class AnnotationVisu : public TestDrawing {
protected:
    AnnotationVisu()
    {
        // Without, texts know only the nearest anchor point.
        KOVISpecAttrAccess_var(board_)->SetDoubleList(KOVKeySetDraftCatalog::DrwAnnotationComponentAnchorLeaderDelta,
                                                      {4, 6});
    }
    // The variables outlive the fixture, so a test that changed them would otherwise alter the
    // pictures of the next one.
    ~AnnotationVisu() override
    {
        FrameType = ZBufferMode = 0;
        PartIsSelected = false, CutsLeaders = true;
        Drawn.clear();
    }
    KOVIDrwLeader_var AddLeader(const KOVISpecObject_var& owner, const KOVListValKOVMathPoint2D& points,
                                int anchor = 0) const
    {
        const KOVIDrwLeader_var leader = AddTo(owner, "LeaderList", "DrwLeader");
        // The list counts from 1, while AddPoint is given 0 for the first point. SetPoint, used
        // further down, is given 1 for that same point.
        for (int i = 1; i <= points.Size(); ++i) leader->AddPoint(i - 1, points[i].GetX(), points[i].GetY());
        leader->SetAnchorPoint(anchor);
        return leader;
    }
    // The result refers into Drawn and holds only until the next picture is built. When no leader
    // was drawn, it is an empty one that is static, so the reference stays valid and the
    // comparisons fail without a crash.
    const DrawnLeader& Draw() const
    {
        KOVI2DGeoVisu_var(board_)->BuildRep();
        static const DrawnLeader none;
        return Drawn.empty() ? none : Drawn.front();
    }

    const KOVISpecObject_var board_ = Add(Board);
};
using Points = KOVListValKOVMathPoint2D;

TEST_F(AnnotationVisu, EndsLeadersAtAnchorPoints)
{
    const KOVIDrwLeader_var leader = AddLeader(board_, {{140, 55}});
    // Heads are given in the drawing and lines on the board: (140, 75) less (100, 50) is (40, 25).
    // Anchor 0 lets the nearer side win, and a head at x 110, halfway between both points, goes to
    // the left. Anchor 1 keeps the left side although the head is on the right. The values -1 and
    // 3 lie outside the two points and give the same line as 0.
    const struct {
        int anchor;
        KOVMathPoint2D head;
        Points line;
        double direction;
    } Cases[] = {{0, {140, 75}, {{40, 25}, {26, 5}, {20, 5}}, 1},  {0, {80, 75}, {{-20, 25}, {-4, 5}, {0, 5}}, -1},
                 {0, {110, 75}, {{10, 25}, {-4, 5}, {0, 5}}, -1},  {1, {140, 75}, {{40, 25}, {-4, 5}, {0, 5}}, -1},
                 {-1, {140, 75}, {{40, 25}, {26, 5}, {20, 5}}, 1}, {3, {140, 75}, {{40, 25}, {26, 5}, {20, 5}}, 1}};
    for (const auto& each : Cases) {
        leader->SetPoint(1, each.head.GetX(), each.head.GetY());
        leader->SetAnchorPoint(each.anchor);
        const DrawnLeader& drawn = Draw();
        EXPECT_EQ(drawn.line, each.line) << "anchor " << each.anchor;
        // The same index for either side: a line always has its head, its bend and then the anchor
        // point.
        EXPECT_EQ(drawn.data.AnchorPointIndex, 2);
        EXPECT_EQ(drawn.data.AnchorDirection.GetX(), each.direction);
        EXPECT_EQ(drawn.data.MovableSize, 10) << "half of the board's length";
    }
}

TEST_F(AnnotationVisu, DrawsLeadersOfKindsWithoutText)
{
    const KOVISpecObject_var sign = Add(Sign);
    // The kind is based on a text, so this holds only through the mask at the end. If it failed,
    // the test would prove nothing about kinds without text properties.
    ASSERT_FALSE(KOVIDrwTextProperties_var(sign));
    AddLeader(sign, {{140, 75}});
    KOVI2DGeoVisu_var(sign)->BuildRep();
    ASSERT_EQ(Drawn.size(), 1u);
    EXPECT_EQ(Drawn[0].data.AnchorSymbolSize, 3) << "the usual one";
    // The line is that of a board, since the leaders come from the same adapter and only the text
    // properties are missing.
    EXPECT_EQ(Drawn[0].line, (Points{{40, 25}, {26, 5}, {20, 5}}));
}

TEST_F(AnnotationVisu, DrawsLeadersOfKindsThatHaveAPictureOnly)
{
    const KOVISpecObject_var plate = Add(Plate);
    AddLeader(plate, {{140, 75}});
    const KOVRep_var rep = KOVI2DGeoVisu_var(plate)->BuildRep();
    const auto& children = KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject())->GetChildren();
    // The diagonal and one leader, although PlateVisu managed its leaders twice.
    ASSERT_EQ(children.Size(), 2);
    auto* const leader = KOVSysDynamicCast<KOVDrwLeaderRep>(children[2].GetObject());
    ASSERT_TRUE(leader);
    const auto& line = KOVSysDynamicCast<KOV2DLineGP>(leader->GetGP(0).GetObject())->GetPoints();
    EXPECT_EQ(line[line.Size()], (KOVMathPoint2Df{20, 5})) << "where the model has an anchor point";
}

TEST_F(AnnotationVisu, StandsUprightInDittos)
{
    const KOVISpecObject_var signpost = Add(Signpost);
    KOVIDrwAnnotation_var(signpost)->SetPosition(30, 20);
    // Unchanged, mirrored and enlarged, turned upside down, and turned and reduced: each must be
    // undone except for the position. With Scaling(-3, 3) the sign stands at (-90, 60), yet its
    // corner is still 20 to the right and 10 above.
    for (const KOV3x3Matrix& matrix : {KOV3x3Matrix(), KOV3x3Matrix::Scaling(-3, 3), KOV3x3Matrix::Scaling(2, -2),
                                       KOV3x3Matrix::Rotation(2) * KOV3x3Matrix::Scaling(0.5f, 0.5f)}) {
        const KOVRep_var rep = KOVIDftDittoVisu_var(signpost)->BuildPrintRepInDitto(nullptr, matrix, 0);
        // The ditto's matrix is applied after the sign's own, so the product is what a viewer
        // sees. The checks use it because the sign's matrix alone differs from ditto to ditto.
        const KOV3x3Matrix seen = matrix * KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject())->GetMatrix();
        const KOVMathPoint2Df origin = seen * KOVMathPoint2Df{0, 0}, place = matrix * KOVMathPoint2Df{30, 20},
                              corner = seen * KOVMathPoint2Df{20, 10};
        EXPECT_NEAR(origin.x, place.x, 1e-4);
        EXPECT_NEAR(origin.y, place.y, 1e-4);
        EXPECT_NEAR(corner.x - origin.x, 20, 1e-4);
        EXPECT_NEAR(corner.y - origin.y, 10, 1e-4);
    }
}

TEST_F(AnnotationVisu, HidesLeadersInsideTheFrame)
{
    // Straight through the board, to its far side.
    AddLeader(board_, {{140, 55}}, 1);
    // A gap is the number of the segment plus the fraction along it. The first segment runs from x
    // 40 to the bend at -4, 44 long. It enters the board at x 20, after 20 / 44, and leaves it at
    // x 0, after 40 / 44. In the scored circle it is hidden from x 15 to 5, radius 5 around the
    // middle, hence 25 / 44 and 35 / 44.
    const KOVRawColldouble inside{1 + 20 / 44., 1 + 40 / 44.}, none;
    const struct {
        int frame;
        bool cuts;
        KOVRawColldouble gaps;
    } Cases[] = {{KOVFrameNone, true, inside},
                 {KOVFrameFixed + KOVFrameSquare, true, inside},
                 {KOVFrameScoredCircle, true, {1 + 25 / 44., 1 + 35 / 44.}},
                 {KOVFrameDiamond, true, none},
                 {KOVFrameRectangle, false, none}};
    for (const auto& each : Cases) {
        FrameType = each.frame, CutsLeaders = each.cuts;
        // Refers into Drawn, so it has to be compared before the next round draws again.
        const KOVRawColldouble& gaps = Draw().gaps;
        ASSERT_EQ(gaps.Size(), each.gaps.Size()) << each.frame;
        for (int i = 1; i <= gaps.Size(); ++i) EXPECT_NEAR(gaps[i], each.gaps[i], 1e-6) << each.frame;
    }
}

TEST_F(AnnotationVisu, DrawsLeadersOfLeaders)
{
    AddLeader(board_, {{80, 55}});
    const KOVISpecObject_var leader = AddLeader(board_, {{140, 55}, {130, 70}}),
                             hanging = AddLeader(leader, {{150, 90}}, 1);
    // Each of the two leaders now hangs on the other, and drawing must still come to an end.
    KOVISpecAttrAccess_var(hanging)->SetSpecObject(KOVKeySetDraftCatalog::DrwLeaderLeaderList, leader); // a ring
    // Empties the log, so that the next one holds only what this drawing notes.
    TakeLog();
    const KOVRep_var rep = KOVI2DGeoVisu_var(board_)->BuildRep();
    // The lists hold two leaders on the board, one on the second of them and one that closes the
    // ring, which makes 4.
    EXPECT_EQ(TakeLog(), "4 leaders shapes added ");
    // Only the board's own leaders pass through CreateLeader. The hanging one is added to the bag
    // without it and is found as child 5, after two lines and two leaders.
    EXPECT_EQ(Drawn.size(), 2u);
    const auto& children = KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject())->GetChildren();
    ASSERT_GE(children.Size(), 5);
    auto* last = KOVSysDynamicCast<KOVDrwLeaderRep>(children[5].GetObject());
    ASSERT_TRUE(last);
    const auto& line = KOVSysDynamicCast<KOV2DLineGP>(last->GetGP(0).GetObject())->GetPoints();
    // The head of the other leader is at (140, 55), which is (40, 5) on the board.
    EXPECT_EQ(line[line.Size()], (KOVMathPoint2Df{40, 5})) << "on the first point of the other";
}

TEST_F(AnnotationVisu, LetsHeadsMeetTheGeometryOfASymbol)
{
    KOVIAnn2DSymbol_var symbol;
    ASSERT_EQ(KOVIAnnBaseFactory_var(view_)->CreateSymbolFromReference(nullptr, {0, 0}, symbol), S_OK);
    // The board is put into the symbol's content, next to the geometry its leader has to meet.
    const KOVISpecObject_var content = symbol->GetContent(), board = Add(Board, content);
    const KOVDrawingGeometry geometry(content);
    // Of both lines the leader meets the short one first, from its second point on.
    geometry.AddLine({122, 45}, {122, 65});
    geometry.AddLine({121, 54.8}, {121, 55.2});
    geometry.AddPoint({124, 55});
    // The search starts at the second point, x 120, and goes towards the head at 130. It meets the
    // short line at 121 before the long one at 122, so the head ends at 21 on the board. The point
    // at 124 has no effect.
    const KOVIDrwLeader_var leader = AddLeader(board, {{130, 55}, {120, 55}}, 2);
    KOVI2DGeoVisu_var(board)->BuildRep();
    ASSERT_EQ(Drawn.size(), 1u);
    // Without the head behaviour the head stays where it was put, 130 - 100 = 30, whatever
    // geometry is in the way.
    EXPECT_EQ(Drawn[0].line[1], KOVMathPoint2D(30, 5));
    ASSERT_EQ(leader->SetHeadBehavior(1), S_OK);
    KOVI2DGeoVisu_var(board)->BuildRep();
    EXPECT_NEAR(Drawn[0].line[1].GetX(), 21, 1e-9);
}

TEST_F(AnnotationVisu, HighlightsItsBoxAndLeaders)
{
    AddLeader(board_, {{140, 55}});
    const KOVI2DGeoVisu_var visu = board_;
    ZBufferMode = 2;
    const KOVRep_var rep = visu->GiveRep();
    KOVRepPath path;
    EXPECT_EQ(visu->BuildHighlightLook(KOVPathElement(), path), S_OK);
    // The path holds the picture and, below it, the look, so the highlight moves with the board's
    // matrix.
    ASSERT_EQ(path.GetSize(), 2);
    EXPECT_EQ(path.GetRep(1), rep);
    const KOVRep_var look = path.GetRep(2);
    const auto& parts = KOVSysDynamicCast<KOV2DBagRep>(look.GetObject())->GetChildren();
    ASSERT_EQ(parts.Size(), 2);
    auto* box = KOVSysDynamicCast<KOV2DLineRep>(parts[1].GetObject());
    ASSERT_TRUE(box);
    EXPECT_EQ(box->GetAttribut(0).GetAttributeWord(), 0xFE100C20u);
    // The box follows the text box of 20 by 10 in the board's own coordinates.
    const KOV2DBoundingBox around = box->GetGP(0)->GetBox();
    EXPECT_EQ(around.xmax, 20);
    EXPECT_EQ(around.ymax, 10);
    EXPECT_TRUE(KOVSysDynamicCast<KOVDrwLeaderRep>(parts[2].GetObject()));
    // The look belongs to a picture that is now out of date, so building the new one empties it.
    // The handle in look keeps the list alive for the check.
    visu->SetRepNotUpToDate();
    visu->GiveRep();
    EXPECT_TRUE(parts.IsEmpty()) << "it is drawn anew";

    // When a part reports itself as selected, the extension adds no look of its own, and the path
    // is one entry shorter.
    PartIsSelected = true;
    KOVRepPath toPart;
    EXPECT_EQ(visu->BuildHighlightLook(KOVPathElement(), toPart), S_OK);
    EXPECT_EQ(toPart.GetSize(), 1);
}

TEST_F(AnnotationVisu, GivesWayToALeaderThatIsPulled)
{
    AddLeader(board_, {{140, 55}});
    const KOVI2DGeoVisu_var visu = board_;
    const KOVRep_var rep = visu->GiveRep();
    const auto& children = KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject())->GetChildren();
    // Child 1 is a line of the board and child 3 its leader. Only a leader picked in context 3 is
    // refused; the line in that context and either part in context 0 are still decoded.
    for (int context : {0, 3})
        for (int part : {1, 3}) {
            KOVPickPath picked;
            picked.SetInteractiveContext(context);
            picked.AddRep(rep);
            picked.AddRep(children[part]);
            // Stands on the annotation's own picture, with the picked part one step further down
            // the path.
            picked.SetCurrentPosition(1);
            KOVPathElement path;
            EXPECT_EQ(visu->DecodeGraphic(picked, path), context == 3 && part == 3 ? E_FAIL : S_OK)
                << context << ", " << part;
        }
}

TEST_F(AnnotationVisu, ColoursShapesOnce)
{
    AddLeader(board_, {{140, 55}});
    TakeLog();
    const KOVRep_var rep = KOVI2DGeoVisu_var(board_)->GiveRep();
    // The colouring comes with GiveRep; the log after a plain BuildRep in DrawsLeadersOfLeaders
    // doesn't have it. One entry for two lines means that only the first was offered to the
    // shapes.
    EXPECT_EQ(TakeLog(), "1 leaders shapes added shape coloured ");
    const auto& children = KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject())->GetChildren();
    auto getColour = [&](int child) {
        return KOVSysDynamicCast<KOV2DCustomRep>(children[child].GetObject())->GetAttribut(0).GetColourWord();
    };
    EXPECT_EQ(getColour(1), 0x000000FFu) << "left to the shapes";
    EXPECT_EQ(getColour(2), 0x0A141EFFu) << "the application's colour";
    EXPECT_EQ(getColour(3), 0x0A141EFFu) << "a leader's as well";
}

// --- for those who know only the host's representations

/// Can't be drawn.
class TableVisu : public StubKOVI2DGeoVisu<> {
public:
    using StubKOVI2DGeoVisu::StubKOVI2DGeoVisu;
    KOVRep_var BuildRep() override
    {
        // The mode can be read only while the table is being drawn, so it is noted here for the
        // test to compare afterwards.
        Note("z-buffer mode " + std::to_string(KOVDrwCpxText2DBagRep::GetFatherZBufferMode()));
        return nullptr;
    }
};

TEST_F(AnnotationVisu, GivesTextsAsPrimitivesOfTheHost)
{
    const KOVIDrwText_var text = Add("DrwText");
    text->SetStringAt("A", 0, 0);
    const KOVIDrwAnnFrame_var frame = KOVAnnFrameFactory::CreateFrame(container_);
    frame->SetFrameType(KOVFrameCircle);
    text->SetGlobalFrame(frame);
    const KOVRep_var rep = KOVIDibX2DGeoVisu_var(text)->BuildRep();
    const auto& children = KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject())->GetChildren();
    ASSERT_EQ(children.Size(), 2);
    // Compares the exact type name, as a cast would also accept a derived class, which a host that
    // knows only its own representations couldn't use.
    EXPECT_STREQ(children[1]->IsA(), "KOV2DCustomRep");
    auto* letters = KOVSysDynamicCast<KOV2DCustomRep>(children[1].GetObject());
    // Primitives count from 0, so this is the last one. The letters must come after whatever else
    // the text draws.
    EXPECT_TRUE(KOVSysDynamicCast<KOV2DGeometricTextGP>(letters->GetGP(letters->GetGPSize() - 1).GetObject()));
    EXPECT_TRUE(KOVSysDynamicCast<KOVDrwAnnFrameRep>(children[2].GetObject()));

    // A table hands its z-buffer mode to its texts, for as long as it is drawn.
    const KOVISpecObject_var table = Add(Table);
    TakeLog();
    // Without a mode of its own the table passes on -1. The mode is put back to -1 afterwards even
    // though the drawing gave nothing, or later texts would inherit the table's mode.
    EXPECT_FALSE(KOVIDibX2DGeoVisu_var(table)->BuildRep());
    KOVIAnnVisuPriority_var(table)->SetZBufferMode(2);
    EXPECT_FALSE(KOVIDibX2DGeoVisu_var(table)->BuildRep());
    EXPECT_EQ(TakeLog(), "z-buffer mode -1 z-buffer mode 2 ");
    EXPECT_EQ(KOVDrwCpxText2DBagRep::GetFatherZBufferMode(), -1);
}

} // namespace

// Board and Sign share picture and leaders, but only Board has shapes, and the mask takes the text
// properties from Sign. Plate has its own leaders adapter, which names the anchor points that its
// picture class doesn't supply. SignpostVisu serves two interfaces, so that the sign can be drawn
// by itself and in a ditto.
KOV_BOA(KOVI2DGeoVisu, TableVisu, Table)
KOV_TIE(KOVI2DGeoVisu, BoardVisu, Board, Sign)
KOV_TIE(KOVI2DGeoVisu, PlateVisu, Plate)
KOV_BOA(KOVIDrwEltWithLeader, PlateLeaders, Plate)
KOV_TIE(KOVI2DGeoVisu, SignpostVisu, Signpost)
KOV_TIE(KOVIDftDittoVisu, SignpostVisu, Signpost)
KOV_BOA(KOVIDrwEltWithLeader, BoardLeaders, Board, Sign)
KOV_MASK(KOVIDrwTextProperties, Sign)
KOV_BOA(KOVIAnnElementWithShapes, Shapes, Board)
