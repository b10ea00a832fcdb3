#include "KOVAnnImageStreamFactory.h"
#include "KOVCheck.h"
#include "KOVDftTextToolbox.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVDrwTableDefinitions.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnImageStreamEditor.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwTableModel.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVUpdateRun.h"
#include "KOVVectorImage.h"
#include "TestDrawing.h"
#include "TextFile.h"

namespace {

/// A table with a margin of 1 beside its texts.
class CellWrapping : public TestDrawing {
protected:
    void Make(int rows, int columns, const KOVListValKOVUnicodeString& texts)
    {
        ASSERT_EQ(KOVIAnnBaseFactory_var(view_)->CreateTable({5, 6}, rows, columns, texts, table_), S_OK);
        ASSERT_EQ(table_->SetMargins(1, 3), S_OK);
    }
    KOVIDrwText_var GetText(int row, int column)
    {
        KOVBaseUnknown_var cell;
        EXPECT_EQ(table_->GetCell(row, column, cell), S_OK);
        return cell;
    }
    /// 0 for a text that isn't wrapped.
    double GetWidth(int row, int column)
    {
        const KOVIDrwText_var text = GetText(row, column);
        KOVDrwWrappingMode mode = KOVNotWrapped;
        text->IsWrapped(mode);
        double width = 0;
        if (mode == KOVWrapped) text->GetWrappingWidth(width);
        return width;
    }
    KOV2DBoundingBox GetBox(int row, int column)
    {
        KOVDrwFrameType frame = KOVFrameNone;
        return KOVDftTextToolbox::BuildTextRep(GetText(row, column), frame, false)->GetBoundingRect(false);
    }
    double GetContentWidth(int column)
    {
        float width = 0;
        int rows = 0, columns = 0;
        table_->GetNbRows(rows);
        table_->GetNbColumns(columns);
        EXPECT_EQ(KOVIDrwTableModel_var(table_)->ComputeContentWidth(rows, columns, column, width, true), S_OK);
        return width;
    }
    KOVIDrwTable_var table_;
};

TEST_F(CellWrapping, LeavesTheMarginsFree)
{
    Make(2, 2, {"a", "b", "c", "d"});
    ASSERT_EQ(table_->SetColumnWidth(40, 2, 1), S_OK);
    EXPECT_EQ(GetWidth(1, 2), 38);
    EXPECT_EQ(GetWidth(2, 2), 38);

    const KOVCheckLog log;
    const KOVIDrwTableModel_var model = table_;
    model->SetVersion(0);
    ASSERT_EQ(table_->SetColumnWidth(50, 2, 1), S_OK);
    EXPECT_EQ(GetWidth(2, 2), 50) << "as old tables do";
    EXPECT_EQ(model->WrapCells(2, 0, 2, 0, 30, 1, true), E_INVALIDARG);
    EXPECT_EQ(GetWidth(2, 2), 50);
}

TEST_F(CellWrapping, FitsTheWidestTextOfAnAutomaticColumn)
{
    Make(3, 2, {"No.", "Part", "1", "Hexagon bolt with flange", "2", ""});
    const KOV2DBoundingBox line = GetBox(1, 2), widest = GetBox(2, 2);
    ASSERT_EQ(KOVIDrwTableModel_var(table_)->ActivateWrapping(), S_OK);
    EXPECT_NEAR(GetWidth(1, 2), widest.xmax - widest.xmin, 1e-3);
    EXPECT_NEAR(GetBox(2, 2).ymax - GetBox(2, 2).ymin, widest.ymax - widest.ymin, 1e-3) << "still on one line";
    float width = 9;
    EXPECT_EQ(table_->GetColumnWidth(2, width), S_OK);
    EXPECT_EQ(width, 2) << "still automatic";
    EXPECT_EQ(GetWidth(3, 2), 0) << "what comes into an empty cell may be wider";

    ASSERT_EQ(table_->SetMargins(2, 3), S_OK);
    EXPECT_EQ(GetBox(2, 2).ymax - GetBox(2, 2).ymin, widest.ymax - widest.ymin);
    EXPECT_EQ(GetBox(1, 2).ymax - GetBox(1, 2).ymin, line.ymax - line.ymin);
}

TEST_F(CellWrapping, GoesOverTheColumnsOfAMergedCell)
{
    Make(2, 3, {"a", "b", "c", "d", "e", "f"});
    table_->SetColumnWidth(20, 1, 1);
    table_->SetColumnWidth(30, 2, 1);
    ASSERT_EQ(table_->MergeCells(1, 1, 2, 2), S_OK);
    EXPECT_EQ(GetWidth(1, 1), 48);
    ASSERT_EQ(table_->SetColumnWidth(25, 1, 1), S_OK);
    EXPECT_EQ(GetWidth(1, 1), 53);
    ASSERT_EQ(table_->UnmergeCells(2, 2), S_OK);
    EXPECT_EQ(GetWidth(1, 1), 23);
    EXPECT_EQ(GetWidth(2, 2), 28);
}

TEST_F(CellWrapping, FollowsTextsThatChangeBetweenTwoMergesOfARun)
{
    Make(3, 2, {"", "", "", "", "a", "b"});
    auto measure = [this](int column) {
        KOVDrwFrameType frame = KOVFrameNone;
        const KOV2DBoundingBox box =
            KOVDftTextToolbox::BuildTextRep(GetText(3, column), frame, true)->GetBoundingRect(false);
        return box.xmax - box.xmin;
    };
    const KOVUpdateRun run;
    ASSERT_EQ(table_->MergeCells(1, 1, 1, 2), S_OK);
    const double width = GetWidth(1, 1);
    EXPECT_NEAR(width, measure(1) + measure(2) + 2, 1e-3);
    GetText(3, 1)->SetStringAt("hexagonal", 0, 0);
    ASSERT_EQ(table_->MergeCells(2, 1, 1, 2), S_OK);
    EXPECT_GT(GetWidth(2, 1), width + 1);
    EXPECT_NEAR(GetWidth(2, 1), measure(1) + measure(2) + 2, 1e-3);
    KOVIDrwTextProperties_var(GetText(3, 2))->SetFontSize(20);
    ASSERT_EQ(table_->UnmergeCells(2, 1), S_OK);
    ASSERT_EQ(table_->MergeCells(2, 1, 1, 2), S_OK);
    EXPECT_NEAR(GetWidth(2, 1), measure(1) + measure(2) + 2, 1e-3);
}

TEST_F(CellWrapping, TakesAStretchedPictureAsHighAsItsRow)
{
    Make(2, 1, {"", ""});
    const TextFile file;
    KOVBaseUnknown_var picture;
    KOVAnnVectorImageStreamFactory(container_)
        .CreateVectorImage(KOVVectorImage::CreateFromFile(file.Write("<svg width='100mm' height='50mm'/>")), picture);
    ASSERT_TRUE(picture);
    ASSERT_EQ(table_->SetCellContent(2, 1, picture.GetObject()), S_OK);
    KOVIAnnImageStreamEditor_var(picture)->SetStretchMode(true);
    table_->SetRowHeight(10, 2, 1);
    table_->SetRowHeight(30, 1, 1);
    EXPECT_NEAR(GetContentWidth(1), 20, 1e-3);
    table_->Invert(KOVReverseRows);
    EXPECT_NEAR(GetContentWidth(1), 20, 1e-3);
}

} // namespace
