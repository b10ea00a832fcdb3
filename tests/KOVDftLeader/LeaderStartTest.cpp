// Where leaders start: what the model answers is where the picture has it.
#include "KOVDrwLeaderRep.h"
#include "KOVDrwStandard.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVHostData.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAnnTextFactory.h"
#include "KOVIDftStandardManager.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVSymbolType.h"
#include "NoteWithLeaders.h"

namespace {

class LeaderStart : public NoteWithLeaders {
protected:
    static KOVISpecObject_var Place(const KOVISpecObject_var& text, const char* string)
    {
        KOVIDrwText_var(text)->SetStringAt(string, 0, 0);
        KOVIDrwText_var(text)->SetPosition(100, 20);
        KOVIDftElementWithLeader_var(text)->SetBlankingLeaderOnBBoxMode(false); // their lines stay whole
        return text;
    }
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
        const KOVRep_var rep = KOVI2DGeoVisu_var(text)->BuildRep();
        auto* bag = KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject());
        for (const KOVRep_var& child : bag->GetChildren()) {
            auto* leader = KOVSysDynamicCast<KOVDrwLeaderRep>(child.GetObject());
            if (!leader) continue;
            Points line;
            for (const auto& each : KOVSysDynamicCast<KOV2DLineGP>(leader->GetGP(0).GetObject())->GetPoints()) {
                const KOVMathPoint2Df point = bag->GetMatrix() * each;
                line.Append(KOVMathPoint2D(point.x, point.y));
            }
            if (line[1].DistanceTo(head) < 1e-3) return line;
        }
        return {};
    }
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
        {"ISO", "DrwText", line, KOVMirroringNone, 0, KOVFrameRectangle, 9}, // which only another frame has
        {"ISO", "AnnCalloutText", line, KOVMirroringNone, 0, KOVFrameNone, 0},
        {"ISO", "DftBalloon", line, KOVMirroringNone, 0, KOVFrameNone, 0},
        {"ANSI", "DrwText", lines, KOVMirroringNone, 30, KOVFrameNone, 2}, // at the first line
        {"ASME", "DrwText", lines, KOVMirroringHorizontal, 0, KOVFrameNone, 0},
    };
    for (const auto& each : Cases) {
        SCOPED_TRACE(&each - Cases);
        KOVIDftStandardManager_var(container_)
            ->SetCurrentStandard(
                new KOVDrwStandard(KOVGetHostText("standards/" + std::string(each.standard) + ".txt")));
        const KOVISpecObject_var text = Place(Add(each.type), each.string);
        const KOVIDrwTextProperties_var properties = text;
        properties->SetMirroring(each.mirroring);
        if (each.frame) properties->SetFrameType(each.frame);
        KOVIDrwText_var(text)->SetOrientation(each.angle);
        KOVIDftElementWithLeader_var(text)->SetExtendedLeaderAnchorPointsAvailability(true);
        const KOVIDrwLeader_var leader = Hang(text, {50, 70}, each.anchor);
        ExpectDrawnFromItsStart(text, leader);
        EXPECT_EQ(leader->GetStoredAnchorPoint(), each.anchor);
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
            const KOVIDrwLeader_var leader = Hang(text, anchors[1] + along * 0.5 - across * 3, 0);
            int number = 0;
            bool isStored = true;
            leader->GetAnchorPoint(number, isStored);
            EXPECT_EQ(number, 1);
            EXPECT_FALSE(isStored);
            ExpectDrawnFromItsStart(text, leader);
        }
}

TEST_F(LeaderStart, LeavesTheLettersOfANewTextFree)
{
    KOVBaseUnknown_var text;
    ASSERT_EQ(KOVIAnnTextFactory_var(view_)->CreateText({50, 60}, text), S_OK);
    KOVIDrwText_var(text)->SetStringAt("bush", 0, 0);
    const KOVIDrwLeader_var leader = Hang(text, {50, 30}, 2);
    leader->AddPoint(1, 52, 75); // through the letters
    const Points line = GetDrawnLine(text, {50, 30});
    ASSERT_GE(line.Size(), 2);
    EXPECT_LT(line[2].GetY(), 61) << "it ends below them";
}

TEST_F(LeaderStart, LiesOnTheLeaderThatItHangsOn)
{
    const KOVISpecObject_var text = Place(Add("DrwText"), "bush");
    const KOVIDrwLeader_var leader = Hang(text, {50, 70}, 1);
    leader->AddPoint(1, 60, 40);
    const KOVIDrwLeader_var atStart = Hang(leader, {51, 80}, 0), atItsStart = Hang(atStart, {52, 80}, 0),
                            atBend = Hang(leader, {53, 80}, 2), beyond = Hang(leader, {54, 80}, 5);
    ExpectNear(atStart->GetPoint(0), leader->GetPoint(0));
    ExpectNear(atItsStart->GetPoint(0), leader->GetPoint(0));
    ExpectNear(atBend->GetPoint(0), {60, 40});
    ExpectNear(beyond->GetPoint(0), {50, 70});
    KOVMathPoint2D start;
    EXPECT_EQ(KOVIDftLeader_var(atStart)->GetPoint(0, start), S_OK);
    ExpectNear(start, leader->GetPoint(0));
    for (const KOVIDrwLeader_var& each : {atStart, atItsStart, atBend, beyond}) ExpectDrawnFromItsStart(text, each);
}

TEST_F(LeaderStart, IsBuiltOnceInAnUpdateHoweverDeepItHangs)
{
    const KOVISpecObject_var hole = geometry_.AddCircle({160, 60}, 5);
    KOVIDrwLeader_var leader = AddLeader(1, {50, 70});
    for (int i = 0; i < 20; ++i) leader = Hang(leader, {60. + i, 70}, 1);
    leader->SetAssociativePosition(hole.GetObject(), {}, {});
    Listen(note_);
    for (int change : {1, 2}) {
        TakeLog();
        note_->Update();
        const std::string heard = TakeLog();
        EXPECT_LT(heard.size(), 200u) << change << ": " << heard.substr(0, 200);
        EXPECT_TRUE(note_->IsUpToDate());
        KOVDrawingGeometry::Move(hole, {3, 4});
    }
    note_->Update();
    EXPECT_NEAR(leader->GetPoint(1).DistanceTo({166, 68}), 5, 1e-6) << "on the circle, which moved twice";
}

} // namespace
