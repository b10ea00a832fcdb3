/*
 * Supplies the objects that the indicator tests share. Two test types, a tolerance and a
 * dimension, get a fixed text look, and the tolerance also gets a minimal annotation. Indicators
 * and indications start as proxies and become features when a set accepts them, which AddTo does
 * in one step. The reading helpers turn the result back into plain strings that tests can compare.
 */
#include "Indicators.h"
#include "KOVDrwAnnotationAdapter.h"
#include "KOVIContainer.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDftGDT.h"
#include "KOVOMModule.h"
#include "StubKOVIDrwTextProperties.h"
#include "TIEKOVIDrwAnnotation.h"

KOV_TEST_TYPE(Tolerance, "DftGDT")
KOV_TEST_TYPE(Dimension, "DrwDimension")

namespace {

class TextProperties : public StubKOVIDrwTextProperties<> {
public:
    using StubKOVIDrwTextProperties::StubKOVIDrwTextProperties;
    // The comma operator assigns first and then yields S_OK. What isn't overridden here, such as
    // italic, is left to the stub.
    HRESULT GetFontSize(double& size) override { return size = 3, S_OK; }
    HRESULT GetBold(bool& on) override { return on = true, S_OK; }
};

class Annotation : public KOVDrwAnnotationAdapter {
public:
    using KOVDrwAnnotationAdapter::KOVDrwAnnotationAdapter;
    const char* GetAnnotationTypeName() const { return "Annotation"; }
    // Adds no points and still succeeds, as the tests need no leader.
    HRESULT GetLeaderAnchorPoints(KOVListValKOVMathPoint2D&, KOVRawCollint&) override { return S_OK; }
    void Move(double, double) override {}
};

} // namespace

KOVIAnnAdjacentIndicator_var Indicators::MakeIndicator(KOVAnnIndicatorType type, const char* symbol,
                                                       const char* caption)
{
    // A type other than the first three ends up as a direction feature.
    const char* const name = type == KOVIntersectionPlane  ? "KOVAnnIntersectionPlaneIndicatorProxy"
                             : type == KOVOrientationPlane ? "KOVAnnOrientationPlaneIndicatorProxy"
                             : type == KOVCollectionPlane  ? "KOVAnnCollectionPlaneIndicatorProxy"
                                                           : "KOVAnnDirectionFeatureIndicatorProxy";
    const auto indicator = KOVInstantiate<KOVIAnnAdjacentIndicator>(name);
    indicator->SetSymbol(symbol);
    // A caption that is set counts as shown, so the call is left out to get a proxy for which
    // HasCaption is false.
    if (*caption) indicator->SetCaption(caption);
    return indicator;
}

KOVIAnnInlineIndication_var Indicators::MakeIndication(const char* caption)
{
    const auto indication = KOVInstantiate<KOVIAnnInlineIndication>("KOVAnnInlineIndicationProxy");
    indication->SetCaption(caption);
    return indication;
}

KOVISpecObject_var Indicators::AddTolerance(int rows) const
{
    const KOVISpecObject_var tolerance = Add(Tolerance);
    SetRows(tolerance, rows);
    return tolerance;
}

void Indicators::SetRows(const KOVISpecObject_var& tolerance, int rows)
{
    // The length of this list is the number of rows, and the strings may stay empty: three of them
    // give rows 1 to 3.
    KOVListValKOVUnicodeString texts;
    texts.Resize(rows);
    KOVISpecAttrAccess_var(tolerance)->SetStringList(KOVKeySetDraftCatalog::DftGDTRows, texts);
}

KOVISpecObject_var Indicators::AddDimension() const { return Add(Dimension); }

KOVBaseUnknown_var Indicators::AddTo(const KOVISpecObject_var& annotation, int row, const char* caption,
                                     KOVAnnIndicatorType type, const char* symbol)
{
    const KOVIAnnIndicatorSet_var set = annotation;
    // Position 0 appends, so the count read afterwards is also the position of the new indicator.
    EXPECT_EQ(set->AddIndicator(row, 0, MakeIndicator(type, symbol, caption).GetObject()), S_OK);
    int count = 0;
    set->GetNbIndicators(row, count);
    KOVBaseUnknown_var indicator;
    set->GetIndicator(row, count, indicator);
    return indicator;
}

std::string Indicators::GetRow(const KOVIAnnIndicatorSet_var& set, int row)
{
    int count = 0;
    EXPECT_EQ(set->GetNbIndicators(row, count), S_OK);
    std::string captions;
    for (int position = 1; position <= count; ++position) {
        KOVBaseUnknown_var indicator;
        EXPECT_EQ(set->GetIndicator(row, position, indicator), S_OK);
        captions += GetCaption(indicator);
    }
    return captions;
}

std::string GetCaption(const KOVBaseUnknown_var& indicator)
{
    KOVUnicodeString caption;
    // The conversion gives null for an object without this interface. What is left has to be an
    // inline indication.
    if (const KOVIAnnAdjacentIndicator_var adjacent = indicator)
        adjacent->GetCaption(caption);
    else
        KOVIAnnInlineIndication_var(indicator)->GetCaption(caption);
    return caption.ConvertToUTF8();
}

// Both types get the text look, but the tolerance alone gets the annotation.
KOV_BOA(KOVIDrwTextProperties, TextProperties, Tolerance, Dimension)
KOV_TIE(KOVIDrwAnnotation, Annotation, Tolerance)
