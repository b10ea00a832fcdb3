// Measures what the host promises of its speed. Each figure has a limit; the program fails when one is passed.
#include "KOVFeatureContainer.h"
#include "KOVIProperty.h"
#include "KOVKeysDrwAnnotation.h"
#include "KOVKeysDrwTable.h"
#include "KOVKeysView.h"
#include "LifeCycleObject.h"
#include "SpeedReport.h"
#include <cstdlib>
#include <new>
#include <unordered_map>

namespace {

namespace Keys = KOVKeySetDraftCatalog;

// The replaced operator new and the comparison functions below raise these; ReportCounts sets them
// back to zero before each count. They are plain globals without a lock, so the counts hold for
// one thread.
long Allocations = 0, Comparisons = 0;

// Works for memory and for text: it answers the difference of the first unequal bytes, taken as
// unsigned, so "AB" against "AC" gives 66 - 67 = -1. With text set, it also stops at a zero byte
// that both share, where the difference is 0.
int Compare(const unsigned char* a, const unsigned char* b, std::size_t size, bool text)
{
    // Counts calls, not bytes: comparing 10,000 letters counts as one. The effect of length shows
    // only in the times that MeasureAttributes takes.
    ++Comparisons;
    for (std::size_t i = 0; i < size; ++i)
        if (a[i] != b[i] || (text && !a[i])) return a[i] - b[i];
    return 0;
}

} // namespace

// These take the place of the ones that the host would call.
[[gnu::noinline]] void* operator new(std::size_t size)
{
    // Array new comes here too, because its standard form calls this one.
    ++Allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
// Must match the malloc above. Both forms are replaced, since the compiler may choose the sized
// one.
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }
extern "C" int memcmp(const void* a, const void* b, std::size_t size) noexcept
{
    return Compare(static_cast<const unsigned char*>(a), static_cast<const unsigned char*>(b), size, false);
}
extern "C" int bcmp(const void* a, const void* b, std::size_t size) noexcept { return memcmp(a, b, size); }
// SIZE_MAX leaves the end to the zero byte, so both strings must be terminated.
extern "C" int strcmp(const char* a, const char* b) noexcept
{
    return Compare(reinterpret_cast<const unsigned char*>(a), reinterpret_cast<const unsigned char*>(b), SIZE_MAX,
                   true);
}

namespace {

/// What is counted while an action runs a thousand times. Proves first that the counters count.
template <class Action> void ReportCounts(KOVISpecAttrAccess* attributes, Action action)
{
    Allocations = Comparisons = 0;
    // A count of zero could also mean that the replacements are never reached. Looking up a key by
    // its name and storing a string must therefore raise both counters, or the run counts as a
    // failure.
    attributes->SetString(attributes->GetAttrKey("RTFString"), "text");
    if (!Allocations || !Comparisons) std::puts("  Nothing is counted."), ++Failures;

    // The probe has raised both counters, so they start again here.
    Allocations = Comparisons = 0;
    for (int i = 0; i < 1000; ++i) action();
    // With a limit of 0, a single allocation in the thousand calls is enough to fail.
    Report("allocations", double(Allocations), 0);
    Report("string comparisons", double(Comparisons), 0);
}

void MeasureAttributes(KOVIContainer* container)
{
    std::puts("\nReading an attribute by its key");
    const KOVISpecObject_var text = container->CreateFeature("DrwText");
    const KOVISpecAttrAccess_var attributes = text;
    // Two attributes of the same kind that differ only in their names, of 1 and 10,000 letters, so
    // that the ratio of their times shows what the name's length costs.
    const KOVISpecAttrKey* names[2] = {
        text->AddAttribute("A", KOVAttributeKind::Real),
        text->AddAttribute(std::string(10000, 'A').c_str(), KOVAttributeKind::Real),
    };
    attributes->SetDouble(Keys::DrwAnnotationAnnPositionX, 1.5);

    // Being volatile, the sum must be stored after each read, so the optimizer can't drop the
    // reads.
    volatile double sum = 0;
    auto read = [&](const KOVISpecAttrKey* key) { sum = sum + attributes->GetDouble(key); };
    ReportCounts(attributes.Get(), [&] { read(Keys::DrwAnnotationAnnPositionX), read(names[1]); });
    const double times[2] = {Measure(1000000, [&] { read(names[0]); }), Measure(1000000, [&] { read(names[1]); })};
    Report("time with a name of 10,000 letters, as against one letter", times[1] / times[0], 1.5);
    Report("nanoseconds", Measure(1000000, [&] { read(Keys::DrwAnnotationAnnPositionX); }), 50);
}

void MeasureQueries(KOVIContainer* container)
{
    std::puts("\nAsking a feature for an interface again");
    const KOVISpecObject_var text = container->CreateFeature("DrwText");
    // Asks for the interface once before anything is measured, so that the queries below are
    // repeated ones.
    const KOVIProperty_var held = text;
    void* found = nullptr;
    // Each query takes a reference, which Release gives back; otherwise the feature's count would
    // grow with each call and the feature would outlive its container.
    auto ask = [&] {
        text->QueryInterface(KOVIProperty::ClassId(), &found);
        text->Release();
    };
    ReportCounts(KOVISpecAttrAccess_var(text).Get(), ask);

    // A query is a virtual call, one look-up, and a reference taken and given back: less than the time of three
    // look-ups.
    const std::unordered_map<IID, int, KOVHashIID> table{{KOVIProperty::ClassId(), 1}};
    // The pointer itself is volatile and is read anew for each look-up, which keeps the look-up
    // inside the loop.
    const IID* volatile id = &KOVIProperty::ClassId();
    volatile int sum = 0;
    const double lookUp = Measure(1000000, [&] { sum = sum + table.find(*id)->second; });
    const double query = Measure(1000000, ask);
    // A ratio depends less on the machine than a time does: a query of 40 ns against a look-up of
    // 16 ns gives 2.5 and passes.
    Report("time, in hash look-ups", query / lookUp, 2.75);
    Report("nanoseconds", query, 100);
}

/// How features live together, and in which order they go.
struct Life {
    const char* name;
    // Alone sets no reference; NamingTheLast makes a chain; with NamingOne each feature names the
    // table made before the loop.
    enum { Alone, NamingTheLast, NamingOne } references;
    enum { InOrder, Backwards, WithDocument } removal;
};

/// Makes features in a view and removes them again; answers the nanoseconds for each.
double Live(const Life& life, int count)
{
    // The container and the handles are locals of the timed action, so letting them go at its end
    // is part of the figure. For WithDocument that is the whole removal.
    return TimeOf([&] {
               const KOVIContainer_var container(new KOVFeatureContainer("KOVDrwCont", nullptr));
               const KOVISpecAttrAccess_var view = container->CreateFeature("View");
               KOVListValKOVISpecObject_var features;
               // An extra table for the first reference to point to. It is neither in the view nor
               // in the list, and the division by count leaves it out.
               KOVISpecObject_var named = container->CreateFeature("DrwTable");
               for (int i = 0; i < count; ++i) {
                   const KOVISpecObject_var feature = container->CreateFeature("DrwTable");
                   view->SetSpecObject(Keys::ViewElements, feature);
                   if (life.references != Life::Alone)
                       KOVISpecAttrAccess_var(feature)->SetSpecObject(Keys::DrwTableNextTable, named);
                   // Must follow the setting of the reference, or the feature would name itself
                   // instead of the one before.
                   if (life.references == Life::NamingTheLast) named = feature;
                   features.Append(feature);
               }
               // In a chain, going in order removes a feature while the next one still names it;
               // going backwards removes the naming one first.
               if (life.removal == Life::Backwards) std::reverse(features.begin(), features.end());
               if (life.removal != Life::WithDocument)
                   for (const KOVISpecObject_var& feature : features) LifeCycleObject_var(feature)->remove(KOVDeleted);
           }) /
           count;
}

void MeasureLives()
{
    std::puts("\nLife of a feature: nanoseconds where 1,000, 10,000 and 100,000 live, and the last against the first");
    constexpr Life Lives[] = {
        {"in a view, removed in order", Life::Alone, Life::InOrder},
        {"in a view, removed backwards", Life::Alone, Life::Backwards},
        {"in a view, closed with the document", Life::Alone, Life::WithDocument},
        {"each naming the one before, removed in order", Life::NamingTheLast, Life::InOrder},
        {"each naming the one before, removed backwards", Life::NamingTheLast, Life::Backwards},
        {"all naming the same one, removed in order", Life::NamingOne, Life::InOrder},
        {"all naming the same one, closed together", Life::NamingOne, Life::WithDocument},
    };
    for (const Life& life : Lives) {
        double times[] = {HUGE_VAL, HUGE_VAL, HUGE_VAL};
        // The sizes take turns within each run, so a passing disturbance doesn't spoil all five
        // tries of one size. The shortest time counts.
        for (int run = 0; run < 5; ++run)
            for (int size = 0; size < 3; ++size)
                times[size] = std::min(times[size], Live(life, 1000 * int(std::pow(10, size))));
        char line[100];
        // The name takes 46 columns and the times 5 each, 61 together, which fits the 62 that
        // Report gives to a line.
        std::snprintf(line, sizeof line, "%-46s%5.0f%5.0f%5.0f", life.name, times[0], times[1], times[2]);
        // A hundred times as many features may make each one at most three times as dear: 400 ns
        // among 1,000 allows 1,200 ns among 100,000.
        Report(line, times[2] / times[0], 3);
    }
}

} // namespace

int main()
{
    std::printf("%-64s %8s %8s\n", "", "figure", "limit");
    const KOVIContainer_var container(new KOVFeatureContainer("KOVDrwCont", nullptr));
    MeasureAttributes(container.Get());
    MeasureQueries(container.Get());
    MeasureLives();
    std::puts(Failures ? "\nNot all holds." : "\nAll holds.");
    return Failures != 0;
}
