#pragma once
#include "KOVIEventPublisher.h"
#include "KOVIModelEvents.h"
#include "KOVNotification.h"
#include <memory>
#include <stdexcept>

/// Hears of everything in a view, and raises an error at one of the next notifications.
class FailingListener {
public:
    explicit FailingListener(const KOVBaseUnknown_var& view)
    {
        KOVIModelEvents_var(view)->GetDispatcher()->AddCallback(
            view, KOVModelConnexion, [left = left_](const char*, KOVBaseUnknown*, const KOVNotification*, int) {
                if (*left > 0 && --*left == 0) throw std::runtime_error("a listener failed");
            });
    }
    ~FailingListener() { *left_ = 0; }
    /// Counts from 1; 0 for never.
    void FailAt(int notification) { *left_ = notification; }

private:
    const std::shared_ptr<int> left_ = std::make_shared<int>(0);
};
