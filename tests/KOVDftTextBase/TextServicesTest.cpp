#include "KOVAnnAssociativityServices.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVDrwFontAndColorServices.h"
#include "KOVDrwFontList.h"
#include "KOVSymbolType.h"
#include "KOVTextBasicServices.h"
#include "KOVTextBreak.h"
#include "StubKOVIDrwAnnotation.h"
#include "StubKOVIDrwAssociativeOrientation.h"
#include "StubKOVIDrwAssociativePosition.h"
#include "StubKOVIDrwEltWithLeader.h"
#include "StubKOVIDrwLeader.h"
#include <cstring>
#include <gtest/gtest.h>

namespace {

TEST(PackedColour, HoldsThreeComponentsAndNoAlpha)
{
    unsigned packed = 0;
    EXPECT_EQ(EncodeRGB(255, 0, 128, packed), S_OK);
    EXPECT_EQ(packed, 0xFF0080FF);
    const KOVCheckLog log;
    EXPECT_EQ(EncodeRGB(0, 0, 256, packed), E_INVALIDARG);
    EXPECT_EQ(packed, 0xFFu);
    EXPECT_EQ(log.GetFailures().size(), 1u);

    int signedPacked = 0, red = 0, green = 0, blue = 0, alpha = 0;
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
    std::memcpy(&both, stored, sizeof both);
    float first = 0, second = 0;
    EXPECT_EQ(Get2FloatsFromDouble(both, first, second), S_OK);
    EXPECT_EQ(std::pair(first, second), std::pair(1.5f, -2.25f));
}

TEST(TextServices, NameTheFamilyOfAFont)
{
    EXPECT_EQ(GetFamilyFontName("QXISO1BI.otf"), "QXISO1");
    EXPECT_EQ(GetFamilyFontName("other.otf"), "other.otf");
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
    for (const char* unknown : {"SymmetricArrow", "slash", "Automatic", ""}) {
        EXPECT_EQ(GetSymbolTypeFromStandardEnum(unknown, type), S_OK);
        EXPECT_EQ(type, -1) << unknown;
    }
}

// --- associativity

/// Ties a position or an orientation to an element.
template <class Stub> class Association : public Stub {
public:
    explicit Association(KOVBaseUnknown* element) : element_(element) {}
    HRESULT GetElement(KOVBaseUnknown_var& element) override
    {
        element = element_;
        return S_OK;
    }

private:
    KOVBaseUnknown* const element_;
};
using Position = Association<StubKOVIDrwAssociativePosition<>>;
using Orientation = Association<StubKOVIDrwAssociativeOrientation<>>;

class Leader : public StubKOVIDrwLeader<> {
public:
    explicit Leader(KOVBaseUnknown* end) : end_(end) {}
    KOVIDrwAssociativePosition_var GetAssociativePosition() override { return new Position(end_); }

private:
    KOVBaseUnknown* const end_;
};

using AnnotationStub = StubKOVIDrwAnnotation<>;

/// An annotation that may follow others.
class Annotation : public AnnotationStub {
    KOV_CLASS(Annotation, AnnotationStub)
public:
    HRESULT GetAssociativePosition(KOVIDrwAssociativePosition_var& association) override
    {
        if (position) association = new Position(position);
        return S_OK;
    }
    HRESULT GetAssociativeOrientation(KOVIDrwAssociativeOrientation_var& association) override
    {
        if (orientation) association = new Orientation(orientation);
        return S_OK;
    }

    Annotation *position = nullptr, *orientation = nullptr, *leader = nullptr;
};

class AnnotationLeaders : public StubKOVIDrwEltWithLeader<> {
public:
    using StubKOVIDrwEltWithLeader::StubKOVIDrwEltWithLeader;
    int GetNbLeader() override { return GetEnd() ? 1 : 0; }
    KOVIDrwLeader_var GetLeader(int) override { return new Leader(GetEnd()); }

private:
    Annotation* GetEnd() { return KOVSysDynamicCast<Annotation>(GetImpl())->leader; }
};

TEST(Associativity, IsFollowedThroughOtherAnnotations)
{
    const KOVHandle<Annotation> a(new Annotation), b(new Annotation), between(new Annotation);
    auto link = [&](int mode) { return IsLinkedWithAssocElt(a, b, mode); };
    EXPECT_EQ(link(0), 0);
    EXPECT_EQ(IsLinkedWithAssocElt(nullptr, b, 0), 0);
    EXPECT_EQ(IsLinkedWithAssocElt(a, nullptr, 0), 0);

    b->position = between.Get();
    between->orientation = a.Get();
    EXPECT_EQ(std::tuple(link(0), link(1), link(2)), std::tuple(1, 1, 1));

    between->orientation = nullptr;
    between->leader = a.Get();
    EXPECT_EQ(std::tuple(link(0), link(1), link(2)), std::tuple(1, 0, 0)) << "only mode 0 follows leaders";

    between->leader = nullptr;
    a->position = between.Get();
    EXPECT_EQ(std::tuple(link(0), link(1), link(2)), std::tuple(0, 2, 0)) << "a follows what b follows";
    b->position = nullptr;
    a->position = b.Get();
    EXPECT_EQ(std::tuple(link(0), link(1), link(2)), std::tuple(0, 2, 0));
}

TEST(Associativity, ThatRunsInACircleEnds)
{
    const KOVHandle<Annotation> a(new Annotation), b(new Annotation), c(new Annotation);
    b->position = c.Get();
    c->orientation = b.Get();
    c->leader = c.Get();
    for (int mode : {0, 1, 2}) EXPECT_EQ(IsLinkedWithAssocElt(a, b, mode), 0);
    c->leader = a.Get();
    EXPECT_EQ(IsLinkedWithAssocElt(a, b, 0), 1);
}

// --- line breaks

TEST(LineBreaks, AreListedFromTheLongestHead)
{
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

KOV_BOA(KOVIDrwEltWithLeader, AnnotationLeaders, "Annotation")
