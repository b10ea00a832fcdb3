/*
 * Checks how a type and an attribute name are turned into two bracketed strings, one with the
 * attribute alone and one with the type before it.
 */
#include "KOVCheck.h"
#include "KOVDrwATSServices.h"
#include "KOVIType.h"
#include "KOVUnicodeString.h"
#include <gtest/gtest.h>

TEST(TypedAttribute, IsShownByTheNamesThatPeopleSee)
{
    const KOVCheckLog log;
    KOVUnicodeString attribute, full;
    EXPECT_EQ(KOVDrwATSServices::BuildStringToDisplay(nullptr, "Unknown", "Name", attribute, full), E_UNEXPECTED);
    EXPECT_EQ(KOVDrwATSServices::BuildStringToDisplay(nullptr, "", "Name", attribute, full), E_UNEXPECTED);
    EXPECT_EQ(KOVDrwATSServices::BuildStringToDisplay(nullptr, "Sheet", "", attribute, full), E_UNEXPECTED);
    // The refused calls share these two strings, so one check covers them all.
    EXPECT_TRUE(attribute.IsEmpty() && full.IsEmpty());

    KOVIType_var view;
    KOVGlobalFunctions::GetTypeDictionary()->FindType("View", view);
    // The type that is passed wins over the type name beside it: "View" is shown, not "Sheet".
    EXPECT_EQ(KOVDrwATSServices::BuildStringToDisplay(view, "Sheet", "Scale", attribute, full), S_OK);
    EXPECT_EQ(attribute, "[Scale]");
    EXPECT_EQ(full, "[View.Scale]");
    EXPECT_EQ(KOVDrwATSServices::BuildStringToDisplay(nullptr, "Sheet", "Unknown", attribute, full), S_OK);
    EXPECT_EQ(full, "[Sheet.Unknown]");
}
