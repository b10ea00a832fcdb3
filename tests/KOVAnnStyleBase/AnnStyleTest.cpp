// Styles that views of a model, dimensions and shapes keep.
#include "KOVAnnStyleFactoryImpl.h"
#include "KOVCheck.h"
#include "KOVIAnnStyleFactory.h"
#include "KOVIAnnStyleModel.h"
#include "KOVISpecAttrAccess.h"
#include "StubKOVIAnnStyleAggregate.h"
#include "TestDrawing.h"

// A type of the test's own for a holder that refuses styles; the last line of the file binds Full
// to it.
KOV_TEST_TYPE(FullHolder, "AnnShapeElement")

namespace {

class AnnStyle : public TestDrawing {
protected:
    // The factory is asked of the holder itself, which is how the style comes to belong to it. A
    // failed check here doesn't stop the test, so the caller goes on with whatever the style
    // variable then holds.
    static KOVIAnnStyleModel_var Create(const KOVISpecObject_var& holder, const char* name)
    {
        KOVIAnnStyleModel_var style;
        EXPECT_EQ(KOVIAnnStyleFactory_var(holder)->CreateAnnStyle(name, style), S_OK);
        return style;
    }
};

TEST_F(AnnStyle, IsKeptByWhatItIsMadeOn)
{
    for (const char* type : {"AnnDimension", "AnnClassicValueBlockElement", "AnnValuePresentation",
                             "AnnDimensionBlockValue", "AnnShapeElement", "DifCaptureApplicativeView"}) {
        const KOVISpecObject_var holder = Make(type);
        const KOVIAnnStyleModel_var first = Create(holder, "fine"), second = Create(holder, "fine");
        // A name isn't a key: asking twice for "fine" makes two styles on the same holder.
        EXPECT_FALSE(first == second);
        EXPECT_TRUE(KOVISpecObject_var(first)->GetFather() == holder) << type;
        KOVUnicodeString name;
        EXPECT_EQ(first->GetName(name), S_OK);
        EXPECT_EQ(name, "fine");
    }
}

TEST_F(AnnStyle, IsAllThatItsHolderKeeps)
{
    const KOVIAnnStyleAggregate_var holder = Make("AnnDimension");
    const KOVISpecObject_var text = Add("DrwText");
    for (const KOVISpecObject_var& other : {text, KOVISpecObject_var()})
        EXPECT_EQ(holder->AddStyle(other), E_INVALIDARG);
    // A refused object isn't moved; the text still has the view as its father.
    EXPECT_TRUE(text->GetFather() == view_);
    EXPECT_EQ(holder->AddStyle(Make("AnnStyle")), S_OK);
}

/// Refuses any style.
class Full : public StubKOVIAnnStyleAggregate<> {
public:
    using StubKOVIAnnStyleAggregate::StubKOVIAnnStyleAggregate;
    HRESULT AddStyle(const KOVISpecObject_var&) override { return E_FAIL; }
};

TEST_F(AnnStyle, IsGoneWhenItIsRefused)
{
    const KOVCheckLog log;
    const KOVISpecObject_var holder = Make(FullHolder);
    // Counted after the holder is made, so that a style left behind by the failed creation would
    // be the only thing to raise the number.
    const int features = container_->GetNumberOfFeatures();
    KOVIAnnStyleModel_var style;
    // The holder's E_FAIL doesn't come through; the factory answers E_UNEXPECTED instead.
    EXPECT_EQ(KOVIAnnStyleFactory_var(holder)->CreateAnnStyle("fine", style), E_UNEXPECTED);
    // The factory is built directly on objects that keep no styles, and on null. The cast gives
    // the null the pointer type that the loop's list needs.
    for (KOVBaseUnknown* other : {view_.GetObject(), drawing_.GetObject(), (KOVBaseUnknown*)nullptr})
        EXPECT_EQ(KOVAnnStyleFactoryImpl(other).CreateAnnStyle("fine", style), E_UNEXPECTED) << "it keeps no styles";
    EXPECT_FALSE(style);
    EXPECT_EQ(container_->GetNumberOfFeatures(), features);
}

TEST_F(AnnStyle, KeepsItsSettingsApart)
{
    // An empty name is accepted, since Create expects S_OK.
    const KOVIAnnStyleModel_var style = Create(Make("AnnDimension"), "");
    // The numbers differ from setting to setting, apart from the 3 that colour and justification
    // share, so a getter that reads a neighbour's value shows up below.
    style->SetColor(1, 2, 3, 4);
    style->SetThickness(5);
    style->SetLineType(6);
    style->SetFontName("Monospace");
    style->SetFontSize(3.5);
    style->SetFontRatio(0.8);
    style->SetCharacterSpacing(0.1);
    style->SetScaleMode(7);
    style->SetBlankingMode(8);
    style->SetJustification(3);
    style->SetItalic(true);
    style->SetOverline(true);

    int numbers[9] = {};
    EXPECT_EQ(style->GetColor(numbers[0], numbers[1], numbers[2], numbers[3]), S_OK);
    style->GetThickness(numbers[4]);
    style->GetLineType(numbers[5]);
    style->GetScaleMode(numbers[6]);
    style->GetBlankingMode(numbers[7]);
    style->GetJustification(numbers[8]);
    EXPECT_EQ(std::vector<int>(std::begin(numbers), std::end(numbers)), (std::vector<int>{1, 2, 3, 4, 5, 6, 7, 8, 3}));
    double sizes[3] = {};
    style->GetFontSize(sizes[0]);
    style->GetFontRatio(sizes[1]);
    style->GetCharacterSpacing(sizes[2]);
    EXPECT_EQ(std::vector<double>(std::begin(sizes), std::end(sizes)), (std::vector<double>{3.5, 0.8, 0.1}));
    // Bold, underline and strike-through were never set and have to read as false next to the two
    // that were.
    bool flags[5] = {};
    style->GetBold(flags[0]);
    style->GetItalic(flags[1]);
    style->GetUnderline(flags[2]);
    style->GetOverline(flags[3]);
    style->GetStrikeThru(flags[4]);
    EXPECT_EQ(std::vector<bool>(std::begin(flags), std::end(flags)),
              (std::vector<bool>{false, true, false, true, false}));

    // What older styles may hold.
    const KOVISpecAttrAccess_var attributes = style;
    // Written past the setter. 256 isn't zero but its lowest byte is, and it has to read as not
    // bold.
    attributes->SetInteger(attributes->GetAttrKey("Bold"), 256);
    style->GetBold(flags[0]);
    EXPECT_FALSE(flags[0]);
    // The setter refuses 0 and 5. If an attribute holds one of them all the same, the getter
    // succeeds and answers 2.
    for (int stored : {0, 5}) {
        EXPECT_EQ(style->SetJustification(stored), E_INVALIDARG);
        attributes->SetInteger(attributes->GetAttrKey("Justification"), stored);
        EXPECT_EQ(style->GetJustification(numbers[8]), S_OK);
        EXPECT_EQ(numbers[8], 2);
    }
}

} // namespace

// With this binding the factory in IsGoneWhenItIsRefused reaches Full::AddStyle through the
// holder.
KOV_BOA(KOVIAnnStyleAggregate, Full, FullHolder)
