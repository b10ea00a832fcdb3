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
    /// False when it raised an error.
    template <class Step> bool Take(Step&& step)
    {
        try {
            step();
            return true;
        } catch (...) {
            if (!error_) error_ = std::current_exception();
            return false;
        }
    }
    void End()
    {
        if (error_) std::rethrow_exception(std::exchange(error_, nullptr));
    }

private:
    std::exception_ptr error_;
};
