#pragma once
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <ctime>

// Figures with limits, for benchmarks that check what is promised.

inline int Failures = 0;

inline void Report(const char* what, double figure, double limit)
{
    const bool holds = figure <= limit;
    std::printf("  %-62s %8.4g %8.4g%s\n", what, figure, limit, holds ? "" : "  TOO MUCH");
    Failures += !holds;
}

/// Nanoseconds of the processor, whatever else the machine does.
template <class Action> double TimeOf(Action action)
{
    auto now = [] {
        timespec time{};
        clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
        return 1e9 * double(time.tv_sec) + double(time.tv_nsec);
    };
    const double start = now();
    action();
    return now() - start;
}

/// Nanoseconds of one call: the shortest of several runs, which the machine's other work disturbs least.
template <class Action> double Measure(int calls, Action action)
{
    double best = HUGE_VAL;
    for (int run = 0; run < 9; ++run)
        best = std::min(best, TimeOf([&] {
                                  for (int i = 0; i < calls; ++i) action();
                              }) / calls);
    return best;
}
