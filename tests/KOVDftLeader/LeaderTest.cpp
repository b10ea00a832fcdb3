// Leaders as the host edits them.
#include "KOVDrawingDocument.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVKeySetDraftCatalog.h"
#include "KOVSymbolType.h"
#include <gtest/gtest.h>

namespace {

using Keys = KOVKeySetDraftCatalog;
using Points = KOVListValKOVMathPoint2D;

class Leader : public testing::Test {
protected:
    const KOVDrawingDocument_var drawing_{new KOVDrawingDocument};
    const KOVIDrwLeader_var leader_ = drawing_->GetContainer()->CreateFeature("DrwLeader");
};

TEST_F(Leader, HasPointsInOrder)
{
    leader_->AddPoint(0, 10, 1);
    leader_->AddPoint(1, 30, 3);
    leader_->AddPoint(1, 20, 2);
    leader_->AddPoint(0, 0, 5);
    for (int outside : {-1, 9}) leader_->AddPoint(outside, 7, 7);
    EXPECT_EQ(leader_->GetPoints(), (Points{{0, 5}, {10, 1}, {20, 2}, {30, 3}}));
    leader_->SetPoint(2, 11, 12);
    leader_->SetPoint(5, 7, 7);
    leader_->RemovePoint(3);
    leader_->RemovePoint(4);
    EXPECT_EQ(leader_->GetPoints(), (Points{{0, 5}, {11, 12}, {30, 3}}));
    for (int outside : {-1, 0, 4}) EXPECT_EQ(leader_->GetPoint(outside), KOVMathPoint2D()) << outside;
    leader_->RemovePoint(-1);
    EXPECT_EQ(leader_->GetNbPoints(), 0);
}

} // namespace
