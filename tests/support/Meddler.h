#pragma once
#include "StubKOVIDrwUpdateListener.h"
#include <functional>
#include <stdexcept>
#include <utility>

/// Does something to the drawing at one of the things that it hears, as applications do.
class Meddler : public StubKOVIDrwUpdateListener<> {
public:
    void OnUpdateStatusChanged(const KOVBaseUnknown_var&) override { Hear(); }
    void Hear()
    {
        if (left_ > 0 && --left_ == 0) act_();
    }
    /// Makes a change, and acts at what it hears then for the `at`-th time; 0 is never. An error ends here. False when
    /// it didn't hear so much.
    bool Meddle(int at, const std::function<void()>& act, const std::function<void()>& change)
    {
        act_ = act;
        left_ = at;
        try {
            change();
        } catch (const std::runtime_error&) {
        }
        return std::exchange(left_, 0) == 0;
    }

private:
    int left_ = 0;
    std::function<void()> act_;
};
