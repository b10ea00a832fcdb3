/*
 * Checks how a drawing text stores, defaults, refuses and converts its numbered global settings,
 * its anchor, its wrapping and the display mode of its text box. The tests write through the
 * setters of text_ and read back through its getters, while attributes_ reaches the raw attributes
 * of the same feature, so that values can be planted as older texts stored them. The refusal test
 * depends on Watch, which must come after the preparing writes and before the refused ones.
 */
#include "KOVAnnotVersions.h"
#include "KOVCheck.h"
#include "KOVDftTextToolbox.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwText.h"
#include "Texts.h"
#include <bit>
#include <limits>
#include <map>

namespace {

namespace Keys = KOVKeySetDraftCatalog;

class TextSettings : public Texts {
protected:
    int GetSetting(int setting) const
    {
        // -99 is what comes back if the getter reports success but writes nothing. A failure comes
        // back as its HRESULT, so one comparison of maps shows wrong values and failed reads
        // alike.
        int value = -99;
        const HRESULT result = text_->GetGlobalParameter(KOVDrwTextSetting(setting), value);
        return Succeeded(result) ? value : result;
    }
    std::map<int, int> GetIntegers() const
    {
        std::map<int, int> values;
        for (int setting : {0, 1, 5, 6, 7, 8, 9, 10, 15, 16, 17}) values[setting] = GetSetting(setting);
        return values;
    }
    double GetReal(int setting) const
    {
        double value = -99;
        EXPECT_EQ(text_->GetGlobalParameter(KOVDrwTextSetting(setting), value), S_OK) << setting;
        return value;
    }
    HRESULT Set(int setting, int value) const { return text_->SetGlobalParameter(KOVDrwTextSetting(setting), value); }
    // The argument's type picks the overload: Set(2, 1) reaches the integer setter and Set(5, 1.0)
    // the real one, which is how settings of the wrong kind are tried.
    HRESULT Set(int setting, double value) const
    {
        return text_->SetGlobalParameter(KOVDrwTextSetting(setting), value);
    }

    const KOVISpecAttrAccess_var attributes_ = feature_;
};

TEST_F(TextSettings, AreKeptApart)
{
    std::map<int, int> expected = {{0, 0}, {1, 1},  {5, 0},  {6, 0},  {7, 0}, {8, 1},
                                   {9, 0}, {10, 0}, {15, 1}, {16, 0}, {17, 0}};
    EXPECT_EQ(GetIntegers(), expected) << "of a new text";
    int scaleMode;
    EXPECT_EQ(text_->GetGlobalParameter(SettingScaleMode, scaleMode), KOV_S_NOVALUE);

    const struct {
        int setting, value;
    } changes[] = {{1, 0},
                   {0, 5},
                   {5, 3},
                   {6, 3},
                   {7, 200},
                   {8, 0},
                   {9, 1},
                   {10, 1},
                   {15, 2},
                   {16, 3},
                   {6, 1},
                   {15, 0},
                   {17, KOVSince::Current},
                   {15, 1},
                   {16, 2},
                   {9, 0},
                   {10, 0},
                   {8, 1},
                   {5, 1},
                   {6, 2}};
    // Rereading the whole set after each change catches a write that spills into a neighbour. Some
    // settings come up more than once, such as 6 with 3, then 1, then 2, so bits left over from an
    // old value show too: 3 | 1 would still read 3.
    for (const auto& change : changes) {
        EXPECT_EQ(Set(change.setting, change.value), S_OK);
        expected[change.setting] = change.value;
        EXPECT_EQ(GetIntegers(), expected) << "after setting " << change.setting;
    }
    EXPECT_EQ(text_->GetGlobalParameter(SettingScaleMode, scaleMode), S_OK) << "it was set to 0";
    // Setting 6 holds 2 by now and setting 1 holds 0; turning setting 1 back to 1 makes 6 read 0.
    EXPECT_EQ(Set(1, 1), S_OK);
    EXPECT_EQ(GetSetting(6), 0) << "a text that turns itself is not mirrored";
}

TEST_F(TextSettings, RefuseWhatTheyDoNotKnow)
{
    // Values other than the defaults go in first, so that a refusal which falls back to a default
    // changes the map.
    Set(15, 2);
    Set(16, 2);
    Set(10, 1);
    Watch();
    const std::map<int, int> before = GetIntegers();
    // Ordered comparisons with NaN are false, so a check written as value < 0 would let it
    // through.
    const double wrong = std::numeric_limits<double>::quiet_NaN();
    const KOVCheckLog log;
    EXPECT_EQ(Set(10, 2), E_INVALIDARG);
    EXPECT_EQ(Set(10, -1), E_INVALIDARG);
    EXPECT_EQ(Set(15, 3), E_UNEXPECTED);
    EXPECT_EQ(Set(16, 1), E_INVALIDARG);
    EXPECT_EQ(Set(16, 4), E_INVALIDARG);
    EXPECT_EQ(Set(17, 29), E_INVALIDARG);
    EXPECT_EQ(Set(18, 0), E_INVALIDARG);
    EXPECT_EQ(Set(-1, 0), E_INVALIDARG);
    EXPECT_EQ(Set(2, 1), E_INVALIDARG) << "a real one";
    EXPECT_EQ(Set(5, 1.0), E_INVALIDARG) << "an integer";
    EXPECT_EQ(Set(11, -0.1), E_INVALIDARG);
    EXPECT_EQ(Set(12, 0.0), E_INVALIDARG);
    EXPECT_EQ(Set(13, wrong), E_INVALIDARG);
    EXPECT_EQ(Set(14, wrong), E_INVALIDARG);
    EXPECT_EQ(GetIntegers(), before);
    EXPECT_EQ(Set(15, 2), S_OK) << "as it is";
    ExpectUntouched("what was refused, or is so already");
}

TEST_F(TextSettings, ReadOlderTexts)
{
    const auto word1 = [&](unsigned word) { attributes_->SetInteger(Keys::DrwTextTextGlobalParameter, int(word)); };
    // This has to come first: while setting 1 is 1, setting 6 reads 0 and the stored mirror can't
    // be seen.
    Set(1, 0);
    word1(1u << 8);
    EXPECT_EQ(GetSetting(6), 2) << "the two mirrors were numbered the other way round";
    word1(2u << 8);
    EXPECT_EQ(GetSetting(6), 1);
    word1(3u << 8);
    EXPECT_EQ(GetSetting(6), 3);
    word1(2);
    EXPECT_EQ(GetSetting(5), 1);
    word1(1u << 28);
    attributes_->SetInteger(Keys::DrwTextTextGlobalParameter2, 1 << 8);
    {
        const KOVCheckLog log;
        int blanking = 0;
        EXPECT_EQ(text_->GetGlobalParameter(SettingBlankingMode, blanking), E_UNEXPECTED);
        EXPECT_EQ(blanking, KOVBlankingDefault);
    }

    // Superscripts and subscripts shared a double: two floats, the first in its low half.
    const auto pair = [](float first, float second) {
        // The widening to 64 bits comes before the shift, since shifting a 32-bit value by 32 is
        // undefined. In pair(0, 0.25f) the second float has the bits 0x3E800000, so the double
        // gets 0x3E80000000000000.
        return std::bit_cast<double>(std::uint64_t(std::bit_cast<std::uint32_t>(second)) << 32 |
                                     std::bit_cast<std::uint32_t>(first));
    };
    attributes_->SetDouble(Keys::DrwTextOffsetScript, pair(0.5f, 0));
    attributes_->SetDouble(Keys::DrwTextSizeScript, pair(0, 0.25f));
    EXPECT_EQ(GetReal(11), 0.5);
    EXPECT_EQ(GetReal(13), 0);
    EXPECT_EQ(GetReal(12), 0.604) << "no size is no setting";
    EXPECT_EQ(GetReal(14), 0.25);
    EXPECT_EQ(Set(14, 0.75), S_OK);
    EXPECT_EQ(GetReal(14), 0.75);

    KOVDftTextBoxDisplay display = KOVShowValue;
    const KOVISpecAttrKey* const oldKey =
        feature_->AddAttribute("DisplayModeTextBox", KOVAttributeKind::Integer, KOVAttributeKind::Integer);
    attributes_->SetInteger(oldKey, KOVShowGlobalBox);
    EXPECT_EQ(text_->SetTextBoxDisplay(KOVDftTextBoxDisplay(2)), E_INVALIDARG);
    EXPECT_EQ(text_->GetTextBoxDisplay(display), S_OK);
    EXPECT_EQ(display, KOVShowGlobalBox) << "the refused mode didn't take the old one away";
    EXPECT_EQ(text_->SetTextBoxDisplay(KOVShowNothing), S_OK);
    EXPECT_EQ(text_->GetTextBoxDisplay(display), S_OK);
    EXPECT_EQ(display, KOVShowNothing);
    // The old attribute still counts after a mode was accepted: with 7 in it the getter fails, and
    // display goes from KOVShowNothing to KOVShowValue.
    attributes_->SetInteger(oldKey, 7);
    EXPECT_EQ(text_->GetTextBoxDisplay(display), E_FAIL);
    EXPECT_EQ(display, KOVShowValue);
}

TEST_F(TextSettings, AreReal)
{
    const std::map<int, double> defaults = {{2, 0},      {3, 0},       {4, 0},     {11, 0.725},
                                            {12, 0.604}, {13, 0.2772}, {14, 0.604}};
    for (const auto& [setting, value] : defaults) EXPECT_EQ(GetReal(setting), value) << setting;
    // The map runs in key order, so 2 gets 0.2, 3 gets 0.3, 4 gets 0.4, 11 gets 0.5 and so on up
    // to 0.8 for 14. Reading starts after the last write, so a setting that overwrote another is
    // found out.
    double value = 0.1;
    for (const auto& [setting, old] : defaults) EXPECT_EQ(Set(setting, value += 0.1), S_OK) << setting;
    value = 0.1;
    for (const auto& [setting, old] : defaults) EXPECT_DOUBLE_EQ(GetReal(setting), value += 0.1) << setting;
    EXPECT_DOUBLE_EQ(Get<double>(text_, PropertyCharacterSpacing), 0.4) << "the spacing is one of the characters";
}

TEST_F(TextSettings, HaveAnAnchor)
{
    KOVDrwAnchorPoint anchor = KOVAnchorMiddleCenter;
    EXPECT_EQ(text_->GetAnchorPosition(anchor), S_OK);
    EXPECT_EQ(anchor, KOVAnchorTopLeft);
    for (int each = -1; each <= 40; ++each) {
        // Valid numbers are 1 to 9, 11 to 19 and 21 to 29. For 20 the remainder is 0, so the
        // setter has to refuse it, and 30 is past the end.
        const bool isKnown = each >= 1 && each <= 29 && each % 10;
        EXPECT_EQ(text_->SetAnchorPosition(KOVDrwAnchorPoint(each)), isKnown ? S_OK : E_FAIL) << each;
        if (!isKnown) continue;
        text_->GetAnchorPosition(anchor);
        EXPECT_EQ(anchor, each);
    }
    attributes_->SetInteger(Keys::DrwTextAnchorPos, 20);
    EXPECT_EQ(text_->GetAnchorPosition(anchor), S_OK);
    EXPECT_EQ(anchor, KOVAnchorTopLeft);
}

TEST_F(TextSettings, WrapTheText)
{
    KOVDrwWrappingMode mode = KOVWrapped;
    double width = 3;
    EXPECT_EQ(text_->IsWrapped(mode), S_FALSE);
    EXPECT_EQ(mode, KOVNotWrapped);
    EXPECT_EQ(text_->GetWrappingWidth(width), E_FAIL);
    EXPECT_EQ(text_->SetWrappingWidth(KOVWrapped, 0), E_INVALIDARG) << "at no width";
    EXPECT_EQ(text_->SetWrappingWidth(KOVWrappedAsItIs, 0), E_FAIL) << "an empty text has none of its own";
    EXPECT_EQ(text_->IsWrapped(mode), S_FALSE);
    EXPECT_EQ(text_->SetWrappingWidth(KOVWrapped, 40), S_OK);
    // The same call was refused while the text was unwrapped. Now a width is there to keep, and
    // the 40 stays.
    EXPECT_EQ(text_->SetWrappingWidth(KOVWrapped, 0), S_OK) << "which changes nothing";
    EXPECT_EQ(text_->IsWrapped(mode), S_OK);
    EXPECT_EQ(mode, KOVWrapped);
    EXPECT_EQ(text_->GetWrappingWidth(width), S_OK);
    EXPECT_EQ(width, 40);

    text_->SetStringAt("as wide as this", 0, 0);
    KOVMathPoint2D p1, p2, p3, p4;
    // The text's own width shows only while it isn't wrapped, so wrapping goes off before the box
    // is measured. The 10 and the 5 that follow are widths which KOVWrappedAsItIs has to ignore.
    text_->SetWrappingWidth(KOVNotWrapped, 0);
    text_->GetTextBox(p1, p2, p3, p4);
    text_->SetWrappingWidth(KOVWrapped, 10);
    EXPECT_EQ(text_->SetWrappingWidth(KOVWrappedAsItIs, 5), S_OK);
    EXPECT_EQ(text_->IsWrapped(mode), S_OK);
    EXPECT_EQ(mode, KOVWrappedAsItIs);
    EXPECT_EQ(text_->GetWrappingWidth(width), S_OK);
    // The box is measured in the view and the width on the sheet, hence the factor 2.
    EXPECT_NEAR(width, 2 * p2.DistanceTo(p1), 0.001) << "whatever it was wrapped at before, and on the sheet";
}

} // namespace
