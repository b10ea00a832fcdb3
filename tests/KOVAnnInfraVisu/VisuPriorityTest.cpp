#include "KOVAnnVisuToolbox.h"
#include "KOVCheck.h"
#include "StubKOVIAnnVisuPriority.h"
#include <gtest/gtest.h>

namespace {

class Annotation : public StubKOVIAnnVisuPriority<> {
public:
    HRESULT GetVisuPriority(unsigned& answer) override { return answer = priority, result; }
    unsigned priority = 0;
    HRESULT result = S_OK;
};

TEST(VisuPriority, LiesBesideThatOfTheAnnotation)
{
    const KOVHandle<Annotation> annotation(new Annotation);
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
    annotation->result = E_FAIL;
    EXPECT_EQ(KOVAnnVisuToolbox::GetVisuPriority(annotation, found), E_FAIL);
    EXPECT_EQ(found.own, 12u);
    const KOVCheckLog log;
    EXPECT_EQ(KOVAnnVisuToolbox::GetVisuPriority(nullptr, found), E_UNEXPECTED);
}

} // namespace
