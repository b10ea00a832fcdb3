/*
 * Checks the tables that list which symbols a drawing uses, with a picture, a name and the counts
 * per view. Definitions come from a second document, and labels made from them are placed in the
 * views of the drawing. A visitor counts the labels between the begin and the end of a view, then
 * hands its result to a builder, which goes from one designation to the next and writes a row for
 * each. The cells are read back as one string, in which the text found in a picture stands in
 * brackets. A strategy chooses the columns; without one there are only picture and name.
 */
#include "AnnPropertyColumnMappingStrategy.h"
#include "KOVAnn2DSymbolFactory.h"
#include "KOVAnnLabelServices.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnVisitorStrategy.h"
#include "KOVCheck.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVIActivate.h"
#include "KOVIAlias.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnImageStreamEditor.h"
#include "KOVIAnnLabelInstanceFactory.h"
#include "KOVIAnnLegendTableItem.h"
#include "KOVIAnnPresentationContainerVisitor.h"
#include "KOVIAnnSheetFrame.h"
#include "KOVIAnnSheetFrameFactory.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVIAnnTableBuilder.h"
#include "KOVIAnnTextFactory.h"
#include "KOVIDftTableEditor.h"
#include "KOVIDftText.h"
#include "KOVIDifRouteContainer.h"
#include "KOVIDifSymbolContainer.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwTableModel.h"
#include "KOVImage.h"
#include "KOVIVisProperties.h"
#include "KOVOMModule.h"
#include "KOVSymbolType.h"
#include "KOVVisManager.h"
#include "TestDrawing.h"
#include <cstdlib>
#include <filesystem>
#include <unistd.h>

// Features of their own for these tests, which get their interfaces from the bindings below. Plant
// has symbols and routes, Shelf has symbols only, and Numbered is an item with a designation that
// the test can choose.
KOV_TEST_TYPE(Plant, "DrwAnnotationComponent")
KOV_TEST_TYPE(Shelf, "DrwAnnotationComponent")
KOV_TEST_TYPE(Numbered, "DrwAnnotationComponent")

namespace {

class PlantSymbols : public KOVIDifSymbolContainer {
public:
    using KOVIDifSymbolContainer::KOVIDifSymbolContainer;
    // The object is its own symbol, so the expected lists need no further features.
    HRESULT ListSymbols(KOVListValKOVBaseUnknown_var& symbols) override { return symbols.Append(this), S_OK; }
};

class PlantRoutes : public KOVIDifRouteContainer {
public:
    using KOVIDifRouteContainer::KOVIDifRouteContainer;
    HRESULT ListRoutes(KOVListValKOVBaseUnknown_var& routes) override
    {
        // The father takes the part of the route, which differs from the object itself. So a list
        // shows whether symbols or routes were asked for.
        routes.Append(KOVISpecObject_var(this)->GetFather());
        return S_OK;
    }
};

/// An item that stands where its name says: sort text, display text and three numbers.
class NumberedItem : public KOVIAnnLegendTableItem {
public:
    using KOVIAnnLegendTableItem::KOVIAnnLegendTableItem;
    HRESULT GetLegendEntry(Designation& entry) override { return entry = entry_, S_OK; }
    HRESULT SetDesignation(const KOVUnicodeString&) override { return E_NOTIMPL; }
    KOVUnicodeString GetDesignation() override { return entry_.DisplayText; }
    // Set directly by the test, since SetDesignation isn't implemented and couldn't pass on the
    // numbers anyway.
    Designation entry_;
};

} // namespace

// Shelf is left out of the routes on purpose: asking it for routes is the case of a missing
// interface.
KOV_BOA(KOVIDifSymbolContainer, PlantSymbols, Plant, Shelf)
KOV_BOA(KOVIDifRouteContainer, PlantRoutes, Plant)
KOV_BOA(KOVIAnnLegendTableItem, NumberedItem, Numbered)

namespace {

/// A table with the symbol in column 1, the designation in 2, counts from column 3 on and the total in the last one.
class Counts : public AnnPropertyColumnMappingStrategy {
public:
    // For both numbers 0 is the last column and -1 no column at all.
    explicit Counts(int firstContainer = 3, int total = 0) : firstContainer_(firstContainer), total_(total) {}
    int GetColumnIndex(int role) override
    {
        // The role is the index, from 0 to 3: designation, symbol, first container, total.
        // Containers take one column each from the first one on.
        const int columns[] = {2, 1, firstContainer_, total_};
        return columns[role];
    }
    KOVUnicodeString GetEmptyCountText() override { return "none"; }
    ContainerComparator GetContainerComparator() override { return comparator_; }

    // No container comes before another, so they all count as equal and stay in the order in which
    // they were first counted. It is public for tests that sort them differently.
    ContainerComparator comparator_ = [](KOVBaseUnknown*, KOVBaseUnknown*) { return false; };

private:
    const int firstContainer_, total_;
};

class LegendTables : public TestDrawing {
protected:
    /// A label of another document that shows its designation.
    KOVIAnn2DSymbol_var Define(const char* designation) const
    {
        KOVBaseUnknown_var text;
        return Define(designation, text);
    }
    // Also hands out the text within the symbol, for tests that change the definition later.
    KOVIAnn2DSymbol_var Define(const char* designation, KOVBaseUnknown_var& text) const
    {
        KOVIAnn2DSymbol_var definition;
        EXPECT_EQ(
            KOVAnn2DSymbolFactory(libraryView_.GetObject()).CreateSymbolFromReference(nullptr, {5, 6}, definition),
            S_OK);
        const KOVISpecObject_var content = KOVIAnnSymbolModel_var(definition)->GetContent();
        KOVDrawingGeometry(content).AddLine({1, 2}, {31, 2});
        EXPECT_EQ(KOVIAnnTextFactory_var(content)->CreateText({2, 12}, text), S_OK);
        // The text differs from the designation. Otherwise a test couldn't tell whether a picture
        // shows the symbol or just its name.
        KOVIDftText_var(text)->SetString((std::string("Shows ") + designation).c_str());
        KOVIAnnLegendTableItem_var(definition)->SetDesignation(designation);
        return definition;
    }
    static KOVBaseUnknown_var AddLabel(const KOVISpecObject_var& view, const KOVIAnn2DSymbol_var& definition)
    {
        const KOVMathPoint2D position(10, 20);
        KOVBaseUnknown_var label;
        EXPECT_EQ(KOVIAnnLabelInstanceFactory_var(view)->CreateLabelInstance(&position, nullptr, definition.GetObject(),
                                                                             label),
                  S_OK);
        return label;
    }

    /// Counts what lies in the views.
    void Count(std::initializer_list<KOVISpecObject_var> views) const
    {
        for (const KOVISpecObject_var& view : views) {
            KOVListValKOVBaseUnknown_var children;
            // An interface of the view, which also names it.
            const KOVIDifSymbolContainer_var container = view;
            visitor_->BeginVisit(container.GetObject());
            EXPECT_EQ(visitor_->GetChildrenToVisit(container, children), S_OK);
            // A visit only counts between BeginVisit and EndVisit, as the label is added to the
            // view that is open at that time.
            for (const KOVBaseUnknown_var& child : children) visitor_->Visit(child.GetObject());
            visitor_->EndVisit(view.GetObject());
        }
    }
    KOVIDrwTable_var MakeTable(int rows, int columns) const
    {
        KOVIDrwTable_var table;
        EXPECT_EQ(KOVIAnnBaseFactory_var(view_)->CreateDrwTable({3, 4}, rows, columns, 8, 30, table), S_OK);
        return table;
    }
    // Writes one row for each designation, from row 1 on, and stops at the first row that can't be
    // built. Rows below the last designation are left as they are.
    HRESULT Fill(const KOVIDrwTable_var& table, const AnnPropertyColumnMappingStrategy_var& strategy) const
    {
        const KOVIAnnTableBuilder_var builder = visitor_->CreateTableBuilder(strategy);
        // A new builder stands before its first item, so NextItem comes before each row, the first
        // included.
        for (int row = 1; builder->NextItem(); ++row)
            if (const HRESULT result = builder->BuildRowWithCurrentItem(table, row); result != S_OK) return result;
        return S_OK;
    }

    /// The texts of all cells, and for a picture the text that it shows.
    static std::string GetCells(const KOVIDrwTable_var& table)
    {
        int rows = 0, columns = 0;
        table->GetNbRows(rows);
        table->GetNbColumns(columns);
        std::string all;
        for (int row = 1; row <= rows; ++row, all += '\n')
            for (int column = 1; column <= columns; ++column) {
                KOVBaseUnknown_var content, image;
                EXPECT_EQ(table->GetCellContent(row, column, content), S_OK);
                KOVUnicodeString string;
                if (const KOVIAnnImageStreamEditor_var picture = content) {
                    picture->GetImage(image);
                    const std::string file = static_cast<KOVImage*>(image.GetObject())->GetFile();
                    // The picture is searched as markup: the text starts behind a > and ends at
                    // the next <. If there is none, npos + 1 wraps around to 0, and the search
                    // begins at the start of the file.
                    const std::size_t start = file.find(">Shows ") + 1;
                    string = ('(' + file.substr(start, file.find('<', start) - start) + ')').c_str();
                } else {
                    KOVIDftText_var(content)->GetString(string);
                }
                all += string.ConvertToUTF8() + '|';
            }
        return all;
    }

    // The definitions lie in a document of their own, so they don't add to the features that are
    // counted in the drawing. It has to be declared before its view, because members are set up in
    // this order.
    const KOVDrawingDocument_var library_{new KOVDrawingDocument};
    const KOVISpecObject_var libraryView_ = library_->CreateView(library_->CreateSheet("", 100, 100), "", 0, 0);
    const KOVISpecObject_var otherView_ = drawing_->CreateView(sheet_, "Other", 200, 50, 1);
    const KOVIAnnPresentationContainerVisitor_var visitor_ =
        KOVInstantiate<KOVIAnnPresentationContainerVisitor>("KOV2DPresContVisitor");
};

TEST_F(LegendTables, ListTheLabelsOfViews)
{
    KOVBaseUnknown_var inPump;
    // The designation with $$EXCLUDE$$ has a label in the view, but must not show up in the table.
    // Of three definitions two are left.
    const KOVIAnn2DSymbol_var valve = Define("Valve"), pump = Define("Pump", inPump),
                              secret = Define("$$EXCLUDE$$ Pipe");
    const KOVBaseUnknown_var first = AddLabel(otherView_, valve);
    for (const KOVIAnn2DSymbol_var& definition : {valve, valve, pump, secret}) AddLabel(view_, definition);
    Count({view_, otherView_});
    ASSERT_EQ(visitor_->GetNbDesignations(), 2);

    const KOVIDrwTable_var plain = MakeTable(2, 2);
    EXPECT_EQ(Fill(plain, nullptr), S_OK);
    EXPECT_EQ(GetCells(plain), "(Shows Pump)|Pump|\n(Shows Valve)|Valve|\n");

    // Two views take columns 3 and 4, column 5 stays empty and the total goes to column 6. The
    // valve has 2 labels in one view and 1 in the other, which makes 3. A view without any gets
    // the text for an empty count.
    const KOVIDrwTable_var table = MakeTable(3, 6);
    const KOVIDftTableEditor_var editor = table;
    // Filling must not disturb what the user has selected in the table, so selection and focus are
    // set first and compared afterwards.
    editor->SelectCells(2, 3, 3, 5);
    editor->SetFocusCell(3, 4);
    EXPECT_EQ(Fill(table, new Counts), S_OK);
    EXPECT_EQ(GetCells(table), "(Shows Pump)|Pump|1|none||1|\n(Shows Valve)|Valve|2|1||3|\n||||||\n");
    int at[6] = {};
    editor->GetSelection(at[0], at[1], at[2], at[3]);
    editor->GetFocusCell(at[4], at[5]);
    EXPECT_EQ((KOVRawCollint{at[0], at[1], at[2], at[3], at[4], at[5]}), (KOVRawCollint{2, 3, 3, 5, 3, 4}));

    // One goes, another comes, and the third looks different. The other view keeps its column.
    KOVIDftText_var(inPump)->SetString("Shows new Pump");
    // The text was changed in the definition only. The labels in the view have to take it over
    // before they are counted and drawn again.
    EXPECT_EQ(KOVAnnLabelServices::SynchronizeAllLabelsWithLink(view_), S_OK);
    sheet_->Update();
    KOVAnnModelToolbox::DeleteSpec(first.GetObject());
    AddLabel(view_, Define("Filter"));
    // This forgets the designations but not the containers. The other view has no label left, and
    // opening a view without counting anything gives it no column, so its column comes from the
    // first count.
    visitor_->ResetDesignations();
    Count({view_, otherView_});
    // Taken before the table is filled again. Two pictures are replaced and a third is new, so
    // exactly one feature may be added.
    const int features = container_->GetNumberOfFeatures();
    EXPECT_EQ(Fill(table, new Counts), S_OK);
    EXPECT_EQ(GetCells(table),
              "(Shows Filter)|Filter|1|none||1|\n(Shows new Pump)|Pump|1|none||1|\n(Shows Valve)|Valve|2|none||2|\n");
    EXPECT_EQ(container_->GetNumberOfFeatures(), features + 1) << "pictures that were replaced are gone";
}

/// The folder for temporary files, for as long as the object lives.
class TemporaryFiles {
public:
    explicit TemporaryFiles(const std::filesystem::path& folder) { setenv("TMPDIR", folder.c_str(), 1); }
    TemporaryFiles(const TemporaryFiles&) = delete;
    // An empty value counts as not set, so the variable is removed in that case.
    ~TemporaryFiles() { before_.empty() ? unsetenv("TMPDIR") : setenv("TMPDIR", before_.c_str(), 1); }

private:
    // Members are initialized before the constructor's body runs, so this still gets the old
    // value.
    const std::string before_ = std::getenv("TMPDIR") ? std::getenv("TMPDIR") : "";
};

TEST_F(LegendTables, ShareNoFileWithOtherPrograms)
{
    AddLabel(view_, Define("Valve"));
    AddLabel(view_, Define("Pump"));
    Count({view_});
    // The path is made before TMPDIR changes, since temp_directory_path reads that variable. The
    // process number keeps test runs at the same time apart.
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("KOVLegendTest" + std::to_string(getpid()));
    // A folder with this name can't be opened as a file for writing, so the pictures need names
    // that aren't taken yet.
    std::filesystem::create_directories(folder / "Symbol_tmp.svg"); // as another program may have made it
    {
        const TemporaryFiles files(folder);
        const KOVIDrwTable_var table = MakeTable(2, 2);
        EXPECT_EQ(Fill(table, nullptr), S_OK);
        EXPECT_EQ(GetCells(table), "(Shows Pump)|Pump|\n(Shows Valve)|Valve|\n");
    }
    const std::filesystem::directory_iterator left(folder);
    // The one entry left is the folder made above, so the files written for the two pictures have
    // been removed again.
    EXPECT_EQ(std::distance(begin(left), end(left)), 1) << "nothing stays behind";
    std::filesystem::remove_all(folder);

    // The folder is gone by now, and TMPDIR names a path that doesn't exist. The rows are still
    // built, with names but without pictures.
    const TemporaryFiles files(folder);
    const KOVCheckLog log;
    const KOVIDrwTable_var table = MakeTable(2, 2);
    EXPECT_EQ(Fill(table, nullptr), S_OK) << "without pictures where no file can be written";
    EXPECT_EQ(GetCells(table), "|Pump|\n|Valve|\n");
}

TEST_F(LegendTables, ShowDefinitionsAsTheyAreNow)
{
    KOVBaseUnknown_var text;
    const KOVIAnn2DSymbol_var valve = Define("Valve", text), pump = Define("Pump");
    const KOVBaseUnknown_var first = AddLabel(view_, valve), hidden = AddLabel(view_, pump);
    sheet_->Update();
    // Designation and text change after the label was placed, and the table has to show both as
    // they are now. The label of the pump is deactivated and must not be counted.
    KOVIAnnLegendTableItem_var(valve)->SetDesignation("Gate valve");
    KOVIDftText_var(text)->SetString("Shows a gate");
    KOVIActivate_var(hidden)->Deactivate();
    EXPECT_EQ(KOVAnnLabelServices::SynchronizeAllLabelsWithLink(view_), S_OK);
    Count({view_});
    const KOVIDrwTable_var table = MakeTable(1, 3);
    EXPECT_EQ(visitor_->GetNbDesignations(), 1);
    // With -1 the views get no columns, so the only number is the total in the last of three
    // columns.
    EXPECT_EQ(Fill(table, new Counts(-1)), S_OK);
    EXPECT_EQ(GetCells(table), "(Shows a gate)|Gate valve|1|\n");
}

TEST_F(LegendTables, ShowWhatLiesOnHiddenLayers)
{
    constexpr unsigned Layer = 7;
    const KOVBaseUnknown_var label = AddLabel(view_, Define("Valve"));
    KOVVisPropertiesValues values;
    values.SetLayer(Layer);
    KOVIVisProperties_var(label)->SetPropertiesAtt(values, KOVVPLayer, KOVGeometryNone);
    // The layer is hidden while the label is counted and while its picture is made; neither may
    // depend on what is visible at the moment.
    KOVVisManager::ShowLayer(Layer, false);
    Count({view_});
    const KOVIDrwTable_var table = MakeTable(1, 2);
    // EXPECT goes on after a failure, so the layer is shown again in any case and later tests
    // don't find it hidden.
    EXPECT_EQ(Fill(table, nullptr), S_OK);
    KOVVisManager::ShowLayer(Layer, true);
    EXPECT_EQ(GetCells(table), "(Shows Valve)|Valve|\n");
}

TEST_F(LegendTables, ReplaceWhatTheirCellsShowed)
{
    AddLabel(view_, Define("Valve"));
    Count({view_});
    const KOVIDrwTable_var table = MakeTable(1, 2);
    EXPECT_EQ(Fill(table, nullptr), S_OK);
    // Swaps the two columns, so that the next filling finds a text where the picture belongs and a
    // picture where the name belongs. Both have to be replaced by content of the other kind.
    EXPECT_EQ(KOVIDrwTableModel_var(table)->MoveColumn(1, 1, 2), S_OK);
    ASSERT_EQ(GetCells(table), "Valve|(Shows Valve)|\n");
    EXPECT_EQ(Fill(table, nullptr), S_OK);
    EXPECT_EQ(GetCells(table), "(Shows Valve)|Valve|\n");
}

TEST_F(LegendTables, HaveTheirColumnsInOrder)
{
    const KOVISpecObject_var third = drawing_->CreateView(sheet_, "Third", 9, 9);
    const KOVIAnn2DSymbol_var valve = Define("Valve");
    // One, two and three labels, so the number in a column tells which view it belongs to.
    for (const KOVISpecObject_var& view : {view_, third, third, otherView_, otherView_, otherView_})
        AddLabel(view, valve);
    Count({otherView_, third, view_});
    // Kept in a handle of its own type, so that the comparator can be changed between two
    // fillings.
    const KOVHandle<Counts> strategy(new Counts);
    const KOVIDrwTable_var table = MakeTable(1, 6);
    EXPECT_EQ(Fill(table, strategy), S_OK);
    EXPECT_EQ(GetCells(table), "(Shows Valve)|Valve|3|2|1|6|\n") << "as they were first counted";

    // Sorts by name backwards, Third before Other. The new order holds for the next builder
    // although nothing was counted again.
    strategy->comparator_ = [](KOVBaseUnknown* one, KOVBaseUnknown* other) {
        return KOVIAlias_var(one)->GetAlias() > KOVIAlias_var(other)->GetAlias();
    };
    EXPECT_EQ(Fill(table, strategy), S_OK);
    EXPECT_EQ(GetCells(table), "(Shows Valve)|Valve|1|2|3|6|\n");
    KOVListValKOVBaseUnknown_var containers;
    // The builder lists the views in the order of the columns, not in the order of counting, so a
    // caller can use the list for the headings.
    visitor_->CreateTableBuilder(strategy)->GetContainers(containers);
    EXPECT_EQ(containers, (KOVListValKOVBaseUnknown_var{view_, third, otherView_}));
}

TEST_F(LegendTables, SortDesignations)
{
    // Sort text comes first, then the numbers from left to right: 0 0 2 stands before 0 1 0,
    // although its last number is larger. The second and the fourth agree in all but the display
    // text, so they share one row with the count 2 and the text that came first.
    const KOVIAnnLegendTableItem::Designation designations[] = {
        {"B", "last", 0, 0, 0}, {"A", "second", 0, 1, 0}, {"A", "first", 0, 0, 2}, {"A", "same as second", 0, 1, 0}};
    visitor_->BeginVisit(view_.GetObject());
    for (const auto& each : designations) {
        const KOVIAnnLegendTableItem_var item = Add(Numbered);
        // The cast relies on the binding above, by which a Numbered feature gets a NumberedItem
        // for this interface.
        static_cast<NumberedItem*>(item.Get())->entry_ = each;
        EXPECT_EQ(visitor_->Visit(item.GetObject()), S_OK);
    }
    const KOVCheckLog log; // the items have no picture
    const KOVIDrwTable_var table = MakeTable(3, 4);
    EXPECT_EQ(Fill(table, new Counts), S_OK);
    EXPECT_EQ(GetCells(table), "|first|1|1|\n|second|2|2|\n|last|1|1|\n");
}

TEST_F(LegendTables, AreLeftAloneWhenARowCannotBeBuilt)
{
    const KOVIAnn2DSymbol_var valve = Define("Valve");
    AddLabel(view_, valve);
    AddLabel(otherView_, valve);
    Count({view_, otherView_});
    const KOVIDrwTable_var table = MakeTable(2, 4);
    const KOVCheckLog log;
    const KOVIAnnTableBuilder_var builder = visitor_->CreateTableBuilder(nullptr);
    EXPECT_EQ(builder->BuildRowWithCurrentItem(table, 1), E_FAIL) << "before the first item";
    EXPECT_TRUE(builder->NextItem());
    EXPECT_EQ(builder->BuildRowWithCurrentItem(nullptr, 1), E_FAIL);
    // The table has the rows 1 and 2, so these are the nearest ones outside on either side.
    for (int row : {0, 3}) EXPECT_EQ(builder->BuildRowWithCurrentItem(table, row), E_FAIL);
    // The first count would fit into column 4, the second would need column 5 of 4.
    EXPECT_EQ(Fill(table, new Counts(0, -1)), E_UNEXPECTED) << "two counts from the last column on";
    // Here the first count lies outside already. In the next call both counts fit into columns 3
    // and 4, but the total would need column 5.
    EXPECT_EQ(Fill(table, new Counts(5)), E_FAIL);
    EXPECT_EQ(Fill(table, new Counts(3, 5)), E_FAIL);
    // Fill uses builders of its own, so this one still stands on its only item. At the end
    // NextItem keeps returning false and there is no current item any more.
    EXPECT_FALSE(builder->NextItem());
    EXPECT_FALSE(builder->NextItem());
    EXPECT_EQ(builder->BuildRowWithCurrentItem(table, 1), E_FAIL) << "after the last one";
    // All cells are still empty, even those of pictures and names whose columns did exist. A row
    // must be known to fit before its first cell is written.
    EXPECT_EQ(GetCells(table), "||||\n||||\n");
}

TEST_F(LegendTables, AreFilledWhenTheirVisitorIsGone)
{
    KOVIAnnTableBuilder_var builder;
    {
        const auto visitor = KOVInstantiate<KOVIAnnPresentationContainerVisitor>("KOV2DPresContVisitor");
        const KOVBaseUnknown_var label = AddLabel(view_, Define("Valve"));
        visitor->BeginVisit(view_.GetObject());
        EXPECT_EQ(visitor->Visit(label.GetObject()), S_OK);
        // The builder has to keep what was counted up to now. Neither the reset nor the end of the
        // visitor may take away its items.
        builder = visitor->CreateTableBuilder(nullptr);
        visitor->ResetDesignations();
        EXPECT_EQ(visitor->GetNbDesignations(), 0);
    }
    const KOVIDrwTable_var table = MakeTable(1, 2);
    ASSERT_TRUE(builder->NextItem());
    EXPECT_EQ(builder->BuildRowWithCurrentItem(table, 1), S_OK);
    EXPECT_EQ(GetCells(table), "(Shows Valve)|Valve|\n");

    // Of a label that went since it was counted, only the picture lacks.
    KOVBaseUnknown_var label = AddLabel(view_, Define("Pump"));
    Count({view_});
    KOVAnnModelToolbox::DeleteSpec(label.GetObject());
    // Lets go of the test's own handle too, so that it doesn't keep the deleted label reachable
    // while the table is filled.
    label = nullptr;
    const KOVCheckLog log;
    const KOVIDrwTable_var other = MakeTable(2, 2);
    EXPECT_EQ(Fill(other, nullptr), S_OK);
    EXPECT_EQ(GetCells(other), "|Pump|\n(Shows Valve)|Valve|\n");
}

TEST_F(LegendTables, CountOnlyWhatIsVisited)
{
    // A label without a designation has no name to be listed under. It is passed over with
    // S_FALSE, which is no failure.
    const KOVBaseUnknown_var label = AddLabel(view_, Define("Valve")), unnamed = AddLabel(otherView_, Define(""));
    const KOVCheckLog log;
    EXPECT_EQ(visitor_->Visit(label.GetObject()), E_UNEXPECTED) << "in no container";
    visitor_->BeginVisit(otherView_.GetObject());
    EXPECT_EQ(visitor_->Visit(nullptr), E_UNEXPECTED);
    EXPECT_EQ(visitor_->Visit(Add("DrwText").GetObject()), E_UNEXPECTED);
    EXPECT_EQ(visitor_->Visit(unnamed.GetObject()), S_FALSE);
    const KOVISpecObject_var background = drawing_->CreateView(sheet_, "Background", 0, 0, 1, "DifBackgroundView");
    KOVIAnnSheetFrame_var sheetFrame;
    EXPECT_EQ(KOVIAnnSheetFrameFactory_var(background)->CreateSheetFrame(sheetFrame), S_OK);
    // The frame of a sheet is passed over in the same way, unlike the plain text above, which is
    // refused with E_UNEXPECTED.
    EXPECT_EQ(visitor_->Visit(sheetFrame.GetObject()), S_FALSE);
    EXPECT_EQ(visitor_->GetNbDesignations(), 0);
    // The view was opened, but nothing in it was counted, so it doesn't become a container.
    EXPECT_EQ(visitor_->CreateTableBuilder(nullptr)->GetNbContainers(), 0);
    visitor_->BeginVisit(view_.GetObject()); // which is reported, and takes the place of the other
    EXPECT_EQ(visitor_->Visit(label.GetObject()), S_OK);
    // Ends the visit although another view is open, so the next label belongs nowhere and is
    // refused.
    visitor_->EndVisit(otherView_.GetObject());
    EXPECT_EQ(visitor_->Visit(label.GetObject()), E_UNEXPECTED);
    KOVListValKOVBaseUnknown_var containers;
    visitor_->CreateTableBuilder(nullptr)->GetContainers(containers);
    EXPECT_EQ(containers, (KOVListValKOVBaseUnknown_var{view_}));
}

TEST_F(LegendTables, CountLeaders)
{
    const KOVBaseUnknown_var label = AddLabel(view_, Define("Valve"));
    EXPECT_EQ(visitor_->GetItemCount(label), 1);
    // The second argument makes each leader count as an item. What has no leader, or can't have
    // one, still counts once.
    visitor_->SetVisitingStrategy(0, true);
    EXPECT_EQ(visitor_->GetItemCount(label), 1) << "without leader";
    EXPECT_EQ(visitor_->GetItemCount(view_), 1);
    KOVIDrwLeader_var leader;
    for (double x : {1, 2, 3}) KOVIDrwEltWithLeader_var(label)->AddLeader(0, {x, 60}, KOVSymbolFilledArrow, leader);
    EXPECT_EQ(visitor_->GetItemCount(label), 3);
    const KOVCheckLog log;
    // The first argument goes from 0 to 2. A refused call changes nothing, not even the choice
    // about leaders, so the label still counts three times.
    visitor_->SetVisitingStrategy(3, false);
    EXPECT_EQ(visitor_->GetItemCount(label), 3) << "there is no such strategy";
    visitor_->SetVisitingStrategy(2, false);
    EXPECT_EQ(visitor_->GetItemCount(label), 1);
}

TEST_F(LegendTables, VisitSymbolsRoutesOrBoth)
{
    // The deleted one keeps its handle, which is not null but leads to a feature that is gone. It
    // has no children, and that is neither a failure nor reported.
    const KOVISpecObject_var plant = Add(Plant), shelf = Add(Shelf), text = Add("DrwText"), gone = Add(Plant);
    KOVAnnModelToolbox::DeleteSpec(gone.GetObject());
    // The children are listed for symbols, routes and both, in this order. Shelf fails twice, as
    // routes are missing for the second and third kind, but the third still gives its symbol. The
    // text lacks both interfaces and is reported once for each kind.
    const struct {
        KOVISpecObject_var object;
        KOVListValKOVBaseUnknown_var children[3];
        std::size_t failures;
    } cases[] = {{plant, {{plant}, {view_}, {plant, view_}}, 0},
                 {shelf, {{shelf}, {}, {shelf}}, 2},
                 {text, {}, 3},
                 {gone, {}, 0},
                 {nullptr, {}, 3}};
    for (const auto& each : cases) {
        // A new log for each object, so that the failures of the one before aren't counted again.
        const KOVCheckLog log;
        for (int kind : {0, 1, 2}) {
            // The list isn't empty at the start, to show that children are appended and what was
            // there stays, even when the call fails.
            KOVListValKOVBaseUnknown_var children{sheet_}, expected{sheet_};
            expected.Append(each.children[kind]);
            visitor_->SetVisitingStrategy(kind, false);
            const bool isThere = !each.object.IsNull();
            // Only null makes the call fail. A missing interface is reported, but the result is
            // still S_OK.
            EXPECT_EQ(visitor_->GetChildrenToVisit(each.object, children), isThere ? S_OK : E_UNEXPECTED);
            EXPECT_EQ(children, expected);
        }
        EXPECT_EQ(log.GetFailures().size(), each.failures);
    }
}

} // namespace
