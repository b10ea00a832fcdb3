#include "KOVAnnotVersions.h"
#include "KOVCheck.h"
#include "KOVDibSettingsToolbox.h"
#include "KOVDrwAnnotationVisuData.h"
#include "KOVDrwTableServices.h"
#include "KOVI2DSubstituteColor.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIDrwStandard.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwTableModel.h"
#include "KOVIDrwText.h"
#include "KOVIVisProperties.h"
#include "KOVMathConstant.h"
#include "StubKOVIAnn2DPresentationContext.h"
#include "TestDrawing.h"

KOV_TEST_TYPE(PlacedView, "View")
KOV_TEST_TYPE(TurnedView, "View")

namespace {

/// Its annotations place themselves.
class PlacedContext : public StubKOVIAnn2DPresentationContext<> {
public:
    using StubKOVIAnn2DPresentationContext::StubKOVIAnn2DPresentationContext;
    int IsInheritedTransformation() override { return 0; }
    bool IsSheetOrientationActive() override { return true; }
    HRESULT GetScale(double& x, double& y) override { return x = 2, y = 4, S_OK; }
    HRESULT GetAngle(double& angle) override { return angle = 0.1, S_OK; }
    HRESULT GetPosition(double& x, double& y) override { return x = 7, y = 9, S_OK; }
    HRESULT IsMirrored(bool& mirrored) override { return mirrored = true, S_OK; }
};

class TurnedContext : public PlacedContext {
public:
    using PlacedContext::PlacedContext;
    // Static, so that a test can alter the answer of a context that it doesn't create itself. The
    // value outlasts a test and has to be put back to S_OK.
    static inline HRESULT Scaled = S_OK;
    int IsInheritedTransformation() override { return 1; }
    HRESULT GetScale(double& x, double& y) override { return x = 2, y = 4, Scaled; }
};

class TableVisuData : public TestDrawing {
protected:
    static KOVIDrwTable_var MakeTable(const KOVISpecObject_var& view)
    {
        KOVIDrwTable_var table;
        EXPECT_EQ(KOVIAnnBaseFactory_var(view)->CreateTable({3, 4}, 2, 2, {"a", "b", "c", "d"}, table), S_OK);
        return table;
    }
    static KOVDrwAnnotationVisuData Read(const KOVIDrwTable_var& table)
    {
        KOVDrwAnnotationVisuData data;
        EXPECT_EQ(KOVDrwTableServices::FillVisuData(table.GetObject(), data), S_OK);
        return data;
    }
};

TEST_F(TableVisuData, SaysHowTheTableIsShown)
{
    const KOVIDrwTable_var table = MakeTable(view_); // whose scale is 2
    const KOVIDrwTableModel_var model = table;
    table->SetOrientation(30);
    table->SetAnchorPoint(6);
    model->SetAutoFlip(true);
    model->SetScaleMode(KOVScaleApplied);
    // The view's scale of 2 is taken back in textScale, which is 1 / 2 = 0.5, and scaleX stays 1.
    // The orientation is set in degrees but read in radians: 30 becomes pi / 6.
    KOVDrwAnnotationVisuData data = Read(table);
    EXPECT_EQ(data.version, KOVSince::Current);
    EXPECT_EQ(data.positionX, 3);
    EXPECT_EQ(data.positionY, 4);
    EXPECT_NEAR(data.angle, KOVPI / 6, 1e-6);
    EXPECT_EQ(data.anchorPoint, 6);
    EXPECT_TRUE(data.autoFlip);
    EXPECT_TRUE(data.followAnnotationScale);
    EXPECT_EQ(data.textScale, 0.5f);
    EXPECT_EQ(data.scaleX, 1);
    EXPECT_TRUE(data.contextFolded);

    for (auto [mode, code] : {std::pair(KOVBlankingOff, 0), {KOVBlankingDefault, 2}, {KOVBlankingFull, 3}}) {
        model->SetBlankingMode(mode);
        EXPECT_EQ(Read(table).blankingMode, code);
    }
    // The loop has left the mode at full blanking, code 3, so the 0 read next comes from the
    // settings and not from the table.
    KOVDibSettingsToolbox::GetDibSettingsProvider(table.GetObject())->SetBlankingActive(false);
    EXPECT_EQ(Read(table).blankingMode, 0);
}

TEST_F(TableVisuData, KnowsWhoPlacesTheTable)
{
    const KOVIDrwTable_var placed = MakeTable(drawing_->CreateView(sheet_, "", 0, 0, 1, PlacedView));
    placed->SetOrientation(30);
    KOVDrwAnnotationVisuData data = Read(placed);
    EXPECT_FALSE(data.contextFolded);
    EXPECT_TRUE(data.contextMirror);
    EXPECT_EQ(data.textScale, 1);
    EXPECT_EQ(data.scaleX, 2);
    EXPECT_EQ(data.scaleY, 4);
    EXPECT_EQ(data.contextPositionX, 7);
    EXPECT_EQ(data.contextPositionY, 9);
    EXPECT_FLOAT_EQ(data.viewAngle, 0.1f);
    EXPECT_NEAR(data.angle, KOVPI / 6, 1e-6);

    const KOVIDrwTable_var turned = MakeTable(drawing_->CreateView(sheet_, "", 0, 0, 1, TurnedView));
    // When the context is folded in, its angle of 0.1 is added to the table's pi / 6 for
    // orientation reference 0, about 0.624 in all, and left out for reference 1. If GetScale
    // answers S_FALSE, the view's angle is dropped as well and reads 0, though textScale is still
    // 0.5, from the smaller of the scales 2 and 4.
    const struct {
        int reference;
        HRESULT scaled;
        double angle, view;
    } cases[] = {{0, S_OK, KOVPI / 6 + 0.1, 0.1}, {1, S_OK, KOVPI / 6, 0.1}, {0, S_FALSE, KOVPI / 6, 0}};
    KOVCheckLog log; // the scales of the view differ
    for (const auto& each : cases) {
        TurnedContext::Scaled = each.scaled;
        // Set anew for each case, so the comparison starts from 30 degrees whatever the case
        // before did to the angle.
        turned->SetOrientation(30);
        turned->SetOrientationReference(each.reference);
        data = Read(turned);
        EXPECT_TRUE(data.contextFolded);
        EXPECT_EQ(data.textScale, 0.5f) << "the smaller scale is taken back";
        EXPECT_EQ(data.scaleX, 1);
        EXPECT_NEAR(data.angle, each.angle, 1e-6);
        EXPECT_NEAR(data.viewAngle, each.view, 1e-6);
        EXPECT_EQ(data.contextPositionX, 0);
    }
    TurnedContext::Scaled = S_OK;
}

TEST_F(TableVisuData, ColoursAreSubstitutedInLinesAndTexts)
{
    const KOVIDrwTable_var table = MakeTable(view_);
    // Colours are packed as red, green, blue and alpha, one byte each from the top. The red one
    // exceeds the range of int as a literal, hence the conversion; getLines packs its result the
    // same way.
    constexpr int Red = int(0xFF0000FF), Blue = 0x0000FFFF;
    const KOVIVisProperties_var lines = table;
    const auto setLines = [&](unsigned red, unsigned green, unsigned blue) {
        KOVVisPropertiesValues values;
        values.SetColor(red, green, blue);
        lines->SetPropertiesAtt(values, KOVVPColor, KOVGeometryLine, KOVPartBody);
    };
    const auto getLines = [&] {
        KOVVisPropertiesValues values;
        unsigned red = 1, green = 1, blue = 1;
        lines->GetPropertiesAtt(values, KOVVPColor, KOVGeometryLine, KOVPartBody);
        values.GetColor(red, green, blue);
        return int(red << 24 | green << 16 | blue << 8 | 0xFF);
    };
    KOVListValKOVBaseUnknown_var cells;
    table->GetCells(cells);
    const auto getColour = [&](int cell) {
        int colour = 0, uniform = 0;
        KOVIDrwText_var(cells[cell])->GetParameterOnSubString(PropertyColor, 0, 0, colour, uniform);
        return colour;
    };
    KOVIDrwText_var(cells[3])->SetParameterOnSubString(PropertyColor, 0, 0, Red);
    setLines(0, 255, 0);
    const KOVI2DSubstituteColor_var colours = table;
    // Red becomes blue: that changes the text of cell 3, but neither the green lines nor cell 2.
    // The second call replaces green and so reaches the lines, while cell 2 keeps its colour both
    // times.
    EXPECT_EQ(colours->SubstituteColor(255, 0, 0, 255, 0, 0, 255, 255), S_OK);
    EXPECT_EQ(getColour(3), Blue);
    EXPECT_NE(getColour(2), Blue);
    EXPECT_EQ(getLines(), 0x00FF00FF);
    EXPECT_EQ(colours->SubstituteColor(0, 255, 0, 255, 0, 0, 255, 255), S_OK);
    EXPECT_EQ(getLines(), Blue);
    EXPECT_NE(getColour(2), Blue);
}

} // namespace

// Binds the contexts to the view types, which is how a view created as PlacedView or TurnedView
// comes to answer with the fixed values above.
KOV_BOA(KOVIAnn2DPresentationContext, PlacedContext, PlacedView)
KOV_BOA(KOVIAnn2DPresentationContext, TurnedContext, TurnedView)
