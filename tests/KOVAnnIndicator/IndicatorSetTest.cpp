/*
 * Checks indicator sets on features in a test drawing: insertion, removal, refused input, the look
 * of captions and the life of row features. Tests on Row start from a tolerance that reads ABC,
 * the others set up their own annotation with the helpers of Indicators. Rows and positions count
 * from 1, and position 0 on insertion means the end. Feature counts are read after the setup and
 * before the step under test, so that the difference shows what that step made or deleted.
 */
#include "Indicators.h"
#include "KOVAnnIndicatorServices.h"
#include "KOVCheck.h"
#include "KOVIContainer.h"
#include "KOVIDftGDT.h"
#include "KOVIDftTextProperties.h"
#include "KOVIDftTextRange.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVISpecAttrAccess.h"
#include "LifeCycleObject.h"

namespace {

/// A tolerance with one row, which holds the indicators A, B and C.
class Row : public Indicators {
protected:
    Row()
    {
        // AddTo appends, so the order of this list is the order in the row. The tests rely on A, B
        // and C being at 1, 2 and 3.
        for (const char* caption : {"A", "B", "C"}) AddTo(tolerance_, 1, caption);
    }
    HRESULT Add(int position, const char* caption)
    {
        return set_->AddIndicator(1, position, MakeIndicator(KOVOrientationPlane, "<PARALLEL>", caption).GetObject());
    }

    // Has to stay declared before set_, which is initialised from it.
    const KOVISpecObject_var tolerance_ = AddTolerance(1);
    const KOVIAnnIndicatorSet_var set_ = tolerance_;
};

TEST_F(Row, IndicatorsAreInsertedAtTheirPosition)
{
    EXPECT_EQ(GetRow(set_), "ABC");
    // Positions refer to the row as it is at each call: D at 1 gives DABC, E at 3 gives DAEBC, F
    // at 6 is one past the five present and goes last, and 0 appends G.
    EXPECT_EQ(Add(1, "D"), S_OK);
    EXPECT_EQ(Add(3, "E"), S_OK);
    EXPECT_EQ(Add(6, "F"), S_OK);
    EXPECT_EQ(Add(0, "G"), S_OK);
    EXPECT_EQ(GetRow(set_), "DAEBCFG");

    const int features = container_->GetNumberOfFeatures();
    // With seven indicators 8 would still append, so 9 is the first position too high.
    for (int position : {-1, 9}) EXPECT_EQ(Add(position, "H"), E_INVALIDARG) << position;
    EXPECT_EQ(GetRow(set_), "DAEBCFG");
    EXPECT_EQ(container_->GetNumberOfFeatures(), features);
}

TEST_F(Row, RemovedIndicatorsAreDeleted)
{
    const int features = container_->GetNumberOfFeatures();
    // Held across the removal to show that the handle turns null once its feature is deleted.
    KOVBaseUnknown_var second;
    EXPECT_EQ(set_->GetIndicator(1, 2, second), S_OK);
    EXPECT_EQ(set_->RemoveIndicator(1, 2), S_OK);
    EXPECT_EQ(GetRow(set_), "AC");
    EXPECT_TRUE(second.IsNull());
    EXPECT_EQ(container_->GetNumberOfFeatures(), features - 1);
    // Two are left, so 3 is just past the end. 0 stands for the end on insertion, but names no
    // indicator here.
    for (int position : {0, 3}) {
        EXPECT_EQ(set_->RemoveIndicator(1, position), E_INVALIDARG) << position;
        EXPECT_EQ(set_->GetIndicator(1, position, second), E_INVALIDARG) << position;
    }
}

TEST_F(Row, EachIndicatorIsAddedOnce)
{
    const KOVIAnnAdjacentIndicator_var indicator = MakeIndicator(KOVCollectionPlane, "<PARALLEL>", "D");
    EXPECT_EQ(set_->AddIndicator(1, 0, indicator.GetObject()), S_OK);
    // Created after the valid insertion, so the one failure it holds comes from the second
    // attempt.
    const KOVCheckLog log;
    EXPECT_EQ(set_->AddIndicator(1, 0, indicator.GetObject()), E_INVALIDARG);
    ASSERT_EQ(log.GetFailures().size(), 1u);
    EXPECT_EQ(log.GetFailures()[0].expression, "Already built proxy!");
    EXPECT_EQ(GetRow(set_), "ABCD");
}

TEST_F(Row, TakesOneInlineIndication)
{
    KOVBaseUnknown_var indication;
    // Having no indication is a valid answer: S_OK with a null result.
    EXPECT_EQ(set_->GetInlineIndication(1, indication), S_OK);
    EXPECT_FALSE(indication);
    EXPECT_EQ(set_->SetInlineIndication(1, MakeIndication("CZ").GetObject()), S_OK);
    const KOVIAnnInlineIndication_var second = MakeIndication("UF");
    EXPECT_EQ(set_->SetInlineIndication(1, second.GetObject()), E_FAIL);
    EXPECT_EQ(set_->GetInlineIndication(1, indication), S_OK);
    EXPECT_EQ(GetCaption(indication), "CZ");

    EXPECT_EQ(set_->RemoveInlineIndication(1), S_OK);
    EXPECT_TRUE(indication.IsNull());
    EXPECT_EQ(set_->RemoveInlineIndication(1), S_FALSE) << "there is none";
    EXPECT_EQ(set_->SetInlineIndication(1, second.GetObject()), S_OK) << "it was refused before it was built";
    EXPECT_EQ(GetRow(set_), "ABC");
}

TEST_F(Row, TakesNothingElse)
{
    const KOVCheckLog log;
    const int features = container_->GetNumberOfFeatures();
    // Null and the view give E_UNEXPECTED, whereas a proxy of the wrong kind for the method gives
    // E_INVALIDARG.
    EXPECT_EQ(set_->AddIndicator(1, 0, nullptr), E_UNEXPECTED);
    EXPECT_EQ(set_->AddIndicator(1, 0, view_.GetObject()), E_UNEXPECTED);
    EXPECT_EQ(set_->AddIndicator(1, 0, MakeIndication("CZ").GetObject()), E_INVALIDARG);
    EXPECT_EQ(set_->SetInlineIndication(1, MakeIndicator(KOVCollectionPlane).GetObject()), E_INVALIDARG);
    EXPECT_EQ(container_->GetNumberOfFeatures(), features);
}

TEST_F(Row, CaptionLooksLikeTheTextOfTheAnnotation)
{
    set_->SetInlineIndication(1, MakeIndication("CZ").GetObject());
    const KOVListVal<KOVIDftTextRange_var> captions =
        KOVAnnIndicatorServices::RetrieveTextRanges(tolerance_.GetObject());
    ASSERT_EQ(captions.Size(), 4);
    for (const KOVIDftTextProperties_var look : captions) {
        // Each start value differs from the expected one, so a getter that writes nothing fails
        // the test. Size 3 and bold come from the TextProperties of the test tolerance.
        double size = 0;
        bool isBold = false, isItalic = true;
        look->GetFontSize(size);
        look->GetBold(isBold);
        look->GetItalic(isItalic);
        EXPECT_EQ(size, 3);
        EXPECT_TRUE(isBold);
        EXPECT_FALSE(isItalic) << "the annotation says nothing about it";
    }
}

TEST_F(Indicators, CaptionTakesWhatARealTextHas)
{
    const KOVISpecObject_var text = Add("DrwText"), row = Make("AnnIndicatorsRow");
    KOVIDrwText_var(text)->SetStringAt("Text", 0, 0);
    const KOVIDrwTextProperties_var look = text;
    look->SetFontName("Monospace Bold");
    look->SetFontSize(5);
    look->SetFontRatio(0.8);
    look->SetItalic(true);
    // Ties the row to the text, which gives its captions their look. This must come before AddTo,
    // since a row without an annotation refuses indicators.
    KOVISpecAttrAccess_var(text)->SetSpecObject(
        text->AddAttribute("Row", KOVAttributeKind::Object, KOVAttributeKind::Object, true), row);
    const KOVIAnnAdjacentIndicator_var indicator = AddTo(row, 1, "A");

    KOVBaseUnknown_var range;
    indicator->GetCaptionTextRange(range);
    const KOVIDftTextProperties_var caption = range;
    KOVUnicodeString expectedFont, font;
    look->GetFontName(expectedFont);
    caption->GetFontName(font);
    EXPECT_EQ(font, expectedFont);
    // The two spacings start out different, so their comparison can't succeed when neither getter
    // writes.
    double size = 0, ratio = 0, expectedSpacing = 1, spacing = 2;
    caption->GetFontSize(size);
    caption->GetFontRatio(ratio);
    look->GetCharacterSpacing(expectedSpacing);
    caption->GetCharacterSpacing(spacing);
    EXPECT_EQ(size, 5);
    EXPECT_NEAR(ratio, 0.8, 1e-6);
    EXPECT_EQ(spacing, expectedSpacing);
    bool isItalic = false;
    caption->GetItalic(isItalic);
    EXPECT_TRUE(isItalic);
}

TEST_F(Row, IndicatorWithoutPlaceIsNotBuilt)
{
    const KOVIAnnIndicatorSet_var alone = Make("AnnIndicatorsRow"); // no annotation gives it a look
    const KOVIAnnAdjacentIndicator_var indicator = MakeIndicator(KOVCollectionPlane, "<PARALLEL>", "D");
    const int features = container_->GetNumberOfFeatures();
    {
        const KOVCheckLog log;
        EXPECT_EQ(alone->AddIndicator(1, 0, indicator.GetObject()), E_UNEXPECTED);
    }
    EXPECT_EQ(container_->GetNumberOfFeatures(), features);
    // The failed attempt left the proxy unbuilt, so another row can still take it. At position 2
    // it turns ABC into ADBC.
    EXPECT_EQ(set_->AddIndicator(1, 2, indicator.GetObject()), S_OK);
    EXPECT_EQ(GetRow(set_), "ADBC");
}

TEST_F(Row, FeatureOfARowIsOneRow)
{
    // The row feature is an indicator set too. Its list is read from 1, and the first entry exists
    // because the fixture has already added indicators.
    const KOVIAnnIndicatorSet_var row =
        KOVISpecAttrAccess_var(tolerance_)
            ->GetSpecObject(KOVISpecAttrAccess_var(tolerance_)->GetAttrKey("IndicatorRows"), 1);
    int count = 0;
    KOVBaseUnknown_var indicator;
    EXPECT_EQ(row->GetNbRows(count), S_OK);
    EXPECT_EQ(count, 1);
    // Row 2 is refused with E_INVALIDARG throughout, while AddIndicator on a one-row tolerance
    // answers it with E_UNEXPECTED.
    EXPECT_EQ(row->GetNbIndicators(2, count), E_INVALIDARG);
    EXPECT_EQ(row->GetIndicator(2, 1, indicator), E_INVALIDARG);
    EXPECT_EQ(row->RemoveIndicator(2, 1), E_INVALIDARG);
    EXPECT_EQ(row->AddIndicator(2, 0, MakeIndicator(KOVCollectionPlane).GetObject()), E_INVALIDARG);
    EXPECT_EQ(row->SetInlineIndication(2, MakeIndication("CZ").GetObject()), E_INVALIDARG);
    EXPECT_EQ(row->GetInlineIndication(2, indicator), E_INVALIDARG);
    EXPECT_EQ(row->RemoveInlineIndication(2), E_INVALIDARG);
}

TEST_F(Indicators, RowsOfAToleranceAreMadeWhenNeeded)
{
    const KOVISpecObject_var tolerance = AddTolerance(3);
    const KOVIAnnIndicatorSet_var set = tolerance;
    const KOVISpecAttrAccess_var attributes = tolerance;
    const KOVISpecAttrKey* const rows = attributes->GetAttrKey("IndicatorRows");
    int count = -1;
    // The number of rows follows the strings stored by SetRows, not the row features, of which
    // there are none yet.
    EXPECT_EQ(set->GetNbRows(count), S_OK);
    EXPECT_EQ(count, 3);
    EXPECT_EQ(set->GetNbIndicators(2, count), S_OK);
    EXPECT_EQ(count, 0);
    for (int row : {0, 4}) {
        // Filled on purpose: a refused call must still reset its output, to 0 and to null.
        KOVBaseUnknown_var indication = view_;
        count = 7;
        EXPECT_EQ(set->GetNbIndicators(row, count), E_INVALIDARG);
        EXPECT_EQ(set->GetInlineIndication(row, indication), E_INVALIDARG);
        EXPECT_TRUE(count == 0 && !indication) << "nothing of another row is left";
    }
    EXPECT_EQ(set->RemoveIndicator(2, 1), E_INVALIDARG);
    // An empty row takes position 0 or 1, so 2 is refused.
    EXPECT_EQ(set->AddIndicator(3, 2, MakeIndicator(KOVCollectionPlane).GetObject()), E_INVALIDARG);
    EXPECT_EQ(attributes->GetListSize(rows), 0) << "what is refused makes none";

    AddTo(tolerance, 3, "C");
    // An indicator in row 3 needs the list filled up to there, so rows 1 and 2 are made as well
    // and stay empty.
    EXPECT_EQ(attributes->GetListSize(rows), 3);
    EXPECT_EQ(GetRow(set, 1) + "|" + GetRow(set, 2) + "|" + GetRow(set, 3), "||C");

    const int features = container_->GetNumberOfFeatures();
    SetRows(tolerance, 1);
    AddTo(tolerance, 1, "A");
    EXPECT_EQ(attributes->GetListSize(rows), 1);
    // The earlier count included three row features and C. A adds one, while rows 2 and 3 and C
    // are the three that go.
    EXPECT_EQ(container_->GetNumberOfFeatures(), features + 1 - 3) << "two rows went, with the indicator in the third";
    const KOVCheckLog log;
    EXPECT_EQ(set->AddIndicator(2, 0, MakeIndicator(KOVCollectionPlane).GetObject()), E_UNEXPECTED);
}

TEST_F(Indicators, RowOfADimensionGoesWithIt)
{
    const KOVISpecObject_var dimension = AddDimension();
    const KOVIAnnIndicatorSet_var set = dimension;
    // Read with the dimension present but before it has a row. One less at the end therefore means
    // that dimension, row and indicator are all gone.
    const int features = container_->GetNumberOfFeatures();
    int count = 0;
    EXPECT_EQ(set->GetNbRows(count), S_OK);
    EXPECT_EQ(count, 1);
    const KOVISpecObject_var indicator = AddTo(dimension, 1, "A");
    EXPECT_EQ(GetRow(set), "A");
    EXPECT_TRUE(indicator->GetFather()->GetFather() == dimension);
    {
        const KOVCheckLog log;
        EXPECT_EQ(set->AddIndicator(2, 0, MakeIndicator(KOVCollectionPlane).GetObject()), E_UNEXPECTED);
    }
    LifeCycleObject_var(dimension)->remove(KOVDeleted);
    EXPECT_TRUE(indicator.IsNull());
    EXPECT_EQ(container_->GetNumberOfFeatures(), features - 1);
}

TEST_F(Indicators, ChangeMakesTheAnnotationOutOfDate)
{
    for (const KOVISpecObject_var& annotation : {AddTolerance(1), AddDimension()}) {
        const KOVIAnnAdjacentIndicator_var indicator = AddTo(annotation, 1, "A");
        // Without this update the annotation could be out of date from the start, and the last
        // check would prove nothing.
        EXPECT_EQ(annotation->Update(), 0);
        EXPECT_TRUE(annotation->IsUpToDate());
        indicator->SetCaption("B");
        EXPECT_FALSE(annotation->IsUpToDate()) << annotation->GetType();
    }
}

TEST_F(Indicators, AreListedFromTheLastOn)
{
    const KOVISpecObject_var tolerance = AddTolerance(3);
    EXPECT_TRUE(KOVAnnIndicatorServices::RetrieveIndicators(tolerance.GetObject()).IsEmpty());
    for (const char* caption : {"A", "B"}) AddTo(tolerance, 1, caption);
    AddTo(tolerance, 2, "C");
    const KOVIAnnIndicatorSet_var set = tolerance;
    set->SetInlineIndication(1, MakeIndication("I").GetObject());
    set->SetInlineIndication(3, MakeIndication("J").GetObject());

    std::string indicators, captions;
    for (const KOVBaseUnknown_var& each : KOVAnnIndicatorServices::RetrieveIndicators(tolerance.GetObject()))
        indicators += GetCaption(each);
    // Rows come from last to first, and in each the inline indication precedes the indicators,
    // which also run backwards: J from row 3, C from row 2, then I, B and A from row 1.
    EXPECT_EQ(indicators, "JCIBA");
    for (const KOVIDftTextRange_var& range : KOVAnnIndicatorServices::RetrieveTextRanges(tolerance.GetObject())) {
        KOVUnicodeString caption;
        range->GetString(caption);
        captions += caption.ConvertToUTF8();
    }
    EXPECT_EQ(captions, "JCIBA");

    const KOVCheckLog log;
    EXPECT_TRUE(KOVAnnIndicatorServices::RetrieveIndicators(view_.GetObject()).IsEmpty());
    // The single call on an object that is no indicator set reports two failed checks, besides
    // returning an empty list.
    EXPECT_EQ(log.GetFailures().size(), 2u);
}

} // namespace
