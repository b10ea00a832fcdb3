/*
 * Checks which display priorities the toolbox derives for an annotation, and how far a priority
 * set on a feature spreads. The first test uses a bare stub whose answer it dictates. The others
 * put real features in a test drawing: leaders hang from texts by their lists, while a dimension
 * finds its texts through stubs that read the shared list Parts. Parts must therefore be filled
 * before a priority is set on the dimension.
 */
#include "KOVAnnVisuToolbox.h"
#include "KOVCheck.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwLeader.h"
#include "StubKOVIAnnComposedValueBlock.h"
#include "StubKOVIAnnDimensionHole.h"
#include "StubKOVIAnnDimensionTexts.h"
#include "StubKOVIAnnVisuPriority.h"
#include "TestDrawing.h"

KOV_TEST_TYPE(Dimension, "AnnDimension")
KOV_TEST_TYPE(HoleDimension, "AnnDimensionHole")
KOV_TEST_TYPE(ValueBlock, "AnnDimensionBlockValue")

namespace {

class Annotation : public StubKOVIAnnVisuPriority<> {
public:
    // The priority is written even when the result is a failure, so a caller has to look at the
    // result before using it.
    HRESULT GetVisuPriority(unsigned& answer) override { return answer = priority, result; }
    unsigned priority = 0;
    HRESULT result = S_OK;
};

TEST(VisuPriority, LiesBesideThatOfTheAnnotation)
{
    const KOVHandle<Annotation> annotation(new Annotation);
    // Back and front lie one step either side of the own priority and the minimum four below it, 7
    // - 4 = 3. Nothing falls under 0, where unsigned numbers would wrap round.
    const struct {
        unsigned own, back, front, minimum;
    } Cases[] = {{7, 6, 8, 3}, {1, 0, 2, 0}, {0, 0, 1, 0}};
    KOVVisuPriorities found;
    for (const auto& each : Cases) {
        annotation->priority = each.own;
        EXPECT_EQ(KOVAnnVisuToolbox::GetVisuPriority(annotation, found), S_OK);
        EXPECT_EQ(found.own, each.own);
        EXPECT_EQ(found.back, each.back) << each.own;
        EXPECT_EQ(found.front, each.front) << each.own;
        EXPECT_EQ(found.minimum, each.minimum) << each.own;
    }
    unsigned extensionLines = 0;
    annotation->priority = 7;
    EXPECT_EQ(KOVAnnVisuToolbox::GetVisuPriorityForNewDim(annotation, found, extensionLines), S_OK);
    EXPECT_EQ(found.own, 7u);
    EXPECT_EQ(extensionLines, 10u) << "the host's";
    annotation->result = E_FAIL;
    EXPECT_EQ(KOVAnnVisuToolbox::GetVisuPriority(annotation, found), E_FAIL);
    // After the failure the default 12 is used, not the 7 that the stub still wrote.
    EXPECT_EQ(found.own, 12u);
    const KOVCheckLog log;
    EXPECT_EQ(KOVAnnVisuToolbox::GetVisuPriority(nullptr, found), E_UNEXPECTED);
}

// --- what features keep

KOVListValKOVBaseUnknown_var Parts; ///< of a dimension

class DimensionTexts : public StubKOVIAnnDimensionTexts<> {
public:
    using StubKOVIAnnDimensionTexts::StubKOVIAnnDimensionTexts;
    // Parts counts from 1 and holds six roles for each block: block 2, role 2 is at 6 * 1 + 2 = 8.
    KOVBaseUnknown_var GetText(int valueBlock, int role) override { return Parts.GetAt(6 * (valueBlock - 1) + role); }
};
class ValueBlocks : public StubKOVIAnnDimensionHole<> {
public:
    using StubKOVIAnnDimensionHole::StubKOVIAnnDimensionHole;
    HRESULT GetValueBlocks(KOVListValKOVBaseUnknown_var& blocks) override { return blocks = {Parts[1]}, S_OK; }
};
// The first entry of Parts is the block itself, so its items begin at the second.
class Items : public StubKOVIAnnComposedValueBlock<> {
public:
    using StubKOVIAnnComposedValueBlock::StubKOVIAnnComposedValueBlock;
    int GetNbItems() override { return Parts.Size() - 1; }
    KOVBaseUnknown_var GetItem(int number) override { return Parts[number + 1]; }
};

class KeptPriority : public TestDrawing {
protected:
    // Parts is global and would otherwise hold on to features after their drawing is gone.
    ~KeptPriority() override { Parts.RemoveAll(); }
    static unsigned Get(const KOVBaseUnknown_var& feature)
    {
        unsigned priority = 0;
        KOVIAnnVisuPriority_var(feature)->GetVisuPriority(priority);
        return priority;
    }
    static HRESULT Set(const KOVBaseUnknown_var& feature, unsigned priority)
    {
        return KOVIAnnVisuPriority_var(feature)->SetVisuPriority(priority);
    }
    static int GetZBufferMode(const KOVBaseUnknown_var& feature)
    {
        // A feature without a mode reads as -1 whether the call writes that or leaves the variable
        // alone.
        int mode = -1;
        EXPECT_EQ(KOVIAnnVisuPriority_var(feature)->GetZBufferMode(mode), S_OK);
        return mode;
    }
};

TEST_F(KeptPriority, ReachesAllLeaders)
{
    const KOVISpecObject_var text = Add("DrwText"), leader = AddTo(text, "LeaderList", "DrwLeader"),
                             hanging = AddTo(leader, "LeaderList", "DrwLeader");
    // The two leaders now refer to each other, so setting a priority has to end although the chain
    // does not.
    KOVISpecAttrAccess_var(hanging)->SetSpecObject(KOVKeySetDraftCatalog::DrwLeaderLeaderList, leader); // a ring
    EXPECT_EQ(Get(text), 12u) << "the host's";
    EXPECT_EQ(GetZBufferMode(text), -1) << "none";

    EXPECT_EQ(Set(text, 5), S_OK);
    EXPECT_EQ(KOVIAnnVisuPriority_var(text)->SetZBufferMode(2), S_OK);
    for (const KOVISpecObject_var& feature : {text, leader, hanging}) {
        EXPECT_EQ(Get(feature), 5u);
        EXPECT_EQ(GetZBufferMode(feature), 2);
    }

    // Leaders may lie lower than texts.
    for (unsigned refused : {0u, 1u, 13u}) EXPECT_EQ(Set(text, refused), E_FAIL) << refused;
    // A leader accepts 1, which a text refuses; 0 and 13 are refused by both. A refused value
    // leaves the leaders further down as they were.
    for (unsigned refused : {0u, 13u}) EXPECT_EQ(Set(leader, refused), E_FAIL) << refused;
    EXPECT_EQ(Get(hanging), 5u);
    EXPECT_EQ(Set(leader, 1), S_OK);
    EXPECT_EQ(Get(hanging), 1u);
    // A priority is handed on from a feature to its leaders, never back to the text they hang
    // from.
    EXPECT_EQ(Get(text), 5u);
}

TEST_F(KeptPriority, ReachesTheTextsOfADimension)
{
    const KOVISpecObject_var first = Add("DrwText"), last = Add("DrwText"), other = Add("DrwParmLink");
    // The texts are at 2 and 8, which is role 2 in the first and in the second block. Empty roles
    // are passed over.
    Parts = {nullptr, first, nullptr, nullptr, nullptr, nullptr, nullptr, last};
    const KOVISpecObject_var dimension = Add(Dimension);
    EXPECT_EQ(Set(dimension, 7), S_OK);
    EXPECT_EQ(Get(first), 7u);
    EXPECT_EQ(Get(last), 7u) << "in the second block";

    const KOVCheckLog log;
    // Position 4 comes before the last text at 8. A part without a priority ends the walk there
    // with one logged failure, yet Set returns S_OK.
    Parts[4] = other;
    EXPECT_EQ(Set(dimension, 4), S_OK);
    EXPECT_EQ(Get(first), 4u);
    EXPECT_EQ(Get(last), 7u) << "behind what has no priority";
    EXPECT_EQ(log.GetFailures().size(), 1u);

    // Here the items of a value block are walked, and the one without a priority does not keep the
    // next from being reached.
    Parts = {Add(ValueBlock), other, last};
    EXPECT_EQ(Set(Add(HoleDimension), 3), S_OK);
    EXPECT_EQ(Get(last), 3u);
}

} // namespace

// Each line names an interface, the class that answers it and the test type that gets it, which is
// how the features added above come to read Parts.
KOV_BOA(KOVIAnnDimensionTexts, DimensionTexts, Dimension)
KOV_BOA(KOVIAnnDimensionHole, ValueBlocks, HoleDimension)
KOV_BOA(KOVIAnnComposedValueBlock, Items, ValueBlock)
