// Measures a drawing full of texts, each with a frame and a leader, from nothing to the printed page, and what a change
// costs then. Each figure has a limit; the program fails when one is passed.
#include "KOVAnnTextFactoryImpl.h"
#include "KOVAssPositioningBehavior.h"
#include "KOVAssProjectingMode.h"
#include "KOVCompDrwUpdateAdapter.h"
#include "KOVDrawingDitto.h"
#include "KOVDrawingDocument.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVIDibPrintGeoVisu.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwText.h"
#include "KOVOMModule.h"
#include "KOVPrint.h"
#include "KOVSymbolType.h"
#include "KOVVisManager.h"
#include "SpeedReport.h"
#include <limits>
#include <malloc.h>

KOV_LOCAL_MODULE("benchmark")

namespace {

void SetText(const KOVIDrwText_var& text, int number)
{
    text->SetStringAt("Text " + KOVUnicodeString::BuildFromNum(number), 0, 0);
}

KOVIDrwText_var MakeText(const KOVISpecObject_var& view, int number, double x, double y)
{
    KOVIDrwLeader_var leader;
    const KOVIDrwText_var text =
        KOVAnnTextFactoryImpl(view.GetObject())
            .CreateTextWithLeader(KOVSymbolType(1), leader, x, y, "Text " + KOVUnicodeString::BuildFromNum(number));
    text->SetGlobalParameter(SettingSubTextFrame, KOVFrameRectangle);
    text->SetPosition(x + 8, y + 5);
    return text;
}

// --- measures

/// Microseconds: the first three for each text, the others for the whole drawing.
struct Times {
    double made, printed, closed, changed, unchanged;
};

/// What is measured must have been done.
void Expect(const std::string& page, int number)
{
    if (page.find(">Text " + std::to_string(number) + "<") != page.npos) return;
    std::printf("  Text %d isn't drawn.\n", number);
    ++Failures;
}

Times Draw(int count)
{
    Times times{};
    const int columns = int(std::sqrt(count));
    const double width = 30, height = 15, each = 1000.0 * count;
    KOVDrawingDocument_var drawing(new KOVDrawingDocument);
    KOVISpecObject_var sheet = drawing->CreateSheet("", width * columns + 60, height * columns + 60);
    KOVISpecObject_var view = drawing->CreateView(sheet, "", 30, 30);
    KOVIDrwText_var text;
    auto update = [&drawing] { KOVDrwUpdateEngine::Update(drawing->GetRoot()); };
    times.made = TimeOf([&] {
        for (int i = 0; i < count; ++i) text = MakeText(view, i, width * (i % columns), height * (i / columns));
        update();
    });
    std::string page;
    times.printed = TimeOf([&] {
        const KOV2DRep_var shown = KOVIDibPrintGeoVisu_var(sheet)->BuildRep();
        page = KOVMakeSVG(KOVPrint2DRepImage::Fit(shown));
    });
    Expect(page, count - 1);

    KOV2DViewpoint_var viewpoint(new KOV2DViewpoint); // from now on each change is drawn
    KOVVisManager::GetVisManager()->AttachTo(sheet.GetObject(), viewpoint);
    int number = 0;
    times.changed = Measure(100, [&] {
        SetText(text, ++number);
        update();
    });
    times.unchanged = Measure(1000, update);
    Expect(KOVMakeSVG(KOVPrint2DRepImage::Fit(viewpoint->GetRep())), number);
    viewpoint = nullptr;
    sheet = view = nullptr;
    text = nullptr;
    times.closed = TimeOf([&] { drawing = nullptr; });
    return {times.made / each, times.printed / each, times.closed / each, times.changed / 1000, times.unchanged / 1000};
}

/// Microseconds for each of many texts that are tied to the one before, in a detail that a ditto shows.
double Tie(int count)
{
    const KOVDrawingDocument_var drawing(new KOVDrawingDocument);
    const KOVISpecObject_var sheet = drawing->CreateSheet("", 420, 297), view = drawing->CreateView(sheet, "", 30, 30),
                             detail = drawing->CreateView(sheet, "", 0, 0, 1, "DrwDetail");
    KOVDrawingDitto::Create(view, detail, {});
    KOVIDrwText_var last = MakeText(detail, 0, 0, 0);
    return TimeOf([&] {
               for (int i = 1; i <= count; ++i) {
                   const KOVIDrwText_var text = MakeText(detail, i, 0, 15 * i);
                   text->SetAssociativePosition(last.GetObject(), 0, true, {}, {});
                   last = text;
               }
               sheet->Update();
           }) /
           (1000.0 * count);
}

/// Microseconds for each text of a detail that many dittos show, when its drawing is closed.
double CloseDetail(int count)
{
    KOVDrawingDocument_var drawing(new KOVDrawingDocument);
    KOVISpecObject_var sheet = drawing->CreateSheet("", 420, 297), view = drawing->CreateView(sheet, "", 30, 30),
                       detail = drawing->CreateView(sheet, "", 0, 0, 1, "DrwDetail");
    for (int i = 0; i < 400; ++i) KOVDrawingDitto::Create(view, detail, {});
    for (int i = 0; i < count; ++i) MakeText(detail, i, 0, 15 * i);
    sheet->Update();
    KOV2DViewpoint_var viewpoint(new KOV2DViewpoint);
    KOVVisManager::GetVisManager()->AttachTo(detail.GetObject(), viewpoint);
    viewpoint = nullptr;
    sheet = view = detail = nullptr;
    return TimeOf([&] { drawing = nullptr; }) / (1000.0 * count);
}

} // namespace

int main(int argumentCount, char** arguments)
{
    KOVRegisterModule(KOVThisModule());
    if (KOVLoadLibrary(KOV_LIBRARY) != S_OK) return 1;
    if (argumentCount > 1) return Draw(std::atoi(arguments[1])), 0; // for a profile

    // How fast the system gives memory is not what is measured: this run takes it, the others have it.
    mallopt(M_TRIM_THRESHOLD, std::numeric_limits<int>::max());
    Draw(100000);
    std::printf("%-64s %8s %8s\n", "Microseconds", "figure", "limit");
    double first = 0;
    for (int count : {1000, 10000, 100000}) {
        const Times times = Draw(count);
        if (!first) first = times.changed;
        std::printf("\n%d texts, each with a frame and a leader\n", count);
        Report("to make and update one", times.made, 100);
        Report("to print it", times.printed, 100);
        Report("from nothing to the printed page", times.made + times.printed, 150);
        Report("to close the drawing", times.closed, 50);
        Report("to change one, update the drawing and see the change", times.changed, 100);
        Report("the same, as against 1000 texts", times.changed / first, 3);
        Report("to update a drawing in which nothing changed", times.unchanged, 0.1);
    }
    std::puts("\nTexts that are tied to each other in a detail that a ditto shows");
    const double few = Tie(100), many = Tie(1000);
    Report("to make, tie and update one of 1000", many, 400);
    Report("the same, as against 100 texts", many / few, 3);
    std::puts("\nTexts in a detail that 400 dittos show");
    Report("to close one of 3000", CloseDetail(3000), 100);
    std::puts(Failures ? "\nNot all holds." : "\nAll holds.");
    return Failures != 0;
}
