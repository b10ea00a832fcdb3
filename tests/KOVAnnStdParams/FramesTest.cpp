/*
 * Checks the text frames that a standard offers: the built-in ones, whose size is variable, and
 * those that it defines in its Frames node. Names, types and sizes are asked in both directions,
 * by name and by type. The type in a row is shifted into a range of its own, so a fixed rectangle,
 * 1 in the row, is reported as 51. Rows without a usable shape are reported and left out.
 */
#include "KOVCheck.h"
#include "KOVDrwTextDefinitions.h"
#include "StandardData.h"

namespace {

/// A standard with two frames, whose positions are in the reverse order.
KOVIDftAnnDataFromStd_var ReadFrames(int version)
{
    // By position the order is First, Second, Late at 0, 1 and 9. A dash leaves a field empty.
    return ReadStandard("name ISO\nversion " + std::to_string(version) + R"(
        node Frames Name Type Behavior Length Height Radius Offset VerticalMargin HorizontalMargin Pos
          Second 1 3 20 8.5 1 2 - 0.5 1
          First  1 -  - -   - - - -   0
          Late   1 -  - -   - - - -   9
        end)");
}

TEST(Frames, AreListedByPosition)
{
    // The 22 built-in names come first in every list, before the frames of the standard.
    const std::string variable =
        "NoFrame Variable_Rectangle Variable_Square Variable_Circle Variable_ScoredCircle Variable_Diamond "
        "Variable_Triangle Variable_RightFlag Variable_LeftFlag Variable_BothFlag Variable_Oblong Variable_Ellipse "
        "Variable_RightOblong Variable_LeftOblong Variable_Sticking Variable_Set Variable_FixedSupport Variable_Nota "
        "Variable_SymPart Variable_SymSet Variable_ScoredRectangle Variable_Parallelogram";
    const ListOperation list = &KOVIDftAnnDataFromStd::GetFrameNameList;
    EXPECT_EQ(List(ReadStandard("name ISO"), list), variable);
    EXPECT_EQ(List(ReadFrames(189), list), variable + " Second First Late") << "positions come with version 190";
    EXPECT_EQ(List(ReadFrames(190), list), variable + " First Second Late") << "some may be left out";
}

TEST(Frames, AreFoundByNameAndType)
{
    const KOVIDftAnnDataFromStd_var data = ReadFrames(190);
    // First and Second have the same type, and the one with the lower position gives the name. The
    // last fixed type is valid but has no row here, so it fails with E_FAIL; one more is out of
    // range and gives E_INVALIDARG.
    const struct {
        int type;
        const char* name;
        HRESULT answer;
    } types[] = {{KOVFrameNone, "NoFrame", S_OK},
                 {KOVFrameRectangle, "Variable_Rectangle", S_OK},
                 {KOVFrameFixed + KOVFrameRectangle, "First", S_OK},
                 {KOVFrameFixed + KOVFrameParallelogram, "", E_FAIL},
                 {KOVFrameFixed + KOVFrameParallelogram + 1, "", E_INVALIDARG},
                 {-1, "", E_INVALIDARG},
                 {255, "NoFrame", E_FAIL}};
    const KOVCheckLog log;
    for (const auto& expected : types) {
        // The old text must be gone even after a failure.
        KOVUnicodeString name("old");
        EXPECT_EQ(data->GetFrameNameFromType(expected.type, name), expected.answer) << expected.type;
        EXPECT_EQ(name, expected.name) << expected.type;
    }
    // Starts at a value that no expectation has. An unknown name sets it to KOVFrameNone and does
    // not leave the last answer standing.
    int type = 7;
    EXPECT_EQ(data->GetFrameTypeFromName("Second", type), S_OK);
    EXPECT_EQ(type, KOVFrameFixed + KOVFrameRectangle);
    EXPECT_EQ(data->GetFrameDefType("Variable_Parallelogram", type), S_OK);
    EXPECT_EQ(type, KOVFrameParallelogram);
    EXPECT_EQ(data->GetFrameTypeFromName("Third", type), E_FAIL);
    EXPECT_EQ(type, KOVFrameNone);
    EXPECT_EQ(data->GetFrameTypeFromName("", type), E_INVALIDARG);
}

TEST(Frames, WithoutAShapeAreReportedAndLeftOut)
{
    const KOVCheckLog log;
    // The range has to be checked before the shift of 50: -49 would become 1, a rectangle, and
    // 2147483647 would overflow an int. 0 has no shape, 22 is one too many, and 21 is the last
    // good one.
    const KOVIDftAnnDataFromStd_var data = ReadStandard(R"(
        name ISO
        node Frames Name Type Length
          None 0 9
          Over 22 9
          Huge 2147483647 9
          Below -49 9
          Good 21 9
        end)");
    int type = 0;
    for (const char* name : {"None", "Over", "Huge", "Below"})
        EXPECT_EQ(data->GetFrameTypeFromName(name, type), E_FAIL) << name;
    EXPECT_EQ(data->GetFrameTypeFromName("Good", type), S_OK);
    EXPECT_EQ(type, KOVFrameFixed + KOVFrameParallelogram);
    // One for each of the four bad rows; the good one adds none.
    EXPECT_EQ(log.GetFailures().size(), 4u);
}

TEST(Frames, HaveTheSizesOfTheStandard)
{
    const KOVIDftAnnDataFromStd_var data = ReadFrames(190);
    // Starts the outputs at -1, so that an unknown name is seen to leave them alone, unlike
    // GetFrameTypeFromName.
    auto define = [&](const char* name) {
        int type = -1, behavior = -1;
        std::vector<double> sizes(6, -1);
        const HRESULT result =
            data->GetFrameDefinition(name, type, behavior, sizes[0], sizes[1], sizes[2], sizes[3], sizes[4], sizes[5]);
        return std::tuple(result, type, behavior, sizes);
    };
    using Sizes = std::vector<double>;
    // The sizes are in the order of the columns, and the dash for the vertical margin reads as 0.
    EXPECT_EQ(define("Second"), std::tuple(S_OK, 51, 3, Sizes{20, 8.5, 1, 2, 0, 0.5}));
    // A built-in frame has no row: its sizes are 0 and both margins 1.
    EXPECT_EQ(define("Variable_Circle"), std::tuple(S_OK, 3, 0, Sizes{0, 0, 0, 0, 1, 1}));
    EXPECT_EQ(define("Third"), std::tuple(E_FAIL, -1, -1, Sizes(6, -1)));
}

} // namespace
