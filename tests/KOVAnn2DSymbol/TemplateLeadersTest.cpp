/*
 * Leader calls on an annotation template are checked to reach the annotation in its list of
 * children. With an ordinary text as the child, leaders are added and removed through both leader
 * interfaces of the template and looked up in the text. With a child of a special test type, two
 * stubs answer with unusual values and note their calls, which shows what comes through unchanged.
 * A template without a child has to report failure.
 */
#include "KOVCheck.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDftLeader.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVSymbolType.h"
#include "StubKOVIDftElementWithLeader.h"
#include "StubKOVIDrwEltWithLeader.h"
#include "TestDrawing.h"

// A type of its own keeps the stubs, which are bound to it at the end, away from the ordinary text
// of the first test.
KOV_TEST_TYPE(NotingText, "DrwText")

namespace {

/// Notes what it is asked, and answers what nobody else does.
class DftLeaders : public StubKOVIDftElementWithLeader<> {
public:
    using StubKOVIDftElementWithLeader::StubKOVIDftElementWithLeader;
    // A count of 7 with S_FALSE is easy to recognise: a template that made S_OK of it, or counted
    // by itself, would be found out.
    HRESULT GetNbLeader(int& count) override { return count = 7, S_FALSE; }
    HRESULT SlideAlongLeader(double dx, double dy) override
    {
        // The casts keep the log short: 3 and -2 give "slide 3 -2", where a double would be
        // written with six decimals.
        return Note("slide " + std::to_string(int(dx)) + " " + std::to_string(int(dy))), S_OK;
    }
    HRESULT GetSubSet(const KOVUnicodeString& name, const IID& interfaceId, KOVBaseUnknown_var&) override
    {
        return Note(interfaceId == KOVIDftLeader::ClassId() ? name : "another interface"), S_FALSE;
    }
    HRESULT IsBlankingLeaderOnBBoxActive(bool& active) override { return active = true, S_OK; }
};
// Its answers differ from those above, 5 leaders against 7, so a call that went to the wrong
// interface shows. The anchor point returns the number as x: leader 4 gives (4, 3).
class DrwLeaders : public StubKOVIDrwEltWithLeader<> {
public:
    using StubKOVIDrwEltWithLeader::StubKOVIDrwEltWithLeader;
    int GetNbLeader() override { return 5; }
    KOVMathPoint2D GetLeaderAnchorPoint(int number) override { return {double(number), 3}; }
    HRESULT IsBlankingLeaderOnBBoxActive(bool& active) override { return active = true, KOV_S_NOTHANDLED; }
    void RemoveLeader(int number) override { Note("remove " + std::to_string(number)); }
    void RemoveLeader(const KOVIDrwLeader_var&) override { Note("remove it"); }
};

using TemplateLeaders = TestDrawing;

TEST_F(TemplateLeaders, AreThoseOfItsAnnotation)
{
    const KOVISpecObject_var text = Make("PCCMemDIFTextTemplate"), main = AddTo(text, "ChildrenList", "DrwText");
    const KOVIDrwEltWithLeader_var element = text;
    const KOVIDftElementWithLeader_var drafted = text;
    KOVIDrwLeader_var leader;
    KOVIDftLeader_var another;
    EXPECT_EQ(element->AddLeader(1, {30, 5}, KOVSymbolSlash, leader), S_OK);
    EXPECT_EQ(drafted->AddLeader(1, {40, 6}, another, KOVSymbolFullCircle), S_OK);
    int count = 0;
    EXPECT_EQ(drafted->GetNbLeader(count), S_OK);
    EXPECT_EQ(count, 2);
    // Each interface added one leader, and the text must have both. Numbers begin at 1 and follow
    // the order of adding, whichever interface was used.
    ASSERT_EQ(KOVIDrwEltWithLeader_var(main)->GetNbLeader(), 2);
    EXPECT_TRUE(element->GetLeader(1) == leader);
    EXPECT_TRUE(KOVIDrwEltWithLeader_var(main)->GetLeader(2) == another);
    element->RemoveLeader(1);
    EXPECT_EQ(element->GetNbLeader(), 1);
}

TEST_F(TemplateLeaders, AnswerAsTheAnnotationDoes)
{
    const KOVISpecObject_var label = Make("PCCMemDIFLabelTemplate");
    AddTo(label, "ChildrenList", NotingText);
    const KOVIDftElementWithLeader_var drafted = label;
    const KOVIDrwEltWithLeader_var element = label;
    int count = 0;
    EXPECT_EQ(drafted->GetNbLeader(count), S_FALSE);
    EXPECT_EQ(count, 7);
    EXPECT_EQ(element->GetNbLeader(), 5);
    EXPECT_EQ(element->GetLeaderAnchorPoint(4), KOVMathPoint2D(4, 3));
    KOVBaseUnknown_var subSet;
    EXPECT_EQ(drafted->GetSubSet("lines", KOVIDftLeader::ClassId(), subSet), S_FALSE);
    EXPECT_EQ(drafted->SlideAlongLeader(3, -2), S_OK);
    element->RemoveLeader(6);
    element->RemoveLeader(KOVIDrwLeader_var());
    EXPECT_EQ(TakeLog(), "lines slide 3 -2 remove 6 remove it ");

    bool isActive = false;
    // The stub would answer S_OK and set the flag. The template replies by itself on this
    // interface and leaves the flag alone, while the other one passes on the stub's code and
    // value.
    EXPECT_EQ(drafted->IsBlankingLeaderOnBBoxActive(isActive), E_NOTIMPL);
    EXPECT_FALSE(isActive);
    EXPECT_EQ(element->IsBlankingLeaderOnBBoxActive(isActive), KOV_S_NOTHANDLED);
    EXPECT_TRUE(isActive);
}

TEST_F(TemplateLeaders, AreMissedInAnEmptyTemplate)
{
    const KOVISpecObject_var table = Make("PCCMemDIFTableTemplate");
    const KOVIDftElementWithLeader_var drafted = table;
    const KOVIDrwEltWithLeader_var element = table;
    const KOVCheckLog log;
    KOVIDftLeader_var draftedLeader;
    KOVIDrwLeader_var leader;
    EXPECT_EQ(drafted->AddLeader(1, {3, 4}, draftedLeader, KOVSymbolDot), E_UNEXPECTED);
    EXPECT_EQ(element->AddLeader(1, {3, 4}, KOVSymbolDot, leader), E_UNEXPECTED);
    EXPECT_FALSE(element->GetLeader(1));
    // A negative count tells a missing annotation from one without leaders, which would give 0.
    EXPECT_LT(element->GetNbLeader(), 0);
    EXPECT_EQ(element->GetLeaderAnchorPoint(1), KOVMathPoint2D());
    // Five calls were made on the empty template, and five failures are in the log, which has to
    // exist before the first of them.
    EXPECT_EQ(log.GetFailures().size(), 5u);
}

} // namespace

KOV_BOA(KOVIDftElementWithLeader, DftLeaders, NotingText)
KOV_BOA(KOVIDrwEltWithLeader, DrwLeaders, NotingText)
