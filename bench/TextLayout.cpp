// Laying texts out: the cost of a run is the same however many there are.
#include "KOVDrwComplexTextRep.h"
#include "KOVDrwHeaderGroup.h"
#include "KOVDrwTextRTFParserServices.h"
#include <benchmark/benchmark.h>

namespace {

// Five wordings and an alternating bold give a pattern that repeats after ten runs: "unless " is
// plain in run 0 and bold in run 5. Neighbours thus always differ in look.
KOVDrwTextGroups MakeText(int runs)
{
    static const char* const words[] = {"unless ", "otherwise ", "specified, ", "all ",
                                        "dimensions are in millimetres "};
    KOVDrwTextGroups groups;
    for (int i = 0; i < runs; ++i) {
        auto* group = new KOVDrwTextGroup;
        group->SetParam(PropertyFontSize, 3.5);
        group->SetParam(PropertyBold, i % 2);
        group->SetString(words[i % 5]);
        groups.Append(group);
    }
    return groups;
}

// Texts, header and settings are prepared before the loop, so only the layout is timed.
void LayOut(benchmark::State& state, KOVDrwWrappingMode wrapping)
{
    const KOVDrwTextGroups groups = MakeText(int(state.range(0)));
    const KOVDrwHeaderGroup header = *KOVDrwTextRTFParserServices::GetHeaderGroup();
    KOVDrwComplexTextVisuData data;
    data.version = 30;
    data.wrappingMode = wrapping;
    data.wrappingWidth = 120;
    for (auto _ : state)
        benchmark::DoNotOptimize(KOVDrwComplexTextRep::CreateTextRep(groups, header, nullptr, {}, data, {}));
    // Reports runs per second; if the cost of a run is constant, this rate stays level as the
    // count grows.
    state.SetItemsProcessed(state.iterations() * state.range(0));
}

/// One run that fills a whole column.
void LayOutParagraph(benchmark::State& state)
{
    KOVDrwTextGroups groups = MakeText(1);
    KOVUnicodeString text;
    while (text.GetLengthInChar() < state.range(0)) text += "all dimensions are in millimetres ";
    // The list counts from 1. Whole phrases of 34 characters are added until the length is
    // reached, so 100 becomes 102.
    groups[1]->SetString(text);
    const KOVDrwHeaderGroup header = *KOVDrwTextRTFParserServices::GetHeaderGroup();
    KOVDrwComplexTextVisuData data;
    data.version = 30;
    data.wrappingMode = KOVWrapped;
    data.wrappingWidth = 120;
    for (auto _ : state)
        benchmark::DoNotOptimize(KOVDrwComplexTextRep::CreateTextRep(groups, header, nullptr, {}, data, {}));
    state.SetItemsProcessed(state.iterations() * state.range(0));
}

} // namespace

// The multiplier must be set before Range, which uses it to pick the sizes: 1, 10, 100, 1000 and
// 10000.
BENCHMARK_CAPTURE(LayOut, on_one_line, KOVNotWrapped)->RangeMultiplier(10)->Range(1, 10000);
BENCHMARK_CAPTURE(LayOut, wrapped, KOVWrapped)->RangeMultiplier(10)->Range(1, 10000);
BENCHMARK(LayOutParagraph)->RangeMultiplier(10)->Range(100, 100000);
