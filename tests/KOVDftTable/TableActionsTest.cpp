#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVDrwTableDefinitions.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnFrameContentManager.h"
#include "KOVIAnnImageStreamEditor.h"
#include "KOVIDftTableEditor.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwTableModel.h"
#include "KOVIDrwText.h"
#include "KOVMath2D.h"
#include "KOVVectorImage.h"
#include "StubKOVIAnnTableAppExtension.h"
#include "StubKOVIDftTableAppExtension.h"
#include "StubKOVIDrwSelectionObserver.h"
#include "TestDrawing.h"
#include "TextFile.h"

KOV_TEST_TYPE(WatcherType, "AnnCallout")

namespace {

/// Allows everything but what it is told to refuse.
const char* refused = "";
bool Allows(const char* action) { return std::string(refused) != action; }

class Watcher : public StubKOVIDftTableAppExtension<> {
public:
    using StubKOVIDftTableAppExtension::StubKOVIDftTableAppExtension;
    bool CanClearCell(int row, int column) override { return row * 10 + column != 22 || Allows("clear"); }
    bool CanDeleteRow(int row) override { return row != 3 || Allows("delete row"); }
    bool CanDeleteColumn(int column) override { return column != 2 || Allows("delete column"); }
    HRESULT BeforeDeleteRow(int) override { return Allows("loss") ? S_OK : E_FAIL; }
    HRESULT BeforeInsertRows(int, int) override { return Allows("insert") ? S_OK : E_FAIL; }
    HRESULT BeforeInsertColumns(int, int) override { return S_OK; }
    HRESULT BeforeDeleteColumn(int) override { return S_OK; }
    HRESULT CanMoveRows(int, int, int) override { return Allows("move") ? S_OK : S_FALSE; }
};
class SecondFace : public StubKOVIAnnTableAppExtension<> {
public:
    using StubKOVIAnnTableAppExtension::StubKOVIAnnTableAppExtension;
    bool CanInsertColumn(int) override { return Allows("insert column"); }
};
KOV_BOA(KOVIDftTableAppExtension, Watcher, WatcherType)
KOV_BOA(KOVIAnnTableAppExtension, SecondFace, WatcherType)

class Observer : public StubKOVIDrwSelectionObserver<> {
public:
    void SelectionChanged() override { Note("changed"); }
};

class TableActions : public TestDrawing {
protected:
    void TearDown() override { refused = ""; }

    /// Cells "a1" to "c4".
    KOVIDftTableEditor_var Make(int rows, int columns)
    {
        KOVListValKOVUnicodeString texts;
        for (int row = 1; row <= rows; ++row)
            for (int column = 0; column < columns; ++column)
                texts.Append(std::string(1, char('a' + column)) + std::to_string(row));
        KOVIAnnBaseFactory_var(view_)->CreateTable({5, 6}, rows, columns, texts, table_);
        return table_;
    }
    void Watch() { KOVIDrwTableModel_var(table_)->SetApplicativeExtension(Add(WatcherType).GetObject()); }
    /// The texts of all cells, and what is selected, as "a1,b1 a2,b2 [11-22]".
    std::string Show() const
    {
        KOVListValKOVBaseUnknown_var cells;
        table_->GetCells(cells);
        int columns = 0, r1 = 0, c1 = 0, r2 = 0, c2 = 0;
        table_->GetNbColumns(columns);
        std::string text;
        for (int i = 1; i <= cells.Size(); ++i) {
            KOVUnicodeString characters;
            KOVIDrwText_var(cells[i])->GetStringAt(characters, 0, 0);
            text += characters.ConvertToUTF8() + (i % columns ? "," : " ");
        }
        KOVIDftTableEditor_var(table_)->GetSelection(r1, c1, r2, c2);
        return text + "[" + std::to_string(10 * r1 + c1) + "-" + std::to_string(10 * r2 + c2) + "]";
    }

    KOVIDrwTable_var table_;
};

TEST_F(TableActions, InsertBeforeTheSelectedLines)
{
    const KOVIDftTableEditor_var editor = Make(3, 2);
    EXPECT_EQ(editor->InsertRows(), S_OK);
    EXPECT_EQ(Show(), "a1,b1 a2,b2 a3,b3 , [0-0]") << "at the end, when nothing is selected";
    editor->SelectCells(2, 1, 3, 1);
    EXPECT_EQ(editor->InsertRows(), S_OK);
    EXPECT_EQ(Show(), "a1,b1 , , a2,b2 a3,b3 , [21-31]");
    editor->SelectColumns(2, 2);
    EXPECT_EQ(editor->InsertColumns(), S_OK);
    EXPECT_EQ(Show(), "a1,,b1 ,, ,, a2,,b2 a3,,b3 ,, [12-62]");
}

TEST_F(TableActions, RefuseTooManyCells)
{
    const KOVIDftTableEditor_var editor = Make(100, 60);
    EXPECT_EQ(editor->CheckCellsNumber(0, 100), S_OK);
    EXPECT_EQ(editor->CheckCellsNumber(0, 101), E_FAIL);
    EXPECT_EQ(editor->CheckCellsNumber(166, 0), S_OK);
    EXPECT_EQ(editor->CheckCellsNumber(167, 0), E_FAIL);
    EXPECT_EQ(editor->CheckCellsNumber(1 << 16, 1 << 16), E_FAIL);
    editor->SelectRows(1, 66);
    EXPECT_EQ(editor->CanInsertRows(), S_OK);
    editor->SelectRows(1, 67);
    EXPECT_EQ(editor->CanInsertRows(), S_FALSE);
    EXPECT_EQ(editor->InsertRows(), E_FAIL);
    editor->SelectColumns(1, 41);
    EXPECT_EQ(editor->CanInsertColumns(), S_FALSE);
    EXPECT_EQ(editor->InsertColumns(), E_FAIL);
    int rows = 0, columns = 0;
    table_->GetNbRows(rows);
    table_->GetNbColumns(columns);
    EXPECT_EQ(rows * columns, 6000);
}

TEST_F(TableActions, DeleteButNeverAll)
{
    const KOVIDftTableEditor_var editor = Make(4, 2);
    editor->SelectRows(2, 4);
    EXPECT_EQ(editor->DeleteRows(), S_OK);
    EXPECT_EQ(Show(), "a1,b1 [11-12]");

    Make(3, 3);
    const KOVIDftTableEditor_var other = table_;
    other->SelectColumns(2, 2);
    EXPECT_TRUE(other->CanDeleteSelection());
    EXPECT_EQ(other->DeleteRows(), E_FAIL) << "a column holds cells of every row";
    EXPECT_EQ(other->DeleteColumns(), S_OK);
    EXPECT_EQ(Show(), "a1,c1 a2,c2 a3,c3 [12-32]");
    other->SelectCells(1, 1, 2, 1);
    EXPECT_EQ(other->DeleteRows(), S_OK);
    EXPECT_EQ(Show(), "a3,c3 [11-12]");
    EXPECT_FALSE(other->CanDeleteSelection());
    EXPECT_EQ(other->DeleteRows(), E_FAIL);
}

TEST_F(TableActions, MoveWholeLines)
{
    const KOVIDftTableEditor_var editor = Make(4, 3);
    editor->SelectRows(1, 2);
    EXPECT_EQ(editor->MoveSelection(3, 1), S_OK);
    EXPECT_EQ(Show(), "a3,b3,c3 a4,b4,c4 a1,b1,c1 a2,b2,c2 [31-43]");
    editor->SelectColumns(3, 3);
    EXPECT_EQ(editor->MoveSelection(1, 1), S_OK);
    const std::string moved = "c3,a3,b3 c4,a4,b4 c1,a1,b1 c2,a2,b2 ";
    EXPECT_EQ(Show(), moved + "[11-41]");

    const KOVCheckLog log;
    editor->SelectRows(2, 3);
    for (const auto& [row, column] : {std::pair(2, 1), {3, 1}, {1, 2}, {4, 1}, {0, 1}})
        EXPECT_EQ(editor->MoveSelection(row, column), E_INVALIDARG) << row << ", " << column;
    EXPECT_EQ(Show(), moved + "[21-33]") << "what is refused stays selected";
    editor->SelectCells(2, 1, 3, 2);
    EXPECT_EQ(editor->MoveSelection(1, 1), E_INVALIDARG);
    EXPECT_EQ(log.GetFailures().back().expression, "Only moving rows or columns is supported");
}

TEST_F(TableActions, ClearMergeAndUnmerge)
{
    const KOVIDftTableEditor_var editor = Make(3, 3);
    editor->SelectCells(1, 1, 1, 1);
    EXPECT_FALSE(editor->CanMergeSelection()) << "one cell";
    EXPECT_EQ(editor->MergeSelection(), E_FAIL);
    editor->SelectCells(1, 1, 2, 2);
    EXPECT_FALSE(editor->CanUnmergeSelection());
    EXPECT_EQ(editor->UnmergeSelection(), E_FAIL);
    EXPECT_EQ(editor->MergeSelection(), S_OK);
    EXPECT_EQ(Show(), "a1,,c1 ,,c2 a3,b3,c3 [11-22]");
    editor->SelectAllCells();
    EXPECT_FALSE(editor->CanMergeSelection()) << "some are merged";
    EXPECT_EQ(editor->UnmergeSelection(), S_OK);
    EXPECT_TRUE(editor->CanMergeSelection());
    editor->SelectCells(2, 3, 3, 2);
    EXPECT_EQ(editor->ClearSelection(), S_OK);
    EXPECT_EQ(Show(), "a1,,c1 ,, a3,, [22-33]");
}

TEST_F(TableActions, InvertTheTable)
{
    const KOVIDftTableEditor_var editor = Make(2, 3);
    EXPECT_EQ(editor->Invert(KOVTransposeTable), S_OK);
    EXPECT_EQ(Show(), "a1,a2 b1,b2 c1,c2 [11-32]");
    editor->SelectCells(1, 1, 1, 1);
    EXPECT_EQ(editor->Invert(4), E_INVALIDARG);
    EXPECT_EQ(Show(), "a1,a2 b1,b2 c1,c2 [11-11]");
}

TEST_F(TableActions, SetSizes)
{
    const KOVIDftTableEditor_var editor = Make(3, 3);
    auto getSizes = [&] {
        KOVRawColldouble heights, widths;
        table_->GetSizes(heights, widths);
        heights.Append(widths);
        return heights;
    };
    table_->SetRowHeight(10, 1, 3);
    table_->SetColumnWidth(30, 1, 3);
    editor->SelectCells(2, 1, 3, 2);
    EXPECT_EQ(editor->SetRowsHeight(12), S_OK);
    EXPECT_EQ(editor->SetColumnsWidth(20), S_OK);
    EXPECT_EQ(getSizes(), (KOVRawColldouble{10, 12, 12, 20, 20, 30}));
    EXPECT_EQ(editor->SetColumnsWidth(-1), E_INVALIDARG);

    table_->SetMargins(1, 1);
    const KOVCheckLog log;
    KOVIDrwTableModel_var(table_)->SetVersion(0);
    EXPECT_EQ(editor->SetColumnsWidth(20), S_OK) << "which stores widths without margins";
    EXPECT_EQ(getSizes(), (KOVRawColldouble{10, 12, 12, 18, 18, 30}));
    editor->ResetSelection();
    EXPECT_EQ(editor->SetRowsHeight(5), E_INVALIDARG);
    EXPECT_EQ(editor->SetColumnsWidth(5), E_INVALIDARG);
}

TEST_F(TableActions, AskTheApplication)
{
    const KOVIDftTableEditor_var editor = Make(5, 3);
    Watch();
    const std::string before = Show();
    editor->SelectAllCells();
    EXPECT_FALSE(editor->CanMergeSelection());
    EXPECT_FALSE(editor->CanInvert());
    EXPECT_EQ(editor->Invert(KOVReverseRows), E_FAIL);
    EXPECT_TRUE(editor->CanClearSelection());
    refused = "clear";
    EXPECT_FALSE(editor->CanClearSelection());
    EXPECT_EQ(editor->ClearSelection(), E_FAIL);
    refused = "insert column";
    EXPECT_EQ(editor->CanInsertColumns(), E_FAIL);
    EXPECT_EQ(editor->InsertColumns(), E_FAIL);
    EXPECT_EQ(editor->CanInsertRows(), S_OK);

    editor->SelectCells(2, 2, 2, 2);
    EXPECT_FALSE(editor->CanDeleteSelection()) << "neither rows nor columns";
    editor->SelectRows(2, 4);
    EXPECT_TRUE(editor->CanDeleteSelection());
    refused = "delete row";
    EXPECT_FALSE(editor->CanDeleteSelection());
    editor->SelectColumns(1, 2);
    EXPECT_TRUE(editor->CanDeleteSelection());
    refused = "delete column";
    EXPECT_FALSE(editor->CanDeleteSelection());
    EXPECT_EQ(editor->DeleteColumns(), E_FAIL);

    // What it refuses only when it is about to happen.
    const KOVCheckLog log;
    editor->SelectRows(2, 3);
    refused = "loss";
    EXPECT_EQ(editor->DeleteRows(), E_FAIL);
    refused = "insert";
    EXPECT_EQ(editor->InsertRows(), E_FAIL);
    refused = "move";
    EXPECT_EQ(editor->MoveSelection(4, 1), E_FAIL);
    EXPECT_EQ(Show(), before.substr(0, before.find('[')) + "[21-33]");
}

TEST_F(TableActions, RefuseCellsThatAreGone)
{
    const KOVIDftTableEditor_var editor = Make(3, 2);
    editor->SelectRows(3, 3);
    table_->DeleteRow(1);
    const KOVCheckLog log;
    EXPECT_EQ(editor->InsertRows(), E_UNEXPECTED);
    EXPECT_FALSE(editor->CanDeleteSelection());
    EXPECT_FALSE(editor->CanClearSelection());
    EXPECT_EQ(editor->MoveSelection(1, 1), E_UNEXPECTED);
    EXPECT_EQ(editor->FitRowsHeight(), E_UNEXPECTED);
}

TEST_F(TableActions, TellOnceThatTheTableChanged)
{
    const KOVIDftTableEditor_var editor = Make(3, 2);
    const KOVIDrwSelectionObserver_var observer(new Observer);
    editor->AddSelectionObserver(observer.GetObject());
    editor->SelectRows(2, 3);
    Listen(table_);
    TakeLog();
    editor->InsertRows();
    EXPECT_EQ(TakeLog(), "recorded KOVModify changed ");
    editor->ClearSelection();
    EXPECT_EQ(TakeLog(), "recorded KOVModify changed ");
    editor->SetColumnsWidth(-1);
    EXPECT_EQ(TakeLog(), "") << "nothing changed";
}

class PictureInCell : public TableActions {
protected:
    static KOVBaseUnknown_var MakePicture(const char* size = "width='10mm' height='5mm'")
    {
        const TextFile file;
        return KOVVectorImage::CreateFromFile(file.Write("<svg " + std::string(size) + "/>"));
    }
    KOVIAnnFrameContentManager_var GetCell(int row, int column) const
    {
        KOVBaseUnknown_var cell;
        table_->GetCell(row, column, cell);
        return cell;
    }
};

TEST_F(PictureInCell, TakesThePlaceOfAnother)
{
    const KOVIDftTableEditor_var editor = Make(2, 2);
    KOVBaseUnknown_var first, second;
    editor->SelectCells(2, 1, 2, 1);
    EXPECT_EQ(editor->GetPicture(first), E_FAIL) << "a text";
    ASSERT_EQ(editor->SetPicture(MakePicture().GetObject()), S_OK);
    ASSERT_EQ(editor->GetPicture(first), S_OK);
    ASSERT_EQ(editor->SetPicture(MakePicture("width='3mm' height='4mm'").GetObject()), S_OK);
    ASSERT_EQ(editor->GetPicture(second), S_OK);
    double width = 0, height = 0;
    KOVIAnnImageStreamEditor_var(second)->GetImageSize(width, height);
    EXPECT_EQ(width, 3);
    EXPECT_TRUE(first.IsNull()) << "nothing shows it any more";
    editor->ClearSelection();
    EXPECT_EQ(editor->GetPicture(second), E_FAIL);
}

TEST_F(PictureInCell, BelongsToTheWholeMergedBlock)
{
    const KOVIDftTableEditor_var editor = Make(2, 2);
    table_->MergeCells(1, 1, 2, 2);
    editor->SelectCells(2, 2, 2, 2);
    editor->SetFocusCell(2, 2);
    ASSERT_EQ(editor->SetPicture(MakePicture().GetObject()), S_OK);
    EXPECT_EQ(GetCell(1, 1)->GetFrameContentState(), KOVFrameContentStored);
    EXPECT_EQ(GetCell(2, 2)->GetFrameContentState(), KOVFrameContentNone);
    KOVBaseUnknown_var picture;
    EXPECT_EQ(editor->GetPicture(picture), S_OK);
}

TEST_F(PictureInCell, IsNothingElse)
{
    const KOVIDftTableEditor_var editor = Make(2, 2);
    const KOVCheckLog log;
    EXPECT_EQ(editor->SetPicture(MakePicture().GetObject()), E_UNEXPECTED) << "nothing is selected";
    KOVBaseUnknown_var picture;
    EXPECT_EQ(editor->GetPicture(picture), E_UNEXPECTED);
    editor->SelectAllCells();
    EXPECT_EQ(editor->SetPicture(table_.GetObject()), E_INVALIDARG);
    EXPECT_EQ(log.GetFailures().back().expression, "The given picture is neither a pixel image nor a vectore image!");
    EXPECT_EQ(editor->SetPicture(nullptr), E_INVALIDARG);
}

} // namespace
