/*
 * Tests how the colour, width and line type of a symbol relate to those of its frame and of the
 * label instances in it. Values set with the inheritance flag are handed down, to the frame or to
 * the label instances where there are some, and values without it stay with the symbol. When a
 * symbol is asked for a property in which its frame differs, the answer is KOV_S_NOVALUE. MakeLook
 * builds the colours to set, and GetColour reads them back and checks the result code on the way.
 */
#include "KOVCheck.h"
#include "KOVIAnnLabelInstanceModel.h"
#include "KOVIDrwTextProperties.h"
#include "KOVILineicGraphicProperties.h"
#include "KOVIVisProperties.h"
#include "Symbols.h"
#include <array>

namespace {

using Colour = std::array<unsigned, 3>;
constexpr Colour Black{}, Red{255, 0, 0}, Green{0, 128, 0};

// The flag is stored for the colour alone; a width or line type added later needs a flag of its
// own to be handed down.
KOVVisPropertiesValues MakeLook(const Colour& colour, bool isHandedDown = false)
{
    KOVVisPropertiesValues values;
    values.SetColor(colour[0], colour[1], colour[2]);
    values.SetInheritance(isHandedDown, KOVVPColor);
    return values;
}

class SymbolLook : public Symbols {
protected:
    static Colour GetColour(const KOVIVisProperties_var& properties, int geometryType, HRESULT result = S_OK,
                            unsigned part = KOVPartWhole)
    {
        KOVVisPropertiesValues values;
        // None of the colours used in the tests, so a query that writes nothing cannot pass for
        // Black.
        Colour colour{1, 2, 3};
        EXPECT_EQ(properties->GetPropertiesAtt(values, KOVVPColor, geometryType, part), result);
        // The colour is read whatever the result was: with KOV_S_NOVALUE the symbol's own colour
        // is still delivered.
        EXPECT_EQ(values.GetColor(colour[0], colour[1], colour[2]), S_OK);
        return colour;
    }
    KOVIVisProperties_var GetFrame() const { return KOVIAnn2DSymbol_var(symbol_)->GetGlobalFrame(); }

    // Must stay the first field, since the other two are initialised from it in the order of
    // declaration.
    const KOVISpecObject_var symbol_ = AddSymbol(view_);
    const KOVIVisProperties_var look_ = symbol_;
    const KOVIDrwTextProperties_var properties_ = symbol_;
};

TEST_F(SymbolLook, GoesToTheFrameWhenItIsHandedDown)
{
    properties_->SetFrameType(KOVFrameCircle);
    EXPECT_EQ(look_->SetPropertiesAtt(MakeLook(Red, true), KOVVPColor, KOVGeometryLine), S_OK);
    EXPECT_EQ(GetColour(look_, KOVGeometrySymbol), Red) << "its own lines are those of a symbol";
    EXPECT_EQ(GetColour(GetFrame(), KOVGeometryLine), Red);

    EXPECT_EQ(look_->SetPropertiesAtt(MakeLook(Green), KOVVPColor, KOVGeometrySymbol), S_OK);
    EXPECT_EQ(GetColour(GetFrame(), KOVGeometryLine), Red);
    // The symbol is green and its frame still red, so there is no common value for the lines.
    // Asking for the font part leaves the frame out and succeeds.
    EXPECT_EQ(GetColour(look_, KOVGeometryLine, KOV_S_NOVALUE), Green) << "the frame differs";
    EXPECT_EQ(GetColour(look_, KOVGeometryLine, S_OK, KOVPartFont), Green);
    properties_->SetFrameType(KOVFrameNone);
    EXPECT_EQ(GetColour(look_, KOVGeometryLine), Green) << "nobody sees the frame";
}

TEST_F(SymbolLook, GoesToTheFrameAtOnceToo)
{
    properties_->SetFrameType(KOVFrameCircle);
    KOVVisPropertiesValues values = MakeLook(Red, true);
    values.SetWidth(4);
    values.SetInheritance(1, KOVVPWidth);
    // Colour and width carry the flag and the line type does not, so in one call the frame takes
    // the 4 and keeps its line type 0.
    values.SetLineType(3); // for itself
    EXPECT_EQ(look_->SetPropertiesAtt(values, KOVVPAllLineProperties, KOVGeometrySymbol), S_OK);
    EXPECT_EQ(GetColour(GetFrame(), KOVGeometryLine), Red);
    const KOVILineicGraphicProperties_var frame = GetFrame(), symbol = symbol_;
    EXPECT_EQ(frame->GetThickness(), 4);
    EXPECT_EQ(frame->GetLineType(), 0);
    // No flag can be given here, yet after a colour that was handed down the new one reaches the
    // frame too. The width stays at 4.
    symbol->SetColor(0, 128, 0);
    EXPECT_EQ(GetColour(GetFrame(), KOVGeometryLine), Green);
    EXPECT_EQ(symbol->GetThickness(), 4);
}

TEST_F(SymbolLook, DiffersFromItsFrameInEachProperty)
{
    properties_->SetFrameType(KOVFrameCircle);
    // Only the frame gets this thickness, so the widths differ while line type and layer still
    // agree. The comparison goes by the property that is asked for.
    properties_->SetFrameThickness(4);
    KOVVisPropertiesValues values;
    EXPECT_EQ(look_->GetPropertiesAtt(values, KOVVPWidth, KOVGeometrySymbol), KOV_S_NOVALUE);
    EXPECT_EQ(look_->GetPropertiesAtt(values, KOVVPLineType, KOVGeometrySymbol), S_OK);
    EXPECT_EQ(look_->GetPropertiesAtt(values, KOVVPLayer, KOVGeometryNone), S_OK);
}

TEST_F(SymbolLook, IsThatOfTheLabelInstancesInIt)
{
    const auto add = [this] {
        const KOVISpecObject_var instance = Make("AnnLabelInstance");
        // A lambda that returns a value cannot use ASSERT_EQ, which returns without one.
        EXPECT_EQ(KOVIAnnSet_var(symbol_)->AddAnnotation(instance.GetObject()), S_OK);
        return instance;
    };
    const auto isOverloaded = [](const KOVIAnnLabelInstanceModel_var& instance) {
        bool overloaded = false;
        EXPECT_EQ(instance->GetOverloaded(overloaded), S_OK);
        return overloaded;
    };
    constexpr auto PlainOfInstance = KOVVisPropertyType(8);
    const KOVISpecObject_var first = add(), second = add();
    // Set this way the colour overloads neither instance; only the colour handed down in the next
    // call does.
    EXPECT_EQ(look_->SetPropertiesAtt(MakeLook(Red), PlainOfInstance, KOVGeometryLine), S_OK);
    EXPECT_FALSE(isOverloaded(first) || isOverloaded(second));
    EXPECT_EQ(look_->SetPropertiesAtt(MakeLook(Red, true), KOVVPColor, KOVGeometryLine), S_OK);
    EXPECT_TRUE(isOverloaded(first) && isOverloaded(second));
    for (const KOVIVisProperties_var instance : {first, second}) EXPECT_EQ(GetColour(instance, KOVGeometrySymbol), Red);
    // With label instances inside, the colour goes to them and the frame keeps its black.
    EXPECT_EQ(GetColour(GetFrame(), KOVGeometryLine), Black);
    // Only the second instance changes. The first is still red, and the symbol reports the green
    // of the one added last.
    EXPECT_EQ(KOVIVisProperties_var(second)->SetPropertiesAtt(MakeLook(Green), KOVVPColor, KOVGeometrySymbol), S_OK);
    EXPECT_EQ(GetColour(look_, KOVGeometryLine), Green) << "the last one counts";
}

TEST_F(SymbolLook, HasStandardValuesThatAreNotHandedDown)
{
    const auto isHandedDown = [](const KOVVisPropertiesValues& values, KOVVisPropertyType type) {
        unsigned inherited = 0;
        EXPECT_EQ(values.GetInheritance(inherited, type), S_OK);
        return inherited != 0;
    };
    constexpr auto LineGroup = KOVVisPropertyType(5);
    KOVVisPropertiesValues values = MakeLook(Red, true);
    values.SetWidth(5);
    values.SetInheritance(1, KOVVPWidth);
    // Copied before the first query, which changes its argument.
    KOVVisPropertiesValues group = values;
    EXPECT_EQ(look_->GetStandardProperties(values, KOVVPColor, KOVGeometrySymbol), KOV_S_STANDARDVALUES);
    // Asking for one property clears the flag of that one and sets its standard value, here black
    // for red; the flag of the width is left alone.
    EXPECT_FALSE(isHandedDown(values, KOVVPColor));
    EXPECT_TRUE(isHandedDown(values, KOVVPWidth));
    Colour colour = Red;
    values.GetColor(colour[0], colour[1], colour[2]);
    EXPECT_EQ(colour, Black);

    EXPECT_EQ(look_->GetStandardProperties(group, LineGroup, KOVGeometrySymbol), KOV_S_STANDARDVALUES);
    // Asking for the group clears the flags of both colour and width, but the red stays.
    EXPECT_FALSE(isHandedDown(group, KOVVPColor) || isHandedDown(group, KOVVPWidth));
    group.GetColor(colour[0], colour[1], colour[2]);
    EXPECT_EQ(colour, Red) << "no value is changed";
}

} // namespace
