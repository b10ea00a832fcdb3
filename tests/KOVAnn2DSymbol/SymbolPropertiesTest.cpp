#include "CORBAAny.h"
#include "KOVCheck.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIProperty.h"
#include "TestDrawing.h"

namespace {

using Properties = KOVIDrwTextProperties;

class SymbolProperties : public TestDrawing {
protected:
    const KOVISpecObject_var symbol_ = Add("DrwAnnSymbol");
    const KOVIDrwTextProperties_var properties_ = symbol_;
};

template <class Choice> struct Setting {
    HRESULT (Properties::*get)(Choice&);
    HRESULT (Properties::*set)(Choice);
    Choice standard;
};

template <class Choice> int Read(Properties& properties, const Setting<Choice>& setting)
{
    Choice choice = Choice(77);
    EXPECT_EQ((properties.*setting.get)(choice), S_OK);
    return choice;
}

const Setting<KOVDrwAnchorPoint> Anchor{&Properties::GetAnchorPoint, &Properties::SetAnchorPoint,
                                        KOVDrwAnchorPoint(21)};
const Setting<KOVDrwBlankingMode> Blanking{&Properties::GetBlankingMode, &Properties::SetBlankingMode, KOVBlankingOff};
const Setting<KOVDrwMirroringDefinition> Mirroring{&Properties::GetMirroring, &Properties::SetMirroring,
                                                   KOVMirroringNone};
const Setting<KOVDrwScaleMode> Scaling{&Properties::GetScaleMode, &Properties::SetScaleMode, KOVScaleNotApplied};

TEST_F(SymbolProperties, SettingsHaveADefaultAndTakeWhatIsValid)
{
    const auto check = [this](const auto& setting, std::initializer_list<std::pair<int, int>> taken,
                              std::initializer_list<int> refused) {
        EXPECT_EQ(Read(*properties_, setting), setting.standard);
        int stored = setting.standard;
        for (const auto& [given, kept] : taken) {
            EXPECT_EQ(((*properties_).*setting.set)(decltype(setting.standard)(given)), S_OK) << given;
            EXPECT_EQ(Read(*properties_, setting), kept) << given;
            stored = kept;
        }
        const KOVCheckLog log;
        for (const int given : refused) {
            EXPECT_EQ(((*properties_).*setting.set)(decltype(setting.standard)(given)), E_UNEXPECTED) << given;
            EXPECT_EQ(Read(*properties_, setting), stored) << given;
        }
    };
    check(Anchor, {{1, 21}, {5, 25}, {19, 29}, {15, 25}, {22, 22}, {39, 39}, {35, 35}}, {-1, 0, 10, 20, 30, 40});
    check(Blanking, {{2, 2}, {0, 0}, {1, 1}}, {-1, 3});
    check(Mirroring, {{4, 4}, {1, 1}, {3, 3}}, {0, 6});
    check(Scaling, {{1, 1}, {0, 0}}, {2});
    EXPECT_EQ(properties_->SetMirroring(KOVMirroringAutoFlip), E_NOTIMPL);
    EXPECT_EQ(Read(*properties_, Mirroring), 3);
}

TEST_F(SymbolProperties, ASettingThatIsNoneReadsAsTheDefault)
{
    const KOVIProperty_var stored = symbol_;
    for (const CORBAAny& value : {CORBAAny(std::uint16_t(7)), CORBAAny(std::int32_t(2))}) {
        const KOVCheckLog log;
        stored->SetValue("MirrorMode", value);
        KOVDrwMirroringDefinition mirroring = KOVMirroringBoth;
        EXPECT_EQ(properties_->GetMirroring(mirroring), E_UNEXPECTED);
        EXPECT_EQ(mirroring, KOVMirroringNone);
    }
}

TEST_F(SymbolProperties, OnlyANewSettingMakesTheSymbolOutOfDate)
{
    properties_->SetAnchorPoint(KOVDrwAnchorPoint(25));
    symbol_->SetUpToDate(true);
    properties_->SetAnchorPoint(KOVAnchorMiddleCenter);
    EXPECT_TRUE(symbol_->IsUpToDate());
    Listen(symbol_);
    properties_->SetAnchorPoint(KOVDrwAnchorPoint(35));
    EXPECT_FALSE(symbol_->IsUpToDate());
    EXPECT_EQ(TakeLog(), "");
}

} // namespace
