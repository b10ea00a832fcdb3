// The scale at which annotations are shown, and the lines that join them to the edges that they stand off.
#include "KOVCheck.h"
#include "KOVDftAnnotationToolBox.h"
#include "KOVDrwAnnToolbox.h"
#include "KOVDrwStandard.h"
#include "KOVIDftDatumFeature.h"
#include "KOVIDftRough.h"
#include "KOVIDftStandardManager.h"
#include "KOVIDrwExtensionLineSupport.h"
#include "KOVMathTransformation2D.h"
#include "StubKOVIAnn2DPresentationContext.h"
#include "StubKOVIAnn2DSymbol.h"
#include "StubKOVIAnn3DPosition.h"
#include "StubKOVIAnnIsolate.h"
#include "StubKOVIAnnPresentation.h"
#include "StubKOVIDrwAnnotationComponent.h"
#include "StubKOVIDrwAssociativeOrientation.h"
#include "StubKOVIDrwAssociativePosition.h"
#include "StubKOVIDrwEltWithLeader.h"
#include "StubKOVIDrwLeader.h"
#include "TestDrawing.h"
#include <sstream>

KOV_TEST_TYPE(RoughType, "DftRough")
KOV_TEST_TYPE(DatumType, "DftDatumFeature")
KOV_TEST_TYPE(SupportType, "DrwDimSystem")

namespace {

using Point = KOVMathPoint2D;

// --- what annotations are tied to: the edge from (0, 0) to (10, 0)

class Edge : public StubKOVIDrwAssociativeOrientation<> {
public:
    explicit Edge(HRESULT answer = S_OK) : answer_(answer) {}
    using StubKOVIDrwAssociativeOrientation::GetReferencePoints;
    HRESULT GetReferencePoints(Point& start, Point& end) override { return start = {0, 0}, end = {10, 0}, answer_; }

private:
    const HRESULT answer_;
};

class IsolatedEdge : public Edge {
    KOV_CLASS(IsolatedEdge, Edge)
};

class Isolated : public StubKOVIAnnIsolate<> {
public:
    using StubKOVIAnnIsolate::StubKOVIAnnIsolate;
    bool IsIsolated() override { return true; }
};

class EdgePosition : public StubKOVIDrwAssociativePosition<> {
public:
    EdgePosition(double offset, const KOVBaseUnknown_var& element) : offset_(offset), element_(element) {}
    double GetOffset() override { return offset_; }
    HRESULT GetConnectionData(KOVBaseUnknown_var& first, KOVBaseUnknown_var&) override
    {
        return first = element_, S_OK;
    }
    HRESULT GetReferencePoints(Point& start, Point& end) override { return start = {0, 0}, end = {10, 0}, S_OK; }

private:
    const double offset_;
    const KOVBaseUnknown_var element_;
};

// --- leaders and annotations

using LeaderStub = StubKOVIDrwLeader<>;

class TestLeader : public LeaderStub {
    KOV_CLASS(TestLeader, LeaderStub)
public:
    TestLeader(Point head, const KOVIDrwAssociativeOrientation_var& edge) : head_(head), edge_(edge) {}
    using LeaderStub::GetAssociativeOrientation;
    KOVIDrwAssociativeOrientation_var GetAssociativeOrientation() override { return edge_; }
    Point GetPoint(int number) override { return number == 1 ? head_ : Point(); }

    std::vector<KOVBaseUnknown_WR> leaders; ///< that hang on this one

private:
    const Point head_;
    const KOVIDrwAssociativeOrientation_var edge_;
};
using TestLeader_var = KOVHandle<TestLeader>;

class LeadersOfLeader : public StubKOVIDrwEltWithLeader<> {
public:
    using StubKOVIDrwEltWithLeader::StubKOVIDrwEltWithLeader;
    int GetNbLeader() override { return int(GetLeaders().size()); }
    KOVIDrwLeader_var GetLeader(int number) override { return GetLeaders().at(std::size_t(number - 1)).Get(); }

private:
    const std::vector<KOVBaseUnknown_WR>& GetLeaders() { return KOVSysDynamicCast<TestLeader>(GetImpl())->leaders; }
};

/// What the test says of an annotation.
class Component : public StubKOVIDrwAnnotationComponent<> {
public:
    using StubKOVIDrwAnnotationComponent::GetAssociativeOrientation;
    using StubKOVIDrwAnnotationComponent::GetAssociativePosition;
    using StubKOVIDrwAnnotationComponent::StubKOVIDrwAnnotationComponent;
    HRESULT GetPosition(double& x, double& y) override { return x = position.GetX(), y = position.GetY(), S_OK; }
    HRESULT GetAssociativePosition(KOVIDrwAssociativePosition_var& found) override { return found = tie, S_OK; }
    HRESULT GetAssociativeOrientation(KOVIDrwAssociativeOrientation_var& found) override { return found = edge, S_OK; }
    HRESULT GetFrameBox(Point& p1, Point& p2, Point&, Point&) override { return p1 = box[0], p2 = box[1], S_OK; }
    HRESULT GetStandard(KOVIDrwStandard_var& found) override { return found = standard, S_OK; }

    Point position{15, 0}, box[2];
    KOVIDrwAssociativePosition_var tie;
    KOVIDrwAssociativeOrientation_var edge{new Edge};
    KOVIDrwStandard_var standard;
};

class DatumLeaders : public StubKOVIDrwEltWithLeader<> {
public:
    using StubKOVIDrwEltWithLeader::StubKOVIDrwEltWithLeader;
    int GetNbLeader() override { return 1; }
    KOVIDrwLeader_var GetLeader(int) override { return leader_; }

private:
    const TestLeader_var leader_{new TestLeader({15, 0}, new Edge)};
};

class Presentation : public StubKOVIAnnPresentation<> {
public:
    using StubKOVIAnnPresentation::StubKOVIAnnPresentation;
    HRESULT Get2DPresentationContext(KOVIAnn2DPresentationContext_var& found) override
    {
        return found = context, found ? S_OK : E_FAIL;
    }
    KOVIAnn2DPresentationContext_var context;
};

/// The extension of class C behind an interface of a feature.
template <class C, class I> C& Get(const KOVBaseUnknown_var& feature)
{
    return static_cast<C&>(*KOVHandle<I>(feature));
}

class ExtensionLines : public TestDrawing {
protected:
    /// The lines of an object, "start x,y end x,y thickness" each.
    std::string Draw(const KOVBaseUnknown_var& object, GetExtentionLineStrategy strategy = KOVExtensionLineForAll)
    {
        KOVListValKOVMathPoint2D points;
        KOVRawCollint thicknesses;
        EXPECT_EQ(KOVDrwAnnToolbox::GetExtensionLinePropOnObj(object, points, thicknesses, strategy), S_OK);
        std::ostringstream text;
        for (int i = 1; i <= thicknesses.Size(); ++i) {
            const Point start = points[2 * i - 1], end = points[2 * i];
            text << (i > 1 ? " | " : "") << start.GetX() << ',' << start.GetY() << " to " << end.GetX() << ','
                 << end.GetY() << " x" << thicknesses[i];
        }
        return text.str();
    }
};

TEST_F(ExtensionLines, OfARoughnessFollowTheStandard)
{
    const KOVISpecObject_var rough = Make(RoughType);
    auto& component = Get<Component, KOVIDrwAnnotationComponent>(rough);
    const KOVIDftStandardManager_var manager = container_;
    const std::string gaps = "Annotation.Roughness.ExtensionLine.GapToSurf 1.5\n"
                             "Annotation.Roughness.ExtensionLine.Overrun 2\n"
                             "Annotation.Roughness.ExtensionLine.Thickness.LineThickness 3\n";
    manager->SetCurrentStandard(new KOVDrwStandard(gaps +
                                                   "Annotation.Roughness.ExtensionLine.LengthSymbol No\n"
                                                   "Annotation.Roughness.ExtensionLine.Thickness.Behavior Fixed\n"));
    EXPECT_EQ(Draw(rough), "17,0 to 11.5,0 x3");

    // The symbol's far corner, or the near one when the far one lies on the line.
    manager->SetCurrentStandard(new KOVDrwStandard(gaps +
                                                   "Annotation.Roughness.ExtensionLine.LengthSymbol Yes\n"
                                                   "Annotation.Roughness.ExtensionLine.Thickness.Behavior Own\n"));
    component.box[0] = {12, 4};
    component.box[1] = {15, 8};
    EXPECT_EQ(Draw(rough), "25,0 to 11.5,0 x-1");
    component.box[1] = {30, 0};
    EXPECT_EQ(Draw(rough), "22,0 to 11.5,0 x-1");

    manager->SetCurrentStandard(new KOVDrwStandard("name Bare"));
    EXPECT_EQ(Draw(rough), "16,0 to 11,0 x1");
    component.position = {5, 0};
    EXPECT_EQ(Draw(rough), "") << "it stands on the edge";
    component.edge = nullptr;
    EXPECT_EQ(Draw(rough), "");
}

TEST_F(ExtensionLines, OfADatumGoFromItsLeaders)
{
    const KOVISpecObject_var datum = Make(DatumType);
    auto& component = Get<Component, KOVIDrwAnnotationComponent>(datum);
    auto& presentation = Get<Presentation, KOVIAnnPresentation>(datum);
    const struct {
        const char *standard, *alone, *inView;
    } cases[] = {
        {"ISO", "17,0 to 11,0 x1", "16,0 to 10.5,0 x1"},
        {"ANSI", "18.175,0 to 11.5875,0 x1", "16.5875,0 to 10.7937,0 x1"},
        {"ASME", "18.175,0 to 11.5875,0 x1", "16.5875,0 to 10.7937,0 x1"},
        {"JIS", "17,0 to 10,0 x1", "16,0 to 10,0 x1"},
        {"Own", "16,0 to 11,0 x1", "15.5,0 to 10.5,0 x1"},
    };
    for (const auto& each : cases) {
        component.standard = new KOVDrwStandard(std::string("name ") + each.standard);
        presentation.context = nullptr;
        EXPECT_EQ(Draw(datum), each.alone) << each.standard;
        presentation.context = view_; // of scale 2
        EXPECT_EQ(Draw(datum), each.inView) << each.standard;
    }
}

TEST_F(ExtensionLines, OfLeadersThatHangOnEachOtherEnd)
{
    const TestLeader_var first(new TestLeader({15, 0}, new Edge)), second(new TestLeader({-5, 0}, new IsolatedEdge));
    first->leaders = {second};
    second->leaders = {first, second};
    EXPECT_EQ(Draw(first), "-6,0 to -1,0 x1 | 16,0 to 11,0 x1");
    EXPECT_EQ(Draw(first, KOVExtensionLineForIsolated), "-6,0 to -1,0 x1");
    EXPECT_EQ(Draw(first, GetExtentionLineStrategy(2)), "");

    const TestLeader_var lone(new TestLeader({15, 0}, new Edge));
    EXPECT_EQ(Draw(lone), "16,0 to 11,0 x1");
    {
        KOVIDrwLeader_var gone(new TestLeader({15, 0}, new Edge));
        lone->leaders = {gone};
    }
    const KOVCheckLog log;
    KOVListValKOVMathPoint2D points;
    KOVRawCollint thicknesses;
    for (const KOVBaseUnknown_var& object : {KOVBaseUnknown_var(lone), KOVBaseUnknown_var(new KOVBaseUnknown), {}})
        EXPECT_EQ(KOVDrwAnnToolbox::GetExtensionLinePropOnObj(object, points, thicknesses, KOVExtensionLineForAll),
                  E_UNEXPECTED);
    EXPECT_EQ(log.GetFailures().size(), 3u);
}

// --- lines of a representation

TEST_F(ExtensionLines, StopAtTheEdgeThatTheRepresentationShows)
{
    const KOVMathTransformation2D upwards(KOVMathVector2D(0, 5));
    bool hasLine = false;
    Point end;
    auto draw = [&](const KOVBaseUnknown_var& object, Point point) {
        EXPECT_EQ(KOVDftAnnotationToolBox::GetAdditionnalLine(object, point, upwards, hasLine, end, 1), S_OK);
        return hasLine;
    };
    const KOVBaseUnknown_var strict(new TestLeader({}, new Edge)), lenient(new TestLeader({}, new Edge(S_FALSE)));
    EXPECT_TRUE(draw(strict, {15, 5}));
    EXPECT_EQ(end, Point(11, 5));
    EXPECT_FALSE(draw(strict, {5, 5}));
    EXPECT_FALSE(draw(strict, {10, 15}));
    EXPECT_TRUE(draw(lenient, {10, 15}));
    EXPECT_EQ(end, Point(10, 6));
    EXPECT_FALSE(draw(new TestLeader({}, new Edge(E_FAIL)), {15, 5}));

    // An annotation that stands off its element has a line only where the element allows one.
    const KOVISpecObject_var rough = Make(RoughType), plain = Make("DrwSheetFrame"), support = Make(SupportType);
    auto& component = Get<Component, KOVIDrwAnnotationComponent>(rough);
    EXPECT_FALSE(draw(rough, {15, 5})) << "it is tied to nothing";
    component.tie = new EdgePosition(0.009, plain);
    EXPECT_TRUE(draw(rough, {15, 5}));
    component.tie = new EdgePosition(-0.011, plain);
    EXPECT_FALSE(draw(rough, {15, 5}));
    component.tie = new EdgePosition(-0.011, support);
    EXPECT_TRUE(draw(rough, {15, 5}));
    EXPECT_EQ(KOVDftAnnotationToolBox::GetAdditionnalLine(nullptr, {}, upwards, hasLine, end, 1), E_FAIL);
    EXPECT_FALSE(hasLine);
}

class Symbol : public StubKOVIAnn2DSymbol<> {
public:
    explicit Symbol(const KOVIDrwAssociativePosition_var& tie) : tie_(tie) {}
    using StubKOVIAnn2DSymbol::GetAssociativePosition;
    HRESULT GetAssociativePosition(KOVIDrwAssociativePosition_var& found) override { return found = tie_, S_OK; }

private:
    const KOVIDrwAssociativePosition_var tie_;
};

TEST_F(ExtensionLines, InALabelRunPastTheSymbol)
{
    const KOVMathTransformation2D upwards(KOVMathVector2D(0, 5));
    bool hasLine = false;
    Point start, end;
    auto draw = [&](const KOVBaseUnknown_var& object, Point point) {
        return KOVDftAnnotationToolBox::GetAdditionnalLineForAnnotInLabel(object, point, upwards, hasLine, end, start,
                                                                          1, 2);
    };
    const KOVBaseUnknown_var symbol(new Symbol(new EdgePosition(0, nullptr)));
    EXPECT_EQ(draw(symbol, {15, 5}), S_OK);
    EXPECT_TRUE(hasLine);
    EXPECT_EQ(start, Point(11, 5));
    EXPECT_EQ(end, Point(17, 5));
    EXPECT_EQ(draw(symbol, {5, 9}), S_OK);
    EXPECT_FALSE(hasLine);
    EXPECT_EQ(draw(new Symbol(nullptr), {15, 5}), S_OK);
    EXPECT_FALSE(hasLine);
    EXPECT_EQ(draw(Make(RoughType), {15, 5}), E_FAIL);
}

// --- scales

class PlacedInSpace : public StubKOVIAnn3DPosition<> {
public:
    PlacedInSpace(const KOVBaseUnknown_var& reference, double scale) : reference_(reference), scale_(scale) {}
    HRESULT GetReferenceObject(KOVBaseUnknown_var& reference) override { return reference = reference_, S_OK; }
    HRESULT GetScale(double& scale) override { return scale = scale_, S_OK; }

private:
    const KOVBaseUnknown_var reference_;
    const double scale_;
};

TEST_F(ExtensionLines, AnnotationsAreShownAtTheScaleOfWhatHoldsThem)
{
    const KOVISpecObject_var view = drawing_->CreateView(sheet_, "", 0, 0, 4), inView = Add(RoughType, view),
                             alone = Make(RoughType);
    const struct {
        KOVBaseUnknown_var annotation;
        HRESULT result;
        double scale;
    } cases[] = {
        {inView, S_OK, 4},
        {view, S_OK, 4},
        {alone, E_FAIL, 1},
        {nullptr, E_FAIL, 1},
        {new PlacedInSpace(view, 2), S_OK, 0.5},
        {new PlacedInSpace(view, 0), E_UNEXPECTED, 1},
        {new PlacedInSpace(nullptr, 2), E_FAIL, 1},
    };
    const KOVCheckLog log;
    for (const auto& each : cases) {
        double x = 0, y = 0;
        EXPECT_EQ(KOVDrwAnnToolbox::GetScaleForAnnotation(each.annotation.GetObject(), x, y), each.result);
        EXPECT_EQ(x, each.scale);
        EXPECT_EQ(y, each.scale);
    }
    EXPECT_EQ(log.GetFailures().size(), 1u) << "a scale of 0";
}

} // namespace

KOV_BOA(KOVIAnnIsolate, Isolated, "IsolatedEdge")
KOV_BOA(KOVIDrwEltWithLeader, LeadersOfLeader, "TestLeader")
KOV_BOA(KOVIDrwAnnotation, Component, RoughType, DatumType)
KOV_BOA(KOVIDrwAnnotationComponent, Component, RoughType, DatumType)
KOV_BOA(KOVIDftRough, KOVIDftRough, RoughType)
KOV_BOA(KOVIDftDatumFeature, KOVIDftDatumFeature, DatumType)
KOV_BOA(KOVIAnnPresentation, Presentation, DatumType)
KOV_BOA(KOVIDrwEltWithLeader, DatumLeaders, DatumType)
KOV_BOA(KOVIDrwExtensionLineSupport, KOVIDrwExtensionLineSupport, SupportType)
