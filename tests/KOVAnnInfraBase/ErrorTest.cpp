/*
 * Raises, clones and reads back the library's error class through the host's base type; given a
 * key alone, it has identifier 0 and its class name as catalog.
 */
#include "KOVAnnBaseError.h"
#include <gtest/gtest.h>

namespace {

TEST(Error, IsCaughtAsAnErrorOfTheHost)
{
    try {
        (new KOVAnnBaseError("Refused"))->raise();
    } catch (const KOVError::ThrowSmartPtr& error) {
        EXPECT_EQ(error->GetId(), 0u);
        EXPECT_STREQ(error->GetKey(), "Refused");
        EXPECT_STREQ(error->GetCatalog(), "KOVAnnBaseError");
        const KOVHandle<KOVError> clone(error->CloneSelf());
        // A clone has the same key and class, yet doesn't count as equal.
        EXPECT_FALSE(clone->IsEqual(error.operator->()));
        EXPECT_TRUE(clone->IsAKindOf("KOVAnnBaseError") && clone->IsAKindOf("KOVError"));
        EXPECT_STREQ(clone->GetKey(), "Refused");
    }
}

TEST(Error, TakesItsMessageFromTheCatalogGiven)
{
    const KOVHandle<KOVError> error(new KOVAnnBaseError(7, "Key", "Catalog"));
    EXPECT_EQ(error->GetId(), 7u);
    EXPECT_STREQ(error->GetCatalog(), "Catalog");
    // Starts at 1, so the 0 below must have been written.
    unsigned int count = 1;
    const KOVErrDsc* table = nullptr;
    error->GetErrorTable(&count, &table);
    EXPECT_EQ(count, 0u);
}

} // namespace
