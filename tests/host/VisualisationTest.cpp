/*
 * Checks the scene graph: its tree of representations, its primitives and texts, how it keeps in
 * step with the model, and how it is written as bytes and read back. Test classes bound to shape
 * types count how often a picture is built or changed in place, and the tests compare the counts
 * with the notifications that they sent. A notification builds a picture only for an attached
 * viewpoint; otherwise the work waits until somebody looks. Bounding boxes and SVG text serve to
 * compare pictures by what they show.
 */
#include "ExpectNear.h"
#include "KOV2DCustomRep.h"
#include "KOV3DRep.h"
#include "KOVFont.h"
#include "KOVIEventPublisher.h"
#include "KOVILineicGraphicProperties.h"
#include "KOVIModelEvents.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIVisProperties.h"
#include "KOVNotification.h"
#include "KOVPixelImage.h"
#include "KOVPrint.h"
#include "KOVSceneGraph.h"
#include "KOVVisManager.h"
#include "LifeCycleObject.h"
#include "TestDrawing.h"
#include "TIEKOVI2DGeoVisu.h"
#include <random>

KOV_TEST_TYPE(ElementType, "AnnShapeElement")
KOV_TEST_TYPE(TestSymbol, "AnnShapeElement")

namespace {

constexpr float Pi = 3.14159265f;

// --- the tree

TEST(Scene, AChildLeavesAllItsBagsTogetherAndIsReplacedInPlace)
{
    const KOV2DBagRep_var first(new KOV2DBagRep), second(new KOV2DBagRep);
    const KOVRep_var child(new KOV2DCustomRep), last(new KOV2DCustomRep), other(new KOV2DCustomRep);
    for (const KOV2DBagRep_var& bag : {first, second}) {
        bag->AddChild(child);
        bag->AddChild(last);
    }
    ASSERT_EQ(child->GetParents().Size(), 2);

    // The new child takes the place of the old one, before the last, and the old one stays in the
    // second bag.
    first->ReplaceChild(child.Get(), other);
    EXPECT_EQ(first->GetChildren(), (KOVListValKOVRep_var{other, last}));
    EXPECT_EQ(child->GetParents().Size(), 1);
    // Destroying a representation takes it out of the bags that still hold it. The second bag
    // loses both of its children, the first only the last.
    child->Destroy();
    last->Destroy();
    EXPECT_EQ(second->GetChildren().Size(), 0);
    EXPECT_EQ(first->GetChildren(), KOVListValKOVRep_var{other});
}

TEST(Scene, ABagThatGoesLeavesItsChildrenToTheOthers)
{
    const KOVRep_var child(new KOV2DCustomRep);
    const KOV2DBagRep_var kept(new KOV2DBagRep);
    kept->AddChild(child);
    {
        const KOV2DBagRep_var highlight(new KOV2DBagRep);
        highlight->AddChild(child);
    }
    // Parents are listed as plain pointers, so a bag that goes has to take itself off its
    // children's lists.
    EXPECT_EQ(child->GetParents(), KOVListPtr<KOV2DBagRep>{kept.Get()});
}

TEST(Scene, ABagKeepsTheOrderOfItsChildrenHoweverTheyComeAndGo)
{
    // The first bag is compared child by child. The other holds the same children in an order of
    // its own, so that each child has two parents, and only their number is compared.
    const KOV2DBagRep_var bag(new KOV2DBagRep), other(new KOV2DBagRep);
    KOVListValKOVRep_var expected, free;
    for (int i = 0; i < 40; ++i) free.Append(new KOV2DCustomRep);
    std::mt19937 random(7);
    // Gives a position from 1 to count, as these lists count from 1. The count must not be 0.
    auto draw = [&random](int count) { return int(random() % unsigned(count)) + 1; };
    for (int step = 0; step < 5000; ++step) {
        // 1 appends, 2 inserts before a child, 3 removes, and 4 and 5 replace. With no free child
        // left one is removed, and into an empty bag one is appended, so no draw is made from an
        // empty list.
        const int action = free.IsEmpty() ? 3 : expected.IsEmpty() ? 1 : draw(5);
        if (action <= 2) { // it may come in anywhere
            const int child = draw(free.Size()), place = action == 1 ? expected.Size() + 1 : draw(expected.Size());
            expected.InsertAt(place, free[child]);
            bag->InsertChild(place, free[child]);
            other->AddChild(free[child]);
            // Taken off the free list last, because the lines above still reach the child by its
            // position in it.
            free.RemovePosition(child);
        } else {
            const int place = draw(expected.Size());
            // A copy of the handle, which keeps the child alive and known after its place in the
            // list has been given to another.
            const KOVRep_var child = expected[place];
            free.Append(child);
            other->RemoveChild(child.Get());
            if (action == 3) {
                expected.RemovePosition(place);
                bag->RemoveChild(child.Get());
            } else {
                expected[place] = new KOV2DCustomRep;
                bag->ReplaceChild(child.Get(), expected[place]);
                other->AddChild(expected[place]);
            }
            // Both branches take the child out of both bags, so no parent may be left.
            ASSERT_TRUE(child->GetParents().IsEmpty());
        }
        if (step % 7 == 0) { // gaps may gather before somebody looks
            ASSERT_EQ(bag->GetChildren(), expected) << "after step " << step;
            ASSERT_EQ(other->GetChildren().Size(), expected.Size());
        }
        if (const int marked = expected.Size(); marked && step % 3 == 0) {
            const KOVRep_var child = expected[draw(marked)];
            child->MarkOutdated();
            // Marks made at even steps are left standing, so they pile up while children come and
            // go. At odd steps the bag has to name the child that was marked just now.
            if (step % 2) {
                EXPECT_TRUE(bag->TakeOutdatedMark());
                EXPECT_TRUE(bag->TakeOutdatedChildren().Locate(child)) << "after step " << step;
                // Clears the marks of the children themselves, so that the next one starts afresh.
                for (const KOVRep_var& each : expected) each->TakeOutdatedMark();
            }
        }
    }
}

TEST(Scene, ABoxCoversWhatLiesBelowUnderAllMatrices)
{
    const KOV2DCustomRep_var lines(new KOV2DCustomRep);
    const float points[] = {0, 0, 10, 4};
    lines->AddGP(new KOV2DLineGP(points, 2), {});
    const KOV2DBagRep_var inner(new KOV2DBagRep), outer(new KOV2DBagRep);
    inner->AddChild(lines);
    outer->AddChild(inner);
    inner->SetMatrix(KOV3x3Matrix::Scaling(2, 2));
    // The right factor works first: the quarter turn takes (x, y) to (-y, x), then 100 is added to
    // x.
    outer->SetMatrix(KOV3x3Matrix::Translation(100, 0) * KOV3x3Matrix::Rotation(Pi / 2));
    outer->ComputeBoundingElement();
    ExpectBox(inner->GetBoundingElement(), {0, 20, 0, 8});
    // The inner box is 20 wide and 8 high. Turned, it covers x from -8 to 0 and y from 0 to 20,
    // and moved it covers x from 92 to 100. Boxes are given as the least and greatest x, then y.
    ExpectBox(outer->GetBoundingElement(), {92, 100, 0, 20});
}

TEST(Primitives, AnArcRunsCounterClockwiseWhateverItsAngles)
{
    // From a quarter turn counter-clockwise to minus a quarter turn leads through the left half,
    // so x goes from -2 to 0. With the angles swapped it is the right half.
    ExpectBox(KOV2DArcCircleGP({0, 0}, 2, Pi / 2, -Pi / 2).GetBox(), {-2, 0, -2, 2});
    ExpectBox(KOV2DArcCircleGP({0, 0}, 2, -Pi / 2, Pi / 2).GetBox(), {0, 2, -2, 2});
    const KOV2DArcEllipseGP ellipse({1, 1}, 4, 2, 0, 6.2831853f);
    ExpectBox(ellipse.GetBox(), {-3, 5, -1, 3});
    // An end far beyond one turn gives the whole circle.
    ExpectBox(KOV2DArcCircleGP({0, 0}, 2, 0, 1e30f).GetBox(), {-2, 2, -2, 2});
    // A curve's points lie on the arc where it begins and ends.
    const KOV2DOutline outline = ellipse.GetOutlines()[1];
    EXPECT_EQ(outline.fill, KOV2DOutline::Closed);
    // The outline is a chain of cubic curves. Every third point lies on the ellipse, and the two
    // between are control points, which needn't.
    for (int i = 1; i <= outline.points.Size(); i += 3)
        EXPECT_NEAR(std::hypot((outline.points[i].x - 1) / 4, (outline.points[i].y - 1) / 2), 1, 1e-5);
}

TEST(Primitives, AnArrowsWingsLieBackFromItsTip)
{
    // The wings end 3 behind the tip, at x = 7, and 3 * 0.5 = 1.5 to either side. The length 5 of
    // the direction has no effect on the size.
    const KOV2DArrowSymbolGP arrow({10, 0}, {5, 0}, 3, std::atan(0.5f), KOVSymbolFilledArrow);
    ExpectBox(arrow.GetBox(), {7, 10, -1.5f, 1.5f});
    EXPECT_EQ(arrow.GetOutlines()[1].fill, KOV2DOutline::Filled);
    EXPECT_EQ(KOV2DArrowSymbolGP({0, 0}, {1, 0}, 3, 0.3f, KOVSymbolDoubleArrow).GetOutlines().Size(), 2);
    EXPECT_TRUE(KOV2DSymbolGP({0, 0}, 3, KOVSymbolNone).GetOutlines().IsEmpty());
}

TEST(Primitives, WhatDoesNotFitAnAttributeIsStoredAsItsSubstitute)
{
    KOVGraphicAttributeSet set;
    set.SetVisualPriority(16);
    set.SetZBufferMode(2);
    set.SetWidth(56);
    set.SetLineType(3);
    // Compares the packed word as a whole, so a value that spills into the bits of its neighbour
    // shows up.
    EXPECT_EQ(set.GetAttributeWord(), 0xFD0C1F20u);
    set.SetZBufferMode(4);
    set.SetLineType(64);
    set.SetColour(300, 20, 255);
    EXPECT_EQ(set.GetAttributeWord(), 0xFF041F00u);
    // Red, green and blue come first in the word. 300 doesn't fit into a byte and is stored as 0,
    // 20 is 0x14 and 255 is 0xFF.
    EXPECT_EQ(set.GetColourWord(), 0x0014FFFFu);
}

// --- texts

TEST(Texts, AreAsWideAsTheirCharactersAndTheSpacesBetween)
{
    const KOVFont_var font = KOVFont::sGetFont("monos.pfb");
    const float advance = font->GetAdvance(u'a');
    auto getWidth = [&](const KOVUnicodeString& text, KOV2DGeometricTextGP::Style style) {
        return KOV2DGeometricTextGP({0, 0}, text, font, style).GetWidth();
    };
    // Three characters of equal advance at the size 5 give 15 advances.
    EXPECT_FLOAT_EQ(getWidth("abc", {5}), 15 * advance);
    // The extreme spacing counts as none, so the width is that of the line above.
    EXPECT_FLOAT_EQ(getWidth("abc", {5, -10000}), 15 * advance);
    // A spacing of 0.2 at the size 5 is 1, and three characters have two spaces between them.
    EXPECT_FLOAT_EQ(getWidth("abc", {5, 0.2f}), 15 * advance + 2);
    // The last factor narrows the characters to half, 7.5 advances, but not the spaces.
    EXPECT_FLOAT_EQ(getWidth("abc", {5, 0.2f, 0.5f}), 7.5f * advance + 2);
    EXPECT_FLOAT_EQ(getWidth("", {5, 0.2f}), 0);

    const KOV2DGeometricTextGP text({10, 20}, "abc", font, {5, 0.2f});
    EXPECT_FLOAT_EQ(text.GetAdvance(0, 1), 5 * advance + 1);
    // The first part counts the space after its character, 5 advances and 1; the second has 10
    // advances and 1. Together they are the whole width, with no space counted twice.
    EXPECT_FLOAT_EQ(text.GetAdvance(0, 1) + text.GetAdvance(1, 3), text.GetWidth());
    // The position is the left end of the baseline. The descent is added to it, so it is negative
    // for what hangs below.
    ExpectBox(text.GetBox(), {10, 10 + text.GetWidth(), 20 + 5 * font->GetDescent(), 20 + 5 * font->GetAscent()});
    EXPECT_FLOAT_EQ(text.GetUpValues().cap, 5);
}

TEST(Texts, MeasureMarksAndOtherScripts)
{
    for (const char* name : {"QXISO1.otf", "monos.pfb"}) {
        const auto getWidth = [font = KOVFont::sGetFont(name)](const char16_t* text) {
            return KOV2DGeometricTextGP({0, 0}, text, font, {1}).GetWidth();
        };
        // A combining accent, a zero-width space and a soft hyphen add nothing to the width of the
        // letter.
        EXPECT_FLOAT_EQ(getWidth(u"e\u0301\u200B\u00AD"), getWidth(u"e")) << name;
        EXPECT_LT(getWidth(u"12\u2009000"), getWidth(u"12000") + 0.3) << "a thin space";
        EXPECT_LT(getWidth(u"12\u202F000"), getWidth(u"12 000"));
        EXPECT_GT(getWidth(u"\u6750"), 1.4) << "as wide as high";
        // An ideograph and a full-width colon are each as wide as one Hangul syllable.
        EXPECT_FLOAT_EQ(getWidth(u"\u6750\uFF1A"), 2 * getWidth(u"\uD55C"));
    }
}

TEST(Texts, SymbolsLookTheSameInAllFonts)
{
    const KOVFont_var sans = KOVFont::sGetFont("QXISO1.otf"), symbols = KOVFont::sGetFont("SYM1.font");
    ASSERT_TRUE(KOVFont::FindGlyph(u'\u2300'));
    EXPECT_FALSE(KOVFont::FindGlyph(u'\u2300')->outlines.IsEmpty());
    EXPECT_EQ(sans->GetAdvance(u'\u2300'), symbols->GetAdvance(u'\u2300'));
    // This character from the private area is as wide as the two letters together.
    EXPECT_FLOAT_EQ(sans->GetAdvance(u'\uF156'), sans->GetAdvance(u'R') + sans->GetAdvance(u'a'));
    EXPECT_GT(sans->GetAdvance(u'M'), 2 * sans->GetAdvance(u'i'));
    // An unknown name gives the first font of the list, while Find, on the next line, gives
    // nothing.
    EXPECT_EQ(KOVFont::sGetFont("no such font"), KOVFont::GetFonts()[1]);
    EXPECT_FALSE(KOVFont::Find("no such font"));
}

// --- the scene and the model

int Builds, Takes;

/// Draws one line, and takes a change of geometry in place.
class ElementVisu : public KOVExtIVisu {
public:
    using KOVExtIVisu::KOVExtIVisu;
    KOVRep_var BuildRep() override
    {
        ++Builds;
        const KOV2DCustomRep_var rep(new KOV2DCustomRep);
        const float points[] = {0, 0, 10, 0};
        rep->AddGP(new KOV2DLineGP(points, 2), {});
        return rep;
    }
    bool ModifyRep(const KOVNotification& notification) override
    {
        // Only a change of geometry is taken in place, by returning true, which keeps the
        // representation. Other notifications go to the base class, which may have it built anew.
        if (!notification.IsAKindOf(KOVModifyGeometry::ClassName())) return KOVExtIVisu::ModifyRep(notification);
        ++Takes;
        return true;
    }
};

class ElementProperties : public KOVExtIVisProperties {
public:
    using KOVExtIVisProperties::KOVExtIVisProperties;
    // Answers for lines alone, so properties for these elements are set and read with
    // KOVGeometryLine. The symbol class further down does the same for symbols.
    HRESULT IsGeomTypeDefined(int& geometryType) override { return geometryType == KOVGeometryLine ? S_OK : E_FAIL; }
};

KOV_TIE(KOVI2DGeoVisu, ElementVisu, ElementType)
KOV_BOA(KOVIVisProperties, ElementProperties, ElementType)

class Viewed : public TestDrawing {
protected:
    // The counters are global and would otherwise carry over from the test before.
    void SetUp() override { Builds = Takes = 0; }

    KOVISpecObject_var AddElement()
    {
        const KOVISpecObject_var element = Add(ElementType);
        // The view's scene learns of the new element by this notification, as the call above only
        // enters it in the model.
        Tell(element, KOVCreate(element.GetObject(), view_.GetObject(), 0));
        return element;
    }
    static void Tell(const KOVISpecObject_var& object, const KOVNotification& notification)
    {
        KOVIModelEvents_var(object)->Dispatch(notification);
    }
    static void Modify(const KOVISpecObject_var& object)
    {
        Tell(object, KOVModify(object.GetObject(), KOVBaseUnknown::ClassId(), 1));
    }
    // What the viewpoint shows, after building what was out of date. It has to look at something
    // whose representation is a bag, such as the view.
    KOVListValKOVRep_var GetShown()
    {
        return KOVSysDynamicCast<KOV2DBagRep>(viewpoint_->GetRep().GetObject())->GetChildren();
    }
    static KOVListValKOVRep_var GetReps(std::initializer_list<KOVISpecObject_var> objects)
    {
        KOVListValKOVRep_var reps;
        // Gives the representations themselves, in the order of the objects, so a comparison with
        // GetShown checks both identity and place.
        for (const KOVISpecObject_var& object : objects) reps.Append(KOVI2DGeoVisu_var(object)->GiveRep());
        return reps;
    }

    KOV2DViewpoint_var viewpoint_{new KOV2DViewpoint};
    KOVVisManager* const manager_ = KOVVisManager::GetVisManager();
};

TEST_F(Viewed, ARepresentationIsBuiltAtOnceAndAfterEachModification)
{
    const KOVISpecObject_var first = AddElement(), second = AddElement();
    EXPECT_EQ(Builds, 0) << "nobody looks";
    ASSERT_EQ(manager_->AttachTo(view_.GetObject(), viewpoint_), S_OK);
    EXPECT_EQ(Builds, 2);
    const KOVListValKOVRep_var before = GetShown();

    Modify(first);
    // The viewpoint wasn't asked in between: for an object that is looked at, the notification
    // itself has the picture built.
    EXPECT_EQ(Builds, 3);
    EXPECT_EQ(GetShown(), GetReps({first, second})) << "the new one lies where the old one was";
    EXPECT_FALSE(GetShown()[1] == before[1]);
    EXPECT_TRUE(GetShown()[2] == before[2]);

    Tell(first, KOVModifyGeometry(first.GetObject()));
    // Taken in place: the counter of builds stays at 3.
    EXPECT_EQ(Takes, 1);
    EXPECT_EQ(Builds, 3);

    const KOVISpecObject_var third = AddElement();
    EXPECT_EQ(GetShown(), GetReps({first, second, third}));
    EXPECT_EQ(Builds, 4);

    ASSERT_EQ(manager_->DetachFrom(viewpoint_), S_OK);
    EXPECT_FALSE(viewpoint_->GetRep());
    // A second detaching finds nothing to do, which is S_FALSE and no failure.
    EXPECT_EQ(manager_->DetachFrom(viewpoint_), S_FALSE);
}

TEST_F(Viewed, WhatChangedWhileNobodyLookedIsShownToTheNextWhoDoes)
{
    const KOVISpecObject_var element = AddElement();
    ASSERT_EQ(manager_->AttachTo(element.GetObject(), viewpoint_), S_OK);
    EXPECT_EQ(manager_->AttachTo(view_.GetObject(), viewpoint_), E_FAIL) << "it looks at something already";
    Modify(element);
    EXPECT_EQ(Builds, 2);
    viewpoint_ = nullptr; // a viewpoint that is gone looks at nothing
    Modify(element);
    EXPECT_EQ(Builds, 2);
    viewpoint_ = new KOV2DViewpoint;
    ASSERT_EQ(manager_->AttachTo(element.GetObject(), viewpoint_), S_OK);
    // The change made while nobody looked left the picture out of date, so attaching a new
    // viewpoint builds it.
    EXPECT_EQ(Builds, 3);
    EXPECT_EQ(manager_->AttachTo(drawing_->GetRoot().GetObject(), KOV2DViewpoint_var(new KOV2DViewpoint)), E_FAIL);
}

TEST_F(Viewed, WhatIsOutOfDateIsBuiltWhenSomebodyLooksAtWhatItLiesIn)
{
    const KOVISpecObject_var first = AddElement(), second = AddElement();
    ASSERT_EQ(manager_->AttachTo(sheet_.GetObject(), viewpoint_), S_OK);
    const KOVRep_var page = viewpoint_->GetRep(), before = KOVI2DGeoVisu_var(second)->GiveRep();
    // Only marks the picture. Unlike a notification it builds nothing, although a viewpoint looks
    // at the sheet.
    EXPECT_EQ(KOVI2DGeoVisu_var(first)->SetRepNotUpToDate(), S_OK);
    EXPECT_EQ(Builds, 2);
    // The mark lies two levels below the sheet, yet it is found. The page stays the same object,
    // and only the marked element is built.
    EXPECT_TRUE(viewpoint_->GetRep() == page);
    EXPECT_EQ(Builds, 3);
    EXPECT_TRUE(KOVI2DGeoVisu_var(second)->GiveRep() == before);
    viewpoint_->GetRep();
    EXPECT_EQ(Builds, 3);
}

TEST_F(Viewed, ManyNewObjectsCostTheViewOneBuild)
{
    ASSERT_EQ(manager_->AttachTo(view_.GetObject(), viewpoint_), S_OK);
    const KOVRep_var empty = viewpoint_->GetRep();
    KOVISpecObject_var last;
    for (int i = 0; i < 3; ++i) {
        last = AddElement();
        Modify(last); // as annotations do while they are filled
        // Reads the bag held from before and doesn't ask the viewpoint, as that would build the
        // new elements.
        EXPECT_TRUE(KOVSysDynamicCast<KOV2DBagRep>(empty.GetObject())->GetChildren().IsEmpty());
        EXPECT_EQ(Builds, 0);
    }
    EXPECT_EQ(GetShown().Size(), 3);
    EXPECT_EQ(Builds, 3);
}

TEST_F(Viewed, ADeletedObjectLeavesTheScene)
{
    const KOVISpecObject_var first = AddElement(), second = AddElement();
    ASSERT_EQ(manager_->AttachTo(view_.GetObject(), viewpoint_), S_OK);
    const KOVRep_var rep = GetShown()[1];
    Tell(first, KOVDelete(first.GetObject()));
    // The notification alone takes the picture out of the scene, before the object leaves the view
    // in the model.
    EXPECT_TRUE(rep->GetParents().IsEmpty());
    view_->RemoveComponent(first);
    EXPECT_EQ(GetShown(), GetReps({second}));

    const KOVISpecObject_var silent = AddElement();
    EXPECT_EQ(GetShown().Size(), 2);
    // Removed without a KOVDelete, so the view has to notice at the next look that the element is
    // no longer there.
    view_->RemoveComponent(silent);
    EXPECT_EQ(GetShown(), GetReps({second})) << "nobody was told";
}

TEST_F(Viewed, NotificationsReachFathersAndSubscribers)
{
    const KOVISpecObject_var element = AddElement();
    std::vector<std::string> heard;
    auto listen = [&](const KOVISpecObject_var& object) {
        KOVIModelEvents_var(object)->GetDispatcher()->AddCallback(
            sheet_, KOVModelConnexion, [&](const char*, KOVBaseUnknown* at, const KOVNotification* told, int) {
                heard.push_back(std::string(at->IsA()) + " " + told->IsA());
            });
    };
    listen(element);
    listen(view_);
    listen(sheet_);
    Modify(element);
    EXPECT_EQ(heard,
              (std::vector<std::string>{std::string(ElementType) + " KOVModify", "View KOVModify", "Sheet KOVModify"}));

    EXPECT_EQ(KOVIModelFather_var(element)->GetFathers(), KOVListValKOVBaseUnknown_var{view_});
    KOVIModelEvents_var(view_)->DeconnectFrom(element.GetObject());
    heard.clear();
    Modify(element);
    // Cut off from the view, the notification ends at the element.
    EXPECT_EQ(heard.size(), 1u);
}

TEST_F(Viewed, NotificationsDontReachFathersThatWentMeanwhile)
{
    const KOVISpecObject_var element = AddElement(), other = AddElement(), prey = AddElement();
    // With the view, the element now has three fathers, and the one that removes another was
    // connected before its victim.
    for (const KOVISpecObject_var& father : {other, prey}) KOVIModelEvents_var(father)->ConnectTo(element.GetObject());
    int heard = 0;
    KOVIModelEvents_var(prey)->GetDispatcher()->AddCallback(
        sheet_, KOVModelConnexion, [&](const char*, KOVBaseUnknown*, const KOVNotification*, int) { ++heard; });
    KOVIModelEvents_var(other)->GetDispatcher()->AddCallback(
        sheet_, KOVModelConnexion, [&](const char*, KOVBaseUnknown*, const KOVNotification*, int) {
            // Runs in the middle of the round, when the notification is still due to the other
            // father. The test for null lets it be called again after the removal.
            if (!prey.IsNull()) LifeCycleObject_var(prey)->remove(KOVDeleted);
        });
    Modify(element);
    EXPECT_TRUE(prey.IsNull());
    EXPECT_EQ(heard, 0);
}

TEST_F(Viewed, WhatLiesOnAHiddenLayerIsNotDrawn)
{
    const KOVISpecObject_var first = AddElement(), second = AddElement();
    KOVVisPropertiesValues layer;
    layer.SetLayer(7);
    KOVIVisProperties_var(second)->SetPropertiesAtt(layer, KOVVPLayer, KOVGeometryNone);
    ASSERT_EQ(manager_->AttachTo(view_.GetObject(), viewpoint_), S_OK);
    auto isDrawn = [this](int element) {
        return !KOVSysDynamicCast<KOV2DRep>(GetShown()[element].GetObject())->IsFiltered();
    };
    EXPECT_TRUE(isDrawn(2));
    KOVVisManager::ShowLayer(7, false);
    EXPECT_TRUE(isDrawn(1));
    EXPECT_FALSE(isDrawn(2));
    Modify(second);
    EXPECT_FALSE(isDrawn(2)) << "a new representation lies on the same layer";
    // The setting belongs to the manager class and not to this test, so this also leaves the layer
    // visible for later ones.
    KOVVisManager::ShowLayer(7, true);
    EXPECT_TRUE(isDrawn(2));
    // Two builds when the view was attached and one for the modification: hiding and showing a
    // layer builds nothing.
    EXPECT_EQ(Builds, 3);
}

/// Shows another object, as a symbol its content, and has the geometry type of symbols.
class SymbolVisu : public KOVExtIVisu {
public:
    using KOVExtIVisu::KOVExtIVisu;
    // The bag takes in the parts' own representations, so a part has the bag as one more parent
    // and may be shown elsewhere too.
    KOVRep_var BuildRep() override
    {
        const KOV2DBagRep_var bag(new KOV2DBagRep);
        const KOVISpecAttrAccess_var attributes(this);
        for (const KOVISpecObject_var& part : attributes->GetSpecObjectList(attributes->GetAttrKey("Parts")))
            bag->AddChild(KOVI2DGeoVisu_var(part)->GiveRep());
        return bag;
    }
};
class SymbolProperties : public KOVExtIVisProperties {
public:
    using KOVExtIVisProperties::KOVExtIVisProperties;
    HRESULT IsGeomTypeDefined(int& geometryType) override { return geometryType == KOVGeometrySymbol ? S_OK : E_FAIL; }
};
KOV_TIE(KOVI2DGeoVisu, SymbolVisu, TestSymbol)
KOV_BOA(KOVIVisProperties, SymbolProperties, TestSymbol)

TEST_F(Viewed, TheContentOfASymbolTakesOverWhatIsInherited)
{
    const KOVISpecObject_var part = AddElement(), symbol = drawing_->GetContainer()->CreateFeature(TestSymbol);
    KOVISpecAttrAccess_var(symbol)->SetSpecObject(
        symbol->AddAttribute("Parts", KOVAttributeKind::List, KOVAttributeKind::Object), part);
    const KOVIVisProperties_var properties = symbol;
    KOVVisPropertiesValues look;
    unsigned inherited = 7;
    EXPECT_EQ(look.GetInheritance(inherited, KOVVPColor), E_FAIL);
    look.SetColor(0, 0, 255);
    look.SetWidth(5);
    // Only the colour is passed down to the content. The width is set as well, but its inheritance
    // reads 0.
    look.SetInheritance(1, KOVVPColor);
    EXPECT_EQ(look.GetInheritance(inherited, KOVVPWidth), S_OK);
    EXPECT_EQ(inherited, 0u);
    properties->SetPropertiesAtt(look, KOVVPAllLineProperties, KOVGeometrySymbol);
    KOVVisPropertiesValues stored;
    properties->GetPropertiesAtt(stored, KOVVPColor, KOVGeometrySymbol);
    EXPECT_EQ(stored.GetInheritance(inherited, KOVVPColor), S_OK);
    EXPECT_EQ(inherited, 1u);

    const KOVRep_var rep = KOVI2DGeoVisu_var(symbol)->GiveRep();
    const std::string svg = KOVMakeSVG({rep, 100, 100});
    EXPECT_NE(svg.find("stroke=\"#0000ff\" stroke-width=\"0.18\""), svg.npos) << svg;
    // The part drawn by itself isn't blue: the colour comes from the symbol on the way down and
    // isn't written into the shared representation.
    EXPECT_EQ(KOVMakeSVG({KOVI2DGeoVisu_var(part)->GiveRep(), 100, 100}).find("#0000ff"), svg.npos);
    SEQUENCE_octet bytes;
    ASSERT_EQ(KOVWriteSceneGraph(rep, bytes), S_OK);
    EXPECT_EQ(KOVMakeSVG({KOVReadSceneGraph(bytes), 100, 100}), svg);
}

TEST(Notifications, AreCopiedWithTheirClass)
{
    const KOVDrawingDocument_var drawing(new KOVDrawingDocument);
    KOVVisPropertiesValues values;
    values.SetWidth(3);
    const KOVModifyVisProperties told(drawing->GetRoot().GetObject(), KOVGeometryLine, KOVVPWidth, values);
    const KOVModelNotification_var copy = told.Clone();
    // The copy is made through a notification of the derived class and must keep that class, with
    // its values, though the handle is of a base class.
    EXPECT_STREQ(copy->IsA(), "KOVModifyVisProperties");
    EXPECT_TRUE(copy->IsAKindOf("KOVModify"));
    EXPECT_TRUE(copy->GetModelObject() == drawing->GetRoot());
    EXPECT_EQ(KOVSysDynamicCast<KOVModifyVisProperties>(copy.GetObject())->GetValues(), values);
}

TEST_F(Viewed, GraphicPropertiesAreAppliedInPlaceAndCopiedWithTheFeature)
{
    const KOVISpecObject_var element = AddElement();
    const KOVIVisProperties_var properties = element;
    const KOVILineicGraphicProperties_var lines = element;
    int red = 1, green = 1, blue = 1;
    EXPECT_FALSE(lines->GetColor(red, green, blue));
    EXPECT_EQ(lines->GetThickness(), 0);

    ASSERT_EQ(manager_->AttachTo(view_.GetObject(), viewpoint_), S_OK);
    KOVVisPropertiesValues values;
    values.SetColor(255, 0, 0);
    values.SetWidth(4);
    EXPECT_EQ(properties->SetPropertiesAtt(values, KOVVPAllLineProperties, KOVGeometryLine), S_OK);
    Tell(element, KOVModifyVisProperties(element.GetObject(), KOVGeometryLine, KOVVPAllLineProperties, values));
    // One build from attaching: the new look was applied to the representation that was there.
    EXPECT_EQ(Builds, 1);
    const KOVGraphicAttributeSet drawn = KOVSysDynamicCast<KOV2DCustomRep>(GetShown()[1].GetObject())->GetAttribut(0);
    // Full red with no green or blue, and a last byte of 0xFF.
    EXPECT_EQ(drawn.GetColourWord(), 0xFF0000FFu);
    EXPECT_EQ(drawn.GetWidth(), 4u);

    const KOVILineicGraphicProperties_var copy = element->InstanciateForCopy(drawing_->GetContainer(), "");
    EXPECT_TRUE(copy->GetColor(red, green, blue));
    EXPECT_EQ(red, 255);
    EXPECT_EQ(copy->GetThickness(), 4);
    // No line type was set, so the copy has none either.
    EXPECT_EQ(copy->GetLineType(), 0);

    unsigned width = 0;
    EXPECT_EQ(properties->GetPropertiesAtt(values, KOVVPWidth, KOVGeometryLine, KOVPartLeaders), S_OK);
    EXPECT_EQ(values.GetWidth(width), S_OK);
    EXPECT_EQ(width, 1u) << "the standard's, since nothing was set for the leaders";
}

TEST_F(Viewed, TheLookOfAPartThatIsDrawnWithItsWholeBuildsTheWhole)
{
    // The part is made in the container and isn't entered in the view. Only the connection to its
    // whole leads to something that is drawn.
    const KOVISpecObject_var whole = AddElement(), part = drawing_->GetContainer()->CreateFeature("AnnStyle");
    KOVIModelEvents_var(whole)->ConnectTo(part.GetObject());
    ASSERT_EQ(manager_->AttachTo(view_.GetObject(), viewpoint_), S_OK);
    Tell(part, KOVModifyVisProperties(part.GetObject(), KOVGeometryLine, KOVVPColor, {}));
    viewpoint_->GetRep();
    // One build from attaching and one for the whole, which can't take the look of its part in
    // place.
    EXPECT_EQ(Builds, 2);
}

// --- scenes as bytes

class ForeignRep : public KOV2DRep {
    KOV_CLASS(ForeignRep, KOV2DRep)
};

/// Writes the foreign representation as two lines.
class ForeignStream : public KOVProtocolDmuStream {
public:
    using KOVProtocolDmuStream::KOVProtocolDmuStream;
    HRESULT Stream(KOVSceneGraphStream& stream) override
    {
        const float points[] = {7, 7, 8, 8};
        stream.Write(new KOV2DLineRep(points, 2, KOV2DLineGP::Polyline, {}));
        // The second line has a single point, (7, 7), and must be read back as well.
        return stream.Write(new KOV2DLineRep(points, 1, KOV2DLineGP::Polyline, {}));
    }
};
KOV_BOA(KOVProtocolDmuStream, ForeignStream, "ForeignRep")

TEST(SceneGraph, IsReadBackAsItWasWritten)
{
    const KOV2DCustomRep_var all(new KOV2DCustomRep);
    const float points[] = {0, 0, 10, 0, 10, 5};
    KOVGraphicAttributeSet red;
    red.SetColour(255, 0, 0);
    const KOVFont_var font = KOVFont::sGetFont("monos.pfb");
    for (KOVGraphicPrimitive* primitive : std::initializer_list<KOVGraphicPrimitive*>{
             new KOV2DLineGP(points, 3, KOV2DLineGP::Closed), new KOV2DPolygonGP(points, 3, KOV2DPolygonGP::Blanking),
             new KOV2DRectangleGP({1, 2}, {3, 4}, true), new KOV2DArcCircleGP({1, 2}, 3, Pi / 2, -Pi / 2),
             new KOV2DArcEllipseGP({1, 2}, 3, 4, 0, 2), new KOV2DSymbolGP({5, 5}, 2, KOVSymbolCrossCircle),
             new KOV2DArrowSymbolGP({5, 5}, {1, 1}, 2, 0.3f, KOVSymbolFilledArrow),
             new KOV2DFixedArrowGP({0, 0}, {1, 0}, 9, 2, 0.3f),
             new KOV2DGeometricTextGP({1, 1}, u"\u230012 \u00b10.1", font, {5, 0.1f, 0.8f, 15, true, 30}),
             new KOV2DImageGP(new KOVPixelImage(KOVMakeSVG({all, 4, 2}), 20, 10, 0.2f, 0.3f), {4, 8, 3, 6},
                              {5, 8, 3, 5})})
        all->AddGP(primitive, red);
    const KOV2DBagRep_var bag(new KOV2DFinalBagRep);
    bag->AddChild(all);
    // Left out without making the whole write fail.
    bag->AddChild(new KOV3DBagRep); // has no place in a plane
    bag->AddChild(new ForeignRep);
    bag->SetMatrix(KOV3x3Matrix::Translation(20, 10) * KOV3x3Matrix::Scaling(2, 2));
    // The box is compared after reading, so it has to be computed before the scene is written.
    bag->ComputeBoundingElement();

    SEQUENCE_octet bytes;
    ASSERT_EQ(KOVWriteSceneGraph(bag, bytes), S_OK);
    const KOV2DRep_var read = KOVReadSceneGraph(bytes);
    ASSERT_TRUE(read);
    EXPECT_EQ(read->GetBoundingElement(), bag->GetBoundingElement());
    const KOVListValKOVRep_var children = KOVSysDynamicCast<KOV2DBagRep>(read.GetObject())->GetChildren();
    // The custom representation and the two lines that stand for the foreign one; the spatial bag
    // is gone.
    ASSERT_EQ(children.Size(), 3);
    // The written bag is filled anew with what reading should give, so that both draw the same
    // picture.
    bag->RemoveChildren();
    bag->AddChild(all);
    bag->AddChild(children[2]);
    bag->AddChild(children[3]);
    EXPECT_EQ(KOVMakeSVG({read, 100, 100}), KOVMakeSVG({bag, 100, 100}));

    // A document may hold anything.
    for (std::size_t size = 0; size < bytes.size(); ++size)
        EXPECT_FALSE(KOVReadSceneGraph(SEQUENCE_octet(bytes.begin(), bytes.begin() + std::ptrdiff_t(size))));
    // Holds one byte, so that a failed write which empties or fills the buffer would show.
    SEQUENCE_octet untouched{1};
    EXPECT_EQ(KOVWriteSceneGraph(new KOV3DBagRep, untouched), E_FAIL);
    EXPECT_EQ(KOVWriteSceneGraph(new ForeignRep, untouched), E_FAIL) << "two are no scene";
    EXPECT_EQ(untouched.size(), 1u);
}

} // namespace
