// The free arrows of a drawing.
#include "KOVAssProjectingMode.h"
#include "KOVCheck.h"
#include "KOVDrwArrowFactory.h"
#include "KOVDrwLeaderRep.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAlias.h"
#include "KOVIAnnArrowExtremity.h"
#include "KOVIDftArrow.h"
#include "KOVIDftArrowModel.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDftElementWithStandard.h"
#include "KOVIDftElementWithStyle.h"
#include "KOVIDftLeader.h"
#include "KOVIDftStyle.h"
#include "KOVIDrwAnnotationEditor.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwLeaderModel.h"
#include "KOVIDrwStandard.h"
#include "KOVIInstance.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIType.h"
#include "KOVIVisProperties.h"
#include "KOVKeysDftArrow.h"
#include "KOVKeysDrwLeader.h"
#include "KOVKeysView.h"
#include "KOVSymbolType.h"
#include "KOVUnicodeString.h"
#include "TestDrawing.h"
#include "TestStyle.h"

namespace {

namespace Keys = KOVKeySetDraftCatalog;
using Points = KOVListValKOVMathPoint2D;

// Creates free arrows in a view, then ties, reshapes, styles, draws and deletes them, and reads
// the outcome back through the interfaces of the same feature. Create is the usual way in: it
// calls KOVDrwArrowFactory on view_ with a fixed head and tail, and the tests change what it
// returns. Moving an element only marks the arrow as out of date, so Update has to run before the
// points or the representation are compared. Where a call is refused or something is deleted, the
// number of features in container_ shows whether ties or half-made arrows were left behind.
class Arrow : public TestDrawing {
protected:
    // The line runs from the head at (30, 40) to the tail at (70, 10), so it is 50 long and falls
    // 3 for every 4 to the right; the expected numbers below rest on this. A failed creation is
    // reported but doesn't stop the test, and the caller then gets an empty arrow.
    KOVIDftArrow_var Create(KOVSymbolType headSymbol = KOVSymbolOfStyle, KOVSymbolType tailSymbol = KOVSymbolOfStyle,
                            const KOVISpecObject_var& headElement = nullptr,
                            const KOVISpecObject_var& tailElement = nullptr)
    {
        KOVIDftArrow_var arrow;
        EXPECT_EQ(KOVDrwArrowFactory(view_.GetObject())
                      .CreateDftArrow({30, 40}, {70, 10}, arrow, headSymbol, tailSymbol, headElement.GetObject(),
                                      tailElement.GetObject()),
                  S_OK);
        return arrow;
    }
    static Points GetPoints(const KOVIDftArrow_var& arrow)
    {
        Points points;
        EXPECT_EQ(arrow->GetPoints(points), S_OK);
        return points;
    }
    // The extremity number is 1 for the head and 0 for the tail, while points are numbered from 1
    // at the head. The symbols are returned as plain integers, head first.
    static std::pair<int, int> GetSymbols(const KOVIDftArrow_var& arrow)
    {
        KOVSymbolType head{}, tail{};
        EXPECT_EQ(arrow->GetSymbolType(head, 1), S_OK);
        EXPECT_EQ(arrow->GetSymbolType(tail, 0), S_OK);
        return {head, tail};
    }
};

TEST_F(Arrow, IsMadeInTheLookOfItsStyle)
{
    const KOVIDftArrow_var arrow = Create();
    const KOVISpecObject_var feature = arrow;
    EXPECT_EQ(GetPoints(arrow), (Points{{30, 40}, {70, 10}}));
    // Nobody chose a symbol here: KOVSymbolOfStyle is resolved when the arrow is made, to 17 at
    // the head and 0 at the tail.
    EXPECT_EQ(GetSymbols(arrow), std::pair(17, 0));
    EXPECT_TRUE(feature->GetFather() == view_ && feature->IsUpToDate());
    int version = 0;
    KOVIDrwLeaderModel_var(arrow)->GetAssocVersion(version);
    EXPECT_EQ(version, 21);
    KOVVisPropertiesValues look, thinAndBlack;
    thinAndBlack.SetColor(0, 0, 0);
    thinAndBlack.SetLineType(1);
    thinAndBlack.SetWidth(1);
    KOVIVisProperties_var(arrow)->GetPropertiesAtt(look, KOVVPAllLineProperties, KOVGeometryLine);
    EXPECT_EQ(look, thinAndBlack);

    // Symbols that are given explicitly win over the style. Automatic is kept as -1 and isn't
    // replaced by a real symbol.
    EXPECT_EQ(GetSymbols(Create(KOVSymbolAutomatic, KOVSymbolSlash)), std::pair(-1, 11));
    const int features = container_->GetNumberOfFeatures();
    // The output variable already holds an arrow and both points are the origin. The call has to
    // fail without adding a feature.
    KOVIDftArrow_var again = arrow;
    EXPECT_EQ(KOVDrwArrowFactory(view_.GetObject())
                  .CreateDftArrow({}, {}, again, KOVSymbolOfStyle, KOVSymbolOfStyle, nullptr, nullptr),
              E_FAIL);
    EXPECT_EQ(container_->GetNumberOfFeatures(), features);
}

TEST_F(Arrow, FollowsTheElementsAtBothEnds)
{
    // The ends snap to the nearest point of their element. The circle of radius 5 around (20, 40)
    // takes the head from (30, 40) to (25, 40), and the line x = 80 takes the tail from (70, 10)
    // to (80, 10).
    const KOVISpecObject_var hole = geometry_.AddCircle({20, 40}, 5), edge = geometry_.AddLine({80, 0}, {80, 50});
    const KOVIDftArrow_var arrow = Create(KOVSymbolOfStyle, KOVSymbolOfStyle, hole, edge);
    EXPECT_EQ(GetPoints(arrow), (Points{{25, 40}, {80, 10}}));
    KOVBaseUnknown_var element;
    EXPECT_EQ(arrow->GetExtremityElement(element, 1), S_OK);
    EXPECT_TRUE(element == hole);
    EXPECT_EQ(arrow->GetExtremityElement(element, 0), S_OK);
    EXPECT_TRUE(element == edge);

    KOVDrawingGeometry::Move(hole, {1, 2});
    KOVDrawingGeometry::Move(edge, {3, 4});
    // The move alone doesn't shift the arrow, it only makes it out of date.
    EXPECT_FALSE(KOVISpecObject_var(arrow)->IsUpToDate());
    KOVISpecObject_var(arrow)->Update();
    // Both ends are carried along with their elements: (25, 40) + (1, 2) and (80, 10) + (3, 4).
    // The tail keeps its place along the edge; projecting the old tail anew would have given (83,
    // 10).
    EXPECT_EQ(GetPoints(arrow), (Points{{26, 42}, {83, 14}}));

    // An end that is tied anew leaves no trace of what held it before.
    const int features = container_->GetNumberOfFeatures();
    // Now the hole holds both ends. The count stays the same because the tie to the edge is
    // replaced and not kept beside the new one.
    EXPECT_EQ(arrow->AttachExtremity(hole.GetObject(), {26, 99}, 0), S_OK);
    EXPECT_EQ(container_->GetNumberOfFeatures(), features);
    view_->RemoveComponent(hole);
    // The broken ties are cleared by the update, not by the removal of the hole, so it must come
    // before the queries and the count.
    KOVISpecObject_var(arrow)->Update();
    EXPECT_EQ(arrow->GetExtremityElement(element, 0), E_FAIL);
    EXPECT_EQ(arrow->GetExtremityElement(element, 5), E_FAIL) << "as of the head";
    EXPECT_EQ(container_->GetNumberOfFeatures(), features - 3) << "the hole and what tied both ends to it";
}

TEST_F(Arrow, KeepsATieThatNoOtherCanReplace)
{
    // Both ends are tied from the start. That is what makes a refused tie leave the points alone
    // here; an end that is free goes to the given point even though the call fails.
    const KOVISpecObject_var hole = geometry_.AddCircle({20, 40}, 5), shapeless = Add("DrwParmLink");
    const KOVIDftArrow_var arrow = Create(KOVSymbolOfStyle, KOVSymbolOfStyle, hole, hole);
    const Points points = GetPoints(arrow);
    for (int end : {0, 1}) {
        EXPECT_EQ(arrow->AttachExtremity(shapeless.GetObject(), {1, 2}, end), E_FAIL);
        // A coordinate that isn't a number is turned down as a bad argument, although the hole
        // itself could be tied to.
        EXPECT_EQ(arrow->AttachExtremity(hole.GetObject(), {NAN, 2}, end), E_INVALIDARG);
    }
    EXPECT_EQ(GetPoints(arrow), points);
}

TEST_F(Arrow, NeedsTwoPointsAndAView)
{
    const int features = container_->GetNumberOfFeatures();
    KOVIDftArrow_var arrow;
    // NaN and infinity are both refused. The one variable is passed to each call and must still be
    // empty at the end, as a failed call hands out no arrow.
    for (const KOVMathPoint2D& tail : {KOVMathPoint2D(NAN, 1), {1, HUGE_VAL}})
        EXPECT_EQ(KOVDrwArrowFactory(view_.GetObject())
                      .CreateDftArrow({30, 40}, tail, arrow, KOVSymbolOfStyle, KOVSymbolOfStyle, nullptr, nullptr),
                  E_INVALIDARG);
    const KOVCheckLog log;
    // The factory accepts a sheet when it is constructed; it is the creation that fails, since an
    // arrow needs a view to lie in.
    EXPECT_EQ(KOVDrwArrowFactory(sheet_.GetObject())
                  .CreateDftArrow({30, 40}, {1, 2}, arrow, KOVSymbolOfStyle, KOVSymbolOfStyle, nullptr, nullptr),
              E_FAIL);
    EXPECT_FALSE(arrow);
    EXPECT_EQ(container_->GetNumberOfFeatures(), features);
}

TEST_F(Arrow, PointsAtItsEdgeFromWhereItsTailWent)
{
    // The mark ends at (20, 10) + (15, -5) = (35, 5) and takes the tail there. The head is the
    // foot of the perpendicular from the tail to the edge y = 50, which is (35, 50), so it depends
    // on the tail's new place and not on its own old one.
    const KOVISpecObject_var edge = geometry_.AddLine({0, 50}, {100, 50}), mark = geometry_.AddPoint({20, 10});
    const KOVIDftArrow_var arrow = Create();
    ASSERT_EQ(KOVIDrwLeader_var(arrow)->SetAssociativeOrientation(edge.GetObject(), KOVAssProjectingAligned), S_OK);
    ASSERT_EQ(arrow->AttachExtremity(mark.GetObject(), {20, 10}, KOVArrowTail), S_OK);
    sheet_->Update();
    KOVDrawingGeometry::Move(mark, {15, -5});
    sheet_->Update();
    EXPECT_EQ(GetPoints(arrow), (Points{{35, 50}, {35, 5}}));
}

TEST_F(Arrow, EndsThatCannotBeTiedGoToThePoint)
{
    const KOVIDftArrow_var arrow = Create();
    const KOVISpecObject_var shapeless = Add("DrwParmLink");
    // E_FAIL says that there is no tie, yet the free end is moved to the given point. Callers
    // can't take this failure to mean that nothing changed.
    EXPECT_EQ(arrow->AttachExtremity(shapeless.GetObject(), {1, 2}, 1), E_FAIL);
    EXPECT_EQ(arrow->AttachExtremity(shapeless.GetObject(), {3, 4}, 0), E_FAIL);
    EXPECT_EQ(GetPoints(arrow), (Points{{1, 2}, {3, 4}}));
    // Point 2 is the tail. Putting it elsewhere first shows that the refused tie to the arrow
    // itself really moves it to (3, 8).
    arrow->SetPoint(2, {1, 9});
    EXPECT_EQ(arrow->AttachExtremity(arrow.GetObject(), {3, 8}, 0), E_FAIL) << "it can't be tied to itself";
    EXPECT_EQ(GetPoints(arrow), (Points{{1, 2}, {3, 8}}));
    const KOVCheckLog log;
    EXPECT_EQ(arrow->AttachExtremity(nullptr, {5, 6}, 1), E_INVALIDARG);
    // Extremity 2 is neither head nor tail and is refused when attaching, whereas
    // GetExtremityElement accepts other numbers and takes them for the head.
    EXPECT_EQ(arrow->AttachExtremity(geometry_.AddPoint({5, 6}).GetObject(), {5, 6}, 2), E_UNEXPECTED);
    EXPECT_EQ(arrow->RemovePoint(2), S_OK);
    EXPECT_EQ(arrow->AttachExtremity(shapeless.GetObject(), {5, 6}, 1), E_UNEXPECTED) << "it is no arrow any more";
    // The three refused calls for (5, 6) didn't move the head: unlike E_FAIL, these errors leave
    // the points as they were.
    EXPECT_EQ(GetPoints(arrow), (Points{{1, 2}}));
}

TEST_F(Arrow, LosesItsGapsWithItsPoints)
{
    const KOVIDftArrow_var arrow = Create();
    // Starts with a value that no call should return, so that an output left unwritten would be
    // noticed.
    int gaps = 9;
    auto addGap = [&] { return arrow->AddGap({30, 40}, {50, 25}); };
    EXPECT_EQ(addGap(), S_OK);
    EXPECT_EQ(arrow->AddGap({100, -10}, {50, 25}), E_FAIL) << "beyond the tail";
    KOVRawColldouble parameters;
    EXPECT_EQ(arrow->GetGaps(parameters), S_OK);
    // A gap is stored as two positions along the line: the whole part is the number of the point
    // before it, the fraction is the way to the next one. (30, 40) is point 1 itself, and (50, 25)
    // lies halfway to point 2, hence 1 and 1.5.
    EXPECT_EQ(parameters, (KOVRawColldouble{1, 1.5}));
    EXPECT_EQ(arrow->SetPoint(1, {30, 41}), S_OK);
    for (int outside : {-1, 3}) {
        EXPECT_EQ(arrow->AddPoint(outside, {1, 1}), E_FAIL);
        EXPECT_EQ(arrow->RemovePoint(outside), E_FAIL);
        EXPECT_EQ(arrow->SetPoint(outside, {1, 1}), E_FAIL);
    }
    // Number 0 is no point for SetPoint, although RemovePoint takes it to mean the whole line, as
    // the end of this test shows.
    EXPECT_EQ(arrow->SetPoint(0, {1, 1}), E_FAIL);
    arrow->GetNbGaps(gaps);
    EXPECT_EQ(gaps, 1) << "all that changed no number of points";

    // The new point goes in after point 1. Since gaps are stored by point numbers, a changed
    // number of points drops them.
    EXPECT_EQ(arrow->AddPoint(1, {50, 50}), S_OK);
    EXPECT_EQ(GetPoints(arrow), (Points{{30, 41}, {50, 50}, {70, 10}}));
    arrow->GetNbGaps(gaps);
    EXPECT_EQ(gaps, 0);
    // This gap reaches across the bend, from the middle of the first segment at (40, 45.5) to the
    // middle of the second at (60, 30). There is only one, so number 2 can't be removed.
    EXPECT_EQ(arrow->AddGap({40, 45.5}, {60, 30}), S_OK);
    EXPECT_EQ(arrow->RemoveGap(2), E_FAIL);
    EXPECT_EQ(arrow->RemovePoint(1), S_OK);
    arrow->GetNbGaps(gaps);
    EXPECT_EQ(gaps, 0);
    KOVMathPoint2D point;
    EXPECT_EQ(arrow->GetPoint(2, point), S_OK);
    EXPECT_EQ(point, KOVMathPoint2D(70, 10));
    EXPECT_EQ(arrow->GetPoint(3, point), E_FAIL);
    // Zero removes the whole line at once.
    EXPECT_EQ(arrow->RemovePoint(0), S_OK);
    EXPECT_EQ(GetPoints(arrow), Points());
}

TEST_F(Arrow, IsDrawnWithItsGapAndSymbols)
{
    const KOVIDftArrow_var arrow = Create(KOVSymbolFilledArrow, KOVSymbolFilledCircle);
    // Both places lie on the line, at 0.4 and 0.8 of its length. It is therefore drawn as (30, 40)
    // to (46, 28) and (62, 16) to (70, 10).
    arrow->AddGap({46, 28}, {62, 16});
    const KOVRep_var rep = KOVI2DGeoVisu_var(arrow)->GiveRep();
    auto* bag = KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject());
    ASSERT_TRUE(bag);
    // Lists such as the children and the line's points count from 1, while GetGP counts from 0.
    auto* drawn = KOVSysDynamicCast<KOVDrwLeaderRep>(bag->GetChildren().GetAt(1).GetObject());
    ASSERT_TRUE(drawn);
    ASSERT_EQ(drawn->GetGPSize(), 3) << "the line and two symbols";
    const auto& line = KOVSysDynamicCast<KOV2DLineGP>(drawn->GetGP(0).GetObject())->GetPoints();
    ASSERT_EQ(line.Size(), 4) << "two pieces";
    // The points are stored in the coordinates of the bag, so its matrix has to be applied before
    // they can be compared with those of the view. They are floats, hence the tolerance.
    const KOVMathPoint2Df gapStart = bag->GetMatrix() * line[2], gapEnd = bag->GetMatrix() * line[3];
    EXPECT_NEAR(gapStart.x, 46, 1e-4);
    EXPECT_NEAR(gapEnd.y, 16, 1e-4);

    // It hears of its own changes.
    EXPECT_EQ(arrow->SetPoint(1, {31, 41}), S_OK);
    KOVISpecObject_var(arrow)->Update();
    EXPECT_FALSE(KOVI2DGeoVisu_var(arrow)->GiveRep() == rep);
    arrow->RemovePoint(0);
    KOVISpecObject_var(arrow)->Update();
    // An arrow without points still has a bag and a leader representation in it, but with no
    // graphics.
    bag = KOVSysDynamicCast<KOV2DBagRep>(KOVI2DGeoVisu_var(arrow)->GiveRep().GetObject());
    ASSERT_TRUE(bag);
    EXPECT_EQ(KOVSysDynamicCast<KOVDrwLeaderRep>(bag->GetChildren().GetAt(1).GetObject())->GetGPSize(), 0);
}

TEST_F(Arrow, HasUprightSymbolsInATurnedView)
{
    KOVISpecAttrAccess_var(view_)->SetDouble(Keys::ViewAngle, 0.5);
    const KOVIDftArrow_var arrow = Create(KOVSymbolPlus);
    const KOVRep_var rep = KOVI2DGeoVisu_var(arrow)->BuildRep();
    // Subtracting the image of the origin removes the shift of the matrix and leaves the direction
    // of its x axis. That is -0.5 against a view angle of 0.5, so the two cancel out.
    const KOVMathPoint2Df origin = KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject())->GetMatrix() * KOVMathPoint2Df{0, 0},
                          along = KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject())->GetMatrix() * KOVMathPoint2Df{1, 0};
    EXPECT_NEAR(std::atan2(along.y - origin.y, along.x - origin.x), -0.5, 1e-5) << "the view turns it back";
}

TEST_F(Arrow, IsRecordedWhenItGoes)
{
    // The second arrow is added directly, without the factory, and isn't listened to. Its removal
    // must be recorded all the same.
    const KOVISpecObject_var arrow = Create(), old = Add("DrwArrow");
    Listen(arrow);
    for (const KOVISpecObject_var& each : {arrow, old}) {
        TakeLog();
        view_->RemoveComponent(each);
        EXPECT_NE(TakeLog().find("deletion"), std::string::npos);
    }
}

TEST_F(Arrow, TakesNoLeaders)
{
    const KOVIDftArrow_var arrow = Create();
    const KOVIDrwEltWithLeader_var element = arrow;
    const KOVIDftElementWithLeader_var owner = arrow;
    const KOVIDrwAnnotationEditor_var editor = arrow;
    const int features = container_->GetNumberOfFeatures();
    KOVIDrwLeader_var leader;
    KOVIDftLeader_var facade;
    // Has to exist before the refused calls, as their three failures are read from it.
    const KOVCheckLog log;
    EXPECT_EQ(element->AddLeader(1, {1, 2}, KOVSymbolNone, leader), E_FAIL);
    // This form returns nothing, so the refusal shows only in the log, and in the leader count of
    // zero further down. The offered leader isn't deleted; it accounts for the one additional
    // feature.
    element->AddLeader(Make("DrwLeader"));
    EXPECT_EQ(owner->AddLeader(1, {1, 2}, facade, KOVSymbolNone), E_NOTIMPL);
    ASSERT_EQ(log.GetFailures().size(), 3u);
    EXPECT_EQ(log.GetFailures()[2].expression, "AddLeader isn't autorize with Arrow !");
    EXPECT_EQ(element->GetNbLeader(), 0);
    EXPECT_EQ(container_->GetNumberOfFeatures(), features + 1) << "the one that was offered";
    EXPECT_FALSE(editor->IsAddLeaderAuthorized(nullptr, 1) || editor->IsRemoveLeaderAuthorized(nullptr));
    // Filled beforehand so that the call is seen to empty the list.
    KOVRawCollint zones{7};
    EXPECT_EQ(editor->GetAuthorizedApplicationZones(nullptr, zones), S_OK);
    EXPECT_TRUE(zones.IsEmpty());
    EXPECT_EQ(element->GetLeaderAnchorPoint(2), KOVMathPoint2D(70, 10)) << "the rest is that of a leader";
}

TEST_F(Arrow, HasANameAndAType)
{
    const KOVIDftArrow_var arrow = Create();
    const KOVIDftArrowModel_var model = arrow;
    EXPECT_STREQ(model->GetAnnotationType(), "AnnArrow");
    EXPECT_EQ(model->GetExternalName(), "DftArrow");
    // The name has one store: what is set here comes back both as the alias and as the attribute
    // of the feature.
    EXPECT_EQ(model->SetExternalName("North"), S_OK);
    EXPECT_EQ(KOVIAlias_var(arrow)->GetAlias(), "North");
    EXPECT_EQ(KOVISpecAttrAccess_var(arrow)->GetString(Keys::DftArrowDrwAliasName), "North");
    EXPECT_EQ(KOVIInstance_var(arrow)->Type()->Name(), "DrwArrow");
}

TEST_F(Arrow, KeepsWhetherItsSymbolsAreScaled)
{
    // Added without the factory, so nothing about scaling was set yet. That is answered with
    // S_FALSE and false, not with an error.
    const KOVIDftArrow_var arrow = Add("DftArrow");
    const KOVIDrwLeaderModel_var leader = arrow;
    bool scale = true;
    EXPECT_EQ(arrow->GetScaleOnExtremities(scale), S_FALSE);
    EXPECT_FALSE(scale);
    leader->SetCurrentAssocVersion();
    EXPECT_EQ(arrow->SetScaleOnExtremities(true), S_OK);
    EXPECT_EQ(arrow->GetScaleOnExtremities(scale), S_OK);
    EXPECT_TRUE(scale);
    EXPECT_FALSE(leader->IsScaleActivated());
    KOVISpecAttrAccess_var(arrow)->SetInteger(Keys::DrwLeaderLeadAngletype, 10 << 24);
    // The order matters: the attribute is written first, then the setting is made again, and after
    // that the leader counts as scaled too.
    EXPECT_EQ(arrow->SetScaleOnExtremities(false), S_OK);
    EXPECT_TRUE(leader->IsScaleActivated()) << "arrows of that version need both";

    const KOVIDftArrow_var shown = Create();
    shown->SetScaleOnExtremities(false);
    KOVISpecAttrAccess_var(shown)->SetInteger(Keys::DrwLeaderLeadAngletype, 10 << 24);
    sheet_->Update();
    const KOVRep_var rep = KOVI2DGeoVisu_var(shown)->GiveRep();
    // The value is the same as before, but the attribute was written in between. Setting it again
    // therefore still has an effect, and the update gives a new representation.
    shown->SetScaleOnExtremities(false);
    sheet_->Update();
    EXPECT_FALSE(KOVI2DGeoVisu_var(shown)->GiveRep() == rep) << "its symbols have another size now";
}

TEST_F(Arrow, AnEndIsGoneWithItsArrow)
{
    const KOVIDftArrowModel_var model = Create();
    const KOVCheckLog log;
    EXPECT_EQ(model->SetAssociativePosition(1, nullptr), E_INVALIDARG);
    EXPECT_EQ(model->SetAssociativePosition(1, view_.GetObject()), E_INVALIDARG);
    // A real position of this arrow that was removed from it. The handle is left over, but it may
    // not be used as an end again.
    const KOVISpecObject_var removed = AddTo(model, "PointAssocTail", "DrwAssociativePosition");
    KOVISpecObject_var(model)->RemoveComponent(removed);
    EXPECT_EQ(model->SetAssociativePosition(0, removed.GetObject()), E_INVALIDARG);
    const KOVISpecObject_var position = Make("DrwAssociativePosition");
    EXPECT_EQ(model->SetAssociativePosition(0, position.GetObject()), S_OK);
    KOVIDrwAssociativePosition_var found;
    EXPECT_EQ(model->GetAssociativePosition(0, found), S_OK);
    EXPECT_TRUE(found == position);
    // The other end stays empty: that is a success with an empty result, and what the variable
    // held from the call before is cleared.
    EXPECT_EQ(model->GetAssociativePosition(1, found), S_OK);
    EXPECT_FALSE(found);
    // The arrow owns the position it was given, so deleting the arrow deletes the position with
    // it.
    view_->RemoveComponent(model);
    EXPECT_TRUE(position.IsNull());
}

// --- styles

TEST_F(Arrow, TakesItsSymbolsFromAStyle)
{
    // Made with other symbols than any of the styles has, so that the style must replace them.
    const KOVIDftArrow_var arrow = Create(KOVSymbolCross, KOVSymbolPlus);
    const KOVIDftElementWithStyle_var element = arrow;
    const struct {
        const char* style;
        std::pair<int, int> symbols;
        bool scales;
    } cases[] = {
        {"HeadSymbol FilledArrow\nTailSymbol Slash\nApplyScaleOnExtremities Yes", {17, 11}, true},
        {"", {-1, 0}, false},
        {"HeadSymbol KOVSymbolAutomatic\nTailSymbol None\nApplyScaleOnExtremities yes", {-1, 0}, false},
        {"HeadSymbol Harpoon\nTailSymbol Harpoon", {-1, -1}, false},
    };
    // One arrow goes through the styles in turn, so what the last one set must not linger. An
    // empty style gives -1 and 0, a name like Harpoon gives -1 at the tail too, and a lower-case
    // "yes" doesn't switch the scaling on.
    for (const auto& each : cases) {
        EXPECT_EQ(element->SetStyle(new TestStyle(each.style, "Arrow"), {}, {}), S_OK);
        EXPECT_EQ(GetSymbols(arrow), each.symbols);
        // Starts as the opposite of what is expected, so the call has to write it.
        bool scales = !each.scales;
        arrow->GetScaleOnExtremities(scales);
        EXPECT_EQ(scales, each.scales);
    }
    EXPECT_EQ(element->SetStyle(nullptr, {}, {}), E_FAIL);
    KOVListValKOVUnicodeString types;
    EXPECT_EQ(element->GetCompliantStyleTypes(types), S_OK);
    EXPECT_EQ(types, KOVListValKOVUnicodeString{"Arrow"});
}

} // namespace
