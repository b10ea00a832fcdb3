/*
 * Checks three services that depend on a drafting standard: names of symbols and the characters
 * they lead to, the datum mode, and the size of the symbols at the end of leaders. The standards
 * are written as short texts, so each expectation can be traced to a line of its own. Tests of the
 * last two services first install such a text with Use and then ask for a text element of the
 * drawing. A check log tells wrong calls that are reported from those that are just answered with
 * an error.
 */
#include "KOVCheck.h"
#include "KOVDrwEngineeringSymbolToolbox.h"
#include "KOVDrwStandard.h"
#include "KOVIDftStandardManager.h"
#include "KOVSymbolType.h"
#include "KOVTextBasicServices.h"
#include "TestDrawing.h"
#include <cmath>

namespace {

using Toolbox = KOVDrwEngineeringSymbolToolbox;

TEST(SymbolNames, AreMadeOfKeywordAndFont)
{
    const KOVCheckLog log;
    KOVUnicodeString name;
    // S_FALSE tells that a name was made, from the keyword in the middle and the font at the end.
    EXPECT_EQ(Toolbox::GetSymbolNameFromFontAndUC("F", "⌀", name), S_FALSE);
    EXPECT_EQ(name, "__<DIAMETER>__F");
    EXPECT_EQ(Toolbox::GetSymbolNameFromFontAndUC("F", "±", name), S_OK);
    EXPECT_EQ(name, "__<DIAMETER>__F") << "a name that is there stays";
    // Emptied because a name that is there is kept and would hide what the next calls do.
    name = {};
    EXPECT_EQ(Toolbox::GetSymbolNameFromFontAndUC("F", "A", name), E_FAIL);
    EXPECT_EQ(Toolbox::GetSymbolNameFromFontAndUC("F", "", name), E_INVALIDARG);
    EXPECT_TRUE(log.GetFailures().empty());
    // Two characters, or no font, are reported in the log, unlike the unknown and the empty
    // character above. That makes two entries.
    EXPECT_EQ(Toolbox::GetSymbolNameFromFontAndUC("F", "⌀⌀", name), E_INVALIDARG);
    EXPECT_EQ(Toolbox::GetSymbolNameFromFontAndUC("", "⌀", name), E_INVALIDARG);
    ASSERT_EQ(log.GetFailures().size(), 2u);
    EXPECT_EQ(log.GetFailures()[0].expression, "Invalid agument");
    EXPECT_EQ(name, "");
}

TEST(SymbolNames, LeadToACharacterOfTheStandard)
{
    // The rows give keyword, position, font and character code: 65 is A, and 63 is the question
    // mark that stands in for unknown symbols.
    const KOVDrwStandard_var standard(new KOVDrwStandard("name ISO\nversion 90\n"
                                                         "node EngineeringSymbols Name Position Font Charcode\n"
                                                         "<DIAMETER> 1 SYM2.font 0\n<OWN> 2 monos.pfb 65\n"
                                                         "<SUBSTITUTION> 3 monos.pfb 63\nend"));
    // A code of 0 leaves the character to the keyword, with KOV_S_NOTHANDLED. Unknown keywords get
    // the substitute with S_FALSE. Names without brackets, or with a prefix but no font, are
    // refused, and the character is emptied.
    const struct {
        const char* name;
        HRESULT answer;
        const char* character;
    } cases[] = {
        {"__<DIAMETER>__F", KOV_S_NOTHANDLED, "⌀"},
        {"<DIAMETER>", KOV_S_NOTHANDLED, "⌀"},
        {"__<OWN>__monos.pfb", S_OK, "A"},
        {"__<Ra>__QXISO1.otf", S_OK, "\uF156"}, // of roughness
        {"__<OTHER>__F", S_FALSE, "?"},
        {"DIAMETER", E_INVALIDARG, ""},
        {"__<DIAMETER>", E_INVALIDARG, ""},
    };
    for (const auto& expected : cases) {
        KOVUnicodeString character("old");
        EXPECT_EQ(Toolbox::GetUCFromSymbolName(standard, expected.name, character), expected.answer) << expected.name;
        EXPECT_EQ(character, expected.character) << expected.name;
    }
    const KOVCheckLog log;
    KOVUnicodeString character("old");
    EXPECT_EQ(Toolbox::GetUCFromSymbolName(standard, "", character), E_INVALIDARG);
    EXPECT_EQ(Toolbox::GetUCFromSymbolName(nullptr, "<DIAMETER>", character), E_INVALIDARG);
    // Unlike a malformed name, an empty name or a missing standard leaves the character untouched
    // and is logged.
    EXPECT_EQ(character, "old");
    EXPECT_EQ(log.GetFailures().size(), 2u);
}

/// A text under a standard that the test writes.
class TextUnderStandard : public TestDrawing {
protected:
    void Use(const std::string& standard)
    {
        const KOVIDftStandardManager_var manager = container_;
        // A failed ASSERT leaves just this function, and the test goes on with the former
        // standard.
        ASSERT_EQ(manager->SetCurrentStandard(KOVDrwStandard_var(new KOVDrwStandard("name ISO\n" + standard))), S_OK);
    }
    enum Family { ForDimensions, DressUp };
    /// Length and angle of a leader-end symbol.
    std::pair<float, float> GetSize(int type, Family family, int option = 0)
    {
        // Starts as 0 and 0, which no test expects, so sizes that are not written are noticed.
        std::pair<float, float> size;
        KOVTextBasicServices::GetSymbolStandard(text_.GetObject(), KOVSymbolType(type), size.first, size.second,
                                                family == DressUp, option);
        return size;
    }

    const KOVISpecObject_var text_ = Make("DrwText");
};

using Size = std::pair<float, float>;
// Length and angle that apply where the standard gives none.
const Size Default(2.f, 15.f);

TEST_F(TextUnderStandard, ReadsTheDatumMode)
{
    // Neither a default nor a value of the standard, so the first call must really write the 1.
    int mode = 7;
    Use("");
    EXPECT_EQ(KOVTextBasicServices::GetDatumFeatureStandard(text_.GetObject(), mode), S_OK);
    EXPECT_EQ(mode, 1);
    Use("TXTDatumMode 2");
    EXPECT_EQ(KOVTextBasicServices::GetDatumFeatureStandard(text_.GetObject(), mode), S_OK);
    EXPECT_EQ(mode, 2);

    const KOVCheckLog log;
    EXPECT_EQ(KOVTextBasicServices::GetDatumFeatureStandard(nullptr, mode), E_UNEXPECTED);
    // The mode is set back to 1 even on failure; the 2 read before does not remain.
    EXPECT_EQ(mode, 1);
    EXPECT_EQ(log.GetFailures().size(), 1u);
    EXPECT_EQ(KOVTextBasicServices::GetDatumFeatureStandard(drawing_.GetObject(), mode), E_UNEXPECTED);
}

/// Every parameter of leader-end symbols, with a length and an angle of its own.
TEST_F(TextUnderStandard, SizesEachSymbolByItsOwnParameters)
{
    // An empty string means that the symbol has no such parameter. Types 14 and 30 share theirs
    // for dimensions, as do 17 and 32.
    const struct {
        int type;
        const char *dressUp, *dressUpAngle, *dimension, *dimensionAngle;
        double slant = 0; ///< degrees by which the length of dress-up is projected
    } symbols[] = {
        {1, "Cross.Length", "", "SYMBCrossSide", ""},
        {2, "Plus.Length", "", "SYMBPlusHeight", ""},
        {14, "SimpleArrow.Length", "SimpleArrow.Angle", "SYMBArrowSide", "SYMBArrowAngle", 20},
        {15, "SymetricArrow.Length", "SymetricArrow.Angle", "SYMBSymetricArrowSide", "SYMBSymetricArrowAngle", 20},
        {16, "ClosedArrow.Length", "ClosedArrow.Angle", "SYMBClosedArrowSide", "SYMBClosedArrowAngle", 20},
        {17, "FilledArrow.Length", "FilledArrow.Angle", "SYMBFilledArrowSide", "SYMBFilledArrowAngle", 20},
        {18, "SymetricCircle.Diameter", "", "SYMBSymetricCircleDiameter", ""},
        {19, "Circle.Diameter", "", "SYMBCircleDiameter", ""},
        {20, "FilledCircle.Diameter", "", "SYMBFilledCircleDiameter", ""},
        {21, "CrossCircle.Diameter", "", "SYMBCrossCircleDiameter", ""},
        {22, "WhiteFilledSquare.Length", "", "", ""},
        {23, "BlackFilledSquare.Length", "", "", ""},
        {24, "Triangle.Length", "", "SYMBTriangleSide", "", 30},
        {25, "FilledTriangle.Length", "", "SYMBFilledTriangleSide", "", 30},
        {30, "DoubleArrow.Length", "DoubleArrow.Angle", "SYMBArrowSide", "SYMBArrowAngle"},
        {31, "WaveArrow.Diameter", "", "", ""},
        {32, "DoubleFilledArrow.Length", "DoubleFilledArrow.Angle", "SYMBFilledArrowSide", "SYMBFilledArrowAngle"},
    };
    auto write = [](const char* family, const std::string& name, const char* value) {
        return name.empty() ? "" : family + name + " " + value + "\n";
    };
    for (const auto& symbol : symbols) {
        // The standard gives the full opening, 40 or 50, and the service answers half of it, 20 or
        // 25. Without a parameter it is 15.
        const float dressUpAngle = *symbol.dressUpAngle ? 20 : 15, dimensionAngle = *symbol.dimensionAngle ? 25 : 15;
        // Writes the parameters of one symbol alone, so reading those of another would give the
        // default length of 2.
        Use("version 180\n" + write("DressUp.Symbols.", symbol.dressUp, "4") +
            write("DressUp.Symbols.", symbol.dressUpAngle, "40") + write("Dimension.", symbol.dimension, "5") +
            write("Dimension.", symbol.dimensionAngle, "50"));
        const Size dressUp = GetSize(symbol.type, DressUp);
        // For a slant of 20 degrees the length 4 becomes 4 * cos 20 = 3.76. Option 2 below gives
        // the 4 unprojected.
        EXPECT_FLOAT_EQ(dressUp.first, float(4 * std::cos(symbol.slant * M_PI / 180))) << symbol.type;
        EXPECT_EQ(dressUp.second, dressUpAngle) << symbol.type;
        EXPECT_EQ(GetSize(symbol.type, DressUp, 2), Size(4, dressUpAngle)) << symbol.type;
        // Symbols without a dimension parameter take the length of dress-up, 4, but the default
        // angle.
        EXPECT_EQ(GetSize(symbol.type, ForDimensions), *symbol.dimension ? Size(5, dimensionAngle) : Size(4, 15))
            << symbol.type;
    }
}

TEST_F(TextUnderStandard, KeepsTheDefaultSizeWhereTheStandardSaysNothing)
{
    const char* sizes = "\nDimension.SYMBArrowSide 5\nDimension.SYMBArrowAngle 50\nDimension.SYMBSlashLength 6\n"
                        "DressUp.Symbols.SimpleArrow.Length 0\nDressUp.Symbols.SimpleArrow.Angle 0";
    Use(std::string("version 179") + sizes);
    // The standard does give SYMBArrowSide, and type 14 uses it, but below version 180 it does not
    // count for type 30.
    EXPECT_EQ(GetSize(30, ForDimensions), Default) << "double arrows came with version 180";
    EXPECT_EQ(GetSize(14, ForDimensions), Size(5, 25));
    EXPECT_EQ(GetSize(14, DressUp), Default) << "nothing is drawn with a size of 0";
    // Types 10 and 11 have a fixed angle of 45, even where the length falls back to 2.
    EXPECT_EQ(GetSize(10, ForDimensions), Size(6, 45));
    EXPECT_EQ(GetSize(11, ForDimensions), Size(6, 45));
    EXPECT_EQ(GetSize(11, DressUp), Size(2, 45));
    // Types without a symbol of their own get the default and no error.
    for (int type : {-1, 0, 3, 99}) EXPECT_EQ(GetSize(type, DressUp), Default);

    const KOVCheckLog log;
    Size size;
    KOVTextBasicServices::GetSymbolStandard(nullptr, KOVSymbolSlash, size.first, size.second, true, 0);
    // Without a text there is no standard to ask. The default is written all the same, and the
    // call is logged.
    EXPECT_EQ(size, Default);
    EXPECT_EQ(log.GetFailures().size(), 1u);
}

} // namespace
