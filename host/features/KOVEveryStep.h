#pragma once
#include <exception>
#include <utility>

/// For what has to be finished once it has begun, whoever raises an error on the way:
///
///     KOVEveryStep steps;
///     steps.Run([&] { application->OnRemoved(); });
///     steps.Run([&] { Remove(); });
///     steps.PassOn(); // the first error
class KOVEveryStep {
public:
    /// False when the step raised an error.
    template <class Step> bool Run(Step step)
    {
        try {
            step();
            return true;
        } catch (...) {
            if (!error_) error_ = std::current_exception();
            return false;
        }
    }
    void PassOn()
    {
        if (error_) std::rethrow_exception(std::exchange(error_, nullptr));
    }

private:
    std::exception_ptr error_;
};
