#pragma once
#include <exception>
#include <functional>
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

/// Runs an action and answers whether it ended without an error; one that it raised is reported and dropped.
bool KOVGoesWell(const std::function<void()>& action);

/// The same for destructors, which end the program when an error leaves them: whatever the action raises is reported
/// and dropped, also what isn't an error of the host.
bool KOVStopErrors(const std::function<void()>& action);
