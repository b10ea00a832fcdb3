/*
 * Tries to give text measures that cannot be drawn, such as NaN, infinities and, where a size or
 * ratio must be positive, zero and negatives, and expects a refusal. The first half works on five
 * kinds of annotation through their common properties interface and reads the stored values back
 * after each attempt. The second half takes the roads by characters: a range, a selection, the
 * text itself, encoded strings and text groups. There the encoded content is compared once, at the
 * end, so the text must not be changed in between.
 */
#include "KOVAnnFrameFactory.h"
#include "KOVCheck.h"
#include "KOVDrwTextGroup.h"
#include "KOVIAnnBalloonFactory.h"
#include "KOVIAnnDimText.h"
#include "KOVIAnnDimTextFactory.h"
#include "KOVIAnnElementWithFrame.h"
#include "KOVIDftBalloon.h"
#include "KOVIDftText.h"
#include "KOVIDftTextProperties.h"
#include "KOVIDftTextRange.h"
#include "KOVIDrwPrivateText.h"
#include "KOVIDrwSubString.h"
#include "KOVIDrwTextProperties.h"
#include "Tables.h"
#include <cmath>

namespace {

using P = KOVITextProperties;

// Ties a getter to its setter through pointers to members, so that one loop can drive properties
// that differ only in name. Where isAboveZero is false, zero and negative values are not tried.
struct Measure {
    HRESULT (P::*get)(double&);
    HRESULT (P::*set)(double);
    bool isAboveZero;
};
// Failure messages give a measure by its index in this array. Wrapping width and frame margins
// take further arguments and don't fit the two signatures, so the test calls them by hand and
// labels them 20 to 23.
constexpr Measure Measures[] = {
    {&P::GetFontSize, &P::SetFontSize, true},
    {&P::GetFontRatio, &P::SetFontRatio, true},
    {&P::GetFontSlant, &P::SetFontSlant, false},
    {&P::GetCharacterSpacing, &P::SetCharacterSpacing, false},
    {&P::GetLineSpacing, &P::SetLineSpacing, false},
    {&P::GetSuperscriptOffsetFactor, &P::SetSuperscriptOffsetFactor, false},
    {&P::GetSubscriptOffsetFactor, &P::SetSubscriptOffsetFactor, false},
    {&P::GetSuperscriptSizeFactor, &P::SetSuperscriptSizeFactor, true},
    {&P::GetSubscriptSizeFactor, &P::SetSubscriptSizeFactor, true},
};
// A NaN that did get stored would be noticed as well: it is unequal to itself, so two readings
// that contain it differ.
constexpr double NoNumbers[] = {NAN, HUGE_VAL, -HUGE_VAL};

class TextMeasures : public Tables {
protected:
    /// What is stored of the measures of some properties.
    static std::vector<double> Read(P& properties)
    {
        // The order is that of Measures, then wrapping width, vertical and horizontal margin:
        // twelve values. emplace_back() appends a 0 and hands the getter a reference to it, which
        // is used before the vector grows again.
        std::vector<double> values;
        for (const Measure& measure : Measures) (properties.*measure.get)(values.emplace_back());
        properties.GetWrappingWidth(values.emplace_back());
        double vertical = 0, horizontal = 0;
        properties.GetFrameMargin(vertical, horizontal);
        values.insert(values.end(), {vertical, horizontal});
        return values;
    }
};

TEST_F(TextMeasures, AreRefusedOnEveryRoadUnlessSomethingCanBeDrawnSo)
{
    const KOVIDrwTable_var table = MakeTable(2, 2);
    const KOVISpecObject_var text = Add("DrwText");
    KOVIDrwText_var(text)->SetStringAt("text", 0, 0);
    KOVIDrwText_var(text)->SetGlobalFrame(KOVAnnFrameFactory::CreateFrame(container_));
    KOVIDftBalloon_var balloon;
    KOVIAnnBalloonFactory_var(view_)->CreateBalloon({1, 2}, {10, 10}, "7", balloon);
    const KOVIAnnDimText_var dimension =
        KOVIAnnDimTextFactory_var(Add("AnnClassicValueBlockElement"))->CreateDimText("upperElt");
    dimension->SetStringAt("4x", 0, 0);

    const std::pair<const char*, KOVBaseUnknown_var> annotations[] = {{"text", text},
                                                                      {"cell", GetText(table, 1, 1)},
                                                                      {"table", table},
                                                                      {"balloon", balloon},
                                                                      {"dimension", dimension}};
    for (const auto& [name, annotation] : annotations) {
        const KOVIDrwTextProperties_var properties = annotation;
        ASSERT_TRUE(properties) << name;
        const std::vector<double> before = Read(*properties);
        // The setter runs while the arguments of this lambda are evaluated, so Read inside it
        // already sees what the attempt left behind.
        const auto refuse = [&](HRESULT result, int measure, double value) {
            EXPECT_NE(result, S_OK) << name << " " << measure << " " << value;
            EXPECT_EQ(Read(*properties), before) << name << " " << measure << " " << value;
        };
        for (int i = 0; i < int(std::size(Measures)); ++i) {
            const Measure& measure = Measures[i]; // the sanitizer loses the index in a call through `.*Measures[i].set`
            for (const double value : NoNumbers) refuse(((*properties).*measure.set)(value), i, value);
            // Slant, spacings and offset factors may be zero or negative; for them the non-finite
            // values are the whole test.
            if (!measure.isAboveZero) continue;
            for (const double value : {0., -1.}) refuse(((*properties).*measure.set)(value), i, value);
        }
        for (const double value : NoNumbers) {
            refuse(properties->SetWrappingWidth(KOVWrapped, value), 20, value);
            refuse(properties->SetFrameMargin(value, 1), 21, value);
            refuse(properties->SetFrameMargin(1, value), 22, value);
            // The conversion gives null for an annotation without this interface, and the step is
            // then left out.
            if (const KOVIAnnElementWithFrame_var frame = annotation)
                refuse(frame->SetFrameMargin(value, 1), 23, value);
        }
    }

    // By characters: ranges, the selection and the text itself.
    KOVIDftTextRange_var range;
    KOVIDftText_var(text)->GetTextRange(range, 1, 2);
    const KOVIDftTextProperties_var ofRange = range;
    const KOVIDrwSubString_var selection = text;
    const KOVIDrwText_var itself = text;
    const KOVIDrwPrivateText_var content = text;
    KOVUnicodeString before, after;
    content->GetEncodedString(before);
    // NAN is a float and HUGE_VAL a double, hence the cast: the list needs a single type.
    for (const double value : {double(NAN), HUGE_VAL, -HUGE_VAL, 0., -1.}) {
        const bool isNumber = std::isfinite(value);
        EXPECT_EQ(ofRange->SetFontSize(value), E_INVALIDARG);
        EXPECT_EQ(ofRange->SetFontRatio(value), E_INVALIDARG);
        // 0 and -1 are finite, and for a spacing they are not expected to be refused.
        if (!isNumber) {
            EXPECT_EQ(ofRange->SetCharacterSpacing(value), E_INVALIDARG);
        }
        for (const KOVDrwTextProperty property : {PropertyFontSize, PropertyCharacterScale}) {
            EXPECT_EQ(itself->SetParameterOnSubString(property, 0, 0, value), E_INVALIDARG);
            // Here the value counts in thousandths, so 5 means 0.005 and is refused although it is
            // above zero.
            EXPECT_EQ(itself->SetParameterOnSubString(property, 0, 0, 5), E_INVALIDARG) << "thousandths";
            EXPECT_EQ(content->ApplyScale(property, value), E_INVALIDARG);
            for (const int end : {0, 2}) {
                selection->SetSelection(1, end, 0);
                EXPECT_EQ(selection->SetParameter(property, value), E_INVALIDARG);
                EXPECT_EQ(selection->SetParameter(property, 5), E_INVALIDARG);
            }
        }
    }
    // As a whole.
    for (const char* words : {"\\fs0", "\\fs-3500", "\\charscalex0"})
        EXPECT_EQ(content->SetEncodedString(KOVUnicodeString("{{") + words + " text}}"), E_INVALIDARG) << words;
    // The group takes the 0 without an expectation; the refusal is due when it is inserted, into
    // the text as well as through the range.
    for (const KOVDrwTextProperty property : {PropertyFontSize, PropertyCharacterScale}) {
        KOVDrwTextGroup group;
        group.SetString("text");
        group.SetParam(property, 0);
        EXPECT_EQ(content->InsertTextGroup(group, 0, 0), E_INVALIDARG) << property;
        EXPECT_EQ(KOVIDrwPrivateText_var(range)->InsertTextGroup(group, 0, 0), E_INVALIDARG) << property;
    }
    // This one comparison covers all the attempts by characters since the first reading. If it
    // fails, the calls above have to be tried singly to find the one that left a trace.
    content->GetEncodedString(after);
    EXPECT_EQ(after, before);
}

} // namespace
