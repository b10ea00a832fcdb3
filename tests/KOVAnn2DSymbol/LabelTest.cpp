/*
 * Tests a label through the many interfaces by which others use it: legend tables, attributes for
 * rules, published parameters, styles and the light picture. Each test starts with a fresh label
 * in the view, and item_ is a second handle to that same label. Most of the checks write a value
 * through one interface and read it through another, so that a copy that is not kept up to date
 * would be noticed.
 */
#include "ExpectNear.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVIAnnLegendTableItem.h"
#include "KOVIDftElementWithStyle.h"
#include "KOVIDibComponentLightVisu.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIInstance.h"
#include "KOVIInstanceAttributes.h"
#include "KOVIParmPublisher.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIType.h"
#include "KOVIVisitor.h"
#include "KOVIVisProperties.h"
#include "KOVIYubParmFactory.h"
#include "KOVKeysDrwAnnLabel.h"
#include "Symbols.h"
#include "TestStyle.h"

namespace {

class Label : public Symbols {
protected:
    KOVUnicodeString Read(const char* attribute) const
    {
        KOVUnicodeString text;
        const KOVIValue_var value = KOVIInstanceAttributes_var(label_)->GetValue(attribute);
        // The name of the attribute goes into the message; the text stays empty after a failure,
        // so the comparison in the test usually fails too.
        EXPECT_TRUE(value && Succeeded(value->AsString(text))) << attribute;
        return text;
    }
    HRESULT Write(const char* attribute, const KOVUnicodeString& text) const
    {
        // SetValue wants a value object and not a string, so a volatile parameter is made just to
        // carry the text.
        const KOVIYubParm_var value = KOVParmDictionary::GetVolatileFactory()->CreateString("", text);
        return KOVIInstanceAttributes_var(label_)->SetValue(attribute, value->Value());
    }

    const KOVISpecObject_var label_ = AddSymbol(view_);
    // Initialised from label_, so it has to be declared after it.
    const KOVIAnnLegendTableItem_var item_ = label_;
};

TEST_F(Label, IsListedInLegendTablesByItsDesignation)
{
    const struct {
        const char* designation;
        // An empty designation is not listed, nor is one with $$EXCLUDE$$ anywhere in it, be it
        // alone or in the middle.
        HRESULT isListed;
    } cases[] = {{"A 12", S_OK}, {"", S_FALSE}, {"$$EXCLUDE$$", S_FALSE}, {"A$$EXCLUDE$$ 12", S_FALSE}};
    for (const auto& each : cases) {
        EXPECT_EQ(item_->SetDesignation(each.designation), S_OK);
        EXPECT_EQ(item_->GetDesignation(), each.designation);
        // The entry is filled with other values first, to show that all of them are overwritten,
        // even where the answer is S_FALSE: the orders go from a sum of 6 to 0.
        KOVIAnnLegendTableItem::Designation entry{"old", "old", 1, 2, 3};
        EXPECT_EQ(item_->GetLegendEntry(entry), each.isListed) << each.designation;
        EXPECT_EQ(entry.SortText, each.designation);
        EXPECT_EQ(entry.DisplayText, each.designation);
        EXPECT_EQ(entry.Order1 + entry.Order2 + entry.Order3, 0);
    }
}

TEST_F(Label, HasAttributesForRulesAndFormulas)
{
    EXPECT_EQ(KOVIInstance_var(label_)->Type()->Name(), "DrwAnnLabel");
    EXPECT_EQ(Write("designation", "B"), S_OK);
    EXPECT_EQ(Read("designation"), "B");
    EXPECT_EQ(item_->GetDesignation(), "B");
    EXPECT_EQ(Read("FrameName"), "NoFrame");
    // The frame is written by its name here and has to arrive as a frame type in the text
    // properties below.
    EXPECT_EQ(Write("FrameName", "Variable_Oblong"), S_OK);
    EXPECT_EQ(Read("FrameName"), "Variable_Oblong");
    KOVDrwFrameType frame = KOVFrameNone;
    KOVIDrwTextProperties_var(label_)->GetFrameType(frame);
    EXPECT_EQ(frame, KOVFrameOblong);
    const KOVIValue_var isTied = KOVIInstanceAttributes_var(label_)->GetValue("HavingAssocElem");
    EXPECT_TRUE(isTied) << "as all annotations have";
}

TEST_F(Label, ShowsItsDesignationToVisitorsAndThenWhatLiesInIt)
{
    class Visitor : public KOVIVisitor {
    public:
        HRESULT Visit(const KOVBaseUnknown_var& child) override
        {
            const KOVIYubParm_var parameter = child;
            // The comma lets the call log the name and still return S_OK, so that the visit goes
            // on.
            return Note(parameter ? parameter->Name() : "a feature"), S_OK;
        }
    } visitor;
    item_->SetDesignation("A");
    const KOVISpecObject_var inner = AddSymbol(GetContent(label_));
    const KOVIParmPublisher_var publisher = label_;
    // Drops what creating the symbols has logged, so that only the visits are compared.
    TakeLog();
    publisher->VisitChildren(&visitor, 0);
    EXPECT_EQ(TakeLog(), "designation Activity ");
    // One level deeper the parameters of the inner symbol join in, so each name comes twice. The
    // symbol itself is not passed to the visitor, or the log would have "a feature" in it.
    publisher->VisitChildren(&visitor, 1);
    EXPECT_EQ(TakeLog(), "designation designation Activity Activity ");

    KOVListValKOVBaseUnknown_var published;
    KOVStdVisitor collect("", published);
    publisher->VisitChildren(&collect, 0);
    // The list counts from 1, and the designation is visited first.
    const KOVIYubParm_var designation = published[1];
    EXPECT_EQ(designation->Valuate("B"), S_OK);
    EXPECT_EQ(item_->GetDesignation(), "B") << "a new value is the label's";
    const auto getValue = [&] { return designation->Value()->GetText(); };
    item_->SetDesignation("C");
    EXPECT_EQ(getValue(), "C") << "and the other way round";
    Write("designation", "D");
    EXPECT_EQ(getValue(), "D");
    // This goes past the label's own interfaces straight to the attribute, and the label is
    // updated before the parameter is read again.
    KOVISpecAttrAccess_var(label_)->SetString(KOVKeySetDraftCatalog::DrwAnnLabeldesignation, "E");
    label_->Update();
    EXPECT_EQ(getValue(), "E");
}

TEST_F(Label, TakesTheStyleOfATextAsFarAsItHasOne)
{
    const KOVIDftElementWithStyle_var element = label_;
    KOVListValKOVUnicodeString types;
    EXPECT_EQ(element->GetCompliantStyleTypes(types), S_OK);
    EXPECT_EQ(types, KOVListValKOVUnicodeString{"Text"});
    // Frame, scale and thickness are each different from the values that the variables below start
    // with, so a getter that writes nothing is noticed.
    EXPECT_EQ(element->SetStyle(new TestStyle("Text.Frame Circle\nText.ApplyScale Yes\nGraphic.Thickness 3"),
                                DftStyleKeepMissing, DftStyleOnRequest),
              S_OK);
    const KOVIDrwTextProperties_var properties = label_;
    KOVDrwFrameType frame = KOVFrameNone;
    KOVDrwScaleMode scaleMode = KOVScaleNotApplied;
    EXPECT_EQ(properties->GetFrameType(frame), S_OK);
    EXPECT_EQ(frame, KOVFrameCircle);
    EXPECT_EQ(properties->GetScaleMode(scaleMode), S_OK);
    EXPECT_EQ(scaleMode, KOVScaleApplied);
    KOVVisPropertiesValues values;
    unsigned width = 0;
    KOVIVisProperties_var(label_)->GetPropertiesAtt(values, KOVVPWidth, KOVGeometryLine);
    EXPECT_EQ(values.GetWidth(width), S_OK);
    EXPECT_EQ(width, 3u);
}

TEST_F(Label, HasAPlainPictureForLegends)
{
    KOVDrawingGeometry(GetContent(label_)).AddLine({-4, -1}, {7, 2});
    const KOVIDibComponentLightVisu_var visu = label_;
    const KOVDrwCpxText2DBagRep_var rep = KOVSysDynamicCast<KOVDrwCpxText2DBagRep>(visu->GiveRep().GetObject());
    ASSERT_TRUE(rep);
    // The box is given as least and greatest x, then y: the line from (-4, -1) to (7, 2) gives -4,
    // 7, -1, 2.
    ExpectBox(rep->GetBoundingRect(false), {-4, 7, -1, 2});
    EXPECT_TRUE(visu->GiveRep() == rep) << "it is kept";
}

} // namespace
