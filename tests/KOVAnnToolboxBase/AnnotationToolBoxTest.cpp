// What the drawing of several annotation kinds shares: application extensions, the limit where texts turn over, the
// symbols of leaders, and the placement that comes from above.
#include "KOVCheck.h"
#include "KOVDftAnnotationToolBox.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVIAnnAnnotationSet.h"
#include "KOVIDftViewPositioning.h"
#include "KOVIDrwTable.h"
#include "KOVIOsmExtendable.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysView.h"
#include "KOVMathConstant.h"
#include "KOVRep.h"
#include "StubKOVIAnn2DPresentationContext.h"
#include "StubKOVIAnnExtensionBehavior.h"
#include "StubKOVIDrwTextProperties.h"
#include "TestDrawing.h"

// Types of the test's own, bound at the end of the file to the classes that answer for them. The
// ordinary types keep their behaviour that way.
KOV_TEST_TYPE(ExtendedType, "AnnWitnessLine")
KOV_TEST_TYPE(ForgetfulText, "DrwText")
KOV_TEST_TYPE(ScalelessType, "DftSubSketchWithLink")

namespace {

using Toolbox = KOVDftAnnotationToolBox;

class AnnotationToolBox : public TestDrawing {};

// --- application extension

class Behavior : public StubKOVIAnnExtensionBehavior<> {
public:
    using StubKOVIAnnExtensionBehavior::StubKOVIAnnExtensionBehavior;
    bool AreExtensionsAllowed() override { return areAllowed; }
    // Static so that the test can change the answer without holding the object; it is set back
    // after use.
    static inline bool areAllowed = true;
};

TEST_F(AnnotationToolBox, HandsOutTheOneExtensionOfAnApplication)
{
    const KOVISpecObject_var annotation = Make(ExtendedType), first = Make("AnnStyle"), second = Make("AnnStyle");
    const KOVIOsmExtendable_var extendable = annotation;
    KOVBaseUnknown_var found;
    auto check = [&](const IID& id) { return Toolbox::CheckAndGetExtension(extendable, id, found); };

    // Finding nothing is a success. A caller has to look at the pointer, as the result alone
    // doesn't say whether there is an extension.
    EXPECT_EQ(check(KOVISpecAttrAccess::ClassId()), S_OK);
    EXPECT_FALSE(found) << "there is none";
    extendable->AddExtension(first);
    // There is an extension, but it lacks the interface asked for: S_FALSE, not an error.
    EXPECT_EQ(check(KOVIDrwTable::ClassId()), S_FALSE);
    Behavior::areAllowed = false;
    // The extension is still attached, yet it is answered as if there were none.
    EXPECT_EQ(check(KOVISpecAttrAccess::ClassId()), S_OK);
    EXPECT_FALSE(found) << "it isn't allowed";
    Behavior::areAllowed = true;
    EXPECT_EQ(check(KOVISpecAttrAccess::ClassId()), S_OK);
    EXPECT_TRUE(found == first);

    // Emptied so that the answer from the step before isn't carried along.
    found = nullptr;
    extendable->AddExtension(second);
    // With two extensions that both have the interface there is no single one to hand out.
    EXPECT_EQ(check(KOVISpecAttrAccess::ClassId()), E_FAIL);
    EXPECT_EQ(Toolbox::CheckAndGetExtension(Make("AnnStyle"), KOVISpecAttrAccess::ClassId(), found), S_OK);
    EXPECT_FALSE(found) << "the annotation has no say in it";
    const KOVCheckLog log;
    EXPECT_EQ(Toolbox::CheckAndGetExtension(nullptr, KOVISpecAttrAccess::ClassId(), found), E_UNEXPECTED);
    EXPECT_EQ(log.GetFailures().size(), 1u);
}

// --- tables

TEST(TextAngle, IsOutsideTheLimitWhereATextWouldStandOnItsHead)
{
    const struct {
        double angle;
        int version, mirror;
        bool outside;
    } cases[] = {
        {0, 10, 0, false},         {KOVPI, 10, 0, true},    {-KOVPIBY2, 10, 0, true}, {KOVPIBY2, 10, 0, false},
        {KOVPIBY2, 10, 2, true},   {KOVPIBY2, 8, 1, true},  {KOVPIBY2, 7, 1, false},  {KOVPIBY2, 7, 2, true},
        {-KOVPIBY2, 10, 2, false}, {KOVPIBY2, 6, 0, false},
    };
    // The angle is passed as a float. The float nearest to a quarter turn, about 1.5707964, lies
    // slightly above the exact value and must still count as inside with mirror 0. In version 10
    // one upright direction is outside in each mirror state: minus a quarter turn with mirror 0,
    // plus a quarter turn with mirror 2.
    for (const auto& each : cases)
        EXPECT_EQ(Toolbox::AngleIsOutsideMirrorLimit(float(each.angle), each.version, each.mirror), each.outside)
            << each.angle << " in version " << each.version << ", mirror " << each.mirror;
}

TEST(LeaderSymbol, DependsOnTheStandard)
{
    const struct {
        int type, variant, ansi, asme, iso;
    } cases[] = {
        {0, 0, 19, 19, 20},  {0, 5, 15, 15, 14},  {1, 0, 17, 17, 14},  {2, 0, 0, 25, 24},  {3, 0, 15, 15, 14},
        {4, 1, 17, 17, 14},  {4, 2, 0, 0, 0},     {4, 0, 18, 18, 20},  {5, 0, 18, 18, 20}, {5, 1, 15, 15, 14},
        {6, 0, 17, 17, 14},  {7, 0, 17, 17, 17},  {8, 0, 17, 17, 14},  {9, 0, 0, 0, 0},    {10, 0, 18, 18, 20},
        {10, 2, 15, 15, 14}, {11, 0, 17, 17, 17}, {12, 9, 17, 17, 17},
    };
    KOVSymbolType symbol = KOVSymbolNone;
    // JIS has no column of its own because it must agree with ISO. ANSI and ASME part in one row,
    // type 2, with 0 against 25.
    for (const auto& each : cases)
        for (const auto& [standard, expected] :
             {std::pair{"ANSI", each.ansi}, {"ASME", each.asme}, {"ISO", each.iso}, {"JIS", each.iso}}) {
            EXPECT_EQ(Toolbox::GetDefaultSymbolLeader(Toolbox::TypeAnnot(each.type), standard, each.variant, symbol),
                      S_OK);
            EXPECT_EQ(symbol, expected) << "type " << each.type << '.' << each.variant << " in " << standard;
        }
    // The values just below and above the types in the table. The call fails, but the symbol is
    // still set to a simple arrow.
    for (int type : {-1, 13}) {
        EXPECT_EQ(Toolbox::GetDefaultSymbolLeader(Toolbox::TypeAnnot(type), "ISO", 0, symbol), E_FAIL);
        EXPECT_EQ(symbol, KOVSymbolSimpleArrow);
    }
}

// --- placement

TEST_F(AnnotationToolBox, FindsThePlacementOfARepresentation)
{
    const KOV2DRep_var rep(new KOV2DRep);
    const KOV2DBagRep_var inner(new KOV2DBagRep), outer(new KOV2DBagRep), top(new KOV2DBagRep);
    inner->SetMatrix(KOV3x3Matrix::Translation(1, 0));
    outer->SetMatrix(KOV3x3Matrix::Scaling(3, 3));
    top->SetMatrix(KOV3x3Matrix::Translation(0, 7));
    inner->AddChild(rep);
    outer->AddChild(inner);
    top->AddChild(outer);

    auto place = [&rep](bool climb, const IID* skipped = nullptr) {
        // The matrix goes in with the representation's own placement and the parents' placement is
        // applied after it.
        KOV3x3Matrix matrix = KOV3x3Matrix::Scaling(2, 2); // of the representation itself
        EXPECT_EQ(Toolbox::GetParentMatrix(rep, matrix, climb, skipped), S_OK);
        return matrix * KOVMathPoint2Df{1, 1};
    };
    // The point (1, 1) is doubled to (2, 2), and the inner bag moves it to (3, 2).
    EXPECT_EQ(place(false), (KOVMathPoint2Df{3, 2}));
    // Climbing goes on from (3, 2): times 3 is (9, 6), and the top bag's shift by 7 gives (9, 13).
    EXPECT_EQ(place(true), (KOVMathPoint2Df{9, 13}));

    // The way up ends at a view, whose own placement counts: a quarter turn at twice the size.
    outer->SetIdentificator(view_.GetObject());
    KOVIDftViewPositioning_var(view_)->SetPositioning(100, 50, KOVPIBY2, 2);
    // From (3, 2) the view doubles to (6, 4), turns to (-4, 6) and moves by (100, 50) to (96, 56).
    // The outer bag's scaling by 3 and the top bag's shift no longer count.
    const KOVMathPoint2Df inView = place(true);
    EXPECT_NEAR(inView.x, 96, 1e-4);
    EXPECT_NEAR(inView.y, 56, 1e-4);

    // Of several bags that hold it, one whose model is a set of annotations is passed over.
    const KOV2DBagRep_var highlight(new KOV2DBagRep);
    highlight->SetMatrix(KOV3x3Matrix::Translation(0, 100));
    highlight->AddChild(rep);
    const IID& skipped = KOVIAnnAnnotationSet::ClassId();
    // Now the inner bag has the view as its model, which makes it one to pass over when the
    // interface is given.
    inner->SetIdentificator(view_.GetObject());
    EXPECT_EQ(place(false), (KOVMathPoint2Df{3, 2}));
    // With the inner bag passed over, the highlight is left: (2, 2) moved by 100 is (2, 102).
    EXPECT_EQ(place(false, &skipped), (KOVMathPoint2Df{2, 102}));
    highlight->SetIdentificator(view_.GetObject());
    KOV3x3Matrix matrix;
    // Both bags are now passed over, and without a parent left the call fails.
    EXPECT_EQ(Toolbox::GetParentMatrix(rep, matrix, false, &skipped), E_FAIL);
    const KOVCheckLog log;
    EXPECT_EQ(Toolbox::GetParentMatrix(nullptr, matrix, false, nullptr), E_INVALIDARG);
}

/// Doesn't know its scale mode.
class Forgetful : public StubKOVIDrwTextProperties<> {
public:
    using StubKOVIDrwTextProperties::StubKOVIDrwTextProperties;
};

class Scaleless : public StubKOVIAnn2DPresentationContext<> {
public:
    using StubKOVIAnn2DPresentationContext::StubKOVIAnn2DPresentationContext;
    HRESULT GetScale(double& x, double& y) override { return x = y = 5, S_FALSE; }
    HRESULT GetAngle(double& angle) override { return angle = 1, S_OK; }
};

TEST_F(AnnotationToolBox, AnswersTheScaleOfTheViewForTextsThatKeepTheirSize)
{
    KOVIDftViewPositioning_var(view_)->SetPositioning(0, 0, 0.5, 2);
    const KOVISpecObject_var drawn = Make("DrwText"), forgetful = Make(ForgetfulText);
    const auto check = [](const KOVISpecObject_var& text, HRESULT result, double expectedScale, double expectedAngle) {
        // The start values differ from all expected ones, which shows that the outputs are written
        // even when the result is S_FALSE.
        double x = 0, y = 0, angle = 9;
        EXPECT_EQ(Toolbox::GetViewScaleForAnnotVisu(text.GetObject(), x, y, angle), result);
        EXPECT_EQ(x, expectedScale);
        EXPECT_EQ(y, expectedScale);
        EXPECT_EQ(angle, expectedAngle);
    };
    // The text isn't among a view's elements yet, so the answer is neutral: scale 1 and angle 0.
    check(drawn, S_FALSE, 1, 0);
    KOVISpecAttrAccess_var(view_)->SetSpecObject(KOVKeySetDraftCatalog::ViewElements, drawn);
    const KOVIDrwTextProperties_var properties = drawn;
    properties->SetScaleMode(KOVScaleNotApplied);
    // A text that ignores the view's scale gets that scale, 2, to work with. One that is scaled
    // anyway gets 1 below; the angle is the same for both.
    check(drawn, S_OK, 2, 0.5);
    properties->SetScaleMode(KOVScaleApplied);
    check(drawn, S_OK, 1, 0.5);
    KOVISpecAttrAccess_var(view_)->SetSpecObject(KOVKeySetDraftCatalog::ViewElements, forgetful);
    // A text that can't tell its scale mode is treated like one that keeps its size.
    check(forgetful, S_OK, 2, 0.5);

    const KOVISpecObject_var scaleless = drawing_->CreateView(sheet_, "", 0, 0, 1, ScalelessType);
    KOVISpecAttrAccess_var(scaleless)->SetSpecObject(KOVKeySetDraftCatalog::ViewElements, drawn);
    // The 5 is used although GetScale answered S_FALSE, and the text's mode no longer matters: it
    // is still KOVScaleApplied, which gave 1 before. The angle is 0, not the 1 of GetAngle.
    check(drawn, S_OK, 5, 0);

    const KOVCheckLog log;
    double x = 0, y = 0, angle = 0;
    // A view isn't a text; this is an error and is logged, unlike a text without a view.
    EXPECT_EQ(Toolbox::GetViewScaleForAnnotVisu(view_.GetObject(), x, y, angle), E_UNEXPECTED);
    EXPECT_EQ(log.GetFailures().size(), 1u);
}

} // namespace

// The bindings name the classes above, so they have to come after them.
KOV_BOA(KOVIAnnExtensionBehavior, Behavior, ExtendedType)
KOV_BOA(KOVIDrwTextProperties, Forgetful, ForgetfulText)
KOV_BOA(KOVIAnn2DPresentationContext, Scaleless, ScalelessType)
