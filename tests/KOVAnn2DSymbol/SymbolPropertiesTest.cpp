/*
 * Checks the text properties that a drawing symbol offers: anchor, blanking, mirroring, scaling,
 * frame and fonts. A fixture holds one symbol and its KOVIDrwTextProperties interface, and a table
 * of getter, setter and default lets one lambda put four enum settings through the same round
 * trip. The frame tests follow how a frame comes into being and what its look keeps. The last test
 * uses a callout, which passes some properties on to its master text and keeps others itself.
 */
#include "CORBAAny.h"
#include "KOVCheck.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIProperty.h"
#include "KOVSymbolType.h"
#include "Symbols.h"
#include <array>

namespace {

using Properties = KOVIDrwTextProperties;

class SymbolProperties : public Symbols {
protected:
    // The type starts at -1, so a getter that reports S_OK without writing a result shows up in
    // the caller's comparison.
    static KOVDrwFrameType GetFrameType(const KOVIDrwTextProperties_var& properties)
    {
        KOVDrwFrameType type = KOVDrwFrameType(-1);
        EXPECT_EQ(properties->GetFrameType(type), S_OK);
        return type;
    }
    static KOVUnicodeString GetFrameName(const KOVIDrwTextProperties_var& properties)
    {
        KOVUnicodeString name;
        EXPECT_EQ(properties->GetFrameName(name), S_OK);
        return name;
    }

    // Declaration order matters: properties_ is initialised from symbol_, so symbol_ has to be
    // constructed first.
    const KOVISpecObject_var symbol_ = AddSymbol(view_);
    const KOVIDrwTextProperties_var properties_ = symbol_;
};

// Couples the accessors of one setting with the value expected on a fresh symbol, so that the
// checks need no code per enum type.
template <class Choice> struct Setting {
    HRESULT (Properties::*get)(Choice&);
    HRESULT (Properties::*set)(Choice);
    Choice standard;
};

// Starts from 77, which no test here expects, so an output left unwritten can't pass for a stored
// value. The result is an int so that it compares directly with the numbers in the tables.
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
    // Each pair in taken is the value given and the value read back, which may differ. The last
    // one kept stays in stored, and each refused value must then fail with E_UNEXPECTED and leave
    // that value in place.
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
    // Anchors below 20 are read back as their counterpart in the twenties: 1 gives 21 and 19 gives
    // 29, while 5 and 15 both give 25. Values such as 22, 35 and 39 stay as they are, and the
    // multiples of ten are refused.
    check(Anchor, {{1, 21}, {5, 25}, {19, 29}, {15, 25}, {22, 22}, {39, 39}, {35, 35}}, {-1, 0, 10, 20, 30, 40});
    check(Blanking, {{2, 2}, {0, 0}, {1, 1}}, {-1, 3});
    // The order counts: 3 comes last and is therefore the value that has to survive the refused
    // auto flip below.
    check(Mirroring, {{4, 4}, {1, 1}, {3, 3}}, {0, 6});
    check(Scaling, {{1, 1}, {0, 0}}, {2});
    // Auto flip is answered with E_NOTIMPL, unlike the out-of-range numbers, which give
    // E_UNEXPECTED.
    EXPECT_EQ(properties_->SetMirroring(KOVMirroringAutoFlip), E_NOTIMPL);
    EXPECT_EQ(Read(*properties_, Mirroring), 3);
}

TEST_F(SymbolProperties, ASettingThatIsNoneReadsAsTheDefault)
{
    const KOVIProperty_var stored = symbol_;
    // Writing the property directly goes round the check in SetMirroring. The first value has an
    // unsuitable number and the second another integer type. In both cases the getter has to
    // report the error and still overwrite its output with the default.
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
    // This must count as the same setting as the stored 25, so the symbol stays up to date.
    // Comparing the raw argument with the stored value would not be enough if the two numbers
    // differ.
    properties_->SetAnchorPoint(KOVAnchorMiddleCenter);
    EXPECT_TRUE(symbol_->IsUpToDate());
    // Listening starts only now, so the log holds just what the change to 35 causes; setting 35 a
    // second time must add nothing.
    Listen(symbol_);
    properties_->SetAnchorPoint(KOVDrwAnchorPoint(35));
    EXPECT_FALSE(symbol_->IsUpToDate());
    EXPECT_EQ(TakeLog(), "recorded ");
    properties_->SetAnchorPoint(KOVDrwAnchorPoint(35));
    EXPECT_EQ(TakeLog(), "");
}

// --- frame

constexpr auto FixedDiamond = KOVDrwFrameType(KOVFrameFixed + KOVFrameDiamond);

TEST_F(SymbolProperties, AFrameIsMadeWhenItIsFirstWanted)
{
    const KOVISpecObject_var bare = Add("DrwAnnSymbol");
    const KOVIDrwTextProperties_var properties = bare;
    const KOVIDrwAnnotationComponent_var component = bare;
    // Four different start values show that GetFrameColor succeeds without touching its outputs
    // while there is no frame.
    unsigned red = 1, green = 2, blue = 3, alpha = 4;
    EXPECT_EQ(GetFrameType(properties), KOVFrameNone);
    EXPECT_EQ(GetFrameName(properties), "NoFrame");
    EXPECT_EQ(properties->GetFrameColor(red, green, blue, alpha), S_OK);
    EXPECT_EQ((std::array{red, green, blue, alpha}), (std::array{1u, 2u, 3u, 4u}));
    // None of these calls may create a frame: a thickness alone, the absence of a frame, or an
    // unknown name. The check for a missing global frame after them covers all four.
    EXPECT_EQ(properties->SetFrameThickness(3), S_OK);
    EXPECT_EQ(properties->SetFrameName("NoFrame"), S_OK);
    EXPECT_EQ(properties->SetFrameType(KOVFrameNone), S_OK);
    {
        const KOVCheckLog log;
        EXPECT_EQ(properties->SetFrameName("Cloud"), E_UNEXPECTED);
    }
    EXPECT_FALSE(component->GetGlobalFrame());

    EXPECT_EQ(properties->SetFrameName("Fixed_Diamond"), S_OK);
    const KOVIDrwAnnFrame_var frame = component->GetGlobalFrame();
    ASSERT_TRUE(frame);
    EXPECT_EQ(frame->GetType(), FixedDiamond);
    EXPECT_EQ(GetFrameType(properties), FixedDiamond);
    // Going back to no frame changes the type but keeps the frame object, and with it the look set
    // on it.
    EXPECT_EQ(properties->SetFrameType(KOVFrameNone), S_OK);
    EXPECT_TRUE(component->GetGlobalFrame() == frame) << "with its colour";
    EXPECT_EQ(GetFrameName(properties), "NoFrame");
}

TEST_F(SymbolProperties, TheFrameHasALookOfItsOwn)
{
    EXPECT_EQ(properties_->SetFrameColor(10, 20, 30, 40), S_OK);
    EXPECT_EQ(properties_->SetFrameThickness(3), S_OK);
    EXPECT_EQ(properties_->SetFrameLineType(4), S_OK);
    unsigned red = 0, green = 0, blue = 0, alpha = 0, thickness = 0, lineType = 0;
    EXPECT_EQ(properties_->GetFrameColor(red, green, blue, alpha), S_OK);
    // The alpha of 40 given above is not kept: it reads back as 255, whereas the three colour
    // parts come back unchanged.
    EXPECT_EQ((std::array{red, green, blue, alpha}), (std::array{10u, 20u, 30u, 255u}));
    EXPECT_EQ(properties_->GetFrameThickness(thickness), S_OK);
    EXPECT_EQ(thickness, 3u);
    EXPECT_EQ(properties_->GetFrameLineType(lineType), S_OK);
    EXPECT_EQ(lineType, 4u);
}

TEST_F(SymbolProperties, LeadersWithoutTheirPointStartFromTheNearest)
{
    const KOVIDrwEltWithLeader_var element = symbol_;
    for (const int anchor : {1, 2, 5}) {
        KOVIDrwLeader_var leader;
        ASSERT_EQ(element->AddLeader(0, {40, 50}, KOVSymbolDot, leader), S_OK);
        leader->SetAnchorPoint(anchor);
    }
    // Setting the type that is already there must still go over the leaders: the stored anchor 5
    // becomes 0, while 1 and 2 stay.
    EXPECT_EQ(properties_->SetFrameType(KOVFrameNone), S_OK) << "which it has";
    for (int i = 1; const int anchor : {1, 2, 0}) EXPECT_EQ(element->GetLeader(i++)->GetStoredAnchorPoint(), anchor);
}

TEST_F(SymbolProperties, ASymbolHasNoCharacters)
{
    double size = 3;
    bool on = true;
    EXPECT_EQ(properties_->GetFontSize(size), E_NOTIMPL);
    EXPECT_EQ(properties_->GetBold(on), E_NOTIMPL);
    EXPECT_EQ(properties_->SetFontColor(1, 2, 3, 4), E_NOTIMPL);
    // The list starts with an entry that is not expected, so the getter has to replace the
    // contents and not append to them.
    KOVListVal<KOVDrwAnchorType> types{KOVAnchorTypeContent};
    EXPECT_EQ(properties_->GetSupportedAnchorTypes(types), S_OK);
    EXPECT_EQ(types, (KOVListVal<KOVDrwAnchorType>{KOVAnchorTypeFrame, KOVAnchorTypeFrameAndOrigin}));
}

// --- callouts

TEST_F(SymbolProperties, ACalloutHasTheCharactersOfItsMaster)
{
    KOVIAnn2DSymbol_var callout;
    KOVAnn2DSymbolFactory factory(view_.GetObject());
    ASSERT_EQ(factory.CreateCustomSymbol("AnnCalloutSymbol", "", "DraftCatalog.feat", callout), S_OK);
    const KOVIDrwTextProperties_var properties = callout;
    bool on = true;
    KOVDrwMirroringDefinition mirroring = KOVMirroringBoth;
    // Without a master the call is not an error but counts as not handled, and the outputs must
    // keep their start values.
    EXPECT_EQ(properties->GetBold(on), KOV_S_NOTHANDLED);
    EXPECT_EQ(properties->GetMirroring(mirroring), KOV_S_NOTHANDLED);
    EXPECT_TRUE(on && mirroring == KOVMirroringBoth) << "nobody answered";

    const KOVISpecObject_var text = Make("DrwText");
    // The text has to lie in the callout before it can become its master.
    ASSERT_EQ(KOVIAnnSet_var(callout)->AddAnnotation(text.GetObject()), S_OK);
    ASSERT_EQ(callout->SetMaster(text.GetObject()), S_OK);
    const KOVIDrwTextProperties_var master = text;
    // Font size and mirroring live in the master, so a value set through either object is seen
    // through the other.
    EXPECT_EQ(properties->SetFontSize(7), S_OK);
    double size = 0;
    EXPECT_EQ(master->GetFontSize(size), S_OK);
    EXPECT_EQ(size, 7);
    EXPECT_EQ(master->SetMirroring(KOVMirroringVertical), S_OK);
    EXPECT_EQ(properties->GetMirroring(mirroring), S_OK);
    EXPECT_EQ(mirroring, KOVMirroringVertical);

    // Frame and anchor belong to the callout itself: its circle leaves the master without a frame.
    EXPECT_EQ(properties->SetFrameType(KOVFrameCircle), S_OK);
    EXPECT_EQ(GetFrameType(properties), KOVFrameCircle);
    EXPECT_EQ(GetFrameType(master), KOVFrameNone);
    EXPECT_EQ(properties->SetAnchorPoint(KOVAnchorTopLeft), S_OK);
    EXPECT_EQ(Read(*properties, Anchor), 21);
    double vertical = 0, horizontal = 0;
    EXPECT_EQ(properties->GetFrameMargin(vertical, horizontal), E_NOTIMPL);
}

} // namespace
