/*
 * Puts frames around texts by type or by name and checks the effect on the text, on its selected
 * characters, on its leaders and on undo. The fixture writes "abcd" into the text of Texts and
 * reaches the frame through properties_, which is the same feature seen through another interface.
 * With characters selected the calls concern those characters, otherwise the frame of the whole
 * text. Two test kinds, RoundText and PlainText, replace the properties adapter to show what a
 * kind of text may decide for itself. Calls and notifications that matter are collected in a log,
 * which TakeLog() returns and empties.
 */
#include "KOVAnnTextPropertiesAdvancedAdapter.h"
#include "KOVCheck.h"
#include "KOVDibModelerUndoRedoServices.h"
#include "KOVDrwAnnFrameRep.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVDrwStandard.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnn3DLeader.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnEltWith3DLeader.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDftLeader.h"
#include "KOVIDftStandardManager.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVKeysDrwText.h"
#include "KOVMath3D.h"
#include "KOVOmbSessionRecorder.h"
#include "KOVSymbolType.h"
#include "Texts.h"

// Both types build on DrwText and differ from it in their properties adapter, which the KOV_BOA
// lines at the end attach to them.
KOV_TEST_TYPE(RoundText, "DrwText")
KOV_TEST_TYPE(PlainText, "DrwText")

namespace {

// Decides whether RoundTextProperties reports success after a change of frame. It is shared by all
// tests here, so whoever clears it has to set it again.
bool IsWatched = true;

/// A kind with one type of frame, whose changes somebody has to hear of.
class RoundTextProperties : public KOVAnnTextPropertiesAdvancedAdapter {
public:
    using KOVAnnTextPropertiesAdvancedAdapter::KOVAnnTextPropertiesAdvancedAdapter;
    // Replaces whatever the list held. KOV_S_NOTHANDLED is no failure here: the properties of a
    // standard text return it with their list as well.
    HRESULT GetSupportedFrameTypes(KOVListVal<KOVDrwFrameType>& types) override
    {
        types = {KOVFrameCircle};
        return KOV_S_NOTHANDLED;
    }

protected:
    bool IsFrameTypeAuthorized(KOVDrwFrameType type, bool) override { return type == KOVFrameCircle; }
    // A failure here comes out of SetFrameType() as E_UNEXPECTED.
    HRESULT DoSpecificAfterFrameChanged() override { return IsWatched ? S_OK : E_FAIL; }
};

/// A kind with nothing but what all texts have.
class PlainTextProperties : public KOVAnnTextPropertiesBaseAdapter {
public:
    using KOVAnnTextPropertiesBaseAdapter::KOVAnnTextPropertiesBaseAdapter;

protected:
    bool IsFrameTypeAuthorized(KOVDrwFrameType, bool) override { return true; }
    // Writes the four components to the log, where a test can compare them. It fails on purpose:
    // SetColor() is expected to succeed all the same.
    HRESULT DoPostProcessForFontColor(unsigned red, unsigned green, unsigned blue, unsigned alpha) override
    {
        for (unsigned each : {red, green, blue, alpha}) Note(KOVUnicodeString::BuildFromNum(int(each)));
        return E_FAIL;
    }
};

// Ignores modifications and deletions. Mementos go to the log, marked if they come without a
// container, and are kept so that a test can undo and redo them one by one.
class MementoRecorder : public KOVIDibUndoRedoRecorder {
public:
    void OnModification(const KOVBaseUnknown_var&) override {}
    void OnDeletion(const KOVBaseUnknown_var&) override {}
    void OnMemento(const KOVIContainer_var& container, const KOVOmbUndoRedoMemento_var& memento) override
    {
        Note(container ? "memento" : "memento of nothing");
        mementos.Append(memento);
    }
    KOVListVal<KOVOmbUndoRedoMemento_var> mementos;
};

class TextFrame : public Texts {
protected:
    // Four characters leave room for a selection from 2 to 3 with unselected ones on both sides.
    TextFrame() { text_->SetStringAt("abcd", 0, 0); }
    KOVDrwFrameType GetType() const
    {
        // Starts at -1, so that a getter that succeeds without setting the type doesn't pass for
        // one that found no frame.
        KOVDrwFrameType type = KOVDrwFrameType(-1);
        EXPECT_EQ(properties_->GetFrameType(type), S_OK);
        return type;
    }
    KOVUnicodeString GetName() const
    {
        KOVUnicodeString name;
        EXPECT_EQ(properties_->GetFrameName(name), S_OK);
        return name;
    }

    const KOVIDrwTextProperties_var properties_ = feature_;
};

TEST_F(TextFrame, StandsAroundTheWholeText)
{
    EXPECT_EQ(GetType(), KOVFrameNone);
    EXPECT_EQ(GetName(), "NoFrame");
    const int features = container_->GetNumberOfFeatures();
    const KOVCheckLog log;
    // To set no frame on a text without one succeeds without making a feature. Type 30 is refused,
    // and the text has no frame feature afterwards either.
    EXPECT_EQ(properties_->SetFrameType(KOVFrameNone), S_OK);
    EXPECT_EQ(properties_->SetFrameType(KOVDrwFrameType(30)), E_UNEXPECTED);
    EXPECT_FALSE(text_->GetGlobalFrame());
    EXPECT_EQ(container_->GetNumberOfFeatures(), features) << "a frame that can't be made leaves nothing behind";

    EXPECT_EQ(properties_->SetFrameName("Fixed_Diamond"), S_OK);
    // A fixed frame has the type of its shape plus KOVFrameFixed.
    EXPECT_EQ(GetType(), KOVFrameFixed + KOVFrameDiamond);
    EXPECT_EQ(KOVISpecObject_var(text_->GetGlobalFrame())->GetFather(), feature_);
    EXPECT_EQ(properties_->SetFrameType(KOVFrameNone), S_OK);
    EXPECT_EQ(GetName(), "NoFrame");
    // Taking the frame away changes its type and keeps the feature, unlike at the start, when
    // there was none.
    EXPECT_TRUE(text_->GetGlobalFrame());
}

TEST_F(TextFrame, StandsAroundSelectedCharacters)
{
    // The whole text gets its rectangle before characters are selected. It has to be there again
    // once the selection is reset, whatever the characters were given in between.
    properties_->SetFrameType(KOVFrameRectangle);
    selection_->SetSelection(2, 3, 0);
    KOVListVal<KOVDrwFrameType> types;
    EXPECT_EQ(properties_->GetSupportedFrameTypes(types), KOV_S_NOTHANDLED);
    EXPECT_EQ(types.Size(), 19);
    // Tries each type in the range, offered or not. The circle is set anew each time, so a refused
    // type can be told from one that was taken: it must leave the circle in place.
    for (int type = KOVFrameNone; type <= KOVFrameFixed + KOVFrameParallelogram; ++type) {
        const bool isOffered = types.Locate(KOVDrwFrameType(type));
        properties_->SetFrameType(KOVFrameCircle);
        EXPECT_EQ(properties_->SetFrameType(KOVDrwFrameType(type)), isOffered ? S_OK : E_INVALIDARG) << type;
        EXPECT_EQ(GetType(), isOffered ? type : KOVFrameCircle);
    }
    EXPECT_EQ(properties_->SetFrameName("Variable_Oblong"), S_OK);
    EXPECT_EQ(GetName(), "Variable_Oblong");
    EXPECT_EQ(properties_->SetFrameName("Fixed_Oblong"), E_INVALIDARG);
    // The refused Fixed_Oblong has left the variable one on characters 2 to 3, and character 4,
    // outside the selection, has no frame.
    EXPECT_EQ(Get<int>(text_, PropertyFrame, 2, 3), KOVFrameOblong);
    EXPECT_EQ(Get<int>(text_, PropertyFrame, 4, 4), KOVFrameNone);

    selection_->ResetSelection();
    EXPECT_EQ(GetType(), KOVFrameRectangle);
    EXPECT_EQ(properties_->GetSupportedFrameTypes(types), KOV_S_NOTHANDLED);
    // Without a selection the empty list stands for no restriction, whereas it named 19 types for
    // characters.
    EXPECT_TRUE(types.IsEmpty()) << "all";
}

TEST_F(TextFrame, IsShownAnewByUndoAndRedo)
{
    const KOVHandle<MementoRecorder> recorder(new MementoRecorder);
    Listen(feature_);
    KOVDibModelerUndoRedoServices::SetRecorder(recorder);
    // Drops what has been logged so far, so that the next check sees the frame changes alone.
    TakeLog();
    // The first call makes the frame and the second changes nothing. Neither may record a memento,
    // and nor may the two refused calls after them.
    properties_->SetFrameType(KOVFrameRectangle);
    properties_->SetFrameType(KOVFrameRectangle);
    {
        const KOVCheckLog log;
        EXPECT_EQ(properties_->SetFrameType(KOVDrwFrameType(30)), E_UNEXPECTED);
        EXPECT_EQ(properties_->SetFrameFill(2), E_UNEXPECTED);
    }
    EXPECT_EQ(TakeLog(), "") << "a new frame goes with the undo, and an unchanged one stays";
    // An initializer list in braces is evaluated from left to right, so the four changes happen in
    // the order written, before any result is compared. Each one alters an existing frame, and
    // together they record eight mementos, two a change.
    const struct {
        const char* what;
        HRESULT result;
    } changes[] = {{"type", properties_->SetFrameType(KOVFrameCircle)},
                   {"name", properties_->SetFrameName("Variable_Square")},
                   {"fill", properties_->SetFrameFill(1)},
                   {"margin", properties_->SetFrameMargin(3, 4)}};
    for (const auto& change : changes) EXPECT_EQ(change.result, S_OK) << change.what;
    EXPECT_EQ(TakeLog(), "memento memento memento memento memento memento memento memento ");

    // The list counts from 1. Undoing the first memento and redoing the second each have to send
    // one KOVModify, so that the text is shown anew.
    EXPECT_EQ(recorder->mementos[1]->Undo(), 0);
    EXPECT_EQ(TakeLog(), "KOVModify ");
    EXPECT_EQ(recorder->mementos[2]->Redo(), 0);
    EXPECT_EQ(TakeLog(), "KOVModify ");
    view_->RemoveComponent(feature_);
    // A memento can outlive its text. It must then still return 0 and notify nobody.
    EXPECT_EQ(recorder->mementos[1]->Undo(), 0) << "of a text that is gone";
    EXPECT_EQ(TakeLog(), "");
}

TEST_F(TextFrame, KeepsLeadersAtPointsThatItHas)
{
    properties_->SetFrameType(KOVFrameRectangle);
    const KOVIDftElementWithLeader_var element = feature_;
    element->SetExtendedLeaderAnchorPointsAvailability(true);
    const KOVIAnnEltWith3DLeader_var inSpace = feature_;
    KOVIDftLeader_var second, sixth;
    KOVIAnn3DLeader_var spatial;
    ASSERT_EQ(element->AddLeader(2, {50, 50}, second, KOVSymbolFilledArrow), S_OK);
    ASSERT_EQ(element->AddLeader(6, {50, 60}, sixth, KOVSymbolFilledArrow), S_OK);
    ASSERT_EQ(inSpace->Add3DLeader(5, KOVMathPoint(1, 2, 3), spatial, KOVSymbolFilledArrow), S_OK);
    // The triangle has no points 5 and 6 to keep these leaders at. The one at 2 stays, while the
    // other two get the stored number 0, with which a leader starts at the nearest point.
    EXPECT_EQ(properties_->SetFrameType(KOVFrameTriangle), S_OK);
    EXPECT_EQ(KOVIDrwLeader_var(second)->GetStoredAnchorPoint(), 2);
    EXPECT_EQ(KOVIDrwLeader_var(sixth)->GetStoredAnchorPoint(), 0) << "the nearest";
    EXPECT_EQ(spatial->GetStoredAnchorPoint(), 0);
}

TEST_F(TextFrame, LeavesLeadersOnTheirSide)
{
    properties_->SetFrameType(KOVFrameRectangle);
    const KOVIDftElementWithLeader_var element = feature_;
    element->SetExtendedLeaderAnchorPointsAvailability(true);
    // Each frame numbers its own points. The numbers have names of their own although they are
    // equal here.
    constexpr int RightOfRectangle = 5, RightOfCircle = 5, RightOfTriangle = 5;
    KOVMathPoint2D place;
    element->GetAnchorPoint(RightOfRectangle, place);
    KOVIDftLeader_var leader;
    // The leader ends 60 to the right of its point, so the nearest point of the next frame should
    // be on the right again.
    ASSERT_EQ(element->AddLeader(RightOfRectangle, place + KOVMathVector2D(60, 0), leader, KOVSymbolNone), S_OK);
    element->SetAnchorDelta(RightOfRectangle, 7); // pulled
    for (const auto& [frame, right] : {std::pair{KOVFrameTriangle, RightOfTriangle}, {KOVFrameCircle, RightOfCircle}}) {
        properties_->SetFrameType(frame);
        int number = 0;
        double length = 0;
        // Gives the number of the point in use, which can differ from the stored one when that is
        // 0.
        leader->GetAnchorPoint(number);
        EXPECT_EQ(number, right);
        // The length of 7 belongs to an anchor point and not to the leader, so it has to move to
        // the number used in the new frame.
        EXPECT_EQ(element->GetAnchorDelta(number, length), S_OK);
        EXPECT_EQ(length, 7);
        // Fixes the leader to this point, so that the next round starts like the first, from a
        // chosen number.
        leader->SetAnchorPoint(number);
    }
}

/// Where leaders choose their start, their straight pieces go along.
TEST_F(TextFrame, LeavesStraightPiecesAsLongAsTheyWere)
{
    KOVIAnn2DSymbol_var symbol;
    KOVIAnnBaseFactory_var(view_)->CreateSymbolFromReference(nullptr, {100, 20}, symbol);
    // Gives the symbol some content, 20 by 9, for the frame to stand around.
    KOVDrawingGeometry(symbol->GetContent()).AddLine({0, 0}, {20, 9});
    for (const KOVISpecObject_var& annotation : {feature_, KOVISpecObject_var(symbol)}) {
        const KOVIDrwTextProperties_var properties = annotation;
        const KOVIDftElementWithLeader_var element = annotation;
        element->SetExtendedLeaderAnchorPointsAvailability(true);
        properties->SetFrameType(KOVFrameRectangle);
        // The first leader is pulled to 7 below. The other two are expected to keep the 3 that
        // they have without being pulled.
        const double wanted[] = {7, 3, 3};
        KOVIDftLeader_var leaders[3];
        KOVMathPoint2D place;
        // Serves as the origin for all three ends: the first leader goes 200 to the right, the
        // others 200 to the left at heights of 100 and 200.
        element->GetAnchorPoint(2, place);
        for (const int i : {0, 1, 2})
            element->AddLeader(0, place + KOVMathVector2D(i ? -200 : 200, 100 * i), leaders[i], KOVSymbolNone);
        // Asked anew each time, because the number can change with the frame while the length is
        // looked up by number.
        const auto getStart = [&](int i) {
            int number = 0;
            leaders[i]->GetAnchorPoint(number);
            return number;
        };
        element->SetAnchorDelta(getStart(0), wanted[0]); // pulled
        // No frame comes between two frames on purpose. The text then has just a left and a right
        // point, and the lengths must survive this and come back with the circle.
        for (const KOVDrwFrameType frame : {KOVFrameTriangle, KOVFrameDiamond, KOVFrameNone, KOVFrameCircle}) {
            properties->SetFrameType(frame);
            for (const int i : {0, 1, 2}) {
                double length = 0;
                element->GetAnchorDelta(getStart(i), length);
                EXPECT_EQ(length, wanted[i]) << frame << " leader " << i;
            }
        }
    }
}

TEST_F(TextFrame, BringsItsAnchorPoints)
{
    // Counts the stored lengths of the straight pieces, which go with the anchor points: two
    // without a frame, eight with a rectangle.
    const auto countDistances = [this] {
        return KOVISpecAttrAccess_var(feature_)
            ->GetDoubleList(KOVKeySetDraftCatalog::DrwAnnotationComponentAnchorLeaderDelta)
            .Size();
    };
    KOVIDftElementWithLeader_var(feature_)->SetExtendedLeaderAnchorPointsAvailability(true);
    EXPECT_EQ(countDistances(), 2) << "left and right of the text";
    EXPECT_EQ(properties_->SetFrameType(KOVFrameRectangle), S_OK);
    EXPECT_EQ(countDistances(), 8);
}

TEST_F(TextFrame, HasItsAnchorPointsOnItsSlantedSides)
{
    KOVIDftElementWithLeader_var(text_)->SetExtendedLeaderAnchorPointsAvailability(true);
    // Four slanted frames, variable and fixed, with three margins give 24 combinations. The trace
    // names the one that failed.
    for (const KOVDrwFrameType frame : {KOVFrameRightFlag, KOVFrameLeftFlag, KOVFrameBothFlag, KOVFrameParallelogram})
        for (const int fixed : {0, int(KOVFrameFixed)})
            for (const double margin : {0., 2., 6.}) {
                SCOPED_TRACE(std::to_string(frame + fixed) + " with margin " + std::to_string(margin));
                EXPECT_EQ(properties_->SetFrameType(KOVDrwFrameType(frame + fixed)), S_OK);
                EXPECT_EQ(properties_->SetFrameMargin(margin, 3), S_OK);
                const KOVRep_var rep = KOVI2DGeoVisu_var(text_)->BuildRep();
                // A plain pointer into what rep holds, so rep has to live as long as the pointer
                // is used.
                const auto* bag = KOVSysDynamicCast<KOVDrwCpxText2DBagRep>(rep.GetObject());
                KOVListValKOVMathPoint2D outline, anchors;
                for (const KOVMathPoint2D& point : bag->GetFrameRep()->GetSlantedOutline()) {
                    // The outline is in the coordinates of the representation. The matrix takes it
                    // to those of the anchor points, without which the distances would mean
                    // nothing.
                    const KOVMathPoint2Df shown =
                        bag->GetMatrix() * KOVMathPoint2Df{float(point.GetX()), float(point.GetY())};
                    outline.Append(KOVMathPoint2D(shown.x, shown.y));
                }
                KOVRawCollint kinds;
                KOVIDrwEltWithLeader_var(text_)->GetLeaderAnchorPoints(anchors, kinds);
                EXPECT_EQ(anchors.Size(), 8);
                for (const KOVMathPoint2D& anchor : anchors) {
                    double distance = 99;
                    // The list counts from 1 and each side joins point i to i + 1, so the loop
                    // stops one before the last. No side is added from the last point back to the
                    // first.
                    for (int i = 1; i < outline.Size(); ++i) {
                        const KOVMathLine2D side(outline[i], outline[i + 1]);
                        // Project() gives a place on the endless line, 0 and 1 being the ends of
                        // the side. Clamping 1.3 to 1 measures to the end point instead of to a
                        // point beyond it.
                        const double nearest = std::clamp(side.Project(anchor), 0., 1.);
                        distance = std::min(distance, anchor.DistanceTo(side.EvalPoint(nearest)));
                    }
                    // The outline went through single precision, so exact equality can't be
                    // expected.
                    EXPECT_LT(distance, 1e-3);
                }
            }
}

TEST_F(TextFrame, IsThatOfItsKind)
{
    const KOVIDrwTextProperties_var text = Add(RoundText);
    KOVDrwFrameType type = KOVFrameNone;
    KOVUnicodeString name;
    // The text has no frame yet, but the kind allows one type, and that is what it reports.
    EXPECT_EQ(text->GetFrameType(type), KOV_S_NOTHANDLED);
    EXPECT_EQ(type, KOVFrameCircle) << "whatever the text has";
    EXPECT_EQ(text->GetFrameName(name), KOV_S_NOTHANDLED);
    EXPECT_EQ(name, "Variable_Circle");
    // The kind doesn't authorize the rectangle.
    EXPECT_EQ(text->SetFrameType(KOVFrameRectangle), E_INVALIDARG);
    KOVIDrwSubString_var(text)->SetSelection(1, 0, 0);
    EXPECT_EQ(text->SetFrameType(KOVFrameCircle), S_OK) << "of the whole text: the kind has none for characters";
    EXPECT_EQ(KOVIDrwText_var(text)->GetGlobalFrame()->GetType(), KOVFrameCircle);

    // From here on the hook fails after a frame change. The check below doesn't stop the test, so
    // the flag is set again even if it goes wrong.
    IsWatched = false;
    const KOVCheckLog log;
    EXPECT_EQ(KOVIDrwTextProperties_var(Add(RoundText))->SetFrameType(KOVFrameCircle), E_UNEXPECTED);
    IsWatched = true;
}

TEST_F(TextFrame, TakesAnotherNameOfItsType)
{
    const KOVDrwStandard_var standard(new KOVDrwStandard(R"(name ISO
        node Frames Name Type
          Small 3
          Large 3
        end)"));
    ASSERT_EQ(KOVIDftStandardManager_var(container_)->SetCurrentStandard(standard), S_OK);
    constexpr auto FixedCircle = KOVDrwFrameType(KOVFrameFixed + KOVFrameCircle);
    // Both names in the standard belong to this type. Setting the type picks the first, Small.
    // Setting it again after Large was named must not fall back to Small.
    EXPECT_EQ(properties_->SetFrameType(FixedCircle), S_OK);
    EXPECT_EQ(GetName(), "Small");
    EXPECT_EQ(properties_->SetFrameName("Large"), S_OK);
    EXPECT_EQ(GetName(), "Large");
    EXPECT_EQ(properties_->SetFrameType(FixedCircle), S_OK);
    EXPECT_EQ(GetName(), "Large") << "which is of that type already";
}

TEST_F(TextFrame, HasItsOwnLookFromAVersionOn)
{
    const KOVIDrwTextProperties_var text = Add(PlainText);
    const KOVIDrwSubString_var selection = text;
    // Writes the version straight into the attribute, to make the text look as if it came from
    // that version.
    const auto setVersion = [&](int version) {
        KOVISpecAttrAccess_var(text)->SetInteger(KOVKeySetDraftCatalog::DrwTextTextGlobalParameter2, version);
    };
    unsigned value = 0, red = 0, green = 0, blue = 0, alpha = 0;
    setVersion(27);
    EXPECT_EQ(text->SetFrameColor(1, 2, 3, 255), S_OK);
    EXPECT_EQ(text->SetFrameThickness(5), S_OK);
    // The thickness of shapes is a separate value: that of the frame has to read 5 afterwards, not
    // 3.
    EXPECT_EQ(text->SetShapesThickness(3), S_OK);
    EXPECT_EQ(text->GetFrameThickness(value), S_OK);
    EXPECT_EQ(value, 5);
    selection->SetSelection(1, 0, 0);
    EXPECT_EQ(text->GetFrameColor(red, green, blue, alpha), S_OK) << "the kind frames no characters";
    EXPECT_EQ(KOVIDrwSubString_var(properties_)->SetSelection(1, 0, 0), S_OK);
    // A standard text can frame characters, so with a caret it looks for a frame at the caret and
    // finds none.
    EXPECT_EQ(properties_->GetFrameColor(red, green, blue, alpha), E_FAIL) << "at a caret of one that does";
    KOVIDrwSubString_var(properties_)->ResetSelection();
    EXPECT_EQ(text->GetFrameThickness(value), S_OK);
    selection->ResetSelection();
    EXPECT_EQ(text->GetFrameColor(red, green, blue, alpha), S_OK);
    EXPECT_EQ(blue, 3);
    // One version earlier a frame has no look of its own, and both reading and setting it are
    // refused, even though values were stored before.
    setVersion(26);
    EXPECT_EQ(text->GetFrameColor(red, green, blue, alpha), E_NOTIMPL);
    EXPECT_EQ(text->SetFrameThickness(4), E_NOTIMPL);

    TakeLog();
    // The alpha of 7 that is passed in reaches the hook as 255, and the failure of the hook
    // doesn't reach the caller.
    EXPECT_EQ(text->SetColor(4, 5, 6, 7), S_OK);
    EXPECT_EQ(TakeLog(), "4 5 6 255 ") << "for a frame that has the colour of the characters";
    const KOVCheckLog log;
    // 256 is beyond the range of a component. The call must be refused before the hook hears of
    // it, which is why the log stays empty.
    EXPECT_EQ(text->SetColor(4, 256, 6, 255), E_INVALIDARG);
    EXPECT_EQ(TakeLog(), "");
}

TEST_F(TextFrame, HasANameThatTheStandardOffers)
{
    // Joins the names with a blank behind each one, so that a search for a name with its blank
    // can't match a longer name that begins alike. The old entry in the list has to disappear.
    const auto list = [](const KOVIDrwTextProperties_var& text) {
        KOVListValKOVUnicodeString names{"what was there"};
        EXPECT_EQ(text->GetOrderedSupportedFrameNames(names), KOV_S_NOTHANDLED);
        std::string all;
        for (const KOVUnicodeString& name : names) all += name.ConvertToUTF8() + ' ';
        return all;
    };
    EXPECT_EQ(list(Add(RoundText)), "Variable_Circle ");
    KOVListValKOVUnicodeString none{"what was there"};
    // A kind with just the base adapter has no list to offer, but it still empties the one passed
    // in.
    EXPECT_EQ(KOVIDrwTextProperties_var(Add(PlainText))->GetOrderedSupportedFrameNames(none), E_NOTIMPL);
    EXPECT_TRUE(none.IsEmpty());
    const std::string all = list(properties_);
    EXPECT_TRUE(all.starts_with("NoFrame Variable_Rectangle Variable_Square "));
    const std::size_t last = all.find("Variable_Parallelogram "), fixed = all.find("Fixed_Rectangle ");
    EXPECT_LT(last, fixed);
    // A missing name gives npos, which is larger than any place and would pass the comparison
    // above, so it is ruled out separately.
    EXPECT_NE(fixed, std::string::npos);
    EXPECT_EQ(all.find("Variable_Rectangle ", last), std::string::npos) << "each once";
    // For characters the list ends with variable frames, so the fixed ones no longer close it.
    selection_->SetSelection(1, 2, 0);
    EXPECT_TRUE(list(properties_).ends_with("Variable_SymPart Variable_SymSet Variable_Parallelogram "));
}

} // namespace

KOV_BOA(KOVIDrwTextProperties, RoundTextProperties, RoundText)
KOV_BOA(KOVIDrwTextProperties, PlainTextProperties, PlainText)
