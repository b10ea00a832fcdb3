/*
 * Checks the small helpers behind text annotations: packed colours, floats kept in a double, names
 * of fonts and leader symbols, ties between annotations and line breaks. The plain tests compare
 * literal inputs with literal results. The fixture puts three texts into a test drawing, ties them
 * through raw attributes and asks whether one leads to another. The line break test writes each
 * break as head, bar and tail, so that order and dropped blanks are compared too.
 */
#include "KOVAnnAssociativityServices.h"
#include "KOVCheck.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVDrwFontAndColorServices.h"
#include "KOVDrwFontList.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVISpecAttrAccess.h"
#include "KOVSymbolType.h"
#include "KOVTextBasicServices.h"
#include "KOVTextBreak.h"
#include "TestDrawing.h"
#include <cstring>

namespace {

TEST(PackedColour, HoldsThreeComponentsAndNoAlpha)
{
    unsigned packed = 0;
    // Red takes the highest byte and the lowest one is filled with 255: 255, 0 and 128 give FF,
    // 00, 80 and then FF.
    EXPECT_EQ(EncodeRGB(255, 0, 128, packed), S_OK);
    EXPECT_EQ(packed, 0xFF0080FF);
    // The log has to exist before the refused call to hold its one failure. The refused call still
    // writes a result, with nothing but the lowest byte set.
    const KOVCheckLog log;
    EXPECT_EQ(EncodeRGB(0, 0, 256, packed), E_INVALIDARG);
    EXPECT_EQ(packed, 0xFFu);
    EXPECT_EQ(log.GetFailures().size(), 1u);

    int signedPacked = 0, red = 0, green = 0, blue = 0, alpha = 0;
    // The 0 behind blue leaves no trace in the result. As 200 is C8 and sets the top bit, the int
    // is negative and is compared as unsigned.
    EncodeRGB(200, 2, 3, 0, signedPacked);
    EXPECT_EQ(unsigned(signedPacked), 0xC80203FF);
    DecodeRGB(signedPacked, red, green, blue, alpha);
    EXPECT_EQ(std::tuple(red, green, blue, alpha), std::tuple(200, 2, 3, 255));
    DecodeRGB(0x12345600, red, green, blue, alpha);
    EXPECT_EQ(std::tuple(red, green, blue, alpha), std::tuple(0x12, 0x34, 0x56, 255));
}

TEST(TextServices, TakeTwoFloatsOutOfADouble)
{
    const float stored[] = {1.5f, -2.25f};
    double both = 0;
    // A double is as large as two floats, and the copied bytes keep their order, so the float at
    // the lower address is expected first.
    std::memcpy(&both, stored, sizeof both);
    float first = 0, second = 0;
    EXPECT_EQ(Get2FloatsFromDouble(both, first, second), S_OK);
    EXPECT_EQ(std::pair(first, second), std::pair(1.5f, -2.25f));
}

TEST(TextServices, NameTheFamilyOfAFont)
{
    EXPECT_EQ(GetFamilyFontName("QXISO1BI.otf"), "QXISO1");
    EXPECT_EQ(GetFamilyFontName("other.otf"), "other.otf");
    // Without the list of fonts the name comes back whole. The switch is static and outlives this
    // test, so it is set back at the end.
    KOVDrwFontList::SetAvailable(false);
    EXPECT_EQ(GetFamilyFontName("QXISO1BI.otf"), "QXISO1BI.otf");
    KOVDrwFontList::SetAvailable(true);
}

TEST(TextServices, TellFromWhichVersionOnFramesHaveGraphics)
{
    EXPECT_FALSE(HasFrameGraphics(26));
    EXPECT_TRUE(HasFrameGraphics(27));
}

TEST(LeaderEndSymbols, HaveTheNamesOfTheStandards)
{
    const std::pair<int, const char*> names[] = {{0, "None"},
                                                 {1, "Cross"},
                                                 {2, "Plus"},
                                                 {11, "Slash"},
                                                 {14, "SimpleArrow"},
                                                 {15, "SymetricArrow"},
                                                 {16, "ClosedArrow"},
                                                 {17, "FilledArrow"},
                                                 {18, "SymetricCircle"},
                                                 {19, "Circle"},
                                                 {20, "FilledCircle"},
                                                 {21, "CrossCircle"},
                                                 {24, "Triangle"},
                                                 {25, "FilledTriangle"},
                                                 {22, "WhiteFilledSquare"},
                                                 {30, "DoubleArrow"},
                                                 {31, "WaveArrow"},
                                                 {23, "BlackFilledSquare"},
                                                 {32, "DoubleFilledArrow"}};
    // Numbers without a name answer Automatic, also with S_OK. Of the 35 values from -1 to 33 just
    // the 19 in the table may be named, so a name added without a row here is noticed.
    int named = 0;
    for (int type = -1; type <= 33; ++type) {
        KOVUnicodeString name;
        EXPECT_EQ(KOVTextBasicServices::GetEnumFromSymbolType(KOVSymbolType(type), name), S_OK);
        if (name != "Automatic") ++named;
    }
    EXPECT_EQ(named, int(std::size(names)));
    int type = 0;
    for (const auto& [number, name] : names) {
        KOVUnicodeString found;
        KOVTextBasicServices::GetEnumFromSymbolType(KOVSymbolType(number), found);
        EXPECT_EQ(found, name);
        EXPECT_EQ(GetSymbolTypeFromStandardEnum(name, type), S_OK);
        EXPECT_EQ(type, number);
    }
    // Names are matched to the letter. The variable still holds 32 from the last row, so the first
    // round proves that -1 is really written.
    for (const char* unknown : {"SymmetricArrow", "slash", "Automatic", ""}) {
        EXPECT_EQ(GetSymbolTypeFromStandardEnum(unknown, type), S_OK);
        EXPECT_EQ(type, -1) << unknown;
    }
}

// --- associativity

class Associativity : public TestDrawing {
protected:
    // The element is written straight into the attribute, so no method that ties has a say in it.
    static void SetElement(const KOVISpecAttrAccess_var& association, const KOVBaseUnknown_var& element)
    {
        EXPECT_EQ(association->SetSpecObject(association->GetAttrKey("Element"), element), S_OK);
    }
    // They are tied as documents may hold them, even in a circle.
    void TiePosition(const KOVISpecObject_var& feature, const KOVBaseUnknown_var& element,
                     const char* attribute = "AssocPos") const
    {
        SetElement(AddTo(feature, attribute, "DrwAssociativePosition"), element);
    }
    void TieOrientation(const KOVISpecObject_var& text, const KOVBaseUnknown_var& element) const
    {
        SetElement(AddTo(text, "AssocOri", "DrwAssociativeOrientation"), element);
    }
    /// With its head on an element.
    void AddLeader(const KOVISpecObject_var& text, const KOVBaseUnknown_var& element) const
    {
        TiePosition(AddTo(text, "LeaderList", "DrwLeader"), element, "PointAssoc");
    }

    const KOVIDrwAnnotation_var a_ = Add("DrwText"), b_ = Add("DrwText"), c_ = Add("DrwText");
};

TEST_F(Associativity, IsFollowedThroughOtherAnnotations)
{
    // In these results 1 means that b_ leads to a_. The reverse way or a common element gives 2,
    // and only in mode 1.
    const auto link = [this](int mode) { return IsLinkedWithAssocElt(a_, b_, mode); };
    const auto links = [&link] { return std::tuple(link(0), link(1), link(2)); };
    EXPECT_EQ(link(0), 0);
    EXPECT_EQ(IsLinkedWithAssocElt(nullptr, b_, 0), 0);
    EXPECT_EQ(IsLinkedWithAssocElt(a_, nullptr, 0), 0);

    TiePosition(b_, c_);
    TieOrientation(c_, a_);
    EXPECT_EQ(links(), std::tuple(1, 1, 1));

    // The orientation has to go, or it would still link the two in modes 1 and 2 and hide what the
    // leader does.
    c_->RemoveAssociativeOrientation();
    AddLeader(c_, a_);
    EXPECT_EQ(links(), std::tuple(1, 0, 0)) << "only mode 0 follows leaders";

    KOVIDrwEltWithLeader_var(c_)->RemoveLeader(1);
    TiePosition(a_, c_);
    EXPECT_EQ(links(), std::tuple(0, 2, 0)) << "a follows what b follows";
    b_->RemoveAssociativePosition();
    a_->RemoveAssociativePosition();
    TiePosition(a_, b_);
    EXPECT_EQ(links(), std::tuple(0, 2, 0));
}

TEST_F(Associativity, ThatRunsInACircleEnds)
{
    // b_ and c_ follow each other and c_ points at itself, so a search that forgets where it has
    // been would not return.
    TiePosition(b_, c_);
    TieOrientation(c_, b_);
    AddLeader(c_, c_);
    for (int mode : {0, 1, 2}) EXPECT_EQ(IsLinkedWithAssocElt(a_, b_, mode), 0);
    // Meeting a known element may end one branch but not the whole search, as c_ has a second
    // leader that leads to a_.
    AddLeader(c_, a_);
    EXPECT_EQ(IsLinkedWithAssocElt(a_, b_, 0), 1);
}

// --- line breaks

TEST(LineBreaks, AreListedFromTheLongestHead)
{
    // Mode 0 breaks between words. A single word is broken between letters, unless a blank or
    // hyphen precedes the text: then it stays whole. Mode 1 also breaks inside the first word. A
    // hyphen stays with the head, blanks between two words vanish, and a surrogate pair is not
    // cut.
    const struct {
        const char* text;
        int mode;
        const char *previous, *breaks;
    } cases[] = {
        {"ab cd", 0, "", "ab|cd"},
        {"ab cd", 1, "", "ab|cd a|b cd"},
        {"a b-c  d ", 0, "", "a b-c  d| a b-c|d  a b-|c  d  a|b-c  d "},
        {"  ab", 0, "x", " |ab"},
        {"  ab", 1, "", " |ab"},
        {"abc", 0, "", "ab|c a|bc"},
        {"abc", 0, "x ", "abc|"},
        {"abc", 0, "x-", "abc|"},
        {"abc", 0, "x", "ab|c a|bc"},
        {"abc", 1, "x ", "ab|c a|bc"},
        {"a", 0, "", "|a"},
        {"a", 1, "", "a|"},
        {"", 0, "", "|"},
        {"a\U0001F600b", 0, "", "a\U0001F600|b a|\U0001F600b"},
        {"\U0001F600", 1, "", "\U0001F600|"},
    };
    for (const auto& expected : cases) {
        // Only the last character of the preceding text is passed on. 0 stands for none, as an
        // empty view has no back().
        const KOVUnicodeString text(expected.text), previous(expected.previous);
        KOVUnicodeString breaks;
        for (const KOVTextBreak& each :
             TruncateStg(text.GetView(), expected.mode, previous.IsEmpty() ? u'\0' : previous.GetView().back()))
            breaks += (breaks.IsEmpty() ? "" : " ") + text.GetSubString(0, each.headEnd) + "|" +
                      text.GetSubString(each.tailStart);
        EXPECT_EQ(breaks.ConvertToUTF8(), expected.breaks) << expected.text << " in mode " << expected.mode;
    }
}

} // namespace
