// Annotations as rules and formulas see them.
#include "KOVAnnInstanceAdapter.h"
#include "KOVCheck.h"
#include "KOVDrwAnnotationAdapter.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIType.h"
#include "KOVIVisitor.h"
#include "KOVIYubParmFactory.h"
#include "StubKOVIDrwTextProperties.h"
#include "TestDrawing.h"
#include "TIEKOVIDrwAnnotation.h"
#include "TIEKOVIDrwEltWithLeader.h"
#include "TIEKOVIInstance.h"
#include "TIEKOVIInstanceAttributes.h"
#include "TIEKOVIParmPublisher.h"

// Known gets each of the interfaces bound at the end, OfModel just KOVIInstance, which is enough
// to ask for its owner.
KOV_TEST_TYPE(Known, "DrwAnnotationComponent")
KOV_TEST_TYPE(OfModel, "DrwAnnotationComponent")

namespace {

// Answers for the annotation and leader interfaces of Known without doing anything. The leaders
// that the tests add are found through it.
class Annotation : public KOVDrwAnnotationAdapter {
public:
    using KOVDrwAnnotationAdapter::KOVDrwAnnotationAdapter;
    const char* GetAnnotationTypeName() const { return "Annotation"; }
    void GetTextBox(KOVMathPoint2D&, KOVMathPoint2D&, KOVMathPoint2D&, KOVMathPoint2D&) {}
    HRESULT GetLeaderAnchorPoints(KOVListValKOVMathPoint2D&, KOVRawCollint&) override { return S_OK; }
    void Move(double, double) override {}
};

/// A red text, 5 high, whose setters note what they are given.
class Properties : public StubKOVIDrwTextProperties<> {
public:
    using StubKOVIDrwTextProperties::StubKOVIDrwTextProperties;
    HRESULT GetFontSize(double& size) override { return size = 5, S_OK; }
    HRESULT SetFontSize(double size) override { return Note("size " + std::to_string(int(size))), S_OK; }
    HRESULT GetFontName(KOVUnicodeString& name) override { return name = "Sans", S_OK; }
    HRESULT SetFontName(const KOVUnicodeString& name) override { return Note("name " + name.ConvertToUTF8()), S_OK; }
    HRESULT GetBold(bool& on) override { return on = true, S_OK; }
    HRESULT SetBold(bool on) override { return Note(on ? "bold" : "light"), S_OK; }
    HRESULT GetItalic(bool& on) override { return on = false, S_OK; }
    HRESULT SetItalic(bool on) override { return Note(on ? "italic" : "upright"), S_OK; }
    HRESULT GetFontColor(unsigned& red, unsigned& green, unsigned& blue, unsigned& alpha) override
    {
        // All four differ, alpha 254 from red 255 too, so components in the wrong order would
        // show.
        red = 255, green = 20, blue = 0, alpha = 254;
        return S_OK;
    }
    HRESULT SetFontColor(unsigned red, unsigned green, unsigned blue, unsigned alpha) override
    {
        Note("colour " + std::to_string(red) + '/' + std::to_string(green) + '/' + std::to_string(blue) + '/' +
             std::to_string(alpha));
        return S_OK;
    }
    // Noted because an accepted change of a text property must be followed by a refresh, and a
    // refused one must not.
    HRESULT Refresh(KOVDrwRefreshContext) override { return Note("refreshed"), S_OK; }
};

/// A kind with an attribute "Mood" of its own, and a child that is no feature.
class Instance : public KOVAnnInstanceAdapter {
public:
    using KOVAnnInstanceAdapter::KOVAnnInstanceAdapter;

protected:
    KOVUnicodeString DoGetTypeName() const override { return "DrwBalloon"; }
    HRESULT DoVisitSpecific(KOVIVisitor* visitor, int) override
    {
        // Hands over the container, which the list of child features must then leave out.
        return visitor->Visit(KOVISpecObject_var(this)->GetFeatContainer());
    }
    KOVIValue_var DoGetSpecificValue(const KOVUnicodeString& name) override
    {
        // Null says that the name is not one of this kind. FontName and the like are still
        // answered from the text properties.
        if (name != "Mood") return nullptr;
        return KOVParmDictionary::GetVolatileFactory()->CreateString(name, "cheerful")->Value();
    }
    HRESULT DoSetSpecificValue(const KOVUnicodeString& name, const KOVIValue_var&) override
    {
        // E_NOTIMPL for other names does not keep the adapter from setting the text attributes.
        // The value is ignored, so a test may pass null for Mood.
        return name == "Mood" ? (Note("cheered"), S_OK) : E_NOTIMPL;
    }
};

class InstanceAdapter : public TestDrawing {
protected:
    KOVUnicodeString Read(const char* name) const
    {
        const KOVIValue_var value = attributes_->GetValue(name);
        // An unknown attribute gives a null value, which is turned into a word that can be
        // compared like the others.
        return value ? value->GetText() : "nothing";
    }
    const KOVIYubParmFactory_var factory_ = KOVParmDictionary::GetVolatileFactory();
    // Has to stand before attributes_, which is another interface of the same annotation: members
    // are initialised in the order of their declaration.
    const KOVISpecObject_var annotation_ = Add(Known);
    const KOVIInstanceAttributes_var attributes_ = annotation_;
};

TEST_F(InstanceAdapter, HasTheAttributesOfTextsAndOfItsKind)
{
    EXPECT_EQ(KOVIInstance_var(annotation_)->Type()->Name(), "DrwBalloon");
    EXPECT_EQ(Read("Mood"), "cheerful");
    EXPECT_EQ(Read("FontName"), "Sans");
    // Italic is false and Bold is true in Properties. Comparing the two avoids relying on how a
    // boolean is written.
    EXPECT_EQ(Read("Italic") == Read("Bold"), false);
    double size = 0;
    EXPECT_EQ(attributes_->GetValue("FontSize")->AsReal(size), S_OK);
    EXPECT_EQ(size, 5);
    const KOVIList_var colour = attributes_->GetValue("FontColor");
    ASSERT_TRUE(colour);
    // Gets its full size first, because the loop writes into existing entries. Both lists count
    // from 1.
    KOVRawCollint components(colour->GetSize());
    for (int i = 1; i <= components.Size(); ++i) colour->GetItem(i)->AsInteger(components[i]);
    EXPECT_EQ(components, (KOVRawCollint{255, 20, 0, 254}));
    EXPECT_EQ(Read("Wings"), "nothing");

    // The kind handles this name itself, so the null value gets through and no refresh follows in
    // the log.
    EXPECT_EQ(attributes_->SetValue("Mood", nullptr), S_OK);
    // An integer will do where a real is needed: 7 arrives in SetFontSize as 7.
    EXPECT_EQ(attributes_->SetValue("FontSize", factory_->CreateInteger("", 7)->Value()), S_OK);
    EXPECT_EQ(attributes_->SetValue("Bold", factory_->CreateBoolean("", KOVYub::False)->Value()), S_OK);
    // The list that was read goes back as it is, so reading and writing must agree on the order of
    // the components.
    EXPECT_EQ(attributes_->SetValue("FontColor", colour), S_OK);
    // This and the next two calls pass what does not fit: a text for a boolean, no value at all,
    // and four words for a colour. The log below shows that none of them reached a setter or a
    // refresh.
    EXPECT_EQ(attributes_->SetValue("Bold", factory_->CreateString("", "very")->Value()), E_FAIL);
    EXPECT_EQ(attributes_->SetValue("FontSize", nullptr), E_FAIL);
    const KOVIValue_var word = factory_->CreateString("", "red")->Value();
    EXPECT_EQ(attributes_->SetValue("FontColor", factory_->CreateList("", {word, word, word, word})->Value()), E_FAIL);
    EXPECT_EQ(TakeLog(), "cheered size 7 refreshed light refreshed colour 255/20/0/254 refreshed ");
    const KOVCheckLog log;
    // A colour needs four components. A single one is answered with E_UNEXPECTED, where four of
    // the wrong type gave E_FAIL.
    const KOVIYubParm_var grey = factory_->CreateList("", {factory_->CreateInteger("", 1)->Value()});
    EXPECT_EQ(attributes_->SetValue("FontColor", grey->Value()), E_UNEXPECTED);
    EXPECT_EQ(TakeLog(), "");
}

TEST_F(InstanceAdapter, KnowsWhetherTheAnnotationFollowsAnElement)
{
    // Italic is known to be false and Bold to be true, so their texts stand for no and yes here.
    EXPECT_EQ(Read("HavingAssocElem"), Read("Italic")) << "no";
    AddTo(annotation_, "LeaderList", "DrwLeader");
    // The association goes to this second leader, so looking at the first one alone would give the
    // wrong answer.
    const KOVISpecObject_var leader = AddTo(annotation_, "LeaderList", "DrwLeader");
    EXPECT_EQ(Read("HavingAssocElem"), Read("Italic"));
    AddTo(leader, "PointAssoc", "DrwAssociativePosition");
    EXPECT_EQ(Read("HavingAssocElem"), Read("Bold")) << "yes, through a leader";
}

TEST_F(InstanceAdapter, PublishesTheActivity)
{
    const KOVIYubParm_var activity = AddTo(annotation_, "InactivationFlag", "KOVYubParm");
    KOVListValKOVISpecObject_var children;
    KOVIParmPublisher_var(annotation_)->GetAllChildren("", children);
    // The parameter is the one child: the container that DoVisitSpecific hands over is not
    // counted, as it is no feature.
    ASSERT_EQ(children.Size(), 1);
    EXPECT_TRUE(children[1] == activity);
    EXPECT_TRUE(KOVIParmPublisher_var(annotation_)->AllowUserAppend());
}

TEST_F(InstanceAdapter, BelongsToItsSet)
{
    EXPECT_TRUE(KOVIInstance_var(Add(OfModel))->GetOwner() == view_);
    EXPECT_TRUE(KOVIInstance_var(annotation_)->GetOwner() == view_);
    const KOVCheckLog log;
    // Made outside the view, this annotation has no set to belong to, and the owner is null.
    EXPECT_FALSE(KOVIInstance_var(Make(OfModel))->GetOwner());
}

} // namespace

// One Instance class serves both types, but the attributes can be asked for on Known alone.
KOV_TIE(KOVIInstance, Instance, Known, OfModel)
KOV_TIE(KOVIInstanceAttributes, Instance, Known)
KOV_TIE(KOVIParmPublisher, Instance, Known)
KOV_TIE(KOVIDrwAnnotation, Annotation, Known)
KOV_TIE(KOVIDrwEltWithLeader, Annotation, Known)
KOV_BOA(KOVIDrwTextProperties, Properties, Known)
