// Measures labels of one definition in another document. Each figure has a limit; the program fails when one is passed.
#include "KOVAnn2DSymbolFactory.h"
#include "KOVAnnLabelServices.h"
#include "KOVCompDrwUpdateAdapter.h"
#include "KOVDrawingDocument.h"
#include "KOVDrawingGeometry.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnLabelInstanceFactory.h"
#include "KOVIAnnLegendTableItem.h"
#include "KOVIAnnPickableInSymbol.h"
#include "KOVIAnnPresentationContainerVisitor.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVIAnnTableBuilder.h"
#include "KOVIAnnTextFactory.h"
#include "KOVIDftText.h"
#include "KOVIDrwTable.h"
#include "KOVOMModule.h"
#include "KOVUpdateRun.h"
#include "KOVVisManager.h"
#include "SpeedReport.h"
#include <limits>
#include <malloc.h>

KOV_LOCAL_MODULE("benchmark")

namespace {

/// A definition with a line and a text that each label has of its own.
struct Library {
    // Members are initialized in the order of their declaration, and the view is made from the
    // document, so the document must stay first.
    const KOVDrawingDocument_var document{new KOVDrawingDocument};
    const KOVISpecObject_var view = document->CreateView(document->CreateSheet("", 100, 100), "", 0, 0);
    KOVIAnn2DSymbol_var definition;
    KOVBaseUnknown_var text;

    // Builds the definition's content once, outside all measures. The text is kept as a member
    // because Draw changes it later to see the labels follow.
    Library()
    {
        KOVAnn2DSymbolFactory(view.GetObject()).CreateSymbolFromReference(nullptr, {0, 0}, definition);
        const KOVISpecObject_var content = KOVIAnnSymbolModel_var(definition)->GetContent();
        KOVDrawingGeometry(content).AddLine({0, 0}, {10, 0});
        KOVIAnnTextFactory_var(content)->CreateText({1, 1}, text);
        KOVIDftText_var(text)->SetString("M6");
        KOVIAnnPickableInSymbol_var(text)->SetPickableInSymbol(true);
    }
};

/// Microseconds for each label, or row of the legend table.
struct Times {
    double made, shown, followed, moved, counted, listed;
};

// How many different designations the labels share. Draw divides the time of the table by this
// number, so it needs at least as many labels; with fewer, the table would have fewer rows than
// the division assumes.
constexpr int Designations = 1000;

/// Lists labels in a legend table. Answers the time for the counting, and writes that for the table.
double ListInLegend(const KOVISpecObject_var& view, const KOVListValKOVBaseUnknown_var& labels, double& filling)
{
    // The list counts from 1. Label 1000 gets "0" and label 1001 gets "1" again, so among 10,000
    // labels each designation occurs ten times.
    for (int i = 1; i <= labels.Size(); ++i)
        KOVIAnnLegendTableItem_var(labels[i])->SetDesignation(KOVUnicodeString::BuildFromNum(i % Designations));
    // Done before the clock starts, so that the figure for the counting holds only the visit.
    KOVDrwUpdateEngine::Update(KOVISpecObject_var(view)->GetFather());
    const auto visitor = KOVInstantiate<KOVIAnnPresentationContainerVisitor>("KOV2DPresContVisitor");
    const double counting = TimeOf([&] {
        KOVListValKOVBaseUnknown_var children;
        visitor->BeginVisit(view.GetObject());
        visitor->GetChildrenToVisit(view, children);
        for (const KOVBaseUnknown_var& child : children) visitor->Visit(child.GetObject());
        visitor->EndVisit(view.GetObject());
    });
    KOVIDrwTable_var table;
    // The table needs a row for each designation, and their number is known only after the visit.
    KOVIAnnBaseFactory_var(view)->CreateDrwTable({0, 0}, visitor->GetNbDesignations(), 2, 8, 40, table);
    filling = TimeOf([&] {
        // The run ends with the timed action, so whatever its end sets off is part of the figure.
        const KOVUpdateRun run;
        const KOVIAnnTableBuilder_var builder = visitor->CreateTableBuilder(nullptr);
        // NextItem goes before each row, the first included, and ends the loop when it fails. Rows
        // count from 1.
        for (int row = 1; builder->NextItem(); ++row) builder->BuildRowWithCurrentItem(table, row);
    });
    return counting;
}

Times Draw(int count)
{
    Times times{};
    // Declared before the drawing and so destroyed after it: the definition is there as long as
    // the labels are.
    const Library library;
    const KOVDrawingDocument_var drawing(new KOVDrawingDocument);
    const KOVISpecObject_var sheet = drawing->CreateSheet("", 1000, 1000), view = drawing->CreateView(sheet, "", 0, 0);
    const KOVIAnnLabelInstanceFactory_var factory = view;
    KOVListValKOVBaseUnknown_var labels;
    const double each = 1000.0 * count;
    auto update = [&drawing] { KOVDrwUpdateEngine::Update(drawing->GetRoot()); };

    times.made = TimeOf([&] {
        for (int i = 0; i < count; ++i) {
            KOVBaseUnknown_var label;
            // A hundred labels in each row of the grid: label 250 lies at x = 20 * 50 = 1000 and y
            // = 10 * 2 = 20.
            const KOVMathPoint2D position(20 * (i % 100), 10 * (i / 100));
            factory->CreateLabelInstance(&position, nullptr, library.definition.GetObject(), label);
            labels.Append(label);
        }
        update();
    });
    // Attached only after the labels are made, so that "made" holds no drawing; the steps from
    // here on include it.
    const KOV2DViewpoint_var viewpoint(new KOV2DViewpoint);
    times.shown = TimeOf([&] {
        KOVVisManager::GetVisManager()->AttachTo(sheet.GetObject(), viewpoint);
        // The result isn't used. The call is here so that any work it causes falls within the
        // measure.
        viewpoint->GetRep();
    });
    // The order matters: first the definition's text changes in its own document, then the labels
    // take the change over, then the drawing is updated and its picture fetched.
    times.followed = TimeOf([&] {
        KOVIDftText_var(library.text)->SetString("M8");
        KOVAnnLabelServices::SynchronizeAllLabelsWithLink(view);
        update();
        viewpoint->GetRep();
    });
    times.moved = TimeOf([&] {
        for (const KOVIAnn2DSymbol_var label : labels) label->Move(1, 2);
        update();
        viewpoint->GetRep();
    });
    // Comes last because it gives the labels designations and adds a table to the view, which
    // would weigh on the other figures. It answers the counting and fills in the listing through
    // its last argument.
    times.counted = ListInLegend(view, labels, times.listed);
    // Nanoseconds become microseconds for each label: 5e8 ns for 10,000 labels are 50. The listing
    // is divided by the designations instead, as the table has a row for each of those.
    return {times.made / each,  times.shown / each,   times.followed / each,
            times.moved / each, times.counted / each, times.listed / (1000.0 * Designations)};
}

} // namespace

int main()
{
    KOVRegisterModule(KOVThisModule());
    if (KOVLoadLibrary(KOV_LIBRARY) != S_OK) return 1;
    // How fast the system gives memory is not what is measured: this run takes it, the others have it.
    mallopt(M_TRIM_THRESHOLD, std::numeric_limits<int>::max());
    // As large as the largest count below, so that the measured runs find their memory already
    // taken.
    Draw(10000);
    std::printf("%-64s %8s %8s\n", "Microseconds", "figure", "limit");
    for (int count : {1000, 10000}) {
        const Times times = Draw(count);
        std::printf("\n%d labels of one definition\n", count);
        Report("to make one", times.made, 150);
        Report("to show it", times.shown, 100);
        Report("to follow a change of the definition", times.followed, 150);
        Report("to move it", times.moved, 50);
        Report("to count it for a legend table", times.counted, 10);
        Report("to give its designation a row there, with its picture", times.listed, 1000);
    }
    std::puts(Failures ? "\nNot all holds." : "\nAll holds.");
    return Failures != 0;
}
