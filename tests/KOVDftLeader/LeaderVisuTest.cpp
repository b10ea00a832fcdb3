/*
 * Checks the pictures built for arrows and leaders: where their lines run, how large their ends
 * are, what they attach to and which graphic properties they offer. Each test creates features
 * through the fixture, lets Draw give them points, a head and an anchor number, and then wraps the
 * result in a Picture. A Picture keeps what was built at that moment, so a changed setting needs a
 * new one. Expected points are in view coordinates, because the stored ones are first multiplied
 * by the matrix of the bag.
 */
#include "KOVDrwLeaderRep.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIDftArrow.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwLeaderModel.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIVisProperties.h"
#include "KOVMathConstant.h"
#include "KOVPathElement.h"
#include "StubKOVIAnn2DPresentationContext.h"
#include "TestDrawing.h"

// Type of the context feature that the registration at the end ties to PlacingContext; only the
// test that places an arrow creates one.
KOV_TEST_TYPE(PlainView, "View")

namespace {

/// A context in which annotations place themselves: twice as large, turned by a quarter, and moved.
class PlacingContext : public StubKOVIAnn2DPresentationContext<> {
public:
    using StubKOVIAnn2DPresentationContext::StubKOVIAnn2DPresentationContext;
    int IsInheritedTransformation() override { return 0; }
    // The comma operator runs the assignments first and then returns S_OK; the other getters work
    // the same way.
    HRESULT GetScale(double& x, double& y) override { return x = y = 2, S_OK; }
    HRESULT GetAngle(double& angle) override { return angle = KOVPIBY2, S_OK; }
    HRESULT GetPosition(double& x, double& y) override { return x = 7, y = 3, S_OK; }
    // The mirroring flips y and comes before the turn, as the expected points of the placed arrow
    // show.
    HRESULT IsMirrored(bool& mirrored) override { return mirrored = true, S_OK; }
};

class LeaderVisu : public TestDrawing {
protected:
    /// With a frame, and so with eight anchor points.
    KOVISpecObject_var AddText() const
    {
        const KOVIDrwText_var text = Add("DrwText");
        text->SetStringAt("Note", 0, 0);
        text->SetPosition(10, 20);
        KOVIDrwTextProperties_var(text)->SetFrameType(KOVFrameRectangle);
        return text;
    }
    static KOVMathPoint2Df GetAnchor(const KOVIDrwEltWithLeader_var& text, int number)
    {
        KOVListValKOVMathPoint2D points;
        KOVRawCollint available;
        text->GetLeaderAnchorPoints(points, available);
        EXPECT_EQ(points.Size(), 8);
        // Narrowed to float because the points that Picture computes are compared as floats.
        const KOVMathPoint2D point = points.GetAt(number);
        return {float(point.GetX()), float(point.GetY())};
    }
    /// With its points, a simple arrow as head, and a number of an anchor point.
    static KOVISpecObject_var Draw(const KOVISpecObject_var& feature, const KOVListValKOVMathPoint2D& points,
                                   int anchor = 0)
    {
        const KOVIDrwLeader_var leader = feature;
        // The list counts from 1 but AddPoint takes positions from 0, hence i - 1.
        for (int i = 1; i <= points.Size(); ++i) leader->AddPoint(i - 1, points[i].GetX(), points[i].GetY());
        KOVIDrwLeaderModel_var(feature)->SetCurrentAssocVersion();
        leader->SetSymbolType(KOVSymbolSimpleArrow);
        leader->SetAnchorPoint(anchor);
        return feature;
    }
};

/// What was built of a feature, in the coordinates of its view.
struct Picture {
    // Members are initialised in the order of their declaration, so rep must stay declared before
    // bag, which is taken from it. A feature without a picture leaves bag null.
    explicit Picture(const KOVISpecObject_var& feature)
        : rep(KOVI2DGeoVisu_var(feature)->BuildRep()), bag(KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject()))
    {
    }
    int CountLeaders() const { return bag ? bag->GetChildren().Size() : 0; }
    // Leaders count from 1, the graphics of one leader from 0: the line is at 0, the arrow head at
    // 1 and the symbol of the other end at 2. Nothing is checked here, so the leader must exist.
    template <class T> const T* Get(int leader, int index) const
    {
        auto* custom = KOVSysDynamicCast<KOV2DCustomRep>(bag->GetChildren()[leader].GetObject());
        return KOVSysDynamicCast<T>(custom->GetGP(index).GetObject());
    }
    void ExpectLine(int leader, const KOVListVal<KOVMathPoint2Df>& points, const char* what) const
    {
        // A missing picture counts as zero leaders, so this stops before Get would dereference a
        // null bag. It leaves only this function; the calling test goes on.
        ASSERT_GE(CountLeaders(), leader) << what;
        const auto& line = Get<KOV2DLineGP>(leader, 0)->GetPoints();
        ASSERT_EQ(line.Size(), points.Size()) << what;
        for (int i = 1; i <= line.Size(); ++i) {
            const KOVMathPoint2Df point = bag->GetMatrix() * line[i];
            EXPECT_NEAR(point.x, points[i].x, 1e-4) << what << ", point " << i;
            EXPECT_NEAR(point.y, points[i].y, 1e-4) << what << ", point " << i;
        }
    }
    float GetHeadLength() const { return Get<KOV2DArrowSymbolGP>(1, 1)->GetLength(); }

    const KOVRep_var rep;
    KOV2DBagRep* const bag;
};

TEST_F(LeaderVisu, DrawsAnArrowWithEndsOfTheSameSizeInEveryView)
{
    const KOVISpecObject_var arrow = Draw(Add("DftArrow"), {{10, 20}, {40, 20}});
    KOVIDftArrow_var(arrow)->SetSymbolType(KOVSymbolFilledCircle, 0);
    const Picture picture(arrow);
    ASSERT_EQ(picture.CountLeaders(), 1);
    picture.ExpectLine(1, {{10, 20}, {40, 20}}, "where its points are");
    // The first column halves x without turning it: the 30 between the two points is therefore 60
    // in the stored line.
    EXPECT_EQ(picture.bag->GetMatrix().first, (KOVMathPoint2Df{0.5f, 0})) << "the view is twice as large";
    EXPECT_EQ(picture.Get<KOV2DSymbolGP>(1, 2)->GetType(), KOVSymbolFilledCircle);

    // The first picture was built before this call and serves as the measure for the new head,
    // which grows with the scale of 2.
    KOVIDftArrow_var(arrow)->SetScaleOnExtremities(true);
    EXPECT_FLOAT_EQ(Picture(arrow).GetHeadLength(), 2 * picture.GetHeadLength());
}

TEST_F(LeaderVisu, PlacesAnArrowWhereTheContextDoesNot)
{
    const KOVISpecObject_var context = Add(PlainView);
    const KOVISpecObject_var arrow = Draw(Add("DftArrow", context), {{10, 20}, {40, 20}});
    const Picture picture(arrow);
    // For {10, 20}: scaling gives (20, 40), mirroring (20, -40), a quarter turn (40, 20) and the
    // move by (7, 3) gives (47, 23). The second point goes through (80, -40) and (40, 80) to (47,
    // 83).
    picture.ExpectLine(1, {{47, 23}, {47, 83}}, "scaled, mirrored, turned and moved");
    KOVIDftArrow_var(arrow)->SetScaleOnExtremities(true);
    EXPECT_FLOAT_EQ(Picture(arrow).GetHeadLength(), 2 * picture.GetHeadLength());
}

TEST_F(LeaderVisu, EndsALeaderAtItsAnchorPoint)
{
    const KOVISpecObject_var annotation = AddText();
    // With eight anchor points, number 9 is expected to wrap round to the first. The end is an
    // extra point after those given to Draw.
    const struct {
        int anchor;
        KOVMathPoint2Df end;
    } Cases[] = {{2, GetAnchor(annotation, 2)}, {4, GetAnchor(annotation, 4)}, {9, GetAnchor(annotation, 1)}};
    for (const auto& each : Cases) {
        const Picture picture(Draw(AddTo(annotation, "LeaderList", "DrwLeader"), {{50, 60}, {30, 20}}, each.anchor));
        picture.ExpectLine(1, {{50, 60}, {30, 20}, each.end}, "attached");
    }
    // Number 0 gives no picture on a text, whereas on another leader it stands for that leader's
    // attached end.
    EXPECT_FALSE(Picture(Draw(AddTo(annotation, "LeaderList", "DrwLeader"), {{50, 60}}, 0)).rep) << "none is stored";
    EXPECT_FALSE(Picture(Draw(Add("DrwLeader"), {{50, 60}}, 1)).rep) << "it belongs to nothing";
}

TEST_F(LeaderVisu, DrawsTheLeadersThatHangOnALeader)
{
    const KOVISpecObject_var annotation = AddText();
    const KOVISpecObject_var leader = Draw(AddTo(annotation, "LeaderList", "DrwLeader"), {{50, 60}, {30, 20}}, 2);
    // With number 0 the line ends where the parent meets the annotation, at anchor 2 of the text.
    Draw(AddTo(leader, "LeaderList", "DrwLeader"), {{70, 70}}, 0);
    const KOVISpecObject_var hanging = Draw(AddTo(leader, "LeaderList", "DrwLeader"), {{80, 10}}, 2);
    Draw(AddTo(hanging, "LeaderList", "DrwLeader"), {{90, 5}}, 1);
    const Picture picture(leader);
    // The leader itself, the two on it and the one on the second of these; a parent comes before
    // what hangs on it.
    ASSERT_EQ(picture.CountLeaders(), 4);
    picture.ExpectLine(2, {{70, 70}, GetAnchor(annotation, 2)}, "hanging where the leader starts");
    picture.ExpectLine(3, {{80, 10}, {30, 20}}, "hanging on point 2");
    picture.ExpectLine(4, {{90, 5}, {80, 10}}, "hanging on that one");
    // Number 2 still means point 2 of the parent leader, {30, 20}, although the attached element
    // is now the text: the place in the LeaderList decides.
    KOVIDrwLeader_var(hanging)->SetAttachElement(annotation);
    Picture(hanging).ExpectLine(1, {{80, 10}, {30, 20}}, "by itself");
}

TEST_F(LeaderVisu, HasLinesOnly)
{
    const KOVIVisProperties_var properties = Draw(Add("DftArrow"), {{10, 20}, {40, 20}});
    for (int type = KOVGeometryNone; type <= KOVGeometrySymbol; ++type) {
        // A copy, so that the loop counter stays apart from whatever the call does with its
        // argument.
        int asked = type;
        const bool has = type == KOVGeometryNone || type == KOVGeometryLine;
        EXPECT_EQ(properties->IsGeomTypeDefined(asked), has ? S_OK : E_FAIL) << type;
    }
    int geometry = -1;
    unsigned part = 9;
    EXPECT_EQ(properties->GetSubTypeFromPath(KOVPathElement(), KOVVPWidth, geometry, part), S_OK);
    EXPECT_EQ(geometry, KOVGeometryLine);
    EXPECT_EQ(part, KOVPartWhole);
    // The variable still holds KOVGeometryLine from the width query, so the call has to overwrite
    // it for the next check to pass.
    EXPECT_EQ(properties->GetSubTypeFromPath(KOVPathElement(), KOVVPLayer, geometry, part), S_OK);
    EXPECT_EQ(geometry, KOVGeometryNone);
    EXPECT_EQ(properties->GetSubTypeFromPath(KOVPathElement(), KOVVPFill, geometry, part), E_FAIL);

    // A colour reaches the current picture, with the priority of leaders.
    const KOVI2DGeoVisu_var visu = properties;
    const KOVRep_var rep = visu->GiveRep();
    auto* arrow = KOVSysDynamicCast<KOVDrwLeaderRep>(
        KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject())->GetChildren()[1].GetObject());
    EXPECT_EQ(arrow->GetAttribut(0).GetVisualPriority(), 12u);
}

} // namespace

// Makes a PlainView feature answer as a presentation context with the values of PlacingContext,
// which the placed arrow relies on.
KOV_BOA(KOVIAnn2DPresentationContext, PlacingContext, PlainView)
