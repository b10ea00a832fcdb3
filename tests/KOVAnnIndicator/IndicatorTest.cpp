// One indicator: before it lies in a document, how a feature is made of it, and the feature.
#include "Indicators.h"
#include "KOVCheck.h"
#include "KOVIAnnIndicatorBuilder.h"
#include "KOVIAnnIndicatorModel.h"
#include "KOVIContainer.h"
#include "KOVIDftTextRange.h"
#include "KOVIDrwPrivateText.h"
#include "KOVOMModule.h"

namespace {

std::string GetSymbol(const KOVIAnnAdjacentIndicator_var& indicator)
{
    // Starts as a text that no test expects, so a call that answers S_OK without writing shows up.
    KOVUnicodeString symbol = "?";
    EXPECT_EQ(indicator->GetSymbol(symbol), S_OK);
    return symbol.ConvertToUTF8();
}

bool HasCaption(const KOVIAnnAdjacentIndicator_var& indicator)
{
    bool hasCaption = false;
    EXPECT_EQ(indicator->HasCaption(hasCaption), S_OK);
    return hasCaption;
}

// Pairs each type with the name that IsA must report for the built feature. A new type needs an
// entry here and a case in Indicators::MakeIndicator.
constexpr struct {
    KOVAnnIndicatorType type;
    const char* feature;
} Kinds[] = {{KOVIntersectionPlane, "AnnIntersectionPlaneIndicator"},
             {KOVOrientationPlane, "AnnOrientationPlaneIndicator"},
             {KOVCollectionPlane, "AnnCollectionPlaneIndicator"},
             {KOVDirectionFeature, "AnnDirectionFeatureIndicator"}};

TEST_F(Indicators, EachKindIsBuiltAsItsFeature)
{
    for (const auto& [expected, feature] : Kinds) {
        const KOVIAnnAdjacentIndicator_var indicator = MakeIndicator(expected, "<SYMMETRY>", "B");
        const KOVIAnnIndicatorBuilder_var builder = indicator;
        EXPECT_FALSE(builder->GetBuiltFeature());
        ASSERT_EQ(builder->Build(container_.GetObject()), S_OK);
        const KOVBaseUnknown_var built = builder->GetBuiltFeature();
        EXPECT_STREQ(built->IsA(), feature);
        // The proxy and its feature are asked the same questions, since the proxy must stay usable
        // after it is built.
        for (const KOVIAnnAdjacentIndicator_var each : {KOVBaseUnknown_var(indicator), built}) {
            KOVAnnIndicatorType type{};
            EXPECT_EQ(each->GetType(type), S_OK);
            EXPECT_EQ(type, expected);
            EXPECT_EQ(GetSymbol(each), "<SYMMETRY>");
            EXPECT_EQ(GetCaption(each), "B");
            EXPECT_TRUE(HasCaption(each));
        }
    }
}

TEST_F(Indicators, NewOneKeepsWhatItIsGiven)
{
    const KOVIAnnAdjacentIndicator_var indicator = MakeIndicator(KOVCollectionPlane, "");
    EXPECT_EQ(GetCaption(indicator) + GetSymbol(indicator), "");
    EXPECT_FALSE(HasCaption(indicator));
    // An unbuilt proxy takes any symbol; whether it is a known one is checked by Build.
    EXPECT_EQ(indicator->SetSymbol("any"), S_OK);
    EXPECT_EQ(GetSymbol(indicator), "any");
    EXPECT_EQ(indicator->SetCaption("C"), S_OK);
    EXPECT_TRUE(HasCaption(indicator));
    KOVBaseUnknown_var range;
    // There is no text range before Build, as the proxy has no feature to take it from.
    EXPECT_EQ(indicator->GetCaptionTextRange(range), E_NOTIMPL);
}

TEST_F(Indicators, AnswersForItsFeatureOnceBuilt)
{
    const KOVIAnnAdjacentIndicator_var indicator = MakeIndicator(KOVDirectionFeature, "<ANGULAR>", "D");
    // Hides the caption without clearing it. Build has to carry over both the text and the hidden
    // state.
    indicator->RemoveCaption();
    const KOVIAnnIndicatorBuilder_var builder = indicator;
    ASSERT_EQ(builder->Build(container_.GetObject()), S_OK);
    const KOVIAnnAdjacentIndicator_var feature = builder->GetBuiltFeature();
    EXPECT_FALSE(HasCaption(feature));
    EXPECT_EQ(GetCaption(feature), "D") << "it isn't shown, but kept";

    // Once built, proxy and feature are two ways to one state: a change made through the feature,
    // the proxy or the text range is seen through the others.
    feature->SetCaption("E");
    EXPECT_EQ(GetCaption(indicator), "E");
    indicator->SetSymbol("<PERPENDICULAR>");
    EXPECT_EQ(GetSymbol(feature), "<PERPENDICULAR>");
    KOVBaseUnknown_var range;
    EXPECT_EQ(indicator->GetCaptionTextRange(range), S_OK);
    KOVIDftTextRange_var(range)->SetString("F");
    EXPECT_EQ(GetCaption(feature), "F");

    const KOVCheckLog log;
    EXPECT_EQ(builder->Build(container_.GetObject()), E_FAIL) << "a second time";
    EXPECT_EQ(log.GetFailures().size(), 1u);
}

TEST_F(Indicators, WhatCannotBeBuiltLeavesNothingBehind)
{
    const KOVCheckLog log;
    const int features = container_->GetNumberOfFeatures();
    // Empty, in the wrong case, and well formed but not among the five symbols that a feature can
    // store.
    for (const char* symbol : {"", "<parallel>", "<DIAMETER>"}) {
        const KOVIAnnAdjacentIndicator_var indicator = MakeIndicator(KOVIntersectionPlane, symbol, "A");
        const KOVIAnnIndicatorBuilder_var builder = indicator;
        EXPECT_EQ(builder->Build(nullptr), E_INVALIDARG);
        EXPECT_EQ(builder->Build(container_.GetObject()), E_UNEXPECTED) << symbol;
        EXPECT_EQ(container_->GetNumberOfFeatures(), features) << symbol;
        // A failed Build leaves the proxy unbuilt with its values, so correcting the symbol is
        // enough to use it again.
        indicator->SetSymbol("<PARALLEL>");
        EXPECT_EQ(builder->Build(container_.GetObject()), S_OK) << "once it is right";
        EXPECT_EQ(GetCaption(indicator), "A");
        // Takes the feature away again, so the count fits in the next round, and the proxy answers
        // from its own values.
        builder->Discard();
        EXPECT_EQ(GetCaption(indicator), "A") << "as before it was built";
    }
    EXPECT_EQ(container_->GetNumberOfFeatures(), features);
}

TEST_F(Indicators, InlineIndicationIsItsCaption)
{
    const KOVIAnnInlineIndication_var indication = MakeIndication("CZ");
    KOVBaseUnknown_var range;
    EXPECT_EQ(indication->GetCaptionTextRange(range), E_NOTIMPL);
    const KOVIAnnIndicatorBuilder_var builder = indication;
    ASSERT_EQ(builder->Build(container_.GetObject()), S_OK);
    EXPECT_STREQ(builder->GetBuiltFeature()->IsA(), "AnnInlineIndication");
    EXPECT_EQ(GetCaption(builder->GetBuiltFeature()), "CZ");
    EXPECT_EQ(indication->SetCaption("UF"), S_OK);
    EXPECT_EQ(GetCaption(builder->GetBuiltFeature()), "UF");
}

/// An indicator as a feature, without symbol and caption.
class IndicatorFeature : public Indicators {
protected:
    const KOVIAnnAdjacentIndicator_var indicator_ = Make("AnnOrientationPlaneIndicator");
    // The same feature through its model interface, which works on the stored values. Declared
    // after indicator_, as it is initialised from it.
    const KOVIAnnAdjacentIndicatorModel_var model_ = indicator_;
};

TEST_F(IndicatorFeature, SymbolsAreStoredByNumber)
{
    EXPECT_EQ(GetSymbol(indicator_), "");
    // The order matters: a symbol's place here, counted from 1, is its stored number, so
    // <PARALLEL> at index 2 is stored as 3.
    const char* const symbols[] = {"<ANGULAR>", "<CIRCULARRUNOUT>", "<PARALLEL>", "<PERPENDICULAR>", "<SYMMETRY>"};
    for (int i = 0; i < 5; ++i) {
        EXPECT_EQ(indicator_->SetSymbol(symbols[i]), S_OK);
        EXPECT_EQ(model_->GetSymbol(), i + 1);
        EXPECT_EQ(GetSymbol(indicator_), symbols[i]);
    }
    {
        const KOVCheckLog log;
        for (const char* refused : {"", "<parallel>"}) EXPECT_EQ(indicator_->SetSymbol(refused), E_UNEXPECTED);
        EXPECT_EQ(model_->GetSymbol(), 5);
    }
    // The model takes a number without checking it against the symbols. Reading it through the
    // indicator then gives an empty text, not an error.
    model_->SetSymbol(6);
    EXPECT_EQ(GetSymbol(indicator_), "") << "a number without symbol";
}

TEST_F(IndicatorFeature, EditingTheCaptionShowsIt)
{
    // Setting a caption shows it, even when the text is empty.
    EXPECT_EQ(indicator_->SetCaption(""), S_OK);
    EXPECT_TRUE(HasCaption(indicator_));
    EXPECT_EQ(indicator_->SetCaption("A-B"), S_OK);
    EXPECT_NE(model_->GetCaption(), KOVUnicodeString("A-B")) << "kept as rich text";
    EXPECT_EQ(indicator_->RemoveCaption(), S_OK);
    EXPECT_FALSE(HasCaption(indicator_));
    EXPECT_EQ(GetCaption(indicator_), "A-B");

    // The output handle must be null on entry. Otherwise the call is refused without effect: the
    // handle is kept and the caption stays hidden.
    KOVBaseUnknown_var range = view_;
    EXPECT_EQ(indicator_->GetCaptionTextRange(range), E_INVALIDARG);
    EXPECT_TRUE(range == view_);
    EXPECT_FALSE(HasCaption(indicator_));
    range = nullptr;
    // Asking for the text range counts as editing, so it shows the hidden caption.
    EXPECT_EQ(indicator_->GetCaptionTextRange(range), S_OK);
    EXPECT_TRUE(HasCaption(indicator_));

    const KOVIDrwPrivateText_var content = range;
    // One text has no braces, the other opens two and closes one. The text range and the model
    // both refuse them and keep the old caption.
    for (const char* malformed : {"plain", "{{\\fs3500 one brace missing}"}) {
        EXPECT_EQ(content->SetEncodedString(malformed), E_INVALIDARG);
        EXPECT_EQ(model_->SetCaption(malformed), E_INVALIDARG);
        EXPECT_EQ(GetCaption(indicator_), "A-B");
    }

    model_->SetHasCaption(false);
    // Unlike SetCaption of the indicator, that of the model leaves the shown state alone.
    EXPECT_EQ(model_->SetCaption(model_->GetCaption()), S_OK);
    EXPECT_FALSE(HasCaption(indicator_)) << "the model writes one value alone";
}

TEST(IndicatorInterfaces, AreFoundByName)
{
    // The names are looked up as strings, so the compiler would not notice a renamed interface. No
    // drawing is needed, hence no fixture.
    for (const char* name :
         {"KOVIAnnAdjacentIndicatorModel", "KOVIAnnInlineIndicationModel", "KOVIAnnIndicatorBuilder"})
        EXPECT_TRUE(KOVFindInterface(name)) << name;
}

} // namespace
