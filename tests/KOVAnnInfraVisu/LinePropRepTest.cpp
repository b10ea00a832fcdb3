/*
 * Checks where lines are drawn for one text box, each made once on its own and once added to a
 * shared representation.
 */
#include "KOVAnnLinePropRep.h"
#include <gtest/gtest.h>

namespace {

TEST(LinePropRep, DrawsLinesBelowAboveAndThroughAText)
{
    const KOV2DBoundingBox text{3, 13, 1, 5};
    const KOVAnnLinePropRep::Distances distances{0.5f, 1, 0.75, 0.25f, 1, 2};
    const KOVGraphicAttributeSet attributes(0xFD082400);
    // Boxes list xmin, xmax, ymin, ymax. The underline runs from 3 - 1 = 2 to 13 + 2 = 15; the
    // strike-through keeps the text's width, at height (1 + 5) / 2 = 3.
    const struct {
        KOVAnnLinePropRep::Kind kind;
        KOV2DBoundingBox line;
    } cases[] = {{KOVAnnLinePropRep::Underline, {2, 15, 0.25f, 0.25f}},
                 {KOVAnnLinePropRep::Overline, {2, 15, 5, 5}},
                 {KOVAnnLinePropRep::StrikeThrough, {3, 13, 3, 3}}};
    const KOVAnnLinePropRep_var all = KOVAnnLinePropRep::CreateRep();
    for (const auto& each : cases) {
        const auto rep = KOVAnnLinePropRep::CreateLinePropRep(text, each.kind, distances, attributes);
        EXPECT_EQ(rep->GetGP(0)->GetBox(), each.line) << each.kind;
        EXPECT_EQ(rep->GetAttribut(0), attributes);
        all->AddGPForLineProp(text, each.kind, distances, attributes);
        // The box is that of the line just added, not the union of the lines so far.
        EXPECT_EQ(all->GetBoundingElement(), each.line) << each.kind;
    }
    EXPECT_EQ(all->GetGPSize(), 3);
    // A kind beside the three above adds nothing.
    all->AddGPForLineProp(text, KOVAnnLinePropRep::Kind(4), distances, attributes);
    EXPECT_EQ(all->GetGPSize(), 3);
}

} // namespace
