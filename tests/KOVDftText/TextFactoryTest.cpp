/*
 * Makes texts, balloons and arrows in a drawing view and checks what comes out: string, position,
 * father, leaders and ties to geometry. The fixture takes its view and container from TestDrawing
 * and adds factory_ for direct calls, while other calls go through the interfaces of the view
 * itself. Several tests count the features of the container before and after a call that is
 * refused or interrupted, and the count must not move. The tests at the end reach the steps that
 * the factories have in common through KindFactory, a small subclass that lets a test choose the
 * startup and the style type.
 */
#include "FailingListener.h"
#include "KOVAnnotVersions.h"
#include "KOVAnnTextFactoryImpl.h"
#include "KOVCheck.h"
#include "KOVDrwArrowFactory.h"
#include "KOVIAnnBalloonFactory.h"
#include "KOVIAnnTextFactory.h"
#include "KOVIDftArrow.h"
#include "KOVIDftBalloon.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDftLeader.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwSubString.h"
#include "KOVIDrwText.h"
#include "KOVIVisProperties.h"
#include "KOVPathElement.h"
#include "KOVRepPath.h"
#include "KOVSymbolType.h"
#include "KOVVisManager.h"
#include "TestDrawing.h"

namespace {

class TextFactory : public TestDrawing {
protected:
    // Besides string and position, this checks that the text has the current annotation version, a
    // back field of 1 and the view as its father. A null text ends this check but not the test
    // that called it.
    void ExpectText(const KOVIDrwText_var& text, const KOVMathPoint2D& position, const KOVUnicodeString& string)
    {
        ASSERT_TRUE(text);
        KOVUnicodeString present;
        double x = 0, y = 0;
        int version = 0, backField = 0;
        EXPECT_EQ(text->GetStringAt(present, 0, 0), S_OK);
        EXPECT_EQ(present, string);
        EXPECT_EQ(text->GetPosition(x, y), S_OK);
        EXPECT_EQ(KOVMathPoint2D(x, y), position);
        EXPECT_EQ(text->GetGlobalParameter(SettingAnnotationVersion, version), S_OK);
        EXPECT_EQ(version, KOVSince::Current);
        EXPECT_EQ(text->GetGlobalParameter(SettingTextBackField, backField), S_OK);
        EXPECT_EQ(backField, 1);
        EXPECT_TRUE(KOVISpecObject_var(text)->GetFather() == view_);
    }

    // The view belongs to the base class, so it is there before this member is built from it.
    KOVAnnTextFactoryImpl factory_{view_.GetObject()};
};

TEST_F(TextFactory, MakesTextsInAView)
{
    KOVBaseUnknown_var made;
    const KOVIAnnTextFactory_var factory = view_;
    ASSERT_EQ(factory->CreateText({10, 20}, made), S_OK);
    ExpectText(made, {10, 20}, "");
    KOVIDrwText_var custom;
    // The first argument becomes the type of the feature, which is read back below.
    EXPECT_EQ(factory->CreateCustomText("AnnAppText", "", "DraftCatalog.feat", custom), S_OK);
    ExpectText(custom, {0, 0}, "");
    EXPECT_STREQ(KOVISpecObject_var(custom)->GetType(), "AnnAppText");

    ExpectText(factory_.CreateDrwText(7, -3, "M6"), {7, -3}, "M6");
    const KOVIDrwText_var text = factory_.CreateDrwText();
    ExpectText(text, {0, 0}, "");
    EXPECT_TRUE(KOVISpecObject_var(text)->IsUpToDate());
    EXPECT_EQ(KOVIDrwEltWithLeader_var(text)->GetNbLeader(), 0);
}

TEST_F(TextFactory, MakesTextsWithALeader)
{
    // Both negative symbols have to read back as -1, while the filled circle has to read back as
    // itself.
    for (int symbol : {-2, -1, int(KOVSymbolFilledCircle)}) {
        KOVIDrwLeader_var leader;
        const KOVIDrwText_var text = factory_.CreateTextWithLeader(KOVSymbolType(symbol), leader, 5, 8, "Ra 3");
        ExpectText(text, {5, 8}, "Ra 3");
        EXPECT_TRUE(KOVISpecObject_var(text)->IsUpToDate());
        ASSERT_TRUE(leader);
        EXPECT_TRUE(KOVIDrwEltWithLeader_var(text)->GetLeader(1) == leader);
        EXPECT_EQ(leader->GetPoint(1), KOVMathPoint2D(5, 8));
        EXPECT_EQ(leader->GetSymbolType(), symbol < 0 ? -1 : symbol);

        const int features = container_->GetNumberOfFeatures();
        const KOVCheckLog log;
        // The leader still holds the result of the call above. A handle that isn't empty has to be
        // refused before any feature is made, so the count stays as it was.
        EXPECT_FALSE(factory_.CreateTextWithLeader(KOVSymbolNone, leader, 0, 0, "")) << "the handle is taken";
        EXPECT_EQ(container_->GetNumberOfFeatures(), features);
    }
}

TEST_F(TextFactory, LeavesNothingBehindWhenAListenerFails)
{
    // The handles are local to each maker, so that a retry starts with empty ones. A handle kept
    // from an earlier round could be refused, as the test above shows.
    const std::function<void()> makers[] = {
        [&] { factory_.CreateDrwText(3, 4, "new"); },
        [&] {
            KOVIDrwLeader_var leader;
            factory_.CreateTextWithLeader(KOVSymbolNone, leader, 3, 4, "new");
        },
        [&] {
            KOVIDftBalloon_var balloon;
            KOVIAnnBalloonFactory_var(view_)->CreateBalloon({1, 2}, {3, 4}, "1", balloon);
        },
        [&] {
            KOVIDftArrow_var arrow;
            KOVDrwArrowFactory(view_.GetObject())
                .CreateDftArrow({1, 2}, {3, 4}, arrow, KOVSymbolNone, KOVSymbolNone, nullptr, nullptr);
        },
    };
    FailingListener listener(view_);
    for (const auto& make : makers) {
        const int features = container_->GetNumberOfFeatures();
        int failures = 0;
        // Each round lets a later notification fail until the maker gets through. With three
        // notifications, rounds one to three throw at the first, second and third, and round four
        // passes with failures at 3. After each throw the number of features must be the one from
        // before the maker.
        for (bool isMade = false; !isMade;) {
            listener.FailAt(failures + 1);
            try {
                make();
                isMade = true;
            } catch (const std::runtime_error&) {
                ++failures;
                EXPECT_EQ(container_->GetNumberOfFeatures(), features) << "notification " << failures;
            }
        }
        // Without this, a maker that sends no notification at all would pass without having been
        // tested.
        EXPECT_GT(failures, 0);
        EXPECT_GT(container_->GetNumberOfFeatures(), features);
    }
    // The last round left the listener armed for a notification that never came. It has to be
    // disarmed, or the creation of the note could throw outside a try block.
    listener.FailAt(0);

    // To insert a link moves the caret.
    const KOVIDrwText_var note = factory_.CreateDrwText(1, 2, "note");
    const KOVIDrwSubString_var selection = note;
    selection->SetSelection(1, 2, 0);
    listener.FailAt(1);
    // The insertion is broken off at its first notification, and the selection from 1 to 2 must be
    // back afterwards.
    EXPECT_THROW(note->InsertParameterLink(1, sheet_.GetObject(), ""), std::runtime_error);
    int start = 0, end = 0;
    selection->GetSelection(start, end, 0);
    EXPECT_EQ(std::pair(start, end), std::pair(1, 2));
}

TEST_F(TextFactory, MakesNotesThatFollowWhatTheyPointAt)
{
    const KOVISpecObject_var hole = geometry_.AddCircle({20, 10}, 5);
    const KOVIDrwText_var note = factory_.CreateDrwText(40, 30, "4x M6");
    KOVIDftLeader_var leader;
    // The head starts at (25, 10), which is on the circle: centre (20, 10) plus the radius 5 to
    // the right.
    ASSERT_EQ(KOVIDftElementWithLeader_var(note)->AddLeader(0, {25, 10}, leader, KOVSymbolFilledArrow), S_OK);
    ASSERT_EQ(leader->SetAssociativity(hole.GetObject(), 0), S_OK);
    const KOV2DViewpoint_var viewpoint(new KOV2DViewpoint);
    ASSERT_EQ(KOVVisManager::GetVisManager()->AttachTo(sheet_.GetObject(), viewpoint), S_OK);
    auto getDrawnHead = [&] { // of the arrow, on the sheet
        KOVPickPath picked;
        KOVMathPoint2D head;
        leader->GetPoint(1, head);
        // Picking takes sheet coordinates: twice those of the view, shifted by (100, 50). The head
        // at (25, 10) is thus looked for at (150, 70), and after the move (31, 6) at (162, 62).
        const bool isDrawn = viewpoint->Pick({float(100 + 2 * head.GetX()), float(50 + 2 * head.GetY())}, 0.1f, picked);
        KOVPathElement path;
        if (isDrawn) KOVVisManager::GetVisManager()->DecodeNextGraphicElement(picked, path);
        EXPECT_TRUE(path.FindElement<KOVIDrwText>() == note);
        return head;
    };
    EXPECT_EQ(getDrawnHead(), KOVMathPoint2D(25, 10));
    KOVDrawingGeometry::Move(hole, {6, -4});
    // The new head is read after an update of the view. Moving the hole by (6, -4) takes the head
    // from (25, 10) to (31, 6), while the note itself stays at (40, 30).
    view_->Update();
    EXPECT_EQ(getDrawnHead(), KOVMathPoint2D(31, 6));
    double x = 0, y = 0;
    note->GetPosition(x, y);
    EXPECT_EQ(KOVMathPoint2D(x, y), KOVMathPoint2D(40, 30));
}

TEST_F(TextFactory, MakesTextsInATemplate)
{
    // The father is a template here instead of a view, and the text has to become its child just
    // the same.
    const KOVISpecObject_var model = Make("DIFTextTemplate");
    KOVBaseUnknown_var text;
    EXPECT_EQ(KOVIAnnTextFactory_var(model)->CreateText({1, 2}, text), S_OK);
    EXPECT_TRUE(KOVISpecObject_var(text)->GetFather() == model);
}

// --- what the factories of all kinds of texts share

class KindFactory : public KOVDftTextGenericFactory {
public:
    // The style type is what a real kind of text would supply by overriding DoGetStyleType(). The
    // using declarations make the two creating methods callable from the tests.
    KindFactory(KOVBaseUnknown* view, const char* startup, const char* styleType = "Text")
        : KOVDftTextGenericFactory(view, startup, "DraftCatalog.feat"), styleType_(styleType)
    {
    }
    using KOVDftTextGenericFactory::CreateInstanceFromReference;
    using KOVDftTextGenericFactory::CreateTextInstance;

protected:
    // Reports success even for an empty name, so a test can see that the base class looks at the
    // name and not just at the result.
    HRESULT DoGetStyleType(KOVUnicodeString& type) override { return type = styleType_, S_OK; }

private:
    // Kept as a pointer, so the string must outlive the factory; the tests pass literals.
    const char* const styleType_;
};

TEST_F(TextFactory, TakesStartupsOfTextsOnly)
{
    EXPECT_STREQ(KindFactory(view_.GetObject(), "AnnAppText").GetStartup()->GetType(), "AnnAppText");
    const KOVCheckLog log;
    // Each of the three startups has to give a null startup and one entry in the log, hence the 3
    // below.
    for (const char* startup : {"DrwLeader", "Unknown", ""})
        EXPECT_FALSE(KindFactory(view_.GetObject(), startup).GetStartup()) << startup;
    EXPECT_EQ(log.GetFailures().size(), 3u);
}

TEST_F(TextFactory, MakesNoTextWithoutStyleType)
{
    const int features = container_->GetNumberOfFeatures();
    const KOVCheckLog log;
    // Starts with the view in the handle, so that the null check below proves that a failed call
    // empties it.
    KOVISpecObject_var text = view_;
    EXPECT_EQ(KindFactory(view_.GetObject(), "DrwText", "").CreateTextInstance(true, text), E_UNEXPECTED);
    EXPECT_FALSE(text);
    EXPECT_EQ(container_->GetNumberOfFeatures(), features);
}

TEST_F(TextFactory, CopiesTextsWithoutWhatTheyAreTiedTo)
{
    const KOVISpecObject_var hole = geometry_.AddCircle({20, 10}, 5), edge = geometry_.AddLine({0, 0}, {50, 0});
    const KOVIDrwText_var text = factory_.CreateDrwText(25, 30, "4x M6");
    // Ties the text to the edge in position and orientation, and each of its three leaders to the
    // hole. None of these ties may show up in a copy.
    text->SetAssociativePosition(edge.GetObject(), 0, true, {}, {});
    text->SetAssociativeOrientation(edge.GetObject(), {});
    const KOVIDrwEltWithLeader_var element = text;
    for (double x : {20., 30., 40.}) {
        KOVIDrwLeader_var leader;
        ASSERT_EQ(element->AddLeader(1, {x, 15}, KOVSymbolCross, leader), S_OK);
        leader->AddPoint(1, x, 22);
        leader->SetAssociativePosition(hole.GetObject(), {}, {});
    }
    KOVVisPropertiesValues thick;
    thick.SetWidth(5);
    KOVIVisProperties_var(text)->SetPropertiesAtt(thick, KOVVPWidth, KOVGeometryLine, KOVPartBody);

    KindFactory factory(view_.GetObject(), "DrwText");
    // Of the three leaders a copy keeps one, or none if withoutLeaders is set.
    for (bool withoutLeaders : {false, true}) {
        KOVISpecObject_var copy;
        ASSERT_EQ(factory.CreateInstanceFromReference(text, copy, withoutLeaders), S_OK);
        ExpectText(copy, {25, 30}, "4x M6");
        const KOVIDrwEltWithLeader_var copied = copy;
        ASSERT_EQ(copied->GetNbLeader(), withoutLeaders ? 0 : 1);
        if (const KOVIDrwLeader_var leader = copied->GetLeader(1)) {
            // The leader had a point added to it, yet the copy has a single point, the first one
            // of the original.
            EXPECT_EQ(leader->GetPoints(), (KOVListValKOVMathPoint2D{element->GetLeader(1)->GetPoint(1)}));
            EXPECT_FALSE(leader->GetAssociativePosition());
        }
        KOVIDrwAssociativePosition_var position;
        KOVIDrwAssociativeOrientation_var orientation;
        KOVIDrwAnnotation_var(copy)->GetAssociativePosition(position);
        KOVIDrwAnnotation_var(copy)->GetAssociativeOrientation(orientation);
        EXPECT_FALSE(position || orientation);
        KOVVisPropertiesValues values;
        unsigned width = 0;
        KOVIVisProperties_var(copy)->GetPropertiesAtt(values, KOVVPWidth, KOVGeometryLine, KOVPartBody);
        values.GetWidth(width);
        EXPECT_EQ(width, 5u);
        // The copy from above is still in the handle, so another call has to refuse it.
        EXPECT_EQ(factory.CreateInstanceFromReference(text, copy, false), E_FAIL) << "the handle is taken";
    }
    // Copying must leave the original alone, with its three leaders and their ties.
    EXPECT_EQ(element->GetNbLeader(), 3);
    EXPECT_TRUE(element->GetLeader(1)->GetAssociativePosition());
}

} // namespace
