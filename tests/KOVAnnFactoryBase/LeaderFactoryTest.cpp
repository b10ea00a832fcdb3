/*
 * Checks the static functions that make flat and spatial leaders in a container. Each leader is
 * read back through its interface for anchor, symbol and points, and through its attributes for
 * the angle type and the colour. Calls without a container must give an empty handle and leave the
 * number of features alone.
 */
#include "KOVAnnLeaderFactory.h"
#include "KOVCheck.h"
#include "KOVDrawingDocument.h"
#include "KOVIAnn3DLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIVisProperties.h"
#include "KOVKeysAnn3DLeader.h"
#include "KOVKeysDrwLeader.h"
#include <gtest/gtest.h>

namespace {

void ExpectBlackAndOfThisVersion(const KOVBaseUnknown_var& leader, const KOVISpecAttrKey* angleType)
{
    // The whole integer is compared: 21 in the highest byte and zeros in the three below.
    EXPECT_EQ(KOVISpecAttrAccess_var(leader)->GetInteger(angleType), 21 << 24);
    KOVVisPropertiesValues values;
    // Starting at 9, the sum is 27 unless the colour is really written, so an untouched value
    // cannot pass for black.
    unsigned red = 9, green = 9, blue = 9;
    EXPECT_EQ(KOVIVisProperties_var(leader)->GetPropertiesAtt(values, KOVVPColor, 3), S_OK);
    EXPECT_EQ(values.GetColor(red, green, blue), S_OK);
    EXPECT_EQ(red + green + blue, 0u);
}

TEST(LeaderFactory, MakesLeadersWithTheirFirstPoints)
{
    const KOVDrawingDocument_var drawing(new KOVDrawingDocument);
    const KOVIContainer_var& container = drawing->GetContainer();

    const KOVIDrwLeader_var leader = KOVAnnLeaderFactory::CreateLeader(container, 3, 10, 20, KOVSymbolFilledArrow);
    ASSERT_TRUE(leader);
    EXPECT_EQ(leader->GetStoredAnchorPoint(), 3);
    EXPECT_EQ(leader->GetSymbolType(), KOVSymbolFilledArrow);
    EXPECT_EQ(leader->GetPoints(), (KOVListValKOVMathPoint2D{{10, 20}}));
    ExpectBlackAndOfThisVersion(leader, KOVKeySetDraftCatalog::DrwLeaderLeadAngletype);

    const KOVListValKOVMathPoint2D points = {{1, 2}, {3, 4}, {5, 6}};
    // The overload for a list keeps all its points and their order.
    EXPECT_EQ(KOVAnnLeaderFactory::CreateLeader(container, 0, points, KOVSymbolNone)->GetPoints(), points);

    const KOVIAnn3DLeader_var spatial =
        KOVAnnLeaderFactory::Create3DLeader(container, 2, 10, 20, 30, KOVSymbolFullCircle);
    ASSERT_TRUE(spatial);
    EXPECT_EQ(spatial->GetStoredAnchorPoint(), 2);
    EXPECT_EQ(spatial->GetSymbolType(), KOVSymbolFullCircle);
    EXPECT_EQ(spatial->GetPoints(), (KOVListValKOVMathPoint{{10, 20, 30}}));
    ExpectBlackAndOfThisVersion(spatial, KOVKeySetAnnCatalog::Ann3DLeaderLeadAngletype);

    // Counted after three leaders were made, so just the two refused calls are measured.
    const int count = container->GetNumberOfFeatures();
    const KOVCheckLog log;
    EXPECT_FALSE(KOVAnnLeaderFactory::CreateLeader(nullptr, 0, 10, 20, KOVSymbolNone));
    EXPECT_FALSE(KOVAnnLeaderFactory::Create3DLeader(nullptr, 0, 10, 20, 30, KOVSymbolNone));
    // Each missing container fails exactly one check.
    EXPECT_EQ(log.GetFailures().size(), 2u);
    EXPECT_EQ(container->GetNumberOfFeatures(), count);
}

} // namespace
