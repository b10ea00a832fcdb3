/*
 * Checks templates that name an attribute of a type and may hold a target, all through the
 * KOVAnnLinkTemplate interface. One factory takes the target as an object descriptor, the other as
 * a string identifier. The tests create a template, put targets on it and read back the target and
 * the modified flag. Among the calls that put a target, S_OK means that it changed, S_FALSE that
 * it was the same already and E_INVALIDARG that it was refused.
 */
#include "KOVAnnConcreteTemplates.h"
#include "KOVCheck.h"
#include "LinkTargets.h"
#include <gtest/gtest.h>

namespace {

KOVBaseUnknown_var MakeObject() { return new KOVBaseUnknown; }

// Fit for getters that must answer S_OK. GetTarget without a target answers S_FALSE, so it would
// fail the check in here and has to be called directly.
template <class Value> Value Get(KOVAnnLinkTemplate& from, HRESULT (KOVAnnLinkTemplate::*read)(Value&))
{
    Value value{};
    EXPECT_EQ((from.*read)(value), S_OK);
    return value;
}

TEST(LinkTemplate, TellsWhetherItsTargetWasChanged)
{
    const KOVBaseUnknown_var hole = MakeObject(), edge = MakeObject();
    KOVAnnLinkTemplate_var made;
    ASSERT_EQ(KOVAnnConcreteLinkTemplate::Create("Hole", "Depth", Describe(hole).GetObject(), made), S_OK);
    EXPECT_EQ(Get(*made, &KOVAnnLinkTemplate::GetTypeName), "Hole");
    EXPECT_EQ(Get(*made, &KOVAnnLinkTemplate::GetAttributeName), "Depth");
    EXPECT_TRUE(Get(*made, &KOVAnnLinkTemplate::HasTarget));

    EXPECT_EQ(made->PutTarget(Describe(hole).GetObject()), S_FALSE) << "another descriptor of the same object";
    {
        const KOVCheckLog log;
        EXPECT_EQ(made->PutTarget(edge.GetObject()), E_INVALIDARG) << "no descriptor";
    }
    // Neither the equal target nor the refused one counts as a change.
    EXPECT_FALSE(Get(*made, &KOVAnnLinkTemplate::IsTargetModified));

    const PLMIOmbVirtualObjectDescriptor_var other = Describe(edge);
    EXPECT_EQ(made->PutTarget(other.GetObject()), S_OK);
    EXPECT_TRUE(Get(*made, &KOVAnnLinkTemplate::GetTarget) == other);
    EXPECT_TRUE(Get(*made, &KOVAnnLinkTemplate::IsTargetModified));

    EXPECT_EQ(made->PutTarget(nullptr), S_OK);
    EXPECT_EQ(made->PutTarget(nullptr), S_FALSE);
    // Starts out filled, so that the check for null below proves that GetTarget clears its output.
    KOVBaseUnknown_var target = edge;
    EXPECT_EQ(made->GetTarget(target), S_FALSE);
    EXPECT_FALSE(target);
    EXPECT_FALSE(Get(*made, &KOVAnnLinkTemplate::HasTarget));
    EXPECT_TRUE(Get(*made, &KOVAnnLinkTemplate::IsTargetModified));
}

TEST(LinkTemplate, NeedsItsNamesAndADescriptor)
{
    const KOVCheckLog log;
    const KOVBaseUnknown_var object = MakeObject();
    KOVAnnLinkTemplate_var made;
    // A null target is accepted further down, so this call and the next fail for their empty
    // names.
    EXPECT_EQ(KOVAnnConcreteLinkTemplate::Create("Hole", "", nullptr, made), E_INVALIDARG);
    EXPECT_EQ(KOVAnnConcreteLinkTemplate::Create("", "Depth", nullptr, made), E_INVALIDARG);
    EXPECT_EQ(KOVAnnConcreteLinkTemplate::Create("Hole", "Depth", object.GetObject(), made), E_INVALIDARG);
    EXPECT_EQ(KOVAnnConcreteEATemplate::Create("Part", "", "4", "id", made), E_INVALIDARG);
    // Create refuses a handle that is already filled, so the refused calls must leave this one
    // empty for the call below.
    EXPECT_FALSE(made);

    ASSERT_EQ(KOVAnnConcreteLinkTemplate::Create("Hole", "Depth", nullptr, made), S_OK);
    EXPECT_EQ(made->SetAttributeName(""), E_INVALIDARG);
    EXPECT_EQ(Get(*made, &KOVAnnLinkTemplate::GetAttributeName), "Depth");
    const KOVAnnLinkTemplate_var first = made;
    EXPECT_EQ(KOVAnnConcreteLinkTemplate::Create("Hole", "Depth", nullptr, made), E_INVALIDARG) << "one is there";
    EXPECT_TRUE(made == first);
}

TEST(ExtendedAttributeTemplate, NamesItsTargetByIdentifier)
{
    KOVAnnLinkTemplate_var made;
    ASSERT_EQ(KOVAnnConcreteEATemplate::Create("Part", "ea_Mass", "4 kg", "", made), S_OK);
    EXPECT_EQ(Get(*made, &KOVAnnLinkTemplate::GetAttributeValue), "4 kg");
    EXPECT_FALSE(Get(*made, &KOVAnnLinkTemplate::HasTarget));
    // An empty identifier stands for no target, so putting it on a template without one changes
    // nothing.
    EXPECT_EQ(made->PutEATarget(""), S_FALSE);
    EXPECT_FALSE(Get(*made, &KOVAnnLinkTemplate::IsTargetModified));
    EXPECT_EQ(made->PutEATarget("id-7"), S_OK);
    EXPECT_EQ(Get(*made, &KOVAnnLinkTemplate::GetEATarget), "id-7");
    EXPECT_TRUE(Get(*made, &KOVAnnLinkTemplate::HasTarget));
    EXPECT_TRUE(Get(*made, &KOVAnnLinkTemplate::IsTargetModified));
}

} // namespace
