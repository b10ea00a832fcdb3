// Measures tables: what each cell costs from nothing to the screen, and what a change costs in a large table. Each
// figure has a limit; the program fails when one is passed.
#include "KOVAnnCSVTableGenerator.h"
#include "KOVCompDrwUpdateAdapter.h"
#include "KOVDrawingDocument.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVISpecObject.h"
#include "KOVMath2D.h"
#include "KOVOMModule.h"
#include "KOVUpdateRun.h"
#include "KOVVisManager.h"
#include "SpeedReport.h"
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <limits>
#include <malloc.h>

KOV_LOCAL_MODULE("benchmark")

namespace {

/// Microseconds: the first four for each cell, the others for the whole table.
struct Times {
    double made, drawn, wrapped, restyled, changed, added, inserted;
};

Times Draw(int count)
{
    constexpr int NbColumns = 10;
    // The count should be a multiple of ten: 25 would give 2 rows for 25 texts, and the times
    // would be divided by cells that don't exist.
    const int nbRows = count / NbColumns;
    const double each = 1000.0 * count;
    const KOVDrawingDocument_var drawing(new KOVDrawingDocument);
    const KOVISpecObject_var sheet = drawing->CreateSheet("", 1000, 1000);
    const KOVISpecObject_var view = drawing->CreateView(sheet, "", 30, 30);
    auto update = [&drawing] { KOVDrwUpdateEngine::Update(drawing->GetRoot()); };

    KOVListValKOVUnicodeString texts;
    // Built before the clock starts, so that making the strings isn't charged to the table.
    for (int i = 1; i <= count; ++i) texts.Append("Cell " + KOVUnicodeString::BuildFromNum(i));
    KOVIDrwTable_var table;
    Times times{};
    times.made = TimeOf([&] {
                     KOVIAnnBaseFactory_var(view)->CreateTable({0, 0}, nbRows, NbColumns, texts, table);
                     update();
                 }) /
                 each;
    // Without a table the remaining figures would stay 0 and pass their limits, so the failure is
    // counted here.
    if (!table) return ++Failures, times;

    const KOV2DViewpoint_var viewpoint(new KOV2DViewpoint);
    times.drawn = TimeOf([&] { KOVVisManager::GetVisManager()->AttachTo(sheet.GetObject(), viewpoint); }) / each;

    KOVBaseUnknown_var cell;
    table->GetCell(nbRows / 2, 2, cell);
    const KOVIDrwText_var text = cell;
    int number = 0;
    // Nine runs of three calls. The number grows with each call, so the new text always differs
    // from the old one and there is something to update. The division turns nanoseconds into
    // microseconds.
    times.changed = Measure(3,
                            [&] {
                                text->SetStringAt("Text " + KOVUnicodeString::BuildFromNum(++number), 0, 0);
                                update();
                            }) /
                    1000;
    // Timed once instead of with Measure: a second call would find the table bold already.
    times.restyled = TimeOf([&] {
                         KOVIDrwTextProperties_var(table)->SetBold(true);
                         update();
                     }) /
                     each;
    times.wrapped = TimeOf([&] { table->SetColumnWidth(30, 1, NbColumns); }) / each;

    // Stays open until Draw returns, so it must come after the figures that include the picture.
    const KOVUpdateRun run; // the picture can wait
    // Measure makes nine runs of five calls, so each use leaves 45 more rows: a table of 100 rows
    // has 145 when the insertions begin. Position 0 stands for the end.
    auto addRow = [&](int position) { return Measure(5, [&] { table->AddRow(position, {"New"}); }) / 1000; };
    times.added = addRow(0);
    times.inserted = addRow(nbRows / 2);
    return times;
}

/// Microseconds for each cell of a table that is read from a file; all of it, or it counts as a failure.
double ReadFile(int nbRows)
{
    const std::filesystem::path path = std::filesystem::temp_directory_path() / "KOVTableSpeed.csv";
    std::ofstream file(path, std::ios::binary);
    // Each step writes two lines, a row with text and an empty one, so nbRows must be even: 50000
    // gives 25000 of each. The line ends differ on purpose of the test data, CRLF and LF, and
    // binary mode keeps them so. The second field holds a comma and doubled quotes.
    for (int row = 1; row < nbRows; row += 2) file << row << ",\"Bolt, \"\"hexagon\"\"\"\r\n\n";
    // Writes out what is still buffered before the table is read from the file.
    file.close();
    const KOVDrawingDocument_var drawing(new KOVDrawingDocument);
    const KOVISpecObject_var view = drawing->CreateView(drawing->CreateSheet("", 1000, 1000), "", 30, 30);
    KOVAnnCSVTableGenerator::ParsingStatus status{};
    const double time =
        TimeOf([&] { KOVAnnCSVTableGenerator::CreateTableFromCSVFile(view, nullptr, {}, 0, path.string(), status); });
    std::filesystem::remove(path);

    const KOVIDrwTable_var table = view->ListComponents(KOVIDrwTable::ClassId()).GetAt(1);
    int count = 0;
    KOVBaseUnknown_var cell;
    KOVUnicodeString text;
    // If a step fails, the text stays empty and the check below counts it. The last line is empty,
    // so the last text is in row nbRows - 1.
    if (table && Succeeded(table->GetNbRows(count)) && Succeeded(table->GetCell(nbRows - 1, 2, cell)))
        KOVIDrwText_var(cell)->GetStringAt(text, 0, 0);
    // Adds one at most, whether the number of rows, the text or both are wrong.
    Failures += count != nbRows || text != "Bolt, \"hexagon\"";
    // Two columns for each row, and 1000 ns for a microsecond: 8e9 ns for 50000 rows are 80 for
    // each cell.
    return time / (2000.0 * nbRows);
}

} // namespace

int main(int argumentCount, char** arguments)
{
    // Set before the library is loaded, so that it is there whenever the library reads it. The
    // value lies above the 200000 cells of the largest table here.
    setenv("KOV_Table_Max_Cells_Number", "999999", 1);
    KOVRegisterModule(KOVThisModule());
    if (KOVLoadLibrary(KOV_LIBRARY) != S_OK) return 1;
    if (argumentCount > 1) return Draw(std::atoi(arguments[1])), 0; // for a profile

    // How fast the system gives memory is not what is measured: this run takes it, the others have it.
    mallopt(M_TRIM_THRESHOLD, std::numeric_limits<int>::max());
    Draw(200000);
    std::printf("%-64s %8s %8s\n", "Microseconds", "figure", "limit");
    for (int count : {1000, 20000, 200000}) {
        const Times times = Draw(count);
        std::printf("\n%d cells\n", count);
        Report("to make one", times.made, 80);
        Report("to draw it first", times.drawn, 60);
        Report("to give all another look, and see it", times.restyled, 80);
        Report("to wrap it", times.wrapped, 20);
        // Draw measures this for 200000 cells too, but no limit is checked there.
        if (count <= 20000) Report("to change one, and see the change", times.changed, 10000);
        Report("to add a row at the end", times.added, 500);
        Report("to insert one in the middle", times.inserted, 1000);
    }
    std::puts("\nA file of 50000 rows");
    Report("to read one cell", ReadFile(50000), 160);
    std::puts(Failures ? "\nNot all holds." : "\nAll holds.");
    return Failures != 0;
}
