/*
 * Checks how the rows and columns of a table get their labels from an index, and how a label that
 * was typed is read back as an index. Both directions depend on a type, which is upper case, lower
 * case or number. Reading falls back to 1 for a label that isn't valid, so only the separate check
 * for validity can tell it from the real first label.
 */
#include "KOVAnnLabelIndexToolbox.h"
#include "KOVCheck.h"
#include <gtest/gtest.h>

namespace {

using Toolbox = KOVAnnLabelIndexToolbox;

TEST(TableLabels, RepeatOneLetter)
{
    // The letter repeats instead of counting on as in a spreadsheet: the remainder of index - 1 by
    // 26 picks the letter, the quotient plus 1 says how often. For 53 that is 52 = 2 * 26 + 0, so
    // A three times. An index below 1 is taken as 1.
    const struct {
        int index;
        const char *upperCase, *lowerCase, *number;
    } cases[] = {{1, "A", "a", "1"},     {26, "Z", "z", "26"},     {27, "AA", "aa", "27"},
                 {52, "ZZ", "zz", "52"}, {53, "AAA", "aaa", "53"}, {-3, "A", "a", "1"}};
    for (const auto& [index, upperCase, lowerCase, number] : cases) {
        EXPECT_EQ(Toolbox::IndexToLabel(index, KOVReferenceUpperCase), upperCase);
        EXPECT_EQ(Toolbox::IndexToLabel(index, KOVReferenceLowerCase), lowerCase);
        EXPECT_EQ(Toolbox::IndexToLabel(index, KOVReferenceNumber), number);
    }
}

TEST(TableLabels, AreReadAsTheyAreTyped)
{
    const struct {
        const char* label;
        KOVReferenceType type;
        int index; ///< 0 for a label that isn't valid
    } cases[] = {{"BB", KOVReferenceUpperCase, 28},
                 {"zZ", KOVReferenceUpperCase, 52},
                 {"\uFF22\uFF42", KOVReferenceLowerCase, 28},
                 {" B\t", KOVReferenceLowerCase, 2},
                 {"AB", KOVReferenceUpperCase, 0},
                 {"[[", KOVReferenceUpperCase, 0},
                 {"7", KOVReferenceLowerCase, 0},
                 {"  ", KOVReferenceUpperCase, 1},
                 {" 12", KOVReferenceNumber, 12},
                 {"0", KOVReferenceNumber, 0},
                 {"-5", KOVReferenceNumber, 0},
                 {"B", KOVReferenceNumber, 0}};
    for (const auto& [label, type, index] : cases) {
        EXPECT_EQ(Toolbox::IsValidLabel(label, type), index != 0) << label;
        // A label that isn't valid is 0 in the list above, but read as 1.
        EXPECT_EQ(Toolbox::LabelToIndex(label, type), std::max(index, 1)) << label;
    }
}

TEST(TableLabels, HaveAKnownType)
{
    const KOVCheckLog log;
    // A value outside the enumeration gives an empty label, no validity and index 1, and each of
    // the three calls reports one failure.
    constexpr auto Unknown = KOVReferenceType(3);
    EXPECT_EQ(Toolbox::IndexToLabel(2, Unknown), "");
    EXPECT_FALSE(Toolbox::IsValidLabel("B", Unknown));
    EXPECT_EQ(Toolbox::LabelToIndex("B", Unknown), 1);
    ASSERT_EQ(log.GetFailures().size(), 3u);
    EXPECT_EQ(log.GetFailures()[0].expression, "unknown enum");
}

} // namespace
