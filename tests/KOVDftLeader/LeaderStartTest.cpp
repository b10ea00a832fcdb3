// Where leaders start: what the model answers is where the picture has it.
#include "KOVAnnModelToolbox.h"
#include "KOVAssProjectingMode.h"
#include "KOVDrawingDitto.h"
#include "KOVDrwLeaderRep.h"
#include "KOVDrwStandard.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVHostData.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnTextFactory.h"
#include "KOVIDftAnnotation.h"
#include "KOVIDftBalloon.h"
#include "KOVIDftStandardManager.h"
#include "KOVIDftViewPositioning.h"
#include "KOVIDif2DShape.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIOsmExtendable.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysView.h"
#include "KOVMathConstant.h"
#include "KOVMathTransformation2D.h"
#include "KOVSymbolType.h"
#include "KOVVisManager.h"
#include "NoteWithLeaders.h"
#include <random>

namespace {

// Compares two answers that come by different ways: the points that a leader gives and those in
// the rep built for its annotation. The base class supplies the drawing, sheet, view and geometry
// that the tests use.
class LeaderStart : public NoteWithLeaders {
protected:
    // Returns the same object, so that a test can add, place and use a text in one expression. The
    // string has to be there for the anchor points to lie around something.
    static KOVISpecObject_var Place(const KOVISpecObject_var& text, const char* string)
    {
        KOVIDrwText_var(text)->SetStringAt(string, 0, 0);
        KOVIDrwText_var(text)->SetPosition(100, 20);
        KOVIDftElementWithLeader_var(text)->SetBlankingLeaderOnBBoxMode(false); // their lines stay whole
        return text;
    }
    // An anchor of 0 leaves the choice of the anchor point to the element. The head gets no
    // symbol, because one could shorten the drawn line, and GetDrawnLine could then not find it by
    // its head.
    static KOVIDrwLeader_var Hang(const KOVIDrwEltWithLeader_var& element, const KOVMathPoint2D& head, int anchor)
    {
        KOVIDrwLeader_var leader;
        EXPECT_EQ(element->AddLeader(0, head, KOVSymbolNone, leader), S_OK);
        leader->SetAnchorPoint(anchor);
        return leader;
    }
    /// The line that is drawn from a head, in the coordinates of the view.
    static Points GetDrawnLine(const KOVISpecObject_var& text, const KOVMathPoint2D& head)
    {
        // This handle keeps the rep alive while the raw pointers below look into it.
        const KOVRep_var rep = KOVI2DGeoVisu_var(text)->BuildRep();
        auto* bag = KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject());
        for (const KOVRep_var& child : bag->GetChildren()) {
            auto* leader = KOVSysDynamicCast<KOVDrwLeaderRep>(child.GetObject());
            // The bag also holds the picture of the annotation itself, which is passed over.
            if (!leader) continue;
            Points line;
            for (const auto& each : KOVSysDynamicCast<KOV2DLineGP>(leader->GetGP(0).GetObject())->GetPoints()) {
                // The rep has its points in the coordinates of the bag, while the model answers in
                // those of the view, so they can be compared after this step and not before.
                const KOVMathPoint2Df point = bag->GetMatrix() * each;
                line.Append(KOVMathPoint2D(point.x, point.y));
            }
            // The first line whose head fits is taken, so leaders of one text need heads in
            // different places to be told apart. Without a match the result is empty, and the size
            // check of the caller fails.
            if (line[1].DistanceTo(head) < 1e-3) return line;
        }
        return {};
    }
    // The two count differently: the model has the start as point 0 and the head as point 1, while
    // the drawn line runs from the head as 1 to the start as 2. This fits leaders without a break,
    // as each break moves the start one place on.
    static void ExpectDrawnFromItsStart(const KOVISpecObject_var& text, const KOVIDrwLeader_var& leader)
    {
        const Points line = GetDrawnLine(text, leader->GetPoint(1));
        ASSERT_GE(line.Size(), 2);
        EXPECT_LT(line[2].DistanceTo(leader->GetPoint(0)), 1e-3);
    }
};

TEST_F(LeaderStart, IsWhereTheTextIsDrawn)
{
    constexpr const char *line = "bush", *lines = "bush\nof steel\n7";
    const struct {
        const char *standard, *type, *string;
        KOVDrwMirroringDefinition mirroring;
        double angle;
        KOVDrwFrameType frame;
        int anchor;
    } Cases[] = {
        {"ISO", "DrwText", line, KOVMirroringNone, 30, KOVFrameNone, 0},
        {"ISO", "DrwText", line, KOVMirroringVertical, 0, KOVFrameNone, 1},
        {"ISO", "DrwText", line, KOVMirroringVertical, 30, KOVFrameRectangle, 7},
        {"ISO", "DrwText", line, KOVMirroringHorizontal, 30, KOVFrameRectangle, 2},
        {"ISO", "DrwText", line, KOVMirroringBoth, 30, KOVFrameTriangle, 4},
        {"ISO", "DrwText", line, KOVMirroringNone, 0, KOVFrameRightFlag, 3},
        {"ISO", "DrwText", line, KOVMirroringNone, 0, KOVFrameRectangle, 9}, // which only another frame has
        {"ISO", "AnnCalloutText", line, KOVMirroringNone, 0, KOVFrameNone, 0},
        {"ISO", "DftBalloon", line, KOVMirroringNone, 0, KOVFrameNone, 0},
        {"ANSI", "DrwText", lines, KOVMirroringNone, 30, KOVFrameNone, 2}, // at the first line
        {"ASME", "DrwText", lines, KOVMirroringHorizontal, 0, KOVFrameNone, 0},
    };
    for (const auto& each : Cases) {
        // The index of the case, by which a failure can be traced to its row.
        SCOPED_TRACE(&each - Cases);
        // The standard is set before the text is added, so that the text is made under it, and for
        // each case anew, because it stays current in the container.
        KOVIDftStandardManager_var(container_)
            ->SetCurrentStandard(
                new KOVDrwStandard(KOVGetHostText("standards/" + std::string(each.standard) + ".txt")));
        const KOVISpecObject_var text = Place(Add(each.type), each.string);
        const KOVIDrwTextProperties_var properties = text;
        properties->SetMirroring(each.mirroring);
        if (each.frame) properties->SetFrameType(each.frame), properties->SetFrameMargin(5, 1);
        KOVIDrwText_var(text)->SetOrientation(each.angle);
        KOVIDftElementWithLeader_var(text)->SetExtendedLeaderAnchorPointsAvailability(true);
        const KOVIDrwLeader_var leader = Hang(text, {50, 70}, each.anchor);
        ExpectDrawnFromItsStart(text, leader);
        // The number that was asked for stays stored even where the frame lacks that point and the
        // leader starts at another one, as with 9 on a rectangle.
        EXPECT_EQ(leader->GetStoredAnchorPoint(), each.anchor);
    }
}

/// An annotation of any kind, however it is turned, mirrored, scaled and framed, in any view or in symbols there.
class AnyAnnotation {
public:
    // Each choice draws from one generator, so a seed that fails can be run again by itself. A
    // choice that is added or taken away shifts those after it and gives the seeds other
    // annotations.
    AnyAnnotation(const KOVISpecObject_var& view, unsigned seed) : random_(seed)
    {
        KOVISpecAttrAccess_var(view)->SetDouble(KOVKeySetDraftCatalog::ViewAngle, Pick({0., 0., 0.5, KOVPIBY2}));
        KOVISpecObject_var place = view;
        // Three of the five values are 0, so most annotations stand in the view itself. Otherwise
        // each round puts a symbol into the content of the last one, and since each is arranged
        // too, their turns, scales and mirrorings add up.
        for (int depth = Pick({0, 0, 0, 1, 2}); depth > 0; --depth) {
            const KOVIAnn2DSymbol_var symbol = MakeSymbol(place);
            Arrange(symbol);
            place = symbol->GetContent();
        }
        feature_ = Make(place);
        // Feature and element are two interfaces of one object. The leader comes last, when the
        // annotation has its final place and shape.
        Arrange(feature_);
        element_ = feature_;
        element_->SetExtendedLeaderAnchorPointsAvailability(Pick({false, true}));
        element_->SetBlankingLeaderOnBBoxMode(false);
        AddLeader();
    }
    const KOVISpecObject_var& GetFeature() const { return feature_; }
    const KOVIDftElementWithLeader_var& GetElement() const { return element_; }
    const KOVIDrwLeader_var& GetLeader() const { return leader_; }

private:
    // A value that is repeated in the list is picked more often. The list must not be empty, as
    // the remainder is taken by its size.
    template <class T> T Pick(std::initializer_list<T> values) { return values.begin()[random_() % values.size()]; }
    // A whole number from 0 to limit - 1; limit must be above 0.
    double PickNumber(int limit) { return int(random_() % unsigned(limit)); }
    KOVMathPoint2D PickPlace() { return {PickNumber(50), PickNumber(50)}; }

    KOVIAnn2DSymbol_var MakeSymbol(const KOVISpecObject_var& place)
    {
        KOVIAnn2DSymbol_var symbol;
        EXPECT_EQ(KOVIAnnBaseFactory_var(place)->CreateSymbolFromReference(nullptr, PickPlace(), symbol), S_OK);
        // A symbol made without a reference gets a rectangle of 10 by 4. It lies off the origin,
        // so a turn or mirroring about the wrong point moves it visibly.
        KOVDrawingGeometry(symbol->GetContent()).AddPolyline({{1, 2}, {11, 2}, {11, 6}, {1, 6}}, true);
        return symbol;
    }
    KOVISpecObject_var Make(const KOVISpecObject_var& place)
    {
        const KOVIAnnBaseFactory_var factory = place;
        // Drawn before the kind is chosen, so that each kind uses up the same numbers for its
        // place.
        const KOVMathPoint2D position = PickPlace();
        KOVIDftBalloon_var balloon;
        KOVIDrwTable_var table;
        switch (random_() % 6) {
        case 0:
        case 1:
            return factory->CreateDrwText(position.GetX(), position.GetY(), Pick({"bush", "bush\nof steel\n7"}));
        case 2:
            factory->CreateDftBalloon({1, 2}, position, "12", balloon);
            // The balloon brings a leader of its own. It goes, so that the one from AddLeader is
            // the one that the tests find and measure.
            KOVIDrwEltWithLeader_var(balloon)->RemoveLeader(1);
            return balloon;
        case 3:
            factory->CreateTable(position, 2, 3, {"a", "b", "c", "d", "e", "f"}, table);
            return table;
        case 4:
            return MakeSymbol(place);
        default:
            const KOVIAnn2DSymbol_var symbol = MakeSymbol(place);
            const KOVIAnnBaseFactory_var inside = symbol->GetContent();
            KOVBaseUnknown_var master;
            // The leader then hangs on what is inside the symbol, so a master text is arranged as
            // well and its turn comes on top of that of the symbol.
            if (Pick({false, true})) {
                inside->CreateTable({1, 2}, 1, 2, {"a", "b"}, table);
                master = table;
            } else {
                master = inside->CreateDrwText(2, 3, "master");
                Arrange(master);
            }
            symbol->SetMaster(master.GetObject());
            return symbol;
        }
    }
    // Works for each kind, as an interface that the annotation lacks gives a null handle and the
    // step is left out: a symbol alone is scaled, a balloon stops before mirroring and frames, and
    // a table is mirrored but gets no frame.
    void Arrange(const KOVIDrwAnnotationComponent_var& annotation)
    {
        const KOVIDrwTextProperties_var properties = annotation;
        if (const KOVIAnn2DSymbol_var symbol = annotation) {
            const double scale = Pick({0.5, 1., 2.});
            symbol->SetScale(scale, scale);
        }
        annotation->SetOrientationReference(Pick({0, 1}));
        annotation->SetOrientation(Pick({0, 0, 30, 90, 200}));
        properties->SetScaleMode(Pick({KOVScaleNotApplied, KOVScaleApplied}));
        if (KOVIDftBalloon_var(annotation)) return;
        properties->SetMirroring(Pick(
            {KOVMirroringNone, KOVMirroringVertical, KOVMirroringHorizontal, KOVMirroringBoth, KOVMirroringAutoFlip}));
        if (!KOVIDrwTable_var(annotation))
            properties->SetFrameType(Pick({KOVFrameNone, KOVFrameNone, KOVFrameRectangle, KOVFrameCircle,
                                           KOVFrameTriangle, KOVFrameRightFlag, KOVFrameOblong}));
    }
    void AddLeader()
    {
        // The head falls somewhere between about -100 and 100 in both directions. The odd
        // fractions keep it off the whole numbers from PickPlace.
        const KOVMathPoint2D head(PickNumber(200) - 99.877, PickNumber(200) - 99.544);
        KOVIDrwEltWithLeader_var(feature_)->AddLeader(0, head, KOVSymbolNone, leader_);
        // Some annotations have no anchor point 5, so the seeds also try a number that has to be
        // replaced.
        leader_->SetAnchorPoint(Pick({0, 0, 1, 2, 5}));
        if (Pick({false, true})) leader_->AddPoint(1, head.GetX() + PickNumber(50), head.GetY() + PickNumber(50));
    }

    std::mt19937 random_;
    KOVISpecObject_var feature_;
    KOVIDftElementWithLeader_var element_;
    KOVIDrwLeader_var leader_;
};

TEST_F(LeaderStart, IsWhereAnyAnnotationIsDrawn)
{
    // Held by the test for all seeds, though it is attached halfway: the first 120 annotations are
    // built with no viewpoint attached here, the others with one, and both must give the same
    // start.
    const KOV2DViewpoint_var viewpoint(new KOV2DViewpoint);
    for (unsigned seed = 0; seed < 240; ++seed) {
        SCOPED_TRACE(seed);
        if (seed == 120) KOVVisManager::GetVisManager()->AttachTo(sheet_.GetObject(), viewpoint); // somebody looks
        constexpr double scales[] = {1, 0.1, 2, 10, 0.5};
        const KOVISpecObject_var view = drawing_->CreateView(sheet_, "View", 100, 100, scales[seed % 5]);
        const AnyAnnotation annotation(view, seed);
        const KOVIDrwLeader_var& leader = annotation.GetLeader();
        // Takes the start that is expected and looks for it in the picture and in the model after
        // an update. The model may differ by 0.01 and the picture by 0.02, as its points are of
        // single precision and go through a matrix.
        auto expectDrawnFrom = [&](const KOVMathPoint2D& start) {
            sheet_->Update();
            const Points line = GetDrawnLine(annotation.GetFeature(), leader->GetPoint(1));
            // A leader without a break has one point and its start at 2 in the drawn line; with a
            // break it has two points and its start at 3.
            EXPECT_LT(line.GetAt(leader->GetNbPoints() + 1).DistanceTo(start), 0.02);
            EXPECT_LT(leader->GetPoint(0).DistanceTo(start), 0.01);
        };
        // The start is read before the update inside the function, so this also shows that the
        // update leaves it in place.
        expectDrawnFrom(leader->GetPoint(0));

        // It goes where it is pulled, and stays there while the annotation slides.
        int number = 0;
        bool isStored = false;
        KOVMathPoint2D anchor;
        // Gives the number of the anchor point in use, also where 0 is stored and the element
        // chose. Its place is needed to pull the start straight away from it.
        leader->GetAnchorPoint(number, isStored);
        annotation.GetElement()->GetAnchorPoint(number, anchor);
        const KOVMathVector2D direction = (leader->GetPoint(0) - anchor).Normalize();
        // Where the start lies on the anchor point there is no direction to pull in, so the rest
        // is left out for this seed.
        if (direction != KOVMathVector2D()) {
            // The start goes to 7 from the anchor point on the same straight line, so its distance
            // changes but not the side on which it lies.
            const KOVMathPoint2D pulled = anchor + direction * 7;
            leader->SetPoint(0, pulled.GetX(), pulled.GetY());
            expectDrawnFrom(pulled);
            annotation.GetElement()->SlideAlongLeader(2, 3);
            expectDrawnFrom(pulled);
        }
        // Each seed has a view of its own, which is taken away so that the sheet does not grow
        // with the seeds and make updates slower.
        sheet_->RemoveComponent(view);
    }
}

/// How far the side at a leader's head is from standing upright on an edge, in radians.
double GetSlant(const KOVIDrwLeader_var& leader, const KOVMathVector2D& edge)
{
    const KOVMathVector2D side = leader->GetPoint(0) - leader->GetPoint(1);
    const double length = side.Norm() * edge.Norm();
    // Rounding can take the quotient just past 1, where asin gives no number, hence the clamp. A
    // side without length has no direction and counts as upright.
    return length > 1e-4 ? std::abs(std::asin(std::clamp(side * edge / length, -1., 1.))) : 0;
}

TEST_F(LeaderStart, StandsUprightOnAnEdge)
{
    for (unsigned seed = 0; seed < 200; ++seed) {
        SCOPED_TRACE(seed);
        const KOVISpecObject_var view = drawing_->CreateView(sheet_, "View", 100, 100, 1);
        const AnyAnnotation annotation(view, seed);
        const KOVIDrwLeader_var& leader = annotation.GetLeader();
        // GetSlant measures from the head to the start, which is the side at the head when there
        // is no break between them.
        if (leader->GetNbPoints() > 1) leader->RemovePoint(2);
        leader->SetAnchorPoint(0);
        // The edge turns by 0.37 radians with each seed, so 17 seeds take it about once round and
        // the later ones fall between the earlier directions.
        const KOVMathVector2D along = KOVMath2x2Matrix::Rotation(seed * 0.37) * KOVMathVector2D(40, 0);
        const KOVMathPoint2D head = leader->GetPoint(1);
        // The edge is drawn where the annotation lives, in the view or in the content of a symbol,
        // so that both use the same coordinates. The head is its middle, which leaves 40 on either
        // side.
        const KOVISpecObject_var place = annotation.GetFeature()->GetFather(),
                                 edge = KOVDrawingGeometry(place).AddLine(head - along, head + along);
        leader->SetAssociativeOrientation(edge.GetObject(),
                                          seed % 2 ? KOVAssProjectingAligned : KOVAssProjectingDefault);
        sheet_->Update();
        EXPECT_LT(GetSlant(leader, along), 0.001);
        const KOVMathPoint2D start = leader->GetPoint(0), end = leader->GetPoint(1);
        // A second build without any change must leave both ends where they are, or the leader
        // would creep with each update.
        annotation.GetFeature()->Build();
        EXPECT_LT(leader->GetPoint(0).DistanceTo(start), 1e-4);
        EXPECT_LT(leader->GetPoint(1).DistanceTo(end), 1e-4);
        sheet_->RemoveComponent(view);
    }
}

TEST_F(LeaderStart, LeavesAnAnnotationWhereItWasPutAcrossAnEdge)
{
    const KOVMathVector2D along(0, 200);
    // These are applied one after the other to the same annotation and depend on their order: the
    // break that is taken away is the one added just before, and the extended anchor points are
    // switched on before they are switched off.
    const struct {
        const char* name;
        std::function<void(const KOVIDrwAnnotation_var&, const KOVIDrwLeader_var&)> change;
    } changes[] = {
        {"put", [](auto& annotation, auto&) { annotation->SetPosition(17, 9); }},
        {"moved", [](auto& annotation, auto&) { annotation->Move(-8, 5); }},
        {"turned", [](auto& annotation, auto&) { annotation->SetOrientation(40); }},
        {"break added", [](auto&, auto& leader) { leader->AddPoint(1, 70, 11); }},
        {"break taken away", [](auto&, auto& leader) { leader->RemovePoint(2); }},
        {"other anchor", [](auto&, auto& leader) { leader->SetAnchorPoint(1); }},
        {"longer shoulder",
         [](auto& annotation, auto&) { KOVIDftElementWithLeader_var(annotation)->SetAnchorDelta(0, 9); }},
        {"more anchor points",
         [](auto& annotation, auto&) {
             KOVIDrwEltWithLeader_var(annotation)->SetExtendedLeaderAnchorPointsAvailability(true);
         }},
        {"fewer anchor points",
         [](auto& annotation, auto&) {
             KOVIDrwEltWithLeader_var(annotation)->SetExtendedLeaderAnchorPointsAvailability(false);
         }},
    };
    for (unsigned seed = 0; seed < 60; ++seed) {
        const KOVISpecObject_var view = drawing_->CreateView(sheet_, "View", 100, 100, 1);
        const AnyAnnotation any(view, seed);
        const KOVIDrwAnnotation_var annotation = any.GetFeature();
        const KOVIDrwLeader_var& leader = any.GetLeader();
        // An annotation may come with a break at point 2. It goes first, so that the break added
        // below becomes point 2 in each run.
        if (leader->GetNbPoints() > 1) leader->RemovePoint(2);
        const KOVMathPoint2D head = leader->GetPoint(1);
        const KOVISpecObject_var edge =
            KOVDrawingGeometry(any.GetFeature()->GetFather()).AddLine(head - along, head + along);
        // In this mode the annotation follows the edge, so each later build is tempted to move it.
        // The test asks that it do so when the edge moves and not when the annotation was changed
        // by hand.
        leader->SetAssociativeOrientation(edge.GetObject(), KOVAssProjectingAligned);
        sheet_->Update();
        for (const auto& each : changes) {
            SCOPED_TRACE(std::to_string(seed) + " " + each.name);
            each.change(annotation, leader);
            double formerX = 0, formerY = 0, x = 0, y = 0;
            // Read after the change but before the build, so it is the place that the change
            // itself gave: (17, 9) after the first one. The build and the update have to keep it.
            annotation->GetPosition(formerX, formerY);
            any.GetFeature()->Build();
            sheet_->Update();
            annotation->GetPosition(x, y);
            EXPECT_NEAR(x, formerX, 1e-3);
            EXPECT_NEAR(y, formerY, 1e-3);
        }
        // It still goes with the edge.
        double formerX = 0, formerY = 0, x = 0, y = 0;
        annotation->GetPosition(formerX, formerY);
        // The edge is upright and the leader stands across it, so a shift of 6 in x reaches the
        // annotation in full.
        KOVDrawingGeometry::Move(edge, {6, 0});
        sheet_->Update();
        annotation->GetPosition(x, y);
        EXPECT_NEAR(x, formerX + 6, 1e-3) << seed;
        sheet_->RemoveComponent(view);
    }
}

TEST_F(LeaderStart, TakesAnAnnotationAlongThatIsTurnedByTheSameEdge)
{
    const KOVISpecObject_var edge = geometry_.AddLine({150, -500}, {150, 500}), text = Place(Add("DrwText"), "bush");
    const KOVIDrwLeader_var leader = Hang(text, {150, 20}, 2);
    // The edge acts on the text twice, turning it and pulling it by its leader. The start must
    // still move by 7 in all, not by some other amount because the turn and the pull are worked
    // out one after the other.
    EXPECT_EQ(KOVIDrwAnnotation_var(text)->SetAssociativeOrientation(edge.GetObject(), {}), S_OK);
    EXPECT_EQ(leader->SetAssociativeOrientation(edge.GetObject(), KOVAssProjectingAligned), S_OK);
    // Settles turn and place first, so that the start taken next changes by the move of the edge
    // and nothing else.
    sheet_->Update();
    const KOVMathPoint2D start = leader->GetPoint(0);
    KOVDrawingGeometry::Move(edge, {7, 0});
    sheet_->Update();
    EXPECT_LT(leader->GetPoint(0).DistanceTo(start + KOVMathVector2D(7, 0)), 1e-3);
}

TEST_F(LeaderStart, MovesATextThoughTheApplicationDeletesAnotherLeaderMeanwhile)
{
    const KOVISpecObject_var edge = geometry_.AddLine({150, -500}, {150, 500}), text = Place(Add("DrwText"), "bush");
    // The extension brings the application into the update, where it runs what ApplicationDoes
    // holds.
    KOVIOsmExtendable_var(text)->AddExtension(Make(GetApplicationType()));
    const KOVIDrwLeader_var leader = Hang(text, {150, 20}, 2), other = Hang(text, {40, 70}, 1);
    leader->SetAssociativeOrientation(edge.GetObject(), KOVAssProjectingAligned);
    sheet_->Update();
    const KOVMathPoint2D start = leader->GetPoint(0);
    KOVDrawingGeometry::Move(edge, {7, 0});
    // Runs in the middle of the update that moves the text, while its leaders are being worked on.
    // It may be called more than once, so it looks whether the leader is still there; the handle
    // turns null when its object is deleted.
    ApplicationDoes = [&] {
        if (!other.IsNull()) KOVAnnModelToolbox::DeleteSpec(other.GetObject());
    };
    sheet_->Update();
    // The function refers to variables of this test, so it has to go before they do.
    ApplicationDoes = nullptr;
    EXPECT_TRUE(other.IsNull());
    EXPECT_LT(leader->GetPoint(0).DistanceTo(start + KOVMathVector2D(7, 0)), 1e-3);
}

TEST_F(LeaderStart, GetsLongerWhereSomethingElseHoldsItsAnnotation)
{
    const KOVISpecObject_var edge = geometry_.AddLine({150, -500}, {150, 500}), hole = geometry_.AddCircle({90, 30}, 5),
                             slope = geometry_.AddLine({50, 0}, {130, 40}), text = Place(Add("DrwText"), "bush");
    const KOVIDrwAnnotation_var annotation = text;
    const KOVIDrwLeader_var leader = Hang(text, {150, 20}, 2);
    EXPECT_EQ(leader->SetAssociativeOrientation(edge.GetObject(), KOVAssProjectingAligned), S_OK);
    // Updates before it reads, so a call right after a change gives the place that follows from
    // it.
    auto getPosition = [&] {
        KOVMathPoint2D position;
        sheet_->Update();
        KOVIDftAnnotation_var(text)->GetPosition(position);
        return position;
    };
    // The text now belongs to the hole and keeps its distance of (10, -10) from the centre: the
    // hole goes to (85, 33) and the text to (95, 23). The leader may not pull it back towards the
    // edge.
    EXPECT_EQ(annotation->SetAssociativePosition(hole.GetObject(), 0, true, {}, {}), S_OK);
    KOVDrawingGeometry::Move(hole, {-5, 3});
    EXPECT_LT(getPosition().DistanceTo({95, 23}), 1e-3);

    // The text may now slide along this line, which rises by 40 over 80. It can follow the edge
    // only as far as it stays on y = (x - 50) / 2, and the leader makes up for the rest.
    EXPECT_EQ(annotation->SetAssociativePosition(slope.GetObject(), 0, false, {}, {}), S_OK);
    KOVDrawingGeometry::Move(edge, {9, 0});
    const KOVMathPoint2D position = getPosition();
    EXPECT_NEAR(position.GetY(), (position.GetX() - 50) / 2, 1e-3) << "it slides";
    text->Build();
    EXPECT_LT(getPosition().DistanceTo(position), 1e-3);
    // Whatever holds the text, the leader still stands across the upright edge.
    EXPECT_LT(GetSlant(leader, {0, 1}), 1e-4);
}

TEST_F(LeaderStart, StandsUprightBesideOthersThatMoveTheAnnotation)
{
    const KOVISpecObject_var left = geometry_.AddLine({50, -500}, {50, 500}),
                             right = geometry_.AddLine({150, -500}, {150, 500}),
                             below = geometry_.AddLine({-500, -40}, {500, -40}),
                             slanting = geometry_.AddLine({0, 80}, {300, 120});
    // Where the two edges cross, the text can move so that both leaders keep their lengths. Left
    // and right are parallel: when one of them moves away, no place of the text keeps both
    // distances, so the last case asks for right angles alone.
    const struct {
        KOVISpecObject_var edges[2];
        KOVAssProjectingMode first;
        bool keepLengths;
    } cases[] = {{{below, right}, KOVAssProjectingDefault, true},
                 {{below, right}, KOVAssProjectingAligned, true},
                 {{slanting, right}, KOVAssProjectingAligned, true},
                 {{left, right}, KOVAssProjectingAligned, false}};
    for (const auto& each : cases) {
        SCOPED_TRACE(&each - cases);
        const KOVISpecObject_var text = Place(Add("DrwText"), "bush");
        KOVIDrwLeader_var leaders[2];
        double lengths[2];
        KOVMathVector2D along[2];
        // One after the other with an update between, so the second leader is attached to a text
        // that the first has already moved.
        for (int i : {0, 1}) {
            KOVMathPoint2D start, end;
            KOVIDifLine_var(each.edges[i])->GetEndPoints(start, end);
            along[i] = end - start;
            leaders[i] = Hang(text, {100, 20}, 1 + i);
            leaders[i]->SetAssociativeOrientation(each.edges[i].GetObject(), i ? KOVAssProjectingAligned : each.first);
            sheet_->Update();
        }
        // Measured when both are attached, because the second one may have moved the text under
        // the first.
        for (int i : {0, 1}) lengths[i] = leaders[i]->GetPoint(0).DistanceTo(leaders[i]->GetPoint(1));
        // The second edge is the same line in each case and is not put back, so each case starts
        // 11 further to the right than the one before.
        KOVDrawingGeometry::Move(each.edges[1], {11, 0});
        sheet_->Update();
        for (int i : {0, 1}) {
            EXPECT_LT(GetSlant(leaders[i], along[i]), 1e-4);
            // The second leader is aligned in each case. The first has to keep its length only if
            // it is aligned too.
            if (each.keepLengths && (i || each.first == KOVAssProjectingAligned)) {
                EXPECT_NEAR(leaders[i]->GetPoint(0).DistanceTo(leaders[i]->GetPoint(1)), lengths[i], 0.01);
            }
        }
        const KOVMathPoint2D start = leaders[0]->GetPoint(0);
        text->Build();
        ExpectNear(leaders[0]->GetPoint(0), start);
        view_->RemoveComponent(text);
    }
}

TEST_F(LeaderStart, IsOutsideTheMasterOfASymbolThatADittoTurnsOver)
{
    const KOVISpecObject_var detail = drawing_->CreateView(sheet_, "Detail", 200, 40, 1, "DrwDetail");
    KOVIAnn2DSymbol_var symbol;
    KOVIAnnBaseFactory_var(detail)->CreateSymbolFromReference(nullptr, {10, 20}, symbol);
    const KOVIDrwText_var master = KOVIAnnBaseFactory_var(symbol->GetContent())->CreateDrwText(2, 3, "master");
    // The master turns itself over to stay readable, so the side on which the leader leaves it
    // depends on how the ditto is placed.
    KOVIDrwTextProperties_var(master)->SetMirroring(KOVMirroringAutoFlip);
    symbol->SetMaster(master.GetObject());
    Hang(symbol, {90, 20}, 0);
    // The ditto starts unturned and gets its place in the loop, so one object goes through all 144
    // pairs of angles.
    const KOVISpecObject_var ditto = KOVDrawingDitto::Create(view_, detail, {KOVMath2x2Matrix(), KOVMathVector2D()});
    for (int angle = 0; angle < 360; angle += 30)
        for (int turn = 0; turn < 360; turn += 30) {
            SCOPED_TRACE(std::to_string(angle) + " in a mirrored ditto at " + std::to_string(turn));
            master->SetOrientation(angle);
            // Turns y over. It stands to the right of the rotation in the product below, so points
            // are mirrored first and then turned.
            const KOVMath2x2Matrix mirror({1, 0}, {0, -1});
            KOVDrawingDitto::Place(ditto,
                                   {KOVMath2x2Matrix::Rotation(turn * KOVDegreeToRadian) * mirror, KOVMathVector2D()});
            sheet_->Update();
            Points line;
            KOVMathPoint2D centre;
            // Walks down the picture and collects the leader's line and the middle of the text in
            // the coordinates of the outermost rep. It is a std::function because a lambda cannot
            // call itself by name, and it takes the matrix by value, so what one branch multiplies
            // in does not reach its neighbours.
            const std::function<void(const KOVRep_var&, KOV3x3Matrix)> find = [&](const KOVRep_var& rep,
                                                                                  KOV3x3Matrix matrix) {
                auto place = [&matrix](const KOVMathPoint2Df& point) {
                    const KOVMathPoint2Df placed = matrix * point;
                    return KOVMathPoint2D(placed.x, placed.y);
                };
                if (auto* leader = KOVSysDynamicCast<KOVDrwLeaderRep>(rep.GetObject())) {
                    for (const auto& point : KOVSysDynamicCast<KOV2DLineGP>(leader->GetGP(0).GetObject())->GetPoints())
                        line.Append(place(point));
                } else if (auto* bag = KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject())) {
                    // The matrix of the bag goes on the right, as it applies to the points before
                    // those of the bags around it.
                    matrix = matrix * bag->GetMatrix();
                    for (const KOVRep_var& child : bag->GetChildren()) find(child, matrix);
                } else if (rep->IsAKindOf("KOVDrwComplexTextRep")) {
                    const auto box = KOVSysDynamicCast<KOV2DRep>(rep.GetObject())->GetBoundingElement();
                    centre = place({(box.xmin + box.xmax) / 2, (box.ymin + box.ymax) / 2});
                }
            };
            find(KOVI2DGeoVisu_var(ditto)->BuildRep(), {});
            // Head, start and anchor point. A second leader in the picture would add its points to
            // the same list and fail here.
            ASSERT_EQ(line.Size(), 3);
            // The straight piece must lead away from the middle of the text. With the middle at 0
            // and the anchor point at 5, a start at 8 gives 3 * 5 and passes, while one at 2 would
            // run through the letters and give -3 * 5.
            EXPECT_GT((line[2] - line[3]) * (line[3] - centre), 0);
        }
}

TEST_F(LeaderStart, HasAStraightPieceOfUsualLengthOnTheSheetUntilItIsPulled)
{
    for (const double scale : {0.1, 1., 10.})
        for (const KOVDrwScaleMode mode : {KOVScaleNotApplied, KOVScaleApplied}) {
            const KOVISpecObject_var view = drawing_->CreateView(sheet_, "View", 100, 100, scale);
            const KOVIDrwText_var text = KOVIAnnBaseFactory_var(view)->CreateDrwText(10, 20, "bush");
            KOVIDrwTextProperties_var(text)->SetScaleMode(mode);
            const KOVIDftElementWithLeader_var element = text;
            const KOVIDrwLeader_var leader = Hang(text, {500, 20}, 2), other = Hang(text, {-500, 20}, 1);
            // The straight piece in units of the view. At a scale of 0.1 it has to be 30 long to
            // be 3 on the sheet.
            auto getLength = [&](const KOVIDrwLeader_var& of) {
                KOVMathPoint2D anchor;
                element->GetAnchorPoint(of->GetStoredAnchorPoint(), anchor);
                return of->GetPoint(0).DistanceTo(anchor);
            };
            EXPECT_NEAR(getLength(leader) * scale, 3, 1e-4);
            // A pull to 3 gives the usual length at a scale of 1 but still counts as pulled, which
            // shows when the scale changes below. The other leader is untouched and must not take
            // over the length.
            for (const double pulled : {7., 3.}) {
                KOVMathPoint2D anchor;
                element->GetAnchorPoint(2, anchor);
                leader->SetPoint(0, anchor.GetX() + pulled, anchor.GetY());
                EXPECT_NEAR(getLength(leader), pulled, 1e-4);
                EXPECT_NEAR(getLength(other) * scale, 3, 1e-4);
            }
            // Doubling the scale halves the unpulled piece in the view, from 30 to 15 at a first
            // scale of 0.1, while the pulled one stays at 3.
            KOVIDftViewPositioning_var(view)->SetPositioning(100, 100, 0, 2 * scale);
            EXPECT_NEAR(getLength(leader), 3, 1e-4) << "in the units of the view, like what it was pulled to";
            EXPECT_NEAR(getLength(other) * 2 * scale, 3, 1e-4);
        }
}

TEST_F(LeaderStart, IsFarFromAHeadThatKeepsItsSizeOnTheSheet)
{
    for (const double scale : {0.01, 1., 10.}) {
        const KOVISpecObject_var view = drawing_->CreateView(sheet_, "View", 100, 100, scale);
        const KOVIAnnBaseFactory_var factory = view;
        const KOVIDrwText_var text = factory->CreateDrwText(10, 20, "bush");
        KOVIDrwTextProperties_var(text)->SetScaleMode(KOVScaleApplied);
        KOVIAnn2DSymbol_var symbol;
        factory->CreateSymbolFromReference(nullptr, {10, 20}, symbol);
        KOVDrawingGeometry(symbol->GetContent()).AddLine({0, 0}, {90, 50});
        // The scale of the symbol shrinks its drawing to a tenth, but not the arrow of its leader.
        symbol->SetScale(0.1, 0.1);
        for (const KOVISpecObject_var& annotation : {KOVISpecObject_var(text), KOVISpecObject_var(symbol)}) {
            KOVIDrwLeader_var leader;
            KOVIDrwEltWithLeader_var(annotation)->AddLeader(0, {500, 20}, KOVSymbolFilledArrow, leader);
            const KOVRep_var rep = KOVI2DGeoVisu_var(annotation)->BuildRep();
            auto* bag = KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject());
            // Children count from 1, so this is the last one, where the leader is expected.
            auto* drawn = KOVSysDynamicCast<KOVDrwLeaderRep>(bag->GetChildren()[bag->GetChildren().Size()].GetObject());
            ASSERT_TRUE(drawn);
            // The distance between the images of these two points is the scale of the bag; its
            // shift drops out in the difference.
            const KOVMathPoint2Df zero = bag->GetMatrix() * KOVMathPoint2Df{0, 0},
                                  one = bag->GetMatrix() * KOVMathPoint2Df{1, 0};
            const double length = KOVSysDynamicCast<KOV2DArrowSymbolGP>(drawn->GetGP(1).GetObject())->GetLength();
            // Length in the bag, times the scale of the bag, times that of the view, gives the
            // size on the sheet, the same for views from 0.01 to 10.
            EXPECT_NEAR(length * std::hypot(one.x - zero.x, one.y - zero.y) * scale, 3.447, 0.01);
        }
    }
}

TEST_F(LeaderStart, IsTheLeftOfTwoEquallyNearAnchorPoints)
{
    for (const int angle : {0, 30, 135, 200})
        for (const KOVDrwMirroringDefinition mirroring : {KOVMirroringNone, KOVMirroringHorizontal}) {
            SCOPED_TRACE(angle + mirroring);
            const KOVISpecObject_var text = Place(Add("DrwText"), "bush");
            KOVIDrwTextProperties_var(text)->SetMirroring(mirroring);
            KOVIDrwText_var(text)->SetOrientation(angle);
            Points anchors;
            KOVRawCollint kinds;
            KOVIDrwEltWithLeader_var(text)->GetLeaderAnchorPoints(anchors, kinds);
            ASSERT_EQ(anchors.Size(), 2);
            const KOVMathVector2D along = anchors[2] - anchors[1], across(-along.GetY(), along.GetX());
            // The head lies on the perpendicular through the middle between both points, so they
            // are equally far from it, and rounding alone must not decide which one is taken. Left
            // is meant as the text reads, which is why the answer is 1 at 135 and 200 degrees too.
            const KOVIDrwLeader_var leader = Hang(text, anchors[1] + along * 0.5 - across * 3, 0);
            // Both start with values that would fail the checks, so a call that sets neither does
            // not pass.
            int number = 0;
            bool isStored = true;
            leader->GetAnchorPoint(number, isStored);
            EXPECT_EQ(number, 1);
            EXPECT_FALSE(isStored);
            ExpectDrawnFromItsStart(text, leader);
        }
}

TEST_F(LeaderStart, IsNearWhereItsTableLacksTheAnchorPoint)
{
    KOVIDrwTable_var table;
    KOVIAnnBaseFactory_var(view_)->CreateTable({10, 90}, 2, 3, {"a", "b", "c", "d", "e", "f"}, table);
    KOVIDftElementWithLeader_var(table)->SetExtendedLeaderAnchorPointsAvailability(false);
    // Point 9 belongs to the extended ones, which are switched off here, so model and picture have
    // to agree on another.
    ExpectDrawnFromItsStart(table, Hang(table, {400, 10}, 9));
}

// The text comes from the text factory and not through Place, so its setting for lines across the
// letters stays as the factory made it.
TEST_F(LeaderStart, LeavesTheLettersOfANewTextFree)
{
    KOVBaseUnknown_var text;
    ASSERT_EQ(KOVIAnnTextFactory_var(view_)->CreateText({50, 60}, text), S_OK);
    KOVIDrwText_var(text)->SetStringAt("bush", 0, 0);
    const KOVIDrwLeader_var leader = Hang(text, {50, 30}, 2);
    leader->AddPoint(1, 52, 75); // through the letters
    const Points line = GetDrawnLine(text, {50, 30});
    ASSERT_GE(line.Size(), 2);
    // Without the cut, the second point of the line would be the break at y = 75, above the text.
    EXPECT_LT(line[2].GetY(), 61) << "it ends below them";
}

TEST_F(LeaderStart, LiesOnTheLeaderThatItHangsOn)
{
    const KOVISpecObject_var text = Place(Add("DrwText"), "bush");
    const KOVIDrwLeader_var leader = Hang(text, {50, 70}, 1);
    leader->AddPoint(1, 60, 40);
    // A leader can carry others, and the anchor then counts its points: 0 is its start and 2 its
    // break at (60, 40), while 5, which it lacks, leads to its head at (50, 70). The heads differ
    // so that GetDrawnLine can tell the lines apart.
    const KOVIDrwLeader_var atStart = Hang(leader, {51, 80}, 0), atItsStart = Hang(atStart, {52, 80}, 0),
                            atBend = Hang(leader, {53, 80}, 2), beyond = Hang(leader, {54, 80}, 5);
    ExpectNear(atStart->GetPoint(0), leader->GetPoint(0));
    ExpectNear(atItsStart->GetPoint(0), leader->GetPoint(0));
    ExpectNear(atBend->GetPoint(0), {60, 40});
    ExpectNear(beyond->GetPoint(0), {50, 70});
    KOVMathPoint2D start;
    // The other interface works out the same point and has to follow the chain of leaders as well.
    EXPECT_EQ(KOVIDftLeader_var(atStart)->GetPoint(0, start), S_OK);
    ExpectNear(start, leader->GetPoint(0));
    for (const KOVIDrwLeader_var& each : {atStart, atItsStart, atBend, beyond}) ExpectDrawnFromItsStart(text, each);
}

TEST_F(LeaderStart, IsBuiltOnceInAnUpdateHoweverDeepItHangs)
{
    const KOVISpecObject_var hole = geometry_.AddCircle({160, 60}, 5);
    KOVIDrwLeader_var leader = AddLeader(1, {50, 70});
    // Each leader hangs on the head of the one before, so the last depends on 20 others. If each
    // asked twice for the one below it, the work would double at every step and reach about a
    // million builds.
    for (int i = 0; i < 20; ++i) leader = Hang(leader, {60. + i, 70}, 1);
    leader->SetAssociativePosition(hole.GetObject(), {}, {});
    Listen(note_);
    for (int change : {1, 2}) {
        // Empties the log of what came before, so that it holds this update alone. Its length
        // stands for the number of builds.
        TakeLog();
        note_->Update();
        const std::string heard = TakeLog();
        EXPECT_LT(heard.size(), 200u) << change << ": " << heard.substr(0, 200);
        EXPECT_TRUE(note_->IsUpToDate());
        KOVDrawingGeometry::Move(hole, {3, 4});
    }
    // The loop moves the hole after its last update, so one more is needed. Two moves of (3, 4)
    // take the centre from (160, 60) to (166, 68), and the head lies on the radius of 5.
    note_->Update();
    EXPECT_NEAR(leader->GetPoint(1).DistanceTo({166, 68}), 5, 1e-6) << "on the circle, which moved twice";
}

} // namespace
