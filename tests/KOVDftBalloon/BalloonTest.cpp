/*
 * Makes balloons in a test drawing and checks what they answer through their many interfaces and
 * what they draw. Create has the factory of the view build one; the tests then assign its handle
 * to handles of other interfaces to change or read the same feature. What is drawn is checked on
 * the rep: GetRep updates the feature and fetches it, and GetLeaders and GetHead pick the leaders
 * and their symbols out of it. After a change to the model the rep has to be fetched again.
 */
#include "KOV2DCustomRep.h"
#include "KOVAnnLeaderAnchor.h"
#include "KOVCheck.h"
#include "KOVDftBalloonFactory.h"
#include "KOVDibAnnServices.h"
#include "KOVDibVisuToolbox.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVDrwLeaderRep.h"
#include "KOVDrwParmLinksServices.h"
#include "KOVDrwStandard.h"
#include "KOVDrwTextEditNotifications.h"
#include "KOVDrwTextModelListenerAdapter.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAnnApplicativeText.h"
#include "KOVIAnnAssociativityManager.h"
#include "KOVIAnnBalloonFactory.h"
#include "KOVIAnnElementWithFrame.h"
#include "KOVIAnnLeadersAnchor.h"
#include "KOVIAnnLinkDescriptor.h"
#include "KOVIAnnUDLPrint.h"
#include "KOVIDftBalloon.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDftStandardManager.h"
#include "KOVIDibPrintGeoVisu.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwParmLinks.h"
#include "KOVIDrwPrintable.h"
#include "KOVIDrwSubString.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextModelObservable.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIInstanceAttributes.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIVisProperties.h"
#include "KOVIYubParm.h"
#include "KOVIYubParmFactory.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVKeysDrwText.h"
#include "KOVSymbolType.h"
#include "TestDrawing.h"

namespace {

class Balloons : public TestDrawing {
protected:
    // The head is the point the leader shows at, the position that of the text. A failure is only
    // recorded, since the fatal assertions of GoogleTest cannot be used in a function that returns
    // a value.
    KOVISpecObject_var Create(const KOVMathPoint2D& head, const KOVMathPoint2D& position, const char* text) const
    {
        KOVIDftBalloon_var balloon;
        EXPECT_EQ(KOVIAnnBalloonFactory_var(view_)->CreateBalloon(head, position, text, balloon), S_OK);
        return balloon;
    }
    static KOVDrwCpxText2DBagRep_var GetRep(const KOVISpecObject_var& balloon)
    {
        // Without this update the rep could be asked for before the latest changes of the model
        // have been worked in.
        balloon->Update();
        return KOVSysDynamicCast<KOVDrwCpxText2DBagRep>(KOVI2DGeoVisu_var(balloon)->GiveRep().GetObject());
    }
    // Looks at direct children only and keeps their order. The list counts from 1, as its callers
    // do, while the graphics within a leader count from 0.
    static KOVListVal<KOVDrwLeaderRep_var> GetLeaders(const KOVDrwCpxText2DBagRep_var& rep)
    {
        KOVListVal<KOVDrwLeaderRep_var> leaders;
        for (const KOVRep_var& child : rep->GetChildren())
            if (auto* leader = KOVSysDynamicCast<KOVDrwLeaderRep>(child.GetObject())) leaders.Append(leader);
        return leaders;
    }
    // Dots and arrows are drawn by two unrelated graphic classes, so both are tried on each
    // graphic. The first match wins, and a leader with neither gives KOVSymbolNone.
    static KOVSymbolType GetHead(const KOVDrwLeaderRep_var& leader)
    {
        for (int i = 0; i < leader->GetGPSize(); ++i) {
            if (auto* marker = KOVSysDynamicCast<KOV2DSymbolGP>(leader->GetGP(i).GetObject())) return marker->GetType();
            if (auto* arrow = KOVSysDynamicCast<KOV2DArrowSymbolGP>(leader->GetGP(i).GetObject()))
                return arrow->GetType();
        }
        return KOVSymbolNone;
    }
};

TEST_F(Balloons, AreTextsInACircleWithALeader)
{
    const KOVISpecObject_var balloon = Create({10, 20}, {50, 60}, "1");
    const KOVIDrwText_var text = balloon;
    double x = 0, y = 0;
    text->GetPosition(x, y);
    EXPECT_EQ(KOVMathPoint2D(x, y), KOVMathPoint2D(50, 60));
    ASSERT_EQ(KOVIDrwEltWithLeader_var(balloon)->GetNbLeader(), 1);
    EXPECT_EQ(KOVIDrwEltWithLeader_var(balloon)->GetLeader(1)->GetPoint(1), KOVMathPoint2D(10, 20));
    EXPECT_EQ(KOVIDrwEltWithLeader_var(balloon)->GetLeader(1)->GetSymbolType(), -1) << "a dot or, on an edge, an arrow";
    EXPECT_EQ(text->GetGlobalFrame()->GetType(), KOVFrameCircle) << "by its style";
    // Starts as the opposite of what is expected, so the test notices if nothing is written.
    KOVDrwScaleMode scale = KOVScaleApplied;
    KOVIDrwTextProperties_var(balloon)->GetScaleMode(scale);
    EXPECT_EQ(scale, KOVScaleNotApplied);

    const KOVIDftBalloon_var facade = balloon;
    KOVUnicodeString string;
    std::wstring wide;
    EXPECT_EQ(facade->GetString(string), S_OK);
    EXPECT_EQ(string, "1");
    EXPECT_EQ(facade->SetWideString(L"17"), S_OK);
    EXPECT_EQ(facade->GetWideString(wide), S_OK);
    EXPECT_EQ(wide, L"17");
    // The refused null leaves the 17 in place, as the attribute read next shows.
    EXPECT_EQ(facade->SetWideString(nullptr), E_FAIL);
    EXPECT_EQ(KOVIInstanceAttributes_var(balloon)->GetValue("BalloonPartName")->GetText(), "17") << "as rules see it";

    KOVIDftBalloon_var custom;
    EXPECT_EQ(KOVIAnnBalloonFactory_var(view_)->CreateCustomBalloon("DftBalloon", "", "DraftCatalog.feat", custom),
              S_OK);
    EXPECT_EQ(custom->GetString(string), S_OK);
    EXPECT_TRUE(string.IsEmpty());
    // The variable custom still holds the balloon made above, and that alone makes the next call
    // fail.
    const KOVCheckLog log;
    EXPECT_EQ(KOVDftBalloonFactory(view_.GetObject()).CreateDftBalloon({}, {}, "2", custom), E_UNEXPECTED)
        << "the handle holds one already";
}

TEST_F(Balloons, GiveTheirLookToWhatIsTyped)
{
    const KOVISpecObject_var balloon = Create({10, 20}, {50, 60}, "12");
    const KOVIDrwText_var text = balloon;
    const KOVIDrwSubString_var characters = balloon;
    // With 1 as its last argument the selection stands behind character 2, so the 3 typed below is
    // added and gives 123 instead of replacing the 2.
    characters->SetSelection(2, 2, 1);
    // Red fills the top byte and the opacity the lowest. The number is too large for an int, hence
    // the cast.
    constexpr int Red = int(0xFF0000FF);
    double size = 0;
    int colour = 0, uniform = 0;
    EXPECT_EQ(characters->SetParameter(PropertyFontSize, 5.), S_OK);
    EXPECT_EQ(characters->GetParameter(PropertyFontSize, size, uniform), S_OK);
    EXPECT_EQ(size, 5);
    // The range 0, 0 stands for the whole text.
    EXPECT_EQ(text->SetParameterOnSubString(PropertyColor, 0, 0, Red), S_OK);
    EXPECT_EQ(characters->SetString("3"), S_OK);
    KOVUnicodeString string;
    text->GetStringAt(string, 0, 0);
    EXPECT_EQ(string, "123");
    // Only the new third character is asked, so it must have taken over both the size set at the
    // selection and the colour set on the whole text.
    text->GetParameterOnSubString(PropertyFontSize, 3, 3, size, uniform);
    text->GetParameterOnSubString(PropertyColor, 3, 3, colour, uniform);
    EXPECT_EQ(size, 5);
    EXPECT_EQ(colour, Red);
}

TEST_F(Balloons, HaveOneLook)
{
    class Listener : public KOVDrwTextModelListenerAdapter {
        // Leaves a word in the log that TakeLog returns, so the test can tell whether listeners
        // heard of a change of frame.
        HRESULT OnAfterFrameModification() override { return Note("framed"), S_OK; }
    };
    const KOVISpecObject_var balloon = Create({10, 20}, {50, 60}, "1234");
    const KOVBaseUnknown_var listener(new Listener);
    KOVIDrwTextModelObservable_var(balloon)->AddListener(listener.GetObject());
    const KOVIDrwText_var text = balloon;
    const KOVIDrwSubString_var characters = balloon;
    // Only characters 2 and 3 are selected, yet the size set next is found on the whole text,
    // because a balloon has one size throughout. Kerning is refused altogether.
    characters->SetSelection(2, 3, 0);
    EXPECT_EQ(characters->SetParameter(PropertyFontSize, 5.), S_OK);
    EXPECT_EQ(characters->SetParameter(PropertyKerning, 1), E_FAIL);
    double size = 0;
    int uniform = 0;
    EXPECT_EQ(text->GetParameterOnSubString(PropertyFontSize, 0, 0, size, uniform), S_OK) << "the whole text has it";
    EXPECT_EQ(size, 5);
    KOVDrwWrappingMode mode;
    EXPECT_EQ(text->IsWrapped(mode), E_NOTIMPL);
    characters->ResetSelection();

    const KOVIDrwTextProperties_var properties = balloon;
    KOVListVal<KOVDrwFrameType> frames;
    // The list is filled with three types although the answer is KOV_S_NOTHANDLED, so callers
    // should not drop the list on that code.
    EXPECT_EQ(properties->GetSupportedFrameTypes(frames), KOV_S_NOTHANDLED);
    EXPECT_EQ(frames.Size(), 3);
    // Empties the log, so that what follows is due to the frame alone: a refused type tells
    // listeners nothing, an accepted one tells them once.
    TakeLog();
    EXPECT_EQ(properties->SetFrameType(KOVFrameRectangle), E_INVALIDARG);
    EXPECT_EQ(TakeLog(), "");
    EXPECT_EQ(properties->SetFrameType(KOVDrwFrameType(KOVFrameCircle + KOVFrameFixed)), S_OK);
    EXPECT_EQ(TakeLog(), "framed ");
    EXPECT_EQ(properties->SetFontColor(255, 0, 0, 255), S_OK);
    unsigned red = 0, green = 0, blue = 0, alpha = 0;
    EXPECT_EQ(properties->GetFrameColor(red, green, blue, alpha), S_OK);
    EXPECT_EQ(red, 255u) << "the frame has the colour of the characters";

    const KOVIAnnElementWithFrame_var framed = balloon;
    int fill = 0;
    double vertical = 0, horizontal = 0;
    EXPECT_EQ(framed->SetFrameFill(1), S_OK);
    EXPECT_EQ(framed->GetFrameFill(fill), S_OK);
    EXPECT_EQ(fill, 1);
    // The fill can be changed, but margins can be neither set nor read.
    EXPECT_EQ(framed->SetFrameMargin(1, 1), E_NOTIMPL);
    EXPECT_EQ(framed->GetFrameMargin(vertical, horizontal), E_NOTIMPL);
}

TEST_F(Balloons, AreFramedAsAWholeWhateverIsSelected)
{
    const KOVISpecObject_var balloon = Create({10, 20}, {50, 60}, "1234"), other = Create({10, 20}, {80, 60}, "5");
    const KOVIDrwTextProperties_var properties = balloon;
    KOVUnicodeString circle;
    KOVIDrwText_var(balloon)->GetGlobalFrame()->GetFrameName(circle);
    // The pairs are a real range, one whose end lies before its start, and none. Each gives a red
    // of its own, 102, 103 and 100, so a colour left over from the round before would be noticed.
    for (const auto& [start, end] : {std::pair{2, 3}, {3, 0}, {0, 0}}) {
        KOVIDrwSubString_var(balloon)->SetSelection(start, end, 0);
        EXPECT_EQ(properties->SetFontColor(unsigned(100 + start), 0, 0, 255), S_OK);
        unsigned red = 0, green = 0, blue = 0, alpha = 0;
        EXPECT_EQ(properties->GetFrameColor(red, green, blue, alpha), S_OK);
        EXPECT_EQ(red, unsigned(100 + start));
        KOVDrwFrameType type = KOVFrameNone;
        KOVUnicodeString name;
        EXPECT_EQ(properties->GetFrameType(type), S_OK);
        EXPECT_EQ(type, KOVFrameCircle);
        EXPECT_EQ(properties->GetFrameName(name), S_OK);
        EXPECT_EQ(name, circle);
        // Copying the properties has to carry the circle over even while characters of the source
        // are selected.
        EXPECT_EQ(KOVIDrwTextProperties_var(other)->SetValue(properties), S_OK);
        EXPECT_EQ(KOVIDrwText_var(other)->GetGlobalFrame()->GetType(), KOVFrameCircle);
    }
}

TEST_F(Balloons, ShowTheSelectionWhileTheyAreEdited)
{
    const KOVISpecObject_var balloon = Create({10, 20}, {50, 60}, "1234");
    const KOVIDrwSubString_var characters = balloon;
    // While the text is edited, the mark of the selection is the last graphic of the content. Its
    // left edge is returned, from a rep fetched anew on each call.
    const auto getMark = [&] {
        const auto* content = KOVSysDynamicCast<KOV2DCustomRep>(GetRep(balloon)->GetContentRep().GetObject());
        const auto* mark = content->GetGP(content->GetGPSize() - 1).Get();
        return mark->GetBox().xmin;
    };
    characters->SetSelection(1, 1, 0);
    // The rep is built before the notification goes out; its result is not needed here.
    GetRep(balloon);
    KOVDibVisuEventsToolbox::DispatchNotification(balloon.GetObject(),
                                                  KOVDrwTextSwitchToEditMode(balloon.GetObject(), 0xFF0000FF, 0xFF));
    const float first = getMark();
    characters->SetSelection(3, 3, 0);
    // Character 3 stands to the right of character 1, so the mark has to move right with the
    // selection.
    EXPECT_GT(getMark(), first);
    KOVDibVisuEventsToolbox::DispatchNotification(balloon.GetObject(), KOVDrwTextResetEditMode(balloon.GetObject()));
}

TEST_F(Balloons, ArePrintedWithTheValuesOfToday)
{
    // Joins the text of all runs and adds the number of leaders, so "Monday 1" means that the
    // balloon shows Monday and has one leader. It needs no capture, because GetLeaders is static.
    const auto write = [](const KOVRep_var& rep) {
        auto* const bag = KOVSysDynamicCast<KOVDrwCpxText2DBagRep>(rep.GetObject());
        const auto* content = KOVSysDynamicCast<KOV2DCustomRep>(bag->GetContentRep().GetObject());
        std::string runs;
        for (int i = 0; i < content->GetGPSize(); ++i)
            if (const auto* run = KOVSysDynamicCast<KOV2DGeometricTextGP>(content->GetGP(i).GetObject()))
                runs += run->GetText().ConvertToUTF8();
        return runs + ' ' + std::to_string(GetLeaders(bag).Size());
    };
    const KOVISpecObject_var balloon = Create({10, 20}, {50, 60}, "");
    KOVIDrwSubString_var(balloon)->SetSelection(1, 0, 0);
    EXPECT_EQ(KOVIAnnApplicativeText_var(balloon)->InsertAppText(3, "Monday"), S_OK);
    // Value 3 now differs from the text stored at insertion. The screen keeps the stored Monday,
    // while both ways of printing put in the Friday set here.
    KOVDibAnnServices::SetGAAttributeValue(3, "Friday");
    EXPECT_EQ(write(GetRep(balloon)), "Monday 1");
    EXPECT_EQ(write(KOVIDibPrintGeoVisu_var(balloon)->BuildRep()), "Friday 1");
    EXPECT_EQ(write(KOVIDrwPrintable_var(balloon)->BuildPrintableRep()), "Friday 1");
    // The value is set through a static function and would outlast this balloon, so it is emptied
    // again for the tests that follow.
    KOVDibAnnServices::SetGAAttributeValue(3, "");
}

TEST_F(Balloons, ShowValuesOfTheirOwnDocument)
{
    // A second document, whose parameter must not be linked to a balloon of the first, though its
    // attribute may be.
    const KOVDrawingDocument_var part(new KOVDrawingDocument);
    const KOVIYubParm_var width = KOVIYubParmFactory_var(container_)->CreateReal("Width", 12, "mm"),
                          mass = KOVIYubParmFactory_var(part->GetContainer())->CreateReal("Mass", 2.5, "kg");
    KOVIInstanceAttributes_var(part)->SetValue("Length",
                                               KOVParmDictionary::GetVolatileFactory()->CreateReal("", 7, "m"));
    const KOVISpecObject_var balloon = Create({10, 20}, {50, 60}, "1");
    const KOVIDrwParmLinks_var links = balloon;
    {
        // This log ends with the block, so the refusals in it stay apart from the second log,
        // which has to remain empty.
        const KOVCheckLog log;
        KOVIAnnLinkDescriptor_var toMass;
        KOVDrwParmLinksServices::CreateLinkDescriptor(mass.GetObject(), toMass);
        // Counted after the descriptor is made, so the comparison below shows only whether the two
        // refused links left features behind.
        const int features = container_->GetNumberOfFeatures();
        EXPECT_EQ(links->AddParameterLink(mass.GetObject()), E_INVALIDARG);
        EXPECT_EQ(links->AddParameterLink(toMass.GetObject()), E_INVALIDARG) << "however it is named";
        EXPECT_EQ(container_->GetNumberOfFeatures(), features);
    }
    const KOVCheckLog log;
    EXPECT_EQ(links->AddAttributeLink(part.GetObject(), "Length"), S_OK);
    EXPECT_EQ(links->AddParameterLink(width.GetObject()), S_OK);
    KOVUnicodeString string;
    KOVIDrwText_var(balloon)->GetStringAt(string, 0, 0);
    // The text "1" is followed by "7 m" and then "12 mm", in the order in which the links were
    // added and with no space between them.
    EXPECT_EQ(string, "17 m12 mm") << "with units, each behind the text";
    EXPECT_TRUE(log.GetFailures().empty());
}

TEST_F(Balloons, LetTheirLeadersRunToTheCentre)
{
    for (KOVDrwFrameType type : {KOVFrameCircle, KOVFrameNone, KOVDrwFrameType(KOVFrameCircle + KOVFrameFixed)}) {
        const KOVISpecObject_var balloon = Create({0, 60}, {50, 60}, "1");
        KOVIDrwTextProperties_var(balloon)->SetFrameType(type);
        KOVIDrwLeader_var second;
        // The second leader comes from straight below and asks for anchor point 2, while the first
        // comes from the left. Both still have to aim at the centre.
        KOVIDrwEltWithLeader_var(balloon)->AddLeader(0, {50, 0}, KOVSymbolAutomatic, second);
        second->SetAnchorPoint(2);
        // GetRep has updated the balloon before the second rep is built, so screen and export show
        // the same state.
        const KOVDrwCpxText2DBagRep_var screen = GetRep(balloon),
                                        exported = KOVIAnnUDLPrint_var(balloon)->BuildPrintRep();
        for (const KOVDrwCpxText2DBagRep_var& rep : {screen, exported}) {
            ASSERT_EQ(GetLeaders(rep).Size(), 2);
            const KOV2DBoundingBox& frame = rep->GetBoundingRect(false);
            const KOVMathPoint2D centre((frame.xmin + frame.xmax) / 2, (frame.ymin + frame.ymax) / 2);
            for (const KOVDrwLeaderRep_var& leader : GetLeaders(rep)) {
                auto* line = KOVSysDynamicCast<KOV2DLineGP>(leader->GetGP(0).GetObject());
                // Has to be fatal, because the points are read right after it. They count from 1:
                // the first is the head, the second the end at the balloon.
                ASSERT_TRUE(line && line->GetPoints().Size() == 2);
                const KOVMathPoint2D head(line->GetPoints()[1].x, line->GetPoints()[1].y),
                    end(line->GetPoints()[2].x, line->GetPoints()[2].y);
                // The cross product with a direction of length 1 is the distance of the centre
                // from the line through the leader, so 0 means that the line passes through it.
                EXPECT_NEAR((end - head).Normalize().Cross(centre - head), 0, 0.001) << "it points at the centre";
                // Without a frame the end lies 1 outside the box of the text. For the leader from
                // the left the horizontal part is 1 and the vertical part negative, so the larger
                // one counts. With a circle the end lies on it, half its width from the centre.
                if (type == KOVFrameNone)
                    EXPECT_NEAR(std::max(std::abs(end.GetX() - centre.GetX()) - frame.GetWidth() / 2,
                                         std::abs(end.GetY() - centre.GetY()) - frame.GetHeight() / 2),
                                1, 0.001)
                        << "it keeps off the number";
                else
                    EXPECT_NEAR(end.DistanceTo(centre), frame.GetWidth() / 2, 0.001)
                        << "the frame hides what lies inside";
            }
        }
    }
}

TEST_F(Balloons, HaveTheHeadOfTheirStandard)
{
    // The standard and the tie to an edge choose the head only while the stored symbol is
    // automatic. An ISO leader gets a filled circle when free and a simple arrow when tied, but a
    // stored double arrow stays as it is.
    const struct {
        const char* standard;
        bool isTied;
        KOVSymbolType stored, head;
    } cases[] = {
        {"ISO", false, KOVSymbolAutomatic, KOVSymbolFilledCircle},
        {"ISO", true, KOVSymbolAutomatic, KOVSymbolSimpleArrow},
        {"ANSI", false, KOVSymbolAutomatic, KOVSymbolSymetricCircle}, // and an area that hides what lies inside
        {"ASME", true, KOVSymbolAutomatic, KOVSymbolSymetricArrow},
        {"ISO", true, KOVSymbolDoubleArrow, KOVSymbolDoubleArrow},
    };
    // The edge runs along x = 0 from 0 to 100, so the head at (0, 60) lies on it.
    const KOVISpecObject_var edge = geometry_.AddLine({0, 0}, {0, 100});
    for (const auto& expected : cases) {
        const KOVBaseUnknown_var standard(new KOVDrwStandard("name \"" + std::string(expected.standard) + '"'));
        // The standard is set before the balloon is made, and fatally, as the expected heads mean
        // nothing under another one.
        ASSERT_EQ(KOVIDftStandardManager_var(container_)->SetCurrentStandard(standard), S_OK);
        const KOVISpecObject_var balloon = Create({0, 60}, {50, 60}, "1");
        const KOVIDrwLeader_var leader = KOVIDrwEltWithLeader_var(balloon)->GetLeader(1);
        leader->SetSymbolType(expected.stored);
        KOVIDrwAssociativePosition_var position;
        if (expected.isTied)
            KOVIAnnAssociativityManager_var(leader)->CreateAssociativePosition({0, 60}, edge.GetObject(), false, {}, {},
                                                                               position);
        EXPECT_EQ(GetHead(GetLeaders(GetRep(balloon)).GetAt(1)), expected.head) << expected.standard;
    }
}

TEST_F(Balloons, HaveOneColourWhenTheyAreOld)
{
    // Up to 26 the colour given to the body also reaches the characters and the leaders. From 27
    // on the characters stay opaque black and the leaders have no red.
    const struct {
        int version;
        int characters;
        unsigned leaders; ///< the red of their colour
    } cases[] = {{26, int(0xFF0000FF), 255}, {27, 0x000000FF, 0}};
    for (const auto& expected : cases) {
        const KOVISpecObject_var balloon = Create({0, 60}, {50, 60}, "1");
        // Overwrites the number the new balloon was given, and has to come before the colour is
        // set, since it decides how far that colour spreads.
        KOVISpecAttrAccess_var(balloon)->SetInteger(KOVKeySetDraftCatalog::DrwTextTextGlobalParameter2,
                                                    expected.version);
        const KOVIVisProperties_var look = balloon;
        KOVVisPropertiesValues red, leaders;
        red.SetColor(255, 0, 0);
        EXPECT_EQ(look->SetPropertiesAtt(red, KOVVPColor, KOVGeometryLine, KOVPartBody), S_OK);
        int colour = 0, uniform = 0;
        KOVIDrwText_var(balloon)->GetParameterOnSubString(PropertyColor, 0, 0, colour, uniform);
        EXPECT_EQ(colour, expected.characters) << expected.version;
        // The 9 is neither of the expected values, so an unwritten colour fails the test.
        unsigned r = 9, g = 9, b = 9;
        look->GetPropertiesAtt(leaders, KOVVPColor, KOVGeometryLine, KOVPartLeaders);
        leaders.GetColor(r, g, b);
        EXPECT_EQ(r, expected.leaders) << expected.version;
    }
}

TEST_F(Balloons, HaveOneAnchorPoint)
{
    const KOVISpecObject_var balloon = Create({0, 60}, {50, 60}, "1");
    const KOVIAnnLeadersAnchor_var anchors = balloon;
    const KOVIDftElementWithLeader_var element = balloon;
    int count = 0;
    // Starts as true to show that the query at the end writes false even though it answers
    // KOV_S_NOTHANDLED.
    bool extended = true;
    KOVAnnLeaderAnchor_var anchor;
    KOVListValKOVBaseUnknown_var all;
    EXPECT_EQ(anchors->GetNbAnchorPoint(count), S_OK);
    EXPECT_EQ(count, 1);
    // The list offers the one point with a delta of 0, whereas asking for point 1 by its number
    // yields no anchor at all.
    EXPECT_EQ(anchors->GetLeaderAnchorList(all), KOV_S_NOTHANDLED);
    ASSERT_EQ(all.Size(), 1);
    EXPECT_EQ(KOVSysDynamicCast<KOVAnnLeaderAnchor>(all[1].GetObject())->GetDelta(), 0);
    EXPECT_EQ(anchors->GetLeaderAnchor(1, anchor), KOV_S_NOTHANDLED);
    EXPECT_FALSE(anchor);
    EXPECT_EQ(anchors->SetLeaderAnchor(1, new KOVAnnLeaderAnchor(1, KOVAnnLeaderAnchor::DeltaWithViewScale, {1, 0})),
              E_NOTIMPL);
    EXPECT_EQ(element->SetExtendedLeaderAnchorPointsAvailability(true), E_NOTIMPL);
    EXPECT_EQ(element->GetExtendedLeaderAnchorPointsAvailability(extended), KOV_S_NOTHANDLED);
    EXPECT_FALSE(extended);
}

/// The environment is read once, so these balloons live in a process of their own.
TEST_F(Balloons, CanHaveAnAnchorPointOnEachSide)
{
    // The child starts the program anew and comes back to this test, so the variable is set before
    // any balloon there can have read the environment.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    setenv("KOV_AnchorPtStd_LA", "", 1);
    const auto check = [this] {
        const KOVISpecObject_var balloon = Create({0, 60}, {50, 60}, "1");
        // A new balloon stores one delta for each of its two sides, both 0.
        EXPECT_EQ(KOVISpecAttrAccess_var(balloon)->GetDoubleList(
                      KOVKeySetDraftCatalog::DrwAnnotationComponentAnchorLeaderDelta),
                  (KOVRawColldouble{0, 0}));
        const KOVIAnnLeadersAnchor_var anchors = balloon;
        int count = 0;
        EXPECT_EQ(anchors->GetNbAnchorPoint(count), S_OK);
        EXPECT_EQ(count, 2);
        KOVListValKOVBaseUnknown_var all;
        EXPECT_EQ(anchors->GetLeaderAnchorList(all), S_OK);
        EXPECT_EQ(all.Size(), 2) << "not those around a circle";
        KOVAnnLeaderAnchor_var anchor;
        for (int i : {1, 2}) {
            EXPECT_EQ(anchors->GetLeaderAnchor(i, anchor), S_OK);
            EXPECT_EQ(anchor->GetDelta(), 0);
            // Point 1 lies on the left and point 2 on the right.
            EXPECT_EQ(anchor->GetVector(), KOVMathDirection2D(i == 1 ? -1 : 1, 0));
        }
        // Number 3 is beyond the two listed points but is still answered, with a delta of 3.
        EXPECT_EQ(anchors->GetLeaderAnchor(3, anchor), S_OK);
        EXPECT_EQ(anchor->GetDelta(), 3);
        EXPECT_EQ(
            anchors->SetLeaderAnchor(2, new KOVAnnLeaderAnchor(4, KOVAnnLeaderAnchor::DeltaWithViewScale, {1, 0})),
            S_OK);
        EXPECT_EQ(anchors->GetLeaderAnchor(2, anchor), S_OK);
        EXPECT_EQ(anchor->GetDelta(), 4);

        const KOVIDftElementWithLeader_var element = balloon;
        bool extended = false;
        EXPECT_EQ(element->GetExtendedLeaderAnchorPointsAvailability(extended), S_OK);
        EXPECT_TRUE(extended);
        // Switching the extended points off brings the balloon back to a single anchor point.
        EXPECT_EQ(element->SetExtendedLeaderAnchorPointsAvailability(false), S_OK);
        EXPECT_EQ(anchors->GetNbAnchorPoint(count), S_OK);
        EXPECT_EQ(count, 1);
        // Failed expectations in the child do not reach the parent by themselves, so they are
        // turned into the exit code: 0 if all held, 1 otherwise.
        std::exit(HasFailure());
    };
    EXPECT_EXIT(check(), testing::ExitedWithCode(0), "");
    // Later tests in this process, and the children they start, would otherwise inherit the
    // variable.
    unsetenv("KOV_AnchorPtStd_LA");
}

} // namespace
