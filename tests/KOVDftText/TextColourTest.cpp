/*
 * Checks how a colour set through the graphic properties reaches the characters, body, frame and
 * leaders of a text, and what is read back when these disagree. Set unpacks one int into property
 * values; GetColour packs the answer again. For annotations that show other texts, Show fills the
 * global list Shown, from which the two adapter classes draw, so it has to run before the
 * annotation is coloured. The fixture resets Version on construction and empties Shown on
 * destruction, since both outlive a test.
 */
#include "KOVAnnFrameFactory.h"
#include "KOVAnnotVersions.h"
#include "KOVCheck.h"
#include "KOVDftAnnVisPropertiesAdapter.h"
#include "KOVI2DSubstituteColor.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDftLeader.h"
#include "KOVIDftTextRange.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwTextProperties.h"
#include "KOVILineicGraphicProperties.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIVisProperties.h"
#include "KOVKeysDrwText.h"
#include "KOVPathElement.h"
#include "KOVSymbolType.h"
#include "StubKOVIDftText.h"
#include "Texts.h"

KOV_TEST_TYPE(Datum, "DftDatumFeature")
KOV_TEST_TYPE(Label, "DrwText")

namespace {

// Red, green and blue lie in the bytes from the top down and the lowest byte is 0xFF, so even
// Black differs from the 0 that GetColour returns.
constexpr int Green = 0x00FF00FF, Black = 0x000000FF;

class TextColour : public Texts {
protected:
    TextColour()
    {
        text_->SetStringAt("abcd", 0, 0);
        text_->SetGlobalParameter(SettingAnnotationVersion, KOVSince::Current);
    }
    static KOVVisPropertiesValues Make(int colour)
    {
        KOVVisPropertiesValues values;
        // The cast comes first because a colour with red above 127 is negative as an int:
        // 0xFF0000FF shifted by 24 would give -1 instead of 255. The other parts are masked, which
        // removes the sign bits.
        values.SetColor(unsigned(colour) >> 24, colour >> 16 & 0xFF, colour >> 8 & 0xFF);
        return values;
    }
    static HRESULT Set(const KOVIVisProperties_var& properties, unsigned part, int colour)
    {
        return properties->SetPropertiesAtt(Make(colour), KOVVPColor, KOVGeometryLine, part);
    }
    /// Or 0, where there is no single one.
    static int GetColour(const KOVIVisProperties_var& properties, unsigned part)
    {
        KOVVisPropertiesValues values;
        if (properties->GetPropertiesAtt(values, KOVVPColor, KOVGeometryLine, part) == KOV_S_NOVALUE) return 0;
        // None of the expected colours has a 9, so components left unwritten do not pass for
        // black.
        unsigned red = 9, green = 9, blue = 9;
        values.GetColor(red, green, blue);
        return int(red << 24 | green << 16 | blue << 8 | 0xFF);
    }
    void AddLeader() const
    {
        KOVIDftLeader_var leader;
        ASSERT_EQ(KOVIDftElementWithLeader_var(feature_)->AddLeader(1, {50, 50}, leader, KOVSymbolFilledArrow), S_OK);
    }
    HRESULT Substitute(int before, int after) const
    {
        const auto part = [](int colour, int shift) { return unsigned(colour) >> shift & 0xFF; };
        return KOVI2DSubstituteColor_var(feature_)->SubstituteColor(part(before, 24), part(before, 16), part(before, 8),
                                                                    0, part(after, 24), part(after, 16), part(after, 8),
                                                                    0);
    }

    const KOVIVisProperties_var graphics_ = feature_;
};

TEST_F(TextColour, IsThatOfTheCharacters)
{
    EXPECT_EQ(Set(graphics_, KOVPartWhole, Red), S_OK);
    EXPECT_EQ(Get<int>(text_, PropertyColor), Red);
    // Writing the characters directly leaves the Red that the call above stored for leaders. That
    // Red does not count for the whole until a leader exists.
    text_->SetParameterOnSubString(PropertyColor, 0, 0, Blue);
    EXPECT_EQ(GetColour(graphics_, KOVPartWhole), Blue);
    EXPECT_EQ(GetColour(graphics_, KOVPartLeaders), Red);
    AddLeader();
    EXPECT_EQ(GetColour(graphics_, KOVPartWhole), 0) << "leaders have another one";
    EXPECT_EQ(Set(graphics_, KOVPartWhole, Blue), S_OK);
    EXPECT_EQ(GetColour(graphics_, KOVPartWhole), Blue);

    // With 2 to 3 selected, an empty path leads to the font part, and setting that colours b and c
    // alone. As d stays Blue, the whole loses its single colour.
    selection_->SetSelection(2, 3, 0);
    int geometryType = 0;
    unsigned part = 0;
    EXPECT_EQ(graphics_->GetSubTypeFromPath(KOVPathElement(), KOVVPColor, geometryType, part), S_OK);
    EXPECT_EQ(part, KOVPartFont) << "what is selected";
    EXPECT_EQ(Set(graphics_, part, Green), S_OK);
    EXPECT_EQ(GetColour(graphics_, part), Green);
    EXPECT_EQ(Get<int>(text_, PropertyColor, 2, 3), Green);
    EXPECT_EQ(Get<int>(text_, PropertyColor, 4, 4), Blue);
    EXPECT_EQ(GetColour(graphics_, KOVPartWhole), 0);
    KOVVisPropertiesValues width;
    width.SetWidth(4);
    // The mask covers all line properties but the values hold just a width, so the mask alone must
    // not decide what is written.
    graphics_->SetPropertiesAtt(width, KOVVPAllLineProperties, KOVGeometryLine, part);
    EXPECT_EQ(GetColour(graphics_, part), Green) << "a width alone changes no colour";
}

TEST_F(TextColour, LeavesLeadersAloneSinceTheyHaveTheirOwn)
{
    Set(graphics_, KOVPartLeaders, Green);
    Set(graphics_, KOVPartBody, Red);
    EXPECT_EQ(GetColour(graphics_, KOVPartLeaders), Green);
    // From here the text counts as an old one, whose leaders have no colour of their own: they
    // show the body's Red instead of the Green stored above, and setting them is refused.
    KOVISpecAttrAccess_var(feature_)->SetInteger(KOVKeySetDraftCatalog::DrwTextTextGlobalParameter2, 26);
    Set(graphics_, KOVPartBody, Red);
    EXPECT_EQ(Set(graphics_, KOVPartLeaders, Blue), E_FAIL);
    EXPECT_EQ(GetColour(graphics_, KOVPartLeaders), Red) << "in an old text";
}

TEST_F(TextColour, IsSubstitutedWhereverItIs)
{
    text_->SetParameterOnSubString(PropertyColor, 1, 2, Red);
    Set(graphics_, KOVPartLeaders, Red);
    Set(graphics_, KOVPartBody, Green);
    // Watching starts after the setup, so the log holds what the substitution causes: two records,
    // with Red found in characters and leaders, then a single notice.
    Watch();
    EXPECT_EQ(Substitute(Red, Blue), S_OK);
    EXPECT_EQ(TakeLog(), "recorded recorded KOVModifyVisProperties ");
    EXPECT_EQ(Get<int>(text_, PropertyColor, 1, 2), Blue);
    EXPECT_EQ(Get<int>(text_, PropertyColor, 3, 4), 0);
    EXPECT_EQ(GetColour(graphics_, KOVPartLeaders), Blue);
    EXPECT_EQ(GetColour(graphics_, KOVPartBody), Green);

    EXPECT_EQ(Substitute(Black, Green), S_OK);
    EXPECT_EQ(Get<int>(text_, PropertyColor, 3, 4), Green) << "characters without a colour are black";

    const KOVIDrwTextProperties_var properties = feature_;
    properties->SetFrameType(KOVFrameRectangle);
    properties->SetFrameFill(1);
    // On a filled frame the characters are passed over while the leaders still change, so the call
    // succeeds although 1 to 2 stay Blue.
    EXPECT_EQ(Substitute(Blue, Red), S_OK);
    EXPECT_EQ(Get<int>(text_, PropertyColor, 1, 2), Blue) << "on a filled ground";
    EXPECT_EQ(GetColour(graphics_, KOVPartLeaders), Red);
}

TEST_F(TextColour, OfALeaderIsSubstitutedToo)
{
    AddLeader();
    KOVIDftLeader_var leader;
    KOVIDftElementWithLeader_var(feature_)->GetLeader(1, leader);
    const KOVI2DSubstituteColor_var colours = leader;
    const KOVIVisProperties_var graphics = leader;
    Set(graphics, KOVPartWhole, Green);
    Listen(feature_);
    TakeLog();
    EXPECT_EQ(colours->SubstituteColor(255, 0, 0, 255, 0, 0, 255, 255), S_FALSE);
    EXPECT_EQ(TakeLog(), "");
    EXPECT_EQ(colours->SubstituteColor(0, 255, 0, 255, 0, 0, 255, 255), S_OK);
    EXPECT_EQ(GetColour(graphics, KOVPartWhole), Blue);
    const std::string log = TakeLog();
    // This compares the last record and what follows it; earlier entries are not checked. Without
    // a record, rfind gives npos and substr throws, which fails the test too.
    EXPECT_EQ(log.substr(log.rfind("recorded ")), "recorded KOVModify ") << "the text, which draws it, changes too";
}

// --- annotations that show texts

/// Those that the annotations of the tests show, and the version of these.
KOVListValKOVBaseUnknown_var Shown;
int Version = 30;

class ShownTexts : public TextColour {
protected:
    ShownTexts() { Version = 30; }
    ~ShownTexts() override { Shown.RemoveAll(); }
    KOVIDrwText_var Show(const char* type) const
    {
        const KOVIDrwText_var text = Add(type);
        text->SetStringAt("shown", 0, 0);
        Shown.Append(text);
        return text;
    }
};

// Gives the adapter the two answers it asks for, the texts shown and the version. An empty list is
// reported as a failure, which the label test uses at its end.
class LabelGraphics : public KOVDftAnnVisPropertiesAdapter {
public:
    using KOVDftAnnVisPropertiesAdapter::KOVDftAnnVisPropertiesAdapter;

protected:
    HRESULT DoGetTexts(KOVListValKOVBaseUnknown_var& texts, int) override
    {
        texts = Shown;
        return texts.IsEmpty() ? E_FAIL : S_OK;
    }
    HRESULT DoGetAnnVersion(int& version) override { return version = Version, S_OK; }
};

TEST_F(ShownTexts, HaveTheColourOfTheirAnnotation)
{
    const KOVIVisProperties_var label = Add(Label);
    const KOVIDrwText_var first = Show("DrwText"), second = Show("DrwText");
    EXPECT_EQ(Set(label, KOVPartWhole, Red), S_OK);
    EXPECT_EQ(Get<int>(first, PropertyColor), Red);
    EXPECT_EQ(Get<int>(second, PropertyColor), Red);
    EXPECT_EQ(GetColour(label, KOVPartLeaders), Red);
    // Only the texts turn Green. The whole still reads Red because here it follows the body and
    // not the characters, unlike in a plain text.
    EXPECT_EQ(Set(label, KOVPartFont, Green), S_OK);
    EXPECT_EQ(Get<int>(second, PropertyColor), Green);
    EXPECT_EQ(GetColour(label, KOVPartFont), Green);
    EXPECT_EQ(GetColour(label, KOVPartWhole), Red);

    KOVIDftLeader_var leader;
    KOVIDftElementWithLeader_var(label)->AddLeader(1, {50, 50}, leader, KOVSymbolFilledArrow);
    EXPECT_EQ(Set(label, KOVPartBody, Blue), S_OK);
    EXPECT_EQ(GetColour(label, KOVPartLeaders), Red);
    EXPECT_EQ(GetColour(label, KOVPartWhole), 0) << "leaders have another one";
    EXPECT_EQ(GetColour(label, KOVPartBody), Blue);
    // The version governs both directions. At 26 the leaders read as the body's Blue although Red
    // is stored for them, and setting the body writes their colour too, which shows as Green once
    // the version is 30 again.
    Version = 26;
    EXPECT_EQ(GetColour(label, KOVPartLeaders), Blue) << "old ones look like the rest";
    EXPECT_EQ(Set(label, KOVPartBody, Green), S_OK);
    EXPECT_EQ(Set(label, KOVPartLeaders, Red), E_FAIL);
    Version = 30;
    EXPECT_EQ(GetColour(label, KOVPartLeaders), Green);

    // Without texts nothing can take a font colour, so that fails, while a width for the
    // annotation itself still goes through.
    Shown.RemoveAll();
    const KOVCheckLog log;
    EXPECT_EQ(Set(label, KOVPartFont, Red), E_UNEXPECTED);
    KOVVisPropertiesValues width;
    width.SetWidth(4);
    EXPECT_EQ(label->SetPropertiesAtt(width, KOVVPWidth, KOVGeometryLine), S_OK);
    EXPECT_EQ(label->GetPropertiesAtt(width, KOVVPWidth, KOVGeometryLine, KOVPartFont), E_FAIL);
}

class DatumWithText : public StubKOVIDftText<> {
public:
    using StubKOVIDftText::StubKOVIDftText;
    HRESULT GetTextRange(KOVIDftTextRange_var& range, int start, int end) override
    {
        // The list counts from 1, so this is the first text shown, and one has to be there before
        // a range is asked for.
        return KOVIDftText_var(Shown[1])->GetTextRange(range, start, end);
    }
};

TEST_F(ShownTexts, HaveTheColourOfTheirDatum)
{
    const KOVIVisProperties_var datum = Add(Datum);
    const KOVIDrwText_var text = Show("DrwText");
    EXPECT_EQ(Set(datum, KOVPartWhole, Red), S_OK);
    EXPECT_EQ(Get<int>(text, PropertyColor), Red);
    // The body's colour leaves the text alone. As the datum has no leader, the whole is Green
    // despite the Red stored for leaders.
    EXPECT_EQ(Set(datum, KOVPartBody, Green), S_OK);
    EXPECT_EQ(Get<int>(text, PropertyColor), Red);
    EXPECT_EQ(GetColour(datum, KOVPartWhole), Green);
    EXPECT_EQ(GetColour(datum, KOVPartLeaders), Red);
}

// --- the lines of a text

TEST_F(TextColour, OfLinesIsThatOfFrameAndLeaders)
{
    using Lines = KOVILineicGraphicProperties_var;
    const Lines lines = feature_;
    // Returning result and colour together lets one comparison also cover what is written on
    // failure, which is black and not the 9s.
    auto getColour = [&lines] {
        int red = 9, green = 9, blue = 9;
        const bool found = lines->GetColor(red, green, blue);
        return std::pair(found, int(unsigned(red) << 24 | unsigned(green << 16 | blue << 8 | 0xFF)));
    };
    EXPECT_EQ(getColour(), std::pair(false, Black)) << "without lines";
    EXPECT_EQ(lines->GetLineType(), 1);
    EXPECT_EQ(lines->GetThickness(), 1);

    AddLeader();
    AddLeader();
    const KOVIDrwEltWithLeader_var element = feature_;
    for (int i : {1, 2}) Lines(element->GetLeader(i))->SetColor(255, 0, 0);
    EXPECT_EQ(getColour(), std::pair(true, Red));
    // A colour is found only while the frame and both leaders agree. The new black frame breaks
    // that, turning it Red restores it, and one Blue leader breaks it again.
    const KOVIDrwAnnFrame_var frame = KOVAnnFrameFactory::CreateFrame(container_);
    text_->SetGlobalFrame(frame);
    EXPECT_EQ(getColour(), std::pair(false, Black)) << "the frame is black";
    Lines(frame)->SetColor(255, 0, 0);
    EXPECT_EQ(getColour(), std::pair(true, Red));
    Lines(element->GetLeader(2))->SetColor(0, 0, 255);
    EXPECT_EQ(getColour(), std::pair(false, Black)) << "one leader is blue";

    // Type and thickness need no such agreement: the frame's are reported, though the leaders were
    // not given them.
    Lines(frame)->SetLineType(2);
    Lines(frame)->SetThickness(3);
    EXPECT_EQ(lines->GetLineType(), 2);
    EXPECT_EQ(lines->GetThickness(), 3);

    // While characters are selected, the look is theirs.
    selection_->SetSelection(2, 3, 0);
    lines->SetColor(0, 255, 0);
    lines->SetLineType(4);
    lines->SetThickness(5);
    EXPECT_EQ(lines->GetLineType(), 1);
    EXPECT_EQ(lines->GetThickness(), 1);
    // Type 2 is back, so the 4 set during the selection did not reach the frame. The same calls
    // now change frame and leaders alike.
    selection_->ResetSelection();
    EXPECT_EQ(lines->GetLineType(), 2);
    lines->SetColor(0, 255, 0);
    lines->SetLineType(4);
    lines->SetThickness(5);
    EXPECT_EQ(getColour(), std::pair(true, Green));
    EXPECT_EQ(lines->GetLineType(), 4);
    EXPECT_EQ(lines->GetThickness(), 5);
}

} // namespace

KOV_BOA(KOVIVisProperties, LabelGraphics, Label)
KOV_BOA(KOVIDftText, DatumWithText, Datum)
