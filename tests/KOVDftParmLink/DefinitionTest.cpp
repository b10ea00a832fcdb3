#include "KOVDrwATSServices.h"
#include "KOVUnicodeString.h"
#include <gtest/gtest.h>

TEST(Definitions, LeadToOtherLinks)
{
    const struct {
        const char *definition, *toLink7, *toNone;
    } cases[] = {{";;5", ";;7", ";;"}, {"A;B;C;12", "A;B;C;7", "A;B;C;"}, {";;", ";;7", ";;"}};
    for (const auto& each : cases) {
        EXPECT_EQ(KOVDrwATSServices::SetLinkIndex(each.definition, 7), each.toLink7);
        EXPECT_EQ(KOVDrwATSServices::SetLinkIndex(each.definition, 0), each.toNone);
    }
}

TEST(Definitions, AreNumberedAnewWhenSomeGo)
{
    using Strings = KOVListValKOVUnicodeString;
    using Numbers = KOVRawCollint;
    const struct {
        Numbers removed;
        Strings definitions;
        Numbers fields;
        Strings left;
        Numbers leftFields, links;
    } cases[] = {
        {{3}, {";;1", ";;2", ";;1"}, {1, 2}, {";;1", ";;2"}, {1, 2}, {}},                       // link 1 is still shown
        {{1}, {";;1", ";;2"}, {2, 0}, {";;1"}, {1, 0}, {1}},                                    // what follows moves up
        {{4, 1}, {";;2", "A;B;3", ";;", ";;1"}, {3, 2, 4}, {"A;B;1", ";;"}, {2, 1, 0}, {1, 2}}, // in any order
        {{2, 1}, {";;", ";;1"}, {}, {}, {}, {1}},                                               // without any field
        {{}, {";;2", ";;1"}, {2, 1}, {";;2", ";;1"}, {2, 1}, {}},
    };
    for (const auto& each : cases) {
        Strings definitions = each.definitions;
        Numbers fields = each.fields;
        EXPECT_EQ(KOVDrwATSServices::RemoveDefinitions(each.removed, definitions, fields), each.links);
        EXPECT_EQ(definitions, each.left);
        EXPECT_EQ(fields, each.leftFields);
    }
}
