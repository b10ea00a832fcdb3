#include "KOVDrwHeaderGroup.h"
#include "KOVDrwParserGroup.h"
#include "KOVDrwTextRTFParserServices.h"
#include <benchmark/benchmark.h>

// Reading, editing and writing a text takes time in proportion to its length: the time for each group stays the same.

namespace {

using Services = KOVDrwTextRTFParserServices;

/// A text of groups as drawings have them: words that look different, symbols, links, lines, and a colour for each
/// group.
KOVDrwTextGroups MakeText(int count)
{
    Services::GetHeaderGroup()->Clean();
    KOVDrwTextGroups groups;
    for (int i = 0, end = 0; i < count; ++i) {
        auto group = std::make_unique<KOVDrwTextGroup>();
        group->SetParam(PropertyBold, i % 2);
        group->SetEncodedColor(i << 8 | 0xFF);
        if (i % 10 == 3) {
            group->SetParam(PropertySymbol, "__<DIAMETER>__SYM1.font");
        } else {
            group->SetString("twenty characters ...");
            if (i % 10 == 7) group->SetVariableIndex(i);
            group->SetParam(PropertyLineEnd, i % 10 == 9);
        }
        group->SetEndPosition(end += group->GetLength());
        groups.Append(group.release());
    }
    return groups;
}

void ReadText(benchmark::State& state)
{
    KOVUnicodeString richText;
    Services::EncodeString(MakeText(int(state.range(0))), richText);
    for (auto _ : state) {
        Services::GetHeaderGroup()->Clean();
        KOVDrwTextGroups groups;
        Services::Parse(richText, groups);
        benchmark::DoNotOptimize(groups);
    }
    state.SetItemsProcessed(state.iterations() * state.range(0));
}
BENCHMARK(ReadText)->Arg(1)->Arg(100)->Arg(10000);

void WriteText(benchmark::State& state)
{
    const KOVDrwTextGroups groups = MakeText(int(state.range(0)));
    KOVUnicodeString richText;
    for (auto _ : state) {
        Services::EncodeString(groups, richText);
        benchmark::DoNotOptimize(richText);
    }
    state.SetItemsProcessed(state.iterations() * state.range(0));
}
BENCHMARK(WriteText)->Arg(1)->Arg(100)->Arg(10000);

/// Replaces the second half of a text by as many lines, and makes some of them bold.
void EditText(benchmark::State& state)
{
    const int count = int(state.range(0));
    const KOVDrwTextGroups text = MakeText(count);
    const int length = text[count]->GetEndPosition();
    KOVUnicodeString lines;
    for (int i = 0; i < count; ++i) lines += "ten chars\n";
    for (auto _ : state) {
        KOVDrwTextGroups groups = text;
        KOVDrwParserGroup::SetString(groups, length / 2 + 1, length, lines);
        KOVDrwParserGroup::SetParameter(groups, PropertyBold, length / 4 + 1, length, 1);
        benchmark::DoNotOptimize(groups);
    }
    state.SetItemsProcessed(state.iterations() * state.range(0));
}
BENCHMARK(EditText)->Arg(1)->Arg(100)->Arg(10000);

} // namespace
