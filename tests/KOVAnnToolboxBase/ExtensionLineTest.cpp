// The scale at which annotations are shown, and the lines that join them to the edges that they stand off.
#include "KOVCheck.h"
#include "KOVDftAnnotationToolBox.h"
#include "KOVDrwAnnToolbox.h"
#include "KOVDrwStandard.h"
#include "KOVIAnnIsolate.h"
#include "KOVIDftDatumFeature.h"
#include "KOVIDftRough.h"
#include "KOVIDftStandardManager.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwExtensionLineSupport.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDifLine.h"
#include "KOVKeysDrwLeader.h"
#include "KOVMathTransformation2D.h"
#include "StubKOVIAnn3DPosition.h"
#include "StubKOVIDrwAnnotationComponent.h"
#include "StubKOVIDrwAssociativeOrientation.h"
#include "StubKOVIDrwLeader.h"
#include "TestDrawing.h"
#include <sstream>

// Make and Add create features of these types, and the KOV_BOA lines at the end of the file attach
// further interfaces to them under the same names.
KOV_TEST_TYPE(RoughType, "DftRough")
KOV_TEST_TYPE(DatumType, "DrwText")
KOV_TEST_TYPE(SupportType, "DifLine")

namespace {

using Point = KOVMathPoint2D;

/// Ends of an edge from (0, 0) to (10, 0), with another answer than the host's own associations give.
class OddEdge : public StubKOVIDrwAssociativeOrientation<> {
public:
    explicit OddEdge(HRESULT answer) : answer_(answer) {}
    using StubKOVIDrwAssociativeOrientation::GetReferencePoints;
    // The comma expression fills both ends and then yields the answer, so the ends are there even
    // with E_FAIL. A line that isn't drawn is then due to the answer alone.
    HRESULT GetReferencePoints(Point& start, Point& end) override { return start = {0, 0}, end = {10, 0}, answer_; }

private:
    const HRESULT answer_;
};

class OddLeader : public StubKOVIDrwLeader<> {
public:
    explicit OddLeader(HRESULT answer) : edge_(new OddEdge(answer)) {}
    using StubKOVIDrwLeader::GetAssociativeOrientation;
    KOVIDrwAssociativeOrientation_var GetAssociativeOrientation() override { return edge_; }

private:
    const KOVIDrwAssociativeOrientation_var edge_;
};

/// What the test says of a roughness, which the host draws.
class Component : public StubKOVIDrwAnnotationComponent<> {
public:
    using StubKOVIDrwAnnotationComponent::GetAssociativeOrientation;
    using StubKOVIDrwAnnotationComponent::GetAssociativePosition;
    using StubKOVIDrwAnnotationComponent::StubKOVIDrwAnnotationComponent;
    HRESULT GetPosition(double& x, double& y) override { return x = position.GetX(), y = position.GetY(), S_OK; }
    HRESULT GetAssociativePosition(KOVIDrwAssociativePosition_var& found) override { return found = tie, S_OK; }
    HRESULT GetAssociativeOrientation(KOVIDrwAssociativeOrientation_var& found) override { return found = edge, S_OK; }
    HRESULT GetFrameBox(Point& p1, Point& p2, Point&, Point&) override { return p1 = box[0], p2 = box[1], S_OK; }

    // The tests write these fields between two calls, and the overrides above read them afresh.
    // The default position is in line with the edge, 5 beyond its end at x = 10.
    Point position{15, 0}, box[2];
    KOVIDrwAssociativePosition_var tie;
    KOVIDrwAssociativeOrientation_var edge;
};

class ExtensionLines : public TestDrawing {
protected:
    KOVIDrwAssociativeOrientation_var TieToEdge(const KOVISpecObject_var& feature, const char* attribute) const
    {
        const KOVIDrwAssociativeOrientation_var orientation = AddTo(feature, attribute, "DrwAssociativeOrientation");
        EXPECT_EQ(orientation->SetElement(edge_), S_OK);
        return orientation;
    }
    /// A position off an element.
    KOVIDrwAssociativePosition_var TieTo(const KOVISpecObject_var& element, double offset) const
    {
        // The point is over the middle of an element from (0, 0) to (10, 0), so `offset` is its
        // signed distance from that element.
        const KOVIDrwAssociativePosition_var position = Make("DrwAssociativePosition");
        EXPECT_EQ(position->SetConnectionData(element, nullptr), S_OK);
        EXPECT_EQ(position->SetPoint(Point(5, offset), true), S_OK);
        return position;
    }
    /// A leader of an annotation or of another leader, with its head beside the edge.
    KOVISpecObject_var AddLeader(const KOVISpecObject_var& owner, double head) const
    {
        const KOVISpecObject_var leader = AddTo(owner, "LeaderList", "DrwLeader");
        // The head is in line with the edge: 15 is 5 beyond its right end and -5 is 5 beyond its
        // left one.
        KOVIDrwLeader_var(leader)->AddPoint(0, head, 0);
        TieToEdge(leader, "OrientAssoc");
        return leader;
    }
    Component& GetComponent(const KOVIDrwAnnotationComponent_var& rough) const
    {
        // The cast holds only for features of RoughType, for which KOV_BOA names Component as
        // implementation. The orientation is made on a separate text, since Component hands it out
        // from its field and not from an attribute of the roughness.
        auto& component = static_cast<Component&>(*rough);
        component.edge = TieToEdge(Make("DrwText"), "AssocOri");
        return component;
    }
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

    const KOVISpecObject_var edge_ = geometry_.AddLine({0, 0}, {10, 0});
};

TEST_F(ExtensionLines, OfARoughnessFollowTheStandard)
{
    const KOVISpecObject_var rough = Make(RoughType);
    auto& component = GetComponent(rough);
    const KOVIDftStandardManager_var manager = container_;
    const std::string gaps = "Annotation.Roughness.ExtensionLine.GapToSurf 1.5\n"
                             "Annotation.Roughness.ExtensionLine.Overrun 2\n"
                             "Annotation.Roughness.ExtensionLine.Thickness.LineThickness 3\n";
    manager->SetCurrentStandard(new KOVDrwStandard(gaps +
                                                   "Annotation.Roughness.ExtensionLine.LengthSymbol No\n"
                                                   "Annotation.Roughness.ExtensionLine.Thickness.Behavior Fixed\n"));
    // The overrun is added beyond the annotation, 15 + 2, and the gap beyond the end of the edge,
    // 10 + 1.5.
    EXPECT_EQ(Draw(rough), "17,0 to 11.5,0 x3");

    // The symbol's far corner, or the near one when the far one lies on the line.
    manager->SetCurrentStandard(new KOVDrwStandard(gaps +
                                                   "Annotation.Roughness.ExtensionLine.LengthSymbol Yes\n"
                                                   "Annotation.Roughness.ExtensionLine.Thickness.Behavior Own\n"));
    component.box[0] = {12, 4};
    component.box[1] = {15, 8};
    // The distance from the position (15, 0) to the far corner (15, 8) comes on top of the
    // overrun: 15 + 8 + 2 = 25. The behaviour Own yields a thickness of -1.
    EXPECT_EQ(Draw(rough), "25,0 to 11.5,0 x-1");
    component.box[1] = {30, 0};
    // The corner (30, 0) is in line with the edge, so the near one at (12, 4) counts. It is 5 away
    // from (15, 0), and 15 + 5 + 2 = 22.
    EXPECT_EQ(Draw(rough), "22,0 to 11.5,0 x-1");

    // Without these entries in the standard, overrun, gap and thickness are 1 each.
    manager->SetCurrentStandard(new KOVDrwStandard("version 0"));
    EXPECT_EQ(Draw(rough), "16,0 to 11,0 x1");
    component.position = {5, 0};
    EXPECT_EQ(Draw(rough), "") << "it stands on the edge";
    component.edge = nullptr;
    EXPECT_EQ(Draw(rough), "");
}

TEST_F(ExtensionLines, OfADatumGoFromItsLeaders)
{
    const KOVISpecObject_var alone = Make(DatumType), inView = Add(DatumType); // of scale 2
    for (const KOVISpecObject_var& datum : {alone, inView}) AddLeader(datum, 15);
    // Overrun and gap depend on the name of the standard and are divided by the scale of the view.
    // For ISO they are 2 and 1, so the datum in the view gets 15 + 2 / 2 = 16 and 10 + 1 / 2 =
    // 10.5. JIS leaves no gap.
    const struct {
        const char *standard, *alone, *inView;
    } cases[] = {
        {"ISO", "17,0 to 11,0 x1", "16,0 to 10.5,0 x1"},
        {"ANSI", "18.175,0 to 11.5875,0 x1", "16.5875,0 to 10.7937,0 x1"},
        {"ASME", "18.175,0 to 11.5875,0 x1", "16.5875,0 to 10.7937,0 x1"},
        {"JIS", "17,0 to 10,0 x1", "16,0 to 10,0 x1"},
    };
    for (const auto& each : cases) {
        KOVIDftStandardManager_var(container_)
            ->SetCurrentStandard(new KOVDrwStandard(std::string("name ") + each.standard));
        EXPECT_EQ(Draw(alone), each.alone) << each.standard;
        // The stream prints six significant digits, which is why 10.79375 is expected as 10.7937.
        EXPECT_EQ(Draw(inView), each.inView) << each.standard;
    }
}

TEST_F(ExtensionLines, OfLeadersThatHangOnEachOtherEnd)
{
    const KOVISpecObject_var lone = AddLeader(Add("DrwText"), 15);
    EXPECT_EQ(Draw(lone), "16,0 to 11,0 x1");

    const KOVISpecObject_var first = AddLeader(Add("DrwText"), 15), second = AddLeader(first, -5);
    KOVIAnnIsolate_var(KOVIDrwLeader_var(second)->GetAssociativeOrientation())->Isolate(KOVIsolateFromAll);
    // `second` is given `first` and itself as leaders, so the lists lead back to where they began.
    // A walk that didn't remember the leaders it had met would never end; each line is expected
    // once.
    for (const KOVISpecObject_var& each : {first, second})
        KOVISpecAttrAccess_var(second)->SetSpecObject(KOVKeySetDraftCatalog::DrwLeaderLeaderList, each);
    // The line of the leader that hangs on `first` comes before its own. To the left of the edge
    // the lengths are subtracted: -5 - 1 = -6 and 0 - 1 = -1.
    EXPECT_EQ(Draw(first), "-6,0 to -1,0 x1 | 16,0 to 11,0 x1");
    EXPECT_EQ(Draw(first, KOVExtensionLineForIsolated), "-6,0 to -1,0 x1");
    EXPECT_EQ(Draw(first, GetExtentionLineStrategy(2)), "");

    AddTo(lone, "LeaderList", "DrwParmLink"); // a damaged document
    const KOVCheckLog log;
    KOVListValKOVMathPoint2D points;
    KOVRawCollint thicknesses;
    // A list with an entry that is no leader, an object without the needed interfaces and a null
    // handle are refused alike, with three failed checks in all.
    for (const KOVBaseUnknown_var& object : {KOVBaseUnknown_var(lone), KOVBaseUnknown_var(new KOVBaseUnknown), {}})
        EXPECT_EQ(KOVDrwAnnToolbox::GetExtensionLinePropOnObj(object, points, thicknesses, KOVExtensionLineForAll),
                  E_UNEXPECTED);
    EXPECT_EQ(log.GetFailures().size(), 3u);
}

// --- lines of a representation

TEST_F(ExtensionLines, StopAtTheEdgeThatTheRepresentationShows)
{
    // The representation is shown 5 higher than the model, so the edge appears from (0, 5) to (10,
    // 5). The points passed in and out are the shown ones.
    const KOVMathTransformation2D upwards(KOVMathVector2D(0, 5));
    bool hasLine = false;
    Point end;
    auto draw = [&](const KOVBaseUnknown_var& object, Point point) {
        EXPECT_EQ(KOVDftAnnotationToolBox::GetAdditionnalLine(object, point, upwards, hasLine, end, 1), S_OK);
        return hasLine;
    };
    const KOVBaseUnknown_var strict = AddLeader(Add("DrwText"), 15), lenient(new OddLeader(S_FALSE));
    EXPECT_TRUE(draw(strict, {15, 5}));
    EXPECT_EQ(end, Point(11, 5));
    EXPECT_FALSE(draw(strict, {5, 5}));
    EXPECT_FALSE(draw(strict, {10, 15}));
    // When the edge answers S_FALSE, a point beside its line will do too: from (10, 15) the line
    // goes straight down to 1 above the end at (10, 5). The leader above gets none from the same
    // point.
    EXPECT_TRUE(draw(lenient, {10, 15}));
    EXPECT_EQ(end, Point(10, 6));
    // A failed lookup of the edge doesn't fail the call: it still succeeds and reports no line.
    EXPECT_FALSE(draw(new OddLeader(E_FAIL), {15, 5}));

    // An annotation that stands off its element has a line only where the element allows one.
    const KOVISpecObject_var rough = Make(RoughType), support = Add(SupportType);
    KOVISpecAttrAccess_var(support)->SetDoubleList(KOVKeySetGeometryCatalog::DifLinePoints, {0, 0, 10, 0});
    auto& component = GetComponent(rough);
    EXPECT_FALSE(draw(rough, {15, 5})) << "it is tied to nothing";
    component.tie = TieTo(edge_, 0.009);
    EXPECT_TRUE(draw(rough, {15, 5}));
    // The annotation counts as standing on its edge up to a limit between 0.009 and 0.011. The
    // negative offset shows that the size of the distance matters, not its sign.
    component.tie = TieTo(edge_, -0.011);
    EXPECT_FALSE(draw(rough, {15, 5}));
    // The same distance is accepted here because SupportType has the interface
    // KOVIDrwExtensionLineSupport.
    component.tie = TieTo(support, -0.011);
    EXPECT_TRUE(draw(rough, {15, 5}));
    EXPECT_EQ(KOVDftAnnotationToolBox::GetAdditionnalLine(nullptr, {}, upwards, hasLine, end, 1), E_FAIL);
    // The call before last left this true, so the failing call must have reset it.
    EXPECT_FALSE(hasLine);
}

TEST_F(ExtensionLines, InALabelRunPastTheSymbol)
{
    const KOVMathTransformation2D upwards(KOVMathVector2D(0, 5));
    bool hasLine = false;
    Point start, end;
    // Unlike GetAdditionnalLine, this call gives the far end past the symbol in its fifth argument
    // and the point next to the edge in its sixth: 15 + 2 = 17 and 10 + 1 = 11.
    auto draw = [&](const KOVBaseUnknown_var& object, Point point) {
        return KOVDftAnnotationToolBox::GetAdditionnalLineForAnnotInLabel(object, point, upwards, hasLine, end, start,
                                                                          1, 2);
    };
    const KOVISpecObject_var symbol = Add("DrwAnnLabel");
    KOVIDrwAssociativePosition_var(AddTo(symbol, "AssocPos", "DrwAssociativePosition"))
        ->SetConnectionData(edge_, nullptr);
    EXPECT_EQ(draw(symbol, {15, 5}), S_OK);
    EXPECT_TRUE(hasLine);
    EXPECT_EQ(start, Point(11, 5));
    EXPECT_EQ(end, Point(17, 5));
    EXPECT_EQ(draw(symbol, {5, 9}), S_OK);
    EXPECT_FALSE(hasLine);
    EXPECT_EQ(draw(Add("DrwAnnLabel"), {15, 5}), S_OK);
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
    // For PlacedInSpace the view's scale of 4 doesn't enter: its own scale of 2 is turned round, 1
    // / 2 = 0.5. Where no scale can be told, both values become 1 and the result reports the
    // failure.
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
        // Starting from 0 shows that the 1 after a failure is written by the function.
        double x = 0, y = 0;
        EXPECT_EQ(KOVDrwAnnToolbox::GetScaleForAnnotation(each.annotation.GetObject(), x, y), each.result);
        EXPECT_EQ(x, each.scale);
        EXPECT_EQ(y, each.scale);
    }
    EXPECT_EQ(log.GetFailures().size(), 1u) << "a scale of 0";
}

} // namespace

// Component answers for RoughType through both interfaces, and the cast in GetComponent depends on
// that. The other lines name the interface class itself as implementation, since the tests need
// those features to have the interface and override nothing in it.
KOV_BOA(KOVIDrwAnnotation, Component, RoughType)
KOV_BOA(KOVIDrwAnnotationComponent, Component, RoughType)
KOV_BOA(KOVIDftRough, KOVIDftRough, RoughType)
KOV_BOA(KOVIDftDatumFeature, KOVIDftDatumFeature, DatumType)
KOV_BOA(KOVIDrwExtensionLineSupport, KOVIDrwExtensionLineSupport, SupportType)
