/*
 * Checks the small text format in which a drawing text notes what its fields show: a type, a key
 * and the index of a link, separated by semicolons. It goes from reading and rewriting a single
 * definition, through finding definitions in a text, to removing some of them, which renumbers
 * both the links and the fields that refer to them.
 */
#include "KOVDrawingDocument.h"
#include "KOVDrwATSServices.h"
#include "KOVIDrwParmLinks.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVKeysDrwText.h"
#include <gtest/gtest.h>

TEST(Definitions, HaveATypeAKeyAndALink)
{
    using Services = KOVDrwATSServices;
    // A number counts as a link only behind at least two semicolons: ";;5" has link 5, ";5" has
    // none. The cleaned form is what stays when the link is set to 0, and a new index is put right
    // behind it, so "A;B;3" becomes "A;B;7".
    const struct {
        const char *definition, *type, *key;
        int link;
        const char* cleaned;
    } cases[] = {
        {";;5", "", "", 5, ";;"},          {"A;B;3", "A", "B", 3, "A;B;"}, {"A;B;C;12", "A", "B", 12, "A;B;C;"},
        {";;", "", "", -1, ";;"},          {";5", "", "", -1, ""},         {"A;B", "A", "", -1, "A;"},
        {";Key;2", "", "Key", 2, ";Key;"}, {"abc", "", "", -1, ""},
    };
    for (const auto& each : cases) {
        EXPECT_EQ(Services::ExtractType(each.definition), each.type) << each.definition;
        EXPECT_EQ(Services::ExtractKey(each.definition), each.key) << each.definition;
        EXPECT_EQ(Services::ExtractLinkIndex(each.definition), each.link) << each.definition;
        EXPECT_EQ(Services::IsAnATSDefinition(each.definition), *each.type && *each.key) << each.definition;
        EXPECT_EQ(Services::SetLinkIndex(each.definition, 0), each.cleaned);
        EXPECT_EQ(Services::SetLinkIndex(each.definition, 7), std::string(each.cleaned) + "7");
    }
}

TEST(Definitions, AreFoundInTexts)
{
    const KOVDrawingDocument_var drawing(new KOVDrawingDocument);
    const KOVISpecAttrAccess_var text = drawing->GetContainer()->CreateFeature("DrwText");
    text->SetStringList(KOVKeySetDraftCatalog::DrwTextDefinitionList, {";;4", ";;2", ";;", ";;4"});
    // Starts with a 9 to show that old content is dropped. The result keeps the order of the text,
    // not of the request, and names link 4 once although two definitions hold it.
    KOVRawCollint links{9};
    EXPECT_EQ(KOVDrwATSServices::GetAssociatedParmLinks(text, {3, 4, 2, 1}, links), S_OK);
    EXPECT_EQ(links, (KOVRawCollint{4, 2}));
    EXPECT_EQ(KOVDrwATSServices::GetDefinitionLocation(text, ";;4"), 1);
    EXPECT_EQ(KOVDrwATSServices::GetDefinitionLocation(text, ";;5"), 0);
    int count = 0;
    EXPECT_EQ(KOVIDrwParmLinks_var(text)->GetNumberOfAssociativeParmLinks(count), S_OK);
    EXPECT_EQ(count, 3);
}

TEST(Definitions, AreNumberedAnewWhenSomeGo)
{
    using Strings = KOVListValKOVUnicodeString;
    using Numbers = KOVRawCollint;
    // Positions count from 1, and 0 marks a field without a definition. In the third case
    // positions 1 and 4 go and with them links 2 and 1, so link 3 becomes 1 and the fields {3, 2,
    // 4} become {2, 1, 0}.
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
