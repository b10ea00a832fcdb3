#include "KOVAnnTextFactoryImpl.h"
#include "KOVCheck.h"
#include "KOVIAnnTextFactory.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwText.h"
#include "KOVSymbolType.h"
#include "TestDrawing.h"

namespace {

class TextFactory : public TestDrawing {
protected:
    void ExpectText(const KOVIDrwText_var& text, const KOVMathPoint2D& position, const KOVUnicodeString& string)
    {
        ASSERT_TRUE(text);
        KOVUnicodeString present;
        double x = 0, y = 0;
        int version = 0, backField = 0;
        EXPECT_EQ(text->GetStringAt(present, 0, 0), S_OK);
        EXPECT_EQ(present, string);
        EXPECT_EQ(text->GetPosition(x, y), S_OK);
        EXPECT_EQ(KOVMathPoint2D(x, y), position);
        EXPECT_EQ(text->GetGlobalParameter(SettingAnnotationVersion, version), S_OK);
        EXPECT_EQ(version, 30);
        EXPECT_EQ(text->GetGlobalParameter(SettingTextBackField, backField), S_OK);
        EXPECT_EQ(backField, 1);
        EXPECT_TRUE(KOVISpecObject_var(text)->GetFather() == view_);
    }

    KOVAnnTextFactoryImpl factory_{view_.GetObject()};
};

TEST_F(TextFactory, MakesTextsInAView)
{
    KOVBaseUnknown_var made;
    const KOVIAnnTextFactory_var factory = view_;
    ASSERT_EQ(factory->CreateText({10, 20}, made), S_OK);
    ExpectText(made, {10, 20}, "");
    KOVIDrwText_var custom;
    EXPECT_EQ(factory->CreateCustomText("AnnAppText", "", "DraftCatalog.feat", custom), S_OK);
    ExpectText(custom, {0, 0}, "");
    EXPECT_STREQ(KOVISpecObject_var(custom)->GetType(), "AnnAppText");

    ExpectText(factory_.CreateDrwText(7, -3, "M6"), {7, -3}, "M6");
    const KOVIDrwText_var text = factory_.CreateDrwText();
    ExpectText(text, {0, 0}, "");
    EXPECT_TRUE(KOVISpecObject_var(text)->IsUpToDate());
    EXPECT_EQ(KOVIDrwEltWithLeader_var(text)->GetNbLeader(), 0);
}

TEST_F(TextFactory, MakesTextsWithALeader)
{
    for (int symbol : {-2, -1, int(KOVSymbolFilledCircle)}) {
        KOVIDrwLeader_var leader;
        const KOVIDrwText_var text = factory_.CreateTextWithLeader(KOVSymbolType(symbol), leader, 5, 8, "Ra 3");
        ExpectText(text, {5, 8}, "Ra 3");
        EXPECT_TRUE(KOVISpecObject_var(text)->IsUpToDate());
        ASSERT_TRUE(leader);
        EXPECT_TRUE(KOVIDrwEltWithLeader_var(text)->GetLeader(1) == leader);
        EXPECT_EQ(leader->GetPoint(1), KOVMathPoint2D(5, 8));
        EXPECT_EQ(leader->GetSymbolType(), symbol < 0 ? -1 : symbol);

        const int features = container_->GetNumberOfFeatures();
        const KOVCheckLog log;
        EXPECT_FALSE(factory_.CreateTextWithLeader(KOVSymbolNone, leader, 0, 0, "")) << "the handle is taken";
        EXPECT_EQ(container_->GetNumberOfFeatures(), features);
    }
}

} // namespace
