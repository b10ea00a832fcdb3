#pragma once
#include <exception>
#include <utility>

/// Steps that are all taken, whatever somebody raises who hears of them. The first error is passed on at the end:
///
///     KOVSteps steps;
///     steps.Take([&] { listener->OnRemoved(); });
///     steps.Take([&] { Remove(); });
///     steps.End();
class KOVSteps {
public:
    template <class Step> void Take(Step&& step)
    {
        try {
            step();
        } catch (...) {
            if (!error_) error_ = std::current_exception();
        }
    }
    void End()
    {
        if (error_) std::rethrow_exception(std::exchange(error_, nullptr));
    }

private:
    std::exception_ptr error_;
};
